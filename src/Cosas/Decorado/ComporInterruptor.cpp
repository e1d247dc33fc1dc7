#include "Cosas/Decorado/ComporInterruptor.h"

#include <algorithm>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Cosas/Decorado/Respuesta.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/Cable.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

std::vector<EventoMision> LeeEventos(const ElementoNotacion* lista) {
  std::vector<EventoMision> eventos;
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    eventos.push_back(EventoDe(lista->GetHijoPorIndice(i)->ComoTexto()));
  return eventos;
}

const DatosInterruptor* DatosDe(const Bicho* bicho) {
  return bicho ? bicho->Datos<DatosInterruptor>() : nullptr;
}

}  // namespace

uint32_t ComporInterruptor::TipoPorNombre(std::string_view nombre) {
  using enum DatosInterruptor::Tipo;
  for (const auto& [suyo, tipo] :
       {std::pair{"RUEDA", kRueda}, {"PALANCA", kPalanca}, {"GENERICO", kGenerico}})
    if (IgualSinCaja(suyo, nombre)) return tipo;
  return kNulo;
}

void ComporInterruptor::Conexion::Lee(const ElementoNotacion* lista) {
  *this = {};
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    nombres.push_back(lista->GetHijoPorIndice(i)->ComoNombre32());
}

void ComporInterruptor::Conexion::Resuelve() {
  for (const Nombre32& nombre : std::exchange(nombres, {}))
    if (Bicho* bicho = mundo->BuscaBichoPorToken(nombre))
      bichos.emplace_back(bicho);
    else
      mundo->AvisaSiFaltaBicho("what a switch works on", nombre);
}

bool ComporInterruptor::Lee(const ElementoNotacion& d) {
  datos.encendido = d.GetBool("ENCENDIDO");
  datos.tipo = TipoPorNombre(d.GetCadena("TIPO_INTERRUPTOR", "GENERICO"));
  datos.camara = {.lugar = {},
                  .giro = d.GetAngulo("ANGGIRO"),
                  .inclinacion = d.GetAngulo("ANGINCL"),
                  .zoom = d.GetReal("NIVELZOOM", 1),
                  .visualizacionLarga = d.GetBool("TIEMPOVISUALIZACIONLARGO")};
  if (const ElementoNotacion* pos = d.GetHijo("POSCAMARA")) {
    const std::string escenario = pos->GetCadena("ESC", "Desconocido");
    if (!IgualSinCaja(escenario, "Desconocido")) datos.camara.escenario = mundo->IndiceEscenario(escenario);
    datos.camara.lugar = lugares::En(mundo->GetEscenario(datos.camara.escenario), pos->GetVector3("XYZ"));
  }
  hermanos.Lee(d.GetHijo("TOKENS_HERMANOS"));
  electrificados.Lee(d.GetHijo("TBICHOSELECTRIFICADOS"));
  activables.Lee(d.GetHijo("TBICHOSACTIVABLES"));
  eventoAlActivarse = EventoDe(d.GetCadena("EVENTO_AL_ACTIVARSE"));
  eventoAlDesactivarse = EventoDe(d.GetCadena("EVENTO_AL_DESACTIVARSE"));
  eventosActivadores = LeeEventos(d.GetHijo("EVENTOS_ACTIVADORES"));
  eventosDesactivadores = LeeEventos(d.GetHijo("EVENTOS_DESACTIVADORES"));
  cables.clear();
  const ElementoNotacion* lista = d.GetHijo("TCABLESACTIVABLES");
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    if (Cable* cable = BuscaCable(lista->GetHijoPorIndice(i)->ComoNombre32())) cables.push_back(cable);
  return true;
}

void ComporInterruptor::Vincula() {
  dueno->clasesUso |= kUsoInterruptor;
  if (datos.camara.lugar.sector) dueno->mascaraInterfaz |= kRasgoExaminable;
}

void ComporInterruptor::IniciarEnMundo() {
  dueno->PideAnimLibre(datos.encendido ? ANIM_ENCENDIDO : ANIM_APAGADO,
                       static_cast<float>(dueno->NumFramesAnim(ANIM_ENCENDIDO)));
  // One that nobody can click on shows what its brothers do.
  if (dueno->categorias & SELE && cables.empty() && electrificados.nombres.empty() &&
      activables.nombres.empty() && hermanos.nombres.empty() && !datos.camara.lugar.sector)
    Informa(Gravedad::Aviso, "switch %s: nothing is wired to it, so it can't be thrown%s",
            dueno->token.c_str(), LineasDe(dueno->token).c_str());
  for (Conexion* conexion : {&hermanos, &electrificados, &activables}) conexion->Resuelve();
  for (const Bicho* hermano : hermanos.bichos)
    if (const DatosInterruptor* suyos = DatosDe(hermano);
        suyos && suyos->camara.lugar.sector && !datos.camara.lugar.sector) {
      datos.camara = suyos->camara;
      dueno->mascaraInterfaz |= kRasgoExaminable;
    }
  for (const auto* eventos : {&eventosActivadores, &eventosDesactivadores})
    for (const EventoMision evento : *eventos) SuscribeBichoAEvento(evento, *dueno);
}

void ComporInterruptor::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  switch (codigo) {
    case CodigoMensaje::ACTUA_SOBRE: pideCambio = true; break;
    case CodigoMensaje::EVENTO_MISION:
      if (std::ranges::count(datos.encendido ? eventosDesactivadores : eventosActivadores,
                             parametro.Evento()))
        pideCambio = true;
      break;
    case CodigoMensaje::FUERZA_ENCENDIDO: pideEncendido = true; break;
    case CodigoMensaje::FUERZA_APAGADO: pideApagado = true; break;
    default: break;
  }
}

void ComporInterruptor::Actualizar() {
  if (std::exchange(pideCambio, false))
    Acciona();
  else if (std::exchange(pideEncendido, false))
    Pasa(true);
  else if (std::exchange(pideApagado, false))
    Pasa(false);
}

void ComporInterruptor::Acciona() {
  using enum CodigoMensaje;
  bool notado = !cables.empty();
  for (Bicho* bicho : electrificados.bichos) {
    if (!bicho) continue;
    bicho->Mensaje(datos.encendido ? CORTA_CORRIENTE : DA_CORRIENTE);
    notado = true;
  }
  for (Bicho* bicho : activables.bichos) {
    Respuesta respuesta;
    if (bicho) bicho->Mensaje(datos.encendido ? APAGAR : ENCENDER, respuesta);
    notado |= respuesta.hecho;
  }
  // Cables are wired the other way round: a throw to off makes them live.
  for (Cable* cable : cables) {
    if (datos.encendido)
      cable->Electrifica();
    else
      cable->CortaCorriente();
  }
  if (notado) Pasa(!datos.encendido);
}

// Its brothers only show the same, and fire their own events.
void ComporInterruptor::Pasa(bool encendido) {
  if (std::exchange(datos.encendido, encendido) == encendido) return;
  dueno->PideAnimLibre(encendido ? ANIM_ENCENDIDO : ANIM_APAGADO);
  for (Bicho* hermano : hermanos.bichos)
    if (const DatosInterruptor* suyos = DatosDe(hermano); suyos && suyos->encendido != encendido)
      hermano->Mensaje(encendido ? CodigoMensaje::FUERZA_ENCENDIDO : CodigoMensaje::FUERZA_APAGADO);
  LanzaEvento(encendido ? eventoAlActivarse : eventoAlDesactivarse);
}

void ComporInterruptor::SerializaCampos(FlujoMemoria& flujo) {
  DatosInterruptor::Camara& camara = datos.camara;
  flujo.Campos(datos.tipo, datos.encendido, pideCambio, pideEncendido, pideApagado);
  ::Serializa(flujo, camara.lugar);
  flujo.Campos(camara.escenario, camara.giro, camara.inclinacion, camara.zoom, camara.visualizacionLarga);
  for (Conexion* conexion : {&activables, &hermanos, &electrificados})
    lugares::Serializa(flujo, conexion->bichos);
  cables.resize(flujo.Cuenta(cables.size(), sizeof(uint32_t)));
  for (Cable*& cable : cables) SerializaRef(flujo, cable);
  if (std::erase(cables, nullptr)) flujo.Falla("a cable that there isn't");
  for (auto* eventos : {&eventosActivadores, &eventosDesactivadores}) {
    eventos->resize(flujo.Cuenta(eventos->size(), sizeof(uint32_t)));
    for (EventoMision& evento : *eventos) flujo.Campo(evento);
  }
  flujo.Campos(eventoAlActivarse, eventoAlDesactivarse);
}
