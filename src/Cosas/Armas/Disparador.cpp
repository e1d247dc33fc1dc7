#include "Cosas/Armas/Disparador.h"

#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/ReferenciaPosicionBicho.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using Blanco = ObjetivoDisparo::Tipo;
using Fase = GestorDisparo::Estado;
using Modo = ApuntadorArma::Modo;

}  // namespace

void Disparador::AsignarDueno(Bicho& bicho, TipoBicho armaPropia) {
  dueno = &bicho;
  apuntador.AsignarDueno(bicho);
  armas.AsignarDueno(bicho);
  armas.SetArmaPropia(armaPropia);
  Selecciona(armas.Mejor());
}

void Disparador::Actualizar() {
  if (seleccion) dueno->estadoLogico.arma = static_cast<int32_t>(seleccion->tipo);
  if (seleccion && seleccion->disparo) seleccion->disparo->Actualiza();
  apuntador.Actualizar(objetivo.lugar.punto);
  temporizador.Actualiza();
  if (estado == Estado::Disparando) {
    ActualizarDisparo();
  } else if (estado == Estado::Enfundando && apuntador.AnimacionAcabada()) {
    CancelarApuntado();
  } else if (estado == Estado::Desenfundando) {
    estado = Estado::Desenfundado;
  }
}

void Disparador::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  const Bicho* objeto = parametro.Como<Bicho>();
  if (codigo < OBJETO_SALE || codigo > OBJETO_ENTREGADO || !objeto ||
      !(objeto->clasesRecogida & kRecogidaArma))
    return;
  inventarioCambiado = true;
  RefrescaSeleccion();
  if (codigo == OBJETO_ENTRA || (codigo == OBJETO_ENTREGADO && dueno->LlevaArmaEnCuadricula())) return;
  SeleccionarArmaDisponible();
  if (seleccion && seleccion->objeto.Get() == objeto) seleccion = nullptr;
}

void Disparador::Serializa(FlujoMemoria& flujo, Bicho& bicho) {
  dueno = &bicho;
  apuntador.AsignarDueno(bicho);
  SerializaIndice(flujo, estado, Estado::SinBlanco, "a state of a weapon");
  SerializaIndice(flujo, tipoArma, TipoArma::ChusmaGranada, "a weapon");
  apuntador.Serializa(flujo);
  armas.Serializa(flujo, bicho);
  objetivo.Serializa(flujo);
  temporizador.Serializa(flujo);
  int32_t seleccionada = armas.Indice(seleccion);
  flujo.Campos(seleccionada, porLanzar, desenfundada, soloRecto, inventarioCambiado);
  seleccion = armas.PorIndice(seleccionada);
}

// --- Its weapons ---

// Of a weapon that has gone, another of its kind takes the place; of an empty one, any that isn't.
void Disparador::RefrescaSeleccion() {
  const TipoArma tipo = seleccion ? seleccion->tipo : TipoArma::Ninguna;
  armas.Refresca();
  seleccion = armas.BuscaPorTipo(tipo);
  if (EntradaArma* otra = seleccion && !Cargada(*seleccion) ? PrimeraCargada() : nullptr) Selecciona(otra);
}

bool Disparador::Selecciona(EntradaArma* arma) {
  seleccion = arma;
  if (!arma) return false;
  tipoArma = arma->tipo;
  dueno->estadoLogico.arma = static_cast<int32_t>(tipoArma);
  return true;
}

bool Disparador::SeleccionarArma(TipoArma tipo) {
  RefrescaSeleccion();
  return Selecciona(armas.BuscaPorTipo(tipo));
}

bool Disparador::SeleccionarMejorArma() {
  RefrescaSeleccion();
  return Selecciona(armas.Mejor());
}

bool Disparador::SeleccionarArmaDisponible() {
  RefrescaSeleccion();
  return seleccion || Selecciona(armas.Mejor());
}

void Disparador::SetArmaPropia(TipoBicho tipo) {
  const TipoArma seleccionada = seleccion ? seleccion->tipo : TipoArma::Ninguna;
  armas.SetArmaPropia(tipo);
  armas.Refresca();
  seleccion = armas.BuscaPorTipo(seleccionada);
}

bool Disparador::TieneArma(TipoArma tipo) {
  RefrescaSeleccion();
  const EntradaArma* arma = armas.BuscaPorTipo(tipo);
  return arma && armas.Utilizable(*arma);
}

std::string_view Disparador::NombreArmaSeleccionada() const {
  return seleccion ? NombreTipoArma(seleccion->tipo) : "NoSeleccionado";
}

void Disparador::AcortaTiempoApuntado() {
  SetTiempoApuntado(temporizador.tiempo == TiempoApuntado::Largo ? TiempoApuntado::Medio
                                                                 : TiempoApuntado::Corto);
}

void Disparador::SetPerfil(const TipoArmaChusma& suyo) {
  perfil = &suyo;
  temporizador.ticksRecarga = suyo.cadencia;
  armas.sinContar = true;  // its own profile does that
}

// Null where its crowd has no end of them, or the weapon is no item.
DatosArma* Disparador::BalasContadas(const EntradaArma& arma) const {
  auto* datos = perfil && perfil->municionFinita && arma.objeto ? arma.objeto->Datos<DatosArma>() : nullptr;
  return datos && datos->Limitada() ? datos : nullptr;
}

bool Disparador::Cargada(const EntradaArma& arma) const {
  const DatosArma* contadas = BalasContadas(arma);
  return contadas ? contadas->balas >= perfil->balasPorDisparo : armas.Utilizable(arma);
}

EntradaArma* Disparador::PrimeraCargada() const {
  for (int32_t i = 0; EntradaArma* arma = armas.PorIndice(i); ++i)
    if (Cargada(*arma)) return arma;
  return nullptr;
}

bool Disparador::SinBalas() const { return seleccion && !Cargada(*seleccion) && !PrimeraCargada(); }

// --- A shot ---

bool Disparador::Disparar() {
  const Punto2 delante = geometria::PuntoADistancia(EnPlanta(dueno->GetPosicion()), 1, dueno->GetAngulo());
  return Empieza({Blanco::Vacio, {{delante.x, delante.y, dueno->GetPosicion().z}}});
}

// These two are heard at once, and again when the aiming is over.
bool Disparador::DispararAPos(const PosicionMundo& pos) {
  if (seleccion && seleccion->disparo) seleccion->disparo->Dispara({Blanco::SinImpacto, pos});
  return Empieza({Blanco::SinImpacto, pos});
}

bool Disparador::DispararAPosLejana(const PosicionMundo& pos) {
  if (seleccion && seleccion->disparo) seleccion->disparo->Dispara({Blanco::Fallo, pos});
  return Empieza({Blanco::Fallo, pos});
}

bool Disparador::DispararAPunto(const PosicionMundo& pos) {
  return GastaBala() && Empieza({Blanco::Punto, pos});
}

bool Disparador::DispararACriatura(Bicho& criatura) {
  return GastaBala() && Empieza({Blanco::Entidad, criatura.GetLugar(), &criatura});
}

bool Disparador::DispararAContenedor(const DummyBicho& dummy) {
  return GastaBala() && Empieza({Blanco::Doble, dummy.GetLugar(), &dummy.GetBicho()});
}

bool Disparador::DispararABicho(const ReferenciaPosicionBicho& referencia) {
  if (const DummyBicho* dummy = referencia.GetContenedor()) return DispararAContenedor(*dummy);
  return referencia.GetBicho() && DispararACriatura(*referencia.GetBicho());
}

bool Disparador::GastaBala() {
  RefrescaSeleccion();
  if (DatosArma* contadas = seleccion ? BalasContadas(*seleccion) : nullptr) {
    if (!Cargada(*seleccion)) return false;
    contadas->balas -= perfil->balasPorDisparo;
    return true;
  }
  if (!seleccion || perfil || !seleccion->CuentaBalas()) return seleccion;
  auto* datos = seleccion->objeto ? seleccion->objeto->Datos<DatosArma>() : nullptr;
  if (!datos || datos->balas <= 0) return false;
  --datos->balas;
  return true;
}

bool Disparador::Empieza(const ObjetivoDisparo& nuevo) {
  if (!seleccion || !seleccion->disparo) return false;
  objetivo = nuevo;
  porLanzar = true;
  temporizador.Apunta(seleccion->tipo);
  estado = Estado::Disparando;
  ActualizarDisparo();
  return true;
}

void Disparador::ActualizarDisparo() {
  constexpr float kQuemarropa = 100;
  const Fase fase = temporizador.GetEstado();
  const bool aQuemarropa =
      objetivo.Criatura() && tipoArma != TipoArma::ChusmaGranada && !temporizador.Recargando() &&
      LongitudCuadrada(objetivo.entidad->GetPosicion() - dueno->GetPosicion()) < kQuemarropa * kQuemarropa;
  if (fase == Fase::Listo) {
    estado = Estado::Parado;
  } else if (aQuemarropa || fase == Fase::Disparando) {
    Lanzar();
  } else if (fase == Fase::Apuntando) {
    // Whoever runs across the line of fire gets away from the shot.
    if (BlancoEnLineaDeTiro() && PuedeAlcanzarBlanco()) Reapunta();
  } else if (PuedeAlcanzarBlanco()) {
    Reapunta();
  } else {
    apuntador.SetModo(Modo::Mantener, objetivo.lugar.punto);
    estado = Estado::SinBlanco;
  }
}

void Disparador::Reapunta() { objetivo.lugar = objetivo.LugarActual(); }

bool Disparador::PuedeAlcanzarBlanco() const {
  if (objetivo.tipo != Blanco::Entidad && objetivo.tipo != Blanco::Doble) return true;
  const DummyBicho* dummy = objetivo.Dummy();
  if (!dummy && !objetivo.Criatura()) return false;
  ReferenciaPosicionBicho blanco;
  if (dummy)
    blanco.SetContenedor(dummy);
  else
    blanco.SetBicho(objetivo.entidad);
  // What his group has shown him he needn't see himself.
  if (const auto* dado = mundo->Percepcion().vistaCompartida.ObjetivoCompartido(*dueno);
      dado && *dado == blanco)
    return true;
  if (seleccion && GetFilaTipoArma(seleccion->tipo).lineaDeTiro)
    return LineaDeVisionAReferencia(*dueno, blanco);
  return dueno->vista && (dummy ? dueno->vista->VeDummy(*dummy) : dueno->vista->VeBicho(*objetivo.entidad));
}

bool Disparador::BlancoEnLineaDeTiro() const {
  constexpr Angulo kMargen = mates::DeGrados(10);
  if (!objetivo.Criatura() || !objetivo.entidad->motor) return false;
  const Punto2 velocidad = objetivo.entidad->motor->GetVectorVelocidad();
  if (LongitudCuadrada(velocidad) <= 0.1f) return false;
  const Angulo marcha = geometria::Rumbo(velocidad);
  const Angulo haciaMi = geometria::Rumbo(EnPlanta(dueno->GetPosicion() - objetivo.entidad->GetPosicion()));
  return geometria::Separacion(marcha, haciaMi) < kMargen ||
         geometria::Separacion(marcha + mates::kMediaVuelta, haciaMi) < kMargen;
}

void Disparador::Lanzar() {
  if (!porLanzar) return;
  const bool alcanza = PuedeAlcanzarBlanco();
  const bool falla = !alcanza || (objetivo.tipo == Blanco::Fallo && !soloRecto);
  if (falla && !objetivo.lugar.sector) return;
  porLanzar = false;
  apuntador.Parar();
  apuntador.SetModo(Modo::Disparar, objetivo.lugar.punto);
  if (!seleccion || !seleccion->disparo) return;
  if (!falla)
    seleccion->disparo->Dispara(soloRecto ? ObjetivoDisparo{} : objetivo);
  else if (objetivo.lugar.sector->escenario->indice == dueno->GetEscenario() || VentanaDe(*dueno))
    seleccion->disparo->Dispara({Blanco::Fallo, objetivo.lugar});  // no stray bullet gets through a wall
}

// --- Drawing and holstering ---

bool Disparador::Desenfundar() {
  if (!seleccion) return false;
  apuntador.SetModo(Modo::Desenfundar, objetivo.lugar.punto);
  desenfundada = true;
  if (Bicho* ventana = dueno->estadoLogico.Objeto(); ventana && dueno->estadoLogico.EnVentana())
    dueno->OcupaObjeto(Bicho::Uso::Ventana, *ventana);
  estado = Estado::Desenfundando;
  return true;
}

bool Disparador::DesenfundarSiHaceFalta() {
  if (desenfundada) return false;
  Desenfundar();
  return true;
}

void Disparador::Enfundar() {
  apuntador.SetModo(Modo::Enfundar, objetivo.lugar.punto);
  desenfundada = false;
  DejaVentana();
  estado = Estado::Enfundando;
}

bool Disparador::EnfundarSiDesenfundado() {
  if (!desenfundada) return false;
  Enfundar();
  return true;
}

void Disparador::EnfundarYa() {
  CancelarApuntado();
  desenfundada = false;
  estado = Estado::Parado;
}

void Disparador::CancelarApuntado() {
  apuntador.Parar();
  DejaVentana();
  estado = Estado::Enfundado;
}

// Whoever keeps watch there goes on looking out of it.
void Disparador::DejaVentana() {
  const EstadoLogico& postura = dueno->estadoLogico;
  if (postura.EnVentana() && postura.Actual() != Postura::VigilandoVentana)
    dueno->DejaObjeto(Bicho::Uso::Ventana);
}
