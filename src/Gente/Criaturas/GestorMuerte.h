// A creature's life and its way of dying.
#pragma once

#include <cstdint>

#include "Gente/Criaturas/Muertes.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Mensaje.h"

class FlujoMemoria;
class GestorMovimiento;
class MotorPeaton;

// Gives the creature its life, turns hits into wounds and deaths with their animations, lays the body down
// and brings round whoever can be. Its behaviour learns how that goes through LeerMarca.
class GestorMuerte {
 public:
  enum class Vida { Entera, Mermada, Ninguna };
  enum class Marca : int32_t {
    Nada = 1,
    Herido,   // a hit, a wound, a death or a revival is under way
    Acabado,  // the hit, wound, death or revival has come to its end
  };
  struct Efecto {
    int32_t vida;  // the life that is left after the hit
    TipoMuerte tipo;
  };

  void LeerDefinicion(bool quemable);
  // Without a movement manager it pauses and stops the motor itself.
  void AsignarDueno(Bicho& bicho, GestorMovimiento* movimiento);
  void RecuperaDueno(Bicho& bicho, GestorMovimiento* movimiento);  // from a saved game
  void Actualizar();                                               // once a tick
  void Serializa(FlujoMemoria& flujo);

  // For a behaviour whose answer to a hit stops the creature's legs: one who is getting off a ladder at its
  // top would then stand up there. He hangs on it again, and falls if he has to die.
  void SigueColgado();
  // The life leaves the creature in a later Actualizar; a deadly hit takes it out of play at once.
  void RecibirImpacto(const Golpe& golpe);
  Efecto CalcularEfectoImpacto(const Golpe& golpe) const;
  void AplicarEfectoImpacto(const Golpe& golpe, const Efecto& efecto);
  void ApagaFuego();

  // Being cured, and its body being picked up and put down.
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro);

  Marca LeerMarca();  // Acabado is told once
  Vida GetEstadoVida() const;
  TipoMuerte GetTipoMuerte() const { return tipo; }
  TipoImpacto GetImpactoMortal() const { return impactoMortal; }

  bool sinAnimacionHerido = false, inmuneAlFuego = false;
  bool japones = false;  // the creature cries out as the Japanese do

 private:
  enum class Estado : int32_t { Vivo, Herido, Muriendo, Muerto };

  void CalcularVida();
  TipoMuerte TipoDeMuerte(TipoImpacto impacto) const;
  int32_t VidaPorPerder() const;
  void AnotaAgresor(const Golpe& golpe);
  void Prende();
  PosicionMundo BuscaSitioHuida(bool aliado) const;
  bool HaDejadoDeHuir() const;

  void CambiaEstado(Estado nuevo);
  void EntraVivo();
  void EntraHerido();
  void EntraMuriendo();
  void EntraMuerto();
  void SigueMuriendo();
  void SigueMuerto();
  void AsientaCuerpo();
  void Revive();
  void EmpiezaGiro();
  IdAnimacion AnimacionDeEstado() const;
  void PonAnimacionDeEstado();
  MotorPeaton* Peaton() const;

  Bicho* bicho = nullptr;
  GestorMovimiento* movimiento = nullptr;  // the same behaviour's
  Estado estado = Estado::Vivo;
  Marca marca = Marca::Nada;
  TipoMuerte tipo = TipoMuerte::Normal;
  TipoImpacto impactoMortal = TipoImpacto::Arpon;
  muertes::Condicion condicion = muertes::Condicion::Libre;
  int32_t vidaPendiente = -1;
  IdAnimacion animacion = kSinAnimacion;
  Angulo giroPorTick = 0;
  // What the creature was while it lived, given back at a revival. A captive whom nobody had freed is one
  // again.
  uint64_t marcasEnVida = 0;
  uint32_t mascaraEnVida = 0;
  bool desvalidoEnVida = false;

  // Ticks left; -1 for none.
  int32_t ticksGiro = -1, ticksAnimacion = -1, ticksDano = -1, ticksFuego = -1, ticksReposo = -1;

  bool porAsentar = true;  // the body has yet to slide to where its fall ends
  bool quemable = true, quieroCadaveres = true;
  bool cayendoEnParacaidas = false;
  bool porEncuadrar = false;  // the view that follows him has yet to go down to the bottom
};
