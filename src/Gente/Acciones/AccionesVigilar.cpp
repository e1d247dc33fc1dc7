#include "Gente/Acciones/AccionesVigilar.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Armas/Blancos.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Gente/Acciones/Asomo.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Gente/Soldados/Blanco.h"
#include "Mundo/Bicho/Avisos/Drama.h"
#include "Mundo/Bicho/Avisos/Seguimiento.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/MarcasIndefenso.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"

namespace {

using enum VerboOrden;

// The order by which he gets through from where he leans; NULO for any other.
VerboOrden Travesia(VerboOrden verbo, const Bicho& paso) {
  switch (verbo) {
    case SAL_DE_VENTANA_A_SUELO: return SALTA_POR_VENTANA_CON_IMPULSO;
    case SAL_DE_VENTANA_A_ESCALA: return SALTA_POR_VENTANA_A_ESCALA;
    case SAL_DE_VENTANA_A_FACHADA: return SALTA_POR_VENTANA_A_FACHADA;
    case SAL_DE_VENTANA_A_GANCHO: return SALTA_POR_VENTANA_A_GANCHO;
    case SAL_DE_VENTANA_A_CABLE: return SALTA_POR_VENTANA_A_CABLE;
    case CUELATE_POR_TRANSFER_ASOMADO:
      return paso.tipo == TipoBicho::VENTANA  ? CUELATE_POR_TRANSFER
             : paso.tipo == TipoBicho::PUERTA ? USA_TRANSFER
                                              : USA_ACCESO_A_ESCALA;
    default: return NULO;
  }
}

// Through anything but a window he only tosses things.
bool SeHaceAsomado(const Orden& orden, bool enVentana) {
  using enum IdAccion;
  const IdAccion accion = TablaVerboAccion(orden.verbo);
  if (!enVentana && accion != LanzarTabaco && accion != ComidaPerro && accion != UsarBotella) return false;
  switch (accion) {
    case DispararArma:
    case DispararRifle:
    case DispararRifleCorto:
    case DispararMetralleta:
    case DispararArpon:
    case Bazooka:
    case Lanzallamas:
    case LanzarCuchillo: return true;
    case LanzarGranada:
    case LanzarMolotov:
    case LanzarTabaco:
    case ComidaPerro:
    case UsarBotella:
      return orden.verbo != USA_BOMBA_HUMO && std::holds_alternative<operandos::Punto>(orden.operandos);
    default: return false;
  }
}

}  // namespace

// --- Leaning ---

void AccionAsomada::VeA(Bicho* cual) {
  paso = cual;
  EntraSi(cual && compor->IrAPuntoManejo(*cual, orden.modificador), Fase::Yendo);
}

void AccionAsomada::Actualizar() {
  if (fase == Fase::Mantenida) return Sigue();
  const EstadoMovimiento movimiento = compor->GetEstadoMovimiento();
  if (!paso || movimiento == EstadoMovimiento::Fallido) return Terminar(MotivoFin::OtraOrden);
  if (movimiento != EstadoMovimiento::Completado) return;
  if (fase == Fase::Yendo) {
    const Transfer* ventana = GetTransferDeBicho(paso);
    if (ventana)
      compor->Girar(ventana->AnguloDeUso());
    else
      compor->GirarHaciaPos(paso->GetPosicion());
    return Entra(Fase::Girando);
  }
  EntraSi(Asoma(Actor(), *paso), Fase::Mantenida);
  if (!EstaEnCurso()) return;
  VisorMiraDesde(Actor(), *paso);
  Llega();
}

bool AccionAsomada::Desenfunda(TipoArmaPersonaje arma) {
  if (!compor->Armas().SeleccionaArma(arma)) return false;
  compor->SetEnAccion(true);
  compor->Armas().Desenfunda();
  return true;
}

void AccionAsomada::Deshace() {
  if (fase != Fase::Mantenida) return;
  compor->Armas().QuitaArma();
  compor->PararAnimacion();
  compor->SetEnAccion(false);
  if (paso) DejaDeAsomarse(Actor(), *paso);
}

void AccionAsomada::Serializa(FlujoMemoria& flujo) {
  AccionFases::Serializa(flujo);
  SerializaRef(flujo, paso);
}

// --- To look ---

AUMirarPorTransfer::AUMirarPorTransfer()
    : AccionAsomada({.id = IdAccion::MirarPorTransfer, .clasesUsables = kUsoMirarPorVentana}) {}

void AUMirarPorTransfer::Empieza() {
  if (orden.verbo == ASOMATE_A_TRANSFER) VeA(Objetivo());
}

void AUMirarPorTransfer::Llega() { MiraPor(Actor(), *paso); }

bool AUMirarPorTransfer::AtacaAsomado(const Orden& nueva) {
  const bool enPuerta = Asomado() && Asomado()->tipo == TipoBicho::PUERTA;
  const bool enVentana = GetTransferDeBicho(Asomado());
  if ((!enVentana && !enPuerta) || !SeHaceAsomado(nueva, enVentana)) return false;
  ataque.Da(*compor, nueva);
  return true;
}

void AUMirarPorTransfer::Deshace() {
  ataque.Termina(*compor);
  AccionAsomada::Deshace();
}

void AUMirarPorTransfer::Serializa(FlujoMemoria& flujo) {
  AccionAsomada::Serializa(flujo);
  ataque.Serializa(flujo);
}

bool AUMirarPorTransfer::ProcesarOrden(const Orden& nueva) {
  if (AtacaAsomado(nueva)) return true;
  if (!Asomado() || Travesia(nueva.verbo, *paso) == NULO)
    return nueva.verbo == CENTRA_VENTANA_DRAMATICA || AccionAsomada::ProcesarOrden(nueva);
  orden = nueva;
  return true;
}

// Getting through is another action's business, to which he is handed as soon as he is back in.
void AUMirarPorTransfer::Sigue() {
  if (!paso) return Terminar(MotivoFin::OtraOrden);
  if (ataque.Actualiza(*compor)) {
    if (paso->tipo == TipoBicho::PUERTA) compor->GirarHaciaPos(paso->GetPosicion());
    Llega();
  }
  if (!Asomado()) return;  // his own shot may have been the end of him
  const Orden pasar{Travesia(orden.verbo, *paso), false, 0, operandos::Objetivo{paso}};
  if (pasar.verbo == NULO) return;
  Terminar(MotivoFin::OtraOrden);
  Actor().Mensaje(CodigoMensaje::ORDEN, pasar);
}

void AUMirarPorTransfer::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  AccionAsomada::ActualizaEstadoDueno(estado);
  if (Asomado()) estado.transferAsomado = paso;
}

// --- To shoot ---

void AUApuntarPorTransfer::Empieza() {
  const EstadoPersonaje& estado = *Actor().personaje;
  Bicho* ventana = orden.verbo == APUNTA_RIFLE_POR_VENTANA ? estado.transferAsomado.Get()
                   : orden.verbo == APUNTA_POR_TRANSFER    ? Objetivo()
                                                           : nullptr;
  if (GetTransferDeBicho(ventana) && estado.tieneRifleMira) VeA(ventana);
}

void AUApuntarPorTransfer::Llega() {
  if (!Desenfunda(TipoArmaPersonaje::RifleMira)) return Terminar(MotivoFin::OtraOrden);
  EnsenaOtroLado(Actor(), *paso, TipoDrama::Apuntando);
}

bool AUApuntarPorTransfer::ProcesarOrden(const Orden& nueva) {
  if (Asomado() && mira.ProcesarOrden(nueva, Actor())) {
    if (!mira.GetVentana()) EnsenaOtroLado(Actor(), *paso, TipoDrama::Apuntando);
    return true;
  }
  const bool tiro = nueva.verbo == DISPVENTANA_A_BICHO || nueva.verbo == DISPVENTANA_A_POSICION ||
                    nueva.verbo == DISPVENTANA_A_DUMMY;
  if (!tiro) return AccionAsomada::ProcesarOrden(nueva);
  if (Asomado()) orden = nueva, ticks = 0;
  return true;
}

void AUApuntarPorTransfer::Sigue() {
  constexpr int32_t kPaciencia = 50;  // ticks
  EstadoArmas& armas = compor->Armas();
  if (armas.GetFase() == EstadoArmas::Fase::Interrumpida) armas.Desenfunda();
  if (armas.GetFase() == EstadoArmas::Fase::EnMarcha) return;
  if (!paso || !armas.TieneMunicion()) return Terminar(MotivoFin::OtraOrden);
  const bool hecho = DuenoDelDoble() ? armas.DisparaADoble(*DuenoDelDoble())
                     : orden.verbo == DISPVENTANA_A_BICHO && Objetivo()
                         ? armas.DisparaABicho(*Objetivo())
                         : !Punto() || armas.DisparaAPunto(Punto()->punto);
  if (hecho || ++ticks >= kPaciencia) orden = {};
}

void AUApuntarPorTransfer::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (!Asomado()) return;
  estado.ventanaDisparo = paso;
  estado.ventanaMira = mira.GetVentana();
  estado.accion |= EstadoPersonaje::kApuntaPorTransfer;
}

void AUApuntarPorTransfer::Deshace() {
  mira.Saca(Actor());
  AccionAsomada::Deshace();
}

void AUApuntarPorTransfer::Serializa(FlujoMemoria& flujo) {
  AccionAsomada::Serializa(flujo);
  mira.Serializa(flujo);
}

// --- On guard ---

bool AUApostarse::Preparar(const ElementoNotacion& definicion) {
  vigilador.LeerDefinicion(definicion.GetHijo("VIGILADOR"));
  return AccionAsomada::Preparar(definicion);
}

void AUApostarse::Empieza() {
  if (orden.verbo == DESAPOSTATE || orden.verbo == DEJA_DE_VIGILAR_EN_VENTANA) return;
  if (orden.verbo == VIGILA_EN_VENTANA) {
    Bicho* ventana = Objetivo() ? Objetivo() : Actor().personaje->transferAsomado.Get();
    return VeA(GetTransferDeBicho(ventana) ? ventana : nullptr);
  }
  paso = nullptr;
  compor->PararMovimiento();
  if (Punto()) compor->GirarHaciaPos(Punto()->punto);
  Entra(Fase::Mantenida);
  Llega();
}

// Keeps watch with the weapon that he had in his hand last, or else the first that he has.
void AUApostarse::Llega() {
  using enum TipoArmaPersonaje;
  const TipoArmaPersonaje ultima = compor->Armas().GetTipoPedido();
  const bool sirve = ultima == Pistola || ultima == RifleCorto || ultima == Metralleta || ultima == Bazooka;
  if (!(sirve && Desenfunda(ultima)) && !Desenfunda(Pistola) && !Desenfunda(RifleCorto) &&
      !Desenfunda(Metralleta))
    return Terminar(MotivoFin::OtraOrden);
  if (paso) EnsenaOtroLado(Actor(), *paso);
  Actor().estado |= Bicho::kApostado;
  vigilador.AsignarDueno(Actor());
  vigilador.Barrer();
}

Bicho* AUApostarse::Enemigo() const {
  const Vista* vista = Actor().GetVistaActiva();
  if (!vista) return nullptr;
  for (const Avistamiento& visto : vista->BichosVistos())
    if (Bicho* otro = visto.bicho;
        otro && (otro->GetBandoInicial() == Bando::Aleman || EsRivalEnPie(*otro, Actor())) &&
        !(otro->marcas & kMarcasIndefenso) &&
        PuedeAccionarSobreBicho(*otro, Actor(), compor->Armas().GetTipoActual()))
      return otro;
  return nullptr;
}

void AUApostarse::Sigue() {
  EstadoArmas& armas = compor->Armas();
  vigilador.Actualizar();
  if (armas.GetFase() == EstadoArmas::Fase::Interrumpida) armas.Desenfunda();
  if (armas.GetFase() == EstadoArmas::Fase::EnMarcha ||
      compor->GetEstadoMovimiento() == EstadoMovimiento::EnMarcha)
    return;
  if (!armas.TieneMunicion()) return Terminar(MotivoFin::OtraOrden);
  Bicho* enemigo = Enemigo();
  if (!enemigo) return;
  if (!paso && !Encara(Actor(), enemigo->GetPosicion()))
    compor->GirarHaciaPos(enemigo->GetPosicion());
  else
    armas.DisparaABicho(*enemigo);
}

void AUApostarse::Deshace() {
  if (Actor().estado & Bicho::kApostado) {
    vigilador.Reposo();
    vigilador.EnderezaTorso();  // which its next tick would do
    Actor().SetVistaActiva(false);
    vigilador.QuitarDueno();
  }
  Actor().estado &= ~Bicho::kApostado;
  AccionAsomada::Deshace();
}

void AUApostarse::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (Asomado()) estado.transferPuesto = paso;
}

void AUApostarse::Serializa(FlujoMemoria& flujo) {
  AccionAsomada::Serializa(flujo);
  if (compor && compor->Dueno()) vigilador.Serializa(flujo, Actor());
}

// --- From afar. Esperando: he takes them out. Saliendo: he puts them away. ---

void AUPrismaticos::Pasa(Fase nueva, IdAnimacion dePie, IdAnimacion agachado) {
  Entra(nueva);
  compor->LanzarAnimacion(compor->GetAgachado() == Postura::Agachado ? agachado : dePie);
}

void AUPrismaticos::Empieza() {
  if (!Objetivo() || !Actor().TieneObjetoDeTipo(TipoBicho::PRISMATICOS)) return;
  compor->GirarHaciaPos(Objetivo()->GetPosicion());
  Entra(Fase::Girando);
}

void AUPrismaticos::Actualizar() {
  if (compor->GetEstadoMovimiento() == EstadoMovimiento::EnMarcha || compor->GetAnimacion().EnMarcha())
    return;
  Bicho* objetivo = Objetivo();
  if (fase == Fase::Saliendo || !objetivo) return Terminar(MotivoFin::OtraOrden);
  if (fase == Fase::Girando)
    return Pasa(Fase::Esperando, ANIM_SACAR_PRISMATICOS, ANIM_SACAR_PRISMATICOS_EN_TIERRA);
  if (fase == Fase::Esperando)
    MuestraDrama(Actor(),
                 objetivo->tipo == TipoBicho::VENTANA           ? TipoDrama::PrismaticosEnVentana
                 : objetivo->dummy && objetivo->dummy->Activo() ? TipoDrama::PrismaticosADoble
                                                                : TipoDrama::PrismaticosASoldado,
                 *objetivo);
  Pasa(Fase::Mantenida, ANIM_MIRAR_PRISMATICOS, ANIM_MIRAR_PRISMATICOS_EN_TIERRA);
}

bool AUPrismaticos::ProcesarOrden(const Orden& nueva) {
  if (nueva.verbo != GUARDA_PRISMATICOS || fase != Fase::Mantenida) return AccionFases::ProcesarOrden(nueva);
  CancelaDrama(Actor());
  Pasa(Fase::Saliendo, ANIM_GUARDAR_PRISMATICOS, ANIM_GUARDAR_PRISMATICOS_EN_TIERRA);
  return true;
}

void AUPrismaticos::Deshace() {
  CancelaDrama(Actor());
  compor->PararAnimacion();
}

void AUPrismaticos::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (Actor().TieneObjetoDeTipo(TipoBicho::PRISMATICOS)) estado.Aprende(Habilidad::Prismaticos);
}
