#include "Cuerpo/Sentidos/Vigilador.h"

#include <algorithm>
#include <array>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Criaturas/GestorMovimiento.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

using enum EstadoMirada;
using geometria::Rumbo;
using geometria::Separacion;
using mates::DeGrados;

namespace {

constexpr Angulo kAsentada = DeGrados(5);  // a look that is off by less is there
constexpr int32_t kTicksEnExtremo = 8;

struct EntradaEscaneo {
  enum { Fin, Gira, Barre, Espera } que = Fin;
  int32_t cuanto = 0;  // degrees, times, ticks
};
constexpr EntradaEscaneo Gira(int32_t grados) { return {EntradaEscaneo::Gira, grados}; }
constexpr EntradaEscaneo kBarre{EntradaEscaneo::Barre, 2}, kEspera{EntradaEscaneo::Espera, 8};

// A row for each set of free directions, which are its bits.
constexpr std::array<int32_t, 4> kDireccionesEscaneo{-45, 45, 135, -135};
constexpr EntradaEscaneo kEscaneos[][5] = {
    {kEspera},
    {Gira(-45), kEspera},
    {Gira(45), kEspera},
    {kBarre},
    {Gira(135), kEspera},
    {Gira(-45), Gira(180)},
    {Gira(90), kBarre},
    {kBarre, Gira(135), kEspera},
    {Gira(-135), kEspera},
    {Gira(-90), kBarre},
    {Gira(45), kEspera, Gira(180), kEspera},
    {kBarre, Gira(-135), kEspera},
    {Gira(180), kEspera, kBarre},
    {Gira(-90), kBarre, Gira(-135), kEspera},
    {Gira(90), kBarre, Gira(135), kEspera},
    {Gira(90), kBarre, Gira(180), kBarre},
};
static_assert(std::size(kEscaneos) == 1 << kDireccionesEscaneo.size());

int32_t LoQueGiraElCuello(Angulo giro) {
  constexpr auto kTope = static_cast<int32_t>(DeGrados(90));
  return std::clamp(static_cast<int32_t>(giro), -kTope, kTope);
}

}  // namespace

// --- Its life ---

void Vigilador::LeerDefinicion(const ElementoNotacion* e) {
  *this = {};
  if (!e) return;
  perfil.alcanceCorto = e->GetReal("LONG_CORTA", perfil.alcanceCorto);
  perfil.alcanceNormal = e->GetReal("LONG_NORMAL", perfil.alcanceNormal);
  perfil.alcanceLargo = e->GetReal("LONG_LARGA", perfil.alcanceLargo);
  perfil.amplitudCorta = e->GetAngulo("AMPL_CORTA", perfil.amplitudCorta);
  perfil.amplitudNormal = e->GetAngulo("AMPL_NORMAL", perfil.amplitudNormal);
  perfil.amplitudLarga = e->GetAngulo("AMPL_LARGA", perfil.amplitudLarga);
  perfil.maxBarrido = e->GetAngulo("MAX_ANG_BARRIDO", perfil.maxBarrido);
}

void Vigilador::AsignarDueno(Bicho& dueno) {
  bicho = &dueno;
  ActivarConoVista();
  PonConoVista(perfil.modoNormal, perfil.amplitudNormal, perfil.alcanceNormal);
}

void Vigilador::Serializa(FlujoMemoria& flujo, Bicho& dueno) {
  if (!flujo.Guarda()) bicho = &dueno;
  ::Serializa(flujo, posicion);
  objetivo.Serializa(flujo);
  flujo.Campos(perfil.modoNormal, perfil.modoSegundo, perfil.modoTercero, perfil.amplitudCorta,
               perfil.amplitudNormal, perfil.amplitudLarga, perfil.maxBarrido, perfil.alcanceCorto,
               perfil.alcanceNormal, perfil.alcanceLargo);
  flujo.Campos(estado, cuenta, pasadas, mirada, anguloObjetivo, paso, extremoA, extremoB, entradaEscaneo,
               entradaEnCurso, filaEscaneo, opcionesPendientes, enPausa, saleDeVentana);
  if (filaEscaneo >= std::size(kEscaneos) || entradaEscaneo >= std::size(kEscaneos[0]))
    flujo.Falla("looks about in no known way");
}

// --- The cone ---

Vista* Vigilador::GetConoVista() const { return bicho ? bicho->vista.get() : nullptr; }

void Vigilador::ActivarConoVista() {
  if (bicho) bicho->SetVistaActiva(true);
}

void Vigilador::PonConoVista(ModoVista modo, Angulo amplitud, float alcance) {
  if (Vista* cono = GetConoVista()) cono->SetModo(modo);
  PonConoCustom(amplitud, alcance);
}

void Vigilador::PonConoCustom(Angulo amplitud, float alcance) {
  if (Vista* cono = GetConoVista()) {
    cono->SetAmplitud(amplitud);
    cono->SetAlcance(alcance);
  }
}

void Vigilador::SetPerfilCono(const PerfilCono& nuevo) {
  perfil = nuevo;
  if (estado == Oscilando) Barrer();
}

void Vigilador::AplicaOpcionesCono() {
  const uint32_t o = std::exchange(opcionesPendientes, CONO_SIN_CAMBIO);
  if (o == CONO_SIN_CAMBIO) return;
  const PerfilCono& p = perfil;
  PonConoVista(o & CONO_MODO_SEGUNDO   ? p.modoSegundo
               : o & CONO_MODO_TERCERO ? p.modoTercero
                                       : p.modoNormal,
               o & CONO_AMPLITUD_LARGA   ? p.amplitudLarga
               : o & CONO_AMPLITUD_CORTA ? p.amplitudCorta
                                         : p.amplitudNormal,
               o & CONO_ALCANCE_LARGO   ? p.alcanceLargo
               : o & CONO_ALCANCE_CORTO ? p.alcanceCorto
                                        : p.alcanceNormal);
}

// --- Requests ---

void Vigilador::CambiaEstado(EstadoMirada nuevo) {
  if (HaFallado()) mirada = 0;
  if (bicho && bicho->motor && (estado == Escaneando || nuevo == Escaneando))
    bicho->motor->PonAviso(nuevo != Escaneando);
  PonConoVista(perfil.modoNormal, perfil.amplitudNormal, perfil.alcanceNormal);
  estado = nuevo;
}

void Vigilador::MirarAPos(const PosicionMundo& donde, uint32_t opciones) {
  posicion = donde;
  opcionesPendientes = opciones;
  if (!ALaVista(donde)) return CambiaEstado(PosicionPerdida);
  CalculaAnguloObjetivo(donde, false);
  MiraHacia(donde.punto);
  GiraCuerpo();
  CambiaEstado(GirandoAPosicion);
}

void Vigilador::MirarABicho(const ReferenciaPosicionBicho& quien, uint32_t opciones) {
  if (!quien.GetBicho() || !ALaVista(quien.GetPosicion())) return CambiaEstado(BichoPerdido);
  if ((estado == SiguiendoBicho || estado == FijaEnBicho) && quien == objetivo) return;
  objetivo = quien;
  opcionesPendientes = opciones;
  CambiaEstado(SiguiendoBicho);
}

void Vigilador::MirarABichoRef(const ReferenciaPosicionBicho& quien, uint32_t opciones) {
  if (quien.GetBicho() && ALaVista(quien.GetPosicion()))
    MirarABicho(quien, opciones);
  else
    Reposo();
}

void Vigilador::GirarVistaHacia(const PosicionMundo& donde, uint32_t opciones) {
  if (!ALaVista(donde)) return Reposo();
  posicion = donde;
  opcionesPendientes = opciones;
  CambiaEstado(GirandoVista);
}

void Vigilador::BarrerVeces(int32_t veces) {
  EmpiezaBarrido(veces);
  CambiaEstado(BarriendoVeces);
}

void Vigilador::OscilarEntre(Angulo a, Angulo b, Angulo porTick) {
  if (estado == Oscilando && a == extremoA && b == extremoB && Separacion(paso, 0) == Separacion(porTick, 0))
    return;
  const bool haciaA = static_cast<int32_t>(-mirada) >= 0;
  extremoA = a;
  extremoB = b;
  anguloObjetivo = haciaA ? a : b;
  paso = haciaA ? porTick : -porTick;
  CambiaEstado(Oscilando);
}

void Vigilador::Barrer() { OscilarEntre(perfil.maxBarrido, -perfil.maxBarrido, pasoBarrido); }

void Vigilador::Escanear() {
  filaEscaneo = DireccionesLibres();
  entradaEscaneo = 0;
  entradaEnCurso = false;
  CambiaEstado(Escaneando);
}

void Vigilador::Reposo() {
  mirada = 0;
  ReposoSinCentrar();
}

void Vigilador::ReposoSinCentrar() { CambiaEstado(EstadoMirada::Reposo); }

void Vigilador::Parar() {
  Reposo();
  if (movimiento) movimiento->Parar();
  if (Vista* cono = GetConoVista()) cono->Apaga();
}

void Vigilador::Pausa() {
  enPausa = true;
  mirada = 0;
}

// --- Questions ---

Vigilador::Clase Vigilador::GetClaseEstado() const {
  return estado <= GirandoVista           ? Clase::Ocupado
         : estado <= EstadoMirada::Reposo ? Clase::Terminado
                                          : Clase::Fallido;
}

bool Vigilador::VeObjetivo(const ReferenciaPosicionBicho& quien) const {
  if (!quien.GetBicho()) return false;
  const DummyBicho* dummy = quien.GetContenedor();
  if (const Vista* cono = GetConoVista();
      cono && (dummy ? cono->TieneVisto(*dummy) : cono->TieneVisto(*quien.GetBicho())))
    return true;
  const ReferenciaPosicionBicho* dado = mundo->Percepcion().vistaCompartida.ObjetivoCompartido(*bicho);
  return dado && dado->GetBicho() == quien.GetBicho();
}

const DummyBicho* Vigilador::DummyPintable() const {
  return bicho->dummy && bicho->dummy->Pintable() ? bicho->dummy.get() : nullptr;
}

bool Vigilador::VeDesdeDentro(const PosicionMundo& donde) const {
  const DummyBicho* dummy = DummyPintable();
  return dummy && (VentanaDe(*bicho) || bicho->GetTransporte()) && donde.sector &&
         donde.sector->escenario->indice == dummy->GetEscenario();
}

bool Vigilador::EnSuEscenario(const PosicionMundo& donde) const {
  return donde.sector && donde.sector->escenario->indice == bicho->GetEscenario();
}

uint32_t Vigilador::DireccionesLibres() const {
  constexpr float kHueco = 15;
  PosicionMundo ojo = bicho->GetLugar();
  if (const Bicho* vehiculo = bicho->GetTransporte(); vehiculo && vehiculo->GetSector())
    ojo.sector = vehiculo->GetSector()->escenario->GetSectorDestino3D(EnPlanta(vehiculo->GetPosicion()),
                                                                      ojo.punto, vehiculo->GetSector());
  ojo.punto.z += bicho->estadoLogico.AlturaOjos();
  uint32_t libres = 0;
  for (size_t i = 0; i < kDireccionesEscaneo.size(); ++i) {
    const Punto2 p = geometria::PuntoADistancia(EnPlanta(ojo.punto), kHueco,
                                                bicho->GetAngulo() + DeGrados(kDireccionesEscaneo[i]));
    if (LineaDeVisionLibre(ojo, {p.x, p.y, ojo.punto.z}, bicho)) libres |= 1u << i;
  }
  return libres;
}

// --- Turning ---

void Vigilador::CalculaAnguloObjetivo(const PosicionMundo& donde, bool conserva) {
  saleDeVentana = EnSuEscenario(donde) && bicho->estadoLogico.Actual() == Postura::VentanaAbajo;
  Angulo rumbo = 0;
  if (VeDesdeDentro(donde)) {
    rumbo = Rumbo(bicho->dummy->GetLugar().punto, donde.punto);
    // The two sides of a window needn't face the same way in their scenarios.
    if (const Transfer* ventana = VentanaDe(*bicho))
      rumbo += mates::kMediaVuelta + ventana->bicho->GetAngulo() - ventana->angulo;
  } else if (EnSuEscenario(donde)) {
    rumbo = Rumbo(bicho->GetPosicion(), donde.punto);
  } else if (conserva) {
    return;
  }
  anguloObjetivo = rumbo - bicho->GetAngulo();
}

void Vigilador::MiraHacia(const Vector3& punto) {
  const DummyBicho* dummy = bicho->dummy.get();
  if (dummy && bicho->estadoLogico.Actual() == Postura::VentanaAbajo && VentanaDe(*bicho))
    mirada = Rumbo(dummy->GetLugar().punto, punto) - dummy->GetAngulo() - dummy->anguloExtra;
  else
    mirada = Rumbo(bicho->GetPosicion(), punto) - bicho->GetAngulo();
}

void Vigilador::GiraCuerpo() {
  const bool sale = std::exchange(saleDeVentana, false);
  if (movimiento) {
    if (sale)
      movimiento->SalirDeVentanaYGirar(anguloObjetivo);
    else
      movimiento->GirarRelativo(anguloObjetivo);
  }
}

bool Vigilador::AvanzaMirada() {
  mirada += paso;
  if (Separacion(anguloObjetivo, mirada) > Separacion(paso, 0)) return false;
  mirada = anguloObjetivo;
  return true;
}

// --- The tick ---

void Vigilador::Actualizar() {
  if (bicho->estado & Bicho::kFueraDeJuego) {
    EnderezaTorso();
    if (Vista* cono = GetConoVista()) cono->Apaga();
    return ReposoSinCentrar();
  }
  if (!enPausa) PasoEstado();
  AplicaMirada();
}

void Vigilador::PasoEstado() {
  switch (estado) {
    case SiguiendoBicho: return SeguirObjetivo();
    case FijaEnBicho: return MantenerObjetivo();
    case GirandoAPosicion:
      MiraHacia(posicion.punto);
      if (!movimiento || movimiento->GetEstado() == EstadoMovimiento::Completado)
        return CambiaEstado(FijaEnPosicion);
      if (movimiento->HaTerminado()) CambiaEstado(PosicionPerdida);
      return;
    case FijaEnPosicion: return AplicaOpcionesCono();
    case GirandoVista: return PasoGiroVista();
    case BarriendoVeces:
      if (PasoBarrido()) CambiaEstado(BarridoHecho);
      return;
    case Oscilando:
      if (!AvanzaMirada()) return;
      anguloObjetivo = anguloObjetivo == extremoA ? extremoB : extremoA;
      paso = -paso;
      return;
    case Escaneando: return PasoEscaneo();
    default: return;
  }
}

void Vigilador::SeguirObjetivo() {
  const bool visto = VeObjetivo(objetivo);
  if (visto && objetivo.GetPosicion().sector) objetivo.ActualizaPosicion();
  const PosicionMundo& donde = objetivo.GetPosicion();
  if (!objetivo.GetBicho() || !donde.sector) return CambiaEstado(BichoPerdido);
  const Angulo antes = anguloObjetivo;
  CalculaAnguloObjetivo(donde, true);
  MiraHacia(donde.punto);
  if (anguloObjetivo != antes && Separacion(anguloObjetivo, 0) > kAsentada) return GiraCuerpo();
  CambiaEstado(visto ? FijaEnBicho : BichoPerdido);
}

void Vigilador::MantenerObjetivo() {
  if (!VeObjetivo(objetivo)) return CambiaEstado(BichoPerdido);
  objetivo.ActualizaPosicion();
  const PosicionMundo& donde = objetivo.GetPosicion();
  if (!donde.sector) return CambiaEstado(BichoPerdido);
  MiraHacia(donde.punto);
  CalculaAnguloObjetivo(donde, true);
  GiraCuerpo();
  AplicaOpcionesCono();
}

void Vigilador::PasoGiroVista() {
  CalculaAnguloObjetivo(posicion, false);
  if (const Vista* cono = GetConoVista();
      cono && Separacion(anguloObjetivo, cono->GetGiroCabeza()) < kAsentada)
    AplicaOpcionesCono();
  paso = static_cast<int32_t>(mirada - anguloObjetivo) >= 0 ? -DeGrados(10) : DeGrados(10);
  AvanzaMirada();
}

void Vigilador::EmpiezaBarrido(int32_t veces) {
  cuenta = kTicksEnExtremo;
  pasadas = veces;
  anguloObjetivo = DeGrados(60);
  paso = DeGrados(12);
  saleDeVentana = false;
}

// The last pass goes back to the middle, and has no halt.
bool Vigilador::PasoBarrido() {
  if (AvanzaMirada() && cuenta-- <= 0) {
    const bool ultima = --pasadas == 0;
    cuenta = ultima ? 0 : kTicksEnExtremo;
    anguloObjetivo = ultima ? 0 : -anguloObjetivo;
    paso = -paso;
  }
  return pasadas < 0;
}

void Vigilador::PasoEscaneo() {
  const EntradaEscaneo& entrada = kEscaneos[filaEscaneo][entradaEscaneo];
  const bool empieza = !std::exchange(entradaEnCurso, true);
  bool acaba = false;
  switch (entrada.que) {
    case EntradaEscaneo::Fin: return CambiaEstado(EscaneoHecho);
    case EntradaEscaneo::Gira:
      if (empieza) {
        anguloObjetivo = DeGrados(entrada.cuanto);
        saleDeVentana = false;
        return GiraCuerpo();
      }
      acaba = !movimiento || movimiento->HaTerminado();
      break;
    case EntradaEscaneo::Barre:
      if (empieza) return EmpiezaBarrido(entrada.cuanto);
      acaba = PasoBarrido();
      break;
    case EntradaEscaneo::Espera:
      if (empieza)
        cuenta = entrada.cuanto;
      else
        acaba = cuenta-- <= 0;
      break;
  }
  if (!acaba) return;
  ++entradaEscaneo;
  entradaEnCurso = false;
}

// Of whoever is seen at a window too.
void Vigilador::PonTorso(bool gira, Angulo giro) {
  bicho->SetGiroTorso(gira, giro);
  if (DummyPintable()) bicho->dummy->PonGiroCabeza(gira, giro);
}

// The cone follows the head, which doesn't always follow the look.
void Vigilador::AplicaMirada() {
  Vista* cono = GetConoVista();
  const bool enVentana = VentanaDe(*bicho), asomado = bicho->estadoLogico.Actual() == Postura::VentanaAbajo;
  const bool cambiaPostura = movimiento && movimiento->EnMarcha() &&
                             (movimiento->PasoActual() == PasoMovimiento::EsperaPostura ||
                              movimiento->PasoActual() == PasoMovimiento::EsperaPosturaSF);
  bool gira = false, mueveCono = true;
  Angulo cabeza = 0;
  if (!cambiaPostura && asomado) {
    gira = !enVentana;
    cabeza = enVentana ? static_cast<Angulo>(LoQueGiraElCuello(mirada) / 2) : mirada - DeGrados(90);
  } else if (!cambiaPostura) {
    gira = mueveCono = mirada != 0 || (cono && cono->GetGiroCabeza() != 0);
    cabeza = static_cast<Angulo>(LoQueGiraElCuello(mirada));
  }

  PonTorso(gira, cabeza);
  const DummyBicho* dummy = DummyPintable();
  if (cono && mueveCono) cono->SetGiroCabeza(cabeza + (enVentana && dummy ? dummy->anguloExtra : 0));
}
