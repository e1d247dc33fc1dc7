// What the world is made of, and how those who live in it go.
#include <algorithm>

#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Destruccion/Destrucciones.h"
#include "Cuerpo/Animadores/RecursosAnimacion.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Ruidos/GestorRuidos.h"
#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Medios/EngineGrafico/Efectos/EfectoFondo.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/ObjetoEspecial.h"
#include "Mundo/Suelo/Area.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/RejillaEscenario.h"

Mundo::Mundo()
    : graficos(std::make_unique<GestorEscenarios>()),
      armas(std::make_unique<ArmasMundo>()),
      animaciones(std::make_unique<RecursosAnimacion>()),
      ruidos(std::make_unique<GestorRuidos>()),
      sonidos(std::make_unique<GestorSndFis>()),
      caminos(std::make_unique<CaminosMundo>()),
      geometria(std::make_unique<GeometriaMundo>()),
      percepcion(std::make_unique<PercepcionMundo>()),
      grupos(std::make_unique<ListaGruposScript>()),
      reglas(std::make_unique<ReglasMision>()) {}

// Everybody goes: whoever is still there finds the sets empty, and the others by their names.
Mundo::~Mundo() {
  geometria->Libera();
  VaciaRejillas();
  const std::vector<Bicho*> todos = bichos.Todos();
  for (auto& conjunto : conjuntos) conjunto = {};
  bichos = aliados = alemanes = iniciados = {};
  for (Bicho* bicho : todos) {
    indice.Quita(*bicho);
    delete bicho;
  }
  armas->destrucciones = std::make_unique<Destrucciones>();  // before the models that they show
}

void Mundo::Destruye(Bicho* bicho) {
  indice.Quita(*bicho);
  bichos.Olvida(bicho);
  for (auto& conjunto : conjuntos) conjunto.Olvida(bicho);
  for (auto* conjunto : {&aliados, &alemanes, &iniciados}) conjunto->Olvida(bicho);
  for (auto* lista : {&enRejilla, &puertasSector, &protegidos}) std::erase(*lista, bicho);
  bicho->enMundo = false;  // whatever it still ends doesn't bring it back into those
  for (auto& escenario : escenarios)
    for (auto* rejilla : {&escenario->Rejilla(), &escenario->RejillaContactos()}) rejilla->Olvida(*bicho);
  geometria->Olvida(*bicho);
  delete bicho;
}

void Mundo::EliminaPendientes() {
  // Whoever dies may take others along.
  for (size_t i = 0; i < porEliminar.size(); ++i) {
    porEliminar[i]->LiberaPosicion();  // with its window or door
    if (porEliminar[i]->habitaculo)
      for (Bicho* bicho : bichos)
        if (bicho->GetTransporte() == porEliminar[i] && bicho->usaHabitaculo)
          bicho->usaHabitaculo->Desalojar();
    Destruye(porEliminar[i]);
  }
  porEliminar.clear();
  for (size_t i = 0; i < entesPorEliminar.size(); ++i)
    std::erase_if(entes, [&](const auto& ente) { return ente.get() == entesPorEliminar[i]; });
  entesPorEliminar.clear();
}
