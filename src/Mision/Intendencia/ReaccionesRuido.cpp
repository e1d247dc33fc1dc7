#include "Mision/Intendencia/ReaccionesRuido.h"

#include "Base/utils/Informe.h"
#include "Cuerpo/Ruidos/EventoRuido.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

ReaccionesRuido::Tipo ReaccionesRuido::LeeTipo(std::string_view nombre) {
  if (IgualSinCaja(nombre, "SOLO_EXPLOSIONES")) return Tipo::SoloExplosiones;
  if (IgualSinCaja(nombre, "TODO_PELIGRO")) return Tipo::TodoPeligro;
  AvisaSiFalta(IgualSinCaja(nombre, "NO_DISPAROS"), "REACTS", "TIPO", nombre);
  return Tipo::NoDisparos;
}

bool ReaccionesRuido::Atiende(Tipo tipo, const EventoRuido& ruido) {
  switch (ruido.categoria) {
    case CategoriaRuido::Disparo:
    case CategoriaRuido::ArmaPesada:
    case CategoriaRuido::Fogueo: return tipo == Tipo::TodoPeligro;
    case CategoriaRuido::Alarma: return tipo != Tipo::SoloExplosiones;
    case CategoriaRuido::Explosion: return true;
    default: return false;
  }
}

void ReaccionesRuido::Lee(const ElementoNotacion& lista) {
  for (const ElementoNotacion& e : Elementos(&lista))
    if (const Escenario* escenario = mundo->BuscaEscenarioPorNombre(e.GetCadena("ESC"))) {
      const std::string nombre = e.GetCadena("ZONA"), alarma = e.GetCadena("ALARMA");
      const int zona = escenario->IndiceZona(nombre);
      AvisaSiFalta(zona >= 0, "REACTS", "zone", nombre);
      AvisaSiFalta(reglas.IndiceAlarma(alarma) >= 0, "REACTS", "alarm", alarma);
      reacciones.push_back({escenario->indice, zona, reglas.IndiceAlarma(alarma),
                            LeeTipo(e.GetCadena("TIPO")), LeeEvento(e, "EVENTO")});
    }
}

void ReaccionesRuido::Serializa(FlujoMemoria& flujo) { flujo.Campo(ultimaAlarma); }

void ReaccionesRuido::RuidoOido(const EventoRuido& ruido) {
  for (const Reaccion& r : reacciones) {
    if (!Atiende(r.tipo, ruido) || r.escenario != ruido.GetEscenario() || !ruido.lugar.sector->EnZona(r.zona))
      continue;
    reglas.LanzaEvento(r.evento);
    DaAlarma(r.alarma);
  }
}

// Of two sirens only the one that lasts longer is heard.
void ReaccionesRuido::DaAlarma(int32_t cual) {
  SecuenciaLuces* nueva = reglas.GetAlarma(cual);
  if (!nueva) return;
  nueva->Arranca(nueva->tiempo);
  SecuenciaLuces* oida = reglas.GetAlarma(ultimaAlarma);
  if (oida && oida != nueva && oida->GetEstado() == SecuenciaLuces::Estado::Sonando) {
    if (nueva->TicksRestantes() <= oida->TicksRestantes()) return nueva->Silencia();
    oida->Silencia();
  }
  ultimaAlarma = cual;
}
