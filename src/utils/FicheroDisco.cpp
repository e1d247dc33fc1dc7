#include "utils/FicheroDisco.h"

#include "Plataforma/Ficheros.h"

std::unique_ptr<FicheroDisco> FicheroDisco::Abre(std::string_view ruta, ModoFichero modo) {
  const char* letras = modo == ModoFichero::Lectura ? "rb" : modo == ModoFichero::Escritura ? "wb" : "ab";
  std::FILE* f = plataforma::Abre(ruta, letras);
  return f ? std::unique_ptr<FicheroDisco>(new FicheroDisco(f)) : nullptr;
}

size_t FicheroDisco::Lee(void* buffer, size_t n) { return fichero ? std::fread(buffer, 1, n, fichero) : 0; }

size_t FicheroDisco::Escribe(const void* buffer, size_t n) {
  if (fichero && std::fwrite(buffer, 1, n, fichero) == n) return n;
  fallo = true;
  return 0;
}

// A line ends with LF, CR or CR LF.
bool FicheroDisco::LeeLinea(std::string& linea) {
  linea.clear();
  if (!fichero) return false;
  int c = std::getc(fichero);
  if (c == EOF) return false;
  for (; c != EOF && c != '\n' && c != '\r'; c = std::getc(fichero)) linea += static_cast<char>(c);
  if (c == '\r' && (c = std::getc(fichero)) != '\n') std::ungetc(c, fichero);
  return true;
}

void FicheroDisco::EscribeLinea(std::string_view texto) {
  Escribe(texto.data(), texto.size());
  Escribe("\r\n", 2);
}

bool FicheroDisco::Busca(int64_t donde, Desde desde) {
  const int origen = desde == Desde::Posicion ? SEEK_CUR : desde == Desde::Principio ? SEEK_SET : SEEK_END;
  return fichero && std::fseek(fichero, donde, origen) == 0;
}

int64_t FicheroDisco::Posicion() const { return fichero ? std::ftell(fichero) : -1; }

int64_t FicheroDisco::Longitud() const {
  if (!fichero) return -1;
  const long donde = std::ftell(fichero);
  if (donde < 0 || std::fseek(fichero, 0, SEEK_END) != 0) return -1;
  const long fin = std::ftell(fichero);
  return std::fseek(fichero, donde, SEEK_SET) == 0 ? fin : -1;
}

bool FicheroDisco::Cierra() {
  if (fichero && std::fclose(fichero) != 0) fallo = true;
  fichero = nullptr;
  return !fallo;
}
