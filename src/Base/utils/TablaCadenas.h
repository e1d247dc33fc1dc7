// The texts that the player reads, by ids of four characters.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "Base/utils/IdTexto.h"

// A line holds an id, one blank and the text; a "#" ends the text. Of several lines with one id the first
// counts.
class TablaCadenas {
 public:
  // Replaces the contents; false, and empty, when the file can't be read.
  bool Carga(std::string_view nombre);
  void Lee(std::string_view fichero);
  void Anade(IdTexto id, std::string_view texto) { textos.emplace(id, texto); }
  void Vacia() { textos.clear(); }

  // A single blank for an unknown id. The text lives as long as the table's contents.
  const std::string& GetTexto(IdTexto id) const;
  const std::string& GetTextoPorClave(std::string_view id) const { return GetTexto(IdTextoDe(id)); }
  std::string GetTextoO(std::string_view id, std::string_view siFalta) const {
    return std::string(Tiene(IdTextoDe(id)) ? GetTextoPorClave(id) : siFalta);
  }
  bool Tiene(IdTexto id) const { return textos.contains(id); }

 private:
  std::unordered_map<IdTexto, std::string> textos;
};

extern TablaCadenas* tablaCadenas;  // the whole game's; a mission has one of its own
