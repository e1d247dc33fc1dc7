#include "Gente/Acciones/AUManejarExplosivos.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Armas/ComporExplosivos.h"
#include "Cosas/Armas/Montones.h"
#include "Gente/Acciones/AccionesAndar.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Sector.h"

namespace {

using enum VerboOrden;

constexpr FilaActuar kDesactivar{.accion = {IdAccion::ManejarExplosivos},
                                 .gestos = FilaActuar::De(ANIM_DESACTIVAR_EXPLOSIVO),
                                 .efecto = CodigoMensaje::DESACTIVA_EXPLOSIVO};

struct FilaCarga {
  VerboOrden verbo;
  TipoBicho tipo;
  Habilidad habilidad;
};
constexpr auto kCargas = std::to_array<FilaCarga>({
    {PON_BOMBA_TIEMPO_EN_POSICION, TipoBicho::BOMBA, Habilidad::BombaTiempo},
    {PON_BOMBA_ACT_EN_POSICION, TipoBicho::BOMBA_ACT, Habilidad::BombaActivable},
    {PON_MINA_EN_POSICION, TipoBicho::MINA, Habilidad::Mina},
    {PON_MINACONTRACARRO_EN_POSICION, TipoBicho::MINACONTRACARRO, Habilidad::MinaContracarro},
});

Bicho* CargaPara(VerboOrden verbo, const Bicho& actor) {
  const auto* fila = std::ranges::find(kCargas, verbo, &FilaCarga::verbo);
  return fila == kCargas.end() ? nullptr : actor.BuscaObjetoDeTipo(fila->tipo);
}

}  // namespace

AUManejarExplosivos::AUManejarExplosivos() : AccionActuar(kDesactivar) {}

std::vector<Bicho*> AUManejarExplosivos::BombasPuestas() const {
  std::vector<Bicho*> bombas;
  for (Bicho* bomba : puestas) {
    const auto* datos = bomba ? bomba->Datos<DatosCarga>() : nullptr;
    const Bicho* portador = datos ? bomba->GetPortador() : nullptr;
    if (datos && !datos->explotada && !(portador && portador->GetBando() == Bando::Aliado))
      bombas.push_back(bomba);
  }
  return bombas;
}

bool AUManejarExplosivos::Detona(VerboOrden verbo) const {
  if (verbo < ACTIVA_BOMBA_1 || verbo > ACTIVA_BOMBA_5) return false;
  const size_t cual = static_cast<size_t>(verbo) - static_cast<size_t>(ACTIVA_BOMBA_1);
  if (const auto bombas = BombasPuestas(); cual < bombas.size())
    bombas[cual]->Mensaje(CodigoMensaje::ACTIVA_EXPLOSIVO, Actor());
  return true;
}

bool AUManejarExplosivos::ProcesarOrden(const Orden& nueva) {
  return Detona(nueva.verbo) || AccionActuar::ProcesarOrden(nueva);
}

void AUManejarExplosivos::Empieza() {
  if (Detona(orden.verbo)) return;
  if (Punto()) return EntraSi(Punto()->sector && CargaPara(orden.verbo, Actor()) && VeAlPunto(), Fase::Yendo);
  AccionActuar::Empieza();
  // From here on, or a mine would go off under him as he comes up to it.
  if (EstaEnCurso()) Objetivo()->Mensaje(CodigoMensaje::EMPIEZA_MANEJO, Actor());
}

// What is meant for a thing that stands there is laid at its foot.
bool AUManejarExplosivos::VeAlPunto() {
  if (compor->IrAPos(*Punto(), orden.modificador)) return true;
  const auto alPie = PisableJuntoA(*compor, *Punto(), orden.modificador);
  if (!alPie || *alPie == *Punto()) return false;
  orden.operandos = operandos::Punto{*alPie};
  return compor->IrAPos(*alPie, orden.modificador);
}

void AUManejarExplosivos::Deshace() {
  if (Objetivo()) Objetivo()->Mensaje(CodigoMensaje::TERMINA_MANEJO, Actor());
  AccionActuar::Deshace();
}

void AUManejarExplosivos::Actualizar() {
  if (!Punto() || fase == Fase::Saliendo) return AccionActuar::Actualizar();
  if (fase == Fase::Yendo) return VeAPoner();
  if (!TocaEfecto()) {
    ++ticks;
    return;
  }
  Entra(Fase::Saliendo);
  Pon();
}

void AUManejarExplosivos::VeAPoner() {
  constexpr float kBrazo = 16;
  const bool alAlcance = Actor().GetSector() && Punto()->sector &&
                         Actor().GetSector()->escenario == Punto()->sector->escenario &&
                         LongitudCuadrada(Punto()->punto - Actor().GetPosicion()) <= kBrazo * kBrazo;
  if (!alAlcance) {
    if (compor->GetEstadoMovimiento() == EstadoMovimiento::EnMarcha) return;
    OlvidaLoSiguiente();
    return Acaba();
  }
  compor->PararMovimiento();
  compor->SetEnAccion(true);
  compor->LanzarAnimacion(compor->GetAgachado() == Postura::Agachado ? ANIM_SOLTAR_EN_TIERRA : ANIM_SOLTAR);
  Entra(Fase::Actuando);
}

void AUManejarExplosivos::Pon() {
  Bicho* monton = CargaPara(orden.verbo, Actor());
  Bicho* carga = monton ? DejaUnidadEn(*monton, *Punto()) : nullptr;
  if (!carga) return;
  if (carga->tipo != TipoBicho::BOMBA_ACT) return carga->Mensaje(CodigoMensaje::ACTIVA_EXPLOSIVO, Actor());
  std::erase_if(puestas, [=](const Ref<Bicho>& otra) { return !otra || otra.Get() == carga; });
  puestas.emplace_back(carga);
}

void AUManejarExplosivos::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  for (const FilaCarga& carga : kCargas)
    if (Actor().TieneObjetoDeTipo(carga.tipo)) estado.Aprende(carga.habilidad);
}

void AUManejarExplosivos::Serializa(FlujoMemoria& flujo) {
  AccionActuar::Serializa(flujo);
  puestas.resize(flujo.Cuenta(puestas.size(), 4));
  for (Ref<Bicho>& bomba : puestas) SerializaRef(flujo, bomba);
}
