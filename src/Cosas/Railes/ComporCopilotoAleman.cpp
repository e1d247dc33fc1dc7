#include "Cosas/Railes/ComporCopilotoAleman.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/Montones.h"
#include "Cosas/Railes/Tripulacion.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Gente/Soldados/TiposSoldado.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Mundo.h"

bool ComporCopilotoAleman::LeerDefinicion(const ElementoNotacion& d) {
  Comportamiento::LeerDefinicion(d);
  empiezaFantasma = d.GetBool("EMPIEZA_FANTASMA");
  eventoReaccion = EventoDeCuatroLetras(d, "EVENTO_REACCION");
  modelo = d.GetCadena("ANIMACION");
  vigilador.LeerDefinicion(nullptr);
  return true;
}

bool ComporCopilotoAleman::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  disparador.AsignarDueno(bicho);
  sentidos.AsignarDueno(bicho);
  sentidos.alertado = true;  // he has no way to go and make sure of a suspect
  movimiento.AsignarDueno(bicho);
  vigilador.AsignarDueno(bicho);
  vigilador.SetGestorMovimiento(&movimiento);
  return true;
}

void ComporCopilotoAleman::QuitarDueno() {
  vigilador.QuitarDueno();
  movimiento.QuitarDueno();
  Comportamiento::QuitarDueno();
}

// Where he has nothing to carry it in, or the game does without such items, his weapon is a part of him.
void ComporCopilotoAleman::IniciarEnMundo() {
  const std::optional<ArmaSoldado> arma = GetArmaSoldadoSegunTipo(*dueno, modelo);
  if (!arma) return;
  const bool conObjeto = dueno->objetosLlevados && !(parametrosGlobales && parametrosGlobales->armaVirtual);
  Bicho* objeto = conObjeto ? CreaObjetoPorNombre(arma->macro, *dueno) : nullptr;
  if (!objeto || !dueno->MeteObjeto(*objeto)) disparador.SetArmaPropia(arma->tipo);
  disparador.SeleccionarMejorArma();
}

void ComporCopilotoAleman::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  if (!dueno) return flujo.Falla("a co-pilot without his entity");
  if (!flujo.Guarda()) sentidos.AsignarDueno(*dueno);
  SerializaIndice(flujo, estado, Estado::Muerto, "a state of a co-pilot");
  flujo.Campos(empiezaFantasma, eventoReaccion);
  flujo.Cadena(modelo);
  SerializaRef(flujo, vehiculo);
  blanco.Serializa(flujo);
  movimiento.Serializa(flujo, *dueno);
  disparador.Serializa(flujo, *dueno);
  vigilador.Serializa(flujo, *dueno);
  vigilador.SetGestorMovimiento(&movimiento);
  sentidos.Serializa(flujo);
}

void ComporCopilotoAleman::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (estado == Estado::Fantasma) {
    if (codigo != CodigoMensaje::EVENTO_MISION || parametro.Evento() != eventoReaccion) return;
    DejaDeSerFantasma(*dueno, vehiculo);
    Vigila();
  } else if (codigo == CodigoMensaje::IMPACTO && estado != Estado::Muerto &&
             ImpactoMataTripulante(*dueno, parametro)) {
    estado = Estado::Muerto;
    if (vehiculo) vehiculo->Mensaje(CodigoMensaje::TRIPULANTE_DE_TORRETA);
    MuereTripulante(*dueno, vehiculo);
  }
}

void ComporCopilotoAleman::Actualizar() {
  if (estado == Estado::Muerto) return;
  sentidos.Actualizar();
  const std::optional<Estimulo> estimulo = sentidos.TomaEstimulo();
  // Whoever he sees is reported on every tick: that mustn't keep him from firing.
  const bool ocupado = estado == Estado::Mirando || estado == Estado::Disparando;
  if (estimulo && estimulo->tipo == TipoEstimulo::Intruso && estado != Estado::PorEnlazar &&
      !(ocupado && estimulo->blanco.bicho == blanco.GetBicho())) {
    if (estado == Estado::Fantasma) {
      DejaDeSerFantasma(*dueno, vehiculo);
      Vigila();
    }
    if (TrasLaCoraza()) {
      vehiculo->Mensaje(CodigoMensaje::TRIPULANTE_A_TORRETA);
    } else {
      blanco = estimulo->blanco.Referencia();
      Mira();
    }
  } else {
    Paso();
  }
  vigilador.Actualizar();
  disparador.Actualizar();
  movimiento.Actualizar();
}

void ComporCopilotoAleman::Paso() {
  switch (estado) {
    case Estado::PorEnlazar: return Enlaza();
    case Estado::Vigilando: return Asoma();
    case Estado::Mirando:
      if (vigilador.EstaOcupado()) return;
      if (!vigilador.VeObjetivo(blanco)) {
        estado = Estado::Escaneando;
        return vigilador.Escanear();
      }
      blanco.ActualizaPosicion();
      estado = Estado::Disparando;
      disparador.DispararABicho(blanco);
      return;
    case Estado::Disparando:
      return disparador.GetEstado() != Disparador::Estado::Disparando ? Mira() : void();
    case Estado::Escaneando: return vigilador.EstaOcioso() ? Vigila() : void();
    default: return;
  }
}

void ComporCopilotoAleman::Enlaza() {
  vehiculo = dueno->GetTransporte();
  if (dueno->vista) dueno->vista->categorias |= kMarcaIntruso | kMarcaCombatienteAliado;
  if (!empiezaFantasma) return Vigila();
  PonSentidosTripulante(*dueno, false);
  estado = Estado::Fantasma;
  SuscribeBichoAEvento(eventoReaccion, *dueno);
}

// In there he sees people, but can fire at them only from the hatch.
bool ComporCopilotoAleman::TrasLaCoraza() const {
  const PasajeroHabitaculo* asiento =
      vehiculo && dueno->usaHabitaculo ? dueno->usaHabitaculo->GetPasajero() : nullptr;
  return asiento && asiento->plaza->tieneExterior && !asiento->plaza->enExterior;
}

void ComporCopilotoAleman::Vigila() {
  estado = Estado::Vigilando;
  vigilador.Barrer();
}

void ComporCopilotoAleman::Mira() {
  estado = Estado::Mirando;
  vigilador.MirarABicho(blanco, CONO_MODO_SEGUNDO);
}

// All co-pilots count together, so they don't all come up at once.
void ComporCopilotoAleman::Asoma() {
  constexpr uint32_t kSale = 50, kEntra = 100;
  uint32_t& cuenta = mundo->Caminos().ocioCopilotos;
  cuenta = (cuenta + 1) % kEntra;
  if (!vehiculo) return;
  if (cuenta == kSale && !vehiculo->PorLlegar()) vehiculo->Mensaje(CodigoMensaje::TRIPULANTE_A_TORRETA);
  if (cuenta == 0) vehiculo->Mensaje(CodigoMensaje::TRIPULANTE_DE_TORRETA);
}
