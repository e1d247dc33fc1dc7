#include "Cosas/Railes/ComporConductorAleman.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Mundo.h"

bool ComporConductorAleman::LeerDefinicion(const ElementoNotacion& d) {
  Comportamiento::LeerDefinicion(d);
  patrullaje.Lee(d.GetHijo("PATRULLAJE_RAIL"));
  patrullaje.conTorreta = !d.GetBool("QUITARVISTA");
  empiezaFantasma = d.GetBool("EMPIEZA_FANTASMA");
  eventoReaccion = EventoDeCuatroLetras(d, "EVENTO_REACCION");
  eventoParada = EventoDeCuatroLetras(d, "EVENTO_PARADA");
  eventosRuta.Lee(d);
  return true;
}

bool ComporConductorAleman::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  sentidos.AsignarDueno(bicho);
  sentidos.alertado = true;  // he has no way to go and make sure of a suspect
  return true;
}

void ComporConductorAleman::IniciarEnMundo() {
  PonSentidosTripulante(*dueno, true);
  if (!patrullaje.conTorreta && dueno->vista) dueno->vista->Apaga();
  // Not only when he acts: whoever rides with him may be the first to look about.
  if (empiezaFantasma && dueno->GetTransporte()) EscondeVehiculo(*dueno->GetTransporte());
}

void ComporConductorAleman::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  if (!dueno) return flujo.Falla("a driver without his entity");
  if (!flujo.Guarda()) sentidos.AsignarDueno(*dueno);
  SerializaIndice(flujo, estado, Estado::Muerto, "a state of a driver");
  flujo.Campos(empiezaFantasma, eventoReaccion, eventoParada, listasConductor, listasVehiculo, ticksMirando,
               paradaPendiente);
  blanco.Serializa(flujo);
  patrullaje.Serializa(flujo);
  sentidos.Serializa(flujo);
  eventosRuta.Serializa(flujo);
}

// --- States ---

void ComporConductorAleman::Enlaza() {
  patrullaje.AsignaConductor(*dueno);
  if (dueno->vista) dueno->vista->categorias |= kMarcasBlancoTripulacion;
  SuscribeBichoAEvento(eventoReaccion, *dueno);
  SuscribeBichoAEvento(eventoParada, *dueno);
  eventosRuta.Suscribe(*dueno);
  Bicho* vehiculo = Vehiculo();
  if (!empiezaFantasma || !vehiculo) {
    if (vehiculo) MarcaTripulado(*vehiculo);
    return Reanuda();
  }
  EscondeVehiculo(*vehiculo);
  mundo->DesregistraBicho(*dueno, listasConductor = dueno->categorias);
  PonSentidosTripulante(*dueno, false);
  estado = Estado::Fantasma;
}

void ComporConductorAleman::EscondeVehiculo(Bicho& vehiculo) {
  listasVehiculo |= vehiculo.categorias;
  mundo->DesregistraBicho(vehiculo, listasVehiculo);
  vehiculo.SetVisible(false);
  vehiculo.colorLibreta = 0;
}

void ComporConductorAleman::Aparece() {
  mundo->RegistraBicho(*dueno, listasConductor);
  DejaDeSerFantasma(*dueno, Vehiculo());
  if (!patrullaje.conTorreta && dueno->vista) dueno->vista->Apaga();
  if (!Vehiculo()) return;
  mundo->RegistraBicho(*Vehiculo(), listasVehiculo);
  Vehiculo()->SetVisible(true);
}

void ComporConductorAleman::Cambia(Estado nuevo) {
  const Estado anterior = std::exchange(estado, nuevo);
  if (anterior == Estado::Fantasma) Aparece();
  if (anterior == Estado::Patrullando) {
    patrullaje.Pausa();
    patrullaje.apuntador.RecuerdaAngulo();
  }
  sentidos.escuchaSonidos = nuevo != Estado::BuscandoRuido;
}

void ComporConductorAleman::Reanuda() {
  if (paradaPendiente) return Cambia(Estado::Detenido);
  Cambia(Estado::Patrullando);
  if (patrullaje.conTorreta) patrullaje.apuntador.VuelveAAngulo();
  patrullaje.Reanuda();
}

bool ComporConductorAleman::AtiendeEstimulo() {
  const std::optional<Estimulo> estimulo = sentidos.TomaEstimulo();
  if (!estimulo || !patrullaje.conTorreta || !patrullaje.apuntador.HayTorreta()) return false;
  const bool criatura = estimulo->EsDe(Estimulos(TipoEstimulo::Intruso, TipoEstimulo::VehiculoTomado));
  if (!criatura && estimulo->tipo != TipoEstimulo::Disparos) return false;
  const Bicho* quien = estimulo->blanco.bicho;
  if (!criatura && quien && (quien == Vehiculo() || quien->GetTransporte() == Vehiculo())) return false;
  Cambia(criatura ? Estado::Apuntando : Estado::BuscandoRuido);
  blanco = estimulo->blanco;
  patrullaje.apuntador.ApuntaAPunto(blanco.lugar.punto);
  return true;
}

// --- The tick ---

void ComporConductorAleman::Actualizar() {
  if (dueno->estado & Bicho::kFueraDeJuego) return;
  sentidos.Actualizar();
  Paso();
  patrullaje.Actualiza();
}

void ComporConductorAleman::Paso() {
  constexpr int32_t kTicksMirando = 20;
  const bool girando = patrullaje.apuntador.Girando();
  switch (estado) {
    case Estado::PorEnlazar: return Enlaza();
    case Estado::Patrullando:
    case Estado::Detenido: AtiendeEstimulo(); break;
    case Estado::Apuntando:
      if (girando) break;
      if (blanco.bicho && patrullaje.apuntador.EnLinea(*blanco.bicho)) {
        estado = Estado::Disparando;
        patrullaje.seguidor.Manda(CodigoMensaje::VEHICULO_DISPARA_POSICION, std::as_const(blanco.lugar));
      } else if (!AtiendeEstimulo()) {
        Reanuda();
      }
      break;
    case Estado::Disparando:
      if (!VehiculoApuntando(Vehiculo()) && !AtiendeEstimulo()) Reanuda();
      break;
    case Estado::BuscandoRuido:
      if (AtiendeEstimulo() || girando) break;
      estado = Estado::MirandoRuido;
      ticksMirando = kTicksMirando;
      break;
    case Estado::MirandoRuido:
      if (AtiendeEstimulo()) break;
      if (ticksMirando > 0)
        --ticksMirando;
      else
        Reanuda();
      break;
    default: break;
  }
}

// --- Messages ---

void ComporConductorAleman::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (estado == Estado::Muerto) return;
  patrullaje.NotificaMensaje(codigo, parametro);
  if (codigo == CodigoMensaje::EVENTO_MISION && parametro.Evento() != EventoMision::Ninguno)
    RecibeEvento(parametro.Evento());
  if (codigo == CodigoMensaje::IMPACTO && estado != Estado::Fantasma &&
      ImpactoMataTripulante(*dueno, parametro)) {
    Cambia(Estado::Muerto);
    MuereTripulante(*dueno, Vehiculo());
  }
}

void ComporConductorAleman::RecibeEvento(EventoMision evento) {
  if (evento == eventoReaccion && (estado == Estado::Fantasma || estado == Estado::Detenido)) {
    paradaPendiente = false;
    Reanuda();
    if (Vehiculo()) Vehiculo()->fantasma = false;
  } else if (evento == eventoParada) {
    paradaPendiente = true;
    if (estado != Estado::PorEnlazar) Reanuda();
  } else if (const std::string ruta = eventosRuta.RutaDe(evento); !ruta.empty()) {
    if (estado == Estado::PorEnlazar) Enlaza();
    patrullaje.EjecutaGuion(ruta);
    // To a patrol that is under way this would be a pause, which cuts a wait short.
    if (estado != Estado::Patrullando && estado != Estado::Muerto) Reanuda();
    if (paradaPendiente) patrullaje.seguidor.Detiene();
  }
}
