// What tests of people in vehicles need: one of the sample's missions, where they get in and are shot.
#pragma once

#include "Cosas/Armas/EntornoArmas.h"
#include "Cosas/Vehiculos/ComporVehiculo.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Mundo.h"

class EntornoTripulantes : public EntornoArmas {
 protected:
  explicit EntornoTripulantes(const char* mision = "COCHES") : EntornoArmas(mision) {}

  static void Sube(std::string_view quien, std::string_view vehiculo) {
    ASSERT_TRUE(Quien(quien).usaHabitaculo->EntrarEn(Quien(vehiculo), true));
    Corre(40);
    Ordena(VerboOrden::MONTA_VEHICULO, operandos::Objetivo{&Quien(vehiculo)}, false, quien);
    Corre(2);
  }
  static void Mata(std::string_view quien) {
    EnviaImpacto(Quien(quien), {.impacto = Impacto(TipoImpacto::Mortal)});
  }
  static PosicionMundo Junto(const Bicho& bicho, Punto2 aparte) {
    const Punto2 p = EnPlanta(bicho.GetPosicion()) + aparte;
    Sector* sector = mundo->GetEscenario(bicho.GetEscenario())->GetSectorEnPunto(p);
    return {sector->EnSuelo(p), sector};
  }
  static EstadoVehiculo Motor(std::string_view token) {
    return dynamic_cast<ComporVehiculo&>(*Quien(token).GetComportamiento()).Estados().GetEstado();
  }
};

struct EnRailes : EntornoTripulantes {
  EnRailes() : EntornoTripulantes("RAILES") {}
};
