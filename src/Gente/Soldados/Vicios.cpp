// A soldier picks up the tobacco or the bottle that lies about, and enjoys it when he is bored.
#include "Gente/Soldados/Actividades.h"

namespace {

using enum TipoEstimulo;

// What he carries already he consumes; anything else he goes to fetch.
class Vicio : public Actividad {
 public:
  void Empieza() override {
    if (!blanco.bicho) return Fin();
    movimiento.Parar();
    if (blanco.bicho->GetPortador() == &dueno) {
      Entra(kConsumiendo);
      return Consume();
    }
    Entra(kYendo);
    soldado.ReservarObjeto(blanco.bicho);
    soldado.PonIcono(IconoExpresion::Sorpresa, fila.ticksSorpresa);
    movimiento.IrAPos(blanco.lugar, kAlPaso);
  }

  void Actualiza() override {
    if (Interrumpida(fila.cuentaDeteccion)) return;
    if (estado == kConsumiendo) return SigueConsumiendo();
    if (estado == kCogiendo) return SigueCogiendo();
    if (!soldado.PuedeCogerObjeto(blanco.bicho)) return Fin();
    if (estado == kYendo) return SigueYendo();
    if (!SeAgota()) return;
    Entra(kCogiendo);
    soldado.LanzarAnimacion(ANIM_COGER, false);
    cuenta = soldado.GetAnimacion().FrameDeEvento();
  }

 protected:
  struct Fila {
    TipoEstimulo estimulo;
    int32_t ticksSorpresa;
    const char* hastaConsumir;  // the parameter that tells how long he carries it
    bool cuentaDeteccion;
  };
  enum { kYendo, kEsperando, kCogiendo, kConsumiendo };

  Vicio(ComporAlemanScript& s, std::span<const FilaEstado> filas, const Fila& f)
      : Actividad(s, filas), fila(f) {}
  virtual int32_t TicksDudando() const = 0;
  virtual void Consume() = 0;
  virtual void SigueConsumiendo() = 0;

 private:
  void SigueYendo() {
    constexpr int32_t kTicksSinPoderLlegar = 1000;
    if (dueno.EstaAlAlcanceDeManejo(*blanco.bicho)) {
      movimiento.Parar();
      soldado.QuitaIcono();
      Entra(kEsperando);
      cuenta = TicksDudando();
    } else if (movimiento.HaTerminado()) {
      if (HaFallado() || blanco.lugar == blanco.bicho->GetLugar())
        sentidos.IgnorarEstimulos(Estimulos(fila.estimulo), kTicksSinPoderLlegar);
      Fin();
    }
  }

  void SigueCogiendo() {
    if (SeAgota() && soldado.PuedeCogerObjeto(blanco.bicho) && dueno.RecogeObjeto(*blanco.bicho)) {
      soldado.ticksOcio = soldado.Parametro(fila.hastaConsumir);
      soldado.botellaHallada |= fila.estimulo == Botella;
    }
    if (cuenta <= 0 && AnimacionAcabada()) Fin();
  }

  const Fila& fila;
};

// The tobacco never runs out.
class Fumar final : public Vicio {
  static constexpr Disposicion kAbsorto{Mirada::Reposa, Tabaco, Estimulos(Tabaco), kQuieto};
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Reposa, Tabaco, Estimulos(Tabaco)}},
      {kEsperando, kAbsorto},
      {kCogiendo, kAbsorto},
      {kConsumiendo, kAbsorto},
  });
  static constexpr Fila kFila{Tabaco, 25, "TICKS_HASTA_FUMARSE_PITILLO", !kCuentaDeteccion};
  enum Fase : int32_t { kEncendiendo, kFumando, kApagando };

 public:
  explicit Fumar(ComporAlemanScript& s) : Vicio(s, kEstados, kFila) {}

  void Empieza() override {
    using enum EstadoFisico;
    const EstadoFisico como = dueno.estadoFisico;
    if (blanco.bicho && !blanco.bicho->GetPortador())
      blanco.bicho->Mensaje(CodigoMensaje::RESERVA_OBJETO, dueno);
    else if (como != Andando && como != Agachado && como != Arrodillado && como != Tumbado)
      return Fin();
    Vicio::Empieza();
  }

  void Termina() override {
    if (blanco.bicho && estado != kConsumiendo) blanco.bicho->Mensaje(CodigoMensaje::SUELTA_OBJETO, dueno);
  }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    flujo.Campo(fase);
  }

 private:
  int32_t TicksDudando() const override { return soldado.Parametro("TIEMPO_TABACO"); }

  void Consume() override {
    soldado.LanzarAnimacion(
        SegunPostura(ANIM_FUMAR_PRINCIPIO, ANIM_FUMAR_PRINCIPIO_ARROD, ANIM_FUMAR_PRINCIPIO_TUMB));
  }

  void SigueConsumiendo() override {
    if (!(fase == kFumando ? SeAgota() : AnimacionAcabada())) return;
    if (fase == kEncendiendo) {
      fase = kFumando;
      cuenta = soldado.Parametro("TIEMPO_FUMANDO_PITILLO");
      soldado.LanzarAnimacion(SegunPostura(ANIM_FUMAR_MITAD, ANIM_FUMAR_MITAD_ARROD, ANIM_FUMAR_MITAD_TUMB));
    } else if (fase == kFumando) {
      fase = kApagando;
      soldado.LanzarAnimacion(SegunPostura(ANIM_FUMAR_FINAL, ANIM_FUMAR_FINAL_ARROD, ANIM_FUMAR_FINAL_TUMB));
    } else {
      Fin();
    }
  }

  Fase fase = kEncendiendo;
};

class Beber final : public Vicio {
  static constexpr Disposicion kAbsorto{Mirada::Reposa, Nino, 0, kQuieto};
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Reposa, Nino}},
      {kEsperando, kAbsorto},
      {kCogiendo, kAbsorto},
      {kConsumiendo, kAbsorto},
  });
  static constexpr Fila kFila{Botella, 50, "TICKS_HASTA_BEBER_DE_LA_BOTELLA", kCuentaDeteccion};

 public:
  explicit Beber(ComporAlemanScript& s) : Vicio(s, kEstados, kFila) {}

 private:
  int32_t TicksDudando() const override { return 50; }

  void Consume() override {
    soldado.LanzarAnimacion(
        SegunPostura(ANIM_BEBER_BOTELLA, ANIM_BEBER_BOTELLA_ARROD, ANIM_BEBER_BOTELLA_TUMB));
  }

  void SigueConsumiendo() override {
    if (!AnimacionAcabada()) return;
    if (!blanco.bicho || blanco.bicho->GetPortador() != &dueno) return Fin();
    const bool conDroga = blanco.bicho->tipo == TipoBicho::BOTELLA_NARCOTIZADA;
    dueno.GastaObjeto(*blanco.bicho);
    soldado.botellaHallada = false;
    if (conDroga)
      dueno.Mensaje(CodigoMensaje::NARCOTIZA);
    else
      soldado.Empezar(IdActividad::Borracho);
  }
};

}  // namespace

ACTIVIDAD(Fumar, Fumar)
ACTIVIDAD(Beber, Beber)
