#include "Cosas/Decorado/ComporGancho.h"

#include <algorithm>
#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/VolumenEscala.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/LugaresBorde.h"
#include "Mundo/Suelo/Sector.h"

bool ComporGancho::Lee(const ElementoNotacion&) { return datos.gancho = datos.portatil = true; }
void ComporGancho::Vincula() { dueno->clasesRecogida |= kRecogidaObjeto; }

void ComporGancho::Desvincula() {
  dueno->clasesRecogida &= ~kRecogidaObjeto;
  MarcaBorde(false);
}

void ComporGancho::SerializaCampos(FlujoMemoria& flujo) {
  datos.Serializa(flujo);
  SerializaIndice(flujo, estado, Estado::Bajando, "a state of a hook");
  SerializaRef(flujo, usuario);
  flujo.Campos(numFrames, cuentaFrames);
}

void ComporGancho::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  Bicho* quien = parametro.Como<Bicho>();
  const bool quieto = estado == Estado::Quieto, enrollado = quieto && !datos.desplegada;
  switch (codigo) {
    case SACADO_DE_CONTENEDOR: return MuestraEnrollado();
    case GANCHO_A_BORDE:
      if (const auto* sitio = parametro.Como<PuntoEnBorde>();
          enrollado && sitio && sitio->borde && sitio->borde->gemelo &&
          sitio->borde->gemelo->PuedeColgarGanchoSinAltura(EnPlanta(sitio->punto), true))
        datos.ApoyaEnBorde(*sitio->borde, sitio->punto);
      break;
    case GANCHO_A_VENTANA:
      if (enrollado && quien) PonEnVentana(*quien);
      break;
    case LANZA_GANCHO:
    case DESCUELGA_CUERDA:
      if (enrollado && quien && datos.abajo.sector)
        Empieza(codigo == LANZA_GANCHO ? Estado::Subiendo : Estado::Bajando, *quien);
      break;
    case RECOGE_CUERDA:
      if (quieto && quien && datos.desplegada && !datos.EnUso()) Empieza(Estado::Recogiendo, *quien);
      break;
    case METIDO_EN_CONTENEDOR:
    case GANCHO_COGIDO:
      if (!enrollado) Enrolla();
      break;
    default: break;
  }
}

// Either face will do: it hangs before the outer one, and leads in by the inner.
void ComporGancho::PonEnVentana(Bicho& ventana) {
  Transfer* fuera = ventana.Datos<Transfer>();
  if (fuera && !fuera->gancho.salida.sector) fuera = fuera->Hermano();
  if (fuera && fuera->hermano)
    datos.CuelgaDeVentana(*fuera->hermano, fuera->gancho.pie, fuera->gancho.angulo, fuera->gancho.salida);
}

void ComporGancho::Empieza(Estado cual, Bicho& quien) {
  constexpr float kSobreLaCima = 25;
  estado = cual;
  usuario = &quien;
  if (cual == Estado::Recogiendo) {
    Descuelga();
    dueno->PideAnimLibre(
        ANIM_DESCOLGANDOSE,
        static_cast<float>(std::max(dueno->NumFramesAnim(ANIM_DESCOLGANDOSE) - numFrames, 0)), 1);
  } else {
    const int32_t todos = dueno->TieneAnimacion(ANIM_COLGANDOSE) ? dueno->NumFramesAnim(ANIM_COLGANDOSE) : 0;
    const float parte = std::clamp(datos.altura / kLargo, 0.f, 1.f);
    numFrames =
        std::max(std::min(1 + static_cast<int32_t>(static_cast<float>(todos - 2) * parte), todos - 1), 0);
    datos.inicioAnim = cual == Estado::Subiendo ? dueno->GetPosicion() : Cima();
    dueno->SetAlturaRecorte(datos.altura + (cual == Estado::Bajando ? kSobreLaCima : 0));
    dueno->FijaPuntoInicioAnim(datos.inicioAnim);
    dueno->PideAnimLibre(ANIM_COLGANDOSE);
  }
  cuentaFrames = numFrames > 0 ? numFrames + 2 : 0;
  mundo->RegistraBicho(*dueno, EJEC);
}

void ComporGancho::Actualizar() {
  constexpr float kSubida = 17;
  if (estado == Estado::Quieto) return;
  if (--cuentaFrames <= 0) return estado == Estado::Recogiendo ? Enrolla() : QuedaColgado();
  if (estado != Estado::Subiendo) return;
  datos.inicioAnim.z = std::min(datos.inicioAnim.z + kSubida, Cima().z);
  dueno->FijaPuntoInicioAnim(datos.inicioAnim);
}

void ComporGancho::QuedaColgado() {
  datos.inicioAnim = Cima();
  dueno->FijaPuntoInicioAnim(datos.inicioAnim);
  dueno->PideAnimLibre(ANIM_COLGADO, static_cast<float>(numFrames), 0);
  datos.llegaAlSuelo = datos.altura <= kLargo;
  datos.alturaExtremo = datos.abajo.punto.z + std::max(datos.altura - kLargo, 0.f);
  datos.desplegada = datos.usable = true;
  dueno->clasesUso |= kUsoGancho;
  MarcaBorde(true);
  DespideUsuario();
}

void ComporGancho::Descuelga() {
  MarcaBorde(false);
  datos.usable = false;
  dueno->clasesUso &= ~kUsoGancho;
}

void ComporGancho::MarcaBorde(bool usable) {
  if (Transfer* dentro = datos.colgadaDeVentana ? GetTransferDeBicho(datos.ventana) : nullptr) {
    for (Transfer* cara : {dentro, dentro->Hermano()})
      if (cara) cara->gancho.colgado = usable ? dueno : nullptr;
  } else if (datos.desplegada) {
    for (BordeSector* borde : {datos.bordeArriba, datos.bordeAbajo})
      if (borde) {
        if (usable)
          borde->PonGancho();
        else
          borde->QuitaGancho();
      }
  }
}

void ComporGancho::Enrolla() {
  constexpr float kAlturaRollo = 20;
  Descuelga();
  dueno->LiberaPuntoInicioAnim();
  dueno->SetAlturaRecorte(kAlturaRollo);
  datos.desplegada = datos.colgadaDeVentana = datos.sobreValla = false;
  datos.abajo = {};
  if (datos.posicionGuardada.sector && !dueno->GetPortador())
    dueno->PonPosicion(datos.posicionGuardada, datos.anguloGuardado);
  MuestraEnrollado();
  DespideUsuario();
}

// Last of all, for he may want something of it at once.
void ComporGancho::DespideUsuario() {
  estado = Estado::Quieto;
  mundo->DesregistraBicho(*dueno, EJEC);
  ColocaZona();
  Bicho* quien = usuario;
  usuario = nullptr;
  if (quien) quien->Mensaje(CodigoMensaje::FIN_GANCHO);
}

void ComporGancho::MuestraEnrollado() {
  dueno->PideAnimLibre(ANIM_ENROLLADO_SUELO);
  ColocaZona();
}

void ComporGancho::ColocaZona() {
  if (auto* zona = dynamic_cast<Escala*>(dueno->zonaSeleccion.get())) zona->AsignaEscala(*dueno);
  dueno->ActualizaZonaSeleccion();
  if (dueno->zonaSeleccion)
    dueno->zonaSeleccion->PonPosicion(dueno->GetPosicion(), datos.desplegada ? datos.altura : 0);
}
