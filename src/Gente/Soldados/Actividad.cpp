#include "Gente/Soldados/Actividad.h"

#include <algorithm>
#include <array>

#include "Base/utils/SerializaIndice.h"
#include "Gente/Soldados/Actividades.h"
#include "Gente/Soldados/VentanasGranada.h"
#include "Mundo/Bicho/Marcas.h"

namespace {

// One who is at ease can also be distracted; one who is helpless can be searched.
constexpr uint32_t kDormido = kRasgoBlanco | kRasgoAcuchillable | kRasgoDummyVisible,
                   kIndefenso = kDormido | kRasgoRegistrable, kOculto = kRasgoDeslumbrable,
                   kOcupado = kDormido | kRasgoDeslumbrable, kTranquilo = kOcupado | kRasgoDistraible;

template <IdActividad kId>
constexpr FilaActividad Fila(uint32_t accionesAdmitidas, bool conArma) {
  return {kId, CreaActividad<kId>, accionesAdmitidas, conArma};
}

constexpr bool kConArma = true, kSinArma = false;
constexpr auto kActividades = [] {
  using enum IdActividad;
  return std::to_array<FilaActividad>({
      Fila<Perseguir>(kOcupado, kConArma),
      Fila<Liberar>(kOcupado, kSinArma),
      Fila<MirarVictima>(kOcupado, kSinArma),
      Fila<ExaminarCadaver>(kOcupado, kConArma),
      Fila<AcecharYacente>(kOcupado, kConArma),
      Fila<DispararDesdeElSitio>(kOcupado, kConArma),
      Fila<SeguirRastro>(kTranquilo, kSinArma),
      Fila<RegistrarPunto>(kOcupado, kSinArma),
      Fila<MirarPosicion>(kOcupado, kConArma),
      Fila<Investigar>(kOcupado, kConArma),
      Fila<InvestigarPasos>(kOcupado, kConArma),
      Fila<SeguirConLaVista>(kOcupado, kConArma),
      Fila<MirarFijamente>(kTranquilo, kConArma),
      Fila<Fumar>(kTranquilo, kSinArma),
      Fila<Artillero>(kTranquilo, kSinArma),
      Fila<IrAlArma>(kTranquilo, kSinArma),
      Fila<ArmaEstatica>(kOcupado, kSinArma),
      Fila<Inspeccionar>(kOcupado, kSinArma),
      Fila<VigilarSospechoso>(kTranquilo, kConArma),
      Fila<Envenenado>(kOcupado, kSinArma),
      Fila<Beber>(kTranquilo, kSinArma),
      Fila<Golpear>(kTranquilo, kSinArma),
      Fila<Acercarse>(kTranquilo, kSinArma),
      Fila<GritarAlarma>(kOcupado, kConArma),
      Fila<GritarAviso>(kOcupado, kConArma),
      Fila<EncogerHombros>(kTranquilo, kConArma),
      Fila<Muerto>(kRasgoRegistrable, kConArma),
      Fila<Enfundar>(kOcupado, kConArma),
      Fila<Guardia>(kTranquilo, kSinArma),
      Fila<Aturdido>(kIndefenso, kConArma),
      Fila<Atado>(kIndefenso, kConArma),
      Fila<Herido>(kOcupado, kConArma),
      Fila<Sujeto>(kOcupado, kConArma),
      Fila<Distraido>(kOcupado, kSinArma),
      Fila<Borracho>(kIndefenso, kConArma),
      Fila<Guion>(kTranquilo, kConArma),
      Fila<Tarea>(kTranquilo, kSinArma),
      Fila<TareaConArma>(kTranquilo, kConArma),
      Fila<VolverAlGuion>(kTranquilo, kSinArma),
      Fila<CortarAlambrada>(kOcupado, kSinArma),
      Fila<Sentarse>(kTranquilo, kSinArma),
      Fila<Montar>(kTranquilo, kSinArma),
      Fila<Deslumbrado>(kOcupado, kConArma),
      Fila<Esquivar>(kOcupado, kConArma),
      Fila<Invadir>(kOcupado, kSinArma),
      Fila<Oculto>(kOculto, kSinArma),
      Fila<IrAPuestoDeTiro>(kOcupado, kConArma),
      Fila<GranadaVentana>(kOcupado, kSinArma),
      Fila<LanzarGranada>(kOcupado, kSinArma),
      Fila<GranadaDesdeFuera>(kOcupado, kSinArma),
      Fila<Examinar>(kOcupado, kConArma),
      Fila<BuscarEnObjeto>(kTranquilo, kSinArma),
      Fila<Patear>(kTranquilo, kSinArma),
      Fila<Escuchar>(kTranquilo, kSinArma),
      Fila<CharlarConNino>(kTranquilo, kSinArma),
      Fila<CharlarConPaisano>(kTranquilo, kSinArma),
      Fila<ApuntarYDisparar>(kOcupado, kConArma),
      Fila<Dormir>(kDormido, kSinArma),
      Fila<ContestarTelefono>(kTranquilo, kSinArma),
      Fila<InspeccionarFoso>(kTranquilo, kSinArma),
      Fila<MirarConPrismaticos>(kTranquilo, kConArma),
  });
}();

}  // namespace

const FilaActividad* BuscaActividad(IdActividad id) {
  const auto fila = std::ranges::find(kActividades, id, &FilaActividad::id);
  return fila == kActividades.end() ? nullptr : &*fila;
}

Actividad::Actividad(ComporAlemanScript& s, std::span<const FilaEstado> filas)
    : soldado(s),
      dueno(*s.Dueno()),
      movimiento(s.movimiento),
      vigilador(s.vigilador),
      disparador(s.disparador),
      sentidos(s.sentidos),
      estados(filas) {}

void Actividad::Serializa(FlujoMemoria& flujo) {
  blanco.Serializa(flujo);
  SerializaIndice(flujo, estado, static_cast<int32_t>(estados.size()) - 1, "a soldier's state");
  flujo.Campos(anterior, cuenta);
}

void Actividad::Entra(int32_t nuevo) {
  estado = nuevo;
  const Disposicion& disposicion = estados[static_cast<size_t>(estado)].disposicion;
  dueno.marcas &= ~kMarcaApuntando;
  sentidos.Filtra(disposicion.umbral, disposicion.ignorados);
  if (disposicion.mirada == Mirada::Barre) vigilador.Barrer();
  if (disposicion.mirada == Mirada::Reposa) vigilador.Reposo();
  soldado.AvisaMotor(!disposicion.quieto);
}

void Actividad::Fin() { soldado.FinDeRutina(); }
bool Actividad::Interrumpida(bool cuentaDeteccion) { return soldado.AtenderEstimulo(cuentaDeteccion); }
void Actividad::SeNiega(uint64_t estimulos) { soldado.SeNiega(estimulos, blanco.bicho); }

bool Actividad::HaLlegado() const { return movimiento.GetEstado() == EstadoMovimiento::Completado; }
bool Actividad::HaFallado() const { return movimiento.GetEstado() == EstadoMovimiento::Fallido; }
bool Actividad::MiradaQuieta() const { return !vigilador.EstaOcupado(); }
bool Actividad::AnimacionAcabada() const { return !soldado.GetAnimacion().EnMarcha(); }

IdAnimacion Actividad::SegunPostura(IdAnimacion dePie, IdAnimacion arrodillado, IdAnimacion tumbado) const {
  return ::SegunPostura(dueno, dePie, arrodillado, tumbado);
}

bool Actividad::EntraEnCombate() {
  using enum IdActividad;
  constexpr int32_t kTicksIcono = 15;
  sentidos.enCombate = true;
  soldado.MarcarAtencion(Atencion::Persigue, blanco.bicho);
  if (anterior == Perseguir || anterior == DispararDesdeElSitio || anterior == soldado.GetActividad())
    return false;
  soldado.PonIcono(IconoExpresion::Admiracion, kTicksIcono);
  return true;
}

bool Actividad::PasaARegistrarlo() {
  if (!blanco.bicho || !(blanco.bicho->marcas & kMarcaPorRegistrar)) return false;
  disparador.EnfundarYa();
  soldado.Empezar(IdActividad::BuscarEnObjeto, Blanco::De(*blanco.bicho));
  return true;
}

// But out of a window he can watch somebody.
bool Actividad::MiraAlBicho(uint32_t opcionesCono) {
  if (!EnMiEscenario(dueno, blanco.lugar) && !EstaAnteSuVentana(dueno, blanco.lugar)) {
    Fin();
    return false;
  }
  vigilador.MirarABicho(blanco.Referencia(), opcionesCono);
  return true;
}

bool Actividad::MiraAlLugar() {
  if (!EnMiEscenario(dueno, blanco.lugar)) {
    Fin();
    return false;
  }
  vigilador.MirarAPos(blanco.lugar, CONO_NORMAL);
  return true;
}
