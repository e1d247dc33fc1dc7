#include "Mundo/Bicho/Bicho.h"

#include <algorithm>

#include "Base/utils/TablaCadenas.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Olfato.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

void Bicho::Mensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (comportamiento) comportamiento->ProcesarMensaje(codigo, parametro);
}

void Bicho::Retira() {
  if (comportamiento) comportamiento->Retirar();
}

bool Bicho::SetComportamiento(std::unique_ptr<Comportamiento> c) {
  if (!c) return false;
  if (comportamiento) comportamiento->QuitarDueno();
  comportamiento = std::move(c);
  return comportamiento->AsignarDueno(*this);
}

bool Bicho::SetBandoPorNombre(std::string_view nombre) {
  static constexpr std::array<std::string_view, 3> kNombres{"ALIADO", "ALEMAN", "NEUTRAL"};
  for (size_t i = 0; i < kNombres.size(); ++i)
    if (kNombres[i] == nombre) {
      bandoInicial = static_cast<Bando>(i);
      SetBando(bandoInicial);
      return true;
    }
  return false;
}

void Bicho::SetBando(Bando b) {
  mundo->SaleDeBando(*this);
  bando = b;
  mundo->EntraEnBando(*this);
}

bool Bicho::EsAliadoOMarcado() const { return bandoInicial == Bando::Aliado || (marcas & kMarcasDisfraz); }

float Bicho::PorcentajeVida() const {
  return vidaMaxima ? static_cast<float>(vida) / static_cast<float>(vidaMaxima) * 100 : 0;
}

void Bicho::SetVistaActiva(bool a) {
  if (vista) vista->SetActiva(a);
}

Vista* Bicho::GetVistaActiva() const {
  return vista && vista->Activa() && !(estado & (kMuerto | kVistaApagada)) ? vista.get() : nullptr;
}

void Bicho::SetOidoActivo(bool a) {
  if (oido) oido->SetActivo(a);
}

void Bicho::SetOlfatoActivo(bool a) {
  if (olfato) olfato->SetActivo(a);
}

void Bicho::SetVisible(bool v) {
  visible = v;
  MuestraGraficos();
}

void Bicho::SetVisiblePermitido(bool v) {
  visiblePermitido = v;
  MuestraGraficos();
}

// Some seats are in no set, either; but they can be seen.
bool Bicho::PorLlegar() const {
  const Bicho& vehiculo = transporte ? *transporte : *this;
  return vehiculo.habitaculo && !vehiculo.categorias && !vehiculo.EsVisible();
}

std::string Bicho::TextoAyuda() const {
  if (comportamiento)
    if (auto texto = comportamiento->TextoInfo()) return *std::move(texto);
  return idAyuda != IdTexto::Ninguno && tablaCadenas ? tablaCadenas->GetTexto(idAyuda) : std::string();
}

int32_t Bicho::ColorLibretaEfectivo() const {
  constexpr int32_t kEnJuego = 7;
  const bool resaltable = (categorias & FLAS) && (categorias & (SELE | SELP)) && tipo != TipoBicho::PUERTA;
  return resaltable ? kEnJuego : colorLibreta;
}

float Bicho::GetVelocidadPrefijada(TipoVelocidad cual) const {
  struct Fila {
    TipoBicho tipo;
    std::array<float, 8> velocidades;
  };
  static constexpr std::array<Fila, 6> kFilas{{
      {TipoBicho::PATRULLERO, {3, 3, 3, 3, 3, 3, 3, 2}},
      {TipoBicho::SOLDADO, {3, 3, 3, 3, 3, 3, 3, 2}},
      {TipoBicho::MORSA, {2.5, 2.5, 2.5, 2.5, 2.5, 2.5, 2.5, -1}},
      {TipoBicho::PINGUINO, {2.5, 2.5, 2.5, 2.5, 2.5, 2.5, 2.5, -1}},
      {TipoBicho::MUNECO, {15, 15, 15, 5, 9, 15, 15, 5}},
      {TipoBicho::COCODRILO, {6, 6, 6, 6, 6, 6, 6, -1}},
  }};
  const auto columna = static_cast<size_t>(cual);
  if (personaje) return GetFilaVelocidades(RosterAliados::IndiceDeBicho(*this), personaje->traje)[columna];
  for (const Fila& fila : kFilas)
    if (fila.tipo == tipo) return fila.velocidades[columna];
  return -1;
}

float Bicho::GetVelocidadEscala() const {
  if (EsAliadoOMarcado() || EsSoldado(tipo)) return 2;
  return tipo == TipoBicho::MUNECO ? 4 : -1;
}

float Bicho::VelocidadPrefijadaPorModo(bool rapido) const {
  using enum EstadoFisico;
  if (estadoFisico < Andando || estadoFisico > EnParacaidas) return 0;
  switch (estadoFisico) {
    case Nadando: return GetVelocidadPrefijada(rapido ? TipoVelocidad::NadarDeprisa : TipoVelocidad::Nadar);
    case Buceando:
      return GetVelocidadPrefijada(rapido ? TipoVelocidad::BucearDeprisa : TipoVelocidad::Bucear);
    case Agachado:
    case Tumbado: return GetVelocidadPrefijada(TipoVelocidad::Agachado);
    case LlevandoAlgo: return GetVelocidadPrefijada(TipoVelocidad::Andar);
    default: return GetVelocidadPrefijada(rapido ? TipoVelocidad::Correr : TipoVelocidad::Andar);
  }
}

bool Bicho::TieneCompanerosCerca() const {
  constexpr float kCerca = 100;
  if ((estado & kFueraDeJuego) || !lugar.sector) return false;
  const auto& visibles = mundo->Conjunto(VISI);
  return std::any_of(visibles.begin(), visibles.end(), [this](const Bicho* otro) {
    const float dx = otro->lugar.punto.x - lugar.punto.x, dy = otro->lugar.punto.y - lugar.punto.y;
    return otro != this && otro->bando == bando && otro->escenario == escenario && otro->lugar.sector &&
           dx * dx + dy * dy < kCerca * kCerca;
  });
}

bool Bicho::EstaEnMapa() const {
  const Sector* suelo = transporte ? transporte->GetSector() : GetSector();
  if (!activo || !suelo || (suelo->opciones & Sector::kFueraMapa)) return false;
  if (!transporte) return !portador;
  return transporte->tipo == TipoBicho::ANIMAL || transporte->tipo == TipoBicho::ASIENTO ||
         transporte->tipo == TipoBicho::ASIENTOESCONDITE;
}
