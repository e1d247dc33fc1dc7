#include "Jugador/Menus/VentanaLibreta.h"

#include <algorithm>
#include <ranges>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/TablaCadenas.h"
#include "Cosas/Railes/RedRailes.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Jugador/Menus/TablaMenu.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Visores/Velados.h"
#include "Medios/Input/MapeadorInput.h"
#include "Medios/LibreriaGrafica/TextoPartido.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/RejillaEscenario.h"

namespace {

constexpr Rect kTapa = {20, 20, 600, 458}, kIndice = {28, 28, 156, 392}, kHoja = {188, 28, 424, 392};
constexpr int kMargen = 12, kAltoEntrada = 22, kAltoTitulo = 36, kAltoLinea = 18,
              kAltoLeyenda = 2 * kAltoLinea + 4;
constexpr Rect kEscrito = {kHoja.x + kMargen, kHoja.y + kMargen, kHoja.ancho - 2 * kMargen,
                           kHoja.alto - 2 * kMargen};
constexpr int kCaben = (kIndice.alto - 2 * kMargen) / kAltoEntrada;  // titles on a sheet of the index
constexpr uint16_t kCuero = Color565(74, 46, 30), kPapel = Color565(226, 214, 182),
                   kPapelOscuro = Color565(198, 182, 146), kTinta = Color565(44, 34, 30),
                   kTintaRoja = Color565(150, 36, 24);

// By Bicho::ColorLibretaEfectivo, and one for what has none of its own.
enum ColorPunto {
  kSinPunto,
  kAliado,
  kAleman,
  kInutil,
  kAturdido,
  kAnimal,
  kCosa,
  kCosaEnJuego,
  kDependeDeBando,
  kVehiculo
};

// What the map shows by dots, the first below the others. A thing keeps its colour when it can be taken.
constexpr struct {
  ColorPunto cual;
  uint16_t color;
  TextoMenu leyenda;
} kPuntos[] = {{kVehiculo, Color565(120, 120, 120), {"LVEH", "Vehicles"}},
               {kCosa, Color565(250, 230, 70), {"LCOS", "Things"}},
               {kAnimal, Color565(60, 160, 70), {"LANI", "Animals"}},
               {kInutil, Color565(160, 90, 80), {"LINU", "Helpless soldiers"}},
               {kAturdido, Color565(240, 150, 40), {"LATU", "Stunned soldiers"}},
               {kAleman, Color565(220, 40, 30), {"LALE", "Soldiers"}},
               {kAliado, Color565(40, 110, 230), {"LALI", "Your side"}}};

// Whoever is in a house or under water is where that lies.
std::optional<Punto2> SitioDe(const Bicho& b) {
  if (b.GetEscenario() == 0) return EnPlanta(b.GetPosicion());
  const EscenarioGrafico* const suyo = gestorEscenarios->GetEscenarioGrafico(b.GetEscenario());
  if (!suyo || !suyo->correspondencia.Tiene()) return std::nullopt;
  return EnPlanta(suyo->correspondencia.MapeaPunto(b.GetPosicion()));
}

// What somebody carries would hide him. A dead man whom his comrades have found is taken away.
int ColorDe(const Bicho& b) {
  if (!SitioDe(b) || (b.estado & Bicho::kRetirado) || b.GetPortador() || EstaVelado(b) || b.PorLlegar())
    return kSinPunto;
  if (!b.EsVisible() && (b.fantasma || (b.estado & Bicho::kCongelado))) return kSinPunto;
  if (b.estado & Bicho::kMuerto && EsSoldado(b.tipo) && !(b.categorias & SELE)) return kSinPunto;
  const int color = b.ColorLibretaEfectivo();
  if (color == kSinPunto && b.habitaculo && b.motor) return kVehiculo;
  const bool conNombre = b.tipo == TipoBicho::INTERRUPTOR || b.idAyuda != IdTexto::Ninguno;
  if (color == kSinPunto && b.categorias & SELE && conNombre && b.tipo != TipoBicho::SOLDADO)
    return kCosa;  // a lever, an engine
  if (color == kDependeDeBando) return b.GetBando() == Bando::Aleman ? kAleman : kAliado;
  return color == kCosaEnJuego ? kCosa : color;
}

void PintaPunto(const AreaDibujo& area, PuntoEntero2 p, uint16_t color) {
  area.RellenaRect({p.x - 3, p.y - 3, 7, 7}, kTinta);
  area.RellenaRect({p.x - 2, p.y - 2, 5, 5}, color);
}

// The squad may get away there.
bool EsDeHuida(const Sector& sector) {
  const ReglasMision& reglas = mundo->Reglas();
  return reglas.marcasZona.SectorEnZonaDeTipo(reglas.zonas, &sector, TipoMarcaZona::Huida);
}

PuntoEntero2 PuntoDe(const ElementoNotacion* e) { return e ? e->GetPuntoEntero2("LIBRETA") : PuntoEntero2{}; }

// On the sheet. A map that is drawn leaves room for its legend.
Rect SitioImagen(const Grafico* g) {
  return g ? Rect{std::max(0, (kEscrito.ancho - g->Ancho()) / 2), kAltoTitulo, g->Ancho(), g->Alto()}
           : Rect{0, kAltoTitulo, kEscrito.ancho, kEscrito.alto - kAltoTitulo - kAltoLeyenda};
}

int Pixel(double v) { return v > -1e6 && v < 1e6 ? static_cast<int>(v) : -1'000'000; }

const FuentesAplicacion& Fuentes() { return gestorAplicacion->Fuentes(); }

struct PaginaInfos {
  TipoInfo tipo;
  std::string_view nombre, id, titulo;
};
constexpr PaginaInfos kPaginasInfos[] = {
    {TipoInfo::Objetivo, "OBJETIVOS", "LOBJ", "Objectives"},
    {TipoInfo::ObjetivoSecundario, "OBJETIVOS_SEC", "LSEC", "Side objectives"},
    {TipoInfo::Pista, "PISTAS", "LPIS", "Clues"},
    {TipoInfo::Zona, "ZONAS", "LZON", "Places"}};

// An info's name is its text, or the id of one of the mission's texts.
std::string Texto(const InfoJug& info) {
  const std::string_view nombre = info.nombre;
  return nombre.size() == 4 ? partida->GetTextos().GetTextoO(nombre, nombre) : std::string(nombre);
}

std::string TextoInfos(TipoInfo tipo) {
  const ReglasMision& reglas = mundo->Reglas();
  const bool seConsigue = tipo == TipoInfo::Objetivo || tipo == TipoInfo::ObjetivoSecundario;
  std::string texto;
  for (const InfoJug& info : reglas.infoJug.Infos()) {
    if (info.tipo != tipo || !info.visible) continue;
    texto += info.conseguido ? "(x) " : seConsigue ? "( ) " : "- ";
    texto += Texto(info) + "\n\n";
  }
  const auto* liberados =
      std::get_if<int32_t>(reglas.variables.GetValor(reglas.variables.Indice("PRIS_LIBERADOS")));
  if (liberados && tipo == TipoInfo::Objetivo)
    texto += tablaCadenas->GetTextoO("LPRI", "Prisoners freed:") + " " + std::to_string(*liberados);
  return texto.empty() ? tablaCadenas->GetTextoO("LAUN", "Nothing yet.") : texto;
}

}  // namespace

// P0 is the world's zero on the picture, P1 the point MUNDO_X along its x.
void VentanaLibreta::LeeMapa(const ElementoNotacion& seccion, const std::string& carpeta) {
  const std::string nombre = seccion.GetCadena("BMP"), fichero = carpeta + nombre + ".GRL";
  deMapa.Carga(fichero);
  deMapa.CalculaPaletas();
  const Grafico* const imagen = deMapa.BuscaGrafico(nombre);
  if (!imagen)
    return Informa(Gravedad::Aviso, "%s: no picture %s, so the notebook has no map", fichero.c_str(),
                   nombre.c_str());
  const ElementoNotacion* const p1 = seccion.GetHijo("P1");
  const PuntoEntero2 a = PuntoDe(seccion.GetHijo("P0")), b = PuntoDe(p1);
  origen = {Pixel(static_cast<double>(a.x) + seccion.GetEntero("OFFSETXMAPA")),
            Pixel(static_cast<double>(a.y) + seccion.GetEntero("OFFSETYMAPA"))};
  if (const float d = p1 ? static_cast<float>(p1->GetEntero("MUNDO_X")) : 0)
    ejeX = {(static_cast<float>(b.x) - static_cast<float>(a.x)) / d,
            (static_cast<float>(b.y) - static_cast<float>(a.y)) / d};
  paginas.push_back({"MAPA", tablaCadenas->GetTextoO("LMAP", "Map"), "", imagen, true});
}

void VentanaLibreta::LeeManual(const std::string& fichero, const TablaCadenas& textos) {
  const auto arbol = gestorNotacion->CargaFichero(fichero);
  if (!arbol || arbol->Raiz().NumHijos() == 0)
    return Informa(Gravedad::Aviso, "%s: no pages for the notebook", fichero.c_str());
  deManual.Carga(fichero.substr(0, fichero.rfind('.')) + ".GRL");
  deManual.CalculaPaletas();
  const auto traduce = [&textos](const std::string& t) { return t.size() == 4 ? textos.GetTextoO(t, t) : t; };
  for (int i = 0; i < arbol->Raiz().NumHijos(); ++i) {
    const ElementoNotacion& e = *arbol->Raiz().GetHijoPorIndice(i);
    if (const std::string nombre = e.GetCadena("NOMBRE"); !nombre.empty())
      paginas.push_back({nombre, traduce(e.GetCadena("TITULO", nombre)), traduce(e.GetCadena("TEXTO")),
                         deManual.BuscaGrafico(e.GetCadena("IMAGEN")), false, TipoInfo::Desconocido,
                         e.GetCadena("TAMBIEN")});
    else
      Informa(Gravedad::Aviso, "%s: page %d has no NOMBRE and is left out", fichero.c_str(), i + 1);
  }
}

std::vector<Nombre32> VentanaLibreta::SinLeer() const {
  std::vector<Nombre32> infos;
  for (const Contada& contada : contadas)
    if (gestorAplicacion && gestorAplicacion->SeLee(contada.texto)) infos.push_back(contada.info);
  return infos;
}

void VentanaLibreta::CuentaNovedades() {
  // While a briefing speaks it waits.
  GestorInfoJug& infos = mundo->Reglas().infoJug;
  if (!gestorAplicacion) return;
  std::erase_if(contadas, [&](const Contada& contada) {
    const int32_t cual = infos.IndiceInfo(contada.info);
    const InfoJug* const info = cual >= 0 ? &infos.Infos()[static_cast<size_t>(cual)] : nullptr;
    const bool vale = info && info->visible && !info->conseguido;
    if (!vale) gestorAplicacion->RetiraAviso(contada.texto);
    return !vale;
  });
  // What isn't urgent would hide the warning of whoever is being hurt. What has been done is short, and joins
  // even a long clue, but takes the place of none.
  const bool herido = partida->GetVentanas()->Interfaz().reservas.HayHeridos();
  const bool espera = infos.EsLogroNovedad() ? !gestorAplicacion->CabeAviso() : gestorAplicacion->HayAviso();
  if ((espera || herido) && !infos.UrgeNovedad()) return;
  if (const TipoPantalla donde = gestorAplicacion->GetTipoPantalla();
      donde != TipoPantalla::Juego && donde != TipoPantalla::JuegoRed &&
      !(donde == TipoPantalla::TutorialMision && infos.UrgeNovedad()))  // it speaks itself
    return;
  if (const auto info = infos.TomaNovedad()) {
    const std::string texto = (info->conseguido ? tablaCadenas->GetTextoO("LCON", "Done:") + " " : "") +
                              gestorAplicacion->Mapeador().ConTeclas(Texto(*info));
    if (!info->conseguido) contadas.push_back({info->nombre, texto});  // what is done stays true
    gestorAplicacion->AvisaDeMision(texto, info->urgente);
  }
}

// As large as the sheet takes it.
void VentanaLibreta::TrazaPlano() {
  constexpr float kAncho = kHoja.ancho - 2 * kMargen,
                  kAlto = kHoja.alto - 2 * kMargen - kAltoTitulo - kAltoLeyenda;
  const Limites suelo = mundo->GetEscenario(0)->Rejilla().GetCuadricula().GetLimites();
  const float ancho = suelo.maxX - suelo.minX, alto = suelo.maxY - suelo.minY;
  if (!(ancho > 0 && alto > 0)) return;
  const float escala =
      std::min((kAncho - 1) / ancho, (kAlto - 1) / alto);  // its last line lies on the sheet, too
  ejeX = {escala, 0};
  origen = {Pixel(-suelo.minX * escala), Pixel(suelo.maxY * escala)};
  paginas.insert(paginas.begin(), {"MAPA", tablaCadenas->GetTextoO("LMAP", "Map"), "", nullptr, true});
}

// Ground that one can walk on, water, the rest, a line around what one can walk on and around roofs, and the
// rails.
void VentanaLibreta::PintaPlano(const AreaDibujo& mapa) const {
  constexpr uint16_t kSuelo = Color565(222, 208, 172), kAgua = Color565(120, 150, 176);
  constexpr float kMuro = 25;  // higher than one steps
  const std::span<const Sector> sectores = mundo->GetEscenario(0)->SectoresNormales();
  for (const Sector& s : sectores)
    mapa.RellenaPoligono(EnMapa(s), s.EsAgua() ? kAgua : s.Es(Sector::kTransitable) ? kSuelo : kPapelOscuro);
  for (const Sector& s : sectores)
    for (const BordeSector& borde : s.bordes)
      if (!borde.vecino || borde.vecino->Es(Sector::kTransitable) != s.Es(Sector::kTransitable) ||
          s.GetAltura(*borde.inicio) - borde.vecino->GetAltura(*borde.inicio) > kMuro) {
        const PuntoEntero2 p = EnMapa(*borde.inicio), q = EnMapa(*borde.fin);
        mapa.Linea(p.x, p.y, q.x, q.y, kTinta);
      }
  GrafoRailes* const railes = mundo->Caminos().railes->GrafoDeEscenario(0);
  if (!railes) return;
  constexpr int kTrozos = 16;
  for (const AristaRail& arista : railes->Aristas())
    for (int i = 0; arista.Enlazada() && i < kTrozos; ++i) {
      const PuntoEntero2 p = EnMapa(arista.curva.PuntoEnParametro(static_cast<float>(i) / kTrozos)),
                         q = EnMapa(arista.curva.PuntoEnParametro(static_cast<float>(i + 1) / kTrozos));
      for (const int d : {-1, 1}) mapa.Linea(p.x + d, p.y + d, q.x + d, q.y + d, kCuero);
    }
}

// They come first, so that the notebook opens on what there is to do. A mission without a picture of its
// ground gets a plan of it.
void VentanaLibreta::AnadeInfos() {
  if (!paginas.empty() && BuscaPagina("MAPA") < 0) TrazaPlano();
  auto sitio = paginas.begin();
  for (const PaginaInfos& p : kPaginasInfos)
    if (std::ranges::count(mundo->Reglas().infoJug.Infos(), p.tipo, &InfoJug::tipo))
      sitio = ++paginas.insert(sitio, {std::string(p.nombre), tablaCadenas->GetTextoO(p.id, p.titulo), "",
                                       nullptr, false, p.tipo});
}

void VentanaLibreta::Entra() {
  for (Pagina& p : paginas)
    if (p.infos != TipoInfo::Desconocido) p.texto = TextoInfos(p.infos);
}

// The world's y turns the other way than the picture's.
PuntoEntero2 VentanaLibreta::EnMapa(Punto2 p) const {
  return {origen.x + Pixel(ejeX.x * p.x + ejeX.y * p.y), origen.y + Pixel(ejeX.y * p.x - ejeX.x * p.y)};
}

// Not in whole pixels, which would leave gaps between sectors.
std::vector<Punto2> VentanaLibreta::EnMapa(const Sector& sector) const {
  std::vector<Punto2> esquinas;
  for (const BordeSector& borde : sector.bordes) {
    const Punto2 p = *borde.inicio;
    esquinas.push_back({static_cast<float>(origen.x) + ejeX.x * p.x + ejeX.y * p.y,
                        static_cast<float>(origen.y) + ejeX.y * p.x - ejeX.x * p.y});
  }
  return esquinas;
}

int VentanaLibreta::BuscaPagina(std::string_view nombre) const {
  const auto p = std::ranges::find_if(paginas, [=](const Pagina& q) {
    return IgualSinCaja(q.nombre, nombre) || (!nombre.empty() && IgualSinCaja(q.tambien, nombre));
  });
  return p == paginas.end() ? -1 : static_cast<int>(p - paginas.begin());
}

void VentanaLibreta::SeleccionaPrimera() {
  if (!paginas.empty()) PonPagina(0);
}

void VentanaLibreta::PonPagina(int nueva) {
  pagina = nueva;
  primeraLinea = 0;
}

// The index has as many sheets as it needs; that of the open page is seen.
Rect VentanaLibreta::EnIndice(int cual) const {
  if (cual / kCaben != std::max(pagina, 0) / kCaben) return {};
  return {kIndice.x, kIndice.y + kMargen + cual % kCaben * kAltoEntrada, kIndice.ancho, kAltoEntrada};
}

void VentanaLibreta::ProcesaRaton(const EventoInput& evento) {
  VentanaPaginas::ProcesaRaton(evento);
  if (evento.tipo == TipoInput::Rueda) {
    const int pasos = -evento.rueda / 120;
    if (estilo::Dentro(kIndice, puntero) && NumPaginas() > 0)
      PonPagina(std::clamp(pagina + pasos, 0, NumPaginas() - 1));
    else
      primeraLinea += pasos;
  }
  if (evento.tipo != TipoInput::IzquierdoPulsado && evento.tipo != TipoInput::IzquierdoDoble) return;
  for (int i = 0; i < NumPaginas(); ++i)
    if (estilo::Dentro(EnIndice(i), puntero)) return PonPagina(i);
  if (pagina >= 0 && pagina < NumPaginas() && paginas[pagina].esMapa && estilo::Dentro(kEscrito, puntero))
    VeALugar(paginas[pagina].imagen);
}

// The book is shut, and the view is at the place that was pointed at.
void VentanaLibreta::VeALugar(const Grafico* imagen) {
  VentanaVisor* const visor = partida->GetVentanas()->Visores().Activo();
  const Rect mapa = SitioImagen(imagen);
  const PuntoEntero2 p{puntero.x - kEscrito.x, puntero.y - kEscrito.y};
  const float escala2 = ejeX.x * ejeX.x + ejeX.y * ejeX.y;
  if (!visor || !estilo::Dentro(mapa, p) || !(escala2 > 0)) return;
  const auto u = static_cast<float>(p.x - mapa.x - origen.x), v = static_cast<float>(p.y - mapa.y - origen.y);
  const Punto2 donde = Punto2{ejeX.x * u + ejeX.y * v, ejeX.y * u - ejeX.x * v} * (1 / escala2);
  const Sector* const suelo = mundo->GetEscenario(0)->GetSectorEnPunto(donde);
  if (!suelo && !imagen) return;  // bare paper beside the plan
  visor->camara.Para();           // or it would go on after whoever it follows
  visor->camara.CentraEn(suelo ? suelo->EnSuelo(donde) : Vector3{donde.x, donde.y, 0}, 0);
  gestorAplicacion->PideVuelta();
}

bool VentanaLibreta::ProcesaTecla(const EventoInput& evento) {
  if (evento.tipo == TipoInput::TeclaPulsada)
    primeraLinea += (evento.codigo == tecla::kAbajo) - (evento.codigo == tecla::kArriba);
  return VentanaPaginas::ProcesaTecla(evento);
}

void VentanaLibreta::Pinta(const AreaDibujo& areaPadre) {
  const AreaDibujo area = SuParte(areaPadre);
  area.RellenaRect({kTapa.x + 5, kTapa.y + 5, kTapa.ancho, kTapa.alto}, 0, kMitad);
  area.RellenaRect(kTapa, kCuero);
  area.RellenaRect(kIndice, kPapelOscuro);
  area.RellenaRect(kHoja, kPapel);
  PintaIndice(area);
  const AreaDibujo hoja = area.Parte(kEscrito);
  if (pagina >= 0 && pagina < NumPaginas())
    PintaPagina(hoja, paginas[pagina]);
  else
    PintaTexto(hoja, tablaCadenas->GetTextoO("LNAD", "The notebook has no page about that."));
  for (const Mando mando : {Mando::Anterior, Mando::Siguiente, Mando::Cierra}) PintaMando(area, mando);
}

void VentanaLibreta::PintaIndice(const AreaDibujo& area) const {
  if (const int n = NumPaginas(); n > kCaben) {
    const int primera = std::max(pagina, 0) / kCaben * kCaben;
    area.RellenaRect({kIndice.x + 2, kIndice.y + kIndice.alto * primera / n, 3,
                      kIndice.alto * std::min(kCaben, n - primera) / n},
                     kCuero);
  }
  for (int i = 0; i < NumPaginas(); ++i) {
    const Rect r = EnIndice(i);
    if (r.alto == 0) continue;
    if (i == pagina) area.RellenaRect({r.x, r.y, kHoja.x - r.x, r.alto}, kPapel);
    area.Parte(r).TextoFuente(*Fuentes().fuenteLibreta, kMargen, 5,
                              estilo::Dentro(r, puntero) ? kTintaRoja : kTinta, paginas[i].titulo);
  }
}

void VentanaLibreta::PintaPagina(const AreaDibujo& area, const Pagina& p) {
  area.TextoFuente(*Fuentes().fuente14, 0, 0, kTintaRoja, p.titulo);
  area.LineaHorizontal(0, kAltoTitulo - kMargen, area.Ancho(), kPapelOscuro);
  int y = kAltoTitulo;
  if (const Grafico* g = p.imagen; g || p.esMapa) {
    const Rect r = SitioImagen(g);
    const AreaDibujo cuadro = area.Parte(r);
    if (g)
      cuadro.PintaGrafico(g->puntoX, g->puntoY, g);
    else
      PintaPlano(cuadro);
    if (p.esMapa) {
      PintaZonas(cuadro);
      PintaPuntos(cuadro, {puntero.x - kEscrito.x - r.x, puntero.y - kEscrito.y - r.y});
    }
    y += r.alto + (p.esMapa ? 4 : kMargen);
  }
  if (p.esMapa) return PintaLeyenda(area.Parte({0, y, area.Ancho(), area.Alto() - y}));
  PintaTexto(area.Parte({0, y, area.Ancho(), area.Alto() - y}),
             gestorAplicacion->Mapeador().ConTeclas(p.texto));
}

void VentanaLibreta::PintaZonas(const AreaDibujo& mapa) const {
  for (const Sector& sector : mundo->GetEscenario(0)->SectoresNormales())
    if (EsDeHuida(sector)) mapa.RellenaPoligono(EnMapa(sector), kTintaRoja, kMitad);
}

// The name of what is pointed at lies over them.
void VentanaLibreta::PintaPuntos(const AreaDibujo& mapa, PuntoEntero2 senalado) const {
  constexpr int kCerca = 6;
  const Fuente& fuente = *Fuentes().fuenteLibreta;
  std::string nombre;
  for (const auto& [cual, color, leyenda] : kPuntos)
    for (const Bicho* b : mundo->Bichos()) {
      if (ColorDe(*b) != cual) continue;
      const PuntoEntero2 p = EnMapa(*SitioDe(*b));
      PintaPunto(mapa, p, color);
      if (std::max(std::abs(p.x - senalado.x), std::abs(p.y - senalado.y)) <= kCerca)
        nombre = EsMiembroEquipo(*b) ? panel::Nombre(*b) : b->TextoAyuda();
    }
  if (nombre.empty()) return;
  const int ancho = fuente.AnchoTexto(nombre) + 8;
  const Rect r{std::clamp(senalado.x - ancho / 2, 0, std::max(0, mapa.Ancho() - ancho)),
               std::max(0, senalado.y - kAltoLinea - 8), ancho, kAltoLinea};
  mapa.RellenaRect(r, kPapel);
  mapa.Marco(r, kTinta);
  mapa.TextoFuente(fuente, r.x + 4, r.y + 2, kTinta, nombre);
}

// Of what is there now.
void VentanaLibreta::PintaLeyenda(const AreaDibujo& area) const {
  const Fuente& fuente = *Fuentes().fuenteLibreta;
  PuntoEntero2 p{4, kAltoLinea / 2};
  const auto pon = [&](uint16_t color, const TextoMenu& leyenda) {
    const std::string texto = Traduce(leyenda);
    const int ancho = 10 + fuente.AnchoTexto(texto) + 14;
    if (p.x + ancho > area.Ancho()) p = {4, p.y + kAltoLinea};
    PintaPunto(area, p, color);
    area.TextoFuente(fuente, p.x + 8, p.y - kAltoLinea / 2 + 2, kTinta, texto);
    p.x += ancho;
  };
  for (const auto& [cual, color, leyenda] : kPuntos | std::views::reverse)
    if (std::ranges::count(mundo->Bichos(), cual, [](const Bicho* b) { return ColorDe(*b); }) > 0)
      pon(color, leyenda);
  if (std::ranges::any_of(mundo->GetEscenario(0)->SectoresNormales(), EsDeHuida))
    // As PintaZonas has it.
    pon(Cierra565((Abre565(kTintaRoja) + Abre565(kPapel)) >> 1), {"LHUI", "Way out"});
}

void VentanaLibreta::PintaTexto(const AreaDibujo& area, std::string_view texto) {
  const Fuente& fuente = *Fuentes().fuenteLibreta;
  const std::vector<std::string> lineas = PartirTexto(texto, fuente, area.Ancho() - kMargen);
  const int total = static_cast<int>(lineas.size()), caben = area.Alto() / kAltoLinea;
  primeraLinea = std::clamp(primeraLinea, 0, std::max(0, total - caben));
  for (int i = 0; i < std::min(caben, total); ++i)
    area.TextoFuente(fuente, 0, i * kAltoLinea, kTinta, lineas[primeraLinea + i]);
  if (total > caben)
    area.RellenaRect({area.Ancho() - 3, area.Alto() * primeraLinea / total, 3, area.Alto() * caben / total},
                     kCuero);
}
