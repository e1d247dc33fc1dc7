#include "Gente/Equipo/ComporTraje.h"

#include <algorithm>
#include <array>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/CuadriculaMochila.h"
#include "Cosas/Armas/LimitesInventario.h"
#include "Cosas/Armas/Montones.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Cuerpo/Animadores/Aspectos.h"
#include "Gente/Soldados/TiposSoldado.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Mundo.h"

namespace {

constexpr auto kNombresTraje = std::to_array<std::string_view>(
    {"TRAJENIEVE", "TRAJEBUZO", "TRAJEPRESO", "VESTIDOCANTORA", "UNIFORME", "TRAJENIEVEALIADO"});
static_assert(kNombresTraje.size() == static_cast<size_t>(TipoTraje::Ninguno));

int32_t Acotado(int64_t retales) { return static_cast<int32_t>(std::clamp<int64_t>(retales, 0, INT32_MAX)); }

// From an item of its first kind, made for the purpose.
void RefrescaAspectoUniforme(Bicho& monton) {
  DatosTraje& datos = *monton.Datos<DatosTraje>();
  const std::string_view macro = datos.uniformes.empty() ? "" : NombreUniforme(datos.uniformes.front());
  Bicho* modelo = macro.empty() ? nullptr : CreaObjetoPorNombre(macro, monton);
  if (!modelo) return;
  if (const auto* suyos = modelo->Datos<DatosTraje>()) {
    datos.nieve = suyos->nieve;
    datos.japones = suyos->japones;
    datos.aspecto = suyos->aspecto;
  }
  if (monton.dimensiones && modelo->dimensiones) monton.dimensiones->codigo = modelo->dimensiones->codigo;
  mundo->EliminaBicho(*modelo);
}

}  // namespace

void ComporTraje::LeeClaves(const ElementoNotacion& d) {
  datos = {};
  const std::string tipo = d.GetCadena("TIPOTRAJE");
  const auto nombre = std::ranges::find_if(kNombresTraje, [&](auto n) { return IgualSinCaja(n, tipo); });
  AvisaSiFalta(nombre != kNombresTraje.end() || IgualSinCaja(tipo, "NINGUNTRAJE"), "TIPOTRAJE", "suit", tipo);
  datos.tipo = static_cast<TipoTraje>(nombre - kNombresTraje.begin());
  datos.rango = CodigoRango(d.GetCadena("RANGO"));
  datos.aspecto = IdAspecto(d.GetCadena("ASPECTO"));
  datos.uniformes = {CodigoUniforme(d.GetCadena("TIPOUNIFORME")).value_or(DatosTraje::kNingunUniforme)};
  datos.nieve = d.GetBool("ESDENIEVE");
  datos.japones = d.GetBool("ESJAPONES");
  zonaPreso = d.GetCadena("ZONAPRESO");
  datos.unidades = d.GetEntero("NUMUNIDADES", 1);
  datos.retalesPorUnidad = EnteroGlobal("MAXRETALESUNIFORME");
  if (d.GetBool("SEGASTA", true)) datos.retales = Acotado(int64_t{datos.retalesPorUnidad} * datos.unidades);
}

void ComporTraje::IniciarEnMundo() {
  if (!zonaPreso.empty()) datos.zonaPreso = mundo->Reglas().zonas.IndicePorNombre(zonaPreso);
  AvisaSiFalta(datos.zonaPreso >= 0, "ZONAPRESO", "zone", zonaPreso);
  LimitaUnidades(datos);
  datos.unidades = std::min(datos.unidades, static_cast<int32_t>(DatosTraje::kMaxUniformes));
  const int32_t primero = datos.uniformes.empty() ? DatosTraje::kNingunUniforme : datos.uniformes.front();
  datos.uniformes.assign(static_cast<size_t>(datos.unidades), primero);
}

std::optional<std::string> ComporTraje::TextoContador() const {
  if (!datos.SeAmontona() || datos.retalesPorUnidad <= 0) return {};
  return TextoUnidades(datos) + "      " +
         std::to_string(int64_t{datos.retales} * 100 / datos.retalesPorUnidad);
}

void ComporTraje::SerializaCampos(FlujoMemoria& flujo) {
  SerializaIndice(flujo, datos.tipo, TipoTraje::Ninguno, "a suit");
  SerializaIndice(flujo, datos.rango, Rango::Oficial, "a rank");
  flujo.Campos(datos.nieve, datos.japones, datos.zonaPreso, datos.retales, datos.retalesPorUnidad,
               datos.unidades, datos.aspecto);
  datos.uniformes.resize(flujo.Cuenta(datos.uniformes.size(), 4));
  for (int32_t& uniforme : datos.uniformes) flujo.Campo(uniforme);
}

Bicho* BuscaTrajeLlevado(const Bicho& portador, const ClaseTraje& clase, const Bicho* excluido) {
  if (!portador.TieneObjetoDeTipo(TipoBicho::TRAJEGENERICO)) return nullptr;
  for (Bicho* objeto : portador.objetosLlevados->GetLista())
    if (const auto* d = objeto->Datos<DatosTraje>();
        d && objeto != excluido && d->tipo == clase.tipo &&
        (clase.rango == Rango::Ninguno || d->rango == clase.rango) &&
        clase.nieve.value_or(d->nieve) == d->nieve && clase.japones.value_or(d->japones) == d->japones)
      return objeto;
  return nullptr;
}

void JuntaUniformes(Bicho& monton, const Bicho& otro) {
  auto *datos = monton.Datos<DatosTraje>(), *suyos = otro.Datos<DatosTraje>();
  if (!datos || !suyos) return;
  datos->retales = Acotado(int64_t{datos->retales} + suyos->retales);
  for (const int32_t uniforme : suyos->uniformes)
    if (datos->uniformes.size() < DatosTraje::kMaxUniformes) datos->uniformes.push_back(uniforme);
}

void ReparteUniformes(Bicho& monton, Bicho& parte) {
  auto *datos = monton.Datos<DatosTraje>(), *suyos = parte.Datos<DatosTraje>();
  if (!datos || !suyos || datos->uniformes.empty()) return;
  suyos->uniformes.resize(1);
  suyos->retales = datos->retales / static_cast<int32_t>(datos->uniformes.size());
  datos->retales -= suyos->retales;
  SacaPrimerUniforme(monton);
}

void SacaPrimerUniforme(Bicho& monton) {
  auto* datos = monton.Datos<DatosTraje>();
  if (!datos || datos->uniformes.size() < 2) return;
  const bool cambia = datos->uniformes[0] != datos->uniformes[1];
  datos->uniformes.erase(datos->uniformes.begin());
  if (cambia) RefrescaAspectoUniforme(monton);
}

void RotaUniformes(Bicho& monton) {
  auto* datos = monton.Datos<DatosTraje>();
  if (!datos || datos->tipo != TipoTraje::Uniforme) return;
  auto& lista = datos->uniformes;
  const auto otro = std::ranges::find_if(lista, [&](int32_t uniforme) { return uniforme != lista.front(); });
  if (otro == lista.end()) return;
  std::ranges::rotate(lista, otro);
  RefrescaAspectoUniforme(monton);
}

void EstropeaUniforme(const Bicho& muerto, TipoImpacto causa) {
  static constexpr auto kQueda =
      std::to_array<int64_t>({90, 75, 75,  100, 80,  50, 50, 5,   5,   100, 100, 100, 100,
                              5,  25, 100, 75,  100, 25, 25, 100, 100, 75,  75,  100});
  static_assert(kQueda.size() == kNumTiposImpacto);
  const Bicho* traje = muerto.BuscaObjetoDeTipo(TipoBicho::TRAJEGENERICO);
  auto* datos = traje ? traje->Datos<DatosTraje>() : nullptr;
  const auto i = static_cast<size_t>(causa);
  if (datos && datos->SeGasta())
    datos->retales = Acotado(datos->retales * (i < kQueda.size() ? kQueda[i] : 0) / 100);
}
