#include "Plataforma/Ficheros.h"

#include <dirent.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <ctime>
#include <filesystem>
#include <memory>
#include <mutex>
#include <unordered_map>

#include "utils/Tipos.h"

namespace plataforma {

namespace {

namespace fs = std::filesystem;

int64_t Nanos(const timespec& t) { return t.tv_sec * int64_t{1'000'000'000} + t.tv_nsec; }

bool SinCaja(std::string_view a, std::string_view b) {
  return std::lexicographical_compare(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) {
    return static_cast<uint8_t>(Mayuscula(x)) < static_cast<uint8_t>(Mayuscula(y));
  });
}

using Nombres = std::shared_ptr<const std::vector<std::string>>;

// What each folder holds, sorted without case and then by bytes, kept for as long as the folder doesn't
// change.
class Listados {
 public:
  Nombres De(const std::string& carpeta) {
    struct stat estado;
    if (stat(carpeta.c_str(), &estado) != 0) return std::make_shared<std::vector<std::string>>();
    const int64_t cambio = Nanos(estado.st_mtim);
    const std::lock_guard guarda(cerrojo);
    Listado& l = listados[carpeta];
    if (l.nombres && l.cambio == cambio && l.firme) return l.nombres;
    // Folder times advance in steps of some milliseconds: a folder changed just now can change again
    // unnoticed.
    timespec ahora;
    clock_gettime(CLOCK_REALTIME, &ahora);
    l = {Lee(carpeta), cambio, Nanos(ahora) - cambio > 100'000'000};
    return l.nombres;
  }

 private:
  struct Listado {
    Nombres nombres;
    int64_t cambio = 0;
    bool firme = false;
  };

  static Nombres Lee(const std::string& carpeta) {
    auto nombres = std::make_shared<std::vector<std::string>>();
    if (DIR* d = opendir(carpeta.c_str())) {
      while (const dirent* entrada = readdir(d)) {
        const std::string_view nombre = entrada->d_name;
        if (nombre != "." && nombre != "..") nombres->emplace_back(nombre);
      }
      closedir(d);
    }
    std::sort(nombres->begin(), nombres->end(), [](const std::string& a, const std::string& b) {
      return SinCaja(a, b) || (!SinCaja(b, a) && a < b);
    });
    return nombres;
  }

  std::mutex cerrojo;
  std::unordered_map<std::string, Listado> listados;
};

Listados& Listas() {
  static Listados listas;
  return listas;
}

bool Existe(const std::string& ruta) { return access(ruta.c_str(), F_OK) == 0; }

// The whole path exactly, else its last part among the names of the resolved folder above it.
std::string Resuelve(const std::string& ruta) {
  if (ruta.empty() || Existe(ruta)) return ruta;
  const size_t barra = ruta.rfind('/');
  const std::string nombre = ruta.substr(barra + 1);
  std::string encima;
  if (barra != std::string::npos) encima = barra == 0 ? "/" : Resuelve(ruta.substr(0, barra)) + '/';

  const Nombres nombres = Listas().De(encima.empty() ? "." : encima);
  const auto [desde, hasta] = std::equal_range(nombres->begin(), nombres->end(), nombre, SinCaja);
  if (desde == hasta) return encima + nombre;
  if (std::find(desde, hasta, nombre) != hasta) return encima + nombre;
  std::string mayusculas = nombre;
  std::transform(nombre.begin(), nombre.end(), mayusculas.begin(), Mayuscula);
  const auto exacto = std::find(desde, hasta, mayusculas);
  return encima + (exacto != hasta ? *exacto : *desde);
}

std::string ConBarras(std::string_view nombre) {
  std::string ruta(nombre);
  std::replace(ruta.begin(), ruta.end(), '\\', '/');
  return ruta;
}

// "*" stands for any characters, "?" for one.
bool Casa(std::string_view nombre, std::string_view patron) {
  if (patron.empty()) return nombre.empty();
  if (patron[0] == '*')
    return Casa(nombre, patron.substr(1)) || (!nombre.empty() && Casa(nombre.substr(1), patron));
  return !nombre.empty() && (patron[0] == '?' || Mayuscula(nombre[0]) == Mayuscula(patron[0])) &&
         Casa(nombre.substr(1), patron.substr(1));
}

}  // namespace

std::string Ruta(std::string_view nombre) {
  const std::string ruta = ConBarras(nombre);
  const size_t fin = ruta.find_last_not_of('/');
  if (fin == std::string::npos) return ruta;
  return Resuelve(ruta.substr(0, fin + 1)) + ruta.substr(fin + 1);
}

std::FILE* Abre(std::string_view nombre, const char* modo) {
  const auto abre = [letras = std::string(modo) + 'e'](const std::string& ruta) -> std::FILE* {
    struct stat estado;
    const bool existe = stat(ruta.c_str(), &estado) == 0;
    if (existe ? !S_ISREG(estado.st_mode) : letras[0] == 'r') return nullptr;
    return std::fopen(ruta.c_str(), letras.c_str());
  };
  // Most files are read under their exact names, which need not be looked up.
  const std::string exacta = ConBarras(nombre);
  if (modo[0] == 'r')
    if (std::FILE* f = abre(exacta)) return f;
  const std::string ruta = Ruta(nombre);
  return modo[0] == 'r' && ruta == exacta ? nullptr : abre(ruta);
}

int64_t Longitud(std::FILE* fichero) {
  struct stat estado;
  return fstat(fileno(fichero), &estado) == 0 ? estado.st_size : -1;
}

bool LeeEn(std::FILE* fichero, uint64_t desde, std::span<uint8_t> bytes) {
  while (!bytes.empty()) {
    const ssize_t n = pread(fileno(fichero), bytes.data(), bytes.size(), static_cast<off_t>(desde));
    if (n < 0 && errno == EINTR) continue;
    if (n <= 0) return false;
    desde += static_cast<uint64_t>(n);
    bytes = bytes.subspan(static_cast<size_t>(n));
  }
  return true;
}

bool Asegura(std::FILE* fichero) { return std::fflush(fichero) == 0 && fsync(fileno(fichero)) == 0; }

bool Copia(std::string_view de, std::string_view a, bool fallaSiExiste) {
  const std::string destino = Ruta(a);
  const bool habia = Existe(destino);
  if (habia && fallaSiExiste) return false;
  std::error_code error;
  if (fs::copy_file(Ruta(de), destino, fs::copy_options::overwrite_existing, error)) return true;
  if (!habia) fs::remove(destino, error);
  return false;
}

bool Renombra(std::string_view de, std::string_view a) {
  return std::rename(Ruta(de).c_str(), Ruta(a).c_str()) == 0;
}

bool Borra(std::string_view nombre) { return unlink(Ruta(nombre).c_str()) == 0; }

bool CreaCarpeta(std::string_view nombre) {
  const std::string ruta = Ruta(nombre);
  std::error_code error;
  fs::create_directories(ruta, error);
  return fs::is_directory(ruta, error);
}

Estado Mira(std::string_view nombre) {
  struct stat estado;
  if (stat(Ruta(nombre).c_str(), &estado) != 0) return {};
  return {true, S_ISDIR(estado.st_mode), (estado.st_mode & S_IWUSR) == 0};
}

bool QuitaSoloLectura(std::string_view nombre) {
  const std::string ruta = Ruta(nombre);
  struct stat estado;
  return stat(ruta.c_str(), &estado) == 0 && chmod(ruta.c_str(), (estado.st_mode & 07777) | S_IWUSR) == 0;
}

bool PuedeEscribir(std::string_view carpeta) {
  const std::string ruta = Ruta(carpeta);
  return access(ruta.empty() ? "." : ruta.c_str(), W_OK) == 0;
}

std::vector<std::string> Lista(std::string_view carpeta, std::string_view patron) {
  std::vector<std::string> nombres;
  const std::string ruta = Ruta(carpeta);
  const Nombres todos = Listas().De(ruta.empty() ? "." : ruta);
  for (const std::string& nombre : *todos)
    if (patron == "*.*" || Casa(nombre, patron)) nombres.push_back(nombre);
  return nombres;
}

}  // namespace plataforma
