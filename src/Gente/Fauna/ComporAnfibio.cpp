#include "Gente/Fauna/ComporAnfibio.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/Medidas.h"

bool ComporAnfibio::LeerDefinicion(const ElementoNotacion& definicion) {
  vigilador.LeerDefinicion(definicion.GetHijo("VIGILADOR"));
  return ComporAnimal::LeerDefinicion(definicion);
}

bool ComporAnfibio::AsignarDueno(Bicho& bicho) {
  if (!ComporAnimal::AsignarDueno(bicho)) return false;
  vigilador.AsignarDueno(bicho);
  vigilador.SetGestorMovimiento(&movimiento);
  bicho.tipo = tipo;
  bicho.estado |= Bicho::kVelocidadesPrefijadas;
  casa = bicho.GetLugar();
  anguloCasa = bicho.GetAngulo();
  return true;
}

void ComporAnfibio::QuitarDueno() {
  vigilador.QuitarDueno();
  ComporAnimal::QuitarDueno();
}

void ComporAnfibio::SerializaCampos(FlujoMemoria& flujo) {
  vigilador.Serializa(flujo, *dueno);
  ::Serializa(flujo, casa);
  flujo.Campo(anguloCasa);
  if (flujo.Guarda()) return;
  vigilador.SetGestorMovimiento(&movimiento);
  dueno->tipo = tipo;
}

bool ComporAnfibio::Sumergido() const {
  return dueno->GetSector() && dueno->GetSector()->suelo == TipoSuelo::Submarino;
}

Marcha ComporAnfibio::Andadura(float velocidad, bool corre) const {
  return {{.movilidad = Sumergido() ? Movilidad::AlemanBuceando : Movilidad::AlemanAnfibio,
           .flags = Sumergido() ? uint32_t{FL_USA_MODO_3D} : 0,
           .velocidad = velocidad,
           .corre = corre,
           .opcionMotor = false},
          dueno->estadoLogico.Actual()};
}

bool ComporAnfibio::VeA(const PosicionMundo& destino, float velocidad, bool corre) {
  DejaPatrulla();
  return destino.sector && movimiento.IrAPos(destino, Andadura(velocidad, corre));
}

bool ComporAnfibio::DaUnRodeo(const Vector3& destino) const {
  const float camino = movimiento.LongitudCaminoActual();
  return camino > 600 && camino > 4 * Distancia(dueno->GetPosicion(), destino);
}

void ComporAnfibio::Otea() {
  vigilador.ActivarConoVista();
  vigilador.Barrer();
}

void ComporAnfibio::LanzaAtaque() {
  animacion.Lanzar(dueno->estadoFisico == EstadoFisico::Nadando    ? ANIM_ATACAR_NADANDO
                   : dueno->estadoFisico == EstadoFisico::Buceando ? ANIM_ATACAR_BUCEANDO
                                                                   : ANIM_ATACAR_EN_TIERRA);
}
