// A player's character: its definition, what it makes of its entity, and its record in a saved game.
#include "Gente/Equipo/ComporUsuario.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mision/Guiones/EjecutorOrdenesMovimiento.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/Dificultad.h"

namespace {

bool Falla(std::string_view que, const char* motivo) {
  Informa(Gravedad::Error, "ComporUsuario: %.*s %s%s", static_cast<int>(que.size()), que.data(), motivo,
          LineasDe(que).c_str());
  return false;
}

}  // namespace

ComporUsuario::ComporUsuario() = default;
ComporUsuario::~ComporUsuario() {
  if (dueno && dueno->personaje == &estado) dueno->personaje = nullptr;
}

bool ComporUsuario::Desactivar() {
  actual = nullptr;
  acciones.clear();
  return Comportamiento::Desactivar();
}

bool ComporUsuario::LeeAcciones(const ElementoNotacion* lista) {
  for (int i = 0; lista && i < lista->NumHijos(); ++i) {
    const ElementoNotacion* clase = lista->GetHijoPorIndice(i)->GetHijoPorIndice(0);
    const ElementoNotacion* datos = lista->GetHijoPorIndice(i)->GetHijoPorIndice(1);
    if (!clase || !datos || datos->EsTexto()) return Falla("an action", "has to be written as ( Class [ ] )");
    const std::string_view nombre = clase->ComoTexto();
    auto accion = RegistroAccionesUsuario::CreaPorNombre(nombre);
    if (!accion)
      return Falla(nombre,
                   RegistroAccionesUsuario::BuscaClase(nombre) ? "isn't written yet" : "is no action");
    if (!accion->Preparar(*datos)) return Falla(nombre, "doesn't read");
    acciones.push_back(std::move(accion));
  }
  return true;
}

bool ComporUsuario::LeerDefinicion(const ElementoNotacion& definicion) {
  Comportamiento::LeerDefinicion(definicion);
  if (!LeeAcciones(definicion.GetHijo("ACCIONES")) || !LeeAcciones(definicion.GetHijo("ACCIONES2"))) {
    Desactivar();
    return false;
  }

  muerte.LeerDefinicion(!ClemenciaActual().noArden);
  PrecargaSonidoFisico(TipoSonido::CCAE);
  eventoAlInteractuar = EventoDe(definicion.GetCadena("EVENTO_AL_INTERACTUAR"));
  eventoRata = EventoDe(definicion.GetCadena("EVENTO_ACTIVA_RATA"));
  eventoManejable = EventoDe(definicion.GetCadena("EVENTO_LANZA_PARACAIDAS_LLEGADA_SUELO"));
  if (eventoManejable == EventoMision::Ninguno)
    eventoManejable = EventoDe(definicion.GetCadena("EVENTO_PARA_HACERME_MANEJABLE"));
  saltaVallas = definicion.GetBool("SALTA_VALLAS");
  saltaAcantilados = definicion.GetBool("SALTA_ACANTILADOS");
  inicio = {.amo = definicion.GetNombre32("DUENO"),
            .escondite = definicion.GetNombre32("ESCONDITEINICIAL"),
            .torturado = definicion.GetBool("EMPIEZA_TORTURADO"),
            .atado = definicion.GetBool("EMPIEZA_ATADO"),
            .noSeleccionado = definicion.GetBool("EMPIEZA_NO_SELECCIONADO"),
            .interactuable = definicion.GetBool("EMPIEZA_INTERACTUABLE"),
            .vestido = definicion.GetBool("VESTIDO_AL_INICIO")};
  return true;
}

bool ComporUsuario::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  bicho.personaje = &estado;
  bicho.mascaraInterfaz |= kRasgoMandoADistancia;
  HazReconocible();
  if (inicio.noSeleccionado)
    bicho.estado |= Bicho::kDesvalido;
  else
    HazManejable(true);
  if (inicio.interactuable) bicho.mascaraInterfaz |= kRasgoInteractuable;
  MarcaSegunRol();
  if (inicio.torturado || inicio.atado) {
    bicho.cautiverio |= (inicio.torturado ? Bicho::kTorturado : 0u) | (inicio.atado ? Bicho::kAtado : 0u);
    bicho.estado |= Bicho::kInofensivo | Bicho::kDesvalido;
    HazIrreconocible();
  }

  const DatosAliado& datos = GetFilaDatosAliado(GetRol());
  aire = {datos.aire.Actual(), datos.aire.Actual()};
  agarre = {datos.aguanteColgado, datos.aguanteColgado};
  calor = {datos.aguanteFrio, datos.aguanteFrio};

  animacion.AsignarDueno(bicho);
  movimiento.AsignarDueno(bicho);
  muerte.AsignarDueno(bicho, &movimiento);
  ejecutor = std::make_unique<EjecutorOrdenesMovimiento>(*this, movimiento, animacion);
  if (bicho.objetosLlevados) ObjetoAnadido(bicho.objetosLlevados->SumaCargas());
  bicho.OcultaNodoModelo("canelo");
  return std::ranges::all_of(acciones, [this](const auto& accion) { return accion->Vincular(*this); });
}

void ComporUsuario::MarcaSegunRol() {
  const Rol rol = GetRol();
  AvisaSiFalta(rol != Rol::Ninguno || acciones.empty(),
               "the squad, whose speeds and skills go by their names", "member", dueno->token);
  if (GetFilaMarchas(rol, estado.traje).alerta) dueno->estado |= Bicho::kCauteloso;
  if (rol == Rol::Espia) dueno->marcas |= kMarcaEspia;
  if (rol == Rol::Ratero) dueno->estado |= Bicho::kCanijo;
  if (rol == Rol::Robles) {
    HazIrreconocible();
    dueno->marcas |= kMarcaRobles;
  }
  if (rol == Rol::Canelo) {
    dueno->marcas |= kMarcaPerro;
    dueno->estado |= Bicho::kPasaBajoAlambradas;
    if (inicio.amo.Vacio()) HazManejable(false);
  }
}

void ComporUsuario::QuitarDueno() {
  if (!dueno) return;
  dueno->personaje = nullptr;
  dueno->estado &= ~Bicho::kInofensivo;
  HazManejable(false);
  HazIrreconocible();
  for (auto& accion : acciones) accion->Desvincular();
  movimiento.QuitarDueno();
  Comportamiento::QuitarDueno();
}

// Its master is looked for only now, so that the mission may name the two in any order.
void ComporUsuario::IniciarEnMundo() {
  for (const Nombre32& nombre : {inicio.amo, inicio.escondite})
    mundo->AvisaSiFaltaBicho(dueno->token, nombre);
  if (Bicho* nombrado = mundo->BuscaBichoPorToken(inicio.amo)) {
    PonAmo(nombrado);
    dueno->clasesRecogida |= kRecogidaPerro;
  } else if (EsElPerro()) {
    HazManejable(false);
  }
  for (auto& accion : acciones) accion->IniciarEnMundo();
  EligePrimeraArma();
  RefrescaEstado();
}

// The one that it fires when an order names none. It stays in its holster until then.
void ComporUsuario::EligePrimeraArma() {
  using enum TipoArmaPersonaje;
  for (const TipoArmaPersonaje arma : {Pistola, Metralleta, RifleCorto, Bazooka})
    if (armas.SeleccionaArma(arma)) return armas.QuitaArma();
}

void ComporUsuario::ObjetoAnadido(int32_t peso) {
  carga += peso;
  const float maximo = GetFilaDatosAliado(GetRol()).pesoMaximo;
  if (maximo != DatosAliado::kSinLimite && static_cast<float>(carga) >= maximo)
    dueno->estado |= Bicho::kSobrecargado;
  else
    dueno->estado &= ~Bicho::kSobrecargado;
}

Rol ComporUsuario::GetRol() const { return RosterAliados::IndiceDeBicho(*dueno); }
bool ComporUsuario::FueraDeJuego() const { return dueno->estado & Bicho::kFueraDeJuego; }
bool ComporUsuario::Cautivo() const { return dueno->cautiverio & (Bicho::kTorturado | Bicho::kAtado); }

void ComporUsuario::HazManejable(bool manejable) {
  constexpr uint32_t kBits = kRasgoSeleccionable | kRasgoRegistrable;
  dueno->mascaraInterfaz = manejable ? dueno->mascaraInterfaz | kBits : dueno->mascaraInterfaz & ~kBits;
}

void ComporUsuario::HazReconocible() {
  if (!EsElPerro()) dueno->marcas |= kMarcaIntruso;
}

void ComporUsuario::HazIrreconocible() { dueno->marcas &= ~kMarcaIntruso; }

void ComporUsuario::Curar(Bicho& paciente, bool fuerte) {
  constexpr PorDificultad<int32_t> kParte{1, 2, 4};
  const int32_t parte = fuerte ? kParte.Actual() : 2 * kParte.Actual();
  paciente.vida += std::min(paciente.vidaMaxima / parte, paciente.vidaMaxima - paciente.vida);
}

void ComporUsuario::CuraA(Bicho& paciente) {
  if (paciente.cautiverio & Bicho::kMalherido)
    paciente.vida = paciente.vidaMaxima;
  else
    Curar(paciente, true);
}

void ComporUsuario::SerializaAcciones(FlujoMemoria& flujo) {
  acciones.resize(flujo.Cuenta(acciones.size(), 4));
  for (auto& accion : acciones) {
    RegistroAccionesUsuario::Serializa(flujo, accion, *this);
    if (!accion) flujo.Falla("a character's action without a class");
  }
  if (flujo.Fallo()) {
    std::erase(acciones, nullptr);
    return;
  }
  IdAccion enCurso = actual ? actual->GetIdAccion() : IdAccion::Ninguna;
  flujo.Campo(enCurso);
  if (!flujo.Desde(8)) flujo.Relleno(sizeof(IdAccion));
  actual = BuscaAccion(enCurso);
  ::Serializa(flujo, pendiente);
}

void ComporUsuario::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  if (!dueno) return flujo.Falla("a player's character without its entity");
  if (!flujo.Guarda()) {
    dueno->personaje = &estado;
    animacion.AsignarDueno(*dueno);
    muerte.RecuperaDueno(*dueno, &movimiento);
    ejecutor = std::make_unique<EjecutorOrdenesMovimiento>(*this, movimiento, animacion);
  }
  estado.Serializa(flujo);
  muerte.Serializa(flujo);
  movimiento.Serializa(flujo, *dueno);
  animacion.Serializa(flujo);
  armas.Serializa(flujo);
  ejecutor->Serializa(flujo);
  ropa.Serializa(flujo);
  paracaidas.Serializa(flujo);
  SerializaAcciones(flujo);

  SerializaIndice(flujo, modo, Modo::EnScript, "a mode of control");
  flujo.Nombre(inicio.escondite);
  flujo.Campo(inicio.vestido);
  flujo.Campos(eventoManejable, eventoRata, eventoAlInteractuar, saltaVallas, saltaAcantilados, rataActiva);
  for (Ref<Bicho>* otro : {&amo, &distraido, &interrogado, &libertador}) SerializaRef(flujo, *otro);
  for (Reserva* reserva : {&aire, &agarre, &calor}) flujo.Campos(reserva->valor, reserva->maximo);
  flujo.Campos(ticksHastaDano, ticksQuieto, ticksDeEsfuerzo, carga);
  flujo.Campos(herido, golpeado, inquieto, cambiandoPostura, ocioso);
}

ComporUsuario* UsuarioDe(const Bicho& bicho) {
  return dynamic_cast<ComporUsuario*>(bicho.GetComportamiento());
}
