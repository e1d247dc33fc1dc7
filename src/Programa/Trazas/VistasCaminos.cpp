// The developers' views of the ways through the world: routes, rails, and the map along which invaders roam.
#include <algorithm>
#include <string>

#include "Cosas/Railes/RedRailes.h"
#include "Cuerpo/Motores/PathTool.h"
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

void PintaArista(const PincelTraza& p, const AristaRail& arista) {
  constexpr int kMuestras = 64;
  const Vector3 &a = arista.nodos[0]->posicion, &b = arista.nodos[1]->posicion;
  if (!p.Cabe((a + b) * 0.5f, arista.longitud)) return;
  for (const NodoRail* nodo : arista.nodos) {
    p.CirculoEnImagen(p.camara.proyeccion.Proyecta(nodo->posicion), 4, kRojo);
    p.Texto(nodo->posicion, kBlanco, std::to_string(nodo->id), {6, 0});
  }
  Vector3 anterior = a;
  for (int i = 1; i <= kMuestras; ++i) {
    const auto pose = arista.PoseEnParametro(static_cast<float>(i) / kMuestras, true);
    if (!pose) continue;
    p.Segmento(anterior, pose->lugar.punto, kBlanco);
    anterior = pose->lugar.punto;
    if (i != kMuestras / 2) continue;
    p.Texto(anterior, kRojo, std::to_string(arista.id));
    if (arista.maniobras) p.Texto(anterior, kVerde, "Maniobra:" + std::to_string(arista.grupo), {0, 15});
  }
  p.Segmento(anterior, b, kBlanco);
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
