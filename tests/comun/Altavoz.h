// The game's sound on a mixer that only plays when a test listens to it.
#pragma once

#include <vector>

#include "../../sample/herramientas/EscritorWAV.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "Medios/Sonido/GestorDatosSonido.h"
#include "Medios/Sonido/GestorSonidosStatic.h"
#include "Medios/Sonido/GestorSonidosStream.h"
#include "Programa/Unico.h"

struct Altavoz {
  static constexpr size_t kSegundo = DispositivoSonido::kHz;
  static constexpr int16_t kNivel = 10000;

  // A sound that stays at one level: what comes out of the mixer tells its gain.
  static std::string Llano(size_t instantes) { return EscritorWAV().Bytes(std::vector(instantes, kNivel)); }

  Altavoz() {
    datos.Crea();
    cortos.Crea(dispositivo, *gestorDatosSonido);
    streams.Crea(dispositivo, *gestorDatosSonido);
  }
  bool Inicia() { return gestorDatosSonido->Inicia("DATA\\SONIDOS", "DATA\\SONIDOS"); }

  struct Oido {
    std::vector<int16_t> izquierda, derecha;
  };
  // Frame by frame, as the program would.
  Oido Escucha(size_t instantes) {
    Oido oido;
    while (oido.izquierda.size() < instantes) {
      std::vector<int16_t> trozo(2 * std::min(instantes - oido.izquierda.size(), kSegundo / 25));
      mezclador.Mezcla(trozo);
      for (size_t i = 0; i < trozo.size(); ++i) (i % 2 ? oido.derecha : oido.izquierda).push_back(trozo[i]);
      ActualizaSonido();
    }
    return oido;
  }
  int Nivel() { return Escucha(kSegundo / 25).izquierda.back(); }

  plataforma::Mezclador mezclador{DispositivoSonido::kHz};
  DispositivoSonido dispositivo{mezclador};
  Unico<GestorDatosSonido, gestorDatosSonido> datos;
  Unico<GestorSonidosStatic, gestorSonidosStatic> cortos;
  Unico<GestorSonidosStream, gestorSonidosStream> streams;
};
