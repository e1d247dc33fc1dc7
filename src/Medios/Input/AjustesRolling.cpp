#include "Medios/Input/AjustesRolling.h"

#include "Base/utils/Fichero.h"
#include "Medios/Input/LineaRolling.h"

std::string AjustesRolling::Texto() const {
  const auto& c = opciones.conmutadores;
  return mision.carpeta + "\r\n" + mision.nombre + "\r\n" +
         LineaRolling::Texto("", {opciones.resolucion.x, opciones.resolucion.y}) +
         LineaRolling::Texto("", {c[0], c[1], c[2], c[3], c[4]}) +
         LineaRolling::Texto("", {scrollEnMargenes, terminal, opciones.teclasDesarrollo});
}

bool AjustesRolling::Lee(Fichero& fichero) {
  std::array<std::string, 3> lineas;
  if (!fichero.LeeLinea(mision.carpeta) || !fichero.LeeLinea(mision.nombre)) return false;
  for (std::string& linea : lineas)
    if (!fichero.LeeLinea(linea)) return false;
  const LineaRolling tamano(lineas[0]), conmutadores(lineas[1]), resto(lineas[2]);
  opciones.resolucion = {tamano.Numero(0), tamano.Numero(1)};
  for (size_t i = 0; i < opciones.conmutadores.size(); ++i) opciones.conmutadores[i] = conmutadores.Numero(i);
  scrollEnMargenes = resto.Numero(0);
  terminal = resto.Numero(1);
  opciones.teclasDesarrollo = resto.Numero(2);  // older ones were made without them
  return true;
}
