#include "Mundo/Perfiles/ListaMisiones.h"

#include <algorithm>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/TablaCadenas.h"
#include "Mundo/Bicho/RosterAliados.h"

namespace {

constexpr size_t kLetrasClave = 5;

TipoMision LeeTipo(std::string_view texto, const std::string& mision) {
  if (texto == "CHICHINABO") return TipoMision::Chichinabo;
  if (texto == "TUTORIAL") return TipoMision::Tutorial;
  AvisaSiFalta(texto == "PRINCIPAL", mision, "TIPO_MISION", texto);
  return TipoMision::Principal;
}

FichaMision LeeFicha(const ElementoNotacion& e) {
  FichaMision ficha;
  ficha.mision.nombre = e.GetCadena("MIS");
  ficha.mision.carpeta = e.GetCadena("DIR");
  if (ficha.mision.carpeta.empty()) ficha.mision.carpeta = ficha.mision.nombre;
  const std::string titulo = e.GetCadena("HTIT");
  const auto avisa = [&](std::string_view texto) {
    AvisaSiFalta(tablaCadenas->Tiene(IdTextoDe(texto)), "mission " + ficha.mision.nombre, "text", texto);
  };
  avisa(titulo);
  avisa(e.GetCadena("NOTA"));
  ficha.idTitulo = IdTextoDe(titulo);
  ficha.titulo = tablaCadenas->GetTexto(ficha.idTitulo);
  if (e.Tiene("NOTA")) ficha.nota = tablaCadenas->GetTexto(IdTextoDe(e.GetCadena("NOTA")));
  if (const ElementoNotacion* aliados = e.GetHijo("ALIADOS"))
    for (int i = 0; i < aliados->NumHijos(); ++i) {
      ficha.aliados.push_back(aliados->GetHijoPorIndice(i)->ComoNombre32());
      AvisaSiFalta(RosterAliados::IndicePorNombre(ficha.aliados.back()) != Rol::Ninguno,
                   "mission " + ficha.mision.nombre, "squad member", ficha.aliados.back());
    }
  ficha.rolling = e.GetCadena("ROLLING");
  constexpr PorDificultad<std::string_view> kClaves = {"CLAVE_FACIL", "CLAVE_NORMAL", "CLAVE_DIFICIL"};
  for (const Dificultad d : kDificultades) ficha.claves[d] = e.GetCadena(kClaves[d]).substr(0, kLetrasClave);
  ficha.dependeDe = e.GetCadena("DEPENDE_DE");
  ficha.ficheroProgreso = e.GetCadena("FICHERO_PROGRESO");
  ficha.conceptosPuntua = e.GetEntero("CONCEPTOS_PUNTUA");
  ficha.tipo = LeeTipo(e.GetCadena("TIPO_MISION"), "mission " + ficha.mision.nombre);
  return ficha;
}

}  // namespace

void ListaMisiones::Carga(bool versionDemo, std::string_view listaExtra) {
  fichas.clear();
  LeeFichero(versionDemo ? "MISIONESDEMO.DAT" : "MISIONES.DAT");
  if (!listaExtra.empty()) LeeFichero(listaExtra);
}

void ListaMisiones::LeeFichero(std::string_view nombre) {
  const std::string fichero = "DATA\\MISIONES\\" + std::string(nombre);
  const auto arbol = gestorNotacion->CargaFichero(fichero);
  if (!arbol) return Informa(Gravedad::Aviso, "%s: no missions can be read from it", fichero.c_str());
  const ElementoNotacion& raiz = arbol->Raiz();
  for (int i = 0; i < raiz.NumHijos(); ++i) {
    const ElementoNotacion& e = *raiz.GetHijoPorIndice(i);
    if (e.GetCadena("MIS").empty())
      Informa(Gravedad::Aviso, "%s: entry %d names no mission (MIS) and is left out", fichero.c_str(), i + 1);
    else
      fichas.push_back(LeeFicha(e));
  }
  std::vector<std::string> reparos;
  raiz.ListaSinLeer("entry", reparos);
  for (const std::string& reparo : reparos)
    Informa(Gravedad::Aviso, "%s: %s", fichero.c_str(), reparo.c_str());
}

const FichaMision* ListaMisiones::GetMision(int posicion) const {
  return posicion >= 0 && posicion < Numero() ? &fichas[posicion] : nullptr;
}

int ListaMisiones::IndiceDe(const NombreMision& mision) const {
  for (int i = 0; i < Numero(); ++i)
    if (fichas[i].mision == mision) return i;
  return -1;
}

bool ListaMisiones::EsLeccion(const NombreMision& mision) const {
  const FichaMision* const ficha = GetMision(IndiceDe(mision));
  return ficha && ficha->tipo == TipoMision::Tutorial;
}

std::string ListaMisiones::Titulo(const NombreMision& mision) const {
  const FichaMision* const ficha = GetMision(IndiceDe(mision));
  return ficha && ficha->titulo != " " ? ficha->titulo : mision.nombre;
}

int ListaMisiones::IndiceDeClave(std::string_view clave) const {
  if (clave.empty()) return -1;
  for (int i = 0; i < Numero(); ++i)
    if (std::ranges::any_of(fichas[i].claves, [&](const std::string& c) { return IgualSinCaja(c, clave); }))
      return i;
  return -1;
}

int ListaMisiones::PrincipalDesde(int posicion) const {
  for (int i = posicion; i < Numero(); ++i)
    if (!fichas[i].EsSecundaria()) return i;
  return -1;
}

int ListaMisiones::SiguientePrincipal(int posicion) const {
  const FichaMision* ficha = GetMision(posicion);
  if (!ficha) return -1;
  if (!ficha->EsSecundaria()) return PrincipalDesde(posicion + 1);
  for (int i = 0; i < Numero(); ++i)
    if (IgualSinCaja(fichas[i].mision.nombre, ficha->dependeDe)) return PrincipalDesde(i + 1);
  return -1;
}

int ListaMisiones::Secundaria(int posicion) const {
  const FichaMision* ficha = GetMision(posicion);
  for (int i = 0; ficha && i < Numero(); ++i)
    if (fichas[i].EsSecundaria() && IgualSinCaja(fichas[i].dependeDe, ficha->mision.nombre)) return i;
  return -1;
}
