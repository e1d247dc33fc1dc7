#include "Base/utils/ArbolNotacionBinario.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "Base/utils/Informe.h"
#include "Base/utils/LectorBytes.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Numeros.h"

namespace {

class ElementoNotacionBinario : public ElementoNotacion {
 public:
  ElementoNotacionBinario(const ArbolNotacionBinario& a, uint32_t v) : arbol(a), valor(v) {}

 protected:
  ~ElementoNotacionBinario() = default;
  const ArbolNotacionBinario& arbol;
  uint32_t valor;
};

class NodoBinarioCadena final : public ElementoNotacionBinario {
 public:
  using ElementoNotacionBinario::ElementoNotacionBinario;
  float ComoReal() const override { return static_cast<float>(RealDeTexto(ComoTexto())); }
  int32_t ComoEntero() const override { return EnteroDeTexto(ComoTexto()); }
  std::string_view ComoTexto() const override { return arbol.Texto(valor); }
  Nombre32 ComoNombre32() const override { return ComoTexto(); }
  bool EsTexto() const override { return true; }
};

class NodoBinarioNumero final : public ElementoNotacionBinario {
 public:
  using ElementoNotacionBinario::ElementoNotacionBinario;
  float ComoReal() const override { return std::bit_cast<float>(valor); }
  int32_t ComoEntero() const override { return mates::AEntero(ComoReal()); }
  bool ComoBool() const override { return ComoReal() != 0; }
  bool EsTexto() const override { return true; }
  std::string_view ComoTexto() const override {
    if (texto.empty()) texto = arbol.Guarda(TextoDeReal(ComoReal(), 6));
    return texto;
  }

 private:
  mutable std::string_view texto;  // written out when first asked for
};

class NodoBinarioLista final : public ElementoNotacionBinario {
 public:
  using ElementoNotacionBinario::ElementoNotacionBinario;
  int NumHijos() const override { return static_cast<int>(arbol.NumElementosLista(valor)); }
  const ElementoNotacion* GetHijoPorIndice(int i) const override {
    return i < 0 ? nullptr : arbol.ElementoLista(valor, static_cast<uint32_t>(i));
  }
};

class NodoBinarioRegistro final : public ElementoNotacionBinario {
 public:
  using ElementoNotacionBinario::ElementoNotacionBinario;
  const ElementoNotacion* GetHijo(std::string_view clave) const override {
    return arbol.MiembroPorClave(valor, clave);
  }
  bool EsRegistro() const override { return true; }
};

// Stands for the item of a list that the difficulty chooses; of a short list, the last one.
class NodoBinarioSelector final : public ElementoNotacionBinario {
 public:
  using ElementoNotacionBinario::ElementoNotacionBinario;
  const ElementoNotacion* GetHijo(std::string_view clave) const override { return Elegido().GetHijo(clave); }
  const ElementoNotacion* GetHijoPorIndice(int i) const override { return Elegido().GetHijoPorIndice(i); }
  int NumHijos() const override { return Elegido().NumHijos(); }
  float ComoReal() const override { return Elegido().ComoReal(); }
  int32_t ComoEntero() const override { return Elegido().ComoEntero(); }
  bool ComoBool() const override { return Elegido().ComoBool(); }
  std::string_view ComoTexto() const override { return Elegido().ComoTexto(); }
  Nombre32 ComoNombre32() const override { return Elegido().ComoNombre32(); }
  bool EsTexto() const override { return Elegido().EsTexto(); }
  bool EsRegistro() const override { return Elegido().EsRegistro(); }

 private:
  const ElementoNotacion& Elegido() const {
    static const struct Vacio final : ElementoNotacion {
    } vacio;
    constexpr int kSelectoresSeguidos = 100;  // more of them lead in a circle
    const uint32_t dificultad = arbol.Dificultad();
    const auto* selector = this;
    for (int i = 0; i < kSelectoresSeguidos; ++i) {
      const uint32_t cuantos = arbol.NumElementosLista(selector->valor);
      if (cuantos == 0) break;
      const auto* elemento = arbol.ElementoLista(selector->valor, std::min(dificultad, cuantos - 1));
      selector = dynamic_cast<const NodoBinarioSelector*>(elemento);
      if (!selector) return *elemento;
    }
    return vacio;
  }
};

template <class T>
std::vector<T> LeeTabla(LectorBytes& lector) {
  const size_t cuantos = lector.U32();
  const auto bytes = lector.Toma(cuantos * sizeof(T));
  std::vector<T> tabla(bytes.size() / sizeof(T));
  if (!tabla.empty()) std::memcpy(tabla.data(), bytes.data(), bytes.size());
  return tabla;
}

std::string LeeTextos(LectorBytes& lector, size_t bytes) {
  const auto trozo = lector.Toma(bytes);
  return {trozo.begin(), trozo.end()};
}

}  // namespace

const ElementoNotacion* ArbolNotacionBinario::CreaNodo(uint32_t clase, uint32_t valor) {
  switch (clase) {
    case 'C': return arena.Crea<NodoBinarioCadena>(*this, valor);
    case 'I': return arena.Crea<NodoBinarioLista>(*this, valor);
    case 'M': return arena.Crea<NodoBinarioSelector>(*this, valor);
    case 'N': return arena.Crea<NodoBinarioNumero>(*this, valor);
    case 'T': return arena.Crea<NodoBinarioRegistro>(*this, valor);
    default: return nullptr;
  }
}

bool ArbolNotacionBinario::Construye(std::span<const uint8_t> datos, std::string_view nombre) {
  struct NodoGuardado {
    uint32_t clase, valor;
  };
  LectorBytes lector(datos);
  lector.Toma(4);  // "BSMB"
  const auto guardados = LeeTabla<NodoGuardado>(lector);
  registros = LeeTabla<Tramo>(lector);
  miembros = LeeTabla<Miembro>(lector);
  listas = LeeTabla<Tramo>(lector);
  elementos = LeeTabla<uint32_t>(lector);
  const uint32_t bytesNombres = lector.U32(), bytesTextos = lector.U32();
  nombres = LeeTextos(lector, bytesNombres);
  textos = LeeTextos(lector, bytesTextos);
  const char* fallo = lector.Fallo()      ? "a table doesn't fit"
                      : guardados.empty() ? "there are no nodes"
                                          : nullptr;
  nodos.reserve(guardados.size());
  for (const auto& [clase, valor] : guardados) {
    if (fallo) break;
    nodos.push_back(CreaNodo(clase, valor));
    if (!nodos.back()) fallo = "a node is of no known kind";
  }
  if (fallo) {
    Informa(Gravedad::Error, "%.*s: damaged binary notation: %s", static_cast<int>(nombre.size()),
            nombre.data(), fallo);
    return false;
  }
  AcotaTramos();
  return true;
}

// Lists and records may claim entries beyond their table, lists also nodes that don't exist.
void ArbolNotacionBinario::AcotaTramos() {
  const auto acota = [](Tramo& t, size_t fin) {
    t.cuantos = t.primero < fin ? std::min(t.cuantos, static_cast<uint32_t>(fin - t.primero)) : 0;
  };
  for (auto& t : registros) acota(t, miembros.size());
  std::vector<size_t> huecos;
  for (size_t i = 0; i < elementos.size(); ++i)
    if (elementos[i] >= nodos.size()) huecos.push_back(i);
  huecos.push_back(elementos.size());
  for (auto& t : listas) {
    const auto hueco = std::lower_bound(huecos.begin(), huecos.end(), t.primero);
    acota(t, hueco == huecos.end() ? 0 : *hueco);
  }
}

uint32_t ArbolNotacionBinario::NumElementosLista(uint32_t lista) const {
  return lista < listas.size() ? listas[lista].cuantos : 0;
}

const ElementoNotacion* ArbolNotacionBinario::ElementoLista(uint32_t lista, uint32_t indice) const {
  return indice < NumElementosLista(lista) ? nodos[elementos[listas[lista].primero + indice]] : nullptr;
}

const ElementoNotacion* ArbolNotacionBinario::MiembroPorClave(uint32_t registro,
                                                              std::string_view clave) const {
  if (registro >= registros.size()) return nullptr;
  const auto [cuantos, primero] = registros[registro];
  for (const auto& miembro : std::span(miembros).subspan(cuantos ? primero : 0, cuantos)) {
    const char* nombre = miembro.nombre < nombres.size() ? nombres.c_str() + miembro.nombre : "";
    if (std::string_view(nombre, strnlen(nombre, clave.size() + 1)) == clave)
      return NodoPorIndice(miembro.nodo);
  }
  return nullptr;
}

std::string_view ArbolNotacionBinario::Texto(uint32_t desplazamiento) const {
  return desplazamiento < textos.size() ? textos.c_str() + desplazamiento : "";
}
