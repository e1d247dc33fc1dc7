// How a patrol soldier starts each order, and sees it through.
#include <utility>

#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Patrullas/ComporPatrullero.h"
#include "Gente/Patrullas/EntePatrulla.h"
#include "Gente/Soldados/Estimulo.h"
#include "Gente/Soldados/Marchas.h"
#include "Gente/Soldados/Tropa.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

// An order that is repeated while he is at it changes nothing. Nor does news of the creature that he is
// after: he only takes note of where it is now.
void ComporPatrullero::RecibeOrden(const OrdenPatrulla& nueva) {
  conBlanco = conBlanco || nueva.EsDeVigilancia();
  const bool sigue =
      !OrdenAcabada() &&
      (nueva == orden ||
       (nueva.EsDeVigilancia() && nueva.tipo == orden.tipo && nueva.vigilado == orden.vigilado &&
        nueva.vigilado.IndiceEscenario() == orden.vigilado.IndiceEscenario()));
  orden = nueva;
  if (!sigue) EjecutaOrden();
}

void ComporPatrullero::EjecutaOrden() {
  using enum Estado;
  using Tipo = TipoOrden;
  terminada = fallida = false;
  if (herido || esquivando || FueraDeJuego()) return;
  if (::EnLaEscala(*dueno)) return Entra(Estado::EnLaEscala);
  switch (orden.tipo) {
    case Tipo::Ninguna:
    case Tipo::Escanea:
    case Tipo::DejaDeEscanear: terminada = true; break;
    case Tipo::HazteInvisible:
    case Tipo::HazteVisible:
      Entra(Cumpliendo);
      dueno->marcas = orden.tipo == Tipo::HazteVisible ? dueno->marcas | kMarcaPatrullero : 0;
      break;
    case Tipo::Atiende: return Entra(Parado);
    case Tipo::VeAPunto:
      Entra(Yendo);
      movimiento.IrAPos(orden.lugar, MarchaDeOrden(true));
      break;
    case Tipo::VeABicho: return VeAlVigilado(YendoABicho, MarchaDeOrden(false));
    case Tipo::UsaTransfer: return UsaTransfer();
    case Tipo::Marcha: return MarchaAlPaso();
    case Tipo::VeYGira:
      Entra(Yendo);
      movimiento.IrAPosYGirar(lugares::DondePisa(*dueno, orden.lugar), orden.angulo, MarchaDeOrden(false));
      break;
    case Tipo::Enfunda:
      Entra(ConElArma);
      disparador.TiempoApuntadoLargo();
      disparador.EnfundarSiDesenfundado();
      break;
    case Tipo::Extranate: Entra(Extranado); return PonIcono(IconoExpresion::Interrogacion);
    case Tipo::Gira:
      EntraQuieto(Yendo);
      movimiento.Girar(orden.angulo, true);
      break;
    case Tipo::EncaraPunto: Entra(Yendo); return GiraHacia(orden.lugar);
    case Tipo::MiraMuerto: return Gesticula(MirandoMuerto, ANIM_MIRAR_MUERTO);
    case Tipo::DisparaAPunto:
      EntraQuieto(ConElArma);
      disparador.SeleccionarArmaDisponible();
      GiraHacia(orden.lugar);
      break;
    case Tipo::CambiaPostura:
      Entra(Yendo);
      movimiento.CambiarPostura(orden.postura);
      break;
    case Tipo::Alto:
      Entra(Parado);
      movimiento.Parar();
      terminada = true;
      break;
    case Tipo::Desaparece: return Desaparece();
    case Tipo::Reaparece: return Reaparece();
    case Tipo::Encanona:
    case Tipo::Abate: return Vigila(Encarando);
    case Tipo::Desenfunda:
      Vigila(Parado);
      disparador.DesenfundarSiHaceFalta();
      break;
    case Tipo::DaElAlto: return Vigila(Preparandose);
    case Tipo::Apresa:
      vigilador.Reposo();
      disparador.EnfundarYa();
      return VeAlVigilado(Apresando, MarchaSoldado(OrdenPatrulla::kAndando, false));
    case Tipo::Espera: return Entra(Esperando);
    case Tipo::Busca: Gesticula(Buscando, ANIM_BUSCAR); return PonIcono(IconoExpresion::Interrogacion);
    case Tipo::Patea: Gesticula(Pateando, ANIM_PATADA); return PonIcono(IconoExpresion::Admiracion);
    case Tipo::Charla:
      Gesticula(Charlando, ANIM_ECHAR_CHARLA);
      if (Bicho* otro = GetBichoVigilado()) otro->Mensaje(CodigoMensaje::RETENIDO, *dueno);
      break;
    case Tipo::Coge: Gesticula(Cogiendo, ANIM_COGER); return PonIcono(IconoExpresion::Sorpresa);
    case Tipo::Observa:
      Entra(Observando);
      GiraHacia(orden.vigilado.GetPosicion());
      if (VigiladoValido() && EnMiEscenario(*dueno, orden.vigilado.GetPosicion()))
        vigilador.MirarABicho(orden.vigilado, CONO_LARGO);
      break;
    case Tipo::Posa:
      EntraQuieto(Posando);
      movimiento.IrAPos(lugares::DondePisa(*dueno, orden.pose.lugar), kAlPaso);
      break;
    case Tipo::Descansa: Entra(Cumpliendo); return dueno->ActivaCacheAnimacion();
    case Tipo::DaLaAlarma:
      DarAlarma();
      terminada = true;
      break;
    case Tipo::ALaCarcel:
    case Tipo::AlCombate: break;
  }
}

void ComporPatrullero::ActualizaOrden() {
  using enum Estado;
  switch (estado) {
    case Yendo: return SigueMovimiento();
    case YendoABicho:
      SigueMovimiento();
      if (Bicho* otro = GetBichoVigilado(); terminada && otro && (otro->marcas & kMarcaAmordazado) &&
                                            !(otro->estado & Bicho::kSiendoLiberado)) {
        otro->estado |= Bicho::kSiendoLiberado;
        Anima(ANIM_LIBERAR);
      }
      break;
    case EnTransfer:
      if (movimiento.GetEstado() != EstadoMovimiento::Completado || transfers.empty())
        return SigueMovimiento();
      if (transfers.front()) movimiento.UsarTransfer(*transfers.front(), MarchaDeOrden(true));
      transfers.erase(transfers.begin());
      break;
    case Extranado:  // a sweep has no end to wait for
      terminada = vigilador.EstaOcioso() || vigilador.GetEstado() == EstadoMirada::Oscilando;
      break;
    case Observando: terminada = !EsObjetivo(orden.vigilado); break;
    case Pateando:
    case Cogiendo:
      if (TocaEfecto()) {
        if (estado == Pateando)
          Patea();
        else
          Coge();
      }
      [[fallthrough]];
    case Buscando:
    case Gritando: terminada = !animacion.EnMarcha(); break;
    case Charlando:
      terminada = !animacion.EnMarcha();
      if (terminada && GetBichoVigilado()) GetBichoVigilado()->Mensaje(CodigoMensaje::A_TU_SITIO);
      break;
    case Esperando:
      terminada = orden.espera == 0;
      if (orden.espera > 0) --orden.espera;
      break;
    case Cumpliendo: terminada = true; break;
    case Estado::EnLaEscala:
      if (!::EnLaEscala(*dueno)) EjecutaOrden();
      break;
    case Preparandose:
      if (orden.espera > 0)
        --orden.espera;
      else
        Vigila(Encarando);
      break;
    case Encarando:
    case Apuntando:
    case Girandose:
    case Persiguiendo:
    case Rastreando:
    case Disparando: return SigueVigilando();
    case Apresando: return SigueApresando();
    case ConElArma:
      if (!ArmaOcupada(disparador)) terminada = orden.tipo != TipoOrden::DisparaAPunto || HaDisparado();
      break;
    case MirandoMuerto:
      if (!animacion.EnMarcha()) AcabaDeMirarMuerto();
      break;
    case Posando: return SiguePosando();
    default: break;
  }
}

void ComporPatrullero::OrdenaMirada(MiradaPatrulla mirada) {
  using enum MiradaPatrulla;
  if (categoriasOculto) return vigilador.Reposo();
  switch (mirada) {
    case Libre: break;
    case Barre:
    case BarreEnGuion: return vigilador.Barrer();
    case AlVigilado:
      if (estado != Estado::YendoABicho) movimiento.Parar();
      return vigilador.MirarABichoRef(orden.vigilado, CONO_LARGO);
    case ALaOrden: return vigilador.GirarVistaHacia(orden.lugar, CONO_NORMAL);
    case AlEstimulo:
      if (patrulla) vigilador.GirarVistaHacia(patrulla->GetPosEstimulo(), CONO_NORMAL);
      break;
    case Reposa: return vigilador.Reposo();
    case Enciende: return vigilador.ActivarConoVista();
    case Apaga: return vigilador.Parar();
    case DosBarridos: return vigilador.BarrerVeces(2);
    case Escanea: return vigilador.Escanear();
    case DeCerca: return vigilador.MirarABichoRef(orden.vigilado, CONO_CORTO);
  }
}

// --- From one state to the next ---

// A comrade is being untied during the wait that follows the walk to him.
void ComporPatrullero::TerminaEstado(Estado siguiente) {
  dueno->QuitaCacheAnimacion();
  if (estado != Estado::YendoABicho || siguiente != Estado::Esperando) ParaAnimacion();
  dueno->marcas &= ~kMarcaApuntando;
  for (const Atencion cual : {Atencion::Dispara, Atencion::DaElAlto, Atencion::Persigue})
    Atiende(cual, nullptr);
  if (std::exchange(cedeAlSalir, false)) AvisaMotor(true);
  transfers.clear();
}

void ComporPatrullero::Entra(Estado nuevo) {
  TerminaEstado(nuevo);
  estado = nuevo;
  paso = Paso::Empezando;
}

void ComporPatrullero::EntraQuieto(Estado nuevo) {
  Entra(nuevo);
  movimiento.Parar();
  AvisaMotor(false);
  cedeAlSalir = true;
}

void ComporPatrullero::Gesticula(Estado nuevo, IdAnimacion id) {
  EntraQuieto(nuevo);
  Anima(id);
}

// A gesture that he lacks, or that has no mark, takes effect as it ends.
bool ComporPatrullero::TocaEfecto() const {
  return animacion.TieneEvento() ? animacion.EsFrameEvento() : !animacion.EnMarcha();
}

// --- Walking ---

// The leader keeps far enough from the walls for the column behind him.
Marcha ComporPatrullero::MarchaDeOrden(bool deCorrido) {
  movimiento.SetHolguraCamino(patrulla && patrulla->GetLider() == dueno ? patrulla->SemiAnchoFormacion() : 0);
  Marcha marcha = MarchaSoldado(orden.Velocidad(), orden.corre, orden.postura);
  marcha.camino.opcionMotor = deCorrido;
  return marcha;
}

void ComporPatrullero::SigueMovimiento() {
  terminada = movimiento.GetEstado() == EstadoMovimiento::Completado;
  fallida = movimiento.GetEstado() == EstadoMovimiento::Fallido;
}

void ComporPatrullero::MarchaAlPaso() {
  Entra(Estado::Yendo);
  Marcha marcha = MarchaDeOrden(true);
  PeticionCamino& camino = marcha.camino;
  if (patrulla && patrulla->GetLider() != dueno)
    camino.velocidad =
        patrulla->SeparacionFilas(movimiento.LongitudCamino(orden.lugar, camino.movilidad, camino.flags));
  camino.velocidad = orden.PasoAcotado(camino.velocidad);
  terminada = camino.velocidad == 0;
  if (!terminada) movimiento.IrAPos(lugares::DondePisa(*dueno, orden.lugar), marcha);
}

void ComporPatrullero::VeAlVigilado(Estado nuevo, const Marcha& marcha) {
  Bicho* otro = GetBichoVigilado();
  Entra(otro ? nuevo : Estado::Parado);
  fallida = !otro;
  Atiende(Atencion::Persigue, otro);
  if (otro) movimiento.IrAPuntoManejo(*otro, ModoAproximacion::General, marcha);
}

void ComporPatrullero::UsaTransfer() {
  if (!orden.objeto) {
    terminada = true;
  } else if (estado == Estado::EnTransfer && movimiento.EnMarcha()) {
    transfers.push_back(orden.objeto);
  } else {
    Entra(Estado::EnTransfer);
    movimiento.UsarTransfer(*orden.objeto, MarchaDeOrden(true));
  }
}

void ComporPatrullero::GiraHacia(const PosicionMundo& lugar) {
  movimiento.Parar();
  if (EnMiEscenario(*dueno, lugar))
    movimiento.GirarHaciaPos(lugar.punto);
  else
    movimiento.GirarRelativo(0);
}

// --- On the spot ---

// He is still ticked, and does what a script has him do unseen.
void ComporPatrullero::Desaparece() {
  Entra(Estado::Parado);
  terminada = true;
  if (categoriasOculto) return;
  categoriasOculto = static_cast<uint16_t>(dueno->categorias & ~EJEC);
  EscondeSoldado(*dueno, *categoriasOculto);
}

void ComporPatrullero::Reaparece() {
  Entra(Estado::Cumpliendo);
  if (const auto categorias = std::exchange(categoriasOculto, {})) MuestraSoldado(*dueno, *categorias);
}

void ComporPatrullero::Patea() const {
  if (orden.objeto && !(orden.objeto->estado & Bicho::kFueraDeJuego))
    EnviaImpacto(*orden.objeto, {Impacto(TipoImpacto::Mortal)});
}

void ComporPatrullero::Coge() {
  Bicho* objeto = std::exchange(orden.objeto, nullptr);
  if (!objeto || !PuedeRecogerObjeto(*objeto)) return;
  if (objeto->tipo != TipoBicho::CAJA_GRANADAS) {
    dueno->RecogeObjeto(*objeto);
    return;
  }
  objeto->TransfiereObjetosA(*dueno);
  if (objeto->NumObjetosLlevados() > 0) return;
  objeto->SetVisible(false);
  mundo->DesregistraBicho(*objeto, SELE);
}

void ComporPatrullero::AcabaDeMirarMuerto() {
  constexpr float kJunto = 40, kRadioAlarma = 400;
  constexpr uint32_t kTicksHastaRetirarlo = 50;
  ParaAnimacion();
  for (Bicho* otro : mundo->Bichos())
    if (EsSoldado(otro->tipo) && (otro->estado & Bicho::kFueraDeJuego) &&
        MasCercaQue(*dueno, otro->GetLugar(), kJunto))
      otro->Mensaje(CodigoMensaje::CADAVER_DESCUBIERTO, kTicksHastaRetirarlo);

  ZonasAlarma& zonas = mundo->Percepcion().zonasAlarma;
  terminada = mundo->EnCombate() || zonas.Contiene(dueno->GetPosicion(), dueno->GetEscenario());
  if (terminada) return;
  Gesticula(Estado::Gritando, ANIM_GRITAR_ALARMA);
  DarAlarma();
  zonas.Anade(dueno->GetPosicion(), dueno->GetEscenario(), kRadioAlarma);
}

void ComporPatrullero::SiguePosando() {
  if (paso == Paso::Tendido) {
    if (animacion.EnMarcha()) return;
    const float suerte = azar.Entre(0, 1);
    Anima(suerte < orden.pose.porcentajeAnim2 ? orden.pose.animacion2 : orden.pose.animacion1);
  } else if (movimiento.EnMarcha()) {
    return;
  } else if (paso == Paso::Empezando) {
    paso = Paso::Cayendo;
    movimiento.Girar(orden.pose.angulo);
  } else {
    paso = Paso::Tendido;
    dueno->ActivaCacheAnimacion();
    Anima(orden.pose.animacion1);
  }
}

void ComporPatrullero::DarAlarma() const {
  if (mundo->Reglas().darAlarmaAlVerAliado) DaAlarmaSoldado(*dueno, tipo.japones);
}

// --- After a creature ---

void ComporPatrullero::Vigila(Estado nuevo) {
  if (nuevo == Estado::Preparandose) {  // he still makes way for others
    Entra(nuevo);
    movimiento.Parar();
  } else {
    EntraQuieto(nuevo);
  }
  Atiende(Atencion::Persigue, GetBichoVigilado());
  Atiende(Abate() ? Atencion::Dispara : Atencion::DaElAlto, GetBichoVigilado());
  vigilador.MirarABichoRef(orden.vigilado, CONO_LARGO);
}

void ComporPatrullero::Apunta() {
  Vigila(Estado::Apuntando);
  dueno->marcas |= kMarcaApuntando;
  disparador.SeleccionarArmaDisponible();
  disparador.DesenfundarSiHaceFalta();
}

// He turns to the place, draws, fires, and puts the weapon away.
bool ComporPatrullero::HaDisparado() {
  if (movimiento.EnMarcha()) return false;
  switch (paso) {
    case Paso::Empezando:
      disparador.DesenfundarSiHaceFalta();
      paso = Paso::Desenfundando;
      return false;
    case Paso::Desenfundando:
      disparador.DispararAPos(orden.lugar);
      paso = Paso::Disparando;
      return false;
    case Paso::Disparando:
      disparador.EnfundarSiDesenfundado();
      paso = Paso::Enfundando;
      return false;
    default: return true;
  }
}

void ComporPatrullero::Dispara() {
  Vigila(Estado::Disparando);
  dueno->marcas |= kMarcaApuntando;
  DarAlarma();
  disparador.DispararABicho(orden.vigilado);
}

void ComporPatrullero::GiraTrasEl() {
  EntraQuieto(Estado::Girandose);
  Atiende(Atencion::Persigue, GetBichoVigilado());
  GiraHacia(seguimiento.GetPosAdelantada());
}

// Where he finds no way, he joins the comrade who is best placed.
void ComporPatrullero::Persigue() {
  constexpr Marcha kTrasEl = MarchaSoldado(OrdenPatrulla::kCorriendo, true);
  Entra(Estado::Persiguiendo);
  Atiende(Atencion::Persigue, GetBichoVigilado());
  disparador.EnfundarYa();
  movimiento.SetHolguraCamino(0);
  PosicionMundo lugar =
      orden.vigilado.GetContenedor() ? orden.vigilado.GetPosicion() : seguimiento.GetPosAdelantada();
  if (!lugar.sector) lugar = orden.vigilado.GetPosicionDueno();
  if (lugar.sector && movimiento.IrAPos(lugar, kTrasEl)) return;
  const ComporPatrullero* mejor = patrulla ? patrulla->MejorSoldadoPara(orden.vigilado) : nullptr;
  movimiento.IrAPos((mejor ? mejor : this)->dueno->GetLugar(), kTrasEl);
}

void ComporPatrullero::SigueVigilando() {
  using enum Estado;
  if (estado == Disparando) {
    if (ArmaOcupada(disparador)) return;
    disparador.AcortaTiempoApuntado();
    return Apunta();
  }
  terminada = !VigiladoValido();
  if (terminada) return;

  const bool loVe = EsObjetivo(orden.vigilado);
  if (estado == Encarando && loVe) {
    PonIcono(IconoExpresion::Admiracion);
    Apunta();
  } else if (estado == Apuntando && loVe) {
    if (Abate() && !ArmaOcupada(disparador) && disparador.TieneMunicion()) Dispara();
  } else if (loVe) {
    Vigila(Encarando);
  } else if (estado == Encarando || estado == Apuntando) {
    if (vigilador.EstaOcioso() || (estado == Apuntando && !Abate())) GiraTrasEl();
  } else if (estado == Rastreando) {
    terminada = vigilador.EstaOcioso();
  } else if (movimiento.EnMarcha()) {
    return;
  } else if (estado == Girandose) {
    Persigue();
  } else {
    if (movimiento.GetEstado() == EstadoMovimiento::Fallido)
      mundo->Reglas().PreguntaModoMision(orden.vigilado.GetPosicion());
    Entra(Rastreando);
    Atiende(Atencion::Persigue, GetBichoVigilado());
    PonIcono(IconoExpresion::Interrogacion);
    vigilador.BarrerVeces(2);
  }
}

void ComporPatrullero::SigueApresando() {
  constexpr float kAlAlcance2 = 1500;
  terminada = !VigiladoValido();
  if (terminada) return;
  Bicho& otro = *GetBichoVigilado();
  if (otro.GetEscenario() != dueno->GetEscenario() || !dueno->GetSector() ||
      LongitudCuadrada(otro.GetPosicion() - dueno->GetPosicion()) >= kAlAlcance2 ||
      !Escenario::PasoRectoPorMovilidad(dueno->GetPosicion(), otro.GetPosicion(), dueno->GetSector(),
                                        Movilidad::Aleman))
    return SigueMovimiento();
  movimiento.Parar();
  terminada = true;
  if (patrulla) patrulla->AcogeMiembro(otro);
}
