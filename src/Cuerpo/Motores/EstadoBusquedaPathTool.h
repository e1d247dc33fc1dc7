// Feeds a path to its creature's motor, one move whenever the last one is done.
#pragma once

#include <cstdint>

#include "Base/utils/ListaCircular.h"
#include "Cuerpo/Motores/PathTool.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Caminos/CaminoPathTool.h"

class MotorPeaton;
class MotorTiburon;

class EstadoBusquedaPathTool {
 public:
  struct Marcha {
    float velocidad = 0;
    bool corre = false;
    uint32_t opcionesMotor = 0;  // MotorPeaton::OpcionMarcha
    bool anfibio = false;
    bool seAgacha = false;     // where it has to, and gets up again afterwards
    bool pasoDirecto = false;  // through doors, without opening or reserving them
  };

  // Starts on the path as it is now, in place of whatever it was doing.
  void Inicia(const Marcha& marcha);
  void Actualiza();  // once a tick

  // These end a walk that is under way and do nothing otherwise.
  void Para();
  void Reposa();  // it goes on as Siguiendo until the motor has come to rest
  void Invalida();

  void DaPor(EstadoCamino resultado);    // stops, with that for its state
  void Termina(EstadoCamino resultado);  // ends with that state, and leaves the motor alone

  EstadoCamino GetEstado() const { return estado; }
  // What is left of the path, from the element that the creature is in. Empty unless it is under way.
  std::span<const ElementoCamino> Resto() const;
  const Sector* PuertaEsperada() const;  // the sector of the door that it waits for to open

  void Serializa(FlujoMemoria& flujo);

  Ref<Bicho> bicho;
  CaminoPathTool camino;

 private:
  enum class FasePuerta : int32_t { Ninguna, Espera, AlUmbral, Cruzando, Saliendo };
  enum class Postura : int32_t { SinCambiar, YendoACambiar, Cambiada };  // in the current element

  MotorPeaton* Piernas() const;
  uint32_t OpcionesMotor() const;
  bool CambiaEn(const ElementoCamino& elemento) const;

  void Sigue();
  void SueltaTransfer();
  void ReservaTransfer();

  // --- The next move; false when it can't be made ---
  bool Avanza();
  bool CambiaPostura();
  bool VeACambiarPostura(const ElementoCamino& aqui);
  bool VeHacia(size_t destino);
  bool CruzaTransfer(const Sector& sector);
  void TomaAutotransfer();
  void BuscaHuecoEnEscalon(ElementoCamino& escalon) const;
  bool TomaEscala(const PasoTrayecto& paso);
  bool SaltaPrecipicio(const PasoTrayecto& paso);
  bool Encaramate(const ElementoCamino& aqui);
  void AsientaTrasEncaramarse(const ElementoCamino& aqui);
  const ElementoCamino* AguaTras(size_t i) const;
  bool SaltaAlAgua();
  void PasaANadar();
  bool SaltaValla(const PasoTrayecto& paso);
  bool TerminaEnUmbral() const;
  Vector3 ACotaDeBuceo(const Vector3& punto) const;
  void VeAPunto(const Vector3& punto, const Sector* sector);
  void VePorBorde(const Vector3& punto, BordeSector& borde, int32_t pieza, const Vector3& siguiente);

  // --- A fish (EstadoBusquedaPathToolPez.cpp) ---
  MotorTiburon* Aletas() const;
  void SigueNadando();
  void NadaAlSiguiente();

  // --- Through a door between two rooms ---
  bool EmpiezaPuerta(const Sector& sector);
  bool SiguePuerta();
  bool VeAlUmbral();
  bool CruzaUmbral();

  EstadoCamino estado = EstadoCamino::Parado;
  Marcha marcha;
  bool enMarcha = false;
  uint32_t actual = 0, siguiente = 0;  // the element that the move under way starts in, and the next one's
  bool ultimoTramo = false;
  Postura postura = Postura::SinCambiar;
  bool levantado = false;  // in the current element
  FasePuerta fasePuerta = FasePuerta::Ninguna;
  Ref<Bicho> reservado;  // the next transfer ahead
};

// The creature's own, if it has preset speeds.
float VelocidadPreset(const Bicho& bicho, TipoVelocidad tipo);
