#include "Gente/Fauna/ComporDoberman.h"

#include <array>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/EnOrden.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/ComporComidaPerro.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/IconosExpresion.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Criaturas/Caminantes.h"
#include "Gente/Fauna/Instinto.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

constexpr TipoRuido kLadridoGuardian = TipoRuido::PER2;
constexpr uint64_t kPresaDePerro = kMarcaIntruso | kMarcaCombatienteAliado;
constexpr int32_t kTicksAlerta = 50, kTicksEntreLadridos = 10;

constexpr Marcha Galope(uint32_t flags = 0) {
  return {
      {.movilidad = Movilidad::Aleman, .flags = flags, .velocidad = 8, .corre = true, .opcionMotor = false}};
}

}  // namespace

bool ComporDoberman::LeerDefinicion(const ElementoNotacion& definicion) {
  durmiente = definicion.GetBool("DURMIENTE");
  if (parametrosGlobales) {
    ticksComiendo = parametrosGlobales->Dato("NUM_TICKS_DOBERMAN_COMIENDO").ComoEntero();
    const float alcance = parametrosGlobales->Dato("DISTANCIAMUERDODOBERMAN").ComoReal();
    alcanceMordisco2 = alcance * alcance;
  }
  PrecargaSonidoFisico(SonidoDe(kLadridoGuardian));
  return ComporAnimal::LeerDefinicion(definicion);
}

bool ComporDoberman::AsignarDueno(Bicho& bicho) {
  if (!ComporAnimal::AsignarDueno(bicho)) return false;
  fauna::BuscaMarcas(bicho, kPresaDePerro | kMarcaLlevaIntruso | kMarcaComidaPerro);
  bicho.SetOidoActivo(true);
  return true;
}

void ComporDoberman::SerializaCampos(FlujoMemoria& flujo) {
  SerializaIndice(flujo, estado, Estado::Herido, "a state of a guard dog");
  SerializaIndice(flujo, vueltas, 4, "a turn of a guard dog");
  flujo.Campos(durmiente, ticksComiendo, alcanceMordisco2, cuentaAtras);
  flujo.Campos(porTumbarse, enemigoALaVista, comidaNarcotizada, mordido);
  SerializaRef(flujo, objetivo);
  SerializaRef(flujo, comida);
  ::Serializa(flujo, meta);
  ::Serializa(flujo, lugarVisto);
}

void ComporDoberman::Actualizar() {
  ActualizaMovimiento();
  animacion.Actualizar();
  muerte.Actualizar();
  dueno->marcas &= ~kMarcaFieraAtacando;
  if (Muerto()) return;
  if (estado == Estado::Herido) {
    if (!Herido()) Entra(Estado::VaAPosicion);
  } else if (!Reacciona(Percibe())) {
    Paso();
  }
}

void ComporDoberman::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo == CodigoMensaje::IMPACTO) {
    if (const Golpe* golpe = Encaja(codigo, parametro)) meta = golpe->lugar;
    if (Herido()) Entra(Estado::Herido);
    if (Muerto()) Entra(Estado::Muerto);
    if (estado == Estado::Patrulla) SeguirPatrulla();
  } else if (codigo == CodigoMensaje::AVISO_ATROPELLO) {
    const auto* refugio = parametro.Como<PosicionMundo>();
    Sector* sector = dueno->GetSector();
    if (!refugio || !sector || (dueno->estado & Bicho::kFueraDeJuego) || estado == Estado::Narcotizado)
      return;
    Entra(Estado::Aparta);
    sector = sector->escenario->GetSectorAlFinalDeSegmento(EnPlanta(dueno->GetPosicion()),
                                                           EnPlanta(refugio->punto), sector);
    Para();
    movimiento.IrAPos({refugio->punto, sector}, Galope(kSoldadoAPie.flags));
  } else if (codigo == CodigoMensaje::PIDE_POSICION_OBJETIVO) {
    const bool senala = estado == Estado::Persigue || estado == Estado::VaAPosicion ||
                        estado == Estado::LadraEnemigo || estado == Estado::Alerta;
    if (auto* respuesta = parametro.Como<PosicionMundo>(); respuesta && senala) *respuesta = meta;
  }
}

// --- What it notices ---

ComporDoberman::Clase ComporDoberman::Umbral(Estado estado) {
  struct Fila {
    Estado estado;
    Clase umbral;
  };
  static constexpr auto kUmbrales = std::to_array<Fila>({
      {Estado::Inicio, Clase::Ninguno},
      {Estado::Patrulla, Clase::Ninguno},
      {Estado::Persigue, Clase::Doble},
      {Estado::VaAPosicion, Clase::OtroPerro},
      {Estado::Otea, Clase::OtroPerro},
      {Estado::Ataca, Clase::Enemigo},
      {Estado::VaAComida, Clase::Comida},
      {Estado::Come, Clase::Comida},
      {Estado::MiraRuido, Clase::Ruido},
      {Estado::EscuchaRuido, Clase::Ninguno},
      {Estado::Muerto, Clase::Enemigo},
      {Estado::Narcotizado, Clase::Enemigo},
      {Estado::LadraEnemigo, Clase::Ruido},
      {Estado::LadraDoble, Clase::Ruido},
      {Estado::Alerta, Clase::Ninguno},
      {Estado::Duerme, Clase::Ninguno},
      {Estado::Aparta, Clase::Enemigo},
      {Estado::Herido, Clase::Enemigo},
  });
  static_assert(EnOrden(kUmbrales, &Fila::estado) && kUmbrales.back().estado == Estado::Herido);
  return kUmbrales[static_cast<size_t>(estado)].umbral;
}

ComporDoberman::Percibido ComporDoberman::Percibe() {
  Percibido mejor;
  enemigoALaVista = false;
  const auto lejos = [&](const Percibido& p) {
    return LongitudCuadrada(p.lugar.punto - dueno->GetPosicion());
  };
  const auto considera = [&](const Percibido& p) {
    enemigoALaVista |= p.clase <= Clase::Doble;
    if (p.clase >= Umbral(estado)) return;
    if (p.clase < mejor.clase || (p.clase == mejor.clase && lejos(p) <= lejos(mejor))) mejor = p;
  };

  for (const Avistamiento& visto : fauna::Vistos(*dueno)) {
    if (!visto.bicho) continue;
    if (visto.bicho == objetivo && estado != Estado::LadraDoble) lugarVisto = visto.lugar;
    const uint64_t marcas = visto.bicho->marcas;
    considera({marcas & kPresaDePerro        ? Clase::Enemigo
               : marcas & kMarcaPerro        ? Clase::OtroPerro
               : marcas & kMarcaComidaPerro  ? Clase::Comida
               : marcas & kMarcaLlevaIntruso ? Clase::Vehiculo
                                             : Clase::Ninguno,
               visto.bicho, visto.lugar});
  }
  if (dueno->vista)
    for (const Avistamiento& visto : dueno->vista->DummiesVistos())
      if (visto.bicho && (visto.bicho->marcas & kPresaDePerro))
        considera({Clase::Doble, nullptr, visto.lugar});
  if (dueno->oido)
    for (const Ref<EventoRuido>& ruido : dueno->oido->Oidos()) {
      if (!ruido) continue;
      const CategoriaRuido cual = ruido->categoria;
      const bool sospechoso = cual == CategoriaRuido::Sospechoso || cual == CategoriaRuido::PasosPerro;
      considera({cual == CategoriaRuido::Chusma ? Clase::Comida
                 : sospechoso                   ? Clase::RuidoSospechoso
                                                : Clase::Ruido,
                 ruido->emisor, ruido->lugar});
    }
  return mejor;
}

bool ComporDoberman::Reacciona(const Percibido& percibido) {
  switch (percibido.clase) {
    case Clase::Enemigo:
      if (estado == Estado::Persigue) return false;
      if (SigueLadrando(percibido)) return true;
      objetivo = percibido.bicho;
      lugarVisto = percibido.lugar;
      IntentaPerseguir();
      return true;
    case Clase::Doble:
      if (estado == Estado::LadraDoble) return false;
      lugarVisto = percibido.lugar;
      Entra(Estado::LadraDoble);
      return true;
    case Clase::Vehiculo:
      if (SigueLadrando(percibido)) return true;
      objetivo = percibido.bicho;
      lugarVisto = percibido.lugar;
      Entra(Estado::LadraEnemigo);
      return true;
    case Clase::Comida: return VaAPorComida(percibido.bicho);
    case Clase::RuidoSospechoso:
      if (estado == Estado::MiraRuido) return false;
      AtiendeRuido(Estado::MiraRuido, percibido.lugar);
      return true;
    case Clase::Ruido:
      if (estado == Estado::EscuchaRuido) return false;
      AtiendeRuido(Estado::EscuchaRuido, percibido.lugar);
      return true;
    default: return false;
  }
}

bool ComporDoberman::VaAPorComida(Bicho* cual) {
  const auto* datos = cual ? cual->Datos<DatosComidaPerro>() : nullptr;
  if (!datos || datos->ticksHastaPudrirse <= 0 || cual->GetPortador()) return false;
  comida = cual;
  comidaNarcotizada = cual->tipo == TipoBicho::COMIDA_PERRO_NARCOTIZADA;
  Entra(Estado::VaAComida);
  Para();
  movimiento.IrAPuntoManejo(*cual, ModoAproximacion::General, Galope());
  return true;
}

void ComporDoberman::AtiendeRuido(Estado nuevo, const PosicionMundo& donde) {
  if (!donde.sector || donde.sector->escenario->indice != dueno->GetEscenario()) return Descansa();
  Entra(nuevo);
  PonIcono(IconoExpresion::Admiracion);
  cuentaAtras = kTicksAlerta;
  Para();
  movimiento.GirarHaciaPos(donde.punto);
}

// Only between one bark and the next does it look for a way to whoever it barks at.
bool ComporDoberman::SigueLadrando(const Percibido& percibido) {
  if (estado != Estado::LadraEnemigo || percibido.bicho != objetivo || cuentaAtras <= 1) return false;
  meta = lugarVisto;
  --cuentaAtras;
  return true;
}

void ComporDoberman::IntentaPerseguir() {
  meta = lugarVisto;
  Para();
  const bool corre = objetivo && movimiento.IrAPuntoManejo(*objetivo, ModoAproximacion::General, Galope());
  if (corre) Ladra();
  Entra(corre ? Estado::Persigue : Estado::LadraEnemigo);
}

// --- Its states ---

// A wound or a death plays an animation of its own, which isn't to be withdrawn.
void ComporDoberman::DejaEstado(bool cortaAnimacion) {
  porTumbarse = false;
  PonIcono(IconoExpresion::Ninguno);
  DejaPatrulla();
  const bool dormia = estado == Estado::Narcotizado || estado == Estado::Duerme;
  const bool animado = estado == Estado::Ataca || estado == Estado::Come || estado == Estado::LadraEnemigo ||
                       estado == Estado::LadraDoble || estado == Estado::Herido;
  if (dormia && !Muerto()) dueno->SetVistaActiva(true);
  if (dormia || (animado && cortaAnimacion)) animacion.Parar();
}

void ComporDoberman::Entra(Estado nuevo) {
  DejaEstado(nuevo != Estado::Herido && nuevo != Estado::Muerto);
  estado = nuevo;
  switch (nuevo) {
    case Estado::Patrulla: return SeguirPatrulla();
    case Estado::LadraEnemigo:
    case Estado::LadraDoble:
      PonIcono(IconoExpresion::Sorpresa);
      meta = lugarVisto;
      cuentaAtras = kTicksEntreLadridos;
      Ladra();
      return Anima(ANIM_LADRANDO_ENEMIGO);
    case Estado::VaAPosicion:
      PonIcono(IconoExpresion::Interrogacion);
      Para();
      movimiento.IrAPos(meta, Galope());
      return;
    case Estado::Otea:
      PonIcono(IconoExpresion::Interrogacion);
      vueltas = 0;
      objetivo = nullptr;
      return Gira(120);
    case Estado::Ataca: mordido = false; return Anima(ANIM_ATACAR_CENTRADO);
    case Estado::Come:
      cuentaAtras = ticksComiendo;
      Anima(ANIM_QUIETO_A_COMER);
      if (comida) comida->Mensaje(CodigoMensaje::BOCADO);
      return;
    case Estado::Narcotizado:
      PonIcono(IconoExpresion::Atontado);
      if (dueno->vista) dueno->vista->Apaga();
      porTumbarse = true;
      return Anima(ANIM_COMER_A_QUIETO);
    case Estado::Duerme:
      PonIcono(IconoExpresion::Dormido);
      if (dueno->vista) dueno->vista->Apaga();
      porTumbarse = true;
      movimiento.CambiarPostura(Postura::Agachado);
      return;
    case Estado::Alerta: cuentaAtras = kTicksAlerta; return;
    default: return;
  }
}

void ComporDoberman::Paso() {
  const bool parado = !movimiento.EnMarcha();
  switch (estado) {
    case Estado::Inicio: return Descansa();
    case Estado::Persigue: return SiguePersiguiendo();
    case Estado::VaAPosicion:
    case Estado::Aparta:
      if (parado) Entra(Estado::Otea);
      return;
    case Estado::Otea:
      if (parado) SigueOteando();
      return;
    case Estado::Ataca: return SigueAtacando();
    case Estado::VaAComida: {
      const auto* datos = comida ? comida->Datos<DatosComidaPerro>() : nullptr;
      if (!datos || datos->bocados == 0 || comida->GetPortador() ||
          movimiento.GetEstado() == EstadoMovimiento::Fallido)
        return Descansa();
      if (movimiento.GetEstado() == EstadoMovimiento::Completado) Entra(Estado::Come);
      return;
    }
    case Estado::Come: return SigueComiendo();
    case Estado::MiraRuido:
    case Estado::EscuchaRuido:
      if (parado && (estado == Estado::MiraRuido || cuentaAtras <= 0)) {
        Para();
        return Entra(Estado::Alerta);
      }
      if (cuentaAtras > 0) --cuentaAtras;
      return;
    case Estado::Narcotizado:
      if (animacion.EnMarcha() || !std::exchange(porTumbarse, false)) return;
      animacion.Parar();
      movimiento.CambiarPostura(Postura::Agachado);
      return;
    case Estado::LadraEnemigo: meta = lugarVisto; return Entra(Estado::Alerta);
    case Estado::LadraDoble:
      if (!enemigoALaVista) return Entra(Estado::Alerta);
      if (cuentaAtras <= 1) return Entra(Estado::LadraDoble);
      --cuentaAtras;
      return;
    case Estado::Alerta:
      if (cuentaAtras <= 1) return Descansa();
      --cuentaAtras;
      return;
    case Estado::Duerme:
      if (parado && std::exchange(porTumbarse, false)) PonIcono(IconoExpresion::Dormido);
      return;
    default: return;
  }
}

void ComporDoberman::SiguePersiguiendo() {
  const EstadoMovimiento marcha = movimiento.GetEstado();
  if (marcha == EstadoMovimiento::Fallido) return Descansa();
  if (marcha == EstadoMovimiento::Inactivo) return;
  if (!enemigoALaVista) return Entra(Estado::VaAPosicion);
  if (marcha == EstadoMovimiento::Completado) return Entra(Estado::Ataca);
  meta = lugarVisto;
  Acosa();
}

void ComporDoberman::SigueOteando() {
  constexpr std::array kVueltas{120.0, 120.0, -135.0, 135.0};
  if (static_cast<size_t>(vueltas) == kVueltas.size()) return Descansa();
  Gira(kVueltas[static_cast<size_t>(vueltas++)]);
}

void ComporDoberman::SigueAtacando() {
  if (animacion.EnMarcha()) {
    if (animacion.EsFrameEvento()) {
      Acosa();
      Muerde();
    }
    return;
  }
  Muerde();
  animacion.Parar();
  if (enemigoALaVista)
    IntentaPerseguir();
  else
    Entra(Estado::VaAPosicion);
}

void ComporDoberman::SigueComiendo() {
  if (!animacion.EnMarcha()) Anima(ANIM_COMER);
  if (cuentaAtras > 0) {
    --cuentaAtras;
    return;
  }
  if (comidaNarcotizada)
    Entra(Estado::Narcotizado);
  else
    Descansa();
}

// --- What it does ---

void ComporDoberman::Acosa() {
  dueno->marcas |= kMarcaFieraAtacando;
  if (objetivo) objetivo->Mensaje(CodigoMensaje::ACOSADO_POR_ANIMAL, *dueno);
}

void ComporDoberman::Muerde() {
  if (std::exchange(mordido, true) || !objetivo) return;
  if (fauna::Distancia2(dueno->GetLugar(), objetivo->GetLugar()) < alcanceMordisco2)
    fauna::Muerde(*dueno, *objetivo, TipoImpacto::Perro);
}

void ComporDoberman::Ladra() {
  EmiteRuidoYSonido(kLadridoGuardian, dueno->GetLugar(), dueno, fauna::kVolumen);
}

void ComporDoberman::Gira(double grados) {
  Para();
  movimiento.Girar(dueno->GetAngulo() + mates::DeGrados(grados));
}

void ComporDoberman::Anima(IdAnimacion id) {
  animacion.Parar();
  animacion.Lanzar(id);
}

void ComporDoberman::PonIcono(IconoExpresion icono) {
  if (dueno->animador) dueno->animador->PonIconoExpresion(icono);
}
