#include "Gente/Equipo/AccionesEngano.h"

#include <algorithm>
#include <array>

#include "Cosas/Decorado/ComporTelefono.h"
#include "Gente/Equipo/ComporTraje.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Avisos/Drama.h"

namespace {

using enum VerboOrden;

struct FilaTraje {
  VerboOrden verbo;
  ClaseTraje clase;
};
constexpr ClaseTraje Uniforme(Rango rango, bool nieve) {
  return {TipoTraje::Uniforme, rango, nieve, rango == Rango::Soldado ? std::optional(false) : std::nullopt};
}
constexpr auto kTrajes = std::to_array<FilaTraje>({
    {PONTE_TRAJENIEVE, {TipoTraje::Nieve}},
    {PONTE_TRAJE_BUZO, {TipoTraje::Buzo}},
    {PONTE_TRAJE_PRESO, {TipoTraje::Preso}},
    {PONTE_VESTIDOCANTORA, {TipoTraje::VestidoCantora}},
    {PONTE_TRAJE_NIEVE_ALIADO, {TipoTraje::NieveAliado}},
    {USA_DISFRAZ_SOLDADO, Uniforme(Rango::Soldado, false)},
    {USA_DISFRAZ_PATRULLERO, Uniforme(Rango::Soldado, false)},
    {USA_DISFRAZ_CABO, Uniforme(Rango::Cabo, false)},
    {USA_DISFRAZ_OFICIAL, Uniforme(Rango::Oficial, false)},
    {USA_DISFRAZ_SOLDADONIEVE, Uniforme(Rango::Soldado, true)},
    {USA_DISFRAZ_PATRULLERONIEVE, Uniforme(Rango::Soldado, true)},
    {USA_DISFRAZ_CABONIEVE, Uniforme(Rango::Cabo, true)},
    {USA_DISFRAZ_OFICIALNIEVE, Uniforme(Rango::Oficial, true)},
    {USA_DISFRAZ_SOLDADO_JAPONES, {TipoTraje::Uniforme, Rango::Soldado, {}, true}},
});

}  // namespace

Bicho* AUPonerseTraje::TrajePara(VerboOrden verbo, const Bicho& personaje) {
  const auto fila = std::ranges::find(kTrajes, verbo, &FilaTraje::verbo);
  return fila != kTrajes.end() ? BuscaTrajeLlevado(personaje, fila->clase) : nullptr;
}

void AUPonerseTraje::Empieza() {
  if (orden.verbo == QUITAR_TRAJE || orden.verbo == QUITATE_DISFRAZ)
    compor->Ropa().QuitarTraje();
  else if (Bicho* traje = TrajePara(orden.verbo, Actor()))
    compor->Ropa().PonerTraje(*traje);
}

// --- Going up to somebody ---

void AccionTrato::Empieza() {
  EntraSi(Objetivo() && compor->IrAPuntoManejo(*Objetivo(), orden.modificador), Fase::Yendo);
}

void AccionTrato::Actualizar() {
  Bicho* otro = Objetivo();
  const bool deCamino = fase == Fase::Yendo || fase == Fase::Girando;
  const EstadoMovimiento movimiento = compor->GetEstadoMovimiento();
  if (!otro || (otro->estado & Bicho::kFueraDeJuego) || (deCamino && movimiento == EstadoMovimiento::Fallido))
    return Terminar(MotivoFin::OtraOrden);
  if (!deCamino) return Sigue(*otro);
  if (movimiento != EstadoMovimiento::Completado) return;
  Entra(fase == Fase::Yendo ? Fase::Girando : Fase::Mantenida);
  if (fase == Fase::Girando)
    compor->GirarHaciaPos(otro->GetPosicion());
  else
    Llega(*otro);
}

// --- A chat ---

void AUDistraerAleman::Empieza() {
  if (orden.verbo == VETE_A_PUNTO_DISTRAYENDO) {
    if (Punto() && Punto()->sector) compor->IrAPos(*Punto(), orden.modificador);
  } else if (orden.verbo == DISTRAE_A_BICHO) {
    AccionTrato::Empieza();
  }
}

void AUDistraerAleman::Llega(Bicho& soldado) {
  compor->SetDistraido(&soldado);
  compor->LanzarAnimacion(ANIM_DISTRAER);
}

void AUDistraerAleman::Sigue(Bicho&) {
  if (compor->GetModo() != ComporUsuario::Modo::Distrayendo) return Terminar(MotivoFin::OtraOrden);
  if (compor->GetEstadoMovimiento() != EstadoMovimiento::EnMarcha && !compor->GetAnimacion().EnMarcha())
    compor->LanzarAnimacion(ANIM_DISTRAER);
}

bool AUDistraerAleman::ProcesarOrden(const Orden& nueva) {
  const auto* donde = std::get_if<operandos::Punto>(&nueva.operandos);
  if (fase != Fase::Mantenida || !Objetivo()) return AccionTrato::ProcesarOrden(nueva);
  if (nueva.verbo == DEJA_DE_IR) {
    compor->DetenerMovimiento();
  } else if (nueva.verbo == ORDENA_IR_A_PUNTO || nueva.verbo == ORDENA_MIRAR) {
    Objetivo()->Mensaje(
        nueva.verbo == ORDENA_MIRAR ? CodigoMensaje::ORDENADO_MIRAR : CodigoMensaje::ORDENADO_IR,
        donde->punto);
  } else if (nueva.verbo == VETE_A_PUNTO_DISTRAYENDO) {
    if (donde->punto.sector && compor->IrAPos(donde->punto, false)) compor->PararAnimacion();
  } else {
    return AccionTrato::ProcesarOrden(nueva);
  }
  return true;
}

void AUDistraerAleman::Deshace() {
  if (fase != Fase::Mantenida) return;
  compor->SetDistraido(nullptr);
  compor->PararAnimacion();
}

void AUDistraerAleman::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  estado.Aprende(Habilidad::Distraer);
}

// --- At gunpoint ---

void AUInterrogar::Llega(Bicho& soldado) {
  if (!compor->Armas().SeleccionaArma(TipoArmaPersonaje::Pistola)) return Acaba();
  compor->SetEnAccion(true);
  compor->Armas().Desenfunda();
  soldado.Mensaje(CodigoMensaje::AGARRADO, Actor());
}

void AUInterrogar::Sigue(Bicho& soldado) { compor->SetInterrogado(&soldado); }

bool AUInterrogar::ProcesarOrden(const Orden& nueva) {
  if (fase != Fase::Mantenida) return AccionTrato::ProcesarOrden(nueva);
  if (nueva.verbo == DEJA_DE_IR) {
    Terminar(MotivoFin::OtraOrden);
    return true;
  }
  return nueva.verbo == APUNTA_A_DIRECCION || AccionTrato::ProcesarOrden(nueva);
}

void AUInterrogar::Deshace() {
  if (fase != Fase::Mantenida) return;
  if (Objetivo()) Objetivo()->Mensaje(CodigoMensaje::LIBERADO, Actor());
  compor->SetInterrogado(nullptr);
  compor->Armas().QuitaArma();
  compor->PararAnimacion();
  compor->SetEnAccion(false);
}

void AUInterrogar::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (fase == Fase::Mantenida) estado.accion |= EstadoPersonaje::kApuntando;
}

// --- A call. Mantenida: he picks up. Esperando: he talks. Saliendo: he hangs up. ---

AUUsarTelefono::AUUsarTelefono()
    : AccionTrato({.id = IdAccion::UsarTelefono, .clasesUsables = kUsoTelefono}) {}

void AUUsarTelefono::Empieza() {
  if (orden.verbo == USA_TELEFONO && Objetivo() && (Objetivo()->clasesUso & kUsoTelefono))
    AccionTrato::Empieza();
}

// The second click of a double one says which call the first one has begun to make.
bool AUUsarTelefono::ProcesarOrden(const Orden& nueva) {
  if (fase != Fase::Mantenida || !nueva.modificador || !MismoEncargo(orden, nueva))
    return AccionTrato::ProcesarOrden(nueva);
  orden.modificador = true;
  return true;
}

void AUUsarTelefono::Llega(Bicho&) { compor->LanzarAnimacion(ANIM_DESCOLGAR_TELEFONO); }

void AUUsarTelefono::Sigue(Bicho& telefono) {
  if (compor->GetAnimacion().EnMarcha()) return;
  const DatosTelefono* datos = telefono.Datos<DatosTelefono>();
  if (fase == Fase::Saliendo || !datos) return Terminar(MotivoFin::OtraOrden);
  if (fase == Fase::Mantenida) {
    if (datos->ocupado) return Cuelga();
    const Llamada llamada{Actor(), orden.modificador};
    telefono.Mensaje(CodigoMensaje::TELEFONO_USA, llamada);
    Entra(Fase::Esperando);
    if (const auto* otro = datos->hermano ? datos->hermano->Datos<DatosTelefono>() : nullptr;
        otro && datos->ocupado)
      AnunciaDrama(Actor(), otro->vistaDramatica, kDramaMedio);
  }
  // A line that is dead or engaged never says that the call is over.
  datos->ocupado ? compor->LanzarAnimacion(ANIM_HABLAR_POR_TELEFONO) : Cuelga();
}

void AUUsarTelefono::Cuelga() {
  Entra(Fase::Saliendo);
  compor->LanzarAnimacion(ANIM_COLGAR_TELEFONO);
}

bool AUUsarTelefono::RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo != CodigoMensaje::TELEFONO_FIN || fase != Fase::Esperando)
    return AccionTrato::RecibeMensaje(codigo, parametro);
  Cuelga();
  return true;
}

void AUUsarTelefono::Deshace() {
  if (fase == Fase::Esperando && Objetivo()) Objetivo()->Mensaje(CodigoMensaje::TELEFONO_CUELGA);
  compor->PararAnimacion();
}
