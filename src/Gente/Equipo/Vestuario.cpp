#include "Gente/Equipo/Vestuario.h"

#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/LimitesInventario.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/Aspectos.h"
#include "Cuerpo/Animadores/RepresentacionAnimacion.h"
#include "Gente/Equipo/ComporTraje.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Trucos.h"

namespace {

constexpr int32_t kTicksPorGuino = 4, kGuinos = 6;

template <class Palabra>
void Pon(Palabra& palabra, std::type_identity_t<Palabra> bits, bool si) {
  palabra = si ? palabra | bits : palabra & ~bits;
}

}  // namespace

Bicho& Vestuario::Dueno() const { return *compor.Dueno(); }
bool Vestuario::EsEspia() const { return Dueno().marcas & kMarcaEspia; }

// A model that lacks the look has one of two plain uniforms, if any.
void Vestuario::Muestra(int32_t cual) const {
  const int32_t comun = IdAspecto("Metrallero"), otro = IdAspecto("Francotirador");
  const Bicho& dueno = Dueno();
  for (Animador* animador : {dueno.animador.get(), dueno.dummy ? dueno.dummy->animador.get() : nullptr}) {
    if (!animador) continue;
    const auto tiene = [&](int32_t id) { return animador->GetRepresentacion().AspectoDefinido(id); };
    animador->QuitaAspecto();
    if (cual) animador->FijaAspecto(tiene(cual) ? cual : tiene(comun) ? comun : otro);
  }
}

// Only the spy passes for one of them at close range; the others, from afar.
void Vestuario::Disfraza(bool si, int32_t grado) {
  Bicho& dueno = Dueno();
  const bool espia = tipo == TipoTraje::Uniforme && EsEspia(), vestido = tipo == TipoTraje::VestidoCantora;
  const bool enPie = !(dueno.estado & Bicho::kFueraDeJuego);
  if (espia) {
    dueno.SetBando(si ? Bando::Aleman : Bando::Aliado);
    dueno.grado = grado;
  }
  if (vestido) Pon(dueno.marcas, kMarcaConVestido, si);
  if (espia || vestido) Pon(dueno.estado, Bicho::kInofensivo, si);
  if ((espia || vestido) && si) compor.HazIrreconocible();
  if ((espia || vestido || tipo == TipoTraje::Preso) && !si && enPie) compor.HazReconocible();
  if (!espia && (tipo == TipoTraje::Uniforme || tipo == TipoTraje::Nieve))
    Pon(dueno.estado, Bicho::kCamuflado, si);
}

void Vestuario::PonerTraje(Bicho& nuevo) {
  const DatosTraje* datos = nuevo.Datos<DatosTraje>();
  if (!datos) return;
  if (tipo != TipoTraje::Ninguno) QuitarTraje();
  parpadeo = 0;
  if (datos->tipo == TipoTraje::NieveAliado) {
    deNieve = true;
    aspectoNieve = datos->aspecto;
  } else {
    traje = &nuevo;
    tipo = datos->tipo;
    abriga = datos->nieve;
    aspecto = datos->aspecto;
    nuevo.NotificaContenedor(true);
    Disfraza(true, static_cast<int32_t>(datos->rango));
  }
  Muestra(datos->aspecto);
}

void Vestuario::QuitarTraje() {
  if (tipo == TipoTraje::Ninguno) deNieve = false;
  Disfraza(false, 0);
  if (traje) traje->NotificaContenedor(false);
  traje = nullptr;
  tipo = TipoTraje::Ninguno;
  abriga = false;
  parpadeo = 0;
  Muestra(deNieve ? aspectoNieve : 0);
}

void Vestuario::Delata() {
  if (tipo == TipoTraje::Ninguno) return;
  QuitarTraje();
  parpadeo = kGuinos * kTicksPorGuino;
}

bool Vestuario::SeDelata() const {
  const Bicho& dueno = Dueno();
  if (tipo == TipoTraje::Buzo) return false;
  if (dueno.atencion.disparan || dueno.atencion.danElAlto) return true;
  const bool disfraz = tipo == TipoTraje::Uniforme || (tipo == TipoTraje::VestidoCantora &&
                                                       RosterAliados::IndiceDeBicho(dueno) == Rol::Cantora);
  return disfraz && (dueno.personaje->accion & EstadoPersonaje::kLlamativo) && (dueno.estado & Bicho::kVisto);
}

// A stack wears out one uniform at a time.
void Vestuario::Gasta(DatosTraje& datos) {
  const bool esperaEnRed =
      controlPersonajes && controlPersonajes->enRed && (Dueno().estado & Bicho::kAtendido);
  if ((tipo != TipoTraje::Nieve && tipo != TipoTraje::Uniforme) || !datos.SeGasta() || EsEspia() ||
      esperaEnRed || trucos.HayProtasInvulnerables())
    return;
  if (datos.retales <= 1) {
    Bicho& gastado = *traje;
    QuitarTraje();
    return Dueno().GastaObjeto(gastado);
  }
  if (--datos.retales < int64_t{EnteroGlobal("MINRETALESUNIFORME")} * (int64_t{datos.unidades} - 1)) {
    --datos.unidades;
    SacaPrimerUniforme(*traje);
  }
}

void Vestuario::Actualiza() {
  if (parpadeo > 0 && --parpadeo % kTicksPorGuino == 0)
    Muestra(parpadeo / kTicksPorGuino % 2 ? aspecto : deNieve ? aspectoNieve : 0);
  if (tipo == TipoTraje::Ninguno) return;
  Bicho& dueno = Dueno();
  DatosTraje* datos = traje && traje->GetPortador() == &dueno ? traje->Datos<DatosTraje>() : nullptr;
  if (!datos) return QuitarTraje();
  if (SeDelata()) return Delata();

  if (tipo == TipoTraje::Preso && datos->zonaPreso >= 0) {
    const bool armado =
        dueno.personaje->accion & (EstadoPersonaje::kDesenfundando | EstadoPersonaje::kApuntando);
    if (!armado && mundo->Reglas().zonas.BichoEnZona(&dueno, datos->zonaPreso))
      compor.HazIrreconocible();
    else
      compor.HazReconocible();
  }
  Gasta(*datos);
}

void Vestuario::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, traje);
  SerializaIndice(flujo, tipo, TipoTraje::Ninguno, "a suit");
  flujo.Campos(abriga, deNieve, aspecto, aspectoNieve, parpadeo);
}
