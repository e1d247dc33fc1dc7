#include "Mision/Intendencia/GestorInfoJug.h"

#include <algorithm>
#include <array>
#include <utility>

#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Mision/Intendencia/LecturaReglas.h"

namespace {

constexpr std::array<std::string_view, 4> kTipos{"PISTA", "OBJETIVO", "OBJETIVO_SEC", "ZONA"};
constexpr std::array<std::string_view, 7> kAcciones{
    "OCULTAR_TODO", "CONSEGUIDO", "NO_CONSEGUIDO", "VISUALIZAR", "OCULTAR", "VIS_ZONA", "OCULTAR_ZONA"};
constexpr std::pair<std::string_view, TipoInfo> kListas[] = {{"OBJETIVOS", TipoInfo::Objetivo},
                                                             {"OBJETIVOS_SEC", TipoInfo::ObjetivoSecundario},
                                                             {"PISTAS", TipoInfo::Pista}};

}  // namespace

AccionInfo AccionInfoPorNombre(std::string_view nombre, std::string_view donde) {
  const AccionInfo accion{IndiceSinCaja(kAcciones, nombre)};
  AvisaSiFalta(accion != AccionInfo::Desconocida, donde, "action", nombre);
  return accion;
}

bool GestorInfoJug::Lee(const ElementoNotacion& seccion, const ZonasMapa& zonas) {
  for (const ElementoNotacion& e : Elementos(seccion.GetHijo("INFOS"))) {
    const int32_t tipo = IndiceSinCaja(kTipos, e.GetCadena("TIPO"));
    AvisaSiFalta(tipo >= 0, "INFOS", "TIPO", e.GetCadena("TIPO"));
    if (!e.Tiene("TIPO") || !LeeInfo(e, TipoInfo{tipo})) return false;
  }
  for (const auto& [clave, tipo] : kListas)
    for (const ElementoNotacion& e : Elementos(seccion.GetHijo(clave)))
      if (!LeeInfo(e, tipo)) return false;
  for (const ElementoNotacion& e : Elementos(seccion.GetHijo("SECUENCIAS")))
    if (!LeeSecuencia(e, zonas)) return false;
  return true;
}

bool GestorInfoJug::LeeInfo(const ElementoNotacion& e, TipoInfo tipo) {
  infos.push_back({tipo, e.GetNombre32("NOMBRE"), e.GetBool("VISINI"), false, LeeEvento(e, "EVVIS"),
                   LeeEvento(e, "EVINV"), LeeEvento(e, "EVCON"), LeeEvento(e, "EVPEN"),
                   e.GetBool("URGENTE")});
  return e.Tiene("NOMBRE");
}

bool GestorInfoJug::LeeSecuencia(const ElementoNotacion& e, const ZonasMapa& zonas) {
  Secuencia secuencia{LeeEvento(e, "EVENTO"), e.GetBool("SOLO_UNA_VEZ", true)};
  for (const ElementoNotacion& a : Elementos(e.GetHijo("ACCIONES"))) {
    Paso paso{AccionInfoPorNombre(TextoEn(a, 0), "SECUENCIAS")};
    const Nombre32 nombre = TextoEn(a, 1);
    const bool esZona = paso.accion >= AccionInfo::MarcarZona;
    paso.cual = esZona ? zonas.IndicePorNombre(nombre) : IndiceInfo(nombre);
    if (paso.accion != AccionInfo::Desconocida)
      AvisaSiFalta(paso.cual >= 0, "SECUENCIAS", esZona ? "zone" : "info", nombre);
    if (paso.accion == AccionInfo::MarcarZona) {
      const auto marca = IndiceTipoMarcaZona(TextoEn(a, 2));
      if (!marca) return false;
      paso.marca = *marca;
    }
    secuencia.pasos.push_back(paso);
  }
  secuencias.push_back(std::move(secuencia));
  return e.Tiene("NOMBRE");
}

void GestorInfoJug::Serializa(FlujoMemoria& flujo) {
  SerializaFilas(flujo, infos, [&](InfoJug& i) { flujo.Campos(i.visible, i.conseguido); });
  SerializaFilas(
      flujo, secuencias, [&](Secuencia& s) { flujo.Campo(s.ejecutada); }, true);
}

void GestorInfoJug::SerializaNovedades(FlujoMemoria& flujo, std::span<const Nombre32> sinLeer) {
  std::vector<InfoJug> todas;
  for (const Nombre32& nombre : sinLeer)
    if (const InfoJug& info = infos[static_cast<size_t>(IndiceInfo(nombre))]; !info.conseguido)
      todas.push_back(info);  // what has been achieved meanwhile is news of its own
  todas.insert(todas.end(), novedades.begin(), novedades.end());
  todas.resize(flujo.Cuenta(todas.size()));
  for (InfoJug& novedad : todas) {
    int32_t cual = flujo.Guarda() ? IndiceInfo(novedad.nombre) : 0;
    bool conseguido = novedad.conseguido;
    SerializaIndice(flujo, cual, static_cast<int32_t>(infos.size()) - 1, "a page of the notebook");
    flujo.Campo(conseguido);
    if (flujo.Fallo()) return;
    novedad = infos[static_cast<size_t>(cual)];
    novedad.conseguido = conseguido;
  }
  if (!flujo.Guarda()) novedades = std::move(todas);
}

void GestorInfoJug::AlEvento(EventoMision evento, MarcasZonas& marcas) {
  if (evento == EventoMision::Ninguno) return;
  for (Secuencia& s : secuencias)
    if (s.evento == evento) EjecutaSecuencia(s, marcas);
  for (InfoJug& info : infos) {
    if (evento == info.evVisible) Muestra(info);
    if (evento == info.evConseguido) Consigue(info);
    if (evento == info.evInvisible) info.visible = false;
    if (evento == info.evPendiente) info.conseguido = false;
  }
  std::ranges::stable_partition(novedades, [](const InfoJug& info) { return info.tipo != TipoInfo::Pista; });
  std::ranges::stable_partition(novedades, &InfoJug::urgente);
  OlvidaOcultas();
}

void GestorInfoJug::EjecutaSecuencia(Secuencia& secuencia, MarcasZonas& marcas) {
  if (std::exchange(secuencia.ejecutada, true) && secuencia.soloUnaVez) return;
  for (const Paso& paso : secuencia.pasos) {
    if (paso.accion == AccionInfo::MarcarZona)
      marcas.Anade(paso.cual, paso.marca);
    else if (paso.accion == AccionInfo::OcultarZona)
      marcas.Quita(paso.cual);
    else
      Cambia(paso.accion, paso.cual);
  }
}

void GestorInfoJug::Muestra(InfoJug& info) {
  if (!std::exchange(info.visible, true)) novedades.push_back(info);
}

void GestorInfoJug::OlvidaOcultas() {
  std::erase_if(novedades, [this](const InfoJug& n) {
    const InfoJug& ahora = infos[IndiceInfo(n.nombre)];
    return !n.conseguido && (!ahora.visible || ahora.conseguido);
  });
}

void GestorInfoJug::Consigue(InfoJug& info) {
  if (!std::exchange(info.conseguido, true) && info.visible) novedades.push_back(info);
}

std::optional<InfoJug> GestorInfoJug::TomaNovedad() {
  if (novedades.empty()) return std::nullopt;
  const InfoJug primera = novedades.front();
  novedades.erase(novedades.begin());
  return primera;
}

void GestorInfoJug::RepiteObjetivos() {
  const auto abierto = [](const InfoJug& i) {
    return i.tipo == TipoInfo::Objetivo && i.visible && !i.conseguido;
  };
  std::erase_if(novedades, abierto);
  auto sitio = std::ranges::find(novedades, false, &InfoJug::urgente);
  for (const InfoJug& info : infos)
    if (abierto(info)) sitio = novedades.insert(sitio, info) + 1;
}

void GestorInfoJug::CambiaInfo(AccionInfo accion, int32_t info) {
  Cambia(accion, info);
  OlvidaOcultas();
}

void GestorInfoJug::Cambia(AccionInfo accion, int32_t indice) {
  using enum AccionInfo;
  InfoJug* info = FilaEn(infos, indice);
  if (!info) return;
  if (accion == Conseguido) Consigue(*info);
  if (accion == NoConseguido) info->conseguido = false;
  if (accion == Visualizar) Muestra(*info);
  if (accion == Ocultar) info->visible = false;
}

int32_t GestorInfoJug::IndiceInfo(std::string_view nombre) const {
  return IndiceSinCaja(infos, Nombre32(nombre), &InfoJug::nombre);
}

int32_t GestorInfoJug::IndiceInfo(std::string_view nombre, std::string_view donde) const {
  const int32_t indice = IndiceInfo(nombre);
  AvisaSiFalta(indice >= 0, donde, "info", nombre);
  return indice;
}

int32_t GestorInfoJug::NumObjetivosSecundarios() const {
  return static_cast<int32_t>(std::ranges::count(infos, TipoInfo::ObjetivoSecundario, &InfoJug::tipo));
}

int32_t GestorInfoJug::NumObjetivosSecundariosConseguidos() const {
  return static_cast<int32_t>(std::ranges::count_if(
      infos, [](const InfoJug& i) { return i.tipo == TipoInfo::ObjetivoSecundario && i.conseguido; }));
}
