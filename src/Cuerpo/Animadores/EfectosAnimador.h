// What goes with an animation besides the model: blood, bubbles, splashes, smoke and flames at its nodes.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "Cuerpo/Animadores/DefinicionAnimacion.h"

class Animador;
class EfectoBurbujas;
class EfectoFuego;
class EfectoLanzallamas;
class EfectoParticulas;
class EfectoSangre;
class ItemEscena;

// Only to be seen: nothing in the game depends on them, and they aren't saved. An animator has one of these
// from its first effect on.
class EfectosAnimador {
 public:
  explicit EfectosAnimador(const Animador& a);
  ~EfectosAnimador();

  void AlCambiarDefinicion();
  void Actualiza();  // once a tick, after the animation has advanced
  void CambiaEscenario();

  // Nothing while it bleeds already, or when the game shows no blood.
  void IniciaSangre(DefinicionAnimacion::Sangre cual);
  void PonQuemandose(bool arde);

 private:
  using Particulas = std::unique_ptr<EfectoParticulas>;

  // The effects of the animator's present state.
  bool Es(uint32_t opcion) const;
  int32_t Marca(std::string_view nombre) const;
  Vector3 Nodo(int nodo) const;
  Vector3 Nodo(std::string_view nodo) const;
  Vector3 Delante(float cuanto, float arriba = 0) const;

  template <class T>
  void Muestra(size_t parte, std::shared_ptr<T>& hueco, std::shared_ptr<T> efecto);  // null takes it away
  Particulas CreaParticulas(size_t emisores, float radio, float altura) const;
  void Sigue(EfectoParticulas& efecto, const Vector3& donde) const;
  void DejaAcabar(Particulas& efecto) const;

  void Salpica(EfectoParticulas& efecto, size_t i, std::string_view marca, const Vector3& donde,
               bool suave = false) const;

  void ActualizaSangre();
  void ActualizaBurbujas();
  void ActualizaBurbujasSuperficie();
  void ActualizaSoplete();
  void ActualizaChapoteo();
  void ActualizaChapoteoOrilla();
  void ActualizaChapoteoRemo();
  void ActualizaHumo();
  void ActualizaLanzallamas();
  void ActualizaChorro();
  void ActualizaQuemado();
  void DisparaBazooka() const;

  const Animador& animador;  // owns them
  std::shared_ptr<EfectoSangre> sangre;
  std::shared_ptr<EfectoBurbujas> burbujas;
  std::shared_ptr<EfectoLanzallamas> quemado;
  std::shared_ptr<EfectoFuego> chorro;
  std::unique_ptr<ItemEscena> itemChorro;
  Particulas burbujasSuperficie, soplete, chapoteo, chapoteoOrilla, chapoteoRemo, humo;
  Vector3 derivaBurbujas;  // a tick, on the surface: they follow the diver slowly
  int refrescoBurbujas = 0;
};
