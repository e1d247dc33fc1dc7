#include "Jugador/Interfaz/VentanaCaras.h"

#include <algorithm>

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/HerramientasVehiculos.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"

namespace {

constexpr int kAltoVida = 6;
constexpr size_t kConTecla = 9;

// An ally can have a face of his own, too.
const Grafico* BuscaCara(const Bicho& bicho) {
  const CarasEquipo& caras = gestorAplicacion->Caras();
  if (EsMiembroEquipo(bicho)) return caras.Busca(NombreSeleccion(bicho));
  const Grafico* const suya = caras.De(bicho.token.Vista());
  return suya ? suya : caras.De("CHUSMA");
}

// Somebody aims at him or his vehicle, or sees him while no disguise holds.
bool LoDescubren(const Bicho& bicho) {
  const bool disfrazado = bicho.estado & Bicho::kInofensivo && !(bicho.marcas & kMarcaDetenido) &&
                          bicho.atencion == RegistroAtencion();
  const Bicho* const vehiculo = VehiculoDe(bicho);
  return (bicho.estado & Bicho::kVisto && !disfrazado) || bicho.atencion.disparan > 0 ||
         (vehiculo && vehiculo->atencion.disparan > 0);
}

}  // namespace

VentanaCaras::VentanaCaras(InterfazJuego& i) : V_Ventana({}, panel::kNivel), interfaz(i) { visible = false; }

// More than there is room for overlap.
void VentanaCaras::Recoloca() {
  const int cuantos = static_cast<int>(interfaz.GetOfrecidos().size());
  const int libre = Padre()->GetRect().ancho - 2 * kMargen - kAncho;
  paso = std::clamp(libre / std::max(cuantos - 1, 1), 1, kPaso);
  SetRect({kMargen, kMargen, cuantos > 0 ? (cuantos - 1) * paso + kAncho : 0, kAlto});
}

void VentanaCaras::Pinta(const AreaDibujo& areaPadre) {
  const std::vector<Bicho*> ofrecidos = interfaz.GetOfrecidos();
  for (size_t i = 0; i < ofrecidos.size(); ++i)
    PintaCara(SuParte(areaPadre).Parte({static_cast<int>(i) * paso, 0, kAncho, kAlto}), *ofrecidos[i], i + 1);
}

// Pain and the like are seen at once.
void VentanaCaras::PintaAnimada(const AreaDibujo& area, const Bicho& bicho, int cara) {
  const EstadoPersonaje& estado = *bicho.personaje;
  const auto gesto = estado.caraForzada != EstadoPersonaje::Cara::Normal ? estado.caraForzada : estado.cara;
  RetratoAnimado& retrato = animadas[std::string(bicho.token.Vista())];
  interfaz.retratos.Pon(retrato, cara, static_cast<int>(gesto));
  interfaz.retratos.Pinta(area, {}, retrato);
}

void VentanaCaras::PintaCara(const AreaDibujo& area, const Bicho& bicho, size_t numero) {
  const Rect todo{0, 0, kAncho, kAlto};
  const SubInterfaz* const actual = interfaz.GetPanelActual();
  const bool elegido = actual && actual->ContieneBicho(bicho);
  constexpr int kTicksDestello = 6;
  const bool enApuros = !interfaz.reservas.Texto(bicho).empty();
  const bool destella = enApuros && partida->GetTick() / kTicksDestello % 2;
  const bool descubierto = EsSeleccionable(bicho) && LoDescubren(bicho);
  area.RellenaRect(todo, panel::kFondo);
  if (const int animada = interfaz.retratos.Cara(bicho.token); animada >= 0)
    PintaAnimada(area.Parte({2, 2, kAncho - 4, kAlto - 4}), bicho, animada);
  else if (const Grafico* cara = BuscaCara(bicho))
    area.PintaGrafico(2, 2, cara);
  else
    panel::Rotula(area, panel::LetraPequena(), 3, kAlto / 3, panel::kTexto, panel::Nombre(bicho));

  if (!EsSeleccionable(bicho))
    area.RellenaRect(todo, Color565(40, 0, 0), kMitad);
  else if (destella || bicho.personaje->caraForzada == EstadoPersonaje::Cara::Dolor ||
           (!enApuros && descubierto))
    area.RellenaRect(todo, Color565(110, 0, 0), kSuma);
  else if (!elegido)
    area.FundeColor(0.3f, 0);
  panel::PintaVida(area, {2, kAlto - 2 - kAltoVida, kAncho - 4, kAltoVida}, bicho);
  area.Marco(todo, 0);
  area.MarcoGrueso(elegido ? todo : Rect{1, 1, kAncho - 2, kAlto - 2},
                   elegido ? panel::kElegido : panel::kBorde, elegido ? 2 : 1);
  if (numero <= kConTecla)
    panel::Rotula(area, panel::LetraPequena(), 4, 3, panel::kTexto, std::to_string(numero));
  // Red is grey to some eyes. The sign is that over the head of whoever has found him.
  if (descubierto) panel::Rotula(area, panel::Letra(), 4, 14, panel::kElegido, "!");
}

V_Ventana::Cosa VentanaCaras::ConviertePunto(int x, int) const {
  const std::vector<Bicho*> ofrecidos = interfaz.GetOfrecidos();
  if (ofrecidos.empty() || x < 0) return {};
  return {ofrecidos[std::min(static_cast<size_t>(x / paso), ofrecidos.size() - 1)]};
}

void VentanaCaras::ProcesaRaton(const EventoInput& e) {
  Bicho* const bicho = ConviertePunto(e.x, e.y).bicho;
  if (!bicho || (e.tipo != TipoInput::IzquierdoPulsado && e.tipo != TipoInput::IzquierdoDoble)) return;
  if (e.modificadores & (kConShift | kConControl))
    interfaz.ConmutaEnSeleccion(*bicho);
  else
    interfaz.Llama(*bicho);
}

std::string VentanaCaras::GetTextoAyuda(int x, int y) const {
  const Bicho* const bicho = ConviertePunto(x, y).bicho;
  return bicho ? panel::Nombre(*bicho) : std::string();
}
