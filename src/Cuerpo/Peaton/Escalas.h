// Ladders, ropes and walls: getting on (Escalas.cpp), climbing, and getting off (EscalasSalida.cpp).
#pragma once

#include <optional>

#include "Cuerpo/Peaton/ArcoSalto.h"
#include "Cuerpo/Peaton/Unidad.h"
#include "Mundo/Bicho/DatosEscala.h"

// What is climbed is either a ladder or a rope, an entity that counts who is on it, or a wall, which is only
// an edge. A climb goes on, at paso units a tick, until the climber is off at the other end.
//
// Anybody may ask for what is public. While the motor is locked, such requests are ignored.
class MotorPeaton::Escalas : Unidad {
 public:
  using Unidad::Unidad;
  ~Escalas() { Cuenta({}); }

  static constexpr float kPasoEscaladaNormal = -1;
  // Gets on a ladder or rope at its nearer end, and climbs it. Without continua, whoever gets on from below
  // holds still there, and is done.
  void Entra(Bicho& escala, bool continua, float paso = kPasoEscaladaNormal);
  void EntraDesdeAgua(Bicho& escala, bool continua);
  void EntraPorAcceso(const Bicho& acceso, float paso = kPasoEscaladaNormal);
  void EntraEnMuro(BordeSector& borde);
  void Sube();
  void Baja();
  void SubeHastaLaSalida();  // stops just under the hatch or window that the ladder leads to
  void SeSuelta();

 private:
  friend MotorPeaton;  // and with it its other units

  void CuelgaBajoVentana(Bicho& escala);
  bool Detiene();
  bool SigueColgado();  // for somebody who was getting off above, or in by a window: hangs there again

  void Actualiza();
  void Termina();  // the getting on or off that is being played
  // After every change of state, so that no way of leaving, by a transfer or a blast, keeps the ladder taken.
  void SueltaSiSeHaIdo();

  void Serializa(FlujoMemoria& flujo);

  // The animations' own measures.
  static constexpr float kBajoLaValla = 67.82f, kBajoElHueco = 50, kFondoSalida = 22;

  DatosEscala* Datos() const { return escalaEnUso ? escalaEnUso->Datos<DatosEscala>() : nullptr; }
  bool Es(bool DatosEscala::*rasgo) const { return Datos() && Datos()->*rasgo; }
  bool EsGancho() const { return Es(&DatosEscala::gancho); }
  bool Cuerda() const { return EsGancho() || Es(&DatosEscala::sabana); }
  bool Colgado() const { return m.modo == MODO_ESCALA || m.modo == MODO_GANCHO; }
  EstadoFisico Postura() const { return EsGancho() ? EstadoFisico::EnGancho : EstadoFisico::Escalando; }

  // A hook's rope has states of its own, each the twin of one of a ladder; here all go by the ladder's names.
  static EstadoPeaton EnEscala(EstadoPeaton estado);
  EstadoPeaton Propio(EstadoPeaton enEscala) const;
  EstadoPeaton Estado() const { return EnEscala(m.estadoPeaton); }
  void EntraEn(EstadoPeaton enEscala) { m.EntraEnEstado(Propio(enEscala)); }

  bool Cuelga() const { return Cuerda() || Es(&DatosEscala::accesoEscotilla); }
  bool Sostenido();
  void Cuenta(std::optional<DatosEscala::Usuario> como);
  void Toma(Bicho* escala, BordeSector* pared, bool sube);
  void Agarra();
  void Suelta();

  // Animations.
  IdAnimacion Segun(IdAnimacion enEscala, IdAnimacion enMuro, IdAnimacion enGancho) const {
    return muro ? enMuro : EsGancho() ? enGancho : enEscala;
  }
  float AlturaDe(IdAnimacion animacion) const { return Dueno().GetDesplazamientoAnim(animacion).altura; }
  void Anima(EstadoPeaton estado, IdAnimacion animacion);
  void AnimaConMarca(EstadoPeaton estado, IdAnimacion animacion);
  void SueltaAnclas();

  // Getting on.
  void Encara(Bicho& escala, bool continua, std::optional<float> paso);  // no paso: from the water
  Angulo Frente() const;
  PosicionMundo PuntoDeEntrada() const;
  float AlturaTrasLaValla() const;
  float AlturaDeSalida() const;
  bool DesdeElPie(const DatosEscala& datos) const;  // the walker stands at the foot of this ladder
  float AlturaDelPie() const;
  void Empieza();
  void EmpiezaPorAbajo();
  void EmpiezaPorArriba();
  void EmpiezaPorValla();
  void EmpiezaEnDestino();
  void DejaElDestino();
  void BajaDesdeArriba();
  void SaltaLaValla();
  void QuedaColgado(float altura);
  void YaEstaPuesto();

  // On it.
  void Dirige(bool arriba);
  void Trepa(EstadoPeaton estado = EP_ESCALANDO);
  void QuedaQuieto();
  bool Parado() const { return Colgado() && m.Es(EF_REPOSO) && !m.EstaEnPausa(); }
  bool Trepando() const { return Estado() == EP_ESCALANDO || Estado() == EP_ESCALANDO_HASTA_ALTURA; }
  void Avanza();

  // Getting off.
  void LlegaArriba();
  void LlegaAbajo();
  void Eleva();
  bool PasaAlDestino();
  PosicionMundo Cima() const;
  void SalePorArriba();
  PosicionMundo TrasLaValla() const;
  void SaltaDeLaValla();
  void QuedaEnTierra();

  Ref<Bicho> escalaEnUso;
  BordeSector* muro = nullptr;  // seen from below
  std::optional<DatosEscala::Usuario> contadoComo;
  bool subiendo = false, continuaTrasSubir = false;
  float pasoEscalada = 2;
  float alturaSalidaArriba = 0, alturaFinalEscalada = 0;  // where getting off begins; where this climb ends
  int32_t tickCambio = 0;                                 // of the countdown, when a state acts half-way
  std::optional<float> parametroDibujoInicial;            // the walker's radius, while it is drawn thinner

  // Over a fence.
  ArcoSalto arco;
  Punto2 pasoValla;
  int32_t framesValla = 1, ticksValla = 0;
};
