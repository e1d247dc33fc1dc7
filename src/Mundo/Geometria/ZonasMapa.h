// The named regions of a mission's map, each made of zones of one or more scenarios, and the marks set on
// them.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Base/utils/Tipos.h"

class Bicho;
class ElementoNotacion;
class EntidadBase;
class FlujoMemoria;
struct Sector;
struct ZonaEscenario;

// Regions go by their row. One that isn't there holds nothing.
class ZonasMapa {
 public:
  struct Par {
    int32_t escenario, zona;
  };

  ZonasMapa();
  ~ZonasMapa();
  bool Lee(const ElementoNotacion* lista);  // false, reported and empty when a row doesn't read

  int IndicePorNombre(std::string_view nombre) const;  // in any letter case; -1 when unknown
  int NumFilas() const { return static_cast<int>(filas.size()); }
  std::string_view GetNombre(int fila) const;
  std::span<const Par> Pares(int fila) const;

  bool SectorEnZona(const Sector* sector, int fila) const;
  bool BichoEnZona(const Bicho* bicho, int fila) const;
  int EnesimaZonaDeSector(const Sector* sector, int n) const;  // counting from 1; -1 when there are fewer
  bool HayAliados(int fila) const;
  bool HayAlemanes(int fila) const;

  // Who answers to a region, as a patrol does to the one where it is called. Not saved: they register again.
  void RegistraObjeto(int fila, EntidadBase& objeto);
  void QuitaObjeto(int fila, const EntidadBase& objeto);
  std::vector<EntidadBase*> GetObjetos(int fila) const;
  bool TieneObjeto(int fila, const EntidadBase& objeto) const;

 private:
  struct Fila {
    Nombre32 nombre;
    std::vector<Par> pares;
  };
  struct Inscrito {
    int fila;
    Ref<EntidadBase> objeto;
  };
  bool Existe(int fila) const { return static_cast<size_t>(fila) < filas.size(); }
  bool Hay(int fila, bool ZonaEscenario::*bando) const;

  std::vector<Fila> filas;
  std::vector<Inscrito> inscritos;
};

enum class TipoMarcaZona : int32_t { Huida };
std::optional<TipoMarcaZona> IndiceTipoMarcaZona(std::string_view nombre);  // in any letter case
std::string_view NombreTipoMarcaZona(TipoMarcaZona tipo);

class MarcasZonas {
 public:
  void Anade(int fila, TipoMarcaZona tipo) { marcas.push_back({fila, tipo}); }
  void Quita(int fila);
  bool SectorEnZonaDeTipo(const ZonasMapa& zonas, const Sector* sector, TipoMarcaZona tipo) const;
  bool BichoEnZonaDeTipo(const ZonasMapa& zonas, const Bicho* bicho, TipoMarcaZona tipo) const;
  void Serializa(FlujoMemoria& flujo);

 private:
  struct Marca {
    int32_t fila;
    TipoMarcaZona tipo;
  };
  std::vector<Marca> marcas;
};
