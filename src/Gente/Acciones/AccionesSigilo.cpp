#include "Gente/Acciones/AccionesSigilo.h"

#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using enum VerboOrden;

const operandos::Borde* BordeDe(const Orden& orden) {
  const auto* a = std::get_if<operandos::Borde>(&orden.operandos);
  return a && a->borde ? a : nullptr;
}

PosicionMundo AnteLaPared(const operandos::Borde& a) {
  constexpr float kSeparacion = 12;
  const BordeSector& borde = *a.borde;
  return {
      borde.sector->EnSuelo(borde.PuntoInterior(borde.PuntoMasCercano(EnPlanta(a.punto.punto)), kSeparacion)),
      borde.sector};
}

constexpr FilaActuar kEmpujar{.accion = {IdAccion::Empujar},
                              .gestos = {ANIM_EMPUJAR, ANIM_EMPUJAR_EN_TIERRA, ANIM_EMPUJAR_ENEMIGO_EN_TIERRA,
                                         ANIM_EMPUJAR_EN_TIERRA_A_EN_TIERRA},
                              .alEmpezar = CodigoMensaje::EMPIEZA_EMPUJE,
                              .efecto = CodigoMensaje::EMPUJAR,
                              .alRomperse = CodigoMensaje::TERMINA_EMPUJE};

}  // namespace

// --- Against a wall ---

void AUIrPegaoAPared::Empieza() {
  MotorPeaton* peaton = Peaton();
  const operandos::Borde* a = BordeDe(orden);
  if (!peaton) return;
  if (a && orden.verbo == VES_SOBRE_PARED && peaton->GetModo() == MODO_PEGADO_PARED) {
    pared = a->borde;
    peaton->AndaPegadoAPared(a->punto.punto);
    return Entra(Fase::Mantenida);
  }
  peaton->SalDeEstadoFisico();
  const PosicionMundo meta = a ? AnteLaPared(*a) : Punto() ? *Punto() : PosicionMundo();
  EntraSi(meta.sector && compor->IrAPos(meta, orden.modificador), Fase::Yendo);
}

void AUIrPegaoAPared::Llega(MotorPeaton& peaton) {
  if (!BordeDe(orden)) return Acaba();
  pared = BordeDe(orden)->borde;
  peaton.PegateAPared(*pared);
}

void AUIrPegaoAPared::Terminar(MotivoFin motivo) {
  if (fase == Fase::Mantenida && Peaton()) Peaton()->Para();
  AccionFases::Terminar(motivo);
}

void AUIrPegaoAPared::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (Actor().estadoFisico == EstadoFisico::PegadoPared) estado.paredActual = pared;
}

void AUIrPegaoAPared::Serializa(FlujoMemoria& flujo) {
  AccionModoMotor::Serializa(flujo);
  SerializaRef(flujo, pared);
}

void AUGolpearPared::Empieza() {
  const operandos::Borde* a = BordeDe(orden);
  if (!a) return;
  const bool desdeLaPared =
      orden.verbo == GOLPEA_PARED_DESDE_PARED || orden.verbo == GOLPEA_FUERTE_PARED_DESDE_PARED;
  if (desdeLaPared && Actor().estadoFisico == EstadoFisico::PegadoPared)
    return Golpea(ANIM_GOLPEAR_PARED_DESDE_PARED);
  EntraSi(compor->IrAPosYGirar(AnteLaPared(*a), geometria::Rumbo(a->borde->Normal() * -1), orden.modificador),
          Fase::Yendo);
}

void AUGolpearPared::Golpea(IdAnimacion gesto) {
  compor->LanzarAnimacion(gesto);
  Entra(Fase::Actuando);
}

void AUGolpearPared::Actualizar() {
  if (fase == Fase::Saliendo) {
    if (!compor->GetAnimacion().EnMarcha()) {
      Deshace();
      Acaba();
    }
  } else if (fase == Fase::Actuando) {
    if (++ticks; !TocaEfecto()) return;
    const bool fuerte = orden.verbo == GOLPEA_FUERTE_PARED || orden.verbo == GOLPEA_FUERTE_PARED_DESDE_PARED;
    EmiteRuidoYSonido(fuerte ? TipoRuido::PUFU : TipoRuido::PUNE, Actor().GetLugar(), &Actor());
    Entra(Fase::Saliendo);
  } else if (compor->GetEstadoMovimiento() == EstadoMovimiento::Completado) {
    Golpea(Actor().estadoFisico == EstadoFisico::Agachado ? ANIM_GOLPEAR_PARED_EN_TIERRA
                                                          : ANIM_GOLPEAR_PARED);
  } else if (compor->GetEstadoMovimiento() != EstadoMovimiento::EnMarcha) {
    Acaba();
  }
}

void AUGolpearPared::Deshace() {
  if (fase != Fase::Yendo) compor->PararAnimacion();
}

// --- At somebody's back ---

PosicionMundo EspaldaDe(const Bicho& bicho) {
  constexpr float kDetras = 25;
  Sector* sector = bicho.GetSector();
  if (!sector) return {};
  const Punto2 aqui = EnPlanta(bicho.GetPosicion()),
               punto = aqui - geometria::Direccion(bicho.GetAngulo()) * kDetras;
  sector = sector->escenario->GetSectorAlFinalDeSegmento(aqui, punto, sector);
  return sector && sector->Es(Sector::kTransitable) ? PosicionMundo{sector->EnSuelo(punto), sector}
                                                    : PosicionMundo();
}

void AUPegarseABicho::Empieza() {
  const PosicionMundo espalda = Objetivo() ? EspaldaDe(*Objetivo()) : PosicionMundo();
  EntraSi(espalda.sector && compor->IrAPos(espalda, orden.modificador), Fase::Yendo);
}

void AUPegarseABicho::Actualizar() {
  const EstadoMovimiento como = compor->GetEstadoMovimiento();
  if (!Objetivo() || Objetivo()->estado & Bicho::kFueraDeJuego) return Terminar(MotivoFin::OtraOrden);
  if (como == EstadoMovimiento::EnMarcha) return;
  if (como == EstadoMovimiento::Completado && compor->PegarseACulo(*Objetivo()))
    return Entra(Fase::Mantenida);
  Terminar(MotivoFin::OtraOrden);
}

bool AUPegarseABicho::ProcesarOrden(const Orden& nueva) {
  if (nueva.verbo != ROBA) return AccionFases::ProcesarOrden(nueva);
  if (fase == Fase::Mantenida && Objetivo()) compor->AbreInventario(Objetivo(), nueva.jugador);
  return true;
}

void AUPegarseABicho::Deshace() {
  if (Objetivo() == compor->GetExaminado() && compor->InventarioAbierto()) compor->CierraInventario();
}

void AUPegarseABicho::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (fase == Fase::Mantenida) estado.bichoPegado = Objetivo();
}

AUEmpujar::AUEmpujar() : AccionActuar(kEmpujar) {}

void AUEmpujar::HazEfecto(Bicho& objetivo) {
  AccionActuar::HazEfecto(objetivo);
  if (Objetivo()) Objetivo()->Mensaje(CodigoMensaje::TERMINA_EMPUJE, Actor());
}
