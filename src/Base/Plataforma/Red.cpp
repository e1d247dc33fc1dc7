#include "Base/Plataforma/Red.h"

#include <enet/enet.h>

#include <algorithm>
#include <atomic>
#include <charconv>
#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <ctime>
#include <mutex>
#include <thread>
#include <utility>

#include "Base/Plataforma/Hilo.h"

namespace plataforma {

namespace {

using namespace std::chrono_literals;
using Reloj = std::chrono::steady_clock;  // the program's own stands still in tests

constexpr uint16_t kPuerto = 24661;
constexpr size_t kMaxPaquete = kMaxMensaje + 64;
constexpr size_t kMaxPares = 256;  // far more than can play: whoever never greets holds a place, too
// A machine drops the host when this much of what he sent waits for its game. A guest has a share of it, both
// of what he sent and of what he hasn't taken yet. A game makes less, since it waits for whoever is silent:
// so it is he who goes for a flood, and not those to whom it is passed on.
constexpr size_t kMaxPendiente = 16 << 20, kMaxDeInvitado = kMaxPendiente / kMaxJugadores;
constexpr size_t kCostePaquete = 128;  // what keeping one takes besides its bytes
// A laptop's lid is shut for a moment. In a lobby that costs nothing, and whoever restarts wants his place.
constexpr int32_t kMsSinRespuesta = 90'000, kMsSinRespuestaEnSala = 20'000;
// When a message that isn't answered yet goes out for the second time: alone, or along with new ones.
constexpr enet_uint32 kMsRepite = 60, kMsRepiteConOtros = 20;
constexpr enet_uint32 kMsReintento = 1000;  // the longest wait before each later try
// After some tries it is less often, or the line would be full of what a silent one doesn't take.
constexpr int kIntentosSeguidos = 5;
constexpr enet_uint32 kMsCallado = 200;
constexpr auto kEsperaSaludo = 5s;
// One machine's players leave at least a place in the lobby to others. Fewer would shut out friends who share
// an address.
constexpr size_t kMaxDeUnaDireccion = kMaxJugadores - 2;

// 0 for anything but a port's number.
uint16_t LeePuerto(std::string_view texto) {
  uint16_t puerto = 0;
  const char* const fin = texto.data() + texto.size();
  return std::from_chars(texto.data(), fin, puerto).ptr == fin ? puerto : 0;
}

bool Preparada() {
  static const bool si = enet_initialize() == 0;
  return si;
}

// The library goes by the system's clock, which somebody may set: in place of that it is told the time since
// the machine's start, which goes on while it sleeps.
void PonEnHora() {
  timespec t{};
  clock_gettime(CLOCK_BOOTTIME, &t);
  enet_time_set(static_cast<enet_uint32>(t.tv_sec * 1000 + t.tv_nsec / 1'000'000));
}

void EnviaSuelto(ENetSocket enchufe, const ENetAddress& a, const PaqueteRed& paquete) {
  std::vector<uint8_t> bytes = paquete.Escribe();
  const ENetBuffer trozo{.data = bytes.data(), .dataLength = bytes.size()};
  enet_socket_send(enchufe, &a, &trozo, 1);  // what is lost is asked for again
}

class Busqueda final : public BusquedaRed {
 public:
  Busqueda(ENetSocket e, std::vector<ENetAddress> d) : enchufe(e), destinos(std::move(d)) {
    enet_socket_set_option(enchufe, ENET_SOCKOPT_NONBLOCK, 1);
    enet_socket_set_option(enchufe, ENET_SOCKOPT_BROADCAST, 1);
  }
  ~Busqueda() override { enet_socket_destroy(enchufe); }

  std::vector<SesionHallada> Halladas() override {
    const auto ahora = Reloj::now();
    if (ahora >= siguiente) {
      for (const ENetAddress& destino : destinos) EnviaSuelto(enchufe, destino, {});
      siguiente = ahora + 1s;
    }
    for (size_t i = 0; i < kMaxRespuestas && LeeRespuesta(ahora); ++i) {
    }
    std::erase_if(respuestas, [&](const Respuesta& r) { return ahora - r.cuando > 3s; });
    std::vector<SesionHallada> halladas;
    for (const Respuesta& r : respuestas) halladas.push_back(r.sesion);
    return halladas;
  }

 private:
  static constexpr size_t kMaxRespuestas = 64;
  struct Respuesta {
    uint32_t sena;
    SesionHallada sesion;
    Reloj::time_point cuando;
  };

  bool LeeRespuesta(Reloj::time_point ahora) {
    std::array<uint8_t, 512> bytes;
    ENetBuffer trozo{.data = bytes.data(), .dataLength = bytes.size()};
    ENetAddress de{};
    const int largo = enet_socket_receive(enchufe, &de, &trozo, 1);
    if (largo <= 0) return false;
    const auto p = PaqueteRed::Lee(std::span(bytes).first(static_cast<size_t>(largo)));
    if (!p || p->tipo != PaqueteRed::Estado) return true;
    const Respuesta nueva{p->emisor, {p->sesion, de.host, de.port}, ahora};
    if (const auto r = std::ranges::find(respuestas, nueva.sena, &Respuesta::sena); r != respuestas.end())
      *r = nueva;
    else if (respuestas.size() < kMaxRespuestas)
      respuestas.push_back(nueva);
    return true;
  }

  ENetSocket enchufe;
  std::vector<ENetAddress> destinos;
  Reloj::time_point siguiente;
  std::vector<Respuesta> respuestas;
};

// Both ends of a session. The library's objects are touched only under the lock.
class Linea final : public Red {
 public:
  Linea(ENetHost* m, Descripcion d) : maquina(m), sesion(std::move(d)) {
    maquina->duplicatePeers = kMaxJugadores;  // those who never greet can't hold all places from one address
    maquina->maximumPacketSize = kMaxPaquete;
    maquina->maximumWaitingData = kMaxPendiente;
    maquina->checksum = enet_crc32;  // UDP's own is optional, and made anew on the way
  }

  ~Linea() override {
    if (hilo.joinable()) {
      hilo.request_stop();
      hilo.join();
    }
    Despidete();
    enet_host_destroy(maquina);
  }

  void Acoge(std::string_view jugador) {
    id = kAnfitrion;
    sesion.jugadores = {{id, std::string(jugador.substr(0, kLetrasNombre))}};
    maquina->intercept = RespondeBusqueda;
    Anuncia();
    Arranca();
  }

  bool Llama(const ENetAddress& direccion, std::string_view jugador) {
    saludo.datos.assign(jugador.begin(), jugador.end());
    ENetPeer* const par = enet_host_connect(maquina, &direccion, 1, 0);
    if (!par) return false;
    Arranca();
    for (const auto fin = Reloj::now() + kEsperaSaludo;
         !hilo.joinable() && noticias.empty() && Reloj::now() < fin;)
      AtiendeYEspera();
    std::unique_lock turno(cerrojo);
    hayNoticias.wait_for(turno, kEsperaSaludo, [this] { return !noticias.empty(); });
    return id != 0;
  }

  uint32_t IdLocal() const override { return id; }

  void Envia(uint32_t destino, std::span<const uint8_t> datos) override {
    const std::scoped_lock turno(cerrojoSalida);  // the thread sends it, with the others of its tick
    salida.push_back({PaqueteRed::Mensaje, id, destino, {}, {datos.begin(), datos.end()}});
  }

  std::vector<Noticia> Recibe() override {
    if (!hilo.joinable()) Atiende();  // there was none to be had
    ++esperan;
    const std::scoped_lock turno(cerrojo);
    --esperan;
    for (Par& p : pares) p.sinTomar = 0;
    return std::exchange(noticias, {});
  }

  void CierraEntradas() override {
    const std::scoped_lock turno(cerrojo);
    sesion.abierta = false;
    cerrada = maquina->serviceTime;
    if (id == kAnfitrion) Anuncia();
  }

  uint32_t MsIdaYVuelta() override {
    const std::scoped_lock turno(cerrojo);
    enet_uint32 ms = 0;
    for (const Par& p : pares)
      ms = std::max(ms, std::min(p.par->lowestRoundTripTime, p.par->lastRoundTripTime));
    return ms;
  }

 private:
  struct Par {
    ENetPeer* par;
    uint32_t id;  // 0 until he has greeted
    Reloj::time_point desde;
    size_t sinTomar = 0;  // bytes of his messages that wait for the game
  };

  void Arranca() {
    hilo = ArrancaHilo([this](const std::stop_token& alto) {
      while (!alto.stop_requested()) {
        while (esperan > 0) std::this_thread::yield();
        AtiendeYEspera();
      }
    });
  }

  void AtiendeYEspera() {
    Atiende();
    enet_uint32 condicion = ENET_SOCKET_WAIT_RECEIVE;
    enet_socket_wait(maquina->socket, &condicion, 10);
  }

  void Atiende() {
    constexpr auto kMaxTurno = 4ms;  // so that a flood doesn't lock the game out
    const std::scoped_lock turno(cerrojo);
    atendida = this;
    PonEnHora();
    EchaCallados();
    if (Suelta()) Insiste(kMsRepiteConOtros);
    ENetEvent suceso;
    for (const auto fin = Reloj::now() + kMaxTurno;
         Reloj::now() < fin && enet_host_service(maquina, &suceso, 0) > 0;) {
      if (suceso.type == ENET_EVENT_TYPE_CONNECT) AlConectar(suceso.peer);
      if (suceso.type == ENET_EVENT_TYPE_DISCONNECT) AlIrse(suceso.peer, suceso.data);
      if (suceso.type != ENET_EVENT_TYPE_RECEIVE) continue;
      auto paquete = PaqueteRed::Lee({suceso.packet->data, suceso.packet->dataLength});
      enet_packet_destroy(suceso.packet);
      if (!paquete || !AlRecibir(suceso.peer, std::move(*paquete))) Echa(suceso.peer);
    }
    const auto sobra = std::ranges::find_if(pares, [this](const Par& p) {
      return p.id == 0 ? Reloj::now() - p.desde > kEsperaSaludo : SinEntregar(p.par) > kMaxDeInvitado;
    });
    if (sobra != pares.end()) Echa(sobra->par);
    Suelta();
    enet_host_flush(maquina);
    Insiste(kMsRepite);
  }

  // The game stands until a lost message has come after all, and the library waits for more than a round trip
  // before it tries again, then twice as long. So each goes twice, the second time with the next tick's.
  void Insiste(enet_uint32 msRepite) {
    for (const Par& p : pares) {
      const enet_uint32 vuelta =
          std::min(p.par->roundTripTime + 4 * p.par->roundTripTimeVariance, kMsReintento);
      ENetList& sinRespuesta = p.par->sentReliableCommands;
      for (auto i = enet_list_begin(&sinRespuesta); i != enet_list_end(&sinRespuesta);
           i = enet_list_next(i)) {
        auto& orden = *reinterpret_cast<ENetOutgoingCommand*>(i);
        const enet_uint32 espera =
            orden.sendAttempts < kIntentosSeguidos ? vuelta : std::max(vuelta, kMsCallado);
        orden.roundTripTimeout = orden.sendAttempts > 1 ? espera : std::min(vuelta, msRepite);
      }
      p.par->nextTimeout = maquina->serviceTime;
    }
  }

  // Sends what the game has left to be sent; false if there was nothing.
  bool Suelta() {
    std::vector<PaqueteRed> suyos;
    {
      const std::scoped_lock turno(cerrojoSalida);
      suyos.swap(salida);
    }
    for (const PaqueteRed& p : suyos) Reparte(p);
    return !suyos.empty();
  }

  // Before what has come meanwhile is read: a machine that slept has been dropped by the others, and the news
  // that wait for it are old.
  void EchaCallados() {
    const enet_uint32 ahora = enet_time_get();
    const auto callado = std::ranges::find_if(pares, [&](const Par& p) {
      const enet_uint32 oido = p.par->lastReceiveTime;
      // Whoever hasn't heard that the game begins would leave the lobby once back, so nobody waits for him.
      const bool enSala = sesion.abierta || (id == kAnfitrion && static_cast<int32_t>(oido - cerrada) < 0);
      return oido != 0 &&
             static_cast<int32_t>(ahora - oido) > (enSala ? kMsSinRespuestaEnSala : kMsSinRespuesta);
    });
    if (callado != pares.end()) Echa(callado->par);
    // Those who asked to connect and don't take the answer, perhaps because the address was forged.
    for (ENetPeer& par : std::span(maquina->peers, maquina->peerCount))
      if (par.state == ENET_PEER_STATE_ACKNOWLEDGING_CONNECT && par.earliestTimeout != 0 &&
          std::chrono::milliseconds(ahora - par.earliestTimeout) > kEsperaSaludo)
        enet_peer_reset(&par);
  }

  void AlConectar(ENetPeer* par) {
    enet_peer_timeout(par, 0, kMsSinRespuesta, kMsSinRespuesta);
    par->packetThrottleDeceleration = 0;  // or a line whose delay varies would get less than a game needs
    pares.push_back({par, id == kAnfitrion ? 0 : kAnfitrion, Reloj::now()});
    if (id != kAnfitrion) EnviaA(par, saludo);
  }

  void Echa(ENetPeer* par) {
    enet_peer_disconnect_now(par, 0);
    AlIrse(par, 0);
  }

  void AlIrse(ENetPeer* par, uint32_t seDespide) {
    const auto quien = std::ranges::find(pares, par, &Par::par);
    const uint32_t suId = quien == pares.end() ? 0 : quien->id;
    if (quien != pares.end()) pares.erase(quien);
    if (id != kAnfitrion) return Cuenta({.tipo = Noticia::Perdida, .emisor = seDespide});
    if (std::erase_if(sesion.jugadores, [&](const Jugador& j) { return j.id == suId; })) Anuncia();
  }

  // False when that machine has no right to say it.
  bool AlRecibir(ENetPeer* par, PaqueteRed p) {
    const auto quien = std::ranges::find(pares, par, &Par::par);
    if (quien == pares.end()) return false;
    quien->sinTomar += kCostePaquete + p.datos.size();
    if (quien->sinTomar > (id == kAnfitrion ? kMaxDeInvitado : kMaxPendiente)) return false;
    if (quien->id == 0) return p.tipo == PaqueteRed::Saludo && Admite(*quien, p);
    if (p.tipo == PaqueteRed::Estado && id != kAnfitrion) return TomaEstado(std::move(p));
    if (p.tipo != PaqueteRed::Mensaje || id == 0) return false;
    if (id == kAnfitrion) {
      p.emisor = quien->id;
      if (p.receptor == kATodos) Reparte(p);
    }
    Cuenta({Noticia::Mensaje, p.emisor, p.receptor, std::move(p.datos), {}});
    return true;
  }

  bool Admite(Par& nuevo, const PaqueteRed& p) {
    if (!sesion.abierta || sesion.jugadores.size() == kMaxJugadores) return false;
    const auto deAhi = std::ranges::count_if(pares, [&nuevo](const Par& otro) {
      return otro.id != 0 && otro.par->address.host == nuevo.par->address.host;
    });
    if (static_cast<size_t>(deAhi) >= kMaxDeUnaDireccion) return false;
    nuevo.id = ++ultimoId;
    const std::string pedido(p.datos.begin(), std::ranges::find(p.datos, 0));
    std::string nombre = SinControles(pedido.substr(0, kLetrasNombre));
    // Those who never chose a name would all be called alike.
    for (int i = 2; std::ranges::count(sesion.jugadores, nombre, &Jugador::nombre) > 0; ++i)
      nombre = SinControles(pedido.substr(0, kLetrasNombre - 2)) + " " + std::to_string(i);
    sesion.jugadores.push_back({nuevo.id, std::move(nombre)});
    Anuncia();
    return true;
  }

  bool TomaEstado(PaqueteRed p) {
    if (p.receptor == kAnfitrion || std::ranges::count(p.sesion.jugadores, p.receptor, &Jugador::id) != 1)
      return false;
    if (id == 0) id = p.receptor;
    if (id != p.receptor) return false;
    sesion.abierta = p.sesion.abierta;
    Cuenta({.tipo = Noticia::Cambio, .sesion = std::move(p.sesion)});
    return true;
  }

  // Behind what was sent before: whoever hears that somebody has left takes nothing any more.
  void Anuncia() {
    Suelta();
    for (const Par& p : pares)
      if (p.id != 0) EnviaA(p.par, {PaqueteRed::Estado, id, p.id, sesion, {}});
    Cuenta({.tipo = Noticia::Cambio, .sesion = sesion});
  }

  void Reparte(const PaqueteRed& paquete) {
    for (const Par& p : pares)
      if (p.id != 0 && p.id != paquete.emisor) EnviaA(p.par, paquete);
  }

  // A peer that can't take it is on its way out, and that is told in its turn.
  void EnviaA(ENetPeer* par, const PaqueteRed& paquete) {
    const std::vector<uint8_t> bytes = paquete.Escribe();
    ENetPacket* const p = enet_packet_create(bytes.data(), bytes.size(), ENET_PACKET_FLAG_RELIABLE);
    if (!p) return;
    p->userData = &(SinEntregar(par) += kCostePaquete + p->dataLength);
    p->freeCallback = [](ENetPacket* ido) {
      *static_cast<size_t*>(ido->userData) -= kCostePaquete + ido->dataLength;
    };
    if (enet_peer_send(par, 0, p) < 0) enet_packet_destroy(p);
  }

  size_t& SinEntregar(const ENetPeer* par) { return sinEntregar[static_cast<size_t>(par - maquina->peers)]; }

  void Cuenta(Noticia noticia) {
    noticias.push_back(std::move(noticia));
    hayNoticias.notify_one();
  }

  // Searches come to the session's own port. The answer's sender tells one host heard by two ways from two.
  static int RespondeBusqueda(ENetHost* m, ENetEvent*) {
    const auto p = PaqueteRed::Lee({m->receivedData, m->receivedDataLength});
    if (!p || p->tipo != PaqueteRed::Busqueda) return 0;
    if (atendida)
      EnviaSuelto(m->socket, m->receivedAddress,
                  {PaqueteRed::Estado, atendida->sena, 0, atendida->sesion, {}});
    return 1;
  }

  // What was sent last, such as the word that all have won, still gets there. Over a line so bad that it
  // doesn't, the others at least hear that this one has left, and don't wait for him.
  void Despidete() {
    Suelta();
    for (const auto despide : {enet_peer_disconnect_later, enet_peer_disconnect}) {
      for (const Par& p : pares) despide(p.par, id);
      const auto fin = Reloj::now() + 300ms + std::chrono::milliseconds(MsIdaYVuelta());
      for (ENetEvent suceso; !pares.empty() && Reloj::now() < fin; Insiste(kMsRepite)) {
        if (enet_host_service(maquina, &suceso, 10) <= 0) continue;
        if (suceso.type == ENET_EVENT_TYPE_RECEIVE) enet_packet_destroy(suceso.packet);
        if (suceso.type == ENET_EVENT_TYPE_DISCONNECT)
          std::erase_if(pares, [&](const Par& p) { return p.par == suceso.peer; });
      }
    }
    for (const Par& p : pares) enet_peer_disconnect_now(p.par, 0);
  }

  static inline thread_local const Linea* atendida = nullptr;  // the library's hook carries no pointer

  ENetHost* const maquina;
  const uint32_t sena = maquina->randomSeed;
  Descripcion sesion;  // the host's
  PaqueteRed saludo{.tipo = PaqueteRed::Saludo};
  enet_uint32 cerrada = 0;  // when the host began the game
  uint32_t id = 0, ultimoId = kAnfitrion;
  std::vector<Par> pares;
  std::vector<Noticia> noticias;
  std::array<size_t, kMaxPares> sinEntregar{};  // bytes that each peer hasn't acknowledged yet
  std::mutex cerrojo;
  std::atomic<int> esperan = 0;  // while the game waits for its turn, the thread doesn't take another
  std::mutex cerrojoSalida;
  std::vector<PaqueteRed> salida;  // the game's messages that wait to be sent
  std::condition_variable hayNoticias;
  std::jthread hilo;
};

}  // namespace

uint16_t PuertoRed() {
  const char* const texto = std::getenv("BREVANTOS_PUERTO");
  const uint16_t puerto = texto ? LeePuerto(texto) : 0;
  return puerto ? puerto : kPuerto;
}

std::unique_ptr<BusquedaRed> BusquedaRed::Crea(std::string_view direccion) {
  if (!Preparada()) return nullptr;
  const size_t dosPuntos = direccion.find(':');
  ENetAddress destino{0,
                      dosPuntos == direccion.npos ? PuertoRed() : LeePuerto(direccion.substr(dosPuntos + 1))};
  const std::string nombre(direccion.empty() ? "127.0.0.1" : direccion.substr(0, dosPuntos));
  if (destino.port == 0 || enet_address_set_host(&destino, nombre.c_str()) != 0) return nullptr;
  std::vector<ENetAddress> destinos{destino};
  if (direccion.empty() && !std::getenv("BREVANTOS_SIN_DIFUSION"))
    destinos.push_back({ENET_HOST_BROADCAST, destino.port});
  const ENetSocket enchufe = enet_socket_create(ENET_SOCKET_TYPE_DATAGRAM);
  if (enchufe == ENET_SOCKET_NULL) return nullptr;
  return std::make_unique<Busqueda>(enchufe, std::move(destinos));
}

std::unique_ptr<Red> Red::Crea(Descripcion sesion, std::string_view jugador) {
  const ENetAddress direccion{ENET_HOST_ANY, PuertoRed()};
  ENetHost* const maquina = Preparada() ? enet_host_create(&direccion, kMaxPares, 1, 0, 0) : nullptr;
  if (!maquina) return nullptr;
  auto linea = std::make_unique<Linea>(maquina, std::move(sesion));
  linea->Acoge(jugador);
  return linea;
}

std::unique_ptr<Red> Red::Une(const SesionHallada& sesion, std::string_view jugador) {
  ENetHost* const maquina = Preparada() ? enet_host_create(nullptr, 1, 1, 0, 0) : nullptr;
  if (!maquina) return nullptr;
  auto linea = std::make_unique<Linea>(maquina, Descripcion{});
  if (!linea->Llama({sesion.ip, sesion.puerto}, jugador)) return nullptr;
  return linea;
}

}  // namespace plataforma
