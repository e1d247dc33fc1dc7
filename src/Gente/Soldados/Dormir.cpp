// The post of a soldier who sleeps: his bed, until something gets him out of it.
#include <optional>

#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Gente/Soldados/Actividades.h"
#include "Gente/Soldados/GuionSoldado.h"

namespace {

class Dormir final : public Actividad {
  enum { kAcostandose, kDormido, kLevantandose, kAcudiendo, kBuscando };
  static constexpr auto kEstados = Estados({
      {kAcostandose, {Mirada::Barre}},
      {kDormido, {Mirada::Reposa, TipoEstimulo::Ninguno, 0, kQuieto}},
      {kLevantandose, {Mirada::Sigue, TipoEstimulo::Ninguno, 0, kQuieto}},
      {kAcudiendo, {Mirada::Barre}},
      {kBuscando, {Mirada::Sigue}},
  });

 public:
  explicit Dormir(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    if (!soldado.cama) return Fin();  // it went while he holstered
    if (dueno.GetTransporte()) return SeDuerme();
    Entra(kAcostandose);
    movimiento.IrAPuntoManejo(*soldado.cama, ModoAproximacion::Montar, kAlPaso);
  }

  void Actualiza() override {
    if (estado == kDormido) return VigilarSueno();
    if (estado == kLevantandose) {
      if (!dueno.GetTransporte()) Acude();
    } else if (Interrumpida(kCuentaDeteccion)) {
      return;
    } else if (estado == kBuscando) {
      if (SeAgota()) Fin();
    } else if (!movimiento.HaTerminado()) {
      return;
    } else if (estado == kAcudiendo) {
      Busca();
    } else if (soldado.cama && dueno.usaHabitaculo && dueno.usaHabitaculo->EntrarEn(*soldado.cama)) {
      SeDuerme();
    } else {  // it is gone or taken: he stays up from now on
      soldado.cama = nullptr;
      soldado.puesto.lugar = dueno.GetLugar();
      Fin();
    }
  }

  void Termina() override {
    movimiento.Parar();
    vigilador.ActivarConoVista();
  }

 private:
  bool TieneOrdenes() const { return soldado.Guion().script.EnMarcha(); }

  void SeDuerme() {
    Entra(kDormido);
    if (Vista* cono = vigilador.GetConoVista()) cono->Apaga();
    soldado.PonIcono(IconoExpresion::Dormido);
  }

  void VigilarSueno() {
    constexpr int32_t kTicksSorpresa = 50;
    soldado.Calmarse();
    const std::optional<PosicionMundo> donde = sentidos.TomaSobresalto();
    if (!donde && !TieneOrdenes()) return;
    blanco = Blanco::En(donde.value_or(PosicionMundo{}));
    if (!soldado.SaleDeHabitaculo(blanco.lugar)) return;
    Entra(kLevantandose);
    soldado.PonIcono(IconoExpresion::Sorpresa, kTicksSorpresa);
  }

  void Acude() {
    vigilador.ActivarConoVista();
    if (TieneOrdenes() || !blanco.lugar.sector) return Fin();
    Entra(kAcudiendo);
    if (!movimiento.IrAPos(blanco.lugar, kALaCarrera)) Busca();
  }

  // Also from his bed, when no way leads there.
  void Busca() {
    constexpr int32_t kTicksBuscando = 100;
    Entra(kBuscando);
    vigilador.Escanear();
    cuenta = kTicksBuscando;
  }
};

}  // namespace

ACTIVIDAD(Dormir, Dormir)
