// Where an entity is, and the things it uses there.
#include <algorithm>
#include <utility>

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Volumen.h"

void Bicho::Coloca(int32_t e, const PosicionMundo& donde) {
  lugar = donde;
  estado |= kMovido;
  if (e != escenario) {
    escenario = e;
    if (enMundo && bando == Bando::Aliado) mundo->Reglas().puntuacion.MarcaEscenarioVisitado(e);
    if (animador) animador->CambiaEscenario(escenario, lugar.sector);
    for (SpriteEscena* plano : {sprite.get(), siluetaBitmap.get()})
      if (plano) plano->PonPosicion(lugar.punto, escenario);
  } else if (animador) {
    animador->CompruebaEscenario(lugar.sector);
  }
}

void Bicho::PonPosicion(const PosicionMundo& donde, Angulo a) {
  angulo = a;
  Coloca(donde.sector ? donde.sector->escenario->indice : -1, donde);
}

bool Bicho::MueveA(const PosicionMundo& donde, Angulo a, bool valida) {
  const Vector3 antes = lugar.punto;
  if (motor) {
    if (!motor->SituaEn(donde, a, valida)) return false;
  } else {
    PonPosicion({donde.punto, donde.sector ? donde.sector : lugar.sector}, a);
  }
  if (lugar.punto != antes) DejaAberturas();
  if (comportamiento) comportamiento->Teletransportado();
  return true;
}

void Bicho::DejaAberturas() {
  const bool enVentana = estadoLogico.EnVentana();
  for (Bicho* ventana : {GetObjetoUsado(Uso::Ventana), enVentana ? estadoLogico.Objeto() : nullptr}) {
    if (Transfer* suya = GetTransferDeBicho(ventana)) suya->Libera(this);
    if (ventana) DesactivaDummyBicho(*this);
  }
  if (enVentana) estadoLogico.CambiaEstado(Postura::Normal);
  for (Uso uso : {Uso::Ventana, Uso::Puerta, Uso::Escala, Uso::AccesoEscala}) DejaObjeto(uso);
}

void Bicho::SubeA(Bicho& vehiculo) {
  lugar.sector = nullptr;
  pendiente.reset();
  SetTransporte(&vehiculo);
}

bool Bicho::SituaEnSuelo() {
  Escenario* e = mundo->GetEscenario(escenario);
  if (!e) return false;
  lugar.sector = e->GetSectorBajoPunto(lugar.punto);
  if (lugar.sector) return true;
  lugar.sector = e->GetSectorSobrePunto(lugar.punto);
  if (!lugar.sector) {
    lugar.sector = e->GetSector(0);
    const Vector3& centro = lugar.sector->centro;
    lugar.punto = {centro.x, centro.y, lugar.sector->GetAltura({centro.x, centro.y})};
    estado |= kMovido;
  }
  return false;
}

bool Bicho::EstaAlAlcanceDeManejo(const Bicho& otro) {
  constexpr Escalones kCualquiera{100, 100};
  if (!forma || forma->Tipo() != TipoForma::Cilindro || !otro.forma || escenario != otro.escenario ||
      !lugar.sector)
    return false;
  const float lejos = DistanciaCuadradaDesdeCilindro(static_cast<const FormaCilindro&>(*forma), lugar.punto,
                                                     *otro.forma, {otro.lugar.punto, otro.angulo});
  if (lejos > radioManejo * radioManejo) return false;
  Vector3 hasta = otro.lugar.punto;
  if (otro.estadoFisico == EstadoFisico::Buceando && otro.lugar.sector)
    hasta = otro.lugar.sector->EnSuelo(EnPlanta(hasta));  // a diver floats above it
  const PasoRecto paso = Escenario::PasoRectoPosibleEsquivando(
      lugar.punto, hasta, lugar.sector, kCualquiera,
      [](const Sector& sector) { return sector.Es(Sector::kTransitable); }, this);
  if (paso.libre || paso.obstaculo.GetBicho() == &otro) return true;
  // Nobody stands between him and a vehicle that he touches, though he may on the way to its middle.
  return lejos == 0 && otro.motor && otro.motor->Solido() && paso.obstaculo.GetBicho();
}

void Bicho::EntraEnSector() {
  if (lugar.sector) ++lugar.sector->ocupantes;
}

void Bicho::SaleDeSector() {
  if (lugar.sector && lugar.sector->ocupantes > 0) --lugar.sector->ocupantes;
}

void Bicho::ActualizaZonaSeleccion() {
  if (!zonaSeleccion) return;
  const PasajeroHabitaculo* pasajero = usaHabitaculo ? usaHabitaculo->GetPasajero() : nullptr;
  // These place their zones themselves.
  if (tipo != TipoBicho::ASIENTOESCONDITE && tipo != TipoBicho::ESCALA_SABANA)
    zonaSeleccion->PonPosicion(lugar.punto + (pasajero ? pasajero->plaza->zonaSelDesplazada : Vector3{}),
                               forma ? forma->altura : 0);
  zonaSeleccion->PonAngulo(angulo);
  zonaSeleccion->PonEscenario(escenario);
}

bool Bicho::OcupaObjeto(Uso uso, Bicho& objeto) {
  const auto admite = [&](std::initializer_list<TipoBicho> tipos) {
    return std::find(tipos.begin(), tipos.end(), objeto.tipo) != tipos.end();
  };
  if (!objeto.datosTipo) return false;
  switch (uso) {
    case Uso::Ventana:
      if (!admite({TipoBicho::VENTANA})) return false;
      break;
    case Uso::Puerta:
      if (!admite({TipoBicho::PUERTA})) return false;
      break;
    case Uso::Escala:
      if (!admite({TipoBicho::ESCALA, TipoBicho::ESCALA_ENROLLABLE, TipoBicho::ESCALA_SABANA})) return false;
      break;
    case Uso::AccesoEscala:
      if (!admite({TipoBicho::ACCESOESCALA})) return false;
      break;
    case Uso::Otro: break;
  }
  usados[static_cast<size_t>(uso)] = &objeto;
  const auto* ventana = uso == Uso::Ventana ? objeto.Datos<Transfer>() : nullptr;
  if (dummy && ventana) dummy->visible = ventana->conDummy;  // through a keyhole nobody sees him
  return true;
}

void Bicho::DejaObjeto(Uso uso) {
  if (std::exchange(usados[static_cast<size_t>(uso)], nullptr) && dummy) dummy->visible = false;
}

Bicho* Bicho::GetObjetoUsado() const {
  for (Uso uso : {Uso::Otro, Uso::Ventana, Uso::Puerta, Uso::Escala, Uso::AccesoEscala})
    if (Bicho* objeto = GetObjetoUsado(uso)) return objeto;
  return nullptr;
}

void Bicho::SetObjetoSituado(Bicho* objeto) {
  objetoSituado = objeto;
  sectorDestino = nullptr;
}

void Bicho::SetObjetoDestino(Sector* sector) {
  objetoSituado = nullptr;
  sectorDestino = sector;
}

// Both sides of it.
static void AvisaPuerta(Bicho* puerta, CodigoMensaje codigo, Bicho& quien) {
  if (!puerta || puerta->tipo != TipoBicho::PUERTA) return;
  puerta->Mensaje(codigo, quien);
  if (const auto* datos = puerta->Datos<DatosPuerta>(); datos && datos->puertaAsociada)
    datos->puertaAsociada->Mensaje(codigo, quien);
}

void Bicho::AsociaPuerta(Bicho& puerta, int32_t valor) {
  DesasociaPuerta();
  puertaAsociada = &puerta;
  valorPuerta = valor;
  AvisaPuerta(puertaAsociada, CodigoMensaje::PUERTA_ASOCIADA, *this);
}

void Bicho::DesasociaPuerta() {
  AvisaPuerta(puertaAsociada, CodigoMensaje::PUERTA_DESASOCIADA, *this);
  puertaAsociada = nullptr;
  valorPuerta = 0;
}
