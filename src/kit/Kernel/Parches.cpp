/*
 * Writes into the loaded image: plain bytes, five-byte calls, and jumps that lead a routine to its
 * replacement. PatchMemory and InstallDetour check their entry and build the bytes, and both end
 * in Escribe, which opens the pages, copies and puts back the protection that Proteccion found.
 * The two list functions repeat this until an entry fails; what was done before that stays in
 * place.
 */
#include "kit/Kernel/Parches.h"

#include <link.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <optional>
#include <span>

#include "Base/utils/Enganches.h"

namespace kit {

namespace {

constexpr size_t kLargoLlamada = 5;
constexpr std::array<uint8_t, 4> kEndbr64 = {0xF3, 0x0F, 0x1E, 0xFA};

// That of the loaded segment which holds all those bytes.
std::optional<int> Proteccion(const void* direccion, size_t tamano) {
  struct Busqueda {
    uintptr_t desde;
    size_t tamano;
    std::optional<int> proteccion;
  } busqueda{reinterpret_cast<uintptr_t>(direccion), tamano, {}};
  dl_iterate_phdr(
      [](dl_phdr_info* modulo, size_t, void* datos) {
        Busqueda& b = *static_cast<Busqueda*>(datos);
        for (const auto& s : std::span(modulo->dlpi_phdr, modulo->dlpi_phnum)) {
          // An address below the segment wraps round to a huge number and fails the first test.
          // The size is compared with what is left, as a sum could overflow.
          const uintptr_t dentro = b.desde - (modulo->dlpi_addr + s.p_vaddr);
          if (dentro >= s.p_memsz || b.tamano > s.p_memsz - dentro) continue;
          // The loader makes this part of a writable segment read-only after relocating it, so it
          // overrides the PT_LOAD around it and ends the search.
          if (s.p_type == PT_GNU_RELRO) return b.proteccion = PROT_READ, 1;
          if (s.p_type == PT_LOAD)
            b.proteccion =
                PROT_READ | (s.p_flags & PF_W ? PROT_WRITE : 0) | (s.p_flags & PF_X ? PROT_EXEC : 0);
        }
        return b.proteccion ? 1 : 0;
      },
      &busqueda);
  return busqueda.proteccion;
}

// The pages stay executable meanwhile: other code shares them.
bool Escribe(void* direccion, const void* datos, size_t tamano) {
  const auto proteccion = Proteccion(direccion, tamano);
  // mprotect wants the start of a page. With pages of 4096 bytes, five bytes at 0x1FFE give 0x1000
  // and a length of 0x1003, which takes in the second page too.
  const size_t enPagina = reinterpret_cast<uintptr_t>(direccion) % static_cast<size_t>(getpagesize());
  void* const pagina = static_cast<char*>(direccion) - enPagina;
  if (!proteccion || mprotect(pagina, enPagina + tamano, *proteccion | PROT_WRITE) != 0) return false;
  std::memcpy(direccion, datos, tamano);
  mprotect(pagina, enPagina + tamano, *proteccion);
  return true;
}

// One compiler fills them with NOPs of one byte, another with longer ones.
bool SonOciosos(std::span<const uint8_t> bytes) {
  while (!bytes.empty()) {
    size_t largo = bytes[0] == 0x90 || bytes[0] == 0x66 || bytes[0] == 0x2E ? 1 : 0;
    if (bytes.size() >= 3 && bytes[0] == 0x0F && bytes[1] == 0x1F) {
      constexpr size_t kDesplazamiento[] = {0, 1, 4, 0};
      // Opcode and ModRM make three, then comes a SIB byte if the low bits are 4, and the
      // displacement. 0F 1F 44 00 00 has 0x44, so 3 + 1 + 1 = 5. Prefixes were counted singly
      // above.
      largo = 3 + ((bytes[2] & 7) == 4) + kDesplazamiento[bytes[2] >> 6];
    }
    if (largo == 0 || largo > bytes.size()) return false;
    bytes = bytes.subspan(largo);
  }
  return true;
}

}  // namespace

bool PatchMemory(const MemModifyEntry& parche) {
  if (parche.tamano == 0 || parche.tamano > 255) return false;
  if (parche.tamano != kLargoLlamada) return Escribe(parche.direccion, parche.datos, parche.tamano);
  // A call counts from its own end: from 0x1000 to 0x1100 it is 0xFB. Here datos is the address to
  // call, and its bytes aren't read.
  const auto distancia = static_cast<int64_t>(reinterpret_cast<uintptr_t>(parche.datos) -
                                              reinterpret_cast<uintptr_t>(parche.direccion) - kLargoLlamada);
  std::array<uint8_t, kLargoLlamada> llamada{0xE8};
  std::memcpy(&llamada[1], &distancia, 4);
  return distancia == static_cast<int32_t>(distancia) &&
         Escribe(parche.direccion, llamada.data(), llamada.size());
}

bool InstallDetour(const TargetHookEntry& entrada) {
  auto* hueco = static_cast<uint8_t*>(entrada.rutina);
  // The closing entry of a table fails here. The range includes the marker, as it isn't known yet
  // whether the routine has one.
  if (!entrada.sustituta || !entrada.original || !Proteccion(hueco, kEndbr64.size() + BYTES_ENGANCHE))
    return false;
  if (std::equal(kEndbr64.begin(), kEndbr64.end(), hueco)) hueco += kEndbr64.size();
  if (!SonOciosos({hueco, BYTES_ENGANCHE})) return false;
  // Six bytes of jump and eight of address reach any place and change no register. BYTES_ENGANCHE
  // has to be at least these 14, or the jump would run into the routine's own code.
  std::array<uint8_t, 14> salto{0xFF, 0x25};  // to the address that stands behind the instruction
  std::memcpy(&salto[6], &entrada.sustituta, sizeof entrada.sustituta);
  *entrada.original = hueco + BYTES_ENGANCHE;
  return Escribe(hueco, salto.data(), salto.size());
}

size_t InstallHookTable(const TargetHookEntry* tabla) {
  size_t hechas = 0;
  while (tabla && InstallDetour(tabla[hechas])) ++hechas;
  return hechas;
}

size_t ApplyMemModifyList(const MemModifyEntry* lista) {
  size_t hechas = 0;
  while (lista && lista[hechas].datos && PatchMemory(lista[hechas])) ++hechas;
  return hechas;
}

}  // namespace kit
