#include "Jugador/Menus/VentanaMenu.h"

#include <algorithm>
#include <utility>

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Jugador/Menus/PantallaConMenu.h"
#include "Medios/LibreriaGrafica/TextoPartido.h"

namespace {

constexpr Rect kTitulo = {44, 78, 560, 26};
constexpr int kArriba = 120, kAbajo = 428, kMargen = 14;
constexpr Rect kNota = {44, 444, 560, 20};
// At a row's right end, where its value stands between two arrows.
constexpr int kAnchoValor = 170, kAnchoFlecha = 24;

constexpr FilaMenu kVuelta = {.texto = {"F040", "Back"},
                              .elige = [](PantallaConMenu& p, int) { p.Vuelve(); }};

bool SeElige(const FilaMenu& f) { return f.abre || f.ajuste || f.escribe || f.elige; }

std::string Texto(const FilaMenu& f) { return Traduce(f.abre ? f.abre->titulo : f.texto); }

}  // namespace

void VentanaMenu::Muestra(const TablaMenu& t, bool conVuelta, int conFoco) {
  tabla = &t;
  vuelta = conVuelta;
  foco = -1;
  primero = 0;
  Refresca();
  PonFoco(conFoco >= 0 ? conFoco : MejorFoco());
  elegido = conFoco >= 0;
}

int VentanaMenu::MejorFoco() const {
  const auto valor = [](const Renglon& r) {
    return r.datos.activa ? 1 + (r.fila->entradas != nullptr) + r.datos.marcada : 0;
  };
  return static_cast<int>(std::ranges::max_element(renglones, {}, valor) - renglones.begin());
}

void VentanaMenu::Refresca() {
  const int era = foco;
  const Renglon antes = foco >= 0 ? renglones[foco] : Renglon{};
  renglones.clear();
  for (const FilaMenu& fila : tabla->filas) {
    const EstadoFila estado = fila.estado ? fila.estado() : EstadoFila::Activa;
    if (estado == EstadoFila::Oculta) continue;
    std::vector<EntradaMenu> entradas;
    if (fila.entradas)
      entradas = fila.entradas();
    else
      entradas = {{.texto = Texto(fila),
                   .activa = estado != EstadoFila::Gris && SeElige(fila),
                   .marcada = estado == EstadoFila::Marcada}};
    if (fila.ajuste) entradas[0].detalle = fila.ajuste->texto(fila.ajuste->lee());
    for (int i = 0; i < static_cast<int>(entradas.size()); ++i)
      renglones.push_back({&fila, i, std::move(entradas[i])});
  }
  if (vuelta) renglones.push_back({&kVuelta, 0, {.texto = Traduce(kVuelta.texto)}});
  // The list may be longer now, or shorter: the focus stays on what it was on.
  const auto misma = std::ranges::find_if(
      renglones, [&](const Renglon& r) { return r.fila == antes.fila && r.numero == antes.numero; });
  foco = misma != renglones.end() ? static_cast<int>(misma - renglones.begin())
                                  : std::min(foco, static_cast<int>(renglones.size()) - 1);
  if (era >= 0 && !elegido) foco = MejorFoco();
  if (foco != era)
    EnsenaFoco();
  else
    Desplaza(0);  // it may have been scrolled out of view
}

void VentanaMenu::EnsenaFoco() {
  if (foco >= 0 && foco < Movibles()) primero = std::clamp(primero, std::max(0, foco - Caben() + 1), foco);
}

void VentanaMenu::PonFoco(int renglon) {
  if (renglon == foco) return;
  foco = std::clamp(renglon, 0, static_cast<int>(renglones.size()) - 1);
  campo = CampoTexto(renglones[foco].fila->letras);
  dicho.clear();
  EnsenaFoco();
}

void VentanaMenu::Busca(int renglon, int paso) {
  elegido = true;
  const int n = static_cast<int>(renglones.size());
  for (int i = 0; i < n; ++i) {
    const int r = (renglon + i * paso + 2 * n) % n;
    if (renglones[r].datos.activa) return PonFoco(r);
  }
}

void VentanaMenu::Salta(int filas) {
  if (!campo.Texto().empty()) return;  // in a text these keys are used to do something else
  const int antes = foco;
  Busca(std::clamp(foco + filas, 0, std::max(0, Movibles() - 1)), filas > 0 ? -1 : 1);
  if (foco == antes) Desplaza(filas);  // through rows that are only there to be read
}

void VentanaMenu::Desplaza(int filas) {
  primero = std::clamp(primero + filas, 0, std::max(0, Movibles() - Caben()));
}

void VentanaMenu::Arrastra(int y) {
  if (const Rect b = Barra(); b.alto > 0)  // the list may be shorter by now
    Desplaza((y - b.y) * Movibles() / b.alto - Caben() / 2 - primero);
}

void VentanaMenu::Elige(int paso) {
  elegido = true;
  // Whatever is called may put another menu in this one's place.
  const Renglon r = renglones[foco];
  if (!r.datos.activa) return Di(Nota());
  if (r.fila->abre) {
    pantalla.Abre(*r.fila->abre);
  } else if (const AjusteMenu* a = r.fila->ajuste) {
    const int valor = a->lee() + paso;
    a->pon(a->conTope ? std::clamp(valor, 0, a->numero - 1) : (valor + a->numero) % a->numero);
    Refresca();
    EnsenaFoco();  // the window may be another size now
  } else if (r.fila->escribe) {
    std::string texto = campo.Texto();
    texto.erase(texto.find_last_not_of(' ') + 1);  // nobody sees a blank there
    if (texto.empty()) return Di(Nota());
    if (r.fila->escribe(pantalla, texto)) campo.PonTexto({});
  } else {
    r.fila->elige(pantalla, r.numero);
  }
}

void VentanaMenu::Actualiza() {
  ++frames;
  V_Ventana::Actualiza();
}

void VentanaMenu::ProcesaRaton(const EventoInput& evento) {
  int r = RenglonEn(evento.x, evento.y);
  // The window may open under a pointer that nobody moves.
  const bool movido = std::exchange(puntero, PuntoEntero2{evento.x, evento.y}).has_value();
  switch (evento.tipo) {
    case TipoInput::PunteroMovido:
      if (arrastra) return Arrastra(evento.y);
      // A text half typed isn't lost to a nudge.
      if (r < 0 || !movido || !campo.Texto().empty()) break;
      elegido = true;
      PonFoco(r);
      break;
    case TipoInput::IzquierdoPulsado:
    case TipoInput::IzquierdoDoble: {
      arrastra = estilo::Dentro(Barra(), {evento.x, evento.y});
      if (arrastra) return Arrastra(evento.y);
      if (r < 0) break;
      PonFoco(r);
      if (renglones[r].fila->escribe) return Di(Nota());  // only Enter takes a text
      const int enValor = evento.x - (Sitio(r).x + Sitio(r).ancho - kMargen - kAnchoValor);
      Elige(enValor >= 0 && enValor < kAnchoFlecha ? -1 : 1);
      break;
    }
    case TipoInput::IzquierdoSoltado: arrastra = false; break;
    case TipoInput::DerechoPulsado:
    case TipoInput::DerechoDoble: return pantalla.Vuelve();
    case TipoInput::Rueda:
      Desplaza(-evento.rueda / 120);
      r = RenglonEn(evento.x, evento.y);  // another one lies under the pointer now
      if (r >= 0 && campo.Texto().empty()) PonFoco(r);
      break;
    default: break;
  }
}

bool VentanaMenu::ProcesaTecla(const EventoInput& evento) {
  if (evento.tipo == TipoInput::Caracter) return renglones[foco].fila->escribe && campo.Recibe(evento);
  if (evento.tipo != TipoInput::TeclaPulsada) return false;
  switch (evento.codigo) {
    case tecla::kArriba: Busca(foco - 1, -1); return true;
    case tecla::kAbajo: Busca(foco + 1, 1); return true;
    case tecla::kRePag: Salta(-Caben()); return true;
    case tecla::kAvPag: Salta(Caben()); return true;
    case tecla::kInicio: Salta(-Movibles()); return true;
    case tecla::kFin: Salta(Movibles()); return true;
    default: break;
  }
  if (evento.repetida) return false;
  switch (evento.codigo) {
    case tecla::kIzquierda:
    case tecla::kDerecha:
      if (renglones[foco].fila->ajuste) Elige(evento.codigo == tecla::kDerecha ? 1 : -1);
      return true;
    case tecla::kEnter: Elige(); return true;
    case tecla::kEsc: pantalla.Vuelve(); return true;
    default: return false;
  }
}

std::string VentanaMenu::Nota() const {
  const Renglon& r = renglones[foco];
  if (r.datos.activa && !r.datos.nota.empty()) return r.datos.nota;
  return Traduce(r.datos.activa ? r.fila->nota : r.fila->falta);
}

int VentanaMenu::Caben() const { return (kAbajo - kArriba) / Alto() - vuelta; }

// What a menu shows beside its rows has its place from 466 on.
Rect VentanaMenu::Columna() const {
  const int ancho = tabla->grande ? 290 : tabla->pinta ? 394 : tabla->ancha ? 556 : 440;
  return {40, kArriba, ancho, kAbajo - kArriba};
}

Rect VentanaMenu::Barra() const {
  constexpr int kAncho = 16;  // for the hand; what is drawn is narrower
  if (Movibles() <= Caben()) return {};
  const Rect c = Columna();
  return {c.x + c.ancho, c.y, kAncho, Caben() * Alto()};
}

Rect VentanaMenu::Sitio(int renglon) const {
  const Rect c = Columna();
  const int visibles = std::min(Movibles(), Caben());
  const bool esVuelta = renglon == Movibles();
  const int lugar = esVuelta ? visibles : renglon - primero;
  if (!esVuelta && (lugar < 0 || lugar >= visibles)) return {};
  return {c.x, c.y + lugar * Alto() + (esVuelta ? 8 : 0), c.ancho, Alto()};
}

int VentanaMenu::RenglonEn(int x, int y) const {
  for (int i = 0; i < static_cast<int>(renglones.size()); ++i)
    if (estilo::Dentro(Sitio(i), {x, y})) return i;
  return -1;
}

void VentanaMenu::Pinta(const AreaDibujo& areaPadre) {
  const AreaDibujo area = SuParte(areaPadre);
  const FuentesAplicacion& fuentes = gestorAplicacion->Fuentes();
  const std::string nota = dicho.empty() ? Nota() : dicho;
  const auto lineas = PartirTexto(nota, *fuentes.fuente14, kNota.ancho);
  Rect sitio = kNota;
  sitio.y -= (std::ssize(lineas) - 1) * kNota.alto / 2;
  const bool sobreMision = pantalla.SobreMision();
  Rect titulo = kTitulo;
  if (sobreMision) titulo.y += 6;  // below the notices
  const int arriba = sobreMision ? titulo.y : kArriba - 12;
  if (!tabla->grande || sobreMision) {
    const Rect fin = Sitio(static_cast<int>(renglones.size()) - 1);
    estilo::Placa(area, {kTitulo.x - 16, arriba, fin.ancho + 32, fin.y + fin.alto + 12 - arriba});
  }
  // The main menu's picture is dark only at the left.
  constexpr int kOscuro = 350;
  if (!nota.empty() && (sobreMision || fuentes.fuente14->AnchoTexto(lineas[0]) > kOscuro))
    estilo::Placa(area, {kNota.x - 16, sitio.y - 4, kNota.ancho + 32,
                         static_cast<int>(std::ssize(lineas)) * kNota.alto + 8});
  estilo::Escribe(area, *fuentes.fuente14, titulo, estilo::kNota, Traduce(tabla->titulo));
  for (int i = 0; i < static_cast<int>(renglones.size()); ++i)
    if (Sitio(i).alto > 0) PintaRenglon(area, i);
  if (const Rect b = Barra(); b.alto > 0)  // how much of the list is seen
    area.RellenaRect({b.x + 6, b.y + b.alto * primero / Movibles(), 3, b.alto * Caben() / Movibles()},
                     estilo::kGris);
  for (const std::string& linea : lineas) {
    estilo::Escribe(area, *fuentes.fuente14, sitio, dicho.empty() ? estilo::kNota : estilo::kFoco, linea);
    sitio.y += kNota.alto;
  }
  if (tabla->pinta) tabla->pinta(area);
  V_Ventana::Pinta(areaPadre);
}

void VentanaMenu::PintaRenglon(const AreaDibujo& area, int renglon) const {
  const Renglon& r = renglones[renglon];
  const FuentesAplicacion& fuentes = gestorAplicacion->Fuentes();
  const Fuente& fuente = tabla->grande ? *fuentes.fuente26 : *fuentes.fuente14;
  const Rect sitio = Sitio(renglon);
  const bool conFoco = renglon == foco;
  if (conFoco && r.datos.activa) estilo::Ilumina(area, sitio);
  if (conFoco && !r.datos.activa) area.RellenaRect({sitio.x, sitio.y, 3, sitio.alto}, estilo::kGris);
  const bool paraLeer = r.fila->entradas && !SeElige(*r.fila);
  const uint16_t color = !r.datos.activa && !paraLeer ? estilo::kGris
                         : conFoco                    ? estilo::kFoco
                                                      : estilo::kTexto;
  Rect dentro{sitio.x + kMargen, sitio.y, sitio.ancho - 2 * kMargen, sitio.alto};
  if (const Grafico* const cara = r.datos.cara) {
    constexpr int kSobreLosOjos = 10;
    area.Parte({dentro.x, dentro.y + 1, cara->Ancho(), dentro.alto - 2})
        .PintaGrafico(0, -kSobreLosOjos, cara);
    dentro.x += cara->Ancho() + kMargen;
    dentro.ancho -= cara->Ancho() + kMargen;
  }
  const int derecha = r.fila->ajuste || r.fila->escribe ? kAnchoValor : fuente.AnchoTexto(r.datos.detalle);
  const int libre = dentro.ancho - (derecha > 0 ? derecha + kMargen : 0);
  estilo::Escribe(area, fuente, dentro, color,
                  tabla->grande ? r.datos.texto : estilo::Acorta(fuente, r.datos.texto, libre));

  const Rect valor{dentro.x + dentro.ancho - kAnchoValor, sitio.y, kAnchoValor, sitio.alto};
  if (r.fila->ajuste) {
    estilo::Escribe(area, fuente, valor, color, "<");
    estilo::Escribe(area, fuente, valor, color, r.datos.detalle, estilo::Lado::Centro);
    estilo::Escribe(area, fuente, valor, color, ">", estilo::Lado::Derecho);
  } else if (r.fila->escribe) {
    area.LineaHorizontal(valor.x, valor.y + valor.alto - 4, valor.ancho, color);
    const bool cursor = conFoco && frames / 12 % 2 == 0;
    if (conFoco) estilo::Escribe(area, fuente, valor, color, campo.Texto() + (cursor ? "_" : ""));
  } else {
    constexpr int kLado = 8;
    if (r.datos.color)
      area.RellenaRect({dentro.x + dentro.ancho + 4, sitio.y + (sitio.alto - kLado) / 2, kLado, kLado},
                       *r.datos.color);
    estilo::Escribe(area, fuente, dentro, r.datos.marcada ? estilo::kFoco : color, r.datos.detalle,
                    estilo::Lado::Derecho);
  }
}
