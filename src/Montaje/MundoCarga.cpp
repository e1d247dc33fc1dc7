// Builds the world from the section MUNDO of its mission.
#include "Base/utils/AvanceCarga.h"
#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/Informe.h"
#include "Base/utils/ListasNotacion.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Destruccion/Destrucciones.h"
#include "Cosas/Railes/RedRailes.h"
#include "Cuerpo/Escena/ColorNotacion.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Aliados/PuntosHuida.h"
#include "Gente/Patrullas/GestorCarceles.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/Areas.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/ZonasFlotantes.h"
#include "Mundo/Mundo.h"
#include "Mundo/ObjetoEspecial.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/SeccionMundo.h"
#include "Mundo/Suelo/AjustesSuelo.h"
#include "Mundo/Suelo/CargadorEscenarios.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using Elemento = const ElementoNotacion&;

constexpr std::array<std::string_view, 6> kClavesColorVista{
    "COLORVISTAALEMANCERCA", "COLORVISTAALEMANLEJOS", "COLORVISTAALEMANRANGOFOCO",
    "COLORVISTAALIADOCERCA", "COLORVISTAALIADOLEJOS", "COLORVISTAALIADORANGOFOCO"};

constexpr std::array<std::string_view, kNumCategorias> kPalabrasListas{"SELE", "SELP", "VISI", "CHOC", "OCLU",
                                                                       "ESQU", "EJEC", "FLAS", "FLAE"};

// Of several moods the strongest counts.
void LeeLuzAmbiente(const ElementoNotacion* e, GestorEscenarios::Fuente& fuente) {
  if (!e) return;
  if (e->GetBool("NOCTURNA")) fuente.modo = ModoLuz::Noche;
  fuente.noche = LeeColor(e->GetHijo("NOCHE"));
  if (e->GetBool("VIRADO_SEPIA")) fuente.modo = ModoLuz::Sepia;
  if (const auto tinte = LeeColor(e->GetHijo("COLORIZE"))) {
    fuente.modo = ModoLuz::Tinte;
    fuente.tinte = *tinte;
  }
}

uint8_t LeeTonoHuellas(Elemento e) {
  const std::string tono = e.GetCadena("TONO_HUELLAS");
  const uint8_t cual = tono == "TONO_GRIS" ? 2 : tono == "TONO_AZUL" ? 4 : tono == "TONO_AZULADO" ? 6 : 0;
  AvisaSiFalta(cual != 0 || tono == "TONO_NEGRO", "HUELLAS", "tone", tono);
  return cual;
}

bool EsNocturno(Elemento mision, std::string_view escenario) {
  const ElementoNotacion* especiales = mision.GetHijo("ESPECIAL_ESCENARIOS");
  for (int i = 0; especiales && i < especiales->NumHijos(); ++i)
    if (Elemento especial = *especiales->GetHijoPorIndice(i); especial.GetCadena("NOMBRE") == escenario)
      return especial.GetBool("NOCTURNO");
  return false;
}

bool EsDeEstaDificultad(Elemento definicion) {
  const ElementoNotacion* solo = definicion.GetHijo("SOLOENDIFICULTAD");
  if (!solo || !solo->NumHijos()) return true;
  bool esta = false;
  for (Elemento nivel : Elementos(solo)) {
    const std::string_view nombre = nivel.ComoTexto();
    const Dificultad dificultad = DificultadPorNombre(nombre);
    AvisaSiFalta(IgualSinCaja(NombreDificultad(dificultad), nombre),
                 "entity " + definicion.GetCadena("TOKEN"), "difficulty", nombre);
    esta = esta || dificultad == DificultadActual();
  }
  return esta;
}

}  // namespace

bool Mundo::Carga(SeccionMundo& s) {
  using enum Origen;
  deOtraDificultad.emplace();
  carpeta = s.Carpeta();
  const std::string chusma = s.Mision().GetCadena("PARAMETRICA_CHUSMA");
  AvisaSiFalta(percepcion->tiposChusma.Carga(chusma.empty() ? "CHUSMA.DAT" : chusma), "the mission",
               "table of crowds", chusma);
  s.Lee(Mision, "MODIF_DAT_POST_INIT", [&](Elemento e) {
    geometria->modificaciones.Lee(e);
    return true;
  });
  enCombate = s.Mision().GetBool("ENCOMBATE");
  s.Lee(Ambas, "ESCENARIOS", [&](Elemento e) { return LeeEscenarios(e, s); });
  if (escenarios.empty()) s.Falla("ESCENARIOS", "names no scenario");
  s.Lee(Mision, "ZONASFLOTANTES", LeeZonasFlotantes);
  if (!s.Fallo()) LeeGraficosEscenarios(s);
  s.Lee(Mision, "RAILES_NUEVOS", [&](Elemento e) {
    caminos->railes->Lee(e);
    return true;
  });
  s.Lee(BaseOMision, "EXIT_POINTS", [&](Elemento e) {
    caminos->LeePuntosSalida(e);
    return true;
  });
  s.Lee(BaseOMision, "CABLES", [&](Elemento e) { return geometria->cables.Lee(e); });
  s.Lee(Mision, "PAREDES_GOLPEABLES", LeeParedesGolpeables);
  for (size_t i = 0; i < kClavesColorVista.size(); ++i)
    if (const auto color = LeeColor(s.Mision().GetHijo(kClavesColorVista[i])))
      coloresVista[i] = Color565(*color);
  s.Lee(Mision, "GESTOR_CARCELES", [&](Elemento e) { return caminos->carceles->Lee(e); });
  s.Lee(Ambas, "BICHOS", [&](Elemento e) { return LeeBichos(e); });
  geometria->modificaciones.AvisaDeAusentes();
  geometria->cables.AvisaDeAusentes();
  s.Lee(Base, "TRANSFERS_HERMANOS", [](Elemento e) {
    LeeTransfersHermanos(e);
    return true;
  });
  s.Lee(Mision, "ENTES", [&](Elemento e) { return LeeEntes(e); });
  s.Lee(Mision, "INTENDENCIA", [&](Elemento e) {
    reglas->Lee(e, true);
    return true;
  });
  percepcion->zonasPerdidas.Lee(s.Mision());
  s.Lee(Base, "FACHADAS", [&](Elemento e) { return geometria->fachadas.Lee(e); });
  s.Lee(Mision, "BANCOPOSICIONES", [&](Elemento e) { return geometria->posiciones.Lee(e); });
  caminos->carceles->AvisaDeAusentes();
  s.Lee(Mision, "MAPA_INVASION", [&](Elemento e) { return caminos->mapaInvasion.Lee(e); });
  if (!s.Fallo() && !caminos->puntosHuida->Lee(s.Mision()))
    s.Falla("GESTOR_PUNTOS_HUIDA_DENTRO_DEL_MAPA", "has no POSICIONES");
  if (!s.Fallo() && !grupos->Lee(s, false)) s.Falla("GRUPOS_SCRIPT", "can't be read");
  if (!s.Fallo()) armas->particulas.Lee(s.Mision().GetHijo("PARTICULAS"));
  s.Lee(Mision, "CHUMINADAS", [&](Elemento e) { return LeeObjetosEspeciales(e); });
  if (const ElementoNotacion* huellas = s.Mision().GetHijo("HUELLAS")) tonoHuellas = LeeTonoHuellas(*huellas);
  piesEnOrilla = s.Mision().GetBool("PINTAR_ALIAS_PIES_BICHOS_EN_ORILLA", true);
  infiltracion = s.Mision().GetBool("INFILTRACION", true);
  s.Lee(BaseOMision, "AUTOTRANSFERS", [&](Elemento e) {
    caminos->autotransfers.LeerAutotransfers(e);
    return true;
  });
  armas->destrucciones->Lee(s);
  s.Lee(Mision, "FUERA_DE_JUEGO", [&](Elemento e) { return SacaDeJuego(e); });
  if (s.Fallo()) return false;
  PreparaMundo();
  return true;
}

// Ground and facades that this mission leaves out. Unknown names are passed over.
bool Mundo::SacaDeJuego(Elemento lista) {
  for (int i = 0; i < lista.NumHijos(); ++i) {
    Elemento e = *lista.GetHijoPorIndice(i);
    const ElementoNotacion* ids = e.GetHijo("FACHADAS");
    for (int j = 0; ids && j < ids->NumHijos(); ++j)
      if (DatosFachada* fachada =
              geometria->fachadas.BuscaFachadaPorId(ids->GetHijoPorIndice(j)->ComoEntero()))
        fachada->opciones &= ~DatosFachada::kEnJuego;
    Escenario* escenario = BuscaEscenarioPorNombre(e.GetCadena("ESC"));
    if (!escenario) continue;
    const std::string nombre = e.GetCadena("ZONA_SECTORES");
    const int zona = escenario->IndiceZona(nombre);
    AvisaSiFalta(zona >= 0, "FUERA_DE_JUEGO", "zone", nombre);
    for (Sector& sector : escenario->Sectores())
      if (sector.EnZona(zona)) cambiosSectores.ActivaFlags(sector, Sector::kFueraMapa);
  }
  return true;
}

void Mundo::PreparaMundo() {
  AplicaCambios();
  for (Bicho* bicho : bichos) bicho->IniciaEnMundo();
  for (size_t i = 0, n = entes.size(); i < n; ++i) entes[i]->Reinicia();
  geometria->Prepara();
}

bool Mundo::AbreEscenario(std::string_view nombre, const std::string& fichero, bool paredesExteriores,
                          bool golpeables) {
  auto escenario = CargaEscenario(fichero);
  if (!escenario) return false;
  escenario->nombre = nombre;
  escenario->fichero = fichero;
  escenario->MarcaParedesSolidas(paredesExteriores, golpeables);
  escenario->AgrupaParedes();
  AnadeEscenario(std::move(escenario));
  return true;
}

// The file with its ground, which may be another one by night; empty when it has none.
std::string Mundo::FicheroSectores(Elemento escenario, const SeccionMundo& seccion) {
  std::string fichero;
  if (EsNocturno(seccion.Mision(), escenario.GetCadena("NOMBRE")))
    fichero = escenario.GetCadena("SECTORES_NOCHE");
  return fichero.empty() ? escenario.GetCadena("SECTORES") : fichero;
}

bool Mundo::LeeEscenarios(Elemento lista, const SeccionMundo& seccion) {
  for (int i = 0; i < lista.NumHijos(); ++i) {
    Elemento e = *lista.GetHijoPorIndice(i);
    const std::string nombre = e.GetCadena("NOMBRE");
    const auto falla = [&nombre](const char* motivo) {
      Informa(Gravedad::Error, "scenario %s: %s", nombre.c_str(), motivo);
      return false;
    };
    if (nombre.empty()) return falla("NOMBRE is missing");
    const std::string sectores = FicheroSectores(e, seccion);
    if (sectores.empty()) {
      Informa(Gravedad::Aviso, "scenario %s is left out: SECTORES names no file", nombre.c_str());
      continue;
    }
    if (!AbreEscenario(nombre, carpeta + sectores, e.GetBool("PAREDESSOLIDAS_FINALMUNDO"),
                       e.GetBool("PAREDESSOLIDAS_GOLPEABLES")))
      return falla("its ground can't be read");
    AvanceCarga(EtapaCarga::Sectores, i + 1, lista.NumHijos());
  }
  return true;
}

void Mundo::LeeGraficosEscenarios(const SeccionMundo& s) {
  GestorEscenarios::Fuente fuente;
  fuente.carpeta = s.Carpeta();
  fuente.especiales = s.Mision().GetHijo("ESPECIAL_ESCENARIOS");
  for (const ElementoNotacion* seccion : s.Secciones(Origen::Ambas, "ESCENARIOS"))
    if (seccion) fuente.listas.push_back(seccion->GetHijo("ESCENARIOS"));
  fuente.tieneSuelo = [&s](Elemento e) { return !FicheroSectores(e, s).empty(); };
  LeeLuzAmbiente(s.Mision().GetHijo("DATOS_LUZAMBIENTE"), fuente);
  graficos->Carga(fuente);

  int indice = 0;
  for (const ElementoNotacion* lista : fuente.listas)
    for (Elemento e : Elementos(lista))
      if (Escenario* const suelo = fuente.tieneSuelo(e) ? GetEscenario(indice++) : nullptr)
        LeeAjustesSuelo(e, *suelo);
}

void Mundo::OmiteBicho(Elemento definicion) {
  definicion.DaPorLeido();
  if (deOtraDificultad) deOtraDificultad->push_back(definicion.GetNombre32("TOKEN"));
  for (Elemento dentro : Elementos(definicion.GetHijo("BICHOS"))) OmiteBicho(dentro);
}

void Mundo::AvisaSiFaltaBicho(std::string_view donde, std::string_view token) const {
  const auto esEse = [corto = Nombre32(token)](const Nombre32& otro) { return IgualSinCaja(otro, corto); };
  if (deOtraDificultad && std::ranges::none_of(*deOtraDificultad, esEse))
    AvisaSiFalta(BuscaBichoPorToken(token), donde, "entity", token);
}

bool Mundo::LeeBichos(Elemento lista, Bicho* contenedor) {
  for (int i = 0; i < lista.NumHijos(); ++i) {
    Elemento definicion = *lista.GetHijoPorIndice(i);
    if (!contenedor) AvanceCarga(EtapaCarga::Bichos, i, lista.NumHijos());
    if (!EsDeEstaDificultad(definicion)) {
      OmiteBicho(definicion);
      continue;
    }
    if (definicion.EsTexto()) {
      const std::string palabra(definicion.ComoTexto());
      Informa(Gravedad::Error,
              "%s is no entity: it has to be written as MACRO %s ENDMACRO or [ .TOKEN ... ]%s",
              palabra.c_str(), palabra.c_str(), LineasDe(palabra).c_str());
      return false;
    }
    if (const Nombre32 token = definicion.GetNombre32("TOKEN"); BuscaBichoPorToken(token)) {
      Informa(Gravedad::Aviso, "entity %s: there is one of that name already; the later one is left out%s",
              token.c_str(), LineasDe(token).c_str());
      definicion.DaPorLeido();
      continue;
    }
    auto nuevo = std::make_unique<Bicho>();
    if (!nuevo->Carga(definicion, contenedor)) return false;
    Bicho& bicho = AnadeBicho(std::move(nuevo));
    if (!LeeListasBicho(definicion, bicho)) return false;
    if (contenedor && contenedor->habitaculo && bicho.usaHabitaculo)
      bicho.usaHabitaculo->SetHabitaculoPendiente(*contenedor);
    else if (contenedor && !contenedor->MeteObjeto(bicho))
      return false;
  }
  return true;
}

bool Mundo::LeeListasBicho(Elemento definicion, Bicho& bicho) {
  const ElementoNotacion* listas = definicion.GetHijo("LISTAS");
  for (int i = 0; listas && i < listas->NumHijos(); ++i) {
    Elemento palabra = *listas->GetHijoPorIndice(i);
    if (!palabra.EsTexto()) {
      Informa(Gravedad::Error, "entity %s: LISTAS holds something that is no word", bicho.token.c_str());
      return false;
    }
    const auto lista = std::ranges::find(kPalabrasListas, palabra.ComoTexto());
    if (lista != kPalabrasListas.end())
      RegistraBicho(bicho, static_cast<uint16_t>(1 << (lista - kPalabrasListas.begin())));
    else
      AvisaSiFalta(false, "entity " + std::string(bicho.token) + ": LISTAS", "set", palabra.ComoTexto());
  }
  return true;
}

// The entries of a list are ( ClassName [ definition ] ). An unknown class is left out, as mission files rely
// on; one that isn't written yet is a failure.
bool Mundo::LeeEntes(Elemento lista) {
  for (int i = 0; i < lista.NumHijos(); ++i) {
    const ElementoNotacion* clase = lista.GetHijoPorIndice(i)->GetHijoPorIndice(0);
    const ElementoNotacion* definicion = lista.GetHijoPorIndice(i)->GetHijoPorIndice(1);
    const std::string nombre(clase ? clase->ComoTexto() : "Desconocido");
    if (clase && !RegistroEntes::BuscaClase(nombre)) {
      lista.GetHijoPorIndice(i)->DaPorLeido();
      AvisaSiFalta(false, "ENTES", "class", nombre);
      continue;
    }
    auto ente = RegistroEntes::CreaPorNombre(nombre);
    if (!ente || !definicion || !ente->Carga(*definicion)) {
      Informa(Gravedad::Error, "light entity %d, %s: %s", i, nombre.c_str(),
              clase && !ente ? "isn't written yet" : "can't be read");
      return false;
    }
    AnadeEnte(std::move(ente));
    AvanceCarga(EtapaCarga::Entes, i + 1, lista.NumHijos());
  }
  return true;
}

bool Mundo::LeeObjetosEspeciales(Elemento lista) {
  for (int i = 0; i < lista.NumHijos(); ++i) {
    const ElementoNotacion* clase = lista.GetHijoPorIndice(i)->GetHijoPorIndice(0);
    const ElementoNotacion* definicion = lista.GetHijoPorIndice(i)->GetHijoPorIndice(1);
    const std::string nombre(clase ? clase->ComoTexto() : "");
    auto objeto = RegistroObjetosEspeciales::CreaPorNombre(nombre);
    if (!objeto || !definicion || !objeto->Lee(*definicion)) {
      Informa(Gravedad::Error, "special object %d, %s: can't be read", i, nombre.c_str());
      return false;
    }
    AnadeObjetoEspecial(std::move(objeto));
  }
  return true;
}
