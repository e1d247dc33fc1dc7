#include "Programa/Trazas/DialogosRolling.h"

#include "Base/Plataforma/Cuadros.h"
#include "Base/Plataforma/Ficheros.h"
#include "Base/Plataforma/Texto.h"
#include "Base/utils/SistemaFicheros.h"
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Mundo/Perfiles/Perfil.h"
#include "Programa/Trazas/AbreDialogo.h"

using plataforma::AUtf8;
using plataforma::Control;
using plataforma::DeUtf8;
using enum plataforma::ClaseControl;

namespace {

constexpr int kSinId = -1;

std::string Real(const std::string& nombre) { return DeUtf8(sistemaFicheros->RutaCompleta(nombre)); }

std::vector<std::string> Ficheros(const std::string& carpeta, std::string_view patron) {
  std::vector<std::string> nombres = plataforma::Lista(sistemaFicheros->RutaCompleta(carpeta), patron);
  for (std::string& nombre : nombres) nombre = DeUtf8(nombre);
  return nombres;
}

// As FOLDER\FILE.
std::vector<std::string> Misiones() {
  std::vector<std::string> misiones;
  for (const std::string& carpeta : Ficheros("DATA\\MISIONES", "*"))
    for (const std::string& fichero : Ficheros("DATA\\MISIONES\\" + carpeta, "*.mis"))
      misiones.push_back(carpeta + "\\" + fichero);
  return misiones;
}

const std::string* Elegida(const Control& lista) {
  return lista.elegida >= 0 ? &lista.lineas[static_cast<size_t>(lista.elegida)] : nullptr;
}

void Cambia(Control& campo, bool carpeta) {
  if (const auto ruta = plataforma::Elige("Selecciona un directorio", AUtf8(campo.texto), carpeta))
    campo.texto = DeUtf8(*ruta);
}

}  // namespace

void AbreDialogoRolling() { AbreDialogo<DialogoRolling>(); }
void AbreDialogoRollingRec() { AbreDialogo<DialogoRollingRec>(); }

DialogoRolling::DialogoRolling() : DialogoDepuracion(kNombre, "Rolling") {
  GetHoja().controles = {{kLista, Lista, 10, 10, 420, 160},
                         {kSinId, Rotulo, 10, 180, 420, 15, "Directorio Pantallazos"},
                         {kCarpeta, Campo, 10, 198, 335, 22, Real("OUTPUT\\CAPTURAS") + "/"},
                         {kCambia, Boton, 350, 198, 80, 22, "Change"},
                         {kConCursor, Casilla, 10, 230, 420, 20, "Visualizar cursor"},
                         {kSinTerminal, Casilla, 10, 254, 420, 20,
                          "No Visualizar Terminal ni de co\xF1"
                          "a"},
                         {kConTraza, Casilla, 10, 278, 420, 20, "Informacion Debug", true},
                         {kSinId, Rotulo, 10, 310, 420, 15, "Infomacion teclas durante play"},
                         {kSinId, Rotulo, 25, 328, 405, 15, "INICIO Comienza la grabacion de pantallazos"},
                         {kSinId, Rotulo, 25, 346, 405, 15, "FIN Finaliza la grabacion de pantallazos"},
                         {kSinId, Rotulo, 25, 364, 405, 15, "ESC Finaliza el Play Rolling"},
                         {kPlay, Boton, 350, 390, 80, 26, "Play"}};
  Control& lista = *Item(kLista);
  lista.lineas = Ficheros("OUTPUT", "*.ROL");
  if (!lista.lineas.empty()) lista.elegida = 0;
}

void DialogoRolling::Mandato(Control& control, bool dobleClic) {
  if (control.id == kCambia) Cambia(*Item(kCarpeta), true);
  if (control.id == kPlay || (control.id == kLista && dobleClic)) Recibe(plataforma::Gesto::Acepta);
}

void DialogoRolling::Aplica() {
  if (const std::string* fichero = Elegida(*Item(kLista)))
    gestorAplicacion->PideReproduccion({.fichero = *fichero,
                                        .carpetaCapturas = AUtf8(Item(kCarpeta)->texto),
                                        .sinTerminal = Item(kSinTerminal)->marcado,
                                        .conCursor = Item(kConCursor)->marcado,
                                        .conTraza = Item(kConTraza)->marcado});
}

DialogoRollingRec::DialogoRollingRec() : DialogoDepuracion(kNombre, "Rec Rolling Demo") {
  GetHoja().controles = {{kLista, Lista, 10, 10, 420, 160},
                         {kSinId, Rotulo, 10, 180, 420, 15, "File to Rec:"},
                         {kFichero, Campo, 10, 198, 335, 22, Real("OUTPUT\\ROLLING.ROL")},
                         {kCambia, Boton, 350, 198, 80, 22, "Change"},
                         {kTerminal, Casilla, 10, 230, 420, 20, "Visualizar el terminal al principio"},
                         {kConTraza, Casilla, 10, 254, 420, 20, "Informacion Debug", true},
                         {kContinua, Boton, 10, 286, 280, 26, "Continuar Grabando Quick Rolling "},
                         {kRec, Boton, 350, 286, 80, 26, "Rec"}};
  Item(kLista)->lineas = Misiones();
}

void DialogoRollingRec::Mandato(Control& control, bool dobleClic) {
  if (control.id == kCambia) Cambia(*Item(kFichero), false);
  if (control.id == kContinua) gestorAplicacion->Rolling().pideCargaRapida = true;
  if (control.id == kRec || (control.id == kLista && dobleClic)) Recibe(plataforma::Gesto::Acepta);
}

void DialogoRollingRec::Aplica() {
  const std::string* const mision = Elegida(*Item(kLista));
  if (!mision) return;
  const size_t barra = mision->find('\\');
  perfil->mision = {mision->substr(barra + 1, mision->rfind('.') - barra - 1), mision->substr(0, barra)};
  campana::ArrancaGrabando(AUtf8(Item(kFichero)->texto), Item(kTerminal)->marcado, Item(kConTraza)->marcado);
}
