// The developers' views of the ground: its sectors, their walls and their zones.
#include <array>
#include <cmath>
#include <cstdio>
#include <string>
#include <vector>

#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Programa/Trazas/PincelTraza.h"
#include "Programa/Trazas/RecolectorTraza.h"
#include "Programa/Trazas/VistasTraza.h"

using namespace color;

namespace {

constexpr std::array kColoresZona{kRojo, kVerde, kAzul, kAmarillo, kMagenta, kCian};

// An edge with the floors on its two sides; the border of the ground has the same on both.
struct Peldano {
  explicit Peldano(const BordeSector& b)
      : inicio(b.sector->EnSuelo(*b.inicio)),
        fin(b.sector->EnSuelo(*b.fin)),
        otroInicio(b.vecino ? b.vecino->EnSuelo(*b.inicio) : inicio),
        otroFin(b.vecino ? b.vecino->EnSuelo(*b.fin) : fin) {}
  Vector3 inicio, fin, otroInicio, otroFin;
};

std::vector<Vector3> Vertices(const Sector& s) {
  std::vector<Vector3> puntos;
  for (const BordeSector& b : s.bordes) puntos.push_back(s.EnSuelo(*b.inicio));
  return puntos;
}

void PintaParticiones(const PincelTraza& p, const Sector& s, uint16_t tinta) {
  for (const ParticionSector& particion : s.particiones)
    for (const auto& [desde, hasta] : particion.segmentos)
      p.Segmento(s.EnSuelo(desde), s.EnSuelo(hasta), tinta);
}

void PintaSector(const PincelTraza& p, const Sector& s) {
  if (!p.Cabe(s)) return;
  for (const BordeSector& b : s.bordes) {
    const Peldano e(b);
    const bool masAlto = e.inicio.z > e.otroInicio.z;
    p.Segmento(e.inicio, e.otroInicio, kCian);
    p.Segmento(e.fin, e.otroFin, kCian);
    p.Segmento(e.inicio, e.fin, masAlto ? kRojo : kVerde);
    p.Segmento(e.otroInicio, e.otroFin, masAlto ? kVerde : kRojo);
  }
  PintaParticiones(p, s, kAmarillo);
  if (const Punto2 c = s.GetVectorCorriente(); c != Punto2{})
    p.Segmento(s.centro, s.centro + Vector3{c.x, c.y, 0} * 30, Color565(255, 255, 70));
}

// --- Solids ---

// The wall along an edge, as it is seen from the side of its lower floor. Where two heights are nearly the
// same it has a corner less, or none.
void AnadePared(RecolectorTraza& r, const RecolectorTraza::Estilo& estilo, const Vector3& inicio,
                const Vector3& fin, float otroInicio, float otroFin) {
  const auto distinta = [](float a, float b) { return std::abs(a - b) >= 0.99f; };
  std::vector<Vector3> cara{{inicio.x, inicio.y, otroInicio}};
  if (distinta(fin.z, otroFin)) cara.push_back({fin.x, fin.y, otroFin});
  cara.push_back(fin);
  if (distinta(inicio.z, otroInicio)) cara.push_back(inicio);
  r.Anade(estilo, cara);
}

void AnadePeldanos(RecolectorTraza& r, const Sector& s, RecolectorTraza::Estilo estilo) {
  estilo.relleno = Color565(160, 160, 160);
  estilo.contorno = Color565(64, 0, 0);
  estilo.sombreado = true;
  for (const BordeSector& b : s.bordes) {
    const bool pareja = b.gemelo && b.gemelo->gemelo == &b;  // drawn from one of the two sides
    if (!b.vecino || (pareja && s.numero > b.vecino->numero)) continue;
    const Peldano e(b);
    AnadePared(r, estilo, e.inicio, e.fin, e.otroInicio.z, e.otroFin.z);
  }
}

uint16_t ColorSuelo(const Sector& s) {
  if (s.Es(Sector::kFueraMapa)) return Color565(0, 0, 50);
  if (!s.Es(Sector::kTransitable)) return Color565(16, 16, 16);
  constexpr std::array<Rgb, 5> kColores{
      {{255, 128, 0}, {255, 255, 255}, {0, 0, 255}, {15, 135, 255}, {16, 96, 112}}};
  const auto i = static_cast<size_t>(s.suelo);
  return i < kColores.size() ? Color565(kColores[i]) : kRojo;
}

uint16_t ColorZonas(const Sector& s) {
  constexpr std::array<uint8_t, 4> kTonos{255, 191, 127, 64};
  std::optional<uint16_t> suma;
  for (int zona = 0; zona < kMaxZonas; ++zona) {
    if (!s.EnZona(zona)) continue;
    const uint8_t tono = kTonos[static_cast<size_t>(zona % 12 / 3)];
    const uint16_t suyo =
        Color565(zona % 3 == 0 ? tono : 0, zona % 3 == 1 ? tono : 0, zona % 3 == 2 ? tono : 0);
    suma = suma ? op565::Mitad().Uno(*suma, suyo) : suyo;
  }
  return suma.value_or(Color565(64, 64, 64));
}

// The options of the solid view, by their bits.
struct Resaltado {
  const char* nombre;
  uint32_t opcion;
};
constexpr std::array<Resaltado, 5> kResaltados{{{"VALLA", Sector::kValla},
                                                {"HUELLAS", Sector::kDejanHuellas},
                                                {"AGACHADO", Sector::kSoloAgachado},
                                                {"ENTERRABLE", Sector::kEnterrable},
                                                {"ESCALERAS", Sector::kEscalera}}};

// --- Zones ---

void PintaZona(const PincelTraza& p, int zona, uint16_t tinta, std::string_view nombre) {
  bool rotulada = false;
  for (const auto grupo : {p.escenario.SectoresNormales(), p.escenario.SectoresDobles()}) {
    Vector3 suma;
    int cuantos = 0;
    for (const Sector& s : grupo) {
      if (!s.EnZona(zona)) continue;
      if (p.Cabe(s))
        for (const BordeSector& b : s.bordes) {
          const Peldano e(b);
          p.Segmento(e.inicio, e.fin, tinta);
          p.Segmento(e.inicio, e.otroInicio, tinta);
        }
      suma = suma + s.centro;
      ++cuantos;
    }
    if (cuantos > 0 && !rotulada) p.Texto(suma * (1 / static_cast<float>(cuantos)), kBlanco, nombre);
    rotulada |= cuantos > 0;
  }
}

// Turns the page if it was asked for. An older mission may have had more zones.
struct Pagina {
  Pagina(int& principio, int total, int largo, bool avanza) {
    if (avanza) principio += largo;
    if (principio >= total) principio = 0;
    desde = principio;
    hasta = std::min(principio + largo, total);
  }
  int desde, hasta;
};

void PintaTitulo(const PincelTraza& p, const char* formato, const Pagina& pagina, int total) {
  p.area.TextoDepuracion(300, 0, kBlanco, 0, formato, std::min(pagina.desde + 1, total), pagina.hasta, total);
}

void PintaPosiciones(const PincelTraza& p, const Pagina& pagina) {
  for (const PosicionNombrada& posicion : mundo->Geometria().posiciones.Posiciones()) {
    if (posicion.IndiceEscenario() != p.escenario.indice || posicion.zonaTarget < pagina.desde ||
        posicion.zonaTarget >= pagina.hasta)
      continue;
    const uint16_t tinta = kColoresZona[static_cast<size_t>(posicion.zonaTarget) % kColoresZona.size()];
    p.Circulo(posicion.lugar.punto, 10, tinta);
    p.Rumbo(posicion.lugar.punto, posicion.angulo, 20, tinta);
  }
}

}  // namespace

void vistas::Sectores(const PincelTraza& p) {
  for (const Sector& s : p.escenario.Sectores()) PintaSector(p, s);
  const Limites& l = p.escenario.limites;
  const float abajo = p.escenario.alturaMinima, arriba = p.escenario.alturaMaxima;
  constexpr uint16_t kCaja = Color565(100, 200, 70);
  std::vector<Vector3> base, techo;
  for (const Punto2 e : {Punto2{l.minX, l.minY}, {l.maxX, l.minY}, {l.maxX, l.maxY}, {l.minX, l.maxY}}) {
    base.push_back({e.x, e.y, abajo});
    techo.push_back({e.x, e.y, arriba});
    p.Segmento(base.back(), techo.back(), kCaja);
  }
  p.Lazo(base, kCaja);
  p.Lazo(techo, kCaja);
}

void vistas::NumerosSectores(const PincelTraza& p) {
  for (const Sector& s : p.escenario.Sectores())
    if (p.Cabe(s)) p.Texto(s.centro, kRojo, std::to_string(s.numero));
}

void vistas::SectoresSolidos(const PincelTraza& p) {
  constexpr int kTransparente = 3;
  uint32_t mascara = 0;
  for (size_t i = 0; i < kResaltados.size(); ++i) {
    if (!p.Opcion(static_cast<int>(i) + 1)) continue;
    mascara |= kResaltados[i].opcion;
    p.area.EscribeDepuracion(p.area.Ancho() - 100, 50 + 20 * static_cast<int>(i), kBlanco, 0,
                             kResaltados[i].nombre);
  }
  RecolectorTraza::Estilo estilo{.contorno = Color565(128, 0, 0)};
  estilo.modo = p.vista == kTransparente ? kMitad : kSolido;
  estilo.descartaTraseras = p.vista != kTransparente;
  p.solidos.PideObjetos();
  for (const Sector& s : p.escenario.Sectores()) {
    if ((p.Opcion(0) && !s.Es(mascara)) || !p.Cabe(s)) continue;
    estilo.relleno = s.Es(mascara) ? kVerde : ColorSuelo(s);
    p.solidos.Anade(estilo, Vertices(s));
    AnadePeldanos(p.solidos, s, estilo);
  }
}

void vistas::SectoresOclusores(const PincelTraza& p) {
  const float tope = p.escenario.alturaMaxima + 100;
  RecolectorTraza::Estilo techo{
      .modo = kMitad, .relleno = Color565(50, 100, 50), .contorno = Color565(128, 0, 0)};
  RecolectorTraza::Estilo pared{
      .modo = kMitad, .relleno = Color565(25, 50, 25), .contorno = Color565(64, 0, 0)};
  p.solidos.PideObjetos();
  for (const Sector& s : p.escenario.Sectores()) {
    if (!s.Es(Sector::kOclusor) || !p.Cabe(s)) continue;
    std::vector<Vector3> puntos = Vertices(s);
    for (Vector3& v : puntos) v.z = tope;
    p.solidos.Anade(techo, puntos);
    for (const BordeSector& b : s.bordes) {
      if (b.vecino && b.vecino->Es(Sector::kOclusor)) continue;
      const Peldano e(b);
      AnadePared(p.solidos, pared, {e.inicio.x, e.inicio.y, tope}, {e.fin.x, e.fin.y, tope}, e.inicio.z,
                 e.fin.z);
    }
  }
}

void vistas::ObjetosFondo(const PincelTraza& p) { p.solidos.PideObjetos(); }

void vistas::Zonas(const PincelTraza& p) {
  const bool avanza = p.TomaOpcion(0), delEscenario = p.Opcion(1);
  const int largo = p.Opcion(2) ? 1 : 6;
  const auto tinta = [](int i) { return kColoresZona[static_cast<size_t>(i) % kColoresZona.size()]; };
  if (delEscenario) {
    const auto zonas = p.escenario.Zonas();
    const int total = static_cast<int>(zonas.size());
    const Pagina pagina(p.memoria.zonaEscenario, total, largo, avanza);
    for (int i = pagina.desde; i < pagina.hasta; ++i)
      PintaZona(p, i, tinta(i), zonas[static_cast<size_t>(i)].nombre);
    PintaPosiciones(p, pagina);
    return PintaTitulo(p, "Zonas 'Fisicas: %d-%d / %d'", pagina, total);
  }
  const ZonasMapa& zonas = mundo->Reglas().zonas;
  const Pagina pagina(p.memoria.zonaMision, zonas.NumFilas(), largo, avanza);
  for (int i = pagina.desde; i < pagina.hasta; ++i)
    for (const ZonasMapa::Par& par : zonas.Pares(i))
      if (par.escenario == p.escenario.indice) PintaZona(p, par.zona, tinta(i), zonas.GetNombre(i));
  PintaTitulo(p, "Zonas Intendencia: %d-%d / %d", pagina, zonas.NumFilas());
}

void vistas::ZonasSolidas(const PincelTraza& p) {
  RecolectorTraza solidos;
  RecolectorTraza::Estilo estilo{.modo = kMitad, .contorno = Color565(128, 0, 0), .sombreado = false};
  for (const Sector& s : p.escenario.Sectores()) {
    if (!p.Cabe(s)) continue;
    estilo.relleno = ColorZonas(s);
    solidos.Anade(estilo, Vertices(s));
    AnadePeldanos(solidos, s, estilo);
  }
  solidos.Pinta(p);
}

void vistas::TramosParedes(const PincelTraza& p) {
  for (const Sector& s : p.escenario.Sectores()) {
    if (!p.Cabe(s)) continue;
    for (const BordeSector& b : s.bordes) {
      if (b.tramos.empty()) p.Segmento(s.EnSuelo(*b.inicio), s.EnSuelo(*b.fin), kMagenta);
      for (const TramoBorde& t : b.tramos) {
        const Punto2 medio = (t.inicio.punto + t.fin.punto) * 0.5f + b.Normal() * 5;
        p.Segmento(s.EnSuelo(t.inicio.punto), s.EnSuelo(t.fin.punto), kBlanco);
        p.Texto(s.EnSuelo(medio), kBlanco, std::to_string(t.particion));
      }
    }
    PintaParticiones(p, s, kAzul);
  }
}

void vistas::Conexiones(const PincelTraza& p) {
  if (p.Opcion(0))
    for (const Sector& s : p.escenario.Sectores())
      for (const PasoValla& paso : s.vallas) p.Segmento(paso.acercamiento, paso.llegada.punto, kAmarillo);
  if (p.Opcion(1)) return;
  for (const Bicho* b : mundo->Bichos()) {
    const auto* const valla = b->GetEscenario() == p.escenario.indice ? b->Datos<DatosValla>() : nullptr;
    if (!valla) continue;
    const Vector3 alto{0, 0, valla->altura};
    p.Lazo(std::array{valla->posIni, valla->posFin, valla->posFin + alto, valla->posIni + alto}, kVerde);
  }
}
