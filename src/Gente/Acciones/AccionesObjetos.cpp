#include "Gente/Acciones/AccionesObjetos.h"

#include <algorithm>

#include "Cosas/Armas/ComporBoteHumo.h"
#include "Cosas/Armas/ComporBultos.h"
#include "Cosas/Armas/ComporObjetosMision.h"
#include "Cosas/Armas/CondicionesAccion.h"
#include "Cosas/Armas/Montones.h"
#include "Cosas/Armas/SitioJunto.h"
#include "Gente/Acciones/AccionesDecorado.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

namespace {

constexpr FilaActuar kCoger{.accion = {.id = IdAccion::Coger, .clasesRecogibles = kRecogidasDeMochila},
                            .gestos = FilaActuar::De(ANIM_COGER, ANIM_COGER_EN_TIERRA)};
constexpr FilaActuar kExaminar{.accion = {.id = IdAccion::Examinar, .capacidades = EstadoPersonaje::kExamina},
                               .gestos = FilaActuar::De(ANIM_BUSCAR, ANIM_COGER_EN_TIERRA)};
constexpr FilaActuar kAcuchillar{.accion = {IdAccion::Acuchillar},
                                 .gestos = {ANIM_CUCHILLO_COSTADO, ANIM_CUCHILLO_EN_TIERRA,
                                            ANIM_CUCHILLO_ENEMIGO_EN_TIERRA, ANIM_CUCH_EN_TIERRA_A_EN_TIERRA},
                                 .alEmpezar = CodigoMensaje::AGARRADO,
                                 .alRomperse = CodigoMensaje::LIBERADO,
                                 .impacto = TipoImpacto::Degollado};
constexpr FilaActuar kInyectar{
    .accion = {IdAccion::UsarJeringuilla},
    .gestos = {ANIM_INYECTAR, ANIM_INYECTAR_EN_TIERRA, ANIM_INYECTAR_ENEMIGO_EN_TIERRA,
               ANIM_INYECTAR_EN_TIERRA_A_EN_TIERRA},
    .efecto = CodigoMensaje::INYECCION};
constexpr FilaActuar kCurar{.accion = {IdAccion::UsarBotiquin},
                            .gestos = FilaActuar::De(ANIM_CURAR),
                            .alEmpezar = CodigoMensaje::EMPIEZA_CURACION,
                            .efecto = CodigoMensaje::CURADO};

struct Tiro {
  std::optional<Ataque> ataque;  // none: it only takes a direction
  IdAnimacion dePie, agachado;
};
constexpr Tiro kSuave{Ataque::ALIADO_LANZA_TABACO_POS, ANIM_LANZAR_OBJETO, ANIM_LANZAR_OBJETO_EN_TIERRA},
    kFuerte{Ataque::ALIADO_DISPARA_GRANADA_POS, ANIM_LANZA_GRANADA, ANIM_LANZA_GRANADA_EN_TIERRA},
    kRodado{std::nullopt, ANIM_TIRAR_BOTE_HUMO, ANIM_TIRAR_BOTE_HUMO_EN_TIERRA};

struct FilaLanzar {
  VerboOrden verbo;
  TipoBicho tipo;
  Habilidad habilidad = Habilidad::Ninguna;
  Tiro tiro = kSuave;
  VerboOrden porPaso = verbo;
};
constexpr auto kLanzables = std::to_array<FilaLanzar>({
    {VerboOrden::LANZA_GRANADA, TipoBicho::GRANADA, Habilidad::Granada, kFuerte,
     VerboOrden::LANZA_GRANADA_POR_TRANSFER},
    {VerboOrden::LANZA_MOLOTOV, TipoBicho::MOLOTOV, Habilidad::Molotov, kFuerte,
     VerboOrden::LANZA_MOLOTOV_POR_TRANSFER},
    {VerboOrden::LANZA_BOMBA_GAS, TipoBicho::BOMBA_GAS, Habilidad::BombaGas, kFuerte,
     VerboOrden::LANZA_BOMBA_GAS_POR_TRANSFER},
    {VerboOrden::USA_BOMBA_HUMO, TipoBicho::BOMBA_HUMO, Habilidad::Ninguna, kRodado,
     VerboOrden::USA_BOMBA_HUMO_EN_VENTANA},
    {VerboOrden::LANZARCOMIDAPERRO, TipoBicho::COMIDA_PERRO, Habilidad::ComidaPerro},
    {VerboOrden::LANZARCOMIDAPERRO_NARCOTIZADA, TipoBicho::COMIDA_PERRO_NARCOTIZADA,
     Habilidad::ComidaPerroNarcotizada},
    {VerboOrden::LANZARTABACO, TipoBicho::TABACO, Habilidad::Tabaco},
    {VerboOrden::PON_BOTELLA_EN_POSICION, TipoBicho::BOTELLA},
    {VerboOrden::PON_BOTELLA_NARCOTIZADA_EN_POSICION, TipoBicho::BOTELLA_NARCOTIZADA},
});

const FilaLanzar* Lanzable(VerboOrden verbo) {
  const auto* fila = std::ranges::find_if(
      kLanzables, [=](const FilaLanzar& f) { return f.verbo == verbo || f.porPaso == verbo; });
  return fila == kLanzables.end() ? nullptr : fila;
}

// The only vehicle that is picked up: the dinghy, folded. While somebody sits in it that can't be done.
bool EsBote(const Bicho& objeto) { return objeto.tipo == TipoBicho::VEHICULO; }

// Puts a piece of the album into it; false for anything else.
bool VaAlAlbum(Bicho& objeto) {
  const auto* pieza = objeto.Datos<DatosChichinabo>();
  if (!pieza) return false;
  ReglasMision& reglas = mundo->Reglas();
  reglas.chichinabos.MarcaConseguido(pieza->id, reglas.flags);
  GastaUnidad(objeto);
  return true;
}

// The rope, ladder or sheets that somebody has let down; null for anything else.
const DatosEscala* Colgada(const Bicho& objeto) {
  const DatosEscala* datos = objeto.Datos<DatosEscala>();
  return datos && datos->desplegada ? datos : nullptr;
}

// The bag of somebody who started the mission without one.
bool EsSuMochila(const Bicho& objeto, const Bicho& actor) {
  const auto* mochila = objeto.Datos<DatosMochila>();
  return mochila && objeto.tipo == TipoBicho::MOCHILA &&
         mochila->propietario == RosterAliados::IndiceDeBicho(actor);
}

// Takes over all that the bag holds. What finds no room stays behind in it; then the bag is left, too.
bool SeCuelgaMochila(Bicho& actor, Bicho& mochila) {
  if (!actor.AseguraMochila()) return false;
  mochila.TransfiereObjetosA(actor);
  if (mochila.NumObjetosLlevados() > 0) return false;
  mochila.GastaObjeto(mochila);
  return true;
}

}  // namespace

// --- Picking up and searching ---

AUCoger::AUCoger() : AccionActuar(kCoger) {}

void AUCoger::Empieza() {
  Bicho* objeto = Objetivo();
  if (!objeto || !(objeto->clasesRecogida & (kRecogidasDeMochila | kRecogidaBote))) return;
  if (orden.verbo == VerboOrden::COGE_CHICHINABO_DE_INVENTARIO)
    VaAlAlbum(*objeto);
  else if (!objeto->GetPortador() &&
           (objeto->tipo == TipoBicho::MOCHILA      ? EsSuMochila(*objeto, Actor())
            : objeto->tipo == TipoBicho::CHICHINABO ? true
                                                    : Actor().CabeObjeto(*objeto))) {
    const DatosEscala* colgada = Colgada(*objeto);
    if (!colgada) return AccionActuar::Empieza();
    // It is taken in from above, though it stands at the foot of its rope.
    EntraSi(!colgada->EnUso() && compor->IrAPuntoManejo(*objeto, orden.modificador, ModoAproximacion::Coger),
            Fase::Yendo);
  }
}

IdAnimacion AUCoger::Gesto(const Bicho& objetivo) const {
  if (EsBote(objetivo) && Actor().TieneAnimacion(ANIM_COGER_ZODIAK)) return ANIM_COGER_ZODIAK;
  return Actor().estadoFisico == EstadoFisico::Buceando ? ANIM_COGER_BUCEANDO : AccionActuar::Gesto(objetivo);
}

// What is being rolled up is ticked. While somebody climbs it it stays where it is.
void AUCoger::Actualizar() {
  if (fase != Fase::Esperando) return AccionActuar::Actualizar();
  Bicho* recogida = Objetivo();
  if (recogida && recogida->categorias & EJEC) return;
  Entra(Fase::Saliendo);
  if (recogida && !Colgada(*recogida)) HazEfecto(*recogida);
}

void AUCoger::HazEfecto(Bicho& objeto) {
  if (!objeto.EsVisible()) return;  // it has gone off on his way, or been eaten
  if (EsBote(objeto) && !(objeto.clasesRecogida & kRecogidaBote)) return;  // somebody has just got in
  if (const DatosEscala* colgada = Colgada(objeto)) {
    if (colgada->EnUso()) return;
    objeto.Mensaje(colgada->gancho ? CodigoMensaje::RECOGE_CUERDA : CodigoMensaje::RECOGE_ESCALA, Actor());
    return Entra(Fase::Esperando);
  }
  if (objeto.tipo == TipoBicho::MOCHILA ? !SeCuelgaMochila(Actor(), objeto)
                                        : !VaAlAlbum(objeto) && !Actor().RecogeObjeto(objeto))
    return;
  mundo->Reglas().ObjetoCogido(objeto);
  mundo->MarcaTipoObjeto(objeto.tipo);
  objeto.Retira();
}

AUExaminar::AUExaminar() : AccionActuar(kExaminar) {}

void AUExaminar::Empieza() {
  if (!compor->JugadorMiraOtro(orden.jugador)) AccionActuar::Empieza();
}

void AUExaminar::HazEfecto(Bicho& objetivo) {
  if ((objetivo.estado & Bicho::kMuerto) && !objetivo.EsVisible()) return;  // the guards have found him
  if (orden.verbo == VerboOrden::EXAMINA_INTERRUPTOR)
    EnsenaQueMueve(objetivo, Actor());
  else if (compor->AbreInventario(&objetivo, orden.jugador))
    Entra(Fase::Mantenida);
}

void AUExaminar::Actualizar() {
  if (fase != Fase::Mantenida) return AccionActuar::Actualizar();
  Bicho* const otro = Objetivo();
  const bool seFue =
      otro && (EsMiembroEquipo(*otro) || otro->GetRemolcador()) && !AlcanceIntercambio(Actor(), *otro);
  if (!compor->InventarioAbierto() || !otro || seFue) Terminar(MotivoFin::OtraOrden);
}

void AUExaminar::Deshace() {
  if (fase == Fase::Mantenida) {
    compor->CierraInventario();
    Entra(Fase::Saliendo);
  }
  AccionActuar::Deshace();
}

// --- With an item in hand ---

Bicho* AccionConObjeto::Herramienta() const { return Actor().BuscaObjetoDeTipo(tipo); }

void AccionConObjeto::Empieza() {
  if (Herramienta()) AccionActuar::Empieza();
}

void AccionConObjeto::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  AccionActuar::ActualizaEstadoDueno(estado);
  if (Herramienta()) estado.Aprende(habilidad);
}

AUAcuchillar::AUAcuchillar() : AccionConObjeto(kAcuchillar, TipoBicho::CUCHILLO, Habilidad::Cuchillo) {}

IdAnimacion AUAcuchillar::Gesto(const Bicho& objetivo) const {
  const IdAnimacion gesto = AccionActuar::Gesto(objetivo);
  const bool porDetras =
      geometria::Separacion(Actor().GetAngulo(), objetivo.GetAngulo()) < mates::DeGrados(90);
  return gesto == ANIM_CUCHILLO_COSTADO && porDetras ? ANIM_CUCHILLO_CUELLO : gesto;
}

AUUsarJeringuilla::AUUsarJeringuilla()
    : AccionConObjeto(kInyectar, TipoBicho::JERINGUILLA, Habilidad::Ninguna) {}

// An empty syringe is kept, for the next ampoule.
void AUUsarJeringuilla::HazEfecto(Bicho& objetivo) {
  auto* dosis = Herramienta() ? Herramienta()->Datos<DatosCantidad>() : nullptr;
  if (!dosis || dosis->unidades <= 0) return;
  --dosis->unidades;
  if (objetivo.tipo == TipoBicho::PATRULLERO)  // who knows no other way to fall asleep
    objetivo.Mensaje(CodigoMensaje::ATONTAR, Actor());
  else
    AccionActuar::HazEfecto(objetivo);
}

AUUsarBotiquin::AUUsarBotiquin() : AccionConObjeto(kCurar, TipoBicho::BOTIQUIN, Habilidad::Botiquin) {}

void AUUsarBotiquin::Empieza() {
  if (orden.verbo == VerboOrden::CURATE)
    orden = {VerboOrden::CURA_A_BICHO, false, orden.jugador, operandos::Objetivo{&Actor()}};
  if (Objetivo() != &Actor()) return AccionConObjeto::Empieza();
  if (!Herramienta()) return;
  compor->PararMovimiento();
  EmpiezaGesto(Actor());
}

IdAnimacion AUUsarBotiquin::Gesto(const Bicho& objetivo) const {
  return &objetivo == &Actor() ? ANIM_CURARSE : ANIM_CURAR;
}

void AUUsarBotiquin::HazEfecto(Bicho& paciente) {
  Bicho* botiquin = Herramienta();
  if (!botiquin || ((paciente.estado & Bicho::kFueraDeJuego) && !PuedeRevivir(paciente))) return;
  ComporUsuario::CuraA(paciente);
  GastaUnidad(*botiquin);
  AccionActuar::HazEfecto(paciente);
}

// --- Out of the backpack ---

void AccionDejar::EmpiezaGesto(IdAnimacion dePie, IdAnimacion agachado) {
  compor->PararMovimiento();
  compor->SetEnAccion(true);
  compor->LanzarAnimacion(compor->GetAgachado() == Postura::Agachado ? agachado : dePie);
  Entra(Fase::Actuando);
}

void AccionDejar::Actualizar() {
  if (fase == Fase::Saliendo) {
    if (!compor->GetAnimacion().EnMarcha()) Terminar(MotivoFin::OtraOrden);
  } else if (TocaEfecto()) {
    Entra(Fase::Saliendo);
    Deja();
  } else {
    ++ticks;
  }
}

void AccionDejar::Deshace() {
  if (fase != Fase::Actuando && fase != Fase::Saliendo) return;
  compor->PararAnimacion();
  compor->SetEnAccion(false);
}

Bicho* AUSoltarBicho::Objeto() const {
  const auto* dos = std::get_if<operandos::DosBichos>(&orden.operandos);
  return dos && dos->bicho2 && dos->bicho2->GetPortador() == &Actor() ? dos->bicho2.Get() : nullptr;
}

void AUSoltarBicho::Empieza() {
  const Bicho* objeto = Objeto();
  if (!objeto) return;
  if (!EsBote(*objeto)) return EmpiezaGesto(ANIM_SOLTAR, ANIM_SOLTAR_EN_TIERRA);
  if (!BuscaPosLibreJuntoABicho(Actor(), *objeto)) return;
  const IdAnimacion gesto = Actor().TieneAnimacion(ANIM_TIRAR_ZODIAK) ? ANIM_TIRAR_ZODIAK : ANIM_SOLTAR;
  EmpiezaGesto(gesto, gesto);
}

void AUSoltarBicho::Deja() {
  Bicho* objeto = Objeto();
  if (!objeto) return;
  // On dry land a boat would lie for good.
  if (const auto sitio = BuscaPosLibreJuntoABicho(Actor(), *objeto))
    Actor().DejaObjetoEn(*objeto, *sitio);
  else if (!EsBote(*objeto))
    Actor().DejaObjetoEnSuelo(*objeto);
}

PosicionMundo LugarTrasPaso(const Bicho& paso) {
  if (const auto* ventana = paso.Datos<Transfer>()) return ventana->lugar;
  if (const auto* puerta = paso.Datos<DatosPuerta>())
    return puerta->cerradaConLlave ? PosicionMundo{} : puerta->acceso;
  if (const auto* escala = paso.Datos<DatosEscala>())
    return escala->destinoSubida.sector ? escala->destinoSubida : escala->destinoBajada;
  const auto* acceso = paso.Datos<DatosAccesoEscala>();
  const auto* escala = acceso && acceso->escala ? acceso->escala->Datos<DatosEscala>() : nullptr;
  return escala ? escala->Salida(!acceso->subida) : PosicionMundo{};
}

PosicionMundo AccionLanzar::Destino() const {
  const PosicionMundo lugar = Punto() ? *Punto() : Objetivo() ? LugarTrasPaso(*Objetivo()) : PosicionMundo{};
  return lugar.sector && !Punto() ? PosicionMundo{lugar.sector->EnSuelo(EnPlanta(lugar.punto)), lugar.sector}
                                  : lugar;
}

bool AccionLanzar::AlAlcance() const {
  const FilaLanzar& fila = *Lanzable(orden.verbo);
  const std::optional<Ataque> ataque = fila.tiro.ataque == Ataque::ALIADO_LANZA_TABACO_POS
                                           ? AtaqueAlTirar(Actor(), fila.tipo)
                                           : fila.tiro.ataque;
  if (Punto()) return !ataque || CompruebaAccionPos(*ataque, Actor(), Punto()->punto);
  return compor->GetEstadoMovimiento() == EstadoMovimiento::Completado;
}

bool AccionLanzar::TrasSuPuerta() const {
  return Actor().GetObjetoUsado(Bicho::Uso::Puerta) &&
         Punto()->sector->escenario->indice != Actor().GetEscenario();
}

void AccionLanzar::Empieza() {
  const FilaLanzar* fila = Lanzable(orden.verbo);
  if (!fila || !Destino().sector || !Actor().TieneObjetoDeTipo(fila->tipo)) return;
  if (Objetivo()) return EntraSi(compor->IrAPuntoManejo(*Objetivo(), orden.modificador), Fase::Yendo);
  if (Actor().GetObjetoUsado()) return EntraSi(AlAlcance(), Fase::Yendo);  // he leans out
  const float minima = fila->tiro.ataque ? GetCondicionAccion(*fila->tiro.ataque).distanciaMinima : 0;
  if (LongitudCuadrada(EnPlanta(Punto()->punto - Actor().GetPosicion())) < minima * minima) return;
  EntraSi(AlAlcance() || compor->IrAPos(*Punto(), orden.modificador), Fase::Yendo);
}

void AccionLanzar::Actualizar() {
  const FilaLanzar* fila = Lanzable(orden.verbo);
  if (!fila || !Destino().sector) return Terminar(MotivoFin::OtraOrden);
  if (fase != Fase::Yendo && fase != Fase::Girando) return AccionDejar::Actualizar();
  const bool seMueve = compor->GetEstadoMovimiento() == EstadoMovimiento::EnMarcha;
  if (fase == Fase::Girando) {
    if (!seMueve) EmpiezaGesto(fila->tiro.dePie, fila->tiro.agachado);
  } else if (AlAlcance()) {
    compor->PararMovimiento();
    if (Punto() && !TrasSuPuerta()) compor->GirarHaciaPos(Punto()->punto);
    Entra(Fase::Girando);
  } else if (!seMueve) {
    Acaba();
  }
}

void AccionLanzar::Deja() {
  Bicho* monton = Actor().BuscaObjetoDeTipo(Lanzable(orden.verbo)->tipo);
  if (!monton) return;
  const Lanzamiento lanzamiento{&Actor(), Objetivo(), Destino()};
  if (monton->tipo == TipoBicho::BOMBA_HUMO) {
    const auto* ventana = Objetivo() ? Objetivo()->Datos<Transfer>() : nullptr;
    const Angulo rumbo = geometria::Rumbo(EnPlanta(lanzamiento.destino.punto - Actor().GetPosicion()));
    ComporBoteHumo::CreaBoteHumo(ventana ? TiroBoteHumo{lanzamiento.destino, ventana->angulo}
                                         : TiroBoteHumo{Actor().GetLugar(), rumbo});
    GastaUnidad(*monton);
  } else if (Bicho* uno = DejaUnidadEn(*monton, lanzamiento.destino)) {
    uno->Mensaje(CodigoMensaje::LANZADO, lanzamiento);
  }
}

void AccionLanzar::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  for (const FilaLanzar& fila : kLanzables)
    if (TablaVerboAccion(fila.verbo) == GetIdAccion() && Actor().TieneObjetoDeTipo(fila.tipo))
      estado.Aprende(fila.habilidad);
}
