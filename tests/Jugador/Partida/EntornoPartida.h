// What tests of a running mission need: an installation with one mission, YARD, that they can write.
#pragma once

#include <sstream>
#include <string>
#include <string_view>

#include "Jugador/Partida/Partida.h"
#include "comun/Entorno.h"
#include "comun/Suelos.h"

class EntornoPartida : public Entorno {
 protected:
  static constexpr const char* kFichero = "DATA/MISIONES/YARD/YARD.MIS";

  EntornoPartida() {
    EscritorSEC patio("YARD", {"ALL"});
    EscritorSEC::Suelo losa = Losa(0, 0, 1000, 1000, 10);
    losa.zonas = {0};
    patio.Anade(losa);
    Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  }
  ~EntornoPartida() override { Partida::Termina(); }

  // The mission with these keys in its MUNDO section, and these beside it.
  void PonMision(std::string_view mundo, std::string_view resto = "") {
    std::ostringstream texto;
    texto << "[ .MUNDO [ .ESCENARIOS ( [ .NOMBRE YARD .SECTORES YARD.SEC ] ) " << mundo << " ] " << resto
          << " ]";
    Pon(kFichero, texto.str());
  }
  bool Arranca(std::string_view mundo, std::string_view resto = "") {
    PonMision(mundo, resto);
    return Partida::Arranca({"YARD", "YARD"});
  }
};
