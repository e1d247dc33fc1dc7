// The switches that change the rules of play. Developers, a mission and a scene's script set them; the
// screens' program puts them off as it starts and ends.
#pragma once

struct Trucos {
  bool invulnerable = false;         // nobody of our side takes damage
  bool invulnerableGuion = false;    // as invulnerable, but set by a scene's script, for this mission alone
  bool invulnerableProtas = false;   // the player's characters take no damage
  bool invisible = false;            // the enemy neither sees nor hears
  bool sinChequeoDistancia = false;  // orders reach everybody, however far from the squad

  bool HayInvulnerables() const { return invulnerable || invulnerableGuion; }
  bool HayProtasInvulnerables() const { return HayInvulnerables() || invulnerableProtas; }
};
extern Trucos trucos;
