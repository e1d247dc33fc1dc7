#include "Jugador/Interfaz/ConduccionTeclas.h"

#include <algorithm>
#include <utility>

#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Herramientas/HerramientasVehiculos.h"
#include "Jugador/Interfaz/MandoMision.h"
#include "Jugador/Interfaz/SubInterfaz.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Visores/GestorVisores.h"
#include "Medios/Input/MapeadorInput.h"
#include "Mundo/Bicho/Bicho.h"

// The view follows the vehicle that he drives.
void ConduccionTeclas::Actualiza(const std::vector<Bicho*>& seleccion, SubInterfaz* panel,
                                 GestorVisores& visores) {
  using enum OrdenJuego;
  const auto conductor =
      std::ranges::find_if(seleccion, [](const Bicho* b) { return ConduceConTeclado(*b) == true; });
  const bool bucea = seleccion.size() == 1 && seleccion[0]->estadoFisico == EstadoFisico::Buceando;
  const bool conduce = bucea || conductor != seleccion.end();
  if (std::exchange(conduciendo, conduce) != conduce) {
    visores.conTeclas = !conduce;
    if (VentanaVisor* const visor = visores.Activo(); visor && conduce && !bucea)
      visor->camara.Sigue(*VehiculoDe(**conductor), true);
  }
  if (!conduce || std::exchange(tickTeclas, partida->GetTick()) == partida->GetTick()) return;
  const auto mantenida = [](OrdenJuego orden) { return gestorAplicacion->Mapeador().OrdenActiva(orden); };
  const bool superturbo = mantenida(VEHICULO_SUPERTURBO);
  constexpr float kLadea = 0.4f;
  const Punto2 palanca = PalancaDeMando().value_or(Punto2());
  const operandos::Teclas teclas{.derecha = mantenida(VEHICULO_RIGHT) || palanca.x > kLadea,
                                 .izquierda = mantenida(VEHICULO_LEFT) || palanca.x < -kLadea,
                                 .arriba = mantenida(VEHICULO_UP) || palanca.y < -kLadea,
                                 .abajo = mantenida(VEHICULO_DOWN) || palanca.y > kLadea,
                                 .turbo = mantenida(VEHICULO_TURBO) && !superturbo,
                                 .emerger = bucea && mantenida(EMERGER),
                                 .sumergir = bucea && mantenida(SUMERGIR),
                                 .superturbo = superturbo};
  if (teclas.derecha || teclas.izquierda || teclas.arriba || teclas.abajo || teclas.emerger ||
      teclas.sumergir)
    panel->RecibeOrden(
        {bucea ? VerboOrden::BUCEA_SEGUN_TECLADO : VerboOrden::CONDUCE_SEGUN_TECLADO, false, 0, teclas});
}
