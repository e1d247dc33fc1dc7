// Decides each tick whether the mission is won or lost: who has to survive and get away, what has to be
// destroyed, which flags give it up or grant it.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "Base/utils/IdTexto.h"
#include "Mision/Intendencia/ReferenciaBicho.h"

class ElementoNotacion;
class ReglasMision;

// The numbers are fixed data.
enum class Desenlace : int32_t {
  FaltanObjetivos,
  FaltanPorHuir,
  VipMuerto,
  VipsCaidos,
  FaltaSubir,  // all are at the way out, but not on board
  Alarma,
  VehiculoDestruido,
  HuidaImposible,
  Abortada,
  Cumplida,
  DueloPerdido,
  DueloGanado,
  Fracasada
};
constexpr size_t kNumDesenlaces = 13;

class FinMision {
 public:
  explicit FinMision(ReglasMision& r) : reglas(r) {}

  void Lee(const ElementoNotacion& seccion);  // without it the mission ends only by its mode
  void Inicia();                              // somebody who is missing turns it off, and is reported
  void Resuelve();                            // after a load
  void Actualiza();
  void AnotaSiGana() const;  // last in a tick: what the rules find achieved as it is won counts, too
  void BichoFueraDeJuego(const Bicho& bicho);
  void Serializa(FlujoMemoria& flujo);

  // Most reasons are told once, and after a delay, in which a graver one takes their place.
  void PideFin(Desenlace motivo);
  bool MisionPerdida() const { return misionPerdida; }
  // It is lost or won, now or in a moment: a saved game would lead only there.
  bool NoValeGuardar() const;
  std::optional<Desenlace> Mostrado() const { return mostrado; }  // the last that the player was told

 private:
  struct Vip {
    ReferenciaBicho quien;
    bool tieneQueHuir;
  };
  struct Objetivo {
    ReferenciaBicho cual;
    bool fuera = false;
  };
  struct Aborto {
    int32_t flag;
    IdTexto texto;
  };
  struct Veredicto {
    bool vipsCaidos = true, vipMuerto = false, vehiculoDestruido = false;
    bool algunoHuido = false, todosHuidos = true, todosEnZona = true;  // of those who have to
    bool vieneAlguno = false;                                          // who isn't there yet
    bool abortado = false, exito = false, objetivosCumplidos = false;
  };

  Veredicto Juzga();
  void JuzgaHuida(Veredicto& v) const;
  bool CaeUnVip() const;
  void Retira(const Veredicto& v);
  void Decide(const Veredicto& v);
  void Gana();
  void Muestra(Desenlace motivo);
  std::string Quienes(Desenlace motivo) const;  // whom it is about, in words

  ReglasMision& reglas;
  std::vector<Vip> vips;
  std::vector<Objetivo> objetivos;
  std::vector<Aborto> abortos;
  std::optional<ReferenciaBicho> vehiculo;
  int32_t zonaHuida = -1, flagConseguido = -1;

  bool activo = false, misionPerdida = false, vipMuerteAvisada = false;
  bool avisoObjetivosArmado = false;  // somebody has been away from the way out since the last time
  IdTexto textoAborto = IdTexto::Ninguno;
  std::array<bool, kNumDesenlaces> pedidos{};
  std::optional<Desenlace> pendiente, mostrado;
  int32_t ticksPendientes = 0;
};
