#include "Medios/Input/ConfiguracionTeclas.h"

#include <algorithm>
#include <set>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/Input/MapeadorInput.h"

namespace {

using Elemento = const ElementoNotacion&;

constexpr std::string_view kPrefijoTecla = "KEY_";

// Each is the second of a pair that shares one key.
constexpr std::string_view kFijos[] = {"IT_RIFLE_ASOMADO_S", "IT_CUCHILLO_LANZABLE_S",
                                       "IT_QUITAR_TRAJE_BUZO_S", "IT_QUITAR_VESTIDOCANTORA_S"};

constexpr struct {
  std::string_view nombre;
  DuenoBoton dueno;
} kDuenos[] = {{"GRUPO", kDeGrupo},
               {"CANTORA", kDeCantora},
               {"FRANCOTIRADOR", kDeFrancotirador},
               {"LANCHERO", kDeLanchero},
               {"CONDUCTOR", kDeConductor},
               {"ESPIA", kDeEspia},
               {"RATERO", kDeRatero},
               {"ARTIFICIERO", kDeArtificiero},
               {"BREVANE", kDeBrevane},
               {"ALIADOS", kDeAliados},
               {"TODOS", kDeTodos}};

// Down through lists within lists; null where the way ends.
const ElementoNotacion* Item(const ElementoNotacion* e, std::initializer_list<int> camino) {
  for (const int i : camino) e = e ? e->GetHijoPorIndice(i) : nullptr;
  return e;
}

std::string_view Texto(const ElementoNotacion* e, std::initializer_list<int> camino) {
  e = Item(e, camino);
  return e ? e->ComoTexto() : "";
}

const ElementoNotacion* Miembro(const std::unique_ptr<ArbolNotacion>& arbol, std::string_view clave) {
  return arbol ? arbol->Raiz().GetHijo(clave) : nullptr;
}

// The first of a list's entries that begins with the command's name.
const ElementoNotacion* EntradaDe(Elemento lista, std::string_view orden) {
  for (int i = 0; i < lista.NumHijos(); ++i)
    if (IgualSinCaja(Texto(&lista, {i, 0}), orden)) return lista.GetHijoPorIndice(i);
  return nullptr;
}

char LetraDe(const ElementoNotacion* enlace) {
  const std::string_view codigo = Texto(enlace, {1, 0});
  const bool esLetra = codigo.size() == kPrefijoTecla.size() + 1 && codigo.starts_with(kPrefijoTecla);
  return esLetra && codigo.back() != '*' ? codigo.back() : 0;
}

uint32_t LeeDuenos(const ElementoNotacion* lista) {
  uint32_t duenos = 0;
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    for (const auto& [nombre, dueno] : kDuenos)
      if (IgualSinCaja(nombre, Texto(lista, {i}))) duenos |= dueno;
  return duenos;
}

std::string Linea(std::string_view orden, const std::string& codigos) {
  return "    ( " + std::string(orden) + " ( " + codigos + ") )\n";
}

std::string Linea(std::string_view orden, char letra) {
  return Linea(orden, std::string(kPrefijoTecla) + letra + ' ');
}

}  // namespace

void ConfiguracionTeclas::Carga(bool delJugador) {
  botones.clear();
  seguidoras.clear();
  librerias.Libera();
  auto mapa = delJugador ? gestorNotacion->CargaFichero(kMapaUsuario) : nullptr;
  if (!mapa) mapa = gestorNotacion->CargaFichero(kMapaJuego);
  const auto interfaz = gestorNotacion->CargaFichero("DATA\\INTERFAZ\\INTERFAZ.MSB");
  const auto acciones = gestorNotacion->CargaFichero("DATA\\INTERFAZ\\GRUPOSACCIONES.MSB");
  const ElementoNotacion *mapeado = Miembro(mapa, "MAPEADO_JVKEYS"), *graficos = Miembro(interfaz, "BOTONES"),
                         *duenos = Miembro(interfaz, "DUENOS"),
                         *grupos = Miembro(acciones, "GRUPOS_TECLAS_ACCIONES");
  if (!mapeado || !graficos || !duenos || !grupos) return;

  for (const int lista : {1, 2, 3})
    for (int i = 0; Item(duenos, {lista, i}); ++i)
      if (const ElementoNotacion* descripcion = Item(duenos, {lista, i, 1}))
        LeeBoton(*descripcion, *graficos, *mapeado, *grupos);

  for (int i = 0; i < grupos->NumHijos(); ++i)
    if (const std::string_view orden = Texto(grupos, {i, 0});
        Item(grupos, {i, 1}) && !std::ranges::count(botones, orden, &BotonConfigurable::orden))
      seguidoras.push_back({std::string(orden), Item(grupos, {i, 1})->ComoEntero()});

  int mayor = -1;
  for (const BotonConfigurable& b : botones) mayor = std::max(mayor, b.grupo);
  for (BotonConfigurable& b : botones)
    if (b.grupo < 0) b.grupo = ++mayor;
}

void ConfiguracionTeclas::LeeBoton(Elemento descripcion, Elemento graficos, Elemento mapeado,
                                   Elemento grupos) {
  constexpr int kGrupoMaximo = 1 << 20;
  BotonConfigurable b{.orden = descripcion.GetCadena("JVKEY"),
                      .grafico = BuscaGrafico(graficos, descripcion.GetCadena("BMPS")),
                      .idAyuda = IdTextoDe(descripcion.GetCadena("HTIP")),
                      .duenos = LeeDuenos(descripcion.GetHijo("BREVANES"))};
  const std::string elemento = descripcion.GetCadena("ELEM");
  if (!b.grafico || !b.duenos || !BuscaOrden(b.orden) ||
      std::ranges::any_of(kFijos, [&](std::string_view fijo) { return IgualSinCaja(fijo, elemento); }))
    return;
  b.letra = LetraDe(EntradaDe(mapeado, b.orden));
  if (const ElementoNotacion* grupo = Item(EntradaDe(grupos, b.orden), {1}))
    b.grupo = std::min(grupo->ComoEntero(), kGrupoMaximo);
  botones.push_back(std::move(b));
}

const Grafico* ConfiguracionTeclas::BuscaGrafico(Elemento graficos, std::string_view juego) {
  for (int i = 0; i < graficos.NumHijos(); ++i) {
    Elemento e = *graficos.GetHijoPorIndice(i);
    if (Texto(e.GetHijo("INFOBOTON"), {0}) != juego) continue;
    LibreriaGrafica* const libreria = librerias.CargaLibreria("DATA\\INTERFAZ\\" + e.GetCadena("LIBRERIA"));
    if (!libreria) return nullptr;
    libreria->CalculaPaletas();
    return libreria->BuscaGrafico(Texto(e.GetHijo("INFOBOTON"), {1, 0, 0}));
  }
  return nullptr;
}

std::vector<int> ConfiguracionTeclas::Grupos() const {
  std::set<int> grupos;
  for (const BotonConfigurable& b : botones) grupos.insert(b.grupo);
  return {grupos.begin(), grupos.end()};
}

char ConfiguracionTeclas::Letra(int grupo) const {
  for (const BotonConfigurable& b : botones)
    if (b.grupo == grupo && b.letra) return b.letra;
  return 0;
}

bool ConfiguracionTeclas::LaTieneOtro(int grupo, char letra) const {
  return std::ranges::any_of(botones, [=](const auto& b) { return b.grupo != grupo && b.letra == letra; });
}

void ConfiguracionTeclas::Asigna(int grupo, char letra) {
  std::set<int> otros;
  for (const BotonConfigurable& b : botones)
    if (b.letra == letra) otros.insert(b.grupo);
  // What a third group holds as well can't be handed on.
  char anterior = Letra(grupo);
  for (const BotonConfigurable& b : botones)
    if (b.letra == anterior && b.grupo != grupo && !otros.contains(b.grupo)) anterior = 0;
  for (BotonConfigurable& b : botones) {
    if (otros.contains(b.grupo)) b.letra = anterior;
    if (b.grupo == grupo) b.letra = letra;
  }
}

// By the game's own map it works other things, which would be done as well.
bool ConfiguracionTeclas::EstaCedida(char letra, Elemento plantilla) const {
  return std::ranges::any_of(botones, [&](const BotonConfigurable& b) {
    return letra && b.letra == letra && LetraDe(EntradaDe(plantilla, b.orden)) != letra;
  });
}

std::string ConfiguracionTeclas::Enlaces(Elemento plantilla) const {
  std::string texto;
  std::set<std::string_view> escritas;
  for (int i = 0; i < plantilla.NumHijos(); ++i) {
    const ElementoNotacion* const enlace = plantilla.GetHijoPorIndice(i);
    const std::string_view orden = Texto(enlace, {0});
    const auto boton = std::ranges::find(botones, orden, &BotonConfigurable::orden);
    if (boton != botones.end() && boton->letra) {
      if (escritas.insert(orden).second) texto += Linea(orden, boton->letra);
    } else if (const auto suya = std::ranges::find(seguidoras, orden, &Seguidora::orden);
               suya != seguidoras.end() && LetraDe(enlace) && Letra(suya->grupo)) {
      texto += Linea(orden, Letra(suya->grupo));
    } else if (boton == botones.end() ? !EstaCedida(LetraDe(enlace), plantilla) : !LetraDe(enlace)) {
      // A button without a letter has lost only that; it keeps a combination such as Shift and R.
      std::string codigos;
      for (int j = 0; Item(enlace, {1, j}); ++j) codigos.append(Texto(enlace, {1, j})).append(" ");
      if (!codigos.empty()) texto += Linea(orden, codigos);
    }
  }
  for (const BotonConfigurable& b : botones)
    if (b.letra && escritas.insert(b.orden).second) texto += Linea(b.orden, b.letra);
  return texto;
}

void ConfiguracionTeclas::Guarda(std::function<void(bool)> despues) const {
  const auto plantilla = gestorNotacion->CargaFichero(kMapaJuego);
  const ElementoNotacion* const mapeado = Miembro(plantilla, "MAPEADO_JVKEYS");
  if (!mapeado) {
    Informa(Gravedad::Error, "%s can't be made from %s", kMapaUsuario.data(), kMapaJuego.data());
    return despues(false);
  }
  std::string texto = "[\n  .RANGOS_JOYSTICK ( ";
  for (const int i : {0, 1, 2}) {
    const ElementoNotacion* const rango = Item(Miembro(plantilla, "RANGOS_JOYSTICK"), {i});
    texto += std::to_string(rango ? rango->ComoEntero() : 0) + " ";
  }
  texto += ")\n  .MAPEADO_JVKEYS \n  (\n" + Enlaces(*mapeado) + "\n  )\n]";
  sistemaFicheros->EscribeAparte(kMapaUsuario, std::move(texto), std::move(despues),
                                 SistemaFicheros::SoloLectura::SeQuita);
}
