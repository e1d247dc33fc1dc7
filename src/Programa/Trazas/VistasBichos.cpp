// The developers' views of the entities: whom the world counts where, and what they see.
#include <algorithm>
#include <array>
#include <cmath>
#include <string>
#include <vector>

#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Cosas/Vehiculos/GiroProgresivo.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Cuerpo/Sentidos/AreaConoVision.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Cuerpo/Sentidos/VistaTriangular.h"
#include "Jugador/Visores/VentanaVisor.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Area.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/RecorridoSegmento.h"
#include "Mundo/Suelo/RejillaEscenario.h"
#include "Mundo/Suelo/RejillaSectores.h"
#include "Mundo/Suelo/Volumen.h"
#include "Mundo/Suelo/VolumenEspecial.h"
#include "Programa/Trazas/PincelTraza.h"
#include "Programa/Trazas/VistasTraza.h"

using namespace color;

namespace {

Colocacion Donde(const Bicho& b) { return {b.GetPosicion(), b.GetAngulo()}; }

void PintaCuerpo(const PincelTraza& p, const Bicho& b, uint16_t tinta, std::optional<uint16_t> tope = {}) {
  if (!p.Cabe(b.GetPosicion())) return;
  p.Cruz(b.GetPosicion(), tinta);
  p.Forma(b.forma.get(), Donde(b), tinta, tope);
}

// --- Who is what ---

constexpr std::array kColoresTipo{kBlanco, kRojo, kVerde, kAzul, kAmarillo, kMagenta};  // by TipoTraza

bool EsVehiculo(const Bicho& b) {
  using enum TipoBicho;
  constexpr std::array kVehiculos{VEHICULO, BARCA, ASCENSOR, GLOBOAEROSTATICO, ASCENSOR_INTERESCENARIOS};
  return std::ranges::find(kVehiculos, b.tipo) != kVehiculos.end();
}

bool EsVivo(const Bicho& b) {
  using enum TipoBicho;
  constexpr std::array kVivos{PATRULLERO, ANIMAL, CHUSMA, SOLDADO, NINO, ARPON_PECES, MORSA, PINGUINO};
  return PeatonDe(b) || std::ranges::find(kVivos, b.tipo) != kVivos.end();
}

TipoTraza TipoDe(const Bicho& b) {
  if (b.tipoTraza != TipoTraza::NoDefinido) return b.tipoTraza;
  if (EsVehiculo(b)) return TipoTraza::Vehiculo;
  if (!EsVivo(b)) return TipoTraza::NoDefinido;
  if (b.estado & Bicho::kMuerto) return TipoTraza::Muerto;
  if (b.GetBando() == Bando::Aleman) return TipoTraza::Aleman;
  return b.tipo == TipoBicho::CHUSMA ? TipoTraza::Chusma : TipoTraza::Aliado;
}

// The top of its body tells the balloon, and vehicles and drivers, from the others.
std::optional<uint16_t> ColorSubtipo(const Bicho& b) {
  if (b.tipo == TipoBicho::GLOBOAEROSTATICO) return kVerde;
  if (EsVehiculo(b) || b.tipo == TipoBicho::PATRULLERO) return kRojo;
  return std::nullopt;
}

// Where a tank, a gun or a patrol boat faces, and where its gun points, as far as its body reaches.
void PintaRumbos(const PincelTraza& p, const Bicho& b) {
  using enum TipoVehiculo;
  constexpr float kRayo = 1000;
  const auto* const vehiculo = b.Datos<DescriptorVehiculo>();
  if (!vehiculo || !b.forma || b.forma->Tipo() != TipoForma::Poligono || !p.Cabe(b.GetPosicion())) return;
  if (vehiculo->tipo != Tanque && vehiculo->tipo != CanionEstatico && vehiculo->tipo != Patrullera) return;
  const Vector3 centro = b.GetPosicion() + Vector3{0, 0, b.forma->altura};
  const auto rumbo = [&](Angulo angulo, uint16_t tinta) {
    const Punto2 rayo = EnPlanta(PincelTraza::Hacia(centro, angulo, kRayo) - centro);
    const CrucesForma sale = SegmentoCruzaForma(EnPlanta(centro), rayo, *b.forma, Donde(b));
    if (sale.cuantos > 0)
      p.Rumbo(centro, angulo, kRayo * *std::max_element(sale.t.begin(), sale.t.begin() + sale.cuantos),
              tinta);
  };
  rumbo(b.GetAngulo(), kAmarillo);
  rumbo(b.GetAngulo() + (vehiculo->torreta ? vehiculo->torreta->GetAngulo() : 0), kBlanco);
}

// --- Sets of the world, by their views from 11 on ---

struct VistaConjunto {
  Categoria categoria;
  uint32_t volumenes;  // VolumenEspecial::Opcion
  Rgb color;
};
constexpr int kPrimerConjunto = 11;
constexpr std::array<VistaConjunto, 7> kConjuntos{{{CHOC, VolumenEspecial::kEmpuja, {0, 0, 255}},
                                                   {SELE, 0, {255, 255, 0}},
                                                   {VISI, 0, {255, 0, 255}},
                                                   {},  // the sentenced are gone before anything is painted
                                                   {OCLU, VolumenEspecial::kOclusor, {255, 0, 64}},
                                                   {EJEC, 0, {0, 175, 175}},
                                                   {ESQU, VolumenEspecial::kObstaculo, {255, 125, 0}}}};

// --- Volumes under the pointer ---

enum OpcionSeleccion { kOcluidas, kEsferas, kInteres };

void PintaVolumen(const PincelTraza& p, const Volumen& v, uint16_t tinta) {
  const ProyeccionVista& vista = p.camara.proyeccion;
  if (!p.Cabe(v.Posicion(), static_cast<float>(v.Radio()) * 2)) return;
  if (p.Opcion(kOcluidas) && v.TapadoEnVista(vista)) tinta = Color565(100, 0, 0);
  p.LazoEnImagen(v.ContornoSimpleEnVista(vista), tinta);
  if (!p.Opcion(kEsferas)) return;
  const PuntoEntero2 centro = v.PuntoReferenciaEnVista(vista);
  p.CirculoEnImagen({static_cast<float>(centro.x), static_cast<float>(centro.y)},
                    static_cast<float>(v.Radio()), Color565(0, 100, 100));
  if (p.Opcion(kOcluidas))
    for (const Vector3& m : v.PuntosMuestra(vista)) p.CirculoEnImagen({m.x, m.y}, 2, kRojo, 5);
}

void PintaInteres(const PincelTraza& p) {
  constexpr float kAlcance = 400;
  constexpr Angulo kAbanico = mates::DeGrados(45);
  const Bicho* const brevane = mundo->BuscaBichoPorToken("BREVANE");
  if (!brevane) return;
  const Vector3& aqui = brevane->GetPosicion();
  for (const Bicho* b : mundo->BichosEnDireccion(aqui, brevane->GetEscenario(), brevane->GetAngulo(), ~0u))
    if (b->zonaSeleccion && b->GetEscenario() == p.escenario.indice &&
        LongitudCuadrada(b->GetPosicion() - aqui) <= kAlcance * kAlcance)
      p.LazoEnImagen(b->zonaSeleccion->ContornoSimpleEnVista(p.camara.proyeccion), kVerde);
  if (brevane->GetEscenario() == p.escenario.indice)
    for (const Angulo lado : {kAbanico, -kAbanico})
      p.Rumbo(aqui, brevane->GetAngulo() + lado, kAlcance, Color565(0, 128, 255));
}

// --- Names ---

constexpr int kContenidos = 4;

bool PasaFiltro(const Bicho& b, int filtro) {
  using enum TipoBicho;
  const bool vivo = EsVivo(b), valla = b.tipo == VALLA, paso = b.tipo == VENTANA || b.tipo == PUERTA;
  const std::array pasa{true, vivo, valla, paso, !vivo && !valla && !paso};
  return pasa[static_cast<size_t>(filtro)];
}

// What he has on him and whom he holds, line by line below his name.
void PintaContenidos(const PincelTraza& p, const Vector3& donde, const Bicho& b, PuntoEntero2& sitio) {
  const auto baja = [&](const Bicho& otro, uint16_t tinta) {
    sitio.y += 12;
    PuntoEntero2 suyo{sitio.x + 10, sitio.y};
    p.Texto(donde, tinta, otro.token, suyo);
    PintaContenidos(p, donde, otro, suyo);
    sitio.y = suyo.y;
  };
  if (b.objetosLlevados)
    for (const Bicho* otro : b.objetosLlevados->GetLista()) baja(*otro, Color565(255, 0, 128));
  if (b.habitaculo)
    for (const PasajeroHabitaculo* pasajero : b.habitaculo->Pasajeros())
      if (pasajero->bicho) baja(*pasajero->bicho, kVerde);
}

// --- Grids ---

template <class Ocupada>
void PintaRejilla(const PincelTraza& p, const Cuadricula& cuadricula, Ocupada ocupada) {
  constexpr std::array kLados{Color565(144, 144, 255), Color565(32, 32, 255), kAzul, Color565(32, 32, 255)};
  const float z = p.escenario.alturaMinima;
  for (int fila = 0; fila < cuadricula.Filas(); ++fila)
    for (int columna = 0; columna < cuadricula.Columnas(); ++columna) {
      const Celda celda{columna, fila};
      const Limites l = cuadricula.CajaDe(celda);
      const std::array<Vector3, 4> esquinas{
          {{l.minX, l.minY, z}, {l.maxX, l.minY, z}, {l.maxX, l.maxY, z}, {l.minX, l.maxY, z}}};
      if (!p.Cabe(esquinas[0], 2 * Cuadricula::kLado)) continue;
      if (ocupada(celda)) p.Relleno(esquinas, Color565(64, 0, 0));
      for (size_t i = 0; i < kLados.size(); ++i) p.Segmento(esquinas[i], esquinas[(i + 1) % 4], kLados[i]);
    }
}

// --- Cones ---

// From the eyes to the feet and the top of whoever is seen, piece by piece of the ground under that line.
void PintaMirada(const PincelTraza& p, const PosicionMundo& ojo, const PosicionMundo& pie, float altura,
                 uint16_t tinta) {
  const Vector3 base = pie.punto - ojo.punto, cima = base + Vector3{0, 0, altura};
  const auto tramo = [&](float desde, float hasta) {
    if (hasta > desde)
      p.Relleno(std::array{ojo.punto + base * desde, ojo.punto + base * hasta, ojo.punto + cima * hasta,
                           ojo.punto + cima * desde},
                tinta);
  };
  RecorridoSegmento r;
  r.Inicia3D(ojo.punto, pie.punto, ojo.sector);
  float t = 0;
  for (; r.Avanza3D(); t = r.T()) tramo(t, r.T());
  tramo(t, 1);
  p.Segmento(ojo.punto, pie.punto, tinta);
}

void PintaCono(const PincelTraza& p, const VistaTriangular& vista, const Cono& cono) {
  constexpr uint16_t kBorde = Color565(0, 128, 255);
  const Vector3& ojo = cono.origen.lugar.punto;
  const Angulo mira = cono.origen.angulo + vista.GetGiroCabeza(), amplitud = vista.GetAmplitud();
  const float alcance = std::sqrt(cono.lejos) * cono.Factor();
  const Vector3 lejos = PincelTraza::Hacia(ojo, mira, alcance);
  Vector3 levantado = lejos;
  if (mates::CosenoDe(vista.GetInclinacion()) > 0)
    levantado.z += vista.alturaOjos * static_cast<float>(mates::SenoDe(vista.GetInclinacion()));
  p.Segmento(levantado, ojo, Color565(0, 0, 128));
  p.Segmento(lejos, ojo, Color565(0, 0, 192));
  p.Segmento(levantado, lejos, Color565(0, 0, 164));
  p.Rumbo(ojo, cono.origen.angulo, alcance, Color565(0, 64, 255));
  p.Rumbo(ojo, mira, alcance, kBorde);
  if (cono.modo == ModoVista::Circulo) return p.Circulo(ojo, alcance, kBorde);

  // A side begins away from the eyes when the cone has a second, wider one near them.
  const auto lado = [&](const Cono::Borde& b) {
    const Punto2 d = b.desde - cono.Ojo();
    const double a = ProductoEscalar(b.direccion, b.direccion), k = ProductoEscalar(d, b.direccion),
                 c = LongitudCuadrada(d) - alcance * alcance;
    const double t = a > 0 ? (-k + std::sqrt(std::max(k * k - a * c, 0.0))) / a : 0;
    const Punto2 fin = b.desde + b.direccion * static_cast<float>(t);
    const Vector3 desde{b.desde.x, b.desde.y, ojo.z}, hasta{fin.x, fin.y, ojo.z};
    p.Segmento(ojo, desde, kBorde);
    p.Segmento(desde, hasta, kBorde);
    return hasta;
  };
  const std::array arco{lado(cono.izquierdo), PincelTraza::Hacia(ojo, mira + amplitud / 4, alcance), lejos,
                        PincelTraza::Hacia(ojo, mira - amplitud / 4, alcance), lado(cono.derecho)};
  for (size_t i = 1; i < arco.size(); ++i) p.Segmento(arco[i - 1], arco[i], kBorde);
  if (!cono.origen.bicho) p.Texto(ojo, kBorde, std::to_string(cono.altura));
}

}  // namespace

void vistas::SeleccionesBichos(const PincelTraza& p) {
  const EscenarioGrafico* const grafico = p.visor.camara.GetEscenarioGrafico();
  const auto seVe = [&](int escenario) {
    return escenario == p.escenario.indice ||
           (grafico && std::ranges::find(grafico->zonasAdicionales, escenario,
                                         &EscenarioGrafico::ZonaAdicional::escenario) !=
                           grafico->zonasAdicionales.end());
  };
  for (const Categoria c : {SELP, SELE})
    for (const Bicho* b : mundo->Conjunto(c))
      if (b->zonaSeleccion && seVe(b->GetEscenario()))
        PintaVolumen(p, *b->zonaSeleccion, b->GetEscenario() == p.escenario.indice ? kCian : kAmarillo);
  if (p.Opcion(kInteres)) PintaInteres(p);
  for (const Bicho* b : mundo->Percepcion().ConDummyActivo())
    if (b && b->dummy->zonaSeleccion && b->dummy->GetEscenario() == p.escenario.indice)
      PintaVolumen(p, *b->dummy->zonaSeleccion, kCian);
  for (const auto& area : mundo->Areas())
    if (area->volumen && area->escenario == p.escenario.indice) PintaVolumen(p, *area->volumen, kCian);
}

void vistas::Bichos(const PincelTraza& p) {
  for (const Bicho* b : mundo->Bichos())
    if (p.Muestra(*b)) {
      PintaCuerpo(p, *b, kColoresTipo[static_cast<size_t>(TipoDe(*b))], ColorSubtipo(*b));
      PintaRumbos(p, *b);
    }
}

void vistas::Conjunto(const PincelTraza& p) {
  const VistaConjunto& cual = kConjuntos[static_cast<size_t>(p.vista - kPrimerConjunto)];
  const uint16_t tinta = Color565(cual.color);
  for (const Bicho* b : mundo->Conjunto(cual.categoria))
    if (b->GetEscenario() == p.escenario.indice) PintaCuerpo(p, *b, tinta);
  for (const VolumenEspecial* v : mundo->Geometria().VolumenesEspeciales())
    if (v->opciones & cual.volumenes && v->lugar.sector && v->lugar.sector->escenario == &p.escenario)
      p.Forma(v->forma.get(), {v->lugar.punto, v->angulo}, tinta);
}

void vistas::CirculosChocables(const PincelTraza& p) {
  for (const Bicho* b : mundo->Conjunto(CHOC))
    if (b->GetEscenario() == p.escenario.indice && b->forma && b->forma->RadioEnvolvente() > 0)
      p.Circulo(b->GetPosicion(), b->forma->RadioEnvolvente(), Color565(0, 128, 255));
}

void vistas::Nombres(const PincelTraza& p) {
  for (int i = 0; i < kContenidos; ++i)
    if (p.TomaOpcion(i)) p.memoria.filtroTokens = i + 1;
  for (const Bicho* b : mundo->Bichos()) {
    if (!p.Muestra(*b) || b->GetTransporte() || !PasaFiltro(*b, p.memoria.filtroTokens) ||
        !p.Cabe(b->GetPosicion()))
      continue;
    p.Texto(b->GetPosicion(), kAmarillo, b->token);
    PuntoEntero2 sitio;
    if (p.Opcion(kContenidos)) PintaContenidos(p, b->GetPosicion(), *b, sitio);
  }
  if (p.Opcion(kContenidos))
    for (const Bicho* b : mundo->Percepcion().ConDummyActivo())
      if (b && b->dummy->GetEscenario() == p.escenario.indice)
        p.Texto(b->dummy->GetLugar().punto, Color565(128, 0, 64), "(" + std::string(b->token) + ")");
}

void vistas::RejillaBichos(const PincelTraza& p) {
  constexpr int kPresentes = 26;  // the other view shows who may be run over
  const RejillaEscenario& rejilla =
      p.vista == kPresentes ? p.escenario.Rejilla() : p.escenario.RejillaContactos();
  const auto ocupada = [&](Celda c) {
    return !rejilla.Bichos(c).empty() || !rejilla.PorRadio(c).empty() || !rejilla.EnCelda(c).empty();
  };
  const Cuadricula& cuadricula = rejilla.GetCuadricula();
  PintaRejilla(p, cuadricula, ocupada);
  size_t bichos = 0;
  int celdas = 0;
  cuadricula.CadaCelda(cuadricula.GetLimites(), [&](Celda c) {
    bichos += rejilla.Bichos(c).size();
    celdas += ocupada(c);
  });
  const auto dobles = std::ranges::count_if(mundo->Percepcion().ConDummyActivo(), [&](const Bicho* b) {
    return b && b->dummy->GetEscenario() == p.escenario.indice;
  });
  p.area.TextoDepuracion(p.kJuntoACaras, 15, kBlanco, 0,
                         "NumBichos:         %d\nNumDummys:         %d\nNum Celdas Usadas: %d",
                         static_cast<int>(bichos), static_cast<int>(dobles), celdas);
}

void vistas::RejillaSectores(const PincelTraza& p) {
  PintaRejilla(p, p.escenario.RejillaDeSectores().GetCuadricula(), [](Celda) { return false; });
}

void vistas::Velocidades(const PincelTraza& p) {
  for (const Bicho* b : mundo->Bichos()) {
    if (b->GetEscenario() != p.escenario.indice || b->estado & Bicho::kMuerto || !b->motor ||
        b->motor->GetVelocidad() < 0.01f)
      continue;
    const Vector3& aqui = b->GetPosicion();
    const Punto2 v = b->motor->GetVectorVelocidad() * 10;
    const Vector3 frente = PincelTraza::Hacia({}, b->GetAngulo(), 1);
    const float avance = v.x * frente.x + v.y * frente.y;
    const Vector3 todo{v.x, v.y, 0}, adelante = frente * avance, alLado = todo - adelante;
    p.Flecha(aqui, aqui + todo, kCian);
    for (const auto& [parte, tinta] : {std::pair{adelante, kRojo}, {alLado, kAzul}})
      if (LongitudCuadrada(parte) > 0.1f * 0.1f) p.Flecha(aqui, aqui + parte, tinta);
  }
}

void vistas::Explosiones(const PincelTraza& p) {
  for (const Explosion& e : mundo->Armas().explosiones)
    if (e.GetLugar().sector && e.GetLugar().sector->escenario == &p.escenario)
      p.CilindroConRumbo(e.GetLugar().punto, 0, e.GetRadio(), e.Semialtura(), Color565(255, 192, 0));
}

void vistas::Conos(const PincelTraza& p) {
  constexpr int kSoloVisibles = 0;
  p.area.EscribeDepuracion(p.kJuntoACaras, 0, kCian, 0, "Traz.Vis");
  for (const Bicho* b : mundo->Bichos()) {
    const auto* const vista = dynamic_cast<const VistaTriangular*>(b->GetVistaActiva());
    if (!vista) continue;
    const Cono cono = vista->GetCono();
    const PosicionMundo& ojo = cono.origen.lugar;
    if (!ojo.sector || ojo.sector->escenario != &p.escenario) continue;
    if (!p.Opcion(kSoloVisibles)) PintaCono(p, *vista, cono);
    const uint16_t tinta = vista->enAlerta ? Color565(192, 0, 0) : Color565(0, 192, 0);
    for (const Avistamiento& visto : vista->BichosVistos())
      if (visto.bicho)
        PintaMirada(p, ojo, visto.lugar, visto.bicho->forma ? visto.bicho->forma->altura : 20, tinta);
    for (const Avistamiento& visto : vista->DummiesVistos()) {
      const DummyBicho* const doble = visto.bicho ? visto.bicho->dummy.get() : nullptr;
      PintaMirada(p, ojo, visto.lugar, doble && doble->forma ? doble->forma->altura : 20, tinta);
    }
  }
}

void vistas::PiezasVision(const PincelTraza& p) {
  const Bicho* const vigilado = mundo->Percepcion().GetVigilado();
  const auto* const vista =
      vigilado ? dynamic_cast<const VistaTriangular*>(vigilado->GetVistaActiva()) : nullptr;
  const Sector* const sector = vista ? vista->GetOrigenVision().lugar.sector : nullptr;
  if (!sector || sector->escenario != &p.escenario) return;
  constexpr std::array kColores{kRojo, kVerde, kAzul};  // by ZonaVision
  AreaConoVision area;
  int cachos = 0;
  for (const PoligonoVision& pieza : area.Reconstruye(*vista)) {
    if (pieza.vertices.size() < 3) continue;
    p.Lazo(pieza.vertices, kBlanco);
    p.Relleno(pieza.vertices, kColores[static_cast<size_t>(pieza.zona)]);
    ++cachos;
  }
  p.area.TextoDepuracion(200, 80, kRojo, 0, "Cachos %i", cachos);
}
