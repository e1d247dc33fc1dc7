#include "Cuerpo/Sentidos/TiposChusma.h"

#include <array>
#include <string>
#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"

namespace {

using Elemento = const ElementoNotacion&;

template <class T>
void LeeTabla(Elemento raiz, std::string_view clave, std::vector<T>& tabla, auto lee) {
  tabla.clear();
  const ElementoNotacion* lista = raiz.GetHijo(clave);
  for (int i = 0; lista && i < lista->NumHijos(); ++i) tabla.push_back(lee(*lista->GetHijoPorIndice(i)));
}

template <class T>
void SerializaTabla(FlujoMemoria& flujo, std::vector<T>& tabla, auto campos) {
  tabla.resize(flujo.Cuenta(tabla.size(), 4 * sizeof(uint32_t)));
  for (T& fila : tabla) {
    flujo.Nombre(fila.nombre);
    campos(fila);
  }
}

template <class T>
const T* Busca(const std::vector<T>& tabla, std::string_view nombre) {
  for (const T& fila : tabla)
    if (IgualSinCaja(fila.nombre, nombre)) return &fila;
  return nullptr;
}

}  // namespace

bool TiposChusma::Carga(std::string_view fichero) {
  const std::string nombre = "DATA\\PARAMETRICA\\" + std::string(fichero);
  const auto arbol = gestorNotacion->CargaFichero(nombre);
  if (!arbol) return false;
  const bool bien = Lee(arbol->Raiz());
  std::vector<std::string> reparos;
  arbol->Raiz().ListaSinLeer("", reparos);
  for (const std::string& reparo : reparos)
    Informa(Gravedad::Aviso, "%s: %s", nombre.c_str(), reparo.c_str());
  return bien;
}

bool TiposChusma::Lee(Elemento raiz) {
  LeeTabla(raiz, "TIPOS_VISTA", vistas, [](Elemento e) {
    return TipoVistaChusma{e.GetNombre32("NOMBRE", "NOMBRE_VISTA_ERR"),
                           e.GetReal("RANGO_CORTO", 300),
                           e.GetReal("RANGO_NORMAL", 800),
                           e.GetReal("RANGO_LARGO", 1200),
                           e.GetReal("AMPLITUD_CORTA", 80),
                           e.GetReal("AMPLITUD_NORMAL", 60),
                           e.GetReal("AMPLITUD_LARGA", 30)};
  });
  LeeTabla(raiz, "TIPOS_ARMA", armas, [](Elemento e) {
    constexpr std::string_view kNinguno = "TIPO_SHOOT_NULO";
    const std::string disparo = e.GetCadena("SHOOT", kNinguno);
    AvisaSiFalta(TipoDisparo(disparo) != TipoBicho::NULO || disparo == kNinguno, "TIPOS_ARMA", "SHOOT",
                 disparo);
    return TipoArmaChusma{e.GetNombre32("NOMBRE", "NOMBRE_ARMA_ERRONEO"),
                          e.GetReal("ALCANCE_MAX", 600),
                          e.GetEntero("CADENCIA", 30),
                          !IgualSinCaja(e.GetCadena("MUNICION_FINITA"), "NO"),
                          e.GetEntero("BALAS_INICIALES", 10),
                          e.GetEntero("BALAS_POR_DISPARO", 1),
                          TipoDisparo(disparo)};
  });
  LeeTabla(raiz, "TIPOS_CHUSMA", chusmas, [](Elemento e) {
    return TipoChusma{e.GetNombre32("NOMBRE", "TIPO_CHUSMA_ERRONEO"), e.GetNombre32("ANIM", "ANIM_NULO"),
                      e.GetNombre32("VISTA", "VISTA_NULA"), e.GetNombre32("ARMA", "ARMA_NULA")};
  });
  for (const TipoChusma& c : chusmas) {
    AvisaSiFalta(BuscaVista(c.vista) || c.vista == "VISTA_NULA", "TIPOS_CHUSMA", "VISTA", c.vista);
    AvisaSiFalta(BuscaArma(c.arma) || c.arma == "ARMA_NULA", "TIPOS_CHUSMA", "ARMA", c.arma);
  }
  return EsValido();
}

const TipoChusma* TiposChusma::BuscaChusma(std::string_view nombre) const {
  return EsValido() ? Busca(chusmas, nombre) : nullptr;
}

const TipoVistaChusma* TiposChusma::BuscaVista(std::string_view nombre) const {
  return Busca(vistas, nombre);
}
const TipoArmaChusma* TiposChusma::BuscaArma(std::string_view nombre) const { return Busca(armas, nombre); }

TipoBicho TiposChusma::TipoDisparo(std::string_view nombre) {
  using enum TipoBicho;
  constexpr std::array<std::pair<std::string_view, TipoBicho>, 7> kDisparos{{
      {"PISTOLA", PISTOLA},
      {"FUSIL", RIFLE},
      {"METRALLETA", METRALLETA},
      {"RIFLE_FRANCO", RIFLE_FRANCO},
      {"ARPON", ARPON},
      {"BAZOOKA", BAZOOKA},
      {"GRANADA_GRANADERO", GRANADA_GRANADERO},
  }};
  for (const auto& [palabra, tipo] : kDisparos)
    if (IgualSinCaja(palabra, nombre)) return tipo;
  return NULO;
}

void TiposChusma::Serializa(FlujoMemoria& flujo) {
  flujo.Etiqueta("PRCH");
  SerializaTabla(flujo, armas, [&](TipoArmaChusma& a) {
    flujo.Campos(a.alcanceMaximo, a.cadencia, a.municionFinita, a.balasIniciales, a.balasPorDisparo,
                 a.disparo);
  });
  SerializaTabla(flujo, vistas, [&](TipoVistaChusma& v) {
    flujo.Campos(v.rangoCorto, v.rangoNormal, v.rangoLargo, v.amplitudCorta, v.amplitudNormal,
                 v.amplitudLarga);
  });
  SerializaTabla(flujo, chusmas, [&](TipoChusma& c) {
    for (Nombre32* nombre : {&c.animacion, &c.vista, &c.arma}) flujo.Nombre(*nombre);
  });
  flujo.Etiqueta("PRCH");
}
