#include "Mundo/Caminos/Planificador.h"

#include <algorithm>

#include "Base/utils/Distancia.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Caminos/BusquedaRuta.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Caminos/ConstructorCamino.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/RecorridoSegmento.h"

namespace {

bool PuedeEmprender(EstadoFisico estado) {
  using enum EstadoFisico;
  constexpr EstadoFisico kLibres[] = {Andando,         Nadando,           Buceando,        Agachado,
                                      Encorvado,       PegadoPared,       Arrodillado,     Tumbado,
                                      AndandoDeLado,   ParapetadoLateral, ParapetadoAbajo, LlevandoAlgo,
                                      ApostadoEsquina, ParapetadoAlto};
  return std::ranges::find(kLibres, estado) != std::end(kLibres);
}

bool EsValida(const PeticionRuta& p) {
  return p.inicio.sector && p.fin.sector && p.fin.sector->Es(Sector::kTransitable) &&
         GetFilaMovilidad(p.movilidad);
}

CacheBuscador::Entrada EntradaDeCache(const PeticionRuta& p) {
  return {p.inicio.sector, p.fin.sector, ClaveParticion(p.inicio), ClaveParticion(p.fin), p.movilidad,
          p.flags,         p.requisitos};
}

bool UsaCache(const Bicho& bicho) { return bicho.GetBando() == Bando::Aliado; }

bool YaFallo(const Bicho& bicho, const PeticionRuta& p) {
  return UsaCache(bicho) && mundo->Caminos().cache.Contiene(EntradaDeCache(p));
}

PasoRecto AndaRecto(Bicho& bicho, const PeticionRuta& p) {
  const FilaMovilidad& fila = *GetFilaMovilidad(p.movilidad);
  const auto filtro = [&p](const Sector& sector) {
    return !sector.Es(Sector::kAutotransferPeatones) &&
           SectorValidoParaMovilidad(p.movilidad, &sector, &p.requisitos, false, AdmiteFueraMapa(p));
  };
  return Escenario::PasoRectoPosibleEsquivando(p.inicio.punto, p.fin.punto, p.inicio.sector,
                                               {fila.escalonMaximo, fila.bajadaMaxima}, filtro, &bicho);
}

// A doorway may be several sectors wide: whichever of them the line meets first will do.
std::optional<PosicionMundo> UmbralEquivalente(const PeticionRuta& p, const PasoRecto& paso) {
  Sector* umbral = paso.borde && !paso.obstaculo.EsValido() ? paso.borde->vecino : nullptr;
  if (!umbral || !mundo->Caminos().autotransfers.LlevanAlMismoSitio(*umbral, *p.fin.sector))
    return std::nullopt;
  const FilaMovilidad& fila = *GetFilaMovilidad(p.movilidad);
  const float escalon = paso.borde->escalon;
  const bool salvable = paso.borde->opciones & BordeSector::kBajada
                            ? (p.flags & FL_USA_SALTO_DE_ACANTILADOS) || escalon < fila.bajadaMaxima
                            : escalon < fila.escalonMaximo;
  if (!salvable) return std::nullopt;
  Punto2 punto = EnPlanta(paso.cruce);
  umbral->AcercaPuntoAlCentro(punto);
  return PosicionMundo{umbral->EnSuelo(punto), umbral};
}

bool EsFirme(const Sector& s) { return s.suelo == TipoSuelo::Tierra || s.suelo == TipoSuelo::Orilla; }

// What a straight walk lets pass and a route doesn't.
bool RectaAdmisible(const PeticionRuta& p, const Vector3& fin, bool sinCambiarDeMedio) {
  constexpr float kHolguraVertical = 35;
  if ((p.flags & FL_USA_MODO_3D) &&
      !Escenario::RectaSinSubidas(p.inicio.punto, fin, p.inicio.sector, kHolguraVertical))
    return false;
  RecorridoSegmento recorrido;
  recorrido.Inicia3D(p.inicio.punto, fin, p.inicio.sector);
  while (recorrido.Avanza()) {
    const Sector &antes = *recorrido.Anterior(), &ahora = *recorrido.Actual();
    if (!ahora.Es(Sector::kTransitable) || ahora.Es(Sector::kEvitado)) return false;
    const bool cambiaDeMedio = (antes.suelo == TipoSuelo::Agua && EsFirme(ahora)) ||
                               (ahora.suelo == TipoSuelo::Agua && EsFirme(antes));
    if (sinCambiarDeMedio && cambiaDeMedio) return false;
  }
  return true;
}

bool EscribeDirecto(const PosicionMundo& inicio, const PosicionMundo& fin, Trayecto& trayecto) {
  trayecto.inicio = inicio;
  trayecto.fin = fin;
  return trayecto.directo = true;
}

// As the search does it: off a quay he jumps, and from a shore he wades in.
bool SaltaAlAgua(const PeticionRuta& p, const BordeSector& borde) {
  return (p.flags & FL_USA_SALTO_DE_ACANTILADOS_A_AGUA) && !(borde.opciones & BordeSector::kNoSaltable) &&
         (borde.opciones & BordeSector::kBajada || borde.escalon <= 0.1f);
}

// Straight from land into the water: by steps, since it has to be known where he goes in.
bool PlanificaEntradaAlAgua(const PeticionRuta& p, const PosicionMundo& fin, Trayecto& trayecto) {
  RecorridoSegmento recorrido;
  recorrido.Inicia3D(p.inicio.punto, fin.punto, p.inicio.sector);
  PasoTrayecto paso{.sector = p.inicio.sector};
  bool puede = true;
  while (puede && recorrido.Avanza()) {
    const BordeSector& borde = *recorrido.Borde();
    const Sector &antes = *recorrido.Anterior(), &ahora = *recorrido.Actual();
    paso.salida = borde.Numero();
    paso.pieza = PiezaBordeCruzada(borde, EnPlanta(recorrido.Inicio()), EnPlanta(recorrido.Direccion()));
    trayecto.pasos.push_back(paso);
    if (ahora.EsAgua() && antes.suelo == TipoSuelo::Tierra) {
      puede = SaltaAlAgua(p, borde);
      paso.tipo = TipoPaso::Bajada;
      paso.objeto = paso.salida;
      trayecto.pasos.push_back(paso);
    }
    puede &= !antes.EsAgua() || ahora.EsAgua();
    paso = {.sector = recorrido.Actual()};
  }
  if (!puede) {
    trayecto.Vacia();
    return false;
  }
  trayecto.pasos.push_back(paso);
  trayecto.inicio = p.inicio;
  trayecto.fin = fin;
  trayecto.coste = Distancia(p.inicio.punto, fin.punto);
  return true;
}

bool PlanificaDirecto(Bicho& bicho, const PeticionRuta& p, Trayecto& trayecto) {
  if (p.inicio.sector->escenario != p.fin.sector->escenario) return false;
  const PasoRecto paso = AndaRecto(bicho, p);
  const auto fin = paso ? p.fin : UmbralEquivalente(p, paso);
  if (!fin || !RectaAdmisible(p, fin->punto, false)) return false;
  return GetFilaMovilidad(p.movilidad)->Es(FilaMovilidad::kAnfibio) && !RectaAdmisible(p, fin->punto, true)
             ? PlanificaEntradaAlAgua(p, *fin, trayecto)
             : EscribeDirecto(p.inicio, *fin, trayecto);
}

}  // namespace

bool PlanificarRuta(Bicho& bicho, const PeticionRuta& p, Trayecto& trayecto) {
  trayecto.Vacia();
  if ((p.filtraEstado && !PuedeEmprender(bicho.estadoFisico)) || !EsValida(p) || YaFallo(bicho, p))
    return false;
  if (PlanificaDirecto(bicho, p, trayecto) || BuscaRuta(bicho, p, trayecto)) return true;
  if (p.limiteCoste < 0 && UsaCache(bicho)) mundo->Caminos().cache.Anota(EntradaDeCache(p));
  return false;
}

// Its failures stay out of the cache: that there is no straight way doesn't mean that there is none.
bool PlanificarRutaRecta(Bicho& bicho, const PeticionRuta& p, Trayecto& trayecto) {
  trayecto.Vacia();
  return EsValida(p) && !YaFallo(bicho, p) && bicho.estadoFisico != EstadoFisico::Escalando &&
         p.inicio.sector->escenario == p.fin.sector->escenario && AndaRecto(bicho, p) &&
         RectaAdmisible(p, p.fin.punto, false) && EscribeDirecto(p.inicio, p.fin, trayecto);
}

bool PlanificaRutaBicho(Bicho& bicho, const PosicionMundo& desde, const PosicionMundo& destino,
                        Trayecto& trayecto) {
  constexpr uint32_t kTodosLosMedios = FL_USA_TRANSFERS | FL_USA_ESCALAS | FL_USA_BARRAS |
                                       FL_USA_ENCARAMARSE | FL_USA_VALLAS | FL_USA_VALLAS_ESPECIALES |
                                       FL_USA_PUERTAS_INTERIORES |
                                       FL_USA_BUSQUEDA_ALTERNATIVA_SECTORES_SOLOAGACHADOS |
                                       FL_USA_SALTO_DE_ACANTILADOS | FL_USA_SALTO_DE_ACANTILADOS_A_AGUA;
  trayecto.Vacia();
  // A passenger's route would start at the way out of the cabin, and none has one to tell.
  return !bicho.GetTransporte() &&
         PlanificarRuta(bicho, {desde, destino, Movilidad::AliadoSiguienteObjetivo, kTodosLosMedios},
                        trayecto);
}
