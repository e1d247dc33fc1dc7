#include "Mundo/Perfiles/ProgresoPerfil.h"

#include <algorithm>
#include <utility>

#include "Mundo/Perfiles/ListaMisiones.h"

namespace {

constexpr int kOfrecidas = 2;

// Whoever gets so far at one difficulty gets so far at the easier ones.
void PropagaEstados(ProgresoMision& m) {
  using enum Dificultad;
  for (const auto& [alta, baja] : {std::pair{Dificil, Normal}, {Normal, Facil}}) {
    if (m.estado[alta] == EstadoMision::Alcanzada) m.estado[baja] = EstadoMision::Alcanzada;
    if (m.estado[alta] == EstadoMision::Ofrecida && m.estado[baja] == EstadoMision::SinAlcanzar)
      m.estado[baja] = EstadoMision::Ofrecida;
  }
}

// The missions that are won one after the other; lessons and side missions aren't.
bool EsDeCampana(const FichaMision* ficha) { return ficha && !ficha->EsLeccion() && !ficha->EsSecundaria(); }

void Alcanza(ProgresoMision& m, Dificultad d) {
  m.estado[d] = EstadoMision::Alcanzada;
  PropagaEstados(m);
}

void Anota(ProgresoMision& m, const ResultadoMision& r, Dificultad d) {
  for (int i = 0; i < kNumEstadisticas; ++i)
    m.estadisticas[i][d] = std::max(m.estadisticas[i][d], r.estadisticas[i]);
  m.medalla[d] = std::max(m.medalla[d], r.medalla);
  if (r.tiempo) {
    m.cargas[d] = m.mejorTiempo[d] ? std::min(m.cargas[d], r.cargas) : r.cargas;
    m.mejorTiempo[d] = m.mejorTiempo[d] ? std::min(*m.mejorTiempo[d], *r.tiempo) : *r.tiempo;
  }
}

}  // namespace

const ProgresoMision* ProgresoPerfil::BuscaMision(const NombreMision& mision) const {
  const auto m = std::ranges::find(misiones, mision, &ProgresoMision::mision);
  return m == misiones.end() ? nullptr : &*m;
}

ProgresoMision* ProgresoPerfil::BuscaMision(const NombreMision& mision) {
  return const_cast<ProgresoMision*>(std::as_const(*this).BuscaMision(mision));
}

ProgresoMision& ProgresoPerfil::Entrada(const NombreMision& mision) {
  if (ProgresoMision* m = BuscaMision(mision)) return *m;
  return misiones.emplace_back(ProgresoMision{.mision = mision});
}

int32_t ProgresoPerfil::SumaMedallas(Dificultad d) const {
  int32_t suma = 0;
  for (const ProgresoMision& m : misiones) suma += std::max(m.medalla[d], 0);
  return suma;
}

void ProgresoPerfil::OfrecePrimeraMision(const ListaMisiones& lista) {
  const FichaMision* primera = lista.GetMision(0);
  if (!primera) return;
  Entrada(primera->mision).estado.fill(EstadoMision::Alcanzada);
  ActualizaDisponibles(lista);
}

bool ProgresoPerfil::Marca(const NombreMision& mision, Dificultad d, const ListaMisiones& lista) {
  ProgresoMision* m = BuscaMision(mision);
  if (m ? m->estado[d] == EstadoMision::Alcanzada : lista.IndiceDe(mision) < 0) return false;
  Alcanza(m ? *m : Entrada(mision), d);
  return true;
}

void ProgresoPerfil::RegistraResultado(const NombreMision& mision, const ResultadoMision& resultado,
                                       const std::optional<NombreMision>& siguiente, Dificultad d,
                                       bool cuentan, const ListaMisiones& lista) {
  const auto puntua = [&](const NombreMision& m) {
    const FichaMision* ficha = lista.GetMision(lista.IndiceDe(m));
    return ficha && ficha->tipo == TipoMision::Principal;
  };
  ProgresoMision& m = Entrada(mision);
  Anota(m,
        cuentan && puntua(mision) ? resultado : ResultadoMision{.medalla = cuentan ? resultado.medalla : 0},
        d);
  Alcanza(m, d);

  totalAnterior[d] = total[d];
  total[d] = 0;
  for (const ProgresoMision& otra : misiones)
    if (puntua(otra.mision)) total[d] += otra.estadisticas[kPuntuacion][d];

  if (siguiente) {
    const bool nueva = !BuscaMision(*siguiente);
    Alcanza(Entrada(*siguiente), d);
    // The campaign goes on behind a side mission, whether that is won or not.
    const int posicion = lista.IndiceDe(*siguiente);
    const FichaMision* ficha = lista.GetMision(posicion);
    const FichaMision* principal = lista.GetMision(lista.SiguientePrincipal(posicion));
    if (nueva && posicion > 0 && ficha->EsSecundaria() && principal) Alcanza(Entrada(principal->mision), d);
  }
  ActualizaDisponibles(lista);
}

void ProgresoPerfil::ActualizaDisponibles(const ListaMisiones& lista) {
  for (const Dificultad d : kDificultades) ActualizaDisponibles(lista, d);
}

void ProgresoPerfil::ActualizaDisponibles(const ListaMisiones& lista, Dificultad d) {
  int ofrecidas = 0, ultima = -1;
  for (ProgresoMision& m : misiones) {
    const int posicion = lista.IndiceDe(m.mision);
    const bool deCampana = EsDeCampana(lista.GetMision(posicion));
    if (deCampana) ultima = std::max(ultima, posicion);
    if (m.estado[d] == EstadoMision::Alcanzada) continue;
    m.estado[d] = EstadoMision::Ofrecida;
    if (deCampana && ++ofrecidas == kOfrecidas) return;
  }
  for (int p = ultima + 1; p < lista.Numero() && ofrecidas < kOfrecidas; ++p) {
    if (!EsDeCampana(lista.GetMision(p))) continue;
    ProgresoMision& m = Entrada(lista.GetMision(p)->mision);
    if (m.estado[d] == EstadoMision::SinAlcanzar) m.estado[d] = EstadoMision::Ofrecida;
    ++ofrecidas;
  }
}
