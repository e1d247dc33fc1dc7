// The member script that one creature is running, and those that wait under it.
#pragma once

#include <optional>
#include <vector>

#include "Mision/Guiones/MensajesScript.h"
#include "Mision/Guiones/OrdenesScript.h"
#include "Mision/Guiones/TablaVariablesScript.h"

// It runs by itself up to an order that is the creature's business, and stays there. The behaviour that owns
// it reads that order, carries it out over as many ticks as it takes, and calls Continua. At FIN, too: that
// may uncover a script that was suspended.
//
//   case CodigoMensaje::ESTADO_SCRIPT:   script.Contesta(parametro);
//   case CodigoMensaje::LANZA_SCRIPT:    if (auto* p = parametro.Como<PeticionScript>()) script.Lanza(*p);
//   case CodigoMensaje::FINALIZA_SCRIPT: script.Detiene();
//
// A script that goes round and round without such an order is reported and ended.
class ScriptEnCurso {
 public:
  void SetBicho(Bicho& bicho) { miembro = ReferenciaMiembro(bicho); }
  void SetEnte(Ente& ente) { miembro = ReferenciaMiembro(ente); }
  void QuitaMiembro() { miembro = {}; }
  void Contesta(ParametroMensaje consulta) const;
  void Serializa(FlujoMemoria& flujo);  // the member too; nothing is left to do after a load

  void Lanza(PeticionScript& peticion);
  void Continua();
  void Interrumpe();  // the creature leaves it for reasons of its own,
  // and takes it up again, once it is back at GetPosRecontinuar. True at the order at which it was left.
  bool ReanudaEnEtiqueta();
  // The label to resume at lies behind the order at hand: whoever hasn't finished that has to do it again.
  bool ReanudaTrasLaOrden() const { return marco.ordenRecontinuar == marco.orden + 1; }
  bool SaltaA(OrdenScript orden);  // to the next like that; false when there is none further down
  void Detiene();  // with those that wait under it; a member that dies calls it too, for its group to hear

  bool EnMarcha() const { return marco.script && !marco.terminado; }
  const ScriptMiembro* GetScript() const { return marco.script; }  // also when it has ended
  uint32_t GetReactividad() const { return marco.reactividad; }    // bits of Reactividad
  PosicionNombrada* GetPosRecontinuar() const { return marco.posRecontinuar; }

  // --- The order at hand. OrdenesScript.cpp tells what arguments each has. ---
  OrdenScript GetTipoOrden() const;     // FIN when none runs
  bool SabeHacerla(QuienScript quien);  // false, and reported once: it is passed over
  ContenedorDato GetArg(size_t cual) const;

  struct Movimiento {
    PosicionMundo lugar;         // where either leads
    PosicionNombrada* posicion;  // of IRAPOSP
    std::optional<Postura> postura;
    bool corriendo, despacio;
  };
  Movimiento GetArgsMovimiento() const;  // IRAPOS, IRAPOSP
  Angulo GetArgAngulo() const;           // SET_ANGULO
  enum class ModoEspecial {
    Ninguno = -1,
    Vigia,
    Francotirador,
    Torturador,
    Artillero,
    ConductorArma,
    Dormilon
  };
  static ModoEspecial ModoPorNombre(std::string_view nombre);
  ModoEspecial GetArgModoEspecial() const;  // PONTE_EN_MODO_ESPECIAL

  EstadoScriptMiembro estado;
  struct {
    PosicionMundo lugar;
    Angulo angulo = 0;
    Ref<Bicho> vehiculo;
  } interrupcion;  // where the member was at the last one

 private:
  struct MarcoScript {
    void Serializa(FlujoMemoria& flujo);

    const ScriptMiembro* script = nullptr;
    bool terminado = false;
    int32_t orden = 0, ordenRecontinuar = 0;
    EventoMision eventoInterrupcion{};
    uint32_t reactividad = 0;
    PosicionNombrada* posRecontinuar = nullptr;
    TablaVariablesScript variables;
  };

  void DeclararVariablesPropias();
  void CorreHastaEspera();
  void EjecutarOrden();
  void EncolaLanzamiento() const;
  void NotaRecontinuar();
  void PonOrdenRecontinuar(int32_t orden);
  void PonPosRecontinuar(PosicionNombrada* posicion);

  ReferenciaMiembro miembro;
  MarcoScript marco;
  std::vector<OrdenScript> avisadas;  // those that were reported; not saved
  std::vector<MarcoScript> suspendidos;
  // Whether a walk to a named position becomes the place and the order to resume at, and whether other orders
  // do.
  bool siguePosicion = true, sigueOrden = true, ordenAutomatica = true;
};
