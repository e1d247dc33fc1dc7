#include "Medios/Input/GrabadorInput.h"

#include <algorithm>
#include <utility>

#include "Base/Plataforma/Ficheros.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/Input/LineaRolling.h"

namespace {

constexpr const char* kTraza = "OUTPUT\\DebugInfo.Rec";
// The recording, its log and the recorder's state as they were at the point.
constexpr const char *kCopia = "OUTPUT\\QLOAD.ROL", *kCopiaTraza = "OUTPUT\\DebugInfo.Sav",
                     *kEstado = "OUTPUT\\ROLSTAT.DAT";

constexpr int kFramesPorMarca = 10;
constexpr std::string_view kFinConBlanco = " \r\n";  // of frames that no event follows

std::string Real(const char* nombre) { return sistemaFicheros->RutaCompleta(nombre); }

bool NoEscrito(const std::string& ruta) {
  Informa(Gravedad::Error, "%s: the recording can't be written", ruta.c_str());
  return false;
}

bool Copia(const std::string& de, const std::string& a) {
  return plataforma::Copia(de, a, false) || NoEscrito(a);
}

}  // namespace

std::unique_ptr<GrabadorInput> GrabadorInput::Empieza(const std::string& ruta, const AjustesRolling& ajustes,
                                                      bool conTraza) {
  std::unique_ptr<GrabadorInput> grabador(new GrabadorInput(ruta, 0));
  plataforma::QuitaSoloLectura(ruta);
  if (!grabador->Abre(ModoFichero::Escritura, conTraza)) return nullptr;
  grabador->Escribe(ajustes.Texto());
  return grabador;
}

GrabadorInput::~GrabadorInput() { Cierra(); }

bool GrabadorInput::Abre(ModoFichero modo, bool conTraza) {
  if (conTraza && !(traza = sistemaFicheros->Abre(kTraza, modo))) return NoEscrito(kTraza);
  fichero = sistemaFicheros->AbreDirecto(ruta, modo);
  return fichero || NoEscrito(ruta);
}

bool GrabadorInput::Cierra() {
  AcabaRacha(kFinConBlanco);
  traza.reset();
  const auto abierto = std::move(fichero);
  return abierto && (abierto->Cierra() || NoEscrito(ruta));
}

// A failure shows when the file is closed.
void GrabadorInput::Escribe(std::string_view texto) {
  if (fichero) fichero->Escribe(texto.data(), texto.size());
}

void GrabadorInput::Traza(std::string_view texto) {
  if (traza) traza->Escribe(texto.data(), texto.size());
}

void GrabadorInput::AcabaRacha(std::string_view fin) {
  const int palabra = static_cast<int>(teclas);
  if (racha == 1) Escribe(LineaRolling::Texto("STKB", {palabra}, fin));
  if (racha > 1) Escribe(LineaRolling::Texto("WAIT", {racha, palabra}, fin));
  racha = 0;
}

void GrabadorInput::GrabaFrame(const EstadoBotones& estado) {
  ++frames;
  if (traza) Traza(LineaRolling::Texto(kClaveFrame, {frames}));
  if (frames % kFramesPorMarca == 0) Escribe(LineaRolling::Texto("####", {frames}));
  if (std::exchange(raton, estado.raton) != estado.raton) {
    AcabaRacha();
    Escribe(LineaRolling::Texto("SMOB", {static_cast<int>(estado.raton)}));
  }
  if (estado.teclas != teclas) AcabaRacha(kFinConBlanco);
  teclas = estado.teclas;
  ++racha;
}

void GrabadorInput::GrabaEvento(const EventoInput& e) {
  AcabaRacha();
  const auto fila = std::ranges::find(kClavesEventos, e.tipo, &ClaveEvento::tipo);
  if (fila == std::end(kClavesEventos)) return;
  if (e.tipo == TipoInput::Rueda)
    Escribe(LineaRolling::Texto(fila->clave, {e.x, e.y, e.modificadores, e.rueda}));
  else if (EsDeRaton(e.tipo))
    Escribe(LineaRolling::Texto(fila->clave, {e.x, e.y, e.modificadores}));
  else if (EsDeTeclado(e.tipo))
    Escribe(LineaRolling::Texto(fila->clave, {e.codigo, e.repetida, e.modificadores}));
  else
    Escribe(LineaRolling::Texto(fila->clave, {}));
}

void GrabadorInput::GrabaMovimiento(const plataforma::Movimiento& m) {
  AcabaRacha();
  Escribe(LineaRolling::Texto("GEMO", {m.dx, m.dy, m.dz}));
}

bool GrabadorInput::GuardaPunto(const AjustesRolling& ajustes, PuntoEntero2 puntero) {
  const bool conTraza = ConTraza();
  plataforma::CreaCarpeta(Real("OUTPUT"));
  const std::string estado = ruta + "\r\n" + LineaRolling::Texto("", {puntero.x, puntero.y}) +
                             LineaRolling::Texto("", {frames}) + LineaRolling::Texto("", {conTraza}) +
                             ajustes.Texto();
  const bool guardado = Cierra() && Copia(ruta, Real(kCopia)) &&
                        (!conTraza || Copia(Real(kTraza), Real(kCopiaTraza))) &&
                        (sistemaFicheros->EscribeFicheroEntero(kEstado, estado) || NoEscrito(kEstado));
  return Abre(ModoFichero::Anade, conTraza) && guardado;
}

std::optional<GrabadorInput::Punto> GrabadorInput::LeePunto() {
  const auto estado = sistemaFicheros->Abre(kEstado);
  Punto punto;
  std::string puntero, frames, conTraza;
  if (!estado || !estado->LeeLinea(punto.ruta) || !estado->LeeLinea(puntero) || !estado->LeeLinea(frames) ||
      !estado->LeeLinea(conTraza) || !punto.ajustes.Lee(*estado) || !sistemaFicheros->Existe(kCopia))
    return std::nullopt;
  punto.ruta = Real(("OUTPUT\\" + punto.ruta.substr(punto.ruta.find_last_of("\\/") + 1)).c_str());
  punto.puntero = {LineaRolling(puntero).Numero(0), LineaRolling(puntero).Numero(1)};
  punto.frames = std::clamp(LineaRolling(frames).Numero(0), 0, 1 << 30);
  punto.conTraza = LineaRolling(conTraza).Numero(0);
  return punto;
}

std::unique_ptr<GrabadorInput> GrabadorInput::Reanuda(const Punto& punto) {
  std::unique_ptr<GrabadorInput> grabador(new GrabadorInput(punto.ruta, punto.frames));
  grabador->raton.reset();
  if (!Copia(Real(kCopia), punto.ruta) || (punto.conTraza && !Copia(Real(kCopiaTraza), Real(kTraza))) ||
      !grabador->Abre(ModoFichero::Anade, punto.conTraza))
    return nullptr;
  return grabador;
}
