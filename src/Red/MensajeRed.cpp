#include "Red/MensajeRed.h"

#include <algorithm>
#include <array>

#include "Plataforma/PaqueteRed.h"
#include "utils/LectorBytes.h"

namespace {

enum Ruta { kLibre, kAlHost, kDelHost, kIdaYVuelta };

// The places of its common fields; 0 for one that it hasn't.
struct Forma {
  std::string_view nombre;
  size_t tamano;
  Ruta ruta;
  size_t relevo = 0, tick = 0, jugador = 0, textos = 0;
};

constexpr auto kFormas = std::to_array<Forma>({
    {"CHAT", 1, kLibre, 0, 0, 0, 1},
    {"SINCRONIZACION", 1, kLibre},
    {"ENTRADA_EN_SINCRONIZACION", 1, kLibre},
    {"SALIDA_DE_SINCRONIZACION", 1, kLibre},
    {"SET_ALIADO_ESCOGIDO", 5, kAlHost},
    {"SET_DATOS_JUGADOR", 10, kIdaYVuelta, 9, 0, 1},
    {"SET_COLOR_JUGADOR", 9, kDelHost, 0, 0, 1},
    {"SET_DATOS_PARTIDA", 55, kDelHost},
    {"EMPEZAR_PARTIDA", 2, kDelHost},
    {"SET_DATOS_CHEATS", 9, kDelHost, 0, 1},
    {"SWITCH_CHEAT", 10, kIdaYVuelta, 9, 1},
    {"SET_CHEAT", 14, kIdaYVuelta, 9, 1},
    {"SALVAR_PARTIDA", 6, kIdaYVuelta, 5, 1},
    {"CARGAR_PARTIDA", 6, kIdaYVuelta, 5, 1},
    {"PARTIDA_CARGADA", 1, kAlHost},
    {"REANUDAR_DESPUES_DE_PARTIDA_CARGADA", 1, kDelHost},
    {"RESTART_MISION", 6, kIdaYVuelta, 5, 1},
    {"MISION_RESTARTEADA", 1, kAlHost},
    {"REANUDAR_DESPUES_DE_RESTART_MISION", 1, kDelHost},
    {"SALIR_DE_BRIEFING", 6, kIdaYVuelta, 5, 1},
    {"ABANDONAR_JUEGO", 6, kIdaYVuelta, 5, 1},
    {"JUEGO_ABANDONADO", 1, kAlHost},
    {"PAUSAR_JUEGO", 6, kIdaYVuelta, 5, 1},
    {"DESPAUSAR_JUEGO", 6, kIdaYVuelta, 5, 1},
    {"ORDENES_USUARIO", 14, kIdaYVuelta, 13, 1, 5},
    {"MISION_FRACASADA", 1, kAlHost},
    {"RESTART_MISION_FRACASADA", 2, kIdaYVuelta, 1},
    {"SEND_ID_QUICKSAVE", 1, kIdaYVuelta, 0, 0, 0, 2},
    {"REFRESCAR", 2, kIdaYVuelta, 1},
    {"FIN_WAVE", 10, kIdaYVuelta, 9, 5, 1},
    {"MISION_TERMINADA", 2, kIdaYVuelta, 1},
    {"SEND_CRC", 18, kIdaYVuelta, 17, 1},
});
static_assert(kFormas.size() == static_cast<size_t>(TipoMensajeRed::SEND_CRC) + 1);

constexpr size_t kMaxTextos = 255;  // a profile keeps none that is longer

const Forma& FormaDe(TipoMensajeRed tipo) { return kFormas[static_cast<size_t>(tipo)]; }

}  // namespace

MensajeRed::MensajeRed(TipoMensajeRed tipo, std::span<const uint8_t> resto) : datos(FormaDe(tipo).tamano) {
  datos.at(0) = static_cast<uint8_t>(tipo);
  datos.insert(datos.end(), resto.begin(), resto.end());
}

MensajeRed MensajeRed::ConTextos(TipoMensajeRed tipo, std::initializer_list<std::string_view> textos) {
  MensajeRed m(tipo);
  for (const std::string_view texto : textos) {
    for (const char letra : texto.substr(0, kMaxTextos / textos.size() - 1))
      m.datos.push_back(static_cast<uint8_t>(letra));
    m.datos.push_back(0);
  }
  return m;
}

std::optional<MensajeRed> MensajeRed::Lee(std::span<const uint8_t> bytes) {
  if (bytes.empty() || bytes[0] >= kFormas.size()) return std::nullopt;
  const auto tipo = static_cast<TipoMensajeRed>(bytes[0]);
  const Forma& forma = FormaDe(tipo);
  if (bytes.size() < forma.tamano) return std::nullopt;
  const auto resto = bytes.subspan(forma.tamano);
  const bool entero = forma.textos == 0 ? resto.empty() || tipo == TipoMensajeRed::ORDENES_USUARIO
                                        : static_cast<size_t>(std::ranges::count(resto, 0)) == forma.textos &&
                                              resto.back() == 0 && resto.size() <= kMaxTextos;
  if (!entero) return std::nullopt;
  MensajeRed m(tipo);
  m.datos.assign(bytes.begin(), bytes.end());
  return m;
}

std::string_view MensajeRed::NombreTipo() const { return FormaDe(Tipo()).nombre; }

uint32_t MensajeRed::Get(campo::Entero c) const {
  LectorBytes lector(datos);
  lector.Ve(c.en);
  return lector.U32();
}

MensajeRed& MensajeRed::Pon(campo::Byte c, uint8_t valor) {
  datos.at(c.en) = valor;
  return *this;
}

MensajeRed& MensajeRed::Pon(campo::Entero c, uint32_t valor) {
  for (size_t i = 0; i < 4; ++i) datos.at(c.en + i) = static_cast<uint8_t>(valor >> 8 * i);
  return *this;
}

uint32_t MensajeRed::Tick() const { return Get(campo::Entero{FormaDe(Tipo()).tick}); }
uint32_t MensajeRed::Jugador() const { return Get(campo::Entero{FormaDe(Tipo()).jugador}); }
bool MensajeRed::Relevado() const { return FormaDe(Tipo()).relevo && datos[FormaDe(Tipo()).relevo]; }
MensajeRed& MensajeRed::PonTick(uint32_t tick) { return Pon(campo::Entero{FormaDe(Tipo()).tick}, tick); }
MensajeRed& MensajeRed::PonJugador(uint32_t id) { return Pon(campo::Entero{FormaDe(Tipo()).jugador}, id); }
MensajeRed& MensajeRed::Releva(uint8_t marca) { return Pon(campo::Byte{FormaDe(Tipo()).relevo}, marca); }

std::span<const uint8_t> MensajeRed::Resto() const { return Bytes().subspan(FormaDe(Tipo()).tamano); }

std::string_view MensajeRed::Texto(size_t cual) const {
  std::string_view resto(reinterpret_cast<const char*>(Resto().data()), Resto().size());
  for (; cual > 0; --cual) resto.remove_prefix(resto.find('\0') + 1);
  return resto.substr(0, resto.find('\0'));
}

bool MensajeRed::Legitimo(bool soyHost) const {
  const Forma& forma = FormaDe(Tipo());
  const bool delHost = emisor == plataforma::kAnfitrion;
  if (forma.ruta == kLibre) return true;
  if (forma.ruta == kDelHost || Relevado()) return delHost;
  if (forma.ruta == kIdaYVuelta && !forma.relevo && delHost) return true;
  return soyHost && (!forma.jugador || Jugador() == emisor);
}
