// Writes what the player does, frame by frame, into a text file from which ReproductorInput does it again.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "Base/Plataforma/Ventana.h"
#include "Base/utils/Fichero.h"
#include "Medios/Input/AjustesRolling.h"
#include "Medios/Input/EstadoBotones.h"

// Frames in which the same keys are held and nothing happens share one line; the events of a frame follow the
// line that ends with it. The file is complete when the recorder ends.
class GrabadorInput {
 public:
  // Into a real path; conTraza also keeps OUTPUT\DebugInfo.Rec. Null, and reported, when it can't be written.
  static std::unique_ptr<GrabadorInput> Empieza(const std::string& ruta, const AjustesRolling& ajustes,
                                                bool conTraza);
  ~GrabadorInput();
  bool Cierra();  // at the end; false, and reported, when not all of it could be written

  void GrabaFrame(const EstadoBotones& estado);  // before that frame's events
  void GrabaEvento(const EventoInput& evento);
  void GrabaMovimiento(const plataforma::Movimiento& movimiento);

  const std::string& Ruta() const { return ruta; }
  bool ConTraza() const { return traza != nullptr; }
  void Traza(std::string_view texto);

  // --- A point to which the recording can go back, together with a game saved in the same frame ---
  struct Punto {
    std::string ruta;
    PuntoEntero2 puntero;
    int frames = 0;
    bool conTraza = false;
    AjustesRolling ajustes;
  };
  bool GuardaPunto(const AjustesRolling& ajustes, PuntoEntero2 puntero);
  // None when there is none; changes nothing. The recording goes on in OUTPUT, wherever it was: what lies
  // there may be somebody else's, and names no other file to write.
  static std::optional<Punto> LeePunto();
  // What was recorded after the point is lost. No other recorder may be at work.
  static std::unique_ptr<GrabadorInput> Reanuda(const Punto& punto);

 private:
  GrabadorInput(std::string r, int f) : ruta(std::move(r)), frames(f) {}

  bool Abre(ModoFichero modo, bool conTraza);
  void Escribe(std::string_view texto);
  void AcabaRacha(std::string_view fin = "\r\n");

  std::string ruta;
  std::unique_ptr<Fichero> fichero, traza;
  int frames;
  int racha = 0;  // frames not written yet, all with these keys
  uint32_t teclas = 0;
  std::optional<uint32_t> raton = 0;  // as a playback has it by now; not known after going back
};
