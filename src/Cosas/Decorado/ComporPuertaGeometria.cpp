// Where a swinging door is in the world: its leaves, the places before it, and its outline under the pointer.
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Matematica.h"
#include "Cosas/Decorado/ComporPuerta.h"
#include "Mundo/Geometria/VolumenesPlanos.h"
#include "Mundo/Geometria/VolumenesSolidos.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

void ComporPuerta::LeeGeometria(const ElementoNotacion& d) {
  const auto entero = [&d](std::string_view clave) { return static_cast<float>(d.GetEntero(clave)); };
  aspecto = {.abi = d.GetCadena("ABI"),
             .abiDoble = d.GetCadena("ABI_DOBLE"),
             .posGrafico = d.GetVector3("POS_GRAFICO"),
             .posGraficoDoble = d.GetVector3("POS_GRAFICO_DOBLE"),
             .ancho = d.GetEntero("ANCHO"),
             .alto = d.GetEntero("ALTO"),
             .grosor = d.GetEntero("GROSOR"),
             .doble = d.GetBool("DOBLE"),
             .enInterior = d.GetBool("EN_INTERIOR")};
  if (const auto marco = MarcoAbertura::Lee(d.GetHijo("MARCO_PUERTA"))) {
    const Vector3 alto{0, 0, marco->altura};
    aspecto.tieneMarco = true;
    aspecto.marco = {marco->p1, marco->p2, marco->p2 + alto, marco->p1 + alto};
  }
  seleccion = {.radioCharco = d.Tiene("POS_CHARCO") ? d.GetEntero("RADIO_CHARCO") : 0,
               .posCharco = d.GetVector3("POS_CHARCO"),
               .hayZonaSel = !d.Tiene("POS_GRAFICO") && d.Tiene("ALTURA_SEL"),
               .alturaZonaSel = d.GetReal("ALTURA_ZONASEL"),
               .alturaSel = entero("ALTURA_SEL"),
               .anchuraSel = entero("ANCHURA_SEL"),
               .despAtras = entero("DESP_ATRAS"),
               .despAltura = entero("DESP_ALTURA")};
}

void ComporPuerta::CalculaAccesos() {
  constexpr float kHolgura = 12;
  const auto siSePisa = [this](Punto2 p, float z) {
    Sector* sector = lugares::Desde(dueno->GetLugar(), lugares::AAltura(p, z)).sector;
    return sector && sector->Es(Sector::kTransitable) ? lugares::EnSuelo(*sector, p) : dueno->GetLugar();
  };
  const Angulo frente = dueno->GetAngulo();
  datos.puntoFrente = siSePisa(geometria::PuntoADistancia(EnPlanta(dueno->GetPosicion()), kHolgura, frente),
                               dueno->GetPosicion().z);

  const Punto2 canto = geometria::PuntoADistancia(
      EnPlanta(aspecto.posGrafico), static_cast<float>(aspecto.ancho),
      aspecto.enInterior ? frente - mates::DeGrados(90) : frente + mates::DeGrados(90));
  const Punto2 junto =
      geometria::PuntoADistancia(canto, static_cast<float>(aspecto.grosor) / 2 + kHolgura, frente);
  datos.puntoHoja = aspecto.abi.empty() ? dueno->GetLugar() : siSePisa(junto, aspecto.posGrafico.z);
}

void ComporPuerta::CreaZonaSeleccion() {
  if (seleccion.radioCharco != 0) {
    auto charco = std::make_unique<Charco>();
    charco->Inicia(seleccion.radioCharco);
    charco->FijaPosicion(seleccion.posCharco);
    dueno->zonaSeleccion = std::move(charco);
    return;
  }

  const bool exterior = !aspecto.enInterior;
  LinExtru::Medidas medidas{seleccion.alturaSel,  seleccion.anchuraSel, seleccion.anchuraSel,
                            seleccion.despAltura, seleccion.despAtras,  exterior};
  if (!seleccion.hayZonaSel) {
    const bool aIzquierda = datos.invertirAnguloApertura || exterior;
    const Punto2 vano =
        geometria::Direccion(dueno->GetAngulo() + (aIzquierda ? mates::DeGrados(90) : -mates::DeGrados(90)));
    const Punto2 desdeGozne = EnPlanta(dueno->GetPosicion() - aspecto.posGrafico);
    const auto anchura = static_cast<float>(aspecto.ancho) * (aspecto.doble ? 2.0f : 1.0f);
    const auto pie = static_cast<float>(ProductoEscalar(desdeGozne, vano));
    const auto atras = static_cast<float>(ProductoCruz(vano, desdeGozne));
    const float alGozne = std::fabs(pie), alCanto = std::fabs(anchura - pie);
    medidas = {static_cast<float>(aspecto.alto), exterior ? alGozne : alCanto, exterior ? alCanto : alGozne,
               seleccion.alturaZonaSel,          aIzquierda ? -atras : atras,  exterior};
  }
  auto panel = std::make_unique<LinExtru>();
  panel->Inicia(medidas, dueno->GetAngulo());
  dueno->zonaSeleccion = std::move(panel);
}

// A model of its own for the second leaf reaches backwards from its hinge; the first one's is turned round.
void ComporPuerta::CreaHojas() {
  hojas.clear();
  if (aspecto.abi.empty()) return;
  // The opening is seen from where one waits for the door; its left corner comes first.
  auto& [izquierda, derecha, sobreDerecha, sobreIzquierda] = aspecto.marco;
  if (const Vector3& desde = dueno->GetPosicion();
      ProductoCruz(EnPlanta(izquierda - desde), EnPlanta(derecha - desde)) > 0) {
    std::swap(izquierda, derecha);
    std::swap(sobreIzquierda, sobreDerecha);
  }
  const Angulo cerrada = dueno->GetAngulo() + (datos.invertirAnguloApertura ? 0 : mates::kMediaVuelta) +
                         (aspecto.enInterior ? mates::DeGrados(90) : -mates::DeGrados(90));
  const auto ancho = static_cast<float>(aspecto.ancho), alto = static_cast<float>(aspecto.alto),
             medioGrosor = static_cast<float>(aspecto.grosor) / 2;
  const auto crea = [&](const Vector3& gozne, Angulo angulo, const std::string& abi, bool haciaAtras) {
    const auto caja = [haciaAtras](float desde, float hasta, float medio) {
      return haciaAtras ? Limites{-hasta, -medio, -desde, medio} : Limites{desde, -medio, hasta, medio};
    };
    HojaPuerta& hoja = hojas.emplace_back(gozne, angulo, !hojas.empty());
    hoja.PonModelo(dueno->GetEscenario(), abi, caja(0, ancho, medioGrosor), alto, aspecto.enInterior ? 0 : 2);
    if (aspecto.enInterior) hoja.PonCuerpo(*dueno, caja(-5, ancho - 1, 4), alto, VolumenEspecial::kOclusor);
  };
  crea(aspecto.posGrafico, cerrada, aspecto.abi, false);
  if (aspecto.doble && aspecto.abiDoble.empty())
    crea(aspecto.posGraficoDoble, cerrada + mates::kMediaVuelta, aspecto.abi, false);
  else if (aspecto.doble)
    crea(aspecto.posGraficoDoble, cerrada, aspecto.abiDoble, true);
  MuestraHojas();
}

void ComporPuerta::MuestraHojas() {
  const bool recorta = aspecto.tieneMarco && (estado != Estado::Cerrada || forzada);
  for (HojaPuerta& hoja : hojas) {
    hoja.Abre(apertura);
    hoja.PonRecorte(recorta ? std::optional(aspecto.marco) : std::nullopt);
    hoja.PonMarca(estado != Estado::Girando && estado != Estado::Sacudida);
  }
}
