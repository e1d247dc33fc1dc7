#include "Cuerpo/Animadores/ItemEscena.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Poligono.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Geometria.h"

ItemEscena::ItemEscena() : suelto(std::make_unique<GEItemDibujo>()), item(suelto.get()) {}

ItemEscena::~ItemEscena() {
  if (fondo) fondo->DestruyeItem(*item);
}

void ItemEscena::PonEscenario(int32_t indice) {
  escenario = indice;
  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(indice);
  GEFondo3D* const nuevo = grafico ? grafico->fondo.get() : nullptr;
  if (nuevo == fondo) return;
  if (fondo) suelto = fondo->SacaItem(*item);
  fondo = nuevo;
  if (fondo) fondo->MeteItem(std::move(suelto));
  item->Repinta();
}

void ItemEscena::PonCapa(int capa) {
  if (fondo)
    fondo->CambiaCapaItem(*item, capa);
  else
    item->capa = capa;
}

bool ItemEscena::LeeVolumen(const ElementoNotacion* volumen) {
  if (!volumen || volumen->NumHijos() < 2) return false;
  const std::string_view forma = volumen->GetHijoPorIndice(0)->ComoTexto();
  const ElementoNotacion& datos = *volumen->GetHijoPorIndice(1);
  if (forma == "Cilindro") {
    item->plano.PonCilindro(datos.GetReal("RADIO"), datos.GetReal("ALTURA"));
    return true;
  }
  std::vector<Punto2> vertices = datos.GetPoligono();
  if (forma != "Poligono" || !poligono::OrientaPositivo(vertices)) return false;
  item->plano.PonPuntos(std::move(vertices));
  item->plano.PonAltura(datos.GetReal("ALTURA"));
  if (const ElementoNotacion* tapa = datos.GetHijo("TAPA")) {
    const std::vector<Vector3> p = tapa->ComoPuntos3();
    if (p.size() != 3) return false;
    if (const auto techo = geometria::PlanoPorTresPuntos(p[0], p[1], p[2]))
      item->plano.PonTecho({-techo->a, -techo->b, 1, -techo->c});
  }
  return true;
}

void ItemEscena::Serializa(FlujoMemoria& flujo) {
  int32_t donde = escenario, capa = item->capa;
  flujo.Campos(donde, capa, item->posicion, item->origen, item->angulo, item->oculto);
  SerializaVolumen(flujo);
  if (flujo.Guarda()) return;
  if (capa < 0 || capa >= kCapas) return flujo.Falla("is drawn in a layer that there isn't");
  PonCapa(capa);
  PonEscenario(donde);
}

void ItemEscena::SerializaVolumen(FlujoMemoria& flujo) {
  enum class Forma : int32_t { Ninguna, Cilindro, Poligono };
  PlanoProfundidad& plano = item->plano;
  Forma forma = plano.GetCilindro() ? Forma::Cilindro : plano.GetPuntos() ? Forma::Poligono : Forma::Ninguna;
  flujo.Campo(forma);
  if (forma == Forma::Cilindro) {
    auto cilindro = plano.GetCilindro() ? *plano.GetCilindro() : PlanoProfundidad::Cilindro();
    flujo.Campos(cilindro.radio, cilindro.altura);
    if (!flujo.Guarda()) plano.PonCilindro(cilindro.radio, cilindro.altura);
  } else if (forma == Forma::Poligono) {
    auto puntos = plano.GetPuntos() ? *plano.GetPuntos() : PlanoProfundidad::Puntos();
    Plano techo = plano.GetTecho();
    flujo.Campos(techo.a, techo.b, techo.c, techo.d);
    flujo.Puntos(puntos);
    if (flujo.Guarda()) return;
    plano.PonPuntos(std::move(puntos));
    plano.PonTecho(techo);
  }
}
