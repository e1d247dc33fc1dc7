// The families of tools, each in a source of its own. A family answers null for the tools of the others.
#pragma once

#include "Jugador/Herramientas/HerramientaAccion.h"

const HerramientaAccion* HerramientaDeAndar(Herramienta cual);
const HerramientaAccion* HerramientaDeActuar(Herramienta cual);
const HerramientaAccion* HerramientaDeObjetivos(Herramienta cual);
const HerramientaAccion* HerramientaDeEngano(Herramienta cual);
const HerramientaAccion* HerramientaDeArmas(Herramienta cual);
const HerramientaAccion* HerramientaDeAcrobacias(Herramienta cual);
const HerramientaAccion* HerramientaDeVehiculos(Herramienta cual);
const HerramientaAccion* HerramientaDeTrampas(Herramienta cual);

// --- What they share ---
bool EsAmordazable(const Bicho& bicho);
bool SeMueve(const Bicho& actor);
bool EnElSuelo(const Bicho& actor);  // the character is in a posture from which he can walk off
bool EnSuEscenario(const InfoPuntero& info, const Bicho& actor);
bool EnSuEscenarioDeTiro(const InfoPuntero& info, const Bicho& actor);  // from a window: beyond it
bool AsomadoAVentana(const Bicho& actor);
bool EstaApostado(const Bicho& actor);
bool SobreZonaDeHuida(const InfoPuntero& info);
// Where something is put down. A thing that stands there hides the ground that is pointed at: then at its
// foot.
PosicionMundo SitioALaVista(const InfoPuntero& info);
bool SobreAgua(const InfoPuntero& info);
bool SobreAutotransfer(const InfoPuntero& info);
bool Nadaria(const InfoPuntero& info, const Bicho& actor);  // water is pointed at, and the character can swim

bool PuedeCruzarFachada(const Area& zona, const Bicho& actor);
class Cable;
bool PuntoPantallaSobreCable(const InfoPuntero& info, const Cable& cable);
// Under the pointer; no sector where it can't be reached.
PosicionMundo PieDeFachada(const InfoPuntero& info);
Orden TrepaFachada(const EventoEnVisor& e);  // an order to climb the facade that is pointed at
// No order unless the character has a weapon to watch with.
Orden VigilaZonaSenalada(const EventoEnVisor& e, const Bicho& actor);
Orden SalDelEscondite(const Bicho& actor, const PosicionMundo& hacia);
// An order that ends whatever holds the character in one place; none when nothing does.
Orden DejaPuesto(const Bicho& actor, const PosicionMundo& hacia);
