// An animated model that stands in a scenario without being an entity: a prop, a lamp, the leaf of a door.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Cuerpo/Animadores/ItemEscena.h"

class AspectoGrafico;
class GEAnimador3d;
class GEObjetoEsqueleto;

class ObjetoContorno {
 public:
  enum class Sombra : int32_t { Propia, Separada, Ninguna };  // a separate one has a place of its own

  ObjetoContorno();
  ~ObjetoContorno();

  // The new model takes the place of the old one. A file that can't be used is reported, and nothing is seen
  // of it.
  void Carga(int32_t escenario, std::string_view fichero, std::string_view animacion = {},
             Sombra sombra = Sombra::Propia, int capa = kCapaComun);
  void Libera();
  bool Cargado() const { return cuerpo.has_value(); }
  void Serializa(FlujoMemoria& flujo);

  // --- The rest is for one that is loaded ---
  void Actualiza();  // once a tick; an animation that has ended begins again

  void PonPosicion(const Vector3& p) { cuerpo->item->Coloca(p); }
  void PonPosicionSecundaria(const Vector3& p);  // of a separate shadow
  void PonAngulo(Angulo a);
  Angulo GetAngulo() const { return cuerpo->item->angulo; }
  void PonCapa(int capa);
  void PonMarca(bool quieto);  // while it stands still, views keep their pictures of it

  // The room that it takes up.
  void PonPlanoProfundidad(float radio, float altura) { cuerpo->item->plano.PonCilindro(radio, altura); }
  void PonContorno(std::vector<Punto2> puntos, float altura);

  void PonAnimacion(std::string_view nombre);  // from its beginning; the first one for an unknown name
  void PonFrame(float frame);
  bool AnimacionTerminada() const;

  GEAnimador3d& Animador() const { return *animador; }
  GEItemDibujo& Item() const { return *cuerpo->item; }  // the model is its part 0, the outline part 1
  AspectoGrafico& CreaAspecto();                        // its outline, if it has none yet

 private:
  struct Pieza {
    Pieza(int32_t escenario, int capa);
    ItemEscena item;
    GEObjetoEsqueleto* esqueleto;
  };

  void Muestra();

  std::string fichero;
  Sombra sombra = Sombra::Propia;
  bool marca = false;
  std::unique_ptr<GEAnimador3d> animador;
  std::optional<Pieza> cuerpo, sombraAparte;
  std::unique_ptr<AspectoGrafico> aspecto;
};
