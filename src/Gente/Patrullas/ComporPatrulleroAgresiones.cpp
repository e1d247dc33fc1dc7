// What is done to a patrol soldier: he is hit, stunned, tied up, robbed or killed; and how he gets back.
#include <algorithm>
#include <utility>

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Patrullas/ComporPatrullero.h"
#include "Gente/Patrullas/EntePatrulla.h"
#include "Gente/Soldados/Estimulo.h"
#include "Gente/Soldados/Marchas.h"
#include "Gente/Soldados/Tropa.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Mundo.h"

namespace {

// What the player may do to him.
constexpr uint32_t kEnPie = kRasgoBlanco | kRasgoAcuchillable, kIndefenso = kEnPie | kRasgoRegistrable;
constexpr uint16_t kTodasLasCategorias = (1 << kNumCategorias) - 1;

}  // namespace

void ComporPatrullero::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  if (!dueno) return;
  Bicho* otro = parametro.Como<Bicho>();
  switch (codigo) {
    case RETIRADO_DEL_JUEGO:
      TerminaEstado(Estado::Muerto);
      if (patrulla) patrulla->QuitaMiembro(*dueno);
      return;
    case IMPACTO:
      if (const Golpe* golpe = parametro.Como<const Golpe>()) RecibeGolpe(*golpe);
      return;
    case AVISO_ATROPELLO:
      if (const auto* lugar = parametro.Como<PosicionMundo>()) Esquiva(*lugar);
      return;
    case ATONTAR:
    case GASEADO:
    case EMPUJAR: return Atonta(codigo == EMPUJAR);
    case TROPIEZA:
      if (!PuedeTropezar(*dueno)) break;
      [[fallthrough]];
    case DERRIBADO: return Tropieza();
    case AMORDAZAR: return Ata();
    case LIBERA: return EsLiberado(otro);
    case RECOGIDO:
    case RECOGIDO_B:
    case SOLTADO:
    case SOLTADO_B: return EsLlevado(codigo, parametro);
    case OBJETO_SALE:
      if (otro) PierdeObjeto(*otro);
      [[fallthrough]];
    case OBJETO_ENTRA: return disparador.ProcesarMensaje(codigo, parametro);
    case CONSULTA_DESNUDO:
      if (auto* consulta = parametro.Como<ConsultaSoldadoDesnudo>()) robo.Contesta(*dueno, *consulta);
      return;
    case CONSULTA_OBJETIVO:
      if (Blanco* respuesta = parametro.Como<Blanco>()) Contesta(*respuesta);
      return;
    case AGARRADO:
    case LIBERADO: agarrador = codigo == AGARRADO ? otro : nullptr; return;
    case CAE_EN_FOSO:
      if (!FueraDeJuego()) RecibeGolpe({Impacto(TipoImpacto::Mortal)});
      Muere();
      return DesapareceEnFoso(*dueno);
    case BOMBA_ARMADA_EN_MANO:
      if (otro) SueltaBombaArmada(*dueno, *otro);
      return;
    case CADAVER_DESCUBIERTO:
      if (ticksDesvanecido > 0 || dueno->GetRemolcador() || dueno->GetPortador()) return;
      cuenta = ticksDesvanecido = std::max(static_cast<int32_t>(parametro.Numero()), 1);
      dueno->marcas = 0;
      dueno->clasesRecogida &= ~kRecogidaCuerpo;  // for whoever is on his way to take it up
      dueno->QuitaCacheAnimacion();
      dueno->SetVisibleEnVisores(false);
      return mundo->DesregistraBicho(*dueno, kTodasLasCategorias & ~EJEC);
    case ATROPELLADO:
      if (otro == agarrador) return;
      break;
    default: break;
  }
  if (patrulla && !FueraDeColumna()) patrulla->Mensaje(codigo, parametro);
}

// --- Hits and death ---

void ComporPatrullero::RecibeGolpe(const Golpe& golpe) {
  if (golpe.atacante && golpe.atacante->tipo == TipoBicho::MORSA) animalAtacante = golpe.atacante;
  if (FueraDeJuego()) return;
  muerte.SigueColgado();
  if (!FueraDeColumna()) EntraQuieto(Estado::Parado);
  herido = true;
  if (disparador.EstaDesenfundada() && muerte.CalcularEfectoImpacto(golpe).vida > 0)
    disparador.SetEnfundado();  // the shot is lost, but he keeps the weapon in his hand
  else
    disparador.EnfundarYa();
  muerte.RecibirImpacto(golpe);

  if (golpe.duenoDoble && golpe.duenoDoble->dummy)
    atacante.SetContenedor(golpe.duenoDoble->dummy.get());
  else
    atacante.SetBicho(golpe.atacante);
  if (!patrulla || FueraDeColumna()) return;
  const bool sinTestigos =
      golpe.impacto.tipo == TipoImpacto::Cuchillo && patrulla->EsUltimoDeColumnaUno(*dueno);
  if (!sinTestigos) patrulla->MiembroAtacado(atacante);
}

void ComporPatrullero::Esquiva(const PosicionMundo& lugar) {
  if (esquivando || FueraDeJuego() || estado >= Estado::Atado || EnLaEscala(*dueno) || !lugar.sector) return;
  if (ArmaOcupada(disparador)) disparador.EnfundarYa();
  if (!FueraDeColumna()) Entra(Estado::Parado);
  esquivando = true;
  movimiento.Parar();
  movimiento.IrAPos(lugar, MarchaSoldado(OrdenPatrulla::kCorriendo, true));
}

void ComporPatrullero::Muere() {
  Entra(Estado::Muerto);
  herido = esquivando = false;
  dueno->mascaraInterfaz = kRasgoRegistrable;
  dueno->clasesRecogida |= kRecogidaCuerpo;
  dueno->SetOidoActivo(false);
  if (dueno->vista) dueno->vista->categorias = 0;
  if (EntePatrulla* suya = std::exchange(patrulla, nullptr)) suya->QuitaMiembro(*dueno);
}

void ComporPatrullero::SeDesvanece() {
  if (ticksDesvanecido <= 0) return;
  if (cuenta > 0) {
    const float opacidad = static_cast<float>(cuenta--) / static_cast<float>(ticksDesvanecido);
    if (dueno->animador) dueno->animador->PonMarcaEsqueleto(opacidad);
    return;
  }
  dueno->SetVisible(false);
  if (dueno->animador) dueno->animador->QuitaMarcaEsqueleto();
  mundo->DesregistraBicho(*dueno, EJEC);
}

// --- Carried off, robbed and asked ---

void ComporPatrullero::EsLlevado(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (FueraDeJuego()) return muerte.ProcesarMensaje(codigo, parametro);
  if (codigo == CodigoMensaje::SOLTADO || codigo == CodigoMensaje::SOLTADO_B) {
    dueno->DesenganchaGrafico();
    Yace(ANIM_ESTAR_ATADO);
    if (dueno->estado & Bicho::kSinUniforme) robo.Anota(dueno->GetLugar());
  } else if (Bicho* portador = parametro.Como<Bicho>()) {
    dueno->QuitaCacheAnimacion();
    dueno->EnganchaGrafico(*portador);
  }
}

void ComporPatrullero::PierdeObjeto(Bicho& objeto) {
  if (objeto.tipo == TipoBicho::TRAJEGENERICO) {
    DesnudaSoldado(*dueno, tipo.japones);
    robo.Anota(dueno->GetLugar());
  } else if (objeto.clasesRecogida & kRecogidaArma) {
    dueno->estado |= Bicho::kDesarmado;
  }
}

void ComporPatrullero::Contesta(Blanco& respuesta) const {
  if (!herido && estado != Estado::Apuntando && estado != Estado::Disparando) return;
  const ReferenciaPosicionBicho& quien = herido ? atacante : orden.vigilado;
  if (quien.GetBicho() && quien.GetBicho()->GetSector())
    respuesta = {quien.GetBicho(), quien.GetPosicion(), quien.GetContenedor() != nullptr};
}

// --- On the ground ---

void ComporPatrullero::CaeDeLaColumna(Estado nuevo) {
  Entra(nuevo);
  esquivando = reanimado = false;
  cuenta = 0;
  dueno->mascaraInterfaz = kIndefenso;
  dueno->marcas |= kMarcaAtontado;
  if (patrulla) patrulla->QuitaMiembroCapturado(*dueno);
  disparador.EnfundarYa();
  vigilador.Parar();
  AvisaMotor(false);
}

// Whoever is tied stays tied. One who lies stunned already lies there no longer for a second blow.
void ComporPatrullero::Atonta(bool deUnEmpujon) {
  if (FueraDeJuego() || (estado == Estado::Atado && paso <= Paso::Tendido)) return;
  empujado = deUnEmpujon;
  if (estado == Estado::Atontado && paso <= Paso::Tendido) {
    if (paso != Paso::Empezando) Yace(ANIM_ESTAR_ATONTADO);
    return;
  }
  const bool tropezado = estado == Estado::Tropezando;
  CaeDeLaColumna(Estado::Atontado);
  if (tropezado) {
    if (dueno->motor) dueno->motor->Para();
    paso = Paso::Cayendo;
  } else if (dueno->estadoLogico.EnVentana()) {
    movimiento.CambiarPosturaASaco(Postura::Arrodillado);
  }
}

void ComporPatrullero::Tropieza() {
  if (FueraDeJuego() || EnLaEscala(*dueno) || (estado >= Estado::Atado && paso <= Paso::Tendido)) return;
  CaeDeLaColumna(Estado::Tropezando);
  if (MotorPeaton* peaton = PeatonDe(*dueno)) peaton->TropiezaConCable();
}

void ComporPatrullero::Ata() {
  if (estado != Estado::Atontado || paso > Paso::Tendido || FueraDeJuego()) return;
  Entra(Estado::Atado);
  paso = Paso::Cayendo;
  reanimado = false;
  PonIcono(IconoExpresion::Ninguno);
  dueno->mascaraInterfaz = kIndefenso;
  dueno->marcas = (dueno->marcas & ~kMarcaAtontado) | kMarcaAmordazado;
  dueno->clasesRecogida |= kRecogidaCuerpo;
  Yace(ANIM_SER_ATADO);
  cuenta = animacion.GetNumFrames();
}

void ComporPatrullero::EsLiberado(Bicho* companero) {
  if (companero) robo.Entera(*companero);
  if (estado != Estado::Atado && estado != Estado::Atontado) return;
  if (paso > Paso::Tendido || dueno->GetRemolcador() || dueno->GetPortador()) return;
  reanimado = true;
  if (paso == Paso::Tendido) cuenta = 0;
  PonIcono(IconoExpresion::Ninguno);
  dueno->mascaraInterfaz = kEnPie;
  dueno->marcas &= ~(kMarcaAtontado | kMarcaAmordazado);
  dueno->clasesRecogida &= ~kRecogidaCuerpo;
}

void ComporPatrullero::Yace(IdAnimacion id) {
  if (MotorPeaton* peaton = PeatonDe(*dueno)) peaton->PonFormaPorIndice(MotorPeaton::kFormaTumbada);
  if (dueno->GetRemolcador()) return;
  Anima(id);
  if (id != ANIM_SER_ATADO) dueno->ActivaCacheAnimacion();
}

void ComporPatrullero::SeLevanta(IdAnimacion id) {
  paso = Paso::Levantandose;
  PonIcono(IconoExpresion::Ninguno);
  dueno->mascaraInterfaz = kEnPie;
  dueno->marcas &= ~kMarcaAtontado;
  dueno->estado &= ~Bicho::kSiendoLiberado;
  dueno->QuitaCacheAnimacion();
  movimiento.CambiarPosturaASaco(Postura::Normal);
  if (MotorPeaton* peaton = PeatonDe(*dueno)) peaton->PonFormaPorPostura();
  Anima(id);
  cuenta = animacion.GetNumFrames();
}

void ComporPatrullero::Cae() {
  paso = Paso::Cayendo;
  Anima(empujado
            ? SegunPostura(*dueno, ANIM_SER_EMPUJADO, ANIM_SER_EMPUJADO_ARROD, ANIM_SER_EMPUJADO_TUMB)
            : SegunPostura(*dueno, ANIM_CAER_ATONTADO, ANIM_CAER_ATONTADO_ARROD, ANIM_CAER_ATONTADO_TUMB));
  cuenta = animacion.GetNumFrames();
}

void ComporPatrullero::QuedaTendido() {
  constexpr int kTicksAlAzar = 26;
  paso = Paso::Tendido;
  if (estado == Estado::Atado) {
    if (!dueno->GetRemolcador()) HablaSoldado(*dueno, tipo.japones, VozSoldado::Atado, 0.75f);
    return Yace(ANIM_ESTAR_ATADO);
  }
  Yace(ANIM_ESTAR_ATONTADO);
  PonIcono(IconoExpresion::Atontado);
  const int32_t tiempo = empujado ? ParametroJuego("TIEMPO_EMPUJADO") : TicksAtontado();
  const int32_t alAzar = azar.Hasta(kTicksAlAzar);
  cuenta = reanimado ? 1 : animacion.GetNumFrames() + alAzar + tiempo;
}

void ComporPatrullero::SigueEnElSuelo() {
  constexpr int32_t kTicksOteando = 100;
  if (estado == Estado::Tropezando) {
    if (!dueno->motor || dueno->motor->GetEstado() != EstadoMotor::EnMarcha) Atonta(false);
    return;
  }
  if (const IdAnimacion id = estado == Estado::Atado ? ANIM_ESTAR_ATADO : ANIM_ESTAR_ATONTADO;
      paso == Paso::Tendido && HaDejadoDeYacer(*dueno, id))
    Yace(id);
  if (cuenta > 0 && --cuenta > 0) return;
  switch (paso) {
    case Paso::Empezando: return Cae();
    case Paso::Cayendo: return QuedaTendido();
    case Paso::Tendido:
      if (estado == Estado::Atontado) {
        SeLevanta(ANIM_DESPERTAR_DE_ATONTADO);
        HablaSoldado(*dueno, tipo.japones, VozSoldado::Despierta, 0.8f);
      } else if (reanimado) {
        SeLevanta(ANIM_SER_LIBERADO);
      }
      break;
    case Paso::Levantandose:
      if (!PuedeVolver()) return Huye();
      paso = Paso::Oteando;
      cuenta = kTicksOteando;
      ParaAnimacion();
      PonIcono(IconoExpresion::Sorpresa);
      AvisaMotor(true);
      vigilador.ActivarConoVista();
      vigilador.Escanear();
      break;
    case Paso::Oteando: return Vuelve();
  }
}

// --- Back, or away ---

bool ComporPatrullero::PuedeVolver() const {
  return patrulla && !(dueno->estado & (Bicho::kSinUniforme | Bicho::kDesarmado));
}

bool ComporPatrullero::VolveraA(const EntePatrulla& suya) const {
  return patrulla == &suya && estado != Estado::Huyendo && PuedeVolver() && !FueraDeJuego();
}

void ComporPatrullero::Vuelve() {
  if (!PuedeVolver()) return Huye();
  Entra(Estado::Volviendo);
  vigilador.Reposo();
  movimiento.Parar();
  movimiento.SetHolguraCamino(0);
  if (Bicho* lider = patrulla->GetLider())
    movimiento.IrAPuntoManejo(*lider, ModoAproximacion::General, kALaCarrera);
}

void ComporPatrullero::Huye() {
  Entra(Estado::Huyendo);
  AvisaMotor(true);
  vigilador.Parar();
  movimiento.SetHolguraCamino(0);
  dueno->estado |= Bicho::kHuido;
  Marcha marcha = kALaCarrera;
  marcha.camino.flags |= FL_USA_SECTORES_FUERA_MAPA;
  for (const PosicionMundo& salida : mundo->Caminos().puntosSalida)
    if (salida.sector && movimiento.IrAPos(salida, marcha)) return;
}

void ComporPatrullero::SigueHuyendo() {
  if (!movimiento.EnMarcha()) EscondeSoldado(*dueno, dueno->categorias);
}

void ComporPatrullero::SigueVolviendo() {
  if (!patrulla || movimiento.GetEstado() == EstadoMovimiento::Fallido) return Huye();
  const bool enCombate =
      movimiento.EnMarcha() && dueno->vista &&
      std::ranges::any_of(dueno->vista->BichosVistos(), [](const Avistamiento& visto) {
        return visto.bicho && (visto.bicho->marcas & (kMarcaIntruso | kMarcaCombatienteAliado));
      });
  if (movimiento.EnMarcha() && !enCombate) return;
  Entra(Estado::Parado);
  RecibeOrden({});
  terminada = true;
  if (enCombate)
    patrulla->IncorporaMiembroEnCombate(*dueno);
  else
    patrulla->ReincorporaMiembro(*dueno);
}
