// The mission events that the program itself knows. All others are the missions' own: their data fire them
// and wait for them.
#pragma once

#include "Base/utils/Tipos.h"

// --- Told by the world ---
inline constexpr uint32_t kEventoMinaFuera = Id4("FDMT");         // a land mine has gone off or been disarmed
inline constexpr uint32_t kEventoVallaCortada = Id4("FACT");      // somebody has cut a fence
inline constexpr uint32_t kEventoAliadoDisfrazado = Id4("ELRD");  // an ally has changed his clothes
inline constexpr uint32_t kEventoAvionFuera = Id4("CHAC");        // the aeroplane of an escape has left
inline constexpr uint32_t kEventoLibroCodigos = Id4("DOCC");      // the squad has found the code book
inline constexpr uint32_t kEventoMapa = Id4("DOCM");              // the squad has found the map
inline constexpr uint32_t kEventoReferencias = Id4("DOCR");       // the squad has found the reference

// --- Between a mission's mode and its rules ---
inline constexpr uint32_t kEventoTodoConseguido = Id4("TOCO");   // the escape can begin
inline constexpr uint32_t kEventoFracaso = Id4("ALMU");          // the lesson is lost
inline constexpr uint32_t kEventoInvasion = Id4("IINV");         // the invasion is to begin
inline constexpr uint32_t kEventoInvasionLanzada = Id4("IIBS");  // the invasion has begun
inline constexpr uint32_t kEventoSubmarinoZarpa = Id4("SUAC");   // the submarine is to put to sea
inline constexpr uint32_t kEventoSubmarinoFuera = Id4("ABSU");   // the submarine has put to sea
inline constexpr uint32_t kEventoPilotosSalen = Id4("LZE0");     // pilots are to run to their fighters
inline constexpr uint32_t kEventoPilotosEnCamino = Id4("SAJA");  // pilots are running there
inline constexpr uint32_t kEventoPilotoLlega = Id4("JALL");      // a pilot has got there
inline constexpr uint32_t kEventoSinPilotos = Id4("QUJA");       // no pilot is on his way any more
inline constexpr uint32_t kEventoCoco = Id4("COCO");  // the radio can't end the occupation before this event
inline constexpr uint32_t kEventoCury = Id4("CURY");  // nor before this one
inline constexpr uint32_t kEventoOcupantesHuyen = Id4("BRIN");     // the occupants flee
inline constexpr uint32_t kEventoOcupantesFuera = Id4("HUTE");     // the occupants have got away
inline constexpr uint32_t kEventoTodosASalvo = Id4("FIMI");        // all are safe, the mission is won
inline constexpr uint32_t kEventoCarreraEmpieza = Id4("INTI");     // the boat has crossed the start
inline constexpr uint32_t kEventoCarreraCompletada = Id4("CACO");  // the boat has done all its rounds
inline constexpr uint32_t kEventoTiempoAgotado = Id4("TIAG");      // the race is lost

// --- For whoever tries a mission out: its mode takes them for what it waits for ---
inline constexpr uint32_t kEventoPrueba1 = Id4("EVU1");
inline constexpr uint32_t kEventoPrueba2 = Id4("EVU2");
inline constexpr uint32_t kEventoPrueba4 = Id4("EVU4");

// --- To patrols, which take every other event for the name of a route ---
inline constexpr uint32_t kEventoPatrullaCdes = Id4("CDES");
inline constexpr uint32_t kEventoPatrullaSalc = Id4("SALC");
