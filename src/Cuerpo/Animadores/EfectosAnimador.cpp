#include "Cuerpo/Animadores/EfectosAnimador.h"

#include <array>
#include <string>

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/EfectoParticulas.h"
#include "Cuerpo/Animadores/RepresentacionAnimacion.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Medios/EngineGrafico/Efectos/EfectoFondo.h"
#include "Medios/EngineGrafico/Efectos/EfectosConGraficos.h"
#include "Medios/EngineGrafico/Efectos/EfectosParticulas.h"
#include "Medios/EngineGrafico/Efectos/GEObjetoEfecto.h"
#include "Medios/LibreriaGrafica/PaletasEfectos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using enum DefinicionAnimacion::Opcion;
using Sangre = DefinicionAnimacion::Sangre;

// Of the animator's item.
constexpr size_t kParteSangre = 2, kParteBurbujas = 3, kParteQuemado = 5;

constexpr std::string_view kPieIzq = "Bip01 L Foot", kPieDer = "Bip01 R Foot";
constexpr Vector3 kSalpica{0, 0, 3.5f}, kSalpicaPoco{0, 0, 1.5f};

// Where a burning body has its flames.
struct Foco {
  std::string_view nodo;
  Vector3 desde;  // in the model
};
constexpr std::array<Foco, 8> kFocos{{{"Bip01 R Calf", {0, 0, 4}},
                                      {"Bip01 L Calf", {0, 0, 4}},
                                      {"Bip01 Pelvis", {0, 3, 2}},
                                      {"Bip01 Pelvis", {0, -3, 2}},
                                      {"Bip01 L UpperArm", {}},
                                      {"Bip01 R UpperArm", {}},
                                      {"Bip01 R Forearm", {}},
                                      {"Bip01 L Forearm", {}}}};

EfectoConGraficos::Graficos Llamas() {
  EfectoConGraficos::Graficos llamas;
  for (int i = 0; paletasEfectos && i < 5; ++i)
    llamas.push_back(paletasEfectos->libreria.BuscaGrafico("Lanzallamas0" + std::to_string(i)));
  return llamas;
}

}  // namespace

EfectosAnimador::EfectosAnimador(const Animador& a) : animador(a) {}

EfectosAnimador::~EfectosAnimador() {
  for (size_t parte : {kParteSangre, kParteBurbujas, kParteQuemado})
    animador.GetItem().PonParte(parte, nullptr);
}

bool EfectosAnimador::Es(uint32_t opcion) const { return animador.ActualEs(opcion); }

int32_t EfectosAnimador::Marca(std::string_view nombre) const {
  return animador.FrameMarca(animador.animacionActual, nombre);
}

Vector3 EfectosAnimador::Nodo(int nodo) const {
  return animador.PosicionNodoIndiceMundo(nodo, animador.posicion);
}

Vector3 EfectosAnimador::Nodo(std::string_view nodo) const {
  return animador.PosicionNodoMundo(nodo, animador.posicion);
}

Vector3 EfectosAnimador::Delante(float cuanto, float arriba) const {
  return animador.Girada({cuanto, 0, arriba});
}

template <class T>
void EfectosAnimador::Muestra(size_t parte, std::shared_ptr<T>& hueco, std::shared_ptr<T> efecto) {
  hueco = std::move(efecto);
  if (hueco) hueco->Arranca();
  animador.GetItem().PonParte(parte, hueco ? std::make_unique<GEObjetoEfecto>(hueco) : nullptr);
}

EfectosAnimador::Particulas EfectosAnimador::CreaParticulas(size_t emisores, float radio,
                                                            float altura) const {
  return std::make_unique<EfectoParticulas>(animador.GetEscenario(), emisores, radio, altura);
}

// Their clock is the animation's frame.
void EfectosAnimador::Sigue(EfectoParticulas& efecto, const Vector3& donde) const {
  efecto.Coloca(donde, animador.angulo);
  efecto.Actualiza(mates::AEntero(animador.GetFrame()));
}

void EfectosAnimador::DejaAcabar(Particulas& efecto) const {
  if (!efecto) return;
  efecto->ApagaEmisores();
  efecto->Actualiza(mates::AEntero(animador.GetFrame()));
  if (efecto->HaTerminado()) efecto.reset();
}

void EfectosAnimador::AlCambiarDefinicion() {
  const DefinicionAnimacion* nueva = animador.definicionActual;
  if (nueva && nueva->sangre != Sangre::Ninguna) {
    Muestra(kParteSangre, sangre, {});
    IniciaSangre(nueva->sangre);
  }
  if (Es(kHumoTabaco)) humo.reset();
  Muestra(kParteBurbujas, burbujas, {});
  ActualizaLanzallamas();
  if (Es(kBazooka)) DisparaBazooka();
}

void EfectosAnimador::Actualiza() {
  ActualizaChorro();
  ActualizaQuemado();
  ActualizaSangre();
  ActualizaBurbujas();
  ActualizaBurbujasSuperficie();
  ActualizaSoplete();
  ActualizaChapoteo();
  ActualizaChapoteoOrilla();
  ActualizaChapoteoRemo();
  ActualizaHumo();
}

void EfectosAnimador::CambiaEscenario() {
  for (const Particulas* efecto : {&soplete, &chapoteo, &chapoteoOrilla, &chapoteoRemo, &humo})
    if (*efecto) (*efecto)->CambiaEscenario(animador.GetEscenario());
  if (!chorro) return;
  itemChorro->PonEscenario(animador.GetEscenario());
  chorro->Para();
}

// --- Blood and breath ---

void EfectosAnimador::IniciaSangre(Sangre cual) {
  if (sangre || cual == Sangre::Ninguna) return;
  if (parametrosGlobales && parametrosGlobales->Dato("NO_QUIERO_SANGRE").ComoBool()) return;
  const bool nube = cual == Sangre::BajoAgua;
  Muestra(kParteSangre, sangre,
          std::make_shared<EfectoSangre>(nube ? 60 : 32, Nodo(animador.representacion->nodoPecho), Vector3(),
                                         nube ? EfectoSangre::Tipo::Nube : EfectoSangre::Tipo::Chorro));
}

void EfectosAnimador::ActualizaSangre() {
  if (!sangre) return;
  if (animador.definicionActual && animador.definicionActual->sangre == Sangre::BajoAgua)
    sangre->PonPosicion(Nodo(animador.representacion->nodoPecho));
  sangre->Actualiza();
  if (sangre->HaTerminado()) Muestra(kParteSangre, sangre, {});
}

// They end with their animation.
void EfectosAnimador::ActualizaBurbujas() {
  if (!Es(kBurbujas) || !mundo->Graficos().SeVe(animador.GetEscenario())) return;
  const Vector3 cabeza = Nodo(animador.representacion->nodoCabeza);
  if (!burbujas) {
    Muestra(kParteBurbujas, burbujas, std::make_shared<EfectoBurbujas>(30, cabeza, Vector3(), 80, false));
    const auto& colores = mundo->Graficos().GetEscenarioGrafico(animador.GetEscenario())->coloresBurbujas;
    burbujas->PonColores(colores[0], colores[1]);
  }
  burbujas->PonPosicion(cabeza);
  burbujas->Actualiza();
}

void EfectosAnimador::ActualizaBurbujasSuperficie() {
  constexpr int kTicksRefresco = 50;
  if (!Es(kBurbujasSuperficie)) return DejaAcabar(burbujasSuperficie);
  const EscenarioGrafico* fondo = mundo->Graficos().GetEscenarioGrafico(animador.GetEscenario());
  const Escenario* arriba = fondo ? mundo->GetEscenario(fondo->destinoSalidaBuceo) : nullptr;
  if (!arriba || !mundo->Graficos().SeVe(arriba->indice)) return;

  if (!burbujasSuperficie || refrescoBurbujas < 1) {
    Vector3 sitio = Nodo(animador.representacion->nodoCabeza);
    const auto mojado = [](const Sector& s) { return s.EsMojado(); };
    if (const Sector* agua = arriba->GetSectorEnPuntoFiltro(EnPlanta(sitio), mojado))
      sitio = agua->EnSuelo(EnPlanta(sitio));
    if (!burbujasSuperficie) {
      burbujasSuperficie = std::make_unique<EfectoParticulas>(arriba->indice, 1, 10, 5);
      burbujasSuperficie->PonEmisor(0, {TipoEmisor::BurbujasSuperficie, sitio});
    }
    derivaBurbujas = (sitio - burbujasSuperficie->GetEmisor(0)->posicion) * (1.0f / kTicksRefresco);
    derivaBurbujas.z = 0;
    refrescoBurbujas = kTicksRefresco;
    burbujasSuperficie->EnciendeEmisores();
  }
  --refrescoBurbujas;
  Vector3& posicion = burbujasSuperficie->GetEmisor(0)->posicion;
  posicion = posicion + derivaBurbujas;
  Sigue(*burbujasSuperficie, posicion);
}

void EfectosAnimador::ActualizaHumo() {
  if (!Es(kHumoTabaco) || animador.definicionActual->marcas.empty()) return DejaAcabar(humo);
  if (!mundo->Graficos().SeVe(animador.GetEscenario())) return humo.reset();
  const Vector3 boca = Nodo(animador.representacion->nodoCabeza) + Delante(5);
  if (!humo) {
    humo = CreaParticulas(2, 5, 20);
    for (size_t i = 0; i < 2; ++i) {
      const std::string calada = "_HUMO_" + std::to_string(i + 1);
      const int32_t inicio = Marca("INI" + calada), fin = Marca("FIN" + calada);
      if (inicio != -1 && fin != -1)
        humo->PonEmisor(i, {TipoEmisor::Humillo, boca, Delante(0.5f, 0.5f), inicio, fin});
    }
  }
  for (size_t i = 0; i < 2; ++i) humo->PonPosicionEmisor(i, boca);
  Sigue(*humo, boca);
}

// --- Water ---

void EfectosAnimador::ActualizaChapoteo() {
  struct Miembro {
    std::string_view marca, nodo;
    bool pie;
  };
  static constexpr std::array<Miembro, 6> kMiembros{{{"CHAPOTEO_HANDL", "Bip01 L Hand", false},
                                                     {"CHAPOTEO_HANDR", "Bip01 R Hand", false},
                                                     {"CHAPOTEO_FOOTL", kPieIzq, true},
                                                     {"CHAPOTEO_FOOTR", kPieDer, true},
                                                     {"CHAPOTEO_FOOTL2", kPieIzq, true},
                                                     {"CHAPOTEO_FOOTR2", kPieDer, true}}};
  if (!Es(kChapoteo)) return DejaAcabar(chapoteo);
  if (!chapoteo) chapoteo = CreaParticulas(kMiembros.size(), 50, 10);
  for (size_t i = 0; const Miembro& m : kMiembros)
    Salpica(*chapoteo, i++, m.marca, Nodo(m.nodo) + Delante(m.pie ? -5.0f : 0), m.pie);
  Sigue(*chapoteo, animador.posicion);
}

void EfectosAnimador::ActualizaChapoteoOrilla() {
  const Sector* suelo = animador.dueno ? animador.dueno->GetSector() : nullptr;
  if (!Es(kChapoteoOrilla) || !suelo || suelo->suelo != TipoSuelo::Orilla) return DejaAcabar(chapoteoOrilla);
  if (!chapoteoOrilla) chapoteoOrilla = CreaParticulas(2, 10, 10);
  Salpica(*chapoteoOrilla, 0, "PASOL", Nodo(kPieIzq) + Delante(0, 1));
  Salpica(*chapoteoOrilla, 1, "PASOR", Nodo(kPieDer) + Delante(0, 1));
  Sigue(*chapoteoOrilla, animador.posicion);
}

void EfectosAnimador::ActualizaChapoteoRemo() {
  if (!Es(kChapoteoRemar)) return DejaAcabar(chapoteoRemo);
  if (!chapoteoRemo) chapoteoRemo = CreaParticulas(1, 4, 5);
  const Vector3 pala = Nodo("remo") + animador.Girada({-20, -20, -15});
  Salpica(*chapoteoRemo, 0, "CHAPUZON_REMO", pala);
  Sigue(*chapoteoRemo, pala);
}

// Keeps an emitter at a place, to splash there whenever the animation passes a mark.
void EfectosAnimador::Salpica(EfectoParticulas& efecto, size_t i, std::string_view marca,
                              const Vector3& donde, bool suave) const {
  if (!efecto.GetEmisor(i))
    efecto.PonEmisor(i, {suave ? TipoEmisor::ChapoteoSuave : TipoEmisor::ChapoteoNormal, donde,
                         suave ? kSalpicaPoco : kSalpica, Marca(marca)});
  efecto.EnciendeEmisor(i);
  efecto.PonPosicionEmisor(i, donde);
}

// --- Fire ---

void EfectosAnimador::ActualizaSoplete() {
  if (!Es(kSoplete)) return soplete.reset();
  const Vector3 llama = Nodo(animador.representacion->nodoPuntaSoplete) + Delante(3.5f, 6),
                chispas = llama + Delante(20);
  if (!soplete) {
    const auto emisor = [&](TipoEmisor tipo, const Vector3& velocidad, const std::string& que) {
      const int32_t fin = Marca("FIN_" + que),
                    ultimo = animador.GetNumFramesAnim(animador.animacionActual) - 1;
      return EfectoParticulas::Emisor{
          tipo, {}, velocidad, std::max(Marca("INI_" + que), 0), fin != -1 ? fin : ultimo};
    };
    soplete = CreaParticulas(2, 12, 10);
    soplete->PonEmisor(0, emisor(TipoEmisor::LlamaSoplete, Delante(4), "LLAMA"));
    soplete->PonEmisor(1, emisor(TipoEmisor::ChispaPequena, {0, 0, 3.3f}, "CHISPAS"));
  }
  soplete->PonPosicionEmisor(0, llama);
  soplete->PonPosicionEmisor(1, chispas);
  Sigue(*soplete, llama);
}

void EfectosAnimador::ActualizaLanzallamas() {
  if (!chorro && Es(kLanzallamas)) {
    chorro = std::make_shared<EfectoFuego>(Llamas(), animador.posicion, Vector3(), 1, 130);
    itemChorro = std::make_unique<ItemEscena>();
    (*itemChorro)->PonParte(0, std::make_unique<GEObjetoEfecto>(chorro));
    itemChorro->PonEscenario(animador.GetEscenario());
  }
  if (chorro) {
    if (Es(kLanzallamas))
      chorro->Arranca();
    else
      chorro->Para();
  }
}

void EfectosAnimador::ActualizaChorro() {
  constexpr float kLargo = 120, kAlcance = 140, kMedioAncho = 10, kVelocidad = 6.1f;
  if (!chorro) return;
  const Vector3 boca = animador.PosicionNodoIndiceMundo(
      animador.representacion->nodoPuntaLanzallamas, animador.referenciaForzada.value_or(animador.posicion));
  chorro->PonPosicion(boca);
  chorro->PonVelocidad(Delante(kVelocidad));

  // It ends at what is in its way, and spreads along a wall.
  float largo = kLargo;
  std::optional<PlanoChoque> pared;
  if (const Escenario* escenario = mundo->GetEscenario(animador.GetEscenario()))
    if (const PasoRecto paso = escenario->PrimerImpactoSegmento(boca, boca + Delante(kAlcance));
        paso.sector || paso.borde) {
      largo = Distancia(boca, paso.parada);
      if (paso.borde) {
        Punto2 n = paso.borde->Normal();
        if (ProductoEscalar(n, EnPlanta(Delante(1))) > 0) n = n * -1;
        pared = {
            {n.x, n.y, 0}, static_cast<float>(-ProductoEscalar(n, EnPlanta(paso.parada))), false, true, 0.2f};
      }
    }
  chorro->PonPlanoChoque(pared);

  GEItemDibujo& item = **itemChorro;
  item.Coloca(boca);
  item.angulo = animador.angulo;
  item.plano.PonPuntos({{-1, -kMedioAncho}, {largo, -kMedioAncho}, {largo, kMedioAncho}, {-1, kMedioAncho}});
  item.plano.PonAltura(10);
  chorro->Actualiza();
  if (!chorro->HaTerminado()) return;
  chorro.reset();
  itemChorro.reset();
}

void EfectosAnimador::PonQuemandose(bool arde) {
  if (quemado) {
    if (arde)
      quemado->Arranca();
    else
      quemado->Para();
  } else if (arde)
    Muestra(kParteQuemado, quemado,
            std::make_shared<EfectoLanzallamas>(Llamas(), Vector3{0, 0, 3}, kFocos.size()));
}

void EfectosAnimador::ActualizaQuemado() {
  if (!quemado) return;
  for (size_t i = 0; const Foco& foco : kFocos)
    quemado->PonPosicionCanal(i++, Nodo(foco.nodo) + animador.Girada(foco.desde));
  quemado->Actualiza();
  if (quemado->HaTerminado()) Muestra(kParteQuemado, quemado, {});
}

void EfectosAnimador::DisparaBazooka() const {
  const EscenarioGrafico* escenario = mundo->Graficos().GetEscenarioGrafico(animador.GetEscenario());
  if (!escenario || !escenario->fondo || !paletasEfectos) return;
  if (auto fogonazo =
          EfectoFondo::CreaFogonazo(*escenario->fondo, paletasEfectos->libreria,
                                    Nodo(animador.representacion->nodoPuntaBazooka), animador.angulo, 0))
    mundo->AnadeEfectoFondo(std::move(fogonazo));
}
