#include "Cosas/Armas/ComporComidaPerro.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/TablaCadenas.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"

void ComporComidaPerro::LeeClaves(const ElementoNotacion& definicion) {
  datos.bocados = definicion.GetEntero("NUMBOCADOS", DatosComidaPerro::kSinFin);
  datos.ticksHastaPudrirse = definicion.GetEntero("TIEMPOPUDRIRSE", DatosComidaPerro::kSinFin);
  alPrincipio = datos;
  vuelveAlAgotarse = definicion.GetBool("VUELVE_AL_AGOTARSE");
}

void ComporComidaPerro::IniciarEnMundo() {
  portadorInicial = dueno->GetPortador();
  if (!portadorInicial) lugarInicial = dueno->GetLugar();
  Huele(!portadorInicial);
}

void ComporComidaPerro::Huele(bool ahora) {
  if (olor) TerminaRuidoContinuo(olor);
  olor = ahora ? IniciaRuidoContinuo(TipoRuido::PCHU, dueno->GetLugar(), dueno) : nullptr;
}

void ComporComidaPerro::Actualizar() {
  vuelo.Actualiza(*dueno);
  if (datos.ticksHastaPudrirse >= 0) --datos.ticksHastaPudrirse;
  if (datos.ticksHastaPudrirse != 0 && datos.bocados != 0) return;
  Huele(false);
  if (vuelveAlAgotarse) Vuelve();
}

void ComporComidaPerro::Muerde() {
  if (datos.bocados <= 0 || --datos.bocados > 0) return;
  Huele(false);
  if (vuelveAlAgotarse) return Vuelve();
  dueno->SetVisible(false);
  mundo->DesregistraBicho(*dueno, SELE | VISI);
}

void ComporComidaPerro::Vuelve() {
  datos = alPrincipio;
  if (Narcotizada()) dueno->PonSecuenciaSprite("BASE");
  dueno->tipo = TipoBicho::COMIDA_PERRO;
  if (portadorInicial)
    portadorInicial->MeteObjeto(*dueno);
  else if (lugarInicial.sector && !dueno->GetPortador())
    dueno->PonPosicion(lugarInicial, dueno->GetAngulo());
}

void ComporComidaPerro::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  switch (codigo) {
    case CodigoMensaje::SACADO_DE_CONTENEDOR: Huele(true); break;
    case CodigoMensaje::METIDO_EN_CONTENEDOR: Huele(false); break;
    case CodigoMensaje::BOCADO: Muerde(); break;
    case CodigoMensaje::LANZADO:
      if (const auto* lanzamiento = parametro.Como<const Lanzamiento>())
        vuelo.Empieza(*dueno, Vuelo::TicksHasta(*dueno, *lanzamiento) + 1);
      break;
    case CodigoMensaje::NARCOTIZA:
      dueno->PonSecuenciaSprite("NARCOTIZADA");
      dueno->tipo = TipoBicho::COMIDA_PERRO_NARCOTIZADA;
      break;
    default: break;
  }
}

std::optional<std::string> ComporComidaPerro::TextoInfo() const {
  return tablaCadenas->GetTextoPorClave(Narcotizada() ? "CPNA" : "CDPR");
}

void ComporComidaPerro::SerializaCampos(FlujoMemoria& flujo) {
  for (DatosComidaPerro* cuales : {&datos, &alPrincipio})
    flujo.Campos(cuales->bocados, cuales->ticksHastaPudrirse);
  SerializaRef(flujo, olor);
  vuelo.Serializa(flujo);
  flujo.Campo(vuelveAlAgotarse);
  SerializaRef(flujo, portadorInicial);
  ::Serializa(flujo, lugarInicial);
}
