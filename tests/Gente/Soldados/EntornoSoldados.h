// What tests of soldiers need: the sample's people and tuning values, on the ground of EntornoPersonaje.
#pragma once

#include "Base/utils/ParametrosGlobales.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "Gente/Soldados/ComporAlemanScript.h"
#include "comun/Carpetas.h"

class EntornoSoldados : public EntornoPersonaje {
 protected:
  using enum IdActividad;

  void SetUp() override {
    std::filesystem::copy(CarpetaMuestra() + "DATA", carpeta / "DATA",
                          std::filesystem::copy_options::recursive);
    std::filesystem::create_directories(carpeta / "OUTPUT");
    ficheros.Inicia(carpeta.string() + "/");
    parametros.Carga();
    parametrosGlobales = &parametros;
  }
  ~EntornoSoldados() override {
    Partida::Termina();
    parametrosGlobales = nullptr;
  }

  static std::string Soldado(std::string_view token, int x, int y, int angulo, std::string_view claves = "",
                             std::string_view modelo = "ALECABO.ANI") {
    std::ostringstream texto;
    texto << "MACRO SOLDADO TOKEN " << token << " ESC YARD MODELO " << modelo << " X " << x << " Y " << y
          << " ANGULO " << angulo << " " << claves << " ENDMACRO ";
    return texto.str();
  }

  static ComporAlemanScript& Aleman(std::string_view token = "OTTO") {
    return dynamic_cast<ComporAlemanScript&>(*Quien(token).GetComportamiento());
  }
  static int HastaQueHaga(IdActividad id, std::string_view token = "OTTO") {
    SCOPED_TRACE(std::string(token) + " to do " + std::to_string(static_cast<int>(id)));
    return Hasta([&] { return Aleman(token).Hace(id); });
  }
  // What he takes up, one after the other, until he is on guard again.
  static std::vector<IdActividad> Quehaceres(std::string_view token = "OTTO") {
    std::vector<IdActividad> hechas;
    Hasta([&] {
      const IdActividad id = Aleman(token).GetActividad();
      if (id != Guardia && id != Ninguna && (hechas.empty() || hechas.back() != id)) hechas.push_back(id);
      return id == Guardia && !hechas.empty();
    });
    return hechas;
  }
  static bool HayAlarma(std::string_view token = "OTTO") {
    return mundo->Percepcion().zonasAlarma.Contiene(Quien(token).GetPosicion(), 0);
  }
  static void Mata(std::string_view token) { EnviaImpacto(Quien(token), {Impacto(TipoImpacto::Degollado)}); }
  static std::string_view Animacion(std::string_view token = "OTTO") {
    return NombreAnimacion(Quien(token).animador->GetAnimacionActual());
  }

 private:
  ParametrosGlobales parametros;
};
