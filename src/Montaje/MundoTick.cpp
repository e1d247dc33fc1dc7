// One tick of the world. The order of its steps is part of the simulation: it decides who sees, moves and
// dies first.
#include "Cosas/Armas/ArmasMundo.h"
#include "Cuerpo/Animadores/RecursosAnimacion.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Ruidos/GestorRuidos.h"
#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Medios/EngineGrafico/Efectos/EfectoFondo.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/ObjetoEspecial.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/RejillaEscenario.h"

void Mundo::Actualiza() {
  // What everybody may ask during the tick: who and what is to be seen and heard where.
  ActualizaPresencia();
  ruidos->Actualiza();
  sonidos->Actualiza();
  graficos->ActualizaTick();
  geometria->cables.Actualiza();
  percepcion->EmpiezaTick();
  ActualizaZonas();
  LlenaRejillas();

  // Everybody acts, entities first.
  ActualizaBichos();
  percepcion->Reparte();
  ActualizaEntes();

  // What they have set going acts on the world: effects, scripts, rules.
  armas->ActualizaDisparos();
  ActualizaEfectosFondo();
  armas->particulas.Actualiza();
  geometria->ActualizaContactos();
  armas->ActualizaExplosiones();
  caminos->mapaInvasion.EnvejeceAristas();
  grupos->Actualiza();
  reglas->Actualiza();
  ActualizaObjetosEspeciales();

  // Who has gone, and who has come.
  EliminaPendientes();
  AplicaCambios();
  geometria->ActualizaObstaculos();

  // Where all that has left them, whether anybody looks or not.
  ColocaModelos();
  ActualizaContornosBichos();
  percepcion->TerminaTick();
  ++tick;
}

void Mundo::ActualizaPresencia() {
  std::fill(presencia.begin(), presencia.end(), 0);
  for (const Bicho* bicho : Conjunto(VISI)) {
    const DummyBicho* dummy = bicho->dummy.get();
    for (const int i : {bicho->GetEscenario(), dummy && dummy->visible ? dummy->GetEscenario() : -1})
      if (GetEscenario(i)) presencia[static_cast<size_t>(i)] |= bicho->marcas;
  }
}

void Mundo::ActualizaZonas() {
  for (auto& escenario : escenarios) escenario->zonasAliados = escenario->zonasAlemanes = {};
  const auto anota = [](const ConjuntoDiferido<Bicho>& bando, ConjuntoZonas Escenario::*zonas) {
    for (const Bicho* bicho : bando)
      if (const Sector* sector = bicho->GetSector(); sector && !(bicho->estado & Bicho::kMuerto))
        sector->escenario->*zonas |= sector->zonas;
  };
  anota(alemanes, &Escenario::zonasAlemanes);
  anota(aliados, &Escenario::zonasAliados);
  for (const Bicho* bicho : percepcion->ConDummyActivo())
    if (const Sector* sector = bicho ? bicho->dummy->GetLugar().sector : nullptr) {
      if (bicho->GetBando() == Bando::Aliado) sector->escenario->zonasAliados |= sector->zonas;
      if (bicho->GetBando() == Bando::Aleman) sector->escenario->zonasAlemanes |= sector->zonas;
    }
  for (auto& escenario : escenarios)
    for (size_t i = 0; ZonaEscenario & zona : escenario->Zonas()) {
      zona.conAlemanes = escenario->zonasAlemanes[i];
      zona.conAliados = escenario->zonasAliados[i++];
    }
}

void Mundo::LlenaRejillas() {
  VaciaRejillas();
  for (Bicho* bicho : Conjunto(VISI))
    if (const Sector* sector = bicho->GetSector()) sector->escenario->Rejilla().InsertaBicho(*bicho);
}

void Mundo::ActualizaBichos() {
  for (Bicho* bicho : Conjunto(EJEC)) bicho->Actualiza();
}

void Mundo::ColocaModelos() {
  animaciones->iconos.Avanza();
  for (Bicho* bicho : iniciados) bicho->ActualizaVisibilidad();
}

void Mundo::ActualizaContornosBichos() {
  std::erase_if(animaciones->resaltados, [](Bicho* bicho) { return !bicho || !bicho->ActualizaContornos(); });
}

// Those that join during these walks act from the next tick on.
void Mundo::ActualizaEntes() {
  for (size_t i = 0, n = entes.size(); i < n; ++i)
    if (entes[i]->opciones & Ente::kSeTickea) entes[i]->Actualiza();
}

void Mundo::ActualizaEfectosFondo() {
  std::erase_if(efectosFondo, [](const auto& efecto) { return !efecto->Actualiza(); });
}

void Mundo::ActualizaObjetosEspeciales() {
  for (size_t i = 0, n = objetosEspeciales.size(); i < n; ++i) objetosEspeciales[i]->Actualiza();
  std::erase_if(objetosEspeciales, [](const auto& objeto) { return objeto->HaTerminado(); });
}
