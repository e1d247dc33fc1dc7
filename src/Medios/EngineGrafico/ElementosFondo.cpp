#include "Medios/EngineGrafico/ElementosFondo.h"

#include <algorithm>

#include "Base/utils/Informe.h"
#include "Medios/EngineGrafico/CamaraFondo.h"

namespace {

constexpr size_t kCabecera = 40;  // a graphics library follows it
constexpr size_t kLargoNombre = 32;

std::vector<uint32_t> LeeLista(LectorBytes& l) {
  std::vector<uint32_t> lista;
  for (uint32_t quedan = l.U32(); quedan > 0 && !l.Fallo(); --quedan) lista.push_back(l.U32());
  return lista;
}

}  // namespace

bool ElementosFondo::Lee(std::span<const uint8_t> bytes, std::string_view fichero) {
  *this = {};
  if (LeeTodo(bytes)) return true;
  *this = {};
  Informa(Gravedad::Error, "%s: not a description of a background, or cut short",
          std::string(fichero).c_str());
  return false;
}

bool ElementosFondo::LeeTodo(std::span<const uint8_t> bytes) {
  LectorBytes l(bytes);
  if (l.Texto(8) != "FDES0100") return false;
  const uint32_t aSprites = l.U32(), aElementos = l.U32(), aListasSprites = l.U32(), aActivos = l.U32(),
                 aListasPiezas = l.U32(), numCamaras = l.U32(), numSprites = l.U32(), numElementos = l.U32();
  if (l.Fallo() || !libreria.CargaBytes(bytes.subspan(kCabecera), "its pictures")) return false;
  libreria.CalculaPaletas();

  l.Ve(aSprites);
  for (uint32_t i = 0; i < numSprites && !l.Fallo(); ++i) {
    const uint32_t grafico = l.U32();
    SpriteFondo& s = sprites.emplace_back();
    for (float* v : {&s.posicion.x, &s.posicion.y, &s.posicion.z}) *v = l.F32();
    l.Toma(16);
    if (grafico < static_cast<uint32_t>(libreria.NumGraficos()))
      s.grafico = libreria.GetGrafico(static_cast<int>(grafico));
  }

  l.Ve(aListasSprites);
  for (uint32_t i = 0; i < numCamaras && !l.Fallo(); ++i)
    alPrincipio.emplace_back().poneSprites = LeeLista(l);
  l.Ve(aListasPiezas);
  for (Cambios& c : alPrincipio) c.quitaPiezas = LeeLista(l);

  l.Ve(aElementos);
  for (uint32_t i = 0; i < numElementos && !l.Fallo(); ++i) {
    Elemento& e = elementos.emplace_back();
    e.nombre = l.Texto(kLargoNombre);
    for (uint32_t j = 0; j < numCamaras && !l.Fallo(); ++j) {
      Cambios& c = e.camaras.emplace_back();
      for (Lista* lista : {&c.quitaSprites, &c.poneSprites, &c.quitaPiezas, &c.ponePiezas})
        *lista = LeeLista(l);
    }
  }
  l.Ve(aActivos);
  for (const uint32_t i : LeeLista(l))
    if (i < elementos.size()) Activa(static_cast<int>(i));
  return !l.Fallo();
}

int ElementosFondo::BuscaPorNombre(std::string_view nombre) const {
  const auto it = std::ranges::find_if(
      elementos, [=](const Elemento& e) { return IgualSinCaja(e.nombre, nombre.substr(0, kLargoNombre)); });
  return it == elementos.end() ? -1 : static_cast<int>(it - elementos.begin());
}

bool ElementosFondo::Activa(int elemento) {
  if (elemento < 0 || elemento >= static_cast<int>(elementos.size()) || std::ranges::count(activos, elemento))
    return false;
  activos.push_back(elemento);
  return true;
}

bool ElementosFondo::Desactiva(int elemento) { return std::erase(activos, elemento) > 0; }

void ElementosFondo::Aplica(CamaraFondo& camara) const {
  const auto i = static_cast<size_t>(camara.indice);
  if (camara.especial || i >= alPrincipio.size()) return;

  std::vector<uint32_t> visibles;
  const auto conmuta = [&](const Lista& piezas, bool activa) {
    for (const uint32_t p : piezas)
      if (p < camara.piezas.size()) camara.piezas[p].activa = activa;
  };
  const auto aplica = [&](const Cambios& c) {
    for (const uint32_t s : c.quitaSprites) std::erase(visibles, s);
    for (const uint32_t s : c.poneSprites)
      if (s < sprites.size() && !std::ranges::count(visibles, s)) visibles.push_back(s);
    conmuta(c.quitaPiezas, false);
    conmuta(c.ponePiezas, true);
  };
  for (PiezaMascara& p : camara.piezas) p.activa = true;
  aplica(alPrincipio[i]);
  for (const int e : activos) aplica(elementos[static_cast<size_t>(e)].camaras[i]);

  camara.sprites.clear();
  for (const uint32_t s : visibles)
    if (sprites[s].grafico) camara.sprites.push_back(sprites[s]);
}
