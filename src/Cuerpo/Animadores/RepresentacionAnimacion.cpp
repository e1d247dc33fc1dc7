#include "Cuerpo/Animadores/RepresentacionAnimacion.h"

#include <algorithm>

#include "Base/utils/Informe.h"
#include "Cuerpo/Animadores/GestorDefinicionesAnimacion.h"
#include "Cuerpo/Animadores/Listas.h"
#include "Medios/EngineGrafico/Animacion/GestorDatosAnimacion3d.h"

bool RepresentacionAnimacion::Lee(const ElementoNotacion& raiz, GestorDatosAnimacion3d& modelos,
                                  GestorDefinicionesAnimacion& gestor) {
  factorCorpulencia = raiz.GetReal("FACTOR_CORPULENCIA", factorCorpulencia);
  const auto todas = ElementosDe(raiz, "REPRESENTACIONES");
  if (todas.empty()) {
    Informa(Gravedad::Error, "%s: REPRESENTACIONES is missing or empty", nombre.c_str());
    return false;
  }
  LeeModelo(*todas[0], modelos);
  if (!LeeSecuencias(*todas[0], gestor)) {
    Informa(Gravedad::Error, "%s: a sequence has no SEC", nombre.c_str());
    return false;
  }
  RegistraAnimaciones();
  return true;
}

void RepresentacionAnimacion::LeeModelo(const ElementoNotacion& e, GestorDatosAnimacion3d& modelos) {
  if (e.Tiene("FIGRAF")) filtro = e.GetCadena("FILTRO");
  figura = e.GetCadena("FIGRAF");
  if (!e.Tiene("FIGRAF") || !e.Tiene("FILTRO") || !e.Tiene("BAJO_DETALLE"))
    return Informa(Gravedad::Aviso, "%s: there is no model without FIGRAF, FILTRO and BAJO_DETALLE",
                   nombre.c_str());
  bajoDetalle = e.GetBool("BAJO_DETALLE");
  datos3D = modelos.BuscaOCarga(figura, e.GetBool("ENVIRONMENT"));
  if (const std::string fila = e.GetCadena("GEOMETRIA"); !fila.empty()) geometria = IndiceGeometria(fila);
  LeeNodos(e);
  if (!LeeArticulaciones(e)) return;
  if (e.Tiene("MAT_CADENA_IZ")) materialCadenaIzq = IndiceMaterial(e.GetCadena("MAT_CADENA_IZ"));
  if (e.Tiene("MAT_CADENA_DER")) materialCadenaDer = IndiceMaterial(e.GetCadena("MAT_CADENA_DER"));
  siempreZBuffer = e.GetBool("SIEMPRE_USA_Z_BUFFER");
  LeeAspectos(e);
}

void RepresentacionAnimacion::LeeNodos(const ElementoNotacion& e) {
  const auto nodo = [&](std::string_view clave, std::string_view corriente) {
    const std::string suyo = e.GetCadena(clave);
    const int indice = suyo.empty() ? -1 : IndiceNodo(suyo);
    return indice >= 0 ? indice : IndiceNodo(corriente);
  };
  nodosPorDefecto = LeeMascaraNodos(e, "NODOSPORDEFECTO", true);
  nodoCabeza = nodo("NODOCABEZA", "Bip01 Head");
  nodoPecho = nodo("NODOPECHO", "Bip01 Spine1");
  nodoPuntaSoplete = nodo("NODOPUNTASOPLETE", "Soplete");
  nodoPuntaLanzallamas = nodo("NODOPUNTALANZALLAMAS", "Lanzallamas");
  nodoPuntaBazooka = nodo("NODOPUNTABAZOOCA", "bazooka");
}

bool RepresentacionAnimacion::LeeArticulaciones(const ElementoNotacion& e) {
  for (const ElementoNotacion* articulacion : ElementosDe(e, "JOINTFLAGS")) {
    if (!articulacion->Tiene("JOINT")) {
      Informa(Gravedad::Aviso, "%s: JOINTFLAGS lacks a JOINT, so MAT_CADENA and ASPECTOS aren't read",
              nombre.c_str());
      return false;
    }
    const int nodo = IndiceNodo(articulacion->GetCadena("JOINT"));
    for (const ElementoNotacion* palabra : ElementosDe(*articulacion, "FLAGS"))
      if (nodo >= 0 && IgualSinCaja(palabra->ComoTexto(), "AUTOORIENTABLE"))
        datos3D->modelo.malla.partes[static_cast<size_t>(nodo)].marcas |= ParteMalla::kSinInclinar;
  }
  return true;
}

void RepresentacionAnimacion::LeeAspectos(const ElementoNotacion& e) {
  for (const ElementoNotacion* a : ElementosDe(e, "ASPECTOS")) {
    const int32_t id = IdAspecto(a->GetNombre32("NOMBRE"));
    if (id == kSinAspecto || !a->Tiene("GEOMETRIA")) continue;
    const std::string fila = a->GetCadena("GEOMETRIA");
    aspectos[static_cast<size_t>(id)] = {fila.empty() ? -1 : IndiceGeometria(fila), a->Tiene("TRADUCCIONES"),
                                         LeeCambiosMateriales(*a, "TRADUCCIONES")};
  }
}

bool RepresentacionAnimacion::LeeSecuencias(const ElementoNotacion& e, GestorDefinicionesAnimacion& gestor) {
  for (const ElementoNotacion* lista : ElementosDe(e, "LISTADELISTASDESECUENCIAS")) {
    const bool propias = lista->Tiene("SECUENCIAS");
    const Nombre32 macro = propias ? Nombre32() : lista->GetNombre32("NOMBRE_MACRO");
    for (const ElementoNotacion* secuencia :
         ElementosDe(*lista, propias ? "SECUENCIAS" : "SECUENCIAS_MACRO")) {
      if (!secuencia->Tiene("SEC")) return false;
      const Nombre32 sec = secuencia->GetNombre32("SEC");
      const IdAnimacion id = IndiceAnimacion(sec);
      AvisaSiFalta(id != kSinAnimacion, nombre, "animation state", sec);
      if (id != kSinAnimacion && !GetDefinicion(id))
        definiciones[static_cast<size_t>(id)] = gestor.Obtener(*this, *secuencia, macro);
    }
  }
  return true;
}

// A model's file doesn't say what happens at the end of an animation.
void RepresentacionAnimacion::RegistraAnimaciones() {
  for (const DefinicionAnimacion* d : definiciones) {
    if (d && d->Es(DefinicionAnimacion::kCiclica)) datos3D->animaciones.PonBucle(d->animacion3D, true);
    if (d && d->animacionSiguiente >= 0)
      datos3D->animaciones.PonSiguiente(d->animacion3D, d->animacionSiguiente);
  }
}

const DefinicionAnimacion* RepresentacionAnimacion::GetDefinicion(IdAnimacion id) const {
  return EsAnimacion(id) ? definiciones[static_cast<size_t>(id)] : nullptr;
}

IdAnimacion RepresentacionAnimacion::PrimerEstadoDefinido() const {
  for (IdAnimacion id = 0; id < kNumAnimaciones; ++id)
    if (GetDefinicion(id)) return id;
  return kSinAnimacion;
}

int32_t RepresentacionAnimacion::FrameMarcaEstado(IdAnimacion id, std::string_view marca) const {
  const DefinicionAnimacion* definicion = GetDefinicion(id);
  return definicion ? definicion->FrameMarca(marca) : -1;
}

const RepresentacionAnimacion::Aspecto& RepresentacionAnimacion::GetAspecto(int32_t id) const {
  return aspectos[static_cast<size_t>(id > 0 && id < kNumAspectos ? id : kSinAspecto)];
}

uint64_t RepresentacionAnimacion::LeeMascaraNodos(const ElementoNotacion& e, std::string_view clave,
                                                  bool todosSiFalta) const {
  uint64_t mascara = todosSiFalta && !e.Tiene(clave) ? ~uint64_t{0} : 0;
  for (const ElementoNotacion* nodo : ElementosDe(e, clave))
    if (const int i = IndiceNodo(nodo->ComoTexto()); i >= 0) mascara |= uint64_t{1} << i;
  return mascara;
}

std::vector<CambioMaterial> RepresentacionAnimacion::LeeCambiosMateriales(const ElementoNotacion& e,
                                                                          std::string_view clave) const {
  std::vector<CambioMaterial> cambios;
  for (const ElementoNotacion* par : ElementosDe(e, clave)) {
    const auto nombres = ElementosDe(par);
    if (nombres.size() < 2) continue;
    const CambioMaterial cambio{IndiceMaterial(nombres[0]->ComoTexto()),
                                IndiceMaterial(nombres[1]->ComoTexto())};
    if (cambio.origen >= 0 && cambio.destino >= 0) cambios.push_back(cambio);
  }
  return cambios;
}
