// An open file: a plain disk file or a read-only view of a file inside an archive.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

enum class ModoFichero { Lectura, Escritura, Anade };
enum class Desde { Posicion, Principio, Final };

class Fichero {
 public:
  virtual ~Fichero() = default;

  virtual size_t Lee(void* buffer, size_t n) = 0;  // bytes delivered: fewer only at the end
  virtual size_t Escribe(const void* /*buffer*/, size_t /*n*/) { return 0; }  // n, or 0 on failure
  virtual bool LeeLinea(std::string& linea);  // up to its end, LF, CR or CR LF; false past the last line
  virtual void EscribeLinea(std::string_view texto);  // adds CR LF
  // On disk true only after a read ran into the end, in an archive already after the last byte.
  virtual bool FinFichero() const = 0;
  virtual bool Busca(int64_t donde, Desde desde) = 0;
  virtual int64_t Posicion() const = 0;
  virtual int64_t Longitud() const = 0;
  // Closes early, so that a writer learns whether everything reached the disk. True on success.
  virtual bool Cierra() = 0;
};
