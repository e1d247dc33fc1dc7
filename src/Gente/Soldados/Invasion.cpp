// An invader: he waits unseen for his script, and then runs along the invasion map and cuts the wire on his
// way.
#include <algorithm>
#include <ranges>

#include "Gente/Soldados/Actividades.h"
#include "Gente/Soldados/GuionSoldado.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Geometria/PosicionNombrada.h"

namespace {

constexpr Disposicion kAtento{Mirada::Sigue};

class Oculto final : public Actividad {
  static constexpr auto kEstados = Estados({{0, kAtento}});

 public:
  explicit Oculto(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    vigilador.ActivarConoVista();  // for when he is shown
    soldado.ActivarModoAlarma();
    soldado.Guion().PonFantasma(true);
    vigilador.Parar();
    sentidos.SetActivos(false);
  }
  void Actualiza() override {}  // only a script gets him out of this
  void Termina() override { sentidos.SetActivos(true); }
};

// He takes up the step that was proposed last.
class Invadir final : public Actividad {
  enum { kEsperando, kAndando, kEnTransfer, kYendoAValla, kCortando, kAnteValla, kLevantandose, kVolviendo };
  static constexpr auto kEstados = Estados({
      {kEsperando, kAtento},
      {kAndando, kAtento},
      {kEnTransfer, kAtento},
      {kYendoAValla, kAtento},
      {kCortando, kAtento},
      {kAnteValla, kAtento},
      {kLevantandose, kAtento},
      {kVolviendo, kAtento},
  });

 public:
  explicit Invadir(ComporAlemanScript& s) : Actividad(s, kEstados), invasion(s.invasion) {}

  void Empieza() override {
    Entra(kEsperando);
    soldado.Guion().PonFantasma(false);
    soldado.ActivarModoAlarma();
    vigilador.Barrer();
    DaElPaso();
  }

  void Actualiza() override {
    const bool enLaValla = estado == kYendoAValla || estado == kCortando || estado == kAnteValla;
    if (!enLaValla && Interrumpida(kCuentaDeteccion)) return;
    if (invasion.ticksArrastrarse == 0) return SeLevanta();
    if (HaFallado() && estado != kEsperando && estado != kLevantandose) return Espera();
    switch (estado) {
      case kEsperando:
        if (cuenta > 0)
          --cuenta;
        else
          PideOtroPaso();
        break;
      case kAndando:
        if (!HaLlegado()) break;
        invasion.seguidor.Avanza();
        PideOtroPaso();
        break;
      case kEnTransfer:
        if (HaLlegado()) CaminarAlNodo();
        break;
      case kYendoAValla:
        if (HaLlegado()) EmpiezaACortar();
        break;
      case kCortando: return SigueCortando();
      case kAnteValla:
        if (!Alambre() || Alambre()->rota) return CaminarAlNodo();
        if (!Alambre()->marca) CortarValla();
        break;
      case kVolviendo:
        if (HaLlegado()) PideOtroPaso();
        break;
      case kLevantandose:
        if (!movimiento.EnMarcha()) PideOtroPaso();
        break;
    }
  }

  void Termina() override {
    DejaEstado();
    movimiento.Parar();
  }

 private:
  DatosAlambrada* Alambre() const {
    return invasion.paso.bicho ? invasion.paso.bicho->Datos<DatosAlambrada>() : nullptr;
  }
  const Marcha& SuMarcha() const { return invasion.ticksArrastrarse >= 0 ? kARastras : kALaCarrera; }

  void DejaEstado() {
    if ((estado == kYendoAValla || estado == kCortando) && invasion.paso.bicho)
      invasion.paso.bicho->Mensaje(CodigoMensaje::CORTANDO_VALLA, 0u);
    if (estado == kAnteValla) dueno.LiberaPosicion();
    soldado.PararAnimacion();
  }

  void Pasa(int32_t nuevo) {
    DejaEstado();
    Entra(nuevo);
  }

  void Espera() {
    Pasa(kEsperando);
    cuenta = soldado.Parametro("TIEMPO_ESPERA_GMOV_FALLADO_INV");
  }

  void PideOtroPaso() {
    constexpr float kJunto = 60;
    const PosicionMundo aqui = invasion.paso.lugar;
    invasion.paso = invasion.seguidor.Siguiente();
    if (invasion.paso.tipo != PasoInvasion::Tipo::Ninguno) {
      if (estado != kAndando || !MismaPosicionAprox(invasion.paso.lugar, aqui)) return DaElPaso();
      // From a one-way end it leads there again, maybe through a door, and he has just arrived.
      invasion.paso = {.tipo = PasoInvasion::Tipo::Llano};
    }
    // At the map's end he stays beside the others, and comes back there when he has been drawn off.
    invasion.paso.lugar = aqui;
    if (!aqui.sector || MasCercaQue(dueno, aqui, kJunto)) return;
    Pasa(kVolviendo);
    if (!movimiento.IrAPos(aqui, SuMarcha())) Espera();
  }

  // A step that there is nothing to do about leaves him as he is: it is passed over on the next tick.
  void DaElPaso() {
    const PasoInvasion& paso = invasion.paso;
    if (paso.tipo == PasoInvasion::Tipo::Llano) return CaminarAlNodo();
    if (paso.tipo == PasoInvasion::Tipo::Transfer && paso.bicho) {
      Pasa(kEnTransfer);
      if (!movimiento.UsarTransfer(*paso.bicho, kALaCarrera)) Espera();
    } else if (paso.tipo == PasoInvasion::Tipo::Alambrada && Alambre()) {
      if (Alambre()->rota) return CaminarAlNodo();
      if (Alambre()->marca)
        EsperaAnteValla();
      else
        CortarValla();
    }
  }

  void CaminarAlNodo() {
    Pasa(kAndando);
    if (!movimiento.IrAPos(invasion.paso.lugar, SuMarcha())) Espera();
  }

  void CortarValla() {
    Pasa(kYendoAValla);
    invasion.paso.bicho->Mensaje(CodigoMensaje::CORTANDO_VALLA, 1u);
    if (!movimiento.IrAPosConPeticion(Alambre()->ladoA, Alambre()->ladoB, SuMarcha())) Espera();
  }

  void EsperaAnteValla() {
    std::vector<PosicionNombrada*> sitios = Alambre()->posicionesEspera;
    std::ranges::reverse(sitios);
    PosicionNombrada* sitio = PosicionLibre(sitios);
    Pasa(sitio ? kAnteValla : kEsperando);
    cuenta = 0;
    if (sitio && !movimiento.OcuparPosicion(*sitio, kALaCarrera)) Espera();
  }

  void EmpiezaACortar() {
    Entra(kCortando);
    soldado.LanzarAnimacion(
        SegunPostura(ANIM_CORTAR_ALAMBRADA, ANIM_CORTAR_ALAMBRADA, ANIM_CORTAR_ALAMBRADA_EN_TIERRA), false);
    cuenta = soldado.GetAnimacion().GetNumFrames();
  }

  // Without that mark in his gesture, the wire gives at its end.
  void SigueCortando() {
    constexpr std::string_view kCorte = "CORTA_ALAMBRADA";
    const TemporizadorEventoAnimacion& gesto = soldado.GetAnimacion();
    const bool acaba = SeAgota();
    if (Alambre() && !Alambre()->rota && (acaba || gesto.EsFrameEvento(kCorte)))
      invasion.paso.bicho->Mensaje(CodigoMensaje::ACTUA_SOBRE);
    if (acaba) CaminarAlNodo();
  }

  void SeLevanta() {
    invasion.ticksArrastrarse = ComporAlemanScript::kSinLimite;
    Pasa(kLevantandose);
    movimiento.Parar();
    movimiento.CambiarPostura(Postura::Normal);
  }

  ComporAlemanScript::Invasion& invasion;
};

}  // namespace

ACTIVIDAD(Oculto, Oculto)
ACTIVIDAD(Invadir, Invadir)

void ComporAlemanScript::SeguirMapaInvasion(std::string_view nodo) {
  invasion.seguidor.Inicia(nodo);
  invasion.invasor = true;
  invasion.paso = invasion.seguidor.Siguiente();
  Empezar(IdActividad::Invadir);
}

bool ComporAlemanScript::TumbarseEnInvasion() {
  constexpr int32_t kTicksARastras = 375;
  // The death cry may have turned his head already.
  const bool avanza = Hace(IdActividad::Invadir) || (invasion.invasor && Hace(IdActividad::MirarPosicion));
  if (!avanza || invasion.ticksArrastrarse != kSinLimite) return false;
  invasion.ticksArrastrarse = kTicksARastras;
  movimiento.Parar();
  movimiento.CambiarPosturaASaco(Postura::Agachado);
  FinDeRutina();
  return true;
}
