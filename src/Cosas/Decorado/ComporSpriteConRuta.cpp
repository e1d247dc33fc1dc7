#include "Cosas/Decorado/ComporSpriteConRuta.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

static void Desplaza(Bicho& bicho, const Vector3& cuanto) {
  bicho.Coloca(bicho.GetEscenario(), {bicho.GetPosicion() + cuanto, bicho.GetSector()});
}

// On the way they stay in the sector where the ride began: now into the one that they stand over, of which
// their legs have to know, too.
static void Desembarca(Bicho& bicho) {
  const bool enCamino = bicho.motor && bicho.motor->GetEstado() == EstadoMotor::EnMarcha;
  if (bicho.motor) bicho.motor->Reanuda();
  constexpr float kRoce = 1;
  const Escenario* escenario = mundo->GetEscenario(bicho.GetEscenario());
  const Vector3 punto = bicho.GetPosicion();
  if (Sector* sector = escenario ? escenario->GetSectorBajoPunto(punto + Vector3{0, 0, kRoce}) : nullptr)
    bicho.MueveA({punto, sector}, bicho.GetAngulo(), false);
  // Being set down counts as having arrived: whoever was on his way has to ask for it anew from here.
  if (MotorPeaton* const peaton = enCamino ? PeatonDe(bicho) : nullptr) peaton->ParaEnSeco();
}

bool ComporSpriteConRuta::Lee(const ElementoNotacion& d) {
  conRuta = d.GetBool("CON_RUTA", true);
  petaBichos = d.GetBool("PETA_BICHOS_ENCIMA_AL_MOVERSE");
  eventoInicio = EventoDe(d.GetCadena("FLI_EVENTO"));
  if (conRuta) {
    posIni = d.GetVector3("POSINI");
    posFin = d.GetVector3("POSEND");
    if (const float largo = Distancia(posIni, posFin); largo > 0)
      paso = (posFin - posIni) * (d.GetReal("VELOCIDAD") / largo);
  }
  zonaMovible = d.GetCadena("ZONA_MOVIBLE");
  altura = d.GetReal("ALTURA");
  vertices = d.GetPoligono();
  animacion = d.GetCadena("ANI");
  return true;
}

void ComporSpriteConRuta::IniciarEnMundo() {
  SuscribeBichoAEvento(eventoInicio, *dueno);
  if (conRuta && paso == Vector3())
    Informa(Gravedad::Aviso, "entity %s: without VELOCIDAD, or with POSINI at its POSEND, it never sets off",
            dueno->token.c_str());
  const Escenario* escenario = mundo->GetEscenario(dueno->GetEscenario());
  AvisaSiFalta(escenario && escenario->IndiceZona(zonaMovible) >= 0, "ZONA_MOVIBLE", "zone", zonaMovible);
}

void ComporSpriteConRuta::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo == CodigoMensaje::ENCENDER ||
      (codigo == CodigoMensaje::EVENTO_MISION && parametro.Evento() == eventoInicio))
    Arranca();
}

void ComporSpriteConRuta::Arranca() {
  if (moviendose) return;  // its riders are on the way, too, and would go as much too far
  mundo->RegistraBicho(*dueno, EJEC);
  if (conRuta) dueno->Coloca(dueno->GetEscenario(), {posIni, dueno->GetSector()});
  sprite = std::make_unique<SpriteEscena>();
  if (sprite->CreaPoligono(dueno->GetEscenario(), vertices, altura, animacion, kSolido))
    sprite->PonPosicionYAngulo(dueno->GetPosicion(), dueno->GetAngulo());
  else
    sprite.reset();

  pasajeros.clear();
  const Escenario* escenario = mundo->GetEscenario(dueno->GetEscenario());
  const int zona = escenario ? escenario->IndiceZona(zonaMovible) : -1;
  for (Bicho* otro : mundo->Bichos()) {
    const Sector* sector = otro->GetSector();
    if (otro == dueno || !sector || sector->escenario != escenario || !sector->EnZona(zona)) continue;
    if (petaBichos)
      otro->SetVisible(false);
    else
      pasajeros.emplace_back(otro);
  }
  moviendose = conRuta && paso != Vector3();  // else it would never arrive, and hold its riders for good
}

void ComporSpriteConRuta::Actualizar() {
  if (moviendose) {
    const Vector3 falta = posFin - dueno->GetPosicion();
    moviendose = LongitudCuadrada(falta - paso) <= LongitudCuadrada(falta);
    const Vector3 avance = moviendose ? paso : falta;
    dueno->Coloca(dueno->GetEscenario(),
                  {moviendose ? dueno->GetPosicion() + paso : posFin, dueno->GetSector()});
    for (const Ref<Bicho>& pasajero : pasajeros) {
      if (!pasajero) continue;
      Desplaza(*pasajero, avance);
      if (!moviendose)
        Desembarca(*pasajero);
      else if (pasajero->motor)
        pasajero->motor->Pausa();  // whoever is sent off goes when it has arrived
    }
  }
  if (sprite) sprite->PonPosicion(dueno->GetPosicion());
}

void ComporSpriteConRuta::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(moviendose, conRuta, petaBichos, eventoInicio, posIni, posFin, paso, altura);
  for (std::string* texto : {&zonaMovible, &animacion}) flujo.Cadena(*texto);
  lugares::Serializa(flujo, pasajeros);
  flujo.Puntos(vertices);
  SerializaSprite(flujo, sprite);
}
