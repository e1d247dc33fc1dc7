#include "Cuerpo/Peaton/Cuerpo.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Peaton/Andares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/FormaSimple.h"

namespace {

constexpr float kRadioSeleccion = 10, kRadioCharco = 30;
constexpr float kMedioCuerpo = 10;  // from the middle of one who lies to where the ground is felt

}  // namespace

void MotorPeaton::Cuerpo::AjustaCuerpo(const FilaPostura& fila) {
  if (Dueno().estado & Bicho::kMuerto) return;  // whoever died in the air lies where he lands
  if (Dueno().forma) Dueno().forma->altura = fila.alturaForma;
  Dueno().SetAlturaRecorte(fila.alturaRecorte);
  if (fila.zonaCharco)
    Dueno().SetZonaSeleccionCharco(kRadioCharco);
  else
    Dueno().SetZonaSeleccionCilindro(kRadioSeleccion, fila.alturaForma);
}

void MotorPeaton::Cuerpo::EnderezaModelo() {
  Dueno().SetInclinacionModelo(0);
  m.velocidadActual = 0;
}

void MotorPeaton::Cuerpo::SetGiroArticulado(bool gira) { Dueno().BloqueaGiroTorso(gira); }

void MotorPeaton::Cuerpo::ActualizaModelo() {
  Bicho& bicho = Dueno();
  if (!bicho.animador) return;
  if (m.modo == MODO_LIBRE) {
    if (m.clasePaso == ClasePaso::Nadando) {
      bicho.SetModoRecorte(kRecorteNadando);
      bicho.FijaPuntoInicioAnim(bicho.GetPosicion() - Vector3{0, 0, FilaPostura::kDePie});
      bicho.SetAlturaRecorte(TablaTransicionesPostura::FilaDePostura(EstadoFisico::Andando).alturaRecorte);
    } else if (bicho.GetSector()) {
      const bool vadea = Suelo().suelo == TipoSuelo::Orilla && mundo->PintaPiesEnOrilla();
      bicho.SetModoRecorte(vadea ? kRecorteOrilla : kSinRecorte);
      if (m.clasePaso == ClasePaso::EnTierra) InclinaSegunSuelo();
      if (m.clasePaso == ClasePaso::DePie || m.clasePaso == ClasePaso::Agazapado) m.andares->RenuevaPaso();
    }
    if (m.FueraDelSuelo()) bicho.SetModoRecorte(kSinRecorte);
  }
  if (m.modo == MODO_LIBRE && m.clasePaso == ClasePaso::DePie && m.corriendo)
    bicho.animador->AplicaMotionBlur();
  else
    bicho.animador->QuitaMotionBlur();
}

void MotorPeaton::Cuerpo::InclinaSegunSuelo() {
  const float aqui = Suelo().GetAltura(m.Aqui());
  const auto subida = [&](float hacia) {
    const Vector3 sonda =
        HastaDondeLlega(Dueno().GetLugar(), m.Aqui() + VectorDe(Dueno().GetAngulo()) * hacia).punto;
    return static_cast<float>(mates::ArcoTangente2(sonda.z - aqui, Longitud(EnPlanta(sonda) - m.Aqui())));
  };
  const float piernas = -subida(-kMedioCuerpo), tronco = subida(kMedioCuerpo);
  if (piernas == tronco)
    Dueno().SetInclinacionModelo(tronco);
  else
    Dueno().SetInclinacionesSuelo(piernas, tronco);
}

// --- Animals that bend as they turn ---

bool MotorPeaton::Cuerpo::LeeTorsion(const ElementoNotacion& definicion) {
  const std::string animal = definicion.GetCadena("TIPO");
  if (animal != "MORSA" && animal != "COCODRILO") {
    Informa(Gravedad::Error,
            "%s: the TIPO of ANIMALES_TORSIONABLES is \"%s\"; it has to be MORSA or COCODRILO",
            Dueno().token.c_str(), animal.c_str());
    return false;
  }
  tipoTorsion = animal == "MORSA" ? TipoTorsion::Morsa : TipoTorsion::Cocodrilo;
  constexpr std::array<const char*, kNumSegmentos> kNombres{"RAIZ",  "PECHO", "CUELLO", "COLA1",
                                                            "COLA2", "COLA3", "COLA4"};
  for (size_t i = 0; i < torsion.size(); ++i) torsion[i].Lee(definicion, kNombres[i]);
  return true;
}

std::optional<AnimAvance> MotorPeaton::Cuerpo::NadoAnimal() const {
  if (tipoTorsion == TipoTorsion::Ninguna) return {};
  return tipoTorsion == TipoTorsion::Morsa ? AnimAvance::NadarLento2 : AnimAvance::NadarLento3;
}

void MotorPeaton::Cuerpo::ActualizaTorsion() {
  const EstadoFisico postura = Dueno().estadoFisico;
  if (tipoTorsion == TipoTorsion::Ninguna ||
      (postura != EstadoFisico::Andando && postura != EstadoFisico::Nadando &&
       postura != EstadoFisico::Buceando))
    return;
  const auto giro = static_cast<float>(mates::ARadianes(m.velocidadAngular));
  for (size_t i = kRaiz + 1; i < torsion.size(); ++i) torsion[i].Sigue(i < kCola1 ? -giro : giro);
  for (Articulacion& a : torsion) a.Avanza();
  ModeloArticulado* modelo = Dueno().GetModelo();
  if (!modelo) return;
  std::array<float, kNumSegmentos - 1> curvaturas{};
  for (size_t i = 0; i < curvaturas.size(); ++i) curvaturas[i] = torsion[i + 1].actual;
  modelo->SetCabeceoCuerpo(torsion[kRaiz].actual);
  modelo->SetCurvaturas(curvaturas);
}

void MotorPeaton::Cuerpo::ApuntaTorsion(const Vector3& punto) {
  const Vector3 hacia = punto - Dueno().GetPosicion();
  torsion[kRaiz].objetivo = static_cast<float>(mates::ArcoTangente2(hacia.z, Longitud(EnPlanta(hacia))));
}

void MotorPeaton::Cuerpo::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, tipoTorsion, TipoTorsion::Cocodrilo, "an animal's body");
  if (tipoTorsion == TipoTorsion::Ninguna) return;
  for (Articulacion& a : torsion) a.Serializa(flujo);
}

std::optional<AnimAvance> MotorPeaton::Cuerpo::BuceoAnimal() const {
  if (tipoTorsion == TipoTorsion::Ninguna) return {};
  return tipoTorsion == TipoTorsion::Morsa ? AnimAvance::Bucear4 : AnimAvance::Bucear3;
}

void MotorPeaton::Cuerpo::ActualizaPlomada() {
  const bool cuelga =
      (m.modo == MODO_CABLE || m.modo == MODO_VENTANA || m.modo == MODO_PALO) && Dueno().GetSector();
  const EscenarioGrafico* grafico =
      cuelga ? mundo->Graficos().GetEscenarioGrafico(Dueno().GetEscenario()) : nullptr;
  if (!grafico || !grafico->fondo) return plomada.reset();
  if (!plomada || plomada->GetEscenario() != Dueno().GetEscenario()) plomada.emplace(Dueno().GetEscenario());
  const Vector3 suelo = Suelo().EnSuelo(m.Aqui());
  plomada->Actualiza(suelo, Dueno().GetPosicion().z - suelo.z);
}
