#include "Gente/Fauna/ComporNino.h"

#include <algorithm>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/ComporExplosivos.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Ruidos/EventoRuido.h"
#include "Gente/Fauna/Instinto.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr int kIntentosNino = 5;
constexpr int32_t kTicksEntreMiradas = 5;
constexpr float kMargenDeMina = 100;  // so far from the blast it still walks on
constexpr float kLejosDelMisionero = 400;

int32_t TicksDeSusto(GeneradorAleatorio& azar) { return fauna::Tirada(azar, 120, 130); }

// True when it has run out.
bool Descuenta(int32_t& ticks) {
  if (ticks > 0) --ticks;
  return ticks <= 0;
}

}  // namespace

bool ComporNino::LeerDefinicion(const ElementoNotacion& definicion) {
  tokenMisionero = definicion.GetNombre32("MISIONERO");
  tokenCompanero = definicion.GetNombre32("COMPANEROJUEGO");
  datos.conMisionero = definicion.GetBool("EMPIEZOCONMISIONERO");
  velocidadAndar = fauna::VelocidadAndar(definicion);
  velocidadCorrer = fauna::VelocidadCorrer(definicion);
  nombreZonaHuida = definicion.GetNombre32("ZONA_HUIDA");
  nombreZonaConfinamiento = definicion.GetNombre32("ZONA_DE_LA_QUE_NO_PUEDO_SALIR");
  vigilador.LeerDefinicion(definicion.GetHijo("VIGILADOR"));

  const ElementoNotacion* sitio = definicion.GetHijo("POS_CONFINAMIENTO");
  const Escenario* escenario = sitio ? mundo->BuscaEscenarioPorNombre(sitio->GetNombre32("ESC")) : nullptr;
  if (escenario)
    confinamiento = {sitio->GetVector3("XYZ"), escenario->GetSectorBajoPunto(sitio->GetVector3("XYZ"))};
  if (confinamiento.sector) return Comportamiento::LeerDefinicion(definicion);
  Informa(Gravedad::Error, "a child needs a POS_CONFINAMIENTO whose ESC and XYZ name a place on the ground");
  return false;
}

bool ComporNino::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  azar.SiembraConNombre(bicho.token);
  movimiento.AsignarDueno(bicho);
  vigilador.AsignarDueno(bicho);
  Publica();
  vigilador.Reposo();
  fauna::BuscaMarcas(bicho, kMarcaIntruso | kMarcaMuriendo | kMarcaCadaver);
  bicho.SetOidoActivo(true);
  bicho.marcas |= kMarcaNino;
  bicho.estado |= Bicho::kPocoVisible | (datos.conMisionero ? Bicho::kAcompanado : 0u);
  mundo->AnadeProtegido(bicho);
  Aviso(true);
  return true;
}

void ComporNino::IniciarEnMundo() {
  for (const Nombre32& otro : {tokenMisionero, tokenCompanero}) mundo->AvisaSiFaltaBicho(dueno->token, otro);
  for (const Nombre32& zona : {nombreZonaHuida, nombreZonaConfinamiento})
    AvisaSiFalta(mundo->Reglas().zonas.IndicePorNombre(zona) >= 0, dueno->token, "zone", zona);
}

void ComporNino::Publica() {
  vigilador.SetGestorMovimiento(&movimiento);
  dueno->tipo = TipoBicho::NINO;
  dueno->datosTipo = &datos;
}

void ComporNino::QuitarDueno() {
  vigilador.QuitarDueno();
  movimiento.QuitarDueno();
  if (dueno) dueno->datosTipo = nullptr;
  Comportamiento::QuitarDueno();
}

void ComporNino::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  if (!dueno) return flujo.Falla("a child's behaviour without its entity");
  azar.Serializa(flujo);
  for (Nombre32* nombre : {&tokenMisionero, &tokenCompanero, &nombreZonaHuida, &nombreZonaConfinamiento})
    flujo.Nombre(*nombre);
  for (Ref<Bicho>* quien : {&misionero, &companero, &soldado, &centroJuego}) SerializaRef(flujo, *quien);
  ::Serializa(flujo, confinamiento);
  ::Serializa(flujo, destino);
  SerializaIndice(flujo, estado, Estado::UsaTransfer, "a state of a child");
  flujo.Campos(velocidadAndar, velocidadCorrer, zonaHuida, zonaConfinamiento, datos.conMisionero, seQueda);
  flujo.Campos(enZonaHuida, confinado, corre, cuentaAtras, ticksMisionero, ticksVista, ticksMinas);
  flujo.Campos(referenciaJuego, anguloJuego, pasoJuego, radioJuego, replanea);
  intruso.Serializa(flujo);
  pasajes.resize(flujo.Cuenta(pasajes.size()));
  for (Ref<Bicho>& pasaje : pasajes) SerializaRef(flujo, pasaje);
  vigilador.Serializa(flujo, *dueno);
  movimiento.Serializa(flujo, *dueno);
  if (!flujo.Guarda()) Publica();
}

void ComporNino::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  switch (codigo) {
    case CodigoMensaje::ALTO: seQueda = false; return CambiaEstado(Estado::Detenido);
    case CodigoMensaje::RETENIDO: seQueda = false; return CambiaEstado(Estado::Retenido);
    case CodigoMensaje::A_TU_SITIO:
      confinado = datos.conMisionero = seQueda = false;
      Aviso(true);
      return CambiaEstado(Estado::Vuelve);
    case CodigoMensaje::VEN_CON_MISIONERO:
      if (enZonaHuida) return;
      confinado = seQueda = false;
      datos.conMisionero = true;
      Aviso(true);
      return CambiaEstado(Estado::VaConMisionero);
    case CodigoMensaje::DEJA_MISIONERO: {
      datos.conMisionero = seQueda = false;
      Aviso(true);
      MiraSiEstaConfinado();
      if (enZonaHuida) return CambiaEstado(Estado::Reposo);
      const int suerte = azar.Hasta(5);
      return CambiaEstado(suerte == 1 || suerte == 2 ? Estado::EligeJuego : Estado::Juega);
    }
    case CodigoMensaje::QUEDATE:
      seQueda = true;
      MiraSiEstaConfinado();
      return CambiaEstado(Estado::Reposo);
    case CodigoMensaje::PASA_TRANSFER:
      if (!datos.conMisionero || !parametro.Como<Bicho>()) return;
      if (estado != Estado::UsaTransfer) pasajes.clear();
      pasajes.emplace_back(parametro.Como<Bicho>());
      if (estado != Estado::UsaTransfer) CambiaEstado(Estado::UsaTransfer);
      return;
    default: return;
  }
}

void ComporNino::Actualizar() {
  movimiento.Actualizar();
  vigilador.Actualizar();
  if (!misionero) return BuscaCompania();
  enZonaHuida = mundo->Reglas().zonas.BichoEnZona(dueno, zonaHuida);
  if (!MiraMinas() && !OyeDisparos() && !MiraAlMisionero() && !MiraAlrededor()) Paso();
}

void ComporNino::BuscaCompania() {
  const ZonasMapa& zonas = mundo->Reglas().zonas;
  zonaHuida = zonas.IndicePorNombre(nombreZonaHuida);
  if (!nombreZonaConfinamiento.Vacio()) zonaConfinamiento = zonas.IndicePorNombre(nombreZonaConfinamiento);
  misionero = mundo->BuscaBichoPorToken(tokenMisionero);
  companero = mundo->BuscaBichoPorToken(tokenCompanero);
  if (MotorPeaton* piernas = PeatonDe(*dueno); piernas && misionero) piernas->SetBichoObjetivo(misionero);
  MiraSiEstaConfinado();
}

void ComporNino::MiraSiEstaConfinado() {
  confinado = mundo->Reglas().zonas.BichoEnZona(dueno, zonaConfinamiento);
}

bool ComporNino::EnEstado(std::initializer_list<Estado> cuales) const {
  return std::ranges::find(cuales, estado) != cuales.end();
}

void ComporNino::Aviso(bool esquiva) {
  if (dueno->motor) dueno->motor->PonAviso(esquiva);
}

// --- What interrupts it ---

bool ComporNino::MiraMinas() {
  using enum Estado;
  if (EnEstado({EsperaMina, HuyeMina}) || !Descuenta(ticksMinas)) return false;
  ticksMinas = kTicksEntreMiradas;
  for (const Bicho* mina : mundo->Bichos()) {
    if ((mina->tipo != TipoBicho::MINA && mina->tipo != TipoBicho::MINACONTRACARRO) || mina->GetPortador())
      continue;
    const auto* carga = mina->Datos<DatosCarga>();
    if (!carga || carga->explotada) continue;
    const float distancia = fauna::Distancia2(dueno->GetLugar(), mina->GetLugar()),
                recelo = kTicksEntreMiradas * velocidadCorrer + carga->radioFinal + kMargenDeMina;
    if (distancia <= carga->radioFinal * carga->radioFinal) {
      CambiaEstado(HuyeMina);
      Huye(mina->GetPosicion(), 50, 1000);
      return true;
    }
    if (distancia >= recelo * recelo) continue;
    if (EnEstado({VaConMisionero, Vuelve, VuelveAMisionero}) && VeA(destino)) continue;
    CambiaEstado(EsperaMina);
    return true;
  }
  return false;
}

bool ComporNino::OyeDisparos() {
  const auto esDisparo = [](const Ref<EventoRuido>& ruido) {
    return ruido && ruido->tipo == TipoRuido::DISP;
  };
  if (!dueno->oido || std::ranges::none_of(dueno->oido->Oidos(), esDisparo)) return false;
  cuentaAtras = TicksDeSusto(azar);
  if (EnEstado({Estado::Agachado, Estado::Asustado})) return false;
  CambiaEstado(Estado::Agachado);
  return true;
}

bool ComporNino::MiraAlMisionero() {
  if (!SigueAlMisionero() || estado == Estado::UsaTransfer || !Descuenta(ticksMisionero)) return false;
  ticksMisionero = fauna::Tirada(azar, 18, 22);
  if (fauna::Distancia2(dueno->GetLugar(), misionero->GetLugar()) <= kLejosDelMisionero * kLejosDelMisionero)
    return false;
  CambiaEstado(Estado::VaConMisionero);
  return true;
}

bool ComporNino::MiraAlrededor() {
  using enum Estado;
  if (enZonaHuida || datos.conMisionero ||
      EnEstado({VaConMisionero, Agachado, Asustado, Levantandose, HuyeCuerpo, VaASoldado, Detenido, Retenido,
                UsaTransfer}) ||
      !Descuenta(ticksVista))
    return false;
  ticksVista = kTicksEntreMiradas;
  for (const Avistamiento& visto : fauna::Vistos(*dueno)) {
    Bicho* otro = visto.bicho;
    if (otro && (otro->estado & Bicho::kMuerto)) {
      CambiaEstado(HuyeCuerpo);
      Huye(otro->GetPosicion(), 600, 2000);
      return true;
    }
    if (otro && otro->GetBando() == Bando::Aliado) {
      intruso = Blanco::De(*otro);
      intruso.informador = dueno;
      CambiaEstado(VaASoldado);
      return true;
    }
  }
  return false;
}

// --- Its states ---

void ComporNino::Paso() {
  using enum Estado;
  const bool parado = !movimiento.EnMarcha(),
             llegado = movimiento.GetEstado() == EstadoMovimiento::Completado;
  const bool cambiaDePostura = !parado && (movimiento.PasoActual() == PasoMovimiento::EsperaPostura ||
                                           movimiento.PasoActual() == PasoMovimiento::EsperaPosturaSF);
  switch (estado) {
    case Reposo:
      if (Descuenta(cuentaAtras)) EligeActividad();
      return;
    case EligeJuego: return EligeActividad();
    case Juega: return SigueJugando();
    case VaConMisionero:
    case HuyeMina:
      if (parado) EligeActividad();
      return;
    case Vuelve:
      if (parado) CambiaEstado(Reposo);
      return;
    case EsperaMina:
      if (Descuenta(cuentaAtras)) CambiaEstado(Reposo);
      return;
    case Agachado:
      if (!cambiaDePostura) CambiaEstado(Asustado);
      return;
    case Asustado:
      if (Descuenta(cuentaAtras)) CambiaEstado(Levantandose);
      return;
    case Levantandose:
      if (cambiaDePostura) return;
      return CambiaEstado(SigueAlMisionero() ? VuelveAMisionero : Reposo);
    case VuelveAMisionero:
      if (parado) CambiaEstado(seQueda ? Reposo : Transicion);
      return;
    case Transicion: return CambiaEstado(Reposo);
    case HuyeCuerpo:
      if (cuentaAtras <= 0 || parado) return CambiaEstado(Reposo);
      --cuentaAtras;
      return;
    case VaASoldado:
      if (!movimiento.HaTerminado()) return;
      return llegado && soldado && !(soldado->estado & Bicho::kFueraDeJuego) ? CambiaEstado(Delata)
                                                                             : OlvidaDelacion();
    case Delata: {
      const Blanco delacion = intruso;
      if (soldado) soldado->Mensaje(CodigoMensaje::PIDE_CHARLA, delacion);
      return OlvidaDelacion();
    }
    case Detenido:
    case Retenido: return;
    case UsaTransfer:
      if (!movimiento.HaTerminado()) return;
      return !pasajes.empty() ? CambiaEstado(UsaTransfer) : llegado ? EligeActividad() : CambiaEstado(Reposo);
  }
}

// The two flights are set off by whoever knows what it flees from.
void ComporNino::CambiaEstado(Estado nuevo) {
  using enum Estado;
  const auto noMira = [&] { return EnEstado({Agachado, Asustado, Levantandose, VaASoldado, Delata}); };
  const bool noMiraba = noMira();
  if (std::exchange(estado, nuevo) == Retenido) Aviso(true);
  if (noMiraba && !noMira()) dueno->SetVistaActiva(true);  // also when a mine or an order cuts that short
  const bool atendido = datos.conMisionero || EnEstado({Vuelve, Agachado, Asustado, Levantandose, VaASoldado,
                                                        Delata, Detenido, Retenido});
  dueno->estado = (dueno->estado & ~Bicho::kAcompanado) | (atendido ? Bicho::kAcompanado : 0u);
  switch (nuevo) {
    case Reposo: cuentaAtras = 75; return Detente();
    case EligeJuego:
    case Juega:
      corre = true;
      EligeReferencia();
      replanea = true;
      cuentaAtras = 25 * fauna::Tirada(azar, 6, 8);
      return;
    case VaConMisionero: return VeCercaDelMisionero(10, 100);
    case Vuelve: return VuelveAlConfinamiento();
    case EsperaMina: cuentaAtras = 50; return Detente();
    case Agachado:
      if (dueno->vista) dueno->vista->Apaga();
      movimiento.Parar();
      movimiento.CambiarPostura(Postura::Agachado);
      return;
    case Asustado: cuentaAtras = TicksDeSusto(azar); return;
    case Levantandose: movimiento.CambiarPostura(Postura::Normal); return;
    case VuelveAMisionero: return VeCercaDelMisionero(20, 60);
    case HuyeCuerpo: cuentaAtras = 150; return;
    case VaASoldado:
      if (!BuscaSoldado()) return CambiaEstado(Vuelve);
      if (dueno->vista) dueno->vista->Apaga();
      return;
    case Detenido: Aviso(false); return Detente();
    case UsaTransfer: return TomaTransfer();
    default: return;
  }
}

void ComporNino::EligeActividad() {
  const int suerte = seQueda || enZonaHuida ? 0 : azar.Hasta(5);
  CambiaEstado(suerte == 0 ? Estado::Reposo : suerte <= 2 ? Estado::EligeJuego : Estado::Juega);
}

void ComporNino::OlvidaDelacion() {
  soldado = nullptr;
  intruso = {};
  CambiaEstado(Estado::Reposo);
}

// --- Where it goes ---

Marcha ComporNino::Carrera(Movilidad movilidad, uint32_t flags) const {
  return {{.movilidad = movilidad,
           .flags = flags,
           .velocidad = corre ? velocidadCorrer : velocidadAndar,
           .corre = corre,
           .opcionMotor = false}};
}

bool ComporNino::VeA(const PosicionMundo& donde, Movilidad movilidad) {
  if (!donde.sector || !movimiento.IrAPos(donde, Carrera(movilidad))) return false;
  destino = donde;
  return true;
}

PosicionMundo ComporNino::SueloBajo(const Vector3& punto) const {
  const Escenario* escenario = mundo->GetEscenario(dueno->GetEscenario());
  return {punto, escenario && dueno->GetSector() ? escenario->GetSectorBajoPunto(punto) : nullptr};
}

PasoRecto ComporNino::PasoHasta(const Vector3& punto) const {
  const auto& [desde, sector] = dueno->GetLugar();
  return confinado ? Escenario::PasoRectoPorMovilidadEnZonaMapa(desde, punto, sector, mundo->Reglas().zonas,
                                                                zonaConfinamiento, Movilidad::Aliado)
                   : Escenario::PasoRectoPorMovilidad(desde, punto, sector, Movilidad::Aliado);
}

void ComporNino::Detente() {
  movimiento.Parar();
  corre = false;
}

void ComporNino::EligeReferencia() {
  const bool alOtroLado = azar.Hasta(2);
  pasoJuego = mates::DeGrados(fauna::Tirada(azar, 10, 20));
  radioJuego = azar.Entre(40, 80) * (alOtroLado ? -1.0f : 1.0f);
  const bool hayCompanero =
      companero && SueloBajo(companero->GetPosicion()).sector && PasoHasta(companero->GetPosicion());
  centroJuego = nullptr;
  while (!centroJuego) {
    const int suerte = azar.Hasta(5);
    if (suerte == 0) break;
    if (suerte <= 2 ? datos.conMisionero : hayCompanero) centroJuego = suerte <= 2 ? misionero : companero;
  }
  referenciaJuego = centroJuego ? centroJuego->GetPosicion() : dueno->GetPosicion();
}

void ComporNino::SigueJugando() {
  if (std::exchange(replanea, false) || !movimiento.EnMarcha()) {
    if (centroJuego) referenciaJuego = centroJuego->GetPosicion();
    const Vector3 punto = lugares::SueloTras(
        dueno->GetLugar(), EnPlanta(fauna::Desplazado(referenciaJuego, radioJuego, anguloJuego)));
    anguloJuego += pasoJuego;
    if (SueloBajo(punto).sector) {
      const PasoRecto paso = PasoHasta(punto);
      VeA(paso.Lugar());
      if (!paso) anguloJuego = mates::DeGrados(azar.Entre(0, 360));
    }
  }
  if (Descuenta(cuentaAtras)) EligeActividad();
}

// If there is no place for it where soldiers would walk, then where the squad would.
void ComporNino::VeCercaDelMisionero(float desde, float hasta) {
  corre = true;
  if (!misionero || !misionero->GetSector()) return;
  const PosicionMundo suyo = misionero->GetLugar();
  const auto aUnLado = [&] {
    const float distancia = azar.Entre(desde, hasta);
    return azar.Hasta(2) ? -distancia : distancia;
  };
  for (const Movilidad movilidad : {Movilidad::Aleman, Movilidad::Aliado})
    for (int i = 0; i < kIntentosNino; ++i) {
      Punto2 punto = EnPlanta(suyo.punto);
      punto.x += aUnLado();
      punto.y += aUnLado();
      if (const PasoRecto paso = lugares::PasoPorElSuelo(suyo, punto, movilidad)) {
        VeA(paso.Lugar(), movilidad);
        return;
      }
    }
}

void ComporNino::Huye(const Vector3& peligro, float desde, float hasta) {
  corre = true;
  const Angulo rumbo = geometria::Rumbo(peligro, dueno->GetPosicion());
  for (int i = 0; i < kIntentosNino; ++i)
    if (VeA(SueloBajo(lugares::SueloTras(
            dueno->GetLugar(),
            EnPlanta(fauna::Desplazado(dueno->GetPosicion(), azar.Entre(desde, hasta), rumbo))))))
      return;
  VuelveAlConfinamiento();
}

void ComporNino::VuelveAlConfinamiento() {
  corre = true;
  if (!VeA(confinamiento)) VeA(confinamiento, Movilidad::Aliado);
  destino = confinamiento;
}

bool ComporNino::BuscaSoldado() {
  constexpr size_t kMirados = 50, kCandidatos = 5;
  const auto lejos = [&](const Bicho* b) {
    return LongitudCuadrada(EnPlanta(b->GetPosicion() - dueno->GetPosicion()));
  };
  std::vector<Bicho*> soldados;
  for (Bicho* otro : mundo->Bichos())
    if (soldados.size() < kMirados && otro->GetBando() == Bando::Aleman && (otro->marcas & kMarcaSoldado) &&
        otro->GetEscenario() == dueno->GetEscenario() && lejos(otro) < 1000 * 1000)
      soldados.push_back(otro);
  std::ranges::stable_sort(soldados, {}, lejos);
  soldados.resize(std::min(soldados.size(), kCandidatos));

  std::vector<PosicionMundo> lugares;
  for (const Bicho* otro : soldados) lugares.push_back(otro->GetLugar());
  corre = true;
  const std::optional<size_t> elegido = movimiento.CaminoAlMasCercano(lugares, Carrera());
  if (!elegido) return false;
  soldado = soldados[*elegido];
  movimiento.IrAPuntoManejo(*soldado, ModoAproximacion::General, Carrera());
  return true;
}

void ComporNino::TomaTransfer() {
  corre = true;
  Aviso(true);
  movimiento.Parar();
  Bicho* pasaje = pasajes.front();
  pasajes.erase(pasajes.begin());
  if (pasaje) movimiento.UsarTransfer(*pasaje, Carrera(Movilidad::Aleman, 0));
}
