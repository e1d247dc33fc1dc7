#include "Cosas/Vehiculos/GestorAnimCanionEstatico.h"

#include <algorithm>
#include <array>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Medios/EngineGrafico/Efectos/EfectoFondo.h"
#include "Medios/LibreriaGrafica/PaletasEfectos.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

constexpr auto kUnaBoca = std::to_array<Vector3>({{130.08609f, 0, 37.92492f}});
constexpr auto kTresBocas = std::to_array<Vector3>({{71.42066f, -4.15236f, 93.84343f},
                                                    {71.42066f, 8.58155f, 93.84343f},
                                                    {71.42066f, -17.71675f, 93.84343f}});

constexpr auto kClasesCanion = [] {
  using enum Ataque;
  using enum TipoVehiculo;
  return std::to_array<ClaseCanion>({
      {"CANION_PESADO", CanionEstatico, ALIADO_DISPARA_CANION_ESTATICO_POS,
       ALIADO_DISPARA_CANION_ESTATICO_POS_NO_SND_LOG, ANIM_CANONERO_DISPARANDO_CANION, kUnaBoca, 0, true},
      {"CANION_LIGERO", CanionLigero, ALIADO_DISPARA_CANION_ESTATICO_LIGERO_POS,
       ALIADO_DISPARA_CANION_ESTATICO_LIGERO_POS_NO_SND_LOG, ANIM_CANONERO_DISPARANDO_CANION, kUnaBoca, 0,
       true},
      {"CANION_METRALLETA",
       CanionMetralleta,
       ALIADO_DISPARA_CANION_METRALLETA_POS,
       ALIADO_DISPARA_CANION_METRALLETA_POS_NO_SND_LOG,
       ANIM_DISPARAR_AMETRALLADORA,
       {},
       0,
       true},
      {"CANION_ANTIAEREO", CanionAntiaereo, ALIADO_DISPARA_CANION_ESTATICO_ANTIAEREO_POS,
       ALIADO_DISPARA_CANION_ESTATICO_ANTIAEREO_POS_NO_SND_LOG, ANIM_CANONERO_DISPARANDO_CANION, kTresBocas,
       34.46f, false},
      {"CANION_ANTIAEREO_SUBMARINO",
       CanionAntisubmarino,
       ALIADO_DISPARA_AMERALLADORA_ESTATICA_ANTIAEREO_POS,
       ALIADO_DISPARA_AMERALLADORA_ESTATICA_ANTIAEREO_POS_NO_SND_LOG,
       ANIM_ANTI_SUB_DISPARAR,
       {},
       0,
       false},
  });
}();

}  // namespace

const ClaseCanion* ClaseCanion::Busca(std::string_view nombre) {
  const auto fila = std::ranges::find(kClasesCanion, nombre, &ClaseCanion::nombre);
  return fila != kClasesCanion.end() ? &*fila : nullptr;
}

const ClaseCanion* ClaseCanion::Busca(TipoVehiculo tipo) {
  const auto fila = std::ranges::find(kClasesCanion, tipo, &ClaseCanion::tipo);
  return fila != kClasesCanion.end() ? &*fila : nullptr;
}

bool GestorAnimCanionEstatico::LeerDefinicion(const ElementoNotacion& d) {
  rafaga.Lee(d);
  velocidadObus = d.GetReal("EXPL_VEL_BALA");
  conEfecto = d.GetBool("HACER_EXPLOSION");
  elevado = d.GetBool("ELEVAR_POS_ORD", true);
  PrecargaSonidoFisico(kEstallido);
  return AnimacionesVehiculo::LeerDefinicion(d);
}

bool GestorAnimCanionEstatico::BuscaNodos() {
  if (elevado) dueno->FijaPuntoInicioAnim(dueno->GetPosicion() + Vector3{0, 0, 30});
  return true;
}

void GestorAnimCanionEstatico::Serializa(FlujoMemoria& flujo) {
  AnimacionesVehiculo::Serializa(flujo);
  rafaga.Serializa(flujo);
  flujo.Campos(velocidadObus, conEfecto, ticksGesto, marca, vuelo, estallado);
  SerializaIndice(flujo, tiro, Tiro::Fuera, "a state of a gun's shot");
  ::Serializa(flujo, caida);
}

void GestorAnimCanionEstatico::Actualiza(int32_t) {
  if (tiro != Tiro::Ninguno) {
    ticksGesto = std::max(ticksGesto, 1) - 1;
    if (Clase().DeRafagas())
      AvanzaRafaga();
    else
      AvanzaObus();
  }
  for (const PasajeroHabitaculo* pasajero : dueno->habitaculo->Pasajeros())
    if (!pasajero->entrando) Coloca(*pasajero->bicho, *pasajero->plaza);
  if (explotando && AvanzaFinal()) dueno->SetVisibleEnVisores(true);
}

void GestorAnimCanionEstatico::Explota() {
  EmpiezaFinal();
  Estalla(kEstallido, EfectoExplosion::Canion);
}

// --- Its shots ---

void GestorAnimCanionEstatico::Dispara(const PosicionMundo& blanco) {
  const IdAnimacion propia = Clase().DeRafagas() ? ANIM_METRALLAZO : ANIM_CANONAZO;
  const IdAnimacion gesto = Clase().gestoArtillero;
  dueno->PideAnimLibre(propia);
  Bicho* artillero = Artillero();
  if (artillero) artillero->PideAnimLibre(gesto);
  marca = artillero && artillero->animador ? artillero->animador->FrameMarca(gesto, "MOV_CANION") : -1;
  ticksGesto =
      Clase().DeRafagas() || !artillero ? dueno->NumFramesAnim(propia) : artillero->NumFramesAnim(gesto);

  const Punto2 meta = EnPlanta(blanco.punto);
  const Punto2 punto = meta - mates::Unitario(meta - EnPlanta(dueno->GetPosicion())) * 0.5f;
  Sector* suelo =
      blanco.sector->escenario->GetSectorDestino3D(meta, {punto.x, punto.y, blanco.punto.z}, blanco.sector);
  if (suelo) caida = {suelo->EnSuelo(punto), suelo};
  tiro = suelo ? Tiro::Esperando : Tiro::Ninguno;
  estallado = false;
}

void GestorAnimCanionEstatico::ParaDisparo() {
  dueno->QuitaAnimLibre();
  if (tiro == Tiro::Esperando || Clase().DeRafagas() || DisparoFuera()) tiro = Tiro::Ninguno;
}

void GestorAnimCanionEstatico::AvanzaObus() {
  if (tiro == Tiro::Esperando) {
    const Bicho* artillero = Artillero();
    const bool tarde = marca >= 0 && (ticksGesto < 2 || !artillero || !artillero->animador);
    if (marca >= 0 && !tarde && !artillero->animador->EsAnimacionEnFrame(Clase().gestoArtillero, marca))
      return;
    tiro = Tiro::Fuera;
    if (!tarde) Fogonazos();
    const float distancia = Distancia(dueno->GetPosicion(), caida.punto);
    vuelo = tarde || velocidadObus <= 0 ? 0 : mates::AEntero(distancia / velocidadObus + 0.5f);
    return;
  }
  vuelo = std::max(vuelo, 1) - 1;
  if (vuelo == 0 && !std::exchange(estallado, true) && Clase().aTierra && caida.sector) {
    if (conEfecto) EfectoExplosionSuelo(caida, EfectoExplosion::Canion);
    mundo->Armas().CreaExplosion(caida, TipoExplosion::Canion, dueno);
    EmiteRuido(TipoRuido::PING, caida, dueno);
    LanzaSonidoFisico(kEstallido, caida.punto, dueno->GetEscenario(), kVolumenArmas);
  }
  if (DisparoFuera() && (marca >= 0 ? ticksGesto == 0 : estallado)) tiro = Tiro::Ninguno;
}

void GestorAnimCanionEstatico::Fogonazos() const {
  const EscenarioGrafico* escenario = mundo->Graficos().GetEscenarioGrafico(dueno->GetEscenario());
  if (!escenario || !escenario->fondo || !paletasEfectos) return;
  for (const Vector3& boca : Clase().bocas)
    mundo->AnadeEfectoFondo(EfectoFondo::CreaFogonazo(
        *escenario->fondo, paletasEfectos->libreria, PuntoLocalAMundoDeBicho(boca, *dueno),
        dueno->GetAngulo(), mates::DeGrados(Clase().elevacion)));
}

// It doesn't wait for a frame that its model lacks, or has played past.
void GestorAnimCanionEstatico::AvanzaRafaga() {
  if (tiro == Tiro::Esperando) {
    if (ticksGesto > 0 && dueno->animador && !dueno->animador->EsAnimacionEnFrame(ANIM_METRALLAZO, 1)) return;
    tiro = Tiro::Fuera;
    ticksGesto = dueno->NumFramesAnim(ANIM_METRALLAZO);
    rafaga.Empieza(dueno->GetPosicion(), caida.punto);
  } else if (Clase().aTierra && !rafaga.Acabada()) {
    rafaga.Avanza(*dueno, dueno->GetPosicion());
  } else if (ticksGesto == 0) {
    tiro = Tiro::Ninguno;
    dueno->PideAnimLibre(ANIM_QUIETO);
  }
}

// --- Its gunner ---

Bicho* GestorAnimCanionEstatico::Artillero() const {
  const PasajeroHabitaculo* pasajero = dueno->habitaculo->GetConductor();
  return pasajero ? pasajero->bicho.Get() : nullptr;
}

void GestorAnimCanionEstatico::Coloca(Bicho& bicho, const PlazaHabitaculo& plaza) const {
  const bool fuera = plaza.enExterior && plaza.tieneExterior;
  const Vector3 punto = PuntoLocalAMundoDeBicho(fuera ? plaza.posFuera : plaza.posDentro, *dueno);
  bicho.Coloca(dueno->GetEscenario(), LugarAlcanzado(*dueno, punto));
  bicho.SetAnguloMarcado(dueno->GetAngulo() + (fuera ? plaza.angFuera : plaza.angDentro));
}

void GestorAnimCanionEstatico::SientaArtillero(PasajeroHabitaculo& pasajero) const {
  Bicho& bicho = *pasajero.bicho;
  pasajero.plaza->enExterior = true;
  bicho.SetVisible(true);
  bicho.EnganchaGrafico(*dueno);
  Coloca(bicho, *pasajero.plaza);
  if (bicho.usaHabitaculo) bicho.usaHabitaculo->RestaurarEnMundo(0);  // fire and gas reach him, too
}

void GestorAnimCanionEstatico::LevantaArtillero(Bicho& bicho, int32_t indice) const {
  PlazaHabitaculo* plaza = dueno->habitaculo->GetPlaza(indice);
  if (!plaza || !std::exchange(plaza->enExterior, false)) return;
  bicho.DesenganchaGrafico();
  bicho.PideAnimAvance(AnimAvance::Ninguno);
  if (bicho.motor) bicho.motor->Para();
  Coloca(bicho, *plaza);
  if (bicho.usaHabitaculo) bicho.usaHabitaculo->OcultarDelMundo();
}
