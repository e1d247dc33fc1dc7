// A door, a hatch or a hole that leads to another place. It swings open for those who are about to pass.
#pragma once

#include <array>
#include <deque>
#include <string>

#include "Cosas/Decorado/ComporDecorado.h"
#include "Cosas/Decorado/HojaPuerta.h"
#include "Cosas/Decorado/UsuariosRecientes.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/DatosPuerta.h"

// The two sides of an opening are two doors; what happens to one happens to the other. Who may pass isn't its
// business: routes and tools read that from its record.
class ComporPuerta final : public ComporDecorado<TipoBicho::PUERTA, DatosPuerta> {
 public:
  enum class Estado : int32_t { Cerrada, Abierta, Girando, Sacudida, Derribada };
  Estado GetEstado() const { return estado; }
  int32_t GetApertura() const { return apertura; }  // in steps of HojaPuerta

  void IniciarEnMundo() override;
  void RestaurarTrasCarga() override { CreaHojas(); }
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  std::vector<AspectoGrafico*> Siluetas() override { return SiluetasDe(hojas); }

 private:
  struct Aspecto {
    std::string abi, abiDoble;
    Vector3 posGrafico, posGraficoDoble;  // the hinges
    int32_t ancho = 0, alto = 0, grosor = 0;
    bool doble = false, enInterior = false;
    bool tieneMarco = false;
    std::array<Vector3, 4> marco{};
  };
  // Where the pointer finds the door. Only its start needs these.
  struct Seleccion {
    int32_t radioCharco = 0;
    Vector3 posCharco;
    bool hayZonaSel = false;
    float alturaZonaSel = 0, alturaSel = 0, anchuraSel = 0, despAtras = 0, despAltura = 0;
  };

  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override;
  void Desvincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  // --- Its shape (ComporPuertaGeometria.cpp) ---
  void LeeGeometria(const ElementoNotacion& definicion);
  void CalculaAccesos();
  void CreaZonaSeleccion();
  void CreaHojas();
  void MuestraHojas();

  ComporPuerta* Asociada() const;
  void EnAmbas(void (ComporPuerta::*operacion)());
  std::span<const Ref<Bicho>> Cercanos() const;
  Bicho* CercanoAsociado(std::initializer_list<int32_t> valores) const;
  void Gira(bool abre);
  void Abre() { Gira(true); }
  void Cierra() { Gira(false); }
  void Fuerza();
  void Derriba();
  void QuitaTraba(bool DatosPuerta::*traba);
  void AtiendeCerrada();
  void AtiendeAbierta();
  void SigueGirando();
  void DescansaSiPuede();

  Aspecto aspecto;
  Seleccion seleccion;
  bool animar = true;
  std::string cambioMapa;  // the part of the background that is shown once the blowtorch has opened the door

  Estado estado = Estado::Cerrada;
  int32_t apertura = 0;
  int32_t ticksAbierta = 0;
  bool abriendo = false, forzada = false;
  bool ocupada = false;  // somebody has run at the door: it falls in its own next tick
  bool derriboPendiente = false;
  int32_t idZona = -1;
  int32_t asociaciones = 0;  // how many are on their way to the door
  int32_t ticksAlarma = 0;   // for so long the alarm still rings after the door was forced
  RuidoYSonido alarma;
  UsuariosRecientes recientes{datos.bichosEnPuerta};
  std::deque<HojaPuerta> hojas;
};
