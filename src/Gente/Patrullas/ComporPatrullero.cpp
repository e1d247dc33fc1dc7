// A patrol soldier: his definition, his tick, and his record in a saved game.
#include "Gente/Patrullas/ComporPatrullero.h"

#include <algorithm>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Patrullas/EntePatrulla.h"
#include "Gente/Soldados/Tropa.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Referencias.h"

ComporPatrullero::ComporPatrullero() = default;
ComporPatrullero::~ComporPatrullero() = default;

ComporPatrullero* ComporPatrullero::De(const Bicho* bicho) {
  return bicho && bicho->tipo == TipoBicho::PATRULLERO
             ? dynamic_cast<ComporPatrullero*>(bicho->GetComportamiento())
             : nullptr;
}

bool ComporPatrullero::LeerDefinicion(const ElementoNotacion& definicion) {
  Comportamiento::LeerDefinicion(definicion);
  vigilador.LeerDefinicion(definicion.GetHijo("VIGILADOR"));
  muerte.LeerDefinicion(true);
  azar.SiembraConNombre("MANABLOW");
  return true;
}

bool ComporPatrullero::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  bicho.tipo = TipoBicho::PATRULLERO;
  muerte.AsignarDueno(bicho, &movimiento);
  movimiento.AsignarDueno(bicho);
  animacion.AsignarDueno(bicho);
  vigilador.AsignarDueno(bicho);
  vigilador.SetGestorMovimiento(&movimiento);
  disparador.AsignarDueno(bicho);
  return true;
}

void ComporPatrullero::QuitarDueno() {
  if (!dueno) return;
  for (const Atencion cual : {Atencion::Dispara, Atencion::DaElAlto, Atencion::Persigue})
    Atiende(cual, nullptr);
  vigilador.QuitarDueno();
  movimiento.QuitarDueno();
  Comportamiento::QuitarDueno();
}

void ComporPatrullero::EquipaMiembro(EntePatrulla& suya) {
  patrulla = &suya;
  modelo = suya.AnimacionDeMiembro(*dueno);
  tipo = BuscaTipoSoldado(modelo).value_or(DatosTipoSoldado{});
  dueno->idAyuda = IdTextoDe(suya.GetLider() == dueno ? "JEPA" : "PATU");
  muerte.japones = tipo.japones;
  dueno->grado = static_cast<int32_t>(tipo.graduacion);
  if (dueno->vista) dueno->vista->veCamuflados = tipo.ss;
  if (!tipo.japones) PrecargaSonidoFisico(TipoSonido::ALAR);
}

void ComporPatrullero::IniciarEnMundo() {
  constexpr uint64_t kMarcasQueBusca =
      kMarcaIntruso | kMarcaCuerpo | kMarcaDetenido | kMarcaPaso | kMarcaPisada | kMarcasDisfraz |
      kMarcaLlevaIntruso | kMarcaPorRegistrar | kMarcaCombatienteAliado | kMarcaNino | kMarcaInterlocutor |
      kMarcaAtontado | kMarcaTabaco | kMarcaAmordazado | kMarcaMorsa | kMarcaMorsaAtacando | kMarcaDesnudo |
      kMarcaBotella | kMarcaFuego | kMarcaFoso | kMarcaCivilConInventario;
  EquipaSoldado(*dueno, disparador, modelo);
  disparador.TiempoApuntadoLargo();
  dueno->marcas |= kMarcaPatrullero;
  dueno->SetOidoActivo(true);
  vigilador.ActivarConoVista();
  if (dueno->vista) dueno->vista->categorias |= kMarcasQueBusca;
}

std::optional<std::string> ComporPatrullero::NombreArmaVisible() const {
  return std::string(disparador.NombreArmaVisible());
}

// --- The tick ---

void ComporPatrullero::Actualizar() {
  muerte.Actualizar();
  disparador.Actualizar();
  animacion.Actualizar();
  if (!esquivando) vigilador.Actualizar();
  if (ticksIcono > 0 && (--ticksIcono == 0 || FueraDeJuego())) PonIcono(IconoExpresion::Ninguno);
  movimiento.Actualizar();
  if (orden.EsDeVigilancia()) seguimiento.Actualiza({GetBichoVigilado(), orden.vigilado.GetPosicion()});
  if (!FueraDeColumna()) Informa();

  if (herido ? muerte.LeerMarca() == GestorMuerte::Marca::Herido
             : esquivando && !FueraDeJuego() && movimiento.EnMarcha())
    return;
  if (estado == Estado::Muerto) return SeDesvanece();
  if (FueraDeJuego()) return Muere();
  if (herido || esquivando) {
    herido = false;
    if (std::exchange(esquivando, false) && FueraDeColumna())
      return estado == Estado::Huyendo ? Huye() : Vuelve();
    if (FueraDeColumna()) return;
    AvisaMotor(true);
    return EjecutaOrden();
  }

  switch (estado) {
    case Estado::Huyendo: return SigueHuyendo();
    case Estado::Volviendo: return SigueVolviendo();
    case Estado::Atado:
    case Estado::Atontado:
    case Estado::Tropezando: return SigueEnElSuelo();
    default:
      if (!terminada) ActualizaOrden();
  }
}

void ComporPatrullero::Informa() {
  conBlanco = false;
  if (!patrulla || FueraDeJuego()) return;
  dueno->mascaraInterfaz = patrulla->GetCodigoEstado();
  dueno->estado &= ~Bicho::kEnScript;
  patrulla->InformaPercepciones(dueno->vista.get(), dueno->oido.get());
}

// --- Questions ---

bool ComporPatrullero::FueraDeJuego() const { return dueno->estado & Bicho::kFueraDeJuego; }

bool ComporPatrullero::VigiladoValido() const {
  const Bicho* otro = GetBichoVigilado();
  return orden.EsDeVigilancia() && otro && !(otro->estado & Bicho::kFueraDeJuego) &&
         !(otro->marcas & (kMarcaDetenido | kMarcaPorRegistrar));
}

Bicho* ComporPatrullero::GetTransferPendiente() const {
  return orden.tipo == TipoOrden::UsaTransfer && !OrdenAcabada() ? orden.objeto.Get() : nullptr;
}

bool ComporPatrullero::EstaAtentoA(const ReferenciaPosicionBicho& quien) const {
  return EsObjetivo(quien) || (quien.GetBicho() && quien.GetBicho() == GetBichoVigilado() &&
                               vigilador.GetEstado() == EstadoMirada::SiguiendoBicho);
}

bool ComporPatrullero::ReconoceDisfraz(const Bicho& otro) const {
  return dueno->vista && std::ranges::any_of(dueno->vista->BichosVistos(), [&](const Avistamiento& visto) {
           return visto.bicho == &otro &&
                  (tipo.ss || (tipo.graduacion == Graduacion::Oficial && visto.cerca));
         });
}

bool ComporPatrullero::PuedeRecogerObjeto(const Bicho& objeto) const {
  return !(objeto.estado & Bicho::kFueraDeJuego) && !objeto.porEliminar && !objeto.GetPortador() &&
         dueno->CabeObjeto(objeto);
}

// --- What shows ---

void ComporPatrullero::Anima(IdAnimacion id) {
  animando = true;
  animacion.Lanzar(id);
}

void ComporPatrullero::ParaAnimacion() {
  if (std::exchange(animando, false) && !FueraDeJuego()) animacion.Parar();
}

void ComporPatrullero::PonIcono(IconoExpresion icono) {
  constexpr int32_t kTicksGesto = 10, kTicksAtontado = 20000;
  ticksIcono = icono == IconoExpresion::Ninguno    ? 0
               : icono == IconoExpresion::Atontado ? kTicksAtontado
                                                   : kTicksGesto;
  if (dueno->animador) dueno->animador->PonIconoExpresion(icono);
}

void ComporPatrullero::AvisaMotor(bool cedeElPaso) const {
  if (dueno->motor) dueno->motor->PonAviso(cedeElPaso);
}

void ComporPatrullero::Atiende(Atencion cual, Bicho* otro) { CambiaAtencion(atendidos, cual, otro); }

void ComporPatrullero::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  if (!dueno) return flujo.Falla("a patrol soldier without his entity");
  flujo.Etiqueta("CPAT");
  Ente* ente = patrulla;
  SerializaRef(flujo, ente);
  flujo.Cadena(modelo);
  if (!flujo.Guarda()) {
    patrulla = dynamic_cast<EntePatrulla*>(ente);
    tipo = BuscaTipoSoldado(modelo).value_or(DatosTipoSoldado{});
    muerte.RecuperaDueno(*dueno, &movimiento);
    animacion.AsignarDueno(*dueno);
  }
  disparador.Serializa(flujo, *dueno);
  muerte.Serializa(flujo);
  movimiento.Serializa(flujo, *dueno);
  animacion.Serializa(flujo);
  vigilador.Serializa(flujo, *dueno);
  vigilador.SetGestorMovimiento(&movimiento);
  seguimiento.Serializa(flujo);
  azar.Serializa(flujo);

  orden.Serializa(flujo);
  SerializaIndice(flujo, estado, Estado::Tropezando, "a patrol soldier's state");
  SerializaIndice(flujo, paso, Paso::Oteando, "a patrol soldier's step");
  flujo.Campos(cuenta, terminada, fallida, conBlanco, herido, esquivando, animando, cedeAlSalir);
  flujo.Campos(empujado, reanimado, ticksIcono, ticksDesvanecido, categoriasOculto);
  for (Ref<Bicho>& otro : atendidos) SerializaRef(flujo, otro);
  for (Ref<Bicho>* otro : {&agarrador, &animalAtacante}) SerializaRef(flujo, *otro);
  SerializaRefs(flujo, transfers);
  atacante.Serializa(flujo);
  robo.Serializa(flujo);
}
