#include "Cuerpo/Habitaculos/PasajerosVehiculo.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Sector.h"
#include "Mundo/Suelo/Volumen.h"

void PasajerosVehiculo::LeerDefinicion(const ElementoNotacion& definicion) {
  *this = {};
  posDiferenciada = definicion.GetBool("POS_PASAJEROS_DIFERENCIADA");
  tumbados = definicion.GetBool("PASAJEROS_TUMBADOS");
  ordenadosPorArriba = definicion.GetBool("PASAJEROS_ORDENADOS_POR_ARRIBA");
}

bool PasajerosVehiculo::AsignarDueno(Bicho& bicho) {
  if (bicho.habitaculo) dueno = &bicho;
  return dueno;
}

bool PasajerosVehiculo::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (const auto* entrada = parametro.Como<const EntradaPasajero>())
    ProcesarPeticion(*entrada, codigo == CodigoMensaje::PASAJERO_RESTAURADO);
  else if (const auto* salida = parametro.Como<const SalidaPasajero>())
    ProcesarPeticionPasajero(*salida);
  else if (const auto* urgente = parametro.Como<const SalidaUrgente>())
    AcabaSalida(urgente->bicho);
  else
    return false;
  return true;
}

void PasajerosVehiculo::PonEnElCentro(Bicho& bicho) {
  bicho.Coloca(dueno->GetEscenario(), {dueno->GetPosicion(), bicho.GetSector()});
  bicho.SetAnguloMarcado(dueno->GetAngulo());
}

void PasajerosVehiculo::Eleva(Bicho& bicho) {
  if (ordenadosPorArriba && dueno->forma)
    bicho.FijaPuntoInicioAnim(bicho.GetPosicion() + Vector3{0, 0, dueno->forma->altura});
}

// Ways in and out are drawn around the carrier's own place.
void PasajerosVehiculo::Anima(Bicho& bicho, IdAnimacion animacion) {
  PonEnElCentro(bicho);
  bicho.PideAnimLibre(animacion);
  Eleva(bicho);
}

void PasajerosVehiculo::ProcesarPeticion(const EntradaPasajero& entrada, bool mismaPostura) {
  PasajeroHabitaculo& pasajero = entrada.pasajero;
  if (!dueno || pasajero.entrando) return;
  const auto animacion = pasajero.plaza->entradas[entrada.estado];
  if (!enMarcha || !entrada.animar || !animacion) return Sienta(pasajero, mismaPostura);
  entrando.push_back({pasajero.bicho, pasajero.plaza->indice, pasajero.bicho->NumFramesAnim(*animacion)});
  pasajero.entrando = true;
  Anima(*pasajero.bicho, *animacion);
}

void PasajerosVehiculo::Sienta(PasajeroHabitaculo& pasajero, bool mismaPostura) {
  constexpr float kAlturaTumbado = 30;
  Bicho& bicho = *pasajero.bicho;
  const PlazaHabitaculo& plaza = *pasajero.plaza;
  dueno->habitaculo->AcomodaPasajero(pasajero);
  if (bicho.usaHabitaculo) bicho.usaHabitaculo->FinEntrada(mismaPostura);
  bicho.SetVisible(plaza.pintable);
  // Whoever comes out of a saved game is in his place, and at his pose.
  if (!mismaPostura) PonEnElCentro(bicho);
  if (!plaza.pintable || mismaPostura) return;
  if (tumbados && bicho.SetZonaSeleccionPoligono(kAlturaTumbado, "(-26 22) (-26 2) (32 2) (32 22)"))
    bicho.zonaSeleccion->PonPosicion(bicho.GetPosicion() + plaza.zonaSelDesplazada, kAlturaTumbado);
  Eleva(bicho);
  bicho.PideAnimLibre(plaza.animDentro);
}

void PasajerosVehiculo::ProcesarPeticionPasajero(const SalidaPasajero& salida) {
  if (!dueno) return;
  Bicho& bicho = salida.bicho;
  std::erase_if(entrando, [&](const Transito& t) { return t.bicho.Get() == &bicho; });
  if (salida.entrando || salida.animacion == kSinAnimacion) return Suelta(bicho, salida.plaza);
  const Transito transito{&bicho, salida.plaza, bicho.NumFramesAnim(salida.animacion), salida.punto,
                          salida.angulo};
  if (!salida.animar) return Baja(transito);
  Anima(bicho, salida.animacion);
  bicho.SetInclinacionModelo(0);
  saliendo.push_back(transito);
}

void PasajerosVehiculo::AcabaSalida(const Bicho& bicho) {
  const auto suya = std::ranges::find(saliendo, &bicho, [](const Transito& t) { return t.bicho.Get(); });
  if (suya == saliendo.end()) return;
  const Transito salida = *suya;
  saliendo.erase(suya);
  Baja(salida);
}

// Where there is no ground at the animation's end he gets out on the spot.
void PasajerosVehiculo::Baja(const Transito& salida) {
  PosicionMundo lugar = LugarAlcanzado(*dueno, salida.punto);
  if (!lugar.sector) lugar = dueno->GetLugar();
  if (lugar.sector) lugar.punto = lugar.sector->EnSuelo(EnPlanta(lugar.punto));
  salida.bicho->PonPosicion(lugar, salida.angulo);
  Suelta(*salida.bicho, salida.plaza);
}

void PasajerosVehiculo::Suelta(Bicho& bicho, int32_t plaza) {
  if (bicho.usaHabitaculo) bicho.usaHabitaculo->FinSalida();
  dueno->habitaculo->LiberaPlaza(bicho, plaza);
  bicho.SetInclinacionesModelo(0, 0);
  bicho.SetInclinacionModelo(0);
  if (ordenadosPorArriba) bicho.LiberaPuntoInicioAnim();
}

std::vector<PasajerosVehiculo::Transito> PasajerosVehiculo::Acabados(std::vector<Transito>& lista) {
  std::vector<Transito> acabados;
  for (Transito& transito : lista) {
    transito.ticks = std::max(transito.ticks, 1) - 1;
    if (transito.ticks == 0 && transito.bicho) acabados.push_back(transito);
  }
  std::erase_if(lista, [](const Transito& t) { return t.ticks == 0; });
  return acabados;
}

void PasajerosVehiculo::ColocarPasajeros() {
  if (!dueno || !dueno->habitaculo) return;
  enMarcha = true;
  for (const Transito& entrada : Acabados(entrando))
    if (PasajeroHabitaculo* pasajero = dueno->habitaculo->BuscaPasajero(*entrada.bicho))
      Sienta(*pasajero, false);
  for (const Transito& salida : Acabados(saliendo)) Baja(salida);
  if (!EstaVacio()) return;

  for (const PasajeroHabitaculo* pasajero : dueno->habitaculo->Pasajeros()) {
    PosicionMundo lugar = dueno->GetLugar();
    Angulo angulo = dueno->GetAngulo();
    if (posDiferenciada) {
      const Punto2 asiento = Girado(EnPlanta(pasajero->plaza->posDentro), angulo);
      lugar = LugarAlcanzado(*dueno, lugar.punto + Vector3{asiento.x, asiento.y, 0});
      angulo += pasajero->plaza->angDentro;
    }
    pasajero->bicho->Coloca(dueno->GetEscenario(), lugar);
    pasajero->bicho->SetAnguloMarcado(angulo);
  }
}

// Ways in and out are saved too, or whoever was on one would never get to its end.
void PasajerosVehiculo::Serializa(FlujoMemoria& flujo, Bicho* de) {
  if (!flujo.Guarda()) dueno = de;
  flujo.Campos(posDiferenciada, tumbados, ordenadosPorArriba, enMarcha);
  for (std::vector<Transito>* lista : {&entrando, &saliendo}) {
    lista->resize(flujo.Cuenta(lista->size(), 28));
    for (Transito& transito : *lista) {
      SerializaRef(flujo, transito.bicho);
      flujo.Campos(transito.plaza, transito.ticks, transito.punto, transito.angulo);
    }
  }
}
