#include "Mundo/Geometria/Cable.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Cuerpo/Animadores/EfectoParticulas.h"
#include "Cuerpo/Escena/LineaCuerda.h"
#include "Mundo/Bicho/DatosPoste.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using lugares::AAltura;

void Electrocuta(Bicho& bicho) {
  EnviaImpacto(bicho, {.impacto = Impacto(TipoImpacto::Mortal), .lugar = bicho.GetLugar()});
}

Sector* SectorTras(const Bicho& desde, Punto2 hasta) {
  Sector* suyo = desde.GetSector();
  return suyo ? suyo->escenario->GetSectorAlFinalDeSegmento(EnPlanta(desde.GetPosicion()), hasta, suyo)
              : nullptr;
}

bool EsCaraDe(const Bicho* ventana, const Bicho& cara) {
  const Transfer* datos = GetTransferDeBicho(ventana);
  return datos && (ventana == &cara || datos->hermano == &cara);
}

}  // namespace

Cable::Cable() = default;
Cable::~Cable() = default;

bool Cable::Lee(const ElementoNotacion& d) {
  token = d.GetCadena("TOKEN", "Desconocido");
  escenario = mundo->IndiceEscenario(d.GetCadena("ESC", "Desconocido"));
  const Escenario* donde = mundo->GetEscenario(escenario);
  const ElementoNotacion* lista = d.GetHijo("NODOS");
  if (!donde || !lista || lista->NumHijos() < 2) {
    Informa(Gravedad::Aviso, "cable %s is left out: it needs an ESC that there is, and two NODOS",
            token.c_str());
    return false;
  }
  for (int i = 0; i < lista->NumHijos(); ++i) {
    const ElementoNotacion& nodo = *lista->GetHijoPorIndice(i);
    const Vector3 punto = nodo.GetVector3("POS");
    nodos.push_back({{punto, donde->GetSectorEnPunto(EnPlanta(punto))}, nodo.GetReal("ALTURA")});
  }
  if (nodos.size() == 2) elasticidad = d.GetReal("ELASTICIDAD");
  pintadoDinamico = d.GetEntero("PINTADODINAMICO") != 0;
  electrificable = d.GetBool("ELECTRIFICABLE");
  electrificado = d.GetBool("ELECTRIFICADO");
  extremos = {{{d.GetNombre32("CABLE_INICIO"), d.GetNombre32("VENTANAINICIO"), d.GetNombre32("POSTE_INICIO")},
               {d.GetNombre32("CABLE_FIN"), d.GetNombre32("VENTANAFINAL"), d.GetNombre32("POSTE_FIN")}}};
  Dibuja();
  return true;
}

void Cable::Serializa(FlujoMemoria& flujo) {
  flujo.Nombre(token);
  nodos.resize(flujo.Cuenta(nodos.size(), sizeof(Vector3)));
  for (Nodo& nodo : nodos) {
    ::Serializa(flujo, nodo.lugar);
    flujo.Campo(nodo.altura);
  }
  for (Extremo& extremo : extremos)
    for (Nombre32* nombre : {&extremo.cable, &extremo.ventana, &extremo.poste}) flujo.Nombre(*nombre);
  flujo.Campos(escenario, elasticidad, comba, pintadoDinamico, electrificable, electrificado);
  lugares::Serializa(flujo, bichos);
  if (nodos.size() < 2 || !mundo->GetEscenario(escenario)) flujo.Falla("a cable without ends or a scenario");
  if (!flujo.Fallo()) Dibuja();
}

// --- Its shape ---

float Cable::Largo() const { return Distancia(Punta(kInicio), Punta(kFin)); }

Cable::Lado Cable::LadoMasCercano(Punto2 p) const {
  return LongitudCuadrada(p - Punta(kFin)) < LongitudCuadrada(p - Punta(kInicio)) ? kFin : kInicio;
}

size_t Cable::SegmentoEnPunto(Punto2 p) const {
  const float lejos = LongitudCuadrada(p - Punta(kInicio));
  size_t i = 0;
  while (i + 2 < nodos.size() &&
         LongitudCuadrada(EnPlanta(nodos[i + 1].lugar.punto) - Punta(kInicio)) < lejos)
    ++i;
  return i;
}

// A parabola: 0 at its ends, 1 in the middle.
float Cable::ComoDeCentrado(Punto2 p) const {
  const float medio = Largo() / 2;
  const float g = medio > 0 ? Distancia(p, Punta(LadoMasCercano(p))) / medio : 0;
  return 2 * g - g * g;
}

float Cable::AlturaEnPunto(Punto2 p) const {
  const size_t i = SegmentoEnPunto(p);
  const Vector3 a = nodos[i].Cima(), b = nodos[i + 1].Cima();
  const float largo = Distancia(EnPlanta(a), EnPlanta(b));
  const float recta = a.z + (largo > 0 ? Distancia(EnPlanta(a), p) / largo * (b.z - a.z) : 0);
  if (elasticidad <= 0) return recta;
  return recta - (elasticidad + (bichos.empty() ? 0 : comba)) / 2 * ComoDeCentrado(p);
}

// --- Its ends ---

void Cable::AvisaDeAusentes() const {
  const std::string yo = "cable " + std::string(token);
  for (const Extremo& extremo : extremos) {
    AvisaSiFalta(BuscaCable(extremo.cable), yo, "cable", extremo.cable);
    for (const Nombre32& nombre : {extremo.ventana, extremo.poste}) mundo->AvisaSiFaltaBicho(yo, nombre);
  }
}

Cable* Cable::CableEn(Lado lado) const { return BuscaCable(extremos[lado].cable); }
Bicho* Cable::VentanaEn(Lado lado) const { return mundo->BuscaBichoPorToken(extremos[lado].ventana); }
Bicho* Cable::PosteEn(Lado lado) const { return mundo->BuscaBichoPorToken(extremos[lado].poste); }

bool Cable::LlegaA(const Bicho& bicho) const {
  return std::ranges::any_of(std::array{kInicio, kFin}, [&](Lado lado) {
    return PosteEn(lado) == &bicho || EsCaraDe(VentanaEn(lado), bicho);
  });
}

std::optional<PosicionMundo> Cable::PuntoDeAgarre(const Bicho& poste, Punto2 referencia) const {
  constexpr float kBrazos = 18;
  std::optional<Punto2> punto;
  const DatosPoste* datos = poste.Datos<DatosPoste>();
  if (datos && datos->posicionAlternativa) {
    punto = EnPlanta(*datos->posicionAlternativa);
  } else if (const auto corte =
                 geometria::SegmentoCirculo(EnPlanta(poste.GetPosicion()), kBrazos, Punta(kInicio), Cuerda());
             corte.corte != geometria::CorteCirculo::Ninguno) {
    for (const float t : {corte.entra, corte.sale})
      if (const Punto2 p = Punta(kInicio) + Cuerda() * t;
          t >= 0 && t <= 1 && (!punto || Distancia(p, referencia) < Distancia(*punto, referencia)))
        punto = p;
  }
  Sector* sector = punto ? SectorTras(poste, *punto) : nullptr;
  if (!sector || !sector->Es(Sector::kTransitable) || sector->Es(Sector::kAlambrada)) return std::nullopt;
  return PosicionMundo{AAltura(*punto, AlturaEnPunto(*punto) - kColgado), sector};
}

std::optional<PosicionMundo> Cable::PuntoJuntoAExtremo(const Bicho& ventana) const {
  constexpr float kSeparacion = 12;
  const bool alInicio = EsCaraDe(VentanaEn(kInicio), ventana);
  if (!alInicio && !EsCaraDe(VentanaEn(kFin), ventana)) return std::nullopt;
  const Vector3 hacia = mates::VectorUnitario(NodoDe(kFin).lugar.punto - NodoDe(kInicio).lugar.punto);
  const Punto2 p = EnPlanta(ventana.GetPosicion() + hacia * (alInicio ? kSeparacion : -kSeparacion));
  return PosicionMundo{AAltura(p, AlturaEnPunto(p) - kColgado), SectorTras(ventana, p)};
}

// --- Who hangs from it ---

void Cable::Sube(Bicho& bicho) {
  Baja(bicho);
  bichos.emplace_back(&bicho);
  if (electrificado) Electrocuta(bicho);
}

bool Cable::Baja(const Bicho& bicho) {
  std::erase_if(bichos, [](const Ref<Bicho>& b) { return !b; });
  return std::erase_if(bichos, [&](const Ref<Bicho>& b) { return b == &bicho; }) > 0;
}

// Hits all who hang on it: over a copy, since they let go.
void Cable::Electrifica() {
  if (!electrificable) return;
  electrificado = true;
  for (Bicho* bicho : std::vector(bichos))
    if (bicho) Electrocuta(*bicho);
}

void Cable::Actualiza() {
  std::erase_if(bichos, [](const Ref<Bicho>& b) { return !b; });
  comba = 0;
  if (elasticidad > 0)
    for (const Bicho* bicho : bichos)
      comba +=
          ComoDeCentrado(EnPlanta(bicho->GetPosicion())) * elasticidad / static_cast<float>(bichos.size());
  Dibuja();
  Chispea();
}

// --- What is seen of it ---

void Cable::Dibuja() {
  constexpr int kTramosCombados = 8;
  constexpr Rgb kAcero{40, 40, 44};
  if (!pintadoDinamico || std::exchange(combaDibujada, comba) == comba) return;
  std::vector<Vector3> puntos;
  for (const Nodo& nodo : nodos) puntos.push_back(nodo.Cima());
  for (int i = 1; elasticidad > 0 && i < kTramosCombados; ++i) {
    const Punto2 p = Punta(kInicio) + Cuerda() * (static_cast<float>(i) / kTramosCombados);
    puntos.insert(puntos.end() - 1, AAltura(p, AlturaEnPunto(p)));
  }
  lineas.clear();
  for (size_t i = 0; i + 1 < puntos.size(); ++i)
    lineas.push_back(std::make_unique<LineaCuerda>(lugares::En(mundo->GetEscenario(escenario), puntos[i]),
                                                   puntos[i + 1], kAcero, false));
}

void Cable::Chispea() {
  constexpr float kChispasPorUnidad = 0.021881837f, kRadio = 20, kAlto = 15;
  for (const auto& chispa : chispas) chispa->Actualiza();
  std::erase_if(chispas, [](const auto& chispa) { return chispa->HaTerminado(); });
  if (!electrificado) return;
  if (!generador.Sembrado()) generador.SiembraConNombre(token);
  if (--ticksHastaChispa > 0) return;
  ticksHastaChispa = generador.Hasta(21) + 5;
  if (std::ssize(chispas) >= std::max(mates::AEntero(Largo() * kChispasPorUnidad), 1)) return;

  const auto azar = [this] { return generador.Entre(0, 1); };
  const Punto2 p = Punta(kInicio) + Cuerda() * (0.1f + 0.8f * azar());
  const Vector3 punto = AAltura(p, AlturaEnPunto(p)), direccion{2 * azar(), 2 * azar(), azar() - 1};
  auto& chispa = chispas.emplace_back(std::make_unique<EfectoParticulas>(escenario, 1, kRadio, kAlto));
  chispa->Coloca(punto, 0);
  chispa->PonEmisor(0, {.tipo = TipoEmisor::Chispa,
                        .posicion = punto,
                        .velocidad = direccion,
                        .fin = generador.Hasta(5) + 3,
                        .quitarAlTerminar = true});
}

// --- All of them ---

bool BancoCables::Lee(const ElementoNotacion& lista) {
  for (int i = 0; i < lista.NumHijos(); ++i)
    if (auto cable = std::make_unique<Cable>(); cable->Lee(*lista.GetHijoPorIndice(i))) {
      if (BuscaCablePorToken(cable->token))
        Informa(Gravedad::Aviso, "cable %s: there is one of that name already, which is found first%s",
                cable->token.c_str(), LineasDe(cable->token).c_str());
      cables.push_back(std::move(cable));
    }
  return true;
}

void BancoCables::AvisaDeAusentes() const {
  for (const auto& cable : cables) cable->AvisaDeAusentes();
}

void BancoCables::Actualiza() {
  for (const auto& cable : cables) cable->Actualiza();
}

void BancoCables::Serializa(FlujoMemoria& flujo) {
  cables.resize(flujo.Cuenta(cables.size(), 2 * sizeof(Vector3)));
  for (auto& cable : cables) {
    if (!cable) cable = std::make_unique<Cable>();
    cable->Serializa(flujo);
  }
  if (flujo.Fallo() && !flujo.Guarda()) cables.clear();
}

Cable* BancoCables::BuscaCablePorToken(std::string_view token) const {
  const auto cual =
      std::ranges::find_if(cables, [token](const auto& c) { return std::string_view(c->token) == token; });
  return token.empty() || cual == cables.end() ? nullptr : cual->get();
}

Cable* BuscaCable(std::string_view token) {
  return mundo->Geometria().cables.BuscaCablePorToken(Nombre32(token).Vista());  // names end after 31 letters
}

void SerializaRef(FlujoMemoria& flujo, Cable*& cable) {
  Nombre32 token;
  if (cable) token = cable->token;
  flujo.Nombre(token);
  if (!flujo.Guarda()) cable = BuscaCable(token);
}
