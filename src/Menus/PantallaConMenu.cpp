#include "Menus/PantallaConMenu.h"

#include <utility>

#include "Input/TraductorMandoTeclas.h"
#include "Juego/GestorAplicacion.h"
#include "Main/VentanaPrincipal.h"
#include "utils/Configuracion.h"

namespace {

constexpr int kAncho = Configuracion::kAnchoBase, kAlto = Configuracion::kAltoBase;

// The pad works the menus like the keys do: its first hat or its stick moves, its first two buttons choose
// and go back. Where it drives the interface by itself, its buttons have numbers of their own.
int TeclaDeMando(int codigo) {
  constexpr int kMando = TraductorMandoTeclas::kPrimerCodigo;
  switch (codigo) {
    case 0:
    case kMando + 0: return tecla::kEnter;
    case 1:
    case kMando + 1: return tecla::kEsc;
    case 4:
    case kMando + 32:
    case kMando + 50: return tecla::kArriba;
    case 5:
    case kMando + 33:
    case kMando + 51: return tecla::kAbajo;
    case 6:
    case kMando + 35:
    case kMando + 48: return tecla::kIzquierda;
    case 7:
    case kMando + 34:
    case kMando + 49: return tecla::kDerecha;
    default: return 0;
  }
}

}  // namespace

void PantallaConMenu::Entra() {
  gestorAplicacion->CambiaModoVideo(kAncho, kAlto);
  const ModoVideo& modo = ventanaPrincipal->dispositivo.Modo();
  ventana.SetRect({(modo.ancho - kAncho) / 2, (modo.alto - kAlto) / 2, kAncho, kAlto});
  ventanas.SetRaiz(&ventana);
  // What failed leads back to the menu where it was asked for.
  const std::string aviso = std::exchange(gestorAplicacion->avisoMenu, {});
  if (aviso.empty()) abiertos.clear();
  if (abiertos.empty())
    Abre(Primero());
  else
    ventana.Refresca();
  if (!aviso.empty()) Di(aviso);
}

void PantallaConMenu::Sale() {
  ventanas.SetManejador(nullptr);
  cuadro.reset();
  ventanas.SetRaiz(nullptr);
}

void PantallaConMenu::Abre(const TablaMenu& tabla) {
  if (!abiertos.empty()) abiertos.back().foco = ventana.Foco();
  abiertos.push_back({&tabla, -1});
  ventana.Muestra(tabla, abiertos.size() > 1);
}

void PantallaConMenu::Vuelve() {
  if (abiertos.size() == 1) return Fuera();
  abiertos.pop_back();
  ventana.Muestra(*abiertos.back().tabla, abiertos.size() > 1, abiertos.back().foco);
}

void PantallaConMenu::Pregunta(std::string_view texto, std::vector<std::string> respuestas,
                               std::function<void(int)> luego) {
  cuadro = std::make_unique<CuadroMenu>(ventana.GetRect(), texto, std::move(respuestas),
                                        [this, luego = std::move(luego)](int respuesta) {
                                          ventanas.SetManejador(nullptr);
                                          cuadro.reset();
                                          luego(respuesta);
                                        });
  ventanas.SetManejador(cuadro.get());
}

void PantallaConMenu::RecibeEvento(const EventoInput& evento) {
  if (EsDeRaton(evento.tipo)) return ventanas.ProcesaRaton(evento);
  if (EsDeTeclado(evento.tipo)) return void(ventanas.ProcesaTecla(evento));
  if (evento.tipo == TipoInput::MandoPulsado)
    ventanas.ProcesaTecla({.tipo = TipoInput::TeclaPulsada, .codigo = TeclaDeMando(evento.codigo)});
}
