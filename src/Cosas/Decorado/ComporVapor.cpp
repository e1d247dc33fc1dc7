#include "Cosas/Decorado/ComporVapor.h"

#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/LimitesInventario.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

bool ComporVapor::Lee(const ElementoNotacion&) {
  ticksSoplo = EnteroGlobal("TICKS_SALIENDO_VAPOR");
  return true;
}

void ComporVapor::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo == CodigoMensaje::ENCENDER || codigo == CodigoMensaje::APAGAR) pedido = true;
  if (Bicho* otro = parametro.Como<Bicho>();
      otro && codigo == CodigoMensaje::ATROPELLADO && estado != Estado::Quieto)
    victimas.emplace_back(otro);
}

int32_t ComporVapor::Muestra(std::string_view secuencia) {
  constexpr int32_t kSinDibujo = 5;
  SpriteEscena* sprite = dueno->sprite.get();
  return sprite && sprite->PonSecuencia(secuencia) && sprite->NumeroFotogramas() > 0
             ? sprite->NumeroFotogramas() - 1
             : kSinDibujo;
}

void ComporVapor::Entra(Estado nuevo) {
  Sector* sector = dueno->GetSector();
  estado = nuevo;
  dueno->SetVisible(estado != Estado::Quieto);
  switch (estado) {
    case Estado::Quieto:
      if (std::exchange(marcaSector, false) && sector)
        mundo->cambiosSectores.DesactivaFlags(*sector, Sector::kEvitado);
      mundo->DesregistraBicho(*dueno, CHOC);
      pedido = false;
      victimas.clear();
      break;
    case Estado::Arrancando:
      mundo->RegistraBicho(*dueno, CHOC);
      cuenta = Muestra("INI");
      break;
    case Estado::Soplando:
      Muestra("RUN");
      cuenta = 0;
      cuentaSoplo = ticksSoplo;
      marcaSector = sector && sector->Es(Sector::kTransitable);
      break;
    case Estado::Parando: cuenta = Muestra("END"); break;
  }
}

void ComporVapor::Sopla() {
  constexpr int32_t kTicksHastaEvitarlo = 50;
  if (cuentaSoplo > 0) --cuentaSoplo;
  if (Sector* sector = dueno->GetSector(); sector && marcaSector && cuenta < kTicksHastaEvitarlo) {
    marcaSector = sector->Es(Sector::kTransitable);
    if (++cuenta == kTicksHastaEvitarlo && marcaSector)
      mundo->cambiosSectores.ActivaFlags(*sector, Sector::kEvitado);
  }
  if (std::exchange(pedido, false) || cuentaSoplo <= 0) Entra(Estado::Parando);
}

void ComporVapor::Actualizar() {
  if (estado == Estado::Quieto) {
    if (std::exchange(pedido, false)) Entra(Estado::Arrancando);
  } else if (estado == Estado::Soplando) {
    Sopla();
  } else if (cuenta <= 0 || --cuenta == 0) {
    Entra(estado == Estado::Arrancando ? Estado::Soplando : Estado::Quieto);
  }
  for (const Ref<Bicho>& victima : std::exchange(victimas, {}))
    if (victima)
      EnviaImpacto(*victima,
                   {.impacto = Impacto(TipoImpacto::Vapor), .atacante = dueno, .lugar = dueno->GetLugar()});
}

void ComporVapor::SerializaCampos(FlujoMemoria& flujo) {
  SerializaIndice(flujo, estado, Estado::Parando, "a state of a steam vent");
  flujo.Campos(cuenta, cuentaSoplo, ticksSoplo, pedido, marcaSector);
  lugares::Serializa(flujo, victimas);
}
