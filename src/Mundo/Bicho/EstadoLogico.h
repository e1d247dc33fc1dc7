// How a creature has placed its body: standing, kneeling, lying, at a window, behind cover.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Bicho/CodigosBicho.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;

enum class Postura : int32_t {
  Normal,
  Arrodillado,
  Tumbado,
  VentanaAbajo,
  VentanaLateral,
  Agachado,  // on all fours: it crawls
  ParapetadoAbajo,
  ParapetadoLateral,
  ParapetadoDePie,
  MediaAltura,
  VigilandoVentana,
  BuscandoEnVentana,
};
inline constexpr int kNumPosturas = 12;

// What the creature means to do with its body; EstadoFisico is what its motor does. A change is asked for,
// and applied or taken back once the motor has tried it.
class EstadoLogico {
 public:
  explicit EstadoLogico(Bicho& bicho) : dueno(bicho) {}

  static std::string_view Nombre(Postura postura);                   // "INVALIDO" for a number that is none
  static std::optional<Postura> PorNombre(std::string_view nombre);  // compared exactly
  // The key ESTADO_LOGICO. Without it the posture stays as it is; false for a word that names none.
  static bool Lee(const ElementoNotacion* definicion, Postura& postura);
  static bool EsEstadoVentana(Postura postura);
  static EstadoFisico PosturaMotor(Postura postura);
  static float AlturaDeEstado(Postura postura);  // of the body

  Postura Actual() const { return actual; }
  Bicho* Objeto() const { return objeto; }  // the window or the cover that it refers to
  bool Cambiando() const { return cambiando; }
  bool EnVentana() const { return EsEstadoVentana(actual); }
  float AlturaOjos() const;

  void PideEstado(Postura postura, Bicho* objeto = nullptr);
  void AplicaEstado();
  void RevierteEstado();
  void CambiaEstado(Postura postura, Bicho* objeto = nullptr);  // at once

  // --- The ids of the animations that go with it; -1 where there is none ---
  struct AnimacionesArma {
    int32_t desenfundar = -1, disparar = -1, enfundar = -1;
  };
  AnimacionesArma FilaArma() const;
  AnimacionesArma FilaArmaVentana() const;  // of its double on the other side of a window
  int32_t AnimHerido() const;
  int32_t AnimMuerte() const;
  static int32_t AnimQuieto(int32_t muerte);  // the pose that this death ends in

  void Serializa(FlujoMemoria& flujo);

  int32_t arma = 0;  // the kind of weapon that it has selected, 1 to 21; 0 for none

 private:
  Bicho& dueno;
  Postura actual = Postura::Normal, pendiente = Postura::Normal;
  Ref<Bicho> objeto, objetoPendiente;
  bool cambiando = false;
};
