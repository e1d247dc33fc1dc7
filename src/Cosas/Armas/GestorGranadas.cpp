#include "Cosas/Armas/GestorGranadas.h"

#include <cmath>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Armas/Explosion.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

bool EnElEscenarioDe(const Bicho& bicho, const PosicionMundo& lugar) {
  return lugar.sector && bicho.GetEscenario() == lugar.sector->escenario->indice;
}

// He stands still and, as a soldier, is at ease. Whoever has an order to carry out pays no heed by himself.
bool Ocioso(const Bicho& bicho) {
  const bool esSoldado = bicho.marcas & (kMarcaSoldado | kMarcaPatrullero);
  return bicho.motor && bicho.tipoColision == TipoColision::Peaton &&
         bicho.motor->GetEstado() != EstadoMotor::EnMarcha && bicho.motor->GetVelocidad() == 0 &&
         (!esSoldado || (bicho.mascaraInterfaz & kRasgoDistraible));
}

// Straight on for so far, but not into the water, unless he swims already.
PosicionMundo Refugio(const PosicionMundo& desde, float distancia, Angulo rumbo) {
  if (!desde.sector || desde.sector->EsMojado()) return lugares::Andando(desde, distancia, rumbo);
  const auto vale = [](const Sector& s) {
    return !s.EsMojado() && SectorValidoParaMovilidad(Movilidad::Aleman, &s);
  };
  const Punto2 meta = geometria::PuntoADistancia(EnPlanta(desde.punto), distancia, rumbo);
  return Escenario::PasoRectoPosibleFiltro(desde.punto, lugares::AAltura(meta, desde.punto.z), desde.sector,
                                           {}, vale)
      .Lugar();
}

}  // namespace

void GestorGranadas::Actualiza() {
  for (GranadaPendiente& granada : std::exchange(pendientes, {}))
    if (granada.ticks > 1) {
      // One that comes in through a window takes them by surprise.
      if (granada.origen && EnElEscenarioDe(*granada.origen, granada.lugar))
        Ahuyenta(granada.lugar, *granada.origen);
      Anade(granada.lugar, granada.ticks - 1, granada.origen);
    } else {
      Estalla(granada.lugar, TipoExplosion::Granada, EfectoExplosion::Granada, TipoSonido::EXB1,
              granada.origen);
    }
}

void GestorGranadas::Ahuyenta(const PosicionMundo& lugar, const Bicho& lanzador) {
  constexpr float kMargen = 100;
  const ParametrosExplosion& fila = GetParametrosExplosion(TipoExplosion::Granada);
  const float radio = fila.radioMaximo + kMargen;
  for (Bicho* bicho : mundo->Conjunto(CHOC)) {
    const Vector3 separacion = bicho->GetPosicion() - lugar.punto;
    const float lejos = Longitud(EnPlanta(separacion));
    if (bicho == &lanzador || !EnElEscenarioDe(*bicho, lugar) || lejos >= radio ||
        std::abs(separacion.z) >= fila.semialtura || !Ocioso(*bicho))
      continue;
    const Angulo rumbo = lejos > 0 ? geometria::Rumbo(EnPlanta(separacion))
                                   : geometria::Rumbo(lanzador.GetPosicion(), lugar.punto);
    PosicionMundo refugio = Refugio(bicho->GetLugar(), radio + 1 - lejos, rumbo);
    bicho->Mensaje(CodigoMensaje::AVISO_ATROPELLO, refugio);
  }
}

void GestorGranadas::Serializa(FlujoMemoria& flujo) {
  pendientes.resize(flujo.Cuenta(pendientes.size(), 4));
  for (GranadaPendiente& granada : pendientes) {
    ::Serializa(flujo, granada.lugar);
    flujo.Campo(granada.ticks);
    SerializaRef(flujo, granada.origen);
  }
}
