#include "Medios/Input/ReproductorInput.h"

#include <algorithm>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/Input/LineaRolling.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/Sonido/FachadaSonido.h"

namespace {

constexpr const char* kRotulos = "DATA\\BRIEFING\\Rolling.grl";
constexpr const char* kTraza = "OUTPUT\\DebugInfo.Ply";
constexpr int kFramesTrasFin = 10;
constexpr int kMuesca = 120;

std::nullptr_t Falla(const std::string& fichero, const char* motivo) {
  Informa(Gravedad::Error, "%s: %s", fichero.c_str(), motivo);
  return nullptr;
}

std::string FicheroSenales(std::string_view nombre) {
  nombre.remove_prefix(nombre.rfind('\\') + 1);
  constexpr std::string_view kFinal = ".ROL";
  const size_t punto = nombre.size() - std::min(nombre.size(), kFinal.size());
  if (!IgualSinCaja(nombre.substr(punto), kFinal)) return {};
  return "OUTPUT\\" + std::string(nombre.substr(0, punto)) + ".CSA";
}

// No screen is that large, and whoever gets a position may add to it.
int Coordenada(int numero) { return std::clamp(numero, -32768, 32767); }

EventoInput LeeEvento(TipoInput tipo, const LineaRolling& linea) {
  EventoInput e{.tipo = tipo, .modificadores = static_cast<uint8_t>(linea.Numero(3))};
  if (EsDeTeclado(tipo)) {
    e.codigo = linea.Numero(1);
    e.repetida = linea.Numero(2);
  } else {
    e.x = Coordenada(linea.Numero(1));
    e.y = Coordenada(linea.Numero(2));
  }
  // Older recordings don't say how far the wheel went, and always turned it back.
  if (tipo == TipoInput::Rueda) e.rueda = linea.Palabras() > 4 ? Coordenada(linea.Numero(4)) : -kMuesca;
  return e;
}

void Suena(std::string_view nombre) { LanzaSonidoStream(nombre, configuracion->volBriefing); }

}  // namespace

std::unique_ptr<ReproductorInput> ReproductorInput::Abre(std::string_view nombre, bool conTraza) {
  const std::string ruta = "OUTPUT\\" + std::string(nombre);
  auto fichero = sistemaFicheros->Abre(ruta);
  if (!fichero) return Falla(ruta, "there is no such recording");
  auto r = Lee(std::move(fichero));
  if (!r) return Falla(ruta, "this is no recording");
  if (!r->libreria.Carga(kRotulos))
    return Falla(kRotulos, "recordings can't be shown without their pictures");
  r->libreria.CalculaPaletas();
  if (conTraza && !(r->traza = sistemaFicheros->Abre(kTraza, ModoFichero::Escritura)))
    return Falla(kTraza, "can't be written");
  if (const std::string senales = FicheroSenales(ruta); !senales.empty())
    if (const auto arbol = gestorNotacion->CargaFichero(senales)) r->LeeSenales(arbol->Raiz());
  return r;
}

std::unique_ptr<ReproductorInput> ReproductorInput::Lee(std::unique_ptr<Fichero> fichero) {
  std::unique_ptr<ReproductorInput> r(new ReproductorInput);
  if (!r->ajustes.Lee(*fichero)) return nullptr;
  r->fichero = std::move(fichero);
  // What is held in a frame stands before its events, so the reader is always one such line ahead.
  Entrada antesDelPrimero;
  r->Avanza(std::nullopt, antesDelPrimero);
  return r;
}

void ReproductorInput::LeeSenales(const ElementoNotacion& lista) {
  for (int i = 0; i < lista.NumHijos(); ++i) {
    const ElementoNotacion& e = *lista.GetHijoPorIndice(i);
    senales.push_back({e.GetEntero("VUELTAPROG"),
                       e.GetCadena("TIPO"),
                       {e.GetCadena("NOMBRE"), {e.GetEntero("X"), e.GetEntero("Y")}, e.GetEntero("TIEMPO")}});
  }
}

ReproductorInput::Entrada ReproductorInput::Frame(std::optional<int> tick) {
  ++frames;
  Entrada entrada;
  if (terminado) {
    ++framesTrasFin;
    return entrada;
  }
  if (traza) Traza(LineaRolling::Texto(kClaveFrame, {frames}));
  entrada.estado = estado;
  Avanza(tick, entrada);
  return entrada;
}

bool ReproductorInput::Acabado() const { return framesTrasFin > kFramesTrasFin; }

void ReproductorInput::Avanza(std::optional<int> tick, Entrada& entrada) {
  for (std::string linea;;) {
    PasoSenal(tick);
    if (esperas > 0) {
      --esperas;
      return;
    }
    if (!fichero->LeeLinea(linea)) return Termina();
    if (!Interpreta(LineaRolling(linea), entrada)) return;
  }
}

bool ReproductorInput::Interpreta(const LineaRolling& linea, Entrada& entrada) {
  const std::string_view clave = linea.Palabra(0).substr(0, 4);
  if (const auto fila = std::ranges::find(kClavesEventos, clave, &ClaveEvento::clave);
      fila != std::end(kClavesEventos)) {
    entrada.eventos.push_back(LeeEvento(fila->tipo, linea));
  } else if (clave == "STKB") {
    estado.teclas = static_cast<uint32_t>(linea.Numero(1));
    return false;
  } else if (clave == "WAIT") {
    esperas = std::max(linea.Numero(1), 1) - 1;
    estado.teclas = static_cast<uint32_t>(linea.Numero(2));
    return false;
  } else if (clave == "SMOB") {
    estado.raton = static_cast<uint32_t>(linea.Numero(1));
  } else if (clave == "GEMO") {
    entrada.movimiento = {Coordenada(linea.Numero(1)), Coordenada(linea.Numero(2)),
                          Coordenada(linea.Numero(3))};
  } else if (clave == "GRAF") {
    rotulo = {std::string(linea.Palabra(1)), {linea.Numero(2), linea.Numero(3)}, linea.Numero(4)};
  } else if (clave == "WAVS") {
    Suena(linea.Palabra(1));
  } else {
    return clave == "####" || clave == "****" || clave == "MAUS";  // for whoever reads the file
  }
  return true;
}

void ReproductorInput::PasoSenal(std::optional<int> tick) {
  if (!tick || siguienteSenal == senales.size() || *tick < senales[siguienteSenal].tick) return;
  const Senal& senal = senales[siguienteSenal++];
  if (IgualSinCaja(senal.tipo, "BITMAP")) rotulo = senal.rotulo;
  if (IgualSinCaja(senal.tipo, "WAVE")) Suena(senal.rotulo.nombre);
}

void ReproductorInput::Pinta(const AreaDibujo& area) {
  if (rotulo.frames > 0) {
    --rotulo.frames;
    if (const Grafico* g = libreria.BuscaGrafico(rotulo.nombre))
      area.PintaGrafico(rotulo.donde.x, rotulo.donde.y, g);
  }
  if (configuracion->infoVueltaProgramaEnRolling)
    area.TextoDepuracion(0, 0, AreaDibujo::ColorRGB(255, 255, 255), 0, "VueltaRolling: %d", frames);
}

void ReproductorInput::Traza(std::string_view texto) {
  if (ConTraza()) traza->Escribe(texto.data(), texto.size());
}
