// What a ladder, a hook or a rope of sheets publishes, and the markers at the places that it leads to.
#pragma once

#include <array>
#include <cstdint>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/Marcas.h"

struct BordeSector;

struct DatosEscala : DatosCantidad {            // unidades counts sheets, for a rope made of them
  static constexpr float kSobreValla = 24.83f;  // a ladder over a fence is so much longer

  // These put the ladder where it hangs. alto: the edge, seen from above; cara: the window's inner face.
  void ApoyaEnBorde(BordeSector& alto, const Vector3& punto);
  void PasaSobreValla(const Vector3& punto);
  void CuelgaDeVentana(Bicho& cara, const PosicionMundo& pie, Angulo rumbo, const PosicionMundo& salida);
  void Serializa(FlujoMemoria& flujo);

  float altura = 0;
  float alturaExtremo = 0;      // the height of the lower end of a ladder that hangs
  PosicionMundo arriba, abajo;  // where a climber stands
  // The ladder's top, an edge of the upper sector; its foot, of the lower sector.
  BordeSector *bordeArriba = nullptr, *bordeAbajo = nullptr;

  // An end may lead somewhere else, as through a hatch; without a sector when it doesn't.
  PosicionMundo destinoSubida, destinoBajada;
  Angulo anguloSubida = 0, anguloBajada = 0;
  Vector3 puntoSalidaSubida;
  const PosicionMundo& Salida(bool subiendo) const {
    const PosicionMundo& destino = subiendo ? destinoSubida : destinoBajada;
    return destino.sector ? destino : subiendo ? arriba : abajo;
  }

  Vector3 inicioAnim, posicionAnim;  // where the unrolling of a rope is shown
  PosicionMundo posicionGuardada;    // where the ladder goes when it is taken down
  Angulo anguloGuardado = 0;

  bool usable = false;  // can be climbed now
  bool portatil = false, automatica = false, accesoEscotilla = false;
  bool desplegada = false, sobreValla = false, colgadaDeVentana = false;
  bool sabana = false, enCama = false, llegaAlSuelo = false;
  bool gancho = false;  // the rope of a grappling hook
  float longitudSabana = 0;
  bool noPreferente = false;

  Ref<Bicho> ventana;      // the window that the ladder hangs from
  Bicho* bicho = nullptr;  // the ladder, which owns this

  // How many are on the ladder, kept by their motors. A portable one can't be picked up meanwhile.
  enum Usuario : size_t { kSubiendo, kBajando, kQuieto };
  void EntraUsuario(Usuario cual) {
    ++usuarios[cual];
    if (SeRecoge()) bicho->clasesRecogida &= ~kRecogidaObjeto;
  }
  void SaleUsuario(Usuario cual) {
    if (usuarios[cual] > 0) --usuarios[cual];
    if (SeRecoge() && !EnUso()) bicho->clasesRecogida |= kRecogidaObjeto;
  }
  bool EnUso() const { return usuarios != decltype(usuarios){}; }
  bool SeRecoge() const { return bicho && portatil && !automatica && !accesoEscotilla; }
  std::array<int32_t, 3> usuarios{};
};

struct DatosAccesoEscala : DatosTipo {
  bool subida = false;  // it stands at the ladder's upper destination
  PosicionMundo lugar;
  Angulo angulo = 0;
  Ref<Bicho> escala;
};
