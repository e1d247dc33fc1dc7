// Reads back what CompresorDeflate wrote.
#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "Base/utils/Fichero.h"

class DescompresorInflate {
 public:
  // Decompresses the whole file and checks it. False, and nothing to read, when it is damaged.
  bool Abre(Fichero& fichero);
  void Cierra() { *this = {}; }

  // Bytes delivered: fewer only at the end, with zeros in place of the rest.
  size_t Lee(void* destino, size_t n);

 private:
  std::unique_ptr<uint8_t[]> datos;
  size_t longitud = 0, posicion = 0;
};
