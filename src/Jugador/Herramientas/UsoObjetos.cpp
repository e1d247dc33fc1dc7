#include "Jugador/Herramientas/UsoObjetos.h"

#include "Cosas/Armas/ComporBultos.h"
#include "Cosas/Decorado/Enseres.h"
#include "Cuerpo/Escena/LugarDePaso.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/Cable.h"
#include "Mundo/Trucos.h"

namespace {

using enum VerboOrden;

bool TodoAbierto() { return trucos.HayProtasInvulnerables(); }
bool Sabe(const Bicho& personaje, Habilidad habilidad) { return personaje.personaje->Sabe(habilidad); }
bool Puede(const Bicho& personaje, uint32_t capacidad) {
  return personaje.personaje->capacidades & capacidad;
}
bool Cabe(const Bicho& personaje, bool soloCanijos) {
  return !soloCanijos || personaje.estado & Bicho::kCanijo;
}

bool VaBajo(const Bicho& personaje) {
  const EstadoFisico f = personaje.estadoFisico;
  return f == EstadoFisico::Agachado || f == EstadoFisico::Nadando || f == EstadoFisico::Buceando;
}

bool EnEscala(const Bicho& personaje) {
  return personaje.estadoFisico == EstadoFisico::Escalando ||
         personaje.estadoFisico == EstadoFisico::EnGancho;
}

bool Libre(const Bicho& personaje) {
  return !personaje.personaje->transferAsomado && !personaje.personaje->transferPuesto &&
         !personaje.GetObjetoUsado();
}

// --- Doors ---

bool Condenada(const DatosPuerta& puerta) {
  const auto* otra = puerta.puertaAsociada ? puerta.puertaAsociada->Datos<DatosPuerta>() : nullptr;
  return puerta.Trabada() || (otra && otra->Trabada());
}

bool ModoEntradaPermitido(const DatosPuerta& puerta, const Bicho& personaje) {
  const bool cargado = personaje.estadoFisico == EstadoFisico::LlevandoAlgo;
  switch (puerta.modoAlEntrar) {
    case DatosPuerta::ModoAlEntrar::Bucear: return !cargado && Puede(personaje, EstadoPersonaje::kBucea);
    case DatosPuerta::ModoAlEntrar::Nadar: return !cargado && Puede(personaje, EstadoPersonaje::kNada);
    default: return true;
  }
}

Cursor CursorPorTipo(TipoPuerta tipo, bool pasa) {
  switch (tipo) {
    case TipoPuerta::TrampillaSubmarina: return pasa ? Cursor::Trampilla : Cursor::NoTrampilla;
    case TipoPuerta::PasoEntreInteriores: return pasa ? Cursor::Paso : Cursor::Puerta;
    case TipoPuerta::Agujero:
    case TipoPuerta::PuertaAcuatica: return pasa ? Cursor::Agujero : Cursor::NoAgujero;
    case TipoPuerta::Avion: return pasa ? Cursor::Avion : Cursor::NoAvion;
    case TipoPuerta::PuertaEscala: return Cursor::Escala;
    default: return pasa ? Cursor::Puerta : Cursor::NoPuerta;
  }
}

// --- Windows ---

// Null unless he could go to it now.
const Transfer* VentanaUsable(const Bicho& ventana, const Bicho& personaje) {
  const Transfer* const datos = GetTransferDeBicho(&ventana);
  if (!datos || datos->bloqueado || ventana.GetEscenario() != personaje.GetEscenario()) return nullptr;
  return !datos->EstaOcupado() || personaje.GetObjetoUsado(Bicho::Uso::Ventana) == &ventana ? datos : nullptr;
}

VerboOrden SaltoPorVentana(const Bicho& ventana, const Bicho& personaje, bool deprisa) {
  const Transfer* const d = VentanaUsable(ventana, personaje);
  const EstadoPersonaje& estado = *personaje.personaje;
  if (!d || !d->Puede(Transfer::kPasa) || !d->Puede(Transfer::kSalta) || !Cabe(personaje, d->soloCanijos) ||
      !(estado.clasesUsables & kUsoSaltarPorVentana))
    return NULO;
  const bool conImpulso =
      estado.accion2 & EstadoPersonaje::kAlSuelo && !d->soloCanijos && d->Puede(Transfer::kSueloExterior);
  if (conImpulso && deprisa) return SALTA_POR_VENTANA_CON_IMPULSO;
  if (estado.accion2 & EstadoPersonaje::kAGancho && d->gancho.colgado) return SALTA_POR_VENTANA_A_GANCHO;
  if (estado.accion2 & EstadoPersonaje::kAEscala && d->escala.colgado) return SALTA_POR_VENTANA_A_ESCALA;
  if (estado.accion2 & EstadoPersonaje::kACable && d->cable) return SALTA_POR_VENTANA_A_CABLE;
  if (estado.accion2 & EstadoPersonaje::kAFachada && d->fachada >= 0) return SALTA_POR_VENTANA_A_FACHADA;
  if (estado.accion2 & EstadoPersonaje::kACanalon && d->posCanalon.sector) return SALTA_POR_VENTANA_A_CANALON;
  return conImpulso ? SALTA_POR_VENTANA_CON_IMPULSO : NULO;
}

// That the ladder or the rope under him hangs from; either face of it.
bool CuelgaDe(const Bicho& ventana, const Transfer& datos, const Bicho& personaje) {
  const MotorPeaton* const piernas = PeatonDe(personaje);
  const Bicho* const escala = !piernas               ? nullptr
                              : piernas->GetEscala() ? piernas->GetEscala()
                                                     : piernas->GetGancho();
  const auto* const d = escala ? escala->Datos<DatosEscala>() : nullptr;
  return d && d->colgadaDeVentana && d->ventana &&
         (d->ventana == &ventana || d->ventana.Get() == datos.hermano.Get());
}

bool PuedeUsarVentana(const Bicho& ventana, const Bicho& personaje) {
  const Transfer* const d = VentanaUsable(ventana, personaje);
  if (!d || !d->Puede(Transfer::kMira) || !Libre(personaje)) return false;
  if (EnEscala(personaje)) return personaje.tipo != TipoBicho::CHUSMA && CuelgaDe(ventana, *d, personaje);
  const int32_t fachada = personaje.personaje->fachada;
  if (fachada >= 0) return fachada == d->fachada;
  if (const Cable* const cable = BuscaCable(personaje.personaje->cable)) return cable->LlegaA(ventana);
  // From the ground outside, a window in a facade is out of reach.
  return ConCamaraSubjetiva(ventana.GetLugar()) || (personaje.tipo != TipoBicho::CHUSMA && d->fachada < 0);
}

}  // namespace

bool PuedeAbrirPuerta(const Bicho& puerta, const Bicho& personaje) {
  const auto* const d = puerta.Datos<DatosPuerta>();
  if (!d || TodoAbierto()) return d;
  if (Condenada(*d))
    return (d->soldada && Sabe(personaje, Habilidad::Soplete)) ||
           (d->candada && Sabe(personaje, Habilidad::Llave));
  if (d->tipoPuerta == TipoPuerta::PuertaAcuatica && personaje.estadoFisico != EstadoFisico::Nadando)
    return false;
  if (!Cabe(personaje, d->soloCanijos) || !ModoEntradaPermitido(*d, personaje)) return false;
  if (d->cerradaConLlave && d->forzable) return Sabe(personaje, Habilidad::Ganzua);
  return !EsDemasiadoBaja(puerta, personaje) &&
         (!d->cerradaConLlave || d->derribada || PuedeDerribarPuerta(puerta, personaje));
}

bool EsDemasiadoBaja(const Bicho& puerta, const Bicho& personaje) {
  const auto* const d = puerta.Datos<DatosPuerta>();
  return d && !TodoAbierto() && d->soloAgachado && !VaBajo(personaje) && Cabe(personaje, d->soloCanijos) &&
         (!d->cerradaConLlave ||
          (d->forzable ? Sabe(personaje, Habilidad::Ganzua) : PuedeDerribarPuerta(puerta, personaje))) &&
         !Condenada(*d);
}

bool PuedeDerribarPuerta(const Bicho& puerta, const Bicho& personaje) {
  const auto* const d = puerta.Datos<DatosPuerta>();
  return d && d->cerradaConLlave && d->derribable && !d->derribada && !Condenada(*d) &&
         Puede(personaje, EstadoPersonaje::kDerribaPuertas);
}

bool PuedeAbrirPuertaSector(const Bicho& puerta, const Bicho& personaje) {
  const auto* const d = puerta.Datos<DatosPuertaSector>();
  if (!d || TodoAbierto()) return d;
  if (d->retenida || (d->candada && !Sabe(personaje, Habilidad::Llave))) return false;
  return d->forzable ? Sabe(personaje, Habilidad::Ganzua) : !d->bloqueada;
}

VerboOrden VerboPuerta(const Bicho& puerta, const Bicho& personaje) {
  if (!PuedeAbrirPuerta(puerta, personaje)) return NULO;
  const DatosPuerta& d = *puerta.Datos<DatosPuerta>();
  if (TodoAbierto()) return USA_TRANSFER;
  if (PuedeDerribarPuerta(puerta, personaje) && !EsDemasiadoBaja(puerta, personaje)) return DERRIBAR_PUERTA;
  if (d.soldada) return ABRE_CON_SOPLETE;
  if (d.cerradaConLlave && d.forzable) return FUERZA_CERRADURA;
  return d.candada ? ABRE_CON_LLAVE : USA_TRANSFER;
}

VerboOrden VerboPuertaSector(const Bicho& puerta, const Bicho& personaje) {
  if (!PuedeAbrirPuertaSector(puerta, personaje)) return NULO;
  return puerta.Datos<DatosPuertaSector>()->forzable && !TodoAbierto() ? FUERZA_CERRADURA
                                                                       : ABRE_CIERRA_PUERTA_INTERIOR;
}

VerboOrden VerboCaja(const Bicho& caja) {
  if (const auto* const fuerte = caja.Datos<DatosCajaFuerte>())
    return fuerte->abierta ? NULO : ABRE_CAJA_FUERTE;
  const auto* const comun = caja.Datos<DatosCaja>();
  return comun && comun->cerrada ? FUERZA_CAJA : NULO;
}

Cursor CursorPuerta(const Bicho& puerta, const Bicho& personaje) {
  const auto* const d = puerta.Datos<DatosPuerta>();
  if (!d) return Cursor::NoPuerta;
  const bool pasa = PuedeAbrirPuerta(puerta, personaje);
  if (d->candada) return pasa ? Cursor::Llave : Cursor::SinLlave;
  if (d->forzable && d->cerradaConLlave && !Condenada(*d))
    return Sabe(personaje, Habilidad::Ganzua) ? Cursor::Fuerza : Cursor::NoPuerta;
  if (d->soldada) return pasa ? Cursor::Soplete : Cursor::SinSoplete;
  return CursorPorTipo(d->tipoPuerta, pasa);
}

Cursor CursorPuertaSector(const Bicho& puerta, const Bicho& personaje) {
  const auto* const d = puerta.Datos<DatosPuertaSector>();
  if (!d) return Cursor::NoPuerta;
  const bool pasa = PuedeAbrirPuertaSector(puerta, personaje);
  if (d->candada) return pasa ? Cursor::Llave : Cursor::SinLlave;
  if (d->abierta && !pasa) return Cursor::NoCierra;
  return d->forzable && pasa ? Cursor::Fuerza : CursorPorTipo(d->tipoPuerta, pasa);
}

bool PuedeSaltarPorVentana(const Bicho& ventana, const Bicho& personaje) {
  return SaltoPorVentana(ventana, personaje, false) != NULO;
}

bool PuedeColarsePorVentana(const Bicho& ventana, const Bicho& personaje) {
  const Transfer* const d = VentanaUsable(ventana, personaje);
  return d && Puede(personaje, EstadoPersonaje::kSeCuela) && d->Puede(Transfer::kPasa) && d->colarse &&
         Cabe(personaje, d->soloCanijos) && d->fachada == personaje.personaje->fachada;
}

VerboOrden VerboVentana(const Bicho& ventana, const Bicho& personaje, bool deprisa) {
  if (const VerboOrden salto = SaltoPorVentana(ventana, personaje, deprisa); salto != NULO) return salto;
  return PuedeColarsePorVentana(ventana, personaje) ? CUELATE_POR_TRANSFER : NULO;
}

VerboOrden VerboAsomo(const Bicho& paso, const Bicho& personaje) {
  using enum EstadoFisico;
  if (paso.tipo != TipoBicho::VENTANA)
    return paso.tipo == TipoBicho::ESCALA ? ASOMATE_A_ESCALA : ASOMATE_A_TRANSFER;
  switch (personaje.estadoFisico) {
    case Escalando: return MIRAR_POR_VENTANA_DESDE_ESCALA;
    case EnGancho: return MIRAR_POR_VENTANA_DESDE_GARFIO;
    case PasandoCable: return ASOMATE_A_TRANSFER_EN_CABLE;
    case CambiandoDeFachada:
    case EnFachada: return ASOMATE_A_TRANSFER_EN_PARED;
    default: return ASOMATE_A_TRANSFER;
  }
}

bool CuelgaAnteVentanas(const Bicho& personaje) {
  using enum EstadoFisico;
  const EstadoFisico f = personaje.estadoFisico;
  return f == Escalando || f == EnGancho || f == PasandoCable || f == CambiandoDeFachada || f == EnFachada;
}

bool PuedeAsomarse(const Bicho& paso, const Bicho& personaje) {
  if (paso.tipo == TipoBicho::VENTANA) return PuedeUsarVentana(paso, personaje);
  if (paso.estado & Bicho::kFueraDeJuego || !Libre(personaje) ||
      paso.GetEscenario() != personaje.GetEscenario())
    return false;
  if (const auto* const puerta = paso.Datos<DatosPuerta>())
    return !Condenada(*puerta) && !EnEscala(personaje);
  const auto* const escala = paso.Datos<DatosEscala>();
  return (escala && (escala->destinoSubida.sector || escala->destinoBajada.sector)) ||
         paso.Datos<DatosAccesoEscala>();
}
