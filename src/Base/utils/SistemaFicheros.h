// The file system: logical names such as "DATA\STR\GLOBAL.STR", first as loose files, then in the archives.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/Fichero.h"
#include "Base/utils/SumaXor8.h"

// Names use "\" and any letter case. Names with a ".." component are refused. "OUTPUT\..." and names without
// a folder lie where the user may write; folders there are created when a file is opened for writing. What
// the installation holds under such a name is read until the user has a file of his own.
class SistemaFicheros {
 public:
  SistemaFicheros();
  ~SistemaFicheros();

  // The folder of the installation, and the folder that holds OUTPUT (the same one when empty).
  bool Inicia(std::string_view carpeta, std::string_view carpetaSalida = {});
  void Termina();

  // Adds an archive behind those mounted before. Real path; false when it cannot be listed.
  bool Monta(std::string_view ruta, bool medio);

  // Null when the file cannot be opened; archives serve reading only.
  std::unique_ptr<Fichero> Abre(std::string_view nombre, ModoFichero modo = ModoFichero::Lectura);
  std::unique_ptr<Fichero> AbreDirecto(std::string_view ruta, ModoFichero modo = ModoFichero::Lectura);

  // A whole file; none when it is missing or did not arrive whole.
  std::optional<std::vector<uint8_t>> LeeFicheroEntero(std::string_view nombre);

  // Replaces a file at once or not at all: written beside the old one, checked, then renamed over it.
  // False also for a read-only one.
  bool EscribeFicheroEntero(std::string_view nombre, std::string_view bytes);
  // The same without waiting for the disk. Readers get the new file at once. A failure is reported, and
  // despues hears what became of it, by the next EntregaEscritos or EsperaEscritos; if another version is
  // wanted before this one's turn comes, only that one is written and answered for.
  enum class SoloLectura { SeRespeta, SeQuita };
  void EscribeAparte(std::string_view nombre, std::string bytes, std::function<void(bool)> despues = {},
                     SoloLectura soloLectura = SoloLectura::SeRespeta);
  bool SeEscribe(
      std::string_view nombre) const;  // until it is on the disk, or despues hears that it can't be
  void EntregaEscritos();
  // Waits for all of them. Gives the real paths of those that couldn't be written, this time or before.
  std::vector<std::string> EsperaEscritos();

  // Renames a file that does not read, so that a new one loses nothing; gives its new name, empty on failure.
  std::string ApartaFichero(std::string_view nombre);

  bool Existe(std::string_view nombre) const;               // on disk, not in archives
  int64_t Longitud(std::string_view nombre);                // -1 when it cannot be opened
  int64_t Cambio(std::string_view nombre) const;            // when it was written last, in seconds since 1970
  std::string RutaCompleta(std::string_view nombre) const;  // the real path on disk

  // While active it adds up all that is read, by which the machines of a network game compare their data.
  SumaLectura sumaLectura;

 private:
  struct Interior;
  std::unique_ptr<Interior> yo;
};

extern SistemaFicheros* sistemaFicheros;
