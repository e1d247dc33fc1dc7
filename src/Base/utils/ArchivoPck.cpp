/*
 * Lists an archive's directory once into a map from whole path to place and length, then serves
 * files out of it. Abre runs Lector over the file and hands that file to the archive afterwards.
 * AbreFichero looks a path up and returns a FicheroEnPck, which keeps a range and a position of
 * its own. Its reads go through ArchivoPck::Lee, which seeks when the shared file stands
 * elsewhere.
 */
#include "Base/utils/ArchivoPck.h"

#include <algorithm>
#include <array>
#include <span>

#include "Base/utils/LectorBytes.h"

namespace {

constexpr int64_t kRegistro = 48;
// The name and three 32-bit numbers make up the 48 bytes of a record.
constexpr size_t kNombre = 36;
constexpr int kMaxProfundidad = 64;
constexpr uint32_t kTipoFichero = 0, kTipoFinal = 255;

struct Registro {
  std::string nombre;
  uint32_t tipo = 0;
  int32_t longitud = 0, donde = 0;
};

// A file of an archive. Several views read through the same open file.
class FicheroEnPck final : public Fichero {
 public:
  FicheroEnPck(ArchivoPck& a, int64_t i, int64_t l) : archivo(&a), inicio(i), longitud(l) {}

  size_t Lee(void* buffer, size_t n) override {
    if (!archivo) return 0;
    // Busca and Lee keep posicion between 0 and longitud, so the difference can't be negative: at
    // 90 of 100 bytes, a request for 50 reads 10.
    const size_t leidos =
        archivo->Lee(inicio + posicion, buffer, std::min(n, static_cast<size_t>(longitud - posicion)));
    posicion += static_cast<int64_t>(leidos);
    return leidos;
  }
  bool FinFichero() const override { return posicion == longitud; }
  bool Busca(int64_t donde, Desde desde) override {
    const int64_t origen = desde == Desde::Posicion ? posicion : desde == Desde::Principio ? 0 : longitud;
    posicion = std::clamp<int64_t>(origen + donde, 0, longitud);
    return true;
  }
  int64_t Posicion() const override { return posicion; }
  int64_t Longitud() const override { return longitud; }
  bool Cierra() override {
    archivo = nullptr;
    return true;
  }

 private:
  ArchivoPck* archivo;
  int64_t inicio, longitud, posicion = 0;
};

}  // namespace

// Reads the directory: each folder's list is followed by the rest of the list it stands in.
class ArchivoPck::Lector {
 public:
  Lector(Fichero& f, ArchivoPck& a) : fichero(f), archivo(a), quedan(f.Longitud() / kRegistro) {}

  bool Arbol() {
    Registro raiz;
    return quedan == 0 || (LeeRegistro(raiz) && Carpeta(raiz, "", 1));
  }

 private:
  bool LeeRegistro(Registro& r) {
    std::array<uint8_t, kRegistro> bytes;
    // quedan counts down over the whole directory, not per folder, so folders that lead back to
    // each other run out of records instead of looping.
    if (quedan-- <= 0 || fichero.Lee(bytes.data(), bytes.size()) != bytes.size()) return false;
    LectorBytes lector(bytes);
    r.nombre = lector.Texto(kNombre).substr(0, kNombre - 1);
    r.tipo = lector.U32();
    r.longitud = lector.I32();
    r.donde = lector.I32();
    return true;
  }

  bool Carpeta(const Registro& carpeta, const std::string& encima, int profundidad) {
    if (profundidad > kMaxProfundidad || !fichero.Busca(carpeta.donde, Desde::Principio)) return false;
    const std::string ruta = encima + carpeta.nombre + '\\';
    Registro r;
    while (LeeRegistro(r)) {
      if (r.tipo == kTipoFinal) return true;
      if (r.tipo != kTipoFichero) {
        // The nested call stops behind its own end record, where this list goes on, so no seek
        // back is needed.
        if (!Carpeta(r, ruta, profundidad + 1)) return false;
      } else {
        const bool vacio = r.donde < 0 || r.longitud < 0;
        // The first entry of a path wins and a later duplicate is ignored. A negative place or
        // length makes an empty file.
        archivo.entradas.try_emplace(ruta + r.nombre, vacio ? Entrada{} : Entrada{r.donde, r.longitud});
      }
    }
    return false;
  }

  Fichero& fichero;
  ArchivoPck& archivo;
  int64_t quedan;  // no sound directory holds more records than fit in the file
};

std::unique_ptr<ArchivoPck> ArchivoPck::Abre(std::unique_ptr<Fichero> fichero, Soporte soporte) {
  auto archivo = std::make_unique<ArchivoPck>();
  if (!Lector(*fichero, *archivo).Arbol()) return nullptr;
  archivo->fichero = std::move(fichero);
  archivo->soporte = std::move(soporte);
  return archivo;
}

std::unique_ptr<Fichero> ArchivoPck::AbreFichero(std::string_view nombre) {
  const auto e = entradas.find(nombre);
  if (e == entradas.end() || (soporte && !soporte())) return nullptr;
  return std::make_unique<FicheroEnPck>(*this, e->second.donde, e->second.longitud);
}

size_t ArchivoPck::Lee(int64_t donde, void* buffer, size_t n) {
  if (lecturaCorta && soporte && !soporte()) return 0;
  if (donde != posicion && !fichero->Busca(donde, Desde::Principio)) return 0;
  const size_t leidos = fichero->Lee(buffer, n);
  lecturaCorta = leidos < n;
  // After a short read the place is in doubt, and -1 forces a seek. A full read of 20 bytes at 100
  // leaves 120.
  posicion = lecturaCorta ? -1 : donde + static_cast<int64_t>(leidos);
  return leidos;
}
