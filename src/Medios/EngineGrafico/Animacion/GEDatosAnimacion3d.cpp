#include "Medios/EngineGrafico/Animacion/GEDatosAnimacion3d.h"

#include <algorithm>
#include <exception>
#include <stdexcept>

#include "Base/utils/Informe.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/EngineGrafico/Animacion/ReduceClaves.h"
#include "Medios/EngineGrafico/ColoresMision.h"
#include "Medios/EngineGrafico/VersionModelo.h"

namespace {

// The rows after the first: in the shade, in the mission's mood, and both.
void PonFilasDeMision(PaletaGrafica& paleta) {
  if (!coloresMision) return;
  paleta.PonNumFilas(4);
  paleta.CalculaFilaRGB(0, 1, 1, 1);
  const TransformacionColor* cambios[] = {&coloresMision->oscura, &coloresMision->modo,
                                          &coloresMision->modoOscura};
  for (unsigned i = 0; i < 3; ++i) paleta.CalculaFilaTransformada(i + 1, 1.2f, *cambios[i]);
}

std::vector<GEMalla3d::MaterialFichero> LeeMateriales(LectorBytes& lector, const VersionModelo& version,
                                                      GEModelo3d& modelo) {
  modelo.materiales = GestorMateriales::Compartido();
  std::vector<GEMalla3d::MaterialFichero> leidos(LeeCuenta(lector, 4, "materials"));
  for (GEMalla3d::MaterialFichero& m : leidos) {
    if (const uint32_t salta = lector.U32()) {
      lector.Toma(size_t{4} * salta);
      continue;
    }
    m.ancho = lector.I32();
    m.alto = lector.I32();
    if (!GestorMateriales::TamanoValido(m.ancho, m.alto))
      throw std::runtime_error("a texture's size isn't allowed");
    const std::string_view nombre = version.nombresFilas ? lector.Texto(32) : std::string_view();
    std::vector<Rgb> colores(256);
    for (Rgb& c : colores) c = {lector.U8(), lector.U8(), lector.U8()};
    m.indice = modelo.materiales->Anade(nombre, m.ancho, m.alto,
                                        lector.Toma(static_cast<size_t>(m.ancho * m.alto)), colores);
    if (m.indice < 0) throw std::runtime_error("a texture is cut off");
    PonFilasDeMision((*modelo.materiales)[m.indice].paleta);
    if (!nombre.empty()) modelo.nombresMateriales.push_back({nombre, m.indice});
  }
  return leidos;
}

CanalAnimacion3d LeeCanal(LectorBytes& lector) {
  CanalAnimacion3d canal;
  const auto cuenta = [&] { return lector.U32() & 0xFFFF; };
  const auto numero = [&](float unidades) { return static_cast<float>(lector.Lee<int16_t>()) / unidades; };
  for (uint32_t n = cuenta(); n > 0 && !lector.Fallo(); --n) {
    const float frame = lector.U8(), x = numero(256), y = numero(256), z = numero(256);
    canal.posiciones.push_back({frame, {x, y, z}});
  }
  for (uint32_t n = cuenta(); n > 0 && !lector.Fallo(); --n) {
    const float frame = lector.U8(), x = numero(32767), y = numero(32767), z = numero(32767),
                w = numero(32767);
    canal.rotaciones.push_back({frame, {x, y, z, w}});
  }
  return canal;
}

CanalAnimacion3d LeeCanalAntiguo(LectorBytes& lector, bool reduce) {
  std::vector<MuestraAnimacion> muestras(LeeCuenta(lector, 36, "samples"));
  for (MuestraAnimacion& m : muestras) {
    m.tiempo = lector.F32();
    const uint32_t marcas = lector.U32();
    m.posicion = LeeVector(lector);
    const Vector3 eje = LeeVector(lector);
    m.rotacion = {eje.x, eje.y, eje.z, lector.F32()};
    if (marcas & 4) lector.Toma(12 * LeeCuenta(lector, 12, "samples"));
  }
  return HazClaves(muestras, reduce);
}

Animacion3d LeeAnimacion(LectorBytes& lector, const VersionModelo& version,
                         std::span<const CanalAnimacion3d> canales, size_t partes) {
  Animacion3d a;
  a.nombre = lector.Texto(32);
  const uint32_t frames = lector.U32() + version.framesDeMenos;
  if (frames > 1'000'000) throw std::runtime_error("an animation's length is impossible");
  a.frames = static_cast<int>(frames);
  lector.Toma(8);
  a.rebota = lector.U32() & 2;
  lector.Toma(12);
  a.canales.dePartes.resize(partes);
  for (size_t n = LeeCuenta(lector, 8, "moved parts"); n > 0; --n) {
    const uint32_t parte = lector.U32(), canal = lector.U32();
    if (parte < partes) a.canales.dePartes[parte] = canal < canales.size() ? &canales[canal] : nullptr;
  }
  return a;
}

}  // namespace

bool GEDatosAnimacion3d::Carga(std::string_view fichero, bool reduceClaves) {
  const auto bytes = sistemaFicheros->LeeFicheroEntero(fichero);
  if (bytes) return Lee(*bytes, fichero, reduceClaves);
  Libera();
  Informa(Gravedad::Error, "The model %.*s is missing", static_cast<int>(fichero.size()), fichero.data());
  return false;
}

bool GEDatosAnimacion3d::Lee(std::span<const uint8_t> bytes, std::string_view nombre, bool reduceClaves) {
  Libera();
  try {
    LectorBytes lector(bytes);
    const std::string_view magia = lector.Texto(4), letras = lector.Texto(4);
    const auto version = std::ranges::find(kVersionesModelo, letras, &VersionModelo::letras);
    if (magia != "LDMB" || version == std::end(kVersionesModelo))
      throw std::runtime_error("it is no model file of a known version");
    const uint32_t numCanales = lector.U32(), numAnimaciones = lector.U32();

    modelo.malla.Lee(lector, *version, LeeMateriales(lector, *version, modelo));
    if (numCanales > lector.Restan() / 4 || numAnimaciones > lector.Restan() / 64)
      throw std::runtime_error("it is cut off");
    canales.resize(numCanales);
    for (CanalAnimacion3d& c : canales)
      c = version->compacta ? LeeCanal(lector) : LeeCanalAntiguo(lector, reduceClaves);
    for (uint32_t i = 0; i < numAnimaciones; ++i)
      animaciones.Anade(LeeAnimacion(lector, *version, canales, modelo.malla.partes.size()));
    if (lector.Fallo()) throw std::runtime_error("it is cut off");
    return cargado = true;
  } catch (const std::exception& e) {
    Informa(Gravedad::Error, "The model %.*s can't be used: %s", static_cast<int>(nombre.size()),
            nombre.data(), e.what());
    Libera();
    return false;
  }
}

void GEDatosAnimacion3d::Libera() {
  modelo = {};
  animaciones = {};
  canales.clear();
  cargado = false;
}
