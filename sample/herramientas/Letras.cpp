// Fonts drawn as text: "#" is ink, "+" half of it.
//
//   [ .FUENTES ( [ .NOMBRE FONT_8 .ALTO 12 ] )
//     .TIRAS ( [ .LETRAS ( i l ) .ARRIBA 3 .FILAS ( "# #." ". #." "# .#" ) ] ) ]
//
// A strip has some letters side by side, a blank between them; ARRIBA is its first row, ALTO the height of
// all. BLANCO is the width of a space. Without strips the letters are those of the built-in font.
#include <algorithm>
#include <stdexcept>

#include "Base/utils/ElementoNotacion.h"
#include "EscritorFuente.h"
#include "Generadores.h"
#include "Medios/LibreriaGrafica/FuenteDepuracion.h"

namespace {

std::vector<std::string_view> Palabras(std::string_view fila) {
  std::vector<std::string_view> palabras;
  while (!fila.empty()) {
    const size_t blanco = std::min(fila.find(' '), fila.size());
    palabras.push_back(fila.substr(0, blanco));
    fila.remove_prefix(std::min(blanco + 1, fila.size()));
  }
  return palabras;
}

void LeeTira(const ElementoNotacion& tira, int alto, FuenteDibujada& fuente) {
  const ElementoNotacion *const letras = tira.GetHijo("LETRAS"), *const filas = tira.GetHijo("FILAS");
  const int arriba = tira.GetEntero("ARRIBA");
  if (!letras || !filas || arriba < 0 || arriba + filas->NumHijos() > alto)
    throw std::runtime_error("has a strip without LETRAS and FILAS, or one higher than the font");
  for (int y = 0; y < filas->NumHijos(); ++y) {
    const auto trozos = Palabras(filas->GetHijoPorIndice(y)->ComoTexto());
    for (int i = 0; i < letras->NumHijos(); ++i) {
      const ElementoNotacion& letra = *letras->GetHijoPorIndice(i);
      const std::string_view trozo = static_cast<size_t>(i) < trozos.size() ? trozos[i] : "";
      GlifoDibujado& g = fuente.glifos[CodigoLetra(letra)];
      if (y == 0) g = GlifoDibujado(static_cast<int>(trozo.size()), alto);
      if (trozo.empty() || static_cast<int>(trozo.size()) != g.ancho)
        throw std::runtime_error("the rows of " + std::string(letra.ComoTexto()) + " have different lengths");
      for (int x = 0; x < g.ancho; ++x)
        g.En(x, arriba + y) = trozo[x] == '#' ? 255 : trozo[x] == '+' ? 128 : 0;
    }
  }
}

// Each letter as wide as its ink.
void TomaInterna(FuenteDibujada& fuente) {
  for (int letra = 0x21; letra < 256; ++letra) {
    const auto& filas = kFuenteDepuracion[letra];
    uint8_t todas = 0;
    for (const uint8_t bits : filas) todas |= bits;
    if (todas == 0 || filas == kFuenteDepuracion[0]) continue;
    const int desde = __builtin_clz(todas) - 24, hasta = 8 - __builtin_ctz(todas);
    GlifoDibujado g(hasta - desde, 16);
    for (int y = 0; y < 16; ++y)
      for (int x = desde; x < hasta; ++x) g.En(x - desde, y) = filas[y] & 0x80 >> x ? 255 : 0;
    fuente.glifos[static_cast<uint8_t>(letra)] = std::move(g);
  }
}

}  // namespace

void GeneraLetras(const ElementoNotacion& fuente, const std::filesystem::path& carpeta, const std::string&) {
  const ElementoNotacion *const fuentes = fuente.GetHijo("FUENTES"), *const tiras = fuente.GetHijo("TIRAS");
  for (int f = 0; fuentes && f < fuentes->NumHijos(); ++f) {
    const ElementoNotacion& datos = *fuentes->GetHijoPorIndice(f);
    const int alto = datos.GetEntero("ALTO", 16);
    FuenteDibujada dibujada;
    for (int i = 0; tiras && i < tiras->NumHijos(); ++i) LeeTira(*tiras->GetHijoPorIndice(i), alto, dibujada);
    if (!tiras) TomaInterna(dibujada);
    dibujada.glifos[' '] = GlifoDibujado(datos.GetEntero("BLANCO", 3), alto);
    dibujada.Escribe(datos, carpeta);
  }
}
