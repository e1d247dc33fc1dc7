// A soldier sees to a thing that shouldn't be there: a vehicle in the wrong hands, a pit, a decoy.
#include <algorithm>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"
#include "Cosas/Armas/ComporTrampas.h"
#include "Gente/Soldados/Actividades.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using enum TipoEstimulo;
constexpr int32_t kTicksHallazgo = 15;  // of his surprise

// He fires at it for as long as he sees it, and then goes to have a look.
class Examinar final : public Actividad {
  enum { kEncarandose, kDisparando, kEnfundando, kYendo, kBuscando };
  static constexpr uint64_t kIgnorados = Estimulos(Asomado);
  static constexpr auto kEstados = Estados({
      {kEncarandose, {Mirada::Reposa, PorRegistrar, kIgnorados, kQuieto}},
      {kDisparando, {Mirada::Reposa, PorRegistrar, kIgnorados}},
      {kEnfundando, {Mirada::Barre, PorRegistrar, kIgnorados}},
      {kYendo, {Mirada::Barre, PorRegistrar, kIgnorados}},
      {kBuscando, {Mirada::Reposa, PorRegistrar, kIgnorados}},
  });

 public:
  explicit Examinar(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    soldado.PonIcono(IconoExpresion::Sorpresa, kTicksHallazgo);
    SeEncara();
  }

  void Actualiza() override {
    if (soldado.ArmaOcupada()) return;
    const Estimulo estimulo = sentidos.TomaEstimulo().value_or(Estimulo{});
    if (estimulo.EsDe(Estimulos(Intruso, PorRegistrar)) && soldado.Reacciona(estimulo)) return;
    if (estado == kEncarandose && !MiradaQuieta()) return;
    if (estimulo.tipo == VehiculoTomado) return LoVe(estimulo.blanco);
    switch (estado) {
      case kDisparando:
        if (!blanco.EnJuego()) return Fin();
        [[fallthrough]];
      case kEncarandose:
        if (!soldado.PuedeDejarSuSitio()) return Busca();
        soldado.PonIcono(IconoExpresion::Interrogacion);
        Entra(disparador.EnfundarSiDesenfundado() ? kEnfundando : kYendo);
        if (estado == kYendo) movimiento.IrAPosYMirar(blanco.lugar, kALaCarrera);
        break;
      case kEnfundando:
        Entra(kYendo);
        movimiento.IrAPos(blanco.lugar, kALaCarrera);
        break;
      case kYendo:
        if (movimiento.HaTerminado()) Busca();
        break;
      case kBuscando:
        if (MiradaQuieta()) Fin();
        break;
    }
  }

 private:
  void SeEncara() {
    movimiento.Parar();
    Entra(kEncarandose);
    MiraAlBicho(CONO_LARGO);
  }

  void LoVe(const Blanco& visto) {
    if (visto.bicho != blanco.bicho) return soldado.Empezar(IdActividad::Examinar, visto);
    blanco = visto;
    if (estado > kDisparando) {
      soldado.QuitaIcono();
      return SeEncara();
    }
    if (!blanco.EnJuego()) return Busca();
    if (!disparador.TieneMunicion()) return soldado.Empezar(IdActividad::GritarAviso, blanco);
    Entra(kDisparando);
    if (!disparador.DesenfundarSiHaceFalta()) disparador.DispararACriatura(*blanco.bicho);
  }

  void Busca() {
    soldado.QuitaIcono();
    Entra(kBuscando);
    vigilador.Escanear();
  }
};

// He rummages in it, and then looks out from its nearest corner and from the next but one.
class BuscarEnObjeto final : public Actividad {
  enum { kYendo, kBuscando, kAEsquina, kPasandoEsquina, kGirandose, kMirando };
  static constexpr Disposicion kRodeando{Mirada::Reposa};
  static constexpr auto kEstados = Estados({
      {kYendo, {Mirada::Barre}},
      {kBuscando, {Mirada::Reposa, Ninguno, 0, kQuieto}},
      {kAEsquina, kRodeando},
      {kPasandoEsquina, kRodeando},
      {kGirandose, kRodeando},
      {kMirando, kRodeando},
  });

 public:
  explicit BuscarEnObjeto(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    if (!blanco.bicho) return Fin();
    if (!soldado.PuedeDejarSuSitio()) return soldado.SeNiega(Estimulos(PorRegistrar), nullptr);
    sentidos.MarcaNotado(*blanco.bicho);
    Entra(kYendo);
    movimiento.IrAPuntoManejo(*blanco.bicho, ModoAproximacion::General, kALaCarrera);
  }

  void Actualiza() override {
    constexpr int32_t kTicksMirando = 40;
    const Estimulo estimulo = sentidos.TomaEstimulo().value_or(Estimulo{});
    if (estimulo.EsDe(Estimulos(Pandilla, Intruso, Asomado))) return soldado.AtacarA(estimulo.blanco);
    if (estimulo.tipo == VehiculoTomado) return soldado.Empezar(IdActividad::Examinar, estimulo.blanco);
    if (estado == kBuscando) {
      if (AnimacionAcabada()) EmpiezaRodeo();
    } else if (estado == kMirando) {
      if (SeAgota()) {
        if (std::exchange(ultimaEsquina, true))
          Fin();
        else
          VeAEsquina(kPasandoEsquina, esquina + 1);
      }
    } else if (HaFallado()) {
      Fin();
    } else if (!HaLlegado()) {
      return;
    } else if (estado == kYendo) {
      Entra(kBuscando);
      soldado.LanzarAnimacion(ANIM_BUSCAR);
    } else if (estado == kPasandoEsquina) {
      VeAEsquina(kAEsquina, esquina + 1);
    } else if (estado == kAEsquina) {
      Entra(kGirandose);
      movimiento.Girar(rumbo);
    } else {
      Entra(kMirando);
      cuenta = kTicksMirando;
    }
  }

  void Serializa(FlujoMemoria& flujo) override {
    Actividad::Serializa(flujo);
    flujo.Campos(esquina, ultimaEsquina, rumbo);
  }

 private:
  std::span<const Punto2> Contorno() const {
    const Bicho* objeto = blanco.bicho;
    if (!objeto || !objeto->forma || objeto->forma->Tipo() != TipoForma::Poligono) return {};
    return static_cast<const FormaPoligono&>(*objeto->forma)
        .EnMundo({objeto->GetPosicion(), objeto->GetAngulo()});
  }

  void EmpiezaRodeo() {
    soldado.PararAnimacion();
    const std::span<const Punto2> contorno = Contorno();
    const auto cercana = std::ranges::min_element(
        contorno, {}, [this](Punto2 p) { return LongitudCuadrada(p - EnPlanta(dueno.GetPosicion())); });
    VeAEsquina(kAEsquina, static_cast<uint32_t>(cercana - contorno.begin()));
  }

  // Diagonally out from it, as far as he gets in a straight line.
  void VeAEsquina(int32_t nuevo, uint32_t cual) {
    constexpr float kApartado = 30;
    constexpr Angulo kHaciaFuera = mates::DeGrados(225);
    const std::span<const Punto2> contorno = Contorno();
    if (contorno.empty() || !dueno.GetSector()) return Fin();
    esquina = cual % static_cast<uint32_t>(contorno.size());
    const Punto2 punta = contorno[esquina], previa = contorno[(esquina ? esquina : contorno.size()) - 1];
    const Punto2 paso =
        geometria::PuntoADistancia(punta, kApartado, geometria::Rumbo(previa - punta) + kHaciaFuera) -
        EnPlanta(dueno.GetPosicion());
    rumbo = geometria::Rumbo(punta - EnPlanta(blanco.bicho->GetPosicion()));
    Entra(nuevo);
    movimiento.IrAPos(LugarHacia(dueno.GetLugar(), geometria::Rumbo(paso), Longitud(paso)), kALaCarrera);
  }

  uint32_t esquina = 0;
  bool ultimaEsquina = false;
  Angulo rumbo = 0;
};

// Only one that has swallowed somebody is cause for alarm.
class InspeccionarFoso final : public Actividad {
  enum { kYendo, kBuscando, kMirandoDentro, kGritando };
  static constexpr Disposicion kAbsorto{Mirada::Sigue, Foso};
  static constexpr auto kEstados = Estados({
      {kYendo, kAbsorto},
      {kBuscando, {Mirada::Sigue}},
      {kMirandoDentro, kAbsorto},
      {kGritando, kAbsorto},
  });

 public:
  explicit InspeccionarFoso(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    if (!blanco.bicho) return Fin();
    movimiento.Parar();
    if (!soldado.PuedeDejarSuSitio()) return SeNiega(Estimulos(Foso));
    soldado.ReservarObjeto(blanco.bicho);
    Entra(kYendo);
    movimiento.IrAPuntoManejo(*blanco.bicho, ModoAproximacion::General, kALaCarrera);
  }

  void Actualiza() override {
    constexpr int32_t kTicksSinPoderLlegar = 1000;
    if (Interrumpida()) return;
    if (!blanco.bicho) return Fin();
    switch (estado) {
      case kYendo:
        if (HaFallado()) {
          sentidos.IgnorarEstimulos(Estimulos(Foso), kTicksSinPoderLlegar);
          return Fin();
        }
        if (!HaLlegado()) break;
        blanco.bicho->Mensaje(CodigoMensaje::FOSO_QUIETO);
        if (!ConVictima()) return Busca();
        Entra(kMirandoDentro);
        soldado.LanzarAnimacion(ANIM_MIRAR_MUERTO);
        break;
      case kMirandoDentro:
        if (AnimacionAcabada()) Busca();
        break;
      case kBuscando:
        if (!MiradaQuieta()) break;
        if (vigilador.HaFallado() || !ConVictima()) return Fin();
        soldado.QuitaIcono();
        vigilador.ReposoSinCentrar();
        Entra(kGritando);
        soldado.LanzarAnimacion(ANIM_GRITAR_ALARMA);
        if (!soldado.GetAnimacion().TieneEvento()) soldado.DarAlarma();
        break;
      case kGritando:
        if (AnimacionAcabada()) return Fin();
        if (soldado.GetAnimacion().EsFrameEvento()) soldado.DarAlarma();
        break;
    }
  }

 private:
  bool ConVictima() const {
    const DatosFoso* foso = blanco.bicho->Datos<DatosFoso>();
    return foso && foso->conVictima;
  }

  void Busca() {
    soldado.PararAnimacion();
    Entra(kBuscando);
    vigilador.Escanear();
    soldado.PonIcono(IconoExpresion::Sorpresa, kTicksHallazgo);
  }
};

// He walks past the decoy, stares, and comes back to search. The third time he gives it a kick as well.
class Patear final : public Actividad {
  enum { kEncarandose, kPasando, kMirando, kVolviendo, kBuscando, kPateando };
  static constexpr Disposicion kAnda{Mirada::Reposa, Senuelo}, kPara{Mirada::Reposa, Senuelo, 0, kQuieto};
  static constexpr auto kEstados = Estados({
      {kEncarandose, kPara},
      {kPasando, {Mirada::Barre, Senuelo}},
      {kMirando, kPara},
      {kVolviendo, kAnda},
      {kBuscando, kAnda},
      {kPateando, kPara},
  });

 public:
  explicit Patear(ComporAlemanScript& s) : Actividad(s, kEstados) {}

  void Empieza() override {
    if (!blanco.bicho) return Fin();
    soldado.ReservarObjeto(blanco.bicho);
    if (sentidos.senuelos.veces == 0) soldado.Habla(ComporAlemanScript::Voz::Senuelo, 0.75f);
    sentidos.senuelos.Anota(blanco.lugar);
    soldado.PonIcono(IconoExpresion::Sorpresa, kTicksHallazgo);
    movimiento.Parar();
    Entra(kEncarandose);
    if (!Encara(dueno, blanco.lugar.punto)) MiraAlLugar();
  }

  void Actualiza() override {
    constexpr float kDetras = 20;
    if (Interrumpida()) return;
    if (!blanco.bicho || blanco.bicho->GetPortador()) return Fin();
    if ((estado == kPasando || estado == kVolviendo) && HaFallado()) return Fin();
    switch (estado) {
      case kEncarandose:
        if (!MiradaQuieta()) break;
        if (!soldado.PuedeDejarSuSitio()) return SeNiega(Estimulos(Senuelo));
        blanco.Refresca();
        Entra(kPasando);
        movimiento.IrAPos(LugarMasAlla(dueno, blanco.lugar, kDetras), kAlPaso);
        break;
      case kPasando:
        if (!HaLlegado()) break;
        Entra(kMirando);
        cuenta = soldado.Parametro("TIEMPO_SENUELO");
        dueno.ActivaCacheAnimacion();
        break;
      case kMirando:
        if (!SeAgota()) break;
        dueno.QuitaCacheAnimacion();
        blanco.Refresca();
        Entra(kVolviendo);
        movimiento.IrAPos(blanco.lugar, kAlPaso);
        break;
      case kVolviendo:
        if (!HaLlegado()) break;
        Entra(kBuscando);
        soldado.LanzarAnimacion(ANIM_BUSCAR);
        soldado.PonIcono(IconoExpresion::Interrogacion);
        break;
      case kBuscando:
        if (AnimacionAcabada()) TomaImpulso();
        break;
      case kPateando:
        if (AnimacionAcabada()) return Fin();
        if (soldado.GetAnimacion().EsFrameEvento()) blanco.bicho->Mensaje(CodigoMensaje::IMPACTO);
        break;
    }
  }

 private:
  void TomaImpulso() {
    constexpr float kAlcancePatada = 10;
    if (!sentidos.senuelos.Harto() || !MasCercaQue(dueno, blanco.bicho->GetLugar(), kAlcancePatada))
      return Fin();
    soldado.PararAnimacion();
    Entra(kPateando);
    soldado.PonIcono(IconoExpresion::Admiracion);
    soldado.LanzarAnimacion(ANIM_PATADA);
    if (!soldado.GetAnimacion().TieneEvento()) blanco.bicho->Mensaje(CodigoMensaje::IMPACTO);
  }
};

}  // namespace

ACTIVIDAD(Examinar, Examinar)
ACTIVIDAD(BuscarEnObjeto, BuscarEnObjeto)
ACTIVIDAD(InspeccionarFoso, InspeccionarFoso)
ACTIVIDAD(Patear, Patear)
