// A race of so many laps. Its route names every sector on the way; whoever leaves it has to come back the way
// he went.
#pragma once

#include <vector>

#include "Mision/Intendencia/ModoMision.h"
#include "Mision/Intendencia/ReferenciaBicho.h"
#include "Mundo/Bicho/EventosMision.h"

class Escenario;
struct Sector;

class ModoCarreraLancha final : public ModoMision {
 public:
  bool Lee(const ElementoNotacion& local) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Inicia() override;
  void TrasCargar() override { lancha.Resuelve(); }
  void Actualiza() override;
  void AlEvento(EventoMision evento) override;

 private:
  enum class Estado : int32_t { Comenzando, RutaCorrecta, RutaErronea, Completada, Fracasada };

  Sector* SectorLancha() const;
  void PasaControl();
  void SigueRastro(Sector* anterior);

  const Escenario* escenario = nullptr;
  std::vector<Sector*> controles;
  int32_t vueltas = 0;
  ReferenciaBicho lancha{"LANCHA"};

  Estado estado = Estado::Comenzando;
  int32_t hechas = 0, siguiente = 1;
  Sector* actual = nullptr;
  std::vector<Sector*> rastro;  // from where the route was left
};
