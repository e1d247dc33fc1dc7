#include "Gente/Acciones/AccionesAcrobacias.h"

#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Peaton/Escalas.h"
#include "Cuerpo/Peaton/Fachadas.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Acciones/AccionesAndar.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Avisos/Seguimiento.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosTrampolin.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/CuerdaEscena.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/LugaresBorde.h"

namespace {

using enum VerboOrden;

// The three kinds of climb all begin alike: inicio is on the top, and fin at the foot.
std::optional<operandos::Trepa> TrepaDe(const Orden& orden) {
  return std::visit(
      [](const auto& o) -> std::optional<operandos::Trepa> {
        if constexpr (requires { o.inicio, o.fin, o.fachada; })
          return operandos::Trepa{o.inicio, o.fin, o.fachada};
        return {};
      },
      orden.operandos);
}

DatosFachada* FachadaDeId(int32_t id) { return mundo->Geometria().fachadas.BuscaFachadaPorId(id); }

}  // namespace

// --- Under water ---

AUBucear::AUBucear() : AccionFases({.id = IdAccion::Bucear, .capacidades = EstadoPersonaje::kBucea}) {}

void AUBucear::IniciaPorMensaje(CodigoMensaje codigo, ParametroMensaje) {
  if (codigo == CodigoMensaje::HUNDETE) Inicia({SUMERGETE, false, 0, {}});
}

void AUBucear::Empieza() {
  if (const auto* teclas = std::get_if<operandos::Teclas>(&orden.operandos)) return Teclea(*teclas);
  switch (orden.verbo) {
    case SUMERGETE: return EntraSi(compor->Sumergirse(), Fase::Saliendo);
    case EMERGE:
    case EMERGE_A_ORILLA_EN_PUNTO: return EntraSi(compor->Emerger(), Fase::Saliendo);
    case BUCEA_A_PUNTO: return EntraSi(Punto() && compor->IrAPos(*Punto(), orden.modificador), Fase::Yendo);
    case USA_TRANSFER_SUMERGIDO:
      return EntraSi(Objetivo() && compor->UsarTransfer(*Objetivo(), orden.modificador), Fase::Yendo);
    case PARA_BUCEAR: return compor->PararMovimiento();
    case ASOMA_BUCEANDO:
      EntraSi(Actor().estadoFisico == EstadoFisico::Buceando, Fase::Esperando);
      return Asomado() ? VisorMiraSuperficie(Actor()) : void();
    default: return;
  }
}

void AUBucear::Teclea(const operandos::Teclas& t) {
  Motor* motor = Actor().motor.get();
  if (!motor || Actor().estadoFisico != EstadoFisico::Buceando) return;
  motor->ActivaControlDirecto({.giro = mates::DeGrados(10),
                               .avance = compor->VelocidadPostura(false),
                               .carrera = compor->VelocidadPostura(true)});
  const auto si = [](bool pulsada, uint32_t control) { return pulsada ? control : 0; };
  motor->AplicaControles(si(t.arriba, Motor::kAvanza) | si(t.izquierda, Motor::kIzquierda) |
                         si(t.derecha, Motor::kDerecha) | si(t.emerger, Motor::kAccion1) |
                         si(t.sumergir, Motor::kAccion2) | si(t.turbo, Motor::kCorrer));
  Entra(Fase::Mantenida);
}

// Keys come every tick, and must not stop him in between.
bool AUBucear::ProcesarOrden(const Orden& nueva) {
  const auto* teclas = fase == Fase::Mantenida ? std::get_if<operandos::Teclas>(&nueva.operandos) : nullptr;
  if (teclas) Teclea(*teclas);
  return teclas || AccionFases::ProcesarOrden(nueva);
}

void AUBucear::Actualizar() {
  constexpr int32_t kTicksSinTeclas = 25;
  if (fase == Fase::Mantenida || Asomado()) {
    if (Actor().estadoFisico != EstadoFisico::Buceando || (!Asomado() && ++ticks > kTicksSinTeclas)) {
      Deshace();
      Acaba();
    }
  } else if (const EstadoMovimiento como = compor->GetEstadoMovimiento();
             como != EstadoMovimiento::EnMarcha) {
    EntraSi(fase == Fase::Saliendo && VaALaOrilla() && como == EstadoMovimiento::Completado && Punto() &&
                compor->IrAPos(*Punto(), orden.modificador),
            Fase::Yendo);
    if (!EstaEnCurso()) AvisaVentanaCruzada(orden, Actor(), como);
  }
}

void AUBucear::Deshace() {
  if (fase == Fase::Mantenida) Actor().motor->DesactivaControlDirecto();
  if (Asomado()) CentraVisorEnBichoSiSeguido(Actor());
}

// --- Facades ---

AUTreparPared::AUTreparPared()
    : AccionColgada({.id = IdAccion::TreparPared,
                     .clasesUsables = kUsoFachada,
                     .capacidades = EstadoPersonaje::kTrepaFachadas | EstadoPersonaje::kTrepaConCrampones,
                     .accion2 = EstadoPersonaje::kAFachada}) {}

void AUTreparPared::Empieza() {
  const auto trepa = TrepaDe(orden);
  if (Obedece(orden) || !trepa || !FachadaDeId(trepa->fachada)) return;
  if (trepa->inicio.sector && trepa->fin.sector) {
    const auto cual = compor->IrAPosConPeticion(trepa->inicio, trepa->fin, orden.modificador);
    desdeArriba = cual == 0;
    return EntraSi(cual.has_value(), Fase::Yendo);
  }
  desdeArriba = !trepa->fin.sector;
  EntraSi(compor->IrAPos(desdeArriba ? trepa->inicio : trepa->fin, orden.modificador), Fase::Yendo);
}

void AUTreparPared::Llega(MotorPeaton& peaton) {
  const auto trepa = TrepaDe(orden);
  DatosFachada* fachada = trepa ? FachadaDeId(trepa->fachada) : nullptr;
  if (!fachada || !(fachada->opciones & DatosFachada::kEnJuego)) return Acaba();
  const auto* conValla = std::get_if<operandos::TrepaValla>(&orden.operandos);
  if (!desdeArriba)
    peaton.Fachadas().PegateDesdeAbajo(*fachada);
  else if (conValla && conValla->valla)
    peaton.Fachadas().PegatePorValla(*conValla->valla);
  else
    peaton.Fachadas().PegateDesdeArriba(*fachada);
  camino.Detiene();
  luego = Luego::Cruzar;
}

bool AUTreparPared::Ve(const Vector3& punto, int32_t id, bool baja, Luego despues) {
  DatosFachada* fachada = FachadaDeId(id);
  if (!fachada || !camino.IrAFachada(*Peaton(), punto, *fachada, baja)) return false;
  luego = despues;
  return true;
}

void AUTreparPared::VeAVentana(Bicho* cara) {
  const Transfer* ventana = GetTransferDeBicho(cara);
  const bool mira = orden.verbo == ASOMATE_A_TRANSFER_EN_PARED;
  if (ventana && Ve(ventana->puntoFachadaAlto, ventana->fachada, true, mira ? Luego::Nada : Luego::Entrar) &&
      mira)
    asomo.Pide(cara);
}

bool AUTreparPared::Obedece(const Orden& nueva) {
  MotorPeaton* peaton = Peaton();
  if (!peaton || !peaton->GetFachada() || TablaVerboAccion(nueva.verbo) != GetIdAccion()) return false;
  orden = nueva;
  Entra(Fase::Mantenida);
  camino.Detiene();
  luego = Luego::Nada;
  if (const auto* a = std::get_if<operandos::Fachada>(&orden.operandos)) {
    Ve(a->punto.punto, a->fachada, false, Luego::Nada);
  } else if (const auto* salida = std::get_if<operandos::PuntoFachada>(&orden.operandos)) {
    Ve(salida->punto, salida->fachada, true, Luego::Soltarse);
  } else if (const auto* pad = std::get_if<operandos::Entero>(&orden.operandos)) {
    // Right, up, left, down.
    const auto cuadrante = (static_cast<Angulo>(pad->valor) + mates::DeGrados(45)) >> 30;
    peaton->Fachadas().Mueve(cuadrante % 2 == 1, cuadrante < 2);
  } else if (Objetivo()) {
    VeAVentana(Objetivo());
  } else if (orden.verbo == SUBE_POR_PARED) {
    peaton->Fachadas().SubeASalida();
  } else if (orden.verbo == BAJA_POR_PARED) {
    peaton->Fachadas().BajaAPie();
  } else {
    peaton->Para();
  }
  return true;
}

bool AUTreparPared::RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo != CodigoMensaje::SIN_FUERZAS) return AccionModoMotor::RecibeMensaje(codigo, parametro);
  if (!Peaton() || !Peaton()->GetFachada() || !Peaton()->Fachadas().SeSuelta()) return false;
  asomo.Termina(Actor());
  camino.Detiene();
  luego = Luego::Nada;
  Entra(Fase::Mantenida);
  return true;
}

void AUTreparPared::Actualizar() {
  MotorPeaton* peaton = Peaton();
  if (fase != Fase::Mantenida || !peaton) return AccionModoMotor::Actualizar();
  camino.Actualiza(*peaton);
  asomo.Actualiza(Actor());
  if (peaton->GetEstado() == EstadoMotor::EnMarcha) return;
  if (!peaton->GetFachada()) return Acaba();
  if (peaton->GetEstado() == EstadoMotor::Fallo) luego = Luego::Nada;
  Sigue(*peaton);
}

void AUTreparPared::Sigue(MotorPeaton& peaton) {
  // A point of the face itself, which reaches as high as a fence on it, would leave him hanging there.
  constexpr Vector3 kSobreLaCima{0, 0, 100};
  switch (std::exchange(luego, Luego::Nada)) {
    case Luego::Cruzar:
      if (const auto trepa = TrepaDe(orden); trepa && (desdeArriba ? trepa->fin : trepa->inicio).sector) {
        if (desdeArriba)
          Ve(trepa->fin.punto, trepa->fachada, true, Luego::Soltarse);
        else
          Ve(trepa->inicio.punto + kSobreLaCima, trepa->fachada, false, Luego::Nada);
      }
      return;
    case Luego::Soltarse: peaton.Fachadas().SeSuelta(); return;
    case Luego::Entrar:
      if (Objetivo()) peaton.EntraPorVentanaDesdeFachada(*Objetivo());
      return;
    case Luego::Nada: return;
  }
}

// Whoever holds still comes down for the order that waits.
void AUTreparPared::Terminar(MotivoFin motivo) {
  AccionColgada::Terminar(motivo);
  MotorPeaton* peaton = Peaton();
  if (!EstaEnCurso() || !peaton || !peaton->GetFachada() || peaton->GetEstado() == EstadoMotor::EnMarcha ||
      luego != Luego::Nada)
    return;
  peaton->Fachadas().BajaAPie();
  luego = Luego::Soltarse;
}

void AUTreparPared::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  AccionColgada::ActualizaEstadoDueno(estado);
  if (const DatosFachada* fachada = Peaton() ? Peaton()->GetFachada() : nullptr) estado.fachada = fachada->id;
}

void AUTreparPared::Serializa(FlujoMemoria& flujo) {
  AccionColgada::Serializa(flujo);
  camino.Serializa(flujo);
  SerializaIndice(flujo, luego, Luego::Entrar, "a climber's next move");
  flujo.Campo(desdeArriba);
}

// --- The hook ---

AUUsarGarfio::AUUsarGarfio()
    : AccionEscalada(
          {.id = IdAccion::UsarGarfio, .clasesUsables = kUsoGancho, .accion2 = EstadoPersonaje::kAGancho}) {}

void AUUsarGarfio::Empieza() {
  if (AccionEscalada::Obedece(orden)) return;
  const bool loLleva = Actor().TieneObjetoDeTipo(TipoBicho::GANCHO);
  switch (orden.verbo) {
    case USA_GARFIO:
      if (const DatosEscala* d = Objetivo() ? Objetivo()->Datos<DatosEscala>() : nullptr; d && d->usable)
        EntraSi(d->colgadaDeVentana
                    ? compor->IrAPos(d->abajo, orden.modificador)
                    : compor->IrAPosConPeticion(d->abajo, d->arriba, orden.modificador).has_value(),
                Fase::Yendo);
      return;
    case GUARDA_PRIMERA_POSICION_CABLE_GARFIO:
      if (loLleva && Punto()) amarre = *Punto();
      return;
    case PON_GARFIO:
      return EntraSi(loLleva && Punto() && AlcanzaDesdeAmarre(Punto()->punto) &&
                         compor->IrAPos(amarre, orden.modificador),
                     Fase::Yendo);
    case ANULA_TENDER_CABLE_GARFIO: amarre = {}; return;
    case CUELGA_GARFIO_DE_PARED:
    case CUELGA_GARFIO_DE_VENTANA:
    case DESCUELGA_GARFIO_DE_VENTANA: return EntraSi(loLleva && VeAColgarlo(), Fase::Yendo);
    default: return;
  }
}

bool AUUsarGarfio::AlcanzaDesdeAmarre(const Vector3& punto) const {
  constexpr float kMinimo = 20;  // a double click where it begins makes no rope
  const float d2 = LongitudCuadrada(punto - amarre.punto);
  return amarre.sector && d2 >= kMinimo * kMinimo && d2 <= kLargoTendido * kLargoTendido;
}

// The order's edge is the foot of the wall.
bool AUUsarGarfio::DesdeAbajo(const BordeSector& borde) const {
  const float z = Actor().GetPosicion().z;
  const Punto2 p = borde.PuntoMasCercano(EnPlanta(Actor().GetPosicion()));
  return std::abs(borde.sector->GetAltura(p) - z) <= std::abs(borde.vecino->GetAltura(p) - z);
}

bool AUUsarGarfio::VeAColgarlo() {
  if (const auto* a = std::get_if<operandos::Borde>(&orden.operandos)) {
    const Punto2 p = EnPlanta(a->punto.punto);
    const auto sitio = a->borde ? PuntoColgarGancho(*a->borde, p) : std::nullopt;
    if (!sitio) return false;
    if (DesdeAbajo(*a->borde))
      return compor->IrAPosYGirar(sitio->lugar, sitio->mirada + mates::kMediaVuelta, orden.modificador);
    constexpr float kDentro = 12;
    const BordeSector& alto = *a->borde->gemelo;
    return compor->IrAPosYGirar(
        {alto.sector->EnSuelo(alto.PuntoInterior(alto.PuntoMasCercano(p), kDentro)), alto.sector},
        sitio->mirada, orden.modificador);
  }
  const Transfer* ventana = GetTransferDeBicho(Objetivo());
  if (!ventana || ventana->gancho.colgado) return false;
  if (orden.verbo == DESCUELGA_GARFIO_DE_VENTANA)
    return compor->IrAPosYGirar(ventana->GetPosicionFrente(), ventana->AnguloDeUso(), orden.modificador);
  return ventana->AccesoValido() &&
         compor->IrAPosYGirar(ventana->puntoGancho, ventana->gancho.AnguloSalida(), orden.modificador);
}

void AUUsarGarfio::Llega(MotorPeaton& peaton) {
  if (orden.verbo == USA_GARFIO) return Objetivo() ? peaton.Escalas().Entra(*Objetivo(), true) : Acaba();
  if (orden.verbo != PON_GARFIO) {
    compor->LanzarAnimacion(Actor().estadoFisico == EstadoFisico::Agachado ? ANIM_LANZAR_GARFIO_EN_TIERRA
                                                                           : ANIM_LANZAR_GARFIO);
    return Entra(Fase::Actuando);
  }
  if (!Punto()) return Acaba();
  peaton.EmpiezaCableGarfio(*Punto(), amarre);
  cuerda = mundo->Geometria().cuerdas.NuevaCuerda().Clave();
  Entra(Fase::Saliendo);
}

bool AUUsarGarfio::Cuelga() {
  if (const Transfer* ventana = GetTransferDeBicho(Objetivo()); ventana && ventana->condenado) return false;
  gancho = Actor().BuscaObjetoDeTipo(TipoBicho::GANCHO);
  if (!gancho || !Actor().DejaObjetoEn(*gancho, Actor().GetLugar())) return false;
  if (const auto* a = std::get_if<operandos::Borde>(&orden.operandos))
    return a->borde &&
           (DesdeAbajo(*a->borde) ? CuelgaGancho : CuelgaGanchoSinPrueba)(*a->borde, Actor(), *gancho);
  if (!Objetivo()) return false;
  gancho->Mensaje(CodigoMensaje::GANCHO_A_VENTANA, *Objetivo());
  gancho->Mensaje(
      orden.verbo == CUELGA_GARFIO_DE_VENTANA ? CodigoMensaje::LANZA_GANCHO : CodigoMensaje::DESCUELGA_CUERDA,
      Actor());
  return true;
}

void AUUsarGarfio::Tensa() {
  constexpr Vector3 kEspinilla{0, 0, 10};
  CuerdaEscena* tendida = mundo->Geometria().cuerdas.BuscaCuerda(*cuerda);
  if (!tendida || !Peaton() || Peaton()->GetModo() != MODO_CABLE_GARFIO) {
    Deshace();
    return Acaba();
  }
  tendida->PonExtremos(amarre.punto + kEspinilla, Actor().GetPosicion() + kEspinilla, Actor().GetEscenario());
  tendida->PonVisible(true);
}

// A hook that works for somebody is ticked; one that has refused, or is gone, will never answer.
void AUUsarGarfio::Actualizar() {
  if (cuerda) return Tensa();
  if (fase == Fase::Esperando) {
    if ((!gancho || !(gancho->categorias & EJEC)) && !compor->GetAnimacion().EnMarcha()) {
      Deshace();
      Acaba();
    }
  } else if (fase != Fase::Actuando) {
    AccionEscalada::Actualizar();
  } else if (++ticks; TocaEfecto()) {
    EntraSi(Cuelga(), Fase::Esperando);
  }
}

bool AUUsarGarfio::Obedece(const Orden& nueva) {
  if (!cuerda || nueva.verbo != ANULA_TENDER_CABLE_GARFIO) return AccionEscalada::Obedece(nueva);
  Terminar(MotivoFin::OtraOrden);
  return true;
}

bool AUUsarGarfio::RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo == CodigoMensaje::FIN_GANCHO)
    gancho = nullptr;
  else if (codigo == CodigoMensaje::SIN_FUERZAS && cuerda)
    Terminar(MotivoFin::OtraOrden);
  else
    return AccionEscalada::RecibeMensaje(codigo, parametro);
  return true;
}

void AUUsarGarfio::Terminar(MotivoFin motivo) {
  if (fase == Fase::Mantenida)
    AccionEscalada::Terminar(motivo);
  else
    AccionFases::Terminar(motivo);
}

void AUUsarGarfio::Deshace() {
  if (fase == Fase::Actuando || fase == Fase::Esperando) compor->PararAnimacion();
  if (!cuerda) return;
  mundo->Geometria().cuerdas.QuitaCuerdas(*std::exchange(cuerda, {}));
  amarre = {};
  if (Peaton() && Peaton()->GetModo() == MODO_CABLE_GARFIO) Peaton()->TerminaCableGarfio();
}

void AUUsarGarfio::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  AccionEscalada::ActualizaEstadoDueno(estado);
  if (amarre.sector) estado.accion |= EstadoPersonaje::kSegundoPuntoGarfio;
  if (cuerda && Actor().estadoFisico == EstadoFisico::SujetandoGancho)
    estado.accion2 |= EstadoPersonaje::kColgadoDeGancho;
}

void AUUsarGarfio::Serializa(FlujoMemoria& flujo) {
  AccionEscalada::Serializa(flujo);
  SerializaRef(flujo, gancho);
  ::Serializa(flujo, amarre);
  flujo.Campo(cuerda);
}

// --- Leaps ---

AUTirarseDeCabeza::AUTirarseDeCabeza()
    : AccionModoMotor({.id = IdAccion::TirarseDeCabeza, .clasesUsables = kUsoTrampolin}) {}

void AUTirarseDeCabeza::Empieza() {
  constexpr float kAtras = 12;
  const DatosTrampolin* datos = Objetivo() ? Objetivo()->Datos<DatosTrampolin>() : nullptr;
  Escenario* escenario = datos ? mundo->GetEscenario(Objetivo()->GetEscenario()) : nullptr;
  if (!escenario) return;
  const Punto2 atras = mates::Unitario(EnPlanta(datos->posB - datos->posA)) * kAtras;
  const Vector3 punto = (datos->posA + datos->posB) * 0.5f + Vector3{atras.y, -atras.x, 0};
  Sector* sector = escenario->GetSectorBajoPunto(punto);
  EntraSi(sector && compor->IrAPosYGirar({sector->EnSuelo(EnPlanta(punto)), sector}, datos->angulo,
                                         orden.modificador),
          Fase::Yendo);
}

void AUTirarseDeCabeza::Llega(MotorPeaton& peaton) {
  if (Objetivo())
    peaton.SaltaConTrampolin(*Objetivo());
  else
    Acaba();
}

void AUSaltarParacaidas::Empieza() {
  if (!Peaton() || !Punto()) return;
  Entra(Fase::Mantenida);
  Llega(*Peaton());
}

void AUSaltarParacaidas::Llega(MotorPeaton& peaton) {
  peaton.ColocaSobrePunto(*Punto());
  if (Actor().estadoFisico == EstadoFisico::EnParacaidas) compor->AbreParacaidas();
}

void AUEncaramarse::Empieza() {
  const auto* puntos = std::get_if<operandos::DosPuntos>(&orden.operandos);
  EntraSi(puntos && puntos->punto2.sector && compor->IrAPos(puntos->punto1, orden.modificador), Fase::Yendo);
}

void AUEncaramarse::Llega(MotorPeaton& peaton) {
  const auto* p = std::get_if<operandos::DosPuntos>(&orden.operandos);
  const BordeSector* borde =
      p && p->punto1.sector && p->punto2.sector ? p->punto1.sector->BordeHacia(*p->punto2.sector) : nullptr;
  if (borde)
    peaton.Encaramate(*borde, p->punto1.punto, p->punto2.punto);
  else
    Acaba();
}
