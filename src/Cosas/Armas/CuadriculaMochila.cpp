#include "Cosas/Armas/CuadriculaMochila.h"

#include <algorithm>

#include "Base/utils/SerializaIndice.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"

namespace {

Rect AreaDe(const Bicho* objeto, CeldaMochila celda) {
  if (!objeto || !objeto->dimensiones) return {-1, -1, 0, 0};
  const DimensionesEnCuadricula& d = *objeto->dimensiones;
  return {celda.columna, celda.fila, celda.girado ? d.alto : d.ancho, celda.girado ? d.ancho : d.alto};
}

}  // namespace

Rect CuadriculaMochila::Registro::Area() const { return AreaDe(objeto, celda); }

bool CuadriculaMochila::Init(int32_t c, int32_t f, FondoMochila detras) {
  if (c < 1 || f < 1 || c > kLadoMaximo || f > kLadoMaximo) return false;
  columnas = c, filas = f, fondo = detras;
  registros.clear();
  return true;
}

void CuadriculaMochila::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, columnas, kLadoMaximo, "a width of a backpack");
  SerializaIndice(flujo, filas, kLadoMaximo, "a height of a backpack");
  SerializaIndice(flujo, fondo, FondoMochila::Ninguno, "a picture of a backpack");
  registros.resize(flujo.Cuenta(registros.size(), 4));
  for (Registro& r : registros) {
    SerializaRef(flujo, r.objeto);
    SerializaIndice(flujo, r.celda.columna, columnas, "a column of a backpack");
    SerializaIndice(flujo, r.celda.fila, filas, "a row of a backpack");
    flujo.Campo(r.celda.girado);
  }
}

bool CuadriculaMochila::Cabe(const Bicho& objeto, CeldaMochila celda) const {
  const Rect area = AreaDe(&objeto, celda);
  if (area.x < 0 || area.y < 0 || area.ancho > columnas - area.x || area.alto > filas - area.y) return false;
  return std::ranges::none_of(
      registros, [&](const Registro& r) { return r.objeto.Get() != &objeto && SeSolapan(r.Area(), area); });
}

std::optional<CeldaMochila> CuadriculaMochila::BuscaHueco(const Bicho& objeto) const {
  for (bool girado : {false, true})
    for (int32_t fila = 0; fila < filas; ++fila)
      for (int32_t columna = 0; columna < columnas; ++columna)
        if (const CeldaMochila celda{columna, fila, girado}; Cabe(objeto, celda)) return celda;
  return std::nullopt;
}

bool CuadriculaMochila::ColocaEn(Bicho& objeto, CeldaMochila celda) {
  if (!Cabe(objeto, celda)) return false;
  Quita(objeto);
  registros.push_back({&objeto, celda});
  return true;
}

bool CuadriculaMochila::Coloca(Bicho& objeto) {
  const auto hueco = BuscaHueco(objeto);
  return hueco && ColocaEn(objeto, *hueco);
}

void CuadriculaMochila::Quita(const Bicho& objeto) {
  std::erase_if(registros, [&](const Registro& r) { return !r.objeto || r.objeto.Get() == &objeto; });
}

Bicho* CuadriculaMochila::ObjetoEnCelda(int32_t columna, int32_t fila) const {
  for (const Registro& r : registros)
    if (SeSolapan(r.Area(), {columna, fila, 1, 1})) return r.objeto;
  return nullptr;
}

const CuadriculaMochila::Registro* CuadriculaMochila::RegistroDeObjeto(const Bicho& objeto) const {
  const auto r = std::ranges::find(registros, &objeto, [](const Registro& x) { return x.objeto.Get(); });
  return r == registros.end() ? nullptr : &*r;
}
