#include "Cuerpo/Animadores/Resaltado.h"

#include <algorithm>
#include <utility>

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Medios/EngineGrafico/GEObjetoSilueta.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Geometria/VolumenesPlanos.h"

namespace {

using Modo = AspectoGrafico::Modo;

constexpr Rgb kRojoVivo{216, 24, 8}, kRojoOscuro{80, 0, 0}, kRojo{200, 0, 0}, kTurquesa{0, 176, 176},
    kDorado{248, 184, 0}, kAmarillo{250, 200, 8};
constexpr int kTicksTemporal = 10;

std::vector<AspectoGrafico*> SiluetasPropias(const Bicho& bicho) {
  Comportamiento* const compor = bicho.GetComportamiento();
  return compor ? compor->Siluetas() : std::vector<AspectoGrafico*>();
}

}  // namespace

// Nothing but the outline of the entity's selection zone, whatever shape that has by now.
struct Resaltado::SiluetaZona {
  explicit SiluetaZona(const Bicho& bicho)
      : aspecto(*item, [&bicho](const ProyeccionVista& vista) {
          return bicho.zonaSeleccion ? bicho.zonaSeleccion->ContornoEnVista(vista) : std::vector<Punto2>();
        }) {
    item.PonCapa(kCapaUltima);
  }

  ItemEscena item;
  AspectoGrafico aspecto;
};

Resaltado::Resaltado(Bicho& b) : bicho(b) {}

Resaltado::~Resaltado() = default;

template <class F>
void Resaltado::ConCadaSilueta(F f) {
  if (bicho.animador) f(bicho.animador->GetSilueta());
  if (bicho.sprite) f(bicho.sprite->GetSilueta());
  if (bicho.siluetaBitmap) f(bicho.siluetaBitmap->GetSilueta());
  for (AspectoGrafico* const suya : SiluetasPropias(bicho)) f(*suya);
  if (zona) f(zona->aspecto);
  // His double at a window is lit with him.
  if (const DummyBicho* const doble = bicho.dummy.get()) {
    if (doble->animador) f(doble->animador->GetSilueta());
    if (doble->sprite) f(doble->sprite->GetSilueta());
  }
}

Rgb Resaltado::ColorHallazgo() const {
  if (!bicho.colorDestello) return kAmarillo;
  const auto& [rojo, verde, azul] = *bicho.colorDestello;
  return {rojo, verde, azul};
}

void Resaltado::Activa(uint32_t cuales) {
  if (cuales & Bicho::kResalteDestello) {
    destelloPendiente = true;
    Quita(Bicho::kResalteTemporal);
  }
  if (cuales & Bicho::kResalteTemporal) ticksTemporal = kTicksTemporal;
  if (cuales & Bicho::kResalteAviso) ticksAviso = 1;
  if (cuales & Bicho::kResalteHallazgo) ticksHallazgo = 1;
  if (cuales & Bicho::kResalteTapado) ticksTapado = 1;
  motivos |= cuales;
}

void Resaltado::Enciende(Rgb color, Modo modo, bool soloTapado) {
  const LineaTapada tapada = soloTapado                        ? LineaTapada::Sola
                             : motivos & Bicho::kResalteTapado ? LineaTapada::Solida
                                                               : LineaTapada::Luz;
  ConCadaSilueta([&](AspectoGrafico& silueta) {
    silueta.CambiaModo(modo);
    silueta.PonColor(color);
    silueta.PonTapada(tapada);
  });
}

void Resaltado::TerminaContorno() {
  ConCadaSilueta([](AspectoGrafico& silueta) { silueta.Termina(); });
}

// The first reason counts.
void Resaltado::Elige() {
  if (bicho.GetTransporte() || bicho.GetRemolcador() || bicho.GetPortador()) ticksTemporal = 0;
  if (ticksTapado > 0)
    --ticksTapado;
  else
    Quita(Bicho::kResalteTapado);
  if (motivos & Bicho::kResalteDestello) {
    if (std::exchange(destelloPendiente, false)) Enciende(kDorado, Modo::Barrido);
    return;
  }
  if (motivos & Bicho::kResalteTemporal) {
    if (ticksTemporal-- > 0) return Enciende(kRojoVivo, Modo::Fijo);
    Quita(Bicho::kResalteTemporal);
  } else if (motivos & Bicho::kResalteBajoPuntero) {
    return Enciende(kRojoOscuro, Modo::Fundido);
  } else if (motivos & (Bicho::kResalteSeleccionado | Bicho::kResalteEnGrupo)) {
    return Enciende(kRojoVivo, Modo::Fundido);
  } else if (motivos & Bicho::kResalteObjetivo) {
    return Enciende(kTurquesa, Modo::Fundido);
  } else if (motivos & Bicho::kResalteAviso) {
    if (ticksAviso-- > 0) return Enciende(kRojo, Modo::Fundido);
    Quita(Bicho::kResalteAviso);
  } else if (motivos & Bicho::kResalteHallazgo) {
    if (ticksHallazgo-- > 0) return Enciende(ColorHallazgo(), Modo::Fundido);
    Quita(Bicho::kResalteHallazgo);
  } else if (motivos & Bicho::kResalteTapado) {
    return Enciende(kRojoVivo, Modo::Fundido, true);
  }
  TerminaContorno();
}

void Resaltado::ColocaSiluetaVirtual() {
  const Volumen* volumen = bicho.zonaSeleccion.get();
  const bool sinFigura =
      !bicho.animador && !bicho.sprite && !bicho.siluetaBitmap && SiluetasPropias(bicho).empty();
  const bool pideZona = sinFigura || bicho.silueta == Bicho::Silueta::ZonaSeleccion;
  if (!volumen || !volumen->Valido() || !pideZona || dynamic_cast<const Puertas*>(volumen))
    return zona.reset();
  if (!zona) zona = std::make_unique<SiluetaZona>(bicho);
  zona->item.PonEscenario(bicho.GetEscenario());
  zona->item->Coloca(volumen->Posicion());
  zona->item->plano.PonCilindro(static_cast<float>(volumen->Radio()), 2 * volumen->AlturaCentro());
}

bool Resaltado::Actualiza() {
  ColocaSiluetaVirtual();
  if (bicho.estado & Bicho::kCongelado) return true;
  Elige();
  bool luce = false;
  ConCadaSilueta([&](AspectoGrafico& silueta) { luce |= silueta.Actualiza(); });
  if (!luce) Quita(Bicho::kResalteDestello);
  return luce || motivos != 0;
}
