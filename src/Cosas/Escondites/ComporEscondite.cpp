#include "Cosas/Escondites/ComporEscondite.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/PeticionesAnimacion.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"

void Escondite::Lee(const ElementoNotacion& definicion) {
  cuadricula = definicion.GetBool("CUADRICULA");
  soloCanijos = definicion.GetBool("SOLO_CANIJOS");
  agacharse = definicion.GetBool("AGACHARSE");
  capacidad = definicion.GetEntero("CUANTOS_CABEN", 1);
}

void Escondite::Vincula() {
  bicho->clasesUso |= kUsoEscondite | (EsFosa() ? kUsoAdmiteCuerpo : 0u);
  bicho->marcas |= kMarcaEscondite;
  if (cuadricula && bicho->tipo != TipoBicho::ASIENTOESCONDITE) bicho->mascaraInterfaz |= kRasgoRegistrable;
}

size_t Escondite::PlazasLibres() const {
  return static_cast<size_t>(std::max<std::ptrdiff_t>(capacidad - std::ssize(ocupantes.GetLista()), 0));
}

bool Escondite::Admite(const Bicho& quien) const {
  return PlazasLibres() > 0 && (!soloCanijos || (quien.estado & Bicho::kCanijo));
}

// A seat is ticked anyway, for those who sit on it.
uint16_t Escondite::Conjuntos() const {
  return bicho->tipo == TipoBicho::ASIENTOESCONDITE ? uint16_t{VISI} : uint16_t{VISI | EJEC};
}

void Escondite::Entra(Bicho& quien) {
  constexpr int32_t kTicksReciente = 30;
  if (!Admite(quien) || !ocupantes.Esconder(quien, *bicho)) return;
  quien.PideAnimAvance(AnimAvance::Ninguno);
  if (!EsFosa())
    quien.PideAnimQuieto(quien.estado & Bicho::kTumbado ? AnimQuieto::EnTierra : AnimQuieto::DePie);
  mundo->RegistraBicho(*bicho, Conjuntos());
  llamativo = true;
  recientes.push_back({&quien, kTicksReciente});
}

void Escondite::SacarOcupante(Bicho& quien, const SalidaEscondite& salida) {
  if (!ocupantes.Sacar(quien, salida)) return;
  std::erase_if(recientes, [&](const Reciente& r) { return r.bicho.Get() == &quien; });
  if (!EsFosa() && (bicho->categorias & VISI) && recientes.empty()) Reposa();
}

void Escondite::Reposa() {
  mundo->DesregistraBicho(*bicho, Conjuntos());
  llamativo = false;
}

void Escondite::Actualizar() {
  if (!llamativo) return;
  std::erase_if(recientes, [](const Reciente& r) { return r.ticks <= 0; });
  for (Reciente& reciente : recientes) --reciente.ticks;
  const bool buscado = bicho->atencion.persiguen != 0;
  if ((recientes.empty() && !buscado) || (!EsFosa() && ocupantes.Vivos().empty())) Reposa();
}

void Escondite::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (Bicho* quien = parametro.Como<Bicho>(); quien && codigo == CodigoMensaje::ESCONDE_EN) {
    Entra(*quien);
  } else if (const auto* golpe = parametro.Como<const Golpe>(); golpe && codigo == CodigoMensaje::IMPACTO) {
    ocupantes.RepartirImpacto(*golpe);
  } else if (const auto* en = parametro.Como<const SalEnPosicion>()) {
    SacarOcupante(en->quien, en->salida);
  } else if (const auto* por = parametro.Como<const SalPorAngulo>()) {
    if (const auto salida = BuscaSalidaPorAngulo(*bicho, por->angulo)) SacarOcupante(por->quien, *salida);
  } else if (const auto* hacia = parametro.Como<const SalHaciaPuntoPantalla>()) {
    std::optional<SalidaEscondite> salida;
    if (!EsFosa() && hacia->escenario == bicho->GetEscenario())
      salida = PuntoSalidaEscondite(*bicho, hacia->quien,
                                    EnPlanta(hacia->vista.DesproyectaAltura(hacia->punto, 0)));
    SacarOcupante(hacia->quien,
                  salida.value_or(SalidaEscondite{hacia->quien.GetLugar(),
                                                  hacia->quien.GetAngulo() - mates::kMediaVuelta}));
  }
}

void Escondite::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(capacidad, soloCanijos, cuadricula, agacharse, llamativo);
  recientes.resize(flujo.Cuenta(recientes.size(), 8));
  for (Reciente& reciente : recientes) {
    SerializaRef(flujo, reciente.bicho);
    flujo.Campo(reciente.ticks);
  }
  ocupantes.Serializa(flujo);
}

bool HayOcupanteEnEscondite(const Bicho* bicho, Bando bando) {
  const Escondite* datos =
      bicho && bicho->tipo != TipoBicho::ASIENTOESCONDITE ? bicho->Datos<Escondite>() : nullptr;
  return datos && std::ranges::any_of(datos->Ocupantes().GetLista(), [&](const Bicho* ocupante) {
           return ocupante->GetBando() != bando && !(ocupante->estado & Bicho::kFueraDeJuego);
         });
}
