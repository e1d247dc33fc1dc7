#include "Mundo/Caminos/SitiosLibres.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Caminos/Medidas.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/HuellaForma.h"

namespace {

constexpr int kDirecciones = 36;
constexpr float kEscalonBajoCosa = 0.2f;
constexpr float kDesnivelMaximo = 25;  // between an entity and what it puts beside itself

// The i-th of the directions around the first: ten degrees apart, to one side and to the other.
Angulo Direccion(Angulo primera, int i) {
  const Angulo giro = mates::DeGrados(10) * static_cast<Angulo>((i + 1) / 2);
  return i % 2 ? primera + giro : primera - giro;
}

const FormaSimple* FormaDe(const CosaPorDejar& cosa) {
  return cosa.forma ? cosa.forma : cosa.bicho ? cosa.bicho->forma.get() : nullptr;
}

bool Admite(PatronSitio patron, const Sector& sector) {
  if (!sector.Es(Sector::kTransitable)) return false;
  switch (patron) {
    case PatronSitio::Agua: return sector.EsMojado();
    case PatronSitio::Seco: return !sector.EsMojado();
    case PatronSitio::Orilla: return !sector.EsAgua();
    default: return true;
  }
}

// The place so far from the centre, if it is on the map and in a straight walk from there.
std::optional<PosicionMundo> Alrededor(const PosicionMundo& centro, float distancia, Angulo direccion) {
  const Punto2 p = geometria::PuntoADistancia(EnPlanta(centro.punto), distancia, direccion);
  const PasoRecto paso =
      Escenario::PasoRectoPosible(centro.punto, {p.x, p.y, centro.punto.z}, centro.sector, {});
  if (!paso || paso.sector->Es(Sector::kFueraMapa)) return std::nullopt;
  return PosicionMundo{paso.sector->EnSuelo(p), paso.sector};
}

bool Cabe(PatronSitio patron, const CosaPorDejar& cosa, const PosicionMundo& lugar, Angulo angulo) {
  const auto filtro = [patron](const Sector& sector) { return Admite(patron, sector); };
  return filtro(*lugar.sector) &&
         SectoresBajoForma(*FormaDe(cosa), lugar, angulo, filtro, kEscalonBajoCosa, false) &&
         SitioLibreDeBichos(cosa, lugar, angulo);
}

// Afloat alongside, as near as there is water enough for it: on the side that he faces, or else behind him.
std::optional<PosicionMundo> SitioAFlote(const Bicho& junto, const CosaPorDejar& cosa, float distancia,
                                         Angulo direccion) {
  constexpr float kPaso = 3;
  constexpr int kDelante = kDirecciones / 2 + 1;  // those within 90 degrees
  for (const auto& [desde, hasta] : {std::pair{0, kDelante}, {kDelante, kDirecciones}})
    for (float d = kPaso; d <= distancia; d += kPaso)
      for (int i = desde; i < hasta; ++i)
        if (const auto lugar = Alrededor(junto.GetLugar(), d, Direccion(direccion, i));
            lugar && lugar->sector->EsAgua() &&
            std::abs(lugar->punto.z - junto.GetPosicion().z) <= kDesnivelMaximo &&
            Cabe(PatronSitio::Agua, cosa, *lugar, RumboAlCostado(junto.GetPosicion(), lugar->punto)))
          return lugar;
  return std::nullopt;
}

std::optional<PosicionMundo> PrimeroAlrededor(PatronSitio patron, const CosaPorDejar& cosa, Angulo angulo,
                                              const PosicionMundo& centro, float distancia, Angulo primera) {
  for (int i = 0; i < kDirecciones; ++i)
    if (const auto lugar = Alrededor(centro, distancia, Direccion(primera, i));
        lugar && Cabe(patron, cosa, *lugar, angulo))
      return lugar;
  return std::nullopt;
}

// The destination itself, or in ever wider rings as far as the thing's own radius.
std::optional<PosicionMundo> SitioCerca(PatronSitio patron, const CosaPorDejar& cosa, Angulo angulo,
                                        const PosicionMundo& destino) {
  if (!destino.sector->Es(Sector::kFueraMapa) && Cabe(patron, cosa, destino, angulo)) return destino;
  const float radio = FormaDe(cosa)->RadioEnvolvente();
  const int64_t paso = std::max(1, mates::AEntero(0.2f * radio));
  for (int64_t r = 1; r <= mates::AEntero(radio) + paso; r += paso)
    if (const auto sitio = PrimeroAlrededor(patron, cosa, angulo, destino, static_cast<float>(r), 0))
      return sitio;
  return std::nullopt;
}

}  // namespace

Angulo RumboAlCostado(const Vector3& quien, const Vector3& bote) {
  return geometria::Rumbo(quien, bote) + mates::DeGrados(90);
}

bool SitioLibreDeBichos(const CosaPorDejar& cosa, const PosicionMundo& lugar, Angulo angulo) {
  const FormaSimple* forma = FormaDe(cosa);
  const auto estorba = [&](const Bicho* otro) {
    if (otro == cosa.bicho || otro->GetPortador() || !otro->GetSector() ||
        otro->GetSector()->escenario != lugar.sector->escenario)
      return false;
    if (otro->motor && cosa.bicho) {
      const PoseMotor pose{otro->GetAngulo(), otro->GetAngulo(), otro->GetLugar(), {}};
      return otro->motor->ChocaConForma(pose, *cosa.bicho, lugar.punto, angulo);
    }
    return forma && otro->forma && otro->tipoColision != TipoColision::Atravesable &&
           (!cosa.bicho || cosa.bicho->tipoColision >= otro->tipoColision) &&
           ChocanFormas(*forma, {lugar.punto, angulo}, *otro->forma,
                        {otro->GetPosicion(), otro->GetAngulo()});
  };
  for (const Bicho* otro : mundo->Bichos())
    if (estorba(otro)) return false;
  return true;
}

std::optional<PosicionMundo> BuscaSitioJuntoABicho(PatronSitio patron, const Bicho& junto,
                                                   const CosaPorDejar& cosa, float distancia,
                                                   Angulo direccion) {
  if (!junto.GetSector() || !FormaDe(cosa)) return std::nullopt;
  if (patron == PatronSitio::BordeDelAgua) return SitioAFlote(junto, cosa, distancia, direccion);
  for (int i = 0; i < kDirecciones; ++i) {
    const Angulo angulo = Direccion(direccion, i);
    const auto lugar = Alrededor(junto.GetLugar(), distancia, angulo);
    if (lugar && std::abs(lugar->punto.z - junto.GetPosicion().z) <= kDesnivelMaximo &&
        Cabe(patron, cosa, *lugar, angulo))
      return lugar;
  }
  return std::nullopt;
}

PosicionMundo SitioDePieJuntoA(const PosicionMundo& lugar, Angulo direccion, const Bicho& quien) {
  const auto ocupado = [&](const PosicionMundo& sitio) {
    return std::ranges::any_of(mundo->Conjunto(CHOC), [&](const Bicho* otro) {
      return otro != &quien && otro->forma && PeatonDe(*otro) && otro->GetSector() &&
             otro->GetSector()->escenario == sitio.sector->escenario &&
             ChocanFormas(*quien.forma, {sitio.punto, 0}, *otro->forma, {otro->GetPosicion(), 0});
    });
  };
  if (!lugar.sector || !quien.forma || !ocupado(lugar)) return lugar;
  const float separacion = 2 * quien.forma->RadioEnvolvente() + 1;
  for (int i = 0; i < kDirecciones; ++i)
    if (const auto sitio = Alrededor(lugar, separacion, Direccion(direccion, i));
        sitio && sitio->sector == lugar.sector && !ocupado(*sitio) &&
        Cabe(PatronSitio::Cualquiera, {&quien}, *sitio, quien.GetAngulo()))
      return *sitio;
  return lugar;
}

std::optional<SitioYPuesto> SitioYPuestoCerca(PatronSitio patron, const PosicionMundo& destino,
                                              const Bicho& quien, const CosaPorDejar& cosa,
                                              float separacion) {
  if (!destino.sector || !FormaDe(cosa)) return std::nullopt;
  if (patron == PatronSitio::Cualquiera) patron = PatronSitio::Orilla;  // whoever puts it there has to stand
  const Angulo angulo = cosa.forma ? 0 : cosa.bicho->GetAngulo();
  const auto sitio = SitioCerca(patron, cosa, angulo, destino);
  if (!sitio) return std::nullopt;
  const float distancia =
      FormaDe(cosa)->RadioEnvolvente() + (quien.forma ? quien.forma->RadioEnvolvente() : 0) + separacion;
  const auto puesto = PrimeroAlrededor(patron, cosa, angulo, *sitio, distancia,
                                       geometria::Rumbo(sitio->punto, quien.GetPosicion()));
  if (!puesto) return std::nullopt;
  return SitioYPuesto{*sitio, *puesto, geometria::Rumbo(puesto->punto, sitio->punto)};
}

std::optional<SitioYPuesto> SitioYPuestoCercaConRadio(PatronSitio patron, const PosicionMundo& destino,
                                                      const Bicho& quien, float altura, float separacion) {
  constexpr float kRadio = 20;
  FormaCilindro forma;
  forma.Inicia(altura, kRadio);
  return SitioYPuestoCerca(patron, destino, quien, {.forma = &forma}, separacion);
}
