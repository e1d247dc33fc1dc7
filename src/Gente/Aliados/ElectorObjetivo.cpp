#include "Gente/Aliados/ElectorObjetivo.h"

#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Ruidos/EventoRuido.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Soldados/Estimulo.h"
#include "Mision/Guiones/TareaScript.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/MarcasIndefenso.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Mundo.h"

namespace {

using Tipo = ObjetivoAliado::Tipo;

bool Yace(const Bicho& bicho) {
  return (bicho.estado & Bicho::kFueraDeJuego) || (bicho.marcas & kMarcasIndefenso);
}

bool EnAlerta(const Bicho& bicho) { return bicho.vista && bicho.vista->enAlerta; }

// In a seat that nobody can look into, nor out of.
bool Encerrado(const Bicho& bicho) {
  const PasajeroHabitaculo* pasajero = bicho.usaHabitaculo ? bicho.usaHabitaculo->GetPasajero() : nullptr;
  return pasajero && !pasajero->plaza->pintable && !pasajero->plaza->enExterior;
}

ObjetivoAliado De(Tipo tipo, const ReferenciaPosicionBicho& quien) {
  return {tipo, quien, quien.GetPosicion()};
}

ObjetivoAliado De(Tipo tipo, Bicho* bicho, const PosicionMundo& lugar) {
  ObjetivoAliado objetivo{tipo, {}, lugar};
  if (bicho) objetivo.quien.SetBicho(bicho);
  return objetivo;
}

}  // namespace

void ObjetivoAliado::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, tipo, Tipo::Preso, "a kind of target");
  quien.Serializa(flujo);
  ::Serializa(flujo, lugar);
}

void ElectorObjetivo::Serializa(FlujoMemoria& flujo) {
  objetivo.Serializa(flujo);
  pendiente.Serializa(flujo);
  SerializaRef(flujo, objetivoActual);
  flujo.Campos(activo, antitanque, compartida, buscarNuevos, soloCadaveres);
}

void ElectorObjetivo::PonObjetivoActual(Bicho* bicho) {
  if (objetivoActual) --objetivoActual->atencion.disparan;
  objetivoActual = bicho;
  if (bicho) ++bicho->atencion.disparan;
}

void ElectorObjetivo::AvisarAtacante(const PosicionMundo& lugar, Bicho* atacante) {
  pendiente = De(Tipo::Disparos, atacante, lugar);
}

void ElectorObjetivo::Atropellado(Bicho& otro) {
  const bool deAliado = EsSoldado(otro.tipo) || (antitanque && (otro.marcas & kMarcaBlindado));
  const bool deAleman =
      otro.GetBando() != Bando::Aleman && (otro.marcas & (kMarcaIntruso | kMarcaCombatienteAliado));
  if (dueno->GetBando() == Bando::Aliado ? deAliado : dueno->GetBando() == Bando::Aleman && deAleman)
    pendiente = De(Tipo::Atropellador, &otro, otro.GetLugar());
}

void ElectorObjetivo::Actualizar() { objetivo = Encerrado(*dueno) ? ObjetivoAliado{} : Elige(); }

ListaReferencias ElectorObjetivo::Vistos() const {
  ListaReferencias vistos;
  if (!dueno->vista) return vistos;
  for (const Avistamiento& visto : dueno->vista->BichosVistos())
    if (visto.bicho) vistos.emplace_back().SetDesdeAvistamiento(visto);
  for (const Avistamiento& visto : dueno->vista->DummiesVistos())
    if (visto.bicho) vistos.emplace_back().SetDesdeAvistamientoDummy(visto);
  std::erase_if(vistos, [](const auto& visto) { return !visto.GetBicho(); });
  return vistos;
}

ObjetivoAliado ElectorObjetivo::Elige() {
  if (soloCadaveres) {
    if (dueno->vista)
      for (const auto lista : {dueno->vista->BichosVistos(), dueno->vista->DummiesVistos()})
        for (const Avistamiento& visto : lista)
          if (visto.bicho && Yace(*visto.bicho)) return {Tipo::Criatura, {}, visto.lugar};
    return {};
  }

  const ListaReferencias vistos = Vistos();
  VistaCompartida& grupos = mundo->Percepcion().vistaCompartida;
  for (const ReferenciaPosicionBicho& visto : vistos)
    if (compartida && EsHostil(*visto.GetBicho())) grupos.CompartirAvistamiento(*dueno, visto);

  ObjetivoAliado elegido = MejorHostil(vistos);
  const auto falta = [&elegido] { return elegido.tipo == Tipo::Ninguno; };
  if (const auto* dado = falta() && compartida ? grupos.ObjetivoCompartido(*dueno) : nullptr;
      dado && dado->GetBicho() && EnAlcance(*dado))
    elegido = De(dado->GetBicho()->marcas & kMarcaBlindado ? Tipo::Blindado : Tipo::Criatura, *dado);
  if (falta()) elegido = std::exchange(pendiente, {});
  if (falta() && antitanque) elegido = Blindado(vistos);
  if (falta() && antitanque) elegido = Oido(Tipo::RuidoBlindado);
  if (falta()) elegido = Oido(Tipo::Disparos);
  return falta() ? Preso(vistos) : elegido;
}

bool ElectorObjetivo::EsHostil(const Bicho& otro) const {
  return otro.GetBando() != dueno->GetBando() && !Yace(otro) && !(otro.marcas & kMarcaPresoAtado) &&
         (activo || !(otro.estado & Bicho::kEnScript));
}

int32_t ElectorObjetivo::Tiradores(const Bicho& otro) const {
  return otro.atencion.disparan - (&otro == objetivoActual);
}

// From the window that he looks out of: the room behind it has places of its own.
float ElectorObjetivo::Distancia(const PosicionMundo& lugar) const {
  const Transfer* ventana = VentanaDe(*dueno);
  return LongitudCuadrada(lugar.punto - (ventana ? ventana->lugar.punto : dueno->GetPosicion()));
}

bool ElectorObjetivo::EnAlcance(const ReferenciaPosicionBicho& otro) const {
  return Distancia(otro.GetPosicion()) <= alcance * alcance;
}

ObjetivoAliado ElectorObjetivo::MejorHostil(const ListaReferencias& vistos) const {
  const auto interes = [this](const ReferenciaPosicionBicho& r) {
    return std::pair(-Tiradores(*r.GetBicho()), EnAlerta(*r.GetBicho()));
  };
  const ReferenciaPosicionBicho* mejor = nullptr;
  for (const ReferenciaPosicionBicho& visto : vistos)
    if (EsHostil(*visto.GetBicho()) && EnAlcance(visto) &&
        (!mejor || (Distancia(visto.GetPosicion()) < Distancia(mejor->GetPosicion()) &&
                    interes(visto) > interes(*mejor))))
      mejor = &visto;
  return mejor ? De(Tipo::Criatura, *mejor) : ObjetivoAliado{};
}

ObjetivoAliado ElectorObjetivo::Blindado(const ListaReferencias& vistos) const {
  const ReferenciaPosicionBicho* mejor = nullptr;
  for (const ReferenciaPosicionBicho& visto : vistos)
    if (const Bicho& otro = *visto.GetBicho();
        (otro.marcas & kMarcaBlindado) && otro.GetBando() != dueno->GetBando() && !Yace(otro) &&
        EnAlcance(visto) && (!mejor || Tiradores(otro) < Tiradores(*mejor->GetBicho())))
      mejor = &visto;
  return mejor ? De(Tipo::Blindado, *mejor) : ObjetivoAliado{};
}

// The nearest hostile shot, or the first engine.
ObjetivoAliado ElectorObjetivo::Oido(Tipo tipo) const {
  if (!buscarNuevos || !dueno->oido) return {};
  const EventoRuido* mejor = nullptr;
  for (const EventoRuido* ruido : dueno->oido->Oidos()) {
    if (!ruido || !ruido->emisor || ruido->emisor->GetBando() == dueno->GetBando()) continue;
    if (tipo == Tipo::RuidoBlindado ? !mejor && (ruido->emisor->marcas & kMarcaBlindado)
                                    : ruido->categoria == CategoriaRuido::Disparo &&
                                          (!mejor || Distancia(ruido->lugar) < Distancia(mejor->lugar)))
      mejor = ruido;
  }
  return mejor ? De(tipo, mejor->emisor, mejor->lugar) : ObjetivoAliado{};
}

ObjetivoAliado ElectorObjetivo::Preso(const ListaReferencias& vistos) const {
  const ReferenciaPosicionBicho* mejor = nullptr;
  for (const ReferenciaPosicionBicho& visto : vistos)
    if (const Bicho& otro = *visto.GetBicho();
        (otro.marcas & kMarcaPresoAtado) && !(otro.estado & Bicho::kPresoReservado) &&
        (!mejor || Distancia(visto.GetPosicion()) < Distancia(mejor->GetPosicion())))
      mejor = &visto;
  return mejor ? De(Tipo::Preso, *mejor) : ObjetivoAliado{};
}
