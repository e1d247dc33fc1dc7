#include "Cosas/Decorado/Enseres.h"

#include <algorithm>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"

// --- The remote control ---

bool ComporActivador::Lee(const ElementoNotacion& definicion) {
  tokenSenuelo = definicion.GetNombre32("TOKEN_SENUELO", "SENUELO");
  return true;
}

void ComporActivador::IniciarEnMundo() {
  datos.senuelo = mundo->BuscaBichoPorToken(tokenSenuelo);
  mundo->AvisaSiFaltaBicho(dueno->token, tokenSenuelo);
}

void ComporActivador::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  const bool suyo = codigo == CodigoMensaje::ACTIVA_SENUELO || codigo == CodigoMensaje::DESACTIVA_SENUELO;
  if (suyo && datos.senuelo && datos.senuelo->tipo != TipoBicho::ACTIVADOR) datos.senuelo->Mensaje(codigo);
}

void ComporActivador::SerializaCampos(FlujoMemoria& flujo) {
  SerializaRef(flujo, datos.senuelo);
  flujo.Nombre(tokenSenuelo);
}

// --- The buoy ---

void ComporBoya::IniciarEnMundo() { dueno->PideAnimLibre(ANIM_FLOTAR); }

void ComporBoya::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  const Bicho* quien = codigo == CodigoMensaje::ATROPELLADO ? parametro.Como<Bicho>() : nullptr;
  if (!quien || quien->tipo != TipoBicho::VEHICULO) return;
  golpeada = true;
  velSubida = 0;
}

void ComporBoya::Actualizar() {
  constexpr float kEmpujon = 5, kHundida = 23.5f, kEmpuje = 0.3f;
  if (std::exchange(golpeada, false)) {
    hundimiento = std::min(hundimiento + kEmpujon, kHundida);
  } else {
    hundimiento = std::max(hundimiento - velSubida, kAFlote);
    if (hundimiento > kAFlote) velSubida += kEmpuje;
  }
  const Vector3 donde = dueno->GetPosicion() - Vector3{0, 0, hundimiento};
  dueno->SetModoRecorte(mates::AEntero(hundimiento));
  dueno->FijaPuntoInicioAnim(donde);
  dueno->FijaPosicionAnim(donde);
}

void ComporBoya::SerializaCampos(FlujoMemoria& flujo) { flujo.Campos(hundimiento, golpeada, velSubida); }

// --- The safe ---

void ComporCajaFuerte::Vincula() {
  dueno->clasesUso |= kUsoCajaFuerte;
  dueno->SetVisibleEnVisoresSinRegistro(true);
}

void ComporCajaFuerte::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  if (codigo != CodigoMensaje::ACTUA_SOBRE || datos.abierta) return;
  datos.abierta = datos.abriendo = true;
  dueno->mascaraInterfaz |= kRasgoRegistrable;
  dueno->clasesUso &= ~kUsoCajaFuerte;
}

void ComporCajaFuerte::Actualizar() {
  if (!std::exchange(datos.abriendo, false)) return;
  dueno->SetVisibleEnVisoresSinRegistro(false);
  dueno->PideAnimLibre(ANIM_ABRIR_PUERTA);
}

void ComporCajaFuerte::SerializaCampos(FlujoMemoria& flujo) { flujo.Campos(datos.abierta, datos.abriendo); }

// --- The wardrobe ---

bool ComporArmario::Lee(const ElementoNotacion& definicion) {
  tooltip = IdTextoDe(definicion.GetCadena("TOOLTIP"));
  return true;
}

void ComporArmario::IniciarEnMundo() {
  if (tooltip != IdTexto::Ninguno) dueno->idAyuda = tooltip;
}

void ComporArmario::SerializaCampos(FlujoMemoria& flujo) { flujo.Campo(tooltip); }

// --- The trigger ---

bool ComporLanzaEvento::Lee(const ElementoNotacion& definicion) {
  evento = EventoDe(definicion.GetCadena("EVENTO"));
  tooltip = IdTextoDe(definicion.GetCadena("TOOLTIP"));
  return true;
}

void ComporLanzaEvento::IniciarEnMundo() {
  if (tooltip != IdTexto::Ninguno) dueno->idAyuda = tooltip;
}

void ComporLanzaEvento::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  if (codigo == CodigoMensaje::ACTUA_SOBRE) LanzaEvento(evento);
}

void ComporLanzaEvento::SerializaCampos(FlujoMemoria& flujo) { flujo.Campos(evento, tooltip); }
