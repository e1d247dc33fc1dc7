// The items that are used up: dose by dose, thrown, drugged or eaten.
#pragma once

#include "Cosas/Armas/ComporObjeto.h"
#include "Mundo/Bicho/Marcas.h"

// What tells apart the items that are no more than a number.
struct FilaContado {
  enum class Contador { Ninguno, Monton, Usos, UsosConAviso };

  ClaseObjeto clase;
  std::string_view clave;  // of its definition, if that may say how many
  int32_t defecto;
  Contador contador;
  std::optional<CodigoMensaje> gastaUno = {};
  std::string_view nombreTipo = {};
};

class ComporContado : public ComporObjeto {
 public:
  static constexpr int32_t kSinLimite = -13579;

  void IniciarEnMundo() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) override;
  std::string NombreTipo() const override { return std::string(fila.nombreTipo); }
  std::optional<std::string> TextoContador() const override;

 protected:
  ComporContado(const FilaContado& f, DatosCantidad& d) : ComporObjeto(f.clase, &d), fila(f), cantidad(d) {}
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

 private:
  const FilaContado& fila;
  DatosCantidad& cantidad;  // a member of the subclass
};

// A base of its own, so that they exist before the behaviour that publishes them.
template <class Datos>
struct ConDatos {
  Datos datos;
};

template <const FilaContado& Fila, class Datos = DatosCantidad>
class ObjetoContado : private ConDatos<Datos>, public ComporContado {
 public:
  ObjetoContado() : ComporContado(Fila, this->datos) {}

 protected:
  Datos& GetDatos() { return this->datos; }
};

namespace contados {

using enum FilaContado::Contador;
inline constexpr FilaContado kBotiquin{
    {TipoBicho::BOTIQUIN, kRecogidaBotiquin}, "CANT_DE_DOSIS", 1, Monton, CodigoMensaje::USA_DOSIS},
    kJeringuilla{{TipoBicho::JERINGUILLA}, "NUMDOSIS", 3, Monton, {}, "CJering"},
    kAmpolla{{TipoBicho::AMPOLLA}, "NUMUNIDADES", 1, Monton},
    kLata{{TipoBicho::LATA_COMIDA}, "NUMUNIDADES", 1, Monton},
    kNarcoticos{{TipoBicho::NARCOTICOS}, "NUM_PASTILLAS", 3, UsosConAviso},
    kSoplete{{TipoBicho::SOPLETE, kRecogidaSoplete}, {}, 3, UsosConAviso},
    kPala{{TipoBicho::PALA}, "NUMDEUSOS", 3, Usos},
    kComidaPeces{{TipoBicho::COMIDA_PECES}, "NUM_USOS", 0, Ninguno, CodigoMensaje::USA_COMIDA_PECES},
    kTrapo{{TipoBicho::TRAPOS, 0}, "NUMRETALES", 1000, Ninguno},
    kTabaco{{TipoBicho::TABACO, kRecogidaTabaco, 0, 0, kMarcaTabaco}, "NUMUNIDADES", 1, Monton};

}  // namespace contados

using ComporBotiquin = ObjetoContado<contados::kBotiquin>;
using ComporJeringuilla = ObjetoContado<contados::kJeringuilla>;
using ComporAmpolla = ObjetoContado<contados::kAmpolla, DatosAmpolla>;
using ComporLataComida = ObjetoContado<contados::kLata>;
using ComporNarcoticos = ObjetoContado<contados::kNarcoticos, DatosConUso>;
using ComporSoplete = ObjetoContado<contados::kSoplete, DatosConUso>;
using ComporPala = ObjetoContado<contados::kPala>;
using ComporComidaPeces = ObjetoContado<contados::kComidaPeces>;

class ComporTrapo final : public ObjetoContado<contados::kTrapo, DatosTrapo> {
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;
};

class ComporTabaco final : public ObjetoContado<contados::kTabaco, DatosTabaco> {
 public:
  void Actualizar() override { vuelo.Actualiza(*dueno); }
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  Vuelo vuelo;
};

class ComporBotella final : public ComporObjeto {
 public:
  ComporBotella()
      : ComporObjeto({TipoBicho::BOTELLA, kRecogidaBotella, kRasgoNarcotizable, 0, kMarcaBotella}) {}

  bool AsignarDueno(Bicho& bicho) override;
  void Actualizar() override { vuelo.Actualiza(*dueno); }
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  std::string NombreTipo() const override;
  std::optional<std::string> TextoInfo() const override;

 private:
  void SerializaCampos(FlujoMemoria& flujo) override { vuelo.Serializa(flujo); }

  Vuelo vuelo;
};
