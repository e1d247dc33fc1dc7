#include "Mundo/Bicho/Transfer.h"

#include <cmath>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Bicho/PeticionesAnimacion.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/Cable.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/MedidasSalto.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

bool EnSueloTransitable(const PosicionMundo& lugar) {
  return lugar.sector && lugar.sector->Es(Sector::kTransitable);
}

PosicionMundo AndandoHacia(const PosicionMundo& desde, Punto2 punto) {
  if (!desde.sector) return {};
  const PasoRecto paso =
      Escenario::PasoRectoPosible(desde.punto, {punto.x, punto.y, desde.punto.z}, desde.sector, {});
  return {paso.sector->EnSuelo(EnPlanta(paso.parada)), paso.sector};
}

}  // namespace

Transfer* GetTransferDeBicho(const Bicho* bicho) {
  return bicho && !(bicho->estado & Bicho::kFueraDeJuego) ? bicho->Datos<Transfer>() : nullptr;
}

Transfer* Transfer::Hermano() const { return hermano ? hermano->Datos<Transfer>() : nullptr; }

bool Transfer::EstaOcupado() const {
  const Transfer* otro = Hermano();
  return ocupado || bloqueado || (otro && (otro->ocupado || otro->bloqueado));
}

void Transfer::Ocupa() {
  if (EstaOcupado()) return;
  for (Transfer* cara : {this, Hermano()}) {
    if (!cara) continue;
    cara->ocupado = true;
    mundo->DesregistraBicho(*cara->bicho, SELE);
  }
}

void Transfer::Condena() {
  Ocupa();
  for (Transfer* cara : {this, Hermano()})
    if (cara) cara->ocupado = cara->condenado = true;
}

void Transfer::Libera(const Bicho* quien) {
  if (!EstaOcupado() || condenado || mundo->Geometria().posiciones.OtraEn(*bicho, quien)) return;
  for (Transfer* cara : {this, Hermano()}) {
    if (!cara) continue;
    cara->ocupado = false;
    mundo->RegistraBicho(*cara->bicho, SELE);
  }
}

bool Transfer::PuedeDesenrollarEscala() const { return puedeDesenrollar && EnSueloTransitable(escala.pie); }

bool Transfer::PuedeColgarGancho() const { return puedeColgarGancho && EnSueloTransitable(puntoGancho); }

bool Transfer::AccesoValido() const {
  constexpr float kAlcanceGancho = 314;
  return PuedeColgarGancho() && std::fabs(puntoGancho.punto.z - bicho->GetPosicion().z) < kAlcanceGancho;
}

Angulo Transfer::AnguloDeUso() const { return bicho->GetAngulo() + mates::kMediaVuelta; }

PosicionMundo Transfer::GetPosicionCanalon(const Bicho& actor) const {
  if (!inicioSalto) return {};
  const float carrerilla = actor.GetDesplazamientoAnim(ANIM_SALTO_VENTANA_T1).distancia;
  return AndandoHacia(bicho->GetLugar(),
                      geometria::PuntoADistancia(EnPlanta(*inicioSalto), carrerilla, AnguloDeUso()));
}

PosicionMundo Transfer::GetPosicionCable() const {
  return inicioSalto ? AndandoHacia(bicho->GetLugar(), EnPlanta(*inicioSalto)) : PosicionMundo();
}

DatosFachada* Transfer::GetEnlaceMundo() const {
  return mundo->Geometria().fachadas.BuscaFachadaPorId(fachada);
}

void Transfer::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, hermano);
  flujo.Campos(definido, esPrincipal, capacidades, ocupado, bloqueado, condenado, colarse, conDummy,
               soloCanijos);
  flujo.Campos(escenario, angulo, mejorAngulo, mejorAnguloForzado);
  flujo.Campos(tieneMarco, marcoP1, marcoP2, alturaMarco, refAsomado, nivel, inicioSalto);
  for (PosicionMundo* sitio : {&lugar, &destinoSalto, &sueloExterior, &posCanalon, &piePropio, &puntoGancho})
    ::Serializa(flujo, *sitio);
  SerializaRef(flujo, cable);
  SerializaRef(flujo, canalon);
  for (Colgadura* colgadura : {&escala, &gancho}) {
    SerializaRef(flujo, colgadura->colgado);
    ::Serializa(flujo, colgadura->pie);
    ::Serializa(flujo, colgadura->salida);
    flujo.Campo(colgadura->angulo);
  }
  flujo.Campos(puedeDesenrollar, puedeColgarGancho, fachada, puntoFachadaAlto, puntoFachadaBajo);
}

// The points come from the frame of the other face; where that has none, from its own.
void Transfer::EnlazaFachada(const DatosFachada& suya) {
  constexpr float kSeparacion = 12, kHastaManos = 29.9f;
  fachada = suya.id;
  const Transfer& cara = Hermano() && Hermano()->tieneMarco ? *Hermano() : *this;
  const Vector3 medio = (cara.marcoP1 + cara.marcoP2) * 0.5f;
  const Punto2 inicio = EnPlanta(suya.Puntos()[0]), fin = EnPlanta(suya.Puntos()[1]);
  const Punto2 p =
      geometria::MasCercanoDeRecta(inicio, fin, EnPlanta(medio)).punto + suya.Frente() * kSeparacion;
  puntoFachadaAlto = {p.x, p.y, medio.z - kHastaManos};
  puntoFachadaBajo = {p.x, p.y, medio.z - medidas::kBajoLaSalida};

  const Escenario* donde = mundo->GetEscenario(bicho->GetEscenario());
  const Sector* suelo = donde ? donde->GetSectorBajoPunto(puntoFachadaBajo) : nullptr;
  if (donde && !suelo) suelo = donde->GetSectorSobrePunto(puntoFachadaBajo);
  if (suelo && suelo->GetAltura(p) > puntoFachadaBajo.z && suelo->GetAltura(p) < medio.z)
    puntoFachadaBajo.z = suelo->GetAltura(p);
}
