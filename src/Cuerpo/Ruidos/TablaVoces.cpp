#include "Cuerpo/Ruidos/TablaVoces.h"

#include "Base/utils/Configuracion.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/GestorNotacion.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "Mundo/Bicho/Avisos/Pantalla.h"
#include "Mundo/Bicho/Bicho.h"

namespace {

constexpr std::array<std::string_view, 10> kTiposVoz{
    "SELECCION", "MOVIMIENTO", "EMPEZAR",         "NEGACION", "ORDEN_CUMPLIDA",
    "HERIDO",    "MUERTO",     "MUERTO_BUCEANDO", "ESFUERZO", "NO_MAS_PESO"};

// By key; a shorter row ends with Ninguno.
using Frases = std::array<TipoSonido, 5>;
constexpr auto kFrases = [] {
  using enum TipoSonido;
  return std::array<Frases, FrasesBicho::kClaves>{{{TO01, TO02, TO03},
                                                   {SMTO},
                                                   {SMAC},
                                                   {ESE1, ESE2, ESE3},
                                                   {ESVA},
                                                   {ESMA},
                                                   {NAE1, NAE2, NAE3},
                                                   {LARE},
                                                   {PUC2, PUC3},
                                                   {PFC1, PFC2, PFC3, PFC4, PFC5},
                                                   {PEC1, PEC2, PEC3},
                                                   {PHC1, PHC2, PHC3}}};
}();
constexpr float kVolumenFrase = 0.75f;

const ElementoNotacion* Hijo(const ElementoNotacion* e, std::string_view nombre) {
  return e ? e->GetHijo(nombre) : nullptr;
}

// A playback and a briefing have speakers of their own.
bool HablaOtro() { return (dispositivoRaton && dispositivoRaton->Reproductor()) || HayBriefing(); }

}  // namespace

TablaVoces::Lineas& TablaVoces::Celda(int ranura, TipoVoz tipo, bool precavido, bool multiple,
                                      bool alternativa) {
  const size_t voz = static_cast<size_t>(ranura) * kTipos + static_cast<size_t>(tipo);
  return celdas[voz * 8 + precavido * 4u + multiple * 2u + alternativa];
}

void TablaVoces::Carga(std::span<const Personaje> personajes) {
  constexpr std::string_view kFichero = "DATA\\SONIDOS\\ESA\\ESA.MSB";
  celdas.assign(celdas.size(), {});
  const auto arbol = gestorNotacion->CargaFichero(kFichero);
  if (!arbol) return;
  for (size_t i = 0; i < personajes.size(); ++i)
    if (i == 0 || personajes[i].nombre != personajes[i - 1].nombre)
      CargaPersonaje(arbol->Raiz(), personajes[i].nombre, personajes[i].ranura);
}

bool TablaVoces::CargaPersonaje(const ElementoNotacion& raiz, std::string_view nombre, int ranura) {
  if (ranura < 0 || ranura >= kRanuras) return false;
  bool alguna = false;
  for (size_t tipo = 0; tipo < kTipos; ++tipo)
    for (const bool precavido : {false, true})
      for (const bool multiple : {false, true}) {
        const ElementoNotacion* variantes =
            Hijo(Hijo(Hijo(raiz.GetHijo(nombre), kTiposVoz[tipo]), precavido ? "PRECAVIDO" : "NORMAL"),
                 multiple ? "MULTIPLE" : "SIMPLE");
        for (int v = 0; variantes && v < std::min(variantes->NumHijos(), 2); ++v) {
          const ElementoNotacion& lista = *variantes->GetHijoPorIndice(v);
          Lineas lineas;
          for (int i = 0; i < lista.NumHijos(); ++i)
            lineas.ficheros.push_back("ESA\\" + std::string(lista.GetHijoPorIndice(i)->ComoTexto()));
          if (lineas.ficheros.empty()) continue;
          Celda(ranura, static_cast<TipoVoz>(tipo), precavido, multiple, v == 1) = std::move(lineas);
          alguna = true;
        }
      }
  return alguna;
}

void TablaVoces::Reproduce(const Bicho& bicho, int ranura, TipoVoz tipo, bool precavido, bool multiple,
                           bool alternativa) {
  if (ranura < 0 || ranura >= kRanuras || tipo == TipoVoz::Ninguna) return;
  const auto hay = [&](bool p, bool m, bool a) { return !Celda(ranura, tipo, p, m, a).ficheros.empty(); };
  alternativa = alternativa && hay(precavido, multiple, true);
  multiple = multiple && hay(precavido, true, alternativa);
  precavido = precavido && hay(true, multiple, alternativa);

  Lineas& lineas = Celda(ranura, tipo, precavido, multiple, alternativa);
  if (lineas.ficheros.empty() || HablaOtro()) return;
  if (Sonando() && hablante == &bicho && tipoSonando == tipo) return;
  Para();
  stream = LanzaSonidoStream(lineas.ficheros[lineas.siguiente], configuracion ? configuracion->volAllied : 1);
  lineas.siguiente = (lineas.siguiente + 1) % lineas.ficheros.size();
  tipoSonando = tipo;
  hablante = &bicho;
  cuenta = kTicksLinea;
}

bool TablaVoces::DebeReproducir(const Bicho& bicho, TipoVoz tipo, bool deCualquiera) const {
  if (cuenta == 0 || tipo != tipoSonando) return true;
  return hablante != &bicho && !(deCualquiera && tipo != TipoVoz::Seleccion);
}

void TablaVoces::Para() { ParaSonidoStream(stream); }

bool TablaVoces::Sonando() const { return StreamSonando(stream); }

void FrasesBicho::Reproduce(const Bicho* bicho, int clave) {
  if (!bicho || clave < 0 || clave >= kClaves) return;
  const Frases& frases = kFrases[static_cast<size_t>(clave)];
  size_t& siguiente = siguientes[static_cast<size_t>(clave)];
  LanzaSonidoFisico(frases[siguiente++], *bicho, kVolumenFrase);
  if (siguiente == frases.size() || frases[siguiente] == TipoSonido::Ninguno) siguiente = 0;
}
