// A child in a missionary's care: it plays, keeps off mines, ducks at shots, and tells soldiers what it sees.
#pragma once

#include <vector>

#include "Base/utils/GeneradorAleatorio.h"
#include "Cuerpo/Sentidos/Vigilador.h"
#include "Gente/Criaturas/GestorMovimiento.h"
#include "Gente/Soldados/Blanco.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"

struct PasoRecto;

struct DatosNino : DatosTipo {
  bool conMisionero = false;
};

class ComporNino final : public Comportamiento {
 public:
  enum class Estado : int32_t {
    Reposo,
    EligeJuego,
    Juega,
    VaConMisionero,
    Vuelve,  // goes back to where it is confined
    EsperaMina,
    HuyeMina,
    Agachado,
    Asustado,
    Levantandose,
    VuelveAMisionero,
    Transicion,
    HuyeCuerpo,
    VaASoldado,
    Delata,
    Detenido,
    Retenido,
    UsaTransfer,
  };
  Estado GetEstado() const { return estado; }

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void Trasladado() override { movimiento.Parar(); }
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Publica();
  void BuscaCompania();

  // --- What interrupts it. True when it has gone on to another state. ---
  bool MiraMinas();
  bool OyeDisparos();
  bool MiraAlMisionero();
  bool MiraAlrededor();

  void Paso();
  void CambiaEstado(Estado nuevo);
  void EligeActividad();
  void OlvidaDelacion();
  bool EnEstado(std::initializer_list<Estado> cuales) const;
  bool SigueAlMisionero() const { return datos.conMisionero && !enZonaHuida && !seQueda; }
  void MiraSiEstaConfinado();
  void Aviso(bool esquiva);

  // --- Where it goes ---
  Marcha Carrera(Movilidad movilidad = Movilidad::Aleman, uint32_t flags = FL_USA_TRANSFERS) const;
  bool VeA(const PosicionMundo& donde, Movilidad movilidad = Movilidad::Aleman);
  PosicionMundo SueloBajo(const Vector3& punto) const;
  PasoRecto PasoHasta(const Vector3& punto) const;
  void Detente();
  void EligeReferencia();
  void SigueJugando();
  void VeCercaDelMisionero(float desde, float hasta);
  void Huye(const Vector3& peligro, float desde, float hasta);
  void VuelveAlConfinamiento();
  bool BuscaSoldado();
  void TomaTransfer();

  Vigilador vigilador;
  GestorMovimiento movimiento;
  GeneradorAleatorio azar;
  DatosNino datos;

  Nombre32 tokenMisionero, tokenCompanero, nombreZonaHuida, nombreZonaConfinamiento;
  PosicionMundo confinamiento;
  float velocidadAndar = 0, velocidadCorrer = 0;
  Ref<Bicho> misionero, companero;
  int32_t zonaHuida = -1, zonaConfinamiento = -1;

  Estado estado = Estado::Reposo;
  bool seQueda = false, enZonaHuida = false, confinado = false, corre = false;
  int32_t cuentaAtras = 0;  // of the state
  int32_t ticksMisionero = 0, ticksVista = 0, ticksMinas = 5;
  PosicionMundo destino;
  Ref<Bicho> soldado;
  Blanco intruso;                   // the intruder of whom it runs to tell
  std::vector<Ref<Bicho>> pasajes;  // the doors that it has yet to go through

  // It plays by running round somebody, or round the spot where it was.
  Ref<Bicho> centroJuego;
  Vector3 referenciaJuego;
  Angulo anguloJuego = 0, pasoJuego = 0;
  float radioJuego = 0;  // below 0 on the far side
  bool replanea = false;
};
