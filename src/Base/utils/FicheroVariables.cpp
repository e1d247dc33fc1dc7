#include "Base/utils/FicheroVariables.h"

#include <algorithm>
#include <array>
#include <utility>

#include "Base/Plataforma/Cuadros.h"
#include "Base/Plataforma/Ficheros.h"
#include "Base/utils/Numeros.h"
#include "Base/utils/SistemaFicheros.h"
#include "Base/utils/Tipos.h"

FicheroVariables* ficheroVariables = nullptr;

namespace {

constexpr std::array<std::string_view, 4> kTipos = {"float", "int", "bool", "cadena"};  // by TipoVariable

// The next word of a line, which it and the blanks before it leave.
std::string_view TomaPalabra(std::string_view& linea) {
  linea.remove_prefix(std::min(linea.find_first_not_of(" \t"), linea.size()));
  const auto palabra = linea.substr(0, linea.find_first_of(" \t"));
  linea.remove_prefix(palabra.size());
  return palabra;
}

// Fields of a fixed width, with the text on its left or its right. Before the latter there is always a blank.
void PonIzquierda(std::string& linea, std::string_view campo, size_t ancho) {
  linea.append(campo).append(ancho - std::min(ancho, campo.size()), ' ');
}
void PonDerecha(std::string& linea, std::string_view campo, size_t ancho) {
  if (campo.size() < ancho)
    linea.append(ancho - campo.size(), ' ');
  else if (linea.back() != ' ')
    linea += ' ';
  linea += campo;
}

void Muestra(std::string_view texto) {
  plataforma::Cuadro(texto, "Atenci\xF3n", plataforma::Botones::Aceptar, plataforma::Icono::Informacion);
}

}  // namespace

void FicheroVariables::Carga(std::string_view nombre) {
  fichero = nombre;
  variables.clear();
  if (const auto bytes = sistemaFicheros->LeeFicheroEntero(nombre))
    Lee({reinterpret_cast<const char*>(bytes->data()), bytes->size()});
}

void FicheroVariables::Lee(std::string_view texto) {
  variables.clear();
  while (!texto.empty()) {
    auto linea = texto.substr(0, texto.find_first_of("\r\n"));
    texto.remove_prefix(std::min(linea.size() + 1, texto.size()));
    const auto tipo = std::find_if(kTipos.begin(), kTipos.end(),
                                   [&](auto t) { return IgualSinCaja(linea.substr(0, t.size()), t); });
    if (tipo == kTipos.end()) continue;
    Variable v;
    v.tipo = static_cast<TipoVariable>(tipo - kTipos.begin());
    TomaPalabra(linea);
    v.nombre = TomaPalabra(linea);
    if (v.nombre.empty()) continue;
    switch (v.tipo) {
      case TipoVariable::Real:
        for (uint32_t* campo : {&v.valor, &v.minimo, &v.maximo})
          *campo = Variable::Bits(static_cast<float>(RealDeTexto(TomaPalabra(linea))));
        break;
      case TipoVariable::Entero:
        for (uint32_t* campo : {&v.valor, &v.minimo, &v.maximo})
          *campo = static_cast<uint32_t>(EnteroDeTexto(TomaPalabra(linea)));
        break;
      case TipoVariable::Bool: v.valor = IgualSinCaja(TomaPalabra(linea), "TRUE"); break;
      case TipoVariable::Cadena:
        v.texto = linea.substr(std::min(linea.find_first_not_of(" \t"), linea.size()));
        break;
    }
    variables.push_back(std::move(v));
  }
}

std::string FicheroVariables::TextoFichero() const {
  const std::string raya = '#' + std::string(93, '-') + "\r\n";
  std::string texto =
      raya + "# Tipos: int float bool cadena \r\n" + raya +
      "# TIPO     NOMBRE                                               VALOR         MIN         MAX\r\n" +
      raya;
  for (const auto& v : variables) {
    PonIzquierda(texto, kTipos[static_cast<size_t>(v.tipo)], 11);
    PonIzquierda(texto, v.nombre, v.tipo == TipoVariable::Cadena ? 54 : 46);
    switch (v.tipo) {
      case TipoVariable::Real:
        for (const uint32_t campo : {v.valor, v.minimo, v.maximo})
          PonDerecha(texto, TextoDeReal(Variable::Real(campo), 2), 12);
        break;
      case TipoVariable::Entero:
        for (const uint32_t campo : {v.valor, v.minimo, v.maximo})
          PonDerecha(texto, std::to_string(static_cast<int32_t>(campo)), 12);
        break;
      case TipoVariable::Bool: PonDerecha(texto, v.valor ? "true" : "false", 12); break;
      case TipoVariable::Cadena: PonDerecha(texto, v.texto, 0); break;
    }
    texto += "\r\n";
  }
  return texto;
}

bool FicheroVariables::Escribe() const {
  if (plataforma::Mira(sistemaFicheros->RutaCompleta(fichero)).soloLectura) {
    Muestra("El fichero " + fichero + " est\xE1 protegido contra escritura. No puedo guardar los cambios");
    return false;
  }
  if (sistemaFicheros->EscribeFicheroEntero(fichero, TextoFichero())) return true;
  Muestra("No puedo escribir en el fichero " + fichero);
  return false;
}

const Variable* FicheroVariables::BuscaVariable(std::string_view nombre) const {
  const auto it = std::find_if(variables.begin(), variables.end(),
                               [&](const auto& v) { return IgualSinCaja(v.nombre, nombre); });
  return it == variables.end() ? nullptr : &*it;
}
Variable* FicheroVariables::BuscaVariable(std::string_view nombre) {
  return const_cast<Variable*>(std::as_const(*this).BuscaVariable(nombre));
}

int32_t FicheroVariables::GetEntero(std::string_view nombre) const {
  const auto* v = BuscaVariable(nombre);
  return v ? static_cast<int32_t>(v->valor) : -1;
}
float FicheroVariables::GetReal(std::string_view nombre) const {
  const auto* v = BuscaVariable(nombre);
  return v ? Variable::Real(v->valor) : -1;
}
bool FicheroVariables::GetBool(std::string_view nombre) const {
  const auto* v = BuscaVariable(nombre);
  return v && (v->valor & 0xFF) != 0;
}
const std::string* FicheroVariables::GetCadena(std::string_view nombre) const {
  const auto* v = BuscaVariable(nombre);
  return v && v->tipo == TipoVariable::Cadena ? &v->texto : nullptr;
}

int32_t VariableEntero(std::string_view nombre) {
  return ficheroVariables ? ficheroVariables->GetEntero(nombre) : 0;
}
float VariableReal(std::string_view nombre) {
  return ficheroVariables ? ficheroVariables->GetReal(nombre) : 0;
}
bool VariableBool(std::string_view nombre) { return ficheroVariables && ficheroVariables->GetBool(nombre); }
const std::string* VariableCadena(std::string_view nombre) {
  return ficheroVariables ? ficheroVariables->GetCadena(nombre) : nullptr;
}
