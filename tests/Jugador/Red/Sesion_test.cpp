#include <arpa/inet.h>
#include <enet/enet.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <sys/syscall.h>
#include <sys/time.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <deque>
#include <thread>

#include "Jugador/Red/AnilloTicks.h"
#include "Jugador/Red/RedDirectPlay.h"

using enum TipoMensajeRed;
using testing::ElementsAre;

TEST(MensajeRed, HasItsFieldsWhereTheOtherMachineLooks) {
  EXPECT_THAT(MensajeRed::ConTextos(CHAT, {"a: b"}).Bytes(), ElementsAre(0, 'a', ':', ' ', 'b', 0));
  EXPECT_THAT(MensajeRed(ORDENES_USUARIO).PonTick(258).PonJugador(3).Releva().Bytes(),
              ElementsAre(24, 2, 1, 0, 0, 3, 0, 0, 0, 0, 0, 0, 0, 1));
  EXPECT_THAT(MensajeRed(FIN_WAVE).PonTick(7).PonJugador(3).Bytes(),
              ElementsAre(29, 3, 0, 0, 0, 7, 0, 0, 0, 0));
}

TEST(MensajeRed, RefusesWhatIsNotWhole) {
  const std::vector<uint8_t> casos[] = {
      {}, {32}, {0}, {0, 'a'}, {14, 0}, {27, 'a', 0}, {24, 0, 0, 0}, {0, 0, 'a', 0}, {22, 0, 0, 0, 0}};
  for (const auto& bytes : casos) EXPECT_FALSE(MensajeRed::Lee(bytes)) << testing::PrintToString(bytes);
}

TEST(MensajeRed, OnlyTheHostDecidesAndNobodySpeaksForAnother) {
  struct Caso {
    MensajeRed m;
    uint32_t emisor;
    bool paraElHost, legitimo;
  };
  for (Caso c : {Caso{MensajeRed(ORDENES_USUARIO).PonJugador(2), 2, true, true},
                 {MensajeRed(ORDENES_USUARIO).PonJugador(3), 2, true, false},
                 {MensajeRed(ORDENES_USUARIO).PonJugador(2), 2, false, false},
                 {MensajeRed(ORDENES_USUARIO).PonJugador(2).Releva(), 2, true, false},
                 {MensajeRed(ORDENES_USUARIO).PonJugador(2).Releva(), 1, false, true},
                 {MensajeRed(EMPEZAR_PARTIDA), 2, false, false},
                 {MensajeRed(MISION_TERMINADA).Releva(), 2, false, false},
                 {MensajeRed(PARTIDA_CARGADA), 1, false, false},
                 {MensajeRed::ConTextos(SEND_ID_QUICKSAVE, {"a", "b"}), 2, false, false}}) {
    c.m.emisor = c.emisor;
    EXPECT_EQ(c.m.Legitimo(c.paraElHost), c.legitimo) << c.m.NombreTipo() << " of " << c.emisor;
  }
}

TEST(AnilloTicks, ATickWaitsForEveryPlayerAndItsSlotComesBackEmpty) {
  AnilloTicks anillo(0, 2);
  const auto ordenes = [](uint32_t tick) { return MensajeRed(ORDENES_USUARIO).PonTick(tick); };
  const auto suma = [](uint32_t tick, uint32_t b) {
    return MensajeRed(SEND_CRC).PonTick(tick).Pon(campo::kSumaB, b);
  };
  EXPECT_TRUE(anillo.GuardaOrdenes(ordenes(0), 0));
  EXPECT_FALSE(anillo.GuardaOrdenes(ordenes(0), 0));
  EXPECT_TRUE(anillo.GuardaOrdenes(ordenes(1), 1));
  EXPECT_FALSE(anillo.GuardaOrdenes(ordenes(2), 1));
  EXPECT_FALSE(anillo.Actual().Completa());
  EXPECT_TRUE(anillo.GuardaOrdenes(ordenes(0), 1));
  EXPECT_TRUE(anillo.Actual().Completa());
  EXPECT_TRUE(anillo.Coincide(suma(0, 5)));
  EXPECT_FALSE(anillo.Coincide(suma(0, 6)));
  anillo.AvanzaTick();
  EXPECT_FALSE(anillo.GuardaOrdenes(ordenes(0), 0));
  EXPECT_TRUE(anillo.GuardaOrdenes(ordenes(2), 0));
  EXPECT_TRUE(anillo.Coincide(suma(2, 6)));
}

namespace {

class Sesion : public testing::Test {
 protected:
  Sesion() { setenv("BREVANTOS_PUERTO", std::to_string(20000 + getpid() % 10000).c_str(), 1); }
  ~Sesion() override { unsetenv("BREVANTOS_PUERTO"); }

  bool Hasta(const auto& condicion) {
    using namespace std::chrono;
    for (const auto fin = steady_clock::now() + 30s; steady_clock::now() < fin; usleep(1000)) {
      for (RedDirectPlay* red : {&ana, &bea, &eva}) {
        red->BuscaSesiones();
        if (red->Sesion()) red->Sesion()->Recibe();
      }
      if (condicion()) return true;
    }
    return false;
  }
  bool Halla(RedDirectPlay& red, std::string_view direccion) {
    return red.EligeConexion(ConexionRed::Local, direccion) && Hasta([&] {
             red.BuscaSesiones();
             return red.Sesiones().size() == 1;
           });
  }
  std::string Siguiente(RedDirectPlay& red) {
    std::optional<MensajeRed> m;
    if (!Hasta([&] { return (m = red.Sesion()->Saca()).has_value(); })) return "nothing";
    return std::string(m->NombreTipo()) + " " + std::to_string(m->emisor);
  }

  RedDirectPlay ana, bea, eva;
};

}  // namespace

// The host takes no messages while he loads a mission.
TEST_F(Sesion, AGuestWhoFloodsTheHostIsTheOneToGo) {
  ASSERT_TRUE(ana.CreaSesion({}, "Ana"));
  ASSERT_TRUE(Halla(bea, "") && bea.UneSesion(0, "Bea"));
  ASSERT_TRUE(Halla(eva, "") && eva.UneSesion(0, "Eva\t900\n"));
  EXPECT_EQ(eva.Sesion()->Jugadores()[2].nombre, "Eva 900 ");
  const MensajeRed largo(ORDENES_USUARIO, std::vector<uint8_t>(60000));
  for (int i = 0; i < 40; ++i) eva.Sesion()->EnviaAlServidor(largo);
  for (int i = 0; i < 3000 && !eva.Sesion()->Perdida(); ++i, usleep(10000)) eva.Sesion()->Recibe();
  EXPECT_TRUE(eva.Sesion()->Perdida());
  bea.Sesion()->EnviaAlServidor(MensajeRed(PARTIDA_CARGADA));
  EXPECT_EQ(Siguiente(ana), "PARTIDA_CARGADA 2");
}

TEST_F(Sesion, StrangersWhoNeverGreetLeaveRoomForOthers) {
  ASSERT_TRUE(ana.CreaSesion({}, "Ana"));
  constexpr size_t kConexiones = 2 * plataforma::kMaxJugadores;
  std::vector<ENetHost*> extranos;
  for (const char* direccion : {"127.0.0.2", "127.0.0.3", "127.0.0.4"}) {
    ENetAddress aqui{}, alli{};
    enet_address_set_host(&aqui, direccion);
    enet_address_set_host(&alli, "127.0.0.1");
    alli.port = plataforma::PuertoRed();
    ENetHost* const extrano = extranos.emplace_back(enet_host_create(&aqui, kConexiones, 1, 0, 0));
    ASSERT_TRUE(extrano);
    extrano->checksum = enet_crc32;
    for (size_t i = 0; i < kConexiones; ++i) enet_host_connect(extrano, &alli, 1, 0);
    int hechas = 0;
    ENetEvent suceso;
    while (enet_host_service(extrano, &suceso, 300) > 0) hechas += suceso.type == ENET_EVENT_TYPE_CONNECT;
    EXPECT_GT(hechas, 0);
  }
  EXPECT_TRUE(Halla(bea, "") && bea.UneSesion(0, "Bea"));
  for (ENetHost* const extrano : extranos) enet_host_destroy(extrano);
}

TEST_F(Sesion, OneMachineLeavesAPlaceInTheLobbyToOthers) {
  ASSERT_TRUE(ana.CreaSesion({}, "Ana"));
  std::array<RedDirectPlay, plataforma::kMaxJugadores - 1> suyos;
  size_t dentro = 0;
  for (RedDirectPlay& red : suyos) dentro += Halla(red, "") && red.UneSesion(0, "Eva");
  EXPECT_EQ(dentro, suyos.size() - 1);
}

TEST_F(Sesion, WhoHasAnotherBuildFindsTheGameButCantJoinIt) {
  ASSERT_TRUE(ana.CreaSesion({.compilacion = 1}, "Ana"));
  ASSERT_TRUE(Halla(bea, ""));
  EXPECT_EQ(bea.Sesiones()[0].descripcion.compilacion, 1u);
  EXPECT_FALSE(bea.UneSesion(0, "Bea"));
}

TEST_F(Sesion, ThreeMachinesMeetTalkAndPart) {
  ASSERT_TRUE(ana.CreaSesion({.datos = {7, 1, 3}}, "Ana"));
  EXPECT_FALSE(bea.CreaSesion({}, "Bea"));  // the port is taken
  EXPECT_FALSE(bea.EligeConexion(ConexionRed::Remota, "127.0.0.1:port"));
  ASSERT_TRUE(Halla(bea, "") && bea.UneSesion(0, "Bea"));
  ASSERT_TRUE(Halla(eva, "127.0.0.1") && eva.UneSesion(0, "Bea"));
  ASSERT_TRUE(Hasta([&] { return bea.Sesion()->IndiceJugador(eva.Sesion()->IdLocal()) == 2; }));
  EXPECT_EQ(eva.Sesion()->Jugadores()[1].nombre, "Bea");
  EXPECT_EQ(bea.Sesion()->Jugadores()[2].nombre, "Bea 2");
  EXPECT_EQ(eva.Sesion()->Descripcion().nombre, "SIN NOMBRE");
  EXPECT_EQ(eva.Sesion()->Descripcion().datos[0], 7u);

  bea.Sesion()->EnviaATodos(MensajeRed(EMPEZAR_PARTIDA));  // not hers to say
  bea.Sesion()->EnviaAlServidor(MensajeRed(PARTIDA_CARGADA));
  bea.Sesion()->EnviaATodos(MensajeRed::ConTextos(CHAT, {"hello"}));
  EXPECT_EQ(Siguiente(ana), "PARTIDA_CARGADA 2");
  EXPECT_EQ(Siguiente(ana), "CHAT 2");
  EXPECT_EQ(Siguiente(eva), "CHAT 2");
  ana.Sesion()->EnviaATodos(MensajeRed(EMPEZAR_PARTIDA));
  for (RedDirectPlay* red : {&ana, &bea, &eva}) EXPECT_EQ(Siguiente(*red), "EMPEZAR_PARTIDA 1");

  // The lobby goes on without her; a game that has begun takes nobody, and ends with whoever leaves.
  eva.CierraSesion();
  ASSERT_TRUE(Hasta([&] { return bea.Sesion()->Jugadores().size() == 2 && !eva.Sesiones().empty(); }));
  ana.Sesion()->CierraEntradas();
  EXPECT_TRUE(Hasta([&] { return !eva.Sesiones().empty() && !eva.Sesiones()[0].descripcion.abierta; }));
  EXPECT_FALSE(eva.UneSesion(0, "Eva"));
  EXPECT_FALSE(ana.Sesion()->Perdida());
  bea.CierraSesion();
  EXPECT_TRUE(Hasta([&] { return ana.Sesion()->Perdida(); }));
}

namespace {

// A line between a guest and the host's port, which takes its time each way. Once it is told to, it flips a
// bit in every fifth packet, or loses the guest's next one, or all.
class LineaMala {
 public:
  explicit LineaMala(uint16_t host, std::chrono::milliseconds tarda = {})
      : enchufe(socket(AF_INET, SOCK_DGRAM, 0)) {
    const timeval espera{0, 5000};
    setsockopt(enchufe, SOL_SOCKET, SO_RCVTIMEO, &espera, sizeof espera);
    sockaddr_in yo = En(0);
    socklen_t largo = sizeof yo;
    bind(enchufe, reinterpret_cast<sockaddr*>(&yo), largo);
    getsockname(enchufe, reinterpret_cast<sockaddr*>(&yo), &largo);
    puerto = ntohs(yo.sin_port);
    hilo = std::jthread([this, host, tarda](const std::stop_token& alto) {
      using Reloj = std::chrono::steady_clock;
      struct EnCamino {
        Reloj::time_point llega;
        sockaddr_in a;
        std::vector<uint8_t> bytes;
      };
      std::deque<EnCamino> cola;
      sockaddr_in invitado{}, de{};
      std::array<uint8_t, 4096> bytes;
      for (unsigned n = 0; !alto.stop_requested();) {
        for (; !cola.empty() && cola.front().llega <= Reloj::now(); cola.pop_front()) {
          const EnCamino& p = cola.front();
          sendto(enchufe, p.bytes.data(), p.bytes.size(), 0, reinterpret_cast<const sockaddr*>(&p.a),
                 sizeof p.a);
        }
        socklen_t suLargo = sizeof de;
        const ssize_t cuantos =
            recvfrom(enchufe, bytes.data(), bytes.size(), 0, reinterpret_cast<sockaddr*>(&de), &suLargo);
        if (cuantos <= 0 || cortada) continue;
        const bool delHost = ntohs(de.sin_port) == host;
        if (!delHost && pierde.exchange(false)) continue;
        if (!delHost) invitado = de;
        if (mala && ++n % 5 == 0) bytes[static_cast<size_t>(cuantos) - 1 - n % 8] ^= 1 << n % 7;
        cola.push_back(
            {Reloj::now() + tarda, delHost ? invitado : En(host), {bytes.begin(), bytes.begin() + cuantos}});
      }
    });
  }
  ~LineaMala() {
    hilo = {};
    close(enchufe);
  }

  uint16_t puerto = 0;
  std::atomic<bool> mala = false, pierde = false, cortada = false;

 private:
  static sockaddr_in En(uint16_t puerto) { return {AF_INET, htons(puerto), {htonl(INADDR_LOOPBACK)}, {}}; }

  const int enchufe;
  std::jthread hilo;
};

}  // namespace

TEST_F(Sesion, OverALineThatFlipsBitsMessagesArriveAsTheyWereSent) {
  ASSERT_TRUE(ana.CreaSesion({}, "Ana"));
  LineaMala linea(plataforma::PuertoRed());
  ASSERT_TRUE(Halla(bea, "127.0.0.1:" + std::to_string(linea.puerto)) && bea.UneSesion(0, "Bea"));
  linea.mala = true;
  for (uint32_t tick = 0; tick < 100; ++tick) {
    bea.Sesion()->EnviaAlServidor(MensajeRed(ORDENES_USUARIO).PonTick(tick).PonJugador(2));
    std::optional<MensajeRed> m;
    ASSERT_TRUE(Hasta([&] { return (m = ana.Sesion()->Saca()).has_value(); }));
    ASSERT_EQ(m->Tick(), tick);
  }
}

// A tick that waited for a second round trip would stop the game.
TEST_F(Sesion, WhatALongLineLosesComesWithTheNextMessage) {
  using namespace std::chrono;
  ASSERT_TRUE(ana.CreaSesion({}, "Ana"));
  LineaMala linea(plataforma::PuertoRed(), 200ms);
  ASSERT_TRUE(Halla(bea, "127.0.0.1:" + std::to_string(linea.puerto)) && bea.UneSesion(0, "Bea"));
  EXPECT_GE(ana.Sesion()->MsIdaYVuelta(), 400u) << "the game's buffer would be too short";
  const auto antes = steady_clock::now();
  linea.pierde = true;
  for (uint32_t tick = 0; tick < 2; ++tick, usleep(40'000))
    bea.Sesion()->EnviaAlServidor(MensajeRed(ORDENES_USUARIO).PonTick(tick).PonJugador(2));
  EXPECT_EQ(Siguiente(ana), "ORDENES_USUARIO 2");
  EXPECT_LT(steady_clock::now() - antes, 600ms);  // else it takes more than a second
}

// These stand in for the system's own.
static std::atomic<int> segundosDormida, segundosAdelantada, porAdelantar;

extern "C" int clock_gettime(clockid_t reloj, timespec* t) noexcept {
  const auto error = static_cast<int>(syscall(SYS_clock_gettime, reloj, t));
  if (reloj == CLOCK_BOOTTIME) t->tv_sec += segundosDormida, segundosAdelantada = porAdelantar.load();
  return error;
}

extern "C" int gettimeofday(timeval* t, void*) noexcept {
  const auto error = static_cast<int>(syscall(SYS_gettimeofday, t, nullptr));
  t->tv_sec += segundosDormida + segundosAdelantada;
  return error;
}

TEST_F(Sesion, AMachineThatSleptKnowsAtOnceThatItHasBeenDroppedAndOneWhoseClockIsSetPlaysOn) {
  ASSERT_TRUE(ana.CreaSesion({}, "Ana"));
  ASSERT_TRUE(Halla(bea, "") && bea.UneSesion(0, "Bea"));
  const auto sigue = [&] {
    bea.Sesion()->EnviaAlServidor(MensajeRed(PARTIDA_CARGADA));
    return Siguiente(ana) == "PARTIDA_CARGADA 2";
  };
  ASSERT_TRUE(sigue());
  for (const int segundos : {3600, -7200}) {
    // Not in the midst of a look at it, where the library has only the one clock.
    porAdelantar = segundos;
    usleep(100'000);
    segundosAdelantada = segundos;
    EXPECT_TRUE(sigue());
  }
  segundosDormida += 15;
  EXPECT_TRUE(sigue());
  ana.Sesion()->CierraEntradas();  // a game begins
  ASSERT_TRUE(Hasta([&] { return !bea.Sesion()->Descripcion().abierta; }));
  ASSERT_TRUE(sigue());  // the host knows that she has heard it
  segundosDormida += 80;
  EXPECT_TRUE(sigue());
  segundosDormida += 91;
  usleep(100'000);
  bea.Sesion()->Recibe();
  EXPECT_TRUE(bea.Sesion()->Perdida());
}

TEST_F(Sesion, NobodyWaitsForWhoFellSilentBeforeTheGameBegan) {
  ASSERT_TRUE(ana.CreaSesion({}, "Ana"));
  LineaMala linea(plataforma::PuertoRed());
  ASSERT_TRUE(Halla(bea, "127.0.0.1:" + std::to_string(linea.puerto)) && bea.UneSesion(0, "Bea"));
  linea.cortada = true;
  usleep(100'000);
  ana.Sesion()->CierraEntradas();
  segundosDormida += 21;
  EXPECT_TRUE(Hasta([&] { return ana.Sesion()->Perdida(); }));
}
