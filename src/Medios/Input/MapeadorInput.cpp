#include "Medios/Input/MapeadorInput.h"

#include <algorithm>
#include <cctype>
#include <sstream>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/Input/CodigosInput.h"
#include "Medios/Input/TraductorMando.h"

namespace {

constexpr int kMaxCodigos = 3;

template <class T, class V>
bool Contiene(const std::vector<T>& v, const V& x) {
  return std::find(v.begin(), v.end(), x) != v.end();
}

std::unique_ptr<MapeadorInput> CargaMapa(std::string_view nombre) {
  const auto arbol = gestorNotacion->CargaFichero(nombre);
  const ElementoNotacion* mapeado = arbol ? arbol->Raiz().GetHijo("MAPEADO_JVKEYS") : nullptr;
  return mapeado ? std::make_unique<MapeadorInput>(*mapeado) : nullptr;
}

}  // namespace

std::unique_ptr<MapeadorInput> MapeadorInput::Carga() {
  if (auto mapeador = CargaMapa(kMapaUsuario)) return mapeador;
  if (sistemaFicheros->Existe(kMapaUsuario)) {
    const std::string apartado = sistemaFicheros->ApartaFichero(kMapaUsuario);
    Informa(Gravedad::Aviso, "%s: no key map; it is now %s, and the game's own keys count",
            kMapaUsuario.data(), apartado.c_str());
  }
  auto mapeador = CargaMapa(kMapaJuego);
  if (!mapeador) Informa(Gravedad::Error, "%s: missing, or without MAPEADO_JVKEYS", kMapaJuego.data());
  return mapeador;
}

MapeadorInput::MapeadorInput(const ElementoNotacion& mapeado) : ordenesDeCodigo(CodigosInput().size()) {
  for (int i = 0; i < mapeado.NumHijos(); ++i) Anade(*mapeado.GetHijoPorIndice(i));
  CalculaBloqueos();
}

void MapeadorInput::Anade(const ElementoNotacion& enlace) {
  const ElementoNotacion* nombre = enlace.GetHijoPorIndice(0);
  const ElementoNotacion* teclas = enlace.GetHijoPorIndice(1);
  const auto orden = nombre ? BuscaOrden(nombre->ComoTexto()) : std::nullopt;
  const int cuantas = teclas ? teclas->NumHijos() : 0;
  Combinacion combinacion;
  for (int i = 0; i < cuantas; ++i)
    if (const auto codigo = BuscaCodigo(teclas->GetHijoPorIndice(i)->ComoTexto()))
      combinacion.codigos.push_back(*codigo);

  if (!orden || cuantas == 0 || cuantas > kMaxCodigos ||
      static_cast<int>(combinacion.codigos.size()) != cuantas) {
    const std::string_view cual = nombre ? nombre->ComoTexto() : "?";
    Informa(Gravedad::Aviso, "Key map: %.*s: no such command, or no such keys", static_cast<int>(cual.size()),
            cual.data());
    return;
  }
  for (const int codigo : combinacion.codigos)
    if (auto& ordenes = ordenesDeCodigo[codigo]; !Contiene(ordenes, *orden)) ordenes.push_back(*orden);
  combinaciones[static_cast<size_t>(*orden)].push_back(std::move(combinacion));
}

void MapeadorInput::CalculaBloqueos() {
  const auto contieneTodos = [](const Combinacion& q, const Combinacion& p) {
    return std::all_of(p.codigos.begin(), p.codigos.end(), [&](int c) { return Contiene(q.codigos, c); });
  };
  for (auto& deOrden : combinaciones)
    for (Combinacion& p : deOrden)
      for (const auto& deOtra : combinaciones)
        for (const Combinacion& q : deOtra) {
          if (q.codigos.size() <= p.codigos.size() || !contieneTodos(q, p)) continue;
          for (const int codigo : q.codigos)
            if (CodigosInput()[codigo].uso != UsoCodigo::Pulsa && !Contiene(p.codigos, codigo) &&
                !Contiene(p.bloqueos, codigo))
              p.bloqueos.push_back(codigo);
        }
}

std::span<const OrdenJuego> MapeadorInput::Traduce(const EventoInput& evento) {
  dadas.clear();
  const auto gatillo = CodigoDe(evento);
  if (SoloMando() || !gatillo || CodigosInput()[*gatillo].uso == UsoCodigo::Mantiene) return {};

  // A modifier pressed together with the key is not in last frame's state yet.
  EstadoBotones ahora = estado;
  if (!EsDeMando(evento.tipo)) {
    ahora.PonTecla(tecla::kShift, evento.modificadores & kConShift);
    ahora.PonTecla(tecla::kControl, evento.modificadores & kConControl);
    ahora.PonTecla(tecla::kAlt, evento.modificadores & kConAlt);
  }
  const auto vale = [&](const Combinacion& c) {
    return c.codigos.back() == *gatillo && !Bloqueada(c, ahora) &&
           std::all_of(c.codigos.begin(), c.codigos.end() - 1, [&](int codigo) {
             return CodigosInput()[codigo].uso == UsoCodigo::Pulsa || Pulsado(codigo, ahora);
           });
  };
  for (const OrdenJuego orden : ordenesDeCodigo[*gatillo]) {
    const auto& suyas = combinaciones[static_cast<size_t>(orden)];
    if (std::any_of(suyas.begin(), suyas.end(), vale)) dadas.push_back(orden);
  }
  return dadas;
}

bool MapeadorInput::OrdenActiva(OrdenJuego orden) const {
  const auto& suyas = combinaciones[static_cast<size_t>(orden)];
  return std::any_of(suyas.begin(), suyas.end(), [&](const Combinacion& c) {
    return !Bloqueada(c, estado) && std::all_of(c.codigos.begin(), c.codigos.end(),
                                                [&](int codigo) { return Pulsado(codigo, estado); });
  });
}

std::string MapeadorInput::TextoTeclas(OrdenJuego orden, bool entreComillas) const {
  const auto& suyas = combinaciones[static_cast<size_t>(orden)];
  if (suyas.empty()) return {};
  std::string texto;
  for (const int codigo : suyas.front().codigos)
    texto.append(texto.empty() ? "" : " ").append(CodigosInput()[codigo].nombre);
  return entreComillas ? "'" + texto + "'" : texto;
}

std::string MapeadorInput::TextoLegible(OrdenJuego orden) const {
  // By a pad alone: its buttons as most pads name them. Keys do nothing there.
  using enum OrdenJuego;
  constexpr std::array kConX{BOTON_AGACHARSE, BOTON_LEVANTARSE_NORMAL, BOTON_AGACHARSEM, BOTON_LEVANTARSEM};
  if (SoloMando()) return std::ranges::count(kConX, orden) > 0 ? "X" : "";
  std::string texto;
  std::istringstream teclas(TextoTeclas(orden));
  for (std::string tecla; teclas >> tecla;) {
    if (tecla == "CONTROL") tecla = "CTRL";
    if (tecla.starts_with("PAGE")) tecla.insert(4, " ");
    std::transform(tecla.begin() + 1, tecla.end(), tecla.begin() + 1,
                   [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    texto += (texto.empty() ? "" : "+") + tecla;
  }
  return texto;
}

std::string MapeadorInput::ConTeclas(std::string texto) const {
  for (size_t a = 0, b; (a = texto.find('{', a)) != texto.npos && (b = texto.find('}', a)) != texto.npos; ++a)
    if (const auto orden = BuscaOrden(texto.substr(a + 1, b - a - 1))) {
      const std::string teclas = TextoLegible(*orden);
      if (teclas.empty() && a > 1 && texto.compare(a - 2, 2, " (") == 0 &&
          texto.compare(b + 1, 1, ")") == 0) {
        a -= 2, ++b;
      } else if (teclas.empty()) {
        a = texto.rfind('.', a) + 1;  // 0 without one
        b = std::min(texto.find('.', b), texto.size() - 1);
      }
      texto.replace(a, b - a + 1, teclas);
    }
  return texto;
}

bool MapeadorInput::VaAntes(OrdenJuego orden, OrdenJuego otra) const {
  const auto &suyas = combinaciones[static_cast<size_t>(orden)],
             &ajenas = combinaciones[static_cast<size_t>(otra)];
  if (suyas.empty() || ajenas.empty() || suyas.front().codigos != ajenas.front().codigos) return false;
  const auto& ordenes = ordenesDeCodigo[suyas.front().codigos.back()];
  return std::ranges::find(ordenes, orden) < std::ranges::find(ordenes, otra);
}

bool MapeadorInput::Pulsado(int codigo, const EstadoBotones& estado) {
  const CodigoInput& c = CodigosInput()[codigo];
  if (c.uso == UsoCodigo::Pulsa) return false;
  switch (c.fuente) {
    case FuenteInput::Teclado: return estado.Tecla(c.codigo);
    case FuenteInput::Raton: return estado.Boton(c.codigo);
    case FuenteInput::Mando: return traductorMando && traductorMando->CodigoPulsado(c.codigo);
  }
  return false;
}

bool MapeadorInput::Bloqueada(const Combinacion& combinacion, const EstadoBotones& estado) {
  return std::any_of(combinacion.bloqueos.begin(), combinacion.bloqueos.end(),
                     [&](int codigo) { return Pulsado(codigo, estado); });
}
