#include "Gente/Acciones/AccionesTrampas.h"

#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Armas/ComporSenuelos.h"
#include "Cosas/Armas/ComporTrampas.h"
#include "Cosas/Armas/Montones.h"
#include "Cosas/Decorado/Enseres.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Escenario.h"

// --- At a point ---

void AccionPoner::Empieza() {
  if (Objeto()) VeADestino();
}

void AccionPoner::VeADestino() {
  const PosicionMundo* destino = Destino();
  EntraSi(destino && destino->sector && compor->IrAPos(*destino, orden.modificador), Fase::Yendo);
}

void AccionPoner::Actualizar() {
  constexpr float kBrazo = 16;
  if (fase != Fase::Yendo) return AccionDejar::Actualizar();
  const PosicionMundo* destino = Destino();
  if (!destino || !destino->sector) return Terminar(MotivoFin::OtraOrden);
  if (destino->sector->escenario->indice == Actor().GetEscenario() &&
      LongitudCuadrada(destino->punto - Actor().GetPosicion()) <= kBrazo * kBrazo)
    return EmpiezaGesto(fila.dePie, fila.agachado);
  if (compor->GetEstadoMovimiento() == EstadoMovimiento::EnMarcha) return;
  OlvidaLoSiguiente();
  Terminar(MotivoFin::OtraOrden);
}

Bicho* AccionPoner::PonObjeto() const {
  Bicho* monton = Objeto();
  return monton && Destino() ? DejaUnidadEn(*monton, *Destino()) : nullptr;
}

void AccionPoner::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (Objeto()) estado.Aprende(fila.habilidad);
}

void AUPonerCepo::Deja() {
  if (Bicho* cepo = PonObjeto()) cepo->Mensaje(CodigoMensaje::ABRE_CEPO, Actor());
}

// --- The pit ---

Bicho* AUExcavarTrampaFoso::Objeto() const {
  Bicho* pala = AccionPoner::Objeto();
  const auto* usos = pala ? pala->Datos<DatosCantidad>() : nullptr;
  return usos && usos->unidades > 0 ? pala : nullptr;
}

void AUExcavarTrampaFoso::Empieza() {
  if (Punto() && Punto()->sector && Punto()->sector->Es(Sector::kEnterrable)) AccionPoner::Empieza();
}

void AUExcavarTrampaFoso::Deja() {
  if (Bicho* pala = Objeto(); pala && Punto() && ComporTrampaFoso::Excava(Actor(), *Punto()))
    GastaUnidad(*pala);
}

// --- The trip wire ---

void AUTenderTrampaCable::Empieza() {
  // Told again while he is at it, as by a double click, he still knows where the wire begins.
  if (marcado.sector || orden.verbo != VerboOrden::TIENDE_TRAMPA_CABLE) inicio = std::exchange(marcado, {});
  if (!Punto() || !Objeto()) return;
  if (orden.verbo == VerboOrden::RECUERDA_PUNTO_TRAMPA_CABLE)
    marcado = *Punto();
  else if (inicio.sector && Escenario::PasoRectoPosible(inicio.punto, Punto()->punto, inicio.sector, {}))
    VeADestino();
}

void AUTenderTrampaCable::Tensa(const PosicionMundo& hasta) const {
  constexpr Vector3 kAltura{0, 0, 15};
  const TramoCable tramo{{inicio.punto + kAltura, inicio.sector}, {hasta.punto + kAltura, hasta.sector}};
  trampa->Mensaje(CodigoMensaje::TENSA_CABLE, tramo);
}

void AUTenderTrampaCable::Deja() {
  if (!Punto()) return;
  if (trampa) {
    Tensa(*Punto());
    trampa->Mensaje(CodigoMensaje::CLAVA_PIQUETA, *Punto());
    trampa = nullptr;
    inicio = {};
    return;
  }
  trampa = PonObjeto();
  if (auto* datos = trampa ? trampa->Datos<DatosTrampaCable>() : nullptr) datos->tendedor = &Actor();
}

MotorPeaton* AUTenderTrampaCable::Retrocediendo() const {
  MotorPeaton* piernas = PeatonDe(Actor());
  return piernas && piernas->GetModo() == MODO_CABLE_GARFIO ? piernas : nullptr;
}

// Walks to the second end with his face to the first one, as with the rope of a hook.
void AUTenderTrampaCable::Retrocede() {
  MotorPeaton* piernas = PeatonDe(Actor());
  if (piernas && Punto()) piernas->EmpiezaCableGarfio(*Punto(), inicio);
  if (Retrocediendo())
    Entra(Fase::Yendo);
  else
    Terminar(MotivoFin::OtraOrden);
}

void AUTenderTrampaCable::Actualizar() {
  if (trampa && fase == Fase::Saliendo && !compor->GetAnimacion().EnMarcha()) {
    AccionPoner::Deshace();
    return Retrocede();
  }
  if (trampa && fase == Fase::Yendo) {
    Tensa(Actor().GetLugar());
    if (MotorPeaton* piernas = Retrocediendo()) {
      // Letting go would call off a gesture that begins in the same tick.
      if (piernas->GetEstado() != EstadoMotor::EnMarcha) piernas->TerminaCableGarfio();
      return;
    }
  }
  AccionPoner::Actualizar();
}

void AUTenderTrampaCable::Deshace() {
  AccionPoner::Deshace();
  if (MotorPeaton* piernas = Retrocediendo()) piernas->TerminaCableGarfio();
  Bicho* aMedias = trampa;
  trampa = nullptr;
  if (aMedias) Actor().MeteObjeto(*aMedias);
}

bool AUTenderTrampaCable::RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo != CodigoMensaje::CABLE_RETIRADO) return AccionPoner::RecibeMensaje(codigo, parametro);
  if (trampa && trampa == parametro.Como<Bicho>()) Terminar(MotivoFin::OtroMensaje);
  return true;
}

void AUTenderTrampaCable::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  const PosicionMundo& desde = EstaEnCurso() ? inicio : marcado;
  if (!desde.sector) return;
  estado.accion |= EstadoPersonaje::kPuntoTrampaCable;
  estado.puntoTrampaCable = desde;
}

void AUTenderTrampaCable::Serializa(FlujoMemoria& flujo) {
  AccionPoner::Serializa(flujo);
  for (PosicionMundo* lugar : {&marcado, &inicio}) ::Serializa(flujo, *lugar);
  SerializaRef(flujo, trampa);
}

Bicho* AUAsociarBombaATrampa::Trampa() const {
  const auto* dos = std::get_if<operandos::DosBichosPunto>(&orden.operandos);
  return dos ? dos->bicho2.Get() : nullptr;
}

const PosicionMundo* AUAsociarBombaATrampa::Destino() const {
  const auto* dos = std::get_if<operandos::DosBichosPunto>(&orden.operandos);
  if (!Trampa()) return nullptr;
  return dos->punto.sector ? &dos->punto : &Trampa()->GetLugar();
}

Bicho* AUAsociarBombaATrampa::Objeto() const {
  const auto* dos = std::get_if<operandos::DosBichosPunto>(&orden.operandos);
  const auto* cable = Trampa() ? Trampa()->Datos<DatosTrampaCable>() : nullptr;
  const bool puede = cable && cable->Admite(Actor()) && dos->bicho1 && dos->bicho1->GetPortador() == &Actor();
  return puede ? dos->bicho1.Get() : nullptr;
}

void AUAsociarBombaATrampa::Empieza() {
  AccionPoner::Empieza();
  if (EstaEnCurso()) Trampa()->Mensaje(CodigoMensaje::OCUPA_TRAMPA, Actor());
}

void AUAsociarBombaATrampa::Deja() {
  if (Bicho* explosivo = PonObjeto()) Trampa()->Mensaje(CodigoMensaje::ENGANCHA_EXPLOSIVO, *explosivo);
}

void AUAsociarBombaATrampa::Deshace() {
  AccionPoner::Deshace();
  if (Trampa()) Trampa()->Mensaje(CodigoMensaje::DESOCUPA_TRAMPA, Actor());
}

bool AUAsociarBombaATrampa::RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo != CodigoMensaje::TRAMPA_PERDIDA) return AccionPoner::RecibeMensaje(codigo, parametro);
  Terminar(MotivoFin::OtroMensaje);
  return true;
}

// --- Decoys ---

Bicho* AUPonerSenuelo::SenueloDe(const Bicho& personaje) {
  const Bicho* activador = personaje.BuscaObjetoDeTipo(TipoBicho::ACTIVADOR);
  const auto* mando = activador ? activador->Datos<DatosActivador>() : nullptr;
  const auto* suyo = UsuarioDe(personaje);
  const auto* accion =
      suyo ? dynamic_cast<const AUPonerSenuelo*>(suyo->BuscaAccion(IdAccion::PonerSenuelo)) : nullptr;
  Bicho* senuelo = mando && mando->senuelo ? mando->senuelo.Get() : accion ? accion->puesto.Get() : nullptr;
  return senuelo && !senuelo->GetPortador() ? senuelo : nullptr;
}

void AUPonerSenuelo::Serializa(FlujoMemoria& flujo) {
  AccionPoner::Serializa(flujo);
  SerializaRef(flujo, puesto);
}

void AUManejarSenuelo::Empieza() {
  const bool enciende = orden.verbo == VerboOrden::ACTIVA_SENUELO;
  if (Bicho* senuelo = AUPonerSenuelo::SenueloDe(Actor()))
    senuelo->Mensaje(enciende ? CodigoMensaje::ACTIVA_SENUELO : CodigoMensaje::DESACTIVA_SENUELO);
}

void AUUsarMuneco::Empieza() {
  muneco = Actor().BuscaObjetoDeTipo(TipoBicho::MUNECO);
  if (muneco && Punto() && Punto()->sector) EmpiezaGesto(ANIM_SOLTAR, ANIM_SOLTAR_EN_TIERRA);
}

void AUUsarMuneco::Deja() {
  if (muneco && Punto() && Actor().DejaObjetoEnSuelo(*muneco))
    muneco->Mensaje(CodigoMensaje::MUNECO_VE_A, *Punto());
}

// One that finds no way back mustn't hold him for ever.
void AUUsarMuneco::Actualizar() {
  constexpr int32_t kPaciencia = 1500;
  if (fase == Fase::Esperando) {
    const auto* suyo = muneco ? dynamic_cast<const ComporMuneco*>(muneco->GetComportamiento()) : nullptr;
    if (!suyo || !suyo->Ocupado() || ++ticks > kPaciencia) Acaba();
  } else if (fase == Fase::Saliendo && !compor->GetAnimacion().EnMarcha()) {
    Deshace();
    Entra(Fase::Esperando);
  } else {
    AccionDejar::Actualizar();
  }
}

void AUUsarMuneco::Serializa(FlujoMemoria& flujo) {
  AccionDejar::Serializa(flujo);
  SerializaRef(flujo, muneco);
}
