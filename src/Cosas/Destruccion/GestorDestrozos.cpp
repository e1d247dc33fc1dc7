#include "Cosas/Destruccion/GestorDestrozos.h"

#include <algorithm>
#include <optional>

#include "Base/utils/Informe.h"
#include "Base/utils/SerializaPartes.h"
#include "Cuerpo/Animadores/Listas.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

// The entries of a section that have an id, each with it.
std::vector<std::pair<uint32_t, const ElementoNotacion*>> ConId(const ElementoNotacion& lista) {
  std::vector<std::pair<uint32_t, const ElementoNotacion*>> entradas;
  for (const ElementoNotacion* e : ElementosDe(&lista))
    if (const std::string id = e->GetCadena("FLI"); id.size() >= 4) entradas.emplace_back(Id4(id), e);
  return entradas;
}

template <class Destrozo>
std::optional<Destrozo> Saca(std::vector<Destrozo>& destrozos, uint32_t id) {
  const auto hallado = std::ranges::find(destrozos, id, &Destrozo::id);
  if (hallado == destrozos.end()) return std::nullopt;
  Destrozo destrozo = std::move(*hallado);
  destrozos.erase(hallado);
  return destrozo;
}

void CondenaPuerta(Bicho& puerta, bool si) {
  const auto* suyos = puerta.Datos<DatosPuerta>();
  for (Bicho* cara : {&puerta, suyos ? suyos->puertaAsociada.Get() : nullptr})
    if (auto* datos = cara ? cara->Datos<DatosPuerta>() : nullptr) datos->condenada = si;
  InutilizaPuerta(puerta, si);
}

void Condena(Bicho& paso) {
  if (auto* ventana = paso.Datos<Transfer>()) {
    ventana->Condena();
  } else if (paso.tipo == TipoBicho::PUERTA) {
    CondenaPuerta(paso, true);
  } else {
    mundo->Geometria().escalas.Quita(paso);
    mundo->EliminaBicho(paso);
  }
  mundo->DesregistraBicho(paso, FLAS | FLAE);
}

// Whoever rides has no sector of his own.
const Sector* SueloDe(const Bicho& bicho) {
  const Bicho* transporte = bicho.GetTransporte();
  return (transporte ? transporte : &bicho)->GetSector();
}

// Whoever has died there, things that lie about, and vehicles, guns and chairs, whatever these withstand.
bool SeVaConElSuelo(const Bicho& bicho) {
  if (bicho.habitaculo) return true;
  if (bicho.motor) return !bicho.personaje && (bicho.estado & Bicho::kFueraDeJuego);
  return bicho.clasesRecogida && !bicho.GetPortador() && !bicho.GetRemolcador();
}

bool Pisable(const Sector* sector) { return sector && sector->Es(Sector::kTransitable); }

// To the nearest place that is left. The others can revive a body in the water, too; whoever lives stays dry.
void DejaAlAlcance(Bicho& caido) {
  constexpr float kAdentro = 10;
  const bool vive = !(caido.estado & Bicho::kFueraDeJuego);
  const Punto2 aqui = EnPlanta(caido.GetPosicion());
  const BordeSector* orilla = nullptr;
  Sector* suyo = nullptr;
  Punto2 cerca;
  for (Sector& sector : mundo->GetEscenario(caido.GetEscenario())->Sectores()) {
    if (!Pisable(&sector) || !PuedePisarSector(&sector, caido, Movilidad::Cadaver, 0)) continue;
    if (vive && sector.EsMojado()) continue;
    for (const BordeSector& borde : sector.bordes) {
      const Punto2 p = borde.PuntoMasCercano(aqui);
      if (orilla && LongitudCuadrada(p - aqui) >= LongitudCuadrada(cerca - aqui)) continue;
      orilla = &borde, suyo = &sector, cerca = p;
    }
  }
  if (!orilla) return;
  caido.PonPosicion(lugares::EnSuelo(*suyo, orilla->PuntoInterior(cerca, kAdentro)), caido.GetAngulo());
  if (MotorPeaton* peaton = caido.motor->Peaton(); peaton && !vive) peaton->Hunde();
}

}  // namespace

// --- The looks ---

void GestorDestrozosGraficos::Lee(const ElementoNotacion& lista) {
  for (const auto& [id, e] : ConId(lista)) {
    DestrozoGrafico& d = destrozos.emplace_back();
    d.id = id;
    d.escenario = mundo->IndiceEscenario(e->GetCadena("ESCENARIO"));
    for (const auto* b : ElementosDe(*e, "LISTA_BLOQUES_ACTIVABLES"))
      d.activables.push_back(b->ComoNombre32());
    for (const auto* b : ElementosDe(*e, "LISTA_BLOQUES_DESACTIVABLES"))
      d.desactivables.push_back(b->ComoNombre32());
  }
}

void GestorDestrozosGraficos::Aplica(uint32_t id) {
  const auto d = Saca(destrozos, id);
  EscenarioGrafico* grafico = d ? mundo->Graficos().GetEscenarioGrafico(d->escenario) : nullptr;
  if (!grafico) return;
  for (const Nombre32& bloque : d->activables) grafico->PonBloque(bloque, true);
  for (const Nombre32& bloque : d->desactivables) grafico->PonBloque(bloque, false);
}

void GestorDestrozosGraficos::Serializa(FlujoMemoria& flujo) {
  SerializaCada(flujo, destrozos, [&flujo](DestrozoGrafico& d) {
    flujo.Campos(d.id, d.escenario);
    for (auto* bloques : {&d.activables, &d.desactivables})
      SerializaCada(flujo, *bloques, [&flujo](Nombre32& bloque) { flujo.Nombre(bloque); });
  });
}

// --- The ways ---

void GestorDestrozosLogicos::Lee(const ElementoNotacion& lista) {
  for (const auto& [id, e] : ConId(lista)) {
    DestrozoLogico& d = destrozos.emplace_back();
    d.id = id;
    for (const auto* nombre : ElementosDe(*e, "LISTA_ESCENARIOS"))
      if (const int i = mundo->IndiceEscenario(nombre->ComoTexto()); i >= 0) d.escenarios.push_back(i);
    for (const auto* pos : ElementosDe(*e, "LISTA_SECTORES")) {
      const Escenario* escenario = mundo->BuscaEscenarioPorNombre(pos->GetCadena("ESC"));
      if (Sector* sector = escenario ? escenario->GetSectorBajoPunto(pos->GetVector3("XYZ")) : nullptr)
        d.sectores.push_back(sector);
    }
    for (const auto* fachada : ElementosDe(*e, "LISTA_FACHADAS"))
      if (mundo->Geometria().fachadas.BuscaFachadaPorId(fachada->ComoEntero()))
        d.fachadas.push_back(fachada->ComoEntero());
    for (const auto* token : ElementosDe(*e, "LISTA_PUERTAS_ACTIVABLES")) {
      mundo->AvisaSiFaltaBicho("DESTROZOS_LOGICOS", token->ComoTexto());
      if (Bicho* puerta = mundo->BuscaBichoPorToken(token->ComoTexto())) d.puertas.emplace_back(puerta);
    }
    if (Escenario* escenario = mundo->BuscaEscenarioPorNombre(e->GetCadena("ESCENARIO_ZONA_SECTORES"))) {
      const std::string nombre = e->GetCadena("ZONA_SECTORES");
      const int zona = escenario->IndiceZona(nombre);
      AvisaSiFalta(zona >= 0, "DESTROZOS_LOGICOS", "zone", nombre);
      for (Sector& sector : escenario->Sectores())
        if (sector.EnZona(zona)) d.sectores.push_back(&sector);
    }
  }
}

bool GestorDestrozosLogicos::DestrozoLogico::Abarca(int32_t escenario) const {
  return std::ranges::count(escenarios, escenario);
}

bool GestorDestrozosLogicos::DestrozoLogico::Abarca(const Sector* sector) const {
  return sector && (Abarca(sector->escenario->indice) || std::ranges::count(sectores, sector));
}

bool GestorDestrozosLogicos::DestrozoLogico::Cierra(const Bicho& paso) const {
  const auto algunaCara = [&](const Bicho* otra) {
    return Abarca(paso.GetEscenario()) || (otra && Abarca(otra->GetEscenario()));
  };
  if (const auto* ventana = paso.Datos<Transfer>()) return algunaCara(ventana->hermano);
  if (const auto* puerta = paso.Datos<DatosPuerta>()) return algunaCara(puerta->puertaAsociada);
  const auto* e = paso.GetPortador() ? nullptr : paso.Datos<DatosEscala>();  // of a ladder or a hook
  return e &&
         (Abarca(e->arriba.sector) || Abarca(e->abajo.sector) || Abarca(e->destinoSubida.sector) ||
          Abarca(e->destinoBajada.sector) || Abarca(paso.GetSector()) || (e->ventana && Cierra(*e->ventana)));
}

void GestorDestrozosLogicos::DestrozoLogico::AplicaAEntidades() const {
  const std::vector<Bicho*> todos = mundo->Bichos().Todos();
  std::vector<Bicho*> pasos;
  std::ranges::copy_if(todos, std::back_inserter(pasos), [this](const Bicho* b) { return Cierra(*b); });
  for (Bicho* bicho : todos) {
    const MotorPeaton* peaton = PeatonDe(*bicho);
    if (Abarca(bicho->GetEscenario()) || Abarca(SueloDe(*bicho)) ||
        (bicho->personaje && std::ranges::count(fachadas, bicho->personaje->fachada)) ||
        std::ranges::count(pasos, bicho->GetObjetoUsado(Bicho::Uso::Ventana)) ||
        (peaton &&
         (std::ranges::count(pasos, peaton->GetEscala()) || std::ranges::count(pasos, peaton->GetGancho()))))
      EnviaImpacto(*bicho, {.impacto = Impacto(TipoImpacto::Mortal)});
  }
  for (Bicho* paso : pasos) Condena(*paso);
}

void GestorDestrozosLogicos::Aplica(uint32_t id) {
  const auto d = Saca(destrozos, id);
  if (!d) return;
  d->AplicaAEntidades();
  for (Bicho* bicho : mundo->Bichos().Todos())
    if (std::ranges::count(d->sectores, SueloDe(*bicho)) &&
        (SeVaConElSuelo(*bicho) || (EsMiembroEquipo(*bicho) && PuedeRevivir(*bicho))))
      sinSuelo.emplace_back(bicho);
  for (const int32_t escenario : d->escenarios) mundo->Caminos().autotransfers.QuitaHacia(escenario);
  for (const int32_t cual : d->fachadas)
    if (DatosFachada* fachada = mundo->Geometria().fachadas.BuscaFachadaPorId(cual))
      fachada->opciones &= ~DatosFachada::kEnJuego;
  for (Sector* sector : d->sectores)
    if (sector) mundo->cambiosSectores.DesactivaFlags(*sector, Sector::kTransitable);
  for (Bicho* puerta : d->puertas)
    if (puerta) CondenaPuerta(*puerta, false);
  // Those whom nothing can hurt, like a companion's dog, leap clear.
  for (Bicho* bicho : mundo->Bichos().Todos())
    if (bicho->vidaMaxima == 0 && PeatonDe(*bicho) && std::ranges::count(d->sectores, bicho->GetSector()))
      DejaAlAlcance(*bicho);
}

// The dying finish their fall first. The squad's own stay in sight: the player has to see whom he has lost,
// or can still save.
void GestorDestrozosLogicos::Actualiza() {
  std::erase_if(sinSuelo, [](Bicho* quien) {
    if (!quien || (EsMiembroEquipo(*quien) && Pisable(quien->GetSector()))) return true;
    if (quien->motor && !quien->habitaculo && !(quien->estado & Bicho::kMuerto)) return false;
    if (quien->GetTransporte() && quien->usaHabitaculo) {
      quien->usaHabitaculo->Desalojar();
      mundo->DesregistraBicho(*quien, CHOC);
    }
    if (EsMiembroEquipo(*quien)) return DejaAlAlcance(*quien), true;
    quien->SetVisible(false);
    mundo->DesregistraBicho(*quien, SELE | SELP | VISI | FLAS | FLAE);
    return true;
  });
}

void GestorDestrozosLogicos::Serializa(FlujoMemoria& flujo) {
  SerializaCada(flujo, destrozos, [&flujo](DestrozoLogico& d) {
    flujo.Campo(d.id);
    for (auto* numeros : {&d.escenarios, &d.fachadas})
      SerializaCada(flujo, *numeros, [&flujo](int32_t& n) { flujo.Campo(n); });
    lugares::Serializa(flujo, d.sectores);
    lugares::Serializa(flujo, d.puertas);
  });
  if (flujo.Desde(7)) lugares::Serializa(flujo, sinSuelo);
}
