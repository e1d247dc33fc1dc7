#include "Mision/Intendencia/EstadisticasMision.h"

#include <cmath>
#include <optional>

#include "Base/utils/Informe.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Jugador/Partida/Partida.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/ListaMisiones.h"
#include "Mundo/Perfiles/Perfil.h"

namespace {

constexpr int kTicksPorSegundo = Partida::kTicksPorSegundo;
// The one mission of the campaign that gives a medal, for all its collectibles.
constexpr std::string_view kConMedalla = "RY";

// By Criterio.
constexpr std::array<std::string_view, kNumCriterios> kPesos{
    "PONDERACION_TIEMPO_EMPLEADO",
    "PONDERACION_MEDIA_OBJETIVOS_SECUNDARIOS_CONSEGUIDOS",
    "PONDERACION_BAJAS_ENEMIGAS",
    "PONDERACION_BAJAS_ENEMIGAS_SIN_DISPARAR",
    "PONDERACION_MEDIA_ENEMIGOS_AMORDAZADOS",
    "PONDERACION_DANO_RECIBIDO",
    "PONDERACION_MEDIA_VECES_VISTO",
    "PONDERACION_ESCENARIOS_VISITADOS"};

struct FilaRango {
  int32_t minimo;
  IdTexto texto;
};
constexpr std::array<FilaRango, 11> TablaRangos{{{0, IdTextoDe("R000")},
                                                 {3, IdTextoDe("R002")},
                                                 {6, IdTextoDe("R003")},
                                                 {10, IdTextoDe("R004")},
                                                 {14, IdTextoDe("R005")},
                                                 {19, IdTextoDe("R006")},
                                                 {24, IdTextoDe("R007")},
                                                 {29, IdTextoDe("R008")},
                                                 {35, IdTextoDe("R009")},
                                                 {41, IdTextoDe("R010")},
                                                 {48, IdTextoDe("R011")}}};

int32_t Acota(int64_t n) { return static_cast<int32_t>(std::clamp<int64_t>(n, INT32_MIN, INT32_MAX)); }
void Suma(int32_t& cuenta, int32_t mas) { cuenta = Acota(int64_t{cuenta} + mas); }

std::optional<int32_t> LeeNumero(const ElementoNotacion& e) { return e.ComoEntero(); }

std::optional<int32_t> LeeTicks(const ElementoNotacion& e) {
  const int64_t h = e.GetEntero("HORAS", -1), m = e.GetEntero("MINUTOS", -1), s = e.GetEntero("SEGUNDOS", -1);
  if (h == -1 || m == -1 || s == -1) return std::nullopt;
  return Acota(((h * 60 + m) * 60 + s) * kTicksPorSegundo);
}

bool LeeUmbral(const ElementoNotacion* par, auto lee, EstadisticasMision::Umbral& umbral) {
  if (!par || par->NumHijos() < 2) return false;
  const auto peor = lee(*par->GetHijoPorIndice(0)), mejor = lee(*par->GetHijoPorIndice(1));
  if (peor && mejor) umbral = {*peor, *mejor};
  return peor && mejor;
}

EstadisticasMision::Clase ClaseDe(const Bicho& bicho, Bando bando) {
  using enum EstadisticasMision::Clase;
  if (bando == Bando::Aliado) return bicho.tipo == TipoBicho::CHUSMA ? kAliados : kEquipo;
  return bando == Bando::Aleman ? kAlemanes : kNeutrales;
}

int32_t DanoDe(const Impacto& impacto, const Bicho& victima) {
  if (impacto.modoEnergia == ModoEnergia::Cantidad) return impacto.cantidad;
  return impacto.modoEnergia == ModoEnergia::MitadDelMaximo ? victima.vidaMaxima / 2 : victima.vidaMaxima;
}

int32_t CuentaAmordazados() {
  int32_t cuantos = 0;
  for (const Bicho* b : mundo->Bichos()) cuantos += b->GetBando() == Bando::Aleman && EstaAmordazado(*b);
  return cuantos;
}

const FichaMision* Ficha() {
  if (!partida || !gestorPerfiles) return nullptr;
  const ListaMisiones& lista = gestorPerfiles->Misiones();
  return lista.GetMision(lista.IndiceDe(partida->GetMision()));
}

const ProgresoPerfil* Progreso() { return perfil ? perfil->GetProgreso() : nullptr; }

}  // namespace

void EstadisticasMision::Lee(const ElementoNotacion* score) {
  visitados.assign(static_cast<size_t>(mundo->NumeroEscenarios()), false);
  for (bool leida = false; const ElementoNotacion& e : Elementos(score)) {
    if (leida || DificultadPorNombre(e.GetCadena("DIFICULTAD")) != DificultadActual()) {
      e.DaPorLeido();
      continue;
    }
    invalida = !LeeUmbral(e.GetHijo("DANO_RECIBIDO"), LeeNumero, dano) ||
               !LeeUmbral(e.GetHijo("BAJAS"), LeeNumero, bajas) ||
               !LeeUmbral(e.GetHijo("VECES_VISTO"), LeeNumero, visto) ||
               !LeeUmbral(e.GetHijo("TIEMPO_EMPLEADO"), LeeTicks, tiempo);
    if (invalida) Informa(Gravedad::Aviso, "SCORE: a threshold is missing, so the mission gives no score");
    leida = true;
  }
}

void EstadisticasMision::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(ticks, vecesVisto, sigilosas, cerrada, amordazadosAlCierre);
  for (Cuentas& c : cuentas)
    flujo.Campos(c.bajas, c.impactosRecibidos, c.impactosDados, c.danoRecibido, c.danoDado);
  SerializaFilas(flujo, visitados, [&](uint8_t& v) { flujo.Campo(v); });
}

void EstadisticasMision::RegistraImpacto(const Bicho& atacante, const Bicho& victima,
                                         const Impacto& impacto) {
  const Clase de = ClaseDe(atacante, atacante.GetBando()), a = ClaseDe(victima, victima.GetBando());
  if (de == a) return;
  const int32_t cuanto = DanoDe(impacto, victima);
  Suma(cuentas[de].impactosDados, 1);
  Suma(cuentas[de].danoDado, cuanto);
  Suma(cuentas[a].impactosRecibidos, 1);
  Suma(cuentas[a].danoRecibido, cuanto);
  if (de == kEquipo && (impacto.tipo == TipoImpacto::Cuchillo || impacto.tipo == TipoImpacto::Degollado))
    CuentaSigilo();
}

void EstadisticasMision::RegistraBaja(const Bicho& bicho) {
  Suma(cuentas[ClaseDe(bicho, bicho.GetBandoInicial())].bajas, 1);
}

void EstadisticasMision::MarcaEscenarioVisitado(int32_t escenario) {
  if (uint8_t* visitado = FilaEn(visitados, escenario)) *visitado = true;
}

TiempoMision EstadisticasMision::TiempoEmpleado() const {
  const auto segundos = static_cast<int32_t>(ticks / kTicksPorSegundo);
  return {segundos / 3600, segundos / 60 % 60, segundos % 60};
}

int32_t EstadisticasMision::Amordazados() const {
  return cerrada ? amordazadosAlCierre : CuentaAmordazados();
}

void EstadisticasMision::CierraCuenta() {
  amordazadosAlCierre = Amordazados();
  cerrada = true;
}

int32_t EstadisticasMision::Valor(Criterio criterio) const {
  switch (criterio) {
    case Criterio::Tiempo: return Acota(ticks);
    case Criterio::Objetivos: return reglas.infoJug.NumObjetivosSecundariosConseguidos();
    case Criterio::Bajas: return Acota(int64_t{cuentas[kAlemanes].bajas} + Amordazados());
    case Criterio::BajasSinDisparar: return Acota(int64_t{sigilosas} + Amordazados());
    case Criterio::Amordazados: return Amordazados();
    case Criterio::Dano: return cuentas[kEquipo].danoRecibido;
    case Criterio::VecesVisto: return Acota(vecesVisto);
    case Criterio::Escenarios: break;
  }
  return static_cast<int32_t>(std::ssize(visitados) - std::ranges::count(visitados, 0));
}

int EstadisticasMision::Nota(Umbral umbral, int32_t valor) {
  if (umbral.peor == umbral.mejor) return 0;
  const float paso = static_cast<float>(int64_t{umbral.mejor} - umbral.peor) * 0.2f;
  const float pasos = static_cast<float>(int64_t{valor} - umbral.peor) / paso;
  return std::abs(kNotaMaxima - pasos) < 0.01f ? kNotaMaxima
                                               : static_cast<int>(std::clamp<float>(pasos, 1, kNotaMaxima));
}

int EstadisticasMision::Nota(Criterio criterio) const {
  const FichaMision* ficha = Ficha();
  if (!ficha || !(ficha->conceptosPuntua >> static_cast<int>(criterio) & 1)) return 0;
  const int32_t valor = Valor(criterio);
  const auto parte = [valor](int de) {
    return de > 0 ? std::clamp(valor * kNotaMaxima / de, 1, kNotaMaxima) : 0;
  };
  switch (criterio) {
    case Criterio::Tiempo: return Nota(tiempo, valor);
    case Criterio::Objetivos: return parte(reglas.infoJug.NumObjetivosSecundarios());
    case Criterio::Dano: return Nota(dano, valor);
    case Criterio::VecesVisto: return Nota(visto, valor);
    case Criterio::Escenarios:  // he doesn't have to go to where he begins
      return visitados.size() == 1 ? kNotaMaxima : parte(std::max(static_cast<int>(visitados.size()) - 1, 1));
    default: return Nota(bajas, valor);
  }
}

int EstadisticasMision::Puntuacion() const {
  int suma = 0, pesos = 0;
  for (int i = 0; i < kNumCriterios; ++i) {
    const int nota = Nota(Criterio{i});
    const int peso = nota ? std::clamp(parametrosGlobales->Dato(kPesos[i]).ComoEntero(), 0, UINT8_MAX) : 0;
    suma += peso * nota;
    pesos += peso;
  }
  return invalida || pesos == 0 ? 0 : suma / pesos;
}

bool EstadisticasMision::PuedeRegistrarse() const {
  const FichaMision* ficha = Ficha();
  const ProgresoMision* hecho = ficha && Progreso() ? Progreso()->BuscaMision(ficha->mision) : nullptr;
  if (!hecho || hecho->estadisticas[kPuntuacion][partida->GetDificultadJugada()] > 0) return false;
  return ficha->tipo == TipoMision::Chichinabo ||
         (ficha->mision.nombre == kConMedalla && reglas.chichinabos.TodosConseguidos());
}

ResultadoMision EstadisticasMision::Resultado() const {
  ResultadoMision resultado{{Puntuacion()}, PuedeRegistrarse(), Acota(cargas), TiempoEmpleado()};
  for (int i = 0; i < kNumCriterios; ++i) resultado.estadisticas[kPrimeraNota + i] = Nota(Criterio{i});
  if (partida) resultado.dificultad = partida->GetDificultadJugada();
  return resultado;
}

int EstadisticasMision::RangoPerfil(Dificultad d) {
  const int32_t total = Progreso() ? Progreso()->total[d] : 0;
  return static_cast<int>(std::ranges::count_if(TablaRangos | std::views::drop(1),
                                                [total](const FilaRango& r) { return r.minimo <= total; }));
}

std::string EstadisticasMision::TextoRango(int rango) {
  const FilaRango* fila = FilaEn(TablaRangos, rango);
  return tablaCadenas->GetTexto((fila ? *fila : TablaRangos[0]).texto);
}
