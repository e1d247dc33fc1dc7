/*
 * Makes the mode of a mission from its code and defines three small modes that react to what
 * happens in the world. CreaModoMision finds the code's row in kModos and calls its factory. The
 * modes act through mundo->Reglas(), by firing an event or asking for the mission's end. Of the
 * three, ModoDocumentos alone has state, which it serializes so that a loaded game doesn't fire
 * again for a paper already taken.
 */
#include "Juego/Intendencia/ModoMision.h"

#include <array>
#include <utility>

#include "Aplicacion/GestorAplicacion.h"
#include "Juego/Bicho/Bicho.h"
#include "Juego/Escena/GestorEscenarios.h"
#include "Juego/Intendencia/LecturaReglas.h"
#include "Juego/Intendencia/ModoCarreraLancha.h"
#include "Juego/Intendencia/ModoVersus.h"
#include "Juego/Intendencia/ReglasMision.h"
#include "Juego/Mundo/Mundo.h"
#include "Juego/Registros/Registro.h"
#include "Sonido/FachadaSonido.h"
#include "utils/Configuracion.h"

namespace {

// Each of three papers fires its event when it is first picked up.
class ModoDocumentos final : public ModoMision {
  // The two lists and cogidos share one index, so their order must match: DOC_MAP is at 1 and
  // fires DOCM.
  static constexpr std::array<std::string_view, 3> kTokens{"DOC_CODEBOOK", "DOC_MAP", "DOC_REF"},
      kEventos{"DOCC", "DOCM", "DOCR"};

  void AlObjetoCogido(const Bicho& objeto) override {
    const int32_t i = objeto.tipo == TipoBicho::DOCS_TORREON ? IndiceSinCaja(kTokens, objeto.token) : -1;
    // The index is tested first, as -1 must not reach the array. The exchange marks the paper and
    // returns the old mark, so a second pick-up fires nothing.
    if (i >= 0 && !std::exchange(cogidos[i], true)) mundo->Reglas().LanzaEvento(Id4(kEventos[i]));
  }
  void Serializa(FlujoMemoria& flujo) override {
    for (bool& cogido : cogidos) flujo.Campo(cogido);
  }

  std::array<bool, 3> cogidos{};
};

// The submarine is a part of the background, and puts to sea by a change of the picture.
class ModoSubmarino final : public ModoMision {
  void AlEvento(uint32_t evento) override {
    if (evento != Id4("SUAC")) return;
    const GestorEscenarios& graficos = mundo->Graficos();
    // The dock, the guns, the sound and the script notice are each skipped when their object is
    // null, but ABSU is fired in any case.
    if (EscenarioGrafico* muelle = graficos.GetEscenarioGrafico(graficos.IndiceEscenario("SBC00"))) {
      muelle->CambiaImagen(0);
      muelle->PonDestrozo(muelle->IndiceElemento("VOL_SUB"), true);
    }
    for (const char* token : {"AMETRALLADORA_SUB_PROA", "AMETRALLADORA_SUB_POPA"})
      if (Bicho* ametralladora = mundo->BuscaBichoPorToken(token)) ametralladora->SetVisible(false);
    if (configuracion) LanzaSonidoStream("Chumi_SB.wav", configuracion->volEfectosJuego);
    mundo->Reglas().LanzaEvento(Id4("ABSU"));
    if (gestorAplicacion) gestorAplicacion->EventoScript("SUBMARINO_ZARPANDO");
  }
};

class ModoFinPorEvento final : public ModoMision {
  void AlEvento(uint32_t evento) override {
    if (evento == Id4("ALMU")) mundo->Reglas().finMision.PideFin(Desenlace::Fracasada);
  }
};

// A row without a factory makes CreaModoMision return null, whereas clase<ModoMision> gives a
// plain mode. NINGUNA must stay first, because a code that isn't found falls back to row 0.
constexpr auto kModos = std::to_array<FilaRegistro<ModoMision>>({
    {"NINGUNA", clase<ModoMision>},
    {"BU"},
    {"CZ", clase<ModoDocumentos>},
    {"HL"},
    {"IS"},
    {"KW", clase<ModoMision>},
    {"PA", clase<ModoMision>},
    {"PT", clase<ModoMision>},
    {"RY"},
    {"SB", clase<ModoSubmarino>},
    {"SB_NOCTURNA", clase<ModoMision>},
    {"SH"},
    {"ECL", clase<ModoCarreraLancha>},
    {"TU02", clase<ModoFinPorEvento>},
    {"VERSUS", clase<ModoVersus>},
});
static_assert(kModos.size() == 15);

}  // namespace

std::unique_ptr<ModoMision> CreaModoMision(std::string_view codigo) {
  const auto& fila = kModos[std::max(IndiceSinCaja(kModos, codigo, &FilaRegistro<ModoMision>::nombre), 0)];
  return fila.crea ? fila.crea() : nullptr;
}
