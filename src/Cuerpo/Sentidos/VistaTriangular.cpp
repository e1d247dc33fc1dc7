#include "Cuerpo/Sentidos/VistaTriangular.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/RejillaEscenario.h"
#include "Mundo/Trucos.h"

namespace {

constexpr int32_t kTicksDeGracia = 3;  // for which somebody counts as seen
constexpr float kAmpliacion = 1.5f;    // of the range, for somebody who is seen already

Angulo Acerca(Angulo de, Angulo a, Angulo paso) {
  if (geometria::Separacion(de, a) <= paso) return a;
  return static_cast<int32_t>(a - de) > 0 ? de + paso : de - paso;
}

bool EnElMismoEscenario(const Cono& cono, const Sector* sector) {
  return sector && cono.origen.lugar.sector && sector->escenario == cono.origen.lugar.sector->escenario;
}

bool VaBajo(const Bicho& bicho) {
  using enum EstadoFisico;
  return bicho.estadoFisico == Agachado || bicho.estadoFisico == PegadoPared || bicho.estadoFisico == Tumbado;
}

bool AliadoEnSombra(const Bicho& bicho) {
  return bicho.GetBando() == Bando::Aliado && bicho.GetSector()->Es(Sector::kSombra);
}

bool NadaLibre(const Bicho& bicho) {
  if (bicho.estadoFisico != EstadoFisico::Nadando) return false;
  const auto* peaton = dynamic_cast<const MotorPeaton*>(bicho.motor.get());
  return peaton && peaton->GetModo() == MODO_LIBRE;
}

bool AlPieDeLaVentana(const Cono& cono, const Bicho& bicho) {
  const Vector3 d = bicho.GetPosicion() - cono.origen.lugar.punto;
  const float desnivel = std::abs(d.z + (bicho.forma ? bicho.forma->altura : 0));
  return desnivel != 0 && std::abs(ProductoEscalar(EnPlanta(d), cono.eje)) <= 0.5f * desnivel;
}

// Whoever stands in a window is seen only from in front of it.
bool DeFrente(const Transfer& ventana, Punto2 ojo) {
  constexpr Angulo kDesvio = mates::DeGrados(40);
  const Bicho* fuera = ventana.hermano;
  return !fuera || geometria::Separacion(geometria::Rumbo(ojo - EnPlanta(fuera->GetPosicion())),
                                         fuera->GetAngulo()) <= kDesvio;
}

template <class Lugar>
void EnvejeceLista(std::vector<Avistamiento>& lista, Lugar lugar) {
  for (size_t i = 0; i < lista.size();) {
    Avistamiento& visto = lista[i];
    if (const PosicionMundo* donde =
            visto.bicho && visto.ticksRestantes > 0 ? lugar(*visto.bicho) : nullptr) {
      --visto.ticksRestantes;
      visto.lugar = *donde;
      ++i;
    } else {
      visto = lista.back();
      lista.pop_back();
    }
  }
}

}  // namespace

// --- Its shape ---

bool Cono::Contiene(Punto2 p) const {
  if (modo == ModoVista::Circulo || modo == ModoVista::Ciega) return modo == ModoVista::Circulo;
  return ProductoCruz(izquierdo.direccion, p - izquierdo.desde) <= 0 &&
         ProductoCruz(derecho.direccion, p - derecho.desde) >= 0 &&
         ProductoCruz(izquierdo.lateral, p - Ojo()) <= 0 && ProductoCruz(derecho.lateral, p - Ojo()) >= 0;
}

Limites Cono::Caja(float alcance) const {
  const Limites todo = Limites::Alrededor(Ojo(), alcance);
  const auto coseno = static_cast<float>(ProductoEscalar(eje, izquierdo.direccion));
  if (modo == ModoVista::Circulo || coseno < 0.5f) return todo;
  Limites caja = Limites::Alrededor(Ojo(), 0);
  for (const Borde& borde : {izquierdo, derecho}) {
    const float resta = alcance - static_cast<float>(ProductoEscalar(eje, borde.desde - Ojo()));
    for (const Punto2 esquina : {borde.desde, borde.desde + borde.direccion * (resta / coseno)}) {
      const Punto2 p = todo.Acota(esquina);
      caja = {std::min(caja.minX, p.x), std::min(caja.minY, p.y), std::max(caja.maxX, p.x),
              std::max(caja.maxY, p.y)};
    }
  }
  return caja;
}

// Nothing of the shape is kept from one question to the next: whoever asks, the drawing too, gets it as it is
// now and changes nothing by asking.
Cono VistaTriangular::Zonas() const {
  Cono cono;
  cono.origen = GetOrigenVision();
  cono.modo = modo;
  if (const Sector* sector = cono.origen.lugar.sector) {
    const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(sector->escenario->indice);
    cono.nocturno = grafico && grafico->modoLuz == ModoLuz::Noche;
  }
  if (const Transfer* ventana = recortarEnVentana ? VentanaDe(*dueno) : nullptr)
    cono.altura = std::clamp(ventana->nivel, 0, 3);
  const float alcance = inclinacion
                            ? alcanceBase * std::max(0.0f, static_cast<float>(mates::CosenoDe(inclinacion)))
                            : alcanceBase;
  cono.lejos = alcance * alcance;
  cono.medio = cono.nocturno ? cono.lejos * 0.11111111f : 0;
  cono.cerca = cono.lejos * (cono.nocturno ? 0.017777778f : 0.25f);
  return cono;
}

Cono VistaTriangular::GetCono() const {
  Cono cono = Zonas();
  const Angulo rumbo = cono.origen.angulo + giroCabeza;
  cono.eje = geometria::Direccion(rumbo);
  cono.izquierdo = {cono.Ojo(), geometria::Direccion(rumbo + amplitud / 2), {}};
  cono.derecho = {cono.Ojo(), geometria::Direccion(rumbo - amplitud / 2), {}};
  if (modo != ModoVista::ConoConLados) return cono;
  cono.izquierdo.lateral = geometria::Direccion(rumbo + amplitudLateral / 2);
  cono.derecho.lateral = geometria::Direccion(rumbo - amplitudLateral / 2);
  for (Cono::Borde* borde : {&cono.izquierdo, &cono.derecho})
    borde->desde = cono.Ojo() + borde->lateral * alcanceLateral;
  return cono;
}

float VistaTriangular::GetAlcance() const {
  const Cono cono = Zonas();
  return std::sqrt(cono.lejos) * cono.Factor();
}

float VistaTriangular::GetAlcanceMedio() const {
  const Cono cono = Zonas();
  return std::sqrt(cono.medio) * cono.Factor();
}

float VistaTriangular::GetAlcanceCerca() const {
  const Cono cono = Zonas();
  return std::sqrt(visionPlena ? cono.lejos : cono.cerca) * cono.Factor();
}

void VistaTriangular::SetModo(ModoVista m) {
  if (m >= ModoVista::Cono && m <= ModoVista::Ciega) modo = m;
}

Angulo VistaTriangular::GiraCabezaHaciaPunto(const Vector3& punto) {
  const Angulo giro = geometria::Rumbo(EnPlanta(punto - dueno->GetPosicion())) - dueno->GetAngulo();
  giroCabeza = Acerca(giroCabeza, giro, velocidadGiroCabeza);
  inclinacion = 0;
  return giro;
}

void VistaTriangular::GiraCabezaHacia(Angulo giro, Angulo haciaAbajo) {
  giroCabeza = Acerca(giroCabeza, giro, velocidadGiroCabeza);
  inclinacion = Acerca(inclinacion, haciaAbajo, velocidadGiroCabeza);
}

// --- Who is seen ---

bool VistaTriangular::Interesa(const Bicho& bicho) const {
  return (bicho.marcas & categorias) && &bicho != dueno;
}

VistaTriangular::Visto VistaTriangular::ZonaDeDia(const Cono& cono, const Bicho& bicho, float d) const {
  const bool disimula = VaBajo(bicho) || bicho.estadoFisico == EstadoFisico::EnFachada ||
                        (bicho.estado & Bicho::kPocoVisible) ||
                        ((bicho.estado & Bicho::kCamuflado) && !veCamuflados) || NadaLibre(bicho) ||
                        AliadoEnSombra(bicho);
  const float amplia = ampliaVistos && TieneVisto(bicho) ? kAmpliacion * kAmpliacion : 1;
  const float cerca = (visionPlena ? cono.lejos : cono.cerca) * amplia;
  const float limite = disimula ? cerca : cono.lejos * amplia;
  if (d > limite * cono.Factor() * cono.Factor()) return Visto::No;
  return d <= cerca ? Visto::DeCerca : Visto::DeLejos;
}

VistaTriangular::Visto VistaTriangular::ZonaDeNoche(const Cono& cono, const Bicho& bicho, float d) const {
  const bool bajo = VaBajo(bicho);
  float limite = bajo ? cono.cerca : cono.medio;
  if (bicho.estado & Bicho::kIluminado)
    limite = bajo ? cono.medio : cono.lejos * cono.Factor() * cono.Factor();
  else if (AliadoEnSombra(bicho))
    limite = !bajo || (bicho.motor && bicho.motor->EnMovimientoLibre()) ? cono.cerca : 0;
  return d >= limite ? Visto::No : d < cono.cerca ? Visto::DeCerca : Visto::DeLejos;
}

// The cheap questions first: few get as far as the line of sight.
VistaTriangular::Visto VistaTriangular::Mira(const Cono& cono, const Bicho& bicho) const {
  if (!Interesa(bicho) || !EnElMismoEscenario(cono, bicho.GetSector()) ||
      !cono.Contiene(EnPlanta(bicho.GetPosicion())) || (cono.altura > 0 && AlPieDeLaVentana(cono, bicho)))
    return Visto::No;
  const float d = cono.DistanciaCuadrada(bicho.GetPosicion());
  const Visto zona = cono.nocturno ? ZonaDeNoche(cono, bicho, d) : ZonaDeDia(cono, bicho, d);
  if (zona == Visto::No) return zona;
  return LineaDeVisionLibre(cono.origen.lugar, PuntoVisionBicho(bicho), &bicho, cono.origen.bicho)
             ? zona
             : Visto::No;
}

VistaTriangular::Visto VistaTriangular::Mira(const Cono& cono, const DummyBicho& dummy) const {
  if (!dummy.visible || !Interesa(dummy.GetBicho())) return Visto::No;
  if (const Transfer* ventana = VentanaDe(dummy.GetBicho()); ventana && !DeFrente(*ventana, cono.Ojo()))
    return Visto::No;
  return MiraPunto(cono, dummy.GetLugar(), true);
}

VistaTriangular::Visto VistaTriangular::MiraPunto(const Cono& cono, const PosicionMundo& donde,
                                                  bool esDummy) const {
  if (!EnElMismoEscenario(cono, donde.sector) || !cono.Contiene(EnPlanta(donde.punto))) return Visto::No;
  const float d = cono.DistanciaCuadrada(donde.punto);
  const float seguro = esDummy ? cono.cerca : cono.nocturno ? cono.medio : cono.lejos;
  const bool alcanza =
      d < seguro || (cono.nocturno && d < cono.lejos &&
                     mundo->Percepcion().luces.PuntoIluminado(donde.punto, donde.sector->escenario->indice));
  if (!alcanza || !LineaDeVisionLibre(cono.origen.lugar, donde.punto, cono.origen.bicho)) return Visto::No;
  return d <= cono.cerca ? Visto::DeCerca : Visto::DeLejos;
}

bool VistaTriangular::VeBicho(const Bicho& bicho) const { return Mira(GetCono(), bicho) != Visto::No; }
bool VistaTriangular::VeDummy(const DummyBicho& dummy) const { return Mira(GetCono(), dummy) != Visto::No; }

bool VistaTriangular::VePuntoCercano(const PosicionMundo& donde) const {
  constexpr Vector3 kSobreElSuelo{0, 0, 10};
  const Cono cono = Zonas();
  return EnElMismoEscenario(cono, donde.sector) && cono.DistanciaCuadrada(donde.punto) <= cono.cerca &&
         LineaDeVisionLibre(cono.origen.lugar, donde.punto + kSobreElSuelo, cono.origen.bicho);
}

bool VistaTriangular::VePuntoCercanoEnCono(const PosicionMundo& donde) const {
  return GetCono().Contiene(EnPlanta(donde.punto)) && VePuntoCercano(donde);
}

// --- Its tick ---

void VistaTriangular::Actualizar() {
  Envejece();
  turnoExploracion = !turnoExploracion;
  if (!turnoExploracion) return;
  if (apagadoPendiente) Apaga();
  if (activa) Explora();
}

void VistaTriangular::Envejece() {
  EnvejeceLista(bichosVistos, [](const Bicho& bicho) { return &bicho.GetLugar(); });
  EnvejeceLista(dummiesVistos,
                [](const Bicho& bicho) { return bicho.dummy ? &bicho.dummy->GetLugar() : nullptr; });
  for (const auto* lista : {&bichosVistos, &dummiesVistos})
    for (const Avistamiento& visto : *lista) MarcaVisto(*visto.bicho);
}

void VistaTriangular::BuscaTestigo() const {
  Testigo& testigo = mundo->Percepcion().testigo;
  if (!testigo.Activo() || dueno->GetBando() != Bando::Aleman || EsMiembroEquipo(*dueno)) return;
  // A line to a point that lies in the floor would be stopped by that floor, or not, as rounding has it.
  const PosicionMundo marca{testigo.GetLugar().punto + Vector3{0, 0, 1}, testigo.GetLugar().sector};
  if (MiraPunto(GetCono(), marca, false) != Visto::No) testigo.AnotaTestigo(*dueno);
}

void VistaTriangular::Explora() {
  const Sector* sector = GetOrigenVision().lugar.sector;
  if (!sector || dueno->PorLlegar()) return;
  PercepcionMundo& percepcion = mundo->Percepcion();
  BuscaTestigo();
  if (!(mundo->MarcasPresentes(sector->escenario->indice) & categorias)) return;
  if (trucos.invisible && dueno->GetBandoInicial() == Bando::Aleman) return;

  const Cono cono = GetCono();
  const float alcance =
      std::sqrt(cono.lejos) * cono.Factor() * (ampliaVistos && !bichosVistos.empty() ? kAmpliacion : 1);
  const RejillaEscenario& rejilla = sector->escenario->Rejilla();
  rejilla.GetCuadricula().CadaCelda(cono.Caja(alcance), [&](Celda celda) {
    for (Bicho* bicho : rejilla.Bichos(celda))
      if (Interesa(*bicho)) Anota(bichosVistos, *bicho, bicho->GetLugar(), Mira(cono, *bicho));
  });
  for (Bicho* bicho : percepcion.ConDummyActivo())
    if (bicho) Anota(dummiesVistos, *bicho, bicho->dummy->GetLugar(), Mira(cono, *bicho->dummy));
}

void VistaTriangular::Anota(std::vector<Avistamiento>& lista, Bicho& bicho, const PosicionMundo& lugar,
                            Visto como) {
  if (como == Visto::No) return;
  for (Avistamiento& visto : lista)
    if (visto.bicho == &bicho) {
      visto.ticksRestantes = kTicksDeGracia;
      return;
    }
  lista.push_back({&bicho, lugar, como == Visto::DeCerca, kTicksDeGracia});
  MarcaVisto(bicho);
}

void VistaTriangular::MarcaVisto(Bicho& bicho) const {
  if (dueno->GetBandoInicial() == Bando::Aleman) bicho.estado |= Bicho::kVistoEsteTick;
}

// --- Its data ---

bool VistaTriangular::LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) {
  amplitud = definicion.GetAngulo("AMPLITUD", amplitud);
  velocidadGiroCabeza = definicion.GetAngulo("VELGIROCABEZA", mates::DeGrados(2));
  recortarEnVentana = definicion.GetEntero("RECORTAR_VISTA_DUMMY_VENTANA") == 1;

  // By their names, half of all cones look in even ticks and half in odd ones.
  int suma = 0;
  for (int i = 0; const char letra : bicho.token.Vista()) suma += i++ * letra;
  turnoExploracion = !(suma & 1);
  return Vista::LeerDefinicion(definicion, bicho);
}

void VistaTriangular::Serializa(FlujoMemoria& flujo) {
  Vista::Serializa(flujo);
  flujo.Campos(modo, amplitud, amplitudLateral, giroCabeza, inclinacion, velocidadGiroCabeza, alcanceBase,
               alcanceLateral, visionPlena, recortarEnVentana, turnoExploracion);
  if (modo < ModoVista::Cono || modo > ModoVista::Ciega || !(alcanceBase >= 0) || !(alcanceLateral >= 0))
    flujo.Falla("has a vision cone of no known shape");
}
