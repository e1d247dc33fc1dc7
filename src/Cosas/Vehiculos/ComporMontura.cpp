#include "Cosas/Vehiculos/ComporMontura.h"

#include <cmath>
#include <string>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Cosas/Vehiculos/ComporVehiculo.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Mundo.h"
#include "Mundo/Trucos.h"

bool ComporMontura::LeeGestorAnim(const ElementoNotacion& definicion) {
  const std::string tipo = definicion.GetCadena("TIPO", "DESCONOCIDO");
  if (tipo != "ELEFANTE" && tipo != "CABALLO") return false;
  for (const TipoSonido sonido : {TipoSonido::ELF1, TipoSonido::ELF2, TipoSonido::ELF3})
    PrecargaSonidoFisico(sonido);
  return true;
}

bool ComporMontura::LeerDefinicion(const ElementoNotacion& d) {
  if (!Comportamiento::LeerDefinicion(d)) return false;
  const auto falla = [this](const char* clave) {
    Informa(Gravedad::Error, "a mount's %s is missing or doesn't read", clave);
    Desactivar();
    return activo = false;
  };
  for (const char* clave : {"VEL", "GESTOR_ANIMACIONES", "GESTOR_PASAJEROS"})
    if (!d.Tiene(clave)) return falla(clave);
  const ElementoNotacion& vel = *d.GetHijo("VEL");
  velMarchaAtras = vel.GetReal("MARCHA_ATRAS");
  velNormal = vel.GetReal("NORMAL");
  giro = mates::DeGrados(vel.GetReal("GIRO"));
  receptor = ReceptorImpactos::Crea(d.GetCadena("TIPO_RECEPCION_IMPACTO"));
  if (!receptor) return falla("TIPO_RECEPCION_IMPACTO");
  if (const ElementoNotacion* impactos = d.GetHijo("RECEPTOR_IMPACTOS")) receptor->LeerDefinicion(*impactos);
  if (!LeeGestorAnim(*d.GetHijo("GESTOR_ANIMACIONES"))) return falla("GESTOR_ANIMACIONES");
  pasajeros.LeerDefinicion(*d.GetHijo("GESTOR_PASAJEROS"));
  return activo = true;
}

bool ComporMontura::AsignarDueno(Bicho& bicho) {
  if (!receptor || !pasajeros.AsignarDueno(bicho) || !Comportamiento::AsignarDueno(bicho)) return false;
  bicho.tipo = TipoBicho::ANIMAL;
  bicho.datosTipo = &datos;
  bicho.marcas |= datos.tipoMontura == TipoMontura::Elefante ? kMarcaElefante : kMarcaCaballo;
  receptor->AsignarDueno(bicho);
  return true;
}

void ComporMontura::QuitarDueno() {
  if (!dueno) return;
  dueno->tipo = TipoBicho::NULO;
  dueno->datosTipo = nullptr;
  pasajeros.QuitarDueno();
  Comportamiento::QuitarDueno();
}

void ComporMontura::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!Inicializado()) return;
  if (!dueno || !dueno->habitaculo) return flujo.Falla("a mount without a cabin");
  flujo.Etiqueta("ELEF");
  flujo.Campos(velMarchaAtras, velNormal, giro, datos.conTeclado, datos.enMovimiento, activo, ocupado,
               frenando);
  pasajeros.Serializa(flujo, dueno);
  ReceptorImpactos::Serializa(flujo, receptor, *dueno);
  if (!receptor) flujo.Falla("a mount that takes no hits");
  dueno->datosTipo = &datos;
}

// People walk round it, whatever the mission says of its sets.
void ComporMontura::IniciarEnMundo() { mundo->RegistraBicho(*dueno, ESQU); }

// --- The tick ---

void ComporMontura::Actualizar() {
  if (activo && dueno->motor) {
    Anima();
    if (dueno->motor->EnMovimientoLibre())
      ocupado = true;
    else if (ocupado && !frenando)
      std::swap(ocupado, frenando);
    datos.enMovimiento = std::abs(dueno->motor->GetVelocidad()) > 0.5f;
  }
  pasajeros.ColocarPasajeros();  // also of a dead one, which its riders still fall off
  for (const PasajeroHabitaculo* jinete : dueno->habitaculo->Pasajeros())
    LlevaA(*jinete->bicho, *dueno, dueno->GetPosicion(), dueno->GetAngulo());
  dueno->SetVisibleEnVisoresSinRegistro(false);
}

void ComporMontura::PideAvance(AvanceAnimal avance) const {
  if (!dueno->animador) return;
  dueno->animador->PideGiroAnimal(GiroAnimal::Ninguno, 0);
  dueno->animador->PideAvanceAnimal(avance);
}

void ComporMontura::PideQuieto(QuietoAnimal quieto) const {
  PideAvance(AvanceAnimal::Ninguno);
  if (dueno->animador) dueno->animador->PideQuietoAnimal(quieto);
}

void ComporMontura::Destella(bool si) const {
  if (si)
    dueno->Destella();
  else
    dueno->QuitaResaltado(Bicho::kResalteDestello);
}

void ComporMontura::SeMueve() {
  frenando = false;
  Destella(false);
}

bool ComporMontura::HaFrenado(float velocidad) {
  return std::abs(dueno->motor->GetVelocidad()) <= velocidad && std::exchange(frenando, false);
}

// --- Messages ---

void ComporMontura::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (!activo && codigo != CodigoMensaje::PASAJERO_SALE) return;
  if (pasajeros.ProcesarMensaje(codigo, parametro)) {
    if (codigo == CodigoMensaje::PASAJERO_SALE && activo && !dueno->habitaculo->GetConductor())
      for (const CodigoMensaje suelta :  // a rider who was killed hasn't let go of the reins
           {CodigoMensaje::DEJA_DE_CONDUCIR, CodigoMensaje::TERMINA_CONTROL_TECLADO})
        dueno->Mensaje(suelta);
    return;
  }
  if (const auto* golpe = parametro.Como<const Golpe>(); golpe && codigo == CodigoMensaje::IMPACTO)
    return RecibeImpacto(*golpe);
  if (!dueno->motor) return;
  if (const auto* teclas = parametro.Como<const TeclasVehiculo>()) {
    if (pasajeros.EstaVacio()) ConduceSegunTeclado(*teclas);
  } else if (codigo == CodigoMensaje::EMPIEZA_CONTROL_TECLADO) {
    datos.conTeclado = true;
    dueno->motor->ActivaControlDirecto({giro, velNormal, velNormal, velNormal, velMarchaAtras});
  } else if (codigo == CodigoMensaje::TERMINA_CONTROL_TECLADO) {
    datos.conTeclado = false;
    dueno->motor->DesactivaControlDirecto();
  }
}

void ComporMontura::RecibeImpacto(const Golpe& golpe) {
  if (trucos.HayInvulnerables() && dueno->GetBando() == Bando::Aliado &&
      dueno->habitaculo->NumPasajerosAliados() > 0)
    return;
  receptor->RecibirImpacto(golpe);
  if (!activo || !receptor->EstaDestruido()) return;
  activo = ocupado = datos.conTeclado = datos.enMovimiento = false;
  dueno->habitaculo->MarcaEnUso();
  dueno->habitaculo->SetAdmite(false);
  dueno->estado |= Bicho::kMuerto;
  if (dueno->motor) dueno->motor->Desactiva();
  mundo->DesregistraBicho(*dueno, SELE | VISI);
  dueno->SetBando(Bando::Neutral);
}

// --- The elephant ---

void ComporElefante::IniciarEnMundo() {
  ComporMontura::IniciarEnMundo();
  Destella(true);
}

void ComporElefante::Serializa(FlujoMemoria& flujo) {
  ComporMontura::Serializa(flujo);
  if (Inicializado()) flujo.Campos(destelloPendiente, bajado, alturaColision);
}

void ComporElefante::AjustaAltura() {
  constexpr float kCalado = 90, kAlturaEnAgua = 40;
  if (Nada()) dueno->FijaPosicionAnim(dueno->GetPosicion() - Vector3{0, 0, kCalado});
  if (std::exchange(bajado, Nada()) == Nada()) return;
  if (!bajado) dueno->LiberaPosicionAnim();
  if (dueno->forma)
    alturaColision = std::exchange(dueno->forma->altura, bajado ? kAlturaEnAgua : alturaColision);
}

void ComporElefante::Avanza(AvanceAnimal enTierra) {
  using enum AvanceAnimal;
  PideAvance(!Nada()                  ? enTierra
             : enTierra == Retroceder ? NadarHaciaAtras
             : enTierra == Andar1     ? Nadar1
             : enTierra == Andar2     ? Nadar2
                                      : Nadar3);
  Destella(false);
}

void ComporElefante::Reposa() { PideQuieto(Nada() ? QuietoAnimal::EnAgua : QuietoAnimal::DePie); }

void ComporElefante::Anima() {
  AjustaAltura();
  if (HaFrenado(0.5f)) {
    Reposa();
    if (pasajeros.EstaVacio()) Destella(true);
  }
  if (const Punto2 velocidad = dueno->motor->GetVectorVelocidad(); !datos.conTeclado) {
    const bool adelante = ProductoEscalar(velocidad, geometria::Direccion(dueno->GetAngulo())) >= 0;
    if (LongitudCuadrada(velocidad) > 0.0001f)
      Avanza(adelante ? AvanceAnimal::Andar1 : AvanceAnimal::Retroceder);
    else
      Reposa();
  }
  if (pasajeros.EstaVacio() && std::exchange(destelloPendiente, false)) Destella(true);
}

void ComporElefante::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  ComporMontura::ProcesarMensaje(codigo, parametro);
  if (!activo) return;
  if (codigo == PASAJERO_ENTRA || codigo == PASAJERO_INICIAL || codigo == PASAJERO_SALE) {
    destelloPendiente = true;
    Destella(false);
  } else if (const auto* destino = parametro.Como<const DestinoVehiculo>(); destino && dueno->motor) {
    ConduceAPunto(destino->lugar);
  } else if (codigo == DEJA_DE_CONDUCIR && dueno->motor) {
    dueno->motor->Para();
    if (const PasajeroHabitaculo* jinete = dueno->habitaculo->GetConductor();
        jinete && jinete->plaza->pintable)
      jinete->bicho->PideAnimLibre(dueno->habitaculo->animConducir[Habitaculo::kAdelante]);
  }
}

void ComporElefante::ConduceAPunto(const PosicionMundo& lugar) {
  Motor& motor = *dueno->motor;
  if (pasajeros.EstaVacio()) motor.IrConVelocidad(lugar, 2);
  if (motor.GetFactorVelocidad() == 0) return;
  SeMueve();
  Avanza(motor.GetFactorVelocidad() < 0                 ? AvanceAnimal::Retroceder
         : static_cast<int32_t>(motor.GetAngulo()) >= 0 ? AvanceAnimal::Andar2
                                                        : AvanceAnimal::Andar3);
}

// It doesn't turn on the spot.
void ComporElefante::ConduceSegunTeclado(const TeclasVehiculo& pulsadas) {
  using enum AvanceAnimal;
  TeclasVehiculo t = pulsadas;
  if (!t.avanza && !t.retrocede) return;
  if (t.izquierda && t.derecha) t.izquierda = t.derecha = false;
  if (t.avanza != t.retrocede || t.izquierda || t.derecha) {
    SeMueve();
    Avanza(!t.avanza ? Retroceder : t.izquierda ? Andar2 : t.derecha ? Andar3 : Andar1);
  }
  dueno->motor->AplicaControles(ComporVehiculo::Controles(t));
}

// --- The horse ---

void ComporCaballo::Anima() {
  if (!HaFrenado(0.1f)) return;
  PideQuieto(QuietoAnimal::DePie);
  Destella(true);
}

// It backs only straight.
void ComporCaballo::ConduceSegunTeclado(const TeclasVehiculo& pulsadas) {
  using enum AvanceAnimal;
  TeclasVehiculo t = pulsadas;
  if (t.avanza != t.retrocede || t.izquierda != t.derecha) {
    if (t.retrocede) t.izquierda = t.derecha = false;
    ocupado = true;
    SeMueve();
    if (t.avanza || t.retrocede)
      PideAvance(!t.avanza ? Retroceder : t.izquierda ? Correr2 : t.derecha ? Correr3 : Correr1);
    else if (dueno->animador)
      dueno->animador->PideGiroAnimal(t.izquierda ? GiroAnimal::Andando1 : GiroAnimal::Andando2,
                                      mates::DeGrados(22));
  }
  if (const uint32_t controles = ComporVehiculo::Controles(t)) dueno->motor->AplicaControles(controles);
}
