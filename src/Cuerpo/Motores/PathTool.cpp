#include "Cuerpo/Motores/PathTool.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Motores/EstadoBusquedaPathTool.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Caminos/AvisosCaminos.h"
#include "Mundo/Caminos/BusquedaRuta.h"
#include "Mundo/Caminos/ConstructorCamino.h"
#include "Mundo/Caminos/Planificador.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr float kAlturaMaximaDestino = 50;  // above or below its floor
constexpr float kMargenObstaculo = 0.1f;

std::vector<EstadoBusquedaPathTool*> ejecutores;  // of all the tools there are
Trayecto trayecto;                                // from the planner to whoever has just called it

const ObstaculoSector* ObstaculoEn(const PosicionMundo& lugar) {
  return lugar.sector->GetObstaculoEnPunto(EnPlanta(lugar.punto));
}

bool EnSuSector(const PosicionMundo& lugar) {
  return lugar.sector && lugar.sector->ContienePunto(EnPlanta(lugar.punto));
}

PosicionMundo PuntoFueraDeObstaculo(const PosicionMundo& lugar) {
  const ObstaculoSector* obstaculo = ObstaculoEn(lugar);
  if (!obstaculo) return lugar;
  const Punto2 empuje = VectorEmpujeForma(EnPlanta(lugar.punto), 0, *obstaculo->GetVolumen(),
                                          obstaculo->GetColocacion(), kMargenObstaculo);
  const Vector3 fuera = lugar.punto + Vector3{empuje.x, empuje.y, 0};
  return {fuera, lugar.sector->escenario->GetSectorDestino3D(EnPlanta(lugar.punto), fuera, lugar.sector)};
}

float MedioAncho(const Bicho& bicho) {
  if (!bicho.forma) return 0;
  if (bicho.forma->Tipo() != TipoForma::Poligono) return bicho.forma->RadioEnvolvente();
  float mayor = 0;
  for (const Punto2 v : static_cast<const FormaPoligono&>(*bicho.forma).Vertices())
    mayor = std::max(mayor, std::abs(v.y));
  return mayor;
}

void AnadeRequisitos(const Bicho& bicho, Movilidad movilidad, uint32_t flags, RequisitosSector& requisitos) {
  if (!GetFilaMovilidad(movilidad)->Es(FilaMovilidad::kSinRequisitos))
    RequisitosSectorPorDefecto(bicho, requisitos, flags);
}

PeticionRuta RutaPara(const Bicho& bicho, const PosicionMundo& destino, Movilidad movilidad, uint32_t flags) {
  PeticionRuta ruta{.inicio = bicho.GetLugar(),
                    .fin = destino,
                    .movilidad = movilidad,
                    .flags = flags,
                    .puertasEstrictas = !bicho.GetTransporte(),
                    .filtraEstado = true};
  AnadeRequisitos(bicho, movilidad, 0, ruta.requisitos);
  return ruta;
}

// An enemy in the water moves as one.
void AdaptaAlAgua(const Bicho& bicho, Movilidad& movilidad, uint32_t& flags) {
  const bool bucea = bicho.estadoFisico == EstadoFisico::Buceando;
  if (bucea) flags |= FL_USA_MODO_3D;
  if (movilidad == Movilidad::Aleman && bucea) movilidad = Movilidad::AlemanBuceando;
  if (movilidad == Movilidad::Aleman && bicho.estadoFisico == EstadoFisico::Nadando)
    movilidad = Movilidad::AlemanNadando;
}

bool DestinoAdmisible(const PeticionRuta& ruta) {
  const auto& [punto, sector] = ruta.fin;
  return ((ruta.flags & FL_USA_MODO_3D) ||
          std::abs(sector->GetAltura(EnPlanta(punto)) - punto.z) <= kAlturaMaximaDestino) &&
         SectorValidoParaMovilidad(ruta.movilidad, sector, &ruta.requisitos, false, AdmiteFueraMapa(ruta));
}

bool Planifica(Bicho& bicho, const PeticionRuta& ruta) {
  return DestinoAdmisible(ruta) && PlanificarRuta(bicho, ruta, trayecto);
}

bool PlanificaRecta(Bicho& bicho, const PeticionRuta& ruta) {
  return DestinoAdmisible(ruta) && PlanificarRutaRecta(bicho, ruta, trayecto);
}

// First without what the request wants only as a last resort.
bool PlanificaConReintento(Bicho& bicho, PeticionRuta ruta) {
  const bool transfersAlFinal = ruta.flags & FL_USA_TRANSFERS_O_AUTOTRANSFERS_SOLO_SI_NECESARIO;
  if (transfersAlFinal) ruta.flags = (ruta.flags & ~FL_USA_TRANSFERS) | FL_NO_USA_AUTOTRANSFERS;
  if (Planifica(bicho, ruta)) return true;
  if (!transfersAlFinal && !(ruta.flags & FL_USA_BUSQUEDA_ALTERNATIVA_SECTORES_SOLOAGACHADOS)) return false;
  if (transfersAlFinal) ruta.flags = (ruta.flags & ~FL_NO_USA_AUTOTRANSFERS) | FL_USA_TRANSFERS;
  AnadeRequisitos(bicho, ruta.movilidad, ruta.flags, ruta.requisitos);
  return Planifica(bicho, ruta);
}

void Construye(const Bicho& bicho, const PeticionCamino& p, CaminoPathTool& camino) {
  ConstruyeCaminoPathTool(
      bicho, trayecto, {p.movilidad, p.holgura + MedioAncho(bicho), (p.flags & FL_USA_MODO_3D) != 0}, camino);
}

float AnguloInicial(const CaminoPathTool& camino, const Bicho& bicho) {
  const Vector3 tramo = camino.PuntoTras(0) - camino.elementos.front().punto;
  const auto giro = static_cast<int32_t>(geometria::Rumbo(EnPlanta(tramo)) - bicho.GetAngulo());
  return static_cast<float>(std::abs(giro / mates::kUnidadesPorGrado));
}

template <class Afectado>
void Invalida(EstadoBusquedaPathTool& ejecutor, Afectado afectado) {
  if (!std::ranges::any_of(ejecutor.Resto(), afectado, &ElementoCamino::paso)) return;
  ejecutor.Invalida();
  ejecutor.camino.Vacia();
}

void InvalidaPorSector(EstadoBusquedaPathTool& ejecutor, const Sector& sector) {
  Invalida(ejecutor, [&sector](const PasoTrayecto& paso) {
    return paso.sector == &sector && (paso.EsSuelo() || paso.tipo == TipoPaso::PuertaInterior);
  });
}

}  // namespace

struct PathTool::Partes {
  // The creature, if it can be asked to go there that way.
  Bicho* Listo(const PosicionMundo& destino, Movilidad clase) const {
    Bicho* bicho = ejecutor.bicho;
    return bicho && bicho->motor && bicho->GetSector() && EnSuSector(destino) && GetFilaMovilidad(clase)
               ? bicho
               : nullptr;
  }

  // Starts on the route that has just been planned.
  bool Arranca(const PeticionCamino& p, bool seAgacha, bool giraAntes) {
    Bicho& bicho = *ejecutor.bicho;
    movilidad = p.movilidad;
    Construye(bicho, p, ejecutor.camino);
    const FilaMovilidad& fila = *GetFilaMovilidad(movilidad);
    ejecutor.Inicia({.velocidad = p.velocidad,
                     .corre = p.corre,
                     .opcionesMotor = (p.opcionMotor ? uint32_t{MotorPeaton::kSinFrenada} : 0) |
                                      (giraAntes ? uint32_t{MotorPeaton::kGiraAntes} : 0),
                     .anfibio = fila.Es(FilaMovilidad::kAnfibio),
                     .seAgacha = seAgacha,
                     .pasoDirecto = fila.Es(FilaMovilidad::kPasoDirecto)});
    return ejecutor.GetEstado() != EstadoCamino::Fallo;
  }

  EstadoBusquedaPathTool ejecutor;
  Movilidad movilidad = Movilidad::Aliado;
  std::optional<int32_t> ultimoTick;
};

PathTool::PathTool() : partes(std::make_unique<Partes>()) { ejecutores.push_back(&partes->ejecutor); }
PathTool::~PathTool() { std::erase(ejecutores, &partes->ejecutor); }

void PathTool::AsignaBicho(Bicho& bicho) {
  partes->ejecutor = {};
  partes->ejecutor.bicho = &bicho;
}

bool PathTool::QuitaBicho() { return std::exchange(partes->ejecutor, {}).bicho != nullptr; }
Bicho* PathTool::GetBicho() const { return partes->ejecutor.bicho; }

// --- Requests ---

PathTool::Comienzo PathTool::Comienza(const PosicionMundo& destino, PeticionCamino& p) {
  Bicho* bicho = partes->Listo(destino, p.movilidad);
  if (!bicho) return Comienzo::Rechazado;
  if (MotorPeaton* piernas = bicho->motor->Peaton(); piernas && piernas->EstadoEspecialTerminable())
    piernas->TerminaEstadoEspecial();
  if (destino == bicho->GetLugar()) {
    partes->ejecutor.DaPor(EstadoCamino::Llegado);
    return Comienzo::YaEsta;
  }
  AdaptaAlAgua(*bicho, p.movilidad, p.flags);
  return !ObstaculoEn(destino) && SacaDeObstaculo(p.movilidad) ? Comienzo::Adelante : Comienzo::Rechazado;
}

bool PathTool::BuscaCamino(const PosicionMundo& destino, const PeticionCamino& peticion) {
  PeticionCamino p = peticion;
  if (const Comienzo c = Comienza(destino, p); c != Comienzo::Adelante) return c == Comienzo::YaEsta;
  Bicho& bicho = *GetBicho();
  if (!PlanificaConReintento(bicho, RutaPara(bicho, destino, p.movilidad, p.flags))) {
    partes->ejecutor.DaPor(EstadoCamino::Fallo);
    return false;
  }
  const bool seAgacha = (p.flags & FL_USA_BUSQUEDA_ALTERNATIVA_SECTORES_SOLOAGACHADOS) &&
                        bicho.estadoFisico != EstadoFisico::Agachado;
  return partes->Arranca(p, seAgacha, true);
}

bool PathTool::BuscaCaminoSimple(const PosicionMundo& destino, const PeticionCamino& peticion,
                                 bool paraSiFalla, bool giraAntes) {
  PeticionCamino p = peticion;
  if (const Comienzo c = Comienza(destino, p); c != Comienzo::Adelante) return c == Comienzo::YaEsta;
  Bicho& bicho = *GetBicho();
  if (PlanificaRecta(bicho, RutaPara(bicho, destino, p.movilidad, p.flags)))
    return partes->Arranca(p, false, giraAntes);
  if (paraSiFalla) partes->ejecutor.DaPor(EstadoCamino::Fallo);
  return false;
}

bool PathTool::ExisteRuta(const PosicionMundo& destino, Movilidad movilidad, uint32_t flags) {
  Bicho* bicho = partes->Listo(destino, movilidad);
  if (!bicho) return false;
  if (destino == bicho->GetLugar()) return true;
  AdaptaAlAgua(*bicho, movilidad, flags);
  return !ObstaculoEn(destino) && SacaDeObstaculo(movilidad) &&
         PlanificaRecta(*bicho, RutaPara(*bicho, destino, movilidad, flags));
}

// One that can be walked to in a straight line wins, the nearer first; else the cheaper route.
std::optional<int> PathTool::BuscaCaminoAlternativo(const PosicionMundo& a, const PosicionMundo& b,
                                                    Movilidad movilidad, uint32_t flags) {
  Bicho* bicho = GetBicho();
  if (!bicho || !a.sector || !b.sector || !GetFilaMovilidad(movilidad)) return std::nullopt;
  const Vector3 aqui = bicho->GetPosicion();
  const int cercano = LongitudCuadrada(a.punto - aqui) < LongitudCuadrada(b.punto - aqui) ? 0 : 1;
  for (const int i : {cercano, 1 - cercano})
    if (ExisteRuta(i ? b : a, movilidad, flags)) return i;
  if (ObstaculoEn(a) || ObstaculoEn(b) || !SacaDeObstaculo(movilidad)) return std::nullopt;

  std::optional<int> elegido;
  float coste = -1;
  for (const int i : {cercano, 1 - cercano}) {
    if (!partes->Listo(i ? b : a, movilidad)) continue;
    PeticionRuta ruta = RutaPara(*bicho, i ? b : a, movilidad, flags);
    ruta.limiteCoste = coste;
    if (!PlanificaConReintento(*bicho, ruta) || (elegido && trayecto.coste >= coste)) continue;
    elegido = i;
    coste = trayecto.coste;
  }
  return elegido;
}

std::optional<PathTool::Candidato> PathTool::MejorCandidato(std::span<const PosicionMundo> candidatos,
                                                            const PeticionCamino& p) {
  static CaminoPathTool camino;
  Bicho* bicho = GetBicho();
  if (!bicho || !bicho->GetSector() || !GetFilaMovilidad(p.movilidad)) return std::nullopt;
  const PosicionMundo inicio = PuntoFueraDeObstaculo(bicho->GetLugar());
  std::optional<Candidato> mejor;
  for (size_t i = 0; inicio.sector && i < candidatos.size(); ++i) {
    if (!candidatos[i].sector || ObstaculoEn(candidatos[i])) continue;
    PeticionRuta ruta = RutaPara(*bicho, candidatos[i], p.movilidad, p.flags);
    ruta.inicio = inicio;
    if (!Planifica(*bicho, ruta)) continue;
    Construye(*bicho, p, camino);
    if (const float longitud = camino.Longitud(); !mejor || longitud < mejor->longitud)
      mejor = {i, longitud, AnguloInicial(camino, *bicho)};
  }
  return mejor;
}

std::optional<PosicionMundo> PathTool::LoMasCerca(const PosicionMundo& destino, Movilidad movilidad,
                                                  uint32_t flags) const {
  Bicho* bicho = GetBicho();
  if (!bicho || !bicho->GetSector() || !destino.sector || !GetFilaMovilidad(movilidad)) return std::nullopt;
  AdaptaAlAgua(*bicho, movilidad, flags);
  return BuscaLoMasCercano(*bicho, RutaPara(*bicho, destino, movilidad, flags | FL_NO_USA_AUTOTRANSFERS));
}

bool PathTool::SacaDeObstaculo(Movilidad movilidad) {
  Bicho* bicho = GetBicho();
  if (!bicho || !bicho->GetSector() || !GetFilaMovilidad(movilidad)) return false;
  const ObstaculoSector* obstaculo = ObstaculoEn(bicho->GetLugar());
  if (!obstaculo || obstaculo->GetBicho() == bicho) return true;
  RequisitosSector requisitos;
  AnadeRequisitos(*bicho, movilidad, 0, requisitos);
  const auto fuera = SalidaDeObstaculo(bicho->GetLugar(), kMargenObstaculo, *obstaculo->GetVolumen(),
                                       obstaculo->GetColocacion(), kMargenObstaculo, movilidad, &requisitos);
  if (fuera) bicho->MueveA(*fuera, bicho->GetAngulo());
  return fuera.has_value();
}

// --- The walk ---

void PathTool::Actualiza() {
  if (std::exchange(partes->ultimoTick, mundo->Tick()) == mundo->Tick()) return;
  partes->ejecutor.Actualiza();
}

void PathTool::Detiene() {
  partes->ejecutor.DaPor(EstadoCamino::Parado);
  partes->ejecutor.camino.Vacia();
}

void PathTool::Abandona() {
  partes->ejecutor.Termina(EstadoCamino::Parado);
  partes->ejecutor.camino.Vacia();
}

void PathTool::Suspende() {
  partes->ejecutor.Reposa();
  partes->ejecutor.camino.Vacia();
}

EstadoCamino PathTool::GetEstado() const { return partes->ejecutor.GetEstado(); }
const PosicionMundo& PathTool::GetDestino() const { return partes->ejecutor.camino.fin; }

bool PathTool::EnPasoEspecial() const {
  const auto resto = partes->ejecutor.Resto();
  if (resto.empty()) return false;
  const PasoTrayecto& paso = resto.front().paso;
  return !paso.EsSuelo() && paso.tipo != TipoPaso::Transfer && paso.tipo != TipoPaso::PuertaInterior;
}

float PathTool::LongitudCamino() const {
  return GetEstado() == EstadoCamino::Siguiendo ? partes->ejecutor.camino.Longitud() : -1;
}

void PathTool::Serializa(FlujoMemoria& flujo) {
  flujo.Etiqueta("PATH");
  flujo.Campos(partes->movilidad, partes->ultimoTick);
  if (!GetFilaMovilidad(partes->movilidad)) flujo.Falla("moves in no known way");
  partes->ejecutor.Serializa(flujo);
}

void CadaCaminoEnMarcha(const std::function<void(const Bicho&, const CaminoPathTool&)>& f) {
  for (const EstadoBusquedaPathTool* ejecutor : ejecutores)
    if (ejecutor->bicho && ejecutor->GetEstado() == EstadoCamino::Siguiendo)
      f(*ejecutor->bicho, ejecutor->camino);
}

// --- Changes of the world ---

void AvisaCambioSector(const Sector& sector) {
  for (EstadoBusquedaPathTool* ejecutor : ejecutores) InvalidaPorSector(*ejecutor, sector);
}

void AvisaCambioFlagsSector(const Sector& sector, uint32_t cambiadas) {
  if (!(cambiadas & Sector::kTransitable)) return;
  for (EstadoBusquedaPathTool* ejecutor : ejecutores)
    if (ejecutor->PuertaEsperada() != &sector || !sector.Es(Sector::kTransitable))
      InvalidaPorSector(*ejecutor, sector);
}

void AvisaCambioBichoTransfer(const Bicho& transfer) {
  for (EstadoBusquedaPathTool* ejecutor : ejecutores)
    Invalida(*ejecutor, [&transfer](const PasoTrayecto& paso) {
      return paso.tipo == TipoPaso::Transfer && paso.sector->transfer == &transfer;
    });
}

void AvisaCambioBichoBorde(const Bicho& escala) {
  for (EstadoBusquedaPathTool* ejecutor : ejecutores)
    Invalida(*ejecutor, [&escala](const PasoTrayecto& paso) {
      const BordeSector* borde = paso.tipo == TipoPaso::Escala ? paso.sector->GetBorde(paso.objeto) : nullptr;
      return borde && borde->escala == &escala;
    });
}
