#include "Mision/Intendencia/ModoMision.h"

#include <array>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Guiones/MensajesScript.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mision/Intendencia/ModoCarreraLancha.h"
#include "Mision/Intendencia/ModoHuidaYAniquilacion.h"
#include "Mision/Intendencia/ModoVersus.h"
#include "Mision/Intendencia/ModosHuida.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Avisos/Pantalla.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/NombresEvento.h"
#include "Mundo/Bicho/Registro.h"
#include "Mundo/Mundo.h"

namespace {

// Each of three papers fires its event when it is first picked up.
class ModoDocumentos final : public ModoMision {
  static constexpr std::array<std::string_view, 3> kTokens{"DOC_CODEBOOK", "DOC_MAP", "DOC_REF"};
  static constexpr std::array kEventos{kEventoLibroCodigos, kEventoMapa, kEventoReferencias};

  void AlObjetoCogido(const Bicho& objeto) override {
    const int32_t i = objeto.tipo == TipoBicho::DOCS_TORREON ? IndiceSinCaja(kTokens, objeto.token) : -1;
    if (i >= 0 && !std::exchange(cogidos[i], true)) LanzaEvento(kEventos[i]);
  }
  void Serializa(FlujoMemoria& flujo) override {
    for (bool& cogido : cogidos) flujo.Campo(cogido);
  }

  std::array<bool, 3> cogidos{};
};

// The submarine is a part of the background, and puts to sea by a change of the picture.
class ModoSubmarino final : public ModoMision {
  void AlEvento(EventoMision evento) override {
    if (evento != kEventoSubmarinoZarpa) return;
    const GestorEscenarios& graficos = mundo->Graficos();
    if (EscenarioGrafico* muelle = graficos.GetEscenarioGrafico(graficos.IndiceEscenario("SBC00"))) {
      muelle->CambiaImagen(0);
      muelle->PonDestrozo(muelle->IndiceElemento("VOL_SUB"), true);
    }
    for (const char* token : {"AMETRALLADORA_SUB_PROA", "AMETRALLADORA_SUB_POPA"})
      if (Bicho* ametralladora = mundo->BuscaBichoPorToken(token)) ametralladora->SetVisible(false);
    if (configuracion) LanzaSonidoStream("Chumi_SB.wav", configuracion->volEfectosJuego);
    LanzaEvento(kEventoSubmarinoFuera);
    AvisaPantalla("SUBMARINO_ZARPANDO");
  }
};

class ModoFinPorEvento final : public ModoMision {
  void AlEvento(EventoMision evento) override {
    if (evento == kEventoFracaso) mundo->Reglas().finMision.PideFin(Desenlace::Fracasada);
  }
};

// Soldiers whom no group leads become one when the invasion begins.
class ModoInvasion final : public ModoMision {
  static constexpr std::string_view kSueltos = "INVASION_BICHOS_SUELTOS";

  bool TraeSoldadosA(std::string_view grupo) const override { return IgualSinCaja(grupo, kSueltos); }
  bool Lee(const ElementoNotacion& local) override {
    const ElementoNotacion* depuracion = local.GetHijo("DEPURACION");
    conEvento = depuracion && depuracion->GetBool("ACTIVAR_INVASION_CON_EVU2");
    return true;
  }
  void Serializa(FlujoMemoria& flujo) override { flujo.Campos(pedida, lanzada); }
  void AlEvento(EventoMision evento) override {
    pedida |= evento == kEventoInvasion || (conEvento && evento == kEventoPrueba2);
  }
  void Actualiza() override {
    if (!pedida || std::exchange(lanzada, true)) return;
    ListaGruposScript& grupos = mundo->Grupos();
    for (Bicho* bicho : mundo->Bichos())
      if (bicho->tipo == TipoBicho::SOLDADO && !(bicho->estado & Bicho::kFueraDeJuego) &&
          !grupos.GrupoDeMiembro(bicho))
        grupos.CambiaDeGrupo(*bicho, kSueltos);
    LanzaEvento(kEventoInvasionLanzada);
    mundo->Reglas().puntuacion.CierraCuenta();
  }

  bool conEvento = false;  // for whoever tries the mission out
  bool pedida = false, lanzada = false;
};

// Pilots run to the nearer one of two rows of fighters, and report when they are there. All is over once none
// is on his way any more, whether he has got there or not.
class ModoCazas final : public ModoMision {
  static constexpr std::string_view kIzquierda = "GRUPO_JAPOS_IZQ_ZERO0", kDerecha = "GRUPO_JAPOS_DER_ZERO0";

  bool TraeSoldadosA(std::string_view grupo) const override {
    return IgualSinCaja(grupo, kIzquierda) || IgualSinCaja(grupo, kDerecha);
  }
  void Serializa(FlujoMemoria& flujo) override {
    constexpr int32_t kMaxPilotos = 10000;
    auto cuantos = static_cast<int32_t>(enCamino.size());
    flujo.Campo(cuantos);
    enCamino.resize(static_cast<size_t>(std::clamp(cuantos, 0, kMaxPilotos)));
    for (Nombre32& piloto : enCamino)
      if (flujo.Desde(7)) flujo.Nombre(piloto);  // before that they had no names here
  }
  void AlEvento(EventoMision evento) override {
    if (evento == kEventoPilotosSalen) {
      Reparte();
      LanzaEvento(enCamino.empty() ? kEventoSinPilotos : kEventoPilotosEnCamino);
    } else if (evento == kEventoPilotoLlega) {
      // A rule may speak for any of them.
      const auto quien = std::ranges::find_if(enCamino, Avisa);
      if (!enCamino.empty()) enCamino.erase(quien == enCamino.end() ? enCamino.begin() : quien);
      if (enCamino.empty()) LanzaEvento(kEventoSinPilotos);
    }
  }
  void Actualiza() override {
    if (std::erase_if(enCamino, HaCaido) && enCamino.empty()) LanzaEvento(kEventoSinPilotos);
  }
  void Reparte() {
    const ZonasMapa& zonas = mundo->Reglas().zonas;
    const int izquierda = zonas.IndicePorNombre("ZONA_ZERO0_IZQ"),
              derecha = zonas.IndicePorNombre("ZONA_ZERO0_DER");
    for (Bicho* bicho : mundo->Bichos()) {
      if (bicho->tipo != TipoBicho::SOLDADO || (bicho->estado & Bicho::kFueraDeJuego)) continue;
      const bool deIzquierda = zonas.BichoEnZona(bicho, izquierda);
      if (!deIzquierda && !zonas.BichoEnZona(bicho, derecha)) continue;
      mundo->Grupos().CambiaDeGrupo(*bicho, deIzquierda ? kIzquierda : kDerecha);
      enCamino.push_back(bicho->token);
    }
  }
  static bool Avisa(const Nombre32& piloto) {
    Bicho* const bicho = mundo->BuscaBichoPorToken(piloto);
    ConsultaEstadoScript consulta;
    if (bicho) bicho->Mensaje(CodigoMensaje::ESTADO_SCRIPT, consulta);
    return consulta.estado && consulta.estado->eventoLanzado == kEventoPilotoLlega;
  }
  static bool HaCaido(const Nombre32& piloto) {
    if (piloto.Vacio()) return false;
    const Bicho* const bicho = mundo->BuscaBichoPorToken(piloto);
    return !bicho || (bicho->estado & Bicho::kFueraDeJuego) || EstaAmordazado(*bicho);
  }

  std::vector<Nombre32> enCamino;
};

constexpr auto kModos = std::to_array<FilaRegistro<ModoMision>>({
    {"NINGUNA", clase<ModoMision>},
    {"BU", clase<ModoInvasion>},
    {"CZ", clase<ModoDocumentos>},
    {"HL", clase<ModoAvionetaHielo>},
    {"IS", clase<ModoHuidaHidroavion>},
    {"KW", clase<ModoMision>},
    {"PA", clase<ModoMision>},
    {"PT", clase<ModoMision>},
    {"RY", clase<ModoHuidaYAniquilacion>},
    {"SB", clase<ModoSubmarino>},
    {"SB_NOCTURNA", clase<ModoMision>},
    {"SH", clase<ModoCazas>},
    {"ECL", clase<ModoCarreraLancha>},
    {"TU02", clase<ModoFinPorEvento>},
    {"VERSUS", clase<ModoVersus>},
});

}  // namespace

std::unique_ptr<ModoMision> CreaModoMision(std::string_view codigo) {
  return kModos[std::max(IndiceSinCaja(kModos, codigo, &FilaRegistro<ModoMision>::nombre), 0)].crea();
}
