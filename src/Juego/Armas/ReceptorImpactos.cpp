/*
 * Takes the hits on a creature and tells when it is destroyed, in one of two ways. ENERGIA
 * subtracts from its life what gets past the armour; EXACTO counts down the hits of each kind that
 * its definition lists. Crea picks the class from a word, and Serializa stores that same word so
 * that loading can build the receiver again before reading its fields.
 */
#include "Juego/Armas/ReceptorImpactos.h"

#include <algorithm>
#include <array>
#include <vector>

#include "Juego/Armas/Explosion.h"
#include "Juego/Bicho.h"
#include "Juego/FormaSimple.h"
#include "utils/ElementoNotacion.h"
#include "utils/FlujoMemoria.h"

namespace {

class ReceptorImpactosEnergia final : public ReceptorImpactos {
 public:
  void RecibirImpacto(const Golpe& golpe) override {
    const Impacto& impacto = golpe.impacto;
    // Only the excess over the armour hurts: armour 20 and a hit of 50 take life from 100 to 70,
    // while a hit of 20 does nothing. Life may end below zero, hence the <= in EstaDestruido.
    if (impacto.modoEnergia == ModoEnergia::Cantidad && impacto.cantidad > blindaje && dueno->vida > 0)
      dueno->vida -= impacto.cantidad - blindaje;
  }
  bool EstaDestruido() const override { return dueno->vida <= 0 || (dueno->estado & Bicho::kFueraDeJuego); }

 private:
  std::string_view Tipo() const override { return "ENERGIA"; }
};

// The explosion matters only for TipoImpacto::Explosion; the other rows leave it at its default
// and it isn't compared.
struct ClaseGolpe {
  std::string_view palabra;
  TipoImpacto tipo;
  TipoExplosion explosion = {};
};
constexpr auto kClasesGolpe = std::to_array<ClaseGolpe>({
    {"PISTOLA", TipoImpacto::Pistola},
    {"RIFLE", TipoImpacto::RifleMira},
    {"METRALLETA", TipoImpacto::Ametralladora},
    {"CANION", TipoImpacto::Obus},
    {"EXPLOSION_MINA_ANTIPERSONAL", TipoImpacto::Explosion, TipoExplosion::MinaAntipersonal},
    {"EXPLOSION_MINA_ANTICARRO", TipoImpacto::Explosion, TipoExplosion::MinaAnticarro},
    {"EXPLOSION_MINA_SUBMARINA", TipoImpacto::Explosion, TipoExplosion::MinaSubmarina},
    {"EXPLOSION_BOMBA", TipoImpacto::Explosion, TipoExplosion::Bomba},
    {"EXPLOSION_GRANADA", TipoImpacto::Explosion, TipoExplosion::Granada},
    {"EXPLOSION_CANION", TipoImpacto::Explosion, TipoExplosion::Canion},
    {"EXPLOSION_TANQUE", TipoImpacto::Explosion, TipoExplosion::Tanque},
    {"EXPLOSION_BAZOOKA", TipoImpacto::Explosion, TipoExplosion::Bazooka},
    {"IMPACTO_SALVAJE", TipoImpacto::Mortal},
});

// Each listed kind has its own count, and the first to run out destroys the owner; hits of
// different kinds don't add up.
class ReceptorImpactosExacto final : public ReceptorImpactos {
 public:
  void LeerDefinicion(const ElementoNotacion& definicion) override {
    ReceptorImpactos::LeerDefinicion(definicion);
    alcanceExplosiones = definicion.GetReal("DIST_A_LA_QUE_LAS_EXPLOSIONES_ME_HACEN_DANIO", 100000);
    destruido = false;
    // Reading a definition starts afresh, dropping earlier counts. Words outside kClasesGolpe are
    // passed over, and if one is repeated only its first entry is ever used.
    entradas.clear();
    const ElementoNotacion* lista = definicion.GetHijo("CONFIGURACION");
    for (int i = 0; lista && i < lista->NumHijos(); ++i) {
      const ElementoNotacion* palabra = lista->GetHijoPorIndice(i)->GetHijoPorIndice(0);
      const ElementoNotacion* cuantos = lista->GetHijoPorIndice(i)->GetHijoPorIndice(1);
      for (const ClaseGolpe& clase : kClasesGolpe)
        if (palabra && cuantos && palabra->ComoTexto() == clase.palabra)
          entradas.push_back({clase.tipo, clase.explosion, cuantos->ComoEntero()});
    }
  }

  void RecibirImpacto(const Golpe& golpe) override {
    const bool explosion = golpe.impacto.tipo == TipoImpacto::Explosion;
    const auto entrada = std::ranges::find_if(entradas, [&](const Entrada& e) {
      // For an explosion, valor carries its kind, which must match as well.
      return e.tipo == golpe.impacto.tipo &&
             (!explosion || static_cast<int32_t>(e.explosion) == golpe.impacto.valor);
    });
    // Kinds that aren't listed do no harm at all.
    if (destruido || entrada == entradas.end() || (explosion && !LeHaceDano(golpe.lugar.punto))) return;
    // With 3 to go, two hits leave 2 and then 1, and the third destroys. A count of 1 or less
    // falls at the first hit.
    destruido = entrada->faltan <= 1;
    if (destruido)
      dueno->vida = 0;
    else
      --entrada->faltan;
  }

  bool EstaDestruido() const override { return destruido; }

 private:
  struct Entrada {
    TipoImpacto tipo{};
    TipoExplosion explosion{};
    int32_t faltan = 0;
  };

  // Heavy vehicles only feel what goes off under them or close by.
  bool LeHaceDano(const Vector3& punto) const {
    // Anything else, or a heavy vehicle without a shape, feels the explosion at any distance.
    if (dueno->tipoColision != TipoColision::VehiculoPesado || !dueno->forma) return true;
    FormaCilindro chispa;
    // A cylinder of no size stands for the point of the explosion.
    chispa.Inicia(0, 0);
    const float d2 = DistanciaCuadradaDesdeCilindro(chispa, punto, *dueno->forma,
                                                    {dueno->GetPosicion(), dueno->GetAngulo()});
    // Both sides are squared, so no root is needed: a reach of 150 admits anything under 22500.
    // Touching the shape counts even with a reach of 0.
    return d2 == 0 || d2 < alcanceExplosiones * alcanceExplosiones;
  }

  std::string_view Tipo() const override { return "EXACTO"; }

  void SerializaCampos(FlujoMemoria& flujo) override {
    ReceptorImpactos::SerializaCampos(flujo);
    // On loading, the list takes the stored size before its entries are filled in.
    entradas.resize(flujo.Cuenta(entradas.size(), 12));
    for (Entrada& e : entradas) flujo.Campos(e.tipo, e.explosion, e.faltan);
    flujo.Campos(destruido, alcanceExplosiones);
  }

  std::vector<Entrada> entradas;
  float alcanceExplosiones = 0;
  bool destruido = false;
};

}  // namespace

// These words must match what each class returns from Tipo, or a saved receiver couldn't be built
// again. An unknown word gives null.
std::unique_ptr<ReceptorImpactos> ReceptorImpactos::Crea(std::string_view tipo) {
  if (tipo == "ENERGIA") return std::make_unique<ReceptorImpactosEnergia>();
  if (tipo == "EXACTO") return std::make_unique<ReceptorImpactosExacto>();
  return nullptr;
}

void ReceptorImpactos::LeerDefinicion(const ElementoNotacion& definicion) {
  blindaje = definicion.GetEntero("BLINDAJE");
}

void ReceptorImpactos::SerializaCampos(FlujoMemoria& flujo) { flujo.Campo(blindaje); }

void ReceptorImpactos::Serializa(FlujoMemoria& flujo, std::unique_ptr<ReceptorImpactos>& receptor,
                                 Bicho& dueno) {
  std::string tipo(receptor ? receptor->Tipo() : "");
  flujo.Cadena(tipo);
  if (!flujo.Guarda()) receptor = Crea(tipo);
  // Having no receiver is a valid state to save and load; only a kind that Crea doesn't know fails
  // the stream.
  if (!receptor) return tipo.empty() ? void() : flujo.Falla("a receiver of hits that there isn't");
  // The owner isn't part of the saved fields, so it is bound again here.
  receptor->AsignarDueno(dueno);
  receptor->SerializaCampos(flujo);
}
