#include "Cosas/Escondites/Jaulas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Escena/EfectoEscena.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Peaton/Buceo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

static std::vector<Bicho*> Presos(const Bicho& jaula) {
  return jaula.objetosLlevados ? jaula.objetosLlevados->GetLista() : std::vector<Bicho*>();
}

// --- The one that hangs ---

bool ComporCarcelBambu::Lee(const ElementoNotacion& d) {
  for (const auto& [clave, punto] : {std::pair{"POS_SAL", &posSalida}, {"POS_SOM", &posSombra}})
    if (const ElementoNotacion* pos = d.GetHijo(clave)) {
      *punto = pos->GetVector3("XYZ");
      if (!pos->Tiene("XYZ")) {
        Informa(Gravedad::Error, "a cage's %s needs XYZ", clave);
        return false;
      }
    }
  eventoCuerda = EventoDe(d.GetCadena("FLI_SE_CORTA_CUERDA"));
  eventoAbrir = EventoDe(d.GetCadena("FLI_SE_ABRE_CARCEL"));
  eventoMatar = EventoDe(d.GetCadena("FLI_MATAR_OCUPANTES"));
  return true;
}

void ComporCarcelBambu::IniciarEnMundo() {
  dueno->PideAnimLibre(ANIM_JAULA_MENEANDOSE);
  SuscribeBichoAEvento(eventoMatar, *dueno);
  dueno->ActivaCacheAnimacion();
}

void ComporCarcelBambu::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  if (codigo == CodigoMensaje::IMPACTO_NOTIFICADO && estado == Estado::Colgada && dueno->GetSector()) {
    estado = Estado::Cayendo;
    alturaSuelo = dueno->GetSector()->GetAltura(EnPlanta(dueno->GetPosicion()));
    dueno->QuitaCacheAnimacion();
    LanzaEvento(eventoCuerda);
  } else if (codigo == CodigoMensaje::EVENTO_MISION) {
    matar = true;
  } else if (codigo == CodigoMensaje::ACTUA_SOBRE && SePuedeAbrir()) {
    Abre();
  }
}

void ComporCarcelBambu::Abre() {
  constexpr float kSobreLaJaula = 65;
  struct Sitio {
    Punto2 desvio;
    Angulo angulo;
  };
  constexpr std::array<Sitio, 2> kSitios{{{{17, 0}, mates::DeGrados(195)}, {{0, 28}, mates::DeGrados(75)}}};
  matar = true;
  LanzaEvento(eventoAbrir);
  dueno->CambiaRepresentacion("JaulaSelvaVacia.ani");
  const Escenario* escenario = mundo->GetEscenario(dueno->GetEscenario());
  const auto junto = [&](Punto2 desvio) {
    return lugares::En(
        escenario, lugares::AAltura(EnPlanta(posSalida) + desvio, dueno->GetPosicion().z + kSobreLaJaula));
  };
  const PosicionMundo salida = junto({});
  size_t libres = 0;
  for (Bicho* preso : Presos(*dueno)) {
    if (preso->estado & Bicho::kFueraDeJuego) continue;
    const Sitio sitio = libres < kSitios.size() ? kSitios[libres] : Sitio{{}, preso->GetAngulo()};
    PosicionMundo lugar = junto(sitio.desvio);
    // A rock may be there.
    if (!lugar.sector || (salida.sector && lugar.sector->suelo != salida.sector->suelo)) lugar = salida;
    if (!dueno->objetosLlevados->Suelta(*preso, lugar)) continue;
    ++libres;
    preso->SetVisible(true);
    preso->SetAnguloMarcado(sitio.angulo);
    if (lugar.sector->suelo != TipoSuelo::Submarino)
      preso->MueveA({lugar.sector->EnSuelo(EnPlanta(lugar.punto)), lugar.sector}, sitio.angulo, false);
    else if (MotorPeaton* piernas = PeatonDe(*preso))
      piernas->Buceo().Sumerge(lugar.punto, preso->GetEscenario(), 0);
  }
}

void ComporCarcelBambu::PonAltura(float z) {
  dueno->Coloca(dueno->GetEscenario(),
                {lugares::AAltura(EnPlanta(dueno->GetPosicion()), z), dueno->GetSector()});
}

void ComporCarcelBambu::Cae() {
  constexpr float kGravedad = 0.035f, kCercaDelAgua = 20;
  velocidadCaida += kGravedad;
  caida += velocidadCaida;
  const float z = dueno->GetPosicion().z - caida;
  PonAltura(std::max(z, alturaSuelo));
  if (z < alturaSuelo + kCercaDelAgua && dueno->animador) dueno->animador->PonCapa3();
  if (z < alturaSuelo) {
    estado = Estado::HundiendoseArriba;
    LanzaSonidoFisico(TipoSonido::ZAMB, *dueno, 0.75f, CategoriaSonidoDe(*dueno));
    EmiteRuido(TipoRuido::CHP2, dueno->GetLugar(), dueno);
    CreaSalpicadura(dueno->GetEscenario(), dueno->GetPosicion());
    dueno->PideAnimLibre(ANIM_JAULA_QUIETA);
  }
  // Its shadow comes to meet it.
  const float total = alturaInicial - alturaSuelo;
  const float hecho = total > 0 ? 1 - (dueno->GetPosicion().z - alturaSuelo) / total : 1;
  dueno->ColocaObjetoSecundario(lugares::AAltura(
      EnPlanta(posSombra) + EnPlanta(dueno->GetPosicion() - posSombra) * hecho, posSombra.z));
}

void ComporCarcelBambu::CruzaLaSuperficie() {
  constexpr float kPaso = 0.7f;
  constexpr int32_t kTicks = 25;
  const int fondo = dueno->GetSector() ? mundo->EscenarioBuceoDeSector(*dueno->GetSector()) : -1;
  PosicionMundo lugar = lugares::En(mundo->GetEscenario(fondo), dueno->GetPosicion() - Vector3{0, 0, kPaso});
  if (lugar.sector) {
    PonAltura(lugar.punto.z);
    dueno->SetModoRecorte(static_cast<int32_t>(kPaso * static_cast<float>(++cuentaHundimiento)));
    if (cuentaHundimiento <= kTicks) return;
  } else {
    estado = Estado::Parada;  // there are no depths here: it stays on top, where one gets to it
  }
  if (dueno->animador) dueno->animador->ActualizaCapas();
  if (!lugar.sector) return;
  // As deep under their surface as it is under this one.
  if (const EscenarioGrafico* agua = mundo->Graficos().GetEscenarioGrafico(fondo))
    lugar.punto.z += agua->AlturaSuelo(lugar.sector, EnPlanta(lugar.punto)) - alturaSuelo;
  dueno->PonPosicion(lugar, dueno->GetAngulo());
  alturaSuelo = lugar.sector->GetAltura(EnPlanta(lugar.punto));
  dueno->SetModoRecorte(0);
  estado = Estado::HundiendoseAbajo;
}

void ComporCarcelBambu::Actualizar() {
  constexpr float kPasoAlFondo = 0.25f;
  if (estado == Estado::Cayendo) {
    Cae();
  } else if (estado == Estado::HundiendoseArriba) {
    CruzaLaSuperficie();
  } else if (estado == Estado::HundiendoseAbajo) {
    const float z = dueno->GetPosicion().z - kPasoAlFondo;
    PonAltura(std::max(z, alturaSuelo));
    if (z < alturaSuelo) estado = Estado::Parada, dueno->ActivaCacheAnimacion();
  } else {
    dueno->ColocaObjetoSecundario(posSombra);
  }
  if (estado > Estado::Cayendo && dueno->animador) dueno->animador->PonSombra(false);
  Aparta();
  for (Bicho* preso : Presos(*dueno))
    if (!(preso->categorias & EJEC)) preso->SetVisible(false);
  if (std::exchange(matar, false)) Ahoga();
}

void ComporCarcelBambu::Aparta() const {
  constexpr float kRadio = 32, kAlto = 70, kEmpujon = 5;
  const Vector3& centro = dueno->GetPosicion();
  const Escenario* escenario = mundo->GetEscenario(dueno->GetEscenario());
  for (Bicho* otro : mundo->Conjunto(VISI)) {
    const Vector3 d = otro->GetPosicion() - centro;
    if (otro->GetEscenario() != dueno->GetEscenario() || d.z < 0 || d.z >= kAlto || EnPlanta(d) == Punto2{} ||
        LongitudCuadrada(EnPlanta(d)) >= kRadio * kRadio)
      continue;
    // At rest it lets people by: one comes to open it, and another would swim against it until he drowns.
    if (estado == Estado::Parada && otro->motor && otro->motor->GetEstado() == EstadoMotor::EnMarcha)
      continue;
    const Punto2 paso = mates::Unitario(EnPlanta(d)) * kEmpujon;
    const PosicionMundo lugar = lugares::En(escenario, otro->GetPosicion() + Vector3{paso.x, paso.y, 0});
    if (lugar.sector) otro->Coloca(dueno->GetEscenario(), lugar);
  }
}

void ComporCarcelBambu::Ahoga() {
  std::vector<Bicho*> vivos = Presos(*dueno);
  std::erase_if(vivos, [](const Bicho* preso) { return preso->vida <= 0; });
  if (!vivos.empty()) dueno->PideAnimLibre(ANIM_RASOS_AHOGANDOSE);
  for (auto preso = vivos.rbegin(); preso != vivos.rend(); ++preso)
    EnviaImpacto(**preso, {Impacto(TipoImpacto::Mortal)});
}

void ComporCarcelBambu::SerializaCampos(FlujoMemoria& flujo) {
  constexpr int32_t kMuchosTicks = 1000;
  SerializaIndice(flujo, estado, Estado::Parada, "a state of a cage");
  SerializaIndice(flujo, cuentaHundimiento, kMuchosTicks, "a depth of a cage");
  flujo.Campos(caida, velocidadCaida, posSalida, posSombra, matar, eventoCuerda, eventoAbrir, eventoMatar,
               alturaInicial, alturaSuelo);
}

// --- The one on the bottom ---

bool ComporJaulaBambuAcuatica::Lee(const ElementoNotacion& definicion) {
  datos.posSalida = definicion.GetVector3("POSSALIDA");
  const std::string evento = definicion.GetCadena("FLI_PRISIONERO_LIBERADO");
  eventoLiberado = evento == "NADITA" ? EventoMision::Ninguno : EventoDe(evento);
  return true;
}

PosicionMundo ComporJaulaBambuAcuatica::Salida() const {
  const Vector3 porEncima = datos.posSalida + Vector3{0, 0, 100};
  return {datos.posSalida, lugares::En(mundo->GetEscenario(dueno->GetEscenario()), porEncima).sector};
}

void ComporJaulaBambuAcuatica::Dibuja() {
  constexpr float kLado = 100;
  sprite = std::make_unique<SpriteEscena>();
  if (!sprite->CreaRectangulo(dueno->GetEscenario(), kLado, kLado, "JaulaAcuatica.AN2", kSolido))
    return sprite.reset();
  sprite->PonSecuencia(abierta ? "ABIERTA" : "CERRADA");
  sprite->PonPosicion(dueno->GetPosicion());
}

void ComporJaulaBambuAcuatica::IniciarEnMundo() {
  Dibuja();
  const std::vector<Bicho*> presos = Presos(*dueno);
  if (abierta || presos.size() != 1) return;
  presos[0]->PonPosicion(Salida(), 0);
  mundo->RegistraBicho(*presos[0], EJEC);
  presos[0]->SetVisible(true);
  presos[0]->ActivaOrdenacionPreferente();
}

void ComporJaulaBambuAcuatica::Actualizar() {
  if (!sprite) return;
  sprite->PonPosicion(dueno->GetPosicion());
  sprite->Avanza();
}

void ComporJaulaBambuAcuatica::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  if (codigo != CodigoMensaje::ACTUA_SOBRE && codigo != CodigoMensaje::LIBERA_PRISIONERO) return;
  Bicho* preso = dueno->objetosLlevados ? dueno->objetosLlevados->Primero() : nullptr;
  if (!preso || !dueno->objetosLlevados->Suelta(*preso, Salida())) return;
  preso->MueveA(Salida(), 0, false);
  preso->DesactivaOrdenacionPreferente();
  abierta = true;
  Dibuja();
  LanzaEvento(eventoLiberado);
}

void ComporJaulaBambuAcuatica::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(abierta, eventoLiberado, datos.posSalida);
  SerializaSprite(flujo, sprite);
}
