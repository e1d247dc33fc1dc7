// The registries of all families. A new class of a family: put clase<NewClass> into its row in the family's
// table.
#pragma once

#include "Mundo/Bicho/Registro.h"

class Accion;
class AccionScript;
class AccionUsuario;
class Animador;
class Area;
class Comportamiento;
class Cond;
class Ente;
class FormaSimple;
class ModeloArticulado;
class Motor;
class ObjetoEspecial;
class Oido;
class Olfato;
class Oper;
class Vista;
class Volumen;

template <class Base, size_t N>
using TablaRegistro = std::array<FilaRegistro<Base>, N>;

extern const TablaRegistro<Oper, 12> filasOperaciones;
extern const TablaRegistro<Cond, 15> filasCondiciones;
extern const TablaRegistro<Volumen, 16> filasVolumenes;
extern const TablaRegistro<FormaSimple, 3> filasFormas;
extern const TablaRegistro<Vista, 1> filasVistas;
extern const TablaRegistro<Olfato, 1> filasOlfatos;
extern const TablaRegistro<Oido, 1> filasOidos;
extern const TablaRegistro<Motor, 14> filasMotores;
extern const TablaRegistro<ModeloArticulado, 22> filasModelos;
extern const TablaRegistro<Ente, 2> filasEntes;
extern const TablaRegistro<Comportamiento, 147> filasComportamientos;
extern const TablaRegistro<Area, 8> filasAreas;
extern const TablaRegistro<Animador, 12> filasAnimadores;
extern const TablaRegistro<Accion, 3> filasAcciones;
extern const TablaRegistro<AccionScript, 9> filasAccionesScript;
extern const TablaRegistro<AccionUsuario, 96> filasAccionesUsuario;
extern const TablaRegistro<ObjetoEspecial, 12> filasObjetosEspeciales;

using RegistroOperaciones = Registro<filasOperaciones>;
using RegistroCondiciones = Registro<filasCondiciones>;
using RegistroVolumenes = Registro<filasVolumenes>;
using RegistroFormas = Registro<filasFormas>;
using RegistroVistas = Registro<filasVistas>;
using RegistroOlfatos = Registro<filasOlfatos>;
using RegistroOidos = Registro<filasOidos>;
using RegistroMotores = Registro<filasMotores>;
using RegistroModelos = Registro<filasModelos>;
using RegistroEntes = Registro<filasEntes>;
using RegistroComportamientos = Registro<filasComportamientos>;
using RegistroAreas = Registro<filasAreas>;
using RegistroAnimadores = Registro<filasAnimadores>;
using RegistroAcciones = Registro<filasAcciones>;
using RegistroAccionesScript = Registro<filasAccionesScript>;
using RegistroAccionesUsuario = Registro<filasAccionesUsuario>;
using RegistroObjetosEspeciales = Registro<filasObjetosEspeciales>;
