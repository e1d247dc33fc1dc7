#include "Mision/Intendencia/GestorChichinabos.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Mision/Intendencia/Coleccionario.h"
#include "Mision/Intendencia/FlagsMision.h"

void GestorChichinabos::Lee(const ElementoNotacion& seccion, const FlagsMision& flags) {
  flag = flags.Indice(seccion.GetCadena("FLAG_TODOS_CONSEGUIDOS"), "GESTOR_CHICHINABOS");
}

void GestorChichinabos::Prepara(std::vector<int32_t> numeros, const Coleccionario& album) {
  std::ranges::sort(numeros);
  bool coinciden = std::ssize(numeros) == album.TotalPiezas();
  for (int32_t i = 0; coinciden && i < std::ssize(numeros); ++i) coinciden = numeros[i] == i;
  if (!coinciden && !numeros.empty() && album.TotalPiezas() > 0)
    Informa(Gravedad::Aviso, "the album can't be filled: its %d pieces need the ID_CHICHINABO 0 to %d%s",
            album.TotalPiezas(), album.TotalPiezas() - 1, LineasDe("COLECCIONARIO").c_str());
  piezas.assign(coinciden ? numeros.size() : 0, false);
}

void GestorChichinabos::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(flag);
  piezas.resize(flujo.Cuenta(piezas.size()));
  for (uint8_t& pieza : piezas) flujo.Campo(pieza);
}

void GestorChichinabos::MarcaConseguido(int pieza, FlagsMision& flags) {
  if (Existe(pieza)) piezas[static_cast<size_t>(pieza)] = true;
  if (TodosConseguidos()) flags.Pon(flag, true);
}

void GestorChichinabos::MarcaTodos(FlagsMision& flags) {
  for (int i = 0; Existe(i); ++i) MarcaConseguido(i, flags);
}

bool GestorChichinabos::TodosConseguidos() const { return Activo() && std::ranges::count(piezas, 0) == 0; }
