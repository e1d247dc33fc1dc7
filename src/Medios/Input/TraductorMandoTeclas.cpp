#include "Medios/Input/TraductorMandoTeclas.h"

#include <algorithm>
#include <utility>

#include "Base/utils/GestorNotacion.h"
#include "Medios/Input/DispositivoRaton.h"

namespace {

constexpr int kHats = 32, kEjes = 48;  // first code of each kind
// The first two axes are a stick on every pad, and may be held as it is plugged in.
constexpr TraductorMandoTeclas::Codigos kDeGatillos(~uint64_t{0} << (kEjes + 4));

}  // namespace

RangosMando LeeRangosMando() {
  // The user's copy of the map repeats these numbers; only the game's own may be trusted to have them.
  const auto arbol = gestorNotacion->CargaFichero("DATA\\INTERFAZ\\MAPEADOINPUT.MSB");
  const ElementoNotacion* lista = arbol ? arbol->Raiz().GetHijo("RANGOS_JOYSTICK") : nullptr;
  if (!lista || lista->NumHijos() != 3) return {};
  const RangosMando rangos{lista->GetHijoPorIndice(0)->ComoEntero(),
                           lista->GetHijoPorIndice(2)->ComoEntero()};
  return rangos.minimo < rangos.maximo ? rangos : RangosMando();
}

TraductorMandoTeclas::Codigos TraductorMandoTeclas::Decodifica(const plataforma::Mando& mando,
                                                               const RangosMando& rangos) {
  Codigos codigos;
  for (int i = 0; i < 32; ++i) codigos[i] = mando.boton[i] != 0;

  for (int i = 0; i < 4; ++i) {
    if (mando.hat[i] >= 36000 || mando.hat[i] % 4500 != 0) continue;
    const unsigned octavo = mando.hat[i] / 4500;  // clockwise from up
    codigos[kHats + 4 * i] = octavo == 7 || octavo <= 1;
    codigos[kHats + 4 * i + 1] = octavo >= 3 && octavo <= 5;
    codigos[kHats + 4 * i + 2] = octavo >= 1 && octavo <= 3;
    codigos[kHats + 4 * i + 3] = octavo >= 5;
  }

  const int64_t entero = int64_t{rangos.maximo} - rangos.minimo;
  for (int i = 0; i < 8; ++i) {
    const int64_t recorrido = int64_t{mando.eje[i]} - rangos.minimo;
    const int64_t valor = std::clamp<int64_t>(recorrido * 0xFFFF / entero, 0, 0xFFFF);
    const int codigo = kEjes + 2 * (i < 6 ? i : i - 2);
    if (valor < 0x3FFF) codigos.set(codigo);
    if (valor > 0xBFFF) codigos.set(codigo + 1);
  }
  return codigos;
}

void TraductorMandoTeclas::Actualiza() {
  plataforma::Mando mando;
  Codigos ahora;
  if (plataforma::LeeMando(mando)) {
    ahora = Decodifica(mando, rangos);
    if (!reposo) reposo = ahora & kDeGatillos;
    ahora &= ~*reposo;
  } else {
    reposo.reset();
  }
  const Codigos antes = std::exchange(pulsados, ahora).value_or(ahora);
  const Codigos cambiados = ahora ^ antes;
  for (size_t i = 0; i < cambiados.size(); ++i)
    if (cambiados[i]) dispositivoRaton->RecibeMando(kPrimerCodigo + static_cast<int>(i), ahora[i]);
}

bool TraductorMandoTeclas::CodigoPulsado(int codigo) const {
  const int i = codigo - kPrimerCodigo;
  return pulsados && i >= 0 && i < static_cast<int>(pulsados->size()) && (*pulsados)[i];
}
