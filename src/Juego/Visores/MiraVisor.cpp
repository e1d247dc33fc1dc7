#include "Juego/Visores/MiraVisor.h"

#include <string>

#include "LibreriaGrafica/AreaDibujo.h"

void MiraVisor::PonTipo(Tipo t) {
  if (t == tipo) return;
  tipo = t;
  grafico = nullptr;
  libreria.Libera();
  lente.reset();
  if (tipo == Tipo::Prismaticos) lente.emplace(75).CalculaLenteAsimetrica(0.9f, 1.1f, 0.8f);
  if (tipo != Tipo::Prismaticos && tipo != Tipo::Mirilla) return;
  const std::string nombre = tipo == Tipo::Prismaticos ? "PRISMATICOS" : "MIRILLA";
  if (libreria.Carga("DATA\\INTERFAZ\\" + nombre + ".GRL")) grafico = libreria.BuscaGrafico(nombre);
}

void MiraVisor::Pinta(const AreaDibujo& area) {
  if (lente) lente->PintaPrismaticos(area, area.Ancho() / 2, area.Alto() / 2);
  area.PintaGrafico(0, 0, grafico);
}
