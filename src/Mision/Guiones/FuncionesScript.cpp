#include "Mision/Guiones/FuncionesScript.h"

#include <type_traits>

#include "Base/utils/Matematica.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using T = TipoScript;
using V = FuncionScript::Valores;

int32_t EscenarioDe(const PosicionMundo& lugar) {
  return lugar.sector ? lugar.sector->escenario->indice : -1;
}
GrupoScript* Grupo(const ContenedorDato& numero) { return mundo->Grupos().GetGrupo(numero.Entero()); }

bool EnZona(const PosicionMundo& lugar, V v) {
  return lugar.sector && EscenarioDe(lugar) == v[2].Entero() && lugar.sector->EnZona(v[1].Entero());
}

// --- The bodies, named as scripts name them ---

PosicionMundo GetPosDisparo(V v) { return v[0].Posicion() ? v[0].Posicion()->lugar : PosicionMundo{}; }

int32_t GetNumPosPredefLibreUOcupada(V v) {
  const auto lista = v[0].Elementos();
  if (lista.empty()) return 0;
  const size_t inicio = static_cast<uint32_t>(v[2].Entero()) % lista.size();
  for (size_t i = 0; i < lista.size(); ++i)
    if (const size_t cual = (inicio + i) % lista.size(); lista[cual].EsCierto() != v[1].Bool())
      return static_cast<int32_t>(cual);
  return static_cast<int32_t>(inicio);
}

ReferenciaMiembro GetOcupantePosPredef(V v) {
  Bicho* ocupante = v[0].Posicion() ? v[0].Posicion()->Ocupante() : nullptr;
  return ocupante ? ReferenciaMiembro(*ocupante) : ReferenciaMiembro();
}

int32_t NumeroDe(const GrupoScript* grupo) { return grupo ? grupo->Numero() : -1; }
int32_t GetNumGrupo(V v) { return NumeroDe(mundo->Grupos().BuscaGrupo(v[0].Cadena())); }
int32_t GetGrupoDeMiembro(V v) {
  return NumeroDe(mundo->Grupos().GrupoDeMiembro(v[0].Miembro().GetObjeto()));
}
int32_t GetNumScript(V v) { return Grupo(v[0]) ? Grupo(v[0])->IndiceScript(v[1].Cadena()) : -1; }

Angulo GetAnguloEntrePos(V v) { return geometria::Rumbo(v[0].Lugar().punto, v[1].Lugar().punto); }
Angulo GetAnguloEntreMiembros(V v) {
  return geometria::Rumbo(v[0].Miembro().GetLugar().punto, v[1].Miembro().GetLugar().punto);
}

PosicionMundo GetPosBicho(V v) { return v[0].GetBicho() ? v[0].GetBicho()->GetLugar() : PosicionMundo{}; }
PosicionMundo GetPosMiembro(V v) { return v[0].Miembro().GetLugar(); }

ReferenciaMiembro GetMiembroMasCercanoAMiembro(V v) {
  const GrupoScript* grupo = Grupo(v[0]);
  return grupo ? grupo->miembros.MasCercano(v[1].Miembro().GetLugar().punto) : ReferenciaMiembro();
}

int32_t GetNPosMasCercanaAMiembro(V v) {
  const ReferenciaMiembro miembro = v[0].Miembro();
  int32_t mejor = 0;
  std::optional<float> menor;
  for (int32_t i = 0; const ContenedorDato& e : v[1].Elementos()) {
    const float distancia = LongitudCuadrada(e.Lugar().punto - miembro.GetLugar().punto);
    if (EscenarioDe(e.Lugar()) == miembro.GetEscenario() && (!menor || distancia < *menor))
      mejor = i, menor = distancia;
    ++i;
  }
  return mejor;
}

int32_t GetNumEscenario(V v) { return mundo->IndiceEscenario(v[0].Cadena()); }
int32_t GetNumEscenarioPos(V v) { return EscenarioDe(v[0].Lugar()); }

Nombre32 GetNombreEscenario(V v) {
  const Escenario* escenario = mundo->GetEscenario(v[0].Entero());
  return escenario ? escenario->nombre : Nombre32();
}

int32_t GetNumZona(V v) {
  const Escenario* escenario = mundo->GetEscenario(v[1].Entero());
  return escenario ? escenario->IndiceZona(v[0].Cadena()) : -1;
}

bool IsMiembroEnZona(V v) { return EnZona(GetPosMiembro(v), v); }
bool IsBichoEnZona(V v) { return EnZona(GetPosBicho(v), v); }

bool IsBichoEnZonaInt(V v) {
  const ZonasMapa& zonas = mundo->Reglas().zonas;
  return v[0].GetBicho() && zonas.BichoEnZona(v[0].GetBicho(), zonas.IndicePorNombre(v[1].Cadena()));
}

bool EstaDisponibleParaScript(V v) {
  return Grupo(v[1]) && Grupo(v[1])->miembros.OcupaEnJuego(v[0].Miembro().GetObjeto());
}

PosicionNombrada* GetPosPredefMiembro(V v) { return v[0].Miembro().GetPosicionAsignada(); }
Angulo GetAngPosPredefMiembro(V v) { return GetPosPredefMiembro(v) ? GetPosPredefMiembro(v)->angulo : 0; }
Angulo GetAngMiembro(V v) { return v[0].Miembro().GetAngulo(); }
int32_t GetIndiceCadena(V v) {
  return IndiceSinCaja(v[1].Elementos(), v[0].Cadena(), &ContenedorDato::Cadena);
}

int32_t GetLongLista(V v) {
  return v[0].GetTipo() >= T::ListaPosPredef ? static_cast<int32_t>(v[0].Elementos().size()) : 1;
}

Nombre32 GetTokenNodoInvasionMasCercano(V v) {
  const std::string_view token = mundo->Caminos().mapaInvasion.TokenNodoMasCercano(v[0].Lugar());
  return token.empty() ? "NULL" : token;
}

int32_t GetDificultad(V) { return static_cast<int32_t>(DificultadActual()); }

// --- The table. A row's result is of the type that its body returns. ---

template <class R, size_t I = 0>
constexpr TipoScript TipoDe() {
  if constexpr (std::is_same_v<R, std::variant_alternative_t<I, TipoDatoScript>>)
    return static_cast<TipoScript>(I);
  else
    return TipoDe<R, I + 1>();
}

template <auto Cuerpo>
constexpr FuncionScript FilaFuncion(std::string_view nombre, ArgumentoScript a, ArgumentoScript b = {},
                                    ArgumentoScript c = {}) {
  return {nombre, {a, b, c}, TipoDe<std::invoke_result_t<decltype(Cuerpo), V>>(), [](V v) {
            return ContenedorDato::De(Cuerpo(v));
          }};
}

#define FUNCION(nombre, ...) FilaFuncion<nombre>(#nombre, __VA_ARGS__)
constexpr std::array<FuncionScript, 29> kTablaFuncionesScript = std::to_array({
    FUNCION(GetPosDisparo, arg::kPosicion),
    FUNCION(GetNumPosPredefLibreUOcupada, {T::ListaPosPredef}, {T::Bool, "LIBRE", "LIBRE", "OCUPADA"},
            {T::Numero, "0"}),
    FUNCION(GetOcupantePosPredef, arg::kPosicion),
    FUNCION(GetNumGrupo, arg::kCadena),
    FUNCION(GetNumScript, arg::kNumero, arg::kCadena),
    FUNCION(GetGrupoDeMiembro, arg::kMiembro),
    FUNCION(GetAnguloEntrePos, arg::kLugar, arg::kLugar),
    FUNCION(GetAnguloEntreMiembros, arg::kMiembro, arg::kMiembro),
    FUNCION(GetPosBicho, arg::kBicho),
    FUNCION(GetPosMiembro, arg::kMiembro),
    FUNCION(GetMiembroMasCercanoAMiembro, arg::kNumero, arg::kMiembro),
    FUNCION(GetNPosMasCercanaAMiembro, arg::kMiembro, {T::ListaPosXyzEsc}),
    FUNCION(GetNumEscenario, arg::kCadena),
    FUNCION(GetNombreEscenario, arg::kNumero),
    FUNCION(GetNumEscenarioPos, arg::kLugar),
    FUNCION(GetNumZona, arg::kCadena, arg::kNumero),
    FUNCION(IsMiembroEnZona, arg::kMiembro, arg::kNumero, arg::kNumero),
    FUNCION(IsBichoEnZona, arg::kBicho, arg::kNumero, arg::kNumero),
    FUNCION(IsBichoEnZonaInt, arg::kBicho, arg::kCadena),
    FUNCION(EstaDisponibleParaScript, arg::kMiembro, arg::kNumero),
    FUNCION(GetAngPosPredefMiembro, arg::kMiembro),
    FUNCION(GetAngMiembro, arg::kMiembro),
    // Whatever its name says; see GetLongLista.
    FilaFuncion<GetAngMiembro>("GetCantElementosLista", arg::kMiembro),
    FUNCION(GetIndiceCadena, arg::kCadena, {T::ListaCadena}),
    FilaFuncion<IsBichoEnZonaInt>("EstaMiembroEnZonaIntSz", arg::kMiembro, arg::kCadena),
    FUNCION(GetLongLista, {T::Cualquiera}),
    FUNCION(GetPosPredefMiembro, arg::kMiembro),
    FUNCION(GetTokenNodoInvasionMasCercano, arg::kLugar),
    FUNCION(GetDificultad, arg::kNumero),
});
#undef FUNCION

}  // namespace

int32_t IndiceFuncionScript(std::string_view nombre) {
  return IndiceSinCaja(kTablaFuncionesScript, nombre, &FuncionScript::nombre);
}

const FuncionScript* GetFuncionScript(int32_t indice) { return FilaEn(kTablaFuncionesScript, indice); }
