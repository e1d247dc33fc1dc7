// Carries out what the world asks of the player's views.
#include "Mundo/Bicho/Avisos/Vista.h"

#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Mundo/Bicho/Bicho.h"

namespace {

GestorVisores* Visores() {
  return partida && partida->GetVentanas() ? &partida->GetVentanas()->Visores() : nullptr;
}

CamaraVisor* Activa(int32_t visor) {
  GestorVisores* const visores = Visores();
  if (!visores || visor < 0 || visor >= static_cast<int32_t>(kMaxVisores)) return nullptr;
  visores->Activa(visores->Visor(visor));
  return &visores->Visor(visor).camara;
}

}  // namespace

void ReparteVisores(int32_t disposicion) {
  if (GestorVisores* const visores = Visores()) visores->CambiaDisposicion(disposicion, true);
}

void VisoresDejanDeSeguir(const Bicho& bicho) {
  GestorVisores* const visores = Visores();
  for (int i = 0; visores && i < kMaxVisores; ++i)
    if (CamaraVisor& camara = visores->Visor(i).camara; camara.SigueA(bicho)) camara.Para();
}

void VisorSigue(int32_t visor, Bicho* bicho) {
  if (CamaraVisor* const camara = Activa(visor); camara && bicho) camara->Sigue(*bicho, true);
}

void VisorVeA(int32_t visor, const Vector3& punto) {
  if (CamaraVisor* const camara = Activa(visor)) camara->VeA(punto);
}

void VisorPara(int32_t visor) {
  if (CamaraVisor* const camara = Activa(visor)) camara->Para();
}

void VisorPonZoom(int32_t visor, float zoom) {
  if (CamaraVisor* const camara = Activa(visor)) camara->PonZoom(zoom);
}

void VisorPasaCamara(int32_t visor, int sentido) {
  if (CamaraVisor* const camara = Activa(visor)) camara->PasaCamara(sentido);
}

void FijaVista(const VistaFija& vista) {
  GestorVisores* const visores = Visores();
  if (!visores) return;
  visores->CambiaDisposicion(0, true);
  CamaraVisor& camara = visores->Visor(0).camara;
  Vector3 punto = vista.punto;
  if (camara.GetEscenario() != vista.escenario) {
    CamaraVisor::Lugar nuevo;
    nuevo.sitio.escenario = vista.escenario, nuevo.sitio.punto = punto, nuevo.sitio.camara = vista.camara;
    if (!camara.Muestra(nuevo)) return;
  } else {
    camara.Para();  // or it would go on after whoever it follows
    punto = punto + vista.temblor;
  }
  camara.PonZoom(vista.zoom);
  camara.CentraEn(punto);
}
