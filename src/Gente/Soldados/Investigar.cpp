// A soldier looks into a place where he has noticed something: a noise, a knock, a trail of footprints.
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Gente/Soldados/Actividades.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using enum TipoEstimulo;
constexpr int32_t kTicksSorpresa = 15;

// He runs until he sees the place, and scans there. One who may not leave looks at it from where he is, and
// so does one who can't get at the steps that he heard.
template <bool kSonPasos>
class Investigar final : public Actividad {
  enum { kYendo, kBuscando, kMirando };
  static constexpr uint64_t kIgnorados = kSonPasos ? 0 : Estimulos(Disparos);
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Barre, Disparos, kIgnorados}},
      {kBuscando, {Mirada::Reposa, Disparos, kIgnorados}},
      {kMirando, {Mirada::Reposa, Disparos, kIgnorados, kQuieto}},
  });

 public:
  explicit Investigar(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    constexpr int32_t kTicksIcono = 25;
    movimiento.Parar();
    if (!soldado.PuedeDejarSuSitio()) return Mira();
    Entra(kYendo);
    disparador.EnfundarYa();
    soldado.PonIcono(IconoExpresion::Sorpresa, kTicksIcono);
    movimiento.IrAPosYMirar(blanco.lugar, kALaCarrera);
  }

  void Actualiza() override {
    if (Interrumpida(kSonPasos)) return;
    if (estado == kYendo && movimiento.HaTerminado()) {
      if (kSonPasos && HaFallado()) return Mira();
      Entra(kBuscando);
      vigilador.Escanear();
      soldado.PonIcono(IconoExpresion::Interrogacion);
    } else if ((estado == kBuscando && MiradaQuieta()) || (estado == kMirando && SeAgota())) {
      Fin();
    }
  }

 private:
  void Mira() {
    constexpr int32_t kTicksMirando = 151;
    Entra(kMirando);
    cuenta = kTicksMirando;
    if (MiraAlLugar()) soldado.PonIcono(IconoExpresion::Interrogacion);
  }
};

// Unhurried, to where he has been sent.
class Acercarse final : public Actividad {
  enum { kYendo, kBuscando };
  static constexpr Disposicion kSoloEnemigos{Mirada::Sigue, Sospechoso};
  static constexpr auto kEstados = Estados({
      {kYendo, kSoloEnemigos},
      {kBuscando, kSoloEnemigos},
  });

 public:
  explicit Acercarse(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    SeDesentiende();
    Entra(kYendo);
    movimiento.Parar();
    movimiento.IrAPos(blanco.lugar, kAlPaso);
  }

  void Actualiza() override {
    if (Interrumpida()) return;
    if (estado == kYendo && HaFallado()) {
      SeDesentiende();
      return Fin();
    }
    if (estado == kBuscando && MiradaQuieta()) return Fin();
    if (estado == kBuscando || !HaLlegado()) return;
    Entra(kBuscando);
    vigilador.Escanear();
    soldado.PonIcono(IconoExpresion::Sorpresa, kTicksSorpresa);
  }

 private:
  // Or a dog that trots about would keep him busy for good.
  void SeDesentiende() {
    constexpr int32_t kTicksSinHacerCaso = 1000;
    sentidos.IgnorarEstimulos(Estimulos(PasosPerro), kTicksSinHacerCaso);
  }
};

// From where he stands; each new noise of the kind turns his head again.
class MirarPosicion final : public Actividad {
  enum { kGirandose, kMirando };
  static constexpr Disposicion kAtento{Mirada::Reposa, Rumor};
  static constexpr auto kEstados = Estados({
      {kGirandose, kAtento},
      {kMirando, kAtento},
  });

 public:
  explicit MirarPosicion(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    movimiento.Parar();
    Entra(kGirandose);
    if (EnMiEscenario(dueno, blanco.lugar)) MiraAlLugar();
  }

  void Actualiza() override {
    constexpr int32_t kTicksMirando = 125;
    const Estimulo* estimulo = sentidos.PrimerEstimulo();
    if (estimulo && estimulo->EsDe(Estimulos(Ruido, Rumor))) {
      const Blanco nuevo = sentidos.TomaEstimulo()->blanco;
      if (!MismaPosicionAprox(nuevo.lugar, blanco.lugar)) return blanco = nuevo, Empieza();
    } else if (Interrumpida()) {
      return;
    }
    if (estado == kGirandose && MiradaQuieta()) {
      movimiento.Parar();
      Entra(kMirando);
      cuenta = kTicksMirando;
    } else if (estado == kMirando && SeAgota()) {
      Fin();
    }
  }
};

// Where somebody has knocked on a wall.
class RegistrarPunto final : public Actividad {
  enum { kMirando, kYendo, kEsperando, kBuscando };
  static constexpr auto kEstados = Estados({
      {kMirando, {Mirada::Reposa, Golpecitos, 0, kQuieto}},
      {kYendo, {Mirada::Barre, Golpecitos}},
      {kEsperando, {Mirada::Reposa, Golpecitos, 0, kQuieto}},
      {kBuscando, {Mirada::Reposa, Golpecitos}},
  });

 public:
  explicit RegistrarPunto(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    constexpr int32_t kTicksMirando = 5;
    movimiento.Parar();
    Entra(kMirando);
    cuenta = kTicksMirando;
    if (MiraAlLugar()) soldado.PonIcono(IconoExpresion::Admiracion);
  }

  void Actualiza() override {
    if (Interrumpida()) return;
    switch (estado) {
      case kMirando:
        if (!MiradaQuieta() || !SeAgota()) break;
        if (!soldado.PuedeDejarSuSitio()) return soldado.Empezar(IdActividad::EncogerHombros);
        soldado.QuitaIcono();
        Entra(kYendo);
        movimiento.IrAPosYMirar(blanco.lugar, kAlPaso);
        break;
      case kYendo:
        if (!movimiento.HaTerminado()) break;
        Entra(kEsperando);
        cuenta = soldado.Parametro("TIEMPO_GOLPE_PARED");
        soldado.PonIcono(IconoExpresion::Interrogacion);
        break;
      case kEsperando:
        if (!SeAgota()) break;
        soldado.QuitaIcono();
        Entra(kBuscando);
        vigilador.Escanear();
        break;
      case kBuscando:
        if (MiradaQuieta()) Fin();
        break;
    }
  }
};

// To a footprint, and a little further the way it points. A newer one starts it afresh.
class SeguirRastro final : public Actividad {
  enum { kYendo, kOteando, kGirandose, kBuscando };
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Barre, Pisada}},
      {kOteando, {Mirada::Reposa, Pisada}},
      {kGirandose, {Mirada::Reposa, Pisada, 0, kQuieto}},
      {kBuscando, {Mirada::Reposa, Pisada}},
  });

 public:
  explicit SeguirRastro(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    constexpr float kAdelanto = 10;
    const DatosPisada& pisada = sentidos.rastro.Toma().pisada;
    sentidos.rastro.SetRequerido(pisada.dueno);
    rumbo = mates::DeGrados(pisada.angulo);
    soldado.PonIcono(IconoExpresion::Sorpresa, kTicksSorpresa);
    Entra(kYendo);
    movimiento.IrAPos(LugarHacia(blanco.lugar, rumbo, kAdelanto), kALaCarrera);
  }

  void Actualiza() override {
    if (Interrumpida()) return;
    switch (estado) {
      case kYendo:
        if (HaFallado()) return Fin();
        if (!HaLlegado()) break;
        Entra(kOteando);
        vigilador.Escanear();
        break;
      case kOteando:
        if (!MiradaQuieta()) break;
        Entra(kGirandose);
        movimiento.Girar(rumbo);
        break;
      case kGirandose:
        if (!movimiento.HaTerminado()) break;
        Entra(kBuscando);
        soldado.PonIcono(IconoExpresion::Interrogacion);
        soldado.LanzarAnimacion(ANIM_BUSCAR);
        break;
      case kBuscando:
        if (AnimacionAcabada()) Fin();
        break;
    }
  }

  void Termina() override { sentidos.rastro.SetRequerido(nullptr); }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    flujo.Campo(rumbo);
  }

 private:
  Angulo rumbo = 0;
};

// The place that he is told of; or else, as when he comes round, the interesting points around him, the
// nearest first.
class Inspeccionar final : public Actividad {
  enum { kYendo, kBuscando };
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Barre, Cadaver}},
      {kBuscando, {Mirada::Reposa, Cadaver}},
  });

 public:
  explicit Inspeccionar(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    if (blanco.lugar.sector)
      puntos.push_back(blanco.lugar);
    else
      ReunePuntosInteresantes();
    VeAlSiguiente();
  }

  void Actualiza() override {
    constexpr int32_t kTicksBuscando = 100;
    if (Interrumpida(kCuentaDeteccion)) return;
    if (estado == kBuscando) {
      if (SeAgota()) VeAlSiguiente();
    } else if (movimiento.HaTerminado()) {
      Entra(kBuscando);
      vigilador.Escanear();
      cuenta = kTicksBuscando;
    }
  }

  void Termina() override { movimiento.Parar(); }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    puntos.resize(flujo.Cuenta(puntos.size(), sizeof(Vector3)));
    for (PosicionMundo& punto : puntos) ::Serializa(flujo, punto);
  }

 private:
  // Indoors they all count, and so does the far side of each door.
  void ReunePuntosInteresantes() {
    constexpr float kAlrededor = 400;
    const EscenarioGrafico* escenario = mundo->Graficos().GetEscenarioGrafico(dueno.GetEscenario());
    if (!escenario) return;
    for (const PosicionMundo& punto : escenario->puntosInteresantes)
      if (escenario->Es3D() || MasCercaQue(dueno, punto, kAlrededor)) puntos.push_back(punto);
    if (!escenario->Es3D()) return;
    for (const Bicho* bicho : mundo->Bichos())
      if (const auto* puerta = bicho->Datos<DatosPuerta>();
          puerta && puerta->acceso.sector && bicho->GetEscenario() == dueno.GetEscenario())
        puntos.push_back(puerta->acceso);
  }

  void VeAlSiguiente() {
    constexpr float kCaminoLargo = 600, kOtroEscenario = 1e12f;
    Marcha marcha = kALaCarrera;
    Entra(kYendo);
    while (!puntos.empty()) {
      const auto cercano = std::ranges::min_element(puntos, {}, [this](const PosicionMundo& p) {
        return EnMiEscenario(dueno, p) ? LongitudCuadrada(p.punto - dueno.GetPosicion()) : kOtroEscenario;
      });
      const PosicionMundo punto = *cercano;
      puntos.erase(cercano);
      marcha.camino.flags = FL_USA_PUERTAS_INTERIORES;
      if (blanco.lugar.sector || !EnMiEscenario(dueno, punto)) marcha.camino.flags |= FL_USA_TRANSFERS;
      if (punto.sector && movimiento.IrAPos(punto, marcha) &&
          movimiento.LongitudCaminoActual() < kCaminoLargo)
        return;
      movimiento.Parar();
    }
    Fin();
  }

  std::vector<PosicionMundo> puntos;
};

}  // namespace

ACTIVIDAD(Investigar, Investigar<false>)
ACTIVIDAD(InvestigarPasos, Investigar<true>)
ACTIVIDAD(Acercarse, Acercarse)
ACTIVIDAD(MirarPosicion, MirarPosicion)
ACTIVIDAD(RegistrarPunto, RegistrarPunto)
ACTIVIDAD(SeguirRastro, SeguirRastro)
ACTIVIDAD(Inspeccionar, Inspeccionar)
