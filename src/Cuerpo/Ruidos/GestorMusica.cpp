#include "Cuerpo/Ruidos/GestorMusica.h"

#include <algorithm>

#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Animadores/Listas.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Mundo/Mundo.h"

bool GestorMusica::Lee(const ElementoNotacion* seccion) {
  musicas = {{"M_DEFECT.WAV", "DEFECTO"}, {"TUT00517.wav", "ACUCHILLAR"}};
  for (const ElementoNotacion* par : ElementosDe(seccion ? seccion->GetHijo("MUSICAS") : nullptr))
    if (const auto textos = ElementosDe(par); textos.size() >= 2)
      musicas.push_back({std::string(textos[0]->ComoTexto()), std::string(textos[1]->ComoNombre32())});

  const bool conDefecto = seccion && seccion->Tiene("MUSICA_POR_DEFECTO");
  const int defecto = conDefecto ? Indice(seccion->GetNombre32("MUSICA_POR_DEFECTO")) : 0;
  if (defecto < 0) return false;
  porEscenario.clear();
  for (int i = 0; const EscenarioGrafico* escenario = mundo->Graficos().GetEscenarioGrafico(i); ++i)
    porEscenario.push_back(escenario->musica.Vacio() ? defecto : Indice(escenario->musica));
  return true;
}

int GestorMusica::Indice(std::string_view nombre) const {
  const auto entrada = std::ranges::find_if(
      musicas, [nombre](const EntradaMusica& e) { return IgualSinCaja(e.nombre, nombre); });
  return entrada == musicas.end() ? -1 : static_cast<int>(entrada - musicas.begin());
}

std::string_view GestorMusica::Fichero() const {
  return actual < 0 || estado == Estado::Parada ? std::string_view()
                                                : musicas[static_cast<size_t>(actual)].fichero;
}

void GestorMusica::Actualiza(int escenario) {
  if (const auto i = static_cast<size_t>(escenario);
      estado == Estado::PorEscenario && i < porEscenario.size())
    actual = porEscenario[i];
  musica.Toca(Fichero());
}

void GestorMusica::TocaMusica(std::string_view nombre) {
  musica.Para();
  actual = Indice(nombre);
  if (estado != Estado::Parada) estado = Estado::Pedida;
}

void GestorMusica::Para() {
  musica.Para();
  if (estado == Estado::PorEscenario) actual = -1;
  estado = Estado::Parada;
}

void GestorMusica::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, estado, Estado::Pedida, "a state of the music");
  flujo.Campo(actual);
  if (actual < -1 || actual >= static_cast<int>(musicas.size())) {
    flujo.Falla("a music that there isn't");
    actual = -1;
  }
}

void GestorMusica::Rearranca() {
  if (estado == Estado::Parada) estado = actual < 0 ? Estado::PorEscenario : Estado::Pedida;
}
