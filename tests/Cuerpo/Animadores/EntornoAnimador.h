// A world in which entities can wear the sample's model, animated as the sample has it or as a test says.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/RecursosAnimacion.h"
#include "Mundo/EntornoMundo.h"
#include "comun/Carpetas.h"

class EntornoAnimador : public EntornoMundo {
 protected:
  EntornoAnimador() {
    std::filesystem::create_directories(carpeta / "DATA");
    for (const char* rama : {"DATA/ANIMS", "DATA/MACROS"})
      std::filesystem::copy(CarpetaMuestra() + rama, carpeta / rama,
                            std::filesystem::copy_options::recursive);
  }

  // The file T.ANI, or another, with these sequences and further keys.
  void PonAni(const std::string& secuencias, const std::string& claves = "",
              const std::string& nombre = "T") {
    Entorno::Pon("DATA/ANIMS/" + nombre + ".ANI",
                 "[ .REPRESENTACIONES ( [ .FIGRAF PROTA.ABI .FILTRO SOLDADO .BAJO_DETALLE 0 " + claves +
                     " .LISTADELISTASDESECUENCIAS ( [ .SECUENCIAS ( " + secuencias + " ) ] ) ] ) ]");
  }
  static const RepresentacionAnimacion* Ani(std::string_view nombre = "T.ANI") {
    return mundo->Animaciones().representaciones.Obtiene(nombre);
  }

  // Started, and ticked once.
  Bicho& Anima(const std::string& ani = "PROTA", const std::string& clase = "AnimadorHumano",
               const std::string& token = "IT") {
    Bicho& bicho = Pon(token, ".ANIMADOR ( " + clase + " [ .VOL ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .ANIM " +
                                  ani + ".ANI ] )");
    mundo->RegistraBicho(bicho, EJEC);
    bicho.IniciaEnMundo();
    mundo->AplicaCambios();
    Ticks(1);
    return bicho;
  }

  static void Ticks(int n) {
    while (n-- > 0) mundo->Actualiza();
  }
  // One tick in which it has moved and turned so far.
  static void Mueve(Bicho& bicho, const Vector3& paso, Angulo giro = 0) {
    bicho.PonPosicion({bicho.GetPosicion() + paso, bicho.GetSector()}, bicho.GetAngulo() + giro);
    Ticks(1);
  }
  static std::string_view Estado(const Bicho& bicho) {
    return NombreAnimacion(bicho.animador->GetAnimacionActual());
  }

  static std::vector<uint8_t> Guarda(Animador& animador) {
    FlujoEscritura flujo;
    animador.Serializa(flujo);
    EXPECT_FALSE(flujo.Fallo()) << flujo.Motivo();
    return {flujo.Datos().begin(), flujo.Datos().end()};
  }
};
