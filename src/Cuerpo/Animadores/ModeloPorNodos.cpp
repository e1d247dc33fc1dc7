#include "Cuerpo/Animadores/ModeloPorNodos.h"

#include <algorithm>
#include <initializer_list>
#include <string>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Animadores/RepresentacionAnimacion.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Medios/EngineGrafico/GEModelo3d.h"

namespace {

using Papel = ArticulacionVehiculo::Papel;
constexpr size_t kDerecha = ArticulacionVehiculo::kRuedasPorLado;

Cuaternion EnX(double radianes) { return Cuaternion::DeEje({1, 0, 0}, radianes); }
Cuaternion EnY(double radianes) { return Cuaternion::DeEje({0, 1, 0}, radianes); }
Cuaternion EnZ(double radianes) { return Cuaternion::DeEje({0, 0, 1}, radianes); }
float Radianes(Angulo a) { return static_cast<float>(mates::ARadianes(a)); }

// Tells a joint what the nodes of a model are for. Those that the model lacks are never posed.
struct Reparto {
  void Pon(std::string_view nombre, Papel papel, size_t indice = 0) {
    const int parte = representacion.IndiceNodo(nombre);
    if (parte < 0) return;
    auto& nodos = articulacion.nodos;
    nodos.resize(std::max(nodos.size(), static_cast<size_t>(parte) + 1));
    nodos[static_cast<size_t>(parte)] = {papel, static_cast<uint8_t>(indice)};
  }

  void Coche(std::string_view carroceria, const std::array<std::string_view, 4>& ruedas) {
    Pon(carroceria, Papel::CarroceriaCoche);
    for (size_t i = 0; i < ruedas.size(); ++i)
      Pon(ruedas[i], i < 2 ? Papel::RuedaDirectriz : Papel::RuedaCoche, i);
  }

  void Rueda(size_t i, const std::string& derecha, Papel papel) {
    Pon("rueda_izq0" + std::to_string(i + 1), papel, i);
    Pon(derecha + std::to_string(i + 1), papel, kDerecha + i);
  }

  void Cadenas(size_t rodillos, float texturaPorUnidad) {
    articulacion.texturaPorUnidad = texturaPorUnidad;
    Pon("carroceria", Papel::Carroceria);
    for (size_t i = 0; i < rodillos; ++i) Rueda(i, "rueda_drh0", Papel::Rodillo);
    for (const char* nombre : {"tractora_izq01", "tractora_izq02"}) Pon(nombre, Papel::Tractora, 0);
    for (const char* nombre : {"tractora_drh01", "tractora_drh02"}) Pon(nombre, Papel::Tractora, 1);
  }

  void Tanque(ClaseModelo clase) {
    using enum ClaseModelo;
    Cadenas(clase == Tiger ? 4 : 6, clase == T18 ? 0 : clase == Tiger ? 0.023f : 0.043f);
    if (clase == Tiger || clase == T18) {
      Pon("trampilla", Papel::TrampillaDer);
    } else {
      Pon(clase == Anfibio ? "trampilla_izq" : "trampilla_izd", Papel::TrampillaIzq);
      Pon("trampilla_drh", Papel::TrampillaDer);
    }
    if (clase == Anfibio) return;
    Pon("torreta", Papel::Torreta);
    Pon("cannon_tubo", clase == Tanke97 ? Papel::Canon : Papel::Tubo);
    if (clase == Panzer3 || clase == T18) Pon("cannon_base", Papel::Canon);
  }

  void Animal(std::string_view raiz, std::initializer_list<std::string_view> huesos) {
    Pon(raiz, Papel::Lomo);
    for (size_t i = 0; const std::string_view hueso : huesos) Pon(hueso, Papel::Hueso, i++);
  }

  void De(ClaseModelo clase) {
    using enum ClaseModelo;
    switch (clase) {
      case Willis: return Coche("CARROCERIA", {"RuedaFR", "RuedaFL", "RuedaBR", "RuedaBL"});
      case L3000:
        return Coche("LP_MERCEDES_L3000", {"RUEDA_DELANTERA_DCHA", "RUEDA_DELANTERA_IZDA",
                                           "RUEDA_TRASERA_DCHA", "RUEDA_TRASERA_IZDA"});
      case CamionJapo:
        for (size_t i = 0; i < 6; ++i)
          Pon("CAMION JAP R" + std::to_string(i + 1), i % 3 == 0 ? Papel::RuedaDirectriz : Papel::RuedaCoche,
              i);
        return Pon("CAMION JAP", Papel::CarroceriaCoche);
      case Panzer3:
      case Tiger:
      case Tanke97:
      case T18:
      case Anfibio: return Tanque(clase);
      case Sdk:
        for (size_t i = 0; i < 4; ++i)
          Rueda(i, "rueda_dch0", i < 2 ? Papel::RuedaDelantera : Papel::RuedaTrasera);
        Pon("SDK", Papel::Carroceria);
        Pon("torreta", Papel::Torreta);
        Pon("escotilla_torreta", Papel::EscotillaTorreta);
        Pon("escotilla_trasera_izq", Papel::EscotillaTraseraIzq);
        return Pon("escotilla_trasera_dch", Papel::EscotillaTraseraDer);
      case Patrullera: Pon("Torreta", Papel::Torreta); return Pon("Casco", Papel::Carroceria);
      case Barcaza: return Pon("Root", Papel::Carroceria);
      case LanchaMotora:
      case AvionCaza: return Pon("LANCHA", Papel::Carroceria);
      case Zodiak: return Pon("RAIZ", Papel::Carroceria);
      case Tiburon:
        return Animal("Bone tibu",
                      {"Bone Cabeza tibu", "Bone Dorsal tibu", "Bone Antecola tibu", "Bone Cola tibu"});
      case Morsa:
        return Animal("M Centro", {"M Pecho", "M Cuello", "M Cola1", "M Cola2", "M Cola3", "M Cola4"});
      case Cocodrilo:
        return Animal("Bip03 PELVIS", {"Bip03 Spine1", "Bip03 Neck", "Bip03 Tail", "Bip03 Tail1",
                                       "Bip03 Tail2", "Bip03 Tail3"});
      case Foco: return Pon("FOCO", Papel::Foco);
      case Ascensor: Pon("PUERTA_IZ", Papel::PuertaIzq); return Pon("PUERTA_DER", Papel::PuertaDer);
      case Elefante:  // mounts only play their key frames
      case Caballo: return;
    }
  }

  const RepresentacionAnimacion& representacion;
  ArticulacionVehiculo& articulacion;
};

}  // namespace

// --- The joint ---

bool ArticulacionVehiculo::QuiereParte(int parte) const {
  if (parte < 0 || parte >= std::ssize(nodos)) return false;
  const auto [papel, i] = nodos[static_cast<size_t>(parte)];
  const Entradas& e = entradas;
  const auto alguno = [](auto... valores) { return ((valores != 0) || ...); };
  // clang-format off
  switch (papel) {
    case Papel::Ninguno:             return false;
    case Papel::CarroceriaCoche:     return alguno(e.cabeceo, e.alabeo, e.altura, Derrape());
    case Papel::RuedaCoche:          return alguno(e.giros[i], e.alturas[i], Derrape());
    case Papel::RuedaDirectriz:      return alguno(e.giros[i], e.alturas[i], Derrape(), e.direccion);
    case Papel::Carroceria:          return alguno(e.cabeceo, e.alabeo, e.altura);
    case Papel::Torreta:             return alguno(e.torreta);
    case Papel::Canon:               return alguno(e.elevacion);
    case Papel::Tubo:                return alguno(e.retroceso);
    case Papel::TrampillaIzq:
    case Papel::TrampillaDer:        return alguno(e.trampillas);
    case Papel::Tractora:            return alguno(e.cadenas[i]);
    case Papel::Rodillo:             return alguno(e.alturas[i]);
    case Papel::RuedaDelantera:      return alguno(e.giros[i], e.alturas[i], e.direccion);
    case Papel::RuedaTrasera:        return alguno(e.giros[i], e.alturas[i], e.direccionTrasera);
    case Papel::EscotillaTorreta:    return alguno(e.escotillaTorreta);
    case Papel::EscotillaTraseraIzq:
    case Papel::EscotillaTraseraDer: return alguno(e.escotillasTraseras);
    case Papel::Lomo:                return alguno(e.cuerpo);
    case Papel::Hueso:               return alguno(e.curvaturas[i], e.cabeceos[i]);
    case Papel::Foco:                return alguno(e.foco);
    case Papel::PuertaIzq:
    case Papel::PuertaDer:           return alguno(e.puertas);
  }
  // clang-format on
  return false;
}

void ArticulacionVehiculo::Dobla(Nodo nodo, PoseParte& pose) const {
  constexpr double kRadianesPorUnidad = 0.08027565;  // of a sprocket, as its track runs
  using mates::kPi;
  const Entradas& e = entradas;
  const size_t i = nodo.indice;
  Cuaternion& q = pose.rotacionLocal;
  Vector3& t = pose.traslacion;
  const auto rueda = [&](float direccion) { q = EnY(-e.giros[i]) * EnZ(-direccion), t.z = e.alturas[i]; };
  // clang-format off
  switch (nodo.papel) {
    case Papel::Ninguno:             break;
    case Papel::CarroceriaCoche:
    case Papel::Carroceria:
      q = EnY(e.cabeceo - oculto.cabeceo) * EnX(e.alabeo - oculto.alabeo), t.z = e.altura - oculto.altura;
      break;
    case Papel::RuedaCoche:          rueda(0); break;
    case Papel::RuedaDirectriz:
    case Papel::RuedaDelantera:      rueda(e.direccion); break;
    case Papel::RuedaTrasera:        rueda(e.direccionTrasera); break;
    case Papel::Rodillo:             q = {}, t.z = e.alturas[i]; break;
    case Papel::Tractora:            q = EnY(-kRadianesPorUnidad * e.cadenas[i]); break;
    case Papel::Torreta:             q = EnZ(-e.torreta); break;
    case Papel::Canon:               q = EnY(e.elevacion); break;
    case Papel::Tubo:                t.x = e.retroceso; break;
    case Papel::TrampillaIzq:        q = EnX(-kPi * e.trampillas); break;
    case Papel::TrampillaDer:        q = EnX(kPi * e.trampillas); break;
    case Papel::EscotillaTorreta:    q = EnY(-kPi * e.escotillaTorreta); break;
    case Papel::EscotillaTraseraIzq: q = EnX(kPi * e.escotillasTraseras); break;
    case Papel::EscotillaTraseraDer: q = EnX(-kPi * e.escotillasTraseras); break;
    case Papel::Lomo:                q = q * EnY(e.cuerpo); break;
    case Papel::Hueso:               q = q * (EnZ(e.curvaturas[i]) * EnY(e.cabeceos[i])); break;
    case Papel::Foco:                q = EnY(e.foco); break;
    case Papel::PuertaIzq:           t.y = -e.puertas; break;
    case Papel::PuertaDer:           t.y = e.puertas; break;
  }
  // clang-format on
}

void ArticulacionVehiculo::ColocaParte(int parte, PoseParte& pose, const PoseParte* padre,
                                       const ParteMalla& malla, const ParteMalla* mallaPadre) const {
  const Nodo nodo = nodos[static_cast<size_t>(parte)];
  Dobla(nodo, pose);
  if (nodo.papel == Papel::Rodillo)  // it went up and down with the hull
    pose.traslacion.z -= oculto.altura + oculto.cabeceo * malla.pivote.x - oculto.alabeo * malla.pivote.y;
  if (nodo.papel <= Papel::RuedaDirectriz) {
    if (const float derrape = Derrape(); derrape != 0) {
      const Punto2 brazo = EnPlanta(malla.pivote) - entradas.pivote;
      const Punto2 corrido = Girado(brazo, mates::DeRadianes(-derrape)) - brazo;
      pose.traslacion = {corrido.x, corrido.y, pose.traslacion.z};
      pose.rotacionLocal = pose.rotacionLocal * EnZ(derrape);
    }
    if (padre) pose.rotacionLocal = pose.rotacionLocal * padre->rotacion.Conjugado();
  }
  ModificadorPose::ColocaParte(parte, pose, padre, malla, mallaPadre);
}

std::optional<Punto2> ArticulacionVehiculo::GetDesplazamiento(int material) const {
  for (size_t i = 0; i < 2; ++i)
    if (material == materialesCadena[i] && entradas.cadenas[i] != 0 && texturaPorUnidad != 0)
      return Punto2{0, entradas.cadenas[i] * texturaPorUnidad * 4096};
  return std::nullopt;
}

// --- Its inputs ---

void ModeloPorNodos::Inicializa(const RepresentacionAnimacion& representacion) {
  articulacion = {};
  Reparto{representacion, articulacion}.De(clase);
  for (size_t i = 0; i < articulacion.nodos.size(); ++i)
    if (const Papel papel = articulacion.nodos[i].papel;
        papel == Papel::Carroceria || papel == Papel::CarroceriaCoche)
      pivoteCarroceria = representacion.datos3D->modelo.malla.partes[i].pivote;
  articulacion.materialesCadena = {representacion.materialCadenaIzq, representacion.materialCadenaDer};
}

// Without one, the picture of something that stands still can be kept.
const ModificadorPose* ModeloPorNodos::GetArticulacion() const {
  return articulacion.nodos.empty() || e == ArticulacionVehiculo::Entradas() ? nullptr : &articulacion;
}

void ModeloPorNodos::SetInclinacionCarroceria(Angulo cabeceo, Angulo alabeo) {
  e.cabeceo = Radianes(cabeceo);
  e.alabeo = Radianes(alabeo);
}

void ModeloPorNodos::SetAnguloDerrape(Angulo a) { e.derrape = Radianes(a); }
void ModeloPorNodos::SetDireccion(Angulo a) { e.direccion = Radianes(a); }
void ModeloPorNodos::SetDireccionTrasera(Angulo a) { e.direccionTrasera = Radianes(a); }
void ModeloPorNodos::SetGiroRuedas(Angulo a) { e.giros.fill(Radianes(a)); }
void ModeloPorNodos::SetAlturaRuedaDer(size_t i, float altura) { SetAlturaRueda(kDerecha + i, altura); }

void ModeloPorNodos::SetAlturaRueda(size_t i, float altura) {
  if (i < e.alturas.size()) e.alturas[i] = altura;
}

void ModeloPorNodos::SetCurvaturas(std::span<const float> radianes) {
  std::copy_n(radianes.begin(), std::min(radianes.size(), e.curvaturas.size()), e.curvaturas.begin());
}

void ModeloPorNodos::SetCabeceos(std::span<const float> radianes) {
  std::copy_n(radianes.begin(), std::min(radianes.size(), e.cabeceos.size()), e.cabeceos.begin());
}

void ModeloPorNodos::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(e.cabeceo, e.alabeo, e.altura, e.direccion, e.direccionTrasera, e.derrapa, e.pivote,
               e.derrape);
  flujo.Campos(e.torreta, e.elevacion, e.retroceso, e.trampillas, e.escotillaTorreta, e.escotillasTraseras);
  flujo.Campos(e.cuerpo, e.foco, e.puertas);
  for (const auto lista :
       {std::span<float>(e.giros), std::span<float>(e.alturas), std::span<float>(e.cadenas),
        std::span<float>(e.curvaturas), std::span<float>(e.cabeceos)})
    for (float& valor : lista) flujo.Campo(valor);
}
