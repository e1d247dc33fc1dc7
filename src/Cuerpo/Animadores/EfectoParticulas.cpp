#include "Cuerpo/Animadores/EfectoParticulas.h"

#include <array>

#include "Base/utils/Informe.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Medios/EngineGrafico/Efectos/EfectosParticulas.h"
#include "Medios/EngineGrafico/Efectos/GEObjetoEfecto.h"
#include "Mundo/Mundo.h"

namespace {

constexpr std::array<std::string_view, 14> kNombresEfectos{
    "CHAPOTEO_NORMAL",    "CHAPOTEO_SUAVE",
    "CHAPOTEO_ESTELA",    "CHAPOTEO_ESTELA_EMBARCACION",
    "CHAPOTEO_DUCHA",     "CHISPA_NORMAL",
    "CHISPA_SMALL",       "LLAMA_SOPLETE",
    "BUBBLES_SUPERFICIE", "BUBBLES_UNDERWATER",
    "BUBBLES_ARPON",      "HUMILLO",
    "HUMO_TREN",          "CHAPOTEO_ESTELA_EMBARCACION_GORDA"};

std::shared_ptr<GEEfecto> CreaEfecto(const EfectoParticulas::Emisor& e, int32_t escenario) {
  using Agua = EfectoChapoteo::Tipo;
  const auto chapoteo = [&](int n, Agua tipo) {
    return std::make_shared<EfectoChapoteo>(n, e.posicion, e.velocidad, tipo);
  };
  const auto burbujas = [&](int n, int pausa, bool superficie) {
    auto efecto = std::make_shared<EfectoBurbujas>(n, e.posicion, Vector3(), pausa, superficie);
    if (const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(escenario))
      efecto->PonColores(grafico->coloresBurbujas[0], grafico->coloresBurbujas[1]);
    return efecto;
  };
  switch (e.tipo) {
    using enum TipoEmisor;
    case ChapoteoNormal: return chapoteo(35, Agua::Normal);
    case ChapoteoSuave: return chapoteo(30, Agua::Suave);
    case EstelaEmbarcacion: return chapoteo(60, Agua::EstelaEmbarcacion);
    case EstelaEmbarcacionGorda: return chapoteo(600, Agua::EstelaEmbarcacionGorda);
    case Ducha: return chapoteo(55, Agua::Ducha);
    case Chispa: return std::make_shared<EfectoChispas>(10, e.posicion, e.velocidad);
    case ChispaPequena: return std::make_shared<EfectoChispas>(7, e.posicion, e.velocidad);
    case LlamaSoplete: return std::make_shared<EfectoSoplete>(10, e.posicion, e.velocidad);
    case BurbujasSuperficie: return burbujas(25, 80, true);
    case BurbujasBajoAgua: return burbujas(30, 80, false);
    case BurbujasArpon: return burbujas(50, 0, false);
    case Humillo: return std::make_shared<EfectoHumillo>(70, e.posicion, e.velocidad);
    case HumoTren: return std::make_shared<EfectoHumillo>(25, e.posicion, e.velocidad);
    case Estela: break;
  }
  return chapoteo(25, Agua::Estela);
}

}  // namespace

TipoEmisor TipoEmisorPorNombre(std::string_view nombre) {
  for (size_t i = 0; i < kNombresEfectos.size(); ++i)
    if (IgualSinCaja(kNombresEfectos[i], nombre)) return static_cast<TipoEmisor>(i);
  AvisaSiFalta(false, "particles", "kind", nombre);
  return TipoEmisor::Estela;
}

EfectoParticulas::EfectoParticulas(int32_t escenario, size_t emisores, float radio, float altura,
                                   bool alFondo)
    : ranuras(emisores) {
  if (radio > 0 && altura >= 0) item->plano.PonCilindro(radio, altura);
  item.PonCapa(alFondo ? kCapaFondo : kCapaComun);
  item.PonEscenario(escenario);
}

EfectoParticulas::~EfectoParticulas() = default;

void EfectoParticulas::Coloca(const Vector3& donde, Angulo a) {
  item->Coloca(donde);
  item->angulo = a;
}

// --- Emitters ---

void EfectoParticulas::PonEmisor(size_t i, const Emisor& emisor) {
  QuitaEmisor(i);
  ranuras[i].emisor = emisor;
}

EfectoParticulas::Emisor* EfectoParticulas::GetEmisor(size_t i) {
  return i < ranuras.size() && ranuras[i].emisor ? &*ranuras[i].emisor : nullptr;
}

void EfectoParticulas::PonPosicionEmisor(size_t i, const Vector3& donde) {
  if (Emisor* emisor = GetEmisor(i)) emisor->posicion = donde;
}

void EfectoParticulas::QuitaEmisor(size_t i) {
  ranuras.at(i) = {};
  item->PonParte(i, nullptr);
}

void EfectoParticulas::EnciendeEmisor(size_t i) {
  ranuras.at(i).pausado = false;
  if (ranuras[i].efecto) ranuras[i].efecto->Arranca();
}

void EfectoParticulas::ApagaEmisor(size_t i) {
  ranuras.at(i).pausado = true;
  if (ranuras[i].efecto) ranuras[i].efecto->Para();
}

void EfectoParticulas::EnciendeEmisores() {
  for (size_t i = 0; i < ranuras.size(); ++i) EnciendeEmisor(i);
}

void EfectoParticulas::ApagaEmisores() {
  for (size_t i = 0; i < ranuras.size(); ++i) ApagaEmisor(i);
}

// --- Ticks ---

void EfectoParticulas::Actualiza(std::optional<int32_t> hora) {
  reloj = hora.value_or(reloj);
  terminado = true;
  for (size_t i = 0; i < ranuras.size(); ++i) {
    const Ranura& r = ranuras[i];
    if (!r.emisor) continue;
    if (r.emisor->tipo >= TipoEmisor::Estela)
      ActualizaContinuo(i);
    else
      ActualizaChapoteo(i);
    // One that is switched off before it ever ran has nothing to wait for.
    terminado &= r.acabado || (r.pausado && !r.efecto);
  }
  if (!hora) ++reloj;
}

void EfectoParticulas::ActualizaContinuo(size_t i) {
  Ranura& r = ranuras[i];
  const bool pasado = r.emisor->fin != -1 && reloj > r.emisor->fin;
  if (reloj >= r.emisor->inicio && !r.pausado) {
    CreaEfectoEmisor(i);
    if (!pasado) r.efecto->Arranca();
  }
  ActualizaEfectoEmisor(i);
  if (!pasado) return;
  if (r.efecto) r.efecto->Para();
  r.pausado |= r.emisor->quitarAlTerminar;
  if (r.emisor->quitarAlTerminar && r.acabado) QuitaEmisor(i);
}

// It is cleared away just before its moment, so that it splashes anew in each round of an animation.
void EfectoParticulas::ActualizaChapoteo(size_t i) {
  constexpr int32_t kAntes = 4;
  const Ranura& r = ranuras[i];
  const int32_t inicio = r.emisor->inicio, fin = r.emisor->fin;
  const bool pasado = fin != -1 && reloj > fin;
  if (pasado || (reloj <= inicio && int64_t{inicio} - reloj <= kAntes)) LiberaEfectoEmisor(i);
  if (reloj >= inicio && !pasado && !r.pausado) CreaEfectoEmisor(i);
  ActualizaEfectoEmisor(i);
  if (r.emisor->quitarAlTerminar && r.acabado) QuitaEmisor(i);
}

void EfectoParticulas::CreaEfectoEmisor(size_t i) {
  Ranura& r = ranuras[i];
  if (r.efecto) return;
  r.efecto = CreaEfecto(*r.emisor, item.GetEscenario());
  r.efecto->Arranca();
  item->PonParte(i, std::make_unique<GEObjetoEfecto>(r.efecto));
}

void EfectoParticulas::LiberaEfectoEmisor(size_t i) {
  ranuras[i].efecto.reset();
  ranuras[i].acabado = true;
  item->PonParte(i, nullptr);
}

void EfectoParticulas::ActualizaEfectoEmisor(size_t i) {
  Ranura& r = ranuras[i];
  if (!r.efecto) return;
  r.acabado = r.efecto->HaTerminado();
  if (r.acabado) return;
  r.efecto->PonPosicion(r.emisor->posicion);
  r.efecto->PonVelocidad(r.emisor->velocidad);
  r.efecto->Actualiza();
}
