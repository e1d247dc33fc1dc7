#include "Jugador/Visores/MiraVisor.h"

#include <algorithm>
#include <string>

#include "Medios/LibreriaGrafica/AreaDibujo.h"

void MiraVisor::PonTipo(Tipo t) {
  if (t == tipo) return;
  tipo = t;
  grafico = nullptr;
  libreria.Libera();
  lente.reset();
  if (tipo != Tipo::Prismaticos && tipo != Tipo::Mirilla) return;
  const std::string nombre = tipo == Tipo::Prismaticos ? "PRISMATICOS" : "MIRILLA";
  if (libreria.Carga("DATA\\INTERFAZ\\" + nombre + ".GRL")) grafico = libreria.BuscaGrafico(nombre);
}

// The pictures are made for the smallest viewer and grow with it.
void MiraVisor::Pinta(const AreaDibujo& area) {
  constexpr float kAncho = 156, kAlto = 116, kLente = 75;
  const auto ancho = static_cast<float>(area.Ancho()), alto = static_cast<float>(area.Alto());
  const float escala = std::min(ancho / kAncho, alto / kAlto);
  if (tipo == Tipo::Prismaticos) {
    const int lado = std::clamp(static_cast<int>(kLente * escala), 1, 255) | 1;
    if (!lente || lente->Lado() != lado) lente.emplace(lado).CalculaLenteAsimetrica(0.9f, 1.1f, 0.8f);
    lente->PintaPrismaticos(area, area.Ancho() / 2, area.Alto() / 2);
  }
  if (!grafico) return;
  const float x = (ancho - kAncho * escala) / 2, y = (alto - kAlto * escala) / 2;
  area.PintaGraficoF(x, y, escala, grafico);
  area.RellenaExterior({static_cast<int>(x), static_cast<int>(y), static_cast<int>(kAncho * escala),
                        static_cast<int>(kAlto * escala)},
                       0);
}
