// What a scripted ally does because his script or the player tells him to.
#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Gente/Aliados/ComporAliadoScript.h"
#include "Gente/Equipo/AccionUsuario.h"
#include "Mundo/Bicho/Avisos/Voz.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"

namespace {

class Script final : public ActividadAliado {
  enum { kPorTomar, kEnTarea, kRegresando, kHecha, kAtascado };
  static constexpr int32_t kFraseRezo = 7;

 public:
  using ActividadAliado::ActividadAliado;

  void Empieza() override {
    if (!std::exchange(aliado.reanudar, false)) return;
    paso = kRegresando;
    tarea = TareaScript::Regresa(aliado.script, aliado.Actor());
  }

  void Actualiza() override {
    if (Responde() || paso == kAtascado) return;
    if (tarea) {
      const TareaScript::Estado como = tarea->Actualiza();
      if (como == TareaScript::Estado::EnCurso) return Reza();
      if (como == TareaScript::Estado::Rechazada) return aliado.Empezar(IdActividadAliado::MirarAlrededor);
      if (!aliado.Hace(IdActividadAliado::Script)) return;  // what the task set off has come back on him
      tarea->Termina();
      tarea.reset();
    }
    if (paso == kRegresando)
      aliado.script.ReanudaEnEtiqueta();
    else if (paso != kPorTomar)
      aliado.script.Continua();
    SiguienteOrden();
  }

  void Termina() override {
    if (tarea) tarea->Termina();
  }

  void Serializa(FlujoMemoria& flujo) override {
    ActividadAliado::Serializa(flujo);
    TareaScript::Serializa(flujo, tarea, aliado.Actor());
  }

 private:
  void SiguienteOrden() {
    using enum OrdenScript;
    ScriptEnCurso& script = aliado.script;
    if (!script.EnMarcha()) {
      script.Detiene();
      return aliado.DecidirPropio();
    }
    const OrdenScript orden = script.GetTipoOrden();
    // An ally stays at these two: scripts end with them to keep him where he is.
    paso = orden == ASOMA_POR_TRANSFER || orden == DEJA_DE_ASOMARTE ? kAtascado : kHecha;
    if (orden == SET_INVISIBLE) {
      aliado.invisible = script.GetArg(0).Bool();
      aliado.AplicarTipo();
    } else if (script.SabeHacerla(kAliado) &&
               !EjecutaOrdenInstantanea(script, aliado.Actor(), aliado.fantasma)) {
      tarea = TareaScript::Empieza(script, aliado.Actor());
      if (tarea) paso = kEnTarea;
      aliado.AvisaMotor(!tarea || movimiento.EnMarcha());
    }
  }

  void Reza() {
    const bool espera = tarea->GetOrden() == OrdenScript::ESPERAR_TIEMPO ||
                        tarea->GetOrden() == OrdenScript::ESPERAR_INFINITO;
    if (!espera || !aliado.rezando || !(dueno.mascaraInterfaz & kRasgoInteractuable) ||
        --aliado.ticksHastaRezo > 0)
      return;
    aliado.ticksHastaRezo = ComporAliadoScript::kTicksEntreRezos;
    LanzaFraseBicho(dueno, kFraseRezo);
  }

  std::unique_ptr<TareaScript> tarea;
};

// An order that can't interrupt the action is dropped; one for which the action takes time to end waits.
class Obedecer final : public ActividadAliado {
 public:
  using ActividadAliado::ActividadAliado;

  void Empieza() override {
    disparador.EnfundarYa();
    vigilador.Reposo();
    if (Suya()) Suya()->Inicia(encargo.orden);
  }

  void Actualiza() override {
    if (EnCurso()) Suya()->Actualizar();
    if (EnCurso()) return;
    if (aliado.BuscaAccion(pendiente.verbo))
      aliado.Empezar(IdActividadAliado::Obedecer, {pendiente});
    else
      aliado.Continuar();
  }

  bool ProcesarOrden(const Orden& orden) override {
    if (!EnCurso()) return false;
    if (Suya()->ProcesarOrden(orden)) return pendiente = {}, true;
    const bool cede = orden.verbo == VerboOrden::VETE_A_PUNTO && Suya()->CedeAMovimiento();
    if (!Suya()->EsInterrumpible() && !cede) return true;
    if (!aliado.BuscaAccion(orden.verbo)) return false;
    Suya()->Terminar(MotivoFin::OtraOrden);
    if (EnCurso()) pendiente = orden;
    return EnCurso();
  }

  void Termina() override {
    if (EnCurso()) Suya()->Terminar(MotivoFin::OtroMensaje);
  }

  void Serializa(FlujoMemoria& flujo) override {
    ActividadAliado::Serializa(flujo);
    ::Serializa(flujo, pendiente);
  }

 private:
  AccionScript* Suya() const { return aliado.BuscaAccion(encargo.orden.verbo); }
  bool EnCurso() const { return Suya() && Suya()->EstaEnCurso(); }

  Orden pendiente;
};

// When his script sends him where there is no way.
class MirarAlrededor final : public ActividadAliado {
 public:
  using ActividadAliado::ActividadAliado;
  void Empieza() override { vigilador.BarrerVeces(7); }
  void Actualiza() override {
    if (!vigilador.EstaOcupado()) aliado.Continuar();
  }
};

}  // namespace

ACTIVIDAD_ALIADO(Script)
ACTIVIDAD_ALIADO(MirarAlrededor)
ACTIVIDAD_ALIADO(Obedecer)
