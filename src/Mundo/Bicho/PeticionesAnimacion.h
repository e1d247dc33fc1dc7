// The ways of moving, standing and turning that a motor asks of an animator, which knows what each looks
// like. The numbers are fixed: saved games keep them.
#pragma once

#include <cstdint>

#include "Mundo/Bicho/NombresAnimacion.h"

enum class AnimAvance : int32_t {
  Ninguno = 0,
  Andar = 1,
  SubirEscalon = 2,
  AndarConLinterna = 3,
  AndarConDetector = 4,
  AndarAmenazante = 5,
  AndarHaciaIzq = 6,
  AndarHaciaDer = 7,
  LateralIzq = 8,
  LateralDer = 9,
  ParedDer = 10,
  ParedIzq = 11,
  BajarEscaleras = 12,
  SubirEscaleras = 13,
  CorrerBajarEscaleras = 14,
  CorrerSubirEscaleras = 15,
  LlevarMuerto = 16,
  ArrastrarMuerto = 17,
  LlevarCaja = 18,
  LlevarBidon = 19,
  AndarAgua = 20,
  AndarSigilo = 21,
  Correr = 22,
  CorrerConLinterna = 23,
  CorrerConDetector = 24,
  CorrerAmenazante = 25,
  CorrerGiroIzq = 26,  // these two mix running with leaning into the bend
  CorrerGiroDer = 27,
  CorrerSinAnimacion = 28,
  CorrerAgua = 29,
  Arrastrarse = 30,
  SubirEscala = 31,
  SubirMuro = 32,
  BajarEscala = 33,
  BajarMuro = 34,
  SubirGarfio = 35,
  BajarGarfio = 36,
  Escalar = 37,
  PasarBarra = 38,
  SubirPalo = 39,
  BajarPalo = 40,
  NadarLento = 41,
  Nadar = 42,
  Bucear = 43,
  BucearRapido = 44,
  BucearConMuerto = 45,
  AndarAgazapado = 46,
  CorrerAgazapado = 47,
  AgazapadoSinAnimacion = 48,
  FachadaArriba = 49,
  FachadaAbajo = 50,
  FachadaDer = 51,
  FachadaIzq = 52,
  CorrerInclinado = 53,
  Bucear2 = 54,
  Bucear3 = 55,
  Bucear4 = 56,
  NadarLento2 = 57,
  NadarLento3 = 58,
  AvanzarConCable = 59,
  RetrocederConCable = 60,
  LlevarCaja2 = 61,
  AmetralladoraIzq = 62,
  AmetralladoraDer = 63,
  AndarMarcial = 64,
  AndarPreso = 65,
};

enum class AnimQuieto : int32_t {
  Ninguno = 0,
  DePie = 1,
  ConLinterna = 2,
  ConDetector = 3,
  Amenazante = 4,
  EnTierra = 5,
  PegadoPared = 6,
  DePie2 = 7,
  Nadando = 8,
  Buceando = 9,
  BuceandoConMuerto = 10,
  EnEscala = 11,
  EnGarfio = 12,
  EnMuro = 13,
  EnBarra = 14,
  EnBarraAlFinal = 15,
  Agazapado = 16,
  Arrodillado = 17,
  VentanaLateral = 18,
  VentanaAbajo = 19,
  VigilarVentana = 20,
  Tumbado = 21,
  ParapetadoAbajo = 22,
  ApostadoAlto = 23,
  ParapetadoLateral = 24,
  LlevarMuerto = 25,
  ArrastrarMuerto = 26,
  LlevarCaja = 27,
  LlevarBidon = 28,
  Agazapado2 = 29,
  EnFachada = 30,
  EnPalo = 31,
  ConCable = 32,
  Pendiente = 33,  // whatever SetAnimPendiente has named
  LlevarCaja2 = 34,
  Preso = 35,
};

// With the turn in degrees that one round of its animation shows.
enum class AnimGiro : int32_t {
  Ninguno = 0,
  Quieto90 = 1,
  Quieto180 = 2,
  Arrastrarse90 = 3,
  Arrastrarse180 = 4,
  Andar90 = 5,
  Andar180 = 6,
  Detector90 = 7,
  Detector180 = 8,
  Amenazante90 = 9,
  Amenazante180 = 10,
  Barra180 = 11,
  LlevarMuerto90 = 12,
  LlevarMuerto180 = 13,
  ArrastrarMuerto90 = 14,
  ArrastrarMuerto180 = 15,
  Caja90 = 16,
  Caja180 = 17,
  Bidon90 = 18,
  Bidon180 = 19,
  BucearConMuerto90 = 20,
  BucearConMuerto180 = 21,
  Marcial90 = 22,
  Marcial180 = 23,
};

// How a wound shows, which depends on what the body is doing.
enum class AnimHerido : int32_t {
  Ninguno = 0,
  Generico = 1,  // the animation that was asked for
  Andando = 2,
  Corriendo = 3,
  SinCambio = 4,
  SoloSangre = 5,
};

// Animals have three paces of walking, running and swimming.
enum class AvanceAnimal : int32_t {
  Ninguno,
  Andar1,
  Andar2,
  Andar3,
  Correr1,
  Correr2,
  Correr3,
  Retroceder,
  Nadar1,
  Nadar2,
  Nadar3,
  NadarHaciaAtras,
};
enum class QuietoAnimal : int32_t { Ninguno, DePie, EnAgua };
enum class GiroAnimal : int32_t { Ninguno, Andando1, Andando2, Nadando1, Nadando2 };

// Where an animation leaves the entity, from where it began.
struct DesplazamientoAnim {
  uint32_t angulo = 0;  // binary, against its facing
  float distancia = 0, altura = 0;
};
