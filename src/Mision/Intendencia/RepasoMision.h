// For whoever tries out a mission: what only shows once all of it is read.
#pragma once

#include <string_view>

class ElementoNotacion;
class TablaCadenas;

// Warns of what nobody could make sense of, of events and destructions that only one side names, of points
// off the map, of things that no click finds, and of aims and clues without a text. The mission's world is
// complete, and textos are its own.
void RepasaMision(std::string_view fichero, const ElementoNotacion& mision, const TablaCadenas& textos);
