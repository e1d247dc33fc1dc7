// What another machine of a network game sends: packets, each behind a byte with its length.
#include <cstdlib>

#include "Base/Plataforma/PaqueteRed.h"
#include "Base/utils/LectorBytes.h"
#include "Jugador/Red/AnilloTicks.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  using plataforma::PaqueteRed;
  AnilloTicks anillo(2, 2);
  for (LectorBytes lector({datos, cuantos}); lector.Restan() > 0;) {
    const size_t largo = lector.U8();
    const auto paquete = PaqueteRed::Lee(lector.Toma(largo));
    if (!paquete) continue;
    if (!PaqueteRed::Lee(paquete->Escribe())) std::abort();
    auto m = MensajeRed::Lee(paquete->datos);
    if (!m) continue;
    m->emisor = paquete->emisor;
    if (!m->Legitimo(paquete->receptor == plataforma::kAnfitrion)) continue;
    switch (m->Tipo()) {
      case TipoMensajeRed::ORDENES_USUARIO: anillo.GuardaOrdenes(*m, m->Jugador() - 1); break;
      case TipoMensajeRed::SEND_CRC: anillo.Coincide(*m); break;
      case TipoMensajeRed::SEND_ID_QUICKSAVE:
        if (m->Texto(0).size() + m->Texto(1).size() + 2 != m->Resto().size()) std::abort();
        break;
      default: anillo.Guarda(*m);
    }
    if (anillo.Actual().Completa()) anillo.AvanzaTick();
  }
  return 0;
}
