// The sample's practice ground, with its items and limits, played without a screen.
#pragma once

#include "Base/utils/ParametrosGlobales.h"
#include "Cosas/Armas/CuadriculaMochila.h"
#include "Cosas/Armas/Montones.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "comun/Carpetas.h"

class EntornoArmas : public EntornoPersonaje {
 protected:
  explicit EntornoArmas(const char* m = "ARMAS") : mision(m) {}
  void SetUp() override {
    ficheros.Inicia(CarpetaMuestra(), carpeta.string() + "/");
    limites.Carga();
    limites.rifle = {20, {5, 10, 15}};
    parametrosGlobales = &limites;
    ASSERT_TRUE(Partida::Arranca({mision, "IS"}));
    Corre(2);
  }
  ~EntornoArmas() override {
    Partida::Termina();
    parametrosGlobales = deAntes;
  }

  static void Sobre(VerboOrden verbo, std::string_view token) {
    Ordena(verbo, operandos::Objetivo{&Quien(token)});
  }
  static void Coge(std::string_view token) {
    Sobre(VerboOrden::COGE_BICHO, token);
    HastaQueAcabe();
  }
  static int32_t Balas(std::string_view token) { return Quien(token).Datos<DatosMunicion>()->balas; }
  static bool Muerto(std::string_view token) { return Quien(token).estado & Bicho::kFueraDeJuego; }

 private:
  const char* const mision;
  ParametrosGlobales limites;
  ParametrosGlobales* const deAntes = parametrosGlobales;
};
