#include "Gente/Patrullas/GestorCarceles.h"

#include <algorithm>

#include "Base/utils/Informe.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"

bool GestorCarceles::Lee(const ElementoNotacion& seccion) {
  constexpr size_t kMaxCeldas = 8;
  carceles.clear();
  for (const ElementoNotacion& e : Elementos(seccion.GetHijo("CARCELES"))) {
    Carcel& carcel = carceles.emplace_back();
    carcel.nombre = e.GetNombre32("NOMBRE");
    carcel.posicionPatrulla = e.GetNombre32("POSICION_PATRULLA");
    for (const ElementoNotacion& celda : Elementos(e.GetHijo("POSICIONES_CARCEL")))
      if (carcel.celdas.size() < kMaxCeldas) carcel.celdas.push_back(celda.ComoNombre32());
    if (carcel.posicionPatrulla != "") continue;
    Informa(Gravedad::Error, "prison %s: POSICION_PATRULLA is missing", carcel.nombre.c_str());
    carceles.clear();
    return false;
  }
  if (carceles.empty()) Informa(Gravedad::Error, "GESTOR_CARCELES lists no CARCELES");
  return !carceles.empty();
}

void GestorCarceles::AvisaDeAusentes() const {
  const auto avisa = [](const Carcel& carcel, const Nombre32& posicion) {
    AvisaSiFalta(mundo->Geometria().posiciones.BuscaPosicion(posicion),
                 "prison " + std::string(carcel.nombre), "position", posicion);
  };
  for (const Carcel& carcel : carceles) {
    avisa(carcel, carcel.posicionPatrulla);
    for (const Nombre32& celda : carcel.celdas) avisa(carcel, celda);
  }
}

void GestorCarceles::Serializa(FlujoMemoria& flujo) {
  carceles.resize(flujo.Cuenta(carceles.size(), 3 * sizeof(uint32_t)));
  for (Carcel& carcel : carceles) {
    flujo.Nombre(carcel.nombre);
    flujo.Nombre(carcel.posicionPatrulla);
    carcel.celdas.resize(flujo.Cuenta(carcel.celdas.size(), sizeof(uint32_t)));
    for (Nombre32& celda : carcel.celdas) flujo.Nombre(celda);
  }
}

int32_t GestorCarceles::IndicePorNombre(std::string_view nombre) const {
  const auto carcel =
      std::ranges::find_if(carceles, [nombre](const Carcel& c) { return IgualSinCaja(c.nombre, nombre); });
  return carcel == carceles.end() ? -1 : static_cast<int32_t>(carcel - carceles.begin());
}

const GestorCarceles::Carcel* GestorCarceles::Busca(int32_t indice) const {
  const auto i = static_cast<size_t>(indice);
  return i < carceles.size() ? &carceles[i] : nullptr;
}

PosicionNombrada* GestorCarceles::PosicionPatrulla(int32_t indice) const {
  const Carcel* carcel = Busca(indice);
  return carcel ? mundo->Geometria().posiciones.BuscaPosicion(carcel->posicionPatrulla) : nullptr;
}

PosicionNombrada* GestorCarceles::CeldaLibre(int32_t indice) const {
  if (const Carcel* carcel = Busca(indice))
    for (const Nombre32& nombre : carcel->celdas)
      if (PosicionNombrada* celda = mundo->Geometria().posiciones.BuscaPosicion(nombre);
          celda && !celda->Ocupante())
        return celda;
  return nullptr;
}

std::vector<Bicho*> GestorCarceles::PresosCon(const Bicho& preso) const {
  for (const Carcel& carcel : carceles) {
    std::vector<Bicho*> presos;
    for (const Nombre32& nombre : carcel.celdas)
      if (PosicionNombrada* celda = mundo->Geometria().posiciones.BuscaPosicion(nombre);
          celda && celda->Ocupante())
        presos.push_back(celda->Ocupante());
    if (std::ranges::count(presos, &preso)) return presos;
  }
  return {};
}
