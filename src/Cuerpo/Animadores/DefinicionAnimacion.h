// How one animation state is played for one kind of character or object. It never changes once it is read.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Cuerpo/Ruidos/TipoSonido.h"
#include "Mundo/Bicho/PeticionesAnimacion.h"

class ElementoNotacion;
class RepresentacionAnimacion;

// One material of a model that is drawn with another's texture.
struct CambioMaterial {
  int origen, destino;
  bool operator==(const CambioMaterial&) const = default;
};

struct DefinicionAnimacion {
  // Whose model the names of key frames, nodes and materials refer to.
  DefinicionAnimacion(IdAnimacion estado, const ElementoNotacion& elemento,
                      const RepresentacionAnimacion& representacion);

  enum Opcion : uint32_t {
    kAvanceManual = 0x1,   // shows the phase it is told to
    kFijarPosRef = 0x2,    // is drawn where it began: the key frames move the model, not the entity
    kFijarPosOrd = 0x4,    // it is ordered in depth by the point where it began
    kPosOrdAlFinal = 0x8,  // it is ordered in depth by the point where it ends
    kConOrigen = 0x10,
    kBazooka = 0x20,
    kLanzallamas = 0x40,
    kSoplete = 0x80,
    kAvanzaConPortador = 0x100,
    kBurbujas = 0x200,
    kBurbujasSuperficie = 0x400,
    kSombraSeparada = 0x800,
    kFijarAngulo = 0x1000,    // the key frames turn the model
    kPonerYOlvidar = 0x2000,  // withdraws itself at its end
    kCiclica = 0x4000,
    kApagaSombra = 0x8000,
    kChapoteo = 0x10000,
    kChapoteoRemar = 0x20000,
    kChapoteoOrilla = 0x40000,
    kAliasTotal = 0x80000,  // the whole model is seen as through water
    kOrdenacionPreferente = 0x100000,
    kHumoTabaco = 0x200000,
    kEfectos = kBazooka | kLanzallamas | kSoplete | kBurbujas | kBurbujasSuperficie | kChapoteo |
               kChapoteoRemar | kChapoteoOrilla | kHumoTabaco,
  };
  bool Es(uint32_t alguna) const { return (opciones & alguna) != 0; }

  struct Marca {
    Nombre32 nombre;
    int32_t frame;
  };
  struct Sonido {
    TipoSonido tipo;
    int32_t frame;  // -1: never
    bool logico;    // creatures hear it
    float volumen;
  };
  struct MarcaPaso {
    int32_t frame;
    float volumen;
    bool corriendo;
  };
  struct Anclaje {
    float a = 0, b = 0;
    bool usaB = false;
    float avance = 0;  // how much of the way leads to the next frame
  };
  struct CambioNodos {
    uint64_t enciende = 0, apaga = 0;
    int32_t tick = -1;
  };
  // Ticks of cross-fade; -1 where it has no say.
  struct Transiciones {
    struct Particular {
      IdAnimacion hacia;
      int32_t ticks;
      bool sincronizada;
    };
    int32_t ticksATodas = -1, ticksDeTodas = -1;
    bool deNinguno = false;  // nothing fades into this one
    std::vector<Particular> particulares;
  };
  enum class Sangre { Ninguna, Normal, BajoAgua };

  // The first mark of that name in any letter case, or without a name the first of all; -1 for none.
  int32_t FrameMarca(std::string_view nombre) const;
  struct Tramo {
    int32_t inicial = 0, final = 0;
  };
  std::optional<Tramo> GetFramesRepresentativos() const;

  uint32_t opciones = 0;
  int animacion3D = -1, animacionSiguiente = -1;  // in the model's table
  int32_t numFrames = 1;
  float frameInicio = -1;
  float pasoAvance = -1;  // the way that one round covers; -1 leaves it to the animator
  bool finalTrasHerido = false;
  Vector3 origen;
  DesplazamientoAnim desplazamiento;
  Angulo anguloGeneracion = 0;  // how far it has turned the entity at its end
  int32_t aspecto = 0, geometria = -1;
  CambioNodos nodos;
  std::vector<CambioNodos> porTick;
  std::vector<CambioMaterial> texturas;
  Sangre sangre = Sangre::Ninguna;
  int32_t radioSoplete = 10;
  std::vector<Marca> marcas;
  std::vector<Sonido> sonidos;
  std::vector<MarcaPaso> marcasPaso;
  std::vector<Anclaje> anclajes;  // one for each frame, or none
  Transiciones transiciones;
  Tramo representativos;

 private:
  void LeeOpciones(const ElementoNotacion& e);
  void LeeAspecto(const ElementoNotacion& e, const RepresentacionAnimacion& representacion);
  void LeeFrames(IdAnimacion estado, const ElementoNotacion& e,
                 const RepresentacionAnimacion& representacion);
  void LeeDesplazamiento(const ElementoNotacion& e);
  // False at the first entry that lacks something.
  bool LeeMarcas(const ElementoNotacion& e);
  bool LeeAnclajes(const ElementoNotacion& e);
  void LeeTransiciones(const ElementoNotacion& e);
};
