// Tells where an object's saved fields lie in memory. Two that have changed places save the same bytes as
// long as they hold the same; but then they no longer follow each other as they did.
#pragma once

#include <cstddef>
#include <cstdint>

enum class Sitio : char { Detras = '>', Delante = '<', Aparte = '.' };  // of the field before

// A part of a stream, which has to be a local variable of whoever saves.
class OrdenCampos {
 public:
  Sitio SitioDe(const void* datos, size_t n) {
    constexpr uintptr_t kHueco = 8;  // neighbours in an object have less between them, two objects don't
    const auto campo = reinterpret_cast<uintptr_t>(datos), pila = reinterpret_cast<uintptr_t>(&n);
    const bool copia = campo > pila && campo < reinterpret_cast<uintptr_t>(this);
    const Sitio sitio = copia                              ? Sitio::Aparte
                        : campo - fin < kHueco             ? Sitio::Detras
                        : principio - (campo + n) < kHueco ? Sitio::Delante
                                                           : Sitio::Aparte;
    principio = campo;
    fin = campo + n;
    return sitio;
  }

  // Fields that have come or gone between the two are no fault.
  static bool HanCambiado(Sitio antes, Sitio ahora) {
    return antes != ahora && antes != Sitio::Aparte && ahora != Sitio::Aparte;
  }

 private:
  uintptr_t principio = 0, fin = 0;  // of the field before
};
