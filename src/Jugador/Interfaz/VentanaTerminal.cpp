#include "Jugador/Interfaz/VentanaTerminal.h"

#include <algorithm>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/TablaCadenas.h"
#include "Cuerpo/Animadores/IconosExpresion.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Interfaz/ObjetoInventarioTipo.h"
#include "Jugador/Partida/Partida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/MapeadorInput.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Fuente.h"
#include "Mundo/Bicho/Bicho.h"

namespace {

// It leaves the lower corners to the viewers' own buttons.
constexpr int kAncho = 576, kAlto = VentanaTerminal::kAlto;
constexpr int kLadoObjeto = 36, kLadoModo = 22;
constexpr Rect kSeleccion{12, 7, 100, 38}, kObjetos{126, 8, 360, kLadoObjeto};
constexpr PuntoEntero2 kModos{498, 3};
constexpr int kModosPorFila = 3;
constexpr std::string_view kMochila = "MOCHILA";

constexpr struct {
  OrdenJuego orden;
  std::string_view grafico, idAyuda;
} kBotonesModo[] = {{OrdenJuego::OJO, "OJO_P", "HOJO"},
                    {OrdenJuego::BRUJULA, "BRUJULA_P", "HBRU"},
                    {OrdenJuego::CAMARA, "CAMARA_P", "HCAM"},
                    {OrdenJuego::MAPA, "LIBRETA_P", "HMAP"},
                    {OrdenJuego::INTERROGACION, "PREGUNTA_P", "HINT"},
                    {OrdenJuego::AYUDA, "TECLAS_P", "HAYU"}};

std::string_view NombreOrden(OrdenJuego orden) { return kNombresOrdenes[static_cast<size_t>(orden)]; }

const ElementoNotacion* Item(const ElementoNotacion* e, std::initializer_list<int> camino) {
  for (const int i : camino) e = e ? e->GetHijoPorIndice(i) : nullptr;
  return e;
}

// "IT_PISTOLA_S" is "PISTOLA".
std::string_view SinAdornos(std::string_view elemento) {
  return elemento.starts_with("IT_") ? elemento.substr(3, elemento.size() - 5) : elemento;
}

// At a button's upper left corner, on a plate of its own. Several keys together would hide what the button
// shows: the line of advice has them.
void RotulaTecla(const AreaDibujo& area, const std::string& tecla) {
  const Fuente& letra = panel::LetraPequena();
  if (tecla.empty() || tecla.find('+') != tecla.npos || letra.AnchoTexto(tecla) >= area.Ancho() - 4) return;
  area.RellenaRect({1, 1, letra.AnchoTexto(tecla) + 4, letra.AltoLinea() + 1}, 0, kMitad);
  panel::Rotula(area, letra, 3, 2, panel::kElegido, tecla);
}

}  // namespace

VentanaTerminal::VentanaTerminal(InterfazJuego& i) : V_Ventana({}, panel::kNivel), interfaz(i) {
  visible = false;
  fondo = Carga(FicheroTerminal(), "FondoTerminal");
  for (const auto& modo : kBotonesModo)
    aspectos.push_back({std::string(NombreOrden(modo.orden)), Carga("BOTONES.GRL", modo.grafico),
                        std::string(modo.idAyuda)});
  aspectos.push_back({std::string(kMochila), Carga("BOTONES.GRL", kMochila), "HMOC"});
  LeeAspectos();
}

const Grafico* VentanaTerminal::Carga(const std::string& nombre, std::string_view grafico) {
  LibreriaGrafica* const libreria = banco.CargaLibreria("DATA\\INTERFAZ\\" + nombre);
  Grafico* const hallado = libreria ? libreria->BuscaGrafico(grafico) : nullptr;
  if (hallado) libreria->CalculaPaletas();
  return hallado;
}

// No mission fails for want of them: a button without a picture shows its name.
void VentanaTerminal::LeeAspectos() {
  const auto arbol = gestorNotacion->CargaFichero("DATA\\INTERFAZ\\INTERFAZ.MSB");
  if (!arbol) return;
  const ElementoNotacion *const graficos = arbol->Raiz().GetHijo("BOTONES"), *const duenos =
                                                                                 arbol->Raiz().GetHijo(
                                                                                     "DUENOS");
  const auto grafico = [&](std::string_view juego) -> const Grafico* {
    for (int i = 0; const ElementoNotacion* e = Item(graficos, {i}); ++i) {
      const ElementoNotacion* const info = e->GetHijo("INFOBOTON");
      if (Item(info, {1, 0, 0}) && Item(info, {0})->ComoTexto() == juego)
        return Carga(e->GetCadena("LIBRERIA"), Item(info, {1, 0, 0})->ComoTexto());
    }
    return nullptr;
  };
  for (const int lista : {1, 2, 3})
    for (int i = 0; const ElementoNotacion* boton = Item(duenos, {lista, i, 1}); ++i)
      aspectos.push_back({boton->GetCadena("ELEM"), grafico(boton->GetCadena("BMPS")),
                          boton->GetCadena("HTIP"), boton->GetCadena("JVKEY")});
}

const VentanaTerminal::Aspecto* VentanaTerminal::AspectoDe(const Boton& boton) const {
  const auto aspecto = std::ranges::find(aspectos, boton.elemento, &Aspecto::elemento);
  if (aspecto != aspectos.end()) return &*aspecto;
  // Items that share a command may share a look.
  const auto igual =
      boton.orden ? std::ranges::find(aspectos, NombreOrden(*boton.orden), &Aspecto::orden) : aspectos.end();
  return igual != aspectos.end() ? &*igual : nullptr;
}

void VentanaTerminal::Recoloca() {
  const Rect& pantalla = Padre()->GetRect();
  SetRect({(pantalla.ancho - kAncho) / 2, pantalla.alto - kAlto, kAncho, kAlto});
}

// --- Its buttons ---

std::vector<VentanaTerminal::Boton> VentanaTerminal::BotonesObjetos() const {
  std::vector<Boton> botones;
  const SubInterfaz* const actual = interfaz.GetPanelActual();
  // An ally's is looked into by whoever of the squad is beside him.
  if (actual && actual->GetBicho() && actual->GetBicho()->cuadriculaMochila && UsuarioDe(*actual->GetBicho()))
    botones.push_back({{}, kMochila, nullptr, {}});
  if (actual)
    for (const ObjetoInventarioTipo& tipo : actual->Tipos()) {
      const bool enMano = &tipo == actual->GetSeleccionado();
      if (enMano ||
          (tipo.oferta.cuando != ObjetoInventarioTipo::Oferta::Cuando::SinBoton && actual->Ofrece(tipo)))
        botones.push_back({{}, tipo.nombre, &tipo, tipo.orden, enMano});
    }
  // Other clothes bring other tools: these stand behind, or another button would slip under the pointer.
  std::ranges::stable_partition(
      botones, [](const Boton& b) { return !b.tipo || b.tipo->herramienta == Herramienta::Ninguna; });
  for (Boton& boton : botones)
    boton.conTecla = boton.orden && std::ranges::none_of(botones, [&](const Boton& otro) {
                       return otro.orden && gestorAplicacion->Mapeador().VaAntes(*otro.orden, *boton.orden);
                     });
  return botones;
}

static bool Falta(std::string_view elemento, const std::vector<VentanaTerminal::Boton>& botones) {
  return !std::ranges::count(botones, elemento, &VentanaTerminal::Boton::elemento);
}

// On its panel each thing keeps its place, for the player's hand knows it. What comes in place of another
// thing, such as the way back from it, stands where that was; anything else that is new comes last.
std::vector<std::string_view> VentanaTerminal::Puestos(const std::vector<Boton>& botones) const {
  const SubInterfaz* const actual = interfaz.GetPanelActual();
  if (!actual) return {};
  const FilaBotones& fila = actual->fila;
  std::vector<std::string_view> puestos = fila.puestos;
  for (size_t i = 0; i < botones.size(); ++i) {
    if (std::ranges::count(puestos, botones[i].elemento)) continue;
    const bool enSuLugar = i < fila.orden.size() && Falta(fila.orden[i], botones);
    const auto puesto = enSuLugar ? std::ranges::find(puestos, fila.orden[i]) : puestos.end();
    if (puesto != puestos.end())
      *puesto = botones[i].elemento;
    else
      puestos.push_back(botones[i].elemento);
  }
  return puestos;
}

// What is used up leaves its place free while the pointer is on the panel, and for a moment: a second click
// would hit the next thing there.
void VentanaTerminal::RevisaFila() {
  SubInterfaz* const actual = interfaz.GetPanelActual();
  const bool nuevo = std::exchange(mostrado, actual) != actual;
  if (!actual) return;
  FilaBotones& fila = actual->fila;
  const std::vector<Boton> botones = BotonesObjetos();
  std::vector<std::string_view> puestos = Puestos(botones);
  // What has taken another thing's place may lose it to the next in its turn.
  for (size_t i = 0; i < std::min(botones.size(), fila.orden.size()); ++i)
    if (Falta(fila.orden[i], botones) && !std::ranges::count(fila.puestos, botones[i].elemento))
      fila.orden[i] = botones[i].elemento;
  const int frames = puestos.size() > botones.size() ? fila.framesHueco + 1 : 0;
  const auto p = Raton();
  const bool encima = visible && p && Rect{0, 0, kAncho, kAlto}.Contiene(*p);
  if (nuevo || (!encima && frames > Partida::kTicksPorSegundo))
    std::erase_if(puestos, [&](std::string_view elemento) { return Falta(elemento, botones); });
  if (puestos.size() == botones.size()) {
    fila.orden.clear();
    for (const Boton& boton : botones) fila.orden.push_back(boton.elemento);
  }
  fila.puestos = std::move(puestos);
  fila.framesHueco = frames;
}

std::vector<VentanaTerminal::Boton> VentanaTerminal::Botones() const {
  std::vector<Boton> botones = BotonesObjetos();
  const std::vector<std::string_view> puestos = Puestos(botones);
  // More than there is room for overlap.
  const int cuantos = static_cast<int>(puestos.size());
  const int paso = std::min(kLadoObjeto + 4, (kObjetos.ancho - kLadoObjeto) / std::max(cuantos - 1, 1));
  for (Boton& boton : botones) {
    const auto i = static_cast<int>(std::ranges::find(puestos, boton.elemento) - puestos.begin());
    boton.rect = {kObjetos.x + i * paso, kObjetos.y, kLadoObjeto, kLadoObjeto};
  }

  for (int i = 0; const auto& modo : kBotonesModo) {
    const Rect r{kModos.x + i % kModosPorFila * (kLadoModo + 2),
                 kModos.y + i / kModosPorFila * (kLadoModo + 2), kLadoModo, kLadoModo};
    const bool encendido =
        (modo.orden == OrdenJuego::OJO && interfaz.GetModo() == InterfazJuego::Modo::Ojo) ||
        (modo.orden == OrdenJuego::CAMARA && interfaz.GetModo() == InterfazJuego::Modo::Camara) ||
        (modo.orden == OrdenJuego::INTERROGACION && interfaz.ExplicaElMundo());
    botones.push_back({r, NombreOrden(modo.orden), nullptr, modo.orden, encendido});
    ++i;
  }
  return botones;
}

std::optional<VentanaTerminal::Boton> VentanaTerminal::BotonEn(PuntoEntero2 p) const {
  std::optional<Boton> encima;
  for (const Boton& boton : Botones())
    if (boton.rect.Contiene(p)) encima = boton;
  return encima;
}

// Another press goes one further. On any other button a double click is one press: the second one would undo
// it, or hit what has moved there since.
static bool PasaAlSiguiente(const VentanaTerminal::Boton& boton) {
  return boton.tipo ? boton.tipo->EsDeInterfaz() : boton.orden == OrdenJuego::BRUJULA;
}

void VentanaTerminal::ProcesaRaton(const EventoInput& e) {
  if (e.tipo != TipoInput::IzquierdoPulsado && e.tipo != TipoInput::IzquierdoDoble) return;
  const std::optional<Boton> boton = BotonEn({e.x, e.y});
  if (!boton || (e.tipo == TipoInput::IzquierdoDoble && !PasaAlSiguiente(*boton))) return;
  if (boton->elemento == kMochila)
    interfaz.AbreInventario();
  else if (!boton->tipo || boton->tipo->EsDeInterfaz())
    interfaz.ProcesaOrden(*boton->orden);
  else if (boton->encendido)
    interfaz.GetPanelActual()->Deselecciona();
  else
    interfaz.GetPanelActual()->Selecciona(*boton->tipo);
}

std::string VentanaTerminal::Rotulo(const Boton& boton) const {
  const Aspecto* const aspecto = AspectoDe(boton);
  return tablaCadenas->GetTextoO(aspecto ? aspecto->idAyuda : "", SinAdornos(boton.elemento));
}

std::string VentanaTerminal::Explica(const Boton& boton) const {
  return boton.orden && boton.conTecla ? panel::ConTeclas(Rotulo(boton), *boton.orden) : Rotulo(boton);
}

// Also while the question mark or a pause keeps the mouse's events from it.
std::optional<PuntoEntero2> VentanaTerminal::Raton() const {
  const auto p = dispositivoRaton->Puntero();
  return p ? std::optional(PuntoEntero2{p->x - Origen().x, p->y - Origen().y}) : std::nullopt;
}

std::optional<VentanaTerminal::Boton> VentanaTerminal::BotonBajoPuntero() const {
  const auto p = Raton();
  return p ? BotonEn(*p) : std::nullopt;
}

std::string VentanaTerminal::GetTexto() const {
  const std::optional<Boton> boton = BotonBajoPuntero();
  if (!boton) return {};
  const std::string_view tema = boton->tipo ? BuscaTextoBoton(boton->tipo->codigo) : "";
  return std::string(tema.empty() ? SinAdornos(boton->elemento) : tema);
}

// --- Drawing ---

void VentanaTerminal::Pinta(const AreaDibujo& areaPadre) {
  const AreaDibujo area = SuParte(areaPadre);
  if (fondo)
    area.PintaGrafico(0, 0, fondo);
  else
    area.RellenaRect({0, 0, kAncho, kAlto}, panel::kFondo);
  PintaSeleccion(area.Parte(kSeleccion));
  for (const Boton& boton : Botones()) PintaBoton(area.Parte(boton.rect), boton);
  const bool jugando = !dispositivoRaton->Reproductor();
  if (jugando && (configuracion->tooltip || interfaz.ExplicaElMundo())) PintaConsejo(areaPadre);
}

void VentanaTerminal::PintaSeleccion(const AreaDibujo& area) const {
  const std::vector<Bicho*> seleccion = interfaz.GetSeleccion();
  if (seleccion.empty()) return;
  const int cuantos = static_cast<int>(seleccion.size()), ancho = (area.Ancho() + 2) / cuantos;
  const std::string nombre =
      cuantos == 1 ? panel::Nombre(*seleccion[0])
                   : tablaCadenas->GetTextoO("CGRU", "Group") + " (" + std::to_string(cuantos) + ")";
  panel::Rotula(area, panel::Letra(), 1, 2, panel::kTexto, nombre);
  for (int i = 0; i < cuantos; ++i)
    panel::PintaVida(area, {i * ancho, 24, ancho - 2, 8}, *seleccion[static_cast<size_t>(i)]);
  if (cuantos > 1) return;

  // Whichever of air, grip and warmth is running out.
  const EstadoPersonaje& estado = *seleccion[0]->personaje;
  for (const float reserva : {estado.aire, estado.agarre, estado.calor})
    if (reserva > 0 && reserva < 100)
      panel::PintaBarra(area, {0, 33, ancho - 2, 5}, reserva, Color565(96, 156, 208));
}

void VentanaTerminal::PintaBoton(const AreaDibujo& area, const Boton& boton) const {
  const Fuente& letra = panel::LetraPequena();
  const Rect todo{0, 0, area.Ancho(), area.Alto()};
  if (const Aspecto* const aspecto = AspectoDe(boton); aspecto && aspecto->grafico) {
    area.PintaGrafico(0, 0, aspecto->grafico);
  } else {
    area.RellenaRect(todo, panel::kFondo);
    area.Marco(todo, panel::kBorde);
    panel::Rotula(area, letra, 2, (todo.alto - letra.AltoLinea()) / 2, panel::kTexto,
                  SinAdornos(boton.elemento));
  }
  if (const auto p = Raton(); p && boton.rect.Contiene(*p))
    area.RellenaRect(todo, Color565(32, 32, 24), kSuma);
  if (boton.encendido) {
    area.RellenaRect(todo, Color565(64, 40, 0), kSuma);
    area.MarcoGrueso(todo, panel::kElegido, 2);
  }
  if (!boton.tipo) return;

  if (boton.conTecla) RotulaTecla(area, gestorAplicacion->Mapeador().TextoLegible(*boton.orden));
  const Bicho* const bicho = interfaz.GetPanelActual()->GetBicho();
  if (const auto cuenta = bicho ? boton.tipo->Cuenta(*bicho) : std::nullopt) {
    const std::string texto = std::to_string(*cuenta);
    panel::Rotula(area, letra, todo.ancho - 3 - letra.AnchoTexto(texto), todo.alto - 1 - letra.AltoLinea(),
                  panel::kTexto, texto);
  }
}

// It lies over the world, which still takes the clicks there. A help text by the pointer would hide buttons.
void VentanaTerminal::PintaConsejo(const AreaDibujo& areaPadre) const {
  const std::optional<Boton> boton = BotonBajoPuntero();
  std::string texto = boton ? Explica(*boton) : std::string();
  if (texto.empty()) texto = interfaz.Consejo();
  if (texto.empty()) return;
  const Fuente& letra = panel::LetraConsejo();
  const int ancho = letra.AnchoTexto(texto) + 16, alto = letra.AltoLinea() + 5;
  const Rect r{rect.x + (rect.ancho - ancho) / 2, rect.y - alto - 2, ancho, alto};
  areaPadre.RellenaRect(r, 0, kMitad);
  panel::Rotula(areaPadre, letra, r.x + 8, r.y + 3, panel::kTexto, texto);
}
