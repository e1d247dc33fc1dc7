// IFF pictures of the kind "PBM ": one byte a pixel, plain or in runs.
#include <algorithm>

#include "Base/utils/LectorBytes.h"
#include "Medios/LibreriaGrafica/Imagen.h"

namespace {

uint16_t AlReves16(LectorBytes& lector) { return __builtin_bswap16(lector.U16()); }
uint32_t AlReves32(LectorBytes& lector) { return __builtin_bswap32(lector.U32()); }

// A control byte n below 0 repeats the next byte 1 - n times, any other copies n + 1; -128 does nothing. Runs
// end with the row.
void LeeTramos(LectorBytes& lector, std::span<uint8_t> fila) {
  while (!fila.empty() && !lector.Fallo()) {
    const int control = static_cast<int8_t>(lector.U8());
    if (control == -128) continue;
    const size_t n = std::min<size_t>(control < 0 ? 1 - control : control + 1, fila.size());
    if (control < 0) {
      std::fill_n(fila.begin(), n, lector.U8());
    } else {
      const auto bytes = lector.Toma(control + 1u);
      std::copy_n(bytes.begin(), std::min(n, bytes.size()), fila.begin());
    }
    fila = fila.subspan(n);
  }
}

}  // namespace

std::optional<Imagen> LeeIFF(std::span<const uint8_t> fichero) {
  LectorBytes lector(fichero);
  if (lector.Texto(4) != "FORM") return std::nullopt;
  const uint32_t largo = AlReves32(lector);
  LectorBytes forma(lector.Toma(largo));
  if (largo < 808 || forma.Texto(4) != "PBM ") return std::nullopt;

  Imagen imagen;
  bool comprimida = false;
  LectorBytes cuerpo;
  while (forma.Restan() > 0) {
    const std::string_view tipo = forma.Texto(4);
    const uint32_t tam = AlReves32(forma);
    const auto trozo = forma.Toma(tam);
    forma.Toma(std::min<size_t>(tam % 2, forma.Restan()));  // chunks begin at even places
    if (forma.Fallo()) return std::nullopt;
    if (tipo == "BMHD") {
      LectorBytes cabecera(trozo);
      const int ancho = AlReves16(cabecera), alto = AlReves16(cabecera);
      cabecera.Toma(4);  // position
      const int planos = cabecera.U8();
      cabecera.U8();  // masking
      comprimida = cabecera.U8() != 0;
      if (tam != 20 || planos != 8 || !imagen.Crea(ancho, alto, 8)) return std::nullopt;
    } else if (tipo == "CMAP") {
      if (tam > 768) return std::nullopt;
      for (uint32_t i = 0; i < tam / 3; ++i)
        imagen.paleta[i] = {trozo[3 * i], trozo[3 * i + 1], trozo[3 * i + 2]};
    } else if (tipo == "BODY") {
      cuerpo = LectorBytes(trozo);
    }
  }
  if (imagen.pixeles.empty()) return std::nullopt;

  // Rows of odd width have one byte more in the file, the last one perhaps not.
  std::vector<uint8_t> fila(imagen.ancho + imagen.ancho % 2);
  for (int y = 0; y < imagen.alto; ++y) {
    if (comprimida) {
      LeeTramos(cuerpo, fila);
    } else {
      const auto bytes = cuerpo.Toma(cuerpo.Restan() < fila.size() ? imagen.ancho : fila.size());
      std::copy(bytes.begin(), bytes.end(), fila.begin());
    }
    if (cuerpo.Fallo()) return std::nullopt;
    std::copy_n(fila.begin(), imagen.ancho, imagen.Fila(y));
  }
  return imagen;
}
