// A message of a network game: a byte for its kind, and fields at fixed places.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

// The numbers are those on the wire.
enum class TipoMensajeRed : uint8_t {
  CHAT,
  SINCRONIZACION,
  ENTRADA_EN_SINCRONIZACION,
  SALIDA_DE_SINCRONIZACION,
  SET_ALIADO_ESCOGIDO,
  SET_DATOS_JUGADOR,
  SET_COLOR_JUGADOR,
  SET_DATOS_PARTIDA,
  EMPEZAR_PARTIDA,
  SET_DATOS_CHEATS,
  SWITCH_CHEAT,
  SET_CHEAT,
  SALVAR_PARTIDA,
  CARGAR_PARTIDA,
  PARTIDA_CARGADA,
  REANUDAR_DESPUES_DE_PARTIDA_CARGADA,
  RESTART_MISION,
  MISION_RESTARTEADA,
  REANUDAR_DESPUES_DE_RESTART_MISION,
  SALIR_DE_BRIEFING,
  ABANDONAR_JUEGO,
  JUEGO_ABANDONADO,
  PAUSAR_JUEGO,
  DESPAUSAR_JUEGO,
  ORDENES_USUARIO,
  MISION_FRACASADA,
  RESTART_MISION_FRACASADA,
  SEND_ID_QUICKSAVE,
  REFRESCAR,
  FIN_WAVE,
  MISION_TERMINADA,
  SEND_CRC
};

// The fields that belong to one kind or two, by their offsets.
namespace campo {

struct Byte {
  size_t en;
};
struct Entero {
  size_t en;
};

constexpr Entero kPersonaje{1};                                                // SET_ALIADO_ESCOGIDO
constexpr Entero kDato{5};                                                     // a player's side or colour
constexpr Entero Dueno(size_t personaje) { return {1 + 4 * personaje}; }       // SET_DATOS_PARTIDA
constexpr Entero kMision{42}, kOpcion1{46}, kOpcion2{50};                      //
constexpr Byte kSeleccion{41}, kQuickSaveComun{54};                            //
constexpr Byte kVariante{1};                                                   // EMPEZAR_PARTIDA
constexpr Byte kInvulnerable{5}, kProtas{6}, kInvisible{7}, kSinDistancia{8};  // SET_DATOS_CHEATS
constexpr Entero kTruco{5}, kValorTruco{10};                                   // SWITCH_CHEAT, SET_CHEAT
constexpr Entero kNumOrdenes{9};                                               // ORDENES_USUARIO
constexpr Entero kSumaA{5}, kSumaB{9}, kDeDatos{13};                           // SEND_CRC

}  // namespace campo

constexpr uint32_t kSinTick = UINT32_MAX;  // the label of what is asked or done while no ticks run

// Every message there is has the size and the texts of its kind, so no field can lie outside it.
class MensajeRed {
 public:
  explicit MensajeRed(TipoMensajeRed tipo, std::span<const uint8_t> resto = {});  // its fields are zero
  static MensajeRed ConTextos(TipoMensajeRed tipo, std::initializer_list<std::string_view> textos);
  static std::optional<MensajeRed> Lee(std::span<const uint8_t> bytes);  // none for anything else

  TipoMensajeRed Tipo() const { return static_cast<TipoMensajeRed>(datos[0]); }
  std::string_view NombreTipo() const;
  std::span<const uint8_t> Bytes() const { return datos; }

  uint8_t Get(campo::Byte c) const { return datos.at(c.en); }
  uint32_t Get(campo::Entero c) const;
  MensajeRed& Pon(campo::Byte c, uint8_t valor);
  MensajeRed& Pon(campo::Entero c, uint32_t valor);

  // Fields that many kinds of message have, each at a place of its own.
  uint32_t Tick() const;
  uint32_t Jugador() const;
  bool Relevado() const;  // the host has passed it on, or has answered it; false for kinds without that byte
  MensajeRed& PonTick(uint32_t tick);
  MensajeRed& PonJugador(uint32_t id);
  MensajeRed& Releva() { return RelevaDe(0); }
  // Passed on for that player, by his index. What is a wish only is told to all, and done when others agree.
  MensajeRed& RelevaDe(size_t jugador, bool deseo = false);
  size_t QuienPide() const;
  bool EsDeseo() const;

  std::string_view Texto(size_t cual) const;
  std::span<const uint8_t> Resto() const;  // behind the fields: the orders

  // Whether its sender may say it to this machine: only the host decides, and nobody speaks for another.
  bool Legitimo(bool soyHost) const;

  uint32_t emisor = 0, receptor = 0;

 private:
  std::vector<uint8_t> datos;
};
