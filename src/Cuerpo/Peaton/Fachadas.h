// On the face of a building: over it and round its corners (Fachadas.cpp), onto it and off it
// (FachadasAcceso.cpp).
#pragma once

#include <optional>

#include "Cuerpo/Peaton/Unidad.h"
#include "Mundo/Geometria/DatosFachada.h"

// Anybody may ask for what is public. While the motor is locked, such requests are ignored.
class MotorPeaton::Fachadas : Unidad {
 public:
  using Unidad::Unidad;

  // --- Getting on ---
  void PegateDesdeAbajo(DatosFachada& fachada);
  void Coloca(DatosFachada& fachada);  // as PegateDesdeAbajo, without the animation
  void PegateDesdeArriba(DatosFachada& fachada);
  void PegatePorValla(const Bicho& valla);

  // --- On it ---
  void IrAPuntoFinal(const Vector3& punto);
  // To that point of this facade, and from there to transito on the next.
  void IrAPunto(const Vector3& punto, DatosFachada& siguiente, const Vector3& transito, bool esquina);
  void Mueve(bool vertical, bool positivo);  // every tick that the player steers
  void SubeASalida();
  void BajaAPie();
  void AnulaCambio();     // stays on this facade, though it was on its way round to the next
  void CompletaCambio();  // is on the next facade at once

  // --- Getting off ---
  void UsaSalida(const ElementoFachada& elemento);
  bool SeSuelta();  // false when there is nowhere to come down

 private:
  friend MotorPeaton;  // and with it its other units

  void QuedaEn(DatosFachada& fachada);  // hangs still there, at the place where the walker is
  bool Detiene();
  bool SigueColgado();  // for somebody who was getting off at the top: hangs there again

  void Actualiza();        // the states of whoever is on a facade
  void ActualizaAcceso();  // the states of getting on and off
  void TerminaAcceso();    // brings the getting on or off to its end
  void SueltaSiSeHaIdo();  // after every change of state

  void RestauraTrasCarga();
  void Serializa(FlujoMemoria& flujo);

  static constexpr float kPaso = 0.81f;
  enum class Sentido : int32_t { Ninguno, Arriba, Abajo, Derecha, Izquierda };

  bool Pegado();  // else the move fails
  void Asienta(DatosFachada* fachada);
  void PonRadio(float radio);
  void SueltaAnclas();
  void QuedaQuieto();
  Sector* SectorEn(const Vector3& punto) const;

  void Ve(const Vector3& punto, DatosFachada* siguiente, const Vector3& transito, bool esquina);
  void VeAlExtremo(bool arriba);
  bool Apunta(const Vector3& desde);
  bool PasoHacia(const Vector3& punto);
  bool Cerca(const Vector3& punto) const;
  void SigueAPunto();
  void Llega();
  bool Consulta(Sentido hacia);
  bool LlegaAlExtremo();
  void SigueGobernado();

  void CambiaDeFachada();
  void SigueCambiando();
  void Vuelve();         // to this facade, on which the change began
  void Pasa();           // to the next facade
  void TerminaCambio();  // by Vuelve or Pasa, whichever is nearer

  void Gira(DatosFachada& fachada, Angulo rumbo, EstadoPeaton girando);
  void Pega(DatosFachada& fachada, bool conAnimacion);
  void EmpiezaAPegarse();
  void Sal(const ElementoFachada& elemento);
  void SubeALaCima(EstadoPeaton estado, IdAnimacion animacion, bool laTiene, float subida);
  void SigueSubiendo();
  void PisaLaCima();
  bool SobreSueloFirme() const;

  DatosFachada *fachadaActual = nullptr, *fachadaSiguiente = nullptr;
  Vector3 puntoFachada;   // the next point on the way to puntoDestino; on getting off, the top
  Vector3 puntoTransito;  // where the walker gets onto the next facade
  bool giroEnEsquina = false;
  std::optional<float> parametroDibujoInicial;  // the walker's radius, while it is drawn thinner

  Sentido pedido = Sentido::Ninguno;  // the way that the player steers
  // The way that was looked last, and what lies there, at puntoDestino.
  Sentido consultado = Sentido::Ninguno;
  std::optional<ElementoFachada> salida;
  bool pieAlcanzable = false;

  // The way round a corner.
  PosicionMundo inicioCambio;
  Punto2 pivoteCambio;
  Angulo anguloInicioCambio = 0, giroPorTick = 0, pivotePorTick = 0;
  int32_t ticksCambio = 0;

  int32_t tickCambio = 0;  // of the countdown, when getting on or off acts half-way
  bool colocadoAlSalir = false;
};
