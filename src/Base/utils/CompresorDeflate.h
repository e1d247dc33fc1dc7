// Writes a compressed file: the CRC-32 of the data in 4 bytes, then a DEFLATE stream whose blocks all have
// codes of their own. DescompresorInflate reads it back.
#pragma once

#include <cstdint>
#include <memory>

#include "Base/utils/Fichero.h"

class CompresorDeflate {
 public:
  CompresorDeflate();
  ~CompresorDeflate();  // closes

  // The file stays the caller's, who closes it after the compressor. An open compressor is closed first.
  void Abre(Fichero& fichero);
  void Escribe(const void* datos, size_t n);
  // Finishes the stream. True when everything reached the file.
  bool Cierra();

 private:
  class Interior;
  std::unique_ptr<Interior> yo;
};
