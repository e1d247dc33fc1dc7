// The states of a walker's motor and the modes that group them. Saved games hold these numbers.
#pragma once

#include <cstdint>

enum ModoPeaton : int32_t {
  MODO_LIBRE,  // on foot, crawling, or swimming at the surface
  MODO_PASO_LATERAL,
  MODO_EN_BORDE,
  MODO_ESCALA,  // a ladder or a wall that can be climbed
  MODO_GANCHO,
  MODO_CABLE,
  MODO_VENTANA,
  MODO_PEGADO_PARED,
  MODO_AGARRANDO_CABLE,
  MODO_PALO,
  MODO_BUCEO,
  MODO_CAMBIO_POSTURA,
  MODO_POSTURA_ESTATICA,  // one in which nobody walks
  MODO_TRANSICION,        // carried from one place to another by a jump, a fall or a pass
  MODO_HERIDO,
  MODO_FACHADA,
  MODO_HABITACULO,
  MODO_TRANSPORTADO,
  MODO_CABLE_GARFIO,
  MODO_SIN_CAMBIO,  // of a state that keeps the mode it finds, and of a motor that isn't in the world yet
};

// The numbers that are left out belong to states that aren't written yet.
enum EstadoPeaton : int32_t {
  EP_REPOSO = 0,
  EP_TENDIDO = 1,
  EP_DERRIBADO_CAYENDO = 2,
  EP_EMPUJADO = 4,
  EP_INICIO_EMPUJE = 5,
  EP_CUERPO_EN_AGUA = 8,
  EP_ESCALA_CAE_HERIDO_1 = 9,
  EP_ESCALA_CAE_HERIDO_2 = 10,
  EP_ESCALA_CAE_HERIDO_3 = 11,
  EP_ARROJADO_VENTANA_ARCO = 21,
  EP_ARROJADO_VENTANA_CAIDA = 22,
  EP_ANDAR_LATERAL = 28,
  EP_GIRAR_ANTES_DE_ANDAR = 35,
  EP_GIRAR_ANTES_DE_ANDAR_RUTA = 36,
  EP_ANDAR_A_PUNTO = 37,
  EP_ANDAR_POR_RUTA = 38,
  EP_FRENAR_CARRERA = 39,
  EP_FRENAR_AL_LLEGAR = 40,
  EP_DESLIZAR_AL_LLEGAR = 41,
  EP_GIRAR_ANTES_DE_IR = 42,
  EP_GIRAR_ANTES_DE_IR_RUTA = 43,
  EP_IR_A_PUNTO = 44,
  EP_IR_POR_RUTA = 45,
  EP_GIRAR = 46,
  EP_ENCARA_ESCALA = 49,
  EP_ESCALANDO = 50,
  EP_ESCALANDO_HASTA_ALTURA = 51,
  EP_QUIETO_EN_ESCALA = 52,
  EP_SAL_ESCALA_POR_ARRIBA = 53,
  EP_SAL_ESCALA_A_DESTINO_ARRIBA = 54,
  EP_SAL_ESCALA_POR_VALLA = 55,
  EP_INC_ESCALA_DESDE_ARRIBA = 56,
  EP_INC_ESCALA_POR_VALLA = 57,
  EP_INC_ESCALA_DESDE_DESTINO_ARRIBA = 58,
  EP_INC_ESCALA_DESDE_ABAJO = 59,
  EP_INC_ESCALA_DESDE_DESTINO_ABAJO = 60,
  EP_SAL_ESCALA_POR_ABAJO = 61,
  EP_SAL_ESCALA_A_DESTINO_ABAJO = 62,
  EP_ENCARA_ACCESO_ESCALA = 63,
  EP_ESCALA_A_VENTANA_1 = 64,
  EP_ESCALA_A_VENTANA_2 = 65,
  EP_GIRAR_PARA_ENCARAMARSE = 87,
  EP_ENCARAMARSE = 88,
  EP_GIRAR_PARA_SALTAR_VALLA = 89,
  EP_SALTAR_VALLA = 90,
  EP_VENTANA_SALTO_1 = 110,
  EP_VENTANA_SALTO_CAIDA = 111,
  EP_COLARSE_VENTANA_1 = 116,
  EP_COLARSE_VENTANA_2 = 117,
  EP_VENTANA_A_ESCALA_1 = 118,
  EP_VENTANA_A_ESCALA_2 = 119,
  EP_VENTANA_IMPULSO_1 = 120,
  EP_VENTANA_IMPULSO_2 = 121,
  EP_TIRARSE_DE_CABEZA = 122,
  EP_CAIDA = 133,
  EP_CAIDA_A_DESTINO = 134,
  EP_CAIDA_AL_AGUA = 135,
  EP_ANIMACION_TEMPORIZADA = 137,
  EP_CAMBIAR_POSTURA = 139,
  EP_SEPARARSE = 140,
  EP_FIN_MOVIMIENTO = 141,
  EP_PAUSA = 142,
  EP_MOVIMIENTO_FALLIDO = 143,
  EP_DERRIBAR_PUERTA = 148,
  EP_CONTROL_DIRECTO = 172,
  EP_CONTROL_DIRECTO_FRENADA = 176,
  EP_GIRAR_BUSCANDO_ESPACIO = 181,
  EP_FIN_TABLA = 182,  // never entered
};

// What holds while a state lasts.
enum RasgoEstado : uint32_t {
  EF_DIFIERE_FALLO = 0x1,
  EF_SUELTA_LIBRE = 0x2,  // it has put on an animation, which whoever interrupts it takes off
  EF_PAUSABLE = 0x4,
  EF_FUERA_DEL_SUELO = 0x8,
  EF_EN_MARCHA = 0x10,
  EF_REPOSO = 0x20,
  EF_TERMINABLE = 0x40,
  EF_FACHADA_TERMINABLE = 0x80,
  EF_ANIMACION_FIJA = 0x100,
};

// How one gets along in MODO_LIBRE.
enum class ClasePaso : int32_t { Ninguna, Nadando, DePie, EnTierra, Agazapado, Llevando };

// The ground that one may step onto; see FiltrosSector.h.
enum class TipoMovilidad : int32_t { Pisable, Nadable, SecoSinAlambrada, Seco, Buceable, SecoSinAgachar };

// What carries one along in MODO_TRANSICION.
enum class TipoTransicion : int32_t { Ninguna, Caida, Encaramarse, Valla, DeCabeza, Ventana };
