// What a player's character is doing and what it can do, for the tools, the panels and the faces to read.
#pragma once

#include <cstdint>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class FlujoMemoria;
struct BordeSector;

// What the faces and bars show of a character's health.
enum class Salud : int32_t { Sano, SinAire, Helado, Herido, Grave };
Salud EstadoSaludBicho(const Bicho& bicho);  // Sano for whoever has no record

// What a player's character can do, most of it for as long as it carries the item of that name. Saved games
// keep the numbers, as bits.
enum class Habilidad : int8_t {
  Ninguna = -1,  // for what needs no ability
  BombaTiempo = 1,
  BombaActivable = 2,
  Senuelo = 4,
  Pistola = 6,
  Cuchillo = 7,
  RifleMira = 8,
  Distraer = 11,
  Botiquin = 19,
  Tenazas = 20,
  Soplete = 21,
  Lanzallamas = 22,
  Granada = 23,
  Bazooka = 24,
  Prismaticos = 25,
  Detector = 26,
  Mina = 28,
  MinaContracarro = 29,
  Ganzua = 30,
  Molotov = 33,
  ComidaPerro = 34,
  ComidaPerroNarcotizada = 35,
  Tabaco = 38,
  Metralleta = 41,
  RifleCorto = 42,
  EscalaEnrollable = 43,
  Cepo = 44,
  Pala = 45,
  Llave = 48,
  Perro = 60,
  BombaGas = 61,
  EscalaSabana = 62,
};

// Bicho::personaje points at it. Every tick the behaviour resets it, and then all the character's actions,
// running or not, write into it what they stand for. Everybody else only reads.
struct EstadoPersonaje {
  void Reinicia();  // all but actuables
  void Serializa(FlujoMemoria& flujo);

  Ref<Bicho> bichoPegado;      // whose back it is stuck to
  Ref<Bicho> transferAsomado;  // the window, door or ladder it leans out of
  Ref<Bicho> ventanaMira;      // the window from which it looks through its rifle's sight
  Ref<Bicho> ventanaDisparo;   // the window that it shoots from
  Ref<Bicho> transferPuesto;   // the passage it is posted at
  Ref<Bicho> dueno;            // whom it keeps near
  BordeSector* paredActual = nullptr;
  Ref<Bicho> bichoCargado;  // the body or thing on its back
  Nombre32 cable;           // the cable that it hangs from
  Ref<Bicho> escondite;

  uint64_t habilidades = 0;  // a bit for each
  bool Sabe(Habilidad h) const { return h == Habilidad::Ninguna || habilidades >> static_cast<int>(h) & 1; }
  void Aprende(Habilidad h) {
    if (h != Habilidad::Ninguna) habilidades |= uint64_t{1} << static_cast<int>(h);
  }

  // What it can use, pick up and drive: compared with a target's Bicho::clasesUso, clasesRecogida and
  // clasesMontura.
  uint32_t clasesUsables = 0, clasesRecogibles = 0, clasesMontables = 0;

  float aire = 0, agarre = 0, calor = 0;  // in per cent

  enum Accion : uint32_t {
    kPuntoTrampaCable = 0x10,
    kMoviendose = 0x80,
    kEnVentana = 0x100,
    kEnPuerta = 0x200,
    kEnEscala = 0x400,
    kEnAccesoEscala = 0x800,  // also: the first point of a hook's cable is taken
    kApuntaPorTransfer = 0x1000,
    kCambiandoPostura = 0x2000,
    kSegundoPuntoGarfio = 0x4000,
    kDesenfundando = 0x8000,
    kEnfundando = 0x10000,
    kApuntando = 0x20000,
    kEscondido = 0x40000,
    kEnHoyo = 0x80000,
    kAccionInicial = 0x500000,
    kSinMiraEnVentana = 0x800000,
    kConPistola = 0x1000000,  // in his hand, as the next three
    kConArpon = 0x2000000,
    kConMetralleta = 0x4000000,
    kConRifleCorto = 0x8000000,
    kLlamativo = 0x20000000,  // gives away a disguise
    kEnOtroObjeto = 0x80000000,
    kAsomado = kEnVentana | kEnPuerta | kEnEscala | kEnAccesoEscala | kEnOtroObjeto,
  };
  uint32_t accion = kAccionInicial;

  // Mostly what it may leave a window by.
  enum Accion2 : uint32_t {
    kAFachada = 0x1,
    kACable = 0x2,
    kACanalon = 0x8,
    kAEscala = 0x10,
    kAlSuelo = 0x20,
    kAGancho = 0x2000,
    kRataActiva = 0x10000,
    kColgadoDeGancho = 0x20000,
  };
  uint32_t accion2 = 0;

  enum Capacidad : uint32_t {
    kPelea = 0x1,
    kExamina = 0x2,
    kNada = 0x4,
    kSeRinde = 0x10,  // to a patrol that takes prisoners
    kBucea = 0x20,
    kSeCuela = 0x100,
    kTrepaConCrampones = 0x800,
    kTrepaFachadas = 0x1000,
    kNoAtonta = 0x10000,
    kDerribaPuertas = 0x20000,
    kAmordaza = 0x40000,
    kDesactivaDetonadores = 0x800000,
  };
  uint32_t capacidades = 0;

  enum class Estado : int32_t { Caido = 2, EnPie = 8 };  // whoever is down can still be brought round
  Estado estado = Estado::EnPie;

  uint32_t interruptores = 0;  // the switches that it can work: compared with DatosInterruptor::tipo
  int32_t tieneRifleMira = 0;
  int32_t fachada = -1;
  int32_t tienePistola = 0, tieneBazooka = 0, tieneRifle = 0, tieneMetralleta = 0, tieneArpon = 0;  // rounds
  TipoTraje traje = TipoTraje::Ninguno;
  PosicionMundo puntoTrampaCable;
  std::vector<Ref<Bicho>> actuables;  // what it may act on that no other verb reaches
  int32_t armaDesenfundada = 0;

  enum class Cara : int32_t { Normal = 0, Esfuerzo = 3, Dolor = 4, EnSombra = 6, Muerto = 7 };
  Cara cara = Cara::Normal;
  Cara caraForzada = Cara::Normal;  // shown instead, while it lasts
  Salud salud = Salud::Sano;

  Ref<Bicho> bichoOrdenado;  // the soldier that it distracts and gives orders to
  PosicionMundo lugarOrdenado;
};
