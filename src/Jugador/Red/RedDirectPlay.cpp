#include "Jugador/Red/RedDirectPlay.h"

#include <utility>

#include "Mundo/Ordenes/ControlPersonajes.h"

bool RedDirectPlay::EligeConexion(ConexionRed conexion, std::string_view direccion) {
  Cierra();
  conexionElegida = conexion;
  direccionElegida = direccion;
  busqueda = plataforma::BusquedaRed::Crea(direccion);
  return busqueda != nullptr;
}

void RedDirectPlay::BuscaSesiones() {
  if (!busqueda) return;
  sesiones = busqueda->Halladas();
  framesSinNadie = sesiones.empty() ? framesSinNadie + 1 : 0;
}

bool RedDirectPlay::CreaSesion(plataforma::Descripcion descripcion, std::string_view nombreJugador) {
  CierraSesion();  // it may hold the port
  return Abre(plataforma::Red::Crea(std::move(descripcion), nombreJugador));
}

bool RedDirectPlay::UneSesion(size_t indice, std::string_view nombreJugador) {
  CierraSesion();
  return indice < sesiones.size() && Abre(plataforma::Red::Une(sesiones[indice], nombreJugador));
}

bool RedDirectPlay::Abre(std::unique_ptr<plataforma::Red> linea) {
  sesion = linea ? std::make_unique<SesionRed>(std::move(linea)) : nullptr;
  if (sesion && controlPersonajes)
    controlPersonajes->conexion = {static_cast<int32_t>(sesion->IdLocal()), sesion->EsHost()};
  return sesion != nullptr;
}

void RedDirectPlay::Cierra() {
  CierraSesion();
  busqueda.reset();
  sesiones.clear();
  framesSinNadie = 0;
}
