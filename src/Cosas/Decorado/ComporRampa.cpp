#include "Cosas/Decorado/ComporRampa.h"

#include <algorithm>
#include <vector>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Decorado/Respuesta.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Medios/EngineGrafico/ContornoVista.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/AvisosCaminos.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

IdAnimacion Animacion(bool subiendo) { return subiendo ? ANIM_RAMPA_SUBIR : ANIM_RAMPA_BAJAR; }

BordeSector* Entre(const Sector* a, const Sector* b) { return a && b ? a->BordeHacia(*b) : nullptr; }

void PonOpcion(Sector& sector, uint32_t opcion, bool si) {
  if (si)
    mundo->cambiosSectores.ActivaFlags(sector, opcion);
  else
    mundo->cambiosSectores.DesactivaFlags(sector, opcion);
}

Vector3 Esquina(const BordeSector& borde) { return lugares::AAltura(*borde.inicio, borde.alturaInicio); }

// Who stands there, and what lies there: it would be out of reach on another floor.
std::vector<Bicho*> Sobre(const Sector* sector) {
  std::vector<Bicho*> suyos;
  for (Bicho* bicho : mundo->Bichos().Todos())
    if (bicho->GetSector() == sector && !bicho->GetPortador() &&
        (bicho->categorias & VISI || bicho->clasesRecogida))
      suyos.push_back(bicho);
  return suyos;
}

}  // namespace

bool ComporRampa::Lee(const ElementoNotacion& d) {
  const ElementoNotacion* encima = d.GetHijo("POS_ENCIMA");
  const Escenario* escenario = encima ? mundo->BuscaEscenarioPorNombre(encima->GetCadena("ESC")) : nullptr;
  const auto lugar = [&](std::string_view clave) -> PosicionMundo {
    const ElementoNotacion* pos = d.GetHijo(clave);
    if (!pos || !escenario) return {};
    return {pos->GetVector3("XYZ"), escenario->GetSectorBajoPunto(pos->GetVector3("XYZ"))};
  };
  const Sector *superficie = lugar("POS_ENCIMA").sector, *conexion = lugar("POS_CONEXION").sector;
  pie = Entre(superficie, conexion);
  entrada = Entre(conexion, superficie);
  bajoPie = Entre(lugar("POS_DEBAJO").sector, conexion);
  escape = lugar("POS_ESCAPE");
  const BordeSector* cima = Entre(superficie, lugar("POS_PLATAFORMA").sector);
  const auto esquinas = d.Tiene("TAPA") ? d.GetHijo("TAPA")->ComoPuntos3() : std::vector<Vector3>();
  if (!pie || !entrada || !bajoPie || !cima || esquinas.size() != tapa.size()) {
    Informa(Gravedad::Error,
            "a ramp needs a TAPA of three points, POS_ENCIMA between POS_CONEXION and POS_PLATAFORMA, and "
            "POS_DEBAJO beside POS_CONEXION");
    return false;
  }
  std::ranges::copy(esquinas, tapa.begin());
  abajo = {pie->alturaInicio, pie->alturaFin};
  arriba = {cima->alturaFin, cima->alturaInicio};
  datos.estado = d.GetBool("EMPIEZA_BAJADA") ? Estado::Bajada : Estado::Subida;
  return true;
}

void ComporRampa::IniciarEnMundo() {
  Desaloja();
  Asienta();
  Inclina();
}

void ComporRampa::RestaurarTrasCarga() {
  Enlaza();
  Inclina();
}

int32_t ComporRampa::Duracion(bool subiendo) const {
  constexpr int32_t kSinAnimar = 60;
  const int32_t frames = dueno->NumFramesAnim(Animacion(subiendo));
  return frames > 1 ? frames : kSinAnimar;
}

// What is switched on is down.
void ComporRampa::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo != CodigoMensaje::APAGAR && codigo != CodigoMensaje::ENCENDER) return;
  const bool sube = codigo == CodigoMensaje::APAGAR,
             puede = sube || !bajoPie->sector->Es(Sector::kHayObstaculos);
  Respuesta::Da(parametro, puede);
  if (puede && datos.estado != (sube ? Estado::Subida : Estado::Bajada)) Arranca(sube);
}

void ComporRampa::Arranca(bool subiendo) {
  datos.estado = subiendo ? Estado::Subiendo : Estado::Bajando;
  cuenta = 0;
  PonOpcion(*bajoPie->sector, Sector::kTransitable | (subiendo ? Sector::kEscalera : 0u), false);
  dueno->PideAnimLibre(Animacion(subiendo), 0);
  dueno->SetVisibleEnVisoresSinRegistro(false);
  if (!subiendo) Desaloja();
  Enlaza();
  AvisaCaminos();
}

void ComporRampa::Actualizar() {
  constexpr float kMargen = 10;
  if (datos.estado != Estado::Subiendo && datos.estado != Estado::Bajando) return;
  const bool subiendo = datos.estado == Estado::Subiendo;
  if (cuenta >= Duracion(subiendo) - 1) {
    datos.estado = subiendo ? Estado::Subida : Estado::Bajada;
    Asienta();
  } else {
    ++cuenta;
  }
  Inclina();
  for (Bicho* otro : Sobre(pie->sector))
    if (const Vector3& p = otro->GetPosicion();
        otro != dueno && p.z >= pie->alturaInicio - kMargen && p.z <= arriba[0] + kMargen)
      otro->Coloca(otro->GetEscenario(), {pie->sector->EnSuelo(EnPlanta(p)), pie->sector});
}

void ComporRampa::Asienta() {
  const bool subida = datos.estado == Estado::Subida;
  Enlaza();
  PonOpcion(*bajoPie->sector, Sector::kTransitable, subida);
  PonOpcion(*pie->sector, Sector::kEscalera, !subida);
  dueno->PideAnimLibre(Animacion(subida), static_cast<float>(Duracion(subida) - 1));
  dueno->SetVisibleEnVisoresSinRegistro(true);
  AvisaCaminos();
}

// Only while it is quite down does the way lead onto it.
void ComporRampa::Enlaza() {
  const bool bajada = datos.estado == Estado::Bajada;
  BordeSector &unido = bajada ? *pie : *bajoPie, &suelto = bajada ? *bajoPie : *pie;
  suelto.vecino = nullptr;
  suelto.gemelo = nullptr;
  suelto.escalon = BordeSector::kSinPaso;
  entrada->vecino = unido.sector;
  entrada->gemelo = &unido;
  unido.vecino = entrada->sector;
  unido.gemelo = entrada;
  const Alturas suyas = bajada ? abajo : Alturas{bajoPie->alturaInicio, bajoPie->alturaFin};
  entrada->escalon = unido.escalon =
      std::max(std::abs(suyas[0] - entrada->alturaFin), std::abs(suyas[1] - entrada->alturaInicio));
}

ComporRampa::Alturas ComporRampa::AlturasAhora() const {
  if (datos.estado == Estado::Subida || datos.estado == Estado::Bajada)
    return datos.estado == Estado::Subida ? arriba : abajo;
  const bool subiendo = datos.estado == Estado::Subiendo;
  const float hecho = static_cast<float>(cuenta) / static_cast<float>(Duracion(subiendo));
  const float alzada = subiendo ? hecho : 1 - hecho;
  return {abajo[0] + (arriba[0] - abajo[0]) * alzada, abajo[1] + (arriba[1] - abajo[1]) * alzada};
}

void ComporRampa::Inclina() {
  Sector& superficie = *pie->sector;
  const Alturas alturas = AlturasAhora();
  superficie.BordeContiguo(*pie, pie->inicio)->alturaFin = pie->alturaInicio = alturas[0];
  superficie.BordeContiguo(*pie, pie->fin)->alturaInicio = pie->alturaFin = alturas[1];
  const auto bordes = superficie.bordes;
  if (const auto plano =
          geometria::PlanoPorTresPuntos(Esquina(bordes[0]), Esquina(bordes[1]), Esquina(bordes[2]))) {
    superficie.a = plano->a;
    superficie.b = plano->b;
    superficie.c = plano->c;
    superficie.opciones &= ~Sector::kPlano;
  }
  PonVolumen(alturas[0]);
}

void ComporRampa::PonVolumen(float alturaPie) {
  constexpr float kGrosor = 5, kVoladizo = 40;
  Animador* animador = dueno->animador.get();
  if (!animador) return;
  const bool subida = datos.estado == Estado::Subida;
  animador->PonVolumenRectangulo(kGrosor, tapa[0].x, tapa[2].x + (subida ? kVoladizo : 0), tapa[0].y,
                                 tapa[2].y);
  if (subida)
    return dueno->FijaPosicionAnim(lugares::AAltura(EnPlanta(dueno->GetPosicion()), tapa[0].z - kGrosor));
  const Vector3 punta = lugares::AAltura(EnPlanta(tapa[2]), std::min(tapa[0].z, alturaPie));
  if (const auto techo = geometria::PlanoPorTresPuntos(tapa[0], tapa[1], punta))
    animador->PonPlanoVolumen({-techo->a, -techo->b, 1, -techo->c});
  dueno->LiberaPosicionAnim();
}

void ComporRampa::Desaloja() {
  if (!escape.sector) return;
  for (Bicho* otro : Sobre(bajoPie->sector))
    if (otro != dueno) otro->PonPosicion(escape, otro->GetAngulo());
}

void ComporRampa::AvisaCaminos() const {
  for (const BordeSector* borde : {bajoPie, pie, entrada}) AvisaCambioSector(*borde->sector);
}

void ComporRampa::SerializaCampos(FlujoMemoria& flujo) {
  SerializaIndice(flujo, datos.estado, Estado::Bajando, "a state of a ramp");
  for (BordeSector** borde : {&pie, &entrada, &bajoPie}) {
    SerializaRef(flujo, *borde);
    if (!*borde) flujo.Falla("a ramp without its ground");
  }
  ::Serializa(flujo, escape);
  flujo.Campos(abajo[0], abajo[1], arriba[0], arriba[1], tapa[0], tapa[1], tapa[2], cuenta);
}
