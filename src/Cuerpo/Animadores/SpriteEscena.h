// A flat animation that stands in a scenario: a fire, a puff of smoke, a thing that has no model.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

#include "Cuerpo/Animadores/AspectoGrafico.h"
#include "Cuerpo/Animadores/ItemEscena.h"
#include "Medios/LibreriaGrafica/ModoMezcla.h"

class GEObjetoSprite;
struct Animacion2D;
struct SecuenciaSprite;
enum class IconoExpresion : int32_t;

// Like an animator it runs whether it is seen or not, and takes nothing but Serializa before it is set up.
class SpriteEscena {
 public:
  SpriteEscena();

  // One of these is called, once; then it shows the first frame of the first sequence. False, and reported,
  // when it fails.
  bool Lee(int32_t escenario, const ElementoNotacion& definicion);
  bool CreaRectangulo(int32_t escenario, float radio, float altura, std::string_view fichero,
                      ModoMezcla modo);
  bool CreaPoligono(int32_t escenario, std::span<const Punto2> contorno, float altura,
                    std::string_view fichero, ModoMezcla modo);
  void Serializa(FlujoMemoria& flujo);

  // --- What it shows. A frame that the sequence doesn't have is ignored. ---
  bool PonSecuencia(std::string_view nombre, float fotograma = 0);  // the name without its first two letters
  void PonFotograma(float fotograma);
  float GetFotograma() const { return actual; }
  int NumeroFotogramas() const;
  bool SecuenciaCicla() const;
  bool Avanza(float paso = 0);  // 0: at the file's own speed. True when it has come to its end.

  // --- Where and how ---
  void PonPosicion(const Vector3& donde, int32_t escenario = -1);  // -1: in the one it is in
  void PonPosicionYAngulo(const Vector3& donde, Angulo a);         // unless its place is fixed
  void PonAngulo(Angulo a) { item->angulo = a; }
  void PonEscala(float escala);
  void PonVisible(bool visible) { item->oculto = !visible; }
  void PonCapa(int capa) { item.PonCapa(capa); }
  void PonIconoExpresion(IconoExpresion cual);  // the picture of this moment; it isn't saved
  void PonSoloSilueta();                        // it is never seen, but can be outlined
  bool posicionFija = false;

  GEItemDibujo& GetItem() const { return *item; }
  AspectoGrafico& GetSilueta() { return silueta; }

 private:
  bool Crea(int32_t escenario, std::string_view fichero);
  const SecuenciaSprite& Secuencia() const;
  void Muestra();

  ItemEscena item;
  GEObjetoSprite* figura = nullptr;  // a part of the item
  AspectoGrafico silueta;
  const Animacion2D* animacion = nullptr;
  uint32_t secuencia = 0;
  float actual = 0;
};

void SerializaSprite(FlujoMemoria& flujo, std::unique_ptr<SpriteEscena>& sprite);  // or that there is none
