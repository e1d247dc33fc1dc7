// The nodes of a tree read from text: words, lists and records.
#pragma once

#include <span>

#include "Base/utils/ElementoNotacion.h"

// Appends a text so that it reads back as one value: bare when that is enough, else in quotes. Quotes and
// line breaks can't be written; they are dropped.
void EscribePalabra(std::string& destino, std::string_view texto);

// Besides the keys that nobody reads, ListaSinLeer tells of words that were read as numbers, of a yes or
// no that is neither 1 nor 0, of words and lists in which a reader looked for keys, and of items of one name,
// of which readers find the first. The last word of each line stands in the text.

// A bare word, a quoted text or a number, which is converted when asked for.
class ValorNotacion final : public ElementoNotacion {
 public:
  explicit ValorNotacion(std::string_view t) : texto(t) {}
  const ElementoNotacion* GetHijo(std::string_view clave) const override;
  float ComoReal() const override;
  int32_t ComoEntero() const override;
  bool ComoBool() const override;
  std::string_view ComoTexto() const override { return texto; }
  Nombre32 ComoNombre32() const override { return texto; }
  bool EsTexto() const override { return true; }
  void EscribeTexto(std::string& buffer) const override;
  void DaPorLeido() const override { leido = Como::Texto; }
  void ListaSinLeer(const std::string& ruta, std::vector<std::string>& claves) const override;

 private:
  enum class Como : uint8_t { Texto, Numero, SiNo, Registro };

  std::string_view texto;
  mutable Como leido = Como::Texto;  // what a reader takes it for
};

class ListaNotacion final : public ElementoNotacion {
 public:
  explicit ListaNotacion(std::span<const ElementoNotacion* const> h) : hijos(h) {}
  const ElementoNotacion* GetHijo(std::string_view clave) const override;
  const ElementoNotacion* GetHijoPorIndice(int indice) const override;
  int NumHijos() const override { return static_cast<int>(hijos.size()); }
  void EscribeTexto(std::string& buffer) const override;
  void DaPorLeido() const override;
  void ListaSinLeer(const std::string& ruta, std::vector<std::string>& claves) const override;

 private:
  std::span<const ElementoNotacion* const> hijos;
  mutable bool comoRegistro = false;
};

struct MiembroNotacion {
  std::string_view clave;
  const ElementoNotacion* valor;
  mutable bool leido = false;
};

class RegistroNotacion final : public ElementoNotacion {
 public:
  explicit RegistroNotacion(std::span<const MiembroNotacion> m) : miembros(m) {}
  const ElementoNotacion* GetHijo(std::string_view clave) const override;
  bool EsRegistro() const override { return true; }
  void EscribeTexto(std::string& buffer) const override;
  void DaPorLeido() const override;
  void ListaSinLeer(const std::string& ruta, std::vector<std::string>& claves) const override;

 private:
  std::span<const MiembroNotacion> miembros;
};
