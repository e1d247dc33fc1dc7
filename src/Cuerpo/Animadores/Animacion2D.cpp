#include "Cuerpo/Animadores/Animacion2D.h"

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Cuerpo/Animadores/Listas.h"
#include "Medios/EngineGrafico/ColoresMision.h"

namespace {

bool HayAmbiente() { return coloresMision && coloresMision->modo.Activa(); }

void PreparaPaleta(PaletaGrafica& paleta) {
  if (HayAmbiente()) paleta.PonNumFilas(2);
  paleta.CalculaFilaRGB(0, 1, 1, 1);
  if (HayAmbiente()) paleta.CalculaFilaTransformada(1, 1, coloresMision->modo);
}

unsigned LeeModo(const ElementoNotacion& e) {
  const unsigned modo = e.GetBool("SUSTRACTIVO") ? kResta
                        : e.GetBool("ADITIVO")   ? kSuma
                        : e.GetBool("BLEND50")   ? kMitad
                                                 : kSolido;
  return modo | (e.GetBool("BITMAPS_FONDO") ? Animacion2D::kAlFondo : 0);
}

}  // namespace

const SecuenciaSprite::Fotograma* SecuenciaSprite::GetFotograma(int i) const {
  return i >= 0 && i < NumFotogramas() ? &fotogramas[static_cast<size_t>(i)] : nullptr;
}

bool Animacion2D::Lee(const ElementoNotacion& raiz, BancoGRL& librerias) {
  const auto falla = [this](const std::string& motivo) {
    Informa(Gravedad::Error, "%s: %s", nombre.c_str(), motivo.c_str());
    return false;
  };
  const std::string fichero = raiz.GetCadena("LIBRERIA");
  LibreriaGrafica* libreria =
      fichero.empty() ? nullptr : librerias.CargaLibreria("DATA\\ANIMS\\GRL\\" + fichero);
  if (!libreria) return falla("its LIBRERIA " + fichero + " can't be read");

  for (const ElementoNotacion* e : ElementosDe(raiz, "SECUENCIAS")) {
    if (!e->Tiene("FRAMES")) return falla("a sequence has no FRAMES");
    SecuenciaSprite& secuencia = secuencias.emplace_back(e->GetNombre32("NOMBRE"), e->GetBool("LOOP", true));
    for (const ElementoNotacion* lista : ElementosDe(*e, "FRAMES")) {
      SecuenciaSprite::Fotograma& fotograma = secuencia.fotogramas.emplace_back();
      for (const ElementoNotacion* cual : ElementosDe(lista)) {
        const Grafico* grafico = libreria->BuscaGrafico(cual->ComoTexto());
        if (!grafico) return falla(fichero + " has no picture " + std::string(cual->ComoTexto()));
        fotograma.push_back(grafico);
      }
    }
  }
  if (secuencias.empty()) return falla("SECUENCIAS is missing or empty");
  for (int i = 0; i < libreria->NumPaletas(); ++i) PreparaPaleta(libreria->GetPaleta(i));

  velAvance = raiz.GetReal("VELAVANCE", velAvance);
  alturaPegotes = raiz.GetReal("ALTURA_PEGOTES");
  modoDibujo = LeeModo(raiz);
  conAmbiente = HayAmbiente() && !raiz.GetBool("NO_SOPORTA_CURVA_AMBIENTE");
  return true;
}

const Animacion2D* CacheAnimaciones2D::Busca(std::string_view fichero) {
  for (const auto& animacion : animaciones)
    if (IgualSinCaja(animacion->nombre, fichero)) return animacion.get();

  auto nueva = std::make_unique<Animacion2D>();
  nueva->nombre = fichero;
  const std::string ruta = "DATA\\ANIMS\\" + nueva->nombre;
  const auto arbol = gestorNotacion->CargaFichero(ruta);
  if (!arbol) Informa(Gravedad::Error, "%s is missing or can't be read", ruta.c_str());
  if (!arbol || !nueva->Lee(arbol->Raiz(), librerias)) return nullptr;
  return animaciones.emplace_back(std::move(nueva)).get();
}
