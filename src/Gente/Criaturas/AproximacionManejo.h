// Walks a creature to where it can handle an entity, and follows that entity while it moves.
#pragma once

#include "Base/utils/ListaCircular.h"
#include "Cuerpo/Motores/PathTool.h"
#include "Gente/Criaturas/MetaManejo.h"
#include "Mundo/Suelo/FormaSimple.h"

class AproximacionManejo {
 public:
  enum class Estado : int32_t { Acercandose, Fallo, Llegado };

  // The creature is the tool's. Whoever owns the tool ticks it first.
  explicit AproximacionManejo(PathTool& herramienta) : camino(herramienta) {}

  bool Inicia(Bicho& objetivo, ModoAproximacion modo, const PeticionCamino& peticion);  // false: no way there
  void Actualizar();                                                                    // once a tick
  void Cancela();                                                                       // stops on the spot
  // Comes to rest. Cancela and Frena both count as arriving.
  void Frena();
  void Abandona();  // the tool is wanted for something else; leaves it alone
  Estado GetEstado() const { return estado; }

  void Serializa(FlujoMemoria& flujo);

 private:
  Estado Sigue();
  Estado Persigue(bool movido, bool deNuevo);
  bool NadaHastaLaBarca();
  Estado Planea(const PosicionMundo& meta, bool soloRecto);
  std::optional<PosicionMundo> Meta() const;
  bool HaLlegado() const;
  bool HayQueRodearEscondite() const;
  Colocacion DondeEsta() const;
  int32_t CambiosDeCabina() const;
  void AnulaReserva();

  PathTool& camino;
  Estado estado = Estado::Fallo;
  Ref<Bicho> objetivo;
  ModoAproximacion modo = ModoAproximacion::General;
  PeticionCamino peticion;
  Colocacion foto;      // where the entity was when the way was planned
  int32_t cambios = 0;  // how often its cabin had changed by then
  Sector *sectorObjetivo = nullptr, *sectorPropio = nullptr;
  bool frenando = false;
  bool confirmado = false;  // an arrival counts once the way has been planned afresh
};
