#include "Cosas/Vehiculos/ComporVehiculo.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Base/utils/SerializaPartes.h"
#include "Cosas/Vehiculos/Maniobra.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Trucos.h"

bool ComporVehiculo::LeerDefinicion(const ElementoNotacion& d) {
  if (!Comportamiento::LeerDefinicion(d)) return false;
  const auto falla = [this](const char* clave) {
    Informa(Gravedad::Error, "a vehicle's %s is missing or doesn't read", clave);
    Desactivar();
    return vivo = false;
  };
  if (Anda() && !d.Tiene("VEL")) return falla("VEL");
  for (const char* clave : {"GESTOR_ESTADOS", "GESTOR_ANIMACIONES", "GESTOR_PASAJEROS"})
    if (!d.Tiene(clave)) return falla(clave);
  peticion = {.espera = d.GetEntero("TICKS_PETICION_LARGA_A_CORTA")};
  railes = d.GetEntero("RAILES") != 0;
  comienzaArrancado = d.GetBool("COMIENZAARRANCADO");
  descriptor.estropeado = d.GetBool("ESTROPEADO");
  if (const ElementoNotacion* vel = d.GetHijo("VEL")) {
    velocidades = {vel->GetReal("NORMAL"), vel->GetReal("RAPIDA"), vel->GetReal("SUPER_RAPIDA")};
    giroTeclado = mates::DeGrados(vel->GetReal("GIRO"));
  }

  receptor = ReceptorImpactos::Crea(d.GetCadena("TIPO_RECEPCION_IMPACTO"));
  if (!receptor) return falla("TIPO_RECEPCION_IMPACTO");
  if (const ElementoNotacion* impactos = d.GetHijo("RECEPTOR_IMPACTOS")) receptor->LeerDefinicion(*impactos);
  if (!estados.LeerDefinicion(*d.GetHijo("GESTOR_ESTADOS"))) return falla("GESTOR_ESTADOS");
  if (!Animaciones().LeerDefinicion(*d.GetHijo("GESTOR_ANIMACIONES"))) return falla("GESTOR_ANIMACIONES");
  if (!pasajeros.LeerDefinicion(*d.GetHijo("GESTOR_PASAJEROS"))) return falla("GESTOR_PASAJEROS");
  return vivo = true;
}

void ComporVehiculo::Enlaza() {
  dueno->datosTipo = &descriptor;
  receptor->AsignarDueno(*dueno);
  estados.AsignaDueno(*dueno);
  Animaciones().PonDueno(dueno, estados);
  pasajeros.AsignaDueno(dueno, Animaciones(), estados);
}

bool ComporVehiculo::AsignarDueno(Bicho& bicho) {
  if (!bicho.habitaculo) {
    Informa(Gravedad::Error, "entity %s: a vehicle needs a HABITACULO", bicho.token.c_str());
    return false;
  }
  if (!receptor || !Comportamiento::AsignarDueno(bicho)) return false;
  bicho.tipo = TipoBicho::VEHICULO;
  Enlaza();
  if (Animaciones().BuscaNodos()) return true;
  QuitarDueno();
  return false;
}

void ComporVehiculo::QuitarDueno() {
  if (!dueno) return;
  estados.QuitaDueno();
  dueno->tipo = TipoBicho::NULO;
  dueno->datosTipo = nullptr;
  Comportamiento::QuitarDueno();
}

void ComporVehiculo::IniciarEnMundo() {
  if (comienzaArrancado) estados.SetEstado(ST_ARRANCANDO);
}

void ComporVehiculo::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!Inicializado()) return;
  if (!dueno || !dueno->habitaculo) return flujo.Falla("a vehicle without a cabin");
  flujo.Campos(velocidades[0], velocidades[1], velocidades[2], giroTeclado, railes, vivo,
               descriptor.estropeado);
  flujo.Campos(marchaAtras, atrasEnPausa, peticion.espera, peticion.ticks, peticion.pendiente,
               peticion.aNormal);
  SerializaIndice(flujo, nivel, 2, "a level of speed");
  SerializaIndice(flujo, estadoEnPausa, ST_PINCHADO, "a state of an engine");
  flujo.Campos(descriptor.tipo, descriptor.enMovimiento, descriptor.conTeclado, descriptor.apuntando,
               descriptor.pivote);
  Animaciones().Serializa(flujo);
  pasajeros.Serializa(flujo);
  estados.Serializa(flujo);
  ReceptorImpactos::Serializa(flujo, receptor, *dueno);
  if (!receptor) return flujo.Falla("a vehicle that takes no hits");
  if (!flujo.Guarda()) Enlaza();
  dibujo.Serializa(flujo);
  if (flujo.Desde(8)) SerializaCada(flujo, maniobra, [&flujo](auto& punto) { ::Serializa(flujo, punto); });
}

// --- The tick ---

void ComporVehiculo::Actualizar() {
  if (vivo) {
    if (!maniobra.empty() && dueno->motor) SigueManiobra();
    if (Anda() && !railes && dueno->motor) SigueAlMotor();
    ActualizaPropio();
  }
  pasajeros.Actualiza();  // also of a wreck, which those who died in it still fall out of
  if (vivo) {
    Animaciones().Actualiza(nivel);
    pasajeros.Centra();
    estados.Actualiza();
    if (peticion.pendiente && (peticion.ticks <= 1 || --peticion.ticks == 0)) {
      peticion.pendiente = false;
      if (estados.GetEstado() != ST_APAGANDO)
        estados.SetEstado(peticion.aNormal ? ST_MOVIENDOSE : ST_MOVIENDOSE_RAPIDO);
    }
    dibujo.Actualiza(*dueno, EstaEnReposo());
  } else {
    ActualizaRestos();
  }
  descriptor.enMovimiento = dueno->motor && std::abs(dueno->motor->GetVelocidad()) > 0.5f;
}

bool ComporVehiculo::Parado() const { return dueno->motor->GetFactorVelocidad() == 0; }

bool ComporVehiculo::EstaEnReposo() {
  return Animaciones().EstaEnReposo() && pasajeros.SinMovimientos() && estados.EstaParadoORalenti();
}

void ComporVehiculo::SigueAlMotor() {
  const bool conConductor = dueno->habitaculo->GetConductor();
  if (Parado()) {
    if (!estados.EnMarcha()) return;
    if (conConductor) {
      estados.SetEstado(ST_RALENTI);
      peticion.pendiente = false;
    }
    if (std::exchange(marchaAtras, false)) AnimaConductor(false);
  } else if (const bool atras = dueno->motor->GetFactorVelocidad() < 0;
             atras != marchaAtras && (conConductor || estados.EnMarcha())) {
    marchaAtras = atras;
    if (atras || estados.EnMarcha()) AnimaConductor(atras);
  }
}

void ComporVehiculo::AnimaConductor(bool atras, float ritmo) const {
  const Habitaculo& cabina = *dueno->habitaculo;
  if (const PasajeroHabitaculo* conductor = cabina.GetConductor();
      conductor && conductor->bicho && conductor->plaza->pintable)
    conductor->bicho->PideAnimLibre(cabina.animConducir[atras ? Habitaculo::kAtras : Habitaculo::kAdelante],
                                    -1, ritmo);
}

// --- Messages ---

void ComporVehiculo::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  if (const auto* salida = parametro.Como<const SalidaPasajero>()) return pasajeros.AlSalirPasajero(*salida);
  if (const auto* salida = parametro.Como<const SalidaUrgente>()) return pasajeros.AcabaSalida(salida->bicho);
  if (!vivo) return;
  switch (codigo) {
    case IMPACTO:
      if (const auto* golpe = parametro.Como<const Golpe>()) RecibeImpacto(*golpe);
      break;
    case REPARADO: descriptor.estropeado = false; break;
    case PASAJERO_ENTRA:
    case PASAJERO_INICIAL:  // whoever comes out of a saved game is in his place already, and at his pose
      if (const auto* entrada = parametro.Como<const EntradaPasajero>()) pasajeros.AlEntrarPasajero(*entrada);
      break;
    case CONDUCTOR_BAJA:
      if (const auto* quien = parametro.Como<const PasajeroHabitaculo>();
          quien && quien->plaza->conConductor && estados.GetEstado() != ST_INACTIVO)
        estados.SetEstado(ST_APAGANDO);
      break;
    case EMPIEZA_CONTROL_TECLADO:
      descriptor.conTeclado = true;
      if (dueno->motor)
        dueno->motor->ActivaControlDirecto({giroTeclado, velocidades[0], velocidades[1], velocidades[2]});
      break;
    case TERMINA_CONTROL_TECLADO:
      descriptor.conTeclado = false;
      if (dueno->motor) dueno->motor->DesactivaControlDirecto();
      break;
    default:
      if (!descriptor.estropeado && dueno->motor) Conduce(codigo, parametro);
  }
}

void ComporVehiculo::Conduce(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  if (const auto* destino = parametro.Como<const DestinoVehiculo>()) {
    if (Obedece()) ConduceAPunto(*destino);
  } else if (const auto* teclas = parametro.Como<const TeclasVehiculo>()) {
    if (!Obedece() || Controles(*teclas) == 0) return;
    maniobra.clear();
    ConduceSegunTeclado(*teclas);
  } else if (codigo == DEJA_DE_CONDUCIR) {
    maniobra.clear();
    if (estados.EnMarcha()) DejaDeConducir();
  } else if (codigo == ESTADO_MARCHA) {
    SigueRuta(static_cast<MarchaRuta>(parametro.Numero()));
  } else if (const Bicho* quien = parametro.Como<Bicho>(); quien && codigo == CONDUCTOR_ASIGNADO) {
    if (!dueno->fantasma && dueno->habitaculo->PuedeConducirlo(*quien)) estados.SetEstado(ST_ARRANCANDO);
  }
}

bool ComporVehiculo::CaeDentro(const Vector3& punto) const {
  return dueno->forma &&
         PuntoDentroDeForma(EnPlanta(punto), *dueno->forma, {dueno->GetPosicion(), dueno->GetAngulo()});
}

bool ComporVehiculo::Obedece() const {
  return pasajeros.SinMovimientos() && estados.GetEstado() != ST_APAGANDO;
}

void ComporVehiculo::ConduceAPunto(const DestinoVehiculo& destino) {
  nivel = std::clamp(destino.nivel, 0, 2);
  maniobra = PlaneaManiobra(*dueno, destino.lugar, velocidades[static_cast<size_t>(nivel)]);
  VeAlPrimero();
  estados.SetEstado(nivel == 0 ? ST_MOVIENDOSE : ST_MOVIENDOSE_RAPIDO);
}

void ComporVehiculo::VeAlPrimero() {
  if (!maniobra.empty())
    dueno->motor->IrConVelocidad(maniobra.front(), velocidades[static_cast<size_t>(nivel)]);
}

// A motor may also have come to its end because somebody has stopped it, or put it elsewhere.
void ComporVehiculo::SigueManiobra() {
  constexpr float kAlli = 55;  // tanks take a point for reached from 50 away
  const EstadoMotor estado = dueno->motor->GetEstado();
  if (estado == EstadoMotor::EnMarcha) return;
  const Vector3 falta = maniobra.front().punto - dueno->GetPosicion();
  const bool alli = LongitudCuadrada(EnPlanta(falta)) < kAlli * kAlli;
  if (estado != EstadoMotor::Hecho || !(alli || SePasa()) || !dueno->habitaculo->GetConductor())
    return maniobra.clear();
  if (alli || maniobra.size() > 1) maniobra.erase(maniobra.begin());
  VeAlPrimero();
}

void ComporVehiculo::DejaDeConducir() {
  nivel = 0;
  marchaAtras = false;
  dueno->motor->Para();
  if (dueno->habitaculo->GetConductor()) SigueRuta(MarchaRuta::Parada);
}

void ComporVehiculo::SigueRuta(MarchaRuta marcha) {
  switch (marcha) {
    case MarchaRuta::Normal: return estados.SetEstado(ST_MOVIENDOSE);
    case MarchaRuta::Rapida: return estados.SetEstado(ST_MOVIENDOSE_RAPIDO);
    case MarchaRuta::MuyRapida: return;  // it goes on sounding as it did
    case MarchaRuta::Pausa:
      estadoEnPausa = estados.GetEstado();
      atrasEnPausa = dueno->motor->GetFactorVelocidad() < 0;
      [[fallthrough]];
    case MarchaRuta::Parada: estados.SetEstado(ST_RALENTI); return AnimaConductor(false);
    case MarchaRuta::Reanuda: estados.SetEstado(estadoEnPausa); return AnimaConductor(atrasEnPausa);
  }
}

// --- The keys ---

uint32_t ComporVehiculo::Controles(const TeclasVehiculo& t) {
  const auto si = [](bool tecla, uint32_t control) { return tecla ? control : 0; };
  return si(t.izquierda, Motor::kIzquierda) | si(t.derecha, Motor::kDerecha) | si(t.avanza, Motor::kAvanza) |
         si(t.retrocede, Motor::kRetrocede);
}

void ComporVehiculo::ConduceSegunTeclado(const TeclasVehiculo& teclas) {
  nivel = teclas.rapido ? 1 : teclas.muyRapido ? 2 : 0;
  if (teclas.avanza != teclas.retrocede) PideMarcha(teclas);
  AplicaTeclas(teclas);
}

void ComporVehiculo::AplicaTeclas(const TeclasVehiculo& teclas) {
  constexpr std::array<uint32_t, 3> kMarchas{0, Motor::kCorrer, Motor::kExtra};
  dueno->motor->AplicaControles(Controles(teclas) | kMarchas[static_cast<size_t>(nivel)]);
}

void ComporVehiculo::PideMarcha(const TeclasVehiculo& teclas) {
  peticion.ticks = peticion.espera;
  peticion.pendiente = !peticion.pendiente;
  if (peticion.pendiente)
    AnotaReduccion(teclas);
  else
    estados.SetEstado(EstadoDeNivel());
}

void ComporVehiculo::PideMarchaEnseguida(const TeclasVehiculo& teclas) {
  if (!estados.EnMarcha()) marchaAtras = teclas.avanza;  // wrong on purpose: the next tick poses the driver
  if (peticion.pendiente) return;
  peticion.ticks = peticion.espera;
  peticion.pendiente = AnotaReduccion(teclas);
  if (!peticion.pendiente) estados.SetEstado(EstadoDeNivel());
}

bool ComporVehiculo::AnotaReduccion(const TeclasVehiculo& teclas) {
  const bool deSegunda = !teclas.rapido && estados.GetEstado() == ST_MOVIENDOSE_RAPIDO;
  if (!deSegunda && (teclas.muyRapido || estados.GetEstado() != ST_MOVIENDOSE_SUPER_RAPIDO)) return false;
  peticion.aNormal = deSegunda;
  return true;
}

// --- Hits ---

void ComporVehiculo::RecibeImpacto(const Golpe& golpe) {
  if (trucos.HayInvulnerables() && dueno->GetBando() == Bando::Aliado &&
      dueno->habitaculo->NumPasajerosAliados() > 0)
    return;
  receptor->RecibirImpacto(golpe);
  if (vivo && receptor->EstaDestruido()) Destruye();
}

void ComporVehiculo::Destruye() {
  vivo = descriptor.conTeclado = descriptor.apuntando = false;
  dueno->habitaculo->MarcaEnUso();
  dueno->habitaculo->SetAdmite(false);
  dueno->estado |= Bicho::kMuerto;
  dueno->SetVisibleEnVisoresSinRegistro(false);
  Animaciones().Explota();
  if (dueno->motor) dueno->motor->Desactiva();
  estados.SetEstado(EstadoDeRestos());
}
