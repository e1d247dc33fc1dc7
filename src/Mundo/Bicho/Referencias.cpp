#include "Mundo/Bicho/Referencias.h"

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

template <class Entidad, class Busca>
static Entidad* PorToken(FlujoMemoria& flujo, Entidad* entidad, Busca busca) {
  Nombre32 token;
  if (entidad) token = entidad->token;
  flujo.Nombre(token);
  if (flujo.Guarda()) return entidad;
  if (token.Vacio() || flujo.Fallo()) return nullptr;
  Entidad* const hallada = busca(token.Vista());
  if (!hallada)
    Informa(Gravedad::Aviso, "saved game: there is no %s any more; it is left out", token.c_str());
  return hallada;
}

// Things that are made in play may share a name.
void SerializaRef(FlujoMemoria& flujo, Bicho*& bicho) {
  const IndiceTokens& tokens = mundo->Tokens();
  uint16_t puesto = bicho && flujo.Guarda() ? tokens.Puesto(*bicho) : 0;
  flujo.Campo(puesto);
  bicho = PorToken(flujo, bicho, [&](std::string_view token) { return tokens.Busca(token, puesto); });
}

void SerializaRef(FlujoMemoria& flujo, Ente*& ente) {
  ente = PorToken(flujo, ente, [](std::string_view token) { return mundo->BuscaEntePorToken(token); });
}

void SerializaRef(FlujoMemoria& flujo, Ref<Bicho>& bicho) {
  Bicho* b = bicho;
  SerializaRef(flujo, b);
  if (!flujo.Guarda()) bicho = b;
}

void SerializaRef(FlujoMemoria& flujo, Ref<Ente>& ente) {
  Ente* e = ente;
  SerializaRef(flujo, e);
  if (!flujo.Guarda()) ente = e;
}

void SerializaRef(FlujoMemoria& flujo, Sector*& sector) {
  int32_t numero = sector ? sector->numero : -1;
  int32_t escenario = sector ? sector->escenario->indice : -1;
  flujo.Campos(numero, escenario);
  if (flujo.Guarda()) return;
  Escenario* e = mundo->GetEscenario(escenario);
  sector = e ? e->GetSector(numero) : nullptr;
}

void SerializaRef(FlujoMemoria& flujo, BordeSector*& borde) {
  Sector* sector = borde ? borde->sector : nullptr;
  SerializaRef(flujo, sector);
  int32_t numero = borde ? borde->Numero() : -1;
  flujo.Campo(numero);
  if (flujo.Guarda()) return;
  borde = sector ? sector->GetBorde(numero) : nullptr;
}

void Serializa(FlujoMemoria& flujo, PosicionMundo& posicion) {
  flujo.Campo(posicion.punto);
  SerializaRef(flujo, posicion.sector);
}

void SerializaRefs(FlujoMemoria& flujo, std::vector<Ref<Bicho>>& bichos) {
  bichos.resize(flujo.Cuenta(bichos.size(), sizeof(uint32_t)));
  for (Ref<Bicho>& bicho : bichos) SerializaRef(flujo, bicho);
}
