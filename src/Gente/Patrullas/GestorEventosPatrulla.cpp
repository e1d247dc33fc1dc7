#include "Gente/Patrullas/GestorEventosPatrulla.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Ruidos/EventoRuido.h"
#include "Gente/Patrullas/EntePatrulla.h"
#include "Gente/Soldados/Blanco.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Trucos.h"

namespace {

uint64_t Bit(TipoEvento tipo) { return uint64_t{1} << static_cast<int>(tipo); }

}  // namespace

// --- What comes in ---

void GestorEventosPatrulla::RecibePercepcion(const Vista* vista, const Oido* oido) {
  if (vista)
    for (const bool porDummy : {false, true}) {
      const std::span<const Avistamiento> vistos = porDummy ? vista->DummiesVistos() : vista->BichosVistos();
      for (size_t i = vistos.size(); i-- > 0;) Ve(vistos[i].bicho, vistos[i].lugar, porDummy);
    }
  if (oido)
    for (const EventoRuido* ruido : oido->Oidos())
      if (ruido) Oye(*ruido);
}

void GestorEventosPatrulla::RecibeAtaque(const ReferenciaPosicionBicho& atacante) {
  Ve(atacante.GetBicho(), atacante.GetPosicion(), atacante.GetContenedor());
}

void GestorEventosPatrulla::Mensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  Bicho* otro = parametro.Como<Bicho>();
  switch (codigo) {
    case FINALIZA_SCRIPT: return Encola({.tipo = TipoEvento::FinDeGuion});
    case EVENTO_MISION: return Encola({.tipo = TipoEvento::DeMision, .deMision = parametro.Evento()});
    case DERRIBADO: return Encola({.tipo = TipoEvento::Tropiezo});
    case DISTRAIDO:
      if (otro) Encola({TipoEvento::Distraccion, otro, otro->GetLugar()});
      break;
    case ATROPELLADO:
      if (otro && !trucos.invisible) Ve(otro, otro->GetLugar());
      break;
    case PIDE_CHARLA:
      if (const Blanco* denunciado = parametro.Como<const Blanco>())
        Ve(denunciado->bicho, denunciado->lugar, denunciado->porDummy, true);
      break;
    default: break;
  }
}

void GestorEventosPatrulla::Encola(const EventoPatrulla& evento) {
  if (evento.tipo != TipoEvento::Nada &&
      std::ranges::none_of(pendientes, [&](const EventoPatrulla& e) { return e.Igual(evento); }))
    pendientes.push_back(evento);
}

// --- The patrol's tick ---

void GestorEventosPatrulla::Procesa() {
  if (rastro.EsNueva()) {
    const VigilanciaEstado::Observacion& huella = rastro.Toma();
    pendientes.push_back({.tipo = TipoEvento::Pisada,
                          .bicho = huella.pisada.dueno,
                          .lugar = huella.lugar,
                          .angulo = mates::DeGrados(huella.pisada.angulo)});
  }
  std::erase_if(pendientes, [this](const EventoPatrulla& evento) {
    return std::ranges::any_of(recordados, [&](const Recuerdo& r) { return r.evento.Igual(evento); });
  });
  for (Recuerdo& recuerdo : recordados) recuerdo.ticks -= recuerdo.ticks > 0;
  std::erase_if(recordados, [](const Recuerdo& r) { return r.ticks <= 0; });

  // Sorts them by kind, in an order among equals that no library's sort has: recordings rely on it.
  for (size_t i = 0; i < pendientes.size(); ++i)
    for (size_t j = i + 1; j < pendientes.size(); ++j)
      if (pendientes[j].tipo < pendientes[i].tipo) std::swap(pendientes[i], pendientes[j]);

  for (const EventoPatrulla& evento : pendientes)
    if (EsBlanco(evento))
      if (const auto blanco = evento.GetReferencia(); std::ranges::count(objetivos, blanco) == 0)
        objetivos.push_back(blanco);
}

bool GestorEventosPatrulla::EsBlanco(const EventoPatrulla& evento) const {
  const Bicho* bicho = evento.bicho;
  if (!bicho || !(evento.EsDeCombate() || EsVislumbre(evento.tipo))) return false;
  if (evento.tipo != TipoEvento::Fiera && (bicho->marcas & kMarcaDetenido)) return false;
  // Whoever passes for one of them is on their side; he is here only because somebody has seen through that.
  return bicho->GetBando() == Bando::Aliado || (bicho->marcas & kMarcasDisfraz) || HaAtacado(*bicho) ||
         ((bicho->marcas & kMarcaLlevaIntruso) && !HaceTeatro(*bicho));
}

std::optional<EventoPatrulla> GestorEventosPatrulla::SacaEvento() {
  if (pendientes.empty()) return {};
  const EventoPatrulla evento = pendientes.front();
  pendientes.erase(pendientes.begin());
  return evento;
}

// What is still there will be noticed anew; a mission event, which won't come again, waits its turn.
void GestorEventosPatrulla::Reinicia() {
  std::erase_if(pendientes, [](const EventoPatrulla& evento) { return evento.tipo != TipoEvento::DeMision; });
  objetivos.clear();
}

// --- What it lets through ---

void GestorEventosPatrulla::SetNivel(int32_t nuevo) {
  constexpr int32_t kNivelMaximo = 29;
  nivel = std::min(nuevo, kNivelMaximo);
}

void GestorEventosPatrulla::SetIgnorado(TipoEvento tipo, bool ignorado) {
  tiposIgnorados = ignorado ? tiposIgnorados | Bit(tipo) : tiposIgnorados & ~Bit(tipo);
}

bool GestorEventosPatrulla::Abierto(TipoEvento tipo) const {
  // In a fight enemies afar are as good a target as any.
  const bool blanco = EsVislumbre(tipo) && patrulla.EnCombate();
  return (blanco || nivel <= NivelDeTipoEvento(tipo)) && !(tiposIgnorados & Bit(tipo));
}

void GestorEventosPatrulla::Recuerda(const EventoPatrulla& evento) {
  constexpr int32_t kTicksRecordado = 1500;
  recordados.push_back({evento, kTicksRecordado});
}

void GestorEventosPatrulla::AnadeBicho(Bicho& bicho) { ignorados.emplace_back(&bicho); }

void GestorEventosPatrulla::Serializa(FlujoMemoria& flujo) {
  constexpr size_t kBytesEvento = 32;
  pendientes.resize(flujo.Cuenta(pendientes.size(), kBytesEvento));
  for (EventoPatrulla& evento : pendientes) evento.Serializa(flujo);
  recordados.resize(flujo.Cuenta(recordados.size(), kBytesEvento));
  for (Recuerdo& recuerdo : recordados) {
    recuerdo.evento.Serializa(flujo);
    flujo.Campo(recuerdo.ticks);
  }
  for (auto* lista : {&ignorados, &cadaveres}) SerializaRefs(flujo, *lista);
  rastro.Serializa(flujo);
  flujo.Campos(nivel, tiposIgnorados);
}
