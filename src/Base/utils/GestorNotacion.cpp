#include "Base/utils/GestorNotacion.h"

#include <string>

#include "Base/Plataforma/Texto.h"
#include "Base/utils/AnalizadorNotacion.h"
#include "Base/utils/ArbolNotacionBinario.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SistemaFicheros.h"

GestorNotacion* gestorNotacion = nullptr;

namespace {

class ArbolNotacionTexto final : public ArbolNotacion {
 public:
  const ElementoNotacion& Raiz() const override { return *raiz; }

  bool Construye(std::string_view texto, std::string_view nombre, AlmacenMacros& almacen,
                 const GestorNotacion& gestor) {
    LecturaNotacion lectura{arena, almacen, gestor, nombre};
    AnalizadorNotacion analizador(arena.Copia(texto), lectura);
    raiz = analizador.Lee();
    if (raiz) {
      if (const char* const sobra = analizador.Sobra())
        Informa(Gravedad::Aviso,
                "%.*s, line %d: nothing is read from here on, behind the first value: a bracket too many?",
                static_cast<int>(nombre.size()), nombre.data(), analizador.LineaDelFichero(sobra));
      return true;
    }
    const ErrorNotacion& error = analizador.Error();
    Informa(Gravedad::Error, "%.*s, line %d: %s%s", static_cast<int>(nombre.size()), nombre.data(),
            analizador.LineaDelFichero(error.donde), error.mensaje.c_str(), error.causa.c_str());
    return false;
  }

 private:
  Arena arena;
  const ElementoNotacion* raiz = nullptr;
};

}  // namespace

std::unique_ptr<ArbolNotacion> GestorNotacion::CargaFichero(std::string_view nombre, AlmacenMacros* almacen) {
  const auto bytes = sistemaFicheros->LeeFicheroEntero(nombre);
  return bytes ? LeeBytes(*bytes, almacen, nombre) : nullptr;
}

std::unique_ptr<ArbolNotacion> GestorNotacion::LeeTexto(std::string_view texto, AlmacenMacros* almacen,
                                                        std::string_view nombre) {
  auto arbol = std::make_unique<ArbolNotacionTexto>();
  AlmacenMacros provisional;
  if (!arbol->Construye(texto, nombre, almacen ? *almacen : provisional, *this)) return nullptr;
  return arbol;
}

std::unique_ptr<ArbolNotacion> GestorNotacion::LeeBytes(std::span<const uint8_t> bytes,
                                                        AlmacenMacros* almacen, std::string_view nombre) {
  const std::string_view texto(reinterpret_cast<const char*>(bytes.data()), bytes.size());
  if (!texto.starts_with("BSMB")) return LeeTexto(plataforma::DeFichero(texto), almacen, nombre);
  auto arbol = std::make_unique<ArbolNotacionBinario>(*this);
  if (!arbol->Construye(bytes, nombre)) return nullptr;
  return arbol;
}
