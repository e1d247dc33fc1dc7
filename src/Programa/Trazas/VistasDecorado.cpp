// The developers' views of what stands about in a scenario, and of what is to be heard there.
#include <algorithm>
#include <array>
#include <cmath>
#include <string>
#include <vector>

#include "Base/utils/Distancia.h"
#include "Base/utils/Numeros.h"
#include "Cuerpo/Ruidos/GestorRuidos.h"
#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Geometria/Aproximacion.h"
#include "Mundo/Geometria/Areas.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Programa/Trazas/PincelTraza.h"
#include "Programa/Trazas/VistasTraza.h"

using namespace color;

namespace {

constexpr uint16_t kCeleste = Color565(0, 128, 255);

// --- Facades ---

void PintaFachada(const PincelTraza& p, const DatosFachada& f, bool soloId, bool sinLineas) {
  if (f.escenario != p.escenario.indice || f.Puntos().empty()) return;
  p.Texto(
      f.Centro(), kBlanco,
      soloId ? std::to_string(f.id) : "Id/Id Grupo " + std::to_string(f.id) + "/" + std::to_string(f.grupo));
  if (sinLineas) return;
  for (const Vector3& punto : f.Puntos()) p.Cruz(punto, kVerde);
  p.Lazo(f.Puntos(), kAzul);
  const Punto2 frente = f.Frente() * 20;
  for (const Vector3& base : f.Puntos().first(2))
    p.Segmento(base, base + Vector3{frente.x, frente.y, 0}, Color565(255, 127, 63));
  const FachadaMap& mapa = f.Mapa();
  for (const RectanguloFachada& r : mapa.rectangulos) {
    const std::array<Vector3, 4> esquinas{
        mapa.PuntoEnPared({r.izquierda, r.abajo}), mapa.PuntoEnPared({r.izquierda, r.arriba}),
        mapa.PuntoEnPared({r.derecha, r.arriba}), mapa.PuntoEnPared({r.derecha, r.abajo})};
    p.Lazo(esquinas, kAzul);
    if (r.Abierto())
      p.Segmento(mapa.PuntoEnPared({r.izquierda, 0}), mapa.PuntoEnPared({r.derecha, 0}), kVerde);
  }
}

// What the facade under the pointer makes of the place that is pointed at.
struct FachadaSenalada {
  const DatosFachada* datos;
  Vector3 enPared;
  bool valida;  // a climber could be there
  std::optional<Vector3> sobreBorde;
  std::optional<Vector3> suelo;  // at its foot
};

std::optional<FachadaSenalada> BuscaSenalada(const PincelTraza& p) {
  const InfoPuntoVisor& info = partida->GetVentanas()->Visores().GetPunto();
  const auto* const zona = dynamic_cast<const Fachada*>(info.zona);
  const PuntoEntero2 donde{mates::Suelo(info.enImagen.x), mates::Suelo(info.enImagen.y)};
  if (!zona || info.idVisor != p.visor.id || !zona->ContienePuntoEnVista(info.proyeccion, donde))
    return std::nullopt;
  const DatosFachada* const datos = zona->GetDatosFachada();
  const auto visto = datos ? datos->PuntoBajoCursor(info.enImagen, info.proyeccion) : std::nullopt;
  if (!visto) return std::nullopt;
  const auto pie = zona->PuntoEnFachada(info.enImagen, info.proyeccion);
  return FachadaSenalada{datos, visto->punto, datos->Mapa().PuntoLibre(visto->punto),
                         datos->PuntoSobreBordeBajoCursor(info.enImagen, info.proyeccion),
                         pie ? std::optional(pie->punto) : std::nullopt};
}

std::string TextoPunto(const Vector3& v) {
  char texto[64];
  std::snprintf(texto, sizeof texto, "%5.3f %5.3f %5.3f", static_cast<double>(v.x), static_cast<double>(v.y),
                static_cast<double>(v.z));
  return texto;
}

void PintaSenalada(const PincelTraza& p, const FachadaSenalada& f) {
  const uint16_t tinta = f.valida ? kBlanco : kRojo;
  for (const auto& punto : {std::optional(f.enPared), f.sobreBorde}) {
    if (!punto) continue;
    if (f.suelo) p.Segmento(*punto, *f.suelo, kCeleste);
    p.Cruz(*punto, tinta);
  }
  p.Texto(f.enPared, tinta, TextoPunto(f.enPared), {0, -15});
  if (!f.suelo) return;
  p.Cruz(*f.suelo, kBlanco);
  p.Texto(*f.suelo, kBlanco, TextoPunto(*f.suelo), {0, -15});
}

// --- Cables ---

constexpr uint16_t kPoste = Color565(224, 160, 160);

// As it would run over the heads of those who hang from it.
void PintaTenso(const PincelTraza& p, const Cable& cable) {
  const Cable::Nodo &inicio = cable.Nodos()[0], &fin = cable.Nodos()[1];
  const Vector3 r0 = inicio.Cima(), r1 = fin.Cima();
  const Punto2 desde = EnPlanta(inicio.lugar.punto), hasta = EnPlanta(fin.lugar.punto);
  const Punto2 u = mates::Unitario(hasta - desde);
  const float largo = Distancia(desde, hasta);
  p.Segmento(inicio.lugar.punto, fin.lugar.punto, kPoste);
  p.Segmento(r0, r1, Color565(192, 128, 128));

  std::vector<const Bicho*> colgados;
  for (const Bicho* b : cable.Bichos())
    if (b) colgados.push_back(b);
  std::ranges::sort(colgados, {},
                    [&](const Bicho* b) { return ProductoEscalar(EnPlanta(b->GetPosicion()) - desde, u); });
  Vector3 anterior = r0;
  float alcanzado = 0;
  for (const Bicho* b : colgados) {
    const bool cilindro = b->forma && b->forma->Tipo() == TipoForma::Cilindro;
    const float d = cilindro ? b->forma->RadioEnvolvente() : 10;
    const Vector3 cabeza = b->GetPosicion() + Vector3{0, 0, b->forma ? b->forma->altura : 0};
    const Vector3 paso{u.x * d, u.y * d, largo > 0 ? (r1.z - r0.z) * d / largo : 0};
    const auto dentro = [&](const Vector3& q, Punto2 lejos) {
      return LongitudCuadrada(EnPlanta(q) - lejos) > largo * largo ? cabeza : q;
    };
    const Vector3 detras = dentro(cabeza - paso, hasta), delante = dentro(cabeza + paso, desde);
    if (LongitudCuadrada(EnPlanta(detras) - desde) > alcanzado) {
      p.Segmento(anterior, detras, kBlanco);
      anterior = detras;
    }
    p.Segmento(anterior, delante, kBlanco);
    anterior = delante;
    alcanzado = LongitudCuadrada(EnPlanta(delante) - desde);
  }
  p.Segmento(anterior, r1, kBlanco);
}

// --- What lies before a character ---

constexpr float kAlcanceCuna = 200;

void PintaCuna(const PincelTraza& p, const Bicho& b) {
  constexpr Angulo kHombro = mates::DeGrados(60), kApertura = mates::DeGrados(20),
                   kDiez = mates::DeGrados(10);
  constexpr float kBrazo = 20;
  const Vector3& aqui = b.GetPosicion();
  const Angulo frente = b.GetAngulo();
  p.Rumbo(aqui, frente, 100, kBlanco);
  const auto lado = [&](Angulo hombro, Angulo apertura) {
    const Vector3 a = PincelTraza::Hacia(aqui, frente + hombro, kBrazo);
    const Vector3 v = PincelTraza::Hacia({}, frente + apertura, 1), hastaA = a - aqui;
    const float k = v.x * hastaA.x + v.y * hastaA.y;
    const float t = std::sqrt(k * k + kAlcanceCuna * kAlcanceCuna - kBrazo * kBrazo) - k;
    p.Segmento(aqui, a, kAzul);
    p.Segmento(a, a + v * t, kVerde);
    return a + v * t;
  };
  const std::array arco{lado(kHombro, kApertura), PincelTraza::Hacia(aqui, frente + kDiez, kAlcanceCuna),
                        PincelTraza::Hacia(aqui, frente, kAlcanceCuna),
                        PincelTraza::Hacia(aqui, frente - kDiez, kAlcanceCuna), lado(-kHombro, -kApertura)};
  for (size_t i = 1; i < arco.size(); ++i) p.Segmento(arco[i - 1], arco[i], kRojo);
}

}  // namespace

void vistas::Fondo(const PincelTraza& p) {
  constexpr int kEscenario = 19, kDinamicos = 20;
  VistaFondo& vista = *p.visor.camara.GetVista();
  if (p.vista == kEscenario) return vista.TrazaElementos(p.area);
  if (p.vista == kDinamicos) return vista.TrazaOrden(p.area);
  vista.TrazaMascaras(p.area);
}

void vistas::Ruidos(const PincelTraza& p) {
  constexpr uint16_t kRosa = Color565(255, 192, 192);
  for (const auto& ruido : mundo->Ruidos().Vivos()) {
    if (ruido->GetEscenario() != p.escenario.indice) continue;
    const Vector3& donde = ruido->lugar.punto;
    if (!ruido->EsGlobal()) p.Cilindro(donde, std::sqrt(ruido->radio2), 20, kRosa);
    p.Cilindro(donde, 5 / p.d.escala, 20, kRosa);
    p.Texto(donde, kRosa, "FLI = " + TextoId4(MuestraDe(SonidoDe(ruido->tipo))));
  }
}

void vistas::SonidosBuclados(const PincelTraza& p) {
  constexpr uint16_t kTinta = Color565(192, 192, 255);
  for (const GestorSndFis::Lugar& sonido : mundo->Sonidos().ConLugar()) {
    if (sonido.escenario != p.escenario.indice) continue;
    for (size_t i = 0; i < sonido.puntos.size(); ++i) {
      p.Cruz(sonido.puntos[i], kTinta);
      if (i > 0) p.Segmento(sonido.puntos[i - 1], sonido.puntos[i], kTinta);
      p.Texto(sonido.puntos[i], kTinta, "  (SON. FISICO) FLI = " + TextoId4(MuestraDe(sonido.tipo)));
    }
  }
}

void vistas::Fachadas(const PincelTraza& p) {
  const bool soloId = p.Opcion(0), sinLineas = p.Opcion(1);
  for (const auto& f : mundo->Geometria().fachadas.Fachadas()) {
    PintaFachada(p, *f, soloId, sinLineas);
    if (sinLineas || f->escenario != p.escenario.indice) continue;
    for (const auto lado : {DatosFachada::kIzquierda, DatosFachada::kDerecha})
      for (const ConexionFachada& c : f->Conexiones(lado))
        if (c.pareja) p.Segmento(c.abajo, c.arriba, kBlanco);
  }
  if (const auto senalada = sinLineas ? std::nullopt : BuscaSenalada(p)) PintaSenalada(p, *senalada);
}

// Its corner lies at the lower right of the viewer.
void vistas::FachadaPlana(const PincelTraza& p) {
  constexpr float kMargen = 20;
  const auto f = BuscaSenalada(p);
  if (!f) return;
  const FachadaMap& mapa = f->datos->Mapa();
  Punto2 tamano;
  for (const Punto2 q : mapa.Contorno()) tamano = {std::max(tamano.x, q.x), std::max(tamano.y, q.y)};
  const Punto2 esquina{static_cast<float>(p.area.Ancho() - 1), static_cast<float>(p.area.Alto() - 1)};
  const auto en = [&](Punto2 q) { return Punto2{esquina.x - tamano.x + q.x, esquina.y - q.y}; };
  const auto lazo = [&](std::span<const Punto2> puntos, uint16_t tinta) {
    for (size_t i = 0; i < puntos.size(); ++i)
      p.Linea(en(puntos[i]), en(puntos[(i + 1) % puntos.size()]), tinta);
  };
  constexpr uint16_t kOscuro = Color565(0, 128, 0);
  std::array fondo{en({-kMargen, tamano.y + kMargen}), en({-kMargen, 0}), en({tamano.x, 0}),
                   en({tamano.x, tamano.y + kMargen})};
  RellenaPorLosDosLados(p.area, fondo, 0, kMitad);
  lazo(mapa.Contorno(), kOscuro);
  for (const RectanguloFachada& r : mapa.rectangulos) {
    const std::array<Punto2, 4> esquinas{
        {{r.izquierda, r.abajo}, {r.izquierda, r.arriba}, {r.derecha, r.arriba}, {r.derecha, r.abajo}}};
    lazo(esquinas, kOscuro);
    if (r.Abierto()) p.Linea(en({r.izquierda, 0}), en({r.derecha, 0}), kCeleste);
  }
  const auto rotula = [&](Punto2 q, uint16_t tinta) {
    const Punto2 pixel = en(q);
    p.area.TextoDepuracion(mates::Suelo(pixel.x), mates::Suelo(pixel.y) - 15, tinta, 0, "%5.3f %5.3f",
                           static_cast<double>(q.x), static_cast<double>(q.y));
  };
  const Punto2 pared = mapa.CoordenadasEnFachada(f->enPared);
  rotula(pared, f->valida ? kBlanco : kRojo);
  const auto suelo = f->suelo ? std::optional(mapa.CoordenadasEnFachada(*f->suelo)) : std::nullopt;
  if (suelo) {
    rotula(*suelo, kBlanco);
    p.Linea(en(pared), en(*suelo), kCeleste);
  }
  for (const Bicho* b : f->datos->Bichos()) {
    if (!b) continue;
    const Punto2 suyo = en(mapa.CoordenadasEnFachada(b->GetPosicion()));
    for (const Punto2 brazo : {Punto2{2.5f, 2.5f}, Punto2{2.5f, -2.5f}})
      p.Linea(suyo - brazo, suyo + brazo, kBlanco);
    if (suelo) p.Linea(suyo, en(*suelo), Color565(128, 64, 32));
  }
}

void vistas::Cables(const PincelTraza& p) {
  for (const auto& cable : mundo->Geometria().cables.Cables()) {
    const auto nodos = cable->Nodos();
    if (cable->GetEscenario() != p.escenario.indice) continue;
    for (const Cable::Nodo& nodo : nodos) p.Segmento(nodo.lugar.punto, nodo.Cima(), kPoste);
    if (nodos.size() == 2) {
      PintaTenso(p, *cable);
      continue;
    }
    for (size_t i = 1; i < nodos.size(); ++i) p.Segmento(nodos[i - 1].Cima(), nodos[i].Cima(), kBlanco);
  }
}

void vistas::AlAlcance(const PincelTraza& p) {
  constexpr int kFachadas = 48;
  constexpr float kSeparacion = 12;  // from what he would climb
  for (const Bicho* b : partida->GetVentanas()->Interfaz().GetOfrecidos()) {
    if (b->GetEscenario() != p.escenario.indice) continue;
    const Vector3& aqui = b->GetPosicion();
    const Cuna cuna(EnPlanta(aqui), b->GetAngulo());
    if (p.vista == kFachadas) {
      for (const auto& f : mundo->Geometria().fachadas.Fachadas()) {
        if (f->escenario != p.escenario.indice || !cuna.FachadaEnCuna(*f, kAlcanceCuna)) continue;
        PintaFachada(p, *f, false, false);
        const auto puntos = AproximacionAFachada(aqui, *f, kSeparacion);
        for (const PosicionMundo& punto : {puntos.base, puntos.valla})
          if (punto.sector) p.Cruz(punto.punto, kBlanco);
      }
    } else {
      for (const Bicho* valla : mundo->Bichos()) {
        const auto* const datos =
            valla->GetEscenario() == p.escenario.indice ? valla->Datos<DatosValla>() : nullptr;
        if (!datos || !cuna.VallaEnCuna(*valla, kAlcanceCuna)) continue;
        p.Segmento(datos->posIni, datos->posFin, kRojo);
        if (const auto lados = AproximacionAValla(EnPlanta(aqui), *valla, kSeparacion))
          for (const PosicionMundo& punto : {lados->derecha, lados->izquierda})
            if (punto.sector) p.Cruz(punto.punto, kRojo);
      }
    }
    PintaCuna(p, *b);
  }
}
