#include "Cosas/Armas/EfectoAccion.h"

#include "Cosas/Armas/ArmasMundo.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

PosicionMundo EnElSuelo(PosicionMundo lugar) {
  if (lugar.sector) lugar.punto.z = lugar.sector->GetAltura(EnPlanta(lugar.punto));
  return lugar;
}

void Suena(TipoSonido sonido, TipoRuido ruido, const PosicionMundo& lugar, Bicho* actor) {
  if (!lugar.sector) return;
  if (sonido != TipoSonido::Ninguno)
    LanzaSonidoFisico(sonido, lugar.punto, lugar.sector->escenario->indice, kVolumenArmas);
  if (ruido != TipoRuido::Ninguno) EmiteRuido(ruido, lugar, actor);
}

}  // namespace

void AplicaEfectoAccion(const SituacionAccion& s) {
  const CondicionAccion& fila = s.fila;
  const bool fogueo = fila.Es(CondicionAccion::kFogueo);
  const bool asomado = fila.Es(CondicionAccion::kDesdeVentana);
  const PosicionMundo suelo = EnElSuelo(s.destino);
  if (fila.tipoExplosion)
    mundo->Armas().CreaExplosion(suelo, *fila.tipoExplosion, s.actor);
  else if (s.objetivo && !fogueo)
    EnviaImpacto(*s.objetivo, {.impacto = Impacto(fila.tipoImpacto),
                               .atacante = asomado ? nullptr : s.actor,
                               .duenoDoble = asomado ? s.actor : nullptr,
                               .lugar = s.origen});
  else if (s.actor && fila.Es(CondicionAccion::kCreaProyectil))
    LanzaProyectil(*s.actor, suelo, Impacto(fila.tipoImpacto),
                   fogueo || !fila.Es(CondicionAccion::kOpcionProyectil));
  if (fila.efectoSuelo) EfectoExplosionSuelo(suelo, *fila.efectoSuelo);
  Suena(fila.sonidoOrigen, fila.ruidoOrigen, s.origen, s.actor);
  if (asomado && s.actor) Suena(fila.sonidoOrigen, fila.ruidoOrigen, s.actor->GetLugar(), s.actor);
  const TipoSonido sonidoDestino = fogueo ? TipoSonido::Ninguno : fila.sonidoDestino;
  Suena(sonidoDestino, fila.ruidoDestino, s.destino, s.actor);
  if (fila.Es(CondicionAccion::kADummy) && s.objetivo)
    Suena(sonidoDestino, fila.ruidoDestino, s.objetivo->GetLugar(), s.actor);
}
