// Which members of a group an order addresses: ( KEYWORD [parameter] [CANT n] [FLAGS ( words )] ).
#pragma once

#include <vector>

#include "Mision/Guiones/ContenedorDato.h"
#include "Mision/Guiones/MensajesScript.h"

class GrupoScript;

// As it is made, it asks for any one member who is in play. ListaMiembrosGrupo applies it.
struct CriterioSeleccion {
  enum class Clase {
    Cualquiera,
    Bicho,
    Miembro,
    ConActitud,
    ConScript,
    MasCercanoAMi,
    MasCercanoAPos,
    OcupaPosicion
  };
  enum Filtro : uint32_t {
    kDisponibles = 0x1,
    kSinScript = 0x2,
    kEnJuego = 0x4,
    kInvertir = 0x40000000,
    kRellenar = 0x80000000,  // with members who have nothing to do
  };
  static constexpr int32_t kTodos = -1;

  bool Lee(const ElementoNotacion& lista, ErrorScript& error);
  bool Resuelve(const GrupoScript& grupo, ErrorScript& error);

  Clase clase = Clase::Cualquiera;
  uint32_t filtro = kEnJuego;
  int32_t cuantos = 1;

  // Each of these belongs to the kinds that it is named after.
  ReferenciaMiembro miembro;
  Actitud actitud = Actitud::Ninguna;  // anybody, whatever he is doing
  Nombre32 script;
  Vector3 punto;
  std::vector<PosicionNombrada*> posiciones;

 private:
  bool LeeParametro(const ElementoNotacion& parametro, ErrorScript& error);
  bool LeeFlags(const ElementoNotacion* lista, ErrorScript& error);
};
