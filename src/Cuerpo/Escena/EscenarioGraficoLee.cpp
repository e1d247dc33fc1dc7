// What mission data say about a scenario's look.
#include <algorithm>
#include <cmath>

#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/Informe.h"
#include "Base/utils/ListasNotacion.h"
#include "Cuerpo/Escena/ColorNotacion.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Medios/EngineGrafico/ImagenDinamica.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using Elemento = const ElementoNotacion&;

template <class F>
void Cada(Elemento e, std::string_view clave, const F& f) {
  for (Elemento hijo : Elementos(e.GetHijo(clave))) f(hijo);
}

std::optional<Rgb> Color(Elemento e, std::string_view clave) { return LeeColor(e.GetHijo(clave)); }

Escenario* EscenarioDe(int escenario) { return mundo ? mundo->GetEscenario(escenario) : nullptr; }

int Zona(int escenario, std::string_view nombre) {
  const Escenario* const e = EscenarioDe(escenario);
  if (!e || nombre.empty()) return -1;
  const int zona = e->IndiceZona(nombre);
  AvisaSiFalta(zona >= 0, "scenario " + std::string(e->nombre), "zone", nombre);
  return zona;
}

int OtroEscenario(const GestorEscenarios& gestor, Elemento e, std::string_view clave) {
  const std::string nombre = e.GetCadena(clave);
  const int indice = gestor.IndiceEscenario(nombre);
  AvisaSiFalta(indice >= 0, clave, "scenario", nombre);
  return indice;
}

}  // namespace

bool EscenarioGrafico::Falla(const char* clave, const char* motivo) const {
  Informa(Gravedad::Error, "scenario %s: %s %s; what follows it is left out", nombre.c_str(), clave, motivo);
  return false;
}

void EscenarioGrafico::Lee(GestorEscenarios& gestor, Elemento e, Elemento especial,
                           const std::string& carpeta) {
  if (LeeFondo(gestor, e, especial, carpeta) && LeeAjustes(gestor, e, especial)) {
    Cada(e, "DESACTIVA_BLOQUES", [&](Elemento b) { PonBloque(b.ComoTexto(), false); });
    Cada(e, "BLOQUES_SIN_ZBUFFER", [&](Elemento b) { PonBloqueAlFondo(b.ComoTexto()); });
  }
  correspondencia = CorrespondenciaEscenario::Lee(e);
  Cada(especial, "DESTROZOS_INICIALES", [&](Elemento d) {
    const int elemento = IndiceElemento(d.ComoTexto());
    AvisaSiFalta(elemento >= 0, "DESTROZOS_INICIALES", "element", d.ComoTexto());
    PonDestrozo(elemento, true);
  });
}

// Mission data may rely on which keys are still read after a wrong one.
bool EscenarioGrafico::LeeAjustes(const GestorEscenarios& gestor, Elemento e, Elemento especial) {
  LeeColoresVista(especial);
  const bool zonasBien = LeeZonas(gestor, e);
  LeeCamaras(e);
  const bool aguaBien = CompruebaAgua(e), contornosBien = LeeContornos(e);
  if (!zonasBien || !aguaBien || !contornosBien) return false;
  LeeColores(e, especial);
  LeeLugares(gestor, e);
  if (!es3D || limites3D.Lee(e)) return true;
  limites3D = {};
  return Falla("CONTROLADOR_LIMITES_3D", "lacks its pivot or its box");
}

bool EscenarioGrafico::LeeFondo(GestorEscenarios& gestor, Elemento e, Elemento especial,
                                const std::string& carpeta) {
  const bool nocturno = especial.GetBool("NOCTURNO");
  const auto en = [&](ModoLuz modo, bool si) { return si && gestor.GetModoLuz() == modo; };
  modoLuz = en(ModoLuz::Noche, nocturno)                    ? ModoLuz::Noche
            : en(ModoLuz::Sepia, e.GetBool("VIRADO_SEPIA")) ? ModoLuz::Sepia
            : en(ModoLuz::Tinte, e.GetBool("COLORIZE"))     ? ModoLuz::Tinte
                                                            : ModoLuz::Normal;
  zoomBase = e.GetReal("ZOOM_BASE", zoomBase);
  for (size_t i = 0; i < alturaVisionDummys.size(); ++i)
    alturaVisionDummys[i] = e.GetReal("ALTURA_VISION_DUMMYS_" + std::to_string(i), alturaVisionDummys[i]);
  frio = e.GetBool("FRIO");
  if (e.GetBool("LLOVIENDO"))
    clima.emplace(TipoClima::Lluvia, e.GetEntero("PRIMER_TICK_LLUVIA", -1));
  else if (e.GetBool("NEVANDO"))
    clima.emplace(TipoClima::Nieve);
  meteorologiaEnBriefing = e.GetBool("METEOROLOGIA_EN_BRIEFING");
  sePuedeMirarConPrismaticos = e.GetBool("SEPUEDEMIRARCONPRISMATICOS");
  escenarioPadre = OtroEscenario(gestor, e, "ESCENARIO_PADRE_VISUALIZABLE");

  if (e.Tiene("ZSUPERFICIE")) {
    alturaBase = e.GetReal("ZSUPERFICIE");
  } else if (e.Tiene("ZSUPERFICIESOBRESECTOR")) {
    alturaBase = e.GetReal("ZSUPERFICIESOBRESECTOR");
    sobreSector = true;
  } else if (const Escenario* const s = EscenarioDe(indice)) {
    alturaBase = s->alturaMinima;
  }

  const std::string tipo = e.GetCadena("TIPO");
  es3D = IgualSinCaja(tipo, "3D");
  if (!es3D && !IgualSinCaja(tipo, "2D")) return Falla("TIPO", "is neither 2D nor 3D");
  sePuedeMirarConCamara = es3D && !e.GetBool("NO_MIRAR_CON_CAMARA_SUBJETIVA");

  const auto fichero = [&](Elemento donde, const char* clave) {
    const std::string f = donde.GetCadena(clave);
    return f.empty() ? f : carpeta + f;
  };
  FicherosFondo f;
  if (nocturno) {
    f.camaras = fichero(e, "FICHERO_NOCHE");
    f.agua = fichero(e, "AGUA_NOCHE");
    f.paletaNocheAgua = e.GetCadena("PALETA_NOCHE_AGUA");
  }
  if (f.camaras.empty()) f.camaras = fichero(e, "FICHERO");
  if (f.agua.empty()) f.agua = fichero(e, "AGUA");
  f.elementos = fichero(especial, "SUPERBITMAPS");
  posGiro = e.Tiene("POSGIRO") ? std::optional(e.GetVector3("POSGIRO")) : std::nullopt;
  xyzDefecto = e.GetVector3("XYZDEFECTO");
  camaraDefecto = e.GetEntero("CAMARADEFECTO", camaraDefecto);
  sonidoPasosAmplio = e.GetBool("SONIDOPASOSAMPLIO");

  f.alAvanzar = [&](size_t hechos, size_t total) { gestor.AvanzaCarga(indice, hechos, total); };
  fondo = std::make_unique<GEFondo3D>();
  const TransformacionColor* const luz = modoLuz == ModoLuz::Normal ? nullptr : &gestor.Colores().modo;
  if (es3D ? !fondo->CargaMalla(f.camaras, luz) : !fondo->Carga(f)) {
    fondo.reset();
    return Falla("FICHERO", "can't be shown");
  }
  fondo->cuadrilla = &gestor.GetCuadrilla();
  fondo->PonModoLuz(static_cast<int>(modoLuz));
  if (luz) fondo->PonLuz(luz, e.GetBool("APLICAR_CURVA_AMBIENTE_AGUA", true));
  std::string imagen = modoLuz == ModoLuz::Noche ? fichero(e, "CARGADINAMICA_NOCHE") : "";
  if (imagen.empty()) imagen = fichero(e, "CARGADINAMICA");
  if (!imagen.empty())
    if (auto abierta = ImagenDinamica::Abre(imagen, luz))
      fondo->PonImagenDinamica(std::move(abierta), gestor.GetCargaDinamica());
  fondo->ondulado = e.GetBool("DEFORMABLE_AGUA");
  if (clima) fondo->clima = &*clima;
  return true;
}

void EscenarioGrafico::LeeColoresVista(Elemento especial) {
  constexpr std::array claves{"COLORVISTAALEMANCERCA", "COLORVISTAALEMANLEJOS", "COLORVISTAALEMANRANGOFOCO",
                              "COLORVISTAALIADOCERCA", "COLORVISTAALIADOLEJOS", "COLORVISTAALIADORANGOFOCO"};
  for (size_t i = 0; i < claves.size(); ++i)
    if (const auto c = Color(especial, claves[i])) coloresVista[i] = Color565(*c);
}

void EscenarioGrafico::LeeColores(Elemento e, Elemento especial) {
  if (const auto c = Color(e, "COLOR_FONDO")) fondo->colorFondo = Color565(*c);
  const auto* b = e.GetHijo("COLORBUBBLES");
  if (b && b->NumHijos() != 6)
    Informa(Gravedad::Aviso, "scenario %s: COLORBUBBLES should be 6 numbers%s", nombre.c_str(),
            LineasDe("COLORBUBBLES").c_str());
  else if (b)
    for (int i = 0; i < 2; ++i) {
      const auto canal = [&](int k) {
        return static_cast<uint8_t>(b->GetHijoPorIndice(3 * i + k)->ComoEntero());
      };
      coloresBurbujas[static_cast<size_t>(i)] = {canal(0), canal(1), canal(2)};
    }
  colorSombra = Color(e, "COLORSOMBRA").value_or(Rgb());
  colorSombraAlternativo = Color(e, "COLORSOMBRAALTERNATIVO").value_or(Rgb());
  anguloSombra = e.GetReal("ANGULOSOMBRA", anguloSombra);
  elongacionSombra = especial.GetReal("ELONGSOMBRA", elongacionSombra);
}

bool EscenarioGrafico::LeeZonas(const GestorEscenarios& gestor, Elemento e) {
  Cada(e, "ZONASBUCEO", [&](Elemento z) {
    zonasBuceo.push_back({Zona(indice, z.GetCadena("ZONA")), OtroEscenario(gestor, z, "DESTINO")});
  });
  bool bien = true;
  const auto* const zonas = e.GetHijo("ZONAS_SOMBRA_ALTERNATIVA");
  if (zonas && zonas->NumHijos() > 2)
    Informa(Gravedad::Aviso,
            "scenario %s: ZONAS_SOMBRA_ALTERNATIVA is left out, as it has more than 2 zones%s",
            nombre.c_str(), LineasDe("ZONAS_SOMBRA_ALTERNATIVA").c_str());
  else
    Cada(e, "ZONAS_SOMBRA_ALTERNATIVA", [&](Elemento z) {
      const int zona = Zona(indice, z.ComoTexto());
      bien &= zona >= 0;
      zonasSombraAlternativa.push_back(zona);
    });
  if (bien) return true;
  zonasSombraAlternativa.clear();
  return Falla("ZONAS_SOMBRA_ALTERNATIVA", "names a zone that isn't there");
}

void EscenarioGrafico::LeeCamaras(Elemento e) {
  Cada(e, "ZONAS_CAMARA_AUTOMATICA", [&](Elemento z) {
    const int zona = Zona(indice, z.GetCadena("ZONA"));
    if (zona < 0) return;
    const bool travelling = IgualSinCaja(z.GetCadena("TIPO"), "TRAVELLING");
    zonasCamara.push_back({zona,
                           travelling,
                           {z.GetReal("GIRO"), z.GetReal("INC", 40)},
                           z.GetReal("ZOOM", 1),
                           travelling ? Vector3() : z.GetVector3("POS")});
  });

  const float inclinacion = e.GetReal("INCLINACION", 40);
  Cada(e, "CAMARAS", [&](Elemento c) { camaras.push_back({c.ComoReal(), inclinacion}); });
  if (const auto* pares = e.GetHijo("CAMARASINC"); pares && pares->NumHijos() > 0) {
    camaras.clear();
    for (const Punto2 p : pares->ComoPuntos2()) camaras.push_back({p.x, p.y});
  }
}

bool EscenarioGrafico::CompruebaAgua(Elemento e) const {
  bool bien = true;
  Cada(e, "SPEEDAGUA", [&](Elemento v) { bien &= v.Tiene("MALLA") && v.Tiene("VISTA"); });
  return bien || Falla("SPEEDAGUA", "has an entry without MALLA or VISTA");
}

bool EscenarioGrafico::LeeContornos(Elemento e) {
  bool bien = true;
  Cada(e, "CONTORNOS", [&](Elemento c) {
    const auto* poligono = c.GetHijo("POLY");
    bien &= c.Tiene("VISTA");
    if (bien && poligono) contornos.emplace_back(c.GetEntero("VISTA"), poligono->ComoPuntos2());
  });
  return bien || Falla("CONTORNOS", "has an entry without VISTA");
}

void EscenarioGrafico::LeeLugares(const GestorEscenarios& gestor, Elemento e) {
  Cada(e, "ADICIONALES", [&](Elemento z) {
    zonasAdicionales.push_back({OtroEscenario(gestor, z, "ESCENARIO"), ZonaVistaAdicional::Lee(z)});
  });
  Cada(e, "IDS_CAMBIOS_YUV_NO_AFECTAN_AGUA", [&](Elemento i) { cambiosSinAgua.push_back(i.ComoEntero()); });
  destinoBuceo = OtroEscenario(gestor, e, "DESTINOBUCEO");
  destinoSalidaBuceo = OtroEscenario(gestor, e, "DESTINOSALIDABUCEO");
  Cada(e, "ESCENARIOS_RESONANTES", [&](Elemento r) {
    if (const int i = gestor.IndiceEscenario(r.ComoTexto()); i >= 0) resonantes.push_back(i);
  });
  musica = e.GetNombre32("MUSICA");
  Cada(e, "RIVER_LINES", [&](Elemento r) {
    if (const auto* puntos = r.GetHijo("POINTS")) rios.push_back(puntos->ComoPuntos3());
  });
  Cada(e, "SPEEDAGUA", [&](Elemento v) {
    fondo->PonVelocidadAgua(v.GetEntero("VISTA"), v.GetCadena("MALLA"), v.GetPunto2("SPEED"));
  });
  Cada(e, "PUNTOS_INTERESANTES", [&](Elemento p) {
    const Vector3 punto = p.GetVector3("XYZ");
    const Escenario* const donde = EscenarioDe(gestor.IndiceEscenario(p.GetCadena("ESC")));
    Sector* const sector = donde ? donde->GetSectorBajoPunto(punto) : nullptr;
    AvisaSiFalta(sector, "PUNTOS_INTERESANTES", "ground there in the scenario", p.GetCadena("ESC"));
    if (sector) puntosInteresantes.push_back({punto, sector});
  });
}
