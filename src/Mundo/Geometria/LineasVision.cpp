#include "Mundo/Geometria/LineasVision.h"

#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/ReferenciaPosicionBicho.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/VolumenEspecial.h"

namespace {

PosicionMundo Sube(PosicionMundo lugar, float altura, const FormaSimple* forma) {
  lugar.punto.z += altura != 0 ? altura : forma ? forma->altura : 0;
  return lugar;
}

bool EsSuyo(const Bicho* cuerpo, const Bicho* de) {
  return de && (cuerpo == de || cuerpo == de->GetTransporte());
}

bool EstaEn(const Sector* sector, const Escenario& escenario) {
  return sector && sector->escenario == &escenario;
}

}  // namespace

const Transfer* VentanaDe(const Bicho& bicho) {
  const Bicho* ventana = bicho.GetObjetoUsado(Bicho::Uso::Ventana);
  return ventana ? ventana->Datos<Transfer>() : nullptr;
}

PosicionMundo PuntoVisionBichoConSector(const Bicho& bicho, float altura) {
  const Bicho* transporte = bicho.GetTransporte();
  if (!transporte || bicho.estadoFisico == EstadoFisico::EnExteriorHabitaculo)
    return Sube(bicho.GetLugar(), altura, bicho.forma.get());
  if (const DummyBicho* dummy = bicho.dummy.get(); dummy && dummy->Activo())
    return Sube(dummy->GetLugar(), altura, dummy->forma.get());
  return Sube(transporte->GetLugar(), altura, transporte->forma.get());
}

bool LineaDeVisionLibre(const PosicionMundo& desde, const Vector3& hasta, const Bicho* uno,
                        const Bicho* otro) {
  if (!desde.sector) return false;
  const Escenario& escenario = *desde.sector->escenario;
  if (!escenario.SegmentoLibre(desde.punto, hasta)) return false;
  for (const Bicho* cuerpo : mundo->Conjunto(OCLU))
    if (EstaEn(cuerpo->GetSector(), escenario) && cuerpo->forma && !EsSuyo(cuerpo, uno) &&
        !EsSuyo(cuerpo, otro) &&
        LineaCortaForma(desde.punto, hasta, *cuerpo->forma, {cuerpo->GetPosicion(), cuerpo->GetAngulo()}))
      return false;
  for (const VolumenEspecial* v : mundo->Geometria().VolumenesEspeciales())
    if ((v->opciones & VolumenEspecial::kOclusor) && v->forma &&
        (EstaEn(v->lugar.sector, escenario) || EstaEn(v->referencia.sector, escenario)) &&
        LineaCortaForma(desde.punto, hasta, *v->forma, {v->lugar.punto, v->angulo}))
      return false;
  return true;
}

bool LineaDeVisionEntreBichos(const Bicho& a, const Bicho& b) {
  return LineaDeVisionLibre(PuntoVisionBichoConSector(a), PuntoVisionBicho(b), &a, &b);
}

bool LineaDeVisionAReferencia(const Bicho& quien, const ReferenciaPosicionBicho& objetivo) {
  const Bicho* otro = objetivo.GetBicho();
  if (!otro || !objetivo.GetPosicion().sector) return false;
  PosicionMundo hasta{PuntoVisionBicho(*otro), objetivo.GetPosicion().sector};
  if (objetivo.GetContenedor()) {
    const Transfer* suya = VentanaDe(*otro);
    if (!suya) return false;
    hasta = suya->lugar;
  }
  const Transfer* ventana = VentanaDe(quien);
  const PosicionMundo desde = ventana ? ventana->lugar : PuntoVisionBichoConSector(quien);
  return desde.sector && EstaEn(hasta.sector, *desde.sector->escenario) &&
         LineaDeVisionLibre(desde, hasta.punto);
}
