// What the kit's three libraries give each other. The kernel is put into the game's process from outside:
//   LD_PRELOAD=FOLDER/VrelKernel.so brevantos2
#pragma once

#include <cstddef>
#include <cstdint>

namespace kit {

// The replacement does what comes before and after, and between them calls the original. A table ends at the
// first entry that lacks one of the three.
struct TargetHookEntry {
  void* rutina = nullptr;
  void* sustituta = nullptr;
  void** original = nullptr;
};

// Bytes for the game's image; five of them are a call of datos. A list ends at the first entry without data.
struct MemModifyEntry {
  void* direccion = nullptr;
  const void* datos = nullptr;
  size_t tamano = 0;
};

// What a tool points to lasts until it is called again. A null name is that of the usual file.
struct GlobalTools {
  // Gives "=>" and the translation, or null.
  const char* (*TranslateText)(const char* texto, const char* diccionario);
  const char* (*TranslateOrMark)(const char* texto, const char* diccionario);
  const uint8_t* (*ReadFntGlyph)(const char* fichero, uint16_t codigo, int* ancho, int* alto,
                                 const uint8_t** paleta);
  const uint8_t* (*ReadFntGlyphData)(const char* fichero, uint16_t codigo, const uint8_t** paleta);
  void (*NoTool[2])();  // places kept free
  void (*SetSubtitleOutput)(int ancho, int alto, float escala);
  int (*StartFilmSubtitles)(const char* pelicula, const char* diccionario);
  void (*DrawFilmSubtitles)(uint16_t* frame, int ancho, int alto);
  void (*StopFilmSubtitles)();
};

// The two bytes of a GB2312 character are both of these. Its code has the first one low.
constexpr bool EsMitad(char c) { return static_cast<uint8_t>(c) > 0xA0 && static_cast<uint8_t>(c) != 0xFF; }
constexpr uint16_t CodigoPar(char primero, char segundo) {
  return static_cast<uint16_t>(static_cast<uint8_t>(primero) | static_cast<uint8_t>(segundo) << 8);
}

}  // namespace kit

extern "C" {
[[gnu::visibility("default")]] const kit::TargetHookEntry* _Vrel_GetTargetHookTable();
[[gnu::visibility("default")]] const kit::MemModifyEntry* _Vrel_GetTargetMemModifyList();
[[gnu::visibility("default")]] const kit::GlobalTools** _Vrel_GetTargetGlobalTools();
[[gnu::visibility("default")]] void* _Vrel_GetKernel2GlobalTools();
}
