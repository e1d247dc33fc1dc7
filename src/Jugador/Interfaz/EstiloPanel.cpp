#include "Jugador/Interfaz/EstiloPanel.h"

#include <algorithm>

#include "Base/utils/ConfiguracionFuentes.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Medios/Input/MapeadorInput.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/TextoPartido.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"

namespace panel {

const Fuente& Letra() { return *gestorAplicacion->Fuentes().fuente14; }
const Fuente& LetraPequena() { return *gestorAplicacion->Fuentes().fuente8; }
const Fuente& LetraConsejo() {
  return configuracionFuentes && configuracionFuentes->idiomaOriental
             ? *gestorAplicacion->Fuentes().fuenteLibreta
             : LetraPequena();
}

void Rotula(const AreaDibujo& area, const Fuente& fuente, int x, int y, uint16_t color,
            std::string_view texto) {
  const std::string contorno = SinColores(texto);
  for (const PuntoEntero2 d : {PuntoEntero2{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {1, 1}})
    area.TextoFuente(fuente, x + d.x, y + d.y, 0, contorno);
  area.TextoFuente(fuente, x, y, color, texto);
}

void PintaBarra(const AreaDibujo& area, const Rect& r, float porcentaje, uint16_t color) {
  area.RellenaRect(r, Color565(12, 12, 10));
  const int lleno =
      mates::Techo(std::clamp(porcentaje, 0.0f, 100.0f) * static_cast<float>(r.ancho - 2) / 100);
  area.RellenaRect({r.x + 1, r.y + 1, lleno, r.alto - 2}, color);
  area.LineaHorizontal(r.x + 1, r.y + 1, lleno, Color565(50, 50, 50), kSuma);
}

void PintaVida(const AreaDibujo& area, const Rect& r, const Bicho& bicho) {
  const Salud salud = EstadoSaludBicho(bicho);
  const uint16_t color = salud == Salud::Sano     ? Color565(104, 168, 72)
                         : salud == Salud::Herido ? Color565(216, 160, 48)
                                                  : Color565(204, 48, 32);  // also without air or warmth
  const float vida =
      bicho.vidaMaxima > 0 ? 100 * static_cast<float>(bicho.vida) / static_cast<float>(bicho.vidaMaxima) : 0;
  PintaBarra(area, r, vida, color);
}

std::string Nombre(const Bicho& personaje) {
  return Nombre(RosterAliados::IndiceDeBicho(personaje), personaje.token);
}

std::string Nombre(Rol rol, std::string_view token) {
  const IdTexto id = GetFilaDatosAliado(rol).textoNombre;
  return std::string(tablaCadenas->Tiene(id) ? std::string_view(tablaCadenas->GetTexto(id)) : token);
}

std::string ConTeclas(std::string texto, OrdenJuego orden) {
  const std::string teclas = gestorAplicacion->Mapeador().TextoLegible(orden);
  return teclas.empty() ? texto : texto + " (" + teclas + ")";
}

}  // namespace panel
