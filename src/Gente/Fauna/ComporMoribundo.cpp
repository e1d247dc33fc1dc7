#include "Gente/Fauna/ComporMoribundo.h"

#include <array>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Fauna/Instinto.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"

namespace {

constexpr std::array kQuejidos{TipoSonido::MOD1, TipoSonido::MOQU, TipoSonido::MOD2};
constexpr TipoSonido kTos = TipoSonido::MOTO;

}  // namespace

bool ComporMoribundo::LeerDefinicion(const ElementoNotacion& definicion) {
  for (const TipoSonido sonido : kQuejidos) PrecargaSonidoFisico(sonido);
  eventoAparecer = EventoDe(definicion.GetNombre32("EVENTOAPARECER"));
  evento = EventoDe(definicion.GetNombre32("EVENTO"));
  PrecargaSonidoFisico(kTos);
  return Comportamiento::LeerDefinicion(definicion);
}

bool ComporMoribundo::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  bicho.mascaraInterfaz |= kRasgoInteractuable;
  EmpiezaBucle();
  if (eventoAparecer != EventoMision::Ninguno) bicho.SetVisible(false);
  return true;
}

void ComporMoribundo::IniciarEnMundo() { perro = mundo->BuscaBichoPorToken("CANELO"); }

void ComporMoribundo::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  flujo.Campos(evento, eventoAparecer, suscrito, inquieto, muerto, frames);
  SerializaIndice(flujo, bucles, kBuclesPorFase, "a round of a dying man");
  SerializaIndice(flujo, quejido, kQuejidos.size() - 1, "a moan");
  SerializaRef(flujo, perro);
}

void ComporMoribundo::Actualizar() {
  if (!std::exchange(suscrito, true)) SuscribeBichoAEvento(eventoAparecer, *dueno);
  if (muerto || !dueno->EsVisible()) return;
  if (frames > 1)
    --frames;
  else
    FinDeBucle();
}

void ComporMoribundo::EmpiezaBucle() {
  const IdAnimacion cual = inquieto ? ANIM_MORIBUNDO_INQUIETO : ANIM_MORIBUNDO_QUIETO;
  dueno->PideAnimLibre(cual);
  frames = dueno->NumFramesAnim(cual);
}

void ComporMoribundo::FinDeBucle() {
  if (--bucles <= 0) {
    bucles = kBuclesPorFase;
    inquieto = !inquieto;
    LanzaSonidoFisico(inquieto ? kQuejidos[quejido] : kTos, *dueno, fauna::kVolumen);
    if (inquieto && ++quejido == kQuejidos.size()) quejido = 0;
  }
  EmpiezaBucle();
}

void ComporMoribundo::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo == CodigoMensaje::EVENTO_MISION && parametro.Evento() == eventoAparecer) dueno->SetVisible(true);
  if (codigo != CodigoMensaje::INTERACTUAR || std::exchange(muerto, true)) return;
  LanzaEvento(evento);
  dueno->mascaraInterfaz &= ~kRasgoInteractuable;
  if (perro) perro->Mensaje(CodigoMensaje::NUEVO_DUENO, parametro);
  dueno->PideAnimLibre(ANIM_MORIBUNDO_MORIR);
  dueno->ActivaOrdenacionPreferente();
}
