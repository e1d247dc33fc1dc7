// A patrol: its definition, its members, and its record in a saved game.
#include "Gente/Patrullas/EntePatrulla.h"

#include <algorithm>

#include <sstream>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Gente/Patrullas/ComporPatrullero.h"
#include "Gente/Patrullas/GestorCarceles.h"
#include "Gente/Soldados/Tropa.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Mundo.h"

namespace {

constexpr int32_t kMaxLado = 32;  // rows, and columns

}  // namespace

bool EntePatrulla::Carga(const ElementoNotacion& definicion) {
  if (!Ente::Carga(definicion)) return false;
  const auto falla = [this](const char* motivo) {
    Informa(Gravedad::Error, "patrol %s: %s", token.c_str(), motivo);
    Libera();
    return false;
  };
  aleatorio.SiembraConNombre(token);
  script.SetEnte(*this);
  ticksEsperaVista = TicksEsperaVista();
  tiempoCalma = TicksHastaLaCalma();

  const Nombre32 empieza = definicion.GetNombre32("EMPIEZA", "PATRULLANDO");
  comienzo = empieza == "PATRULLANDO" ? Comienzo::Patrullando
             : empieza == "EN_CASA"   ? Comienzo::EnCasa
                                      : Comienzo::Fantasma;
  AvisaSiFalta(comienzo != Comienzo::Fantasma || IgualSinCaja(empieza, "FANTASMA"),
               "patrol " + std::string(token), "EMPIEZA", empieza);
  for (const ElementoNotacion& evento : Elementos(definicion.GetHijo("EVENTOSRUTA")))
    eventosRuta.push_back(EventoDe(evento.ComoTexto()));
  animSargento = definicion.GetNombre32("ANIMSARGENTO", "ALECABO.ANI");
  animSoldado = definicion.GetNombre32("ANIMSOLDADO", "ALEMET.ANI");
  nodoInvasion = definicion.GetNombre32("NODOINVASION", "NO_ESPECIFICADO");
  detiene = definicion.GetEntero("DETIENE") != 0;
  if (detiene) {
    const Nombre32 prision = definicion.GetNombre32("CARCEL");
    carcel = mundo->Caminos().carceles->IndicePorNombre(prision);
    AvisaSiFalta(carcel >= 0, "patrol " + std::string(token), "prison", prision);
    zonaDeLlamada = definicion.GetNombre32("ZONADELLAMADA");
  }

  const ElementoNotacion* patrullaje = definicion.GetHijo("PATRULLAJE");
  if (!rutas.Lee(patrullaje ? patrullaje->GetHijo("RECPATRULLA") : nullptr, cursorRuta))
    return falla("needs RUTAS in the RECPATRULLA of its PATRULLAJE");

  const int32_t filas = definicion.GetEntero("NSOLDADOSCOLUMNA", 1),
                columnas = definicion.GetEntero("NCOLUMNAS", 1);
  if (std::min(filas, columnas) < 0 || std::max(filas, columnas) > kMaxLado)
    return falla("NSOLDADOSCOLUMNA and NCOLUMNAS go from 0 to 32");
  numColumnas = static_cast<uint32_t>(std::max(columnas, 1));

  // The world drops a second patrol of the same name, which must leave no soldiers behind.
  return mundo->BuscaEntePorToken(token) || CreaSoldados(definicion, columnas > 0 ? filas : 0) ||
         falla("its soldiers can't be made from the macro PATRULLE, or their names are taken");
}

bool EntePatrulla::CreaSoldados(const ElementoNotacion& definicion, int32_t filas) {
  const std::string nombre(token), escenario = definicion.GetCadena("ESC", "EXTERIOR");
  const float grados = definicion.GetReal("ANGULO");
  if (!CreaMiembro(nombre + "_S", escenario, definicion.GetVector3("XYZ"), grados, animSargento))
    return false;
  for (size_t fila = 0; fila < static_cast<size_t>(filas); ++fila)
    for (size_t columna = 0; columna < numColumnas; ++columna) {
      const PosicionMundo sitio = AjustaPuntoFormacion(SitioEnFormacion(fila, columna), PosicionLiderONula());
      if (!CreaMiembro(nombre + "_" + std::to_string(fila) + "_" + std::to_string(columna), escenario,
                       sitio.punto, grados, animSoldado))
        return false;
    }
  return true;
}

// By the macro as a mission would write it, for a mission may bring a PATRULLE of its own.
bool EntePatrulla::CreaMiembro(const std::string& nombre, std::string_view escenario, const Vector3& punto,
                               float grados, std::string_view modelo) {
  std::ostringstream texto;
  texto << std::fixed << "( MACRO PATRULLE Token " << nombre << " PosMundo [ .XYZ ( " << punto.x << ' '
        << punto.y << ' ' << punto.z << " ) .ESC " << escenario << " ] Angulo " << grados << " Anima "
        << (modelo.empty() ? "MORADO.ANI" : modelo)
        << " Vigilador [ .LONG_CORTA 350 .LONG_NORMAL 500 .LONG_LARGA 750"
           " .AMPL_CORTA 80 .AMPL_NORMAL 40 .AMPL_LARGA 40 ] ENDMACRO )";
  const auto arbol = gestorNotacion->LeeTexto(texto.str(), nullptr, "patrol soldier " + nombre);
  const ElementoNotacion* definicion = arbol ? arbol->Raiz().GetHijoPorIndice(0) : nullptr;
  auto nuevo = std::make_unique<Bicho>();
  if (!definicion || mundo->BuscaBichoPorToken(definicion->GetNombre32("TOKEN")) ||
      !nuevo->Carga(*definicion) || !ComporPatrullero::De(nuevo.get()))
    return false;

  Bicho& soldado = mundo->AnadeBicho(std::move(nuevo));
  mundo->RegistraBicho(soldado, SELE | VISI | CHOC | EJEC | FLAE);
  miembros.emplace_back(&soldado);
  ComporPatrullero::De(&soldado)->EquipaMiembro(*this);
  return true;
}

// Who answers to a region isn't saved.
void EntePatrulla::Reinicia() {
  if (estado != Estado::Inicio && !SinSoldados()) SeApuntaEnSuZona();
}

void EntePatrulla::SeApuntaEnSuZona() {
  ZonasMapa& zonas = mundo->Reglas().zonas;
  const int zona = zonaDeLlamada == "" ? -1 : zonas.IndicePorNombre(zonaDeLlamada);
  if (zona >= 0 && !zonas.TieneObjeto(zona, *this)) zonas.RegistraObjeto(zona, *this);
}

void EntePatrulla::Mensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo == CodigoMensaje::ESTADO_SCRIPT) return script.Contesta(parametro);
  if (auto* peticion = parametro.Como<PeticionScript>()) return LanzaScript(*peticion);
  if (codigo == CodigoMensaje::FINALIZA_SCRIPT) script.Detiene();
  // What it has set off itself, on its route, doesn't take it off that.
  if (codigo == CodigoMensaje::EVENTO_MISION &&
      (estado == Estado::RutaTrigger || estado == Estado::GuionRutaTrigger))
    return;
  grupo.Mensaje(codigo, parametro);
}

// --- Who is in it ---

// A copy, for members leave in answer to their orders.
std::vector<Bicho*> EntePatrulla::Miembros() const {
  std::vector<Bicho*> presentes;
  presentes.reserve(miembros.size());
  for (Bicho* miembro : miembros)
    if (miembro) presentes.push_back(miembro);
  return presentes;
}

std::vector<ComporPatrullero*> EntePatrulla::Soldados() const {
  std::vector<ComporPatrullero*> soldados;
  soldados.reserve(miembros.size());
  for (const Bicho* miembro : miembros)
    if (ComporPatrullero* soldado = ComporPatrullero::De(miembro)) soldados.push_back(soldado);
  return soldados;
}

Bicho* EntePatrulla::GetLider() const {
  const auto lider = std::ranges::find_if(miembros, [](const Bicho* b) { return ComporPatrullero::De(b); });
  return lider == miembros.end() ? nullptr : lider->Get();
}

int EntePatrulla::IndiceDeMiembro(const Bicho& bicho) const {
  const auto sitio = std::ranges::find(miembros, &bicho, &Ref<Bicho>::Get);
  return sitio == miembros.end() ? -1 : static_cast<int>(sitio - miembros.begin());
}

const Bicho* EntePatrulla::GetCabeza() const {
  const Bicho* lider = GetLider();
  return lider && lider->GetTransporte() ? lider->GetTransporte() : lider;
}

PosicionMundo EntePatrulla::PosicionLiderONula() const {
  const Bicho* lider = GetCabeza();
  return lider ? lider->GetLugar() : PosicionMundo{};
}

Angulo EntePatrulla::AnguloLider() const {
  const Bicho* lider = GetCabeza();
  return lider ? lider->GetAngulo() : 0;
}

bool EntePatrulla::EstaOculta() const {
  const ComporPatrullero* lider = ComporPatrullero::De(GetLider());
  return lider && lider->EstaOculto();
}

int32_t EntePatrulla::EscenarioLider() const {
  const Bicho* lider = GetCabeza();
  return lider ? lider->GetEscenario() : -1;
}

size_t EntePatrulla::NumFilas() const {
  return miembros.empty() ? 0 : (miembros.size() + numColumnas - 2) / numColumnas;
}

// --- Coming and going ---

// After anybody has left, be it by being deleted: a soldier leads, or else the patrol is no more.
void EntePatrulla::RepasaMiembros() {
  std::erase_if(miembros, [](const Bicho* miembro) { return !miembro; });
  if (const Bicho* lider = GetLider()) {
    const auto sitio = miembros.begin() + IndiceDeMiembro(*lider);
    std::rotate(miembros.begin(), sitio, sitio + 1);
  } else if (!SinSoldados()) {
    ZonasMapa& zonas = mundo->Reglas().zonas;
    zonas.QuitaObjeto(zonas.IndicePorNombre(zonaDeLlamada), *this);
    SetModo(Estado::SinSoldados);
    DaOrdenATodos({TipoOrden::AlCombate});
  }
  if (SinSoldados() && script.GetScript() && !VolveraAlguien()) script.Detiene();
}

bool EntePatrulla::VolveraAlguien() const {
  return std::ranges::any_of(mundo->Bichos(), [this](const Bicho* bicho) {
    const ComporPatrullero* soldado = ComporPatrullero::De(bicho);
    return soldado && soldado->VolveraA(*this);
  });
}

void EntePatrulla::SacaDeFormacion(const Bicho& bicho) {
  std::erase_if(miembros, [&bicho](const Bicho* miembro) { return miembro == &bicho; });
}

// The next in line has none of the orders that the leader had: unless they are fighting, they form up anew.
void EntePatrulla::QuitaMiembro(Bicho& bicho) {
  const bool eraElLider = GetLider() == &bicho;
  SacaDeFormacion(bicho);
  RepasaMiembros();
  if (eraElLider && !SinSoldados() && BuscaEstado(estado)->espera == FilaEstadoPatrulla::Espera::Lider)
    VuelveAPatrullar();
}

void EntePatrulla::QuitaMiembroCapturado(Bicho& bicho) {
  QuitaMiembro(bicho);
  if (bicho.vista) bicho.vista->enAlerta = false;
}

void EntePatrulla::InsertaSoldado(Bicho& soldado) {
  const Graduacion suya = ComporPatrullero::De(&soldado)->GetGraduacion();
  const bool manda = std::ranges::none_of(
      Soldados(), [suya](const ComporPatrullero* otro) { return otro->GetGraduacion() > suya; });
  SacaDeFormacion(soldado);
  miembros.emplace(manda ? miembros.begin() : miembros.end(), &soldado);
  if (soldado.vista) soldado.vista->enAlerta = enAlerta;
  SeApuntaEnSuZona();
}

void EntePatrulla::ReincorporaMiembro(Bicho& soldado) {
  InsertaSoldado(soldado);
  VuelveAPatrullar();
}

void EntePatrulla::IncorporaMiembroEnCombate(Bicho& soldado) {
  InsertaSoldado(soldado);
  EntraEnCombate();
}

void EntePatrulla::AcogeMiembro(Bicho& prisionero) {
  if (miembros.empty() || (prisionero.marcas & kMarcaDetenido)) return;
  prisionero.Mensaje(CodigoMensaje::PATRULLA_NUEVO_MIEMBRO, *this);
  if (prisionero.marcas & kMarcaDetenido) miembros.emplace(miembros.begin() + 1, &prisionero);
}

// --- For its members ---

void EntePatrulla::InformaPercepciones(const Vista* vista, const Oido* oido) {
  const auto atiende = [this](uint32_t a) {
    return modoMarcha != ModoMarcha::Guion || (script.GetReactividad() & a);
  };
  grupo.RecibePercepcion(atiende(kReactivoVerEnemigos) ? vista : nullptr,
                         atiende(kReactivoOirSonidos) ? oido : nullptr);
}

std::string_view EntePatrulla::AnimacionDeMiembro(const Bicho& bicho) const {
  return IndiceDeMiembro(bicho) > 0 ? animSoldado : animSargento;
}

float EntePatrulla::SeparacionFilas(float longitud) const {
  constexpr float kDistancia = 50, kMinimo = 2;
  return std::max(longitud - kDistancia, kMinimo) / static_cast<float>(NumFilas() + 1);
}

bool EntePatrulla::EsUltimoDeColumnaUno(const Bicho& bicho) const {
  return !miembros.empty() && miembros.back() == &bicho && (miembros.size() - 1) % numColumnas == 1;
}

bool EntePatrulla::LiderPuedeRecoger(const Bicho& objeto) const {
  const ComporPatrullero* lider = ComporPatrullero::De(GetLider());
  return lider && lider->PuedeRecogerObjeto(objeto);
}

void EntePatrulla::Serializa(FlujoMemoria& flujo) {
  Ente::Serializa(flujo);
  if (!cargado) return;
  flujo.Etiqueta("PATR");
  SerializaIndice(flujo, comienzo, Comienzo::Fantasma, "a patrol's start");
  SerializaIndice(flujo, modoMarcha, ModoMarcha::Guion, "a patrol's march");
  flujo.Campos(estado, numColumnas);
  if (!BuscaEstado(estado) || numColumnas < 1 || numColumnas > uint32_t{kMaxLado}) {
    estado = Estado::SinSoldados;
    numColumnas = 1;
    return flujo.Falla("a patrol's state or formation that there isn't");
  }
  for (Nombre32* nombre : {&animSargento, &animSoldado, &nodoInvasion, &zonaDeLlamada}) flujo.Nombre(*nombre);
  eventosRuta.resize(flujo.Cuenta(eventosRuta.size(), sizeof(uint32_t)));
  for (EventoMision& evento : eventosRuta) flujo.Campo(evento);
  flujo.Campos(detiene, carcel, ticksEsperaVista, tiempoCalma, ordenCumplida, enAlerta);
  flujo.Campos(cuentaAtras, cuentaCalma, contadorCambios, contadorRuidos, rutaParada, anguloRegreso);

  SerializaRefs(flujo, miembros);
  for (Ref<Bicho>* otro : {&bichoRetenido, &atencionQuien, &atencionQue}) SerializaRef(flujo, *otro);
  for (PosicionMundo* lugar : {&posEstimulo, &posRegreso}) ::Serializa(flujo, *lugar);
  grupo.Serializa(flujo);
  estimulo.Serializa(flujo);
  aleatorio.Serializa(flujo);
  rutas.Serializa(flujo);
  SerializaCursor(flujo);
  puntoRutaActual.Serializa(flujo);
  seguidorInvasion.Serializa(flujo);
  destinoInvasion.Serializa(flujo);
  script.Serializa(flujo);
  flujo.Campo(scriptInterrumpido);
}
