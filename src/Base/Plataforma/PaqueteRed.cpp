#include "Base/Plataforma/PaqueteRed.h"

#include <algorithm>

#include "Base/utils/LectorBytes.h"

namespace plataforma {

namespace {

// Before all but messages, which only those send who have greeted. The build follows, and decides who can
// read the rest: this one stays as it is.
constexpr std::array<uint8_t, 16> kPrograma = {0xB7, 0x2E, 0x91, 0x5C, 0x0A, 0xD3, 0x46, 0x8F,
                                               0xA1, 0x64, 0x3B, 0xE8, 0x7D, 0x19, 0xC5, 0x02};

// A search is longer than any answer, so that a host can't be used to flood a third machine.
constexpr size_t kRellenoBusqueda = 400;

void Pon(std::vector<uint8_t>& bytes, uint32_t valor) {
  for (int i = 0; i < 4; ++i) bytes.push_back(static_cast<uint8_t>(valor >> 8 * i));
}

void Pon(std::vector<uint8_t>& bytes, std::string_view nombre) {
  for (size_t i = 0; i < kLetrasNombre; ++i)
    bytes.push_back(static_cast<uint8_t>(i < nombre.size() ? nombre[i] : 0));
}

bool LeeSesion(LectorBytes& lector, Descripcion& sesion) {
  sesion.nombre = SinControles(lector.Texto(kLetrasNombre));
  sesion.abierta = lector.U8() != 0;
  for (uint32_t& dato : sesion.datos) dato = lector.U32();
  const size_t cuantos = lector.U8();
  if (cuantos == 0 || cuantos > kMaxJugadores) return false;
  uint32_t anterior = kATodos;
  for (size_t i = 0; i < cuantos; ++i) {
    const uint32_t id = lector.U32();
    if (id <= anterior || id > INT32_MAX) return false;
    sesion.jugadores.push_back({id, SinControles(lector.Texto(kLetrasNombre))});
    anterior = id;
  }
  return sesion.jugadores[0].id == kAnfitrion;
}

}  // namespace

std::string SinControles(std::string_view texto) {
  std::string limpio(texto);
  for (char& letra : limpio)
    if (static_cast<uint8_t>(letra) < ' ') letra = ' ';
  return limpio;
}

std::vector<uint8_t> PaqueteRed::Escribe() const {
  std::vector<uint8_t> bytes{tipo};
  if (tipo != Mensaje) {
    for (const uint8_t byte : kPrograma) bytes.push_back(byte);
    Pon(bytes, sesion.compilacion);
  }
  Pon(bytes, emisor);
  Pon(bytes, receptor);
  if (tipo == Busqueda) bytes.resize(bytes.size() + kRellenoBusqueda);
  if (tipo == Estado) {
    Pon(bytes, sesion.nombre);
    bytes.push_back(sesion.abierta);
    for (const uint32_t dato : sesion.datos) Pon(bytes, dato);
    bytes.push_back(static_cast<uint8_t>(sesion.jugadores.size()));
    for (const Jugador& jugador : sesion.jugadores) {
      Pon(bytes, jugador.id);
      Pon(bytes, jugador.nombre);
    }
  }
  bytes.insert(bytes.end(), datos.begin(), datos.end());
  return bytes;
}

std::optional<PaqueteRed> PaqueteRed::Lee(std::span<const uint8_t> bytes) {
  LectorBytes lector(bytes);
  PaqueteRed p{.tipo = static_cast<Tipo>(lector.U8())};
  if (p.tipo > Mensaje) return std::nullopt;
  if (p.tipo != Mensaje) {
    if (!std::ranges::equal(lector.Toma(kPrograma.size()), kPrograma)) return std::nullopt;
    p.sesion.compilacion = lector.U32();
  }
  const bool deOtra = p.sesion.compilacion != compilacion;
  if (p.tipo == Saludo && deOtra) return std::nullopt;
  p.emisor = lector.U32();
  p.receptor = lector.U32();
  if (p.tipo == Busqueda) lector.Toma(kRellenoBusqueda);
  if (p.tipo == Estado && !deOtra && !LeeSesion(lector, p.sesion)) return std::nullopt;
  if (lector.Fallo()) return std::nullopt;
  const auto resto = lector.Toma(lector.Restan());
  p.datos.assign(resto.begin(), resto.end());
  return p;
}

}  // namespace plataforma
