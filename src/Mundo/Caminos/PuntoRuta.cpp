#include "Mundo/Caminos/PuntoRuta.h"

#include <algorithm>
#include <array>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

using namespace rutina;

namespace {

using Elemento = const ElementoNotacion&;

constexpr auto kOrdenes = std::to_array<std::string_view>(
    {"", "IR_A_PUNTO", "AGACHARSE", "LEVANTARSE", "ENCORVARSE", "ARRODILLARSE", "ESPERAR", "ENCARARSE",
     "IR_A_TRANSFER", "BUCEAR", "EMERGER", "LANZAR_TRIGGER", "ENLAZAR_CON_RUTA", "POSE_COSTUMBRISTA",
     "POSE_REPETIDA"});
static_assert(kOrdenes.size() == std::variant_size_v<PasoRutina>);
constexpr auto kModos = std::to_array<std::string_view>({"ANDANDO", "CORRIENDO", "AGACHADO", "ENCORVADO"});

// The first of the list stands for all that aren't in it.
size_t IndiceDe(std::span<const std::string_view> palabras, std::string_view palabra) {
  const auto cual = std::ranges::find_if(palabras, [&](auto p) { return IgualSinCaja(p, palabra); });
  return cual == palabras.end() ? 0 : static_cast<size_t>(cual - palabras.begin());
}

template <size_t kIndice = 0>
PasoRutina PasoDeTipo(size_t tipo) {
  if constexpr (kIndice + 1 < std::variant_size_v<PasoRutina>)
    if (tipo != kIndice) return PasoDeTipo<kIndice + 1>(tipo);
  return PasoRutina(std::in_place_index<kIndice>);
}

// Stands in for the parameters of a command that has none written.
struct SinParametros final : ElementoNotacion {};

struct Lector {
  static PosicionMundo Lugar(Elemento de) { return Lugar(de, mundo->IndiceEscenario(de.GetCadena("ESC"))); }
  static PosicionMundo Lugar(Elemento de, int indice) {
    const Vector3 punto = de.GetVector3("XYZ");
    const Escenario* escenario = mundo->GetEscenario(indice);
    return {punto, escenario ? escenario->GetSectorBajoPunto(punto) : nullptr};
  }
  static int32_t Animacion(Elemento de, std::string_view clave) {
    const std::string nombre = de.GetCadena(clave);
    const int32_t cual = IndiceAnimacion(nombre);
    AvisaSiFalta(cual >= 0, clave, "animation state", nombre);
    return cual;
  }
  Modo GetModo() const { return static_cast<Modo>(IndiceDe(kModos, e.GetCadena("MODO"))); }
  float Velocidad() const { return e.GetReal("VEL") != 0 ? e.GetReal("VEL") : velocidadRuta; }

  void operator()(IrAPunto& p) const {
    const int escenario = mundo->IndiceEscenario(e.GetCadena("ESC"));
    p = {GetModo(), Lugar(e, escenario), escenario, Velocidad()};
  }
  void operator()(Esperar& p) const { p.tiempo = e.GetEntero("TIEMPO"); }
  void operator()(Encararse& p) const { p.angulo = e.GetAngulo("ANGULO"); }
  void operator()(IrATransfer& p) const {
    p.modo = GetModo();
    p.velocidad = Velocidad();
    p.ida.token = e.GetNombre32("IDA");
    p.vuelta.token = e.GetNombre32("VUELTA");
  }
  void operator()(LanzarTrigger& p) const { p.trigger = EventoDe(e.GetCadena("TRIGGER")); }
  void operator()(EnlazarConRuta& p) const { p.ruta = e.GetNombre32("RUTA"); }
  void operator()(PoseCostumbrista& p) const {
    p.lugar = Lugar(e);
    const ElementoNotacion* poses = e.GetHijo("POSES");
    for (int i = 0; poses && i < poses->NumHijos(); ++i) {
      Elemento pose = *poses->GetHijoPorIndice(i);
      p.poses.push_back({Lugar(pose), pose.GetAngulo("ANGULO"), Animacion(pose, "ANIMACION1"),
                         Animacion(pose, "ANIMACION2"), pose.GetReal("PORCENTAJEANIM2")});
    }
  }
  void operator()(PoseRepetida& p) const { p = {Animacion(e, "ANIMACION"), e.GetEntero("REPETICIONES")}; }
  template <class T>
  requires std::is_empty_v<T>
  void operator()(T&) const {}

  Elemento e;
  float velocidadRuta;
};

struct Serializador {
  void Marcha(Modo& modo, float& velocidad) const {
    flujo.Campos(modo, velocidad);
    if (static_cast<size_t>(modo) >= kModos.size()) flujo.Falla("a stop of a route has no known gait");
  }

  void operator()(IrAPunto& p) const {
    Marcha(p.modo, p.velocidad);
    Serializa(flujo, p.lugar);
    flujo.Campo(p.escenario);
  }
  void operator()(Esperar& p) const { flujo.Campo(p.tiempo); }
  void operator()(Encararse& p) const { flujo.Campo(p.angulo); }
  void operator()(IrATransfer& p) const {
    Marcha(p.modo, p.velocidad);
    flujo.Nombre(p.ida.token);
    flujo.Nombre(p.vuelta.token);
  }
  void operator()(LanzarTrigger& p) const { flujo.Campo(p.trigger); }
  void operator()(EnlazarConRuta& p) const { flujo.Nombre(p.ruta); }
  void operator()(PoseCostumbrista& p) const {
    constexpr size_t kBytesPose = 36;
    Serializa(flujo, p.lugar);
    p.poses.resize(flujo.Cuenta(p.poses.size(), kBytesPose));
    for (PoseCostumbrista::Pose& pose : p.poses) {
      Serializa(flujo, pose.lugar);
      flujo.Campos(pose.angulo, pose.animacion1, pose.animacion2, pose.porcentajeAnim2);
    }
  }
  void operator()(PoseRepetida& p) const { flujo.Campos(p.animacion, p.repeticiones); }
  template <class T>
  requires std::is_empty_v<T>
  void operator()(T&) const {}

  FlujoMemoria& flujo;
};

Bicho* Busca(IrATransfer::Lado& lado) {
  if (!lado.transfer) lado.transfer = mundo->BuscaBichoPorToken(lado.token);
  return lado.transfer;
}

}  // namespace

Bicho* OtroLado(const Bicho* transfer) {
  if (const Transfer* ventana = GetTransferDeBicho(transfer)) return ventana->hermano;
  const DatosPuerta* puerta = transfer ? transfer->Datos<DatosPuerta>() : nullptr;
  return puerta ? puerta->puertaAsociada.Get() : nullptr;
}

bool PuntoRuta::Lee(Elemento elemento, float velocidadRuta) {
  const ElementoNotacion* orden = elemento.GetHijoPorIndice(0);
  if (!orden) return false;
  const SinParametros ninguno;
  const ElementoNotacion* parametros = elemento.GetHijoPorIndice(1);
  paso = PasoDeTipo(IndiceDe(kOrdenes, orden->ComoTexto()));
  std::visit(Lector{parametros ? *parametros : ninguno, velocidadRuta}, paso);
  return true;
}

std::string PuntoRuta::Reparo(Elemento elemento) const {
  if (std::holds_alternative<Nada>(paso))
    return "is left out: there is no command " + std::string(elemento.GetHijoPorIndice(0)->ComoTexto());
  const ElementoNotacion* parametros = elemento.GetHijoPorIndice(1);
  if (const auto* p = std::get_if<IrAPunto>(&paso); p && !p->lugar.sector) {
    std::string punto;
    if (const auto* xyz = parametros ? parametros->GetHijo("XYZ") : nullptr) xyz->EscribeTexto(punto);
    punto.erase(punto.find_last_not_of(' ') + 1);
    return "is left out: its XYZ lies below or beside the ground of the ESC " +
           (parametros ? parametros->GetCadena("ESC") : "") + LineasDe(punto);
  }
  if (const auto* p = std::get_if<PoseCostumbrista>(&paso)) {
    if (p->poses.empty()) return "shows nothing: it has no POSES";
    if (!p->lugar.sector && !p->poses.front().lugar.sector) return "is left out: its XYZ lies over no ground";
    if (std::ranges::any_of(p->poses, [](const auto& pose) { return pose.porcentajeAnim2 > 1; }))
      return "shows only ANIMACION2: PORCENTAJEANIM2 goes from 0 to 1";
  }
  const std::string modo = parametros && EsDeMovimiento() ? parametros->GetCadena("MODO") : "";
  return modo.empty() || IndiceDe(kModos, modo) || IgualSinCaja(kModos[0], modo)
             ? ""
             : "is walked: there is no MODO " + modo;
}

void PuntoRuta::Serializa(FlujoMemoria& flujo) {
  auto tipo = static_cast<uint32_t>(paso.index());
  flujo.Campo(tipo);
  if (tipo >= kOrdenes.size()) return flujo.Falla("a stop of a route has no known command");
  if (!flujo.Guarda()) paso = PasoDeTipo(tipo);
  std::visit(Serializador{flujo}, paso);
}

bool PuntoRuta::EsDeMovimiento() const {
  return std::holds_alternative<IrAPunto>(paso) || std::holds_alternative<IrATransfer>(paso);
}

PuntoRuta PuntoRuta::DeVuelta() const {
  PuntoRuta copia = *this;
  if (auto* p = std::get_if<IrATransfer>(&copia.paso)) std::swap(p->ida, p->vuelta);
  return copia;
}

void PuntoRuta::ResuelveTransfer(int32_t sentido) {
  auto* p = std::get_if<IrATransfer>(&paso);
  if (!p) return;
  IrATransfer::Lado& lado = sentido == 1 ? p->ida : p->vuelta;
  if (!Busca(lado)) lado.transfer = OtroLado(Busca(sentido == 1 ? p->vuelta : p->ida));
  p->enUso = lado.transfer;
}
