// What entities say to each other: a code and what comes with it, delivered at once by a direct call.
#pragma once

#include <cstdint>
#include <type_traits>
#include <typeinfo>

#include "Mundo/Bicho/EventosMision.h"

// Behind a code: what comes with it. Receivers ignore the codes they don't know; a code can mean different
// things to different kinds of entities, and is named here after the commoner one.
enum class CodigoMensaje : uint32_t {
  RETIRADO_DEL_JUEGO = 2,
  ORDEN = 4,    // const Orden
  IMPACTO = 5,  // const Golpe
  EMBESTIDA = 6,

  // Vehicles, their seats and static guns.
  CONDUCE_A_PUNTO = 7,  // const DestinoVehiculo
  DEJA_DE_CONDUCIR = 9,
  VEHICULO_DISPARA_BICHO = 10,     // Bicho
  VEHICULO_DISPARA_POSICION = 11,  // const PosicionMundo
  DEJA_DE_APUNTAR = 12,
  ENCARA_TORRETA = 13,  // an angle against the hull
  PARA_TORRETA = 14,
  CENTRA_TORRETA = 15,
  EMPIEZA_CONTROL_TECLADO = 16,
  CONDUCE_SEGUN_TECLADO = 17,  // const TeclasVehiculo
  TERMINA_CONTROL_TECLADO = 18,
  ESTADO_MARCHA = 19,       // the number of a MarchaRuta
  CONDUCTOR_ASIGNADO = 20,  // Bicho
  CONDUCTOR_BAJA = 21,
  TRIPULANTE_A_TORRETA = 22,
  TRIPULANTE_DE_TORRETA = 23,
  ARMA_ESTATICA_DISPARA_POSICION = 24,
  ARMA_ESTATICA_GIRAR = 25,
  ARMA_ESTATICA_PARAR = 26,
  SUBE_ASCENSOR = 27,
  BAJA_ASCENSOR = 28,
  REPARADO = 30,
  PASAJERO_ENTRA = 32,
  PASAJERO_RESTAURADO = 33,
  PASAJERO_INICIAL = 34,
  PASAJERO_SALE = 35,
  TRANSPORTE_DESTRUIDO = 37,
  TRANSPORTE_TELETRANSPORTADO = 80,
  SAL_DE_HABITACULO = 165,
  MONTA_INTERIOR = 102,
  DENTRO_DE_INTERIOR = 103,
  SIENTA_EN_ASIENTO = 104,
  SENTADO = 105,
  LEVANTA_DE_ASIENTO = 106,
  SALE_POR_ESCOTILLA = 107,
  FUERA_POR_ESCOTILLA = 108,
  ATERRIZA = 260,
  DESPEGA = 261,
  DETENTE = 262,
  VE_A_PUNTO = 263,
  PUEDE_ATERRIZAR = 264,

  // Contacts.
  ATROPELLADO = 38,          // Bicho: the one touched
  ZONA_DISPARO_PISADA = 39,  // Bicho: who stepped into it
  AVISO_ATROPELLO = 160,     // PosicionMundo: where to escape to

  // Carried objects.
  SACADO_DE_CONTENEDOR = 42,
  METIDO_EN_CONTENEDOR = 43,
  TRASPASO_INICIO = 44,
  TRASPASO_FIN = 45,
  RECOGIDO = 197,
  SOLTADO = 198,
  RECOGIDO_B = 201,
  SOLTADO_B = 202,

  // Using things.
  ACTUA_SOBRE = 46,
  ACTIVA_SENUELO = 48,
  DESACTIVA_SENUELO = 49,
  EVENTO_MISION = 50,  // the event's four-character id
  DERRIBA_VALLA = 51,
  SITUADO_EN = 75,    // Bicho: who was placed there
  USA_TRANSFER = 76,  // Bicho: who uses it
  TRANSFER_HERMANO = 77,
  ABRE_CON_SOPLETE = 78,
  DERRIBA_PUERTA = 79,
  FUERZA_CERRADURA = 131,
  FUERZA_CAJA = 132,
  PUERTA_ASOCIADA = 133,     // Bicho
  PUERTA_DESASOCIADA = 134,  // Bicho
  ABRE_PUERTA = 142,
  CIERRA_PUERTA = 143,
  RETEN_PUERTA = 144,
  SUELTA_PUERTA = 145,
  CORTANDO_VALLA = 156,
  TOCA_VALLA = 157,
  CORTA_CORRIENTE = 158,
  DA_CORRIENTE = 159,
  QUITA_CANDADO = 220,
  APAGAR = 226,
  ENCENDER = 227,
  VENTANA_INTERESANTE = 231,
  VENTANA_OLVIDADA = 232,
  FUERZA_ENCENDIDO = 255,
  FUERZA_APAGADO = 256,
  IMPACTO_NOTIFICADO = 266,
  TELEFONO_USA = 236,
  TELEFONO_CUELGA = 237,
  TELEFONO_SUENA = 238,
  TELEFONO_COGE = 239,
  TELEFONO_FIN = 240,
  TELEFONO_MANDA_A = 241,

  // Ladders and hooks that are hung up in play.
  ESCALA_EN_BORDE = 62,
  ESCALA_EN_VENTANA = 63,
  RECOGE_ESCALA = 64,
  DESPLIEGA_ESCALA = 65,
  CANCELA_ESCALA = 66,
  FIN_ESCALA = 67,
  GANCHO_A_BORDE = 68,
  GANCHO_A_VENTANA = 69,
  RECOGE_CUERDA = 70,
  LANZA_GANCHO = 71,
  DESCUELGA_CUERDA = 72,
  GANCHO_COGIDO = 73,
  FIN_GANCHO = 74,

  // Hiding places.
  ESCONDE_EN = 137,
  SAL_HACIA_PUNTO_PANTALLA = 138,
  SAL_POR_ANGULO = 139,
  SAL_EN_POSICION = 140,

  // Explosives, traps and thrown things.
  ACTIVA_EXPLOSIVO = 124,
  DESACTIVA_EXPLOSIVO = 125,
  EMPIEZA_MANEJO = 126,
  TERMINA_MANEJO = 127,
  EXPLOSIVO_DETECTADO = 128,
  LANZADO = 129,
  CAE_EN_FOSO = 180,
  FOSO_VECINO = 182,
  FOSO_QUIETO = 183,
  FOSO_DESCUBIERTO = 184,
  ABRE_CEPO = 185,
  DERRIBADO = 186,  // as TROPIEZA, whatever he is doing
  ENGANCHA_EXPLOSIVO = 187,
  SUELTA_EXPLOSIVO = 188,
  ENGANCHADO_A_TRAMPA = 189,
  DESENGANCHADO_DE_TRAMPA = 190,
  DISPARADO_POR_TRAMPA = 191,
  EXPLOSIVO_GASTADO = 192,
  OCUPA_TRAMPA = 193,
  DESOCUPA_TRAMPA = 194,
  TRAMPA_PERDIDA = 195,
  BOMBA_ARMADA_EN_MANO = 206,
  GRANADA_VENTANA = 208,
  GRANADA_POSICION = 209,
  MINA_OLFATEADA = 245,
  MINA_NO_OLFATEADA = 246,
  TROPIEZA = 253,     // over a rope
  CRUZA_CABLE = 254,  // Bicho: who did
  LANZA_BOTE_HUMO = 258,
  TENSA_CABLE = 267,
  CLAVA_PIQUETA = 268,
  CABLE_RETIRADO = 269,

  // Creatures among themselves.
  CONSULTA_OBJETIVO = 81,
  DISTRAIDO = 85,  // Bicho: who distracts it; comes every tick
  SUELTA_RETENIDO = 87,
  ORDENADO_IR = 90,     // const PosicionMundo; from whoever distracts it
  ORDENADO_MIRAR = 91,  // likewise
  DESLUMBRADO = 250,    // a number: for so many ticks
  AGARRADO = 98,
  LIBERADO = 99,
  USA_DOSIS = 110,
  EMPIEZA_CURACION = 111,
  CURADO = 112,
  ALTO = 113,
  RETENIDO = 114,
  A_TU_SITIO = 115,
  TE_HAN_VISTO = 116,
  PIDE_CHARLA = 117,
  VEN_CON_MISIONERO = 118,
  DEJA_MISIONERO = 119,
  QUEDATE = 120,
  SILBIDO = 130,
  SENALADO = 135,
  ATONTAR = 146,
  AMORDAZAR = 147,
  LIBERA = 148,
  OBJETO_SALE = 150,
  OBJETO_ENTRA = 151,
  OBJETO_ENTREGADO = 152,
  EMPUJAR = 153,
  EMPIEZA_EMPUJE = 154,
  TERMINA_EMPUJE = 155,
  COMIDA_PECES = 162,
  PECES_COMEN = 163,
  PECES_SATISFECHOS = 164,
  USA_COMIDA_PECES = 166,
  RESERVA_OBJETO = 167,
  SUELTA_OBJETO = 168,
  PASA_TRANSFER = 173,
  ALERTA_EN_PUNTO = 176,
  DESATAR = 205,
  RUIDO_AQUI = 207,
  INYECCION = 215,
  FOCO_APUNTA = 217,
  FOCO_OLVIDA = 218,
  BOCADO = 222,
  PEDRADA = 223,
  MUNECO_VE_A = 225,
  PIDE_POSICION_OBJETIVO = 234,
  INTERACTUAR = 235,
  NARCOTIZA = 242,
  AVISO_COMPANERO_VEHICULO = 244,
  ACOSADO_POR_ANIMAL = 247,
  GASEADO = 257,
  NUEVO_DUENO = 259,
  LIBERA_PRISIONERO = 265,
  CADAVER_DESCUBIERTO = 271,

  // To a player's character.
  TORTURA = 161,     // a number: not 0 for the harder blow
  DESCUBIERTO = 88,  // its disguise is seen through
  HAZTE_IRRECONOCIBLE = 163,
  HAZTE_RECONOCIBLE = 164,
  SIN_FUERZAS = 177,
  HUNDETE = 216,
  EMPIEZA_ESCONDIDO = 219,  // Bicho: the hiding place
  EMPIEZA_EN_VEHICULO = 243,

  // Patrols and the scripts of the mission.
  PATRULLA_NUEVO_MIEMBRO = 52,  // EntePatrulla
  PATRULLA_ORDEN_BICHO = 54,    // const OrdenPatrulla, as with 57 and 58
  PATRULLA_ORDEN = 55,
  PATRULLA_ACABADO = 56,  // ConsultaAcabado
  PATRULLA_VE_A_PUNTO = 57,
  PATRULLA_VE_A_PUNTO_ENCARADO = 58,
  CONSULTA_DESNUDO = 233,  // ConsultaSoldadoDesnudo
  ESTADO_SCRIPT = 93,
  LANZA_SCRIPT = 94,
  CONSULTA_EN_SCRIPT = 95,
  ATACA_BICHO = 96,
  FINALIZA_SCRIPT = 97,
  NO_CONTROLABLE = 221,
};

// What comes with a message: nothing, a number, or an object that lives as long as the call. It remembers the
// type it was made from, constness included, and gives null to a receiver that expects another.
class ParametroMensaje {
 public:
  constexpr ParametroMensaje() = default;
  constexpr ParametroMensaje(uint32_t n) : numero(n) {}
  constexpr ParametroMensaje(EventoMision evento) : numero(static_cast<uint32_t>(evento)) {}
  template <class T>
  requires(std::is_class_v<T> && !std::is_same_v<T, ParametroMensaje>) ParametroMensaje(T& objeto)
      : direccion(&objeto), tipo(&typeid(T*)) {}

  template <class T>
  T* Como() const {
    return tipo && *tipo == typeid(T*) ? static_cast<T*>(const_cast<void*>(direccion)) : nullptr;
  }
  constexpr uint32_t Numero() const { return numero; }
  constexpr EventoMision Evento() const { return EventoMision{numero}; }

 private:
  const void* direccion = nullptr;
  const std::type_info* tipo = nullptr;
  uint32_t numero = 0;
};
