#include "Mundo/Ordenes/DespachadorOrdenes.h"

#include "Base/Plataforma/PaqueteRed.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Ordenes/Orden.h"
#include "Mundo/Ordenes/OrdenEnRed.h"

DespachadorOrdenes::DespachadorOrdenes() : enRed(controlPersonajes && controlPersonajes->enRed) {}

void DespachadorOrdenes::Emite(Bicho& actor, const Orden& orden) {
  if (!enRed) {
    if (dispositivoRaton && dispositivoRaton->GrabacionActiva())
      dispositivoRaton->TrazaGrabacion("ORDEN: %s %s\r\n", actor.token.c_str(),
                                       std::string(BuscaVerbo(orden.verbo)->nombre).c_str());
    return actor.Mensaje(CodigoMensaje::ORDEN, orden);
  }

  FlujoEscritura flujo;
  Bicho* quien = &actor;
  Orden copia = orden;
  if (!SerializaEnRed(flujo, quien, copia)) {
    Informa(Gravedad::Error, "An order for %s can't be sent: %s", actor.token.c_str(),
            flujo.Fallo() ? flujo.Motivo().c_str() : "it names a place that isn't there");
    return;
  }
  // While the game stands still they pile up, and a message that is too long to be sent would halt it for
  // good.
  if (cola.bytes.size() > plataforma::kMaxMensaje / 2) return;
  cola.bytes.insert(cola.bytes.end(), flujo.Datos().begin(), flujo.Datos().end());
  ++cola.ordenes;
}

void DespachadorOrdenes::Ejecuta(std::span<const uint8_t> bytes, uint32_t ordenes,
                                 const std::function<bool(const Bicho&)>& esSuyo) {
  FlujoLectura flujo({bytes.begin(), bytes.end()});
  for (; ordenes > 0; --ordenes) {
    Bicho* actor = nullptr;
    Orden orden;
    const bool entregable = SerializaEnRed(flujo, actor, orden);
    if (flujo.Fallo()) {
      if (!std::exchange(avisada, true))
        Informa(Gravedad::Aviso, "A player's orders can't be read: %s", flujo.Motivo().c_str());
      return;
    }
    if (entregable && (!esSuyo || esSuyo(*actor))) actor->Mensaje(CodigoMensaje::ORDEN, std::as_const(orden));
  }
}
