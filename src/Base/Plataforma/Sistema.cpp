#include "Base/Plataforma/Sistema.h"

#include <fcntl.h>
#include <pwd.h>
#include <sched.h>
#include <sys/file.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <csignal>
#include <cstddef>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <sstream>

#include "Base/Plataforma/Ficheros.h"
#include "Base/utils/Tipos.h"

namespace plataforma {

namespace {

// A socket in the abstract name space: binding is atomic, and the kernel frees the name when the process
// ends.
int enchufe = -1;
sockaddr_un direccion;
socklen_t largo = 0;

bool Enlaza() {
  const int s = socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
  if (s < 0) return true;  // no sockets here: nobody can be found, and the game starts all the same
  const int si = 1;
  setsockopt(s, SOL_SOCKET, SO_PASSCRED, &si, sizeof si);
  if (bind(s, reinterpret_cast<const sockaddr*>(&direccion), largo) != 0) {
    close(s);
    return false;
  }
  enchufe = s;
  return true;
}

// The next request's sender, or -1: everybody on this machine can write to the socket.
bool Recibe(uid_t& emisor) {
  char byte;
  iovec trozo{&byte, 1};
  alignas(cmsghdr) char control[CMSG_SPACE(sizeof(ucred))];
  msghdr mensaje{};
  mensaje.msg_iov = &trozo;
  mensaje.msg_iovlen = 1;
  mensaje.msg_control = control;
  mensaje.msg_controllen = sizeof control;
  if (recvmsg(enchufe, &mensaje, 0) < 0) return false;
  emisor = static_cast<uid_t>(-1);
  const cmsghdr* c = CMSG_FIRSTHDR(&mensaje);
  if (c && c->cmsg_type == SCM_CREDENTIALS) {
    ucred quien;
    std::memcpy(&quien, CMSG_DATA(c), sizeof quien);
    emisor = quien.uid;
  }
  return true;
}

std::string Entorno(const std::string& nombre) {
  const char* valor = std::getenv(nombre.c_str());
  return valor ? valor : "";
}

std::string Casa() {
  if (std::string casa = Entorno("HOME"); !casa.empty()) return casa;
  const passwd* yo = getpwuid(getuid());
  return yo ? yo->pw_dir : "";
}

// The display without the number of its screen: ":0" and ":0.0" are one.
std::string Pantalla() {
  std::string nombre = Entorno("DISPLAY");
  nombre.resize(std::min(nombre.size(), nombre.find('.', nombre.rfind(':'))));
  return nombre;
}

std::string_view Recorta(std::string_view t) {
  const size_t desde = t.find_first_not_of(" \t\r"), hasta = t.find_last_not_of(" \t\r");
  return desde == std::string_view::npos ? std::string_view() : t.substr(desde, hasta - desde + 1);
}

std::optional<std::string> BuscaEn(const std::string& fichero, std::string_view nombre) {
  std::ifstream f(fichero);
  for (std::string linea; std::getline(f, linea);) {
    const size_t igual = linea.find('=');
    if (igual != std::string::npos && IgualSinCaja(Recorta(std::string_view(linea).substr(0, igual)), nombre))
      return std::string(Recorta(std::string_view(linea).substr(igual + 1)));
  }
  return std::nullopt;
}

}  // namespace

bool TomaCerrojo(std::string_view nombre) {
  SueltaCerrojo();
  // A window on another display couldn't be brought to the front of this one.
  const std::string unico = std::string(nombre) + '-' + std::to_string(getuid()) + Pantalla();
  direccion = {};
  direccion.sun_family = AF_UNIX;
  const size_t letras = unico.copy(direccion.sun_path + 1, sizeof direccion.sun_path - 1);
  largo = static_cast<socklen_t>(offsetof(sockaddr_un, sun_path) + 1 + letras);
  return Enlaza();
}

void SueltaCerrojo() {
  if (enchufe >= 0) close(enchufe);
  enchufe = -1;
  largo = 0;
}

bool TomaCarpeta(const std::string& carpeta) {
  CreaCarpeta(carpeta);
  const int fd = open(carpeta.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (fd < 0 || flock(fd, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;
  close(fd);
  return false;
}

void PideActivar() {
  const int s = socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC, 0);
  if (s < 0) return;
  sendto(s, "A", 1, MSG_DONTWAIT, reinterpret_cast<const sockaddr*>(&direccion), largo);
  close(s);
}

bool MePidenActivar() {
  if (enchufe < 0 && (largo == 0 || !Enlaza() || enchufe < 0)) return false;
  bool piden = false;
  for (uid_t emisor; Recibe(emisor);) piden |= emisor == getuid();
  return piden;
}

void AseguraFlujos() {
  for (int fd = STDIN_FILENO; fd <= STDERR_FILENO; ++fd)
    // It gets the lowest number that is free: this one.
    if (fcntl(fd, F_GETFD) < 0) open("/dev/null", O_RDWR);
}

void AtiendeSenales() {
  for (const int senal : {SIGPIPE, SIGXFSZ}) std::signal(senal, SIG_IGN);
  // A program that was started to outlive its terminal does.
  if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

unsigned Nucleos() {
  cpu_set_t mios;
  return sched_getaffinity(0, sizeof mios, &mios) == 0 ? static_cast<unsigned>(CPU_COUNT(&mios)) : 1;
}

std::optional<std::string> Ajuste(std::string_view nombre) {
  std::string variable = "BREVANTOS_";
  for (const char c : nombre) variable += Mayuscula(c);
  if (const char* valor = std::getenv(variable.c_str())) return valor;

  std::string propia = Entorno("XDG_CONFIG_HOME");
  if (propia.empty()) propia = Casa() + "/.config";
  std::string comunes = Entorno("XDG_CONFIG_DIRS");
  if (comunes.empty()) comunes = "/etc/xdg";
  std::istringstream carpetas(propia + ':' + comunes);
  for (std::string carpeta; std::getline(carpetas, carpeta, ':');)
    if (auto valor = BuscaEn(carpeta + "/brevantos.conf", nombre)) return valor;
  return std::nullopt;
}

std::string CarpetaUsuario() {
  std::string datos = Entorno("XDG_DATA_HOME");
  if (datos.empty()) datos = Casa() + "/.local/share";
  return datos + "/brevantos/";
}

}  // namespace plataforma
