// A plain file on disk.
#pragma once

#include <cstdio>
#include <memory>

#include "Base/utils/Fichero.h"
#include "Base/utils/SumaXor8.h"

class FicheroDisco final : public Fichero {
 public:
  // A real path; null when it cannot be opened. What is read goes into the sum, if there is one.
  static std::unique_ptr<FicheroDisco> Abre(std::string_view ruta, ModoFichero modo,
                                            SumaLectura* suma = nullptr);
  ~FicheroDisco() override { Cierra(); }

  size_t Lee(void* buffer, size_t n) override;
  size_t Escribe(const void* buffer, size_t n) override;
  bool FinFichero() const override { return !fichero || std::feof(fichero); }
  bool Busca(int64_t donde, Desde desde) override;
  int64_t Posicion() const override;
  int64_t Longitud() const override;
  bool Cierra() override;
  bool Asegura();  // all written so far survives a loss of power

 private:
  FicheroDisco(std::FILE* f, SumaLectura* s) : fichero(f), suma(s) {}

  std::FILE* fichero;
  SumaLectura* suma;
  bool fallo = false;  // something written did not arrive
};
