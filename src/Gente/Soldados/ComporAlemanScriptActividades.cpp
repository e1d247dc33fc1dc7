// An enemy soldier's tick, how he goes from one activity to the next, and what they all make him do.
#include <utility>

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Peaton/TablaVariacionAndar.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Soldados/ComporAlemanScript.h"
#include "Gente/Soldados/GuionSoldado.h"
#include "Mision/Guiones/FuncionesScript.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"
#include "Mundo/Trucos.h"

void ComporAlemanScript::Actualizar() {
  if (!actividad) TomaSuPuesto();
  if (ticksReserva > 0 && --ticksReserva == 0) ReservarObjeto(nullptr);
  if (invasion.ticksArrastrarse > 0) --invasion.ticksArrastrarse;
  if (ticksOcio > 0) --ticksOcio;
  sentidos.puedeMoverse = PuedeDejarSuSitio();
  sentidos.Actualizar();
  actividad->Actualiza();

  muerte.Actualizar();
  disparador.Actualizar();
  animacion.Actualizar();
  vigilador.Actualizar();
  movimiento.Actualizar();
  ActualizarIcono();
  linterna.Actualiza(*dueno, LlevaLinterna());
  if (dueno->vista) {
    dueno->vista->enAlerta = Alertado();
    dueno->vista->conSospecha = sentidos.sospechando;
  }
  terminadas.clear();
}

// --- From one activity to the next ---

void ComporAlemanScript::TomaSuPuesto() {
  artillero.Ocupa(*dueno);
  if (dormilon) cama = dueno->GetTransporte();
  if (Bicho* asiento = dueno->GetTransporte(); asiento && !asiento->motor) puesto.asiento = asiento;
  ElegirArmaFrancotirador();
  Empezar(vigia ? IdActividad::MirarConPrismaticos : IdActividad::Guardia);
}

void ComporAlemanScript::SalirDeModo() {
  if (!actividad) return;
  actividad->Termina();
  terminadas.push_back(std::move(actividad));
  dueno->marcas &= ~kMarcaApuntando;
  dueno->QuitaCacheAnimacion();
  sentidos.enCombate = false;
  for (Atencion cual : {Atencion::Dispara, Atencion::DaElAlto, Atencion::Persigue})
    MarcarAtencion(cual, nullptr);
  if (ticksReserva == kSinLimite) ReservarObjeto(nullptr);
  PararAnimacion();
  QuitaIcono();
}

void ComporAlemanScript::Empezar(IdActividad id, const Blanco& blanco) {
  Bicho* const asiento = guion->enGuion ? dueno->GetTransporte() : nullptr;
  const bool seLevanta = asiento && dueno->usaHabitaculo && dueno->usaHabitaculo->Saliendo();
  // For any routine he gets up from his seat.
  if (EsRutina(id) && id != IdActividad::Dormir && dueno->GetTransporte() &&
      dueno->GetTransporte() != artillero.arma.Get() && dueno->usaHabitaculo) {
    const bool suPuesto = !puesto.lugar.sector || MismaPosicionAprox(puesto.lugar, dueno->GetLugar());
    if (dueno->usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::Andando, false) && suPuesto)
      puesto.lugar = dueno->GetLugar();
  }
  id = guion->AntesDe(id);
  if (asiento && !asiento->motor && !guion->enGuion)
    guion->script.interrupcion.vehiculo = seLevanta ? nullptr : asiento;
  id = artillero.EnVezDe(id);
  if (id == IdActividad::Guardia && cama) id = IdActividad::Dormir;
  if (EsRutina(id) && vigilanciaDetenida) vigilador.ActivarConoVista();
  artillero.mirada = blanco.lugar;
  if (!BuscaActividad(id)->conArma && disparador.EstaDesenfundada()) {
    idPendiente = id;
    blancoPendiente = blanco;
    id = IdActividad::Enfundar;
  }
  const FilaActividad& fila = *BuscaActividad(id);
  motivo = TipoEstimulo::Ninguno;
  SalirDeModo();
  actividad = fila.crea(*this);
  actividad->blanco = blanco;
  actividad->anterior = std::exchange(idActividad, id);
  if (EsRutina(id)) ultimaRutina = id;
  dueno->mascaraInterfaz = fila.accionesAdmitidas;
  actividad->Empieza();
}

void ComporAlemanScript::ArrancarPendiente() {
  const IdActividad id = std::exchange(idPendiente, IdActividad::Ninguna);
  const TipoEstimulo porQue = motivo;
  Empezar(id == IdActividad::Ninguna ? IdActividad::Guardia : id, std::exchange(blancoPendiente, {}));
  motivo = porQue;
}

void ComporAlemanScript::FinDeRutina() {
  vigilador.Reposo();
  if (vigilanciaDetenida) DetenerVigilancia();
  Empezar(invasion.invasor ? IdActividad::Invadir : IdActividad::Guardia);
  sentidos.RepasaAplazados();
}

void ComporAlemanScript::Trasladado() {
  movimiento.Parar();
  guion->Trasladado();
}

void ComporAlemanScript::Aturdir(int32_t ticks) {
  ProcesarMensaje(CodigoMensaje::ATONTAR, static_cast<uint32_t>(ticks));
}

// --- Questions ---

bool ComporAlemanScript::LoDejanSalir() const {
  return vigilanciaDetenida || (!puesto.fijo && (invasion.invasor || guion->DejaSalirDelSitio()));
}

// A sniper with his rifle stays.
bool ComporAlemanScript::PuedeDejarSuSitio() const {
  return vigilanciaDetenida || (!apuntando && LoDejanSalir());
}

bool ComporAlemanScript::EsObjetivoValido(const Blanco& blanco) const {
  if (!blanco.bicho || trucos.invisible) return false;
  const ReferenciaPosicionBicho quien = blanco.Referencia();
  if (vigilador.VeObjetivo(quien)) return true;
  if (!Hace(IdActividad::ApuntarYDisparar)) return false;
  // His cone is off while he aims.
  const bool aLaVista = blanco.porDummy ? quien.GetContenedor() && quien.GetContenedor()->visible
                                        : blanco.bicho->GetSector() && !blanco.bicho->escondite;
  return aLaVista && LineaDeVisionAReferencia(*dueno, quien);
}

bool ComporAlemanScript::PuedeCogerObjeto(const Bicho* objeto) const {
  return objeto && !objeto->GetPortador() && !objeto->porEliminar && dueno->CabeObjeto(*objeto);
}

// --- What shows ---

void ComporAlemanScript::LanzarAnimacion(IdAnimacion id, bool sinHerida) {
  animando = true;
  animacion.Lanzar(id);
  muerte.sinAnimacionHerido = sinHerida;
}

void ComporAlemanScript::PararAnimacion() {
  if (!std::exchange(animando, false)) return;
  muerte.sinAnimacionHerido = false;
  if (!(dueno->estado & Bicho::kFueraDeJuego)) animacion.Parar();
}

void ComporAlemanScript::PonIcono(IconoExpresion icono, int32_t ticks) {
  ticksIcono = ticks;
  if (dueno->animador) dueno->animador->PonIconoExpresion(icono);
}

void ComporAlemanScript::PonCuentaAtras(int32_t quedan, int32_t de) {
  constexpr int64_t kCifras = 20;
  PonIcono(static_cast<IconoExpresion>(de > 0 ? std::clamp(quedan * kCifras / de, int64_t{0}, kCifras) : 0));
}

void ComporAlemanScript::ActualizarIcono() {
  if (ticksIcono >= 0 && ticksIcono-- == 0) QuitaIcono();
}

bool ComporAlemanScript::LlevaLinterna() const {
  const MotorPeaton* peaton = PeatonDe(*dueno);
  return IgualSinCaja(modelo, "AlePistLinternero.ani") ||
         (peaton &&
          peaton->GetVariacionAndar(MotivoAndar::Guion) == IndiceVariacionAndar("VARIACION_ANDAR_LINTERNA"));
}

void ComporAlemanScript::AvisaMotor(bool cedeElPaso) const {
  if (dueno->motor) dueno->motor->PonAviso(cedeElPaso);
}

void ComporAlemanScript::PonConoEspecial(bool especial) {
  if (std::exchange(conoEspecial.puesto, especial) == especial) return;
  PerfilCono perfil = vigilador.GetPerfilCono();
  std::swap(perfil.amplitudNormal, conoEspecial.amplitud);
  std::swap(perfil.maxBarrido, conoEspecial.barrido);
  std::swap(perfil.alcanceNormal, conoEspecial.alcance);
  vigilador.pasoBarrido = especial ? conoEspecial.paso : Vigilador::kPasoBarrido;
  vigilador.SetPerfilCono(perfil);
  vigilador.PonConoNormal();
}

void ComporAlemanScript::DirigeFoco(const Blanco& blanco) const {
  const ReferenciaPosicionBicho quien = blanco.Referencia();
  if (Bicho* foco = tokenFoco == "" ? nullptr : mundo->BuscaBichoPorToken(tokenFoco))
    foco->Mensaje(blanco.bicho ? CodigoMensaje::FOCO_APUNTA : CodigoMensaje::FOCO_OLVIDA, quien);
}

bool ComporAlemanScript::SaleDeHabitaculo(const PosicionMundo& hacia) {
  UsaHabitaculo* uso = dueno->usaHabitaculo.get();
  if (!uso || !uso->Dentro()) return true;
  return hacia.sector ? uso->HacerAccionPredefinidaConAngulo(
                            SalidaPredefinida::Andando, geometria::Rumbo(dueno->GetPosicion(), hacia.punto))
                      : uso->HacerAccionPredefinida(SalidaPredefinida::Andando);
}

// --- A sniper's rifle ---

void ComporAlemanScript::ElegirArmaFrancotirador() {
  if (!francotirador) return;
  if (!disparador.TieneArma(TipoArma::AlemanRifleFranco)) return DejaElRifle();
  apuntando = disparador.SeleccionarArma(TipoArma::AlemanRifleFranco);
  PonConoEspecial(true);
}

void ComporAlemanScript::DejaElRifle() {
  if (!std::exchange(apuntando, false)) return;
  if (disparador.TieneArma(TipoArma::AlemanPistola)) disparador.SeleccionarArma(TipoArma::AlemanPistola);
  PonConoEspecial(false);
}

// --- Claims ---

void ComporAlemanScript::MarcarAtencion(Atencion cual, Bicho* otro) { CambiaAtencion(atendidos, cual, otro); }

void ComporAlemanScript::ReservarObjeto(Bicho* cosa, int32_t ticks) {
  if (reservado) reservado->marcas &= ~kMarcaReservado;
  reservado = cosa;
  ticksReserva = cosa ? ticks : kSinLimite;
  if (cosa) cosa->marcas |= kMarcaReservado;
}
