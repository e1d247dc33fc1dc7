#include "Cosas/Armas/ComporExplosivos.h"

#include <algorithm>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/IconosExpresion.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/NombresEvento.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

namespace {

constexpr TipoSonido kEstruendo = TipoSonido::EXB1;

}  // namespace

bool HayNinoCerca(const Bicho& bicho, float distancia) {
  return HayNinoCercaDePunto(bicho.GetPosicion(), bicho.GetEscenario(), distancia);
}

bool HayNinoCercaDePunto(const Vector3& punto, int32_t escenario, float distancia) {
  return std::ranges::any_of(mundo->Protegidos(), [&](const Bicho* nino) {
    return !(nino->estado & Bicho::kFueraDeJuego) && nino->GetEscenario() == escenario &&
           LongitudCuadrada(nino->GetPosicion() - punto) <= distancia * distancia;
  });
}

bool GolpeDetona(const Bicho& carga, ParametroMensaje parametro, float radio) {
  constexpr float kMargen = 100;
  const Golpe* golpe = parametro.Como<const Golpe>();
  return golpe && ImpactoDetonaExplosivo(golpe->impacto) && !HayNinoCerca(carga, radio + kMargen);
}

bool MinaDesactivable(const Bicho& mina) {
  const auto* datos = mina.Datos<DatosCarga>();
  return datos && datos->descubierta && datos->armada && !datos->explotada;
}

bool BombaQueCorreJuntoA(const Bicho& quien) {
  return BombaQueCorreJuntoAPunto(quien.GetPosicion(), quien.GetEscenario());
}

bool BombaQueCorreJuntoAPunto(const Vector3& punto, int32_t escenario) {
  const float radio = GetParametrosExplosion(TipoExplosion::Bomba).radioMaximo;
  return std::ranges::any_of(mundo->Conjunto(EJEC), [&](const Bicho* b) {
    const auto* datos = b->tipo == TipoBicho::BOMBA ? b->Datos<DatosCarga>() : nullptr;
    return datos && datos->armada && !datos->explotada && b->GetEscenario() == escenario &&
           LongitudCuadrada(b->GetPosicion() - punto) <= radio * radio;
  });
}

// --- All charges ---

bool ComporCarga::LeerDefinicion(const ElementoNotacion& definicion) {
  for (const char* clave :
       {"RADIOINI", "RADIOFIN", "ALTURA", "VELEXPANSION", "DURACION", "NUM_BRAZOS", "NUM_TROZOS"})
    if (!definicion.Tiene(clave)) {
      Informa(Gravedad::Error, "an explosive needs %s", clave);
      return false;
    }
  datos.radioFinal = definicion.GetReal("RADIOFIN");
  return ComporObjeto::LeerDefinicion(definicion);
}

void ComporCarga::QuitarDueno() {
  if (dueno && dueno->porEliminar && datos.armada) Desarma();
  ComporObjeto::QuitarDueno();
}

void ComporCarga::Arma() {
  datos.armada = true;
  dueno->mascaraInterfaz |= kRasgoBlanco;
  mundo->AnadeBichoARejilla(*dueno);
  mundo->RegistraBicho(*dueno, EJEC);
}

void ComporCarga::Desarma() {
  datos.armada = false;
  dueno->mascaraInterfaz &= ~kRasgoBlanco;
  mundo->QuitaBichoDeRejilla(*dueno);
}

void ComporCarga::Explota(TipoExplosion tipo, std::optional<EfectoExplosion> efecto) {
  porExplotar = false;
  if (std::exchange(datos.explotada, true)) return;
  enlace.Gastado();
  if (Bicho* portador = dueno->GetPortador()) portador->SacaObjeto(*dueno);
  Estalla(dueno->GetLugar(), tipo, efecto, kEstruendo, dueno);
  if (datos.armada) Desarma();
  mundo->DesregistraBicho(*dueno, dueno->categorias);
  dueno->estado |= Bicho::kMuerto | Bicho::kInmuneABalas;  // a mission may ask whether it is used up
  dueno->SetVisible(false);
}

void ComporCarga::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.unidades, datos.armada, datos.explotada, datos.radioFinal, porExplotar);
  enlace.Serializa(flujo);
}

// --- The bomb ---

void ComporBomba::LeeClaves(const ElementoNotacion& definicion) {
  const std::string efecto = definicion.GetCadena("TIPO_EFECTO");
  conEfecto = efecto == "NORMAL" || efecto == "TOCHA";
  retardo = std::max(definicion.GetEntero("RETARDO"), 0);
}

bool ComporBomba::AsignarDueno(Bicho& bicho) {
  if (!ComporCarga::AsignarDueno(bicho)) return false;
  if (!retardo) bicho.tipo = TipoBicho::BOMBA_ACT;
  return true;
}

void ComporBomba::Arma() {
  ComporCarga::Arma();
  restan = retardo;
  if (retardo)
    tictac = LanzaSonidoFisicoContinuo(TipoSonido::TCTC, dueno->GetPosicion(), dueno->GetEscenario(),
                                       kVolumenArmas);
  if (Bicho* portador = dueno->GetPortador(); portador && portador->GetBando() == Bando::Aleman)
    portador->Mensaje(CodigoMensaje::BOMBA_ARMADA_EN_MANO, *dueno);
}

void ComporBomba::Desarma() {
  ComporCarga::Desarma();
  if (tictac) ParaSonidoFisico(std::exchange(tictac, 0));
  PonCuentaAtras(0);
}

void ComporBomba::PonCuentaAtras(int32_t cuenta) const {
  const auto icono = static_cast<IconoExpresion>(cuenta);
  if (dueno->animador)
    dueno->animador->PonIconoExpresion(icono);
  else if (dueno->sprite)
    dueno->sprite->PonIconoExpresion(icono);
}

void ComporBomba::Actualizar() {
  constexpr int32_t kIconos = 20;  // the first signs are a clock that runs down
  if (!porExplotar && !datos.armada) return;
  if (!porExplotar && restan > 0) {
    const int32_t porIcono = retardo / kIconos;
    PonCuentaAtras(porIcono ? std::min(kIconos, restan / porIcono + 1) : 1);
    --restan;
  } else if (porExplotar || !HayNinoCerca(*dueno, datos.radioFinal)) {
    Explota(TipoExplosion::Bomba, conEfecto ? std::optional(EfectoExplosion::Bomba) : std::nullopt);
  } else if (!retardo) {
    Desarma();
  }
}

void ComporBomba::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  if (datos.explotada) return;
  enlace.Atiende(*dueno, codigo, parametro);
  const Bicho* portador = dueno->GetPortador();
  const bool activada = codigo == ACTIVA_EXPLOSIVO && !(portador && portador->GetBando() == Bando::Aliado);
  if ((activada || codigo == DISPARADO_POR_TRAMPA) && !datos.armada) Arma();
  if (activada) enlace.Gastado();
  if ((codigo == DESACTIVA_EXPLOSIVO || codigo == METIDO_EN_CONTENEDOR) && datos.armada) Desarma();
  if (codigo == IMPACTO && LaDetona(parametro)) {
    porExplotar = true;
    mundo->RegistraBicho(*dueno, EJEC);
  }
}

void ComporBomba::SerializaCampos(FlujoMemoria& flujo) {
  ComporCarga::SerializaCampos(flujo);
  flujo.Campos(retardo, restan, conEfecto, tictac);
}

// --- Mines ---

void ComporMinaBase::LeeClaves(const ElementoNotacion& definicion) {
  datos.unidades = definicion.GetEntero("NUMUNIDADES", 1);
}

void ComporMinaBase::IniciarEnMundo() {
  LimitaUnidades(datos);
  dueno->SetVisible(false);
  if (dueno->GetPortador()) return Desarma();
  SetColocada(true);
  Arma();
}

// Soldiers know of their own, and keep out of their sectors.
void ComporMinaBase::SetColocada(bool ahora) {
  colocada = ahora;
  if (vedado) --vedado->minas;
  const bool conocida = colocada && Antipersonal() && !(dueno->clasesRecogida & kRecogidaMina);
  vedado = conocida ? dueno->GetSector() : nullptr;
  if (vedado) ++vedado->minas;
}

void ComporMinaBase::Arma() {
  ComporCarga::Arma();
  if (colocada) dueno->clasesRecogida &= ~kRecogidaMina;
  dueno->PonSecuenciaSprite("BASE");
  porExplotar = false;
}

void ComporMinaBase::Desarma() {
  ComporCarga::Desarma();
  dueno->clasesRecogida |= kRecogidaMina;
  dueno->PonSecuenciaSprite("ROTA");
  SetColocada(false);
}

void ComporMinaBase::AvisaAMision() {
  if (!std::exchange(avisado, true)) LanzaEvento(kEventoMinaFuera);
}

bool ComporMinaBase::LaPisa(const Bicho& quien) const {
  if (quien.tipo == TipoBicho::VEHICULO || quien.tipo == TipoBicho::VEHICULO_INTERIOR) return true;
  return Antipersonal() && &quien != artificiero.Get() &&
         RosterAliados::IndiceDeBicho(quien) != Rol::Canelo &&
         quien.GetBandoInicial() == (colocada ? Bando::Aliado : Bando::Aleman);
}

void ComporMinaBase::Muestra(bool visible) {
  if (dueno->GetPortador()) return;
  dueno->SetVisible(visible);
  if (!Antipersonal() && !datos.descubierta) return;
  if (visible)
    mundo->RegistraBicho(*dueno, SELE);
  else
    mundo->DesregistraBicho(*dueno, SELE);
}

void ComporMinaBase::Actualizar() {
  if (datos.explotada || (!disparada && !(porExplotar && datos.armada))) return;
  if (Antipersonal())
    Explota(TipoExplosion::MinaAntipersonal, EfectoExplosion::MinaPequena);
  else
    Explota(TipoExplosion::MinaAnticarro, EfectoExplosion::Bomba);
  AvisaAMision();
}

void ComporMinaBase::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  if (datos.explotada) return;
  enlace.Atiende(*dueno, codigo, parametro);
  Bicho* otro = parametro.Como<Bicho>();
  switch (codigo) {
    case DISPARADO_POR_TRAMPA: disparada = true; return mundo->RegistraBicho(*dueno, EJEC);
    case ACTIVA_EXPLOSIVO:
      if (!datos.armada) Arma();
      // In a duel: it waits for side 0, but soldiers don't know of it, and it can be taken up again.
      if (otro && otro->GetBandoInicial() == Bando::Aleman) SetColocada(true);
      break;
    case DESACTIVA_EXPLOSIVO:
      datos.descubierta = true;
      Muestra(true);  // also when the dog that had smelt it has gone
      AvisaAMision();
      [[fallthrough]];
    case METIDO_EN_CONTENEDOR:
      if (datos.armada) Desarma();
      break;
    case IMPACTO: porExplotar |= LaDetona(parametro); break;
    case ATROPELLADO: porExplotar |= datos.armada && otro && LaPisa(*otro); break;
    case EMPIEZA_MANEJO: artificiero = otro; break;
    case TERMINA_MANEJO: artificiero = nullptr; break;
    case SACADO_DE_CONTENEDOR:
    case EXPLOSIVO_DETECTADO:
      datos.descubierta = true;
      Muestra(true);
      break;
    case MINA_OLFATEADA:
    case MINA_NO_OLFATEADA:
      if (!datos.descubierta) Muestra(codigo == MINA_OLFATEADA);
      break;
    default: break;
  }
}

void ComporMinaBase::SerializaCampos(FlujoMemoria& flujo) {
  ComporCarga::SerializaCampos(flujo);
  SerializaRef(flujo, artificiero);
  bool estaba = colocada;
  flujo.Campos(estaba, datos.descubierta, avisado, disparada);
  if (dueno) SetColocada(estaba);  // the ground is read afresh
}

// --- The charge of the scenery ---

void ComporBombaRetardo::LeeClaves(const ElementoNotacion& definicion) {
  eventoAlArmar = EventoDe(definicion.GetCadena("EVENTO_QUE_LANZA"));
  eventoDetonante = EventoDe(definicion.GetCadena("EVENTO_QUE_ME_HACE_EXPLOTAR"));
}

void ComporBombaRetardo::IniciarEnMundo() { SuscribeBichoAEvento(eventoDetonante, *dueno); }

void ComporBombaRetardo::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  if (datos.explotada) return;
  if (codigo == CodigoMensaje::ACTUA_SOBRE && !std::exchange(datos.armada, true)) LanzaEvento(eventoAlArmar);
  if (codigo != CodigoMensaje::EVENTO_MISION || eventoDetonante == EventoMision::Ninguno) return;
  datos.explotada = true;
  Estalla(dueno->GetLugar(), TipoExplosion::Bomba, EfectoExplosion::Bomba, kEstruendo, dueno);
  dueno->SetVisible(false);
  mundo->EliminaBicho(*dueno);
}

void ComporBombaRetardo::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.armada, datos.explotada, eventoAlArmar, eventoDetonante);
}

// --- The mine detector ---

void ComporDetector::LeeClaves(const ElementoNotacion&) {
  const float radio = parametrosGlobales ? parametrosGlobales->Dato("RADIO_DETECTOR_MINAS").ComoReal() : 100;
  datos.radioCuadrado = radio * radio;
}

void ComporDetector::SerializaCampos(FlujoMemoria& flujo) { flujo.Campo(datos.radioCuadrado); }
