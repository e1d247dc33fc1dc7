#include "Base/utils/DialogoDepuracion.h"

#include <algorithm>
#include <utility>

#include "Base/Plataforma/Cuadros.h"

using plataforma::Control;
using plataforma::Gesto;

Control* DialogoDepuracion::Item(int id) {
  const auto c = std::ranges::find(hoja.controles, id, &Control::id);
  return c == hoja.controles.end() ? nullptr : &*c;
}

void DialogoDepuracion::Cierra() {
  if (!std::exchange(cerrado, true)) AlCerrar();
}

void DialogoDepuracion::Recibe(Gesto::Clase gesto, int id) {
  if (cerrado) return;
  if (gesto == Gesto::Acepta || id == kAceptar) {
    if (!Valida()) return;
    Aplica();
    Cierra();
  } else if (gesto == Gesto::Cancela || id == kCancelar) {
    if (PuedeCancelar()) Cierra();
  } else if (Control* control = Item(id)) {
    Mandato(*control, gesto == Gesto::DobleClic);
  }
}

void DialogoDepuracion::MarcaOpcion(int id, int primera, int ultima) {
  for (Control& c : hoja.controles)
    if (c.id >= primera && c.id <= ultima) c.marcado = c.id == id;
}

int DialogoDepuracion::SeleccionLista(int id) {
  const Control* lista = Item(id);
  const int elegida = lista ? lista->elegida : -1;
  if (elegida < 0)
    plataforma::Cuadro("No hay nada seleccionado en la lista", "Imposible", plataforma::Botones::Aceptar,
                       plataforma::Icono::Informacion);
  return elegida;
}
