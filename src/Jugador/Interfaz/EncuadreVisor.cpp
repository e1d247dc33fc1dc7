#include "Jugador/Interfaz/EncuadreVisor.h"

#include <algorithm>

#include "Base/utils/Matematica.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Escena/LugarDePaso.h"
#include "Jugador/Herramientas/HerramientasVehiculos.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Mundo/Bicho/Avisos/Seguimiento.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using mates::kMediaVuelta;

float Grados(Angulo a) { return static_cast<float>(static_cast<int32_t>(a) / mates::kUnidadesPorGrado); }

int EscenarioMostrado(const PosicionMundo& p) {
  return gestorEscenarios->IndiceMostrado(p.sector->escenario->indice);
}

const EscenarioGrafico* GraficoDe(const PosicionMundo& p) {
  return gestorEscenarios->GetEscenarioGrafico(EscenarioMostrado(p));
}

bool CamaraVePunto(const PosicionMundo& p, AngulosCamara a) {
  return p.sector->escenario->LineaHaciaCamara(p.punto, a.giro, a.inclinacion, p.sector).libre;
}

AngulosCamara BuscaAngulo(const PosicionMundo& p, AngulosCamara a) {
  return ConCamaraSubjetiva(p) ? BuscaAnguloVisorLista(p, a) : BuscaAnguloVisorPredefinido(p, a);
}

PosicionMundo LugarDeMira(const Bicho& bicho) { return {CamaraVisor::PuntoDeMira(bicho), bicho.GetSector()}; }

// Pictures show whoever leans through an opening on its other side.
PosicionMundo PosicionVisibleDeBicho(const Bicho& bicho) {
  using enum Bicho::Uso;
  if (bicho.personaje && bicho.personaje->transferAsomado)
    for (const Bicho::Uso uso : {AccesoEscala, Escala, Puerta, Ventana})
      if (const Bicho* const objeto = bicho.GetObjetoUsado(uso))
        if (const auto paso = LugarTras(*objeto); paso && !ConCamaraSubjetiva(paso->lugar))
          return paso->lugar;
  for (const Bicho* const otro : {VehiculoDe(bicho), bicho.GetRemolcador(), bicho.GetPortador()})
    if (otro) return LugarDeMira(*otro);
  return LugarDeMira(bicho);
}

// The ground there; without a sector when there is none.
PosicionMundo LugarEn(const Escenario* escenario, const Vector3& punto) {
  const Punto2 p = EnPlanta(punto);
  Sector* const sector = escenario ? escenario->GetSectorEnPuntoSinDoble(p) : nullptr;
  return sector ? PosicionMundo{sector->EnSuelo(p), sector} : PosicionMundo();
}
PosicionMundo LugarEnSuperficie(const PosicionMundo& bajoElAgua) {
  const EscenarioGrafico* const grafico =
      gestorEscenarios->GetEscenarioGrafico(bajoElAgua.sector->escenario->indice);
  return LugarEn(grafico ? mundo->GetEscenario(grafico->destinoSalidaBuceo) : nullptr, bajoElAgua.punto);
}

// Null when he isn't followed, or what is to be seen of him is nowhere.
VentanaVisor* VisorQueSigue(Bicho& bicho, const Bicho& visto) {
  VentanasPartida* const ventanas = partida ? partida->GetVentanas() : nullptr;
  return ventanas && visto.GetSector() && ventanas->Interfaz().EsBichoSeguido(bicho)
             ? ventanas->Visores().Activo()
             : nullptr;
}
VentanaVisor* VisorQueSigue(Bicho& bicho) { return VisorQueSigue(bicho, bicho); }

struct PeticionEncuadre {
  PosicionMundo lugar;
  Angulo giro = 0;                       // that is tried first
  std::optional<Vector3> desde = {};     // the view slides from where this is seen now; else it jumps
  const Bicho* objeto = nullptr;         // whose other side is tried next
  std::optional<Angulo> deCara = {};     // a picture from behind who faces this way isn't tried
  std::optional<Angulo> giroFinal = {};  // to which it turns after sliding, whatever is in the way
};

void EncuadraVisor(CamaraVisor& camara, const PeticionEncuadre& p) {
  AngulosCamara a{p.giro, camara.GetAngulos().inclinacion};
  const auto coloca = [&](const PosicionMundo& donde) {
    CamaraVisor::Lugar lugar = LugarDeCamara(donde, a);
    if (p.desde && CamaraVePunto(donde, a)) return camara.MuestraDeslizando(*p.desde, lugar);
    lugar.zoom.reset();  // it jumps: the scenario's own
    camara.Muestra(lugar);
  };
  if (p.desde && p.giroFinal)
    return camara.MuestraDeslizandoYGira(*p.desde, LugarDeCamara(p.lugar, a), Grados(*p.giroFinal));

  const Angulo desvio = p.deCara.value_or(a.giro) - a.giro;
  const bool vale = desvio == 0 || desvio >= kMediaVuelta || ConCamaraSubjetiva(p.lugar);
  if (vale && CamaraVePunto(p.lugar, a)) return coloca(p.lugar);
  const std::optional<LugarDePaso> paso = p.objeto ? LugarTras(*p.objeto) : std::nullopt;
  if (!paso) {
    a = BuscaAngulo(p.lugar, a);
    return coloca(p.lugar);
  }
  a.giro = paso->giroCamara;
  if (!CamaraVePunto(paso->lugar, a))
    a = BuscaAngulo(ConCamaraSubjetiva(paso->lugar) ? p.lugar : paso->lugar, a);
  coloca(paso->lugar);
}

std::optional<LugarDePaso> LugarTrasLoQueUsa(const Bicho& bicho) {
  return bicho.GetObjetoUsado() ? LugarTras(*bicho.GetObjetoUsado()) : std::nullopt;
}

}  // namespace

CamaraVisor::Lugar LugarDeCamara(const PosicionMundo& p, AngulosCamara a) {
  CamaraVisor::Lugar lugar =
      CamaraVisor::Lugar::Desde(EscenarioMostrado(p), p.punto, Grados(a.giro), Grados(a.inclinacion));
  lugar.zoom = 1;
  return lugar;
}

// --- Angles ---

AngulosCamara BuscaAnguloVisorPredefinido(const PosicionMundo& p, AngulosCamara a) {
  const EscenarioGrafico* const grafico = GraficoDe(p);
  for (int i = grafico && grafico->fondo ? grafico->fondo->NumCamaras() : 0; i-- > 0;)
    if (const CamaraVista* const c = grafico->fondo->GetVista(i);
        c && CamaraVePunto(p, {c->giro, c->inclinacion}))
      return {c->giro, c->inclinacion};
  return a;
}

AngulosCamara BuscaAnguloVisorLista(const PosicionMundo& p, AngulosCamara a) {
  const EscenarioGrafico* const grafico = GraficoDe(p);
  if (!grafico || grafico->camaras.empty()) return a;
  const auto binarios = [](const EscenarioGrafico::Angulos& grados) {
    return AngulosCamara{mates::DeGrados(grados.giro), mates::DeGrados(grados.inclinacion)};
  };
  const auto lado = std::ranges::find_if(
      grafico->camaras, [&p](AngulosCamara cual) { return CamaraVePunto(p, cual); }, binarios);
  return binarios(lado != grafico->camaras.end() ? *lado : grafico->camaras.front());
}

AngulosCamara BuscaAnguloVisorBarrido(const PosicionMundo& p, AngulosCamara a) {
  constexpr Angulo kPaso = mates::DeGrados(20);
  for (Angulo desvio = 0; desvio <= kMediaVuelta; desvio += kPaso)
    for (const Angulo giro : {a.giro + desvio, a.giro - desvio})
      if (CamaraVePunto(p, {giro, a.inclinacion})) return {giro, a.inclinacion};
  return a;
}

// --- Framing ---

const Bicho& LoVistoDe(const Bicho& bicho) {
  const Bicho* const vehiculo = VehiculoDe(bicho);
  return vehiculo ? *vehiculo : bicho;
}

bool SeVeDesdeAqui(const VentanaVisor& visor, const Bicho& bicho) {
  const PosicionMundo p = PosicionVisibleDeBicho(bicho);
  return p.sector && visor.camara.GetEscenario() == EscenarioMostrado(p) &&
         CamaraVePunto(p, visor.camara.GetAngulos());
}

void CentraVisorEnBicho(VentanaVisor& visor, const Bicho& bicho, const Vector3& desvio) {
  PosicionMundo p = PosicionVisibleDeBicho(bicho);
  if (!p.sector) return;
  p.punto = p.punto + desvio;
  CamaraVisor& camara = visor.camara;
  const int escenario = EscenarioMostrado(p);
  if (camara.GetEscenario() == escenario && visor.EsVisible(p.punto) && CamaraVePunto(p, camara.GetAngulos()))
    return camara.VeA(p.punto);
  const bool entra = camara.GetEscenario() != escenario;
  camara.CentraEn(p.punto, escenario);
  if (camara.GetEscenario() != escenario) return;
  const bool seVe = CamaraVePunto(p, camara.GetAngulos());
  if (seVe && !entra) return;
  const SubInterfazBicho* const panel = partida->GetVentanas()->Interfaz().BuscaPanelDeBicho(bicho);
  if (panel && panel->camara.escenario == escenario && CamaraVePunto(p, panel->camara.angulos))
    camara.PonAngulos(panel->camara.angulos);
  else if (!seVe)
    camara.PonAngulos(BuscaAngulo(p, camara.GetAngulos()));
  camara.CentraEn(p.punto);
}

void CentraVisorEnBichoSiSeguido(Bicho& bicho, const Vector3& desvio) {
  if (VentanaVisor* const visor = VisorQueSigue(bicho)) CentraVisorEnBicho(*visor, bicho, desvio);
}

void VisorSigueABicho(Bicho& bicho, const Vector3& desde, Angulo girado) {
  const Bicho& visto = LoVistoDe(bicho);
  if (VentanaVisor* const visor = VisorQueSigue(bicho, visto))
    EncuadraVisor(
        visor->camara,
        {.lugar = visto.GetLugar(), .giro = visor->camara.GetAngulos().giro + girado, .desde = desde});
}

void VisorSigueABichoConObjeto(Bicho& bicho, const Bicho& objeto, bool desdeEl) {
  VentanaVisor* const visor = VisorQueSigue(bicho);
  if (!visor) return;
  partida->GetVentanas()->Interfaz().VistaTrasPuerta();
  const auto* const ventana = objeto.Datos<Transfer>();
  const auto* const puerta = objeto.Datos<DatosPuerta>();
  const Bicho* const otraCara = ventana ? ventana->hermano : puerta ? puerta->puertaAsociada : Ref<Bicho>();
  const Angulo sale = otraCara ? otraCara->GetAngulo()
                               : bicho.GetAngulo() + (objeto.Datos<DatosAccesoEscala>() ? kMediaVuelta : 0);

  PeticionEncuadre p{.lugar = bicho.GetLugar(), .giro = visor->camara.GetAngulos().giro, .objeto = &objeto};
  const bool enElSitio = desdeEl && !ConCamaraSubjetiva(p.lugar);
  if (!enElSitio) p.giro += sale - kMediaVuelta - objeto.GetAngulo();
  const Bicho& ancla = enElSitio ? bicho : objeto;
  if (visor->camara.GetEscenario() == gestorEscenarios->IndiceMostrado(ancla.GetEscenario()) &&
      visor->EsVisible(ancla.GetPosicion()))
    p.desde = ancla.GetPosicion();
  if (puerta) p.giroFinal = puerta->mejorAngulo;
  EncuadraVisor(visor->camara, p);
}

void VisorSigueABichoHaciaBicho(Bicho& bicho, const Bicho& otro) {
  VentanaVisor* const visor = VisorQueSigue(bicho);
  const std::optional<LugarDePaso> paso = visor ? LugarTrasLoQueUsa(bicho) : std::nullopt;
  if (!paso) return;
  PeticionEncuadre p{.lugar = paso->lugar,
                     .giro = visor->camara.GetAngulos().giro + paso->angulo - kMediaVuelta - otro.GetAngulo(),
                     .objeto = &otro};
  if (bicho.GetObjetoUsado(Bicho::Uso::Ventana) || bicho.GetObjetoUsado(Bicho::Uso::Puerta))
    p.deCara = paso->angulo;
  EncuadraVisor(visor->camara, p);
}

void VisorMiraSuperficie(Bicho& buzo) {
  if (VentanaVisor* const visor = VisorQueSigue(buzo))
    if (const PosicionMundo arriba = LugarEnSuperficie(buzo.GetLugar()); arriba.sector)
      visor->camara.CentraEn(arriba.punto, EscenarioMostrado(arriba));
}

bool MiraATraves(VentanaVisor& visor, const InfoPuntoVisor& info) {
  CamaraVisor& camara = visor.camara;
  for (const Bicho* const cosa : {info.bicho.Get(), info.doble.Get()})
    if (const auto paso = cosa ? LugarTras(*cosa) : std::nullopt) {
      const Angulo giro = paso->angulo - cosa->GetAngulo() - kMediaVuelta + camara.GetAngulos().giro;
      return camara.Muestra(
          CamaraVisor::Lugar::Desde(EscenarioMostrado(paso->lugar), paso->lugar.punto, Grados(giro)));
    }
  const Sector* const suelo = info.lugar.sector;
  if (!suelo) return false;
  PosicionMundo destino;
  if (const Autotransfer* const salto = suelo->Es(Sector::kAutotransferPeatones)
                                            ? mundo->Caminos().autotransfers.BuscaPorClave(suelo)
                                            : nullptr)
    destino = salto->destino;
  else if (suelo->suelo == TipoSuelo::Agua)
    destino = LugarEn(mundo->GetEscenario(mundo->EscenarioBuceoDeSector(*suelo)), info.lugar.punto);
  else if (suelo->suelo == TipoSuelo::Submarino)
    destino = LugarEnSuperficie(info.lugar);
  if (destino.sector) camara.CentraEn(destino.punto, EscenarioMostrado(destino));
  return destino.sector != nullptr;
}

void VisorMiraDesde(Bicho& bicho, const Bicho& otro) {
  VentanaVisor* const visor = VisorQueSigue(bicho);
  const std::optional<LugarDePaso> paso = visor ? LugarTrasLoQueUsa(bicho) : std::nullopt;
  if (!paso) return;
  PeticionEncuadre p{.lugar = bicho.GetLugar(), .giro = visor->camara.GetAngulos().giro};
  if (visor->camara.GetEscenario() == EscenarioMostrado(p.lugar)) {
    p.objeto = &otro;
    p.deCara = otro.GetAngulo();
  } else {
    p.giro += otro.GetAngulo() - kMediaVuelta - paso->angulo;
  }
  EncuadraVisor(visor->camara, p);
}
