#include "Cosas/Armas/ListaArmas.h"

#include <algorithm>

#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/Referencias.h"

namespace {

std::vector<Bicho*> Llevados(const Bicho& bicho) {
  return bicho.objetosLlevados ? bicho.objetosLlevados->GetLista() : std::vector<Bicho*>();
}

}  // namespace

void ListaArmas::AsignarDueno(Bicho& bicho) {
  dueno = &bicho;
  armas.clear();
  hayPropia = false;
  Refresca();
}

std::unique_ptr<EntradaArma> ListaArmas::CreaEntrada(TipoArma tipo, Bicho* objeto) const {
  return std::make_unique<EntradaArma>(EntradaArma{tipo, objeto, Disparo::Crea(tipo, *dueno)});
}

void ListaArmas::SetArmaPropia(TipoBicho objeto) {
  const TipoArma tipo = TipoArmaDeEntidad(objeto, dueno->GetBando());
  if (hayPropia) armas.pop_back();
  hayPropia = tipo != TipoArma::Ninguna;
  if (hayPropia) armas.push_back(CreaEntrada(tipo, nullptr));
}

void ListaArmas::Refresca() {
  const std::vector<Bicho*> llevados = Llevados(*dueno);
  for (Bicho* objeto : llevados) {
    const TipoArma tipo = TipoArmaDeEntidad(objeto->tipo, dueno->GetBando());
    if (tipo != TipoArma::Ninguna &&
        std::ranges::none_of(armas, [=](const auto& arma) { return arma->objeto.Get() == objeto; }))
      armas.insert(armas.end() - hayPropia, CreaEntrada(tipo, objeto));
  }
  const EntradaArma* propia = hayPropia ? armas.back().get() : nullptr;
  std::erase_if(armas, [&](const auto& arma) {
    return arma.get() != propia && !std::ranges::count(llevados, arma->objeto.Get());
  });
}

EntradaArma* ListaArmas::BuscaPorTipo(TipoArma tipo) const {
  const auto arma = std::ranges::find(armas, tipo, [](const auto& a) { return a->tipo; });
  return arma == armas.end() ? nullptr : arma->get();
}

bool ListaArmas::Utilizable(const EntradaArma& arma) const {
  if (sinContar || !arma.CuentaBalas()) return true;
  const auto* datos = arma.objeto ? arma.objeto->Datos<DatosArma>() : nullptr;
  return datos && datos->balas > 0;
}

EntradaArma* ListaArmas::Mejor() const {
  EntradaArma* mejor = nullptr;
  for (const auto& arma : armas)
    if (Utilizable(*arma) &&
        (!mejor || GetFilaTipoArma(arma->tipo).prioridad > GetFilaTipoArma(mejor->tipo).prioridad))
      mejor = arma.get();
  return mejor;
}

int32_t ListaArmas::Indice(const EntradaArma* buscada) const {
  const auto arma = std::ranges::find(armas, buscada, [](const auto& a) { return a.get(); });
  return arma == armas.end() ? -1 : static_cast<int32_t>(arma - armas.begin());
}

EntradaArma* ListaArmas::PorIndice(int32_t i) const {
  return i >= 0 && i < std::ssize(armas) ? armas[static_cast<size_t>(i)].get() : nullptr;
}

void ListaArmas::Serializa(FlujoMemoria& flujo, Bicho& bicho) {
  dueno = &bicho;
  armas.resize(flujo.Cuenta(armas.size(), 8));
  for (auto& arma : armas) {
    TipoArma tipo = arma ? arma->tipo : TipoArma::Ninguna;
    SerializaIndice(flujo, tipo, TipoArma::ChusmaGranada, "a weapon");
    if (!flujo.Guarda()) arma = CreaEntrada(tipo, nullptr);
    SerializaRef(flujo, arma->objeto);
    if (arma->disparo) arma->disparo->Serializa(flujo);
  }
  flujo.Campo(hayPropia);
  hayPropia = hayPropia && !armas.empty();
}
