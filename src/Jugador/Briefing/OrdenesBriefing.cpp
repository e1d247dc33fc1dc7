// The words of a briefing, and those of its commands that act at once or wait.
#include <functional>

#include "Base/utils/Informe.h"
#include "Cuerpo/Ruidos/SonidoPartida.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Briefing/GuionBriefing.h"
#include "Jugador/Briefing/OrdenesFondo.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/Sonido/DispositivoSonido.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Trucos.h"

namespace {

using Args = const ElementoNotacion&;
using Compilada = std::unique_ptr<OrdenBriefing>;

// --- Commands that act at once ---

class OrdenInstantanea final : public OrdenBriefing {
 public:
  explicit OrdenInstantanea(std::function<void()> a) : accion(std::move(a)) {}
  void Ejecuta() override { accion(); }

 private:
  std::function<void()> accion;
};

Compilada Hace(std::function<void()> accion) { return std::make_unique<OrdenInstantanea>(std::move(accion)); }

// The viewer is looked for when the command runs.
Compilada HaceEnVisor(Args e, std::function<void(CamaraVisor&)> accion) {
  return Hace([visor = e.GetEntero("VISOR"), accion = std::move(accion)] {
    if (CamaraVisor* camara = CamaraDeVisor(visor)) accion(*camara);
  });
}

Compilada SetPos(GuionBriefing&, int, Args e) {
  return HaceEnVisor(e, [pos = e.GetVector3("POS")](CamaraVisor& c) { c.CentraEn(pos); });
}

Compilada SetCamara(GuionBriefing&, int, Args e) {
  return HaceEnVisor(e, [cual = e.GetEntero("CAMARA")](CamaraVisor& c) { c.PonCamara(cual); });
}

Compilada SetZoom(GuionBriefing&, int, Args e) {
  const float zoom = e.GetReal("ZOOM", 1), inicial = e.GetReal("ZOOM_INI", 1);
  if (e.GetBool("PROGRESIVO")) return HaceEnVisor(e, [=](CamaraVisor& c) { c.AnimaZoom(inicial, zoom); });
  return HaceEnVisor(e, [=](CamaraVisor& c) { c.PonZoom(zoom); });
}

Compilada SigueBicho(GuionBriefing&, int, Args e) {
  return HaceEnVisor(
      e, [bicho = Ref<Bicho>(BichoDeBriefing(e)), velocidad = LeeVelocidadViaje(e, false)](CamaraVisor& c) {
        if (bicho) c.Sigue(*bicho, false, velocidad);
      });
}

Compilada SetFormato(GuionBriefing&, int disposicion, Args e) {
  Rect libre;
  if (const ElementoNotacion* r = e.GetHijo("RECTVENTANA"); r && r->NumHijos() == 4) {
    const auto numero = [r](int i) { return r->GetHijoPorIndice(i)->ComoEntero(); };
    libre = {numero(0), numero(1), numero(2), numero(3)};
  }
  return Hace([=] {
    if (VentanasPartida* ventanas = partida->GetVentanas())
      ventanas->Visores().CambiaDisposicion(disposicion, true, libre);
  });
}

Compilada RunJuego(GuionBriefing& g, int si, Args) {
  return Hace([&g, si] { g.correJuego = si; });
}

Compilada DrawJuego(GuionBriefing& g, int si, Args e) {
  return Hace([&g, si, paraSiempre = e.GetBool("PARASIEMPRE")] {
    g.pintaJuego = si;
    partida->Sonido().Silencia(!si);
    if (VentanasPartida* ventanas = partida->GetVentanas(); ventanas && (si || paraSiempre))
      ventanas->pintar = si;
  });
}

Compilada SetInvulnerable(GuionBriefing&, int, Args) {
  return Hace([] { trucos.invulnerableGuion = true; });
}

Compilada SoundOff(GuionBriefing& g, int, Args) {
  return Hace([&g] {
    if (!g.correJuego) ParaTodosLosSonidos();
  });
}

Compilada SetVolumen(GuionBriefing& g, int repone, Args) {
  return Hace([&g, repone] {
    if (!dispositivoSonido) return;
    const float antes = g.volumenGuardado.value_or(dispositivoSonido->GetVolumen());
    g.volumenGuardado = repone ? std::nullopt : std::optional(antes);
    dispositivoSonido->SetVolumen(repone ? antes : 0);
  });
}

Compilada LanzaEvento(GuionBriefing&, int, Args e) {
  return Hace([evento = LeeEvento(e, "EVENTO")] { mundo->Reglas().LanzaEvento(evento); });
}

Compilada PrecargarVideo(GuionBriefing& g, int, Args e) {
  VideoBriefing datos(e);
  datos.tamano.reset();
  return Hace([&g, datos] {
    g.videoPrecargado = datos.Abre();
    if (g.videoPrecargado) g.videoPrecargado->Para();
  });
}

Compilada Goto(GuionBriefing& g, int, Args e) {
  return Hace([&g, destino = g.BuscaEtiqueta(e.GetCadena("ETIQ"))] { g.SaltaA(destino); });
}

Compilada IfGoto(GuionBriefing& g, int, Args e) {
  const bool completa = e.Tiene("VAR") && e.Tiene("GOTO_TRUE");
  const auto destino = [&](const char* clave) { return completa ? g.BuscaEtiqueta(e.GetCadena(clave)) : -1; };
  return Hace([&g, flag = mundo->Reglas().flags.Indice(e.GetCadena("VAR"), "briefing"),
               si = destino("GOTO_TRUE"),
               no = destino("GOTO_FALSE")] { g.SaltaA(mundo->Reglas().flags.Valor(flag) ? si : no); });
}

Compilada OnEscGoto(GuionBriefing& g, int, Args e) {
  return Hace([&g, destino = e.Tiene("END") ? -1 : g.BuscaEtiqueta(e.GetCadena("ETIQ"))] {
    g.destinoEscape = destino;
  });
}

Compilada Stop(GuionBriefing& g, int tipo, Args) {
  return Hace([&g, tipo] { g.ParaFondo(TipoFondo{tipo}); });
}

Compilada QuitaCara(GuionBriefing& g, int, Args) {
  return Hace([&g] { g.QuitaCara(); });
}

// With GIRAR the view turns for as long as the command holds the script.
class OrdenSetEscenario final : public OrdenBriefing {
 public:
  OrdenSetEscenario(GuionBriefing&, TipoFondo, Args e)
      : visor(e.GetEntero("VISOR")), girar(e.GetEntero("GIRAR")), bicho(BichoDeBriefing(e)) {
    const auto grados = [&e](const char* clave) {
      return e.Tiene(clave) ? std::optional(e.GetReal(clave)) : std::nullopt;
    };
    lugar = {{mundo->IndiceEscenario(e.GetCadena("ESCENARIO")), e.GetVector3("POS"),
              e.GetEntero("CAMARA", -1), grados("INCLINACION"), grados("ANGULO")},
             e.GetReal("ZOOM", 1)};
  }
  void Ejecuta() override {
    constexpr float kAlturaMirada = 17;
    if (bicho) lugar.sitio.punto = bicho->GetPosicion() + Vector3{0, 0, kAlturaMirada};
    if (CamaraVisor* camara = CamaraDeVisor(visor); camara && lugar.sitio.escenario >= 0)
      camara->Muestra(lugar);
  }
  bool EnCurso() override {
    if (girar > 0 && lugar.sitio.angulo) {
      Ejecuta();
      *lugar.sitio.angulo += static_cast<float>(girar);
    }
    return OrdenBriefing::EnCurso();
  }

 private:
  int32_t visor, girar;
  Ref<Bicho> bicho;
  CamaraVisor::Lugar lugar;
};

// --- Waits. Each also holds for all of its TIMER. ---

class OrdenWait final : public OrdenBriefing {
 public:
  OrdenWait(GuionBriefing& g, TipoFondo t, Args) : guion(g), tipo(t) {}
  // A speech, a film or a camera's way takes another time on each machine of a network game: they wait for
  // each other.
  bool EnCurso() override {
    if (const OrdenFondo* const orden = guion.FondoActivo(tipo); orden && orden->HaceEsperar()) return true;
    if (tipo == TipoFondo{} || !HayPartidaRed() || todos) return false;
    if (!std::exchange(avisado, true)) partidaRed->Pide(PartidaRed::kFinWave);
    todos = std::exchange(guion.continuar, false);
    return !todos;
  }

 private:
  GuionBriefing& guion;
  TipoFondo tipo;
  bool avisado = false, todos = false;
};

// What it waits for counts also when it came before the script got here.
class OrdenWaitAviso : public OrdenBriefing {
  bool EnCurso() override { return !avisada; }
  void AcabaCuenta() override { avisada = true, cuenta = 0; }
};

class OrdenWaitMensajeTexto final : public OrdenWaitAviso {
 public:
  OrdenWaitMensajeTexto(GuionBriefing&, TipoFondo, Args e) : mensaje(e.GetCadena("MENSAJE")) {}
  void AlMensajeTexto(std::string_view texto) override {
    avisada |= !texto.empty() && IgualSinCaja(texto, mensaje);
  }

 private:
  std::string mensaje;
};

class OrdenWaitEvento final : public OrdenWaitAviso {
 public:
  OrdenWaitEvento(GuionBriefing&, TipoFondo, Args e) : evento(LeeEvento(e, "EVENTO")) {}
  void AlEvento(EventoMision cual) override { avisada |= cual == evento; }

 private:
  EventoMision evento;
};

// --- The words ---

template <class T>
Compilada Crea(GuionBriefing& g, int tipo, Args e) {
  return std::make_unique<T>(g, TipoFondo{tipo}, e);
}

struct Palabra {
  constexpr Palabra(std::string_view t, Compilada (*c)(GuionBriefing&, int, Args), int v = 0)
      : texto(t), compila(c), valor(v) {}
  constexpr Palabra(std::string_view t, Compilada (*c)(GuionBriefing&, int, Args), TipoFondo tipo, int n = 0)
      : texto(t), compila(c), valor(static_cast<int>(tipo)), numeradas(n) {}

  std::string_view texto;
  Compilada (*compila)(GuionBriefing&, int, Args);
  int valor;
  int numeradas = 0;  // with a digit up to this one behind it, the word stands for the kinds that follow
};

constexpr Palabra kPalabras[] = {
    {"SETPOS", SetPos},
    {"SETESCENARIO", Crea<OrdenSetEscenario>},
    {"SETCAMARA", SetCamara},
    {"SETZOOM", SetZoom},
    {"RUNJUEGO_ON", RunJuego, true},
    {"RUNJUEGO_OFF", RunJuego, false},
    {"DRAWJUEGO_ON", DrawJuego, true},
    {"DRAWJUEGO_OFF", DrawJuego, false},
    {"SOUND_OFF", SoundOff},
    {"SETVOLUMEN_CERO", SetVolumen, false},
    {"RESTOREVOLUMEN", SetVolumen, true},
    {"SETINVULNERABLE_ON", SetInvulnerable},
    {"SETFORMATOESCRITORIO_UNO_0", SetFormato, 0},
    {"SETFORMATOESCRITORIO_DOS_0", SetFormato, 1},
    {"SETFORMATOESCRITORIO_DOS_1", SetFormato, 2},
    {"SETFORMATOESCRITORIO_TRES_0", SetFormato, 3},
    {"SETFORMATOESCRITORIO_TRES_1", SetFormato, 4},
    {"SETFORMATOESCRITORIO_CUATRO_0", SetFormato, 6},
    {"SETFORMATOESCRITORIO_CUATRO_1", SetFormato, 7},
    {"SETFORMATOESCRITORIO_CINCO_0", SetFormato, 8},
    {"SETFORMATOESCRITORIO_SEIS_0", SetFormato, 9},
    {"SETFORMATOESCRITORIO_LIBRE", SetFormato, kDisposicionLibre},
    {"LANZAEVENTOINTENDENCIA", LanzaEvento},
    {"PRECARGAR_VIDEO", PrecargarVideo},
    {"IF_GOTO", IfGoto},
    {"GOTO", Goto},
    {"ON_ESC_GOTO", OnEscGoto},
    {"QUITAR_CARA", QuitaCara},
    {"STARTWAVE", Crea<OrdenStartWave>, TipoFondo::Habla, 3},
    {"STARTWAVEM", Crea<OrdenStartWave>, TipoFondo::Musica},
    {"STARTWAVEMFADEOUT", Crea<OrdenStartWaveMFadeOut>, TipoFondo::FinMusica},
    {"STARTGOTO", Crea<OrdenStartGoto>, TipoFondo::Viaje, 6},
    {"STARTSIGUEBICHO", SigueBicho},
    {"STARTGIRACAMARA", Crea<OrdenStartGiraCamara>, TipoFondo::Giro},
    {"STARTBMP", Crea<OrdenStartBmp>, TipoFondo::Imagen},
    {"STARTFADE", Crea<OrdenStartFade>, TipoFondo::Fundido},
    {"STARTVIDEO", Crea<OrdenStartVideo>, TipoFondo::Video},
    {"STARTINTERLUDIO", Crea<OrdenStartInterludio>, TipoFondo::Interludio},
    {"WAIT", Crea<OrdenWait>},
    {"WAITWAVE", Crea<OrdenWait>, TipoFondo::Habla, 3},
    {"WAITWAVEMFADEOUT", Crea<OrdenWait>, TipoFondo::FinMusica},
    {"WAITGOTO", Crea<OrdenWait>, TipoFondo::Viaje, 6},
    {"WAITVIDEO", Crea<OrdenWait>, TipoFondo::Video},
    {"WAITGIRACAMARA", Crea<OrdenWait>, TipoFondo::Giro},
    {"WAITFADE", Crea<OrdenWait>, TipoFondo::Fundido},
    {"WAITINTERLUDIO", Crea<OrdenWait>, TipoFondo::Interludio},
    {"WAITMENSAJETEXTO", Crea<OrdenWaitMensajeTexto>},
    {"WAITEVENTO", Crea<OrdenWaitEvento>},
    {"STOPWAVEM", Stop, TipoFondo::Musica},
    {"STOPBMP", Stop, TipoFondo::Imagen},
    {"STOPFADE", Stop, TipoFondo::Fundido},
};

// These may be written in any letter case.
constexpr std::string_view kSinCaja[] = {"STARTINTERLUDIO",
                                         "WAITINTERLUDIO",
                                         "WAITMENSAJETEXTO",
                                         "WAITEVENTO",
                                         "SETFORMATOESCRITORIO_LIBRE",
                                         "LANZAEVENTOINTENDENCIA",
                                         "PRECARGAR_VIDEO",
                                         "IF_GOTO",
                                         "GOTO",
                                         "ON_ESC_GOTO",
                                         "QUITAR_CARA"};

}  // namespace

Compilada CompilarBriefing(GuionBriefing& guion, std::string_view palabra, Args argumentos) {
  if (const int32_t i = IndiceSinCaja(kSinCaja, palabra); i >= 0) palabra = kSinCaja[i];
  for (const Palabra& p : kPalabras) {
    if (!palabra.starts_with(p.texto)) continue;
    const std::string_view resto = palabra.substr(p.texto.size());
    const int numero = resto.size() == 1 ? resto[0] - '0' : 0;
    if (resto.empty() || (numero >= 1 && numero <= p.numeradas))
      return p.compila(guion, p.valor + numero, argumentos);
  }
  return nullptr;
}
