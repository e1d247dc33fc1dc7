#include "Mundo/Perfiles/Dificultad.h"

#include <algorithm>

#include "Base/utils/TablaCadenas.h"
#include "Base/utils/Tipos.h"
#include "Mundo/Perfiles/GestorPerfiles.h"

namespace {

constexpr PorDificultad<std::string_view> kPalabras{"FACIL", "NORMAL", "DIFICIL"};
constexpr PorDificultad<IdTexto> kTextos{IdTextoDe("DIFF"), IdTextoDe("DIFN"), IdTextoDe("DIFD")};
constexpr PorDificultad<Clemencia> kClemencia{Clemencia{.reviven = true, .noArden = true, .noSeHunden = true},
                                              Clemencia{}, Clemencia{}};

}  // namespace

Dificultad DificultadActual() { return gestorPerfiles ? gestorPerfiles->GetDificultad() : Dificultad::Facil; }

const Clemencia& ClemenciaActual() { return kClemencia.Actual(); }

void SetDificultadActual(Dificultad dificultad) {
  if (gestorPerfiles) gestorPerfiles->SetDificultad(dificultad);
}

Dificultad AcotaDificultad(int32_t numero) {
  return std::clamp(Dificultad{numero}, kDificultades.front(), kDificultades.back());
}

Dificultad DificultadPorNombre(std::string_view nombre) {
  for (const Dificultad d : kDificultades)
    if (IgualSinCaja(kPalabras[d], nombre)) return d;
  return Dificultad::Facil;
}

std::string_view NombreDificultad(Dificultad dificultad) { return kPalabras[dificultad]; }

std::string TextoDificultad(Dificultad dificultad) { return tablaCadenas->GetTexto(kTextos[dificultad]); }

std::string ClaveDificultad(std::string_view clave, Dificultad dificultad) {
  return std::string(clave).append(kPalabras[dificultad]);
}
