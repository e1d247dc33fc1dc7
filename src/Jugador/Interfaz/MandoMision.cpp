#include "Jugador/Interfaz/MandoMision.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/TraductorMando.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Geometria.h"

std::optional<Punto2> PalancaDeMando() {
  constexpr float kMitadDeRecorrido = 128, kHolgura = 0.25f;
  if (!SoloMando()) return std::nullopt;
  const EstadoMando& mando = *traductorMando->Estado();
  const Punto2 p = Punto2{static_cast<float>(mando.x), static_cast<float>(mando.y)} * (1 / kMitadDeRecorrido);
  return std::hypot(p.x, p.y) > kHolgura ? std::optional(p) : std::nullopt;
}

void MandoMision::Recibe(const EventoInput& evento) {
  if (RatonDeMando::Recibe(evento) || evento.tipo != TipoInput::MandoPulsado) return;
  const auto pasa = [this](int sentido) {
    const std::vector<Bicho*> todos = interfaz.GetOfrecidos(), elegidos = interfaz.GetSeleccion();
    const int cuantos = static_cast<int>(todos.size());
    if (cuantos == 0) return;
    const auto este = elegidos.empty() ? todos.end() : std::ranges::find(todos, elegidos.front());
    const int desde = este == todos.end() ? -sentido : static_cast<int>(este - todos.begin());
    interfaz.Llama(*todos[static_cast<size_t>((desde + sentido + cuantos) % cuantos)]);
  };
  switch (evento.codigo) {
    case 2: return interfaz.ProcesaOrden(OrdenJuego::AGACHARSE_LEVANTARSE);
    case 3: return interfaz.AbreInventario();
    case 9: return pasa(-1);
    case 10: return pasa(1);
    default: return;
  }
}

void MandoMision::Actualiza(PuntoEntero2 pantalla, bool conduce) {
  raton.Actualiza(pantalla);
  if (const auto palanca = PalancaDeMando(); palanca && !conduce) Gobierna(*palanca);
}

// He goes where the stick points on the screen; on a facade the stick lies in that.
void MandoMision::Gobierna(Punto2 palanca) {
  constexpr float kCorre = 0.8f;
  const std::vector<Bicho*> seleccion = interfaz.GetSeleccion();
  VentanaVisor* const visor = partida->GetVentanas()->Visores().Activo();
  if (seleccion.empty() || !visor || !visor->camara.GetVista() ||
      std::exchange(tick, partida->GetTick()) == partida->GetTick())
    return;
  Bicho& primero = *seleccion.front();
  if (!visor->camara.SigueA(primero)) visor->camara.Sigue(primero, true);

  const ProyeccionVista& vista = visor->camara.GetVista()->GetProyeccion();
  const Vector3 aqui = primero.GetPosicion(),
                alli = vista.DesproyectaAltura(vista.Proyecta(aqui) + palanca * 100, aqui.z);
  const bool enFachada = primero.estadoFisico == EstadoFisico::EnFachada;
  const Angulo rumbo =
      enFachada ? geometria::Rumbo({palanca.x, -palanca.y}) : geometria::Rumbo(EnPlanta(alli - aqui));
  interfaz.GetPanelActual()->RecibeOrden(
      {enFachada ? VerboOrden::TREPA_SEGUN_PAD : VerboOrden::AVANZA_SEGUN_PAD,
       std::hypot(palanca.x, palanca.y) > kCorre, 0, operandos::Entero{static_cast<int32_t>(rumbo)}});
}
