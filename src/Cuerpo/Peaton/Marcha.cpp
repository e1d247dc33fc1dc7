#include "Cuerpo/Peaton/Marcha.h"

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Peaton/Cuerpo.h"
#include "Cuerpo/Peaton/Embestida.h"
#include "Cuerpo/Peaton/Esquiva.h"
#include "Cuerpo/Peaton/Frenada.h"
#include "Cuerpo/Peaton/Rodeo.h"
#include "Mundo/Bicho/Referencias.h"

namespace {

constexpr Angulo kEncarado = Grados(15);     // so near its heading a walker stops turning and sets off
constexpr Angulo kMuyDesviado = Grados(60);  // and so far off it, stops to turn
constexpr Angulo kGiroAnimado = Grados(45), kGiroEnElSitio = Grados(91);  // at the start
constexpr float kSenoCasiRecto = 0.25881904f;                             // 15 degrees

}  // namespace

void MotorPeaton::AndaAPunto(const Vector3& punto, float paso, uint32_t opciones) {
  marcha->Anda({punto, paso, opciones});
}

void MotorPeaton::AndaPorRuta(const Vector3& punto, BordeSector& tramo, float paso, const Vector3* siguiente,
                              uint32_t opciones) {
  marcha->Anda({punto, paso, opciones, &tramo, siguiente});
}

// --- Setting off ---

bool MotorPeaton::Marcha::Admite(const Encargo& encargo) const {
  const BordeSector* tramo = encargo.tramo;
  return m.modo == MODO_LIBRE && encargo.velocidad > 0 && Dueno().GetSector() &&
         (!tramo || (tramo->vecino && tramo->sector == &Suelo()));
}

void MotorPeaton::Marcha::Prepara(const Encargo& encargo) {
  arrancaEnMarcha = m.estadoPeaton != EP_FIN_MOVIMIENTO;
  if (m.Es(EF_SUELTA_LIBRE) || (m.clasePaso == ClasePaso::Nadando && arrancaEnMarcha)) m.SueltaAnimacion();
  m.corriendo = (encargo.opciones & kCorriendo) && m.clasePaso != ClasePaso::Llevando;
  m.esquiva->esquivaBichos = !(encargo.opciones & kSinEsquivar);
  m.puntoDestino = encargo.punto;
  m.factorVelocidad = encargo.velocidad * m.andares->Variacion().ritmo;
  tramoRuta = encargo.tramo;
  if (tramoRuta) EligeCruce(encargo.indice == -1);
  sinFrenada = encargo.opciones & kSinFrenada;
  frenarYa = seAcerco = bordeAlcanzado = false;
  m.andares->giroConAnimacion = m.andares->enEsquina = false;
  if (tramoRuta) m.andares->primerPaso = false;
  if (m.estadoPeaton != EP_REPOSO && (tramoRuta || !m.embestida->Puerta()))
    m.embestida->derribandoPuerta = false;
}

bool MotorPeaton::Marcha::GiraPrimero(uint32_t opciones, Angulo desde) const {
  return Desvio() > desde && (!m.corriendo || ((opciones & kGiraAntes) && arrancaEnMarcha));
}

void MotorPeaton::Marcha::Anda(const Encargo& encargo) {
  if (!m.Atiende()) return;
  if (!Admite(encargo)) return m.FallaMovimiento();
  Prepara(encargo);
  if (tramoRuta && CruzaSiEstaEnElBorde()) return;
  if (!tramoRuta && Falta2(Dueno().GetPosicion()) <= Cuadrado(kLlegada)) return m.TerminaEnReposo();

  m.esquiva->Empieza(encargo.punto, encargo.siguiente);
  if (!tramoRuta) m.esquiva->BuscaBichoEnDestino();
  m.esquiva->EsquivaBichos(Dueno().GetLugar());
  if (m.esquiva->Desviado())
    m.andares->giroEnPunto = tramoRuta ? m.rodeo->Curva() : ClasificaGiroEnPunto(&m.esquiva->Meta());
  else if (tramoRuta)
    m.andares->giroEnPunto = ClasificaGiroEnPunto(encargo.siguiente);
  Apunta();
  Arranca(encargo);

  if (m.clasePaso == ClasePaso::Nadando && arrancaEnMarcha && Dueno().animador) {
    const IdAnimacion actual = Dueno().animador->GetAnimacionActual();
    if (actual == ANIM_QUIETO_NADAR) {
      m.peticion.PonAvance(AnimAvance::NadarLento);
      m.PonAnimacion(ANIM_QUIETO_NADAR_A_NADAR);
    }
    if (actual == ANIM_NADAR_A_QUIETO_NADAR) m.SueltaAnimacion();
  }
  m.peticion.Aplica(Dueno());
  m.estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Marcha::Arranca(const Encargo& encargo) {
  Andares& andares = *m.andares;
  if (GiraPrimero(encargo.opciones, kGiroEnElSitio)) {
    suavizaPaso = false;
    VuelveAGirar();
    return andares.PonGiroAlArrancar(m.angulo);
  }
  if (!sinFrenada && GiraPrimero(encargo.opciones, kGiroAnimado)) {
    if (m.clasePaso == ClasePaso::DePie && andares.Tiene(Andares::kGiroAlArrancar)) {
      suavizaPaso = tramoRuta != nullptr;
      andares.giroConAnimacion = true;
      andares.PonGiroDeAndar(andares.Variacion().alArrancar.medio, m.angulo);
      return VuelveAGirar();
    }
    if (m.clasePaso == ClasePaso::EnTierra) andares.PonGiroAlArrancar(m.angulo);  // turns as it crawls
  }
  suavizaPaso = true;
  EmpiezaAAndar(false);
}

GiroEnPunto MotorPeaton::Marcha::ClasificaGiroEnPunto(const Vector3* siguiente) const {
  if (!siguiente) return GiroEnPunto::Recto;
  const double seno = ProductoCruz(mates::Unitario(EnPlanta(m.puntoDestino) - m.Aqui()),
                                   mates::Unitario(EnPlanta(*siguiente - m.puntoDestino)));
  if (std::abs(seno) <= kSenoCasiRecto) return GiroEnPunto::Recto;
  return seno > 0 ? GiroEnPunto::Izquierda : GiroEnPunto::Derecha;
}

void MotorPeaton::Marcha::EmpiezaAAndar(bool trasGiro) {
  m.EntraEnEstado(tramoRuta ? EP_ANDAR_POR_RUTA : EP_ANDAR_A_PUNTO);
  m.andares->PonPasoMarcha();
  if (arrancaEnMarcha) m.andares->EmpiezaABracear();
  if (trasGiro) m.andares->primerPaso = true;
}

void MotorPeaton::Marcha::VuelveAGirar() {
  m.EntraEnEstado(tramoRuta ? EP_GIRAR_ANTES_DE_ANDAR_RUTA : EP_GIRAR_ANTES_DE_ANDAR);
  m.ProponQuedarse();
  m.andares->PonAvanceAnimalAcuatico();
}

// --- The step ---

void MotorPeaton::Marcha::Apunta() {
  m.angulo = geometria::Rumbo(EnPlanta(m.puntoDestino) - m.Aqui());
  m.velocidadGiro = m.corriendo ? Grados(15) : Grados(8);
}

void MotorPeaton::Marcha::Encara() {
  Apunta();
  m.PasoDeGiro(m.velocidadGiro);
  m.AplicaGiroPropuesta();
  m.cuerpo->ActualizaTorsion();
}

// Where a step begins. Whoever walks along a slanting edge may stand a rounding error beyond it, or leave by
// it though his point lies on it: he would tread there for ever.
Vector3 MotorPeaton::Marcha::DentroDelSector(Punto2 paso) const {
  constexpr float kEnSeguida = 0.001f;
  Punto2 punto = m.Aqui();
  const Sector::Salida salida =
      Suelo().SalidaRayo(punto, punto + paso - punto);  // rounded as the step will be
  const bool debeSalir =
      tramoRuta ? salida.borde == tramoRuta : !Suelo().ContienePunto(EnPlanta(m.puntoDestino));
  if (paso == Punto2() || debeSalir || salida.t >= (Desvio() == 0 ? 1 : kEnSeguida))
    return Dueno().GetPosicion();
  Suelo().AcercaPuntoAlCentro(punto);
  return Suelo().EnSuelo(punto);
}

// The part of a step straight ahead that leads towards the point: whoever faces away from it doesn't move.
void MotorPeaton::Marcha::PasoHaciaObjetivo(bool suaviza) {
  const Vector3 desde = Dueno().GetPosicion();
  Punto2 paso = mates::Unitario(EnPlanta(m.puntoDestino - desde)) * m.factorVelocidad;
  if (suaviza) paso = paso * 0.4f + m.velocidad * 0.6f;
  paso =
      paso * std::max(ParametroProyeccion(VectorDe(Dueno().GetAngulo()) * m.factorVelocidad, {}, paso), 0.f);
  if (const float largo2 = LongitudCuadrada(paso); largo2 > 0 && !Suelo().Es(Sector::kPlano))
    paso = paso * std::sqrt(largo2 / (largo2 + Cuadrado(desde.z - Suelo().GetAltura(m.Aqui() + paso))));
  m.propuesta.velocidad = paso = m.esquiva->FrenaTrasCompanero(paso);

  const Vector3 pie = DentroDelSector(paso);
  if (!tramoRuta) {
    m.propuesta.lugar = HastaDondeLlega({pie, &Suelo()}, EnPlanta(pie) + paso);
    return;
  }
  const auto fin =
      Escenario::LlegaAlBorde(pie, pie + AAltura(paso, 0), &Suelo(), kEscalonesPeaton, *tramoRuta);
  bordeAlcanzado = fin.libre && fin.borde == tramoRuta;
  m.ProponEnSuelo(EnPlanta(fin.parada), *fin.sector);
}

// A step that would leave the sector goes half-way to its edge.
void MotorPeaton::Marcha::CorrigeSectorPropuesta() {
  if (m.propuesta.lugar.sector == &Suelo()) return;
  const Punto2 paso = EnPlanta(m.propuesta.lugar.punto) - m.Aqui();
  m.ProponEnSuelo(m.Aqui() + paso * (std::clamp(Suelo().SalidaRayo(m.Aqui(), paso).t, 0.f, 1.f) / 2),
                  Suelo());
}

bool MotorPeaton::Marcha::AlcanzaDestino() const {
  const Punto2 nuevo = EnPlanta(m.propuesta.lugar.punto);
  return ProductoEscalar(nuevo - EnPlanta(m.puntoDestino), nuevo - m.Aqui()) >= 0;
}

bool MotorPeaton::Marcha::PasaDeLargo() const {
  return std::abs(Falta2(Dueno().GetPosicion()) - Falta2(m.propuesta.lugar.punto)) > 0.1f && AlcanzaDestino();
}

// At the sector's edge, and facing a point beyond it: it would tread there for ever.
bool MotorPeaton::Marcha::Atascado() const {
  return Desvio() == 0 && Distancia2(m.Aqui(), EnPlanta(m.propuesta.lugar.punto)) < 1e-4f &&
         !Suelo().ContienePunto(EnPlanta(m.puntoDestino));
}

void MotorPeaton::Marcha::ProponDestino() { m.ProponEnSuelo(EnPlanta(m.puntoDestino), Suelo()); }

bool MotorPeaton::Marcha::TocaFrenar() {
  if (!sinFrenada && m.frenada->DebeFrenarAlParar())
    frenarYa = Falta2(m.propuesta.lugar.punto) < Cuadrado(m.frenada->Distancia());
  return frenarYa;
}

void MotorPeaton::Marcha::Llega() {
  m.SueltaAnimacion();
  m.TerminaEnReposo();
}

// --- The states ---

void MotorPeaton::Marcha::MiraQuienEstorba() {
  if (tramoRuta)
    m.esquiva->BuscaBichoBloqueante(*tramoRuta);
  else
    m.esquiva->BuscaBichoEnDestino();
  m.esquiva->ActualizaEsquiva(Dueno().GetLugar());
  if (m.estadoPeaton == EP_GIRAR_ANTES_DE_ANDAR_RUTA) return;
  if (m.esquiva->Desviado())
    m.andares->giroEnPunto = ClasificaGiroEnPunto(&m.esquiva->Meta());
  else if (!tramoRuta)
    m.andares->enEsquina = false;
}

void MotorPeaton::Marcha::SiguientePunto(bool suaviza) {
  m.esquiva->ActualizaEsquiva(m.propuesta.lugar);
  suavizaPaso = suaviza;
  Apunta();
}

// The swing of the last step may have carried this one astray: it is tried once more without. If that is
// refused too, the point lies hard by a wall or a thing, and the walker is put there.
void MotorPeaton::Marcha::PasoRechazado() {
  if (m.bichoQueEstorba) return m.FallaMovimiento();
  if (std::exchange(suavizaPaso, false)) {
    if (!m.EnMarcha() && Desvio() < kMuyDesviado)
      EmpiezaAAndar(false);
    else if (m.EnMarcha() && Desvio() > kMuyDesviado)
      VuelveAGirar();
    return;
  }
  Punto2 dentro = EnPlanta(m.puntoDestino);
  Suelo().AcercaPuntoAlCentro(dentro);
  ProponDestino();
  if (!Suelo().ContienePunto(dentro) || !m.PropuestaValida()) return m.FallaMovimiento();
  m.AplicaPropuesta();
  Llega();
}

void MotorPeaton::Marcha::ProponPasoGirando() {
  MiraQuienEstorba();
  Encara();
  if (m.andares->giroConAnimacion)
    m.ProponQuedarse();
  else
    PasoHaciaObjetivo(suavizaPaso);
}

void MotorPeaton::Marcha::GiraAntesDeAndar() {
  ProponPasoGirando();
  if (!m.PropuestaAceptable()) return PasoRechazado();
  CorrigeSectorPropuesta();
  const bool enElPunto = Falta2(m.propuesta.lugar.punto) < Cuadrado(kLlegada);
  if (enElPunto && !m.esquiva->Desviado()) {
    ProponDestino();
    Llega();
  } else {
    if (enElPunto) SiguientePunto(true);
    if (Desvio() < kEncarado) EmpiezaAAndar(true);
  }
  m.AplicaPropuesta();
}

void MotorPeaton::Marcha::SigueAPunto() {
  MiraQuienEstorba();
  Encara();
  PasoHaciaObjetivo(suavizaPaso);
  if (!m.PropuestaAceptable()) return PasoRechazado();
  CorrigeSectorPropuesta();
  const float falta2 = Falta2(m.propuesta.lugar.punto);
  const bool pasa = PasaDeLargo(), enElPunto = pasa || falta2 < Cuadrado(kLlegada);
  if (!enElPunto && Atascado()) return m.FallaMovimiento();
  if (m.esquiva->Desviado()) {
    if (enElPunto) SiguientePunto(true);
    if (enElPunto && Desvio() > kMuyDesviado) {
      m.AplicaPropuesta();  // a turn would take the step back, and find the same detour again
      return VuelveAGirar();
    }
  } else if (enElPunto && m.embestida->Atraviesa()) {
    m.estado = EstadoMotor::EnMarcha;
  } else if (TocaFrenar() && !m.embestida->Puerta()) {
    if (pasa || falta2 > Falta2(Dueno().GetPosicion())) m.ProponQuedarse();
    m.frenada->EmpiezaAlLlegar();
  } else if (pasa) {
    const Punto2 paso = EnPlanta(m.propuesta.lugar.punto) - m.Aqui();
    const float t = ParametroProyeccion(EnPlanta(m.puntoDestino), m.Aqui(), paso);
    if (t > 0 && t < 1) m.ProponEnSuelo(m.Aqui() + paso * t, Suelo());
    if (t <= 0) m.ProponQuedarse();  // the step over the last edge has carried it past already
    if (Falta2(m.propuesta.lugar.punto) < Cuadrado(2 * kLlegada))
      Llega();
    else
      suavizaPaso = false;  // the swing of a sharp turn has only led it astray
  } else if (enElPunto) {
    ProponDestino();
    Llega();
  }
  m.AplicaPropuesta();
}

void MotorPeaton::Marcha::GiraAntesDeRuta() {
  if (!TramoValido()) return m.FallaMovimiento();
  ProponPasoGirando();
  if (!m.PropuestaAceptable()) return m.FallaMovimiento();
  const bool sale = m.propuesta.lugar.sector != &Suelo(), desviado = m.esquiva->Desviado();
  if (sale && bordeAlcanzado) return Cruza();
  if (sale || (desviado && Falta2(m.propuesta.lugar.punto) < Cuadrado(kLlegada))) SiguientePunto(!sale);
  if (Desvio() < kEncarado) EmpiezaAAndar(sale || desviado);
  if (!sale) m.AplicaPropuesta();
}

void MotorPeaton::Marcha::SiguePorRuta() {
  if (!TramoValido()) return m.FallaMovimiento();
  MiraQuienEstorba();
  Encara();
  PasoHaciaObjetivo(suavizaPaso);
  const bool sale = m.propuesta.lugar.sector != &Suelo();
  const auto giraSiPasaDe = [this](Angulo limite) {
    if (Desvio() <= limite) return;
    m.andares->enEsquina = false;
    VuelveAGirar();
  };

  if ((m.HayObstaculoEn(m.propuesta.lugar) && !sale) || !m.PropuestaValida()) {
    // Facing its point and without swing, the next try would be this very step again.
    const bool sinRemedio = !std::exchange(suavizaPaso, false) && Desvio() == 0;
    return m.bichoQueEstorba || sinRemedio ? m.FallaMovimiento() : giraSiPasaDe(kEncarado);
  }
  if (sale && bordeAlcanzado) return Cruza();
  if (sale) {
    SiguientePunto(false);
    if (Desvio() == 0) {
      if (CruzaSiEstaEnElBorde()) return;  // grazing the corner at the edge's end
      CorrigeSectorPropuesta();            // a whole step would leave beside the edge each time
      if (m.PropuestaAceptable()) m.AplicaPropuesta();
    }
    return giraSiPasaDe(kEncarado);
  }
  if (!m.esquiva->Desviado()) {
    if (CruzaSiEstaEnElBorde()) return;
  } else if (Falta2(m.propuesta.lugar.punto) < Cuadrado(kLlegada) || PasaDeLargo()) {
    SiguientePunto(true);
    m.AplicaPropuesta();  // before he turns, as above
    return giraSiPasaDe(kMuyDesviado);
  }
  m.AplicaPropuesta();
}

void MotorPeaton::Marcha::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, tramoRuta);
  flujo.Campos(inicioCruce, largoCruce, bordeAlcanzado, arrancaEnMarcha, suavizaPaso, sinFrenada, frenarYa,
               seAcerco);
}
