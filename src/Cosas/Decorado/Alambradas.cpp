#include "Cosas/Decorado/Alambradas.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Cosas/Decorado/HojaPuerta.h"
#include "Cosas/Decorado/Respuesta.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Geometria/VolumenesPlanos.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

constexpr float kAlturaValla = 90;

void SerializaAlambre(FlujoMemoria& flujo, DatosAlambrada& datos) {
  Serializa(flujo, datos.ladoA);
  Serializa(flujo, datos.ladoB);
  flujo.Campos(datos.marca, datos.rota);
}

bool HayParametro(ParametroMensaje parametro) { return parametro.Numero() != 0 || parametro.Como<Bicho>(); }

}  // namespace

// --- Barbed wire ---

bool ComporAlambrada::Lee(const ElementoNotacion& d) {
  const Escenario* escenario = mundo->GetEscenario(d.GetEntero("ESC"));
  for (auto [clave, lado] : {std::pair{"POSA", &datos.ladoA}, {"POSB", &datos.ladoB}}) {
    lado->punto = d.GetVector3(clave);
    lado->sector = escenario && d.Tiene(clave) ? escenario->GetSectorEnPunto(EnPlanta(lado->punto)) : nullptr;
    if (lado->sector) continue;
    Informa(Gravedad::Error, "barbed wire needs the number of a scenario for ESC, and a %s over its ground",
            clave);
    return false;
  }
  nombresEspera.clear();
  const ElementoNotacion* lista = d.GetHijo("POSESPERA");
  for (int i = lista ? lista->NumHijos() : 0; i-- > 0;)
    nombresEspera.push_back(lista->GetHijoPorIndice(i)->ComoNombre32());
  return true;
}

void ComporAlambrada::Vincula() {
  if (Sector* sector = dueno->GetSector()) mundo->cambiosSectores.ActivaFlags(*sector, Sector::kAlambrada);
  dueno->clasesUso |= kUsoAlambrada;
  dueno->mascaraInterfaz |= kRasgoCortable;
}

void ComporAlambrada::IniciarEnMundo() {
  for (const Nombre32& nombre : std::exchange(nombresEspera, {})) {
    datos.posicionesEspera.push_back(mundo->Geometria().posiciones.BuscaPosicion(nombre));
    AvisaSiFalta(datos.posicionesEspera.back(), "POSESPERA", "position", nombre);
  }
}

void ComporAlambrada::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  const Bicho* quien = parametro.Como<Bicho>();
  if (codigo == CodigoMensaje::CORTANDO_VALLA) datos.marca = HayParametro(parametro);
  if (codigo == CodigoMensaje::ACTUA_SOBRE ||
      (codigo == CodigoMensaje::ATROPELLADO && quien && quien->tipoColision <= TipoColision::Vehiculo))
    Rompe();
}

void ComporAlambrada::Rompe() {
  Sector* sector = dueno->GetSector();
  if (std::exchange(datos.rota, true) || !sector || !sector->Es(Sector::kAlambrada)) return;
  mundo->cambiosSectores.DesactivaFlags(*sector, Sector::kAlambrada);
  dueno->PonSecuenciaSprite("ROTA");
  if (dueno->sprite) dueno->sprite->PonCapa(kCapaSuelo);
  dueno->mascaraInterfaz &= ~kRasgoCortable;
}

void ComporAlambrada::SerializaCampos(FlujoMemoria& flujo) {
  SerializaAlambre(flujo, datos);
  datos.posicionesEspera.resize(flujo.Cuenta(datos.posicionesEspera.size(), sizeof(uint32_t)));
  for (PosicionNombrada*& posicion : datos.posicionesEspera) SerializaRef(flujo, posicion);
}

// --- The wire fence ---

bool ComporVallaElectrificable::Lee(const ElementoNotacion& d) {
  escenario = d.GetEntero("ESC");
  posA = d.GetVector3("POS_A");
  posB = d.GetVector3("POS_B");
  datos.electrica = d.GetBool("ELECTRICA");
  datos.electrificada = datos.electrica && d.GetBool("ELECTRIFICADA");
  anim = d.GetCadena("ANIM");
  if (mundo->GetEscenario(escenario)) return true;
  Informa(Gravedad::Error, "a wire fence needs the number of a scenario for ESC");
  return false;
}

void ComporVallaElectrificable::Vincula() {
  dueno->clasesUso |= kUsoVallaElectrificable;
  dueno->mascaraInterfaz |= kRasgoCortable;
}

void ComporVallaElectrificable::IniciarEnMundo() {
  constexpr float kDistancia = 10;
  if (mundo->Geometria().modificaciones.EsVallaElectrificada(dueno->token))
    datos.electrica = datos.electrificada = true;
  if (Sector* sector = dueno->GetSector())
    mundo->cambiosSectores.DesactivaFlags(*sector, Sector::kTransitable);
  const Punto2 normal = mates::Unitario(lugares::AIzquierda(EnPlanta(posB - posA))) * kDistancia;
  datos.ladoA = Lado(normal);
  datos.ladoB = Lado(normal * -1);
  CreaChispas();

  auto zona = std::make_unique<Mampara>();
  zona->Inicia(posA, posB, kAlturaValla, true);
  dueno->zonaSeleccion = std::move(zona);
  mundo->RegistraBicho(*dueno, SELE);
  if (!anim.empty()) CreaSprite();
}

// Beside its middle, or where the ground there begins.
PosicionMundo ComporVallaElectrificable::Lado(Punto2 hacia) const {
  const Vector3 medio = (posA + posB) * 0.5f, punto = medio + lugares::AAltura(hacia, 0);
  Sector* sector = lugares::En(mundo->GetEscenario(escenario), punto).sector;
  if (!sector) return {punto};
  if (sector->Es(Sector::kTransitable)) return lugares::EnSuelo(*sector, EnPlanta(punto));
  const Sector::Salida salida = sector->SalidaRayo(EnPlanta(punto), hacia);
  if (!salida.borde || !salida.borde->vecino) return {punto};
  return lugares::Dentro(*salida.borde->vecino, EnPlanta(punto) + hacia * salida.t);
}

void ComporVallaElectrificable::CreaSprite() {
  constexpr float kMedioGrosor = 4;
  const auto contorno = EsquinasGiradas({0, -kMedioGrosor, Distancia(posA, posB), kMedioGrosor},
                                        mates::Unitario(EnPlanta(posB - posA)));
  auto sprite = std::make_unique<SpriteEscena>();
  if (!sprite->CreaPoligono(escenario, contorno, kAlturaValla, anim, kSolido)) return;
  sprite->PonPosicion(posA);
  sprite->posicionFija = true;
  dueno->sprite = std::move(sprite);
  mundo->AnadeIniciado(*dueno);
}

void ComporVallaElectrificable::CreaChispas() {
  if (datos.electrica) chispas.emplace(*dueno, posA, posB);
}

void ComporVallaElectrificable::Actualizar() {
  if (chispas) chispas->Actualiza(datos.electrificada && !datos.rota);
}

void ComporVallaElectrificable::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  switch (codigo) {
    case ACTUA_SOBRE:
      if (!datos.electrificada) Corta();
      break;
    case CORTANDO_VALLA: datos.marca = HayParametro(parametro); break;
    case TOCA_VALLA:
      if (Bicho* quien = parametro.Como<Bicho>(); quien && datos.electrificada)
        electrocucion.Descarga(*dueno, *quien, {.desde = 0, .hasta = 8, .altura = 55});
      break;
    case APAGAR:
    case ENCENDER:
      if (datos.electrica) datos.electrificada = codigo == ENCENDER;
      return Respuesta::Da(parametro, datos.electrificada == (codigo == ENCENDER));
    default: break;
  }
}

void ComporVallaElectrificable::Corta() {
  datos.rota = true;
  datos.marca = false;
  dueno->PonSecuenciaSprite("CORTADA");
  if (Sector* sector = dueno->GetSector()) mundo->cambiosSectores.ActivaFlags(*sector, Sector::kTransitable);
  dueno->mascaraInterfaz &= ~kRasgoCortable;
}

void ComporVallaElectrificable::SerializaCampos(FlujoMemoria& flujo) {
  SerializaAlambre(flujo, datos);
  flujo.Campos(datos.electrica, datos.electrificada, posA, posB);
}
