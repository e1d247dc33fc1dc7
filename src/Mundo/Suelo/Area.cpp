#include "Mundo/Suelo/Area.h"

#include "Base/utils/TablaCadenas.h"
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Suelo/Volumen.h"

Area::Area() = default;
Area::~Area() = default;

void Area::Inicia(int32_t e) {
  Libera();
  escenario = e;
  valida = true;
}

void Area::Inicia(int32_t e, std::unique_ptr<Volumen> suyo) {
  Inicia(e);
  volumen = std::move(suyo);
  volumen->PonEscenario(e);
}

void Area::Libera() {
  volumen.reset();
  valida = false;
}

void Area::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(valida);
  if (!valida) return;
  flujo.Nombre(nombre);
  flujo.Campos(opciones, escenario, tipo);
  RegistroVolumenes::Serializa(flujo, volumen);
}

bool Area::ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto) const {
  if (!volumen) return false;
  const PuntoEntero2 centro = volumen->PuntoReferenciaEnVista(vista);
  const double dx = static_cast<double>(punto.x) - centro.x, dy = static_cast<double>(punto.y) - centro.y;
  const double radio = volumen->Radio();
  return dx * dx + dy * dy <= radio * radio && volumen->ContienePuntoEnVista(vista, punto, centro) &&
         !volumen->TapadoEnVista(vista);
}

std::optional<PosicionMundo> Area::PuntoEnZona(Punto2, const ProyeccionVista&) const {
  return volumen ? std::optional(PosicionMundo{volumen->Posicion()}) : std::nullopt;
}

std::string Area::TextoDescripcion() const {
  static constexpr std::array kTextos{IdTexto::Ninguno,  IdTextoDe("MESC"), IdTextoDe("MENC"),
                                      IdTextoDe("VALL"), IdTextoDe("FACH"), IdTextoDe("PAGO")};
  const auto i = static_cast<size_t>(tipo);
  return tablaCadenas && i > 0 && i < kTextos.size() ? tablaCadenas->GetTexto(kTextos[i]) : std::string();
}
