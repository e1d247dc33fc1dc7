#include "Jugador/Herramientas/HerramientaAccionGrupo.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <optional>

#include "Cosas/Armas/Blancos.h"
#include "Cosas/Escondites/ComporEscondite.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Herramientas/HerramientasVehiculos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Suelo/Sector.h"

namespace {

using enum VerboOrden;

// The function answers a member's order, or none.
template <class F>
OrdenesGrupo ACadaUno(Miembros miembros, const F& suya) {
  OrdenesGrupo ordenes;
  for (Bicho* const miembro : miembros)
    if (Orden orden = suya(*miembro); orden.verbo != NULO) ordenes.push_back({miembro, std::move(orden)});
  return ordenes;
}

OrdenesGrupo ALosDeAPie(Miembros miembros, const Orden& orden) {
  return ACadaUno(
      miembros, [&](const Bicho& b) { return MiembroDisponible(b) && !b.GetTransporte() ? orden : Orden(); });
}

// The right button stops them or ends their watch; with Control it sets them to watch what is pointed at.
Orden AltoOVigilancia(const EventoEnVisor& e, const Bicho& miembro) {
  if (e.SoloConControl()) return VigilaZonaSenalada(e, miembro);
  if (EstaApostado(miembro)) return Simple(DESAPOSTATE);
  return MiembroDisponible(miembro) && !miembro.GetTransporte() ? Simple(DEJA_DE_IR) : Orden();
}

const HerramientaAccion& Solo(const Bicho& b) {  // that he would have alone
  switch (b.estadoFisico) {
    case EstadoFisico::Nadando: return *GetHerramienta(Herramienta::NadaAPunto);
    case EstadoFisico::Buceando: return *GetHerramienta(Herramienta::UsaTransferSumergido);
    default: return *GetHerramienta(Herramienta::ActuarSobre);
  }
}

// Those who get into what is pointed at: a swimmer only into what lies low in the water.
std::vector<Bicho*> Suben(const InfoPuntero& info, Miembros miembros) {
  std::vector<Bicho*> pueden;
  for (Bicho* const b : miembros)
    if (info.bicho &&
        (b->estadoFisico != EstadoFisico::Nadando || Solo(*b).EsObjetivoValido(*info.bicho, *b)))
      pueden.push_back(b);
  return Embarque(info, pueden);
}

// What each of them would do alone with the thing, if that is the same and can be done together; whoever has
// no way to it stays where he is. One is enough to open a door inside a building, and a hiding place takes as
// many as it has room for.
OrdenesGrupo UsoComun(const EventoEnVisor& e, Miembros miembros) {
  constexpr std::array kDeGrupo{
      USA_TRANSFER, USA_TRANSFER_SUMERGIDO,     USA_ESCALA, USA_ACCESO_A_ESCALA, USA_ASCENSOR,
      ESCONDETE,    ABRE_CIERRA_PUERTA_INTERIOR};
  const Bicho* const cosa = e.info.bicho;
  if (!cosa) return {};
  std::vector<Bicho*> llegan;
  std::ranges::copy_if(miembros, std::back_inserter(llegan),
                       [&](Bicho* b) { return Solo(*b).GetCursor(e.info, *b) != Cursor::NoLlega; });
  OrdenesGrupo ordenes = ACadaUno(llegan, [&](Bicho& b) {
    const Orden suya = Solo(b).GeneraOrden(e, b);
    return MiembroDisponible(b) && std::ranges::count(kDeGrupo, suya.verbo) > 0 ? suya : Orden();
  });
  if (const auto* const escondite = cosa->Datos<Escondite>()) {
    ordenes.resize(std::min(ordenes.size(), escondite->PlazasLibres()));
    return ordenes;
  }
  if (ordenes.empty() || ordenes.size() < llegan.size()) return {};
  if (cosa->tipo != TipoBicho::PUERTASECTOR) return ordenes;
  return {std::ranges::min(ordenes, {}, [&](const OrdenMiembro& o) {
    return LongitudCuadrada(o.miembro->GetPosicion() - cosa->GetPosicion());
  })};
}

// What they do with the thing that is pointed at, if they can do anything with it.
OrdenesGrupo Usan(const EventoEnVisor& e, Miembros miembros) {
  const std::vector<Bicho*> suben = Suben(e.info, miembros);
  return suben.empty() ? UsoComun(e, miembros) : ALosDeAPie(suben, e.AlBicho(VerboParaMontar(*e.info.bicho)));
}

std::optional<Cursor> CursorDeUso(const InfoPuntero& info, Miembros miembros) {
  if (!Suben(info, miembros).empty()) return Cursor::Monta;
  const OrdenesGrupo uso = UsoComun({TipoInput::IzquierdoPulsado, 0, info}, miembros);
  if (uso.empty()) return {};
  return Solo(*uso.front().miembro).GetCursor(info, *uso.front().miembro);
}

// For a group of which some swim.
class HerramientaGrupoVeteAPunto final : public HerramientaAccionGrupo {
 public:
  Cursor GetCursor(const InfoPuntero& info, Miembros miembros) const override {
    if (const std::optional<Cursor> uso = CursorDeUso(info, miembros)) return *uso;
    return SobreAutotransfer(info) ? Cursor::Paso : SobreAgua(info) ? Cursor::Nada : Cursor::Flecha;
  }

  OrdenesGrupo GeneraOrden(const EventoEnVisor& e, Miembros miembros) const override {
    if (e.EsClicDerecho())
      return ACadaUno(miembros,
                      [&](const Bicho& b) { return Obedece(b, miembros) ? AltoOVigilancia(e, b) : Orden(); });
    if (!e.EsClic()) return {};
    OrdenesGrupo ordenes = Usan(e, miembros);
    if (!ordenes.empty()) return ordenes;
    for (const auto& [miembro, lugar] : Formacion(miembros, e.info.lugar, Movilidad::AliadoAnfibio)) {
      const VerboOrden nadando = lugar.sector->EsAgua() ? NADA_A_PUNTO : SAL_DEL_AGUA_EN_PUNTO;
      const VerboOrden verbo = miembro->estadoFisico == EstadoFisico::Nadando ? nadando : VETE_A_PUNTO;
      if (Obedece(*miembro, miembros))
        ordenes.push_back({miembro, {verbo, e.EsDoble(), 0, operandos::Punto{lugar}}});
    }
    return ordenes;
  }

 private:
  // The dog goes nowhere without its master.
  static bool Obedece(const Bicho& miembro, Miembros miembros) {
    if (!MiembroDisponible(miembro)) return false;
    return RosterAliados::IndiceDeBicho(miembro) != Rol::Canelo ||
           std::ranges::find(miembros, miembro.personaje->dueno.Get()) != miembros.end();
  }
};

class HerramientaGrupoVeteAPuntoContextual final : public HerramientaAccionGrupo {
 public:
  Cursor GetCursor(const InfoPuntero& info, Miembros miembros) const override {
    if (const std::optional<Cursor> uso = CursorDeUso(info, miembros)) return *uso;
    if (SenalaEscondite(info)) return Cursor::NoEsconde;
    if (SobreAutotransfer(info)) return Cursor::Paso;
    return NadanTodos(info, miembros) ? Cursor::Nada : Cursor::Suelo;
  }

  OrdenesGrupo GeneraOrden(const EventoEnVisor& e, Miembros miembros) const override {
    if (e.EsClicDerecho()) return ACadaUno(miembros, [&](const Bicho& b) { return AltoOVigilancia(e, b); });
    if (!e.EsClic()) return {};
    // Whoever is hidden there already stays when the others find no room.
    if (OrdenesGrupo uso = Usan(e, miembros); !uso.empty() || SenalaEscondite(e.info)) return uso;
    if (NadanTodos(e.info, miembros)) return ALosDeAPie(miembros, e.AlPunto(NADA_A_PUNTO));
    OrdenesGrupo ordenes;
    for (const auto& [miembro, lugar] : Formacion(miembros, e.info.lugar, Movilidad::Aliado))
      if (MiembroDisponible(*miembro))
        ordenes.push_back({miembro, {VETE_A_PUNTO, e.EsDoble(), 0, operandos::Punto{lugar}}});
    return ordenes;
  }

 private:
  static bool SenalaEscondite(const InfoPuntero& info) {
    return info.bicho && info.bicho->Datos<Escondite>();
  }
  static bool NadanTodos(const InfoPuntero& info, Miembros miembros) {
    return std::ranges::all_of(miembros, [&](const Bicho* b) { return Nadaria(info, *b); });
  }
};

class HerramientaGrupoDisparaABichoRaw final : public HerramientaAccionGrupo {
 public:
  Cursor GetCursor(const InfoPuntero& info, Miembros miembros) const override {
    return GeneraOrden({TipoInput::IzquierdoPulsado, 0, info}, miembros).empty() ? Cursor::NoDispara
                                                                                 : Cursor::Dispara;
  }

  OrdenesGrupo ApuntaAPunto(const EventoEnVisor& e, Miembros miembros) const override {
    return ACadaUno(miembros, [&](const Bicho& b) {
      return e.info.lugar.sector && Armado(b) ? e.AlPunto(APUNTA_A_DIRECCION) : Orden();
    });
  }

  OrdenesGrupo GeneraOrden(const EventoEnVisor& e, Miembros miembros) const override {
    return ACadaUno(miembros, [&](Bicho& b) {
      if (e.EsClicDerecho() && e.SoloConControl()) return VigilaZonaSenalada(e, b);
      if (!e.EsClic() || !Armado(b)) return Orden();
      if (e.info.bicho && PuedeAccionarSobreBicho(*e.info.bicho, b, TipoArmaPersonaje::Pistola))
        return e.AlBicho(DISPARA_A_BICHO_RAW);
      return PuedeAccionarSobrePunto(e.info.lugar, b, TipoArmaPersonaje::Pistola)
                 ? e.AlPunto(DISPARA_A_POSICION_RAW)
                 : Orden();
    });
  }

 private:
  static bool Armado(const Bicho& b) {
    return b.tipo != TipoBicho::CHUSMA && !b.GetTransporte() && b.personaje->tienePistola &&
           (b.estadoFisico == EstadoFisico::Andando || b.estadoFisico == EstadoFisico::Agachado);
  }
};

// Each one who hangs somewhere climbs as he would alone.
class HerramientaGrupoSubeAscensor final : public HerramientaAccionGrupo {
 public:
  Cursor GetCursor(const InfoPuntero&, Miembros) const override { return Cursor::Flecha; }

  OrdenesGrupo GeneraOrden(const EventoEnVisor& e, Miembros miembros) const override {
    return ACadaUno(miembros, [&](Bicho& b) {
      return e.EsClicDerecho() ? Simple(PAUSA_ESCALADA)
                               : GetHerramienta(Herramienta::SubeEscala)->GeneraOrden(e, b);
    });
  }
};

// For a group of which some ride: each of those does as he would alone, and the others walk. They walk to
// where the player clicks, so meanwhile nobody fires there; or they get in, too.
class HerramientaGrupoConduceAPunto final : public HerramientaAccionGrupo {
 public:
  Cursor GetCursor(const InfoPuntero& info, Miembros miembros) const override {
    if (!SeUnen(info, miembros).empty()) return Cursor::Monta;
    const bool montanTodos = std::ranges::all_of(miembros, &Bicho::GetTransporte);
    Cursor cursor = Cursor::Flecha;
    for (Bicho* const miembro : miembros)
      if (const HerramientaAccion* const suya = ParaClic(*miembro, miembros);
          suya && EsConductor(*miembro) && !DejaElAscensor(info, *miembro)) {
        const Cursor suyo = suya->GetCursor(info, *miembro);
        if (suyo != Cursor::SoloTeclas) return suyo;
        if (montanTodos) cursor = suyo;  // else the others walk there
      }
    return cursor;
  }

  OrdenesGrupo GeneraOrden(const EventoEnVisor& e, Miembros miembros) const override {
    if (const std::vector<Bicho*> suben = SeUnen(e.info, miembros); e.EsClic() && !suben.empty())
      return ALosDeAPie(suben, e.AlBicho(VerboParaMontar(*e.info.bicho)));
    const bool conConductor = std::ranges::any_of(miembros, [](const Bicho* b) { return EsConductor(*b); });
    return ACadaUno(miembros, [&](Bicho& b) {
      if (!b.GetTransporte() || (e.EsClic() && DejaElAscensor(e.info, b)))
        return !MiembroDisponible(b) ? Orden()
               : e.EsClic()          ? e.Anda()
               : e.EsClicDerecho()   ? Simple(DEJA_DE_IR)
                                     : Orden();
      const HerramientaAccion* const suya = e.EsClic() ? ParaClic(b, miembros) : HerramientaABordo(b);
      return suya && (EsConductor(b) || !conConductor) ? suya->GeneraOrden(e, b) : Orden();
    });
  }

 private:
  // Those who get into the vehicle of one of them.
  static std::vector<Bicho*> SeUnen(const InfoPuntero& info, Miembros miembros) {
    std::vector<Bicho*> llegan;
    if (info.bicho && std::ranges::count(miembros, info.bicho.Get(), &Bicho::GetTransporte) > 0)
      std::ranges::copy_if(miembros, std::back_inserter(llegan), [&](Bicho* b) {
        return !b->GetTransporte() && Solo(*b).GetCursor(info, *b) == Cursor::Monta;
      });
    return Suben(info, llegan);
  }
  static const HerramientaAccion* ParaClic(const Bicho& miembro, Miembros miembros) {
    const HerramientaAccion* const suya = HerramientaABordo(miembro);
    const bool montanTodos = std::ranges::all_of(miembros, &Bicho::GetTransporte);
    return montanTodos || suya == GetHerramienta(Herramienta::ConduceAPunto) ? suya : nullptr;
  }
};

const HerramientaGrupoConduceAPunto conduceGrupo;
const HerramientaGrupoVeteAPunto veteAPunto;
const HerramientaGrupoVeteAPuntoContextual contextual;
const HerramientaGrupoDisparaABichoRaw disparaGrupo;
const HerramientaGrupoSubeAscensor trepa;

}  // namespace

const HerramientaAccionGrupo& GetHerramientaGrupo(HerramientaGrupo cual) {
  switch (cual) {
    case HerramientaGrupo::VeteAPunto: return veteAPunto;
    case HerramientaGrupo::Dispara: return disparaGrupo;
    case HerramientaGrupo::Conduce: return conduceGrupo;
    case HerramientaGrupo::Trepa: return trepa;
    default: return contextual;
  }
}
