#include "Medios/EngineGrafico/GEFondo3D.h"

#include <algorithm>

#include "Base/utils/Informe.h"
#include "Base/utils/LineaOrdenes.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/EngineGrafico/ControlClima.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/ImagenDinamica.h"
#include "Medios/EngineGrafico/LectorCamaras.h"
#include "Medios/EngineGrafico/VistaFondo.h"

namespace {

// The reader needs the bytes for as long as it lives. None, and reported, for a missing or damaged file.
std::optional<LectorCamaras> AbreCamaras(const std::string& fichero, std::vector<uint8_t>& bytes) {
  auto leidos = sistemaFicheros->LeeFicheroEntero(fichero);
  if (!leidos) {
    Informa(Gravedad::Error, "%s: cannot be read", fichero.c_str());
    return std::nullopt;
  }
  bytes = std::move(*leidos);
  return LectorCamaras::Abre(bytes, fichero);
}

}  // namespace

GEFondo3D::GEFondo3D() = default;
GEFondo3D::~GEFondo3D() = default;

bool GEFondo3D::Carga(const FicherosFondo& f) {
  std::vector<uint8_t> bytes;
  const auto lector = AbreCamaras(f.camaras, bytes);
  if (!lector) return false;
  fichero = f.camaras;
  objetos = lector->LeeObjetos();
  camaras = lector->LeeCamaras();
  const size_t etapas = camaras.size() + 1;
  f.alAvanzar(1, etapas);

  // Scenarios without these are whole, and so are those whose descriptions are damaged.
  if (!f.elementos.empty()) {
    const auto descripcion = sistemaFicheros->LeeFicheroEntero(f.elementos);
    AvisaSiFalta(descripcion.has_value(), f.camaras, "file", f.elementos);
    if (descripcion) elementos.Lee(*descripcion, f.elementos);
  }
  if (!f.paletaNocheAgua.empty()) CargaPaletaNocheAgua(f.paletaNocheAgua);
  ficheroAgua = f.agua;
  if (!ficheroAgua.empty()) agua = TablaAgua::Carga(ficheroAgua);

  if (!lineaOrdenes || !lineaOrdenes->Existe("NoPreloadCam"))
    for (size_t i = 0; i < camaras.size(); ++i) {
      CargaCamara(*lector, camaras[i]);
      f.alAvanzar(i + 2, etapas);
    }
  return true;
}

void GEFondo3D::PonImagenDinamica(std::shared_ptr<ImagenDinamica> imagen, CargaDinamica& carga) {
  imagenDinamica = std::move(imagen);
  cargaDinamica = &carga;
}

bool GEFondo3D::CargaMalla(std::string_view ficheroMalla, const TransformacionColor* luzMalla) {
  malla = MallaFondo::Carga(ficheroMalla, luzMalla);
  return malla != nullptr;
}

void GEFondo3D::CargaPaletaNocheAgua(std::string_view nombre) {
  LibreriaGrafica libreria;
  if (!libreria.Carga("DATA\\ANIMS\\GRL\\PALETASNOCHEAGUA.GRL")) return;
  PaletaGrafica* const paleta = libreria.BuscaPaleta(nombre);
  if (!paleta) return;
  coloresNocheAgua.resize(256);
  for (size_t i = 0; i < coloresNocheAgua.size() && i < paleta->NumColores(); ++i)
    coloresNocheAgua[i] = Color565(paleta->Colores()[i]);
}

// --- Cameras ---

bool GEFondo3D::CargaCamara(const LectorCamaras& lector, CamaraFondo& camara) {
  const bool bien = lector.Carga(camara, objetos.size(), aguaSustituta);
  EnlazaAgua(camara);
  elementos.Aplica(camara);
  if (camara.indice < CamaraFondo::kMaxConContornos)
    for (const ObjetoProfundidad& o : objetos)
      o.plano.Proyecta(camara.contornos.emplace_back(), o.posicion, 0, camara.vista);
  return bien;
}

const CamaraFondo* GEFondo3D::GetCamara(int i) {
  if (i < 0 || i >= NumCamaras()) return nullptr;
  CamaraFondo& camara = camaras[static_cast<size_t>(i)];
  if (!camara.cargada) {
    std::vector<uint8_t> bytes;
    if (const auto lector = AbreCamaras(fichero, bytes)) CargaCamara(*lector, camara);
  }
  return &camara;
}

const CamaraVista* GEFondo3D::GetVista(int i) const {
  if (i >= 0 && i < NumCamaras()) return &camaras[static_cast<size_t>(i)].vista;
  static const std::array<CamaraVista, 5> alrededor = [] {
    std::array<CamaraVista, 5> vistas;
    vistas[0] = {0, mates::DeGrados(90)};
    for (unsigned lado = 0; lado < 4; ++lado)
      vistas[lado + 1] = {lado * mates::DeGrados(90), mates::DeGrados(40)};
    return vistas;
  }();
  return malla && i >= 0 && i < static_cast<int>(alrededor.size()) ? &alrededor[static_cast<size_t>(i)]
                                                                   : nullptr;
}

// --- Views ---

VistaFondo& GEFondo3D::CreaVista() { return *vistas.emplace_back(std::make_unique<VistaFondo>(*this)); }

void GEFondo3D::DestruyeVista(VistaFondo& vista) {
  std::erase_if(vistas, [&](const auto& v) { return v.get() == &vista; });
}

bool GEFondo3D::HayVistasActivas() const {
  return std::ranges::any_of(vistas, [](const auto& v) { return !v->EsRetenida(); });
}

// --- Things to draw ---

GEItemDibujo& GEFondo3D::CreaItem(int capa) {
  GEItemDibujo& item = *items[static_cast<size_t>(capa)].emplace_back(std::make_unique<GEItemDibujo>());
  item.capa = capa;
  item.modoLuz = modoLuz;
  return item;
}

std::unique_ptr<GEItemDibujo> GEFondo3D::SacaItem(GEItemDibujo& item) {
  Items& lista = items[static_cast<size_t>(item.capa)];
  const auto it = std::ranges::find(lista, &item, &std::unique_ptr<GEItemDibujo>::get);
  if (it == lista.end()) return nullptr;
  auto suyo = std::move(*it);
  lista.erase(it);
  return suyo;
}

void GEFondo3D::DestruyeItem(GEItemDibujo& item) { SacaItem(item); }

void GEFondo3D::CambiaCapaItem(GEItemDibujo& item, int capa) {
  if (item.capa == capa) return;
  if (auto suyo = SacaItem(item)) {
    item.capa = capa;
    items[static_cast<size_t>(capa)].push_back(std::move(suyo));
  }
}

void GEFondo3D::TrasladaItem(GEItemDibujo& item, GEFondo3D& otro) {
  if (auto suyo = SacaItem(item)) otro.MeteItem(std::move(suyo));
}

void GEFondo3D::MeteItem(std::unique_ptr<GEItemDibujo> item) {
  item->modoLuz = modoLuz;
  items[static_cast<size_t>(item->capa)].push_back(std::move(item));
}

void GEFondo3D::MarcaItemsRepintar() {
  for (const Items& lista : items)
    for (const auto& item : lista) item->Repinta();
}

void GEFondo3D::AvanzaEstadosItems(int selloFrame) {
  for (const Items& lista : items)
    for (const auto& item : lista) item->FinFrame(selloFrame);
}

// --- Changes and moods ---

void GEFondo3D::PonElemento(int elemento, bool si) {
  if (si ? !elementos.Activa(elemento) : !elementos.Desactiva(elemento)) return;
  for (CamaraFondo& c : camaras)
    if (c.cargada) elementos.Aplica(c);
  marcas.OlvidaImagenes();
}

void GEFondo3D::CambiaImagen(uint32_t cambio) {
  if (imagenDinamica) imagenDinamica->AplicaCambio(cambio);
}

void GEFondo3D::PonLuz(const TransformacionColor* l, bool tambienAgua) {
  luz = l;
  aguaConLuz = tambienAgua;
  if (agua && luz && aguaConLuz) agua->PonLuz(*luz);
}

void GEFondo3D::PonModoLuz(int modo) {
  modoLuz = modo;
  for (const Items& lista : items)
    for (const auto& item : lista) item->modoLuz = modo;
}

// --- Water ---

// The picture's own water in files that have one; the first camera of those has none.
void GEFondo3D::EnlazaAgua(CamaraFondo& camara) {
  camara.agua.planos.clear();
  if (!agua || camara.agua.Vacio() || (camara.indice == 0 && !camara.imagen.Vacio())) return;
  for (const MallaAgua& m : agua->Mallas(camara.indice)) camara.agua.planos.push_back(&m.plano);
}

void GEFondo3D::PonVelocidadAgua(int camara, std::string_view malla, Punto2 velocidad) {
  velocidadesAgua.push_back({camara, std::string(malla), velocidad});
  if (agua) agua->PonVelocidad(camara, malla, velocidad);
}

void GEFondo3D::PonAguaSustituta() {
  aguaSustituta = true;
  const size_t punto = ficheroAgua.rfind('.');
  if (punto != std::string::npos)
    if (auto otra = TablaAgua::Carga(ficheroAgua.substr(0, punto) + "_SUST.H2O")) {
      agua = std::move(otra);
      if (luz && aguaConLuz) agua->PonLuz(*luz);
      for (const VelocidadAgua& v : velocidadesAgua) agua->PonVelocidad(v.camara, v.malla, v.velocidad);
    }
  std::vector<uint8_t> bytes;
  const auto lector = AbreCamaras(fichero, bytes);
  for (CamaraFondo& c : camaras) {
    if (c.cargada && lector) lector->CargaAgua(c, true);
    EnlazaAgua(c);
  }
}

void GEFondo3D::EnlazaFondo(GEFondo3D& otro, const ZonaVistaAdicional& zona) {
  auto enlace = std::ranges::find(enlaces, &otro, &Enlace::fondo);
  if (enlace == enlaces.end()) enlace = enlaces.insert(enlace, {&otro, {}});
  enlace->zonas.push_back(&zona);
}

// --- Time ---

void GEFondo3D::QuitaEfimeros() { items[kCapaEfimeros].clear(); }

void GEFondo3D::Actualiza() {
  QuitaEfimeros();
  marcas.Actualiza();
  if (ondulado) faseOnda += 3.7f;
  if (clima) clima->Actualiza();
  for (const auto& v : vistas) v->ActualizaClima();
  if (std::ranges::any_of(vistas, [](const auto& v) { return !v->EsRetenida() && v->GetCamara() >= 0; }))
    ++relojAgua;
}

void GEFondo3D::PreparaVistas(std::vector<const CamaraFondo*>& enUso) {
  for (const auto& v : vistas) {
    if (v->EsRetenida()) continue;
    const CamaraFondo* const camara = v->camara;
    auto it = camara ? std::ranges::find(enUso, camara) : enUso.end();
    if (it == enUso.end()) it = enUso.insert(it, camara);
    v->Actualiza(std::min<size_t>(static_cast<size_t>(it - enUso.begin()), GEObjeto3D::kVistas - 1));
  }
}
