// An interlude: a small scene of DATA\INTERLUDIOS in a window over the mission, in which models stand before
// a picture and play what a timed script says.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"
#include "Mundo/Bicho/EventosMision.h"

class AreaDibujo;
class ElementoNotacion;

//   [ .GRL_LIB FILE .VENTANA [ .ANCHO w .ALTO h .BITMAP_FONDO PICTURE ]
//     .ELEMENTOS [ .PERSONAJES ( [ .TOKEN NAME .ABI FILE .POS_BASE ( x y ) .ANGULO degrees ] ... ) ]
//     .SCRIPT ( ( tick LanzaSecuencia [ .PERSONAJE NAME .SECUENCIA ANIMATION .LOOP 1 ] ) ... ) ]
class Interludio {
 public:
  // Null, and reported, when it doesn't read. It mustn't outlive the running mission.
  static std::unique_ptr<Interludio> Carga(std::string_view nombre, PuntoEntero2 posVentana,
                                           bool rellenaFondo);
  ~Interludio();

  bool Actualiza();  // once a tick; true from the one in which its last entry starts
  void Pinta(const AreaDibujo& area);
  bool Tapa(const Rect& r) const { return SeSolapan(ventana, r); }

  EventoMision evento{};  // that has started it, if one has

 private:
  struct Personaje;
  struct Secuencia {
    int32_t tickInicio;
    Personaje* personaje;
    std::string nombre;
    bool bucle;
  };

  Interludio();
  // Each of these readers answers the key that fails, or nothing.
  std::string_view Lee(const ElementoNotacion& raiz);
  std::string_view LeePersonaje(const ElementoNotacion& e);
  std::string_view LeeEntrada(const ElementoNotacion& entrada);

  LibreriaGrafica libreria;
  Rect ventana;
  bool rellenaFondo = false;
  const Grafico* fondo = nullptr;
  std::vector<std::unique_ptr<Personaje>> personajes;
  std::vector<Secuencia> guion;
  size_t siguiente = 0;
  int32_t tick = 0;
  int sello = 0;
};
