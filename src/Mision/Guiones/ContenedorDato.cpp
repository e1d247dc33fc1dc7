#include "Mision/Guiones/ContenedorDato.h"

#include <array>
#include <cstdio>
#include <utility>

#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Mision/Guiones/LecturaGuiones.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using T = TipoScript;

constexpr auto kNombres = std::to_array<std::string_view>(
    {"TDS_ETIQUETA",   "TDS_CADENA",       "TDS_NUMERO",      "TDS_ANGULO",         "TDS_POSXYZESC",
     "TDS_POSPREDEF",  "TDS_ESTADOLOGICO", "TDS_BOOL",        "TDS_BICHO",          "TDS_MIEMBRO",
     "TDS_FLAGSREACT", "TDS_POSPREDEF{}",  "TDS_BICHO{}",     "TDS_MIEMBRO{}",      "TDS_BOOL{}",
     "TDS_NUMERO{}",   "TDS_CADENA{}",     "TDS_POSXYZESC{}", "TDS_ESTADOLOGICO{}", "TDS_FLAGSREACT{}",
     "TDS_MULTITIPO{}"});
static_assert(kNombres.size() == static_cast<size_t>(T::ListaMultitipo) + 1);

constexpr std::array kElementos{T::PosPredef, T::Bicho,     T::Miembro,      T::Bool,      T::Numero,
                                T::Cadena,    T::PosXyzEsc, T::EstadoLogico, T::FlagsReact};
constexpr size_t kSimples = static_cast<size_t>(T::ListaPosPredef);
static_assert(std::variant_size_v<TipoDatoScript> == kSimples + 1);

template <class... F>
struct Casos : F... {
  using F::operator()...;
};
template <class... F>
Casos(F...) -> Casos<F...>;

template <size_t... I>
TipoDatoScript Limpio(TipoScript tipo, std::index_sequence<I...>) {
  TipoDatoScript valor = ListaDatosScript{tipo, {}};
  ((static_cast<size_t>(tipo) == I ? void(valor.emplace<I>()) : void()), ...);
  return valor;
}

int32_t Grados(Angulo a) {
  return static_cast<int32_t>(int64_t{static_cast<int32_t>(a)} * 180 / (1ll << 31));
}

std::string TextoLugar(const PosicionMundo& p) {
  char texto[192];
  std::snprintf(texto, sizeof texto, "(%5.1f %5.1f %5.1f %d%s)", p.punto.x, p.punto.y, p.punto.z,
                p.sector ? p.sector->escenario->indice : -1, p.sector ? "" : "<SECTOR NULL>");
  return texto;
}

}  // namespace

TipoScript TipoPorNombre(std::string_view palabra) { return TipoScript{IndiceSinCaja(kNombres, palabra)}; }

std::string_view NombreTipo(TipoScript tipo) {
  const auto* nombre = FilaEn(kNombres, static_cast<int32_t>(tipo));
  return nombre ? *nombre : "TDS_INDEFINIDO";
}

TipoScript TipoElemento(TipoScript lista) {
  const auto* tipo = FilaEn(kElementos, static_cast<int32_t>(lista) - static_cast<int32_t>(kSimples));
  return tipo ? *tipo : T::Indefinido;
}

TipoScript TipoDeCast(const ElementoNotacion& item) {
  return item.NumHijos() == 2 ? TipoPorNombre(TextoEn(item, 0)) : T::Indefinido;
}

ContenedorDato::ContenedorDato(TipoScript tipo) : valor(Limpio(tipo, std::make_index_sequence<kSimples>())) {}

TipoScript ContenedorDato::GetTipo() const {
  const auto* lista = std::get_if<ListaDatosScript>(&valor);
  return lista ? lista->tipo : static_cast<TipoScript>(valor.index());
}

Bicho* ContenedorDato::GetBicho() const {
  return GetTipo() == T::Bicho ? std::get<ReferenciaBicho>(valor).Get() : Miembro().GetBicho();
}

std::span<const ContenedorDato> ContenedorDato::Elementos() const {
  const auto* lista = std::get_if<ListaDatosScript>(&valor);
  if (!lista) return {};
  return lista->elementos;
}

// --- Reading ---

bool ContenedorDato::CompilarLiteral(const ElementoNotacion& item, const ArgumentoScript& argumento,
                                     ErrorScript& error) {
  *this = ContenedorDato(argumento.tipo);
  if (argumento.tipo < T::Etiqueta) return error.Falla("a value has no type; write it as ( TDS_NUMERO 5 )");
  return LeeValor(TipoDeCast(item) == T::Indefinido ? item : *item.GetHijoPorIndice(1), argumento, error);
}

bool ContenedorDato::LeeValor(const ElementoNotacion& item, const ArgumentoScript& argumento,
                              ErrorScript& error) {
  const std::string_view texto = item.ComoTexto();
  switch (argumento.tipo) {
    case T::Etiqueta: valor = EtiquetaScript{texto}; return true;
    case T::Cadena: valor = Nombre32(texto); return true;
    case T::Numero: valor = item.ComoEntero(); return true;
    case T::Angulo: valor = item.ComoAnguloBinario(); return true;
    case T::EstadoLogico:
      valor = EstadoLogico::PorNombre(texto);
      AvisaSiFalta(EstadoLogico::PorNombre(texto).has_value(), "script", "posture", texto);
      return true;
    case T::Bicho: valor = ReferenciaBicho(texto); return true;
    case T::Miembro: valor = ReferenciaMiembro(texto); return true;
    case T::PosXyzEsc:
      valor = LeePosicionScript(item).value_or(PosicionMundo{});
      return Lugar().sector || error.Falla("a place isn't ( x y z scenario ) with ground under it");
    case T::PosPredef:
      valor = mundo->Geometria().posiciones.BuscaPosicion(texto);
      return Posicion() || error.Falla("there is no position", texto);
    case T::Bool:
      valor = IgualSinCaja(texto, argumento.cierto);
      return Bool() || IgualSinCaja(texto, argumento.falso) ||
             error.Falla(
                 std::string(argumento.cierto).append(" or ").append(argumento.falso) + " is due, not",
                 texto);
    case T::FlagsReact:
      return LeeFlagsReactividad(item, std::get<FlagsReactividad>(valor).bits) ||
             error.Falla("a reaction flag is unknown");
    default: break;
  }
  for (const ElementoNotacion& e : ::Elementos(&item)) {
    const TipoScript tipo =
        argumento.tipo == T::ListaMultitipo ? TipoDeCast(e) : TipoElemento(argumento.tipo);
    if (!std::get<ListaDatosScript>(valor).elementos.emplace_back().CompilarLiteral(e, {tipo}, error))
      return false;
  }
  return true;
}

bool ContenedorDato::ResuelveReferencias(ErrorScript& error) {
  const auto nadie = [&](const Nombre32& token) { return error.Falla("nobody is called", token); };
  return std::visit(
      Casos{[&](ReferenciaBicho& b) { return b.Token() == "-" || b.Resuelve() || nadie(b.Token()); },
            [&](ReferenciaMiembro& m) { return m.Resuelve() || nadie(m.Token()); },
            [&](ListaDatosScript& lista) {
              bool todos = true;
              for (ContenedorDato& e : lista.elementos) todos = e.ResuelveReferencias(error) && todos;
              return todos;
            },
            [](auto&) { return true; }},
      valor);
}

void ContenedorDato::Serializa(FlujoMemoria& flujo, int anidado) {
  constexpr int kMaxAnidado = 64;
  if (anidado > kMaxAnidado) return flujo.Falla("a script's lists lie too deep in each other");
  TipoScript tipo = GetTipo();
  SerializaIndice(flujo, tipo, T::ListaMultitipo, "a type of script value");
  if (!flujo.Guarda()) *this = ContenedorDato(tipo);
  std::visit(Casos{[&](EtiquetaScript& e) {
                     flujo.Nombre(e.nombre);
                     flujo.Campo(e.orden);
                   },
                   [&](Nombre32& texto) { flujo.Nombre(texto); },
                   [&](PosicionMundo& lugar) { ::Serializa(flujo, lugar); },
                   [&](PosicionNombrada*& posicion) { SerializaRef(flujo, posicion); },
                   [&](std::optional<Postura>& postura) {
                     flujo.Campo(postura);
                     if (static_cast<uint32_t>(postura.value_or(Postura::Normal)) >= kNumPosturas)
                       flujo.Falla("a posture that there isn't");
                   },
                   [&](ReferenciaBicho& b) {
                     b.Serializa(flujo);
                     if (!flujo.Guarda()) b.Resuelve();
                   },
                   [&](ReferenciaMiembro& m) { m.Serializa(flujo); },
                   [&](FlagsReactividad& f) { flujo.Campo(f.bits); },
                   [&](ListaDatosScript& lista) {
                     lista.elementos.resize(flujo.Cuenta(lista.elementos.size(), sizeof tipo + 1));
                     for (ContenedorDato& e : lista.elementos) e.Serializa(flujo, anidado + 1);
                   },
                   [&](auto& numero) { flujo.Campo(numero); }},
             valor);
}

std::string ContenedorDato::Imprime() const {
  using S = std::string;
  return std::visit(
      Casos{[](const EtiquetaScript& e) { return S(e.nombre); },
            [](const Nombre32& texto) { return S(texto); }, [](int32_t n) { return std::to_string(n); },
            [](Angulo a) { return std::to_string(Grados(a)); },
            [](const PosicionMundo& p) { return TextoLugar(p); },
            [](PosicionNombrada* p) { return S(p ? p->nombre.Vista() : "NULL"); },
            [](std::optional<Postura> p) { return S(p ? EstadoLogico::Nombre(*p) : "EL_INVALIDO"); },
            [](bool b) { return S(b ? "TRUE" : "FALSE"); },
            [](const ReferenciaBicho& b) { return S(b.Token()); },
            [](const ReferenciaMiembro& m) { return S(m.Token()); },
            [](FlagsReactividad f) { return TextoFlagsReactividad(f.bits); },
            [](const ListaDatosScript& lista) {
              S texto;
              for (const ContenedorDato& e : lista.elementos) texto.append(e.Imprime()).append(" ");
              return texto;
            }},
      valor);
}

// --- Comparing ---

bool ContenedorDato::EsCierto() const {
  switch (GetTipo()) {
    case T::Numero: return Entero() > 0;
    case T::Angulo: return GetAngulo() != 0;
    case T::PosPredef: return Posicion() && Posicion()->Ocupante();
    case T::EstadoLogico: return GetPostura().has_value();
    case T::Bool: return Bool();
    case T::Bicho: return GetBicho();
    case T::Miembro: return Miembro().GetObjeto();
    case T::FlagsReact: return Flags() != 0;
    default: return false;
  }
}

// What it counts as beside a number.
std::optional<int32_t> ContenedorDato::Magnitud() const {
  if (GetTipo() == T::Numero) return Entero();
  if (GetTipo() == T::Angulo) return Grados(GetAngulo());
  return std::nullopt;
}

bool ContenedorDato::EsIgual(const ContenedorDato& otro) const {
  const TipoScript tipo = GetTipo(), suyo = otro.GetTipo();
  if (tipo != suyo) {
    if (tipo == T::Etiqueta) return suyo == T::Numero && Destino() == otro.Entero();
    return (Magnitud() && Magnitud() == otro.Magnitud()) || (GetBicho() && GetBicho() == otro.GetBicho());
  }
  switch (tipo) {
    case T::Etiqueta: return Destino() == otro.Destino();
    case T::Cadena: return IgualSinCaja(Cadena(), otro.Cadena());
    case T::Numero: return Entero() == otro.Entero();
    case T::Angulo: return GetAngulo() == otro.GetAngulo();
    case T::PosXyzEsc: return Lugar() == otro.Lugar();
    case T::PosPredef: return Posicion() == otro.Posicion();
    case T::EstadoLogico: return GetPostura() == otro.GetPostura();
    case T::Bool: return Bool() == otro.Bool();
    case T::Bicho: return GetBicho() == otro.GetBicho();
    case T::Miembro: return Miembro() == otro.Miembro();
    case T::FlagsReact: return Flags() == otro.Flags();
    default: return false;
  }
}

bool ContenedorDato::EsMenor(const ContenedorDato& otro) const {
  const TipoScript tipo = GetTipo(), suyo = otro.GetTipo();
  if (tipo == T::Etiqueta && suyo == T::Etiqueta)
    return static_cast<uint32_t>(Destino()) < static_cast<uint32_t>(otro.Destino());
  if (tipo == T::Etiqueta) return suyo == T::Numero && Destino() < otro.Entero();
  if (tipo == T::Angulo && suyo == T::Angulo) return GetAngulo() < otro.GetAngulo();
  return Magnitud() && Magnitud() < otro.Magnitud();
}

// --- Changing ---

void ContenedorDato::Asigna(const ContenedorDato& otro) {
  if (GetTipo() == otro.GetTipo()) *this = otro;
}

void ContenedorDato::SumaEntero(int32_t n) {
  if (auto* numero = std::get_if<int32_t>(&valor)) *numero = static_cast<int32_t>(int64_t{*numero} + n);
}

ContenedorDato ContenedorDato::GetElemento(int32_t indice, bool circular) const {
  const auto elementos = Elementos();
  if (elementos.empty()) return ContenedorDato(TipoElemento(GetTipo()));
  const size_t i = static_cast<uint32_t>(indice);
  return elementos[circular ? i % elementos.size() : std::min(i, elementos.size() - 1)];
}

void ContenedorDato::AsignaElemento(int32_t indice, const ContenedorDato& otro) {
  auto* lista = std::get_if<ListaDatosScript>(&valor);
  if (!lista) return;
  if (ContenedorDato* elemento = FilaEn(lista->elementos, indice))
    elemento->Asigna(otro);
  else if (static_cast<size_t>(indice) == lista->elementos.size())
    lista->elementos.push_back(otro);
}
