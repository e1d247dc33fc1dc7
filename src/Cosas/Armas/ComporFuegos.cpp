#include "Cosas/Armas/ComporFuegos.h"

#include <algorithm>
#include <array>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/Explosion.h"
#include "Cosas/Armas/LimitesInventario.h"
#include "Cosas/Armas/Montones.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Escena/Humos.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

// By size, the smallest first.
constexpr std::array<std::string_view, 7> kBocanadas{"Smoke10", "Smoke15", "Smoke20", "Smoke25",
                                                     "Smoke30", "Smoke35", "Smoke"};
constexpr auto kTamanos = static_cast<int32_t>(kBocanadas.size());

Bicho* Tocado(CodigoMensaje codigo, ParametroMensaje parametro) {
  return codigo == CodigoMensaje::ATROPELLADO ? parametro.Como<Bicho>() : nullptr;
}

Vector3 Talla(const Bicho& bicho) { return {0, 0, bicho.forma ? bicho.forma->altura : 0}; }

// His double, while that is what leans out of a window.
const DummyBicho* DobleQueQuema(const Bicho& tirador) {
  const DummyBicho* const doble = tirador.dummy.get();
  return doble && doble->Activo() && tirador.GetObjetoUsado(Bicho::Uso::Ventana) ? doble : nullptr;
}

const PosicionMundo& LugarDelTirador(const Bicho& tirador) {
  const DummyBicho* const doble = DobleQueQuema(tirador);
  return doble ? doble->GetLugar() : tirador.GetLugar();
}

EfectoConGraficos::Graficos Llamas() { return {GraficoEfecto("Lanzallamas01")}; }

}  // namespace

// --- The flame-thrower ---

void ComporLanzallamas::LeeClaves(const ElementoNotacion& e) {
  const int32_t capacidad = e.GetEntero("CANT_DE_COMBUSTIBLE");
  datos.unidades = capacidad > 0 ? capacidad : 100;
  datos.ancho = e.GetReal("ANCHO_LLAMA", 60);
  datos.largo = e.GetReal("LARGO_LLAMA", 150);
  datos.alto = e.GetReal("ALTO_LLAMA", 60);
}

void ComporLanzallamas::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.unidades, datos.ancho, datos.largo, datos.alto);
}

Bicho* ComporLlama::Crea(Bicho& tirador, const DatosLanzallamas& arma) {
  const std::string nombre(tirador.token), lado = std::to_string(arma.ancho / 2),
                                           largo = std::to_string(arma.largo);
  Nombre32 token = Nombre32(nombre.substr(0, 29) + "_L");
  // The last one stays until the tick's end.
  if (mundo->BuscaBichoPorToken(token)) token = mundo->generadorTokens.NuevoToken("LLAMA");
  Bicho* llama = CreaBichoDeTexto(
      token,
      ".VOLCOLISION ( Poligono [ .VERTICES ( ( 0 -" + lado + " ) ( 0 " + lado + " ) ( " + largo + " " + lado +
          " ) ( " + largo + " -" + lado + " ) ) .ALTURA " + std::to_string(arma.alto) +
          " ] ) .TIPOCOLISION ATRAVESABLE .NO_RECIBE_IMPACTOS_DE_BALA 1 .LISTAS ( EJEC CHOC )"
          " .COMPORTAMIENTO ( ComporLlama [ ] )",
      tirador, LugarDelTirador(tirador));
  if (llama) static_cast<ComporLlama*>(llama->GetComportamiento())->tirador = &tirador;
  return llama;
}

void ComporLlama::SigueA(const Bicho& tirador, Bicho& llama) {
  const DummyBicho* const doble = DobleQueQuema(tirador);
  llama.PonPosicion(LugarDelTirador(tirador),
                    doble ? doble->GetAngulo() + doble->anguloExtra : tirador.GetAngulo());
}

void ComporLlama::LeeClaves(const ElementoNotacion& e) {
  tirador = mundo ? mundo->BuscaBichoPorToken(e.GetCadena("LANZALLAMAS_DUENO")) : nullptr;
}

void ComporLlama::SerializaCampos(FlujoMemoria& flujo) { SerializaRef(flujo, tirador); }

bool ComporLlama::SinTirador() const { return !tirador || tirador->estado & Bicho::kFueraDeJuego; }

void ComporLlama::Actualizar() {
  constexpr size_t kCanales = 14;
  if (SinTirador()) return mundo->EliminaBicho(*dueno);
  if (!dueno->forma) return;
  const Vector3 boca = dueno->GetPosicion() + Talla(*tirador) * 0.6f;
  const Punto2 alcance = geometria::Direccion(dueno->GetAngulo()) * dueno->forma->RadioEnvolvente();
  Vector3 recorrido{alcance.x, alcance.y, 0};
  if (const Sector* sector = dueno->GetSector())
    recorrido = sector->escenario->PrimerImpactoSegmento(boca, boca + recorrido).parada - boca;
  if (!efecto) {
    efecto.emplace(dueno->GetEscenario(), boca, 20.0f, dueno->forma->altura);
    chorro = &efecto->Anade<EfectoLanzallamas>(Llamas(), boca, kCanales);
  }
  efecto->Coloca(dueno->GetPosicion() + recorrido * 0.5f);
  for (size_t i = 0; i < kCanales; ++i)
    chorro->PonPosicionCanal(i, boca + recorrido * (static_cast<float>(i + 2) / (kCanales + 2)));
  efecto->Actualiza();
}

void ComporLlama::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  Bicho* victima = Tocado(codigo, parametro);
  if (!victima || SinTirador() || victima == tirador.Get() || dueno->porEliminar) return;
  const PosicionMundo& origen = LugarDelTirador(*tirador);
  if (origen.sector && origen.sector->escenario->SegmentoLibre(origen.punto + Talla(*tirador),
                                                               victima->GetPosicion() + Talla(*victima)))
    EnviaImpacto(*victima,
                 {.impacto = Impacto(TipoImpacto::Fuego), .atacante = tirador, .lugar = tirador->GetLugar()});
}

// --- Burning petrol ---

void ComporExplosionMolotov::LeeClaves(const ElementoNotacion&) {
  ticksQuema = EnteroGlobal("TICKS_EXPLOSION_MOLOTOV_VOLUMEN");
  ticksSeVe = EnteroGlobal("TICKS_EXPLOSION_MOLOTOV_ANIMACION");
}

void ComporExplosionMolotov::IniciarEnMundo() {
  EfectoExplosionSuelo(dueno->GetLugar(), EfectoExplosion::Molotov);
}

void ComporExplosionMolotov::Actualizar() {
  for (int32_t* ticks : {&ticksQuema, &ticksSeVe})
    if (*ticks > 0) --*ticks;
  if (ticksQuema > 0 || ticksSeVe > 0) return;
  dueno->marcas &= ~kMarcaFuego;
  mundo->EliminaBicho(*dueno);
}

void ComporExplosionMolotov::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (Bicho* victima = Tocado(codigo, parametro); victima && ticksQuema > 0)
    EnviaImpacto(*victima, {.impacto = Impacto(TipoImpacto::Fuego), .lugar = dueno->GetLugar()});
}

void ComporExplosionMolotov::SerializaCampos(FlujoMemoria& flujo) { flujo.Campos(ticksQuema, ticksSeVe); }

// --- Gas ---

void ComporExplosionGas::LeeClaves(const ElementoNotacion&) {
  ticksGas = EnteroGlobal("TICKS_EXPLOSION_GAS");
}

void ComporExplosionGas::IniciarEnMundo() {
  AnadeEmanacion(std::make_unique<HumoGas>(), {.escenario = dueno->GetEscenario(),
                                               .posicion = dueno->GetPosicion(),
                                               .cantidad = 30,
                                               .duracion = 25,
                                               .vida = 25});
}

void ComporExplosionGas::Actualizar() {
  if (retardo > 0)
    --retardo;
  else if (ticksGas > 0)
    --ticksGas;
  else
    mundo->EliminaBicho(*dueno);
}

void ComporExplosionGas::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (Bicho* victima = Tocado(codigo, parametro); victima && retardo <= 0 && ticksGas > 0)
    victima->Mensaje(CodigoMensaje::GASEADO);
}

void ComporExplosionGas::SerializaCampos(FlujoMemoria& flujo) { flujo.Campos(ticksGas, retardo); }

// --- Scenery ---

void ComporConEfecto::Actualizar() {
  if (!efecto || !mundo->Graficos().SeVe(dueno->GetEscenario())) return;
  Avanza();
  efecto->Actualiza();
}

void ComporColumnaHumo::LeeClaves(const ElementoNotacion& e) {
  cantidad = e.GetEntero("CANTIDAD");
  duracion = e.GetEntero("DURACION", 40);
  const int32_t pedido = e.GetEntero("TAMANO", kTamanos);
  tamano = (pedido >= 1 && pedido <= kTamanos ? pedido : kTamanos) - 1;
  radio = e.GetEntero("RADIO", 15);
  oscuro = e.GetBool("OSCURO");
  posicion = e.GetVector3("POSICION");
}

void ComporColumnaHumo::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(cantidad, duracion, radio, oscuro, posicion);
  SerializaIndice(flujo, tamano, kTamanos - 1, "a size of smoke");
}

void ComporColumnaHumo::Construye() {
  constexpr int32_t kTope = 1000;
  if (cantidad <= 0 || duracion <= 0) return;
  const int32_t particulas = std::min(cantidad, kTope);
  efecto.emplace(dueno->GetEscenario(), posicion, 30.0f, static_cast<float>(duracion));
  humo = &efecto->Anade<EfectoColumnaHumo>(
      posicion, particulas, 0, duracion,
      EfectoConGraficos::Graficos{GraficoEfecto(kBocanadas[static_cast<size_t>(tamano)])});
  humo->PonOscura(oscuro);
  humo->Parametros().radio = std::clamp(radio, 0, kTope);
  ritmo = {static_cast<float>(particulas) / static_cast<float>(duracion)};
}

void ComporFogata::Construye() {
  constexpr std::array<std::pair<Vector3, int>, 4> kLlamas{
      {{{5.2f, 4.2f, 0}, 30}, {{3.4f, -2.3f, 0}, 50}, {{-4.3f, 0.6f, 0}, 30}, {{0.3f, -5.1f, 0}, 30}}};
  efecto.emplace(dueno->GetEscenario(), dueno->GetPosicion(), 20.0f, 30.0f);
  for (const auto& [sitio, particulas] : kLlamas)
    efecto->Anade<EfectoFuego>(Llamas(), dueno->GetPosicion() + sitio, Vector3{}, 5, particulas);
}
