// An animator's life, its tick, and where it puts its model.
#include "Cuerpo/Animadores/Animador.h"

#include <algorithm>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Cuerpo/Animadores/AspectoGrafico.h"
#include "Cuerpo/Animadores/EfectosAnimador.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Animadores/ObjetoGrafico.h"
#include "Cuerpo/Animadores/RecursosAnimacion.h"
#include "Cuerpo/Animadores/SombraAparte.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

namespace {

using enum DefinicionAnimacion::Opcion;

constexpr size_t kParteEsqueleto = 1, kParteSilueta = 6;

bool EnZonaDeOtraSombra(const Sector* sector, const EscenarioGrafico* escenario) {
  return sector && escenario && std::ranges::any_of(escenario->zonasSombraAlternativa, [&](int zona) {
           return sector->EnZona(zona);
         });
}

// Keeps the first place that it is given, for as long as it is asked to.
void Congela(std::optional<Vector3>& lugar, bool fijo, const Vector3& donde) {
  lugar = fijo ? std::optional(lugar.value_or(donde)) : std::nullopt;
}

}  // namespace

Animador::Animador() : item(std::make_unique<ItemEscena>()) {
  auto parte = std::make_unique<GEObjetoEsqueleto>();
  esqueleto = parte.get();
  GetItem().PonParte(kParteEsqueleto, std::move(parte));
}

Animador::~Animador() = default;

int32_t Animador::GetEscenario() const { return item->GetEscenario(); }

GEItemDibujo& Animador::GetItem() const { return **item; }

ParametrosDibujo3d Animador::GetParametros() const { return objetoGrafico->Parametros(); }

AspectoGrafico& Animador::GetSilueta() {
  if (!silueta) silueta = std::make_unique<AspectoGrafico>(GetItem(), kParteSilueta, kParteEsqueleto);
  return *silueta;
}

// --- Its start ---

bool Animador::Inicializa(std::string_view token, const ElementoNotacion& definicion, int32_t escenario,
                          bool conSombra) {
  const auto falla = [&](const char* motivo) {
    Informa(Gravedad::Error, "entity %.*s: its animator %s", static_cast<int>(token.size()), token.data(),
            motivo);
    return false;
  };
  if (definicion.GetBool("ORDENACION_PREFERENTE")) PonCapaPreferente(true);
  motionBlurCorriendo = definicion.GetBool("MOTIONBLUR_CORRIENDO");
  if (!item->LeeVolumen(definicion.GetHijo("VOL")))
    return falla("needs a Cilindro or a convex Poligono as VOL");
  if (!definicion.Tiene("ANIM")) return falla("has no ANIM");
  return Arranca(escenario, definicion.GetCadena("ANIM"), conSombra);
}

bool Animador::InicializaConRepresentacion(int32_t escenario, std::string_view nombre, float radio,
                                           float altura, bool conSombra) {
  PonVolumenCilindro(radio, altura);
  return Arranca(escenario, nombre, conSombra);
}

bool Animador::InicializaConTraducciones(int32_t escenario, std::string_view nombre,
                                         std::span<const Punto2> contorno, float altura, bool conSombra) {
  GetItem().plano.PonPuntos({contorno.begin(), contorno.end()});
  GetItem().plano.PonAltura(altura);
  return Arranca(escenario, nombre, conSombra);
}

bool Animador::Arranca(int32_t escenario, std::string_view nombre, bool conSombra) {
  conModelo = conSombra;
  item->PonEscenario(escenario);
  return AsignaRepresentacion(nombre);
}

bool Animador::AsignaRepresentacion(std::string_view nombre) {
  const RepresentacionAnimacion* nueva = mundo->Animaciones().representaciones.Obtiene(nombre);
  if (!nueva) return false;
  representacion = nueva;
  const auto anterior = std::exchange(objetoGrafico, std::make_unique<ObjetoGrafico>(*nueva, conModelo));
  if (anterior) SetModoRecorte(ActualEs(kAliasTotal) ? 0 : anterior->jugador.parametros.alturaRecorte);
  TomaSombraDelEscenario();

  definicionActual = nullptr;
  if (const DefinicionAnimacion* misma = nueva->GetDefinicion(animacionActual)) {
    PonAnimacionDirecta(animacionActual);
    PonFrame(std::min(static_cast<float>(misma->numFrames) * anterior->jugador.GetPosicionRelativa(),
                      static_cast<float>(misma->numFrames - 1)));
  } else {
    EmpiezaEnReposo();
  }
  PonContornoSimple(false);
  AvisaCambio();
  EntregaPose();
  return true;
}

void Animador::EmpiezaEnReposo() {
  for (IdAnimacion id : std::initializer_list<IdAnimacion>{ANIM_QUIETO_DE_PIE, ANIM_QUIETO, ANIM_BASE,
                                                           representacion->PrimerEstadoDefinido()})
    if (PonAnimacionDirecta(id)) return;
  PonDefinicion(kSinAnimacion);
}

void Animador::IniciaEnMundo() {
  posicion = posicionAnterior = dueno->GetPosicion();
  angulo = anguloAnterior = dueno->GetAngulo();
}

// --- Its tick ---

void Animador::ActualizaGrafico(const Vector3& donde, Angulo rumbo) {
  if (!portador) Tick(donde, rumbo);
}

void Animador::Tick(const Vector3& donde, Angulo rumbo) {
  if (GetItem().oculto) return;
  posicion = donde;
  angulo = rumbo;
  if (const Animador* quien = Portador())
    if (const IdAnimacion pareja = AnimacionPareja(quien->animacionActual); pareja != animacionActual)
      PonAnimacion(pareja);
  Actualiza();
  if (efectos) efectos->Actualiza();
  animacionCambiada = false;
  posicionAnterior = posicion;
  anguloAnterior = angulo;
  if (const Bicho* llevado = Pasajero())
    llevado->animador->Tick(llevado->GetPosicion(), llevado->GetAngulo());
}

// --- Its place ---

void Animador::ColocaModelo(const Vector3& donde, Angulo rumbo) {
  PreparaColocacion();
  if (portador) return;
  Coloca(donde, rumbo);
  for (const Bicho* llevado = Pasajero(); llevado; llevado = llevado->animador->Pasajero())
    llevado->animador->Coloca(llevado->GetPosicion(), llevado->GetAngulo());
}

void Animador::Coloca(const Vector3& donde, Angulo rumbo) {
  GEItemDibujo& dibujo = GetItem();
  if (dibujo.oculto) return;
  if (const Animador* quien = Portador(); quien && ActualEs(kAvanzaConPortador))
    rumbo = quien->GetItem().angulo;
  FijaLugares(donde, rumbo);
  dibujo.origen = ordenForzado.value_or(ordenFijo.value_or(donde));
  dibujo.posicion = referenciaForzada.value_or(referenciaFija.value_or(donde));
  hastaSuLugar = donde - dibujo.posicion;
  dibujo.angulo = anguloForzado || ActualEs(kFijarAngulo) ? anguloVisual : rumbo;
  EntregaPose();
  RefrescaIconos();
}

void Animador::FijaLugares(const Vector3& donde, Angulo rumbo) {
  Congela(ordenFijo, ActualEs(kFijarPosOrd), donde);
  Congela(referenciaFija, ActualEs(kFijarPosRef), donde);
  if (!std::exchange(colocacionPendiente, false)) return;
  if (ordenFijo && ActualEs(kPosOrdAlFinal)) {
    const DesplazamientoAnim& d = definicionActual->desplazamiento;
    const Punto2 final = geometria::PuntoADistancia(EnPlanta(*ordenFijo), d.distancia, rumbo + d.angulo);
    ordenFijo = {final.x, final.y, ordenFijo->z + d.altura};
  }
  if (ActualEs(kFijarAngulo)) anguloVisual = rumbo;
}

void Animador::EntregaPose() {
  const ModificadorPose* articulacion = GetModelo() ? GetModelo()->GetArticulacion() : nullptr;
  // A kept picture doesn't know that it was bent.
  if (std::exchange(conArticulacion, articulacion != nullptr) != (articulacion != nullptr)) AvisaCambio();
  const auto entrega = [&](GEObjetoEsqueleto& a, const ParametrosDibujo3d& parametros) {
    a.desplazamientoRaiz = definicionActual ? definicionActual->origen : Vector3();
    a.siempreConProfundidad = representacion->siempreZBuffer;
    a.PonModelo(&representacion->datos3D->modelo, parametros, articulacion);
  };
  ParametrosDibujo3d cuerpo = objetoGrafico->Parametros();
  if (representacion->datos3D->modelo.malla.filas.empty()) cuerpo.fila = cuerpo.filaSombra = -1;
  if (sombra) {
    ParametrosDibujo3d soloSombra = cuerpo;
    soloSombra.fila = cuerpo.filaSombra = -1;
    entrega(*sombra->esqueleto, soloSombra);
  }
  entrega(*esqueleto, cuerpo);
}

void Animador::FijaAngulo(Angulo a) {
  anguloForzado = true;
  anguloVisual = a;
}

void Animador::CambiaEscenario(int32_t escenario, const Sector* sector) {
  if (escenario == item->GetEscenario()) return;
  item->PonEscenario(escenario);
  if (sombra) sombra->item.PonEscenario(escenario);
  if (efectos) efectos->CambiaEscenario();
  enZona = EnZonaDeOtraSombra(sector, mundo->Graficos().GetEscenarioGrafico(escenario));
  TomaSombraDelEscenario();
}

void Animador::TomaSombraDelEscenario() {
  if (const EscenarioGrafico* escenario = mundo->Graficos().GetEscenarioGrafico(item->GetEscenario()))
    objetoGrafico->PonSombraEscenario(*escenario, enZona);
}

void Animador::CompruebaEscenario(const Sector* sector) {
  const EscenarioGrafico* escenario = mundo->Graficos().GetEscenarioGrafico(item->GetEscenario());
  const bool dentro = EnZonaDeOtraSombra(sector, escenario);
  if (std::exchange(enZona, dentro) != dentro && escenario) objetoGrafico->PonColorSombra(*escenario, dentro);
}

void Animador::LiberaGraficos(bool visible) {
  GetItem().oculto = !visible;
  if (sombra) sombra->item->oculto = !visible;
  if (!visible)
    efectos.reset();
  else if (!efectos && ActualEs(kEfectos))
    Efectos();
}

// --- Its effects ---

EfectosAnimador& Animador::Efectos() {
  if (!efectos) efectos = std::make_unique<EfectosAnimador>(*this);
  return *efectos;
}

void Animador::RefrescaEfectos() {
  const bool sangra = definicionActual && definicionActual->sangre != DefinicionAnimacion::Sangre::Ninguna;
  if (!GetItem().oculto && (efectos || sangra || ActualEs(kEfectos))) Efectos().AlCambiarDefinicion();
}

void Animador::IniciaSangre(bool bajoAgua) {
  using enum DefinicionAnimacion::Sangre;
  if (!GetItem().oculto) Efectos().IniciaSangre(bajoAgua ? BajoAgua : Normal);
}

void Animador::PonQuemandose(bool arde) {
  ardiendo = arde;
  if (!GetItem().oculto) Efectos().PonQuemandose(arde);
}

// --- With others ---

void Animador::EnganchaA(Bicho& soporte) {
  Desengancha();
  enganchadoA = &soporte;
  CuelgaEsqueleto();
  if (soporte.animador) soporte.animador->PonContornoSimple(false);
}

void Animador::CuelgaEsqueleto() {
  if (enganchadoA && enganchadoA->animador)
    enganchadoA->animador->esqueleto->AnadeHijo(GetItem(), *esqueleto);
}

void Animador::Desengancha() {
  if (Animador* soporte = enganchadoA ? enganchadoA->animador.get() : nullptr) {
    soporte->esqueleto->QuitaHijo(*esqueleto);
    soporte->PonContornoSimple(false);
    soporte->AvisaCambio();
  }
  enganchadoA = nullptr;
}

void Animador::SetPortador(Bicho& quien) {
  QuitaPortador();
  portador = &quien;
  if (quien.animador) quien.animador->pasajero = dueno;
}

void Animador::QuitaPortador() {
  if (Animador* quien = Portador(); quien && quien->pasajero == dueno) quien->pasajero = nullptr;
  portador = nullptr;
}

Animador* Animador::Portador() const { return portador ? portador->animador.get() : nullptr; }

// Only one who agrees counts: so a chain of them can't run in a circle, whatever a saved game says.
Bicho* Animador::Pasajero() const {
  return pasajero && pasajero->animador && pasajero->animador->Portador() == this ? pasajero.Get() : nullptr;
}

// --- Saved games ---

void Animador::Serializa(FlujoMemoria& flujo) {
  std::string nombre = representacion ? representacion->nombre : "";
  flujo.Cadena(nombre);
  flujo.Campos(conModelo, motionBlurCorriendo, ardiendo);
  if (!flujo.Guarda()) {
    representacion = flujo.Fallo() ? nullptr : mundo->Animaciones().representaciones.Obtiene(nombre);
    if (representacion) objetoGrafico = std::make_unique<ObjetoGrafico>(*representacion, conModelo);
  }
  if (!representacion) return flujo.Falla("its animations " + nombre + " can't be read");

  flujo.Campos(animacionActual, faseManual, animacionCambiada, colocacionPendiente);
  flujo.Campos(posicion, posicionAnterior, angulo, anguloAnterior, anguloForzado, anguloVisual, enZona);
  flujo.Campos(referenciaFija, ordenFijo, referenciaForzada, ordenForzado);
  flujo.Campos(capaFija, contornoActivo, aspectoActual, aspectoFijo, geometriaImpuesta, geometriaDeAspecto);
  flujo.Campos(esqueleto->marca, iconoExpresion);
  if (flujo.Desde(7)) flujo.Campo(cacheAnimacion);
  for (Ref<Bicho>* otro : {&enganchadoA, &portador, &pasajero}) SerializaRef(flujo, *otro);
  item->Serializa(flujo);
  objetoGrafico->Serializa(flujo);
  if (!flujo.Guarda()) {
    definicionActual = representacion->GetDefinicion(animacionActual);
    if (esqueleto->marca && (*esqueleto->marca < 0 || *esqueleto->marca > 32))
      flujo.Falla("is more than opaque");
    GetItem().PonQuieto(contornoActivo);
    RefrescaAspecto();
    RefrescaSombraAparte();
  }
  if (sombra) sombra->item.Serializa(flujo);
}

void Animador::RestauraTrasCarga() {
  CuelgaEsqueleto();
  RefrescaEfectos();
  if (ardiendo) PonQuemandose(true);
  AplicaCacheAnimacion();
  EntregaPose();
}
