#include "Cuerpo/Animadores/ObjetoGrafico.h"

#include <utility>

#include "Base/utils/Matematica.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Animadores/RepresentacionAnimacion.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Mundo/Bicho/Registros.h"

ObjetoGrafico::ObjetoGrafico(const RepresentacionAnimacion& r, bool sombra)
    : jugador(r.datos3D),
      representacion(r),
      conSombra(sombra),
      modelo(RegistroModelos::CreaPorNombre(r.filtro)) {
  if (modelo) modelo->Inicializa(r);
  if (parametrosGlobales && parametrosGlobales->Dato("USAR_SOMBRAS_SIMPLIFICADAS").ComoBool())
    filaSombraSimple = r.IndiceGeometria("SOMBRA");
  if (r.factorCorpulencia != -1) jugador.parametros.escala = r.factorCorpulencia;
}

ObjetoGrafico::~ObjetoGrafico() = default;

ParametrosDibujo3d ObjetoGrafico::Parametros() const {
  ParametrosDibujo3d p = jugador.parametros;
  const bool sombra =
      conSombra && sombraEncendida && !sombraApagada && !std::holds_alternative<CuadroRecorte>(p.recorte);
  p.filaSombra = !sombra ? -1 : filaSombraSimple >= 0 ? filaSombraSimple : p.fila;
  p.otrosMateriales = materiales.empty() ? nullptr : &materiales;
  return p;
}

void ObjetoGrafico::ReponMascara(const DefinicionAnimacion* definicion) {
  jugador.parametros.mascara = representacion.nodosPorDefecto;
  if (definicion) CambiaNodos(definicion->nodos);
  CambiaNodos({.enciende = mostrados, .apaga = ocultos});
}

void ObjetoGrafico::CambiaNodos(const DefinicionAnimacion::CambioNodos& cambio) {
  jugador.parametros.mascara = (jugador.parametros.mascara | cambio.enciende) & ~cambio.apaga;
}

void ObjetoGrafico::EligeNodo(int nodo, bool seVe) {
  if (nodo < 0) return;
  const uint64_t bit = uint64_t{1} << nodo;
  (seVe ? mostrados : ocultos) |= bit;
  (seVe ? ocultos : mostrados) &= ~bit;
}

void ObjetoGrafico::PonGeometria(int indice) {
  if (indice >= 0 && indice < std::ssize(jugador.Datos().modelo.malla.filas))
    jugador.parametros.fila = indice;
}

bool ObjetoGrafico::PonMateriales(std::span<const CambioMaterial> deAspecto,
                                  std::span<const CambioMaterial> deAnimacion) {
  std::vector<int> tabla;
  for (const auto cambios : {deAspecto, deAnimacion})
    for (const auto& [origen, destino] : cambios) {
      while (std::ssize(tabla) <= origen) tabla.push_back(static_cast<int>(tabla.size()));
      tabla[static_cast<size_t>(origen)] = destino;
    }
  return std::exchange(materiales, tabla) != tabla;
}

void ObjetoGrafico::PonLuzSombra(float grados, float elongacion) {
  jugador.parametros.anguloSombra = mates::DeGrados(grados);
  jugador.parametros.elongacionSombra = elongacion;
}

void ObjetoGrafico::PonSombraEscenario(const EscenarioGrafico& escenario, bool alternativa) {
  PonLuzSombra(escenario.anguloSombra, escenario.elongacionSombra);
  PonColorSombra(escenario, alternativa);
}

void ObjetoGrafico::PonColorSombra(const EscenarioGrafico& escenario, bool alternativa) {
  jugador.parametros.colorSombra = alternativa ? escenario.colorSombraAlternativo : escenario.colorSombra;
}

void ObjetoGrafico::Serializa(FlujoMemoria& flujo) {
  ParametrosDibujo3d& p = jugador.parametros;
  int32_t fila = p.fila;
  flujo.Campos(fila, p.mascara, ocultos, mostrados, p.alturaRecorte, sombraEncendida, sombraApagada);
  flujo.Campos(p.anguloSombra, p.elongacionSombra, p.colorSombra.r, p.colorSombra.g, p.colorSombra.b);
  PonGeometria(fila);
  SerializaRecorte(flujo);
  jugador.Serializa(flujo);
  if (modelo) modelo->Serializa(flujo);
}

void ObjetoGrafico::SerializaRecorte(FlujoMemoria& flujo) {
  auto& recorte = jugador.parametros.recorte;
  bool cilindro = std::holds_alternative<CilindroRecorte>(recorte),
       cuadro = std::holds_alternative<CuadroRecorte>(recorte);
  flujo.Campos(cilindro, cuadro);
  if (cilindro) {
    if (!flujo.Guarda()) recorte = CilindroRecorte();
    flujo.Campos(std::get<CilindroRecorte>(recorte).centro, std::get<CilindroRecorte>(recorte).radio);
  } else if (cuadro) {
    if (!flujo.Guarda()) recorte = CuadroRecorte();
    for (Vector3& esquina : std::get<CuadroRecorte>(recorte).esquinas) flujo.Campo(esquina);
  }
}
