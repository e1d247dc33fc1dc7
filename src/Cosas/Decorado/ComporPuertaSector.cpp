#include "Cosas/Decorado/ComporPuertaSector.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/AvisosCaminos.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Geometria/VolumenesPlanos.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

// --- Its life ---

bool ComporPuertaSector::Lee(const ElementoNotacion& d) {
  const auto porAlgunLado = [&d](const std::string& clave) {
    return d.Tiene(clave + "_DERECHA") || d.Tiene(clave + "_IZQUIERDA") || d.GetBool(clave);
  };
  abiFile = d.GetNombre32("ABIFILE");
  alto = d.GetReal("ALTO");
  grosor = d.GetReal("GROSOR");
  for (const char* clave : {"BASE_P0", "BASE_P1"})
    AvisaSiFalta(d.Tiene(clave), "ComporPuertaSector", "key", clave);
  datos.base0 = d.GetVector3("BASE_P0");
  base1 = d.GetVector3("BASE_P1");
  datos.centro = (datos.base0 + base1) * 0.5f;
  doble = d.GetBool("DOBLE");
  cambiaFlagOclusor = d.GetBool("CAMBIA_FLAG_OCLUSOR", true);
  datos.bloqueada = porAlgunLado("BLOQUEADA");
  datos.forzable = porAlgunLado("FORZABLE");
  datos.tipoPuerta = TipoPuertaPorNombre(d.GetCadena("TIPO_PUERTA"));
  PrecargaSonidosPuerta();
  return true;
}

void ComporPuertaSector::Vincula() {
  dueno->clasesUso |= kUsoPuertaSector;
  if (Sector* sector = dueno->GetSector())
    mundo->cambiosSectores.ActivaFlags(*sector, Sector::kPuertaInterior | Sector::kSinVehiculos);
}

void ComporPuertaSector::Desvincula() {
  if (Sector* sector = Umbral()) mundo->cambiosSectores.DesactivaFlags(*sector, Sector::kPuertaInterior);
  mundo->QuitaBichoEscenario(*dueno);
}

void ComporPuertaSector::IniciarEnMundo() {
  using enum ModificacionesPostInicio::FlagPuerta;
  Sector* sector = dueno->GetSector();
  if (!sector) return;
  const uint32_t banderas = mundo->Geometria().modificaciones.FlagsPuerta(dueno->token);
  datos.candada = banderas & kCandada;
  datos.electrificable = banderas & kElectrificable;
  datos.electrificada = banderas & kElectrificada;

  const auto lejos = [&](Punto2 esquina) {
    return Distancia(esquina, EnPlanta(datos.centro)) > Distancia(datos.base0, base1);
  };
  if (std::ranges::any_of(sector->Vertices(), lejos))
    Informa(Gravedad::Aviso, "entity %s: its ground is wider than the gate, which shuts all of it%s",
            dueno->token.c_str(), LineasDe(dueno->token).c_str());
  MideSector(*sector);
  mundo->AnadeBichoEscenario(*dueno);
  apertura = (banderas & kEmpiezaAbierta) && !datos.retenida ? HojaPuerta::kPasosAbierta : 0;
  CreaHojas();
  if (apertura > 0) return QuedaAbierta();
  PonSuelo(*sector, false);
  mundo->cambiosSectores.DesactivaFlags(*sector, Sector::kTransitable);
  mundo->cambiosSectores.ActivaFlags(*sector, OpcionesCerrada());
  PonEnMarcha(false);
}

void ComporPuertaSector::RestaurarTrasCarga() {
  Sector* sector = Umbral();
  if (!sector) return;
  MideCuesta(*sector);  // which has just been read
  PonSuelo(*sector, datos.abierta);
  CreaHojas();
  for (HojaPuerta& hoja : hojas) hoja.PonMarca(!(dueno->categorias & EJEC));
}

void ComporPuertaSector::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.abierta, datos.bloqueada, datos.forzable, datos.candada, datos.retenida,
               datos.electrificable, datos.electrificada, datos.base0, datos.centro);
  SerializaIndice(flujo, datos.estadoPublico, Estado::Cerrada, "a state of a door");
  SerializaIndice(flujo, datos.tipoPuerta, TipoPuerta::PuertaEscala, "a kind of door");
  ::Serializa(flujo, datos.puntoLadoA);
  ::Serializa(flujo, datos.puntoLadoB);
  flujo.Nombre(abiFile);
  flujo.Campos(base1, alto, grosor, doble, cambiaFlagOclusor, alturaAbierta, alturaCerrada);
  for (int32_t* pasos : {&apertura, &entornada})
    SerializaIndice(flujo, *pasos, HojaPuerta::kPasosAbierta, "an angle of a door");
}

// --- Its place ---

// Shut, its sector is as high as the walls beside it.
void ComporPuertaSector::MideSector(const Sector& sector) {
  alturaCerrada = alturaAbierta = sector.GetAltura(EnPlanta(datos.centro));
  MideCuesta(sector);
  for (const BordeSector& borde : sector.bordes)
    if (borde.gemelo)
      alturaCerrada = std::max({alturaCerrada, borde.gemelo->alturaInicio, borde.gemelo->alturaFin});

  constexpr float kDistancia = 40;
  const Punto2 haciaA =
      lugares::AIzquierda(EnPlanta(mates::VectorUnitario(datos.base0 - base1))) * kDistancia;
  datos.puntoLadoA = PuntoDeLado(haciaA);
  datos.puntoLadoB = PuntoDeLado(haciaA * -1);
}

void ComporPuertaSector::MideCuesta(const Sector& sector) {
  cuesta = sector.Es(Sector::kPlano) ? Punto2{} : Punto2{sector.a, sector.b};
}

void ComporPuertaSector::PonSuelo(Sector& sector, bool abierta) const {
  if (!abierta) return sector.SetAlturaPlana(alturaCerrada);
  const float medio = cuesta.x * datos.centro.x + cuesta.y * datos.centro.y;
  sector.SetSuelo(cuesta.x, cuesta.y, alturaAbierta - medio);
}

// A mission may move the door. Its doorway stays, beside the room of side A.
Sector* ComporPuertaSector::Umbral() const {
  Sector* const suyo = dueno->GetSector();
  if (const Sector* sala = datos.puntoLadoA.sector; sala && !(suyo && suyo->Es(Sector::kPuertaInterior)))
    for (const BordeSector& borde : sala->bordes)
      if (borde.vecino && borde.vecino->Es(Sector::kPuertaInterior) &&
          borde.vecino->ContienePunto(EnPlanta(datos.centro)))
        return borde.vecino;
  return suyo;
}

// So far from the middle of the opening, but no further than the first sector of that room reaches.
PosicionMundo ComporPuertaSector::PuntoDeLado(Punto2 hacia) const {
  const Punto2 medio = EnPlanta(datos.centro), meta = medio + hacia;
  const Sector* umbral = dueno->GetSector()->escenario->GetSectorBajoPunto(datos.centro);
  const BordeSector* borde = umbral ? umbral->SalidaRayo(medio, hacia).borde : nullptr;
  Sector* sala = borde ? borde->vecino : nullptr;
  if (!sala) return {lugares::AAltura(meta, datos.centro.z)};
  if (sala->ContienePunto(meta)) return lugares::EnSuelo(*sala, meta);
  const auto cruces = sala->CrucesRecta(medio, hacia);
  if (!cruces) return lugares::Dentro(*sala, borde->PuntoMasCercano(medio));
  // A point on its very edge, too, may count as outside.
  const float t = std::max(cruces->entrada.t, std::min(cruces->salida.t, 1.0f));
  return lugares::Dentro(*sala, medio + hacia * t);
}

void ComporPuertaSector::CreaHojas() {
  constexpr float kMedioCuerpo = 5;
  const float anchura = Distancia(datos.base0, base1);
  const Angulo cerrada = geometria::Rumbo(EnPlanta(base1 - datos.base0));
  hojas.clear();
  hojas.emplace_back(datos.base0, cerrada, false);
  if (doble) hojas.emplace_back(base1, cerrada + mates::kMediaVuelta, true);
  for (HojaPuerta& hoja : hojas) {
    hoja.PonModelo(dueno->GetEscenario(), abiFile,
                   {0, -grosor / 2, doble ? anchura / 2 : anchura, grosor / 2}, alto, 0);
    hoja.PonCuerpo(*dueno, {0, -kMedioCuerpo, anchura, kMedioCuerpo}, alto,
                   VolumenEspecial::kOclusor | VolumenEspecial::kObstaculo);
  }
  datos.volumenReferencia = hojas.back().Cuerpo();
  MueveHojas(apertura);
}

void ComporPuertaSector::MueveHojas(int32_t pasos) {
  apertura = pasos;
  datos.anguloApertura = HojaPuerta::AnguloDe(pasos);
  auto* zona = dynamic_cast<Puertas*>(dueno->zonaSeleccion.get());
  for (size_t i = 0; i < hojas.size(); ++i) {
    hojas[i].Abre(pasos);
    if (zona) zona->angulos[i] = hojas[i].GetAngulo();
  }
}

uint32_t ComporPuertaSector::OpcionesCerrada() const {
  return Sector::kHastaTecho | (cambiaFlagOclusor ? uint32_t{Sector::kOclusor} : 0);
}

// --- Opening and shutting ---

void ComporPuertaSector::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  // The gate that holds it may start first.
  if (codigo == RETEN_PUERTA || codigo == SUELTA_PUERTA) datos.retenida = codigo == RETEN_PUERTA;
  if (codigo == SUELTA_PUERTA || codigo == FUERZA_CERRADURA || codigo == QUITA_CANDADO || codigo == APAGAR)
    mundo->Caminos().cache.Vacia();  // whoever was refused before may open it from now on
  if (hojas.empty()) return;         // it stands nowhere, or hasn't started
  switch (codigo) {
    case ABRE_PUERTA:
      if (!Electrocuta(parametro.Como<Bicho>())) Abre();
      break;
    case CIERRA_PUERTA:
      if (!Electrocuta(parametro.Como<Bicho>())) Cierra();
      break;
    case FUERZA_CERRADURA: return Fuerza();
    case RETEN_PUERTA: return Cierra();
    case QUITA_CANDADO: datos.candada = false; break;
    case APAGAR:
    case ENCENDER:
      if (datos.electrificable) datos.electrificada = codigo == ENCENDER;
      break;
    default: break;
  }
}

bool ComporPuertaSector::Electrocuta(Bicho* quien) {
  if (!quien || !datos.electrificable || !datos.electrificada) return false;
  electrocucion.Descarga(*dueno, *quien, {.desde = 20, .hasta = 40, .altura = 70});
  return true;
}

void ComporPuertaSector::PonEnMarcha(bool enMarcha) {
  if (enMarcha)
    mundo->RegistraBicho(*dueno, EJEC);
  else
    mundo->DesregistraBicho(*dueno, EJEC);
  for (HojaPuerta& hoja : hojas) hoja.PonMarca(!enMarcha);
}

void ComporPuertaSector::Abre() {
  if (datos.estadoPublico == Estado::Abriendo || datos.estadoPublico == Estado::Abierta) return;
  datos.estadoPublico = Estado::Abriendo;
  LanzaSonidoFisico(kSonidoAbre, *dueno, kVolumenPuerta);
  PonEnMarcha(true);
}

void ComporPuertaSector::Cierra() {
  if (datos.estadoPublico == Estado::Cerrando || datos.estadoPublico == Estado::Cerrada) return;
  datos.estadoPublico = Estado::Cerrando;
  datos.abierta = false;
  LanzaSonidoFisico(kSonidoCierra, *dueno, kVolumenPuerta);
  Sector& sector = *Umbral();
  PonSuelo(sector, false);
  mundo->cambiosSectores.AnadeCambioSector(sector, datos.puntoLadoA.sector, OpcionesCerrada(),
                                           Sector::kTransitable);
  lugares::Despeja(sector, datos.puntoLadoA.sector);
  PonEnMarcha(true);
}

// Breaks it open: from then on it doesn't quite shut.
void ComporPuertaSector::Fuerza() {
  datos.bloqueada = datos.forzable = false;
  entornada = std::min(entornada + HojaPuerta::kPasosForzada, HojaPuerta::kPasosAbierta);
  PonEnMarcha(true);
}

void ComporPuertaSector::QuedaAbierta() {
  Sector& sector = *Umbral();
  datos.estadoPublico = Estado::Abierta;
  datos.abierta = true;
  PonSuelo(sector, true);
  mundo->cambiosSectores.DesactivaFlags(sector, OpcionesCerrada());
  mundo->cambiosSectores.ActivaFlags(sector, Sector::kTransitable);
  AvisaCambioSector(sector);
  PonEnMarcha(false);
}

void ComporPuertaSector::Actualizar() {
  const bool abre = datos.estadoPublico == Estado::Abriendo || datos.estadoPublico == Estado::Abierta;
  const int32_t meta = abre ? HojaPuerta::kPasosAbierta : entornada;
  if (apertura != meta) {
    MueveHojas(apertura + (apertura < meta ? 1 : -1));
  } else if (datos.estadoPublico == Estado::Abriendo) {
    QuedaAbierta();
  } else {
    if (datos.estadoPublico == Estado::Cerrando)
      LanzaSonidoFisico(kSonidoPortazo, *dueno, VolumenPuerta(*dueno));
    if (!abre) datos.estadoPublico = Estado::Cerrada;
    PonEnMarcha(false);
  }
  for (HojaPuerta& hoja : hojas) hoja.Actualiza();
}
