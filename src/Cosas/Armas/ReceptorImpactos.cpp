#include "Cosas/Armas/ReceptorImpactos.h"

#include <algorithm>
#include <array>
#include <vector>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cosas/Armas/Explosion.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/FormaSimple.h"

namespace {

bool FueraDeJuego(const Bicho& bicho) { return bicho.estado & Bicho::kFueraDeJuego; }

// Whoever is hit may leave the cabin at once.
std::vector<Bicho*> Ocupantes(const Habitaculo& cabina) {
  std::vector<Bicho*> bichos;
  for (const PasajeroHabitaculo* pasajero : cabina.Pasajeros()) bichos.push_back(pasajero->bicho);
  return bichos;
}

class ReceptorImpactosEnergia final : public ReceptorImpactos {
 public:
  bool Encaja(const Golpe& golpe) override {
    const Impacto& impacto = golpe.impacto;
    if (impacto.modoEnergia != ModoEnergia::Cantidad || impacto.cantidad <= blindaje || dueno->vida <= 0)
      return false;
    dueno->vida -= impacto.cantidad - blindaje;
    return dueno->vida <= 0;
  }
  bool EstaDestruido() const override { return dueno->vida <= 0 || FueraDeJuego(*dueno); }
  float Entereza() const override {
    return static_cast<float>(std::max(dueno->vida, 0)) / static_cast<float>(std::max(dueno->vidaMaxima, 1));
  }

 private:
  std::string_view Tipo() const override { return "ENERGIA"; }
};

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

class ReceptorImpactosExacto final : public ReceptorImpactos {
 public:
  void LeerDefinicion(const ElementoNotacion& definicion) override {
    ReceptorImpactos::LeerDefinicion(definicion);
    alcanceExplosiones = definicion.GetReal("DIST_A_LA_QUE_LAS_EXPLOSIONES_ME_HACEN_DANIO", 100000);
    destruido = false;
    entradas.clear();
    const ElementoNotacion* lista = definicion.GetHijo("CONFIGURACION");
    for (int i = 0; lista && i < lista->NumHijos(); ++i) {
      const ElementoNotacion* palabra = lista->GetHijoPorIndice(i)->GetHijoPorIndice(0);
      const ElementoNotacion* cuantos = lista->GetHijoPorIndice(i)->GetHijoPorIndice(1);
      for (const ClaseGolpe& clase : kClasesGolpe)
        if (palabra && cuantos && palabra->ComoTexto() == clase.palabra)
          entradas.push_back({clase.tipo, clase.explosion, cuantos->ComoEntero(), cuantos->ComoEntero()});
    }
  }

  bool Encaja(const Golpe& golpe) override {
    const bool explosion = golpe.impacto.tipo == TipoImpacto::Explosion;
    const auto entrada = std::ranges::find_if(entradas, [&](const Entrada& e) {
      return e.tipo == golpe.impacto.tipo &&
             (!explosion || static_cast<int32_t>(e.explosion) == golpe.impacto.valor);
    });
    if (destruido || entrada == entradas.end() || (explosion && !LeHaceDano(golpe.lugar.punto))) return false;
    destruido = entrada->faltan <= 1;
    if (destruido)
      dueno->vida = 0;
    else
      --entrada->faltan;
    return destruido;
  }

  void AlHerirConductor(Bicho& conductor) const override {
    if (dueno->habitaculo->tipo == TipoHabitaculo::Globo) conductor.PideAnimLibre(ANIM_HERIDO);
  }

  bool EstaDestruido() const override { return destruido; }

  float Entereza() const override {
    float queda = destruido ? 0 : 1;
    for (const Entrada& e : entradas)
      if (e.faltan < e.aguanta)
        queda = std::min(queda, static_cast<float>(e.faltan) / static_cast<float>(e.aguanta));
    return queda;
  }

 private:
  struct Entrada {
    TipoImpacto tipo{};
    TipoExplosion explosion{};
    int32_t faltan = 0;
    int32_t aguanta = 0;  // only to be shown, and not saved: a loaded game counts from where it begins
  };

  // Heavy vehicles only feel what goes off under them or close by.
  bool LeHaceDano(const Vector3& punto) const {
    if (dueno->tipoColision != TipoColision::VehiculoPesado || !dueno->forma) return true;
    FormaCilindro chispa;
    chispa.Inicia(0, 0);
    const float d2 = DistanciaCuadradaDesdeCilindro(chispa, punto, *dueno->forma,
                                                    {dueno->GetPosicion(), dueno->GetAngulo()});
    return d2 == 0 || d2 < alcanceExplosiones * alcanceExplosiones;
  }

  std::string_view Tipo() const override { return "EXACTO"; }

  void SerializaCampos(FlujoMemoria& flujo) override {
    ReceptorImpactos::SerializaCampos(flujo);
    entradas.resize(flujo.Cuenta(entradas.size(), 12));
    for (Entrada& e : entradas) {
      flujo.Campos(e.tipo, e.explosion, e.faltan);
      if (!flujo.Guarda()) e.aguanta = e.faltan;
    }
    flujo.Campos(destruido, alcanceExplosiones);
  }

  std::vector<Entrada> entradas;
  float alcanceExplosiones = 0;
  bool destruido = false;
};

}  // namespace

std::unique_ptr<ReceptorImpactos> ReceptorImpactos::Crea(std::string_view tipo) {
  if (tipo == "ENERGIA") return std::make_unique<ReceptorImpactosEnergia>();
  if (tipo == "EXACTO") return std::make_unique<ReceptorImpactosExacto>();
  return nullptr;
}

void ReceptorImpactos::LeerDefinicion(const ElementoNotacion& definicion) {
  blindaje = definicion.GetEntero("BLINDAJE");
  reparte = false;
  const ElementoNotacion* flags = definicion.GetHijo("FLAGS");
  for (int i = 0; flags && i < flags->NumHijos(); ++i)
    reparte |= flags->GetHijoPorIndice(i)->ComoTexto() == "REPARTE_IMPACTO";
}

void ReceptorImpactos::RecibirImpacto(const Golpe& golpe) {
  if (reparte && dueno->habitaculo && !EstaDestruido()) Reparte(golpe);
  if (Encaja(golpe) && dueno->habitaculo) MataPasajeros(golpe.atacante);
}

// The driver is the last to fall: a hit that would kill him spares him while somebody else is left.
void ReceptorImpactos::Reparte(const Golpe& golpe) {
  Habitaculo& cabina = *dueno->habitaculo;
  const std::vector<Bicho*> todos = Ocupantes(cabina);
  if (todos.empty()) return;
  const PasajeroHabitaculo* primero = cabina.GetPlaza(0)->pasajero;
  Bicho* conductor = primero ? primero->bicho.Get() : nullptr;
  const Impacto& impacto = golpe.impacto;
  if (impacto.modoEnergia == ModoEnergia::Toda || impacto.modoEnergia == ModoEnergia::TodaSinRemedio) {
    const PasajeroHabitaculo* otro = cabina.PasajeroAlAzarNoConductor();
    return EnviaImpacto(otro ? *otro->bicho : *todos[0], {Impacto(TipoImpacto::Mortal), golpe.atacante});
  }
  if (impacto.modoEnergia != ModoEnergia::Cantidad || impacto.cantidad <= blindaje) return;

  const float parte = static_cast<float>(impacto.cantidad - blindaje) / static_cast<float>(todos.size());
  Golpe suyo{Impacto(impacto.tipo), golpe.atacante};
  suyo.impacto.modoEnergia = ModoEnergia::Cantidad;
  suyo.impacto.cantidad = mates::AEntero(parte + 0.5f);
  bool quedanOtros = false;
  for (Bicho* bicho : todos) {
    if (bicho == conductor || FueraDeJuego(*bicho)) continue;
    EnviaImpacto(*bicho, suyo);
    quedanOtros |= !FueraDeJuego(*bicho);
  }
  if (!conductor || FueraDeJuego(*conductor) || (quedanOtros && static_cast<float>(conductor->vida) <= parte))
    return;
  EnviaImpacto(*conductor, suyo);
  if (!FueraDeJuego(*conductor)) AlHerirConductor(*conductor);
}

void ReceptorImpactos::MataPasajeros(Bicho* atacante) {
  const std::vector<Bicho*> todos = Ocupantes(*dueno->habitaculo);
  for (Bicho* bicho : todos) bicho->Mensaje(CodigoMensaje::TRANSPORTE_DESTRUIDO);
  for (Bicho* bicho : todos)
    if (!FueraDeJuego(*bicho)) EnviaImpacto(*bicho, {Impacto(TipoImpacto::Mortal), atacante});
}

void ReceptorImpactos::SerializaCampos(FlujoMemoria& flujo) { flujo.Campos(blindaje, reparte); }

void ReceptorImpactos::Serializa(FlujoMemoria& flujo, std::unique_ptr<ReceptorImpactos>& receptor,
                                 Bicho& dueno) {
  std::string tipo(receptor ? receptor->Tipo() : "");
  flujo.Cadena(tipo);
  if (!flujo.Guarda()) receptor = Crea(tipo);
  if (!receptor) return tipo.empty() ? void() : flujo.Falla("a receiver of hits that there isn't");
  receptor->AsignarDueno(dueno);
  receptor->SerializaCampos(flujo);
}
