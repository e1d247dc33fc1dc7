// A briefing: a script of DATA\BRIEFING that moves the cameras, speaks and shows pictures over the mission.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Base/utils/ListaEnlazada.h"
#include "Jugador/Briefing/OrdenBriefing.h"
#include "Jugador/Interfaz/RetratosAnimados.h"
#include "Mundo/Bicho/EventosMision.h"

class FlujoMemoria;
class ReproductorVideo;

//   [ .EVENTO_AL_FINALIZAR ABCD .LINEAS ( ( WORD [ arguments ] ) [ .ETIQ LABEL ] ... ) ]
class GuionBriefing {
 public:
  GuionBriefing();
  ~GuionBriefing();

  // Once, while the mission runs. False, and reported, for a missing file or an unknown word.
  bool Carga(std::string_view nombre);
  bool Lee(const ElementoNotacion& raiz, const std::string& fichero);

  // --- For its screen ---
  bool Actualiza();       // once a frame; true when it is over
  void ActualizaFondo();  // called in place of Actualiza while the lines are to wait
  void Pinta(const AreaDibujo& area);
  // The player wants no more. True when that ends the briefing; else it goes on at destinoEscape, which
  // serves once.
  bool Escapa();
  void Adelanta();  // to the next message or event that hasn't come yet, showing nothing of what is passed
  void PausaFondo(bool si);
  void NotificaMensajeTexto(std::string_view texto);
  void NotificaEvento(EventoMision evento);

  bool correJuego = false, pintaJuego = false;
  std::optional<EventoMision> eventoFinal;
  int32_t destinoEscape = -1;
  bool continuar = false;  // in a network game: all machines are done with what the briefing waits for

  // How far it has come, for a saved game, and how it goes on from there.
  struct Lugar {
    void Serializa(FlujoMemoria& flujo);

    int32_t actual = 0;
    bool correJuego = false, pintaJuego = false;
    std::vector<uint8_t> avisadas;  // by line
  };
  Lugar GetLugar() const;
  void Sigue(const Lugar& lugar);  // what worked in the background doesn't start again

  // --- For its commands ---
  static RetratosAnimados* Retratos();  // null without a window
  // The command behind that label; -1 when there is none.
  int32_t BuscaEtiqueta(std::string_view nombre) const;
  void SaltaA(int32_t orden);          // when the current one ends; nothing for -1
  void AnadeFondo(OrdenFondo& orden);  // takes the place of the background command of the same kind
  OrdenFondo* FondoActivo(TipoFondo tipo) const;
  void ParaFondo(TipoFondo tipo);

  // The face of whoever speaks, over everything else.
  void MuestraCara(int cara, int hablar, int quieto);
  void MantenCara(int32_t ticks);  // the last face goes on showing, silent; -1: until it is taken away
  void QuitaCara() { hablante.reset(); }

  uint32_t musica = 0;  // the stream of the music
  std::unique_ptr<ReproductorVideo> videoPrecargado;
  std::optional<float> volumenGuardado;

 private:
  struct Etiqueta {
    std::string nombre;
    int32_t orden;
  };

  struct Hablante {
    RetratoAnimado retrato;
    int quieto = 0;
    int32_t quedan = -1;
  };

  bool EjecutaLineas();  // false past the last one
  void Pasa();           // to the next line, or where the current one has jumped to
  void ParaTodoFondo();

  std::vector<std::unique_ptr<OrdenBriefing>> ordenes;
  std::vector<Etiqueta> etiquetas;
  ListaEnlazada<OrdenFondo*> fondo;  // they end while it is walked
  std::optional<Hablante> hablante;
  int32_t actual = 0, siguiente = -1;
};
