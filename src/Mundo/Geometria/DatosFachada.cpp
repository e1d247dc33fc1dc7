#include "Mundo/Geometria/DatosFachada.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/Areas.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

using Elemento = const ElementoNotacion&;

template <class F>
static void CadaHijo(const ElementoNotacion* lista, F f) {
  for (int i = 0; lista && i < lista->NumHijos(); ++i) f(*lista->GetHijoPorIndice(i));
}

// --- Reading ---

bool DatosFachada::Carga(Elemento definicion) {
  id = definicion.GetEntero("ID");
  const auto falla = [this](const char* motivo) {
    Informa(Gravedad::Error, "facade %d: %s", id, motivo);
    return false;
  };
  escenario = mundo->IndiceEscenario(definicion.GetCadena("ESC"));
  if (escenario < 0) return falla("ESC names no scenario");
  const ElementoNotacion *base = definicion.GetHijo("BASE"), *rectangulos = definicion.GetHijo("RECTANGULOS");
  const std::array lados{definicion.GetHijo("LADOIZQ"), definicion.GetHijo("LADODER")};
  if (!base || !lados[kIzquierda] || !lados[kDerecha] || !rectangulos)
    return falla("needs BASE, LADOIZQ, LADODER and RECTANGULOS");

  puntos = {base->GetVector3("BASEIZQ"), base->GetVector3("BASEDER")};
  const auto cima = [&](Lado lado) {
    return puntos[lado] + Vector3{0, 0, lados[lado]->GetReal("ALTURAREAL")};
  };
  puntos.push_back(cima(kDerecha));
  CadaHijo(definicion.GetHijo("PUNTOS_INTERMEDIOS"), [&](Elemento e) { puntos.push_back(e.ComoVector3()); });
  puntos.push_back(cima(kIzquierda));
  mapa.Inicia(puntos);

  for (const Lado lado : {kIzquierda, kDerecha})
    CadaHijo(lados[lado]->GetHijo("CONEXIONES"),
             [&](Elemento e) { conexiones[lado].push_back({e.GetEntero("FACHADA", -1)}); });
  if (const char* motivo = LeeElementos(definicion.GetHijo("ELEMENTOS_SOBRE_FACHADA"))) return falla(motivo);

  zonaCrece = definicion.GetBool("ZONASELCRECE");
  pequena = definicion.GetBool("FACHADAPEQUENIA");
  opciones = kEnJuego;
  CadaHijo(definicion.GetHijo("FLAGS"), [&](Elemento e) {
    const std::string_view flag = e.ComoTexto();
    const uint32_t opcion = flag == "BASE_INACCESIBLE" ? kBaseInaccesible
                            : flag == "ESCALABLE"      ? kEscalable
                            : flag == "CRAMPEABLE"     ? kCrampeable
                                                       : Opcion();
    AvisaSiFalta(opcion, "facade " + std::to_string(id), "flag", flag);
    opciones |= opcion;
  });

  // Mission files may rely on one that doesn't fit being left out, as long as it isn't the last.
  bool ultimo = true;
  CadaHijo(rectangulos, [&](Elemento e) { ultimo = LeeRectangulo(e); });
  return ultimo || falla("its last rectangle is turned around, or overlaps another on the base");
}

// Answers what is wrong, or null.
const char* DatosFachada::LeeElementos(const ElementoNotacion* lista) {
  for (int i = 0; lista && i < lista->NumHijos(); ++i) {
    Elemento e = *lista->GetHijoPorIndice(i);
    // ARISTA counts along the whole outline, where the base and a side come before the top.
    ElementoFachada& elemento = elementos.emplace_back(std::max(e.GetEntero("ARISTA"), 0) - 2);
    AvisaSiFalta(elemento.arista >= 0 && elemento.arista + 3 < std::ssize(puntos),
                 "facade " + std::to_string(id), "top edge", "ARISTA " + std::to_string(elemento.arista + 2));
    const std::string tipo = e.GetCadena("TIPO");
    if (tipo == "SALIDA") continue;
    if (tipo == "CANALON") {
      elemento.tipo = ElementoFachada::kCanalon;
      if ((elemento.canalon = BuscaCable(e.GetCadena("ELEMENTO")))) continue;
      return "the ELEMENTO of a CANALON names no cable";
    }
    if (tipo != "VALLA") return "an element of an unknown TIPO";
    elemento.tipo = ElementoFachada::kValla;
    elemento.valla = mundo->BuscaBichoPorToken(e.GetCadena("ELEMENTO"));
    if (!elemento.valla) return "the ELEMENTO of a VALLA names no entity";
  }
  return nullptr;
}

bool DatosFachada::LeeRectangulo(Elemento definicion) {
  auto tipo = definicion.GetBool("BAJO") ? RectanguloFachada::kBajo : RectanguloFachada::kNormal;
  const ElementoNotacion* asociados = definicion.GetHijo("BICHOS_ASOCIADOS");
  CadaHijo(asociados, [&](Elemento e) {
    const Bicho* bicho = mundo->BuscaBichoPorToken(e.ComoTexto());
    if (bicho && bicho->tipo == TipoBicho::PUERTA) tipo = RectanguloFachada::kPuerta;
  });
  if (!mapa.AnadeRectangulo(tipo, definicion.GetVector3("SUPERIOR_IZQUIERDA"),
                            definicion.GetVector3("INFERIOR_DERECHA")))
    return false;
  CadaHijo(asociados, [&](Elemento e) {
    pendientes.push_back({mapa.rectangulos.size() - 1, e.ComoNombre32()});
  });
  return true;
}

void DatosFachada::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(id, escenario, opciones, zonaCrece, pequena);
  puntos.resize(flujo.Cuenta(puntos.size(), sizeof(Vector3)));
  for (Vector3& p : puntos) flujo.Campo(p);
  if (puntos.size() < 4 || !mundo->GetEscenario(escenario))
    return flujo.Falla("a facade without an outline or a scenario");
  if (!flujo.Guarda()) mapa.Inicia(puntos);
  mapa.Serializa(flujo);
  for (auto& lado : conexiones) {
    lado.resize(flujo.Cuenta(lado.size(), sizeof id));
    for (ConexionFachada& conexion : lado) flujo.Campo(conexion.id);
  }
  elementos.resize(flujo.Cuenta(elementos.size(), 3 * sizeof(int32_t)));
  for (ElementoFachada& elemento : elementos) {
    flujo.Campos(elemento.arista, elemento.tipo);
    SerializaRef(flujo, elemento.valla);
    SerializaRef(flujo, elemento.canalon);
  }
}

// --- Its shape ---

Punto2 DatosFachada::Frente() const { return mates::Unitario(Punto2{VectorBase().y, -VectorBase().x}); }

Angulo DatosFachada::Rumbo() const { return mates::AnguloDe(-VectorBase().y, VectorBase().x); }

Vector3 DatosFachada::Centro() const {
  Vector3 suma;
  for (const Vector3& p : puntos) suma = suma + p;
  return suma * (1 / static_cast<float>(puntos.size()));
}

PosicionMundo DatosFachada::SueloBajo(const Vector3& p, float margen) const {
  Sector* sector = mundo->GetEscenario(escenario)->GetSectorBajoPunto({p.x, p.y, p.z + margen});
  return {sector ? sector->EnSuelo(EnPlanta(p)) : p, sector};
}

bool DatosFachada::EsVecinaDerecha(const DatosFachada& otra) const {
  return std::ranges::count(conexiones[kDerecha], &otra, &ConexionFachada::vecina) > 0;
}

const ElementoFachada* DatosFachada::ElementoEnArista(int arista) const {
  const auto cual = std::ranges::find(elementos.rbegin(), elementos.rend(), arista, &ElementoFachada::arista);
  return cual == elementos.rend() ? nullptr : &*cual;
}

const ElementoFachada* DatosFachada::PrimerElemento(int arista) const {
  const auto cual = std::ranges::find(elementos, arista, &ElementoFachada::arista);
  return arista < 0 || cual == elementos.end() ? nullptr : &*cual;
}

const ElementoFachada* DatosFachada::ElementoDeObjeto(const Bicho& valla) const {
  const auto cual = std::find_if(elementos.rbegin(), elementos.rend(),
                                 [&](const ElementoFachada& e) { return e.valla == &valla; });
  return cual == elementos.rend() ? nullptr : &*cual;
}

void DatosFachada::QuitaBicho(const Bicho& bicho) {
  std::erase_if(bichos, [&](const Ref<Bicho>& b) { return !b || b == &bicho; });
}

// --- Its neighbours ---

void DatosFachada::CompletaConexiones() {
  const auto cima = [](const DatosFachada& f, bool derecha) {
    return derecha ? f.puntos[2] : f.puntos.back();
  };
  for (const bool derecha : {false, true})
    for (ConexionFachada& c : conexiones[derecha]) {
      if (!c.vecina) continue;
      c.abajo = puntos[derecha];
      c.abajo.z = std::max(c.abajo.z, c.vecina->puntos[!derecha].z);
      c.arriba = cima(*this, derecha);
      c.arriba.z = std::min(c.arriba.z, cima(*c.vecina, !derecha).z);
      const auto& suyas = c.vecina->conexiones[!derecha];
      if (const auto pareja = std::ranges::find(suyas, this, &ConexionFachada::vecina); pareja != suyas.end())
        c.pareja = &*pareja;
    }
}

void DatosFachada::CalculaEsquinas() {
  for (const bool derecha : {false, true})
    for (ConexionFachada& c : conexiones[derecha]) {
      if (!c.pareja) continue;
      c.desplazamiento = {derecha ? mapa.Contorno()[1].x : -c.vecina->mapa.Contorno()[1].x,
                          c.vecina->puntos[0].z - puntos[0].z};
      const double giro = ProductoCruz(Frente(), c.vecina->Frente());
      c.convexa = derecha ? giro < 0 : giro > 0;
      c.esquina = mates::AnguloDe(-ProductoEscalar(Frente(), c.vecina->Frente()), std::abs(giro));
    }
}

// --- All of them ---

bool BancoFachadas::Lee(Elemento lista) {
  for (int i = 0; i < lista.NumHijos(); ++i) {
    auto fachada = std::make_unique<DatosFachada>();
    if (!fachada->Carga(*lista.GetHijoPorIndice(i))) return false;
    auto area = std::make_unique<Fachada>();
    area->Inicia(*fachadas.emplace_back(std::move(fachada)));
    area->nombre = mundo->generadorTokens.NuevoToken("Fachada");
    mundo->AnadeArea(std::move(area));
  }
  return true;
}

void BancoFachadas::IniciaEnMundo() {
  for (auto& fachada : fachadas)
    for (const auto& [rectangulo, token] : std::exchange(fachada->pendientes, {})) {
      mundo->AvisaSiFaltaBicho("BICHOS_ASOCIADOS", token);
      if (Bicho* bicho = mundo->BuscaBichoPorToken(token))
        fachada->mapa.rectangulos[rectangulo].bichos.emplace_back(bicho);
    }
  Enlaza();
}

// All that follows from the ids of the neighbours.
void BancoFachadas::Enlaza() {
  for (auto& fachada : fachadas)
    for (auto& lado : fachada->conexiones)
      for (ConexionFachada& c : lado) c.vecina = BuscaFachadaPorId(c.id);
  for (int32_t i = 0; auto& primera : fachadas) {
    primera->CompletaConexiones();
    primera->CalculaEsquinas();
    for (std::vector<DatosFachada*> porVer{primera.get()}; !porVer.empty();) {
      DatosFachada* fachada = porVer.back();
      porVer.pop_back();
      if (!fachada || fachada->grupo >= 0) continue;
      fachada->grupo = i;
      for (const auto& lado : fachada->conexiones)
        for (const ConexionFachada& c : lado) porVer.push_back(c.vecina);
    }
    ++i;
  }
}

void BancoFachadas::Serializa(FlujoMemoria& flujo) {
  constexpr size_t kFachada = 80;
  fachadas.resize(flujo.Cuenta(fachadas.size(), kFachada));
  for (auto& fachada : fachadas) {
    if (!fachada) fachada = std::make_unique<DatosFachada>();
    fachada->Serializa(flujo);
  }
  if (flujo.Guarda()) return;
  if (flujo.Fallo()) fachadas.clear();
  Enlaza();
}

DatosFachada* BancoFachadas::BuscaFachadaPorId(int32_t id) const {
  const auto cual = std::ranges::find(fachadas, id, &DatosFachada::id);
  return cual == fachadas.end() ? nullptr : cual->get();
}

DatosFachada* BancoFachadas::FachadaDe(const Bicho& bicho) const {
  for (const auto& fachada : fachadas) {
    if (fachada->ElementoDeObjeto(bicho)) return fachada.get();
    for (const RectanguloFachada& r : fachada->mapa.rectangulos)
      if (std::ranges::count(r.bichos, &bicho, &Ref<Bicho>::Get)) return fachada.get();
  }
  return nullptr;
}

// By its index: two may have the same id.
void SerializaRef(FlujoMemoria& flujo, DatosFachada*& fachada) {
  const auto todas = mundo->Geometria().fachadas.Fachadas();
  auto i = static_cast<uint32_t>(std::ranges::find(todas, fachada, &std::unique_ptr<DatosFachada>::get) -
                                 todas.begin());
  flujo.Campo(i);
  fachada = i < todas.size() ? todas[i].get() : nullptr;
}

void Serializa(FlujoMemoria& flujo, std::optional<ElementoFachada>& elemento) {
  bool hay = elemento.has_value();
  flujo.Campo(hay);
  if (!hay) return elemento.reset();
  if (!elemento) elemento.emplace();
  flujo.Campos(elemento->arista, elemento->tipo);
  SerializaRef(flujo, elemento->valla);
  SerializaRef(flujo, elemento->canalon);
}

const ConexionFachada* DatosFachada::ConexionCon(const DatosFachada& otra) const {
  for (const Lado lado : {kDerecha, kIzquierda})
    for (const ConexionFachada& conexion : conexiones[lado])
      if (conexion.vecina == &otra) return &conexion;
  return nullptr;
}
