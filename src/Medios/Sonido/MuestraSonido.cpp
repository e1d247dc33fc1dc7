#include "Medios/Sonido/MuestraSonido.h"

bool MuestraSonido::Carga(std::string_view ruta) {
  LectorWav lector;
  const bool abierto = lector.Abre(ruta);
  cabecera = lector.Cabecera();
  datos.resize(cabecera.longitud);
  lector.Lee(datos);
  return abierto;
}
