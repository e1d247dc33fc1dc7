// What the world keeps of its geometry beside the ground itself: mundo->Geometria().
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "Mundo/Geometria/Cable.h"
#include "Mundo/Geometria/CreadorTramosPared.h"
#include "Mundo/Geometria/CuerdaEscena.h"
#include "Mundo/Geometria/DatosFachada.h"
#include "Mundo/Geometria/GestorAtropellos.h"
#include "Mundo/Geometria/ModificacionesPostInicio.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Geometria/RegistrosSector.h"
#include "Mundo/Geometria/ZonaDeteccion.h"

class Escenario;

class GeometriaMundo {
 public:
  // --- The world's ---
  void Prepara();  // at the end of a mission's load
  void ActualizaContactos();
  void ActualizaObstaculos();  // the set ESQU and the volumes, into their sectors
  void Olvida(Bicho& bicho);   // forgets an entity that is about to be deleted
  void Libera() { tramosPared.Libera(); }
  void Serializa(FlujoMemoria& flujo);  // before the entities, which refer to it

  // --- Bodies that are no entities. Their owners add them again after a load. ---
  void AnadeVolumenEspecial(VolumenEspecial& volumen);
  void QuitaVolumenEspecial(VolumenEspecial& volumen);
  std::span<VolumenEspecial* const> VolumenesEspeciales() const { return volumenes; }

  // --- They stay as long as the world ---
  ZonaDeteccion& CreaZonaEscena(Escenario& escenario, const Vector3& punto, float radio, float altura);
  ZonaDeteccion* GetZonaEscena(int32_t clave) const;

  RegistroTransfers transfers;
  RegistroEscalas escalas;
  RegistroBichosSector bichosPorSector;
  BancoPosiciones posiciones;
  BancoFachadas fachadas;
  BancoCables cables;
  BancoCuerdas cuerdas;
  ModificacionesPostInicio modificaciones;  // until everyone has started

 private:
  void AsignaVentanas() const;
  void CreaAreas();

  CreadorTramosPared tramosPared;
  GestorAtropellos atropellos;
  std::vector<VolumenEspecial*> volumenes;
  std::vector<std::unique_ptr<ZonaDeteccion>> zonasEscena;
  std::vector<ObstaculoSector> obstaculos;  // kept between ticks only for its memory
};
