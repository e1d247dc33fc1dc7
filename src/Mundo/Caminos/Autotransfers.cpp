#include "Mundo/Caminos/Autotransfers.h"

#include <algorithm>
#include <optional>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Mundo/Bicho/Avisos/Seguimiento.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/SitiosLibres.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

Sector* SectorEn(const Escenario* escenario, const Vector3& punto) {
  if (!escenario) return nullptr;
  Sector* bajo = escenario->GetSectorBajoPunto(punto);
  return bajo ? bajo : escenario->GetSectorEnPunto(EnPlanta(punto));
}

std::optional<Autotransfer> Lee(const ElementoNotacion& e) {
  if (!e.Tiene("ESC")) return std::nullopt;
  // No name is that short; and where the origin is a number, so is the destination.
  const bool porIndice = e.GetCadena("ESC").size() <= 2;
  const auto escenario = [&](std::string_view clave) {
    return porIndice ? mundo->GetEscenario(e.GetEntero(clave))
                     : mundo->BuscaEscenarioPorNombre(e.GetCadena(clave));
  };
  Autotransfer a;
  a.origen = SectorEn(escenario("ESC"), e.GetVector3("POS"));
  a.destino.punto = e.GetVector3("POSDEST");
  a.destino.sector = SectorEn(escenario("ESCDEST"), a.destino.punto);
  a.anguloDestino = e.GetAngulo("ANGDEST");
  a.anguloOrigen = e.GetAngulo("ANGORIG", a.anguloDestino);
  a.peatones = e.GetBool("AUTOTRANSFER_PEATONES", true);
  a.vehiculos = e.GetBool("AUTOTRANSFER_VEHICULOS");
  return a.origen && a.destino.sector ? std::optional(a) : std::nullopt;
}

}  // namespace

void Autotransfers::LeerAutotransfers(const ElementoNotacion& entradas) {
  for (int i = 0; i < entradas.NumHijos(); ++i) {
    const auto a = Lee(*entradas.GetHijoPorIndice(i));
    if (!a) {
      Informa(Gravedad::Aviso,
              "AUTOTRANSFERS: entry %d is left out: it needs ESC and ESCDEST, and ground at both ends",
              i + 1);
      continue;
    }
    lista.push_back(*a);
    if (a->peatones) mundo->cambiosSectores.ActivaFlags(*a->origen, Sector::kAutotransferPeatones);
    if (a->vehiculos) mundo->cambiosSectores.ActivaFlags(*a->origen, Sector::kAutotransferVehiculos);
  }
}

void Autotransfers::QuitaHacia(int32_t escenario) {
  const auto lleva = [=](const Autotransfer& a) {
    return a.origen && a.destino.sector && a.destino.sector->escenario->indice == escenario;
  };
  std::vector<Autotransfer> quitados;
  std::ranges::copy_if(lista, std::back_inserter(quitados), lleva);
  std::erase_if(lista, lleva);
  for (const Autotransfer& a : quitados)
    mundo->cambiosSectores.DesactivaFlags(*a.origen, (a.peatones ? Sector::kAutotransferPeatones : 0u) |
                                                         (a.vehiculos ? Sector::kAutotransferVehiculos : 0u));
}

void Autotransfers::Serializa(FlujoMemoria& flujo) {
  constexpr size_t kBytes = 38;
  lista.resize(flujo.Cuenta(lista.size(), kBytes));
  for (Autotransfer& a : lista) {
    SerializaRef(flujo, a.origen);
    ::Serializa(flujo, a.destino);
    flujo.Campos(a.anguloOrigen, a.anguloDestino, a.peatones, a.vehiculos);
    if (!a.origen || !a.destino.sector) return flujo.Falla("an automatic transfer lacks its sector");
  }
}

const Autotransfer* Autotransfers::BuscaPorClave(const Sector* origen) const {
  const auto cual = std::ranges::find(lista, origen, &Autotransfer::origen);
  return cual == lista.end() ? nullptr : &*cual;
}

bool Autotransfers::LlevanAlMismoSitio(const Sector& a, const Sector& b) const {
  if (!a.Es(Sector::kAutotransferPeatones) || !b.Es(Sector::kAutotransferPeatones)) return false;
  const Autotransfer *deA = BuscaPorClave(&a), *deB = BuscaPorClave(&b);
  return deA && deB && deA->destino.sector == deB->destino.sector;
}

void SaltaPorAutotransfer(Bicho& bicho, const PosicionMundo& destino, Angulo angulo) {
  const Vector3 desde = bicho.GetPosicion();
  const Angulo girado = angulo - bicho.GetAngulo();
  bicho.PonPosicion(SitioDePieJuntoA(destino, angulo, bicho), angulo);
  VisorSigueABicho(bicho, desde, girado);
}
