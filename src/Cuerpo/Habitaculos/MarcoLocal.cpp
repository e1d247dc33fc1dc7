#include "Cuerpo/Habitaculos/MarcoLocal.h"

#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/PeticionesAnimacion.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

Punto2 Girado(Punto2 v, Angulo angulo) {
  const double c = mates::CosenoDe(angulo), s = mates::SenoDe(angulo);
  return {static_cast<float>(v.x * c - v.y * s), static_cast<float>(v.x * s + v.y * c)};
}

Vector3 PuntoLocalAMundo(const Vector3& local, const PosicionMundo& origen, Angulo angulo) {
  const Punto2 p = EnPlanta(origen.punto) + Girado(EnPlanta(local), angulo);
  return {p.x, p.y, (origen.sector ? origen.sector->GetAltura(p) : origen.punto.z) + local.z};
}

Vector3 PuntoLocalAMundoDeBicho(const Vector3& local, const Bicho& bicho) {
  return PuntoLocalAMundo(local, bicho.GetLugar(), bicho.GetAngulo());
}

Vector3 PuntoMundoALocal(const Vector3& punto, const Vector3& origen, Angulo angulo) {
  const Punto2 p = Girado(EnPlanta(punto - origen), 0 - angulo);
  return {p.x, p.y, punto.z - origen.z};
}

Vector3 PuntoMundoALocalDeBicho(const Vector3& punto, const Bicho& bicho) {
  return PuntoMundoALocal(punto, bicho.GetPosicion(), bicho.GetAngulo());
}

PosicionMundo LugarAlcanzado(const Bicho& desde, const Vector3& punto) {
  Sector* sector = desde.GetSector();
  return {punto, sector ? sector->escenario->GetSectorDestino3D(EnPlanta(desde.GetPosicion()), punto, sector)
                        : nullptr};
}

PosicionMundo SueloJuntoA(const Bicho& bicho, Punto2 punto) {
  const Vector3 alto{punto.x, punto.y, bicho.GetPosicion().z + (bicho.forma ? bicho.forma->altura : 0)};
  const Escenario* escenario = mundo->GetEscenario(bicho.GetEscenario());
  Sector* sector = escenario ? escenario->GetSectorBajoPunto(alto) : nullptr;
  return {sector ? sector->EnSuelo(punto) : alto, sector};
}

Colocacion ExtremoDeAnimacion(const Bicho& quien, int32_t animacion, const Bicho& sobre) {
  const DesplazamientoAnim paso = quien.GetDesplazamientoAnim(animacion);
  const Punto2 p = geometria::PuntoADistancia(EnPlanta(sobre.GetPosicion()), paso.distancia,
                                              sobre.GetAngulo() + paso.angulo);
  return {{p.x, p.y, sobre.GetPosicion().z + paso.altura}, sobre.GetAngulo() + quien.GetDatoAnim(animacion)};
}
