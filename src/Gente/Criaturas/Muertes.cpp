#include "Gente/Criaturas/Muertes.h"

#include <array>
#include <string_view>

#include "Base/utils/EnOrden.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/Avisos/Voz.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Mundo.h"

namespace muertes {
namespace {

// In place of an animation: what the posture says, and what fits somebody who is tied up or stunned.
constexpr IdAnimacion kPorPostura = -2, kPorCondicion = -3, kNada = kSinAnimacion;

// What is played while the creature is wounded, while it dies, and when it is dead.
struct Fila {
  TipoMuerte tipo;
  IdAnimacion herido = kNada, muriendo = kNada, muerto = kNada;
  Final final = Final::YaMismo;
  bool detiene = false;  // one who is only wounded
};

constexpr Fila EnElAire(TipoMuerte tipo) {
  return {tipo, ANIM_HERIDO, kPorCondicion, ANIM_MUERTO_QUIETO, Final::Motor};
}

constexpr auto kFilas = [] {
  using enum TipoMuerte;
  return std::to_array<Fila>({
      {Normal, kPorPostura, kPorPostura, kPorPostura, Final::Animacion, true},
      {Degollado, kNada, ANIM_MORIR_CUCHILLO_CUELLO, ANIM_MORIR_CUCHILLO_CUELLO_QUIETO, Final::Animacion,
       true},
      {EnFachada, ANIM_FACHADA_HERIDO, ANIM_FACHADA_CAERSE_HERIDO_T3, ANIM_FACHADA_MUERTO_QUIETO,
       Final::Motor, true},
      {EnPoste, ANIM_HERIDO_EN_POSTE, ANIM_POSTE_CAERSE_HERIDO_T3, ANIM_POSTE_MUERTO_QUIETO, Final::Motor,
       true},
      {EnEscala, ANIM_HERIDO_EN_ESCALA, ANIM_ESCALA_CAERSE_HERIDO_T3, ANIM_ESCALA_MUERTO_QUIETO, Final::Motor,
       true},
      EnElAire(EnCable),
      EnElAire(EnCanalon),
      EnElAire(Cayendo),
      EnElAire(SaltandoValla),
      {EnHabitaculo, kNada, kNada, ANIM_MUERTO_QUIETO, Final::YaMismo},
      {Nadando, ANIM_NADAR_HERIDO, ANIM_MORIR_NADANDO, ANIM_MORIR_NADANDO_QUIETO, Final::Animacion},
      {Buceando, ANIM_BUCEANDO_HERIDO, ANIM_MORIR_BUCEANDO, ANIM_MORIR_BUCEANDO_QUIETO, Final::Animacion},
      {Explosion, kNada, kNada, kNada, Final::Explosion, true},
      {Quemado, kNada, kPorCondicion, kPorCondicion, Final::Animacion, true},
      {TipoMuerte{14}},  // these three are no kinds of death
      {TipoMuerte{15}},
      {TipoMuerte{16}},
      {Tiburon, ANIM_BUCEANDO_HERIDO, ANIM_MORIR_BUCEANDO, ANIM_MORIR_BUCEANDO_QUIETO, Final::Animacion,
       true},
      {Atontado, ANIM_ATONTADO_HERIDO, ANIM_ATONTADO_MORIR, ANIM_ATONTADO_MORIR_QUIETO, Final::Animacion,
       true},
      {Atado, ANIM_ATADO_HERIDO, ANIM_ATADO_MORIR, ANIM_ATADO_MORIR_QUIETO, Final::Animacion, true},
      {Congelado, kNada, ANIM_MORIR_CONGELADO, ANIM_MORIR_CONGELADO_QUIETO, Final::Animacion},
      {EnParacaidas, kNada, ANIM_CAER_MUERTO_PARACAIDAS, ANIM_CAER_MUERTO_PARACAIDAS_QUIETO,
       Final::Paracaidas},
      {Electrocutado, ANIM_ELECTROCUTADO_HERIDO, kPorPostura, kPorPostura, Final::Animacion, true},
      {Ahogado, kNada, ANIM_MORIR_BUCEANDO, ANIM_MORIR_BUCEANDO_QUIETO, Final::Animacion},
  });
}();
static_assert(EnOrden(kFilas, &Fila::tipo) && kFilas.back().tipo == TipoMuerte::Ahogado);

const Fila& De(TipoMuerte tipo) { return kFilas[static_cast<size_t>(tipo)]; }

void EnSuDoble(const Bicho& bicho, const auto& accion) {
  if (bicho.dummy && bicho.dummy->Activo() && bicho.dummy->animador) accion(*bicho.dummy->animador);
}

constexpr float kVolumenGrito = 0.75f;

uint32_t Tick() { return mundo ? static_cast<uint32_t>(mundo->Tick()) : 0; }

// One of several cries, which are numbered from the first on.
TipoSonido UnoDe(TipoSonido primero, uint32_t cuantos) { return Variante(primero, Tick() % cuantos); }

TipoSonido VozHerido(bool japones) { return japones ? TipoSonido::JP14 : TipoSonido::AL14; }

TipoSonido VozMuerte(TipoMuerte tipo, bool japones) {
  if (tipo == TipoMuerte::Degollado || tipo == TipoMuerte::Quemado) return TipoSonido::Ninguno;
  if (tipo == TipoMuerte::Buceando || tipo == TipoMuerte::Ahogado) return UnoDe(TipoSonido::BUJ1, 6);
  if (Tick() % 2) return VozHerido(japones);
  return japones ? TipoSonido::JP11 : TipoSonido::AL11;
}

}  // namespace

Final FinalDe(TipoMuerte tipo) { return De(tipo).final; }
bool DetieneAlHerido(TipoMuerte tipo) { return De(tipo).detiene; }

bool PisaSuelo(const Bicho& bicho, TipoSuelo suelo) {
  const Sector* sector = bicho.GetSector();
  if (!sector && bicho.GetTransporte()) sector = bicho.GetTransporte()->GetSector();
  return sector && sector->suelo == suelo;
}

// --- Animations ---

IdAnimacion AnimHerido(const Bicho& bicho, TipoMuerte tipo) {
  const IdAnimacion id = De(tipo).herido;
  return id == kPorPostura ? bicho.estadoLogico.AnimHerido() : id;
}

IdAnimacion AnimMuriendo(const Bicho& bicho, TipoMuerte tipo, Condicion condicion) {
  constexpr std::array<IdAnimacion, 3> kPorSuCondicion{ANIM_MUERTO, ANIM_ATADO_MORIR, ANIM_ATONTADO_MORIR};
  const IdAnimacion id = De(tipo).muriendo;
  if (id == kPorCondicion) return kPorSuCondicion[static_cast<size_t>(condicion)];
  return id == kPorPostura ? bicho.estadoLogico.AnimMuerte() : id;
}

IdAnimacion AnimMuerto(const Bicho& bicho, TipoMuerte tipo, Condicion condicion, IdAnimacion muriendo) {
  constexpr std::array<IdAnimacion, 3> kPorSuCondicion{kPorPostura, ANIM_ATADO_MORIR_QUIETO,
                                                       ANIM_ATONTADO_MORIR_QUIETO};
  IdAnimacion id = De(tipo).muerto;
  if (id == kPorCondicion) id = kPorSuCondicion[static_cast<size_t>(condicion)];
  if (id == kPorPostura) return EstadoLogico::AnimQuieto(muriendo);
  return tipo == TipoMuerte::EnHabitaculo && PisaSuelo(bicho, TipoSuelo::Agua) ? ANIM_MORIR_NADANDO_QUIETO
                                                                               : id;
}

bool LaPoneElMotor(TipoMuerte tipo) {
  return tipo == TipoMuerte::EnFachada || tipo == TipoMuerte::EnPoste || tipo == TipoMuerte::EnEscala;
}

void Anima(Bicho& bicho, IdAnimacion id) {
  bicho.PideAnimLibre(id);
  EnSuDoble(bicho, [id](Animador& doble) { doble.PideAnimLibre(id, -1, 1); });
}

void EmpiezaHerido(Bicho& bicho, IdAnimacion id) {
  bicho.PideAnimHerido(true, id);
  EnSuDoble(bicho, [id](Animador& doble) { doble.PideAnimHerido(id); });
}

void TerminaHerido(Bicho& bicho) {
  bicho.PideAnimHerido(false, kSinAnimacion);
  EnSuDoble(bicho, [](Animador& doble) { doble.QuitaAnimHerido(); });
}

void Enciende(Bicho& bicho) {
  bicho.CambiaRepresentacion("QUEMADO.ANI");
  bicho.PonQuemandose(true);
  EnSuDoble(bicho, [](Animador& doble) {
    doble.AsignaRepresentacion("QUEMADO.ANI");
    doble.PonQuemandose(true);
  });
}

void Apaga(Bicho& bicho) {
  bicho.PonQuemandose(false);
  EnSuDoble(bicho, [](Animador& doble) { doble.PonQuemandose(false); });
}

void PonSaco(Bicho& bicho, bool quemado) {
  bicho.CambiaRepresentacion(quemado                              ? "SACOQUEMADO.ANI"
                             : bicho.estado & Bicho::kSinUniforme ? "SACODESNUDO.ANI"
                                                                  : "SACO.ANI");
}

// --- Cries ---

void PrecargaGritos() {
  using enum TipoSonido;
  for (const TipoSonido grito : {HERI, MUE1, AL11, AL14, JP11, JP14}) PrecargaSonidoFisico(grito);
}

void Grita(Bicho& bicho, TipoMuerte tipo, bool muriendo, bool japones) {
  const Bicho& donde = bicho.GetTransporte() ? *bicho.GetTransporte() : bicho;
  const bool sumergido = PisaSuelo(donde, TipoSuelo::Submarino);
  if (tipo == TipoMuerte::EnHabitaculo || tipo == TipoMuerte::Nadando || (sumergido && !muriendo)) return;
  const TipoBicho clase = bicho.tipo;
  const bool animal = clase == TipoBicho::MORSA || clase == TipoBicho::PINGUINO ||
                      (bicho.marcas & (kMarcaPerro | kMarcaTiburon));
  if (muriendo && !sumergido && !animal) EmiteRuido(TipoRuido::CACU, donde.GetLugar(), &bicho);

  if (bicho.GetBando() == Bando::Aliado)
    LanzaVozBicho(bicho, !muriendo ? TipoVoz::Herido : sumergido ? TipoVoz::MuertoBuceando : TipoVoz::Muerto);
  else if (bicho.GetBando() == Bando::Aleman && EsSoldado(clase))
    LanzaSonidoFisico(muriendo ? VozMuerte(tipo, japones) : VozHerido(japones), donde, kVolumenGrito);
  else if (bicho.GetBando() == Bando::Neutral && clase == TipoBicho::CHUSMA && !sumergido)
    LanzaSonidoFisico(Tick() % 2 ? TipoSonido::AL14 : TipoSonido::AL11, donde, kVolumenGrito);
}

void GritaArdiendo(const Bicho& bicho, bool japones) {
  LanzaSonidoFisico(japones ? UnoDe(TipoSonido::MPJ1, 3) : UnoDe(TipoSonido::MPL1, 4), bicho, kVolumenGrito);
}

}  // namespace muertes
