#include "Mundo/Caminos/ConstructorCamino.h"

#include <algorithm>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Caminos/Embudo.h"
#include "Mundo/Caminos/Pasajes.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/RecorridoSegmento.h"

using namespace caminos;

// The first that reaches to the left of the line.
int32_t PiezaBordeCruzada(const BordeSector& borde, Punto2 desde, Punto2 direccion) {
  const auto cual = std::ranges::find_if(borde.tramos, [&](const TramoBorde& t) {
    return ProductoCruz(direccion, t.inicio.punto - desde) > 0 ||
           ProductoCruz(direccion, t.fin.punto - desde) > 0;
  });
  return cual == borde.tramos.end() ? -1 : static_cast<int32_t>(cual - borde.tramos.begin());
}

namespace {

void ConstruyeCaminoDirecto(const Trayecto& trayecto, const TrazadoCamino& trazado, CaminoPathTool& camino) {
  camino.elementos.push_back({.paso = {.sector = trayecto.inicio.sector}, .punto = trayecto.inicio.punto});
  RecorridoSegmento r;
  r.Inicia3D(trayecto.inicio.punto, trayecto.fin.punto, trayecto.inicio.sector);
  while (r.Avanza()) {
    const int32_t pieza = PiezaBordeCruzada(*r.Borde(), EnPlanta(r.Inicio()), EnPlanta(r.Direccion()));
    camino.elementos.push_back({.paso = {.sector = r.Actual()},
                                .punto = PuntoDePaso({*r.Borde(), pieza}, r.PuntoActual(), trazado),
                                .borde = r.Borde(),
                                .pieza = pieza});
  }
}

// Where a room and its door meet. Whoever slips through without opening it goes almost up to the leaf.
Vector3 PuntoDeTransitoPuertaInterior(Movilidad movilidad, const Sector& sectorPuerta, const Sector& sala) {
  constexpr float kHastaLaHoja = 3;
  const auto puerta = PasajeDePuerta(sectorPuerta, &sala);
  if (!puerta) return sala.centro;
  if (movilidad != Movilidad::Rata) return puerta->entrada.punto;
  const Punto2 lado = EnPlanta(puerta->entrada.punto), paso = EnPlanta(puerta->salida.punto) - lado;
  const Punto2 punto = lado + paso * sala.SalidaRayo(lado, paso).t - mates::Unitario(paso) * kHastaLaHoja;
  return sala.EnSuelo(sala.ContienePunto(punto) && !sala.GetObstaculoEnPunto(punto) ? punto : lado);
}

bool EsEspecial(const PasoTrayecto& paso) { return !paso.EsSuelo() && !paso.EsDesnivel(); }

// Between two steps that no edge joins, or of which one is a closed door: where the second one begins.
Vector3 PuntoDeTransito(Movilidad movilidad, const PasoTrayecto& a, const PasoTrayecto& b) {
  const bool entra = EsEspecial(b);
  const PasoTrayecto &especial = entra ? b : a, &llano = entra ? a : b;
  if (especial.tipo == TipoPaso::PuertaInterior)
    return PuntoDeTransitoPuertaInterior(movilidad, *especial.sector, *llano.sector);
  const auto pasaje = PasajeDePaso(especial);
  return !pasaje ? llano.sector->centro : entra ? pasaje->entrada.punto : pasaje->salida.punto;
}

// Passages dictate their points; each run of sectors between two of them is pulled tight by itself.
void ConstruyeCaminoPorPasos(const Trayecto& trayecto, const TrazadoCamino& trazado, CaminoPathTool& camino) {
  const std::vector<PasoTrayecto>& pasos = trayecto.pasos;
  for (const PasoTrayecto& paso : pasos) camino.elementos.push_back({paso});
  camino.elementos.front().punto = trayecto.inicio.punto;
  for (size_t i = 1; i < pasos.size(); ++i) {
    if (pasos[i].tipo == TipoPaso::Autotransfer)
      camino.elementos[i].punto = pasos[i - 1].sector->centro;
    else if (EsEspecial(pasos[i - 1]) || EsEspecial(pasos[i]))
      camino.elementos[i].punto = PuntoDeTransito(trazado.movilidad, pasos[i - 1], pasos[i]);
  }

  for (size_t desde = 0, hasta; desde < pasos.size(); desde = hasta) {
    hasta = desde + 1;
    if (EsEspecial(pasos[desde])) continue;
    while (hasta < pasos.size() && (pasos[hasta].tipo == TipoPaso::Sector || pasos[hasta].EsDesnivel()))
      ++hasta;
    Vector3 entrada = camino.elementos[desde].punto;
    if (pasos[desde].tipo == TipoPaso::Autotransfer)
      entrada = mundo->Caminos().autotransfers.BuscaPorClave(pasos[desde - 1].sector)->destino.punto;
    AlisaTramo(std::span(camino.elementos).subspan(desde, hasta - desde), EnPlanta(entrada),
               EnPlanta(camino.PuntoTras(hasta - 1)), trazado);
  }
}

// --- Postures ---

// A body's length from one point towards another, or half-way when they are nearer than that.
Vector3 AUnCuerpo(const Bicho& bicho, const Vector3& desde, const Vector3& hacia) {
  const bool cilindro = bicho.forma && bicho.forma->Tipo() == TipoForma::Cilindro;
  const float alcance = cilindro ? bicho.forma->RadioEnvolvente() : 12;
  const Vector3 d = hacia - desde;
  return desde + (DistanciaEnPlanta(desde, hacia) > alcance ? mates::VectorUnitario(d) * alcance : d * 0.5f);
}

void MarcaSalidaDelAgua(ElementoCamino& elemento, const Vector3& desde, const Vector3& punto) {
  const PasoRecto paso = Escenario::PasoRectoPosibleEsquivando(desde, punto, elemento.paso.sector, {0, 0},
                                                               FiltroSueloFirme, nullptr);
  elemento.cambio = CambioPostura::SaleDelAgua;
  elemento.puntoCambio = paso ? punto : paso.parada;
}

void MarcaCambiosDePostura(const Bicho& bicho, CaminoPathTool& camino) {
  bool nada = bicho.estadoFisico == EstadoFisico::Nadando && bicho.GetSector()->EsMojado();
  for (size_t i = 0; i + 1 < camino.elementos.size(); ++i) {
    ElementoCamino &este = camino.elementos[i], &siguiente = camino.elementos[i + 1];
    if (este.paso.tipo == TipoPaso::Bajada && siguiente.paso.sector->EsAgua()) nada = true;
    if (este.paso.tipo != TipoPaso::Sector || siguiente.paso.tipo != TipoPaso::Sector) continue;
    const Sector &antes = *este.paso.sector, &despues = *siguiente.paso.sector;
    const bool desdeOrilla = antes.suelo == TipoSuelo::Orilla;
    if (desdeOrilla && despues.EsAgua()) {
      este.cambio = CambioPostura::SaltaAlAgua;
      este.puntoCambio = siguiente.punto;
      nada = true;
    } else if (nada && desdeOrilla && &antes == bicho.GetSector()) {
      MarcaSalidaDelAgua(este, bicho.GetPosicion(), AUnCuerpo(bicho, bicho.GetPosicion(), siguiente.punto));
      nada = false;
    } else if (nada && antes.EsAgua() && despues.suelo == TipoSuelo::Orilla) {
      Punto2 enOrilla = EnPlanta(siguiente.punto);
      despues.AcercaPuntoAlCentro(enOrilla);
      MarcaSalidaDelAgua(siguiente, despues.EnSuelo(enOrilla),
                         AUnCuerpo(bicho, siguiente.punto, camino.PuntoTras(i + 1)));
      nada = false;
    }
    if (!antes.Es(Sector::kSoloAgachado) && despues.Es(Sector::kSoloAgachado)) {
      este.cambio = CambioPostura::SeAgacha;
      este.puntoCambio = AUnCuerpo(bicho, siguiente.punto, este.punto);
      nada = false;
    }
  }
}

}  // namespace

void ConstruyeCaminoPathTool(const Bicho& bicho, const Trayecto& trayecto, const TrazadoCamino& trazado,
                             CaminoPathTool& camino) {
  camino.Vacia();
  camino.fin = trayecto.fin;
  (trayecto.directo ? ConstruyeCaminoDirecto : ConstruyeCaminoPorPasos)(trayecto, trazado, camino);
  MarcaCambiosDePostura(bicho, camino);
}
