#include "Gente/Fauna/Cardumen.h"

#include <algorithm>

#include "Base/utils/GeneradorAleatorio.h"
#include "Gente/Fauna/Instinto.h"
#include "Mundo/Caminos/Medidas.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

Vector3 PasoSuave(const Vector3& desde, const Vector3& hasta, float velocidad, bool frena) {
  const float factor = frena ? std::min(0.02f * Distancia(desde, hasta), 1.0f) : 1;
  return mates::VectorUnitario(hasta - desde) * (factor * velocidad);
}

void Cardumen::Inicia(int32_t cuantos, GeneradorAleatorio& azar) {
  grupos.resize(static_cast<size_t>(cuantos));
  for (size_t i = 0; i < grupos.size(); ++i) {
    MultiPez& grupo = grupos[i];
    grupo.radioVuelta = azar.Entre(0.4f, 1);
    const float grados = azar.Entre(3, 6) * grupo.radioVuelta;
    grupo.giroVuelta = mates::DeGrados(azar.Hasta(2) ? -grados : grados);
    grupo.anguloVuelta = mates::DeGrados(azar.Entre(0, 360));
    grupo.mezcla = static_cast<float>(i) / static_cast<float>(cuantos);
  }
}

void Cardumen::Serializa(FlujoMemoria& flujo) {
  const uint32_t cuantos = flujo.Cuenta(grupos.size());
  if (cuantos > kMaxGrupos) return flujo.Falla("a shoal of too many fish");
  grupos.resize(cuantos);
  for (MultiPez& g : grupos)
    flujo.Campos(g.posicion, g.rumbo, g.desvio, g.deriva, g.ticksDeriva, g.radioVuelta, g.giroVuelta,
                 g.anguloVuelta, g.mezcla, g.pasoMezcla);
}

void Cardumen::MultiPez::Vaga(GeneradorAleatorio& azar) {
  desvio = desvio + deriva;
  if (ticksDeriva > 0) --ticksDeriva;
  if (ticksDeriva < 16) deriva = deriva * 0.9f;
  if (ticksDeriva > 0) return;
  Vector3 meta;
  for (float* eje : {&meta.x, &meta.y, &meta.z}) *eje = azar.Entre(-1, 1);
  const float velocidad = azar.Entre(0.001f, 0.01f);
  deriva = mates::VectorUnitario(meta - desvio) * velocidad;
  ticksDeriva = mates::AEntero(Distancia(desvio, meta) / velocidad);
}

void Cardumen::MultiPez::MueveA(const Vector3& punto) {
  if (LongitudCuadrada(punto - posicion) > 0.25f) rumbo = geometria::Rumbo(posicion, punto);
  posicion = punto;
}

void Cardumen::Nada(const Vector3& centro, float radio, GeneradorAleatorio& azar) {
  for (MultiPez& grupo : grupos) {
    grupo.Vaga(azar);
    grupo.MueveA(centro + grupo.desvio * radio);
  }
}

void Cardumen::Come(const Vector3& centro, float radio, float peso, GeneradorAleatorio& azar) {
  for (MultiPez& grupo : grupos) {
    grupo.Vaga(azar);
    grupo.anguloVuelta += grupo.giroVuelta;
    grupo.mezcla += grupo.pasoMezcla;
    if (grupo.mezcla > 0.8f) grupo.pasoMezcla = -0.01f;
    if (grupo.mezcla < 0) grupo.pasoMezcla = 0.01f;
    const float enVuelta = peso * grupo.mezcla;
    const Vector3 vuelta = fauna::Desplazado({}, grupo.radioVuelta, grupo.anguloVuelta),
                  meta = centro + (grupo.desvio * (1 - enVuelta) + vuelta * enVuelta) * radio;
    grupo.MueveA(meta * (1 - peso) + (grupo.posicion + PasoSuave(grupo.posicion, meta, 3)) * peso);
  }
}

void Cardumen::CargaModelos(int32_t escenario, bool piranas) {
  for (size_t i = 0; i < grupos.size(); ++i) {
    auto& modelo = grupos[i].modelo = std::make_unique<ObjetoContorno>();
    modelo->Carga(escenario,
                  piranas ? "Piranias.abi"
                  : i % 2 ? "BancoB.abi"
                          : "BancoA.abi",
                  {}, ObjetoContorno::Sombra::Separada);
    modelo->PonPlanoProfundidad(10, 10);
  }
  ColocaModelos(escenario);
}

void Cardumen::ColocaModelos(int32_t indice) {
  const Escenario* escenario = mundo->GetEscenario(indice);
  for (const MultiPez& grupo : grupos) {
    if (!grupo.modelo || !escenario) continue;
    grupo.modelo->PonPosicion(grupo.posicion);
    grupo.modelo->PonAngulo(grupo.rumbo);
    const Sector* fondo = escenario->GetSectorBajoPunto(grupo.posicion);
    grupo.modelo->PonPosicionSecundaria(fondo ? fondo->EnSuelo(EnPlanta(grupo.posicion)) : grupo.posicion);
    grupo.modelo->Actualiza();
  }
}
