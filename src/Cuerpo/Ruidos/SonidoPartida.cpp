#include "Cuerpo/Ruidos/SonidoPartida.h"

#include "Cuerpo/Animadores/Listas.h"
#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Cuerpo/Ruidos/SonidosPasos.h"
#include "Jugador/Visores/GestorVisores.h"
#include "Mundo/Mundo.h"

namespace {

// Shots and hits come without warning, and mustn't wait for the disk.
constexpr TipoSonido kDeCombate[] = {TipoSonido::PIST, TipoSonido::PING, TipoSonido::DMEL, TipoSonido::DMET,
                                     TipoSonido::DTNK, TipoSonido::EXB2, TipoSonido::DRFL, TipoSonido::DRFS,
                                     TipoSonido::EXGR, TipoSonido::ARPN, TipoSonido::DMEP, TipoSonido::RS2E,
                                     TipoSonido::PIS2, TipoSonido::ROSA};

OyenteSonido OyenteDe(const VentanaVisor* visor) {
  if (!visor || !visor->camara.GetVista() || visor->camara.EstaCongelada()) return {};
  const CamaraVisor& camara = visor->camara;
  return {camara.GetEscenario(), camara.GetVista()->GetProyeccion(), camara.Centro(), camara.GetZoom()};
}

}  // namespace

bool SonidoPartida::Lee(const ElementoNotacion& mision) {
  if (const ElementoNotacion* seccion = mision.GetHijo("MUNDO"))
    ambiente.Lee(seccion->GetHijo("SONIDOSAMBIENTE"));
  for (const ElementoNotacion* id : ElementosDe(mision, "SONIDOS_ESPECIFICOS_POR_MISION"))
    PrecargaSonidoFisico(SonidoDe(id->ComoTexto()));
  for (const TipoSonido tipo : kDeCombate) PrecargaSonidoFisico(tipo);
  PrecargaSonidosPasos();
  return musica.Lee(mision.GetHijo("MUSICA"));
}

void SonidoPartida::Actualiza(GestorVisores& visores, bool conTick) {
  auto& oyentes = mundo->Sonidos().oyentes;
  oyentes = {OyenteDe(visores.Activo()), OyenteDe(visores.GetDrama())};
  const int32_t escenario = oyentes[0].escenario;
  musica.Actualiza(escenario);
  if (!conTick) return;
  mundo->Sonidos().ReanudaTodo();
  ambiente.Actualiza(escenario);
  clima.Actualiza(escenario);
  anillos.Actualiza();
}
