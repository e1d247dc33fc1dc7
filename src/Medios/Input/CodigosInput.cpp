#include "Medios/Input/CodigosInput.h"

#include <array>

#include "Base/utils/Tipos.h"
#include "Medios/Input/TraductorMandoTeclas.h"

namespace {

using enum FuenteInput;
using enum UsoCodigo;

constexpr std::string_view kLetrasYCifras = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";

constexpr CodigoInput kTeclas[] = {
    {Teclado, "TAB", tecla::kTab, Mantiene},
    {Teclado, "ESC", tecla::kEsc, Ambos},
    {Teclado, "SUPER_O", 0xDC, Pulsa},
    {Teclado, "SPACE", tecla::kEspacio, Ambos},
    {Teclado, "PAUSE", 0x13, Pulsa},
    {Teclado, "EGNE", 0xC0, Pulsa},
    {Teclado, "F1", 0x70, Pulsa},
    {Teclado, "F2", 0x71, Pulsa},
    {Teclado, "F3", 0x72, Pulsa},
    {Teclado, "F4", 0x73, Pulsa},
    {Teclado, "F5", 0x74, Pulsa},
    {Teclado, "F6", 0x75, Pulsa},
    {Teclado, "F7", 0x76, Pulsa},
    {Teclado, "F8", 0x77, Pulsa},
    {Teclado, "F9", 0x78, Pulsa},
    {Teclado, "F10", tecla::kF10, Ambos},
    {Teclado, "F11", tecla::kF11, Ambos},
    {Teclado, "F12", 0x7B, Pulsa},
    {Teclado, "SHIFT", tecla::kShift, Mantiene},
    {Teclado, "CONTROL", tecla::kControl, Mantiene},
    {Teclado, "ALT", tecla::kAlt, Mantiene},
    {Teclado, "ADD", tecla::kSuma, Mantiene},
    {Teclado, "SUB", tecla::kResta, Mantiene},
    {Teclado, "MULTIPLY", tecla::kMultiplica, Ambos},
    {Teclado, "DIVIDE", tecla::kDivide, Ambos},
    {Teclado, "UP", tecla::kArriba, Ambos},
    {Teclado, "DOWN", tecla::kAbajo, Ambos},
    {Teclado, "LEFT", tecla::kIzquierda, Ambos},
    {Teclado, "RIGHT", tecla::kDerecha, Ambos},
    {Teclado, "HOME", tecla::kInicio, Mantiene},
    {Teclado, "END", tecla::kFin, Mantiene},
    {Teclado, "ENTER", tecla::kEnter, Ambos},
    {Teclado, "PAGEUP", 0x21, Pulsa},
    {Teclado, "PAGEDOWN", 0x22, Pulsa},
};

// The last four are the wheel and the releases.
constexpr CodigoInput kBotonesRaton[] = {
    {Raton, "BMIDDLE", 1, Ambos}, {Raton, "BLEFT", 0, Ambos},        {Raton, "DOBLE_BLEFT", 3, Pulsa},
    {Raton, "BRIGHT", 2, Ambos},  {Raton, "DOBLE_BRIGHT", 4, Pulsa}, {Raton, "RUP", 0, Pulsa},
    {Raton, "RDOWN", 0, Pulsa},   {Raton, "UBRIGHT", 0, Pulsa},      {Raton, "UBLEFT", 0, Pulsa},
};

// In the order of their codes.
constexpr std::string_view kNombresMando[] = {
    "BOTON_0",     "BOTON_1",       "BOTON_2",     "BOTON_3",      "BOTON_4",     "BOTON_5",    "BOTON_6",
    "BOTON_7",     "BOTON_8",       "BOTON_9",     "BOTON_10",     "BOTON_11",    "BOTON_12",   "BOTON_13",
    "BOTON_14",    "BOTON_15",      "BOTON_16",    "BOTON_17",     "BOTON_18",    "BOTON_19",   "BOTON_20",
    "BOTON_21",    "BOTON_22",      "BOTON_23",    "BOTON_24",     "BOTON_25",    "BOTON_26",   "BOTON_27",
    "BOTON_28",    "BOTON_29",      "BOTON_30",    "BOTON_31",     "POV_0_UP",    "POV_0_DOWN", "POV_0_RIGHT",
    "POV_0_LEFT",  "POV_1_UP",      "POV_1_DOWN",  "POV_1_RIGHT",  "POV_1_LEFT",  "POV_2_UP",   "POV_2_DOWN",
    "POV_2_RIGHT", "POV_2_LEFT",    "POV_3_UP",    "POV_3_DOWN",   "POV_3_RIGHT", "POV_3_LEFT", "EJE_0_UP",
    "EJE_0_DOWN",  "EJE_1_UP",      "EJE_1_DOWN",  "EJE_2_UP",     "EJE_2_DOWN",  "EJE_3_UP",   "EJE_3_DOWN",
    "SLIDER_0_UP", "SLIDER_0_DOWN", "SLIDER_1_UP", "SLIDER_1_DOWN"};
static_assert(std::size(kNombresMando) == TraductorMandoTeclas::Codigos().size());

constexpr auto kCodigos = [] {
  std::array<CodigoInput,
             std::size(kTeclas) + kLetrasYCifras.size() + std::size(kBotonesRaton) + std::size(kNombresMando)>
      codigos{};
  size_t n = 0;
  for (const CodigoInput& tecla : kTeclas) codigos[n++] = tecla;
  for (size_t i = 0; i < kLetrasYCifras.size(); ++i)
    codigos[n++] = {Teclado, kLetrasYCifras.substr(i, 1), kLetrasYCifras[i], Pulsa};
  for (const CodigoInput& boton : kBotonesRaton) codigos[n++] = boton;
  for (size_t i = 0; i < std::size(kNombresMando); ++i)
    codigos[n++] = {Mando, kNombresMando[i], TraductorMandoTeclas::kPrimerCodigo + static_cast<int>(i),
                    Ambos};
  return codigos;
}();

template <class F>
std::optional<int> Busca(F es) {
  for (size_t i = 0; i < kCodigos.size(); ++i)
    if (es(kCodigos[i])) return static_cast<int>(i);
  return std::nullopt;
}

std::optional<int> PorNombre(FuenteInput fuente, std::string_view nombre) {
  return Busca([&](const CodigoInput& c) { return c.fuente == fuente && IgualSinCaja(c.nombre, nombre); });
}

std::optional<int> PorCodigo(FuenteInput fuente, int codigo) {
  return Busca([&](const CodigoInput& c) { return c.fuente == fuente && c.codigo == codigo; });
}

}  // namespace

std::span<const CodigoInput> CodigosInput() { return kCodigos; }

std::optional<int> BuscaCodigo(std::string_view nombre) {
  constexpr struct {
    std::string_view prefijo;
    FuenteInput fuente;
  } kFuentes[] = {{"KEY_", Teclado}, {"MOU_", Raton}, {"JOY_", Mando}};
  for (const auto& [prefijo, fuente] : kFuentes)
    if (IgualSinCaja(nombre.substr(0, prefijo.size()), prefijo))
      return PorNombre(fuente, nombre.substr(prefijo.size()));
  return std::nullopt;
}

std::optional<int> CodigoDe(const EventoInput& evento) {
  switch (evento.tipo) {
    case TipoInput::TeclaPulsada: return evento.repetida ? std::nullopt : PorCodigo(Teclado, evento.codigo);
    case TipoInput::MandoPulsado: return PorCodigo(Mando, evento.codigo);
    case TipoInput::IzquierdoPulsado: return PorNombre(Raton, "BLEFT");
    case TipoInput::DerechoPulsado: return PorNombre(Raton, "BRIGHT");
    case TipoInput::IzquierdoSoltado: return PorNombre(Raton, "UBLEFT");
    case TipoInput::DerechoSoltado: return PorNombre(Raton, "UBRIGHT");
    case TipoInput::IzquierdoDoble: return PorNombre(Raton, "DOBLE_BLEFT");
    case TipoInput::DerechoDoble: return PorNombre(Raton, "DOBLE_BRIGHT");
    case TipoInput::Rueda:
      if (evento.rueda == 0) return std::nullopt;
      return PorNombre(Raton, evento.rueda > 0 ? "RUP" : "RDOWN");
    default: return std::nullopt;
  }
}
