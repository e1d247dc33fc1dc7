#include "Cosas/Destruccion/Farola.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Cosas/Destruccion/Rebote.h"
#include "Cuerpo/Escena/PegableYDesaparecible.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr TipoSonido kCaida = TipoSonido::SCHZ;
constexpr float kSuSitio = 50;  // a piece of ground that is its own ends nearer than that

}  // namespace

bool Farola::Lee(const ElementoNotacion& e) {
  const ElementoNotacion* pos = e.GetHijo("POSMUNDO");
  const Escenario* suelo = pos ? mundo->BuscaEscenarioPorNombre(pos->GetCadena("ESC")) : nullptr;
  if (!suelo) {
    Informa(Gravedad::Error, "a street lamp needs POSMUNDO, in a scenario of the mission");
    return false;
  }
  escenario = suelo->indice;
  lugar.punto = pos->GetVector3("XYZ");
  lugar.sector = suelo->GetSectorBajoPunto(lugar.punto);
  forma.Inicia(e.GetReal("ALTURA"), e.GetReal("RADIO"));
  angInicial = e.GetAngulo("INIT_ANG");
  angFinal = angInicial + e.GetAngulo("OFFSET_ANG");
  objeto.Carga(escenario, e.GetCadena("ABI"));
  objeto.PonPlanoProfundidad(forma.radio, forma.altura);
  objeto.PonPosicion(lugar.punto);
  objeto.PonMarca(true);
  if (lugar.sector) {
    const auto lejos = [&](Punto2 esquina) { return Distancia(esquina, EnPlanta(lugar.punto)) > kSuSitio; };
    if (lugar.sector->Es(Sector::kTransitable) && std::ranges::any_of(lugar.sector->Vertices(), lejos))
      Informa(Gravedad::Aviso,
              "the ground of the lamp at ( %g %g ) is wider than the lamp, which shuts all of it%s",
              lugar.punto.x, lugar.punto.y, LineasDe("FAROLAS").c_str());
    mundo->cambiosSectores.ActivaFlags(*lugar.sector, Sector::kFarola);
    mundo->cambiosSectores.DesactivaFlags(*lugar.sector, Sector::kTransitable);
  }
  PrecargaSonidoFisico(kCaida);
  return true;
}

void Farola::Sufre(const OndaExpansiva& onda) {
  Escenario& suelo = *onda.lugar.sector->escenario;
  const Vector3& centro = onda.lugar.punto;
  if (!derribada && suelo.indice == escenario &&
      CirculoTocaForma(EnPlanta(centro), onda.radio, forma, {lugar.punto}) &&
      suelo.LineaExplosionLibre(centro + Vector3{0, 0, 0.5f}, lugar.punto + Vector3{0, 0, forma.altura},
                                onda.lugar.sector))
    Derriba(centro, onda.fila.crecimiento / 2);
}

void Farola::Sufre(const Bicho& vehiculo) {
  if (!derribada && vehiculo.GetEscenario() == escenario && vehiculo.forma && vehiculo.motor &&
      ChocanFormas(*vehiculo.forma, {vehiculo.GetPosicion(), vehiculo.GetAngulo()}, forma, {lugar.punto}))
    Derriba(vehiculo.GetPosicion(), std::abs(vehiculo.motor->GetVelocidad()));  // it may be backing
}

void Farola::Derriba(const Vector3& desde, float fuerza) {
  derribada = true;
  objeto.Carga(escenario, "FAROLA_PIE.ABI");
  objeto.PonPlanoProfundidad(8, 10);
  objeto.PonPosicion(lugar.punto);
  objeto.PonMarca(true);
  objeto.PonCapa(kCapaFondo);

  Angulo rumbo = geometria::Rumbo(EnPlanta(lugar.punto - desde));
  if (!mates::EnArco(rumbo, angInicial, angFinal))
    rumbo = geometria::Separacion(rumbo, angInicial) < geometria::Separacion(rumbo, angFinal) ? angInicial
                                                                                              : angFinal;
  auto poste = std::make_unique<PegableYDesaparecible>();
  poste->Inicia("FAROLA_POSTE.ABI", escenario, lugar.punto, rumbo);
  mundo->AnadeObjetoEspecial(std::move(poste));
  if (lugar.sector) LanzaFarol(rumbo, fuerza);
  LanzaSonidoFisico(kCaida, lugar.punto, escenario, std::min(fuerza * 0.1f, 1.0f));
}

void Farola::LanzaFarol(Angulo rumbo, float fuerza) const {
  constexpr float kAlturaFarol = 70;
  auto farol = std::make_unique<Bicho>();
  farol->IniciaSimple(mundo->generadorTokens.NuevoToken("farol"), "NEUTRAL", {}, nullptr);
  farol->PonPosicion({lugar.punto + Vector3{0, 0, kAlturaFarol}, lugar.sector}, rumbo);
  auto compor = std::make_unique<ComporRebote>();
  compor->IniciaConModelo("FAROLA_FAROL.ABI");
  farol->SetComportamiento(std::move(compor));
  auto motor = std::make_unique<MotorRebote>();
  const Punto2 velocidad = geometria::Direccion(rumbo) * fuerza;
  motor->AsignaYArranca(*farol, {velocidad.x, velocidad.y, 0});
  farol->motor = std::move(motor);
  Bicho& enMundo = mundo->AnadeBicho(std::move(farol));
  enMundo.IniciaEnMundo();
  mundo->RegistraBicho(enMundo, EJEC);
}

void Farola::Serializa(FlujoMemoria& flujo) {
  ::Serializa(flujo, lugar);
  flujo.Campos(escenario, derribada, angInicial, angFinal);
  forma.Serializa(flujo);
  objeto.Serializa(flujo);
}
