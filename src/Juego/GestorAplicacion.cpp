#include "Juego/GestorAplicacion.h"

#include <utility>

#include "Input/DispositivoRaton.h"
#include "Input/MapeadorInput.h"
#include "Juego/Partida.h"
#include "Juego/VentanasPartida.h"
#include "LibreriaGrafica/AreaDibujo.h"
#include "Main/VentanaPrincipal.h"
#include "utils/Configuracion.h"
#include "utils/ConfiguracionFuentes.h"
#include "utils/Informe.h"
#include "utils/LineaTraza.h"
#include "utils/ParametrosGlobales.h"
#include "utils/RutasInstalacion.h"
#include "utils/TablaCadenas.h"

GestorAplicacion* gestorAplicacion = nullptr;

namespace {

constexpr float kRitmoSinPartida = 25;
constexpr int kFramesAviso = 75;
const NombreMision kMisionPrueba = {"IS", "IS"};

bool SobrePartida(TipoPantalla tipo) {
  return tipo == TipoPantalla::Juego || tipo == TipoPantalla::MenuEnJuego || tipo == TipoPantalla::Pausa;
}

bool EsAltEnter(const EventoInput& e) {
  return (e.tipo == TipoInput::TeclaPulsada || e.tipo == TipoInput::Caracter) && e.codigo == tecla::kEnter &&
         e.modificadores == kConAlt;
}

}  // namespace

GestorAplicacion::GestorAplicacion() = default;

GestorAplicacion::~GestorAplicacion() {
  SalDePantalla();
  Partida::Termina();
}

bool GestorAplicacion::Inicia() {
  const ParametrosGlobales& parametros = *parametrosGlobales;
  modoDesarrollo = teclasDesarrollo = invisible = configuracion->especial;
  aCubierto = parametros.acubierto;
  ritmo = RitmoFrames(parametros.Dato("NUMEROMAXIMODERUNSINPINTAR").ComoEntero());
  fuentes.Carga(configuracionFuentes->idiomaOriental);
  cursores.Carga(parametros.interfazConsolas);
  cursor.PonGrafico(cursores.GetGrafico(0));
  misiones.Carga(configuracion->versionDemo, rutasInstalacion->extraMision);
  if (configuracion->rollingDemo && !configuracion->rollingDemo->empty())
    Informa(Gravedad::Aviso, "OUTPUT\\BREV2.CFG: the demonstrations of ROLLINGDEMO can't be shown yet");
  mapeador = MapeadorInput::Carga(parametros.interfazConsolas);
  return mapeador != nullptr;
}

void GestorAplicacion::AnadePantalla(TipoPantalla tipo, std::unique_ptr<Pantalla> pantalla) {
  pantallas[static_cast<size_t>(tipo)] = std::move(pantalla);
}

void GestorAplicacion::PrimeraPantalla() {
  if (configuracion->claseCpu != 0) return CambiaPantalla(TipoPantalla::Menus);
  ordenPendiente = [this] {
    prueba.emplace();
    CambiaPartida([] { return Partida::Arranca(kMisionPrueba); }, {});
  };
}

void GestorAplicacion::Actualiza() {
  const float porSegundo = partida ? static_cast<float>(partida->GetTicksPorSegundo()) : kRitmoSinPartida;
  tocaPintar = ritmo.Empieza(porSegundo, partida && !prueba && tipoPantalla == TipoPantalla::Juego &&
                                             configuracion->frameadoAdaptativo &&
                                             !partida->GetVentanas()->Visores().DesplazaRapido());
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
  PintaAviso(area);
  cursor.PintaEnFrame(*area.GetSuperficie());
  return true;
}

void GestorAplicacion::Avisa(std::string texto) {
  aviso = std::move(texto);
  framesAviso = kFramesAviso;
}

void GestorAplicacion::PintaAviso(const AreaDibujo& area) {
  if (framesAviso == 0) return;
  --framesAviso;
  const Fuente& fuente = *fuentes.fuente14;
  const Rect letras = fuente.MideTexto((area.Ancho() - fuente.AnchoTexto(aviso)) / 2, area.Alto() / 8, aviso);
  area.RellenaRect({letras.x - 10, letras.y - 6, letras.ancho + 20, letras.alto + 12}, 0, kMitad);
  area.TextoFuente(fuente, letras.x, area.Alto() / 8, AreaDibujo::ColorRGB(255, 255, 255), aviso);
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
  PideTerminaPartida();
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
  // What is asked for meanwhile isn't lost: it waits for the next frame.
  for (const auto& guarda : std::exchange(guardadosPendientes, {})) guarda();
  if (const auto orden = std::exchange(ordenPendiente, {})) orden();
}

void GestorAplicacion::PideCambioPantalla(TipoPantalla tipo) {
  ordenPendiente = [this, tipo] { CambiaPantalla(tipo); };
}

void GestorAplicacion::SalDePantalla() {
  Pantalla* const actual = GetPantallaActual();
  tipoPantallaAnterior = std::exchange(tipoPantalla, TipoPantalla::Ninguna);
  if (actual) actual->Sale();
}

void GestorAplicacion::CambiaPantalla(TipoPantalla tipo) {
  if (!partida && SobrePartida(tipo)) tipo = TipoPantalla::Menus;
  if (!HayPantalla(tipo))
    return Informa(Gravedad::Error, "There is no screen of kind %d yet", static_cast<int>(tipo));
  if (tipoPantalla != TipoPantalla::Ninguna) SalDePantalla();
  dispositivoRaton->OlvidaPulsaciones();
  tipoPantalla = tipo;
  GetPantallaActual()->Entra();
}

// --- The running mission. It changes while no screen shows it; what fails leaves it as it is. ---

void GestorAplicacion::CambiaPartida(const std::function<bool()>& cambia, std::string fallo) {
  SalDePantalla();
  if (cambia()) return CambiaPantalla(TipoPantalla::Juego);
  if (prueba) return AcabaPrueba(3);
  avisoMenu = std::move(fallo);
  CambiaPantalla(partida ? tipoPantallaAnterior : TipoPantalla::Menus);
}

void GestorAplicacion::PideArrancaMision(const NombreMision& mision) {
  if (const FichaMision* ficha = misiones.GetMision(misiones.IndiceDe(mision)); ficha && !ficha->rolling.empty())
    Informa(Gravedad::Aviso, "%s can't be shown yet: the mission itself starts", ficha->rolling.c_str());
  ordenPendiente = [this, mision] {
    CambiaPartida([&] { return Partida::Arranca(mision); },
                  tablaCadenas->GetTextoO("NOMI", "This mission can't be started."));
  };
}

void GestorAplicacion::PideCargaPartida(const std::string& fichero) {
  ordenPendiente = [this, fichero] {
    CambiaPartida([&] { return Partida::Carga(fichero); },
                  tablaCadenas->GetTextoO("NOCA", "This saved game can't be loaded."));
  };
}

void GestorAplicacion::PideGrabaPartida(const std::string& fichero, std::function<void(bool)> despues) {
  guardadosPendientes.push_back([fichero, despues = std::move(despues)] {
    const bool guardada = partida && partida->Graba(fichero);
    if (despues) despues(guardada);
  });
}

void GestorAplicacion::PideTerminaPartida() {
  ordenPendiente = [this] { TerminaPartida(); };
}

void GestorAplicacion::TerminaPartida() {
  SalDePantalla();
  Partida::Termina();
  CambiaPantalla(TipoPantalla::Menus);
}

// --- The window and the pointer ---

bool GestorAplicacion::CambiaModoVideo(int ancho, int alto) {
  cursor.OlvidaFondo();
  if (partida) partida->GetVentanas()->CambiaResolucion({ancho, alto});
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
