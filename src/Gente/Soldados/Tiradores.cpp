// Those who see far: the lookout with his binoculars, and the sniper.
#include <algorithm>
#include <optional>
#include <utility>

#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Gente/Soldados/Actividades.h"
#include "Gente/Soldados/GuionSoldado.h"
#include "Gente/Soldados/MarcaPunteria.h"
#include "Mundo/Bicho/Motor.h"

namespace {

using enum TipoEstimulo;

// For as long as his script says; without one, until something happens.
class MirarConPrismaticos final : public Actividad {
  enum { kSacando, kMirando, kGuardando };
  static constexpr uint64_t kIgnorados = kCadaveres | Estimulos(Senalado, Denunciado, Prisionero);
  static constexpr Disposicion kAbsorto{Mirada::Sigue, Ninguno, kIgnorados};
  static constexpr auto kEstados = Estados({
      {kSacando, kAbsorto},
      {kMirando, kAbsorto},
      {kGuardando, kAbsorto},
  });

 public:
  explicit MirarConPrismaticos(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    const ScriptEnCurso& script = soldado.Guion().script;
    if (script.EnMarcha()) duracion = script.GetArg(1).Entero();
    movimiento.Parar();
    vigilador.Reposo();
    Pasa(kSacando, ANIM_SACAR_PRISMATICOS, ANIM_SACAR_PRISMATICOS_EN_TIERRA);
    dueno.ActivaCacheAnimacion();
  }

  void Actualiza() override {
    if (Interrumpida(kCuentaDeteccion)) return;
    soldado.Calmarse();
    if (SeAgota()) {
      if (estado == kGuardando) return soldado.Guion().ContinuarScript();
      if (estado == kSacando) {
        soldado.PonConoEspecial(true);
        vigilador.Barrer();
      }
      Pasa(kMirando, ANIM_MIRAR_PRISMATICOS, ANIM_MIRAR_PRISMATICOS_EN_TIERRA);
    }
    if (duracion >= 0 && duracion-- == 0)
      Pasa(kGuardando, ANIM_GUARDAR_PRISMATICOS, ANIM_GUARDAR_PRISMATICOS_EN_TIERRA);
  }

  void Termina() override { soldado.PonConoEspecial(soldado.apuntando); }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    flujo.Campo(duracion);
  }

 private:
  void Pasa(int32_t nuevo, IdAnimacion dePie, IdAnimacion tumbado) {
    Entra(nuevo);
    if (const GuionSoldado& guion = soldado.Guion(); guion.script.EnMarcha())
      sentidos.Filtra(Ninguno, kIgnorados | guion.EstimulosIgnorados());
    soldado.PararAnimacion();
    soldado.LanzarAnimacion(SegunPostura(dePie, dePie, tumbado));
    cuenta = soldado.GetAnimacion().GetNumFrames();
  }

  int32_t duracion = ComporAlemanScript::kSinLimite;
};

// He takes his time over each shot; the first one, at somebody who stands still, is a warning. While he aims
// he sees nobody else. From near he has to change to his pistol, or use his hands.
class ApuntarYDisparar final : public Actividad {
  enum { kEncarandose, kPerdido, kApuntando, kCambiandoDeArma };
  static constexpr Disposicion kAtento{Mirada::Reposa, VehiculoTomado};
  static constexpr auto kEstados = Estados({
      {kEncarandose, {Mirada::Reposa, VehiculoTomado, 0, kQuieto}},
      {kPerdido, kAtento},
      {kApuntando, kAtento},
      {kCambiandoDeArma, kAtento},
  });
  static constexpr int32_t kTicksApuntando = 125;

 public:
  explicit ApuntarYDisparar(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    if (EntraEnCombate()) dueno.ResaltaTemporal();
    soldado.DirigeFoco(blanco);
    if (Encara(dueno, blanco.lugar.punto) && LoTiene()) return Apunta();
    Pasa(kEncarandose);
    MiraAlBicho(CONO_MODO_SEGUNDO);
  }

  void Actualiza() override {
    if (const std::optional<Estimulo> estimulo = sentidos.TomaEstimulo()) {
      if (estado == kEncarandose && estimulo->blanco.bicho == blanco.bicho) {
        blanco = estimulo->blanco;
        soldado.DirigeFoco(blanco);
      } else if (estado < kApuntando && soldado.Reacciona(*estimulo)) {
        return;
      }
    }
    if (PasaARegistrarlo()) return;
    switch (estado) {
      case kEncarandose:
        if (MiradaQuieta()) {
          if (LoTiene())
            Apunta();
          else
            LoPierde();
        }
        break;
      case kPerdido:
        MueveMarca(1, 0);
        if (MiradaQuieta() && SeAgota()) Fin();
        break;
      case kApuntando: return SigueApuntando();
      case kCambiandoDeArma:
        if (soldado.ArmaOcupada()) break;
        if (!disparador.TieneArma(TipoArma::AlemanPistola))
          return soldado.Empezar(IdActividad::Golpear, blanco);
        soldado.DejaElRifle();
        Fin();
        break;
    }
  }

  void Termina() override {
    marca.reset();
    vigilador.ActivarConoVista();
    soldado.DirigeFoco({});
  }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    flujo.Campo(afinando);
    if (cuenta < 0 || cuenta > kTicksApuntando) flujo.Falla("a sniper who aims for longer than he should");
  }

 private:
  bool LoTiene() const {
    if (!blanco.EnJuego() || !soldado.EsObjetivoValido(blanco)) return false;
    return !blanco.bicho->habitaculo || !blanco.bicho->habitaculo->Pasajeros().empty();
  }

  void Pasa(int32_t nuevo) {
    marca.reset();
    vigilador.ActivarConoVista();
    soldado.MarcarAtencion(Atencion::Dispara, nuevo == kApuntando ? blanco.bicho : nullptr);
    movimiento.Parar();
    Entra(nuevo);
  }

  void MueveMarca(float amplitud, size_t retraso) {
    if (!marca) marca.emplace(blanco.lugar);
    const bool nada = blanco.bicho && blanco.bicho->estadoFisico == EstadoFisico::Nadando;
    const Vector3 enMedio{0, 0, nada ? 0.0f : 20.0f};  // of a swimmer only the head is to be seen
    marca->Mueve(dueno.GetPosicion(), blanco.lugar.punto + enMedio, amplitud, retraso);
  }

  void Apunta() {
    blanco.Refresca();
    Pasa(kApuntando);
    vigilador.Parar();
    cuenta = kTicksApuntando;
    disparador.DesenfundarSiHaceFalta();
    movimiento.GirarHaciaPos(blanco.lugar.punto);
  }

  void LoPierde() {
    constexpr int32_t kTicksPerdido = 30;
    afinando = false;
    Pasa(kPerdido);
    cuenta = kTicksPerdido;
    if (MiraAlBicho(CONO_MODO_SEGUNDO)) soldado.PonIcono(IconoExpresion::Interrogacion, kTicksPerdido);
  }

  // Whoever may not go and has no pistol keeps his rifle for all but those beside him.
  float DemasiadoCerca() const {
    constexpr float kCerca = 200, kAlLado = 50;
    return soldado.LoDejanSalir() || disparador.TieneArma(TipoArma::AlemanPistola) ? kCerca : kAlLado;
  }

  void SigueApuntando() {
    if (MasCercaQue(dueno, blanco.lugar, DemasiadoCerca())) return Pasa(kCambiandoDeArma);
    if (!blanco.EnJuego()) {
      if (!soldado.ArmaOcupada()) Fin();
      return;
    }
    if (!LoTiene()) return LoPierde();
    blanco.Refresca();
    MueveMarca(afinando ? static_cast<float>(cuenta) / kTicksApuntando : 1,
               static_cast<size_t>(std::max(cuenta - 1, 0)) * MarcaPunteria::kMemoria / kTicksApuntando);
    if (!movimiento.EnMarcha() && !Encara(dueno, blanco.lugar.punto))
      movimiento.GirarHaciaPos(blanco.lugar.punto);
    if (cuenta > 0) {
      if (SeAgota()) Dispara();
    } else if (!soldado.ArmaOcupada()) {
      cuenta = kTicksApuntando;
    }
  }

  void Dispara() {
    const Bicho& otro = *blanco.bicho;
    const bool primero = !std::exchange(afinando, true);
    if (primero) cuenta = kTicksApuntando;
    if (primero && !otro.habitaculo && otro.motor && !otro.motor->EnMovimientoLibre())
      disparador.DispararAPos(blanco.lugar);
    else
      disparador.DispararABicho(blanco.Referencia());
    if (!disparador.TieneArma(TipoArma::AlemanRifleFranco)) Pasa(kCambiandoDeArma);
  }

  bool afinando = false;  // from his first shot on the lens closes in
  std::optional<MarcaPunteria> marca;
};

// He crawls until he sees the place; where there is no way to it, to the body that has told him of it.
class IrAPuestoDeTiro final : public Actividad {
  enum { kYendo, kOteando };
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Reposa, Cadaver, Estimulos(RuidoSenalado)}},
      {kOteando, {Mirada::Barre, Cadaver, Estimulos(RuidoSenalado)}},
  });

 public:
  explicit IrAPuestoDeTiro(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    constexpr int32_t kTicksIcono = 50;
    movimiento.Parar();
    if (!soldado.LoDejanSalir() || !disparador.TieneArma(TipoArma::AlemanRifleFranco)) return Fin();
    soldado.ElegirArmaFrancotirador();
    soldado.PonIcono(IconoExpresion::Sorpresa, kTicksIcono);
    Entra(kYendo);
    disparador.EnfundarYa();
    if (!movimiento.IrAPosYMirar(blanco.lugar, kARastras) &&
        !(blanco.bicho && movimiento.IrAPos(blanco.bicho->GetLugar(), kARastras)))
      return Fin();
    vigilador.GirarVistaHacia(blanco.lugar, CONO_NORMAL);
  }

  void Actualiza() override {
    constexpr int32_t kTicksOteando = 200;
    if (Interrumpida()) return;
    if (estado == kOteando) {
      if (SeAgota()) Fin();
    } else if (movimiento.HaTerminado()) {
      Entra(kOteando);
      vigilador.BarrerVeces(2);
      cuenta = kTicksOteando;
    }
  }

  void Termina() override { movimiento.Parar(); }
};

}  // namespace

ACTIVIDAD(MirarConPrismaticos, MirarConPrismaticos)
ACTIVIDAD(ApuntarYDisparar, ApuntarYDisparar)
ACTIVIDAD(IrAPuestoDeTiro, IrAPuestoDeTiro)
