// Which mission events are held back when they come again, and who has asked to be told of which.
#pragma once

#include <vector>

#include "Mision/Intendencia/ReferenciaBicho.h"
#include "Mundo/Bicho/Ente.h"

class ElementoNotacion;

class EventosEspeciales {
 public:
  bool Lee(const ElementoNotacion& seccion);  // false when a row has no EVENTO
  void Actualiza();
  void Serializa(FlujoMemoria& flujo);
  void TrasCargar();

  // Whether it is delivered this time. One that repeats has to have been quiet for its time.
  bool Admite(uint32_t evento);

  void Suscribe(uint32_t evento, Bicho& bicho) { suscripciones.push_back({evento, ReferenciaBicho(bicho)}); }
  void Suscribe(uint32_t evento, Ente& ente) { suscripciones.push_back({evento, {}, &ente}); }
  void AvisaSuscritos(uint32_t evento);

 private:
  struct Especial {
    uint32_t evento;
    bool repetir;
    int32_t tiempoNoRepetir, cuentaAtras = 0;
    bool lanzado = false;
  };
  struct Suscripcion {
    uint32_t evento = 0;
    ReferenciaBicho quien;
    Ref<Ente> ente = {};  // in his place
  };

  std::vector<Especial> especiales;
  std::vector<Suscripcion> suscripciones;
};
