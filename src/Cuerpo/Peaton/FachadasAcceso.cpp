// Onto a facade from the ground, the roof or a fence on it; and off it over its top, or by letting go.
#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Cables.h"
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/Calculos.h"
#include "Cuerpo/Peaton/Fachadas.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Cuerpo/Peaton/Giros.h"
#include "Cuerpo/Peaton/Posturas.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/MedidasSalto.h"
#include "Mundo/Mundo.h"

namespace {

// The animations' own measures.
constexpr float kBajoElBorde = 54, kTrasLaValla = 39.68f, kTrasLaSalida = 25.18f;
// Of the room that it takes up, so that the wall isn't drawn over it.
constexpr float kRadioPegado = 12, kRadioEnLaCima = 8;

}  // namespace

// --- Requests ---

void MotorPeaton::Fachadas::PegateDesdeAbajo(DatosFachada& fachada) {
  if (m.Atiende()) Pega(fachada, true);
}

void MotorPeaton::Fachadas::Coloca(DatosFachada& fachada) {
  if (m.Atiende()) Pega(fachada, false);
}

void MotorPeaton::Fachadas::UsaSalida(const ElementoFachada& elemento) {
  if (!m.animacionBloqueada && Pegado()) Sal(elemento);
}

// --- Getting on: puntoDestino is where it will hang ---

void MotorPeaton::Fachadas::Pega(DatosFachada& fachada, bool conAnimacion) {
  const Vector3 inicio = fachada.Puntos()[0], base = fachada.VectorBase();
  const float t = std::clamp(ParametroProyeccion(m.Aqui(), EnPlanta(inicio), EnPlanta(base)), 0.f, 1.f);
  const PosicionMundo pie = fachada.SueloBajo(fachada.EvitaTramosBloqueados(inicio + base * t, true), 15);
  if (m.modo != MODO_LIBRE || !pie.sector) return m.FallaMovimiento();
  m.ColocaEn(pie);
  m.puntoDestino = pie.punto + Vector3{0, 0, conAnimacion ? medidas::kPrimerTiron : 0};
  Gira(fachada, fachada.Rumbo(), conAnimacion ? EP_FACHADA_GIRO_PEGARSE : EP_FACHADA_GIRO_COLOCARSE);
}

void MotorPeaton::Fachadas::PegateDesdeArriba(DatosFachada& fachada) {
  if (!m.Atiende()) return;
  const auto borde = m.modo == MODO_LIBRE ? fachada.ElementoFrente(m.Aqui()) : std::nullopt;
  if (!borde) return m.FallaMovimiento();
  m.puntoDestino = borde->punto + AAltura(fachada.Frente() * FachadaMap::kSeparacion, -kBajoElBorde);
  Gira(fachada, fachada.Rumbo(), EP_FACHADA_GIRO_POR_ARRIBA);
}

void MotorPeaton::Fachadas::PegatePorValla(const Bicho& valla) {
  if (!m.Atiende()) return;
  DatosFachada* fachada = m.modo == MODO_LIBRE ? mundo->Geometria().fachadas.FachadaDe(valla) : nullptr;
  const ElementoFachada* elemento = fachada ? fachada->ElementoDeObjeto(valla) : nullptr;
  const auto cima = elemento ? fachada->Puntos().subspan(2) : std::span<const Vector3>();
  const auto i = static_cast<size_t>(elemento ? elemento->arista : 0);
  if (cima.size() < 2 || i > cima.size() - 2) return m.FallaMovimiento();
  const Punto2 a = EnPlanta(cima[i]), largo = EnPlanta(cima[i + 1]) - a;
  const Vector3 enPared = AAltura(a + largo * std::clamp(ParametroProyeccion(m.Aqui(), a, largo), 0.f, 1.f),
                                  Dueno().GetPosicion().z - medidas::kBajoLaValla);
  if (!fachada->Mapa().PuntoLibre(enPared)) return m.FallaMovimiento();
  m.puntoDestino = enPared + AAltura(fachada->Frente() * FachadaMap::kSeparacion, 0);
  Gira(*fachada, fachada->Rumbo() + kMediaVuelta, EP_FACHADA_GIRO_POR_VALLA);
}

void MotorPeaton::Fachadas::Gira(DatosFachada& fachada, Angulo rumbo, EstadoPeaton girando) {
  fachadaSiguiente = &fachada;
  m.ProponQuedarse();
  m.propuesta.velocidad = {};
  if (m.giros->DebeGirar(rumbo, girando)) return;
  m.angulo = rumbo;
  m.velocidadGiro = m.velAngularMaxima;
  m.EntraEnEstado(girando);
}

void MotorPeaton::Fachadas::EmpiezaAPegarse() {
  if (!fachadaSiguiente || !(fachadaSiguiente->opciones & DatosFachada::kEnJuego)) return m.FallaMovimiento();
  const EstadoPeaton giro = m.estadoPeaton;
  const auto anima = [this](EstadoPeaton estado, IdAnimacion animacion) {
    m.EntraEnEstado(estado);
    m.PonAnimacionTemporizada(animacion);
    tickCambio = 0;
  };
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.posturas->PonCuerpoEntero();
  m.puedeAndar = false;
  Dueno().estadoFisico = EstadoFisico::EnFachada;
  SueltaAnclas();
  if (giro == EP_FACHADA_GIRO_COLOCARSE) {
    m.EntraEnEstado(EP_FACHADA_COLOCARSE);
    m.ticksAnimacion = 1;
  } else if (giro == EP_FACHADA_GIRO_PEGARSE) {
    anima(EP_FACHADA_PEGARSE, ANIM_FACHADA_PEGARSE);
  } else if (giro == EP_FACHADA_GIRO_POR_ARRIBA) {
    anima(EP_FACHADA_PEGARSE_POR_ARRIBA, ANIM_FACHADA_PEGARSE_POR_ARRIBA);
    const int32_t corta = Dueno().GetDatoRepresentacion(ANIM_FACHADA_PEGARSE_POR_ARRIBA, "ACABA_FCHD_TXIKI");
    if (fachadaSiguiente->pequena && corta > 0) m.ticksAnimacion = std::min(m.ticksAnimacion, corta);
    Dueno().FijaPuntoInicioAnim(AAltura(EnPlanta(m.puntoDestino), Dueno().GetPosicion().z));
  } else {
    anima(EP_FACHADA_PEGAR_POR_VALLA, ANIM_FACHADA_PEGAR_POR_VALLA);
    tickCambio =
        m.ticksAnimacion - Dueno().GetDatoRepresentacion(ANIM_FACHADA_PEGAR_POR_VALLA, "CAMBIO_POS_DESTINO");
    Dueno().FijaPuntoInicioAnim(Dueno().GetPosicion());
    PonRadio(kRadioEnLaCima);
  }
  Asienta(fachadaSiguiente);

  // From a low roof its feet come down on the ground.
  const PosicionMundo suelo = fachadaActual->SueloBajo(m.puntoDestino, kBajoElBorde / 2);
  m.puntoDestino.z = std::max(m.puntoDestino.z, suelo.punto.z);
  if (giro == EP_FACHADA_GIRO_POR_ARRIBA && suelo.sector) m.ColocaEn({m.puntoDestino, suelo.sector});
}

void MotorPeaton::Fachadas::QuedaEn(DatosFachada& fachada) {
  m.SueltaAnimacion();
  SueltaAnclas();
  QuedaQuieto();
  Asienta(&fachada);
  PonRadio(kRadioPegado);
  m.puedeAndar = false;
  m.estado = EstadoMotor::Hecho;
}

// --- Over its top ---

void MotorPeaton::Fachadas::Sal(const ElementoFachada& elemento) {
  TerminaCambio();
  if (elemento.tipo == ElementoFachada::kSalida) {
    const bool pequena = fachadaActual->pequena && Dueno().TieneAnimacion(ANIM_FACHADA_SAL_POR_ARRIBA_PEQUE);
    const float falta = fachadaActual->SubeAlBorde(Dueno()).z - Dueno().GetPosicion().z;
    Dueno().FijaPuntoInicioAnim(Dueno().GetPosicion() -
                                Vector3{0, 0, pequena ? medidas::kBajoLaSalida - std::abs(falta) : 0});
    SubeALaCima(EP_FACHADA_SALIR_POR_ARRIBA,
                pequena ? ANIM_FACHADA_SAL_POR_ARRIBA_PEQUE : ANIM_FACHADA_SALIR_POR_ARRIBA,
                m.andares->Tiene(Andares::kFachadaPorArriba), medidas::kBajoLaSalida);
  } else if (elemento.valla) {
    Dueno().FijaPuntoInicioAnim(Dueno().GetPosicion());
    SubeALaCima(EP_FACHADA_ENCARAMARSE_VALLA, ANIM_FACHADA_ENCARAMARSE_A_VALLA,
                m.andares->Tiene(Andares::kFachadaAValla), medidas::kBajoLaValla);
  } else if (elemento.canalon) {
    salida = elemento;
    m.EntraEnEstado(EP_FACHADA_A_CABLE);
    m.peticion.PonAvance(AnimAvance::Ninguno);
    m.PonAnimacionTemporizada(ANIM_SAL_PALO_POR_ARRIBA);
    m.estado = EstadoMotor::EnMarcha;
  } else {
    m.FallaMovimiento();
  }
}

// It rises until the animation's mark, and stands on the top from then on.
void MotorPeaton::Fachadas::SubeALaCima(EstadoPeaton estado, IdAnimacion animacion, bool laTiene,
                                        float subida) {
  PonRadio(kRadioEnLaCima);
  m.EntraEnEstado(estado);
  m.peticion.PonAvance(AnimAvance::Ninguno);
  Dueno().estadoFisico = EstadoFisico::Andando;
  m.ticksAnimacion = 1;
  if (laTiene) m.PonAnimacionTemporizada(animacion);
  const int32_t marca = laTiene ? Dueno().GetDatoRepresentacion(animacion) : 0;
  const int32_t subiendo = marca > 0 ? std::min(marca, m.ticksAnimacion) : m.ticksAnimacion;
  tickCambio = m.ticksAnimacion - subiendo;
  m.velocidadActual = subida / static_cast<float>(subiendo);
  puntoFachada = Dueno().GetPosicion() + Vector3{0, 0, subida};
  colocadoAlSalir = false;
  m.estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Fachadas::SigueSubiendo() {
  if (m.ticksAnimacion > tickCambio)
    m.ColocaEn({Dueno().GetPosicion() + Vector3{0, 0, m.velocidadActual}, &Suelo()});
  else
    PisaLaCima();
}

// On the first ground ahead that can be walked, if there is any.
void MotorPeaton::Fachadas::PisaLaCima() {
  constexpr float kMargen = 11;
  if (colocadoAlSalir) return;
  const Punto2 frente = VectorDe(Dueno().GetAngulo());
  const float fondo = m.estadoPeaton == EP_FACHADA_ENCARAMARSE_VALLA ? kTrasLaValla : kTrasLaSalida;
  const Vector3 punto = puntoFachada + AAltura(frente * fondo, kMargen);
  PosicionMundo cima{punto, SectorEn(punto)};
  if (cima.sector && !SectorTransitable(*cima.sector))
    cima = cima.sector->escenario->PrimerSectorTransitableEnRayo(EnPlanta(punto), frente, *cima.sector);
  if ((colocadoAlSalir = cima.sector != nullptr))
    m.ColocaEn({cima.sector->EnSuelo(EnPlanta(cima.punto)), cima.sector});
}

// --- Letting go ---

bool MotorPeaton::Fachadas::SobreSueloFirme() const { return SectorSeco(Suelo()) && m.PuedeEntrar(Suelo()); }

bool MotorPeaton::Fachadas::SeSuelta() {
  constexpr float kSonda = 80;
  if (m.animacionBloqueada) return false;
  if (m.EstadoFachadaTerminable()) TerminaAcceso();
  if (!Pegado()) return false;
  TerminaCambio();
  const Punto2 fuera = fachadaActual->Frente() * kSonda, largo{-fuera.y, fuera.x};
  if (SobreSueloFirme() && !Suelo().Es(Sector::kAlambrada | Sector::kSoloAgachado))
    m.caidas->SaltaDeFachada();
  else if (Suelo().suelo == TipoSuelo::Agua && m.caidas->SePuedeCaerEn(Suelo()))
    m.caidas->SeDescuelga(ANIM_FACHADA_SALTAR_T3);
  else if (!m.caidas->CaeHaciaUnLado({fuera, largo, largo * -1})) {
    m.FallaMovimiento();
    return false;
  }
  return true;
}

// --- The states ---

void MotorPeaton::Fachadas::ActualizaAcceso() {
  switch (m.estadoPeaton) {
    case EP_FACHADA_GIRO_PEGARSE:
    case EP_FACHADA_GIRO_COLOCARSE:
    case EP_FACHADA_GIRO_POR_ARRIBA:
    case EP_FACHADA_GIRO_POR_VALLA: return m.giros->AcabaDeGirar() ? EmpiezaAPegarse() : void();
    default: break;
  }
  if (--m.ticksAnimacion <= 0 || (!fachadaActual && m.estadoPeaton != EP_FACHADA_A_CABLE))
    return TerminaAcceso();
  if (m.Es(EF_TERMINABLE)) SigueSubiendo();
  if (m.estadoPeaton == EP_FACHADA_PEGAR_POR_VALLA && m.ticksAnimacion == tickCambio)
    Dueno().FijaPosicionAnim(m.puntoDestino);
}

// Whoever finds no place at the end of it falls.
void MotorPeaton::Fachadas::TerminaAcceso() {
  if (!Dueno().GetSector()) return;
  if (m.estadoPeaton == EP_FACHADA_A_CABLE && salida && salida->canalon)
    return m.cables->CuelgaEnVentana(*salida->canalon);
  if (fachadaActual && m.Es(EF_TERMINABLE)) {
    PisaLaCima();
    if (colocadoAlSalir) return m.caidas->TerminaAnimacionTemporizada();
  } else if (Sector* sector = fachadaActual ? SectorEn(m.puntoDestino) : nullptr) {
    Dueno().PonPosicion({m.puntoDestino, sector}, fachadaActual->Rumbo());
    return QuedaEn(*fachadaActual);
  }
  m.caidas->SeDejaCaer(0);
}
