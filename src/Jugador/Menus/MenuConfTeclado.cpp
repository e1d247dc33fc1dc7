#include "Jugador/Menus/MenuConfTeclado.h"

#include <algorithm>
#include <utility>

#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Jugador/Menus/PantallaConMenu.h"
#include "Medios/Input/TeclaDeMando.h"
#include "Mundo/Bicho/Avisos/Jugador.h"

namespace {

constexpr float kEscalaLista = 0.725f, kEscalaPanel = 0.8f;
constexpr int kHueco = 4, kSangria = 23, kAnchoMarco = 242, kXLetra = 250, kAnchoBarra = 12,
              kAnchoNombre = 92;
constexpr Rect kTitulo = {44, 70, 200, 26}, kNota = {25, 424, 590, 24}, kPie = {21, 422, 599, 54};
constexpr Rect kEncima = {100, 70, 290, 26}, kLeyenda = {360, 450, 255, 24};
constexpr Rect kCabeza = {21, 69, 371, 27};  // behind the title and the note beside it
constexpr PuntoEntero2 kAbecedario = {25, 456};
constexpr int kHuecoLetras = 3;

// The focus comes to these after the list's rows.
enum Mando { kRestablece, kVuelve, kNumMandos };
constexpr Rect kMandos[kNumMandos] = {{400, 70, 120, 24}, {530, 70, 90, 24}};

constexpr struct {
  DuenoBoton dueno;
  std::string_view nombre, id, texto;  // of its picture, and what stands in for that
} kPersonajes[] = {{kDeGrupo, "GRUPOS", "", "Group"},
                   {kDeBrevane, "BREVANE", "CBRE", "Brevane"},
                   {kDeFrancotirador, "FRANCOTIRADOR", "CFCT", "Marksman"},
                   {kDeLanchero, "LANCHERO", "CLCH", "Boatman"},
                   {kDeArtificiero, "ARTIFICIERO", "CART", "Artificer"},
                   {kDeConductor, "CONDUCTOR", "CCTR", "Driver"},
                   {kDeEspia, "ESPIA", "CSPY", "Spy"},
                   {kDeCantora, "CANTORA", "CNAT", "Singer"},
                   {kDeRatero, "RATERO", "CRAT", "Pickpocket"},
                   {kDeAliados, "ALIADOS", "CCHU", "Allies"}};

int Escalado(int lado, float escala) { return static_cast<int>(static_cast<float>(lado) * escala); }

void PintaEn(const AreaDibujo& area, const Rect& r, const Grafico& g, float escala = 1) {
  area.PintaGraficoF(static_cast<float>(r.x + Escalado(g.puntoX, escala)),
                     static_cast<float>(r.y + Escalado(g.puntoY, escala)), escala, &g);
}

const FuentesAplicacion& Fuentes() { return gestorAplicacion->Fuentes(); }

}  // namespace

int MenuConfTeclado::Lista::Caben() const { return std::max(1, sitio.alto / altoFila); }

void MenuConfTeclado::Lista::Desplaza(int a) { primera = std::clamp(a, 0, std::max(0, filas - Caben())); }

void MenuConfTeclado::Lista::Ensena(int fila) { Desplaza(std::clamp(primera, fila - Caben() + 1, fila)); }

Rect MenuConfTeclado::Lista::Fila(int fila) const {
  if (fila < primera || fila >= primera + Caben()) return {};
  return {sitio.x, sitio.y + (fila - primera) * altoFila, sitio.ancho - kAnchoBarra, altoFila};
}

Rect MenuConfTeclado::Lista::Barra() const {
  return {sitio.x + sitio.ancho - kAnchoBarra, sitio.y, kAnchoBarra, sitio.alto};
}

void MenuConfTeclado::Abre() {
  contenedor.Carga("DATA\\MENUS\\ConfTeclado.GRL");
  contenedor.CalculaPaletas();
  teclas.Carga();
  Coloca();
}

void MenuConfTeclado::Restablece() {
  teclas.Carga(false);
  cambiada = true;
  Coloca();
}

void MenuConfTeclado::Guarda() {
  if (!std::exchange(cambiada, false)) return;
  teclas.Guarda([](bool escritas) {
    if (!escritas) AvisaJugador(tablaCadenas->GetTextoO("NOTE", "Your keys could not be saved."));
  });
  gestorAplicacion->RecargaMapeoInput();
}

// --- Where everything is ---

void MenuConfTeclado::Coloca() {
  grupos = teclas.Grupos();
  celdas.clear();
  mayor = {};
  for (const BotonConfigurable& b : teclas.Botones())
    mayor = {std::max(mayor.x, b.grafico->Ancho()), std::max(mayor.y, b.grafico->Alto())};

  lista = {lista.sitio, Escalado(mayor.y, kEscalaLista) + kHueco, static_cast<int>(grupos.size())};
  for (int fila = 0; fila < lista.filas; ++fila) {
    int x = kSangria + kHueco;
    std::vector<const Grafico*> vistos;  // several buttons may look the same
    for (const BotonConfigurable& b : teclas.Botones()) {
      if (b.grupo != grupos[fila] || std::ranges::count(vistos, b.grafico)) continue;
      vistos.push_back(b.grafico);
      celdas.push_back({&b, &lista, fila, std::exchange(x, x + Escalado(mayor.x, kEscalaLista) + kHueco)});
    }
  }
  ColocaPanel();
  foco = 0;
}

// Whoever has more buttons than a row holds has several rows.
void MenuConfTeclado::ColocaPanel() {
  const int paso = Escalado(mayor.x, kEscalaPanel) + kHueco;
  const int columnas = std::max(1, (panel.sitio.ancho - kAnchoBarra - kAnchoNombre) / paso);
  panel = {panel.sitio, Escalado(mayor.y, kEscalaPanel) + kHueco};
  rotulos.clear();
  for (size_t quien = 0; quien < std::size(kPersonajes); ++quien) {
    int n = 0;
    for (const BotonConfigurable& b : teclas.Botones()) {
      if (!(b.duenos & kPersonajes[quien].dueno)) continue;
      celdas.push_back({&b, &panel, panel.filas + n / columnas, kAnchoNombre + n % columnas * paso});
      ++n;
    }
    if (n > 0) rotulos.push_back({quien, panel.filas});
    panel.filas += (n + columnas - 1) / columnas;
  }
}

Rect MenuConfTeclado::Sitio(const Celda& celda) const {
  const Rect fila = celda.lista->Fila(celda.fila);
  if (fila.alto == 0) return {};
  const float escala = celda.lista == &lista ? kEscalaLista : kEscalaPanel;
  return {fila.x + celda.x, fila.y + kHueco / 2, Escalado(mayor.x, escala), Escalado(mayor.y, escala)};
}

const MenuConfTeclado::Celda* MenuConfTeclado::CeldaEn(PuntoEntero2 p) const {
  const auto celda =
      std::ranges::find_if(celdas, [&](const Celda& c) { return estilo::Dentro(Sitio(c), p); });
  return celda == celdas.end() ? nullptr : &*celda;
}

int MenuConfTeclado::FocoEn(PuntoEntero2 p) const {
  for (int i = 0; i < lista.filas + kNumMandos; ++i)
    if (estilo::Dentro(i < lista.filas ? lista.Fila(i) : kMandos[i - lista.filas], p)) return i;
  return -1;
}

// --- What the player does ---

void MenuConfTeclado::PonFoco(int nuevo) {
  const int n = lista.filas + kNumMandos;
  foco = (nuevo + n) % n;
  if (foco >= lista.filas) return;
  lista.Ensena(foco);
  const auto suya = std::ranges::find_if(
      celdas, [&](const Celda& c) { return c.lista == &panel && c.boton->grupo == grupos[foco]; });
  if (suya != celdas.end()) panel.Ensena(suya->fila);
}

void MenuConfTeclado::ProcesaRaton(const EventoInput& evento) {
  puntero = {evento.x, evento.y};
  if (EsVolver(evento)) return pantalla.Vuelve();
  switch (evento.tipo) {
    case TipoInput::PunteroMovido:
      if (arrastrada) return Arrastra(evento.y);
      if (const int bajo = FocoEn(puntero); bajo >= 0) foco = bajo;
      break;
    case TipoInput::IzquierdoPulsado:
    case TipoInput::IzquierdoDoble: return Pulsa(puntero);
    case TipoInput::IzquierdoSoltado: arrastrada = nullptr; break;
    case TipoInput::Rueda: {
      Lista& l = estilo::Dentro(panel.sitio, puntero) ? panel : lista;
      l.Desplaza(l.primera - evento.rueda / 120);
      break;
    }
    default: break;
  }
}

void MenuConfTeclado::Pulsa(PuntoEntero2 p) {
  for (Lista* l : {&lista, &panel})
    if (estilo::Dentro(l->Barra(), p)) arrastrada = l;
  if (arrastrada) return Arrastra(p.y);
  if (const int bajo = FocoEn(p); bajo >= 0) {
    foco = bajo;
    Elige();
  } else if (const Celda* celda = CeldaEn(p)) {
    foco = static_cast<int>(std::ranges::find(grupos, celda->boton->grupo) - grupos.begin());
    lista.Desplaza(foco - lista.Caben() / 2);
  }
}

void MenuConfTeclado::Arrastra(int y) {
  Lista& l = *arrastrada;
  l.Desplaza((y - l.sitio.y) * l.filas / l.sitio.alto - l.Caben() / 2);
}

bool MenuConfTeclado::ProcesaTecla(const EventoInput& evento) {
  if (evento.tipo != TipoInput::TeclaPulsada) return false;
  if (evento.codigo == tecla::kArriba) PonFoco(foco - 1);
  if (evento.codigo == tecla::kAbajo) PonFoco(foco + 1);
  if (evento.codigo == tecla::kRePag) PonFoco(std::max(0, foco - lista.Caben()));
  if (evento.codigo == tecla::kAvPag) PonFoco(std::min(lista.filas - 1, foco + lista.Caben()));
  if (evento.codigo == tecla::kIzquierda) panel.Desplaza(panel.primera - panel.Caben());
  if (evento.codigo == tecla::kDerecha) panel.Desplaza(panel.primera + panel.Caben());
  if (evento.codigo == tecla::kInicio) PonFoco(0);
  if (evento.codigo == tecla::kFin) PonFoco(lista.filas - 1);
  if (evento.codigo == tecla::kEnter && !evento.repetida) Elige();
  if (EsVolver(evento)) pantalla.Vuelve();
  return true;
}

void MenuConfTeclado::Elige() {
  if (foco == lista.filas + kVuelve) return pantalla.Vuelve();
  if (foco == lista.filas + kRestablece) return Restablece();
  pantalla.PideTecla(tablaCadenas->GetTextoO("PKEY", "Press the letter for these buttons."),
                     [this](int codigo) { AsignaTecla(codigo); });
}

void MenuConfTeclado::AsignaTecla(int codigo) {
  if (codigo < 'A' || codigo > 'Z')
    return pantalla.Di(tablaCadenas->GetTextoO("IKEY", "Only the letters A to Z can be used."));
  const int grupo = grupos[foco];
  const char letra = static_cast<char>(codigo);
  if (teclas.Letra(grupo) == letra) return;
  const auto asigna = [=, this] {
    teclas.Asigna(grupo, letra);
    cambiada = true;
  };
  if (!teclas.LaTieneOtro(grupo, letra)) return asigna();
  pantalla.Pregunta(tablaCadenas->GetTextoO("UKEY", "Other buttons have that letter. Exchange the two?"),
                    {Traduce("Q026", "Exchange"), Traduce("Q005", "Keep")}, [asigna](int respuesta) {
                      if (respuesta == 0) asigna();
                    });
}

// --- What he sees ---

void MenuConfTeclado::Pinta(const AreaDibujo& areaPadre) {
  const AreaDibujo area = SuParte(areaPadre);
  if (pantalla.SobreMision()) estilo::Placa(area, kCabeza);
  estilo::Escribe(area, *Fuentes().fuente14, kTitulo, estilo::kNota, Traduce("F023", "Keys"));
  for (const Lista* l : {&lista, &panel}) {
    estilo::Placa(area, l->sitio);
    PintaBarra(area, *l);
  }
  for (const Celda& c : celdas)
    if (const Rect r = Sitio(c); r.alto > 0)
      PintaEn(area, r, *c.boton->grafico, c.lista == &lista ? kEscalaLista : kEscalaPanel);
  PintaLista(area);
  PintaPanel(area);
  PintaPie(area);
  for (const int mando : {kRestablece, kVuelve}) {
    const bool conFoco = foco == lista.filas + mando;
    estilo::Placa(area, kMandos[mando]);
    if (conFoco) estilo::Ilumina(area, kMandos[mando]);
    if (const Grafico* g = mando == kRestablece ? contenedor.BuscaGrafico("RESET2") : nullptr)
      PintaEn(area, kMandos[mando], *g);
    else
      estilo::Escribe(area, *Fuentes().fuente14, kMandos[mando], conFoco ? estilo::kFoco : estilo::kTexto,
                      mando == kRestablece ? Traduce("Q027", "Defaults") : Traduce("F040", "Back"),
                      estilo::Lado::Centro);
  }
}

void MenuConfTeclado::PintaLista(const AreaDibujo& area) const {
  for (int fila = 0; fila < lista.filas; ++fila) {
    const Rect r = lista.Fila(fila);
    if (r.alto == 0) continue;
    if (fila == foco)
      area.Marco({r.x + kSangria, r.y, kAnchoMarco, r.alto}, AreaDibujo::ColorRGB(192, 192, 192));
    const char letra = teclas.Letra(grupos[fila]);
    estilo::Escribe(area, *Fuentes().fuente14, {kXLetra, r.y, 0, r.alto},
                    fila == foco ? estilo::kFoco : estilo::kTexto, std::string(1, letra ? letra : '*'));
  }
}

void MenuConfTeclado::PintaPanel(const AreaDibujo& area) const {
  for (const auto& [quien, fila] : rotulos) {
    const Rect r = panel.Fila(fila);
    if (r.alto == 0) continue;
    const auto& p = kPersonajes[quien];
    if (fila != panel.primera)
      area.LineaHorizontal(r.x + kHueco, r.y, r.ancho - kHueco, estilo::kGris, kMitad);
    if (const Grafico* retrato = contenedor.BuscaGrafico(p.nombre))
      PintaEn(area, r, *retrato, kEscalaPanel);
    else
      estilo::Escribe(area, *Fuentes().fuenteLibreta, {r.x + 2 * kHueco, r.y, r.ancho, r.alto},
                      estilo::kTexto, tablaCadenas->GetTextoO(p.id, p.texto));
  }
  constexpr int kEsquina = 11;
  for (const Celda& c : celdas) {
    const Rect r = Sitio(c);
    if (c.lista != &panel || r.alto == 0) continue;
    const Rect esquina{r.x + r.ancho - kEsquina, r.y + r.alto - kEsquina, kEsquina, kEsquina};
    area.RellenaRect(esquina, c.boton->letra ? estilo::kSombra : AreaDibujo::ColorRGB(92, 92, 92));
    if (c.boton->letra)
      estilo::Escribe(area, *Fuentes().fuente8, esquina, estilo::kFoco, {&c.boton->letra, 1},
                      estilo::Lado::Centro);
  }
}

void MenuConfTeclado::PintaBarra(const AreaDibujo& area, const Lista& l) const {
  if (l.filas <= l.Caben()) return;
  const Rect b = l.Barra();
  const Rect movil{b.x + kHueco / 2, b.y + b.alto * l.primera / l.filas, b.ancho - kHueco,
                   b.alto * l.Caben() / l.filas};
  if (const Grafico* g = contenedor.BuscaGrafico("Movil"))
    PintaEn(area, {b.x, b.y + (b.alto - g->Alto()) * l.primera / (l.filas - l.Caben())}, *g);
  else
    area.RellenaRect(movil, estilo::kGris);
}

// What the panel's button under the pointer is for, or those of the row with the focus.
std::string MenuConfTeclado::ParaQue() const {
  if (const Celda* celda = CeldaEn(puntero); celda && celda->lista == &panel)
    return tablaCadenas->GetTexto(celda->boton->idAyuda);
  std::vector<std::string> nombres;
  for (const BotonConfigurable& b : teclas.Botones())
    if (foco < lista.filas && b.grupo == grupos[foco])
      if (std::string nombre = tablaCadenas->GetTexto(b.idAyuda); !std::ranges::count(nombres, nombre))
        nombres.push_back(std::move(nombre));
  std::string todos;
  for (const std::string& nombre : nombres) todos += (todos.empty() ? "" : " / ") + nombre;
  return todos;
}

// And which letters are taken.
void MenuConfTeclado::PintaPie(const AreaDibujo& area) const {
  const Fuente& fuente = *Fuentes().fuente14;
  if (pantalla.SobreMision()) estilo::Placa(area, kPie);
  const std::string nota = grupos.empty() ? "DATA\\INTERFAZ\\INTERFAZ.MSB names no buttons."
                                          : Traduce("N078", "Enter: new letter. Left, right: more people.");
  estilo::Escribe(area, fuente, kEncima, estilo::kNota, nota);
  estilo::Escribe(area, fuente, kNota, estilo::kFoco, estilo::Acorta(fuente, ParaQue(), kNota.ancho));
  estilo::Escribe(area, fuente, kLeyenda, estilo::kNota, Traduce("N086", "* or a grey square: no letter"),
                  estilo::Lado::Derecho);
  int x = kAbecedario.x;
  for (char letra = 'A'; letra <= 'Z'; ++letra) {
    const bool usada = std::ranges::count(teclas.Botones(), letra, &BotonConfigurable::letra) > 0;
    area.TextoFuente(fuente, x, kAbecedario.y, usada ? estilo::kFoco : estilo::kGris, {&letra, 1});
    x += fuente.AnchoTexto({&letra, 1}) + kHuecoLetras;
  }
}
