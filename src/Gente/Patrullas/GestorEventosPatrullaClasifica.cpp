// What a patrol makes of each thing that it sees or hears. The first rule that holds decides.
#include <algorithm>
#include <utility>

#include "Base/utils/ParametrosGlobales.h"
#include "Cuerpo/Ruidos/EventoRuido.h"
#include "Gente/Patrullas/ComporPatrullero.h"
#include "Gente/Patrullas/EntePatrulla.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"

namespace {

TipoEvento DeCerca(TipoEvento tipo) {
  using enum TipoEvento;
  switch (tipo) {
    case IntrusoLejos: return Intruso;
    case HostilLejos: return Hostil;
    case IntrusoAsomadoLejos: return IntrusoAsomado;
    case HostilAsomadoLejos: return HostilAsomado;
    default: return tipo;
  }
}

TipoEvento TipoDeRuido(const EventoRuido& ruido) {
  using enum TipoEvento;
  const Bando bando = ruido.emisor ? ruido.emisor->GetBando() : Bando::Neutral;
  switch (ruido.categoria) {
    case CategoriaRuido::Disparo: return bando == Bando::Aliado ? Disparo : Nada;
    case CategoriaRuido::Explosion: return Explosion;
    case CategoriaRuido::CaidaCuerpo: return CaidaCuerpo;
    case CategoriaRuido::Sospechoso: return bando != Bando::Aleman ? Pasos : Nada;
    case CategoriaRuido::GolpesPared: return TipoEvento::Golpe;
    case CategoriaRuido::Alarma: return Alarma;
    case CategoriaRuido::Senuelo: return Senuelo;
    case CategoriaRuido::PasosPerro: return RuidoPared;
    default: return Nada;
  }
}

bool Incluye(const std::vector<Ref<Bicho>>& bichos, const Bicho* bicho) {
  return std::ranges::find(bichos, bicho, &Ref<Bicho>::Get) != bichos.end();
}

}  // namespace

bool GestorEventosPatrulla::HaceTeatro(const Bicho& bicho) {
  return (bicho.estado & Bicho::kEnScript) && parametrosGlobales && parametrosGlobales->teatrillo;
}

bool GestorEventosPatrulla::ALaVista(const Bicho& bicho) {
  return bicho.estadoFisico != EstadoFisico::EntrandoHabitaculo &&
         bicho.estadoFisico != EstadoFisico::SaliendoHabitaculo && bicho.GetSector() && !HaceTeatro(bicho);
}

void GestorEventosPatrulla::Ve(Bicho* bicho, const PosicionMundo& lugar, bool porDummy, bool denunciado) {
  if (!bicho || Incluye(ignorados, bicho) || patrulla.EstaOculta()) return;
  const TipoEvento tipo = porDummy ? ClasificaDummy(*bicho) : ClasificaBicho(*bicho);
  Encola({denunciado ? DeCerca(tipo) : tipo, bicho, lugar, porDummy});
}

void GestorEventosPatrulla::Oye(const EventoRuido& ruido) {
  using enum TipoEvento;
  if (ruido.categoria == CategoriaRuido::Alarma && ruido.emisor &&
      patrulla.IndiceDeMiembro(*ruido.emisor) >= 0)
    return;
  if (ruido.categoria == CategoriaRuido::Disparo && ruido.emisor && Abierto(CompaneroDispara))
    PreguntaObjetivo(*ruido.emisor);
  if (const TipoEvento tipo = TipoDeRuido(ruido); Abierto(tipo)) Encola({tipo, ruido.emisor, ruido.lugar});
}

TipoEvento GestorEventosPatrulla::ClasificaBicho(Bicho& bicho) {
  using enum TipoEvento;
  const auto es = [&](uint64_t marca, TipoEvento tipo) { return (bicho.marcas & marca) && Abierto(tipo); };
  if (const TipoEvento enemigo = ClasificaEnemigo(bicho, false); enemigo != Nada) return enemigo;
  if (es(kMarcaLlevaIntruso, Amenaza) && !HaceTeatro(bicho)) return Amenaza;
  if (es(kMarcaPaso, PasoUsado)) MiraUsuarios(bicho);
  if ((bicho.marcas & kMarcaMorsa) && (bicho.marcas & kMarcaMorsaAtacando) && Abierto(Fiera) &&
      HaAtacado(bicho))
    return Fiera;
  if (es(kMarcaApuntando, CompaneroApunta) && patrulla.IndiceDeMiembro(bicho) < 0) PreguntaObjetivo(bicho);

  const TipoEvento cadaver = bicho.marcas & kMarcaCuerpo ? ClasificaCadaver(bicho) : Nada;
  if (EsCadaverNuevo(cadaver)) return cadaver;
  if (es(kMarcaAtontado, Atontado)) return Atontado;
  if (es(kMarcaAmordazado, Atado)) return Atado;
  if (es(kMarcaDesnudo, Desnudo)) return Desnudo;
  if (es(kMarcaInterlocutor, Interlocutor) && !(bicho.estado & Bicho::kAcompanado)) return Interlocutor;
  if (cadaver != Nada) return cadaver;
  if (es(kMarcaFoso, Foso)) {
    bicho.Mensaje(CodigoMensaje::FOSO_DESCUBIERTO);
    return Foso;
  }
  if (es(kMarcaFuego, Alarmante)) return Alarmante;

  if (const DatosPisada* pisada = es(kMarcaPisada, Pisada) ? bicho.Datos<DatosPisada>() : nullptr;
      pisada && pisada->dueno && pisada->dueno->GetBando() != Bando::Aleman)
    rastro.Observa(bicho);
  if (es(kMarcaTabaco, Tabaco) && patrulla.LiderPuedeRecoger(bicho)) return Tabaco;
  if (es(kMarcaBotella, Botella) && patrulla.LiderPuedeRecoger(bicho)) return Botella;
  return ClasificaVislumbre(bicho, false);
}

TipoEvento GestorEventosPatrulla::ClasificaDummy(Bicho& bicho) {
  using enum TipoEvento;
  if (const TipoEvento enemigo = ClasificaEnemigo(bicho, true); enemigo != Nada) return enemigo;
  if ((bicho.marcas & kMarcaApuntando) && Abierto(AsomadoApunta)) PreguntaObjetivo(bicho);
  return ClasificaVislumbre(bicho, true);
}

TipoEvento GestorEventosPatrulla::ClasificaEnemigo(const Bicho& bicho, bool porDummy) const {
  using enum TipoEvento;
  const auto si = [&](uint64_t marca, TipoEvento el, TipoEvento asomado) {
    const TipoEvento tipo = porDummy ? asomado : el;
    return (bicho.marcas & marca) && Abierto(tipo) ? tipo : Nada;
  };
  const TipoEvento declarado = std::min(si(kMarcaIntruso, Intruso, IntrusoAsomado),
                                        si(kMarcaCombatienteAliado, Hostil, HostilAsomado));
  if (declarado != Nada && ((ALaVista(bicho) && patrulla.EnAlerta()) || CercaDeUnMiembro(bicho)))
    return declarado;

  const TipoEvento disfrazado =
      std::min(si(kMarcaEspia, Espia, EspiaAsomado), si(kMarcaConVestido, Vestido, VestidoAsomado));
  const auto loReconoce = [&](const ComporPatrullero* soldado) { return soldado->ReconoceDisfraz(bicho); };
  return disfrazado != Nada && std::ranges::any_of(patrulla.Soldados(), loReconoce) ? disfrazado : Nada;
}

TipoEvento GestorEventosPatrulla::ClasificaVislumbre(const Bicho& bicho, bool porDummy) const {
  using enum TipoEvento;
  const TipoEvento tipo = bicho.marcas & kMarcaIntruso ? (porDummy ? IntrusoAsomadoLejos : IntrusoLejos)
                          : bicho.marcas & kMarcaCombatienteAliado
                              ? (porDummy ? HostilAsomadoLejos : HostilLejos)
                              : Nada;
  return tipo != Nada && Abierto(tipo) && ALaVista(bicho) && !patrulla.EnAlerta() && !CercaDeUnMiembro(bicho)
             ? tipo
             : Nada;
}

TipoEvento GestorEventosPatrulla::ClasificaCadaver(Bicho& cuerpo) {
  using enum TipoEvento;
  if (cuerpo.GetBando() == Bando::Neutral) return Nada;
  const bool propio = cuerpo.GetBando() == Bando::Aleman;
  const TipoEvento nuevo = propio ? CadaverPropio : CadaverAliado;
  const TipoEvento notado = propio ? CadaverPropioNotado : CadaverAliadoNotado;
  if (!Abierto(nuevo) || Incluye(cadaveres, &cuerpo)) return Abierto(notado) ? notado : Nada;
  cadaveres.emplace_back(&cuerpo);
  return nuevo;
}

void GestorEventosPatrulla::MiraUsuarios(const Bicho& paso) {
  const auto* ventana = paso.Datos<Transfer>();
  const auto* puerta = paso.Datos<DatosPuerta>();
  if ((!ventana && !puerta) || std::exchange(indagando, true)) return;
  for (Bicho* usuario : ventana ? ventana->usuarios : puerta->bichosEnPuerta)
    if (usuario) Ve(usuario, usuario->GetLugar());
  indagando = false;
}

void GestorEventosPatrulla::PreguntaObjetivo(Bicho& companero) {
  if (std::exchange(indagando, true)) return;
  Blanco suyo;
  companero.Mensaje(CodigoMensaje::CONSULTA_OBJETIVO, suyo);
  Ve(suyo.bicho, suyo.lugar, suyo.porDummy);
  indagando = false;
}

bool GestorEventosPatrulla::CercaDeUnMiembro(const Bicho& bicho) const {
  constexpr float kCerca = 200;
  return std::ranges::any_of(patrulla.Miembros(), [&](const Bicho* miembro) {
    const bool suDummy = bicho.dummy && bicho.GetEscenario() != miembro->GetEscenario();
    return MasCercaQue(*miembro, suDummy ? bicho.dummy->GetLugar() : bicho.GetLugar(), kCerca);
  });
}

bool GestorEventosPatrulla::HaAtacado(const Bicho& fiera) const {
  return !(fiera.estado & Bicho::kFueraDeJuego) &&
         std::ranges::any_of(patrulla.Soldados(), [&](const ComporPatrullero* soldado) {
           return soldado->GetAnimalAtacante() == &fiera;
         });
}
