// The part of an entity that others get into: a vehicle's seats, a chair, a bed, a cage.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "Base/utils/GeneradorAleatorio.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/NombresAnimacion.h"

struct PasajeroHabitaculo;

enum class TipoHabitaculo : int32_t {
  Camion,
  Zodiac,
  Patrullera,
  Barcaza,
  Tanque,
  TanqueAnfibio,
  Willis,
  NidoAmetralladoras,
  CanionEstatico,
  LanchaMotora,
  Avioneta,
  Ascensor,
  Silla,
  SillaAliada,
  Mesa,
  Cama,
  CarcelBambu,
  Globo,
  Elefante,
  Caballo,
};

// A seat. Points and angles are in the frame of the cabin's owner.
struct PlazaHabitaculo {
  // By the EstadoFisico in which one comes or goes. A row may be there and name no animation.
  struct Animaciones {
    std::optional<IdAnimacion> operator[](EstadoFisico estado) const;
    IdAnimacion Para(const Bicho& quien, EstadoFisico estado) const;  // kSinAnimacion unless he has it
    std::array<std::optional<IdAnimacion>, static_cast<size_t>(EstadoFisico::SujetandoGancho) + 1> filas;
  };

  Animaciones entradas, salidas;
  IdAnimacion animDentro = kSinAnimacion, animDentroEnAgua = kSinAnimacion;
  Vector3 posDentro, zonaSelDesplazada, posFuera;
  Angulo angDentro = 0, angFuera = 0;
  bool tieneExterior = false;  // a hatch or a turret, at posFuera
  bool pintable = false;       // its occupant stays drawn
  bool conductor = false;      // the driver's
  int32_t indice = 0;

  bool enExterior = false;    // its occupant is out there now
  bool ocupada = false;       // until he has quite got out
  bool conConductor = false;  // by somebody who drives
  PasajeroHabitaculo* pasajero = nullptr;
};

// Lives from Entra to Sale.
struct PasajeroHabitaculo {
  struct Sitio {
    PosicionMundo lugar;
    Angulo angulo = 0;
  };

  Ref<Bicho> bicho;
  PlazaHabitaculo* plaza = nullptr;  // never null
  bool entrando = false;             // the passenger's way in is still being played
  bool plazaReservada = true;        // he got the seat that he came for
  Sitio salida, duenoAlEntrar;       // where he got in, and where the cabin was then
};

// What the cabin's owner is told of whoever gets in, const with each:
// PASAJERO_ENTRA: he gets in now.
// PASAJERO_INICIAL: the mission begins with him inside.
// PASAJERO_RESTAURADO: a saved game does.
// The passenger himself is sent the last two with the owner in place of this.
struct EntradaPasajero {
  PasajeroHabitaculo& pasajero;
  EstadoFisico estado;  // the state in which he comes in
  bool animar;
};

// With PASAJERO_SALE; const. The owner ends it with his FinSalida and the cabin's LiberaPlaza.
struct SalidaPasajero {
  Bicho& bicho;
  int32_t plaza;
  bool entrando, conductor;
  IdAnimacion animacion;  // kSinAnimacion: his UsaHabitaculo puts him in his place
  bool animar;            // false: only its end is wanted
  Vector3 punto;
  Angulo angulo;
};

// Comes with PASAJERO_SALE for somebody who is on his way out already: he has to be there at once.
struct SalidaUrgente {
  Bicho& bicho;
};

// What a balloon publishes derives from this: whether it gives its passengers away depends on it.
struct DatosFaseGlobo : DatosTipo {
  int32_t fase = 0;  // 0 on the ground, 1 to 4 in the air
};
bool EnGloboVolando(const Bicho& pasajero);

// It keeps who sits where, and tells on its owner which seats are free (clasesMontura) and whose side it is
// on. Creatures come and go through their UsaHabitaculo; the owner's behaviour shows it.
class Habitaculo {
 public:
  static constexpr uint32_t kMonta = 0x80000000, kMontaAleman = 0x40000000;  // of clasesMontura
  // Saved games hold them all, though nobody asks for kEnTierra, kCuelga and kTransporte.
  enum FlagTipo : uint32_t {
    kSeMueve = 0x1,
    kCambiaDeBando = 0x2,  // by who sits in it, also where it stays in its place
    kConConductor = 0x4,
    kEnTierra = 0x10,
    kFlota = 0x20,
    kCuelga = 0x40,
    kArmado = 0x80,
    kTransporte = 0x100,
  };

  struct ReservaPlaza {
    Ref<Bicho> bicho;
    int32_t plaza = 0;
    bool animar = false;  // whether his getting in is played: he comes up to that very seat
  };
  struct Salida {
    PosicionMundo lugar;  // where he would stand; without a sector there is no ground there
    Angulo angulo = 0;
    IdAnimacion animacion = kSinAnimacion;
  };

  explicit Habitaculo(Bicho& d) : dueno(d) {}

  bool Lee(const ElementoNotacion& definicion);  // false without DATOS
  void IniciaEnMundo();
  void Actualiza();
  void Serializa(FlujoMemoria& flujo);

  // --- In and out ---
  bool PuedeEntrar(const Bicho& quien) const;
  bool PuedeConducirlo(const Bicho& quien) const;
  PasajeroHabitaculo* Entra(Bicho& quien, EstadoFisico estado);  // null: refused
  void AcomodaPasajero(const PasajeroHabitaculo& pasajero);      // once he sits
  // Whether an animation brings him out in that state.
  bool PuedeSalirEnEstado(const PasajeroHabitaculo& pasajero, EstadoFisico estado) const;
  Salida PuntoSalida(const PasajeroHabitaculo& pasajero, EstadoFisico estado) const;
  bool Sale(Bicho& quien, EstadoFisico estado, bool animar);  // his seat stays taken
  void LiberaPlaza(Bicho& quien, int32_t plaza);
  bool QuitaPasajero(const Bicho& quien, bool vaciaPlaza);  // tells nobody

  // --- Seats that somebody is on his way to ---
  bool Reserva(Bicho& quien, int32_t plaza, bool animar);
  void AnulaReservas(const Bicho& quien);  // takes back the first seat that is reserved for him
  const ReservaPlaza* BuscaReserva(const Bicho& quien) const;
  bool PlazaReservada(int32_t plaza) const;

  // --- Who is in it ---
  std::span<PlazaHabitaculo> Plazas() { return plazas; }
  PlazaHabitaculo* GetPlaza(int32_t i);                // null out of range
  std::vector<PasajeroHabitaculo*> Pasajeros() const;  // in the order they came; each may leave in his turn
  PasajeroHabitaculo* BuscaPasajero(const Bicho& quien) const;
  bool HayConductor() const { return !plazas.empty() && plazas[0].conConductor; }
  PasajeroHabitaculo* GetConductor() const { return HayConductor() ? plazas[0].pasajero : nullptr; }
  int32_t NumPasajeros() const { return static_cast<int32_t>(pasajeros.size()); }
  int32_t NumPasajerosAliados() const;
  int32_t NumPasajerosAlemanes() const;
  bool LlevaEnemigosDe(const Bicho& quien) const;
  int32_t NumPasajerosMarcados() const;  // those whom soldiers know for intruders
  PasajeroHabitaculo* PasajeroAlAzar();
  PasajeroHabitaculo* PasajeroAlAzarNoConductor();
  int32_t GetCambios() const { return cambios; }  // entries and exits so far

  void SetAdmite(bool si);  // false: no seat is published as free
  void MarcaEnUso();        // it is a wreck, for soldiers to come and look at
  // It has run somebody over: if that is a soldier, a spy in it is given away.
  void ExpulsaMarcados(const Bicho& atropellado);

  // --- From its definition ---
  TipoHabitaculo tipo = TipoHabitaculo::Camion;
  uint32_t flagsTipo = 0;
  enum Marcha { kAdelante, kAtras, kAdelanteEnAgua, kAtrasEnAgua };
  std::array<IdAnimacion, 4> animConducir{kSinAnimacion, kSinAnimacion, kSinAnimacion, kSinAnimacion};
  Vector3 posEntrada, posSalida;
  Angulo angEntrada = 0, angSalida = 0;
  bool montableAunHabiendoAlemanes = false, puedeEstarSeparadoDelSuelo = false;
  bool usaSalidaDefecto = false, usaEntradaDefecto = false;
  bool usaSalidaPuntoManejo = false, usaSalidaPuntoFueraHab = false;
  bool obviaBandos = false, enganchaAvance = false, siempreContiene = true;
  bool permiteAliados = true, permiteAlemanes = true;

 private:
  template <class Condicion>
  int32_t Cuenta(Condicion condicion) const;
  PlazaHabitaculo* EligePlaza(const Bicho& quien, const ReservaPlaza* reserva);
  PasajeroHabitaculo* Sortea(const PasajeroHabitaculo* menos);
  bool EsDescubierto() const;
  bool ConductorInofensivo() const;
  void Avisa();
  void PublicaPlazas();
  void SuspendePlazas();
  void ActualizaMarca();
  void MarcaAlEntrar();
  void MarcaDeGlobo();
  void PonMarca(bool puesta);
  Bando CalculaBando() const;
  void SerializaPasajeros(FlujoMemoria& flujo);

  Bicho& dueno;
  GeneradorAleatorio azar;
  std::vector<PlazaHabitaculo> plazas;
  std::vector<std::unique_ptr<PasajeroHabitaculo>> pasajeros;
  std::vector<ReservaPlaza> reservas;
  int32_t cambios = 0;
  bool admite = true, enUso = false, actualizaBando = true, marcaGlobo = false;
  Vector3 ultimaPosicion;
  Angulo ultimoAngulo = 0;
  bool plazasRetiradas = false;  // while it moves or hangs in the air; they wait in plazasGuardadas
  uint32_t plazasGuardadas = 0;
};
