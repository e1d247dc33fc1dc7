#include "Cosas/Armas/Proyectil.h"

#include <algorithm>
#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Escondites/ComporEscondite.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Medios/EngineGrafico/Efectos/EfectoFondo.h"
#include "Medios/EngineGrafico/Efectos/RefItemFondo.h"
#include "Medios/LibreriaGrafica/ModoMezcla.h"
#include "Medios/LibreriaGrafica/PaletasEfectos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"

namespace {

struct Polvo final : EfectoFondo {
  static constexpr int kFotogramas = 7;
  static constexpr float kVelocidad = 0.5f;

  Polvo() : EfectoFondo(static_cast<int>(kFotogramas / kVelocidad)) {}
  void Avanza(int) override { figura.Actualiza(); }

  RefItemFondo figura;
};

}  // namespace

// A vehicle's gun fires for the side of its crew.
Proyectil::Proyectil(Bicho& quien, const PosicionMundo& donde, const Impacto& cual)
    : tirador(&quien),
      bando(quien.habitaculo ? quien.GetBando() : quien.GetBandoInicial()),
      lugar(donde),
      impacto(cual),
      remoto(DobleQueDispara(quien, donde) != nullptr) {}

// One of the squad who wears the enemy's uniform still shoots for his own side, and is spared by it.
bool Proyectil::PuedeImpactar(const Bicho& victima) const {
  switch (bando) {
    case Bando::Aliado:
      return victima.GetBando() != Bando::Aliado && victima.GetBandoInicial() != Bando::Aliado;
    case Bando::Aleman: return victima.GetBando() != Bando::Aleman;
    default: return victima.GetBando() == Bando::Aleman;
  }
}

// What is carried is where its carrier is, but takes no bullet for him. Nor does a hiding place stop one
// unless a foe is in it.
bool Proyectil::Alcanza(const Bicho& victima) const {
  if (!victima.forma || !victima.GetSector() || victima.GetSector()->escenario != lugar.sector->escenario ||
      (victima.estado & Bicho::kInmuneABalas) || victima.GetPortador() || Resguardado(victima))
    return false;
  if ((victima.tipo == TipoBicho::ESCONDITE || victima.tipo == TipoBicho::ESCONDITEFOSA) &&
      !HayOcupanteEnEscondite(&victima, tirador ? tirador->GetBando() : bando))
    return false;
  const Vector3& pie = victima.GetPosicion();
  return pie.z <= lugar.punto.z + kAltura && pie.z + victima.forma->altura >= lugar.punto.z &&
         CirculoTocaForma(EnPlanta(lugar.punto), kRadio, *victima.forma, {pie, victima.GetAngulo()});
}

bool Proyectil::Actualiza() {
  if (!std::exchange(llegado, true)) return true;
  for (Bicho* victima : mundo->Bichos())
    if (lugar.sector && PuedeImpactar(*victima) && Alcanza(*victima)) {
      EnviaImpacto(*victima, {.impacto = impacto,
                              .atacante = remoto ? nullptr : tirador.Get(),
                              .duenoDoble = remoto ? tirador.Get() : nullptr,
                              .lugar = tirador ? tirador->GetLugar() : lugar});
      break;
    }
  return false;
}

void Proyectil::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, tirador);
  ::Serializa(flujo, lugar);
  SerializaIndice(flujo, impacto.tipo, TipoImpacto::Asfixia, "a kind of impact");
  flujo.Campos(bando, impacto.valor, impacto.modoEnergia, impacto.cantidad, remoto, llegado);
}

const DummyBicho* DobleQueDispara(const Bicho& tirador, const PosicionMundo& blanco) {
  const DummyBicho* doble = tirador.dummy.get();
  const bool remoto = blanco.sector && blanco.sector->escenario->indice != tirador.GetEscenario();
  return remoto && doble && doble->Activo() && doble->GetLugar().sector ? doble : nullptr;
}

void LanzaProyectil(Bicho& tirador, const PosicionMundo& lugar, const Impacto& impacto, bool sinImpacto) {
  if (!lugar.sector) return;
  MuestraImpactoBala(lugar);
  if (!sinImpacto) mundo->Armas().proyectiles.emplace_back(tirador, lugar, impacto);
}

void MuestraImpactoBala(const PosicionMundo& lugar) {
  constexpr std::array kPrimeros{"BalaExpl_1_1", "BalaExpl_2_1", "BalaExpl_3_1"};
  const EscenarioGrafico* escenario =
      lugar.sector ? mundo->Graficos().GetEscenarioGrafico(lugar.sector->escenario->indice) : nullptr;
  if (!escenario || !escenario->fondo || !paletasEfectos) return;
  const LibreriaGrafica& libreria = paletasEfectos->libreria;
  const char* primero = kPrimeros[mundo->Armas().azarEfectos.Hasta(kPrimeros.size())];
  auto polvo = std::make_unique<Polvo>();
  if (polvo->figura.Crea(*escenario->fondo, lugar.punto, Proyectil::kRadio, libreria,
                         libreria.IndiceGrafico(primero), Polvo::kFotogramas, kSuma, Polvo::kVelocidad))
    mundo->AnadeEfectoFondo(std::move(polvo));
}
