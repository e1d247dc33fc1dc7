#include "Cosas/Decorado/ComporPuertaCorrediza.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Decorado/Respuesta.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

// --- Its life ---

// A pair of which one point lies nowhere is left out whole, so that the others stay pairs.
void ComporPuertaCorrediza::Huella::Lee(const ElementoNotacion& d, const std::string& sufijo) {
  *this = {};
  const Escenario* escenario = mundo->BuscaEscenarioPorNombre(d.GetCadena("ESCENARIO"));
  const ElementoNotacion *cubiertos = d.GetHijo("SECTORES_DEBAJO" + sufijo),
                         *salidas = d.GetHijo("SECTORES_ESCAPE" + sufijo);
  if (!escenario || !cubiertos || !salidas) return;
  const std::vector<Vector3> puntos = cubiertos->ComoPuntos3(), escapes = salidas->ComoPuntos3();
  for (size_t i = 0; i < std::min(puntos.size(), escapes.size()); ++i) {
    Sector *sector = escenario->GetSectorBajoPunto(puntos[i]),
           *salida = escenario->GetSectorBajoPunto(escapes[i]);
    if (!sector || !salida) {
      Informa(Gravedad::Aviso,
              "sliding gate: SECTORES_DEBAJO%s or SECTORES_ESCAPE%s has no ground at its place %d",
              sufijo.c_str(), sufijo.c_str(), static_cast<int>(i) + 1);
      continue;
    }
    mundo->cambiosSectores.ActivaFlags(*sector, Sector::kBajoHoja);
    debajo.push_back(sector);
    escape.push_back(salida);
  }
}

bool ComporPuertaCorrediza::Lee(const ElementoNotacion& d) {
  puntoA = d.GetVector3("PUNTO_A");
  puntoB = d.GetVector3("PUNTO_B");
  doble = d.GetBool("DOBLE");
  enganchadas = doble && d.GetBool("ENGANCHADAS");
  moverHaciaB = enganchadas && d.GetBool("MOVER_HACIA_B");
  distRec = d.GetReal("DIST_REC");
  velRec = std::max(d.GetEntero("VEL_REC"), 1);
  animA = d.GetCadena("ANIM_A");
  animB = doble ? d.GetCadena("ANIM_B") : "";
  altura = d.GetReal("ALTURA");
  grosor = d.GetReal("GROSOR");
  hojasOclusoras = d.GetBool("HOJAS_OCLUSORAS");
  puertaAsociada = d.GetNombre32("PUERTA_ASOCIADA");
  datos.abierta = d.GetBool("EMPIEZA_ABIERTA");
  avance = datos.abierta ? velRec : 0;
  huellaCerrada.Lee(d, "");
  huellaAbierta.Lee(d, "_ABIERTA");
  fachadas.clear();
  const ElementoNotacion* lista = d.GetHijo("FACHADAS");
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    fachadas.push_back(lista->GetHijoPorIndice(i)->ComoEntero());
  return true;
}

void ComporPuertaCorrediza::IniciarEnMundo() {
  using enum ModificacionesPostInicio::FlagPuerta;
  const uint32_t banderas = mundo->Geometria().modificaciones.FlagsPuerta(dueno->token);
  datos.electrificable = banderas & kElectrificable;
  datos.electrificada = banderas & kElectrificada;
  if (Sector* suyo = dueno->GetSector(); suyo && !std::ranges::count(huellaCerrada.debajo, suyo))
    huellaCerrada.debajo.push_back(suyo);
  CreaHojas();
  AplicaEstado();
}

void ComporPuertaCorrediza::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.abierta, datos.electrificable, datos.electrificada, puntoA, puntoB, velRec, distRec,
               altura, grosor, doble, enganchadas, moverHaciaB, hojasOclusoras, moviendo);
  if (velRec < 1) flujo.Falla("a gate that takes no time");
  SerializaIndice(flujo, avance, velRec, "a place of a gate");
  flujo.Cadena(animA);
  flujo.Cadena(animB);
  flujo.Nombre(puertaAsociada);
  for (Huella* huella : {&huellaCerrada, &huellaAbierta}) {
    lugares::Serializa(flujo, huella->debajo);
    lugares::Serializa(flujo, huella->escape);
  }
  fachadas.resize(flujo.Cuenta(fachadas.size(), sizeof(int32_t)));
  for (int32_t& fachada : fachadas) flujo.Campo(fachada);
}

// --- Its leaves ---

// Each opens away from the other. Hooked ones go to the same side, and the far one slides behind the near
// one.
void ComporPuertaCorrediza::CreaHojas() {
  constexpr float kHolgura = 0.1f;
  const float vano = Distancia(puntoA, puntoB), largo = doble ? vano / 2 - kHolgura : vano;
  const Vector3 haciaB = mates::VectorUnitario(puntoB - puntoA);
  const Vector3 recorrido = haciaB * ((distRec != 0 ? distRec : vano) * (doble ? 0.5f : 1));
  hojas.clear();
  hojas.push_back({puntoA, recorrido * (moverHaciaB ? 2.0f : -1.0f)});
  if (doble) hojas.push_back({puntoB, recorrido * (enganchadas && !moverHaciaB ? -2.0f : 1.0f)});
  if (enganchadas)
    hojas[1].cerrada = puntoB + Vector3{-haciaB.y, haciaB.x, haciaB.z} *
                                    ((2 * grosor + kHolgura) * (moverHaciaB ? -1.0f : 1.0f));

  for (bool segunda = false; Hoja & hoja : hojas) {
    const std::string& anim = segunda ? animB : animA;
    const Limites caja{segunda ? -largo : 0, -grosor, segunda ? 0 : largo, grosor};
    segunda = true;
    auto sprite = std::make_unique<SpriteEscena>();
    if (anim.empty() || !sprite->CreaPoligono(dueno->GetEscenario(), EsquinasDe(caja), altura, anim, kSolido))
      continue;
    hoja.sprite = std::move(sprite);
    hoja.cuerpo = std::make_unique<CuerpoHoja>(*dueno, hoja.cerrada, caja, altura, 0);
    hoja.cuerpo->angulo = geometria::Rumbo(EnPlanta(haciaB));
    hoja.sprite->PonAngulo(hoja.cuerpo->angulo);
  }
  ColocaHojas();
  if (datos.electrificable) chispas.emplace(*dueno, puntoA, puntoB);
}

void ComporPuertaCorrediza::ColocaHojas() {
  uint32_t opciones = 0;
  if (datos.abierta || moviendo) opciones |= VolumenEspecial::kEmpuja;
  if (moviendo) opciones |= VolumenEspecial::kObstaculo;
  if (hojasOclusoras) opciones |= VolumenEspecial::kOclusor;
  for (Hoja& hoja : hojas) {
    if (!hoja.sprite) continue;
    const Vector3 donde =
        hoja.cerrada + hoja.recorrido * (static_cast<float>(avance) / static_cast<float>(velRec));
    hoja.sprite->PonPosicion(donde);
    hoja.cuerpo->lugar = lugares::Desde(dueno->GetLugar(), donde);
    // There is no way around one that is drawn up: whoever set out to go through would stop below it.
    const bool sube = EnPlanta(hoja.recorrido) == Punto2{};
    hoja.cuerpo->opciones = sube ? opciones & ~VolumenEspecial::kObstaculo : opciones;
  }
}

// --- Opening and shutting ---

void ComporPuertaCorrediza::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  if (codigo == CORTA_CORRIENTE || codigo == DA_CORRIENTE) datos.electrificada = codigo == DA_CORRIENTE;
  if (codigo == APAGAR || codigo == ENCENDER) Respuesta::Da(parametro, Desliza(codigo == ENCENDER));
}

bool ComporPuertaCorrediza::Desliza(bool abre) {
  if ((datos.electrificable && datos.electrificada) || abre == datos.abierta) return false;
  // The leaves of doors don't count: its own, and that of the door in it, touch these sectors.
  const auto ocupado = [](const Sector* sector) {
    return std::ranges::any_of(sector->obstaculos, &ObstaculoSector::EsBicho);
  };
  if (std::ranges::any_of((abre ? huellaAbierta : huellaCerrada).debajo, ocupado)) return false;

  for (Sector* sector : Destino().debajo)
    mundo->cambiosSectores.DesactivaFlags(*sector, Sector::kProximoIntransitable);
  datos.abierta = abre;
  for (Sector* sector : Destino().debajo)
    mundo->cambiosSectores.ActivaFlags(*sector, Sector::kProximoIntransitable);
  if (abre && !moviendo) {
    AplicaEstado();
    huellaAbierta.Despeja();
  }
  moviendo = true;
  ColocaHojas();
  return true;
}

Sector* ComporPuertaCorrediza::Huella::VecinoLibre(const Sector& sector) const {
  Sector* mejor = nullptr;
  const auto lejania = [&](const Sector& otro) { return LongitudCuadrada(otro.centro - sector.centro); };
  for (const BordeSector& borde : sector.bordes)
    if (borde.vecino && borde.vecino->Es(Sector::kTransitable) && !std::ranges::count(debajo, borde.vecino) &&
        (!mejor || lejania(*borde.vecino) < lejania(*mejor)))
      mejor = borde.vecino;
  return mejor;
}

Sector* ComporPuertaCorrediza::Huella::Salida(size_t i) const {
  Sector* const suya = i < escape.size() ? escape[i] : nullptr;
  return suya ? suya : VecinoLibre(*debajo[i]);
}

void ComporPuertaCorrediza::Huella::Despeja() const {
  for (size_t i = 0; i < debajo.size(); ++i) lugares::Despeja(*debajo[i], Salida(i));
}

void ComporPuertaCorrediza::AplicaEstado() {
  GestorCambiosSectores& cambios = mundo->cambiosSectores;
  const uint32_t oclusor = hojasOclusoras ? uint32_t{Sector::kOclusor} : 0;
  for (Sector* sector : (datos.abierta ? huellaCerrada : huellaAbierta).debajo) {
    cambios.ActivaFlags(*sector, Sector::kTransitable);
    cambios.DesactivaFlags(*sector, oclusor);
  }
  const Huella& cubierta = Destino();
  for (size_t i = 0; i < cubierta.debajo.size(); ++i)
    cambios.AnadeCambioSector(*cubierta.debajo[i], cubierta.Salida(i), oclusor, Sector::kTransitable);

  for (const int32_t id : fachadas)
    if (DatosFachada* fachada = mundo->Geometria().fachadas.BuscaFachadaPorId(id))
      fachada->opciones = datos.abierta ? fachada->opciones & ~DatosFachada::kEnJuego
                                        : fachada->opciones | DatosFachada::kEnJuego;
  if (Bicho* puerta = mundo->BuscaBichoPorToken(puertaAsociada);
      puerta && puerta->tipo == TipoBicho::PUERTASECTOR)
    puerta->Mensaje(datos.abierta ? CodigoMensaje::RETEN_PUERTA : CodigoMensaje::SUELTA_PUERTA);
}

void ComporPuertaCorrediza::Actualizar() {
  if (chispas) chispas->Actualiza(datos.electrificada);
  if (!moviendo) return;
  if (avance != (datos.abierta ? velRec : 0)) {
    avance += datos.abierta ? 1 : -1;
  } else {
    moviendo = false;
    if (!datos.abierta) {
      AplicaEstado();
      huellaCerrada.Despeja();
    }
    for (Sector* sector : Destino().debajo)
      mundo->cambiosSectores.DesactivaFlags(*sector, Sector::kProximoIntransitable);
  }
  ColocaHojas();
}
