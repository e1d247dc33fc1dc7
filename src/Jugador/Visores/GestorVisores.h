// The viewers of the running mission: up to six share the screen, one of them has the keys, and another one
// may show what happens elsewhere.
#pragma once

#include <array>
#include <memory>
#include <optional>

#include "Jugador/Visores/Cursor.h"
#include "Jugador/Visores/CursorMundo.h"
#include "Jugador/Visores/DisposicionVisores.h"
#include "Jugador/Visores/Salpicaduras.h"
#include "Jugador/Visores/VentanaVisor.h"
#include "Medios/EngineGrafico/CargaDibujo.h"
#include "Medios/Input/OrdenesJuego.h"
#include "Medios/LibreriaGrafica/EfectoLupa.h"

class FlujoMemoria;
class PantallaVentanas;

class GestorVisores {
 public:
  // The viewers lie in the root of the tree, under whatever else is there. It must outlive them.
  explicit GestorVisores(PantallaVentanas& v) : ventanas(v) {}
  GestorVisores(const GestorVisores&) = delete;
  GestorVisores& operator=(const GestorVisores&) = delete;

  // False when there is nothing to be seen there.
  bool Inicia(const InicioVisor& inicio);
  void Reinicia(const InicioVisor& inicio);  // as at the beginning of the mission
  void Serializa(FlujoMemoria& flujo);

  // The layout and where each of the six looks, to come back to.
  struct Foto {
    void Serializa(FlujoMemoria& flujo);

    int32_t disposicion = 0;
    std::array<CamaraVisor::Lugar, kMaxVisores> lugares;
    std::array<bool, kMaxVisores> movidos{};
  };
  Foto HazFoto() const;
  void RestauraFoto(const Foto& foto);

  // --- How they share the screen ---
  // ordenar: the viewers used last come first. libre: the rectangle of the free layout.
  void CambiaDisposicion(int cual, bool ordenar = false, const Rect& libre = {});
  int GetDisposicion() const { return disposicion; }
  void CambiaPantalla(const Rect& r);  // r: the part of the screen that the viewers share
  const Rect& Pantalla() const { return pantalla; }

  // --- Viewers ---
  VentanaVisor& Visor(int i) { return *visores[static_cast<size_t>(i)]; }
  int NumVisores() const { return numVisores; }  // shown
  VentanaVisor* Activo() const { return activo; }
  void Activa(VentanaVisor& v);
  int32_t NuevoId() { return static_cast<int32_t>(++ultimoId); }
  VentanaVisor* BuscaPorId(int id) const;  // null when that viewer is gone
  // The viewer under the pointer; null when there is none, or the world takes no clicks.
  VentanaVisor* BajoPuntero(bool tambienDrama = true) const;
  // Whether any viewer shows him, or would if it were larger by the margin on each side.
  bool SeVe(const Bicho& b, int margen = 0) const;
  void CentraEnBicho(const Bicho& b);  // moves the active viewer's view to him, unless it shows him already
  bool DesplazaRapido() const { return activo && activo->camara.DesplazandoRapido(); }
  void OlvidaMovimientos();  // from now on no viewer counts as moved by the player

  // --- The dramatic viewer ---
  enum class TamanoDrama : uint8_t { Cuarto, Mitad, TresCuartos };  // of each side of the screen
  struct Drama {
    CamaraVisor::Lugar lugar;
    TamanoDrama tamano = TamanoDrama::Cuarto;
    bool conBotones = true;
  };
  bool AbreDrama(const Drama& d);  // false, and as it was, where there is nothing to be seen
  // Moves the dramatic viewer, if it is open.
  void MueveDrama(const CamaraVisor::Lugar& lugar, bool conLimites);
  void CierraDrama();
  VentanaVisor* GetDrama() const { return drama.get(); }  // null while closed

  // --- Once a frame; around its painting, if it is painted ---
  void Actualiza();
  void PreparaFrame();
  void TerminaFrame();
  int SelloFrame() const { return selloFrame; }  // another one for each painted frame
  // A viewer left the last frame unpainted, since its picture is still being read.
  bool EsperaImagen() const;
  // Each viewer tells here how long the things in it took to paint.
  void AjustaDetalle(double milisegundos) { carga.AjustaDetalle(milisegundos); }
  int NivelCargaDibujo() const;  // above 0 when painting took too long lately

  bool ProcesaOrden(OrdenJuego orden);  // false when it isn't for the viewers

  // --- The pointer ---
  std::optional<PuntoEntero2> Puntero() const;              // on the screen; none outside of it
  const InfoPuntoVisor& GetPunto() const { return punto; }  // what the pointer pointed at last
  void PonReceptor(ReceptorVisores* r) { receptor = r; }    // who acts on moves and clicks; null: nobody
  ReceptorVisores* GetReceptor() const { return receptor; }
  PantallaVentanas& Ventanas() { return ventanas; }

  std::optional<int> cargaDesarrollo;  // a developer's choice of detail, in place of what the machine needs

  bool conTeclas = true;   // the scroll keys move the view; else they drive somebody
  bool conPuntero = true;  // the viewers look for what lies under the pointer
  bool scrollEnMargenes = false;
  // Whoever is chosen flies beyond the picture: its edge moves the view in a window, too.
  bool enVuelo = false;
  bool scrollSuspendido = false;  // the screen's edge does nothing: something is being dragged
  CursorMundo cursor;

  // The lens through which the pointer shows the world now, if it aims through one.
  Lente LenteDelPuntero() const {
    return receptor ? LenteDe(static_cast<Cursor>(receptor->GetCursor())) : Lente::Ninguna;
  }
  EfectoLupa& Lupa();

 private:
  void CreaVisores();
  void Reparte();
  void Encadena();
  void ColocaDrama(TamanoDrama tamano);
  void AnotaUltimoLugar();
  void Salpica();
  void MueveActivo();
  Punto2 HaciaElBorde() const;
  void Senala();

  PantallaVentanas& ventanas;
  std::array<std::unique_ptr<VentanaVisor>, kMaxVisores> visores;
  std::unique_ptr<VentanaVisor> drama;
  VentanaVisor* activo = nullptr;
  int32_t disposicion = 0;
  uint32_t ultimoId = 0;
  int numVisores = 1, selloFrame = 0;
  Rect pantalla, rectLibre;
  TamanoDrama tamanoDrama = TamanoDrama::Cuarto;

  Salpicaduras salpicaduras;
  int32_t tickSalpicaduras = 0;
  CargaDibujo carga;

  InfoPuntoVisor punto;
  ReceptorVisores* receptor = nullptr;
  std::optional<EfectoLupa> lupa;
};
