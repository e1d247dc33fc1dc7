#include "Cosas/Vehiculos/GestorPasajeros.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Escena/EfectoEscena.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Sector.h"

namespace {

constexpr TipoSonido kZambullida = TipoSonido::ZAMB;

Vector3 JuntoA(const Bicho& vehiculo, Punto2 local) {
  const Punto2 p = Girado(local, vehiculo.GetAngulo());
  return vehiculo.GetPosicion() + Vector3{p.x, p.y, 0};
}

void Endereza(Bicho& bicho) {
  bicho.SetInclinacionesModelo(0, 0);
  if (ModeloArticulado* modelo = bicho.GetModelo()) modelo->QuitaDerrape();
}

}  // namespace

bool GestorPasajeros::LeerDefinicion(const ElementoNotacion& definicion) {
  *this = {};
  const std::string nombre = definicion.GetCadena("TIPO", "xxx");
  tipo = TipoVehiculoPorNombre(nombre).value_or(TipoVehiculo::CamionRoto);
  if (tipo == TipoVehiculo::CamionJapo || tipo == TipoVehiculo::CamionRoto) {
    Informa(Gravedad::Error, "GESTOR_PASAJEROS: no vehicle is of the TIPO %s", nombre.c_str());
    return false;
  }
  enElCentro = definicion.GetBool("PASAJEROS_EN_EL_CENTRO");
  PrecargaSonidoFisico(kZambullida);
  return true;
}

void GestorPasajeros::AsignaDueno(Bicho* bicho, AnimacionesVehiculo& a, GestorEstadosVehiculo& e) {
  dueno = bicho;
  animaciones = &a;
  estados = &e;
}

void GestorPasajeros::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, tipo, TipoVehiculo::LanchaMotora, "a kind of vehicle");
  flujo.Campos(enElCentro, empezado);
  for (std::vector<Transito>* lista : {&subiendo, &bajando}) {
    lista->resize(flujo.Cuenta(lista->size(), 32));
    for (Transito& t : *lista) {
      SerializaRef(flujo, t.bicho);
      flujo.Campos(t.plaza, t.animacion, t.fin.posicion, t.fin.angulo);
      SerializaIndice(flujo, t.ticks, 1000000, "a moment of a passenger's way");
    }
  }
}

// --- In ---

// Rowers and gunners sit like anybody else.
bool GestorPasajeros::AlVolante(const PlazaHabitaculo& plaza) const {
  return plaza.conConductor && tipo != TipoVehiculo::Zodiac && tipo != TipoVehiculo::CanionEstatico;
}

void GestorPasajeros::AlEntrarPasajero(const EntradaPasajero& entrada) {
  PasajeroHabitaculo& pasajero = entrada.pasajero;
  if (pasajero.entrando) return;
  const auto animacion = empezado && entrada.animar ? pasajero.plaza->entradas[entrada.estado] : std::nullopt;
  if (!animacion) {
    animaciones->AlSubir(pasajero, false);
    return Sienta(pasajero, kSinAnimacion);
  }
  Bicho& bicho = *pasajero.bicho;
  subiendo.push_back({&bicho, pasajero.plaza->indice, *animacion});
  pasajero.entrando = true;
  Acompana(bicho);
  bicho.PideAnimLibre(*animacion);
  if (bicho.TieneAnimacion(*animacion)) animaciones->AlSubir(pasajero, true);
}

void GestorPasajeros::Sienta(PasajeroHabitaculo& pasajero, IdAnimacion subida) {
  Bicho& bicho = *pasajero.bicho;
  const PlazaHabitaculo& plaza = *pasajero.plaza;
  dueno->habitaculo->AcomodaPasajero(pasajero);
  if (bicho.usaHabitaculo) bicho.usaHabitaculo->FinEntrada();
  pasajero.entrando = false;
  if (!dueno->fantasma && plaza.conConductor && bicho.GetBandoInicial() == Bando::Aliado)
    dueno->Mensaje(CodigoMensaje::CONDUCTOR_ASIGNADO, bicho);

  bicho.SetVisible(plaza.pintable);
  if (plaza.pintable && AlVolante(plaza))
    bicho.PideAnimLibre(dueno->habitaculo->animConducir[Habitaculo::kAdelante]);
  else if (plaza.pintable && tipo != TipoVehiculo::Willis)
    bicho.PideAnimLibre(plaza.animDentro);
  else if (plaza.pintable && subida != kSinAnimacion)  // he stays as his way in left him
    bicho.PideAnimLibre(subida, static_cast<float>(bicho.NumFramesAnim(subida) - 1));

  LlevaA(bicho, *dueno, PuntoLocalAMundoDeBicho(enElCentro ? Vector3() : plaza.posDentro, *dueno),
         dueno->GetAngulo() + (enElCentro ? 0 : plaza.angDentro));
}

void GestorPasajeros::Centra() const {
  if (!enElCentro) return;
  for (const PasajeroHabitaculo* pasajero : dueno->habitaculo->Pasajeros())
    if (!pasajero->entrando) LlevaA(*pasajero->bicho, *dueno, dueno->GetPosicion(), dueno->GetAngulo());
}

// Ways in and out are drawn around the vehicle's own place.
void GestorPasajeros::Acompana(Bicho& bicho) const {
  if (const auto radianes = animaciones->GetInclinaciones())
    bicho.SetInclinacionesModelo(radianes->x, radianes->y);
  LlevaA(bicho, *dueno, dueno->GetPosicion(), dueno->GetAngulo());
}

// --- Out ---

void GestorPasajeros::AlSalirPasajero(const SalidaPasajero& salida) {
  Bicho& bicho = salida.bicho;
  std::erase_if(subiendo, [&](const Transito& t) { return t.bicho.Get() == &bicho; });
  const PlazaHabitaculo* plaza = dueno->habitaculo->GetPlaza(salida.plaza);
  if (plaza && plaza->conConductor)  // one who died at the wheel hasn't let go of it
    for (const CodigoMensaje suelta :
         {CodigoMensaje::DEJA_DE_CONDUCIR, CodigoMensaje::TERMINA_CONTROL_TECLADO})
      dueno->Mensaje(suelta);
  if (!salida.entrando && plaza && AlVolante(*plaza) && estados->GetEstado() != ST_INACTIVO)
    estados->SetEstado(ST_APAGANDO);

  const Transito bajada{&bicho, salida.plaza, salida.animacion, 0, {salida.punto, salida.angulo}};
  if (salida.entrando || salida.animacion == kSinAnimacion) {
    Suelta(bicho, salida.plaza);
  } else if (!salida.animar) {
    Apea(bajada);
  } else {
    bajando.push_back(bajada);
    LlevaA(bicho, *dueno, JuntoA(*dueno, tipo == TipoVehiculo::Zodiac ? Punto2{-7.29f, -20} : Punto2()),
           dueno->GetAngulo());
    bicho.PideAnimLibre(salida.animacion);
    Endereza(bicho);
  }
  bicho.LiberaAnguloAnim();
  bicho.LiberaPuntoInicioAnim();
  animaciones->AlBajar(salida);
}

void GestorPasajeros::AcabaSalida(const Bicho& bicho) {
  const auto suya = std::ranges::find(bajando, &bicho, [](const Transito& t) { return t.bicho.Get(); });
  if (suya == bajando.end()) return;
  const Transito bajada = *suya;
  bajando.erase(suya);
  Apea(bajada);
}

// Where there is no ground at the animation's end he gets out on the spot.
void GestorPasajeros::Apea(const Transito& bajada) const {
  const PosicionMundo fin = LugarAlcanzado(*dueno, bajada.fin.posicion);
  bajada.bicho->PonPosicion(
      fin.sector ? PosicionMundo{fin.sector->EnSuelo(EnPlanta(fin.punto)), fin.sector} : dueno->GetLugar(),
      bajada.fin.angulo);
  Suelta(*bajada.bicho, bajada.plaza);
}

void GestorPasajeros::Suelta(Bicho& bicho, int32_t plaza) const {
  if (bicho.usaHabitaculo) bicho.usaHabitaculo->FinSalida();
  dueno->habitaculo->LiberaPlaza(bicho, plaza);
  Endereza(bicho);
  bicho.SetVisible(true);
}

void GestorPasajeros::SaltaAlAgua(const Transito& salto) const {
  Bicho& bicho = *salto.bicho;
  if (!bicho.animador) return;
  if (salto.ticks == bicho.GetDatoRepresentacion(salto.animacion, "CHAPUZON") && dueno->GetSector()) {
    CreaSalpicadura(dueno->GetEscenario(), JuntoA(*dueno, {-23, -50}), "BuzoSplash");
    LanzaSonidoFisico(kZambullida, *dueno, 0.75f);
  }
  if (salto.ticks == bicho.GetDatoRepresentacion(salto.animacion, "FUERAANI")) {
    Endereza(bicho);
    bicho.SetVisible(false);
    dueno->SetVisibleEnVisoresSinRegistro(false);
  }
}

// --- The tick ---

std::vector<GestorPasajeros::Transito> GestorPasajeros::Avanza(std::vector<Transito>& lista) const {
  std::vector<Transito> siguen, acabados;
  for (Transito& t : lista) {
    if (!t.bicho) continue;
    Acompana(*t.bicho);
    ++t.ticks;
    (t.ticks < t.bicho->NumFramesAnim(t.animacion) ? siguen : acabados).push_back(t);
  }
  lista = std::move(siguen);
  return acabados;
}

void GestorPasajeros::Actualiza() {
  empezado = true;
  for (const Transito& subida : Avanza(subiendo))
    if (PasajeroHabitaculo* pasajero = dueno->habitaculo->BuscaPasajero(*subida.bicho))
      Sienta(*pasajero, subida.animacion);
  for (const Transito& bajada : bajando)
    if (tipo == TipoVehiculo::Zodiac && bajada.bicho) SaltaAlAgua(bajada);
  for (const Transito& bajada : Avanza(bajando)) Apea(bajada);
}
