// How a player's character moves and gestures for its actions.

#include "Cuerpo/Animadores/Animador.h"
#include "Gente/Criaturas/VaPorTierra.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Suelo/Sector.h"

namespace {

// Asks for a way, and if there is none once more: through closed doors that anybody can open, if he knows
// how.
auto AbriendoPuertas(const ComporUsuario& quien, Marcha marcha, const auto& pide) {
  const auto abierto = pide(marcha);
  return abierto || !quien.AbrePuertasDePaso(marcha) ? abierto : pide(marcha);
}

}  // namespace

bool ComporUsuario::PuedeCorrer() const {
  const EstadoFisico fisico = dueno->estadoFisico;
  return fisico == EstadoFisico::Nadando || fisico == EstadoFisico::Buceando ||
         (fisico == EstadoFisico::Andando && dueno->estadoLogico.Actual() == Postura::Normal);
}

float ComporUsuario::VelocidadPostura(bool corre) const { return dueno->VelocidadPrefijadaPorModo(corre); }

Postura ComporUsuario::GetAgachado() const {
  return dueno->estadoLogico.Actual() == Postura::Agachado ? Postura::Agachado : Postura::Normal;
}

Caminante ComporUsuario::Camina(bool corre) const {
  if (dueno->marcas & kMarcaDetenido) return kSoldadoAPie;
  Caminante el = CaminanteDe(Andarin::Equipo, dueno->estadoFisico);
  if (!VaPorTierra(dueno->estadoFisico)) return el;
  if (corre && saltaVallas) el.flags |= FL_USA_VALLAS;
  if (corre && saltaAcantilados) el.flags |= FL_USA_SALTO_DE_ACANTILADOS;
  return el;
}

Marcha ComporUsuario::MarchaHacia(const Sector* destino, bool corre) const {
  corre = corre && PuedeCorrer();
  const auto [movilidad, flags] = Camina(corre);
  Marcha marcha{{movilidad, flags, VelocidadPostura(corre), corre}, GetAgachado()};
  if (GetRol() == Rol::Lanchero) marcha.camino.flags |= FL_USA_VALLAS_ESPECIALES;
  if (!destino) return marcha;

  const EstadoFisico fisico = dueno->estadoFisico;
  const bool alAgua = (fisico == EstadoFisico::Andando || fisico == EstadoFisico::Agachado) &&
                      destino->EsMojado() && BuscaAccion(IdAccion::Nadar);
  const bool aTierra = fisico == EstadoFisico::Nadando && !destino->EsMojado();
  if (alAgua || aTierra) marcha.camino.movilidad = Movilidad::AliadoAnfibio;
  if (alAgua) marcha.camino.flags |= FL_USA_SALTO_DE_ACANTILADOS_A_AGUA;
  return marcha;
}

bool ComporUsuario::AbrePuertasDePaso(Marcha& marcha) const {
  const EstadoFisico fisico = dueno->estadoFisico;
  if (!BuscaAccion(IdAccion::AbrirPuertaInterior) ||
      !(VaPorTierra(fisico) || fisico == EstadoFisico::LlevandoAlgo))
    return false;
  marcha.camino.flags |= FL_USA_PUERTAS_INTERIORES_ABIERTAS_A_TODOS;
  return true;
}

bool ComporUsuario::IrAPos(const PosicionMundo& destino, bool corre) {
  return AbriendoPuertas(*this, MarchaHacia(destino.sector, corre),
                         [&](const Marcha& marcha) { return movimiento.IrAPos(destino, marcha); });
}

bool ComporUsuario::AcercarseAPos(const PosicionMundo& destino, bool corre) {
  Marcha marcha = MarchaHacia(destino.sector, corre);
  AbrePuertasDePaso(marcha);
  return movimiento.Acercarse(destino, marcha);
}

std::optional<PosicionMundo> ComporUsuario::LoMasCerca(const PosicionMundo& destino, bool corre) const {
  Marcha marcha = MarchaHacia(destino.sector, corre);
  AbrePuertasDePaso(marcha);
  return movimiento.LoMasCerca(destino, marcha);
}

bool ComporUsuario::IrAPosYGirar(const PosicionMundo& destino, Angulo final, bool corre) {
  return movimiento.IrAPosYGirar(destino, final, MarchaHacia(destino.sector, corre));
}

bool ComporUsuario::IrAPosConVelocidad(const PosicionMundo& destino, float velocidad, bool corre) {
  Marcha marcha = MarchaHacia(destino.sector, corre);
  marcha.camino.velocidad = velocidad;
  return movimiento.IrAPos(destino, marcha);
}

// What stands between two places is worked from whichever of them is easier to reach.
bool ComporUsuario::IrAPuntoManejo(Bicho& objetivo, bool corre, ModoAproximacion como) {
  if (const auto* puerta = objetivo.Datos<DatosPuertaSector>())
    return IrAPosConPeticion(puerta->PuntoEspera(*dueno), puerta->PuntoPaso(*dueno), corre).has_value();
  if (const auto* alambre = objetivo.Datos<DatosAlambrada>())
    return IrAPosConPeticion(alambre->ladoA, alambre->ladoB, corre).has_value();
  return AbriendoPuertas(*this, MarchaHacia(objetivo.GetSector(), corre), [&](const Marcha& marcha) {
    return movimiento.IrAPuntoManejo(objetivo, como, marcha);
  });
}

std::optional<size_t> ComporUsuario::IrAPosPorCamino(std::span<const PosicionMundo> candidatos, bool corre) {
  return AbriendoPuertas(*this, MarchaHacia(nullptr, corre), [&](const Marcha& marcha) {
    return movimiento.IrAPosPorCamino(candidatos, marcha);
  });
}

// A swimmer goes ashore for it, and whoever can swims to the far shore; but nobody gets wet for a ladder
// whose foot is in the water.
std::optional<int> ComporUsuario::IrAPosConPeticion(const PosicionMundo& a, const PosicionMundo& b,
                                                    bool corre) {
  const bool enElAgua = a.sector && a.sector->EsAgua();
  const Sector* const hacia = enElAgua && dueno->estadoFisico != EstadoFisico::Nadando ? nullptr : a.sector;
  return AbriendoPuertas(*this, MarchaHacia(hacia, corre),
                         [&](const Marcha& marcha) { return movimiento.IrAPosConPeticion(a, b, marcha); });
}

bool ComporUsuario::UsarTransfer(Bicho& transfer, bool corre) {
  return AbriendoPuertas(*this, MarchaHacia(nullptr, corre),
                         [&](const Marcha& marcha) { return movimiento.UsarTransfer(transfer, marcha); });
}

bool ComporUsuario::PegarseACulo(Bicho& objetivo) {
  const auto [movilidad, flags] = Camina(false);
  return movimiento.PegarseACulo(objetivo, movilidad, flags);
}

float ComporUsuario::LongitudCamino(const PosicionMundo& destino) {
  return movimiento.LongitudCamino(destino, kSoldadoAPie.movilidad, kSoldadoAPie.flags);
}

// Soldiers see it crouched, or upright, from the order on; a change that fails puts that right again.
bool ComporUsuario::CambiarPostura(Postura postura, Bicho* objeto) {
  if (postura == Postura::Normal) dueno->estado &= ~Bicho::kTumbado;
  if (postura == Postura::Agachado) dueno->estado |= Bicho::kTumbado;
  cambiandoPostura = true;
  return movimiento.CambiarPostura(postura, objeto);
}

void ComporUsuario::LanzarAnimacion(IdAnimacion id) {
  inquieto = false;
  animacion.Lanzar(id);
}

void ComporUsuario::LanzarGesto(IdAnimacion id) {
  LanzarAnimacion(id);
  const DummyBicho* const doble = dueno->dummy.get();
  if (doble && doble->Activo() && doble->animador && dueno->TieneAnimacion(id))
    doble->animador->PideAnimLibre(id, -1, 1);
}

void ComporUsuario::PararAnimacion() {
  if (!FueraDeJuego()) animacion.Parar();
  inquieto = false;
}

void ComporUsuario::SetEnAccion(bool enAccion) {
  if (enAccion || dueno->estadoFisico != EstadoFisico::Agachado) dueno->enAccion = enAccion;
}
