#include "Cosas/Railes/ComporConductorRailes.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Mundo/Bicho/Vista.h"

bool ComporConductorRailes::LeerDefinicion(const ElementoNotacion& definicion) {
  Comportamiento::LeerDefinicion(definicion);
  eventos.Lee(definicion);
  const ElementoNotacion* conjunto = definicion.GetHijo("RUTAS");
  if (!conjunto) Informa(Gravedad::Error, "a ComporConductorRailes needs RUTAS");
  activo = conjunto && rutas.Lee(*conjunto);
  if (!activo) Desactivar();
  return activo;
}

void ComporConductorRailes::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  rutas.Serializa(flujo);
  flujo.Campos(primerTick, avistando, activo);
  eventos.Serializa(flujo);
}

void ComporConductorRailes::Actualizar() {
  if (!activo) return;
  if (std::exchange(primerTick, false)) {
    rutas.EmpiezaRutaPorIndice(0);
    if (dueno->vista) dueno->vista->categorias |= kMarcaIntruso | kMarcaLlevaIntruso;
    dueno->SetVistaActiva(true);
    return;
  }
  rutas.Actualiza();
  if (dueno->vida <= 0) rutas.Para();
  Vigila();
}

void ComporConductorRailes::Vigila() {
  const bool ve = dueno->vista && !dueno->vista->BichosVistos().empty();
  if (std::exchange(avistando, ve) == ve) return;
  if (!ve) {
    rutas.Reanuda();
    return rutas.Seguidor().Manda(CodigoMensaje::DEJA_DE_APUNTAR);
  }
  rutas.Pausa();
  const auto vistos = dueno->vista->BichosVistos();
  for (const Avistamiento& visto : std::vector(vistos.begin(), vistos.end()))  // a shot may change the list
    rutas.Seguidor().Manda(CodigoMensaje::VEHICULO_DISPARA_POSICION, std::as_const(visto.lugar));
}

void ComporConductorRailes::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  constexpr CodigoMensaje kAlto{1};
  if (codigo == kAlto || codigo == RETIRADO_DEL_JUEGO) {
    rutas.Para();
  } else if (codigo == IMPACTO && activo && ImpactoMataTripulante(*dueno, parametro)) {
    activo = false;
    rutas.Para();
    MuereTripulante(*dueno, rutas.Seguidor().GetVehiculo());
  } else if (codigo == PASAJERO_INICIAL || codigo == PASAJERO_RESTAURADO) {
    if (Bicho* vehiculo = parametro.Como<Bicho>(); vehiculo && !rutas.Seguidor().GetVehiculo())
      rutas.AsignaVehiculo(*vehiculo);
  } else if (codigo == EVENTO_MISION && activo) {
    if (const std::string ruta = eventos.RutaDe(parametro.Evento()); !ruta.empty())
      rutas.EmpiezaRutaPorNombre(ruta);
  }
}
