#include "Cosas/Transportes/PlanVuelo.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaPartes.h"

namespace {

struct ClavesEje {
  std::string_view entrada, rozamiento, transicion;
};
constexpr std::array<ClavesEje, kNumEjesVuelo> kClavesEje{{
    {"ACEL", "ROZ_ACE", "TRAN_ACEL_TRAS"},
    {"GIRO", "ROZ_GIRO", "TRAN_ACEL_GIRO"},
    {"ALABEO", "ROZ_ALABEO", "TRAN_ACEL_ALABEO"},
    {"CABECEO", "ROZ_CABECEO", "TRAN_ACEL_CABECEO"},
    {"TREPADA", "ROZ_TREPADA", "TRAN_ACEL_TREPADA"},
}};

OrdenVuelo LeeOrdenVuelo(const ElementoNotacion& d, const ElementoNotacion& plan) {
  OrdenVuelo orden;
  orden.ticks = d.GetEntero("TICKS");
  for (size_t eje = 0; eje < kNumEjesVuelo; ++eje) {
    const ClavesEje& claves = kClavesEje[eje];
    const int32_t propia = d.GetEntero(claves.transicion), delPlan = plan.GetEntero(claves.transicion);
    orden.mandos[eje] = {d.GetReal(claves.entrada), d.GetReal(claves.rozamiento, -1),
                         std::min(propia != 0 ? propia : delPlan, orden.ticks)};
  }
  if (d.Tiene("FREQ_ORIGEN") && d.Tiene("FREQ_DESTINO") && d.Tiene("TICKS_CAMBIO_FREQ"))
    orden.barrido = {d.GetReal("FREQ_ORIGEN"), d.GetReal("FREQ_DESTINO"), d.GetEntero("TICKS_CAMBIO_FREQ")};
  if (const std::string sonido = d.GetCadena("LANZAR_WAV"); sonido.size() == 4)
    orden.sonido = SonidoDe(sonido);
  orden.evento = EventoDe(d.GetCadena("EVENTO"));
  return orden;
}

}  // namespace

PlanVuelo PlanVuelo::Lee(const ElementoNotacion& raiz, std::string_view nombre) {
  PlanVuelo plan;
  const ElementoNotacion* planes = raiz.GetHijo("MOVIMIENTOS_AVIONES");
  const ElementoNotacion* d = planes ? planes->GetHijo(nombre) : nullptr;
  const ElementoNotacion* lista = d ? d->GetHijo("LISTA_ORDENES") : nullptr;
  if (!lista) return plan;
  plan.velocidadInicial = d->GetReal("VELINI");
  plan.arrancaMotor = d->GetBool("ARRANCAR_MOTOR");
  plan.salto = {static_cast<uint32_t>(d->GetEntero("TELETRANSPORTE")), d->GetVector3("POS_TELETRANSPORTE"),
                d->GetAngulo("ANG_TELETRANSPORTE"), d->GetReal("VELOCIDAD_AL_TELETRANSPORTAR")};
  for (int i = 0; i < lista->NumHijos(); ++i)
    plan.ordenes.push_back(LeeOrdenVuelo(*lista->GetHijoPorIndice(i), *d));
  std::vector<std::string> reparos;
  d->ListaSinLeer("", reparos);
  for (const std::string& reparo : reparos)
    Informa(Gravedad::Aviso, "flight plan %s: %s", std::string(nombre).c_str(), reparo.c_str());
  return plan;
}

void PlanVuelo::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(velocidadInicial, arrancaMotor, salto.orden, salto.punto, salto.rumbo, salto.velocidad);
  SerializaCada(flujo, ordenes, [&flujo](OrdenVuelo& orden) {
    bool conBarrido = orden.barrido.has_value();
    OrdenVuelo::Barrido barrido = orden.barrido.value_or(OrdenVuelo::Barrido());
    flujo.Campos(orden.ticks, orden.sonido, orden.evento, conBarrido, barrido.origen, barrido.destino,
                 barrido.ticks);
    if (conBarrido) orden.barrido = barrido;
    for (OrdenVuelo::Mando& mando : orden.mandos)
      flujo.Campos(mando.entrada, mando.rozamiento, mando.transicion);
  });
}

void RitmosVuelo::Entra(const PlanVuelo& plan, size_t orden) {
  if (orden == 0) {
    *this = {};
    valores[kEjeAvance] = plan.velocidadInicial;
  }
  for (size_t eje = 0; eje < kNumEjesVuelo; ++eje) {
    const OrdenVuelo::Mando& mando = plan.ordenes[orden].mandos[eje];
    if (orden == 0 || mando.rozamiento >= 0) rozamientos[eje] = mando.rozamiento;
    if (orden > 0 && mando.transicion != 0)
      pasos[eje] = (mando.entrada - plan.ordenes[orden - 1].mandos[eje].entrada) /
                   static_cast<float>(mando.transicion);
  }
}

void RitmosVuelo::Avanza(const OrdenVuelo* orden, int32_t tick) {
  for (size_t eje = 0; eje < kNumEjesVuelo; ++eje) {
    const OrdenVuelo::Mando mando = orden ? orden->mandos[eje] : OrdenVuelo::Mando();
    const auto faltan = static_cast<float>(std::max<int64_t>(0, int64_t{mando.transicion} - tick - 1));
    const float valor = valores[eje] + (mando.entrada - pasos[eje] * faltan);
    valores[eje] = std::abs(valor) <= rozamientos[eje] ? 0
                   : valor > 0                         ? valor - rozamientos[eje]
                   : valor < 0                         ? valor + rozamientos[eje]
                                                       : 0;
  }
}

void RitmosVuelo::Serializa(FlujoMemoria& flujo) {
  for (size_t eje = 0; eje < kNumEjesVuelo; ++eje) flujo.Campos(valores[eje], pasos[eje], rozamientos[eje]);
}
