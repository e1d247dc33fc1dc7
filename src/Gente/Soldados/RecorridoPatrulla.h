// Walks one creature along its written routes, stop by stop.
#pragma once

#include "Gente/Criaturas/GestorMovimiento.h"
#include "Mundo/Caminos/BancoRutas.h"

// It drives the movement manager from Reanuda to Pausa; in between nobody else should.
class RecorridoPatrulla {
 public:
  explicit RecorridoPatrulla(GestorMovimiento& gestor) : movimiento(gestor) {}

  // The element PATRULLAJE, which may be absent. One bad route in it leaves the creature without any.
  void Lee(const ElementoNotacion* patrullaje);
  void PonRuta(const RutaPredefinida& ruta);  // walks this route alone, and only as often as it says
  void SetBicho(Bicho& b) { bicho = &b; }
  // In place of a soldier's. It isn't saved.
  void SetParametrosPatrulla(uint32_t flags, Movilidad movilidad) {
    ajena = {.movilidad = movilidad, .flags = flags};
  }
  void Serializa(FlujoMemoria& flujo);

  bool TieneRuta() const { return cursor.ruta != nullptr; }
  bool HaAcabado() const { return estado == Estado::Acabado; }

  void Reanuda();  // goes back to where it was paused, and does again what it was doing there
  void Pausa();
  void Actualiza();  // once a tick

 private:
  enum class Estado : int32_t { Parado, Acabado, Andando, Esperando, Ocupado, Posando, Volviendo, APosar };

  void SiguientePaso();
  bool EjecutaPaso();  // false when there is nothing to do for it
  bool VaALaAjena() const;
  Marcha MarchaDeRuta() const;
  bool VeA(const PosicionMundo& lugar);
  bool SeColoca();  // as he stood; false when he does already
  bool Ocupa(Estado nuevo);

  bool Ejecuta(const rutina::Nada&) { return false; }
  bool Ejecuta(const rutina::IrAPunto& paso);
  bool Ejecuta(const rutina::Esperar& paso);
  bool Ejecuta(const rutina::Encararse& paso);
  bool Ejecuta(const rutina::IrATransfer& paso);
  bool Ejecuta(const rutina::LanzarTrigger& paso);
  bool Ejecuta(const rutina::EnlazarConRuta& paso);
  bool Ejecuta(const rutina::PoseCostumbrista& paso);
  bool Ejecuta(const rutina::PoseRepetida& paso);
  bool Ejecuta(const rutina::Agacharse&) { return Toma(Postura::Agachado); }
  bool Ejecuta(const rutina::Encorvarse&) { return Toma(Postura::MediaAltura); }
  bool Ejecuta(const rutina::Levantarse&) { return Toma(Postura::Normal); }
  bool Ejecuta(const rutina::Arrodillarse&) { return Toma(Postura::Arrodillado); }
  bool Ejecuta(const rutina::Bucear&) {
    movimiento.Sumergirse();
    return Ocupa(Estado::Ocupado);
  }
  bool Ejecuta(const rutina::Emerger&) {
    movimiento.Emerger();
    return Ocupa(Estado::Ocupado);
  }
  bool Toma(Postura postura);
  void Posa();

  GestorMovimiento& movimiento;
  Bicho* bicho = nullptr;  // owns the behaviour that owns this
  std::optional<PeticionCamino> ajena;
  BancoRutas banco;
  CursorRuta cursor;
  bool rutaUnica = false;
  Estado estado = Estado::Parado;
  PosicionMundo regreso;  // nowhere unless it has been paused
  // How he stood there, unless he was on his way.
  bool quieto = false;
  Angulo angulo = 0;
  Postura postura = Postura::Normal;
  float velocidad = 4;
  rutina::Modo modo = rutina::Modo::Andando;
  int32_t repeticiones = 0, ticksPose = 0;
};
