// What the windows of the in-game interface draw alike.
#pragma once

#include <string>
#include <string_view>

#include "Base/utils/Tipos.h"
#include "Medios/Input/OrdenesJuego.h"
#include "Medios/LibreriaGrafica/Pixel565.h"
#include "Mundo/Bicho/RosterAliados.h"

class AreaDibujo;
class Bicho;
class Fuente;

namespace panel {

inline constexpr int kNivel = 110;  // above the viewers
inline constexpr uint16_t kFondo = Color565(30, 33, 29), kBorde = Color565(120, 112, 88),
                          kTexto = Color565(232, 220, 186), kElegido = Color565(255, 208, 110);

const Fuente& Letra();
const Fuente& LetraPequena();  // of keys and numbers
const Fuente& LetraConsejo();  // as small, with the characters of oriental languages
// Outlined.
void Rotula(const AreaDibujo& area, const Fuente& fuente, int x, int y, uint16_t color,
            std::string_view texto);

void PintaBarra(const AreaDibujo& area, const Rect& r, float porcentaje, uint16_t color);
void PintaVida(const AreaDibujo& area, const Rect& r, const Bicho& bicho);

std::string Nombre(const Bicho& personaje);
std::string Nombre(Rol rol, std::string_view token);         // the token where the texts have no name
std::string ConTeclas(std::string texto, OrdenJuego orden);  // "Pistol (P)"

}  // namespace panel
