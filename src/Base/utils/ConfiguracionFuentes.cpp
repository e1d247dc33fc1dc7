#include "Base/utils/ConfiguracionFuentes.h"

#include "Base/Plataforma/Texto.h"
#include "Base/utils/GestorNotacion.h"

ConfiguracionFuentes* configuracionFuentes = nullptr;

void ConfiguracionFuentes::Inicia() {
  *this = {};
  if (const auto arbol = gestorNotacion->CargaFichero("DATA\\FONTS\\FONT.CFG")) {
    const auto& raiz = arbol->Raiz();
    idiomaOriental = raiz.GetBool("IDIOMAORIENTAL");
    espacioIdeograficoAlto = static_cast<uint8_t>(raiz.GetEntero("ESPACIOIDEOGRAFICOHIGHT"));
    espacioIdeograficoBajo = static_cast<uint8_t>(raiz.GetEntero("ESPACIOIDEOGRAFICOLOW"));
  }
  plataforma::PonTextoOriental(idiomaOriental);
}

size_t LargoBlanco(std::string_view texto) {
  if (const ConfiguracionFuentes* const c = configuracionFuentes; c && c->idiomaOriental) {
    const char doble[] = {static_cast<char>(c->espacioIdeograficoAlto),
                          static_cast<char>(c->espacioIdeograficoBajo)};
    if (texto.starts_with(std::string_view(doble, 2))) return 2;
  }
  return texto.starts_with(' ');
}
