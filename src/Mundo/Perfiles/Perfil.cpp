#include "Mundo/Perfiles/Perfil.h"

#include <cstdio>

#include "Base/utils/SistemaFicheros.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/ListaMisiones.h"

Perfil* perfil = nullptr;

namespace {

template <class... N>
std::string Nombre(const char* formato, N... numeros) {
  char texto[64];
  std::snprintf(texto, sizeof texto, formato, numeros...);
  return texto;
}

}  // namespace

std::string Perfil::FicheroRapida(int id) { return id < 0 ? "QS.SAV" : Nombre("OUTPUT\\QS%04d.SAV", id); }
std::string Perfil::FicheroRapidaRed(int id) { return Nombre("OUTPUT\\QSR%04d.SAV", id); }
std::string Perfil::FicheroSlot(int id, int slot) { return Nombre("OUTPUT\\P%04d%03d.SAV", id, slot); }

const ProgresoPerfil* Perfil::GetProgreso() const { return gestorPerfiles->BuscaPorId(id); }

void Perfil::Activa(int nuevo) {
  id = nuevo;
  gestorPerfiles->PonPrimero(id);  // the next start offers him who played last
  if (const ProgresoPerfil* progreso = GetProgreso()) gestorPerfiles->SetDificultad(progreso->dificultad);
}

std::optional<NombreMision> Perfil::BuscaSiguienteMision(bool abreSecundaria) const {
  const ListaMisiones& lista = gestorPerfiles->Misiones();
  const int esta = lista.IndiceDe(mision);
  const FichaMision* siguiente = abreSecundaria ? lista.GetMision(lista.Secundaria(esta)) : nullptr;
  if (!siguiente) siguiente = lista.GetMision(lista.SiguientePrincipal(esta));
  // Behind the campaign's last mission there is none, though lessons follow in the list.
  if (!siguiente || siguiente->EsLeccion() != lista.GetMision(esta)->EsLeccion()) return std::nullopt;
  return siguiente->mision;
}

void Perfil::RegistraResultado(const ResultadoMision& resultado, bool abreSecundaria) {
  gestorPerfiles->RegistraResultado(id, mision, resultado, BuscaSiguienteMision(abreSecundaria));
}

bool Perfil::HayRapida() const { return sistemaFicheros->Existe(FicheroRapida(id)); }
bool Perfil::HaySlot(int slot) const { return sistemaFicheros->Existe(FicheroSlot(id, slot)); }
