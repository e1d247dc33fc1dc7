// The sounds of the running mission, as the player hears them through the viewers.
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <span>
#include <vector>

#include "Base/Plataforma/Reloj.h"
#include "Base/utils/GeneradorAleatorio.h"
#include "Cuerpo/Ruidos/OyenteSonido.h"
#include "Cuerpo/Ruidos/TipoSonido.h"
#include "Medios/Sonido/CategoriaSonido.h"

struct AjustesSonido;

// What the world has asked to go on sounding is a part of its state, the same on every machine and saved with
// it. What is really heard is not. Nothing is heard before the first tick, so that a mission which is being
// loaded doesn't disturb the one that still runs.
class GestorSndFis {
 public:
  // Who keeps a sound going: the world, or somebody on this machine who starts it again after a load.
  enum class Dueno { Mundo, Local };

  GestorSndFis() = default;
  ~GestorSndFis();
  GestorSndFis(const GestorSndFis&) = delete;
  GestorSndFis& operator=(const GestorSndFis&) = delete;

  // --- Sounds that end by themselves: a handle of GestorSonidosStatic, 0 when nothing is heard ---
  uint32_t LanzaGlobal(TipoSonido tipo, int32_t escenario, float volumen, float pan,
                       CategoriaSonido categoria);
  uint32_t LanzaPosicional(TipoSonido tipo, const Vector3& punto, int32_t escenario, float volumen,
                           CategoriaSonido categoria);

  // --- Sounds that go on: a handle of its own, 0 only for an unknown kind. Other handles are ignored. ---
  uint32_t LanzaGlobalContinuo(TipoSonido tipo, int32_t escenario, float volumen, float pan,
                               CategoriaSonido categoria, Dueno dueno = Dueno::Mundo);
  uint32_t LanzaEnLinea(TipoSonido tipo, std::span<const Vector3> puntos, int32_t escenario, float volumen,
                        CategoriaSonido categoria, Dueno dueno = Dueno::Mundo);
  void Para(uint32_t manejador);
  void SetVolumen(uint32_t manejador, float volumen);  // from the next tick on, like a move
  void SetFrecuencia(uint32_t manejador, float factor);
  void MuevePosicional(uint32_t manejador, const Vector3& punto, int32_t escenario, float volumen);
  bool EstaSonando(uint32_t manejador);
  void PausaTodo() { PonPausa(true); }
  void ReanudaTodo() { PonPausa(false); }
  void Recupera();  // starts what goes on again, after somebody has stopped all sounds

  void CargaSonido(TipoSonido tipo);  // before it is needed

  void Actualiza();  // once a tick
  void Serializa(FlujoMemoria& flujo);

  // For developers: the sounds that go on at a place or along a line.
  struct Lugar {
    TipoSonido tipo;
    int32_t escenario;
    std::span<const Vector3> puntos;
  };
  std::vector<Lugar> ConLugar() const;

  std::array<OyenteSonido, 2> oyentes;  // the active viewer's, and the dramatic one's
  GeneradorAleatorio azarPasos{"SONIDO_PASOS"};
  uint32_t (*reloj)() = plataforma::Milisegundos;

 private:
  struct EmisionSonido {
    void Serializa(FlujoMemoria& flujo);

    TipoSonido tipo = TipoSonido::Ninguno;
    uint32_t manejador = 0;
    CategoriaSonido categoria = CategoriaSonido::Indefinido;
    int32_t escenario = -1;
    float volumen = 1, pan = 0, frecuencia = 1;
    std::vector<Vector3> puntos;  // none: it has no place
    uint32_t manejadorEstatico = 0;
  };

  bool Suena() const;
  const OyenteSonido* OyenteDe(int32_t escenario) const;
  AjustesSonido Ajustes(const EmisionSonido& emision, std::span<const Vector3> puntos) const;
  void OlvidaCallados();
  bool PuedeEmpezar(TipoSonido tipo);
  uint32_t LanzaUnaVez(const EmisionSonido& emision, std::span<const Vector3> puntos);
  uint32_t Anade(EmisionSonido emision, Dueno dueno);
  void Arranca(EmisionSonido& emision);
  EmisionSonido* Busca(uint32_t manejador);
  void PonPausa(bool si);
  void Empieza();

  std::vector<EmisionSonido> emisiones, locales;
  uint32_t ultimaEmision = 1, ultimaLocal = 0;
  std::map<TipoSonido, uint32_t> sonando;  // the kinds of sound that are heard, and when each last started
  std::vector<TipoSonido> porCargar;
  bool empezado = false, pausadoTodo = false;
};
