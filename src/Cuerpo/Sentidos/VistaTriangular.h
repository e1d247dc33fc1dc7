// The vision cone of every creature that has one.
#pragma once

#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Suelo/Cuadricula.h"

// A cone as it stands at one moment.
struct Cono {
  bool Contiene(Punto2 p) const;      // whether the point lies in the cone, at whatever distance
  Limites Caja(float alcance) const;  // the box around the part of the cone that is within this distance
  Punto2 Ojo() const { return EnPlanta(origen.lugar.punto); }
  float DistanciaCuadrada(const Vector3& p) const { return LongitudCuadrada(EnPlanta(p) - Ojo()); }

  // An edge runs from a point on. With sides, that point lies a little way from the eye along a wider wedge.
  struct Borde {
    Punto2 desde, direccion, lateral;
  };

  OrigenVision origen;
  ModoVista modo = ModoVista::Cono;
  Punto2 eje;
  Borde izquierdo, derecho;
  float cerca = 0, medio = 0, lejos = 0;  // squared; there is a middle zone at night only
  bool nocturno = false;
  int32_t altura = 0;  // of the window it looks from, where that counts: 0 to 3
  // How much further it sees from that height.
  float Factor() const { return 1 + 0.25f * static_cast<float>(altura); }
};

// It looks every other tick. By day whoever keeps low or to the shade is seen in the near half of its range
// only; at night the light decides.
class VistaTriangular final : public Vista {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion, Bicho& dueno) override;
  void Actualizar() override;
  void Serializa(FlujoMemoria& flujo) override;

  void SetGiroCabeza(Angulo giro) override { giroCabeza = giro; }
  Angulo GiraCabezaHaciaPunto(const Vector3& punto) override;
  void GiraCabezaHacia(Angulo giro, Angulo haciaAbajo) override;
  Angulo GetGiroCabeza() const override { return giroCabeza; }
  Angulo GetInclinacion() const override { return inclinacion; }

  void SetModo(ModoVista m) override;
  ModoVista GetModo() const override { return modo; }
  void SetAmplitud(Angulo a) override { amplitud = a; }
  Angulo GetAmplitud() const override { return amplitud; }
  void SetAmplitudLateral(Angulo a) override { amplitudLateral = a; }
  Angulo GetAmplitudLateral() const override { return amplitudLateral; }
  void SetAlcance(float a) override { alcanceBase = std::abs(a); }
  float GetAlcance() const override;
  float GetAlcanceBase() const override { return alcanceBase * Zonas().Factor(); }
  float GetAlcanceMedio() const;
  float GetAlcanceCerca() const;
  void SetAlcanceLateral(float a) override { alcanceLateral = std::abs(a); }
  float GetAlcanceLateral() const override { return alcanceLateral * Zonas().Factor(); }
  void SetVisionPlena(bool plena) override { visionPlena = plena; }
  bool GetVisionPlena() const override { return visionPlena; }
  bool EsNocturna() const override { return Zonas().nocturno; }

  bool VeBicho(const Bicho& bicho) const override;
  bool VeDummy(const DummyBicho& dummy) const override;
  bool VePuntoCercano(const PosicionMundo& punto) const override;
  bool VePuntoCercanoEnCono(const PosicionMundo& punto) const override;

  Cono GetCono() const;
  void BuscaTestigo() const;  // tells the player's mark on the ground when it is seen

 private:
  enum class Visto { No, DeLejos, DeCerca };

  Cono Zonas() const;  // the cone's distance zones, without its edges
  void Envejece();
  void Explora();
  void Anota(std::vector<Avistamiento>& lista, Bicho& bicho, const PosicionMundo& lugar, Visto como);
  void MarcaVisto(Bicho& bicho) const;

  bool Interesa(const Bicho& bicho) const;
  Visto Mira(const Cono& cono, const Bicho& bicho) const;
  Visto Mira(const Cono& cono, const DummyBicho& dummy) const;
  Visto MiraPunto(const Cono& cono, const PosicionMundo& punto, bool esDummy) const;
  Visto ZonaDeDia(const Cono& cono, const Bicho& bicho, float distancia2) const;
  Visto ZonaDeNoche(const Cono& cono, const Bicho& bicho, float distancia2) const;

  ModoVista modo = ModoVista::Cono;
  Angulo amplitud = mates::DeGrados(60), amplitudLateral = mates::DeGrados(120);
  Angulo giroCabeza = 0, inclinacion = 0, velocidadGiroCabeza = 0;
  float alcanceBase = 700, alcanceLateral = 20;
  bool visionPlena = false;
  bool recortarEnVentana = false;  // from a high window it sees further, but not the foot of the wall
  bool turnoExploracion = false;
};
