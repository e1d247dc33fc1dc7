#include "Gente/Criaturas/ProgramasMovimiento.h"

#include <array>

namespace {

using enum PasoMovimiento;

template <PasoMovimiento... Pasos>
constexpr std::array kPasos{Pasos..., Nula};

// First gives up its spot, lets a change of posture and a shot end, puts the weapon away and gets the body
// free to move.
template <PasoMovimiento... Pasos>
constexpr auto kLibre = kPasos<LiberaPosicion, EsperaPosturaSF, EsperaDisparador, EnfundaArma,
                               EsperaDisparador, SalDeFSTChungo, EsperaFSTChungo, Pasos...>;

// And takes the posture to walk in.
template <PasoMovimiento... Pasos>
constexpr auto kEnMarcha = kLibre<CambiaPostura, EsperaPostura, Pasos...>;

// Claims a named position, gets there by those steps, and settles into it.
template <PasoMovimiento... Pasos>
constexpr auto kOcupa = kPasos<LiberaPosicion, ReservaPosicion, EsperaPosturaSF, EsperaDisparador,
                               EnfundaArma, EsperaDisparador, SalDeFSTChungo, EsperaFSTChungo, Pasos..., Gira,
                               EsperaMotor, Teleport, CambiaPosturaPos, EsperaPostura, OcupaPosicion, Cumple>;

}  // namespace

std::span<const PasoMovimiento> PasosDe(ProgramaMovimiento programa) {
  using P = ProgramaMovimiento;
  switch (programa) {
    case P::Ninguno: return kPasos<>;
    case P::Parar: return kPasos<Cumple>;
    case P::IrAPos: return kEnMarcha<VeADescPos, EsperaPathTool, Cumple>;
    case P::IrAPosYMirar:
      return kEnMarcha<VeADescPos, EsperaPathToolParaSiVesDestino, GiraHaciaPos, EsperaMotor, Cumple>;
    case P::SalirDelAgua:
      return kEnMarcha<VeAAndar, EsperaPathTool, SalDelAgua, EsperaMotor, VeADescPos, EsperaPathTool, Cumple>;
    case P::IrNadandoYBucear:
      return kEnMarcha<VeANadar, EsperaPathTool, Gira, EsperaMotor, Zambullete, EsperaMotor, VeADescPos,
                       EsperaPathTool, Cumple>;
    case P::IrAPuntoManejo: return kEnMarcha<VeAPuntoManejo, EsperaPuntoManejo, Cumple>;
    case P::UsarTransfer:
      return kEnMarcha<VeAPuntoManejo, EsperaLlegaATr, LanzaSecTr, EsperaSecTr, AtraviesaTr, NotificaTr,
                       Cumple>;
    case P::OcuparPosicion: return kOcupa<CambiaPostura, EsperaPostura, VeADescPos, EsperaPathTool>;
    case P::OcuparPosicionSinAndar: return kOcupa<>;
    case P::TeletransportarAPosicion:
      return kPasos<LiberaPosicion, ReservaPosicion, Teleport, CambiaPosASaco, OcupaPosicion, Cumple>;
    case P::Girar: return kPasos<EsperaPosturaSF, SalDeFSTChungo, EsperaFSTChungo, Gira, EsperaMotor, Cumple>;
    case P::SalirDeVentanaYGirar:
      return kPasos<EsperaDisparador, EnfundaArma, EsperaDisparador, EsperaPosturaSF, SalDeVentana,
                    EsperaPostura, Gira, EsperaMotor, Cumple>;
    case P::GirarEnHabitaculo: return kPasos<GiraEnHabitaculo, EsperaMotor, Cumple>;
    case P::CambiarPostura: return kLibre<CambiaPosturaTr, EsperaPostura, Cumple>;
    case P::CambiarPosturaASaco: return kPasos<LiberaPosicion, CambiaPosASaco, Cumple>;
    case P::IrAPosYGirar: return kEnMarcha<VeADescPos, EsperaPathTool, Gira, EsperaMotor, Cumple>;
    case P::Frenar: return kPasos<Frena, EsperaFrenadaPT, Cumple>;
    case P::FrenarPuntoManejo: return kPasos<FrenaPuntoManejo, EsperaFrenadaPM, Cumple>;
    case P::EsperarTiempo: return kPasos<EsperaTiempo, Cumple>;
    case P::PegarseACulo: return kEnMarcha<PegateACulo>;
    case P::Sumergirse: return kPasos<Sumerge, Cumple>;
    case P::Emerger: return kPasos<Emerge, Cumple>;
  }
  return {};
}
