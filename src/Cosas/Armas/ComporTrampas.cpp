#include "Cosas/Armas/ComporTrampas.h"

#include <algorithm>
#include <utility>

#include "Base/utils/SerializaPartes.h"
#include "Cosas/Armas/Explosion.h"
#include "Cosas/Armas/Montones.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/CuerdaEscena.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/VolumenesLigados.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

namespace {

using enum CodigoMensaje;

Bicho* SoldadoQuePisa(CodigoMensaje codigo, ParametroMensaje parametro) {
  Bicho* quien = codigo == ATROPELLADO ? parametro.Como<Bicho>() : nullptr;
  const bool soldado = quien && EsSoldado(quien->tipo);
  return soldado && !(quien->estado & Bicho::kFueraDeJuego) ? quien : nullptr;
}

}  // namespace

// --- The bear trap ---

void ComporCepo::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo == ABRE_CEPO) {
    abierto = true;
    dueno->PonSecuenciaSprite("ABIERTO");
  } else if (Bicho* victima = SoldadoQuePisa(codigo, parametro); victima && std::exchange(abierto, false)) {
    dueno->PonSecuenciaSprite("CERRADO");
    EnviaImpacto(*victima, {.impacto = Impacto(TipoImpacto::Mortal), .atacante = dueno});
    LanzaSonidoFisico(TipoSonido::CEPO, *dueno, kVolumenArmas);
  }
}

void ComporCepo::SerializaCampos(FlujoMemoria& flujo) { flujo.Campo(abierto); }

// --- The pit ---

Bicho* ComporTrampaFoso::Excava(const Bicho& quien, const PosicionMundo& donde) {
  return CreaBichoDeTexto(
      mundo->generadorTokens.NuevoToken("FOSO"),
      ".COLORPUNTOLIBRETA OBJETO .HTIP TPFS .VOLCOLISION ( Cilindro [ .RADIO 12 .ALTURA 0 ] )"
      " .ZONASELECCION ( Charco [ .RADIO 12 ] ) .LISTAS ( SELE CHOC EJEC )"
      " .COMPORTAMIENTO ( ComporTrampaFoso [ ] )"
      " .ANIMADOR ( Animador2d [ .VOL ( Cilindro [ .RADIO 12 .ALTURA 10 ] ) .ANI HOYO.AN2 ] )",
      quien, donde);
}

void ComporTrampaFoso::Tiembla() {
  if (datos.temblando || Usado()) return;
  datos.temblando = true;
  cuentaAtras = 25;
  dueno->PonSecuenciaSprite("BASE");
  mundo->RegistraBicho(*dueno, VISI);
}

void ComporTrampaFoso::Traga(Bicho& victima) {
  constexpr float kVecindad = 500;
  victima.Mensaje(CAE_EN_FOSO, *dueno);
  Tiembla();
  for (Bicho* otro : mundo->Bichos())
    if (otro != dueno && otro->tipo == TipoBicho::TRAMPA_FOSO &&
        otro->GetEscenario() == dueno->GetEscenario() &&
        LongitudCuadrada(otro->GetPosicion() - dueno->GetPosicion()) < kVecindad * kVecindad)
      otro->Mensaje(FOSO_VECINO);
  datos.conVictima = true;
  polvo = Anim2D::Crea({"POLVO.AN2", 20, 20, kSuma}, dueno->GetLugar(), dueno->GetAngulo());
  if (!polvo) dueno->PonSecuenciaSprite("TAPADO");
}

void ComporTrampaFoso::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (Bicho* victima = SoldadoQuePisa(codigo, parametro); victima && !Usado()) {
    Traga(*victima);
  } else if (codigo == FOSO_VECINO) {
    Tiembla();
  } else if (codigo == FOSO_QUIETO && std::exchange(datos.temblando, false)) {
    dueno->PonSecuenciaSprite("TAPADO");
    polvo.reset();  // nothing would move it any more
    mundo->DesregistraBicho(*dueno, dueno->categorias);
  } else if (codigo == FOSO_DESCUBIERTO && !datos.descubierto) {
    Tiembla();
    datos.descubierto = true;
    dueno->PonSecuenciaSprite("BASE");
    mundo->DesregistraBicho(*dueno, CHOC);
  }
}

void ComporTrampaFoso::Actualizar() {
  if (polvo) {
    polvo->Actualiza();
    if (!polvo->HaTerminado()) return;
    polvo.reset();
    dueno->PonSecuenciaSprite("TAPADO");
    return;
  }
  if (datos.descubierto || !datos.temblando) return;
  datos.temblando = cuentaAtras > 0;
  if (!datos.conVictima)
    dueno->PonSecuenciaSprite(datos.temblando && (cuentaAtras - 1) % 4 % 3 ? "BASE" : "SEMITAPADO");
  if (datos.temblando)
    --cuentaAtras;
  else
    mundo->DesregistraBicho(*dueno, VISI);
}

void ComporTrampaFoso::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.conVictima, datos.descubierto, datos.temblando, cuentaAtras);
  SerializaPresente(flujo, polvo);
}

// --- The trip wire ---

void ComporTrampaCable::Clava(size_t cual, const PosicionMundo& donde) {
  if (!donde.sector) return;
  piquetas[cual] =
      Anim2D::Crea({"PIQUETA.AN2", 10, 10}, {donde.sector->EnSuelo(EnPlanta(donde.punto)), donde.sector},
                   dueno->GetAngulo());
}

void ComporTrampaCable::Tensa(const TramoCable& tramo) {
  auto& cuerdas = mundo->Geometria().cuerdas;
  CuerdaEscena* cable = datos.tendido ? cuerdas.BuscaCuerda(cuerda) : nullptr;
  if (!cable) {
    Clava(0, tramo.desde);
    cable = &cuerdas.NuevaCuerda();
    cable->oyente = dueno;
    cuerda = cable->Clave();
    datos.tendido = true;
  }
  cable->PonExtremos(tramo.desde.punto, tramo.hasta.punto, dueno->GetEscenario());
  cable->PonVisible(true);
  auto linea = std::make_unique<VolumenLinea>();
  linea->Inicia(*dueno, tramo.hasta.punto);
  linea->PonExtremo(tramo.hasta.punto);  // which gives it its reach
  dueno->zonaSeleccion = std::move(linea);
  dueno->ActualizaZonaSeleccion();
}

void ComporTrampaCable::Engancha(Bicho& explosivo) {
  using enum TipoBicho;
  constexpr std::array kAdmitidos{BOMBA, BOMBA_ACT, GRANADA, MINA, MINACONTRACARRO, BOMBA_GAS};
  if (!std::ranges::count(kAdmitidos, explosivo.tipo)) return;
  SueltaExplosivo();
  explosivo.Mensaje(ENGANCHADO_A_TRAMPA, *dueno);
  datos.explosivo = &explosivo;
}

Bicho* ComporTrampaCable::SueltaExplosivo() {
  Bicho* explosivo = datos.explosivo;
  datos.explosivo = nullptr;
  if (explosivo) explosivo->Mensaje(DESENGANCHADO_DE_TRAMPA, *dueno);
  return explosivo;
}

void ComporTrampaCable::Salta(const Bicho* quien) {
  if (datos.encargado) datos.encargado->Mensaje(TRAMPA_PERDIDA, *dueno);
  datos.encargado = nullptr;
  if (Bicho* explosivo = SueltaExplosivo(); explosivo && explosivo != quien)
    explosivo->Mensaje(DISPARADO_POR_TRAMPA, *dueno);
  PideRecoger();
}

// Not at once: the world may be walking its ropes.
void ComporTrampaCable::PideRecoger() {
  porRecoger = true;
  mundo->RegistraBicho(*dueno, EJEC);
}

void ComporTrampaCable::Recoge() {
  porRecoger = false;
  if (!std::exchange(datos.tendido, false)) return;
  SueltaExplosivo();
  dueno->SetZonaSeleccionCilindro(10, 20);
  piquetas = {};
  mundo->Geometria().cuerdas.QuitaCuerdas(cuerda);
  if (datos.tendedor) datos.tendedor->Mensaje(CABLE_RETIRADO, *dueno);
}

void ComporTrampaCable::QuitarDueno() {
  if (dueno && dueno->porEliminar && datos.tendido) mundo->Geometria().cuerdas.QuitaCuerdas(cuerda);
  ComporObjeto::QuitarDueno();
}

void ComporTrampaCable::Actualizar() {
  if (!porRecoger) return;
  Recoge();
  if (!dueno->GetPortador()) dueno->SetVisible(true);
}

void ComporTrampaCable::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  Bicho* otro = parametro.Como<Bicho>();
  switch (codigo) {
    case TENSA_CABLE:
      if (const auto* tramo = parametro.Como<const TramoCable>()) Tensa(*tramo);
      break;
    case CLAVA_PIQUETA:
      if (const auto* donde = parametro.Como<const PosicionMundo>(); donde && datos.tendido) Clava(1, *donde);
      break;
    case ENGANCHA_EXPLOSIVO:
      if (otro) Engancha(*otro);
      break;
    case SUELTA_EXPLOSIVO: SueltaExplosivo(); break;
    case EXPLOSIVO_GASTADO: SueltaExplosivo(); return PideRecoger();
    case OCUPA_TRAMPA:
      if (!datos.encargado) datos.encargado = otro;
      break;
    case DESOCUPA_TRAMPA:
      if (datos.encargado == otro) datos.encargado = nullptr;
      break;
    case CRUZA_CABLE:
      if (otro && !otro->EsAliadoOMarcado()) Salta(otro);
      break;
    case IMPACTO:
      if (const auto* golpe = parametro.Como<const Golpe>();
          golpe && golpe->impacto.tipo == TipoImpacto::Explosion) {
        mundo->EliminaBicho(*dueno);
        Salta(nullptr);
      }
      break;
    case METIDO_EN_CONTENEDOR: return Recoge();
    default: break;
  }
}

void ComporTrampaCable::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.tendido, cuerda, porRecoger);
  for (Ref<Bicho>* otro : {&datos.explosivo, &datos.encargado, &datos.tendedor}) SerializaRef(flujo, *otro);
  for (auto& piqueta : piquetas) SerializaPresente(flujo, piqueta);
}
