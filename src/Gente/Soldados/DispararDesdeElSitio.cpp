// The answer to an intruder of an armed soldier who may not leave his place.
#include "Gente/Soldados/Actividades.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Mundo.h"

namespace {

using enum TipoEstimulo;

class DispararDesdeElSitio final : public Actividad {
  enum { kEncarandose, kBuscando, kDisparando, kEsperando };
  static constexpr auto kEstados = Estados({
      {kEncarandose, {Mirada::Reposa, Cadaver, 0, kQuieto}},
      {kBuscando, {Mirada::Reposa, Cadaver}},
      {kDisparando, {Mirada::Reposa, Cadaver}},
      {kEsperando, {Mirada::Barre, Cadaver}},
  });

 public:
  explicit DispararDesdeElSitio(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    EntraEnCombate();
    soldado.DirigeFoco(blanco);
    DecidirDisparo();
  }

  void Actualiza() override {
    constexpr int32_t kTicksEsperando = 40;
    if (const std::optional<Estimulo> estimulo = sentidos.TomaEstimulo(); estimulo && !Filtra(*estimulo))
      return;
    switch (estado) {
      case kEncarandose:
        if (MiradaQuieta()) {
          if (LoVe())
            Dispara();
          else
            Busca();
        }
        break;
      case kBuscando:
        if (!SeAgota()) break;
        Pasa(kEsperando);
        cuenta = kTicksEsperando;
        break;
      case kDisparando:
        if (soldado.ArmaOcupada()) break;
        if (blanco.EnJuego() && disparador.TieneMunicion())
          DecidirDisparo();
        else
          Fin();
        break;
      case kEsperando:
        if (!SeAgota()) break;
        if (blanco.bicho) mundo->Reglas().PreguntaModoMision(blanco.lugar);
        Fin();
        break;
    }
  }

  void Termina() override { soldado.DirigeFoco({}); }

 private:
  bool LoVe() const { return blanco.EnJuego() && soldado.EsObjetivoValido(blanco); }

  void Pasa(int32_t nuevo) {
    if (estado == kBuscando) soldado.QuitaIcono();
    soldado.MarcarAtencion(Atencion::Dispara, nuevo == kDisparando ? blanco.bicho : nullptr);
    movimiento.Parar();
    Entra(nuevo);
  }

  // False when the tick is over.
  bool Filtra(const Estimulo& estimulo) {
    const bool apuntando = estado == kEncarandose || estado == kDisparando;
    if (blanco.bicho && estimulo.blanco.bicho == blanco.bicho &&
        estimulo.EsDe(Estimulos(Intruso, Asomado, VehiculoTomado, Pasos))) {
      blanco = estimulo.blanco;
      if (estimulo.tipo != Pasos) soldado.DirigeFoco(blanco);
      if (!apuntando) DecidirDisparo();
      return apuntando;
    }
    return (!estimulo.EsDe(kEnemigosALaVista) && apuntando && LoVe()) || !soldado.Reacciona(estimulo);
  }

  void DecidirDisparo() {
    if (Encara(dueno, blanco.lugar.punto)) return LoVe() ? Dispara() : Busca();
    Pasa(kEncarandose);
    MiraAlBicho(CONO_MODO_SEGUNDO);
  }

  void Busca() {
    constexpr int32_t kTicksBuscando = 30;
    Pasa(kBuscando);
    cuenta = kTicksBuscando;
    if (MiraAlBicho(CONO_MODO_SEGUNDO)) soldado.PonIcono(IconoExpresion::Interrogacion, kTicksBuscando);
  }

  void Dispara() {
    blanco.Refresca();
    Pasa(kDisparando);
    // Out of a window he shoots as he stands.
    if (EnMiEscenario(dueno, blanco.lugar)) vigilador.MirarABicho(blanco.Referencia(), CONO_MODO_SEGUNDO);
    dueno.marcas |= kMarcaApuntando;
    if (!disparador.DesenfundarSiHaceFalta() && !soldado.artillero.VuelveAlArma(soldado, blanco))
      disparador.DispararABicho(blanco.Referencia());
  }
};

}  // namespace

ACTIVIDAD(DispararDesdeElSitio, DispararDesdeElSitio)
