#include "Mundo/Caminos/BancoRutas.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Mundo/Bicho/Bicho.h"

bool BancoRutas::Lee(const ElementoNotacion* elemento, CursorRuta& cursor) {
  *this = {};
  cursor = {};
  const ElementoNotacion* lista = elemento ? elemento->GetHijo("RUTAS") : nullptr;
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    if (!rutas.emplace_back().Lee(*lista->GetHijoPorIndice(i))) {
      rutas.clear();
      break;
    }
  if (rutas.empty()) return false;
  for (int i = 0; i < lista->NumHijos(); ++i) {
    const ElementoNotacion* bucle = lista->GetHijoPorIndice(i)->GetHijo("BUCLE");
    const std::string otra = bucle ? bucle->GetCadena("RUTA_AL_FINAL") : "";
    AvisaSiFalta(std::ranges::count(rutas, Nombre32(otra), &RutaPredefinida::nombre) > 0,
                 "route " + std::string(rutas[static_cast<size_t>(i)].nombre), "RUTA_AL_FINAL", otra);
  }
  for (const RutaPredefinida& ruta : rutas)
    for (const PuntoRuta& punto : ruta.Puntos())
      if (const auto* enlace = std::get_if<rutina::EnlazarConRuta>(&punto.paso))
        AvisaSiFalta(std::ranges::count(rutas, enlace->ruta, &RutaPredefinida::nombre) > 0,
                     "ENLAZAR_CON_RUTA", "route", enlace->ruta);
  const Nombre32 nombre = elemento->GetNombre32("RUTA_POR_DEFECTO");
  const auto cual =
      std::ranges::find_if(rutas, [&](const auto& r) { return IgualSinCaja(r.nombre, nombre); });
  AvisaSiFalta(cual != rutas.end(), "RUTAS", "RUTA_POR_DEFECTO", nombre);
  if (cual != rutas.end()) porDefecto = Indice(&*cual);
  RutaPorDefecto(cursor);
  return true;
}

void BancoRutas::Serializa(FlujoMemoria& flujo) {
  constexpr size_t kBytesRuta = 24;
  rutas.resize(flujo.Cuenta(rutas.size(), kBytesRuta));
  for (RutaPredefinida& ruta : rutas) ruta.Serializa(flujo);
  flujo.Campo(porDefecto);
  if (!flujo.Desde(8)) flujo.Relleno(1);
}

// By number, for routes needn't have names, nor different ones.
void BancoRutas::SerializaCursor(FlujoMemoria& flujo, CursorRuta& cursor, BancoRutas* mision) {
  bool propia = Indice(cursor.ruta) >= 0;
  flujo.Campo(propia);
  BancoRutas* banco = propia ? this : mision;
  int32_t numero = banco ? banco->Indice(cursor.ruta) : -1;
  flujo.Campos(numero, cursor.indice, cursor.sentido, cursor.vueltas);
  if (!flujo.Guarda()) cursor.ruta = banco ? banco->GetRuta(numero) : nullptr;
  if ((numero >= 0) != (cursor.ruta != nullptr) || (cursor.sentido != 1 && cursor.sentido != -1))
    flujo.Falla("somebody is on a route that isn't there");
}

template <class Cual>
bool BancoRutas::Selecciona(CursorRuta& cursor, Cual cual) {
  const auto ruta = std::ranges::find_if(rutas, cual);
  if (ruta == rutas.end()) return false;
  if (cursor.ruta != &*ruta) cursor = {&*ruta};
  return true;
}

bool BancoRutas::SeleccionaPorNombre(std::string_view nombre, CursorRuta& cursor) {
  return Selecciona(cursor, [nombre](const RutaPredefinida& r) { return r.nombre == nombre; });
}

bool BancoRutas::SeleccionaPorId(uint32_t id, CursorRuta& cursor) {
  return Selecciona(cursor, [id](const RutaPredefinida& r) { return r.Id() == id; });
}

bool BancoRutas::SiguienteRuta(CursorRuta& cursor) {
  return cursor.ruta && SeleccionaPorNombre(cursor.ruta->rutaAlFinal, cursor);
}

void BancoRutas::PonRutaExterna(RutaPredefinida& ruta, CursorRuta& cursor) { cursor = {&ruta}; }

void BancoRutas::PonRutaUnica(const RutaPredefinida& ruta, CursorRuta& cursor) {
  rutas = {ruta};
  porDefecto = 0;
  RutaPorDefecto(cursor);
}

void BancoRutas::RutaPorDefecto(CursorRuta& cursor) { cursor = {GetRuta(porDefecto)}; }

int32_t BancoRutas::Indice(const RutaPredefinida* ruta) const {
  const auto cual = std::ranges::find_if(rutas, [ruta](const RutaPredefinida& r) { return &r == ruta; });
  return cual == rutas.end() ? -1 : static_cast<int32_t>(cual - rutas.begin());
}

RutaPredefinida* BancoRutas::GetRuta(int32_t i) {
  return static_cast<size_t>(i) < rutas.size() ? &rutas[static_cast<size_t>(i)] : nullptr;
}
