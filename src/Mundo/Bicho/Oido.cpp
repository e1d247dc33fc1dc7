#include "Mundo/Bicho/Oido.h"

#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Ruidos/GestorRuidos.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"
#include "Mundo/Trucos.h"

namespace {

bool Llega(const EventoRuido& ruido, const PosicionMundo& donde) {
  return ruido.lugar.sector && donde.sector && ruido.lugar.sector->escenario == donde.sector->escenario &&
         (ruido.EsGlobal() || LongitudCuadrada(ruido.lugar.punto - donde.punto) <= ruido.radio2);
}

}  // namespace

void Oido::Inicia(Bicho& bicho) {
  dueno = &bicho;
  activo = apagadoPendiente = false;
  oidos.clear();
}

void Oido::SetActivo(bool si) {
  activo |= si;
  apagadoPendiente = !si;
}

// Whoever rides in something hears with its ears. Whoever stands at a window hears both sides of it, also
// when his own is silent.
void Oido::Actualizar() {
  oidos.clear();
  if (std::exchange(apagadoPendiente, false)) activo = false;
  if (!activo || (trucos.invisible && dueno->GetBando() == Bando::Aleman)) return;
  const Transfer* ventana = VentanaDe(*dueno);
  Bicho* oyente = dueno;
  if (!mundo->Ruidos().Presencia().Consulta(*dueno, &oyente) && !ventana) return;
  if (!oyente->oido || !oyente->oido->activo) return;
  for (const auto& ruido : mundo->Ruidos().Vivos())
    if (ruido->emisor != dueno &&
        (Llega(*ruido, oyente->GetLugar()) || (ventana && Llega(*ruido, ventana->lugar))))
      oidos.emplace_back(ruido.get());
}

void Oido::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(activo, apagadoPendiente);
  oidos.resize(flujo.Cuenta(oidos.size(), sizeof(int32_t)));
  for (Ref<EventoRuido>& ruido : oidos) SerializaRef(flujo, ruido);
}
