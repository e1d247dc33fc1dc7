// An enemy soldier: his definition, what he makes of his entity, and his record in a saved game.
#include "Gente/Soldados/ComporAlemanScript.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Cosas/Armas/Montones.h"
#include "Gente/Soldados/GuionSoldado.h"
#include "Gente/Soldados/TiposSoldado.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"

ComporAlemanScript::ComporAlemanScript() : guion(std::make_unique<GuionSoldado>(*this)) {}
ComporAlemanScript::~ComporAlemanScript() = default;

// Whoever is SOY_TORTURADOR lives as any other guard.
void ComporAlemanScript::LeeRol(const ElementoNotacion& definicion) {
  const PerfilCono& normal = vigilador.GetPerfilCono();
  if (const ElementoNotacion* e = definicion.GetHijo("INVASION")) {
    invasion.invasor = true;
    invasion.nodoInicial = e->GetNombre32("NODO_INICIAL");
  }
  vigia = definicion.GetBool("SOY_VIGIA");
  francotirador = definicion.GetBool("SOY_FRANCOTIRADOR");
  dormilon = definicion.GetBool("SOY_UN_DORMILON");
  sentidos.SetGranadas(definicion.GetEntero("NUM_GRANADAS"));
  tokenFoco = definicion.GetNombre32("TOKEN_FOCO_ASOCIADO");
  tokenArtillero = definicion.GetNombre32("ARTILLERO");
  zonaCanon = definicion.GetNombre32("ZONA_DISPARO_CANON");
  conoEspecial = {
      .amplitud = definicion.GetAngulo("VISTA_ESPECIAL_ANG_DEG", normal.amplitudLarga),
      .barrido = definicion.GetAngulo("VISTA_ESPECIAL_ANG_DEG_BARRIDO", normal.maxBarrido),
      .alcance = definicion.GetReal("VISTA_ESPECIAL_DISTANCIA", normal.alcanceLargo),
      .paso = definicion.GetAngulo("VISTA_ESPECIAL_ANG_DEG_VELOCIDAD_BARRIDO", Vigilador::kPasoBarrido)};
}

bool ComporAlemanScript::LeerDefinicion(const ElementoNotacion& definicion) {
  Comportamiento::LeerDefinicion(definicion);
  vigilador.LeerDefinicion(definicion.GetHijo("VIGILADOR"));
  const ElementoNotacion* gestor = definicion.GetHijo("GESTOR_MOVIMIENTO");
  LeeRol(definicion);
  recorrido.Lee(gestor ? gestor->GetHijo("PATRULLAJE") : nullptr);
  artillero.Lee(definicion);
  muerte.LeerDefinicion(true);
  modelo = definicion.GetCadena("ANIMACION");
  puesto.puedeVolver = definicion.GetBool("PUEDE_VOLVER_A_RUTA", true);
  puesto.escanea = !definicion.GetBool("NO_ESCANEAR");
  puesto.fijo = definicion.GetBool("QUEDARSE_EN_EL_SITIO");
  return true;
}

bool ComporAlemanScript::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  const DatosTipoSoldado tipo = BuscaTipoSoldado(modelo).value_or(DatosTipoSoldado{});
  bicho.tipo = TipoBicho::SOLDADO;
  bicho.mascaraInterfaz = BuscaActividad(IdActividad::Guardia)->accionesAdmitidas;
  bicho.marcas |= kMarcaSoldado;
  japones = muerte.japones = tipo.japones;
  guion->script.SetBicho(bicho);
  bicho.grado = static_cast<int32_t>(tipo.graduacion);
  azar.SiembraConNombre(bicho.token);
  ReiniciaOcio();

  muerte.inmuneAlFuego = tipo.ignifugo;
  muerte.AsignarDueno(bicho, &movimiento);
  movimiento.AsignarDueno(bicho);
  recorrido.SetBicho(bicho);
  animacion.AsignarDueno(bicho);
  vigilador.AsignarDueno(bicho);
  vigilador.SetGestorMovimiento(&movimiento);
  disparador.AsignarDueno(bicho);
  sentidos.AsignarDueno(bicho);
  sentidos.ConoceRango(tipo);
  sentidos.PreparaVista(false);
  return true;
}

void ComporAlemanScript::QuitarDueno() {
  if (!dueno) return;
  for (Atencion cual : {Atencion::Dispara, Atencion::DaElAlto, Atencion::Persigue})
    MarcarAtencion(cual, nullptr);
  ReservarObjeto(nullptr);
  if (dueno->porEliminar && actividad) actividad->Termina();  // others may wait until he is done
  actividad.reset();
  terminadas.clear();
  idActividad = IdActividad::Ninguna;
  linterna.Quita();
  vigilador.QuitarDueno();
  movimiento.QuitarDueno();
  Comportamiento::QuitarDueno();
}

void ComporAlemanScript::IniciarEnMundo() {
  for (const Nombre32& otro : {tokenFoco, tokenArtillero}) mundo->AvisaSiFaltaBicho(dueno->token, otro);
  AvisaSiFalta(mundo->Reglas().zonas.IndicePorNombre(zonaCanon) >= 0, dueno->token, "zone", zonaCanon);
  puesto.lugar = dueno->GetLugar();
  puesto.angulo = dueno->GetAngulo();
  puesto.postura = dueno->estadoLogico.Actual();
  EquipaSoldado(*dueno, disparador, modelo);
  // The player is told his rank, unless his author calls him something.
  if (dueno->idAyuda == IdTexto::Ninguno) dueno->idAyuda = CodigoTextoTipoSoldado(modelo);
  if (dueno->idAyuda == IdTexto::Ninguno) dueno->idAyuda = IdTextoDe("HSOL");
  invasion.invasor = invasion.invasor && invasion.seguidor.Inicia(invasion.nodoInicial);
  if (invasion.invasor) Empezar(IdActividad::Oculto);
}

std::optional<std::string> ComporAlemanScript::NombreArmaVisible() const {
  return std::string(disparador.NombreArmaVisible());
}

void ComporAlemanScript::SerializaActividad(FlujoMemoria& flujo) {
  flujo.Campos(idActividad, idPendiente, ultimaRutina, motivo);
  blancoPendiente.Serializa(flujo);
  for (IdActividad* id : {&idActividad, &idPendiente, &ultimaRutina})
    if (*id != IdActividad::Ninguna && !BuscaActividad(*id)) {
      flujo.Falla("a soldier's activity that there isn't");
      *id = IdActividad::Ninguna;
    }
  if (idActividad == IdActividad::Ninguna) return;
  if (!flujo.Guarda()) actividad = BuscaActividad(idActividad)->crea(*this);
  actividad->Serializa(flujo);
}

void ComporAlemanScript::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  if (!dueno) return flujo.Falla("a soldier without his entity");
  if (!flujo.Guarda()) {
    muerte.RecuperaDueno(*dueno, &movimiento);
    recorrido.SetBicho(*dueno);
    animacion.AsignarDueno(*dueno);
    sentidos.AsignarDueno(*dueno);
    linterna.Recupera(*dueno);
  }
  flujo.Etiqueta("ALES");
  muerte.Serializa(flujo);
  movimiento.Serializa(flujo, *dueno);
  recorrido.Serializa(flujo);
  animacion.Serializa(flujo);
  vigilador.Serializa(flujo, *dueno);
  vigilador.SetGestorMovimiento(&movimiento);
  disparador.Serializa(flujo, *dueno);
  sentidos.Serializa(flujo);
  azar.Serializa(flujo);
  guion->Serializa(flujo);
  artillero.Serializa(flujo);
  SerializaActividad(flujo);

  flujo.Cadena(modelo);
  ::Serializa(flujo, puesto.lugar);
  SerializaRef(flujo, puesto.posicion);
  SerializaRef(flujo, puesto.asiento);
  flujo.Campos(puesto.angulo, puesto.postura, puesto.fijo, puesto.puedeVolver, puesto.escanea);
  flujo.Campos(japones, vigia, alarmado, animando, botellaHallada);
  // Few sweep at a speed of their own: a second bit says that it follows.
  auto cono = static_cast<uint8_t>(conoEspecial.puesto | (conoEspecial.paso != Vigilador::kPasoBarrido) << 1);
  flujo.Campos(cono, conoEspecial.amplitud, conoEspecial.barrido, conoEspecial.alcance);
  if (cono & 2) flujo.Campo(conoEspecial.paso);
  conoEspecial.puesto = cono & 1;
  if (conoEspecial.puesto) vigilador.pasoBarrido = conoEspecial.paso;
  flujo.Campos(dosisVeneno, ticksOcio, ticksAlerta, ticksIcono, ticksReserva);
  for (Ref<Bicho>& otro : atendidos) SerializaRef(flujo, otro);
  SerializaRef(flujo, reservado);
  SerializaRef(flujo, cama);
  flujo.Campos(francotirador, dormilon, apuntando, vigilanciaDetenida);
  for (Nombre32* nombre : {&tokenFoco, &tokenArtillero, &zonaCanon}) flujo.Nombre(*nombre);
  robo.Serializa(flujo);
  flujo.Campos(invasion.invasor, invasion.ticksArrastrarse);
  invasion.seguidor.Serializa(flujo);
  invasion.paso.Serializa(flujo);
}
