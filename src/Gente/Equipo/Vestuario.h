// What a player's character wears, what soldiers take him for in it, and how he loses it.
#pragma once

#include "Base/utils/ListaCircular.h"
#include "Mundo/Bicho/DatosAliado.h"

class Bicho;
class ComporUsuario;
class FlujoMemoria;
struct DatosTraje;

// One suit at a time, which stays in his backpack; under it he may have the squad's own snow suit on.
class Vestuario {
 public:
  explicit Vestuario(ComporUsuario& c) : compor(c) {}

  void PonerTraje(Bicho& nuevo);
  void QuitarTraje();  // takes off the outer suit
  void Delata();       // he loses the suit, and flickers between it and his own looks
  void Actualiza();    // once a tick, after his record is refreshed
  void Serializa(FlujoMemoria& flujo);

  TipoTraje GetTipo() const { return tipo == TipoTraje::Ninguno && deNieve ? TipoTraje::NieveAliado : tipo; }
  bool Abrigado() const {
    return abriga || deNieve || tipo == TipoTraje::Buzo || tipo == TipoTraje::VestidoCantora;
  }

 private:
  Bicho& Dueno() const;
  bool EsEspia() const;
  void Disfraza(bool si, int32_t grado);
  void Muestra(int32_t cual) const;
  bool SeDelata() const;
  void Gasta(DatosTraje& datos);

  ComporUsuario& compor;
  Ref<Bicho> traje;
  TipoTraje tipo = TipoTraje::Ninguno;
  bool abriga = false, deNieve = false;
  int32_t aspecto = 0, aspectoNieve = 0;
  int32_t parpadeo = 0;  // ticks
};
