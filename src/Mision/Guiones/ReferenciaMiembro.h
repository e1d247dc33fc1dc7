// Somebody whom scripts can address: a full entity, or a light one such as a patrol.
#pragma once

#include "Mundo/Bicho/EntidadBase.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class Ente;
class FlujoMemoria;
class PosicionNombrada;
struct EstadoScriptMiembro;

// Named by a token, it designates nobody until it is resolved. One who has left the world is out of play.
class ReferenciaMiembro {
 public:
  ReferenciaMiembro() = default;
  explicit ReferenciaMiembro(std::string_view t) : token(t) {}
  explicit ReferenciaMiembro(Bicho& bicho);
  explicit ReferenciaMiembro(Ente& ente);

  bool Resuelve();                      // whether somebody bears the token
  void Serializa(FlujoMemoria& flujo);  // loading resolves it
  bool operator==(const ReferenciaMiembro& otra) const;

  const Nombre32& Token() const { return token; }
  EntidadBase* GetObjeto() const { return objeto; }
  Bicho* GetBicho() const;                       // null for a light entity
  const EstadoScriptMiembro* GetEstado() const;  // null for one who runs no scripts

  bool EstaFueraDeJuego() const;
  bool EstaDisponible() const;  // in play, and neither a prisoner nor gagged
  bool EstaAmordazado() const;

  PosicionMundo GetLugar() const;  // a light entity is where its leader is
  int32_t GetEscenario() const;
  Angulo GetAngulo() const;  // 0 for a light entity
  PosicionNombrada* GetPosicionAsignada() const;

 private:
  enum class Clase : int32_t { SinResolver, Bicho, Ente };
  Ente* GetEnte() const;
  const Bicho* Cuerpo() const;

  Nombre32 token;
  Clase clase = Clase::SinResolver;
  Ref<EntidadBase> objeto;
};
