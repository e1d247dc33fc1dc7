// What the squad's characters say to the player. Only heard: nothing in the world depends on it.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Bicho/Avisos/Voz.h"

class Bicho;
class ElementoNotacion;

class TablaVoces {
 public:
  static constexpr int kRanuras = 17;
  struct Personaje {
    std::string_view nombre;
    int ranura;
  };

  ~TablaVoces() { Para(); }

  void Carga(std::span<const Personaje> personajes);  // without the file nobody has a voice
  // False when it has no voice.
  bool CargaPersonaje(const ElementoNotacion& raiz, std::string_view nombre, int ranura);

  // The next line of that kind in the voice of a slot, -1 for none; it cuts the last one short. Where the
  // voice lacks a cautious line, one for a group or an alternative one, the plain line serves.
  void Reproduce(const Bicho& bicho, int ranura, TipoVoz tipo, bool precavido = false, bool multiple = false,
                 bool alternativa = false);
  // False while the same would be said again too soon: by this one, or with deCualquiera by anybody.
  bool DebeReproducir(const Bicho& bicho, TipoVoz tipo, bool deCualquiera) const;
  bool EnCurso() const { return cuenta > 0 && cuenta < kTicksLinea / 2; }
  void Actualiza() { cuenta -= cuenta > 0; }  // once a tick
  void Para();
  bool Sonando() const;

 private:
  static constexpr int kTicksLinea = 100;
  static constexpr size_t kTipos = static_cast<size_t>(TipoVoz::Ninguna);

  struct Lineas {
    std::vector<std::string> ficheros;
    size_t siguiente = 0;
  };
  Lineas& Celda(int ranura, TipoVoz tipo, bool precavido, bool multiple, bool alternativa);

  std::vector<Lineas> celdas = std::vector<Lineas>(kRanuras * kTipos * 8);
  TipoVoz tipoSonando = TipoVoz::Ninguna;
  Ref<const Bicho> hablante;
  uint32_t stream = 0;
  int cuenta = 0;
};

// Short phrases that are heard where somebody stands; those of one key take turns.
class FrasesBicho {
 public:
  static constexpr int kClaves = 12;
  void Reproduce(const Bicho* bicho, int clave);  // nothing for null or an unknown key

 private:
  std::array<size_t, kClaves> siguientes{};
};
