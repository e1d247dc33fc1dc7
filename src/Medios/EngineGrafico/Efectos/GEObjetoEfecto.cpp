#include "Medios/EngineGrafico/Efectos/GEObjetoEfecto.h"

#include "Medios/EngineGrafico/Efectos/GEEfecto.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"

bool GEObjetoEfecto::PreparaVista(size_t vista, const CamaraVista& camara, const Vector3&, Angulo,
                                  const EscalaVista& escala, int) {
  zooms[vista] = escala.zoom;
  enPantalla[vista] = efecto->GetRect(camara.proyeccion);
  enMascara[vista] = Escalado(enPantalla[vista], escala.zoom);
  return enPantalla[vista].ancho > 0;
}

void GEObjetoEfecto::PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                                     const DesplazamientoVista& d, MascaraGrafica* mascara) {
  if (mascara && !mascara->TienePiezas()) mascara = nullptr;
  efecto->Pinta({area, camara.proyeccion, d, mascara, enMascara[vista], zooms[vista]});
}
