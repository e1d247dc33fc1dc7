// A file in memory: what a writer makes before it goes to disk whole, or bytes at hand for a reader of files.
#pragma once

#include <span>
#include <utility>
#include <vector>

#include "Base/utils/Fichero.h"

class FicheroMemoria final : public Fichero {
 public:
  FicheroMemoria() = default;
  explicit FicheroMemoria(std::vector<uint8_t> b) : bytes(std::move(b)) {}

  std::span<const uint8_t> Datos() const { return bytes; }

  size_t Lee(void* buffer, size_t n) override;
  size_t Escribe(const void* buffer, size_t n) override;
  bool FinFichero() const override { return posicion == bytes.size(); }
  bool Busca(int64_t donde, Desde desde) override;
  int64_t Posicion() const override { return static_cast<int64_t>(posicion); }
  int64_t Longitud() const override { return static_cast<int64_t>(bytes.size()); }
  bool Cierra() override { return true; }

 private:
  std::vector<uint8_t> bytes;
  size_t posicion = 0;
};
