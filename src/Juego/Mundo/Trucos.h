// The developer's switches that change the rules of play. All are off where the program has no screens.
#pragma once

bool HayInvulnerables();        // nobody takes damage; also while a scene's script asks for it
bool HayInvisibles();           // the enemy neither sees nor hears
bool HayProtasInvulnerables();  // the player's characters don't
