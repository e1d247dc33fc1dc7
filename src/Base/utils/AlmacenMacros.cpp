#include "Base/utils/AlmacenMacros.h"

#include <algorithm>

#include "Base/Plataforma/Texto.h"
#include "Base/utils/SistemaFicheros.h"
#include "Base/utils/Tipos.h"

namespace {

constexpr std::string_view kSeparador = "---";
constexpr std::string_view kFinDeNombre = " \t\r\n*";

// Takes the characters up to the first of some others, which stay.
std::string_view Corta(std::string_view& texto, std::string_view hasta) {
  const auto corte = texto.substr(0, texto.find_first_of(hasta));
  texto.remove_prefix(corte.size());
  return corte;
}

void Salta(std::string_view& texto, std::string_view letras) {
  texto.remove_prefix(std::min(texto.find_first_not_of(letras), texto.size()));
}

template <class Lista>
auto* BuscaSinCaja(Lista& lista, std::string_view nombre) {
  const auto it =
      std::find_if(lista.begin(), lista.end(), [&](auto& e) { return IgualSinCaja(e.nombre, nombre); });
  return it == lista.end() ? nullptr : &*it;
}

}  // namespace

std::optional<DefinicionMacro> DefinicionMacro::Lee(std::string_view fichero) {
  fichero = fichero.substr(0, fichero.find('\0'));
  DefinicionMacro definicion;
  std::string_view resto = fichero;
  while (!resto.empty()) {
    Salta(resto, " *");
    if (resto.starts_with(kSeparador)) break;
    definicion.DeclaraParametro(Corta(resto, "\r\n"));
    Salta(resto, "\r\n");
  }
  // Where no line is a separator, the first dashes anywhere begin the body.
  if (resto.empty()) resto = fichero.substr(std::min(fichero.find(kSeparador), fichero.size()));
  if (resto.empty()) return std::nullopt;
  definicion.cuerpo = resto.substr(kSeparador.size());
  return definicion;
}

void DefinicionMacro::DeclaraParametro(std::string_view linea) {
  const auto palabra = Corta(linea, kFinDeNombre);
  if (palabra.empty() || palabra[0] == '#') return;
  const auto separacion = linea.substr(0, linea.find_first_not_of(" *"));
  Salta(linea, " *");
  Parametro parametro{std::string(Corta(linea, kFinDeNombre)), std::nullopt};
  Salta(linea, " *");
  std::string defecto(linea);
  if (separacion.find('*') != separacion.npos) defecto += ' ';  // marks a parameter that may be left out
  if (!defecto.empty()) parametro.defecto = std::move(defecto);
  parametros.push_back(std::move(parametro));
}

const DefinicionMacro::Parametro* DefinicionMacro::BuscaParametro(std::string_view nombre) const {
  return BuscaSinCaja(parametros, nombre);
}

ExpansionMacro DefinicionMacro::Expande(std::span<const ArgumentoMacro> argumentos, size_t maximo) const {
  ExpansionMacro expansion;
  std::string& texto = expansion.texto;
  const auto falla = [](std::string por) { return ExpansionMacro{{}, {}, std::move(por)}; };
  std::string_view resto = cuerpo;
  for (;;) {
    texto += Corta(resto, "$");
    if (texto.size() > maximo) return falla("its text never ends, or gets too long");
    if (resto.empty()) return expansion;
    const bool condicion = resto.starts_with("$$");
    resto.remove_prefix(condicion ? 2 : 1);
    if (condicion && (resto.empty() || std::string_view(" \r\n").find(resto[0]) != std::string_view::npos))
      continue;
    const bool negada = condicion && resto.starts_with('!');
    if (negada) resto.remove_prefix(1);

    const auto nombre = Corta(resto, kFinDeNombre);
    const auto* parametro = BuscaParametro(nombre);
    const auto* argumento = BuscaSinCaja(argumentos, nombre);
    if (!parametro) return falla("its file doesn't declare " + std::string(nombre));
    if (condicion) {
      if ((argumento != nullptr) == negada) {
        const size_t fin = resto.find("$$");
        resto.remove_prefix(fin == resto.npos ? resto.size() : fin + 2);
      }
    } else if (argumento) {
      expansion.argumentos.push_back({texto.size(), argumento});
      texto += argumento->texto;
    } else if (parametro->defecto) {
      texto += *parametro->defecto;
    } else {
      return falla("it needs a value for " + std::string(nombre));
    }
  }
}

const DefinicionMacro* AlmacenMacros::Busca(std::string_view nombre) {
  constexpr size_t kLetrasDeNombre = 239;
  if (nombre.size() > kLetrasDeNombre) return nullptr;
  std::string clave(nombre);
  std::transform(clave.begin(), clave.end(), clave.begin(), Mayuscula);
  if (const auto it = definiciones.find(clave); it != definiciones.end()) return &it->second;

  const auto bytes = sistemaFicheros->LeeFicheroEntero("DATA\\MACROS\\" + std::string(nombre) + ".MAC");
  if (!bytes) return nullptr;
  auto definicion = DefinicionMacro::Lee(
      plataforma::DeFichero({reinterpret_cast<const char*>(bytes->data()), bytes->size()}));
  return definicion ? Anade(nombre, std::move(*definicion)) : nullptr;
}

const DefinicionMacro* AlmacenMacros::Anade(std::string_view nombre, DefinicionMacro definicion) {
  std::string clave(nombre);
  std::transform(clave.begin(), clave.end(), clave.begin(), Mayuscula);
  return &definiciones.insert_or_assign(std::move(clave), std::move(definicion)).first->second;
}
