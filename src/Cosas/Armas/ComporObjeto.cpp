#include "Cosas/Armas/ComporObjeto.h"

#include <algorithm>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Armas/LimitesInventario.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Mundo.h"

bool ComporObjeto::LeerDefinicion(const ElementoNotacion& definicion) {
  Comportamiento::LeerDefinicion(definicion);
  LeeClaves(definicion);
  return true;
}

bool ComporObjeto::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  if (claseObjeto.tipo != TipoBicho::NULO) bicho.tipo = claseObjeto.tipo;
  bicho.datosTipo = publicados;
  bicho.clasesRecogida |= claseObjeto.recogida;
  bicho.mascaraInterfaz |= claseObjeto.interfaz;
  bicho.clasesUso |= claseObjeto.uso;
  bicho.marcas |= claseObjeto.marcas;
  return true;
}

void ComporObjeto::QuitarDueno() {
  if (!dueno) return;
  if (claseObjeto.tipo != TipoBicho::NULO) dueno->tipo = TipoBicho::NULO;
  dueno->clasesRecogida &= ~claseObjeto.recogida;
  dueno->datosTipo = nullptr;
  Comportamiento::QuitarDueno();
}

void ComporObjeto::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  if (dueno && !flujo.Guarda()) dueno->datosTipo = publicados;
  SerializaCampos(flujo);
}

void ComporObjeto::LimitaUnidades(DatosCantidad& datos) const {
  datos.unidades = std::max(std::min(datos.unidades, GetMaxFusionables(claseObjeto.tipo)), 1);
}

std::string ComporObjeto::TextoUnidades(const DatosCantidad& datos) const {
  return Color(false) + std::to_string(datos.unidades) + "/" +
         std::to_string(GetMaxFusionables(claseObjeto.tipo));
}

int32_t Vuelo::TicksHasta(const Bicho& objeto, const Lanzamiento& lanzamiento) {
  constexpr float kTicksPorUnidad = 0.033333335f;
  const Bicho* desde = lanzamiento.lanzador ? lanzamiento.lanzador : &objeto;
  // Whoever leans out throws from the other face of his window or door.
  if (desde->GetEscenario() != objeto.GetEscenario()) {
    const Bicho* const paso = desde->GetObjetoUsado();
    const auto* const puerta = paso ? paso->Datos<DatosPuerta>() : nullptr;
    const Transfer* const ventana = VentanaDe(*desde);
    if (const Bicho* const otra = puerta    ? puerta->puertaAsociada.Get()
                                  : ventana ? ventana->hermano.Get()
                                            : nullptr)
      desde = otra;
  }
  return static_cast<int32_t>(Distancia(desde->GetPosicion(), lanzamiento.destino.punto) * kTicksPorUnidad);
}

void Vuelo::Empieza(Bicho& objeto, int32_t ticks) {
  restan = std::max(ticks, 1);
  objeto.SetVisible(false);
  mundo->DesregistraBicho(objeto, SELE | VISI);
  mundo->RegistraBicho(objeto, EJEC);
}

void Vuelo::Actualiza(Bicho& objeto) {
  if (restan <= 0 || --restan > 0 || objeto.GetPortador()) return;
  objeto.SetVisible(true);
  mundo->RegistraBicho(objeto, SELE | VISI);
}

void Vuelo::Serializa(FlujoMemoria& flujo) { flujo.Campo(restan); }
