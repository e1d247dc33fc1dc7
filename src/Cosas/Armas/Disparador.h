// How a creature whom no player commands uses its firearms.
#pragma once

#include <string_view>

#include "Cosas/Armas/ApuntadorArma.h"
#include "Cosas/Armas/GestorDisparo.h"
#include "Cosas/Armas/ListaArmas.h"
#include "Mundo/Bicho/Mensaje.h"

class ReferenciaPosicionBicho;
struct DatosArma;
struct TipoArmaChusma;

// A member of its behaviour, which decides when to draw, fire and holster: it does none of that by itself,
// and firing doesn't draw.
class Disparador {
 public:
  enum class Estado : int32_t {
    Ninguno,
    Disparando,  // from the order until the reload begins
    Parado,
    Enfundando,
    Enfundado,
    Desenfundando,
    Desenfundado,
    SinBlanco,  // lost sight of it while waiting for the reload, and holds the aim
  };

  // Selects its best weapon. A built-in one, named by the kind of its item, needs no item.
  void AsignarDueno(Bicho& bicho, TipoBicho armaPropia = TipoBicho::NULO);
  void Actualizar();                                                       // once a tick
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro);  // things given and taken
  void Serializa(FlujoMemoria& flujo, Bicho& bicho);                       // binds a loaded one

  // --- These begin a shot, which leaves when the aiming is over; false without a weapon to fire ---
  bool Disparar();                                    // straight ahead, at nothing
  bool DispararAPos(const PosicionMundo& pos);        // a warning
  bool DispararAPosLejana(const PosicionMundo& pos);  // a miss
  bool DispararAPunto(const PosicionMundo& pos);      // hits whoever is there
  bool DispararACriatura(Bicho& criatura);
  bool DispararAContenedor(const DummyBicho& dummy);
  bool DispararABicho(const ReferenciaPosicionBicho& referencia);
  bool PuedeAlcanzarBlanco() const;

  // --- Its weapons ---
  bool SeleccionarArma(TipoArma tipo);
  bool SeleccionarMejorArma();
  bool SeleccionarArmaDisponible();  // keeps the selected one if it still has it
  void SetArmaPropia(TipoBicho tipo);
  bool TieneArma(TipoArma tipo);
  bool TieneMunicion() const { return seleccion && armas.Utilizable(*seleccion); }
  TipoArma GetTipoArma() const { return tipoArma; }  // the kind of the weapon that it selected last
  std::string_view NombreArmaVisible() const { return NodoTipoArma(tipoArma); }
  std::string_view NombreArmaSeleccionada() const;

  // --- Drawing and holstering ---
  bool Desenfundar();
  bool DesenfundarSiHaceFalta();  // false when it is drawn already
  void Enfundar();
  bool EnfundarSiDesenfundado();
  void EnfundarYa();
  void CancelarApuntado();
  void SetDesenfundado() { estado = Estado::Desenfundado; }
  void SetEnfundado() { estado = Estado::Parado; }
  Estado GetEstado() const { return estado; }
  bool EstaDesenfundada() const { return desenfundada; }
  bool EnMano() const { return desenfundada || estado == Estado::Enfundando; }  // until it is put away

  void SetTiempoApuntado(TiempoApuntado tiempo) { temporizador.tiempo = tiempo; }
  void TiempoApuntadoLargo() { SetTiempoApuntado(TiempoApuntado::Largo); }
  void AcortaTiempoApuntado();

  // How its crowd uses weapons. Not saved: whoever sets it does so again after a load.
  void SetPerfil(const TipoArmaChusma& suyo);
  bool SinBalas() const;  // too few for a shot in any of his weapons, where the crowd counts them

  bool soloRecto = false;  // every shot goes astray: somebody is pushing him
  bool inventarioCambiado = false;

 private:
  void RefrescaSeleccion();
  bool Selecciona(EntradaArma* arma);
  DatosArma* BalasContadas(const EntradaArma& arma) const;
  bool Cargada(const EntradaArma& arma) const;
  EntradaArma* PrimeraCargada() const;
  bool GastaBala();
  bool Empieza(const ObjetivoDisparo& nuevo);
  void ActualizarDisparo();
  void Reapunta();
  bool BlancoEnLineaDeTiro() const;
  void Lanzar();
  void DejaVentana();

  Bicho* dueno = nullptr;
  Estado estado = Estado::Ninguno;
  ApuntadorArma apuntador;
  ListaArmas armas;
  GestorDisparo temporizador;
  const TipoArmaChusma* perfil = nullptr;
  EntradaArma* seleccion = nullptr;  // the selected entry of the list of its weapons
  TipoArma tipoArma = TipoArma::Ninguna;
  bool desenfundada = false;
  ObjetivoDisparo objetivo;
  bool porLanzar = false;
};
