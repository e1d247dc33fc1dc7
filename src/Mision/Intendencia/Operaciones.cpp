#include "Mision/Intendencia/Operaciones.h"

#include "Base/utils/Configuracion.h"
#include "Base/utils/Informe.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Armas/CuadriculaMochila.h"
#include "Cosas/Destruccion/Destrucciones.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Avisos/Pantalla.h"
#include "Mundo/Bicho/Avisos/Vista.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

ReglasMision& Reglas() { return mundo->Reglas(); }

bool LeeNombre(const ElementoNotacion& e, std::string_view clave, Nombre32& nombre) {
  nombre = e.GetNombre32(clave);
  return e.Tiene(clave);
}

void Comprueba(std::initializer_list<Nombre32> tokens) {
  for (const Nombre32& token : tokens) mundo->AvisaSiFaltaBicho("REGLAS", token);
}

// Whatever he did is over: he walks no further, and the body that he carries lies where he stands. Whoever is
// shown before that is no ghost of his script's any more.
void DejaLoQueHace(const Bicho* bicho) {
  if (Comportamiento* compor = bicho ? bicho->GetComportamiento() : nullptr) compor->Trasladado();
}

// Whoever walks or swims begins on the ground or in the water there, also where the other one hung above it.
void PonEnSuLugar(Bicho& bicho, const PosicionMundo& donde, Angulo angulo) {
  Sector* sector = donde.sector;
  const EscenarioGrafico* grafico =
      sector ? mundo->Graficos().GetEscenarioGrafico(sector->escenario->indice) : nullptr;
  if (const Escenario* arriba = grafico ? mundo->GetEscenario(grafico->destinoSalidaBuceo) : nullptr)
    if (Sector* superficie = arriba->GetSectorEnPunto(EnPlanta(donde.punto))) sector = superficie;
  const PosicionMundo suelo{sector ? sector->EnSuelo(EnPlanta(donde.punto)) : donde.punto, sector};
  if (!bicho.motor || !bicho.MueveA(suelo, angulo)) bicho.PonPosicion(donde, angulo);
}

// Whoever rides stands nowhere himself.
const PosicionMundo& LugarDe(const Bicho& bicho) {
  return bicho.GetTransporte() ? LugarDe(*bicho.GetTransporte()) : bicho.GetLugar();
}

// What lies in a backpack comes out of it first.
void SaleDeLaMochila(Bicho& bicho) {
  if (Bicho* portador = bicho.GetPortador()) portador->DejaObjetoEn(bicho, LugarDe(*portador));
}

// False when he can't get out.
bool SaleDelVehiculo(Bicho& bicho) {
  if (bicho.GetTransporte() && bicho.usaHabitaculo)
    bicho.usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::NadandoAlAzar, false);
  return !bicho.GetTransporte();
}

// He is to be somewhere else: that he can't get out doesn't keep him.
void Desaloja(Bicho& bicho) {
  if (bicho.GetTransporte() && bicho.usaHabitaculo) bicho.usaHabitaculo->Desalojar();
}

// Whoever it carries stays where it was.
void BajanTodos(const Bicho& vehiculo) {
  for (Bicho* quien : mundo->Bichos())
    if (quien->GetTransporte() == &vehiculo) Desaloja(*quien);
}

}  // namespace

// --- On the rules themselves ---

bool OperCambiaFlagIntendencia::Lee(const ElementoNotacion& e) {
  if (e.GetEntero("FLN", -1) == -1) flag = Reglas().flags.Indice(e.GetCadena("NOMBREFLAG"), "REGLAS");
  valor = e.GetEntero("SETALVALOR", 1) != 0;
  return true;
}

void OperCambiaFlagIntendencia::Serializa(FlujoMemoria& flujo) { flujo.Campos(flag, valor); }

void OperCambiaFlagIntendencia::Ejecuta() { Reglas().flags.Pon(flag, valor); }

bool OperLanzaEvento::Lee(const ElementoNotacion& e) {
  evento = LeeEvento(e, "EVENTO");
  return true;
}

void OperLanzaEvento::Serializa(FlujoMemoria& flujo) { flujo.Campo(evento); }

void OperLanzaEvento::Ejecuta() { Reglas().LanzaEvento(evento); }

bool OperScriptDestrucciones::Lee(const ElementoNotacion& e) {
  script = Id4(e.GetCadena("FLI"));
  return e.Tiene("FLI");
}

void OperScriptDestrucciones::Serializa(FlujoMemoria& flujo) { flujo.Campo(script); }

void OperScriptDestrucciones::Ejecuta() { mundo->Armas().destrucciones->scripts.Lanza(script); }

bool OperActivaAlarma::Lee(const ElementoNotacion& e) {
  activar = e.GetBool("ACTIVAR", true);
  tiempo = e.GetEntero("TIEMPO");
  alarma = Reglas().IndiceAlarma(e.GetCadena("ALARMA"));
  AvisaSiFalta(alarma >= 0, "REGLAS", "alarm", e.GetCadena("ALARMA"));
  return e.Tiene("ALARMA");
}

void OperActivaAlarma::Serializa(FlujoMemoria& flujo) { flujo.Campos(activar, tiempo, alarma); }

void OperActivaAlarma::Ejecuta() {
  SecuenciaLuces* luces = Reglas().GetAlarma(alarma);
  if (!luces) return;
  if (activar)
    luces->Arranca(tiempo > 0 ? std::optional(tiempo) : std::nullopt);
  else
    luces->Termina();
}

bool OperInfoJug::Lee(const ElementoNotacion& e) {
  accion = AccionInfoPorNombre(e.GetCadena("ACCION"), "REGLAS");
  info = Reglas().infoJug.IndiceInfo(e.GetCadena("INFOJUG"), "REGLAS");
  return true;
}

void OperInfoJug::Serializa(FlujoMemoria& flujo) { flujo.Campos(accion, info); }

void OperInfoJug::Ejecuta() { Reglas().infoJug.CambiaInfo(accion, info); }

bool OperNotificaBriefing::Lee(const ElementoNotacion& e) {
  mensaje = e.GetCadena("MSG");
  return e.Tiene("MSG");
}

void OperNotificaBriefing::Serializa(FlujoMemoria& flujo) { flujo.Cadena(mensaje); }

void OperNotificaBriefing::Ejecuta() { AvisaPantalla(mensaje); }

bool OperLanzaSonido::Lee(const ElementoNotacion& e) {
  volumen = e.GetNombre32("VOLUMEN");
  return LeeNombre(e, "FICHERO", fichero);
}

void OperLanzaSonido::Serializa(FlujoMemoria& flujo) {
  flujo.Nombre(fichero);
  flujo.Nombre(volumen);
}

void OperLanzaSonido::Ejecuta() {
  if (configuracion) LanzaSonidoStream(fichero, configuracion->GetVolumen(volumen));
}

// --- On entities ---

bool OperMataBicho::Lee(const ElementoNotacion& e) { return LeeNombre(e, "BICHO", token); }

void OperMataBicho::Serializa(FlujoMemoria& flujo) { flujo.Nombre(token); }

void OperMataBicho::Inicia() { Comprueba({token}); }

void OperMataBicho::Ejecuta() {
  if (Bicho* bicho = mundo->BuscaBichoPorToken(token)) EnviaImpacto(*bicho, {Impacto(TipoImpacto::Mortal)});
}

bool OperInsEnInventario::Lee(const ElementoNotacion& e) {
  return LeeNombre(e, "BICHO_CONTENEDOR", contenedor) && LeeNombre(e, "BICHO", objeto);
}

void OperInsEnInventario::Serializa(FlujoMemoria& flujo) {
  flujo.Nombre(contenedor);
  flujo.Nombre(objeto);
}

void OperInsEnInventario::Inicia() { Comprueba({contenedor, objeto}); }

void OperInsEnInventario::Ejecuta() {
  Bicho *quien = mundo->BuscaBichoPorToken(contenedor), *cosa = mundo->BuscaBichoPorToken(objeto);
  if (!quien || !cosa || quien == cosa || cosa->GetPortador() == quien) return;
  if (Bicho* otro = cosa->GetPortador(); otro && !otro->DejaObjetoEn(*cosa, LugarDe(*quien))) return;
  const bool haySitio = quien->cuadriculaMochila && quien->cuadriculaMochila->BuscaHueco(*cosa);
  if (haySitio ? !quien->MeteObjeto(*cosa) : !quien->RecogeObjeto(*cosa))
    cosa->MueveA(LugarDe(*quien), quien->GetAngulo());
}

bool OperSustituyeBicho::Lee(const ElementoNotacion& e) {
  return LeeNombre(e, "DESAPARECE", desaparece) && LeeNombre(e, "APARECE", aparece);
}

void OperSustituyeBicho::Serializa(FlujoMemoria& flujo) {
  flujo.Nombre(desaparece);
  flujo.Nombre(aparece);
}

void OperSustituyeBicho::Inicia() { Comprueba({desaparece, aparece}); }

void OperSustituyeBicho::Ejecuta() {
  constexpr uint16_t kTodas = (1 << kNumCategorias) - 1;
  Bicho *viejo = mundo->BuscaBichoPorToken(desaparece), *nuevo = mundo->BuscaBichoPorToken(aparece);
  if (!viejo || !nuevo || !SaleDelVehiculo(*viejo)) return;
  Desaloja(*nuevo);
  BajanTodos(*viejo);
  for (Bicho* quien : {viejo, nuevo}) SaleDeLaMochila(*quien);
  nuevo->SetVisible(true);
  for (const Bicho* quien : {viejo, nuevo}) {
    DejaLoQueHace(quien->GetRemolcador());
    DejaLoQueHace(quien);
  }
  const PosicionMundo reserva = nuevo->GetLugar();
  const Angulo anguloReserva = nuevo->GetAngulo();

  // Whoever walks isn't in his own way, nor in that of the light.
  const bool anda = PeatonDe(*nuevo);
  mundo->RegistraBicho(*nuevo, anda ? kTodas & ~(ESQU | OCLU) : kTodas);
  nuevo->estado = 0;
  PonEnSuLugar(*nuevo, viejo->GetLugar(), viejo->GetAngulo());

  viejo->LiberaPosicion();
  viejo->SetVisible(false);
  PonEnSuLugar(*viejo, reserva, anguloReserva);
  mundo->DesregistraBicho(*viejo, kTodas);
  viejo->estado |= Bicho::kCongelado;
  VisoresDejanDeSeguir(*viejo);
}

bool OperHazNoPintablesBichosEnZona::Lee(const ElementoNotacion& e) {
  if (!LeeNombre(e, "ESC", escenario) || !LeeNombre(e, "ZONA", zona)) return false;
  const Escenario* const donde = mundo->BuscaEscenarioPorNombre(escenario);
  AvisaSiFalta(donde, "REGLAS", "scenario", escenario);
  if (donde) AvisaSiFalta(donde->IndiceZona(zona) >= 0, "REGLAS", "zone", zona);
  return true;
}

void OperHazNoPintablesBichosEnZona::Serializa(FlujoMemoria& flujo) {
  flujo.Nombre(escenario);
  flujo.Nombre(zona);
}

void OperHazNoPintablesBichosEnZona::Ejecuta() {
  if (const Escenario* e = mundo->BuscaEscenarioPorNombre(escenario))
    mundo->OcultaBichosEnZona(*e, e->IndiceZona(zona));
}

bool OperTeletransporta::Lee(const ElementoNotacion& e) {
  const ElementoNotacion* pos = e.GetHijo("POS");
  if (!pos || (pos->NumHijos() != 3 && pos->NumHijos() != 4)) return false;
  punto = PuntoAlPrincipio(*pos);
  escenario = TextoEn(*pos, 3);
  if (e.Tiene("ANGULO")) angulo = e.GetAngulo("ANGULO");
  hacerInvisible = e.GetBool("HACER_INVISIBLE");
  return LeeNombre(e, "BICHO", token);
}

void OperTeletransporta::Serializa(FlujoMemoria& flujo) {
  flujo.Nombre(token);
  flujo.Nombre(escenario);
  flujo.Campos(punto, angulo, hacerInvisible);
}

void OperTeletransporta::Inicia() { Comprueba({token}); }

void OperTeletransporta::Ejecuta() {
  Bicho* bicho = mundo->BuscaBichoPorToken(token);
  if (!bicho) return;
  const Escenario* e =
      mundo->GetEscenario(escenario.Vacio() ? bicho->GetEscenario() : mundo->IndiceEscenario(escenario));
  if (!e) return;
  Desaloja(*bicho);
  DejaLoQueHace(bicho->GetRemolcador());
  Sector* sector = e->GetSectorBajoPunto(punto);
  if (sector) SaleDeLaMochila(*bicho);
  if (!hacerInvisible) bicho->SetVisible(true);
  if (sector &&
      bicho->MueveA(lugares::DondePisa(*bicho, {punto, sector}), angulo.value_or(bicho->GetAngulo())))
    DejaLoQueHace(bicho);
  bicho->SetVisible(!hacerInvisible);
}
