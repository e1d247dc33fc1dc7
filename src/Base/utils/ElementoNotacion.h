// A node of a tree read from the bracketed notation in which all game data are written, and its typed
// getters.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"

// Records are read by key (exact case, first match), lists by index. A node of another kind than asked for
// answers with the defaults below and is never an error: readers take what they know and leave the rest.
// Texts are views that live as long as the tree.
class ElementoNotacion {
 public:
  virtual const ElementoNotacion* GetHijo(std::string_view /*clave*/) const { return nullptr; }
  virtual const ElementoNotacion* GetHijoPorIndice(int /*indice*/) const { return nullptr; }
  virtual int NumHijos() const { return 0; }  // items of a list, none of them null; 0 for a record
  virtual float ComoReal() const { return 0; }
  virtual int32_t ComoEntero() const { return 0; }
  virtual bool ComoBool() const { return false; }
  virtual std::string_view ComoTexto() const { return {}; }
  // A word, quoted text or number: ComoTexto has its characters.
  virtual bool EsTexto() const { return false; }
  virtual bool EsRegistro() const { return false; }

  // The text as a name; empty where there is none, and for the numbers of binary files.
  virtual Nombre32 ComoNombre32() const { return {}; }

  // Appends the subtree in text form, one blank after each piece. The nodes of binary files write nothing.
  virtual void EscribeTexto(std::string& /*buffer*/) const {}

  // Whoever writes data is told of keys that nobody reads, most often misspelt ones. A reader that knowingly
  // leaves something aside says so of it. ListaSinLeer adds the paths of those left, each below ruta.
  virtual void DaPorLeido() const {}
  virtual void ListaSinLeer(const std::string& /*ruta*/, std::vector<std::string>& /*claves*/) const {}

  // Children by key, converted; the default only when the key is absent. A present child of the wrong kind
  // converts to 0, false or an empty text, and points with another count of numbers to zeros.
  float GetReal(std::string_view clave, float defecto = 0) const;
  int32_t GetEntero(std::string_view clave, int32_t defecto = 0) const;
  bool GetBool(std::string_view clave, bool defecto = false) const;
  std::string GetCadena(std::string_view clave, std::string_view defecto = {}) const;
  Nombre32 GetNombre32(std::string_view clave, std::string_view defecto = {}) const;
  Vector3 GetVector3(std::string_view clave, Vector3 defecto = {}) const;
  Punto2 GetPunto2(std::string_view clave, Punto2 defecto = {}) const;
  PuntoEntero2 GetPuntoEntero2(std::string_view clave, PuntoEntero2 defecto = {}) const;
  Angulo GetAngulo(std::string_view clave, Angulo defecto = 0) const;
  std::vector<Punto2> GetPoligono() const;  // the pairs of the child "VERTICES"
  bool Tiene(std::string_view clave) const { return GetHijo(clave) != nullptr; }

  Vector3 ComoVector3() const;
  Punto2 ComoPunto2() const;
  PuntoEntero2 ComoPuntoEntero2() const;
  std::vector<Punto2> ComoPuntos2() const;  // of a list; items that are no points are left out
  std::vector<Vector3> ComoPuntos3() const;
  Angulo ComoAnguloBinario() const;  // the value read as degrees

 protected:
  ~ElementoNotacion() = default;  // nodes end with their tree
};
