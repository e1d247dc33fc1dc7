// The players' profiles and the current difficulty, kept in OUTPUT\PERFILES.DAT. Every change is written at
// once, aside; what can't be is tried again with the next one, with each mission, and at the end.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Mundo/Perfiles/ProgresoPerfil.h"

// Operations on an id that no profile has do nothing.
class GestorPerfiles {
 public:
  explicit GestorPerfiles(const ListaMisiones& l) : lista(l) {}
  void Termina();  // with the program: tries once more to write what couldn't be written

  // A start without usable profiles gets one, with the saved games that are there; a file that doesn't read
  // whole is kept under another name.
  void Inicia();

  const ListaMisiones& Misiones() const { return lista; }

  const std::vector<ProgresoPerfil>& Perfiles() const { return perfiles; }
  const ProgresoPerfil* BuscaPorId(int id) const;  // null when there is none
  int IdDe(std::string_view nombre) const;         // in any letter case; -1 when no profile has that name

  int CreaPerfil(std::string_view nombre);  // its id
  void BorraPerfil(int id);
  void Renombra(int id, std::string_view nombre);
  void PonPrimero(int id);  // in Perfiles()

  Dificultad GetDificultad() const { return impuesta.value_or(dificultad); }
  void SetDificultad(Dificultad d);
  // For as long as a recording is shown or a network game runs. What is set meanwhile, as by a loaded game,
  // holds as long, and the player's own is neither changed nor written.
  void ImponeDificultad(std::optional<Dificultad> d) { impuesta = d; }
  void SetDificultadPerfil(int id, Dificultad d);

  void MarcaMision(int id, const NombreMision& mision);  // the profile has begun this mission
  void RegistraResultado(int id, const NombreMision& mision, const ResultadoMision& resultado,
                         const std::optional<NombreMision>& siguiente);
  void MarcaRecogido(int id, int cosa);  // a thing that is collected for good
  void DescribeRapidaRed(int id, std::string_view idGuardada, std::string_view mision);
  void DescribeSlot(int id, int slot, const ProgresoPerfil::Textos& textos);
  void MarcaRapidaGanada(int id, const NombreMision& mision);  // none: he plays on from it, or has a new one

 private:
  int Crea(int id, std::string_view nombre);
  ProgresoPerfil* Busca(int id) { return const_cast<ProgresoPerfil*>(BuscaPorId(id)); }
  bool Lee();
  void Graba();

  const ListaMisiones& lista;
  std::vector<ProgresoPerfil> perfiles;
  int siguienteId = 0;
  Dificultad dificultad = Dificultad::Facil;
  std::optional<Dificultad> impuesta;
  bool sinGrabar = false;  // the file lacks the last changes
};

extern GestorPerfiles* gestorPerfiles;
