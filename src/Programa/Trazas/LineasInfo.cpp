#include "Programa/Trazas/LineasInfo.h"

#include <string>

#include "Base/Plataforma/Mando.h"
#include "Base/Plataforma/Memoria.h"
#include "Base/Plataforma/Reloj.h"
#include "Base/utils/Configuracion.h"
#include "Base/utils/Numeros.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/EngineGrafico/NivelesZoom.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/Sonido/GestorDatosSonido.h"
#include "Medios/Sonido/GestorSonidosStatic.h"
#include "Medios/Sonido/GestorSonidosStream.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Suelo/Area.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/RejillaEscenario.h"
#include "Programa/Trazas/PincelTraza.h"
#include "Programa/Trazas/TeclasDesarrollo.h"

using namespace color;

namespace {

struct PalabraOpcion {
  uint32_t opcion;
  const char* palabra;
};

std::string Palabras(uint32_t opciones, std::span<const PalabraOpcion> tabla) {
  std::string texto;
  for (const PalabraOpcion& p : tabla)
    if (opciones & p.opcion) texto += p.palabra;
  return texto;
}

// --- 0 ---

void Fps(const PaginaTraza& p) {
  const RitmoFrames& ritmo = gestorAplicacion->Ritmo();
  const double ms = static_cast<double>(ritmo.Trabajo()) * 1000 / plataforma::kFrecuencia;
  const int abajo = p.area.Alto();
  p.area.TextoDepuracion(10, abajo - 20, kVerde, 0, "FPS: %3.2f ( %3.2f ms) Vuelta: %d",
                         static_cast<double>(ritmo.Fps()), ms, partida->GetTick());
  p.area.EscribeDepuracion(10, abajo - 35, kVerde, 0, "Version: " + gestorAplicacion->GetTextoVersion());
  if (configuracion->frameadoAdaptativo)
    p.area.TextoDepuracion(
        10, abajo - 50, kVerde, 0, "     De 25 Run`s Se Pintan %5.3f Draw`s cada %5.3f se salta uno",
        static_cast<double>(ritmo.DibujosPorSegundo()), static_cast<double>(ritmo.Periodo()));
}

// --- 1: what lies under the pointer ---

constexpr std::array<PalabraOpcion, 28> kOpcionesSector{{
    {Sector::kProximoIntransitable, " PROX-INTRANS."},
    {Sector::kValla, " SECTOR-VALLA."},
    {Sector::kHastaTecho, " HASTA TECHO."},
    {Sector::kPuertaInterior, " SECTOR-PUERTA-INTERIOR"},
    {Sector::kVallaOclusora, " VALLA-OCLUSORA."},
    {Sector::kOclusor, " OCLUSOR."},
    {Sector::kSoloAgachado, " SOLO_AGACH."},
    {Sector::kOclusorExplosiones, " NO_PERM_EXPL."},
    {Sector::kNoDibuVista, " NO_DIBU_VISTA."},
    {Sector::kSinVehiculos, " INTR_VEHICULOS."},
    {Sector::kDoble, " DOBLE."},
    {Sector::kCubierto, " CUBIERTO."},
    {Sector::kEscalera, " ESCALERA."},
    {Sector::kDejanHuellas, " DEJAN_HUELLAS."},
    {Sector::kFueraDeMundo, " FUERA DE MUNDO."},
    {Sector::kOclusorExplosiones, " OCLUSOR EXPLO."},
    {Sector::kAlambrada, " ALAMBRADA."},
    {Sector::kAutotransferPeatones, " AUTOTRANSFER PEATONES."},
    {Sector::kAutotransferVehiculos, " AUTOTRANSFER VEHICULOS."},
    {Sector::kRalentiza, " RALENTIZA."},
    {Sector::kHayObstaculos, " HAY BICHOS ESQUIV."},
    {Sector::kColchoneta, " COLCHONETA."},
    {Sector::kNoAcantilado, " NO_ACANTILADO."},
    {Sector::kSoloCanijos, " SOLO CANIJOS."},
    {Sector::kEnterrable, " ENTERRABLE."},
    {Sector::kSombra, " SOMBRA."},
    {Sector::kFarola, " FAROLA."},
    {Sector::kFueraMapa, " FUERA_MAPA."},
}};

constexpr std::array<PalabraOpcion, 5> kOpcionesBorde{{{BordeSector::kEncaramable, "ENCARAMABLE "},
                                                       {BordeSector::kEscalable, "ESCALABLE "},
                                                       {BordeSector::kBajada, "BAJADA "},
                                                       {BordeSector::kSolida, "SOLIDA "},
                                                       {BordeSector::kGolpeable, "GOLPEABLE "}}};
constexpr std::array<PalabraOpcion, 3> kOpcionesGemelo{
    {{BordeSector::kEscalaDesplegable, "ESCALA-DESPLEGABLE "},
     {BordeSector::kGanchoColgable, "GANCHO-COLGABLE "},
     {BordeSector::kGanchoUsable, "GANCHO-USABLE "}}};

constexpr std::array kSuelos{"TIERRA", "NIEVE", "AGUA", "ORILLA", "SUBMARINO"};
constexpr std::array<const char*, kTerrenos> kNombresTerreno{
    "TIERRA", "HIERBA", "ASFALTO",  "ADOQUINES", "AZULEJOS",         "MADERA", "ARENA",         "NIEVE",
    "HIELO",  "ROCAS",  "ARBUSTOS", "METAL",     "METAL_ENCHARCADO", "ORILLA", "AGUA_PROFUNDA", "GRAVILLA"};

template <size_t N>
std::string Nombre(const std::array<const char*, N>& nombres, size_t i) {
  return i < N ? nombres[i] : "DESCONOCIDO " + std::to_string(i);
}

std::string TextoSector(const Sector* s) {
  if (!s) return "Null";
  return std::to_string(s->numero) + (s->Es(Sector::kTransitable) ? " TRANSIT." : " NO_TRANSIT.") +
         Palabras(s->opciones, kOpcionesSector) + (s->transfer ? " TIENE... TRANSFER" : " TIENE...");
}

std::string TextoTerreno(const Sector* s) {
  if (!s) return "";
  return Nombre(kSuelos, static_cast<size_t>(s->suelo)) + " (TERRENOGRAFICO_" +
         Nombre(kNombresTerreno, static_cast<size_t>(s->terreno)) + ")";
}

std::string TextoGrupo(Sector* s, Punto2 p) {
  if (!s) return "";
  const ParticionSector* const particion = s->ParticionEnPunto(p);
  return std::to_string(particion ? particion->clave : -1);
}

std::string TextoObstaculos(const Sector* s) {
  std::string texto;
  if (s)
    for (const ObstaculoSector& o : s->obstaculos)
      if (o.EsBicho()) texto += std::string(o.GetBicho()->token) + " ";
  return texto;
}

std::string TextoPared(const InfoPuntoVisor& info) {
  constexpr size_t kMaximo = 255;
  const BordeSector* const b = info.borde;
  if (!b) return "NULL";
  std::string texto = " " + std::to_string(b->sector ? b->sector->numero : -1) + "->";
  const std::string grupo = " (G:" + std::to_string(b->grupoPared);
  if (b->vecino) {
    const auto suelo = b->sector->escenario->SueloBajoPantalla(info.enImagen, info.proyeccion);
    texto += std::to_string(b->vecino->numero) + grupo +
             ", Z = " + (suelo ? TextoDeReal(suelo->lugar.punto.z, 3) : std::string("-")) + ") ";
  } else {
    texto += "(null)" + grupo + ")";
  }
  texto += Palabras(b->opciones, kOpcionesBorde);
  if (b->gemelo) texto += Palabras(b->gemelo->opciones, kOpcionesGemelo);
  if (b->opciones & BordeSector::kConEscala)
    texto += "\t090 Escala:\t990" + (b->escala ? std::string(b->escala->token)
                                               : "NULL. \xA1"
                                                 "ESTO NO DEBERIA PASAR!");
  return texto.substr(0, kMaximo);
}

std::string TextoCelda(const RejillaEscenario* rejilla, Punto2 p) {
  const Celda c = rejilla ? rejilla->GetCuadricula().GetCeldaAcotada(p) : Celda{-1, -1};
  return "(" + std::to_string(c.columna) + "," + std::to_string(c.fila) + ")";
}

std::string TextoToken(const Bicho* b) { return b ? std::string(b->token) : "NULL"; }

void BajoPuntero(const PaginaTraza& p) {
  const InfoPuntoVisor& info = partida->GetVentanas()->Visores().GetPunto();
  const Vector3& punto = info.lugar.punto;
  Sector* const s = info.lugar.sector;
  const auto real = [](float x) { return TextoDeReal(x, 3); };
  const auto linea = [](const char* nombre, const std::string& valor) {
    return "\t090" + std::string(nombre) + " \t990" + valor + "\n";
  };
  p.area.EscribeDepuracion(
      10, 5, kVerde, 0,
      linea("Mapa:", real(info.enImagen.x) + ", " + real(info.enImagen.y)) +
          linea("Mundo:", real(punto.x) + ", " + real(punto.y) + " " + real(punto.z)) +
          linea("Bicho", TextoToken(info.bicho)) + linea("Dummy", TextoToken(info.doble)) +
          linea("Sector:", TextoSector(s) + "\t090 GrupoTramos: \t990" + TextoGrupo(s, EnPlanta(punto))) +
          linea("Terreno Sector:", TextoTerreno(s)) + linea("BichosEsquiv:", TextoObstaculos(s)) +
          linea("Pared:", TextoPared(info)) +
          linea("Area:", info.zona ? std::string(info.zona->nombre) : "NULL") +
          linea("Celda Hash Bichos", TextoCelda(s ? &s->escenario->Rejilla() : nullptr, EnPlanta(punto))) +
          linea("Celda Hash Bichos Visibles",
                TextoCelda(s ? &s->escenario->RejillaContactos() : nullptr, EnPlanta(punto))));
}

// --- 2 ---

void Memoria(const PaginaTraza& p) {
  const plataforma::UsoMemoria uso = plataforma::MideMemoria();
  const auto kb = [](size_t bytes) { return static_cast<double>(bytes) / 1024; };
  p.area.TextoDepuracion(
      10, 80, kRojo, 0,
      "\t090Total de News \t990%lld\n\t090Total de Deletes \t990%lld\n"
      "\t090Punteros sin liberar \t990%lld\n\t090Maximo punteros pedidos a la vez \t990%lld\n"
      "\t090Memoria pedida actualmente \t990%5.3f Kb\n\t090Memoria maxima pedida \t990%5.3f Kb \n\n\n"
      "\t090Bloques Libres \t990%d\n\t090Bloques Liberados \t990%d\n",
      static_cast<long long>(uso.pedidos), static_cast<long long>(uso.liberados),
      static_cast<long long>(uso.pedidos - uso.liberados), static_cast<long long>(uso.maximoVivos),
      kb(uso.enUso), kb(uso.maxima), uso.bloquesLibres, uso.bloquesLiberados);
  // What the last frame took without its wait, and with it, in milliseconds.
  const RitmoFrames& ritmo = gestorAplicacion->Ritmo();
  p.area.TextoDepuracion(10, 65, kRojo, 0, "\t090Timer \t990%f %f\n",
                         static_cast<double>(ritmo.Trabajo()) * 1000 / plataforma::kFrecuencia,
                         ritmo.Fps() > 0 ? 1000 / static_cast<double>(ritmo.Fps()) : 0.0);
}

// --- 4 ---

void Sonidos(const PaginaTraza& p) {
  constexpr int kX = 5, kY = 5, kAnchoLetra = 8;
  p.area.TextoDepuracion(kX, kY, kBlanco, 0, "Volumen: %5.2f",
                         static_cast<double>(dispositivoSonido->GetVolumen()));
  if (p.Opcion(0)) return gestorSonidosStream->PintaTraza(p.area, kX, kY + 32);
  if (p.Opcion(1)) return gestorDatosSonido->PintaTraza(p.area, kX, kY + 32);
  gestorSonidosStatic->PintaTraza(p.area, kX + kAnchoLetra * p.memoria.columnaSonidos, kY + 32);
}

// --- The others ---

void Red(const PaginaTraza& p) {
  if (HayPartidaRed()) partidaRed->PintaEstadisticas(p.area, p.Opcion(0));
}

void Mando(const PaginaTraza& p) {
  uint16_t fabricante = 0, producto = 0;
  const bool hay = plataforma::IdMando(fabricante, producto);
  const char* const titulo = "Trazas Joystick activadas. Joystick: \t099";
  if (!hay) return p.area.TextoDepuracion(0, 0, kBlanco, 0, "%sNINGUNO", titulo);
  p.area.TextoDepuracion(0, 0, kBlanco, 0, "%s%04X:%04X", titulo, fabricante, producto);
  plataforma::Mando m;
  if (!plataforma::LeeMando(m)) return p.area.EscribeDepuracion(0, 20, kRojo, 0, "Error al leer Joystick.");
  const auto linea = [&](int y, std::initializer_list<std::pair<const char*, int>> valores) {
    std::string texto;
    for (const auto& [nombre, valor] : valores)
      texto += "\t090" + std::string(nombre) + ":\t990 " + std::to_string(valor) + "   ";
    p.area.EscribeDepuracion(0, y, kBlanco, 0, texto);
  };
  const auto hat = [&](int i) { return static_cast<int>(m.hat[i]); };
  linea(25, {{"POV 0", hat(0)}, {"POV 1", hat(1)}, {"POV 2", hat(2)}, {"POV 3", hat(3)}});
  linea(50, {{"SLIDER 0", m.eje[6]}, {"SLIDER 1", m.eje[7]}});
  linea(75, {{"X", m.eje[0]}, {"Y", m.eje[1]}, {"Z", m.eje[2]}});
  linea(100, {{"RX", m.eje[3]}, {"RY", m.eje[4]}, {"RZ", m.eje[5]}});
  p.area.EscribeDepuracion(0, 125, kBlanco, 0, "Botones activados:");
  PuntoEntero2 sitio{150, 125};
  for (int i = 0; i < 32; ++i) {
    if (!m.boton[i]) continue;
    p.area.EscribeDepuracion(sitio.x, sitio.y, kCian, 0, std::to_string(i));
    sitio.x += 30;
    if (sitio.x > 640) sitio = {0, sitio.y + 18};
  }
}

void DificultadMision(const PaginaTraza& p) {
  p.area.EscribeDepuracion(10, 50, kBlanco, 0,
                           "DIFICULTAD: " + std::string(NombreDificultad(DificultadActual())));
}

// --- 15 ---

void PintaNiveles(const AreaDibujo& area, const EscenarioGrafico& escenario) {
  GestorVisores& visores = partida->GetVentanas()->Visores();
  for (int nivel = 0; nivel < 5; ++nivel) {
    bool cargado = false;
    for (int i = 0; i < visores.NumVisores(); ++i) {
      const CamaraVisor& camara = visores.Visor(i).camara;
      cargado |= camara.GetEscenarioGrafico() == &escenario && camara.GetVista() &&
                 camara.GetVista()->TieneNivel(kNivelNormal + nivel);
    }
    area.EscribeDepuracion(8 + 20 * nivel, 20, cargado ? kVerde : kRojo, 0, std::to_string(nivel));
  }
}

void GraficosEscenarios(const PaginaTraza& p) {
  const GestorEscenarios& graficos = mundo->Graficos();
  p.area.EscribeDepuracion(15, 40, kRojo, 0, "Pintandose:");
  p.area.EscribeDepuracion(200, 20, kRojo, 0, "Cargados en memoria:");
  bool conNiveles = p.Opcion(0);
  int yPintado = 60;
  PuntoEntero2 cargado{200, 40};
  for (int i = 0; i < graficos.NumeroEscenarios(); ++i) {
    const EscenarioGrafico& e = *graficos.GetEscenarioGrafico(i);
    if (!e.fondo) continue;
    if (conNiveles && !e.Es3D()) {
      PintaNiveles(p.area, e);
      conNiveles = false;
    }
    if (graficos.SeVe(i)) {
      p.area.EscribeDepuracion(15, yPintado, kRojo, 0, e.nombre);
      yPintado += 20;
    }
    p.area.EscribeDepuracion(cargado.x, cargado.y, kRojo, 0,
                             e.nombre + " " + std::to_string(e.fondo->NumCamaras()));
    cargado.y += 20;
    if (cargado.y > 400) cargado = {cargado.x + 100, 40};
  }
}

}  // namespace

constexpr std::array<LineaInfo, kNumLineasTraza> kLineasInfo{{
    /* 0 */ {"Fps (Ctrl - )", nullptr, Fps},
    /* 1 */ {"Info Cursor Mundo (F9)", nullptr, BajoPuntero},
    /* 2 */ {"Memoria Pedida", nullptr, Memoria},
    /* 3 */ {},
    /* 4 */ {"Sonidos Fisicos (Ctrl J)", "1->Stream,  2->GestorDatos", Sonidos},
    /* 5 */ {},
    /* 6 */ {"Red", "1->Info adicional", Red},
    /* 7 */ {"Teclas", "1->Alfabetico", TeclasDesarrollo::PintaPagina},
    /* 8 */ {},
    /* 9 */ {"Mando", nullptr, Mando},
    /* 10 */ {},
    /* 11 */ {},
    /* 12 */ {"Dificultad", nullptr, DificultadMision},
    /* 13 */ {},
    /* 14 */ {},
    /* 15 */ {"Graficos de Escenarios", "1->info 2d", GraficosEscenarios},
}};
