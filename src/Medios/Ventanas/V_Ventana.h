// A window inside the game's picture: a rectangle that draws itself, its child windows, and what a person
// does to it.
#pragma once

#include <string>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Base/utils/Tipos.h"
#include "Medios/Input/EventoInput.h"

class AreaDibujo;
class Area;
class Bicho;

// Whoever makes a window owns it; the tree only points at it, and a window that ends takes itself out. A
// higher level lies above a lower one; of two equal levels the one added last. Events carry positions
// relative to the window that gets them.
class V_Ventana : public Referible {
 public:
  V_Ventana() = default;
  explicit V_Ventana(const Rect& r, int nivelInicial = 0) : nivel(nivelInicial), rect(r) {}
  virtual ~V_Ventana();

  void AnadeHija(V_Ventana& hija);
  void QuitaHija(V_Ventana& hija);
  V_Ventana* Padre() const { return padre; }

  const Rect& GetRect() const { return rect; }  // relative to the parent
  virtual void SetRect(const Rect& r) { rect = r; }
  PuntoEntero2 Origen() const;  // its top-left corner on the screen

  // The parent's area; an override draws itself into its own part of that first and calls this one last.
  virtual void Pinta(const AreaDibujo& areaPadre);
  virtual void Actualiza();  // once a frame, the children too

  // The top-most child at a point, or null.
  V_Ventana* HijaEnPunto(int x, int y) const;
  virtual bool ContienePunto(int /*x*/, int /*y*/) const { return true; }  // within its rectangle

  virtual void RatonEntra() {}
  virtual void RatonSale() {}
  virtual void ProcesaRaton(const EventoInput& evento);            // to the child at the point
  virtual bool ProcesaTecla(const EventoInput&) { return false; }  // whether it was taken
  virtual bool ProcesaMando(const EventoInput&) { return false; }
  virtual bool PierdeCaptura() { return false; }

  virtual int GetCursor(int x, int y) const;  // 0: the plain one
  virtual std::string GetTextoAyuda(int x, int y) const;
  virtual std::string GetTexto() const { return {}; }  // the notebook's page about it

  struct Cosa {
    Bicho* bicho = nullptr;
    Area* area = nullptr;
  };
  virtual Cosa ConviertePunto(int x, int y) const;  // what of the world stands there

  int nivel = 0;
  bool visible = true;  // an invisible window has no children on the screen either

 protected:
  AreaDibujo SuParte(const AreaDibujo& areaPadre) const;

  Rect rect;

 private:
  V_Ventana* padre = nullptr;
  std::vector<V_Ventana*> hijas;
};
