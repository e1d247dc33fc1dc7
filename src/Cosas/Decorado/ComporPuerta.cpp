#include "Cosas/Decorado/ComporPuerta.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/Informe.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Decorado/OndaExpansiva.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

// Its place among the words; otra when it is none of them.
template <class T>
T Palabra(const ElementoNotacion& d, std::string_view clave, std::initializer_list<std::string_view> palabras,
          T otra) {
  const std::string texto = d.GetCadena(clave);
  const auto cual = std::ranges::find(palabras, texto);
  AvisaSiFalta(cual != palabras.end(), clave, "word", texto);
  return cual == palabras.end() ? otra : static_cast<T>(cual - palabras.begin());
}

}  // namespace

// --- Its life ---

bool ComporPuerta::Lee(const ElementoNotacion& d) {
  LeeGeometria(d);
  if (const ElementoNotacion* pos = d.GetHijo("POS")) {
    datos.acceso = lugares::Lee(*pos);
    datos.anguloAcceso = d.GetAngulo("ANGULO");
    if (d.Tiene("MEJOR_ANGULO")) datos.mejorAngulo = d.GetAngulo("MEJOR_ANGULO");
    datos.mejorAnguloForzado = d.GetBool("MEJOR_ANGULO_FORZADO");
  }
  datos.invertirAnguloApertura = d.GetBool("INVERTIR_ANGULO_APERTURA");
  datos.soldada = d.GetBool("ABRIBLE_CON_SOPLETE");
  cambioMapa = datos.soldada ? d.GetCadena("CAMBIO_MAPA") : "";
  datos.forzable = d.GetBool("FORZABLE");
  datos.alarmarAlForzar = d.GetBool("ALARMAR_AL_FORZAR") && parametrosGlobales;
  datos.soloAgachado = d.GetBool("SOLO_AGACHADO");
  datos.soloCanijos = d.GetBool("SOLO_CANIJOS");
  datos.sePuedeMirarATraves = d.GetBool("SE_PUEDE_MIRAR_A_TRAVES");
  datos.buscadorNoEncuentra = d.GetBool("BUSCADOR_NO_ENCUENTRA");
  datos.derribable = !d.GetBool("TIPO_NO_DERRIBABLE");
  datos.tipoPuerta = TipoPuertaPorNombre(d.GetCadena("TIPO_PUERTA"));
  datos.modoAlEntrar = Palabra(d, "MODO_AL_ENTRAR", {"", "ANDAR", "BUCEAR", "AGACHARSE", "NADAR"},
                               DatosPuerta::ModoAlEntrar::Ninguno);
  datos.animAntesEntrar = Palabra(d, "ANIM_ANTES_ENTRAR", {"TIRARSE_POR_TRAMPILLA", "ABRIR_ESCOTILLA"},
                                  DatosPuerta::AnimAntes::Ninguna);
  datos.animDespuesEntrar =
      Palabra(d, "ANIM_DESPUES_ENTRAR", {"BAJADA_TOBOGAN"}, DatosPuerta::AnimDespues::Ninguna);
  animar = d.GetBool("ANIMAR", true);
  PrecargaSonidosPuerta();
  return true;
}

void ComporPuerta::Vincula() {
  dueno->clasesUso |= kUsoPuerta;
  dueno->marcas |= kMarcaPaso;
  CalculaAccesos();
}

void ComporPuerta::Desvincula() {
  dueno->marcas &= ~kMarcaPaso;
  mundo->Geometria().transfers.Quita(*dueno);
}

void ComporPuerta::IniciarEnMundo() {
  using enum ModificacionesPostInicio::FlagPuerta;
  constexpr float kRadioZona = 30, kAlturaZona = 1;
  const uint32_t banderas = mundo->Geometria().modificaciones.FlagsPuerta(dueno->token);
  datos.candada |= (banderas & kCandada) != 0;  // the other side may have started first
  datos.cerradaConLlave = banderas & kCerradaConLlave;
  datos.bloqueada = banderas & kBloqueada;
  datos.inutilizada = banderas & kInutilizada;
  if (ComporPuerta* otra = Asociada())
    for (auto traba : {&DatosPuerta::soldada, &DatosPuerta::candada, &DatosPuerta::soloAgachado,
                       &DatosPuerta::soloCanijos})
      otra->datos.*traba |= datos.*traba;

  if (const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(dueno->GetEscenario()))
    AvisaSiFalta(grafico->IndiceElemento(cambioMapa) >= 0, "CAMBIO_MAPA", "element", cambioMapa);
  dueno->SetVisible(true);
  if (Escenario* escenario = mundo->GetEscenario(dueno->GetEscenario()))
    idZona =
        mundo->Geometria().CreaZonaEscena(*escenario, dueno->GetPosicion(), kRadioZona, kAlturaZona).clave;
  const Sector* suelo = dueno->GetSector();
  const bool deRutas = datos.acceso.sector && !datos.inutilizada && !datos.buscadorNoEncuentra;
  if (!mundo->Geometria().transfers.Anade(*dueno) && suelo && deRutas)
    Informa(Gravedad::Aviso, "entity %s: no route leads through it, since %s stands on the same ground%s",
            dueno->token.c_str(), suelo->transfer->token.c_str(), LineasDe(dueno->token).c_str());
  CreaHojas();
  CreaZonaSeleccion();
  if (!datos.inutilizada) mundo->RegistraBicho(*dueno, SELE);
}

void ComporPuerta::SerializaCampos(FlujoMemoria& flujo) {
  for (std::string* texto : {&aspecto.abi, &aspecto.abiDoble, &cambioMapa}) flujo.Cadena(*texto);
  flujo.Campos(aspecto.posGrafico, aspecto.posGraficoDoble, aspecto.ancho, aspecto.alto, aspecto.grosor,
               aspecto.doble, aspecto.enInterior, aspecto.tieneMarco);
  for (Vector3& esquina : aspecto.marco) flujo.Campo(esquina);
  SerializaIndice(flujo, estado, Estado::Derribada, "a state of a door");
  SerializaIndice(flujo, apertura, HojaPuerta::kPasosAbierta, "an angle of a door");
  flujo.Campos(animar, ticksAbierta, abriendo, forzada, ocupada, derriboPendiente, idZona, asociaciones,
               ticksAlarma);
  alarma.Serializa(flujo);
  datos.Serializa(flujo);
  recientes.Serializa(flujo);
}

// --- What happens to it ---

ComporPuerta* ComporPuerta::Asociada() const {
  return datos.puertaAsociada ? dynamic_cast<ComporPuerta*>(datos.puertaAsociada->GetComportamiento())
                              : nullptr;
}

void ComporPuerta::EnAmbas(void (ComporPuerta::*operacion)()) {
  (this->*operacion)();
  if (ComporPuerta* otra = Asociada()) (otra->*operacion)();
}

void ComporPuerta::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  Bicho* quien = parametro.Como<Bicho>();
  switch (codigo) {
    case IMPACTO:
      if (!EsExplosion(parametro)) break;
      EnAmbas(&ComporPuerta::Derriba);
      if (datos.puertaAsociada) SaleExplosionPor(*datos.puertaAsociada, 0);
      break;
    case DERRIBA_PUERTA:
      derriboPendiente = ocupada;
      if (!ocupada) EnAmbas(&ComporPuerta::Derriba);
      break;
    case FUERZA_CERRADURA:
      if (datos.cerradaConLlave && datos.forzable) EnAmbas(&ComporPuerta::Fuerza);
      break;
    case ABRE_CON_SOPLETE: PonCambioMapa(*dueno, cambioMapa, true); return QuitaTraba(&DatosPuerta::soldada);
    case QUITA_CANDADO: return QuitaTraba(&DatosPuerta::candada);
    case TRANSFER_HERMANO: datos.puertaAsociada = quien; break;
    case SITUADO_EN:
      if (!quien) break;
      recientes.Anota(*quien);
      mundo->RegistraBicho(*dueno, VISI | EJEC);
      break;
    case PUERTA_ASOCIADA:
      ++asociaciones;
      mundo->RegistraBicho(*dueno, EJEC);
      break;
    case PUERTA_DESASOCIADA: asociaciones = std::max(asociaciones - 1, 0); break;
    default: break;
  }
}

void ComporPuerta::QuitaTraba(bool DatosPuerta::*traba) {
  ComporPuerta* otra = Asociada();
  datos.*traba = false;
  if (otra) otra->datos.*traba = false;
  if (!datos.Trabada() && !(otra && otra->datos.Trabada())) mundo->Caminos().cache.Vacia();
}

void ComporPuerta::Gira(bool abre) {
  if (estado == Estado::Derribada) return;
  estado = Estado::Girando;
  abriendo = abre;
  LanzaSonidoFisico(abre ? kSonidoAbre : kSonidoCierra, *dueno, VolumenPuerta(*dueno));
  mundo->RegistraBicho(*dueno, EJEC);
  MuestraHojas();
}

void ComporPuerta::Fuerza() {
  if (estado == Estado::Derribada) return;
  datos.cerradaConLlave = datos.forzable = false;
  forzada = true;
  LanzaSonidoFisico(kSonidoAbre, *dueno, kVolumenPuerta);
  if (datos.alarmarAlForzar && parametrosGlobales) {
    ticksAlarma = std::max(parametrosGlobales->Dato("PUERTA_TICKS_SONANDO_ALARMA").ComoEntero(), 1);
    IniciaRuidoYSonidoContinuos(RuidoDe(parametrosGlobales->Dato("PUERTA_FLI_ALARMA").texto), alarma,
                                dueno->GetLugar(), dueno);
  }
  if (estado == Estado::Cerrada) estado = Estado::Sacudida;
  mundo->RegistraBicho(*dueno, EJEC);
  mundo->Caminos().cache.Vacia();
  MuestraHojas();
}

void ComporPuerta::Derriba() {
  datos.derribada = true;
  datos.cerrada = datos.soldada = datos.candada = datos.forzable = datos.cerradaConLlave = false;
  estado = Estado::Derribada;
  apertura = HojaPuerta::kPasosAbierta;
  mundo->Caminos().cache.Vacia();
  MuestraHojas();
}

// --- The tick ---

void ComporPuerta::Actualizar() {
  if (ticksAlarma > 0 && --ticksAlarma == 0) TerminaRuidoYSonidoContinuos(alarma);
  recientes.Envejece();
  if (recientes.Vacio()) mundo->DesregistraBicho(*dueno, VISI);
  switch (estado) {
    case Estado::Cerrada: AtiendeCerrada(); break;
    case Estado::Abierta: AtiendeAbierta(); break;
    case Estado::Girando:
    case Estado::Sacudida: SigueGirando(); break;
    case Estado::Derribada: return DescansaSiPuede();
  }
  if (ocupada && derriboPendiente)
    EnAmbas(&ComporPuerta::Derriba);
  else if (ocupada)
    ocupada = CercanoAsociado({kParaDerribar});
  for (HojaPuerta& hoja : hojas) hoja.Actualiza();
  if (estado == Estado::Cerrada) DescansaSiPuede();
}

void ComporPuerta::DescansaSiPuede() {
  if (recientes.Vacio() && asociaciones == 0 && ticksAlarma <= 0) mundo->DesregistraBicho(*dueno, EJEC);
}

std::span<const Ref<Bicho>> ComporPuerta::Cercanos() const {
  const ZonaDeteccion* zona = mundo->Geometria().GetZonaEscena(idZona);
  return zona ? zona->bichos : std::span<const Ref<Bicho>>();
}

Bicho* ComporPuerta::CercanoAsociado(std::initializer_list<int32_t> valores) const {
  for (Bicho* bicho : Cercanos())
    if (bicho && bicho->GetPuertaAsociada() == dueno &&
        std::ranges::count(valores, bicho->GetValorPuertaAsociada()))
      return bicho;
  return nullptr;
}

void ComporPuerta::AtiendeCerrada() {
  Bicho* quien =
      animar && !datos.soldada && !datos.candada ? CercanoAsociado({kParaPasar, kParaDerribar}) : nullptr;
  if (!quien) return;
  if (quien->GetValorPuertaAsociada() == kParaPasar) return EnAmbas(&ComporPuerta::Abre);
  ocupada = true;
  if (MotorPeaton* peaton = PeatonDe(*quien)) peaton->DerribaPuerta();
}

void ComporPuerta::AtiendeAbierta() {
  const ComporPuerta* otra = Asociada();
  if (ticksAbierta == 0 || (Cercanos().empty() && (!otra || otra->Cercanos().empty())))
    EnAmbas(&ComporPuerta::Cierra);
  if (ticksAbierta > 0) --ticksAbierta;
}

// A hole without a leaf keeps step with the door on its other side, but doesn't bang.
void ComporPuerta::SigueGirando() {
  constexpr int32_t kTicksAbierta = 30;
  const bool abre = estado == Estado::Girando && abriendo;
  const int32_t meta = abre ? HojaPuerta::kPasosAbierta : forzada ? HojaPuerta::kPasosForzada : 0;
  if (apertura != meta) {
    apertura += apertura < meta ? 1 : -1;
  } else {
    if (estado == Estado::Girando && !abre && !hojas.empty())
      LanzaSonidoFisico(kSonidoPortazo, *dueno, VolumenPuerta(*dueno));
    estado = abre ? Estado::Abierta : Estado::Cerrada;
    datos.cerrada = !abre;
    ticksAbierta = abre ? kTicksAbierta : 0;
  }
  MuestraHojas();
}
