// Its phases: Actuando, he gives himself up; Esperando, in the column; Yendo, to his cell; Mantenida, in it;
// Saliendo, he is free and gets up.
#include "Gente/Acciones/AUDetenido.h"

#include <algorithm>
#include <utility>

#include "Gente/Equipo/ComporUsuario.h"
#include "Gente/Patrullas/EntePatrulla.h"
#include "Gente/Patrullas/GestorCarceles.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

AUDetenido::AUDetenido()
    : AccionFases({.id = IdAccion::Detenido, .capacidades = EstadoPersonaje::kSeRinde}) {}
AUDetenido::~AUDetenido() = default;

void AUDetenido::Serializa(FlujoMemoria& flujo) {
  AccionFases::Serializa(flujo);
  Ente* ente = patrulla;
  SerializaRef(flujo, ente);
  patrulla = dynamic_cast<EntePatrulla*>(ente);
  if (flujo.Desde(7)) SerializaRef(flujo, puerta);
}

void AUDetenido::IniciaPorMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo == CodigoMensaje::INTERACTUAR) return QuedaLibre();
  patrulla = parametro.Como<EntePatrulla>();
  Inicia({});
}

void AUDetenido::Empieza() {
  if (!patrulla) return;
  Bicho& preso = Actor();
  compor->PararMovimiento();
  compor->Armas().QuitaArma();
  if (compor->GetAgachado() != Postura::Normal) compor->CambiarPostura(Postura::Normal);
  preso.enAccion = false;
  preso.marcas |= kMarcaDetenido;
  preso.estado |= Bicho::kInofensivo;
  preso.mascaraInterfaz |= kRasgoInteractuable;
  compor->HazIrreconocible();
  compor->LanzarAnimacion(ANIM_AUTODETENERSE);
  Entra(Fase::Actuando);
}

void AUDetenido::Actualizar() {
  const bool gesticula = compor->GetAnimacion().EnMarcha();
  const bool anda = compor->GetEstadoMovimiento() == EstadoMovimiento::EnMarcha;
  if (fase == Fase::Yendo) CierranTrasEl();
  if (fase == Fase::Saliendo) {
    if (gesticula) return;
    compor->PararAnimacion();
    Acaba();
  } else if (!(Actor().marcas & kMarcaDetenido)) {
    Terminar(MotivoFin::OtroMensaje);
  } else if (fase == Fase::Yendo && !anda) {
    if (PosicionNombrada* celda = Actor().GetPosicionAsignada()) celda->Ocupa();
    Actor().estado |= Bicho::kDesvalido;  // with nobody left outside, the mission is lost
    compor->LanzarAnimacion(ANIM_AUTODETENIDO);
    Entra(Fase::Mantenida);
  } else if (fase == Fase::Actuando && !gesticula && !anda) {
    compor->PararAnimacion();
    Entra(Fase::Esperando);
  } else if (fase == Fase::Esperando && (!patrulla || patrulla->SinSoldados())) {
    Terminar(MotivoFin::OtroMensaje);
  }
}

bool AUDetenido::ProcesarOrden(const Orden&) { return fase != Fase::Saliendo; }

bool AUDetenido::RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  switch (codigo) {
    case PATRULLA_ACABADO:
      if (auto* consulta = parametro.Como<ConsultaAcabado>())
        consulta->acabado =
            fase == Fase::Esperando && compor->GetEstadoMovimiento() != EstadoMovimiento::EnMarcha;
      return true;
    case PATRULLA_ORDEN:
    case PATRULLA_ORDEN_BICHO:
    case PATRULLA_VE_A_PUNTO:
    case PATRULLA_VE_A_PUNTO_ENCARADO:
      if (fase == Fase::Esperando && patrulla && !(Actor().estado & Bicho::kFueraDeJuego))
        Obedece(codigo, parametro.Como<const OrdenPatrulla>());
      return true;
    case SUELTA_RETENIDO:
      Terminar(MotivoFin::OtroMensaje);
      QuedaLibre();
      return true;
    default: return AccionFases::RecibeMensaje(codigo, parametro);
  }
}

// Whatever the patrol tells its soldiers that isn't a place to go to, he stands still for.
void AUDetenido::Obedece(CodigoMensaje codigo, const OrdenPatrulla* mandato) {
  if (!mandato) return compor->PararMovimiento();
  if (codigo == CodigoMensaje::PATRULLA_ORDEN_BICHO) return VaALaCelda(mandato->carcel);
  if (codigo == CodigoMensaje::PATRULLA_VE_A_PUNTO_ENCARADO) {
    compor->IrAPosYGirar(mandato->lugar, mandato->angulo, mandato->corre);
    return;
  }
  const float paso =
      mandato->tipo == TipoOrden::Marcha
          ? mandato->PasoAcotado(patrulla->SeparacionFilas(compor->LongitudCamino(mandato->lugar)))
          : mandato->Velocidad();
  if (paso > 0)
    compor->IrAPosConVelocidad(mandato->lugar, paso, mandato->corre);
  else
    compor->PararMovimiento();
}

// In a prison that is full he stays at its door.
void AUDetenido::VaALaCelda(int32_t carcel) {
  DejaLaColumna();
  compor->PararMovimiento();
  // Setting out gives up whatever place he had, and so he takes this one after that.
  if (PosicionNombrada* celda = mundo->Caminos().carceles->CeldaLibre(carcel);
      celda && compor->IrAPosYGirar(celda->lugar, celda->angulo, false))
    Actor().OcupaPosicion(*celda);
  Entra(Fase::Yendo);
}

// A locked door locks again, unless that would shut the squad's lock picks in, by which alone it opens.
void AUDetenido::CierranTrasEl() {
  constexpr float kHolgura = 30;
  const Sector* const sector = Actor().GetSector();
  Bicho* const aqui = sector && sector->Es(Sector::kPuertaInterior) ? mundo->BichoEnSector(*sector) : nullptr;
  if (puerta && puerta != aqui &&
      LongitudCuadrada(puerta->GetPosicion() - Actor().GetPosicion()) > kHolgura * kHolgura) {
    const auto* const datos = puerta->Datos<DatosPuertaSector>();
    const auto laAbriria = [](const Bicho* preso) {
      return preso->personaje && preso->personaje->Sabe(Habilidad::Ganzua);
    };
    if (datos &&
        !(datos->bloqueada && std::ranges::any_of(mundo->Caminos().carceles->PresosCon(Actor()), laAbriria)))
      puerta->Mensaje(CodigoMensaje::CIERRA_PUERTA);
    puerta = nullptr;
  }
  if (aqui) puerta = aqui;
}

void AUDetenido::DejaLaColumna() {
  if (EntePatrulla* suya = std::exchange(patrulla, nullptr)) suya->SacaDeFormacion(Actor());
}

void AUDetenido::QuedaLibre() {
  compor->LanzarAnimacion(ANIM_LEVANTARSE_DE_AUTODETENIDO);
  Entra(Fase::Saliendo);
}

void AUDetenido::Deshace() {
  compor->PararAnimacion();
  if (fase == Fase::Saliendo) return;
  DejaLaColumna();
  Bicho& preso = Actor();
  preso.LiberaPosicion();
  preso.marcas &= ~kMarcaDetenido;
  preso.estado &= ~Bicho::kInofensivo;
  preso.mascaraInterfaz &= ~kRasgoInteractuable;
  if (preso.estado & Bicho::kFueraDeJuego) return;
  preso.estado &= ~Bicho::kDesvalido;
  compor->HazReconocible();
}
