#include "Jugador/Briefing/Interludio.h"

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Cuerpo/Animadores/RecursosAnimacion.h"
#include "Medios/EngineGrafico/GEObjetoEsqueleto.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mundo/Mundo.h"

namespace {

const std::string kCarpeta = "DATA\\INTERLUDIOS\\";
constexpr int32_t kLadoMayor = 1 << 15;

}  // namespace

struct Interludio::Personaje {
  void Avanza() {
    animador->Avanza(1);
    animador->AvanzaFundido();
    const PistaAnimacion3d& pista = animador->Pista(0);
    if (bucle && (pista.atras ? pista.frame <= 0 : pista.frame >= animador->Frames() - 1))
      animador->PonFrame(0);
  }

  std::string token;
  Punto2 posBase;
  Angulo angulo = 0;
  std::unique_ptr<GEAnimador3d> animador;
  GEObjetoEsqueleto objeto3D;
  bool bucle = false;
};

Interludio::Interludio() = default;
Interludio::~Interludio() = default;

std::unique_ptr<Interludio> Interludio::Carga(std::string_view nombre, PuntoEntero2 pos, bool rellenaFondo) {
  const std::string fichero = kCarpeta + std::string(nombre);
  const auto arbol = gestorNotacion->CargaFichero(fichero);
  std::unique_ptr<Interludio> interludio(new Interludio);
  interludio->ventana = {std::clamp(pos.x, -kLadoMayor, kLadoMayor),
                         std::clamp(pos.y, -kLadoMayor, kLadoMayor), 0, 0};
  interludio->rellenaFondo = rellenaFondo;
  const std::string fallo(arbol ? interludio->Lee(arbol->Raiz()) : "the interlude");
  if (fallo.empty()) return interludio;
  Informa(Gravedad::Error, "%s: %s is missing or can't be read", fichero.c_str(), fallo.c_str());
  return nullptr;
}

std::string_view Interludio::Lee(const ElementoNotacion& raiz) {
  if (!raiz.Tiene("GRL_LIB") || !libreria.Carga(kCarpeta + raiz.GetCadena("GRL_LIB"))) return "GRL_LIB";
  libreria.CalculaPaletas();

  const ElementoNotacion* const marco = raiz.GetHijo("VENTANA");
  if (!marco) return "VENTANA";
  ventana.ancho = std::min(marco->GetEntero("ANCHO"), kLadoMayor);
  ventana.alto = std::min(marco->GetEntero("ALTO"), kLadoMayor);
  if (ventana.ancho <= 0 || ventana.alto <= 0) return "VENTANA";
  if (marco->Tiene("BITMAP_FONDO") && !(fondo = libreria.BuscaGrafico(marco->GetCadena("BITMAP_FONDO"))))
    return "BITMAP_FONDO";

  const ElementoNotacion* const elementos = raiz.GetHijo("ELEMENTOS");
  for (const ElementoNotacion& e : Elementos(elementos ? elementos->GetHijo("PERSONAJES") : nullptr))
    if (const std::string_view fallo = LeePersonaje(e); !fallo.empty()) return fallo;
  if (personajes.empty()) return "PERSONAJES";

  if (!raiz.Tiene("SCRIPT")) return "SCRIPT";
  for (const ElementoNotacion& entrada : Elementos(raiz.GetHijo("SCRIPT")))
    if (const std::string_view fallo = LeeEntrada(entrada); !fallo.empty()) return fallo;
  return {};
}

std::string_view Interludio::LeePersonaje(const ElementoNotacion& e) {
  for (const std::string_view clave : {"TOKEN", "ABI", "ANGULO"})
    if (!e.Tiene(clave)) return clave;
  Personaje& p = *personajes.emplace_back(std::make_unique<Personaje>());
  p.token = e.GetCadena("TOKEN");
  if (const ElementoNotacion* pos = e.GetHijo("POS_BASE"); pos && pos->NumHijos() == 2)
    p.posBase = pos->ComoPunto2();
  p.angulo = e.GetAngulo("ANGULO");
  p.animador = mundo->Animaciones().representaciones.Modelos().CreaAnimador(e.GetCadena("ABI"));
  return p.animador && p.animador->Animacion() ? "" : "ABI";
}

std::string_view Interludio::LeeEntrada(const ElementoNotacion& entrada) {
  if (entrada.NumHijos() < 3 || TextoEn(entrada, 1) != "LanzaSecuencia") return "an entry of SCRIPT";
  const ElementoNotacion& e = *entrada.GetHijoPorIndice(2);
  const auto quien = std::ranges::find(personajes, e.GetCadena("PERSONAJE"), &Personaje::token);
  if (quien == personajes.end()) return "PERSONAJE";
  if (!e.Tiene("SECUENCIA")) return "SECUENCIA";
  const std::string secuencia = e.GetCadena("SECUENCIA");
  AvisaSiFalta((*quien)->animador->Datos().animaciones.BuscaIndice(secuencia) >= 0, (*quien)->token,
               "animation", secuencia);
  guion.push_back({entrada.GetHijoPorIndice(0)->ComoEntero(), quien->get(), secuencia, e.GetBool("LOOP")});
  return {};
}

// An entry that is listed too late starts at once, or the interlude would never end.
bool Interludio::Actualiza() {
  for (const auto& personaje : personajes) personaje->Avanza();
  for (; siguiente < guion.size() && guion[siguiente].tickInicio <= tick; ++siguiente) {
    const Secuencia& secuencia = guion[siguiente];
    secuencia.personaje->animador->PonAnimacionPorNombre(secuencia.nombre);
    secuencia.personaje->bucle = secuencia.bucle;
  }
  if (siguiente == guion.size()) return true;
  ++tick;
  return false;
}

void Interludio::Pinta(const AreaDibujo& area) {
  if (rellenaFondo) area.RellenaExterior(ventana, 0);
  const AreaDibujo dentro = area.Parte(ventana);
  if (fondo)
    dentro.PintaGrafico(0, 0, fondo);
  else
    dentro.RellenaRect({0, 0, ventana.ancho, ventana.alto}, 0);

  const CamaraVista deFrente(0, 0);
  ++sello;
  for (const auto& p : personajes) {
    const DesplazamientoVista sitio{.desde = p->posBase * -1.0f};
    p->objeto3D.PonModelo(&p->animador->Datos().modelo, p->animador->parametros);
    p->objeto3D.PreparaVista(0, deFrente, {}, p->angulo, {.invalida = true}, sello);
    p->objeto3D.PintaSinMascara(dentro, 0, deFrente, sitio, 0);
    p->objeto3D.PintaConMascara(dentro, 0, deFrente, sitio, nullptr);
  }
}
