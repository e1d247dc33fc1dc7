#include "Jugador/Interfaz/InterfazJuego.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/TablaCadenas.h"
#include "Cosas/Transportes/ComporGloboAerostatico.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/IconosExpresion.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Herramientas/HerramientasVehiculos.h"
#include "Jugador/Interfaz/Destellos.h"
#include "Jugador/Interfaz/EncuadreVisor.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Red/PartidaRed.h"
#include "Jugador/Visores/GestorDrama.h"
#include "Jugador/Visores/Velados.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/MapeadorInput.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/MarcasIndefenso.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Ordenes/ControlPersonajes.h"

namespace {

bool Mantenida(OrdenJuego orden) { return gestorAplicacion->Mapeador().OrdenActiva(orden); }
bool PideVistas() { return Mantenida(OrdenJuego::CURSOR_VISTA_A) || Mantenida(OrdenJuego::CURSOR_VISTA_B); }

// Which of a series of commands it is.
std::optional<size_t> EnSerie(OrdenJuego orden, OrdenJuego primera) {
  constexpr size_t kPorSerie = 9;
  const size_t i = static_cast<size_t>(orden) - static_cast<size_t>(primera);
  return i < kPorSerie ? std::optional(i) : std::nullopt;
}

// Who is pointed at, also where he leans out.
Bicho* Apuntado(const InfoPuntero& info) { return info.bicho ? info.bicho.Get() : info.doble.Get(); }

bool EsVigilable(const Bicho* bicho) {
  return bicho && bicho->vista && !bicho->personaje &&
         !(bicho->estado & (Bicho::kFueraDeJuego | Bicho::kVistaApagada));
}

bool Anda(const Bicho* bicho) {
  return bicho && bicho->motor && bicho->motor->GetEstado() == EstadoMotor::EnMarcha &&
         !gestorAplicacion->Modo().EnPausa();
}

// From the pointer to where he stands in the picture, from head to foot.
float DistanciaA(const Bicho& bicho, const InfoPuntero& info) {
  const Vector3 alto{0, 0, bicho.forma ? bicho.forma->altura : 0};
  const Punto2 pies = info.proyeccion.Proyecta(bicho.GetPosicion()),
               cabeza = info.proyeccion.Proyecta(bicho.GetPosicion() + alto), p = info.enImagen;
  return std::hypot(p.x - pies.x, p.y - std::clamp(p.y, std::min(cabeza.y, pies.y), pies.y));
}

// A soldier's cone, or no more of it; on the ground, the cones of all who see that spot.
void MuestraVista(const InfoPuntero& info) {
  PercepcionMundo& percepcion = mundo->Percepcion();
  if (!EsVigilable(info.bicho) && info.lugar.sector)
    percepcion.PonTestigo(info.lugar);
  else if (EsVigilable(info.bicho) && percepcion.GetVigilado() != info.bicho)
    percepcion.Vigila(*info.bicho);
  else
    percepcion.DejaDeVigilar();
}

}  // namespace

InterfazJuego::InterfazJuego(VentanasPartida& v) : ventanas(v) {
  ventanas.Visores().PonReceptor(this);
  ventanas.Raiz().AnadeHija(caras);
  ventanas.Raiz().AnadeHija(terminal);
}

InterfazJuego::~InterfazJuego() { ventanas.Visores().PonReceptor(nullptr); }

void InterfazJuego::Actualiza() {
  RevisaPaneles();
  AtiendeCaidos();
  reservas.Actualiza(GetOfrecidos());
  aturdido.Actualiza(GetOfrecidos());
  if (const std::vector<Bicho*> ofrecidos = GetOfrecidos(); !empezada && !ofrecidos.empty()) {
    empezada = true;
    const auto primero = std::ranges::find_if(ofrecidos, [](const Bicho* b) { return EsSeleccionable(*b); });
    if (!actual && primero != ofrecidos.end()) PonSeleccion({*primero});
  }
  if (conBoton && (!dispositivoRaton->Estado().Boton(0) || !actual || actual->GetBicho() != conBoton))
    SueltaBoton();
  PonMarcas();
  SigueSeleccion();
  voces.tabla.Actualiza();
  // A briefing or an interlude that runs over the game is seen to its end first.
  const TipoPantalla pantalla = gestorAplicacion->GetTipoPantalla();
  const bool enLeccion = pantalla == TipoPantalla::TutorialMision;  // which shows the backpack itself
  const bool enJuego = pantalla == TipoPantalla::Juego || pantalla == TipoPantalla::JuegoRed ||
                       (enLeccion && !ventanas.interfazOculta);
  if (enJuego && !enLeccion && InventarioAbierto().dueno)
    gestorAplicacion->PideCambioPantalla(TipoPantalla::Inventario);
  if (enJuego && !HayPartidaRed() && !reservas.HayHeridos())
    ventanas.Interrogacion().CuentaHallazgos(GetOfrecidos());
  AtiendeTeclasMantenidas();
  const std::vector<Bicho*> seleccion = GetSeleccion();
  conduccion.Actualiza(seleccion, actual, ventanas.Visores());
  ventanas.Visores().enVuelo =
      std::ranges::any_of(seleccion, [](const Bicho* b) { return EnGloboVolando(*b); });
  if (enJuego)
    mando.Actualiza({ventanas.Raiz().GetRect().ancho, ventanas.Raiz().GetRect().alto}, conduccion.Conduce());

  SenalaBajoPuntero();
  Recoloca();
  terminal.RevisaFila();
}

void InterfazJuego::SenalaBajoPuntero() {
  if (framesLlamado > 0) --framesLlamado;
  const VentanaVisor* const visor = ventanas.Visores().BajoPuntero();
  std::optional<InfoPuntero> info = visor ? visor->BajoPuntero() : std::nullopt;
  SiguePaseante(info ? &*info : nullptr);
  if (info) info = ConSuelo(ConPaseante(*info));
  Senala(info ? &*info : nullptr);
}

void InterfazJuego::Recoloca() {
  caras.visible = terminal.visible = ventanas.interfazVisible && !ventanas.interfazOculta && !paneles.empty();
  caras.Recoloca();
  terminal.Recoloca();
}

void InterfazJuego::Serializa(FlujoMemoria& flujo) {
  flujo.Etiqueta("SUPR");
  flujo.Campos(empezada, ventanas.interfazVisible);
  paneles.resize(flujo.Cuenta(paneles.size()));
  for (auto& panel : paneles) {
    if (!panel) panel = std::make_unique<SubInterfazBicho>(nullptr);
    panel->Serializa(flujo);
  }
  grupo.Serializa(flujo);
  for (auto& guardado : grupos) SerializaLista(flujo, guardado);
  retratos.Serializa(flujo);
  if (flujo.Desde(8)) flujo.Campo(aturdido.dado);

  bool enGrupo = actual == &grupo;
  Bicho* solo = actual ? actual->GetBicho() : nullptr;
  flujo.Campo(enGrupo);
  SerializaRef(flujo, solo);
  if (flujo.Guarda()) return;
  // The players may have shared the squad out anew.
  std::erase_if(paneles, [](const auto& panel) {
    const Bicho* const bicho = panel->GetBicho();
    return !bicho || (HayPartidaRed() && !controlPersonajes->EsMio(*bicho));
  });
  if (HayPartidaRed()) {
    empezada = false;
    for (Bicho* const bicho : mundo->Bichos())  // whoever sits or hides in something isn't in SELE
      if ((bicho->GetTransporte() || bicho->escondite) && EsSeleccionable(*bicho) &&
          !BuscaPanelDeBicho(*bicho))
        paneles.push_back(std::make_unique<SubInterfazBicho>(bicho));
  }
  if (solo) actual = BuscaPanelDeBicho(*solo);
  if (enGrupo) actual = &grupo;
}

void InterfazJuego::HeredaFilas(const InterfazJuego& anterior) {
  for (const auto& panel : paneles)
    for (const auto& suyo : anterior.paneles)
      if (const Bicho* const bicho = suyo->GetBicho(); bicho && bicho->token == panel->GetBicho()->token)
        panel->fila = panel->filaGuardada = suyo->filaGuardada;
  grupo.fila = grupo.filaGuardada = anterior.grupo.filaGuardada;
}

// --- Who gets the orders ---

// People join, are freed, and fall.
void InterfazJuego::RevisaPaneles() {
  std::vector<Bicho*> seleccion = GetSeleccion();
  const bool sigue =
      actual == &grupo ? seleccion.size() > 1 : !seleccion.empty() && EsSeleccionable(*seleccion[0]);
  if (actual && !sigue) {
    SubInterfazBicho* const ultimo =
        actual == &grupo && seleccion.size() == 1 ? BuscaPanelDeBicho(*seleccion[0]) : nullptr;
    if (ultimo) ultimo->Hereda(grupo);
    PonSeleccion(std::move(seleccion));
  }
  std::erase_if(paneles, [](const auto& panel) { return !panel->GetBicho(); });

  for (Bicho* const bicho : mundo->Conjunto(SELE))
    if (EsSeleccionable(*bicho) && !BuscaPanelDeBicho(*bicho))
      paneles.push_back(std::make_unique<SubInterfazBicho>(bicho));
  // Whoever joins them later leaves their keys as they are.
  if (!empezada)
    std::ranges::stable_sort(paneles, {}, [](const auto& panel) {
      const Rol rol = RosterAliados::IndiceDeBicho(*panel->GetBicho());
      return rol == Rol::Ninguno ? Rol::Chusma : rol;
    });
  for (const auto& panel : paneles) panel->Actualiza();
  grupo.Actualiza();
}

// Also of those whom another player leads: he can't help them himself. In a duel nobody is to, and nobody can
// once the whole squad is down or the mission is lost. Whoever is on his feet again gets the orders, unless
// somebody else does.
void InterfazJuego::AtiendeCaidos() {
  const std::vector<const Bicho*> antes = std::exchange(caidos, {});
  if (controlPersonajes && controlPersonajes->Versus()) return;
  bool hayAyuda = false, ayudoYo = false;
  for (const Bicho* const bicho : mundo->Conjunto(SELE)) {
    if (!EsMiembroEquipo(*bicho) || !bicho->personaje ||
        bicho->personaje->estado != EstadoPersonaje::Estado::EnPie)
      continue;
    hayAyuda = true;
    ayudoYo |= !controlPersonajes || controlPersonajes->EsMio(*bicho);
  }
  for (Bicho* const bicho : mundo->Conjunto(SELE)) {
    const bool estaba = std::ranges::count(antes, bicho) > 0;
    const bool cae = bicho->personaje && bicho->personaje->estado == EstadoPersonaje::Estado::Caido &&
                     (EsMiembroEquipo(*bicho) || BuscaPanelDeBicho(*bicho));
    if (cae && !estaba && hayAyuda && !mundo->Reglas().finMision.NoValeGuardar())
      gestorAplicacion->AvisaDeMision(panel::Nombre(*bicho) + " " +
                                      (ayudoYo ? tablaCadenas->GetTextoO("CAID", "is down.")
                                               : tablaCadenas->GetTextoO("CAIO", "is down.")));
    const bool repuesto = estaba && !cae && EsSeleccionable(*bicho);
    if (repuesto && !actual) PonSeleccion({bicho});
    if (cae || (estaba && !repuesto)) caidos.push_back(bicho);
  }
}

// The ring at the feet of whoever is selected, which would lie across a vehicle, and the line around whoever
// is hidden.
void InterfazJuego::PonMarcas() {
  const MarcaSeleccion marca = actual == &grupo ? MarcaSeleccion::EnGrupo : MarcaSeleccion::Solo;
  for (Bicho* const bicho : GetOfrecidos()) {
    bicho->ActivaResaltado(Bicho::kResalteTapado);
    if (Bicho* const vehiculo = VehiculoDe(*bicho)) vehiculo->ActivaResaltado(Bicho::kResalteTapado);
    if (bicho->animador)
      bicho->animador->PonMarcaSeleccion(actual && actual->ContieneBicho(*bicho) && !bicho->GetTransporte()
                                             ? marca
                                             : MarcaSeleccion::Ninguna);
  }
}

// The view goes along into another scenario by whatever way, unless the player is looking at another scenario
// anyway. It leaves a vehicle's interior for its outside when its driver or gunner sits down or is chosen
// there.
void InterfazJuego::SigueSeleccion() {
  const std::vector<Bicho*> seleccion = GetSeleccion();
  Bicho* const bicho = seleccion.empty() ? nullptr : enfocado ? &*enfocado : seleccion.front();
  const Bicho* const visto = bicho ? &LoVistoDe(*bicho) : nullptr;
  const auto escenario = [](const Bicho* b) {
    return b ? gestorEscenarios->IndiceMostrado(b->GetEscenario()) : -1;
  };
  const int32_t ahora = escenario(visto);
  const int32_t antes = bicho == seguido ? escenarioSeguido : escenario(bicho);
  const VentanaVisor* const visor = ventanas.Visores().Activo();
  const bool seVeDondeEstaba = visor && visor->camara.GetEscenario() == antes;
  if (bicho && seVeDondeEstaba && PeatonDe(*bicho) && PeatonDe(*bicho)->VuelveAFlote()) return;
  if (bicho && ahora != antes && seVeDondeEstaba && !visor->camara.SigueA(*bicho) &&
      !visor->camara.SigueA(*visto))
    Centra(*bicho);
  seguido = bicho;
  escenarioSeguido = ahora;
  SubInterfazBicho* const panel = bicho ? BuscaPanelDeBicho(*bicho) : nullptr;
  if (panel && visor && SeVeDesdeAqui(*visor, *bicho))
    panel->camara = {visor->camara.GetEscenario(), visor->camara.GetAngulos()};
}

std::vector<Bicho*> InterfazJuego::GetOfrecidos() const {
  std::vector<Bicho*> ofrecidos;
  for (const auto& panel : paneles)
    if (Bicho* const bicho = panel->GetBicho()) ofrecidos.push_back(bicho);
  return ofrecidos;
}

SubInterfazBicho* InterfazJuego::BuscaPanelDeBicho(const Bicho& bicho) const {
  const auto panel = std::ranges::find(paneles, &bicho, &SubInterfazBicho::GetBicho);
  return panel != paneles.end() ? panel->get() : nullptr;
}

std::vector<Bicho*> InterfazJuego::GetSeleccion() const {
  return actual ? actual->GetMiembros() : std::vector<Bicho*>();
}

void InterfazJuego::SeleccionaLista(std::vector<Bicho*> bichos) {
  PonSeleccion(std::move(bichos));
  if (actual && actual->GetBicho()) ventanas.Drama().AdelantaEvento(*actual->GetBicho());
  if (actual) LanzaVozBicho(*GetSeleccion().back(), TipoVoz::Seleccion);
}

void InterfazJuego::PonSeleccion(std::vector<Bicho*> bichos) {
  enfocado = nullptr;
  std::erase_if(bichos, [this](const Bicho* b) { return !EsSeleccionable(*b) || !BuscaPanelDeBicho(*b); });
  if (bichos.size() < 2) {
    grupo.PonMiembros({});
    actual = bichos.empty() ? nullptr : BuscaPanelDeBicho(*bichos.front());
    return;
  }
  if (actual == &grupo && bichos == grupo.GetMiembros()) return;
  for (const Bicho* const bicho : bichos) BuscaPanelDeBicho(*bicho)->Deselecciona();
  grupo.PonMiembros(bichos);
  actual = &grupo;
}

void InterfazJuego::ConmutaEnSeleccion(Bicho& bicho) {
  std::vector<Bicho*> seleccion = GetSeleccion();
  if (std::erase(seleccion, &bicho) == 0) seleccion.push_back(&bicho);
  SeleccionaLista(std::move(seleccion));
}

void InterfazJuego::Llama(Bicho& bicho) {
  constexpr int kFramesSegunda = 12;
  // Somebody who still shows at the border is no reason to move what the player is about to click on.
  constexpr int kAlBorde = 20;
  const bool segunda = llamado == &bicho && framesLlamado > 0;
  llamado = &bicho;
  framesLlamado = kFramesSegunda;
  if (segunda || !ventanas.Visores().SeVe(LoVistoDe(bicho), kAlBorde)) Centra(bicho);
  if (EsSeleccionable(bicho)) SeleccionaLista({&bicho});
}

bool InterfazJuego::EsBichoSeguido(Bicho& bicho) {
  if (!actual || !actual->ContieneBicho(bicho)) return false;
  if (!enfocado || !actual->ContieneBicho(*enfocado)) enfocado = &bicho;
  return enfocado == &bicho;
}

void InterfazJuego::Centra(const Bicho& bicho) {
  if (VentanaVisor* const visor = ventanas.Visores().Activo()) CentraVisorEnBicho(*visor, bicho);
}

// --- The backpack ---

void InterfazJuego::AbreInventario() {
  if (actual && actual->GetBicho())
    actual->RecibeOrden({VerboOrden::ABRE_INVENTARIO, false, 0, operandos::Objetivo{}});
}

InterfazJuego::Inventario InterfazJuego::InventarioAbierto() const {
  const int32_t yo = controlPersonajes ? controlPersonajes->IdJugadorLocal() : 0;
  for (Bicho* const bicho : GetOfrecidos())
    if (const auto* const compor = UsuarioDe(*bicho))
      if (compor->LoMira(yo) && EsSeleccionable(*bicho)) return {bicho, compor->GetExaminado()};
  return {};
}

// --- Commands ---

void InterfazJuego::ProcesaOrdenes(std::span<const OrdenJuego> ordenes) {
  for (const OrdenJuego orden : ordenes)
    if (OrdenDeSeleccion(orden) || OrdenDeTerminal(orden) || (actual && actual->PulsaBoton(orden))) return;
  for (const OrdenJuego orden : ordenes) {
    if (const ObjetoInventarioTipo* const tipo = actual ? actual->Agotado(orden) : nullptr)
      return gestorAplicacion->Avisa(terminal.Rotulo({{}, tipo->nombre, tipo, orden}) + ": " +
                                     tablaCadenas->GetTextoO("NQUE", "none in the backpack."));
    if (Bicho* const uno = actual == &grupo ? ElDeMasCerca(orden) : nullptr) {
      SeleccionaLista({uno});
      actual->PulsaBoton(orden);
      return;
    }
  }
}

// Whom of several a command is for that one alone takes something in hand by: the nearest to the pointer who
// can. What acts at once, such as a boat that is put on the water, nobody does unless he was chosen for it.
Bicho* InterfazJuego::ElDeMasCerca(OrdenJuego orden) const {
  std::vector<Bicho*> pueden = GetSeleccion();
  std::erase_if(pueden, [&](const Bicho* b) { return !BuscaPanelDeBicho(*b)->Cogeria(orden); });
  const VentanaVisor* const visor = ventanas.Visores().BajoPuntero();
  const std::optional<InfoPuntero> info = visor ? visor->BajoPuntero() : std::nullopt;
  const auto lejos = [&](const Bicho* b) {
    return info ? std::pair(!SeVeDesdeAqui(*visor, *b),
                            Distancia(info->proyeccion.Proyecta(b->GetPosicion()), info->enImagen))
                : std::pair(false, 0.0f);
  };
  const auto uno = std::ranges::min_element(pueden, {}, lejos);
  return uno != pueden.end() ? *uno : nullptr;
}

bool InterfazJuego::OrdenDeSeleccion(OrdenJuego orden) {
  using enum OrdenJuego;
  const std::vector<Bicho*> ofrecidos = GetOfrecidos(), seleccion = GetSeleccion();
  if (const auto uno = EnSerie(orden, SELECCIONAR_ALIADO_1)) {
    if (*uno < ofrecidos.size()) Llama(*ofrecidos[*uno]);
  } else if (const auto otro = EnSerie(orden, SELECCIONAR_ALIADO_MULTIPLE_1)) {
    if (*otro < ofrecidos.size()) ConmutaEnSeleccion(*ofrecidos[*otro]);
  } else if (const auto nuevo = EnSerie(orden, CREAR_GRUPO_1)) {
    grupos[*nuevo].assign(seleccion.begin(), seleccion.end());
  } else if (const auto guardado = EnSerie(orden, SELECCIONAR_GRUPO_1)) {
    const std::vector<Bicho*> miembros = Seleccionables(grupos[*guardado]);
    if (miembros.empty()) return true;
    if (miembros == seleccion || !ventanas.Visores().SeVe(LoVistoDe(*miembros.front())))
      Centra(*miembros.front());
    SeleccionaLista(miembros);
  } else if (orden == SELECCIONAR_SIGUIENTE_CHUSMA || orden == SELECCIONAR_ANTERIOR_CHUSMA) {
    PasaChusma(orden == SELECCIONAR_SIGUIENTE_CHUSMA ? 1 : -1);
  } else if (orden == DESELECCIONAR_INTERFACES) {
    SeleccionaLista({});
  } else {
    return false;
  }
  return true;
}

void InterfazJuego::PasaChusma(int sentido) {
  std::vector<Bicho*> chusma = GetOfrecidos();
  std::erase_if(chusma, [](const Bicho* b) { return EsMiembroEquipo(*b) || !EsSeleccionable(*b); });
  if (chusma.empty()) return;
  if (sentido < 0) std::ranges::reverse(chusma);
  const auto este = std::ranges::find(chusma, actual ? actual->GetBicho() : nullptr);
  Llama(este == chusma.end() || este + 1 == chusma.end() ? *chusma.front() : **(este + 1));
}

bool InterfazJuego::OrdenDeTerminal(OrdenJuego orden) {
  switch (orden) {
    case OrdenJuego::TOGGLE_INTERFAZ: ventanas.interfazVisible = !ventanas.interfazVisible; break;
    case OrdenJuego::OJO: ConmutaModo(Modo::Ojo); break;
    case OrdenJuego::CAMARA: ConmutaModo(Modo::Camara); break;
    case OrdenJuego::MAPA: ventanas.Interrogacion().AbreLibreta(); break;
    case OrdenJuego::INTERROGACION:
      if (!HayPartidaRed()) ventanas.Interrogacion().Conmuta();  // the game would go on behind the notebook
      break;
    case OrdenJuego::AYUDA: gestorAplicacion->PideAyuda(); break;
    case OrdenJuego::BRUJULA:
      if (VentanaVisor* const visor = ventanas.Visores().Activo()) {
        if (visor->camara.Es3D())
          visor->camara.PasaAngulo(1);
        else
          visor->camara.PasaCamara(1);
      }
      break;
    default: return false;
  }
  return true;
}

void InterfazJuego::AtiendeTeclasMantenidas() {
  if (Mantenida(OrdenJuego::FLASHEAR_OBJETOS)) FlasheaObjetos();
  if (Mantenida(OrdenJuego::FLASHEAR_ENEMIGOS)) FlasheaEnemigos();
}

// --- The pointer ---

bool InterfazJuego::Acepta(const Bicho& bicho) const { return bicho.EsVisible() && !EstaVelado(bicho); }

bool InterfazJuego::Acepta(const Area& zona) const {
  return ExplicaElMundo() || (actual && actual->AceptaZona(zona));
}

bool InterfazJuego::EsObjetivo(Bicho& bicho) const {
  return modo == Modo::Ordenes && !ExplicaElMundo() && actual && actual->EsObjetivo(bicho);
}

// Whoever lies on the guard whom he has knocked out is to tie him by a click there: to choose him once more
// would do nothing. But nobody is sent through the door before which he stands by a click on himself.
bool InterfazJuego::SenalaDebajo(const InfoPuntoVisor& donde, Bicho& debajo) const {
  if (!(debajo.marcas & kMarcasIndefenso) && !debajo.clasesRecogida) return false;
  const bool manda =
      modo == Modo::Ordenes && !ExplicaElMundo() && !Mantenida(OrdenJuego::CURSOR_CAMARA) && !PideVistas();
  if (!manda || !actual) return false;
  if (donde.bicho && (actual->GetBicho() != donde.bicho || actual->ActuaSobre(donde))) return false;
  InfoPuntoVisor bajoEl = donde;
  bajoEl.bicho = &debajo;
  return actual->ActuaSobre(bajoEl);
}

bool InterfazJuego::DejaPuntero() {
  if (ExplicaElMundo()) {
    ventanas.Interrogacion().Conmuta();
    return true;
  }
  if (modo == Modo::Ojo) mundo->Percepcion().DejaDeVigilar();
  return std::exchange(modo, Modo::Ordenes) != Modo::Ordenes;
}

bool InterfazJuego::ExplicaElMundo() const {
  return ventanas.Arbol().Manejador() == &ventanas.Interrogacion();
}

// What the selected can do with the thing comes before what the interface can.
Cursor InterfazJuego::CursorSobre(const InfoPuntero& info) const {
  if (modo == Modo::Camara || Mantenida(OrdenJuego::CURSOR_CAMARA)) return Cursor::SigueCamara;
  if (modo == Modo::Ojo || PideVistas())
    return EsVigilable(info.bicho) ? Cursor::VeSuVista : Cursor::PonTestigo;
  const bool despierto = EsVigilable(info.bicho) && !(info.bicho->marcas & kMarcasIndefenso);
  if (gestorAplicacion->Modo().EnPausa() && despierto) return Cursor::VeSuVista;
  const bool hayQuien = !GetSeleccion().empty();
  const Cursor suyo = hayQuien ? actual->GetCursor(info) : Cursor::Flecha;
  // No boat goes to a soldier, and whoever holds a tool that is for neither him nor a friend would only walk
  // there. That is just what one wants with somebody who lies knocked out.
  const bool aAlguien = despierto || ASeleccionar(Apuntado(info));
  const bool andaria = hayQuien && actual->SoloAndaria(info);
  const bool noEsParaEl =
      ((suyo == Cursor::Navega || suyo == Cursor::Atraca || suyo == Cursor::SinSuelo) && despierto) ||
      (aAlguien && andaria);
  if (!EsDeMarcha(suyo) && !noEsParaEl) {
    // A tool that has no word of its own for the place doesn't hide that no way leads there.
    const bool sinPaso = andaria && GetDatosCursor(suyo).idTexto.empty() &&
                         actual->GetCursorDeMarcha(info, Cursor::Suelo) == Cursor::SinPaso;
    return sinPaso ? Cursor::SinPaso : suyo;
  }
  if (ASeleccionar(Apuntado(info))) return Cursor::Selecciona;
  if (despierto) return Cursor::VeSuVista;
  return hayQuien ? actual->GetCursorDeMarcha(info, suyo) : suyo;
}

void InterfazJuego::SiguePaseante(const InfoPuntero* info) {
  constexpr int kFramesParaClic = 10;  // as long as a hand needs to follow the eye
  const Bicho* const bicho = info ? info->bicho.Get() : nullptr;
  if (EsVigilable(bicho) && (Anda(bicho) || paseante.frames == 0))
    paseante = {info->bicho, Anda(bicho) ? kFramesParaClic : 0};
  else if (paseante.frames > 0)
    --paseante.frames;
}

// A guard is hit, tied and lifted by clicks in one place, wherever he had got to before he fell, or by clicks
// on whoever stands over him now.
bool InterfazJuego::SigueConEl(const InfoPuntero& info) const {
  constexpr float kLaMano = 20, kASusPies = 50;  // the hand moves by so much between clicks
  if (!clicado.bicho || !actual || actual->GetBicho() != clicado.por) return false;
  Bicho& suyo = *clicado.bicho;
  const bool ahi = info.bicho ? Distancia(info.bicho->GetPosicion(), suyo.GetPosicion()) <= kASusPies
                              : actual->ConHerramienta() && Distancia(info.proyeccion.Proyecta(clicado.donde),
                                                                      info.enImagen) <= kLaMano;
  return ahi && suyo.marcas & kMarcasIndefenso && !suyo.GetRemolcador() && EnSuEscenario(info, suyo) &&
         Acepta(suyo) && SenalaDebajo(info, suyo);
}

// Whoever clicks on a soldier who walks hits the ground beside him as often as not, and would send his own
// man into his way. One who has been knocked out falls from under the pointer, and is to be tied up in a
// hurry; whoever has nothing in hand any more may walk by, though not by a click on himself.
InfoPuntero InterfazJuego::ConPaseante(const InfoPuntero& info) const {
  constexpr float kUnPaso = 20;
  InfoPuntero con = info;
  if (info.doble || info.zona) return con;
  // A soldier whose sight is shown already needs no click for it: there the ground behind him is meant.
  const auto esParaEl = [&](Bicho* b) {
    return EsVigilable(b) && Anda(b) && (EsObjetivo(*b) || mundo->Percepcion().GetVigilado() != b);
  };
  const auto junto = std::ranges::find_if(info.alLado, esParaEl);
  if (junto != info.alLado.end() && actual && (actual->SoloAndan() || actual->SoloAndaria(info))) {
    con.bicho = *junto;
    return con;
  }
  if (SigueConEl(info)) {
    con.bicho = clicado.bicho;
    return con;
  }
  if (!paseante.bicho) return con;
  Bicho& suyo = *paseante.bicho;
  const bool aturdido = suyo.marcas & kMarcasSinSentido && actual && actual->ConHerramienta();
  // Behind whoever climbs lies the ladder, not the ground.
  const bool trepa =
      paseante.frames > 0 && info.bicho && info.bicho->Datos<DatosEscala>() && EsObjetivo(suyo);
  const bool esEl = info.bicho ? trepa || (suyo.marcas & kMarcasIndefenso && SenalaDebajo(info, suyo))
                               : paseante.frames > 0 || aturdido;
  if (esEl && EnSuEscenario(info, suyo) && Acepta(suyo) && DistanciaA(suyo, info) <= kUnPaso)
    con.bicho = &suyo;
  return con;
}

// Whoever walks goes as far as the ground does, though not into the river behind which a meadow lies. A tool
// or a vehicle needs ground where the pointer is.
InfoPuntero InterfazJuego::ConSuelo(const InfoPuntero& info) const {
  if (!info.fin.sector || info.fin.sector->EsAgua()) return info;
  InfoPuntero con = info;
  con.lugar = info.fin;
  return actual && (actual->SoloAndan() || actual->SoloAndaria(con)) ? con : info;
}

void InterfazJuego::Senala(const InfoPuntero* info) {
  cursor = info ? CursorSobre(*info) : Cursor::Flecha;
  impedidos.clear();
  if (info && actual && cursor != Cursor::Selecciona && cursor != Cursor::VeSuVista)
    for (Bicho* const bicho : actual->Impedidos(*info)) impedidos.emplace_back(bicho);
  Bicho* const ahora =
      info && cursor != Cursor::Flecha && cursor != Cursor::Suelo ? Apuntado(*info) : nullptr;
  if (ahora == senalado) return;
  if (senalado) senalado->QuitaResaltado(Bicho::kResalteBajoPuntero);
  if (ahora) ahora->ActivaResaltado(Bicho::kResalteBajoPuntero);
  senalado = ahora;
}

void InterfazJuego::RatonEnMundo(const EventoInput& evento, const InfoPuntoVisor& bajoPuntero) {
  // A double click is one only for whoever had its first press: of two who are sent to a place one after the
  // other both walk.
  const bool paraOtro = evento.tipo == TipoInput::IzquierdoDoble && pulsado && pulsado->de != GetSeleccion();
  const TipoInput tipo = paraOtro ? TipoInput::IzquierdoPulsado : evento.tipo;
  InfoPuntoVisor bajo = bajoPuntero;
  // Whoever runs or is to stop does so wherever the click is.
  if ((tipo == TipoInput::IzquierdoDoble || tipo == TipoInput::DerechoSoltado) && actual &&
      actual->SoloAndan())
    bajo.alLado = {};
  const InfoPuntoVisor donde = ConSuelo(ConPaseante(bajo));
  const EventoEnVisor e{tipo, evento.modificadores, donde};
  Senala(&donde);
  // A double click that chooses somebody is no order to him, nor to leave him again.
  if (e.EsClic() && std::exchange(eligio, false) && e.EsDoble()) return;
  // Nor is one whose first press has led him through a door: the view has followed, and shows another place.
  if (e.tipo == TipoInput::IzquierdoPulsado) {
    pulsado = {donde.escenario, GetSeleccion()};
    const float suelo = donde.bicho ? donde.bicho->GetPosicion().z : 0;  // the view may turn round the place
    clicado = {donde.bicho, actual ? actual->GetBicho() : nullptr,
               donde.proyeccion.DesproyectaAltura(donde.enImagen, suelo)};
  }
  if (e.EsDoble() && pulsado && pulsado->escenario != donde.escenario) return;
  if (e.EsClicDerecho() && DejaPuntero()) return;
  const bool laGuarda = e.EsClicDerecho() && cursor == Cursor::VeSuVista && actual &&
                        actual->ConHerramienta() && !PideVistas() && !gestorAplicacion->Modo().EnPausa();
  if (!laGuarda && (cursor == Cursor::VeSuVista || cursor == Cursor::PonTestigo)) {
    if (e.tipo != TipoInput::IzquierdoPulsado && !e.EsClicDerecho()) return;
    modo = Modo::Ordenes;
    return MuestraVista(donde);
  }
  if (cursor == Cursor::SigueCamara) {
    VentanaVisor* const visor = ventanas.Visores().Activo();
    if (!e.EsClic() || !visor) return;
    modo = Modo::Ordenes;
    if (MiraATraves(*visor, donde)) return;
    // A dog that follows its master stays where it is, or gets up again.
    if (donde.bicho && donde.bicho->marcas & kMarcaPerro && !donde.bicho->personaje)
      return partida->ordenes.Emite(
          *donde.bicho, {VerboOrden::MANDA_QUE_ESPERE, false, 0, operandos::Objetivo{donde.bicho.Get()}});
    return donde.bicho ? visor->camara.Sigue(*donde.bicho, true) : visor->camara.VeA(donde.lugar.punto);
  }
  if (cursor == Cursor::Selecciona && e.EsClic()) {
    const std::vector<Bicho*> antes = GetSeleccion();
    if (e.modificadores & (kConShift | kConControl))
      ConmutaEnSeleccion(*ASeleccionar(Apuntado(donde)));
    else
      SeleccionaLista({ASeleccionar(Apuntado(donde))});
    eligio = GetSeleccion() != antes;
    pulsado = {donde.escenario, GetSeleccion()};
    return;
  }
  if (e.EsClic()) conBoton = actual ? actual->GetBicho() : nullptr;
  if (e.tipo == TipoInput::IzquierdoSoltado) conBoton = nullptr;
  if (!GetSeleccion().empty()) actual->RatonEnMundo(e);
}

bool InterfazJuego::RecibeEnPausa(const EventoInput& evento) {
  for (const OrdenJuego orden : kOrdenesEnPausa) {
    if (!SuTecla(orden, evento)) continue;
    ProcesaOrden(orden);
    return true;
  }
  if (!EsDeRaton(evento.tipo)) return false;
  ventanas.Arbol().ApuntaA({evento.x, evento.y});
  for (const OrdenJuego zoom : {OrdenJuego::ZOOM_IN, OrdenJuego::ZOOM_OUT})  // by the wheel
    if (SuTecla(zoom, evento)) return ventanas.Visores().ProcesaOrden(zoom);
  RatonEnPausa(evento);
  return true;
}

void InterfazJuego::RatonEnPausa(const EventoInput& evento) {
  if (evento.tipo != TipoInput::IzquierdoPulsado && evento.tipo != TipoInput::DerechoSoltado) return;
  const VentanaVisor* const visor = ventanas.Visores().BajoPuntero();
  const std::optional<InfoPuntero> info = visor ? visor->BajoPuntero() : std::nullopt;
  const auto boton = terminal.BotonBajoPuntero();
  if (boton && evento.tipo == TipoInput::IzquierdoPulsado &&
      std::ranges::count(kOrdenesEnPausa, boton->orden))
    ProcesaOrden(*boton->orden);
  else if (info && (cursor == Cursor::VeSuVista || cursor == Cursor::PonTestigo))
    RatonEnMundo(evento, *info);
  mundo->Percepcion().MuestraYa();
}

// The button was let go elsewhere, or he isn't the one selected any more: his tool has to hear of it.
void InterfazJuego::SueltaBoton() {
  const Ref<Bicho> bicho = std::exchange(conBoton, nullptr);
  SubInterfazBicho* const panel = BuscaPanelDeBicho(*bicho);
  if (panel && panel->GetBicho()) panel->RatonEnMundo({TipoInput::IzquierdoSoltado, 0, InfoPuntero()});
}

// A rectangle around nobody is more likely a slip of the hand than a wish to command nobody.
void InterfazJuego::Selecciona(const std::vector<Bicho*>& bichos, bool) {
  std::vector<Bicho*> elegidos;
  for (Bicho* const bicho : bichos) {
    Bicho* const suyo = bicho->tipo == TipoBicho::VEHICULO ? ASeleccionar(bicho) : bicho;
    if (suyo && EsSeleccionable(*suyo) && !std::ranges::count(elegidos, suyo)) elegidos.push_back(suyo);
  }
  if (!elegidos.empty()) SeleccionaLista(std::move(elegidos));
}

std::string InterfazJuego::Consejo() const {
  if (ExplicaElMundo()) return tablaCadenas->GetTextoO("PINT", "");
  if (gestorAplicacion->Modo().EnPausa() && cursor != Cursor::VeSuVista && cursor != Cursor::PonTestigo)
    return tablaCadenas->GetTextoO("PPAU", "");
  const std::vector<Bicho*> seleccion = GetSeleccion();
  for (const Bicho* const bicho : seleccion)
    if (std::string apuro = reservas.Texto(*bicho); !apuro.empty()) return apuro;
  const Bicho* const barca =
      cursor == Cursor::NoGobierna && !seleccion.empty() ? seleccion.front()->GetTransporte() : nullptr;
  if (const Bicho* const ajeno = barca ? ConductorDe(*seleccion.front()) : nullptr)
    return panel::Nombre(*ajeno) + " " + tablaCadenas->GetTextoO("PGOB", "steers the boat.");
  for (const Bicho* const otro : GetOfrecidos())
    if (barca && barca->habitaculo && barca->habitaculo->PuedeConducirlo(*otro) && EsSeleccionable(*otro) &&
        otro->GetTransporte() != barca)
      return panel::Nombre(*otro) + " " + tablaCadenas->GetTextoO("PPGB", "can steer the boat.");
  if (actual) {
    const std::string consejo = gestorAplicacion->Mapeador().ConTeclas(
        tablaCadenas->GetTextoO(actual->Consejo(cursor, senalado), ""));
    std::string nombres;
    std::string_view porque = cursor == Cursor::NoTodos ? "PNPU" : "PNVA";
    for (const Bicho* const bicho : impedidos) {
      if (!bicho) continue;
      nombres += (nombres.empty() ? "" : ", ") + panel::Nombre(*bicho);
      if (cursor == Cursor::NoTodos && bicho->estadoFisico == EstadoFisico::LlevandoAlgo) porque = "PMLL";
    }
    if (nombres.empty()) return consejo;
    return nombres + " " + tablaCadenas->GetTextoO(porque, "can't get there.") + "   " + consejo;
  }
  const std::string_view suyo = GetDatosCursor(cursor).idTexto;
  const bool quedaAlguno =
      std::ranges::any_of(GetOfrecidos(), [](const Bicho* b) { return EsSeleccionable(*b); });
  return tablaCadenas->GetTextoO(!suyo.empty() ? suyo : quedaAlguno ? "PNIN" : "", "");
}
