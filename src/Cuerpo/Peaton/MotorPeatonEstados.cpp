// The table of a walker's states, and the ways into and out of them that all have in common.
#include <algorithm>
#include <array>

#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Buceo.h"
#include "Cuerpo/Peaton/Cables.h"
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/CesionPaso.h"
#include "Cuerpo/Peaton/Cuerpo.h"
#include "Cuerpo/Peaton/Embestida.h"
#include "Cuerpo/Peaton/Empujes.h"
#include "Cuerpo/Peaton/Escalas.h"
#include "Cuerpo/Peaton/Fachadas.h"
#include "Cuerpo/Peaton/Frenada.h"
#include "Cuerpo/Peaton/Garfio.h"
#include "Cuerpo/Peaton/Giros.h"
#include "Cuerpo/Peaton/Gobierno.h"
#include "Cuerpo/Peaton/Marcha.h"
#include "Cuerpo/Peaton/Palos.h"
#include "Cuerpo/Peaton/Paredes.h"
#include "Cuerpo/Peaton/Posturas.h"
#include "Cuerpo/Peaton/Saltos.h"
#include "Cuerpo/Peaton/Ventanas.h"
#include "Cuerpo/Peaton/Zambullidas.h"
#include "Mundo/Perfiles/Dificultad.h"

struct MotorPeaton::FilaEstado {
  using Rutina = void (*)(MotorPeaton&);

  EstadoPeaton estado;
  ModoPeaton modo;
  uint32_t rasgos;
  Rutina rutina = nullptr;   // every tick; a state without one lasts until a request ends it
  Rutina termina = nullptr;  // brings it to its end at once
  EstadoPeaton trasFallo = EP_MOVIMIENTO_FALLIDO;
};

const MotorPeaton::FilaEstado* MotorPeaton::BuscaFila(EstadoPeaton cual) {
  constexpr uint32_t kAnimado = EF_SUELTA_LIBRE | EF_ANIMACION_FIJA;
  constexpr uint32_t kEnElAire = kAnimado | EF_FUERA_DEL_SUELO, kCayendo = kEnElAire | EF_DIFIERE_FALLO;
  // Units whose states all depend on an entity look for it first, and then tell those states apart
  // themselves.
  constexpr FilaEstado::Rutina kEscala = [](auto& m) { m.escalas->Actualiza(); };
  constexpr FilaEstado::Rutina kAcabaEscala = [](auto& m) { m.escalas->Termina(); };
  constexpr FilaEstado::Rutina kPasaVentana = [](auto& m) { m.ventanas->Actualiza(); };
  constexpr FilaEstado::Rutina kCaeHerido = [](auto& m) { m.caidas->ActualizaCaeHerido(); };
  constexpr FilaEstado::Rutina kEntraAlAgua = [](auto& m) { m.zambullidas->Actualiza(); };
  constexpr FilaEstado::Rutina kAcabaEnAgua = [](auto& m) { m.zambullidas->Termina(); };
  constexpr FilaEstado::Rutina kBucea = [](auto& m) { m.buceo->Actualiza(); };
  constexpr FilaEstado::Rutina kCable = [](auto& m) { m.cables->Actualiza(); };
  constexpr FilaEstado::Rutina kFachada = [](auto& m) { m.fachadas->Actualiza(); };
  constexpr FilaEstado::Rutina kAccesoFachada = [](auto& m) { m.fachadas->ActualizaAcceso(); };
  constexpr FilaEstado::Rutina kAcabaAcceso = [](auto& m) { m.fachadas->TerminaAcceso(); };
  constexpr FilaEstado::Rutina kEspera = [](auto& m) {  // for its animation to end
    if (--m.ticksAnimacion <= 0) m.TerminaEstadoEspecial();
  };
  // clang-format off
  static constexpr FilaEstado TablaEstadosPeaton[] = {
      {EP_REPOSO, MODO_SIN_CAMBIO, EF_REPOSO},
      {EP_TENDIDO, MODO_HERIDO, kAnimado | EF_REPOSO},
      {EP_DERRIBADO_CAYENDO, MODO_HERIDO, kAnimado, [](auto& m) { m.caidas->ActualizaDerribadoCayendo(); }},
      {EP_FACHADA_CAE_HERIDO, MODO_HERIDO, kAnimado, [](auto& m) { m.caidas->ActualizaCaidaDeFachada(); }},
      {EP_EMPUJADO, MODO_HERIDO, kAnimado, [](auto& m) { m.empujes->ActualizaEmpujado(); }},
      {EP_INICIO_EMPUJE, MODO_HERIDO, kAnimado, [](auto& m) { m.empujes->ActualizaInicioEmpuje(); }},
      {EP_EXPLOSION, MODO_HERIDO, kAnimado, [](auto& m) { m.empujes->ActualizaExplosion(); }},
      {EP_LANZADO, MODO_HERIDO, kAnimado, [](auto& m) { m.empujes->ActualizaLanzado(); }},
      {EP_CUERPO_EN_AGUA, MODO_HERIDO, kAnimado, [](auto& m) { m.caidas->ActualizaCuerpoEnAgua(); }},
      {EP_ESCALA_CAE_HERIDO_1, MODO_HERIDO, kAnimado, kCaeHerido},
      {EP_ESCALA_CAE_HERIDO_2, MODO_HERIDO, kAnimado, kCaeHerido},
      {EP_ESCALA_CAE_HERIDO_3, MODO_HERIDO, kAnimado | EF_REPOSO, kCaeHerido},
      {EP_PALO_CAE_HERIDO_1, MODO_HERIDO, kAnimado, kCaeHerido},
      {EP_PALO_CAE_HERIDO_2, MODO_HERIDO, kAnimado, kCaeHerido},
      {EP_PALO_CAE_HERIDO_3, MODO_HERIDO, kAnimado | EF_REPOSO, kCaeHerido},
      {EP_POSTE_CAE_HERIDO_1, MODO_HERIDO, kAnimado, kCaeHerido},
      {EP_POSTE_CAE_HERIDO_2, MODO_HERIDO, kAnimado, kCaeHerido},
      {EP_POSTE_CAE_HERIDO_3, MODO_HERIDO, kAnimado | EF_REPOSO, kCaeHerido},
      {EP_CABLE_CAE_HERIDO_1, MODO_HERIDO, kAnimado, kCaeHerido},
      {EP_CABLE_CAE_HERIDO_2, MODO_HERIDO, kAnimado, kCaeHerido},
      {EP_CABLE_CAE_HERIDO_3, MODO_HERIDO, kAnimado | EF_REPOSO, kCaeHerido},
      {EP_ARROJADO_VENTANA_ARCO, MODO_HERIDO, kAnimado, kPasaVentana},
      {EP_ARROJADO_VENTANA_CAIDA, MODO_HERIDO, kAnimado, [](auto& m) { m.caidas->ActualizaCuerpoArrojado(); }},
      {EP_GIRAR_HACIA_BORDE, MODO_LIBRE, EF_PAUSABLE, [](auto& m) { m.paredes->ActualizaGirar(); }},
      {EP_EN_BORDE, MODO_EN_BORDE, EF_SUELTA_LIBRE | EF_REPOSO},
      {EP_EN_BORDE_SALVADO, MODO_EN_BORDE, EF_SUELTA_LIBRE | EF_REPOSO},
      {EP_VOLVER_AL_BORDE, MODO_TRANSICION, EF_SUELTA_LIBRE, [](auto& m) { m.paredes->ActualizaSalvarBorde(); }},
      {EP_SALVAR_BORDE, MODO_TRANSICION, EF_SUELTA_LIBRE, [](auto& m) { m.paredes->ActualizaSalvarBorde(); }},
      {EP_ANDAR_LATERAL, MODO_PASO_LATERAL, 0, [](auto& m) { m.giros->ActualizaAndarLateral(); }},
      {EP_SUMERGIDO_TRAS_CAIDA, MODO_BUCEO, EF_SUELTA_LIBRE | EF_FUERA_DEL_SUELO, kBucea},
      {EP_BUCEANDO, MODO_BUCEO, EF_SUELTA_LIBRE | EF_FUERA_DEL_SUELO, kBucea},
      {EP_BUCEAR_A_PUNTO, MODO_BUCEO, EF_SUELTA_LIBRE | EF_FUERA_DEL_SUELO, kBucea},
      {EP_BUCEAR_POR_RUTA, MODO_BUCEO, EF_SUELTA_LIBRE | EF_FUERA_DEL_SUELO, kBucea},
      {EP_HUNDIRSE_BUCEANDO, MODO_BUCEO, EF_SUELTA_LIBRE | EF_FUERA_DEL_SUELO, kBucea},
      {EP_BUCEAR_A_COTA, MODO_BUCEO, EF_SUELTA_LIBRE | EF_FUERA_DEL_SUELO, kBucea},
      {EP_GIRAR_ANTES_DE_ANDAR, MODO_LIBRE, EF_PAUSABLE, [](auto& m) { m.marcha->GiraAntesDeAndar(); }},
      {EP_GIRAR_ANTES_DE_ANDAR_RUTA, MODO_LIBRE, EF_PAUSABLE, [](auto& m) { m.marcha->GiraAntesDeRuta(); }},
      {EP_ANDAR_A_PUNTO, MODO_LIBRE, EF_EN_MARCHA, [](auto& m) { m.marcha->SigueAPunto(); }},
      {EP_ANDAR_POR_RUTA, MODO_LIBRE, EF_EN_MARCHA, [](auto& m) { m.marcha->SiguePorRuta(); }},
      {EP_FRENAR_CARRERA, MODO_LIBRE, EF_SUELTA_LIBRE, [](auto& m) { m.frenada->FrenaCarrera(); }},
      {EP_FRENAR_AL_LLEGAR, MODO_LIBRE, EF_SUELTA_LIBRE, [](auto& m) { m.frenada->FrenaAlLlegar(); }},
      {EP_DESLIZAR_AL_LLEGAR, MODO_LIBRE, EF_SUELTA_LIBRE, [](auto& m) { m.frenada->FrenaAlLlegar(); }},
      {EP_GIRAR_ANTES_DE_IR, MODO_LIBRE, EF_PAUSABLE, [](auto& m) { m.marcha->GiraAntesDeIr(); }},
      {EP_GIRAR_ANTES_DE_IR_RUTA, MODO_LIBRE, EF_PAUSABLE, [](auto& m) { m.marcha->GiraAntesDeIr(); }},
      {EP_IR_A_PUNTO, MODO_LIBRE, EF_EN_MARCHA, [](auto& m) { m.marcha->RodeaAPunto(); }},
      {EP_IR_POR_RUTA, MODO_LIBRE, EF_EN_MARCHA, [](auto& m) { m.marcha->RodeaPorRuta(); }},
      {EP_GIRAR, MODO_SIN_CAMBIO, EF_PAUSABLE, [](auto& m) { m.giros->ActualizaGirar(); }},
      {EP_GIRAR_EN_HABITACULO, MODO_HABITACULO, EF_PAUSABLE,
       [](auto& m) { m.giros->ActualizaGirarEnHabitaculo(); }},
      {EP_ENCARA_ESCALA, MODO_LIBRE, EF_PAUSABLE, kEscala},
      {EP_ESCALANDO, MODO_ESCALA, EF_FUERA_DEL_SUELO, kEscala},
      {EP_ESCALANDO_HASTA_ALTURA, MODO_ESCALA, EF_FUERA_DEL_SUELO, kEscala},
      {EP_QUIETO_EN_ESCALA, MODO_ESCALA, EF_FUERA_DEL_SUELO | EF_REPOSO, [](auto& m) { m.escalas->Sostenido(); }},
      {EP_SAL_ESCALA_POR_ARRIBA, MODO_ESCALA, kAnimado | EF_TERMINABLE, kEscala, kAcabaEscala},
      {EP_SAL_ESCALA_A_DESTINO_ARRIBA, MODO_ESCALA, kAnimado | EF_TERMINABLE, kEscala, kAcabaEscala},
      {EP_SAL_ESCALA_POR_VALLA, MODO_LIBRE, kAnimado | EF_TERMINABLE, kEscala, kAcabaEscala},
      {EP_INC_ESCALA_DESDE_ARRIBA, MODO_ESCALA, kEnElAire, kEscala, kAcabaEscala},
      {EP_INC_ESCALA_POR_VALLA, MODO_ESCALA, kEnElAire, kEscala, kAcabaEscala},
      {EP_INC_ESCALA_DESDE_DESTINO_ARRIBA, MODO_ESCALA, kEnElAire, kEscala},
      {EP_INC_ESCALA_DESDE_ABAJO, MODO_ESCALA, EF_SUELTA_LIBRE, kEscala, kAcabaEscala},
      {EP_INC_ESCALA_DESDE_DESTINO_ABAJO, MODO_ESCALA, EF_SUELTA_LIBRE, kEscala},
      {EP_SAL_ESCALA_POR_ABAJO, MODO_LIBRE, EF_SUELTA_LIBRE, kEscala, kAcabaEscala},
      {EP_SAL_ESCALA_A_DESTINO_ABAJO, MODO_ESCALA, EF_SUELTA_LIBRE, kEscala},
      {EP_ENCARA_ACCESO_ESCALA, MODO_LIBRE, EF_PAUSABLE, kEscala},
      {EP_ESCALA_A_VENTANA_1, MODO_ESCALA, EF_PAUSABLE | EF_FUERA_DEL_SUELO, kPasaVentana},
      {EP_ESCALA_A_VENTANA_2, MODO_ESCALA, EF_PAUSABLE | EF_FUERA_DEL_SUELO, kPasaVentana},
      {EP_ENCARA_GANCHO, MODO_LIBRE, EF_PAUSABLE, kEscala},
      {EP_INC_GANCHO_DESDE_ABAJO, MODO_GANCHO, EF_SUELTA_LIBRE, kEscala, kAcabaEscala},
      {EP_INC_GANCHO_DESDE_ARRIBA, MODO_GANCHO, kEnElAire, kEscala, kAcabaEscala},
      {EP_INC_GANCHO_POR_VALLA, MODO_GANCHO, kEnElAire, kEscala, kAcabaEscala},
      {EP_EN_GANCHO, MODO_GANCHO, EF_FUERA_DEL_SUELO, kEscala},
      {EP_GANCHO_HASTA_ALTURA, MODO_GANCHO, EF_FUERA_DEL_SUELO, kEscala},
      {EP_QUIETO_EN_GANCHO, MODO_GANCHO, EF_FUERA_DEL_SUELO | EF_REPOSO, [](auto& m) { m.escalas->Sostenido(); }},
      {EP_VENTANA_A_GANCHO_1, MODO_TRANSICION, EF_SUELTA_LIBRE, kPasaVentana},
      {EP_VENTANA_A_GANCHO_2, MODO_TRANSICION, EF_SUELTA_LIBRE | EF_FUERA_DEL_SUELO, kPasaVentana},
      {EP_GANCHO_A_VENTANA_1, MODO_GANCHO, EF_PAUSABLE | EF_FUERA_DEL_SUELO, kPasaVentana},
      {EP_GANCHO_A_VENTANA_2, MODO_GANCHO, EF_PAUSABLE | EF_FUERA_DEL_SUELO, kPasaVentana},
      {EP_SAL_GANCHO_POR_VALLA, MODO_LIBRE, kEnElAire | EF_TERMINABLE, kEscala, kAcabaEscala},
      {EP_SAL_GANCHO_POR_ARRIBA, MODO_LIBRE, kAnimado | EF_TERMINABLE, kEscala, kAcabaEscala},
      {EP_SAL_GANCHO_POR_ABAJO, MODO_GANCHO, EF_SUELTA_LIBRE, kEscala, kAcabaEscala},
      {EP_GIRAR_HACIA_PALO, MODO_LIBRE, EF_PAUSABLE, [](auto& m) { m.palos->ActualizaGirar(); }},
      {EP_EMPEZAR_SUBIR_PALO, MODO_PALO, EF_SUELTA_LIBRE, kEspera, [](auto& m) { m.palos->QuedaQuieto(); }},
      {EP_TERMINAR_BAJAR_PALO, MODO_LIBRE, EF_SUELTA_LIBRE | EF_TERMINABLE, kEspera,
       [](auto& m) { m.caidas->TerminaAnimacionTemporizada(); }},
      {EP_TREPAR_PALO, MODO_PALO, EF_FUERA_DEL_SUELO, [](auto& m) { m.palos->ActualizaTrepar(); }},
      {EP_QUIETO_EN_PALO, MODO_PALO, EF_FUERA_DEL_SUELO | EF_REPOSO, [](auto& m) { m.palos->Sostenido(); }},
      {EP_APUNTAR_EN_PALO, MODO_PALO, EF_FUERA_DEL_SUELO | EF_REPOSO, [](auto& m) { m.palos->Sostenido(); }},
      {EP_GIRAR_PARA_ENCARAMARSE, MODO_LIBRE, EF_PAUSABLE | EF_ANIMACION_FIJA,
       [](auto& m) { m.saltos->ActualizaGirarParaEncaramarse(); }},
      {EP_ENCARAMARSE, MODO_LIBRE, kAnimado | EF_TERMINABLE,
       [](auto& m) { m.saltos->ActualizaEncaramarse(); },
       [](auto& m) { m.saltos->TerminaEncaramarse(); }},
      {EP_GIRAR_PARA_SALTAR_VALLA, MODO_LIBRE, EF_PAUSABLE,
       [](auto& m) { m.saltos->ActualizaGirarParaSaltarValla(); }},
      {EP_SALTAR_VALLA, MODO_TRANSICION, kEnElAire, [](auto& m) { m.saltos->ActualizaSaltarValla(); }},
      {EP_TRAMPOLIN_SALTO, MODO_TRANSICION, kEnElAire, [](auto& m) { m.saltos->ActualizaArco(); }},
      {EP_SALIR_PALO_POR_ARRIBA, MODO_CABLE, EF_SUELTA_LIBRE | EF_FUERA_DEL_SUELO,
       kEspera, [](auto& m) { m.cables->Termina(); }},
      {EP_GIRAR_HACIA_CABLE, MODO_LIBRE, EF_PAUSABLE, kCable},
      {EP_COLGARSE_DE_CABLE, MODO_AGARRANDO_CABLE, EF_SUELTA_LIBRE | EF_FUERA_DEL_SUELO,
       kEspera, [](auto& m) { m.cables->Termina(); }},
      {EP_CABLE_A_EXTREMO, MODO_CABLE, EF_FUERA_DEL_SUELO, kCable},
      {EP_CABLE_A_PUNTO, MODO_CABLE, EF_FUERA_DEL_SUELO, kCable},
      {EP_CABLE_GIRAR_A_EXTREMO, MODO_CABLE, EF_DIFIERE_FALLO | EF_FUERA_DEL_SUELO,
       kCable, nullptr, EP_QUIETO_EN_CABLE},
      {EP_CABLE_GIRAR_A_PUNTO, MODO_CABLE, EF_DIFIERE_FALLO | EF_FUERA_DEL_SUELO,
       kCable, nullptr, EP_QUIETO_EN_CABLE},
      {EP_QUIETO_EN_CABLE, MODO_CABLE, EF_FUERA_DEL_SUELO | EF_REPOSO},
      {EP_COLGADO_EN_CABLE, MODO_CABLE, EF_FUERA_DEL_SUELO},
      {EP_CAER_DE_CABLE_DE_CABEZA, MODO_TRANSICION, kEnElAire, [](auto& m) { m.saltos->ActualizaArco(); }},
      {EP_PASAR_DE_CABLE_A_PALO, MODO_PALO, EF_SUELTA_LIBRE | EF_FUERA_DEL_SUELO,
       [](auto& m) { m.palos->ActualizaPasarDeCable(); }, [](auto& m) { m.palos->TerminaPasarDeCable(); }},
      {EP_QUIETO_EN_VENTANA, MODO_VENTANA, EF_FUERA_DEL_SUELO | EF_REPOSO},
      {EP_ENTRAR_POR_VENTANA_DE_CABLE, MODO_VENTANA, kCayendo, kPasaVentana},
      {EP_VENTANA_SALTO_1, MODO_TRANSICION, kAnimado, kPasaVentana},
      {EP_VENTANA_SALTO_CAIDA, MODO_TRANSICION, kEnElAire, kPasaVentana},
      {EP_VENTANA_SALTO_2, MODO_TRANSICION, kEnElAire, kPasaVentana},
      {EP_VENTANA_A_CABLE_1, MODO_TRANSICION, kAnimado, kPasaVentana},
      {EP_VENTANA_A_CABLE_2, MODO_TRANSICION, kEnElAire, kPasaVentana},
      {EP_VENTANA_A_INTERIOR, MODO_TRANSICION, kEnElAire, kPasaVentana},
      {EP_COLARSE_VENTANA_1, MODO_TRANSICION, kEnElAire, kPasaVentana},
      {EP_COLARSE_VENTANA_2, MODO_TRANSICION, kEnElAire, kPasaVentana},
      {EP_VENTANA_A_ESCALA_1, MODO_TRANSICION, kAnimado, kPasaVentana},
      {EP_VENTANA_A_ESCALA_2, MODO_TRANSICION, kEnElAire, kPasaVentana},
      {EP_VENTANA_IMPULSO_1, MODO_TRANSICION, kAnimado, kPasaVentana},
      {EP_VENTANA_IMPULSO_2, MODO_TRANSICION, kEnElAire, kPasaVentana},
      {EP_TIRARSE_DE_CABEZA, MODO_TRANSICION, kEnElAire, [](auto& m) { m.saltos->ActualizaTirarseDeCabeza(); }},
      {EP_ZAMBULLIRSE, MODO_LIBRE, kAnimado | EF_TERMINABLE, kEntraAlAgua, kAcabaEnAgua},
      {EP_GIRAR_PARA_ENTRAR_AL_AGUA, MODO_LIBRE, 0, [](auto& m) { m.zambullidas->ActualizaGirar(); }},
      {EP_ENTRAR_AL_AGUA_DE_CABEZA, MODO_LIBRE, kAnimado | EF_TERMINABLE, kEntraAlAgua, kAcabaEnAgua},
      {EP_ENTRAR_AL_AGUA, MODO_LIBRE, kAnimado | EF_TERMINABLE, kEntraAlAgua, kAcabaEnAgua},
      {EP_SALTO_PRECIPICIO, MODO_TRANSICION, kEnElAire, [](auto& m) { m.saltos->ActualizaSaltoPrecipicio(); }},
      {EP_ORIENTA_SALTO_PRECIPICIO, MODO_LIBRE, 0, [](auto& m) { m.saltos->ActualizaOrientaSaltoPrecipicio(); }},
      {EP_GIRAR_HACIA_PARED, MODO_LIBRE, 0, [](auto& m) { m.paredes->ActualizaGirar(); }},
      {EP_PEGADO_A_PARED, MODO_PEGADO_PARED, EF_REPOSO},
      {EP_ANDAR_PEGADO_A_PARED, MODO_PEGADO_PARED, 0, [](auto& m) { m.paredes->ActualizaAndarPegadoAPared(); }},
      {EP_CAIDA, MODO_TRANSICION, kCayendo, [](auto& m) { m.caidas->ActualizaCaida(); }},
      {EP_CAIDA_A_DESTINO, MODO_TRANSICION, kCayendo, [](auto& m) { m.caidas->ActualizaCaidaADestino(); }},
      {EP_CAIDA_AL_AGUA, MODO_TRANSICION, kCayendo, [](auto& m) { m.caidas->ActualizaCaida(); }},
      {EP_CAER_DE_CABLE, MODO_TRANSICION, kCayendo, [](auto& m) { m.caidas->ActualizaCaidaDeCable(); }},
      {EP_ANIMACION_TEMPORIZADA, MODO_TRANSICION, kAnimado, kEspera,
       [](auto& m) { m.caidas->TerminaAnimacionTemporizada(); }},
      {EP_FACHADA_SALTO_ABAJO, MODO_TRANSICION, kCayendo,
       [](auto& m) { m.caidas->ActualizaCaidaDeFachada(); }},
      {EP_CAMBIAR_POSTURA, MODO_CAMBIO_POSTURA, kAnimado,
       [](auto& m) { m.posturas->ActualizaCambiarPostura(); },
       [](auto& m) { m.posturas->AplicaPosturaPendiente(); }},
      {EP_SEPARARSE, MODO_LIBRE, EF_REPOSO, [](auto& m) { m.cesionPaso->ActualizaSepararse(); }},
      {EP_FIN_MOVIMIENTO, MODO_SIN_CAMBIO, EF_REPOSO,
       [](auto& m) {
         m.EntraEnReposo();
         m.andares->DejaDeBracear();
       }},
      {EP_PAUSA, MODO_SIN_CAMBIO, EF_REPOSO},
      {EP_MOVIMIENTO_FALLIDO, MODO_SIN_CAMBIO, EF_REPOSO},
      {EP_DERRIBAR_PUERTA, MODO_LIBRE, EF_SUELTA_LIBRE, [](auto& m) { m.embestida->Actualiza(); }},
      {EP_QUIETO_EN_FACHADA, MODO_FACHADA, EF_FUERA_DEL_SUELO | EF_REPOSO},
      {EP_FACHADA_A_PUNTO_FINAL, MODO_FACHADA, EF_PAUSABLE | EF_FUERA_DEL_SUELO, kFachada},
      {EP_FACHADA_A_PUNTO, MODO_FACHADA, EF_PAUSABLE | EF_FUERA_DEL_SUELO, kFachada},
      {EP_FACHADA_CAMBIO, MODO_FACHADA, EF_PAUSABLE | EF_FUERA_DEL_SUELO, kFachada},
      {EP_FACHADA_PEGARSE, MODO_FACHADA, EF_PAUSABLE | EF_FUERA_DEL_SUELO | EF_FACHADA_TERMINABLE | EF_ANIMACION_FIJA,
       kAccesoFachada, kAcabaAcceso},
      {EP_FACHADA_COLOCARSE, MODO_FACHADA, EF_PAUSABLE | EF_FUERA_DEL_SUELO | EF_FACHADA_TERMINABLE | EF_ANIMACION_FIJA,
       kAccesoFachada, kAcabaAcceso},
      {EP_FACHADA_PEGARSE_POR_ARRIBA, MODO_FACHADA, EF_PAUSABLE | EF_FUERA_DEL_SUELO | EF_FACHADA_TERMINABLE | EF_ANIMACION_FIJA,
       kAccesoFachada, kAcabaAcceso},
      {EP_FACHADA_GIRO_PEGARSE, MODO_LIBRE, EF_PAUSABLE, kAccesoFachada},
      {EP_FACHADA_GIRO_COLOCARSE, MODO_LIBRE, EF_PAUSABLE, kAccesoFachada},
      {EP_FACHADA_GIRO_POR_ARRIBA, MODO_LIBRE, EF_PAUSABLE, kAccesoFachada},
      {EP_FACHADA_A_VENTANA_1, MODO_FACHADA, EF_PAUSABLE | EF_FUERA_DEL_SUELO | EF_ANIMACION_FIJA,
       kPasaVentana},
      {EP_FACHADA_A_VENTANA_2, MODO_FACHADA, EF_PAUSABLE | EF_FUERA_DEL_SUELO | EF_ANIMACION_FIJA,
       kPasaVentana},
      {EP_FACHADA_ENCARAMARSE_VALLA, MODO_LIBRE, EF_PAUSABLE | EF_FUERA_DEL_SUELO | EF_TERMINABLE | EF_ANIMACION_FIJA,
       kAccesoFachada, kAcabaAcceso},
      {EP_FACHADA_SALIR_POR_ARRIBA, MODO_LIBRE, EF_PAUSABLE | EF_FUERA_DEL_SUELO | EF_TERMINABLE | EF_ANIMACION_FIJA,
       kAccesoFachada, kAcabaAcceso},
      {EP_FACHADA_A_CABLE, MODO_TRANSICION, EF_PAUSABLE | EF_FUERA_DEL_SUELO, kAccesoFachada},
      {EP_VENTANA_A_FACHADA_1, MODO_FACHADA, kAnimado, kPasaVentana},
      {EP_VENTANA_A_FACHADA_2, MODO_FACHADA, kEnElAire, kPasaVentana},
      {EP_FACHADA_PEGAR_POR_VALLA, MODO_FACHADA, kEnElAire | EF_FACHADA_TERMINABLE,
       kAccesoFachada, kAcabaAcceso},
      {EP_FACHADA_GIRO_POR_VALLA, MODO_LIBRE, EF_PAUSABLE, kAccesoFachada},
      {EP_FACHADA_A_SALIDA, MODO_FACHADA, EF_PAUSABLE | EF_FUERA_DEL_SUELO, kFachada},
      {EP_FACHADA_A_PIE, MODO_FACHADA, EF_PAUSABLE | EF_FUERA_DEL_SUELO, kFachada},
      {EP_FACHADA_LLEGADA, MODO_FACHADA, EF_FUERA_DEL_SUELO | EF_REPOSO, kFachada},
      {EP_CONTROL_DIRECTO, MODO_LIBRE, EF_PAUSABLE, [](auto& m) { m.gobierno->Actualiza(); }},
      {EP_FACHADA_CONTROL_DIRECTO, MODO_FACHADA, EF_PAUSABLE | EF_FUERA_DEL_SUELO, kFachada},
      {EP_CABLE_CONTROL_DIRECTO, MODO_CABLE, EF_FUERA_DEL_SUELO, kCable, nullptr, EP_QUIETO_EN_CABLE},
      {EP_CABLE_GIRO, MODO_CABLE, EF_FUERA_DEL_SUELO, kCable, nullptr, EP_QUIETO_EN_CABLE},
      {EP_CONTROL_DIRECTO_FRENADA, MODO_LIBRE, EF_SUELTA_LIBRE, [](auto& m) { m.gobierno->Frena(); }},
      {EP_DESCENSO_VERTICAL, MODO_TRANSICION, kEnElAire, [](auto& m) { m.caidas->ActualizaDescenso(); }},
      {EP_RETROCEDER_CON_CABLE_GARFIO, MODO_CABLE_GARFIO, EF_ANIMACION_FIJA,
       [](auto& m) { m.garfio->ActualizaRetroceder(); }},
      {EP_IR_CON_CABLE_GARFIO, MODO_CABLE_GARFIO, EF_ANIMACION_FIJA,
       [](auto& m) { m.garfio->ActualizaIr(); }},
      {EP_TROPEZAR_CON_CABLE, MODO_LIBRE, kAnimado, [](auto& m) { m.garfio->ActualizaTropezar(); }},
      {EP_GIRAR_BUSCANDO_ESPACIO, MODO_LIBRE, EF_REPOSO,
       [](auto& m) { m.cesionPaso->ActualizaBuscarEspacio(); }},
  };
  // clang-format on
  static constexpr auto kPorNumero = [] {
    std::array<const FilaEstado*, EP_FIN_TABLA> filas{};
    for (const FilaEstado& fila : TablaEstadosPeaton) filas[static_cast<size_t>(fila.estado)] = &fila;
    return filas;
  }();
  return cual >= 0 && cual < EP_FIN_TABLA ? kPorNumero[static_cast<size_t>(cual)] : nullptr;
}

bool MotorPeaton::Es(RasgoEstado rasgo) const { return (BuscaFila(estadoPeaton)->rasgos & rasgo) != 0; }
bool MotorPeaton::TieneRutina() const { return BuscaFila(estadoPeaton)->rutina != nullptr; }

void MotorPeaton::EjecutaEstado() {
  const FilaEstado& fila = *BuscaFila(estadoPeaton);
  if (!fila.rutina) return;
  const bool enElSitio = fila.modo == MODO_SIN_CAMBIO || fila.modo == MODO_CAMBIO_POSTURA;
  if (!enElSitio && !dueno->GetSector()) return FallaMovimiento();
  fila.rutina(*this);
}

void MotorPeaton::TerminaEstadoEspecial() {
  if (const auto termina = BuscaFila(estadoPeaton)->termina) termina(*this);
}

// The last of a climb and the landing of a fall count as being on foot, and take requests; but they have to
// start from the ground, and in the posture that it calls for.
bool MotorPeaton::Atiende() {
  if (animacionBloqueada) return false;
  if (modo == MODO_LIBRE) TerminaEstadoEspecial();
  return true;
}

void MotorPeaton::EntraEnEstado(EstadoPeaton nuevo) {
  estadoPeaton = nuevo;
  if (const ModoPeaton suyo = BuscaFila(nuevo)->modo; suyo != MODO_SIN_CAMBIO) modo = suyo;
  escalas->SueltaSiSeHaIdo();
  palos->SueltaSiSeHaIdo();
  cables->SueltaSiSeHaIdo();
  fachadas->SueltaSiSeHaIdo();
}

// --- Animations that a state plays ---

void MotorPeaton::PonAnimacion(IdAnimacion animacion) {
  if (!animacionBloqueada) peticion.PonLibre(animacion);
}

void MotorPeaton::PonAnimacionTemporizada(IdAnimacion animacion) {
  ticksAnimacion = dueno->NumFramesAnim(animacion);
  PonAnimacion(animacion);
}

void MotorPeaton::SueltaAnimacion() {
  if (!animacionBloqueada) peticion.QuitaLibre();
}

void MotorPeaton::SueltaAnimacionDelEstado() {
  if (Es(EF_SUELTA_LIBRE)) SueltaAnimacion();
}

// --- The ends of a move ---

void MotorPeaton::EntraEnReposo() {
  EntraEnEstado(EP_REPOSO);
  giros->DejaPasoLateral();
  switch (modo) {
    case MODO_LIBRE:
    case MODO_HABITACULO:
      andares->PonQuietoModo();
      puedeAndar = modo == MODO_LIBRE;
      embestida->derribandoPuerta = false;
      break;
    case MODO_PASO_LATERAL:
      andares->PonPasoLateral();
      puedeAndar = true;
      break;
    case MODO_POSTURA_ESTATICA:
      andares->PonQuietoPosturaEstatica();
      puedeAndar = false;
      break;
    case MODO_BUCEO: buceo->PonAnimacionQuieto(); break;
    default: break;
  }
  corriendo = false;
  andares->Endereza();
  velocidad = {};
  velocidadActual = 0;
}

// The gait stays on for a tick more, so that a walk that goes on to its next point shows no halt.
void MotorPeaton::TerminaEnReposo() {
  EntraEnEstado(EP_FIN_MOVIMIENTO);
  estado = EstadoMotor::Hecho;
  velocidadActual = 0;
}

bool MotorPeaton::EnTransito() const {
  constexpr std::array kPorVentana{
      EP_ESCALA_A_VENTANA_1,  EP_ESCALA_A_VENTANA_2,  EP_GANCHO_A_VENTANA_1,
      EP_GANCHO_A_VENTANA_2,  EP_FACHADA_A_VENTANA_1, EP_FACHADA_A_VENTANA_2,
      EP_VENTANA_A_FACHADA_1, EP_VENTANA_A_FACHADA_2, EP_ENTRAR_POR_VENTANA_DE_CABLE};
  return ((modo == MODO_TRANSICION || modo == MODO_HERIDO || modo == MODO_AGARRANDO_CABLE) &&
          TieneRutina()) ||
         std::ranges::find(kPorVentana, estadoPeaton) != kPorVentana.end();
}

void MotorPeaton::FallaMovimiento() {
  estado = EstadoMotor::Fallo;
  // A request that is refused meanwhile must not leave the walker hanging in the air.
  if (EnTransito() && dueno->GetSector()) return;
  andares->QuitaGiro();
  dueno->SetInclinacionModelo(0);
  peticion.PonAvance(AnimAvance::Ninguno);
  SueltaAnimacion();
  const EstadoPeaton despues = BuscaFila(estadoPeaton)->trasFallo;
  DetieneEnModo();
  if (modo != MODO_BUCEO) EntraEnEstado(despues);  // a diver is afloat, and comes to rest by himself
}

bool MotorPeaton::DetieneEnModo() {
  const bool conAnimacion = Es(EF_SUELTA_LIBRE);
  if (modo == MODO_LIBRE && Es(EF_TERMINABLE)) TerminaEstadoEspecial();  // not half-way over something
  switch (modo) {
    case MODO_LIBRE:
    case MODO_PASO_LATERAL:
      factorVelocidad = 0;
      velocidadAngular = 0;
      propuesta.velocidad = {};
      EntraEnReposo();
      andares->DejaDeBracear();
      break;
    case MODO_CAMBIO_POSTURA: posturas->AplicaPosturaPendiente(); [[fallthrough]];
    case MODO_HABITACULO: EntraEnReposo(); break;
    case MODO_POSTURA_ESTATICA: break;
    case MODO_PEGADO_PARED: paredes->QuedaPegado(); break;
    case MODO_PALO: palos->QuedaQuieto(); break;
    case MODO_ESCALA:
    case MODO_GANCHO:
      if (!escalas->Detiene()) return false;
      break;
    case MODO_FACHADA:
      if (EnTransito() || !fachadas->Detiene()) return false;
      break;
    case MODO_BUCEO: buceo->Flota(); return true;
    case MODO_CABLE: cables->QuedaQuieto(); break;
    case MODO_CABLE_GARFIO: garfio->Sujeta(); break;
    default: return false;
  }
  if (conAnimacion) SueltaAnimacion();
  return true;
}

// --- Being stopped from outside ---

void MotorPeaton::Para() {
  if (animacionBloqueada) return;
  TerminaEstadoEspecial();
  if (DetieneEnModo()) estado = EstadoMotor::Hecho;
  peticion.Aplica(*dueno);
}

void MotorPeaton::ParaEnSeco() {
  if (!Atiende()) return;
  // Half a change of posture would leave it in a mode that nothing ends.
  if (modo == MODO_CAMBIO_POSTURA) posturas->AplicaPosturaPendiente();
  if (EnTransito()) return;
  SueltaAnimacionDelEstado();
  factorVelocidad = 0;
  if (modo == MODO_ESCALA || modo == MODO_GANCHO || modo == MODO_PALO || modo == MODO_PEGADO_PARED ||
      modo == MODO_FACHADA || modo == MODO_CABLE || modo == MODO_CABLE_GARFIO || modo == MODO_BUCEO)
    DetieneEnModo();
  else if (modo != MODO_VENTANA)
    EntraEnReposo();
  estado = EstadoMotor::Parado;
}

bool MotorPeaton::SalDeModo() {
  switch (modo) {
    case MODO_ESCALA:
    case MODO_GANCHO: escalas->SeSuelta(); break;
    case MODO_PALO: SaltaDePalo(); break;
    case MODO_VENTANA: cables->SueltaEnVentana(); break;
    case MODO_FACHADA: return fachadas->SeSuelta();
    default: return false;
  }
  return estado != EstadoMotor::Fallo;
}

void MotorPeaton::SalDeEstadoFisico() {
  if (animacionBloqueada || modo != MODO_PEGADO_PARED) return;
  posturas->Adopta(EstadoFisico::Andando);
  estado = EstadoMotor::Hecho;
}

void MotorPeaton::Pausa() {
  if (animacionBloqueada || EstaEnPausa() || modo == MODO_TRANSICION) return;
  estadoPausado = std::exchange(estadoPeaton, EP_PAUSA);
  puedeAndarPausado = std::exchange(puedeAndar, false);
}

void MotorPeaton::Reanuda() {
  if (animacionBloqueada || !EstaEnPausa()) return;
  estadoPeaton = estadoPausado;
  puedeAndar = puedeAndarPausado;
}

// --- Being taken over ---

void MotorPeaton::Bloquea() {
  animacionBloqueada = tomadoDesdeFuera = true;
  puedeAndar = false;
}

void MotorPeaton::Inmoviliza() {
  if (animacionBloqueada) return;
  if (Es(EF_TERMINABLE)) TerminaEstadoEspecial();
  animacionBloqueada = tomadoDesdeFuera = true;
  estado = EstadoMotor::EnMarcha;
  if (modo != MODO_TRANSICION) InmovilizaSegunModo();  // whoever is in the air comes down first
  if (const Bicho* transporte = dueno->GetTransporte();
      transporte && transporte->tipo == TipoBicho::GLOBOAEROSTATICO)
    InmovilizaDerribado();
}

void MotorPeaton::InmovilizaSegunModo() {
  Bloquea();
  switch (modo) {
    case MODO_LIBRE:
      if (clasePaso == ClasePaso::Nadando) {
        dueno->SetModoRecorte(Cuerpo::kRecorteOrilla);
        if (!ClemenciaActual().noSeHunden) return caidas->QuedaEnElAgua();
      }
      [[fallthrough]];
    case MODO_PASO_LATERAL:
    case MODO_EN_BORDE:
    case MODO_PEGADO_PARED:
    case MODO_POSTURA_ESTATICA:
    case MODO_CABLE_GARFIO:
    case MODO_AGARRANDO_CABLE:
      EntraEnEstado(EP_DERRIBADO_CAYENDO);
      inmovilizado = true;
      return;
    case MODO_BUCEO: return caidas->QuedaEnElAgua();
    case MODO_CABLE:
    case MODO_VENTANA:
      caidas->hundido = !ClemenciaActual().noSeHunden;
      return caidas->CaeHerido(modo == MODO_CABLE ? EP_CABLE_CAE_HERIDO_1 : EP_CABLE_CAE_HERIDO_2);
    case MODO_FACHADA: return caidas->CaeHeridoDeFachada();
    case MODO_GANCHO:
    case MODO_ESCALA: return caidas->CaeHerido(EP_ESCALA_CAE_HERIDO_1);
    case MODO_PALO: return caidas->CaeHerido(EP_PALO_CAE_HERIDO_1);
    default: caidas->EntraDerribado(); estado = EstadoMotor::Hecho;
  }
}

bool MotorPeaton::SigueColgado() {
  return !animacionBloqueada && (escalas->SigueColgado() || fachadas->SigueColgado());
}

void MotorPeaton::InmovilizaDerribado() {
  EntraEnEstado(EP_DERRIBADO_CAYENDO);
  Bloquea();
  inmovilizado = true;
  estado = EstadoMotor::Hecho;
}

void MotorPeaton::Libera() {
  if (!animacionBloqueada) return FallaMovimiento();
  animacionBloqueada = tomadoDesdeFuera = inmovilizado = false;
  factorVelocidad = 0;
  empujes->Olvida();
  if (modo == MODO_HERIDO) modo = MODO_LIBRE;
  EntraEnReposo();
  IniciaEnMundo();
}
