#include "Mision/Guiones/ReferenciaMiembro.h"

#include "Base/utils/SerializaIndice.h"
#include "Mision/Guiones/MensajesScript.h"
#include "Mision/Intendencia/ReferenciaBicho.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/Mundo.h"

ReferenciaMiembro::ReferenciaMiembro(Bicho& bicho)
    : token(bicho.token), clase(Clase::Bicho), objeto(&bicho) {}
ReferenciaMiembro::ReferenciaMiembro(Ente& ente) : token(ente.token), clase(Clase::Ente), objeto(&ente) {}

bool ReferenciaMiembro::Resuelve() {
  objeto = nullptr;
  if (token.Vacio()) return false;
  if (Bicho* bicho = clase == Clase::Ente ? nullptr : mundo->BuscaBichoPorToken(token))
    *this = ReferenciaMiembro(*bicho);
  else if (Ente* ente = clase == Clase::Bicho ? nullptr : mundo->BuscaEntePorToken(token))
    *this = ReferenciaMiembro(*ente);
  return GetObjeto();
}

void ReferenciaMiembro::Serializa(FlujoMemoria& flujo) {
  flujo.Nombre(token);
  SerializaIndice(flujo, clase, Clase::Ente, "a kind of member");
  if (flujo.Guarda()) return;
  objeto = nullptr;
  if (clase != Clase::SinResolver) Resuelve();
}

bool ReferenciaMiembro::operator==(const ReferenciaMiembro& otra) const {
  return clase == otra.clase && token == otra.token && GetObjeto() == otra.GetObjeto();
}

Bicho* ReferenciaMiembro::GetBicho() const {
  return clase == Clase::Bicho ? static_cast<Bicho*>(GetObjeto()) : nullptr;
}

Ente* ReferenciaMiembro::GetEnte() const {
  return clase == Clase::Ente ? static_cast<Ente*>(GetObjeto()) : nullptr;
}

const EstadoScriptMiembro* ReferenciaMiembro::GetEstado() const {
  ConsultaEstadoScript consulta;
  if (objeto) objeto->Mensaje(CodigoMensaje::ESTADO_SCRIPT, consulta);
  return consulta.estado;
}

bool ReferenciaMiembro::EstaFueraDeJuego() const {
  if (const Bicho* bicho = GetBicho()) return bicho->estado & Bicho::kFueraDeJuego;
  if (const Ente* ente = GetEnte()) return ente->EstaFueraDeJuego();
  return clase != Clase::SinResolver;
}

bool ReferenciaMiembro::EstaDisponible() const {
  constexpr uint32_t kRobado = Bicho::kSinUniforme | Bicho::kDesarmado;
  const Bicho* bicho = GetBicho();
  return objeto && !EstaFueraDeJuego() && !EstaAmordazado() && !(bicho && (bicho->estado & kRobado));
}

bool ReferenciaMiembro::EstaAmordazado() const { return GetBicho() && ::EstaAmordazado(*GetBicho()); }

const Bicho* ReferenciaMiembro::Cuerpo() const {
  const Ente* ente = GetEnte();
  if (!ente) return GetBicho();
  const Bicho* cabeza = ente->GetCabeza();
  return cabeza && cabeza->GetTransporte() ? cabeza->GetTransporte() : cabeza;
}

PosicionMundo ReferenciaMiembro::GetLugar() const {
  return Cuerpo() ? Cuerpo()->GetLugar() : PosicionMundo{};
}
int32_t ReferenciaMiembro::GetEscenario() const { return Cuerpo() ? Cuerpo()->GetEscenario() : 0; }
Angulo ReferenciaMiembro::GetAngulo() const { return GetBicho() ? GetBicho()->GetAngulo() : 0; }

PosicionNombrada* ReferenciaMiembro::GetPosicionAsignada() const {
  return GetBicho() ? GetBicho()->GetPosicionAsignada() : nullptr;
}
