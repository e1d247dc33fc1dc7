#include "Cuerpo/Peaton/Escalas.h"

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/Calculos.h"
#include "Cuerpo/Peaton/Cuerpo.h"
#include "Cuerpo/Peaton/Giros.h"
#include "Cuerpo/Peaton/Posturas.h"
#include "Mundo/Bicho/Referencias.h"

namespace {

constexpr float kPasoNormal = 2;
constexpr float kSeparacionEscala = 12;  // of a climber from the wall
constexpr float kRadioColgado = 8;       // so that the wall isn't drawn over the climber
constexpr float kCumbreValla = 35.99f, kBajadaValla = 16.955f;
constexpr float kColgado = 54.1f, kColgadoDeValla = 37.82f;  // under the top, on having got on from above

constexpr std::pair<EstadoPeaton, EstadoPeaton> kGemelos[] = {
    {EP_ENCARA_ESCALA, EP_ENCARA_GANCHO},
    {EP_INC_ESCALA_DESDE_ABAJO, EP_INC_GANCHO_DESDE_ABAJO},
    {EP_INC_ESCALA_DESDE_ARRIBA, EP_INC_GANCHO_DESDE_ARRIBA},
    {EP_INC_ESCALA_POR_VALLA, EP_INC_GANCHO_POR_VALLA},
    {EP_ESCALANDO, EP_EN_GANCHO},
    {EP_ESCALANDO_HASTA_ALTURA, EP_GANCHO_HASTA_ALTURA},
    {EP_QUIETO_EN_ESCALA, EP_QUIETO_EN_GANCHO},
    {EP_SAL_ESCALA_POR_VALLA, EP_SAL_GANCHO_POR_VALLA},
    {EP_SAL_ESCALA_POR_ARRIBA, EP_SAL_GANCHO_POR_ARRIBA},
    {EP_SAL_ESCALA_POR_ABAJO, EP_SAL_GANCHO_POR_ABAJO},
    {EP_ESCALA_A_VENTANA_1, EP_GANCHO_A_VENTANA_1},
};

bool MasCercaDe(const Bicho& bicho, const Sector& uno, const Sector& otro) {
  return std::abs(bicho.GetPosicion().z - uno.centro.z) < std::abs(bicho.GetPosicion().z - otro.centro.z);
}

PosicionMundo AnteElBorde(const BordeSector& borde, Punto2 cerca) {
  return {borde.sector->EnSuelo(borde.PuntoInterior(borde.PuntoMasCercano(cerca), kSeparacionEscala)),
          borde.sector};
}

}  // namespace

EstadoPeaton MotorPeaton::Escalas::EnEscala(EstadoPeaton estado) {
  for (const auto& [escala, gancho] : kGemelos)
    if (gancho == estado) return escala;
  return estado;
}

EstadoPeaton MotorPeaton::Escalas::Propio(EstadoPeaton enEscala) const {
  for (const auto& [escala, gancho] : kGemelos)
    if (escala == enEscala && EsGancho()) return gancho;
  return enEscala;
}

// --- Requests ---

Bicho* MotorPeaton::GetEscala() const { return modo == MODO_ESCALA ? escalas->escalaEnUso : nullptr; }
Bicho* MotorPeaton::GetGancho() const { return modo == MODO_GANCHO ? escalas->escalaEnUso : nullptr; }

const Sector* MotorPeaton::SueloTrasTrepar() const {
  const EstadoPeaton estado = EstadoSinPausa();
  if (estado >= EP_FACHADA_A_PUNTO_FINAL && estado <= EP_FACHADA_A_SALIDA) return nullptr;
  return SueloAlExtremo(escalas->subiendo);
}

bool MotorPeaton::EncaraEscala() const {
  return escalas->Estado() == EP_ENCARA_ESCALA || escalas->Estado() == EP_ENCARA_ACCESO_ESCALA;
}

const Sector* MotorPeaton::SueloAlExtremo(bool arriba) const {
  const DatosEscala* const datos = escalas->Datos();
  if (!datos && !escalas->muro) return escalas->Dueno().GetSector();
  if (arriba) return escalas->Cima().sector;
  return datos ? datos->Salida(false).sector : escalas->muro->sector;
}

void MotorPeaton::Escalas::Entra(Bicho& escala, bool continua, float paso) {
  if (m.Atiende()) Encara(escala, continua, paso);
}

void MotorPeaton::Escalas::EntraDesdeAgua(Bicho& escala, bool continua) {
  if (m.Atiende()) Encara(escala, continua, {});
}

void MotorPeaton::Escalas::Encara(Bicho& escala, bool continua, std::optional<float> paso) {
  const DatosEscala* datos = escala.Datos<DatosEscala>();
  if (m.modo != MODO_LIBRE || !Dueno().GetSector() || !datos || !datos->abajo.sector ||
      (!datos->usable && (datos->portatil || !paso)))
    return m.FallaMovimiento();
  const BordeSector* pie = datos->bordeAbajo;
  if (!datos->colgadaDeVentana && (!pie || !pie->gemelo || !datos->arriba.sector)) return m.FallaMovimiento();
  const bool sube = datos->colgadaDeVentana || DesdeElPie(*datos);
  const bool alcanza =
      !datos->sabana || datos->alturaExtremo <= Dueno().GetPosicion().z + m.posturas->AlturaCuerpo();
  if (sube && (!datos->usable || !alcanza)) return m.FallaMovimiento();

  Toma(&escala, nullptr, sube);
  continuaTrasSubir = continua;
  if (paso) pasoEscalada = *paso == kPasoEscaladaNormal ? kPasoNormal : *paso;
  if (paso && !m.encaraEscalas) Dueno().SetAnguloMarcado(Frente());
  if (!m.giros->DebeGirar(Frente(), Propio(EP_ENCARA_ESCALA), Giros::Estilo::Parado)) Empieza();
}

// Behind a fence the ground may be as high as before it.
bool MotorPeaton::Escalas::DesdeElPie(const DatosEscala& datos) const {
  if (!datos.sobreValla) return MasCercaDe(Dueno(), *datos.abajo.sector, *datos.arriba.sector);
  return Distancia2(m.Aqui(), EnPlanta(datos.abajo.punto)) <
         Distancia2(m.Aqui(), EnPlanta(datos.arriba.punto));
}

void MotorPeaton::Escalas::EntraEnMuro(BordeSector& borde) {
  if (!m.Atiende()) return;
  if (m.modo != MODO_LIBRE || !Dueno().GetSector() || !(borde.opciones & BordeSector::kEscalable) ||
      !borde.gemelo)
    return m.FallaMovimiento();
  BordeSector& pared = borde.opciones & BordeSector::kBajada ? *borde.gemelo : borde;
  Toma(nullptr, &pared, MasCercaDe(Dueno(), *pared.sector, *pared.vecino));
  if (!m.giros->DebeGirar(Frente(), EP_ENCARA_ESCALA, Giros::Estilo::Parado)) Empieza();
}

void MotorPeaton::Escalas::EntraPorAcceso(const Bicho& acceso, float paso) {
  if (!m.Atiende()) return;
  const auto* datos = acceso.Datos<DatosAccesoEscala>();
  const DatosEscala* escala = datos && datos->escala ? datos->escala->Datos<DatosEscala>() : nullptr;
  if (m.modo != MODO_LIBRE || !escala || !escala->abajo.sector || !acceso.GetSector())
    return m.FallaMovimiento();
  m.ColocaEn(acceso.GetLugar());
  Toma(datos->escala, nullptr, !datos->subida || Dueno().estadoFisico == EstadoFisico::Nadando);
  pasoEscalada = paso == kPasoEscaladaNormal ? kPasoNormal : paso;
  m.estado = EstadoMotor::EnMarcha;
  if (m.encaraEscalas && m.giros->DebeGirar(datos->angulo, EP_ENCARA_ACCESO_ESCALA, Giros::Estilo::Parado))
    return;
  if (ErrorRumbo(datos->angulo, Dueno().GetAngulo()) > Grados(1))
    Dueno().SetAnguloMarcado(datos->angulo + kMediaVuelta);
  EmpiezaEnDestino();
}

void MotorPeaton::Escalas::CuelgaBajoVentana(Bicho& escala) {
  Toma(&escala, nullptr, false);
  Agarra();
  QuedaQuieto();
  m.estado = EstadoMotor::Hecho;
}

// --- Holding and letting go ---

void MotorPeaton::Escalas::Toma(Bicho* escala, BordeSector* pared, bool sube) {
  Suelta();
  escalaEnUso = escala;
  muro = pared;
  subiendo = sube;
  continuaTrasSubir = true;
  m.ProponQuedarse();
  m.propuesta.velocidad = {};
}

void MotorPeaton::Escalas::Agarra() {
  alturaSalidaArriba = AlturaDeSalida();
  m.velocidad = {};
  m.corriendo = false;
  m.andares->QuitaGiro();
  m.peticion.PonAvance(AnimAvance::Ninguno);
  if (m.clasePaso != ClasePaso::DePie) m.posturas->PonCuerpoEntero();  // from the water, or crawling
  Dueno().estadoFisico = muro ? EstadoFisico::CogiendoMuro : Postura();
  Dueno().SetModoRecorte(Cuerpo::kSinRecorte);
  SueltaAnclas();
  if (Animador* animador = Dueno().animador.get(); animador && !parametroDibujoInicial) {
    parametroDibujoInicial = animador->GetRadioVolumen();
    animador->SetRadioVolumen(kRadioColgado);
  }
}

void MotorPeaton::Escalas::Cuenta(std::optional<DatosEscala::Usuario> como) {
  DatosEscala* datos = Datos();
  if (datos && como) datos->EntraUsuario(*como);
  if (datos && contadoComo) datos->SaleUsuario(*contadoComo);
  contadoComo = como;
}

void MotorPeaton::Escalas::Suelta() {
  if (contadoComo) SueltaAnclas();
  Cuenta({});
  escalaEnUso = nullptr;
  muro = nullptr;
  if (parametroDibujoInicial && Dueno().animador) Dueno().animador->SetRadioVolumen(*parametroDibujoInicial);
  parametroDibujoInicial.reset();
}

void MotorPeaton::Escalas::SueltaSiSeHaIdo() {
  const bool suyo = Estado() >= EP_ENCARA_ESCALA && Estado() <= EP_ENCARA_ACCESO_ESCALA;
  if (!suyo && !Colgado()) Suelta();
}

// False when the ladder has gone from under the climber, who then falls.
bool MotorPeaton::Escalas::Sostenido() {
  if (muro ? muro->gemelo != nullptr : Datos() && Datos()->abajo.sector) return true;
  if (m.modo == MODO_LIBRE && !m.Es(EF_TERMINABLE)) {
    m.FallaMovimiento();
    return false;
  }
  m.caidas->SeDejaCaer(0);
  m.estado = EstadoMotor::EnMarcha;
  return false;
}

// --- Animations ---

// Whoever hasn't all those of walls gets on and off one in a tick.
void MotorPeaton::Escalas::Anima(EstadoPeaton estado, IdAnimacion animacion) {
  EntraEn(estado);
  if (muro && !m.andares->Tiene(Andares::kMuro))
    m.ticksAnimacion = 1;
  else
    m.PonAnimacionTemporizada(animacion);
  tickCambio = std::max(m.ticksAnimacion / 2, 1);
}

// The mark of these tells when the fence has been crossed; without one, that is at their end.
void MotorPeaton::Escalas::AnimaConMarca(EstadoPeaton estado, IdAnimacion animacion) {
  Anima(estado, animacion);
  const int32_t marca = Dueno().GetDatoRepresentacion(animacion);
  framesValla = marca > 0 ? std::min(marca, m.ticksAnimacion) : m.ticksAnimacion;
  tickCambio = m.ticksAnimacion - framesValla;
  ticksValla = 0;
}

void MotorPeaton::Escalas::SueltaAnclas() {
  Dueno().LiberaPuntoInicioAnim();
  Dueno().LiberaPosicionAnim();
}

// --- Measures ---

// A fence is faced to get over it; all else from the side on which one hangs.
Angulo MotorPeaton::Escalas::Frente() const {
  const BordeSector* pie = muro ? muro : Datos()->bordeAbajo;
  if (!pie || Es(&DatosEscala::colgadaDeVentana)) return escalaEnUso->GetAngulo() + kMediaVuelta;
  return RumboHaciaFuera(*pie) + (Es(&DatosEscala::sobreValla) && !subiendo ? kMediaVuelta : 0);
}

PosicionMundo MotorPeaton::Escalas::PuntoDeEntrada() const {
  if (muro) return AnteElBorde(*muro, m.Aqui());
  const DatosEscala& datos = *Datos();
  return {(datos.accesoEscotilla ? datos.arriba : datos.abajo).punto, datos.abajo.sector};
}

// Of the ground behind or, if that is lower, as far as one reaches over the fence.
float MotorPeaton::Escalas::AlturaTrasLaValla() const {
  const DatosEscala& datos = *Datos();
  return std::max(datos.arriba.punto.z, datos.abajo.punto.z + datos.altura - 2 * DatosEscala::kSobreValla);
}

float MotorPeaton::Escalas::AlturaDeSalida() const {
  if (muro)
    return muro->vecino->GetAltura(muro->PuntoMasCercano(m.Aqui())) -
           AlturaDe(muro->vecino->Es(Sector::kTransitable) ? ANIM_SAL_MURO_POR_ARRIBA
                                                           : ANIM_SAL_MURO_POR_VALLA);
  const DatosEscala& datos = *Datos();
  const float cima = datos.abajo.punto.z + datos.altura;
  if (datos.colgadaDeVentana) return cima - kBajoElHueco;
  if (datos.sobreValla) return AlturaTrasLaValla() - kBajoLaValla;
  if (datos.accesoEscotilla) return datos.arriba.punto.z - kBajoElHueco;
  return cima - AlturaDe(EsGancho() ? ANIM_SAL_GARFIO_POR_ARRIBA : ANIM_SAL_ESCALA_POR_ARRIBA);
}

float MotorPeaton::Escalas::AlturaDelPie() const {
  return Cuelga() ? Datos()->alturaExtremo : Suelo().GetAltura(m.Aqui());
}

// --- Getting on ---

void MotorPeaton::Escalas::Empieza() {
  Agarra();
  if (!subiendo && Es(&DatosEscala::sobreValla)) return EmpiezaPorValla();
  PosicionMundo entrada = PuntoDeEntrada();
  if (!subiendo) entrada.punto.z = Dueno().GetPosicion().z;
  m.ColocaEn(entrada);
  if (subiendo)
    EmpiezaPorAbajo();
  else
    EmpiezaPorArriba();
}

void MotorPeaton::Escalas::EmpiezaPorAbajo() {
  Cuenta(continuaTrasSubir ? DatosEscala::kSubiendo : DatosEscala::kQuieto);
  if (Suelo().suelo != TipoSuelo::Agua)
    return Anima(EP_INC_ESCALA_DESDE_ABAJO,
                 Segun(ANIM_INC_ESCALA_DESDE_ABAJO, ANIM_INC_MURO_DESDE_ABAJO, ANIM_INC_GARFIO_DESDE_ABAJO));
  QuedaQuieto();
  m.peticion.Aplica(Dueno());
  YaEstaPuesto();
  m.estado = EstadoMotor::Hecho;
}

// The animation, anchored at the top, carries the body down; the entity keeps up with it.
void MotorPeaton::Escalas::EmpiezaPorArriba() {
  Cuenta(DatosEscala::kBajando);
  Anima(EP_INC_ESCALA_DESDE_ARRIBA,
        Segun(ANIM_INC_ESCALA_DESDE_ARRIBA, ANIM_INC_MURO_DESDE_ARRIBA, ANIM_INC_GARFIO_DESDE_ARRIBA));
  Dueno().FijaPosicionAnim(Dueno().GetPosicion());
}

void MotorPeaton::Escalas::BajaDesdeArriba() {
  const IdAnimacion animacion =
      Segun(ANIM_INC_ESCALA_DESDE_ARRIBA, ANIM_INC_MURO_DESDE_ARRIBA, ANIM_INC_GARFIO_DESDE_ARRIBA);
  m.ProponQuedarse();
  m.propuesta.lugar.punto.z += AlturaDe(animacion) / static_cast<float>(Dueno().NumFramesAnim(animacion));
  if (!m.HayObstaculoEn(m.propuesta.lugar)) m.AplicaPropuesta();
}

void MotorPeaton::Escalas::EmpiezaPorValla() {
  const DatosEscala& datos = *Datos();
  m.ColocaEn(datos.arriba);
  Cuenta(DatosEscala::kBajando);
  AnimaConMarca(EP_INC_ESCALA_POR_VALLA, EsGancho() ? ANIM_INC_GARFIO_POR_VALLA : ANIM_INC_ESCALA_POR_VALLA);
  Dueno().FijaPosicionAnim(datos.arriba.punto);
  const float subida = AlturaTrasLaValla() - datos.arriba.punto.z;
  arco = CoeficientesArco(datos.arriba.punto.z, subida - kBajadaValla, subida + kCumbreValla);
  m.puntoDestino = AnteElBorde(*datos.bordeAbajo, m.Aqui()).punto;
  pasoValla = (EnPlanta(m.puntoDestino) - m.Aqui()) * (1 / static_cast<float>(framesValla));
  m.angulo = RumboHaciaFuera(*datos.bordeAbajo);
}

void MotorPeaton::Escalas::SaltaLaValla() {
  const float hecho = static_cast<float>(++ticksValla + 1) / static_cast<float>(framesValla);
  const Vector3 hasta = AAltura(m.Aqui() + pasoValla, arco.Altura(hecho));
  m.propuesta.lugar = {hasta, Suelo().escenario->GetSectorDestino3D(m.Aqui(), hasta, &Suelo())};
  if (!m.PropuestaAceptable()) return m.FallaMovimiento();
  m.AplicaPropuesta();
  const Vector3& detras = Datos()->arriba.punto;
  Dueno().FijaPosicionAnim(detras + Vector3{0, 0, (AlturaTrasLaValla() - detras.z) * hecho});
}

// The first half of the animation is played where the ladder leads to, the second at the ladder.
void MotorPeaton::Escalas::EmpiezaEnDestino() {
  Agarra();
  Dueno().estadoFisico = EstadoFisico::Andando;
  Cuenta(subiendo ? DatosEscala::kSubiendo : DatosEscala::kBajando);
  if (subiendo) return Anima(EP_INC_ESCALA_DESDE_DESTINO_ABAJO, ANIM_INC_ESCALA_DESDE_ABAJO);
  Anima(EP_INC_ESCALA_DESDE_DESTINO_ARRIBA, ANIM_INC_ESCALA_DESDE_ARRIBA);
  Dueno().FijaPosicionAnim(Dueno().GetPosicion() - AAltura(VectorDe(Dueno().GetAngulo()) * kFondoSalida, 0));
  m.peticion.Aplica(Dueno());
}

void MotorPeaton::Escalas::DejaElDestino() {
  const bool deFuera = Dueno().GetEscenario() != escalaEnUso->GetEscenario();
  PosicionMundo entrada = PuntoDeEntrada();
  if (!subiendo) {
    const bool comoEsta = !deFuera && !Es(&DatosEscala::accesoEscotilla);
    entrada.punto.z = comoEsta ? Dueno().GetPosicion().z : Datos()->arriba.punto.z;
    Dueno().FijaPosicionAnim(entrada.punto);
    if (deFuera) entrada.punto.z += AlturaDe(ANIM_INC_ESCALA_DESDE_ARRIBA) / 2;
  }
  Dueno().PonPosicion(entrada, Frente());
  Dueno().estadoFisico = EstadoFisico::Escalando;
  if (deFuera)
    EntraEn(subiendo ? EP_INC_ESCALA_DESDE_ABAJO : EP_INC_ESCALA_DESDE_ARRIBA);
  else if (subiendo)
    EmpiezaPorAbajo();
  else
    EmpiezaPorArriba();
}

// A short ladder leaves the climber at its foot, not under it.
void MotorPeaton::Escalas::QuedaColgado(float altura) {
  m.ColocaEn({AAltura(m.Aqui(), altura), Datos()->abajo.sector});
  m.ColocaEn({AAltura(m.Aqui(), std::max(altura, Suelo().GetAltura(m.Aqui()))), &Suelo()});
}

void MotorPeaton::Escalas::YaEstaPuesto() {
  SueltaAnclas();
  m.SueltaAnimacion();
  // Whoever has let himself over the edge onto a rope waits there.
  if (subiendo ? continuaTrasSubir : m.estadoPeaton != EP_INC_GANCHO_DESDE_ARRIBA) return Trepa();
  QuedaQuieto();
  m.estado = EstadoMotor::Hecho;
}

// --- The states ---

void MotorPeaton::Escalas::Actualiza() {
  if (!Sostenido()) return;
  if (Trepando()) return Avanza();
  const EstadoPeaton estado = Estado();
  if (estado == EP_ENCARA_ESCALA || estado == EP_ENCARA_ACCESO_ESCALA) {
    if (m.giros->AcabaDeGirar()) {
      if (estado == EP_ENCARA_ESCALA)
        Empieza();
      else
        EmpiezaEnDestino();
    }
    return;
  }
  const bool aMedias = m.ticksAnimacion <= tickCambio;
  if (aMedias && !muro &&
      (estado == EP_INC_ESCALA_DESDE_DESTINO_ARRIBA || estado == EP_INC_ESCALA_DESDE_DESTINO_ABAJO))
    return DejaElDestino();
  if (aMedias && (estado == EP_SAL_ESCALA_POR_ARRIBA || estado == EP_SAL_ESCALA_POR_ABAJO) && PasaAlDestino())
    return;
  if (--m.ticksAnimacion <= 0) return Termina();

  switch (estado) {
    case EP_INC_ESCALA_DESDE_ARRIBA: return BajaDesdeArriba();
    case EP_INC_ESCALA_POR_VALLA: return m.ticksAnimacion > tickCambio ? SaltaLaValla() : void();
    case EP_SAL_ESCALA_POR_ARRIBA: return Eleva();
    case EP_SAL_ESCALA_POR_VALLA: return m.ticksAnimacion > tickCambio ? Eleva() : m.ColocaEn(TrasLaValla());
    default: return;
  }
}

void MotorPeaton::Escalas::Termina() {
  if (!Sostenido()) return;
  const DatosEscala* datos = Datos();
  switch (Estado()) {
    case EP_INC_ESCALA_DESDE_ARRIBA:
      if (datos) QuedaColgado(datos->arriba.punto.z - (datos->sobreValla ? kColgadoDeValla : kColgado));
      return YaEstaPuesto();
    case EP_INC_ESCALA_POR_VALLA:
      Dueno().PonPosicion({m.puntoDestino, &Suelo()}, m.angulo);
      if (datos)
        QuedaColgado(m.puntoDestino.z + datos->altura - kBajoLaValla -
                     (datos->automatica ? kCumbreValla : 0));
      return YaEstaPuesto();
    case EP_INC_ESCALA_DESDE_ABAJO: return YaEstaPuesto();
    case EP_SAL_ESCALA_POR_VALLA: return SaltaDeLaValla();
    case EP_SAL_ESCALA_POR_ARRIBA: return SalePorArriba();
    case EP_SAL_ESCALA_POR_ABAJO:
      if (PasaAlDestino()) return;  // and gets off there
      if (datos && !m.encaraEscalas) Dueno().SetAnguloMarcado(escalaEnUso->GetAngulo());
      [[fallthrough]];
    default: return QuedaEnTierra();
  }
}

void MotorPeaton::Escalas::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, escalaEnUso);
  SerializaRef(flujo, muro);
  int32_t contador = contadoComo ? static_cast<int32_t>(*contadoComo) + 1 : 0;
  SerializaIndice(flujo, contador, DatosEscala::kQuieto + 1, "a way of being on a ladder");
  contadoComo = contador ? std::optional(static_cast<DatosEscala::Usuario>(contador - 1)) : std::nullopt;
  flujo.Campos(subiendo, continuaTrasSubir, pasoEscalada, alturaSalidaArriba, alturaFinalEscalada,
               tickCambio);
  flujo.Campos(parametroDibujoInicial, arco.alturaSalto, arco.saltoA, arco.saltoB, pasoValla);
  flujo.Campos(framesValla, ticksValla);
}
