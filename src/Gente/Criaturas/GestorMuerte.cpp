#include "Gente/Criaturas/GestorMuerte.h"

#include <algorithm>
#include <array>
#include <utility>

#include "Base/utils/Matematica.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Criaturas/GestorMovimiento.h"
#include "Gente/Equipo/ComporTraje.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/MarcasIndefenso.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

// Counts down to -1; true on the tick that finds it at 0.
bool Vence(int32_t& ticks) { return ticks >= 0 && ticks-- == 0; }

int32_t DatoGlobal(std::string_view nombre, int32_t defecto) {
  const int indice = parametrosGlobales ? parametrosGlobales->IndiceDato(nombre) : -1;
  return indice >= 0 ? parametrosGlobales->Dato(indice).ComoEntero() : defecto;
}

bool EstaAtontado(const Bicho& bicho) { return bicho.marcas & kMarcasSinSentido; }
bool EstaAtado(const Bicho& bicho) { return bicho.marcas & kMarcaAmordazado; }

TipoMuerte MuertePorCuerpo(const Bicho& bicho) {
  using enum EstadoFisico;
  switch (bicho.estadoFisico) {
    case Escalando:
    case EnGancho: return TipoMuerte::EnEscala;
    case PasandoCable: return TipoMuerte::EnCable;
    case Nadando: return TipoMuerte::Nadando;
    case Buceando: return TipoMuerte::Buceando;
    case EnHabitaculo:
    case EntrandoHabitaculo:
    case EnExteriorHabitaculo: return TipoMuerte::EnHabitaculo;
    case Cayendo: return TipoMuerte::Cayendo;
    case SaltandoValla: return TipoMuerte::SaltandoValla;
    case Trepando: return TipoMuerte::EnPoste;
    case PasandoCanalon: return TipoMuerte::EnCanalon;
    case EscalandoMuro:
    case CambiandoDeFachada:
    case EnFachada: return TipoMuerte::EnFachada;
    case EnParacaidas: return TipoMuerte::EnParacaidas;
    default:
      if (EstaAtontado(bicho)) return TipoMuerte::Atontado;
      return EstaAtado(bicho) ? TipoMuerte::Atado : TipoMuerte::Normal;
  }
}

bool MotorHaAcabado(const Bicho& bicho) {
  const EstadoMotor estado = bicho.motor ? bicho.motor->GetEstado() : EstadoMotor::Hecho;
  return estado == EstadoMotor::Hecho || estado == EstadoMotor::Fallo;
}

bool EsCombatiente(const Bicho& bicho) { return bicho.GetBando() != Bando::Neutral; }
bool EsElPerro(const Bicho& bicho) { return RosterAliados::IndiceDeBicho(bicho) == Rol::Canelo; }

}  // namespace

void GestorMuerte::LeerDefinicion(bool arde) {
  *this = {};
  muertes::PrecargaGritos();
  quemable = arde;
  quieroCadaveres = DatoGlobal("QUIERO_CADAVERES", 1) != 0;
}

void GestorMuerte::AsignarDueno(Bicho& b, GestorMovimiento* m) {
  RecuperaDueno(b, m);
  CalcularVida();
}

void GestorMuerte::RecuperaDueno(Bicho& b, GestorMovimiento* m) {
  bicho = &b;
  movimiento = m;
}

MotorPeaton* GestorMuerte::Peaton() const { return PeatonDe(*bicho); }

void GestorMuerte::CalcularVida() {
  constexpr int32_t kVidaComun = 100;
  const Bando bando = bicho->GetBandoInicial();
  int64_t vida = bicho->vidaMaxima;
  if (vida <= 0 && bando == Bando::Aliado)
    vida = GetFilaDatosAliado(RosterAliados::IndiceDeBicho(*bicho)).vida;
  if (vida <= 0) vida = kVidaComun;
  if (bando != Bando::Neutral)
    vida *= DatoGlobal(
        ClaveDificultad(bando == Bando::Aliado ? "MULTIPLO_VIDA_ALIADOS_" : "MULTIPLO_VIDA_ALEMANES_"), 1);
  bicho->vidaMaxima = bicho->vida = vidaPendiente =
      static_cast<int32_t>(std::clamp<int64_t>(vida, 1, INT32_MAX));
  estado = Estado::Vivo;
}

GestorMuerte::Marca GestorMuerte::LeerMarca() {
  return marca == Marca::Herido ? marca : std::exchange(marca, Marca::Nada);
}

GestorMuerte::Vida GestorMuerte::GetEstadoVida() const {
  if (bicho->vida <= 0) return Vida::Ninguna;
  return bicho->vida == bicho->vidaMaxima ? Vida::Entera : Vida::Mermada;
}

// --- Hits ---

void GestorMuerte::SigueColgado() {
  if (MotorPeaton* peaton = Peaton()) peaton->SigueColgado();
}

// A cure may have raised the life since the last hit. A hit that is still on its way counts, though: two hits
// in one tick are two hits, and a deadly one can't be taken back by a lesser one.
void GestorMuerte::RecibirImpacto(const Golpe& golpe) {
  vidaPendiente = VidaPorPerder();
  AplicarEfectoImpacto(golpe, CalcularEfectoImpacto(golpe));
}

// The life that the hits on their way will leave; without any, the life that the creature has, for a cure may
// have raised it.
int32_t GestorMuerte::VidaPorPerder() const {
  return ticksDano >= 0 || (bicho->estado & Bicho::kFueraDeJuego) ? vidaPendiente : bicho->vida;
}

GestorMuerte::Efecto GestorMuerte::CalcularEfectoImpacto(const Golpe& golpe) const {
  const TipoMuerte muerte = TipoDeMuerte(golpe.impacto.tipo);
  if (muerte == TipoMuerte::EnCable) return {0, muerte};
  return {golpe.impacto.VidaQueDeja(VidaPorPerder(), bicho->vidaMaxima), muerte};
}

TipoMuerte GestorMuerte::TipoDeMuerte(TipoImpacto impacto) const {
  switch (impacto) {
    case TipoImpacto::Degollado: return TipoMuerte::Degollado;
    case TipoImpacto::Explosion:
    case TipoImpacto::Caida:
      if (bicho->GetTransporte()) return TipoMuerte::EnHabitaculo;
      return bicho->motor ? TipoMuerte::Explosion : MuertePorCuerpo(*bicho);  // it is the motor that falls
    case TipoImpacto::Frio:
      if (muertes::PisaSuelo(*bicho, TipoSuelo::Submarino)) return TipoMuerte::Ahogado;
      return bicho->estadoFisico == EstadoFisico::Nadando ? TipoMuerte::Nadando : TipoMuerte::Congelado;
    case TipoImpacto::Asfixia: return TipoMuerte::Ahogado;
    case TipoImpacto::Fuego: return TipoMuerte::Quemado;
    case TipoImpacto::Tiburon: return TipoMuerte::Tiburon;
    case TipoImpacto::Descarga: return TipoMuerte::Electrocutado;
    default: return MuertePorCuerpo(*bicho);
  }
}

void GestorMuerte::AplicarEfectoImpacto(const Golpe& golpe, const Efecto& efecto) {
  if ((golpe.impacto.tipo == TipoImpacto::Fuego && inmuneAlFuego) || vidaPendiente == 0) return;
  vidaPendiente = efecto.vida;
  if (efecto.vida == 0) {
    AnotaAgresor(golpe);
    impactoMortal = golpe.impacto.tipo;
    bicho->estado |= Bicho::kRetirado;
  }
  tipo = efecto.tipo;
  if (tipo == TipoMuerte::Quemado && quemable)
    Prende();
  else
    ticksDano = std::max(golpe.retardo, 0);
  marca = Marca::Herido;
  if (const Bicho* responsable = golpe.duenoDoble ? golpe.duenoDoble : golpe.atacante)
    mundo->Reglas().puntuacion.RegistraImpacto(*responsable, *bicho, golpe.impacto);
}

void GestorMuerte::AnotaAgresor(const Golpe& golpe) {
  Agresion& agresion = bicho->agresion;
  Bicho* agresor = golpe.atacante ? golpe.atacante : golpe.duenoDoble;
  agresion.agresor = agresor;
  agresion.lugar = golpe.atacante ? golpe.lugar : PosicionMundo{};
  agresion.lugarDoble = !golpe.atacante && golpe.duenoDoble ? golpe.lugar : PosicionMundo{};
  if (!agresor) return;

  const Postura postura = agresor->estadoLogico.Actual();
  if (postura == Postura::Tumbado || postura == Postura::Agachado) {
    agresion.manera = Agresion::Manera::Tumbado;
  } else if (Bicho* ventana = agresor->GetObjetoUsado(Bicho::Uso::Ventana)) {
    agresion.manera = Agresion::Manera::DesdeVentana;
    agresion.ventana = ventana;
  } else if (agresor->TieneCompanerosCerca()) {
    agresion.manera = Agresion::Manera::Acompanado;
    agresion.ventana = nullptr;
  }
}

// --- Fire ---

// He runs off in flames if he can, and falls where the run ends; from a ladder or the like he falls at once.
void GestorMuerte::Prende() {
  constexpr float kVelocidadHuida = 5.5f;
  SigueColgado();
  condicion = EstaAtontado(*bicho) ? muertes::Condicion::Atontado
              : EstaAtado(*bicho)  ? muertes::Condicion::Atado
                                   : muertes::Condicion::Libre;
  if (const TipoMuerte cae = MuertePorCuerpo(*bicho);
      cae >= TipoMuerte::EnFachada && cae <= TipoMuerte::EnCanalon) {
    tipo = cae;
    ticksDano = 0;
  } else if (condicion == muertes::Condicion::Libre && movimiento && bicho->GetSector()) {
    const bool aliado = bicho->GetBandoInicial() == Bando::Aliado;
    bicho->QuitaAnimLibre();
    movimiento->IrAPos(BuscaSitioHuida(aliado), {{.movilidad = aliado ? Movilidad::Aliado : Movilidad::Aleman,
                                                  .velocidad = kVelocidadHuida,
                                                  .corre = true,
                                                  .opcionMotor = false}});
  } else {
    ticksDano = 0;
  }
  muertes::GritaArdiendo(*bicho, japones);
  if (quieroCadaveres) muertes::Enciende(*bicho);
}

// Straight away from the attacker if that is free, else more and more to the sides.
PosicionMundo GestorMuerte::BuscaSitioHuida(bool aliado) const {
  constexpr std::array kGrados{180, 150, 210, 120, 240, 90, 270, 60, 300, 30, 330};
  constexpr float kDistancia = 150;
  const PosicionMundo& desde = bicho->GetLugar();
  const Angulo alAgresor = geometria::Rumbo(desde.punto, bicho->agresion.Lugar().punto);
  PosicionMundo mejor = desde;
  for (int grados : kGrados) {
    const Punto2 p =
        geometria::PuntoADistancia(EnPlanta(desde.punto), kDistancia, alAgresor + mates::DeGrados(grados));
    const PasoRecto paso =
        lugares::PasoPorElSuelo(desde, p, aliado ? Movilidad::Aliado : Movilidad::Aleman, bicho);
    if (paso.libre) return paso.Lugar();
    if (LongitudCuadrada(paso.parada - desde.punto) > LongitudCuadrada(mejor.punto - desde.punto))
      mejor = paso.Lugar();
  }
  return mejor;
}

// A blast may have thrown him down on the way.
bool GestorMuerte::HaDejadoDeHuir() const {
  return tipo == TipoMuerte::Quemado && condicion == muertes::Condicion::Libre &&
         bicho->vida != vidaPendiente && movimiento &&
         (movimiento->HaTerminado() || (Peaton() && Peaton()->EstaInmovilizado()));
}

void GestorMuerte::ApagaFuego() {
  if (impactoMortal != TipoImpacto::Fuego || estado != Estado::Muerto) return;
  ticksFuego = 0;
  SigueMuerto();
}

// --- The tick ---

void GestorMuerte::Actualizar() {
  if (ticksGiro >= 0 && ticksGiro-- > 0)
    bicho->PonPosicion(bicho->GetLugar(), bicho->GetAngulo() + giroPorTick);

  if (bicho->vida != 0 && (Vence(ticksDano) || HaDejadoDeHuir())) {
    bicho->vida = vidaPendiente;
    CambiaEstado(vidaPendiente ? Estado::Herido : Estado::Muriendo);
  }

  if (estado == Estado::Herido && Vence(ticksAnimacion))
    CambiaEstado(Estado::Vivo);
  else if (estado == Estado::Muriendo)
    SigueMuriendo();
  else if (estado == Estado::Muerto)
    SigueMuerto();
}

void GestorMuerte::CambiaEstado(Estado nuevo) {
  if (nuevo == estado && nuevo != Estado::Herido) return;
  if (nuevo == Estado::Vivo && estado >= Estado::Muriendo) Revive();
  estado = nuevo;
  switch (estado) {
    case Estado::Vivo: return EntraVivo();
    case Estado::Herido: return EntraHerido();
    case Estado::Muriendo: return EntraMuriendo();
    case Estado::Muerto: return EntraMuerto();
  }
}

void GestorMuerte::EntraVivo() {
  marca = Marca::Acabado;
  muertes::TerminaHerido(*bicho);
  if (movimiento)
    movimiento->Reanudar();
  else if (bicho->motor && bicho->motor->EnPausa())
    bicho->motor->Reanuda();
}

void GestorMuerte::EntraHerido() {
  marca = Marca::Herido;
  MotorPeaton* peaton = Peaton();
  if (tipo == TipoMuerte::EnCanalon && peaton) peaton->SalDeModo();
  if (muertes::DetieneAlHerido(tipo) && bicho->GetBandoInicial() != Bando::Aliado && peaton &&
      peaton->EsPausable()) {
    if (movimiento)
      movimiento->Suspender();
    else
      peaton->Pausa();
  }
  muertes::Grita(*bicho, tipo, false, japones);
  ticksAnimacion = 0;
  if (!sinAnimacionHerido && tipo != TipoMuerte::EnParacaidas &&
      (!movimiento || movimiento->PermiteReaccion()))
    PonAnimacionDeEstado();
  else
    bicho->PonRastroSangre(bicho->estadoFisico == EstadoFisico::Buceando);
}

void GestorMuerte::EntraMuriendo() {
  marca = Marca::Herido;
  muertes::Grita(*bicho, tipo, true, japones);  // while its marks still tell what it is
  if (EsCombatiente(*bicho)) {
    const bool porLiberar = bicho->mascaraInterfaz & kRasgoInteractuable && !(bicho->marcas & kMarcaDetenido);
    constexpr uint32_t kDeDuelo = kRasgoBlanco | kRasgoAcuchillable;
    mascaraEnVida = porLiberar ? bicho->mascaraInterfaz & (kRasgoInteractuable | kRasgoSeleccionable)
                               : kRasgoSeleccionable;
    mascaraEnVida |= bicho->mascaraInterfaz & kDeDuelo;
    desvalidoEnVida = porLiberar && (bicho->estado & Bicho::kDesvalido);
    bicho->mascaraInterfaz = kRasgoRegistrable;
    bicho->clasesRecogida |= kRecogidaCuerpo;
    marcasEnVida = std::exchange(bicho->marcas, kMarcaCuerpo | kMarcaMuriendo);
    if (bicho->GetBando() == Bando::Aliado && PuedeRevivir(*bicho)) {
      bicho->mascaraInterfaz |= kRasgoSeleccionable;
      bicho->estado |= Bicho::kDesvalido;
    }
  }
  if (bicho->GetBandoInicial() == Bando::Aleman && !(bicho->estado & Bicho::kSinUniforme))
    EstropeaUniforme(*bicho, impactoMortal);

  if (Peaton() && Peaton()->SigueColgado() && tipo == TipoMuerte::Normal) tipo = MuertePorCuerpo(*bicho);
  cayendoEnParacaidas = tipo == TipoMuerte::EnParacaidas;
  if (cayendoEnParacaidas) return mundo->DesregistraBicho(*bicho, CHOC);
  if (movimiento) movimiento->Parar();
  // An action may be working the legs itself. Whoever is in the air comes down first.
  if (bicho->motor && (!Peaton() || Peaton()->FueraDeTransicion())) bicho->motor->Para();
  if (bicho->GetTransporte() && bicho->usaHabitaculo)
    bicho->usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::NadandoAlAzar, false);
  mundo->DesregistraBicho(*bicho, CHOC);
  if (tipo == TipoMuerte::Quemado && condicion == muertes::Condicion::Libre && Peaton() &&
      Peaton()->EstaInmovilizado())
    tipo = TipoMuerte::Explosion;  // which has laid him down already
  PonAnimacionDeEstado();
  EmpiezaGiro();
}

// So that the dead don't all lie the way they were looking.
void GestorMuerte::EmpiezaGiro() {
  constexpr uint32_t kGiros = 7;
  constexpr double kGradosPorGiro = 15;
  ticksGiro = tipo == TipoMuerte::Normal ? bicho->GetDatoRepresentacion(animacion, "FIN_GIRO_MUERTE") : -1;
  if (ticksGiro < 1) return;
  const auto tick = static_cast<uint32_t>(mundo->Tick());
  giroPorTick = mates::DeGrados(tick % kGiros * kGradosPorGiro) / static_cast<uint32_t>(ticksGiro);
  if (tick & 1) giroPorTick = 0 - giroPorTick;
}

void GestorMuerte::SigueMuriendo() {
  switch (muertes::FinalDe(tipo)) {
    case muertes::Final::Paracaidas:
      if (cayendoEnParacaidas) {
        cayendoEnParacaidas = !MotorHaAcabado(*bicho);
        if (!cayendoEnParacaidas) PonAnimacionDeEstado();
        return;
      }
      [[fallthrough]];
    case muertes::Final::Animacion:
      if (!Vence(ticksAnimacion)) return;
      break;
    case muertes::Final::Motor:
      if (!MotorHaAcabado(*bicho)) return;
      // Whoever hung on something only falls now; for the others the fall has ended there.
      if (tipo >= TipoMuerte::Cayendo && muertes::PisaSuelo(*bicho, TipoSuelo::Agua))
        tipo = TipoMuerte::Nadando;
      break;
    case muertes::Final::Explosion:
      if (const MotorPeaton* peaton = Peaton()) {
        if (!peaton->EstaInmovilizado()) return;
        const IdAnimacion quieto = EstadoLogico::AnimQuieto(peaton->GetAnimacionLibreActual());
        if (quieto != kSinAnimacion) muertes::Anima(*bicho, quieto);
      }
      break;
    case muertes::Final::YaMismo: break;
  }
  CambiaEstado(Estado::Muerto);
}

void GestorMuerte::EntraMuerto() {
  constexpr float kAlturaCadaver = 10, kRadioCharco = 20;
  constexpr int32_t kTicksArdiendo = 30, kTicksReposo = 50;
  marca = Marca::Acabado;
  bicho->LiberaPosicion();
  if (bicho->estadoLogico.EnVentana()) {  // it is free for others, and he has sunk behind its sill
    if (Transfer* ventana = GetTransferDeBicho(bicho->estadoLogico.Objeto())) ventana->Libera(bicho);
    DesactivaDummyBicho(*bicho);
    bicho->estadoLogico.CambiaEstado(Postura::Normal);
  }
  bicho->estado &= ~Bicho::kRetirado;
  if (bicho->motor && tipo != TipoMuerte::Explosion && tipo != TipoMuerte::EnParacaidas)
    bicho->motor->Desactiva();
  // On the easiest level one of the squad can be brought back, and the dog always.
  if (bicho->GetBando() != Bando::Aliado || !PuedeRevivir(*bicho)) mundo->Reglas().BichoFueraDeJuego(*bicho);
  bicho->estado |= Bicho::kMuerto;
  bicho->SetZonaSeleccionCharco(kRadioCharco);
  if (bicho->forma) bicho->forma->altura = kAlturaCadaver;
  if (EsElPerro(*bicho)) bicho->clasesRecogida &= ~kRecogidaPerro;
  ticksAnimacion = 0;
  ticksReposo = kTicksReposo;

  const bool seHunde = muertes::PisaSuelo(*bicho, TipoSuelo::Submarino) || tipo == TipoMuerte::Ahogado ||
                       (tipo == TipoMuerte::Nadando && !ClemenciaActual().noSeHunden);
  if (MotorPeaton* peaton = Peaton(); peaton && seHunde) peaton->MarcaPorDificultad();
  porEncuadrar =
      tipo == TipoMuerte::EnCable || (tipo == TipoMuerte::Nadando && !ClemenciaActual().noSeHunden);
  if (impactoMortal == TipoImpacto::Fuego) {
    ticksFuego = kTicksArdiendo;
    if (bicho->GetBando() == Bando::Aleman) bicho->estado |= Bicho::kQuemado;
  }
}

void GestorMuerte::SigueMuerto() {
  if (ticksFuego > 0) {
    --ticksFuego;
  } else {
    const bool cayendo = muertes::FinalDe(tipo) == muertes::Final::Motor && !MotorHaAcabado(*bicho);
    if (!cayendo && std::exchange(porAsentar, false) && !bicho->GetPortador() && !bicho->GetRemolcador())
      AsientaCuerpo();
    if (std::exchange(ticksFuego, -1) == 0) muertes::Apaga(*bicho);
  }

  if (porEncuadrar && movimiento && muertes::PisaSuelo(*bicho, TipoSuelo::Submarino)) {
    porEncuadrar = false;
    movimiento->EncuadraDueno();
  }

  if (!Vence(ticksReposo)) return;
  if (EsCombatiente(*bicho) || bicho->tipo == TipoBicho::CHUSMA) bicho->marcas = kMarcaCuerpo | kMarcaCadaver;
  if (bicho->categorias & FLAE) {
    mundo->DesregistraBicho(*bicho, FLAE);
    mundo->RegistraBicho(*bicho, FLAS);
  }
}

// The fall has shown the body moving while the entity stood still. Where it can't follow, the fall's last
// frame stays.
void GestorMuerte::AsientaCuerpo() {
  const PosicionMundo& lugar = bicho->GetLugar();
  if (animacion != kSinAnimacion && lugar.sector) {
    const DesplazamientoAnim caida = bicho->GetDesplazamientoAnim(animacion);
    const Punto2 p =
        geometria::PuntoADistancia(EnPlanta(lugar.punto), caida.distancia, bicho->GetAngulo() + caida.angulo);
    const PasoRecto paso =
        Escenario::PasoRectoPorMovilidad(lugar.punto, {p.x, p.y, lugar.punto.z + caida.altura}, lugar.sector,
                                         Movilidad::Cadaver, nullptr, bicho);
    if (paso.libre && PuedePisarSector(paso.sector, *bicho, Movilidad::Cadaver, 0))
      bicho->PonPosicion(paso.Lugar(), bicho->GetAngulo());
    else
      animacion = kSinAnimacion;
  }
  PonAnimacionDeEstado();
}

void GestorMuerte::Revive() {
  bicho->estado &= ~(Bicho::kFueraDeJuego | (desvalidoEnVida ? 0u : Bicho::kDesvalido));
  bicho->SetVisibleEnVisores(false);
  bicho->marcas = marcasEnVida;
  bicho->clasesRecogida &= ~kRecogidaCuerpo;
  bicho->mascaraInterfaz = (bicho->mascaraInterfaz & ~kRasgoSeleccionable) | mascaraEnVida;
  bicho->QuitaAnimLibre();
  bicho->DesenganchaGrafico();  // a comrade may have had him on his back
  if (MotorPeaton* peaton = Peaton()) {
    peaton->PonFormaPorPostura();
    if (estado == Estado::Muriendo) peaton->Desactiva();  // so that he gets up as the dead do
    peaton->Libera();
    if (bicho->estadoFisico == EstadoFisico::LlevandoAlgo) peaton->PasaADePie();
  }
  if (!bicho->GetTransporte()) mundo->RegistraBicho(*bicho, CHOC);
  if (EsElPerro(*bicho)) bicho->clasesRecogida |= kRecogidaPerro;
  if (impactoMortal == TipoImpacto::Fuego) {
    tipo = TipoMuerte::Normal;
    muertes::Apaga(*bicho);
  }
  bicho->vida = vidaPendiente = std::max(bicho->vida, 1);
  ticksGiro = ticksReposo = ticksFuego = -1;
  porAsentar = true;
}

void GestorMuerte::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  switch (codigo) {
    case CodigoMensaje::CURADO:
      if (estado >= Estado::Muriendo && bicho->GetBandoInicial() == Bando::Aliado && PuedeRevivir(*bicho))
        CambiaEstado(Estado::Vivo);
      break;
    case CodigoMensaje::RECOGIDO:
    case CodigoMensaje::RECOGIDO_B:
      bicho->SetVisibleEnVisores(false);
      if (Bicho* portador = parametro.Como<Bicho>()) bicho->EnganchaGrafico(*portador);
      bicho->agresion = {};
      break;
    case CodigoMensaje::SOLTADO:
    case CodigoMensaje::SOLTADO_B:
      bicho->DesenganchaGrafico();
      muertes::Anima(*bicho, ANIM_MUERTO_QUIETO);
      bicho->SetVisibleEnVisores(true);
      if (MotorPeaton* peaton = Peaton()) peaton->Hunde();
      break;
    default: break;
  }
}

// --- Animations ---

IdAnimacion GestorMuerte::AnimacionDeEstado() const {
  if (estado == Estado::Herido) return muertes::AnimHerido(*bicho, tipo);
  const bool muerto = estado == Estado::Muerto;
  const IdAnimacion id = muerto ? muertes::AnimMuerto(*bicho, tipo, condicion, animacion)
                                : muertes::AnimMuriendo(*bicho, tipo, condicion);
  const bool falta = id != kSinAnimacion && !bicho->TieneAnimacion(id);
  if (!falta || muertes::FinalDe(tipo) != muertes::Final::Animacion) return id;
  // Most people have none for the cold, and a dog has none for lying: it falls as from its feet.
  const IdAnimacion comun = muerto ? EstadoLogico::AnimQuieto(animacion) : bicho->estadoLogico.AnimMuerte();
  if (comun == kSinAnimacion || bicho->TieneAnimacion(comun)) return comun;
  return muerto ? ANIM_MUERTO_QUIETO : ANIM_MUERTO;
}

void GestorMuerte::PonAnimacionDeEstado() {
  animacion = AnimacionDeEstado();
  ticksAnimacion = 0;
  if (animacion != kSinAnimacion) {
    ticksAnimacion = bicho->NumFramesAnim(animacion);
    if (estado == Estado::Muriendo) muertes::TerminaHerido(*bicho);
    if (estado != Estado::Herido && !(estado == Estado::Muriendo && muertes::LaPoneElMotor(tipo)))
      muertes::Anima(*bicho, animacion);
    if (estado == Estado::Herido && Peaton() && Peaton()->AnimacionInterrumpible())
      muertes::EmpiezaHerido(*bicho, animacion);
  }
  if (estado != Estado::Muerto) return;

  if (!quieroCadaveres && !EsMiembroEquipo(*bicho))
    muertes::PonSaco(*bicho, impactoMortal == TipoImpacto::Fuego);
  bicho->SetVisibleEnVisores(true);
}

void GestorMuerte::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, estado, Estado::Muerto, "a state of life");
  SerializaIndice(flujo, marca, Marca::Acabado, "a state of life");
  SerializaIndice(flujo, tipo, TipoMuerte::Ahogado, "a kind of death");
  SerializaIndice(flujo, condicion, muertes::Condicion::Atontado, "a kind of death");
  SerializaIndice(flujo, impactoMortal, TipoImpacto::Asfixia, "a kind of impact");
  flujo.Campos(ticksGiro, ticksAnimacion, ticksDano, ticksFuego, ticksReposo, vidaPendiente);
  flujo.Campos(animacion, giroPorTick, marcasEnVida);
  if (animacion != kSinAnimacion && !EsAnimacion(animacion)) flujo.Falla("an animation that there isn't");
  flujo.Campos(porAsentar, sinAnimacionHerido, quemable, inmuneAlFuego, cayendoEnParacaidas, quieroCadaveres,
               japones, mascaraEnVida, desvalidoEnVida, porEncuadrar);
}
