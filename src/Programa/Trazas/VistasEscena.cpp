// The developers' views of the camera, of the places that a mission names, and of what belongs to no one
// sort.
#include <array>
#include <cmath>
#include <functional>
#include <string>

#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Destruccion/Destrucciones.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Jugador/Visores/VentanaVisor.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/ZonaAvisoAtropello.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/LineaRoce.h"
#include "Mundo/Suelo/RejillaSectores.h"
#include "Programa/Trazas/PincelTraza.h"
#include "Programa/Trazas/VistasTraza.h"

using namespace color;

namespace {

constexpr uint16_t kPosicion = Color565(0, 250, 100);

double Grados(Angulo a) { return a / mates::kUnidadesPorGrado; }

// Whatever is alive, here, and moves.
void CadaMotor(const PincelTraza& p, const std::function<void(const Bicho&)>& f) {
  for (const Bicho* b : mundo->Bichos())
    if (b->motor && !(b->estado & Bicho::kMuerto) && b->GetEscenario() == p.escenario.indice &&
        p.Cabe(b->GetPosicion()))
      f(*b);
}

// At the end of a dotted line downwards.
void PintaRotulo(const PincelTraza& p, const Vector3& donde, int largo, std::string_view texto) {
  const Punto2 pixel = p.En(donde);
  for (int y = 0; y < largo; y += 4)
    p.area.PonPixel(mates::Suelo(pixel.x), mates::Suelo(pixel.y) + y, kPosicion);
  p.Texto(donde, kPosicion, texto, {0, largo});
}

void PintaZonaCamara(const PincelTraza& p, const EscenarioGrafico::ZonaCamara& zona) {
  for (const Sector& s : p.escenario.Sectores()) {
    if (!s.EnZona(zona.zona) || !p.Cabe(s)) continue;
    for (const BordeSector& b : s.bordes)
      if (!b.vecino || !b.vecino->EnZona(zona.zona))
        p.Segmento(s.EnSuelo(*b.inicio), s.EnSuelo(*b.fin), kMagenta);
  }
  p.Cruz(zona.punto, kMagenta);
}

}  // namespace

void vistas::LugaresPasos(const PincelTraza& p) {
  for (const Bicho* b : mundo->Bichos()) {
    if (const auto* const puerta = b->Datos<DatosPuerta>()) {
      const PosicionMundo& frente = puerta->puntoFrente;
      if (frente.sector && frente.sector->escenario == &p.escenario) p.Mas(frente.punto, kCian);
    } else if (const auto* const ventana = b->Datos<Transfer>()) {
      if (ventana->escenario == p.escenario.indice && ventana->definido) p.Mas(ventana->lugar.punto, kCian);
    }
  }
}

void vistas::Ejes(const PincelTraza& p) {
  const CamaraVisor& camara = p.visor.camara;
  const Vector3 centro = camara.SueloEn(camara.Centro());
  const float k = 1 / p.d.escala;
  const std::array<std::pair<Vector3, const char*>, 3> ejes{
      {{{k, 0, 0}, "X"}, {{0, k, 0}, "Y"}, {{0, 0, k}, "Z"}}};
  for (const auto& [eje, nombre] : ejes) {
    p.Segmento(centro, centro + eje * 150, kAmarillo);
    p.Texto(centro + eje * 175, kAmarillo, nombre);
  }
  for (int grados = 0; grados < 360; grados += 90) {
    p.Rumbo(centro, mates::DeGrados(grados), 200 * k, kAzul);
    p.Texto(PincelTraza::Hacia(centro, mates::DeGrados(grados), 225 * k), kAzul, std::to_string(grados));
  }
}

void vistas::InfoVisor(const PincelTraza& p) {
  const CamaraVisor& camara = p.visor.camara;
  const EscenarioGrafico* const grafico = camara.GetEscenarioGrafico();
  const auto linea = [&](int y, const std::string& texto, uint16_t tinta = kRojo) {
    p.area.EscribeDepuracion(p.kJuntoACaras, y, tinta, 0, texto);
  };
  const auto reales = [](std::initializer_list<double> valores) {
    std::string texto = "(";
    char uno[32];
    for (const double v : valores) {
      std::snprintf(uno, sizeof uno, "%s%5.2f", texto.size() > 1 ? ", " : "", v);
      texto += uno;
    }
    return texto + ")";
  };
  if (grafico)
    linea(145, "\t090Nombre Escenario: \t990" + grafico->nombre + "  \t090Nombre file:\t990 " +
                   p.escenario.fichero + "  \t090Num:\t990 " + std::to_string(grafico->indice));
  if (p.Opcion(0)) return;
  const Punto2 desde = p.d.desde;
  linea(130, "\t090Offset\t990(float)" + reales({desde.x, desde.y}) + " (int)" +
                 reales({std::trunc(desde.x), std::trunc(desde.y)}));
  linea(160, "\t090Zoom\t990 " + reales({camara.GetZoom()}) + "\t090 Giro\t990 " +
                 reales({Grados(p.camara.giro)}) + "\t090 Inclinacion\t990" +
                 reales({Grados(p.camara.inclinacion)}));
  const auto& pivote = camara.GetPivote();
  linea(190, "\t090Centro Giro:\t990 " +
                 (pivote ? reales({pivote->x, pivote->y, pivote->z}) : std::string("No Calculado.")));
  if (pivote) p.Marca(*pivote, kRojo, kAzul);
  if (grafico) {
    if (!grafico->camaras.empty()) {
      std::string angulos;
      for (const auto& a : grafico->camaras) angulos += " " + reales({a.giro, a.inclinacion});
      linea(175, "\t990Angulo Camaras\t090 " + angulos);
    }
    if (grafico->posGiro) p.Marca(*grafico->posGiro, kVerde, kAzul);
    if (grafico->Es3D() && !grafico->sePuedeMirarConPrismaticos)
      linea(205, "No mirar en subjetiva", Color565(65, 120, 168));
    for (const auto& zona : grafico->zonasCamara) PintaZonaCamara(p, zona);
  }
  camara.control.DibujaDepuracion(p.area);
}

void vistas::Dobles(const PincelTraza& p) {
  for (const Bicho* b : mundo->Percepcion().ConDummyActivo()) {
    const DummyBicho* const doble = b ? b->dummy.get() : nullptr;
    if (!doble || doble->GetEscenario() != p.escenario.indice) continue;
    const Vector3& donde = doble->GetLugar().punto;
    if (doble->forma)
      p.Forma(doble->forma.get(), {donde, doble->GetAngulo() + doble->anguloExtra}, kAzul);
    else
      p.Cilindro(donde, 5, 0, Color565(224, 224, 0));
  }
}

void vistas::Posiciones(const PincelTraza& p) {
  for (const PosicionNombrada& posicion : mundo->Geometria().posiciones.Posiciones()) {
    const Vector3& donde = posicion.lugar.punto;
    if (posicion.IndiceEscenario() != p.escenario.indice || !p.Cabe(donde)) continue;
    p.Circulo(donde, 10, kPosicion);
    p.Rumbo(donde, posicion.angulo, 20, kPosicion);
    if (p.Opcion(0)) PintaRotulo(p, donde, 40, posicion.nombre);
    if (const ZonaEscenario* const zona = p.Opcion(1) ? posicion.ZonaTarget() : nullptr)
      PintaRotulo(p, donde, 50, zona->nombre);
  }
}

void vistas::ZonasAviso(const PincelTraza& p) {
  CadaMotor(p, [&](const Bicho& b) {
    const ZonaAvisoAtropello* const zona = b.motor->ZonaAviso();
    if (!zona) return;
    constexpr uint16_t kTinta = Color565(92, 192, 78);
    for (const auto lado : {ZonaAvisoAtropello::kDelante, ZonaAvisoAtropello::kDetras}) {
      std::vector<Vector3> abajo, arriba;
      for (const Punto2 q : zona->Coloca(lado, EnPlanta(b.GetPosicion()), b.GetAngulo())) {
        abajo.push_back({q.x, q.y, b.GetPosicion().z - 25});
        arriba.push_back({q.x, q.y, b.GetPosicion().z + 25});
        p.Segmento(abajo.back(), arriba.back(), kTinta);
      }
      p.Lazo(abajo, kTinta);
      p.Lazo(arriba, kTinta);
    }
  });
}

void vistas::CirculosPeatones(const PincelTraza& p) {
  CadaMotor(p, [&](const Bicho& b) {
    const MotorPeaton* const piernas = b.motor->Peaton();
    if (!piernas) return;
    constexpr uint16_t kTinta = Color565(224, 192, 92);
    const auto [centro, radio] = piernas->CirculoDeEsquiva();
    const Vector3 donde{centro.x, centro.y, b.GetPosicion().z};
    p.Circulo(donde, radio, kTinta);
    p.Mas(donde, kTinta);
  });
}

void vistas::Luces(const PincelTraza& p) {
  for (const auto& luz : mundo->Percepcion().luces.Luces()) {
    if (luz->GetEscenario() != p.escenario.indice) continue;
    p.Lazo(luz->ContornoZona(), kBlanco);
    if (p.Opcion(0)) p.Lazo(luz->ContornoPenumbra(), kCian);
    if (!p.Opcion(1)) p.Texto(luz->GetOrigen(), kCian, luz->GetNombre());
    if (!p.Opcion(2)) p.Segmento(luz->GetOrigen(), luz->GetObjetivo(), kBlanco);
  }
}

void vistas::PuntosSalida(const PincelTraza& p) {
  int i = 0;
  for (const PosicionMundo& punto : mundo->Caminos().puntosSalida) {
    if (punto.sector && punto.sector->escenario == &p.escenario) {
      p.Marca(punto.punto, kBlanco);
      p.Texto(punto.punto, kCian, std::to_string(i), {10, 0});
    }
    ++i;
  }
}

void vistas::LineasRoce(const PincelTraza& p) {
  constexpr uint16_t kTinta = Color565(25, 255, 25);
  const Limites& l = p.escenario.limites;
  const Punto2 centro{(l.minX + l.maxX) / 2, (l.minY + l.maxY) / 2};
  const float medioLado = std::max(l.maxX - l.minX, l.maxY - l.minY) / 2;
  for (const LineaRoce* linea : p.escenario.RejillaDeSectores().LineasEnCuadrado(centro, medioLado)) {
    const Vector3 lado = linea->hasta - linea->desde, normal{-lado.y, lado.x, 0};
    const Vector3 medio = linea->desde + lado * 0.5f;
    p.Segmento(linea->desde, linea->hasta, kBlanco);
    p.Segmento(linea->desde, linea->desde + normal * 0.3f, kTinta);
    if (linea->giro == LineaRoce::Giro::Ambos) continue;
    const Vector3 punta = linea->desde + lado * (linea->giro == LineaRoce::Giro::Horario ? 0.35f : 0.65f);
    for (const float k : {0.2f, -0.2f}) p.Segmento(medio + normal * k, punta, kTinta);
  }
}

void vistas::Detectores(const PincelTraza& p) {
  for (const DetectorExplosion& detector : mundo->Armas().destrucciones->detectores) {
    if (detector.GetEscenario() != p.escenario.indice) continue;
    p.Texto(detector.GetPosicion(), Color565(192, 192, 192), detector.GetToken());
    p.Forma(detector.GetForma(), {detector.GetPosicion(), 0}, kRojo);
  }
}
