#include "Mundo/Geometria/ZonasMapa.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

ZonasMapa::ZonasMapa() = default;
ZonasMapa::~ZonasMapa() = default;

bool ZonasMapa::Lee(const ElementoNotacion* lista) {
  filas.clear();
  inscritos.clear();
  for (int i = 0; lista && i < lista->NumHijos(); ++i) {
    const ElementoNotacion& definicion = *lista->GetHijoPorIndice(i);
    Fila& fila = filas.emplace_back(definicion.GetNombre32("NOMBRE"));
    const auto falla = [&](const std::string& motivo) {
      Informa(Gravedad::Error, "map zone %d %s: %s", i, fila.nombre.c_str(), motivo.c_str());
      filas.clear();
      return false;
    };
    if (!definicion.Tiene("NOMBRE")) return falla("NOMBRE is missing");
    const ElementoNotacion* pares = definicion.GetHijo("LISTA_MAPZON");
    for (int j = 0; pares && j < pares->NumHijos(); ++j) {
      const ElementoNotacion& par = *pares->GetHijoPorIndice(j);
      const Escenario* escenario = mundo->BuscaEscenarioPorNombre(par.GetNombre32("ESC"));
      const int zona = escenario ? escenario->IndiceZona(par.GetNombre32("ZON")) : -1;
      if (zona < 0)
        return falla("no scenario " + par.GetCadena("ESC") + " has a zone " + par.GetCadena("ZON"));
      fila.pares.push_back({escenario->indice, zona});
    }
  }
  return true;
}

int ZonasMapa::IndicePorNombre(std::string_view nombre) const {
  const auto cual = std::ranges::find_if(
      filas, [corto = Nombre32(nombre)](const Fila& f) { return IgualSinCaja(f.nombre, corto); });
  return cual == filas.end() ? -1 : static_cast<int>(cual - filas.begin());
}

std::string_view ZonasMapa::GetNombre(int fila) const {
  return Existe(fila) ? filas[static_cast<size_t>(fila)].nombre.Vista() : "DESCONOCIDA";
}

std::span<const ZonasMapa::Par> ZonasMapa::Pares(int fila) const {
  if (!Existe(fila)) return {};
  return filas[static_cast<size_t>(fila)].pares;
}

bool ZonasMapa::SectorEnZona(const Sector* sector, int fila) const {
  return sector && std::ranges::any_of(Pares(fila), [sector](const Par& par) {
           return par.escenario == sector->escenario->indice && sector->EnZona(par.zona);
         });
}

bool ZonasMapa::BichoEnZona(const Bicho* bicho, int fila) const {
  const Bicho* donde = bicho && bicho->GetPortador() ? bicho->GetPortador() : bicho;
  if (donde && donde->GetTransporte()) donde = donde->GetTransporte();
  return donde && SectorEnZona(donde->GetSector(), fila);
}

int ZonasMapa::EnesimaZonaDeSector(const Sector* sector, int n) const {
  for (int fila = 0; Existe(fila); ++fila)
    if (SectorEnZona(sector, fila) && --n == 0) return fila;
  return -1;
}

bool ZonasMapa::Hay(int fila, bool ZonaEscenario::*bando) const {
  return std::ranges::any_of(Pares(fila), [bando](const Par& par) {
    return mundo->GetEscenario(par.escenario)->Zonas()[static_cast<size_t>(par.zona)].*bando;
  });
}

bool ZonasMapa::HayAliados(int fila) const { return Hay(fila, &ZonaEscenario::conAliados); }
bool ZonasMapa::HayAlemanes(int fila) const { return Hay(fila, &ZonaEscenario::conAlemanes); }

void ZonasMapa::RegistraObjeto(int fila, EntidadBase& objeto) {
  if (Existe(fila)) inscritos.push_back({fila, &objeto});
}

void ZonasMapa::QuitaObjeto(int fila, const EntidadBase& objeto) {
  const auto cual = std::ranges::find_if(
      inscritos, [&](const Inscrito& i) { return i.fila == fila && i.objeto == &objeto; });
  if (cual != inscritos.end()) inscritos.erase(cual);
}

std::vector<EntidadBase*> ZonasMapa::GetObjetos(int fila) const {
  std::vector<EntidadBase*> objetos;
  for (const Inscrito& inscrito : inscritos)
    if (inscrito.fila == fila && inscrito.objeto) objetos.push_back(inscrito.objeto);
  return objetos;
}

bool ZonasMapa::TieneObjeto(int fila, const EntidadBase& objeto) const {
  return std::ranges::count(GetObjetos(fila), &objeto) > 0;
}

std::string_view NombreTipoMarcaZona(TipoMarcaZona tipo) {
  return tipo == TipoMarcaZona::Huida ? "HUIDA" : "DESCONOCIDO";
}

std::optional<TipoMarcaZona> IndiceTipoMarcaZona(std::string_view nombre) {
  if (IgualSinCaja(nombre, NombreTipoMarcaZona(TipoMarcaZona::Huida))) return TipoMarcaZona::Huida;
  return std::nullopt;
}

void MarcasZonas::Quita(int fila) {
  std::erase_if(marcas, [fila](const Marca& m) { return m.fila == fila; });
}

bool MarcasZonas::SectorEnZonaDeTipo(const ZonasMapa& zonas, const Sector* sector, TipoMarcaZona tipo) const {
  return std::ranges::any_of(
      marcas, [&](const Marca& m) { return m.tipo == tipo && zonas.SectorEnZona(sector, m.fila); });
}

bool MarcasZonas::BichoEnZonaDeTipo(const ZonasMapa& zonas, const Bicho* bicho, TipoMarcaZona tipo) const {
  return std::ranges::any_of(
      marcas, [&](const Marca& m) { return m.tipo == tipo && zonas.BichoEnZona(bicho, m.fila); });
}

void MarcasZonas::Serializa(FlujoMemoria& flujo) {
  marcas.resize(flujo.Cuenta(marcas.size(), sizeof(Marca)));
  for (Marca& marca : marcas) flujo.Campos(marca.fila, marca.tipo);
}
