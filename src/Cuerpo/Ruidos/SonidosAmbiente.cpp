#include "Cuerpo/Ruidos/SonidosAmbiente.h"

#include <utility>

#include "Base/utils/Informe.h"
#include "Cuerpo/Animadores/Listas.h"
#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Cuerpo/Ruidos/TablaSonidosFisicos.h"
#include "Mundo/Mundo.h"

namespace {

constexpr auto kAmbiente = CategoriaSonido::Ambiente;
constexpr auto kLocal = GestorSndFis::Dueno::Local;

}  // namespace

bool FuenteSonidoAmbiente::Lee(const ElementoNotacion& e) {
  const std::string nombre = e.GetCadena("FLISONIDO");
  const auto falla = [&nombre](const char* motivo) {
    Informa(Gravedad::Aviso, "SONIDOSAMBIENTE: the sound %s is left out: %s", nombre.c_str(), motivo);
    return false;
  };
  tipo = SonidoDe(nombre);
  escenario = mundo->IndiceEscenario(e.GetNombre32("ESC"));
  continuo = e.GetEntero("CONTINUO") != 0;
  volumen = e.GetReal("VOL", 0.75f);
  for (const ElementoNotacion* retardo : ElementosDe(e, "RETARDOS"))
    retardos.push_back(retardo->ComoEntero());
  if (!e.GetEntero("OMNIPRESENTE")) {
    if (const ElementoNotacion* lista = e.GetHijo("XYZ")) puntos = lista->ComoPuntos3();
    if (puntos.empty()) return falla("it needs XYZ or OMNIPRESENTE");
  }
  if (!BuscaTipoSonido(tipo)) return falla("FLISONIDO names no kind of sound");
  if (escenario < 0) return falla("ESC names no scenario");
  if (!continuo && retardos.empty()) return falla("it needs CONTINUO or RETARDOS");
  if (!continuo) cuenta = retardos[0];
  mundo->Sonidos().CargaSonido(tipo);
  return true;
}

void FuenteSonidoAmbiente::Arranca() {
  if (!continuo) return;
  GestorSndFis& sonidos = mundo->Sonidos();
  manejador = puntos.empty() ? sonidos.LanzaGlobalContinuo(tipo, escenario, volumen, 0, kAmbiente, kLocal)
                             : sonidos.LanzaEnLinea(tipo, puntos, escenario, volumen, kAmbiente, kLocal);
}

void FuenteSonidoAmbiente::Actualiza() {
  if (continuo || (cuenta > 0 && --cuenta > 0)) return;
  if (puntos.empty())
    mundo->Sonidos().LanzaGlobal(tipo, escenario, volumen, 0, kAmbiente);
  else
    mundo->Sonidos().LanzaPosicional(tipo, puntos[0], escenario, volumen, kAmbiente);
  indiceRetardo = (indiceRetardo + 1) % retardos.size();
  cuenta = retardos[indiceRetardo];
}

void FuenteSonidoAmbiente::Para() { mundo->Sonidos().Para(std::exchange(manejador, 0)); }

void FuenteSonidoAmbiente::Silencia(bool si) { mundo->Sonidos().SetVolumen(manejador, si ? 0 : volumen); }

void SonidosAmbiente::Silencia(bool si) {
  callado = si;
  for (FuenteSonidoAmbiente& fuente : fuentes) fuente.Silencia(si);
}

void SonidosAmbiente::Lee(const ElementoNotacion* lista) {
  for (const ElementoNotacion* e : ElementosDe(lista))
    if (FuenteSonidoAmbiente fuente; fuente.Lee(*e)) fuentes.push_back(std::move(fuente));
}

void SonidosAmbiente::Actualiza(int32_t escenario) {
  const bool otro = std::exchange(activo, escenario) != escenario;
  if (otro)
    for (FuenteSonidoAmbiente& fuente : fuentes) fuente.Para();
  for (FuenteSonidoAmbiente& fuente : fuentes) {
    if (fuente.escenario != escenario) continue;
    if (!callado) fuente.Actualiza();
    if (!otro) continue;
    fuente.Arranca();
    fuente.Silencia(callado);
  }
}
