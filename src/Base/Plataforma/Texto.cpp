#include "Base/Plataforma/Texto.h"

#include <SDL.h>
#include <iconv.h>

#include <algorithm>
#include <cerrno>

#include "Base/Plataforma/Interior.h"

namespace plataforma {

namespace {

bool oriental = false;

const char* Codigo() { return oriental ? "GBK" : "CP1252"; }

// Letters that the game's code lacks, each with the one that stands in for it: two bytes, and one.
constexpr std::string_view kSinAdorno =
    "ąaćcęełlńnśsźzżzĄAĆCĘEŁLŃNŚSŹZŻZ"
    "čcďděeňnřrťtůuČCĎDĚEŇNŘRŤTŮUľlĽL"
    "őoűuŐOŰUđdĐDăașsțtţtĂAȘSȚTŢTğgıişsĞGİIŞS"
    "āaēeėeģgīiįiķkļlĺlņnŕrūuųuĀAĒEĖEĢGĪIĮIĶKĻLĹLŅNŔRŪUŲU";
static_assert(kSinAdorno.size() % 3 == 0);

char SinAdorno(std::string_view utf8) {
  for (size_t i = 0; i < kSinAdorno.size(); i += 3)
    if (utf8.starts_with(kSinAdorno.substr(i, 2))) return kSinAdorno[i + 2];
  return '?';
}

std::string Convierte(const char* a, const char* de, std::string_view texto) {
  // ASCII is the same in every code.
  if (std::all_of(texto.begin(), texto.end(), [](char c) { return (c & 0x80) == 0; }))
    return std::string(texto);
  const iconv_t conversor = iconv_open(a, de);
  if (conversor == reinterpret_cast<iconv_t>(-1)) return std::string(texto);
  std::string salida;
  auto* entrada = const_cast<char*>(texto.data());
  size_t restan = texto.size();
  while (restan > 0) {
    char trozo[256];
    char* hueco = trozo;
    size_t libres = sizeof trozo;
    const bool parado = iconv(conversor, &entrada, &restan, &hueco, &libres) == static_cast<size_t>(-1);
    salida.append(trozo, hueco);
    if (!parado || errno == E2BIG) continue;
    salida += de[0] == 'U' ? SinAdorno({entrada, restan}) : '?';
    do {
      ++entrada;
      --restan;
    } while (restan > 0 && de[0] == 'U' && (*entrada & 0xC0) == 0x80);  // the rest of a UTF-8 character
  }
  iconv_close(conversor);
  return salida;
}

}  // namespace

void PonTextoOriental(bool si) { oriental = si; }
bool TextoOriental() { return oriental; }

size_t LargoCaracter(std::string_view texto) {
  return oriental && texto.size() > 1 && static_cast<uint8_t>(texto[0]) >= 0x80 ? 2 : 1;
}

bool EsUtf8(std::string_view texto) {
  size_t faltan = 0;  // bytes of a character that has begun
  for (const char letra : texto) {
    const auto c = static_cast<uint8_t>(letra);
    const bool sigue = (c & 0xC0) == 0x80;
    if (sigue != (faltan > 0)) return false;
    if (sigue)
      --faltan;
    else if (c >= 0x80 && (c < 0xC2 || c > 0xF4))
      return false;
    else
      faltan = c < 0x80 ? 0 : c < 0xE0 ? 1 : c < 0xF0 ? 2 : 3;
  }
  return faltan == 0;
}

std::string AUtf8(std::string_view texto) { return Convierte("UTF-8", Codigo(), texto); }
std::string DeUtf8(std::string_view utf8) { return Convierte(Codigo(), "UTF-8", utf8); }

std::string DeFichero(std::string_view fichero) {
  if (std::ranges::none_of(fichero, [](char c) { return c & 0x80; })) return std::string(fichero);
  constexpr std::string_view kMarcaUtf8 = "\xEF\xBB\xBF";
  if (fichero.starts_with(kMarcaUtf8)) return DeUtf8(fichero.substr(kMarcaUtf8.size()));
  if (EsUtf8(fichero)) return DeUtf8(fichero);
  // Some oriental words are UTF-8 by chance, but never a whole file.
  if (oriental) return std::string(fichero);
  std::string texto;
  while (!fichero.empty()) {
    const std::string_view linea = fichero.substr(0, std::min(fichero.find('\n'), fichero.size() - 1) + 1);
    fichero.remove_prefix(linea.size());
    // "CAF\xC9\xBB" is UTF-8 by chance: the game has none of its letters.
    const std::string suya = DeUtf8(linea);
    const bool tieneSuyas = std::ranges::any_of(suya, [](char c) { return c & 0x80; });
    texto += tieneSuyas && EsUtf8(linea) ? suya : linea;
  }
  return texto;
}

bool PonPortapapeles(std::string_view texto) {
  return IniciaVideo() && SDL_SetClipboardText(AUtf8(texto).c_str()) == 0;
}

bool LeePortapapeles(std::string& texto) {
  if (!IniciaVideo() || !SDL_HasClipboardText()) return false;
  char* utf8 = SDL_GetClipboardText();
  texto = DeUtf8(utf8);
  SDL_free(utf8);
  return true;
}

}  // namespace plataforma
