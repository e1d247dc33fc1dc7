#include "Juego/GestorAplicacion.h"

#include <utility>

#include "Input/DispositivoRaton.h"
#include "Input/MapeadorInput.h"
#include "LibreriaGrafica/AreaDibujo.h"
#include "Main/VentanaPrincipal.h"
#include "utils/Configuracion.h"
#include "utils/ConfiguracionFuentes.h"
#include "utils/Informe.h"
#include "utils/LineaTraza.h"
#include "utils/ParametrosGlobales.h"
#include "utils/RutasInstalacion.h"

GestorAplicacion* gestorAplicacion = nullptr;

namespace {

constexpr float kRitmoSinPartida = 25;
const NombreMision kMisionPrueba = {"IS", "IS"};

bool EsAltEnter(const EventoInput& e) {
  return (e.tipo == TipoInput::TeclaPulsada || e.tipo == TipoInput::Caracter) && e.codigo == tecla::kEnter &&
         e.modificadores == kConAlt;
}

}  // namespace

GestorAplicacion::GestorAplicacion() = default;

GestorAplicacion::~GestorAplicacion() {
  if (Pantalla* actual = GetPantallaActual()) actual->Sale();
}

bool GestorAplicacion::Inicia() {
  const ParametrosGlobales& parametros = *parametrosGlobales;
  modoDesarrollo = invisible = configuracion->especial;
  aCubierto = parametros.acubierto;
  ritmo = RitmoFrames(parametros.Dato("NUMEROMAXIMODERUNSINPINTAR").ComoEntero());
  fuentes.Carga(configuracionFuentes->idiomaOriental);
  cursores.Carga(parametros.interfazConsolas);
  cursor.PonGrafico(cursores.GetGrafico(0));
  misiones.Carga(configuracion->versionDemo, rutasInstalacion->extraMision);
  mapeador = MapeadorInput::Carga(parametros.interfazConsolas);
  return mapeador != nullptr;
}

void GestorAplicacion::AnadePantalla(TipoPantalla tipo, std::unique_ptr<Pantalla> pantalla) {
  pantallas[static_cast<size_t>(tipo)] = std::move(pantalla);
}

void GestorAplicacion::PrimeraPantalla() {
  if (configuracion->claseCpu == 0) {
    prueba.emplace();
    PideArrancaMision(kMisionPrueba);
  } else {
    CambiaPantalla(TipoPantalla::Menus);
  }
}

void GestorAplicacion::Actualiza() {
  tocaPintar = ritmo.Empieza(kRitmoSinPartida, false);
  EjecutaPendientes();
  if (Pantalla* actual = GetPantallaActual()) {
    actual->Actualiza();
    cursor.PonGrafico(cursores.GetGrafico(actual->GetCursor()));
  }
  SiguePuntero();
  lineaTraza->Actualiza();
}

bool GestorAplicacion::Pinta(const AreaDibujo& area) {
  if (!tocaPintar) return false;
  Pantalla* actual = GetPantallaActual();
  if (!actual)
    area.RellenaRect({0, 0, area.Ancho(), area.Alto()}, 0);
  else if (dibujar)
    actual->Pinta(area);
  if (configuracion->mensajeMomentaneo)
    area.EscribeDepuracion(10, area.Alto() - 40, AreaDibujo::ColorRGB(255, 255, 255), 0, lineaTraza->Texto());
  cursor.PintaEnFrame(*area.GetSuperficie());
  return true;
}

int64_t GestorAplicacion::AcabaFrame(int64_t dibujo) {
  ritmo.AnotaDibujo(dibujo);
  const int64_t siguiente = ritmo.Acaba();
  if (prueba)
    if (const int clase = prueba->Anota(ritmo.Trabajo())) AcabaPrueba(clase);
  return siguiente;
}

void GestorAplicacion::AcabaPrueba(int claseCpu) {
  prueba.reset();
  configuracion->claseCpu = claseCpu;
  configuracion->SetNivel(claseCpu - 1);
  configuracion->Escribe();
  PideMenus();
}

void GestorAplicacion::RecibeEvento(const EventoInput& evento) {
  if (prueba) return;
  if (EsAltEnter(evento)) {
    if (evento.tipo == TipoInput::TeclaPulsada && !evento.repetida) ConmutaPantallaCompleta();
    return;
  }
  Pantalla* actual = GetPantallaActual();
  if (!actual) return;
  switch (evento.tipo) {
    case TipoInput::PunteroFuera: return actual->PunteroFuera();
    case TipoInput::CapturaPerdida: return void(actual->PerdidaCaptura());
    default: return actual->RecibeEvento(evento);
  }
}

void GestorAplicacion::EjecutaPendientes() {
  // Each may ask for the next one, which then waits for the next frame.
  for (const auto& guarda : std::exchange(guardadosPendientes, {})) guarda();
  if (const auto orden = std::exchange(ordenPendiente, {})) orden();
}

void GestorAplicacion::PideCambioPantalla(TipoPantalla tipo) {
  ordenPendiente = [this, tipo] { CambiaPantalla(tipo); };
}

void GestorAplicacion::CambiaPantalla(TipoPantalla tipo) {
  if (!HayPantalla(tipo))
    return Informa(Gravedad::Error, "There is no screen of kind %d yet", static_cast<int>(tipo));
  dispositivoRaton->OlvidaPulsaciones();
  if (Pantalla* actual = GetPantallaActual()) actual->Sale();
  tipoPantallaAnterior = std::exchange(tipoPantalla, tipo);
  GetPantallaActual()->Entra();
}

void GestorAplicacion::PideArrancaMision(const NombreMision& mision, bool soloBriefing) {
  ordenPendiente = [this, mision, soloBriefing] { ArrancaPartida(mision, soloBriefing); };
}

void GestorAplicacion::ArrancaPartida(const NombreMision& mision, bool) {
  Informa(Gravedad::Error, "DATA\\MISIONES\\%s\\%s.MIS: missions can't be played yet", mision.carpeta.c_str(),
          mision.nombre.c_str());
  if (prueba) return AcabaPrueba(3);
  avisoMenu = "This mission can't be played yet.";
  CambiaPantalla(TipoPantalla::Menus);
}

void GestorAplicacion::PideCargaPartida(const std::string& fichero) {
  ordenPendiente = [this, fichero] {
    Informa(Gravedad::Error, "%s: saved games can't be loaded yet", fichero.c_str());
    avisoMenu = "This game can't be loaded yet.";
    CambiaPantalla(TipoPantalla::Menus);
  };
}

void GestorAplicacion::PideGrabaPartida(const std::string& fichero, std::function<void(bool)> despues) {
  guardadosPendientes.push_back([fichero, despues = std::move(despues)] {
    Informa(Gravedad::Error, "%s: games can't be saved yet", fichero.c_str());
    if (despues) despues(false);
  });
}

void GestorAplicacion::PideTerminaPartida() { PideMenus(); }

bool GestorAplicacion::CambiaModoVideo(int ancho, int alto) {
  cursor.OlvidaFondo();
  return ventanaPrincipal->CambiaModoVideo(ancho, alto);
}

void GestorAplicacion::SetPantallaCompleta(bool si) {
  cursor.OlvidaFondo();
  ventanaPrincipal->dispositivo.PonPantallaCompleta(si);
}

void GestorAplicacion::ConmutaPantallaCompleta() {
  SetPantallaCompleta(!ventanaPrincipal->dispositivo.Modo().completa);
}

void GestorAplicacion::SiguePuntero() {
  PuntoEntero2 donde;
  const bool dentro = plataforma::Puntero(donde.x, donde.y);
  if (dentro) cursor.Mueve(donde);
  cursor.Muestra(dentro && cursorVisible && !prueba);
}

void GestorAplicacion::RepintaPuntero() {
  DispositivoGrafico& pantalla = ventanaPrincipal->dispositivo;
  SiguePuntero();
  if (pantalla.Activo() && cursor.Repinta(pantalla.Frontal())) pantalla.Refresca();
}

bool GestorAplicacion::PuedeAvanzar() { return !pasoAPaso || (pasosPermitidos > 0 && pasosPermitidos-- > 0); }
