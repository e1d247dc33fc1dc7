// Which letter works which of the panel's buttons: what the player changes, and the key map that comes of it.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "Base/utils/IdTexto.h"
#include "Medios/LibreriaGrafica/BancoGRL.h"

class ElementoNotacion;

// Who has a button.
enum DuenoBoton : uint32_t {
  kDeGrupo = 0x1,
  kDeCantora = 0x2,
  kDeFrancotirador = 0x4,
  kDeLanchero = 0x8,
  kDeConductor = 0x10,
  kDeEspia = 0x20,
  kDeRatero = 0x40,
  kDeArtificiero = 0x80,
  kDeBrevane = 0x100,
  kDeAliados = 0x200,
  kDeTodos = 0x1FE  // of the squad
};

struct BotonConfigurable {
  std::string orden;
  const Grafico* grafico = nullptr;
  IdTexto idAyuda = IdTexto::Ninguno;
  uint32_t duenos = 0;
  int grupo = -1;  // buttons that are never there together share a letter
  char letra = 0;  // 0: none
};

class ConfiguracionTeclas {
 public:
  // The panel's buttons that have a picture and an owner and no fixed key; none when its files are missing.
  // Their letters are the player's, or else the game's own.
  void Carga(bool delJugador = true);

  const std::vector<BotonConfigurable>& Botones() const { return botones; }
  std::vector<int> Grupos() const;  // those with a button, in order
  char Letra(int grupo) const;
  bool LaTieneOtro(int grupo, char letra) const;

  // Another group that has the letter gets this one's in exchange.
  void Asigna(int grupo, char letra);

  // The game's own map with these letters, as the player's. It reads at once; despues hears whether it could
  // be written.
  void Guarda(std::function<void(bool)> despues) const;

 private:
  void LeeBoton(const ElementoNotacion& descripcion, const ElementoNotacion& graficos,
                const ElementoNotacion& mapeado, const ElementoNotacion& grupos);
  const Grafico* BuscaGrafico(const ElementoNotacion& graficos, std::string_view juego);
  std::string Enlaces(const ElementoNotacion& plantilla) const;
  bool EstaCedida(char letra, const ElementoNotacion& plantilla) const;  // to a button that gets it only here

  // Commands without such a button, which go by the letter of their group.
  struct Seguidora {
    std::string orden;
    int grupo;
  };

  BancoGRL librerias;
  std::vector<BotonConfigurable> botones;
  std::vector<Seguidora> seguidoras;
};
