// Keeps the selected character in the active viewer, from a side where nothing hides him. None of it is part
// of the simulation; without a window nothing happens.
#pragma once

#include <optional>

#include "Juego/Visores/CamaraVisor.h"

class VentanaVisor;
struct InfoPuntoVisor;

// --- Scenarios and places. A place given to any of these has a sector. ---
int IndiceEscenarioRedirigido(int escenario);     // the one that is shown for it
bool ConCamaraSubjetiva(const PosicionMundo& p);  // it may be seen from any side
CamaraVisor::Lugar LugarDeCamara(const PosicionMundo& p, AngulosCamara angulos);

// Where a window, a door or a ladder leads.
struct LugarDePaso {
  PosicionMundo lugar;
  Angulo angulo = 0;      // of who stands there
  Angulo giroCamara = 0;  // from which it is best seen
};
std::optional<LugarDePaso> LugarTras(const Bicho& objeto);

// --- Angles from which a place is seen. Without any they answer those that they were given. ---
AngulosCamara BuscaAnguloVisorPredefinido(const PosicionMundo& p,
                                          AngulosCamara a);                    // the last such picture's
AngulosCamara BuscaAnguloVisorLista(const PosicionMundo& p, AngulosCamara a);  // the first; or else the first
AngulosCamara BuscaAnguloVisorBarrido(const PosicionMundo& p, AngulosCamara a);  // the nearest turn

// A viewer that has him in sight travels there; any other jumps.
void CentraVisorEnBicho(VentanaVisor& visor, const Bicho& bicho);

// --- These do nothing unless he is the one whom the player follows ---
void CentraVisorEnBichoSiSeguido(Bicho& bicho);
// He has just been moved here from that point, and turned by so much. On the screen he stays as he was.
void VisorSigueABicho(Bicho& bicho, const Vector3& desde, Angulo girado = 0);
// The same when he has come through a door or a window. With desdeEl a picture doesn't slide.
void VisorSigueABichoConObjeto(Bicho& bicho, const Bicho& objeto, bool desdeEl = false);
// He has begun to lean through the passage that he uses, and the view goes to its other side; and back.
void VisorSigueABichoHaciaBicho(Bicho& bicho, const Bicho& otro);
void VisorMiraDesde(Bicho& bicho, const Bicho& otro);
void VisorMiraSuperficie(Bicho& buzo);  // above him

// Shows what lies behind the passage, the water or the map's edge that is pointed at; false for anything
// else.
bool MiraATraves(VentanaVisor& visor, const InfoPuntoVisor& info);
