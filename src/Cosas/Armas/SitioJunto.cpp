#include "Cosas/Armas/SitioJunto.h"

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Caminos/SitiosLibres.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"

static FormaCilindro Bulto() {
  constexpr float kPequeno = 2;
  FormaCilindro bulto;
  bulto.Inicia(kPequeno, kPequeno);
  return bulto;
}

static float AlCostado(const Bicho& quien, const FormaSimple& forma) {
  constexpr float kHolgura = 0.5f;
  return (quien.forma ? quien.forma->RadioEnvolvente() : 0) + forma.RadioEnvolvente() + kHolgura;
}

bool EnLaOrilla(const Bicho& quien, const Bicho& bote) {
  const FormaCilindro bulto = Bulto();
  const FormaSimple& forma = bote.forma ? *bote.forma : static_cast<const FormaSimple&>(bulto);
  return BuscaSitioJuntoABicho(PatronSitio::BordeDelAgua, quien, {nullptr, &bulto},
                               AlCostado(quien, forma) / 2, quien.GetAngulo())
      .has_value();
}

std::optional<PosicionMundo> BuscaPosLibreJuntoABicho(const Bicho& quien, const Bicho& cosa, bool alAgua) {
  constexpr float kUnPaso = 20;  // a boat is thrown in: it may lie as far from his feet
  const FormaCilindro bulto = Bulto();
  const FormaSimple& forma = cosa.forma ? *cosa.forma : static_cast<const FormaSimple&>(bulto);
  const PatronSitio patron = cosa.tipo == TipoBicho::VEHICULO ? PatronSitio::BordeDelAgua  // a folded boat
                             : alAgua || quien.estadoFisico == EstadoFisico::Buceando ? PatronSitio::Agua
                                                                                      : PatronSitio::Orilla;
  const float alcance = AlCostado(quien, forma) + (patron == PatronSitio::BordeDelAgua ? kUnPaso : 0);
  return BuscaSitioJuntoABicho(patron, quien, {&cosa, &forma}, alcance, quien.GetAngulo());
}

bool AlcanceIntercambio(const Bicho& a, const Bicho& b) {
  constexpr float kAlcance = 100;
  if (a.GetTransporte() || b.GetTransporte()) return a.GetTransporte() == b.GetTransporte();
  return a.GetSector() && a.GetEscenario() == b.GetEscenario() &&
         LongitudCuadrada(a.GetPosicion() - b.GetPosicion()) <= kAlcance * kAlcance &&
         Escenario::PasoRectoPosible(a.GetPosicion(), b.GetPosicion(), a.GetSector(), {}).libre;
}
