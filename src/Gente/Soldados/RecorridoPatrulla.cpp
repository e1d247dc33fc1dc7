#include "Gente/Soldados/RecorridoPatrulla.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Gente/Soldados/Marchas.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

namespace {

bool EnAgua(const Sector* sector) { return sector && sector->suelo >= TipoSuelo::Agua; }

}  // namespace

void RecorridoPatrulla::Lee(const ElementoNotacion* patrullaje) {
  const bool hay = patrullaje && !patrullaje->Tiene("NO_EXISTE");
  banco.Lee(hay ? patrullaje->GetHijo("RECPATRULLA") : nullptr, cursor);
}

void RecorridoPatrulla::PonRuta(const RutaPredefinida& ruta) {
  banco.PonRutaUnica(ruta, cursor);
  rutaUnica = true;
}

void RecorridoPatrulla::Serializa(FlujoMemoria& flujo) {
  banco.Serializa(flujo);
  banco.SerializaCursor(flujo, cursor, nullptr);
  SerializaIndice(flujo, estado, Estado::APosar, "a state of a patrol route");
  ::Serializa(flujo, regreso);
  flujo.Campos(rutaUnica, velocidad, modo, repeticiones, ticksPose);
  if (flujo.Desde(11)) {
    flujo.Campos(quieto, angulo);
    SerializaIndice(flujo, postura, Postura::BuscandoEnVentana, "a posture");
  }
  if (!cursor.ruta && estado != Estado::Parado) flujo.Falla("somebody patrols without a route");
}

void RecorridoPatrulla::Reanuda() {
  if (!regreso.sector) return SiguientePaso();
  VeA(regreso);
  estado = Estado::Volviendo;
}

// Whoever is called away again on his way back still has the route to go back to.
void RecorridoPatrulla::Pausa() {
  const Estado antes = std::exchange(estado, Estado::Parado);
  if (antes != Estado::Volviendo) regreso = bicho->GetLugar();
  if (antes != Estado::Volviendo && antes != Estado::Parado) {
    quieto = antes == Estado::Acabado || antes == Estado::Esperando;
    angulo = bicho->GetAngulo();
    postura = bicho->estadoLogico.Actual();
  }
  if (bicho->motor) bicho->motor->PonAviso(1);
  bicho->QuitaCacheAnimacion();
  bicho->QuitaAnimLibre();
  movimiento.Parar();
}

void RecorridoPatrulla::Actualiza() {
  if (estado == Estado::Parado || estado == Estado::Acabado || movimiento.EnMarcha()) return;
  const bool fallido = movimiento.GetEstado() == EstadoMovimiento::Fallido;
  if (estado == Estado::Andando && fallido) cursor.ruta->Invierte(cursor);
  if (estado == Estado::Volviendo && !fallido && (SeColoca() || EjecutaPaso())) return;
  if (estado == Estado::APosar && !fallido) {
    Posa();
    Ocupa(Estado::Posando);
    return;
  }
  if (estado == Estado::Posando) {
    if (--ticksPose > 0) return;
    if (--repeticiones > 0) return Posa();
  }
  SiguientePaso();
}

// There and back is the longest that a route can go on without coming to a stop that it has been at.
void RecorridoPatrulla::SiguientePaso() {
  bicho->QuitaAnimLibre();
  bicho->QuitaCacheAnimacion();
  if (bicho->motor) bicho->motor->PonAviso(1);
  for (size_t quedan = 2 * cursor.ruta->Puntos().size() + 1; quedan > 0; --quedan) {
    const AvanceRuta avance = cursor.ruta->Avanza(cursor);
    if (avance == AvanceRuta::Sale || avance == AvanceRuta::Parada) break;
    if (avance == AvanceRuta::IteracionesHechas) {
      if (!banco.SiguienteRuta(cursor) && rutaUnica) break;
      Ocupa(Estado::Ocupado);
      return;
    }
    if (avance == AvanceRuta::SaltaAlInicio)
      ++cursor.vueltas;
    else if (EjecutaPaso())
      return;
  }
  estado = Estado::Acabado;
  bicho->ActivaCacheAnimacion();
}

bool RecorridoPatrulla::EjecutaPaso() {
  const PuntoRuta* punto = cursor.ruta->GetPunto(cursor);
  return punto && std::visit([this](const auto& paso) { return Ejecuta(paso); }, punto->paso);
}

bool RecorridoPatrulla::Ocupa(Estado nuevo) {
  estado = nuevo;
  if (nuevo == Estado::Esperando || nuevo == Estado::Posando) {
    bicho->ActivaCacheAnimacion();
    if (bicho->motor) bicho->motor->PonAviso(0);
  }
  return true;
}

// Under water everybody goes like a diver.
bool RecorridoPatrulla::VaALaAjena() const {
  const Sector* aqui = bicho->GetSector();
  return ajena && !(aqui && aqui->suelo == TipoSuelo::Submarino);
}

Marcha RecorridoPatrulla::MarchaDeRuta() const {
  Marcha marcha = MarchaSoldado(velocidad, modo == rutina::Modo::Corriendo,
                                modo == rutina::Modo::Agachado ? Postura::Agachado : Postura::Normal);
  if (VaALaAjena()) {
    marcha.camino.movilidad = ajena->movilidad;
    marcha.camino.flags = ajena->flags;
  }
  return marcha;
}

bool RecorridoPatrulla::VeA(const PosicionMundo& lugar) {
  Marcha marcha = MarchaDeRuta();
  if (VaALaAjena()) return movimiento.IrAPos(lugar, marcha);
  const Sector* aqui = bicho->GetSector();
  if (EnAgua(aqui) && !EnAgua(lugar.sector)) return movimiento.SalirDelAguaA(lugar, marcha);
  if (aqui && !aqui->EsAgua() && lugar.sector && lugar.sector->suelo == TipoSuelo::Agua)
    return movimiento.IrNadandoYBucear(lugar, marcha);
  if (aqui && aqui->suelo == TipoSuelo::Submarino) {
    marcha.camino.movilidad = Movilidad::AlemanBuceando;
    marcha.camino.flags |= FL_USA_MODO_3D;
  }
  return movimiento.IrAPos(lugar, marcha);
}

bool RecorridoPatrulla::SeColoca() {
  if (!quieto) return false;
  if (geometria::Separacion(angulo, bicho->GetAngulo()) >= mates::DeGrados(5))
    movimiento.Girar(angulo);
  else if (postura != bicho->estadoLogico.Actual())
    movimiento.CambiarPostura(postura);
  else
    return false;
  return true;
}

bool RecorridoPatrulla::Ejecuta(const rutina::IrAPunto& paso) {
  constexpr float kYaEsta2 = 10;
  const PosicionMundo lugar = lugares::DondePisa(*bicho, paso.lugar);
  if (lugar.sector == bicho->GetSector() && LongitudCuadrada(lugar.punto - bicho->GetPosicion()) < kYaEsta2)
    return false;
  velocidad = paso.velocidad;
  modo = paso.modo;
  VeA(lugar);
  return Ocupa(Estado::Andando);
}

bool RecorridoPatrulla::Toma(Postura postura) {
  movimiento.CambiarPostura(postura);
  return Ocupa(Estado::Ocupado);
}

bool RecorridoPatrulla::Ejecuta(const rutina::Esperar& paso) {
  movimiento.EsperarTiempo(paso.tiempo);
  return Ocupa(Estado::Esperando);
}

bool RecorridoPatrulla::Ejecuta(const rutina::Encararse& paso) {
  if (geometria::Separacion(paso.angulo, bicho->GetAngulo()) < mates::DeGrados(5)) return false;
  movimiento.Girar(paso.angulo);
  return Ocupa(Estado::Ocupado);
}

bool RecorridoPatrulla::Ejecuta(const rutina::IrATransfer& paso) {
  if (!paso.enUso) return false;
  velocidad = paso.velocidad;
  modo = paso.modo;
  movimiento.UsarTransfer(*paso.enUso, MarchaDeRuta());
  return Ocupa(Estado::Andando);
}

// The event comes last: whoever listens to it may call him away.
bool RecorridoPatrulla::Ejecuta(const rutina::LanzarTrigger& paso) {
  Ocupa(Estado::Ocupado);
  LanzaEvento(paso.trigger);
  return true;
}

// The new route begins on the next tick, so that two that name each other can't hold this one up.
bool RecorridoPatrulla::Ejecuta(const rutina::EnlazarConRuta& paso) {
  banco.SeleccionaPorNombre(paso.ruta, cursor);
  return Ocupa(Estado::Ocupado);
}

// One man alone takes the first of the poses, as the leader of a patrol does.
bool RecorridoPatrulla::Ejecuta(const rutina::PoseCostumbrista& paso) {
  if (paso.poses.empty()) return false;
  const auto& pose = paso.poses.front();
  repeticiones = 1;
  velocidad = cursor.ruta->velocidad;
  modo = rutina::Modo::Andando;
  movimiento.IrAPosYGirar(lugares::DondePisa(*bicho, pose.lugar.sector ? pose.lugar : paso.lugar),
                          pose.angulo, MarchaDeRuta());
  return Ocupa(Estado::APosar);
}

bool RecorridoPatrulla::Ejecuta(const rutina::PoseRepetida& paso) {
  repeticiones = paso.repeticiones;
  Posa();
  return Ocupa(Estado::Posando);
}

// A habit's second animation has its share of the rounds.
void RecorridoPatrulla::Posa() {
  const PuntoRuta* punto = cursor.ruta->GetPunto(cursor);
  const auto* repetida = punto ? std::get_if<rutina::PoseRepetida>(&punto->paso) : nullptr;
  const auto* habito = punto ? std::get_if<rutina::PoseCostumbrista>(&punto->paso) : nullptr;
  int32_t animacion = repetida ? repetida->animacion : -1;
  if (habito && !habito->poses.empty()) {
    const auto& pose = habito->poses.front();
    const auto segundas = [&](int32_t vueltas) { return mates::AEntero(vueltas * pose.porcentajeAnim2); };
    animacion = segundas(cursor.vueltas + 1) > segundas(cursor.vueltas) ? pose.animacion2 : pose.animacion1;
  }
  if (!bicho->TieneAnimacion(animacion)) return;
  bicho->QuitaAnimLibre();
  bicho->PideAnimLibre(animacion);
  ticksPose = bicho->NumFramesAnim(animacion);
}
