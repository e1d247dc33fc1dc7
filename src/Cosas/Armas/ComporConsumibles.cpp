#include "Cosas/Armas/ComporConsumibles.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Base/utils/TablaCadenas.h"
#include "Mundo/Bicho/Referencias.h"

using enum FilaContado::Contador;

void ComporContado::LeeClaves(const ElementoNotacion& definicion) {
  cantidad.unidades = fila.clave.empty() ? fila.defecto : definicion.GetEntero(fila.clave, fila.defecto);
  if (fila.clase.tipo == TipoBicho::COMIDA_PECES && cantidad.unidades < 1) cantidad.unidades = kSinLimite;
}

void ComporContado::IniciarEnMundo() {
  if (fila.contador == Monton) LimitaUnidades(cantidad);
}

void ComporContado::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  if (codigo == fila.gastaUno && cantidad.unidades > 0) --cantidad.unidades;
}

std::optional<std::string> ComporContado::TextoContador() const {
  if (fila.contador == FilaContado::Contador::Ninguno) return std::nullopt;
  if (fila.contador == Monton) return TextoUnidades(cantidad);
  return Color(fila.contador == UsosConAviso && cantidad.unidades <= 1) + std::to_string(cantidad.unidades);
}

void ComporContado::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campo(cantidad.unidades);
  if (auto* conUso = dynamic_cast<DatosConUso*>(&cantidad)) flujo.Campo(conUso->usado);
}

void ComporTrapo::LeeClaves(const ElementoNotacion& definicion) {
  ComporContado::LeeClaves(definicion);
  GetDatos().rango = CodigoRango(definicion.GetCadena("TIPO_TRAPOS"));
}

void ComporTrapo::SerializaCampos(FlujoMemoria& flujo) {
  ComporContado::SerializaCampos(flujo);
  SerializaIndice(flujo, GetDatos().rango, Rango::Oficial, "a rank");
}

void ComporTabaco::LeeClaves(const ElementoNotacion& definicion) {
  ComporContado::LeeClaves(definicion);
  GetDatos().cigarros = definicion.GetEntero("NUMCIGARROS");
}

void ComporTabaco::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (const auto* lanzamiento = parametro.Como<const Lanzamiento>();
      lanzamiento && codigo == CodigoMensaje::LANZADO) {
    vuelo.Empieza(*dueno, *lanzamiento);
  } else if (codigo == CodigoMensaje::RESERVA_OBJETO) {
    GetDatos().soldado = parametro.Como<Bicho>();
    dueno->marcas |= kMarcaReservado;
  } else if (codigo == CodigoMensaje::SUELTA_OBJETO) {
    GetDatos().soldado = nullptr;
    dueno->marcas &= ~kMarcaReservado;
  }
}

void ComporTabaco::SerializaCampos(FlujoMemoria& flujo) {
  ComporContado::SerializaCampos(flujo);
  flujo.Campo(GetDatos().cigarros);
  SerializaRef(flujo, GetDatos().soldado);
  vuelo.Serializa(flujo);
}

bool ComporBotella::AsignarDueno(Bicho& bicho) {
  if (!ComporObjeto::AsignarDueno(bicho)) return false;
  bicho.PonSecuenciaSprite("BASE");
  return true;
}

void ComporBotella::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (const auto* lanzamiento = parametro.Como<const Lanzamiento>();
      lanzamiento && codigo == CodigoMensaje::LANZADO) {
    vuelo.Empieza(*dueno, *lanzamiento);
  } else if (codigo == CodigoMensaje::NARCOTIZA) {
    dueno->PonSecuenciaSprite("NARCOTIZADA");
    dueno->tipo = TipoBicho::BOTELLA_NARCOTIZADA;
  }
}

std::string ComporBotella::NombreTipo() const {
  return dueno && dueno->tipo == TipoBicho::BOTELLA_NARCOTIZADA ? "CBotellaNarcotizada" : "CBotella";
}

std::optional<std::string> ComporBotella::TextoInfo() const { return tablaCadenas->GetTextoPorClave("TBOT"); }
