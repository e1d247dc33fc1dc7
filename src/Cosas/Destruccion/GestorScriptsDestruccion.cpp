#include "Cosas/Destruccion/GestorScriptsDestruccion.h"

#include <algorithm>
#include <array>

#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Base/utils/SerializaPartes.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Destruccion/Destrucciones.h"
#include "Cuerpo/Animadores/Listas.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/Avisos/Vista.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

constexpr std::array<std::string_view, 7> TablaTiposEventoDestruccion{
    "DESTRUCCION_LOGICA", "DESTRUCCION_GRAFICA",      "DESTRUCCION_MAPA", "SUSTITUCION_YUV",
    "CREA_EXPLOSION",     "LANZA_EVENTO_INTENDENCIA", "FIJAR_CAMARA"};

constexpr auto TablaTemblequeCamara = [] {
  GeneradorAleatorio azar;
  azar.SiembraConNombre("SCRIPTS");
  std::array<float, 256> tabla{};
  for (float& desvio : tabla) desvio = static_cast<float>(azar.Hasta(9) - 4);
  return tabla;
}();

}  // namespace

bool GestorScriptsDestruccion::EventoDestruccion::Lee(const ElementoNotacion& e) {
  const auto& tabla = TablaTiposEventoDestruccion;
  const std::string nombre = e.GetCadena("TIPO");
  const auto* fila = std::ranges::find_if(tabla, [&](std::string_view n) { return IgualSinCaja(n, nombre); });
  AvisaSiFalta(fila != tabla.end(), "LISTA_EVENTOS", "TIPO", nombre);
  if (fila == tabla.end()) return false;
  tipo = static_cast<Tipo>(fila - tabla.begin());
  tick = static_cast<uint32_t>(e.GetEntero("TICK"));
  id = Id4(e.GetCadena("FLI"));
  escenario = mundo->IndiceEscenario(e.GetCadena("ESCENARIO"));
  if (tipo == Tipo::Mapa) {
    elemento = e.GetNombre32("NOMBRE");
    if (const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(escenario))
      AvisaSiFalta(grafico->IndiceElemento(elemento) >= 0, "DESTRUCCION_MAPA", "element", elemento);
    opcion = e.GetBool("ACTIVAR");
  } else if (tipo == Tipo::Colores) {
    numero = e.GetEntero("ID");
  } else if (tipo == Tipo::Explosion) {
    opcion = e.GetBool("CON_SONIDO");
    lugar.punto = e.GetVector3("POSICION");
    if (const Escenario* suelo = mundo->GetEscenario(escenario)) {
      lugar.sector = suelo->GetSectorBajoPunto(lugar.punto);
      if (!lugar.sector) lugar.sector = suelo->GetSectorSobrePunto(lugar.punto);
    }
  } else if (tipo == Tipo::Camara) {
    duracion = static_cast<uint32_t>(e.GetEntero("DURACION"));
    opcion = e.GetBool("TEMBLEQUE");
    zoom = e.GetReal("ZOOM_FIJAR_CAMARA", 1);
    numero = e.GetEntero("INDICE_CAMARA_FIJADA");
    lugar.punto = e.GetVector3("POS_FIJAR_CAMARA");
  }
  return true;
}

void GestorScriptsDestruccion::EventoDestruccion::Ejecuta() const {
  Destrucciones& destrucciones = *mundo->Armas().destrucciones;
  EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(escenario);
  switch (tipo) {
    case Tipo::Logica: return destrucciones.logicos.Aplica(id);
    case Tipo::Grafica: return destrucciones.graficos.Aplica(id);
    case Tipo::Mapa:
      if (const int i = grafico ? grafico->IndiceElemento(elemento) : -1; i >= 0)
        grafico->PonDestrozo(i, opcion);
      break;
    case Tipo::Colores:
      if (grafico) grafico->CambiaImagen(numero);
      break;
    case Tipo::Explosion:
      EfectoExplosionSuelo(lugar, EfectoExplosion::Sencillo);
      if (opcion) LanzaSonidoFisico(TipoSonido::EXB1, lugar.punto, escenario, 0.8f);
      break;
    case Tipo::Intendencia: LanzaEvento(EventoMision{id}); return;
    case Tipo::Camara: return FijaCamara();
  }
}

void GestorScriptsDestruccion::EventoDestruccion::FijaCamara() const {
  const auto k = static_cast<size_t>(mundo->Tick());
  const Vector3 temblor{TablaTemblequeCamara[(k + 128) % 256], TablaTemblequeCamara[k % 256], 0};
  FijaVista({escenario, numero, lugar.punto, opcion ? temblor : Vector3(), zoom});
}

void GestorScriptsDestruccion::EventoDestruccion::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, tipo, Tipo::Camara, "an event of a destruction");
  flujo.Campos(tick, duracion, id, escenario, numero, opcion, zoom);
  flujo.Nombre(elemento);
  ::Serializa(flujo, lugar);
}

void GestorScriptsDestruccion::Lee(const ElementoNotacion& lista) {
  for (const ElementoNotacion* e : ElementosDe(&lista)) {
    if (!e->Tiene("LISTA_EVENTOS")) continue;
    ScriptDestruccion& script = scripts.emplace_back();
    script.id = Id4(e->GetCadena("FLI"));
    for (const ElementoNotacion* definicion : ElementosDe(*e, "LISTA_EVENTOS"))
      if (EventoDestruccion evento; evento.Lee(*definicion)) script.eventos.push_back(evento);
  }
}

void GestorScriptsDestruccion::Lanza(uint32_t id) {
  for (ScriptDestruccion& script : scripts)
    if (script.id == id) script.enMarcha = true, script.ticks = 0;
}

// An event may start a script, also its own; none adds or removes one.
void GestorScriptsDestruccion::Actualiza() {
  for (ScriptDestruccion& script : scripts) {
    if (!script.enMarcha) continue;
    const uint32_t ahora = script.ticks++;
    for (const EventoDestruccion& evento : script.eventos)
      if (ahora >= evento.tick) evento.Ejecuta();
    // So by the format: with TICK 5 and DURACION 20 a camera holds from 5 to 15.
    std::erase_if(script.eventos, [=](const EventoDestruccion& e) {
      return ahora >= e.tick && ahora + e.tick >= e.duracion;
    });
  }
  std::erase_if(scripts, [](const ScriptDestruccion& s) { return s.enMarcha && s.eventos.empty(); });
}

void GestorScriptsDestruccion::Serializa(FlujoMemoria& flujo) {
  SerializaCada(flujo, scripts, [&flujo](ScriptDestruccion& script) {
    flujo.Campos(script.id, script.ticks, script.enMarcha);
    SerializaCada(flujo, script.eventos);
  });
}
