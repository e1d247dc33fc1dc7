#include "Cuerpo/Ruidos/AnillosRuido.h"

#include "Base/utils/Configuracion.h"
#include "Cuerpo/Ruidos/GestorRuidos.h"
#include "Medios/EngineGrafico/GEObjetoOndaSonido.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"
#include "Mundo/Bicho/Avisos/Pantalla.h"
#include "Mundo/Mundo.h"

void AnillosRuido::Actualiza() {
  if (!configuracion->pintarSonidos || HayBriefing()) return anillos.clear();
  const GestorRuidos& ruidos = mundo->Ruidos();
  std::erase_if(anillos, [&ruidos](const auto& par) { return !ruidos.BuscaRuido(par.first); });
  for (const auto& ruido : ruidos.Vivos()) Sigue(*ruido, false);
  for (const auto& ruido : ruidos.Terminados()) Sigue(*ruido, true);
}

bool AnillosRuido::HayOndas() {
  if (!ondas) {
    ondas.emplace();
    if (LibreriaGrafica libreria; libreria.Carga("DATA\\ANIMS\\GRL\\ONDAS.GRL")) ondas->Carga(libreria);
  }
  return !ondas->Vacio();
}

void AnillosRuido::Sigue(const EventoRuido& ruido, bool acabado) {
  if (!ruido.visible || !HayOndas()) return;
  Anillo& anillo = anillos[ruido.id];
  if (!anillo.onda) {
    auto onda = std::make_unique<GEObjetoOndaSonido>(*ondas, ruido.radio);
    anillo.onda = onda.get();
    anillo.item.PonCapa(kCapaSuelo);
    anillo.item->PonParte(0, std::move(onda));
    anillo.item->plano.PonCilindro(ruido.radio, 1);
  } else {
    anillo.onda->fase = (anillo.onda->fase + 1) % ConjuntoOndas::kFases;
    if (acabado && anillo.onda->fase == 0) anillo.item->oculto = true;  // its last wave has run out
  }
  anillo.item.PonEscenario(ruido.GetEscenario());
  anillo.item->Coloca(ruido.lugar.punto);
}
