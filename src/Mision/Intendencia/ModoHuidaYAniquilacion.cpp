#include "Mision/Intendencia/ModoHuidaYAniquilacion.h"

#include <array>

#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/NombresEvento.h"
#include "Mundo/Mundo.h"

namespace {

// Some of them only have to be there.
constexpr auto kClavesHuida = std::to_array<std::string_view>({"FLAG_CHUSMA_MUERTOS",
                                                               "FLAG_CHUSMA_EN_ZONA_SALVACION",
                                                               "FLAG_VIPS_EN_ZONA_SALVACION",
                                                               "FLAG_MISION_CUMPLIDA",
                                                               "ZONA_SALVACION",
                                                               "ZONA_NORTE",
                                                               "ZONA_HUIDA_NORTE",
                                                               "ZONA_HUIDA_SUR",
                                                               "ZONA_RESERVA_OLEADAS",
                                                               "ESC_NOHUYEN",
                                                               "ESC_HUYEN_NORTE",
                                                               "EVENTO_LANZAR_HUIDA_ALEMANES",
                                                               "EVENTO_LANZAR_BRIEFING_INTERMEDIO",
                                                               "EVENTO_RADIO_VURE",
                                                               "EVENTO_RADIO_ALIADO",
                                                               "GRUPO_HUIDA_NORTE",
                                                               "GRUPO_HUIDA_SUR",
                                                               "TOKEN_VURE",
                                                               "PORCENTAJE_CHUSMA_DEBE_SOBREVIVIR",
                                                               "MAX_CANT_ALEMANES_VIVOS_FINAL_MISION"});

bool TieneTodas(const ElementoNotacion& e, std::span<const std::string_view> claves) {
  for (const std::string_view clave : claves)
    if (!e.Tiene(clave)) {
      Informa(Gravedad::Error, "LOCAL: %s is missing", std::string(clave).c_str());
      return false;
    }
  return true;
}

bool EsOcupante(const Bicho& bicho) { return bicho.tipo == TipoBicho::SOLDADO; }

}  // namespace

// --- Reading ---

bool ModoHuidaYAniquilacion::Lee(const ElementoNotacion& e) {
  if (!TieneTodas(e, kClavesHuida)) return false;
  const ReglasMision& reglas = mundo->Reglas();
  const auto zona = [&](const char* clave) {
    const Nombre32 nombre = e.GetNombre32(clave);
    const int cual = reglas.zonas.IndicePorNombre(nombre);
    AvisaSiFalta(cual >= 0 || std::string_view(nombre).starts_with("NINGUN"), "LOCAL", "zone", nombre);
    return cual;
  };
  flagBajas = reglas.flags.Indice(e.GetNombre32("FLAG_CHUSMA_MUERTOS"), "LOCAL");
  flagCumplida = reglas.flags.Indice(e.GetNombre32("FLAG_MISION_CUMPLIDA"), "LOCAL");
  zonaNorte = zona("ZONA_NORTE");
  zonaHuidaNorte = zona("ZONA_HUIDA_NORTE");
  zonaHuidaSur = zona("ZONA_HUIDA_SUR");
  zonaReserva = zona("ZONA_RESERVA_OLEADAS");
  escenarioQuieto = mundo->IndiceEscenario(e.GetCadena("ESC_NOHUYEN"));
  escenarioNorte = mundo->IndiceEscenario(e.GetCadena("ESC_HUYEN_NORTE"));
  eventoHuida = LeeEvento(e, "EVENTO_LANZAR_HUIDA_ALEMANES");
  eventoRadio = LeeEvento(e, "EVENTO_RADIO_VURE");
  eventoRadioAliado = LeeEvento(e, "EVENTO_RADIO_ALIADO");
  norte.nombre = e.GetNombre32("GRUPO_HUIDA_NORTE");
  sur.nombre = e.GetNombre32("GRUPO_HUIDA_SUR");
  rescatado = e.GetNombre32("TOKEN_VURE");
  porcentajeChusma = e.GetEntero("PORCENTAJE_CHUSMA_DEBE_SOBREVIVIR");
  maximoRestantes = e.GetEntero("MAX_CANT_ALEMANES_VIVOS_FINAL_MISION");
  const ElementoNotacion* lista = e.GetHijo("OLEADAS");
  for (const ElementoNotacion& definicion : Elementos(lista))
    if (!oleadas.emplace_back().Lee(definicion)) return false;
  if (lista && oleadas.empty()) {
    Informa(Gravedad::Error, "LOCAL: OLEADAS holds none");
    return false;
  }
  if (const ElementoNotacion* depuracion = e.GetHijo("DEPURACION")) {
    huidaInmediata = depuracion->GetBool("ACTIVAR_HUIDA_ALEMANES");
    huidaConEvento = depuracion->GetBool("ACTIVAR_HUIDA_ALEMANES_CON_TECLAS");
  }
  return true;
}

bool ModoHuidaYAniquilacion::Oleada::Lee(const ElementoNotacion& e) {
  constexpr std::array<std::string_view, 3> kClaves{"GRUPO", "PORCENTAJE_MUERTOS_PARA_FINALIZAR",
                                                    "EVENTO_PARA_INICIAR"},
      kClavesTanque{"TOKEN", "EVENTO_ACTIVACION", "RETARDO_ACTIVACION"};
  if (!TieneTodas(e, kClaves)) return false;
  grupo.nombre = e.GetNombre32("GRUPO");
  porcentajeMuertos = e.GetEntero("PORCENTAJE_MUERTOS_PARA_FINALIZAR");
  tiempo = e.GetEntero("TIEMPO_FINALIZAR", -1);
  evento = LeeEvento(e, "EVENTO_PARA_INICIAR");
  for (const ElementoNotacion& tanque : Elementos(e.GetHijo("TANQUES"))) {
    if (!TieneTodas(tanque, kClavesTanque)) return false;
    tanques.push_back({ReferenciaBicho(tanque.GetNombre32("TOKEN")), LeeEvento(tanque, "EVENTO_ACTIVACION"),
                       tanque.GetEntero("RETARDO_ACTIVACION")});
  }
  return true;
}

void ModoHuidaYAniquilacion::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, estado, Estado::Cumplida, "a stage of the invasion");
  flujo.Campos(invasionPedida, cocoOido, curyOido, oleada, ticksOleada, supervivientes);
  for (Oleada& una : oleadas)
    for (Tanque& tanque : una.tanques) flujo.Campo(tanque.retardo);
  chusma.Serializa(flujo);
  restantes.Serializa(flujo);
  if (estado == Estado::Oleadas && oleada >= oleadas.size()) flujo.Falla("is at a wave that there isn't");
}

// --- Whom it is about ---

// By number, for the groups are read after the rules.
void ModoHuidaYAniquilacion::Grupo::Busca() {
  const GrupoScript* grupo = mundo->Grupos().BuscaGrupo(nombre);
  numero = grupo ? grupo->Numero() : -1;
}

const GrupoScript* ModoHuidaYAniquilacion::Grupo::Get() const { return mundo->Grupos().GetGrupo(numero); }

bool ModoHuidaYAniquilacion::Tanque::EnJuego() const {
  return cual.Get() && !(cual.Get()->estado & Bicho::kFueraDeJuego);
}

std::vector<ModoHuidaYAniquilacion::Grupo*> ModoHuidaYAniquilacion::Grupos() {
  std::vector<Grupo*> todos{&norte, &sur};
  for (Oleada& una : oleadas) todos.push_back(&una.grupo);
  return todos;
}

// Those who have fled come back as the first wave.
bool ModoHuidaYAniquilacion::TraeSoldadosA(std::string_view grupo) const {
  return IgualSinCaja(grupo, norte.nombre) || IgualSinCaja(grupo, sur.nombre) ||
         (!oleadas.empty() && IgualSinCaja(grupo, oleadas.front().grupo.nombre));
}

void ModoHuidaYAniquilacion::Inicia() {
  TrasCargar();
  for (const Grupo* grupo : Grupos())
    if (!grupo->Get())
      Informa(Gravedad::Aviso, "LOCAL: there is no script group %s, so nobody is in it",
              grupo->nombre.c_str());
  for (const Oleada& una : oleadas)
    for (const Tanque& tanque : una.tanques)
      if (!tanque.cual.Get())
        Informa(Gravedad::Aviso, "LOCAL: there is no tank %s, so it counts as destroyed",
                tanque.cual.Token().c_str());
  for (Bicho* bicho : mundo->Bichos())
    if (bicho->tipo == TipoBicho::CHUSMA && !IgualSinCaja(bicho->token, rescatado)) chusma.Anade(*bicho);
}

void ModoHuidaYAniquilacion::TrasCargar() {
  for (Grupo* grupo : Grupos()) grupo->Busca();
  for (Oleada& una : oleadas)
    for (Tanque& tanque : una.tanques) tanque.cual.Resuelve();
  chusma.Resuelve();
  restantes.Resuelve();
}

// --- From stage to stage. The new one is set before anybody hears of it. ---

void ModoHuidaYAniquilacion::AlEvento(EventoMision evento) {
  ReglasMision& reglas = mundo->Reglas();
  const bool aviso = evento == kEventoPrueba1;
  if (evento == kEventoPrueba4 && estado < Estado::Conseguida) return Consigue();
  if (estado == Estado::Ocupada) {
    const bool porRadio = evento == eventoRadio && cocoOido && curyOido;
    cocoOido |= evento == kEventoCoco;
    curyOido |= evento == kEventoCury;
    if (!porRadio && !(aviso && huidaConEvento)) return;
    if (reglas.AbreSecundaria()) {
      EmpiezaHuida();
      reglas.flags.Pon("FL_CHICHINABOS_CONSEGUIDOS", true);
      reglas.LanzaEvento(kEventoOcupantesHuyen);
    } else if (!reglas.finMision.MisionPerdida()) {
      Consigue();
    }
  } else if (estado == Estado::Preparada) {
    invasionPedida |= aviso || evento == eventoRadioAliado;
  } else if (estado == Estado::Conseguida && evento == kEventoTodosASalvo) {
    estado = Estado::Cumplida;
    reglas.flags.Pon(flagCumplida, true);
  }
}

void ModoHuidaYAniquilacion::Actualiza() {
  ReglasMision& reglas = mundo->Reglas();
  // More than the share have to be left; but as long as nobody has died nothing is lost.
  if (const int32_t vivos = chusma.CuentaVivos(false);
      vivos < chusma.Total() && vivos <= (int64_t{porcentajeChusma} * chusma.Total() + 99) / 100)
    reglas.flags.Pon(flagBajas, true);

  const auto hanLlegado = [](const Grupo& grupo, int zona) {
    return !grupo.Get() || grupo.Get()->miembros.TodosEnZona(zona);
  };
  switch (estado) {
    case Estado::Ocupada:
      if (huidaInmediata) EmpiezaHuida();
      break;
    case Estado::Huyendo:
      if (!hanLlegado(norte, zonaHuidaNorte) || !hanLlegado(sur, zonaHuidaSur)) break;
      estado = Estado::Preparada;
      reglas.LanzaEvento(kEventoOcupantesFuera);
      break;
    case Estado::Preparada:
      if (invasionPedida) EmpiezaInvasion();
      break;
    case Estado::Oleadas: SigueOleada(); break;
    case Estado::Restantes:
      if (restantes.CuentaVivos(true) <= maximoRestantes && !reglas.finMision.MisionPerdida()) Consigue();
      break;
    default: break;
  }
}

void ModoHuidaYAniquilacion::EmpiezaHuida() {
  ReglasMision& reglas = mundo->Reglas();
  estado = Estado::Huyendo;
  for (Bicho* bicho : mundo->Bichos()) {
    if (!EsOcupante(*bicho) || IgualSinCaja(bicho->token, "ALE_DURMIENDO_XX")) continue;
    const int32_t escenario = bicho->GetEscenario();
    if (reglas.zonas.BichoEnZona(bicho, zonaNorte) || escenario == escenarioNorte)
      mundo->Grupos().CambiaDeGrupo(*bicho, norte.nombre);
    else if (!reglas.zonas.BichoEnZona(bicho, zonaReserva) && escenario != escenarioQuieto)
      mundo->Grupos().CambiaDeGrupo(*bicho, sur.nombre);
  }
  reglas.LanzaEvento(eventoHuida);
}

void ModoHuidaYAniquilacion::EmpiezaInvasion() {
  mundo->Reglas().puntuacion.CierraCuenta();
  if (oleadas.empty()) return ReuneRestantes();
  mundo->Grupos().TrasladaMiembros(oleadas.front().grupo.nombre, norte.nombre);
  TocaMusica("INVASION");
  EmpiezaOleada(0);
}

void ModoHuidaYAniquilacion::EmpiezaOleada(size_t cual) {
  const Oleada& nueva = oleadas[cual];
  const GrupoScript* grupo = nueva.grupo.Get();
  const int64_t cuantos = grupo ? std::ssize(grupo->miembros.Todos()) : 0;
  estado = Estado::Oleadas;
  oleada = static_cast<uint32_t>(cual);
  ticksOleada = nueva.tiempo;
  supervivientes = static_cast<int32_t>((100 - nueva.porcentajeMuertos) * cuantos / 100);
  LanzaEvento(nueva.evento);
  for (const Tanque& tanque : nueva.tanques)
    if (tanque.retardo <= 0) LanzaEvento(tanque.evento);
}

void ModoHuidaYAniquilacion::SigueOleada() {
  Oleada& actual = oleadas[oleada];
  for (Tanque& tanque : actual.tanques)
    if (tanque.retardo > 0 && --tanque.retardo == 0) LanzaEvento(tanque.evento);
  if (estado != Estado::Oleadas) return;  // one of those has ended the mission
  if (ticksOleada > 0) --ticksOleada;

  const GrupoScript* grupo = actual.grupo.Get();
  const bool resiste = (grupo && grupo->miembros.CuentaEnCombateNoAmordazados() > supervivientes) ||
                       std::ranges::any_of(actual.tanques, &Tanque::EnJuego);
  if (resiste && ticksOleada != 0) return;
  if (oleada + 1 < oleadas.size())
    EmpiezaOleada(oleada + 1);
  else
    ReuneRestantes();
}

void ModoHuidaYAniquilacion::ReuneRestantes() {
  const ZonasMapa& zonas = mundo->Reglas().zonas;
  estado = Estado::Restantes;
  for (Bicho* bicho : mundo->Bichos())
    if (EsOcupante(*bicho) && !(bicho->estado & Bicho::kFueraDeJuego) && !EstaAmordazado(*bicho) &&
        bicho->GetEscenario() != escenarioQuieto && !zonas.BichoEnZona(bicho, zonaHuidaSur) &&
        !zonas.BichoEnZona(bicho, zonaReserva))
      restantes.Anade(*bicho);
}

void ModoHuidaYAniquilacion::Consigue() {
  estado = Estado::Conseguida;
  LanzaEvento(kEventoTodoConseguido);
}
