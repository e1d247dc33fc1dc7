#include "Cosas/Decorado/ComporPuertaGaraje.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Decorado/Respuesta.h"
#include "Cuerpo/Animadores/RecursosAnimacion.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/GEObjetoSprite.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"
#include "Medios/LibreriaGrafica/GraficoRLE.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr int64_t kUno = 1 << 16, kLejos = kUno << 32;
constexpr size_t kLados = 4;

std::vector<uint8_t> Indices(const Grafico& grafico, int64_t fila) {
  std::vector<uint8_t> indices(static_cast<size_t>(grafico.Ancho()));
  if (fila < 0 || fila >= grafico.Alto()) return indices;
  if (const auto* tramos = dynamic_cast<const GraficoRLE*>(&grafico))
    for (const TramoFila& tramo : tramos->Fila(static_cast<int>(fila)))
      std::copy_n(tramos->Pixeles(tramo), tramo.fin - tramo.desde, indices.begin() + tramo.desde);
  else if (const auto* llano = dynamic_cast<const GraficoPixels*>(&grafico); llano && llano->Bits() == 8)
    std::copy_n(llano->Fila<uint8_t>(static_cast<int>(fila)), indices.size(), indices.begin());
  return indices;
}

}  // namespace

// --- One side's picture ---

void CapaPuertaGaraje::Lee(const ElementoNotacion& d, int numero) {
  const std::string n = std::to_string(numero);
  const auto linea = [&](const std::string& cual) -> Linea {
    const int64_t x = d.GetEntero("X" + cual + "INI" + n), ancho = d.GetEntero("X" + cual + "END" + n) - x;
    const int64_t alto = int64_t{d.GetEntero("Y" + cual + "END" + n)} - d.GetEntero("Y" + cual + "INI" + n);
    return {x * kUno, alto ? ancho * kUno / alto : 0};
  };
  bitmap = d.GetCadena("BITMAP" + n);
  vista = d.GetEntero("VISTABITMAP" + n, -1);
  recorte = linea("CLIP");
  if (!d.Tiene("XCLIPINI" + n) && !d.Tiene("XCLIPEND" + n)) recorte.x = kLejos;  // no frame
  alias = linea("ALIAS");
  aliasFila = d.GetEntero("YALIASINI" + n);
}

void CapaPuertaGaraje::Reconstruye(const Grafico& grafico, const uint16_t* colores, int32_t subida) {
  const auto ancho = static_cast<size_t>(grafico.Ancho());
  std::vector<uint16_t> pixeles(ancho);
  std::vector<ClaseTramo> clases(ancho);
  raster.Empieza(grafico.Ancho());
  raster.puntoX = grafico.puntoX;
  raster.puntoY = grafico.puntoY;
  int64_t xRecorte = recorte.x, xAlias = alias.x;
  bool recorta = true;
  for (int fila = 0; fila < grafico.Alto(); ++fila) {
    const std::vector<uint8_t> indices = Indices(grafico, int64_t{fila} + subida);
    for (size_t x = 0; x < ancho; ++x) {
      const auto columna = static_cast<int64_t>(x);
      const bool tapado = recorta && (columna >= xRecorte >> 16) == (recorte.paso >= 0);
      const bool tenue = fila >= aliasFila && (columna < xAlias >> 16) == (alias.paso >= 0);
      clases[x] = tapado || !indices[x] ? ClaseTramo::Transparente
                  : tenue               ? ClaseTramo::Borde
                                        : ClaseTramo::Lleno;
      pixeles[x] = colores[indices[x]];
    }
    raster.AnadeFila(pixeles.data(), clases.data());
    if (recorta) xRecorte += recorte.paso;
    recorta = recorta && xRecorte >= 0 && xRecorte <= grafico.Ancho() * kUno;
    if (fila >= aliasFila) xAlias = std::clamp(xAlias + alias.paso, -kLejos, kLejos);
  }
}

void CapaPuertaGaraje::Serializa(FlujoMemoria& flujo) {
  flujo.Cadena(bitmap);
  flujo.Campos(vista, aliasFila);
  for (int64_t* valor : {&recorte.x, &recorte.paso, &alias.x, &alias.paso}) {
    flujo.Campo(*valor);
    *valor = std::clamp(*valor, -kLejos, kLejos);
  }
}

// --- The door ---

bool ComporPuertaGaraje::Lee(const ElementoNotacion& d) {
  grl = d.GetCadena("GRL");
  despMin = d.GetEntero("DESP_MIN_Y");
  despMax = std::max(d.GetEntero("DESP_MAX_Y"), despMin);
  escenario = d.Tiene("POS") ? mundo->IndiceEscenario(d.GetHijo("POS")->GetCadena("ESC")) : -1;
  volPosIni = d.GetVector3("VOL_POSINI");
  volPosEnd = d.GetVector3("VOL_POSEND");
  volAltura = d.GetReal("VOL_ALTURA");
  volGrosor = d.GetReal("VOL_GROSOR", 5);
  sectoresAutotransfer.clear();
  for (int i = 0; i < std::ssize(capas); ++i) {
    CapaPuertaGaraje& capa = capas[static_cast<size_t>(i)];
    capa.Lee(d, i);
    AvisaSiFalta(capa.vista >= 0, "a garage door", "VISTABITMAP for", capa.bitmap);
    const ElementoNotacion* puntos = d.GetHijo("SECTORES_AUTOTRANSFER" + std::to_string(i));
    const Escenario* suyo = mundo->BuscaEscenarioPorNombre(d.GetCadena("ESCENARIO" + std::to_string(i)));
    if (!puntos || !suyo) continue;
    for (const Vector3& punto : puntos->ComoPuntos3())
      sectoresAutotransfer.push_back(suyo->GetSectorBajoPunto(punto));
  }
  autotransfersActivos = !d.GetBool("EMPIEZA_BAJADA");
  datos.estado = autotransfersActivos ? Estado::Subida : Estado::Bajada;
  posicion = autotransfersActivos ? despMax : despMin;
  return CreaGraficos();
}

bool ComporPuertaGaraje::CreaGraficos() {
  item.reset();
  if (std::ranges::none_of(capas, &CapaPuertaGaraje::Activa)) return true;
  const LibreriaGrafica* libreria = mundo->Animaciones().sprites.Libreria(grl);
  if (!libreria) {
    Informa(Gravedad::Error, "a garage door's GRL names no library: %s", grl.c_str());
    return false;
  }
  for (const CapaPuertaGaraje& capa : capas)
    AvisaSiFalta(libreria->BuscaGrafico(capa.bitmap), grl, "picture", capa.bitmap);
  std::vector<const Grafico*> lados(kLados);
  for (const CapaPuertaGaraje& capa : capas)
    if (capa.Activa() && static_cast<size_t>(capa.vista) < kLados)
      lados[static_cast<size_t>(capa.vista)] = &capa.raster;
  const Punto2 frente = EnPlanta(volPosEnd - volPosIni);
  const float largo = Longitud(frente);

  ItemEscena& nuevo = item.emplace();
  auto sprite = std::make_unique<GEObjetoSprite>();
  sprite->PonDirecciones(std::move(lados));
  nuevo->angulo = geometria::Rumbo(frente) - mates::DeGrados(90);
  nuevo->PonParte(0, std::move(sprite));
  nuevo->plano.PonPuntos({{0, 0}, {volGrosor, 0}, {volGrosor, largo}, {0, largo}});
  nuevo->plano.PonAltura(volAltura);
  nuevo->Coloca(volPosIni);
  nuevo.PonCapa(kCapaSuelo);
  nuevo.PonEscenario(escenario);
  Dibuja();
  return true;
}

void ComporPuertaGaraje::Dibuja() {
  constexpr unsigned kColores = 256;
  const LibreriaGrafica* libreria = item ? mundo->Animaciones().sprites.Libreria(grl) : nullptr;
  if (!libreria) return;
  const EscenarioGrafico* lugar = mundo->Graficos().GetEscenarioGrafico(escenario);
  for (CapaPuertaGaraje& capa : capas) {
    const Grafico* grafico = capa.Activa() ? libreria->BuscaGrafico(capa.bitmap) : nullptr;
    if (!grafico || !grafico->paleta) continue;
    PaletaGrafica paleta;
    paleta.Reserva(kColores, 1);
    const auto suyos = grafico->paleta->Colores();
    std::copy_n(suyos.begin(), std::min<size_t>(suyos.size(), kColores), paleta.Colores().begin());
    if (const TransformacionColor* luz = lugar && lugar->fondo ? lugar->fondo->GetLuz() : nullptr)
      paleta.CalculaFilaTransformada(0, 1, *luz);
    capa.Reconstruye(*grafico, paleta.Fila(0), posicion);
  }
  (*item)->AvisaCambio();
}

void ComporPuertaGaraje::IniciarEnMundo() {
  std::erase_if(sectoresAutotransfer, [this](const Sector* sector) {
    const Autotransfer* paso = mundo->Caminos().autotransfers.BuscaPorClave(sector);
    AvisaSiFalta(paso, "SECTORES_AUTOTRANSFER", "autotransfer at a point of", dueno->token);
    return !paso || !sector->Es(Sector::kAutotransferPeatones | Sector::kAutotransferVehiculos);
  });
  AbrePaso(autotransfersActivos);
}

void ComporPuertaGaraje::AbrePaso(bool si) {
  autotransfersActivos = si;
  for (Sector* sector : sectoresAutotransfer) {
    const Autotransfer* paso = mundo->Caminos().autotransfers.BuscaPorClave(sector);
    if (!paso) continue;
    const uint32_t opciones = (paso->peatones ? Sector::kAutotransferPeatones : 0u) |
                              (paso->vehiculos ? Sector::kAutotransferVehiculos : 0u);
    if (si)
      mundo->cambiosSectores.ActivaFlags(*sector, opciones);
    else
      mundo->cambiosSectores.DesactivaFlags(*sector, opciones);
  }
}

void ComporPuertaGaraje::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo != CodigoMensaje::ENCENDER && codigo != CodigoMensaje::APAGAR) return;
  datos.estado = codigo == CodigoMensaje::ENCENDER ? Estado::Subiendo : Estado::Bajando;
  Respuesta::Da(parametro);
}

void ComporPuertaGaraje::Actualizar() {
  if (datos.estado == Estado::Subiendo) {
    if (posicion >= despMax || ++posicion == despMax) datos.estado = Estado::Subida;
  } else if (datos.estado == Estado::Bajando) {
    if (posicion <= despMin || --posicion == despMin) datos.estado = Estado::Bajada;
  } else {
    return;
  }
  const int64_t mitad = despMin + (int64_t{despMax} - despMin) / 2;
  if (posicion != mitad && autotransfersActivos != (posicion > mitad)) AbrePaso(posicion > mitad);
  Dibuja();
}

void ComporPuertaGaraje::SerializaCampos(FlujoMemoria& flujo) {
  SerializaIndice(flujo, datos.estado, Estado::Bajando, "a state of a garage door");
  for (CapaPuertaGaraje& capa : capas) capa.Serializa(flujo);
  flujo.Cadena(grl);
  flujo.Campos(escenario, volPosIni, volPosEnd, volGrosor, volAltura, posicion, despMin, despMax,
               autotransfersActivos);
  lugares::Serializa(flujo, sectoresAutotransfer);
}
