#include "Mundo/Bicho/DatosAliado.h"

#include "Base/utils/Tipos.h"

namespace {

template <class T>
using PorRol = std::array<T, kNumRoles>;

// --- Speeds ---

constexpr VelocidadesAliado kSin{-1, -1, -1, -1, -1, -1, -1, -1};
constexpr VelocidadesAliado kComun{3.2f, 6.5f, 1.5f, 2, 3.5f, 1.5f, 1.5f, -1};
constexpr VelocidadesAliado kBrevane{3.2f, 8, 1.5f, 2, 3.5f, 2, 3, 1.5f};
constexpr VelocidadesAliado kRatero{4, 12, 3, 2, 3.5f, 1.5f, 1.5f, 1.5f};
constexpr VelocidadesAliado kAgil{4, 12, 3, 2, 3.5f, 1.5f, 1.5f, -1};

// clang-format off
constexpr PorRol<VelocidadesAliado> kVelocidadesDeDiario{
    kSin, kBrevane, kComun, kComun, kComun, kComun, kComun, kComun, kRatero, kAgil, kAgil, kComun};
constexpr PorRol<VelocidadesAliado> kVelocidadesDeNieve{{
    {-1, -1, -1, -1, -1, -1, 2, -1}, kBrevane, kComun, kComun, kComun, kComun,
    {3.2f, 6.5f, 1.5f, -1, -1, -1, 1.5f, -1}, kComun, kRatero, kSin, kSin,
    {-1, -1, -1, -1, 3.5f, 1.5f, 1.5f, -1}}};
constexpr PorRol<VelocidadesAliado> kVelocidadesDeUniforme{{
    {-1, -1, -1, 2, 3.5f, -1, -1, -1}, kBrevane, kComun, kComun, kComun, kComun, kComun, kComun, kRatero,
    kSin, kSin, kSin}};
constexpr PorRol<VelocidadesAliado> kVelocidadesDeBuzo{{
    kSin, kSin, kSin, kSin, kSin, kSin, {3.2f, 6.5f, 1.5f, 3, 4.5f, 2.5f, 3.5f, -1},
    kSin, kSin, kSin, kSin, kSin}};
constexpr PorRol<VelocidadesAliado> kVelocidadesDeVestido{
    kSin, kSin, kSin, kSin, kSin, kSin, kSin, kComun, kSin, kSin, kSin, kSin};
// clang-format on

// By TipoTraje.
constexpr std::array TablaVelocidadesAliado{
    &kVelocidadesDeNieve,    &kVelocidadesDeBuzo,  &kVelocidadesDeDiario, &kVelocidadesDeVestido,
    &kVelocidadesDeUniforme, &kVelocidadesDeNieve, &kVelocidadesDeDiario};

// --- Noises ---

using enum TipoRuido;
constexpr TipoRuido NADA{}, ERR = RuidoDe("ERR ");  // silence; the role never wears that

constexpr MarchasAliado kMudo{};
constexpr MarchasAliado kSinMarchas{ERR, ERR, ERR, ERR, ERR, false},
    kNuncaAlerta{ERR, ERR, ERR, ERR, ERR, true};
constexpr MarchasAliado kDeBrevane{AN30, NADA, NA10, NA30, NADA, true};
constexpr MarchasAliado kDeTirador{AN20, AN10, NA10, NA20, NADA, false};
constexpr MarchasAliado kCorriente{AN20, AN10, NA10, NA30, NADA, false};
constexpr MarchasAliado kPesado{AN30, AN10, NA10, NA30, NADA, false};
constexpr MarchasAliado kSigiloso{AN20, NADA, NA10, NA20, NADA, true};

// clang-format off
constexpr PorRol<MarchasAliado> kMarchasDeDiario{{
    kMudo, kDeBrevane, kDeTirador, kCorriente, kPesado, kCorriente, {AN30, NADA, NA10, NA30, NADA, false},
    kCorriente, kSigiloso, {PAPE, PAPE, NA10, NA10, NADA, false}, kSigiloso,
    {AN20, AN10, NA10, NA30, AR10, false}}};
constexpr PorRol<MarchasAliado> kMarchasDeUniforme{{
    kMudo, kDeBrevane, kDeTirador, kCorriente, kPesado, kMudo, kPesado, kCorriente,
    {AN20, NADA, NA10, NA30, NADA, true}, {AN20, NADA, NA10, NA30, NADA, true}, kNuncaAlerta, kSinMarchas}};
constexpr PorRol<MarchasAliado> kMarchasDeBuzo{{
    kMudo, kNuncaAlerta, kSinMarchas, kSinMarchas, kSinMarchas, kSinMarchas, {AN30, AN10, NADA, NADA, NADA, true}, kSinMarchas,
    {ERR, NADA, ERR, ERR, NADA, true}, {ERR, NADA, ERR, ERR, NADA, true}, kNuncaAlerta, kSinMarchas}};
constexpr PorRol<MarchasAliado> kMarchasDeVestido{{
    kMudo, kNuncaAlerta, kSinMarchas, kSinMarchas, kSinMarchas, kSinMarchas, kSinMarchas, {NADA, NADA, ERR, ERR, ERR, false},
    kNuncaAlerta, kNuncaAlerta, kNuncaAlerta, kSinMarchas}};
// clang-format on

constexpr std::array TablaMarchasAliado{&kMarchasDeDiario,  &kMarchasDeBuzo,     &kMarchasDeDiario,
                                        &kMarchasDeVestido, &kMarchasDeUniforme, &kMarchasDeDiario,
                                        &kMarchasDeDiario};
static_assert(TablaMarchasAliado.size() == static_cast<size_t>(TipoTraje::Ninguno) + 1 &&
              TablaVelocidadesAliado.size() == TablaMarchasAliado.size());

// --- The rest ---

constexpr DatosAliado Persona(std::string_view texto, int32_t vida, float colgado = 2000, float frio = 1000) {
  return {IdTextoDe(texto), vida, {320, 260, 200}, colgado, frio, 80000, 75, {4, 6, 0}};
}

constexpr PorRol<DatosAliado> TablaDatosAliado{{
    {IdTexto::Ninguno, -1, {-1, -1, -1}, -1, -1, -1, -1, {0, 0, 5}},
    {IdTextoDe("CBRE"), 200, {1600, 1300, 1000}, 2000, 1000, 130000, 150, {4, 6, 0}},
    Persona("CFCT", 175),
    Persona("CCTR", 150),
    Persona("CART", 175),
    Persona("CSPY", 150),
    Persona("CLCH", 150),
    Persona("CNAT", 150),
    Persona("CRAT", 150),
    {IdTextoDe("CWHI"), 75, {-1, -1, -1}, -1, -1, 15000, 75, {4, 3, 1}},
    Persona("CWIL", 150, 2000, DatosAliado::kSinLimite),
    Persona("CCHU", 150, DatosAliado::kSinLimite),
}};

}  // namespace

const VelocidadesAliado& GetFilaVelocidades(Rol rol, TipoTraje traje) {
  return TablaVelocidadesAliado.at(static_cast<size_t>(traje))->at(static_cast<size_t>(rol));
}

const MarchasAliado& GetFilaMarchas(Rol rol, TipoTraje traje) {
  return TablaMarchasAliado.at(static_cast<size_t>(traje))->at(static_cast<size_t>(rol));
}

const DatosAliado& GetFilaDatosAliado(Rol rol) { return TablaDatosAliado.at(static_cast<size_t>(rol)); }
