#include "Cosas/Decorado/HojaPuerta.h"

#include "Base/utils/Matematica.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Medios/EngineGrafico/Animacion/GEAnimador3d.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"

std::vector<Punto2> EsquinasDe(const Limites& c) {
  return {{c.minX, c.minY}, {c.minX, c.maxY}, {c.maxX, c.maxY}, {c.maxX, c.minY}};
}

std::vector<Punto2> EsquinasGiradas(const Limites& caja, Punto2 ejeX) {
  std::vector<Punto2> esquinas = EsquinasDe(caja);
  for (Punto2& p : esquinas) p = ejeX * p.x + lugares::AIzquierda(ejeX) * p.y;
  return esquinas;
}

void PrecargaSonidosPuerta() {
  for (const TipoSonido sonido : {kSonidoAbre, kSonidoCierra, kSonidoPortazo}) PrecargaSonidoFisico(sonido);
}

float VolumenPuerta(const Bicho& puerta) {
  constexpr float kAlAireLibre = 0.35f;
  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(puerta.GetEscenario());
  return grafico && grafico->Es3D() ? kVolumenPuerta : kAlAireLibre;
}

CuerpoHoja::CuerpoHoja(const Bicho& puerta, const Vector3& punto, const Limites& caja, float alto,
                       uint32_t como) {
  auto poligono = std::make_unique<FormaPoligono>();
  poligono->Inicia(alto, EsquinasDe(caja));
  forma = std::move(poligono);
  opciones = como;
  referencia = puerta.GetLugar();
  lugar = lugares::Desde(referencia, punto);
  mundo->Geometria().AnadeVolumenEspecial(*this);
}

CuerpoHoja::~CuerpoHoja() { mundo->Geometria().QuitaVolumenEspecial(*this); }

Angulo HojaPuerta::AnguloDe(int32_t pasos) {
  return static_cast<Angulo>(int64_t{mates::DeGrados(90)} * pasos / kPasosAbierta);
}

HojaPuerta::HojaPuerta(const Vector3& g, Angulo a, bool s) : gozne(g), cerrada(a), angulo(a), segunda(s) {}

void HojaPuerta::PonModelo(int32_t escenario, std::string_view fichero, const Limites& caja, float alto,
                           int capa) {
  if (fichero.empty()) return;
  modelo.Carga(escenario, fichero, {}, ObjetoContorno::Sombra::Ninguna, capa);
  modelo.PonPosicion(gozne);
  modelo.PonAngulo(angulo);
  modelo.PonContorno(EsquinasDe(caja), alto);
  modelo.Item().largo = caja.minX + caja.maxX;
}

void HojaPuerta::PonCuerpo(const Bicho& puerta, const Limites& caja, float alto, uint32_t opciones) {
  cuerpo.emplace(puerta, gozne, caja, alto, opciones).angulo = angulo;
}

void HojaPuerta::Abre(int32_t pasos) {
  angulo = segunda ? cerrada - AnguloDe(pasos) : cerrada + AnguloDe(pasos);
  if (cuerpo) cuerpo->angulo = angulo;
  if (!modelo.Cargado()) return;
  modelo.PonAngulo(angulo);
  // In a room that one looks into, it would hide whoever stands behind it. It still has to be found, to be
  // shut.
  constexpr int kTraslucida = 22;
  modelo.Item().GetParte(0)->marca =
      cuerpo && pasos > kPasosForzada ? std::optional(kTraslucida) : std::nullopt;
  Muestra();
}

void HojaPuerta::PonMarca(bool quieta) {
  if (modelo.Cargado()) modelo.PonMarca(quieta);
}

void HojaPuerta::PonRecorte(const std::optional<std::array<Vector3, 4>>& marco) {
  if (!modelo.Cargado()) return;
  auto& recorte = modelo.Animador().parametros.recorte;
  recorte = {};
  if (marco) {
    auto& cuadro = recorte.emplace<CuadroRecorte>(*marco, true);
    for (Vector3& esquina : cuadro.esquinas) esquina = esquina - gozne;
  }
  Muestra();
}

void HojaPuerta::Muestra() { modelo.PonFrame(modelo.Animador().Pista(0).frame); }

void HojaPuerta::Actualiza() {
  if (modelo.Cargado()) modelo.Actualiza();
}

AspectoGrafico* HojaPuerta::Silueta() { return modelo.Cargado() ? &modelo.CreaAspecto() : nullptr; }

std::vector<AspectoGrafico*> SiluetasDe(std::deque<HojaPuerta>& hojas) {
  std::vector<AspectoGrafico*> siluetas;
  for (HojaPuerta& hoja : hojas)
    if (AspectoGrafico* const suya = hoja.Silueta()) siluetas.push_back(suya);
  return siluetas;
}
