// The mission events that the program itself knows. All others are the missions' own: their data fire them
// and wait for them.
#pragma once

#include "Mundo/Bicho/EventosMision.h"

// --- Told by the world ---
inline constexpr EventoMision kEventoMinaFuera =
    EventoDe("FDMT");  // a land mine has gone off or been disarmed
inline constexpr EventoMision kEventoVallaCortada = EventoDe("FACT");      // somebody has cut a fence
inline constexpr EventoMision kEventoAliadoDisfrazado = EventoDe("ELRD");  // an ally has changed his clothes
inline constexpr EventoMision kEventoAvionFuera = EventoDe("CHAC");    // the aeroplane of an escape has left
inline constexpr EventoMision kEventoLibroCodigos = EventoDe("DOCC");  // the squad has found the code book
inline constexpr EventoMision kEventoMapa = EventoDe("DOCM");          // the squad has found the map
inline constexpr EventoMision kEventoReferencias = EventoDe("DOCR");   // the squad has found the reference

// --- Between a mission's mode and its rules ---
inline constexpr EventoMision kEventoTodoConseguido = EventoDe("TOCO");   // the escape can begin
inline constexpr EventoMision kEventoFracaso = EventoDe("ALMU");          // the lesson is lost
inline constexpr EventoMision kEventoInvasion = EventoDe("IINV");         // the invasion is to begin
inline constexpr EventoMision kEventoInvasionLanzada = EventoDe("IIBS");  // the invasion has begun
inline constexpr EventoMision kEventoSubmarinoZarpa = EventoDe("SUAC");   // the submarine is to put to sea
inline constexpr EventoMision kEventoSubmarinoFuera = EventoDe("ABSU");   // the submarine has put to sea
inline constexpr EventoMision kEventoPilotosSalen = EventoDe("LZE0");  // pilots are to run to their fighters
inline constexpr EventoMision kEventoPilotosEnCamino = EventoDe("SAJA");  // pilots are running there
inline constexpr EventoMision kEventoPilotoLlega = EventoDe("JALL");      // a pilot has got there
inline constexpr EventoMision kEventoSinPilotos = EventoDe("QUJA");       // no pilot is on his way any more
inline constexpr EventoMision kEventoCoco =
    EventoDe("COCO");  // the radio can't end the occupation before this event
inline constexpr EventoMision kEventoCury = EventoDe("CURY");            // nor before this one
inline constexpr EventoMision kEventoOcupantesHuyen = EventoDe("BRIN");  // the occupants flee
inline constexpr EventoMision kEventoOcupantesFuera = EventoDe("HUTE");  // the occupants have got away
inline constexpr EventoMision kEventoTodosASalvo = EventoDe("FIMI");     // all are safe, the mission is won
inline constexpr EventoMision kEventoCarreraEmpieza = EventoDe("INTI");  // the boat has crossed the start
inline constexpr EventoMision kEventoCarreraCompletada =
    EventoDe("CACO");                                                   // the boat has done all its rounds
inline constexpr EventoMision kEventoTiempoAgotado = EventoDe("TIAG");  // the race is lost

// --- For whoever tries a mission out: its mode takes them for what it waits for ---
inline constexpr EventoMision kEventoPrueba1 = EventoDe("EVU1");
inline constexpr EventoMision kEventoPrueba2 = EventoDe("EVU2");
inline constexpr EventoMision kEventoPrueba4 = EventoDe("EVU4");

// --- To patrols, which take every other event for the name of a route ---
inline constexpr EventoMision kEventoPatrullaCdes = EventoDe("CDES");
inline constexpr EventoMision kEventoPatrullaSalc = EventoDe("SALC");
