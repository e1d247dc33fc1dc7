// What a soldier does when nothing happens: he walks his route, or goes back to his post and keeps it.
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Gente/Soldados/Actividades.h"
#include "Gente/Soldados/GuionSoldado.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

class Guardia final : public Actividad {
  enum { kVolviendo, kEncarandose, kEnSuPuesto, kEnRuta, kParado, kVolviendoAlAsiento, kSentandose };
  static constexpr Disposicion kAtento{Mirada::Sigue};
  static constexpr auto kEstados = Estados({
      {kVolviendo, kAtento},
      {kEncarandose, kAtento},
      {kEnSuPuesto, kAtento},
      {kEnRuta, kAtento},
      {kParado, kAtento},
      {kVolviendoAlAsiento, kAtento},
      {kSentandose, kAtento},
  });

 public:
  explicit Guardia(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    if (soldado.puesto.escanea)
      vigilador.Barrer();
    else
      vigilador.Reposo();
    movimiento.Parar();
    if (dueno.GetTransporte() || (!soldado.puesto.puedeVolver && anterior != IdActividad::Ninguna))
      return Espera(kParado);
    if (!soldado.recorrido.TieneRuta()) return Regresa();
    Entra(kEnRuta);
    soldado.Guion().DejaPose();
    soldado.recorrido.Reanuda();
  }

  void Actualiza() override {
    if (Interrumpida(kCuentaDeteccion)) return;
    soldado.Calmarse();
    if (estado == kEnRuta) return soldado.recorrido.Actualiza();
    if (estado == kParado) {
      if (cuenta > 0 && --cuenta == 0) Regresa();
      return;
    }
    if (estado == kEnSuPuesto) {
      const PosicionNombrada* posicion = Posicion();
      if (!EnSuPuesto() ||
          (posicion &&
           (posicion->Ocupante() != &dueno || posicion->postura != dueno.estadoLogico.Actual())) ||
          geometria::Separacion(dueno.GetAngulo(), soldado.puesto.angulo) >= mates::DeGrados(3))
        Regresa();
    } else if (estado == kSentandose) {
      if (dueno.estadoFisico != EstadoFisico::EntrandoHabitaculo) Espera(kParado);
    } else if (estado == kVolviendoAlAsiento) {
      if (movimiento.HaTerminado()) SeSienta();
    } else if (HaFallado()) {
      LoDejaPorAhora();
    } else if (HaLlegado()) {
      if (estado == kVolviendo)
        Encarase();
      else
        Espera(kEnSuPuesto);
    }
  }

  void Termina() override {
    if (estado == kEnRuta)
      soldado.recorrido.Pausa();
    else
      movimiento.Parar();
  }

 private:
  // That a script has left him at, unless somebody else has taken it meanwhile.
  PosicionNombrada* Posicion() const {
    PosicionNombrada* posicion = soldado.puesto.posicion;
    return posicion && (!posicion->Ocupante() || posicion->Ocupante() == &dueno) ? posicion : nullptr;
  }

  bool EnSuPuesto() const { return MismaPosicionAprox(dueno.GetLugar(), soldado.puesto.lugar); }

  void Regresa() {
    dueno.QuitaCacheAnimacion();
    if (!EnSuPuesto()) soldado.Guion().DejaPose();
    if (PosicionNombrada* posicion = Posicion()) {
      soldado.puesto.angulo = posicion->angulo;
      Entra(kEncarandose);
      movimiento.OcuparPosicion(*posicion, kAlPaso);
      return;
    }
    if (Bicho* asiento = soldado.puesto.asiento; asiento && !(asiento->estado & Bicho::kFueraDeJuego)) {
      Entra(kVolviendoAlAsiento);
      movimiento.IrAPuntoManejo(*asiento, ModoAproximacion::Montar, kAlPaso);
      return;
    }
    if (EnSuPuesto()) return Encarase();
    Entra(kVolviendo);
    movimiento.IrAPos(soldado.puesto.lugar, kAlPaso);
  }

  // Whoever finds it taken stands before it.
  void SeSienta() {
    Bicho* asiento = soldado.puesto.asiento;
    if (HaLlegado() && asiento && dueno.usaHabitaculo && dueno.usaHabitaculo->EntrarEn(*asiento))
      Entra(kSentandose);
    else
      LoDejaPorAhora();
  }

  // Whoever is in his way, or on his chair, may be gone by then.
  void LoDejaPorAhora() {
    constexpr int32_t kTicksHastaReintentar = 250;
    Espera(kParado);
    cuenta = kTicksHastaReintentar;
  }

  // On his way he may have lain down.
  void Encarase() {
    if (dueno.estadoLogico.Actual() != soldado.puesto.postura) {
      Entra(kVolviendo);
      movimiento.CambiarPostura(soldado.puesto.postura);
      return;
    }
    Entra(kEncarandose);
    movimiento.Girar(soldado.puesto.angulo);
  }

  void Espera(int32_t donde) {
    Entra(donde);
    movimiento.Parar();
    dueno.ActivaCacheAnimacion();
    if (donde == kEnSuPuesto && !soldado.Alertado()) soldado.ElegirArmaFrancotirador();
  }
};

class Enfundar final : public Actividad {
  static constexpr auto kEstados = Estados({{0, {Mirada::Sigue}}});

 public:
  explicit Enfundar(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    Entra(0);
    movimiento.Parar();
    disparador.Enfundar();
  }

  void Actualiza() override {
    if (disparador.GetEstado() != Disparador::Estado::Enfundando) soldado.ArrancarPendiente();
  }
};

}  // namespace

ACTIVIDAD(Guardia, Guardia)
ACTIVIDAD(Enfundar, Enfundar)
