#include "Cosas/Vehiculos/AnimacionesVehiculo.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/Explosion.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/RepresentacionAnimacion.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Suelo/FormaSimple.h"

bool AnimacionesVehiculo::LeerDefinicion(const ElementoNotacion& d) {
  const std::string palabra = d.GetCadena("MODO");
  modo = palabra == "RAILES" ? Modo::Railes : palabra == "LIBRE" ? Modo::Libre : Modo::Ninguno;
  volante.Lee(d);
  cabeceo.Lee(d, "LONGITUDINAL");
  alabeo.Lee(d, "TRANSVERSAL");
  mamboleo.Lee(d);
  radioRuedas = d.GetReal("RUEDAS_RADIO");
  inclinacionFija = {d.GetReal("ANGULO_LONGITUDINAL_DEFECTO"), d.GetReal("ANGULO_TRANSVERSAL_DEFECTO")};
  cambiaModelo = d.GetBool("CAMBIAR_ANI");
  modeloRestos = d.GetCadena("ANI_EXPLOTANDO");
  animacionRestos = IndiceAnimacion(d.GetCadena("SEC_EXPLOTANDO"));
  tickRestos = std::clamp(d.GetEntero("FRAME_INICIO"), 0, kTopeTicks);
  return true;
}

void AnimacionesVehiculo::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, modo, Modo::Ninguno, "a way of driving");
  motor.Serializa(flujo);
  volante.Serializa(flujo);
  cabeceo.Serializa(flujo);
  alabeo.Serializa(flujo);
  mamboleo.Serializa(flujo);
  flujo.Campos(radioRuedas, inclinacionFija, cambiaModelo, explotando, animacionRestos, ticksRestos);
  for (int32_t* tick : {&tickRestos, &tickFinal})
    SerializaIndice(flujo, *tick, kTopeTicks + 1, "a moment of a vehicle's end");
  flujo.Cadena(modeloRestos);
}

bool AnimacionesVehiculo::BuscaNodo(std::string_view nombre, Vector3& pivote) const {
  if (!dueno->animador) return true;
  const RepresentacionAnimacion& representacion = dueno->animador->GetRepresentacion();
  const int nodo = representacion.IndiceNodo(nombre);
  if (nodo >= 0)
    pivote = representacion.datos3D->modelo.malla.partes[static_cast<size_t>(nodo)].pivote;
  else
    Informa(Gravedad::Error, "%s: its model has no node %s; see the TIPO of GESTOR_ANIMACIONES",
            representacion.nombre.c_str(), std::string(nombre).c_str());
  return nodo >= 0;
}

void AnimacionesVehiculo::Estalla(TipoSonido sonido, EfectoExplosion efecto) const {
  PosicionMundo lugar = dueno->GetLugar();
  if (!lugar.sector) return;
  lugar.punto.z += dueno->forma ? dueno->forma->altura / 2 : 0;
  EfectoExplosionSuelo(lugar, efecto);
  LanzaSonidoFisico(sonido, lugar.punto, dueno->GetEscenario(), kVolumenArmas);
}

int32_t AnimacionesVehiculo::PonRestos() const {
  dueno->CambiaRepresentacion(modeloRestos);
  dueno->PideAnimLibre(animacionRestos);
  return dueno->NumFramesAnim(animacionRestos);
}

void AnimacionesVehiculo::EmpiezaFinal() {
  dueno->FijaPuntoInicioAnim(dueno->GetPosicion() - Vector3{0, 0, 1});
  explotando = true;
  tickFinal = 0;
}

bool AnimacionesVehiculo::AvanzaFinal() {
  if (TocanRestos()) ticksRestos = PonRestos();
  if (tickFinal <= tickRestos)
    ++tickFinal;
  else if (ticksRestos > 1)
    --ticksRestos;
  else
    explotando = false;
  return !explotando;
}

void LlevaA(Bicho& pasajero, const Bicho& vehiculo, const Vector3& punto, Angulo rumbo) {
  pasajero.Coloca(vehiculo.GetEscenario(), {punto});
  pasajero.SetAnguloMarcado(rumbo);
}
