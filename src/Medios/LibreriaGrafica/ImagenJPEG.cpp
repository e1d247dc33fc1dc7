// JPEG pictures, by way of the JPEG library.
#include <cstdio>
// jpeglib.h needs the line above it.
#include <jpeglib.h>

#include <algorithm>
#include <csetjmp>
#include <string>

#include "Base/utils/Informe.h"
#include "Medios/LibreriaGrafica/Imagen.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"

namespace {

// The library only knows the base. Sale gets from it to these fields by a cast, which holds
// because LeeJPEG makes jpeg.err point to an Errores.
struct Errores : jpeg_error_mgr {
  std::jmp_buf salida;
  char motivo[JMSG_LENGTH_MAX] = "";
};

// The library expects error_exit not to return. The message is formatted first, as after the jump
// only motivo is left to tell the reason.
void Sale(j_common_ptr comun) {
  auto& errores = static_cast<Errores&>(*comun->err);
  errores.format_message(comun, errores.motivo);
  std::longjmp(errores.salida, 1);
}

// The colours to choose from, channel by channel.
struct Colores {
  JSAMPLE canal[3][256];
  // These point into the object itself, so a copy would still refer to the first one's colours.
  // LeeJPEG therefore builds it in place and keeps it until decoding is over.
  JSAMPROW canales[3] = {canal[0], canal[1], canal[2]};
  int cuantos = 0;

  explicit Colores(const PaletaGrafica& paleta) {
    for (const Rgb c : paleta.Colores().first(std::min(paleta.NumColores(), 256u))) {
      canal[0][cuantos] = c.r;
      canal[1][cuantos] = c.g;
      canal[2][cuantos++] = c.b;
    }
  }
};

// The library leaves by longjmp on an error: nothing in here may need its destructor.
bool Decodifica(jpeg_decompress_struct& jpeg, Errores& errores, std::span<const uint8_t> fichero,
                Colores* colores, Imagen& imagen) {
  // Gives 0 when set, and 1 when Sale jumps back here. It must come before the first call of the
  // library, since any of them may fail.
  if (setjmp(errores.salida)) return false;
  jpeg_create_decompress(&jpeg);
  jpeg_mem_src(&jpeg, fichero.data(), fichero.size());
  jpeg_read_header(&jpeg, TRUE);
  jpeg.dct_method = JDCT_IFAST;
  if (colores) {
    jpeg.out_color_space = JCS_RGB;
    jpeg.quantize_colors = TRUE;
    jpeg.two_pass_quantize = FALSE;
    // With a colormap given, the library maps to these colours instead of choosing its own. They
    // are red, green and blue, hence JCS_RGB above.
    jpeg.colormap = colores->canales;
    jpeg.actual_number_of_colors = colores->cuantos;
  } else {
    jpeg.out_color_space = JCS_RGB565;
    jpeg.dither_mode = JDITHER_NONE;
  }
  // The size is known only once the header is read. Capping at 65535 keeps the casts in range and
  // is still too large for Crea.
  if (!imagen.Crea(static_cast<int>(std::min(jpeg.image_width, 65535u)),
                   static_cast<int>(std::min(jpeg.image_height, 65535u)), colores ? 8 : 16)) {
    std::snprintf(errores.motivo, sizeof errores.motivo, "the picture is too large");
    return false;
  }
  jpeg_start_decompress(&jpeg);
  // The library advances output_scanline with each row it writes, straight into the picture.
  while (jpeg.output_scanline < jpeg.output_height) {
    JSAMPROW fila = imagen.Fila(static_cast<int>(jpeg.output_scanline));
    jpeg_read_scanlines(&jpeg, &fila, 1);
  }
  jpeg_finish_decompress(&jpeg);
  return true;
}

}  // namespace

std::optional<Imagen> LeeJPEG(std::span<const uint8_t> fichero, const PaletaGrafica* paleta,
                              std::string_view nombre) {
  std::optional<Colores> colores;
  if (paleta) colores.emplace(*paleta);
  Imagen imagen;
  Errores errores;
  jpeg_decompress_struct jpeg{};
  jpeg.err = jpeg_std_error(&errores);
  // Has to come after jpeg_std_error, which fills in the default handlers; the default here would
  // end the program.
  errores.error_exit = Sale;
  errores.output_message = [](j_common_ptr) {};  // warnings: such a picture can still be seen
  const bool entera = Decodifica(jpeg, errores, fichero, colores ? &*colores : nullptr, imagen);
  // Needed after success and failure alike, as a jump out of Decodifica leaves the library's
  // memory allocated.
  jpeg_destroy_decompress(&jpeg);
  if (entera) return imagen;
  Informa(Gravedad::Error, "%s: %s", std::string(nombre).c_str(), errores.motivo);
  return std::nullopt;
}
