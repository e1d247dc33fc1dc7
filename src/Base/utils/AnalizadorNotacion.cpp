#include "Base/utils/AnalizadorNotacion.h"

#include <algorithm>
#include <utility>

#include "Base/utils/Informe.h"

namespace {

constexpr int kValoresAbiertos = 1000, kMacrosAbiertas = 64;
// Far more than any mission, and an end to macros that multiply.
constexpr size_t kExpansionMaxima = 16 << 20;

// A member whose name an earlier one has already, or null.
const MiembroNotacion* Repetido(std::span<const MiembroNotacion> miembros) {
  constexpr size_t kPocos = 64;
  if (miembros.size() > kPocos) {
    std::vector<const MiembroNotacion*> orden;
    for (const auto& m : miembros) orden.push_back(&m);
    std::sort(orden.begin(), orden.end(), [](auto* a, auto* b) {
      const int orden = a->clave.compare(b->clave);
      return orden < 0 || (orden == 0 && a < b);
    });
    const auto par =
        std::adjacent_find(orden.begin(), orden.end(), [](auto* a, auto* b) { return a->clave == b->clave; });
    return par == orden.end() ? nullptr : par[1];
  }
  // A bit for each kind of name seen tells most new names apart without looking at the others.
  uint64_t vistos = 0;
  for (const auto& m : miembros) {
    const size_t largo = m.clave.size();
    const unsigned marca =
        largo == 0 ? 0 : static_cast<unsigned>(largo + 7u * m.clave[largo - 1] + 31u * m.clave[largo / 2]);
    const uint64_t bit = uint64_t{1} << (marca % 64);
    if (vistos & bit)
      for (const auto* otro = miembros.data(); otro != &m; ++otro)
        if (otro->clave == m.clave) return &m;
    vistos |= bit;
  }
  return nullptr;
}

}  // namespace

AnalizadorNotacion::AnalizadorNotacion(std::string_view texto, const AnalizadorNotacion& e,
                                       const ExpansionMacro* x)
    : lector(texto),
      lectura(e.lectura),
      exterior(&e),
      expansion(x),
      valoresAbiertos(e.valoresAbiertos),
      macrosAbiertas(e.macrosAbiertas + 1) {
  lectura.expandido += texto.size();
}

const char* AnalizadorNotacion::Sobra() {
  constexpr char kFinDeOtrosTiempos = 0x1A;  // some editors still wrote it
  return lector.Toma() == Token::Fin || *lector.Donde() == kFinDeOtrosTiempos ? nullptr : lector.Donde();
}

std::nullptr_t AnalizadorNotacion::Falla(std::string mensaje, const char* donde) {
  error = {std::move(mensaje), EnElFichero(donde), lector.Linea(donde), {}};
  return nullptr;
}

// An argument stands where its author has written it, all else of a macro's text where he calls the macro.
const char* AnalizadorNotacion::EnElFichero(const char* donde) const {
  if (!exterior) return donde;
  if (!expansion) return exterior->EnElFichero(donde);
  const size_t letra = static_cast<size_t>(donde - lector.Principio());
  for (const auto& [desde, argumento] : expansion->argumentos)
    if (letra >= desde && letra <= desde + argumento->texto.size())
      return exterior->EnElFichero(argumento->origen + (argumento->copia ? letra - desde : 0));
  return exterior->EnElFichero(exterior->llamada);
}

int AnalizadorNotacion::LineaDelFichero(const char* donde) const {
  const AnalizadorNotacion* fichero = this;
  while (fichero->exterior) fichero = fichero->exterior;
  return fichero->lector.Linea(EnElFichero(donde));
}

std::nullptr_t AnalizadorNotacion::FallaAqui(const std::string& mensaje, const std::string& debido) {
  const std::string_view aqui(lector.Donde());
  const std::string hallado(aqui.substr(0, std::min<size_t>(aqui.find_first_of(" \t\r\n"), 30)));
  return Falla(mensaje + ": " + debido + " is due here, not " + (hallado.empty() ? "the end" : hallado),
               lector.Donde());
}

const ElementoNotacion* AnalizadorNotacion::LeeValor(Token primero) {
  switch (primero) {
    case Token::Valor:
      if (lector.Cortado()) AvisaDelCorte();
      return lectura.arena.Crea<ValorNotacion>(lector.Texto());
    case Token::AbreLista:
    case Token::AbreRegistro: {
      if (valoresAbiertos >= kValoresAbiertos)
        return Falla("too many parentheses and brackets are open", lector.Donde());
      ++valoresAbiertos;
      const ElementoNotacion* nodo = primero == Token::AbreLista ? LeeLista() : LeeRegistro();
      --valoresAbiertos;
      return nodo;
    }
    case Token::Macro: return LeeMacro();
    case Token::SinComillas:
      return Falla(
          "Encontre \\n,\\r, o el final y no encontre las comillas finales: a text lacks its last quote",
          lector.Donde());
    default: return FallaAqui("Buscaba [ ,( o Valor y no lo encontre", "a value");
  }
}

const ElementoNotacion* AnalizadorNotacion::LeeLista() {
  const size_t desde = hijos.size();
  const char* const abre = lector.Donde();
  for (Token t = lector.Toma(); t != Token::CierraLista; t = lector.Toma()) {
    if (t == Token::Fin)
      return FallaAqui("No he encontrado ')'", "the ) of line " + std::to_string(LineaDelFichero(abre)));
    const auto* hijo = LeeValor(t);
    if (!hijo) return nullptr;
    hijos.push_back(hijo);
  }
  const auto* nodo =
      lectura.arena.Crea<ListaNotacion>(lectura.arena.Copia(hijos.data() + desde, hijos.size() - desde));
  hijos.resize(desde);
  return nodo;
}

const ElementoNotacion* AnalizadorNotacion::LeeRegistro() {
  const size_t desde = miembros.size();
  const char* const abre = lector.Donde();
  for (Token t = lector.Toma(); t != Token::CierraRegistro; t = lector.Toma()) {
    if (t != Token::Miembro)
      return FallaAqui("Esperaba un tag o ']' y no le he encontrado",
                       "a .KEY or the ] of line " + std::to_string(LineaDelFichero(abre)));
    const auto clave = lector.Texto();
    const auto* valor = LeeValor(lector.Toma());
    if (!valor) return nullptr;
    miembros.push_back({clave, valor});
  }
  const std::span<const MiembroNotacion> propios(miembros.data() + desde, miembros.size() - desde);
  if (const auto* otra = Repetido(propios))
    return Falla("Tag duplicado: ." + std::string(otra->clave) + " is here twice", otra->clave.data());
  const auto* nodo =
      lectura.arena.Crea<RegistroNotacion>(lectura.arena.Copia(propios.data(), propios.size()));
  miembros.resize(desde);
  return nodo;
}

const ElementoNotacion* AnalizadorNotacion::LeeMacro() {
  const char* const esta = lector.Donde();
  if (lector.Toma() != Token::Valor)
    return FallaAqui("No he encontrado el nombre de fichero del la macro", "the macro's name");
  const std::string nombre(lector.Texto());
  std::vector<ArgumentoMacro> argumentos;
  for (Token t = lector.Toma(); t != Token::FinMacro; t = lector.Toma()) {
    const bool acaba = t == Token::Fin || t == Token::SinComillas;
    if (acaba || t != Token::Valor)
      return FallaAqui(
          acaba ? "No he encontrado 'ENDMACRO'" : "Buscaba un nombre de parametro y no lo encontre",
          "a parameter of " + nombre + " or its ENDMACRO");
    if (const std::string parametro(lector.Texto()); !LeeArgumento(argumentos))
      return Falla("El parametro de la macro no tiene valor o se produjo un error al leerlo: " + nombre +
                       " lacks the end of " + parametro,
                   lector.Donde());
  }

  const auto* definicion = lectura.almacen.Busca(nombre);
  if (!definicion)
    return Falla("Error al cargar macro " + nombre + ": DATA/MACROS has no such file, or it lacks its ---",
                 esta);
  for (const ArgumentoMacro& argumento : argumentos)
    if (!definicion->Declara(argumento.nombre))
      Informa(Gravedad::Aviso, "%s, line %d: the macro %s has no parameter %s",
              std::string(lectura.fichero).c_str(), LineaDelFichero(argumento.origen), nombre.c_str(),
              argumento.nombre.c_str());
  const size_t queda = kExpansionMaxima - std::min(lectura.expandido, kExpansionMaxima);
  const auto texto = definicion->Expande(argumentos, macrosAbiertas < kMacrosAbiertas ? queda : 0);
  if (!texto.fallo.empty()) return Falla("Error expansion macro " + nombre + ": " + texto.fallo, esta);
  llamada = esta;
  AnalizadorNotacion analizador(lectura.arena.Copia(texto.texto), *this, &texto);
  if (const auto* nodo = analizador.Lee()) {
    if (const char* const sobra = analizador.Sobra(); sobra && !std::exchange(definicion->sobraDicha, true))
      Informa(Gravedad::Aviso,
              "the macro %s: nothing is read from line %d of its text on, behind the first value: "
              "a bracket too many?",
              nombre.c_str(), analizador.lector.Linea(sobra));
    return nodo;
  }
  const auto& dentro = analizador.error;
  error = {"Error al parsear la macro ya expandida " + nombre, dentro.donde, lector.Linea(esta),
           dentro.causa};
  if (error.causa.empty())
    error.causa =
        " (" + nombre + ", line " + std::to_string(dentro.linea) + " of its text: " + dentro.mensaje + ")";
  return nullptr;
}

void AnalizadorNotacion::AvisaDelCorte() const {
  Informa(Gravedad::Aviso, "%s, line %d: only the first %d letters of \"%s...\" are read",
          std::string(lectura.fichero).c_str(), LineaDelFichero(lector.Donde()),
          static_cast<int>(LectorNotacion::kLetrasPorPalabra),
          std::string(lector.Texto().substr(0, 30)).c_str());
}

// A name with a "<" marks a list with one value for each difficulty.
bool AnalizadorNotacion::LeeArgumento(std::vector<ArgumentoMacro>& argumentos) {
  const auto nombre = lector.Texto();
  std::string_view texto;
  if (!lector.TomaCrudo(texto)) return false;
  const size_t marca = nombre.find('<');
  const bool unico = marca == nombre.npos;
  argumentos.push_back({std::string(nombre.substr(0, marca)),
                        unico ? std::string(texto) : ElegidoPorDificultad(texto), texto.data(), unico});
  return true;
}

std::string AnalizadorNotacion::ElegidoPorDificultad(std::string_view niveles) const {
  const int dificultad = lectura.gestor.dificultad();
  // Normal comes first, then easy and the rest.
  const int puesto = dificultad < 2 ? 1 - dificultad : dificultad;
  std::string elegido;
  if (dificultad >= 0 && macrosAbiertas < kMacrosAbiertas)
    if (const auto* lista = AnalizadorNotacion(niveles, *this).Lee())
      if (const auto* valor = lista->GetHijoPorIndice(puesto)) valor->EscribeTexto(elegido);
  return elegido.empty() ? std::string(niveles) : elegido;
}
