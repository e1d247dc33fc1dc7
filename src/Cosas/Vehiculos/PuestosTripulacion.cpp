#include "Cosas/Vehiculos/PuestosTripulacion.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/EfectoAccion.h"
#include "Cosas/Vehiculos/ComporVehiculo.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Mundo/Bicho/Avisos/Seguimiento.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

bool PuestoTripulacion::LeerDefinicion(const ElementoNotacion& definicion) {
  token = definicion.GetCadena(clase.claveVehiculo);
  return Comportamiento::LeerDefinicion(definicion);
}

bool PuestoTripulacion::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  bicho.tipo = clase.tipo;
  return true;
}

void PuestoTripulacion::QuitarDueno() {
  if (dueno) dueno->tipo = TipoBicho::NULO;
  Comportamiento::QuitarDueno();
}

void PuestoTripulacion::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!Inicializado()) return;
  flujo.Cadena(token);
  SerializaRef(flujo, vehiculo);
  SerializaIndice(flujo, estado, Estado::Ocupado, "a state of a crew's post");
}

DatosInteriorVehiculo* PuestoTripulacion::Datos() const {
  return vehiculo ? vehiculo->Datos<DatosInteriorVehiculo>() : nullptr;
}

void PuestoTripulacion::Entra(Estado nuevo) {
  estado = nuevo;
  const bool ofrecido = estado == Estado::Libre || estado == Estado::EnTransito;
  dueno->clasesUso = ofrecido ? dueno->clasesUso | clase.uso : dueno->clasesUso & ~clase.uso;
}

void PuestoTripulacion::Actualizar() {
  if (estado >= Estado::EnTransito) return Atiende();
  if (estado != Estado::Buscando) return;
  vehiculo = mundo->BuscaBichoPorToken(token);
  Entra(Datos() ? Estado::Libre : Estado::SinVehiculo);
  if (!Datos())
    Informa(Gravedad::Aviso, "entity %s: its %s names no vehicle with an interior", dueno->token.c_str(),
            clase.claveVehiculo);
}

// --- Either seat ---

void ComporAsientoTripulacion::Serializa(FlujoMemoria& flujo) {
  PuestoTripulacion::Serializa(flujo);
  if (Inicializado()) ocupante.Serializa(flujo);
}

void ComporAsientoTripulacion::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (auto* peticion = parametro.Como<PeticionTripulante>()) {
    peticion->aceptada = codigo == CodigoMensaje::SIENTA_EN_ASIENTO && estado == Estado::Libre && Datos();
    if (!peticion->aceptada) return;
    Entra(Estado::EnTransito);
    ocupante.Empieza(peticion->quien, *dueno);
  } else if (codigo == CodigoMensaje::LEVANTA_DE_ASIENTO) {
    if (estado >= Estado::EnTransito) Levanta();
  } else if (estado == Estado::Ocupado && Datos()) {
    Obedece(codigo, parametro, *Datos());
  }
}

void ComporAsientoTripulacion::Atiende() {
  Bicho* bicho = ocupante.Quien();
  if (!bicho) return Levanta();
  if (estado == Estado::Ocupado) return Datos() ? Trabaja(*Datos()) : void();
  if (ocupante.Girando()) return ocupante.Encarado() ? ocupante.Anima(alSentarse) : void();
  if (!ocupante.Acabado()) return;
  bicho->Mensaje(CodigoMensaje::SENTADO);
  Traslada(*bicho, dueno->GetLugar(), dueno->GetAngulo());
  Entra(Estado::Ocupado);
  if (Datos()) AlCambiar(true, *Datos());
}

void ComporAsientoTripulacion::Levanta() {
  if (estado == Estado::Ocupado && Datos()) {
    if (vehiculo->motor) vehiculo->motor->Para();
    AlCambiar(false, *Datos());
  }
  ocupante.Suelta();
  Entra(Estado::Libre);
}

// --- The driver's ---

ComporAsientoConductor::ComporAsientoConductor()
    : ComporAsientoTripulacion({"VEHICULO_QUE_CONDUCE", TipoBicho::ASIENTO_CONDUCTOR, kUsoAsientoConductor},
                               ANIM_SENTAR_EN_CONDUCTOR) {}

void ComporAsientoConductor::Serializa(FlujoMemoria& flujo) {
  ComporAsientoTripulacion::Serializa(flujo);
  if (Inicializado()) flujo.Campo(conTeclado);
}

void ComporAsientoConductor::AlCambiar(bool ocupado, DatosInteriorVehiculo& datos) {
  if (ocupado || datos.estados.GetEstado() != ST_INACTIVO)
    datos.estados.SetEstado(ocupado ? ST_ARRANCANDO : ST_APAGANDO);
  if (!vehiculo->motor) return;
  vehiculo->motor->SetVelocidadGiro(datos.velocidadGiro);  // or it couldn't turn towards a point
  if (std::exchange(conTeclado, false)) vehiculo->motor->DesactivaControlDirecto();
}

void ComporAsientoConductor::Trabaja(DatosInteriorVehiculo& datos) {
  if (datos.estados.EnMarcha() && vehiculo->motor && !vehiculo->motor->EnMovimientoLibre())
    datos.estados.SetEstado(ST_RALENTI);
}

void ComporAsientoConductor::Obedece(CodigoMensaje codigo, ParametroMensaje parametro,
                                     DatosInteriorVehiculo& datos) {
  Motor* motor = vehiculo->motor.get();
  if (!motor) return;
  if (const auto* destino = parametro.Como<const DestinoVehiculo>()) {
    motor->IrConVelocidad(destino->lugar, destino->nivel > 0 ? datos.velocidadRapida : datos.velocidadNormal);
    datos.estados.SetEstado(destino->nivel > 0 ? ST_MOVIENDOSE_RAPIDO : ST_MOVIENDOSE);
  } else if (const auto* teclas = parametro.Como<const TeclasVehiculo>()) {
    if (!teclas->torreta) ConduceSegunTeclado(*teclas, datos.estados);
  } else if (codigo == CodigoMensaje::DEJA_DE_CONDUCIR && datos.estados.EnMarcha()) {
    motor->Para();
    datos.estados.SetEstado(ST_RALENTI);
  } else if (codigo == CodigoMensaje::EMPIEZA_CONTROL_TECLADO) {
    conTeclado = true;
    motor->ActivaControlDirecto({datos.velocidadGiro, datos.velocidadNormal, datos.velocidadRapida});
  } else if (codigo == CodigoMensaje::TERMINA_CONTROL_TECLADO) {
    conTeclado = false;
    motor->DesactivaControlDirecto();
  }
}

void ComporAsientoConductor::ConduceSegunTeclado(const TeclasVehiculo& teclas,
                                                 GestorEstadosVehiculo& estados) const {
  const uint32_t controles = ComporVehiculo::Controles(teclas);
  if (controles != 0)
    estados.SetEstado(teclas.rapido ? ST_MOVIENDOSE_RAPIDO : ST_MOVIENDOSE);
  else if (estados.GetEstado() != ST_ARRANCANDO)
    estados.SetEstado(ST_RALENTI);
  vehiculo->motor->AplicaControles(controles | (teclas.rapido ? uint32_t{Motor::kCorrer} : 0));
}

// --- The gunner's ---

ComporAsientoArtillero::ComporAsientoArtillero()
    : ComporAsientoTripulacion({"VEHICULO_DUENO", TipoBicho::ASIENTO_ARTILLERO, kUsoAsientoArtillero},
                               ANIM_SENTAR_EN_ARTILLERO) {}

void ComporAsientoArtillero::Serializa(FlujoMemoria& flujo) {
  ComporAsientoTripulacion::Serializa(flujo);
  if (Inicializado()) flujo.Campos(apuntando, blanco);
}

void ComporAsientoArtillero::AlCambiar(bool, DatosInteriorVehiculo& datos) {
  apuntando = false;
  datos.estados.ParaSonidoExtra(STX_GIRATORRETA);
}

void ComporAsientoArtillero::Obedece(CodigoMensaje codigo, ParametroMensaje parametro,
                                     DatosInteriorVehiculo& datos) {
  const auto* lugar = parametro.Como<const PosicionMundo>();
  const Bicho* victima = parametro.Como<Bicho>();
  if (lugar && codigo == CodigoMensaje::VEHICULO_DISPARA_POSICION)
    blanco = lugar->punto;
  else if (victima && codigo == CodigoMensaje::VEHICULO_DISPARA_BICHO)
    blanco = victima->GetPosicion();
  else
    return;
  apuntando = true;
  datos.torreta.PonObjetivo(geometria::Rumbo(EnPlanta(blanco - vehiculo->GetPosicion())) -
                            vehiculo->GetAngulo());
  datos.estados.IniciaSonidoExtra(STX_GIRATORRETA);
}

void ComporAsientoArtillero::Trabaja(DatosInteriorVehiculo& datos) {
  if (!apuntando || !datos.torreta.Quieto()) return;
  AlCambiar(true, datos);
  if (datos.animaciones.Disparando() || !vehiculo->GetSector()) return;
  IntentaAccion(RellenaCondicion(Ataque::ALIADO_DISPARA_TANQUE_POS, *vehiculo, blanco));
  datos.animaciones.Dispara({blanco, vehiculo->GetSector()->escenario->GetSectorBajoPunto(blanco)});
}

// --- The hatch ---

ComporEscotilla::ComporEscotilla()
    : PuestoTripulacion({"VEHICULO_DUENO", TipoBicho::ESCOTILLA, kUsoEscotilla}) {}

void ComporEscotilla::Serializa(FlujoMemoria& flujo) {
  PuestoTripulacion::Serializa(flujo);
  if (!Inicializado()) return;
  SerializaRef(flujo, saliente);
  flujo.Campo(ticks);
  tapa.Serializa(flujo);
}

void ComporEscotilla::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  auto* peticion = parametro.Como<PeticionTripulante>();
  if (!peticion || codigo != CodigoMensaje::SALE_POR_ESCOTILLA || estado != Estado::Libre || !vehiculo)
    return;
  if (!vehiculo->puntoManejo || vehiculo->puntoManejo->puntos.empty())
    return Informa(Gravedad::Error, "entity %s: its PUNTOMANEJO has no point to get out at",
                   vehiculo->token.c_str());
  Bicho& bicho = peticion->quien;
  const Punto2 lado = Girado(EnPlanta(vehiculo->puntoManejo->puntos[0].posicion), vehiculo->GetAngulo());
  const PosicionMundo fuera = SueloJuntoA(*vehiculo, EnPlanta(vehiculo->GetPosicion()) + lado);
  peticion->aceptada = fuera.sector && bicho.MueveA(fuera, geometria::Rumbo(lado * -1.0f));
  if (!peticion->aceptada) return;
  CentraVisorEnBichoSiSeguido(bicho);
  Entra(Estado::EnTransito);
  saliente = &bicho;
  ticks = 0;
  if (!bicho.TieneAnimacion(ANIM_SALIR_DE_TANKE)) return;
  bicho.PideAnimLibre(ANIM_SALIR_DE_TANKE);
  ticks = bicho.NumFramesAnim(ANIM_SALIR_DE_TANKE);
  tapa.Empieza(bicho, ANIM_SALIR_DE_TANKE);
}

void ComporEscotilla::Atiende() {
  const bool fuera = ticks <= 1 || --ticks == 0;
  if (Datos()) Datos()->animaciones.PonTapa(fuera ? 0 : tapa.Avanza());
  if (!fuera) return;
  Entra(Estado::Libre);
  if (!saliente) return;
  if (!(saliente->estado & Bicho::kFueraDeJuego)) saliente->QuitaAnimLibre();
  saliente->Mensaje(CodigoMensaje::FUERA_POR_ESCOTILLA);
}
