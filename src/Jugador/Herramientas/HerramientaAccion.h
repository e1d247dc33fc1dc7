// A tool turns what the player does with the mouse into an order for the character that holds it.
#pragma once

#include "Jugador/Visores/Cursor.h"
#include "Jugador/Visores/InfoPuntoVisor.h"
#include "Mundo/Ordenes/Orden.h"

using InfoPuntero = InfoPuntoVisor;

struct EventoEnVisor {
  bool EsDoble() const { return tipo == TipoInput::IzquierdoDoble; }
  bool EsClic() const { return tipo == TipoInput::IzquierdoPulsado || EsDoble(); }
  bool EsClicDerecho() const { return tipo == TipoInput::DerechoSoltado; }

  bool SoloConControl() const { return modificadores == kConControl; }

  // Orders about what is pointed at; a double click makes them hasty.
  Orden AlPunto(VerboOrden verbo) const { return A(info.lugar, verbo); }
  Orden A(const PosicionMundo& sitio, VerboOrden verbo) const {
    return {verbo, EsDoble(), 0, operandos::Punto{sitio}};
  }
  Orden AlBicho(VerboOrden verbo) const { return {verbo, EsDoble(), 0, operandos::Objetivo{info.bicho}}; }
  Orden AlDoble(VerboOrden verbo) const { return {verbo, EsDoble(), 0, operandos::Dummy{info.doble}}; }
  Orden AlBorde(VerboOrden verbo) const {
    return {verbo, EsDoble(), 0, operandos::Borde{info.lugar, info.borde}};
  }
  Orden Anda() const { return info.lugar.sector ? AlPunto(VerboOrden::VETE_A_PUNTO) : Orden(); }

  TipoInput tipo;
  uint8_t modificadores;
  const InfoPuntero& info;
};

inline Orden Simple(VerboOrden verbo) { return {verbo, false, 0, {}}; }

// Tools keep nothing and change nothing, so one of each serves everybody. The actor is a player's character:
// it has Bicho::personaje. An order whose verb is NULO is none.
class HerramientaAccion {
 public:
  virtual ~HerramientaAccion() = default;

  virtual bool EsObjetivoValido(Bicho& /*objetivo*/, Bicho& /*actor*/) const { return false; }
  virtual bool EsPuntoValido(const Area&, Bicho& /*actor*/) const { return false; }
  virtual Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const = 0;  // Flecha: the panel chooses
  // The pointer has moved.
  virtual Orden ApuntaAPunto(const EventoEnVisor&, Bicho& /*actor*/) const { return {}; }

  Orden GeneraOrden(const EventoEnVisor& e, Bicho& actor) const {
    if (e.tipo == TipoInput::IzquierdoSoltado) return AlSoltar(e, actor);
    return e.EsClic() ? Clic(e, actor) : e.EsClicDerecho() ? ClicDerecho(e, actor) : Orden();
  }
  // Whether a right click puts the tool away. For most, the first one only stops a character that walks.
  virtual bool PuedeUsarse(const Bicho& actor) const;
  // Whether it stays in the hand of one who leans out, dives or climbs, and so has a tool of another kind.
  virtual bool SirveDondeEsta(const Bicho& /*actor*/) const { return false; }

 protected:
  virtual Orden Clic(const EventoEnVisor& e, Bicho& actor) const = 0;
  virtual Orden FinDeClic() const { return {}; }
  virtual Orden AlSoltar(const EventoEnVisor&, Bicho& /*actor*/) const { return FinDeClic(); }
  virtual Orden ClicDerecho(const EventoEnVisor& e, Bicho& actor) const;

  bool SenalaObjetivo(const InfoPuntero& info, Bicho& actor) const;
};

// All tools. The numbers are fixed.
enum class Herramienta : int32_t {
  Ninguna = 0,
  PegateAPared = 1,
  VeteAPuntoConDueno = 2,
  ActuarSobre = 3,
  UsaTransferSumergido = 4,
  CogeBicho = 5,
  DisparaPistola = 6,
  DisparaMetralleta = 7,
  DisparaRiflecorto = 8,
  DisparaTirachinas = 9,
  Acuchilla = 10,
  ConduceAPunto = 12,
  SubeEscala = 13,
  VehiculoDisparaBicho = 14,
  CogeBichoYCadaver = 15,
  DisparaRifle = 17,
  DistraePorGrado = 18,
  Distrae = 19,
  BuceaAPunto = 20,
  ArmaEstaticaDisparaBicho = 21,
  ExaminaBicho = 22,
  ReparaVehiculo = 24,
  LanzaGranada = 25,
  DesactivaExplosivo = 26,
  AsomateATransfer = 27,
  ApuntaPorTransfer = 28,
  DispventanaABicho = 29,
  GotoInicioCable = 30,
  VeteAPunto = 34,
  VigilaZona = 37,
  Desapostate = 38,
  VigilaEnVentana = 39,
  CuraABicho = 40,
  CortaAlambrada = 41,
  AbreConSoplete = 42,
  MandaQueTeSiga = 43,
  MandaQueEspere = 44,
  DisparaLanzallamas = 45,
  DisparaBazooka = 46,
  MiraConPrismaticos = 47,
  PonBombaAct = 48,
  PonBombaTiempo = 49,
  PonMina = 50,
  PonMinaContracarro = 51,
  FuerzaCerradura = 52,
  AbreConLlave = 53,
  RompeCuello = 54,
  UsaJeringuilla = 55,
  Entierrate = 56,
  Atonta = 57,
  LanzaMolotov = 58,
  CuelatePorTransferAsomado = 59,
  MuevetePorPared = 61,
  PegateABicho = 62,
  LanzaComidaPerro = 63,
  UsaComidaPeces = 64,
  DisparaArpon = 65,
  LanzaTabaco = 66,
  DejaEscala = 68,
  Amordaza = 69,
  PonCepo = 70,
  ExcavaTrampaFoso = 71,
  TiendeTrampaCable = 72,
  OrdenaMirar = 73,
  OrdenaIrAPunto = 74,
  Interroga = 75,
  UsaMuneco = 76,
  PonSenuelo = 77,
  Narcotiza = 78,
  PonBotella = 79,
  CogeZodiak = 80,
  NadaAPunto = 81,
  AtontaConBotella = 82,
  LanzaCuchillo = 83,
  VeAPuntoEnParacaidas = 84,
  CuelgaGarfio = 86,
  UsaBombaHumo = 87,
  LanzaBombaGas = 88,
  TiraMuerto = 89,
  PonBotellaNarcotizada = 90,
  LanzaComidaPerroNarcotizada = 91,
  DejaEscalaSabana = 92,
};

const HerramientaAccion* GetHerramienta(Herramienta cual);  // null for Ninguna, and for a number that is none
