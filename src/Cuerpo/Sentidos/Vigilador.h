// Decides where a creature looks, and turns its cone, its head and, if need be, its body there.
#pragma once

#include <cstdint>

#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/ReferenciaPosicionBicho.h"
#include "Mundo/Bicho/Vista.h"

class GestorMovimiento;

struct PerfilCono {
  static constexpr Angulo kAmplitud = mates::DeGrados(40);
  ModoVista modoNormal = ModoVista::ConoConLados, modoSegundo = ModoVista::Cono,
            modoTercero = ModoVista::ConoConLados;
  Angulo amplitudCorta = kAmplitud, amplitudNormal = kAmplitud, amplitudLarga = kAmplitud;
  Angulo maxBarrido = mates::DeGrados(45);  // to either side
  float alcanceCorto = 300, alcanceNormal = 600, alcanceLargo = 601;
};

// The cone to be taken once the look has settled. What they don't name is the profile's normal value, so the
// bits for that only tell CONO_NORMAL from no option at all, which leaves the cone as it is.
enum OpcionesCono : uint32_t {
  CONO_SIN_CAMBIO = 0,
  CONO_MODO_NORMAL = 0x1,
  CONO_MODO_SEGUNDO = 0x2,
  CONO_MODO_TERCERO = 0x4,
  CONO_ALCANCE_NORMAL = 0x8,
  CONO_ALCANCE_LARGO = 0x10,
  CONO_ALCANCE_CORTO = 0x20,
  CONO_AMPLITUD_NORMAL = 0x40,
  CONO_AMPLITUD_LARGA = 0x80,
  CONO_AMPLITUD_CORTA = 0x100,
  CONO_NORMAL = CONO_MODO_NORMAL | CONO_ALCANCE_NORMAL | CONO_AMPLITUD_NORMAL,
  CONO_LARGO = CONO_MODO_SEGUNDO | CONO_ALCANCE_LARGO | CONO_AMPLITUD_LARGA,
  CONO_CORTO = CONO_MODO_SEGUNDO | CONO_ALCANCE_CORTO | CONO_AMPLITUD_CORTA,
};

// Vigilador::GetClaseEstado goes by their order: busy until GirandoVista, done until Reposo, then those that
// failed.
enum class EstadoMirada : int32_t {
  SiguiendoBicho = 1,
  GirandoAPosicion = 3,
  BarriendoVeces = 5,
  Escaneando = 6,
  Oscilando = 7,
  GirandoVista = 8,
  FijaEnBicho = 11,
  FijaEnPosicion = 13,
  EscaneoHecho = 15,
  BarridoHecho = 16,
  Reposo = 17,
  BichoPerdido = 20,
  PosicionPerdida = 21,
};

// A member of a behaviour. Every request takes the place of the one before and restores the normal cone.
// Angles count from the body's heading. A creature without a cone only turns its head.
class Vigilador {
 public:
  enum class Clase { Ocupado, Terminado, Fallido };

  void LeerDefinicion(const ElementoNotacion* definicion);  // the owner's VIGILADOR, if it has one
  void AsignarDueno(Bicho& dueno);                          // switches its cone on
  void QuitarDueno() { bicho = nullptr; }
  void SetGestorMovimiento(GestorMovimiento* gestor) { movimiento = gestor; }  // again after a load
  void Actualizar();                                                           // once a tick
  void Serializa(FlujoMemoria& flujo, Bicho& dueno);                           // loading binds it again

  // --- Looking at something. In another scenario the first two fail, and the others rest. ---
  void MirarAPos(const PosicionMundo& donde, uint32_t opciones);                 // with the whole body
  void MirarABicho(const ReferenciaPosicionBicho& quien, uint32_t opciones);     // for as long as it sees him
  void MirarABichoRef(const ReferenciaPosicionBicho& quien, uint32_t opciones);  // but rests if it sees none
  void GirarVistaHacia(const PosicionMundo& donde, uint32_t opciones);           // with the head alone

  // --- Looking about ---
  void BarrerVeces(int32_t veces);                     // to so many sides, with a halt at each
  void OscilarEntre(Angulo a, Angulo b, Angulo paso);  // until the next request
  void Barrer();                                       // as OscilarEntre, between the ends of the profile
  void Escanear();                                     // turns to wherever no wall is, and looks there

  void Reposo();
  void ReposoSinCentrar();
  void Parar();  // stops the legs too, and switches the cone off
  void EnderezaTorso() { PonTorso(false, 0); }
  void Pausa();  // looks ahead; the request waits
  void QuitarPausa() { enPausa = false; }

  // --- The cone ---
  Vista* GetConoVista() const;
  void ActivarConoVista();
  void PonConoVista(ModoVista modo, Angulo amplitud, float alcance);
  void PonConoCustom(Angulo amplitud, float alcance);
  void PonConoNormal() { PonConoCustom(perfil.amplitudNormal, perfil.alcanceNormal); }
  void PonConoLargo() { PonConoCustom(perfil.amplitudLarga, perfil.alcanceLargo); }
  void PonConoCorto() { PonConoCustom(perfil.amplitudCorta, perfil.alcanceCorto); }
  const PerfilCono& GetPerfilCono() const { return perfil; }
  void SetPerfilCono(const PerfilCono& nuevo);

  // --- Questions ---
  EstadoMirada GetEstado() const { return estado; }
  Clase GetClaseEstado() const;
  bool EstaOcupado() const { return GetClaseEstado() == Clase::Ocupado; }
  bool EstaOcioso() const { return !EstaOcupado(); }
  bool HaTerminado() const { return GetClaseEstado() == Clase::Terminado; }
  bool HaFallado() const { return GetClaseEstado() == Clase::Fallido; }
  // Whether the creature's cone has him, or its group of shared vision has handed him to it.
  bool VeObjetivo(const ReferenciaPosicionBicho& quien) const;

  static constexpr Angulo kPasoBarrido = mates::DeGrados(3);
  Angulo pasoBarrido = kPasoBarrido;  // of Barrer, each tick; not saved

 private:
  void CambiaEstado(EstadoMirada nuevo);
  void AplicaOpcionesCono();
  void AplicaMirada();
  void PonTorso(bool gira, Angulo giro);

  const DummyBicho* DummyPintable() const;
  bool VeDesdeDentro(const PosicionMundo& donde) const;  // through its dummy
  bool EnSuEscenario(const PosicionMundo& donde) const;
  bool ALaVista(const PosicionMundo& donde) const { return EnSuEscenario(donde) || VeDesdeDentro(donde); }
  void CalculaAnguloObjetivo(const PosicionMundo& donde, bool conserva);
  void MiraHacia(const Vector3& punto);
  void GiraCuerpo();
  bool AvanzaMirada();  // true when it has arrived

  void PasoEstado();
  void SeguirObjetivo();
  void MantenerObjetivo();
  void PasoGiroVista();
  void EmpiezaBarrido(int32_t veces);
  bool PasoBarrido();  // true when it is over
  uint32_t DireccionesLibres() const;
  void PasoEscaneo();

  Bicho* bicho = nullptr;  // owns the behaviour that owns this
  GestorMovimiento* movimiento = nullptr;
  PerfilCono perfil;

  EstadoMirada estado = EstadoMirada::Reposo;
  ReferenciaPosicionBicho objetivo;
  PosicionMundo posicion;
  uint32_t opcionesPendientes = CONO_SIN_CAMBIO;
  Angulo mirada = 0, anguloObjetivo = 0, paso = 0, extremoA = 0, extremoB = 0;
  int32_t cuenta = 0, pasadas = 0;
  uint32_t filaEscaneo = 0, entradaEscaneo = 0;
  bool entradaEnCurso = false;
  bool enPausa = false;
  bool saleDeVentana = false;  // leaves the window before the body turns
};
