#include "Jugador/Red/MensajeRed.h"

#include <algorithm>
#include <array>

#include "Base/Plataforma/PaqueteRed.h"
#include "Base/utils/LectorBytes.h"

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
    {.nombre = "CHAT", .tamano = 1, .ruta = kLibre, .textos = 1},
    {.nombre = "SINCRONIZACION", .tamano = 1, .ruta = kLibre},
    {.nombre = "ENTRADA_EN_SINCRONIZACION", .tamano = 1, .ruta = kLibre},
    {.nombre = "SALIDA_DE_SINCRONIZACION", .tamano = 1, .ruta = kLibre},
    {.nombre = "SET_ALIADO_ESCOGIDO", .tamano = 5, .ruta = kAlHost},
    {.nombre = "SET_DATOS_JUGADOR", .tamano = 10, .ruta = kIdaYVuelta, .relevo = 9, .jugador = 1},
    {.nombre = "SET_COLOR_JUGADOR", .tamano = 9, .ruta = kDelHost, .jugador = 1},
    {.nombre = "SET_DATOS_PARTIDA", .tamano = 55, .ruta = kDelHost},
    {.nombre = "EMPEZAR_PARTIDA", .tamano = 2, .ruta = kDelHost},
    {.nombre = "SET_DATOS_CHEATS", .tamano = 9, .ruta = kDelHost, .tick = 1},
    {.nombre = "SWITCH_CHEAT", .tamano = 10, .ruta = kIdaYVuelta, .relevo = 9, .tick = 1},
    {.nombre = "SET_CHEAT", .tamano = 14, .ruta = kIdaYVuelta, .relevo = 9, .tick = 1},
    {.nombre = "SALVAR_PARTIDA", .tamano = 6, .ruta = kIdaYVuelta, .relevo = 5, .tick = 1},
    {.nombre = "CARGAR_PARTIDA", .tamano = 6, .ruta = kIdaYVuelta, .relevo = 5, .tick = 1},
    {.nombre = "PARTIDA_CARGADA", .tamano = 1, .ruta = kAlHost},
    {.nombre = "REANUDAR_DESPUES_DE_PARTIDA_CARGADA", .tamano = 1, .ruta = kDelHost},
    {.nombre = "RESTART_MISION", .tamano = 6, .ruta = kIdaYVuelta, .relevo = 5, .tick = 1},
    {.nombre = "MISION_RESTARTEADA", .tamano = 1, .ruta = kAlHost},
    {.nombre = "REANUDAR_DESPUES_DE_RESTART_MISION", .tamano = 1, .ruta = kDelHost},
    {.nombre = "SALIR_DE_BRIEFING", .tamano = 6, .ruta = kIdaYVuelta, .relevo = 5, .tick = 1},
    {.nombre = "ABANDONAR_JUEGO", .tamano = 6, .ruta = kIdaYVuelta, .relevo = 5, .tick = 1},
    {.nombre = "JUEGO_ABANDONADO", .tamano = 1, .ruta = kAlHost},
    {.nombre = "PAUSAR_JUEGO", .tamano = 6, .ruta = kIdaYVuelta, .relevo = 5, .tick = 1},
    {.nombre = "DESPAUSAR_JUEGO", .tamano = 6, .ruta = kIdaYVuelta, .relevo = 5, .tick = 1},
    {.nombre = "ORDENES_USUARIO", .tamano = 14, .ruta = kIdaYVuelta, .relevo = 13, .tick = 1, .jugador = 5},
    {.nombre = "MISION_FRACASADA", .tamano = 1, .ruta = kAlHost},
    {.nombre = "RESTART_MISION_FRACASADA", .tamano = 2, .ruta = kIdaYVuelta, .relevo = 1},
    {.nombre = "SEND_ID_QUICKSAVE", .tamano = 1, .ruta = kIdaYVuelta, .textos = 2},
    {.nombre = "REFRESCAR", .tamano = 2, .ruta = kIdaYVuelta, .relevo = 1},
    {.nombre = "FIN_WAVE", .tamano = 10, .ruta = kIdaYVuelta, .relevo = 9, .tick = 5, .jugador = 1},
    {.nombre = "MISION_TERMINADA", .tamano = 2, .ruta = kIdaYVuelta, .relevo = 1},
    {.nombre = "SEND_CRC", .tamano = 18, .ruta = kIdaYVuelta, .relevo = 17, .tick = 1},
});
static_assert(kFormas.size() == static_cast<size_t>(TipoMensajeRed::SEND_CRC) + 1);

constexpr uint8_t kDeseo = 0x80;  // in the byte that says for whom it is passed on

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

MensajeRed& MensajeRed::RelevaDe(size_t jugador, bool deseo) {
  return Pon(campo::Byte{FormaDe(Tipo()).relevo}, static_cast<uint8_t>((jugador + 1) | (deseo ? kDeseo : 0)));
}
size_t MensajeRed::QuienPide() const { return (datos[FormaDe(Tipo()).relevo] & ~kDeseo) - size_t{1}; }
bool MensajeRed::EsDeseo() const {
  return FormaDe(Tipo()).relevo && (datos[FormaDe(Tipo()).relevo] & kDeseo);
}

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
