#include "Cosas/Decorado/ComporEscala.h"

#include <algorithm>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/LimitesInventario.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/LugaresBorde.h"
#include "Mundo/Suelo/Sector.h"

namespace {

constexpr float kAlturaRecogida = 20;

int32_t MaxSabanas() { return GetMaxFusionables(TipoBicho::ESCALA_SABANA); }

// False for a volume that doesn't read.
bool LeeDestino(const ElementoNotacion* e, std::string_view claveAngulo, PosicionMundo& lugar, Angulo& angulo,
                std::unique_ptr<Volumen>& zona) {
  zona.reset();
  if (!e) return true;
  lugar = lugares::Lee(*e);
  angulo = e->GetAngulo(claveAngulo);
  const ElementoNotacion* volumen = e->GetHijo("ZONASEL");
  if (volumen && volumen->NumHijos())
    zona = RegistroVolumenes::CreaPorNombre(volumen->GetHijoPorIndice(0)->ComoTexto());
  return !zona || zona->Lee(volumen->GetHijoPorIndice(1));
}

}  // namespace

// --- Its life ---

bool ComporEscala::Lee(const ElementoNotacion& d) {
  activada = d.GetEntero("ACTIVADA", 1);
  datos.sabana = d.GetEntero("SABANA");
  datos.portatil = d.GetBool("PORTATIL") || datos.sabana;
  datos.automatica = d.GetBool("AUTOMATICA");
  datos.usable = !datos.portatil && !datos.automatica;
  datos.enCama = d.GetEntero("EN_CAMA");
  datos.noPreferente = d.GetBool("DIBUJAR_COMO_NO_PREFERENTE");
  datos.accesoEscotilla = d.GetBool("ACCESO_ESCOTILLA");
  datos.unidades = datos.sabana ? d.GetEntero("NUMUNIDADES", 1) : 1;
  datos.longitudSabana = parametrosGlobales ? parametrosGlobales->Dato("LONGITUD_SABANA").ComoReal() : 0;
  puntoAlto = d.GetVector3("PUNTOALTO");
  puntoBajo = d.GetVector3("PUNTOBAJO");
  return LeeDestino(d.GetHijo("DESTINO_SUBIDA"), "ANGULO_SUBIDA", datos.destinoSubida, datos.anguloSubida,
                    zonaSubida) &&
         LeeDestino(d.GetHijo("DESTINO_BAJADA"), "ANGULO_BAJADA", datos.destinoBajada, datos.anguloBajada,
                    zonaBajada);
}

void ComporEscala::Vincula() {
  if (datos.portatil) {
    dueno->tipo =
        datos.sabana || datos.accesoEscotilla ? TipoBicho::ESCALA_SABANA : TipoBicho::ESCALA_ENROLLABLE;
    dueno->clasesRecogida |= kRecogidaObjeto;
  } else if (!datos.automatica && !datos.accesoEscotilla) {
    dueno->clasesUso |= kUsoEscala;
  }
}

void ComporEscala::Desvincula() {
  dueno->clasesRecogida &= ~kRecogidaObjeto;
  mundo->Geometria().escalas.Quita(*dueno);
}

void ComporEscala::IniciarEnMundo() {
  if (datos.portatil) {
    MuestraRecogida();
  } else if (datos.accesoEscotilla) {
    SituaEscotilla();
    if (!datos.arriba.sector || !datos.abajo.sector)
      Informa(Gravedad::Aviso, "hatch %s is of no use: DESTINO_SUBIDA and DESTINO_BAJADA need ground",
              dueno->token.c_str());
    if (datos.destinoSubida.sector) CreaAcceso(true);
  } else if (SituaFija()) {
    if (datos.automatica) MuestraEnLoAlto();
    ColocaZona();
    if (activada) Registra();
    if (datos.destinoSubida.sector) CreaAcceso(true);
    if (datos.destinoBajada.sector) CreaAcceso(false);
  } else {
    Informa(Gravedad::Aviso,
            "ladder %s is of no use: PUNTOBAJO and PUNTOALTO don't lie on two floors that meet",
            dueno->token.c_str());
    activada = datos.usable = false;
  }

  if (!datos.sabana) return;
  datos.unidades = std::max(std::min(datos.unidades, MaxSabanas()), 1);
  if (!datos.enCama) return;
  mundo->DesregistraBicho(*dueno, SELE);
  mundo->RegistraBicho(*dueno, SELP);
  QuedaEnCama();
}

// The bed is drawn and not they, but they can be taken.
void ComporEscala::QuedaEnCama() {
  dueno->SetVisible(true);
  if (dueno->animador) dueno->animador->LiberaGraficos(false);
}

void DatosEscala::Serializa(FlujoMemoria& flujo) {
  for (PosicionMundo* lugar : {&arriba, &abajo, &destinoSubida, &destinoBajada, &posicionGuardada})
    ::Serializa(flujo, *lugar);
  SerializaRef(flujo, bordeArriba);
  SerializaRef(flujo, bordeAbajo);
  SerializaRef(flujo, ventana);
  flujo.Campos(altura, alturaExtremo, anguloSubida, anguloBajada, anguloGuardado, puntoSalidaSubida,
               inicioAnim, posicionAnim, longitudSabana, unidades);
  flujo.Campos(usable, portatil, automatica, accesoEscotilla, desplegada, sobreValla, colgadaDeVentana,
               sabana, enCama, llegaAlSuelo, noPreferente, gancho);
  for (int32_t& cuantos : usuarios) flujo.Campo(cuantos);
}

void ComporEscala::SerializaCampos(FlujoMemoria& flujo) {
  datos.Serializa(flujo);
  flujo.Campos(activada, puntoBajo, puntoAlto, numFrames, cuentaFrames);
  SerializaIndice(flujo, estado, Estado::DesplegandoSola, "a state of a ladder");
  SerializaRef(flujo, actor);
  if (!flujo.Desde(11) && dueno && datos.sabana && datos.enCama) QuedaEnCama();  // they were out of sight
}

std::optional<std::string> ComporEscala::TextoContador() const {
  if (!datos.sabana) return std::nullopt;
  return "\t999" + std::to_string(datos.unidades) + "/" + std::to_string(MaxSabanas());
}

void ComporEscala::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  Bicho* quien = parametro.Como<Bicho>();
  const bool quieta = estado == Estado::Quieta;
  switch (codigo) {
    case SACADO_DE_CONTENEDOR: return MuestraRecogida();
    case METIDO_EN_CONTENEDOR: return SaleDeCama();
    case ACTUA_SOBRE:
      if (!datos.automatica || datos.EnUso() || !quieta) break;
      return datos.desplegada ? Recoge(Estado::RecogiendoSola, nullptr)
                              : Despliega(Estado::DesplegandoSola, nullptr);
    case ESCALA_EN_BORDE:
      if (const auto* sitio = parametro.Como<PuntoEnBorde>();
          sitio && sitio->borde && sitio->borde->gemelo &&
          sitio->borde->gemelo->PuedeDesplegarEscala(EnPlanta(sitio->punto), true))
        datos.ApoyaEnBorde(*sitio->borde, sitio->punto);
      break;
    case ESCALA_EN_VENTANA:
      if (quien) CuelgaDeVentana(*quien);
      break;
    case DESPLIEGA_ESCALA:
      if (quien && quieta && !datos.desplegada && datos.abajo.sector) Despliega(Estado::Desplegando, quien);
      break;
    case RECOGE_ESCALA:
      if (quien && quieta && datos.desplegada) Recoge(Estado::Recogiendo, quien);
      break;
    case CANCELA_ESCALA:
      if (actor) Cancela();
      break;
    default: break;
  }
}

// --- Rolling it out and up ---

Transfer* ComporEscala::VentanaDeLaQueCuelga() const {
  return datos.colgadaDeVentana ? GetTransferDeBicho(datos.ventana) : nullptr;
}

void ComporEscala::OrdenaDibujo() {
  if (datos.noPreferente) dueno->DesactivaOrdenacionPreferente();
}

void ComporEscala::MuestraRecogida() {
  dueno->PideAnimLibre(ANIM_DESENROLLAR);
  dueno->QuitaAnimLibre();
  OrdenaDibujo();
  ColocaZona();
}

// One that unrolls by itself waits at its top.
void ComporEscala::MuestraEnLoAlto() {
  dueno->FijaPuntoInicioAnim(datos.arriba.punto);
  dueno->FijaPosicionAnim(datos.arriba.punto);
  dueno->PideAnimLibre(ANIM_DESENROLLAR, 0, 0);
  OrdenaDibujo();
  dueno->SetVisibleEnVisores(true);
  mundo->RegistraBicho(*dueno, SELE);
}

void ComporEscala::SaleDeCama() {
  constexpr float kRadioRollo = 12;
  if (!datos.sabana || !std::exchange(datos.enCama, false)) return;
  if (auto* cilindro = dynamic_cast<FormaCilindro*>(dueno->forma.get())) cilindro->radio = kRadioRollo;
  dueno->puntoManejo = std::make_unique<PuntoManejo>();
  dueno->puntoManejo->tipo = TipoManejo::EscalaDesenrollable;
}

// As much of the animation as its height takes.
int32_t ComporEscala::FramesDeDespliegue() const {
  constexpr float kSabanaPorFrame = 9.6f, kLargoEntera = 817.63f;
  constexpr int32_t kFramesValla = 4;
  const bool porActor = estado == Estado::Desplegando;
  const int32_t valla = porActor && datos.sobreValla ? kFramesValla : 0;
  if (porActor && datos.sabana) {
    const double largo = double{datos.longitudSabana} / kSabanaPorFrame * datos.unidades;
    return mates::AEntero(
        std::min(std::trunc(datos.altura / kSabanaPorFrame) + 1.0, std::trunc(largo) + valla));
  }
  const double todos = dueno->NumFramesAnim(ANIM_DESENROLLAR) + valla;
  return mates::AEntero(std::min(std::trunc(datos.altura * (todos - 2) / kLargoEntera) + 1, todos - 1));
}

void ComporEscala::Despliega(Estado como, Bicho* quien) {
  estado = como;
  actor = quien;
  if (!quien && datos.sobreValla) datos.altura += DatosEscala::kSobreValla;
  datos.posicionAnim = dueno->GetPosicion();
  datos.inicioAnim = datos.posicionAnim + Vector3{0, 0, datos.altura};
  numFrames = std::clamp(FramesDeDespliegue(), 0, INT16_MAX);
  cuentaFrames = numFrames + 2;

  dueno->SetVisibleEnVisores(false);
  dueno->SetAlturaRecorte(datos.altura);
  dueno->FijaPuntoInicioAnim(datos.inicioAnim);
  dueno->FijaPosicionAnim(datos.posicionAnim);
  dueno->PideAnimLibre(ANIM_DESENROLLAR);
  OrdenaDibujo();
  mundo->RegistraBicho(*dueno, EJEC);
}

void ComporEscala::Recoge(Estado como, Bicho* quien) {
  estado = como;
  actor = quien;
  datos.usable = false;
  cuentaFrames = numFrames + 2;
  mundo->Geometria().escalas.Quita(*dueno);
  if (quien) {
    dueno->clasesUso &= ~kUsoEscala;
    if (Transfer* ventana = VentanaDeLaQueCuelga()) ventana->escala.colgado = nullptr;
  } else {
    mundo->DesregistraBicho(*dueno, SELE);
    if (datos.sobreValla) datos.altura -= DatosEscala::kSobreValla;
  }

  dueno->SetVisibleEnVisores(false);
  dueno->PideAnimLibre(ANIM_DESENROLLAR, static_cast<float>(numFrames + 1), -1);
  OrdenaDibujo();
  mundo->RegistraBicho(*dueno, EJEC);
}

void ComporEscala::Actualizar() {
  OrdenaDibujo();
  if (estado == Estado::Quieta) return;
  if (cuentaFrames > 1) {
    --cuentaFrames;
    return;
  }
  if (estado == Estado::Desplegando || estado == Estado::DesplegandoSola)
    QuedaDesplegada();
  else
    QuedaRecogida();
}

// Last of all, for he may want something of it at once.
void ComporEscala::DespideActor() {
  estado = Estado::Quieta;
  mundo->DesregistraBicho(*dueno, EJEC);
  ColocaZona();
  if (Bicho* quien = actor) {
    actor = nullptr;
    quien->Mensaje(CodigoMensaje::FIN_ESCALA);
  }
}

void ComporEscala::QuedaDesplegada() {
  dueno->QuitaAnimLibre();
  dueno->clasesUso |= kUsoEscala;
  datos.desplegada = datos.usable = true;
  if (estado == Estado::DesplegandoSola) dueno->SetVisibleEnVisores(true);
  if (datos.sabana) MideSabana();
  if (Transfer* ventana = VentanaDeLaQueCuelga())
    ventana->escala.colgado = dueno;
  else if (!datos.accesoEscotilla && (!datos.sabana || datos.llegaAlSuelo))
    Registra();
  DespideActor();
}

void ComporEscala::SueltaAnimacion() {
  dueno->QuitaAnimLibre();
  dueno->LiberaPuntoInicioAnim();
  dueno->LiberaPosicionAnim();
  dueno->SetAlturaRecorte(kAlturaRecogida);
  datos.desplegada = datos.colgadaDeVentana = false;
}

void ComporEscala::QuedaRecogida() {
  SueltaAnimacion();
  if (estado == Estado::RecogiendoSola) {
    dueno->clasesUso &= ~kUsoEscala;
    MuestraEnLoAlto();
  } else {
    datos.sobreValla = false;
    if (datos.posicionGuardada.sector) dueno->PonPosicion(datos.posicionGuardada, datos.anguloGuardado);
  }
  DespideActor();
}

void ComporEscala::Cancela() {
  if (datos.colgadaDeVentana && datos.ventana)
    dueno->PonPosicion(datos.ventana->GetLugar(), datos.ventana->GetAngulo());
  SueltaAnimacion();
  datos.sobreValla = false;
  DespideActor();
}

// --- Its markers ---

void ComporAccesoEscala::Vincula() {
  dueno->clasesUso |= kUsoAccesoEscala;
  if (Sector* sector = dueno->GetSector()) mundo->Geometria().bichosPorSector.Anade(*sector, *dueno);
}

void ComporAccesoEscala::Desvincula() { mundo->Geometria().bichosPorSector.Olvida(*dueno); }

void ComporAccesoEscala::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.subida, datos.angulo);
  ::Serializa(flujo, datos.lugar);
  SerializaRef(flujo, datos.escala);
}
