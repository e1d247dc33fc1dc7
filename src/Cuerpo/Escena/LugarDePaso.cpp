#include "Cuerpo/Escena/LugarDePaso.h"

#include "Base/utils/Matematica.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Suelo/Escenario.h"

bool ConCamaraSubjetiva(const PosicionMundo& p) {
  const EscenarioGrafico* const grafico =
      gestorEscenarios->GetEscenarioGrafico(gestorEscenarios->IndiceMostrado(p.sector->escenario->indice));
  return !grafico || grafico->sePuedeMirarConCamara;
}

std::optional<LugarDePaso> LugarTras(const Bicho& objeto) {
  constexpr Angulo kCuarto = mates::DeGrados(90);
  const auto paso = [](const PosicionMundo& lugar, Angulo angulo, std::optional<Angulo> mejor = {}) {
    return lugar.sector ? std::optional(LugarDePaso{lugar, angulo, mejor.value_or(angulo + kCuarto)})
                        : std::nullopt;
  };
  if (const auto* ventana = objeto.Datos<Transfer>())
    return paso(ventana->lugar, ventana->angulo, ventana->mejorAngulo);
  if (const auto* puerta = objeto.Datos<DatosPuerta>())
    return paso(puerta->acceso, puerta->anguloAcceso, puerta->mejorAngulo);
  if (const auto* acceso = objeto.Datos<DatosAccesoEscala>())
    return acceso->escala ? paso(acceso->escala->GetLugar(), acceso->angulo) : std::nullopt;
  const auto* escala = objeto.Datos<DatosEscala>();
  if (!escala) return std::nullopt;
  const Bicho* ventana = escala->colgadaDeVentana ? escala->ventana.Get() : nullptr;
  if (!ventana) return paso(escala->destinoSubida, escala->anguloSubida);
  return paso(ventana->GetLugar(), ventana->GetAngulo(),
              ventana->GetAngulo() + (escala->gancho ? 0 : kCuarto));
}
