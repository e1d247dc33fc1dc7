// The steps that the movement manager knows, and the programs that are made of them. The numbers are fixed.
#pragma once

#include <cstdint>
#include <span>

// Those before EsperaSecTr start something and are done; the others wait. In their names Tr is the transfer
// (a door or a window), Sec an animation's sequence, PT the path tool, PM the point of handling, SF "without
// failing".
enum class PasoMovimiento : int32_t {
  Nula = 0,        // ends the program without completing it
  LanzaSecTr = 3,  // the animation that a trapdoor asks for
  NotificaTr = 4,
  AtraviesaTr = 7,
  EnfundaArma = 10,
  CambiaPostura = 11,
  CambiaPosturaPos = 12,  // the posture of the named position
  CambiaPosturaTr = 13,   // with the request's object
  CambiaPosASaco = 14,
  SalDeVentana = 15,
  SalDeFSTChungo = 16,  // leaves a physical state in which it can't walk
  VeADescPos = 17,
  VeAAndar = 18,  // to ground near the destination
  VeANadar = 19,  // to the bank from which to jump in
  Zambullete = 20,
  SalDelAgua = 21,
  Teleport = 22,
  VeAPuntoManejo = 23,
  Gira = 24,
  GiraHaciaPos = 25,
  GiraEnHabitaculo = 26,
  ReservaPosicion = 28,
  OcupaPosicion = 29,
  LiberaPosicion = 30,  // the spot of the mission that it holds
  Sumerge = 32,
  Emerge = 33,
  Frena = 34,
  FrenaPuntoManejo = 35,
  EsperaSecTr = 36,
  EsperaLlegaATr = 37,
  EsperaTiempo = 40,
  Cumple = 41,
  EsperaMotor = 42,
  EsperaFSTChungo = 43,  // until SalDeFSTChungo is done
  EsperaPostura = 44,
  EsperaPosturaSF = 45,  // goes on even if the change fails
  EsperaDisparador = 46,
  PegateACulo = 47,  // keeps at the heels of the request's object
  EsperaPathTool = 48,
  EsperaPathToolParaSiVesDestino = 49,
  EsperaPuntoManejo = 50,
  EsperaFrenadaPT = 51,
  EsperaFrenadaPM = 52,
};

enum class ProgramaMovimiento : int32_t {
  Ninguno = 0,
  Parar = 1,
  IrAPos = 2,
  IrAPosYMirar = 3,
  SalirDelAgua = 4,
  IrNadandoYBucear = 5,
  IrAPuntoManejo = 6,
  UsarTransfer = 7,
  OcuparPosicion = 8,
  OcuparPosicionSinAndar = 9,
  TeletransportarAPosicion = 10,
  Girar = 12,
  SalirDeVentanaYGirar = 13,
  GirarEnHabitaculo = 14,
  CambiarPostura = 15,
  CambiarPosturaASaco = 16,
  IrAPosYGirar = 17,
  Frenar = 18,
  FrenarPuntoManejo = 19,
  EsperarTiempo = 20,
  PegarseACulo = 21,
  Sumergirse = 22,
  Emerger = 23,
};

// The last one is Nula. Empty for a number that is no program.
std::span<const PasoMovimiento> PasosDe(ProgramaMovimiento programa);
