#include "Cuerpo/Sentidos/VigilanciaEstado.h"

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Referencias.h"

bool VigilanciaEstado::Observa(const Bicho& objeto) {
  const DatosPisada* pisada = objeto.Datos<DatosPisada>();
  if (!pisada || (requerido && pisada->dueno.Get() != requerido)) return false;
  if (pisada->numero <= ultima.pisada.numero && (valida || pisada->numero != 0)) return false;
  return ObservaSiempre(objeto);
}

bool VigilanciaEstado::ObservaSiempre(const Bicho& objeto) {
  const DatosPisada* pisada = objeto.Datos<DatosPisada>();
  if (!pisada) return false;
  ultima = {*pisada, objeto.GetLugar()};
  return valida = nueva = true;
}

const VigilanciaEstado::Observacion& VigilanciaEstado::Toma() {
  nueva = false;
  return ultima;
}

void VigilanciaEstado::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, ultima.pisada.dueno);
  flujo.Campos(ultima.pisada.angulo, ultima.pisada.tiempoVida, ultima.pisada.numero, valida, nueva);
  SerializaRef(flujo, requerido);
  ::Serializa(flujo, ultima.lugar);
}
