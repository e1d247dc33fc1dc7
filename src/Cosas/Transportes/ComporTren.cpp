#include "Cosas/Transportes/ComporTren.h"

#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Base/utils/SerializaPartes.h"
#include "Cosas/Railes/Tripulacion.h"
#include "Cuerpo/Escena/Humos.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr TipoSonido kTraqueteo = TipoSonido::TRMA, kPitido = TipoSonido::TRPI;
constexpr int32_t kTicksEntreBocanadas = 5;

}  // namespace

bool ComporMaquinaTren::LeerDefinicion(const ElementoNotacion& d) {
  Comportamiento::LeerDefinicion(d);
  eventoSalida = EventoDe(d.GetCadena("FLI_SALIDA_TREN"));
  inicio = d.GetVector3("POS_A");
  fin = d.GetVector3("POS_B");
  distanciaPitido = Distancia(inicio, d.GetVector3("POS_PITIDO"));
  velocidad = d.GetReal("VEL");
  vagones.clear();
  const ElementoNotacion *tokens = d.GetHijo("VAGONES"), *desfases = d.GetHijo("OFFSETS");
  for (int i = 0; tokens && i < tokens->NumHijos(); ++i) {
    const ElementoNotacion* desfase = desfases ? desfases->GetHijoPorIndice(i) : nullptr;
    vagones.push_back({tokens->GetHijoPorIndice(i)->ComoNombre32(), desfase ? desfase->ComoEntero() : 0, {}});
  }
  return true;
}

void ComporMaquinaTren::QuitarDueno() {
  for (uint32_t* sonido : {&sonidoMaquina, &sonidoCola})
    if (*sonido) ParaSonidoFisico(std::exchange(*sonido, 0));
  Comportamiento::QuitarDueno();
}

void ComporMaquinaTren::IniciarEnMundo() {
  dueno->SetAnguloMarcado(geometria::Rumbo(EnPlanta(fin - inicio)));
  const Escenario* escenario = mundo->GetEscenario(dueno->GetEscenario());
  for (Vagon& vagon : vagones) {
    vagon.bicho = mundo->BuscaBichoPorToken(vagon.token);
    if (vagon.bicho)
      vagon.bicho->SetAnguloMarcado(dueno->GetAngulo());
    else
      Informa(Gravedad::Aviso, "entity %s: its VAGONES name %s, which the mission doesn't have",
              dueno->token.c_str(), vagon.token.c_str());
    const Vector3 salida = inicio + Direccion() * static_cast<float>(vagon.desfase);
    AvisaSiFalta(!escenario || escenario->GetSectorBajoPunto(salida), "OFFSETS", "ground at the start of",
                 vagon.token);
  }
  PrecargaSonidoFisico(kTraqueteo);
  PrecargaSonidoFisico(kPitido);
  SuscribeBichoAEvento(eventoSalida, *dueno);
}

void ComporMaquinaTren::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  flujo.Campos(inicio, fin, velocidad, distanciaPitido, eventoSalida, salidaPedida, corriendo, haPitado,
               sonidoMaquina, sonidoCola);
  SerializaIndice(flujo, ticksHumo, kTicksEntreBocanadas, "a time between puffs");
  SerializaCada(flujo, vagones, [&flujo](Vagon& vagon) {
    flujo.Campo(vagon.desfase);
    SerializaRef(flujo, vagon.bicho);
  });
}

void ComporMaquinaTren::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  salidaPedida |= codigo == CodigoMensaje::EVENTO_MISION && parametro.Evento() == eventoSalida;
}

void ComporMaquinaTren::Actualizar() {
  if (corriendo)
    Corre();
  else if (salidaPedida)
    Sale();
}

Vector3 ComporMaquinaTren::Direccion() const { return mates::VectorUnitario(fin - inicio); }

const Vector3& ComporMaquinaTren::Cola() const {
  return (!vagones.empty() && vagones.back().bicho ? *vagones.back().bicho : *dueno).GetPosicion();
}

void ComporMaquinaTren::Mueve(Bicho& coche, const Vector3& punto) const {
  const Escenario* escenario = mundo->GetEscenario(dueno->GetEscenario());
  const PosicionMundo lugar{punto, escenario ? escenario->GetSectorBajoPunto(punto) : nullptr};
  if (coche.motor)
    coche.motor->SituaEn(lugar, coche.GetAngulo(), true);
  else if (lugar.sector)
    coche.PonPosicion(lugar, coche.GetAngulo());
}

void ComporMaquinaTren::Sale() {
  corriendo = true;
  haPitado = false;
  Mueve(*dueno, inicio);
  for (const Vagon& vagon : vagones)
    if (vagon.bicho) Mueve(*vagon.bicho, inicio + Direccion() * static_cast<float>(vagon.desfase));
  sonidoMaquina = LanzaSonidoFisicoContinuo(kTraqueteo, dueno->GetPosicion(), dueno->GetEscenario());
  sonidoCola = LanzaSonidoFisicoContinuo(kTraqueteo, Cola(), dueno->GetEscenario());
}

void ComporMaquinaTren::Corre() {
  constexpr float kEnDestino = 15;
  const Vector3 paso = Direccion() * velocidad, punto = dueno->GetPosicion() + paso;
  Mueve(*dueno, punto);
  for (const Vagon& vagon : vagones)
    if (vagon.bicho) Mueve(*vagon.bicho, vagon.bicho->GetPosicion() + paso);
  const float recorrido = LongitudCuadrada(punto - inicio);
  if (recorrido >= distanciaPitido * distanciaPitido && !std::exchange(haPitado, true))
    LanzaSonidoFisico(kPitido, *dueno, 0.75f);
  MueveSonidoFisico(sonidoMaquina, dueno->GetPosicion(), dueno->GetEscenario());
  MueveSonidoFisico(sonidoCola, Cola(), dueno->GetEscenario());
  // A fast one may stride over the end.
  if (LongitudCuadrada(punto - fin) < kEnDestino * kEnDestino || recorrido > LongitudCuadrada(fin - inicio))
    Llega();
  if (++ticksHumo >= kTicksEntreBocanadas) Humea();
}

// Put where they are, its cars have no velocity left to run anybody over with.
void ComporMaquinaTren::Llega() {
  corriendo = salidaPedida = false;
  for (uint32_t* sonido : {&sonidoMaquina, &sonidoCola}) ParaSonidoFisico(std::exchange(*sonido, 0));
  Mueve(*dueno, dueno->GetPosicion());
  for (const Vagon& vagon : vagones)
    if (vagon.bicho) Mueve(*vagon.bicho, vagon.bicho->GetPosicion());
}

void ComporMaquinaTren::Humea() {
  ticksHumo = 0;
  const Vector3 chimenea = dueno->GetPosicion() + Direccion() * 120 + Vector3{0, 0, 126};
  AnadeEmanacion(std::make_unique<Humo>(), {.escenario = dueno->GetEscenario(),
                                            .posicion = chimenea,
                                            .cantidad = 5,
                                            .duracion = 60,
                                            .oscuro = true,
                                            .deriva = Direccion() * velocidad});
}
