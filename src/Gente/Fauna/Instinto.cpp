#include "Gente/Fauna/Instinto.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/GeneradorAleatorio.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

namespace fauna {

float Distancia2(const PosicionMundo& a, const PosicionMundo& b) {
  const bool juntos = a.sector && b.sector && a.sector->escenario == b.sector->escenario;
  return juntos ? LongitudCuadrada(a.punto - b.punto) : kLejisimos2;
}

bool EnArco(const Bicho& quien, const Bicho& otro) {
  const Angulo rumbo = geometria::Rumbo(quien.GetPosicion(), otro.GetPosicion());
  return geometria::Separacion(quien.GetAngulo(), rumbo) <= mates::DeGrados(5);
}

Vector3 Desplazado(const Vector3& desde, float distancia, Angulo direccion) {
  const Punto2 p = geometria::PuntoADistancia(EnPlanta(desde), distancia, direccion);
  return {p.x, p.y, desde.z};
}

std::span<const Avistamiento> Vistos(const Bicho& bicho) {
  return bicho.vista ? bicho.vista->BichosVistos() : std::span<const Avistamiento>();
}

void BuscaMarcas(Bicho& bicho, uint64_t marcas) {
  if (bicho.vista) bicho.vista->categorias |= marcas;
}

void Muerde(Bicho& quien, Bicho& presa, TipoImpacto tipo) {
  EnviaImpacto(presa, {.impacto = Impacto(tipo), .atacante = &quien, .lugar = quien.GetLugar()});
}

float VelocidadAndar(const ElementoNotacion& definicion) {
  const float velocidad = definicion.GetReal("VELANDAR");
  return velocidad != 0 ? velocidad : 2;
}

float VelocidadCorrer(const ElementoNotacion& definicion) {
  const float velocidad = definicion.GetReal("VELCORRER");
  return velocidad != 0 ? velocidad : 5.5f;
}

int32_t Tirada(GeneradorAleatorio& azar, int32_t desde, int32_t hasta) {
  return desde + azar.Hasta(hasta - desde + 1);
}

}  // namespace fauna
