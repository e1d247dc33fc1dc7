// Changes to the code and the data of the running game, on x86-64.
#pragma once

#include "kit/Kit.h"

namespace kit {

// Also where the pages are protected, which they are again afterwards. False, and nothing is written, for a
// size outside 1 to 255, a place that isn't in one segment of a loaded program, or a call that is too far.
bool PatchMemory(const MemModifyEntry& parche);

// The routine has to begin with the idle bytes of Base/utils/Enganches.h, and no thread may be running it.
bool InstallDetour(const TargetHookEntry& entrada);

// Each up to the first entry that fails; they answer how many were done.
size_t InstallHookTable(const TargetHookEntry* tabla);
size_t ApplyMemModifyList(const MemModifyEntry* lista);

}  // namespace kit
