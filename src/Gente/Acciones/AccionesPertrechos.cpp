#include "Gente/Acciones/AccionesPertrechos.h"

#include "Cosas/Armas/Blancos.h"
#include "Cosas/Armas/ComporExplosivos.h"
#include "Cosas/Armas/ComporFuegos.h"
#include "Cosas/Armas/ComporObjetosMision.h"
#include "Cosas/Armas/EfectoAccion.h"
#include "Cosas/Armas/MinaSubmarina.h"
#include "Cosas/Armas/Montones.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Peaton/TablaVariacionAndar.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"

namespace {

using enum VerboOrden;

constexpr FilaActuar kSoplete{.accion = {IdAccion::UsarSoplete},
                              .gestos = FilaActuar::De(ANIM_USAR_SOPLETE, ANIM_USAR_SOPLETE_EN_TIERRA)};
constexpr FilaActuar kNarcotizar{.accion = {IdAccion::Narcotizar},
                                 .gestos = FilaActuar::De(ANIM_COGER, ANIM_COGER_EN_TIERRA)};
constexpr FilaActuar kMinaMarina{
    .accion = {.id = IdAccion::DesactivarMinaMarina, .clasesUsables = kUsoMinaMarina},
    .gestos = FilaActuar::De(ANIM_DESACTIVAR_MINA_SUBMARINA),
    .efecto = CodigoMensaje::DESACTIVA_EXPLOSIVO};

template <class Datos>
Datos* DatosLlevados(const Bicho& portador, TipoBicho tipo) {
  const Bicho* objeto = portador.BuscaObjetoDeTipo(tipo);
  return objeto ? objeto->Datos<Datos>() : nullptr;
}

bool SobraUno(const DatosConUso* datos) { return datos && datos->unidades > (datos->usado ? 0 : 1); }

DatosLanzallamas* Cargado(const Bicho& portador) {
  auto* datos = DatosLlevados<DatosLanzallamas>(portador, TipoBicho::LANZALLAMAS);
  return datos && datos->unidades > 0 ? datos : nullptr;
}

void Narcotiza(Bicho& a, Bicho& b) {
  if (!NarcoticoAplicable(a, b)) return;
  Bicho &pastillas = a.tipo == TipoBicho::NARCOTICOS ? a : b, &cebo = &pastillas == &a ? b : a;
  pastillas.Datos<DatosConUso>()->usado |= cebo.tipo == TipoBicho::CAJADEBOTELLAS;
  cebo.Mensaje(CodigoMensaje::NARCOTIZA);
  GastaUnidad(pastillas);
}

}  // namespace

// --- The mine detector. Esperando: he takes it out. Saliendo: he puts it away. ---

void AUDetectarExplosivos::PonAndares(bool conDetector) const {
  if (MotorPeaton* piernas = PeatonDe(Actor()))
    piernas->SetVariacionAndar(conDetector ? IndiceVariacionAndar("VARIACION_ANDAR_DETECTOR") : 0,
                               MotivoAndar::CosaEnLaMano);
}

void AUDetectarExplosivos::Empieza() {
  if (orden.verbo == GUARDA_DETECTOR || !Actor().TieneObjetoDeTipo(TipoBicho::DETECTOR)) return;
  compor->PararMovimiento();
  compor->LanzarAnimacion(ANIM_SACAR_DETECTOR);
  PonAndares(true);
  Entra(Fase::Esperando);
}

void AUDetectarExplosivos::Anda() {
  if (Punto() && Punto()->sector) compor->IrAPos(*Punto(), false);
}

bool AUDetectarExplosivos::ProcesarOrden(const Orden& nueva) {
  if (nueva.verbo == DEJA_DE_IR) {
    orden = {};
    compor->DetenerMovimiento();
  } else if (nueva.verbo == GUARDA_DETECTOR) {
    compor->PararMovimiento();
    compor->LanzarAnimacion(ANIM_GUARDAR_DETECTOR);
    Entra(Fase::Saliendo);
  } else if (TablaVerboAccion(nueva.verbo) == GetIdAccion()) {
    orden = nueva;
    if (fase == Fase::Saliendo) Empieza();
    if (fase == Fase::Mantenida) Anda();
  } else {
    return false;
  }
  return true;
}

void AUDetectarExplosivos::Actualizar() {
  const auto* detector = DatosLlevados<DatosDetector>(Actor(), TipoBicho::DETECTOR);
  if (fase != Fase::Mantenida && compor->GetAnimacion().EnMarcha()) return;
  if (!detector || fase == Fase::Saliendo) return Terminar(MotivoFin::OtraOrden);
  if (fase == Fase::Esperando) {
    compor->PararAnimacion();
    Entra(Fase::Mantenida);
    Anda();
  }
  // Where he was going he might step on what he has just found.
  for (Bicho* mina : mundo->Bichos()) {
    if ((mina->tipo != TipoBicho::MINA && mina->tipo != TipoBicho::MINACONTRACARRO) || mina->GetPortador() ||
        mina->GetEscenario() != Actor().GetEscenario() ||
        LongitudCuadrada(mina->GetPosicion() - Actor().GetPosicion()) >= detector->radioCuadrado)
      continue;
    const auto* const carga = mina->Datos<DatosCarga>();
    const bool nueva = carga && !carga->descubierta;
    mina->Mensaje(CodigoMensaje::EXPLOSIVO_DETECTADO, Actor());
    if (nueva && MinaDesactivable(*mina)) ProcesarOrden({DEJA_DE_IR, false, orden.jugador, {}});
  }
}

void AUDetectarExplosivos::Deshace() {
  compor->PararAnimacion();
  PonAndares(false);
}

void AUDetectarExplosivos::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (Actor().TieneObjetoDeTipo(TipoBicho::DETECTOR)) estado.Aprende(Habilidad::Detector);
}

// --- The blowtorch ---

bool SopleteQuema(const Bicho& personaje) {
  return SobraUno(DatosLlevados<DatosConUso>(personaje, TipoBicho::SOPLETE));
}

AUUsarSoplete::AUUsarSoplete() : AccionConObjeto(kSoplete, TipoBicho::SOPLETE, Habilidad::Soplete) {}

IdAnimacion AUUsarSoplete::Gesto(const Bicho& objetivo) const {
  if (!Quema()) return AccionActuar::Gesto(objetivo);
  return compor->GetAgachado() == Postura::Agachado ? ANIM_DISPARAR_SOPLETE_EN_TIERRA : ANIM_DISPARAR_SOPLETE;
}

void AUUsarSoplete::HazEfecto(Bicho& objetivo) {
  auto* cargas = DatosLlevados<DatosConUso>(Actor(), TipoBicho::SOPLETE);
  if (!cargas || (Quema() && !SobraUno(cargas))) return;
  cargas->usado |= !Quema();
  GastaUnidad(*Herramienta());
  if (Quema())
    EnviaImpacto(objetivo,
                 {.impacto = Impacto(TipoImpacto::Fuego), .atacante = &Actor(), .lugar = Actor().GetLugar()});
  else
    objetivo.Mensaje(CodigoMensaje::ABRE_CON_SOPLETE, Actor());
}

// --- The flame-thrower. Esperando: he draws it. Saliendo: he puts it away. ---

void AULanzallamas::Gesto(IdAnimacion dePie, IdAnimacion agachado, IdAnimacion asomado) const {
  compor->LanzarGesto(Actor().GetObjetoUsado(Bicho::Uso::Ventana)  ? asomado
                      : compor->GetAgachado() == Postura::Agachado ? agachado
                                                                   : dePie);
}

void AULanzallamas::Empieza() {
  if ((orden.verbo != DESENFUNDA_LANZALLAMAS && orden.verbo != DISPARA_LANZALLAMAS) || !Cargado(Actor()))
    return;
  compor->PararMovimiento();
  compor->SetEnAccion(true);
  Gesto(ANIM_DESENFUNDAR_LANZALLAMAS, ANIM_DESENF_LANZALL_EN_TIERRA, ANIM_VENTANA_DESENF_LANZALL);
  if (Punto()) compor->GirarHaciaPos(Punto()->punto);
  Entra(Fase::Esperando);
}

bool AULanzallamas::ProcesarOrden(const Orden& nueva) {
  const VerboOrden verbo = nueva.verbo;
  if (verbo != APUNTA_A_DIRECCION && verbo != DEJA_DE_IR && TablaVerboAccion(verbo) != GetIdAccion())
    return false;
  if (verbo == APUNTA_A_DIRECCION && fase == Fase::Saliendo) return true;
  if (verbo != APUNTA_A_DIRECCION) orden = nueva;
  if (verbo == ENFUNDA_LANZALLAMAS) {
    Apaga();
    Gesto(ANIM_ENFUNDAR_LANZALLAMAS, ANIM_ENF_LANZALL_EN_TIERRA, ANIM_VENTANA_ENF_LANZALL);
    Entra(Fase::Saliendo);
  } else if (fase == Fase::Saliendo) {
    Empieza();
  } else if (const auto* hacia = std::get_if<operandos::Punto>(&nueva.operandos)) {
    compor->GirarHaciaPos(hacia->punto.punto);
  }
  return true;
}

void AULanzallamas::Actualizar() {
  if (fase != Fase::Mantenida) {
    if (compor->GetAnimacion().EnMarcha()) return;
    return fase == Fase::Saliendo ? Terminar(MotivoFin::OtraOrden) : Entra(Fase::Mantenida);
  }
  if (!Cargado(Actor())) {
    ProcesarOrden({ENFUNDA_LANZALLAMAS, false, orden.jugador, {}});
    return;
  }
  if (orden.verbo != DISPARA_LANZALLAMAS) return Apaga();
  // He turns before he opens up, or he would sweep over whoever stands beside him.
  if (llama || compor->GetEstadoMovimiento() != EstadoMovimiento::EnMarcha) Quema();
}

void AULanzallamas::Quema() {
  DatosLanzallamas& arma = *Cargado(Actor());
  if (!llama || !compor->GetAnimacion().EnMarcha())
    Gesto(ANIM_DISPARAR_LANZALLAMAS, ANIM_DISP_LANZALL_EN_TIERRA, ANIM_VENTANA_DISP_LANZALL);
  if (!llama) llama = ComporLlama::Crea(Actor(), arma);
  if (!llama) {
    orden = {};
    return;
  }
  ComporLlama::SigueA(Actor(), *llama);
  --arma.unidades;
}

void AULanzallamas::Apaga() {
  if (llama) mundo->EliminaBicho(*llama);
  llama = nullptr;
}

void AULanzallamas::Deshace() {
  Apaga();
  compor->PararAnimacion();
  compor->SetEnAccion(false);
}

void AULanzallamas::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  AccionFases::ActualizaEstadoDueno(estado);
  if (Cargado(Actor())) estado.Aprende(Habilidad::Lanzallamas);
  if (fase == Fase::Mantenida) estado.accion |= EstadoPersonaje::kApuntando;
}

void AULanzallamas::Serializa(FlujoMemoria& flujo) {
  AccionFases::Serializa(flujo);
  SerializaRef(flujo, llama);
}

// --- Pills ---

bool NarcoticoAplicable(const Bicho& a, const Bicho& b) {
  if (a.tipo != TipoBicho::NARCOTICOS) return b.tipo == TipoBicho::NARCOTICOS && NarcoticoAplicable(b, a);
  const auto* pastillas = a.Datos<DatosConUso>();
  if (const auto* caja = b.Datos<DatosCajaDeBotellas>()) return pastillas && !caja->narcotizada;
  return (b.tipo == TipoBicho::BOTELLA || b.tipo == TipoBicho::COMIDA_PERRO) && SobraUno(pastillas);
}

AUNarcotizar::AUNarcotizar() : AccionConObjeto(kNarcotizar, TipoBicho::NARCOTICOS, Habilidad::Ninguna) {}

void AUNarcotizar::Empieza() {
  const auto* dos = std::get_if<operandos::DosBichosInventario>(&orden.operandos);
  if (!dos) return AccionConObjeto::Empieza();
  const auto aMano = [this](const Bicho* objeto) {
    const Bicho* portador = objeto ? objeto->GetPortador() : nullptr;
    return portador && (portador == &Actor() || portador == compor->GetExaminado());
  };
  if (aMano(dos->bicho1) && aMano(dos->bicho2)) Narcotiza(*dos->bicho1, *dos->bicho2);
}

void AUNarcotizar::HazEfecto(Bicho& objetivo) {
  // It may have been taken on his way, or eaten.
  if (!objetivo.EsVisible() && objetivo.GetPortador() != &Actor()) return;
  if (Bicho* pastillas = Herramienta()) Narcotiza(*pastillas, objetivo);
}

// --- The throwing knife ---

void AULanzarCuchillo::Empieza() {
  const PosicionMundo* blanco = LugarApuntado();
  if (!blanco || !Actor().TieneObjetoDeTipo(TipoBicho::CUCHILLO)) return;
  compor->PararMovimiento();
  compor->GirarHaciaPos(blanco->punto);
  Entra(Fase::Girando);
}

void AULanzarCuchillo::Actualizar() {
  if (fase != Fase::Girando) return AccionDejar::Actualizar();
  if (compor->GetEstadoMovimiento() != EstadoMovimiento::EnMarcha)
    EmpiezaGesto(ANIM_LANZAR_CUCHILLO, ANIM_LANZAR_CUCHILLO_EN_TIERRA);
}

void AULanzarCuchillo::Deja() {
  if (const DummyBicho* doble = DobleALaVista(DuenoDelDoble()))
    IntentaAccion(RellenaCondicion(Ataque::ALIADO_LANZA_CUCHILLO_BICHO, Actor(), *doble));
  else if (Objetivo())
    IntentaAccion(RellenaCondicion(Ataque::ALIADO_LANZA_CUCHILLO_BICHO, Actor(), *Objetivo()));
  else if (Punto())
    IntentaAccion(RellenaCondicion(Ataque::ALIADO_LANZA_CUCHILLO_POS, Actor(), Punto()->punto));
}

// --- The underwater mine ---

AUDesactivarMinaMarina::AUDesactivarMinaMarina() : AccionActuar(kMinaMarina) {}

// He is its handler from the start, or it would go off as he comes up to it.
void AUDesactivarMinaMarina::Empieza() {
  if (Objetivo() && MinaSubmarinaIntacta(*Objetivo())) AccionActuar::Empieza();
  if (EstaEnCurso()) Objetivo()->Mensaje(CodigoMensaje::EMPIEZA_MANEJO, Actor());
}

void AUDesactivarMinaMarina::Deshace() {
  if (Objetivo()) Objetivo()->Mensaje(CodigoMensaje::TERMINA_MANEJO, Actor());
  AccionActuar::Deshace();
}
