// What an entity passes on to its animator and its model, so that nobody else has to ask whether it has them.
#include "Base/utils/Configuracion.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/DummyBicho.h"

// --- Its animations ---

bool Bicho::TieneAnimacion(int32_t id) const { return animador && animador->TieneAnimacion(id); }
bool Bicho::AnimacionUtilizable(int32_t id) const { return animador && animador->AnimacionUtilizable(id); }
bool Bicho::TieneEventosAnim(int32_t id) const { return animador && animador->FrameMarca(id) != -1; }
int32_t Bicho::NumFramesAnim(int32_t id) const { return animador ? animador->GetNumFramesAnim(id) : 1; }
Angulo Bicho::GetDatoAnim(int32_t id) const { return animador ? animador->GetDatoAnim(id) : 0; }

DesplazamientoAnim Bicho::GetDesplazamientoAnim(int32_t id) const {
  return animador ? animador->GetDesplazamientoAnim(id) : DesplazamientoAnim();
}

int32_t Bicho::GetDatoRepresentacion(int32_t id, std::string_view marca) const {
  return animador ? animador->FrameMarca(id, marca) : 0;
}

int32_t Bicho::IndiceEnRepresentacion(std::string_view geometria) const {
  return animador ? animador->IndiceGeometria(geometria) : -1;
}

void Bicho::PideAnimHerido(bool pide, int32_t id) {
  if (animador) {
    if (pide)
      animador->PideAnimHerido(id);
    else
      animador->QuitaAnimHerido();
  }
}

void Bicho::PideAnimLibre(int32_t id, float primerFrame, float velocidad) {
  if (animador) animador->PideAnimLibre(id, primerFrame, velocidad);
}

void Bicho::SetVelocidadAnimLibre(float velocidad) {
  if (animador) animador->SetVelocidadAnimLibre(velocidad);
}

// Whoever sits in a vehicle goes back to the pose of his seat.
void Bicho::QuitaAnimLibre() {
  const PasajeroHabitaculo* pasajero = usaHabitaculo ? usaHabitaculo->GetPasajero() : nullptr;
  if (pasajero && !pasajero->entrando && pasajero->plaza->pintable &&
      pasajero->plaza->animDentro != kSinAnimacion && !(estado & kFueraDeJuego))
    PideAnimLibre(pasajero->plaza->animDentro);
  else if (animador)
    animador->QuitaAnimLibre();
}

void Bicho::PideAnimGiro(AnimGiro cual, Angulo giro) {
  if (animador) animador->PideAnimGiro(cual, giro);
}

void Bicho::PideAnimAvance(AnimAvance cual) {
  if (animador) animador->PideAnimAvance(cual);
}

void Bicho::PideAnimQuieto(AnimQuieto cual) {
  if (animador) animador->PideAnimQuieto(cual);
}

void Bicho::SetAnimPendiente(int32_t id) {
  if (animador) animador->SetAnimPendiente(id);
}

void Bicho::SetFrameAvanceManual(float fase) {
  if (animador) animador->SetFaseManual(fase);
}

float Bicho::GetFrameAvanceManual() const { return animador ? animador->GetFaseManual() : 0; }

bool Bicho::CambiaRepresentacion(std::string_view nombre) {
  return animador && animador->AsignaRepresentacion(nombre);
}

bool Bicho::PonSecuenciaSprite(std::string_view nombre) { return sprite && sprite->PonSecuencia(nombre); }

void Bicho::PonRastroSangre(bool bajoAgua) {
  if (animador) animador->IniciaSangre(bajoAgua);
}

void Bicho::PonQuemandose(bool arde) {
  if (animador) animador->PonQuemandose(arde);
}

// --- How and where its model is drawn ---

void Bicho::FijaPuntoInicioAnim(const Vector3& punto) {
  if (animador) animador->FijaPosicionOrden(punto);
}

void Bicho::LiberaPuntoInicioAnim() {
  if (animador) animador->QuitaPosicionOrden();
}

void Bicho::FijaPosicionAnim(const Vector3& punto) {
  if (animador) animador->FijaPosicionReferencia(punto);
}

void Bicho::LiberaPosicionAnim() {
  if (animador) animador->QuitaPosicionReferencia();
}

void Bicho::FijaAnguloAnim(Angulo a) {
  if (animador) animador->FijaAngulo(a);
}

void Bicho::LiberaAnguloAnim() {
  if (animador) animador->QuitaAngulo();
}

void Bicho::ActivaOrdenacionPreferente() {
  if (animador) animador->PonCapaPreferente(true);
  if (sprite) sprite->PonCapa(kCapaSuelo);
}

void Bicho::DesactivaOrdenacionPreferente() {
  if (animador) animador->ActualizaCapas();
  if (sprite) sprite->PonCapa(kCapaComun);
}

void Bicho::SetModoRecorte(int32_t altura) {
  if (animador) animador->SetModoRecorte(altura);
}

void Bicho::SetAlturaRecorte(float altura) {
  if (animador) animador->SetAlturaRecorte(altura);
}

void Bicho::SetVisibleEnVisores(bool quieto) {
  if (animador) animador->PonContorno(quieto);
}

void Bicho::SetVisibleEnVisoresSinRegistro(bool quieto) {
  if (animador) animador->PonContornoSimple(quieto);
}

void Bicho::OcultaNodoModelo(std::string_view nodo) {
  if (animador) animador->OcultaNodo(nodo);
  if (dummy && dummy->animador) dummy->animador->OcultaNodo(nodo);
}

void Bicho::MuestraNodoModelo(std::string_view nodo) {
  if (animador) animador->MuestraNodo(nodo);
  if (dummy && dummy->animador) dummy->animador->MuestraNodo(nodo);
}

void Bicho::EnganchaGrafico(Bicho& soporte) {
  if (animador) animador->EnganchaA(soporte);
}

void Bicho::DesenganchaGrafico() {
  if (animador) animador->Desengancha();
}

void Bicho::ColocaObjetoSecundario(const Vector3& punto) {
  if (animador) animador->ColocaSombra(punto);
}

void Bicho::QuitaCacheAnimacion() {
  if (animador) animador->QuitaCacheAnimacion();
}

void Bicho::QuitaAspectoForzado() {
  if (animador) animador->QuitaGeometria();
}

void Bicho::OcultaNodosDelComportamiento() {
  if (const auto arma = comportamiento ? comportamiento->NombreArmaVisible() : std::nullopt)
    OcultaNodoModelo(*arma);
}

void Bicho::MuestraNodosDelComportamiento() {
  if (const auto arma = comportamiento ? comportamiento->NombreArmaVisible() : std::nullopt)
    MuestraNodoModelo(*arma);
}

void Bicho::ActivaCacheAnimacion() {
  if (animador) animador->ActivaCacheAnimacion();
}

bool Bicho::SetAspecto(int32_t geometria) { return animador && animador->ImponGeometria(geometria); }
bool Bicho::SetAspectoPorNombre(std::string_view geometria) {
  return SetAspecto(IndiceEnRepresentacion(geometria));
}
bool Bicho::HayAspectoForzado() const { return animador && animador->HayGeometriaImpuesta(); }

// --- Poses on top of the animation ---

ModeloArticulado* Bicho::GetModelo() const { return animador ? animador->GetModelo() : nullptr; }

void Bicho::BloqueaGiroTorso(bool bloquea) {
  if (ModeloArticulado* modelo = GetModelo()) modelo->BloqueaGiroTorso(bloquea);
}

void Bicho::SetGiroTorso(bool gira, Angulo giro) {
  if (ModeloArticulado* modelo = GetModelo()) modelo->SetGiroTorso(gira, giro);
}

void Bicho::SetInclinacionModelo(float radianes) {
  if (ModeloArticulado* modelo = GetModelo()) modelo->SetInclinacionModelo(radianes);
}

void Bicho::SetInclinacionesModelo(float cabeceo, float alabeo) {
  if (ModeloArticulado* modelo = GetModelo()) modelo->SetInclinacionesModelo(cabeceo, alabeo);
}

void Bicho::SetInclinacionesSuelo(float piernas, float tronco) {
  if (ModeloArticulado* modelo = GetModelo()) modelo->SetInclinacionesSuelo(piernas, tronco);
}
