#include "Cuerpo/Escena/ObjetoContorno.h"

#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Animadores/AspectoGrafico.h"
#include "Cuerpo/Animadores/RecursosAnimacion.h"
#include "Medios/EngineGrafico/Animacion/GEAnimador3d.h"
#include "Medios/EngineGrafico/GEObjetoEsqueleto.h"
#include "Mundo/Mundo.h"

ObjetoContorno::Pieza::Pieza(int32_t escenario, int capa) {
  auto objeto = std::make_unique<GEObjetoEsqueleto>();
  esqueleto = objeto.get();
  esqueleto->siempreConProfundidad = true;
  item->PonParte(0, std::move(objeto));
  item.PonCapa(capa);
  item.PonEscenario(escenario);
}

ObjetoContorno::ObjetoContorno() = default;
ObjetoContorno::~ObjetoContorno() = default;

void ObjetoContorno::Carga(int32_t escenario, std::string_view modelo, std::string_view animacion, Sombra s,
                           int capa) {
  Libera();
  fichero = modelo;
  sombra = s;
  animador = mundo->Animaciones().representaciones.Modelos().CreaAnimador(fichero);
  cuerpo.emplace(escenario, capa);
  if (sombra == Sombra::Separada) sombraAparte.emplace(escenario, capa).item->plano.PonCilindro(30, 0);
  PonAnimacion(animacion);
}

void ObjetoContorno::Libera() {
  aspecto.reset();
  cuerpo.reset();
  sombraAparte.reset();
  animador.reset();
  marca = false;
}

void ObjetoContorno::Muestra() {
  const GEModelo3d* const modelo = &animador->Datos().modelo;
  ParametrosDibujo3d p = animador->parametros;
  if (sombra != Sombra::Propia) p.filaSombra = -1;
  cuerpo->esqueleto->PonModelo(modelo, p);
  if (!sombraAparte) return;
  p.filaSombra = std::exchange(p.fila, -1);
  sombraAparte->esqueleto->PonModelo(modelo, p);
}

void ObjetoContorno::Actualiza() {
  if (AnimacionTerminada()) animador->PonFrame(0);
  Muestra();
  animador->Avanza(1);
}

void ObjetoContorno::PonPosicionSecundaria(const Vector3& p) {
  if (sombraAparte) sombraAparte->item->Coloca(p);
}

void ObjetoContorno::PonAngulo(Angulo a) {
  cuerpo->item->angulo = a;
  if (sombraAparte) sombraAparte->item->angulo = a;
}

void ObjetoContorno::PonCapa(int capa) {
  cuerpo->item.PonCapa(capa);
  if (sombraAparte) sombraAparte->item.PonCapa(capa);
}

void ObjetoContorno::PonMarca(bool quieto) { cuerpo->item->PonQuieto(marca = quieto); }

AspectoGrafico& ObjetoContorno::CreaAspecto() {
  if (!aspecto) aspecto = std::make_unique<AspectoGrafico>(*cuerpo->item, 1, 0);
  return *aspecto;
}

void ObjetoContorno::PonContorno(std::vector<Punto2> puntos, float altura) {
  PlanoProfundidad& plano = cuerpo->item->plano;
  plano.PonPuntos(std::move(puntos));
  plano.PonAltura(altura);
}

void ObjetoContorno::PonAnimacion(std::string_view nombre) {
  if (nombre.empty())
    animador->PonAnimacion(0);
  else
    animador->PonAnimacionPorNombre(nombre);
  Muestra();
}

void ObjetoContorno::PonFrame(float frame) {
  animador->PonFrame(frame);
  Muestra();
}

bool ObjetoContorno::AnimacionTerminada() const {
  const PistaAnimacion3d& pista = animador->Pista(0);
  return pista.atras ? pista.frame < 1 : pista.frame >= animador->Frames() - 1;
}

void ObjetoContorno::Serializa(FlujoMemoria& flujo) {
  bool cargado = Cargado(), quieto = marca;
  flujo.Campo(cargado);
  if (!cargado) return Libera();
  std::string modelo = fichero;
  flujo.Cadena(modelo);
  flujo.Campos(sombra, quieto);
  if (flujo.Fallo()) return;
  if (!flujo.Guarda()) Carga(-1, modelo, {}, sombra);
  cuerpo->item.Serializa(flujo);
  if (sombraAparte) sombraAparte->item.Serializa(flujo);
  animador->Serializa(flujo);
  if (flujo.Guarda()) return;
  PonMarca(quieto);
  Muestra();
}
