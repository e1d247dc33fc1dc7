// One stop of a route that the mission writes out: a command for whoever walks it, with its data.
#pragma once

#include <cstdint>
#include <string>
#include <variant>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;

namespace rutina {

enum class Modo : int32_t { Andando, Corriendo, Agachado, Encorvado };

struct Nada {};  // walkers go on to the next stop
struct IrAPunto {
  Modo modo = Modo::Andando;
  PosicionMundo lugar;
  int32_t escenario = -1;
  float velocidad = 0;
};
struct Agacharse {};
struct Levantarse {};
struct Encorvarse {};
struct Arrodillarse {};
struct Esperar {
  int32_t tiempo = 0;
};
struct Encararse {
  Angulo angulo = 0;
};
struct IrATransfer {
  struct Lado {
    Nombre32 token;
    Ref<Bicho> transfer;  // looked up when it is first needed
  };
  Modo modo = Modo::Andando;
  float velocidad = 0;
  Lado ida, vuelta;
  Ref<Bicho> enUso;
};
struct Bucear {};
struct Emerger {};
struct LanzarTrigger {
  EventoMision trigger{};
};
struct EnlazarConRuta {
  Nombre32 ruta;
};
struct PoseCostumbrista {
  struct Pose {
    PosicionMundo lugar;
    Angulo angulo = 0;
    int32_t animacion1 = -1, animacion2 = -1;
    float porcentajeAnim2 = 0;
  };
  PosicionMundo lugar;
  std::vector<Pose> poses;
};
struct PoseRepetida {
  int32_t animacion = -1, repeticiones = 0;
};

}  // namespace rutina

// Saved games name a command by its place in this list.
using PasoRutina = std::variant<rutina::Nada, rutina::IrAPunto, rutina::Agacharse, rutina::Levantarse,
                                rutina::Encorvarse, rutina::Arrodillarse, rutina::Esperar, rutina::Encararse,
                                rutina::IrATransfer, rutina::Bucear, rutina::Emerger, rutina::LanzarTrigger,
                                rutina::EnlazarConRuta, rutina::PoseCostumbrista, rutina::PoseRepetida>;

// A door or a window, as it is found on the other side; null for what is neither or has none.
Bicho* OtroLado(const Bicho* transfer);

struct PuntoRuta {
  // ( COMMAND [ parameters ] ). False without a command; an unknown one is Nada.
  bool Lee(const ElementoNotacion& elemento, float velocidadRuta);
  // What to tell the mission's author about it, once it is read from there; empty when nothing is amiss.
  std::string Reparo(const ElementoNotacion& elemento) const;
  void Serializa(FlujoMemoria& flujo);

  bool EsDeMovimiento() const;
  PuntoRuta DeVuelta() const;  // this stop as it is on the way back
  // Sets the transfer in use for that sense, 1 or -1. Where only the other side is named, it is its brother.
  void ResuelveTransfer(int32_t sentido);

  PasoRutina paso;
};
