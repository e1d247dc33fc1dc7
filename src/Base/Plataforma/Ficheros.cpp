#include "Base/Plataforma/Ficheros.h"

#include <dirent.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <ctime>
#include <filesystem>
#include <memory>
#include <mutex>
#include <unordered_map>

#include "Base/Plataforma/Texto.h"
#include "Base/utils/Tipos.h"

namespace plataforma {

namespace {

namespace fs = std::filesystem;

int64_t Nanos(const timespec& t) { return t.tv_sec * int64_t{1'000'000'000} + t.tv_nsec; }

// What names that differ in case alone have in common. Old disks and archives left some in the game's code.
std::string SinCaja(std::string_view nombre) {
  std::string clave = EsUtf8(nombre) ? std::string(nombre) : AUtf8(nombre);
  uint8_t antes = 0;
  for (char& letra : clave) {
    const uint8_t c = static_cast<uint8_t>(letra);
    if (antes == 0xC3 && c >= 0xA0 && c != 0xB7 && c != 0xBF)  // a grave to thorn
      letra = static_cast<char>(c - 0x20);
    else if (antes == 0xC5 && (c == 0x93 || c == 0xA1 || c == 0xBE))  // oe, s and z with a caron
      letra = static_cast<char>(c - 1);
    else
      letra = Mayuscula(letra);
    antes = c;
  }
  return clave;
}

struct Entrada {
  std::string clave, nombre;  // without case, and as it is on disk
  auto operator<=>(const Entrada&) const = default;
};
using Nombres = std::shared_ptr<const std::vector<Entrada>>;

// What each folder holds, sorted without case and then by bytes, kept for as long as the folder doesn't
// change.
class Listados {
 public:
  Nombres De(const std::string& carpeta) {
    struct stat estado;
    if (stat(carpeta.c_str(), &estado) != 0) return std::make_shared<std::vector<Entrada>>();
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
    auto nombres = std::make_shared<std::vector<Entrada>>();
    if (DIR* d = opendir(carpeta.c_str())) {
      while (const dirent* entrada = readdir(d)) {
        const std::string_view nombre = entrada->d_name;
        if (nombre != "." && nombre != "..") nombres->push_back({SinCaja(nombre), std::string(nombre)});
      }
      closedir(d);
    }
    std::ranges::sort(*nombres);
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
  const auto iguales = std::ranges::equal_range(*nombres, SinCaja(nombre), {}, &Entrada::clave);
  if (iguales.empty()) return encima + nombre;
  const auto hay = [&](const std::string& n) {
    return std::ranges::find(iguales, n, &Entrada::nombre) != iguales.end();
  };
  if (hay(nombre)) return encima + nombre;
  std::string mayusculas = nombre;
  std::transform(nombre.begin(), nombre.end(), mayusculas.begin(), Mayuscula);
  return encima + (hay(mayusculas) ? mayusculas : iguales.front().nombre);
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

// The folder is made sure as well, or the old name could come back after a power cut.
bool Renombra(std::string_view de, std::string_view a) {
  const std::string destino = Ruta(a);
  if (std::rename(Ruta(de).c_str(), destino.c_str()) != 0) return false;
  const std::string carpeta = fs::path(destino).parent_path().string();
  if (const int fd = open(carpeta.empty() ? "." : carpeta.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
      fd >= 0) {
    fsync(fd);
    close(fd);
  }
  return true;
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
  return {true, S_ISDIR(estado.st_mode), (estado.st_mode & S_IWUSR) == 0, estado.st_mtim.tv_sec};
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
  for (const auto& [clave, nombre] : *todos)
    if (patron == "*.*" || Casa(nombre, patron)) nombres.push_back(nombre);
  return nombres;
}

}  // namespace plataforma
