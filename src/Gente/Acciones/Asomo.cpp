#include "Gente/Acciones/Asomo.h"

#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Escena/LugarDePaso.h"
#include "Mundo/Bicho/Avisos/Drama.h"
#include "Mundo/Bicho/Avisos/Seguimiento.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"

namespace {

Bicho::Uso UsoDe(const Bicho& paso) {
  switch (paso.tipo) {
    case TipoBicho::VENTANA: return Bicho::Uso::Ventana;
    case TipoBicho::PUERTA: return Bicho::Uso::Puerta;
    case TipoBicho::ESCALA: return Bicho::Uso::Escala;
    default: return Bicho::Uso::AccesoEscala;
  }
}

IdAnimacion GestoDeMirar(const Bicho& quien, const Bicho& paso) {
  switch (UsoDe(paso)) {
    case Bicho::Uso::Ventana:
      return quien.estadoFisico == EstadoFisico::EnFachada ? ANIM_FACHADA_MIRAR_VENTANA
                                                           : ANIM_MIRAR_POR_VENTANA;
    case Bicho::Uso::Puerta: return ANIM_MIRAR_POR_PUERTA;
    case Bicho::Uso::Escala: return ANIM_MIRAR_POR_ESCALA;
    default: return ANIM_MIRAR_POR_ACCESO_ESCALA;
  }
}

}  // namespace

bool Asoma(Bicho& quien, Bicho& paso) {
  Transfer* ventana = GetTransferDeBicho(&paso);
  const auto otroLado = LugarTras(paso);
  if (!otroLado || (ventana && ventana->EstaOcupado()) || !quien.OcupaObjeto(UsoDe(paso), paso)) return false;
  if (ventana) ventana->Ocupa();
  if (!quien.dummy) return true;
  if (ventana && ventana->conDummy) return ActivaDummyBicho(quien, paso);
  quien.dummy->ColocaEnLugar(otroLado->lugar, otroLado->angulo);
  quien.dummy->Activa();
  return true;
}

void MiraPor(Bicho& quien, Bicho& paso) {
  const IdAnimacion gesto = GestoDeMirar(quien, paso);
  quien.PideAnimLibre(gesto);
  if (quien.dummy && quien.dummy->animador) quien.dummy->animador->PideAnimLibre(gesto, -1, 1);
  EnsenaOtroLado(quien, paso);
}

void EnsenaOtroLado(Bicho& quien, Bicho& paso, TipoDrama como) {
  // The small viewer takes the pointer; where it couldn't be turned, that stays free to choose a way out.
  const auto otroLado = LugarTras(paso);
  if (otroLado && ConCamaraSubjetiva(otroLado->lugar))
    MuestraDrama(quien, como, paso);
  else
    VisorSigueABichoHaciaBicho(quien, paso);
}

void DejaDeAsomarse(Bicho& quien, Bicho& paso) {
  CancelaDrama(quien);
  quien.DejaObjeto(UsoDe(paso));
  if (Transfer* ventana = GetTransferDeBicho(&paso)) ventana->Libera(&quien);
  if (quien.dummy && quien.dummy->animador) quien.dummy->animador->QuitaAnimLibre();
  DesactivaDummyBicho(quien);
  CentraVisorEnBichoSiSeguido(quien);
}

// --- Of one who hangs ---

void AsomoColgado::Actualiza(Bicho& quien) {
  const EstadoMotor motor = quien.motor->GetEstado();
  if (!paso || motor == (asomado ? EstadoMotor::EnMarcha : EstadoMotor::Fallo)) return Termina(quien);
  if (asomado || motor != EstadoMotor::Hecho) return;
  if (!(asomado = Asoma(quien, *paso))) return Termina(quien);
  VisorMiraDesde(quien, *paso);
  MiraPor(quien, *paso);
}

void AsomoColgado::Termina(Bicho& quien) {
  if (std::exchange(asomado, false)) {
    if (!(quien.estado & Bicho::kFueraDeJuego)) quien.QuitaAnimLibre();  // else it is that of his fall
    if (paso)
      DejaDeAsomarse(quien, *paso);
    else
      DesactivaDummyBicho(quien);
  }
  paso = nullptr;
}

void AsomoColgado::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, paso);
  flujo.Campo(asomado);
}
