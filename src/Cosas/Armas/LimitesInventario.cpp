#include "Cosas/Armas/LimitesInventario.h"

#include <algorithm>
#include <array>

#include "Base/utils/ParametrosGlobales.h"
#include "Cosas/Armas/TablaArmas.h"
#include "Mundo/Bicho/DatosObjeto.h"

namespace {

struct FilaLimites {
  TipoBicho tipo;
  std::string_view unidades, balas = {};
};

constexpr auto LimitesInventario = std::to_array<FilaLimites>({
    {TipoBicho::PISTOLA, "MAXPISTOLASFUSIONABLES", "MAXMUNICIONPISTOLA"},
    {TipoBicho::RIFLE_FRANCO, "MAXRIFLEFSRANCOFUSIONABLES", "MAXMUNICIONRIFLEFRANCO"},
    {TipoBicho::RIFLE, "MAXRIFLESFUSIONABLES", "MAXMUNICIONRIFLE"},
    {TipoBicho::METRALLETA, "MAXMETRALLETASFUSIONABLES", "MAXMUNICIONMETRALLETA"},
    {TipoBicho::ARPON, "MAXARPONESFUSIONABLES", "MAXMUNICIONARPON"},
    {TipoBicho::BAZOOKA, "MAXBAZOOKASFUSIONABLES", "MAXMUNICIONBAZOOKA"},
    {TipoBicho::MINA, "MAXMINASFUSIONABLES"},
    {TipoBicho::MINACONTRACARRO, "MAXMINASCONTRACARROFUSIONABLES"},
    {TipoBicho::GRANADA, "MAXGRANADASFUSIONABLES"},
    {TipoBicho::BOMBA_GAS, "MAXBOMBASGASFUSIONABLES"},
    {TipoBicho::BOMBA_HUMO, "MAXBOMBASHUMOFUSIONABLES"},
    {TipoBicho::MOLOTOV, "MAXMOLOTOVSFUSIONABLES"},
    {TipoBicho::TABACO, "MAXTABACOSFUSIONABLES"},
    {TipoBicho::TRAJEGENERICO, "MAXUNIFORMES"},
    {TipoBicho::LATA_COMIDA, "MAXLATASCOMIDAFUSIONABLES"},
    {TipoBicho::BOTIQUIN, "MAXBOTIQUINESFUSIONABLES"},
    {TipoBicho::ESCALA_SABANA, "MAXSABANASESCALA"},
    {TipoBicho::AMPOLLA, "MAXAMPOLLAS"},
    {TipoBicho::JERINGUILLA, "MAXJERINGUILLAS"},
});

int32_t Limite(TipoBicho tipo, std::string_view FilaLimites::*cual) {
  const auto* fila = std::ranges::find(LimitesInventario, tipo, &FilaLimites::tipo);
  return fila == LimitesInventario.end() || (fila->*cual).empty() ? 0 : EnteroGlobal(fila->*cual);
}

}  // namespace

int32_t EnteroGlobal(std::string_view nombre) {
  return parametrosGlobales ? parametrosGlobales->Dato(nombre).ComoEntero() : 0;
}

int32_t GetMaxFusionables(TipoBicho tipo) { return Limite(tipo, &FilaLimites::unidades); }

int32_t GetMaxMunicion(TipoBicho arma) { return Limite(arma, &FilaLimites::balas); }

int32_t GetMaxMunicionCargador(const Bicho& cargador) {
  const auto* datos = cargador.Datos<DatosCargador>();
  return datos ? GetMaxMunicion(ArmaDeTipoMunicion(datos->municion)) : 0;
}
