#include "Gente/Acciones/AccionesTrepar.h"

#include <vector>

#include "Base/utils/Matematica.h"
#include "Cuerpo/Peaton/Cables.h"
#include "Cuerpo/Peaton/Escalas.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Acciones/AccionesAndar.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosPoste.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/Cable.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Suelo/LugaresBorde.h"
#include "Mundo/Suelo/Sector.h"

namespace {

// The order to hold still where he hangs; NULO when he doesn't.
VerboOrden AguantaEn(EstadoFisico fisico) {
  using enum EstadoFisico;
  switch (fisico) {
    case Escalando: return VerboOrden::PAUSA_ESCALADA;
    case EnGancho: return VerboOrden::PAUSA_ESCALADA_GARFIO;
    case Trepando:
    case PasandoCable:
    case PasandoCanalon: return VerboOrden::PAUSA_ESCALADA_POSTE;
    case EnFachada: return VerboOrden::DEJA_DE_TREPAR;
    default: return VerboOrden::NULO;
  }
}

// Out of the water he is on it at once. The motor calls that done, though he climbs on.
bool SigueTrepando(const MotorPeaton& peaton) {
  const EstadoPeaton estado = peaton.GetEstadoPeaton();
  return peaton.GetEstado() == EstadoMotor::Hecho && (estado == EP_ESCALANDO || estado == EP_EN_GANCHO);
}

// He gets on a ladder or a rope, or off. Meanwhile the motor heeds no order.
bool EnUnExtremo(const MotorPeaton& peaton) {
  const EstadoPeaton estado = peaton.GetEstadoPeaton();
  return (estado >= EP_SAL_ESCALA_POR_ARRIBA && estado <= EP_SAL_ESCALA_A_DESTINO_ABAJO) ||
         (estado >= EP_INC_GANCHO_DESDE_ABAJO && estado <= EP_INC_GANCHO_POR_VALLA) ||
         (estado >= EP_SAL_GANCHO_POR_VALLA && estado <= EP_SAL_GANCHO_POR_ABAJO);
}

// At the lower end of a rope of sheets, or under a hatch, with no ground to step onto.
bool EnLaPunta(const Bicho& actor, const MotorPeaton& peaton) {
  constexpr float kLlegada = 4;
  const Bicho* escala = peaton.GetEscala();
  const DatosEscala* datos = escala ? escala->Datos<DatosEscala>() : nullptr;
  return datos && (datos->sabana || datos->accesoEscotilla) && !datos->llegaAlSuelo &&
         actor.GetPosicion().z <= datos->alturaExtremo + kLlegada;
}

// From there to the ground. A fall that hurts at all kills.
bool CaeIleso(const Bicho& actor) {
  const Sector* suelo = actor.GetSector();
  const float altura = suelo ? actor.GetPosicion().z - suelo->GetAltura(EnPlanta(actor.GetPosicion())) : 0;
  return suelo && (suelo->EsAgua() || altura < GetFilaDatosAliado(RosterAliados::IndiceDeBicho(actor)).caida);
}

}  // namespace

// --- What they share ---

MotorPeaton* AccionModoMotor::Peaton() const { return PeatonDe(Actor()); }

void AccionModoMotor::Empieza() {
  EntraSi(Objetivo() && compor->IrAPuntoManejo(*Objetivo(), orden.modificador), Fase::Yendo);
}

void AccionModoMotor::Actualizar() {
  MotorPeaton* peaton = Peaton();
  if (!peaton) return Acaba();
  if (fase == Fase::Mantenida) {
    if (peaton->GetEstado() != EstadoMotor::EnMarcha) Acaba();
  } else if (compor->GetEstadoMovimiento() == EstadoMovimiento::Completado) {
    Entra(Fase::Mantenida);
    Llega(*peaton);
  } else if (compor->GetEstadoMovimiento() != EstadoMovimiento::EnMarcha) {
    Acaba();
  }
}

bool AccionModoMotor::ProcesarOrden(const Orden& nueva) {
  if (fase != Fase::Mantenida) return AccionFases::ProcesarOrden(nueva);
  if (nueva.verbo != VerboOrden::DEJA_DE_IR) return false;
  if (Peaton() && Peaton()->EncaraEscala()) Peaton()->Para();
  return true;
}

void AccionModoMotor::Terminar(MotivoFin motivo) {
  const bool porOrden = motivo == MotivoFin::OtraOrden || motivo == MotivoFin::OtraOrdenRapida;
  if (fase != Fase::Mantenida || !porOrden) AccionFases::Terminar(motivo);
}

bool AccionColgada::ProcesarOrden(const Orden& nueva) {
  using enum VerboOrden;
  if (nueva.verbo == CENTRA_VENTANA_DRAMATICA || nueva.verbo == CENTRA_VENTANA_DRAMATICA_EN_PARED)
    return true;
  const bool seRetira = asomo.Asomado() && nueva.verbo == DEJA_DE_ASOMARTE;
  asomo.Termina(Actor());
  return seRetira || Obedece(nueva) || AccionModoMotor::ProcesarOrden(nueva);
}

void AccionColgada::Terminar(MotivoFin motivo) {
  asomo.Termina(Actor());
  AccionModoMotor::Terminar(motivo);
}

void AccionColgada::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  AccionModoMotor::ActualizaEstadoDueno(estado);
  if (asomo.Asomado()) estado.transferAsomado = asomo.Asomado();
}

void AccionColgada::Serializa(FlujoMemoria& flujo) {
  AccionModoMotor::Serializa(flujo);
  asomo.Serializa(flujo);
}

// --- Ladders and walls ---

bool AccionEscalada::Colgado() const {
  return Actor().estadoFisico == EstadoFisico::Trepando || Actor().estadoFisico == EstadoFisico::Escalando ||
         Actor().estadoFisico == EstadoFisico::EscalandoMuro ||
         Actor().estadoFisico == EstadoFisico::EnGancho;
}

void AccionEscalada::Actualizar() {
  if (!Colgado()) asomo.Termina(Actor());
  if (MotorPeaton* peaton = Peaton(); peaton && SigueTrepando(*peaton)) peaton->Escalas().Sube();
  if (fase == Fase::Mantenida && Colgado())
    asomo.Actualiza(Actor());
  else
    AccionModoMotor::Actualizar();
  if (Colgado() && !EnUnExtremo(*Peaton()) && TablaVerboAccion(compor->Pendiente().verbo) == GetIdAccion())
    Gobierna(compor->SacaPendiente().verbo);
}

// Of a window it is the outer face that he leans through.
void AccionEscalada::SubeAMirar(Bicho& paso) {
  Bicho* escala = Peaton()->GetEscala() ? Peaton()->GetEscala() : Peaton()->GetGancho();
  const DatosEscala* datos = escala ? escala->Datos<DatosEscala>() : nullptr;
  const Transfer* dentro = datos && datos->colgadaDeVentana ? GetTransferDeBicho(datos->ventana) : nullptr;
  Bicho* suyo = dentro ? dentro->hermano.Get() : datos && datos->destinoSubida.sector ? escala : nullptr;
  if (!suyo || (&paso != suyo && &paso != datos->ventana)) return;
  Peaton()->Escalas().SubeHastaLaSalida();
  const EstadoPeaton estado = Peaton()->GetEstadoPeaton();
  if (estado == EP_ESCALANDO_HASTA_ALTURA || estado == EP_GANCHO_HASTA_ALTURA) asomo.Pide(suyo);
}

bool AccionEscalada::Gobierna(VerboOrden verbo) {
  using enum VerboOrden;
  MotorPeaton* peaton = Peaton();
  if (!peaton || !Colgado()) return false;
  const bool enPalo = Actor().estadoFisico == EstadoFisico::Trepando;
  switch (verbo) {
    case SUBE_ESCALA:
    case SUBE_POSTE:
    case SUBE_GARFIO:
    case CUELATE_POR_TRANSFER_ASOMADO:
    case SUBE_MURO:
      if (enPalo)
        peaton->SubePalo(true);
      else
        peaton->Escalas().Sube();
      break;
    case BAJA_ESCALA:
    case BAJA_POSTE:
    case BAJA_GARFIO:
    case BAJA_MURO:
      if (enPalo)
        peaton->BajaPalo();
      else
        peaton->Escalas().Baja();
      break;
    case PAUSA_ESCALADA_POSTE:
    case PAUSA_ESCALADA_GARFIO:
    case PAUSA_ESCALADA: peaton->Para(); break;
    case DEJA_CABLE:
    case DESCUELGATE_DE_GARFIO:
    case DESCUELGATE: peaton->SalDeModo(); break;
    default: return false;
  }
  asomo.Termina(Actor());
  Entra(Fase::Mantenida);
  return true;
}

bool AccionEscalada::Obedece(const Orden& nueva) {
  using enum VerboOrden;
  // He climbs as he is told once he is on it; or once he is off, gets on again.
  const bool aUna = std::holds_alternative<operandos::Objetivo>(nueva.operandos);
  if (Peaton() && EnUnExtremo(*Peaton()) && TablaVerboAccion(nueva.verbo) == GetIdAccion() &&
      aUna != Colgado() && nueva.verbo != AguantaEn(Actor().estadoFisico)) {
    compor->Aplaza(nueva);
    return false;
  }
  const bool mira = nueva.verbo == MIRAR_POR_VENTANA_DESDE_ESCALA ||
                    nueva.verbo == MIRAR_POR_VENTANA_DESDE_GARFIO || nueva.verbo == ASOMATE_A_ESCALA;
  // Whoever is still getting onto a short rope may be as low, but has nothing to let go of yet.
  if (nueva.verbo == BAJA_ESCALA && Peaton() && Peaton()->GetEstado() != EstadoMotor::EnMarcha &&
      EnLaPunta(Actor(), *Peaton()) && CaeIleso(Actor()))
    return Gobierna(DESCUELGATE);
  if (!mira || !Peaton() || !Colgado()) return Gobierna(nueva.verbo);
  if (Bicho* paso = std::get<operandos::Objetivo>(nueva.operandos).bicho) SubeAMirar(*paso);
  Entra(Fase::Mantenida);
  return true;
}

bool AccionEscalada::RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  return codigo == CodigoMensaje::SIN_FUERZAS ? Gobierna(VerboOrden::DESCUELGATE)
                                              : AccionModoMotor::RecibeMensaje(codigo, parametro);
}

// Whoever holds still comes down for the order that waits.
void AccionEscalada::Terminar(MotivoFin motivo) {
  AccionColgada::Terminar(motivo);
  if (EstaEnCurso() && Peaton() && Peaton()->GetEstado() != EstadoMotor::EnMarcha &&
      !SigueTrepando(*Peaton()))
    Gobierna(VerboOrden::BAJA_ESCALA);
}

AUUsarEscala::AUUsarEscala()
    : AccionEscalada({.id = IdAccion::UsarEscala,
                      .clasesUsables = kUsoEscala | kUsoAccesoEscala,
                      .accion2 = EstadoPersonaje::kAEscala}) {}

void AUUsarEscala::Empieza() {
  if (Obedece(orden) || !Objetivo()) return;
  if (orden.verbo == VerboOrden::USA_ACCESO_A_ESCALA) return AccionModoMotor::Empieza();
  const DatosEscala* escala = Objetivo()->Datos<DatosEscala>();
  if (!escala || !escala->usable || (orden.verbo != VerboOrden::USA_ESCALA && !escala->destinoSubida.sector))
    return;
  const bool soloDesdeAbajo = escala->colgadaDeVentana || escala->destinoSubida.sector;
  EntraSi(soloDesdeAbajo
              ? compor->IrAPos(escala->abajo, orden.modificador)
              : compor->IrAPosConPeticion(escala->abajo, escala->arriba, orden.modificador).has_value(),
          Fase::Yendo);
}

// Whoever came only to look stops under the hatch.
void AUUsarEscala::Actualizar() {
  if (orden.verbo == VerboOrden::ASOMATE_A_ESCALA && Objetivo() && Peaton() &&
      Peaton()->GetEstadoPeaton() == EP_ESCALANDO) {
    SubeAMirar(*Objetivo());
    orden = {VerboOrden::PAUSA_ESCALADA, false, 0, {}};
  }
  AccionEscalada::Actualizar();
  // An order that waits has sent him down to where the rope ends.
  const MotorPeaton* peaton = Peaton();
  const Orden& luego = compor->Pendiente();
  if (luego.verbo == VerboOrden::NULO || !peaton || peaton->GetEstado() != EstadoMotor::Fallo ||
      !EnLaPunta(Actor(), *peaton))
    return;
  const auto* punto = std::get_if<operandos::Punto>(&luego.operandos);
  const auto* cosa = std::get_if<operandos::Objetivo>(&luego.operandos);
  const Vector3* const meta = punto                 ? &punto->punto.punto
                              : cosa && cosa->bicho ? &cosa->bicho->GetPosicion()
                                                    : nullptr;
  const bool arriba = meta && meta->z > Actor().GetPosicion().z;
  if (arriba || CaeIleso(Actor())) Gobierna(arriba ? VerboOrden::SUBE_ESCALA : VerboOrden::DESCUELGATE);
}

void AUUsarEscala::Llega(MotorPeaton& peaton) {
  Bicho* escala = Objetivo();
  const float paso = Actor().GetVelocidadEscala();
  if (!escala)
    Acaba();
  else if (orden.verbo == VerboOrden::USA_ACCESO_A_ESCALA)
    peaton.Escalas().EntraPorAcceso(*escala, paso);
  else if (Actor().estadoFisico == EstadoFisico::Nadando)
    peaton.Escalas().EntraDesdeAgua(*escala, true);
  else
    peaton.Escalas().Entra(*escala, true, paso);
}

void AUEscalar::Empieza() {
  const auto* puntos = std::get_if<operandos::DosPuntos>(&orden.operandos);
  if (!Gobierna(orden.verbo) && puntos)
    EntraSi(compor->IrAPos(puntos->punto1, orden.modificador), Fase::Yendo);
}

void AUEscalar::Llega(MotorPeaton& peaton) {
  const auto* puntos = std::get_if<operandos::DosPuntos>(&orden.operandos);
  const Sector* sector = puntos ? puntos->punto1.sector : nullptr;
  if (!sector) return Acaba();
  const Punto2 desde = EnPlanta(puntos->punto1.punto);
  BordeSector* muro = sector->SalidaRayo(desde, EnPlanta(puntos->punto2.punto) - desde).borde;
  if (muro)
    peaton.Escalas().EntraEnMuro(*muro);
  else
    Acaba();
}

// --- Poles and cables ---

AUTreparCable::AUTreparCable()
    : AccionEscalada(
          {.id = IdAccion::TreparCable, .clasesUsables = kUsoPoste, .accion2 = EstadoPersonaje::kACable}) {}

void AUTreparCable::Empieza() {
  if (GobiernaEnCable(orden) || Gobierna(orden.verbo)) return;
  const DatosPoste* poste = Objetivo() ? Objetivo()->Datos<DatosPoste>() : nullptr;
  if (!poste) return;
  if (poste->cable) return AccionModoMotor::Empieza();
  const auto acceso = poste->GetPosicionAcceso(Actor());
  EntraSi(acceso && compor->IrAPos(*acceso, orden.modificador), Fase::Yendo);
}

bool AUTreparCable::GobiernaEnCable(const Orden& nueva) {
  using enum VerboOrden;
  const Cable* cable = Peaton() ? Peaton()->GetCable() : nullptr;
  if (cable && SigueLaPalanca(*compor, nueva)) {
    asomo.Termina(Actor());
    Entra(Fase::Mantenida);
    return true;
  }
  if (!cable || TablaVerboAccion(nueva.verbo) != GetIdAccion()) return false;
  asomo.Termina(Actor());
  orden = nueva;
  Entra(Fase::Mantenida);
  if (orden.verbo == GOTO_INICIO_CABLE || orden.verbo == GOTO_FIN_CABLE) {
    Peaton()->Cables().VeAlExtremo(
        cable->NodoDe(orden.verbo == GOTO_FIN_CABLE ? Cable::kFin : Cable::kInicio).Cima());
  } else if (orden.verbo == DEJA_CABLE) {
    Peaton()->Cables().Suelta();
  } else if (Bicho* meta = Objetivo(); meta && cable->LlegaA(*meta)) {
    const auto junto = cable->PuntoJuntoAExtremo(*meta);
    Peaton()->Cables().VeAPunto(junto ? junto->punto : meta->GetPosicion());
    if (orden.verbo == ASOMATE_A_TRANSFER_EN_CABLE)
      asomo.Pide(meta);
    else
      Entra(Fase::Esperando);
  } else {
    Peaton()->Para();
  }
  return true;
}

// Whatever else he is told, he first slings it on his back again.
bool AUTreparCable::ApuntaDesdePoste(const Orden& nueva) {
  AccionUsuario* tiro = rifle.EnCurso(*compor);
  const bool empieza = !tiro && TablaVerboAccion(nueva.verbo) == IdAccion::DispararRifle &&
                       Actor().estadoFisico == EstadoFisico::Trepando && Peaton() &&
                       Peaton()->GetEstado() != EstadoMotor::EnMarcha;
  if (empieza) rifle.Da(*compor, nueva);
  if (empieza || (tiro && tiro->ProcesarOrden(nueva))) return true;
  rifle.Termina(*compor);
  return false;
}

// On a cable no other order is obeyed.
bool AUTreparCable::Obedece(const Orden& nueva) {
  if (ApuntaDesdePoste(nueva)) return true;
  return GobiernaEnCable(nueva) || (Peaton() && Peaton()->GetCable()) || AccionEscalada::Obedece(nueva);
}

bool AUTreparCable::RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo == CodigoMensaje::SIN_FUERZAS) rifle.Termina(*compor);
  if (codigo == CodigoMensaje::SIN_FUERZAS && Peaton() && Peaton()->GetModo() == MODO_VENTANA)
    return Peaton()->SalDeModo();
  return (codigo == CodigoMensaje::SIN_FUERZAS && GobiernaEnCable({VerboOrden::DEJA_CABLE, false, 0, {}})) ||
         AccionEscalada::RecibeMensaje(codigo, parametro);
}

void AUTreparCable::Terminar(MotivoFin motivo) {
  rifle.Termina(*compor);
  AccionEscalada::Terminar(motivo);
}

void AUTreparCable::Serializa(FlujoMemoria& flujo) {
  AccionEscalada::Serializa(flujo);
  rifle.Serializa(flujo);
}

void AUTreparCable::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  AccionEscalada::ActualizaEstadoDueno(estado);
  if (const Cable* cable = Peaton() ? Peaton()->GetCable() : nullptr) estado.cable = cable->token;
}

// He has come along the cable to the order's pole or window.
void AUTreparCable::DejaElCable(MotorPeaton& peaton) {
  Bicho* meta = peaton.GetEstado() == EstadoMotor::Hecho ? Objetivo() : nullptr;
  orden = {VerboOrden::PAUSA_ESCALADA_POSTE, false, 0, {}};
  Entra(Fase::Mantenida);
  if (meta) {
    if (meta->tipo == TipoBicho::POSTE)
      peaton.PasaDeCableAPalo(*meta);
    else
      peaton.EntraPorVentanaDesdeCable(*meta);
  }
}

// Having taken hold of it, he goes on as if told to climb.
void AUTreparCable::Actualizar() {
  if (rifle.EnCurso(*compor)) {
    rifle.Actualiza(*compor);
    return;
  }
  if (MotorPeaton* peaton = Peaton(); peaton && (fase == Fase::Esperando || peaton->GetCable())) {
    if (fase == Fase::Esperando && peaton->GetEstado() != EstadoMotor::EnMarcha) DejaElCable(*peaton);
    return asomo.Actualiza(Actor());
  }
  AccionEscalada::Actualizar();
  if (fase != Fase::Mantenida || !Objetivo() || Peaton()->GetEstado() != EstadoMotor::Hecho) return;
  orden = {VerboOrden::SUBE_POSTE, false, 0, {}};
  Gobierna(orden.verbo);
}

void AUTreparCable::Llega(MotorPeaton& peaton) {
  if (Objetivo())
    peaton.AgarraPalo(*Objetivo());
  else
    Acaba();
}

// --- Ladders that are carried ---

Bicho* AUSoltarEscalaEnrollable::Llevada() const {
  const bool sabana = orden.verbo == VerboOrden::DEJA_ESCALA_SABANA ||
                      orden.verbo == VerboOrden::SACA_ESCALA_SABANA_POR_VENTANA;
  return Actor().BuscaObjetoDeTipo(sabana ? TipoBicho::ESCALA_SABANA : TipoBicho::ESCALA_ENROLLABLE);
}

void AUSoltarEscalaEnrollable::Empieza() {
  if (!Llevada()) return;
  const auto* borde = std::get_if<operandos::Borde>(&orden.operandos);
  if (const auto sitio = borde && borde->borde
                             ? PuntoDesplegarEscala(*borde->borde, EnPlanta(borde->punto.punto))
                             : std::nullopt)
    EntraSi(compor->IrAPosYGirar(sitio->lugar, sitio->mirada + mates::kMediaVuelta, orden.modificador),
            Fase::Yendo);
  else if (const Transfer* ventana = GetTransferDeBicho(Objetivo()))
    EntraSi(compor->IrAPosYGirar(ventana->GetPosicionFrente(), ventana->AnguloDeUso(), orden.modificador),
            Fase::Yendo);
}

bool AUSoltarEscalaEnrollable::Despliega() {
  const auto* borde = std::get_if<operandos::Borde>(&orden.operandos);
  const Transfer* ventana = GetTransferDeBicho(Objetivo());
  const bool cabe = ventana ? ventana->PuedeDesenrollarEscala() && !ventana->escala.colgado
                            : borde && borde->borde &&
                                  borde->borde->PuedeDesplegarEscala(EnPlanta(borde->punto.punto), true);
  escala = Llevada();
  if (!cabe || !escala || !Actor().DejaObjetoEn(*escala, Actor().GetLugar())) return false;
  if (!ventana) return DespliegaEscala(*borde->borde, Actor(), *escala, EnPlanta(borde->punto.punto));
  escala->Mensaje(CodigoMensaje::ESCALA_EN_VENTANA, *ventana->bicho);
  escala->Mensaje(CodigoMensaje::DESPLIEGA_ESCALA, Actor());
  return true;
}

// A ladder that works for somebody is ticked; one that has refused, or is gone, will never answer.
void AUSoltarEscalaEnrollable::Actualizar() {
  if (fase == Fase::Actuando) {
    if (!escala || !(escala->categorias & EJEC)) Acaba();
  } else if (const EstadoMovimiento movimiento = compor->GetEstadoMovimiento();
             movimiento != EstadoMovimiento::EnMarcha) {
    EntraSi(movimiento == EstadoMovimiento::Completado && Despliega(), Fase::Actuando);
  }
}

bool AUSoltarEscalaEnrollable::RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo != CodigoMensaje::FIN_ESCALA) return AccionFases::RecibeMensaje(codigo, parametro);
  escala = nullptr;
  return true;
}

void AUSoltarEscalaEnrollable::Deshace() {
  if (fase == Fase::Actuando && escala) escala->Mensaje(CodigoMensaje::CANCELA_ESCALA);
}

void AUSoltarEscalaEnrollable::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (Actor().TieneObjetoDeTipo(TipoBicho::ESCALA_ENROLLABLE)) estado.Aprende(Habilidad::EscalaEnrollable);
  if (Actor().TieneObjetoDeTipo(TipoBicho::ESCALA_SABANA)) estado.Aprende(Habilidad::EscalaSabana);
}

void AUSoltarEscalaEnrollable::Serializa(FlujoMemoria& flujo) {
  AccionFases::Serializa(flujo);
  SerializaRef(flujo, escala);
}

// --- Fences ---

AUSaltarValla::AUSaltarValla() : AccionModoMotor({.id = IdAccion::SaltarValla, .clasesUsables = kUsoValla}) {}

// Goes to whichever of the order's places is open, and nearer.
void AUSaltarValla::Empieza() {
  const auto* salto = std::get_if<operandos::SaltoValla>(&orden.operandos);
  if (!salto || !salto->valla) return;
  std::vector<PosicionMundo> lados;
  if (salto->opcion1) lados.push_back(salto->punto1);
  if (salto->opcion2) lados.push_back(salto->punto2);
  EntraSi(compor->IrAPosPorCamino(lados, orden.modificador).has_value(), Fase::Yendo);
}

void AUSaltarValla::Llega(MotorPeaton& peaton) {
  const auto* salto = std::get_if<operandos::SaltoValla>(&orden.operandos);
  if (salto && salto->valla)
    peaton.SaltaValla(*salto->valla);
  else
    Acaba();
}

// --- Windows ---

AUColarsePorTransfer::AUColarsePorTransfer()
    : AccionModoMotor({.id = IdAccion::ColarsePorTransfer, .capacidades = EstadoPersonaje::kSeCuela}) {}

void AUColarsePorTransfer::Llega(MotorPeaton& peaton) {
  Bicho* ventana = Objetivo();
  if (!ventana) return Acaba();
  peaton.ColarsePorVentana(*ventana);
  if (peaton.GetEstado() != EstadoMotor::Fallo) ventana->Mensaje(CodigoMensaje::USA_TRANSFER, Actor());
}

AUSaltarPorTransfer::AUSaltarPorTransfer()
    : AccionModoMotor({.id = IdAccion::SaltarPorTransfer,
                       .clasesUsables = kUsoSaltarPorVentana,
                       .accion2 = EstadoPersonaje::kAlSuelo | EstadoPersonaje::kACanalon}) {}

void AUSaltarPorTransfer::Empieza() {
  MotorPeaton* peaton = Peaton();
  if (!peaton || peaton->GetModo() != MODO_VENTANA) return AccionModoMotor::Empieza();
  if (orden.verbo == VerboOrden::DEJA_CANALON)
    peaton->Cables().SueltaEnVentana();
  else if (Objetivo())
    peaton->EntraPorVentanaDesdeCable(*Objetivo());
  Entra(Fase::Mantenida);
}

void AUSaltarPorTransfer::Llega(MotorPeaton& peaton) {
  Bicho* ventana = Objetivo();
  if (!ventana) return Acaba();
  using enum VerboOrden;
  switch (orden.verbo) {
    case SALTA_POR_VENTANA_A_ESCALA: peaton.SalDeVentanaAEscala(*ventana); break;
    case SALTA_POR_VENTANA_A_GANCHO: peaton.SalDeVentanaAGancho(*ventana); break;
    case SALTA_POR_VENTANA_A_CABLE: peaton.SalDeVentanaACable(*ventana); break;
    case SALTA_POR_VENTANA_A_CANALON: peaton.SaltaDeVentanaACable(*ventana); break;
    case SALTA_POR_VENTANA_A_FACHADA: peaton.PasaDeVentanaAFachada(*ventana); break;
    case SALTA_POR_TRANSFER: peaton.SaltaDeVentana(*ventana); break;
    default: peaton.SalDeVentanaASuelo(*ventana);
  }
  if (peaton.GetEstado() != EstadoMotor::Fallo) ventana->Mensaje(CodigoMensaje::USA_TRANSFER, Actor());
}

// Whoever hangs now is handed to the action of that, and holds still. An order that waited is given anew.
void AUSaltarPorTransfer::Actualizar() {
  AccionModoMotor::Actualizar();
  const VerboOrden aguanta = EstaEnCurso() ? VerboOrden::NULO : AguantaEn(Actor().estadoFisico);
  if (aguanta == VerboOrden::NULO) return;
  const Orden luego = compor->SacaPendiente();
  for (const Orden& siguiente : {Orden{aguanta, false, orden.jugador, {}}, luego})
    if (siguiente.verbo != VerboOrden::NULO) Actor().Mensaje(CodigoMensaje::ORDEN, siguiente);
}
