#include "Cosas/Destruccion/DetectorExplosion.h"

#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Base/utils/SerializaPartes.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Destruccion/Destrucciones.h"
#include "Cuerpo/Animadores/Listas.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

std::optional<uint32_t> LeeId(const ElementoNotacion& e, std::string_view clave) {
  const std::string id = e.GetCadena(clave);
  return id.size() == 4 ? std::optional(Id4(id)) : std::nullopt;
}

std::unique_ptr<FormaSimple> LeeForma(const ElementoNotacion& e) {
  if (const auto partes = ElementosDe(e, "VOLCOLISION"); partes.size() >= 2) {
    auto forma = RegistroFormas::CreaPorNombre(partes[0]->ComoTexto());
    return forma && forma->Lee(*partes[1]) ? std::move(forma) : nullptr;
  }
  auto cilindro = std::make_unique<FormaCilindro>();
  return e.Tiene("RADIO") && e.Tiene("ALTURA") && cilindro->Lee(e) ? std::move(cilindro) : nullptr;
}

}  // namespace

bool DetectorExplosion::Lee(const ElementoNotacion& e) {
  const ElementoNotacion* pos = e.GetHijo("POSMUNDO");
  if (!pos) {
    Informa(Gravedad::Error, "the explosion detector %s needs POSMUNDO", e.GetCadena("TOKEN").c_str());
    return false;
  }
  token = e.GetNombre32("TOKEN");
  posicion = pos->GetVector3("XYZ");
  escenario = mundo->IndiceEscenario(pos->GetCadena("ESC"));
  AvisaSiFalta(escenario >= 0, "DETECTORES_EXPLOSION", "scenario", pos->GetCadena("ESC"));
  forma = LeeForma(e);
  if (!forma)
    Informa(Gravedad::Error, "the explosion detector %s needs VOLCOLISION, or RADIO and ALTURA",
            e.GetCadena("TOKEN").c_str());
  umbral = LeeIntensidad(e);
  for (const auto* nombre : ElementosDe(e, "DESTRUCCIONES_MAPA")) elementos.push_back(nombre->ComoNombre32());
  logica = LeeId(e, "FLI_DESTRUCCION_LOGICA");
  grafica = LeeId(e, "FLI_DESTRUCCION_GRAFICA");
  script = LeeId(e, "FLI_SCRIPT_EVENTOS");
  return true;
}

bool DetectorExplosion::Alcanzado(const OndaExpansiva& onda) const {
  Escenario& suelo = *onda.lugar.sector->escenario;
  if (!forma || onda.fila.intensidad < umbral || suelo.indice != escenario ||
      (onda.causante && onda.causante->fantasma))
    return false;
  const Punto2 centro = EnPlanta(onda.lugar.punto);
  if (PuntoDentroDeForma(centro, *forma, {posicion})) return true;
  if (!CirculoTocaForma(centro, onda.radio, *forma, {posicion})) return false;
  const Punto2 borde = PuntoContactoFormaEnDireccion(*forma, centro - EnPlanta(posicion), 0).punto;
  const Vector3 cima = posicion + Vector3{borde.x, borde.y, forma->altura};
  return suelo.LineaExplosionLibre(onda.lugar.punto, cima, onda.lugar.sector).libre;
}

void DetectorExplosion::Dispara() const {
  EfectoExplosionSuelo({posicion, mundo->GetEscenario(escenario)->GetSectorBajoPunto(posicion)},
                       EfectoExplosion::Bomba);
  if (EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(escenario))
    for (const Nombre32& nombre : elementos)
      if (const int i = grafico->IndiceElemento(nombre); i >= 0) grafico->PonDestrozo(i, true);
  Destrucciones& destrucciones = *mundo->Armas().destrucciones;
  if (logica) destrucciones.logicos.Aplica(*logica);
  if (grafica) destrucciones.graficos.Aplica(*grafica);
  if (script) destrucciones.scripts.Lanza(*script);
}

bool DetectorExplosion::ReaccionaAExplosion(const OndaExpansiva& onda) const {
  if (!Alcanzado(onda)) return false;
  Dispara();
  return true;
}

void DetectorExplosion::Serializa(FlujoMemoria& flujo) {
  flujo.Nombre(token);
  flujo.Campos(posicion, escenario, logica, grafica, script);
  SerializaIndice(flujo, umbral, ParametrosExplosion::Intensidad::Mayor, "a strength of explosions");
  RegistroFormas::Serializa(flujo, forma);
  SerializaCada(flujo, elementos, [&flujo](Nombre32& nombre) { flujo.Nombre(nombre); });
}
