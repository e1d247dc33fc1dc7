// The noises of the world. One that is made during a tick is heard during the next.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "Cuerpo/Ruidos/EventoRuido.h"
#include "Cuerpo/Ruidos/PresenciaRuidos.h"

class GestorRuidos {
 public:
  using Lista = std::vector<std::unique_ptr<EventoRuido>>;

  GestorRuidos();

  // False, or null, for an unknown kind and outside the ground.
  bool EmiteRuido(TipoRuido tipo, const PosicionMundo& lugar, Bicho* emisor);
  bool EmiteRuidoDirecto(CategoriaRuido categoria, float radio, const PosicionMundo& lugar, Bicho* emisor,
                         int32_t duracion = 1);
  // These go on until they are ended; keep them in a Ref. Also null for a kind that isn't of that sort.
  EventoRuido* IniciaRuidoContinuo(TipoRuido tipo, const PosicionMundo& lugar, Bicho* emisor);
  EventoRuido* IniciaRuidoContinuoDirecto(CategoriaRuido categoria, float radio, const PosicionMundo& lugar,
                                          Bicho* emisor);
  bool TerminaRuido(EventoRuido* ruido);  // false for null and for one that is heard no more

  // Makes the same noise in another scenario, heard all over it.
  void CopiaComoGlobal(const EventoRuido& ruido, const PosicionMundo& lugar);

  bool SetRadio(TipoRuido tipo, float radio);  // for the rest of the mission; false for an unknown kind
  float GetRadio(TipoRuido tipo) const;        // -1 for an unknown kind

  void Actualiza();  // once a tick, before anybody listens

  const Lista& Vivos() const { return vivos; }            // what is to be heard in this tick, oldest first
  const Lista& Terminados() const { return terminados; }  // kept while their rings fade
  const PresenciaRuidos& Presencia() const { return presencia; }
  EventoRuido* BuscaRuido(int32_t id) const;

  void Serializa(FlujoMemoria& flujo);  // after the ground, before anybody who refers to a noise

 private:
  EventoRuido& Crea(CategoriaRuido categoria, float radio, const PosicionMundo& lugar, Bicho* emisor,
                    int32_t duracion);
  EventoRuido* CreaDeTipo(TipoRuido tipo, const PosicionMundo& lugar, Bicho* emisor, bool soloContinuo);
  void Propaga(const EventoRuido& ruido);

  Lista vivos, nuevos, terminados;
  int32_t siguienteId = 0;
  std::vector<float> radios;  // by kind
  PresenciaRuidos presencia;
};
