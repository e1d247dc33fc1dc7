#include "Cosas/Railes/GuionesRutaVehiculo.h"

#include <algorithm>
#include <string>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Base/utils/SerializaPartes.h"
#include "Cosas/Railes/RedRailes.h"
#include "Mundo/Mundo.h"

namespace {

constexpr std::array<std::string_view, 3> kMarchasGuion{"VEL_NORMAL", "VEL_RAPIDA", "VEL_TURBO"};
constexpr std::array<std::string_view, 7> kOrdenesGuion{
    "", "SIGUE_ARISTA", "ESPERA", "ENCARA_TORRETA", "DISPARA", "LANZA_EVENTO", "ESPERA_EVENTO"};

template <size_t N>
uint32_t IndiceDePalabra(const std::array<std::string_view, N>& tabla, std::string_view palabra,
                         uint32_t defecto) {
  for (uint32_t i = 0; i < N; ++i)
    if (IgualSinCaja(tabla[i], palabra)) return i;
  AvisaSiFalta(false, "a route on rails", "word", palabra);
  return defecto;
}

void LeeTorretaDeOrden(const ElementoNotacion& d, OrdenGuionRuta& orden) {
  using enum OrdenGuionRuta::Torreta;
  orden.torreta = d.Tiene("ANG_LOCAL")   ? AnguloLocal
                  : d.Tiene("ANG_MUNDO") ? AnguloMundo
                  : d.Tiene("POS_MUNDO") ? Punto
                                         : AnguloLocal;
  orden.angulo = d.GetAngulo("ANG_LOCAL", d.GetAngulo("ANG_MUNDO"));
  orden.punto = d.GetVector3("POS_MUNDO");
}

OrdenGuionRuta LeeOrdenGuion(const ElementoNotacion& par, int32_t escenario, uint32_t marcha) {
  using enum OrdenGuionRuta::Tipo;
  const ElementoNotacion *palabra = par.GetHijoPorIndice(0), *d = par.GetHijoPorIndice(1);
  OrdenGuionRuta orden;
  if (palabra)
    orden.tipo = static_cast<OrdenGuionRuta::Tipo>(IndiceDePalabra(kOrdenesGuion, palabra->ComoTexto(), 0));
  if (!d) return orden.tipo >= LanzaEvento ? orden : OrdenGuionRuta();
  switch (orden.tipo) {
    case SigueArista:
      orden.arista = d->GetEntero("ID_ARISTA", -1);
      orden.lambda = d->GetReal("LAMBDA", 1);
      orden.marcha = IndiceDePalabra(kMarchasGuion, d->GetCadena("VEL"), marcha);
      if (const ElementoNotacion* torreta = d->GetHijo("ENCARA_TORRETA")) LeeTorretaDeOrden(*torreta, orden);
      return AristaDeEscenario(escenario, orden.arista) ? orden : OrdenGuionRuta();
    case Espera: orden.ticks = d->GetEntero("TIEMPO"); break;
    case EncaraTorreta: LeeTorretaDeOrden(*d, orden); break;
    case Dispara:
      orden.torreta = OrdenGuionRuta::Torreta::Punto;
      orden.punto = d->GetVector3("POS_MUNDO");
      return d->Tiene("POS_MUNDO") ? orden : OrdenGuionRuta();
    default: orden.evento = EventoDe(d->GetCadena("FLI_EVENTO"));
  }
  return orden;
}

}  // namespace

void OrdenGuionRuta::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, tipo, Tipo::EsperaEvento, "an order of a route script");
  SerializaIndice(flujo, marcha, 2, "a speed");
  SerializaIndice(flujo, torreta, Torreta::Punto, "a way to turn a turret");
  flujo.Campos(arista, lambda, angulo, punto, ticks, evento);
}

void GuionRutaVehiculo::Lee(const ElementoNotacion& d) {
  nombre = d.GetNombre32("NOMBRE");
  if (nombre.Vacio()) nombre = mundo->generadorTokens.NuevoToken("RUTA_RAIL_");
  const std::string donde = d.GetCadena("ESCENARIO");
  escenario = donde.empty() ? 0 : mundo->IndiceEscenario(donde);
  float anterior = 0;
  for (size_t i = 0; i < velocidades.size(); ++i)
    anterior = velocidades[i] = d.GetReal(kMarchasGuion[i], anterior + 1);
  ciclico = d.GetBool("LOOP");
  const uint32_t marcha = IndiceDePalabra(kMarchasGuion, d.GetCadena("TIPO_VEL_DEFECTO"), 0);
  const ElementoNotacion* escalas = d.GetHijo("ESCALAS");
  for (int i = 0; escalas && i < escalas->NumHijos(); ++i) {
    const ElementoNotacion& escala = *escalas->GetHijoPorIndice(i);
    const OrdenGuionRuta orden = LeeOrdenGuion(escala, escenario, marcha);
    if (orden.tipo != OrdenGuionRuta::Tipo::Invalida) {
      ordenes.push_back(orden);
      continue;
    }
    std::string texto;  // no such rail, or something is missing
    escala.EscribeTexto(texto);
    texto.erase(texto.find_last_not_of(' ') + 1);
    Informa(Gravedad::Aviso, "a route on rails leaves out what can't be done: %s%s", texto.c_str(),
            LineasDe(texto).c_str());
  }
}

void GuionRutaVehiculo::Serializa(FlujoMemoria& flujo) {
  flujo.Nombre(nombre);
  flujo.Campos(escenario, velocidades[0], velocidades[1], velocidades[2], ciclico);
  SerializaCada(flujo, ordenes);
}

bool GuionesRutaVehiculo::Lee(const ElementoNotacion& definicion) {
  *this = {};
  const ElementoNotacion* lista = definicion.GetHijo("RUTAS");
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    guiones.emplace_back().Lee(*lista->GetHijoPorIndice(i));
  const std::string defecto = definicion.GetCadena("RUTA_DEFECTO");
  const auto primero = std::ranges::find_if(
      guiones, [&](const GuionRutaVehiculo& g) { return IgualSinCaja(g.nombre, defecto); });
  if (primero != guiones.end()) actual = static_cast<uint32_t>(primero - guiones.begin());
  return !guiones.empty();
}

void GuionesRutaVehiculo::Serializa(FlujoMemoria& flujo) {
  SerializaCada(flujo, guiones);
  flujo.Campos(actual, indice);
  if (!guiones.empty() && (actual >= guiones.size() || indice < -1 || indice > std::ssize(Actual().ordenes)))
    flujo.Falla("an order of a route script that there isn't");
}

const OrdenGuionRuta* GuionesRutaVehiculo::Orden() const {
  if (guiones.empty() || indice < 0 || indice >= std::ssize(Actual().ordenes)) return nullptr;
  return &Actual().ordenes[static_cast<size_t>(indice)];
}

void GuionesRutaVehiculo::Avanza() {
  if (guiones.empty()) return;
  const auto cuantas = static_cast<int32_t>(Actual().ordenes.size());
  if (++indice >= cuantas) indice = Actual().ciclico ? 0 : cuantas;
}

bool GuionesRutaVehiculo::SeleccionaPorNombre(std::string_view nombre) {
  for (size_t i = guiones.size(); i-- > 0;)
    if (IgualSinCaja(guiones[i].nombre, nombre)) {
      actual = static_cast<uint32_t>(i);
      indice = 0;
      return true;
    }
  return false;
}
