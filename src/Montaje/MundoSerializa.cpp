// The world in a saved game. What never changes in play is read again from the mission's own files.
#include "Base/utils/AvanceCarga.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Ruidos/GestorRuidos.h"
#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/ZonasFlotantes.h"
#include "Mundo/Mundo.h"
#include "Mundo/ObjetoEspecial.h"
#include "Mundo/SeccionMundo.h"
#include "Mundo/Suelo/Area.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/RejillaEscenario.h"

namespace {

constexpr size_t kReferencia = 4;  // the least that one takes

// Entities by their names; those that can't be found any more are left out.
template <class Entidad>
void SerializaLista(FlujoMemoria& flujo, std::vector<Entidad*>& lista) {
  lista.resize(flujo.Cuenta(lista.size(), kReferencia));
  for (Entidad*& entidad : lista) SerializaRef(flujo, entidad);
  if (!flujo.Guarda()) std::erase(lista, nullptr);
}

// Objects that their family's registry makes again.
template <class Registro, class T>
void SerializaObjetos(FlujoMemoria& flujo, std::string_view clase, std::vector<std::unique_ptr<T>>& objetos) {
  objetos.resize(flujo.Cuenta(objetos.size(), kReferencia));
  for (auto& objeto : objetos) {
    flujo.Elemento(clase);
    Registro::Serializa(flujo, objeto);
    if (!objeto) flujo.Falla("has no class");
    if (flujo.Fallo()) return;
  }
}

}  // namespace

void Mundo::Serializa(FlujoMemoria& flujo, const SeccionMundo* seccion) {
  flujo.Elemento("world");
  flujo.Etiqueta("MUND");
  SerializaTokens(flujo);
  SerializaAjustes(flujo);
  SerializaEscenarios(flujo, seccion);
  if (const ElementoNotacion* e =
          seccion && !flujo.Fallo() ? seccion->Mision().GetHijo("INTENDENCIA") : nullptr)
    reglas->Lee(*e, false);
  geometria->Serializa(flujo);
  ruidos->Serializa(flujo);
  sonidos->Serializa(flujo);
  percepcion->Serializa(flujo, seccion);
  if (seccion && !flujo.Fallo() && !grupos->Lee(*seccion, true))
    flujo.Falla("the script groups can't be read");
  caminos->SerializaRailes(flujo, seccion);
  SerializaListaBichos(flujo);
  SerializaListaEntes(flujo);
  armas->Serializa(flujo);
  if (seccion && !flujo.Fallo()) armas->particulas.Lee(seccion->Mision().GetHijo("PARTICULAS"));
  SerializaEscena(flujo);
  SerializaRegistros(flujo);
  caminos->Serializa(flujo, seccion);
  grupos->Serializa(flujo);
  reglas->Serializa(flujo);
  flujo.Elemento("world");
  flujo.Etiqueta("MUND");
}

void Mundo::RestauraTrasCarga() {
  LlenaRejillas();  // whoever takes a stance before the first tick looks for enemies there
  reglas->TrasCargar();
  for (Bicho* bicho : bichos.Todos()) bicho->RestauraTrasCarga();
  for (size_t i = 0, n = entes.size(); i < n; ++i) entes[i]->Reinicia();
  for (Bicho* bicho : enRejilla) EntraEnRejilla(*bicho);
  geometria->ActualizaObstaculos();
}

// Everyone is made before anyone is read, for they refer to each other.
void Mundo::SerializaTokens(FlujoMemoria& flujo) {
  const std::vector<Bicho*> todos = bichos.Todos();
  for (uint32_t i = 0, n = flujo.Cuenta(todos.size(), kReferencia); i < n && !flujo.Fallo(); ++i) {
    Nombre32 token;
    if (flujo.Guarda()) token = todos[i]->token;
    flujo.Nombre(token);
    if (flujo.Guarda()) continue;
    auto bicho = std::make_unique<Bicho>();
    bicho->token = token;
    AnadeBicho(std::move(bicho));
  }
  bichos.SerializaPendientes(flujo);

  entes.resize(flujo.Cuenta(entes.size(), 2 * kReferencia));
  for (auto& ente : entes) {
    std::string clase(ente ? RegistroEntes::NombreDeObjeto(*ente) : "");
    Nombre32 token;
    if (ente) token = ente->token;
    flujo.Cadena(clase);
    flujo.Nombre(token);
    if (flujo.Guarda()) continue;
    ente = RegistroEntes::CreaPorNombre(clase);
    if (!ente) return flujo.Falla("the light entity " + std::string(token) + " is of no known class");
    ente->token = token;
  }
}

void Mundo::SerializaAjustes(FlujoMemoria& flujo) {
  flujo.Campos(enCombate, infiltracion, piesEnOrilla, tonoHuellas, marcaBichos);
  generadorTokens.Serializa(flujo);
  for (uint16_t& color : coloresVista) flujo.Campo(color);
  for (size_t i = 0; i < tiposObjeto.size(); ++i) {
    bool tenido = tiposObjeto[i];
    flujo.Campo(tenido);
    tiposObjeto[i] = tenido;
  }
  flujo.Cadena(carpeta);
}

void Mundo::SerializaEscenarios(FlujoMemoria& flujo, const SeccionMundo* seccion) {
  flujo.Etiqueta("MISA");
  for (int i = 0, n = static_cast<int>(flujo.Cuenta(escenarios.size(), 2 * kReferencia)); i < n; ++i) {
    std::string nombre, fichero;
    bool exteriores = false, golpeables = false;
    if (const Escenario* escenario = flujo.Guarda() ? GetEscenario(i) : nullptr) {
      nombre = escenario->nombre;
      fichero = escenario->fichero;
      exteriores = escenario->paredesExteriores;
      golpeables = escenario->paredesGolpeables;
    }
    flujo.Cadena(nombre);
    flujo.Cadena(fichero);
    flujo.Campos(exteriores, golpeables);
    if (flujo.Fallo()) return;
    if (!flujo.Guarda() && !AbreEscenario(nombre, fichero, exteriores, golpeables))
      return flujo.Falla("the ground of " + nombre + " can't be read");
    AvanceCarga(EtapaCarga::Sectores, i + 1, n);
  }
  for (uint64_t& marcas : presencia) flujo.Campo(marcas);
  if (const ElementoNotacion* zonas = seccion ? seccion->Mision().GetHijo("ZONASFLOTANTES") : nullptr;
      zonas && !flujo.Fallo() && !LeeZonasFlotantes(*zonas))
    flujo.Falla("the floating zones can't be read");
  if (seccion && !flujo.Fallo()) LeeGraficosEscenarios(*seccion);
  graficos->Serializa(flujo);
  AvanceCarga(EtapaCarga::Escenarios);
  flujo.Etiqueta("MISA");
}

// A record has to be of the one whom the list of names announced.
template <class T>
static void SerializaEntidad(FlujoMemoria& flujo, std::string_view clase, T& entidad) {
  const Nombre32 token = entidad.token;
  flujo.Elemento(clase, token);
  entidad.Serializa(flujo);
  if (entidad.token == token) return;
  entidad.token = token;
  flujo.Falla("has somebody else's record");
}

void Mundo::SerializaListaBichos(FlujoMemoria& flujo) {
  flujo.Elemento("list of entities");
  flujo.Etiqueta("LIST");
  SerializaObjetos<RegistroAreas>(flujo, "area", areas);
  const std::vector<Bicho*> todos = bichos.Todos();
  for (size_t hechos = 0; Bicho * bicho : todos) {
    if (flujo.Fallo()) return;
    SerializaEntidad(flujo, "entity", *bicho);
    AvanceCarga(EtapaCarga::Bichos, ++hechos, todos.size());
  }

  flujo.Elemento("sets of entities");
  const auto serializa = [&flujo](Bicho*& bicho) { SerializaRef(flujo, bicho); };
  for (auto& conjunto : conjuntos) conjunto.Serializa(flujo, serializa);
  for (auto* conjunto : {&aliados, &alemanes, &iniciados}) conjunto->Serializa(flujo, serializa);
  std::vector<Bicho*> condenados = porEliminar;
  SerializaLista(flujo, condenados);
  for (Bicho* bicho : condenados) EliminaBicho(*bicho);
  AvanceCarga(EtapaCarga::ListasBichos);
  flujo.Etiqueta("LIST");
}

void Mundo::SerializaListaEntes(FlujoMemoria& flujo) {
  flujo.Elemento("list of light entities");
  flujo.Etiqueta("LIST");
  for (size_t hechos = 0; auto& ente : entes) {
    if (flujo.Fallo()) return;
    SerializaEntidad(flujo, "light entity", *ente);
    AvanceCarga(EtapaCarga::Entes, ++hechos, entes.size());
  }
  SerializaLista(flujo, entesPorEliminar);
  AvanceCarga(EtapaCarga::ListaEntes);
  flujo.Etiqueta("LIST");
}

void Mundo::SerializaEscena(FlujoMemoria& flujo) {
  flujo.Elemento("changes of the ground");
  cambiosSectores.Serializa(flujo);
  SerializaObjetos<RegistroObjetosEspeciales>(flujo, "special object", objetosEspeciales);
  flujo.Campo(siguienteIdObjeto);
}

void Mundo::SerializaRegistros(FlujoMemoria& flujo) {
  flujo.Elemento("registers");
  for (auto* lista : {&enRejilla, &puertasSector, &protegidos}) SerializaLista(flujo, *lista);
}
