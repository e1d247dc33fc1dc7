// Stacks of items: which go together, and how they are joined and split.
#pragma once

#include <string>
#include <string_view>

#include "Base/utils/Tipos.h"

class Bicho;
struct PosicionMundo;

bool ObjetoTieneCantidad(const Bicho& objeto);        // it is of a kind that stacks, and not endless
bool ObjetoConCantidadLimitada(const Bicho& objeto);  // a firearm whose cartridges are counted
// Whether the two things go together, and stay within the limits.
bool PuedenFusionarseObjetos(const Bicho& objeto, const Bicho& monton);
// A weapon swallows the magazine that was there first, and a syringe the ampoule.
bool SeGastaElMonton(const Bicho& objeto, const Bicho& monton);

void GastaUnidad(Bicho& monton);  // with the last one it leaves its carrier and the world
Bicho* DejaUnidadEn(Bicho& monton, const PosicionMundo& donde);  // of one that is carried; answers that unit

// These make a new item, which lies in the world where its source is, or null when nothing can be split off.
Bicho* PartirObjeto(Bicho& monton);  // one unit; a weapon or a magazine with its share of the cartridges
Bicho* PartirCargador(Bicho& arma);  // a magazine with half of the cartridges

// A new item from the definition in DATA\MACROS\NAME.MAC, under a name of its own, at that entity's place.
// Null, and reported, when that doesn't read.
Bicho* CreaObjetoPorNombre(std::string_view macro, const Bicho& junto);
// As above, for an entity that the game itself defines: by the keys of its definition, but for TOKEN and POS.
Bicho* CreaBichoDeTexto(const Nombre32& token, const std::string& claves, const Bicho& junto,
                        const PosicionMundo& donde);
