#include "Programa/Trazas/DialogosListas.h"

#include <array>

#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Red/PartidaRed.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/Perfil.h"
#include "Programa/Trazas/AbreDialogo.h"

using plataforma::Control;
using enum plataforma::ClaseControl;

namespace {

// Whoever can be selected is in one of the two sets for that.
struct Filtro {
  const char* titulo;
  uint16_t alguna;  // Categoria
};
constexpr auto kFiltrosBichos = std::to_array<Filtro>({{"Visibles", VISI},
                                                       {"Chocables", CHOC},
                                                       {"Oclusores", OCLU},
                                                       {"Seleccionables", SELE | SELP},
                                                       {"Esquivable", ESQU},
                                                       {"Ejecutable", EJEC}});

void PonLineas(Control& lista, std::vector<std::string> lineas) {
  lista.elegida = lineas.empty() ? -1 : 0;
  lista.lineas = std::move(lineas);
}

}  // namespace

void AbreDialogoMisiones() { AbreDialogo<DialogoMisiones>(); }
void AbreDialogoBichos() { AbreDialogo<DialogoBichos>(); }
void AbreDialogoEntes() { AbreDialogo<DialogoEntes>(); }

DialogoMisiones::DialogoMisiones() : DialogoDepuracion(kNombre, "Misiones") {
  GetHoja().controles = {{kLista, Lista, 10, 10, 300, 300}, {kArranca, Boton, 220, 320, 90, 26, "Arrancar"}};
  std::vector<std::string> nombres;
  for (const FichaMision& ficha : gestorAplicacion->Misiones().Fichas())
    nombres.push_back(ficha.mision.nombre);
  PonLineas(*Item(kLista), std::move(nombres));
}

void DialogoMisiones::Mandato(Control& control, bool dobleClic) {
  if (control.id == kArranca || dobleClic) Recibe(plataforma::Gesto::Acepta);
}

void DialogoMisiones::Aplica() {
  const FichaMision* const ficha = gestorAplicacion->Misiones().GetMision(Item(kLista)->elegida);
  if (!ficha || HayPartidaRed()) return;  // there the host chooses
  perfil->mision = ficha->mision;
  campana::ArrancaMision();
}

DialogoBichos::DialogoBichos() : DialogoDepuracion(kNombre, "Lista Elementos") {
  auto& controles = GetHoja().controles;
  controles = {{kLista, Lista, 10, 10, 300, 400}, {kTotal, Rotulo, 320, 160, 120, 18}};
  int i = 0;
  for (const Filtro& f : kFiltrosBichos) {
    controles.push_back({kFiltros + i, Casilla, 320, 10 + 22 * i, 120, 20, f.titulo});
    ++i;
  }
  Llena();
}

void DialogoBichos::Mandato(Control& control, bool) {
  if (control.id != kLista) Llena();
}

void DialogoBichos::Llena() {
  std::vector<std::string> lineas;
  int numero = 0;
  if (mundo)
    for (const Bicho* b : mundo->Bichos()) {
      bool pasa = true;
      for (size_t i = 0; i < kFiltrosBichos.size(); ++i)
        pasa &= !Item(kFiltros + static_cast<int>(i))->marcado || b->categorias & kFiltrosBichos[i].alguna;
      if (pasa) lineas.push_back(std::string(b->token) + "(" + std::to_string(numero) + ")");
      ++numero;
    }
  Item(kTotal)->texto = "Total " + std::to_string(lineas.size());
  PonLineas(*Item(kLista), std::move(lineas));
}

DialogoEntes::DialogoEntes() : DialogoDepuracion(kNombre, "Lista Entes") {
  GetHoja().controles = {{kLista, Lista, 10, 10, 300, 400}};
  std::vector<std::string> lineas;
  if (mundo)
    for (const auto& ente : mundo->Entes()) lineas.emplace_back(ente->token);
  PonLineas(*Item(kLista), std::move(lineas));
}
