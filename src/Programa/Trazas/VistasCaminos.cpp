// The developers' views of the ways through the world: routes, rails, and the map along which invaders roam.
#include <algorithm>
#include <string>
#include <utility>

#include "Cosas/Railes/MotorRailes.h"
#include "Cosas/Railes/RedRailes.h"
#include "Cosas/Railes/SeguidorRuta.h"
#include "Cuerpo/Motores/PathTool.h"
#include "Gente/Acciones/AccionesAcrobacias.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Caminos/CaminoPathTool.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Programa/Trazas/PincelTraza.h"
#include "Programa/Trazas/VistasTraza.h"

using namespace color;

namespace {

// The edge's line on the ground between two of its parameters.
void PintaCurva(const PincelTraza& p, const AristaRail& arista, int muestras, float desde = 0,
                float hasta = 1) {
  std::optional<Vector3> anterior;
  for (int i = 0; i <= muestras; ++i) {
    const float t = desde + (hasta - desde) * static_cast<float>(i) / static_cast<float>(muestras);
    const auto pose = arista.PoseEnParametro(t, true);
    if (pose && anterior) p.Segmento(*anterior, pose->lugar.punto, kBlanco);
    if (pose) anterior = pose->lugar.punto;
  }
}

void PintaArista(const PincelTraza& p, const AristaRail& arista) {
  constexpr int kMuestras = 64;
  const Vector3 &a = arista.nodos[0]->posicion, &b = arista.nodos[1]->posicion;
  if (!p.Cabe((a + b) * 0.5f, arista.longitud)) return;
  for (const NodoRail* nodo : arista.nodos) {
    p.CirculoEnImagen(p.camara.proyeccion.Proyecta(nodo->posicion), 4, kRojo);
    p.Texto(nodo->posicion, kBlanco, std::to_string(nodo->id), {6, 0});
  }
  PintaCurva(p, arista, kMuestras);
  const auto medio = arista.PoseEnParametro(0.5f, true);
  if (!medio) return;
  p.Texto(medio->lugar.punto, kRojo, std::to_string(arista.id));
  if (arista.maniobras)
    p.Texto(medio->lugar.punto, kVerde, "Maniobra:" + std::to_string(arista.grupo), {0, 15});
}

// Along the rails to where the vehicle is being taken.
void PintaRuta(const PincelTraza& p, const SeguidorRuta& seguidor) {
  constexpr int kMuestras = 16;
  const RutaRail& ruta = seguidor.GetRuta();
  const MotorRailes* const motor = MotorRailesDe(seguidor.GetVehiculo());
  float desde = motor ? motor->GetPosicionRail().t : 0;
  for (size_t i = 0; i < ruta.tramos.size(); ++i) {
    const AristaRail& arista = *ruta.tramos[i].arista;
    if (i > 0)
      desde = arista.nodos[0] == ruta.tramos[i - 1].arista->nodos[ruta.tramos[i - 1].salePorNodo1] ? 0 : 1;
    const float hasta = i + 1 == ruta.tramos.size() ? ruta.fin : ruta.tramos[i].salePorNodo1 ? 1 : 0;
    if (arista.nodos[0]->escenario == p.escenario.indice) PintaCurva(p, arista, kMuestras, desde, hasta);
  }
}

// Over the facades, from where he hangs.
void PintaEscalada(const PincelTraza& p, const Bicho& bicho) {
  const auto* const compor = UsuarioDe(bicho);
  const auto* const trepa =
      compor ? dynamic_cast<const AUTreparPared*>(compor->BuscaAccion(IdAccion::TreparPared)) : nullptr;
  if (!trepa || trepa->GetCamino().GetEstado() != EstadoMotor::EnMarcha || !p.Muestra(bicho)) return;
  Vector3 anterior = bicho.GetPosicion();
  p.Cruz(anterior, kVerde);
  for (const Vector3& punto : trepa->GetCamino().PuntosPorDelante()) {
    p.Segmento(std::exchange(anterior, punto), punto, kBlanco);
    p.Cruz(punto, kVerde);
  }
}

// Where an edge ends in the scenario that is shown: at its node, or else at the door or window that leads
// there.
std::optional<Vector3> ExtremoVisible(const PincelTraza& p, const AristaInvasion& arista,
                                      const NodoInvasion& nodo) {
  const auto aqui = [&](const PosicionMundo& lugar) {
    return lugar.sector && lugar.sector->escenario == &p.escenario;
  };
  if (aqui(nodo.lugar)) return nodo.lugar.punto;
  const Transfer* const ventana = GetTransferDeBicho(arista.bicho);
  for (const Bicho* paso : {static_cast<const Bicho*>(arista.bicho),
                            ventana ? static_cast<const Bicho*>(ventana->hermano) : nullptr})
    if (paso && paso->GetEscenario() == p.escenario.indice) return paso->GetPosicion();
  return std::nullopt;
}

std::string TextoExtremo(const Sector* s, int particion) {
  char texto[48];
  std::snprintf(texto, sizeof texto, "%06d/%03d/%01d", s ? s->numero : -1, s ? s->escenario->indice : -1,
                particion);
  return texto;
}

}  // namespace

void vistas::Rutas(const PincelTraza& p) {
  CadaCaminoEnMarcha([&](const Bicho& bicho, const CaminoPathTool& camino) {
    if (!(bicho.categorias & EJEC) || camino.elementos.empty()) return;
    // A line joins two points only where both, and the ground between them, are to be seen here.
    const auto aqui = [&](const Sector* s) { return s && s->escenario == &p.escenario; };
    const ElementoCamino& primero = camino.elementos.front();
    Vector3 anterior = primero.punto;
    bool enEste = aqui(primero.paso.sector);
    if (enEste) p.Cruz(anterior, kVerde);
    const auto sigue = [&](const Vector3& punto, const Sector* sector) {
      const bool ahora = aqui(sector);
      if (enEste && ahora) p.Segmento(anterior, punto, kBlanco);
      if (ahora) p.Cruz(punto, kVerde);
      anterior = punto;
      enEste = ahora;
    };
    for (size_t i = 1; i < camino.elementos.size(); ++i)
      sigue(camino.elementos[i].punto, camino.elementos[i].paso.sector);
    sigue(camino.fin.punto, camino.fin.sector);
  });
  CadaSeguidorEnMarcha([&](const SeguidorRuta& seguidor) { PintaRuta(p, seguidor); });
  for (const Bicho* const bicho : mundo->Conjunto(SELE)) PintaEscalada(p, *bicho);
}

void vistas::Railes(const PincelTraza& p) {
  if (GrafoRailes* const grafo = mundo->Caminos().railes->GrafoDeEscenario(p.escenario.indice))
    for (const AristaRail& arista : grafo->Aristas())
      if (arista.Enlazada()) PintaArista(p, arista);
}

void vistas::MapaInvasion(const PincelTraza& p) {
  constexpr uint16_t kMiembros = Color565(0, 250, 100);
  MI_Mapa& mapa = mundo->Caminos().mapaInvasion;
  for (const AristaInvasion& arista : mapa.Aristas()) {
    const auto a = ExtremoVisible(p, arista, *arista.nodoA), b = ExtremoVisible(p, arista, *arista.nodoB);
    if (!a || !b) continue;
    const int claro = 255 - std::max(arista.recencia, 0) * 255 / AristaInvasion::kRecienTomada;
    const uint16_t tinta = Color565(255, claro, claro);
    p.Segmento(*a, *b, tinta);
    if (arista.tipo == AristaInvasion::Tipo::Posiciones)
      for (const PosicionNombrada* posicion : arista.posiciones)
        if (posicion && posicion->IndiceEscenario() == p.escenario.indice)
          p.Segmento(*b, posicion->lugar.punto, kMiembros);
    p.Texto((*a + *b) * 0.5f, tinta, std::to_string(arista.recencia));
  }
  for (const NodoInvasion& nodo : mapa.Nodos())
    if (nodo.lugar.sector && nodo.lugar.sector->escenario == &p.escenario)
      p.Texto(nodo.lugar.punto, kRojo, nodo.token);
}

void vistas::CacheRutas(const PincelTraza& p) {
  constexpr size_t kMaxOpciones = 300;
  const CacheBuscador& cache = mundo->Caminos().cache;
  const auto linea = [&](int y, uint16_t tinta, std::string_view texto) {
    p.area.EscribeDepuracion(p.kJuntoACaras, y, tinta, 0, texto);
  };
  linea(0, kVerde, "Trazas Cache buscador");
  linea(12, kVerde, "---------------------");
  linea(36, kVerde, "Formato: Src y dest \"sector/escenario/grupo tramos\" + movilidad + flags");
  if (cache.Cuenta() == 0) linea(60, kRojo, "<No entries>");
  for (size_t i = 0; const CacheBuscador::Entrada* const e = cache.Reciente(i); ++i) {
    char numero[8];
    std::snprintf(numero, sizeof numero, "<%02d>", static_cast<int>(cache.Cuenta() - i - 1));
    const FilaMovilidad* const movilidad = GetFilaMovilidad(e->movilidad);
    linea(60 + 13 * static_cast<int>(i), i == 0 ? kRojo : kBlanco,
          std::string(numero) + " Src --> " + TextoExtremo(e->inicio, e->particionInicio) + " Dest --> " +
              TextoExtremo(e->fin, e->particionFin) + " Mov --> " +
              std::string(movilidad ? movilidad->nombre : "?") + " Flags --> " +
              TextoFlagsBusqueda(e->flags, false).substr(0, kMaxOpciones));
  }
}
