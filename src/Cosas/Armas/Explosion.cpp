#include "Cosas/Armas/Explosion.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Destruccion/Destrucciones.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Escena/Humos.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Medios/EngineGrafico/Efectos/EfectoFondo.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/LibreriaGrafica/ModoMezcla.h"
#include "Medios/LibreriaGrafica/PaletasEfectos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"

namespace {

using enum ParametrosExplosion::Intensidad;

constexpr auto TablaExplosiones = std::to_array<ParametrosExplosion>({
    {0, 20, 20, 10, 11, Menor},
    {0, 20, 20, 10, 11, Mediana},
    {20, 20, 0, 10, 11, Mediana},
    {0, 200, 50, 20, 11, Mayor},
    {0, 95, 60, 20, 6, Mediana},
    {0, 95, 60, 20, 6, Mayor},
    {0, 95, 60, 20, 6, Mayor},
    {0, 95, 60, 20, 6, Mediana},
    {0, 0, 0, 0, 0, Menor},
});
static_assert(TablaExplosiones.size() == static_cast<size_t>(TipoExplosion::Ninguna) + 1);

struct EfectoSuelo {
  int cascotes = 0;
  bool tizna = false;
  int32_t humo = 0;
  bool arde = false;
};
constexpr auto TablaEfectosExplosion = std::to_array<EfectoSuelo>({{},
                                                                   {4, true},
                                                                   {5, true},
                                                                   {8},
                                                                   {8},
                                                                   {8, true},
                                                                   {8, true},
                                                                   {8, true, 30},
                                                                   {0, false, 8},
                                                                   {0, true, 4, true}});
static_assert(TablaEfectosExplosion.size() == static_cast<size_t>(EfectoExplosion::Molotov) + 1);

struct Rescoldo {
  Vector3 sitio;
  int32_t duracion, llamas;
};
constexpr auto kRescoldos = std::to_array<Rescoldo>({
    {{15, 19, 0}, 67, 35},
    {{6, 7, 0}, 101, 30},
    {{13, 0, 0}, 91, 70},
    {{0, -10, 0}, 114, 40},
    {{4, 6, 0}, 127, 60},
    {{2, 22, 0}, 94, 30},
    {{-16, 9, 0}, 73, 55},
    {{-10, -20, 0}, 76, 45},
    {{1, -21, 0}, 113, 45},
    {{-5, -6, 0}, 99, 35},
    {{-12, 2, 0}, 118, 55},
});

// These are saved, so they are made whether there is anything to draw them on or not.
void DejaHumoYFuego(const EfectoSuelo& fila, int32_t escenario, const Vector3& punto) {
  if (fila.humo)
    AnadeEmanacion(
        std::make_unique<Humo>(),
        {.escenario = escenario, .posicion = punto, .cantidad = fila.humo, .duracion = 60, .oscuro = true});
  if (!fila.arde) return;
  for (const Rescoldo& r : kRescoldos)
    AnadeEmanacion(std::make_unique<Fuego>(), {.escenario = escenario,
                                               .posicion = punto + r.sitio,
                                               .cantidad = r.llamas,
                                               .duracion = r.duracion,
                                               .vida = Fuego::kVidaLlama,
                                               .radio = 5});
}

float RadioGranada(Dificultad dificultad) {
  return parametrosGlobales->Dato(ClaveDificultad("RADIO_GRANADA_MODO_", dificultad)).ComoReal();
}

}  // namespace

const ParametrosExplosion& GetParametrosExplosion(TipoExplosion tipo) {
  return TablaExplosiones.at(static_cast<size_t>(tipo));
}

ParametrosExplosion::Intensidad LeeIntensidad(const ElementoNotacion& definicion) {
  const std::string palabra = definicion.GetCadena("INTENSIDAD_DETECCION");
  return palabra == "EXPLOSION_MAYOR" ? Mayor : palabra == "EXPLOSION_MEDIANA" ? Mediana : Menor;
}

Explosion::Explosion(const PosicionMundo& donde, TipoExplosion cual, Bicho* quien)
    : lugar(donde), tipo(cual), causante(quien) {
  const ParametrosExplosion& fila = GetParametrosExplosion(tipo);
  radio = fila.radioInicial, radioMaximo = fila.radioMaximo, restan = fila.duracion;
  if (tipo != TipoExplosion::Granada || !parametrosGlobales) return;
  if (const float dificil = RadioGranada(Dificultad::Dificil); dificil > 0) {
    radioMaximo = RadioGranada(DificultadActual());
    restan = mates::AEntero(static_cast<float>(fila.duracion) * radioMaximo / dificil);
  }
}

// It also reaches over a low wall.
bool Explosion::Alcanza(const PosicionMundo& donde, Angulo angulo, const FormaSimple* forma) const {
  constexpr float kRasante = 0.5f, kPorEncima = 25;
  Escenario& escenario = *lugar.sector->escenario;
  const bool toca = forma ? CirculoTocaForma(EnPlanta(lugar.punto), radio, *forma, {donde.punto, angulo})
                          : LongitudCuadrada(EnPlanta(donde.punto - lugar.punto)) <= radio * radio;
  const Vector3 cabeza = donde.punto + Vector3{0, 0, (forma ? forma->altura : 0) + kRasante};
  return toca && std::ranges::any_of(std::array{kRasante, kPorEncima}, [&](float alzado) {
           return escenario.LineaExplosionLibre(lugar.punto + Vector3{0, 0, alzado}, cabeza, lugar.sector)
               .libre;
         });
}

bool Explosion::Alcanza(const Bicho& bicho) const {
  return &bicho != causante.Get() && bicho.forma && !bicho.GetPortador() &&
         bicho.GetEscenario() == lugar.sector->escenario->indice &&
         Alcanza(bicho.GetLugar(), bicho.GetAngulo(), bicho.forma.get());
}

bool Explosion::AlcanzaDummy(const Bicho& bicho) const {
  const DummyBicho* dummy = bicho.dummy.get();
  return &bicho != causante.Get() && dummy && dummy->Activo() &&
         dummy->GetEscenario() == lugar.sector->escenario->indice &&
         Alcanza(dummy->GetLugar(), dummy->GetAngulo(), dummy->forma.get());
}

bool Explosion::AlcanzaVentana(const Bicho& ventana) const {
  const Vector3 separacion = ventana.GetPosicion() - lugar.punto;
  return &ventana != causante.Get() && ventana.GetEscenario() == lugar.sector->escenario->indice &&
         std::abs(separacion.z) < GetParametrosExplosion(tipo).semialtura &&
         LongitudCuadrada(EnPlanta(separacion)) < radio * radio;
}

void Explosion::Golpea(Bicho& bicho, bool enDummy) {
  if (std::ranges::none_of(alcanzados, [&](const Ref<Bicho>& otro) { return otro.Get() == &bicho; })) {
    alcanzados.emplace_back(&bicho);
    EnviaImpacto(bicho, {.impacto = Impacto(TipoImpacto::Explosion, static_cast<int32_t>(tipo)),
                         .atacante = causante,
                         .lugar = lugar});
  }
  if (bicho.motor)
    bicho.motor->AnotaExplosion({radio, GetParametrosExplosion(tipo).semialtura, lugar, enDummy});
}

bool Explosion::Actualiza() {
  if (restan <= 1 || !lugar.sector) return false;
  --restan;
  radio = std::min(radio + GetParametrosExplosion(tipo).crecimiento, radioMaximo);
  for (Bicho* bicho : mundo->Conjunto(CHOC)) {
    if (bicho->fantasma) continue;
    if (Alcanza(*bicho)) Golpea(*bicho);
    if (AlcanzaDummy(*bicho)) Golpea(*bicho, true);
  }
  for (Bicho* bicho : mundo->Iniciados()) {
    const bool esta = !bicho->fantasma || bicho->EsVisible();  // ghosts, too, if they can be seen
    if (esta && !bicho->PorLlegar() && !Resguardado(*bicho) && Alcanza(*bicho)) Golpea(*bicho);
  }
  for (Bicho* bicho : mundo->Bichos())  // openings have no picture, and need be in no set
    if ((bicho->tipo == TipoBicho::PUERTA && Alcanza(*bicho)) ||
        (bicho->tipo == TipoBicho::VENTANA && AlcanzaVentana(*bicho)))
      Golpea(*bicho);
  mundo->Armas().destrucciones->Sufre({lugar, radio, GetParametrosExplosion(tipo), causante});
  return true;
}

void Explosion::Serializa(FlujoMemoria& flujo) {
  ::Serializa(flujo, lugar);
  SerializaIndice(flujo, tipo, TipoExplosion::Ninguna, "a kind of explosion");
  SerializaRef(flujo, causante);
  flujo.Campos(radio, radioMaximo, restan);
  alcanzados.resize(flujo.Cuenta(alcanzados.size(), 4));
  for (Ref<Bicho>& bicho : alcanzados) SerializaRef(flujo, bicho);
}

bool ImpactoDetonaExplosivo(const Impacto& impacto) {
  constexpr std::array kTipos{TipoImpacto::Pistola,       TipoImpacto::RifleMira, TipoImpacto::Rifle,
                              TipoImpacto::Ametralladora, TipoImpacto::Obus,      TipoImpacto::Explosion,
                              TipoImpacto::Fuego};
  return std::ranges::count(kTipos, impacto.tipo);
}

void Estalla(const PosicionMundo& lugar, TipoExplosion tipo, std::optional<EfectoExplosion> efecto,
             TipoSonido sonido, Bicho* causante) {
  if (!lugar.sector) return;
  mundo->Armas().CreaExplosion(lugar, tipo, causante);
  if (efecto) EfectoExplosionSuelo(lugar, *efecto);
  // When the shots of a fight have taken all channels it has others.
  for (const auto canales : {CategoriaSonido::Indefinido, CategoriaSonido::NoManejado})
    if (LanzaSonidoFisico(sonido, lugar.punto, lugar.sector->escenario->indice, kVolumenArmas, canales))
      break;
  EmiteRuido(TipoRuido::EXPL, lugar, causante);
}

void EfectoExplosionSuelo(const PosicionMundo& lugar, EfectoExplosion efecto) {
  constexpr int kFotogramas = 25, kVidaTizne = 500;
  if (!lugar.sector) return;
  const EfectoSuelo& fila = TablaEfectosExplosion.at(static_cast<size_t>(efecto));
  DejaHumoYFuego(fila, lugar.sector->escenario->indice, lugar.punto);
  const EscenarioGrafico* escenario = mundo->Graficos().GetEscenarioGrafico(lugar.sector->escenario->indice);
  if (!escenario || !escenario->fondo || !paletasEfectos) return;
  GEFondo3D& fondo = *escenario->fondo;
  const LibreriaGrafica& libreria = paletasEfectos->libreria;
  const Vector3 punto = lugar.punto, encima = punto + Vector3{0, 0, 1};
  const auto estalla = [&](const Vector3& donde, const EfectoFondo::Estallido& como) {
    mundo->AnadeEfectoFondo(EfectoFondo::CreaEstallido(fondo, libreria, donde, como));
  };
  const auto anima = [&](const Vector3& donde, std::string_view prefijo, float radio, ModoMezcla modo) {
    mundo->AnadeEfectoFondo(EfectoFondo::CreaAnimacion(fondo, libreria, donde, prefijo, radio, modo));
  };

  switch (lugar.sector->terreno) {
    case Terreno::Nieve:
    case Terreno::Hielo:
      estalla(punto, {"ExplAdd00", kFotogramas, true});
      anima(punto, "exp_hl", 50, kSolido);
      break;
    case Terreno::Orilla: anima(encima, "exp_pl", 50, kSolido); [[fallthrough]];
    case Terreno::AguaProfunda: anima(punto, "JumpSplash", 30, kSuma); break;
    default:
      estalla(punto, {"ExplSol00", kFotogramas, false, fila.cascotes, "CscAsfalto"});
      estalla(encima, {"ExplAdd00", kFotogramas, true});
  }
  if (fila.tizna && !lugar.sector->EsAgua())
    fondo.marcas.AnadeExplosion(punto, libreria.BuscaGrafico("GrndDark72"), kVidaTizne);
}
