#include "Mundo/Bicho/EstadoLogico.h"

#include <array>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/FormaSimple.h"

namespace {

// What taking the posture does to Bicho::kTumbado.
enum class Tumba { No, Si, Igual };

struct FilaPostura {
  std::string_view nombre;
  bool ventana;
  EstadoFisico fisico;
  float ojos, cuerpo;
  Tumba tumba;
};

constexpr auto kPosturas = std::to_array<FilaPostura>({
    {"NORMAL", false, EstadoFisico::Andando, 50, 50, Tumba::No},
    {"ARRODILLADO", false, EstadoFisico::Arrodillado, 35, 35, Tumba::Igual},
    {"TUMBADO", false, EstadoFisico::Tumbado, 20, 20, Tumba::Si},
    {"VENTANA_ABAJO", true, EstadoFisico::VentanaAbajo, 35, 35, Tumba::Igual},
    {"VENTANA_LATERAL", true, EstadoFisico::VentanaLateral, 50, 50, Tumba::No},
    {"AGACHADO", false, EstadoFisico::Agachado, 20, 20, Tumba::Si},
    {"PARAPETADO_ABAJO", false, EstadoFisico::ParapetadoAbajo, 35, 35, Tumba::Igual},
    {"PARAPETADO_LATERAL", false, EstadoFisico::VentanaLateral, 50, 50, Tumba::No},
    {"PARAPETADO_DE_PIE", false, EstadoFisico::ParapetadoAlto, 50, 50, Tumba::No},
    {"MEDIA_ALTURA", false, EstadoFisico::Encorvado, 50, 35, Tumba::No},
    {"VIGILANDO_VENTANA", true, EstadoFisico::VigilandoVentana, 50, 50, Tumba::No},
    {"BUSCANDO_EN_VENTANA", true, EstadoFisico::BuscandoEnVentana, 50, 50, Tumba::No},
});
static_assert(kPosturas.size() == kNumPosturas);

const FilaPostura& FilaDePostura(Postura postura) { return kPosturas.at(static_cast<size_t>(postura)); }

}  // namespace

std::string_view EstadoLogico::Nombre(Postura postura) {
  return static_cast<uint32_t>(postura) < kPosturas.size() ? FilaDePostura(postura).nombre : "INVALIDO";
}

std::optional<Postura> EstadoLogico::PorNombre(std::string_view nombre) {
  for (size_t i = 0; i < kPosturas.size(); ++i)
    if (kPosturas[i].nombre == nombre) return static_cast<Postura>(i);
  return std::nullopt;
}

bool EstadoLogico::Lee(const ElementoNotacion* definicion, Postura& postura) {
  const ElementoNotacion* palabra = definicion ? definicion->GetHijo("ESTADO_LOGICO") : nullptr;
  if (!palabra) return true;
  const std::optional<Postura> leida = PorNombre(palabra->ComoTexto());
  postura = leida.value_or(postura);
  return leida.has_value();
}

bool EstadoLogico::EsEstadoVentana(Postura postura) { return FilaDePostura(postura).ventana; }
EstadoFisico EstadoLogico::PosturaMotor(Postura postura) { return FilaDePostura(postura).fisico; }
float EstadoLogico::AlturaDeEstado(Postura postura) { return FilaDePostura(postura).cuerpo; }

float EstadoLogico::AlturaOjos() const {
  return dueno.estadoFisico == EstadoFisico::Buceando && dueno.forma ? dueno.forma->altura
                                                                     : FilaDePostura(actual).ojos;
}

void EstadoLogico::PideEstado(Postura postura, Bicho* o) {
  pendiente = postura;
  objetoPendiente = o;
  cambiando = true;
}

void EstadoLogico::AplicaEstado() {
  actual = pendiente;
  objeto = objetoPendiente;
  cambiando = false;
  if (FilaDePostura(actual).tumba == Tumba::Si) dueno.estado |= Bicho::kTumbado;
  if (FilaDePostura(actual).tumba == Tumba::No) dueno.estado &= ~Bicho::kTumbado;
}

void EstadoLogico::RevierteEstado() { CambiaEstado(actual, objeto); }

void EstadoLogico::CambiaEstado(Postura postura, Bicho* o) {
  PideEstado(postura, o);
  AplicaEstado();
}

void EstadoLogico::Serializa(FlujoMemoria& flujo) {
  for (Postura* postura : {&actual, &pendiente})
    SerializaIndice(flujo, *postura, Postura::BuscandoEnVentana, "a posture");
  SerializaRef(flujo, objeto);
  SerializaRef(flujo, objetoPendiente);
  flujo.Campos(cambiando, arma);
}
