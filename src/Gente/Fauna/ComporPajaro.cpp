#include "Gente/Fauna/ComporPajaro.h"

#include <algorithm>
#include <array>
#include <cfloat>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Fauna/Instinto.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/PeticionesAnimacion.h"
#include "Mundo/Caminos/Medidas.h"
#include "Mundo/Caminos/RutaPredefinida.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr auto kTiposPajaro =
    std::to_array<std::string_view>({"LORO_VERDE", "LORO_PLATANO", "BUITRE", "GORRION"});
constexpr Angulo kGiroPosado = mates::DeGrados(8);
constexpr int32_t kPrimerGiro = 5, kTicksEntreGiros = 35, kGirosSeguidos = 3;

bool Espanta(CategoriaRuido ruido) {
  using enum CategoriaRuido;
  return ruido == Disparo || ruido == ArmaPesada || ruido == Fogueo || ruido == Alarma ||
         ruido == Explosion || ruido == Ladrido;
}

}  // namespace

bool ComporPajaro::LeerDefinicion(const ElementoNotacion& definicion) {
  nombreRuta = definicion.GetNombre32("RUTA");
  nombreRuta2 = definicion.GetNombre32("RUTA2");
  velocidad = definicion.GetReal("VELOCIDAD_PAJARO", 4);
  velocidadHuida = definicion.GetReal("VELOCIDAD_PAJARO_HUYENDO", 12);
  if (velocidad < 0.2f || velocidadHuida < 0.2f) velocidad = 5, velocidadHuida = 10;
  if (velocidad > velocidadHuida) std::swap(velocidad, velocidadHuida);
  for (const char* clave : {"FLI_NORMAL", "FLI_ASUSTADO", "FLI_MURIENDO"})
    PrecargaSonidoFisico(SonidoDe(definicion.GetNombre32(clave)));
  eventoDestruccion = EventoDe(definicion.GetNombre32("EVENTO_DESTRUCCION"));

  const Nombre32 tipo = definicion.GetNombre32("TIPO_PAJARO");
  gorrion = tipo == "GORRION";
  if (nombreRuta == nombreRuta2)
    Informa(Gravedad::Error, "a bird needs a RUTA, and its RUTA2 has to be another one");
  else if (std::ranges::find(kTiposPajaro, tipo.Vista()) == kTiposPajaro.end())
    Informa(Gravedad::Error,
            "TIPO_PAJARO is \"%s\"; it has to be LORO_VERDE, LORO_PLATANO, BUITRE or GORRION", tipo.c_str());
  else
    return Comportamiento::LeerDefinicion(definicion);
  return false;
}

bool ComporPajaro::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  bicho.mascaraInterfaz |= kRasgoBlanco;
  bicho.SetOidoActivo(true);
  return true;
}

void ComporPajaro::IniciarEnMundo() {
  for (const Nombre32& ruta : {nombreRuta, nombreRuta2})
    AvisaSiFalta(mundo->Reglas().BuscaRutaPorNombre(ruta), dueno->token, "route", ruta);
  SuscribeBichoAEvento(eventoDestruccion, *dueno);
}

void ComporPajaro::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo == CodigoMensaje::EVENTO_MISION && eventoDestruccion != EventoMision::Ninguno &&
      parametro.Evento() == eventoDestruccion)
    mundo->EliminaBicho(*dueno);
}

void ComporPajaro::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  const auto serializaPunto = [&](PuntoVuelo& p) { flujo.Campos(p.punto, p.espera, p.evento); };
  flujo.Nombre(nombreRuta);
  flujo.Nombre(nombreRuta2);
  flujo.Campos(velocidad, velocidadHuida, gorrion, eventoDestruccion, cambioRutaPendiente, enTransito);
  for (Estado* e : {&estado, &estadoAnterior})
    SerializaIndice(flujo, *e, Estado::Posandose, "a state of a bird");
  SerializaIndice(flujo, fase, Fase::Lejos, "a phase of a bird's flight");
  serializaPunto(posicion);
  serializaPunto(objetivo);
  flujo.Campos(paso, angulo, anguloObjetivo, distanciaAnterior, alarmado, alarmadoAntes, distAmenaza);
  flujo.Campos(esperaSusto, cuentaAnim, ticksPosado, balanceGiro, saltando, posadoAntes, filaActual);
  filas.resize(flujo.Cuenta(filas.size()));
  for (FilaVuelo& fila : filas) {
    fila.puntos.resize(flujo.Cuenta(fila.puntos.size(), sizeof(PuntoVuelo)));
    std::ranges::for_each(fila.puntos, serializaPunto);
    flujo.Campos(fila.indice, fila.adelante);
    if (fila.indice >= fila.puntos.size()) flujo.Falla("a bird bound for a point that there isn't");
  }
  if (estado != Estado::Inicio && filaActual >= filas.size())
    flujo.Falla("a bird on a route that there isn't");
  if (balanceGiro < -kGirosSeguidos || balanceGiro > kGirosSeguidos)
    flujo.Falla("a bird that has turned too far");
}

void ComporPajaro::Actualizar() {
  if (cuentaAnim > 0) --cuentaAnim;
  if (esperaSusto > 0) --esperaSusto;
  switch (estado) {
    case Estado::Inicio: Inicializa(); break;
    case Estado::Posado: Posado(); break;
    case Estado::Volando: Vuela(); break;
    case Estado::Posandose:
      if (cuentaAnim <= 0) CambiaEstado(Estado::Posado);
      break;
  }
  EligeAnimacion();
}

void ComporPajaro::CambiaEstado(Estado nuevo) { estadoAnterior = std::exchange(estado, nuevo); }

void ComporPajaro::Inicializa() {
  dueno->PideAnimQuieto(AnimQuieto::DePie);
  filas.clear();
  filaActual = 0;
  if (!ConstruyeFila(nombreRuta)) return;
  ConstruyeFila(nombreRuta2);
  posicion = objetivo = filas[0].puntos[0];
  ColocaDueno();
  CambiaEstado(Estado::Volando);
}

bool ComporPajaro::ConstruyeFila(const Nombre32& nombre) {
  const RutaPredefinida* ruta = nombre.Vacio() ? nullptr : mundo->Reglas().BuscaRutaPorNombre(nombre);
  if (!ruta) return false;
  std::vector<PuntoVuelo> puntos;
  for (const PuntoRuta& punto : ruta->Puntos()) {
    if (const auto* escala = std::get_if<rutina::IrAPunto>(&punto.paso))
      puntos.push_back({escala->lugar.punto});
    if (puntos.empty()) continue;
    if (const auto* espera = std::get_if<rutina::Esperar>(&punto.paso)) puntos.back().espera = espera->tiempo;
    if (const auto* aviso = std::get_if<rutina::LanzarTrigger>(&punto.paso))
      puntos.back().evento = aviso->trigger;
  }
  if (puntos.empty()) return false;
  filas.push_back({std::move(puntos)});
  return true;
}

// --- In the air ---

// The entity shows where it was before this tick's step.
void ComporPajaro::Vuela() {
  const bool asustado = MiraAmenaza();
  const float zancada = Distancia(Vector3{}, paso), falta = Distancia(posicion.punto, objetivo.punto);
  if (falta <= zancada || (!asustado && falta > distanciaAnterior)) {
    Llega();
  } else {
    distanciaAnterior = falta;
    fase = falta > 20 * zancada ? Fase::Lejos : Fase::Cerca;
  }
  if (estadoAnterior == Estado::Posado && estado == Estado::Volando) angulo = anguloObjetivo;
  ColocaDueno();
  alarmadoAntes = alarmado;
  if (estado == Estado::Volando) posicion.punto = posicion.punto + paso;
}

void ComporPajaro::Llega() {
  fase = Fase::Llegado;
  posicion = objetivo;
  LanzaEvento(posicion.evento);
  if (!CambiaDeFila() && !alarmado && posicion.espera != 0) CambiaEstado(Estado::Posandose);
  const bool enElPrimero = filas[filaActual].indice == 0;
  if (enElPrimero) enTransito = false;
  if (enElPrimero && cambioRutaPendiente) {
    filaActual = static_cast<uint32_t>((filaActual + 1) % filas.size());
    cambioRutaPendiente = false;
    enTransito = true;
    objetivo = filas[filaActual].puntos[0];
  } else {
    AvanzaFila();
  }
  PonRumbo(CambiaDeFila() ? 1.5f * velocidad : velocidad);
  alarmado = false;
}

void ComporPajaro::AvanzaFila() {
  FilaVuelo& fila = filas[filaActual];
  const auto cuantos = static_cast<uint32_t>(fila.puntos.size());
  fila.indice = (fila.indice + (fila.adelante ? 1 : cuantos - 1)) % cuantos;
  objetivo = fila.puntos[fila.indice];
}

// With the ground in its way it aims higher, if that helps. How high goes by the point's distance from the
// map's corner, not from the bird. It gets there in a whole number of equal steps.
void ComporPajaro::PonRumbo(float aVelocidad) {
  anguloObjetivo = geometria::Rumbo(posicion.punto, objetivo.punto);
  if (estado != Estado::Posandose) angulo = anguloObjetivo;
  const auto libre = [&](const Vector3& hasta) {
    return Escenario::TrayectoLibreSobreSuelo(dueno->GetPosicion(), hasta, dueno->GetSector()).libre;
  };
  Vector3 alto = objetivo.punto;
  alto.z = 0.3f * caminos::DistanciaEnPlanta({}, alto);
  if (!libre(objetivo.punto) && libre(alto)) objetivo.punto = alto;

  const float pasos = std::max(std::floor(Distancia(posicion.punto, objetivo.punto) / aVelocidad), 1.0f);
  paso = (objetivo.punto - posicion.punto) * (1 / pasos);
  distanciaAnterior = FLT_MAX;
}

bool ComporPajaro::MiraAmenaza() {
  const Bicho* amenaza = nullptr;
  if (dueno->oido)
    for (const Ref<EventoRuido>& ruido : dueno->oido->Oidos())
      if (ruido && ruido->emisor && Espanta(ruido->categoria)) amenaza = ruido->emisor;
  if (!amenaza) return false;
  alarmado = true;
  const float alObjetivo = LongitudCuadrada(objetivo.punto - amenaza->GetPosicion());
  const bool delante = LongitudCuadrada(dueno->GetPosicion() - amenaza->GetPosicion()) >= alObjetivo;
  if (!CambiaDeFila() && delante && esperaSusto <= 0) {
    DaLaVuelta();
    esperaSusto = 100;
  } else if (!CambiaDeFila() && !delante && alObjetivo <= distAmenaza) {
    // To its row's first point by the shorter way round.
    const FilaVuelo& fila = filas[filaActual];
    const size_t restantes = fila.indice == 0 ? 0 : fila.puntos.size() - fila.indice;
    if (fila.adelante != (restantes < fila.puntos.size() / 2)) DaLaVuelta();
    cambioRutaPendiente = filas.size() > 1;
  }
  distAmenaza = alObjetivo;
  return true;
}

void ComporPajaro::DaLaVuelta() {
  filas[filaActual].adelante = !filas[filaActual].adelante;
  AvanzaFila();
  PonRumbo(velocidadHuida);
}

// --- On its perch ---

void ComporPajaro::Posado() {
  if (std::exchange(saltando, false)) {
    posicion.punto.z -= 1;
    ColocaDueno();
  }
  if (MiraAmenaza() || ticksPosado >= posicion.espera) {
    ticksPosado = 0;
    return CambiaEstado(Estado::Volando);
  }
  ++ticksPosado;
  const bool toca = ticksPosado >= kPrimerGiro && (ticksPosado - kPrimerGiro) % kTicksEntreGiros == 0;
  if (toca && posicion.espera > kPrimerGiro && geometria::Separacion(angulo, anguloObjetivo) > kGiroPosado)
    GiraEnSitio();
}

// Three small turns towards its next point, and one back.
void ComporPajaro::GiraEnSitio() {
  balanceGiro += static_cast<int32_t>(anguloObjetivo - angulo) >= 0 ? 1 : -1;
  const bool deVuelta = std::abs(balanceGiro) > kGirosSeguidos;
  angulo += (balanceGiro > 0) != deVuelta ? kGiroPosado : -kGiroPosado;
  if (deVuelta) balanceGiro = 0;
  if (gorrion) posicion.punto.z += 1;
  saltando = gorrion;
  ColocaDueno();
}

// --- What is seen of it ---

// Beyond the ground it keeps the last sector that it had.
void ComporPajaro::ColocaDueno() {
  Sector* sector = dueno->GetSector();
  if (!sector) return;
  const Punto2 donde = EnPlanta(posicion.punto);
  if (Sector* debajo = sector->escenario->GetSectorDesdeSector(*sector, donde)) sector = debajo;
  dueno->PonPosicion({posicion.punto, sector}, angulo);
  dueno->ColocaObjetoSecundario(sector->EnSuelo(donde));
}

void ComporPajaro::EligeAnimacion() {
  const bool despega =
      estado == Estado::Volando && estadoAnterior == Estado::Posado && std::exchange(posadoAntes, false);
  if (estado == Estado::Posado) posadoAntes = true;
  const bool huye = CambiaDeFila() || alarmado || alarmadoAntes;
  if (despega || huye) {
    dueno->QuitaAnimLibre();
    dueno->PideAnimAvance(AnimAvance::Correr);
  }
  if (huye) return;
  if (estado != Estado::Volando) return dueno->PideAnimAvance(AnimAvance::Ninguno);
  if (objetivo.espera == 0) {
    const bool planea = fase == Fase::Lejos && objetivo.punto.z < posicion.punto.z && !gorrion;
    dueno->PideAnimAvance(planea ? AnimAvance::Andar : AnimAvance::Correr);
  } else if (fase == Fase::Cerca && cuentaAnim <= 0) {
    dueno->PideAnimLibre(ANIM_POSARSE);
    cuentaAnim = dueno->NumFramesAnim(ANIM_POSARSE);
  }
}
