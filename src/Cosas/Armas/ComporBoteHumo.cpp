#include "Cosas/Armas/ComporBoteHumo.h"

#include <algorithm>
#include <array>

#include "Base/utils/Distancia.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SerializaIndice.h"
#include "Base/utils/SerializaPartes.h"
#include "Cosas/Armas/LimitesInventario.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Cuerpo/Escena/Humos.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

// All these, and the numbers of the puffs in Humea, are tuned by eye.
constexpr uint32_t kTicksActivo = 70;
constexpr float kGravedad = 5.5f, kEntreBocanadas = 13;
constexpr float kAltoNube = 155;
constexpr float kRoce = 0.975f, kAvanceMinimo = 0.15f, kPasos = 75;  // in so many it has stopped

bool SueloSeco(const Sector& sector) {
  return sector.Es(Sector::kTransitable) && !sector.Es(Sector::kFueraMapa) && !sector.EsAgua() &&
         sector.suelo != TipoSuelo::Orilla;
}

}  // namespace

ComporBoteHumo::Nube::Nube() { mundo->Geometria().AnadeVolumenEspecial(*this); }
ComporBoteHumo::Nube::~Nube() { mundo->Geometria().QuitaVolumenEspecial(*this); }

Bicho& ComporBoteHumo::CreaBoteHumo(const TiroBoteHumo& tiro) {
  auto nuevo = std::make_unique<Bicho>();
  nuevo->IniciaSimple(mundo->generadorTokens.NuevoToken("BOTE_DE_HUMO"), "NEUTRAL", {}, nullptr);
  nuevo->PonPosicion(tiro.lugar, tiro.rumbo);
  auto compor = std::make_unique<ComporBoteHumo>();
  compor->InicializaSinDefinicion();
  nuevo->SetComportamiento(std::move(compor));
  nuevo->sprite = std::make_unique<SpriteEscena>();
  if (!nuevo->sprite->CreaRectangulo(nuevo->GetEscenario(), 5, 5, "BOMBAHUMO.AN2", kSolido))
    nuevo->sprite.reset();
  Bicho& bote = mundo->AnadeBicho(std::move(nuevo));
  bote.IniciaEnMundo();
  mundo->RegistraBicho(bote, EJEC);
  bote.Mensaje(CodigoMensaje::LANZA_BOTE_HUMO, tiro);
  return bote;
}

void ComporBoteHumo::InicializaSinDefinicion() {
  Activar();
  duracion = static_cast<uint32_t>(std::max(EnteroGlobal("FRAMES_DURACION_BOTE_HUMO"), 0));
  if (parametrosGlobales) paso = parametrosGlobales->Dato("DISTANCIA_MAXIMA_BOTEHUMO").ComoReal() / kPasos;
}

void ComporBoteHumo::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  const auto* nuevo =
      codigo == CodigoMensaje::LANZA_BOTE_HUMO ? parametro.Como<const TiroBoteHumo>() : nullptr;
  if (nuevo && nuevo->lugar.sector) tiro = *nuevo;
}

void ComporBoteHumo::Actualizar() {
  if (estado != Estado::Quieto) {
    Mueve();
  } else if (tiro) {
    estado = Estado::Lanzado;
    ticks = ticksHumo = 0;
    lugar = tiro->lugar;
    const Punto2 direccion = geometria::Direccion(tiro->rumbo);
    avance = {direccion.x, direccion.y, 0};
    dueno->SetVisible(true);
  } else if (++ticks > duracion) {
    dueno->SetVisible(false);
    mundo->EliminaBicho(*dueno);
  }
  if (estado != Estado::Quieto) dueno->PonPosicion(lugar, dueno->GetAngulo());
  if (++ticksHumo <= duracion) return;
  ticksHumo = 0;
  nubes.clear();
}

void ComporBoteHumo::Mueve() {
  const Vector3 desde = lugar.punto;
  const bool parado = estado == Estado::Parado;
  if (!tiro || !lugar.sector || (estado != Estado::Lanzado && ++ticks > kTicksActivo)) {
    tiro.reset();
    estado = Estado::Quieto;
  } else if (estado == Estado::Lanzado) {
    EmpiezaARodar();
  } else if (estado == Estado::Rodando) {
    Rueda();
  } else if (estado == Estado::Cayendo) {
    Cae();
  }
  recorrido += parado ? kEntreBocanadas / 12 : Longitud(EnPlanta(lugar.punto - desde));
  Humea(desde, parado ? 6 : 7);
}

Vector3 ComporBoteHumo::Candidato() {
  const Vector3 candidato = lugar.punto + avance * paso;
  avance = LongitudCuadrada(avance) > kAvanceMinimo * kAvanceMinimo ? avance * kRoce : Vector3{};
  return candidato;
}

void ComporBoteHumo::Pasa(Estado nuevo) {
  estado = nuevo;
  ticks = 0;
}

void ComporBoteHumo::EmpiezaARodar() {
  Pasa(Estado::Rodando);
  caida = kGravedad;
  NuevaNube();
}

void ComporBoteHumo::Rueda() {
  constexpr float kLlano = 0.05f;
  Vector3 candidato = Candidato();
  if (const Sector* bajo = lugar.sector->escenario->GetSectorBajoPunto(candidato + Vector3{0, 0, 25}))
    candidato = bajo->EnSuelo(EnPlanta(candidato));
  const PasoRecto llegada = Escenario::PasoRectoPosibleEsquivando(lugar.punto, candidato, lugar.sector,
                                                                  {20, 200}, SueloSeco, dueno);
  if (!llegada || !llegada.sector) {
    Pasa(Estado::Parado);
    return;
  }
  const float antes = lugar.punto.z;
  lugar = {llegada.sector->EnSuelo(EnPlanta(llegada.parada)), llegada.sector};
  if (lugar.punto.z > antes - kLlano) return EstiraNube();
  lugar.punto.z = antes;
  Pasa(Estado::Cayendo);
  NuevaNube();
}

void ComporBoteHumo::Cae() {
  const Vector3 candidato = Candidato() - Vector3{0, 0, caida};
  caida += kGravedad;
  const PasoRecto vuelo =
      Escenario::TrayectoLibreSobreSuelo(lugar.punto + Vector3{0, 0, 2}, candidato, lugar.sector);
  if (vuelo.sector) lugar = vuelo.Lugar();
  if (!vuelo && !vuelo.borde) return EmpiezaARodar();
  if (!vuelo) avance = {};
  NuevaNube();
}

void ComporBoteHumo::NuevaNube() {
  constexpr std::array<Punto2, 4> kPlanta{{{-10, -10}, {-10, 10}, {10, 10}, {10, -10}}};
  auto forma = std::make_unique<FormaPoligono>();
  forma->Inicia(kAltoNube, kPlanta);
  Nube& nube = nubes.emplace_back();
  nube.forma = std::move(forma);
  nube.opciones = VolumenEspecial::kOclusor;
  nube.lugar = {lugar.sector->EnSuelo(EnPlanta(lugar.punto)), lugar.sector};
  nube.angulo = tiro->rumbo;
}

void ComporBoteHumo::EstiraNube() {
  auto* forma = nubes.empty() ? nullptr : dynamic_cast<FormaPoligono*>(nubes.back().forma.get());
  const Punto2 mas{Longitud(avance) * paso, 0};
  for (size_t i = 2; forma && i < forma->Vertices().size(); ++i)
    forma->PonVertice(i, forma->Vertices()[i] + mas);
}

// Each puff is a light one over a dark one.
void ComporBoteHumo::Humea(const Vector3& desde, int32_t tamano) {
  constexpr float kMaxRecorrido = 20 * kEntreBocanadas;
  const int32_t total = static_cast<int32_t>(std::min(duracion, 1u << 20));
  for (recorrido = std::min(recorrido, kMaxRecorrido); recorrido > kEntreBocanadas;
       recorrido -= kEntreBocanadas) {
    Emanacion::Datos humo{.escenario = dueno->GetEscenario(),
                          .posicion = desde + mates::VectorUnitario(avance) * recorrido,
                          .cantidad = tamano - 2,
                          .duracion = total - 50,
                          .vida = total * 2 / 5,
                          .deriva = Vector3{0, 0, 1}};
    AnadeEmanacion(std::make_unique<HumoBote>(), humo);
    humo.posicion.z -= 2, humo.cantidad = tamano + 1, humo.duracion = total - 55;
    humo.oscuro = humo.capaUno = true;
    AnadeEmanacion(std::make_unique<HumoBote>(), humo);
  }
}

void ComporBoteHumo::SerializaCampos(FlujoMemoria& flujo) {
  SerializaIndice(flujo, estado, Estado::Parado, "a state of a smoke canister");
  bool lanzado = tiro.has_value();
  flujo.Campos(lanzado, avance, ticks, ticksHumo, duracion, paso, recorrido, caida);
  if (lanzado) {
    if (!tiro) tiro.emplace();
    ::Serializa(flujo, tiro->lugar);
    flujo.Campo(tiro->rumbo);
  }
  ::Serializa(flujo, lugar);
  SerializaCada(flujo, nubes);
}
