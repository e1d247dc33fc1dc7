// The routines of soldiers who man a static gun.
#include "Gente/Soldados/Artilleros.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Gente/Soldados/Actividades.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Geometria.h"

void PuestoArtillero::Lee(const ElementoNotacion& d) {
  rol = d.GetBool("SOY_CONDUCTOR_ARMA_ESTATICA") ? Rol::ConductorArma
        : d.GetBool("SOY_ARTILLERO")             ? Rol::Artillero
                                                 : Rol::Ninguno;
  escucha = !d.GetBool("NO_ESCUCHA_SONIDOS");
}

void PuestoArtillero::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, rol, Rol::ConductorArma, "a gunner's role");
  SerializaRef(flujo, arma);
  flujo.Campos(anguloReposo, escucha);
}

void PuestoArtillero::Ocupa(const Bicho& soldado) {
  if (rol == Rol::Ninguno) return;
  arma = soldado.GetTransporte();
  if (arma)
    anguloReposo = arma->GetAngulo();
  else
    Informa(Gravedad::Aviso, "entity %s: a gunner has to start in his gun; list him in its BICHOS",
            soldado.token.c_str());
}

IdActividad PuestoArtillero::EnVezDe(IdActividad id) const {
  if (id != IdActividad::Guardia || !arma || arma->estado & Bicho::kFueraDeJuego) return id;
  return rol == Rol::Artillero ? IdActividad::Artillero : IdActividad::ArmaEstatica;
}

bool PuestoArtillero::Alcanza(const Bicho& otro) const {
  constexpr float kMinima = 150;
  const auto* descriptor = arma ? arma->Datos<DescriptorVehiculo>() : nullptr;
  return descriptor && !MasCercaQue(*arma, otro.GetLugar(), kMinima) &&
         descriptor->Alcanza(*arma, otro.GetPosicion());
}

bool PuestoArtillero::VuelveAlArma(ComporAlemanScript& soldado, const Blanco& blanco) const {
  const Bicho& dueno = *soldado.Dueno();
  if (EnVezDe(IdActividad::Guardia) != IdActividad::ArmaEstatica || !blanco.bicho ||
      !Alcanza(*blanco.bicho) || !arma->habitaculo ||
      (dueno.GetTransporte() != arma.Get() && !arma->habitaculo->PuedeEntrar(dueno)))
    return false;
  soldado.Empezar(IdActividad::ArmaEstatica, Blanco::En(blanco.lugar));
  return true;
}

namespace {

class ActividadDeArma : public Actividad {
 protected:
  ActividadDeArma(ComporAlemanScript& s, std::span<const FilaEstado> filas)
      : Actividad(s, filas), puesto(s.artillero) {}

  bool Sentado() const { return dueno.GetTransporte(); }
  bool SinArma() const { return puesto.EnVezDe(IdActividad::Guardia) == IdActividad::Guardia; }
  void Manda(CodigoMensaje codigo, ParametroMensaje parametro = {}) const {
    if (puesto.arma) puesto.arma->Mensaje(codigo, parametro);
  }
  void Acude() const {
    if (puesto.arma) movimiento.IrAPuntoManejo(*puesto.arma, ModoAproximacion::Montar, kALaCarrera);
  }

  bool Sube() const {
    movimiento.Parar();
    return puesto.arma && dueno.usaHabitaculo && dueno.usaHabitaculo->EntrarEn(*puesto.arma);
  }
  // Whoever finds no way to it, or somebody in it, looks about him in that state and then tries again.
  void MiraAlrededor(int32_t nuevo) {
    Entra(nuevo);
    vigilador.Escanear();
  }
  void SigueMirando() {
    if (!Interrumpida() && MiradaQuieta()) Fin();
  }
  void Baja() const {
    if (!Sentado() || !dueno.usaHabitaculo) return;
    if (!puesto.mirada.sector)
      dueno.usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::Andando);
    else
      dueno.usaHabitaculo->HacerAccionPredefinidaConAngulo(SalidaPredefinida::Andando, Hacia(puesto.mirada));
  }
  Angulo Hacia(const PosicionMundo& lugar) const {
    return geometria::Rumbo(EnPlanta(lugar.punto - dueno.GetPosicion()));
  }

  PuestoArtillero& puesto;
};

class SentadoAlArma final : public ActividadDeArma {
  static constexpr auto kEstados = Estados({{0, {Mirada::Barre, TipoEstimulo::Ninguno, 0, kQuieto}}});

 public:
  explicit SentadoAlArma(ComporAlemanScript& s) : ActividadDeArma(s, kEstados) {}

  void Empieza() override {
    if (!Sentado()) return soldado.Empezar(IdActividad::IrAlArma);
    movimiento.Parar();
    Entra(0);
  }
  void Actualiza() override {
    if (Interrumpida(kCuentaDeteccion)) return;
    soldado.Calmarse();
    if (SinArma()) Fin();
  }
  void Termina() override { Baja(); }
};

class IrAlArma final : public ActividadDeArma {
  enum { kYendo, kSubiendo, kEnElArma, kMirando };
  static constexpr Disposicion kAtento{Mirada::Reposa};
  static constexpr auto kEstados = Estados({
      {kYendo, kAtento},
      {kSubiendo, kAtento},
      {kEnElArma, kAtento},
      {kMirando, kAtento},
  });

 public:
  explicit IrAlArma(ComporAlemanScript& s) : ActividadDeArma(s, kEstados) {}

  void Empieza() override {
    if (Sentado()) return Entra(kEnElArma);
    movimiento.Parar();
    Entra(kYendo);
    Acude();
  }

  void Actualiza() override {
    if (estado == kMirando) return SigueMirando();
    if (Interrumpida()) return;
    if (estado == kSubiendo) {
      Entra(kEnElArma);
    } else if (estado == kEnElArma) {
      Manda(CodigoMensaje::ARMA_ESTATICA_GIRAR, puesto.anguloReposo);
      soldado.Empezar(IdActividad::Artillero);
    } else if (HaLlegado() && Sube()) {
      Entra(kSubiendo);
    } else if (!movimiento.EnMarcha()) {
      MiraAlrededor(kMirando);
    }
  }

  void Termina() override {
    if (estado == kSubiendo) Baja();  // or he would go after somebody from his seat
  }
};

// Its target is a place to aim at first, if any, and then whoever he has seen last.
class ArmaEstatica final : public ActividadDeArma {
  enum {
    kYendo,
    kVigilando,
    kApuntando,
    kDisparando,
    kTrasDisparo,
    kEsperando,
    kAReposo,
    kHaciaPunto,
    kMirando
  };
  static constexpr Disposicion kFijo{Mirada::Reposa, TipoEstimulo::Ninguno, 0, kQuieto};
  static constexpr Disposicion kBarriendo{Mirada::Barre, TipoEstimulo::Ninguno, 0, kQuieto};
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Reposa}},
      {kVigilando, kBarriendo},
      {kApuntando, kFijo},
      {kDisparando, kFijo},
      {kTrasDisparo, kFijo},
      {kEsperando, kFijo},
      {kAReposo, kFijo},
      {kHaciaPunto, kFijo},
      {kMirando, {Mirada::Reposa}},
  });

 public:
  explicit ArmaEstatica(ComporAlemanScript& s) : ActividadDeArma(s, kEstados) {}

  void Empieza() override {
    if (Sentado()) return TomaElArma();
    Pasa(kYendo);
    if (soldado.PuedeDejarSuSitio())
      Acude();
    else
      SubeYTomaElArma();
  }

  void Actualiza() override {
    if (SinArma()) return Fin();
    if (estado == kMirando) return SigueMirando();
    objetivo = {};
    if (const std::optional<Estimulo> estimulo = sentidos.TomaEstimulo(); estimulo && Filtra(*estimulo))
      return;
    if (objetivo.bicho && estado >= kApuntando && estado <= kTrasDisparo)
      vigilador.GirarVistaHacia(objetivo.lugar, CONO_NORMAL);
    switch (estado) {
      case kYendo:
        if (!movimiento.EnMarcha()) SubeYTomaElArma();
        break;
      case kApuntando:
        if (objetivo.bicho) {
          if (apuntada)
            Dispara();
          else
            Pasa(kEsperando);
        }
        break;
      case kDisparando: Pasa(kTrasDisparo); break;
      case kTrasDisparo:
        if (SeAgota()) {
          if (objetivo.bicho)
            ApuntaAlObjetivo();
          else
            Pasa(kEsperando);
        }
        break;
      case kEsperando:
        if (!SeAgota()) break;
        if (!objetivo.bicho && blanco.bicho) {
          mundo->Reglas().PreguntaModoMision(blanco.LugarDelDueno());
          blanco = {};
        }
        AReposo();
        break;
      case kAReposo: Pasa(kVigilando); break;
      case kVigilando: soldado.Calmarse(); break;
      case kHaciaPunto:
        if (SeAgota()) Pasa(kEsperando);
        break;
      default: break;
    }
  }

  void Termina() override { Baja(); }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    flujo.Campo(apuntada);
  }

 private:
  void Pasa(int32_t nuevo) {
    constexpr int32_t kTicksTrasDisparo = 40, kTicksEspera = 50;
    movimiento.Parar();
    Entra(nuevo);
    cuenta = nuevo == kTrasDisparo ? kTicksTrasDisparo : kTicksEspera;
  }

  void SubeYTomaElArma() {
    if (Sube())
      TomaElArma();
    else
      MiraAlrededor(kMirando);
  }

  void TomaElArma() {
    if (blanco.lugar.sector)
      ApuntaAPunto(blanco.lugar);
    else
      AReposo();
  }

  void AReposo() {
    Pasa(kAReposo);
    Manda(CodigoMensaje::ARMA_ESTATICA_GIRAR, puesto.anguloReposo);
  }

  bool Apunta(const PosicionMundo& lugar) const {
    if (Encara(dueno, lugar.punto)) return true;
    Manda(CodigoMensaje::ARMA_ESTATICA_GIRAR, Hacia(lugar));
    return false;
  }

  void ApuntaAPunto(const PosicionMundo& lugar) {
    Pasa(kHaciaPunto);
    Apunta(lugar);
  }

  void ApuntaAlObjetivo() {
    Pasa(kApuntando);
    apuntada = Apunta(objetivo.lugar);
  }

  void Dispara() {
    Pasa(kDisparando);
    dueno.marcas |= kMarcaApuntando;
    const PosicionMundo lugar = objetivo.lugar;
    Manda(CodigoMensaje::ARMA_ESTATICA_DISPARA_POSICION, lugar);
  }

  // True when he has taken up something else.
  bool Filtra(const Estimulo& estimulo) {
    using enum TipoEstimulo;
    switch (estimulo.tipo) {
      case Intruso:
      case VehiculoTomado: return estimulo.blanco.EnJuego() && !soldado.ArmaOcupada() && Ve(estimulo.blanco);
      case Sospechoso: soldado.Empezar(IdActividad::VigilarSospechoso, estimulo.blanco); return true;
      case Pasos:
      case Ruido:
      case Disparos:
        if (puesto.escucha && Sentado()) ApuntaAPunto(estimulo.blanco.lugar);
        break;
      default: break;
    }
    return false;
  }

  bool Ve(const Blanco& intruso) {
    objetivo = intruso;
    if (!puesto.Alcanza(*intruso.bicho)) {
      if (estado != kYendo) Manda(CodigoMensaje::ARMA_ESTATICA_PARAR);
      soldado.AtacarA(intruso);
      return true;
    }
    blanco = intruso;
    if (estado == kVigilando || estado >= kEsperando) {
      ApuntaAlObjetivo();
      vigilador.MirarABicho(intruso.Referencia(), CONO_LARGO);
    }
    return false;
  }

  Blanco objetivo;  // seen in this tick
  bool apuntada = false;
};

}  // namespace

ACTIVIDAD(Artillero, SentadoAlArma)
ACTIVIDAD(IrAlArma, IrAlArma)
ACTIVIDAD(ArmaEstatica, ArmaEstatica)
