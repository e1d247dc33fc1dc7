#include "Jugador/Briefing/GuionTutorial.h"

#include <array>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

enum Tipo {
  kEsperaTiempo,
  kEsperaEvento,
  kEsperaSector,
  kEsperaCerca,
  kEsperaMuerte,
  kEsperaSonido,
  kLanzaEvento,
  kComentario,
  kSeleccionaVisor,
  kEngancha,
  kViaja,
  kCentra,
  kDesengancha,
  kFormato,
  kZoom,
  kCamaraSiguiente,
  kCamaraAnterior,
  kNotifica,
  kDaControl,
  kQuitaControl,
  kPonMarca,
  kPonTexto,
  kSonido,
  kSonidoEnBucle,
  kQuita,
};

struct PalabraTutorial {
  std::string_view texto;
  Tipo tipo;
  // A letter for each: Number, Text, Id of an event, Caption's id, Entity, Position, Objective (one of those
  // two).
  std::string_view argumentos;
};

constexpr std::array<PalabraTutorial, 28> kPalabrasTutorial{{
    {"ESPERAR_TIEMPO", kEsperaTiempo, "N"},
    {"ESPERAR_EVENTO", kEsperaEvento, "I"},
    {"ESPERAR_BICHO_EN_SECTOR", kEsperaSector, "EP"},
    {"ESPERAR_BICHO_CERCA_POS", kEsperaCerca, "EP"},
    {"ESPERAR_BICHO_MUERTO", kEsperaMuerte, "E"},
    {"ESPERAR_FIN_WAV", kEsperaSonido, "T"},
    {"LANZAR_EVENTO", kLanzaEvento, "I"},
    {"GLOG", kComentario, "T"},
    {"SELECCIONAR_VISOR", kSeleccionaVisor, ""},
    {"ENGANCHA_VISOR_EN_BICHO", kEngancha, "E"},
    {"VISOR_VE_A_POS", kViaja, "O"},
    {"VISOR_PON_EN_POS", kCentra, "O"},
    {"DESENGANCHA_VISOR", kDesengancha, ""},
    {"SET_FORMATO_VISORES", kFormato, "N"},
    {"SET_ZOOM_VISOR", kZoom, "N"},
    {"SET_NEXT_CAMARA_VISOR", kCamaraSiguiente, ""},
    {"SET_PREV_CAMARA_VISOR", kCamaraAnterior, ""},
    {"SET_FLAG_INTENDENCIA", kComentario, "T"},
    {"NOTIFICA_BRIEFING", kNotifica, "T"},
    {"SI_CONTROLA", kDaControl, ""},
    {"NO_CONTROLA", kQuitaControl, ""},
    {"PON_MARCA_GRAFICA", kPonMarca, "TO"},
    {"QUITA_MARCA_GRAFICA", kQuita, "T"},
    {"PON_TEXTO", kPonTexto, "TC"},
    {"QUITA_TEXTO", kQuita, "T"},
    {"LANZAR_WAV", kSonido, "TT"},
    {"LANZAR_WAV_LOOP", kSonidoEnBucle, "TT"},
    {"FINALIZAR_WAV", kQuita, "T"},
}};

// Without a sector when it names no ground.
PosicionMundo LeePosicion(const ElementoNotacion& lista) {
  const Escenario* const escenario =
      lista.NumHijos() > 3 ? mundo->BuscaEscenarioPorNombre(TextoEn(lista, 3)) : nullptr;
  const Vector3 punto = PuntoAlPrincipio(lista);
  return {punto, escenario ? escenario->GetSectorBajoPunto(punto) : nullptr};
}

GestorVisores* Visores() { return partida->GetVentanas() ? &partida->GetVentanas()->Visores() : nullptr; }

}  // namespace

struct GuionTutorial::Paso {
  bool Lee(char letra, const ElementoNotacion& e);  // false for a position that there isn't
  void MueveVisores(GestorVisores& visores) const;

  Tipo tipo = kComentario;
  int32_t entero = 0;
  float real = 0;
  uint32_t id = 0;
  IdTexto rotulo = IdTexto::Ninguno;
  std::vector<std::string> textos;
  ObjetivoTutorial objetivo;
  bool conBicho = false;  // its token named somebody, who may be gone since
};

bool GuionTutorial::Paso::Lee(char letra, const ElementoNotacion& e) {
  if (letra == 'O') letra = e.NumHijos() > 0 ? 'P' : 'E';
  switch (letra) {
    case 'N': entero = e.ComoEntero(), real = e.ComoReal(); break;
    case 'T': textos.emplace_back(e.ComoTexto()); break;
    case 'I': id = Id4(e.ComoTexto()); break;
    case 'C': rotulo = IdTextoDe(e.ComoTexto()); break;
    case 'E':
      mundo->AvisaSiFaltaBicho("tutorial", e.ComoTexto());
      conBicho = (objetivo.bicho = mundo->BuscaBichoPorToken(e.ComoNombre32())) != nullptr;
      break;
    default: return (objetivo.fijo = LeePosicion(e)).sector != nullptr;
  }
  return true;
}

GuionTutorial::GuionTutorial() = default;
GuionTutorial::~GuionTutorial() = default;

// --- Reading ---

std::unique_ptr<GuionTutorial> GuionTutorial::Carga(std::string_view nombre) {
  const std::string fichero = "DATA\\BRIEFING\\" + std::string(nombre);
  const auto arbol = gestorNotacion->CargaFichero(fichero);
  if (!arbol || !arbol->Raiz().Tiene("ORDENES") || !arbol->Raiz().Tiene("BRIEFING")) {
    Informa(Gravedad::Error, "%s: the tutorial is missing, or lacks ORDENES or BRIEFING", fichero.c_str());
    return nullptr;
  }
  std::unique_ptr<GuionTutorial> guion(new GuionTutorial);
  guion->nombreBriefing = arbol->Raiz().GetCadena("BRIEFING");
  if (!guion->Lee(*arbol->Raiz().GetHijo("ORDENES"), fichero)) return nullptr;
  return guion;
}

bool GuionTutorial::Lee(const ElementoNotacion& ordenes, const std::string& fichero) {
  std::vector<std::vector<const ElementoNotacion*>> lineas;
  for (const ElementoNotacion& e : Elementos(&ordenes))
    if (e.ComoTexto() == "$")
      lineas.emplace_back();
    else if (!lineas.empty())
      lineas.back().push_back(&e);

  for (const auto& linea : lineas) {
    const std::string texto(linea.empty() ? "" : linea[0]->ComoTexto());
    const auto falla = [&](const char* motivo) {
      Informa(Gravedad::Error, "%s: step %zu, \"%s\", %s", fichero.c_str(), pasos.size() + 1, texto.c_str(),
              motivo);
      return false;
    };
    const PalabraTutorial* const palabra =
        FilaEn(kPalabrasTutorial, IndiceSinCaja(kPalabrasTutorial, texto, &PalabraTutorial::texto));
    if (!palabra) return falla("is no step of a tutorial");
    if (linea.size() <= palabra->argumentos.size()) return falla("lacks an argument");
    Paso paso;
    paso.tipo = palabra->tipo;
    for (size_t i = 1; const char letra : palabra->argumentos)
      if (!paso.Lee(letra, *linea[i++])) return falla("names a place where there is no ground");
    pasos.push_back(std::move(paso));
  }
  return true;
}

// --- Running ---

void GuionTutorial::Actualiza() {
  for (const auto& elemento : elementos) elemento->Actualiza();
  if (terminado || (hechos > 0 && SigueEsperando(pasos[hechos - 1]))) return;
  if (hechos < pasos.size()) return EjecutaPaso(pasos[hechos++]);
  Termina();
}

void GuionTutorial::Adelanta() {
  while (!terminado && !controlJugador) {
    if (hechos > 0 && pasos[hechos - 1].tipo == kEsperaSonido) Quita(pasos[hechos - 1].textos[0]);
    if (hechos < pasos.size())
      EjecutaPaso(pasos[hechos++]);
    else
      Termina();
  }
}

void GuionTutorial::Termina() {
  terminado = true;
  elementos.clear();
}

// The world and the viewers are as the steps have left them; what they show isn't.
void GuionTutorial::Sigue(const Lugar& lugar) {
  hechos = std::min<size_t>(lugar.hechos, pasos.size());
  for (size_t i = 0; i < hechos; ++i) switch (pasos[i].tipo) {
      case kDaControl:
      case kQuitaControl:
      case kPonMarca:
      case kPonTexto:
      case kSonidoEnBucle:
      case kQuita: EjecutaPaso(pasos[i]); break;
      default: break;
    }
  contador = lugar.contador;
  for (Paso& paso : pasos) paso.conBicho = true;  // whoever isn't there any more has died
}

void GuionTutorial::NotificaEvento(EventoMision evento) {
  if (hechos > 0 && pasos[hechos - 1].tipo == kEsperaEvento && EventoMision{pasos[hechos - 1].id} == evento)
    contador = 0;
}

void GuionTutorial::EjecutaPaso(const Paso& paso) {
  switch (paso.tipo) {
    case kEsperaTiempo: contador = std::max(paso.entero, 0); break;
    case kEsperaEvento: contador = 1; break;
    case kLanzaEvento: LanzaEvento(EventoMision{paso.id}); break;
    case kNotifica:
      if (gestorAplicacion) gestorAplicacion->EventoScript(paso.textos[0]);
      break;
    case kDaControl:
    case kQuitaControl: controlJugador = paso.tipo == kDaControl; break;
    case kPonMarca:
      if (paso.objetivo.bicho || paso.objetivo.fijo.sector)
        Anade(paso, std::make_unique<MarcaTutorial>(paso.objetivo));
      break;
    case kPonTexto: {
      const TablaCadenas& suyos = partida->GetTextos();
      const TablaCadenas& tabla = suyos.Tiene(paso.rotulo) || !tablaCadenas ? suyos : *tablaCadenas;
      return Anade(paso, std::make_unique<TextoTutorial>(tabla.GetTexto(paso.rotulo)));
    }
    case kSonido:
    case kSonidoEnBucle:
      return Anade(paso, std::make_unique<SonidoTutorial>(paso.textos[1], paso.tipo == kSonidoEnBucle));
    case kQuita: return Quita(paso.textos[0]);
    default:
      if (Visores() && Visores()->Activo()) paso.MueveVisores(*Visores());
  }
}

void GuionTutorial::Paso::MueveVisores(GestorVisores& visores) const {
  CamaraVisor& camara = visores.Activo()->camara;
  const PosicionMundo lugar = objetivo.Lugar();
  switch (tipo) {
    case kSeleccionaVisor: return visores.Activa(visores.Visor(0));
    case kEngancha:
      if (objetivo.bicho) camara.Sigue(*objetivo.bicho, true);
      break;
    case kViaja:
      if (lugar.sector) camara.VeA(lugar.punto);
      break;
    case kCentra:
      if (objetivo.bicho) return visores.CentraEnBicho(*objetivo.bicho);
      if (lugar.sector) camara.CentraEn(lugar.punto, lugar.sector->escenario->indice);
      break;
    case kDesengancha: return camara.Para();
    case kFormato: return visores.CambiaDisposicion(entero, true);
    case kZoom: return camara.PonZoom(real);
    case kCamaraSiguiente: return camara.PasaCamara(1);
    case kCamaraAnterior: return camara.PasaCamara(-1);
    default: break;
  }
}

bool GuionTutorial::SigueEsperando(const Paso& paso) {
  constexpr float kCerca = 50;
  const Bicho* const bicho = paso.objetivo.bicho;
  const PosicionMundo& meta = paso.objetivo.fijo;
  switch (paso.tipo) {
    case kEsperaTiempo: return --contador > 0;
    case kEsperaEvento: return contador > 0;
    case kEsperaSector: return !bicho || bicho->GetSector() != meta.sector;
    case kEsperaCerca:
      return !bicho || bicho->GetEscenario() != meta.sector->escenario->indice ||
             !(LongitudCuadrada(bicho->GetPosicion() - meta.punto) < kCerca * kCerca);
    case kEsperaMuerte: return bicho ? !(bicho->estado & Bicho::kMuerto) : !paso.conBicho;
    case kEsperaSonido:
      if (const ElementoTutorial* const e = Busca(paso.textos[0]); e && !e->HaTerminado()) return true;
      Quita(paso.textos[0]);
      return false;
    case kViaja: {
      const VentanaVisor* const visor = Visores() ? Visores()->Activo() : nullptr;
      return visor && visor->camara.Viaja() && !visor->camara.SigueSiempre();
    }
    default: return false;
  }
}

// --- Its elements ---

void GuionTutorial::Anade(const Paso& paso, std::unique_ptr<ElementoTutorial> elemento) {
  elemento->nombre = paso.textos[0];
  elementos.push_back(std::move(elemento));
}

const ElementoTutorial* GuionTutorial::Busca(std::string_view nombre) const {
  const auto e = std::ranges::find(elementos, nombre, &ElementoTutorial::nombre);
  return e == elementos.end() ? nullptr : e->get();
}

void GuionTutorial::Quita(std::string_view nombre) {
  std::erase_if(elementos, [primero = Busca(nombre)](const auto& e) { return e.get() == primero; });
}

void GuionTutorial::Pinta(const AreaDibujo& area) const {
  for (const auto& elemento : elementos) elemento->Pinta(area);
}
