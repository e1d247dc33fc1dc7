// Picks, tick by tick, what a scripted ally should attend to.
#pragma once

#include <limits>
#include <optional>

#include "Mundo/Bicho/ReferenciaPosicionBicho.h"

struct ObjetivoAliado {
  enum class Tipo : int32_t { Ninguno, Criatura, Blindado, Atropellador, Disparos, RuidoBlindado, Preso };

  bool EsEnemigo() const { return tipo >= Tipo::Criatura && tipo <= Tipo::Atropellador && quien.GetBicho(); }
  bool EsLugar() const { return tipo == Tipo::Disparos || tipo == Tipo::RuidoBlindado; }
  void Serializa(FlujoMemoria& flujo);

  Tipo tipo = Tipo::Ninguno;
  ReferenciaPosicionBicho quien = {};
  PosicionMundo lugar = {};
};

class ElectorObjetivo {
 public:
  void AsignarDueno(Bicho& bicho) { dueno = &bicho; }
  void Actualizar();  // once a tick, after his eyes and ears
  void Serializa(FlujoMemoria& flujo);

  void AvisarAtacante(const PosicionMundo& lugar, Bicho* atacante);  // these count at the next tick
  void Atropellado(Bicho& vehiculo);

  const ObjetivoAliado& GetObjetivo() const { return objetivo; }
  // Whom he is firing at, so that others choose somebody else; may be null.
  void PonObjetivoActual(Bicho* bicho);

  bool activo = true;  // else those who are running a script are left alone
  bool antitanque = false, compartida = false;
  bool buscarNuevos = true;  // whether new targets count, by ear too
  bool soloCadaveres = false;
  // Farther away nobody counts as an enemy. Not saved: whoever sets it does so again after a load.
  float alcance = std::numeric_limits<float>::infinity();

 private:
  using Tipo = ObjetivoAliado::Tipo;

  ListaReferencias Vistos() const;
  ObjetivoAliado Elige();
  bool EsHostil(const Bicho& otro) const;
  int32_t Tiradores(const Bicho& otro) const;
  float Distancia(const PosicionMundo& lugar) const;  // squared
  bool EnAlcance(const ReferenciaPosicionBicho& otro) const;
  ObjetivoAliado MejorHostil(const ListaReferencias& vistos) const;
  ObjetivoAliado Blindado(const ListaReferencias& vistos) const;
  ObjetivoAliado Oido(Tipo tipo) const;
  ObjetivoAliado Preso(const ListaReferencias& vistos) const;

  Bicho* dueno = nullptr;  // owns the behaviour that owns this
  ObjetivoAliado objetivo, pendiente;
  Ref<Bicho> objetivoActual;
};
