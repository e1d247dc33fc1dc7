#include "Cuerpo/Animadores/DefinicionAnimacion.h"

#include <array>
#include <cmath>

#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Numeros.h"
#include "Cuerpo/Animadores/Aspectos.h"
#include "Cuerpo/Animadores/Listas.h"
#include "Cuerpo/Animadores/RepresentacionAnimacion.h"
#include "Cuerpo/Ruidos/Ruidos.h"

namespace {

using enum DefinicionAnimacion::Opcion;

struct ClaveOpcion {
  std::string_view clave;
  uint32_t opcion;
};

constexpr std::array<ClaveOpcion, 21> kOpciones{{
    {"AVANCE_MANUAL", kAvanceManual},
    {"FIJARPOSREF", kFijarPosRef},
    {"FIJARPOSORD", kFijarPosOrd},
    {"ACTUALIZAPOSORDWITHPOSRELGEN", kPosOrdAlFinal},
    {"FIJARANGULOVISUALDINAMICO", kFijarAngulo},
    {"AVANZARCONANIMACIONENGANCHE", kAvanzaConPortador},
    {"PONERYOLVIDAR", kPonerYOlvidar},
    {"CICLICA", kCiclica},
    {"APAGASOMBRA", kApagaSombra},
    {"BAZOOKA", kBazooka},
    {"LANZALLAMAS", kLanzallamas},
    {"SOPLETE", kSoplete},
    {"BUBBLES", kBurbujas},
    {"BUBBLES_SUPERFICIE", kBurbujasSuperficie},
    {"SOMBRASEPARADA", kSombraSeparada},
    {"CHAPOTEO", kChapoteo},
    {"CHAPOTEO_REMAR", kChapoteoRemar},
    {"CHAPOTEO_ORILLA", kChapoteoOrilla},
    {"ALIASTOTAL", kAliasTotal},
    {"ORDENACION_PREFERENTE", kOrdenacionPreferente},
    {"HUMOTABACO", kHumoTabaco},
}};

}  // namespace

DefinicionAnimacion::DefinicionAnimacion(IdAnimacion estado, const ElementoNotacion& e,
                                         const RepresentacionAnimacion& representacion) {
  LeeOpciones(e);
  LeeAspecto(e, representacion);
  LeeFrames(estado, e, representacion);
  LeeDesplazamiento(e);
  // Data rely on it that a faulty entry only costs the lists from there on.
  if (LeeMarcas(e) && LeeAnclajes(e)) LeeTransiciones(e);
}

void DefinicionAnimacion::LeeOpciones(const ElementoNotacion& e) {
  for (const auto& [clave, opcion] : kOpciones)
    if (e.GetBool(clave)) opciones |= opcion;
  if (e.Tiene("ORG")) opciones |= kConOrigen;
  origen = e.GetVector3("ORG");
  if (e.GetBool("BLOOD") || e.GetBool("BLOOD_WATER")) sangre = Sangre::Normal;
  if (e.GetBool("BLOOD_UNDERWATER")) sangre = Sangre::BajoAgua;
  radioSoplete = e.GetEntero("RADIOSOPLETE", radioSoplete);
  pasoAvance = e.GetReal("PASOAVANCEPORVALOR", pasoAvance);
  finalTrasHerido = e.GetBool("PON_FINAL_TRAS_HERIDO");
}

void DefinicionAnimacion::LeeAspecto(const ElementoNotacion& e, const RepresentacionAnimacion& r) {
  const auto cambio = [&r](const ElementoNotacion& de) {
    return CambioNodos{r.LeeMascaraNodos(de, "ENCIENDE"), r.LeeMascaraNodos(de, "APAGA"),
                       de.GetEntero("TICK", -1)};
  };
  aspecto = IdAspecto(e.GetNombre32("ASPECTO"));
  nodos = cambio(e);
  if (e.Tiene("GEOMETRIA")) geometria = r.IndiceGeometria(e.GetNombre32("GEOMETRIA"));
  for (const ElementoNotacion* c : ElementosDe(e, "PORTICK")) porTick.push_back(cambio(*c));
  texturas = r.LeeCambiosMateriales(e, "TEXTURAS");
}

void DefinicionAnimacion::LeeFrames(IdAnimacion estado, const ElementoNotacion& e,
                                    const RepresentacionAnimacion& r) {
  animacion3D = r.IndiceAnimacion3D(e.GetNombre32("USAR", NombreAnimacion(estado)));
  const Animacion3d* animacion = r.GetAnimacion3D(animacion3D);
  if (animacion) numFrames = animacion->frames;
  if (e.Tiene("USAR") && r.datos3D)
    AvisaSiFalta(animacion, r.nombre, "animation in its model", e.GetNombre32("USAR"));
  if (const ElementoNotacion* inicio = e.GetHijo("EMPIEZA")) {
    const std::string_view texto = inicio->ComoTexto();
    if (IgualSinCaja(texto, "FIN")) {
      if (animacion) frameInicio = static_cast<float>(numFrames);
    } else if (!texto.empty()) {
      frameInicio = static_cast<float>(RealDeTexto(texto));
    }
  }
  if (e.Tiene("ENCADENACON")) animacionSiguiente = r.IndiceAnimacion3D(e.GetNombre32("ENCADENACON"));
  if (const ElementoNotacion* tramo = e.GetHijo("FRAMES_REPRESENTATIVOS"))
    representativos = {tramo->GetEntero("FRAME_INICIAL"), tramo->GetEntero("FRAME_FINAL")};
}

void DefinicionAnimacion::LeeDesplazamiento(const ElementoNotacion& e) {
  anguloGeneracion = e.GetAngulo("ANGGEN");
  if (e.Tiene("POSRELGEN")) {
    const Vector3 v = e.GetVector3("POSRELGEN");
    desplazamiento = {mates::DeGrados(v.x), v.y, v.z};
  } else {
    const Vector3 v = e.GetVector3("POSRELGEN_XYZ");
    desplazamiento = {mates::AnguloDe(v.x, v.y), std::sqrt(v.x * v.x + v.y * v.y), v.z};
  }
}

bool DefinicionAnimacion::LeeMarcas(const ElementoNotacion& e) {
  for (const ElementoNotacion* m : ElementosDe(e, "MARCAS_TIEMPO")) {
    if (!m->Tiene("NOMBRE")) return false;
    marcas.push_back({m->GetNombre32("NOMBRE"), m->GetEntero("POS")});
  }
  for (const ElementoNotacion* s : ElementosDe(e, "SONIDOS")) {
    if (!s->Tiene("FLI") || !s->Tiene("MARCA") || !s->Tiene("LOGICO")) return false;
    sonidos.push_back({SonidoDe(s->GetCadena("FLI")), FrameMarca(s->GetNombre32("MARCA")),
                       s->GetBool("LOGICO"), s->GetReal("VOL", 0.75f)});
    PrecargaSonidoFisico(sonidos.back().tipo);
  }
  for (const ElementoNotacion* p : ElementosDe(e, "MARCAS_TIEMPO_PASOS")) {
    if (!p->Tiene("POS")) return false;
    marcasPaso.push_back({p->GetEntero("POS"), e.GetReal("VOLUMEN_MARCAS_TIEMPO_PASOS", 1),
                          e.GetBool("MARCAS_TIEMPO_PASOS_MODO_CORRIENDO")});
  }
  return true;
}

bool DefinicionAnimacion::LeeAnclajes(const ElementoNotacion& e) {
  const ElementoNotacion* grupo = e.GetHijo("ANCLAJES");
  if (!grupo) return true;
  const auto lista = ElementosDe(*grupo, "LISTAANCLAJES");
  if (std::ssize(lista) != numFrames) return false;
  bool bien = true;
  for (const ElementoNotacion* anclaje : lista) {
    const auto v = ElementosDe(anclaje);
    bien &= v.size() == 3;
    anclajes.push_back(v.size() == 3 ? Anclaje{v[0]->ComoReal(), v[1]->ComoReal(), v[2]->ComoBool()}
                                     : Anclaje{});
  }
  for (size_t i = 0; bien && i < anclajes.size(); ++i) {
    Anclaje& este = anclajes[i];
    este.avance = (este.usaB ? este.b : este.a) - anclajes[(i + 1) % anclajes.size()].a;
  }
  return bien;
}

void DefinicionAnimacion::LeeTransiciones(const ElementoNotacion& e) {
  const ElementoNotacion* t = e.GetHijo("TRANSICIONES");
  if (!t) return;
  transiciones = {
      t->GetEntero("TICKSATODAS", -1), t->GetEntero("TICKSDETODAS", -1), t->GetBool("DENINGUNO"), {}};
  for (const ElementoNotacion* p : ElementosDe(*t, "APARTICULARES")) {
    const IdAnimacion hacia = IndiceAnimacion(p->GetNombre32("SEC"));
    if (hacia == kSinAnimacion || !p->Tiene("TICKS")) return;
    transiciones.particulares.push_back({hacia, p->GetEntero("TICKS"), p->GetBool("SINCRONIZADA")});
  }
}

int32_t DefinicionAnimacion::FrameMarca(std::string_view nombre) const {
  for (const Marca& marca : marcas)
    if (nombre.empty() || IgualSinCaja(marca.nombre, nombre)) return marca.frame;
  return -1;
}

std::optional<DefinicionAnimacion::Tramo> DefinicionAnimacion::GetFramesRepresentativos() const {
  return representativos.inicial != representativos.final ? std::optional(representativos) : std::nullopt;
}
