#include "Cosas/Vehiculos/Rafaga.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cosas/Armas/Proyectil.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Mundo/Suelo/Escenario.h"

void Rafaga::Lee(const ElementoNotacion& d) {
  ancho = std::abs(d.GetReal("RAFAGA_AMETRALLADORA_LONG_ARCO_DISPARO"));
  paso = mates::DeGrados(d.GetReal("RAFAGA_AMETRALLADORA_VEL_GIRO"));
  intervaloBase = d.GetEntero("RAFAGA_AMETRALLADORA_NUM_TICKS_ENTRE_BALAS");
}

void Rafaga::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(ancho, paso, intervaloBase, primerTiro, alturaBlanco, arco, barrido, intervalo, sinTirar);
}

void Rafaga::Empieza(const Vector3& boca, const Vector3& blanco) {
  constexpr double kDistanciaPatron = 266;
  constexpr int32_t kYaToca = 1000;
  const double distancia = std::max(Distancia(boca, blanco), 1.0f);
  arco = mates::DeRadianes(2 * mates::ArcoTangente2(ancho, 2 * distancia));
  barrido = 0;
  primerTiro = Girado(EnPlanta(blanco - boca), arco / 2);
  alturaBlanco = blanco.z;
  intervalo = mates::AEntero(intervaloBase * kDistanciaPatron / distancia);
  sinTirar = kYaToca;
}

void Rafaga::Avanza(Bicho& arma, const Vector3& boca) {
  constexpr float kDesnivel = 15;
  if (sinTirar <= intervalo) {
    if (sinTirar < INT32_MAX) ++sinTirar;
  } else if (arma.GetSector()) {
    const Punto2 punto = EnPlanta(boca) + Girado(primerTiro, 0 - barrido);
    Sector* suelo =
        arma.GetSector()->escenario->GetSectorBajoPunto({punto.x, punto.y, alturaBlanco + kDesnivel});
    if (suelo && std::abs(suelo->GetAltura(punto) - alturaBlanco) < kDesnivel) {
      LanzaProyectil(arma, {suelo->EnSuelo(punto), suelo}, Impacto(TipoImpacto::Ametralladora));
      sinTirar = 0;
    }
  }
  barrido = paso > 0 && paso < arco - barrido ? barrido + paso : arco;  // one that can't sweep fires once
}
