// Picks, tick by tick, the one thing that a soldier should attend to.
#pragma once

#include <array>
#include <optional>
#include <utility>
#include <vector>

#include "Cuerpo/Sentidos/RepartoReacciones.h"
#include "Cuerpo/Sentidos/VigilanciaEstado.h"
#include "Gente/Soldados/Estimulo.h"

struct EventoRuido;
struct DatosTipoSoldado;

// What is in sight is reported again on every tick. A noise or a message waits until it is taken, or until he
// stops listening for its like; when something more urgent comes it is put off.
class Sentidos {
 public:
  void AsignarDueno(Bicho& bicho) { dueno = &bicho; }
  void ConoceRango(const DatosTipoSoldado& tipo);  // soldiers of some ranks see through disguises
  void PreparaVista(bool enAlarma);                // tells the owner's cone what to look for
  void Actualizar();                               // once a tick, after his eyes and ears
  void Serializa(FlujoMemoria& flujo);

  void SetActivos(bool activos);
  void Recibe(const Estimulo& estimulo);  // takes in a stimulus as if he had noticed it himself

  // None on a ladder: whatever he did about it would make him let go.
  const Estimulo* PrimerEstimulo() const;
  std::optional<Estimulo> TomaEstimulo();

  // What he has heard, or been told, while something else kept him: the last of each kind. It comes up again
  // when he is done.
  void Aplaza(const Estimulo& estimulo);
  void RepasaAplazados();

  // To one who sleeps or sits: takes the stimulus, and answers where it is if it is enough to get him up.
  std::optional<PosicionMundo> TomaSobresalto();

  // From now on only what is at least as urgent as the threshold, if there is one, and not among those.
  void Filtra(TipoEstimulo umbral, uint64_t ignorados);
  void IgnorarEstimulos(uint64_t tipos, int32_t ticks);
  bool Ignora(TipoEstimulo tipo) const { return ticksIgnorado[static_cast<size_t>(tipo)] > 0; }

  // Bodies: one that he has noticed is less urgent, and one that he has seen to is nothing to him.
  void MarcaNotado(Bicho& cuerpo) { Recuerda(cuerpo); }
  bool PrimeraRespuesta(Bicho& cuerpo) { return !std::exchange(Recuerda(cuerpo).respondido, true); }
  void MarcaVisto(Bicho& cuerpo) { Recuerda(cuerpo).visto = true; }
  void MarcarCadaveresCercanos(const Bicho& cadaver);  // the bodies nearby count as seen to, and taken away

  void SetGranadas(int32_t cuantas) { granadas = cuantas; }
  bool LlevaGranadas() const { return granadas > 0; }
  bool GastaGranada() { return granadas > 0 && --granadas > 0; }  // false when none is left

  struct Senuelos {
    static constexpr int32_t kPaciencia = 3;
    void Anota(const PosicionMundo& donde) { ultimo = donde, veces += !Harto(); }
    // He has gone to decoys too often, and hears them no more.
    bool Harto() const { return veces >= kPaciencia; }

    int32_t veces = 0;  // how often he has gone to a decoy
    PosicionMundo ultimo;
  } senuelos;

  bool alertado = false, enCombate = false;  // either way an intruder is no mere suspect
  bool sospechando = false;                  // now an intruder is a mere suspect, however near
  bool escuchaSonidos = true, puedeMoverse = true;
  VigilanciaEstado rastro;  // holds the footprint that he has last been told of

 private:
  struct Recuerdo {
    Ref<Bicho> cuerpo;
    bool visto = false, respondido = false;
  };

  bool Admite(TipoEstimulo tipo) const;
  bool ReconoceIntruso(const Bicho& otro, bool cerca) const;
  void Ve(Bicho& otro, bool cerca);
  bool VeCosa(Bicho& cosa);
  void VeFoso(Bicho& foso);
  void VeIntruso(const Blanco& intruso);
  void VePrisionero(Bicho& companero);
  void VeCuerpo(Bicho& cuerpo);
  void VePisada(Bicho& pisada);
  void NotaCompaneroAlPaso();
  void Oye();
  Estimulo Clasifica(const EventoRuido& ruido);
  void RecogeTurno();
  bool PreguntaObjetivo(Bicho& companero, TipoEstimulo tipo);
  const Recuerdo* BuscaRecuerdo(const Bicho& cuerpo) const;
  Recuerdo& Recuerda(Bicho& cuerpo);

  Bicho* dueno = nullptr;  // owns the behaviour that owns this
  bool activos = true;
  int32_t granadas = 0;
  bool ss = false, oficial = false;
  Estimulo actual;
  std::vector<Estimulo> aplazados;
  Estimulo enTurno;  // a noise that others have heard too: who goes is known on the next tick
  RepartoReacciones::Plaza plaza;
  TipoEstimulo umbral = TipoEstimulo::Ninguno;
  uint64_t ignorados = 0;
  std::array<int32_t, kNumTiposEstimulo> ticksIgnorado{};
  std::vector<Recuerdo> recuerdos;
};
