#include "Cosas/Railes/Tripulacion.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaPartes.h"
#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Mundo.h"

void EventosRuta::Lee(const ElementoNotacion& definicion) {
  eventos.clear();
  const ElementoNotacion* lista = definicion.GetHijo("EVENTOS_RUTA");
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    eventos.push_back(EventoDe(lista->GetHijoPorIndice(i)->ComoTexto()));
}

void EventosRuta::Serializa(FlujoMemoria& flujo) {
  SerializaCada(flujo, eventos, [&flujo](EventoMision& evento) { flujo.Campo(evento); });
}

void EventosRuta::Suscribe(Bicho& conductor) const {
  for (const EventoMision evento : eventos) SuscribeBichoAEvento(evento, conductor);
}

std::string EventosRuta::RutaDe(EventoMision evento) const {
  std::string nombre;
  if (std::ranges::count(eventos, evento) > 0)
    for (auto letras = static_cast<uint32_t>(evento); letras >> 24; letras <<= 8)
      nombre += static_cast<char>(letras >> 24);
  return nombre;
}

EventoMision EventoDeCuatroLetras(const ElementoNotacion& definicion, std::string_view clave) {
  const std::string texto = definicion.GetCadena(clave);
  return texto.size() == 4 ? EventoDe(texto) : EventoMision::Ninguno;
}

bool ImpactoMataTripulante(Bicho& tripulante, ParametroMensaje parametro) {
  const auto* golpe = parametro.Como<const Golpe>();
  if (!golpe || golpe->impacto.modoEnergia == ModoEnergia::MitadDelMaximo) return false;
  tripulante.vida = golpe->impacto.VidaQueDeja(tripulante.vida, tripulante.vidaMaxima);
  return tripulante.vida <= 0;
}

void MuereTripulante(Bicho& tripulante, Bicho* vehiculo) {
  tripulante.estado |= Bicho::kMuerto;
  if (tripulante.vista) tripulante.vista->Apaga();
  tripulante.SetOidoActivo(false);
  if (!vehiculo) return;
  vehiculo->mascaraInterfaz &= ~kRasgoBlanco;
  vehiculo->marcas &= ~kMarcaBlindado;
  const PasajeroHabitaculo* asiento =
      vehiculo->habitaculo ? vehiculo->habitaculo->BuscaPasajero(tripulante) : nullptr;
  if (asiento) vehiculo->Mensaje(CodigoMensaje::CONDUCTOR_BAJA, *asiento);
}

void PonSentidosTripulante(Bicho& tripulante, bool activos) {
  tripulante.SetVistaActiva(activos);
  tripulante.SetOidoActivo(activos);
}

void MarcaTripulado(Bicho& vehiculo) {
  vehiculo.mascaraInterfaz |= kRasgoBlanco;
  vehiculo.marcas |= kMarcaBlindado;
}

void DejaDeSerFantasma(Bicho& tripulante, Bicho* vehiculo) {
  constexpr int32_t kPuntoEnemigo = 2;
  PonSentidosTripulante(tripulante, true);
  if (!vehiculo) return;
  vehiculo->colorLibreta = kPuntoEnemigo;
  MarcaTripulado(*vehiculo);
}

bool VehiculoApuntando(const Bicho* vehiculo) {
  const auto* descriptor = vehiculo ? vehiculo->Datos<DescriptorVehiculo>() : nullptr;
  return descriptor && descriptor->apuntando;
}
