// Reads an entity from its definition in the mission.
#include <array>
#include <cstdio>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/Informe.h"
#include "Base/utils/TablaCadenas.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Mundo/Bicho/Accion.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/ClasesMontura.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Olfato.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Sector.h"
#include "Mundo/Suelo/Volumen.h"

namespace {

struct Palabra {
  std::string_view texto;
  uint32_t valor;
};

constexpr std::array<Palabra, 20> kConducibles{{
    {"WILLIS", kMonturaWillis},
    {"TANQUE", kMonturaTanque},
    {"ZODIAK", kMonturaZodiac},
    {"CAMION", kMonturaCamion},
    {"CANON", kMonturaCanon},
    {"ASCENSOR", kMonturaAscensor},
    {"PATRULLERA", kMonturaPatrullera},
    {"LANCHA_MOTORA", kMonturaLanchaMotora},
    {"NIDO_AMETRALLADORAS", kMonturaNidoAmetralladoras},
    {"SILLA", kMonturaSilla},
    {"SILLA_ALIADA", kMonturaSillaAliada},
    {"MESA", kMonturaMesa},
    {"CAMA", kMonturaCama},
    {"GLOBO", kMonturaGlobo},
    {"BARCAZA", kMonturaBarcaza},
    {"ELEFANTE", kMonturaElefante},
    {"CABALLO", kMonturaCaballo},
    {"AVIONETA", kMonturaAvioneta},
    {"MONTA_ALEMAN", Habitaculo::kMontaAleman},
    {"MONTA", Habitaculo::kMonta},
}};

constexpr std::array<Palabra, 8> kColoresLibreta{{
    {"INDEFINIDO", 0},
    {"ALIADO", 1},
    {"ALEMAN", 2},
    {"ALEMANINUTIL", 3},
    {"ALEMANATONTADO", 4},
    {"ANIMAL", 5},
    {"OBJETO", 6},
    {"DEPENDEBANDO", 8},
}};

constexpr std::array<Palabra, 5> kTiposTraza{
    {{"MUERTO", 1}, {"VEHICULO", 2}, {"ALEMAN", 3}, {"ALIADO", 4}, {"ALIADOCHUSMA", 5}}};

template <size_t N>
uint32_t Valor(const std::array<Palabra, N>& palabras, std::string_view texto) {
  for (const Palabra& palabra : palabras)
    if (IgualSinCaja(palabra.texto, texto)) return palabra.valor;
  return 0;
}

TipoColision LeeTipoColision(const ElementoNotacion* elemento) {
  if (!elemento) return TipoColision::SinDefinir;
  const std::string_view texto = elemento->ComoTexto();
  if (texto == "CONSTRUCCION") return TipoColision::Construccion;
  if (texto == "EXPLOSION") return TipoColision::Explosion;
  if (texto == "VEHICULO_PESADO") return TipoColision::VehiculoPesado;
  if (texto == "VEHICULO") return TipoColision::Vehiculo;
  if (texto == "PEATON") return TipoColision::Peaton;
  if (texto == "ATRAVESABLE") return TipoColision::Atravesable;
  return TipoColision::Otro;
}

// One reading of a definition, for its reports.
class Lector {
 public:
  Lector(const ElementoNotacion& d)
      : definicion(d), token(d.GetCadena("TOKEN", "DESCONOCIDO")), lineas(LineasDe(token)) {}

  bool Falla(std::string_view clave, std::string_view motivo) const {
    Informa(Gravedad::Error, "entity %s: %.*s %.*s%s", token.c_str(), static_cast<int>(clave.size()),
            clave.data(), static_cast<int>(motivo.size()), motivo.data(), lineas.c_str());
    return false;
  }

  // For what the data ask for and the entity goes without.
  void Avisa(std::string_view que) const {
    Informa(Gravedad::Aviso, "entity %s: %.*s%s", token.c_str(), static_cast<int>(que.size()), que.data(),
            lineas.c_str());
  }

  // A part written as ( ClassName [ parameters ] ); lee reads the new object from its parameters, if it wants
  // any. An unknown class is left out, as the mission files rely on; one that isn't written yet is a failure.
  template <class Registro, class Base = typename Registro::Base, class Lee>
  bool Parte(std::string_view clave, const ElementoNotacion* elemento, std::unique_ptr<Base>& parte,
             Lee lee) const {
    if (!elemento) return true;
    const ElementoNotacion* clase = elemento->GetHijoPorIndice(0);
    if (!clase) return Falla(clave, "names no class");
    const std::string nombre(clase->ComoTexto());
    parte = Registro::CreaPorNombre(nombre);
    if (!parte && Registro::BuscaClase(nombre))
      return Falla(clave, "needs " + nombre + ", which isn't written yet");
    if (!parte) {
      elemento->DaPorLeido();
      Avisa(std::string(clave) + ": there is no class " + nombre + ", so it goes without");
      return true;
    }
    if constexpr (std::is_invocable_v<Lee, Base&>) {
      lee(*parte);
      return true;
    } else {
      const ElementoNotacion* datos = elemento->GetHijoPorIndice(1);
      return (datos && !datos->EsTexto() && lee(*parte, *datos)) ||
             Falla(clave, "has a " + nombre + " that doesn't read");
    }
  }
  template <class Registro, class Base = typename Registro::Base, class Lee>
  bool Parte(std::string_view clave, std::unique_ptr<Base>& parte, Lee lee) const {
    return Parte<Registro>(clave, definicion.GetHijo(clave), parte, lee);
  }

  const ElementoNotacion& definicion;

 private:
  const std::string token, lineas;
};

// Step actions; each ticks with the entity.
bool LeeAcciones(Bicho& bicho, const Lector& lector) {
  const ElementoNotacion* lista = lector.definicion.GetHijo("ACCIONES");
  for (int i = 0; lista && i < lista->NumHijos(); ++i) {
    std::unique_ptr<Accion> accion;
    if (!lector.Parte<RegistroAcciones>(
            "ACCIONES", lista->GetHijoPorIndice(i), accion,
            [&](Accion& a, const ElementoNotacion& datos) { return a.Preparar(datos) && a.Vincular(bicho); }))
      return false;
    if (accion) bicho.acciones.push_back(std::move(accion));
  }
  return true;
}

std::unique_ptr<SpriteEscena> LeeSprite(const Bicho& bicho, const ElementoNotacion* datos) {
  auto sprite = std::make_unique<SpriteEscena>();
  return datos && sprite->Lee(bicho.GetEscenario(), *datos) ? std::move(sprite) : nullptr;
}

bool LeeAnimador(Bicho& bicho, const Lector& lector) {
  const ElementoNotacion* elemento = lector.definicion.GetHijo("ANIMADOR");
  if (!elemento) return true;
  if (const ElementoNotacion* clase = elemento->GetHijoPorIndice(0);
      clase && clase->ComoTexto() == "Animador2d") {
    bicho.sprite = LeeSprite(bicho, elemento->GetHijoPorIndice(1));
    return bicho.sprite || lector.Falla("ANIMADOR", "has a sprite that doesn't read");
  }
  const auto lee = [&](Animador& animador, const ElementoNotacion& datos) {
    animador.SetDueno(bicho);
    return animador.Inicializa(bicho.token, datos, bicho.GetEscenario());
  };
  if (!lector.Parte<RegistroAnimadores>("ANIMADOR", bicho.animador, lee)) return false;
  return bicho.animador || lector.Falla("ANIMADOR", "names an unknown class");
}

// The parts that it has before it has a side and a behaviour.
bool LeePartes(Bicho& bicho, const Lector& lector) {
  using Datos = const ElementoNotacion&;
  const ElementoNotacion& definicion = lector.definicion;
  if (!lector.Parte<RegistroFormas>("VOLCOLISION", bicho.forma,
                                    [](FormaSimple& forma, Datos datos) { return forma.Lee(datos); }))
    return false;
  bicho.tipoColision = LeeTipoColision(definicion.GetHijo("TIPOCOLISION"));
  AvisaSiFalta(bicho.tipoColision != TipoColision::Otro, "entity " + std::string(bicho.token), "TIPOCOLISION",
               definicion.GetCadena("TIPOCOLISION"));
  if (!lector.Parte<RegistroVistas>("VISTA", bicho.vista, [&](Vista& vista, Datos datos) {
        return vista.LeerDefinicion(datos, bicho);
      }))
    return false;
  if (!LeeAnimador(bicho, lector)) return false;
  if (!lector.Parte<RegistroMotores>("MOTOR", bicho.motor, [&](Motor& motor, Datos datos) {
        return motor.LeerDefinicion(datos, bicho);
      }))
    return false;

  if (const ElementoNotacion* doble = definicion.GetHijo("DUMMY")) {
    bicho.dummy = std::make_unique<DummyBicho>(bicho);
    if (!bicho.dummy->Lee(*doble)) return lector.Falla("DUMMY", "has a part that doesn't read");
  }
  // These two show their rifle only when they use it.
  for (std::string_view papel : {"FRANCOTIRADOR", "CANTORA"})
    if (RosterAliados::IndicePorNombre(bicho.token) == RosterAliados::IndicePorNombre(papel))
      bicho.OcultaNodoModelo("fusil");
  if (const ElementoNotacion* manejo = definicion.GetHijo("PUNTOMANEJO")) {
    bicho.puntoManejo = std::make_unique<PuntoManejo>();
    if (!bicho.puntoManejo->Lee(*manejo)) return lector.Falla("PUNTOMANEJO", "doesn't read");
  }
  if (!LeeAcciones(bicho, lector)) return false;
  if (const ElementoNotacion* color = definicion.GetHijo("COLORPUNTOLIBRETA"))
    bicho.colorLibreta = static_cast<int32_t>(Valor(kColoresLibreta, color->ComoTexto()));
  if (const ElementoNotacion* zona = definicion.GetHijo("ZONASELECCION");
      zona && !zona->GetHijoPorIndice(0)) {
    bicho.zonaSeleccion = RegistroVolumenes::CreaPorNombre("Cilindro");
    bicho.zonaSeleccion->Lee(nullptr);
  } else if (!lector.Parte<RegistroVolumenes>("ZONASELECCION", bicho.zonaSeleccion,
                                              [](Volumen& v, Datos datos) { return v.Lee(&datos); })) {
    return false;
  }

  // Without a class it simply lacks the sense.
  const auto sentido = [&](std::string_view clave) {
    const ElementoNotacion* e = definicion.GetHijo(clave);
    return e && e->GetHijoPorIndice(0) ? e : nullptr;
  };
  constexpr float kAlcanceOlfato = 50;
  return lector.Parte<RegistroOidos>("OIDO", sentido("OIDO"), bicho.oido, [&](Oido& oido) {
    oido.Inicia(bicho);
    oido.SetActivo(true);
  }) && lector.Parte<RegistroOlfatos>("OLFATO", sentido("OLFATO"), bicho.olfato, [&](Olfato& olfato) {
    olfato.Inicia(bicho, kAlcanceOlfato);
    olfato.SetActivo(true);
  });
}

}  // namespace

bool Bicho::Carga(const ElementoNotacion& definicion, const Bicho* plantilla) {
  if (LeeDefinicion(definicion, plantilla)) return true;
  Libera();
  return false;
}

bool Bicho::LeeDefinicion(const ElementoNotacion& definicion, const Bicho* plantilla) {
  const Lector lector(definicion);
  token = definicion.GetNombre32("TOKEN", "DESCONOCIDO");
  if (!definicion.Tiene("TOKEN")) return lector.Falla("TOKEN", "is missing");

  if (plantilla) {
    if (const ElementoNotacion* suya = definicion.GetHijo("POS")) suya->DaPorLeido();
    Coloca(plantilla->escenario, {plantilla->lugar.punto});
  } else {
    const ElementoNotacion* pos = definicion.GetHijo("POS");
    if (!pos || !pos->Tiene("ESC") || !pos->Tiene("XYZ")) return lector.Falla("POS", "needs ESC and XYZ");
    escenario = mundo->IndiceEscenario(pos->GetCadena("ESC"));
    if (escenario < 0)
      Informa(Gravedad::Aviso, "entity %s: the mission has no scenario %s", token.c_str(),
              pos->GetCadena("ESC").c_str());
    lugar.punto = pos->GetVector3("XYZ");
  }
  fantasma = definicion.GetBool("BICHO_ES_FANTASMA");
  angulo = definicion.GetAngulo("ANGULO");
  radioManejo = definicion.GetReal("RADIOEXTRAMANEJO", 5);
  const Vector3 pedida = lugar.punto;
  SituaEnSuelo();
  if (!plantilla && EnPlanta(lugar.punto) != EnPlanta(pedida)) {
    char donde[80];
    std::snprintf(donde, sizeof donde, "there is no ground at ( %g %g ), so it begins elsewhere", pedida.x,
                  pedida.y);
    lector.Avisa(donde);
  }
  if (!plantilla && definicion.Tiene("BICHOENCUAD") && lugar.sector &&
      !lugar.sector->Es(Sector::kTransitable))
    lector.Avisa("lies where nobody can go to pick it up");

  if (!LeePartes(*this, lector)) return false;

  const std::string suBando = definicion.GetCadena("BANDO");  // any other word leaves it neutral
  AvisaSiFalta(SetBandoPorNombre(suBando), "entity " + std::string(token), "BANDO", suBando);
  if (const ElementoNotacion* lista = definicion.GetHijo("PUEDE_CONDUCIR"))
    for (int i = 0; i < lista->NumHijos(); ++i) {
      const std::string_view cual = lista->GetHijoPorIndice(i)->ComoTexto();
      const auto bit = Valor(kConducibles, cual);
      AvisaSiFalta(bit != 0, "entity " + std::string(token) + ": PUEDE_CONDUCIR", "vehicle", cual);
      conducibles |= bit;
    }
  if (bandoInicial == Bando::Aleman && conducibles & Habitaculo::kMonta &&
      !(conducibles & Habitaculo::kMontaAleman))
    lector.Avisa("is on side ALEMAN, which rides with MONTA_ALEMAN, not MONTA");
  cargado = true;

  if (!definicion.GetBool("FLOTANDO") && lugar.sector) {
    lugar.punto.z = lugar.sector->GetAltura({lugar.punto.x, lugar.punto.y});
    estado |= kMovido;
  }
  if (definicion.GetBool("VELOCIDADES_PREFIJADAS")) estado |= kVelocidadesPrefijadas;
  if (!LeeMochila(definicion)) return lector.Falla("its backpack", "has a size that can't be");
  if (definicion.Tiene("USAHAB")) usaHabitaculo = std::make_unique<UsaHabitaculo>(*this);
  if (const ElementoNotacion* cabina = definicion.GetHijo("HABITACULO")) {
    habitaculo = std::make_unique<Habitaculo>(*this);
    if (!habitaculo->Lee(*cabina)) return lector.Falla("HABITACULO", "needs its seats, in DATOS");
  }
  if (const ElementoNotacion* dentro = definicion.GetHijo("BICHOS");
      dentro && !mundo->LeeBichos(*dentro, this))
    return lector.Falla("BICHOS", "holds something that it can't carry");

  vidaMaxima = definicion.GetEntero("VIDA");  // a creature's behaviour reckons its life from that
  std::unique_ptr<Comportamiento> nuevo;
  if (!lector.Parte<RegistroComportamientos>(
          "COMPORTAMIENTO", nuevo,
          [](Comportamiento& c, const ElementoNotacion& datos) { return c.LeerDefinicion(datos); }))
    return false;
  if (nuevo && !SetComportamiento(std::move(nuevo))) return lector.Falla("COMPORTAMIENTO", "can't be bound");

  if (vida < 1) vida = vidaMaxima;
  idAyuda = EsMiembroEquipo(*this) ? GetFilaDatosAliado(RosterAliados::IndiceDeBicho(*this)).textoNombre
                                   : IdTexto::Ninguno;
  if (idAyuda == IdTexto::Ninguno) {
    const std::string ayuda = definicion.GetCadena("HTIP");
    idAyuda = IdTextoDe(ayuda);
    AvisaSiFalta(!tablaCadenas || tablaCadenas->Tiene(idAyuda), "GLOBAL.STR", "text", ayuda);
  }
  transferibleAAleman = definicion.GetBool("TRANSFERIBLEAALEMAN");
  transferibleAChusma = definicion.GetBool("TRANSFERIBLEACHUSMA");
  peso = definicion.GetEntero("PESOENGRAMOS");
  nuncaResaltado = definicion.GetBool("NUNCA_FLASHEABLE");
  if (const ElementoNotacion* color = definicion.GetHijo("COLOR_FLASHEABLE");
      color && color->NumHijos() == 3) {
    const auto byte = [&](int i) { return static_cast<uint8_t>(color->GetHijoPorIndice(i)->ComoEntero()); };
    colorDestello = {byte(0), byte(1), byte(2)};
  }
  if (definicion.Tiene("SILUETA_VIRTUAL_BITMAP_DUMMY")) silueta = Silueta::Bitmap;
  if (definicion.GetBool("SILUETA_VIRTUAL_ZONA_SELECCION")) silueta = Silueta::ZonaSeleccion;
  if (silueta == Silueta::Bitmap)
    siluetaBitmap = LeeSprite(*this, definicion.GetHijo("SILUETA_VIRTUAL_BITMAP_DUMMY"));
  if (siluetaBitmap) siluetaBitmap->PonSoloSilueta();
  nombreImagen = definicion.GetCadena("JPG");
  tipoTraza = static_cast<TipoTraza>(Valor(kTiposTraza, definicion.GetCadena("TIPOTRAZA")));
  if (definicion.GetBool("NO_RECIBE_IMPACTOS_DE_BALA")) estado |= kInmuneABalas;
  return true;
}

bool Bicho::IniciaSimple(std::string_view nombre, std::string_view nombreBando, std::string_view ayuda,
                         std::unique_ptr<PuntoManejo> manejo) {
  token = nombre;
  idAyuda = IdTextoDe(ayuda);
  puntoManejo = std::move(manejo);
  cargado = SetBandoPorNombre(nombreBando);
  return cargado;
}
