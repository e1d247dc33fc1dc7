#include "Mision/Guiones/TareaScript.h"

#include <utility>

#include "Base/utils/GeneradorAleatorio.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/Disparador.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Peaton/TablaVariacionAndar.h"
#include "Cuerpo/Sentidos/Vigilador.h"
#include "Gente/Criaturas/TemporizadorEventoAnimacion.h"
#include "Gente/Soldados/Blanco.h"
#include "Gente/Soldados/RecorridoPatrulla.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DatosPoste.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using enum OrdenScript;
using Arma = Disparador::Estado;

class Tarea : public TareaScript {
 public:
  explicit Tarea(const ActorScript& a) : TareaScript(a) {}

 protected:
  bool EsSoldado() const { return actor.bicho.tipo == TipoBicho::SOLDADO; }
  Marcha AlPaso() const { return actor.marcha({{}, nullptr, Postura::Normal, false, false}); }
  bool MiradaQuieta() const { return !actor.vigilador || !actor.vigilador->EstaOcupado(); }
  Arma EstadoArma() const { return actor.disparador ? actor.disparador->GetEstado() : Arma::Ninguno; }

  int32_t Sortea(int32_t minimo, int32_t maximo) const {
    if (!actor.azar || maximo <= minimo) return minimo;
    return static_cast<int32_t>(minimo + actor.azar->Hasta(int64_t{maximo} - minimo + 1));
  }
  void Reproduce(IdAnimacion id) {
    actor.animacion.Lanzar(id);
    cuenta = actor.bicho.NumFramesAnim(id);
  }
  void ParaAnimacion() const {
    if (!(actor.bicho.estado & Bicho::kFueraDeJuego)) actor.animacion.Parar();
  }
  void DejaPose() const {
    if (!actor.disparador || !actor.disparador->EnMano()) ParaAnimacion();
  }
};

class Esperar final : public Tarea {
  using Tarea::Tarea;
  void Inicia(const ScriptEnCurso& script) override { cuenta = script.GetArg(0).Entero(); }
  void Avanza() override {
    if (orden == ESPERAR_TIEMPO && (cuenta != -1 || actor.delJugador) && SeAgota()) Acaba();
  }
};

// Whatever is a single request to the movement manager. A walk ends a pose that was kept.
class Moverse final : public Tarea {
 public:
  using Tarea::Tarea;

  void Regresa(const ScriptEnCurso& script) {
    if (PosicionNombrada* posicion = script.GetPosRecontinuar())
      actor.movimiento.OcuparPosicion(*posicion, actor.marcha({{}, posicion, Postura::Normal, true, false}));
    else if (const auto& donde = script.interrupcion;
             donde.lugar.sector && !(donde.vehiculo && donde.vehiculo->motor))
      actor.movimiento.IrAPosYGirar(donde.lugar, donde.angulo,
                                    actor.marcha({donde.lugar, nullptr, {}, false, false}));
    else
      Acaba();
  }

 private:
  void Inicia(const ScriptEnCurso& script) override {
    GestorMovimiento& movimiento = actor.movimiento;
    if (orden == IRAPOS || orden == IRAPOSP) {
      DejaPose();
      const ScriptEnCurso::Movimiento m = script.GetArgsMovimiento();
      if (m.posicion)
        movimiento.OcuparPosicion(*m.posicion, actor.marcha(m));
      else if (!m.lugar.sector)
        Acaba();  // a variable that was never set
      else if (!movimiento.IrAPos(lugares::DondePisa(actor.bicho, m.lugar), actor.marcha(m)))
        estado = Estado::Rechazada;
    } else if (orden == ENGANCHA_POSICION) {
      PosicionNombrada* posicion = script.GetArg(0).Posicion();
      if (!posicion)
        Acaba();
      else if (actor.delJugador)
        movimiento.OcuparPosicion(*posicion, actor.marcha({posicion->lugar, posicion, {}, false, false}));
      else
        movimiento.OcuparPosicionSinAndar(*posicion);
    } else if (orden == EMERGER) {
      if (actor.bicho.estadoFisico != EstadoFisico::Buceando || !movimiento.Emerger()) Acaba();
    } else if (orden == SET_ANGULO) {
      movimiento.Girar(script.GetArgAngulo());
    } else {
      const std::optional<Postura> postura = orden == PARAPETARSE_ABAJO     ? Postura::ParapetadoAbajo
                                             : orden == PARAPETARSE_LATERAL ? Postura::ParapetadoLateral
                                                                            : script.GetArg(0).GetPostura();
      if (postura && postura != actor.bicho.estadoLogico.Actual())
        movimiento.CambiarPostura(*postura);
      else
        Acaba();
    }
  }

  void Termina() override {
    if (actor.movimiento.EnMarcha()) actor.movimiento.Parar();
  }
};

class SeguirRuta final : public Tarea {
  using Tarea::Tarea;

  void Inicia(const ScriptEnCurso& script) override {
    DejaPose();
    const RutaPredefinida* ruta = mundo->Reglas().BuscaRutaPorNombre(script.GetArg(0).Cadena());
    recorrido.SetBicho(actor.bicho);
    if (ruta) recorrido.PonRuta(*ruta);
    if (recorrido.TieneRuta())
      recorrido.Reanuda();
    else
      estado = Estado::Fallida;
  }
  void Avanza() override {
    recorrido.Actualiza();
    if (recorrido.HaAcabado()) Acaba();
  }
  void Termina() override { recorrido.Pausa(); }
  void SerializaCampos(FlujoMemoria& flujo) override {
    recorrido.SetBicho(actor.bicho);
    recorrido.Serializa(flujo);
  }

  RecorridoPatrulla recorrido{actor.movimiento};
};

// With MANTENER its last pose stays.
class Secuencia final : public Tarea {
  using Tarea::Tarea;

  void Inicia(const ScriptEnCurso& script) override {
    const IdAnimacion id = IndiceAnimacion(script.GetArg(0).Cadena());
    mantener = script.GetArg(1).Bool();
    if (id == kSinAnimacion)
      Acaba();
    else
      Reproduce(id);
  }
  void Avanza() override {
    if (SeAgota()) Acaba();
  }
  void Termina() override {
    if (!mantener || estado == Estado::EnCurso) ParaAnimacion();
  }
  void SerializaCampos(FlujoMemoria& flujo) override { flujo.Campo(mantener); }

  bool mantener = false;
};

// An opening, then two animations by turns, each a random number of times, and when the time is up a closing.
class Costumbre final : public Tarea {
  using Tarea::Tarea;
  enum { kApertura, kPrimera, kSegunda, kCierre };

  struct Tramo {
    IdAnimacion animacion = kSinAnimacion;
    int32_t minimo = 1, maximo = 1, quedan = 0;
  };

  void Inicia(const ScriptEnCurso& s) override {
    const auto animacion = [&s](size_t i) { return IndiceAnimacion(s.GetArg(i).Cadena()); };
    duracion = s.GetArg(0).Entero();
    primera = {animacion(1), s.GetArg(2).Entero(), s.GetArg(3).Entero()};
    segunda = {animacion(4), s.GetArg(5).Entero(), s.GetArg(6).Entero()};
    cierre = animacion(8);
    if (animacion(7) == kSinAnimacion)
      EmpiezaRonda();
    else
      Reproduce(animacion(7));
  }

  void EmpiezaRonda() {
    primera.quedan = Sortea(primera.minimo, primera.maximo);
    if (segunda.animacion != kSinAnimacion) segunda.quedan = Sortea(segunda.minimo, segunda.maximo);
    Repite(kPrimera, primera);
  }

  void Repite(int32_t cual, Tramo& tramo) {
    paso = cual;
    tramo.quedan -= tramo.quedan > 0;
    if (tramo.animacion != kSinAnimacion) Reproduce(tramo.animacion);
  }

  void Avanza() override {
    duracion -= duracion > 0 && (paso != kApertura || EsSoldado());
    if (!SeAgota()) return;
    if (paso == kCierre || (duracion == 0 && cierre == kSinAnimacion)) return Acaba();
    if (duracion == 0) {
      paso = kCierre;
      Reproduce(cierre);
    } else if (paso == kPrimera && primera.quedan > 0) {
      Repite(kPrimera, primera);
    } else if (paso == kPrimera ? segunda.animacion != kSinAnimacion : segunda.quedan > 0) {
      Repite(kSegunda, segunda);
    } else {
      EmpiezaRonda();
    }
  }

  void Termina() override { ParaAnimacion(); }

  void SerializaCampos(FlujoMemoria& flujo) override {
    flujo.Campos(duracion, cierre);
    for (Tramo* t : {&primera, &segunda}) flujo.Campos(t->animacion, t->minimo, t->maximo, t->quedan);
    for (const IdAnimacion id : {cierre, primera.animacion, segunda.animacion})
      if (id != kSinAnimacion && !EsAnimacion(id)) flujo.Falla("an animation that there isn't");
  }

  int32_t duracion = 0;  // below 0: for ever
  Tramo primera, segunda;
  IdAnimacion cierre = kSinAnimacion;
};

class PonerseEnVentana final : public Tarea {
  using Tarea::Tarea;
  enum { kYendo, kMirando, kColocandose };

  void Inicia(const ScriptEnCurso& script) override {
    ventana = script.GetArg(0).GetBicho();
    if (!ventana) return Acaba();
    DejaPose();
    const bool corre = actor.bicho.GetBando() != Bando::Aleman;
    const Marcha marcha = actor.marcha({ventana->GetLugar(), nullptr, Postura::Normal, corre, false});
    if (!actor.movimiento.IrAPos(ventana->GetLugar(), marcha) && !EsSoldado()) Acaba();
  }

  // Where no way leads up to it, he is put there all the same.
  void Avanza() override {
    if (!ventana) return Acaba();
    if (paso == kMirando ? !MiradaQuieta() : actor.movimiento.EnMarcha()) return;
    if (paso == kColocandose) return Acaba();
    if (paso == kYendo) {
      if (EsSoldado() && !EnMiEscenario(actor.bicho, ventana->GetLugar())) return Acaba();
      paso = kMirando;
      if (actor.vigilador) actor.vigilador->MirarAPos(ventana->GetLugar(), CONO_SIN_CAMBIO);
      return;
    }
    paso = kColocandose;
    if (actor.vigilador) actor.vigilador->Reposo();
    actor.bicho.MueveA(ventana->GetLugar(), ventana->GetAngulo() + mates::kMediaVuelta);
    actor.movimiento.CambiarPostura(
        orden == SET_EL_VENTANA_LATERAL ? Postura::VentanaLateral : Postura::VentanaAbajo, ventana);
  }

  void Termina() override { actor.movimiento.Parar(); }
  void SerializaCampos(FlujoMemoria& flujo) override { SerializaRef(flujo, ventana); }

  Ref<Bicho> ventana;
};

// The shot itself goes astray; a victim dies of it all the same.
class Disparar final : public Tarea {
  using Tarea::Tarea;
  enum { kAsomandose, kMirando, kDesenfundando, kDisparando, kEnfundando };

  void Inicia(const ScriptEnCurso& script) override {
    const ContenedorDato meta = script.GetArg(0);
    blanco = {meta.GetBicho(), orden == DISPARA_MATA ? meta.Miembro().GetLugar() : meta.Lugar()};
    if (!actor.disparador || !actor.disparador->SeleccionarArmaDisponible()) return Acaba();
    if (actor.bicho.estadoLogico.EnVentana() && !actor.bicho.GetTransporte())
      actor.disparador->DesenfundarSiHaceFalta();
  }

  void Avanza() override {
    if (!actor.disparador) return Acaba();
    if (EstadoArma() == Arma::Desenfundando || EstadoArma() == Arma::Enfundando) return;
    if (paso == kAsomandose) {
      if (EsSoldado() && !EnMiEscenario(actor.bicho, blanco.lugar) && !actor.bicho.estadoLogico.EnVentana())
        return Acaba();
      paso = kMirando;
      if (actor.vigilador) actor.vigilador->MirarAPos(blanco.lugar, CONO_NORMAL);
    } else if (paso == kMirando) {
      if (!MiradaQuieta()) return;
      paso = kDesenfundando;
      actor.disparador->DesenfundarSiHaceFalta();
    } else if (paso == kDesenfundando) {
      paso = kDisparando;
      if (!actor.disparador->DispararAPos(blanco.lugar)) Enfunda();
    } else if (paso == kEnfundando) {
      Acaba();
    } else if (EstadoArma() != Arma::Disparando) {
      Enfunda();
      if (blanco.bicho && blanco.bicho != &actor.bicho)
        EnviaImpacto(*blanco.bicho, {.impacto = Impacto(TipoImpacto::Mortal),
                                     .atacante = &actor.bicho,
                                     .lugar = actor.bicho.GetLugar()});
    }
  }

  void Enfunda() {
    paso = kEnfundando;
    actor.disparador->Enfundar();
  }
  void SerializaCampos(FlujoMemoria& flujo) override { blanco.Serializa(flujo); }

  Blanco blanco;
};

// Fires short bursts straight ahead while the other side is in the zone that its named position watches.
class Vigilar final : public Tarea {
  using Tarea::Tarea;
  enum { kAtento, kPausa, kDesenfundando, kRafaga, kEnfundando };

  void Inicia(const ScriptEnCurso& script) override {
    duracion = script.GetArg(0).Entero();
    Atiende();
  }

  bool HayIntrusos() const {
    const PosicionNombrada* posicion = actor.bicho.GetPosicionAsignada();
    const ZonaEscenario* zona = posicion ? posicion->ZonaTarget() : nullptr;
    return zona && actor.disparador && actor.disparador->TieneMunicion() &&
           (actor.bicho.GetBando() == Bando::Aleman ? zona->conAliados : zona->conAlemanes);
  }

  void Atiende() {
    paso = kAtento;
    if (actor.vigilador) {
      if (EsSoldado())
        actor.vigilador->Barrer();
      else
        actor.vigilador->Reposo();
    }
  }

  void Pausa(int32_t minimo, int32_t maximo) {
    paso = kPausa;
    cuenta = Sortea(minimo, maximo);
    if (actor.vigilador) actor.vigilador->Reposo();
  }

  void SigueRafaga() {
    if (duracion != 0 && !SeAgota() && HayIntrusos()) {
      actor.disparador->Disparar();
      return;
    }
    if (duracion != 0 && actor.bicho.estadoLogico.Actual() == Postura::Normal) return Pausa(5, 15);
    paso = kEnfundando;
    actor.disparador->Enfundar();
  }

  void Avanza() override {
    if (paso == kAtento) {
      if (HayIntrusos()) Pausa(1, 5);
    } else if (paso == kPausa) {
      if (SeAgota()) {
        paso = kDesenfundando;
        if (HayIntrusos())
          actor.disparador->DesenfundarSiHaceFalta();
        else
          Atiende();
      }
    } else if (!actor.disparador) {
      Atiende();
    } else if (paso == kDesenfundando && EstadoArma() != Arma::Desenfundando) {
      paso = kRafaga;
      cuenta = Sortea(0, 1) ? Sortea(1, 3) : 1;
      actor.disparador->Disparar();
    } else if (paso == kRafaga && EstadoArma() != Arma::Disparando) {
      SigueRafaga();
    } else if (paso == kEnfundando && EstadoArma() != Arma::Enfundando) {
      if (HayIntrusos())
        Pausa(5, 15);
      else
        Atiende();
    }
    if (duracion > 0)
      --duracion;
    else if (duracion == 0 && paso <= kPausa)
      Acaba();
  }

  void SerializaCampos(FlujoMemoria& flujo) override { flujo.Campo(duracion); }

  int32_t duracion = 0;  // below 0: for ever
};

class Trepar final : public Tarea {
  using Tarea::Tarea;
  enum { kEnElPoste, kYendo };

  void Inicia(const ScriptEnCurso& script) override {
    MotorPeaton* peaton = PeatonDe(actor.bicho);
    if (orden != ENGANCHA_POSTE) {
      if (!peaton || actor.bicho.estadoFisico != EstadoFisico::Trepando) return Acaba();
      return orden == SUBE_POSTE ? peaton->SubePalo() : peaton->BajaPalo();
    }
    DejaPose();
    paso = kYendo;
    poste = mundo->BuscaBichoPorToken(script.GetArg(0).Cadena());
    const DatosPoste* datos = poste ? poste->Datos<DatosPoste>() : nullptr;
    const auto acceso = datos ? datos->GetPosicionAcceso(actor.bicho) : std::nullopt;
    if (!acceso || !actor.movimiento.IrAPos(*acceso, AlPaso())) estado = Estado::Fallida;
  }

  void Avanza() override {
    MotorPeaton* peaton = PeatonDe(actor.bicho);
    if (!peaton) return Acaba();
    if (paso == kEnElPoste) {
      if (peaton->GetEstado() != EstadoMotor::EnMarcha)
        estado = peaton->GetEstado() == EstadoMotor::Fallo ? Estado::Fallida : Estado::Hecha;
    } else if (poste && actor.movimiento.GetEstado() == EstadoMovimiento::Completado) {
      paso = kEnElPoste;
      peaton->AgarraPalo(*poste);
    } else if (!actor.movimiento.EnMarcha()) {
      estado = Estado::Fallida;
    }
  }

  void Termina() override { actor.movimiento.Parar(); }
  void SerializaCampos(FlujoMemoria& flujo) override { SerializaRef(flujo, poste); }

  Ref<Bicho> poste;
};

using Creador = std::unique_ptr<TareaScript> (*)(const ActorScript&);
template <class T>
std::unique_ptr<TareaScript> Nueva(const ActorScript& actor) {
  return std::make_unique<T>(actor);
}

Creador CreadorDe(OrdenScript orden) {
  switch (orden) {
    case ESPERAR_TIEMPO:
    case ESPERAR_INFINITO: return Nueva<Esperar>;
    case IRAPOS:
    case IRAPOSP:
    case ENGANCHA_POSICION:
    case SET_ANGULO:
    case SET_ESTADO_LOGICO:
    case EMERGER:
    case PARAPETARSE_ABAJO:
    case PARAPETARSE_LATERAL: return Nueva<Moverse>;
    case USA_RUTA: return Nueva<SeguirRuta>;
    case PON_ANIMSECUENCIA: return Nueva<Secuencia>;
    case PON_ANIM_COSTUMBRISTA: return Nueva<Costumbre>;
    case SET_EL_VENTANA_LATERAL:
    case SET_EL_VENTANA_ABAJO: return Nueva<PonerseEnVentana>;
    case DISPARA_POS:
    case DISPARA_MATA: return Nueva<Disparar>;
    case VIGILA_ZONAPOSACT: return Nueva<Vigilar>;
    case ENGANCHA_POSTE:
    case SUBE_POSTE:
    case BAJA_DE_POSTE: return Nueva<Trepar>;
    default: return nullptr;
  }
}

}  // namespace

bool TareaScript::Conoce(OrdenScript orden) { return CreadorDe(orden); }

std::unique_ptr<TareaScript> TareaScript::Crea(OrdenScript orden, const ActorScript& actor) {
  if (!Conoce(orden)) return nullptr;
  auto tarea = CreadorDe(orden)(actor);
  tarea->orden = orden;
  return tarea;
}

std::unique_ptr<TareaScript> TareaScript::Empieza(const ScriptEnCurso& script, const ActorScript& actor) {
  auto tarea = Crea(script.GetTipoOrden(), actor);
  if (tarea) tarea->Inicia(script);
  return tarea;
}

std::unique_ptr<TareaScript> TareaScript::Regresa(const ScriptEnCurso& script, const ActorScript& actor) {
  auto tarea = Crea(IRAPOS, actor);
  static_cast<Moverse&>(*tarea).Regresa(script);
  return tarea;
}

TareaScript::Estado TareaScript::Actualiza() {
  if (estado == Estado::EnCurso) Avanza();
  return estado;
}

void TareaScript::Avanza() {
  if (actor.movimiento.EnMarcha()) return;
  estado = actor.movimiento.GetEstado() == EstadoMovimiento::Fallido ? Estado::Fallida : Estado::Hecha;
}

void TareaScript::Serializa(FlujoMemoria& flujo, std::unique_ptr<TareaScript>& tarea,
                            const ActorScript& actor) {
  OrdenScript orden = tarea ? tarea->orden : FIN;
  flujo.Campo(orden);
  if (!flujo.Guarda()) tarea = Crea(orden, actor);
  if (!tarea) return;
  SerializaIndice(flujo, tarea->estado, Estado::Rechazada, "a state of a script's task");
  flujo.Campos(tarea->paso, tarea->cuenta);
  tarea->SerializaCampos(flujo);
}

// --- Orders that take no time ---

void Fantasma::Pon(Bicho& bicho, bool ahora) {
  if (std::exchange(puesto, ahora) == ahora) return;
  bicho.SetVisible(!ahora);
  bicho.fantasma = ahora;
  if (ahora) {
    categorias = static_cast<uint16_t>(bicho.categorias & ~EJEC);
    mundo->DesregistraBicho(bicho, categorias);
    veia = bicho.vista && bicho.vista->Activa();
    oia = bicho.oido && bicho.oido->Activo();
    if (veia) bicho.vista->Apaga();
    bicho.SetOidoActivo(false);
  } else {
    mundo->RegistraBicho(bicho, categorias);
    if (veia) bicho.SetVistaActiva(true);
    if (oia) bicho.SetOidoActivo(true);
  }
}

void Fantasma::Trasladado(Bicho& bicho) {
  if (bicho.EsVisible()) Pon(bicho, false);
}

void Fantasma::Serializa(FlujoMemoria& flujo) { flujo.Campos(puesto, veia, oia, categorias); }

void PonVariacionAndar(Bicho& bicho, int32_t variacion) {
  if (MotorPeaton* peaton = PeatonDe(bicho)) peaton->SetVariacionAndar(variacion, MotivoAndar::Guion);
}

bool EjecutaOrdenInstantanea(const ScriptEnCurso& script, const ActorScript& actor, Fantasma& fantasma) {
  const ContenedorDato argumento = script.GetArg(0);
  switch (script.GetTipoOrden()) {
    case SE_FANTASMA: fantasma.Pon(actor.bicho, true); break;
    case NOSEAS_FANTASMA: fantasma.Pon(actor.bicho, false); break;
    case PON_VARIACION_ANDAR: PonVariacionAndar(actor.bicho, IndiceVariacionAndar(argumento.Cadena())); break;
    case QUITA_VARIACION_ANDAR: PonVariacionAndar(actor.bicho, 0); break;
    case TELEPORT:
      if (actor.bicho.GetTransporte() && actor.bicho.usaHabitaculo) actor.bicho.usaHabitaculo->Desalojar();
      if (argumento.Lugar().sector)
        actor.bicho.MueveA(lugares::DondePisa(actor.bicho, argumento.Lugar()), actor.bicho.GetAngulo());
      break;
    case SET_INSTANTANEO_ESTADO_LOGICO:
      if (const auto postura = argumento.GetPostura()) actor.movimiento.CambiarPosturaASaco(*postura);
      break;
    default: return false;
  }
  return true;
}

Actitud ActitudDe(const ActorScript& actor) {
  using enum Actitud;
  const Bicho& bicho = actor.bicho;
  const Disparador* arma = actor.disparador;
  const MotorPeaton* motor = PeatonDe(bicho);
  const PosicionNombrada* posicion = bicho.GetPosicionAsignada();
  const bool anda = motor && motor->GetVelocidad() > 0, corre = motor && motor->LlegoCorriendo();
  const bool dispara = arma && arma->GetEstado() == Arma::Disparando;
  const bool porOcupar = posicion && posicion->Reservada();

  if (corre && arma && arma->EstaDesenfundada()) return CorriendoYDisparando;
  if (bicho.estado & Bicho::kApostado || (posicion && !porOcupar))
    return dispara ? DisparandoApostado : Apostado;
  if (dispara) return Disparando;
  if (porOcupar) return anda ? Acercando : EsperandoParaApostarse;
  if (anda) return corre ? Corriendo : AndandoTranquilo;
  return bicho.estado & Bicho::kTumbado ? TumbadoAsustado : Reserva;
}
