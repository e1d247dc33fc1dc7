// The compact saved game (GRABACARGASENCILLO). It holds only who is where, and so outlasts changes of the
// program and of the mission: loading starts the mission anew and puts everybody back.
#include <unordered_set>

#include "Base/utils/CompresorDeflate.h"
#include "Base/utils/DescompresorInflate.h"
#include "Base/utils/FicheroMemoria.h"
#include "Base/utils/SistemaFicheros.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Perfiles/Perfil.h"

namespace {

constexpr std::string_view kEtiqueta = "SENC";

struct FichaBicho {
  Nombre32 token;
  PosicionMundo lugar;
  Angulo angulo = 0;
  int32_t vida = 0;

  void Serializa(FlujoMemoria& flujo) {
    flujo.Nombre(token);
    ::Serializa(flujo, lugar);
    flujo.Campos(angulo, vida);
  }
};

void GuardaBichos(FlujoMemoria& flujo) {
  const std::vector<Bicho*> todos = mundo->Bichos().Todos();
  flujo.Cuenta(todos.size());
  for (const Bicho* b : todos) FichaBicho{b->token, b->GetLugar(), b->GetAngulo(), b->vida}.Serializa(flujo);
}

// Whoever was gone by then goes again; whoever came about in play is lost.
void ReponBichos(FlujoMemoria& flujo) {
  std::unordered_set<const Bicho*> repuestos;
  for (uint32_t n = flujo.Cuenta(0, sizeof(uint32_t)); n > 0; --n) {
    FichaBicho ficha;
    ficha.Serializa(flujo);
    if (flujo.Fallo()) return;
    Bicho* const b = mundo->BuscaBichoGuardado(ficha.token);
    if (!b) continue;
    repuestos.insert(b);
    b->vida = ficha.vida;
    if (ficha.lugar.sector && (ficha.lugar != b->GetLugar() || ficha.angulo != b->GetAngulo()))
      b->MueveA(ficha.lugar, ficha.angulo, false);
  }
  for (Bicho* b : mundo->Bichos().Todos())
    if (!repuestos.contains(b)) mundo->EliminaBicho(*b);
}

// At the end: a machine without a window leaves it out.
void SerializaFoto(FlujoMemoria& flujo, VentanasPartida* ventanas) {
  bool hay = ventanas != nullptr;
  flujo.Campo(hay);
  if (!hay || !ventanas) return;
  GestorVisores::Foto foto = ventanas->Visores().HazFoto();
  foto.Serializa(flujo);
  if (!flujo.Guarda() && !flujo.Fallo()) ventanas->Visores().RestauraFoto(foto);
}

void SerializaCabecera(FlujoMemoria& flujo, NombreMision& mision) {
  flujo.Etiqueta(kEtiqueta);
  flujo.Cadena(mision.carpeta);
  flujo.Cadena(mision.nombre);
}

std::optional<FlujoLectura> Descomprime(std::string_view nombre) {
  const auto fichero = sistemaFicheros->Abre(nombre);
  DescompresorInflate descompresor;
  if (!fichero || !descompresor.Abre(*fichero)) return std::nullopt;
  std::vector<uint8_t> datos;
  for (uint8_t trozo[4096]; const size_t n = descompresor.Lee(trozo, sizeof trozo);)
    datos.insert(datos.end(), trozo, trozo + n);
  return FlujoLectura(std::move(datos));
}

}  // namespace

std::string Partida::ContenidoSencillo(std::string_view fichero) {
  FlujoEscritura flujo;
  SerializaCabecera(flujo, mision);
  GuardaBichos(flujo);
  SerializaFoto(flujo, ventanas.get());

  FicheroMemoria comprimido;
  CompresorDeflate compresor;
  compresor.Abre(comprimido);
  compresor.Escribe(flujo.Datos().data(), flujo.Datos().size());
  const bool entero = compresor.Cierra();
  if (flujo.Fallo() || !entero) {
    Falla(fichero, flujo.Fallo() ? flujo.Motivo() : "the game can't be compressed");
    return {};
  }
  const auto bytes = comprimido.Datos();
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

bool Partida::CargaSencillo(std::string_view fichero) {
  auto flujo = Descomprime(fichero);
  if (!flujo) return Falla(fichero, "missing, damaged, or saved without GRABACARGASENCILLO");
  NombreMision mision;
  SerializaCabecera(*flujo, mision);
  if (flujo->Fallo()) return Falla(fichero, flujo->Motivo());
  const bool cargada = Sustituye([&](Partida& nueva) {
    if (!nueva.ArrancaMision(mision)) return false;
    ReponBichos(*flujo);
    SerializaFoto(*flujo, nueva.ventanas.get());
    return !flujo->Fallo() || Falla(fichero, flujo->Motivo());
  });
  if (cargada && perfil) perfil->mision = mision;
  return cargada;
}
