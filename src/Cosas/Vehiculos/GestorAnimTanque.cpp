#include "Cosas/Vehiculos/GestorAnimTanque.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <string>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/Explosion.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Medios/EngineGrafico/Efectos/EfectoFondo.h"
#include "Medios/LibreriaGrafica/PaletasEfectos.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

struct Canon {
  float largo = 0;
  Punto2 pivote;    // of the turret, on the hull
  Vector3 bisagra;  // of the barrel, on the turret
};
constexpr Canon kCanonComun{61.17816f, {1.42011f, 0.37094f}, {51.58067f, 2.99524f, 62.24670f}};

}  // namespace

struct GestorAnimTanque::FilaClase {
  std::string_view nombre;
  size_t ruedas;  // in a row
  IdAnimacion entrada = kSinAnimacion, salida = kSinAnimacion;
  Canon canon = {};
  bool conTorreta = true, puedeFlotar = false;
  bool conVolante = false;  // and wheels that steer, in place of tracks; its hatch is the turret's
  std::string_view ruedaDerecha = "rueda_drh0";
  std::optional<std::array<float, 3>> pesosPlanos = {};  // in place of those of its definition
};

// By Clase.
std::span<const GestorAnimTanque::FilaClase> GestorAnimTanque::Clases() {
  // clang-format off
  static constexpr auto kClases = std::to_array<FilaClase>({
      {.nombre = "TANQUE_PANZER", .ruedas = 6, .entrada = ANIM_MONTAR_TANKE, .salida = ANIM_SALIR_DE_TANKE,
       .canon = kCanonComun},
      {.nombre = "TANQUE_T18", .ruedas = 6, .canon = kCanonComun},
      {.nombre = "TANQUE_SDK", .ruedas = 4, .entrada = ANIM_MONTAR_TANKE_SDK, .salida = ANIM_SALIR_DE_TANKE_SDK,
       .canon = {56.19533f, {18.16853f, 1.20612f}, {41.52004f, -2.22124f, 70.34991f}},
       .conVolante = true, .ruedaDerecha = "rueda_dch0"},
      {.nombre = "TANQUE_97", .ruedas = 6, .entrada = ANIM_MONTAR_TANKE_97, .salida = ANIM_SALIR_DE_TANKE_97,
       .canon = {25.19101f, {6.70745f, -0.08305f}, {28.40217f, 0.16886f, 58.92481f}}},
      {.nombre = "TANQUE_ANFIBIO", .ruedas = 6, .entrada = ANIM_MONTAR_TANKE_ANFIBIO,
       .salida = ANIM_SALIR_DE_TANKE_ANFIBIO, .conTorreta = false, .puedeFlotar = true},
      {.nombre = "TANQUE_TIGER", .ruedas = 4, .entrada = ANIM_MONTAR_TANKE, .salida = ANIM_SALIR_DE_TANKE,
       .canon = {130.38423f, {-9.72484f, -0.92459f}, {45.49053f, 0, 75.53426f}},
       .pesosPlanos = std::array<float, 3>{1, 1, 0}},
  });
  // clang-format on
  static_assert(kClases.size() == static_cast<size_t>(Clase::Tiger) + 1);
  return kClases;
}

const GestorAnimTanque::FilaClase& GestorAnimTanque::Fila() const {
  return Clases()[static_cast<size_t>(clase)];
}

bool GestorAnimTanque::LeerDefinicion(const ElementoNotacion& d) {
  const std::string nombre = d.GetCadena("TIPO", "DESCONOCIDO");
  const auto fila = std::ranges::find(Clases(), nombre, &FilaClase::nombre);
  if (fila == Clases().end()) {
    Informa(Gravedad::Error, "GESTOR_ANIMACIONES: %s is no TIPO of tank", nombre.c_str());
    return false;
  }
  clase = static_cast<Clase>(fila - Clases().begin());
  anfibio = fila->puedeFlotar && d.GetBool("ANFIBIO");
  pesosPlanos = {d.GetReal("PLANO0_FACTOR"), d.GetReal("PLANO1_FACTOR"), d.GetReal("PLANO2_FACTOR")};
  if (fila->pesosPlanos) pesosPlanos = *fila->pesosPlanos;
  caidaRuedas = d.GetReal("MAX_DIF_ALTURA_RUEDAS");
  holguraRuedas = d.GetReal("HOLGURA_RUEDAS_DISPARO");
  avanceLineal = d.GetReal("RUEDAS_AVANCE_FACTOR_LINEAL");
  avanceAngular = d.GetReal("RUEDAS_AVANCE_FACTOR_ANGULAR");
  cabeceoEnAgua.Lee(d, "LONGITUDINAL_AGUA");
  alabeoEnAgua.Lee(d, "TRANSVERSAL_AGUA");
  sacudida.Lee(d);
  velocidadObus = d.GetReal("EXPL_VEL_BALA");
  conEfecto = d.GetBool("HACER_EXPLOSION");
  topeTapa = d.GetReal("MAXTAPA");
  PrecargaSonidoFisico(kEstallido);
  return AnimacionesVehiculo::LeerDefinicion(d);
}

bool GestorAnimTanque::BuscaNodos() {
  const std::string derecha(Fila().ruedaDerecha);
  for (size_t i = 0; i < Fila().ruedas; ++i)
    if (const std::string numero = std::to_string(i + 1);
        !BuscaNodo("rueda_izq0" + numero, ruedas[0][i]) || !BuscaNodo(derecha + numero, ruedas[1][i]))
      return false;
  return !Fila().conTorreta || BuscaNodo("torreta", pivoteTorreta);
}

void GestorAnimTanque::Serializa(FlujoMemoria& flujo) {
  AnimacionesVehiculo::Serializa(flujo);
  SerializaIndice(flujo, clase, Clase::Tiger, "a kind of tank");
  flujo.Campos(anfibio, enAgua, pivoteTorreta);
  SerializaRef(flujo, tripulante);
  for (size_t i = 0; i < 6; ++i) flujo.Campos(ruedas[0][i], ruedas[1][i], alturas[0][i], alturas[1][i]);
  flujo.Campos(pesosPlanos[0], pesosPlanos[1], pesosPlanos[2], caidaRuedas, holguraRuedas, avanceLineal);
  flujo.Campos(avanceAngular, cadenas[0], cadenas[1], giroRuedas, inclinacionSuelo, altura);
  cabeceoEnAgua.Serializa(flujo);
  alabeoEnAgua.Serializa(flujo);
  sacudida.Serializa(flujo);
  SerializaIndice(flujo, vaiven, Vaiven::Impacto, "a way of rocking");
  flujo.Campos(direccionVaiven, inclinacionVaiven, retroceso);
  flujo.Campos(velocidadObus, conEfecto, vueloObus, topeTapa, tapaAjena);
  ::Serializa(flujo, caidaObus);
  for (int32_t* tick :
       {&marcasTapa[0], &marcasTapa[1], &marcasTapa[2], &marcasTapa[3], &tickTapa, &tickVaiven})
    SerializaIndice(flujo, *tick, 2 * kTopeTicks, "a moment of a tank's animation");
}

bool GestorAnimTanque::EstaEnReposo() const {
  return !explotando && vaiven == Vaiven::Ninguno && !mamboleo.Sostenido() && torreta.Quieto() &&
         canon.Quieto() &&
         !(Flotando() ? cabeceoEnAgua.moviendose || alabeoEnAgua.moviendose
                      : cabeceo.moviendose || alabeo.moviendose);
}

// --- The tick ---

void GestorAnimTanque::Actualiza(int32_t nivel) {
  const bool deprisa = nivel > 0;
  motor.Toma(*dueno);
  Rueda(deprisa);
  if (vaiven != Vaiven::Ninguno) AvanzaVaiven();
  mamboleo.Avanza();
  (Flotando() ? cabeceoEnAgua : cabeceo).Sigue(motor.aceleracion.x);
  (Flotando() ? alabeoEnAgua : alabeo).Sigue(-motor.aceleracion.y);
  if (!Flotando()) Asienta();
  LlevaPasajeros();
  EscribePose(deprisa);
  if (tickTapa <= marcasTapa[3]) ++tickTapa;
  if (explotando) AvanzaExplosion();
}

// Comes before the tick has looked at the motor, and what the last one saw isn't in a saved game.
void GestorAnimTanque::Flota() {
  const bool cabecea = cabeceoEnAgua.moviendose || alabeoEnAgua.moviendose;
  if (cabecea)
    mamboleo.Termina();
  else if ((!dueno->motor || dueno->motor->GetFactorVelocidad() == 0) && !mamboleo.Sostenido())
    mamboleo.Empieza();
}

void GestorAnimTanque::Rueda(bool deprisa) {
  constexpr float kCaminoPorGrado = 0.4f;  // of a turn on rails; measured, not derived
  if (Fila().conVolante) {
    volante.Actualiza(motor, modo == Modo::Railes, deprisa);
    const float camino =
        ((modo == Modo::Railes ? kCaminoPorGrado * std::abs(motor.giro) : 0) + std::abs(motor.rapidez)) *
        volante.Rodadura(deprisa);
    if (radioRuedas > 0)
      giroRuedas += mates::DeRadianes((std::abs(motor.deriva) > 90 ? -camino : camino) / radioRuedas);
  } else if (!Flotando()) {
    cadenas[0] += motor.propia.x * avanceLineal - motor.giro * avanceAngular;
    cadenas[1] += motor.propia.x * avanceLineal + motor.giro * avanceAngular;
  }
}

void GestorAnimTanque::Asienta() {
  const size_t n = Fila().ruedas;
  std::array<std::array<Vector3, 6>, 2> p;
  for (size_t lado = 0; lado < 2; ++lado)
    for (size_t i = 0; i < n; ++i)
      p[lado][i] = SueloBajoRueda(*dueno, EnPlanta(ruedas[lado][i]), radioRuedas);
  // Two axles at a time, from the middle outwards. Of three such pairs the second counts double.
  geometria::Plano suelo;
  for (size_t par = 0; par < n / 2; ++par) {
    const size_t i = n / 2 - 1 - par, j = n / 2 + par;
    const float peso = n == 4 || par == 1 ? 0.5f : 0.25f;
    suelo = Suma(suelo, 1, PlanoMedio(p[0][i], p[0][j], p[1][i], p[1][j]), pesosPlanos[par] * peso);
  }
  inclinacionSuelo = CabeceoYAlabeo(suelo);
  altura = suelo.c;
  for (size_t lado = 0; lado < 2; ++lado)
    for (size_t i = 0; i < n; ++i) {
      const Vector3& r = p[lado][i];
      alturas[lado][i] = std::max(r.z, suelo.a * r.x + suelo.b * r.y + suelo.c - caidaRuedas);
    }
}

void GestorAnimTanque::EscribePose(bool deprisa) const {
  ModeloArticulado* modelo = dueno->GetModelo();
  if (!modelo) return;
  const Punto2 grados =
      inclinacionFija +
      (Flotando() ? Punto2{cabeceoEnAgua.angulo + mamboleo.Cabeceo(), mamboleo.Alabeo() - alabeoEnAgua.angulo}
                  : inclinacionSuelo + Punto2{cabeceo.angulo, alabeo.angulo} + inclinacionVaiven);
  modelo->SetInclinacionCarroceria(mates::DeGrados(grados.x), mates::DeGrados(grados.y));
  modelo->SetAlturaCarroceria(Flotando() ? mamboleo.Altura() : altura + Alzada());
  mamboleo.OcultaEn(*modelo);

  const auto subida = [](const Vector3& rueda, Punto2 a) {
    return TangenteDeGrados(a.x) * rueda.x - TangenteDeGrados(a.y) * rueda.y;
  };
  const bool levanta =
      vaiven == Vaiven::Impacto || (Disparando() && sacudida.EtapaEn(tickVaiven) < Sacudida::Etapa::Oscila);
  const auto alturaRueda = [&](size_t lado, size_t i) {
    if (Flotando()) return subida(ruedas[lado][i], grados) + mamboleo.Altura();
    const float propia = levanta ? subida(ruedas[lado][i], inclinacionVaiven) / 2 : -1;
    return alturas[lado][i] + (propia >= 0 ? std::max(propia + Alzada() - holguraRuedas, 0.0f) : 0);
  };
  for (size_t i = 0; i < Fila().ruedas; ++i) {
    modelo->SetAlturaRuedaIzq(i, alturaRueda(0, i));
    modelo->SetAlturaRuedaDer(i, alturaRueda(1, i));
  }

  modelo->SetGiroTorreta(static_cast<float>(mates::ARadianes(torreta.GetAngulo())));
  modelo->SetElevacionCanon(static_cast<float>(mates::ARadianes(canon.GetAngulo())));
  modelo->SetRetrocesoCanon(retroceso);
  if (Fila().conVolante) {
    modelo->SetAperturaEscotillaTorreta(AperturaTapa());
    modelo->SetDireccion(mates::DeGrados(volante.AnguloRuedas(deprisa)));
    modelo->SetDireccionTrasera(mates::DeGrados(-volante.AnguloRuedas(deprisa)));
    modelo->SetGiroRuedas(giroRuedas);
  } else {
    modelo->SetAperturaTrampillas(AperturaTapa());
    modelo->SetAvanceCadenas(cadenas[0], cadenas[1]);
  }
}

// --- Its gun ---

Vector3 GestorAnimTanque::Boca() const {
  const Canon& c = Fila().canon;
  const Punto2 p = Girado(c.pivote + Girado({c.largo + c.bisagra.x, c.bisagra.y}, torreta.GetAngulo()),
                          dueno->GetAngulo());
  return dueno->GetPosicion() +
         Vector3{p.x, p.y, c.bisagra.z + c.largo * static_cast<float>(mates::SenoDe(canon.GetAngulo()))};
}

void GestorAnimTanque::Dispara(const PosicionMundo& blanco) {
  const EscenarioGrafico* escenario = mundo->Graficos().GetEscenarioGrafico(dueno->GetEscenario());
  if (escenario && escenario->fondo && paletasEfectos)
    mundo->AnadeEfectoFondo(EfectoFondo::CreaFogonazo(*escenario->fondo, paletasEfectos->libreria, Boca(),
                                                      dueno->GetAngulo() + torreta.GetAngulo(),
                                                      canon.GetAngulo()));

  const Vector3 camino = blanco.punto - dueno->GetPosicion();
  const Punto2 caida = EnPlanta(blanco.punto) - mates::Unitario(EnPlanta(camino)) * 0.5f;
  Sector* suelo = blanco.sector
                      ? blanco.sector->escenario->GetSectorDestino3D(
                            EnPlanta(blanco.punto), {caida.x, caida.y, blanco.punto.z}, blanco.sector)
                      : nullptr;
  if (!suelo) return;
  caidaObus = {suelo->EnSuelo(caida), suelo};
  vueloObus =
      velocidadObus > 0 ? std::min(mates::AEntero(Longitud(camino) / velocidadObus + 0.5f), kTopeTicks) : 0;

  const Punto2 tiro = geometria::Direccion(torreta.GetAngulo());
  const auto coseno = [](float grados) {
    return static_cast<float>(mates::CosenoDe(mates::DeGrados(grados)));
  };
  direccionVaiven = {coseno(cabeceo.angulo) * tiro.x, -coseno(alabeo.angulo) * tiro.y};
  vaiven = Vaiven::Disparo;
  tickVaiven = 0;
}

// A blast doesn't take over from a shot, whose shell would be lost.
void GestorAnimTanque::RecibeImpacto(const Vector3& punto) {
  if (vaiven != Vaiven::Ninguno) return;
  direccionVaiven = Sacudida::DireccionDeExplosion(*dueno, punto);
  vaiven = Vaiven::Impacto;
  tickVaiven = 0;
}

void GestorAnimTanque::AvanzaVaiven() {
  using enum Sacudida::Etapa;
  const Sacudida::Etapa etapa = tickVaiven < kTopeTicks ? sacudida.EtapaEn(tickVaiven) : Acabada;
  inclinacionVaiven = sacudida.Inclinacion(tickVaiven, direccionVaiven);
  retroceso = Disparando() && etapa != Acabada ? sacudida.Retroceso(tickVaiven) : 0;
  if (Disparando() && caidaObus.sector && tickVaiven >= vueloObus) {
    ::Estalla(std::exchange(caidaObus, {}), TipoExplosion::Tanque,
              conEfecto ? std::optional(EfectoExplosion::Obus) : std::nullopt, kEstallido, dueno);
  }
  // A hit jolts it faster than its own shot does.
  tickVaiven += vaiven == Vaiven::Impacto && etapa == SeVuelca ? 2 : 1;
  if (etapa == Acabada && !(Disparando() && caidaObus.sector)) vaiven = Vaiven::Ninguno;
}

// --- Its crew ---

void GestorAnimTanque::AlSubir(const PasajeroHabitaculo& pasajero, bool animado) {
  if (animado) MueveTapa(*pasajero.bicho, Fila().entrada, "ABRIR");
}

void GestorAnimTanque::AlBajar(const SalidaPasajero& salida) {
  if (tripulante.Get() == &salida.bicho) tripulante = nullptr;
  if (salida.animar && !salida.entrando) MueveTapa(salida.bicho, Fila().salida, "CERRAR");
}

void GestorAnimTanque::MueveTapa(const Bicho& quien, IdAnimacion animacion, std::string_view sentido) {
  if (animacion == kSinAnimacion) return;
  for (size_t i = 0; i < marcasTapa.size(); ++i)
    marcasTapa[i] = std::clamp(
        quien.GetDatoRepresentacion(animacion, "T" + std::to_string(i) + "_TAPA_" + std::string(sentido)), 0,
        kTopeTicks);
  tickTapa = 0;
}

float CurvaTapa(int32_t tick, const std::array<int32_t, 4>& marcas) {
  const auto [abre, abierta, cierra, cerrada] = marcas;
  const auto parte = [](int32_t a, int32_t de) { return static_cast<float>(a) / static_cast<float>(de); };
  return tick < abierta   ? parte(tick - abre, abierta - abre)
         : tick <= cierra ? 1
                          : parte(cerrada - tick, cerrada - cierra);
}

float GestorAnimTanque::AperturaTapa() const {
  if (tickTapa < marcasTapa.front() || tickTapa >= marcasTapa.back()) return tapaAjena;
  return -topeTapa * CurvaTapa(tickTapa, marcasTapa);
}

void GestorAnimTanque::MontaTripulanteExterior(PasajeroHabitaculo& pasajero) {
  Bicho& bicho = *pasajero.bicho;
  if (tripulante || !bicho.usaHabitaculo) return;
  tripulante = &bicho;
  pasajero.plaza->enExterior = true;
  bicho.SetVisible(true);
  bicho.EnganchaGrafico(*dueno);
  bicho.usaHabitaculo->RestaurarEnMundo(CHOC);  // he is seen and aimed at, but the hull doesn't run him over
  bicho.usaHabitaculo->FinEntrada();
  LlevaPasajeros();
}

void GestorAnimTanque::DesmontaTripulanteExterior() {
  PasajeroHabitaculo* pasajero = tripulante ? dueno->habitaculo->BuscaPasajero(*tripulante) : nullptr;
  tripulante = nullptr;
  if (!pasajero || !pasajero->bicho->usaHabitaculo) return;
  Bicho& bicho = *pasajero->bicho;
  pasajero->plaza->enExterior = false;
  dueno->habitaculo->AcomodaPasajero(*pasajero);
  bicho.LiberaPuntoInicioAnim();
  bicho.SetVisible(pasajero->plaza->pintable);
  if (bicho.motor) bicho.motor->Para();
  bicho.usaHabitaculo->OcultarDelMundo();
  bicho.usaHabitaculo->FinEntrada();
  LlevaPasajeros();
}

void GestorAnimTanque::LlevaPasajeros() const {
  if (!dueno->habitaculo) return;
  for (const PasajeroHabitaculo* pasajero : dueno->habitaculo->Pasajeros()) {
    if (pasajero->entrando) continue;
    Bicho& bicho = *pasajero->bicho;
    Vector3 local = pasajero->plaza->posDentro;
    Angulo rumbo = pasajero->plaza->angDentro;
    if (tripulante.Get() == &bicho) {
      const Vector3& fuera = pasajero->plaza->posFuera;
      const Punto2 p = EnPlanta(pivoteTorreta) + Girado(EnPlanta(fuera - pivoteTorreta), torreta.GetAngulo());
      local = {p.x, p.y, fuera.z};
      rumbo = torreta.GetAngulo() + pasajero->plaza->angFuera;
      if (bicho.motor) rumbo += bicho.motor->GetAnguloEnAsiento();
      bicho.FijaPuntoInicioAnim(dueno->GetPosicion());
    }
    bicho.Coloca(dueno->GetEscenario(), LugarAlcanzado(*dueno, PuntoLocalAMundoDeBicho(local, *dueno)));
    bicho.SetAnguloMarcado(dueno->GetAngulo() + rumbo);
  }
}

// --- Its end ---

void GestorAnimTanque::AvanzaExplosion() {
  if (FinalEnSuInicio()) {
    if (dueno->motor && dueno->motor->GetEstado() == EstadoMotor::EnMarcha) return;
    Estalla(kEstallido);
  }
  if (!AvanzaFinal()) return;
  dueno->SetVisibleEnVisores(true);
  if (Flotando()) dueno->SetVisible(false);
}
