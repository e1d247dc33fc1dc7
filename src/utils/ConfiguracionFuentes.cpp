#include "utils/ConfiguracionFuentes.h"

#include "Plataforma/Texto.h"
#include "utils/GestorNotacion.h"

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
