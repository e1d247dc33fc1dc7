#include "Base/utils/ParametrosGlobales.h"

#include <algorithm>
#include <sstream>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"

ParametrosGlobales* parametrosGlobales = nullptr;

namespace {

constexpr const char* kFichero = "DATA\\PARGLOBAL.DAT";

// What few games have.
constexpr std::string_view kRaros[] = {"SILUETAS_CON_ALIAS", "GRABACARGASENCILLO",
                                       "DISTANCIA_CAIDA_SUMERGIRSE"};

TicksArma LeeTicksArma(const ElementoNotacion& seccion, const std::string& arma) {
  const std::string apuntar = arma + "_NUM_TICKS_PREPARANDO_APUNTAR_T_";
  return {seccion.GetEntero(arma + "_NUM_TICKS_RECARGANDO"),
          {seccion.GetEntero(apuntar + "CORTO"), seccion.GetEntero(apuntar + "MEDIO"),
           seccion.GetEntero(apuntar + "LARGO")}};
}

// A pair (id value); anything else leaves an empty entry.
InfoRadio LeeInfoRadio(const ElementoNotacion& par) {
  if (par.NumHijos() != 2) return {};
  const auto id = par.GetHijoPorIndice(0)->ComoTexto();
  return {Id4(id.size() == 4 ? id : "____"), par.GetHijoPorIndice(1)->ComoEntero()};
}

// A list (name type value); anything else leaves an entry without a name.
DatoPorNombre LeeDato(const ElementoNotacion& trio) {
  if (trio.NumHijos() != 3) return {};
  DatoPorNombre dato;
  dato.nombre = trio.GetHijoPorIndice(0)->ComoTexto();
  const auto tipo = trio.GetHijoPorIndice(1)->ComoTexto();
  const auto& valor = *trio.GetHijoPorIndice(2);
  if (IgualSinCaja(tipo, "INT")) {
    dato.tipo = TipoDato::Entero;
    dato.numero = valor.ComoEntero();
  } else if (IgualSinCaja(tipo, "FLOAT")) {
    dato.tipo = TipoDato::Real;
    dato.numero = valor.ComoReal();
  } else if (IgualSinCaja(tipo, "STR")) {
    dato.tipo = TipoDato::Texto;
    dato.texto = valor.ComoTexto();
  } else if (IgualSinCaja(tipo, "BOOL")) {
    dato.tipo = TipoDato::Bool;
    dato.numero = valor.ComoBool();
  }
  return dato;
}

template <class T>
std::vector<T> LeeLista(const ElementoNotacion* lista, T (*lee)(const ElementoNotacion&)) {
  std::vector<T> entradas;
  for (int i = 0; lista && i < lista->NumHijos(); ++i) entradas.push_back(lee(*lista->GetHijoPorIndice(i)));
  return entradas;
}

}  // namespace

int32_t DatoPorNombre::ComoEntero() const { return mates::AEntero(numero); }

void ParametrosGlobales::Carga() {
  *this = {};
  const auto arbol = gestorNotacion->CargaFichero(kFichero);
  if (!arbol) {
    Informa(Gravedad::Aviso, "%s is missing or doesn't read: all tuning values are 0", kFichero);
    return;
  }
  const auto& raiz = arbol->Raiz();
  if (const auto* red = raiz.GetHijo("RED")) {
    ticksColchonRedLocal = red->GetEntero("TICKS_COLCHON_RED_LOCAL");
    ticksColchonRedRemota = red->GetEntero("TICKS_COLCHON_RED_REMOTA");
  }
  if (const auto* motor = raiz.GetHijo("MOTOR_PEATON"))
    esquivarPeatones = motor->GetBool("ESQUIVAR_PEATONES");
  if (const auto* compor = raiz.GetHijo("COMPOR")) {
    teatrillo = compor->GetBool("TEATRILLO");
    alemanesEscanean = compor->GetBool("ALEMANES_ESCANEAN");
    armaVirtual = compor->GetBool("ARMA_VIRTUAL");
    uniformeVirtual = compor->GetBool("UNIFORME_VIRTUAL");
    acubierto = compor->GetBool("ACUBIERTO");
  }
  if (const auto* aplicacion = raiz.GetHijo("GESTOR_APLICACION")) {
    interfazConsolas = aplicacion->GetBool("INTERFAZ_CONSOLAS");
    timerLanzarRollingDemo = aplicacion->GetEntero("TIMERLANZARROLLINGDEMO");
  }
  if (const auto* ticks = raiz.GetHijo("TICKS_ARMAMENTO")) {
    pistola = LeeTicksArma(*ticks, "PISTOLA");
    rifle = LeeTicksArma(*ticks, "RIFLE");
  }
  if (const auto* visores = raiz.GetHijo("VISORES")) scrollEnMargenes = visores->GetBool("SCROLLENMARGENES");
  if (const auto* sonidos = raiz.GetHijo("SONIDOS_LOGICOS"))
    infoRadio = LeeLista(sonidos->GetHijo("INFO_RADIO"), LeeInfoRadio);
  datos = LeeLista(raiz.GetHijo("DATOS_POR_NOMBRE"), LeeDato);
}

int ParametrosGlobales::IndiceDato(std::string_view nombre) const {
  const auto it = std::find_if(datos.begin(), datos.end(), [&](const auto& d) {
    return !d.nombre.empty() && IgualSinCaja(d.nombre, nombre);
  });
  return it == datos.end() ? -1 : static_cast<int>(it - datos.begin());
}

const DatoPorNombre& ParametrosGlobales::Dato(int indice) const {
  static const DatoPorNombre kNada;
  return indice >= 0 && indice < static_cast<int>(datos.size()) ? datos[static_cast<size_t>(indice)] : kNada;
}

const DatoPorNombre& ParametrosGlobales::Dato(std::string_view nombre) const {
  const int indice = IndiceDato(nombre);
  if (indice < 0 && !datos.empty() && !std::ranges::count(echados, nombre) &&
      !std::ranges::count(kRaros, nombre)) {
    echados.emplace_back(nombre);
    Informa(Gravedad::Aviso, "%s has no %s: it counts as 0", kFichero, echados.back().c_str());
  }
  return Dato(indice);
}

std::string ParametrosGlobales::Reglas() const {
  constexpr std::string_view kDeCadaUno[] = {"VERSION_DATOS", "NUMEROMAXIMODERUNSINPINTAR",
                                             "NO_QUIERO_SANGRE", "USAR_SOMBRAS_SIMPLIFICADAS",
                                             "SILUETAS_CON_ALIAS"};
  std::ostringstream texto;
  texto << esquivarPeatones << teatrillo << armaVirtual << uniformeVirtual;
  for (const TicksArma& arma : {pistola, rifle}) {
    texto << ' ' << arma.recarga;
    for (const int32_t ticks : arma.apuntar) texto << ' ' << ticks;
  }
  for (const InfoRadio& radio : infoRadio) texto << ' ' << radio.id << ' ' << radio.valor;
  for (const DatoPorNombre& dato : datos)
    if (!std::ranges::count(kDeCadaUno, dato.nombre))
      texto << ' ' << dato.nombre << ' ' << dato.numero << ' ' << dato.texto;
  return texto.str();
}
