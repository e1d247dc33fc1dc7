#include "Cosas/Vehiculos/ComporInteriorVehiculo.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Mundo/Bicho/Avisos/Seguimiento.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/SitiosLibres.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Trucos.h"

namespace {

bool Perseguido(const Bicho& bicho) { return bicho.atencion.persiguen > 0; }

}  // namespace

bool ComporInteriorVehiculo::LeerDefinicion(const ElementoNotacion& d) {
  if (!Comportamiento::LeerDefinicion(d)) return false;
  const auto falla = [this](const char* clave) {
    Informa(Gravedad::Error, "ComporInteriorVehiculo: its %s is missing or doesn't read", clave);
    Desactivar();
    return false;
  };
  const ElementoNotacion* destino = d.GetHijo("POS_DESTINO");
  Escenario* interior = mundo->GetEscenario(destino ? mundo->IndiceEscenario(destino->GetCadena("ESC")) : 0);
  const Vector3 punto = destino ? destino->GetVector3("XYZ") : Vector3();
  datos.destino = {punto, interior ? interior->GetSectorBajoPunto(punto) : nullptr};
  if (!datos.destino.sector) return falla("POS_DESTINO");
  anguloDestino = destino ? mates::DeGrados(destino->GetReal("ANG")) : 0;
  plazas = d.GetEntero("MAX_PASAJEROS");
  datos.velocidadNormal = d.GetReal("VELOCIDAD_NORMAL", 2.5f);
  datos.velocidadRapida = d.GetReal("VELOCIDAD_RAPIDA", 5);
  datos.velocidadGiro = mates::DeGrados(d.GetReal("VELOCIDAD_GIRO", 5));
  datos.torreta.LeeDeTorreta(d.GetHijo("TORRETA"));
  datos.canon.LeeDeCanon(d.GetHijo("TORRETA"));

  const ElementoNotacion* estados = d.GetHijo("GESTOR_ESTADOS_VEHICULO");
  if (!estados || !datos.estados.LeerDefinicion(*estados)) return falla("GESTOR_ESTADOS_VEHICULO");
  const ElementoNotacion* animaciones = d.GetHijo("GESTOR_ANIMACIONES");
  return (animaciones && datos.animaciones.LeerDefinicion(*animaciones)) || falla("GESTOR_ANIMACIONES");
}

void ComporInteriorVehiculo::Enlaza() {
  dueno->datosTipo = &datos;
  datos.estados.AsignaDueno(*dueno);
  datos.animaciones.PonDueno(dueno, datos.estados);
}

bool ComporInteriorVehiculo::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  bicho.tipo = TipoBicho::VEHICULO_INTERIOR;
  bicho.marcas = 0;
  Enlaza();
  Ofrece();
  if (datos.animaciones.BuscaNodos()) return true;
  QuitarDueno();
  return false;
}

void ComporInteriorVehiculo::QuitarDueno() {
  if (!dueno) return;
  datos.estados.QuitaDueno();
  dueno->tipo = TipoBicho::NULO;
  dueno->datosTipo = nullptr;
  Comportamiento::QuitarDueno();
}

void ComporInteriorVehiculo::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!Inicializado()) return;
  ::Serializa(flujo, datos.destino);
  flujo.Campos(anguloDestino, plazas, datos.velocidadNormal, datos.velocidadRapida, datos.velocidadGiro);
  SerializaIndice(flujo, estado, Estado::Destruido, "a state of a vehicle");
  subida.Serializa(flujo);
  tapa.Serializa(flujo);
  tripulantes.resize(flujo.Cuenta(tripulantes.size(), 2));
  for (Tripulante& t : tripulantes) {
    SerializaRef(flujo, t.bicho);
    flujo.Campo(t.aliado);
  }
  datos.estados.Serializa(flujo);
  datos.animaciones.Serializa(flujo);
  datos.torreta.Serializa(flujo);
  datos.canon.Serializa(flujo);
  if (!dueno || !datos.destino.sector) return flujo.Falla("a vehicle without its interior");
  if (!flujo.Guarda()) Enlaza();
}

void ComporInteriorVehiculo::Ofrece() const {
  dueno->clasesUso &= ~kUsoInteriorVehiculo;
  dueno->clasesMontura &= ~Habitaculo::kMonta;
  if (!HaySitio()) return;
  dueno->clasesUso |= kUsoInteriorVehiculo;
  dueno->clasesMontura |= Habitaculo::kMonta;
}

// --- The tick ---

void ComporInteriorVehiculo::Actualizar() {
  if (estado == Estado::Subiendo) Sube();
  PasaLista();
  if (dueno->marcas & kMarcaPorRegistrar && !Perseguido(*dueno)) dueno->marcas = 0;
  datos.estados.Actualiza();
  datos.torreta.Avanza();
  datos.canon.Avanza();
  datos.animaciones.Actualiza(datos.estados.GetEstado() == ST_MOVIENDOSE_RAPIDO);
}

void ComporInteriorVehiculo::Sube() {
  Bicho* bicho = subida.Quien();
  if (bicho && subida.Girando()) {
    if (!subida.Encarado()) return;
    tapa.Empieza(*bicho, ANIM_MONTAR_TANKE);
    bicho->PonPosicion(dueno->GetLugar(), dueno->GetAngulo());
    subida.Anima(ANIM_MONTAR_TANKE);
    return bicho->EnganchaGrafico(*dueno);
  }
  if (bicho && !subida.Acabado()) return datos.animaciones.PonTapa(tapa.Avanza());
  datos.animaciones.PonTapa(0);
  estado = Estado::Libre;
  TerminaSubida();
}

void ComporInteriorVehiculo::TerminaSubida() {
  if (Bicho* bicho = subida.Quien())
    Acoge(*bicho);
  else if (Bicho* muerto = subida.VivoOMuerto())
    muerto->DesenganchaGrafico();
  subida.Suelta();
}

void ComporInteriorVehiculo::Acoge(Bicho& bicho) {
  bicho.DesenganchaGrafico();
  Traslada(bicho, datos.destino, anguloDestino);
  CentraVisorEnBichoSiSeguido(bicho);
  tripulantes.push_back({&bicho, bicho.GetBando() == Bando::Aliado});
  if (tripulantes.back().aliado) {
    dueno->marcas = kMarcaLlevaIntruso;
    dueno->SetBando(Bando::Aliado);
  }
  Ofrece();
  bicho.Mensaje(CodigoMensaje::DENTRO_DE_INTERIOR);
}

void ComporInteriorVehiculo::PasaLista() {
  const auto hayAliados = [this] { return std::ranges::count(tripulantes, true, &Tripulante::aliado) > 0; };
  const bool habia = hayAliados();
  const auto seHaIdo = [this](const Tripulante& t) {
    return !t.bicho || t.bicho->estado & Bicho::kMuerto ||
           t.bicho->GetEscenario() != datos.destino.sector->escenario->indice;
  };
  if (std::erase_if(tripulantes, seHaIdo) == 0) return;
  Ofrece();
  if (!habia || hayAliados()) return;
  if (estado != Estado::Destruido) dueno->marcas = Perseguido(*dueno) ? kMarcaPorRegistrar : uint64_t{0};
  dueno->SetBando(Bando::Neutral);
}

// --- Messages ---

void ComporInteriorVehiculo::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (const auto* golpe = parametro.Como<const Golpe>(); golpe && codigo == CodigoMensaje::IMPACTO)
    return RecibeImpacto(*golpe);
  auto* peticion = parametro.Como<PeticionTripulante>();
  if (!peticion || codigo != CodigoMensaje::MONTA_INTERIOR || estado != Estado::Libre || !HaySitio()) return;
  peticion->aceptada = true;
  estado = Estado::Subiendo;
  subida.Empieza(peticion->quien, *dueno);
}

// Nobody gets into the wreck any more, and where the fallen can be brought round, they have to be got at.
void ComporInteriorVehiculo::Saca(Bicho& bicho) const {
  const auto radio = [](const Bicho& b) { return b.forma ? b.forma->RadioEnvolvente() : 0; };
  const Angulo alLado = dueno->GetAngulo() + mates::kMediaVuelta / 2;  // not where it may still roll
  const auto sitio =
      BuscaSitioJuntoABicho(PatronSitio::Cualquiera, *dueno, {&bicho}, radio(*dueno) + radio(bicho), alLado);
  if (!sitio) return;
  Traslada(bicho, *sitio, bicho.GetAngulo());
  CentraVisorEnBichoSiSeguido(bicho);
}

// Whoever is still climbing in goes with it, or he would wait for ever.
void ComporInteriorVehiculo::RecibeImpacto(const Golpe& golpe) {
  if (estado == Estado::Destruido || trucos.HayInvulnerables()) return;
  if (golpe.impacto.modoEnergia != ModoEnergia::MitadDelMaximo)
    dueno->vida = golpe.impacto.VidaQueDeja(dueno->vida, dueno->vidaMaxima);
  if (dueno->vida > 0) return;
  estado = Estado::Destruido;
  TerminaSubida();
  Golpe mortal = golpe;
  mortal.impacto = Impacto(TipoImpacto::Mortal);
  for (const Tripulante& t : tripulantes)
    if (t.bicho) {
      Saca(*t.bicho);
      EnviaImpacto(*t.bicho, mortal);
    }
  dueno->marcas = kMarcaDestrozado;
  datos.animaciones.Explota();
  Ofrece();
}
