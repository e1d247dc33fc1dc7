// What the tools make of the thing under the pointer.
#include "Cosas/Armas/CondicionesAccion.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using enum VerboOrden;

struct Respuesta {
  Cursor cursor;
  VerboOrden verbo;
  bool operator==(const Respuesta&) const = default;
  friend std::ostream& operator<<(std::ostream& s, const Respuesta& r) {
    return s << "cursor " << static_cast<int>(r.cursor) << ", " << BuscaVerbo(r.verbo)->nombre;
  }
};

// The world stands still, so what a test writes into the character's record stays there.
class Herramientas : public EntornoInterfaz {
 protected:
  void SetUp() override { Empieza(Aliado("BREVANE", 300, 270) + Aliado("ESPIA", 340, 300)); }

  static Bicho& Actor() { return Quien("BREVANE"); }
  static InfoPuntero En(const Vector3& p, Bicho* bicho = nullptr) {
    InfoPuntero info;
    info.lugar = {p, mundo->GetEscenario(0)->GetSectorBajoPunto(p)};
    info.bicho = bicho;
    info.escenario = 0;
    return info;
  }
  static Respuesta Prueba(Herramienta cual, const InfoPuntero& info,
                          TipoInput tipo = TipoInput::IzquierdoPulsado) {
    const HerramientaAccion& h = *GetHerramienta(cual);
    const Orden orden = h.GeneraOrden({tipo, 0, info}, Actor());
    if (orden.verbo != NULO) {
      EXPECT_EQ(orden.operandos.index(), static_cast<size_t>(BuscaVerbo(orden.verbo)->operandos));
    }
    return {h.GetCursor(info, Actor()), orden.verbo};
  }

  const Vector3 kCerca{300, 330, 0};
};

}  // namespace

TEST_F(Herramientas, ADoorIsOpenedByWhatTheCharacterCanDo) {
  const struct {
    std::vector<bool DatosPuerta::*> es;
    Habilidad habilidad;
    uint32_t capacidades;
    Respuesta respuesta;
  } casos[] = {
      {{}, Habilidad::Ninguna, 0, {Cursor::Puerta, USA_TRANSFER}},
      {{&DatosPuerta::cerradaConLlave}, Habilidad::Ganzua, 0, {Cursor::NoPuerta, NULO}},
      {{&DatosPuerta::cerradaConLlave},
       Habilidad::Ninguna,
       EstadoPersonaje::kDerribaPuertas,
       {Cursor::Puerta, DERRIBAR_PUERTA}},
      {{&DatosPuerta::cerradaConLlave, &DatosPuerta::forzable},
       Habilidad::Ninguna,
       0,
       {Cursor::NoPuerta, NULO}},
      {{&DatosPuerta::cerradaConLlave, &DatosPuerta::forzable},
       Habilidad::Ganzua,
       0,
       {Cursor::Fuerza, FUERZA_CERRADURA}},
      {{&DatosPuerta::bloqueada, &DatosPuerta::forzable},
       Habilidad::Ganzua,
       EstadoPersonaje::kDerribaPuertas,
       {Cursor::NoPuerta, NULO}},
      {{&DatosPuerta::candada}, Habilidad::Ganzua, 0, {Cursor::SinLlave, NULO}},
      {{&DatosPuerta::candada}, Habilidad::Llave, 0, {Cursor::Llave, ABRE_CON_LLAVE}},
      {{&DatosPuerta::soloCanijos}, Habilidad::Ninguna, 0, {Cursor::NoPuerta, NULO}},
      {{&DatosPuerta::soloAgachado}, Habilidad::Ninguna, 0, {Cursor::NoPuerta, NULO}},
      {{&DatosPuerta::soloAgachado, &DatosPuerta::cerradaConLlave},
       Habilidad::Ninguna,
       EstadoPersonaje::kDerribaPuertas,
       {Cursor::NoPuerta, NULO}},
      {{&DatosPuerta::soloAgachado, &DatosPuerta::cerradaConLlave, &DatosPuerta::forzable},
       Habilidad::Ganzua,
       0,
       {Cursor::Fuerza, FUERZA_CERRADURA}},
      {{&DatosPuerta::soldada}, Habilidad::Llave, 0, {Cursor::SinSoplete, NULO}},
  };
  Actor().personaje->clasesUsables = kUsoPuerta;
  for (const auto& caso : casos) {
    DatosPuerta datos;
    datos.inutilizada = false;
    for (const auto campo : caso.es) datos.*campo = true;
    Bicho puerta;
    puerta.tipo = TipoBicho::PUERTA;
    puerta.clasesUso = kUsoPuerta;
    puerta.datosTipo = &datos;
    Actor().personaje->habilidades = 0;
    Actor().personaje->Aprende(caso.habilidad);
    Actor().personaje->capacidades = caso.capacidades;
    EXPECT_EQ(Prueba(Herramienta::ActuarSobre, En(kCerca, &puerta)), caso.respuesta)
        << "case " << &caso - casos;
  }
}

TEST_F(Herramientas, AGunNeedsRoundsRangeAndAClearLine) {
  const Respuesta no{Cursor::NoDispara, NULO};
  EXPECT_EQ(Prueba(Herramienta::DisparaPistola, En(kCerca)), no);
  Actor().personaje->tienePistola = 3;
  EXPECT_EQ(Prueba(Herramienta::DisparaPistola, En({500, 270, 0})),
            (Respuesta{Cursor::Dispara, DISPARA_PISTOLA_A_POSICION}));
  EXPECT_EQ(Prueba(Herramienta::DisparaPistola, En({501, 270, 0})), no);
  EXPECT_EQ(Prueba(Herramienta::DisparaPistola, En({220, 450, 0})), no) << "behind the ruin's wall";

  Bicho& otro = Quien("ESPIA");
  otro.mascaraInterfaz &= ~kRasgoBlanco;
  EXPECT_EQ(Prueba(Herramienta::DisparaPistola, En(kCerca, &otro)), no);
  otro.mascaraInterfaz |= kRasgoBlanco;
  EXPECT_EQ(Prueba(Herramienta::DisparaPistola, En(kCerca, &otro)), no) << "a comrade";
  EstadoPersonaje* const suyo = std::exchange(otro.personaje, nullptr);
  EXPECT_EQ(Prueba(Herramienta::DisparaPistola, En(kCerca, &otro)).verbo, DISPARA_PISTOLA_A_BICHO);
  otro.personaje = suyo;

  SetDificultadActual(Dificultad::Normal);
  EXPECT_EQ(GetAlcance(TipoAlcance::Rifle, Rol::Ratero), 207);
  EXPECT_EQ(GetAlcance(TipoAlcance::Rifle, Rol::Espia), 414);
}

TEST_F(Herramientas, TheDogKeepsNearItsMaster) {
  Bicho& amo = Quien("ESPIA");
  Actor().personaje->dueno = &amo;
  EXPECT_EQ(Prueba(Herramienta::VeteAPuntoConDueno, En(kCerca)).verbo, VETE_A_PUNTO);
  const InfoPuntero lejos = En({660, 300, 0});
  EXPECT_EQ(Prueba(Herramienta::VeteAPuntoConDueno, lejos), (Respuesta{Cursor::LejosDelDueno, NULO}));
  amo.PonPosicion(lejos.lugar, 0);
  EXPECT_EQ(Prueba(Herramienta::VeteAPuntoConDueno, En(kCerca)),
            (Respuesta{Cursor::VuelveConDueno, VUELVE_CON_DUENO}));
}

// An order whose operands don't fit its verb is refused by whoever gets it.
TEST_F(Herramientas, EveryToolAndItemBuildsOrdersThatFitTheirVerbs) {
  Actor().personaje->transferAsomado = &Quien("ESPIA");
  constexpr int kDeSobra = 200;  // past the last one there is none
  for (int i = 0; i < kDeSobra; ++i)
    for (const InfoPuntero& info : {InfoPuntero(), En(kCerca), En(kCerca, &Quien("ESPIA"))})
      for (const TipoInput tipo : {TipoInput::IzquierdoDoble, TipoInput::DerechoSoltado})
        if (GetHerramienta(static_cast<Herramienta>(i))) Prueba(static_cast<Herramienta>(i), info, tipo);
  for (const auto tipos : {TiposObjeto(), TiposObjetoGrupo()})
    for (const ObjetoInventarioTipo& tipo : tipos) {
      if (tipo.oferta.cuando == ObjetoInventarioTipo::Oferta::Cuando::Nunca) continue;
      for (const VerboOrden verbo : {tipo.verboAlSeleccionar, tipo.verboAlDeseleccionar}) {
        const bool conVehiculo = verbo == VerboOrden::EMPIEZA_CONTROL_POR_TECLADO ||  // the panel adds it
                                 verbo == VerboOrden::TERMINA_CONTROL_POR_TECLADO;
        const bool conBote = verbo == VerboOrden::SUELTA_BICHO_DESDE_JUEGO;  // and this
        EXPECT_EQ(BuscaVerbo(verbo)->operandos, conVehiculo ? TipoOperandos::Bicho
                                                : conBote   ? TipoOperandos::DosBichos
                                                            : TipoOperandos::Ninguno)
            << tipo.nombre;
      }
      EXPECT_TRUE(tipo.herramienta == Herramienta::Ninguna || GetHerramienta(tipo.herramienta))
          << tipo.nombre;
    }
}
