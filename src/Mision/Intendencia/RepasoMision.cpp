#include "Mision/Intendencia/RepasoMision.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <string>
#include <vector>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/ListasNotacion.h"
#include "Base/utils/Numeros.h"
#include "Base/utils/TablaCadenas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/NombresEvento.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

// A value stands behind its key, or alone where a macro takes it.
std::string LineasDeAlguno(std::string_view entero, std::string_view final) {
  const std::string lineas = LineasDe(entero);
  return lineas.empty() ? LineasDe(final) : lineas;
}

enum Papel { kEspera, kLanza, kOtro };

struct Palabra {
  std::string_view palabra;
  Papel papel;
};

// What stands right before an event. Things that tell of themselves (EVENTO_AL_ACTIVARSE) may do so without
// anybody who listens.
constexpr Palabra kAntes[] = {
    {".EVVIS", kEspera},
    {".EVINV", kEspera},
    {".EVCON", kEspera},
    {".EVPEN", kEspera},
    {".EV", kEspera},
    {"EVENTO", kEspera},
    {"LANZAR_EVENTO", kLanza},
    {"LANZA_EVENTO", kLanza},
    {".EVENTOALINICIO", kLanza},
    {".EVENTO_ACTIVA_RATA", kEspera},
    {".EVENTO_PARA_HACERME_MANEJABLE", kEspera},
    {".EVENTO_LANZA_PARACAIDAS_LLEGADA_SUELO", kEspera},
};

// Where the key EVENTO or EVENTOS stands.
constexpr Palabra kDentro[] = {
    {"CondEvento", kEspera},     {"CondListaEventos", kEspera}, {".SECUENCIAS", kEspera},
    {"OperLanzaEvento", kLanza}, {".REACTS", kLanza},
};

const Palabra* Busca(const auto& tabla, std::string_view palabra) {
  const auto fila = std::ranges::find(tabla, palabra, &Palabra::palabra);
  return fila == std::end(tabla) ? nullptr : &*fila;
}

// The mission's events by what is done with them.
std::array<std::vector<std::string_view>, 3> ReparteEventos(std::string_view texto) {
  std::array<std::vector<std::string_view>, 3> eventos;
  std::string_view anterior, clave;
  Papel dentro = kOtro;
  while (!texto.empty()) {
    const std::string_view palabra = texto.substr(0, texto.find(' '));
    texto.remove_prefix(std::min(palabra.size() + 1, texto.size()));
    if (palabra.starts_with('.') || palabra == "]") clave = palabra;
    if (const Palabra* fila = Busca(kDentro, palabra))
      dentro = fila->papel;
    else if (palabra.starts_with("Cond") || palabra.starts_with("Oper") || palabra.starts_with("Compor"))
      dentro = kOtro;
    const bool esClave = clave == ".EVENTO" || clave == ".EVENTOS";
    const Palabra* fila = Busca(kAntes, anterior);
    const Papel papel = fila ? fila->papel : esClave ? dentro : kOtro;
    if (palabra.find_first_of(".()[]\"") == palabra.npos && (papel != kOtro || palabra.size() == 4))
      eventos[papel].push_back(palabra);
    anterior = palabra;
  }
  for (auto& unos : eventos) {
    std::ranges::sort(unos);
    unos.erase(std::unique(unos.begin(), unos.end()), unos.end());
  }
  return eventos;
}

void RepasaEventos(std::string_view texto) {
  const auto eventos = ReparteEventos(texto);
  const auto esta = [&](Papel papel, std::string_view evento) {
    return std::ranges::binary_search(eventos[papel], evento);
  };
  const auto avisa = [&](Papel unos, Papel otros, std::string_view falta) {
    for (const std::string_view evento : eventos[unos]) {
      const std::string lineas = LineasDe(evento);
      if (lineas.empty()) continue;  // a macro's own
      if (evento.size() != 4)
        Informa(Gravedad::Aviso, "events have four letters: not %s%s", std::string(evento).c_str(),
                lineas.c_str());
      else if (!esta(otros, evento) && !esta(kOtro, evento) &&
               !std::ranges::count(kEventosDelPrograma, EventoDe(evento)))
        AvisaSiFalta(false, "events", falta, evento);
    }
  };
  avisa(kEspera, kLanza, "one who fires");
  avisa(kLanza, kEspera, "one who waits for");
}

// The map's things and the script groups may have files of their own; briefings, lessons and flight plans
// fire events, too.
std::string TextoDeOtrosFicheros(const ElementoNotacion& mision, std::string_view suyo) {
  std::string texto;
  const auto anade = [&texto](const std::string& carpeta, const std::string& fichero) {
    const auto arbol = fichero.empty() ? nullptr : gestorNotacion->CargaFichero(carpeta + fichero);
    if (arbol) arbol->Raiz().EscribeTexto(texto);
    return arbol != nullptr;
  };
  anade(mundo->CarpetaMision(), mision.GetCadena("BAS"));
  anade("DATA\\BRIEFING\\", mision.GetCadena("TUTORIAL"));
  if (const ElementoNotacion* e = mision.GetHijo("MUNDO"))
    anade(mundo->CarpetaMision(), e->GetCadena("FILE_GRUPOS_SCRIPT"));
  if (const ElementoNotacion* briefings = mision.GetHijo("BRIEFING")) {
    anade("DATA\\BRIEFING\\", briefings->GetCadena("INICIAL"));
    for (const ElementoNotacion& e : Elementos(briefings->GetHijo("EVENTOS")))
      AvisaSiFalta(anade("DATA\\BRIEFING\\", e.GetCadena("BRI")), "BRIEFING", "readable file",
                   e.GetCadena("BRI"));
  }
  if (suyo.find("ComporZeroMovil ") != suyo.npos) anade(mundo->CarpetaMision(), "ZEROS.MSB");
  return texto;
}

struct Uso {
  std::string_view cosa, accion;
};

// What is there for the squad alone, and what one of them has to be able to do to use it.
constexpr Uso kUsos[] = {
    {"EMPIEZA_INTERACTUABLE", "AUInteractuar"},
    {"ComporLlave", "AUAbrirPuertaConLlave"},
    {"ComporBomba", "AUManejarExplosivos"},
    {"ComporGanzua", "AUForzarCerradura"},
    {"ComporGancho", "AUUsarGarfio"},
    {"ComporEspejo", "AUDeslumbrar"},
    {"ComporSilbato", "AUSilbato"},
    {"ComporPala", "AUExcavarTrampaFoso"},
    {"ComporDetector", "AUDetectarExplosivos"},
    {"ComporSoplete", "AUUsarSoplete"},
    {"ComporTrampaCable", "AUTenderTrampaCable"},
};

void RepasaUsos(std::string_view texto) {
  const auto esta = [&](std::string_view palabra) {
    return texto.find(std::string(palabra) + ' ') != texto.npos;
  };
  for (const auto& [cosa, accion] : kUsos)
    if (esta(cosa) && !esta(accion))
      AvisaSiFalta(false, cosa, "one of the squad who can use it, with the action", accion);
}

// What destroys and what is destroyed have one FLI.
void RepasaDestrozos(std::string_view texto) {
  constexpr std::string_view kClave = ".FLI ";
  for (size_t i = texto.find(kClave); i != texto.npos; i = texto.find(kClave, i + 1)) {
    const size_t desde = i + kClave.size() - 1;
    const std::string_view id = texto.substr(desde, texto.find(' ', desde + 1) + 1 - desde);
    if (texto.find(id) == texto.rfind(id)) AvisaSiFalta(false, "FLI", "other", id.substr(1, id.size() - 2));
  }
}

struct Rango {
  std::string_view parte;  // of the key
  double desde, hasta;
};

// What the numbers of a key can be; the first row that fits. -1 often is none, or no end.
constexpr Rango kRangos[] = {
    {"L_GIRO", -360, 360}, {"DESP", -1e5, 1e5},  {"ZONASEL", -1e5, 1e5}, {"TIENEQUEHUIR", 0, 1},
    {"COLOR", 0, 255},     {"ANG", -360, 360},   {"PORCENTAJE", 0, 100}, {"TIEMPO", -1, 1e8},
    {"TICK", -1, 1e8},     {"RETARDO", -1, 1e8}, {"DURACION", -1, 1e8},  {"CANT", -1, 1e8},
    {"NUM", -1, 1e8},      {"ALTURA", 0, 1e5},   {"ALTO", 0, 1e5},       {"ANCH", 0, 1e5},
    {"GROSOR", 0, 1e5},    {"LONG", 0, 1e5},     {"ALCANCE", 0, 1e5},    {"RADIO", 0, 1e5},
    {"DIST", 0, 1e5},      {"VEL", 0, 1e5},      {"", -1e5, 1e9},  // a slip of the hand lies beyond
};

void RepasaNumeros(std::string_view texto) {
  std::string clave;
  while (!texto.empty()) {
    const std::string palabra(texto.substr(0, texto.find(' ')));
    texto.remove_prefix(std::min(palabra.size() + 1, texto.size()));
    if (palabra.starts_with('.') || palabra == "]") clave = palabra.substr(1);
    if (palabra.empty() || palabra.find_first_not_of("-.0123456789") != palabra.npos) continue;
    const double numero = RealDeTexto(palabra);
    const Rango& rango = *std::ranges::find_if(
        kRangos, [&](std::string_view parte) { return clave.find(parte) != clave.npos; }, &Rango::parte);
    if (numero >= rango.desde && numero <= rango.hasta) continue;
    Informa(Gravedad::Aviso, "%s: %s is out of range, %g to %g%s", clave.c_str(), palabra.c_str(),
            rango.desde, rango.hasta, LineasDeAlguno(clave + ' ' + palabra, palabra).c_str());
  }
}

// Far from all scenarios, as a digit too many puts it.
bool LejosDeTodo(Punto2 p) {
  constexpr float kLejos = 1000;
  for (int i = 0; i < mundo->NumeroEscenarios(); ++i)
    if (Distancia(mundo->GetEscenario(i)->limites.Acota(p), p) < kLejos) return false;
  return true;
}

// Other lists of numbers may be as long: delays, the steps of a score.
bool EsDePuntos(std::string_view clave) {
  return std::ranges::any_of(std::array{"XYZ", "POS", "PUNTO", "P0", "P1", "P2"},
                             [&](std::string_view parte) { return clave.find(parte) != clave.npos; });
}

void RepasaPuntos(std::string_view texto) {
  for (size_t i = texto.find("( "); i != texto.npos; i = texto.find("( ", i + 1)) {
    if (!EsDePuntos(texto.substr(0, i).substr(texto.rfind('.', i) + 1))) continue;
    const std::string punto(texto.substr(i, texto.find(')', i) + 1 - i));
    Punto2 p;
    if (std::sscanf(punto.c_str(), "( %f %f", &p.x, &p.y) == 2 && LejosDeTodo(p))
      Informa(Gravedad::Aviso, "%s is off the map%s", punto.c_str(), LineasDe(punto).c_str());
  }
}

// A fence needs none: the player clicks on the wall itself. Nor does scenery that fits into no backpack.
void RepasaZonas() {
  for (const Bicho* const bicho : mundo->Bichos())
    if (bicho->categorias & SELE &&
        (bicho->clasesUso || bicho->clasesRecogida & ~kRecogidaObjeto || bicho->dimensiones) &&
        !bicho->zonaSeleccion && !bicho->GetPortador() && bicho->tipo != TipoBicho::VALLA)
      Informa(Gravedad::Aviso, "entity %s: no click finds it without a ZONASELECCION%s", bicho->token.c_str(),
              LineasDe(bicho->token).c_str());
}

}  // namespace

void RepasaMision(std::string_view fichero, const ElementoNotacion& mision, const TablaCadenas& textos) {
  if (const ElementoNotacion* interfaz = mision.GetHijo("INTERFAZ")) interfaz->DaPorLeido();
  std::vector<std::string> reparos;
  mision.ListaSinLeer("", reparos);
  for (const std::string& reparo : reparos)
    Informa(
        Gravedad::Aviso, "%s: %s%s", std::string(fichero).c_str(), reparo.c_str(),
        LineasDeAlguno(reparo.substr(reparo.rfind('/') + 1), reparo.substr(reparo.rfind(' ') + 1)).c_str());
  std::string texto;
  mision.EscribeTexto(texto);
  RepasaEventos(TextoDeOtrosFicheros(mision, texto) + texto);
  RepasaUsos(texto);
  RepasaDestrozos(texto);
  RepasaNumeros(texto);
  RepasaPuntos(texto);
  RepasaZonas();
  for (const InfoJug& info : mundo->Reglas().infoJug.Infos())
    if (std::string_view(info.nombre).find(' ') == std::string_view::npos)  // else it is the text itself
      AvisaSiFalta(std::string_view(info.nombre).size() == 4 && textos.Tiene(IdTextoDe(info.nombre)),
                   "INFOJUG", "text", info.nombre);
}
