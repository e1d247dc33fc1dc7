#include "Gente/Soldados/Tropa.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Cosas/Armas/Disparador.h"
#include "Cosas/Armas/Montones.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Soldados/Estimulo.h"
#include "Gente/Soldados/TiposSoldado.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Suelo/Sector.h"

int32_t ParametroJuego(std::string_view nombre) {
  return parametrosGlobales ? parametrosGlobales->Dato(nombre).ComoEntero() : 0;
}

int32_t TicksEsperaVista() {
  constexpr PorDificultad<int32_t> kParte{1, 2, 4};
  return ParametroJuego("TICKS_ESPERA_VISTA_MODO_FACIL") / kParte.Actual();
}

int32_t TicksHastaLaCalma() {
  const int32_t calma = ParametroJuego("TIEMPO_PARA_LA_CALMA");
  return PorDificultad<int32_t>{calma, 2 * calma, -1}.Actual();
}

int32_t TicksAtontado() {
  constexpr PorDificultad<std::string_view> kClaves{"TIEMPO_ATONTADO_FACIL", "TIEMPO_ATONTADO",
                                                    "TIEMPO_ATONTADO"};
  return ParametroJuego(kClaves.Actual());
}

// Where he has nothing to carry them in, or the game does without such items, his weapon is a part of him.
void EquipaSoldado(Bicho& soldado, Disparador& disparador, std::string_view modelo) {
  const auto dale = [&soldado](std::string_view macro, TipoBicho tipo, bool virtual_) {
    if (virtual_ || macro.empty() || !soldado.objetosLlevados) return false;
    if (soldado.TieneObjetoDeTipo(tipo)) return true;
    Bicho* objeto = CreaObjetoPorNombre(macro, soldado);
    return objeto && soldado.MeteObjeto(*objeto);
  };
  const std::optional<ArmaSoldado> arma = GetArmaSoldadoSegunTipo(soldado, modelo);
  if (arma && !dale(arma->macro, arma->tipo, parametrosGlobales && parametrosGlobales->armaVirtual))
    disparador.SetArmaPropia(arma->tipo);
  disparador.SeleccionarMejorArma();
  dale(NombreUniformeSoldado(modelo), TipoBicho::TRAJEGENERICO,
       parametrosGlobales && parametrosGlobales->uniformeVirtual);
}

void DesnudaSoldado(Bicho& soldado, bool japones) {
  constexpr std::string_view kDato = "QUIERO_CADAVERES";
  const bool enSaco = (soldado.estado & Bicho::kMuerto) && parametrosGlobales &&
                      parametrosGlobales->IndiceDato(kDato) >= 0 && ParametroJuego(kDato) == 0;
  soldado.CambiaRepresentacion(enSaco ? "sacodesnudo.ani" : japones ? "DesnudoJapo.ani" : "desnudo.ani");
  soldado.estado |= Bicho::kSinUniforme;
  soldado.marcas |= kMarcaDesnudo;
}

void RoboDeUniforme::Anota(const PosicionMundo& donde) {
  lugar = donde;
  enterados.clear();
  vecesContado = 0;
}

bool RoboDeUniforme::Entera(Bicho& otro) {
  if (std::ranges::count(enterados, &otro, &Ref<Bicho>::Get)) return false;
  enterados.emplace_back(&otro);
  return true;
}

void RoboDeUniforme::Contesta(const Bicho& soldado, ConsultaSoldadoDesnudo& consulta) {
  constexpr int32_t kVeces = 3;
  consulta.desnudo = soldado.estado & Bicho::kSinUniforme;
  if (!consulta.desnudo || vecesContado >= kVeces || !consulta.quien || !Entera(*consulta.quien)) return;
  ++vecesContado;
  consulta.lugar = lugar;
}

void RoboDeUniforme::Serializa(FlujoMemoria& flujo) {
  ::Serializa(flujo, lugar);
  SerializaRefs(flujo, enterados);
  flujo.Campo(vecesContado);
}

// Nobody speaks under water.
void HablaSoldado(const Bicho& soldado, bool japones, VozSoldado voz, float volumen) {
  if (soldado.GetSector() && soldado.GetSector()->suelo == TipoSuelo::Submarino) return;
  const auto numero = static_cast<uint32_t>(voz);
  LanzaSonidoFisico(Variante(SonidoDe(japones ? "JP00" : "AL00"), (numero / 10 << 8) + numero % 10), soldado,
                    volumen);
}

bool DaAlarmaSoldado(Bicho& soldado, bool japones) {
  constexpr float kRadioAlarma = 800;
  HablaSoldado(soldado, japones, VozSoldado::Alarma, 0.8f);
  const Bicho& donde = soldado.GetTransporte() ? *soldado.GetTransporte() : soldado;
  ZonasAlarma& zonas = mundo->Percepcion().zonasAlarma;
  if (zonas.Contiene(donde.GetPosicion(), donde.GetEscenario())) return false;
  zonas.Anade(donde.GetPosicion(), donde.GetEscenario(), kRadioAlarma);
  EmiteRuido(TipoRuido::ALAR, donde.GetLugar(), &soldado);
  return true;
}

void EscondeSoldado(Bicho& soldado, uint16_t categorias) {
  mundo->DesregistraBicho(soldado, categorias);
  if (soldado.vista) soldado.vista->Apaga();
  soldado.SetOidoActivo(false);
  soldado.SetVisible(false);
  soldado.fantasma = true;
}

void MuestraSoldado(Bicho& soldado, uint16_t categorias) {
  mundo->RegistraBicho(soldado, categorias);
  soldado.SetVistaActiva(true);
  soldado.SetOidoActivo(true);
  soldado.SetVisible(true);
  soldado.fantasma = false;
}

void CambiaAtencion(Atendidos& atendidos, Atencion cual, Bicho* otro) {
  constexpr std::array kCuentas{&RegistroAtencion::disparan, &RegistroAtencion::danElAlto,
                                &RegistroAtencion::persiguen};
  const auto i = static_cast<size_t>(cual);
  if (atendidos[i]) --(atendidos[i]->atencion.*kCuentas[i]);
  atendidos[i] = otro;
  if (otro) ++(otro->atencion.*kCuentas[i]);
}

bool ArmaOcupada(const Disparador& disparador) {
  using enum Disparador::Estado;
  const Disparador::Estado estado = disparador.GetEstado();
  return estado == Disparando || estado == Enfundando || estado == Desenfundando;
}

bool EnLaEscala(const Bicho& bicho) {
  using enum EstadoFisico;
  const MotorPeaton* peaton = PeatonDe(bicho);
  const bool agarrado = peaton && (peaton->GetModo() == MODO_ESCALA || peaton->GetModo() == MODO_GANCHO);
  return agarrado || bicho.estadoFisico == Escalando || bicho.estadoFisico == CogiendoEscala ||
         bicho.estadoFisico == SoltandoEscala;
}

bool PuedeTropezar(const Bicho& bicho) {
  const MotorPeaton* peaton = PeatonDe(bicho);
  return peaton && bicho.motor->GetEstado() == EstadoMotor::EnMarcha && peaton->GetModo() == MODO_LIBRE;
}

bool Gatea(const Bicho& bicho) {
  const Postura postura = bicho.estadoLogico.Actual();
  return postura == Postura::Tumbado || postura == Postura::Agachado;
}

bool HaDejadoDeYacer(const Bicho& bicho, IdAnimacion yaciendo) {
  return bicho.animador && bicho.animador->GetAnimacionActual() != yaciendo &&
         bicho.TieneAnimacion(yaciendo) && !bicho.GetRemolcador() && !bicho.GetPortador() &&
         !(bicho.estado & Bicho::kFueraDeJuego);
}

void DesapareceEnFoso(Bicho& soldado) {
  soldado.SetVisible(false);
  mundo->DesregistraBicho(soldado, soldado.categorias & ~EJEC);
}

void SueltaBombaArmada(Bicho& soldado, Bicho& bomba) {
  if (soldado.DejaObjetoEn(bomba, soldado.GetLugar())) mundo->DesregistraBicho(bomba, CHOC);
}

IdAnimacion SegunPostura(const Bicho& bicho, IdAnimacion dePie, IdAnimacion arrodillado,
                         IdAnimacion tumbado) {
  switch (bicho.estadoLogico.Actual()) {
    case Postura::Arrodillado:
    case Postura::VentanaAbajo:
    case Postura::ParapetadoAbajo: return arrodillado;
    case Postura::Tumbado:
    case Postura::Agachado: return tumbado;
    default: return dePie;
  }
}
