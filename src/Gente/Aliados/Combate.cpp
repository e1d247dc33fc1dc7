// How a scripted ally keeps guard and fights.
#include <utility>

#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Gente/Aliados/ComporAliadoScript.h"
#include "Gente/Soldados/Marchas.h"
#include "Mision/Guiones/FuncionesScript.h"
#include "Mundo/Bicho/Avisos/Seguimiento.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using Arma = Disparador::Estado;

class ConArma : public ActividadAliado {
 public:
  using ActividadAliado::ActividadAliado;

 protected:
  bool ArmaOcupada() const {
    const Arma estado = disparador.GetEstado();
    return estado == Arma::Disparando || estado == Arma::Desenfundando || estado == Arma::Enfundando;
  }

  // This tick's, with his claim on it.
  ObjetivoAliado TomaAmenaza() {
    ObjetivoAliado amenaza = Amenaza();
    aliado.elector.PonObjetivoActual(amenaza.EsEnemigo() ? amenaza.quien.GetBicho() : nullptr);
    return amenaza;
  }

  void Mira(const ObjetivoAliado& enemigo) { vigilador.MirarABicho(enemigo.quien, CONO_LARGO); }

  // Draws first. True when a shot has begun.
  bool Dispara(const ObjetivoAliado& enemigo) {
    aliado.ElegirArma(*enemigo.quien.GetBicho());
    return !disparador.DesenfundarSiHaceFalta() && vigilador.VeObjetivo(enemigo.quien) &&
           disparador.DispararABicho(enemigo.quien);
  }
};

class Guardia final : public ActividadAliado {
 public:
  using ActividadAliado::ActividadAliado;
  void Empieza() override {
    vigilador.Reposo();
    disparador.EnfundarSiDesenfundado();
  }
  void Actualiza() override { Responde(); }
};

// Keeps firing while he has somebody, and a while later puts his weapon away.
class Combate final : public ConArma {
  enum { kMirando, kDisparando, kEsperando, kEnfundando };
  static constexpr int32_t kTicksEspera = 50;

 public:
  using ConArma::ConArma;

  void Empieza() override { Encara(encargo.objetivo); }

  void Actualiza() override {
    const ObjetivoAliado amenaza = TomaAmenaza();
    if (amenaza.EsLugar() && !ArmaOcupada()) {
      Responde();
      return;
    }
    if (amenaza.EsEnemigo() && paso >= kEsperando) return Encara(amenaza);
    if (ArmaOcupada()) return;
    if (paso == kEnfundando) {
      aliado.Continuar();
    } else if (paso == kEsperando) {
      if (!SeAgota() && aliado.PuedeAtacar()) return;
      Entra(kEnfundando);
      disparador.EnfundarSiDesenfundado();
    } else if (paso == kDisparando || !amenaza.EsEnemigo()) {
      Entra(kEsperando, kTicksEspera);
    } else if (!vigilador.EstaOcupado() && (Dispara(amenaza) || !ArmaOcupada())) {
      Entra(kDisparando);
    }
  }

  void Termina() override { vigilador.Reposo(); }

 private:
  void Encara(const ObjetivoAliado& enemigo) {
    Entra(kMirando);
    aliado.elector.PonObjetivoActual(enemigo.quien.GetBicho());
    movimiento.Parar();
    Mira(enemigo);
  }
};

// Turns to where shots came from, and looks out for a while.
class HaciaAtacante final : public ConArma {
  enum { kGirando, kBarriendo, kEnfundando };
  static constexpr int32_t kTicksBarriendo = 50;

 public:
  using ConArma::ConArma;

  void Empieza() override {
    vigilador.Reposo();
    movimiento.GirarHaciaPos(encargo.objetivo.lugar.punto);
  }

  void Actualiza() override {
    if ((Amenaza().EsEnemigo() || paso == kEnfundando) && Responde()) return;
    if (paso == kGirando && !movimiento.EnMarcha()) {
      Entra(kBarriendo, kTicksBarriendo);
      vigilador.Barrer();
    } else if (paso == kBarriendo && SeAgota()) {
      Entra(kEnfundando);
      vigilador.Reposo();
      disparador.EnfundarSiDesenfundado();
    } else if (paso == kEnfundando && !ArmaOcupada()) {
      aliado.Continuar();
    }
  }
};

// At one place, until he is given something else to do.
class DisparoOrdenado final : public ConArma {
 public:
  using ConArma::ConArma;

  void Empieza() override {
    movimiento.Parar();
    aliado.AvisaMotor(false);
    dueno.estado |= Bicho::kEnScript;
    vigilador.MirarAPos(encargo.objetivo.lugar, CONO_NORMAL);
  }

  void Actualiza() override {
    if (!vigilador.EstaOcupado() && !ArmaOcupada() && !disparador.DesenfundarSiHaceFalta())
      disparador.DispararAPos(encargo.objetivo.lugar);
  }
};

// He stays where he is, under cover, and goes by his eyes alone.
class EnPuesto : public ConArma {
 public:
  using ConArma::ConArma;

  void Termina() override {
    movimiento.Parar();
    vigilador.Reposo();
    aliado.parapeto.Quita();
    aliado.elector.buscarNuevos = true;
    dueno.estado &= ~Bicho::kApostado;
  }

 protected:
  void TomaPuesto() {
    movimiento.Parar();
    vigilador.ActivarConoVista();
    aliado.elector.buscarNuevos = false;
    dueno.estado |= Bicho::kApostado;
  }

  static const PosicionMundo* ZonaDe(const Orden& orden) {
    const auto* operandos = std::get_if<operandos::Punto>(&orden.operandos);
    return orden.verbo == VerboOrden::VIGILA_ZONA && operandos ? &operandos->punto : nullptr;
  }
};

class Apostado final : public EnPuesto {
  enum {
    kColocandose,
    kEncarandose,
    kAtento,
    kApuntando,
    kDisparando,
    kTrasDisparar,
    kHaciaAtacante,
    kCalmandose
  };
  static constexpr int32_t kTicksEspera = 25;

 public:
  using EnPuesto::EnPuesto;

  void Empieza() override {
    TomaPuesto();
    const PosicionMundo* zona = ZonaDe(encargo.orden);
    rumbo = zona ? geometria::Rumbo(dueno.GetPosicion(), zona->punto) : dueno.GetAngulo();
    cubierto = !zona;
    if (cubierto) aliado.parapeto.Levanta(dueno);
    movimiento.CambiarPostura(PosturaPedida());
  }

  bool ProcesarOrden(const Orden& orden) override {
    const PosicionMundo* zona = ZonaDe(orden);
    if (!zona) return false;
    const Angulo nuevo = geometria::Rumbo(dueno.GetPosicion(), zona->punto);
    if (geometria::Separacion(nuevo, rumbo) <= mates::DeGrados(4)) return true;
    rumbo = nuevo;
    cubierto = false;
    if (paso != kColocandose) Encarase();
    return true;
  }

  void Actualiza() override {
    const ObjetivoAliado amenaza = TomaAmenaza();
    switch (paso) {
      case kColocandose:
        if (!movimiento.EnMarcha()) Encarase();
        break;
      case kEncarandose:
        if ((cubierto && Atiende(amenaza)) || movimiento.EnMarcha()) break;
        if (!std::exchange(cubierto, true)) aliado.parapeto.Levanta(dueno);
        Entra(kAtento);
        break;
      case kApuntando:
        if (ArmaOcupada()) break;
        if (!amenaza.EsEnemigo()) return Atiende(amenaza) ? void() : Calmate();
        if (Dispara(amenaza)) Entra(kDisparando);
        break;
      case kDisparando:
        if (ArmaOcupada()) break;
        Entra(kTrasDisparar, kTicksEspera);
        disparador.EnfundarSiDesenfundado();
        break;
      case kTrasDisparar:
        if (SeAgota() && !ArmaOcupada() && !Atiende(amenaza)) Calmate();
        break;
      case kHaciaAtacante:
        if (amenaza.EsEnemigo())
          Atiende(amenaza);
        else if (!movimiento.EnMarcha())
          Entra(kAtento);
        break;
      case kCalmandose:
        if (!Atiende(amenaza) && SeAgota()) Encarase();
        break;
      default: Atiende(amenaza);
    }
  }

  void Serializa(FlujoMemoria& flujo) override {
    ActividadAliado::Serializa(flujo);
    flujo.Campos(rumbo, cubierto);
  }

 private:
  // Told only where to look, he keeps about as low as he is.
  Postura PosturaPedida() const {
    using enum Postura;
    if (encargo.orden.verbo == VerboOrden::SET_AP_DEPIE) return ParapetadoDePie;
    if (encargo.orden.verbo == VerboOrden::SET_AP_ARRODILLADO) return Arrodillado;
    if (encargo.orden.verbo == VerboOrden::SET_AP_TUMBADO || aliado.GetAgachado() == Agachado) return Tumbado;
    const Postura actual = dueno.estadoLogico.Actual();
    return actual == Normal || actual == ParapetadoLateral || actual == ParapetadoDePie ? ParapetadoDePie
                                                                                        : Arrodillado;
  }

  void Encarase() {
    Entra(kEncarandose);
    vigilador.Reposo();
    movimiento.Girar(rumbo);
  }

  void Calmate() {
    Entra(kCalmandose, kTicksEspera);
    disparador.EnfundarSiDesenfundado();
  }

  bool Atiende(const ObjetivoAliado& amenaza) {
    if (amenaza.EsEnemigo()) {
      Entra(kApuntando);
      movimiento.Parar();
      Mira(amenaza);
    } else if (amenaza.EsLugar()) {
      Entra(kHaciaAtacante);
      vigilador.Reposo();
      movimiento.GirarHaciaPos(amenaza.lugar.punto);
    }
    return amenaza.EsEnemigo() || amenaza.EsLugar();
  }

  Angulo rumbo = 0;
  bool cubierto = false;  // his cover faces that way
};

class EnVentana final : public EnPuesto {
  enum { kYendo, kGirando, kAgachandose, kDesenfundando, kVigilando, kDisparando, kSiguiendo };
  static constexpr int32_t kTicksVigilando = 26, kTicksSiguiendo = 50;

 public:
  using EnPuesto::EnPuesto;

  void Empieza() override {
    if (!Hueco()) return aliado.DecidirPropio();
    TomaPuesto();
    vigilado = Hueco()->lugar;
    movimiento.IrAPos(
        Ventana()->GetLugar(),
        MarchaSoldado(aliado.MarchaDe(encargo.orden.modificador, Postura::Normal).camino.velocidad,
                      encargo.orden.modificador));
  }

  bool ProcesarOrden(const Orden& orden) override {
    const PosicionMundo* zona = ZonaDe(orden);
    if (!zona) return false;
    if (!Hueco() || !zona->sector || zona->sector->escenario->indice != Hueco()->escenario) return true;
    vigilado = *zona;
    if (paso < kVigilando || !EnSuSitio()) return true;  // he takes it up once he is back
    aliado.parapeto.PonEnVentana();
    Vigila();
    return true;
  }

  void Actualiza() override {
    if (!Hueco() || (paso == kYendo && Hueco()->EstaOcupado())) return aliado.DecidirPropio();
    const ObjetivoAliado amenaza = TomaAmenaza();
    if (paso == kVigilando) {
      if (amenaza.EsEnemigo() && vigilador.GetEstado() == EstadoMirada::Reposo) {
        movimiento.Parar();
        Mira(amenaza);
      }
      if (SeAgota()) {
        if (amenaza.EsEnemigo())
          DisparaOSigue(amenaza);
        else
          SigueVigilando();
      }
    } else if (paso == kDisparando) {
      if (!ArmaOcupada()) SigueVigilando();
    } else if (paso == kSiguiendo) {
      if (SeAgota()) return Encarase();
      if (!amenaza.EsEnemigo() || ArmaOcupada()) return;
      if (vigilador.GetEstado() == EstadoMirada::Reposo) Mira(amenaza);
      if (Dispara(amenaza)) Entra(kDisparando);
    } else if (!movimiento.EnMarcha() && !ArmaOcupada()) {
      Colocate();
    }
  }

  void Termina() override {
    EnPuesto::Termina();
    dueno.DejaObjeto(Bicho::Uso::Ventana);
    disparador.EnfundarYa();
  }

  void Serializa(FlujoMemoria& flujo) override {
    ActividadAliado::Serializa(flujo);
    ::Serializa(flujo, vigilado);
  }

 private:
  Bicho* Ventana() const {
    const auto* operandos = std::get_if<operandos::Objetivo>(&encargo.orden.operandos);
    return operandos ? operandos->bicho.Get() : nullptr;
  }
  Transfer* Hueco() const { return GetTransferDeBicho(Ventana()); }

  // Looking at somebody in the room makes him leave it.
  bool EnSuSitio() const { return dueno.estadoLogico.Actual() == Postura::VentanaAbajo; }

  void SigueVigilando() {
    if (EnSuSitio())
      Vigila();
    else
      Entra(kSiguiendo, kTicksSiguiendo);
  }

  void DisparaOSigue(const ObjetivoAliado& enemigo) {
    if (Dispara(enemigo))
      Entra(kDisparando);
    else
      SigueVigilando();
  }

  Angulo Fuera() const { return Ventana()->GetAngulo() + mates::kMediaVuelta; }

  void Encarase() {
    Entra(kGirando);
    vigilador.Reposo();
    movimiento.Girar(Fuera());
  }

  // The next step of taking his place.
  void Colocate() {
    if (paso != kGirando && movimiento.GetEstado() == EstadoMovimiento::Fallido)
      return aliado.DecidirPropio();
    if (paso == kYendo) {
      Encarase();
    } else if (paso == kGirando) {
      Entra(kAgachandose);
      dueno.MueveA(Ventana()->GetLugar(), Fuera());
      aliado.parapeto.PonEnVentana();
      aliado.AvisaMotor(false);
      movimiento.CambiarPostura(Postura::VentanaAbajo, Ventana());
    } else if (paso == kAgachandose) {
      Entra(kDesenfundando);
      disparador.DesenfundarSiHaceFalta();
    } else {
      dueno.OcupaObjeto(Bicho::Uso::Ventana, *Ventana());
      VisorMiraDesde(dueno, *Ventana());
      Vigila();
    }
  }

  void Vigila() {
    Entra(kVigilando, kTicksVigilando);
    vigilador.Reposo();
    if (vigilado != Hueco()->lugar) movimiento.GirarHaciaPos(vigilado.punto);
  }

  PosicionMundo vigilado;
};

}  // namespace

ACTIVIDAD_ALIADO(Guardia)
ACTIVIDAD_ALIADO(Combate)
ACTIVIDAD_ALIADO(HaciaAtacante)
ACTIVIDAD_ALIADO(DisparoOrdenado)
ACTIVIDAD_ALIADO(Apostado)
ACTIVIDAD_ALIADO(EnVentana)
