// Keeps a walker's body and model in step with what it does: its height, how deep it wades, how it lies on a
// slope, how an animal's spine bends.
#pragma once

#include <array>

#include "Cuerpo/Animadores/Articulacion.h"
#include "Cuerpo/Peaton/Calculos.h"
#include "Cuerpo/Peaton/Plomada.h"
#include "Cuerpo/Peaton/TablaTransicionesPostura.h"

class MotorPeaton::Cuerpo : Unidad {
 public:
  using Unidad::Unidad;

  // The heights below which a model is seen through water.
  static constexpr int32_t kSinRecorte = 0, kRecorteNadando = 1, kRecorteOrilla = 7;

  void AjustaCuerpo(const FilaPostura& fila);
  void ActualizaModelo();
  void ActualizaPlomada();
  void EnderezaModelo();
  void SetGiroArticulado(bool gira);

  bool LeeTorsion(const ElementoNotacion& definicion);
  void ActualizaTorsion();
  void ApuntaTorsion(const Vector3& punto);      // its body rises or sinks towards this point
  std::optional<AnimAvance> NadoAnimal() const;  // none for people
  std::optional<AnimAvance> BuceoAnimal() const;

  void Serializa(FlujoMemoria& flujo);

 private:
  enum class TipoTorsion : int32_t { Ninguna, Morsa, Cocodrilo };
  enum Segmento { kRaiz, kPecho, kCuello, kCola1, kNumSegmentos = kCola1 + 4 };

  void InclinaSegunSuelo();

  std::optional<Plomada> plomada;
  TipoTorsion tipoTorsion = TipoTorsion::Ninguna;
  std::array<Articulacion, kNumSegmentos> torsion;
};
