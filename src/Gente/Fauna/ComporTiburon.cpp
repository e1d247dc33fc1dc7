#include "Gente/Fauna/ComporTiburon.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Gente/Fauna/Instinto.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

constexpr int32_t kAcechoSinFin = -1;

int32_t InteresPresa(const Bicho* bicho) {
  if (!bicho) return 0;
  const uint64_t marcas = bicho->marcas;
  const int32_t interes = marcas & kMarcaMuriendo       ? 1
                          : marcas & kMarcaLlevaIntruso ? 2
                          : marcas & kMarcaSoldado      ? 5
                          : marcas & kMarcaIntruso      ? 3
                                                        : 0;
  return interes + (bicho->enAccion ? 10 : 0);
}

int32_t TiempoAcecho(const Bicho* presa) {
  if (!presa) return kAcechoSinFin;
  if (presa->estado & Bicho::kFueraDeJuego) return 100;
  return presa->GetBando() == Bando::Aliado ? 750 : presa->GetBando() == Bando::Aleman ? 0 : kAcechoSinFin;
}

}  // namespace

bool ComporTiburon::LeerDefinicion(const ElementoNotacion& definicion) {
  nombreRuta = definicion.GetNombre32("RUTA");
  return Comportamiento::LeerDefinicion(definicion);
}

bool ComporTiburon::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  camino.AsignaBicho(bicho);
  fauna::BuscaMarcas(bicho, kMarcaSoldado | kMarcaIntruso | kMarcaLlevaIntruso | kMarcaRobles);
  if (bicho.vista) {
    bicho.vista->SetModo(ModoVista::Circulo);
    bicho.vista->SetAlcance(200);
    bicho.vista->SetVisionPlena(true);
  }
  generador.SiembraConNombre(bicho.token);
  bicho.marcas |= kMarcaTiburon;
  bicho.mascaraInterfaz |= kRasgoBlanco;
  if (Animador* aleta = bicho.dummy ? bicho.dummy->animador.get() : nullptr) {
    aleta->SetModoRecorte(2);
    aleta->PideAnimLibre(ANIM_BUCEAR, -1, 1);
  }
  return true;
}

void ComporTiburon::IniciarEnMundo() {
  AvisaSiFalta(mundo->Reglas().BuscaRutaPorNombre(nombreRuta), dueno->token, "route", nombreRuta);
}

void ComporTiburon::QuitarDueno() {
  if (dueno) QuitaAleta();
  camino.QuitaBicho();
  Comportamiento::QuitarDueno();
}

void ComporTiburon::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  SerializaIndice(flujo, estado, Estado::Muerto, "a state of a shark");
  flujo.Nombre(nombreRuta);
  flujo.Campos(enRuta, cursor.indice, cursor.sentido, cursor.vueltas);
  if ((cursor.sentido != 1 && cursor.sentido != -1) || cursor.vueltas < 0)
    flujo.Falla("a shark at a place on its route that there isn't");
  flujo.Campos(prioridadPresa, temporizadorAcecho, cuentaMuerte, anguloRodeo, mordiscoListo);
  SerializaRef(flujo, presa);
  generador.Serializa(flujo);
  camino.Serializa(flujo);
}

void ComporTiburon::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo == CodigoMensaje::IMPACTO && !(dueno->estado & Bicho::kMuerto)) Muere();
  if (codigo == CodigoMensaje::ATROPELLADO && presa && presa == parametro.Como<Bicho>()) mordiscoListo = true;
}

void ComporTiburon::Actualizar() {
  camino.Actualiza();
  Paso();
  BuscaPresa();
  ActualizaAleta();
}

void ComporTiburon::Paso() {
  switch (estado) {
    case Estado::Inicio: return TomaRuta();
    case Estado::Ruta:
      if (presa) return EmpiezaAcecho();
      if (enRuta && !Ocupado()) VeAPuntoRuta();
      return;
    case Estado::Acecho: return Acecha();
    case Estado::Ataque: return AtacaPresa();
    case Estado::TrasMordisco:
      if (!Ocupado()) EmpiezaAcecho();
      return;
    case Estado::Muriendo:
      if (cuentaMuerte > 1) {
        --cuentaMuerte;
        return;
      }
      dueno->PideAnimLibre(ANIM_MORIR_BUCEANDO_QUIETO);
      estado = Estado::Muerto;
      return;
    case Estado::Muerto: return;
  }
}

void ComporTiburon::TomaRuta() {
  camino.Detiene();
  presa = nullptr;
  enRuta = true;
  cursor.indice = 0;
  cursor.sentido = 1;
  estado = Estado::Ruta;
}

void ComporTiburon::VeAPuntoRuta() {
  cursor.ruta = mundo->Reglas().BuscaRutaPorNombre(nombreRuta);
  const PuntoRuta* punto = cursor.ruta ? cursor.ruta->GetPunto(cursor) : nullptr;
  const auto* escala = punto ? std::get_if<rutina::IrAPunto>(&punto->paso) : nullptr;
  enRuta = escala && cursor.ruta->Avanza(cursor) == AvanceRuta::Sigue;
  if (enRuta) VeA(escala->lugar, 2.5f);
}

void ComporTiburon::EmpiezaAcecho() {
  temporizadorAcecho = TiempoAcecho(presa);
  anguloRodeo = dueno->GetAngulo() + mates::kMediaVuelta;
  estado = Estado::Acecho;
}

void ComporTiburon::Acecha() {
  if (presa && prioridadPresa > 4) {
    temporizadorAcecho = kAcechoSinFin;
    mordiscoListo = false;
    estado = Estado::Ataque;
  } else if (!presa || temporizadorAcecho == 0) {
    TomaRuta();
  } else if (!Ocupado()) {
    RodeaPresa();
  }
  if (temporizadorAcecho > 0) --temporizadorAcecho;
}

// It circles just under the surface, however deep its prey is.
void ComporTiburon::RodeaPresa() {
  auto [centro, sector] = presa->GetLugar();
  if (!sector) return;
  if (const EscenarioGrafico* agua = mundo->Graficos().GetEscenarioGrafico(sector->escenario->indice))
    centro.z = agua->AlturaSuelo(sector, EnPlanta(centro));
  const float radio = 120 + generador.Entre(0, 0.1f);
  const Vector3 sitio = fauna::Desplazado(centro, radio, anguloRodeo);
  anguloRodeo += mates::DeGrados(10);
  const PosicionMundo destino = Escenario::TrayectoLibreSobreSuelo(centro, sitio, sector).Lugar();
  VeA(PuedeEntrar(destino.sector) ? destino : presa->GetLugar(), 7);
}

void ComporTiburon::AtacaPresa() {
  if (!presa) return TomaRuta();
  if (prioridadPresa <= 1) return EmpiezaAcecho();
  if (!mordiscoListo) return VeA(presa->GetLugar(), 9);
  estado = Estado::TrasMordisco;
  fauna::Muerde(*dueno, *presa, TipoImpacto::Tiburon);
}

bool ComporTiburon::PuedeEntrar(const Sector* sector) const {
  return PuedePisarSector(sector, *dueno, Movilidad::Tiburon, 0);
}

void ComporTiburon::VeA(const PosicionMundo& destino, float velocidad) {
  camino.Detiene();
  if (!PuedeEntrar(destino.sector)) return;
  camino.BuscaCamino(
      destino,
      {.movilidad = Movilidad::Tiburon, .flags = FL_USA_MODO_3D, .velocidad = velocidad, .corre = true});
}

// One that comes later in the list has to be both more tempting and nearer.
void ComporTiburon::BuscaPresa() {
  Bicho* candidata = nullptr;
  float menor = fauna::kLejisimos2;
  bool sigueALaVista = false;
  for (const Avistamiento& visto : fauna::Vistos(*dueno)) {
    Bicho* otro = visto.bicho;
    if (!otro) continue;
    sigueALaVista |= presa == otro;
    const float distancia = LongitudCuadrada(otro->GetPosicion() - dueno->GetPosicion());
    if (InteresPresa(otro) > InteresPresa(candidata) && distancia < menor)
      candidata = otro, menor = distancia;
  }
  if (!sigueALaVista) presa = nullptr;
  if (InteresPresa(candidata) > InteresPresa(presa)) presa = candidata;
  prioridadPresa = InteresPresa(presa);
}

void ComporTiburon::ActualizaAleta() {
  if (!dueno->dummy || (dueno->estado & Bicho::kFueraDeJuego)) return;
  const EscenarioGrafico* fondo = mundo->Graficos().GetEscenarioGrafico(dueno->GetEscenario());
  const Escenario* superficie = fondo ? mundo->GetEscenario(fondo->destinoSalidaBuceo) : nullptr;
  const Punto2 donde = EnPlanta(dueno->GetPosicion());
  Sector* agua = superficie ? superficie->GetSectorEnPunto(donde) : nullptr;
  if (!agua || agua->suelo != TipoSuelo::Agua) return QuitaAleta();
  if (!dueno->dummy->Activo()) dueno->dummy->Activa();
  dueno->dummy->ColocaEnPunto({agua->EnSuelo(donde), agua}, dueno->GetAngulo());
}

void ComporTiburon::QuitaAleta() {
  if (dueno->dummy && dueno->dummy->Activo()) dueno->dummy->Desactiva();
}

void ComporTiburon::Muere() {
  estado = Estado::Muriendo;
  camino.Detiene();
  if (dueno->vista) dueno->vista->Apaga();
  dueno->marcas = 0;
  dueno->vida = 0;
  dueno->mascaraInterfaz &= ~kRasgoBlanco;
  dueno->estado |= Bicho::kMuerto;
  dueno->PideAnimLibre(ANIM_MORIR_BUCEANDO);
  cuentaMuerte = dueno->NumFramesAnim(ANIM_MORIR_BUCEANDO);
  if (dueno->motor) dueno->motor->Desactiva();
  QuitaAleta();
}
