#include "Cosas/Armas/TemasAyuda.h"

#include <algorithm>
#include <array>

namespace {

template <class Clave>
struct Tema {
  Clave clave;
  std::string_view texto;
};

constexpr auto kObjetos = std::to_array<Tema<TipoBicho>>({
    {TipoBicho::TENAZAS, "CIZALLAS"},
    {TipoBicho::BOTIQUIN, "BOTIQUIN"},
    {TipoBicho::ARMARIO, "ARMARIOS"},
    {TipoBicho::CAJAFUERTE, "CAJAS"},
    {TipoBicho::CAJA, "CAJAS"},
    {TipoBicho::CAJA_GRANADAS, "CAJAS"},
    {TipoBicho::CAJADELORO, "CAJAS"},
    {TipoBicho::DETECTOR, "DETECTOR_DE_MINAS"},
    {TipoBicho::ESCALA_ENROLLABLE, "ESCALA_PORTATIL"},
    {TipoBicho::GANZUA, "GANZUA"},
    {TipoBicho::PRISMATICOS, "PRISMATICOS"},
    {TipoBicho::RADIO, "RADIO"},
    {TipoBicho::MUNECO, "RATA"},
    {TipoBicho::SENUELO, "SENYUELO"},
    {TipoBicho::ACTIVADOR, "SENYUELO"},
    {TipoBicho::SOPLETE, "SOPLETE"},
    {TipoBicho::TABACO, "TABACO"},
    {TipoBicho::TRAJEGENERICO, "UNIFORME_ALEMAN"},
    {TipoBicho::VEHICULO, "VEHICULO"},
    {TipoBicho::VEHICULO_INTERIOR, "VEHICULO"},
    {TipoBicho::PISTOLA, "PISTOLA"},
    {TipoBicho::BAZOOKA, "BAZOOKA"},
    {TipoBicho::BOMBA_ACT, "BOMBA_ACTIVABLE"},
    {TipoBicho::CUCHILLO, "CUCHILLO"},
    {TipoBicho::GRANADA, "GRANADA"},
    {TipoBicho::BOMBA_GAS, "GRANADA_GAS"},
    {TipoBicho::RIFLE, "RIFLE_CORTO"},
    {TipoBicho::RIFLE_FRANCO, "RIFLE_FRANCOTIRADOR"},
    {TipoBicho::MINA, "MINA_ANTIPERSONAL"},
    {TipoBicho::MINACONTRACARRO, "MINA_ANTITANQUE"},
    {TipoBicho::POSTE, "POSTE"},
    {TipoBicho::SOLDADO, "ALEMANES"},
    {TipoBicho::PATRULLERO, "ALEMANES"},
    {TipoBicho::ESCALA, "ESCALA"},
    {TipoBicho::ACCESOESCALA, "ESCALA"},
    {TipoBicho::PUERTA, "PUERTA"},
    {TipoBicho::PUERTASECTOR, "PUERTA"},
    {TipoBicho::VENTANA, "VENTANA"},
    {TipoBicho::METRALLETA, "METRALLETA"},
    {TipoBicho::ESCONDITE, "ESCONDITE"},
    {TipoBicho::ESCONDITEFOSA, "ESCONDITE"},
    {TipoBicho::CHUSMA, "ALIADOS"},
    {TipoBicho::BOTELLA, "ARROJAR_BOTELLA"},
    {TipoBicho::BOTELLA_NARCOTIZADA, "ARROJAR_BOTELLA"},
    {TipoBicho::TRAMPACABLE, "TRAMPA_GARFIO"},
    {TipoBicho::MOLOTOV, "MOLOTOV"},
    {TipoBicho::BOTEHUMO, "BOMBA_HUMO"},
    {TipoBicho::BOMBA_HUMO, "BOMBA_HUMO"},
    {TipoBicho::LATA_COMIDA, "LATA_COMIDA"},
    {TipoBicho::LANZALLAMAS, "LANZALLAMAS"},
});

constexpr auto kBotones = std::to_array<Tema<int32_t>>({
    {45, "CIZALLAS"},
    {44, "BOTIQUIN"},
    {42, "DETECTOR_DE_MINAS"},
    {71, "ESCALA_PORTATIL"},
    {62, "GANZUA"},
    {49, "PRISMATICOS"},
    {137, "RATA"},
    {15, "SENYUELO"},
    {16, "SENYUELO"},
    {17, "SENYUELO"},
    {46, "SOPLETE"},
    {41, "TABACO"},
    {23, "UNIFORME_ALEMAN"},
    {43, "VEHICULO"},
    {1, "PISTOLA"},
    {48, "BAZOOKA"},
    {13, "BOMBA_ACTIVABLE"},
    {14, "BOMBA_ACTIVABLE"},
    {4, "CUCHILLO"},
    {40, "GRANADA"},
    {157, "BOMBA_GAS"},
    {3, "RIFLE_CORTO"},
    {20, "RIFLE_CORTO"},
    {19, "RIFLE_FRANCOTIRADOR"},
    {2, "METRALLETA"},
    {51, "MINA_ANTIPERSONAL"},
    {52, "MINA_ANTITANQUE"},
    {64, "ENTERRARSE"},
    {65, "ATAR_&_AMORDAZAR"},
    {67, "ACECHAR"},
    {32, "BUCEAR"},
    {140, "APOSTARSE"},
    {6, "AGACHARSE_LEVANTARSE"},
    {7, "AGACHARSE_LEVANTARSE"},
    {8, "AGACHARSE_LEVANTARSE"},
    {9, "AGACHARSE_LEVANTARSE"},
    {10, "AGACHARSE_LEVANTARSE"},
    {11, "AGACHARSE_LEVANTARSE"},
    {87, "CAMARA"},
    {34, "EXAMINAR"},
    {88, "MAPA"},
    {35, "SELECCION_DE_BREVANES"},
    {124, "SELECCION_DE_BREVANES"},
    {125, "SELECCION_DE_BREVANES"},
    {126, "SELECCION_DE_BREVANES"},
    {79, "INTERFAZ"},
    {80, "INTERFAZ"},
    {123, "INTERFAZ"},
    {38, "ARROJAR_BOTELLA"},
    {159, "ARROJAR_BOTELLA"},
    {74, "TRAMPA_GARFIO"},
    {66, "MOLOTOV"},
    {155, "BOMBA_HUMO"},
    {139, "LATA_COMIDA"},
    {47, "LANZALLAMAS"},
});

template <class Clave, size_t N>
std::string_view Busca(const std::array<Tema<Clave>, N>& temas, Clave clave) {
  const auto* tema = std::ranges::find(temas, clave, &Tema<Clave>::clave);
  return tema == temas.end() ? std::string_view() : tema->texto;
}

}  // namespace

std::string_view BuscaTextoObjeto(TipoBicho tipo) { return Busca(kObjetos, tipo); }

std::string_view BuscaTextoBoton(int32_t codigo) { return Busca(kBotones, codigo); }
