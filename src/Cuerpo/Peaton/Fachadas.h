// On the face of a building: over it and round its corners (Fachadas.cpp), onto it and off it
// (FachadasAcceso.cpp).
#pragma once

#include "Cuerpo/Peaton/Unidad.h"
#include "Mundo/Geometria/DatosFachada.h"

class MotorPeaton::Fachadas : Unidad {
 public:
  using Unidad::Unidad;

  // --- Getting on ---
  void PegaDesdeAbajo(DatosFachada& fachada, bool conAnimacion);
  void PegaDesdeArriba(DatosFachada& fachada);
  void PegaPorValla(const Bicho& valla);
  void QuedaEn(DatosFachada& fachada);  // where it is

  // --- On it ---
  bool Pegado();  // else the move fails
  void Ve(const Vector3& punto, DatosFachada* siguiente, const Vector3& transito, bool esquina);
  void VeAlExtremo(bool arriba);
  void Gobierna(bool vertical, bool positivo);
  void AnulaCambio();
  void CompletaCambio();
  void TerminaCambio();  // whichever of the two is nearer
  bool Detiene();
  bool SigueColgado();  // where it was getting off at the top

  // --- Getting off ---
  void UsaSalida(const ElementoFachada& elemento);
  bool SeSuelta();

  void Actualiza();        // the states on it
  void ActualizaAcceso();  // and those of getting on and off,
  void TerminaAcceso();    // which this brings to their end
  void SueltaSiSeHaIdo();  // after every change of state

  DatosFachada* Actual() const { return fachadaActual; }
  void RestauraTrasCarga();
  void Serializa(FlujoMemoria& flujo);

 private:
  static constexpr float kPaso = 0.81f;
  enum class Sentido : int32_t { Ninguno, Arriba, Abajo, Derecha, Izquierda };

  void Asienta(DatosFachada* fachada);
  void PonRadio(float radio);
  void SueltaAnclas();
  void QuedaQuieto();
  Sector* SectorEn(const Vector3& punto) const;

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

  void Gira(DatosFachada& fachada, Angulo rumbo, EstadoPeaton girando);
  void EmpiezaAPegarse();
  void SubeALaCima(EstadoPeaton estado, IdAnimacion animacion, bool laTiene, float subida);
  void SigueSubiendo();
  void PisaLaCima();
  bool SobreSueloFirme() const;

  DatosFachada *fachadaActual = nullptr, *fachadaSiguiente = nullptr;
  Vector3 puntoFachada;   // the next on the way to puntoDestino; on getting off, the top
  Vector3 puntoTransito;  // on the next facade
  bool giroEnEsquina = false;
  std::optional<float> parametroDibujoInicial;  // its radius, while it is drawn thinner

  // What lies at puntoDestino, straight on in that direction.
  Sentido consultado = Sentido::Ninguno, pedido = Sentido::Ninguno;
  std::optional<ElementoFachada> salida;
  bool pieAlcanzable = false;

  // Round a corner.
  PosicionMundo inicioCambio;
  Punto2 pivoteCambio;
  Angulo anguloInicioCambio = 0, giroPorTick = 0, pivotePorTick = 0;
  int32_t ticksCambio = 0;

  int32_t tickCambio = 0;  // of the countdown, when getting on or off acts half-way
  bool colocadoAlSalir = false;
};
