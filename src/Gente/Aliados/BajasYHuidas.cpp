// A scripted ally in trouble: wounded, knocked down, tied up, or getting away.
#include <algorithm>
#include <array>
#include <utility>

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/IconosExpresion.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Peaton/TablaVariacionAndar.h"
#include "Gente/Aliados/ComporAliadoScript.h"
#include "Gente/Aliados/PuntosHuida.h"
#include "Gente/Equipo/ComporTraje.h"
#include "Gente/Soldados/ComporAlemanScript.h"
#include "Gente/Soldados/Marchas.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mundo/Bicho/Avisos/Voz.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/NombresEvento.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"

namespace {

// The body by which he is found under the pointer.
void PonCuerpoTendido(const Bicho& bicho, bool tendido) {
  MotorPeaton* peaton = PeatonDe(bicho);
  if (!peaton) return;
  if (tendido)
    peaton->PonFormaPorIndice(MotorPeaton::kFormaTumbada);
  else
    peaton->PonFormaPorPostura();
}

// Those that leave him neither eyes nor legs.
class Postrado : public ActividadAliado {
 public:
  using ActividadAliado::ActividadAliado;

  void Empieza() override {
    vigilador.Parar();
    disparador.EnfundarYa();
    dueno.DejaObjeto(Bicho::Uso::Ventana);
    aliado.AvisaMotor(false);
  }

  void Termina() override {
    aliado.PararAnimacion();
    if (!aliado.Es(FA_MINUSVALIDO)) vigilador.ActivarConoVista();
  }

 protected:
  // Whoever is moved by the mission loses the pose.
  void SigueYaciendo(IdAnimacion yaciendo) {
    if (aliado.animacion.GetEstado() != EstadoAnimacion::Parada) return;
    aliado.animacion.Lanzar(yaciendo);
    PonCuerpoTendido(dueno, true);
  }
};

class Muerto final : public ActividadAliado {
 public:
  using ActividadAliado::ActividadAliado;

  void Empieza() override {
    vigilador.Parar();
    vigilador.EnderezaTorso();  // the dead have no tick of their gaze that would do it
    disparador.EnfundarYa();
    dueno.DejaObjeto(Bicho::Uso::Ventana);
    dueno.LiberaPosicion();
    dueno.mascaraInterfaz &= kRasgoRegistrable;
  }
};

class Moribundo final : public Postrado {
 public:
  using Postrado::Postrado;

  void Empieza() override {
    Postrado::Empieza();
    PonCuerpoTendido(dueno, true);
  }
  void Termina() override {
    Postrado::Termina();
    PonCuerpoTendido(dueno, false);
  }
  void Actualiza() override {
    constexpr int32_t kMaxPausa = 200, kFraseQueja = 1;
    SigueYaciendo(ANIM_MORIBUNDO);
    if (!SeAgota()) return;
    if (!aliado.animacion.EnMarcha()) aliado.animacion.Lanzar(ANIM_MORIBUNDO);
    cuenta = dueno.NumFramesAnim(ANIM_MORIBUNDO) + aliado.azar.Hasta(kMaxPausa + 1);
    LanzaFraseBicho(dueno, kFraseQueja);
  }
};

class Curandose final : public Postrado {
 public:
  using Postrado::Postrado;

  void Empieza() override {
    Postrado::Empieza();
    Reproduce(0, ANIM_SIENDO_CURADO);
  }
  void Actualiza() override {
    if (SeAgota()) aliado.Continuar();
  }
};

class Atontado final : public Postrado {
  enum { kCayendo, kTendido, kLevantandose };

 public:
  using Postrado::Postrado;

  void ProcesarMensaje(CodigoMensaje codigo) override {
    constexpr std::array<std::array<IdAnimacion, 3>, 2> kCaidas{
        {{ANIM_CAER_ATONTADO, ANIM_CAER_ATONTADO_ARROD, ANIM_CAER_ATONTADO_TUMB},
         {ANIM_SER_EMPUJADO, ANIM_SER_EMPUJADO_ARROD, ANIM_SER_EMPUJADO_TUMB}}};
    const bool empujado = codigo == CodigoMensaje::EMPUJAR;
    if (paso == kLevantandose || (!empujado && codigo != CodigoMensaje::ATONTAR)) return;
    const Postura postura = dueno.estadoLogico.Actual();
    const bool deRodillas = postura == Postura::Arrodillado || postura == Postura::VentanaAbajo ||
                            postura == Postura::ParapetadoAbajo;
    ticksTendido = ComporAlemanScript::Parametro(empujado ? "TIEMPO_EMPUJADO" : "TIEMPO_ATONTADO");
    dueno.marcas |= kMarcaAtontado;
    Reproduce(kCayendo, kCaidas[empujado][deRodillas                                  ? 1
                                          : aliado.GetAgachado() == Postura::Agachado ? 2
                                                                                      : 0]);
  }

  void Actualiza() override {
    if (paso == kTendido) SigueYaciendo(ANIM_ESTAR_ATONTADO);
    if (!SeAgota()) return;
    if (paso == kCayendo) {
      Reproduce(kTendido, ANIM_ESTAR_ATONTADO, std::clamp(ticksTendido, 0, kMaxTicks));
      PonIcono(IconoExpresion::Atontado);
      PonCuerpoTendido(dueno, true);
    } else if (paso == kTendido) {
      Reproduce(kLevantandose, ANIM_DESPERTAR_DE_ATONTADO);
      PonCuerpoTendido(dueno, false);
      Despierta();
    } else {
      aliado.DecidirPropio();
    }
  }

  void Termina() override {
    Postrado::Termina();
    Despierta();
    if (dueno.estado & Bicho::kFueraDeJuego) return;
    movimiento.CambiarPosturaASaco(Postura::Normal);
    PonCuerpoTendido(dueno, false);
  }

  void Serializa(FlujoMemoria& flujo) override {
    ActividadAliado::Serializa(flujo);
    flujo.Campo(ticksTendido);
  }

 private:
  static constexpr int32_t kMaxTicks = 1 << 30;

  void PonIcono(IconoExpresion icono) {
    if (dueno.animador) dueno.animador->PonIconoExpresion(icono);
  }
  void Despierta() {
    PonIcono(IconoExpresion::Ninguno);
    dueno.marcas &= ~kMarcaAtontado;
  }

  int32_t ticksTendido = 0;
};

// Once he is free he looks about him, and frees one after the other all whom he sees.
class Preso final : public ActividadAliado {
  enum { kAtado, kSoltandose, kMirando, kYendo, kLiberando };
  static constexpr float kVelocidad = 2.5f;

 public:
  using ActividadAliado::ActividadAliado;

  void Empieza() override {
    mundo->DesregistraBicho(dueno, CHOC);
    Yace();
  }

  void ProcesarMensaje(CodigoMensaje codigo) override {
    if (codigo != CodigoMensaje::DESATAR || paso != kAtado) return;
    Reproduce(kSoltandose, ANIM_SER_LIBERADO);
    PonCuerpoTendido(dueno, false);
    dueno.marcas &= ~kMarcaPresoAtado;
    LanzaEvento(aliado.eventoLiberado);
  }

  void Actualiza() override {
    if (paso == kAtado) {  // whoever is moved by the mission loses the pose
      if (!aliado.animacion.EnMarcha()) Yace();
      return;
    }
    if (paso == kSoltandose) {
      if (!SeAgota()) return;
      aliado.Liberar();
      return Mira();
    }
    if (Responde()) return;
    if (paso == kMirando) {
      if (const ObjetivoAliado& visto = aliado.elector.GetObjetivo();
          visto.tipo == ObjetivoAliado::Tipo::Preso)
        VeA(visto.quien.GetBicho());
      else if (!vigilador.EstaOcupado())
        aliado.DecidirPropio();
    } else if (paso == kLiberando) {
      if (SeAgota()) Mira();
    } else if (!otro || !(otro->marcas & kMarcaPresoAtado)) {  // gone, dead, or freed by somebody else
      SueltaReserva();
      movimiento.Parar();
      Mira();
    } else if (dueno.EstaAlAlcanceDeManejo(*otro)) {
      movimiento.Parar();
      Reproduce(kLiberando, ANIM_LIBERAR);
      std::exchange(otro, nullptr)->Mensaje(CodigoMensaje::DESATAR, dueno);
    } else if (!movimiento.EnMarcha()) {
      aliado.DecidirPropio();
    }
  }

  void Termina() override {
    SueltaReserva();
    if (paso == kAtado) PonCuerpoTendido(dueno, false);
    movimiento.Parar();
    aliado.PararAnimacion();
  }

  void Serializa(FlujoMemoria& flujo) override {
    ActividadAliado::Serializa(flujo);
    SerializaRef(flujo, otro);
  }

 private:
  void Yace() {
    aliado.animacion.Lanzar(ANIM_ESTAR_ATADO);
    PonCuerpoTendido(dueno, true);
  }

  void Mira() {
    Entra(kMirando);
    aliado.PararAnimacion();
    vigilador.Escanear();
  }

  void SueltaReserva() {
    if (otro) std::exchange(otro, nullptr)->estado &= ~Bicho::kPresoReservado;
  }

  void VeA(Bicho* preso) {
    if (!preso || (preso->estado & Bicho::kPresoReservado)) return;
    Entra(kYendo);
    otro = preso;
    otro->estado |= Bicho::kPresoReservado;
    vigilador.Reposo();
    movimiento.IrAPuntoManejo(*otro, ModoAproximacion::General,
                              MarchaSoldado(kVelocidad, false, aliado.GetAgachado()));
  }

  Ref<Bicho> otro;  // whom he has claimed
};

class Escapada : public ActividadAliado {
 public:
  using ActividadAliado::ActividadAliado;
  void Termina() override { movimiento.Parar(); }

 protected:
  Marcha Paso(bool corre) const {
    return MarchaSoldado(aliado.MarchaDe(corre, Postura::Normal).camino.velocidad, corre);
  }

  // These may lie off the map. False: there is none to go to.
  bool VeAlPrimero(std::span<const PosicionMundo> puntos, bool corre) {
    Marcha marcha = Paso(corre);
    marcha.camino.flags |= FL_USA_SECTORES_FUERA_MAPA;
    return std::ranges::any_of(
        puntos, [&](const PosicionMundo& punto) { return punto.sector && movimiento.IrAPos(punto, marcha); });
  }

  void Desaparece() {
    aliado.PasaInadvertido();
    dueno.SetVisible(false);
    mundo->DesregistraBicho(dueno, dueno.categorias);
  }
};

// A civilian who has seen a body.
class Huida final : public Escapada {
  enum { kCorriendo, kSinSalida };

 public:
  using Escapada::Escapada;

  void Empieza() override {
    vigilador.Parar();
    aliado.PararAnimacion();
    if (!aliado.huidaLocal) {
      if (!VeAlPrimero(mundo->Caminos().puntosSalida, true)) Entra(kSinSalida);
      return;
    }
    std::vector<PosicionNombrada*> refugios = mundo->Caminos().puntosHuida->dentroDelMapa;
    std::ranges::stable_partition(
        refugios, [this](const PosicionNombrada* p) { return IgualSinCaja(p->nombre, aliado.posHuida); });
    for (PosicionNombrada* refugio : refugios)
      if (movimiento.OcuparPosicion(*refugio, Paso(true))) return;
  }

  void Actualiza() override {
    if (movimiento.EnMarcha()) return;
    if (!aliado.huidaLocal && paso == kCorriendo && movimiento.GetEstado() == EstadoMovimiento::Completado)
      Desaparece();
    else
      aliado.DecidirPropio();
  }
};

class HuidaVehiculo final : public Escapada {
 public:
  using Escapada::Escapada;

  void Empieza() override {
    disparador.EnfundarYa();
    vigilador.Reposo();
    movimiento.IrAPos(encargo.objetivo.lugar, Paso(true));
  }
  void Actualiza() override {
    if (!movimiento.EnMarcha()) aliado.Continuar();
  }
};

// A prisoner who has been given a suit waits until no enemy looks, puts it on and strolls off.
class Disfraz final : public Escapada {
  enum { kEsperando, kSaliendo };
  static constexpr int32_t kTicksSinSerVisto = 20, kPrimeraFrase = 8;

 public:
  using Escapada::Escapada;

  void Empieza() override {
    if (aliado.HaEscapado()) return Sal();
    constexpr std::array<std::string_view, 4> kModelos{"PresoAme.ani", "PresoFrances.ani", "PresoIngles.ani",
                                                       "PresoHolan.ani"};
    if (const int32_t i = IndiceSinCaja(kModelos, aliado.GetModelo()); i >= 0)
      LanzaFraseBicho(dueno, kPrimeraFrase + i);
    mundo->RegistraBicho(dueno, VISI);
    aliado.PararAnimacion();
    Entra(kEsperando, kTicksSinSerVisto);
  }

  void Actualiza() override {
    if (paso == kSaliendo) return movimiento.EnMarcha() ? void() : Desaparece();
    if (dueno.estado & Bicho::kVisto) return Entra(kEsperando, kTicksSinSerVisto);
    if (!SeAgota()) return;
    Bicho* traje = dueno.BuscaObjetoDeTipo(TipoBicho::TRAJEGENERICO);
    if (!traje) return aliado.Continuar();
    if (const auto* datos = traje->Datos<DatosTraje>())
      for (Animador* animador : {dueno.animador.get(), dueno.dummy ? dueno.dummy->animador.get() : nullptr}) {
        if (!animador) continue;
        animador->QuitaAspecto();
        animador->FijaAspecto(datos->aspecto);
      }
    dueno.GastaObjeto(*traje);
    LanzaEvento(kEventoAliadoDisfrazado);
    aliado.PasaInadvertido();
    Sal();
  }

 private:
  void Sal() {
    Entra(kSaliendo);
    vigilador.Parar();
    PonVariacionAndar(dueno, IndiceVariacionAndar("VARIACION_ANDAR_MARCIAL"));
    VeAlPrimero(mundo->Caminos().puntosHuida->disimulo, false);
  }
};

}  // namespace

ACTIVIDAD_ALIADO(Muerto)
ACTIVIDAD_ALIADO(Moribundo)
ACTIVIDAD_ALIADO(Curandose)
ACTIVIDAD_ALIADO(Atontado)
ACTIVIDAD_ALIADO(Preso)
ACTIVIDAD_ALIADO(Huida)
ACTIVIDAD_ALIADO(HuidaVehiculo)
ACTIVIDAD_ALIADO(Disfraz)
