#include "Gente/Fauna/ComporPinguino.h"

#include <array>
#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Fauna/Instinto.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

constexpr TipoRuido kGraznido = TipoRuido::PNGN;
constexpr uint64_t kAmenazasDePinguino = fauna::kGente | kMarcaMorsa;
constexpr std::array kDireccionesHuida{180, 225, 135, 270, 90, 315, 45};  // from where it faces

}  // namespace

bool ComporPinguino::LeerDefinicion(const ElementoNotacion& definicion) {
  PrecargaSonidoFisico(SonidoDe(kGraznido));
  return ComporAnfibio::LeerDefinicion(definicion);
}

bool ComporPinguino::AsignarDueno(Bicho& bicho) {
  if (!ComporAnfibio::AsignarDueno(bicho)) return false;
  bicho.marcas |= kMarcaPinguino;
  return true;
}

void ComporPinguino::IniciarEnMundo() { fauna::BuscaMarcas(*dueno, kAmenazasDePinguino); }

void ComporPinguino::SerializaCampos(FlujoMemoria& flujo) {
  ComporAnfibio::SerializaCampos(flujo);
  SerializaIndice(flujo, estado, Estado::Vuelve, "a state of a penguin");
  SerializaIndice(flujo, direccion, kDireccionesHuida.size() - 1, "a penguin's way to flee");
  flujo.Campos(amenazaNueva, golpeado, cuentaAtras, ticksSinGraznar);
  SerializaRef(flujo, amenaza);
}

void ComporPinguino::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (Encaja(codigo, parametro)) golpeado = true;
}

void ComporPinguino::Actualizar() {
  if (!Muerto()) {
    if (ticksSinGraznar > 0) --ticksSinGraznar;
    vigilador.Actualizar();
    SigueAmenaza();
    Paso();
    ActualizaMovimiento();
  }
  muerte.Actualizar();
  if (cuentaAtras > 0) --cuentaAtras;
}

// Only a change of threat frightens it: one that stays in view does so once.
void ComporPinguino::SigueAmenaza() {
  Bicho* vista = nullptr;
  for (const Avistamiento& visto : fauna::Vistos(*dueno)) {
    Bicho* otro = visto.bicho;
    if (golpeado || !otro || (otro->estado & Bicho::kFueraDeJuego) || !(otro->marcas & kAmenazasDePinguino))
      continue;
    vista = otro;
    if (!amenaza || amenaza == otro) break;
  }
  if (amenaza == vista) return;
  amenaza = vista;
  amenazaNueva = vista != nullptr;
}

bool ComporPinguino::HuyeSiHaceFalta() {
  if (Herido() || !(std::exchange(golpeado, false) || std::exchange(amenazaNueva, false))) return false;
  CambiaEstado(Estado::Huye);
  return true;
}

void ComporPinguino::Paso() {
  switch (estado) {
    case Estado::Inicio: return CambiaEstado(recorrido.TieneRuta() ? Estado::Patrulla : Estado::Quieto);
    case Estado::Quieto:
    case Estado::Patrulla: HuyeSiHaceFalta(); return;
    case Estado::Huye:
      if (!movimiento.EnMarcha()) CambiaEstado(Estado::MiraAtras);
      return;
    case Estado::MiraAtras:
      HuyeSiHaceFalta();
      if (cuentaAtras <= 0) CambiaEstado(recorrido.TieneRuta() ? Estado::Patrulla : Estado::Vuelve);
      return;
    case Estado::Vuelve:
      if (HuyeSiHaceFalta() || movimiento.EnMarcha()) return;
      movimiento.Girar(anguloCasa);
      return CambiaEstado(Estado::Quieto);
  }
}

void ComporPinguino::CambiaEstado(Estado nuevo) {
  estado = nuevo;
  switch (nuevo) {
    case Estado::Inicio: return;
    case Estado::Patrulla:
      direccion = 0;
      SeguirPatrulla();
      return Otea();
    case Estado::Quieto: return Otea();
    case Estado::Huye:
      if (ticksSinGraznar <= 0) {
        EmiteRuidoYSonido(kGraznido, dueno->GetLugar(), dueno, fauna::kVolumen);
        ticksSinGraznar = 25;
      }
      vigilador.Barrer();
      Para();
      for (size_t i = 0; i < kDireccionesHuida.size() && dueno->GetSector(); ++i) {
        if (VeA(PuntoDeHuida(), 5)) return;
        if (++direccion == kDireccionesHuida.size()) direccion = 0;  // that way the water has no shore
      }
      return;
    case Estado::MiraAtras:
      direccion = 0;
      cuentaAtras = 40;
      Para();
      movimiento.Girar(dueno->GetAngulo() + mates::kMediaVuelta);
      return;
    case Estado::Vuelve:
      if (!VeA(casa, 2.5f)) Otea();
      return;
  }
}

PosicionMundo ComporPinguino::PuntoDeHuida() {
  const auto& [desde, sector] = dueno->GetLugar();
  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(dueno->GetEscenario());
  const bool en3D = grafico && grafico->Es3D();
  PosicionMundo lugar;
  for (bool todas = false;; todas |= direccion == 0) {
    const Vector3 hasta =
        fauna::Desplazado(desde, 400, dueno->GetAngulo() + mates::DeGrados(kDireccionesHuida[direccion]));
    lugar = (en3D ? Escenario::TrayectoLibreSobreSuelo(desde, hasta, sector)
                  : lugares::PasoPorElSuelo(dueno->GetLugar(), EnPlanta(hasta), Andadura(0).camino.movilidad))
                .Lugar();
    if (todas || LongitudCuadrada(lugar.punto - desde) > 100 * 100) break;
    if (++direccion == kDireccionesHuida.size()) direccion = 0;
  }
  if (en3D && lugar.sector)
    if (const float suelo = lugar.sector->GetAltura(EnPlanta(lugar.punto)); suelo > lugar.punto.z)
      lugar.punto.z = suelo + 0.5f;
  return lugar;
}
