// The program of a script group: it waits, reacts, and tells which member runs which script.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "Mision/Guiones/CriterioSeleccion.h"
#include "Mision/Guiones/LecturaGuiones.h"

class GrupoScript;

// ( EVENTO name ) or ( FLAGS_GRUPO group ( flags ) ).
struct CondicionGrupo {
  bool Lee(const ElementoNotacion& lista, ErrorScript& error);
  bool Evalua() const;
  bool EsEvento(EventoMision cual) const { return !grupo && evento == cual; }

  EventoMision evento{};
  bool disparado = false;  // while a handler was waiting for it; it stays so
  const GrupoScript* grupo = nullptr;
  uint32_t mascara = 0;
};

struct OrdenGrupo {
  enum Codigo {
    GOTO,
    GOSUB,
    ETIQUETA,
    COMENTARIO,
    RETURN,
    ESPERAR_TIEMPO,
    ESPERAR_INFINITO,
    ESPERAR_CONDICION,
    LANZAR_SCRIPT,
    FINALIZAR_SCRIPT,
    LANZAR_EVENTO,
    ON_GOTO,
    ON_GOSUB,
    FIN,
    BREAKPOINT,
    GLOG,
    ACTIVA_FLAGS,
    DESACTIVA_FLAGS,
    ENGANCHA_VISOR_EN_BICHO,
    CENTRA_VISOR_EN_POS,
    DESENGANCHA_VISOR,
    SET_FORMATO_VISORES,
    SET_ZOOM_VISOR,
    SET_NEXT_CAMARA_VISOR,
    SET_PREV_CAMARA_VISOR,
    SET_FLAG_INTENDENCIA,
    NOTIFICA_APLICACION,
    ELIMINA_ON_GOTOGOSUB,
  };
  bool EsEspera() const { return codigo >= ESPERAR_TIEMPO && codigo <= ESPERAR_CONDICION; }
  bool EsManejador() const { return codigo == ON_GOTO || codigo == ON_GOSUB; }
  bool EsDeVisor() const { return codigo >= ENGANCHA_VISOR_EN_BICHO && codigo <= SET_PREV_CAMARA_VISOR; }
  bool EsSalto() const { return codigo == GOTO || codigo == GOSUB || EsManejador(); }

  Codigo codigo = FIN;
  Nombre32 texto;      // its first argument as a label, an event or a flag,
  int32_t numero = 0;  // or as ticks, a viewer or a layout; the script that it launches; where it jumps to
  uint32_t mascara = 0;
  std::optional<CondicionGrupo> condicion;
  std::optional<CriterioSeleccion> criterio;
  bool siNoElDelScript = false, aTodaCosta = false;
  ReferenciaBicho bicho;
  Vector3 punto;
  float zoom = 1;
};

// It keeps the orders and the calls under way; where it stands is its group's business.
class ScriptDeGrupo {
 public:
  // After a load, an entity that it names may have left the world.
  bool Inicia(const GrupoScript& grupo, const ElementoNotacion& definicion, bool trasCarga,
              ErrorScript& error);
  bool ResuelveCriterios(const GrupoScript& grupo, ErrorScript& error);
  void Serializa(FlujoMemoria& flujo);

  std::span<const OrdenGrupo> Ordenes() const { return ordenes; }  // the last is FIN
  OrdenGrupo& GetOrden(int32_t i) { return ordenes[static_cast<size_t>(i)]; }
  void SerializaIndiceOrden(FlujoMemoria& flujo, int32_t& i) const;

  // Carries out a jump, a call or an order for the viewers, and answers the order to go on with. None for the
  // orders that are the group's.
  std::optional<int32_t> Ejecuta(int32_t i);
  int32_t SaltoOn(int32_t manejador, int32_t interrumpida);

  int32_t contadorDisparosMata = 0;

 private:
  bool ResuelveSaltos(ErrorScript& error);
  void Apila(int32_t i);

  std::vector<OrdenGrupo> ordenes;
  std::array<int32_t, 10> llamadas{};
  uint32_t profundidad = 0;
};
