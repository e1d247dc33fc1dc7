#include "Jugador/Aplicacion/GestorAplicacion.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "Base/Plataforma/Ventana.h"
#include "Base/utils/Configuracion.h"
#include "Base/utils/ConfiguracionFuentes.h"
#include "Base/utils/Informe.h"
#include "Base/utils/LineaTraza.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/RutasInstalacion.h"
#include "Base/utils/SistemaFicheros.h"
#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/BucleFrames.h"
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Aplicacion/PantallaImagen.h"
#include "Jugador/Briefing/Interludio.h"
#include "Jugador/Briefing/Leccion.h"
#include "Jugador/Briefing/PantallaBriefing.h"
#include "Jugador/Briefing/PantallaInterludio.h"
#include "Jugador/Menus/BarraCarga.h"
#include "Jugador/Menus/Menus.h"
#include "Jugador/Menus/PantallaMenuEnJuego.h"
#include "Jugador/Menus/PantallaResultado.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Red/PantallaBriefingRed.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/MapeadorInput.h"
#include "Medios/Input/ReproductorInput.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/Sonido/DispositivoSonido.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "Medios/Ventanas/VentanaPrincipal.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Perfiles/Perfil.h"
#include "Mundo/Trucos.h"

GestorAplicacion* gestorAplicacion = nullptr;

namespace {

constexpr float kRitmoSinPartida = 25;
const NombreMision kMisionPrueba = {"IS", "IS"};

bool SobrePartida(TipoPantalla tipo) {
  using enum TipoPantalla;
  return tipo == Juego || tipo == MenuEnJuego || tipo == Pausa || tipo == Libreta || tipo == Coleccionario ||
         tipo == Resultado || tipo == Briefing || tipo == TutorialMision || tipo == Interludio;
}

bool SeJuega(TipoPantalla tipo) {
  using enum TipoPantalla;
  return tipo == Juego || tipo == TutorialMision || tipo == Interludio;
}

// A lesson or an interlude goes on where the player has left it.
TipoPantalla DondeSeJuega(const VentanasPartida& ventanas) {
  using enum TipoPantalla;
  return ventanas.EnLeccion() ? TutorialMision : ventanas.interludio ? Interludio : Juego;
}

void TrazaEvento(const EventoInput& e) {
  if (EsDeRaton(e.tipo))
    dispositivoRaton->TrazaGrabacion("Mouse %d (%d %d)\r\n", static_cast<int>(e.tipo), e.x, e.y);
  else if (EsDeTeclado(e.tipo))
    dispositivoRaton->TrazaGrabacion("KeyBoard (%d %s)\r\n", e.codigo, e.repetida ? "TRUE" : "FALSE");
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
  rolling.TerminaEntradaGrabada();
  trucos = {};
}

bool GestorAplicacion::Inicia() {
  const ParametrosGlobales& parametros = *parametrosGlobales;
  trucos = {.invisible = configuracion->especial};
  modoDesarrollo = teclasDesarrollo = configuracion->especial;
  aCubierto = parametros.acubierto;
  ritmo = RitmoFrames(parametros.Dato("NUMEROMAXIMODERUNSINPINTAR").ComoEntero());
  fuentes.Carga(configuracionFuentes->idiomaOriental);
  caras.Carga();
  cursores.Carga(parametros.interfazConsolas);
  cursor.PonGrafico(cursores.GetGrafico(0));
  configuracion->alNoEscribir = [] {
    if (gestorAplicacion)
      gestorAplicacion->Avisa(
          tablaCadenas->GetTextoO("NOCF", "Your settings can't be saved: is the disk full?"));
  };
  misiones.Carga(configuracion->versionDemo, rutasInstalacion->extraMision);
  RecargaMapeoInput();
  return mapeador != nullptr;
}

void GestorAplicacion::RecargaMapeoInput() {
  if (auto nuevo = MapeadorInput::Carga()) mapeador = std::move(nuevo);
}

OpcionesAplicacion GestorAplicacion::GetOpciones() const {
  return {configuracion->GetResolucion(),
          {trucos.invulnerable, trucos.invulnerableProtas, trucos.invisible, aCubierto,
           trucos.sinChequeoDistancia},
          teclasDesarrollo};
}

void GestorAplicacion::SetOpciones(const OpcionesAplicacion& opciones) {
  std::tie(trucos.invulnerable, trucos.invulnerableProtas, trucos.invisible, aCubierto,
           trucos.sinChequeoDistancia) = std::tuple_cat(opciones.conmutadores);
  teclasDesarrollo = opciones.teclasDesarrollo;
  const auto [ancho, alto] = opciones.resolucion;
  if (!configuracion->PonResolucion(opciones.resolucion))
    Informa(Gravedad::Aviso, "There is no video mode of %d x %d: the recording may go astray", ancho, alto);
  else if (tipoPantalla == TipoPantalla::Juego)
    CambiaModoVideo(ancho, alto);
}

void GestorAplicacion::AnadePantalla(TipoPantalla tipo, std::unique_ptr<Pantalla> pantalla) {
  pantallas[static_cast<size_t>(tipo)] = std::move(pantalla);
}

void GestorAplicacion::PrimeraPantalla() {
  if (configuracion->claseCpu != 0) return CambiaPantalla(TipoPantalla::Menus);
  ordenPendiente = [this] {
    prueba.emplace();
    if (dispositivoSonido) dispositivoSonido->callado = true;
    ArrancaPartida(kMisionPrueba);
  };
}

void GestorAplicacion::Actualiza() {
  float porSegundo = partida ? static_cast<float>(partida->GetTicksPorSegundo()) : kRitmoSinPartida;
  if (partida && ritmoDesarrollo > 0 && !HayPartidaRed()) porSegundo = static_cast<float>(ritmoDesarrollo);
  tocaPintar = ritmo.Empieza(porSegundo, partida && !prueba && tipoPantalla == TipoPantalla::Juego &&
                                             configuracion->frameadoAdaptativo &&
                                             !partida->GetVentanas()->Visores().DesplazaRapido());
  if (rolling.SaltaFrame()) tocaPintar = false;
  EjecutaPendientes();
  if (Pantalla* actual = GetPantallaActual()) actual->Actualiza();
  if (HayPartidaRed()) partidaRed->Actualiza();
  if (Pantalla* actual = GetPantallaActual()) {
    cursor.PonGrafico(cursores.GetGrafico(actual->GetCursor()));
    plataforma::TomaTexto(actual->TomaTexto() || (partidaRed && partidaRed->Chat().Abierto()));
  }
  if (!prueba) rolling.TrasFrame();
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
  if (dibujar && HayPartidaRed()) partidaRed->PintaEstado(area);
  if (prueba)
    PintaCartel(area, area.Alto() / 2, tablaCadenas->GetTextoO("MIDE", "Measuring this machine..."));
  const int bajoLosAvisos = actual && actual->AplazaAvisos() ? 0 : avisos.Pinta(area);
  if (ReproductorInput* reproductor = dispositivoRaton->Reproductor()) {
    reproductor->Pinta(area);
    // Whoever comes back to the machine finds a game that plays by itself.
    constexpr int kBajoElBriefing = 96;  // which has words of its own
    PintaCartel(area, std::max(bajoLosAvisos, kBajoElBriefing),
                tablaCadenas->GetTextoO("DEMO", "Demonstration. Esc ends it."), true);
  } else if (configuracion->mensajeMomentaneo) {
    area.EscribeDepuracion(10, area.Alto() - 40, AreaDibujo::ColorRGB(255, 255, 255), 0, lineaTraza->Texto());
  }
  cursor.PintaEnFrame(*area.GetSuperficie());
  return true;
}

void GestorAplicacion::PintaCartel(const AreaDibujo& area, int y, std::string_view texto,
                                   bool aLaDerecha) const {
  const Fuente& fuente = *fuentes.fuente14;
  const int sobra = area.Ancho() - fuente.AnchoTexto(texto);
  const Rect letras = fuente.MideTexto(aLaDerecha ? sobra - 16 : sobra / 2, y, texto);
  area.RellenaRect({letras.x - 10, letras.y - 6, letras.ancho + 20, letras.alto + 12}, 0, kMitad);
  area.TextoFuente(fuente, letras.x, y, AreaDibujo::ColorRGB(255, 255, 255), texto);
}

int64_t GestorAplicacion::AcabaFrame(int64_t dibujo) {
  ritmo.AnotaDibujo(dibujo);
  const int64_t siguiente = ritmo.Acaba(!rolling.SaltaFrame());
  if (prueba)
    if (const int clase = prueba->Anota(ritmo.Trabajo())) AcabaPrueba(clase);
  return siguiente;
}

void GestorAplicacion::AcabaPrueba(int claseCpu) {
  prueba.reset();
  if (dispositivoSonido) dispositivoSonido->callado = false;
  configuracion->claseCpu = claseCpu;
  configuracion->SetNivel(claseCpu - 1);
  configuracion->Escribe();
  PideTerminaPartida();
}

void GestorAplicacion::RecibeEvento(const EventoInput& evento) {
  TrazaEvento(evento);
  if (prueba) return;
  // Of this key systems report the release alone.
  if (evento.tipo == TipoInput::TeclaSoltada && evento.codigo == tecla::kImprimePantalla)
    return PideCaptura();
  if (EsAltEnter(evento)) {
    if (evento.tipo == TipoInput::TeclaPulsada && !evento.repetida) ConmutaPantallaCompleta();
    return;
  }
  Pantalla* actual = GetPantallaActual();
  if (!actual || (partidaRed && partidaRed->RecibeEvento(evento))) return;
  switch (evento.tipo) {
    case TipoInput::PunteroFuera: return actual->PunteroFuera();
    case TipoInput::CapturaPerdida: actual->PerdidaCaptura(); return;
    default: return actual->RecibeEvento(evento);
  }
}

void GestorAplicacion::EjecutaPendientes() {
  sistemaFicheros->EntregaEscritos();
  // What is asked for meanwhile isn't lost: it waits for the next frame. Nothing is saved between a mission's
  // end and its page, which a loaded game would never show.
  for (const auto& guarda : std::exchange(guardadosPendientes, {})) guarda();
  if (const auto orden = std::exchange(ordenPendiente, {})) orden();
  if (const auto final = std::exchange(finalPendiente, {}); final && !prueba && !soloBriefing)
    if (!Modo().RetieneFin(*final)) MuestraResultado(*final);
}

void GestorAplicacion::MuestraResultado(const FinalMision& final) {
  if (rolling.EsDemostracion()) return dispositivoRaton->Reproductor()->Termina();
  // One who only watched wouldn't see the page.
  if (!dispositivoRaton->Reproductor()) dispositivoRaton->ReiniciaInactividad();
  if (final.pagina == PaginaResultado::Exito) {
    AnotaVictoria();
    rolling.TerminaEntradaGrabada();
  }
  La<PantallaResultado>().PonFinal(final);
  CambiaPantalla(TipoPantalla::Resultado);
}

// A demonstration's win isn't the player's.
void GestorAplicacion::AnotaVictoria() {
  ReglasMision& reglas = mundo->Reglas();
  if (prueba || soloBriefing || reglas.alGanar) return;
  reglas.alGanar.emplace(reglas.puntuacion).CierraCuenta();
  if (!dispositivoRaton->Reproductor()) campana::AnotaVictoria();
}

ModoPartida& GestorAplicacion::Modo() {
  if (HayPartidaRed()) return *partidaRed;
  return solo;
}

void GestorAplicacion::PideSiJuega(std::function<void()> orden) {
  if (tipoPantalla != Modo().PantallaPara(TipoPantalla::Juego) || ordenPendiente || finalPendiente) return;
  ordenPendiente = [orden = std::move(orden)] {
    if (partida) orden();  // else it has ended meanwhile
  };
}

void GestorAplicacion::PausaSiJuega() {
  if (!SeJuega(tipoPantalla) || HayPartidaRed() || dispositivoRaton->EntradaGrabada() || prueba ||
      ordenPendiente || finalPendiente)
    return;
  const VentanasPartida& ventanas = *partida->GetVentanas();
  if (!ventanas.EnLeccion() || ventanas.leccion->tutorial->ControlJugador()) PidePausa();
}

void GestorAplicacion::PideInterludio() {
  PideSiJuega([this] {
    const EventoInterludio* const interludio = partida->GetVentanas()->briefings.TomaInterludio();
    if (!interludio) return;
    GestorVisores& visores = partida->GetVentanas()->Visores();
    visores.CambiaDisposicion(0, true);
    visores.Visor(0).camara.Muestra(
        {interludio->vista, interludio->zoom > 0 ? std::optional(interludio->zoom) : std::nullopt});
    partida->GetVentanas()->interludio =
        Interludio::Carga(interludio->fichero, interludio->posVentana, false);
    if (!partida->GetVentanas()->interludio) return;
    partida->GetVentanas()->interludio->evento = interludio->evento;
    La<PantallaInterludio>().PonSobre(*GetPantallaActual());
    CambiaPantalla(TipoPantalla::Interludio);
  });
}

bool GestorAplicacion::MuestraTutorial(std::string_view nombre) {
  if (HayPartidaRed()) {  // it halts the mission for its player, and fires events when he has done something
    Informa(Gravedad::Aviso, "The tutorial %s can't be played in a network game and is left out",
            std::string(nombre).c_str());
    return false;
  }
  partida->GetVentanas()->leccion = Leccion::Carga(nombre);
  if (!partida->GetVentanas()->leccion) return false;
  CambiaPantalla(TipoPantalla::TutorialMision);
  return true;
}

bool GestorAplicacion::MuestraBriefing(std::string_view nombre) {
  PantallaBriefing& pantalla = HayPartidaRed() ? La<PantallaBriefingRed>() : La<PantallaBriefing>();
  if (!pantalla.CargaGuion(nombre) && soloBriefing) return false;
  CambiaPantalla(TipoPantalla::Briefing);
  return true;
}

void GestorAplicacion::EventoScript(std::string_view mensaje) {
  if (Pantalla* actual = GetPantallaActual()) actual->EventoScript(mensaje);
}

void GestorAplicacion::EventoScriptNumero(EventoMision evento) {
  if (Pantalla* actual = GetPantallaActual()) actual->EventoScriptNumero(evento);
}

void GestorAplicacion::PideCambioPantalla(TipoPantalla tipo) {
  ordenPendiente = [this, tipo] { CambiaPantalla(tipo); };
}

void GestorAplicacion::PideImagen(std::string fichero) {
  La<PantallaImagen>().PonImagen(std::move(fichero));
  PideCambioPantalla(TipoPantalla::Imagen);
}

void GestorAplicacion::PideVuelta() {
  using enum TipoPantalla;
  const bool deInventario = tipoPantallaAnterior == Inventario || tipoPantallaAnterior == InventarioRed;
  PideCambioPantalla(deInventario ? Inventario : tipoPantallaAnterior == Pausa ? Pausa : Juego);
}

void GestorAplicacion::SalDePantalla() {
  Pantalla* const actual = GetPantallaActual();
  tipoPantallaAnterior = std::exchange(tipoPantalla, TipoPantalla::Ninguna);
  preguntaSalida = false;
  if (!actual) return;
  actual->Sale();
  dispositivoRaton->OlvidaPulsaciones();
}

void GestorAplicacion::CambiaPantalla(TipoPantalla tipo) {
  if (!partida && SobrePartida(tipo)) tipo = TipoPantalla::Menus;
  if (SeJuega(tipo)) tipo = DondeSeJuega(*partida->GetVentanas());
  tipo = Modo().PantallaPara(tipo);
  if (!HayPantalla(tipo))
    return Informa(Gravedad::Error, "There is no screen of kind %d yet", static_cast<int>(tipo));
  const bool trasBriefing = preguntaSalida && tipoPantalla == TipoPantalla::BriefingRed;
  if (tipoPantalla != TipoPantalla::Ninguna) SalDePantalla();
  dispositivoRaton->OlvidaPulsaciones();
  tipoPantalla = tipo;
  if (tipo == TipoPantalla::MenuEnJuego) avisos.OlvidaPregunta();  // whatever he decides there is newer
  GetPantallaActual()->Entra();
  if (trasBriefing) PreguntaSalida();  // he has closed the window, but that had to end first
}

// --- The running mission. It changes while no screen shows it; what fails leaves it as it is. ---

void GestorAplicacion::SetEntradaActiva(bool si) {
  if (si) BombeaMensajes();  // what was done up to now belongs to the wait
  dispositivoRaton->PonActivo(si);
  ventanaPrincipal->PermiteCierre(si);
  cursor.OlvidaFondo();
  tocaPintar = true;  // over the load bar
}

bool GestorAplicacion::ArrancaPartida(const NombreMision& mision, const std::function<void()>& alArrancar) {
  SalDePantalla();
  SetEntradaActiva(false);
  barraCarga->AbreMision(misiones.GetMision(misiones.IndiceDe(mision)));
  if (!AcabaCambio(Partida::Arranca(mision),
                   tablaCadenas->GetTextoO("NOMI", "This mission can't be started.")))
    return false;
  if (alArrancar) alArrancar();
  const BriefingsMision& briefings = partida->GetVentanas()->briefings;
  const bool conTutorial = !soloBriefing && !briefings.tutorial.empty();
  if (prueba || (conTutorial && MuestraTutorial(briefings.tutorial))) return true;
  const std::string& briefing = soloBriefing ? briefings.Preview() : briefings.Inicial();
  if (!briefing.empty() && MuestraBriefing(briefing)) return true;
  if (soloBriefing) {
    avisoMenu = tablaCadenas->GetTextoO("NOBR", "This mission has no briefing.");
    TerminaPartida();
  }
  return true;
}

void GestorAplicacion::RecuerdaCargas() {
  if (partida) cargadas = {partida->GetMision(), mundo->Reglas().puntuacion.cargas, perfil->id};
}

bool GestorAplicacion::CargaPartida(const std::string& fichero) {
  SalDePantalla();
  SetEntradaActiva(false);
  barraCarga->Abre(TablaCarga::Carga);
  RecuerdaCargas();
  const bool vuelve = !partida;
  const bool cargada = Partida::Carga(fichero);
  if (cargada && vuelve) mundo->Reglas().infoJug.RepiteObjetivos();
  if (cargada) {
    // The saved game doesn't know how often it was loaded since.
    uint32_t& cargas = mundo->Reglas().puntuacion.cargas;
    const bool sigue = partida->GetMision() == cargadas.mision && perfil->id == cargadas.quien;
    cargas = (sigue ? std::max(cargas, cargadas.veces) : cargas) + 1;
  }
  return AcabaCambio(cargada, cargada ? "" : Partida::PorQueNoCarga(fichero));
}

bool GestorAplicacion::AcabaCambio(bool hecho, std::string fallo) {
  if (hecho) barraCarga->EfectoCierre();
  barraCarga->Cierra();
  SetEntradaActiva(true);
  if (hecho) {
    ParaTodosLosSonidos();
    OlvidaAvisosDeMision();  // they were about the one before
    finalPendiente.reset();
    CambiaPantalla(TipoPantalla::Juego);
  } else if (prueba) {
    AcabaPrueba(3);
  } else {
    avisoMenu = std::move(fallo);
    CambiaPantalla(partida ? tipoPantallaAnterior : TipoPantalla::Menus);
  }
  return hecho;
}

bool GestorAplicacion::GrabaPartida(const std::string& fichero) {
  bool guardada = false;
  if (partida) ConTodoParado([&] { guardada = partida->Graba(fichero); });
  return guardada;
}

void GestorAplicacion::ConTodoParado(const std::function<void()>& graba) {
  const SilencioSonido silencio;
  SetEntradaActiva(false);
  barraCarga->Abre(TablaCarga::Guardado);
  graba();
  barraCarga->Cierra();
  SetEntradaActiva(true);
}

void GestorAplicacion::GrabaAparte(const std::string& fichero, std::function<void(bool)> despues) {
  std::string contenido;
  ConTodoParado([&] { contenido = partida->Contenido(fichero); });
  // With the program nobody is left who asked.
  auto cuenta = [despues = std::move(despues)](bool guardada) {
    if (gestorAplicacion && despues) despues(guardada);
  };
  if (contenido.empty()) return cuenta(false);
  sistemaFicheros->EscribeAparte(fichero, std::move(contenido), std::move(cuenta));
}

void GestorAplicacion::PideSoloBriefing(const NombreMision& mision) {
  ordenPendiente = [this, mision] {
    soloBriefing = true;
    ArrancaPartida(mision);
  };
}

void GestorAplicacion::PideArrancaGrabando(const PeticionGrabacion& peticion) {
  ordenPendiente = [this, peticion] { rolling.ArrancaGrabando(peticion); };
}

void GestorAplicacion::PideReproduccion(const PeticionReproduccion& peticion) {
  ordenPendiente = [this, peticion] { rolling.ArrancaReproduccion(peticion); };
}

void GestorAplicacion::PideTerminaPartida() {
  ordenPendiente = [this] { TerminaPartida(); };
}

void GestorAplicacion::TerminaPartida() {
  finalPendiente.reset();
  SalDePantalla();
  RecuerdaCargas();
  Partida::Termina();
  OlvidaAvisosDeMision();
  if (HayPartidaRed()) partidaRed->Cierra();
  ParaTodosLosSonidos();
  rolling.TerminaEntradaGrabada();
  // A loaded game may have been of another level.
  if (const ProgresoPerfil* suyo = perfil ? perfil->GetProgreso() : nullptr)
    SetDificultadActual(suyo->dificultad);
  CambiaPantalla(TipoPantalla::Menus);
}

// --- The window and the pointer ---

bool GestorAplicacion::CambiaModoVideo(int ancho, int alto) {
  cursor.OlvidaFondo();
  if (partida) partida->GetVentanas()->CambiaResolucion({ancho, alto});
  return ventanaPrincipal->CambiaModoVideo(ancho, alto);
}

bool GestorAplicacion::PreguntaSalida() {
  if (!partida || prueba || soloBriefing || dispositivoRaton->EntradaGrabada() || preguntaSalida ||
      (tipoPantalla == TipoPantalla::Resultado && !La<PantallaResultado>().SePuedeSeguir()) ||
      (mundo->Reglas().alGanar && !HayPartidaRed()))
    return false;
  if (tipoPantalla == TipoPantalla::BriefingRed) {  // it holds the world on all machines, so it ends on all
    preguntaSalida = true;
    partidaRed->Pide(PartidaRed::kSalirDeBriefing);
    return true;
  }
  plataforma::AlFrente();
  ordenPendiente = [this] {
    CambiaPantalla(TipoPantalla::MenuEnJuego);
    auto* const menu = dynamic_cast<PantallaMenuEnJuego*>(GetPantallaActual());
    if (!menu) return;
    preguntaSalida = true;
    if (HayPartidaRed()) return PreguntaSiAbandona(*menu, true);
    menu->Pregunta(tablaCadenas->GetTextoO("Q009", "Leave? What you didn't save is lost."),
                   {tablaCadenas->GetTextoO("F013", "Leave"), tablaCadenas->GetTextoO("F008", "Play on")},
                   [this](int respuesta) {
                     if (respuesta == 0)
                       PideSalir();
                     else
                       PideJuego();
                   });
  };
  return true;
}

void GestorAplicacion::SetPantallaCompleta(bool si) {
  cursor.OlvidaFondo();
  ventanaPrincipal->dispositivo.PonPantallaCompleta(si);
}

// A recording notes once whether the screen's edge scrolls; and a watcher's screen is his own.
void GestorAplicacion::ConmutaPantallaCompleta() {
  if (dispositivoRaton->EntradaGrabada()) return;
  configuracion->iniciarEnFullScreen = !ventanaPrincipal->dispositivo.Modo().completa;
  SetPantallaCompleta(configuracion->iniciarEnFullScreen);
  configuracion->Escribe();
}

void GestorAplicacion::SiguePuntero() {
  std::optional<PuntoEntero2> donde;
  if (dispositivoRaton->Reproductor())
    donde = dispositivoRaton->Puntero();
  else if (PuntoEntero2 p; plataforma::Puntero(p.x, p.y))
    donde = p;
  if (donde) cursor.Mueve(*donde);
  cursor.Muestra(donde && cursorVisible && !prueba);
}

void GestorAplicacion::RepintaPuntero() {
  DispositivoGrafico& pantalla = ventanaPrincipal->dispositivo;
  SiguePuntero();
  if (pantalla.Activo() && cursor.Repinta(pantalla.Frontal())) pantalla.Refresca();
}

bool GestorAplicacion::PuedeAvanzar() { return !pasoAPaso || (pasosPermitidos > 0 && pasosPermitidos-- > 0); }
