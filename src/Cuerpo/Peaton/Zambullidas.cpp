#include "Cuerpo/Peaton/Zambullidas.h"

#include "Cuerpo/Peaton/Cuerpo.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Cuerpo/Peaton/Giros.h"
#include "Cuerpo/Peaton/Posturas.h"

namespace {

constexpr float kLargoZambullida = 50;
constexpr Escalones kEscalonesOrilla{2, 2};
constexpr int32_t kTicksReptando = 20, kTicksReptandoDeCabeza = 60;

}  // namespace

void MotorPeaton::Zambullete(const PosicionMundo& desde, Angulo rumbo) {
  if (!Atiende()) return;
  if (modo != MODO_LIBRE || !desde.sector) return FallaMovimiento();
  dueno->PonPosicion(desde, angulo = rumbo);
  puntoDestino = desde.punto + AAltura(VectorDe(rumbo) * kLargoZambullida, 0);
  zambullidas->Empieza(EP_ZAMBULLIRSE);
}

void MotorPeaton::EntraAlAgua(const PosicionMundo& desde, Angulo rumbo, const Vector3& hasta,
                              Angulo rumboEntrada, bool deCabeza) {
  if (!Atiende()) return;
  if (modo != MODO_LIBRE || !desde.sector) return FallaMovimiento();
  dueno->PonPosicion(propuesta.lugar = desde, rumbo);
  puntoDestino = hasta;
  zambullidas->cabezaPrimero = deCabeza;
  if (giros->DebeGirar(rumboEntrada, EP_GIRAR_PARA_ENTRAR_AL_AGUA)) return;
  dueno->SetAnguloMarcado(rumboEntrada);
  zambullidas->Empieza(deCabeza ? EP_ENTRAR_AL_AGUA_DE_CABEZA : EP_ENTRAR_AL_AGUA);
}

void MotorPeaton::Zambullidas::ActualizaGirar() {
  if (m.giros->AcabaDeGirar()) Empieza(cabezaPrimero ? EP_ENTRAR_AL_AGUA_DE_CABEZA : EP_ENTRAR_AL_AGUA);
}

void MotorPeaton::Zambullidas::Empieza(EstadoPeaton estado) {
  const bool deCabeza = estado != EP_ENTRAR_AL_AGUA;
  m.SueltaAnimacionDelEstado();
  m.EntraEnEstado(estado);
  m.estado = EstadoMotor::EnMarcha;
  m.posturas->PonCuerpoEntero();
  m.velocidad = {};
  if (deCabeza) m.peticion.PonAvance(AnimAvance::Ninguno);

  reptando = m.clasePaso == ClasePaso::EnTierra;
  m.ticksAnimacion = 2;
  tickCambio = 1;
  if (reptando) {
    m.peticion.PonQuieto(AnimQuieto::Nadando);
    m.PonAnimacion(ANIM_NADAR_A_QUIETO_NADAR);
    m.ticksAnimacion = deCabeza ? kTicksReptandoDeCabeza : kTicksReptando;
    tickCambio = -1;
  } else if (deCabeza && Dueno().TieneAnimacion(ANIM_DE_CABEZA)) {
    m.PonAnimacionTemporizada(ANIM_DE_CABEZA);
    tickCambio = std::max(m.ticksAnimacion, 2) - Dueno().GetDatoRepresentacion(ANIM_DE_CABEZA);
  }
  mitad = (m.ticksAnimacion + 1) / 2;
  m.ticksAnimacion = 2 * mitad;
  paso = VectorDe(Dueno().GetAngulo()) *
         (Longitud(EnPlanta(m.puntoDestino) - m.Aqui()) / static_cast<float>(mitad));

  Dueno().estadoFisico = EstadoFisico::Nadando;
  m.clasePaso = ClasePaso::Nadando;
  m.tipoMovilidad = TipoMovilidad::Nadable;
}

void MotorPeaton::Zambullidas::Actualiza() {
  if (--m.ticksAnimacion <= 0 || (reptando && m.ticksAnimacion < mitad)) return Termina();
  if (m.ticksAnimacion == tickCambio) m.Salpica();
  if (m.ticksAnimacion < mitad) return;
  const Vector3& aqui = Dueno().GetPosicion();
  const auto fin = Escenario::PasoRectoPosible(aqui, aqui + AAltura(paso, 0), &Suelo(), kEscalonesOrilla);
  if (!fin.sector || !fin.sector->EsMojado()) return;
  m.ProponEnSuelo(EnPlanta(fin.parada), *fin.sector);
  m.propuesta.velocidad = paso;
  // The dive's picture is drawn as high above its place; whoever slips in swims from the start.
  if (!reptando && m.ticksAnimacion <= tickCambio)
    Dueno().FijaPosicionAnim(m.propuesta.lugar.punto - Vector3{0, 0, FilaPostura::kDePie});
  m.AplicaPropuesta();
}

// Whoever hasn't got to any water stands up again.
void MotorPeaton::Zambullidas::Termina() {
  m.ProponQuedarse();
  if (Dueno().GetSector()) {
    const auto fin =
        Escenario::PasoRectoPosible(Dueno().GetPosicion(), m.puntoDestino, &Suelo(), kEscalonesOrilla);
    if (fin.sector) m.ProponEnSuelo(EnPlanta(fin.parada), *fin.sector);
  }
  m.AplicaPropuesta();
  m.posturas->Adopta(Dueno().GetSector() && Suelo().EsMojado() ? EstadoFisico::Nadando
                                                               : EstadoFisico::Andando);
  m.estado = EstadoMotor::Hecho;
}
