// What the notebook and the album share: a book over the mission, whose pages the player turns.
#pragma once

#include "Medios/Ventanas/V_Ventana.h"

class VentanaPaginas : public V_Ventana {
 public:
  // The screen with the book comes up, and goes.
  virtual void Entra() {}
  virtual void Sale() {}

  virtual int NumPaginas() const = 0;
  int GetPagina() const { return pagina; }  // -1: none

  void ProcesaRaton(const EventoInput& evento) override;
  bool ProcesaTecla(const EventoInput& evento) override;

 protected:
  enum class Mando { Anterior, Siguiente, Cierra };
  static Rect Sitio(Mando mando);
  bool Sirve(Mando mando) const;
  bool Senalado(Mando mando) const;
  void PintaMando(const AreaDibujo& area, Mando mando) const;  // draws a button as a text
  virtual void PonPagina(int nueva) { pagina = nueva; }

  int pagina = 0;
  PuntoEntero2 puntero;

 private:
  void Usa(Mando mando);
};
