#include "Jugador/Herramientas/ConsultasEquipo.h"

#include <algorithm>
#include <array>

#include "Cuerpo/Motores/MotorPuntos.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Aliados/ComporAliadoScript.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Caminos/Rincones.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Suelo/Sector.h"
#include "Mundo/Trucos.h"

bool EsMiembroControlable(const Bicho& bicho) {
  using enum Rol;
  const Rol rol = RosterAliados::IndiceDeBicho(bicho);
  return rol != Ninguno && rol != Cantora && rol != Canelo && rol != Robles && rol != Chusma;
}

bool MiembroDisponible(const Bicho& bicho) {
  return bicho.personaje && !(bicho.personaje->accion & EstadoPersonaje::kAsomado);
}

bool HayMiembroCerca(const Bicho& bicho, float distanciaCuadrada) {
  return std::ranges::any_of(RosterAliados::kEquipo, [&](Rol rol) {
    const Bicho* const otro = RosterAliados::GetBicho(rol);
    return otro && otro != &bicho && EsMiembroControlable(*otro) &&
           otro->GetEscenario() == bicho.GetEscenario() &&
           LongitudCuadrada(otro->GetPosicion() - bicho.GetPosicion()) <= distanciaCuadrada;
  });
}

bool EstaEnDistanciaDeControl(const Bicho& bicho) {
  constexpr float kDistanciaCuadrada = 50000;
  const bool versus = controlPersonajes && controlPersonajes->Versus();
  if (versus) return controlPersonajes->GetBando() == static_cast<int32_t>(bicho.GetBandoInicial());
  return trucos.sinChequeoDistancia || bicho.mascaraInterfaz & kRasgoMandoADistancia ||
         HayMiembroCerca(bicho, kDistanciaCuadrada);
}

bool SabeHacer(const Bicho& bicho, VerboOrden verbo) {
  if (const auto* const aliado = dynamic_cast<const ComporAliadoScript*>(bicho.GetComportamiento()))
    return aliado->Entiende(verbo);
  const auto* const compor = UsuarioDe(bicho);
  return compor && compor->BuscaAccion(TablaVerboAccion(verbo));
}

bool AtontaConLosPunos(const Bicho& bicho) {
  const uint32_t capacidades = bicho.personaje->capacidades;
  return RosterAliados::IndiceDeBicho(bicho) != Rol::Espia && capacidades & EstadoPersonaje::kPelea &&
         !(capacidades & EstadoPersonaje::kNoAtonta);
}

const Sector* SueloDePartida(const Bicho& actor) {
  const MotorPeaton* const piernas = PeatonDe(actor);
  return piernas ? piernas->SueloTrasTrepar() : actor.GetSector();
}

bool SinPasoHasta(const Bicho& actor, const Bicho& cosa) {
  using enum EstadoFisico;
  const NodoPuntos* const parada = ParadaDeAscensor(cosa);
  const Sector* const alli = parada ? parada->SueloDeAcceso() : cosa.GetSector();
  const Sector* const aqui = SueloDePartida(actor);
  if ((actor.estadoFisico != Andando && actor.estadoFisico != Agachado) || !aqui || !alli ||
      !alli->Es(Sector::kTransitable))
    return false;
  return alli->EsAgua() ? SinPasoAPie(*aqui, *alli) : SinPasoHasta(actor, *alli);
}

// A swimmer gets out on any shore, but by the same order no farther.
bool SinPasoHasta(const Bicho& actor, const Sector& suelo, bool corre) {
  const Sector* const aqui = SueloDePartida(actor);
  const ComporUsuario* const compor = UsuarioDe(actor);
  const PeticionCamino suyo = compor ? compor->MarchaHacia(&suelo, corre).camino : PeticionCamino();
  return aqui && SinPasoAPie(*aqui, suelo, suyo.movilidad, suyo.flags);
}

std::string_view NombreSeleccion(const Bicho& bicho) {
  constexpr std::array<std::string_view, kNumRoles> kNombres{"",
                                                             "BREVANE_SELEC",
                                                             "FRANCOTIRADOR_SELEC",
                                                             "CONDUCTOR_SELEC",
                                                             "ARTIFICIERO_SELEC",
                                                             "ESPIA_SELEC",
                                                             "LANCHERO_SELEC",
                                                             "CANTORA_SELEC",
                                                             "RATERO_SELEC",
                                                             "CANELO_SELEC",
                                                             "ROBLES_SELEC",
                                                             ""};
  return kNombres[static_cast<size_t>(RosterAliados::IndiceDeBicho(bicho))];
}
