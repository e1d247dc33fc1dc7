#include "Base/utils/FicheroDisco.h"

#include "Base/Plataforma/Ficheros.h"

std::unique_ptr<FicheroDisco> FicheroDisco::Abre(std::string_view ruta, ModoFichero modo, SumaLectura* suma) {
  const char* letras = modo == ModoFichero::Lectura ? "rb" : modo == ModoFichero::Escritura ? "wb" : "ab";
  std::FILE* f = plataforma::Abre(ruta, letras);
  return f ? std::unique_ptr<FicheroDisco>(new FicheroDisco(f, suma)) : nullptr;
}

size_t FicheroDisco::Lee(void* buffer, size_t n) {
  const size_t leidos = fichero ? std::fread(buffer, 1, n, fichero) : 0;
  if (suma && suma->activa) suma->Anade({static_cast<const uint8_t*>(buffer), leidos});
  return leidos;
}

size_t FicheroDisco::Escribe(const void* buffer, size_t n) {
  if (fichero && std::fwrite(buffer, 1, n, fichero) == n) return n;
  fallo = true;
  return 0;
}

bool FicheroDisco::Busca(int64_t donde, Desde desde) {
  const int origen = desde == Desde::Posicion ? SEEK_CUR : desde == Desde::Principio ? SEEK_SET : SEEK_END;
  return fichero && std::fseek(fichero, donde, origen) == 0;
}

int64_t FicheroDisco::Posicion() const { return fichero ? std::ftell(fichero) : -1; }

int64_t FicheroDisco::Longitud() const { return fichero ? plataforma::Longitud(fichero) : -1; }

bool FicheroDisco::Asegura() {
  if (!fichero || !plataforma::Asegura(fichero)) fallo = true;
  return !fallo;
}

bool FicheroDisco::Cierra() {
  if (fichero && std::fclose(fichero) != 0) fallo = true;
  fichero = nullptr;
  return !fallo;
}
