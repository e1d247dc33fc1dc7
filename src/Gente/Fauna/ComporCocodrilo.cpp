#include "Gente/Fauna/ComporCocodrilo.h"

#include <optional>

#include "Base/utils/SerializaIndice.h"
#include "Gente/Fauna/Instinto.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr float kVelocidadCocodrilo = 6, kBocado = 16;

bool EsPresaDeCocodrilo(const Bicho& bicho) {
  return EsSoldado(bicho.tipo) || (RosterAliados::IndiceDeBicho(bicho) != Rol::Ninguno && bicho.GetSector());
}

bool Moja(const Sector* sector) { return sector && sector->EsMojado(); }

}  // namespace

bool ComporCocodrilo::AsignarDueno(Bicho& bicho) {
  if (!ComporAnfibio::AsignarDueno(bicho)) return false;
  fauna::BuscaMarcas(bicho, fauna::kGente | kMarcaMorsa | kMarcaElefante | kMarcaCaballo);
  if (bicho.vista) bicho.vista->SetVisionPlena(true);
  return true;
}

void ComporCocodrilo::SerializaCampos(FlujoMemoria& flujo) {
  ComporAnfibio::SerializaCampos(flujo);
  SerializaIndice(flujo, estado, Estado::Investiga, "a state of a crocodile");
  flujo.Campo(temporizador);
  SerializaRef(flujo, presa);
  ::Serializa(flujo, posPresaVista);
  ::Serializa(flujo, posObjetivo);
  memoria.Serializa(flujo);
}

void ComporCocodrilo::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  const Golpe* golpe = Encaja(codigo, parametro);
  if (!golpe || (dueno->estado & Bicho::kFueraDeJuego)) return;
  if (estado == Estado::Mordisco) animacion.Parar();
  posObjetivo = golpe->lugar;
  Investiga();
}

void ComporCocodrilo::Actualizar() {
  dueno->marcas &= ~kMarcaFieraAtacando;
  muerte.Actualizar();
  if (Muerto()) return;
  Percibe();
  memoria.Envejece();
  ActualizaMovimiento();
  animacion.Actualizar();
  vigilador.Actualizar();
  Paso();
}

void ComporCocodrilo::Percibe() {
  bool vista = false;
  std::optional<Vector3> montura;
  for (const Avistamiento& visto : fauna::Vistos(*dueno)) {
    Bicho* otro = visto.bicho;
    if (!otro || memoria.Contiene(*otro)) continue;
    if (otro->tipo == TipoBicho::ANIMAL) montura = visto.lugar.punto;
    if (!EsPresaDeCocodrilo(*otro)) continue;
    if (!presa) presa = otro, posPresaVista = visto.lugar;
    vista |= presa == otro;
  }
  if (vista)
    posObjetivo = presa->GetLugar();
  else
    presa = nullptr;

  if (estado == Estado::Mordisco) return;
  if (montura) {
    if (estado != Estado::Apartandose) SeAparta(*montura);
  } else if (vista && estado == Estado::Patrulla) {
    vigilador.GirarVistaHacia(posObjetivo, CONO_NORMAL);
    const bool aTiro = Moja(posPresaVista.sector) || Moja(dueno->GetSector()) ||
                       fauna::Distancia2(dueno->GetLugar(), posPresaVista) < 40 * 40;
    SeAcerca(aTiro ? Estado::Acometida : Estado::Acecho);
  } else if (!vista && (estado == Estado::Acecho || estado == Estado::Acometida)) {
    Investiga();
  } else if (!vista && estado != Estado::Investiga && estado != Estado::Apartandose &&
             estado != Estado::Espera) {
    VuelvePatrulla();
  }
}

void ComporCocodrilo::Paso() {
  switch (estado) {
    case Estado::Inicio: return VuelvePatrulla();
    case Estado::Patrulla: return;
    case Estado::Acecho:
      if (movimiento.GetEstado() == EstadoMovimiento::Completado) return Muerde();
      if (movimiento.GetEstado() == EstadoMovimiento::Fallido) return VuelvePatrulla();
      if (movimiento.EnMarcha() && fauna::Distancia2(dueno->GetLugar(), posPresaVista) < 100 * 100)
        SeAcerca(Estado::Acometida);
      return;
    case Estado::Acometida: return SigueAcometiendo();
    case Estado::Mordisco:
      if (animacion.EnMarcha()) return;
      animacion.Parar();
      return VuelvePatrulla();
    case Estado::Apartandose:
      if (!movimiento.HaTerminado()) return;
      estado = Estado::Espera;
      temporizador = 20;
      presa = nullptr;
      return;
    case Estado::Espera:
      if (temporizador <= 0) return VuelvePatrulla();
      --temporizador;
      return;
    case Estado::Investiga:
      if (!movimiento.EnMarcha() && !Herido()) VuelvePatrulla();  // a wound only holds it up
      return;
  }
}

void ComporCocodrilo::SigueAcometiendo() {
  if (!presa || movimiento.GetEstado() == EstadoMovimiento::Fallido) return VuelvePatrulla();
  if (Sumergido() && presa->GetEscenario() == dueno->GetEscenario() &&
      LongitudCuadrada(presa->GetPosicion() - posPresaVista.punto) > kBocado * kBocado) {
    SeAcerca(Estado::Acometida);  // a diver swims on
    if (!presa) return;
  }
  if (movimiento.EnMarcha()) {
    dueno->marcas |= kMarcaFieraAtacando;
    presa->Mensaje(CodigoMensaje::ACOSADO_POR_ANIMAL, *dueno);
  } else if (movimiento.GetEstado() == EstadoMovimiento::Completado) {
    if (fauna::EnArco(*dueno, *presa))
      Muerde();
    else
      movimiento.GirarHaciaPos(presa->GetPosicion());
  }
}

void ComporCocodrilo::VuelvePatrulla() {
  if (estado == Estado::Patrulla) return;
  estado = Estado::Patrulla;
  presa = nullptr;
  Para();
  SeguirPatrulla();
  vigilador.Reposo();
}

// A diver floats above the ground, where nobody has a handling point.
bool ComporCocodrilo::VeJuntoABuzo(const Marcha& marcha) {
  posPresaVista = presa->GetLugar();
  const Vector3 falta = dueno->GetPosicion() - presa->GetPosicion();
  if (LongitudCuadrada(falta) <= kBocado * kBocado) return movimiento.IrAPos(dueno->GetLugar(), marcha);
  return presa->GetSector() &&
         movimiento.IrAPos(
             {presa->GetPosicion() + mates::VectorUnitario(falta) * kBocado, presa->GetSector()}, marcha);
}

void ComporCocodrilo::SeAcerca(Estado como) {
  if (!presa) return;
  Para();
  estado = como;
  const Marcha marcha = Andadura(kVelocidadCocodrilo, como == Estado::Acometida);
  const bool va = Sumergido() ? VeJuntoABuzo(marcha)
                              : movimiento.IrAPuntoManejo(*presa, ModoAproximacion::General, marcha);
  if (va && !DaUnRodeo(presa->GetPosicion())) return;
  if (!Sumergido()) memoria.Anade(*presa);
  VuelvePatrulla();
}

void ComporCocodrilo::Muerde() {
  if (!presa) return VuelvePatrulla();
  estado = Estado::Mordisco;
  fauna::Muerde(*dueno, *presa, TipoImpacto::Cocodrilo);
  LanzaAtaque();
}

// Straight away from it if it can, else further and further to either side.
void ComporCocodrilo::SeAparta(const Vector3& montura) {
  const PosicionMundo& desde = dueno->GetLugar();
  Angulo rumbo = geometria::Rumbo(montura, desde.punto);
  for (int k = 0; k < 18 && desde.sector; ++k) {
    rumbo += mates::DeGrados(k % 2 ? 10 * k : -10 * k);
    const PasoRecto paso = lugares::PasoPorElSuelo(
        desde, EnPlanta(fauna::Desplazado(desde.punto, 250, rumbo)), Andadura(0).camino.movilidad);
    if (!paso) continue;
    Para();
    VeA(paso.Lugar(), kVelocidadCocodrilo, true);
    estado = Estado::Apartandose;
    presa = nullptr;
    return;
  }
}

void ComporCocodrilo::Investiga() {
  vigilador.Reposo();
  Para();
  VeA(posObjetivo, kVelocidadCocodrilo, true);
  estado = Estado::Investiga;
}
