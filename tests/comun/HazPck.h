// Packs a tree of files into an archive, each folder's list right after its own record.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

struct CarpetaPck {
  std::string nombre;
  std::map<std::string, std::string> ficheros;
  std::vector<CarpetaPck> carpetas;
};

inline std::string RegistroPck(std::string nombre, uint32_t tipo, uint32_t longitud, uint32_t donde) {
  nombre.resize(36);
  for (const uint32_t valor : {tipo, longitud, donde})
    for (int i = 0; i < 4; ++i) nombre += static_cast<char>(valor >> 8 * i);
  return nombre;
}

inline std::string HazPck(const CarpetaPck& raiz) {
  constexpr uint32_t kFichero = 0, kCarpeta = 1, kFinal = 255;
  const auto registros = [](auto&& yo, const CarpetaPck& c) -> uint32_t {
    uint32_t n = static_cast<uint32_t>(c.ficheros.size()) + 2;
    for (const CarpetaPck& hija : c.carpetas) n += yo(yo, hija);
    return n;
  };
  const uint32_t principioDatos = registros(registros, raiz) * 48;
  std::string lista, datos;
  const auto escribe = [&](auto&& yo, const CarpetaPck& c) -> void {
    lista += RegistroPck(c.nombre, kCarpeta, 0, static_cast<uint32_t>(lista.size()) + 48);
    for (const CarpetaPck& hija : c.carpetas) yo(yo, hija);
    for (const auto& [nombre, bytes] : c.ficheros) {
      lista += RegistroPck(nombre, kFichero, static_cast<uint32_t>(bytes.size()),
                           principioDatos + static_cast<uint32_t>(datos.size()));
      datos += bytes;
    }
    lista += RegistroPck("", kFinal, 0, 0);
  };
  escribe(escribe, raiz);
  return lista + datos;
}
