#include "Medios/EngineGrafico/GestorSecuencias3d.h"

#include <algorithm>
#include <map>
#include <optional>
#include <tuple>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/EngineGrafico/CaraAnimada3d.h"
#include "Medios/LibreriaGrafica/BancoGRL.h"

struct GestorSecuencias3d::Secuencia {
  int NumFotogramas(int paso) const {
    if (!cara) return 1;
    const Animacion3d* const a = cara->Animaciones().Get(paso);
    return a ? a->frames : -1;
  }

  void PonAspecto(int nuevo) {
    if (nuevo == aspecto || !cara || !cara->PonAspecto(nuevo)) return;
    aspecto = nuevo;
    hechos.clear();
  }

  std::shared_ptr<const Grafico> Dibuja(const PasoCara& p, float escala) {
    cara->Animador().PonAnimacion(p.paso);
    cara->Animador().PonFrame(static_cast<float>(p.frame));
    return cara->Renderiza(escala);
  }

  // Life size is kept, and one other size.
  std::shared_ptr<const Grafico> Guardado(const PasoCara& p, float escala) {
    if (escala != 1 && std::exchange(otraEscala, escala) != escala)
      std::erase_if(hechos, [](const auto& hecho) { return std::get<bool>(hecho.first); });
    auto& grafico = hechos[{p.paso, p.frame, escala != 1}];
    if (!grafico) grafico = Dibuja(p, escala);
    return grafico;
  }

  int id = 0;
  int32_t aspecto = 0;
  PuntoEntero2 desplazamiento;
  const Grafico* plano = nullptr;
  std::optional<CaraAnimada3d> cara;
  std::map<std::tuple<int, int, bool>, std::shared_ptr<const Grafico>> hechos;  // by step, frame and size
  float otraEscala = 0;
};

GestorSecuencias3d::GestorSecuencias3d() = default;
GestorSecuencias3d::~GestorSecuencias3d() = default;

void GestorSecuencias3d::Carga(const std::function<int(std::string_view)>& idDeCara, const BancoGRL& banco) {
  secuencias.clear();
  // Faces are for this player's eyes: those who play along may have set others.
  const bool sumaba = std::exchange(sistemaFicheros->sumaLectura.activa, false);
  aMedias = configuracion->caras3D && configuracion->frameadoAdaptativo;
  const auto arbol = gestorNotacion->CargaFichero("DATA\\ANIMS\\SECUENCIAS3D.MSB");
  const ElementoNotacion* const lista = arbol ? arbol->Raiz().GetHijo("SECUENCIAS") : nullptr;
  for (int i = 0; lista && i < lista->NumHijos(); ++i) {
    const ElementoNotacion& e = *lista->GetHijoPorIndice(i);
    Secuencia& s = *secuencias.emplace_back(std::make_unique<Secuencia>());
    s.id = idDeCara(e.GetCadena("ID"));
    s.plano = banco.BuscaGrafico(e.GetCadena("GRL"));
    if (!configuracion->caras3D) continue;
    s.desplazamiento = e.GetPuntoEntero2("DESPLAZAMIENTO");
    s.cara.emplace(e.GetCadena("ABI"));
  }
  sistemaFicheros->sumaLectura.activa = sumaba;
}

// Whoever loads may have other faces, or flat ones.
void GestorSecuencias3d::Serializa(FlujoMemoria& flujo) {
  const size_t n = flujo.Cuenta(secuencias.size(), sizeof(int32_t));
  for (size_t i = 0; i < n; ++i) {
    int32_t aspecto = i < secuencias.size() ? secuencias[i]->aspecto : 0;
    flujo.Campo(aspecto);
    if (i < secuencias.size()) secuencias[i]->PonAspecto(aspecto);
  }
}

GestorSecuencias3d::Secuencia* GestorSecuencias3d::Busca(int cara) const {
  const auto it = std::ranges::find(secuencias, cara, [](const auto& s) { return s->id; });
  return it != secuencias.end() ? it->get() : nullptr;
}

std::shared_ptr<const Grafico> GestorSecuencias3d::GetGrafico(PasoCara& ahora, PasoCara& antes,
                                                              float escala) {
  const int frames = GetNumFotogramas(ahora.cara, ahora.paso);
  if (frames < 0) return nullptr;
  Secuencia& s = *Busca(ahora.cara);
  std::shared_ptr<const Grafico> grafico;
  if (!s.cara) {
    grafico = {std::shared_ptr<void>(), s.plano};
  } else if (!aMedias || ahora.frame % 2 == 0) {
    const bool funde =
        escala == 1 && ahora.fundido > 0 && antes.cara == ahora.cara && antes.paso != ahora.paso;
    grafico = funde ? Funde(s, ahora, antes) : s.Guardado(ahora, escala);
  }
  ahora.frame = ahora.frame + 1 < frames ? ahora.frame + 1 : 0;
  return grafico;
}

std::shared_ptr<const Grafico> GestorSecuencias3d::Funde(Secuencia& s, PasoCara& ahora, PasoCara& antes) {
  const int frames = s.NumFotogramas(antes.paso);
  if (--ahora.fundido == 0 || frames < 0) return s.Guardado(ahora, 1);
  antes.frame = antes.frame + 1 < frames ? antes.frame + 1 : 0;
  s.cara->Animador().PonDosAnimacionesDesde(antes.paso, ahora.paso, static_cast<float>(ahora.fundido) * 0.2f,
                                            static_cast<float>(antes.frame), static_cast<float>(ahora.frame));
  return s.cara->Renderiza(1);
}

int GestorSecuencias3d::GetNumFotogramas(int cara, int paso) const {
  const Secuencia* const s = Busca(cara);
  return s ? s->NumFotogramas(paso) : -1;
}

int GestorSecuencias3d::BuscaAnimacion(int cara, std::string_view nombre) const {
  const Secuencia* const s = Busca(cara);
  return !s ? -1 : s->cara ? s->cara->Animaciones().BuscaIndice(nombre) : 0;
}

bool GestorSecuencias3d::EnRelieve(int cara) const {
  const Secuencia* const s = Busca(cara);
  return s && s->cara;
}

PuntoEntero2 GestorSecuencias3d::GetDesplazamiento(int cara) const {
  const Secuencia* const s = Busca(cara);
  return s ? s->desplazamiento : PuntoEntero2{};
}

void GestorSecuencias3d::PonAspecto(int cara, int aspecto) {
  if (Secuencia* const s = Busca(cara)) s->PonAspecto(aspecto);
}
