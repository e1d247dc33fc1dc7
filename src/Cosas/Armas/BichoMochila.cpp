// An entity's backpack and what it takes up in another's: in its definition and in a saved game.
#include <algorithm>
#include <array>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/CuadriculaMochila.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Mundo.h"

namespace {

using enum FondoMochila;
using Manera = ObjetosLlevados::Manera;

// The crowd's backpacks, by how its members look.
struct CuadriculaEstandar {
  std::string_view representacion;
  FondoMochila fondo;
};
constexpr int32_t kColumnasEstandar = 4, kFilasEstandar = 6;
constexpr auto kEstandares = std::to_array<CuadriculaEstandar>({
    {"Ali1.ani", Pistola},         {"Ali2.ani", Pistola},          {"Ali3.ani", Pistola},
    {"AliFus1.ani", Rifle},        {"AliFus2.ani", Rifle},         {"AliFus3.ani", Rifle},
    {"Vure.ani", Pistola},         {"VureFus.ani", Rifle},         {"AliBazokero.ani", Bazooka},
    {"AmSub1.ani", Pistola},       {"AmSub2.ani", Pistola},        {"AmSub3.ani", Pistola},
    {"AmSubOfi.ani", Pistola},     {"AmSubCap.ani", Pistola},      {"PresoGuinnes.ani", Pistola},
    {"PilotoAli.ani", Pistola},    {"Gurka.ani", Rifle},           {"GurkaBolsa.ani", Rifle},
    {"GurkaGorro.ani", Rifle},     {"GurkaGorroBolsa.ani", Rifle}, {"GurkaHerido.ani", Rifle},
    {"GurkaSinMangas.ani", Rifle}, {"PresoAme.ani", Normal},       {"PresoIngles.ani", Normal},
    {"PresoFrances.ani", Normal},  {"PresoHolan.ani", Normal},
});

void PonLista(Bicho& bicho) {
  if (!bicho.objetosLlevados)
    bicho.objetosLlevados = std::make_unique<ObjetosLlevados>(bicho, Manera::Llevados);
}

bool PonCuadricula(Bicho& bicho, int32_t columnas, int32_t filas, FondoMochila fondo) {
  auto cuadricula = std::make_unique<CuadriculaMochila>();
  if (!cuadricula->Init(columnas, filas, fondo)) return false;
  PonLista(bicho);
  bicho.cuadriculaMochila = std::move(cuadricula);
  return true;
}

// A role whose row shows no picture has no backpack.
bool PonCuadriculaDeRol(Bicho& bicho) {
  const DatosAliado::Mochila& m = GetFilaDatosAliado(RosterAliados::IndicePorNombre(bicho.token)).cuadricula;
  const auto fondo = static_cast<FondoMochila>(m.clase);
  return fondo == Ninguno || PonCuadricula(bicho, m.columnas, m.filas, fondo);
}

bool LeeDimensiones(Bicho& bicho, const ElementoNotacion* e) {
  if (!e) return true;
  bicho.dimensiones = std::make_unique<DimensionesEnCuadricula>(
      DimensionesEnCuadricula{e->GetEntero("DIMBICHOX", 1), e->GetEntero("DIMBICHOY", 1),
                              e->GetNombre32("GFX", e->GetCadena("LIBRERIA")), !e->Tiene("GFX")});
  const auto [menor, mayor] = std::minmax(bicho.dimensiones->ancho, bicho.dimensiones->alto);
  return menor >= 0 && mayor <= CuadriculaMochila::kLadoMaximo;
}

// Whether the entity has that part; a loading stream makes it.
template <class T, class... Argumentos>
bool Hay(FlujoMemoria& flujo, std::unique_ptr<T>& parte, Argumentos&&... argumentos) {
  bool hay = parte != nullptr;
  flujo.Campo(hay);
  if (!flujo.Guarda()) parte = hay ? std::make_unique<T>(argumentos...) : nullptr;
  return hay;
}

}  // namespace

bool Bicho::LeeMochila(const ElementoNotacion& definicion) {
  if (!LeeDimensiones(*this, definicion.GetHijo("BICHOENCUAD"))) return false;
  if (definicion.Tiene("REMOLQUE")) remolque = std::make_unique<ObjetosLlevados>(*this, Manera::Remolcados);

  const bool sinMochila = definicion.GetBool("SINMOCHILA");
  if (definicion.GetBool("CREA_CUADRICULA_A_PARTIR_DEL_ARMA")) {
    const std::string aspecto = definicion.GetCadena("ANIM_CREAR_CUADRICULA");
    for (const CuadriculaEstandar& fila : kEstandares)
      if (IgualSinCaja(fila.representacion, aspecto))
        return PonCuadricula(*this, kColumnasEstandar, kFilasEstandar, fila.fondo);
  } else if (definicion.GetEntero("CONTENEDOR") && !sinMochila) {
    PonLista(*this);
  }
  if (const ElementoNotacion* propia = definicion.GetHijo("MICUADRICULA")) {
    const std::string fondo = propia->GetCadena("GFXCUAD");
    return PonCuadricula(*this, propia->GetEntero("DIMCUADX"), propia->GetEntero("DIMCUADY"),
                         fondo == "CUADRIC"    ? Normal
                         : fondo == "CUADPERR" ? Perro
                                               : Ninguno);
  }
  return sinMochila || bando != Bando::Aliado || PonCuadriculaDeRol(*this);
}

bool Bicho::AseguraMochila() {
  return bando == Bando::Aliado && (cuadriculaMochila || objetosLlevados || PonCuadriculaDeRol(*this));
}

void Bicho::SerializaObjetos(FlujoMemoria& flujo) {
  if (Hay(flujo, remolque, *this, Manera::Remolcados)) remolque->Serializa(flujo);
  if (Hay(flujo, objetosLlevados, *this, Manera::Llevados)) objetosLlevados->Serializa(flujo);
  if (Hay(flujo, cuadriculaMochila)) cuadriculaMochila->Serializa(flujo);
  if (cuadriculaMochila && !objetosLlevados) flujo.Falla("a backpack of somebody who carries nothing");
  if (!Hay(flujo, dimensiones)) return;
  for (int32_t* lado : {&dimensiones->ancho, &dimensiones->alto})
    SerializaIndice(flujo, *lado, CuadriculaMochila::kLadoMaximo, "a size of an item");
  flujo.Nombre(dimensiones->codigo);
  flujo.Campo(dimensiones->iconoDelComportamiento);
}

// Whoever is removed in play takes his backpack along, and leaves behind whoever he had on his back.
void Bicho::LiberaObjetos() {
  if (porEliminar && objetosLlevados)
    for (Bicho* objeto : objetosLlevados->GetLista()) mundo->EliminaBicho(*objeto);
  if (porEliminar && remolque)
    for (Bicho* carga : remolque->GetLista())
      if (remolque->Suelta(*carga, lugar)) carga->Mensaje(CodigoMensaje::SOLTADO);
  objetosLlevados.reset();
  remolque.reset();
  cuadriculaMochila.reset();
  dimensiones.reset();
}
