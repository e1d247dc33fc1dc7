// What is done to a soldier: he is hit, held, distracted, poisoned, stunned, tied up or killed.
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Soldados/SinSentido.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Mundo.h"

namespace {

using Voz = ComporAlemanScript::Voz;
constexpr Disposicion kInmovil{Mirada::Sigue, TipoEstimulo::Ninguno, 0, true};

// Until his life has said what came of the hit. Then he turns on whoever it was.
class Herido final : public Actividad {
  static constexpr auto kEstados = Estados({{0, kInmovil}});

 public:
  explicit Herido(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    Entra(0);
    movimiento.Parar();
    if (soldado.ArmaOcupada()) disparador.EnfundarYa();
  }

  void Actualiza() override {
    if (soldado.muerte.LeerMarca() == GestorMuerte::Marca::Herido) return;
    soldado.Alertarse();
    const bool enemigo = blanco.EnJuego() && blanco.bicho->GetBando() != dueno.GetBando();
    if (!enemigo || !soldado.Reacciona({TipoEstimulo::Atacante, blanco}))
      soldado.Empezar(IdActividad::Inspeccionar);
  }
};

// Out of the way of a vehicle about to run him over, or of a grenade. Whoever lies has no time to get up.
class Esquivar final : public Actividad {
  static constexpr auto kEstados = Estados({{0, {Mirada::Barre}}});

 public:
  explicit Esquivar(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    constexpr float kVelocidad = 6.5f;
    Entra(0);
    if (soldado.ArmaOcupada()) disparador.EnfundarYa();
    movimiento.Parar();
    movimiento.IrAPos(blanco.lugar, Gatea(dueno) ? kARastras : MarchaSoldado(kVelocidad, true));
  }

  void Actualiza() override {
    if (!movimiento.EnMarcha()) Fin();
  }
};

class Sujeto final : public Actividad {
  static constexpr auto kEstados = Estados({{0, kInmovil}});

 public:
  explicit Sujeto(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    Entra(0);
    movimiento.Parar();
    vigilador.Reposo();
    disparador.EnfundarYa();
  }

  void Actualiza() override {
    if (!blanco.EnJuego()) Fin();
  }

  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) override {
    if (codigo == CodigoMensaje::LIBERADO) Fin();
  }
};

// By somebody who has to keep it up every tick. Only an enemy or shots take his mind off it.
class Distraido final : public Actividad {
  static constexpr auto kEstados =
      Estados({{0, {Mirada::Reposa, TipoEstimulo::Disparos, Estimulos(TipoEstimulo::Pasos), kQuieto}}});
  static constexpr int32_t kTicksDeGracia = 5;

 public:
  explicit Distraido(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    Entra(0);
    cuenta = kTicksDeGracia;
    movimiento.Parar();
    movimiento.GirarHaciaPos(blanco.lugar.punto);
  }

  void Actualiza() override {
    if (Interrumpida(kCuentaDeteccion)) return;
    if (SeAgota()) return Fin();
    blanco.Refresca();
    if (!mandado && !movimiento.EnMarcha() && !Encara(dueno, blanco.lugar.punto))
      movimiento.GirarHaciaPos(blanco.lugar.punto);
  }

  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override {
    if (codigo == CodigoMensaje::DISTRAIDO) cuenta = kTicksDeGracia;
    const auto* donde = parametro.Como<const PosicionMundo>();
    if (!donde) return;
    if (dueno.usaHabitaculo) dueno.usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::Andando, false);
    if (codigo == CodigoMensaje::ORDENADO_MIRAR) mandado |= movimiento.GirarHaciaPos(donde->punto);
    if (codigo == CodigoMensaje::ORDENADO_IR && donde->sector && soldado.PuedeDejarSuSitio())
      mandado |= movimiento.IrAPos(*donde, kAlPaso);
  }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    flujo.Campo(mandado);
  }

 private:
  bool mandado = false;  // to go or look somewhere; he doesn't turn back then
};

// The message that has started it is passed on to it, and tells how he falls; ATONTAR's number, unless 0, for
// how long. One who is drugged doesn't come round by himself.
class Aturdido final : public SinSentido {
  enum { kGolpeado, kCayendo, kTendido, kDespertando, kTropezando };
  static constexpr auto kEstados = Estados({
      {kGolpeado, kInmovil},
      {kCayendo, kInmovil},
      {kTendido, kInmovil},
      {kDespertando, kInmovil},
      {kTropezando, kInmovil},
  });

 public:
  explicit Aturdido(ComporAlemanScript& s) : SinSentido(s, kEstados) {}

  void Empieza() override {
    Entra(kGolpeado);
    PierdeElSentido();
    dueno.LiberaPosicion();  // others may stand there, or use its door, for as long as he lies
    if (dueno.estadoLogico.EnVentana()) movimiento.CambiarPosturaASaco(Postura::Arrodillado);
  }

  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override {
    const bool enPie = estado == kGolpeado || estado == kDespertando;
    if ((codigo == CodigoMensaje::ATONTAR || codigo == CodigoMensaje::NARCOTIZA) && enPie) {
      narcotizado = codigo == CodigoMensaje::NARCOTIZA;
      Cae(SegunPostura(ANIM_CAER_ATONTADO, ANIM_CAER_ATONTADO_ARROD, ANIM_CAER_ATONTADO_TUMB),
          parametro.Numero() ? static_cast<int32_t>(parametro.Numero()) : TicksAtontado());
    } else if (codigo == CodigoMensaje::EMPUJAR && enPie) {
      Cae(SegunPostura(ANIM_SER_EMPUJADO, ANIM_SER_EMPUJADO_ARROD, ANIM_SER_EMPUJADO_TUMB),
          soldado.Parametro("TIEMPO_EMPUJADO"));
    } else if ((codigo == CodigoMensaje::TROPIEZA || codigo == CodigoMensaje::DERRIBADO) && enPie) {
      Pierde(kTropezando, TicksAtontado());
      if (MotorPeaton* peaton = Peaton()) peaton->TropiezaConCable();
    } else if (codigo == CodigoMensaje::AMORDAZAR && !enPie) {
      soldado.Empezar(IdActividad::Atado);
    } else if (codigo == CodigoMensaje::LIBERA) {
      cuenta = 0;
      narcotizado = false;
    } else if (codigo == CodigoMensaje::INYECCION) {
      TomaOtraDosis();
    }
  }

  void Actualiza() override {
    if (estado == kTropezando) {
      if (!dueno.motor || dueno.motor->GetEstado() != EstadoMotor::EnMarcha) QuedaTendido();
    } else if (estado == kTendido) {
      SigueYaciendo(ANIM_ESTAR_ATONTADO);
      if (narcotizado || !SeAgota()) return;
      Entra(kDespertando);
      dueno.marcas &= ~kMarcaAtontado;
      soldado.QuitaIcono();
      SeLevanta(ANIM_DESPERTAR_DE_ATONTADO);
      soldado.Habla(Voz::Despierta, 0.8f);
    } else if (AnimacionAcabada()) {
      if (estado == kCayendo)
        QuedaTendido();
      else
        BuscaAlCulpable();
    }
  }

  void Termina() override {
    dueno.marcas &= ~kMarcaAtontado;
    VuelveEnSi();
  }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    flujo.Campo(narcotizado);
  }

 private:
  void Pierde(int32_t nuevo, int32_t ticks) {
    constexpr int kTicksAlAzar = 26;
    Entra(nuevo);
    dueno.marcas |= kMarcaAtontado;
    cuenta = ticks + soldado.azar.Hasta(kTicksAlAzar);
  }

  void Cae(IdAnimacion animacion, int32_t ticks) {
    Pierde(kCayendo, ticks);
    soldado.LanzarAnimacion(animacion);
  }

  void QuedaTendido() {
    Entra(kTendido);
    Yace(ANIM_ESTAR_ATONTADO);
    soldado.PonIcono(narcotizado ? IconoExpresion::Dormido : IconoExpresion::Atontado);
  }

  bool narcotizado = false;
};

// Until a comrade frees him. Meanwhile he can be carried off.
class Atado final : public SinSentido {
  enum { kSiendoAtado, kTendido, kSoltandose };
  static constexpr auto kEstados = Estados({
      {kSiendoAtado, kInmovil},
      {kTendido, kInmovil},
      {kSoltandose, kInmovil},
  });

 public:
  explicit Atado(ComporAlemanScript& s) : SinSentido(s, kEstados) {}

  void Empieza() override {
    Entra(kSiendoAtado);
    PierdeElSentido();
    dueno.marcas |= kMarcaAmordazado;
    dueno.clasesRecogida |= kRecogidaCuerpo;
    soldado.LanzarAnimacion(ANIM_SER_ATADO);
  }

  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override {
    using enum CodigoMensaje;
    if (codigo == RECOGIDO || codigo == RECOGIDO_B) {
      Entra(kTendido);
      dueno.QuitaCacheAnimacion();
      if (Bicho* portador = parametro.Como<Bicho>()) dueno.EnganchaGrafico(*portador);
    } else if (codigo == SOLTADO || codigo == SOLTADO_B) {
      dueno.DesenganchaGrafico();
      Yace(ANIM_ESTAR_ATADO);
    } else if (codigo == LIBERA && estado != kSoltandose && !dueno.GetRemolcador() && !dueno.GetPortador()) {
      Entra(kSoltandose);
      Suelta();
      SeLevanta(ANIM_SER_LIBERADO);
    } else if (codigo == INYECCION && estado != kSoltandose) {
      TomaOtraDosis();
    }
  }

  void Actualiza() override {
    if (estado == kTendido) return SigueYaciendo(ANIM_ESTAR_ATADO);
    if (!AnimacionAcabada()) return;
    if (estado == kSoltandose) return BuscaAlCulpable();
    Entra(kTendido);
    soldado.Habla(Voz::Atado, 0.75f);
    Yace(ANIM_ESTAR_ATADO);
  }

  void Termina() override {
    Suelta();
    VuelveEnSi();
  }

 private:
  void Suelta() {
    dueno.marcas &= ~kMarcaAmordazado;
    dueno.estado &= ~Bicho::kSiendoLiberado;
    dueno.clasesRecogida &= ~kRecogidaCuerpo;
  }
};

// The first dose makes him reel, the second knocks him out, the third kills him.
class Envenenado final : public SinSentido {
  enum { kTambaleandose, kDesmayandose, kMuriendo, kReponiendose };
  static constexpr auto kEstados = Estados({
      {kTambaleandose, kInmovil},
      {kDesmayandose, kInmovil},
      {kMuriendo, kInmovil},
      {kReponiendose, {Mirada::Sigue, TipoEstimulo::Nino}},
  });

 public:
  explicit Envenenado(ComporAlemanScript& s) : SinSentido(s, kEstados) {}

  void Empieza() override {
    PierdeElSentido();
    Entra(std::clamp<int32_t>(soldado.dosisVeneno, kTambaleandose, kMuriendo));
    soldado.dosisVeneno = estado + 1;
    if (estado != kTambaleandose) return;
    cuenta = soldado.Parametro("TICKS_DURACION_PRIMERA_DOSIS_VENENO");
    SeTambalea();
  }

  void Actualiza() override {
    constexpr int32_t kTicksDesmayo = 500, kTicksReponiendose = 150, kTicksIcono = 50;
    if (estado == kDesmayandose) return soldado.Aturdir(kTicksDesmayo);
    if (estado == kMuriendo) return MuereEnvenenado();
    if (estado == kReponiendose) {
      if (!Interrumpida(kCuentaDeteccion) && SeAgota()) Fin();
    } else if (SeAgota()) {
      soldado.PararAnimacion();
      Entra(kReponiendose);
      VuelveEnSi();
      vigilador.Escanear();
      cuenta = kTicksReponiendose;
      soldado.PonIcono(IconoExpresion::Interrogacion, kTicksIcono);
    }
  }
};

class Borracho final : public SinSentido {
  static constexpr auto kEstados = Estados({{0, kInmovil}});

 public:
  explicit Borracho(ComporAlemanScript& s) : SinSentido(s, kEstados) {}

  void Empieza() override {
    constexpr int32_t kTicksBorracho = 150;
    Entra(0);
    PierdeElSentido();
    cuenta = kTicksBorracho;
    soldado.Habla(Voz::Borracho, 0.75f);
    SeTambalea();
  }

  void Actualiza() override {
    if (SeAgota()) Fin();
  }
};

// From the deadly hit on. A body that his comrades have found fades away.
class Muerto final : public Actividad {
  enum { kEnElSuelo, kDescubierto, kRetirado };
  static constexpr auto kEstados = Estados({
      {kEnElSuelo, kInmovil},
      {kDescubierto, kInmovil},
      {kRetirado, kInmovil},
  });

 public:
  explicit Muerto(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  // His legs are left to his death: one who burns runs off first.
  void Empieza() override {
    Entra(kEnElSuelo);
    disparador.EnfundarYa();
    dueno.DejaObjeto(Bicho::Uso::Ventana);
    sentidos.SetActivos(false);
    dueno.SetOidoActivo(false);
  }

  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override {
    if (codigo != CodigoMensaje::CADAVER_DESCUBIERTO)
      return soldado.muerte.ProcesarMensaje(codigo, parametro);
    if (estado != kEnElSuelo || dueno.GetRemolcador() || dueno.GetPortador()) return;
    Entra(kDescubierto);
    cuenta = duracion = static_cast<int32_t>(parametro.Numero());
    dueno.QuitaCacheAnimacion();
    dueno.SetVisibleEnVisores(false);
    dueno.marcas = 0;
    dueno.clasesRecogida &= ~kRecogidaCuerpo;  // for whoever is on his way to take it up
    mundo->DesregistraBicho(dueno, dueno.categorias & ~EJEC);
  }

  void Actualiza() override {
    if (estado != kDescubierto) return;
    if (!SeAgota()) {
      if (dueno.animador)
        dueno.animador->PonMarcaEsqueleto(static_cast<float>(cuenta) / static_cast<float>(duracion));
      return;
    }
    Entra(kRetirado);
    dueno.SetVisible(false);
    mundo->DesregistraBicho(dueno, EJEC);
  }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    flujo.Campo(duracion);
    if (cuenta > duracion) flujo.Falla("a body that fades for longer than it should");
  }

 private:
  int32_t duracion = 0;
};

}  // namespace

ACTIVIDAD(Herido, Herido)
ACTIVIDAD(Esquivar, Esquivar)
ACTIVIDAD(Sujeto, Sujeto)
ACTIVIDAD(Distraido, Distraido)
ACTIVIDAD(Aturdido, Aturdido)
ACTIVIDAD(Atado, Atado)
ACTIVIDAD(Envenenado, Envenenado)
ACTIVIDAD(Borracho, Borracho)
ACTIVIDAD(Muerto, Muerto)
