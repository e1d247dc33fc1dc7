// A soldier's shouts of alarm, and the shrug of one who may not go and look.
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Soldados/Actividades.h"

namespace {

using enum TipoEstimulo;

// The shout comes at the animation's mark; without one, at once.
class Gritar : public Actividad {
 protected:
  using Actividad::Actividad;
  virtual void Grita() = 0;

  void TomaAire() {
    movimiento.Parar();
    movimiento.GirarHaciaPos(blanco.lugar.punto);
    soldado.LanzarAnimacion(ANIM_GRITAR_ALARMA);
    if (!soldado.GetAnimacion().TieneEvento()) Grita();
  }

  // False once that and his turn are over.
  bool SigueGritando() {
    if (!AnimacionAcabada() && soldado.GetAnimacion().EsFrameEvento()) Grita();
    return !AnimacionAcabada() || movimiento.EnMarcha();
  }
};

// At somebody whom he can't get at. It is heard, but raises no alarm.
class GritarAviso final : public Gritar {
  static constexpr auto kEstados = Estados({{0, {Mirada::Reposa, VehiculoTomado}}});

 public:
  explicit GritarAviso(ComporAlemanScript& s) : Gritar(s, kEstados) {}

  void Empieza() override {
    constexpr int32_t kTicksAviso = 100;
    Entra(0);
    cuenta = kTicksAviso;
    TomaAire();
  }

  void Actualiza() override {
    const Estimulo* estimulo = sentidos.PrimerEstimulo();
    if (estimulo && estimulo->EsDe(Estimulos(Intruso, Asomado)) && estimulo->blanco.bicho == blanco.bicho)
      sentidos.TomaEstimulo();  // it's him whom he shouts at
    else if (Interrumpida(kCuentaDeteccion))
      return;
    const bool agotada = SeAgota(), gritando = SigueGritando();
    if (soldado.EsObjetivoValido(blanco)) blanco.Refresca();
    if (agotada && !gritando) return Fin();
    if (!movimiento.EnMarcha() && !Encara(dueno, blanco.lugar.punto))
      movimiento.GirarHaciaPos(blanco.lugar.punto);
  }

 private:
  void Grita() override {
    EmiteRuido(TipoRuido::ALAR, dueno.GetLugar(), &dueno);
    soldado.Habla(ComporAlemanScript::Voz::Alarma, 0.7f);
  }
};

// Towards a place, which he goes to look at when he has waited for help long enough.
class GritarAlarma final : public Gritar {
  enum { kGritando, kEsperando, kYendo, kBuscando };
  static constexpr auto kEstados = Estados({
      {kGritando, {Mirada::Reposa, CompaneroCae}},
      {kEsperando, {Mirada::Reposa, CompaneroCae, 0, kQuieto}},
      {kYendo, {Mirada::Reposa, CompaneroCae}},
      {kBuscando, {Mirada::Reposa, CompaneroCae}},
  });

 public:
  explicit GritarAlarma(ComporAlemanScript& s) : Gritar(s, kEstados) {}

  void Empieza() override {
    constexpr int32_t kTicksIcono = 15;
    if (!blanco.lugar.sector) return Fin();
    soldado.Alertarse();
    soldado.PonIcono(IconoExpresion::Sorpresa, kTicksIcono);
    Entra(kGritando);
    TomaAire();
  }

  void Actualiza() override {
    constexpr int32_t kTicksEsperando = 250;
    if (Interrumpida(kCuentaDeteccion)) return;
    switch (estado) {
      case kGritando:
        if (SigueGritando()) break;
        soldado.PararAnimacion();
        Entra(kEsperando);
        cuenta = kTicksEsperando;
        break;
      case kEsperando:
        if (!SeAgota()) break;
        if (!soldado.PuedeDejarSuSitio()) return SeNiega(Estimulos(CompaneroCae));
        Entra(kYendo);
        movimiento.IrAPos(blanco.lugar, kALaCarrera);
        break;
      case kYendo:
        if (movimiento.EnMarcha()) break;
        Entra(kBuscando);
        vigilador.Escanear();
        break;
      case kBuscando:
        if (MiradaQuieta()) Fin();
        break;
    }
  }

 private:
  void Grita() override { soldado.DarAlarma(); }
};

class EncogerHombros final : public Actividad {
  static constexpr auto kEstados = Estados({{0, {Mirada::Sigue}}});

 public:
  explicit EncogerHombros(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    Entra(0);
    movimiento.Parar();
    soldado.LanzarAnimacion(
        SegunPostura(ANIM_ENCOGER_HOMBROS, ANIM_ENCOGER_HOMBROS_ARROD, ANIM_ENCOGER_HOMBROS_TUMB));
  }

  void Actualiza() override {
    if (!Interrumpida(kCuentaDeteccion) && AnimacionAcabada()) Fin();
  }
};

}  // namespace

ACTIVIDAD(GritarAviso, GritarAviso)
ACTIVIDAD(GritarAlarma, GritarAlarma)
ACTIVIDAD(EncogerHombros, EncogerHombros)
