// A soldier throws his grenades: into a window, at a group or a vehicle, or at a place that he is told of.
#include "Cosas/Armas/ArmasMundo.h"
#include "Gente/Soldados/Actividades.h"
#include "Gente/Soldados/VentanasGranada.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using enum TipoEstimulo;

// No grenade is seen to fly: it goes off at its target a moment after his gesture has ended.
class Granadero : public Actividad {
 protected:
  using Actividad::Actividad;

  void Pasa(int32_t nuevo, int32_t ticks = 0) {
    soldado.PararAnimacion();
    movimiento.Parar();
    vigilador.Reposo();
    Entra(nuevo);
    cuenta = ticks;
  }

  void TomaImpulso(int32_t nuevo) {
    Pasa(nuevo);
    soldado.Habla(ComporAlemanScript::Voz::Granada, 0.75f);
    soldado.LanzarAnimacion(
        dueno.estadoFisico == EstadoFisico::Agachado ? ANIM_LANZA_GRANADA_EN_TIERRA : ANIM_LANZA_GRANADA,
        false);
    cuenta = soldado.GetAnimacion().GetNumFrames();
    vigilador.MirarAPos(blanco.lugar, CONO_NORMAL);
  }

  // Until he lets go; those whom it is meant for see him swing.
  bool SigueLanzando() {
    if (SeAgota()) return false;
    GestorGranadas::Ahuyenta(blanco.lugar, dueno);
    return true;
  }

  // False when that was his last.
  bool Suelta(const PosicionMundo& donde) {
    constexpr int32_t kTicksEnElAire = 10;
    if (donde.sector) mundo->Armas().granadas.Anade(donde, kTicksEnElAire, &dueno);
    return sentidos.GastaGranada();
  }

  void Otea(int32_t nuevo) {
    constexpr int32_t kTicksOteando = 100;
    Pasa(nuevo, kTicksOteando);
    vigilador.Escanear();
  }

  bool AlAlcance(const PosicionMundo& lugar, std::string_view parametro) const {
    return MasCercaQue(dueno, lugar, static_cast<float>(soldado.Parametro(parametro)));
  }

  void Termina() override { movimiento.Parar(); }
};

// Started on a window he throws at once; on a place, he runs there until he has one in range.
class GranadaVentana final : public Granadero {
  enum { kYendo, kLanzando, kVigilando, kOteando };
  static constexpr uint64_t kIgnorados = Estimulos(PidenGranadaVentana);
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Barre, Ruido, kIgnorados}},
      {kLanzando, {Mirada::Sigue, Ruido, kIgnorados, kQuieto}},
      {kVigilando, {Mirada::Sigue, Ruido, kIgnorados, kQuieto}},
      {kOteando, {Mirada::Sigue, Ruido, kIgnorados}},
  });

 public:
  explicit GranadaVentana(ComporAlemanScript& s) : Granadero(s, kEstados) {}

  void Empieza() override {
    if (blanco.bicho)
      TomaImpulso(kLanzando);
    else
      Corre();
  }

  void Actualiza() override {
    constexpr int32_t kTicksVigilando = 40;
    Bicho* ventana = VentanaDelEstimulo();
    if (ventana)
      sentidos.TomaEstimulo();
    else if (Interrumpida())
      return;
    switch (estado) {
      case kYendo: return SigueCorriendo(ventana);
      case kLanzando:
        if (!blanco.bicho) return Otea(kOteando);
        if (!SeAgota()) break;
        AvisarGranadaEnVentana(*blanco.bicho);
        if (!Suelta(Dentro())) return Fin();
        Pasa(kVigilando, kTicksVigilando);
        vigilador.MirarAPos(blanco.lugar, CONO_NORMAL);
        break;
      case kVigilando:
        if (ventana) blanco = Blanco::De(*ventana);
        if (SeAgota()) {
          if (ventana)
            TomaImpulso(kLanzando);
          else
            BuscaOtra();
        }
        break;
      case kOteando:
        if (SeAgota()) Fin();
        break;
    }
  }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    flujo.Campo(reorientado);
  }

 private:
  // The face on his side: that he sees marked, or that somebody leans out of.
  Bicho* VentanaDelEstimulo() const {
    const Estimulo* estimulo = estado == kOteando ? nullptr : sentidos.PrimerEstimulo();
    if (!estimulo || !estimulo->blanco.bicho) return nullptr;
    if (estimulo->tipo == VentanaMarcada) return estimulo->blanco.bicho;
    if (estimulo->tipo != Asomado) return nullptr;
    Bicho* ventana = ClonVentana(estimulo->blanco.bicho->GetObjetoUsado(Bicho::Uso::Ventana));
    return estado != kVigilando || ventana == blanco.bicho ? ventana : nullptr;
  }

  PosicionMundo Dentro() const {
    const Bicho* clon = ClonVentana(blanco.bicho);
    return clon ? clon->GetLugar() : PosicionMundo{};
  }

  void Corre() {
    Pasa(kYendo);
    if (!blanco.lugar.sector || !movimiento.IrAPos(blanco.lugar, kALaCarrera)) Otea(kOteando);
  }

  void SigueCorriendo(Bicho* ventana) {
    constexpr std::string_view kAlcance = "DISTANCIA_LANZAMIENTO_VENTANA";
    if (ventana && AlAlcance(ventana->GetLugar(), kAlcance)) {
      blanco = Blanco::De(*ventana);
      return TomaImpulso(kLanzando);
    }
    if (movimiento.HaTerminado()) return Otea(kOteando);
    if (ventana || reorientado || !AlAlcance(blanco.lugar, kAlcance) ||
        !LineaDeVisionLibre(PuntoVisionBichoConSector(dueno), blanco.lugar.punto, &dueno))
      return;
    blanco.bicho = VentanaEnPunto(blanco.lugar);
    if (blanco.bicho) BuscaOtra();
  }

  // To a window of that room that is still of interest, or else into the room.
  void BuscaOtra() {
    reorientado = true;
    if (blanco.bicho) {
      const Bicho* otra = VentanaInteresanteCercana(dueno, *blanco.bicho);
      blanco = Blanco::En(otra ? otra->GetLugar() : Dentro());
    }
    Corre();
  }

  bool reorientado = false;  // a second time would send him from face to face of one window for ever
};

// At a creature for as long as he sees it in company. At a place once, if he can reach it from where he is.
class LanzarGranada final : public Granadero {
  enum { kYendo, kABicho, kAPunto, kEsperando, kOteando };
  static constexpr uint64_t kIgnorados = Estimulos(PidenGranada);
  static constexpr Disposicion kLanza{Mirada::Reposa, Ruido, kIgnorados, kQuieto};
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Barre, Ruido, kIgnorados}},
      {kABicho, kLanza},
      {kAPunto, kLanza},
      {kEsperando, {Mirada::Sigue, Ruido, kIgnorados, kQuieto}},
      {kOteando, {Mirada::Sigue, Ruido, kIgnorados}},
  });

 public:
  explicit LanzarGranada(ComporAlemanScript& s) : Granadero(s, kEstados) {}

  void Empieza() override {
    if (blanco.bicho) return TomaImpulso(kABicho);
    if (PuedeLanzarDesdeAqui())
      TomaImpulso(kAPunto);
    else
      Corre();
  }

  void Actualiza() override {
    constexpr int32_t kTicksEntreDos = 15;
    if (estado == kABicho || estado == kAPunto) {
      if (estado == kABicho && !blanco.bicho) return Corre();
      if (SigueLanzando()) return;
      return Suelta(blanco.lugar) && estado == kABicho ? Pasa(kEsperando, kTicksEntreDos) : Fin();
    }
    const Estimulo* estimulo = sentidos.PrimerEstimulo();
    const bool losVe = estado != kOteando && estimulo && estimulo->tipo == Pandilla;
    if (losVe)
      blanco = sentidos.TomaEstimulo()->blanco;
    else if (Interrumpida())
      return;
    if (estado == kYendo) {
      if (losVe) return TomaImpulso(kABicho);  // which he notices only within range
      if (movimiento.HaTerminado()) Otea(kOteando);
    } else if (SeAgota()) {
      estado == kOteando ? Fin() : losVe ? TomaImpulso(kABicho) : Corre();
    }
  }

 private:
  void Corre() {
    Pasa(kYendo);
    if (!blanco.lugar.sector || !movimiento.IrAPos(blanco.lugar, kALaCarrera)) Otea(kOteando);
  }

  // Straight, or in an arc. It aims a hair above the ground, which on a slope might else be in its way.
  bool PuedeLanzarDesdeAqui() const {
    constexpr float kAlcanceMaximo = 900, kAlturaArco = 200, kPelo = 0.5f;
    if (!MasCercaQue(dueno, blanco.lugar, kAlcanceMaximo)) return false;
    const Escenario& escenario = *blanco.lugar.sector->escenario;
    const Vector3 ojo = PuntoVisionBicho(dueno), meta = blanco.lugar.punto + Vector3{0, 0, kPelo};
    const Vector3 cima = (ojo + meta) * 0.5f + Vector3{0, 0, kAlturaArco};
    return escenario.SegmentoLibre(ojo, meta) ||
           (escenario.SegmentoLibre(ojo, cima) && escenario.SegmentoLibre(cima, meta));
  }
};

// He runs up to the target's entity, a window, and throws at its place. Anything on the way puts him off.
class GranadaDesdeFuera final : public Granadero {
  enum { kYendo, kLanzando, kEsperando };
  static constexpr uint64_t kIgnorados = Estimulos(Pandilla, PidenGranadaVentana, PidenGranada);
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Barre, Ruido, kIgnorados}},
      {kLanzando, {Mirada::Reposa, Ruido, kIgnorados}},
      {kEsperando, {Mirada::Barre, Ruido, kIgnorados}},
  });

 public:
  explicit GranadaDesdeFuera(ComporAlemanScript& s) : Granadero(s, kEstados) {}

  void Empieza() override {
    Pasa(kYendo);
    if (!blanco.bicho || !movimiento.IrAPos(blanco.bicho->GetLugar(), kALaCarrera)) Fin();
  }

  void Actualiza() override {
    constexpr int32_t kTicksEsperando = 15;
    if (estado == kYendo) {
      if (sentidos.PrimerEstimulo() || HaFallado()) return Fin();
      if (HaLlegado()) TomaImpulso(kLanzando);
    } else if (estado == kLanzando) {
      if (!SigueLanzando()) {
        if (Suelta(blanco.lugar))
          Pasa(kEsperando, kTicksEsperando);
        else
          Fin();
      }
    } else if (!Interrumpida() && SeAgota()) {
      Fin();
    }
  }
};

}  // namespace

ACTIVIDAD(GranadaVentana, GranadaVentana)
ACTIVIDAD(LanzarGranada, LanzarGranada)
ACTIVIDAD(GranadaDesdeFuera, GranadaDesdeFuera)
