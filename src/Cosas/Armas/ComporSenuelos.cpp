#include "Cosas/Armas/ComporSenuelos.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/Explosion.h"
#include "Cosas/Armas/LimitesInventario.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Caminos/FlagsCamino.h"

// --- The decoy ---

void ComporSenuelo::Calla(DatosSenuelo::Estado nuevo) {
  datos.estado = nuevo;
  TerminaRuidoYSonidoContinuos(zumbido);
}

void ComporSenuelo::QuitarDueno() {
  if (dueno && dueno->porEliminar) Calla(DatosSenuelo::Estado::Apagado);
  ComporObjeto::QuitarDueno();
}

void ComporSenuelo::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  using enum CodigoMensaje;
  using enum DatosSenuelo::Estado;
  if (codigo == ACTIVA_SENUELO && datos.estado == Apagado) {
    datos.estado = Encendido;
    IniciaRuidoYSonidoContinuos(TipoRuido::DECO, zumbido, dueno->GetLugar(), dueno, kVolumenArmas);
  } else if (codigo == METIDO_EN_CONTENEDOR || (codigo == DESACTIVA_SENUELO && datos.estado == Encendido)) {
    Calla(Apagado);
  } else if (codigo == IMPACTO) {
    Calla(Roto);
  }
}

void ComporSenuelo::SerializaCampos(FlujoMemoria& flujo) {
  SerializaIndice(flujo, datos.estado, DatosSenuelo::Estado::Roto, "a state of a decoy");
  zumbido.Serializa(flujo);
}

// --- The puppet ---

namespace {

Marcha MarchaDeMuneco(bool porDondeSea) {
  constexpr uint32_t kSiempre =
      FL_USA_TRANSFERS | FL_USA_ESCALAS | FL_USA_BARRAS | FL_USA_ENCARAMARSE | FL_USA_PUERTAS_INTERIORES;
  constexpr uint32_t kEnApuros = FL_USA_VALLAS | FL_USA_VALLAS_ESPECIALES |
                                 FL_USA_BUSQUEDA_ALTERNATIVA_SECTORES_SOLOAGACHADOS |
                                 FL_USA_SALTO_DE_ACANTILADOS | FL_USA_SALTO_DE_ACANTILADOS_A_AGUA;
  return {{Movilidad::Rata, kSiempre | (porDondeSea ? kEnApuros : 0), 15}, Postura::Agachado};
}

}  // namespace

bool ComporMuneco::AsignarDueno(Bicho& bicho) {
  if (!ComporObjeto::AsignarDueno(bicho)) return false;
  movimiento.AsignarDueno(bicho);
  bicho.estado |= Bicho::kCanijo | Bicho::kVelocidadesPrefijadas;
  return true;
}

void ComporMuneco::QuitarDueno() {
  if (dueno && dueno->porEliminar) TerminaRuidoYSonidoContinuos(chillido);
  movimiento.QuitarDueno();
  ComporObjeto::QuitarDueno();
}

void ComporMuneco::Entra(Estado nuevo) {
  if (estado == Estado::Distrayendo) {
    TerminaRuidoYSonidoContinuos(chillido);
    dueno->QuitaAnimLibre();
  }
  estado = nuevo;
  ticks = 0;
}

void ComporMuneco::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo == CodigoMensaje::SACADO_DE_CONTENEDOR) {
    amo = RosterAliados::GetBicho(Rol::Ratero);
    if (!amo) amo = parametro.Como<Bicho>();
  } else if (codigo == CodigoMensaje::METIDO_EN_CONTENEDOR) {
    if (Ocupado()) movimiento.Parar();
    Entra(Estado::Quieto);
    amo = nullptr;
  } else if (const auto* destino = parametro.Como<const PosicionMundo>();
             destino && codigo == CodigoMensaje::MUNECO_VE_A && dueno->motor) {
    Entra(Estado::Yendo);
    dueno->motor->SituaEn(dueno->GetLugar(), dueno->GetAngulo(), false);
    movimiento.IrAPos(*destino, MarchaDeMuneco(false));
  }
}

void ComporMuneco::Vuelve(bool porDondeSea) {
  if (!amo) amo = RosterAliados::GetBicho(Rol::Ratero);
  Entra(amo ? Estado::Volviendo : Estado::Quieto);
  if (amo) movimiento.IrAPuntoManejo(*amo, ModoAproximacion::General, MarchaDeMuneco(porDondeSea));
}

void ComporMuneco::Llega() {
  const bool llegado = movimiento.GetEstado() == EstadoMovimiento::Completado;
  if (dueno->motor) dueno->motor->Para();
  if (estado == Estado::Volviendo) {
    Entra(llegado ? Estado::Quieto : Estado::Esperando);
    // With no room for it in his backpack it waits at his feet.
    if (llegado && amo && (!amo->cuadriculaMochila || amo->CabeObjeto(*dueno))) amo->MeteObjeto(*dueno);
  } else if (llegado) {
    Entra(Estado::Distrayendo);
    IniciaRuidoYSonidoContinuos(TipoRuido::RATA, chillido, dueno->GetLugar(), dueno, kVolumenArmas);
    dueno->PideAnimLibre(ANIM_DISTRAER);
  } else {
    Vuelve(false);
  }
}

void ComporMuneco::Actualizar() {
  constexpr int32_t kEspera = 50;
  switch (estado) {
    case Estado::Quieto: break;
    case Estado::Yendo:
    case Estado::Volviendo: return movimiento.EnMarcha() ? movimiento.Actualizar() : Llega();
    case Estado::Distrayendo:
      return ticks < EnteroGlobal("TIEMPO_MUNECO_ACTIVO") ? void(++ticks) : Vuelve(false);
    case Estado::Esperando:
      if (ticks < kEspera) {
        ++ticks;
        return;
      }
      return amo && amo->estado & Bicho::kMuerto ? Entra(Estado::Quieto) : Vuelve(true);
  }
}

void ComporMuneco::SerializaCampos(FlujoMemoria& flujo) {
  SerializaIndice(flujo, estado, Estado::Volviendo, "a state of a puppet");
  flujo.Campo(ticks);
  chillido.Serializa(flujo);
  SerializaRef(flujo, amo);
  if (dueno) movimiento.Serializa(flujo, *dueno);
}
