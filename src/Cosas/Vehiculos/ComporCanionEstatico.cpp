#include "Cosas/Vehiculos/ComporCanionEstatico.h"

#include <limits>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/EfectoAccion.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/PeticionesAnimacion.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

ComporCanionEstatico::ComporCanionEstatico() {
  descriptor.tipo = TipoVehiculo::CanionEstatico;
  descriptor.torreta = &rotador;
  descriptor.admiteTeclado = false;
}

bool ComporCanionEstatico::LeerDefinicion(const ElementoNotacion& d) {
  eventoAlReventar = EventoDe(d.GetCadena("EVENTO_AL_REVENTAR"));
  recarga = d.GetEntero("TICKS_NUEVO_DISPARO");
  rotador.LeeDeTorreta(&d);
  if (d.GetBool("LIMITE_ANGULAR")) {
    limiteDerecho = mates::DeGrados(d.GetReal("LIMITE_DERECHO"));
    limiteIzquierdo = mates::DeGrados(d.GetReal("LIMITE_IZQUIERDO"));
    descriptor.arco.Define(limiteIzquierdo, limiteDerecho);
  }
  const std::string exacto = d.GetCadena("TIPO_EXACTO");
  if (const ClaseCanion* clase = ClaseCanion::Busca(exacto)) descriptor.tipo = clase->tipo;
  AvisaSiFalta(ClaseCanion::Busca(exacto), "ComporCanionEstatico", "TIPO_EXACTO", exacto);
  return ComporVehiculo::LeerDefinicion(d);
}

bool ComporCanionEstatico::AsignarDueno(Bicho& bicho) {
  rotador.PonAngulo(bicho.GetAngulo());
  return ComporVehiculo::AsignarDueno(bicho);
}

void ComporCanionEstatico::Serializa(FlujoMemoria& flujo) {
  ComporVehiculo::Serializa(flujo);
  if (!ClaseCanion::Busca(descriptor.tipo)) {
    flujo.Falla("a kind of gun that there isn't");
    descriptor.tipo = TipoVehiculo::CanionEstatico;
  }
  if (!Inicializado()) return;
  rotador.Serializa(flujo);
  descriptor.arco.Serializa(flujo);
  SerializaIndice(flujo, fase, Fase::Disparando, "a phase of a gun");
  flujo.Campos(limiteDerecho, limiteIzquierdo, eventoAlReventar, recarga, ticksRecarga, blanco, aplicado);
  if (flujo.Desde(7)) flujo.Campo(ticksRelevo);
}

float ComporCanionEstatico::AlcanceDisparo() const {
  if (!Clase().aTierra) return std::numeric_limits<float>::max();
  const Bicho* artillero = animaciones.Artillero();
  return GetAlcance(GetCondicionAccion(Clase().ataque).tipoAlcance,
                    RosterAliados::IndiceDeBicho(artillero ? *artillero : *dueno));
}

// --- The tick ---

void ComporCanionEstatico::ActualizaPropio() {
  descriptor.apuntando = fase >= Fase::Apuntando;
  rotador.Avanza();
  if (rotador.GetAngulo() != dueno->GetAngulo()) dueno->SetAnguloMarcado(rotador.GetAngulo());
  if (fase == Fase::Disparando) {
    SigueDisparo();
  } else if (fase == Fase::Girando && rotador.Quieto()) {
    Detiene();
  } else if (fase == Fase::Apuntando && rotador.Quieto()) {
    estados.ParaSonidoExtra(STX_GIRATORRETA);
    if (animaciones.EstaEnReposo() && ticksRecarga <= 0) Dispara();
  }
  if (ticksRecarga > 0) --ticksRecarga;
  if (ticksRelevo > 0) --ticksRelevo;
}

bool ComporCanionEstatico::EstaEnReposo() {
  return ComporVehiculo::EstaEnReposo() && ticksRelevo == 0 && fase == Fase::Quieto;
}

void ComporCanionEstatico::Destruye() {
  Detiene();
  ComporVehiculo::Destruye();
  LanzaEvento(eventoAlReventar);
}

void ComporCanionEstatico::ActualizaRestos() {
  mundo->DesregistraBicho(*dueno, static_cast<uint16_t>(dueno->categorias & ~EJEC));
  dueno->SetBando(Bando::Neutral);
  if (animaciones.Explotando()) animaciones.Actualiza(0);
  if (animaciones.Explotando() || !pasajeros.SinMovimientos()) return;
  dueno->SetAlturaRecorte(1);
  dueno->SetVisibleEnVisoresSinRegistro(true);
  mundo->DesregistraBicho(*dueno, EJEC);
}

// --- Messages ---

void ComporCanionEstatico::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  constexpr int32_t kTicksRelevo = 4;
  if (const auto* salida = parametro.Como<const SalidaPasajero>()) {
    if (salida->conductor && vivo) {
      Detiene();
      animaciones.ParaDisparo();
    }
    animaciones.LevantaArtillero(salida->bicho, salida->plaza);
  } else if (!vivo) {
    return;
  } else if (const auto* entrada = parametro.Como<const EntradaPasajero>()) {
    if (codigo != PASAJERO_RESTAURADO) animaciones.SientaArtillero(entrada->pasajero);
  } else if (codigo != IMPACTO) {
    if (const auto* lugar = parametro.Como<const PosicionMundo>();
        lugar && codigo == ARMA_ESTATICA_DISPARA_POSICION)
      ApuntaA(lugar->punto);
    if (codigo == ARMA_ESTATICA_GIRAR) Gira(Limita(parametro.Numero()), Fase::Girando);
    if (codigo == ARMA_ESTATICA_PARAR) Detiene();
    return;
  }
  if (codigo != PASAJERO_RESTAURADO) ticksRelevo = kTicksRelevo;
  ComporVehiculo::ProcesarMensaje(codigo, parametro);
}

// --- Turning ---

Angulo ComporCanionEstatico::Limita(Angulo rumbo) const {
  if (!descriptor.arco.Habilitado() || mates::EnArco(rumbo, limiteDerecho, limiteIzquierdo)) return rumbo;
  return geometria::Separacion(rumbo, limiteDerecho) < geometria::Separacion(rumbo, limiteIzquierdo)
             ? limiteDerecho
             : limiteIzquierdo;
}

// The long way round, where the short one would leave its arc.
void ComporCanionEstatico::Gira(Angulo rumbo, Fase para) {
  const Angulo ahora = rotador.GetAngulo();
  const bool cortoPositivo = static_cast<int32_t>(rumbo - ahora) >= 0;
  const bool arcoPositivo = rumbo - limiteDerecho >= Limita(ahora) - limiteDerecho;
  const bool seguia = !rotador.Quieto() && fase != Fase::Disparando, sentido = rotador.Positivo();
  rotador.PonObjetivo(
      rumbo, !descriptor.arco.Habilitado() || cortoPositivo == arcoPositivo || rumbo == Limita(ahora));
  fase = para;
  if (rotador.Quieto() || (seguia && sentido == rotador.Positivo())) return;
  estados.IniciaSonidoExtra(STX_GIRATORRETA);
  if (Bicho* artillero = animaciones.Artillero()) {
    if (artillero->animador) artillero->animador->QuitaAnimLibre();  // the pose of his seat, too
    artillero->PideAnimAvance(rotador.Positivo() ? AnimAvance::AmetralladoraDer
                                                 : AnimAvance::AmetralladoraIzq);
  }
}

void ComporCanionEstatico::Detiene() {
  fase = Fase::Quieto;
  rotador.Para();
  estados.ParaSonidoExtra(STX_GIRATORRETA);
  if (const PasajeroHabitaculo* pasajero = dueno->habitaculo->GetConductor(); pasajero && pasajero->bicho) {
    pasajero->bicho->PideAnimAvance(AnimAvance::Ninguno);
    if (animaciones.EstaEnReposo()) pasajero->bicho->PideAnimLibre(pasajero->plaza->animDentro);
  }
}

// --- Firing ---

void ComporCanionEstatico::ApuntaA(const Vector3& punto) {
  Bicho* artillero = animaciones.Artillero();
  const bool enCurso = animaciones.GetTiro() != GestorAnimCanionEstatico::Tiro::Ninguno;
  if (!artillero || !descriptor.Alcanza(*dueno, punto) || (enCurso && !animaciones.DisparoFuera())) return;
  if (Clase().aTierra && (artillero->GetBandoInicial() != Bando::Aleman || EsMiembroEquipo(*artillero)) &&
      !CompruebaAccionPos(Clase().ataque, *artillero, punto))
    return;
  if (CaeDentro(punto)) return;
  animaciones.ParaDisparo();
  blanco = punto;
  Gira(Limita(geometria::Rumbo(EnPlanta(punto - dueno->GetPosicion()))), Fase::Apuntando);
}

void ComporCanionEstatico::Dispara() {
  Sector* suelo = LugarAlcanzado(*dueno, blanco).sector;
  if (!suelo) return Detiene();
  blanco = suelo->EnSuelo(EnPlanta(blanco));
  if (Bicho* artillero = animaciones.Artillero()) artillero->PideAnimAvance(AnimAvance::Ninguno);
  ticksRecarga = recarga;
  animaciones.Dispara({blanco, suelo});
  fase = Fase::Disparando;
  aplicado = false;
}

void ComporCanionEstatico::SigueDisparo() {
  using enum GestorAnimCanionEstatico::Tiro;
  if (animaciones.GetTiro() == Ninguno) return Detiene();
  Bicho* artillero = animaciones.Artillero();
  if (animaciones.GetTiro() != Fuera || std::exchange(aplicado, true) || !artillero) return;
  const bool aliado = artillero->GetBandoInicial() == Bando::Aliado || EsMiembroEquipo(*artillero);
  const SituacionAccion tiro =
      RellenaCondicion(aliado ? Clase().ataque : Clase().ataqueEnemigo, *artillero, blanco);
  if (aliado && Clase().aTierra)
    IntentaAccion(tiro);
  else
    AplicaEfectoAccion(tiro);
}
