#include "Gente/Soldados/Linterna.h"

#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Geometria.h"

// Held flat, its ellipse begins at his feet and ends about where his sight does.
void Linterna::Actualiza(const Bicho& soldado, bool laLleva) {
  constexpr float kAlturaMano = 25, kObjetivo = 0.2f, kAncho = 1.0f / 6;
  const Vista* vista = soldado.vista.get();
  const bool alumbra = laLleva && vista && vista->Activa() && soldado.EsVisible() && soldado.GetSector() &&
                       !(soldado.estado & Bicho::kFueraDeJuego) && LucesMundo::EsNocturno();
  if (!luz && alumbra) luz = &mundo->Percepcion().luces.CreaLuz(soldado.token, true);
  if (!luz) return;
  if (luz->Encendida() != alumbra) luz->PonEncendida(alumbra);
  if (!alumbra) return;
  const Vector3& pies = soldado.GetPosicion();
  const float alcance = vista->GetAlcance();
  const Punto2 lugar = geometria::PuntoADistancia(EnPlanta(pies), alcance * kObjetivo,
                                                  soldado.GetAngulo() + vista->GetGiroCabeza());
  luz->Coloca(soldado.GetEscenario(), {pies.x, pies.y, pies.z + kAlturaMano}, {lugar.x, lugar.y, pies.z},
              alcance * kAncho);
}

void Linterna::Recupera(const Bicho& soldado) { luz = mundo->Percepcion().luces.BuscaLuz(soldado.token); }

void Linterna::Quita() {
  if (luz) mundo->Percepcion().luces.QuitaLuz(*luz);
  luz = nullptr;
}
