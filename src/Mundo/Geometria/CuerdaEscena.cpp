#include "Mundo/Geometria/CuerdaEscena.h"

#include <algorithm>
#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Escena/LineaCuerda.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr float kAlcance = 12, kSobreLaCabeza = 0.1f;
constexpr Rgb kGris{55, 55, 55};

}  // namespace

CuerdaEscena::CuerdaEscena(int32_t c) : clave(c) {}
CuerdaEscena::~CuerdaEscena() = default;

void CuerdaEscena::PonExtremos(const Vector3& a, const Vector3& b, int32_t donde) {
  if (a == desde && b == hasta && donde == escenario) return;
  desde = a;
  hasta = b;
  escenario = donde;
  Dibuja();
}

void CuerdaEscena::PonVisible(bool si) {
  if (std::exchange(visible, si) != si) Dibuja();
}

void CuerdaEscena::Dibuja() {
  linea.reset();
  if (const Escenario* donde = visible ? mundo->GetEscenario(escenario) : nullptr)
    linea = std::make_unique<LineaCuerda>(PosicionMundo{desde, donde->GetSectorBajoPunto(desde)}, hasta,
                                          kGris, true);
}

bool CuerdaEscena::CompruebaCruce() {
  Escenario* donde = visible ? mundo->GetEscenario(escenario) : nullptr;
  if (!donde) return false;
  const Punto2 a = EnPlanta(desde), b = EnPlanta(hasta);
  const Punto2 lado = mates::Unitario(Punto2{a.y - b.y, b.x - a.x}) * kAlcance;
  const Punto2 pasillo[] = {a + lado, b + lado, b - lado, a - lado, a + lado};

  std::vector<Bicho*> tropiezan;
  mundo->NuevaMarcaBichos();
  for (size_t i = 0; i + 1 < std::size(pasillo); ++i)
    for (Bicho* bicho : mundo->BichosEnSegmento(pasillo[i], pasillo[i + 1], *donde)) {
      const auto cerca = geometria::MasCercanoDeSegmento(a, b, EnPlanta(bicho->GetPosicion()));
      const float sobrePies = desde.z + cerca.t * (hasta.z - desde.z) - bicho->GetPosicion().z;
      if (!cerca.enExtremo && cerca.distancia < kAlcance && bicho->estadoFisico != EstadoFisico::Agachado &&
          bicho->forma && sobrePies >= 0 && sobrePies <= bicho->forma->altura + kSobreLaCabeza)
        tropiezan.push_back(bicho);
    }
  for (Bicho* bicho : tropiezan) {
    bicho->Mensaje(CodigoMensaje::TROPIEZA);
    if (oyente) oyente->Mensaje(CodigoMensaje::CRUZA_CABLE, *bicho);
  }
  return !tropiezan.empty();
}

void CuerdaEscena::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, clave, INT32_MAX / 2, "the key of a rope");
  flujo.Campos(desde, hasta, escenario, visible);
  SerializaRef(flujo, oyente);
  if (!flujo.Guarda() && !flujo.Fallo()) Dibuja();
}

// --- All of them ---

CuerdaEscena& BancoCuerdas::NuevaCuerda() {
  int32_t clave = 0;
  for (const auto& cuerda : cuerdas) clave = std::max(clave, cuerda->Clave() + 1);
  return *cuerdas.emplace_back(std::make_shared<CuerdaEscena>(clave));
}

CuerdaEscena* BancoCuerdas::BuscaCuerda(int32_t clave) const {
  const auto cual = std::ranges::find(cuerdas, clave, &CuerdaEscena::Clave);
  return cual == cuerdas.end() ? nullptr : cual->get();
}

void BancoCuerdas::QuitaCuerdas(int32_t clave) {
  std::erase_if(cuerdas, [clave](const auto& cuerda) { return cuerda->Clave() == clave; });
}

// Over a copy, since whoever hears of a trip may take the rope down.
void BancoCuerdas::CompruebaCruces() {
  for (const auto& cuerda : std::vector(cuerdas))
    if (std::ranges::count(cuerdas, cuerda)) cuerda->CompruebaCruce();
}

void BancoCuerdas::Serializa(FlujoMemoria& flujo) {
  cuerdas.resize(flujo.Cuenta(cuerdas.size(), 2 * sizeof(Vector3)));
  for (auto& cuerda : cuerdas) {
    if (!cuerda) cuerda = std::make_shared<CuerdaEscena>(0);
    cuerda->Serializa(flujo);
  }
}
