// What is ordered and painted as one over a scenario's background: a character with its shadow and what it
// holds, a vehicle, a puff of smoke.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "Medios/EngineGrafico/CapaEscena.h"
#include "Medios/EngineGrafico/GEObjeto3D.h"

class GEItemDibujo {
 public:
  static constexpr size_t kVistas = GEObjeto3D::kVistas;

  // The part's former object ends. Null leaves the place empty.
  void PonParte(size_t i, std::unique_ptr<GEObjeto3D> parte);
  std::unique_ptr<GEObjeto3D> QuitaParte(size_t i);
  GEObjeto3D* GetParte(size_t i) const { return i < partes.size() ? partes[i].get() : nullptr; }

  void Coloca(const Vector3& donde) { origen = posicion = donde; }

  // As long as it stands still, views may keep their pictures of it.
  void PonQuieto(bool si) { estados.fill(si ? Estado::Repinta : Estado::Cambia); }

  // To every part.
  void AvisaCambio();
  void PonCacheModo0(int entradas);
  void PonCacheDefecto();
  void ReservaCapturas();
  void LiberaCapturas();

  // The frame in which a view prepared it last.
  int GetSello() const { return sello; }

  Vector3 origen;    // where it stands, for who is in front of whom
  Vector3 posicion;  // where its parts are drawn
  Angulo angulo = 0;
  PlanoProfundidad plano;

  bool SeVe() const { return !oculto && !velado; }
  bool oculto = false;
  bool velado = false;                  // only from whoever plays here, so it is never saved
  bool sinOrden = false;                // against others that say so too, like puffs of one cloud
  bool iluminado = false;               // in the colours of the day, whatever the background's light
  std::optional<size_t> parteExcluida;  // neither prepared nor painted on the screen
  // Over a scenery that is drawn as a mesh: so much farther away than it stands, or a little nearer.
  int alejado = 0;
  bool hundido = false;
  float largo = 0;  // of a door's leaf: how far it goes on from there, along its angle
  uint16_t colorTraza = 0xFFFF;

  // --- For the background and its views, which are numbered ---

  // Works out what it covers; false when that isn't in this part of the screen.
  bool ProyectaContorno(size_t vista, const CamaraVista& camara, const Rect& parte);
  const ContornoVista& GetContorno(size_t vista) const { return contornos[vista]; }

  // Once for each view and frame, however often it is called.
  void PreparaVista(size_t vista, const CamaraVista& camara, const EscalaVista& escala, int selloFrame);
  std::optional<Rect> GetRectVista(size_t vista) const;  // around all parts

  bool Adelanta(size_t vista, const CamaraVista& camara, int detalle);  // on any thread; see GEObjeto3D
  void PintaSinMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                       const DesplazamientoVista& d, int detalle);
  void PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                       const DesplazamientoVista& d, MascaraGrafica* mascara);

  // For developers: where it stands, heads and what room it takes up. Green: its pictures still serve.
  void PintaTraza(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                  const DesplazamientoVista& d) const;
  bool SigueIgual() const { return igual; }

  void Repinta();  // whatever was kept is out of date
  void FinFrame(int selloFrame);

  int capa = kCapaComun;
  int modoLuz = 0;  // the background's; 0 by day

 private:
  enum class Estado : uint8_t { Cambia, Repinta, Preparado, Igual };

  template <class F>
  void Todas(const F& f);
  int Modo() const { return modoLuz == 0 || iluminado ? 0 : 2; }

  std::vector<std::unique_ptr<GEObjeto3D>> partes;
  std::array<ContornoVista, kVistas> contornos;
  std::array<Estado, kVistas> estados{};
  int sello = 0;
  uint32_t preparadas = 0;  // a bit for each view
  bool conCache = false;
  bool igual = false;  // no part had to be drawn anew for the last view
};
