// The missions that the game offers, in the order of the campaign, from DATA\MISIONES\MISIONES.DAT.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/IdTexto.h"
#include "Base/utils/NombreMision.h"
#include "Mundo/Perfiles/Dificultad.h"

enum class TipoMision { Principal, Chichinabo, Tutorial };

struct FichaMision {
  NombreMision mision;
  IdTexto idTitulo = IdTexto::Ninguno;
  std::string titulo;
  std::string nota;                   // what it is about, for the list of missions
  std::vector<Nombre32> aliados;      // who takes part
  std::string rolling;                // a recording that is shown in the mission's place, or empty
  PorDificultad<std::string> claves;  // typed in the mission menu, each starts it
  std::string dependeDe;              // a side mission names the one from which it branches off
  std::string ficheroProgreso;        // in the mission's folder: the pictures of the load bar
  int32_t conceptosPuntua = 0;        // which concepts count for the score
  TipoMision tipo = TipoMision::Principal;

  bool EsSecundaria() const { return !dependeDe.empty(); }
  bool EsLeccion() const { return tipo == TipoMision::Tutorial; }
};

// A position is the index in this order. Searches answer -1 when there is none.
class ListaMisiones {
 public:
  void Carga(bool versionDemo, std::string_view listaExtra = {});
  void LeeFichero(std::string_view nombre);  // adds the missions of a list in DATA\MISIONES

  int Numero() const { return static_cast<int>(fichas.size()); }
  const std::vector<FichaMision>& Fichas() const { return fichas; }
  const FichaMision* GetMision(int posicion) const;  // null out of range

  int IndiceDe(const NombreMision& mision) const;
  bool EsLeccion(const NombreMision& mision) const;
  std::string Titulo(const NombreMision& mision) const;  // or else its file's name
  int IndiceDeClave(std::string_view clave) const;       // whatever the letter case
  int PrincipalDesde(int posicion) const;      // the first mission from there on that is no side mission
  int SiguientePrincipal(int posicion) const;  // after a side mission: the one after its own main mission
  int Secundaria(int posicion) const;          // the first side mission that branches off there

 private:
  std::vector<FichaMision> fichas;
};
