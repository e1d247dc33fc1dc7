#include "Mision/Intendencia/Condiciones.h"

#include <array>
#include <utility>

#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

bool LeeLista(const ElementoNotacion& e, std::string_view clave, int32_t& lista) {
  const std::string nombre = e.GetCadena(clave);
  lista = mundo->Reglas().IndiceLista(nombre);
  AvisaSiFalta(lista >= 0, "REGLAS", "list of entities", nombre);
  return lista >= 0;
}

bool LeeZona(const ElementoNotacion& e, int32_t& zona) {
  const std::string nombre = e.GetCadena("ZONA");
  zona = mundo->Reglas().zonas.IndicePorNombre(nombre);
  AvisaSiFalta(zona >= 0, "REGLAS", "zone", nombre);
  return zona >= 0;
}

bool LeeBicho(const ElementoNotacion& e, std::string_view clave, ReferenciaBicho& bicho) {
  bicho = ReferenciaBicho(e.GetCadena(clave));
  return e.Tiene(clave);
}

}  // namespace

bool SujetoCondicion::Lee(const ElementoNotacion& e, std::string_view claveLista,
                          std::string_view claveBicho) {
  return e.Tiene(claveLista) ? LeeLista(e, claveLista, lista) : LeeBicho(e, claveBicho, bicho);
}

void SujetoCondicion::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(lista);
  bicho.Serializa(flujo);
}

bool SujetoCondicion::Cumplen(bool todos, auto cumple) const {
  if (const ListaBichosMision* l = mundo->Reglas().GetLista(lista)) return l->Cumplen(todos, cumple);
  return bicho.Get() && cumple(*bicho.Get());
}

// --- The dead ---

bool CondBichoMuerto::LeeClaves(const ElementoNotacion& e) {
  amordazadoEsMuerto = e.GetBool("AMORDAZADO_ES_MUERTO");
  return LeeBicho(e, "BICHO", bicho);
}

void CondBichoMuerto::SerializaClaves(FlujoMemoria& flujo) {
  bicho.Serializa(flujo);
  flujo.Campo(amordazadoEsMuerto);
}

bool CondBichoMuerto::Evalua() {
  const Bicho* b = bicho.Get();
  return b && ((b->estado & Bicho::kMuerto) || (amordazadoEsMuerto && EstaAmordazado(*b)));
}

bool CondBichosMuertos::LeeClaves(const ElementoNotacion& e) {
  cantidad = e.GetEntero("CANTIDAD", -1);
  porcentaje = e.GetReal("PORCENTAJE", 100);
  incapacitadosSonMuertos = e.GetBool("INCAPACITADOS_SON_MUERTOS");
  return LeeLista(e, "BICHOS", lista) && !(cantidad != -1 && e.GetReal("PORCENTAJE", -1) != -1);
}

void CondBichosMuertos::SerializaClaves(FlujoMemoria& flujo) {
  flujo.Campos(lista, cantidad, porcentaje, incapacitadosSonMuertos);
}

bool CondBichosMuertos::Evalua() {
  const ListaBichosMision* l = mundo->Reglas().GetLista(lista);
  if (!l) return false;
  const int32_t muertos = l->Total() - l->CuentaVivos(incapacitadosSonMuertos);
  if (cantidad != -1) return muertos >= cantidad;
  // The share, rounded down, but not to nobody.
  const double parte = double{porcentaje < 0 ? 100 : porcentaje} * l->Total() / 100;
  return muertos + 1 > parte && muertos >= std::min(parte, 1.0);
}

// --- Flags and infos ---

bool CondFlagIntendencia::LeeClaves(const ElementoNotacion& e) {
  valor = e.GetBool("VALORQUEMEACTIVA", true);
  return (flag = mundo->Reglas().flags.Indice(e.GetCadena("NOMBREFLAG"), "REGLAS")) >= 0;
}

void CondFlagIntendencia::SerializaClaves(FlujoMemoria& flujo) { flujo.Campos(flag, valor); }

bool CondFlagIntendencia::Evalua() { return mundo->Reglas().flags.Valor(flag) == valor; }

bool CondInfoJug::LeeClaves(const ElementoNotacion& e) {
  constexpr std::array<std::string_view, 3> kEstados{"CONSEGUIDO", "NO_CONSEGUIDO", "VISIBLE"};
  info = mundo->Reglas().infoJug.IndiceInfo(e.GetCadena("INFOJUG"), "REGLAS");
  estado = Estado{IndiceSinCaja(kEstados, e.GetCadena("ESTADO"))};
  AvisaSiFalta(FilaEn(kEstados, static_cast<int32_t>(estado)), "CondInfoJug", "ESTADO",
               e.GetCadena("ESTADO"));
  return true;
}

void CondInfoJug::SerializaClaves(FlujoMemoria& flujo) { flujo.Campos(info, estado); }

bool CondInfoJug::Evalua() {
  const auto infos = mundo->Reglas().infoJug.Infos();
  const InfoJug* i = FilaEn(infos, info);
  switch (estado) {
    case Estado::Conseguido: return i && i->conseguido;
    case Estado::NoConseguido: return !i || !i->conseguido;
    case Estado::Visible: return i && i->visible;
  }
  return false;
}

bool CondMisionNoAbortada::Evalua() { return !mundo->Reglas().finMision.MisionPerdida(); }

// --- Zones ---

bool CondZonaConSoldados::LeeClaves(const ElementoNotacion& e) {
  alemanes = IgualSinCaja(e.GetCadena("BANDO"), "ALEMANES");
  return LeeZona(e, zona);
}

void CondZonaConSoldados::SerializaClaves(FlujoMemoria& flujo) { flujo.Campos(zona, alemanes); }

bool CondZonaConSoldados::Evalua() {
  return alemanes ? mundo->Reglas().zonas.HayAlemanes(zona) : mundo->Reglas().zonas.HayAliados(zona);
}

bool CondBichoEnZona::LeeClaves(const ElementoNotacion& e) {
  return LeeBicho(e, "BICHO", bicho) && LeeZona(e, zona);
}

void CondBichoEnZona::SerializaClaves(FlujoMemoria& flujo) {
  bicho.Serializa(flujo);
  flujo.Campo(zona);
}

bool CondBichoEnZona::Evalua() { return mundo->Reglas().zonas.BichoEnZona(bicho.Get(), zona); }

bool CondBichosEnZona::LeeClaves(const ElementoNotacion& e) {
  soloVivos = e.GetBool("SOLO_VIVOS");
  todos = e.GetBool("NECESARIO_TODOS", true);
  return LeeLista(e, "BICHOS", lista) && LeeZona(e, zona);
}

void CondBichosEnZona::SerializaClaves(FlujoMemoria& flujo) { flujo.Campos(lista, zona, soloVivos, todos); }

bool CondBichosEnZona::Evalua() {
  const ListaBichosMision* l = mundo->Reglas().GetLista(lista);
  return l && l->Cumplen(todos, [this](const Bicho& b) {
    const bool noCuenta = soloVivos && (b.estado & Bicho::kFueraDeJuego);
    return noCuenta ? todos : mundo->Reglas().zonas.BichoEnZona(&b, zona);
  });
}

// --- Events ---

bool CondEvento::LeeClaves(const ElementoNotacion& e) {
  hastaPrimerTrue = !IgualSinCaja(e.GetCadena("CUANDOCOMPROBAR"), "SIEMPRE");
  evento = LeeEvento(e, "EVENTO");
  if (e.Tiene("VARCONT")) variable = mundo->Reglas().variables.Indice(e.GetCadena("VARCONT"));
  AvisaSiFalta(variable >= 0, "REGLAS", "variable", e.GetCadena("VARCONT"));
  minimo = static_cast<uint32_t>(e.GetEntero("NUM_MINIMO", 1));
  return minimo != 0;
}

void CondEvento::SerializaClaves(FlujoMemoria& flujo) {
  flujo.Campos(evento, visto, variable, minimo, recibidos);
}

void CondEvento::RecibeEvento(EventoMision cual) {
  if (cual != evento) return;
  visto = true;
  mundo->Reglas().variables.PonEntero(variable, static_cast<int32_t>(++recibidos));
}

bool CondEvento::Evalua() { return (std::exchange(visto, false) || hastaPrimerTrue) && recibidos >= minimo; }

bool CondListaEventos::LeeClaves(const ElementoNotacion& e) {
  todos = e.GetBool("NECESARIOS_TODOS");
  for (const ElementoNotacion& evento : Elementos(e.GetHijo("EVENTOS")))
    esperados.push_back({EventoDe(evento.ComoTexto())});
  return true;
}

void CondListaEventos::SerializaClaves(FlujoMemoria& flujo) {
  flujo.Campos(visto, todos);
  esperados.resize(flujo.Cuenta(esperados.size(), sizeof(uint32_t)));
  for (Esperado& e : esperados) flujo.Campos(e.evento, e.llegado);
}

void CondListaEventos::RecibeEvento(EventoMision cual) {
  for (Esperado& e : esperados)
    if (e.evento == cual) e.llegado = visto = true;
}

bool CondListaEventos::Evalua() {
  return std::exchange(visto, false) && (!todos || std::ranges::all_of(esperados, &Esperado::llegado));
}

// --- Who holds whom ---

bool CondBichosEnBichos::LeeClaves(const ElementoNotacion& e) {
  todos = e.GetBool("NECESARIO_TODOS");
  return contenidos.Lee(e, "BICHOS", "BICHO") &&
         contenedores.Lee(e, "BICHOS_CONTENEDORES", "BICHO_CONTENEDOR");
}

void CondBichosEnBichos::SerializaClaves(FlujoMemoria& flujo) {
  contenidos.Serializa(flujo);
  contenedores.Serializa(flujo);
  flujo.Campo(todos);
}

bool CondBichosEnBichos::Evalua() {
  return contenidos.Cumplen(todos, [this](const Bicho& b) {
    return contenedores.Cumplen(false,
                                [&b](const Bicho& contenedor) { return EstaDentroDe(b, &contenedor); });
  });
}

bool CondTipoBichoEnBichos::LeeClaves(const ElementoNotacion& e) {
  todos = e.GetBool("NECESARIO_TODOS");
  const auto cual = TipoBichoPorNombre(e.GetCadena("TIPO_BICHO"));
  AvisaSiFalta(cual.has_value(), "REGLAS", "kind of entity", e.GetCadena("TIPO_BICHO"));
  if (cual) tipo = *cual;
  return cual && (e.GetBool("DONDE_SEA") || portadores.Lee(e, "BICHOS", "BICHO"));
}

void CondTipoBichoEnBichos::SerializaClaves(FlujoMemoria& flujo) {
  portadores.Serializa(flujo);
  flujo.Campos(todos, tipo);
}

bool CondTipoBichoEnBichos::Evalua() {
  if (portadores.Nadie())
    return std::ranges::any_of(mundo->Bichos(), [this](const Bicho* b) { return b->tipo == tipo; });
  return portadores.Cumplen(todos, [this](const Bicho& b) { return b.TieneObjetoDeTipo(tipo); });
}

bool CondBichoVacio::LeeClaves(const ElementoNotacion& e) { return LeeBicho(e, "BICHO", bicho); }

void CondBichoVacio::SerializaClaves(FlujoMemoria& flujo) { bicho.Serializa(flujo); }

bool CondBichoVacio::Evalua() {
  const Bicho* b = bicho.Get();
  if (!b || b->NumObjetosLlevados() > 0) return false;
  for (const Bicho* otro : mundo->Bichos())
    if (otro->GetTransporte() == b) return false;
  return true;
}

void CondBichosVivosGS::Inicia() {
  AvisaSiFalta(mundo->Grupos().BuscaGrupo(grupo), "REGLAS", "script group", grupo);
}

bool CondBichosVivosGS::LeeClaves(const ElementoNotacion& e) {
  grupo = e.GetNombre32("GRUPO_SCRIPT");
  cantidad = e.GetEntero("CANTIDAD");
  amordazadosSonMuertos = e.GetBool("AMORDAZADOS_SON_MUERTOS");
  return !grupo.Vacio();
}

void CondBichosVivosGS::SerializaClaves(FlujoMemoria& flujo) {
  flujo.Nombre(grupo);
  flujo.Campos(cantidad, amordazadosSonMuertos);
}

bool CondBichosVivosGS::Evalua() {
  const GrupoScript* g = mundo->Grupos().BuscaGrupo(grupo);
  return g && (amordazadosSonMuertos ? g->miembros.CuentaEnCombateNoAmordazados()
                                     : g->miembros.CuentaEnCombate()) <= cantidad;
}

bool CondLineaVisibilidad::LeeClaves(const ElementoNotacion& e) {
  const Escenario* escenario = mundo->BuscaEscenarioPorNombre(e.GetCadena("ESC"));
  const auto lee = [&](std::string_view clave, PosicionMundo& lugar) {
    if (!escenario || !e.Tiene(clave) || e.GetHijo(clave)->NumHijos() != 3) return false;
    lugar.punto = e.GetVector3(clave);
    lugar.sector = escenario->GetSectorBajoPunto(lugar.punto);
    return lugar.sector != nullptr;
  };
  return lee("POS1", desde) && lee("POS2", hasta);
}

void CondLineaVisibilidad::SerializaClaves(FlujoMemoria& flujo) {
  ::Serializa(flujo, desde);
  ::Serializa(flujo, hasta);
}

bool CondLineaVisibilidad::Evalua() { return LineaDeVisionLibre(desde, hasta.punto); }
