// An unarmed soldier's answer to an intruder: he stares, closes in and strikes.
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Soldados/Actividades.h"

namespace {

class Golpear final : public Actividad {
  enum { kMirando, kAcercandose, kGolpeando, kYendoABuscar, kBuscando, kRendido };
  static constexpr TipoEstimulo kSoloEnemigos = TipoEstimulo::VehiculoTomado, kAgresiones{18}, kRastros{40};
  static constexpr auto kEstados = Estados({
      {kMirando, {Mirada::Reposa, kSoloEnemigos}},
      {kAcercandose, {Mirada::Reposa, kAgresiones}},
      {kGolpeando, {Mirada::Sigue, kAgresiones, 0, kQuieto}},
      {kYendoABuscar, {Mirada::Reposa, kAgresiones}},
      {kBuscando, {Mirada::Reposa, kRastros}},
      {kRendido, {Mirada::Sigue, kSoloEnemigos, 0, kQuieto}},
  });
  static constexpr float kAlcance = 30;

  // What this tick has told him of his man.
  struct Noticia {
    bool visto = false, aMano = false, movido = false;
  };

 public:
  explicit Golpear(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    sentidos.enCombate = true;
    seguimiento.Actualiza(blanco);
    if (soldado.Alertado()) return Acercase();
    Pasa(kMirando);
    cuenta = soldado.Parametro("TIEMPO_APUNTANDO_FIJO");
  }

  void Actualiza() override {
    if (EnLaEscala(dueno)) return;  // without news of his man he would let go of it
    Noticia noticia;
    if (const std::optional<Estimulo> estimulo = sentidos.TomaEstimulo()) {
      if (estimulo->EsDe(Estimulos(TipoEstimulo::Intruso, TipoEstimulo::Asomado)))
        noticia = Ve(estimulo->blanco);
      else if (estimulo->tipo == TipoEstimulo::Ruido && blanco.bicho &&
               estimulo->blanco.bicho == blanco.bicho)
        noticia = Oye(estimulo->blanco);
      else if (estimulo->tipo != TipoEstimulo::VehiculoTomado && soldado.Reacciona(*estimulo))
        return;
    }
    if (cuenta > 0) --cuenta;
    switch (estado) {
      case kMirando: return ActualizarMirada(noticia);
      case kAcercandose: return ActualizarCarrera(noticia);
      case kGolpeando: return ActualizarGolpe(noticia);
      case kYendoABuscar:
        if (noticia.visto) return Ataca(noticia);
        if (movimiento.HaTerminado()) Busca();
        break;
      case kBuscando:
        if (noticia.visto) return Ataca(noticia);
        if (cuenta == 0) Fin();
        break;
      case kRendido:
        if (!noticia.visto) return VeABuscar();
        if (cuenta == 0) Ataca(noticia);
        break;
    }
  }

  void Termina() override { movimiento.Parar(); }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    seguimiento.Serializa(flujo);
  }

 private:
  Noticia Ve(const Blanco& visto) {
    const PosicionMundo previsto = seguimiento.GetPosAdelantada();
    blanco = visto;
    seguimiento.Actualiza(blanco);
    if (estado != kBuscando) vigilador.GirarVistaHacia(blanco.lugar, CONO_NORMAL);
    return {true, MasCercaQue(dueno, blanco.lugar, kAlcance),
            LongitudCuadrada(previsto.punto - blanco.lugar.punto) > 1};
  }

  Noticia Oye(const Blanco& oido) {
    blanco = oido;
    seguimiento.Actualiza(blanco);
    return {.visto = true, .aMano = false, .movido = true};
  }

  void Pasa(int32_t nuevo) {
    soldado.PararAnimacion();
    soldado.QuitaIcono();
    if (nuevo != estado || nuevo == kMirando) {
      movimiento.Parar();
      Entra(nuevo);
    }
  }

  void Ataca(const Noticia& noticia) {
    if (noticia.aMano)
      Golpea();
    else
      Acercase();
  }

  // This count runs twice as fast as that of a halt.
  void ActualizarMirada(const Noticia& noticia) {
    if (noticia.visto && !noticia.movido && !SeAgota())
      return soldado.PonCuentaAtras(cuenta, soldado.Parametro("TIEMPO_APUNTANDO_FIJO"));
    soldado.Alertarse();
    if (noticia.visto)
      Acercase();
    else
      VeABuscar();
  }

  void ActualizarCarrera(const Noticia& noticia) {
    if (!noticia.visto) return VeABuscar();
    if (noticia.aMano && !noticia.movido) return Golpea();
    if (noticia.movido || HaLlegado()) return Acercase();
    if (HaFallado()) SeRinde();
  }

  bool EsUnRodeo(const PosicionMundo& destino) const {
    constexpr float kCaminoLargo = 600;
    const float longitud = movimiento.LongitudCaminoActual();
    return EnMiEscenario(dueno, destino) && longitud > kCaminoLargo &&
           longitud > 4 * LongitudCuadrada(destino.punto - dueno.GetPosicion());
  }

  void Acercase() {
    Pasa(kAcercandose);
    soldado.Alertarse();
    const PosicionMundo destino = seguimiento.GetPosAdelantada();
    if (!destino.sector || !movimiento.IrAPos(destino, kALaCarrera)) return SeRinde();
    if (EsUnRodeo(destino)) soldado.Empezar(IdActividad::GritarAviso, blanco);
  }

  void VeABuscar() {
    Pasa(kYendoABuscar);
    const PosicionMundo destino = seguimiento.GetPosAdelantada();
    if (!destino.sector || !movimiento.IrAPos(destino, kALaCarrera) || EsUnRodeo(destino)) Busca();
  }

  void Busca() {
    constexpr int32_t kTicksBuscando = 85;
    Pasa(kBuscando);
    soldado.PonIcono(IconoExpresion::Interrogacion);
    cuenta = kTicksBuscando;
    vigilador.Escanear();
  }

  void SeRinde() {
    constexpr int32_t kTicksRendido = 100;
    Pasa(kRendido);
    cuenta = kTicksRendido;
    soldado.DarAlarmaPorAliado();
  }

  void Golpea() {
    Pasa(kGolpeando);
    const bool tumbado = blanco.bicho && blanco.bicho->estadoFisico == EstadoFisico::Agachado;
    soldado.LanzarAnimacion(tumbado                        ? ANIM_GOLPEAR_PATADA
                            : soldado.azar.Siguiente() & 1 ? ANIM_GOLPEAR
                                                           : ANIM_GOLPEAR_2);
    cuenta = soldado.Parametro("TICKSENTREGOLPESPORVUNO");
  }

  void ActualizarGolpe(const Noticia& noticia) {
    if (!noticia.visto) return VeABuscar();
    if (!Encara(dueno, blanco.lugar.punto)) movimiento.GirarHaciaPos(blanco.lugar.punto);
    const auto alcance = static_cast<float>(soldado.Parametro("DISTANCIAGOLPEPORVUNO"));
    if (noticia.aMano && cuenta == std::max(dueno.GetDatoRepresentacion(ANIM_GOLPEAR), 0) &&
        MasCercaQue(dueno, blanco.lugar, alcance)) {
      EnviaImpacto(*blanco.bicho, {Impacto(TipoImpacto::Soldado), &dueno, nullptr, dueno.GetLugar()});
      EmiteRuido(TipoRuido::CACU, dueno.GetLugar(), &dueno);
    }
    if (cuenta == 0) Ataca(noticia);
  }

  SeguimientoPosicion seguimiento;
};

}  // namespace

ACTIVIDAD(Golpear, Golpear)
