#include "Cuerpo/Motores/EstadoBusquedaPathTool.h"
#include "Mundo/Bicho/DatosPuerta.h"

#include <algorithm>
#include <array>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Peaton/Buceo.h"
#include "Cuerpo/Peaton/Calculos.h"
#include "Cuerpo/Peaton/Escalas.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Mundo/Bicho/Avisos/Seguimiento.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Caminos/Pasajes.h"
#include "Mundo/Caminos/SitiosLibres.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

namespace {

bool SinEscribir(const Bicho& bicho, const char* que) {
  Informa(Gravedad::Error, "entity %s: its path needs %s, which isn't written yet", bicho.token.c_str(), que);
  return false;
}

// The way through a door, along the line between its two points.
struct Umbral {
  PosicionMundo salida;
  BordeSector *bordeCerca, *bordeLejos;  // into the door's sector, and out of it
  Vector3 cerca, lejos;
};

std::optional<Umbral> UmbralDe(const Sector& sectorPuerta, const Sector* sala) {
  const auto lados = PasajeDePuerta(sectorPuerta, sala);
  if (!lados) return std::nullopt;
  const auto corte = [&lados](const BordeSector* borde) -> std::optional<Vector3> {
    if (!borde) return std::nullopt;
    const auto c = geometria::CortaRectas(*borde->inicio, *borde->fin, EnPlanta(lados->entrada.punto),
                                          EnPlanta(lados->salida.punto));
    return c ? std::optional(borde->sector->EnSuelo(c->punto)) : std::nullopt;
  };
  BordeSector *bordeCerca = sala->BordeHacia(sectorPuerta),
              *bordeLejos = sectorPuerta.BordeHacia(*lados->salida.sector);
  const auto cerca = corte(bordeCerca), lejos = corte(bordeLejos);
  if (!cerca || !lejos) return std::nullopt;
  return Umbral{lados->salida, bordeCerca, bordeLejos, *cerca, *lejos};
}

// A point of a door's edge taken into the room, and on towards the door's point there until it is clear of
// the leaf. None when it never is.
std::optional<Vector3> JuntoALaHoja(const Sector& sala, const Vector3& enBorde, const Vector3& lado) {
  constexpr float kMargen = 0.1f;
  Punto2 punto = EnPlanta(enBorde);
  sala.AcercaPuntoAlCentro(punto);
  if (const ObstaculoSector* hoja = sala.GetObstaculoEnPunto(punto)) {
    const Punto2 afuera = EnPlanta(lado) - punto;
    const CrucesForma cruces = SegmentoCruzaForma(punto, afuera, *hoja->GetVolumen(), hoja->GetColocacion());
    if (cruces.cuantos != 1) return std::nullopt;
    punto = punto + afuera * cruces.t[0] + mates::Unitario(afuera) * kMargen;
  }
  return sala.ContienePunto(punto) ? std::optional(sala.EnSuelo(punto)) : std::nullopt;
}

}  // namespace

float VelocidadPreset(const Bicho& bicho, TipoVelocidad tipo) {
  constexpr std::array kComunes{3.5f, 5.0f, 2.0f, 2.9f, 3.8f, 2.0f, 3.0f, 2.0f};
  static_assert(kComunes.size() == static_cast<size_t>(TipoVelocidad::Trepar) + 1);
  return bicho.estado & Bicho::kVelocidadesPrefijadas ? bicho.GetVelocidadPrefijada(tipo)
                                                      : kComunes[static_cast<size_t>(tipo)];
}

MotorPeaton* EstadoBusquedaPathTool::Piernas() const { return bicho ? PeatonDe(*bicho) : nullptr; }

uint32_t EstadoBusquedaPathTool::OpcionesMotor() const {
  return marcha.opcionesMotor | (marcha.corre ? uint32_t{MotorPeaton::kCorriendo} : 0);
}

void EstadoBusquedaPathTool::Inicia(const Marcha& nueva) {
  Termina(EstadoCamino::Fallo);
  if (!Piernas() && !Aletas()) {
    SinEscribir(*bicho, "a motor other than a pedestrian's or a fish's to follow it");
    return;
  }
  if (Piernas() && Piernas()->TomadoDesdeFuera()) return;
  estado = EstadoCamino::Siguiendo;
  marcha = nueva;
  enMarcha = true;
  actual = siguiente = 0;
  if (Aletas()) return NadaAlSiguiente();
  ReservaTransfer();
  if (Avanza())
    Sigue();
  else
    Termina(EstadoCamino::Fallo);
}

void EstadoBusquedaPathTool::Actualiza() {
  if (estado != EstadoCamino::Siguiendo) return;
  if (Aletas()) return SigueNadando();
  if (!Piernas() || !bicho->GetSector()) return Termina(EstadoCamino::Fallo);
  if (fasePuerta != FasePuerta::Ninguna) {
    if (!SiguePuerta()) Termina(EstadoCamino::Fallo);
  } else if (enMarcha) {
    Sigue();
  } else if (Piernas()->GetEstado() == EstadoMotor::Hecho) {
    estado = EstadoCamino::Llegado;
  } else if (Piernas()->GetEstado() == EstadoMotor::Fallo) {
    estado = EstadoCamino::Fallo;
  }
}

// Moves that are done as soon as they are asked for follow each other within the tick.
void EstadoBusquedaPathTool::Sigue() {
  constexpr size_t kMovimientosPorElemento = 4;  // getting up, to a change of posture, that change, and on
  for (size_t restan = kMovimientosPorElemento * camino.elementos.size(); enMarcha; --restan) {
    const EstadoMotor motor = Piernas()->GetEstado();
    if (motor == EstadoMotor::EnMarcha || fasePuerta != FasePuerta::Ninguna) return;
    // Still coming down from a door high up.
    if (!Piernas()->FueraDeTransicion() || Piernas()->GetEstadoPeaton() == EP_ANIMACION_TEMPORIZADA) return;
    if (motor == EstadoMotor::Hecho && ultimoTramo) {
      if (bicho->GetSector()->Es(Sector::kAutotransferPeatones)) TomaAutotransfer();
      return Termina(EstadoCamino::Llegado);
    }
    // He has got hold of it from the water.
    if (motor == EstadoMotor::Hecho && Piernas()->GetEscala()) return Piernas()->Escalas().Sube();
    if (motor == EstadoMotor::Fallo && Piernas()->GetEscala()) Piernas()->Escalas().SeSuelta();
    if (motor != EstadoMotor::Hecho || !restan || !Avanza()) return Termina(EstadoCamino::Fallo);
  }
}

void EstadoBusquedaPathTool::Termina(EstadoCamino resultado) {
  if (enMarcha && Piernas()) Piernas()->PonAviso(1);
  SueltaTransfer();
  estado = resultado;
  enMarcha = ultimoTramo = levantado = false;
  postura = Postura::SinCambiar;
  fasePuerta = FasePuerta::Ninguna;
}

void EstadoBusquedaPathTool::Para() {
  if (enMarcha) DaPor(EstadoCamino::Parado);
}

void EstadoBusquedaPathTool::Invalida() {
  if (enMarcha) DaPor(EstadoCamino::Invalidado);
}

void EstadoBusquedaPathTool::DaPor(EstadoCamino resultado) {
  if (enMarcha && bicho && bicho->motor) bicho->motor->Para();
  Termina(resultado);
}

void EstadoBusquedaPathTool::Reposa() {
  if (!enMarcha) return;
  if (Piernas()) Piernas()->Detente();
  Termina(EstadoCamino::Siguiendo);
}

std::span<const ElementoCamino> EstadoBusquedaPathTool::Resto() const {
  return enMarcha ? std::span(camino.elementos).subspan(actual) : std::span<const ElementoCamino>();
}

// --- Transfers: the next one ahead knows that somebody is coming, and opens in time ---

void EstadoBusquedaPathTool::SueltaTransfer() {
  if (bicho && reservado && bicho->GetPuertaAsociada() == reservado) bicho->DesasociaPuerta();
  reservado = nullptr;
}

void EstadoBusquedaPathTool::ReservaTransfer() {
  if (marcha.pasoDirecto) return;
  bicho->DesasociaPuerta();
  const auto resto = std::span(camino.elementos).subspan(siguiente);
  const auto cual = std::ranges::find(resto, TipoPaso::Transfer, [](const auto& e) { return e.paso.tipo; });
  reservado = cual == resto.end() ? nullptr : cual->paso.sector->transfer;
  if (reservado) bicho->AsociaPuerta(*reservado, kParaPasar);
}

void EstadoBusquedaPathTool::TomaAutotransfer() {
  bicho->SetObjetoDestino(bicho->GetSector());
  Piernas()->UsaAutotransfer();
}

bool EstadoBusquedaPathTool::CruzaTransfer(const Sector& sector) {
  const Ref<Bicho> transfer = sector.transfer;
  const DatosPuerta* puerta = transfer ? transfer->Datos<DatosPuerta>() : nullptr;
  if (!puerta || !puerta->acceso.sector) return false;
  bicho->SetObjetoSituado(transfer);
  const PosicionMundo salida = SitioDePieJuntoA(puerta->acceso, puerta->anguloAcceso, *bicho);
  const bool cae = salida.punto.z > salida.sector->GetAltura(EnPlanta(salida.punto)) + kAlturaSinCaida;
  if (!Piernas()->AtraviesaTransfer(salida, puerta->anguloAcceso, true,
                                    cae ? 0 : static_cast<int>(bicho->estadoFisico)))
    return false;
  if (transfer) VisorSigueABichoConObjeto(*bicho, *transfer);
  if (transfer && bicho->GetBando() == Bando::Aliado) transfer->Mensaje(CodigoMensaje::SITUADO_EN, *bicho);
  if (enMarcha) ReservaTransfer();
  return true;
}

// --- Moves ---

bool EstadoBusquedaPathTool::Avanza() {
  if (siguiente > actual && camino.elementos[actual].paso.tipo == TipoPaso::Encaramarse)
    AsientaTrasEncaramarse(camino.elementos[actual]);
  actual = siguiente;
  if (CambiaPostura()) return true;
  const ElementoCamino& aqui = camino.elementos[actual];
  if (CambiaEn(aqui) && postura == Postura::SinCambiar) return VeACambiarPostura(aqui);
  postura = Postura::SinCambiar;
  levantado = false;
  if (actual + 1 == camino.elementos.size()) {
    ultimoTramo = true;
    VeAPunto(camino.fin.punto, bicho->GetSector());
    return true;
  }
  ++siguiente;
  ultimoTramo = TerminaEnUmbral();
  switch (aqui.paso.tipo) {
    case TipoPaso::Sector:
    case TipoPaso::Autotransfer: return VeHacia(siguiente);
    case TipoPaso::Transfer: return CruzaTransfer(*aqui.paso.sector);
    case TipoPaso::PuertaInterior: return EmpiezaPuerta(*aqui.paso.sector);
    case TipoPaso::Encaramarse: return Encaramate(aqui);
    case TipoPaso::Valla: return SaltaValla(aqui.paso);
    case TipoPaso::Escala:
    case TipoPaso::AccesoEscala: return TomaEscala(aqui.paso);
    case TipoPaso::Bajada: return SaltaPrecipicio(aqui.paso);
  }
  return false;
}

// The motor is done when the climber is off at the other end.
bool EstadoBusquedaPathTool::TomaEscala(const PasoTrayecto& paso) {
  const auto pasaje = PasajeDePaso(paso);
  if (!pasaje || !pasaje->escala->bicho) return false;
  const float velocidad = bicho->GetVelocidadEscala();
  const Sector& suelo = *bicho->GetSector();
  if (paso.tipo == TipoPaso::AccesoEscala)
    Piernas()->Escalas().EntraPorAcceso(
        *mundo->Geometria().bichosPorSector.Lista(*paso.sector)[static_cast<size_t>(paso.objeto)], velocidad);
  else if (suelo.EsMojado())
    Piernas()->Escalas().EntraDesdeAgua(*pasaje->escala->bicho, true);
  else
    Piernas()->Escalas().Entra(*pasaje->escala->bicho, true, velocidad);
  return true;
}

bool EstadoBusquedaPathTool::SaltaPrecipicio(const PasoTrayecto& paso) {
  BordeSector* borde = paso.sector->GetBorde(paso.objeto);
  if (!borde || !borde->vecino) return false;
  Piernas()->SaltaPrecipicio(*borde);
  if (borde->vecino->suelo == TipoSuelo::Agua) PasaANadar();
  return true;
}

bool EstadoBusquedaPathTool::Encaramate(const ElementoCamino& aqui) {
  if (!aqui.borde) return false;
  const BordeSector::Cruce cruce = aqui.borde->PuntosEscalon(EnPlanta(aqui.punto));
  Piernas()->Encaramate(*aqui.borde, cruce.cerca, cruce.lejos);
  return true;
}

void EstadoBusquedaPathTool::AsientaTrasEncaramarse(const ElementoCamino& aqui) {
  if (!aqui.borde) return;
  const Vector3 punto = aqui.borde->PuntosEscalon(EnPlanta(aqui.punto)).lejos;
  Sector* desde = bicho->GetSector();
  if (Sector* sector = desde->escenario->GetSectorDestino3D(EnPlanta(bicho->GetPosicion()), punto, desde))
    Piernas()->SituaEn({sector->EnSuelo(EnPlanta(punto)), sector}, bicho->GetAngulo(), true);
}

// Over the edge by which the next element is entered; the path goes on from there.
bool EstadoBusquedaPathTool::SaltaAlAgua() {
  const ElementoCamino& agua = camino.elementos[siguiente = actual + 1];
  const BordeSector::Cruce cruce = agua.borde->PuntosSaltoAgua(EnPlanta(agua.punto));
  Sector* orilla = bicho->GetSector();
  orilla = orilla->escenario->GetSectorDestino3D(EnPlanta(bicho->GetPosicion()), cruce.cerca, orilla);
  const Angulo rumbo = geometria::Rumbo(cruce.cerca, cruce.lejos);
  Piernas()->EntraAlAgua({cruce.cerca, orilla}, rumbo, cruce.lejos, rumbo, !marcha.pasoDirecto);
  postura = Postura::SinCambiar;
  PasaANadar();
  return true;
}

void EstadoBusquedaPathTool::PasaANadar() {
  marcha.velocidad =
      VelocidadPreset(*bicho, marcha.corre ? TipoVelocidad::NadarDeprisa : TipoVelocidad::Nadar);
}

bool EstadoBusquedaPathTool::SaltaValla(const PasoTrayecto& paso) {
  const auto pasaje = PasajeDePaso(paso);
  const Bicho* valla = pasaje ? paso.sector->vallas[static_cast<size_t>(paso.objeto)].valla.Get() : nullptr;
  if (!valla) return false;
  Piernas()->SaltaVallaEnRuta(*valla, pasaje->entrada.punto, pasaje->salida.punto);
  if (pasaje->salida.sector->suelo == TipoSuelo::Agua) PasaANadar();
  return true;
}

// Whoever is bound for a doorway without a door has arrived on stepping into it.
bool EstadoBusquedaPathTool::TerminaEnUmbral() const {
  const Sector &sector = *camino.elementos[siguiente].paso.sector,
               &ultimo = *camino.elementos.back().paso.sector;
  return sector.Es(Sector::kAutotransferPeatones) &&
         (siguiente + 1 == camino.elementos.size() ||
          mundo->Caminos().autotransfers.LlevanAlMismoSitio(sector, ultimo));
}

bool EstadoBusquedaPathTool::CambiaEn(const ElementoCamino& elemento) const {
  if (elemento.cambio == CambioPostura::SaltaAlAgua && bicho->estadoFisico == EstadoFisico::Nadando)
    return false;
  return elemento.cambio != CambioPostura::Ninguno && (marcha.anfibio || marcha.seAgacha);
}

// The element that is jumped into from that one; null when there is no such jump.
const ElementoCamino* EstadoBusquedaPathTool::AguaTras(size_t i) const {
  if (camino.elementos[i].cambio != CambioPostura::SaltaAlAgua || i + 1 >= camino.elementos.size())
    return nullptr;
  const ElementoCamino& agua = camino.elementos[i + 1];
  return agua.borde && agua.borde->vecino ? &agua : nullptr;
}

bool EstadoBusquedaPathTool::VeACambiarPostura(const ElementoCamino& aqui) {
  const ElementoCamino* agua = AguaTras(actual);
  if (aqui.cambio == CambioPostura::SaltaAlAgua && !agua) return false;
  postura = Postura::YendoACambiar;
  VeAPunto(agua ? agua->borde->PuntosSaltoAgua(EnPlanta(agua->punto)).cerca : aqui.puntoCambio,
           aqui.paso.sector);
  return true;
}

// True when it has set the motor to it.
bool EstadoBusquedaPathTool::CambiaPostura() {
  const bool agachado = bicho->estadoFisico == EstadoFisico::Agachado,
             tumbado = bicho->estado & Bicho::kTumbado;
  bool abajo = false;
  if (postura == Postura::YendoACambiar) {
    if (AguaTras(actual)) return SaltaAlAgua();
    postura = Postura::Cambiada;
    abajo = tumbado || camino.elementos[actual].cambio == CambioPostura::SeAgacha;
    if (abajo ? agachado : bicho->estadoFisico == EstadoFisico::Andando) return false;
  } else {
    const bool sobra =
        marcha.seAgacha && agachado && !tumbado && !bicho->GetSector()->Es(Sector::kSoloAgachado);
    if (!sobra || levantado || postura == Postura::Cambiada) return false;
    levantado = true;
  }
  const TipoVelocidad dePie = marcha.corre ? TipoVelocidad::Correr : TipoVelocidad::Andar;
  marcha.velocidad = VelocidadPreset(*bicho, abajo ? TipoVelocidad::Agachado : dePie);
  if (abajo)
    Piernas()->SalDelAgua();
  else
    Piernas()->PasaADePie();
  return Piernas()->GetEstado() == EstadoMotor::EnMarcha;
}

bool EstadoBusquedaPathTool::VeHacia(size_t i) {
  const ElementoCamino& destino = camino.elementos[i];
  if (destino.paso.tipo == TipoPaso::Autotransfer) {
    TomaAutotransfer();
  } else if (destino.borde && destino.paso.tipo == TipoPaso::Encaramarse) {
    BuscaHuecoEnEscalon(camino.elementos[i]);
    VeAPunto(destino.borde->PuntosEscalon(EnPlanta(destino.punto)).cerca, destino.paso.sector);
  } else if (destino.borde && destino.paso.tipo == TipoPaso::Bajada) {
    VeAPunto(destino.borde->PuntosSalto(EnPlanta(destino.punto)).cerca, destino.paso.sector);
  } else if (destino.borde && destino.paso.sector != bicho->GetSector()) {
    VePorBorde(destino.punto, *destino.borde, destino.pieza,
               CambiaEn(destino) ? destino.puntoCambio : camino.PuntoTras(i));
  } else {
    VeAPunto(destino.punto, camino.elementos[actual].paso.sector);
  }
  return true;
}

// Where his straight way crosses the ledge there may be no room for him, but beside it.
void EstadoBusquedaPathTool::BuscaHuecoEnEscalon(ElementoCamino& escalon) const {
  constexpr float kPaso = 4;
  const BordeSector& borde = *escalon.borde;
  const auto cabe = [&](const Vector3& punto) {
    const BordeSector::Cruce cruce = borde.PuntosEscalon(EnPlanta(punto));
    return SitioLibreDeBichos({bicho}, {cruce.cerca, borde.sector}, bicho->GetAngulo()) &&
           SitioLibreDeBichos({bicho}, {cruce.lejos, borde.vecino}, bicho->GetAngulo());
  };
  if (cabe(escalon.punto)) return;
  const Punto2 lado = mates::Unitario(*borde.fin - *borde.inicio);
  const float desde = Distancia(*borde.inicio, EnPlanta(escalon.punto)),
              largo = Distancia(*borde.inicio, *borde.fin);
  for (float aparte = kPaso; aparte < largo; aparte += kPaso)
    for (const float t : {desde + aparte, desde - aparte}) {
      const Vector3 punto = borde.sector->EnSuelo(*borde.inicio + lado * t);
      if (t < 0 || t > largo || !cabe(punto)) continue;
      escalon.punto = punto;
      return;
    }
}

// Along the steepest of the lines to all that lies ahead, so that he rises in time, and clear of the floor.
Vector3 EstadoBusquedaPathTool::ACotaDeBuceo(const Vector3& punto) const {
  constexpr float kSobreElFondo = 0.3f;
  if (punto == camino.fin.punto) return punto;
  const Vector3& aqui = bicho->GetPosicion();
  const float hasta = Distancia(EnPlanta(aqui), EnPlanta(punto));
  if (hasta == 0) return {punto.x, punto.y, std::max(aqui.z, punto.z + kSobreElFondo)};
  float pendiente = (punto.z - aqui.z) / hasta, andado = hasta;
  Vector3 anterior = punto;
  for (size_t i = siguiente + size_t{1}; i <= camino.elementos.size(); ++i) {
    const Vector3& otro = i < camino.elementos.size() ? camino.elementos[i].punto : camino.fin.punto;
    andado += Distancia(EnPlanta(anterior), EnPlanta(otro));
    pendiente = std::max(pendiente, (otro.z - aqui.z) / andado);
    anterior = otro;
  }
  const float z = aqui.z + pendiente * hasta;
  return {punto.x, punto.y, z > punto.z ? z : punto.z + kSobreElFondo};
}

void EstadoBusquedaPathTool::VeAPunto(const Vector3& punto, const Sector* sector) {
  if (Piernas()->GetModo() == MODO_BUCEO)
    Piernas()->Buceo().BuceaAPunto(ACotaDeBuceo(punto), marcha.velocidad);
  else if (sector->Es(Sector::kHayObstaculos))
    Piernas()->VeAPunto(punto, marcha.velocidad, OpcionesMotor());
  else
    Piernas()->AndaAPunto(punto, marcha.velocidad, OpcionesMotor());
}

void EstadoBusquedaPathTool::VePorBorde(const Vector3& punto, BordeSector& borde, int32_t pieza,
                                        const Vector3& luego) {
  if (Piernas()->GetModo() == MODO_BUCEO)
    Piernas()->Buceo().BuceaPorRuta(ACotaDeBuceo(punto), borde, marcha.velocidad);
  else if (borde.sector->Es(Sector::kHayObstaculos))
    Piernas()->VePorRuta(punto, borde, marcha.velocidad, &luego, OpcionesMotor(), pieza);
  else
    Piernas()->AndaPorRuta(punto, borde, marcha.velocidad, &luego, OpcionesMotor());
}

// --- Doors. The current element is the door's sector, and the one before it the room that is left. ---

bool EstadoBusquedaPathTool::EmpiezaPuerta(const Sector& sector) {
  using Estado = DatosPuertaSector::Estado;
  if (!DatosPuertaInterior(sector)) return false;
  fasePuerta = FasePuerta::Espera;  // first, so that what the door does to its sector is expected
  Piernas()->PonAviso(0);
  if (marcha.pasoDirecto) return true;
  PuertaInterior(sector)->Mensaje(CodigoMensaje::ABRE_PUERTA, *bicho);
  const DatosPuertaSector* puerta = DatosPuertaInterior(sector);
  return puerta && (puerta->estadoPublico == Estado::Abriendo || puerta->estadoPublico == Estado::Abierta);
}

const Sector* EstadoBusquedaPathTool::PuertaEsperada() const {
  return fasePuerta == FasePuerta::Espera ? camino.elementos[actual].paso.sector : nullptr;
}

bool EstadoBusquedaPathTool::SiguePuerta() {
  if (fasePuerta == FasePuerta::Espera) return VeAlUmbral();
  const bool saltaLaHoja = marcha.pasoDirecto && fasePuerta == FasePuerta::AlUmbral;
  const EstadoMotor motor = saltaLaHoja ? EstadoMotor::Hecho : Piernas()->GetEstado();
  if (motor != EstadoMotor::Hecho) return motor == EstadoMotor::EnMarcha;
  if (fasePuerta != FasePuerta::Saliendo) return CruzaUmbral();
  fasePuerta = FasePuerta::Ninguna;
  return true;
}

bool EstadoBusquedaPathTool::VeAlUmbral() {
  const Sector &sector = *camino.elementos[actual].paso.sector,
               &sala = *camino.elementos[actual - 1].paso.sector;
  const auto umbral = UmbralDe(sector, &sala);
  if (!umbral) return false;
  if (const DatosPuertaSector& puerta = *DatosPuertaInterior(sector); !puerta.abierta && !marcha.pasoDirecto)
    return puerta.estadoPublico == DatosPuertaSector::Estado::Abriendo;
  fasePuerta = FasePuerta::AlUmbral;
  Piernas()->PonAviso(1);
  if (marcha.pasoDirecto)
    VeAPunto(JuntoALaHoja(sala, umbral->cerca, bicho->GetPosicion()).value_or(bicho->GetPosicion()), &sala);
  else
    VePorBorde(umbral->cerca, *umbral->bordeCerca, -1, umbral->lejos);
  return true;
}

bool EstadoBusquedaPathTool::CruzaUmbral() {
  const auto umbral =
      UmbralDe(*camino.elementos[actual].paso.sector, camino.elementos[actual - 1].paso.sector);
  if (!umbral) return false;
  const PosicionMundo& salida = umbral->salida;
  if (marcha.pasoDirecto) {
    const auto trasLaHoja = JuntoALaHoja(*salida.sector, umbral->lejos, salida.punto);
    if (!trasLaHoja) return false;
    bicho->PonPosicion({*trasLaHoja, salida.sector}, bicho->GetAngulo());
  } else if (fasePuerta == FasePuerta::AlUmbral) {
    fasePuerta = FasePuerta::Cruzando;
    VePorBorde(umbral->lejos, *umbral->bordeLejos, -1, salida.punto);
    return true;
  }
  fasePuerta = FasePuerta::Saliendo;
  VeAPunto(salida.punto, bicho->GetSector());
  return true;
}

void EstadoBusquedaPathTool::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, bicho);
  SerializaRef(flujo, reservado);
  camino.Serializa(flujo);
  flujo.Campos(marcha.velocidad, marcha.corre, marcha.opcionesMotor, marcha.anfibio, marcha.seAgacha,
               marcha.pasoDirecto);
  flujo.Campos(estado, enMarcha);
  if (!flujo.Desde(8)) flujo.Relleno(1);
  flujo.Campos(actual, siguiente, ultimoTramo, postura, levantado, fasePuerta);
  const auto hasta = [](auto valor, auto ultimo) {
    return static_cast<uint32_t>(valor) <= static_cast<uint32_t>(ultimo);
  };
  const bool enCamino = enMarcha ? actual <= siguiente && siguiente < camino.elementos.size() : true;
  const bool enPuerta = fasePuerta == FasePuerta::Ninguna || (enMarcha && actual > 0);
  if (hasta(estado, EstadoCamino::Invalidado) && hasta(postura, Postura::Cambiada) &&
      hasta(fasePuerta, FasePuerta::Saliendo) && enCamino && enPuerta && !flujo.Fallo())
    return;
  flujo.Falla("is somewhere that isn't on its path");
  if (flujo.Guarda()) return;
  enMarcha = false;
  fasePuerta = FasePuerta::Ninguna;
}
