#include "Mision/Guiones/CriterioSeleccion.h"

#include <array>
#include <string>

#include "Base/utils/Informe.h"
#include "Mision/Guiones/GrupoScript.h"
#include "Mision/Guiones/LecturaGuiones.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Mundo.h"

namespace {

constexpr std::array<std::string_view, 8> kClases{"CUALQUIERA",
                                                  "BICHO",
                                                  "MIEMBRO",
                                                  "CON_ACTITUD",
                                                  "CON_SCRIPT",
                                                  "MAS_CERCANO_A_MI",
                                                  "BICHO_MAS_CERCANO_A_POS",
                                                  "OCUPA_POSPREDEF"};

constexpr std::array<std::string_view, 10> kActitudes{
    "DISPARANDO_APOSTADO", "ESPERANDO_PARA_APOSTARSE", "CORRIENDO_Y_DISPARANDO", "ACERCANDO",  "APOSTADO",
    "CORRIENDO",           "ANDANDO_TRANQUILO",        "TUMBADO_ASUSTADO",       "DISPARANDO", "RESERVA"};

struct Palabra {
  std::string_view nombre;
  uint32_t pone, quita;
};
constexpr auto kPalabras = std::to_array<Palabra>({{"DISPONIBLES", CriterioSeleccion::kDisponibles, 0},
                                                   {"SINSCRIPT", CriterioSeleccion::kSinScript, 0},
                                                   {"INVERTIR", CriterioSeleccion::kInvertir, 0},
                                                   {"O_SINSCRIPT", CriterioSeleccion::kRellenar, 0},
                                                   {"CLEAR_DISPONIBLES", 0, CriterioSeleccion::kDisponibles},
                                                   {"CLEAR_SINSCRIPT", 0, CriterioSeleccion::kSinScript}});

}  // namespace

bool CriterioSeleccion::Lee(const ElementoNotacion& lista, ErrorScript& error) {
  const int32_t cual = IndiceSinCaja(kClases, TextoEn(lista, 0));
  if (cual < 0) return error.Falla("there is no way to choose members called", TextoEn(lista, 0));
  clase = Clase{cual};
  if (clase == Clase::ConScript) filtro |= kDisponibles;

  int n = 1;
  const bool opcional = clase == Clase::ConActitud || clase == Clase::ConScript;
  const bool omitido =
      lista.NumHijos() == 1 || ElementoEsNombre(lista, 1, "CANT") || ElementoEsNombre(lista, 1, "FLAGS");
  if (clase != Clase::Cualquiera && clase != Clase::MasCercanoAMi && !(opcional && omitido)) {
    const ElementoNotacion* parametro = lista.GetHijoPorIndice(n++);
    if (parametro && !LeeParametro(*parametro, error)) return false;
    if (!parametro && clase >= Clase::MasCercanoAPos)
      return error.Falla("a place is due after", TextoEn(lista, 0));
  }
  if (ElementoEsNombre(lista, n, "CANT")) {
    const ElementoNotacion* cantidad = lista.GetHijoPorIndice(n + 1);
    if (!cantidad) return error.Falla("a number or TODOS is due after CANT");
    const std::string_view texto = cantidad->ComoTexto();
    cuantos = IgualSinCaja(texto, "TODOS") ? kTodos : cantidad->ComoEntero();
    AvisaSiFalta(cuantos != 0 || texto.starts_with('0'), "CANT", "number", texto);
    n += 2;
  }
  if (ElementoEsNombre(lista, n, "FLAGS")) return LeeFlags(lista.GetHijoPorIndice(n + 1), error);
  AvisaSiFalta(false, TextoEn(lista, 0), "option", TextoEn(lista, n));
  return true;
}

bool CriterioSeleccion::LeeParametro(const ElementoNotacion& parametro, ErrorScript& error) {
  const std::string_view texto = parametro.ComoTexto();
  if (clase == Clase::ConScript) {
    script = texto;
  } else if (clase == Clase::ConActitud) {
    const int32_t nombrada = IndiceSinCaja(kActitudes, texto);
    const int32_t numero = parametro.ComoEntero();
    AvisaSiFalta(nombrada >= 0 || texto == std::to_string(numero), "CON_ACTITUD", "attitude", texto);
    actitud = Actitud{nombrada < 0 ? numero : nombrada};
  } else if (clase == Clase::MasCercanoAPos) {
    ContenedorDato lugar;
    if (!lugar.CompilarLiteral(parametro, {TipoScript::PosXyzEsc}, error)) return false;
    punto = lugar.Lugar().punto;
  } else if (clase == Clase::OcupaPosicion) {
    const auto leidas = LeePosicionesPredefinidas(parametro);
    if (!leidas) return error.Falla("OCUPA_POSPREDEF names a position that there isn't");
    posiciones = *leidas;
  } else {
    miembro = ReferenciaMiembro(texto);
  }
  return true;
}

bool CriterioSeleccion::LeeFlags(const ElementoNotacion* lista, ErrorScript& error) {
  for (const ElementoNotacion& e : Elementos(lista)) {
    const Palabra* palabra = FilaEn(kPalabras, IndiceSinCaja(kPalabras, e.ComoTexto(), &Palabra::nombre));
    if (!palabra) return error.Falla("members aren't chosen by the flag", e.ComoTexto());
    filtro = (filtro | palabra->pone) & ~palabra->quita;
  }
  return true;
}

bool CriterioSeleccion::Resuelve(const GrupoScript& grupo, ErrorScript& error) {
  AvisaSiFalta(grupo.BuscaScript(script), "script group " + std::string(grupo.Nombre()), "script", script);
  if (clase != Clase::Bicho && clase != Clase::Miembro) return true;
  if (!miembro.Resuelve() || (clase == Clase::Bicho && !miembro.GetBicho()))
    return error.Falla("nobody is called", miembro.Token());
  // Groups without any are filled later, by a load or in play.
  AvisaSiFalta(grupo.miembros.Todos().empty() || mundo->Reglas().TraeSoldadosA(grupo.Nombre()) ||
                   grupo.miembros.EsMiembro(miembro.GetObjeto()),
               "script group " + std::string(grupo.Nombre()), "member", miembro.Token());
  return true;
}
