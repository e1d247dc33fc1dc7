#include "Cosas/Transportes/ComporGloboAerostatico.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Base/utils/SerializaPartes.h"
#include "Cosas/Railes/Tripulacion.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Escena/EfectoEscena.h"
#include "Mundo/Bicho/Avisos/Seguimiento.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/HuellaForma.h"

namespace {

constexpr float kTechoGlobo = 500, kAltoGlobo = 265, kRadioGlobo = 115, kGloboSobreCesta = 50;
constexpr uint16_t kListasGlobo = (1 << kNumCategorias) - 1;

bool CabeGlobo(const PosicionMundo& lugar, const FiltroSector& filtro) {
  FormaCilindro bulto;
  bulto.Inicia(kAltoGlobo, kRadioGlobo);
  return lugar.sector && SectoresBajoForma(bulto, lugar, 0, filtro, kTechoGlobo, true);
}

bool SeSobrevuela(const Sector& sector) { return !sector.Es(Sector::kSinVehiculos); }

bool SeBajaA(const Sector& sector) {
  return SeSobrevuela(sector) && sector.Es(Sector::kTransitable) && !sector.Es(Sector::kProximoIntransitable);
}

bool SeAterrizaEn(const Sector& sector) {
  return SeBajaA(sector) && !sector.Es(Sector::kCubierto) && sector.suelo != TipoSuelo::Agua;
}

std::unique_ptr<SpriteEscena> SpriteDeGlobo(int32_t escenario, float radio, float alto,
                                            std::string_view fichero, ModoMezcla modo) {
  auto sprite = std::make_unique<SpriteEscena>();
  if (!sprite->CreaRectangulo(escenario, radio, alto, fichero, modo)) return nullptr;
  return sprite;
}

}  // namespace

bool ComporGloboAerostatico::LeerDefinicion(const ElementoNotacion& d) {
  if (!Barquilla::LeerDefinicion(d)) return false;
  eventoActivacion = EventoDe(d.GetCadena("EVENTO_ACTIVACION"));
  ficheroGlobo = d.GetCadena("NOMBRE_AN2_GLOBO");
  return !ficheroGlobo.empty() || Falta("NOMBRE_AN2_GLOBO");
}

bool ComporGloboAerostatico::AsignarDueno(Bicho& bicho) {
  if (!Barquilla::AsignarDueno(bicho)) return false;
  bicho.tipo = TipoBicho::GLOBOAEROSTATICO;
  bicho.datosTipo = &datos;
  return true;
}

void ComporGloboAerostatico::IniciarEnMundo() {
  const bool grande = IgualSinCaja(ficheroGlobo, "GloboAerostaticoTorreon.an2");
  spriteGlobo = SpriteDeGlobo(dueno->GetEscenario(), grande ? 148 : kRadioGlobo, grande ? 300 : kAltoGlobo,
                              ficheroGlobo, kSolido);
  spriteSombra = SpriteDeGlobo(dueno->GetEscenario(), 80, 0, "SOMBRAS.AN2", kMitad);
  if (spriteSombra) spriteSombra->PonCapa(kCapaSuelo);
  destino = SueloBajo(dueno->GetPosicion()).punto;  // on the level where it may land
  ColocaSprites();
  if (eventoActivacion == EventoMision::Ninguno) return mundo->RegistraBicho(*dueno, SELE);
  SuscribeBichoAEvento(eventoActivacion, *dueno);
  dueno->estado = 0;
  Aparece(false);
}

void ComporGloboAerostatico::Aparece(bool si) {
  if (si)
    mundo->RegistraBicho(*dueno, kListasGlobo);
  else
    mundo->DesregistraBicho(*dueno, kListasGlobo);
  dueno->SetVisible(si);
  for (SpriteEscena* sprite : {spriteGlobo.get(), spriteSombra.get()})
    if (sprite) sprite->PonVisible(si);
}

void ComporGloboAerostatico::Serializa(FlujoMemoria& flujo) {
  Barquilla::Serializa(flujo);
  if (!inicializado || !dueno) return;
  flujo.Etiqueta("Glob");
  SerializaIndice(flujo, datos.fase, DatosGlobo::kViajando, "a state of a balloon");
  SerializaIndice(flujo, datos.resultado, Resultado::Rechazado, "an answer of a balloon");
  flujo.Campos(destino, direccionAnterior, velocidad, eventoActivacion, vaiven, suavizando, factorVelocidad,
               factorObjetivo);
  SerializaPresente(flujo, spriteGlobo);
  SerializaPresente(flujo, spriteSombra);
  if (!flujo.Guarda()) dueno->datosTipo = &datos;
}

// --- Orders ---

void ComporGloboAerostatico::Obedece(CodigoMensaje codigo, ParametroMensaje parametro) {
  switch (codigo) {
    case CodigoMensaje::DESPEGA: datos.resultado = Despega(); break;
    case CodigoMensaje::DETENTE: datos.resultado = Detiene(); break;
    case CodigoMensaje::ATERRIZA: datos.resultado = Aterriza(); break;
    case CodigoMensaje::VE_A_PUNTO:
      if (const auto* lugar = parametro.Como<const PosicionMundo>()) datos.resultado = VeAPunto(lugar->punto);
      break;
    case CodigoMensaje::PUEDE_ATERRIZAR:
      if (auto* consulta = parametro.Como<ConsultaAterrizaje>())
        consulta->puede = PuedeAterrizarEn(SueloBajo(dueno->GetPosicion()));
      break;
    case CodigoMensaje::EVENTO_MISION:
      if (eventoActivacion != EventoMision::Ninguno && parametro.Evento() == eventoActivacion) Aparece(true);
      break;
    default: break;
  }
}

ComporGloboAerostatico::Resultado ComporGloboAerostatico::Despega() {
  if (datos.fase >= DatosGlobo::kFlotando) return Resultado::Rechazado;
  mundo->DesregistraBicho(*dueno, ESQU);
  datos.fase = DatosGlobo::kSubiendo;
  return Resultado::EnCurso;
}

ComporGloboAerostatico::Resultado ComporGloboAerostatico::Detiene() {
  if (datos.fase == DatosGlobo::kSubiendo || datos.fase == DatosGlobo::kBajando) return Resultado::Rechazado;
  if (datos.fase == DatosGlobo::kViajando) datos.fase = DatosGlobo::kFlotando;
  return Resultado::Hecho;
}

// Sent to a place on one level, it doesn't come down on another above it.
ComporGloboAerostatico::Resultado ComporGloboAerostatico::Aterriza() {
  const PosicionMundo suelo = SueloBajo(dueno->GetPosicion());
  const bool otroNivel =
      EnPlanta(destino) == EnPlanta(suelo.punto) && std::abs(destino.z - suelo.punto.z) > 1;
  if (datos.fase == DatosGlobo::kEnTierra || otroNivel || !PuedeAterrizarEn(suelo))
    return Resultado::Rechazado;
  if (spriteGlobo) spriteGlobo->PonCapa(kCapaComun);
  if (dueno->animador) dueno->animador->ActualizaCapas();
  destino = suelo.punto;
  datos.fase = DatosGlobo::kBajando;
  return Resultado::EnCurso;
}

ComporGloboAerostatico::Resultado ComporGloboAerostatico::VeAPunto(const Vector3& punto) {
  if (datos.fase != DatosGlobo::kFlotando || !SueloBajo(punto).sector) return Resultado::Rechazado;
  const Punto2 anterior = EnPlanta(destino - dueno->GetPosicion());
  if (factorObjetivo == 1 && anterior != Punto2()) {
    const Angulo viraje = geometria::Separacion(geometria::Rumbo(anterior),
                                                geometria::Rumbo(EnPlanta(punto - dueno->GetPosicion())));
    direccionAnterior = anterior;
    constexpr double kParaVolverse = 0.15;  // so that some speed is left even where it turns right back
    factorObjetivo =
        static_cast<float>(std::sqrt(std::min(1.0, mates::CosenoDe(viraje / 2) + kParaVolverse)));
    factorVelocidad = 1;
    suavizando = true;
  }
  destino = punto;
  datos.fase = DatosGlobo::kViajando;
  return Resultado::EnCurso;
}

// --- Flight ---

PosicionMundo ComporGloboAerostatico::SueloBajo(const Vector3& punto) const {
  const Escenario* escenario = mundo->GetEscenario(dueno->GetEscenario());
  Sector* sector = escenario ? escenario->GetSectorBajoPunto(punto) : nullptr;
  return {sector ? sector->EnSuelo(EnPlanta(punto)) : punto, sector};
}

bool ComporGloboAerostatico::PuedeAterrizarEn(const PosicionMundo& lugar) const {
  return CabeGlobo(lugar, SeAterrizaEn) &&
         !(dueno->motor && dueno->motor->ChocaConAlguien({dueno->GetAngulo(), 0, lugar, {}}));
}

void ComporGloboAerostatico::Actualizar() {
  if (!activa) return Cae();
  Vector3 punto = dueno->GetPosicion();
  const bool enElAire = datos.fase != DatosGlobo::kEnTierra;
  if (datos.fase < DatosGlobo::kFlotando) vaiven = 0;
  switch (datos.fase) {
    case DatosGlobo::kSubiendo: Sube(punto); break;
    case DatosGlobo::kBajando: Baja(punto); break;
    case DatosGlobo::kViajando: Viaja(punto); break;
    case DatosGlobo::kFlotando:
      vaiven += mates::DeGrados(10);
      punto.z += static_cast<float>(0.7 * mates::SenoDe(vaiven));
      break;
    default: suavizando = false, factorObjetivo = 1;
  }
  if (enElAire) Ocupa(punto);
  ColocaSprites();
  LlevaPasajeros();
  const PasajeroHabitaculo* const piloto = dueno->habitaculo->GetConductor();
  constexpr int32_t kTicksEntreBusquedas = 25;
  if (datos.fase == DatosGlobo::kFlotando && !piloto && mundo->Tick() % kTicksEntreBusquedas == 0) BajaSolo();
  if (!enElAire || datos.fase == DatosGlobo::kFlotando || !piloto || !piloto->bicho) return;
  // Its shadow, above which it lands, is in the picture with the ground around it, and the basket just so.
  const float altura = punto.z - SueloBajo(punto).punto.z;
  CentraVisorEnBichoSiSeguido(*piloto->bicho, {0, 0, -0.65f * altura});
}

// Nobody is left who could steer it: it comes down where it can, or drifts to the nearest such place.
void ComporGloboAerostatico::BajaSolo() {
  constexpr float kPaso = 40, kLejos = 1200;
  if (Aterriza() != Resultado::Rechazado) return;
  for (float radio = kPaso; radio < kLejos; radio += kPaso)
    for (int octavo = 0; octavo < 8; ++octavo) {
      const Punto2 d = geometria::Direccion(mates::DeGrados(45 * octavo)) * radio;
      const PosicionMundo lugar = SueloBajo(dueno->GetPosicion() + Vector3{d.x, d.y, 0});
      if (!PuedeAterrizarEn(lugar)) continue;
      VeAPunto(lugar.punto);
      return;
    }
}

// Shot down, it sinks to the floor, and there it is gone once nobody is getting out any more.
void ComporGloboAerostatico::Cae() {
  if (!dueno->EsVisible()) return;
  const Vector3 punto = dueno->GetPosicion();
  const PosicionMundo suelo = SueloBajo(punto);
  const float altura = suelo.sector ? punto.z - suelo.punto.z : 0;
  Acelera(altura);
  if (altura > velocidad)
    dueno->PonPosicion({punto - Vector3{0, 0, velocidad}, suelo.sector}, dueno->GetAngulo());
  else if (!AlguienDePaso())
    return Aparece(false);
  ColocaSprites();
  LlevaPasajeros();
}

// It brakes once 18 ticks at this speed would take it there.
void ComporGloboAerostatico::Acelera(float restante) {
  constexpr float kPaso = 0.25f, kMaxima = 10;
  velocidad = std::min(kMaxima, velocidad * 180 >= restante * 10 ? velocidad - kPaso : velocidad + kPaso);
  if (!(velocidad > 0)) velocidad = kPaso;
}

void ComporGloboAerostatico::Acaba(DatosGlobo::Fase fase, Resultado resultado) {
  velocidad = 0;
  datos.fase = fase;
  datos.resultado = resultado;
}

void ComporGloboAerostatico::Sube(Vector3& punto) {
  Acelera(kTechoGlobo - punto.z);
  punto.z = std::min(kTechoGlobo, punto.z + velocidad);
  if (punto.z < kTechoGlobo) return;
  Acaba(DatosGlobo::kFlotando, Resultado::Hecho);
  if (spriteGlobo) spriteGlobo->PonCapa(kCapaUltima);
  if (dueno->animador) dueno->animador->PonCapa3();
}

void ComporGloboAerostatico::Baja(Vector3& punto) {
  Aplasta();
  const PosicionMundo suelo = SueloBajo(punto);
  Acelera(punto.z - suelo.punto.z);
  punto.z = std::max(suelo.punto.z, punto.z - velocidad);
  if (punto.z == suelo.punto.z) {
    Acaba(DatosGlobo::kEnTierra, Resultado::Hecho);
    mundo->RegistraBicho(*dueno, ESQU);
  } else if (!PuedeAterrizarEn(suelo)) {
    Acaba(DatosGlobo::kSubiendo, Resultado::Rechazado);
  }
}

void ComporGloboAerostatico::Aplasta() {
  if (!dueno->forma) return;
  for (Bicho* otro : mundo->Conjunto(CHOC)) {
    if (otro == dueno || !otro->forma || otro->GetTransporte() ||
        otro->GetEscenario() != dueno->GetEscenario() ||
        !ChocanFormas(*dueno->forma, {dueno->GetPosicion(), dueno->GetAngulo()}, *otro->forma,
                      {otro->GetPosicion(), otro->GetAngulo()}))
      continue;
    EnviaImpacto(*otro, {.impacto = Impacto(TipoImpacto::Mortal), .atacante = dueno});
    dueno->habitaculo->ExpulsaMarcados(*otro);
  }
}

void ComporGloboAerostatico::Viaja(Vector3& punto) {
  // Measured, not derived: how it slows down on the old course, and gathers speed on the new one.
  constexpr float kFrena = 0.94786733f, kFrenaFijo = 0.045f, kArranca = 2.11f, kArrancaFijo = 0.09f;
  const Punto2 falta = EnPlanta(destino - punto);
  const bool frenando = suavizando && factorObjetivo != 1;
  const Punto2 direccion = frenando ? direccionAnterior : falta;
  Acelera(Longitud(direccion));
  if (suavizando) velocidad *= factorVelocidad;
  if (frenando) {
    factorVelocidad = factorVelocidad * kFrena - kFrenaFijo;
    if (factorVelocidad <= factorObjetivo) factorObjetivo = 1;
  } else if (suavizando) {
    factorVelocidad = factorVelocidad * kArranca + kArrancaFijo;
    suavizando = factorVelocidad < 1;
  }
  const bool llega = Longitud(falta) <= velocidad + 1;
  const Punto2 nuevo = llega ? EnPlanta(destino) : EnPlanta(punto) + mates::Unitario(direccion) * velocidad;
  punto = {nuevo.x, nuevo.y, punto.z};
  if (llega) Acaba(DatosGlobo::kFlotando, Resultado::Hecho);
}

// Only on its way down does it mind whether the ground can be stood on: it goes up again when that is lost.
void ComporGloboAerostatico::Ocupa(const Vector3& punto) {
  const PosicionMundo lugar{punto, SueloBajo(punto).sector};
  if (CabeGlobo(lugar, datos.fase == DatosGlobo::kBajando ? SeBajaA : SeSobrevuela))
    return dueno->PonPosicion(lugar, dueno->GetAngulo());
  velocidad = 0;
  if (datos.fase == DatosGlobo::kViajando) Acaba(DatosGlobo::kFlotando, Resultado::Rechazado);
}

std::vector<AspectoGrafico*> ComporGloboAerostatico::Siluetas() {
  return spriteGlobo ? std::vector{&spriteGlobo->GetSilueta()} : std::vector<AspectoGrafico*>();
}

void ComporGloboAerostatico::ColocaSprites() {
  const Vector3& punto = dueno->GetPosicion();
  if (spriteGlobo) {
    spriteGlobo->PonPosicion(punto + Vector3{0, 0, kGloboSobreCesta});
    spriteGlobo->Avanza();
  }
  const Sector* sector = dueno->GetSector();
  if (!spriteSombra || !sector) return;
  const Vector3 suelo = sector->EnSuelo(EnPlanta(punto));
  spriteSombra->PonPosicion(suelo);
  // However high it flies, the shadow can still be found: it shows where it would land.
  constexpr float kMinimo = 0.7f;
  spriteSombra->PonEscala(std::max(kMinimo, 1 - (punto.z - suelo.z) / 600));
  spriteSombra->PonSecuencia(SecuenciaSombra(*sector));
}

// --- For the interface ---

static const DatosGlobo* GloboQuePilota(const Bicho& piloto) {
  const Bicho* globo = piloto.GetTransporte();
  const PasajeroHabitaculo* conductor =
      globo && globo->habitaculo ? globo->habitaculo->GetConductor() : nullptr;
  return conductor && conductor->bicho == &piloto ? globo->Datos<DatosGlobo>() : nullptr;
}

bool PuedeDespegar(const Bicho& piloto) {
  const DatosGlobo* globo = GloboQuePilota(piloto);
  return globo && globo->fase == DatosGlobo::kEnTierra;
}

bool PuedeVolarAOtroSitio(const Bicho& piloto) {
  const DatosGlobo* globo = GloboQuePilota(piloto);
  return globo && globo->fase >= DatosGlobo::kFlotando;
}

bool PuedeAterrizar(const Bicho& piloto) {
  ConsultaAterrizaje consulta;
  if (PuedeVolarAOtroSitio(piloto)) piloto.GetTransporte()->Mensaje(CodigoMensaje::PUEDE_ATERRIZAR, consulta);
  return consulta.puede;
}
