#include "Mision/Guiones/LecturaGuiones.h"

#include <array>

#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/Informe.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

// By their bits.
constexpr std::array<std::string_view, 6> kReactividad{"REACTIVO_VER_ENEMIGOS", "REACTIVO_OIR_SONIDOS",
                                                       "SALIR_DEL_SITIO",       "ATENDER_CADAVERES",
                                                       "ATENDER_DISTRACCIONES", "DESCONOCIDO"};

}  // namespace

bool ErrorScript::Falla(std::string_view motivo) {
  if (texto.empty()) texto = motivo;
  return false;
}

bool ErrorScript::Falla(std::string_view motivo, std::string_view nombre) {
  return Falla(std::string(motivo).append(" \"").append(nombre).append("\"").append(LineasDe(nombre)));
}

bool ErrorScript::En(std::string_view que, std::string_view cual) {
  texto = std::string(que).append(" ").append(cual).append(": ").append(texto);
  return false;
}

std::vector<const ElementoNotacion*> ItemsDe(const ElementoNotacion& lista) {
  std::vector<const ElementoNotacion*> items;
  for (const ElementoNotacion& item : Elementos(&lista)) items.push_back(&item);
  return items;
}

std::vector<OrdenEscrita> SeparaOrdenes(const ElementoNotacion& lista) {
  std::vector<OrdenEscrita> ordenes;
  bool trasMarca = false;
  for (const ElementoNotacion& item : Elementos(&lista)) {
    const bool marca = item.ComoTexto() == "!";
    if (marca)
      ordenes.emplace_back();
    else if (trasMarca)
      ordenes.back().nombre = item.ComoTexto();
    else if (!ordenes.empty())
      ordenes.back().argumentos.push_back(&item);
    trasMarca = marca;
  }
  return ordenes;
}

bool ElementoEsNombre(const ElementoNotacion& lista, int indice, std::string_view nombre) {
  return IgualSinCaja(TextoEn(lista, indice), nombre);
}

std::optional<PosicionMundo> LeePosicionScript(const ElementoNotacion& lista) {
  const Escenario* escenario =
      lista.NumHijos() < 4 ? nullptr : mundo->BuscaEscenarioPorNombre(TextoEn(lista, 3));
  const Vector3 punto = PuntoAlPrincipio(lista);
  Sector* sector = escenario ? escenario->GetSectorBajoPunto(punto) : nullptr;
  if (!sector) return std::nullopt;
  return PosicionMundo{punto, sector};
}

std::optional<std::vector<PosicionNombrada*>> LeePosicionesPredefinidas(const ElementoNotacion& unaOVarias) {
  std::vector<PosicionNombrada*> posiciones;
  for (const ElementoNotacion* nombre :
       unaOVarias.EsTexto() ? std::vector{&unaOVarias} : ItemsDe(unaOVarias)) {
    posiciones.push_back(mundo->Geometria().posiciones.BuscaPosicion(nombre->ComoTexto()));
    if (!posiciones.back()) return std::nullopt;
  }
  return posiciones;
}

bool LeeFlagsReactividad(const ElementoNotacion& lista, uint32_t& flags) {
  flags = 0;
  bool todos = true;
  for (const ElementoNotacion& nombre : Elementos(&lista)) {
    const int32_t bit = IndiceSinCaja(kReactividad, nombre.ComoTexto());
    if (bit >= 0) flags |= 1u << bit;
    AvisaSiFalta(bit >= 0, "FLAGS_REACTIVIDAD", "flag", nombre.ComoTexto());
    todos = todos && bit >= 0;
  }
  return todos;
}

std::string TextoFlagsReactividad(uint32_t flags) {
  std::string texto;
  for (size_t bit = 0; bit + 1 < kReactividad.size(); ++bit)
    if (flags >> bit & 1) texto.append(kReactividad[bit]).append(" ");
  return texto.empty() ? "NINGUN FLAG\n" : texto;
}
