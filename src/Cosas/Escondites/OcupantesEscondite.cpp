#include "Cosas/Escondites/OcupantesEscondite.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

bool OcupantesEscondite::Esconder(Bicho& quien, Bicho& escondite) {
  if (quien.escondite) return false;
  const auto categorias = static_cast<uint16_t>(quien.categorias & ~EJEC);
  ocupantes.push_back({&quien, categorias});
  mundo->DesregistraBicho(quien, categorias);
  quien.SetVisible(false);
  quien.escondite = &escondite;
  return true;
}

bool OcupantesEscondite::Sacar(Bicho& quien, const SalidaEscondite& salida) {
  const auto suyo = std::ranges::find(ocupantes, &quien, [](const Ocupante& o) { return o.bicho.Get(); });
  if (suyo == ocupantes.end() || !salida.lugar.sector) return false;
  const uint16_t categorias = suyo->categorias;
  ocupantes.erase(suyo);
  quien.escondite = nullptr;
  quien.PonPosicion(salida.lugar, salida.angulo);
  quien.SetVisible(true);
  mundo->RegistraBicho(quien, categorias);
  if (quien.estado & Bicho::kFueraDeJuego) mundo->DesregistraBicho(quien, CHOC);
  return true;
}

std::vector<Bicho*> OcupantesEscondite::GetLista() const {
  std::vector<Bicho*> lista;
  for (const Ocupante& ocupante : ocupantes)
    if (ocupante.bicho) lista.push_back(ocupante.bicho);
  return lista;
}

std::vector<Bicho*> OcupantesEscondite::Vivos() const {
  std::vector<Bicho*> lista = GetLista();
  std::erase_if(lista, [](const Bicho* b) { return b->estado & Bicho::kMuerto; });
  return lista;
}

void OcupantesEscondite::RepartirImpacto(const Golpe& golpe) {
  const std::vector<Bicho*> vivos = Vivos();
  if (vivos.empty()) return;
  const ModoEnergia modo = golpe.impacto.modoEnergia;
  const int32_t total = modo == ModoEnergia::Cantidad         ? golpe.impacto.cantidad
                        : modo == ModoEnergia::MitadDelMaximo ? 100
                                                              : 200;
  Golpe parte = golpe;
  parte.impacto = Impacto(TipoImpacto::ACubierto);
  parte.impacto.cantidad = total / static_cast<int32_t>(vivos.size());
  for (Bicho* ocupante : vivos) EnviaImpacto(*ocupante, parte);
}

void OcupantesEscondite::Serializa(FlujoMemoria& flujo) {
  ocupantes.resize(flujo.Cuenta(ocupantes.size(), 6));
  for (Ocupante& ocupante : ocupantes) {
    SerializaRef(flujo, ocupante.bicho);
    flujo.Campo(ocupante.categorias);
  }
}

std::optional<SalidaEscondite> PuntoSalidaEscondite(const Bicho& escondite, const Bicho& quien,
                                                    Punto2 hacia) {
  const Sector* sector = escondite.GetSector();
  if (!sector) return {};
  const Punto2 centro = EnPlanta(sector->centro);
  const Sector::Salida salida = sector->SalidaRayo(centro, hacia - centro);
  if (!salida.borde || salida.t >= 1 || !PuedePisarSector(salida.borde->vecino, quien, Movilidad::Aliado, 0))
    return {};
  return SalidaEscondite{lugares::Dentro(*salida.borde->vecino, centro + (hacia - centro) * salida.t),
                         geometria::Rumbo(hacia - centro)};
}

std::optional<SalidaEscondite> BuscaSalidaPorAngulo(const Bicho& escondite, Angulo angulo) {
  constexpr Angulo kPaso = mates::DeGrados(10);
  constexpr uint32_t kIntentos = 36;
  constexpr float kHolgura = 0.1f;
  for (uint32_t i = 0; i < kIntentos; ++i) {
    // 0, 1, 2, -1, 3, -2, ... steps aside.
    const Angulo rumbo = i < 2   ? angulo + i * kPaso
                         : i % 2 ? angulo - i / 2 * kPaso
                                 : angulo + (i / 2 + 1) * kPaso;
    const Punto2 local =
        escondite.forma ? PuntoContactoFormaEnDireccion(
                              *escondite.forma, geometria::Direccion(rumbo - escondite.GetAngulo()), kHolgura)
                              .punto
                        : Punto2{};
    const PosicionMundo lugar =
        SueloJuntoA(escondite, EnPlanta(escondite.GetPosicion()) + Girado(local, escondite.GetAngulo()));
    if (PuedePisarSector(lugar.sector, escondite, Movilidad::Aliado, 0)) return SalidaEscondite{lugar, rumbo};
  }
  return {};
}
