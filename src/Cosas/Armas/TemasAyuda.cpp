#include "Cosas/Armas/TemasAyuda.h"

#include <algorithm>
#include <array>

namespace {

struct Tema {
  TipoBicho tipo;
  std::string_view texto;
};

constexpr auto kObjetos = std::to_array<Tema>({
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

}  // namespace

std::string_view BuscaTextoObjeto(TipoBicho tipo) {
  const auto tema = std::ranges::find(kObjetos, tipo, &Tema::tipo);
  return tema == kObjetos.end() ? std::string_view() : tema->texto;
}
