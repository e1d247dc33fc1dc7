#include "Jugador/Visores/GestorDrama.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Escena/LugarDePaso.h"
#include "Jugador/Interfaz/EncuadreVisor.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Mundo/Bicho/Avisos/Pantalla.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Suelo/FormaSimple.h"

namespace {

using mates::DeGrados;

VistaDramatica Elevada(VistaDramatica vista, float altura) {
  vista.lugar.punto.z += altura;
  return vista;
}

// From above through a hatch; through all else at the height of the eyes, the way that the opening leads.
std::optional<VistaDramatica> PlanoDeObjeto(const Bicho& personaje, const Bicho& objeto, bool prismaticos) {
  constexpr float kAltura = 60;
  const std::optional<LugarDePaso> paso = LugarTras(objeto);
  if (!paso) return std::nullopt;
  if (const auto* acceso = objeto.Datos<DatosAccesoEscala>()) {
    const auto* escala = acceso->escala ? acceso->escala->Datos<DatosEscala>() : nullptr;
    return Elevada({paso->lugar, paso->angulo + DeGrados(90), DeGrados(90)}, escala ? escala->altura : 0);
  }
  if (prismaticos && objeto.tipo == TipoBicho::VENTANA) {
    const Angulo giro = paso->angulo + (personaje.GetAngulo() - objeto.GetAngulo()) + DeGrados(90);
    return Elevada({paso->lugar, giro, DeGrados(5)}, kAltura);
  }
  return Elevada({paso->lugar, paso->angulo + DeGrados(270), DeGrados(10)}, kAltura);
}

VistaDramatica PlanoDePersonaje(const Bicho& personaje) {
  const PosicionMundo& lugar = (personaje.GetPortador() ? *personaje.GetPortador() : personaje).GetLugar();
  AngulosCamara a{personaje.GetAngulo() + DeGrados(90), DeGrados(45)};
  if (lugar.sector)
    a = ConCamaraSubjetiva(lugar) ? BuscaAnguloVisorBarrido(lugar, a) : BuscaAnguloVisorPredefinido(lugar, a);
  return {lugar, a.giro, a.inclinacion};
}

CamaraVisor::Lugar ComoLugar(const VistaDramatica& vista) {
  CamaraVisor::Lugar lugar = LugarDeCamara(vista.lugar, {vista.giro, vista.inclinacion});
  if (vista.zoom > 0) lugar.zoom = vista.zoom;
  return lugar;
}

}  // namespace

// --- The queue ---

GestorDrama::Evento GestorDrama::Nuevo(Bicho& personaje, TipoDrama tipo, std::optional<int32_t> ticks) {
  Evento e;
  e.tipo = tipo;
  e.id = siguienteId;
  e.bicho = &personaje;
  if (ticks) e.hasta = partida->GetTick() + *ticks;
  siguienteId = siguienteId % std::numeric_limits<int32_t>::max() + 1;
  return e;
}

bool GestorDrama::EsDelPanelActivo(const Evento& e) const {
  const SubInterfaz* const panel = ventanas.Interfaz().GetPanelActual();
  return e.tipo != TipoDrama::Posicion && e.bicho && panel && panel->GetBicho() == e.bicho;
}

void GestorDrama::NotificaEvento(Bicho& personaje, TipoDrama tipo, Bicho* dato,
                                 std::optional<int32_t> ticks) {
  std::erase_if(cola,
                [&](const Evento& e) { return e.bicho == &personaje && e.tipo != TipoDrama::Posicion; });
  Evento e = Nuevo(personaje, tipo, ticks);
  e.dato = dato;
  if (e.DeObjeto() && !ventanas.Interfaz().BuscaPanelDeBicho(personaje)) return;
  if (e.DeObjeto() && !cola.empty() && EsDelPanelActivo(cola.front()))
    cola.push_back(e);
  else
    cola.push_front(e);
}

void GestorDrama::NotificaEventoPos(Bicho& personaje, const VistaDramatica& vista, int32_t ticks) {
  std::erase_if(cola, [&](const Evento& e) { return e.bicho == &personaje && e.hasta; });
  cola.push_front(Nuevo(personaje, TipoDrama::Posicion, ticks));
  cola.front().vista = vista;
}

void GestorDrama::CancelaEvento(const Bicho& personaje) {
  std::erase_if(cola, [&](const Evento& e) { return e.bicho == &personaje && !e.hasta; });
}

void GestorDrama::AdelantaEvento(const Bicho& personaje) {
  std::stable_partition(cola.begin(), cola.end(),
                        [&](const Evento& e) { return e.bicho == &personaje && e.DeObjeto(); });
}

bool GestorDrama::TieneAnuncio(const Bicho& personaje) const {
  return std::ranges::any_of(cola, [&](const Evento& e) { return e.bicho == &personaje && e.hasta; });
}

// An announcement outlives its character: it may be his death that it shows.
bool GestorDrama::Evento::HaAcabado() const {
  if (tipo != TipoDrama::Posicion && !bicho) return true;
  if (hasta) return partida->GetTick() >= *hasta;
  return !dato || !bicho || (bicho->estado & Bicho::kFueraDeJuego);
}

// --- The shots ---

std::optional<VistaDramatica> GestorDrama::Plano(const Evento& e) {
  constexpr float kAlturaDoble = 25;
  std::optional<VistaDramatica> plano;
  const auto desde = [&e](const PosicionMundo& lugar) {
    return VistaDramatica{lugar, e.vista.giro, e.vista.inclinacion};
  };
  if (e.tipo == TipoDrama::Posicion) {
    plano = e.vista;
  } else if (e.tipo == TipoDrama::Personaje) {
    plano = PlanoDePersonaje(*e.bicho);
  } else if (!e.dato) {
    return std::nullopt;
  } else if (e.tipo == TipoDrama::PrismaticosASoldado) {
    const Bicho* const vehiculo = e.dato->GetSector() ? nullptr : e.dato->GetTransporte();
    plano = Elevada(desde((vehiculo ? *vehiculo : *e.dato).GetLugar()),
                    e.dato->forma ? e.dato->forma->altura : 0);
  } else if (e.tipo == TipoDrama::PrismaticosADoble) {
    if (e.dato->dummy) plano = Elevada(desde(e.dato->dummy->GetLugar()), kAlturaDoble);
  } else if ((plano = PlanoDeObjeto(*e.bicho, *e.dato, e.tipo == TipoDrama::PrismaticosEnVentana))) {
    plano->giro += e.vista.giro;
    plano->inclinacion += e.vista.inclinacion;
  }
  return plano && plano->lugar.sector ? plano : std::nullopt;
}

void GestorDrama::Abre(Evento& e) {
  GestorVisores& visores = ventanas.Visores();
  if (e.DeSoldado() && visores.Activo()) {
    const AngulosCamara a = visores.Activo()->camara.GetAngulos();
    e.vista.giro = a.giro;
    e.vista.inclinacion = a.inclinacion;
  }
  const std::optional<VistaDramatica> plano = Plano(e);
  if (!plano) return;
  if (!visores.AbreDrama({.lugar = ComoLugar(*plano), .conBotones = false})) return;
  const bool prismaticos = e.DeSoldado() || e.tipo == TipoDrama::PrismaticosEnVentana;
  visores.GetDrama()->mira.PonTipo(prismaticos ? MiraVisor::Tipo::Prismaticos : MiraVisor::Tipo::Ninguna);
  mostrado = e.id;
  tipoMostrado = e.tipo;
}

void GestorDrama::Cierra() {
  if (std::exchange(mostrado, -1) >= 0) ventanas.Visores().CierraDrama();
}

void GestorDrama::MuestraInfo(Bicho* soldado) {
  const VentanaVisor* const visor = ventanas.Visores().GetDrama();
  if (!visor) soldado = nullptr;
  if (Bicho* const antes = ventanaInfo.GetBicho(); antes && antes != soldado)
    antes->QuitaResaltado(Bicho::kResalteSeleccionado);
  ventanaInfo.PonBicho(soldado);
  if (!soldado) return ventanas.Raiz().QuitaHija(ventanaInfo);
  soldado->ActivaResaltado(Bicho::kResalteSeleccionado);
  const Rect& r = visor->GetRect();
  ventanaInfo.Coloca({r.x - 1, r.y + r.alto + 2});
  if (!ventanaInfo.Padre()) ventanas.Raiz().AnadeHija(ventanaInfo);
}

void GestorDrama::Actualiza() {
  std::erase_if(cola, [](const Evento& e) { return e.HaAcabado(); });
  const bool puede = !cola.empty() && !HayBriefing();
  if (!puede || cola.front().id != mostrado) {
    Cierra();
    if (puede) Abre(cola.front());
  } else if (const Evento& e = cola.front(); e.DeObjeto() || e.DeSoldado()) {
    if (const auto plano = Plano(e)) ventanas.Visores().MueveDrama(ComoLugar(*plano), false);
  }
  MuestraInfo(mostrado >= 0 && cola.front().DeSoldado() ? cola.front().dato : Ref<Bicho>());
}

// --- The pointer ---

GestorDrama::Puntero GestorDrama::GetPuntero() const {
  if ((controlPersonajes && controlPersonajes->enRed) || cola.empty() || !ventanas.Visores().GetDrama())
    return Puntero::Libre;
  const Evento& e = cola.front();
  if (e.id != mostrado || !e.DeObjeto() || !EsDelPanelActivo(e)) return Puntero::Libre;
  return e.tipo == TipoDrama::Apuntando ? Puntero::Apunta : Puntero::Mira;
}

// No farther than the opening lets one see, and never from under the ground.
void GestorDrama::Mira(int dx, int dy) {
  if (GetPuntero() != Puntero::Mira) return;
  const auto gira = [](Angulo& a, int pixels, double menor, double mayor) {
    constexpr double kGradosPorPixel = 0.2;
    const double grados = static_cast<int32_t>(a) / mates::kUnidadesPorGrado + pixels * kGradosPorPixel;
    if (pixels != 0) a = DeGrados(std::clamp(grados, menor, mayor));
  };
  gira(cola.front().vista.giro, -dx, -90, 90);
  gira(cola.front().vista.inclinacion, dy, 0, 45);
}

// --- Saved games. The viewer is saved with the others. ---

void GestorDrama::Evento::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, tipo, TipoDrama::Posicion, "a dramatic shot");
  SerializaRef(flujo, bicho);
  SerializaRef(flujo, dato);
  ::Serializa(flujo, vista.lugar);
  flujo.Campos(id, hasta, vista.giro, vista.inclinacion, vista.zoom);
  if (id < 0 || !std::isfinite(vista.zoom)) flujo.Falla("a dramatic shot is damaged");
}

void GestorDrama::Serializa(FlujoMemoria& flujo) {
  flujo.Etiqueta("GEST");
  cola.resize(flujo.Cuenta(cola.size(), sizeof(int32_t)));
  for (Evento& e : cola) e.Serializa(flujo);
  flujo.Campos(siguienteId, mostrado);
  SerializaIndice(flujo, tipoMostrado, TipoDrama::Posicion, "a dramatic shot");
  if (siguienteId < 0) flujo.Falla("a dramatic shot is damaged");
}
