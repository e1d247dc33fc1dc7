// The written routes of one owner, a patrol, a creature or the mission, and the one that it takes by default.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "Mundo/Caminos/RutaPredefinida.h"

// Cursors point into it: they last until it is read or loaded again.
class BancoRutas {
 public:
  // Sets the cursor to the start of the default route. False, and it is empty, without an element or routes,
  // or when one of them doesn't read.
  bool Lee(const ElementoNotacion* elemento, CursorRuta& cursor);
  void Serializa(FlujoMemoria& flujo);
  // mision: the bank that routes from outside belong to, if there is one.
  void SerializaCursor(FlujoMemoria& flujo, CursorRuta& cursor, BancoRutas* mision);

  // A cursor that is on that route already stays where it is. False when there is no such route.
  bool SeleccionaPorNombre(std::string_view nombre, CursorRuta& cursor);
  bool SeleccionaPorId(uint32_t id, CursorRuta& cursor);
  bool SiguienteRuta(CursorRuta& cursor);  // the route that the present one names to follow it

  // Keeps a copy of this route, in place of all that it had.
  void PonRutaUnica(const RutaPredefinida& ruta, CursorRuta& cursor);
  void PonRutaExterna(RutaPredefinida& ruta, CursorRuta& cursor);
  void RutaPorDefecto(CursorRuta& cursor);
  bool Vacio() const { return rutas.empty(); }

 private:
  template <class Cual>
  bool Selecciona(CursorRuta& cursor, Cual cual);
  int32_t Indice(const RutaPredefinida* ruta) const;  // -1 when it isn't one of these
  RutaPredefinida* GetRuta(int32_t i);                // null out of range

  std::vector<RutaPredefinida> rutas;
  int32_t porDefecto = 0;
};
