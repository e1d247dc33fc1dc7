// The orders of the inventory window, which a player's character carries out at once, without an action.
#include <algorithm>
#include <bit>

#include "Cosas/Armas/Blancos.h"
#include "Cosas/Armas/ComporRadios.h"
#include "Cosas/Armas/CuadriculaMochila.h"
#include "Cosas/Armas/Montones.h"
#include "Cosas/Armas/SitioJunto.h"
#include "Gente/Equipo/ComporTraje.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Mundo.h"
#include "Mundo/Ordenes/ControlPersonajes.h"

namespace {

using enum VerboOrden;

// An order may come late: by then the item may be somebody else's, or used up.
bool Lleva(const Bicho* portador, const Bicho* objeto) {
  return portador && objeto && !objeto->porEliminar && objeto->GetPortador() == portador &&
         portador->cuadriculaMochila;
}

// What the order is about: the item itself, or a part that is split off it into the same backpack.
Bicho* Parte(VerboOrden verbo, Bicho& objeto, const CeldaMochila* celda = nullptr) {
  const bool cargador =
      verbo == CREA_CARGADOR || verbo == CREA_CARGADOR_Y_PASA || verbo == CREA_CARGADOR_Y_SUELTA;
  const bool unidad = verbo == DUPLICA_EL_OBJETO || verbo == DUPLICA_Y_PASA || verbo == DUPLICA_Y_SUELTA;
  if (!cargador && !unidad) return &objeto;
  Bicho* parte = cargador ? PartirCargador(objeto) : PartirObjeto(objeto);
  if (parte) objeto.GetPortador()->MeteObjeto(*parte, celda);
  return parte || cargador ? parte : &objeto;
}

// A part that has found no place goes back to where it came from.
void Recompone(Bicho& portador, Bicho& parte) {
  if (!Lleva(&portador, &parte)) return;
  if (Bicho* gastado = portador.JuntaObjeto(parte)) portador.GastaObjeto(*gastado);
  if (!parte.porEliminar && !portador.cuadriculaMochila->Coloca(parte)) portador.DejaObjetoEnSuelo(parte);
}

// Onto its stack in that backpack, or else into the cell. False when there is no room.
bool Acomoda(Bicho& objeto, Bicho& destino, CeldaMochila celda) {
  Bicho& origen = *objeto.GetPortador();
  CuadriculaMochila& cuadricula = *destino.cuadriculaMochila;
  if (Bicho* const monton = destino.BuscaMontonPara(objeto)) {
    if (const auto* sitio = cuadricula.RegistroDeObjeto(*monton); sitio && SeGastaElMonton(objeto, *monton)) {
      // It may lie where the magazine was.
      const CeldaMochila suya = sitio->celda;
      cuadricula.Quita(*monton);
      if (!cuadricula.Cabe(objeto, celda)) celda = suya;
      if (&origen != &destino && !cuadricula.Cabe(objeto, celda)) {
        cuadricula.ColocaEn(*monton, suya);
        return false;
      }
    }
    Bicho* const gastado = destino.JuntaObjeto(objeto);
    gastado->GetPortador()->GastaObjeto(*gastado);
    if (gastado == &objeto) return true;
  }
  return &origen == &destino ? cuadricula.ColocaEn(objeto, celda)
                             : origen.TransfiereObjeto(objeto, destino, celda);
}

// The squad's own snow suit stays on for good, under whatever else he wears.
void AbrigaCon(Bicho& quien, Bicho& objeto) {
  const auto* traje = objeto.Datos<DatosTraje>();
  const Rol rol = RosterAliados::IndiceDeBicho(quien);
  auto* compor = UsuarioDe(quien);
  if (!traje || traje->tipo != TipoTraje::NieveAliado || !compor || !EsMiembroEquipo(quien) ||
      rol == Rol::Canelo || rol == Rol::Robles || compor->Ropa().Abrigado())
    return;
  compor->Ropa().PonerTraje(objeto);
  quien.GastaObjeto(objeto);
}

// With the one he searches, or with a companion who is still beside him.
void PasaObjeto(const Bicho& personaje, const Bicho* examinado, VerboOrden verbo,
                const operandos::PasaObjeto& o) {
  if (!Lleva(o.donante, o.objeto) || !o.receptor || !o.receptor->cuadriculaMochila ||
      !o.objeto->ObjetoExpuestoA(&personaje))
    return;
  for (const Bicho* const otro : {o.donante.Get(), o.receptor.Get()})
    if (otro != &personaje && otro != examinado && !AlcanceIntercambio(personaje, *otro)) return;
  Bicho* parte = Parte(verbo, *o.objeto);
  if (!parte) return;
  if (!Acomoda(*parte, *o.receptor, {o.columna, o.fila, o.girado})) {
    if (parte != o.objeto.Get()) Recompone(*o.donante, *parte);
    return;
  }
  mundo->Reglas().ObjetoCogido(*parte);
  if (o.receptor.Get() == &personaje)
    o.donante->Mensaje(CodigoMensaje::OBJETO_SALE, *parte);
  else
    o.receptor->Mensaje(CodigoMensaje::OBJETO_ENTRA, *parte);
  AbrigaCon(*o.receptor, *parte);
}

void ColocaObjeto(const operandos::ColocaObjeto& o) {
  if (Lleva(o.dueno, o.objeto) && Acomoda(*o.objeto, *o.dueno, {o.columna, o.fila, o.girado}) &&
      !o.objeto->porEliminar)
    o.dueno->Mensaje(CodigoMensaje::OBJETO_ENTREGADO, *o.objeto);
}

// A bundle comes apart into its papers. What can't be made of it stays in it.
void DeshazLegajo(const Bicho& personaje, DatosDocumento& legajo) {
  static constexpr struct {
    uint32_t tipo;
    std::string_view macro, ayuda;
  } kPapeles[] = {
      {1, "DOCSTORREON_CODEBOOK", "DOCO"}, {4, "DOCSTORREON_MAP", "DOMA"}, {2, "DOCSTORREON_REF", "DORE"}};
  for (const auto& [tipo, macro, ayuda] : kPapeles) {
    Bicho* const papel = legajo.tipo & tipo ? CreaObjetoPorNombre(macro, personaje) : nullptr;
    if (!papel) continue;
    legajo.tipo &= ~tipo;
    papel->idAyuda = IdTextoDe(ayuda);
    if (auto* suyos = papel->Datos<DatosDocumento>(); suyos && suyos->evento == EventoMision::Ninguno)
      suyos->evento = legajo.evento;
    if (const auto sitio = BuscaPosLibreJuntoABicho(personaje, *papel)) {
      papel->PonPosicion(*sitio, papel->GetAngulo());
      papel->ActualizaZonaSeleccion();
    }
  }
}

// Beside the character, also out of a backpack that he is searching.
void SueltaObjeto(const Bicho& personaje, VerboOrden verbo, Bicho* objeto) {
  Bicho* portador = objeto ? objeto->GetPortador() : nullptr;
  if (!Lleva(portador, objeto) || !objeto->ObjetoExpuestoA(&personaje)) return;
  if (auto* legajo = objeto->Datos<DatosDocumento>(); legajo && std::popcount(legajo->tipo) > 1) {
    DeshazLegajo(personaje, *legajo);
    if (!legajo->tipo) return portador->GastaObjeto(*objeto);
  }
  const auto sitio = BuscaPosLibreJuntoABicho(personaje, *objeto);
  if (Bicho* parte = sitio ? Parte(verbo, *objeto) : nullptr) portador->DejaObjetoEn(*parte, *sitio);
}

void DuplicaObjeto(VerboOrden verbo, const operandos::CopiaObjeto& o) {
  Bicho* portador = o.objeto ? o.objeto->GetPortador() : nullptr;
  const CeldaMochila celda{o.valor1, o.valor2};
  Bicho* parte = Lleva(portador, o.objeto) ? Parte(verbo, *o.objeto, &celda) : nullptr;
  if (parte && !portador->cuadriculaMochila->RegistroDeObjeto(*parte)) Recompone(*portador, *parte);
}

void Consume(Bicho& personaje, Bicho* objeto, TipoBicho tipo) {
  Bicho* portador = objeto ? objeto->GetPortador() : nullptr;
  auto* datos = Lleva(portador, objeto) && objeto->tipo == tipo ? objeto->Datos<DatosCantidad>() : nullptr;
  if (!datos || ((personaje.estado & Bicho::kFueraDeJuego) && !PuedeRevivir(personaje))) return;
  personaje.Mensaje(CodigoMensaje::EMPIEZA_CURACION);
  if (tipo == TipoBicho::BOTIQUIN)
    ComporUsuario::CuraA(personaje);
  else
    ComporUsuario::Curar(personaje, false);
  GastaUnidad(*objeto);
  personaje.Mensaje(CodigoMensaje::CURADO);
}

}  // namespace

bool ComporUsuario::OrdenDeInventario(const Orden& orden) {
  const auto* objetivo = std::get_if<operandos::Objetivo>(&orden.operandos);
  Bicho* otro = objetivo ? objetivo->bicho.Get() : nullptr;
  switch (orden.verbo) {
    case PASA_OBJETO:
    case DUPLICA_Y_PASA:
    case CREA_CARGADOR_Y_PASA:
      PasaObjeto(*dueno, examinado, orden.verbo, std::get<operandos::PasaObjeto>(orden.operandos));
      break;
    case COLOCA_OBJETO: ColocaObjeto(std::get<operandos::ColocaObjeto>(orden.operandos)); break;
    case SUELTA_BICHO_DESDE_INVENTARIO:
    case DUPLICA_Y_SUELTA:
    case CREA_CARGADOR_Y_SUELTA:
      SueltaObjeto(*dueno, orden.verbo, std::get<operandos::DosBichos>(orden.operandos).bicho2);
      break;
    case DUPLICA_EL_OBJETO:
    case CREA_CARGADOR: DuplicaObjeto(orden.verbo, std::get<operandos::CopiaObjeto>(orden.operandos)); break;
    case CURATE_DESDE_INVENTARIO: Consume(*dueno, otro, TipoBicho::BOTIQUIN); break;
    case COME_DESDE_INVENTARIO: Consume(*dueno, otro, TipoBicho::LATA_COMIDA); break;
    case COME_LATA:
      Consume(*dueno, dueno->BuscaObjetoDeTipo(TipoBicho::LATA_COMIDA), TipoBicho::LATA_COMIDA);
      break;
    case ROTA_UNIFORME:
      if (otro && otro->GetPortador()) RotaUniformes(*otro);
      break;
    case ABRE_INVENTARIO: AbreInventario(otro, orden.jugador); break;
    case DEJA_DE_EXAMINAR: CierraInventario(); break;
    case MARCA_BICHO_COMO_ESTAN_EXAMINANDOLO:
      if (otro) otro->estado |= Bicho::kAtendido;
      break;
    case DESMARCA_BICHO_COMO_ESTAN_EXAMINANDOLO:
      if (otro) otro->estado &= ~Bicho::kAtendido;
      break;
    default: return false;
  }
  return true;
}

bool ComporUsuario::LoMira(int32_t jugador) const {
  return inventarioAbierto && (jugadorInventario == jugador || jugadorInventario == 0);
}

// In a network game the world goes on behind the window, and a second one would wait behind the first.
bool ComporUsuario::JugadorMiraOtro(int32_t jugador) const {
  if (!controlPersonajes || !controlPersonajes->enRed || jugador == 0) return false;
  return std::ranges::any_of(ControlPersonajes::kPersonajes, [&](std::string_view token) {
    const Bicho* const otro = mundo->BuscaBichoPorToken(token);
    const auto* const suyo = otro && otro != dueno ? UsuarioDe(*otro) : nullptr;
    return suyo && suyo->inventarioAbierto && suyo->jugadorInventario == jugador;
  });
}

bool ComporUsuario::AbreInventario(Bicho* otro, int32_t jugador) {
  if (dueno->estado & Bicho::kAtendido || JugadorMiraOtro(jugador) || (otro && EsRivalEnPie(*otro, *dueno)))
    return false;
  jugadorInventario = jugador;
  inventarioAbierto = true;
  examinado = otro == dueno ? nullptr : otro;
  dueno->estado |= Bicho::kAtendido;
  if (examinado && EsMiembroEquipo(*examinado)) examinado->estado |= Bicho::kAtendido;
  return true;
}

void ComporUsuario::CierraInventario() {
  if (!inventarioAbierto) return;
  dueno->estado &= ~Bicho::kAtendido;
  if (examinado && EsMiembroEquipo(*examinado)) examinado->estado &= ~Bicho::kAtendido;
  inventarioAbierto = false;
  examinado = nullptr;
}
