#include "Cuerpo/Ruidos/TablaSonidosFisicos.h"

#include <algorithm>
#include <array>
#include <string_view>

#include "Base/utils/Tipos.h"

namespace {

struct Grupo {
  bool repetible;
  uint32_t intervalo;
  std::string_view ids;  // a blank after each
};

constexpr Grupo kGrupos[] = {
    {true, 0,
     "DTNK LLA1 LLA2 ENFB EXCA EXB1 EXB2 EXAG EXVE EXGR PAT1 PAT2 PAT3 PAT4 PAN1 PAN2 PAN3 PAN4 PAG1 PAG2 "
     "PAG3 PAG4 PAH1 PAH2 PAH3 PAH4 PAH5 PAM1 PAM2 PAM3 PAM4 PAM5 PAM6 PAM7 PAAS PAA1 PAA2 PAA3 PAA4 PAA5 "
     "ARRS ARR1 ARR2 ARR3 ARR4 ARRC SAHI SAAS SAMA CACU CAC2 CAC3 ZAMB ETRR SOLP SOLL SOLA PSM1 PSM2 PSM3 "
     "PSM4 PAZ1 PAZ2 PAZ3 PAZ4 PMR1 PMR2 PMR3 PMR4 PUNE PORR TOCT PUCA PUCL PUCM PUWL PUTK PUAL DERB BUZ1 "
     "BUZ2 BUZ3 NDR1 NDR2 NDR4 REMR TCTC CEPO ARPN CAMU REPA TIR1 TIR2 AGLE AGL1 AGL2 SILB SOPL SOP2 ROBL "
     "PER1 ELF1 ELF2 ELF3 PNGN MORS RATA LADA RIOS RIO2 VIE1 VIE2 VIE3 RAN1 RAN2 PAJ1 PAJ2 PAJ3 PAJ4 PAJ5 "
     "PAJ6 PAJ7 MOS1 MOS2 MOS3 MAR0 MAR1 GRI1 GRI2 GAV1 GAV2 GAV3 CIGA LLU1 LLU2 LLU3 TRU1 TRU2 TRU3 MEC1 "
     "MEC2 MEC3 MEC4 PRTO FUE1 FUE2 INSE FUEN CAMO CAAR CAPD CAPN CAIN TORR TKMO TKAR TKPD TKPN WLMO WLAR "
     "WLPD WLPN INFL DINF PCHA DWIL DEWI LMMO LMAR LMPD LMPN SCHZ ARRH AVAR AVVO AVAT ALRM DECO MOCH ENGN "
     "DEEN BOTO CLI1 CLI2 MATA HERI HER1 HER2 HER3 HER4 ALAR ALTO PUFU ABPT CEPU PTZO AMW1 AMW2 AMW3 AWE1 "
     "AWE2 AWE3 CCAE ESF1 ESF2 ESF3 ESF4 DME2 MUE1 MUE2 PAJ8 PSF1 PSF2 PSF3 PSF4 PIS2 RTAP RS2E DRF2 DRF3 "
     "DRF4 TENA VIEN MUE3 MUE4 TOR1 TOR2 LLV1 TRN1 TRN2 TRN3 QUE1 QUE2 RING ROSA TRMA CANE "},
    {true, 250, "PIST RPIS DRFL RRFL RRF2 DRFS CUCH CUCC PING PIN1 PIN2 PIN3 DESR ENF1 ENF2 ENM1 DISB PER2 "},
    {true, 350, "DMEL RMEL DMEP RMEP DMET RMET "},
    {true, 600, "VMUE "},
    {true, 10000,
     "AL01 AL02 AL03 AL07 AL09 AL11 AL12 AL13 AL14 AL15 JP01 JP02 JP03 JP07 JP09 JP11 JP12 JP13 JP14 JP15 "},
    {false, 0,
     "FASE MENU AL04 AL05 AL06 AL08 AL10 JP04 JP05 JP06 JP08 JP10 TRPI TO01 TO02 TO03 SMTO SMAC ESE1 ESE2 "
     "ESE3 ESMA ESVA NAE1 NAE2 NAE3 LARE MOQU MOTO MOD1 MOD2 PUC2 PUC3 PFC1 PFC2 PFC3 PFC4 PFC5 PEC1 PEC2 "
     "PEC3 PHC1 PHC2 PHC3 BUJ1 BUJ2 BUJ3 BUJ4 BUJ5 BUJ6 MPL1 MPL2 MPL3 MPL4 MPJ1 MPJ2 MPJ3 "},
};

constexpr auto kTabla = [] {
  std::array<TipoSonidoFisico, 339> tabla{};
  size_t n = 0;
  for (const Grupo& g : kGrupos)
    for (size_t i = 0; i < g.ids.size(); i += 5)
      tabla[n++] = {Id4(g.ids.substr(i)), g.repetible, g.intervalo};
  std::ranges::sort(tabla, {}, &TipoSonidoFisico::identificador);
  return tabla;
}();
static_assert(kTabla[0].identificador != 0);

}  // namespace

const TipoSonidoFisico* BuscaTipoSonido(uint32_t id) {
  const auto fila = std::ranges::lower_bound(kTabla, id, {}, &TipoSonidoFisico::identificador);
  return fila != kTabla.end() && fila->identificador == id ? &*fila : nullptr;
}
