#include "Cosas/Armas/ComporRadios.h"

#include <utility>

#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Base/utils/SerializaPartes.h"
#include "Cuerpo/Animadores/Listas.h"
#include "Medios/Sonido/GestorSonidosStream.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"

namespace {

constexpr std::array<std::string_view, 3> kDocumentos{"CODEBOOK", "DOCREF", "DOCMAP"};  // by their bits

bool FallaRadio(const char* clave, const char* motivo) {
  Informa(Gravedad::Error, "ComporRadio: %s %s", clave, motivo);
  return false;
}

}  // namespace

// --- Radios ---

bool ComporRadio::LeerDefinicion(const ElementoNotacion& e) {
  constexpr size_t kMaxNombre = 20;
  // By its state. No state plays the last.
  constexpr std::array kJuegos{"SONIDOS_INICIALES", "SONIDOS_ANTES_VURE", "SONIDOS_ESPERANDO_HUIDA",
                               "SONIDOS_ESPERANDO_HUIDA", "SONIDOS_INVASION"};
  eventoVure = EventoDe(e.GetCadena("EVENTO_VURE"));
  eventoCodigos = EventoDe(e.GetCadena("EVENTO_CODIGOS"));
  eventoHuida = EventoDe(e.GetCadena("EVENTO_HUIDA"));
  const ElementoNotacion* sonidos = e.GetHijo("CONFIG_SONIDOS");
  if (!sonidos) return FallaRadio("CONFIG_SONIDOS", "is missing");
  carpeta = sonidos->GetCadena("DIRECTORIO");
  mensajes = {};
  for (size_t i = 0; i < kJuegos.size(); ++i) {
    const ElementoNotacion* juego = sonidos->GetHijo(kJuegos[i]);
    if (!juego) return FallaRadio(kJuegos[i], "is missing");
    for (size_t columna = 0; columna < 2; ++columna)
      for (const ElementoNotacion* nombre : ElementosDe(*juego, columna ? "VURE" : "ALIADOS")) {
        if (nombre->ComoTexto().size() > kMaxNombre)
          return FallaRadio(kJuegos[i], "names a file of more than 20 characters");
        if (i < mensajes.size()) mensajes[i][columna].push_back(nombre->ComoNombre32());
      }
  }
  return ComporObjeto::LeerDefinicion(e);
}

void ComporRadio::IniciarEnMundo() {
  for (const EventoMision evento : {eventoCodigos, eventoHuida}) SuscribeBichoAEvento(evento, *dueno);
}

void ComporRadio::Habla(const Bicho& oyente) {
  if (gestorSonidosStream) gestorSonidosStream->Para(sonando);
  const auto& nombres = mensajes[estado][RosterAliados::IndiceDeBicho(oyente) == Rol::Chusma ? 1 : 0];
  if (nombres.empty()) return;
  const size_t cual = nombres.size() > 1 ? azar.Hasta(nombres.size()) : 0;
  if (gestorSonidosStream) sonando = gestorSonidosStream->Abre(carpeta + nombres[cual].c_str(), false, 1);
}

void ComporRadio::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo == CodigoMensaje::EVENTO_MISION) {
    if (parametro.Evento() == eventoCodigos) estado = kConCodigos;
    if (parametro.Evento() == eventoHuida) estado = kHuida;
  } else if (const Bicho* quien = parametro.Como<Bicho>(); quien && codigo == CodigoMensaje::ACTUA_SOBRE) {
    Habla(*quien);
    // The operator is the one whom the squad found badly wounded.
    if (estado != kConCodigos || !(quien->cautiverio & Bicho::kMalherido) ||
        eventoVure == EventoMision::Ninguno)
      return;
    estado = kAvisado;
    LanzaEvento(eventoVure);
  }
}

void ComporRadio::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(eventoVure, eventoCodigos, eventoHuida);
  SerializaIndice(flujo, estado, kHuida, "a state of a radio");
  flujo.Cadena(carpeta);
  for (auto& juego : mensajes)
    for (auto& nombres : juego) SerializaCada(flujo, nombres, [&flujo](Nombre32& n) { flujo.Nombre(n); });
  azar.Serializa(flujo);
}

void ComporRadioSimple::LeeClaves(const ElementoNotacion& e) {
  evento = EventoDe(e.GetCadena("EVENTO_QUE_LANZA"));
  ayuda = IdTextoDe(e.GetCadena("TOOLTIP"));
}

void ComporRadioSimple::IniciarEnMundo() {
  if (ayuda != IdTexto::Ninguno) dueno->idAyuda = ayuda;
}

void ComporRadioSimple::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  if (codigo == CodigoMensaje::ACTUA_SOBRE) LanzaEvento(evento);
}

void ComporRadioSimple::SerializaCampos(FlujoMemoria& flujo) { flujo.Campos(evento, ayuda); }

// --- Papers ---

void ComporCodigosRadio::LeeClaves(const ElementoNotacion& e) {
  evento = EventoDe(e.GetCadena("EVENTO_CODIGOS"));
}

void ComporCodigosRadio::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  if (codigo == CodigoMensaje::TRASPASO_FIN) Retirar();
}

void ComporCodigosRadio::Retirar() {
  const Bicho* portador = dueno->GetPortador();
  if (portador && portador->GetBandoInicial() == Bando::Aliado) LanzaEvento(std::exchange(evento, {}));
}

void ComporCodigosRadio::SerializaCampos(FlujoMemoria& flujo) { flujo.Campo(evento); }

void ComporDocsTorreon::LeeClaves(const ElementoNotacion& e) {
  for (size_t i = 0; i < kDocumentos.size(); ++i)
    if (e.GetCadena("TIPODOC") == kDocumentos[i]) datos.tipo = 1u << i;
  datos.evento = EventoDe(e.GetCadena("EVENTO_A_LANZAR"));
}

void ComporDocsTorreon::IniciarEnMundo() {
  for (size_t i = 0; i < kDocumentos.size(); ++i)
    if (datos.tipo == 1u << i) dueno->PonSecuenciaSprite(kDocumentos[i]);
}

void ComporDocsTorreon::SerializaCampos(FlujoMemoria& flujo) { flujo.Campos(datos.tipo, datos.evento); }

// --- The detonator ---

ComporDetonadorAlicates::ComporDetonadorAlicates() : ComporObjeto({TipoBicho::NULO, 0, kRasgoDetonador}) {}

void ComporDetonadorAlicates::LeeClaves(const ElementoNotacion& e) {
  evento = EventoDe(e.GetCadena("EVENTO_AL_DESACTIVARSE"));
  if (const ElementoNotacion* pos = e.GetHijo("POS_LUZ")) lugarLuz = lugares::Lee(*pos);
}

void ComporDetonadorAlicates::IniciarEnMundo() {
  luz = Anim2D::Crea({"LuzDetonador.an2", 10, 10, kSuma}, lugarLuz.sector ? lugarLuz : dueno->GetLugar(), 0);
}

void ComporDetonadorAlicates::Actualizar() {
  if (luz) luz->Actualiza();
}

void ComporDetonadorAlicates::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  if (codigo != CodigoMensaje::ACTUA_SOBRE || !std::exchange(activo, false)) return;
  LanzaEvento(evento);
  dueno->mascaraInterfaz &= ~kRasgoDetonador;
  luz.reset();
}

void ComporDetonadorAlicates::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(activo, evento);
  SerializaPresente(flujo, luz);
}

// --- The target ---

ComporNotificadorImpacto::ComporNotificadorImpacto()
    : ComporObjeto({TipoBicho::NOTIFICADOR_IMPACTO, 0, kRasgoBlanco}) {}

void ComporNotificadorImpacto::LeeClaves(const ElementoNotacion& e) {
  aQuien = e.GetNombre32("BICHO_A_NOTIFICAR");
  bajito = e.GetBool("BAJITO");
  acuchillable = e.GetBool("ACUCHILLABLE");
  atenazable = e.GetBool("ATENAZABLE");
}

bool ComporNotificadorImpacto::AsignarDueno(Bicho& bicho) {
  if (!ComporObjeto::AsignarDueno(bicho)) return false;
  if (bajito) {
    bicho.estadoFisico = EstadoFisico::Agachado;
    bicho.estado |= Bicho::kTumbado;
  }
  if (acuchillable) bicho.mascaraInterfaz |= kRasgoAcuchillable;
  if (atenazable) bicho.mascaraInterfaz |= kRasgoCortable;
  return true;
}

void ComporNotificadorImpacto::IniciarEnMundo() { mundo->AvisaSiFaltaBicho(dueno->token, aQuien); }

void ComporNotificadorImpacto::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  if (codigo != CodigoMensaje::IMPACTO && codigo != CodigoMensaje::ACTUA_SOBRE) return;
  if (Bicho* otro = mundo->BuscaBichoPorToken(aQuien)) otro->Mensaje(CodigoMensaje::IMPACTO_NOTIFICADO);
}

void ComporNotificadorImpacto::SerializaCampos(FlujoMemoria& flujo) { flujo.Nombre(aQuien); }
