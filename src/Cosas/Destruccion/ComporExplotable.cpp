#include "Cosas/Destruccion/ComporExplotable.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Destruccion/Destrucciones.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Mundo.h"

void ComporExplotable::LeeClaves(const ElementoNotacion& e) {
  evento = EventoDe(e.GetCadena("EVENTO"));
  cache = e.GetBool("CACHE");
  representacion = e.GetCadena("ANIEXPLOSION");
  umbral = LeeIntensidad(e);
  destrozoGrafico = Id4(e.GetCadena("DESTROZOOGRAFICO"));
  script = Id4(e.GetCadena("SCRIPTEVENTOS"));
}

void ComporExplotable::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  const Golpe* golpe = codigo == CodigoMensaje::IMPACTO ? parametro.Como<const Golpe>() : nullptr;
  if (explotado || !golpe || golpe->impacto.tipo != TipoImpacto::Explosion) return;
  const auto tipo = static_cast<TipoExplosion>(golpe->impacto.valor);
  if (tipo >= TipoExplosion{} && tipo <= TipoExplosion::Ninguna &&
      GetParametrosExplosion(tipo).intensidad >= umbral)
    Explota();
}

void ComporExplotable::Explota() {
  explotado = true;
  Destrucciones& destrucciones = *mundo->Armas().destrucciones;
  LanzaEvento(evento);
  if (destrozoGrafico) destrucciones.graficos.Aplica(destrozoGrafico);
  if (script) destrucciones.scripts.Lanza(script);
  dueno->SetVisibleEnVisoresSinRegistro(false);
  if (!representacion.empty()) dueno->CambiaRepresentacion(representacion);
  dueno->PideAnimLibre(ANIM_EXPLOTA);
  framesRestantes = dueno->NumFramesAnim(ANIM_EXPLOTA);
  mundo->RegistraBicho(*dueno, EJEC);
}

// While nothing of it moves, the views may keep their pictures of it.
void ComporExplotable::Actualizar() {
  if (framesRestantes > 0) --framesRestantes;
  if (cache && framesRestantes <= 0) dueno->SetVisibleEnVisoresSinRegistro(true);
}

void ComporExplotable::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(evento, explotado, cache, destrozoGrafico, script, framesRestantes);
  flujo.Cadena(representacion);
  SerializaIndice(flujo, umbral, ParametrosExplosion::Intensidad::Mayor, "a strength of explosions");
}
