// Where a ladder stands: between which floors, against which edge, and where its climbers get on and off.
#include <cmath>

#include "Cosas/Decorado/ComporEscala.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Geometria/MedidasSalto.h"
#include "Mundo/Geometria/VolumenEscala.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr float kDentroArriba = 10, kDentroAbajo = 12;  // how far from the edge a climber stands
constexpr float kBajoLaSalida = 50;                     // and how far below an opening he leaves the ladder

// The edge by which one leaves for the other place.
BordeSector* BordeEntre(const PosicionMundo& desde, const PosicionMundo& hasta) {
  BordeSector* cruzado =
      desde.sector->SalidaRayo(EnPlanta(desde.punto), EnPlanta(hasta.punto - desde.punto)).borde;
  BordeSector* comun = desde.sector->BordeHacia(*hasta.sector);
  return !comun || (cruzado && cruzado->vecino == hasta.sector) ? cruzado : comun;
}

BordeSector* BordeDelante(const PosicionMundo& lugar, Angulo rumbo) {
  return lugar.sector ? lugar.sector->SalidaRayo(EnPlanta(lugar.punto), geometria::Direccion(rumbo)).borde
                      : nullptr;
}

PosicionMundo Interior(const BordeSector& borde, Punto2 punto, float distancia) {
  return lugares::EnSuelo(*borde.sector, borde.PuntoInterior(punto, distancia));
}

}  // namespace

void ComporEscala::SituaEscotilla() {
  constexpr float kBrocal = 22;
  datos.inicioAnim = puntoAlto;
  datos.posicionAnim = puntoBajo;
  datos.altura = datos.alturaExtremo = puntoAlto.z - puntoBajo.z + kBrocal;
  datos.arriba = {puntoAlto, datos.destinoSubida.sector};
  datos.abajo = {puntoBajo, datos.destinoBajada.sector};
  datos.puntoSalidaSubida = puntoBajo + Vector3{0, 0, datos.altura - kBajoLaSalida};
  datos.bordeArriba = BordeDelante(datos.destinoSubida, datos.anguloSubida);
  datos.bordeAbajo = BordeDelante(datos.destinoBajada, datos.anguloBajada);
}

// False when it has no two floors to join.
bool ComporEscala::SituaFija() {
  const Escenario* escenario = mundo->GetEscenario(dueno->GetEscenario());
  if (!escenario) return false;
  datos.arriba = {puntoAlto, escenario->GetSectorBajoPunto(puntoAlto)};
  datos.abajo = {puntoBajo, escenario->GetSectorBajoPunto(puntoBajo)};
  if (!datos.arriba.sector || !datos.abajo.sector) return false;
  datos.bordeArriba = BordeEntre(datos.arriba, datos.abajo);
  datos.bordeAbajo = BordeEntre(datos.abajo, datos.arriba);
  if (!datos.bordeArriba || !datos.bordeAbajo) return false;

  BordeSector& alto = *datos.bordeArriba;
  if (alto.sector->Es(Sector::kValla) && !datos.automatica && alto.gemelo) {
    datos.ApoyaEnBorde(alto, alto.sector->EnSuelo(alto.PuntoMasCercano(EnPlanta(dueno->GetPosicion()))));
  } else {
    SituaEntreSuelos();
    if (datos.automatica) SacaCimaAlSuelo();
  }
  datos.altura = datos.arriba.punto.z - datos.abajo.punto.z;
  datos.puntoSalidaSubida = datos.abajo.punto + Vector3{0, 0, datos.altura - kBajoLaSalida};
  return true;
}

// Where the line between its two points meets the wall.
void ComporEscala::SituaEntreSuelos() {
  const BordeSector& pie = *datos.bordeAbajo;
  const auto corte =
      geometria::CortaSegmentos(EnPlanta(puntoAlto), EnPlanta(puntoBajo), *pie.inicio, *pie.fin);
  if (!corte) return;
  dueno->PonPosicion(lugares::Dentro(*pie.sector, corte->punto), geometria::Rumbo(pie.Normal()));
  datos.abajo = Interior(pie, corte->punto, kDentroAbajo);
  datos.arriba = Interior(*datos.bordeArriba, corte->punto, kDentroArriba);
}

// Over a parapet, on which nobody can stand.
void ComporEscala::SacaCimaAlSuelo() {
  constexpr float kUnPocoMas = 1.01f;
  const Escenario& escenario = *datos.arriba.sector->escenario;
  const Sector* debajo = escenario.GetSectorBajoPunto(datos.arriba.punto);
  if (!debajo || debajo->Es(Sector::kTransitable)) return;
  datos.sobreValla = datos.arriba.sector->Es(Sector::kValla);
  const Punto2 desde = EnPlanta(datos.arriba.punto), hacia = desde - EnPlanta(datos.abajo.punto);
  const Punto2 punto = desde + hacia * (debajo->SalidaRayo(desde, hacia).t * kUnPocoMas);
  if (const PosicionMundo lugar = lugares::En(&escenario, lugares::AAltura(punto, datos.arriba.punto.z));
      lugar.sector)
    datos.arriba = lugar;
}

void DatosEscala::ApoyaEnBorde(BordeSector& alto, const Vector3& punto) {
  constexpr float kPegada = 0.01f;
  BordeSector& pie = *alto.gemelo;
  const Punto2 p = EnPlanta(punto);
  bordeArriba = &alto;
  bordeAbajo = &pie;
  arriba = Interior(alto, p, kDentroArriba);
  abajo = Interior(pie, p, kDentroAbajo);
  altura = arriba.punto.z - abajo.punto.z;
  destinoSubida.sector = destinoBajada.sector = nullptr;
  bicho->PonPosicion(Interior(pie, p, kPegada), geometria::Rumbo(pie.Normal()));

  posicionGuardada = lugares::Dentro(*alto.sector, p);
  anguloGuardado = geometria::Rumbo(alto.Normal());
  sobreValla = alto.sector->Es(Sector::kValla);
  if (sobreValla) PasaSobreValla(posicionGuardada.punto);
}

// Its top is the ground behind the fence.
void DatosEscala::PasaSobreValla(const Vector3& punto) {
  constexpr float kMuyLejos = 1000;
  Sector& valla = *bordeArriba->sector;
  const Punto2 desde = EnPlanta(punto), adentro = bordeArriba->Normal(),
               salto = adentro * medidas::kCarrerilla;
  Sector* detras = lugares::Desde({punto, &valla}, punto + lugares::AAltura(salto, 0)).sector;
  if (detras && detras->Es(Sector::kTransitable)) {
    arriba = lugares::EnSuelo(*detras, desde + salto);
  } else if (const auto cruce = Escenario::PrimerBordeCruzado(desde, desde + salto * kMuyLejos, &valla);
             cruce.borde && cruce.borde->vecino) {
    arriba = lugares::Dentro(*cruce.borde->vecino, desde + salto * (kMuyLejos * cruce.t));
  }
  altura += kSobreValla;
  if (const auto salida = valla.SalidaRayo(desde, adentro); salida.borde && salida.borde->vecino)
    posicionGuardada = lugares::Dentro(*salida.borde->vecino, desde + adentro * salida.t);
}

void DatosEscala::CuelgaDeVentana(Bicho& cara, const PosicionMundo& pie, Angulo rumbo,
                                  const PosicionMundo& salida) {
  if (!salida.sector) return;
  abajo = lugares::EnSuelo(*salida.sector, EnPlanta(salida.punto));
  altura = salida.punto.z + kBajoLaSalida - abajo.punto.z;
  bicho->PonPosicion(pie, rumbo);
  colgadaDeVentana = true;
  ventana = &cara;
  posicionGuardada = cara.GetLugar();
  anguloGuardado = cara.GetAngulo();
}

void ComporEscala::CuelgaDeVentana(Bicho& ventana) {
  if (const Transfer* t = ventana.Datos<Transfer>())
    datos.CuelgaDeVentana(ventana, t->escala.pie, t->escala.angulo, t->escala.salida);
}

void ComporEscala::MideSabana() {
  const float extremo = datos.inicioAnim.z - static_cast<float>(datos.unidades) * datos.longitudSabana;
  datos.llegaAlSuelo = datos.abajo.punto.z > extremo;
  datos.alturaExtremo = std::max(extremo, datos.abajo.punto.z);
}

void ComporEscala::ColocaZona() {
  Volumen* zona = dueno->zonaSeleccion.get();
  if (!zona) return;
  if (auto* suya = dynamic_cast<Escala*>(zona)) suya->AsignaEscala(*dueno);
  dueno->ActualizaZonaSeleccion();
  if (datos.sabana && datos.desplegada)
    zona->PonPosicion(lugares::AAltura(EnPlanta(datos.inicioAnim), datos.alturaExtremo),
                      datos.inicioAnim.z - datos.alturaExtremo);
  else
    zona->PonPosicion(dueno->GetPosicion(), dueno->forma ? dueno->forma->altura : 0);
}

void ComporEscala::Registra() {
  if (!datos.bordeArriba || !datos.bordeAbajo) return;
  mundo->Geometria().escalas.Anade(*dueno, *datos.bordeArriba, *datos.bordeAbajo);
  mundo->Caminos().cache.Vacia();
}

void ComporEscala::CreaAcceso(bool subida) {
  constexpr double kRadioCharco = 10;
  constexpr std::array<uint8_t, 3> kAzul{64, 80, 160};
  DatosAccesoEscala acceso;
  acceso.subida = subida;
  acceso.lugar = subida ? datos.destinoSubida : datos.destinoBajada;
  acceso.angulo = subida ? datos.anguloSubida : datos.anguloBajada;
  acceso.escala = dueno;

  Bicho& marca = CreaAccesorio(subida ? "EU_" : "ED_", *dueno, "MESC", acceso.lugar, acceso.angulo);
  marca.zonaSeleccion = std::move(subida ? zonaSubida : zonaBajada);
  if (!marca.zonaSeleccion) marca.SetZonaSeleccionCharco(kRadioCharco);
  auto comportamiento = std::make_unique<ComporAccesoEscala>();
  comportamiento->Inicia(acceso);
  marca.SetComportamiento(std::move(comportamiento));
  marca.IniciaEnMundo();
  mundo->RegistraBicho(marca, SELE | FLAS);
  mundo->RegistraBicho(*dueno, FLAS);
  marca.colorDestello = dueno->colorDestello = kAzul;
}
