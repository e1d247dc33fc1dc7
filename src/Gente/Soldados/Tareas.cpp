// What a soldier does on the orders of his script. None of these goes on to the next order as it begins, so a
// script that goes round in orders that are done at once still lets the tick end.
#include <algorithm>
#include <utility>

#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Gente/Soldados/Actividades.h"
#include "Gente/Soldados/GuionSoldado.h"
#include "Mision/Guiones/FuncionesScript.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"

namespace {

class ActividadGuion : public Actividad {
 protected:
  static constexpr Disposicion kAnda{Mirada::Sigue},
      kParado{Mirada::Sigue, TipoEstimulo::Ninguno, 0, kQuieto};

  ActividadGuion(ComporAlemanScript& s, std::span<const FilaEstado> filas)
      : Actividad(s, filas), guion(s.Guion()) {}

  void EntrarEnTarea(int32_t nuevo) {
    Entra(nuevo);
    sentidos.Filtra(TipoEstimulo::Ninguno, guion.EstimulosIgnorados());
    if (guion.escaneando)
      vigilador.Barrer();
    else
      vigilador.Reposo();
  }

  // The entity that the order names becomes its target.
  void TomaBlanco() {
    if (Bicho* bicho = guion.script.GetArg(0).GetBicho()) blanco = Blanco::De(*bicho);
  }

  GuionSoldado& guion;
};

// Between two orders, or before the first.
class Guion final : public ActividadGuion {
  static constexpr auto kEstados = Estados({{0, kAnda}});

 public:
  explicit Guion(ComporAlemanScript& s) : ActividadGuion(s, kEstados) {}
  void Empieza() override { EntrarEnTarea(0); }
  void Actualiza() override { guion.EjecutarScript(); }
};

// Where there is no way he looks about him, and then tries again from where the script is taken up.
class Tarea : public ActividadGuion {
  enum { kAndando, kEnElSitio, kEscaneando };
  static constexpr auto kEstados = Estados({
      {kAndando, kAnda},
      {kEnElSitio, kParado},
      {kEscaneando, kParado},
  });

 public:
  explicit Tarea(ComporAlemanScript& s) : ActividadGuion(s, kEstados) {}

  void Empieza() override {
    movimiento.Parar();
    EntrarEnTarea(kEnElSitio);
    tarea = Crea();
    if (movimiento.EnMarcha()) EntrarEnTarea(kAndando);
  }

  void Actualiza() override {
    if (Interrumpida(kCuentaDeteccion)) return;
    soldado.Calmarse();
    if (estado == kEscaneando) {
      if (MiradaQuieta()) Fin();
      return;
    }
    const TareaScript::Estado como = tarea ? tarea->Actualiza() : TareaScript::Estado::Hecha;
    if (como == TareaScript::Estado::Rechazada) {
      EntrarEnTarea(kEscaneando);
      vigilador.Escanear();
    } else if (como != TareaScript::Estado::EnCurso && !Sustituida()) {
      Sigue();
    }
  }

  void Termina() override {
    terminada = true;
    if (tarea) tarea->Termina();
  }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    TareaScript::Serializa(flujo, tarea, guion.Actor());
  }

 private:
  virtual std::unique_ptr<TareaScript> Crea() { return TareaScript::Empieza(guion.script, guion.Actor()); }
  virtual void Sigue() {
    if (dueno.GetPosicionAsignada()) soldado.ElegirArmaFrancotirador();
    guion.ContinuarScript();
  }
  bool Sustituida() const { return terminada; }  // by what the task has set off

  std::unique_ptr<TareaScript> tarea;
  bool terminada = false;
};

class VolverAlGuion final : public Tarea {
 public:
  using Tarea::Tarea;

 private:
  std::unique_ptr<TareaScript> Crea() override { return TareaScript::Regresa(guion.script, guion.Actor()); }
  void Sigue() override {
    guion.interrumpido = false;
    const auto& interrupcion = guion.script.interrupcion;
    Bicho* const asiento = interrupcion.vehiculo;
    if (guion.script.ReanudaEnEtiqueta() && asiento && !asiento->motor && !dueno.GetTransporte() &&
        MismaPosicionAprox(dueno.GetLugar(), interrupcion.lugar))
      guion.sentado = dueno.usaHabitaculo && dueno.usaHabitaculo->EntrarEn(*asiento);
    guion.EjecutarScript();
  }
};

// While another soldier is at it he waits, and takes over if that one leaves off.
class CortarAlambrada final : public ActividadGuion {
  enum { kEsperando, kYendo, kCortando };
  static constexpr auto kEstados = Estados({
      {kEsperando, kParado},
      {kYendo, kAnda},
      {kCortando, kParado},
  });

 public:
  explicit CortarAlambrada(ComporAlemanScript& s) : ActividadGuion(s, kEstados) {}

  void Empieza() override {
    TomaBlanco();
    guion.DejaPose();
    movimiento.Parar();
    EntrarEnTarea(kEsperando);
  }

  void Actualiza() override {
    if (estado == kEsperando && Interrumpida(kCuentaDeteccion)) return;
    if (!Valla() || HaFallado() || (estado != kCortando && Valla()->rota)) {
      if (TieneSitio()) dueno.LiberaPosicion();  // or it would be his post, should the script end now
      return guion.ContinuarScript();
    }
    if (estado == kEsperando && Valla()->marca) {
      EsperaEnSuSitio();
    } else if (estado == kEsperando) {
      EntrarEnTarea(kYendo);
      blanco.bicho->Mensaje(CodigoMensaje::CORTANDO_VALLA, 1u);
      if (!movimiento.IrAPosConPeticion(Valla()->ladoA, Valla()->ladoB, kALaCarrera)) guion.ContinuarScript();
    } else if (estado == kYendo && HaLlegado()) {
      EntrarEnTarea(kCortando);
      const IdAnimacion id =
          SegunPostura(ANIM_CORTAR_ALAMBRADA, ANIM_CORTAR_ALAMBRADA, ANIM_CORTAR_ALAMBRADA_EN_TIERRA);
      soldado.LanzarAnimacion(id, false);
      cuenta = dueno.NumFramesAnim(id);
    } else if (estado == kCortando) {
      const bool fin = SeAgota();
      if (!Valla()->rota && (fin || soldado.GetAnimacion().EsFrameEvento("CORTA_ALAMBRADA")))
        blanco.bicho->Mensaje(CodigoMensaje::ACTUA_SOBRE);
      if (fin) guion.ContinuarScript();
    }
  }

  void Termina() override {
    movimiento.Parar();
    if (estado != kEsperando && blanco.bicho) blanco.bicho->Mensaje(CodigoMensaje::CORTANDO_VALLA, 0u);
  }

 private:
  bool TieneSitio() const {
    const PosicionNombrada* suyo = dueno.GetPosicionAsignada();
    return suyo && Valla() && std::ranges::count(Valla()->posicionesEspera, suyo) > 0;
  }

  void EsperaEnSuSitio() {
    if (TieneSitio()) return;
    const std::vector<PosicionNombrada*>& sitios = Valla()->posicionesEspera;
    const auto libre = std::ranges::find_if(sitios, [](const auto* p) { return p && !p->Ocupante(); });
    if (libre != sitios.end()) movimiento.OcuparPosicion(**libre, kALaCarrera);
  }

  const DatosAlambrada* Valla() const {
    return blanco.bicho ? blanco.bicho->Datos<DatosAlambrada>() : nullptr;
  }
};

// Walks up to a cabin and gets in.
class Montar : public ActividadGuion {
 public:
  explicit Montar(ComporAlemanScript& s) : ActividadGuion(s, kEstados) {}

  void Empieza() override {
    TomaBlanco();
    guion.DejaPose();
    movimiento.Parar();
    EntrarEnTarea(dueno.GetTransporte() ? kEntrando : kYendo);
    if (estado == kYendo && blanco.bicho)
      movimiento.IrAPuntoManejo(*blanco.bicho, ModoAproximacion::Montar, kAlPaso);
  }

  void Actualiza() override {
    if (estado == kYendo) {
      if (Interrumpida(kCuentaDeteccion) || movimiento.EnMarcha()) return;
      if (!blanco.bicho || (HaFallado() && DebeLlegar()) || !dueno.usaHabitaculo ||
          !dueno.usaHabitaculo->EntrarEn(*blanco.bicho))
        return guion.ContinuarScript();
      guion.sentado = true;
      EntrarEnTarea(kEntrando);
    } else if (dueno.estadoFisico != EstadoFisico::EntrandoHabitaculo) {
      guion.sentado = true;
      YaDentro();
    }
  }

  void Termina() override {
    movimiento.Parar();
    if (blanco.bicho && blanco.bicho->habitaculo) blanco.bicho->habitaculo->AnulaReservas(dueno);
  }

 protected:
  enum { kYendo, kEntrando, kSentado, kAtontado, kSaliendo, kAcudiendo, kMirando };
  static constexpr auto kEstados = Estados({
      {kYendo, kAnda},
      {kEntrando, kParado},
      {kSentado, kParado},
      {kAtontado, kParado},
      {kSaliendo, kParado},
      {kAcudiendo, kAnda},
      {kMirando, kAnda},
  });

 private:
  virtual bool DebeLlegar() const { return true; }  // else he is put there if need be
  virtual void YaDentro() { guion.ContinuarScript(); }
};

// Stays in for a time. What he notices gets him out to have a look; a drugged drink keeps him there for good.
class Sentarse final : public Montar {
  static constexpr int32_t kTicksSorpresa = 50, kTicksMirando = 100;

 public:
  using Montar::Montar;

  void Actualiza() override {
    if (estado < kSentado) return Montar::Actualiza();
    if (estado == kSentado) return Descansa();
    if (estado == kSaliendo && !dueno.GetTransporte()) {
      if (!blanco.lugar.sector) return guion.ContinuarScript();
      EntrarEnTarea(kAcudiendo);
      if (!movimiento.IrAPos(blanco.lugar, kALaCarrera)) Fin();
    } else if (estado < kAcudiendo || Interrumpida(kCuentaDeteccion)) {
      return;
    } else if (estado == kAcudiendo && !movimiento.EnMarcha()) {
      EntrarEnTarea(kMirando);
      vigilador.Escanear();
      cuenta = kTicksMirando;
    } else if (estado == kMirando && SeAgota()) {
      Fin();
    }
  }

  void Termina() override {
    Montar::Termina();
    if (estado != kAtontado) return;
    sentidos.SetActivos(true);
    vigilador.ActivarConoVista();
  }

 private:
  bool DebeLlegar() const override { return false; }
  void YaDentro() override {
    EntrarEnTarea(kSentado);
    vigilador.Reposo();
    cuenta = guion.script.GetArg(1).Entero();
  }

  void Descansa() {
    soldado.Calmarse();
    if (std::exchange(guion.botellaMala, false)) return Atontate();
    if (const std::optional<PosicionMundo> donde = sentidos.TomaSobresalto()) {
      if (!Sal(*donde)) return;
      soldado.PonIcono(IconoExpresion::Sorpresa, kTicksSorpresa);
      if (!std::exchange(guion.interrumpido, true)) guion.script.Interrumpe();
    } else if (cuenta != -1 && SeAgota()) {
      Sal({});
    }
  }

  // False while there is no room for him outside.
  bool Sal(const PosicionMundo& hacia) {
    if (!soldado.SaleDeHabitaculo(hacia)) return false;
    guion.sentado = false;
    blanco = Blanco::En(hacia);
    EntrarEnTarea(kSaliendo);
    return true;
  }

  void Atontate() {
    EntrarEnTarea(kAtontado);
    vigilador.Parar();
    sentidos.SetActivos(false);
    dueno.mascaraInterfaz = 0;
    dueno.marcas = 0;
    mundo->DesregistraBicho(dueno, SELE);
    soldado.LanzarAnimacion(ANIM_ESTAR_ATONTADO);
    const Bicho* asiento = dueno.GetTransporte();
    if (!asiento || !asiento->habitaculo) return;
    for (const PasajeroHabitaculo* pasajero : asiento->habitaculo->Pasajeros())
      if (pasajero->bicho && pasajero->bicho != &dueno)
        pasajero->bicho->Mensaje(CodigoMensaje::AVISO_COMPANERO_VEHICULO);
  }
};

}  // namespace

ACTIVIDAD(Guion, Guion)
ACTIVIDAD(Tarea, Tarea)
ACTIVIDAD(TareaConArma, Tarea)
ACTIVIDAD(VolverAlGuion, VolverAlGuion)
ACTIVIDAD(CortarAlambrada, CortarAlambrada)
ACTIVIDAD(Montar, Montar)
ACTIVIDAD(Sentarse, Sentarse)
