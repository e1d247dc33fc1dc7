#include "kit/Kernel/Diccionarios.h"

#include <algorithm>
#include <charconv>
#include <cstdio>

#include "Base/utils/Tipos.h"
#include "kit/Kit.h"

namespace kit {

namespace {

constexpr size_t kMaxLinea = 999, kMaxDiccionarios = 10, kMaxBytes = 1'000'000, kMaxRecuerdos = 50;

std::string_view SinCola(std::string_view texto) {
  return texto.substr(0, texto.find_last_not_of(" \t\r\n") + 1);
}

std::string Escapa(std::string_view texto) {
  std::string escapado;
  for (const char letra : texto) {
    const auto c = static_cast<uint8_t>(letra);
    char escape[16] = {letra};
    if (c < ' ' || c == 127) std::snprintf(escape, sizeof escape, "(:0x%02X:)", c);
    escapado += escape;
  }
  return escapado;
}

}  // namespace

std::string_view TomaLinea(std::string_view& texto, std::string_view final) {
  std::string_view linea = texto.substr(0, kMaxLinea);
  if (const size_t fin = linea.find(final); fin != linea.npos) linea = linea.substr(0, fin + final.size());
  texto.remove_prefix(linea.size());
  return SinCola(linea);
}

std::optional<std::string> BuscaTraduccion(std::string_view diccionario, std::string_view escapado) {
  while (!diccionario.empty()) {
    const std::string_view linea = TomaLinea(diccionario, "\r\n");
    if (linea.starts_with(';') || linea.starts_with(kFlecha) || !IgualSinCaja(linea, escapado)) continue;
    const std::string_view traduccion = TomaLinea(diccionario, "\r\n");
    if (!traduccion.starts_with(kFlecha)) break;
    return std::string(traduccion);
  }
  return std::nullopt;
}

std::string Unescape(std::string_view texto) {
  constexpr size_t kLargo = 8;
  std::string claro;
  while (!texto.empty()) {
    uint8_t byte = 0;
    const bool escape = texto.size() >= kLargo && texto.starts_with("(:0x") && texto.substr(6, 2) == ":)" &&
                        std::from_chars(&texto[4], &texto[6], byte, 16).ptr == &texto[6];
    claro += escape ? static_cast<char>(byte) : texto[0];
    texto.remove_prefix(escape ? kLargo : 1);
  }
  return claro;
}

std::string_view Diccionarios::LoadDictionary(std::string_view nombre) {
  for (const Cargado& c : cargados)
    if (IgualSinCaja(c.nombre, nombre)) return c.texto;
  const auto bytes = cargados.size() < kMaxDiccionarios ? ficheros.Lee(nombre) : std::nullopt;
  if (!bytes || bytesCargados + bytes->size() >= kMaxBytes) return {};
  bytesCargados += bytes->size();
  cargados.push_back({std::string(nombre), ComoTexto(*bytes)});
  return cargados.back().texto;
}

std::optional<std::string> Diccionarios::TranslateText(std::string_view texto, std::string_view diccionario) {
  const std::string escapado(SinCola(Escapa(texto)));
  if (escapado.size() < 2) return std::nullopt;
  auto recuerdo = std::ranges::find(recuerdos, escapado, &Recuerdo::texto);
  if (recuerdo == recuerdos.end()) {
    if (recuerdos.size() == kMaxRecuerdos) recuerdos.pop_front();
    recuerdo =
        recuerdos.insert(recuerdos.end(), {escapado, BuscaTraduccion(LoadDictionary(diccionario), escapado)});
  }
  if (!recuerdo->traduccion) return std::nullopt;
  return Unescape(*recuerdo->traduccion);
}

std::optional<std::string> Diccionarios::TranslateOrMark(std::string_view texto,
                                                         std::string_view diccionario) {
  const auto esPar = [](char a, char b) {
    const auto fila = static_cast<uint8_t>(a);
    return ((fila >= 0xA1 && fila <= 0xA9) || (fila >= 0xB0 && fila <= 0xF7)) && EsMitad(b);
  };
  if (std::ranges::adjacent_find(texto, esPar) == texto.end()) return TranslateText(texto, diccionario);
  return std::string(kFlecha).append(texto);
}

}  // namespace kit
