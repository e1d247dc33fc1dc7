// Playing alone: what is asked for is done on this machine, at the next frame's start.
#pragma once

#include "Jugador/Aplicacion/ModoPartida.h"

class GestorAplicacion;

class ModoSolo final : public ModoPartida {
 public:
  explicit ModoSolo(GestorAplicacion& g) : gestor(g) {}

  void PidePausa() override;
  void PideArrancaMision(const NombreMision& mision) override;
  void PideCargaPartida(const std::string& fichero) override;
  void PideGrabaPartida(const std::string& fichero, std::function<void(bool)> despues) override;
  void PideGrabaRapida() override;
  void PideCargaRapida() override;
  void ConmutaInvisible() override;
  void ConmutaSinChequeoDistancia() override;
  bool EnPausa() const override;
  void PideBriefing() override;
  bool RetieneFin(const FinalMision& /*final*/) override { return false; }
  TipoPantalla PantallaPara(TipoPantalla tipo) const override { return tipo; }

 private:
  bool Insiste(const std::string& aviso);
  std::string AvisoDeCarga() const;
  std::string AvisoDeGuardado() const;

  GestorAplicacion& gestor;
};
