// The base of what a soldier does while he notices nothing.
#pragma once

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Soldados/Actividades.h"

class SinSentido : public Actividad {
 public:
  void Termina() override { VuelveEnSi(); }

 protected:
  using Actividad::Actividad;

  void PierdeElSentido() {
    disparador.EnfundarYa();
    dueno.DejaObjeto(Bicho::Uso::Ventana);
    vigilador.Parar();
    sentidos.SetActivos(false);
  }

  void VuelveEnSi() {
    const EstadoLogico& postura = dueno.estadoLogico;
    if (postura.Actual() == Postura::VigilandoVentana && postura.Objeto())
      dueno.OcupaObjeto(Bicho::Uso::Ventana, *postura.Objeto());
    vigilador.ActivarConoVista();
    sentidos.SetActivos(true);
  }

  void Yace(IdAnimacion animacion) {
    if (MotorPeaton* peaton = Peaton()) peaton->PonFormaPorIndice(MotorPeaton::kFormaTumbada);
    soldado.LanzarAnimacion(animacion, false);
    dueno.ActivaCacheAnimacion();
  }

  void SigueYaciendo(IdAnimacion animacion) {
    if (HaDejadoDeYacer(dueno, animacion)) Yace(animacion);
  }

  void SeLevanta(IdAnimacion animacion) {
    dueno.QuitaCacheAnimacion();
    movimiento.CambiarPosturaASaco(Postura::Normal);
    if (MotorPeaton* peaton = Peaton()) peaton->PonFormaPorPostura();
    soldado.LanzarAnimacion(animacion);
  }

  void SeTambalea() {
    soldado.LanzarAnimacion(
        SegunPostura(ANIM_TAMBALEO_BORRACHO, ANIM_TAMBALEO_BORRACHO_ARROD, ANIM_TAMBALEO_BORRACHO_TUMB));
  }

  void BuscaAlCulpable() {
    soldado.Alertarse();
    soldado.Empezar(IdActividad::Inspeccionar);
  }

  void MuereEnvenenado() {
    EnviaImpacto(dueno, {Impacto(TipoImpacto::Mortal), &dueno, nullptr, dueno.GetLugar()});
  }

  // The third one kills him.
  void TomaOtraDosis() {
    if (soldado.dosisVeneno >= 2) return MuereEnvenenado();
    cuenta += soldado.Parametro(soldado.dosisVeneno++ == 0 ? "TICKS_DURACION_PRIMERA_DOSIS_VENENO"
                                                           : "TICKS_DURACION_SEGUNDA_DOSIS_VENENO");
  }

  MotorPeaton* Peaton() const { return PeatonDe(dueno); }
};
