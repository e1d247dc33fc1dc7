#include "Cosas/Decorado/ComporTelefono.h"

#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"

static constexpr float kVolumen = 0.75f;

bool ComporTelefono::Lee(const ElementoNotacion& d) {
  tokenHermano = d.GetNombre32("TOKEN_HERMANO");
  tokenLlamado = d.GetNombre32("TOKEN_BICHO_AL_QUE_LLAMAN");
  if (const ElementoNotacion* pos = d.GetHijo("POS_DRAMATICA"); pos && d.GetBool("CON_VENTANA_DRAMATICA"))
    datos.vistaDramatica = {lugares::Lee(*pos), d.GetAngulo("ANGGIRO"), d.GetAngulo("ANGINCL"),
                            d.GetReal("NIVELZOOM")};
  if (const ElementoNotacion* pos = d.GetHijo("POS_A_LA_QUE_MANDAR")) posMandar = lugares::Lee(*pos);
  tiempoLlamadaBuena = d.GetEntero("TIEMPO_ENGANCHADO_LLAMADA_BUENA", 100);
  tiempoLlamadaErronea = d.GetEntero("TIEMPO_ENGANCHADO_LLAMADA_ERRONEA", 50);
  tiempoSonando = d.GetEntero("TIEMPO_SONANDO", 100);
  tiempoHastaCoger = d.GetEntero("TIEMPO_HASTA_COGER_TELEFONO", 50);
  PrecargaSonidoFisico(TipoSonido::RING);
  eventoLlamadaBuena = EventoDe(d.GetCadena("EVENTO_AL_HACER_LLAMADA_BUENA"));
  return true;
}

void ComporTelefono::IniciarEnMundo() {
  for (const Nombre32& otro : {tokenHermano, tokenLlamado}) mundo->AvisaSiFaltaBicho(dueno->token, otro);
  datos.hermano = mundo->BuscaBichoPorToken(tokenHermano);
  llamado = mundo->BuscaBichoPorToken(tokenLlamado);
}

void ComporTelefono::Pasa(Estado nuevo, int32_t ticks) {
  estado = nuevo;
  cuenta = ticks;
  datos.sonandoAhora = estado == Estado::Sonando;
  datos.ocupado = estado == Estado::Llamando || estado == Estado::Contestado;
  dueno->clasesUso = datos.ocupado ? dueno->clasesUso & ~kUsoTelefono : dueno->clasesUso | kUsoTelefono;
  if (sonido) ParaSonidoFisico(std::exchange(sonido, 0));
  if (datos.sonandoAhora)
    sonido =
        LanzaSonidoFisicoContinuo(TipoSonido::RING, dueno->GetPosicion(), dueno->GetEscenario(), kVolumen);
}

void ComporTelefono::Usa(const Llamada& llamada) {
  const DatosTelefono* otro = datos.hermano ? datos.hermano->Datos<DatosTelefono>() : nullptr;
  if (estado == Estado::Sonando) {
    llamante = &llamada.quien;
    Pasa(Estado::Contestado, buena ? tiempoLlamadaBuena : tiempoLlamadaErronea);
    if (buena && configuracion) LanzaSonidoStream("CONVTELE.WAV", kVolumen * configuracion->volEfectosJuego);
  } else if (estado == Estado::Libre && otro && otro != &datos && !otro->ocupado) {
    llamante = &llamada.quien;
    datos.hermano->Mensaje(CodigoMensaje::TELEFONO_SUENA, llamada.buena);
    Pasa(Estado::Llamando, tiempoSonando);
    if (llamada.buena) LanzaEvento(eventoLlamadaBuena);
  }
}

void ComporTelefono::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (const Llamada* llamada = parametro.Como<const Llamada>()) {
    Usa(*llamada);
  } else if (codigo == CodigoMensaje::TELEFONO_SUENA) {
    buena = parametro.Numero();
    Pasa(Estado::Sonando, tiempoSonando);
  } else if (codigo == CodigoMensaje::TELEFONO_CUELGA) {
    Termina();
  }
}

void ComporTelefono::Actualizar() {
  if (estado == Estado::Libre) return;
  if (estado == Estado::Sonando && llamado && cuenta > 0 &&
      cuenta == int64_t{tiempoSonando} - tiempoHastaCoger)
    llamado->Mensaje(CodigoMensaje::TELEFONO_COGE, *dueno);
  if (cuenta <= 0 || --cuenta == 0) Termina();
}

void ComporTelefono::Termina() {
  const Estado era = estado;
  Bicho* const quien = era == Estado::Llamando ? llamante : llamado;
  llamante = nullptr;
  Pasa(Estado::Libre, 0);
  if (era == Estado::Llamando && datos.hermano) datos.hermano->Mensaje(CodigoMensaje::TELEFONO_CUELGA);
  if (!quien || era == Estado::Libre) return;
  if (era == Estado::Contestado && buena)
    quien->Mensaje(CodigoMensaje::TELEFONO_MANDA_A, posMandar);
  else
    quien->Mensaje(CodigoMensaje::TELEFONO_FIN);
}

void ComporTelefono::SerializaCampos(FlujoMemoria& flujo) {
  SerializaIndice(flujo, estado, Estado::Contestado, "a state of a telephone");
  for (Ref<Bicho>* otro : {&llamante, &llamado, &datos.hermano}) SerializaRef(flujo, *otro);
  VistaDramatica& vista = datos.vistaDramatica;
  for (PosicionMundo* lugar : {&posMandar, &vista.lugar}) ::Serializa(flujo, *lugar);
  flujo.Campos(buena, datos.ocupado, datos.sonandoAhora, vista.giro, vista.inclinacion, vista.zoom,
               tiempoLlamadaBuena, tiempoLlamadaErronea, tiempoSonando, tiempoHastaCoger, cuenta,
               eventoLlamadaBuena, sonido);
}
