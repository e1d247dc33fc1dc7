// An armed soldier's answer to an intruder: he calls a halt or shoots, runs after him, and looks around where
// he lost him.
#include "Juego/Bicho/DatosPuerta.h"
#include "Juego/Bicho/Transfer.h"
#include "Juego/Caminos/CaminosMundo.h"
#include "Juego/Intendencia/ReglasMision.h"
#include "Juego/Mundo/Mundo.h"
#include "Juego/Sentidos/PercepcionMundo.h"
#include "Juego/Soldados/Actividades.h"
#include "Juego/Suelo/Escenario.h"

namespace {

using enum TipoEstimulo;
using Atencion = ComporAlemanScript::Atencion;

// A machine of states that change through Pasa. He turns to his man, then calls a halt or shoots;
// if he loses him he runs to where he should be, or works through a listed zone, and at last looks
// around and gives up. News comes in through Filtra, which can send him back to an earlier state
// or hand him over to another activity.
class Perseguir final : public Actividad {
  enum { kEncarandose, kCorriendo, kBuscando, kDisparando, kDandoElAlto, kPerdido, kBatiendoZona };
  static constexpr TipoEstimulo kSoloEnemigos = VehiculoTomado;
  // One row for each state, in the order of the enum above; a change to one needs the same change
  // to the other.
  static constexpr std::array kEstados{
      FilaEstado{Mirada::Reposa, kSoloEnemigos, 0, kQuieto},
      FilaEstado{Mirada::Barre, CadaverEmboscado},
      FilaEstado{Mirada::Reposa, Pisada, Estimulos(CadaverEmboscadoNotado, CadaverNotado)},
      FilaEstado{Mirada::Reposa, kSoloEnemigos, 0, kQuieto},
      FilaEstado{Mirada::Reposa, CadaverEmboscado, 0, kQuieto},
      FilaEstado{Mirada::Barre, CadaverEmboscado, 0, kQuieto},
      FilaEstado{Mirada::Barre, CadaverEmboscado},
  };

 public:
  explicit Perseguir(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    constexpr int32_t kTicksIcono = 15;
    sentidos.enCombate = true;
    soldado.MarcarAtencion(Atencion::Persigue, blanco.bicho);
    seguimiento.Actualiza(blanco);
    // Coming straight from another fight, he shows no surprise and raises no new alarm.
    if (!VieneDeCombatir()) {
      soldado.PonIcono(IconoExpresion::Admiracion, kTicksIcono);
      if (soldado.Alertado()) soldado.DarAlarmaPorAliado();
    }
    blanco.EnJuego() && EnMiEscenario(dueno, blanco.lugar) ? DecidirAcercamiento() : CorrerTrasObjetivo();
  }

  void Actualiza() override {
    // Filtra may have started another activity or state, so when it returns false nothing more may
    // be done in this tick.
    if (const std::optional<Estimulo> estimulo = sentidos.TomaEstimulo(); estimulo && !Filtra(*estimulo))
      return;
    if (PasaARegistrarlo()) return;
    switch (estado) {
      case kEncarandose:
        if (MiradaQuieta()) Amenaza();
        break;
      case kCorriendo:
        if (movimiento.HaTerminado()) Busca();
        break;
      case kBatiendoZona:
        if (movimiento.HaTerminado()) SigueLaBatida();
        break;
      case kBuscando:
        if (MiradaQuieta()) Fin();
        break;
      case kDisparando: return ActualizarDisparo();
      case kDandoElAlto: return ActualizarAlto();
      case kPerdido:
        if (SeAgota()) Fin();
        break;
    }
  }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    seguimiento.Serializa(flujo);
    flujo.Campo(puntosBatidos);
  }

 private:
  // The three states in which he stands facing his man. While they last, mere hints of where that
  // man is are ignored, and only from them can he see which way he slips off.
  bool LoTieneDelante() const {
    return estado == kEncarandose || estado == kDisparando || estado == kDandoElAlto;
  }
  bool DebeDisparar() const { return soldado.Alertado() || (blanco.bicho && blanco.bicho->enAccion); }
  bool LoHaAbatido() const { return blanco.bicho && blanco.bicho->agresion.agresor == &dueno; }

  // The way from one state to the next. Both attention counts are set on each change, to his man
  // or to nobody, so none is left behind on him. Movement is stopped here, which is why callers
  // give their orders to move after this call and not before.
  void Pasa(int32_t nuevo) {
    if (estado == kDandoElAlto || estado == kBuscando) soldado.QuitaIcono();
    soldado.MarcarAtencion(Atencion::Dispara, nuevo == kDisparando ? blanco.bicho : nullptr);
    soldado.MarcarAtencion(Atencion::DaElAlto, nuevo == kDandoElAlto ? blanco.bicho : nullptr);
    movimiento.Parar();
    Entra(nuevo);
    if (nuevo == kDisparando || nuevo == kDandoElAlto) dueno.marcas |= kMarcaApuntando;
  }

  void Refresca(const Blanco& noticia) {
    blanco = noticia;
    seguimiento.Actualiza(blanco);
  }

  // False when the tick is over.
  bool Filtra(const Estimulo& estimulo) {
    const bool suyo = blanco.bicho && estimulo.blanco.bicho == blanco.bicho;
    // A fresh sight of the man he is already facing only updates the place; the halt or the
    // shooting goes on in the same tick.
    if (suyo && estimulo.EsDe(kEnemigosALaVista & ~Estimulos(Pandilla)) && LoTieneDelante())
      return Refresca(estimulo.blanco), true;
    if (soldado.ArmaOcupada()) return true;
    if (estimulo.EsDe(kCadaveres)) {
      // His own victim gets a look of its own. Any other corpse is answered as it would be outside
      // a chase.
      if (!suyo || !LoHaAbatido()) return !soldado.Reacciona(estimulo);
      soldado.Empezar(IdActividad::MirarVictima, estimulo.blanco);
      return false;
    }
    if (suyo && estimulo.EsDe(Estimulos(Senalado, Denunciado, Pasos, Ruido, Golpecitos))) {
      if (LoTieneDelante() || estado == kBatiendoZona) return true;
      Refresca(estimulo.blanco);
      // Footsteps heard during the run only correct the position, without a new start. Any other
      // hint, or footsteps while he is searching, sends him running again.
      if (estado == kBuscando || estimulo.tipo != Pasos) CorrerTrasObjetivo();
      return false;
    }
    // EnJuego is asked first, as the marks are read through the creature.
    const bool deIntruso = estimulo.blanco.EnJuego() && (estimulo.blanco.bicho->marcas & Bicho::kIntruso);
    if (estimulo.tipo == Pandilla) return !soldado.Reacciona(estimulo);
    // Another enemy becomes the new target, and the attack is chosen afresh for him.
    if (estimulo.EsDe(kEnemigosALaVista) || (estimulo.tipo == Pasos && deIntruso))
      return soldado.AtacarA(estimulo.blanco), false;
    // Neither his comrades' din nor, while he has his man in sight, anything else takes him off that one.
    if (estimulo.EsDe(Estimulos(Disparos, Ruido, Alarma)) && estado != kBuscando) return true;
    if (LoTieneDelante() && soldado.EsObjetivoValido(blanco)) return true;
    return !soldado.Reacciona(estimulo);
  }

  void DecidirAcercamiento() {
    // Measured before the state changes and he starts to turn. If he was facing the man already he
    // threatens him in this very tick; otherwise he waits in kEncarandose until his gaze is still.
    const bool deFrente = Encara(dueno, blanco.lugar.punto);
    Pasa(kEncarandose);
    if (MiraAlBicho(CONO_MODO_SEGUNDO) && deFrente) Amenaza();
  }

  void Amenaza() {
    if (!blanco.EnJuego() || !soldado.EsObjetivoValido(blanco)) return CorrerTrasObjetivo();
    blanco.Refresca();
    DebeDisparar() ? Dispara() : DaElAlto();
  }

  void DaElAlto() {
    Pasa(kDandoElAlto);
    soldado.Habla(ComporAlemanScript::Voz::Alto, 0.75f);
    cuenta = soldado.Parametro("TIEMPO_APUNTANDO_FIJO");
    AvisarZonaDeBicho();
    // Drawn during the halt, so the weapon can be out by the time the count ends.
    disparador.DesenfundarSiHaceFalta();
    MiraAlBicho(CONO_MODO_SEGUNDO);
  }

  // The patrols that are called to the zone where the intruder is.
  void AvisarZonaDeBicho() const {
    const ZonasMapa& zonas = mundo->Reglas().zonas;
    const Blanco& intruso = blanco;
    for (EntidadBase* patrulla : zonas.GetObjetos(zonas.EnesimaZonaDeSector(blanco.bicho->GetSector(), 1)))
      patrulla->Mensaje(CodigoMensaje::PIDE_CHARLA, intruso);
  }

  // The door or the window that he has just seen his man go through.
  Bicho* PasoDeObjetivo() const {
    // Goes through all the creatures for a door or window in his own setting that has the man
    // among its present users; null if there is none.
    for (Bicho* paso : mundo->Bichos()) {
      if (paso->tipo != TipoBicho::PUERTA && paso->tipo != TipoBicho::VENTANA) continue;
      const auto* puerta = paso->Datos<DatosPuerta>();
      const auto* ventana = paso->Datos<Transfer>();
      if ((puerta || ventana) && EnMiEscenario(dueno, paso->GetLugar()) &&
          std::ranges::count(puerta ? puerta->bichosEnPuerta : ventana->usuarios, blanco.bicho.Get(),
                             &Ref<Bicho>::Get))
        return paso;
    }
    return nullptr;
  }

  // Into a vehicle or a hiding place, or through a passage. True when that has settled what he does.
  bool SigueAlQueSeEsfuma() {
    constexpr float kAnteSusOjos = 100;  // from where he last saw him
    Bicho* otro = blanco.bicho;
    if (!otro || !blanco.EnJuego() || blanco.porDummy) return false;
    // For a man who stands in a sector this is his hiding place, otherwise his transport. If it
    // lies within 100 of where he was last seen, the chase starts again with the refuge as its
    // target.
    if (Bicho* refugio = otro->GetSector() ? otro->escondite.Get() : otro->GetTransporte();
        refugio && MasCercaQue(*refugio, blanco.lugar, kAnteSusOjos))
      return soldado.Empezar(IdActividad::Perseguir, Blanco::De(*refugio)), true;
    Bicho* paso = EnMiEscenario(dueno, otro->GetLugar()) ? nullptr : PasoDeObjetivo();
    if (!paso) return false;
    if (const auto* ventana = paso->Datos<Transfer>()) {
      // Beyond a window only the target moves, to the far side. False then lets CorrerTrasObjetivo
      // work out the way there.
      if (ventana->lugar.sector) Salta(ventana->lugar);
      return false;
    }
    if (paso->Datos<DatosPuerta>()->bloqueada) return false;
    // If the door can't be used after all, the result is false and the caller goes on with an
    // ordinary run.
    Pasa(kCorriendo);
    return movimiento.UsarTransfer(*paso, kALaCarrera);
  }

  // To a place that tells nothing of which way his man is heading.
  void Salta(const PosicionMundo& lugar) {
    blanco = {blanco.bicho, lugar};
    // The old track is thrown away, because a heading worked out from places on both sides of the
    // jump would be meaningless.
    seguimiento = {};
    seguimiento.Actualiza(blanco);
  }

  void ActualizarAlto() {
    // The halt ends when the count runs out, when the man gives cause to shoot or when he is lost
    // from view. The soldier is alerted before he turns to him again, so that this time he shoots
    // instead of calling another halt.
    if (SeAgota() || DebeDisparar() || !soldado.EsObjetivoValido(blanco)) {
      soldado.Alertarse();
      soldado.DarAlarmaPorAliado();
      return blanco.EnJuego() ? DecidirAcercamiento() : CorrerTrasObjetivo();
    }
    soldado.PonCuentaAtras(cuenta, soldado.Parametro("TIEMPO_APUNTANDO_FIJO"));
  }

  // Called again by ActualizarDisparo whenever the weapon is free, and each pass gets one step
  // further: gaze, drawing, going back to his gun, and only then the shot.
  void Dispara() {
    Pasa(kDisparando);
    soldado.Alertarse();
    if (!MiraAlBicho(CONO_LARGO)) return;
    if (!disparador.DesenfundarSiHaceFalta() && !soldado.artillero.VuelveAlArma(soldado, blanco))
      disparador.DispararABicho(blanco.Referencia());
  }

  void ActualizarDisparo() {
    if (soldado.ArmaOcupada()) return;
    if (!disparador.TieneMunicion()) return Fin();
    if (!blanco.EnJuego())
      return LoHaAbatido() ? soldado.Empezar(IdActividad::ExaminarCadaver, Blanco::De(*blanco.bicho))
                           : Busca();
    soldado.EsObjetivoValido(blanco) ? Dispara() : CorrerTrasObjetivo();
  }

  void CorrerTrasObjetivo() {
    if (blanco.bicho && (blanco.bicho->marcas & Bicho::kDetenido)) return Fin();
    disparador.EnfundarYa();
    // Has to come before any Pasa, since it depends on the state in which he lost him.
    if (LoTieneDelante() && SigueAlQueSeEsfuma()) return;
    if (blanco.porDummy) Salta(blanco.LugarDelDueno());
    if (const Autotransfer* salto = mundo->Caminos().autotransfers.BuscaPorClave(blanco.lugar.sector);
        salto && salto->peatones)
      Salta(salto->destino);
    if (mundo->Percepcion().zonasPerdidas.BuscaZona(blanco.lugar.sector)) {
      Pasa(kBatiendoZona);
      puntosBatidos = 0;
      return SigueLaBatida();
    }
    Pasa(kCorriendo);
    // First where the man should be by now, then where he was last known to be. A place without a
    // sector is skipped, and the first one he can reach ends the search for a way.
    for (const PosicionMundo& lugar : {seguimiento.GetPosAdelantada(), blanco.lugar})
      if (lugar.sector && movimiento.IrAPos(lugar, kALaCarrera)) return;

    // With no way to either place he stares after him for 100 ticks and then gives up.
    constexpr int32_t kTicksPerdido = 100;
    Pasa(kPerdido);
    cuenta = kTicksPerdido;
    MiraAlBicho(CONO_MODO_SEGUNDO);
  }

  // Through the places that the mission lists for the zone where he lost him.
  void SigueLaBatida() {
    const ZonasPerdidas& zonas = mundo->Percepcion().zonasPerdidas;
    const std::span<const Vector3> puntos = zonas.Puntos(zonas.BuscaZona(blanco.lugar.sector).value_or(-1));
    // Called once at the start and again on each arrival. With three places, the first three calls
    // send him to them in turn and the fourth goes over to the search; an empty list goes there at
    // once.
    if (puntosBatidos >= puntos.size()) return Busca();
    const Vector3& punto = puntos[puntosBatidos++];
    movimiento.IrAPos({punto, blanco.lugar.sector->escenario->GetSectorEnPunto(EnPlanta(punto))},
                      kALaCarrera);
  }

  void Busca() {
    Pasa(kBuscando);
    vigilador.Escanear();
    soldado.PonIcono(IconoExpresion::Interrogacion);
  }

  SeguimientoPosicion seguimiento;
  uint32_t puntosBatidos = 0;
};

}  // namespace

ACTIVIDAD(Perseguir, Perseguir)
