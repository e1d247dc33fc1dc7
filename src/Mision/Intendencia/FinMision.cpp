#include "Mision/Intendencia/FinMision.h"

#include <cmath>
#include <utility>

#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/Informe.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Destruccion/Destrucciones.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Partida/Partida.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/Dificultad.h"

namespace {

struct FilaFin {
  IdTexto texto;  // Ninguno: the mission has its own
  int32_t prioridad;
  PaginaResultado pagina;
  int32_t retardo;
  bool unaVez = true;
};

// By Desenlace.
constexpr auto kFinales = std::to_array<FilaFin>({
    {IdTextoDe("IT00"), 0, PaginaResultado::Contratiempo, 0, false},
    {IdTextoDe("IT01"), 0, PaginaResultado::Contratiempo, 150},
    {IdTextoDe("IT02"), 2, PaginaResultado::Contratiempo, 100},
    {IdTextoDe("IT03"), 5, PaginaResultado::Fracaso, 100},
    {IdTextoDe("IT04"), 0, PaginaResultado::Contratiempo, 100},
    {IdTextoDe("IT05"), 3, PaginaResultado::Fracaso, 0},
    {IdTextoDe("IT06"), 1, PaginaResultado::Contratiempo, 100},
    {IdTextoDe("IT06"), 3, PaginaResultado::Fracaso, 100},
    {IdTexto::Ninguno, 4, PaginaResultado::Contratiempo, 100},
    {IdTextoDe("IT07"), 3, PaginaResultado::Exito, 0},
    {IdTextoDe("IT08"), 3, PaginaResultado::Exito, 100},
    {IdTextoDe("IT09"), 3, PaginaResultado::Exito, 100},
    {IdTextoDe("IT10"), 3, PaginaResultado::Fracaso, 100},
});
static_assert(kFinales.size() == kNumDesenlaces);

const FilaFin& Fila(Desenlace motivo) { return kFinales[static_cast<size_t>(motivo)]; }

// Whoever has left the world altogether won't come back either.
bool EstaMuerto(const Bicho* bicho) { return !bicho || (bicho->estado & Bicho::kMuerto); }

// Whoever is steered by the keys or the stick has nowhere to arrive, but moves.
bool EnCamino(const Bicho& bicho) {
  constexpr float kDeriva = 0.1f;  // so slowly a boat glides on for long
  const Motor* const motor = (bicho.GetTransporte() ? *bicho.GetTransporte() : bicho).motor.get();
  return motor && (motor->GetEstado() == EstadoMotor::EnMarcha || std::fabs(motor->GetVelocidad()) > kDeriva);
}

std::string Nombre(const Bicho& bicho) {
  const IdTexto id = GetFilaDatosAliado(RosterAliados::IndiceDeBicho(bicho)).textoNombre;
  return std::string(tablaCadenas->Tiene(id) ? std::string_view(tablaCadenas->GetTexto(id))
                                             : std::string_view(bicho.token));
}

std::string_view TextoMuerte(const Bicho& bicho) {
  const auto* const compor = UsuarioDe(bicho);
  if (!compor) return "MUE0";
  switch (compor->Muerte().GetImpactoMortal()) {
    case TipoImpacto::Pistola:
    case TipoImpacto::Rifle:
    case TipoImpacto::Ametralladora: return "MUE1";
    case TipoImpacto::RifleMira: return "MUE2";
    case TipoImpacto::Explosion:
    case TipoImpacto::Obus: return "MUE3";
    case TipoImpacto::Asfixia: return "MUE4";
    case TipoImpacto::Aplastado: return "MUE5";
    case TipoImpacto::Frio: return "MUE6";
    case TipoImpacto::Fuego: return "MUE7";
    case TipoImpacto::Caida: return "MUE8";
    case TipoImpacto::Perro:
    case TipoImpacto::Mordisco:
    case TipoImpacto::Tiburon:
    case TipoImpacto::Cocodrilo: return "MUE9";
    case TipoImpacto::Cuchillo: return "MUEC";
    case TipoImpacto::Soldado: return "MUEP";
    default: return "MUE0";
  }
}

}  // namespace

void FinMision::Lee(const ElementoNotacion& seccion) {
  constexpr int kMaxAbortos = 10;
  constexpr std::string_view kDonde = "FINMISION";
  activo = !seccion.Tiene("DESACTIVAR_FINMISION");
  if (seccion.Tiene("VEHICULOHUIDA")) vehiculo.emplace(seccion.GetCadena("VEHICULOHUIDA"));
  if (const ElementoNotacion* especiales = seccion.GetHijo("OBJETIVOS_ESPECIALES")) {
    const ElementoNotacion* pares = especiales->GetHijo("FLAGS_ABORTADOS");
    for (int i = 0; pares && i < std::min(pares->NumHijos() / 2, kMaxAbortos); ++i) {
      const std::string_view texto = TextoEn(*pares, 2 * i + 1);
      AvisaSiFalta(!partida || partida->GetTextos().Tiene(IdTextoDe(texto)), kDonde, "text", texto);
      abortos.push_back({reglas.flags.Indice(TextoEn(*pares, 2 * i), kDonde), IdTextoDe(texto)});
    }
    flagConseguido = reglas.flags.Indice(especiales->GetCadena("FLAG_CONSEGUIDO"), kDonde);
  }
  const std::string zona = seccion.GetCadena("ZONA_HUIDA");
  zonaHuida = reglas.zonas.IndicePorNombre(zona);
  AvisaSiFalta(zonaHuida >= 0, kDonde, "zone", zona);
  for (const ElementoNotacion& e : Elementos(seccion.GetHijo("OBJETIVOS")))
    objetivos.push_back({e.ComoTexto()});
  for (const ElementoNotacion& e : Elementos(seccion.GetHijo("BICHOSVIP")))
    vips.push_back({ReferenciaBicho(e.GetCadena("BICHO")), e.GetEntero("TIENEQUEHUIR") == 1});
  const bool huyen = zonaHuida >= 0 && std::ranges::any_of(vips, &Vip::tieneQueHuir);
  if (activo && vips.empty())
    Informa(Gravedad::Aviso, "FINMISION: without BICHOSVIP the mission can't be won");
  else if (activo && zona.empty() && std::ranges::any_of(vips, &Vip::tieneQueHuir))
    Informa(Gravedad::Aviso, "FINMISION: nobody has to get anywhere (TIENEQUEHUIR) without a ZONA_HUIDA");
  else if (activo && !huyen && !vehiculo && objetivos.empty() && flagConseguido < 0)
    Informa(Gravedad::Aviso,
            "FINMISION: it is won at once: it needs a ZONA_HUIDA and somebody who has to get there "
            "(TIENEQUEHUIR 1), OBJETIVOS, or a FLAG_CONSEGUIDO");
}

void FinMision::Inicia() {
  const auto busca = [this](ReferenciaBicho& r) {
    if (!r.Resuelve() && std::exchange(activo, false))
      Informa(Gravedad::Aviso, "FINMISION: there is no %s, so the mission can't end%s", r.Token().c_str(),
              LineasDe(r.Token()).c_str());
  };
  if (vehiculo) busca(*vehiculo);
  for (Vip& vip : vips) busca(vip.quien);
  for (Objetivo& objetivo : objetivos) busca(objetivo.cual);
}

void FinMision::Resuelve() {
  if (vehiculo) vehiculo->Resuelve();
  for (Vip& vip : vips) vip.quien.Resuelve();
  for (Objetivo& objetivo : objetivos) objetivo.cual.Resuelve();
}

// By name: he may die before the first tick has looked for him.
void FinMision::BichoFueraDeJuego(const Bicho& bicho) {
  for (Objetivo& objetivo : objetivos)
    if (IgualSinCaja(objetivo.cual.Token(), bicho.token)) objetivo.fuera = true;
}

void FinMision::Actualiza() {
  if (activo) {
    const Veredicto veredicto = Juzga();
    Retira(veredicto);
    reglas.demo.Cuenta();
    if (reglas.demo.HaTerminado())
      PideFin(Desenlace::Cumplida);
    else if (!reglas.demo.Corre())
      Decide(veredicto);
    // Nobody has to be told to bring the others, or to get on board, while he does so one by one, nor while
    // he watches what he has brought down.
    if ((pendiente == Desenlace::FaltanPorHuir || pendiente == Desenlace::FaltaSubir) &&
        (veredicto.vieneAlguno || mundo->Armas().destrucciones->scripts.EnMarcha()))
      ticksPendientes = Fila(*pendiente).retardo;
  }
  if (pendiente && --ticksPendientes <= 0) Muestra(*std::exchange(pendiente, {}));
}

FinMision::Veredicto FinMision::Juzga() {
  Veredicto v;
  for (const Vip& vip : vips) {
    if (EstaMuerto(vip.quien.Get()))
      v.vipMuerto = !ClemenciaActual().reviven;
    else if (!(vip.quien.Get()->estado & Bicho::kDesvalido))
      v.vipsCaidos = false;
  }
  JuzgaHuida(v);
  const auto aborto =
      std::ranges::find_if(abortos, [this](const Aborto& a) { return reglas.flags.Valor(a.flag); });
  v.abortado = aborto != abortos.end();
  if (v.abortado) textoAborto = aborto->texto;
  v.exito = (flagConseguido < 0 || reglas.flags.Valor(flagConseguido)) && (v.vipMuerto || !CaeUnVip());
  // Only creatures are reported as out of play; a vehicle or a gun is just destroyed.
  for (Objetivo& objetivo : objetivos)
    if (const Bicho* bicho = objetivo.cual.Get()) objetivo.fuera |= (bicho->estado & Bicho::kMuerto) != 0;
  v.objetivosCumplidos = std::ranges::all_of(objetivos, &Objetivo::fuera);
  misionPerdida = v.vipMuerto || v.abortado;
  return v;
}

void FinMision::JuzgaHuida(Veredicto& v) const {
  const auto enZona = [this](const Bicho* b) { return reglas.zonas.BichoEnZona(b, zonaHuida); };
  const auto aSalvo = [&](const Bicho* b) { return zonaHuida < 0 || enZona(b); };
  const Bicho* transporte = vehiculo ? vehiculo->Get() : nullptr;
  v.vehiculoDestruido = vehiculo && EstaMuerto(transporte);
  const bool haySalida = !vehiculo || (!v.vehiculoDestruido && aSalvo(transporte));
  v.todosHuidos = haySalida;
  for (const Vip& vip : vips) {
    if (!vip.tieneQueHuir) continue;
    const Bicho* b = vip.quien.Get();
    const bool huido = haySalida && b && (vehiculo ? b->GetTransporte() == transporte : aSalvo(b));
    v.vieneAlguno |= !huido && b && EnCamino(*b);
    v.algunoHuido |= huido;
    v.todosHuidos &= huido;
    v.todosEnZona &= enZona(b);
  }
}

// An easier level revives, the arrested run, a rule takes its flag back. What no longer holds isn't told any
// more, and may be told anew; but a mission that was given up, however briefly, says so.
void FinMision::Retira(const Veredicto& v) {
  const auto retira = [this](Desenlace motivo) {
    pedidos[static_cast<size_t>(motivo)] = false;
    if (pendiente == motivo) pendiente.reset();
  };
  if (!v.vipsCaidos) retira(Desenlace::VipsCaidos);
  if (!v.abortado && pendiente != Desenlace::Abortada) retira(Desenlace::Abortada);
  if (pendiente == (v.todosEnZona ? Desenlace::FaltanPorHuir : Desenlace::FaltaSubir)) retira(*pendiente);
  if (v.vipMuerto) return;
  retira(Desenlace::VipMuerto);
  vipMuerteAvisada = false;
}

void FinMision::Decide(const Veredicto& v) {
  if (!v.todosHuidos) avisoObjetivosArmado = true;
  if (v.abortado) return PideFin(Desenlace::Abortada);
  if (vips.empty()) return;
  if (v.vipsCaidos) return PideFin(Desenlace::VipsCaidos);
  if (v.vipMuerto) {
    vipMuerteAvisada = true;
    return PideFin(Desenlace::VipMuerto);
  }
  if (v.vehiculoDestruido && !vipMuerteAvisada) return PideFin(Desenlace::VehiculoDestruido);
  if (!v.objetivosCumplidos) {
    if (v.todosHuidos && std::exchange(avisoObjetivosArmado, false)) PideFin(Desenlace::FaltanObjetivos);
  } else if (v.todosHuidos) {
    if (v.exito) Gana();
  } else if (v.todosEnZona && vehiculo) {
    PideFin(Desenlace::FaltaSubir);
  } else if (v.algunoHuido && v.exito) {
    PideFin(Desenlace::FaltanPorHuir);
  }
}

void FinMision::Gana() {
  if (!reglas.demo.Hay()) return PideFin(Desenlace::Cumplida);
  pendiente.reset();  // no reminder comes between the win and its page
  if (const EventoMision evento = reglas.demo.Arranca(); evento != EventoMision::Ninguno)
    reglas.LanzaEvento(evento);
}

void FinMision::AnotaSiGana() const {
  if (reglas.demo.Corre() && gestorAplicacion) gestorAplicacion->AnotaVictoria();
}

void FinMision::PideFin(Desenlace motivo) {
  constexpr int32_t kTicksParaLeer = 25;
  const FilaFin& fila = Fila(motivo);
  if (std::exchange(pedidos[static_cast<size_t>(motivo)], true) && fila.unaVez) return;
  if (pendiente) {
    if (fila.prioridad <= Fila(*pendiente).prioridad) return;
    const Desenlace anterior = *std::exchange(pendiente, {});
    // When it is lost nobody has to be told what is still to do, but who has died.
    const bool sobra = misionPerdida && Fila(anterior).prioridad < Fila(Desenlace::VipMuerto).prioridad;
    if (!sobra && ticksPendientes > kTicksParaLeer && fila.retardo > kTicksParaLeer) Muestra(anterior);
  }
  if (fila.retardo <= 0) return Muestra(motivo);
  pendiente = motivo;
  ticksPendientes = fila.retardo;
}

// Nobody wins while one who has to survive is falling: he will be dead when he lies.
bool FinMision::CaeUnVip() const {
  return !ClemenciaActual().reviven && std::ranges::any_of(vips, [](const Vip& vip) {
    const Bicho* const b = vip.quien.Get();
    return b && (b->estado & Bicho::kFueraDeJuego);
  });
}

bool FinMision::NoValeGuardar() const {
  const auto acaba = [](const std::optional<Desenlace>& motivo) {
    return motivo && Fila(*motivo).pagina != PaginaResultado::Contratiempo;
  };
  return misionPerdida || CaeUnVip() || (activo && vehiculo && EstaMuerto(vehiculo->Get())) ||
         reglas.demo.Corre() || acaba(pendiente) || acaba(mostrado);
}

void FinMision::Muestra(Desenlace motivo) {
  mostrado = motivo;
  if (!gestorAplicacion) return;
  const FilaFin& fila = Fila(motivo);
  gestorAplicacion->PideResultado(
      {fila.pagina, (fila.texto == IdTexto::Ninguno ? partida->GetTextos().GetTexto(textoAborto)
                                                    : tablaCadenas->GetTexto(fila.texto)) +
                        Quienes(motivo)});
}

std::string FinMision::Quienes(Desenlace motivo) const {
  const bool porMuertes =
      motivo == Desenlace::VipMuerto || motivo == Desenlace::VipsCaidos || motivo == Desenlace::Abortada;
  std::string texto;
  for (const Vip& vip : vips) {
    const Bicho* const b = vip.quien.Get();
    if (!b) continue;
    const bool fuera =
        vehiculo ? b->GetTransporte() == vehiculo->Get() : reglas.zonas.BichoEnZona(b, zonaHuida);
    if (motivo == Desenlace::FaltanPorHuir && vip.tieneQueHuir && !fuera)
      texto += " " + Nombre(*b) + " " + tablaCadenas->GetTextoO("MUEF", "is still missing.");
    if (porMuertes && EstaMuerto(b))
      texto += " " + Nombre(*b) + " " + tablaCadenas->GetTextoO(TextoMuerte(*b), "has been killed.");
    else if (motivo == Desenlace::VipsCaidos && b->marcas & kMarcaDetenido)
      texto += " " + Nombre(*b) + " " + tablaCadenas->GetTextoO("MUEA", "has been arrested.");
  }
  return texto;
}

void FinMision::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(activo, misionPerdida, vipMuerteAvisada, avisoObjetivosArmado, textoAborto);
  SerializaFilas(flujo, objetivos, [&](Objetivo& o) { flujo.Campo(o.fuera); });
  for (bool& pedido : pedidos) flujo.Campo(pedido);
  flujo.Campos(pendiente, mostrado, ticksPendientes);
  if (pendiente && (static_cast<size_t>(*pendiente) >= kNumDesenlaces || ticksPendientes < 1))
    flujo.Falla("an end that there isn't");
}
