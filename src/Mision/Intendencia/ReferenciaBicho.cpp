#include "Mision/Intendencia/ReferenciaBicho.h"

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Mundo.h"

ReferenciaBicho::ReferenciaBicho(std::string_view t) : token(t) {}
ReferenciaBicho::ReferenciaBicho(Bicho& b) : token(b.token), bicho(&b) {}

bool ReferenciaBicho::Resuelve() {
  bicho = token.Vacio() ? nullptr : mundo->BuscaBichoPorToken(token);
  return Get();
}

bool ReferenciaBicho::Busca(std::string_view donde) {
  mundo->AvisaSiFaltaBicho(donde, token);
  return Resuelve();
}

void ReferenciaBicho::Serializa(FlujoMemoria& flujo) { flujo.Nombre(token); }

bool EstaDentroDe(const Bicho& bicho, const Bicho* contenedor) {
  return contenedor && (bicho.GetPortador() == contenedor || bicho.GetTransporte() == contenedor ||
                        bicho.GetRemolcador() == contenedor);
}

bool EstaAmordazado(const Bicho& bicho) { return bicho.marcas & kMarcaAmordazado; }
