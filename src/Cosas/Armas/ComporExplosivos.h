// Charges that blow up where they lie: bombs and mines.
#pragma once

#include "Cosas/Armas/ComporObjeto.h"
#include "Cosas/Armas/EnlaceTrampa.h"
#include "Cosas/Armas/Explosion.h"
#include "Mundo/Bicho/Marcas.h"

struct DatosCarga : DatosCantidad {
  bool armada = false, explotada = false;
  bool descubierta = false;  // the mine has been found for good, not only while the dog is near
  float radioFinal = 0;      // it holds back while a child is that near; the blast is that of its kind
};

// Whether anybody whom the mission protects is within that distance.
bool HayNinoCerca(const Bicho& bicho, float distancia);
bool HayNinoCercaDePunto(const Vector3& punto, int32_t escenario, float distancia);

// Whether the impact that comes with the message IMPACTO sets off a charge of that radius: no child is near.
bool GolpeDetona(const Bicho& carga, ParametroMensaje golpe, float radio);
bool MinaDesactivable(const Bicho& mina);      // false for anything else
bool BombaQueCorreJuntoA(const Bicho& quien);  // its blast will reach him where he is
bool BombaQueCorreJuntoAPunto(const Vector3& punto, int32_t escenario);

class ComporCarga : public ComporObjeto {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  void QuitarDueno() override;

 protected:
  explicit ComporCarga(const ClaseObjeto& c) : ComporObjeto(c, &datos) {}
  void SerializaCampos(FlujoMemoria& flujo) override;

  virtual void Arma();
  virtual void Desarma();
  bool LaDetona(ParametroMensaje golpe) const { return GolpeDetona(*dueno, golpe, datos.radioFinal); }
  void Explota(TipoExplosion tipo, std::optional<EfectoExplosion> efecto);

  DatosCarga datos;
  EnlaceTrampa enlace;
  bool porExplotar = false;
};

// With a delay it ticks once it is armed; without one it is set off from afar.
class ComporBomba final : public ComporCarga {
 public:
  ComporBomba() : ComporCarga({TipoBicho::BOMBA, kRecogidaBomba, kRasgoBlanco}) {}

  bool AsignarDueno(Bicho& bicho) override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;
  void Arma() override;
  void Desarma() override;
  void PonCuentaAtras(int32_t cuenta) const;  // shows a number over the bomb; 0 for none

  int32_t retardo = 0, restan = 0;  // ticks
  bool conEfecto = false;
  uint32_t tictac = 0;  // the sound of its ticking
};

// One that lies hidden from the start of the mission is the enemy's, and waits for the squad; one that has
// been put down waits for the enemy.
class ComporMinaBase : public ComporCarga {
 public:
  void IniciarEnMundo() override;
  void Actualizar() override;
  void Teletransportado() override { SetColocada(colocada); }
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  std::optional<std::string> TextoContador() const override { return TextoUnidades(datos); }

 protected:
  explicit ComporMinaBase(TipoBicho tipo) : ComporCarga({tipo, 0}) {}

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;
  void Arma() override;
  void Desarma() override;
  bool Antipersonal() const { return dueno->tipo == TipoBicho::MINA; }
  bool LaPisa(const Bicho& quien) const;
  void Muestra(bool visible);
  void SetColocada(bool ahora);
  void AvisaAMision();

  Ref<Bicho> artificiero;  // who is at work on it
  bool colocada = false;
  Sector* vedado = nullptr;  // the sector that it keeps soldiers out of
  bool disparada = false;    // a trip wire has set it off, armed or not
  bool avisado = false;
};

template <TipoBicho Tipo>
struct MinaDe final : ComporMinaBase {
  MinaDe() : ComporMinaBase(Tipo) {}
};
using ComporMina = MinaDe<TipoBicho::MINA>;
using ComporMinaContraCarro = MinaDe<TipoBicho::MINACONTRACARRO>;

// A charge that is part of the scenery: setting it is an event of the mission, and another one sets it off.
class ComporBombaRetardo final : public ComporObjeto {
 public:
  ComporBombaRetardo()
      : ComporObjeto({.tipo = TipoBicho::BOMBA_RETARDO, .recogida = 0, .uso = kUsoBombaRetardo}, &datos) {}

  void IniciarEnMundo() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  DatosCarga datos;
  EventoMision eventoAlArmar{}, eventoDetonante{};
};

struct DatosDetector : DatosTipo {
  float radioCuadrado = 0;  // within which it finds mines
};

class ComporDetector final : public ComporObjeto {
 public:
  ComporDetector() : ComporObjeto({TipoBicho::DETECTOR, kRecogidaDetector}, &datos) {}

 private:
  void LeeClaves(const ElementoNotacion&) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  DatosDetector datos;
};
