// A soldier sees to those who lie on the ground: the dead, his own victim, a helpless comrade, a crawler.
#include "Gente/Soldados/Actividades.h"
#include "Mundo/Bicho/MarcasIndefenso.h"
#include "Mundo/Suelo/Sector.h"

namespace {

using enum TipoEstimulo;
constexpr uint64_t kOtroCadaver = Estimulos(Cadaver);
constexpr float kMasAlla = 40, kDelante = -10, kLoHanMovido = 10;

bool SigueEnSuSitio(const Blanco& blanco) {
  return blanco.bicho && MasCercaQue(*blanco.bicho, blanco.lugar, kLoHanMovido);
}

// To a comrade who has simply dropped he goes straight; any other body he first runs past, in case somebody
// lies in wait. A dead comrade is cause for alarm.
class ExaminarCadaver final : public Actividad {
  enum { kPasando, kOteando, kAcercandose, kEsperando, kMirando, kBuscando, kGritando, kYendoDerecho };
  static constexpr auto kEstados = Estados({
      {kPasando, {Mirada::Barre, Cadaver, kOtroCadaver}},
      {kOteando, {Mirada::Sigue, Cadaver, kOtroCadaver}},
      {kAcercandose, {Mirada::Barre, Cadaver, kOtroCadaver}},
      {kEsperando, {Mirada::Reposa, Cadaver, kOtroCadaver, kQuieto}},
      {kMirando, {Mirada::Sigue, Cadaver, kOtroCadaver, kQuieto}},
      {kBuscando, {Mirada::Sigue, Cadaver, kOtroCadaver}},
      {kGritando, {Mirada::Reposa, Cadaver, kOtroCadaver}},
      {kYendoDerecho, {Mirada::Sigue, Cadaver, kOtroCadaver}},
  });

 public:
  explicit ExaminarCadaver(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    constexpr int32_t kTicksIcono = 15;
    Bicho* cuerpo = blanco.bicho;
    if (!cuerpo || soldado.EnAlarma()) return Fin();
    movimiento.Parar();
    sentidos.MarcaNotado(*cuerpo);
    if (EsCompanero()) soldado.Habla(ComporAlemanScript::Voz::Cadaver, 0.75f);
    if (!soldado.PuedeDejarSuSitio()) return SeNiega(kCadaveres);

    soldado.PonIcono(IconoExpresion::Sorpresa, kTicksIcono);
    soldado.ReservarObjeto(cuerpo);
    disparador.EnfundarYa();
    if (EsCompanero() && !cuerpo->agresion.Lugar().sector) return VeDerecho();
    Entra(kPasando);
    if (!movimiento.IrAPos(LugarMasAlla(dueno, blanco.lugar, kMasAlla), kALaCarrera)) Acercase();
  }

  void Actualiza() override {
    constexpr int32_t kTicksOteando = 25;
    if (Interrumpida(kCuentaDeteccion)) return;
    if (!blanco.bicho) return Fin();
    if ((estado == kPasando || estado == kAcercandose || estado == kYendoDerecho) && HaFallado())
      return Busca(false);
    switch (estado) {
      case kPasando:
        if (!HaLlegado()) break;
        Entra(kOteando);
        cuenta = kTicksOteando;
        vigilador.BarrerVeces(2);
        break;
      case kOteando:
        if (SeAgota()) Acercase();
        break;
      case kAcercandose:
      case kYendoDerecho:
        if (!HaLlegado()) break;
        if (estado == kAcercandose && !SigueEnSuSitio(blanco)) return Fin();
        Entra(kEsperando);
        cuenta = soldado.Parametro("TIEMPO_CADAVER");
        break;
      case kEsperando:
        if (!SeAgota()) break;
        Entra(kMirando);
        soldado.LanzarAnimacion(ANIM_MIRAR_MUERTO);
        break;
      case kMirando:
        if (!AnimacionAcabada()) break;
        soldado.PararAnimacion();
        sentidos.MarcarCadaveresCercanos(*blanco.bicho);
        Busca(true);
        break;
      case kBuscando:
        if (MiradaQuieta()) {
          if (alarmaPorCadaver)
            DaLaAlarma();
          else
            Fin();
        }
        break;
      case kGritando:
        if (AnimacionAcabada()) Fin();
        break;
    }
  }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    flujo.Campo(alarmaPorCadaver);
  }

 private:
  bool EsCompanero() const { return blanco.bicho->GetBando() == dueno.GetBando(); }

  void Acercase() {
    Entra(kAcercandose);
    movimiento.IrAPos(LugarMasAlla(dueno, blanco.lugar, kDelante), kALaCarrera);
  }

  void VeDerecho() {
    Entra(kYendoDerecho);
    movimiento.IrAPos(blanco.lugar, kALaCarrera);
  }

  void Busca(bool conAlarma) {
    Entra(kBuscando);
    alarmaPorCadaver = conAlarma;
    sentidos.MarcaVisto(*blanco.bicho);
    vigilador.Escanear();
    soldado.PonIcono(IconoExpresion::Interrogacion);
  }

  void DaLaAlarma() {
    soldado.QuitaIcono();
    if (EsCompanero()) soldado.Alertarse();
    if (!EsCompanero() || !soldado.DarAlarma()) return Fin();
    Entra(kGritando);
    soldado.LanzarAnimacion(ANIM_GRITAR_ALARMA);
  }

  bool alarmaPorCadaver = false;
};

// The one whom he was after, and has brought down.
class MirarVictima final : public Actividad {
  enum { kYendo, kMirando, kBuscando };
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Barre, Ninguno, kOtroCadaver}},
      {kMirando, {Mirada::Reposa, Ninguno, kOtroCadaver, kQuieto}},
      {kBuscando, {Mirada::Reposa, Ninguno, kOtroCadaver}},
  });

 public:
  explicit MirarVictima(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    if (blanco.bicho) sentidos.MarcaVisto(*blanco.bicho);
    if (!soldado.PuedeDejarSuSitio()) return SeNiega(kCadaveres);
    Entra(kYendo);
    movimiento.IrAPos(LugarMasAlla(dueno, blanco.lugar, kDelante), kALaCarrera);
  }

  void Actualiza() override {
    if (Interrumpida()) return;
    if (estado == kBuscando) {
      if (MiradaQuieta()) Fin();
    } else if (estado == kYendo && HaLlegado() && blanco.bicho && blanco.bicho->GetLugar() == blanco.lugar) {
      Entra(kMirando);
      soldado.LanzarAnimacion(ANIM_MIRAR_MUERTO, false);
    } else if (estado == kYendo ? movimiento.HaTerminado() : AnimacionAcabada()) {
      soldado.PararAnimacion();
      Entra(kBuscando);
      vigilador.Escanear();
    }
  }
};

// In an alarm, he answers the noise of somebody who crawls by crawling there himself.
class AcecharYacente final : public Actividad {
  enum { kYendo, kEsperando };
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Sigue, Cadaver, Estimulos(Cadaver, CadaverEmboscado)}},
      {kEsperando, {Mirada::Barre, Cadaver, kOtroCadaver}},
  });

 public:
  explicit AcecharYacente(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    constexpr int32_t kTicksIcono = 50;
    movimiento.Parar();
    if (!soldado.PuedeDejarSuSitio()) return soldado.SeNiega(kCadaveres, nullptr);
    if (blanco.bicho) soldado.AvisaAlFrancotirador(blanco.lugar);
    soldado.PonIcono(IconoExpresion::Sorpresa, kTicksIcono);
    Entra(kYendo);
    disparador.EnfundarYa();
    movimiento.IrAPos(LugarMasAlla(dueno, blanco.lugar, kMasAlla), kARastras);
    if (EnMiEscenario(dueno, blanco.lugar))
      vigilador.GirarVistaHacia(blanco.lugar, CONO_NORMAL);
    else
      vigilador.Barrer();
  }

  void Actualiza() override {
    constexpr int32_t kTicksEsperando = 200;
    const Estimulo* estimulo = sentidos.PrimerEstimulo();
    if (estimulo && estimulo->tipo == Pasos && EsDeDondeVa(estimulo->blanco.lugar))
      sentidos.TomaEstimulo();
    else if (Interrumpida())
      return;
    if (estado == kEsperando) {
      if (SeAgota()) Fin();
    } else if (movimiento.HaTerminado()) {
      Entra(kEsperando);
      vigilador.BarrerVeces(2);
      cuenta = kTicksEsperando;
    }
  }

 private:
  bool EsDeDondeVa(const PosicionMundo& lugar) const {
    return lugar.sector && blanco.lugar.sector && lugar.sector->escenario == blanco.lugar.sector->escenario &&
           LongitudCuadrada(lugar.punto - blanco.lugar.punto) < kMasAlla * kMasAlla;
  }
};

// Unties a comrade, or shakes him awake. Whoever finds somebody else at it waits beside them.
class Liberar final : public Actividad {
  enum { kYendo, kLiberando };
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Barre, Cadaver, kOtroCadaver}},
      {kLiberando, {Mirada::Reposa, Cadaver, kOtroCadaver, kQuieto}},
  });

 public:
  explicit Liberar(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    if (!blanco.bicho) return Fin();
    Entra(kYendo);
    soldado.ReservarObjeto(blanco.bicho);
    movimiento.IrAPuntoManejo(*blanco.bicho, ModoAproximacion::General, kALaCarrera);
  }

  void Actualiza() override {
    constexpr int32_t kTicksSinPoderLlegar = 1000;
    if (Interrumpida(kCuentaDeteccion)) return;
    if (estado == kLiberando) {
      if (!SeAgota()) return;
      if (blanco.bicho && (blanco.bicho->marcas & kMarcasSinSentido))
        blanco.bicho->Mensaje(CodigoMensaje::LIBERA, dueno);
      Fin();
    } else if (HaFallado()) {
      sentidos.IgnorarEstimulos(Estimulos(Prisionero), kTicksSinPoderLlegar);
      Fin();
    } else if (!SigueEnSuSitio(blanco) || !(blanco.bicho->marcas & kMarcasIndefenso)) {
      Fin();
    } else if (HaLlegado()) {
      Libera(*blanco.bicho);
    }
  }

  void Termina() override {
    if (desata && blanco.bicho) blanco.bicho->estado &= ~Bicho::kSiendoLiberado;
  }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    flujo.Campo(desata);
  }

 private:
  void Libera(Bicho& prisionero) {
    constexpr int32_t kTicksDespertando = 69;
    Entra(kLiberando);
    movimiento.GirarHaciaPos(blanco.lugar.punto);
    cuenta = kTicksDespertando;
    if (!(prisionero.marcas & kMarcaAmordazado) || (prisionero.estado & Bicho::kSiendoLiberado)) return;
    desata = true;
    prisionero.estado |= Bicho::kSiendoLiberado;
    soldado.LanzarAnimacion(ANIM_LIBERAR);
    cuenta = soldado.GetAnimacion().GetNumFrames();
    prisionero.Mensaje(CodigoMensaje::LIBERA, dueno);
  }

  bool desata = false;
};

}  // namespace

ACTIVIDAD(ExaminarCadaver, ExaminarCadaver)
ACTIVIDAD(MirarVictima, MirarVictima)
ACTIVIDAD(AcecharYacente, AcecharYacente)
ACTIVIDAD(Liberar, Liberar)
