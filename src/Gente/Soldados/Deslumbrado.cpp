// A soldier whom a mirror dazzles stands still and sees nothing for a while.
#include "Gente/Soldados/SinSentido.h"

namespace {

// The message that began it says for how long.
class Deslumbrado final : public SinSentido {
  static constexpr auto kEstados = Estados({{0, {Mirada::Sigue, TipoEstimulo::Ninguno, 0, kQuieto}}});

 public:
  explicit Deslumbrado(ComporAlemanScript& s) : SinSentido(s, kEstados) {}

  void Empieza() override {
    Entra(0);
    PierdeElSentido();
    soldado.PonIcono(IconoExpresion::Sorpresa);
  }

  void Actualiza() override {
    if (SeAgota()) Fin();
  }

  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override {
    if (codigo == CodigoMensaje::DESLUMBRADO) cuenta = static_cast<int32_t>(parametro.Numero());
  }
};

}  // namespace

ACTIVIDAD(Deslumbrado, Deslumbrado)
