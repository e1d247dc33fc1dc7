// A soldier keeps his eyes on somebody, and does no more than that for now.
#include "Base/utils/SerializaIndice.h"
#include "Gente/Soldados/Actividades.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Mundo.h"

namespace {

using enum TipoEstimulo;

// The moment that an intruder has to get out of sight. Once he is alerted, his senses report an intruder.
class VigilarSospechoso final : public Actividad {
  static constexpr auto kEstados = Estados({{0, {Mirada::Sigue, Sospechoso}}});
  static constexpr int32_t kTicksSinVer = 5;

 public:
  explicit VigilarSospechoso(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    Entra(0);
    movimiento.Parar();
    cuenta = TicksEsperaVista();
    sentidos.sospechando = true;
    SigueloConLaVista();
  }

  void Actualiza() override {
    constexpr float kDemasiadoCerca = 200;
    const Estimulo* estimulo = sentidos.PrimerEstimulo();
    if (estimulo && estimulo->tipo == Sospechoso) {
      blanco = sentidos.TomaEstimulo()->blanco;
      ticksSinVer = kTicksSinVer;
      SigueloConLaVista();
    } else if (Interrumpida(kCuentaDeteccion)) {
      return;
    } else if (--ticksSinVer <= 0) {
      return Fin();
    }
    if (SeAgota() || MasCercaQue(dueno, blanco.lugar, kDemasiadoCerca)) soldado.Alertarse();
  }

  void Termina() override { sentidos.sospechando = false; }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    SerializaIndice(flujo, ticksSinVer, kTicksSinVer, "a soldier's patience");
  }

 private:
  // From a window into another scenario, too.
  void SigueloConLaVista() { vigilador.MirarABicho(blanco.Referencia(), CONO_LARGO); }

  int32_t ticksSinVer = kTicksSinVer;
};

// A lookout's answer to an intruder who is still far off.
class SeguirConLaVista final : public Actividad {
  enum { kEncarandose, kEsperando, kSiguiendo };
  static constexpr Disposicion kAtento{Mirada::Reposa, Ninguno, Estimulos(Pasos), kQuieto};
  static constexpr auto kEstados = Estados({
      {kEncarandose, kAtento},
      {kEsperando, kAtento},
      {kSiguiendo, kAtento},
  });

 public:
  explicit SeguirConLaVista(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    EntraEnCombate();
    soldado.PonConoEspecial(true);
    Pasa(kEncarandose);
  }

  void Termina() override { soldado.PonConoEspecial(false); }

  void Actualiza() override {
    const Estimulo* estimulo = sentidos.PrimerEstimulo();
    if (estimulo && estimulo->EsDe(kEnemigosALaVista) && estimulo->blanco.bicho == blanco.bicho &&
        estado != kEsperando)
      blanco = sentidos.TomaEstimulo()->blanco;
    else if (Interrumpida())
      return;

    constexpr int32_t kTicksEntreOjeadas = 100;
    if (estado == kSiguiendo && !SeAgota()) return;
    const bool loVe = blanco.EnJuego() && soldado.EsObjetivoValido(blanco);
    if (estado == kEsperando) {
      if (!SeAgota()) return;
      if (blanco.bicho) mundo->Reglas().PreguntaModoMision(blanco.lugar);
      Fin();
    } else if (!loVe && (estado == kSiguiendo || MiradaQuieta())) {
      constexpr int32_t kTicksEsperando = 30;
      cuenta = kTicksEsperando;
      soldado.PonIcono(IconoExpresion::Interrogacion, kTicksEsperando);
      Pasa(kEsperando);
    } else if (estado == kEncarandose && MiradaQuieta()) {
      soldado.Alertarse();
      Pasa(kSiguiendo);
    } else if (estado == kSiguiendo && MasCercaQue(dueno, blanco.lugar, ComporAlemanScript::kAlcanceVigia)) {
      soldado.AtacarA(blanco);
    } else if (estado == kSiguiendo) {
      cuenta = kTicksEntreOjeadas;
      soldado.AvisaAlArtillero(blanco);
    }
  }

 private:
  void Pasa(int32_t nuevo) {
    movimiento.Parar();
    Entra(nuevo);
    MiraAlBicho(CONO_MODO_SEGUNDO);
  }
};

// For as long as he can see that one.
class MirarFijamente final : public Actividad {
  static constexpr auto kEstados = Estados({{0, {Mirada::Reposa, Rumor}}});

 public:
  explicit MirarFijamente(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    movimiento.Parar();
    Entra(0);
    MiraAlBicho(CONO_LARGO);
  }

  void Actualiza() override {
    if (!Interrumpida() && MiradaQuieta() && !soldado.EsObjetivoValido(blanco)) Fin();
  }
};

}  // namespace

ACTIVIDAD(VigilarSospechoso, VigilarSospechoso)
ACTIVIDAD(SeguirConLaVista, SeguirConLaVista)
ACTIVIDAD(MirarFijamente, MirarFijamente)
