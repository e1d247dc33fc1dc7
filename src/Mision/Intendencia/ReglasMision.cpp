#include "Mision/Intendencia/ReglasMision.h"

#include <utility>

#include "Base/utils/Informe.h"
#include "Cosas/Armas/ComporObjetosMision.h"
#include "Cuerpo/Ruidos/GestorMusica.h"
#include "Jugador/Partida/Partida.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mision/Intendencia/ModoMision.h"
#include "Mision/Intendencia/ReglaDisparo.h"
#include "Mundo/Bicho/Avisos/Pantalla.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Caminos/RutaPredefinida.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using Elemento = const ElementoNotacion&;

// Entries are ( ( x y z scenario ) ACTIVAR flag ). A saved game has the changes already, but its rules have
// to fail where those of the new game did.
bool CambiaSectores(const ElementoNotacion* lista, bool partidaNueva) {
  for (Elemento cambio : Elementos(lista)) {
    const ElementoNotacion* lugar = cambio.GetHijoPorIndice(0);
    const Escenario* escenario = lugar ? mundo->BuscaEscenarioPorNombre(TextoEn(*lugar, 3)) : nullptr;
    if (!escenario) return false;
    Sector* sector = escenario->GetSectorBajoPunto(PuntoAlPrincipio(*lugar));
    const auto opcion = OpcionSectorPorNombre(TextoEn(cambio, 2));
    if (!partidaNueva || !sector || !opcion) continue;
    if (IgualSinCaja(TextoEn(cambio, 1), "ACTIVAR")) mundo->cambiosSectores.ActivaFlags(*sector, *opcion);
    if (IgualSinCaja(TextoEn(cambio, 1), "DESACTIVAR"))
      mundo->cambiosSectores.DesactivaFlags(*sector, *opcion);
  }
  return true;
}

const ElementoNotacion* Nieto(Elemento e, std::string_view hijo, std::string_view nieto) {
  return e.Tiene(hijo) ? e.GetHijo(hijo)->GetHijo(nieto) : nullptr;
}

// Those that don't read are left out.
template <class T>
void LeeCadaUna(const ElementoNotacion* lista, std::vector<T>& leidas) {
  for (Elemento e : Elementos(lista))
    if (!leidas.emplace_back().Lee(e)) leidas.pop_back();
}

// In spite of their names ANGULO_CAMARA is the tilt and ANGULO_INCLINACION the turn: missions are written so.
EventoInterludio LeeInterludio(Elemento e) {
  const ElementoNotacion* pos = e.GetHijo("POS_VENTANA");
  const auto grados = [&e](const char* clave) {
    return e.Tiene(clave) ? std::optional(e.GetReal(clave)) : std::nullopt;
  };
  return {LeeEvento(e, "EVENTO"),
          e.GetCadena("FICHERO_INTERLUDIO"),
          pos && pos->NumHijos() == 2 ? pos->ComoPuntoEntero2() : PuntoEntero2{},
          {mundo->IndiceEscenario(e.GetCadena("ESCENARIO")), e.GetVector3("POS_CAMARA"),
           e.GetEntero("CAMARA"), grados("ANGULO_CAMARA"), grados("ANGULO_INCLINACION")},
          e.GetReal("ZOOM")};
}

std::vector<int32_t> PiezasDelMundo() {
  std::vector<int32_t> numeros;
  for (const Bicho* bicho : mundo->Bichos())
    if (const auto* pieza = bicho->Datos<DatosChichinabo>()) numeros.push_back(pieza->id);
  return numeros;
}

}  // namespace

ReglasMision::ReglasMision() = default;
ReglasMision::~ReglasMision() = default;

// --- Reading ---

void ReglasMision::Lee(Elemento seccion, bool partidaNueva) {
  const std::string fallo(LeePartes(seccion, partidaNueva));
  activa = fallo.empty();
  if (!activa)
    return Informa(Gravedad::Error,
                   "INTENDENCIA: %s can't be read, so the mission runs without rules and can't end",
                   fallo.c_str());
  if (const std::string evento = seccion.GetCadena("EVENTO_CHEAT_FINAL"); evento.size() == 4)
    eventoFinTrampa = EventoDe(evento);
  darAlarmaAlVerAliado = seccion.GetBool("DAR_ALARMA_AL_VER_ALIADO");
}

// Each part names only those before it.
std::string_view ReglasMision::LeePartes(Elemento s, bool partidaNueva) {
  if (auto* e = s.GetHijo("FLAGS")) flags.Lee(*e);
  if (auto* e = s.GetHijo("VARIABLES")) variables.Lee(*e);
  if (!CambiaSectores(s.GetHijo("CAMBIOS_INICIALES_SECTORES"), partidaNueva))
    return "CAMBIOS_INICIALES_SECTORES";
  if (!zonas.Lee(s.GetHijo("ZONAS"))) return "ZONAS";
  if (auto* e = s.GetHijo("MODODEMO")) demo.Lee(*e);
  if (auto* e = s.GetHijo("FINMISION"))
    finMision.Lee(*e);
  else if (s.Tiene("INFOJUG") && !s.Tiene("LOCAL"))
    Informa(Gravedad::Aviso, "INTENDENCIA: without FINMISION the mission never ends");
  LeeCadaUna(Nieto(s, "ALARMAS", "LISTA_ALARMAS"), alarmas);
  if (auto* e = s.GetHijo("REACTS")) reaccionesRuido.Lee(*e);
  if (auto* e = s.GetHijo("INFOJUG"); e && !infoJug.Lee(*e, zonas)) return "INFOJUG";
  LeeCadaUna(s.GetHijo("LISTAS_BICHOS"), listas);
  LeeCadaUna(s.GetHijo("REGLAS"), reglas);
  if (!LeeModo(s.GetHijo("LOCAL"))) return "LOCAL";
  LeeCadaUna(Nieto(s, "BANCORUTAS", "RUTAS"), rutas);
  if (auto* e = s.GetHijo("EVENTOS"); e && !eventos.Lee(*e)) return "EVENTOS";
  puntuacion.Lee(s.GetHijo("SCORE"));
  for (Elemento e : Elementos(s.GetHijo("EVENTOS_INTERLUDIO"))) interludios.push_back(LeeInterludio(e));
  if (auto* e = s.GetHijo("GESTOR_CHICHINABOS")) chichinabos.Lee(*e, flags);
  return {};
}

void ModoMision::TocaMusica(std::string_view nombre) {
  if (partida) partida->Musica().TocaMusica(nombre);
}

bool ReglasMision::LeeModo(const ElementoNotacion* local) {
  modo = CreaModoMision(local ? local->GetCadena("MISION") : "");
  return !local || modo->Lee(*local);
}

// --- Saved games ---

void ReglasMision::Serializa(FlujoMemoria& flujo) {
  flujo.Elemento("mission rules");
  bool estabanActivas = activa;
  flujo.Campos(estabanActivas, primerTickHecho);
  if (estabanActivas != activa) flujo.Falla("the mission's rules have changed since");
  if (!activa || flujo.Fallo()) return;
  eventos.Serializa(flujo);
  puntuacion.Serializa(flujo);
  SerializaFilas(
      flujo, listas, [&](ListaBichosMision& lista) { lista.Serializa(flujo); }, true);
  SerializaFilas(
      flujo, reglas, [&](ReglaDisparo& regla) { regla.Serializa(flujo); }, true);
  flags.Serializa(flujo);
  variables.Serializa(flujo);
  demo.Serializa(flujo);
  finMision.Serializa(flujo);
  infoJug.Serializa(flujo);
  marcasZona.Serializa(flujo);
  SerializaFilas(flujo, alarmas, [&](SecuenciaLuces& alarma) { alarma.Serializa(flujo); });
  reaccionesRuido.Serializa(flujo);
  chichinabos.Serializa(flujo);
  modo->Serializa(flujo);
}

void ReglasMision::TrasCargar() {
  if (!activa) return;
  for (ListaBichosMision& lista : listas) lista.Resuelve();
  eventos.TrasCargar();
  modo->TrasCargar();
  finMision.Resuelve();
  for (ReglaDisparo& regla : reglas) regla.Inicia();
  for (SecuenciaLuces& alarma : alarmas) alarma.Resuelve();
}

// --- The tick ---

void ReglasMision::Inicia() {
  for (ListaBichosMision& lista : listas) lista.Inicia();
  for (ReglaDisparo& regla : reglas) regla.Inicia();
  finMision.Inicia();
  modo->Inicia();
  if (partida) chichinabos.Prepara(PiezasDelMundo(), partida->coleccionario);
  for (SecuenciaLuces& alarma : alarmas) alarma.Resuelve();
}

void ReglasMision::Actualiza() {
  if (!activa) return;
  if (!std::exchange(primerTickHecho, true)) Inicia();
  puntuacion.CuentaTick();
  finMision.Actualiza();
  for (ReglaDisparo& regla : reglas) regla.Comprueba();
  for (SecuenciaLuces& alarma : alarmas) alarma.Actualiza();
  modo->Actualiza();
  eventos.Actualiza();
  finMision.AnotaSiGana();
}

// --- Events ---

bool ReglasMision::LanzaEvento(EventoMision evento) {
  constexpr int kMaxAnidados = 16;  // listeners that answer each other's events would never stop
  if (!activa || eventosEnCurso == kMaxAnidados || !eventos.Admite(evento)) return false;
  ++eventosEnCurso;
  eventos.AvisaSuscritos(evento);
  mundo->Grupos().AlEvento(evento);
  AvisaPantallaEvento(evento);
  for (ReglaDisparo& regla : reglas) regla.NotificaEvento(evento);
  infoJug.AlEvento(evento, marcasZona);
  modo->AlEvento(evento);
  AvisaBriefings(evento);
  --eventosEnCurso;
  return true;
}

bool ReglasMision::SuscribeBichoAEvento(EventoMision evento, Bicho& bicho) {
  if (activa) eventos.Suscribe(evento, bicho);
  return activa;
}

bool LanzaEvento(EventoMision evento) {
  return evento != EventoMision::Ninguno && mundo->Reglas().LanzaEvento(evento);
}

bool SuscribeBichoAEvento(EventoMision evento, Bicho& bicho) {
  return evento != EventoMision::Ninguno && mundo->Reglas().SuscribeBichoAEvento(evento, bicho);
}

void SuscribeBichoAEvento(EventoMision evento, Ente& ente) {
  mundo->Reglas().SuscribeBichoAEvento(evento, ente);
}

void ReglasMision::BichoFueraDeJuego(const Bicho& bicho) {
  if (!activa) return;
  finMision.BichoFueraDeJuego(bicho);
  puntuacion.RegistraBaja(bicho);
  modo->AlBichoFueraDeJuego(bicho);
}

void ReglasMision::ObjetoCogido(const Bicho& objeto) {
  if (activa) modo->AlObjetoCogido(objeto);
}

void ReglasMision::PreguntaModoMision(const PosicionMundo& donde) {
  if (activa) modo->Pregunta(donde);
}

bool ReglasMision::TraeSoldadosA(std::string_view grupo) const { return modo && modo->TraeSoldadosA(grupo); }

void ReglasMision::RuidoOido(const EventoRuido& ruido) {
  if (activa) reaccionesRuido.RuidoOido(ruido);
}

// --- Finders ---

int32_t ReglasMision::IndiceLista(std::string_view nombre) const {
  const auto lista = std::ranges::find(listas, nombre, &ListaBichosMision::nombre);
  return lista == listas.end() ? -1 : static_cast<int32_t>(lista - listas.begin());
}

const ListaBichosMision* ReglasMision::GetLista(int32_t indice) const { return FilaEn(listas, indice); }

int32_t ReglasMision::IndiceAlarma(std::string_view nombre) const {
  return IndiceSinCaja(alarmas, nombre, &SecuenciaLuces::nombre);
}

SecuenciaLuces* ReglasMision::GetAlarma(int32_t indice) { return FilaEn(alarmas, indice); }

const EventoInterludio* ReglasMision::BuscaInterludio(EventoMision evento) const {
  const auto e = std::ranges::find(interludios, evento, &EventoInterludio::evento);
  return e == interludios.end() ? nullptr : &*e;
}

RutaPredefinida* ReglasMision::BuscaRutaPorNombre(std::string_view nombre) {
  const auto ruta = std::ranges::find_if(rutas, [=](const RutaPredefinida& r) { return r.nombre == nombre; });
  return ruta == rutas.end() ? nullptr : &*ruta;
}
