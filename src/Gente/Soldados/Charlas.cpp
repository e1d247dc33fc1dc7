// A soldier stops to talk: with an informer, with a child or a passer-by, or on the telephone.
#include "Cosas/Decorado/ComporTelefono.h"
#include "Gente/Soldados/Actividades.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/Lugares.h"

namespace {

using enum TipoEstimulo;

// Hears the informer out, and goes after whoever he has been told of.
class Escuchar final : public Actividad {
  enum { kGirandose, kEscuchando };
  static constexpr Disposicion kAtento{Mirada::Reposa, Chivatazo, Estimulos(Chivatazo), kQuieto};
  static constexpr auto kEstados = Estados({
      {kGirandose, kAtento},
      {kEscuchando, kAtento},
  });

 public:
  explicit Escuchar(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    movimiento.Parar();
    if (!blanco.informador || Encara(dueno, blanco.informador->GetPosicion())) return Escucha();
    if (!EnMiEscenario(dueno, blanco.informador->GetLugar())) return Fin();
    Entra(kGirandose);
    vigilador.MirarAPos(blanco.informador->GetLugar(), CONO_LARGO);
  }

  void Actualiza() override {
    if (Interrumpida()) return;
    if (estado == kGirandose && vigilador.HaTerminado()) return Escucha();
    if (estado == kGirandose ? !vigilador.HaFallado() : !SeAgota()) return;
    if (blanco.informador) blanco.informador->Mensaje(CodigoMensaje::A_TU_SITIO);
    soldado.Empezar(IdActividad::Perseguir, {blanco.bicho, blanco.lugar});
  }

 private:
  void Escucha() {
    constexpr int32_t kTicksEscuchando = 16;
    Entra(kEscuchando);
    cuenta = kTicksEscuchando;
  }
};

// However a chat ends, the other is let go once.
class Charla : public Actividad {
 public:
  void Termina() override {
    constexpr int32_t kTicksHastaOtra = 1000;  // he is still in sight
    sentidos.IgnorarEstimulos(Estimulos(motivo), kTicksHastaOtra);
    if (retenido) Dile(CodigoMensaje::A_TU_SITIO);
  }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    flujo.Campo(retenido);
  }

 protected:
  enum { kYendo, kCharlando, kGirandose };

  Charla(ComporAlemanScript& s, std::span<const FilaEstado> filas, TipoEstimulo m)
      : Actividad(s, filas), motivo(m) {}

  void Dile(CodigoMensaje codigo, ParametroMensaje parametro = {}) const {
    if (blanco.bicho) blanco.bicho->Mensaje(codigo, parametro);
  }

  void Habla(ParametroMensaje quien) {
    movimiento.Parar();
    Entra(kCharlando);
    retenido = true;
    Dile(CodigoMensaje::RETENIDO, quien);
    soldado.LanzarAnimacion(ANIM_ECHAR_CHARLA);
  }

  bool retenido = false;

 private:
  const TipoEstimulo motivo;
};

// Where there is no way to the child he talks from where he is.
class CharlarConNino final : public Charla {
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Barre, Chivatazo, Estimulos(Nino)}},
      {kCharlando, {Mirada::Reposa, Chivatazo, Estimulos(Nino), kQuieto}},
  });

 public:
  explicit CharlarConNino(ComporAlemanScript& s) : Charla(s, kEstados, Nino) {}

  void Empieza() override {
    if (!blanco.bicho) return Fin();
    retenido = true;
    Dile(CodigoMensaje::ALTO);
    Entra(kYendo);
    movimiento.IrAPuntoManejo(*blanco.bicho, ModoAproximacion::General, kAlPaso);
  }

  void Actualiza() override {
    if (Interrumpida()) return;
    if (estado == kYendo && movimiento.HaTerminado())
      Habla({});
    else if (estado == kCharlando && AnimacionAcabada())
      Fin();
  }
};

class CharlarConPaisano final : public Charla {
  static constexpr Disposicion kDeCamino{Mirada::Barre, Interlocutor, Estimulos(Interlocutor)};
  static constexpr auto kEstados = Estados({
      {kYendo, kDeCamino},
      {kCharlando, {Mirada::Reposa, Interlocutor, Estimulos(Interlocutor), kQuieto}},
      {kGirandose, kDeCamino},
  });

 public:
  explicit CharlarConPaisano(ComporAlemanScript& s) : Charla(s, kEstados, Interlocutor) {}

  void Empieza() override {
    if (!blanco.bicho) return Fin();
    Dile(CodigoMensaje::TE_HAN_VISTO, dueno);
    blanco.Refresca();
    if (soldado.PuedeDejarSuSitio() ? dueno.EstaAlAlcanceDeManejo(*blanco.bicho)
                                    : MasCercaQue(dueno, blanco.lugar, ComporAlemanScript::kAlcanceVoz))
      return Encara(dueno, blanco.lugar.punto) ? Habla(dueno) : SeGira();
    Entra(kYendo);
    movimiento.IrAPuntoManejo(*blanco.bicho, ModoAproximacion::General, kALaCarrera);
  }

  void Actualiza() override {
    if (Interrumpida()) return;
    if (estado == kYendo && HaLlegado()) return SeGira();
    if (estado == kGirandose && vigilador.HaTerminado()) return Habla(dueno);
    if (estado == kYendo ? HaFallado() : estado == kGirandose ? vigilador.HaFallado() : AnimacionAcabada()) {
      retenido = true;
      Fin();
    }
  }

 private:
  void SeGira() {
    movimiento.Parar();
    Entra(kGirandose);
    blanco.Refresca();
    MiraAlBicho(CONO_LARGO);
  }
};

// A caller who knows the password sends him somewhere, and there he waits.
class ContestarTelefono final : public Actividad {
  enum { kYendo, kGirandose, kDescolgando, kHablando, kColgado, kAcudiendo, kEsperando };
  static constexpr Disposicion kAlAparato{Mirada::Reposa, PorRegistrar, 0, kQuieto};
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Reposa, PorRegistrar}},
      {kGirandose, kAlAparato},
      {kDescolgando, kAlAparato},
      {kHablando, kAlAparato},
      {kColgado, kAlAparato},
      {kAcudiendo, {Mirada::Sigue, PorRegistrar}},
      {kEsperando, {Mirada::Sigue, PorRegistrar, 0, kQuieto}},
  });

 public:
  explicit ContestarTelefono(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    if (!Suena()) return Fin();
    Entra(kYendo);
    movimiento.IrAPuntoManejo(*blanco.bicho, ModoAproximacion::General, kALaCarrera);
  }

  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override {
    if (const auto* lugar = parametro.Como<PosicionMundo>();
        lugar && codigo == CodigoMensaje::TELEFONO_MANDA_A)
      destino = *lugar;
  }

  void Actualiza() override {
    constexpr int32_t kTicksHablando = 50, kTicksEsperando = 1000;
    if (Interrumpida(kCuentaDeteccion)) return;
    switch (estado) {
      case kYendo:
        if (!Suena() || HaFallado()) return Fin();
        if (!HaLlegado()) break;
        Entra(kGirandose);
        movimiento.GirarHaciaPos(blanco.lugar.punto);
        break;
      case kGirandose:
        if (!movimiento.EnMarcha()) Gesticula(kDescolgando, ANIM_DESCOLGAR_TELEFONO);
        break;
      case kDescolgando: {
        if (!SeAgota()) break;
        if (!Suena()) return Fin();  // or he would be making a call himself
        Gesticula(kHablando, ANIM_HABLAR_POR_TELEFONO);
        cuenta = kTicksHablando;
        const Llamada respuesta{dueno, false};
        blanco.bicho->Mensaje(CodigoMensaje::TELEFONO_USA, respuesta);
        break;
      }
      case kHablando:
        if (SeAgota()) Gesticula(kColgado, ANIM_COLGAR_TELEFONO);
        break;
      case kColgado:
        if (destino.sector) {
          soldado.PararAnimacion();
          Entra(kAcudiendo);
          movimiento.IrAPos(lugares::DondePisa(dueno, destino), kAlPaso);
        } else if (!Telefono() || !Telefono()->ocupado) {
          Fin();
        }
        break;
      case kAcudiendo:
        if (movimiento.EnMarcha()) break;
        if (!HaLlegado()) return Fin();
        Entra(kEsperando);
        vigilador.Reposo();
        cuenta = kTicksEsperando;
        break;
      case kEsperando:
        if (SeAgota()) Fin();
        break;
    }
  }

  // Once he has left, a call on that line is somebody else's.
  void Termina() override {
    movimiento.Parar();
    if (blanco.bicho && estado < kAcudiendo) blanco.bicho->Mensaje(CodigoMensaje::TELEFONO_CUELGA);
  }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    ::Serializa(flujo, destino);
  }

 private:
  const DatosTelefono* Telefono() const {
    return blanco.bicho ? blanco.bicho->Datos<DatosTelefono>() : nullptr;
  }
  bool Suena() const { return Telefono() && Telefono()->sonandoAhora; }

  void Gesticula(int32_t nuevo, IdAnimacion animacion) {
    soldado.PararAnimacion();
    Entra(nuevo);
    soldado.LanzarAnimacion(animacion);
    cuenta = soldado.GetAnimacion().GetNumFrames();
  }

  PosicionMundo destino;
};

}  // namespace

ACTIVIDAD(Escuchar, Escuchar)
ACTIVIDAD(CharlarConNino, CharlarConNino)
ACTIVIDAD(CharlarConPaisano, CharlarConPaisano)
ACTIVIDAD(ContestarTelefono, ContestarTelefono)
