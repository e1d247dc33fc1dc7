// The actions that carry a body on the back, or a box in the arms.
#pragma once

#include "Gente/Acciones/AccionActuar.h"

// Stays current for as long as he has the load, and walks and uses doors meanwhile. Any other order waits
// until he has put it down. Only an entity with a REMOLQUE can carry.
class AccionCargar : public AccionActuar {
 public:
  void Serializa(FlujoMemoria& flujo) override;
  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  bool HaceEsperar(VerboOrden verbo) const override;
  void Terminar(MotivoFin motivo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  bool EnSuSitio() const override { return AccionActuar::EnSuSitio() && paso != Paso::Llevando; }

 protected:
  AccionCargar(const FilaActuar& f, IdAnimacion d)
      : AccionActuar(f), clases(f.accion.clasesRecogibles), alDejar(d) {}

 private:
  enum class Paso : int32_t {
    Levantandose,
    Cogiendo,
    Alzando,  // an order that comes meanwhile waits in `orden`
    Llevando,
    YendoADejar,
    YendoAPuerta,
    Dejando
  };

  Bicho* Carga() const;
  bool PuedeCargar(const Bicho* objetivo) const;
  void Empieza() override;
  void HazEfecto(Bicho& objetivo) override;
  void Deshace() override;
  void EchaAAndar();
  void Obedece();
  void VeADejar();
  void EmpiezaADejar();
  void SigueDejando();
  void Suelta(bool comoDiceLaOrden);

  const uint32_t clases;
  const IdAnimacion alDejar;
  Paso paso = Paso::Cogiendo;
};

struct AULlevarMuerto final : AccionCargar {
  AULlevarMuerto();
};

struct AUTransportaObjeto final : AccionCargar {
  AUTransportaObjeto();
};
