#include "Mundo/Geometria/VolumenEscala.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Poligono.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

static bool Recogida(const DatosEscala* datos) { return datos && datos->portatil && !datos->desplegada; }
static bool EnCama(const DatosEscala* datos) { return datos && datos->sabana && datos->enCama; }

bool Escala::Lee(const ElementoNotacion* definicion) {
  *this = {};
  if (!definicion || !definicion->Tiene("SEMI_ANCHURA")) return false;
  medioAncho = definicion->GetReal("SEMI_ANCHURA");
  dosCaras = definicion->GetBool("IGUAL_CUANDO_INVERTIDA");
  Inicia(std::abs(medioAncho));
  return true;
}

void Escala::Serializa(FlujoMemoria& flujo) {
  Volumen::Serializa(flujo);
  if (!valido) return;
  flujo.Campos(medioAncho, alto, dosCaras, angulo);
  SerializaRef(flujo, escala);
}

const DatosEscala* Escala::Datos() const { return escala ? escala->Datos<DatosEscala>() : nullptr; }

// One that hangs from a window leans on no edge of the ground.
Angulo Escala::Frente() const {
  const DatosEscala& datos = *Datos();
  return datos.colgadaDeVentana || !datos.bordeAbajo ? escala->GetAngulo()
                                                     : geometria::Rumbo(datos.bordeAbajo->Normal());
}

bool Escala::AsignaEscala(Bicho& bicho) {
  const DatosEscala* datos = bicho.Datos<DatosEscala>();
  if (!datos) return false;
  escala = &bicho;
  angulo = Recogida(datos) ? bicho.GetAngulo() : Frente();
  if (Recogida(datos)) return true;
  const bool sube = datos->colgadaDeVentana || datos->arriba.punto.z > datos->abajo.punto.z;
  if (sube) alto = datos->altura;
  radio = mates::AEntero(Longitud(Punto2{alto / 2, medioAncho}));
  return sube;
}

VolumenCilindro Escala::Bulto() const {
  VolumenCilindro bulto;
  bulto.Inicia(12, 10);
  bulto.PonPosicion(posicion, 0);
  return bulto;
}

bool Escala::SeVeLaCara(const ProyeccionVista& vista) const {
  const Punto2 frente = geometria::Direccion(Frente());
  return dosCaras || frente.x * vista.c[1] - frente.y * vista.c[0] > 0;
}

std::array<Vector3, 4> Escala::Esquinas(const ProyeccionVista& vista, bool sinDesplegar) const {
  const auto [x, y] = geometria::Direccion(angulo);
  const Vector3 derecha = Vector3{y, -x, 0} * medioAncho, cima = posicion + Vector3{0, 0, alto};
  if (!SeVeLaCara(vista)) {
    const Vector3 detras = cima - Vector3{x, y, 0} * 10, delante = cima + Vector3{x, y, 0} * 10;
    return {detras + derecha, delante + derecha, delante - derecha, detras - derecha};
  }
  // One that unrolls by itself waits in a box above its top.
  const Vector3 pie = sinDesplegar ? cima : posicion, arriba{0, 0, sinDesplegar ? 55 : alto};
  const Vector3 lado = derecha * (sinDesplegar ? 1.45f : 1);
  return {pie + lado, pie + lado + arriba, pie - lado + arriba, pie - lado};
}

std::vector<Punto2> Escala::ContornoSimpleEnVista(const ProyeccionVista& vista) const {
  const DatosEscala* datos = Datos();
  if (!datos) return {};
  if (Recogida(datos)) return Bulto().ContornoSimpleEnVista(vista);
  return Proyecta(vista, Esquinas(vista, datos->automatica && !datos->desplegada));
}

bool Escala::ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto,
                                  PuntoEntero2 referencia) const {
  return Recogida(Datos()) || EnCama(Datos())
             ? Bulto().ContienePuntoEnVista(vista, punto, referencia)
             : VolumenContorno::ContienePuntoEnVista(vista, punto, referencia);
}

bool Escala::SolapaRectanguloEnVista(const ProyeccionVista& vista, const Rect& r,
                                     PuntoEntero2 referencia) const {
  return Recogida(Datos()) || EnCama(Datos())
             ? Bulto().SolapaRectanguloEnVista(vista, r, referencia)
             : VolumenContorno::SolapaRectanguloEnVista(vista, r, referencia);
}

bool Escala::EnExtremoSuperior(const ProyeccionVista& vista, PuntoEntero2 punto) const {
  constexpr float kExtremo = 25;
  const std::vector<Punto2> contorno = ContornoSimpleEnVista(vista);
  const Punto2 p = EnReales(punto);
  if (Recogida(Datos()) || !poligono::Contiene(contorno, p) || !(EnCama(Datos()) || SeVeLaCara(vista)))
    return false;
  const auto [arriba, abajo] = std::ranges::minmax(contorno, {}, &Punto2::y);
  const float largo = abajo.y - arriba.y;
  return p.y <= arriba.y + (largo > kExtremo ? kExtremo : largo / 2);
}

std::vector<Vector3> Escala::PuntosMuestra(const ProyeccionVista& vista) const {
  std::vector<Vector3> puntos;
  if (Recogida(Datos())) {
    for (const Punto2 p : ContornoSimpleEnVista(vista))
      puntos.push_back({p.x, p.y, posicion.z + (puntos.size() < 2 ? 10.0f : 0)});
  } else if (Datos()) {
    for (const Vector3& esquina : Esquinas(vista, false)) puntos.push_back(Muestra(vista, esquina));
  }
  return puntos;
}
