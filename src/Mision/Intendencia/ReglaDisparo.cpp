#include "Mision/Intendencia/ReglaDisparo.h"

#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/Informe.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mundo/Bicho/Registros.h"

namespace {

// The entry is ( ClassName [ definition ] ). Answers what is wrong, if anything is.
template <class Registro>
std::string LeePieza(const ElementoNotacion& entrada, auto& piezas) {
  const std::string clase(TextoEn(entrada, 0)), palabra(entrada.ComoTexto());
  if (clase.empty())
    return "it has to be written as ( ( Class [ ... ] ) ), not " + palabra + LineasDe(palabra);
  auto pieza = Registro::CreaPorNombre(clase);
  if (!pieza)
    return clase +
           (Registro::BuscaClase(clase) ? " isn't written yet" : " is no known class" + LineasDe(clase));
  const ElementoNotacion* definicion = entrada.GetHijoPorIndice(1);
  if ((definicion && definicion->EsTexto()) || !pieza->Lee(definicion ? *definicion : entrada))
    return clase + " lacks a key, or names what isn't there";
  piezas.push_back(std::move(pieza));
  return {};
}

template <class Registro>
std::string LeePiezas(const ElementoNotacion* lista, auto& piezas) {
  for (const ElementoNotacion& entrada : Elementos(lista))
    if (std::string fallo = LeePieza<Registro>(entrada, piezas); !fallo.empty()) return fallo;
  return {};
}

template <class Registro>
void SerializaPiezas(FlujoMemoria& flujo, auto& piezas) {
  piezas.resize(flujo.Cuenta(piezas.size(), sizeof(uint32_t)));
  for (auto& pieza : piezas) {
    Registro::Serializa(flujo, pieza);
    if (!pieza) return flujo.Falla("a piece of a rule has no class");
  }
}

}  // namespace

bool ReglaDisparo::Lee(const ElementoNotacion& e) {
  AvisaDePalabra(e, "TIPOANDOR", {"OR", "AND"});
  AvisaDePalabra(e, "CUANDOEJECUTAR", {"SOLOLAPRIMERAVEZ", "CADAVEZQUESECUMPLA"});
  bastaUna = e.GetCadena("TIPOANDOR") == "OR";
  soloPrimeraVez = e.GetCadena("CUANDOEJECUTAR") == "SOLOLAPRIMERAVEZ";
  std::string fallo = LeePiezas<RegistroCondiciones>(e.GetHijo("CONDICIONES"), condiciones);
  if (fallo.empty()) fallo = LeePiezas<RegistroOperaciones>(e.GetHijo("OPERACIONES"), operaciones);
  if (fallo.empty() && (condiciones.empty() || operaciones.empty()))
    fallo = "it needs a condition and an operation";
  const std::string nombre = e.GetCadena("NOMBRE", "<SIN NOMBRE>");
  if (!fallo.empty()) {
    Informa(Gravedad::Error, "rule %s is left out: %s", nombre.c_str(), fallo.c_str());
    return false;
  }
  // These are extras: the rule does without one that can't be read.
  for (const ElementoNotacion& entrada : Elementos(e.GetHijo("OPERACIONES_CUANDO_NO_SE_CUMPLE")))
    if (fallo = LeePieza<RegistroOperaciones>(entrada, operacionesNoCumple); !fallo.empty())
      Informa(Gravedad::Error, "rule %s: an operation for when it isn't met is left out: %s", nombre.c_str(),
              fallo.c_str());
  return true;
}

void ReglaDisparo::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(activa, soloPrimeraVez, bastaUna);
  SerializaPiezas<RegistroCondiciones>(flujo, condiciones);
  SerializaPiezas<RegistroOperaciones>(flujo, operaciones);
  SerializaPiezas<RegistroOperaciones>(flujo, operacionesNoCumple);
}

void ReglaDisparo::Inicia() {
  for (auto& condicion : condiciones) condicion->Inicia();
  for (auto& operacion : operaciones) operacion->Inicia();
  for (auto& operacion : operacionesNoCumple) operacion->Inicia();
}

void ReglaDisparo::Comprueba() {
  if (!activa) return;
  for (auto& condicion : condiciones) condicion->Comprueba();
  const bool cumple = bastaUna ? std::ranges::any_of(condiciones, &Cond::Cumplida)
                               : std::ranges::all_of(condiciones, &Cond::Cumplida);
  for (auto& operacion : cumple ? operaciones : operacionesNoCumple) operacion->Ejecuta();
  if (cumple && soloPrimeraVez) activa = false;
}

void ReglaDisparo::NotificaEvento(EventoMision evento) {
  if (activa)
    for (auto& condicion : condiciones) condicion->NotificaEvento(evento);
}
