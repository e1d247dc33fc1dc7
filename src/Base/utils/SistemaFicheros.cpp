#include "Base/utils/SistemaFicheros.h"

#include <algorithm>
#include <ctime>

#include "Base/Plataforma/Ficheros.h"
#include "Base/Plataforma/Texto.h"
#include "Base/utils/ArchivoPck.h"
#include "Base/utils/EscritorAparte.h"
#include "Base/utils/FicheroDisco.h"
#include "Base/utils/FicheroMemoria.h"
#include "Base/utils/Informe.h"
#include "Base/utils/LineaTraza.h"
#include "Base/utils/Tipos.h"

SistemaFicheros* sistemaFicheros = nullptr;

namespace {

bool EsBarra(char c) { return c == '\\' || c == '/'; }

bool SubeDeCarpeta(std::string_view nombre) {
  for (size_t desde = 0; desde <= nombre.size();) {
    const size_t hasta = std::min(nombre.find_first_of("\\/", desde), nombre.size());
    if (nombre.substr(desde, hasta - desde) == "..") return true;
    desde = hasta + 1;
  }
  return false;
}

bool EsDeSalida(std::string_view nombre) {
  const size_t barra = nombre.find_first_of("\\/");
  return barra == std::string_view::npos || IgualSinCaja(nombre.substr(0, barra), "OUTPUT");
}

std::string EnMayusculas(std::string_view nombre) {
  std::string mayusculas(nombre);
  std::transform(nombre.begin(), nombre.end(), mayusculas.begin(), Mayuscula);
  return mayusculas;
}

// Names on disk are UTF-8, those in the archives and in all data are in the game's code.
std::string NombreEnDisco(std::string_view nombre) { return EnMayusculas(plataforma::AUtf8(nombre)); }

std::string Carpeta(std::string_view ruta) {
  std::string carpeta(ruta);
  if (!carpeta.empty() && !EsBarra(carpeta.back())) carpeta += '/';
  return carpeta;
}

void CreaSuCarpeta(const std::string& ruta) {
  const size_t barra = ruta.find_last_of("\\/");
  if (barra != std::string::npos) plataforma::CreaCarpeta(ruta.substr(0, barra));
}

bool Sustituye(const std::string& ruta, std::string_view bytes) {
  if (ruta.empty() || plataforma::Mira(ruta).soloLectura) return false;
  const std::string provisional = ruta + ".NEW";
  const auto fichero = FicheroDisco::Abre(provisional, ModoFichero::Escritura);
  if (!fichero) return false;
  fichero->Escribe(bytes.data(), bytes.size());
  fichero->Asegura();
  if (fichero->Cierra() && plataforma::Renombra(provisional, ruta)) return true;
  plataforma::Borra(provisional);
  return false;
}

bool EscribeEncargo(const EscritorAparte::Encargo& e) {
  CreaSuCarpeta(e.ruta);
  if (e.tambienSoloLectura) plataforma::QuitaSoloLectura(e.ruta);
  if (Sustituye(e.ruta, e.bytes)) return true;
  Informa(Gravedad::Error, "%s: the file can't be written", plataforma::Ruta(e.ruta).c_str());
  return false;
}

}  // namespace

struct SistemaFicheros::Interior {
  std::string carpeta, carpetaSalida;
  std::vector<std::unique_ptr<ArchivoPck>> archivos;
  EscritorAparte escritor{EscribeEncargo};

  // The path on disk, whose letter case is still to be found; empty for a name that could leave the folder.
  std::string EnDisco(std::string_view nombre) const {
    if (nombre.empty() || SubeDeCarpeta(nombre)) return {};
    return (EsDeSalida(nombre) ? carpetaSalida : carpeta) + NombreEnDisco(nombre);
  }

  // The same when nothing is on its way to it any more.
  std::string EnReposo(std::string_view nombre) {
    std::string ruta = EnDisco(nombre);
    escritor.Espera(ruta);
    return ruta;
  }

  // The new file that is still on its way to the disk; null when there is none.
  const std::string* EnCamino(std::string_view nombre) {
    const std::string ruta = EnDisco(nombre);
    return ruta.empty() ? nullptr : escritor.EnCamino(ruta);
  }

  // What was installed stands in for a file that the player doesn't have yet.
  std::string ParaLeer(std::string_view nombre) const {
    std::string ruta = EnDisco(nombre);
    if (carpeta == carpetaSalida || !EsDeSalida(nombre) || ruta.empty() || plataforma::Mira(ruta).existe)
      return ruta;
    return plataforma::Ruta(carpeta + NombreEnDisco(nombre));
  }

  std::string ParaEscribir(std::string_view nombre) {
    std::string ruta = EnReposo(nombre);
    if (EsDeSalida(nombre)) CreaSuCarpeta(ruta);
    return ruta;
  }
};

SistemaFicheros::SistemaFicheros() : yo(std::make_unique<Interior>()) {}
SistemaFicheros::~SistemaFicheros() = default;

bool SistemaFicheros::Inicia(std::string_view carpeta, std::string_view carpetaSalida) {
  Termina();
  yo->carpeta = Carpeta(carpeta);
  yo->carpetaSalida = carpetaSalida.empty() ? yo->carpeta : Carpeta(carpetaSalida);
  return plataforma::Mira(carpeta.empty() ? "." : carpeta).carpeta;
}

void SistemaFicheros::Termina() {
  yo = std::make_unique<Interior>();
  sumaLectura = {};
}

bool SistemaFicheros::Monta(std::string_view ruta, bool medio) {
  auto fichero = AbreDirecto(ruta);
  if (!fichero) return false;
  ArchivoPck::Soporte soporte;
  if (medio)
    soporte = [ruta = std::string(ruta)] {
      return FicheroDisco::Abre(ruta, ModoFichero::Lectura) != nullptr;
    };
  auto archivo = ArchivoPck::Abre(std::move(fichero), std::move(soporte));
  if (!archivo) {
    Informa(Gravedad::Error, "%.*s: the archive's directory is damaged", static_cast<int>(ruta.size()),
            ruta.data());
    return false;
  }
  yo->archivos.push_back(std::move(archivo));
  return true;
}

std::unique_ptr<Fichero> SistemaFicheros::Abre(std::string_view nombre, ModoFichero modo) {
  if (lineaTraza) lineaTraza->Pon(nombre);
  const bool lee = modo == ModoFichero::Lectura;
  if (lee)
    if (const std::string* nuevo = yo->EnCamino(nombre))
      return std::make_unique<FicheroMemoria>(std::vector<uint8_t>(nuevo->begin(), nuevo->end()));
  const std::string ruta = lee ? yo->ParaLeer(nombre) : yo->ParaEscribir(nombre);
  if (ruta.empty()) return nullptr;
  auto fichero = FicheroDisco::Abre(ruta, modo, &sumaLectura);
  if (fichero || !lee) return fichero;
  const std::string mayusculas = EnMayusculas(nombre);
  for (const auto& archivo : yo->archivos)
    if (auto guardado = archivo->AbreFichero(mayusculas)) return guardado;
  return nullptr;
}

std::unique_ptr<Fichero> SistemaFicheros::AbreDirecto(std::string_view ruta, ModoFichero modo) {
  if (lineaTraza) lineaTraza->Pon(ruta);
  return FicheroDisco::Abre(ruta, modo, &sumaLectura);
}

std::optional<std::vector<uint8_t>> SistemaFicheros::LeeFicheroEntero(std::string_view nombre) {
  const auto fichero = Abre(nombre);
  const int64_t longitud = fichero ? fichero->Longitud() : -1;
  constexpr int64_t kMaxLongitud = 1 << 30;  // no file of the game's comes near it: a damaged disk says so
  if (longitud < 0 || longitud > kMaxLongitud) return std::nullopt;
  std::vector<uint8_t> bytes(static_cast<size_t>(longitud));
  if (fichero->Lee(bytes.data(), bytes.size()) != bytes.size()) return std::nullopt;
  return bytes;
}

bool SistemaFicheros::EscribeFicheroEntero(std::string_view nombre, std::string_view bytes) {
  return Sustituye(yo->ParaEscribir(nombre), bytes);
}

void SistemaFicheros::EscribeAparte(std::string_view nombre, std::string bytes,
                                    std::function<void(bool)> despues, SoloLectura soloLectura) {
  yo->escritor.Encarga(
      {yo->EnDisco(nombre), std::move(bytes), soloLectura == SoloLectura::SeQuita, std::move(despues)});
}

bool SistemaFicheros::SeEscribe(std::string_view nombre) const { return yo->EnCamino(nombre) != nullptr; }

void SistemaFicheros::EntregaEscritos() { yo->escritor.Entrega(); }

std::vector<std::string> SistemaFicheros::EsperaEscritos() {
  std::vector<std::string> rutas;
  for (const std::string& ruta : yo->escritor.EntregaTodo()) rutas.push_back(plataforma::Ruta(ruta));
  return rutas;
}

std::string SistemaFicheros::ApartaFichero(std::string_view nombre) {
  // An installed one is in nobody's way.
  if (const std::string suyo = yo->EnReposo(nombre); yo->ParaLeer(nombre) != suyo) return std::string(nombre);
  for (int n = 1; n < 1000; ++n) {
    const std::string aparte = std::string(nombre) + ".BAD" + std::to_string(n);
    if (Existe(aparte)) continue;
    return plataforma::Renombra(RutaCompleta(nombre), RutaCompleta(aparte)) ? aparte : std::string();
  }
  return {};
}

bool SistemaFicheros::Existe(std::string_view nombre) const {
  if (yo->EnCamino(nombre)) return true;
  const std::string ruta = yo->ParaLeer(nombre);
  return !ruta.empty() && plataforma::Mira(ruta).existe;
}

int64_t SistemaFicheros::Longitud(std::string_view nombre) {
  const auto fichero = Abre(nombre);
  return fichero ? fichero->Longitud() : -1;
}

int64_t SistemaFicheros::Cambio(std::string_view nombre) const {
  return yo->EnCamino(nombre) ? std::time(nullptr) : plataforma::Mira(yo->ParaLeer(nombre)).cambio;
}

std::string SistemaFicheros::RutaCompleta(std::string_view nombre) const {
  return plataforma::Ruta(yo->EnReposo(nombre));
}
