// The commonest course of an action: go up to an entity, turn to it, make a gesture, and in that take effect.
#pragma once

#include <array>
#include <optional>

#include "Base/utils/Tipos.h"
#include "Gente/Acciones/AccionFases.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/MarcasIndefenso.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Bicho/TipoRuido.h"

struct FilaActuar {
  // The actor's gestures: upright, crouched, and these two over somebody who lies. For a missing one the
  // first is played.
  using Gestos = std::array<IdAnimacion, 4>;
  static constexpr Gestos De(IdAnimacion dePie, IdAnimacion agachado = kSinAnimacion) {
    return {dePie, agachado, dePie, agachado};
  }

  FilaAccion accion;
  Gestos gestos = De(kSinAnimacion);
  // To the entity, with the actor: when the gesture begins, at its effect, and when it is broken off between.
  std::optional<CodigoMensaje> alEmpezar = {}, efecto = {}, alRomperse = {};
  std::optional<TipoImpacto> impacto = {};
  TipoRuido ruido = TipoRuido::Ninguno;  // the noise that the effect makes
  // The animations of getting down before the gesture, and up again after it.
  IdAnimacion antes = kSinAnimacion, despues = kSinAnimacion;
  uint64_t marcas = 0;  // if any, the entity has to bear one of them until the effect
};

// The effect comes at the gesture's first time mark, or half-way through one without marks. From the start of
// the gesture until then no order interrupts it.
class AccionActuar : public AccionFases {
 public:
  void Actualizar() override;

 protected:
  explicit AccionActuar(const FilaActuar& f) : AccionFases(f.accion), fila(f) {}

  void Empieza() override;
  void Deshace() override;
  virtual void HazEfecto(Bicho& objetivo);  // does what the action's row says
  virtual IdAnimacion Gesto(const Bicho& objetivo) const;
  void EmpiezaGesto(Bicho& objetivo);
  virtual void AlEmpezar(Bicho&) { Avisa(fila.alEmpezar); }  // as the gesture begins

 private:
  void Avisa(std::optional<CodigoMensaje> codigo) const;
  bool Procede(const Bicho& objetivo) const;

  const FilaActuar& fila;
};

// An action that is nothing but its row.
template <const FilaActuar& Fila>
struct AccionDeFila final : AccionActuar {
  AccionDeFila() : AccionActuar(Fila) {}
};

inline constexpr FilaActuar kInteractuar{.accion = {IdAccion::Interactuar},
                                         .efecto = CodigoMensaje::INTERACTUAR};
inline constexpr FilaActuar kReparar{.accion = {IdAccion::Reparar},
                                     .gestos = FilaActuar::De(ANIM_REPARAR_COCHE),
                                     .efecto = CodigoMensaje::REPARADO};
inline constexpr FilaActuar kUsarRadio{.accion = {.id = IdAccion::UsarRadio, .clasesUsables = kUsoRadio},
                                       .gestos = FilaActuar::De(ANIM_HABLAR_WALKIE),
                                       .efecto = CodigoMensaje::ACTUA_SOBRE};
inline constexpr FilaActuar kDesactivarDetonador{
    .accion = {.id = IdAccion::DesactivarDetonador, .capacidades = EstadoPersonaje::kDesactivaDetonadores},
    .gestos = FilaActuar::De(ANIM_DESACTIVAR_EXPLOSIVO),
    .efecto = CodigoMensaje::ACTUA_SOBRE};
inline constexpr FilaActuar kAmordazar{
    .accion = {.id = IdAccion::Amordazar, .capacidades = EstadoPersonaje::kAmordaza},
    .gestos = FilaActuar::De(ANIM_AMORDAZAR),
    .efecto = CodigoMensaje::AMORDAZAR,
    .marcas = kMarcasSinSentido};
inline constexpr FilaActuar kLiberarChusma{
    .accion = {.id = IdAccion::LiberarChusma, .capacidades = EstadoPersonaje::kPelea},
    .gestos = FilaActuar::De(ANIM_LIBERAR),
    .efecto = CodigoMensaje::DESATAR};
inline constexpr FilaActuar kRomperCuello{
    .accion = {IdAccion::RomperCuello},
    .gestos = FilaActuar::De(ANIM_ROMPER_CUELLO, ANIM_ROMPER_CUELLO_EN_TIERRA),
    .alEmpezar = CodigoMensaje::AGARRADO,
    .alRomperse = CodigoMensaje::LIBERADO,
    .impacto = TipoImpacto::Degollado};
inline constexpr FilaActuar kAtontar{
    .accion = {.id = IdAccion::Atontar, .capacidades = EstadoPersonaje::kPelea},
    .gestos = {ANIM_ATONTAR, ANIM_ATONTAR_EN_TIERRA, ANIM_ATONTAR_ENEMIGO_EN_TIERRA,
               ANIM_ATONTAR_EN_TIERRA_A_EN_TIERRA},
    .efecto = CodigoMensaje::ATONTAR,
    .ruido = TipoRuido::ATNT};

using AUAtontar = AccionDeFila<kAtontar>;
using AUInteractuar = AccionDeFila<kInteractuar>;
using AUReparar = AccionDeFila<kReparar>;
using AUUsarRadio = AccionDeFila<kUsarRadio>;
using AUDesactivarDetonador = AccionDeFila<kDesactivarDetonador>;
using AUAmordazar = AccionDeFila<kAmordazar>;
using AULiberarChusma = AccionDeFila<kLiberarChusma>;
using AURomperCuello = AccionDeFila<kRomperCuello>;
