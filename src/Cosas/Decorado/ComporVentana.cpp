#include "Cosas/Decorado/ComporVentana.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Cosas/Decorado/OndaExpansiva.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Geometria/Cable.h"
#include "Mundo/Geometria/VolumenesPlanos.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr float kDelante = 12;  // of a wall, where one stands

uint16_t Capacidades(const ElementoNotacion& d,
                     std::initializer_list<std::pair<std::string_view, Transfer::Capacidad>> claves) {
  uint16_t capacidades = 0;
  for (const auto& [clave, capacidad] : claves)
    if (d.GetBool(clave)) capacidades |= capacidad;
  return capacidades;
}

std::optional<Vector3> PuntoOpcional(const ElementoNotacion& d, std::string_view clave) {
  return d.Tiene(clave) ? std::optional(d.GetVector3(clave)) : std::nullopt;
}

int32_t TicksInteresante() {
  constexpr int32_t kSinParametros = 20;
  return parametrosGlobales ? parametrosGlobales->Dato("TICKS_VENTANA_INTERESANTE_GRANADEROS").ComoEntero()
                            : kSinParametros;
}

// Above 0 on the left of the way from a to b.
float DistanciaConSigno(Punto2 a, Punto2 b, Punto2 p) {
  const float distancia = geometria::MasCercanoDeSegmento(a, b, p).distancia;
  return ProductoCruz(b - a, p - a) >= 0 ? distancia : -distancia;
}

bool SeCaeBien(const Sector& sector) {
  return sector.Es(Sector::kTransitable) && !sector.Es(Sector::kAlambrada);
}

}  // namespace

// --- Its life ---

bool ComporVentana::Lee(const ElementoNotacion& d) {
  using enum Transfer::Capacidad;
  if (const ElementoNotacion* pos = d.GetHijo("POS")) {
    datos.definido = true;
    datos.lugar = datos.destinoSalto = lugares::Lee(*pos);
    datos.escenario = mundo->IndiceEscenario(pos->GetCadena("ESC"));
    datos.angulo = d.GetAngulo("ANGULO");
    if (d.Tiene("MEJOR_ANGULO")) datos.mejorAngulo = d.GetAngulo("MEJOR_ANGULO");
    datos.mejorAnguloForzado = datos.mejorAngulo && d.GetBool("MEJOR_ANGULO_FORZADO");
  }
  if (const auto marco = MarcoAbertura::Lee(d.GetHijo("MARCO_VENTANA"))) {
    datos.tieneMarco = true;
    datos.marcoP1 = marco->p1;
    datos.marcoP2 = marco->p2;
    datos.alturaMarco = marco->altura;
  }
  datos.refAsomado = PuntoOpcional(d, "POS_REF_ASOMADO");
  if (const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(datos.escenario))
    for (const float altura : std::span(grafico->alturaVisionDummys).first<3>()) {
      if (altura >= datos.refAsomado.value_or(Vector3{}).z) break;
      ++datos.nivel;
    }

  clon.reset();
  if (d.GetBool("CLONAR"))
    clon = Clon{Capacidades(d, {{"SE_PUEDE_MIRAR_DESDE_CLON", kMira},
                                {"PUEDEN_COLARSE_DESDE_CLON", kPasa},
                                {"CLON_TIENE_SUELO", kTieneSuelo},
                                {"CLON_NO_DIBUJA_DUMMYS", kNoDibujaDummys}}),
                d.GetAngulo("MEJOR_ANGULO_CLON"), d.GetBool("MEJOR_ANGULO_FORZADO_CLON"),
                d.GetBool("CLON_PUEDE_COLGAR_GANCHO")};
  datos.puedeDesenrollar = d.GetBool("PUEDE_DESENROLLAR_ESCALA", true);
  datos.conDummy = !d.GetBool("SIN_DUMMY");
  datos.capacidades = Capacidades(d, {{"MIRA", kMira},
                                      {"TIENE_SUELO", kTieneSuelo},
                                      {"NO_DIBUJA_DUMMYS", kNoDibujaDummys},
                                      {"PASA", kPasa}});
  return !datos.Puede(kPasa) || LeePaso(d);
}

bool ComporVentana::LeePaso(const ElementoNotacion& d) {
  datos.soloCanijos = d.GetBool("SOLO_CANIJOS");
  datos.colarse = d.GetBool("COLARSE");
  if (!d.GetBool("SALTA")) return true;
  datos.capacidades |= Transfer::kSalta;
  datos.inicioSalto = PuntoOpcional(d, "XYZ_EMPIEZA_SALTO");
  const Escenario* fuera = mundo->GetEscenario(datos.escenario);
  if (d.Tiene("XYZ_SALTO")) datos.destinoSalto = lugares::En(fuera, d.GetVector3("XYZ_SALTO"));
  if (d.Tiene("POS_CANALON")) datos.posCanalon = lugares::En(fuera, d.GetVector3("POS_CANALON"));
  if (d.Tiene("POS_CANALON")) datos.canalon = BuscaCable(d.GetCadena("CANALON"));
  datos.cable = BuscaCable(d.GetCadena("CABLE"));
  return true;
}

void ComporVentana::Vincula() {
  dueno->marcas |= kMarcaPaso;
  dueno->clasesUso |= kUsoVentana;
  if (datos.Puede(Transfer::kMira)) dueno->clasesUso |= kUsoMirarPorVentana;
  if (datos.Puede(Transfer::kSalta)) dueno->clasesUso |= kUsoSaltarPorVentana;
}

void ComporVentana::Desvincula() { dueno->marcas &= ~kMarcaPaso; }

void ComporVentana::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campo(cuentaInteresante);
  datos.Serializa(flujo);
  recientes.Serializa(flujo);
}

// --- Its places ---

void ComporVentana::IniciarEnMundo() {
  dueno->ActualizaZonaSeleccion();
  if (!datos.lugar.sector) return;
  if (clon) CreaClon(*clon);
  if (datos.Puede(Transfer::kSalta) && datos.esPrincipal) BuscaSueloExterior();
  if (datos.puedeDesenrollar)
    datos.piePropio = lugares::Andando(dueno->GetLugar(), kDelante, dueno->GetAngulo());

  Transfer* otra = datos.Hermano();
  if (!otra || !datos.tieneMarco) return;
  const Transfer::Colgadura sitio = SitioParaColgar(otra->bicho->GetAngulo());
  if (datos.puedeDesenrollar) datos.escala = sitio;
  if (clon && clon->colgarGancho) {
    otra->gancho = sitio;
    otra->puedeColgarGancho = sitio.pie.sector->Es(Sector::kTransitable);
  }
}

void ComporVentana::CreaClon(const Clon& como) {
  Bicho& otro = CreaAccesorio("C_", *dueno, "TVEN", datos.lugar, datos.angulo);
  datos.hermano = &otro;
  if (dueno->forma) {
    auto forma = std::make_unique<FormaCilindro>();
    forma->Inicia(dueno->forma->altura, dueno->forma->RadioEnvolvente());
    otro.forma = std::move(forma);
  }
  auto zona = std::make_unique<LinExtru>();
  zona->IniciaSimetrico(
      datos.alturaMarco, Distancia(datos.marcoP1, datos.marcoP2), datos.marcoP1.z - datos.lugar.punto.z,
      DistanciaConSigno(EnPlanta(datos.marcoP2), EnPlanta(datos.marcoP1), EnPlanta(datos.lugar.punto)),
      datos.angulo, true);
  otro.zonaSeleccion = std::move(zona);

  auto ventana = std::make_unique<ComporVentana>();
  ventana->Activar();
  Transfer& cara = ventana->datos;
  cara.definido = true;
  cara.esPrincipal = cara.conDummy = false;
  cara.hermano = dueno;
  cara.capacidades = como.capacidades;
  cara.colarse = cara.Puede(Transfer::kPasa);
  cara.lugar = dueno->GetLugar();
  cara.escenario = dueno->GetEscenario();
  cara.angulo = dueno->GetAngulo();
  cara.mejorAngulo = como.mejorAngulo;
  cara.mejorAnguloForzado = como.anguloForzado;
  cara.fachada = datos.fachada;
  cara.puedeColgarGancho = como.colgarGancho;
  if (como.colgarGancho)
    cara.puntoGancho = lugares::EnSuelo(*datos.lugar.sector, EnPlanta(datos.lugar.punto));
  otro.SetComportamiento(std::move(ventana));
  otro.IniciaEnMundo();
  mundo->RegistraBicho(otro, SELE);
}

// Where a jump comes down: further out from a high window, and beyond whatever can't be landed on.
void ComporVentana::BuscaSueloExterior() {
  constexpr float kSalto = 38.5f, kSaltoAlto = 53.5f, kAlta = 50, kMargen = 40;
  const Punto2 afuera = geometria::Direccion(datos.angulo);
  const auto sondea = [&](float distancia) {
    return lugares::Desde(datos.lugar, datos.lugar.punto + lugares::AAltura(afuera * distancia, 0));
  };
  PosicionMundo sonda = sondea(kSalto);
  if (sonda.sector && sonda.sector->GetAltura(EnPlanta(sonda.punto)) + kAlta < datos.lugar.punto.z)
    sonda = sondea(kSaltoAlto);
  if (!sonda.sector) return;

  const Punto2 desde = EnPlanta(sonda.punto);
  PosicionMundo suelo = lugares::EnSuelo(*sonda.sector, desde);
  for (float avance = -1; !SeCaeBien(*suelo.sector);) {
    const auto cruces = suelo.sector->CrucesRecta(desde, afuera);
    if (!cruces || cruces->salida.t <= avance || cruces->salida.t > kMargen || !cruces->salida.borde->vecino)
      return;
    avance = cruces->salida.t;
    suelo = lugares::Dentro(*cruces->salida.borde->vecino, desde + afuera * avance);
  }
  datos.sueloExterior = suelo;
  datos.capacidades |= Transfer::kSueloExterior;
}

// At the foot of the wall, as near to the middle of the frame as the ground outside reaches.
Transfer::Colgadura ComporVentana::SitioParaColgar(Angulo rumbo) const {
  constexpr float kEscalon = 50, kBajoLaVentana = 50;
  const Vector3 medio = (datos.marcoP1 + datos.marcoP2) * 0.5f;
  const PasoRecto paso = Escenario::PasoRectoPosibleFiltro(
      datos.lugar.punto, medio, datos.lugar.sector, {kEscalon, kEscalon},
      [](const Sector& sector) { return !sector.Es(Sector::kTransitable); });
  Transfer::Colgadura sitio;
  sitio.angulo = rumbo;
  sitio.pie = paso || !paso.borde
                  ? lugares::EnSuelo(*paso.sector, EnPlanta(paso ? medio : paso.parada))
                  : lugares::Dentro(*paso.sector, paso.borde->PuntoMasCercano(EnPlanta(medio)));
  sitio.salida = lugares::Andando(sitio.pie, kDelante, rumbo);
  sitio.salida.punto.z = datos.lugar.punto.z - kBajoLaVentana;
  return sitio;
}

// --- What happens to it ---

void ComporVentana::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  constexpr float kExplosionFuera = 55, kExplosionDentro = 10;  // above the face that a blast comes out of
  Bicho* quien = parametro.Como<Bicho>();
  switch (codigo) {
    case IMPACTO:
      if (datos.Hermano() && EsExplosion(parametro))
        SaleExplosionPor(*datos.hermano, datos.esPrincipal ? kExplosionFuera : kExplosionDentro);
      break;
    case USA_TRANSFER:
      if (!quien) break;
      recientes.Anota(*quien);
      return mundo->RegistraBicho(*dueno, VISI | EJEC);
    case TRANSFER_HERMANO: datos.hermano = quien; break;
    case ABRE_CON_SOPLETE:
      datos.bloqueado = false;
      if (Transfer* otra = datos.Hermano()) otra->bloqueado = false;
      break;
    case VENTANA_INTERESANTE:
      dueno->marcas |= kMarcaVentanaInteresante;
      cuentaInteresante = TicksInteresante();
      return mundo->RegistraBicho(*dueno, VISI | EJEC);
    case VENTANA_OLVIDADA:
      dueno->marcas &= ~kMarcaVentanaInteresante;
      cuentaInteresante = 0;
      break;
    default: break;
  }
}

void ComporVentana::Actualizar() {
  recientes.Envejece();
  if (cuentaInteresante > 0 && --cuentaInteresante > 0) return;
  dueno->marcas &= ~kMarcaVentanaInteresante;
  if (recientes.Vacio()) mundo->DesregistraBicho(*dueno, VISI | EJEC);
}
