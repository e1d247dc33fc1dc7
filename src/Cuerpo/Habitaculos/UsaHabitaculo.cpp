#include "Cuerpo/Habitaculos/UsaHabitaculo.h"

#include <algorithm>
#include <array>
#include <utility>
#include <vector>

#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Habitaculos/AccesoPlazas.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Cuerpo/Motores/MotorPuntos.h"
#include "Cuerpo/Peaton/Buceo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

namespace {

constexpr uint16_t kConjuntosDeFuera = SELE | VISI | CHOC;
constexpr Angulo kGrado = mates::DeGrados(1);

// In the frame of the shape, so far outside it on the side of the seat, turned.
Punto2 PuntoJuntoA(const FormaSimple& forma, const Vector3& asiento, Angulo giro, float separacion) {
  // A seat in the very middle has no side: its front serves.
  const bool centrado = EnPlanta(asiento) == Punto2{};
  const Punto2 hacia = Girado(centrado ? Punto2{1, 0} : EnPlanta(asiento), giro);
  if (forma.Tipo() == TipoForma::Cilindro)
    return mates::Unitario(hacia) * (forma.RadioEnvolvente() + separacion);

  const auto vertices = static_cast<const FormaPoligono&>(forma).Vertices();
  const Punto2 fuera = mates::Unitario(hacia) * separacion;
  for (size_t i = 0; i < vertices.size(); ++i)
    if (const auto corte = geometria::CortaRayo(vertices[i], vertices[(i + 1) % vertices.size()], {}, hacia))
      return corte->punto + fuera;
  return EnPlanta(asiento) + fuera;
}

bool HayAlguienEn(const PosicionMundo& lugar, const Bicho& menos) {
  return std::ranges::any_of(mundo->Conjunto(CHOC), [&](const Bicho* otro) {
    if (otro == &menos || otro->tipoColision != TipoColision::Peaton || !otro->forma ||
        otro->GetEscenario() != lugar.sector->escenario->indice)
      return false;
    const float juntos = otro->forma->RadioEnvolvente() + menos.forma->RadioEnvolvente();
    return LongitudCuadrada(otro->GetPosicion() - lugar.punto) < juntos * juntos;
  });
}

}  // namespace

UsaHabitaculo::Manera UsaHabitaculo::ManeraDe(SalidaPredefinida cual) {
  static constexpr auto TablaSalidasPredefinidas = std::to_array<Manera>({
      {EstadoFisico::Agachado, Movilidad::AliadoAgachado},
      {EstadoFisico::Andando, Movilidad::Aliado},
      {EstadoFisico::Nadando, Movilidad::AliadoNadando},
      {EstadoFisico::Buceando, Movilidad::AliadoBuceando},
      {EstadoFisico::Nadando, Movilidad::AliadoNadando},
  });
  static_assert(TablaSalidasPredefinidas.size() == static_cast<size_t>(SalidaPredefinida::NadandoAlAzar) + 1);
  return TablaSalidasPredefinidas[static_cast<size_t>(cual)];
}

PasajeroHabitaculo* UsaHabitaculo::GetPasajero() const {
  const Bicho* contenedor = dueno.GetTransporte();
  return contenedor && contenedor->habitaculo ? contenedor->habitaculo->BuscaPasajero(dueno) : nullptr;
}

bool UsaHabitaculo::SentadoDentro() const {
  const PasajeroHabitaculo* pasajero = enExterior ? nullptr : GetPasajero();
  return pasajero && !pasajero->entrando;
}

bool Resguardado(const Bicho& bicho) {
  return bicho.escondite || (bicho.usaHabitaculo && bicho.usaHabitaculo->SentadoDentro());
}

void UsaHabitaculo::IniciarEnMundo() {
  if (Bicho* contenedor = pendiente; contenedor && !EntrarEn(*contenedor, true))
    Informa(Gravedad::Aviso, "entity %s: %s has no seat for it; see PUEDE_CONDUCIR and DATOS",
            dueno.token.c_str(), contenedor->token.c_str());
  pendiente = nullptr;
  Anuncia(CodigoMensaje::PASAJERO_INICIAL);
}

void UsaHabitaculo::Anuncia(CodigoMensaje codigo) {
  Bicho* contenedor = dueno.GetTransporte();
  if (!contenedor || !contenedor->habitaculo) return;
  dueno.Mensaje(codigo, *contenedor);
  if (PasajeroHabitaculo* pasajero = GetPasajero()) {
    const EntradaPasajero entrada{*pasajero, dueno.estadoFisico, false};
    contenedor->Mensaje(codigo, entrada);
  }
}

void UsaHabitaculo::PonPostura(EstadoFisico postura) {
  if (MotorPeaton* piernas = PeatonDe(dueno))
    piernas->CambiaPosicionASaco(postura);
  else
    dueno.estadoFisico = postura;
  // Whoever lay as he got in may come out on his feet.
  if (dueno.estadoFisico == EstadoFisico::Andando) dueno.estadoLogico.CambiaEstado(Postura::Normal);
  if (dueno.estadoFisico == EstadoFisico::Agachado) dueno.estadoLogico.CambiaEstado(Postura::Agachado);
}

// --- In ---

bool UsaHabitaculo::EntrarEn(Bicho& contenedor, bool directa) {
  if (!contenedor.habitaculo || dueno.GetTransporte()) return false;
  const Sitio antes{dueno.GetLugar(), dueno.GetAngulo()};
  estadoAlEntrar = dueno.estadoFisico;
  PonPostura(EstadoFisico::EntrandoHabitaculo);
  retenidas = 0;
  OcultarDelMundo();

  PasajeroHabitaculo* pasajero = contenedor.habitaculo->Entra(dueno, estadoAlEntrar);
  if (!pasajero) {
    mundo->RegistraBicho(dueno, quitadas);
    PonPostura(estadoAlEntrar);
    return false;
  }
  AnotaSalida(*pasajero, antes, directa);
  dentro = true;
  return true;
}

// Whoever hasn't come up to his seat is given the place from which he would have.
void UsaHabitaculo::AnotaSalida(PasajeroHabitaculo& pasajero, const Sitio& antes, bool directa) {
  using enum TipoBicho;
  const Bicho& contenedor = *dueno.GetTransporte();
  const TipoBicho tipo = contenedor.tipo;
  const bool porSuPie = !directa && pasajero.plazaReservada;
  if (!porSuPie && tipo != VEHICULO && tipo != ASCENSOR && tipo != ASIENTO && tipo != ASIENTOESCONDITE)
    return;
  pasajero.duenoAlEntrar = {contenedor.GetLugar(), contenedor.GetAngulo()};
  pasajero.salida = porSuPie ? antes : CalculaAccesoPlaza(dueno, contenedor, *pasajero.plaza, estadoAlEntrar);
  if (!pasajero.salida.lugar.sector) pasajero.salida = pasajero.duenoAlEntrar;
}

PasajeroHabitaculo* UsaHabitaculo::FinEntrada(bool mismaPostura) {
  PasajeroHabitaculo* pasajero = GetPasajero();
  if (!pasajero) return nullptr;
  if (!mismaPostura)
    PonPostura(pasajero->plaza->enExterior ? EstadoFisico::EnExteriorHabitaculo : EstadoFisico::EnHabitaculo);
  pasajero->entrando = false;
  return pasajero;
}

void UsaHabitaculo::RestaurarEnMundo(uint16_t sin) {
  if (std::exchange(enExterior, true)) return;
  retenidas = sin;
  mundo->RegistraBicho(dueno, static_cast<uint16_t>(quitadas & ~sin));
}

void UsaHabitaculo::OcultarDelMundo() {
  enExterior = false;
  quitadas = static_cast<uint16_t>(retenidas | (dueno.categorias & kConjuntosDeFuera));
  mundo->DesregistraBicho(dueno, quitadas);
}

// --- Out ---

bool UsaHabitaculo::HacerAccionPredefinidaConAngulo(SalidaPredefinida cual, Angulo rumbo, bool animar) {
  rumboSalida = rumbo;
  return HacerAccionPredefinida(cual, animar);
}

bool UsaHabitaculo::HacerAccionPredefinida(SalidaPredefinida cual, bool animar) {
  if (cual < SalidaPredefinida::Agachado || cual > SalidaPredefinida::NadandoAlAzar) return false;
  if (dueno.GetTransporte() && salidaPendiente && !animar) {
    const SalidaUrgente salida{dueno};
    dueno.GetTransporte()->Mensaje(CodigoMensaje::PASAJERO_SALE, salida);
  }
  if (!dueno.GetTransporte() || salidaPendiente) return true;
  const PasajeroHabitaculo* pasajero = GetPasajero();
  if (!pasajero) return false;
  salida = cual;
  const EstadoFisico sentado = dueno.estadoFisico;
  PonPostura(EstadoFisico::SaliendoHabitaculo);

  // Nobody gets wet who can help it.
  const Manera pedida = ManeraDe(cual);
  std::vector<Manera> enSeco;
  if (cual > SalidaPredefinida::Andando)
    enSeco = {ManeraDe(SalidaPredefinida::Andando), ManeraDe(SalidaPredefinida::Agachado)};
  bool sale = false;
  if (!pasajero->entrando && Cabina().PuedeSalirEnEstado(*pasajero, pedida.estado)) {
    for (const Manera manera : enSeco) sale = sale || SalirConAnimacion(manera, animar);
    sale = sale || SalirPorPunto(enSeco) || SalirConAnimacion(pedida, animar) ||
           (enSeco.empty() && SalirPorPunto({&pedida, 1}));
  } else {
    enSeco.push_back(pedida);
    sale = SalirPorPunto(enSeco);
  }
  if (!sale) {  // he sits or stands there as before
    PonPostura(sentado);
    if (!pasajero->entrando && pasajero->plaza->animDentro != kSinAnimacion)
      dueno.PideAnimLibre(pasajero->plaza->animDentro);
  }
  return sale;
}

bool UsaHabitaculo::MotorAdmite(EstadoFisico postura, const Sector* sector) const {
  const MotorPeaton* piernas = PeatonDe(dueno);
  return sector && (!piernas || piernas->PuedeCambiarAPosturaEn(postura, sector));
}

bool UsaHabitaculo::PuedeBajarA(const PosicionMundo& lugar, Manera manera) const {
  return MotorAdmite(manera.estado, lugar.sector) &&
         EscalonAdmisible(lugar.punto.z - dueno.GetPosicion().z, manera.clase);
}

bool UsaHabitaculo::SalirConAnimacion(Manera manera, bool animar) {
  const Habitaculo::Salida fin = Cabina().PuntoSalida(*GetPasajero(), manera.estado);
  if (fin.animacion == kSinAnimacion || !PuedeBajarA(fin.lugar, manera)) return false;
  estadoAlSalir = manera.estado;
  salidaPendiente = true;
  return Cabina().Sale(dueno, manera.estado, animar);
}

bool UsaHabitaculo::SalirPorPunto(std::span<const Manera> maneras) {
  const Bicho& contenedor = *dueno.GetTransporte();
  Habitaculo& cabina = Cabina();
  Metodo propio = nullptr;
  if (cabina.usaSalidaDefecto) {
    propio = &UsaHabitaculo::SalidaPorPosDefecto;
  } else if (cabina.usaSalidaPuntoManejo) {
    const bool ascensor = contenedor.puntoManejo && contenedor.puntoManejo->tipo == TipoManejo::Ascensor;
    if (ascensor && !ParadaDeAscensor(contenedor)) return false;
    propio = ascensor ? &UsaHabitaculo::SalidaEnParada : &UsaHabitaculo::SalidaPorPuntoEntrada;
  } else if (cabina.usaSalidaPuntoFueraHab) {
    propio = &UsaHabitaculo::SalidaPorPuntoFueraHab;
  }

  for (const Metodo metodo : {propio, &UsaHabitaculo::BuscarPuntoSalida})
    for (const Manera manera : maneras) {
      const std::optional<Sitio> sitio = metodo ? (this->*metodo)(manera) : std::nullopt;
      if (!sitio || !cabina.Sale(dueno, manera.estado, false)) continue;
      Colocar(sitio->lugar, sitio->angulo, manera.estado);
      return true;
    }
  return false;
}

std::optional<UsaHabitaculo::Sitio> UsaHabitaculo::AhiOAlLado(const Vector3& local, Angulo giro,
                                                              Manera manera) const {
  const Bicho& contenedor = *dueno.GetTransporte();
  const PosicionMundo lugar = SueloJuntoA(contenedor, EnPlanta(PuntoLocalAMundoDeBicho(local, contenedor)));
  if (PuedeBajarA(lugar, manera)) return Sitio{lugar, contenedor.GetAngulo() + giro};
  return BuscarPuntoSalida(manera);
}

std::optional<UsaHabitaculo::Sitio> UsaHabitaculo::SalidaPorPosDefecto(Manera manera) const {
  return AhiOAlLado(Cabina().posSalida, Cabina().angSalida, manera);
}

std::optional<UsaHabitaculo::Sitio> UsaHabitaculo::SalidaPorPuntoFueraHab(Manera manera) const {
  const PlazaHabitaculo& plaza = *GetPasajero()->plaza;
  return AhiOAlLado(plaza.posFuera, plaza.angFuera, manera);
}

std::optional<UsaHabitaculo::Sitio> UsaHabitaculo::SalidaEnParada(Manera manera) const {
  const NodoPuntos& parada = *ParadaDeAscensor(*dueno.GetTransporte());
  Sector* sector = parada.SueloDeAcceso();
  const PosicionMundo lugar{sector ? sector->EnSuelo(EnPlanta(parada.acceso)) : parada.acceso, sector};
  if (!sector || !PuedeBajarA(lugar, manera)) return BuscarPuntoSalida(manera);
  return Sitio{lugar, parada.anguloAcceso + mates::kMediaVuelta};
}

// Where it got in, carried along with the container, and facing the other way.
std::optional<UsaHabitaculo::Sitio> UsaHabitaculo::SalidaPorPuntoEntrada(Manera) const {
  const Bicho& contenedor = *dueno.GetTransporte();
  const Sitio &entrada = GetPasajero()->salida, &marco = GetPasajero()->duenoAlEntrar;
  if (!entrada.lugar.sector) return {};
  const Vector3 local = PuntoMundoALocal(entrada.lugar.punto, marco.lugar.punto, marco.angulo);
  const PosicionMundo lugar = LugarAlcanzado(contenedor, PuntoLocalAMundoDeBicho(local, contenedor));
  if (!lugar.sector) return {};
  return Sitio{lugar, entrada.angulo - marco.angulo + contenedor.GetAngulo() + mates::kMediaVuelta};
}

// Beside its seat, or else a degree further to either side each time. Where somebody stands only when no
// other place will do.
std::optional<UsaHabitaculo::Sitio> UsaHabitaculo::BuscarPuntoSalida(Manera manera) const {
  constexpr uint32_t kGradosPorLado = 180;
  constexpr float kHolgura = 0.5f;
  const Bicho& contenedor = *dueno.GetTransporte();
  const TipoForma forma = contenedor.forma ? contenedor.forma->Tipo() : TipoForma::Ninguna;
  if ((forma != TipoForma::Cilindro && forma != TipoForma::Poligono) || !contenedor.GetSector() ||
      !dueno.forma || dueno.forma->Tipo() != TipoForma::Cilindro)
    return {};
  const Vector3& asiento = GetPasajero()->plaza->posDentro;
  std::optional<Sitio> tomado;
  for (uint32_t i = 0; i <= 2 * kGradosPorLado; ++i) {
    const Angulo desvio = (i + 1) / 2 * kGrado, giro = i % 2 ? desvio : 0 - desvio;
    const Punto2 local =
        PuntoJuntoA(*contenedor.forma, asiento, giro, dueno.forma->RadioEnvolvente() + kHolgura);
    const Punto2 punto = EnPlanta(contenedor.GetPosicion()) + Girado(local, contenedor.GetAngulo());
    const auto lugar = CompruebaPuntoSalida(punto, manera);
    if (!lugar) continue;
    const Sitio sitio{*lugar, contenedor.GetAngulo() + geometria::Rumbo(EnPlanta(asiento)) + giro};
    if (!HayAlguienEn(*lugar, dueno)) return sitio;
    if (!tomado) tomado = sitio;
  }
  return tomado;
}

std::optional<PosicionMundo> UsaHabitaculo::CompruebaPuntoSalida(Punto2 punto, Manera manera) const {
  const Bicho& contenedor = *dueno.GetTransporte();
  PosicionMundo lugar = SueloJuntoA(contenedor, punto);
  if (!SectorValidoParaMovilidad(manera.clase, lugar.sector) || !MotorAdmite(manera.estado, lugar.sector))
    return {};
  const float desnivel = lugar.punto.z - contenedor.GetPosicion().z;
  const bool globo = contenedor.tipo == TipoBicho::GLOBOAEROSTATICO;
  if (!EscalonAdmisible(desnivel, manera.clase) && !(globo && desnivel < 0) &&
      contenedor.tipo != TipoBicho::ASIENTO)
    return {};
  if (globo) lugar.punto.z = contenedor.GetPosicion().z + contenedor.forma->altura;  // and falls from there
  return lugar;
}

std::optional<PosicionMundo> UsaHabitaculo::PuntoSalidaParaRuta() const {
  const Sector* suelo = GetPasajero() ? dueno.GetTransporte()->GetSector() : nullptr;
  if (!suelo) return {};
  const bool seco = suelo->suelo == TipoSuelo::Tierra || suelo->suelo == TipoSuelo::Nieve;
  const auto sitio =
      BuscarPuntoSalida(ManeraDe(seco ? SalidaPredefinida::Andando : SalidaPredefinida::Nadando));
  return sitio ? std::optional(sitio->lugar) : std::nullopt;
}

void UsaHabitaculo::Colocar(const PosicionMundo& lugar, Angulo rumbo, EstadoFisico postura) {
  mundo->RegistraBicho(dueno, quitadas);
  dentro = salidaPendiente = enExterior = false;
  dueno.PonPosicion(lugar, std::exchange(rumboSalida, {}).value_or(rumbo));
  MotorPeaton* piernas = PeatonDe(dueno);
  constexpr float kSinCaida = 3;
  const bool enElAire =
      lugar.sector && lugar.punto.z > lugar.sector->GetAltura(EnPlanta(lugar.punto)) + kSinCaida;
  if (piernas && enElAire &&
      piernas->AtraviesaTransfer(lugar, dueno.GetAngulo(), false, static_cast<int>(EstadoFisico::Cayendo)))
    return;
  if (piernas && postura == EstadoFisico::Nadando)
    piernas->Buceo().Emerge(lugar.punto, dueno.GetEscenario());
  else if (piernas && postura == EstadoFisico::Buceando)
    piernas->Buceo().Sumerge(lugar.punto, dueno.GetEscenario(), 0);
  else if (dueno.estado & Bicho::kFueraDeJuego)
    dueno.estadoFisico = postura;  // a change of posture would end the animation of his death
  else
    PonPostura(postura);
}

void UsaHabitaculo::FinSalida() {
  constexpr int kUltimoGrado = 359;
  if (salidaPendiente) {
    Angulo rumbo = dueno.GetAngulo();
    if (!rumboSalida && salida == SalidaPredefinida::NadandoAlAzar)
      rumbo = static_cast<Angulo>(azar.Siguiente() * kUltimoGrado / GeneradorAleatorio::kMaximo) * kGrado;
    const PosicionMundo aqui = dueno.GetLugar();
    Colocar(aqui, rumbo, estadoAlSalir);
  }
  if (!(dueno.estado & Bicho::kFueraDeJuego)) dueno.QuitaAnimLibre();
}

void UsaHabitaculo::Desalojar() {
  const Bicho& contenedor = *dueno.GetTransporte();
  const PosicionMundo lugar = contenedor.GetLugar();
  const bool enAgua = lugar.sector && lugar.sector->suelo == TipoSuelo::Agua;
  HacerAccionPredefinida(enAgua ? SalidaPredefinida::Nadando : SalidaPredefinida::Andando, false);
  if (!dueno.GetTransporte()) return;
  if (const PasajeroHabitaculo* const pasajero = GetPasajero())
    Cabina().LiberaPlaza(dueno, pasajero->plaza->indice);
  dueno.DesenganchaGrafico();
  dueno.SetTransporte(nullptr);
  dueno.SetVisible(true);
  Colocar(lugar, dueno.GetAngulo(), enAgua ? EstadoFisico::Nadando : EstadoFisico::Andando);
}

void UsaHabitaculo::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(quitadas, retenidas);
  if (!flujo.Desde(8)) flujo.Relleno(1);
  flujo.Campos(salidaPendiente, enExterior, rumboSalida, dentro);
  for (EstadoFisico* postura : {&estadoAlEntrar, &estadoAlSalir})
    SerializaIndice(flujo, *postura, EstadoFisico::SujetandoGancho, "a posture");
  SerializaIndice(flujo, salida, SalidaPredefinida::NadandoAlAzar, "a way out of a cabin");
  azar.Serializa(flujo);
}
