// Finds the side from which somebody can be seen, and puts a viewer there.
#pragma once

#include "Jugador/Visores/CamaraVisor.h"
#include "Mundo/Suelo/PosicionMundo.h"

class VentanaVisor;
struct InfoPuntoVisor;

// A place given to any of these has a sector.
CamaraVisor::Lugar LugarDeCamara(const PosicionMundo& p, AngulosCamara angulos);

// --- Angles from which a place is seen. Where there are none, the answer is a, the angles asked with. ---
// The angles of the last such picture.
AngulosCamara BuscaAnguloVisorPredefinido(const PosicionMundo& p, AngulosCamara a);
AngulosCamara BuscaAnguloVisorLista(const PosicionMundo& p, AngulosCamara a);  // the first; or else the first
AngulosCamara BuscaAnguloVisorBarrido(const PosicionMundo& p, AngulosCamara a);  // the nearest turn

// What the view shows of him: his vehicle, while he rides in one or works it from within; else himself.
const Bicho& LoVistoDe(const Bicho& bicho);

// Nothing stands between the entity and the camera, wherever in the picture it would be.
bool SeVeDesdeAqui(const VentanaVisor& visor, const Bicho& bicho);

// A viewer that has the entity in sight travels there; any other jumps.
void CentraVisorEnBicho(VentanaVisor& visor, const Bicho& bicho, const Vector3& desvio = {});

// Shows what lies behind the passage, the water or the map's edge that is pointed at; false for anything
// else.
bool MiraATraves(VentanaVisor& visor, const InfoPuntoVisor& info);
