#include "Cosas/Vehiculos/GestorEstadosVehiculo.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Cuerpo/Ruidos/TablaSonidosFisicos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Motor.h"

namespace {

constexpr float kVolumen = 0.75f;
constexpr std::array<float, 3> kVolumenExtra{0.375f, 0.375f, 0.75f};
constexpr int32_t kTicksSonidoSuelto = 30;

// One bit for each sound that a kind has, in this order.
constexpr auto kClavesSonido = std::to_array<const char*>(
    {"FLI_ST_ARRANCAR", "FLI_ST_RALENTI", "FLI_ST_MOVIENDOSE", "FLI_ST_MOVIENDOSERAPIDO",
     "FLI_ST_MOVIENDOSESRAPIDO", "FLI_ST_APAGANDO", "FLI_ST_INFLAR", "FLI_ST_DESINFLAR", "FLI_ST_PINCHAR",
     "FLI_ST_EXTRA_GIRATORRETA", "FLI_ST_EXTRA_INCLINACANION", "FLI_ST_DERRAPE", "FLI_LOGICO"});
constexpr uint32_t kMotor = 0x2F, kTercera = 0x10, kGoma = 0x1C0, kTorreta = 0x600, kDerrape = 0x800;

struct FilaTipo {
  std::string_view nombre;
  TipoVehiculo tipo;
  uint32_t sonidos;  // none: no engine is of this kind
};
constexpr auto kTipos = std::to_array<FilaTipo>({
    {"WILLIS", TipoVehiculo::Willis, kMotor | kTercera | kDerrape},
    {"KUBEL", TipoVehiculo::Kubel, kMotor | kTercera | kDerrape},
    {"SCOUT", TipoVehiculo::Scout, kMotor | kTercera | kDerrape},
    {"CAMION", TipoVehiculo::Camion, kMotor | kTercera},
    {"CAMION_JAPO", TipoVehiculo::CamionJapo, 0},
    {"CAMION_ROTO", TipoVehiculo::CamionRoto, 0},
    {"TANQUE", TipoVehiculo::Tanque, kMotor | kTorreta},
    {"ZODIAC", TipoVehiculo::Zodiac, kGoma},
    {"CANION_ESTATICO", TipoVehiculo::CanionEstatico, kTorreta},
    {"PATRULLERA", TipoVehiculo::Patrullera, kMotor | kTorreta},
    {"BARCAZA", TipoVehiculo::Barcaza, kMotor | kTorreta},
    {"LANCHA_MOTORA", TipoVehiculo::LanchaMotora, kMotor | kTercera},
});

}  // namespace

std::optional<TipoVehiculo> TipoVehiculoPorNombre(std::string_view nombre) {
  const auto fila = std::ranges::find(kTipos, nombre, &FilaTipo::nombre);
  return fila != kTipos.end() ? std::optional(fila->tipo) : std::nullopt;
}

bool GestorEstadosVehiculo::LeerDefinicion(const ElementoNotacion& definicion) {
  QuitaDueno();
  *this = {};
  constexpr std::array<const char*, 3> kNombres{"MOV", "MOV_RAP", "MOV_SRAP"};
  const auto lee = [&definicion](const std::string& tramo) {
    return Rampa{definicion.GetReal("FREQ_FINAL_" + tramo), definicion.GetReal("VEL_" + tramo)};
  };
  for (size_t i = 0; i < niveles.size(); ++i) {
    const std::string nombre = kNombres[i];
    niveles[i] = {definicion.GetReal("FREQ_" + nombre), lee("RAL_A_" + nombre), lee(nombre + "_A_RAL"),
                  lee(nombre + "_A_APAGANDO")};
  }
  pasosEntreNiveles = {definicion.GetReal("VEL_MOV_RAP_MOV"), definicion.GetReal("VEL_MOV_SRAP_MOV"),
                       definicion.GetReal("VEL_MOV_SRAP_MOV_RAP")};
  dinamico = definicion.GetBool("CONTROL_DINAMICO_FRECUENCIA");
  factorDinamico = definicion.GetReal("FACTOR_FRECUENCIA_DINAMICA", 1);
  const ElementoNotacion* flags = definicion.GetHijo("FLAGS");
  for (int i = 0; flags && i < flags->NumHijos(); ++i) {
    conSonido |= flags->GetHijoPorIndice(i)->ComoTexto() == "SONIDO";
    soloSueltos |= flags->GetHijoPorIndice(i)->ComoTexto() == "SONIDO_INIT";
  }
  return LeeSonidos(definicion);
}

bool GestorEstadosVehiculo::LeeSonidos(const ElementoNotacion& definicion) {
  static_assert(kClavesSonido.size() == kNumSonidos);
  const std::string nombre = definicion.GetCadena("TIPO", "INDEFINIDO");
  const auto fila = std::ranges::find(kTipos, nombre, &FilaTipo::nombre);
  if (fila == kTipos.end() || fila->sonidos == 0) {
    Informa(Gravedad::Error, "GESTOR_ESTADOS: no vehicle's engine is of the TIPO %s", nombre.c_str());
    return false;
  }
  tipo = fila->tipo;
  for (size_t i = 0; i < sonidos.size(); ++i) {
    const TipoSonido sonido = SonidoDe(definicion.GetCadena(kClavesSonido[i]));
    if (i != kLogico && !(fila->sonidos >> i & 1)) continue;  // macros name those of every kind
    sonidos[i] = sonido;
    if (i == kLogico ? !definicion.Tiene(kClavesSonido[i]) : !BuscaTipoSonido(sonidos[i])) {
      Informa(Gravedad::Error, "GESTOR_ESTADOS: %s has to name a sound", kClavesSonido[i]);
      return false;
    }
    if (i != kLogico) PrecargaSonidoFisico(sonidos[i]);
  }
  return true;
}

void GestorEstadosVehiculo::QuitaDueno() {
  if (!dueno) return;
  Silencia();
  ParaSonidoExtra(STX_DERRAPANDO);
  dueno = nullptr;
}

void GestorEstadosVehiculo::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(tipo, conSonido, soloSueltos, dinamico, factorDinamico);
  for (TipoSonido& sonido : sonidos) flujo.Campo(sonido);
  for (Nivel& n : niveles) {
    flujo.Campo(n.frecuencia);
    for (Rampa* r : {&n.desdeRalenti, &n.aRalenti, &n.aApagando}) flujo.Campos(r->final, r->paso);
  }
  for (float& paso : pasosEntreNiveles) flujo.Campo(paso);
  flujo.Campos(estado, frecuencia, frecuenciaDinamica, deslizando, rampa.final, rampa.paso, origenRampa);
  flujo.Campos(sonando, bucle, ticksSuelto);
  for (Extra& extra : extras) flujo.Campos(extra.activo, extra.manejador);
  SerializaRef(flujo, ruido);
  if (estado < ST_INACTIVO || estado > ST_PINCHADO) flujo.Falla("an engine in a state that there isn't");
}

// --- Sounds ---

void GestorEstadosVehiculo::IniciaRuido() {
  if (!ruido) ruido = IniciaRuidoContinuo(RuidoDe(sonidos[kLogico]), dueno->GetLugar(), dueno);
}

void GestorEstadosVehiculo::Reproduce(int sonido) {
  ParaSonidoPrincipal();
  IniciaRuido();
  sonando = true;
  const TipoSonido tipoSonido = sonidos[static_cast<size_t>(sonido)];
  if (sonido >= kRalenti && sonido < kApagando) {
    if (conSonido)
      bucle = LanzaSonidoFisicoContinuo(tipoSonido, dueno->GetPosicion(), dueno->GetEscenario(), kVolumen);
    if (deslizando) CambiaFrecuenciaSonidoFisico(bucle, frecuencia);
  } else if (tipoSonido != TipoSonido::Ninguno && (conSonido || soloSueltos)) {
    suelto = LanzaSonidoFisico(tipoSonido, *dueno, kVolumen);
    ticksSuelto = kTicksSonidoSuelto;
  }
}

void GestorEstadosVehiculo::ParaSonidoPrincipal() {
  TerminaRuidoContinuo(ruido);
  ruido = nullptr;
  ParaSonidoFisico(std::exchange(bucle, 0));
  ParaSonidoDirecto(std::exchange(suelto, 0));
  sonando = false;
  ticksSuelto = 0;
}

void GestorEstadosVehiculo::Silencia() {
  ParaSonidoPrincipal();
  ParaSonidoExtra(STX_GIRATORRETA);
  ParaSonidoExtra(STX_INCLINACANION);
}

void GestorEstadosVehiculo::IniciaSonidoExtra(ExtraVehiculo cual) {
  if (std::exchange(extras[cual].activo, true) || !conSonido) return;
  if (cual != STX_DERRAPANDO) IniciaRuido();
  extras[cual].manejador = LanzaSonidoFisicoContinuo(sonidos[cual + size_t{kExtras}], dueno->GetPosicion(),
                                                     dueno->GetEscenario(), kVolumenExtra[cual]);
}

void GestorEstadosVehiculo::ParaSonidoExtra(ExtraVehiculo cual) {
  if (!extras[cual].activo) return;
  ParaSonidoFisico(std::exchange(extras[cual], {}).manejador);
  if (sonando || TieneExtra(STX_GIRATORRETA) || TieneExtra(STX_INCLINACANION)) return;
  TerminaRuidoContinuo(ruido);
  ruido = nullptr;
}

// --- Requests ---

void GestorEstadosVehiculo::SetEstado(EstadoVehiculo pedido) {
  if (pedido == ST_INACTIVO) {
    Silencia();
    deslizando = false;
  } else if (pedido == estado || (pedido == ST_ARRANCANDO && estado != ST_INACTIVO)) {
    return;
  } else if (estado == ST_INACTIVO) {
    if (tipo != TipoVehiculo::Zodiac) Reproduce(kArrancar);
    frecuencia = 1;
  } else if (estado == ST_APAGANDO || estado == ST_DESINFLANDO || estado == ST_PINCHADO) {
    // Its sound runs out.
  } else if (pedido == ST_DESINFLANDO || pedido == ST_PINCHADO) {
    if (estado == ST_ARRANCANDO)
      ParaSonidoPrincipal();
    else
      Reproduce(pedido == ST_PINCHADO ? kPinchar : kDesinflar);
  } else if (estado == ST_INFLANDO || pedido == ST_INFLANDO) {
    if (!EnMarcha() && estado != ST_RALENTI) ParaSonidoPrincipal();
  } else if (pedido == ST_APAGANDO) {
    Apaga();
  } else if (EnMarcha()) {
    if (ConRampas()) CambiaMarcha(pedido);
  } else if (pedido == ST_RALENTI) {
    ParaSonidoPrincipal();
  } else {
    if (estado == ST_ARRANCANDO) Reproduce(kRalenti);
    if (ConRampas()) DesdeRalenti(static_cast<size_t>(pedido - ST_MOVIENDOSE));
  }
  estado = pedido;
}

void GestorEstadosVehiculo::Desliza(float final, float paso) {
  rampa = {final, paso};
  deslizando = true;
}

// Without a glide that ends, it stops at once: no vehicle obeys while it is shutting down.
void GestorEstadosVehiculo::Apaga() {
  ParaSonidoExtra(STX_GIRATORRETA);
  ParaSonidoExtra(STX_INCLINACANION);
  if (EnMarcha() && ConRampas() && niveles[NivelActual()].aApagando.paso > 0) {
    if (dinamico && estado != ST_MOVIENDOSE) frecuencia = frecuenciaDinamica;
    const Rampa& baja = niveles[NivelActual()].aApagando;
    return Desliza(baja.final, -baja.paso);
  }
  deslizando = false;
  Reproduce(kApagando);
}

void GestorEstadosVehiculo::DesdeRalenti(size_t hasta) {
  const Nivel& nivel = niveles[hasta];
  if (deslizando)
    DeslizaHacia(nivel.frecuencia, PasoEntre(0, std::max<size_t>(hasta, 1)));
  else
    Desliza(nivel.desdeRalenti.final, nivel.desdeRalenti.paso);
  origenRampa = ST_RALENTI;
}

void GestorEstadosVehiculo::CambiaMarcha(EstadoVehiculo pedido) {
  const bool aRalenti = pedido == ST_RALENTI;
  const size_t desde = NivelActual(), hasta = aRalenti ? 0 : static_cast<size_t>(pedido - ST_MOVIENDOSE);
  const EstadoVehiculo origen = std::min(estado, ST_MOVIENDOSE_RAPIDO);
  const auto baja = [this](size_t nivel) {
    Desliza(niveles[nivel].aRalenti.final, -niveles[nivel].aRalenti.paso);
  };
  if (!deslizando) {
    origenRampa = origen;
    if (dinamico && !(aRalenti && desde == 0)) frecuencia = frecuenciaDinamica;
    if (aRalenti) return baja(desde);
    Desliza(niveles[hasta].frecuencia, hasta > desde ? PasoEntre(desde, hasta) : -PasoEntre(desde, hasta));
  } else if (origenRampa == ST_RALENTI) {  // it is still the idle loop that plays
    if (aRalenti) return Desliza(1, -niveles[desde].desdeRalenti.paso);
    DeslizaHacia(niveles[hasta].desdeRalenti.final, niveles[hasta == 0 ? desde : hasta].desdeRalenti.paso);
  } else if (aRalenti && origenRampa != origen) {
    baja(desde == 2 ? 2 : 1 - desde);
  }
}

// --- The tick ---

void GestorEstadosVehiculo::Actualiza() {
  const bool acabaSuelto = ticksSuelto > 0 && --ticksSuelto == 0;
  if (acabaSuelto) suelto = 0;  // a long one plays on
  if (deslizando && estado >= ST_RALENTI && estado <= ST_APAGANDO) {
    AvanzaRampa();
  } else if (acabaSuelto && ConRampas() && tipo != TipoVehiculo::Zodiac &&
             (EnMarcha() || estado == ST_RALENTI)) {
    SuenaComoAnda();  // it was sent off while its engine was still
  } else if (EnMarcha()) {
    if (dinamico) SigueALaVelocidad();
  } else if (!EstaParadoORalenti() && ticksSuelto <= 0) {
    ParaSonidoPrincipal();
    if (estado == ST_ARRANCANDO) Reproduce(kRalenti);
    if (estado == ST_PINCHADO) Reproduce(kDesinflar);
    estado = estado == ST_PINCHADO                              ? ST_DESINFLANDO
             : estado == ST_ARRANCANDO || estado == ST_INFLANDO ? ST_RALENTI
                                                                : ST_INACTIVO;
  }

  if (bucle) MueveSonidoFisico(bucle, dueno->GetPosicion(), dueno->GetEscenario(), kVolumen);
  for (size_t i = 0; i < extras.size(); ++i)
    if (extras[i].manejador)
      MueveSonidoFisico(extras[i].manejador, dueno->GetPosicion(), dueno->GetEscenario(), kVolumenExtra[i]);
  if (ruido) ruido->lugar = dueno->GetLugar();
}

void GestorEstadosVehiculo::AvanzaRampa() {
  frecuencia += rampa.paso;
  if ((rampa.paso > 0 && frecuencia > rampa.final) || (rampa.paso < 0 && frecuencia < rampa.final))
    SuenaComoAnda();
  else
    CambiaFrecuenciaSonidoFisico(bucle, frecuencia);
}

void GestorEstadosVehiculo::SuenaComoAnda() {
  deslizando = false;
  Reproduce(EnMarcha()             ? kMoviendose + static_cast<int>(NivelActual())
            : estado == ST_RALENTI ? +kRalenti
                                   : +kApagando);
  frecuenciaDinamica = frecuencia = EnMarcha() ? niveles[NivelActual()].frecuencia : 1;
  CambiaFrecuenciaSonidoFisico(bucle, frecuencia);
}

void GestorEstadosVehiculo::SigueALaVelocidad() {
  if (!dueno->motor) return;
  const float real = std::abs(dueno->motor->GetVelocidad()),
              pedida = std::abs(dueno->motor->GetFactorVelocidad());
  const float parte = real < pedida ? real / pedida : 1;
  frecuenciaDinamica = std::max(1 - (1 - parte) * factorDinamico, 0.75f) * frecuencia;
  CambiaFrecuenciaSonidoFisico(bucle, frecuenciaDinamica);
}
