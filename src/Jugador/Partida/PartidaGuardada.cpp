// The running mission in a saved game.
#include <algorithm>

#include "Base/utils/AvanceCarga.h"
#include "Base/utils/Crc32.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SerializaIndice.h"
#include "Base/utils/SistemaFicheros.h"
#include "Base/utils/TablaCadenas.h"
#include "Cuerpo/Ruidos/SonidoPartida.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Menus/VentanaLibreta.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/ResumenPartida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Visores/GestorDrama.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Perfiles/Perfil.h"
#include "Mundo/SeccionMundo.h"
#include "Mundo/Trucos.h"

namespace {

// Goes up with each push that changes what a saved game holds: players run what they have pulled. What is new
// is read behind FlujoMemoria::Desde, so that older games load; tests/Jugador/Partida and tests/Montaje keep
// what each version has saved.
constexpr int32_t kVersion = 11, kPrimeraVersion = 5;

bool SeLee(int32_t version) { return version >= kPrimeraVersion && version <= kVersion; }

// With which every saved game begins.
struct Comienzo {
  NombreMision& mision;
  std::string& textos;
  InicioVisor& inicio;
  int32_t &tick, &ticksPorSegundo;
  ResumenPartida::Mandos& mandos;

  void Serializa(FlujoMemoria& flujo) const {
    flujo.Elemento("mission");
    flujo.version = kVersion;
    flujo.Campo(flujo.version);
    if (!SeLee(flujo.version)) return flujo.Falla("saved by another version of the game");
    flujo.Cadena(mision.carpeta);
    flujo.Cadena(mision.nombre);
    flujo.Cadena(textos);
    inicio.Serializa(flujo);
    if (!flujo.Desde(8)) InicioVisor().Serializa(flujo);
    flujo.Campos(tick, ticksPorSegundo);
    if (flujo.Desde(9))
      for (std::string& jugador : mandos) flujo.Cadena(jugador);
  }
};

// Files are read at that level for as long as this lives.
class LecturaAlNivel {
 public:
  explicit LecturaAlNivel(Dificultad nivel) : antes(gestorNotacion->dificultad) {
    gestorNotacion->dificultad = [nivel] { return static_cast<int>(nivel); };
  }
  ~LecturaAlNivel() { gestorNotacion->dificultad = antes; }
  LecturaAlNivel(const LecturaAlNivel&) = delete;
  LecturaAlNivel& operator=(const LecturaAlNivel&) = delete;

 private:
  const std::function<int()> antes;
};

bool EsSencillo() { return parametrosGlobales && parametrosGlobales->Dato("GRABACARGASENCILLO").ComoBool(); }

}  // namespace

bool Partida::Graba(std::string_view fichero) {
  const std::string contenido = Contenido(fichero);
  if (contenido.empty()) return false;
  if (!sistemaFicheros->EscribeFicheroEntero(fichero, contenido))
    return Falla(fichero, "the game can't be written");
  AvanceCarga(EtapaCarga::Disco);
  return true;
}

std::string Partida::Contenido(std::string_view fichero) {
  if (EsSencillo()) return ContenidoSencillo(fichero);
  FlujoEscritura flujo;
  Guarda(flujo);
  if (flujo.Fallo()) Falla(fichero, flujo.Motivo());
  return flujo.ComoFichero();
}

void Partida::Guarda(FlujoMemoria& flujo) {
  Serializa(flujo);
  AvanceCarga(EtapaCarga::Interfaz);
  SerializaVisores(flujo);
  AvanceCarga(EtapaCarga::Visores);
}

bool Partida::Carga(std::string_view fichero) {
  if (EsSencillo()) return CargaSencillo(fichero);
  auto flujo = FlujoLectura::CargaDeFichero(fichero);
  AvanceCarga(EtapaCarga::Fichero);
  return flujo ? Carga(fichero, *flujo) : Falla(fichero, "the game can't be loaded");
}

// What is whole and of a version that can be read was saved when the mission was another.
std::string Partida::PorQueNoCarga(std::string_view fichero) {
  auto flujo = EsSencillo() ? std::nullopt : FlujoLectura::CargaDeFichero(fichero);
  if (!flujo) return tablaCadenas->GetTextoO("NOCA", "This saved game can't be loaded.");
  int32_t version = 0;
  flujo->Campo(version);
  return SeLee(version) ? tablaCadenas->GetTextoO("NOMC", "The mission has changed since this was saved.")
                        : tablaCadenas->GetTextoO("NOVE", "Another version of the game saved this.");
}

bool Partida::Carga(std::string_view fichero, FlujoLectura& flujo) {
  const auto falla = [&] {
    return Falla(fichero, flujo.Motivo() + (SeLee(flujo.version) ? "; has the mission changed since?" : ""));
  };
  const Partida* const anterior = partida;
  const bool cargada = Sustituye([&](Partida& nueva) {
    nueva.Serializa(flujo);
    if (flujo.Fallo()) return falla();
    nueva.suMundo.RestauraTrasCarga();
    AvanceCarga(EtapaCarga::Intendencia);
    nueva.SerializaVisores(flujo);
    if (nueva.ventanas && anterior && anterior->ventanas && anterior->mision == nueva.mision)
      nueva.ventanas->Interfaz().HeredaFilas(anterior->ventanas->Interfaz());
    return !flujo.Fallo() || falla();
  });
  if (cargada && perfil) perfil->mision = partida->mision;
  return cargada;
}

void Partida::Serializa(FlujoMemoria& flujo) {
  SerializaMision(flujo);
  AvanceCarga(flujo.Guarda() ? EtapaCarga::Ventanas : EtapaCarga::Varios);
  if (flujo.Guarda())
    suMundo.Serializa(flujo, nullptr);
  else if (!flujo.Fallo())
    CargaMundo(flujo);
}

void Partida::SerializaMision(FlujoMemoria& flujo) {
  int32_t tick = GetTick();
  Comienzo{mision, ficheroTextos, inicioVisores, tick, ticksPorSegundo, mandos}.Serializa(flujo);
  if (flujo.Fallo()) return;
  suMundo.PonTick(tick);
  cuentaAtras.Serializa(flujo);

  auto dificultad = static_cast<int32_t>(DificultadActual());
  bool invulnerable = trucos.invulnerableGuion;
  flujo.Campos(dificultad, invulnerable);
  for (Dificultad* const nivel : {&dificultadInicial, &dificultadJugada})
    SerializaIndice(flujo, *nivel, kDificultades.back(), "a difficulty");
  if (flujo.Guarda() || flujo.Fallo()) return;
  if (ticksPorSegundo < 1 || ticksPorSegundo > 1000) ticksPorSegundo = kTicksPorSegundo;
  SetDificultadActual(AcotaDificultad(dificultad));
  trucos.invulnerableGuion = invulnerable;
}

std::optional<ResumenPartida> ResumenPartida::Lee(std::string_view fichero) {
  if (EsSencillo()) return std::nullopt;
  auto flujo = FlujoLectura::CargaDeFichero(fichero);
  if (!flujo) return std::nullopt;
  ResumenPartida resumen;
  std::string textos;
  InicioVisor inicio;
  int32_t tick = 0, ticksPorSegundo = 0;
  Comienzo{resumen.mision, textos, inicio, tick, ticksPorSegundo, resumen.mandos}.Serializa(*flujo);
  CuentaAtras().Serializa(*flujo);
  int32_t dificultad = 0;
  flujo->Campo(dificultad);
  if (flujo->Fallo()) return std::nullopt;
  resumen.segundos = tick / std::max(ticksPorSegundo, 1);
  resumen.dificultad = AcotaDificultad(dificultad);
  return resumen;
}

void Partida::SerializaVisores(FlujoMemoria& flujo) {
  flujo.Elemento("viewers");
  suMundo.Percepcion().SerializaVigilancia(flujo);
  sonido->musica.Serializa(flujo);
  flujo.Campo(suMundo.Reglas().puntuacion.cargas);  // like them, no part of the checksum
  if (flujo.Desde(10))
    suMundo.Reglas().infoJug.SerializaNovedades(
        flujo, flujo.Guarda() && ventanas ? ventanas->Libreta().SinLeer() : std::vector<Nombre32>());
  bool hay = ventanas != nullptr;
  flujo.Campo(hay);
  if (!ventanas) return;
  if (hay) {
    ventanas->Visores().Serializa(flujo);
    flujo.Elemento("panel");
    ventanas->Interfaz().Serializa(flujo);
    ventanas->Drama().Serializa(flujo);
    ventanas->briefings.Serializa(flujo);
    ventanas->SerializaLeccion(flujo);
  } else if (!ventanas->Visores().Inicia(inicioVisores)) {
    flujo.Falla("there is nothing to be seen");
  }
}

// What a mission file says and never changes isn't in the saved game.
void Partida::CargaMundo(FlujoMemoria& flujo) {
  const LecturaAlNivel lectura(dificultadInicial);
  const std::string fichero = FicheroMision();
  const auto arbol = gestorNotacion->CargaFichero(fichero);
  if (!arbol) return flujo.Falla(fichero + " is missing or can't be read");
  if (!LeeTextos()) return flujo.Falla(Ruta(ficheroTextos) + " can't be read");
  Empieza(arbol->Raiz());
  const ElementoNotacion* const seccion = arbol->Raiz().GetHijo("MUNDO");
  if (!seccion) return flujo.Falla(fichero + " has no MUNDO any more");
  const auto base = CargaBase(arbol->Raiz());
  LeeCuadernos(arbol->Raiz(), base.get());
  const SeccionMundo seccionMundo(fichero, *seccion, base ? base->Raiz().GetHijo("MUNDO") : nullptr);
  suMundo.Serializa(flujo, &seccionMundo);
  if (!flujo.Fallo() && !sonido->Lee(arbol->Raiz()))
    flujo.Falla(fichero + ": MUSICA_POR_DEFECTO names no music");
  if (ventanas && !flujo.Fallo()) ventanas->Libreta().AnadeInfos();
}

uint32_t Partida::GetSuma() {
  FlujoEscritura flujo;
  Serializa(flujo);
  return ActualizaCrc(0, flujo.Datos());
}
