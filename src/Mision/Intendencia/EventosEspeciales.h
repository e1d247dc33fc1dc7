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
  bool Admite(EventoMision evento);

  void Suscribe(EventoMision evento, Bicho& bicho) {
    suscripciones.push_back({evento, ReferenciaBicho(bicho)});
  }
  void Suscribe(EventoMision evento, Ente& ente) { suscripciones.push_back({evento, {}, &ente}); }
  void AvisaSuscritos(EventoMision evento);

 private:
  struct Especial {
    EventoMision evento;
    bool repetir;
    int32_t tiempoNoRepetir, cuentaAtras = 0;
    bool lanzado = false;
  };
  struct Suscripcion {
    EventoMision evento{};
    ReferenciaBicho quien;
    Ref<Ente> ente = {};  // in his place
  };

  std::vector<Especial> especiales;
  std::vector<Suscripcion> suscripciones;
};
