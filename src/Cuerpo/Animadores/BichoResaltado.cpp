// How the player finds an entity on the screen: its outline, and the zone by which it is selected.
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Numeros.h"
#include "Cuerpo/Animadores/RecursosAnimacion.h"
#include "Cuerpo/Animadores/Resaltado.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Geometria/VolumenesSolidos.h"
#include "Mundo/Mundo.h"

namespace {

// The zone that it has, if that is of this class; else a new one in its place.
template <class T>
T& ZonaDeClase(Bicho& bicho) {
  if (!dynamic_cast<T*>(bicho.zonaSeleccion.get())) bicho.zonaSeleccion = std::make_unique<T>();
  return static_cast<T&>(*bicho.zonaSeleccion);
}

}  // namespace

void Bicho::ActivaResaltado(uint32_t motivos) {
  if (nuncaResaltado) return;
  if (!resaltado) {
    resaltado = std::make_unique<Resaltado>(*this);
    mundo->Animaciones().resaltados.emplace_back(this);
  }
  resaltado->Activa(motivos);
}

void Bicho::QuitaResaltado(uint32_t motivos) {
  if (resaltado) resaltado->Quita(motivos);
}

uint32_t Bicho::GetResaltado() const { return resaltado ? resaltado->Motivos() : 0; }

void Bicho::TerminaContorno() {
  if (resaltado) resaltado->TerminaContorno();
}

bool Bicho::ActualizaContornos() {
  if (resaltado && !resaltado->Actualiza()) resaltado.reset();
  return resaltado != nullptr;
}

void Bicho::SetZonaSeleccionCilindro(float radio, float altura) {
  if (zonaFija) return;
  ZonaDeClase<VolumenCilindro>(*this).Inicia(radio, altura);
  ActualizaZonaSeleccion();
}

void Bicho::SetZonaSeleccionCharco(float radio) {
  if (zonaFija) return;
  ZonaDeClase<Charco>(*this).Inicia(radio);
  ActualizaZonaSeleccion();
}

bool Bicho::SetZonaSeleccionPoligono(float altura, std::string_view vertices) {
  if (zonaFija) return false;
  const auto arbol = gestorNotacion->LeeTexto("[ .VERTICES ( " + std::string(vertices) + " ) .ALTURA " +
                                              TextoDeReal(altura, 6) + " ]");
  auto zona = std::make_unique<Poly3d>();
  if (!arbol || !zona->Lee(&arbol->Raiz())) return false;
  zonaSeleccion = std::move(zona);
  ActualizaZonaSeleccion();
  return true;
}
