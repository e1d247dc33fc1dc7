// What the player is to know and do: clues, objectives and zones, which mission events show and tick off.
#pragma once

#include <span>
#include <vector>

#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Geometria/ZonasMapa.h"

enum class TipoInfo : int32_t { Desconocido = -1, Pista, Objetivo, ObjetivoSecundario, Zona };

enum class AccionInfo : int32_t {
  Desconocida = -1,
  OcultarTodo,  // known to the data, and without effect
  Conseguido,
  NoConseguido,
  Visualizar,
  Ocultar,
  MarcarZona,
  OcultarZona
};
// In any letter case. A word that is no action is told, with donde, the section in which it stands.
AccionInfo AccionInfoPorNombre(std::string_view nombre, std::string_view donde);

struct InfoJug {
  TipoInfo tipo;
  Nombre32 nombre;
  bool visible, conseguido;
  EventoMision evVisible, evInvisible, evConseguido, evPendiente;
  bool urgente = false;  // speaks of what happens right now, and is no use later
};

class GestorInfoJug {
 public:
  bool Lee(const ElementoNotacion& seccion, const ZonasMapa& zonas);
  void Serializa(FlujoMemoria& flujo);
  // What the player hasn't been told yet, after what he has had no time to read.
  void SerializaNovedades(FlujoMemoria& flujo, std::span<const Nombre32> sinLeer = {});

  void AlEvento(EventoMision evento, MarcasZonas& marcas);
  void CambiaInfo(AccionInfo accion, int32_t info);  // nothing for other actions and for no info

  // What has come into the notebook or has been achieved since the player was last told of anything: what is
  // urgent, then the aims, then the clues, the oldest first.
  std::optional<InfoJug> TomaNovedad();
  void RepiteObjetivos();  // tells the open ones once more, to whoever comes back to the mission
  // The next one can't wait until others have been read.
  bool UrgeNovedad() const { return !novedades.empty() && novedades.front().urgente; }
  bool EsLogroNovedad() const { return !novedades.empty() && novedades.front().conseguido; }

  std::span<const InfoJug> Infos() const { return infos; }
  int32_t IndiceInfo(std::string_view nombre) const;  // in any letter case; -1 when there is none
  int32_t IndiceInfo(std::string_view nombre, std::string_view donde) const;  // the same, with a warning
  int32_t NumObjetivosSecundarios() const;
  int32_t NumObjetivosSecundariosConseguidos() const;

 private:
  struct Paso {
    AccionInfo accion;
    int32_t cual = -1;  // an info, or a map zone
    TipoMarcaZona marca = {};
  };
  struct Secuencia {
    EventoMision evento;
    bool soloUnaVez, ejecutada = false;
    std::vector<Paso> pasos = {};
  };

  bool LeeInfo(const ElementoNotacion& e, TipoInfo tipo);
  bool LeeSecuencia(const ElementoNotacion& e, const ZonasMapa& zonas);
  void Muestra(InfoJug& info);
  void Cambia(AccionInfo accion, int32_t info);
  void OlvidaOcultas();  // nobody is told any more of what was hidden, or done, meanwhile
  void Consigue(InfoJug& info);
  void EjecutaSecuencia(Secuencia& secuencia, MarcasZonas& marcas);

  std::vector<InfoJug> infos;
  std::vector<Secuencia> secuencias;
  std::vector<InfoJug> novedades;  // no part of the simulation
};
