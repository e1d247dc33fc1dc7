#include "Jugador/Interfaz/Destellos.h"

#include <algorithm>

#include "Cosas/Armas/ObjetosLlevados.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Mundo.h"

namespace {

bool LlevaAlgo(const Bicho& bicho, const auto& vale) {
  if (!bicho.objetosLlevados) return false;
  return std::ranges::any_of(bicho.objetosLlevados->GetLista(), [&](const Bicho* objeto) {
    return vale(*objeto, *bicho.objetosLlevados->BuscaRegistro(*objeto));
  });
}

// What can be taken, and whoever has it: a fallen soldier, a box. What people wear or shoot with is no find.
bool MereceRecogerse(const Bicho& bicho) {
  const bool aleman = bicho.GetBando() == Bando::Aleman, caido = bicho.estado & Bicho::kFueraDeJuego;
  if ((bicho.categorias & FLAS) && !(aleman && caido)) return true;
  if (bicho.GetBando() == Bando::Aliado || (aleman && !caido)) return false;
  return LlevaAlgo(bicho, [&](const Bicho& objeto, const ObjetosLlevados::Registro& registro) {
    const bool corriente = objeto.tipo == TipoBicho::TRAJEGENERICO ||
                           objeto.clasesRecogida & (kRecogidaArma | kRecogidaCargador);
    return !corriente || (!aleman && registro.categorias & (FLAS | FLAE));
  });
}

}  // namespace

void FlasheaObjetos() {
  for (const Categoria conjunto : {FLAS, FLAE, VISI})
    for (Bicho* const bicho : mundo->Conjunto(conjunto))
      if (bicho->EsVisible() && MereceRecogerse(*bicho)) bicho->ActivaResaltado(Bicho::kResalteHallazgo);
}

// An enemy who sits in a vehicle isn't seen himself, so his vehicle lights up.
void FlasheaEnemigos() {
  for (Bicho* const bicho : mundo->Conjunto(FLAE)) {
    Bicho& visto = bicho->GetTransporte() ? *bicho->GetTransporte() : *bicho;
    if (visto.EsVisible() && !(bicho->estado & Bicho::kFueraDeJuego) && !(bicho->marcas & kMarcaAmordazado))
      visto.ResaltaAviso();
  }
}
