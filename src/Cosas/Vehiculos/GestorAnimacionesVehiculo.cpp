#include "Cosas/Vehiculos/GestorAnimacionesVehiculo.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Cuerpo/Ruidos/Ruidos.h"

namespace {

constexpr TipoSonido kPalada = TipoSonido::REMR;

constexpr std::array<std::string_view, 6> kRuedasCoche{"RuedaFR", "RuedaFL", "RuedaBR", "RuedaBL"},
    kRuedasCamion{"RUEDA_DELANTERA_DCHA", "RUEDA_DELANTERA_IZDA", "RUEDA_TRASERA_DCHA", "RUEDA_TRASERA_IZDA"},
    kSeisRuedas{"CAMION JAP R1", "CAMION JAP R2", "CAMION JAP R3",
                "CAMION JAP R4", "CAMION JAP R5", "CAMION JAP R6"};

}  // namespace

bool GestorAnimacionesVehiculo::LeerDefinicion(const ElementoNotacion& d) {
  *this = {};
  const std::string nombre = d.GetCadena("TIPO", "DESCONOCIDO");
  tipo = TipoVehiculoPorNombre(nombre).value_or(TipoVehiculo::Tanque);
  if (tipo > TipoVehiculo::CamionRoto && !EsBarca()) {
    Informa(Gravedad::Error, "GESTOR_ANIMACIONES: %s is no TIPO of car, lorry or small boat", nombre.c_str());
    return false;
  }
  retardoRestos = d.GetEntero("RETARDO_CAMBIO_ANI");
  if (d.GetBool("DERRAPE"))
    derrape = {.activo = true,
               .ejeIzquierda = EnPlanta(d.GetVector3("EJE_GIRO_IZQUIERDA")),
               .ejeDerecha = EnPlanta(d.GetVector3("EJE_GIRO_DERECHA")),
               .umbral = d.GetEntero("UMBRAL_TICKS_PREDERRAPE"),
               .espera = d.GetEntero("TICKS_ESPERA_PARO_DERRAPE"),
               .maximo = std::abs(d.GetReal("MAX_ANGULO_DERRAPE")),
               .velocidad = d.GetReal("VEL_DERRAPE"),
               .correccion = d.GetReal("FACTOR_RELACION_AVANCE_CORRECION_ALFA_A_VEL_NORMAL")};
  if (tipo == TipoVehiculo::Zodiac) PrecargaSonidoFisico(kPalada);
  return AnimacionesVehiculo::LeerDefinicion(d);
}

size_t GestorAnimacionesVehiculo::NumRuedas() const {
  return tipo <= TipoVehiculo::Camion ? 4 : tipo == TipoVehiculo::CamionJapo ? 6 : 0;
}

bool GestorAnimacionesVehiculo::BuscaNodos() {
  const auto& nombres = tipo == TipoVehiculo::CamionJapo ? kSeisRuedas
                        : tipo == TipoVehiculo::Camion   ? kRuedasCamion
                                                         : kRuedasCoche;
  for (size_t i = 0; i < NumRuedas(); ++i)
    if (!BuscaNodo(nombres[i], ruedas[i])) return false;
  return true;
}

void GestorAnimacionesVehiculo::Serializa(FlujoMemoria& flujo) {
  AnimacionesVehiculo::Serializa(flujo);
  SerializaIndice(flujo, tipo, TipoVehiculo::LanchaMotora, "a kind of vehicle");
  for (size_t i = 0; i < ruedas.size(); ++i) flujo.Campos(ruedas[i], alturas[i]);
  flujo.Campos(giroRuedas, inclinacionSuelo, altura, paladaDada, retardoRestos, ticksExplosion);
  Derrape& d = derrape;
  flujo.Campos(d.activo, d.ejeIzquierda, d.ejeDerecha, d.umbral, d.espera, d.maximo, d.velocidad,
               d.correccion);
  flujo.Campos(d.aLaDerecha, d.cuenta, d.angulo);
  SerializaIndice(flujo, d.estado, Derrape::Estado::Corrigiendo, "a state of a skid");
}

Bicho* GestorAnimacionesVehiculo::Conductor() const {
  const PasajeroHabitaculo* conductor = dueno->habitaculo->GetConductor();
  return conductor ? conductor->bicho.Get() : nullptr;
}

void GestorAnimacionesVehiculo::AlSubir(const PasajeroHabitaculo& pasajero, bool) {
  if (!pasajero.plaza->conConductor || tipo == TipoVehiculo::Zodiac) return;
  volante.posicion = 0.5f;
  pasajero.bicho->SetFrameAvanceManual(volante.posicion);
}

bool GestorAnimacionesVehiculo::EstaEnReposo() const {
  return !cabeceo.moviendose && !alabeo.moviendose && !explotando && !mamboleo.Sostenido();
}

// --- The tick ---

void GestorAnimacionesVehiculo::Actualiza(int32_t nivel) {
  const bool deprisa = nivel > 0;
  motor.Toma(*dueno);
  if (derrape.activo) AvanzaDerrape(nivel);
  if (modo != Modo::Ninguno && (NumRuedas() > 0 || tipo == TipoVehiculo::LanchaMotora)) {
    if (Conductor()) volante.Actualiza(motor, modo == Modo::Railes, deprisa);
    if (NumRuedas() > 0) {
      Rueda(deprisa);
      Asienta();
    }
    cabeceo.Salta(motor.aceleracion.x);
    alabeo.Salta(-motor.aceleracion.y);
  }
  if (modo == Modo::Libre && tipo == TipoVehiculo::Zodiac) Rema();
  if (explotando) AvanzaExplosion();
  mamboleo.Avanza();
  LlevaPasajeros();
  EscribePose(deprisa);
}

void GestorAnimacionesVehiculo::Rueda(bool deprisa) {
  const float camino = std::abs(motor.rapidez) * volante.Rodadura(deprisa);
  if (radioRuedas > 0) giroRuedas += mates::DeRadianes((motor.factor >= 0 ? camino : -camino) / radioRuedas);
}

void GestorAnimacionesVehiculo::Asienta() {
  std::array<Vector3, 6> p;
  for (size_t i = 0; i < NumRuedas(); ++i) {
    p[i] = SueloBajoRueda(*dueno, EnPlanta(ruedas[i]), radioRuedas);
    alturas[i] = p[i].z;
  }
  // With three axles, the rear pair of them counts a little less than the front pair.
  const geometria::Plano suelo =
      NumRuedas() == 4
          ? PlanoMedio(p[0], p[1], p[2], p[3])
          : Suma(Suma(PlanoMedio(p[5], p[2], p[1], p[4]), 0.45f, PlanoMedio(p[4], p[1], p[0], p[3]), 0.55f),
                 0.5f, PlanoMedio(p[5], p[2], p[0], p[3]), 0.5f);
  inclinacionSuelo = CabeceoYAlabeo(suelo);
  altura = suelo.c;
}

void GestorAnimacionesVehiculo::Rema() {
  Bicho* remero = Conductor();
  if (motor.factor == 0 || !remero || !remero->animador) return;
  const IdAnimacion id =
      dueno->habitaculo->animConducir[motor.factor > 0 ? Habitaculo::kAdelante : Habitaculo::kAtras];
  const int32_t frame = remero->animador->FrameMarca(id, "SONIDO_REMAR");
  const bool ahora = frame >= 0 && remero->animador->EsAnimacionEnFrame(id, frame);
  if (std::exchange(paladaDada, ahora) || !ahora) return;
  const PosicionMundo pala = LugarAlcanzado(*dueno, ExtremoDeAnimacion(*remero, id, *remero).posicion);
  if (!pala.sector) return;
  EmiteRuido(TipoRuido::CHP1, pala, dueno);
  LanzaSonidoFisico(kPalada, pala.punto, dueno->GetEscenario(), 0.75f);
}

// A boat leans into a bend, a car out of it.
Punto2 GestorAnimacionesVehiculo::Inclinacion() const {
  return inclinacionSuelo + inclinacionFija +
         Punto2{cabeceo.angulo + mamboleo.Cabeceo(),
                (EsBarca() ? -alabeo.angulo : alabeo.angulo) + mamboleo.Alabeo()};
}

std::optional<Punto2> GestorAnimacionesVehiculo::GetInclinaciones() const {
  return (inclinacionSuelo + inclinacionFija + Punto2{cabeceo.angulo, alabeo.angulo}) * kRadianesPorGrado;
}

// In cars and boats their animations put them on their seats; in a lorry they stand on its bed.
void GestorAnimacionesVehiculo::LlevaPasajeros() const {
  const Punto2 grados = Inclinacion(), radianes = grados * kRadianesPorGrado;
  const Angulo rumbo = dueno->GetAngulo();
  for (const PasajeroHabitaculo* pasajero : dueno->habitaculo->Pasajeros()) {
    if (pasajero->entrando) continue;
    Bicho& bicho = *pasajero->bicho;
    if (tipo < TipoVehiculo::Camion || EsBarca()) {
      if (ModeloArticulado* suyo = bicho.GetModelo(), *modelo = dueno->GetModelo(); suyo && modelo) {
        suyo->SetAsiento(modelo->GetPivoteCarroceria(), altura + mamboleo.Altura(), radianes.x, radianes.y);
        mamboleo.OcultaEn(*suyo);
      }
      LlevaA(bicho, *dueno, dueno->GetPosicion(), rumbo);
      continue;
    }
    const Vector3 asiento = Inclinado(pasajero->plaza->posDentro, grados);
    const Punto2 planta = Girado(EnPlanta(asiento), rumbo);
    bicho.SetInclinacionModelo(radianes.x);
    LlevaA(bicho, *dueno, dueno->GetPosicion() + Vector3{planta.x, planta.y, asiento.z + altura},
           rumbo + pasajero->plaza->angDentro);
  }
}

void GestorAnimacionesVehiculo::EscribePose(bool deprisa) const {
  if (EsBarca() ? explotando : NumRuedas() == 0) return;
  if (Bicho* conductor = Conductor()) conductor->SetFrameAvanceManual(volante.posicion);
  if (EsBarca()) dueno->SetModoRecorte(0);
  ModeloArticulado* modelo = dueno->GetModelo();
  if (!modelo) return;
  const Punto2 grados = Inclinacion();
  modelo->SetInclinacionCarroceria(mates::DeGrados(grados.x), mates::DeGrados(grados.y));
  modelo->SetAlturaCarroceria(altura + mamboleo.Altura());
  mamboleo.OcultaEn(*modelo);
  modelo->SetDireccion(mates::DeGrados(volante.AnguloRuedas(deprisa)));
  modelo->SetGiroRuedas(giroRuedas);
  for (size_t i = 0; i < NumRuedas(); ++i) modelo->SetAlturaRueda(i, alturas[i]);
}

// --- Skidding ---

template <class F>
void GestorAnimacionesVehiculo::CadaModelo(const F& f) const {
  if (ModeloArticulado* modelo = dueno->GetModelo()) f(*modelo);
  for (const PasajeroHabitaculo* pasajero : dueno->habitaculo->Pasajeros())
    if (ModeloArticulado* modelo = pasajero->bicho->GetModelo()) f(*modelo);
}

void GestorAnimacionesVehiculo::AvanzaDerrape(int32_t nivel) {
  using enum Derrape::Estado;
  Derrape& d = derrape;
  const bool enCurva = motor.rapidez != 0 && motor.factor > 0 && motor.giro != 0 && nivel == 1;
  const float paso = motor.rapidez * 0.15f * d.velocidad;
  if (d.estado == SinDerrapar) {
    if (!enCurva) d.cuenta = std::max(d.cuenta, 1) - 1;
    if (!enCurva || (d.cuenta < d.umbral && ++d.cuenta < d.umbral)) return;
    d.estado = Derrapando;
    d.aLaDerecha = motor.giro < 0;
    d.cuenta = d.espera;
    d.angulo = d.aLaDerecha ? -paso : paso;
    CadaModelo(
        [&](ModeloArticulado& m) { m.SetPivoteDerrape(d.aLaDerecha ? d.ejeIzquierda : d.ejeDerecha); });
  } else if (d.estado == Derrapando) {
    SigueDerrapando(enCurva, paso);
  } else if (motor.rapidez != 0) {
    const float angulo = d.angulo + (d.angulo > 0 ? -paso : paso) * d.correccion;
    if ((angulo > 0) != (d.angulo > 0) || std::abs(angulo) < 0.5f) return TerminaDerrape();
    d.angulo = angulo;
  }
  CadaModelo([&](ModeloArticulado& m) { m.SetAnguloDerrape(mates::DeGrados(-d.angulo)); });
}

void GestorAnimacionesVehiculo::SigueDerrapando(bool enCurva, float paso) {
  Derrape& d = derrape;
  const auto abre = [&] {
    d.angulo = std::max(-d.maximo, std::min(d.angulo + (d.aLaDerecha ? -paso : paso), d.maximo));
  };
  abre();
  const bool aTope = d.maximo - std::abs(d.angulo) <= 0.5f;
  if (enCurva) {
    if (d.cuenta < d.espera) ++d.cuenta;
    if (std::exchange(d.aLaDerecha, motor.giro < 0) != (motor.giro < 0)) abre();
  } else if (d.cuenta > 0) {
    --d.cuenta;
  } else {
    d.estado = Derrape::Estado::Corrigiendo;
  }
  if (aTope && d.estado == Derrape::Estado::Derrapando)
    estados->IniciaSonidoExtra(STX_DERRAPANDO);
  else
    estados->ParaSonidoExtra(STX_DERRAPANDO);
}

void GestorAnimacionesVehiculo::TerminaDerrape() {
  derrape.estado = Derrape::Estado::SinDerrapar;
  derrape.angulo = 0;
  derrape.cuenta = 0;
  estados->ParaSonidoExtra(STX_DERRAPANDO);
  CadaModelo([](ModeloArticulado& m) { m.QuitaDerrape(); });
}

// --- Its end ---

void GestorAnimacionesVehiculo::Explota() {
  TerminaDerrape();
  explotando = cambiaModelo;
  if (explotando && retardoRestos <= 0) ticksExplosion = PonRestos();
  Estalla(TipoSonido::EXVE);
}

void GestorAnimacionesVehiculo::AvanzaExplosion() {
  if (retardoRestos <= 0)
    explotando = ticksExplosion > 0 && --ticksExplosion > 0;
  else if (--retardoRestos == 0)
    ticksExplosion = PonRestos();
}
