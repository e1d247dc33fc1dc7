#include "Base/utils/NodosTexto.h"

#include <algorithm>

#include "Base/utils/Numeros.h"

void EscribePalabra(std::string& destino, std::string_view texto) {
  std::string limpio;
  std::copy_if(texto.begin(), texto.end(), std::back_inserter(limpio),
               [](char c) { return c != '"' && c != '\r' && c != '\n' && c != 0; });
  const bool desnudo = !limpio.empty() && limpio.find_first_of(" \t#()[]") == limpio.npos &&
                       limpio[0] != '.' && !limpio.starts_with("/*") && limpio != "MACRO" &&
                       limpio != "ENDMACRO";
  if (!desnudo) limpio = '"' + limpio + '"';
  destino += limpio;
}

const ElementoNotacion* ValorNotacion::GetHijo(std::string_view /*clave*/) const {
  leido = Como::Registro;
  return nullptr;
}

float ValorNotacion::ComoReal() const {
  leido = Como::Numero;
  return static_cast<float>(RealDeTexto(texto));
}

int32_t ValorNotacion::ComoEntero() const {
  leido = Como::Numero;
  return EnteroDeTexto(texto);
}

bool ValorNotacion::ComoBool() const {
  leido = Como::SiNo;
  return EnteroDeTexto(texto) != 0;
}

void ValorNotacion::ListaSinLeer(const std::string& ruta, std::vector<std::string>& claves) const {
  if (leido == Como::Registro)
    claves.push_back("[ ... ] is due, not " + ruta + ' ' + std::string(texto));
  else if (leido != Como::Texto && texto.find_first_not_of("+-.0123456789eE ") != texto.npos)
    claves.push_back(ruta + " is no number: " + std::string(texto));
  else if (leido == Como::SiNo && texto != "0" && texto != "1")
    claves.push_back("1 or 0 is due, not " + ruta + ' ' + std::string(texto));
}

void ValorNotacion::EscribeTexto(std::string& buffer) const {
  EscribePalabra(buffer, texto);
  buffer += ' ';
}

const ElementoNotacion* ListaNotacion::GetHijo(std::string_view /*clave*/) const {
  comoRegistro = true;
  return nullptr;
}

const ElementoNotacion* ListaNotacion::GetHijoPorIndice(int indice) const {
  return indice >= 0 && indice < NumHijos() ? hijos[static_cast<size_t>(indice)] : nullptr;
}

void ListaNotacion::EscribeTexto(std::string& buffer) const {
  buffer += "( ";
  for (const auto* hijo : hijos) hijo->EscribeTexto(buffer);
  buffer += ") ";
}

void ListaNotacion::DaPorLeido() const {
  comoRegistro = false;
  for (const auto* hijo : hijos) hijo->DaPorLeido();
}

// Items go by their name, their class or their number.
void ListaNotacion::ListaSinLeer(const std::string& ruta, std::vector<std::string>& claves) const {
  if (comoRegistro) claves.push_back("[ ... ] is due, not ( ... ), for " + ruta);
  std::vector<std::string> nombres;
  for (size_t i = 0; i < hijos.size(); ++i) {
    const ElementoNotacion& hijo = *hijos[i];
    const auto dato = [&hijo](std::string_view clave, const std::string& defecto) {
      return hijo.EsRegistro() ? hijo.GetCadena(clave, defecto) : defecto;
    };
    const std::string suyo = dato("NOMBRE", "");
    if (!suyo.empty() && std::ranges::count(nombres, suyo))
      claves.push_back(ruta + " has two of them: " + suyo);
    nombres.push_back(suyo);
    std::string nombre = dato("TOKEN", suyo.empty() ? std::to_string(i + 1) : suyo);
    if (i == 1 && hijos[0]->EsTexto()) nombre = hijos[0]->ComoTexto();
    hijo.ListaSinLeer(ruta + ' ' + nombre, claves);
  }
}

const ElementoNotacion* RegistroNotacion::GetHijo(std::string_view clave) const {
  for (const auto& miembro : miembros)
    if (miembro.clave == clave) {
      miembro.leido = true;
      return miembro.valor;
    }
  return nullptr;
}

void RegistroNotacion::EscribeTexto(std::string& buffer) const {
  buffer += "[ ";
  for (const auto& [clave, valor, leido] : miembros) {
    buffer += '.';
    buffer += clave;
    buffer += ' ';
    valor->EscribeTexto(buffer);
  }
  buffer += "] ";
}

void RegistroNotacion::DaPorLeido() const {
  for (const auto& miembro : miembros) {
    miembro.leido = true;
    miembro.valor->DaPorLeido();
  }
}

void RegistroNotacion::ListaSinLeer(const std::string& ruta, std::vector<std::string>& claves) const {
  for (const auto& miembro : miembros) {
    const std::string suya = (ruta.empty() ? "" : ruta + '/') + std::string(miembro.clave);
    if (miembro.leido)
      miembro.valor->ListaSinLeer(suya, claves);
    else
      claves.push_back("nobody reads " + suya);
  }
}
