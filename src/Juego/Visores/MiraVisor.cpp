#include "Juego/Visores/MiraVisor.h"

#include <string>

#include "LibreriaGrafica/AreaDibujo.h"

void MiraVisor::PonTipo(Tipo t) {
  if (t == tipo) return;
  tipo = t;
  grafico = nullptr;
  libreria.Libera();
  if (tipo != Tipo::Prismaticos && tipo != Tipo::Mirilla) return;
  const std::string nombre = tipo == Tipo::Prismaticos ? "PRISMATICOS" : "MIRILLA";
  if (libreria.Carga("DATA\\INTERFAZ\\" + nombre + ".GRL")) grafico = libreria.BuscaGrafico(nombre);
}

void MiraVisor::Pinta(const AreaDibujo& area) const { area.PintaGrafico(0, 0, grafico); }
