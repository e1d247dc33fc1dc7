#include "Gente/Fauna/ComporBancoPeces.h"

#include <algorithm>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Gente/Fauna/Instinto.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/Medidas.h"
#include "Mundo/Caminos/RutaPredefinida.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr float kVistaPeces2 = 200 * 200, kEncima2 = 100 * 100, kDistanciaHuida = 150, kTrechoMinimo = 0.1f;

Vector3 Interpola(const Vector3& a, const Vector3& b, float t) { return a + (b - a) * t; }

// How far it can swim towards a point; the shore may be no higher than the water.
PasoRecto PorElAgua(const Vector3& desde, const Vector3& hasta, Sector* sector) {
  constexpr Escalones kCualquiera{1e8f, 1e8f};
  const auto moja = [](const Sector& s) { return s.EsMojado(); };
  if (!sector || !moja(*sector)) return {.libre = true};
  return Escenario::PasoRectoPosibleFiltro(desde, hasta, sector, kCualquiera, moja);
}

// The shore ends its way like a wall.
PasoRecto Nada(const Vector3& desde, const Vector3& hasta, Sector* sector) {
  const PasoRecto agua = PorElAgua(desde, hasta, sector);
  return agua ? Escenario::TrayectoLibreSobreSuelo(desde, hasta, sector) : agua;
}

}  // namespace

bool ComporBancoPeces::LeerDefinicion(const ElementoNotacion& definicion) {
  numGrupos = definicion.GetEntero("CANTIDAD_MULTIPECES", 1);
  if (numGrupos < 0 || numGrupos > Cardumen::kMaxGrupos) {
    Informa(Gravedad::Error, "CANTIDAD_MULTIPECES is %d; it has to be from 0 to %d", numGrupos,
            Cardumen::kMaxGrupos);
    return false;
  }
  const int dato = parametrosGlobales ? parametrosGlobales->IndiceDato("TIEMPO_PECES_COMIENDO") : -1;
  tiempoComiendo = dato < 0 ? 30 : std::max(parametrosGlobales->Dato(dato).ComoEntero(), 1);
  velocidad = definicion.GetReal("VELOCIDAD_BANCO", 1);
  velocidadComiendo = definicion.GetReal("VELOCIDAD_BANCO_COMIENDO", 4);
  velocidadHuida = definicion.GetReal("VELOCIDAD_BANCO_HUYENDO", 5);
  volumen = definicion.GetReal("VOLUMEN_OCUPADO", 100);
  nombreRuta = definicion.GetNombre32("RUTA");
  piranas = definicion.GetNombre32("TIPOPECES") == "PIRANYAS";
  return Comportamiento::LeerDefinicion(definicion);
}

bool ComporBancoPeces::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  centro = bicho.GetPosicion();
  generador.SiembraConNombre(bicho.token);
  if (bicho.vista) bicho.vista->SetModo(ModoVista::Circulo);
  // Without a body its eyes would lie on the floor, and see nobody.
  if (bicho.vista && !bicho.forma) bicho.vista->alturaOjos = 10;
  fauna::BuscaMarcas(bicho, kMarcaSoldado | kMarcaIntruso | kMarcaRobles);
  bicho.estado |= Bicho::kVistaApagada;
  bicho.tipo = TipoBicho::ARPON_PECES;
  cardumen.Inicia(numGrupos, generador);
  return true;
}

void ComporBancoPeces::IniciarEnMundo() { cardumen.CargaModelos(dueno->GetEscenario(), piranas); }

void ComporBancoPeces::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  flujo.Nombre(nombreRuta);
  flujo.Campos(piranas, tiempoComiendo, velocidad, velocidadHuida, velocidadComiendo, volumen);
  if (tiempoComiendo < 1) flujo.Falla("a shoal without a time to feed");
  SerializaIndice(flujo, estado, Estado::Inicio, "a state of a shoal");
  SerializaIndice(flujo, movimiento, Movimiento::HaciaPunto, "a movement of a shoal");
  puntos.resize(flujo.Cuenta(puntos.size(), sizeof(Vector3)));
  for (Vector3& punto : puntos) flujo.Campo(punto);
  SerializaIndice(flujo, tramoActual, static_cast<uint32_t>(std::max<size_t>(puntos.size(), 1) - 1),
                  "a leg of a shoal's route");
  Trecho& t = trecho;
  flujo.Campos(centro, avanceTramo, t.origen, t.destino, t.avance, t.paso, t.velocidad, t.frenaAlSalir);
  flujo.Campos(t.frenaAlLlegar, t.terminado, t.alcanzado, t.rodeoPendiente, t.frenaAlFinal, t.destinoFinal);
  SerializaRef(flujo, objetivo);
  flujo.Campos(acercandose, comiendo, enCorro, cuentaMordisco, esperaHuida);
  SerializaIndice(flujo, cuentaComida, tiempoComiendo, "a time to feed");
  generador.Serializa(flujo);
  cardumen.Serializa(flujo);
}

void ComporBancoPeces::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  Bicho* quien = codigo == CodigoMensaje::COMIDA_PECES ? parametro.Como<Bicho>() : nullptr;
  if (!quien || estado == Estado::Comiendo) return;
  if (estado == Estado::Inicio) ConstruyeRuta();
  objetivo = quien;
  estado = Estado::Comiendo;
  comiendo = trecho.rodeoPendiente = false;
  acercandose = !piranas;
  enCorro = piranas;
  if (!piranas) return VeAlObjetivo(true);
  cuentaComida = tiempoComiendo;
  movimiento = Movimiento::Parado;
}

void ComporBancoPeces::Actualizar() {
  if (estado == Estado::Inicio) ConstruyeRuta();
  if (piranas)
    BuscaPresa();
  else
    MiraAmenazas();
  if (estado == Estado::Huyendo && trecho.alcanzado) RetomaRuta();
  if (estado == Estado::Comiendo) Come();
  if (estado == Estado::Atacando) Ataca();
  if (movimiento == Movimiento::PorLaRuta) AvanzaRuta();
  if (movimiento == Movimiento::HaciaPunto) AvanzaHaciaPunto();
  AnimaGrupos();
  MueveDueno();
  if (mundo->Graficos().SeVe(dueno->GetEscenario())) cardumen.ColocaModelos(dueno->GetEscenario());
}

// --- Its route ---

void ComporBancoPeces::ConstruyeRuta() {
  AvisaSiFalta(mundo->Reglas().BuscaRutaPorNombre(nombreRuta), dueno->token, "route", nombreRuta);
  if (const RutaPredefinida* ruta = mundo->Reglas().BuscaRutaPorNombre(nombreRuta))
    for (const PuntoRuta& punto : ruta->Puntos())
      if (const auto* escala = std::get_if<rutina::IrAPunto>(&punto.paso))
        puntos.push_back(escala->lugar.punto);
  RetomaRuta();
}

void ComporBancoPeces::RetomaRuta() {
  estado = Estado::Ruta;
  objetivo = nullptr;
  enCorro = false;
  VeALaRuta();
}

void ComporBancoPeces::VeALaRuta() {
  const auto cercano =
      std::ranges::min_element(puntos, {}, [&](const Vector3& p) { return LongitudCuadrada(p - centro); });
  tramoActual = static_cast<uint32_t>(cercano - puntos.begin());
  avanceTramo = 0;
  movimiento = Movimiento::PorLaRuta;
  trecho.rodeoPendiente = false;
}

void ComporBancoPeces::AvanzaRuta() {
  if (puntos.empty()) return;
  const auto siguiente = static_cast<uint32_t>((tramoActual + 1) % puntos.size());
  const Vector3 &desde = puntos[tramoActual], &hasta = puntos[siguiente];
  centro = centro + PasoSuave(centro, Interpola(desde, hasta, avanceTramo), velocidad);
  avanceTramo += velocidad / std::max(Distancia(desde, hasta), kTrechoMinimo);
  if (avanceTramo >= 1) avanceTramo = 0, tramoActual = siguiente;
}

// --- Who comes near ---

Bicho* ComporBancoPeces::MasCercano(bool soloDeUnBando) const {
  Bicho* cercano = nullptr;
  float menor = 0;
  for (const Avistamiento& visto : fauna::Vistos(*dueno)) {
    if (!visto.bicho || (soloDeUnBando && visto.bicho->GetBando() == Bando::Neutral)) continue;
    const float distancia = LongitudCuadrada(visto.bicho->GetPosicion() - centro);
    if (!cercano || distancia < menor) cercano = visto.bicho, menor = distancia;
  }
  return cercano;
}

void ComporBancoPeces::MiraAmenazas() {
  const Bicho* amenaza = MasCercano(false);
  if (amenaza && estado != Estado::Comiendo && esperaHuida <= 0 &&
      LongitudCuadrada(amenaza->GetPosicion() - centro) < kVistaPeces2)
    Huye(*amenaza);
  if (esperaHuida > 0) --esperaHuida;
}

void ComporBancoPeces::Huye(const Bicho& amenaza) {
  estado = Estado::Huyendo;
  enCorro = false;
  Vector3 afuera;
  for (const Avistamiento& visto : fauna::Vistos(*dueno))
    if (visto.bicho) {
      const Vector3 desdeEl = centro - visto.bicho->GetPosicion();
      afuera = afuera + desdeEl * (1 / std::max(LongitudCuadrada(desdeEl), 0.0001f));
    }
  afuera.z *= 0.1f;
  afuera = mates::VectorUnitario(afuera);

  const auto& [aqui, sector] = dueno->GetLugar();
  PasoRecto salida = Nada(aqui, aqui + afuera * kDistanciaHuida, sector);
  if (!salida) esperaHuida = 100;
  for (const int grados : {45, -45, 90, -90, 135, -135, 180}) {
    if (salida) break;
    const Vector3 girada = fauna::Desplazado({0, 0, afuera.z}, caminos::DistanciaEnPlanta({}, afuera),
                                             geometria::Rumbo({}, afuera) + mates::DeGrados(grados));
    salida = Nada(aqui, aqui - girada * kDistanciaHuida, sector);
  }

  const Punto2 suya = amenaza.motor ? amenaza.motor->GetVectorVelocidad() : Punto2{};
  const bool seLeEchaEncima =
      LongitudCuadrada(suya) > 2.25f &&
      geometria::Separacion(geometria::Rumbo(suya), geometria::Rumbo(amenaza.GetPosicion(), centro)) <
          mates::DeGrados(60);
  const bool deprisa = seLeEchaEncima || LongitudCuadrada(amenaza.GetPosicion() - centro) < kEncima2;
  IrAPunto(salida.parada, deprisa ? velocidadHuida : velocidad, !deprisa && trecho.alcanzado, true);
}

void ComporBancoPeces::BuscaPresa() {
  Bicho* presa = MasCercano(true);
  if (!presa && estado != Estado::Ruta) return RetomaRuta();
  if (!presa || estado != Estado::Ruta || LongitudCuadrada(presa->GetPosicion() - centro) >= kVistaPeces2)
    return;
  objetivo = presa;
  estado = Estado::Atacando;
  cuentaComida = tiempoComiendo;
  acercandose = false;
  comiendo = enCorro = true;
  VeAlObjetivo(false);
}

// --- Feeding ---

bool ComporBancoPeces::TocaMirar() {
  if (cuentaMordisco > 1) return --cuentaMordisco, false;
  cuentaMordisco = 10;
  return true;
}

// Whoever dies at the surface sinks to the depths, which lie in another scenario.
bool ComporBancoPeces::ObjetivoAqui() const {
  return objetivo && objetivo->GetEscenario() == dueno->GetEscenario();
}

bool ComporBancoPeces::LejosDelObjetivo() const {
  return LongitudCuadrada(objetivo->GetPosicion() - centro) > 30 * 30;
}

void ComporBancoPeces::VeAlObjetivo(bool frenaAlSalir) {
  IrAPunto(objetivo->GetPosicion(), velocidadComiendo, frenaAlSalir, true);
}

void ComporBancoPeces::Come() {
  if (!ObjetivoAqui()) return cuentaComida = 0, RetomaRuta();
  if (acercandose && trecho.terminado && cuentaComida == 0) {
    enCorro = true;
    cuentaComida = tiempoComiendo;
    objetivo->Mensaje(CodigoMensaje::PECES_COMEN);
  }
  if (acercandose && trecho.alcanzado) acercandose = false, comiendo = true;
  if (comiendo && TocaMirar() && tiempoComiendo / 10 < cuentaComida && LejosDelObjetivo())
    VeAlObjetivo(false);
  if (cuentaComida == 0 || --cuentaComida > 0) return;
  if (!piranas) objetivo->Mensaje(CodigoMensaje::PECES_SATISFECHOS);
  RetomaRuta();
}

void ComporBancoPeces::Ataca() {
  if (!ObjetivoAqui()) return RetomaRuta();
  if (TocaMirar()) {
    if (LejosDelObjetivo())
      VeAlObjetivo(false);
    else
      fauna::Muerde(*dueno, *objetivo, TipoImpacto::Mordisco);
  }
  if (--cuentaComida > 0) return;
  cuentaComida = tiempoComiendo;
  if (!objetivo || (objetivo->estado & Bicho::kMuerto)) RetomaRuta();
}

// --- Moving ---

// A rise of the floor is taken by way of a point above it. Before a wall it counts as having arrived, or it
// would wait there for good.
void ComporBancoPeces::IrAPunto(const Vector3& punto, float aVelocidad, bool frenaAlSalir,
                                bool frenaAlLlegar) {
  Trecho& t = trecho;
  t.frenaAlFinal = frenaAlLlegar;
  if (!t.rodeoPendiente) t.destinoFinal = punto;
  // To somebody on the bank it comes as near as the water goes.
  const Vector3& aqui = dueno->GetPosicion();
  if (const PasoRecto agua = PorElAgua(aqui, t.destinoFinal, dueno->GetSector()); !agua)
    t.destinoFinal = {agua.parada.x, agua.parada.y, std::max(agua.parada.z, aqui.z)};
  const PasoRecto paso = Escenario::TrayectoLibreSobreSuelo(aqui, t.destinoFinal, dueno->GetSector());
  const bool pared = !paso && paso.borde;
  t.rodeoPendiente = paso ? !t.rodeoPendiente : !pared;
  t.terminado = t.alcanzado = pared;
  movimiento = pared ? Movimiento::Parado : Movimiento::HaciaPunto;

  t.origen = centro;
  t.destino = paso ? t.destinoFinal : paso.parada + Vector3{0, 0, 20};
  t.frenaAlSalir = frenaAlSalir;
  t.frenaAlLlegar = frenaAlLlegar && !t.rodeoPendiente;
  t.velocidad = aVelocidad;
  t.avance = t.paso = aVelocidad / std::max(Distancia(t.origen, t.destino), kTrechoMinimo);
}

void ComporBancoPeces::AvanzaHaciaPunto() {
  Trecho& t = trecho;
  if (t.avance >= 1 && t.rodeoPendiente) {
    IrAPunto(t.destinoFinal, t.velocidad, false, t.frenaAlFinal);
    if (movimiento != Movimiento::HaciaPunto) return;
  } else if (t.avance >= 1) {
    t.terminado = true;
    t.alcanzado |= LongitudCuadrada(t.destino - centro) < 1;
  }
  t.avance = std::min(t.avance, 1.0f);
  const Vector3 marca = Interpola(t.origen, t.destino, t.avance);
  t.avance += t.paso;
  centro =
      centro + PasoSuave(centro, marca, t.velocidad, t.avance >= 0.5f ? t.frenaAlLlegar : t.frenaAlSalir);
}

// They gather over the first tenth of the time to feed, and scatter over the last.
void ComporBancoPeces::AnimaGrupos() {
  if (!enCorro) return cardumen.Nada(centro, volumen, generador);
  const int32_t decima = tiempoComiendo / 10, lleno = static_cast<int32_t>(int64_t{tiempoComiendo} * 9 / 10);
  const auto parte = [](int32_t a, int32_t de) { return static_cast<float>(a) / static_cast<float>(de); };
  const float entrada = cuentaComida > lleno ? 1 - parte(cuentaComida - lleno, tiempoComiendo - lleno) : 1,
              salida = cuentaComida < decima ? parte(cuentaComida, decima) : 1;
  if (cuentaComida == decima) VeALaRuta();
  cardumen.Come(centro, volumen, entrada * salida, generador);
}

void ComporBancoPeces::MueveDueno() {
  PasoRecto paso = Nada(dueno->GetPosicion(), centro, dueno->GetSector());
  // On its route the shoal goes on behind a wall, and would leave it there for good.
  if (!paso && paso.borde && movimiento == Movimiento::PorLaRuta && !puntos.empty())
    if (Sector* debajo = dueno->GetSector()->escenario->GetSectorBajoPunto(centro);
        debajo && debajo->EsMojado())
      paso = {.libre = true, .sector = debajo};
  if (!paso.sector || (!paso && paso.borde)) return;
  if (!paso) centro = paso.parada;
  dueno->Coloca(dueno->GetEscenario(), {centro, paso.sector});
}
