#include "Mundo/Caminos/RutaPredefinida.h"

#include <algorithm>
#include <array>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Mundo/Bicho/Bicho.h"

namespace {

constexpr std::string_view kSinNombre = "----RUTA SIN NOMBRE---";
constexpr auto kTipos =
    std::to_array<std::string_view>({"PINGPONG", "LOOP", "JUMP", "EXIT", "STOPPED", "TOTAL_STOPPED"});
static_assert(kTipos.size() == static_cast<size_t>(RutaPredefinida::Tipo::TotalStopped) + 1);

}  // namespace

bool RutaPredefinida::Lee(const ElementoNotacion& elemento) {
  nombre = elemento.GetNombre32("NOMBRE", kSinNombre);
  const ElementoNotacion* bucle = elemento.GetHijo("BUCLE");
  iteraciones = bucle ? bucle->GetEntero("ITERACIONES") : 0;
  rutaAlFinal = bucle ? bucle->GetNombre32("RUTA_AL_FINAL", kSinNombre) : Nombre32();
  const std::string escrito = elemento.GetCadena("TIPO", kTipos[0]);
  const auto cual = std::ranges::find(kTipos, escrito);
  AvisaSiFalta(cual != kTipos.end(), "route " + std::string(nombre) + " goes there and back", "TIPO",
               escrito);
  tipo = cual == kTipos.end() ? Tipo::PingPong : static_cast<Tipo>(cual - kTipos.begin());
  velocidad = elemento.GetReal("VEL", 1.5f);

  puntos.clear();
  const ElementoNotacion* escalas = elemento.GetHijo("ESCALAS");
  bool leidas = true;
  for (int i = 0; escalas && leidas && i < escalas->NumHijos(); ++i) {
    const ElementoNotacion& escala = *escalas->GetHijoPorIndice(i);
    leidas = puntos.emplace_back().Lee(escala, velocidad);
    if (const std::string reparo = leidas ? puntos.back().Reparo(escala) : ""; !reparo.empty())
      Informa(Gravedad::Aviso, "route %s: stop %d %s", nombre.c_str(), i + 1, reparo.c_str());
  }
  if (!leidas || !TienePasos()) {
    Informa(Gravedad::Error, "route %s: %s", nombre.c_str(),
            leidas ? "ESCALAS holds no known command" : "one of its ESCALAS is empty");
    puntos.clear();
    return false;
  }
  if (tipo == Tipo::PingPong) AnadeLaVuelta();
  return true;
}

// The way back passes the places between the two ends again, and does at each what the way out did there.
void RutaPredefinida::AnadeLaVuelta() {
  tipo = Tipo::Loop;
  std::vector<size_t> lugares;
  for (size_t i = 0; i < puntos.size(); ++i)
    if (puntos[i].EsDeMovimiento()) lugares.push_back(i);
  for (size_t siguiente = lugares.size(); siguiente-- > 2;)
    for (size_t i = lugares[siguiente - 1]; i < lugares[siguiente]; ++i)
      puntos.push_back(puntos[i].DeVuelta());
}

void RutaPredefinida::Serializa(FlujoMemoria& flujo) {
  flujo.Nombre(nombre);
  flujo.Nombre(rutaAlFinal);
  flujo.Campos(tipo, velocidad, iteraciones);
  puntos.resize(flujo.Cuenta(puntos.size(), sizeof(uint32_t)));
  for (PuntoRuta& punto : puntos) punto.Serializa(flujo);
  if (static_cast<size_t>(tipo) >= kTipos.size() || !TienePasos()) flujo.Falla("a route is damaged");
}

AvanceRuta RutaPredefinida::Avanza(CursorRuta& c) const {
  const auto otraVuelta = [&] {
    return ++c.vueltas == iteraciones ? AvanceRuta::IteracionesHechas : AvanceRuta::Sigue;
  };
  if (c.indice == Cuenta() && tipo == Tipo::Stopped) {
    ++c.vueltas;
    return AvanceRuta::Parada;
  }
  AvanceRuta avance = AvanceRuta::Sigue;
  c.indice += c.sentido;
  if (c.indice < 0) {
    c.indice = c.sentido = 1;
    avance = otraVuelta();
  }
  if (c.indice != Cuenta()) return avance;
  switch (tipo) {
    case Tipo::PingPong:
      c.indice = std::max(Cuenta() - 2, 0);
      c.sentido = -1;
      break;
    case Tipo::Loop:
      c.indice = 0;
      return otraVuelta() == AvanceRuta::Sigue ? avance : AvanceRuta::IteracionesHechas;
    case Tipo::Jump: c.indice = 0; return AvanceRuta::SaltaAlInicio;
    case Tipo::Exit: return AvanceRuta::Sale;
    case Tipo::Stopped: return AvanceRuta::Parada;
    case Tipo::TotalStopped: break;
  }
  return avance;
}

void RutaPredefinida::Invierte(CursorRuta& c) const {
  c.sentido = -c.sentido;
  c.indice = std::max(0, std::min(c.indice + c.sentido, Cuenta() - 1));
}

PuntoRuta* RutaPredefinida::GetPunto(const CursorRuta& c) {
  if (c.indice < 0 || c.indice >= Cuenta()) return nullptr;
  PuntoRuta& punto = puntos[static_cast<size_t>(c.indice)];
  punto.ResuelveTransfer(c.sentido);
  return &punto;
}

bool RutaPredefinida::TienePasos() const {
  return std::ranges::any_of(
      puntos, [](const PuntoRuta& p) { return !std::holds_alternative<rutina::Nada>(p.paso); });
}

std::optional<uint32_t> RutaPredefinida::Id() const {
  return nombre.Vista().size() == 4 ? std::optional(Id4(nombre)) : std::nullopt;
}
