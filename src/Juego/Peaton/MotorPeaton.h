// The legs of every person and walking animal.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "Juego/CodigosBicho.h"
#include "Juego/Motor.h"
#include "Juego/Peaton/EstadosPeaton.h"

// Every request is answered through GetEstado: under way, done (send the next point) or failed. While the
// motor is locked (Inmoviliza) requests are ignored. Speeds are units per tick.
class MotorPeaton final : public Motor {
 public:
  MotorPeaton();
  ~MotorPeaton() override;
  MotorPeaton* Peaton() override { return this; }

  // --- Going to a point of the sector, or over one of its edges into the next ---
  enum OpcionMarcha : uint32_t {
    kCorriendo = 0x1,
    kSinFrenada = 0x2,   // no slide at the end, and no turn on the spot of up to 91 degrees at the start
    kGiraAntes = 0x4,    // a runner who starts from rest turns on the spot too
    kSinEsquivar = 0x8,  // doesn't step around other creatures
  };
  // siguiente: the point after this one, if it is known.
  void AndaAPunto(const Vector3& punto, float velocidad, uint32_t opciones);
  void AndaPorRuta(const Vector3& punto, BordeSector& tramo, float velocidad, const Vector3* siguiente,
                   uint32_t opciones);
  // The same around the sector's obstacles. indice: which of the edge's free stretches; -1 for all of it.
  void VeAPunto(const Vector3& punto, float velocidad, uint32_t opciones);
  void VePorRuta(const Vector3& punto, BordeSector& tramo, float velocidad, const Vector3* siguiente,
                 uint32_t opciones, int32_t indice);
  void AndaDeLado(const Vector3& punto, float velocidad);
  void AndaConControl(Angulo rumbo, float velocidad, bool corre);  // every tick that the player steers
  void Gira(Angulo rumbo, bool despacio);

  // --- Stopping ---
  void Para() override;  // at once
  void Detente();        // with a slide, after a run
  void ParaEnSeco();     // and forgets that it was asked for anything
  void Pausa() override;
  void Reanuda() override;
  void SalDeEstadoFisico();  // leaves the wall that it is flattened against
  void TerminaEstadoEspecial();
  void PuntoDeFrenada(PosicionMundo& lugar) const;  // moves the place to where a slide from it would end

  // --- Being taken over by a vehicle, a mount or death ---
  void Inmoviliza();
  void InmovilizaDerribado();
  void Libera();
  void Hunde();
  void MarcaPorDificultad();
  bool EstaInmovilizado() const;
  bool TomadoDesdeFuera() const;  // flag 0x2

  // --- Postures ---
  void CambiaPostura(EstadoFisico postura, Bicho* objeto = nullptr);  // with its animation
  void CambiaPosicionASaco(EstadoFisico postura);                     // at once
  void PasaADePie();
  void SalDelAgua();  // goes down to the ground
  void PasaALlevarObjeto(int32_t tipoCarga);
  void ColocaDePie(const Vector3& punto, int32_t escenario);
  void ColocaEnTierra(const Vector3& punto, int32_t escenario);
  bool PuedeCambiarAPostura(EstadoFisico postura) const;
  bool PuedeCambiarAPosturaEn(EstadoFisico postura, const Sector* sector) const;
  bool PuedeQuedarseDePie() const;
  bool PuedeQuedarseEnTierra() const;
  void PonFormaPorIndice(int32_t indice);
  void PonFormaPorPostura();
  void SetVariacionAndar(int32_t variacion);
  void CompruebaRetroceso();

  void SetBichoObjetivo(Bicho* bicho);
  Bicho* GetBichoObjetivo() const;

  // --- Queries ---
  ModoPeaton GetModo() const;
  EstadoPeaton GetEstadoPeaton() const;
  bool EnMovimiento() const;
  bool EnMarcha() const;
  bool EstaEnPausa() const;
  bool EsPausable() const;
  bool AnimacionInterrumpible() const;
  bool EstadoEspecialTerminable() const;
  bool EstadoFachadaTerminable() const;
  bool FueraDelSuelo() const;
  bool FueraDeTransicion() const;
  bool LlegoCorriendo() const;
  bool LlegoNadandoDeprisa() const;
  bool MiraHaciaObjetivo() const;
  bool EnSigilo() const;
  bool EnAlerta() const;
  bool EstaSobrecargado() const;
  bool GetAviso() const;
  int32_t GetAnimacionLibreActual() const;
  std::string_view NombreAnimacionActual() const;
};
