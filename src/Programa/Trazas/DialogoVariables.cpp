#include "Programa/Trazas/DialogoVariables.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <utility>

#include "Base/utils/GestorVentanasDepuracion.h"
#include "Base/utils/Numeros.h"

using plataforma::ClaseControl;
using plataforma::Control;

namespace {

constexpr int kMargen = 10, kPasoFila = 34, kAnchoFila = 410;

bool EsNumero(const Variable& v) { return v.tipo == TipoVariable::Real || v.tipo == TipoVariable::Entero; }

// A slider moves in steps: hundredths of a real variable, or tenths where its range is wide.
float PasosPorUnidad(const Variable& v) {
  const float mayor = std::max(std::abs(Variable::Real(v.minimo)), std::abs(Variable::Real(v.maximo)));
  return mayor * 100 > 32767 ? 10 : 100;
}

int Posicion(const Variable& v, uint32_t bits) {
  if (v.tipo != TipoVariable::Real) return static_cast<int32_t>(bits);
  constexpr float kLimite = 1 << 30;
  const float pasos = Variable::Real(bits) * PasosPorUnidad(v);
  return std::isnan(pasos) ? 0 : static_cast<int>(std::lround(std::clamp(pasos, -kLimite, kLimite)));
}

std::string Numero(const Variable& v, uint32_t bits) {
  if (v.tipo != TipoVariable::Real) return std::to_string(static_cast<int32_t>(bits));
  const std::string texto = TextoDeReal(Variable::Real(bits), 2);
  return std::string(5 - std::min<size_t>(5, texto.size()), ' ') + texto;
}

ClaseControl ClaseEdicion(const Variable& v) {
  if (EsNumero(v)) return ClaseControl::Barra;
  return v.tipo == TipoVariable::Bool ? ClaseControl::Casilla : ClaseControl::Campo;
}

}  // namespace

void AbreDialogoVariables() {
  if (!gestorVentanasDepuracion->AlFrente(DialogoVariables::kNombre))
    gestorVentanasDepuracion->Abre(std::make_unique<DialogoVariables>(*ficheroVariables));
}

DialogoVariables::DialogoVariables(FicheroVariables& f)
    : DialogoDepuracion(kNombre, "Variables"), fichero(f) {
  int y = kMargen;
  for (const Variable& v : fichero.Variables()) {
    AnadeFila(v, y);
    y += kPasoFila;
  }
  if (!fichero.Variables().empty())
    GetHoja().controles.push_back({IdGuardar(), ClaseControl::Boton, kMargen, y + 5, kAnchoFila, 30, "Save"});
}

void DialogoVariables::AnadeFila(const Variable& v, int y) {
  auto& controles = GetHoja().controles;
  const int id = kPrimerId + static_cast<int>(controles.size());
  std::string valor, rango;
  Control edicion{id + Edicion, ClaseEdicion(v), kMargen, y + 16, kAnchoFila, 18, v.texto};
  edicion.marcado = v.tipo == TipoVariable::Bool && v.valor;
  if (EsNumero(v)) {
    valor = Numero(v, v.valor);
    rango = Numero(v, v.minimo) + "/" + Numero(v, v.maximo) + " ";
    edicion.minimo = Posicion(v, v.minimo);
    edicion.maximo = Posicion(v, v.maximo);
    edicion.posicion = Posicion(v, v.valor);
  }
  controles.push_back({id + Nombre, ClaseControl::Rotulo, kMargen, y, 250, 15, v.nombre});
  controles.push_back({id + Valor, ClaseControl::Rotulo, 260, y, 50, 15, valor});
  controles.push_back({id + Rango, ClaseControl::Rotulo, 310, y, 100, 15, rango});
  controles.push_back(std::move(edicion));
}

void DialogoVariables::Mandato(Control& control, bool) {
  if (control.id == IdGuardar()) {
    fichero.Escribe();  // says itself what went wrong
    return;
  }
  const size_t fila = static_cast<size_t>(control.id - kPrimerId) / kColumnas;
  Variable& v = fichero.Variables()[fila];
  switch (v.tipo) {
    case TipoVariable::Real:
      v.valor = Variable::Bits(static_cast<float>(control.posicion) / PasosPorUnidad(v));
      break;
    case TipoVariable::Entero: v.valor = static_cast<uint32_t>(control.posicion); break;
    case TipoVariable::Bool: v.valor = control.marcado; break;
    case TipoVariable::Cadena: v.texto = control.texto; break;
  }
  if (EsNumero(v)) Item(Id(fila, Valor))->texto = Numero(v, v.valor);
}
