// An armed soldier's answer to an intruder: he calls a halt or shoots, runs after him, and looks around where
// he lost him.
#include "Cosas/Vehiculos/ComporPista.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Patrullas/ComporPatrullero.h"
#include "Gente/Patrullas/EntePatrulla.h"
#include "Gente/Soldados/Actividades.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using enum TipoEstimulo;

class Perseguir final : public Actividad {
  enum {
    kEncarandose,
    kCorriendo,
    kBuscando,
    kDisparando,
    kDandoElAlto,
    kPerdido,
    kBatiendoZona,
    kSiguiendoPista
  };
  static constexpr TipoEstimulo kSoloEnemigos = VehiculoTomado;
  static constexpr auto kEstados = Estados({
      {kEncarandose, {Mirada::Reposa, kSoloEnemigos, 0, kQuieto}},
      {kCorriendo, {Mirada::Barre, CadaverEmboscado}},
      {kBuscando, {Mirada::Reposa, Pisada, Estimulos(CadaverEmboscadoNotado, CadaverNotado, Chivatazo)}},
      {kDisparando, {Mirada::Reposa, kSoloEnemigos, 0, kQuieto}},
      {kDandoElAlto, {Mirada::Reposa, CadaverEmboscado, 0, kQuieto}},
      {kPerdido, {Mirada::Barre, CadaverEmboscado, 0, kQuieto}},
      {kBatiendoZona, {Mirada::Barre, CadaverEmboscado}},
      {kSiguiendoPista, {Mirada::Barre, CadaverEmboscado}},
  });

 public:
  explicit Perseguir(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    const bool deNuevas = EntraEnCombate();
    seguimiento.Actualiza(blanco);
    if (deNuevas && soldado.Alertado()) soldado.DarAlarmaPorAliado();
    if (blanco.EnJuego() && EnMiEscenario(dueno, blanco.lugar))
      DecidirAcercamiento();
    else
      CorrerTrasObjetivo();
  }

  void Actualiza() override {
    ++ticksSinNoticia;
    if (const std::optional<Estimulo> estimulo = sentidos.TomaEstimulo(); estimulo && !Filtra(*estimulo))
      return;
    if (PasaARegistrarlo()) return;
    if (estado != kSiguiendoPista && BuscaPista()) return SigueLaPista();
    switch (estado) {
      case kEncarandose:
        if (MiradaQuieta()) Amenaza();
        break;
      case kCorriendo:
        if (!movimiento.HaTerminado()) break;
        if (movimiento.GetEstado() == EstadoMovimiento::Fallido)
          mundo->Reglas().PreguntaModoMision(blanco.LugarDelDueno());
        Busca();
        break;
      case kBatiendoZona:
        if (movimiento.HaTerminado()) SigueLaBatida();
        break;
      case kSiguiendoPista:
        if (movimiento.HaTerminado()) SigueLaPista();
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
    SerializaRef(flujo, pista);
    flujo.Campos(puntosBatidos, ladoDePista, ticksSinNoticia);
  }

 private:
  bool LoTieneDelante() const {
    return estado == kEncarandose || estado == kDisparando || estado == kDandoElAlto;
  }
  bool DebeDisparar() const { return soldado.Alertado() || (blanco.bicho && blanco.bicho->enAccion); }
  bool LoHaAbatido() const { return blanco.bicho && blanco.bicho->agresion.agresor == &dueno; }

  void Pasa(int32_t nuevo) {
    if (estado == kDandoElAlto || estado == kBuscando) soldado.QuitaIcono();
    soldado.MarcarAtencion(Atencion::Dispara, nuevo == kDisparando ? blanco.bicho : nullptr);
    soldado.MarcarAtencion(Atencion::DaElAlto, nuevo == kDandoElAlto ? blanco.bicho : nullptr);
    movimiento.Parar();
    Entra(nuevo);
    if (nuevo == kDisparando || nuevo == kDandoElAlto) dueno.marcas |= kMarcaApuntando;
  }

  // His eyes still report for some ticks where a man is who has just left by a door.
  void Refresca(const Blanco& noticia) {
    if (!noticia.porDummy && !EnMiEscenario(dueno, noticia.lugar)) return;
    blanco = noticia;
    ticksSinNoticia = 0;
    seguimiento.Actualiza(blanco);
  }

  // False when the tick is over.
  bool Filtra(const Estimulo& estimulo) {
    const bool suyo = blanco.bicho && estimulo.blanco.bicho == blanco.bicho;
    if (suyo && estimulo.EsDe(kEnemigosALaVista & ~Estimulos(Pandilla)) && LoTieneDelante()) {
      Refresca(estimulo.blanco);
      return true;
    }
    if (soldado.ArmaOcupada()) return true;
    if (estimulo.EsDe(kCadaveres)) {
      if (!suyo || !LoHaAbatido()) return !soldado.Reacciona(estimulo);
      soldado.Empezar(IdActividad::MirarVictima, estimulo.blanco);
      return false;
    }
    if (suyo && estimulo.EsDe(Estimulos(Senalado, Denunciado, Pasos, Ruido, Golpecitos))) {
      const bool loVeOtro = estimulo.EsDe(Estimulos(Senalado, Denunciado));
      if (LoTieneDelante() || (estado == kBatiendoZona && !loVeOtro)) return true;
      Refresca(estimulo.blanco);
      if (estado == kBuscando || estimulo.tipo != Pasos) CorrerTrasObjetivo(loVeOtro);
      return false;
    }
    const bool deIntruso = estimulo.blanco.EnJuego() && (estimulo.blanco.bicho->marcas & kMarcaIntruso);
    if (estimulo.tipo == Pandilla) return !soldado.Reacciona(estimulo);
    if (estimulo.EsDe(kEnemigosALaVista) || (estimulo.tipo == Pasos && deIntruso)) {
      soldado.AtacarA(estimulo.blanco);
      return false;
    }
    // While he runs only shots and alarms take him off his man; while he has him in sight, nothing does.
    if (estimulo.EsDe(Estimulos(Disparos, Alarma)) && estado == kCorriendo)
      return !soldado.Reacciona(estimulo);
    if (estimulo.EsDe(Estimulos(Disparos, Ruido, Alarma)) && estado != kBuscando) return true;
    if (LoTieneDelante() && soldado.EsObjetivoValido(blanco)) return true;
    return !soldado.Reacciona(estimulo);
  }

  void DecidirAcercamiento() {
    const bool deFrente = Encara(dueno, blanco.lugar.punto);
    Pasa(kEncarandose);
    if (MiraAlBicho(CONO_MODO_SEGUNDO) && deFrente) Amenaza();
  }

  void Amenaza() {
    if (!blanco.EnJuego() || !soldado.EsObjetivoValido(blanco) ||
        (!blanco.porDummy && !EnMiEscenario(dueno, blanco.bicho->GetLugar())))
      return CorrerTrasObjetivo();
    blanco.Refresca();
    ticksSinNoticia = 0;
    if (DebeDisparar())
      Dispara();
    else
      DaElAlto();
  }

  void DaElAlto() {
    Pasa(kDandoElAlto);
    soldado.Habla(ComporAlemanScript::Voz::Alto, 0.75f);
    cuenta = soldado.Parametro("TIEMPO_APUNTANDO_FIJO");
    AvisarZonaDeBicho();
    disparador.DesenfundarSiHaceFalta();
    MiraAlBicho(CONO_MODO_SEGUNDO);
  }

  // One of the patrols that are called to the zone where the intruder is: the first that isn't after anybody
  // else.
  void AvisarZonaDeBicho() const {
    const ZonasMapa& zonas = mundo->Reglas().zonas;
    const Blanco& intruso = blanco;
    for (EntidadBase* objeto : zonas.GetObjetos(zonas.EnesimaZonaDeSector(blanco.bicho->GetSector(), 1)))
      if (const auto* patrulla = dynamic_cast<EntePatrulla*>(objeto); patrulla && PuedeAcudir(*patrulla))
        return objeto->Mensaje(CodigoMensaje::PIDE_CHARLA, intruso);
  }
  bool PuedeAcudir(const EntePatrulla& patrulla) const {
    if (patrulla.SinSoldados()) return false;
    const EstadoPatrulla hace = patrulla.GetEstado();
    return hace < EstadoPatrulla::DandoElAlto || hace > EstadoPatrulla::Sospechando ||
           std::ranges::count(patrulla.Soldados(), blanco.bicho.Get(), &ComporPatrullero::GetBichoVigilado);
  }

  // A track that his man has crossed since he last had news of him.
  bool BuscaPista() {
    if (!blanco.EnJuego() || soldado.EsObjetivoValido(blanco)) return false;
    for (Bicho* otro : mundo->Bichos())
      if (const auto* datos = otro->tipo == TipoBicho::PISTA ? otro->Datos<PistaVehiculos>() : nullptr)
        if (const auto* paso = datos->BuscaPaso(*blanco.bicho); paso && paso->ticks < ticksSinNoticia) {
          disparador.EnfundarYa();
          Pasa(kSiguiendoPista);
          pista = otro;
          ladoDePista = paso->lado;
          puntosBatidos = 0;
          ticksSinNoticia = 0;
          return true;
        }
    return false;
  }

  // To the points of the side that he took, one after the other, whether or not he gets to each.
  void SigueLaPista() {
    const auto* datos = pista ? pista->Datos<PistaVehiculos>() : nullptr;
    const size_t lado = ladoDePista == PistaVehiculos::kDelante ? 0 : 1;
    if (!datos || puntosBatidos >= datos->puntos[lado].size()) return Busca();
    movimiento.IrAPos(datos->puntos[lado][puntosBatidos++], kALaCarrera);
  }

  // The door or the window that he has just seen his man go through.
  Bicho* PasoDeObjetivo() const {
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
    if (Bicho* refugio = otro->GetSector() ? otro->escondite.Get() : otro->GetTransporte();
        refugio && MasCercaQue(*refugio, blanco.lugar, kAnteSusOjos)) {
      soldado.Empezar(IdActividad::Perseguir, Blanco::De(*refugio));
      return true;
    }
    Bicho* paso = EnMiEscenario(dueno, otro->GetLugar()) ? nullptr : PasoDeObjetivo();
    if (!paso) return false;
    if (const auto* ventana = paso->Datos<Transfer>()) {
      if (Sector* abajo = ventana->lugar.sector)
        Salta({abajo->EnSuelo(EnPlanta(ventana->lugar.punto)), abajo});
      return false;
    }
    if (paso->Datos<DatosPuerta>()->bloqueada) return false;
    Pasa(kCorriendo);
    return movimiento.UsarTransfer(*paso, kALaCarrera);
  }

  // To a place that tells nothing of which way his man is heading.
  void Salta(const PosicionMundo& lugar) {
    blanco = {blanco.bicho, lugar};
    seguimiento = {};
    seguimiento.Actualiza(blanco);
  }

  void ActualizarAlto() {
    if (SeAgota() || DebeDisparar() || !soldado.EsObjetivoValido(blanco)) {
      soldado.Alertarse();
      soldado.DarAlarmaPorAliado();
      return blanco.EnJuego() ? DecidirAcercamiento() : CorrerTrasObjetivo();
    }
    soldado.PonCuentaAtras(cuenta, soldado.Parametro("TIEMPO_APUNTANDO_FIJO"));
  }

  void Dispara() {
    Pasa(kDisparando);
    soldado.Alertarse();
    if (!MiraAlBicho(CONO_LARGO)) return;
    if (!disparador.DesenfundarSiHaceFalta() && !soldado.artillero.VuelveAlArma(soldado, blanco))
      disparador.DispararABicho(blanco.Referencia());
  }

  void ActualizarDisparo() {
    // A hiding place shows only for a moment that somebody has got in.
    const bool seHaEscondido =
        blanco.EnJuego() && blanco.bicho->escondite && !soldado.EsObjetivoValido(blanco);
    if (soldado.ArmaOcupada() && !seHaEscondido) return;
    if (!disparador.TieneMunicion()) return Fin();
    if (!blanco.EnJuego())
      return LoHaAbatido() ? soldado.Empezar(IdActividad::ExaminarCadaver, Blanco::De(*blanco.bicho))
                           : Busca();
    if (soldado.EsObjetivoValido(blanco))
      Dispara();
    else
      CorrerTrasObjetivo();
  }

  // sabeDonde: a comrade has him in sight, so there is no need to comb through the zone.
  void CorrerTrasObjetivo(bool sabeDonde = false) {
    if (blanco.bicho && (blanco.bicho->marcas & kMarcaDetenido)) return Fin();
    disparador.EnfundarYa();
    if (LoTieneDelante() && SigueAlQueSeEsfuma()) return;
    if (blanco.porDummy) Salta(blanco.LugarDelDueno());
    if (const Autotransfer* salto = mundo->Caminos().autotransfers.BuscaPorClave(blanco.lugar.sector);
        salto && salto->peatones)
      Salta(salto->destino);
    if (!sabeDonde && mundo->Percepcion().zonasPerdidas.BuscaZona(blanco.lugar.sector)) {
      Pasa(kBatiendoZona);
      puntosBatidos = 0;
      return SigueLaBatida();
    }
    Pasa(kCorriendo);
    for (const PosicionMundo& lugar : {seguimiento.GetPosAdelantada(), blanco.lugar})
      if (lugar.sector && movimiento.IrAPos(lugar, kALaCarrera)) return;
    // A vehicle stands in its own way.
    if (blanco.EnJuego() && blanco.bicho->habitaculo &&
        movimiento.IrAPuntoManejo(*blanco.bicho, ModoAproximacion::General, kALaCarrera))
      return;

    constexpr int32_t kTicksPerdido = 100;
    Pasa(kPerdido);
    cuenta = kTicksPerdido;
    MiraAlBicho(CONO_MODO_SEGUNDO);
  }

  // Through the places that the mission lists for the zone where he lost him.
  void SigueLaBatida() {
    const ZonasPerdidas& zonas = mundo->Percepcion().zonasPerdidas;
    const std::span<const Vector3> puntos = zonas.Puntos(zonas.BuscaZona(blanco.lugar.sector).value_or(-1));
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
  uint32_t puntosBatidos = 0;  // of the zone or of the track
  Ref<Bicho> pista;
  int32_t ladoDePista = PistaVehiculos::kDelante;
  int32_t ticksSinNoticia = 0;
};

}  // namespace

ACTIVIDAD(Perseguir, Perseguir)
