#include "Gente/Aliados/Parapeto.h"

#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Escena/AnimSimple.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr int32_t kCapacidad = 3;
constexpr Angulo kSemiancho = mates::DeGrados(85);
constexpr float kDistancia = 30;

}  // namespace

bool EsBala(TipoImpacto tipo) {
  using enum TipoImpacto;
  return tipo == Pistola || tipo == RifleMira || tipo == Rifle || tipo == Ametralladora;
}

Bicho* AtacanteDe(const Golpe& golpe) { return golpe.atacante ? golpe.atacante : golpe.duenoDoble; }

Parapeto::Parapeto() = default;
Parapeto::~Parapeto() = default;

void Parapeto::Levanta(const Bicho& dueno) {
  if (roto) return;
  clase = Clase::Sector;
  angulo = dueno.GetAngulo();
  escenario = dueno.GetEscenario();
  const Punto2 delante = geometria::PuntoADistancia(EnPlanta(dueno.GetPosicion()), kDistancia, angulo);
  posicion = {delante.x, delante.y, dueno.GetPosicion().z};
  CreaObjeto();
}

void Parapeto::CreaObjeto() {
  objeto = std::make_unique<AnimSimple>();
  objeto->Crea({.fichero = "parapeto.abi",
                .secuencia = "BASE",
                .escenario = escenario,
                .posicion = posicion,
                .angulo = angulo,
                .radio = 10,
                .altura = 10});
}

void Parapeto::PonEnVentana() {
  Quita();
  if (!roto) clase = Clase::Ventana;
}

void Parapeto::Quita() {
  clase = Clase::Ninguno;
  impactosZona = 0;
  objeto.reset();
}

bool Parapeto::Cubre(const Bicho& dueno, const Bicho& atacante) const {
  if (clase == Clase::Sector)
    return geometria::Separacion(geometria::Rumbo(EnPlanta(atacante.GetPosicion() - dueno.GetPosicion())),
                                 angulo) <= kSemiancho;
  const Transfer* ventana = GetTransferDeBicho(dueno.estadoLogico.Objeto());
  return clase == Clase::Ventana && ventana && ventana->escenario == atacante.GetEscenario();
}

bool Parapeto::Detiene(const Golpe& golpe, const Bicho& dueno) {
  if (!EsBala(golpe.impacto.tipo) || !AtacanteDe(golpe) || !Cubre(dueno, *AtacanteDe(golpe))) return false;
  int32_t& impactos = clase == Clase::Sector ? impactosSector : impactosZona;
  if (impactos < kCapacidad) return ++impactos, true;
  roto = true;
  Quita();
  return false;
}

void Parapeto::Actualiza() {
  if (objeto) objeto->Actualiza();
}

void Parapeto::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, clase, Clase::Ventana, "a kind of cover");
  flujo.Campos(roto, impactosSector, impactosZona, escenario, posicion, angulo);
  if (!flujo.Guarda() && !flujo.Fallo() && clase == Clase::Sector) CreaObjeto();
}
