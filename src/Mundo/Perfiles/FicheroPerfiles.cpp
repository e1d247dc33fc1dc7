#include "Mundo/Perfiles/FicheroPerfiles.h"

#include <algorithm>
#include <string_view>

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Perfiles/ListaMisiones.h"

namespace {

// The file names missions by their places in these two lists. Those of other missions follow behind the
// profiles, with their names, and behind those each profile's won quick save.
constexpr std::string_view kNombres[] = {"TU01", "TU02", "SB_NOCTURNA", "TU01A", "SB",    "ECL", "HL",
                                         "TU04", "BU",   "ITK",         "KW",    "TU01J", "IS",  "TU05",
                                         "PT",   "SH",   "RY",          "CZ",    "TK",    "PA",  "TU03"};
constexpr std::string_view kCarpetas[] = {"TU01", "TU02", "SB", "ECL", "TU04", "TK", "TU05", "SH",  "PA",
                                          "HL",   "BU",   "KW", "IS",  "PT",   "RY", "CZ",   "TU03"};

constexpr int32_t kIdMaximo = 1 << 30;  // there must be room for the next ones
constexpr size_t kBytesMision = 45 * sizeof(int32_t);

int32_t Indice(std::span<const std::string_view> lista, std::string_view nombre) {
  const auto igual = [&](std::string_view otro) { return IgualSinCaja(otro, nombre); };
  const auto donde = std::ranges::find_if(lista, igual);
  return donde == lista.end() ? -1 : static_cast<int32_t>(donde - lista.begin());
}

bool EnTablas(const ProgresoMision& m) {
  return Indice(kNombres, m.mision.nombre) >= 0 && Indice(kCarpetas, m.mision.carpeta) >= 0;
}

void Texto(FlujoMemoria& f, std::string& texto) {
  auto n = static_cast<uint32_t>(texto.size());
  f.Campo(n);
  if (!f.Guarda()) {
    if (n > f.Restan()) return f.Falla("a text runs past the end");
    texto.resize(n);
  }
  f.Bytes(texto.data(), n);
}

void NombreDeTabla(FlujoMemoria& f, std::string& nombre, std::span<const std::string_view> lista) {
  int32_t indice = Indice(lista, nombre);
  f.Campo(indice);
  if (f.Guarda()) return;
  if (indice < 0 || static_cast<size_t>(indice) >= lista.size()) return f.Falla("an unknown mission");
  nombre = lista[indice];
}

void CampoDificultad(FlujoMemoria& f, Dificultad& dificultad) {
  auto numero = static_cast<int32_t>(dificultad);
  f.Campo(numero);
  dificultad = AcotaDificultad(numero);
}

void Tiempo(FlujoMemoria& f, std::optional<TiempoMision>& tiempo) {
  TiempoMision t = tiempo.value_or(TiempoMision{-1, -1, -1});
  f.Campos(t.horas, t.minutos, t.segundos);
  if (!f.Guarda() && t.horas >= 0 && t.minutos >= 0 && t.segundos >= 0) tiempo = t;
}

void Mision(FlujoMemoria& f, ProgresoMision& m) {
  for (auto& estadistica : m.estadisticas)
    for (int32_t& valor : estadistica) f.Campo(valor);
  for (int32_t& valor : m.medalla) f.Campo(valor);
  for (int32_t& valor : m.cargas) f.Campo(valor);
  for (auto& tiempo : m.mejorTiempo) Tiempo(f, tiempo);
  for (EstadoMision& estado : m.estado) {
    f.Campo(estado);
    if (estado != EstadoMision::Alcanzada && estado != EstadoMision::Ofrecida)
      estado = EstadoMision::SinAlcanzar;
  }
}

void Recogidos(FlujoMemoria& f, ProgresoPerfil& p) {
  const uint32_t palabras = f.Cuenta(p.recogidos.size(), sizeof(uint32_t));
  for (uint32_t i = 0; i < palabras; ++i) {
    uint32_t sobrante = 0;
    f.Campo(i < p.recogidos.size() ? p.recogidos[i] : sobrante);
  }
}

void TextoRed(FlujoMemoria& f, std::string& texto) {
  Texto(f, texto);
  if (texto.empty()) texto = "-";
}

void Slots(FlujoMemoria& f, ProgresoPerfil& p) {
  const uint32_t cuantos = f.Cuenta(p.slots.size(), p.slots[0].size() * sizeof(uint32_t));
  for (uint32_t i = 0; i < cuantos; ++i) {
    ProgresoPerfil::Textos sobrante;
    for (std::string& texto : i < p.slots.size() ? p.slots[i] : sobrante) Texto(f, texto);
  }
}

template <class Nombra>
void Misiones(FlujoMemoria& f, std::vector<ProgresoMision>& misiones, Nombra nombra) {
  const uint32_t cuantas = f.Cuenta(misiones.size(), kBytesMision);
  if (!f.Guarda()) misiones.resize(cuantas);
  for (ProgresoMision& m : misiones) {
    nombra(m.mision);
    Mision(f, m);
  }
}

void MisionesDeTablas(FlujoMemoria& f, std::vector<ProgresoMision>& misiones) {
  Misiones(f, misiones, [&f](NombreMision& m) {
    NombreDeTabla(f, m.nombre, kNombres);
    NombreDeTabla(f, m.carpeta, kCarpetas);
  });
}

void NombreEntero(FlujoMemoria& f, NombreMision& m) {
  Texto(f, m.nombre);
  Texto(f, m.carpeta);
}

void OtrasMisiones(FlujoMemoria& f, std::vector<ProgresoMision>& misiones) {
  Misiones(f, misiones, [&f](NombreMision& m) { NombreEntero(f, m); });
}

// All but its missions that the tables lack. A profile with the id -1 has nothing else.
void SerializaPerfil(FlujoMemoria& f, ProgresoPerfil& p) {
  f.Campo(p.id);
  if (p.id == -1) return;
  if (p.id >= kIdMaximo) return f.Falla("an impossible id");
  Texto(f, p.nombre);
  if (p.nombre.empty()) return f.Falla("a profile without a name");
  CampoDificultad(f, p.dificultad);
  for (int32_t& total : p.total) f.Campo(total);
  p.totalAnterior = p.total;
  MisionesDeTablas(f, p.misiones);
  Recogidos(f, p);
  TextoRed(f, p.textoRed1);
  TextoRed(f, p.textoRed2);
  Slots(f, p);
}

constexpr std::string_view kMagia = "0REP", kOtras = "OTRA", kRapidas = "RAPI";

}  // namespace

bool FicheroPerfiles::Lee(std::span<const uint8_t> bytes) {
  FlujoLectura f({bytes.begin(), bytes.end()});
  f.Etiqueta(kMagia);
  f.Campo(siguienteId);
  CampoDificultad(f, dificultad);
  if (siguienteId < 0 || siguienteId >= kIdMaximo) siguienteId = 0;
  const uint32_t cuantos = f.Cuenta(0, sizeof(int32_t));
  for (uint32_t i = 0; i < cuantos; ++i) {
    ProgresoPerfil p;
    SerializaPerfil(f, p);
    if (f.Fallo()) return false;
    if (p.id >= 0) perfiles.push_back(std::move(p));
  }
  if (f.Fallo() || f.Restan() == 0) return !f.Fallo();
  f.Etiqueta(kOtras);
  for (ProgresoPerfil& p : perfiles) {
    std::vector<ProgresoMision> otras;
    OtrasMisiones(f, otras);
    if (f.Fallo()) return false;
    std::ranges::move(otras, std::back_inserter(p.misiones));
  }
  f.Etiqueta(kRapidas);
  for (ProgresoPerfil& p : perfiles) NombreEntero(f, p.rapidaGanada);
  return true;  // without these only a warning comes once too often
}

std::string FicheroPerfiles::Texto(const ListaMisiones& lista) const {
  FlujoEscritura f;
  f.Etiqueta(kMagia);
  int32_t id = siguienteId;
  Dificultad d = dificultad;
  f.Campos(id, d);
  f.Cuenta(perfiles.size());
  std::vector<std::vector<ProgresoMision>> otras;
  for (ProgresoPerfil p : perfiles) {
    if (const FichaMision* primera = lista.GetMision(0))
      if (ProgresoMision* m = p.BuscaMision(primera->mision)) m->estado.fill(EstadoMision::Alcanzada);
    const auto resto = std::ranges::stable_partition(p.misiones, EnTablas);
    otras.emplace_back(resto.begin(), resto.end());
    p.misiones.erase(resto.begin(), resto.end());
    SerializaPerfil(f, p);
  }
  std::vector<NombreMision> rapidas;
  for (const ProgresoPerfil& p : perfiles) rapidas.push_back(p.rapidaGanada);
  const bool conRapidas = std::ranges::any_of(rapidas, [](const auto& m) { return !m.nombre.empty(); });
  if (conRapidas || std::ranges::any_of(otras, [](const auto& o) { return !o.empty(); })) {
    f.Etiqueta(kOtras);
    for (auto& misiones : otras) OtrasMisiones(f, misiones);
  }
  if (conRapidas) {
    f.Etiqueta(kRapidas);
    for (NombreMision& m : rapidas) NombreEntero(f, m);
  }
  const auto datos = f.Datos();
  return {datos.begin(), datos.end()};
}
