#include "Cuerpo/Sentidos/PercepcionMundo.h"

#include "Base/utils/Configuracion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Sentidos/PintorConoVision.h"
#include "Cuerpo/Sentidos/VistaTriangular.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Mundo.h"
#include "Mundo/SeccionMundo.h"

PercepcionMundo::PercepcionMundo() : pintor(std::make_unique<PintorConoVision>()) {}
PercepcionMundo::~PercepcionMundo() = default;

void PercepcionMundo::EmpiezaTick() {
  std::erase_if(conDummy, [](const Bicho* bicho) { return !bicho || !bicho->dummy; });
  zonasAlarma.Actualiza();
  rastros.Actualiza();
  luces.VaciaListas();
  vistaCompartida.Prepara();
}

void PercepcionMundo::Reparte() {
  vistaCompartida.Actualizar();
  reacciones.Actualiza();
}

void PercepcionMundo::TerminaTick() {
  testigo.Actualiza();
  for (Bicho* bicho : conDummy)
    if (bicho) bicho->dummy->Actualiza();
  Dibuja();
}

void PercepcionMundo::Dibuja() {
  if (Bicho* bicho = testigo.Actual()) vigilado.Elige(*bicho, SelectorVigilado::kDelJugador);
  if (!configuracion || configuracion->permiteVistasAlemanes) pintor->Actualiza(vigilado.Actual());
  ExploraConosVision();
  lineasMirada.Actualiza();
}

void PercepcionMundo::Serializa(FlujoMemoria& flujo, const SeccionMundo* seccion) {
  flujo.Elemento("what is seen and heard");
  if (seccion && !flujo.Fallo()) zonasPerdidas.Lee(seccion->Mision());
  tiposChusma.Serializa(flujo);
  vistaCompartida.Serializa(flujo);
  zonasAlarma.Serializa(flujo);
  reacciones.Serializa(flujo);
  rastros.Serializa(flujo);
  luces.Serializa(flujo);
  lineasMirada.Serializa(flujo);
  conDummy.resize(flujo.Cuenta(conDummy.size(), sizeof(uint32_t)));
  for (Ref<Bicho>& bicho : conDummy) SerializaRef(flujo, bicho);
}

// --- The player's ---

void PercepcionMundo::Vigila(Bicho& bicho) {
  testigo.Desactiva();
  vigilado.Elige(bicho, SelectorVigilado::kDelJugador);
}

void PercepcionMundo::VigilaPorSuceso(Bicho& bicho) {
  if (EsMiembroEquipo(bicho)) return;
  vigilado.EligeSiPrioridad(bicho, SelectorVigilado::kDeUnSuceso);
  if (vigilado.Actual()) testigo.Desactiva();
}

void PercepcionMundo::PonTestigo(const PosicionMundo& donde) {
  vigilado.Anula();
  testigo.Coloca(donde);
  testigo.Activa();
}

void PercepcionMundo::DejaDeVigilar() {
  testigo.Desactiva();
  vigilado.Anula();
}

void PercepcionMundo::MuestraYa() {
  for (const Bicho* bicho : mundo->Conjunto(EJEC))
    if (const auto* vista = dynamic_cast<const VistaTriangular*>(bicho->GetVistaActiva()))
      vista->BuscaTestigo();
  testigo.Actualiza();
  for (int i = 0; i < mundo->NumeroEscenarios(); ++i)
    if (const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(i); grafico && grafico->fondo)
      grafico->fondo->QuitaEfimeros();
  Dibuja();
}

void PercepcionMundo::SerializaVigilancia(FlujoMemoria& flujo) {
  testigo.Serializa(flujo);
  vigilado.Serializa(flujo);
}
