#include "Cosas/Decorado/ComporValla.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Geometria/MedidasSalto.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

// The first ground that can be walked on the way from a to b; no sector when there is none.
PosicionMundo PrimerSuelo(Sector* sector, Punto2 a, Punto2 b) {
  const Sector::Salida cruce = sector ? Escenario::PrimerBordeCruzado(a, b, sector) : Sector::Salida{};
  if (!cruce.borde || !cruce.borde->vecino) return {};
  return lugares::Dentro(*cruce.borde->vecino, a + (b - a) * cruce.t);
}

// Follows the fall from the end of a jump, which slows down forwards and speeds up downwards.
PosicionMundo Aterrizaje(const PosicionMundo& salto, Punto2 hacia) {
  using namespace medidas;
  constexpr float kGravedad = 3;
  constexpr int kMaxSondeos = 1000;
  PosicionMundo ultimo{salto.punto}, sonda = salto;
  Punto2 paso = hacia * kAvanceTrasSalto;
  const auto enElAire = [&] { return sonda.sector->GetAltura(EnPlanta(sonda.punto)) < sonda.punto.z; };
  for (int i = 0; i < kMaxSondeos && enElAire(); ++i) {
    const Vector3 punto =
        ultimo.punto +
        lugares::AAltura(paso * kFrenoCaida, -kCaidaTrasSalto - kGravedad * static_cast<float>(i));
    Sector* sector = lugares::Desde(salto, punto).sector;
    if (sector && sector->Es(Sector::kTransitable)) {
      ultimo = sonda = {
          lugares::AAltura(EnPlanta(punto), std::max(punto.z, sector->GetAltura(EnPlanta(punto)))), sector};
      paso = paso * kFrenoCaida;
    } else if (!sector || ultimo.sector) {
      sonda.punto = lugares::AAltura(EnPlanta(ultimo.punto), punto.z);
    } else {
      sonda = {punto, sector};
    }
  }
  if (ultimo.sector) return lugares::EnSuelo(*ultimo.sector, EnPlanta(ultimo.punto));
  return PrimerSuelo(sonda.sector, EnPlanta(sonda.punto),
                     EnPlanta(sonda.punto) + hacia * medidas::kLargoSalto);
}

}  // namespace

bool ComporValla::Lee(const ElementoNotacion& d) {
  datos.posIni = d.GetVector3("POSINI");
  datos.posFin = d.GetVector3("POSFIN");
  datos.altura = d.GetReal("ALTURA");
  datos.holguraDerecha = d.GetReal("HOLGURADERECHA");
  datos.holguraIzquierda = d.GetReal("HOLGURAIZQUIERDA");
  datos.haciaDerecha = d.GetEntero("HACIADERECHA", 1);
  datos.haciaIzquierda = d.GetEntero("HACIAIZQUIERDA", 1);
  datos.especial = d.GetEntero("ESPECIAL");
  if (lugares::En(mundo->BuscaEscenarioPorNombre(d.GetCadena("ESC", "Desconocido")), datos.posIni).sector)
    return true;
  Informa(Gravedad::Error, "a fence needs ESC, and a POSINI over its ground");
  return false;
}

void ComporValla::Vincula() { dueno->clasesUso |= kUsoValla; }

void ComporValla::IniciarEnMundo() {
  const Punto2 izquierda = mates::Unitario(lugares::AIzquierda(EnPlanta(datos.posFin - datos.posIni)));
  if (datos.haciaDerecha) CalculaPasoValla(izquierda * -1);
  if (datos.haciaIzquierda) CalculaPasoValla(izquierda);
  RegistraPasos();
}

void ComporValla::CalculaPasoValla(Punto2 hacia) {
  constexpr float kRoce = 0.01f;
  const auto desdeLaValla = [this](Punto2 p) {
    return lugares::Desde(dueno->GetLugar(), lugares::AAltura(p, dueno->GetPosicion().z)).sector;
  };
  const Punto2 medio = EnPlanta(datos.posIni + datos.posFin) * 0.5f,
               antes = medio - hacia * medidas::kCarrerilla;
  Sector* sector = desdeLaValla(antes);
  const PosicionMundo acercamiento = sector && sector->Es(Sector::kTransitable)
                                         ? lugares::EnSuelo(*sector, antes)
                                         : PrimerSuelo(sector, antes, medio);
  const Punto2 lejos = EnPlanta(acercamiento.punto) + hacia * medidas::kLargoSalto;
  Sector* detras = acercamiento.sector ? desdeLaValla(lejos) : nullptr;
  if (!detras) return;
  const float z = std::max(acercamiento.punto.z - medidas::kBajadaSalto, detras->GetAltura(lejos) + kRoce);
  const PosicionMundo llegada = Aterrizaje({lugares::AAltura(lejos, z), detras}, hacia);
  if (llegada.sector) pasos.push_back({acercamiento, llegada});
}

void ComporValla::RegistraPasos() {
  for (const Paso& paso : pasos)
    paso.acercamiento.sector->vallas.push_back({paso.acercamiento.punto, paso.llegada, dueno});
}

void ComporValla::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  const Golpe* golpe = codigo == CodigoMensaje::EMBESTIDA ? parametro.Como<const Golpe>() : nullptr;
  const bool arrolla =
      golpe && (golpe->impacto.tipo == TipoImpacto::Caida || golpe->impacto.tipo == TipoImpacto::Explosion);
  if (arrolla || codigo == CodigoMensaje::DERRIBA_VALLA) datos.derribada = true;
}

void ComporValla::SerializaCampos(FlujoMemoria& flujo) {
  constexpr size_t kPaso = 24;
  flujo.Campos(datos.posIni, datos.posFin, datos.altura, datos.haciaDerecha, datos.haciaIzquierda,
               datos.holguraDerecha, datos.holguraIzquierda, datos.especial, datos.derribada);
  pasos.resize(flujo.Cuenta(pasos.size(), kPaso));
  for (Paso& paso : pasos) {
    ::Serializa(flujo, paso.acercamiento);
    ::Serializa(flujo, paso.llegada);
    if (!paso.acercamiento.sector || !paso.llegada.sector) flujo.Falla("a way over a fence that is nowhere");
  }
}
