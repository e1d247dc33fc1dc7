// Poses vehicles, animals and props. Their kinds differ only in the names of their nodes and what each does.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Medios/EngineGrafico/ParametrosDibujo3d.h"

enum class ClaseModelo {
  Willis,
  L3000,
  CamionJapo,
  Panzer3,
  Tiger,
  Tanke97,
  Patrullera,
  Barcaza,
  T18,
  Tiburon,
  Morsa,
  Cocodrilo,
  Elefante,
  Caballo,
  Sdk,
  Foco,
  LanchaMotora,
  Zodiak,
  Anfibio,
  Ascensor,
  AvionCaza,
};

// Bends a skeleton by the inputs that it was last given. A node whose inputs are 0 is left to its animation.
class ArticulacionVehiculo final : public ModificadorPose {
 public:
  enum class Papel : uint8_t {
    Ninguno,
    CarroceriaCoche,  // these three are posed in the model, whatever their parents do, and skid
    RuedaCoche,
    RuedaDirectriz,
    Carroceria,
    Torreta,
    Canon,
    Tubo,
    TrampillaIzq,
    TrampillaDer,
    Tractora,
    Rodillo,
    RuedaDelantera,
    RuedaTrasera,
    EscotillaTorreta,
    EscotillaTraseraIzq,
    EscotillaTraseraDer,
    Lomo,  // these two are turned on from where the animation has them
    Hueso,
    Foco,
    PuertaIzq,
    PuertaDer,
  };
  struct Nodo {
    Papel papel = Papel::Ninguno;
    uint8_t indice = 0;  // which wheel, track or bone
  };

  // Angles are in radians. Where wheels come in two rows, the right one starts at kRuedasPorLado.
  static constexpr size_t kRuedasPorLado = 6;
  struct Entradas {
    float cabeceo = 0, alabeo = 0, altura = 0;
    float direccion = 0, direccionTrasera = 0;
    std::array<float, 2 * kRuedasPorLado> giros{}, alturas{};
    bool derrapa = false;
    Punto2 pivote;
    float derrape = 0;
    std::array<float, 2> cadenas{};
    float torreta = 0, elevacion = 0, retroceso = 0;
    float trampillas = 0, escotillaTorreta = 0, escotillasTraseras = 0;
    float cuerpo = 0, foco = 0, puertas = 0;
    std::array<float, 6> curvaturas{}, cabeceos{};
    bool operator==(const Entradas&) const = default;
  };

  bool QuiereParte(int parte) const override;
  void ColocaParte(int parte, PoseParte& pose, const PoseParte* padre, const ParteMalla& malla,
                   const ParteMalla* mallaPadre) const override;
  std::optional<Punto2> GetDesplazamiento(int material) const override;

  Entradas entradas;
  VaivenOculto oculto;
  std::vector<Nodo> nodos;  // by part of the model
  std::array<int, 2> materialesCadena{-1, -1};
  float texturaPorUnidad = 0;  // how far a track's texture runs

 private:
  float Derrape() const { return entradas.derrapa ? entradas.derrape : 0; }
  void Dobla(Nodo nodo, PoseParte& pose) const;
};

class ModeloPorNodos : public ModeloArticulado {
 public:
  void Inicializa(const RepresentacionAnimacion& representacion) override;
  const ModificadorPose* GetArticulacion() const override;
  void Serializa(FlujoMemoria& flujo) override;

  Vector3 GetPivoteCarroceria() const override { return pivoteCarroceria; }
  void SetInclinacionCarroceria(Angulo cabeceo, Angulo alabeo) override;
  void SetAlturaCarroceria(float altura) override { e.altura = altura; }
  void OcultaVaiven(const VaivenOculto& vaiven) override { articulacion.oculto = vaiven; }
  void SetPivoteDerrape(Punto2 pivote) override { e.pivote = pivote, e.derrapa = true; }
  void SetAnguloDerrape(Angulo a) override;
  void QuitaDerrape() override { e.derrapa = false, e.derrape = 0; }
  void SetDireccion(Angulo a) override;
  void SetDireccionTrasera(Angulo a) override;
  void SetGiroRuedas(Angulo a) override;
  void SetAlturaRueda(size_t i, float altura) override;
  void SetAlturaRuedaIzq(size_t i, float altura) override { SetAlturaRueda(i, altura); }
  void SetAlturaRuedaDer(size_t i, float altura) override;
  void SetAvanceCadenas(float izquierda, float derecha) override { e.cadenas = {izquierda, derecha}; }
  void SetGiroTorreta(float radianes) override { e.torreta = radianes; }
  void SetElevacionCanon(float radianes) override { e.elevacion = radianes; }
  void SetRetrocesoCanon(float distancia) override { e.retroceso = distancia; }
  void SetAperturaTrampillas(float parte) override { e.trampillas = parte; }
  void SetAperturaEscotillaTorreta(float parte) override { e.escotillaTorreta = parte; }
  void SetAperturaEscotillasTraseras(float parte) override { e.escotillasTraseras = parte; }
  void SetCabeceoCuerpo(float radianes) override { e.cuerpo = radianes; }
  void SetCurvaturas(std::span<const float> radianes) override;
  void SetCabeceos(std::span<const float> radianes) override;
  void SetGiroFoco(float radianes) override { e.foco = radianes; }
  void SetAperturaPuertas(float distancia) override { e.puertas = distancia; }

 protected:
  explicit ModeloPorNodos(ClaseModelo c) : clase(c) {}

 private:
  const ClaseModelo clase;
  Vector3 pivoteCarroceria;
  ArticulacionVehiculo articulacion;
  ArticulacionVehiculo::Entradas& e = articulacion.entradas;
};

// The registry tells its rows apart by their classes.
template <ClaseModelo kClase>
class ModeloDe final : public ModeloPorNodos {
 public:
  ModeloDe() : ModeloPorNodos(kClase) {}
};
