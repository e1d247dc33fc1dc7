#include "Jugador/Interfaz/VentanaInventario.h"

#include <algorithm>

#include "Base/utils/TablaCadenas.h"
#include "Cosas/Armas/Montones.h"
#include "Cosas/Armas/SitioJunto.h"
#include "Gente/Acciones/AccionesPertrechos.h"
#include "Gente/Equipo/ComporTraje.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Jugador/Interfaz/ObjetoInventarioTipo.h"
#include "Jugador/Interfaz/SubInterfaz.h"
#include "Jugador/Partida/Partida.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Fuente.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Ordenes/ControlPersonajes.h"

namespace {

using enum VerboOrden;

constexpr int kMargen = 14, kTitulo = 26, kPie = 62, kAnchoMinimo = 400;

PuntoEntero2 Tamano(const Bicho* portador) {
  if (!portador) return {};
  const CuadriculaMochila& mochila = *portador->cuadriculaMochila;
  return {mochila.Columnas() * VentanaInventario::kCelda, mochila.Filas() * VentanaInventario::kCelda};
}

std::string NombreDe(const Bicho& bicho) {
  if (bicho.personaje) return panel::Nombre(bicho);
  if (bicho.tipo == TipoBicho::BOTELLA_NARCOTIZADA) return tablaCadenas->GetTextoO("HBTN", "Drugged bottle");
  std::string texto = bicho.TextoAyuda();
  return texto.empty() ? std::string(NombreCorto(bicho.tipo)) : texto;
}

// By FondoMochila. One of the crowd's has the sign of the weapon that belongs into its first cells.
constexpr std::string_view kFondos[] = {"CUADRIC", "CUADPERR", "RIFLE_O", "PISTOLA_O", "BAZOOKA_O", ""};

bool EsUniforme(const Bicho& objeto) {
  const auto* const traje = objeto.Datos<DatosTraje>();
  return traje && traje->tipo == TipoTraje::Uniforme;
}

// Of a single firearm the part is its magazine.
bool SoloLaMunicion(const Bicho& objeto) {
  return ObjetoConCantidadLimitada(objeto) && objeto.Datos<DatosCantidad>()->unidades == 1;
}

}  // namespace

VentanaInventario::VentanaInventario(Bicho& quien, Bicho* otro, const std::vector<Bicho*>& equipo)
    : dueno(&quien), examinado(otro != &quien ? otro : nullptr) {
  PonOtros(equipo);
  for (const char* fichero : {"DATA\\INTERFAZ\\INVENTARIO.GRL", "DATA\\INTERFAZ\\BOTONES.GRL"})
    if (LibreriaGrafica* const libreria = banco.CargaLibreria(fichero)) libreria->CalculaPaletas();
}

// Whoever is shown stays so while he can.
void VentanaInventario::PonOtros(const std::vector<Bicho*>& equipo) {
  const Bicho* const antes = otros.empty() ? nullptr : otros.front().Get();
  otros.clear();
  if (examinado) otros.push_back(examinado);
  for (Bicho* const otro : equipo)
    if (dueno && otro != dueno && otro != examinado && EsSeleccionable(*otro) && otro->cuadriculaMochila &&
        AlcanceIntercambio(*dueno, *otro))
      otros.emplace_back(otro);
  if (const auto sigue = std::ranges::find(otros, antes, &Ref<Bicho>::Get); sigue != otros.end())
    std::ranges::rotate(otros, sigue);
}

void VentanaInventario::Cierra() {
  if (!std::exchange(cerrada, true)) Ordena(DEJA_DE_EXAMINAR);
}

// --- What lies where ---

Bicho* VentanaInventario::Portador(Lado lado) const {
  Bicho* const bicho = lado == kPropio ? dueno.Get() : otros.empty() ? nullptr : otros.front().Get();
  return bicho && bicho->cuadriculaMochila ? bicho : nullptr;
}

Rect VentanaInventario::Tablero() const {
  const PuntoEntero2 a = Tamano(Portador(kPropio)), b = Tamano(Portador(kAjeno));
  const int ancho = std::max(a.x + b.x + 4 * kMargen, kAnchoMinimo),
            alto = std::max(a.y, b.y) + kMargen + kTitulo + kPie;
  return {(rect.ancho - ancho) / 2, (rect.alto - alto) / 2 - kTitulo, ancho, alto};
}

Rect VentanaInventario::Cuadricula(Lado lado) const {
  const Rect tablero = Tablero();
  const PuntoEntero2 a = Tamano(Portador(kPropio)), b = Tamano(Portador(kAjeno));
  const int hueco = (tablero.ancho - a.x - b.x) / (b.x > 0 ? 3 : 2), y = tablero.y + kMargen + kTitulo;
  return lado == kPropio ? Rect{tablero.x + hueco, y, a.x, a.y}
                         : Rect{tablero.x + a.x + 2 * hueco, y, b.x, b.y};
}

Rect VentanaInventario::Area(Lado lado, const CuadriculaMochila::Registro& registro) const {
  const Rect cuadricula = Cuadricula(lado), celdas = registro.Area();
  return {cuadricula.x + celdas.x * kCelda, cuadricula.y + celdas.y * kCelda, celdas.ancho * kCelda,
          celdas.alto * kCelda};
}

Bicho* VentanaInventario::ObjetoEn(PuntoEntero2 p) const {
  for (const Lado lado : {kPropio, kAjeno})
    if (const Rect r = Cuadricula(lado); r.Contiene(p))
      return Portador(lado)->cuadriculaMochila->ObjetoEnCelda((p.x - r.x) / kCelda, (p.y - r.y) / kCelda);
  return nullptr;
}

// In a network game the world goes on, and what is being dragged may be laid, used up or taken away.
void VentanaInventario::OlvidaPerdido() {
  const auto enLado = [this](Lado lado) {
    const Bicho* const portador = Portador(lado);
    return portador && portador->cuadriculaMochila->RegistroDeObjeto(*asido->objeto);
  };
  if (asido && (!asido->objeto || !(enLado(kPropio) || enLado(kAjeno)))) asido.reset();
}

Rect VentanaInventario::AreaAsido() const {
  const DimensionesEnCuadricula& d = *asido->objeto->dimensiones;
  return {raton.x - asido->desde.x, raton.y - asido->desde.y, (asido->girado ? d.alto : d.ancho) * kCelda,
          (asido->girado ? d.ancho : d.alto) * kCelda};
}

std::optional<VentanaInventario::Destino> VentanaInventario::DestinoAsido() const {
  const Rect area = AreaAsido();
  const auto celda = [](int desde, int largo, int total) {
    return std::clamp(desde + kCelda / 2, 0, std::max(total - largo, 0)) / kCelda;
  };
  for (const Lado lado : {kPropio, kAjeno})
    if (const Rect r = Cuadricula(lado); r.Contiene(raton))
      return Destino{
          Portador(lado),
          {celda(area.x - r.x, area.ancho, r.ancho), celda(area.y - r.y, area.alto, r.alto), asido->girado}};
  return std::nullopt;
}

Bicho* VentanaInventario::LoQueDroga() const {
  Bicho* const debajo = ObjetoEn(raton);
  return debajo && dueno && NarcoticoAplicable(*asido->objeto, *debajo) &&
                 SabeHacer(*dueno, NARCOTIZA_DESDE_INVENTARIO)
             ? debajo
             : nullptr;
}

bool VentanaInventario::ValeSoltar() const {
  if (const auto destino = DestinoAsido())
    return LoQueDroga() || destino->portador->cuadriculaMochila->Cabe(*asido->objeto, destino->celda) ||
           destino->portador->BuscaMontonPara(*asido->objeto);
  return Tablero().Contiene(raton) || (dueno && BuscaPosLibreJuntoABicho(*dueno, *asido->objeto));
}

// --- What the player does ---

void VentanaInventario::ProcesaRaton(const EventoInput& e) {
  raton = {e.x, e.y};
  OlvidaPerdido();
  const bool unaParte = e.modificadores & kConShift;
  Bicho* const objeto = ObjetoEn(raton);
  switch (e.tipo) {
    case TipoInput::IzquierdoPulsado: return Tablero().Contiene(raton) ? Coge() : Cierra();
    case TipoInput::IzquierdoSoltado: return Suelta(unaParte);
    case TipoInput::IzquierdoDoble: return objeto ? PasaAlOtro(*objeto, unaParte) : void();
    case TipoInput::DerechoPulsado:
    case TipoInput::DerechoDoble:
      if (asido)
        asido = {asido->objeto, !asido->girado, {asido->desde.y, asido->desde.x}};
      else if (objeto)
        Usa(*objeto);
      else
        Cierra();
      return;
    default: return;
  }
}

bool VentanaInventario::ProcesaTecla(const EventoInput& e) {
  if (e.tipo != TipoInput::TeclaPulsada) return false;
  if (e.codigo == tecla::kEsc || e.codigo == tecla::kEnter) Cierra();
  if (e.codigo == tecla::kTab && !otros.empty() && !asido) std::ranges::rotate(otros, otros.begin() + 1);
  return true;
}

void VentanaInventario::Coge() {
  for (const Lado lado : {kPropio, kAjeno})
    if (const Bicho* const portador = Portador(lado))
      for (const auto& registro : portador->cuadriculaMochila->Registros())
        if (const Rect r = registro.objeto ? Area(lado, registro) : Rect();
            r.Contiene(raton) && registro.objeto->ObjetoExpuestoA(dueno))
          asido = {registro.objeto, registro.celda.girado, {raton.x - r.x, raton.y - r.y}};
}

void VentanaInventario::Suelta(bool unaParte) {
  if (!asido) return;
  Bicho& objeto = *asido->objeto;
  const std::optional<Destino> destino = DestinoAsido();
  Bicho* const aDrogar = LoQueDroga();
  asido.reset();
  if (aDrogar) return Ordena(NARCOTIZA_DESDE_INVENTARIO, operandos::DosBichosInventario{{&objeto, aDrogar}});
  if (destino) return Lleva(objeto, *destino, unaParte);
  if (Tablero().Contiene(raton)) return;
  Ordena(!unaParte                ? SUELTA_BICHO_DESDE_INVENTARIO
         : SoloLaMunicion(objeto) ? CREA_CARGADOR_Y_SUELTA
                                  : DUPLICA_Y_SUELTA,
         operandos::DosBichos{objeto.GetPortador(), &objeto});
}

void VentanaInventario::Lleva(Bicho& objeto, const Destino& destino, bool unaParte) {
  Bicho* const origen = objeto.GetPortador();
  const CeldaMochila antes = origen->cuadriculaMochila->RegistroDeObjeto(objeto)->celda;
  const auto [columna, fila, girado] = destino.celda;
  const bool cabe = destino.portador->cuadriculaMochila->Cabe(objeto, destino.celda),
             municion = SoloLaMunicion(objeto);
  if (origen != destino.portador) {
    if (cabe || destino.portador->BuscaMontonPara(objeto))
      Ordena(!unaParte  ? PASA_OBJETO
             : municion ? CREA_CARGADOR_Y_PASA
                        : DUPLICA_Y_PASA,
             operandos::PasaObjeto{destino.portador, origen, &objeto, columna, fila, girado});
  } else if (unaParte) {
    Ordena(municion ? CREA_CARGADOR : DUPLICA_EL_OBJETO,
           operandos::CopiaObjeto{&objeto, antes.columna, antes.fila, antes.girado, false, columna, fila});
  } else if (antes != destino.celda && (cabe || origen->BuscaMontonPara(objeto))) {
    Ordena(COLOCA_OBJETO, operandos::ColocaObjeto{origen, &objeto, columna, fila, girado});
  }
}

void VentanaInventario::PasaAlOtro(Bicho& objeto, bool unaParte) {
  if (Bicho* const otro = Portador(objeto.GetPortador() == dueno ? kAjeno : kPropio);
      otro && objeto.ObjetoExpuestoA(dueno))
    Lleva(objeto, {otro, otro->cuadriculaMochila->BuscaHueco(objeto).value_or(CeldaMochila())}, unaParte);
}

void VentanaInventario::Usa(Bicho& objeto) {
  if (objeto.tipo == TipoBicho::CHICHINABO)
    return Ordena(COGE_CHICHINABO_DE_INVENTARIO, operandos::Objetivo{&objeto});
  if (!objeto.nombreImagen.empty())
    return gestorAplicacion->PideImagen("DATA\\OBJETOSESPECIALES\\" + objeto.nombreImagen);
  if (objeto.GetPortador() != dueno) return PasaAlOtro(objeto, false);
  if (const VerboOrden uso = UsoAqui(objeto); uso != NULO) Ordena(uso, operandos::Objetivo{&objeto});
}

VerboOrden VentanaInventario::UsoAqui(const Bicho& objeto) const {
  if (EsUniforme(objeto)) return ROTA_UNIFORME;
  if (!dueno || dueno->vida >= dueno->vidaMaxima) return NULO;
  if (objeto.tipo == TipoBicho::BOTIQUIN) return CURATE_DESDE_INVENTARIO;
  return objeto.tipo == TipoBicho::LATA_COMIDA ? COME_DESDE_INVENTARIO : NULO;
}

void VentanaInventario::Ordena(VerboOrden verbo, Operandos operandos) {
  const int32_t jugador = controlPersonajes ? controlPersonajes->IdJugadorLocal() : 0;
  if (dueno) partida->ordenes.Emite(*dueno, {verbo, false, jugador, std::move(operandos)});
}

// --- Drawing ---

void VentanaInventario::Pinta(const AreaDibujo& area) {
  OlvidaPerdido();
  const Rect tablero = Tablero();
  area.RellenaRect(rect, 0, kMitad);
  area.RellenaRect(tablero, Color565(52, 57, 46));
  area.MarcoGrueso(tablero, panel::kBorde, 2);
  PintaLado(area, kPropio);
  PintaLado(area, kAjeno);
  PintaAyuda(area.Parte({tablero.x, tablero.y + tablero.alto - kPie, tablero.ancho, kPie}));
  if (!asido) return;

  const Rect r = AreaAsido();
  PintaObjeto(area.Parte(r), *asido->objeto);
  area.MarcoGrueso(r, ValeSoltar() ? panel::kElegido : Color565(220, 50, 36), 2);
}

void VentanaInventario::PintaLado(const AreaDibujo& area, Lado lado) const {
  const Bicho* const portador = Portador(lado);
  if (!portador) return;
  const Rect r = Cuadricula(lado);
  panel::Rotula(area, panel::Letra(), r.x, r.y - kTitulo + 2, panel::kTexto,
                NombreDe(*portador) + (lado == kAjeno && otros.size() > 1 ? "  (Tab)" : ""));
  area.RellenaRect(r, panel::kFondo);
  const FondoMochila fondo = portador->cuadriculaMochila->Fondo();
  if (const Grafico* const grafico = banco.BuscaGrafico(kFondos[static_cast<size_t>(fondo)])) {
    const AreaDibujo mochila = area.Parte(r);
    mochila.PintaGrafico(0, 0, grafico);
    if (fondo > FondoMochila::Perro)
      mochila.RellenaRect({0, 0, std::max(kCelda, grafico->Ancho()), std::max(kCelda, grafico->Alto())}, 0,
                          kMitad);
  }
  for (int y = 0; y < r.alto; y += kCelda)
    for (int x = 0; x < r.ancho; x += kCelda)
      area.Marco({r.x + x, r.y + y, kCelda, kCelda}, Color565(42, 46, 39));
  area.Marco({r.x - 1, r.y - 1, r.ancho + 2, r.alto + 2}, panel::kBorde);
  for (const auto& registro : portador->cuadriculaMochila->Registros()) {
    if (!registro.objeto || (asido && asido->objeto == registro.objeto)) continue;
    const Rect suyo = Area(lado, registro);
    PintaObjeto(area.Parte(suyo), *registro.objeto);
    if (!registro.objeto->ObjetoExpuestoA(dueno)) area.RellenaRect(suyo, 0, kMitad);
    if (!asido && suyo.Contiene(raton)) area.Marco(suyo, panel::kElegido);
  }
}

// Without a picture of its own it has the sign of its kind, or else its name.
void VentanaInventario::PintaObjeto(const AreaDibujo& area, const Bicho& objeto) const {
  const Comportamiento* const compor = objeto.GetComportamiento();
  const Fuente& letra = panel::LetraPequena();
  area.RellenaRect({1, 1, area.Ancho() - 2, area.Alto() - 2}, Color565(78, 86, 68));
  const std::string codigo = compor && objeto.dimensiones->iconoDelComportamiento
                                 ? compor->NombreTipo()
                                 : objeto.dimensiones->codigo.c_str();
  const Grafico* grafico = nullptr;
  for (const std::string& nombre : {codigo + "_O", std::string(NombreCorto(objeto.tipo)) + "_O", codigo})
    if (!grafico) grafico = banco.BuscaGrafico(nombre);
  if (grafico)
    area.PintaGrafico((area.Ancho() - grafico->Ancho()) / 2, (area.Alto() - grafico->Alto()) / 2, grafico);
  else
    panel::Rotula(area, letra, 3, 3, panel::kTexto, NombreDe(objeto));
  if (const auto cuenta = compor ? compor->TextoContador() : std::nullopt) {
    const int alto = letra.AltoLinea() + 3, y = area.Alto() - alto - 1;
    area.RellenaRect({1, y, letra.AnchoTexto(*cuenta) + 6, alto}, panel::kFondo);
    area.TextoFuente(letra, 4, y + 2, panel::kTexto, *cuenta);
  }
}

std::string VentanaInventario::QueHacerCon(const Bicho& objeto) const {
  const auto texto = [](const char* id) { return tablaCadenas->GetTextoO(id, ""); };
  if (!dueno) return {};
  if (!objeto.ObjetoExpuestoA(dueno)) {
    const Bicho& portador = *objeto.GetPortador();
    const bool sinAtar = EsAmordazable(portador) && !(portador.marcas & kMarcaAmordazado);
    return texto(sinAtar ? "PIN7" : "PIN8");
  }
  if (EsUniforme(objeto)) return texto(SabeHacer(*dueno, USA_DISFRAZ_OFICIAL) ? "PIN6" : "PIN5");
  if (!SabeUsarObjeto(*dueno, objeto.tipo)) return panel::Nombre(*dueno) + " " + texto("PIN9");
  const bool conDerecho = objeto.GetPortador() != dueno || objeto.tipo == TipoBicho::CHICHINABO ||
                          !objeto.nombreImagen.empty() || UsoAqui(objeto) != NULO;
  return texto("PIN1") + (conDerecho ? "   " + texto("PINU") : "");
}

void VentanaInventario::PintaAyuda(const AreaDibujo& area) const {
  const Bicho* const objeto = asido ? asido->objeto.Get() : ObjetoEn(raton);
  const auto linea = [&](const Fuente& letra, int y, uint16_t color, const std::string& texto) {
    panel::Rotula(area, letra, (area.Ancho() - letra.AnchoTexto(texto)) / 2, y, color, texto);
  };
  if (objeto) linea(panel::Letra(), 5, panel::kElegido, NombreDe(*objeto));
  constexpr int kUltima = 42;
  const Fuente& letra = panel::LetraConsejo();
  linea(letra, kUltima - letra.AltoLinea() - 1, panel::kTexto,
        asido || !objeto ? tablaCadenas->GetTextoO(asido ? "PIN3" : "PIN1", "") : QueHacerCon(*objeto));
  const bool sinSitio = asido && !DestinoAsido() && !ValeSoltar();
  linea(letra, kUltima, panel::kTexto,
        tablaCadenas->GetTextoO(sinSitio ? "PINS"
                                : asido  ? "PIN4"
                                         : "PIN2",
                                ""));
}
