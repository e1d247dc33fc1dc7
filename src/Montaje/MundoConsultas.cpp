// Who is where, and the registers that behaviours keep in the world.
#include <algorithm>
#include <cmath>

#include "Base/utils/Matematica.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/Perfil.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/RejillaEscenario.h"

void Mundo::NuevaMarcaBichos() {
  if (++marcaBichos) return;
  for (Bicho* bicho : bichos) bicho->marcaConsulta = 0;
  marcaBichos = 1;
}

void Mundo::Marca(Bicho& bicho) const { bicho.marcaConsulta = marcaBichos; }

bool Mundo::Marcado(const Bicho& bicho) const { return bicho.marcaConsulta == marcaBichos; }

std::vector<Bicho*> Mundo::BichosEnSegmento(Punto2 desde, Punto2 hasta, Escenario& escenario) const {
  std::vector<Bicho*> hallados;
  const RejillaEscenario& rejilla = escenario.Rejilla();
  rejilla.GetCuadricula().CadaCeldaEnSegmento(desde, hasta, [&](Celda celda) {
    for (Bicho* bicho : rejilla.Bichos(celda)) {
      if (Marcado(*bicho)) continue;
      Marca(*bicho);
      hallados.push_back(bicho);
    }
  });
  return hallados;
}

std::vector<Bicho*> Mundo::BichosEnDireccion(const Vector3& punto, int escenario, Angulo direccion,
                                             uint32_t mascara) const {
  constexpr float kCerca = 70;
  constexpr double kAbanico = mates::DeGrados(45), kAbanicoCerca = mates::DeGrados(90);
  std::vector<Bicho*> hallados;
  for (const Categoria cual : {SELP, SELE})
    for (Bicho* bicho : Conjunto(cual)) {
      if (bicho->GetEscenario() != escenario || !(bicho->mascaraInterfaz & mascara)) continue;
      const Vector3 d = bicho->GetPosicion() - punto;
      const double desvio =
          std::abs(static_cast<double>(static_cast<int32_t>(mates::AnguloDe(d.x, d.y) - direccion)));
      if (desvio < (d.x * d.x + d.y * d.y > kCerca * kCerca ? kAbanico : kAbanicoCerca))
        hallados.push_back(bicho);
    }
  return hallados;
}

uint16_t Mundo::GetColorVista(ColorVista cual, int escenario) const {
  const size_t i = static_cast<size_t>(cual);
  const EscenarioGrafico* grafico = graficos->GetEscenarioGrafico(escenario);
  return grafico ? grafico->coloresVista[i].value_or(coloresVista[i]) : coloresVista[i];
}

int Mundo::EscenarioBuceoDeSector(const Sector& sector) const {
  const EscenarioGrafico* grafico = graficos->GetEscenarioGrafico(sector.escenario->indice);
  if (!grafico) return -1;
  int destino = grafico->destinoBuceo;
  for (const auto& zona : grafico->zonasBuceo)
    if (sector.EnZona(zona.zona)) destino = zona.destino;
  return destino;
}

static void AnadeUnaVez(std::vector<Bicho*>& lista, Bicho& bicho) {
  if (std::find(lista.begin(), lista.end(), &bicho) == lista.end()) lista.push_back(&bicho);
}

void Mundo::AnadeBichoARejilla(Bicho& bicho) {
  if (std::find(enRejilla.begin(), enRejilla.end(), &bicho) != enRejilla.end()) return;
  enRejilla.push_back(&bicho);
  EntraEnRejilla(bicho);
}

void Mundo::EntraEnRejilla(Bicho& bicho) {
  if (const Sector* sector = bicho.GetSector()) sector->escenario->Rejilla().RegistraPorRadio(bicho);
}

void Mundo::QuitaBichoDeRejilla(Bicho& bicho) {
  if (!std::erase(enRejilla, &bicho)) return;
  for (auto& escenario : escenarios) escenario->Rejilla().QuitaPorRadio(bicho);  // it may have moved
}

void Mundo::AnadeBichoEscenario(Bicho& puerta) { AnadeUnaVez(puertasSector, puerta); }

Bicho* Mundo::BichoEnSector(const Sector& sector) const {
  for (Bicho* puerta : puertasSector)
    if (puerta->GetSector() == &sector) return puerta;
  return nullptr;
}

void Mundo::AnadeProtegido(Bicho& bicho) { AnadeUnaVez(protegidos, bicho); }

static_assert(kNumTiposBicho <= kNumRecogibles && kNumRecogibles == Mundo::TiposObjeto().size(),
              "saved games and profiles have no room for that kind: give them more, and a new version");

void Mundo::MarcaTipoObjeto(TipoBicho tipo) {
  if (TieneTipoObjeto(tipo)) return;
  PonTipoObjeto(tipo);
  if (perfil) gestorPerfiles->MarcaRecogido(perfil->id, static_cast<int>(tipo));
}

void Mundo::MarcaTiposLlevados() {
  for (const Bicho* const bicho : bichos)
    if (const Bicho* const portador = bicho->GetPortador();
        portador && EsMiembroEquipo(*portador) && EsParaGuardar(*bicho))
      PonTipoObjeto(bicho->tipo);
}

void Mundo::OcultaBichosEnZona(const Escenario& escenario, int zona) {
  const auto enZona = [&](const Sector* sector) {
    return sector && sector->escenario == &escenario && sector->EnZona(zona);
  };
  for (Bicho* bicho : bichos) {
    const Bicho* donde = bicho->GetTransporte() ? bicho->GetTransporte() : bicho;  // a rider stands nowhere
    if (enZona(donde->GetSector())) bicho->SetVisible(false);
  }
  for (Bicho* bicho : percepcion->ConDummyActivo())
    if (bicho && enZona(bicho->dummy->GetLugar().sector)) bicho->SetVisible(false);  // leans out into it
}
