#include "Gente/Fauna/ComporMorsa.h"

#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Fauna/Instinto.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr TipoRuido kRugido = TipoRuido::MORS;
constexpr uint64_t kPresasDeMorsa = fauna::kGente | kMarcaPinguino;
constexpr float kVelocidadMorsa = 2.5f;
constexpr int32_t kTicksAtaque = 40, kTickMordisco = 25;  // the second counts down from the first
constexpr int32_t kTicksBuscando = 50;

}  // namespace

bool ComporMorsa::LeerDefinicion(const ElementoNotacion& definicion) {
  PrecargaSonidoFisico(SonidoDe(kRugido));
  return ComporAnfibio::LeerDefinicion(definicion);
}

bool ComporMorsa::AsignarDueno(Bicho& bicho) {
  if (!ComporAnfibio::AsignarDueno(bicho)) return false;
  bicho.marcas |= kMarcaMorsa;
  return true;
}

void ComporMorsa::IniciarEnMundo() {
  fauna::BuscaMarcas(*dueno, kPresasDeMorsa);
  if (dueno->vista) dueno->vista->SetVisionPlena(true);
}

void ComporMorsa::SerializaCampos(FlujoMemoria& flujo) {
  ComporAnfibio::SerializaCampos(flujo);
  SerializaIndice(flujo, estado, Estado::Vuelta, "a state of a walrus");
  flujo.Campos(presaNueva, presaMovida, golpeada, temporizador);
  ::Serializa(flujo, posPresa);
  ::Serializa(flujo, posImpacto);
  SerializaRef(flujo, presa);
  memoria.Serializa(flujo);
}

void ComporMorsa::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  const Golpe* golpe = Encaja(codigo, parametro);
  if (!golpe) return;
  posImpacto = golpe->lugar;
  golpeada = true;
}

void ComporMorsa::Actualizar() {
  if (!Muerto()) {
    memoria.Envejece();
    vigilador.Actualizar();
    EligePresa();
    Paso();
    ActualizaMovimiento();
    animacion.Actualizar();
  }
  muerte.Actualizar();
  if (temporizador > 0) --temporizador;
}

void ComporMorsa::EligePresa() {
  Bicho* elegida = nullptr;
  float menor = 0;
  for (const Avistamiento& visto : fauna::Vistos(*dueno)) {
    Bicho* otro = visto.bicho;
    if (!otro || (otro->estado & Bicho::kFueraDeJuego) || !(otro->marcas & kPresasDeMorsa) ||
        memoria.Contiene(*otro))
      continue;
    const float distancia = fauna::Distancia2(dueno->GetLugar(), visto.lugar);
    if (!elegida || distancia < menor) elegida = otro, menor = distancia;
  }
  if (presa != elegida) presaNueva = elegida != nullptr;
  presa = elegida;
  // Its prey doesn't make way for it.
  if (MotorPeaton* patas = PeatonDe(*dueno)) patas->SetBichoObjetivo(presa);
  if (!presa || presa->GetPosicion() == posPresa.punto) return;
  presaMovida = true;
  posPresa = presa->GetLugar();
}

bool ComporMorsa::AtiendeAvisos(bool tambienPresas) {
  if (Herido()) return false;
  if (std::exchange(golpeada, false)) {
    SetEstado(Estado::Alerta);
    return true;
  }
  if (tambienPresas && presaNueva) {
    SetEstado(Estado::Persecucion);
    return true;
  }
  return false;
}

void ComporMorsa::Paso() {
  if (estado == Estado::Inicio) return SetEstado(Rutina());
  if (estado == Estado::Ataque) return SigueAtacando();
  if (AtiendeAvisos(estado != Estado::Persecucion && estado != Estado::Alerta)) return;
  if (estado == Estado::Persecucion) {
    SiguePersiguiendo();
  } else if (estado == Estado::Perdida && temporizador <= 0) {
    VuelveALoSuyo();
  } else if (estado == Estado::Alerta && !vigilador.EstaOcupado()) {
    SetEstado(Estado::Perdida);
  } else if (estado == Estado::Vuelta && !movimiento.EnMarcha()) {
    movimiento.Girar(anguloCasa);
    SetEstado(Estado::Reposo);
  }
}

void ComporMorsa::SiguePersiguiendo() {
  if (!presa) {
    if (!movimiento.EnMarcha()) SetEstado(Estado::Perdida);
    return;
  }
  MiraPresa();
  if (!dueno->EstaAlAlcanceDeManejo(*presa)) {
    if (std::exchange(presaNueva, false) || std::exchange(presaMovida, false) || !movimiento.EnMarcha())
      VeAPorPresa();
    return;
  }
  Para();  // or it would walk on into the prey while it gets its breath back
  if (temporizador <= 0) {
    movimiento.GirarHaciaPos(presa->GetPosicion());
    SetEstado(Estado::Ataque);
    EmiteRuidoYSonido(kRugido, dueno->GetLugar(), dueno, fauna::kVolumen);
  }
}

void ComporMorsa::SigueAtacando() {
  if (presa && temporizador == kTickMordisco && dueno->EstaAlAlcanceDeManejo(*presa))
    fauna::Muerde(*dueno, *presa, TipoImpacto::Mordisco);
  if (animacion.EnMarcha()) return;
  animacion.Parar();
  SetEstado(presa ? Estado::Persecucion : Estado::Perdida);
}

void ComporMorsa::SetEstado(Estado nuevo) {
  estado = nuevo;
  switch (nuevo) {
    case Estado::Inicio: return;
    case Estado::Patrulla: SeguirPatrulla(); return Otea();
    case Estado::Reposo: return Otea();
    case Estado::Persecucion:
      presaNueva = false;
      vigilador.Reposo();
      MiraPresa();
      if (!presa || !dueno->EstaAlAlcanceDeManejo(*presa)) VeAPorPresa();
      return;
    case Estado::Perdida:
      vigilador.Barrer();
      temporizador = kTicksBuscando;
      return Para();
    case Estado::Ataque:
      temporizador = kTicksAtaque;
      dueno->marcas |= kMarcaMorsaAtacando;
      return LanzaAtaque();
    case Estado::Alerta: Para(); return vigilador.MirarAPos(posImpacto, CONO_NORMAL);
    case Estado::Vuelta:
      dueno->marcas &= ~kMarcaMorsaAtacando;
      if (!VeA(casa, kVelocidadMorsa)) SetEstado(Rutina());
      return;
  }
}

void ComporMorsa::VeAPorPresa() {
  if (VeA(posPresa, kVelocidadMorsa) && !DaUnRodeo(posPresa.punto)) return;
  if (presa) memoria.Anade(*presa);
  Para();
  VuelveALoSuyo();
}

void ComporMorsa::VuelveALoSuyo() {
  dueno->marcas &= ~kMarcaMorsaAtacando;
  SetEstado(recorrido.TieneRuta() ? Estado::Patrulla : Estado::Vuelta);
}

void ComporMorsa::MiraPresa() {
  if (dueno->vista && presa)
    dueno->vista->SetGiroCabeza(geometria::Rumbo(dueno->GetPosicion(), presa->GetPosicion()) -
                                dueno->GetAngulo());
}
