#include "Cuerpo/Peaton/Saltos.h"

#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Cuerpo/Peaton/Giros.h"
#include "Cuerpo/Peaton/Posturas.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/MedidasSalto.h"

namespace {

// These are the animations' own measures.
constexpr float kAlturaEncaramado = 45, kLargoSaltito = 24.7757f;
constexpr float kCumbreDeCabeza = 40;

}  // namespace

ArcoSalto CoeficientesArco(float desde, float desnivel, float cumbre) {
  cumbre = std::max({cumbre, desnivel, 0.f});
  const float b = 2 * (cumbre + std::sqrt(cumbre * (cumbre - desnivel)));
  return {desde, desnivel - b, b};
}

// --- What they share ---

void MotorPeaton::Saltos::PasoDeSalto(int32_t frames, int32_t adelanto) {
  const float hecho = static_cast<float>(frames + adelanto - --m.ticksAnimacion) / static_cast<float>(frames);
  const Vector3 hasta = AAltura(m.Aqui() + pasoSalto, arco.Altura(hecho));
  m.propuesta.velocidad = pasoSalto;
  m.propuesta.lugar = {hasta, Suelo().escenario->GetSectorDestino3D(m.Aqui(), hasta, &Suelo())};
  m.velocidadActual = hasta.z - Dueno().GetPosicion().z;
}

bool MotorPeaton::Saltos::TocaSuelo() const {
  const auto& [punto, sector] = m.propuesta.lugar;
  return SectorTransitable(*sector) && sector->GetAltura(EnPlanta(punto)) > punto.z;
}

// --- Ledges ---

void MotorPeaton::Encaramate(const BordeSector& borde, const Vector3& pie, const Vector3& destino) {
  if (Atiende()) saltos->Encaramate(borde, pie, destino);
}

void MotorPeaton::Saltos::Encaramate(const BordeSector& borde, const Vector3& pie, const Vector3& destino) {
  if (m.modo != MODO_LIBRE || !borde.vecino || !Dueno().GetSector()) return m.FallaMovimiento();
  const Escenario& escenario = *Suelo().escenario;
  despegue = {pie, escenario.GetSectorDestino3D(m.Aqui(), pie, &Suelo())};
  if (!despegue.sector) return m.FallaMovimiento();
  subiendo = !(borde.opciones & BordeSector::kBajada);
  desdeElSuelo = Dueno().estadoFisico == EstadoFisico::Agachado;
  m.puntoDestino = destino;
  sectorLlegada = borde.vecino;

  // Where it counts as being while the animation, which stays anchored, carries its body over.
  const Angulo rumbo = RumboHaciaFuera(borde);
  const Vector3 enMedio =
      pie + (subiendo ? Vector3{0, 0, kAlturaEncaramado} : AAltura(VectorDe(rumbo) * kLargoSaltito, 0));
  m.propuesta.lugar = {enMedio, subiendo ? despegue.sector
                                         : escenario.GetSectorAlFinalDeSegmento(
                                               EnPlanta(pie), EnPlanta(enMedio), despegue.sector)};
  // A wall may stand so near that there is room only where he comes down.
  const Sector* const bajoElSalto = m.propuesta.lugar.sector;
  if (!subiendo && !(bajoElSalto && SectorTransitable(*bajoElSalto)))
    m.propuesta.lugar = {AAltura(EnPlanta(destino), pie.z), borde.vecino};
  m.propuesta.velocidad = {};
  if (!m.propuesta.lugar.sector) return m.FallaMovimiento();
  if (m.giros->DebeGirar(rumbo, EP_GIRAR_PARA_ENCARAMARSE)) return;
  EmpiezaEncaramarse();
  m.peticion.Aplica(Dueno());
}

void MotorPeaton::Saltos::ActualizaGirarParaEncaramarse() {
  if (m.giros->AcabaDeGirar()) EmpiezaEncaramarse();
}

void MotorPeaton::Saltos::EmpiezaEncaramarse() {
  m.EntraEnEstado(EP_ENCARAMARSE);
  m.tipoTransicion = TipoTransicion::Encaramarse;
  Dueno().estadoFisico = EstadoFisico::Andando;
  Dueno().FijaPosicionAnim(despegue.punto);
  m.ColocaEn(m.propuesta.lugar);
  const IdAnimacion animacion = subiendo ? (desdeElSuelo ? ANIM_ENCARAMARSE_EN_TIERRA : ANIM_ENCARAMARSE)
                                         : (desdeElSuelo ? ANIM_SALTITO_EN_TIERRA : ANIM_SALTITO);
  m.PonAnimacionTemporizada(animacion);
  tickCambio = m.ticksAnimacion - Dueno().GetDatoRepresentacion(animacion, "CAMBIO_POS_DESTINO");
  if (tickCambio == -1) tickCambio = m.ticksAnimacion - 1;
}

void MotorPeaton::Saltos::ActualizaEncaramarse() {
  if (--m.ticksAnimacion <= 0) return TerminaEncaramarse();
  if (m.ticksAnimacion == tickCambio) Dueno().FijaPosicionAnim(m.puntoDestino);
}

// Whoever finds the other level taken is back where the climb began.
void MotorPeaton::Saltos::TerminaEncaramarse() {
  Dueno().LiberaPosicionAnim();
  if (desdeElSuelo) Dueno().estadoFisico = EstadoFisico::Agachado;
  m.propuesta.lugar = {m.puntoDestino, sectorLlegada};
  if (!m.PropuestaAceptable()) {
    m.ColocaEn(despegue);
    m.TerminaEnReposo();
    return m.FallaMovimiento();
  }
  m.AplicaPropuesta();
  if (!desdeElSuelo && m.clasePaso != ClasePaso::DePie) m.posturas->Adopta(EstadoFisico::Andando);
  m.SueltaAnimacion();
  m.TerminaEnReposo();
  m.andares->PonQuietoModo();
}

// --- Railings ---

void MotorPeaton::SaltaValla(const Bicho& valla) {
  if (Atiende()) saltos->SaltaValla(valla.Datos<DatosValla>(), {});
}

void MotorPeaton::SaltaVallaEnRuta(const Bicho& valla, const Vector3& despegue, const Vector3& llegada) {
  if (Atiende()) saltos->SaltaValla(valla.Datos<DatosValla>(), Saltos::PuntosValla{despegue, llegada});
}

int32_t MotorPeaton::Saltos::FramesValla() const {
  return Dueno().NumFramesAnim(ANIM_SALTO_BARANDA_T1) + Dueno().NumFramesAnim(ANIM_SALTO_BARANDA_T2);
}

void MotorPeaton::Saltos::SaltaValla(const DatosValla* valla, std::optional<PuntosValla> puntos) {
  if (m.modo != MODO_LIBRE || !valla || !Dueno().GetSector()) return m.FallaMovimiento();
  const Escenario& escenario = *Suelo().escenario;
  const Punto2 inicio = EnPlanta(valla->posIni), largo = EnPlanta(valla->posFin) - inicio;
  const Punto2 desde = puntos ? EnPlanta(puntos->despegue) : m.Aqui();
  const bool porLaDerecha = ProductoCruz(largo, desde - inicio) < 0;
  const Punto2 sentido = mates::Unitario({-largo.y, largo.x}) * (porLaDerecha ? 1 : -1);
  const Punto2 cruce = inicio + largo * std::clamp(ParametroProyeccion(desde, inicio, largo), 0.f, 1.f);
  if (!puntos) {
    const Vector3 antes = AAltura(cruce - sentido * medidas::kCarrerilla, Dueno().GetPosicion().z);
    puntos = {antes, antes + AAltura(sentido * medidas::kLargoSalto, 0)};
  }
  sectorLlegada = escenario.GetSectorDestino(m.Aqui(), EnPlanta(puntos->llegada), &Suelo());
  const auto carrera =
      Escenario::PasoRectoPosible(Dueno().GetPosicion(), puntos->despegue, &Suelo(), kEscalonesPeaton);
  if (!(porLaDerecha ? valla->haciaIzquierda : valla->haciaDerecha) || !sectorLlegada ||
      !SectorTransitable(*sectorLlegada) || !carrera)
    return m.FallaMovimiento();

  m.ProponEnSuelo(EnPlanta(puntos->despegue), *carrera.sector);
  m.ColocaEn(despegue = m.propuesta.lugar);
  m.puntoDestino = sectorLlegada->EnSuelo(EnPlanta(puntos->llegada));
  const Sector* bajoValla = escenario.GetSectorDestino(m.Aqui(), cruce, &Suelo());
  const float z = despegue.punto.z, pie = bajoValla ? bajoValla->GetAltura(cruce) : z;
  arco = CoeficientesArco(z, -medidas::kBajadaSalto, pie - z + valla->altura);
  pasoSalto = sentido * (medidas::kLargoSalto / static_cast<float>(FramesValla()));
  if (!m.giros->DebeGirar(geometria::Rumbo(sentido), EP_GIRAR_PARA_SALTAR_VALLA)) EmpiezaSaltoValla();
}

void MotorPeaton::Saltos::ActualizaGirarParaSaltarValla() {
  if (m.giros->AcabaDeGirar()) EmpiezaSaltoValla();
}

void MotorPeaton::Saltos::EmpiezaSaltoValla() {
  m.EntraEnEstado(EP_SALTAR_VALLA);
  m.tipoTransicion = TipoTransicion::Valla;
  Dueno().estadoFisico = EstadoFisico::SaltandoValla;
  m.PonAnimacion(ANIM_SALTO_BARANDA_T1);
  m.ticksAnimacion = FramesValla();
}

void MotorPeaton::Saltos::ActualizaSaltarValla() {
  PasoDeSalto(FramesValla());
  if (!m.PropuestaAceptable()) return m.caidas->Desiste(despegue);
  const auto& [punto, sector] = m.propuesta.lugar;
  if (m.ticksAnimacion <= 0)
    return punto.z - sector->GetAltura(EnPlanta(punto)) > kAlturaSinCaida ? SigueCayendo() : LlegaTrasValla();
  if (m.ticksAnimacion == Dueno().NumFramesAnim(ANIM_SALTO_BARANDA_T2)) m.PonAnimacion(ANIM_SALTO_BARANDA_T2);
  if (TocaSuelo())
    LlegaTrasValla();
  else
    m.AplicaPropuesta();
}

// The ground behind the railing lies lower than the jump reaches.
void MotorPeaton::Saltos::SigueCayendo() {
  const bool sobreSuelo = SectorTransitable(*m.propuesta.lugar.sector);
  m.propuesta.velocidad = sobreSuelo ? VectorDe(Dueno().GetAngulo()) * medidas::kAvanceTrasSalto
                                     : EnPlanta(m.puntoDestino - m.propuesta.lugar.punto) * 0.2f;
  m.caidas->EmpiezaCaida(sobreSuelo ? EP_CAIDA : EP_CAIDA_A_DESTINO, sectorLlegada);
  m.velocidadActual = -medidas::kCaidaTrasSalto;
  m.AplicaPropuesta();
  if (!m.animacionBloqueada || !sobreSuelo) return;
  m.caidas->CaeHerido(EP_POSTE_CAE_HERIDO_2);  // and flies on
  m.velocidad = m.propuesta.velocidad;
  m.velocidadActual = -medidas::kCaidaTrasSalto;
}

void MotorPeaton::Saltos::LlegaTrasValla() {
  const float altura = std::abs(despegue.punto.z - Dueno().GetPosicion().z);
  if (sectorLlegada) m.propuesta.lugar = {m.puntoDestino, sectorLlegada};
  m.AplicaPropuesta();
  if (Suelo().EsMojado())
    m.caidas->EmpiezaCaida(EP_CAIDA);
  else
    m.caidas->Aterriza(altura);
}

// --- Head first ---

void MotorPeaton::TiraDeCabeza(const PosicionMundo& desde, Angulo rumbo) {
  if (!Atiende()) return;
  if (modo != MODO_LIBRE || !desde.sector) return FallaMovimiento();
  saltos->TiraDeCabeza(desde, rumbo);
}

void MotorPeaton::Saltos::TiraDeCabeza(const PosicionMundo& desde, Angulo rumbo) {
  Dueno().PonPosicion(despegue = desde, rumbo);
  m.PonAnimacionTemporizada(ANIM_TIRAR_CABEZA_T1);
  const DesplazamientoAnim vuelo = Dueno().GetDesplazamientoAnim(ANIM_TIRAR_CABEZA_T2);
  pasoSalto = VectorDe(rumbo) * (vuelo.distancia / static_cast<float>(m.ticksAnimacion));
  arco = CoeficientesArco(desde.punto.z, vuelo.altura, kCumbreDeCabeza);
  m.EntraEnEstado(EP_TIRARSE_DE_CABEZA);
  m.tipoTransicion = TipoTransicion::DeCabeza;
  Dueno().estadoFisico = EstadoFisico::Saltando;
  m.estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Saltos::ActualizaTirarseDeCabeza() {
  PasoDeSalto(Dueno().NumFramesAnim(ANIM_TIRAR_CABEZA_T1));
  if (!m.propuesta.lugar.sector) return m.caidas->Desiste(despegue);
  const bool acaba = m.ticksAnimacion <= 0, toca = TocaSuelo();
  if (acaba) m.PonAnimacion(ANIM_TIRAR_CABEZA_T2);
  if (toca) m.ProponEnSuelo(EnPlanta(m.propuesta.lugar.punto), *m.propuesta.lugar.sector);
  if (acaba || toca) m.caidas->EmpiezaCaida(EP_CAIDA_AL_AGUA);
  m.AplicaPropuesta();
}

void MotorPeaton::Saltos::Serializa(FlujoMemoria& flujo) {
  ::Serializa(flujo, despegue);
  SerializaRef(flujo, sectorLlegada);
  flujo.Campos(pasoSalto, arco.alturaSalto, arco.saltoA, arco.saltoB, subiendo, desdeElSuelo, tickCambio);
  SerializaRef(flujo, bordeSalto);
  flujo.Campos(framesSalto, pasoAncla);
}
