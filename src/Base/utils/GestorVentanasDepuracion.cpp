#include "Base/utils/GestorVentanasDepuracion.h"

#include <ranges>
#include <utility>

#include "Base/utils/Tipos.h"

GestorVentanasDepuracion* gestorVentanasDepuracion = nullptr;

bool GestorVentanasDepuracion::Abre(std::unique_ptr<DialogoDepuracion> dialogo) {
  if (!plataforma::AbreVentanaDialogos()) return false;
  dialogos.push_back(std::move(dialogo));
  plataforma::DialogoAlFrente(dialogos.back()->GetHoja());
  return true;
}

DialogoDepuracion* GestorVentanasDepuracion::BuscaPorNombre(std::string_view nombre) const {
  for (const auto& d : dialogos | std::views::reverse)
    if (!d->Cerrado() && IgualSinCaja(d->GetNombre(), nombre)) return d.get();
  return nullptr;
}

bool GestorVentanasDepuracion::AlFrente(std::string_view nombre) {
  DialogoDepuracion* dialogo = BuscaPorNombre(nombre);
  if (dialogo) plataforma::DialogoAlFrente(dialogo->GetHoja());
  return dialogo != nullptr;
}

void GestorVentanasDepuracion::Actualiza() {
  if (dialogos.empty()) return;
  std::erase_if(dialogos, [](const auto& d) { return d->Cerrado(); });
  if (dialogos.empty()) return plataforma::CierraVentanaDialogos();

  // Dialogs may open others meanwhile, which join at the end.
  for (size_t i = 0; i < dialogos.size(); ++i)
    if (!dialogos[i]->Cerrado()) dialogos[i]->Actualiza();
  std::vector<plataforma::Hoja*> hojas;
  for (const auto& d : dialogos) hojas.push_back(&d->GetHoja());
  for (const plataforma::Gesto& g : plataforma::PintaDialogos(hojas))
    dialogos[g.hoja]->Recibe(g.clase, g.control);
}

void GestorVentanasDepuracion::CierraTodas() {
  dialogos.clear();
  plataforma::CierraVentanaDialogos();
}
