#include "Jugador/Partida/Partida.h"

#include <algorithm>
#include <utility>

#include "Base/utils/AvanceCarga.h"
#include "Base/utils/Configuracion.h"
#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/LineaOrdenes.h"
#include "Base/utils/SistemaFicheros.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Ruidos/SonidoPartida.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/VentanaLibreta.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Ventanas/VentanaPrincipal.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mision/Intendencia/RepasoMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/Perfil.h"
#include "Mundo/SeccionMundo.h"
#include "Mundo/Trucos.h"

Partida* partida = nullptr;

namespace {

// What a mission sets outside of itself, to be put back when it doesn't come about.
class AjustesAplicacion {
 public:
  void Repon() const {
    SetDificultadActual(dificultad);
    trucos.invisible = invisible;
    trucos.invulnerableGuion = invulnerable;
  }

 private:
  const Dificultad dificultad = DificultadActual();
  const bool invisible = trucos.invisible;
  const bool invulnerable = trucos.invulnerableGuion;
};

bool EnRed() { return controlPersonajes && controlPersonajes->enRed; }

// Machines that play together compare what they have read, so there nobody reads more than the others.
bool SePrueba() {
  const bool pedida = lineaOrdenes && !lineaOrdenes->Palabra("Warp").empty();
  return !EnRed() && (pedida || (gestorAplicacion && gestorAplicacion->modoDesarrollo));
}

void PonAPrueba(const std::string& fichero) {
  const auto bytes = SePrueba() ? sistemaFicheros->LeeFicheroEntero(fichero) : std::nullopt;
  PonFicheroAPrueba(fichero, bytes ? std::string(bytes->begin(), bytes->end()) : std::string());
}

}  // namespace

bool Partida::Falla(std::string_view fichero, std::string_view motivo) {
  Informa(Gravedad::Error, "%.*s: %.*s", static_cast<int>(fichero.size()), fichero.data(),
          static_cast<int>(motivo.size()), motivo.data());
  return false;
}

Partida::Partida() : sonido(std::make_unique<SonidoPartida>()) {
  if (ventanaPrincipal) ventanas = std::make_unique<VentanasPartida>(configuracion->GetResolucion());
}

Partida::~Partida() = default;

GestorMusica& Partida::Musica() { return sonido->musica; }

// --- Which mission runs ---

void Partida::PonEnCurso(Partida* p) {
  partida = p;
  mundo = p ? &p->suMundo : nullptr;
  gestorEscenarios = p ? &p->suMundo.Graficos() : nullptr;
  coloresMision = p ? &gestorEscenarios->Colores() : nullptr;
}

// What belongs to a mission still uses the global pointers as it goes.
void Partida::Borra(Partida* p) {
  Partida* const otra = partida;
  PonEnCurso(p);
  delete p;
  PonEnCurso(otra == p ? nullptr : otra);
}

bool Partida::Sustituye(const std::function<bool(Partida&)>& construye) {
  const AjustesAplicacion antes;
  Partida* const anterior = partida;
  Partida* nueva = nullptr;
  bool completa = false;
  try {
    nueva = new Partida;
    PonEnCurso(nueva);
    completa = construye(*nueva);
  } catch (const std::bad_alloc&) {
    Informa(Gravedad::Error, "There is too little memory for the mission");
  }
  if (completa && !EnRed()) nueva->RecuerdaRecogidos();  // each machine would remember other things
  if (completa && anterior && anterior->ventanas && nueva->ventanas)
    nueva->ventanas->HeredaTrazas(*anterior->ventanas);
  Borra(completa ? anterior : nueva);
  PonEnCurso(completa ? nueva : anterior);
  if (!completa) antes.Repon();
  return completa;
}

void Partida::Termina() { Borra(partida); }

// --- Its start ---

bool Partida::Arranca(const NombreMision& mision) {
  SumaLectura& suma = sistemaFicheros->sumaLectura;
  suma = {{}, EnRed() && configuracion && configuracion->comprobarVersionDatos};
  const bool arrancada = Sustituye([&mision](Partida& nueva) { return nueva.ArrancaMision(mision); });
  suma.activa = false;
  return arrancada;
}

std::string Partida::Ruta(std::string_view fichero) const {
  return "DATA\\MISIONES\\" + mision.carpeta + "\\" + std::string(fichero);
}

bool Partida::ArrancaMision(const NombreMision& cual) {
  mision = cual;
  trucos.invulnerableGuion = false;
  const std::string fichero = FicheroMision();
  PonAPrueba(fichero);
  const auto arbol = gestorNotacion->CargaFichero(fichero);
  if (!arbol) return Falla(fichero, "the mission is missing or can't be read");
  AvanceCarga(EtapaCarga::Fichero);
  const ElementoNotacion& raiz = arbol->Raiz();
  const auto base = CargaBase(raiz);

  if (const ElementoNotacion* ficheros = raiz.GetHijo("FICHEROS")) ficheroTextos = ficheros->GetCadena("STR");
  if (!LeeTextos()) return false;
  LeeCuadernos(raiz, base.get());
  AvanceCarga(EtapaCarga::Varios);

  const ElementoNotacion* seccion = raiz.GetHijo("MUNDO");
  if (!seccion) return Falla(fichero, "MUNDO is missing");
  SeccionMundo seccionMundo(fichero, *seccion, base ? base->Raiz().GetHijo("MUNDO") : nullptr);
  if (!suMundo.Carga(seccionMundo)) return false;
  suMundo.MarcaTiposLlevados();
  if (!sonido->Lee(raiz)) return Falla(fichero, "MUSICA_POR_DEFECTO names no music");
  if (ventanas) ventanas->Libreta().AnadeInfos();
  AvanceCarga(EtapaCarga::Intendencia);

  InicioVisor porDefecto;  // no view starts there, but what the mission says must be right
  if (!LeeVisor(raiz, "VISORES", inicioVisores) || !LeeVisor(raiz, "VISOR_POR_DEFECTO", porDefecto))
    return false;
  if (ventanas && !ventanas->Visores().Inicia(inicioVisores))
    return Falla(fichero, "VISORES names nothing that can be seen");
  Empieza(raiz);
  if (SePrueba()) RepasaMision(fichero, raiz, textos);
  AvanceCarga(EtapaCarga::Interfaz);
  return true;
}

std::unique_ptr<ArbolNotacion> Partida::CargaBase(const ElementoNotacion& raiz) const {
  const std::string nombre = raiz.GetCadena("BAS");
  if (nombre.empty()) return nullptr;
  auto base = gestorNotacion->CargaFichero(Ruta(nombre));
  if (!base) Falla(Ruta(nombre), "the mission's base file is missing or can't be read");
  return base;
}

bool Partida::LeeTextos() {
  return ficheroTextos.empty() || textos.Carga(Ruta(ficheroTextos)) ||
         Falla(Ruta(ficheroTextos), "the mission's texts can't be read");
}

bool Partida::LeeVisor(const ElementoNotacion& raiz, std::string_view clave, InicioVisor& visor) {
  const ElementoNotacion* seccion = raiz.GetHijo(clave);
  return !seccion || visor.Lee(*seccion) || Falla(FicheroMision(), std::string(clave) + " names no scenario");
}

void Partida::LeeCuadernos(const ElementoNotacion& raiz, const ArbolNotacion* base) {
  if (const ElementoNotacion* album = raiz.GetHijo("COLECCIONARIO")) coleccionario.Lee(*album, Ruta(""));
  if (!ventanas) return;
  if (const ElementoNotacion* briefings = raiz.GetHijo("BRIEFING")) ventanas->briefings.Lee(*briefings);
  ventanas->briefings.tutorial = raiz.GetCadena("TUTORIAL");
  const ElementoNotacion& conMapa = base && base->Raiz().Tiene("LIBRETA") ? base->Raiz() : raiz;
  if (const ElementoNotacion* mapa = conMapa.GetHijo("LIBRETA")) ventanas->Libreta().LeeMapa(*mapa, Ruta(""));
  if (const std::string manual = raiz.GetCadena("MANUAL_LIBRETA"); !manual.empty())
    ventanas->Libreta().LeeManual(Ruta(manual), textos);
}

void Partida::Empieza(const ElementoNotacion& raiz) {
  if (gestorAplicacion && !gestorAplicacion->modoDesarrollo)
    trucos.invisible = raiz.GetBool("INVULNERABLE_INVISIBLE");
}

void Partida::RecuerdaRecogidos() {
  const ProgresoPerfil* progreso = perfil ? perfil->GetProgreso() : nullptr;
  for (int i = 0; progreso && i < kNumRecogibles; ++i)
    if (progreso->Recogido(i)) suMundo.PonTipoObjeto(static_cast<TipoBicho>(i));
}

// --- Its frames ---

void Partida::Actualiza(bool avanza) {
  if (avanza) {
    suMundo.Actualiza();
    dificultadJugada = std::min(dificultadJugada, DificultadActual());
    if (const EventoMision evento = cuentaAtras.Actualiza(); evento != EventoMision::Ninguno)
      suMundo.Reglas().LanzaEvento(evento);
  }
  if (ventanas) ventanas->Actualiza();
  if (ventanas) sonido->Actualiza(ventanas->Visores(), avanza);
}
