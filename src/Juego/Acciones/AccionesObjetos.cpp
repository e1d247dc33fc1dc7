/*
 * Implements the actions on items: picking up, searching, using a tool on somebody, dropping and
 * throwing. The first three build on AccionActuar, with AccionConObjeto adding the need for an
 * item of a given type. Dropping and throwing share AccionDejar, which plays a gesture and calls
 * Deja at its effect. Possession is checked at the start and, where an item is used up or let go,
 * again at the effect, since it may have changed in between.
 */
#include "Juego/Acciones/AccionesObjetos.h"

#include <algorithm>

#include "Juego/Armas/ComporObjetosMision.h"
#include "Juego/Armas/DatosObjeto.h"
#include "Juego/Armas/Montones.h"
#include "Juego/Comportamientos/ComporUsuario.h"
#include "Juego/Geometria.h"
#include "Juego/Herramientas/CondicionesAccion.h"
#include "Juego/Intendencia/ReglasMision.h"
#include "Juego/Mundo.h"
#include "utils/Informe.h"

namespace {

// Of bits 0 to 20, only 0, 3 and 16 are clear, so an object whose sole class is 0x8 isn't picked
// up by AUCoger.
constexpr uint32_t kLoQueVaEnMochila = 0x1EFFF6;  // of Bicho::clasesRecogida

constexpr FilaActuar kCoger{.accion = {.id = IdAccion::Coger, .clasesRecogibles = kLoQueVaEnMochila},
                            .gestos = FilaActuar::De(ANIM_COGER, ANIM_COGER_EN_TIERRA)};
constexpr FilaActuar kExaminar{.accion = {.id = IdAccion::Examinar, .capacidades = EstadoPersonaje::kExamina},
                               .gestos = FilaActuar::De(ANIM_BUSCAR, ANIM_COGER_EN_TIERRA)};
// The gestures are in the order AccionActuar::Gesto indexes them: neither down, he crouched, the
// target lying, both. LIBERADO undoes AGARRADO only if the stab is broken off before its impact.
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

// What a throwing order needs: the item, the attack whose range rules apply, and the gestures. A
// skill of -1 means that the row offers none to the owner's state.
struct FilaLanzar {
  VerboOrden verbo;
  TipoBicho tipo;
  int habilidad = -1;
  Ataque ataque = Ataque::ALIADO_LANZA_TABACO_POS;
  IdAnimacion dePie = ANIM_LANZAR_OBJETO, agachado = ANIM_LANZAR_OBJETO_EN_TIERRA;
};
constexpr auto kLanzables = std::to_array<FilaLanzar>({
    {VerboOrden::LANZA_GRANADA, TipoBicho::GRANADA, 23, Ataque::ALIADO_DISPARA_GRANADA_POS,
     ANIM_LANZA_GRANADA, ANIM_LANZA_GRANADA_EN_TIERRA},
    {VerboOrden::LANZARCOMIDAPERRO, TipoBicho::COMIDA_PERRO, 34},
    {VerboOrden::LANZARCOMIDAPERRO_NARCOTIZADA, TipoBicho::COMIDA_PERRO_NARCOTIZADA, 35},
    {VerboOrden::LANZARTABACO, TipoBicho::TABACO, 38},
    {VerboOrden::PON_BOTELLA_EN_POSICION, TipoBicho::BOTELLA},
    {VerboOrden::PON_BOTELLA_NARCOTIZADA_EN_POSICION, TipoBicho::BOTELLA_NARCOTIZADA},
});

// Null for a verb that isn't thrown. AlAlcance and Deja don't test for it, so they rely on Empieza
// and Actualizar having done so.
const FilaLanzar* Lanzable(VerboOrden verbo) {
  const auto* fila = std::ranges::find(kLanzables, verbo, &FilaLanzar::verbo);
  return fila == kLanzables.end() ? nullptr : fila;
}

// False for anything but a piece of it.
bool VaAlAlbum(Bicho& objeto) {
  const auto* pieza = objeto.Datos<DatosChichinabo>();
  if (!pieza) return false;
  ReglasMision& reglas = mundo->Reglas();
  reglas.chichinabos.MarcaConseguido(pieza->id, reglas.flags);
  GastaUnidad(objeto);
  return true;
}

}  // namespace

// --- Picking up and searching ---

AUCoger::AUCoger() : AccionActuar(kCoger) {}

void AUCoger::Empieza() {
  Bicho* objeto = Objetivo();
  if (!objeto || !(objeto->clasesRecogida & kLoQueVaEnMochila)) return;
  // A piece already in an inventory goes to the album at once, with no walk or gesture, so no
  // phase is entered.
  if (orden.verbo == VerboOrden::COGE_CHICHINABO_DE_INVENTARIO)
    VaAlAlbum(*objeto);
  else if (!objeto->GetPortador() && (objeto->tipo == TipoBicho::CHICHINABO || Actor().CabeObjeto(*objeto)))
    AccionActuar::Empieza();
}

IdAnimacion AUCoger::Gesto(const Bicho& objetivo) const {
  return Actor().estadoFisico == EstadoFisico::Buceando ? ANIM_COGER_BUCEANDO : AccionActuar::Gesto(objetivo);
}

void AUCoger::HazEfecto(Bicho& objeto) {
  // The album is tried first, and the backpack only for what isn't a piece of it. If the backpack
  // refuses, the object stays and the mission isn't told.
  if (!VaAlAlbum(objeto) && !Actor().RecogeObjeto(objeto)) return;
  mundo->Reglas().ObjetoCogido(objeto);
  mundo->MarcaTipoObjeto(objeto.tipo);
  objeto.Retira();
}

AUExaminar::AUExaminar() : AccionActuar(kExaminar) {}

void AUExaminar::HazEfecto(Bicho& objetivo) {
  // AccionActuar has just set Saliendo; Mantenida replaces it only if the inventory opens.
  // Otherwise the gesture simply plays out.
  if (orden.verbo == VerboOrden::EXAMINA_BICHO && compor->AbreInventario(&objetivo)) Entra(Fase::Mantenida);
}

void AUExaminar::Actualizar() {
  if (fase != Fase::Mantenida) return AccionActuar::Actualizar();
  if (!compor->InventarioAbierto() || !Objetivo()) Terminar(MotivoFin::OtraOrden);
}

void AUExaminar::Deshace() {
  if (fase == Fase::Mantenida) {
    compor->CierraInventario();
    // AccionActuar::Deshace ignores Mantenida, so without this change it would leave the animation
    // running and the character marked as busy.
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
  // The 64-bit one is needed because skills go past 31, such as the key's 48. Testing for a
  // negative skill first avoids an invalid shift.
  if (habilidad >= 0 && Herramienta()) estado.habilidades |= 1ull << habilidad;
}

AUAcuchillar::AUAcuchillar() : AccionConObjeto(kAcuchillar, TipoBicho::CUCHILLO, 7) {}

IdAnimacion AUAcuchillar::Gesto(const Bicho& objetivo) const {
  const IdAnimacion gesto = AccionActuar::Gesto(objetivo);
  // Facing nearly the same way as the victim means standing behind him: headings of 30 and 80
  // degrees differ by 50, so the neck gesture is used. Only the side gesture is replaced; those
  // for crouching or lying stay.
  const bool porDetras =
      geometria::Separacion(Actor().GetAngulo(), objetivo.GetAngulo()) < mates::DeGrados(90);
  return gesto == ANIM_CUCHILLO_COSTADO && porDetras ? ANIM_CUCHILLO_CUELLO : gesto;
}

AUUsarJeringuilla::AUUsarJeringuilla() : AccionConObjeto(kInyectar, TipoBicho::JERINGUILLA, -1) {}

// An empty syringe is kept, for the next ampoule.
void AUUsarJeringuilla::HazEfecto(Bicho& objetivo) {
  auto* dosis = Herramienta() ? Herramienta()->Datos<DatosCantidad>() : nullptr;
  // With no syringe or no dose left the gesture has still been played, but nothing is spent and
  // the target isn't told.
  if (!dosis || dosis->unidades <= 0) return;
  --dosis->unidades;
  AccionActuar::HazEfecto(objetivo);
}

AUUsarBotiquin::AUUsarBotiquin() : AccionConObjeto(kCurar, TipoBicho::BOTIQUIN, 19) {}

void AUUsarBotiquin::Empieza() {
  if (orden.verbo == VerboOrden::CURATE)
    orden = {VerboOrden::CURA_A_BICHO, false, orden.jugador, operandos::Objetivo{&Actor()}};
  if (Objetivo() != &Actor()) return AccionConObjeto::Empieza();
  // AccionActuar::Empieza refuses the character himself as target, so self-healing skips the walk
  // and turn. That also bypasses the check in AccionConObjeto, hence the one here.
  if (Herramienta()) EmpiezaGesto(Actor());
}

IdAnimacion AUUsarBotiquin::Gesto(const Bicho& objetivo) const {
  return &objetivo == &Actor() ? ANIM_CURARSE : ANIM_CURAR;
}

void AUUsarBotiquin::HazEfecto(Bicho& paciente) {
  Bicho* botiquin = Herramienta();
  // A patient out of play is treated only if he can be revived. The test precedes the spending, so
  // a refusal costs no unit.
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
    // Leaving this phase before letting go ensures that Deja runs once per gesture.
    Entra(Fase::Saliendo);
    Deja();
  } else {
    ++ticks;
  }
}

void AccionDejar::Deshace() {
  // While he is walking or turning to throw, no gesture has begun, so there is nothing to stop.
  if (fase != Fase::Actuando && fase != Fase::Saliendo) return;
  compor->PararAnimacion();
  compor->SetEnAccion(false);
}

Bicho* AUSoltarBicho::Objeto() const {
  const auto* dos = std::get_if<operandos::DosBichos>(&orden.operandos);
  // The second entity of the order counts only while he carries it. Deja asks again, so an object
  // lost during the gesture isn't dropped.
  return dos && dos->bicho2 && dos->bicho2->GetPortador() == &Actor() ? dos->bicho2.Get() : nullptr;
}

void AUSoltarBicho::Empieza() {
  if (Objeto()) EmpiezaGesto(ANIM_SOLTAR, ANIM_SOLTAR_EN_TIERRA);
}

void AUSoltarBicho::Deja() {
  if (Bicho* objeto = Objeto()) Actor().DejaObjetoEnSuelo(*objeto);
}

bool AccionLanzar::AlAlcance() const {
  return CompruebaAccionPos(Lanzable(orden.verbo)->ataque, Actor(), Punto()->punto);
}

void AccionLanzar::Empieza() {
  const FilaLanzar* fila = Lanzable(orden.verbo);
  if (!fila)
    return Informa(Gravedad::Error, "entity %s: smoke, gas and throwing through passages aren't written yet",
                   Actor().token.c_str());
  if (!Punto()->sector || !Actor().TieneObjetoDeTipo(fila->tipo)) return;
  const float minima = GetCondicionAccion(fila->ataque).distanciaMinima;
  // Squares are compared to spare a root: with a minimum of 3, an offset of 2 and 2 gives 8
  // against 9 and is too near to throw.
  if (LongitudCuadrada(EnPlanta(Punto()->punto - Actor().GetPosicion())) < minima * minima) return;
  // Already within reach, he asks for no path; Actualizar then finds him in range and turns him.
  EntraSi(AlAlcance() || compor->IrAPos(*Punto(), orden.modificador), Fase::Yendo);
}

void AccionLanzar::Actualizar() {
  const FilaLanzar* fila = Lanzable(orden.verbo);
  if (!fila || !Punto()) return Terminar(MotivoFin::OtraOrden);
  if (fase != Fase::Yendo && fase != Fase::Girando) return AccionDejar::Actualizar();
  const bool seMueve = compor->GetEstadoMovimiento() == EstadoMovimiento::EnMarcha;
  if (fase == Fase::Girando) {
    if (!seMueve) EmpiezaGesto(fila->dePie, fila->agachado);
  } else if (AlAlcance()) {
    compor->PararMovimiento();
    compor->GirarHaciaPos(Punto()->punto);
    Entra(Fase::Girando);
  } else if (!seMueve) {
    Acaba();
  }
}

void AccionLanzar::Deja() {
  Bicho* monton = Actor().BuscaObjetoDeTipo(Lanzable(orden.verbo)->tipo);
  // One unit is taken from the stack and launched. If the stack has gone since the start, nothing
  // is sent.
  Bicho* uno = monton ? DejaUnidadEn(*monton, *Punto()) : nullptr;
  const Lanzamiento lanzamiento{.lanzador = &Actor(), .destino = *Punto()};
  if (uno) uno->Mensaje(CodigoMensaje::LANZADO, lanzamiento);
}

void AccionLanzar::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  for (const FilaLanzar& fila : kLanzables)
    if (fila.habilidad >= 0 && TablaVerboAccion(fila.verbo) == GetIdAccion() &&
        Actor().TieneObjetoDeTipo(fila.tipo))
      estado.habilidades |= 1ull << fila.habilidad;
}
