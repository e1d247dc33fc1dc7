// A scripted ally: his definition, what he makes of his entity, and his record in a saved game.
#include "Gente/Aliados/ComporAliadoScript.h"

#include <array>
#include <utility>

#include "Base/utils/Informe.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/Montones.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Soldados/Estimulo.h"
#include "Gente/Soldados/TiposSoldado.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"

namespace {

using enum TipoAliado;

// The first that a definition has counts.
constexpr auto kTipos =
    std::to_array<std::pair<std::string_view, TipoAliado>>({{"CIVIL", Civil},
                                                            {"CIVIL_ALEMAN", CivilAleman},
                                                            {"CIVIL_MANEJABLE", CivilManejable},
                                                            {"CIVIL_CON_INVENTARIO", CivilConInventario},
                                                            {"VURE", Vure},
                                                            {"SOLDADO_ALIADO", SoldadoAliado},
                                                            {"SOLDADO_ALEMAN", SoldadoAleman},
                                                            {"EMPIEZA_ATADO", Preso}});

constexpr auto kOpciones = std::to_array<std::pair<std::string_view, FlagsAliado>>(
    {{"MINUSVALIDO", FA_MINUSVALIDO},
     {"EMPIEZA_ATADO", FA_ATADO},
     {"EMPIEZA_SIN_ARMA", FA_EMPIEZA_SIN_ARMA},
     {"EMPIEZA_INVISIBLE", FA_EMPIEZA_INVISIBLE},
     {"SOY_NINO", FA_SOY_NINO},
     {"NO_MANEJABLE_HASTA_INTERACTUAR", FA_NO_MANEJABLE_HASTA_INTERACTUAR},
     {"PUEDO_DISFRAZARME", FA_PUEDO_DISFRAZARME}});

constexpr uint64_t kMarcasPropias =
    kMarcaSoldado | kMarcaCombatienteAliado | kMarcaPresoAtado | kMarcaCivilConInventario;
constexpr uint64_t kEnemigos = kMarcaSoldado | kMarcaPatrullero;
constexpr uint64_t kCuerpos =
    kMarcaAmordazado | kMarcaCadaver | kMarcaMuriendo | kMarcaAtontado | kMarcaCuerpo;

bool Falla(const char* motivo, std::string_view que = {}) {
  Informa(Gravedad::Error, "ComporAliadoScript: %s%.*s", motivo, static_cast<int>(que.size()),
          que.empty() ? "" : que.data());
  return false;
}

}  // namespace

// --- His definition ---

bool ComporAliadoScript::LeeAcciones(const ElementoNotacion* lista) {
  acciones.clear();
  for (const ElementoNotacion& e : Elementos(lista)) {
    auto accion = RegistroAccionesScript::CreaPorNombre(TextoEn(e, 0));
    if (!accion || !e.GetHijoPorIndice(1) || !accion->Preparar(*e.GetHijoPorIndice(1)))
      return Falla("ACCIONES: unknown or unreadable: ", TextoEn(e, 0));
    acciones.push_back(std::move(accion));
  }
  return true;
}

void ComporAliadoScript::LeeTipo(const ElementoNotacion& e) {
  tipo = Ninguno;
  for (const auto& [clave, suyo] : kTipos)  // reads all, lest the author be told that nobody does
    if (e.GetBool(clave) && tipo == Ninguno) tipo = suyo;
  flags = FA_ESTADO_INICIAL;
  for (const auto& [clave, flag] : kOpciones) Pon(flag, e.GetBool(clave));

  const Nombre32 chusma = e.GetNombre32("TIPO_CHUSMA_PARAMETRICO", "NULO");
  if (!e.GetBool("PARAMETRICO")) return;
  const bool hay = mundo->Percepcion().tiposChusma.BuscaChusma(chusma) != nullptr;
  AvisaSiFalta(hay || chusma == "NULO", "TIPO_CHUSMA_PARAMETRICO", "crowd type", chusma);
  if (!hay) return;
  tipoChusma = chusma;
  grupoVista = e.GetBool("VISTA_GLOBAL") ? e.GetEntero("GRUPO_VISTA_GLOBAL") : 0;
  Pon(FA_VISTA_GLOBAL, grupoVista != 0);
}

bool ComporAliadoScript::LeerDefinicion(const ElementoNotacion& e) {
  if (!LeeAcciones(e.GetHijo("ACCIONES"))) return false;
  Comportamiento::LeerDefinicion(e);
  LeeTipo(e);
  muerte.LeerDefinicion(true);
  vigilador.LeerDefinicion(e.GetHijo("VIGILADOR"));
  movimiento.sinRuido = e.GetBool("NO_HACE_RUIDO");
  armado = e.Tiene("DISPARADOR") && !Es(FA_MINUSVALIDO);

  posPredefInicial = e.GetNombre32("POS_PREDEF_INICIAL");
  const std::string postura = e.GetCadena("POSTURA_INICIAL");
  AvisaSiFalta(EstadoLogico::PorNombre(postura).has_value(), "POSTURA_INICIAL", "posture", postura);
  posturaInicial = EstadoLogico::PorNombre(postura).value_or(Postura::Normal);
  animInicial = e.GetNombre32("ANIMINICIAL");
  acuchillable = e.GetBool("ACUCHILLABLE");
  interactuable = e.GetBool("INTERACTUABLE");
  eventoInteractuar = interactuable ? LeeEvento(e, "EVENTO_AL_INTERACTUAR") : EventoMision::Ninguno;
  eventoCuracion = LeeEvento(e, "EVENTO_CURACION");
  eventoLiberado = LeeEvento(e, "EVENTO_AL_SER_LIBERADO");
  huidaLocal = e.GetBool("HUIDA_LOCAL");
  posHuida = e.GetNombre32("POS_HUIDA");
  rezando = e.GetBool("COMIENZA_REZANDO");
  return true;
}

// --- His entity ---

// What a saved game has to do again.
void ComporAliadoScript::Vincula() {
  dueno->personaje = &estado;
  animacion.AsignarDueno(*dueno);
  elector.AsignarDueno(*dueno);
  vigilador.SetGestorMovimiento(&movimiento);
  movimiento.SetArma(*this);
  for (const auto& accion : acciones) accion->Vincular(*dueno);
  if (const TipoArmaChusma* perfil = PerfilArma()) {
    elector.alcance = perfil->alcanceMaximo;
    disparador.SetPerfil(*perfil);
  }
}

bool ComporAliadoScript::AsignarDueno(Bicho& bicho) {
  if (!armado && !Es(FA_MINUSVALIDO) && !EsCivil() && tipo != CivilConInventario && tipoChusma.Vacio())
    return Falla("only civilians and the disabled do without a DISPARADOR: ", bicho.token);
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  bicho.tipo = TipoBicho::CHUSMA;
  script.SetBicho(bicho);
  azar.SiembraConNombre(bicho.token);
  muerte.AsignarDueno(bicho, &movimiento);
  movimiento.AsignarDueno(bicho);
  vigilador.AsignarDueno(bicho);
  disparador.AsignarDueno(bicho);
  Vincula();
  vigilador.Reposo();
  if (Es(FA_MINUSVALIDO)) bicho.SetVistaActiva(false);
  bicho.SetOidoActivo(true);
  AplicarTipo();
  return true;
}

void ComporAliadoScript::QuitarDueno() {
  if (!dueno) return;
  if (Es(FA_VISTA_GLOBAL) && mundo) mundo->Percepcion().vistaCompartida.QuitarMiembro(*dueno);
  elector.PonObjetivoActual(nullptr);
  actividad.reset();
  terminadas.clear();
  idActividad = IdActividadAliado::Ninguna;
  dueno->personaje = nullptr;
  dueno->mascaraInterfaz &= ~(kRasgoChusmaManejable | kRasgoBlanco);
  vigilador.QuitarDueno();
  movimiento.QuitarDueno();
  Comportamiento::QuitarDueno();
}

void ComporAliadoScript::IniciarEnMundo() {
  for (const Nombre32& nombre : {posPredefInicial, posHuida})
    AvisaSiFalta(mundo->Geometria().posiciones.BuscaPosicion(nombre), dueno->token, "position", nombre);
  if (tipoChusma.Vacio())
    ArmarSegunModelo();
  else
    ArmarSegunChusma();
  RevisaArma();
  for (const auto& accion : acciones) accion->IniciarEnMundo();
  if (const IdTexto texto = CodigoTextoTipoSoldado(animInicial); texto != IdTexto::Ninguno)
    dueno->idAyuda = texto;
}

void ComporAliadoScript::ArmarSegunModelo() {
  if (!armado || EsCivil() || tipo == CivilConInventario || Es(FA_EMPIEZA_SIN_ARMA)) return;
  if (const auto arma = GetArmaSoldadoSegunTipo(*dueno, animInicial)) TomaArma(*arma);
  if (LlevaArmas() && IgualSinCaja(animInicial, "AliBazokero.ani"))
    if (const auto fusil = GetArmaSoldadoSegunTipo(*dueno, "Ali1.ani")) TomaArma(*fusil);
}

bool ComporAliadoScript::LlevaArmas() const {
  return dueno->objetosLlevados && !(parametrosGlobales && parametrosGlobales->armaVirtual);
}

// Where he has nothing to carry it in, or the game does without such items, his weapon is a part of him.
void ComporAliadoScript::TomaArma(const ArmaSoldado& arma) {
  if (dueno->TieneObjetoDeTipo(arma.tipo)) return;
  Bicho* objeto = LlevaArmas() && !arma.macro.empty() ? CreaObjetoPorNombre(arma.macro, *dueno) : nullptr;
  if (!objeto || !dueno->MeteObjeto(*objeto)) disparador.SetArmaPropia(arma.tipo);
}

const TipoArmaChusma* ComporAliadoScript::PerfilArma() const {
  if (tipoChusma.Vacio()) return nullptr;
  const TiposChusma& tipos = mundo->Percepcion().tiposChusma;
  const TipoChusma* chusma = tipos.BuscaChusma(tipoChusma);
  return chusma ? tipos.BuscaArma(chusma->arma) : nullptr;
}

void ComporAliadoScript::ArmarSegunChusma() {
  const TiposChusma& tipos = mundo->Percepcion().tiposChusma;
  const TipoChusma& chusma = *tipos.BuscaChusma(tipoChusma);
  if (chusma.animacion != "ANIM_NULO") animInicial = chusma.animacion;
  const TipoArmaChusma* arma = PerfilArma();
  if (arma && armado && !Es(FA_EMPIEZA_SIN_ARMA)) {
    TomaArma({arma->disparo, MacroArma(*dueno, animInicial, arma->disparo)});
    const Bicho* objeto = dueno->BuscaObjetoDeTipo(arma->disparo);
    if (auto* datos = objeto && arma->municionFinita ? objeto->Datos<DatosArma>() : nullptr)
      datos->balas = arma->balasIniciales;
  }

  PerfilCono perfil = vigilador.GetPerfilCono();
  if (const TipoVistaChusma* vista = tipos.BuscaVista(chusma.vista)) {
    perfil.amplitudCorta = mates::DeGrados(vista->amplitudCorta);
    perfil.amplitudNormal = mates::DeGrados(vista->amplitudNormal);
    perfil.amplitudLarga = mates::DeGrados(vista->amplitudLarga);
    perfil.alcanceCorto = vista->rangoCorto;
    perfil.alcanceNormal = vista->rangoNormal;
    perfil.alcanceLargo = vista->rangoLargo;
    vigilador.SetPerfilCono(perfil);
    vigilador.PonConoNormal();
  }
  elector.compartida = Es(FA_VISTA_GLOBAL);
}

// A weapon that comes into his hands is there to be used.
void ComporAliadoScript::RevisaArma() {
  const bool tiene = armado && disparador.SeleccionarArmaDisponible();
  if (tiene != Es(FA_ARMA_FUERA)) Pon(FA_ARMA_FUERA | FA_MODO_ATAQUE, tiene);
  if (Es(FA_NO_CONTROLABLE)) Pon(FA_MODO_ATAQUE, false);
  Pon(FA_REVISAR_ARMA, false);
  elector.antitanque = tiene && disparador.TieneArma(TipoArma::AliadoBazooka);
  if (Es(FA_VISTA_GLOBAL))
    mundo->Percepcion().vistaCompartida.AnadirMiembro(grupoVista, *dueno,
                                                      !tiene               ? TipoBicho::NULO
                                                      : elector.antitanque ? TipoBicho::BAZOOKA
                                                                           : TipoBicho::RIFLE,
                                                      vigilador.GetPerfilCono().alcanceLargo);
  if (tiene)
    dueno->MuestraNodosDelComportamiento();
  else
    dueno->OcultaNodosDelComportamiento();
  AplicarTipo();
  if (tiene) return;
  if (disparador.EstaDesenfundada()) disparador.EnfundarYa();
  if (Hace(IdActividadAliado::Apostado) || Hace(IdActividadAliado::EnVentana)) {
    DecidirPropio();
    movimiento.CambiarPostura(GetAgachado());
  }
}

std::optional<std::string> ComporAliadoScript::NombreArmaVisible() const {
  if (!armado) return std::nullopt;
  return std::string(disparador.NombreArmaVisible());
}

bool ComporAliadoScript::ArmaEnUso() const {
  using enum Disparador::Estado;
  const Disparador::Estado arma = disparador.GetEstado();
  return arma == Disparando || arma == Enfundando || arma == Desenfundando;
}

// --- What he is to others ---

uint32_t ComporAliadoScript::MascaraInterfaz() const {
  if (escapado) return 0;
  uint32_t mascara = (dueno->GetBando() == Bando::Aleman ? kRasgoBlanco : 0u);
  if (Es(FA_NO_CONTROLABLE)) return mascara;
  const bool combate =
      tipo == SoldadoAleman || tipo == SoldadoAliado || tipo == PresoLiberado || tipo == Vure;
  const bool espera = Es(FA_NO_MANEJABLE_HASTA_INTERACTUAR);
  if (combate || (!EsCivil() && dueno->cuadriculaMochila)) mascara |= kRasgoRegistrable;
  if (Es(FA_ATADO))
    mascara |= kRasgoLiberable;
  else if (!espera && !Hace(IdActividadAliado::Atontado) &&
           (combate || tipo == Preso || tipo == CivilManejable || interactuado))
    mascara |= kRasgoChusmaManejable;
  if (interactuado || (tipo != SoldadoAleman && !espera && !Es(FA_ESTADO_INICIAL)))
    mascara |= kRasgoMandoADistancia;
  if (acuchillable) mascara |= kRasgoAcuchillable;
  if (interactuable) mascara |= kRasgoInteractuable;
  return mascara;
}

void ComporAliadoScript::AplicarTipo() {
  if (Hace(IdActividadAliado::Muerto)) return;
  uint64_t marcas = 0, busca = 0;
  switch (tipo) {
    case SoldadoAleman: marcas = kMarcaSoldado, busca = kMarcaIntruso | kMarcaCombatienteAliado; break;
    case SoldadoAliado:
    case PresoLiberado:
    case Vure:
      marcas = tipo == SoldadoAliado && Es(FA_EMPIEZA_INVISIBLE) ? uint64_t{0} : kMarcaCombatienteAliado;
      busca = kMarcaPresoAtado | (Es(FA_ARMA_FUERA) ? kEnemigos : 0) |
              (elector.antitanque ? kMarcaBlindado : uint64_t{0});
      break;
    case Preso: marcas = kMarcaPresoAtado; break;
    case Civil:
    case CivilAleman: busca = kCuerpos; break;
    case CivilConInventario: marcas = kMarcaCivilConInventario; break;
    case CivilManejable:
    case Ninguno: break;
  }
  if (tipo == Vure) dueno->cautiverio |= Bicho::kMalherido;
  elector.soloCadaveres = tipo == Civil || tipo == CivilAleman;
  dueno->marcas = (dueno->marcas & ~kMarcasPropias) | (invisible || escapado ? 0 : marcas);
  if (dueno->vista) dueno->vista->categorias = escapado ? 0 : busca;
  dueno->mascaraInterfaz = MascaraInterfaz();
}

void ComporAliadoScript::Liberar() {
  tipo = PresoLiberado;
  Pon(FA_ATADO, false);
  dueno->estado &= ~Bicho::kPresoReservado;
  mundo->RegistraBicho(*dueno, CHOC);
  RevisaArma();
}

void ComporAliadoScript::PasaInadvertido() {
  escapado = true;
  AplicarTipo();
}

// --- Saved games ---

void ComporAliadoScript::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  if (!dueno) return flujo.Falla("an ally without his entity");
  flujo.Etiqueta("CHUS");
  SerializaIndice(flujo, tipo, CivilConInventario, "a kind of ally");
  SerializaIndice(flujo, posturaInicial, Postura::BuscandoEnVentana, "a posture");
  flujo.Campos(flags, armado, acuchillable, interactuable, interactuado, escapado, rezando, huidaLocal,
               ticksHastaRezo);
  flujo.Campos(reanudar, invisible, controladoPorJugador, avisosAtropello, grupoVista);
  flujo.Campos(eventoCuracion, eventoLiberado, eventoInteractuar);
  for (Nombre32* nombre : {&animInicial, &tipoChusma, &posPredefInicial, &posHuida}) flujo.Nombre(*nombre);
  SerializaRef(flujo, agarrador);

  acciones.resize(flujo.Cuenta(acciones.size(), sizeof(uint32_t)));
  for (auto& accion : acciones) RegistroAccionesScript::Serializa(flujo, accion);
  if (std::erase(acciones, nullptr)) flujo.Falla("an ally's action without a class");
  if (!flujo.Guarda()) muerte.RecuperaDueno(*dueno, &movimiento);
  estado.Serializa(flujo);
  muerte.Serializa(flujo);
  movimiento.Serializa(flujo, *dueno);
  vigilador.Serializa(flujo, *dueno);
  disparador.Serializa(flujo, *dueno);
  if (!flujo.Guarda()) Vincula();
  animacion.Serializa(flujo);
  elector.Serializa(flujo);
  parapeto.Serializa(flujo);
  azar.Serializa(flujo);
  script.Serializa(flujo);
  fantasma.Serializa(flujo);

  SerializaIndice(flujo, idActividad, IdActividadAliado::Disfraz, "an ally's activity");
  if (!flujo.Guarda()) actividad = ActividadAliado::Crea(idActividad, *this);
  if (actividad) actividad->Serializa(flujo);
  flujo.Etiqueta("CHUS");
}
