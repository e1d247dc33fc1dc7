// What a patrol does when nothing happens: it walks its route or the invasion map, or takes prisoners in.
#include <algorithm>
#include <variant>

#include "Gente/Patrullas/ComporPatrullero.h"
#include "Gente/Patrullas/EntePatrulla.h"
#include "Gente/Patrullas/GestorCarceles.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/NombresEvento.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"

namespace {

template <class... Pasos>
bool EsDe(const PuntoRuta& punto) {
  return (std::holds_alternative<Pasos>(punto.paso) || ...);
}

bool EsDePatrulla(const PuntoRuta& punto) {
  using namespace rutina;
  return !EsDe<Nada, Encorvarse, Bucear, Emerger, PoseRepetida>(punto);
}

OrdenPatrulla ConModo(OrdenPatrulla orden, rutina::Modo modo, float velocidad) {
  orden.velocidad = velocidad;
  orden.corre = modo == rutina::Modo::Corriendo;
  orden.postura = modo == rutina::Modo::Agachado ? Postura::Agachado : Postura::Normal;
  return orden;
}

}  // namespace

void EntePatrulla::SetModoMarcha(ModoMarcha modo) {
  modoMarcha = modo;
  rutaParada = false;
  const bool sinCadaveres = modo == ModoMarcha::Guion && !(script.GetReactividad() & kAtenderCadaveres);
  using enum TipoEvento;
  for (const TipoEvento clase : {CadaverPropio, CadaverAliado, CadaverPropioNotado, CadaverAliadoNotado})
    grupo.SetIgnorado(clase, sinCadaveres);
}

void EntePatrulla::SiguienteActividad() {
  if (const PosicionNombrada* puerta = mundo->Caminos().carceles->PosicionPatrulla(carcel);
      puerta && NumPrisioneros() > 0)
    return Pasa(Estado::YendoACarcel,
                {.tipo = TipoOrden::VeYGira, .lugar = puerta->lugar, .angulo = puerta->angulo});
  if (rutaParada)
    return Pasa(Estado::Regresando,
                {.tipo = TipoOrden::VeYGira, .lugar = posRegreso, .angulo = anguloRegreso});
  switch (modoMarcha) {
    case ModoMarcha::Ruta:
      if (EsDePatrulla(puntoRutaActual) || AvanzaRuta()) EjecutaPasoRuta(false);
      break;
    case ModoMarcha::Invasion: return SigueMapaInvasion();
    case ModoMarcha::Guion: return EjecutaOrdenScript();
  }
}

// --- Its route ---

// False where the route ends or starts over. Stops that are nothing to a patrol are passed over.
bool EntePatrulla::AvanzaRuta() {
  RutaPredefinida* ruta = cursorRuta.ruta;
  for (size_t quedan = ruta ? ruta->Puntos().size() + 1 : 0; quedan > 0; --quedan) {
    const AvanceRuta avance = ruta->Avanza(cursorRuta);
    PuntoRuta* punto = ruta->GetPunto(cursorRuta);
    if (avance == AvanceRuta::Sigue && punto) {
      if (!EsDePatrulla(*punto)) continue;
      if (auto* ir = std::get_if<rutina::IrAPunto>(&punto->paso); ir && !ir->lugar.sector)
        ir->lugar = PosicionLiderONula();
      puntoRutaActual = *punto;
      return true;
    }
    if (avance == AvanceRuta::Sale) {
      rutas.RutaPorDefecto(cursorRuta);
    } else if (avance == AvanceRuta::IteracionesHechas) {
      rutas.SiguienteRuta(cursorRuta);
      Pasa(Estado::RutaTrasBucle, {TipoOrden::Espera});
    } else if (avance != AvanceRuta::SaltaAlInicio) {
      rutaParada = true;
      posRegreso = PosicionLiderONula();
      anguloRegreso = AnguloLider();
    }
    break;
  }
  return false;
}

void EntePatrulla::ContinuaTrasPaso(bool deGuion) {
  script.estado.activo = true;
  if (AvanzaRuta()) return EjecutaPasoRuta(deGuion);
  if (deGuion) script.Continua();
  SiguienteActividad();
}

// Whoever is still on his way through a door, after the leader, goes on.
void EntePatrulla::DetieneColumna(bool conPrisioneros) {
  const std::vector<Bicho*> todos = Miembros();
  for (size_t i = todos.size(); i-- > 0;) {
    const ComporPatrullero* soldado = ComporPatrullero::De(todos[i]);
    if (soldado ? !soldado->GetTransferPendiente() : conPrisioneros)
      DaOrdenAMiembro(*todos[i], {TipoOrden::Alto});
  }
}

void EntePatrulla::EjecutaPasoRuta(bool deGuion) {
  using enum EstadoPatrulla;
  using namespace rutina;
  puntoRutaActual.ResuelveTransfer(cursorRuta.sentido);  // not so after a load
  const PasoRutina paso = puntoRutaActual.paso;
  const auto todos = [&](const OrdenPatrulla& orden, Estado enRuta, Estado enGuion) {
    DaOrdenATodos(orden);
    SetModo(deGuion ? enGuion : enRuta);
  };
  const auto toma = [](Postura postura) {
    return OrdenPatrulla{.tipo = TipoOrden::CambiaPostura, .postura = postura};
  };

  if (const auto* ir = std::get_if<IrAPunto>(&paso)) {
    Pasa(deGuion ? GuionRutaAndando : RutaAndando,
         ConModo({TipoOrden::Marcha, ir->lugar}, ir->modo, ir->velocidad));
  } else if (std::holds_alternative<Agacharse>(paso)) {
    todos(toma(Postura::Agachado), RutaAgachandose, GuionRutaAgachandose);
  } else if (std::holds_alternative<Levantarse>(paso)) {
    todos(toma(Postura::Normal), RutaLevantandose, GuionRutaLevantandose);
  } else if (std::holds_alternative<Arrodillarse>(paso)) {
    todos(toma(Postura::Arrodillado), RutaArrodillandose, GuionRutaArrodillandose);
  } else if (const auto* giro = std::get_if<Encararse>(&paso)) {
    todos({.tipo = TipoOrden::Gira, .angulo = giro->angulo}, RutaGirando, GuionRutaGirando);
  } else if (const auto* cruce = std::get_if<IrATransfer>(&paso)) {
    todos(ConModo({.tipo = TipoOrden::UsaTransfer, .objeto = cruce->enUso}, cruce->modo, cruce->velocidad),
          RutaEnTransfer, GuionRutaEnTransfer);
  } else if (const auto* alto = std::get_if<Esperar>(&paso)) {
    DetieneColumna(deGuion);
    Pasa(deGuion ? GuionRutaEsperando : RutaEsperando, {.tipo = TipoOrden::Espera, .espera = alto->tiempo});
  } else if (const auto* aviso = std::get_if<LanzarTrigger>(&paso)) {
    Pasa(deGuion ? GuionRutaTrigger : RutaTrigger, {TipoOrden::Espera});
    puntoRutaActual = {};         // whatever comes of it, this stop is done with
    LanzaEvento(aviso->trigger);  // last: whoever listens may do anything to the patrol
  } else if (const auto* enlace = std::get_if<EnlazarConRuta>(&paso)) {
    rutas.SeleccionaPorNombre(enlace->ruta, cursorRuta);
    Pasa(deGuion ? GuionRutaEnlazando : RutaEnlazando, {TipoOrden::Espera});
  } else if (const auto* pose = std::get_if<PoseCostumbrista>(&paso)) {
    constexpr float kSinPrisa = 2.5f;
    Pasa(YendoAPosar, {.tipo = TipoOrden::Marcha, .lugar = pose->lugar, .velocidad = kSinPrisa});
  }
}

void EntePatrulla::EmpiezaAPosar() {
  const std::vector<Bicho*> todos = Miembros();
  if (const auto* paso = std::get_if<rutina::PoseCostumbrista>(&puntoRutaActual.paso))
    for (size_t i = 0; i < std::min(todos.size(), paso->poses.size()); ++i)
      if (ComporPatrullero* soldado = ComporPatrullero::De(todos[i]))
        soldado->RecibeOrden({.tipo = TipoOrden::Posa, .pose = paso->poses[i]});
  SetModo(Estado::Posando);
}

// Onto the route that is named like the event.
void EntePatrulla::CambiaDeRuta(EventoMision evento) {
  if (evento == kEventoPatrullaCdes || evento == kEventoPatrullaSalc ||
      std::ranges::count(eventosRuta, evento) == 0 ||
      !rutas.SeleccionaPorId(static_cast<uint32_t>(evento), cursorRuta))
    return;
  if (!cursorRuta.ruta->TienePasos()) return rutas.RutaPorDefecto(cursorRuta);
  grupo.SetNivel(0);
  rutaParada = false;
  ContinuaTrasPaso(false);
}

// --- The invasion map and the prison ---

// Steps that a column can't take are passed over, one a tick.
void EntePatrulla::SigueMapaInvasion() {
  script.estado.activo = false;
  destinoInvasion = seguidorInvasion.SiguienteYAvanza();
  if (destinoInvasion.tipo == PasoInvasion::Tipo::Llano)
    Pasa(Estado::Invadiendo, {.tipo = TipoOrden::VeAPunto, .lugar = destinoInvasion.lugar, .corre = true});
  else if (destinoInvasion.tipo == PasoInvasion::Tipo::Transfer)
    Pasa(Estado::InvadiendoPorTransfer,
         {.tipo = TipoOrden::UsaTransfer, .objeto = destinoInvasion.bicho, .corre = true});
}

void EntePatrulla::LlegaACarcel() {
  std::vector<Bicho*> presos = Miembros();
  std::erase_if(presos, [](const Bicho* miembro) { return ComporPatrullero::De(miembro); });
  if (!ordenCumplida || presos.empty()) return VuelveAPatrullar();

  const Bicho* primero = std::ranges::min(presos, {}, [this](const Bicho* preso) {
    return LongitudCuadrada(preso->GetPosicion() - PosicionLiderONula().punto);
  });
  DaOrdenASoldados({TipoOrden::Alto});
  Pasa(Estado::EnCarcel, {.tipo = TipoOrden::EncaraPunto, .lugar = primero->GetLugar()});
  for (Bicho* preso : presos) DaOrdenAMiembro(*preso, {.tipo = TipoOrden::ALaCarcel, .carcel = carcel});
}
