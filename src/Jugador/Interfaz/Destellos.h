// What lights up in the world while the player holds a key: what can be taken, or the enemies.
#pragma once

void FlasheaObjetos();
void FlasheaEnemigos();
