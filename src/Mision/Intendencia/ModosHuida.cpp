#include "Mision/Intendencia/ModosHuida.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Cuerpo/Escena/Huidas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Avisos/Pantalla.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/NombresEvento.h"
#include "Mundo/Mundo.h"

bool ModoHuida::Lee(const ElementoNotacion&) {
  const bool hay = mundo->IndiceEscenario("EXTERIOR") >= 0;
  if (!hay) Informa(Gravedad::Error, "LOCAL: this mission's aeroplane needs a scenario EXTERIOR");
  return hay;
}

void ModoHuida::Serializa(FlujoMemoria& flujo) { flujo.Campo(avion); }

void ModoHuida::Pon(std::unique_ptr<SecuenciaHuida> nuevo) {
  avion = mundo->AnadeObjetoEspecial(std::move(nuevo)).id;
}

void ModoHuida::Arranca() const {
  if (auto* secuencia = dynamic_cast<SecuenciaHuida*>(mundo->BuscaObjetoEspecial(avion))) secuencia->Arma();
}

void ModoHuida::HaSalido(std::string_view aviso) {
  if (std::exchange(avion, -1) != -1) AvisaPantalla(aviso);
}

// --- The iced plane ---

void ModoAvionetaHielo::Inicia() {
  auto avioneta = std::make_unique<AvionetaHielo>();
  avioneta->Activa();
  Pon(std::move(avioneta));
}

void ModoAvionetaHielo::AlEvento(EventoMision evento) {
  if (evento == kEventoTodoConseguido) Arranca();
  if (evento == kEventoAvionFuera) HaSalido("AVION_HA_TERMINADO");
}

// --- The seaplane ---

bool ModoHuidaHidroavion::Lee(const ElementoNotacion& local) {
  for (const char* clave : {"PILOTO_LANCHA", "ZONA_MANDAR_LANCHA"})
    if (!local.Tiene(clave)) {
      Informa(Gravedad::Error, "LOCAL: %s is missing", clave);
      return false;
    }
  piloto = ReferenciaBicho(local.GetNombre32("PILOTO_LANCHA"));
  zona = mundo->Reglas().zonas.IndicePorNombre(local.GetNombre32("ZONA_MANDAR_LANCHA"));
  ticksRetroceder = local.GetEntero("TICKS_RETROCEDER_AVION");
  const ElementoNotacion* depuracion = local.GetHijo("DEPURACION");
  conEvento = depuracion && depuracion->GetBool("ACTIVAR_HUIDA_CON_EVU4");
  return ModoHuida::Lee(local);
}

void ModoHuidaHidroavion::Serializa(FlujoMemoria& flujo) {
  ModoHuida::Serializa(flujo);
  flujo.Campo(huyendo);
}

void ModoHuidaHidroavion::Inicia() {
  piloto.Resuelve();
  auto hidroavion = std::make_unique<HuidaHidroavion>();
  hidroavion->Inicia(ticksRetroceder);
  Pon(std::move(hidroavion));
}

void ModoHuidaHidroavion::AlEvento(EventoMision evento) {
  if (huyendo) {
    if (evento == kEventoAvionFuera) HaSalido("MSG_HIDROAVION_SE_HA_IDO");
  } else if (evento == kEventoTodoConseguido || (conEvento && evento == kEventoPrueba4)) {
    huyendo = true;
    Arranca();
  }
}

void ModoHuidaHidroavion::Pregunta(const PosicionMundo& donde) {
  if (Bicho* quien = piloto.Get(); quien && !(quien->estado & Bicho::kFueraDeJuego) &&
                                   mundo->Reglas().zonas.SectorEnZona(donde.sector, zona))
    quien->Mensaje(CodigoMensaje::ALERTA_EN_PUNTO, donde);
}
