// A plain file on disk.
#pragma once

#include <cstdio>
#include <memory>

#include "utils/Fichero.h"

class FicheroDisco final : public Fichero {
 public:
  // A real path; null when it cannot be opened.
  static std::unique_ptr<FicheroDisco> Abre(std::string_view ruta, ModoFichero modo);
  ~FicheroDisco() override { Cierra(); }

  size_t Lee(void* buffer, size_t n) override;
  size_t Escribe(const void* buffer, size_t n) override;
  bool LeeLinea(std::string& linea) override;
  void EscribeLinea(std::string_view texto) override;
  bool FinFichero() const override { return !fichero || std::feof(fichero); }
  bool Busca(int64_t donde, Desde desde) override;
  int64_t Posicion() const override;
  int64_t Longitud() const override;
  bool Cierra() override;

 private:
  explicit FicheroDisco(std::FILE* f) : fichero(f) {}

  std::FILE* fichero;
  bool fallo = false;  // something written did not arrive
};
