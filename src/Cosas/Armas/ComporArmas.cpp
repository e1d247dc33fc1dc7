#include "Cosas/Armas/ComporArmas.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/LimitesInventario.h"
#include "Cosas/Armas/TablaArmas.h"

namespace {

const FilaArma& Fila(const DatosArma& datos) { return *BuscaArma(datos.municion); }

}  // namespace

ComporArmaDeFuego::ComporArmaDeFuego(TipoBicho tipo)
    : ComporObjeto({tipo, kRecogidaArma | (tipo == TipoBicho::BAZOOKA ? kRecogidaBazooka : 0u)}, &datos) {
  datos.municion = TipoMunicionDeArma(tipo);
}

void ComporArmaDeFuego::LeeClaves(const ElementoNotacion& definicion) {
  const FilaArma& fila = Fila(datos);
  const bool sinFin = fila.sinFinSiEsAliada && !definicion.GetBool("ALEMANA");
  datos.balas =
      sinFin ? DatosArma::kSinFin : definicion.GetEntero("NUMBALAS", EnteroGlobal(fila.balasDeSerie));
  datos.unidades = sinFin ? 1 : definicion.GetEntero("NUMUNIDADES", 1);
  datos.japonesa = !sinFin && fila.puedeSerJaponesa && definicion.GetBool("ARMAJAPO");
}

void ComporArmaDeFuego::IniciarEnMundo() {
  LimitaUnidades(datos);
  if (datos.Limitada()) datos.balas = std::max(std::min(datos.balas, GetMaxMunicion(Fila(datos).objeto)), 0);
}

std::optional<std::string> ComporArmaDeFuego::TextoContador() const {
  if (!datos.Limitada()) return std::nullopt;
  const FilaArma& fila = Fila(datos);
  const std::string balas = Color(datos.balas == 0) + std::to_string(datos.balas) + Color(false) + "/" +
                            std::to_string(GetMaxMunicion(fila.objeto));
  const std::string unidades = TextoUnidades(datos), blancos(fila.blancosEnMedio, ' ');
  return (fila.unidadesDelante ? unidades + blancos + balas : balas + blancos + unidades) +
         std::string(fila.blancosAlFinal, ' ');
}

void ComporArmaDeFuego::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.unidades, datos.balas, datos.japonesa);
}

void ComporCargador::LeeClaves(const ElementoNotacion& definicion) {
  datos.balas = definicion.GetEntero("NUMBALAS");
  datos.unidades = definicion.GetEntero("NUMUNIDADES", 1);
  datos.municion = TipoArmaPersonaje::Pistola;
  for (const FilaArma& fila : TablaArmas())
    if (!fila.cargador.empty() && IgualSinCaja(fila.cargador, definicion.GetCadena("TIPO_CARGADOR")))
      datos.municion = fila.arma;
}

std::optional<std::string> ComporCargador::TextoContador() const {
  return Color(false) + std::to_string(datos.balas) + "/" +
         std::to_string(GetMaxMunicion(ArmaDeTipoMunicion(datos.municion)));
}

void ComporCargador::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.balas, datos.unidades);
  SerializaIndice(flujo, datos.municion, TipoArmaPersonaje::Tirachinas, "a class of ammunition");
}
