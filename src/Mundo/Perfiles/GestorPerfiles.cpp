#include "Mundo/Perfiles/GestorPerfiles.h"

#include <algorithm>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SistemaFicheros.h"
#include "Base/utils/TablaCadenas.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Mundo/Bicho/Avisos/Jugador.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Perfiles/FicheroPerfiles.h"
#include "Mundo/Perfiles/ListaMisiones.h"
#include "Mundo/Perfiles/Perfil.h"

GestorPerfiles* gestorPerfiles = nullptr;

namespace {

constexpr const char* kFichero = "OUTPUT\\PERFILES.DAT";

std::vector<std::string> PartidasDe(int id) {
  std::vector<std::string> nombres = {Perfil::FicheroRapida(id), Perfil::FicheroRapidaRed(id)};
  for (int slot = 0; slot < kNumSlots; ++slot) nombres.push_back(Perfil::FicheroSlot(id, slot));
  std::erase_if(nombres, [](const std::string& nombre) { return !sistemaFicheros->Existe(nombre); });
  return nombres;
}

}  // namespace

void GestorPerfiles::Termina() {
  if (sinGrabar) Graba();
}

void GestorPerfiles::Inicia() {
  if (Lee()) return;
  // The lowest id with saved games whose own profile is lost; else the one that is next anyway.
  constexpr int kBuscados = 100;
  int id = 0;
  while (id < kBuscados && (BuscaPorId(id) || PartidasDe(id).empty())) ++id;
  Crea(id < kBuscados ? id : siguienteId, tablaCadenas->GetTextoPorClave("DEFA"));
}

bool GestorPerfiles::Lee() {
  const auto bytes = sistemaFicheros->LeeFicheroEntero(kFichero);
  if (!bytes && !sistemaFicheros->Existe(kFichero)) return false;
  FicheroPerfiles fichero;
  const bool entero = bytes && fichero.Lee(*bytes);
  if (!entero) {
    const std::string aparte = sistemaFicheros->ApartaFichero(kFichero);
    Informa(Gravedad::Error, "%s: the file is damaged; %zu profiles could be read, the rest is kept in %s",
            kFichero, fichero.perfiles.size(), aparte.c_str());
  }
  perfiles = std::move(fichero.perfiles);
  dificultad = fichero.dificultad;
  siguienteId = fichero.siguienteId;
  for (ProgresoPerfil& p : perfiles) {
    siguienteId = std::max(siguienteId, p.id + 1);
    if (p.misiones.empty())
      p.OfrecePrimeraMision(lista);
    else
      p.ActualizaDisponibles(lista);
  }
  return entero && !perfiles.empty();
}

void GestorPerfiles::Graba() {
  sinGrabar = false;
  const auto despues = [](bool escritos) {
    if (escritos || !gestorPerfiles) return;
    gestorPerfiles->sinGrabar = true;
    AvisaJugador(tablaCadenas->GetTextoO("NOPF", "Your progress can't be saved: is the disk full?"));
  };
  sistemaFicheros->EscribeAparte(kFichero, FicheroPerfiles{siguienteId, dificultad, perfiles}.Texto(lista),
                                 despues, SistemaFicheros::SoloLectura::SeQuita);
}

const ProgresoPerfil* GestorPerfiles::BuscaPorId(int id) const {
  const auto p = std::ranges::find(perfiles, id, &ProgresoPerfil::id);
  return p == perfiles.end() ? nullptr : &*p;
}

int GestorPerfiles::IdDe(std::string_view nombre) const {
  for (const ProgresoPerfil& p : perfiles)
    if (IgualSinCaja(p.nombre, nombre)) return p.id;
  return -1;
}

// Games may be left under that id by a profile that was lost; they aren't the new one's.
int GestorPerfiles::CreaPerfil(std::string_view nombre) {
  for (const std::string& fichero : PartidasDe(siguienteId)) sistemaFicheros->ApartaFichero(fichero);
  return Crea(siguienteId, nombre);
}

int GestorPerfiles::Crea(int id, std::string_view nombre) {
  ProgresoPerfil p;
  p.id = id;
  siguienteId = std::max(siguienteId, id + 1);
  p.nombre = nombre;
  p.OfrecePrimeraMision(lista);
  perfiles.push_back(std::move(p));
  Graba();
  return perfiles.back().id;
}

// Its saved games don't turn up in the next one that gets its id.
void GestorPerfiles::BorraPerfil(int id) {
  if (std::erase_if(perfiles, [id](const ProgresoPerfil& p) { return p.id == id; }) == 0) return;
  for (const std::string& fichero : PartidasDe(id)) sistemaFicheros->ApartaFichero(fichero);
  siguienteId = 0;
  for (const ProgresoPerfil& p : perfiles) siguienteId = std::max(siguienteId, p.id + 1);
  if (perfil && perfil->id == id) perfil->Activa(-1);
  Graba();
}

void GestorPerfiles::Renombra(int id, std::string_view nombre) {
  ProgresoPerfil* p = Busca(id);
  if (!p) return;
  p->nombre = nombre;
  Graba();
}

void GestorPerfiles::PonPrimero(int id) {
  const auto p = std::ranges::find(perfiles, id, &ProgresoPerfil::id);
  if (p == perfiles.end() || p == perfiles.begin()) return;
  std::rotate(perfiles.begin(), p, p + 1);
  Graba();
}

void GestorPerfiles::SetDificultad(Dificultad d) {
  if (d == GetDificultad()) return;
  if (impuesta) {
    impuesta = d;
    return;
  }
  dificultad = d;
  Graba();
}

void GestorPerfiles::SetDificultadPerfil(int id, Dificultad d) {
  ProgresoPerfil* p = Busca(id);
  if (!p || d == p->dificultad) return;
  p->dificultad = d;
  Graba();
}

void GestorPerfiles::MarcaMision(int id, const NombreMision& mision) {
  ProgresoPerfil* p = Busca(id);
  const bool nueva = p && p->Marca(mision, GetDificultad(), lista);
  if (nueva || sinGrabar) Graba();
}

void GestorPerfiles::RegistraResultado(int id, const NombreMision& mision, const ResultadoMision& resultado,
                                       const std::optional<NombreMision>& siguiente) {
  ProgresoPerfil* p = Busca(id);
  if (!p) return;
  const bool cuentan = !(configuracion && configuracion->especial) &&
                       (!controlPersonajes || controlPersonajes->EsJugadorPrincipal());
  p->RegistraResultado(mision, resultado, siguiente, resultado.dificultad, cuentan, lista);
  Graba();
}

// What a demonstration picks up isn't the player's.
void GestorPerfiles::MarcaRecogido(int id, int cosa) {
  if (dispositivoRaton && dispositivoRaton->Reproductor()) return;
  ProgresoPerfil* p = Busca(id);
  if (!p || cosa < 0 || cosa >= kNumRecogibles || p->Recogido(cosa)) return;
  p->recogidos[cosa / 32] |= 1u << cosa % 32;
  Graba();
}

void GestorPerfiles::DescribeRapidaRed(int id, std::string_view idGuardada, std::string_view mision) {
  ProgresoPerfil* p = Busca(id);
  if (!p) return;
  p->textoRed1 = idGuardada;
  p->textoRed2 = mision;
  Graba();
}

void GestorPerfiles::DescribeSlot(int id, int slot, const ProgresoPerfil::Textos& textos) {
  ProgresoPerfil* p = Busca(id);
  if (!p || slot < 0 || slot >= kNumSlots) return;
  p->slots[slot] = textos;
  Graba();
}

void GestorPerfiles::MarcaRapidaGanada(int id, const NombreMision& mision) {
  ProgresoPerfil* p = Busca(id);
  if (!p || p->rapidaGanada == mision) return;
  p->rapidaGanada = mision;
  Graba();
}
