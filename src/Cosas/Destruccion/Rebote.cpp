#include "Cosas/Destruccion/Rebote.h"

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Escena/EfectoEscena.h"
#include "Cuerpo/Escena/PegableYDesaparecible.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

void MotorRebote::AsignaYArranca(Bicho& bicho, const Vector3& velocidadInicial) {
  AsignaBicho(bicho);
  velocidad = velocidadInicial;
  estado = EstadoMotor::EnMarcha;
}

// Answers where the step ends instead.
Vector3 MotorRebote::RebotaEnPared(const BordeSector& pared, const Vector3& choque, const Vector3& fin) {
  const Punto2 pie = geometria::MasCercanoDeRecta(*pared.inicio, *pared.fin, EnPlanta(fin)).punto;
  const Punto2 reflejo = pie * 2 - EnPlanta(fin);
  const Punto2 nueva = mates::Unitario(reflejo - EnPlanta(choque)) * (0.7f * Longitud(EnPlanta(velocidad)));
  velocidad = {nueva.x, nueva.y, velocidad.z};
  return {reflejo.x, reflejo.y, fin.z};
}

void MotorRebote::Actualiza() {
  constexpr float kGravedad = 3, kReposo = 1.2f;
  constexpr int kMaxRebotes = 16;  // in a tick: more, and it is wedged in
  if (estado != EstadoMotor::EnMarcha) return;
  velocidad.z -= kGravedad;
  PosicionMundo desde = dueno->GetLugar();
  Vector3 fin = desde.punto + velocidad;
  for (int rebotes = 0; desde.sector && rebotes < kMaxRebotes; ++rebotes) {
    const PasoRecto paso = Escenario::TrayectoLibreSobreSuelo(desde.punto, fin, desde.sector);
    if (paso) {
      dueno->PonPosicion({fin, paso.sector ? paso.sector : desde.sector}, dueno->GetAngulo());
      return Motor::Actualiza();
    }
    if (!paso.sector || (paso.borde && !paso.borde->vecino)) break;
    if (paso.borde) {
      fin = RebotaEnPared(*paso.borde, paso.parada, fin);
      desde = {fin, paso.sector->escenario->GetSectorDestino3D(EnPlanta(paso.parada), fin, paso.sector)};
      continue;
    }
    fin.z += 1.3f * (paso.parada.z - fin.z);
    velocidad = {velocidad.x * 0.8f, velocidad.y * 0.8f, velocidad.z * -0.65f};
    if (LongitudCuadrada(EnPlanta(velocidad)) > kReposo * kReposo) continue;
    estado = EstadoMotor::Hecho;
    return;
  }
  estado = EstadoMotor::Fallo;
}

void MotorRebote::Serializa(FlujoMemoria& flujo) {
  Motor::Serializa(flujo);
  flujo.Campo(velocidad);
}

void ComporRebote::IniciaConModelo(std::string_view fichero) {
  Activar();
  modelo = fichero;
}

bool ComporRebote::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  if (modelo.empty()) return true;
  objeto.Carga(bicho.GetEscenario(), modelo, {}, ObjetoContorno::Sombra::Separada);
  objeto.PonPlanoProfundidad(10, 10);
  objeto.PonPosicion(bicho.GetPosicion());
  objeto.PonAngulo(bicho.GetAngulo());
  return true;
}

void ComporRebote::Actualizar() {
  if (!objeto.Cargado() || !dueno->motor) return;
  if (ticksEnSuelo) {
    const bool sinTiempo = *ticksEnSuelo >= PegableYDesaparecible::kTicksEnRed;
    if (!sinTiempo) ++*ticksEnSuelo;
    if (PuedeDesaparecer(objeto.Item(), sinTiempo)) mundo->EliminaBicho(*dueno);
  } else if (dueno->motor->GetEstado() == EstadoMotor::EnMarcha && dueno->GetSector()) {
    objeto.PonPosicion(dueno->GetPosicion());
    objeto.PonPosicionSecundaria(dueno->GetSector()->EnSuelo(EnPlanta(dueno->GetPosicion())));
    objeto.PonAngulo(dueno->GetAngulo() + mates::kMediaVuelta);
    objeto.Actualiza();
  } else {
    objeto.PonCapa(kCapaFondo);
    ticksEnSuelo = 0;
  }
}

void ComporRebote::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  flujo.Campo(ticksEnSuelo);
  objeto.Serializa(flujo);
}
