#include "Cosas/Decorado/ComporBombillaMovil.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Trucos.h"

static constexpr float kSeEscapa = 64;  // so far from the middle of the light

bool ComporBombillaMovil::Lee(const ElementoNotacion& d) {
  for (const char* clave : {"VELOCIDAD", "VELOCIDADZ", "NUM_TICKS_FRENADA", "KEYS"})
    if (!d.Tiene(clave)) {
      Informa(Gravedad::Error, "a searchlight needs %s", clave);
      return false;
    }
  radioLuz = d.GetReal("RADIO_LUZ", 64);
  velocidadZ = std::abs(d.GetReal("VELOCIDADZ"));
  rompible = d.GetBool("ROMPIBLE");
  ruta = {};
  if (!mundo->BuscaEscenarioPorNombre(d.GetHijo("KEYS")->GetCadena("ESCENARIO")) || ruta.Lee(d)) return true;
  Informa(Gravedad::Error, "one of a searchlight's ARISTAS names a node that isn't among its NODOS");
  return false;
}

void ComporBombillaMovil::Vincula() { foco = &mundo->Percepcion().luces.CreaLuz(dueno->token, true); }

void ComporBombillaMovil::Desvincula() {
  if (foco) mundo->Percepcion().luces.QuitaLuz(*foco);
}

// Without a route it looks at its own foot.
Vector3 ComporBombillaMovil::EnLaRuta() const {
  const Punto2 p = ruta.Vacia() ? EnPlanta(dueno->GetPosicion()) : ruta.Punto();
  const Escenario* escenario = mundo->GetEscenario(dueno->GetEscenario());
  const Sector* sector = escenario ? escenario->GetSectorEnPunto(p) : nullptr;
  return sector ? sector->EnSuelo(p) : lugares::AAltura(p, mira.z);
}

void ComporBombillaMovil::IniciarEnMundo() {
  mira = puntoRuta = EnLaRuta();
  dueno->mascaraInterfaz |= kRasgoBlanco;
  Alumbra(true);
  Orienta();
}

void ComporBombillaMovil::Alumbra(bool si) {
  if (foco) foco->PonEncendida(si);
  brillo = si ? std::make_unique<SpriteEscena>() : nullptr;
  if (si && !brillo->CreaRectangulo(dueno->GetEscenario(), 15, 25, "GLOWFOCO.AN2", kSuma)) brillo.reset();
}

void ComporBombillaMovil::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  if (codigo == FOCO_APUNTA || codigo == FOCO_OLVIDA) {
    const auto* quien = parametro.Como<const ReferenciaPosicionBicho>();
    if (quien && codigo == FOCO_APUNTA) objetivo = *quien;
    if (!quien || codigo == FOCO_OLVIDA || !HayObjetivo()) objetivo.Vacia();
  } else if ((codigo == IMPACTO || codigo == PEDRADA) && rompible) {
    rota = true;
    Alumbra(false);
  } else if ((codigo == ENCENDER || codigo == APAGAR) && !rota) {
    Alumbra(codigo == ENCENDER);
  }
}

bool ComporBombillaMovil::HayObjetivo() const {
  return objetivo.GetBicho() && (dueno->GetBando() == Bando::Aliado || !trucos.invisible);
}

float ComporBombillaMovil::Acerca(const Vector3& meta, std::string_view avance) {
  const float paso = parametrosGlobales ? parametrosGlobales->Dato(avance).ComoReal() : 0;
  const float distancia = Distancia(mira, meta);
  if (distancia > paso && distancia > 0)
    mira = mira + (meta - mira) * (paso / distancia);
  else if (estado == Estado::Volviendo)
    mira = meta;
  return distancia;
}

// Its ellipse reaches far beyond its middle: somebody only touched by that would be lost again at once.
bool ComporBombillaMovil::LoTiene() const {
  const Vector3 donde = objetivo.GetPosicion().punto;
  return foco->EnZonaIluminada(donde) && Distancia(mira, donde) <= kSeEscapa;
}

void ComporBombillaMovil::Persigue() {
  constexpr int32_t kTicksEspera = 50;
  if (!HayObjetivo()) {
    espera = kTicksEspera;
    estado = Estado::Esperando;
    return;
  }
  objetivo.ActualizaPosicion();
  const Vector3 donde = objetivo.GetPosicion().punto;
  if (estado == Estado::Siguiendo) {
    if (Acerca(donde, "AVANCE_FOCO_SIGUIENDO_TARGET") > kSeEscapa) objetivo.Vacia();
  } else {
    Acerca(donde, "AVANCE_FOCO_IR_A_POR_TARGET_VISTO_POR_VISTA");
    if (LoTiene()) estado = Estado::Siguiendo;
  }
}

void ComporBombillaMovil::Actualizar() {
  if (!foco) return;
  if (espera > 0) --espera;
  if (estado == Estado::Barriendo && !ruta.Vacia()) {
    Vector3 punto = EnLaRuta();
    punto.z = std::max(mira.z - velocidadZ, std::min(punto.z, mira.z + velocidadZ));
    mira = puntoRuta = punto;
    ruta.Avanza();
  }
  if (estado == Estado::Yendo || estado == Estado::Siguiendo) {
    Persigue();
  } else if (HayObjetivo()) {
    objetivo.ActualizaPosicion();
    estado = LoTiene() ? Estado::Siguiendo : Estado::Yendo;
  } else if (estado == Estado::Volviendo) {
    Acerca(puntoRuta, "AVANCE_FOCO_VOLVIENDO_A_RUTA");
    if (mira == puntoRuta) estado = Estado::Barriendo;
  } else if (estado == Estado::Esperando && espera <= 0) {
    estado = Estado::Volviendo;
  }
  Orienta();
}

void ComporBombillaMovil::Orienta() {
  constexpr float kAlturaEje = 61.12f, kAlturaLampara = 54, kAnteLaLampara = 17;
  const Vector3 pie = dueno->GetPosicion(), d = mira - pie;
  if (foco) foco->Coloca(dueno->GetEscenario(), pie, mira, radioLuz);
  dueno->SetAnguloMarcado(geometria::Rumbo(EnPlanta(d)));
  if (ModeloArticulado* modelo = dueno->GetModelo())
    modelo->SetGiroFoco(static_cast<float>(-mates::ArcoTangente2(kAlturaEje - d.z, Longitud(EnPlanta(d)))));
  if (const float largo = Distancia(pie, mira); brillo && largo > 0)
    brillo->PonPosicion(pie + d * (kAnteLaLampara / largo) + Vector3{0, 0, kAlturaLampara});
}

void ComporBombillaMovil::SerializaCampos(FlujoMemoria& flujo) {
  SerializaIndice(flujo, estado, Estado::Volviendo, "a state of a searchlight");
  flujo.Campos(espera, mira, puntoRuta, radioLuz, velocidadZ, rompible, rota);
  objetivo.Serializa(flujo);
  ruta.Serializa(flujo);
  SerializaSprite(flujo, brillo);
  if (dueno && !flujo.Guarda()) foco = mundo->Percepcion().luces.BuscaLuz(dueno->token);
}
