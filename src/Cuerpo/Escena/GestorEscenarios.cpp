#include "Cuerpo/Escena/GestorEscenarios.h"

#include <algorithm>
#include <array>

#include "Base/Plataforma/Sistema.h"
#include "Base/utils/AvanceCarga.h"
#include "Base/utils/Configuracion.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"

GestorEscenarios* gestorEscenarios = nullptr;

namespace {

constexpr std::array<uint8_t, 5> kXNoche{0, 64, 128, 192, 255};
constexpr std::array<uint8_t, 6> kXSepia{0, 17, 64, 128, 192, 255};

// A curve for each channel, and a last one for all of them.
template <size_t n>
std::vector<CurvaColor> Curvas(const std::array<uint8_t, n>& x,
                               const std::array<std::array<uint8_t, n>, 4>& y) {
  std::vector<CurvaColor> curvas;
  for (size_t i = 0; i < y.size(); ++i) {
    CurvaColor& c = curvas.emplace_back();
    c.canales = i == 3 ? 7 : 1u << i;
    for (size_t k = 0; k < n; ++k) c.puntos.push_back({x[k], y[i][k]});
  }
  return curvas;
}

}  // namespace

GestorEscenarios::GestorEscenarios()
    : cargaDinamica(!configuracion || configuracion->cargaDinamica), cuadrilla(plataforma::Nucleos()) {}

void GestorEscenarios::PreparaColores(Rgb tinte, const std::optional<Rgb>& noche) {
  using Tipo = TransformacionColor::Tipo;
  const CurvaColor oscurece{7, {{0, 0}, {64, 30}, {128, 62}, {192, 96}, {255, 144}}};
  colores = {};
  colores.oscura.Inicia({oscurece}, Tipo::Curvas);
  const auto pon = [&](std::vector<CurvaColor> curvas, Tipo tipo) {
    colores.modo.Inicia(curvas, tipo);
    for (CurvaColor::Punto& p : curvas.back().puntos) p.y = static_cast<uint8_t>(oscurece.Evalua(p.y));
    colores.modoOscura.Inicia(std::move(curvas), tipo);
  };
  switch (modo) {
    case ModoLuz::Normal: colores.modoOscura = colores.oscura; break;
    case ModoLuz::Noche:
      if (noche) {
        pon({{1, {{0, 0}, {255, noche->r}}},
             {2, {{0, 0}, {255, noche->g}}},
             {4, {{0, 0}, {255, noche->b}}},
             {7, {{0, 0}, {255, 255}}}},
            Tipo::Curvas);
        break;
      }
      pon(Curvas(kXNoche, {{{0, 49, 90, 118, 146},
                            {0, 50, 99, 146, 193},
                            {0, 100, 178, 217, 225},
                            {0, 24, 61, 114, 182}}}),
          Tipo::Curvas);
      break;
    case ModoLuz::Sepia:
      pon(Curvas(kXSepia, {{{36, 47, 86, 138, 186, 238},
                            {0, 14, 49, 106, 178, 255},
                            {0, 0, 23, 67, 144, 244},
                            {6, 24, 73, 144, 202, 244}}}),
          Tipo::GrisYCurvas);
      break;
    case ModoLuz::Tinte:
      colores.modo.IniciaTinte(tinte, Tipo::TinteABlanco);
      colores.modoOscura.IniciaTinte(colores.oscura.Aplica(tinte, 1), Tipo::TinteABlanco);
  }
}

bool GestorEscenarios::Carga(const Fuente& f) {
  modo = f.modo;
  PreparaColores(f.tinte, f.noche);

  // All names first, for scenarios name each other.
  std::vector<const ElementoNotacion*> entradas;
  for (const ElementoNotacion* lista : f.listas)
    for (int i = 0; lista && i < lista->NumHijos(); ++i)
      if (const ElementoNotacion* e = lista->GetHijoPorIndice(i); !f.tieneSuelo || f.tieneSuelo(*e))
        entradas.push_back(e);
  for (const ElementoNotacion* e : entradas)
    escenarios.push_back(
        std::make_unique<EscenarioGrafico>(e->GetCadena("NOMBRE", "Desconocido"), NumeroEscenarios()));
  visibles.resize(escenarios.size());

  const auto especialDe = [&](const EscenarioGrafico& escenario, const ElementoNotacion& entrada) -> auto& {
    for (int i = 0; f.especiales && i < f.especiales->NumHijos(); ++i)
      if (const auto& e = *f.especiales->GetHijoPorIndice(i); e.GetCadena("NOMBRE") == escenario.nombre)
        return e;
    return entrada;
  };
  for (size_t i = 0; i < escenarios.size(); ++i) {
    escenarios[i]->Lee(*this, *entradas[i], especialDe(*escenarios[i], *entradas[i]), f.carpeta);
    AvanceCarga(EtapaCarga::Escenarios, i + 1, escenarios.size());
  }

  for (const auto& e : escenarios)
    for (const EscenarioGrafico::ZonaAdicional& z : e->zonasAdicionales) {
      const EscenarioGrafico* const otro = GetEscenarioGrafico(z.escenario);
      if (e->fondo && otro && otro->fondo) e->fondo->EnlazaFondo(*otro->fondo, z.zona);
    }
  return !escenarios.empty();
}

void GestorEscenarios::Serializa(FlujoMemoria& flujo) {
  for (const auto& e : escenarios) e->Serializa(flujo);
  if (!flujo.Guarda()) primerFrame = true;
}

EscenarioGrafico* GestorEscenarios::GetEscenarioGrafico(int i) const {
  return i >= 0 && i < NumeroEscenarios() ? escenarios[static_cast<size_t>(i)].get() : nullptr;
}

int GestorEscenarios::IndiceEscenario(std::string_view nombre) const {
  const auto it =
      std::ranges::find_if(escenarios, [=](const auto& e) { return IgualSinCaja(e->nombre, nombre); });
  return it == escenarios.end() ? -1 : static_cast<int>(it - escenarios.begin());
}

int GestorEscenarios::IndiceMostrado(int escenario) const {
  const EscenarioGrafico* const grafico = GetEscenarioGrafico(escenario);
  return grafico && grafico->escenarioPadre >= 0 ? grafico->escenarioPadre : escenario;
}

void GestorEscenarios::AvanzaCarga(int escenario, size_t hechos, size_t total) const {
  AvanceCarga(EtapaCarga::Escenarios, static_cast<size_t>(escenario) * total + hechos,
              escenarios.size() * total);
}

void GestorEscenarios::DetieneClima(bool enBriefing) {
  for (const auto& e : escenarios)
    if (e->clima) e->clima->enMarcha = !enBriefing || e->meteorologiaEnBriefing;
}

void GestorEscenarios::ActualizaTick() {
  for (const auto& e : escenarios)
    if (e->fondo) e->fondo->Actualiza();
}

void GestorEscenarios::PreparaFrame() {
  std::fill(visibles.begin(), visibles.end(), false);
  for (const auto& e : escenarios) {
    if (!e->fondo || !e->fondo->HayVistasActivas()) continue;
    visibles[static_cast<size_t>(e->indice)] = true;
    for (const EscenarioGrafico::ZonaAdicional& z : e->zonasAdicionales)
      if (GetEscenarioGrafico(z.escenario)) visibles[static_cast<size_t>(z.escenario)] = true;
  }
}

bool GestorEscenarios::SeVe(int escenario) const {
  return GetEscenarioGrafico(escenario) && visibles[static_cast<size_t>(escenario)];
}

void GestorEscenarios::ActualizaFrame() {
  std::vector<const CamaraFondo*> enUso;
  for (const auto& e : escenarios) {
    if (!SeVe(e->indice) || !e->fondo) continue;
    if (primerFrame) e->fondo->MarcaItemsRepintar();
    e->fondo->PreparaVistas(enUso);
  }
  primerFrame = false;
  cargaDinamica.ActualizaFrame();
}

void GestorEscenarios::TerminaFrame(int selloFrame) {
  for (const auto& e : escenarios)
    if (SeVe(e->indice) && e->fondo) e->fondo->AvanzaEstadosItems(selloFrame);
}
