// The behaviour of a soldier who marches in a patrol.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "Base/utils/GeneradorAleatorio.h"
#include "Cosas/Armas/Disparador.h"
#include "Cuerpo/Animadores/IconosExpresion.h"
#include "Cuerpo/Sentidos/Vigilador.h"
#include "Gente/Criaturas/GestorMovimiento.h"
#include "Gente/Criaturas/GestorMuerte.h"
#include "Gente/Criaturas/TemporizadorEventoAnimacion.h"
#include "Gente/Patrullas/EstadosPatrulla.h"
#include "Gente/Patrullas/OrdenPatrulla.h"
#include "Gente/Soldados/Blanco.h"
#include "Gente/Soldados/TiposSoldado.h"
#include "Gente/Soldados/Tropa.h"
#include "Mundo/Bicho/Comportamiento.h"

class EntePatrulla;

// He has no will of his own: he carries out his patrol's orders and tells it all that he sees and hears. Only
// what is done to his body takes him out of the column, until he has run back to it or fled.
class ComporPatrullero final : public Comportamiento {
 public:
  // The numbers are fixed.
  enum class Estado : int32_t {
    Yendo = 1,  // goes, turns or changes posture, until his legs are done
    YendoABicho = 2,
    EnTransfer = 4,
    Extranado = 9,
    Observando = 11,
    Buscando = 13,
    Pateando = 14,
    Charlando = 15,
    Esperando = 16,
    Cumpliendo = 17,  // carries out an order that is done on the next tick
    Cogiendo = 19,

    // From here on he is after a creature, to hold it at gunpoint or to shoot it.
    Preparandose = 22,
    Encarando = 23,
    Apuntando = 24,
    Girandose = 25,
    Persiguiendo = 26,
    Rastreando = 27,
    Disparando = 30,
    Apresando = 34,

    Parado = 35,
    EnLaEscala = 37,  // his order waits until he has got off it
    ConElArma = 38,
    MirandoMuerto = 39,
    Gritando = 40,
    Muerto = 44,
    Posando = 45,

    // From here on he is out of the column.
    Huyendo = 46,
    Volviendo = 47,
    Atado = 48,
    Atontado = 49,
    Tropezando = 50,
  };

  ComporPatrullero();
  ~ComporPatrullero() override;

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void Trasladado() override { movimiento.Parar(); }
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  std::optional<std::string> NombreArmaVisible() const override;
  void Serializa(FlujoMemoria& flujo) override;

  static ComporPatrullero* De(const Bicho* bicho);  // null for whoever is no patrol soldier

  // --- For his patrol ---
  void EquipaMiembro(EntePatrulla& suya);  // called once he is in the patrol's column
  void RecibeOrden(const OrdenPatrulla& nueva);
  void OrdenaMirada(MiradaPatrulla mirada);

  const OrdenPatrulla& GetOrden() const { return orden; }
  bool OrdenTerminada() const { return terminada; }
  bool OrdenFallida() const { return fallida; }
  bool OrdenAcabada() const { return terminada || fallida; }
  bool TieneBlanco() const { return conBlanco; }  // he has been given a creature in this tick
  bool VigiladoValido() const;
  Bicho* GetBichoVigilado() const { return orden.vigilado.GetBicho(); }
  Bicho* GetTransferPendiente() const;
  Bicho* GetAnimalAtacante() const { return animalAtacante; }
  bool EsObjetivo(const ReferenciaPosicionBicho& quien) const { return vigilador.VeObjetivo(quien); }
  bool EstaAtentoA(const ReferenciaPosicionBicho& quien) const;  // sees him, or is turning to him
  // Whether he will go back to this patrol once he comes round.
  bool VolveraA(const EntePatrulla& suya) const;
  bool EstaOculto() const { return categoriasOculto.has_value(); }
  bool ReconoceDisfraz(const Bicho& otro) const;
  bool PuedeRecogerObjeto(const Bicho& objeto) const;
  Graduacion GetGraduacion() const { return tipo.graduacion; }
  Estado GetEstado() const { return estado; }

 private:
  enum class Paso : int32_t {
    Empezando,
    Cayendo,
    Tendido,
    Levantandose,
    Oteando,
    // Of a shot
    Desenfundando = Cayendo,
    Disparando = Tendido,
    Enfundando = Levantandose,
  };

  bool FueraDeJuego() const;
  bool FueraDeColumna() const { return estado >= Estado::Huyendo; }
  void Informa();
  void Anima(IdAnimacion id);
  void ParaAnimacion();
  void PonIcono(IconoExpresion icono);
  void AvisaMotor(bool cedeElPaso) const;
  void Atiende(Atencion cual, Bicho* otro);

  // --- Orders (ComporPatrulleroOrdenes.cpp) ---
  void EjecutaOrden();
  void TerminaEstado(Estado siguiente);
  void Entra(Estado nuevo);
  void EntraQuieto(Estado nuevo);
  void Gesticula(Estado nuevo, IdAnimacion id);
  void ActualizaOrden();
  Marcha MarchaDeOrden(bool deCorrido);
  void SigueMovimiento();
  void MarchaAlPaso();
  void VeAlVigilado(Estado nuevo, const Marcha& marcha);
  void UsaTransfer();
  void GiraHacia(const PosicionMundo& lugar);
  void Desaparece();
  void Reaparece();
  bool TocaEfecto() const;
  void Patea() const;
  void Coge();
  void AcabaDeMirarMuerto();
  void SiguePosando();
  void DarAlarma() const;

  bool Abate() const { return orden.tipo == TipoOrden::Abate; }
  void Vigila(Estado nuevo);
  void Apunta();
  void Dispara();
  bool HaDisparado();
  void GiraTrasEl();
  void Persigue();
  void SigueVigilando();
  void SigueApresando();

  // --- What is done to him (ComporPatrulleroAgresiones.cpp) ---
  void RecibeGolpe(const Golpe& golpe);
  void Esquiva(const PosicionMundo& lugar);
  void Muere();
  void SeDesvanece();
  void EsLlevado(CodigoMensaje codigo, ParametroMensaje parametro);
  void PierdeObjeto(Bicho& objeto);
  void Contesta(Blanco& respuesta) const;
  void CaeDeLaColumna(Estado nuevo);
  void Atonta(bool deUnEmpujon);
  void Tropieza();
  void Ata();
  void EsLiberado(Bicho* companero);
  void Yace(IdAnimacion id);
  void SeLevanta(IdAnimacion id);
  void SigueEnElSuelo();
  void Cae();
  void QuedaTendido();
  bool PuedeVolver() const;
  void Vuelve();
  void Huye();
  void SigueHuyendo();
  void SigueVolviendo();

  Ref<EntePatrulla> patrulla;
  std::string modelo;
  DatosTipoSoldado tipo;  // what his model says of him

  GestorMovimiento movimiento;
  Vigilador vigilador;
  Disparador disparador;
  GestorMuerte muerte;
  TemporizadorEventoAnimacion animacion;
  SeguimientoPosicion seguimiento;
  GeneradorAleatorio azar;

  OrdenPatrulla orden;
  Estado estado = Estado::Parado;
  Paso paso = Paso::Empezando;  // how far he has got with lying down, a pose or a shot
  int32_t cuenta = 0;           // the ticks that are left of that, or of his body's fading
  bool terminada = false, fallida = false, conBlanco = false;
  bool herido = false, esquivando = false;     // his order waits for the end of either
  bool animando = false, cedeAlSalir = false;  // what is taken back when he leaves his state
  bool empujado = false, reanimado = false;
  int32_t ticksIcono = 0, ticksDesvanecido = 0;
  std::optional<uint16_t> categoriasOculto;  // the sets of the world that he enters again when he comes back
  std::vector<Ref<Bicho>> transfers;         // the doors to go through after the one that he is at
  Atendidos atendidos;
  Ref<Bicho> agarrador, animalAtacante;
  ReferenciaPosicionBicho atacante;

  RoboDeUniforme robo;
};
