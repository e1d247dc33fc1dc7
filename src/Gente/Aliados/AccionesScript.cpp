#include "Gente/Aliados/AccionesScript.h"

#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Peaton/Escalas.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Acciones/AccionActuar.h"
#include "Gente/Aliados/ComporAliadoScript.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Mundo.h"

namespace {}  // namespace

int32_t AccionScriptDeVerbo(VerboOrden verbo) {
  using enum VerboOrden;
  switch (verbo) {
    case VETE_A_PUNTO:
    case DEJA_DE_IR: return 1;
    case USA_ESCALA:
    case USA_ACCESO_A_ESCALA:
    case PAUSA_ESCALADA: return 2;
    case USA_TRANSFER: return 3;
    case AGACHATE:
    case LEVANTATE:
    case AGACHA_LEVANTA:
    case PONTE_DEPIE:
    case TUMBATE:
    case ARRODILLATE:
    case PARAPETATE_ABAJO:
    case PARAPETATE_DE_PIE: return 4;
    case MANDA_QUE_TE_SIGA:
    case MANDA_QUE_ESPERE: return 5;
    case USA_RADIO: return 6;
    case ABRE_CON_LLAVE:
    case ABRE_CIERRA_PUERTA_INTERIOR: return 7;
    case MONTA_VEHICULO: return 8;
    case ACTUAR_SOBRE: return 9;
    default: return 0;
  }
}

// --- What they share ---

ComporAliadoScript& AccionAliado::Aliado() const {
  return static_cast<ComporAliadoScript&>(*bicho->GetComportamiento());
}

Bicho* AccionAliado::Objetivo() const {
  const auto* operandos = std::get_if<operandos::Objetivo>(&orden.operandos);
  return operandos ? operandos->bicho.Get() : nullptr;
}

void AccionAliado::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(preparada);
  SerializaIndice(flujo, fase, Fase::Mantenida, "a phase of an action");
  ::Serializa(flujo, orden);
}

void AccionAliado::Inicia(const Orden& nueva) {
  orden = nueva;
  if (UsaHabitaculo* uso = bicho->usaHabitaculo.get();
      uso && uso->Dentro() && !uso->Saliendo() && orden.verbo == VerboOrden::VETE_A_PUNTO)
    uso->HacerAccionPredefinida(SalidaPredefinida::Andando, false);
  fase = Parte() ? Fase::Yendo : Fase::Ninguna;
}

bool AccionAliado::Parte() {
  return Objetivo() && Objetivo() != bicho &&
         Aliado().movimiento.IrAPuntoManejo(*Objetivo(), ModoAproximacion::General,
                                            Aliado().MarchaDe(orden.modificador));
}

void AccionAliado::Llega() {
  fase = Objetivo() ? Fase::Girando : Fase::Ninguna;
  if (Objetivo()) Aliado().movimiento.GirarHaciaPos(Objetivo()->GetPosicion());
}

void AccionAliado::HazEfecto(Bicho& objetivo) { objetivo.Mensaje(CodigoMensaje::ACTUA_SOBRE, *bicho); }

void AccionAliado::Actualizar() {
  ComporAliadoScript& aliado = Aliado();
  if (fase == Fase::Actuando) {
    if (aliado.animacion.EnMarcha()) return;
    fase = Fase::Ninguna;
    aliado.PararAnimacion();
    if (Objetivo()) HazEfecto(*Objetivo());
  } else if (aliado.movimiento.GetEstado() != EstadoMovimiento::Completado) {
    if (!aliado.movimiento.EnMarcha()) fase = Fase::Ninguna;
  } else if (fase == Fase::Yendo) {
    Llega();
  } else {
    fase = Fase::Actuando;
    if (fila.gesto != kSinAnimacion) aliado.animacion.Lanzar(fila.gesto);
  }
}

// A further order of its own starts it afresh without a halt.
bool AccionAliado::ProcesarOrden(const Orden& nueva) {
  if (fase != Fase::Yendo && fase != Fase::Girando) return false;
  if (nueva.verbo == VerboOrden::DEJA_DE_IR) {
    Aliado().movimiento.Detener();
    fase = Fase::Ninguna;
    return true;
  }
  if (AccionScriptDeVerbo(nueva.verbo) != fila.id) return false;
  Inicia(nueva);
  return true;
}

void AccionAliado::Terminar(MotivoFin) {
  if (fase == Fase::Actuando) Aliado().PararAnimacion();
  Aliado().movimiento.Parar();
  fase = Fase::Ninguna;
}

void AccionAliado::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  estado.clasesUsables |= fila.clasesUsables;
}

// --- Getting about ---

bool ASGoTo::Parte() {
  GestorMovimiento& movimiento = Aliado().movimiento;
  const auto* destino = std::get_if<operandos::Punto>(&orden.operandos);
  if (!destino || !destino->punto.sector) {
    movimiento.Detener();
    return false;
  }
  const Marcha marcha = Aliado().MarchaDe(orden.modificador);
  // Whoever has to get up first would only learn then that there is no way.
  const auto va = [&](const PosicionMundo& lugar) {
    return movimiento.CaminoAlMasCercano({&lugar, 1}, marcha) && movimiento.IrAPos(lugar, marcha);
  };
  if (va(destino->punto)) return true;
  const auto cerca =
      CorrigePosicionEnSectorPisable(destino->punto, *bicho, marcha.camino.movilidad, marcha.camino.flags);
  return (cerca && va(*cerca)) || movimiento.Acercarse(cerca.value_or(destino->punto), marcha) ||
         (cerca && movimiento.IrAPos(*cerca, marcha));
}

ASUsarEscala::ASUsarEscala() : AccionAliado({2, kUsoEscala | kUsoAccesoEscala}) {}

bool ASUsarEscala::Parte() {
  if (orden.verbo == VerboOrden::USA_ACCESO_A_ESCALA) return AccionAliado::Parte();
  const DatosEscala* escala = Objetivo() ? Objetivo()->Datos<DatosEscala>() : nullptr;
  if (!escala || !escala->usable) return false;
  const bool soloDesdeAbajo = escala->colgadaDeVentana || escala->destinoSubida.sector;
  return Aliado()
      .movimiento
      .IrAPosConPeticion(escala->abajo, soloDesdeAbajo ? escala->abajo : escala->arriba,
                         Aliado().MarchaDe(orden.modificador))
      .has_value();
}

void ASUsarEscala::Llega() {
  MotorPeaton* peaton = PeatonDe(*bicho);
  fase = peaton && Objetivo() ? Fase::Mantenida : Fase::Ninguna;
  if (!EstaEnCurso()) return;
  if (orden.verbo == VerboOrden::USA_ACCESO_A_ESCALA)
    peaton->Escalas().EntraPorAcceso(*Objetivo());
  else
    peaton->Escalas().Entra(*Objetivo(), true);
}

void ASUsarEscala::Actualizar() {
  if (fase != Fase::Mantenida) return AccionAliado::Actualizar();
  const MotorPeaton* peaton = PeatonDe(*bicho);
  if (!peaton ||
      (peaton->GetEstado() != EstadoMotor::EnMarcha && bicho->estadoFisico != EstadoFisico::Escalando))
    fase = Fase::Ninguna;
}

bool ASUsarEscala::ProcesarOrden(const Orden& nueva) {
  if (fase != Fase::Mantenida || nueva.verbo != VerboOrden::PAUSA_ESCALADA)
    return AccionAliado::ProcesarOrden(nueva);
  if (bicho->motor && bicho->estadoFisico == EstadoFisico::Escalando) bicho->motor->Para();
  return true;
}

// Whoever holds still comes down for the order that waits.
void ASUsarEscala::Terminar(MotivoFin motivo) {
  if (fase != Fase::Mantenida || motivo != MotivoFin::OtraOrden) return AccionAliado::Terminar(motivo);
  if (MotorPeaton* peaton = PeatonDe(*bicho); peaton && peaton->GetEstado() != EstadoMotor::EnMarcha)
    peaton->Escalas().Baja();
}

ASUsarTransfer::ASUsarTransfer() : AccionAliado({3, kUsoPuerta | kUsoVentana}) {}

bool ASUsarTransfer::Parte() {
  return Objetivo() && Aliado().movimiento.UsarTransfer(*Objetivo(), Aliado().MarchaDe(orden.modificador));
}

bool ASCambiarPostura::Parte() {
  const auto postura = [this] {
    switch (orden.verbo) {
      case VerboOrden::AGACHATE: return Postura::Agachado;
      case VerboOrden::AGACHA_LEVANTA:
        return Aliado().GetAgachado() == Postura::Normal ? Postura::Agachado : Postura::Normal;
      case VerboOrden::TUMBATE: return Postura::Tumbado;
      case VerboOrden::ARRODILLATE: return Postura::Arrodillado;
      case VerboOrden::PARAPETATE_ABAJO: return Postura::ParapetadoAbajo;
      case VerboOrden::PARAPETATE_DE_PIE: return Postura::ParapetadoDePie;
      default: return Postura::Normal;
    }
  };
  return Aliado().movimiento.CambiarPostura(postura());
}

void ASEntrarEnVehiculo::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (bicho->usaHabitaculo) estado.clasesMontables |= bicho->conducibles;
}

bool ASEntrarEnVehiculo::Parte() {
  return Objetivo() && bicho->usaHabitaculo &&
         Aliado().movimiento.IrAPuntoManejo(*Objetivo(), ModoAproximacion::Montar,
                                            Aliado().MarchaDe(orden.modificador));
}

void ASEntrarEnVehiculo::Llega() {
  fase = Fase::Ninguna;
  if (Objetivo() && bicho->usaHabitaculo) bicho->usaHabitaculo->EntrarEn(*Objetivo());
}

// --- Working things and people ---

void ASGuia::HazEfecto(Bicho& objetivo) {
  objetivo.Mensaje(orden.verbo == VerboOrden::MANDA_QUE_TE_SIGA ? CodigoMensaje::VEN_CON_MISIONERO
                                                                : CodigoMensaje::QUEDATE,
                   *bicho);
}

ASUsarRadio::ASUsarRadio() : AccionAliado({6, kUsarRadio.accion.clasesUsables, ANIM_HABLAR_WALKIE}) {}

ASAbrirPuertaInterior::ASAbrirPuertaInterior() : AccionAliado({7, kUsoPuertaSector, ANIM_ABRIR_PUERTA}) {}

bool ASAbrirPuertaInterior::Parte() {
  const auto* puerta = Objetivo() ? Objetivo()->Datos<DatosPuertaSector>() : nullptr;
  if (!puerta) return AccionAliado::Parte();
  return Aliado()
      .movimiento
      .IrAPosConPeticion(puerta->PuntoEspera(*bicho), puerta->PuntoPaso(*bicho),
                         Aliado().MarchaDe(orden.modificador))
      .has_value();
}

void ASAbrirPuertaInterior::HazEfecto(Bicho& objetivo) {
  if (bicho->TieneObjetoDeTipo(TipoBicho::LLAVE)) objetivo.Mensaje(CodigoMensaje::QUITA_CANDADO, *bicho);
  if (const auto* puerta = objetivo.Datos<DatosPuertaSector>())
    objetivo.Mensaje(puerta->abierta ? CodigoMensaje::CIERRA_PUERTA : CodigoMensaje::ABRE_PUERTA, *bicho);
}

bool ASActuarSobre::Preparar(const ElementoNotacion& definicion) {
  actuables.Lee(definicion);
  return AccionAliado::Preparar(definicion);
}

void ASActuarSobre::Serializa(FlujoMemoria& flujo) {
  AccionAliado::Serializa(flujo);
  actuables.Serializa(flujo);
}

void ASActuarSobre::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  estado.actuables = actuables.GetLista();
}
