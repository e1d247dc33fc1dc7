// The panel of several characters who are selected together. With a click each does what he would do alone;
// what needs one person is done by the nearest who can; and those who are together stay together.
#pragma once

#include <memory>
#include <optional>

#include "Jugador/Interfaz/SubInterfazBicho.h"

// The characters of a list who can still be selected.
std::vector<Bicho*> Seleccionables(const std::vector<Ref<Bicho>>& bichos);
void SerializaLista(FlujoMemoria& flujo, std::vector<Ref<Bicho>>& bichos);

class SubInterfazGrupo final : public SubInterfaz {
 public:
  using Paneles = std::vector<std::unique_ptr<SubInterfazBicho>>;

  explicit SubInterfazGrupo(const Paneles& de) : paneles(de) {}  // everybody's own, which outlive it

  void PonMiembros(std::span<Bicho* const> nuevos);  // those until now put away what they hold
  std::vector<Bicho*> GetMiembros() const override { return Seleccionables(miembros); }

  void Serializa(FlujoMemoria& flujo) override;

  bool AceptaZona(const Area& zona) const override;
  bool EsObjetivo(Bicho& cosa) const override;
  Cursor GetCursor(const InfoPuntero& info) const override;
  Cursor GetCursorDeMarcha(const InfoPuntero& info, Cursor suyo) const override;
  std::string_view Consejo(Cursor cursor, Bicho* senalado) const override;
  std::vector<Bicho*> Impedidos(const InfoPuntero& info) const override;
  void RatonEnMundo(const EventoEnVisor& e) override;

  std::span<const ObjetoInventarioTipo> Tipos() const override { return TiposObjetoGrupo(); }
  void RecibeOrden(const Orden& orden) override;

 private:
  using Suyos = std::vector<SubInterfazBicho*>;
  // What a click is to them, and for whom: those do what they would do alone.
  struct Reparto {
    Cursor cursor = Cursor::Flecha;
    Suyos quienes;
    std::vector<Bicho*> impedidos = {};  // who can't come along
    Bicho* hasta = nullptr;              // they go only as far as he gets
  };
  bool Disparan() const;
  bool VaConSuDueno(const Bicho& perro) const;
  Suyos Atentos() const;
  Suyos SinQuienCuelga() const;
  std::optional<Reparto> Usan(const InfoPuntero& info) const;
  std::vector<Bicho*> SinEllos(const Suyos& ellos) const;
  static std::optional<bool> SubeHastaEllos(const Bicho& miembro, const Suyos& ellos,
                                            const InfoPuntero* info = nullptr);
  static bool LosDeja(const Bicho& miembro, const Suyos& ellos);
  static InfoPuntero EnSuEscala(const Bicho& miembro, const Suyos& ellos, InfoPuntero info);
  Reparto Marchan(const InfoPuntero& info) const;
  Reparto Reparte(const InfoPuntero& info) const;
  static Bicho* ElRezagado(const Suyos& quienes, const EventoEnVisor& e);
  void Clic(const EventoEnVisor& e);
  VerboOrden PosturaComun() const;

  const Paneles& paneles;
  std::vector<Ref<Bicho>> miembros;
  Ref<Bicho> encargado;  // for whom alone the last click was: its second half is for him, too
};
