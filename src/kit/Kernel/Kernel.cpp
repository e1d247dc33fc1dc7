// The kernel's start, as it is loaded into a process, and the tools that it hands to the target.
#include <dlfcn.h>

#include <chrono>
#include <filesystem>

#include "kit/Kernel/Diccionarios.h"
#include "kit/Kernel/GlifoFnt.h"
#include "kit/Kernel/Parches.h"
#include "kit/Kernel/Subtitulos.h"

namespace kit {

namespace {

struct Kernel {
  explicit Kernel(const std::string& carpeta) : ficheros(carpeta) {}

  std::span<const uint8_t> Lee(std::string_view nombre) {
    return ficheros.Lee(nombre).value_or(std::span<const uint8_t>());
  }
  Subtitulos& GetSubtitulos() {
    if (!subtitulos) subtitulos.emplace(Lee("SIMSUN24.FON"), Lee("ENG29.FON"));
    return *subtitulos;
  }

  PakArchive ficheros;
  Diccionarios diccionarios{ficheros};
  std::optional<Subtitulos> subtitulos;
  std::string deSubtitulos = "VrelFilm.dic";
  std::optional<std::string> traduccion;
  std::optional<GlifoFnt> glifo;
};
Kernel* kernel = nullptr;  // never deleted: the game stays patched up to its last instruction

int64_t Milisegundos() {
  using namespace std::chrono;
  return duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
}

template <auto traduce>
const char* Traduce(const char* texto, const char* diccionario) {
  if (!texto) return nullptr;
  kernel->traduccion =
      (kernel->diccionarios.*traduce)(texto, diccionario ? diccionario : Diccionarios::kPrincipal);
  return kernel->traduccion ? kernel->traduccion->c_str() : nullptr;
}

const uint8_t* LeeGlifo(const char* fichero, uint16_t codigo, int* ancho, int* alto, const uint8_t** paleta) {
  const auto& glifo = kernel->glifo = fichero ? ReadFntGlyph(kernel->Lee(fichero), codigo) : std::nullopt;
  if (!glifo) return nullptr;
  if (ancho) *ancho = glifo->ancho;
  if (alto) *alto = glifo->alto;
  if (paleta) *paleta = glifo->paleta.empty() ? nullptr : glifo->paleta.data();
  return glifo->pixeles.data();
}

constexpr GlobalTools kHerramientas = {
    Traduce<&Diccionarios::TranslateText>,
    Traduce<&Diccionarios::TranslateOrMark>,
    LeeGlifo,
    [](const char* fichero, uint16_t codigo, const uint8_t** paleta) {
      return LeeGlifo(fichero, codigo, nullptr, nullptr, paleta);
    },
    {[] {}, [] {}},
    [](int, int, float escala) { kernel->GetSubtitulos().SetEscala(escala); },  // each frame brings its size
    [](const char* pelicula, const char* diccionario) -> int {
      if (diccionario) kernel->deSubtitulos = diccionario;
      const std::string_view texto = ComoTexto(kernel->Lee(kernel->deSubtitulos));
      return pelicula && kernel->GetSubtitulos().Start(texto, pelicula, Milisegundos());
    },
    [](uint16_t* frame, int ancho, int alto) {
      if (kernel->subtitulos && ancho > 0 && alto > 0)
        kernel->subtitulos->Draw({frame, static_cast<size_t>(ancho) * static_cast<size_t>(alto)}, ancho,
                                 Milisegundos());
    },
    [] { kernel->GetSubtitulos().Stop(); }};

// What an export of the library answers; null without either.
template <class Resultado>
Resultado Llama(void* libreria, const char* nombre) {
  const auto funcion = reinterpret_cast<Resultado (*)()>(libreria ? dlsym(libreria, nombre) : nullptr);
  return funcion ? funcion() : nullptr;
}

// The target names the game's routines, so it loads into no other program: there the kit does nothing. It is
// given the tools before its hooks can run, and without tools it gets no hooks.
[[gnu::constructor]] void KernelStart() {
  Dl_info yo;
  std::error_code error;
  if (!dladdr(&kernel, &yo)) return;
  const std::string carpeta = std::filesystem::absolute(yo.dli_fname, error).parent_path() / "";
  void* const target = error ? nullptr : dlopen((carpeta + "VrelTarget.so").c_str(), RTLD_NOW);
  const auto herramientas = Llama<const GlobalTools**>(target, "_Vrel_GetTargetGlobalTools");
  if (!herramientas) return;
  if (!Llama<void*>(dlopen((carpeta + "VrelKernel2.so").c_str(), RTLD_NOW), "_Vrel_GetKernel2GlobalTools"))
    return;
  kernel = new Kernel(carpeta);
  *herramientas = &kHerramientas;
  InstallHookTable(Llama<const TargetHookEntry*>(target, "_Vrel_GetTargetHookTable"));
  ApplyMemModifyList(Llama<const MemModifyEntry*>(target, "_Vrel_GetTargetMemModifyList"));
}

}  // namespace

}  // namespace kit
