#include "Cosas/Armas/SitioJunto.h"

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Caminos/SitiosLibres.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"

std::optional<PosicionMundo> BuscaPosLibreJuntoABicho(const Bicho& quien, const Bicho& cosa, bool alAgua) {
  constexpr float kHolgura = 0.5f, kSinForma = 2;
  FormaCilindro bulto;
  bulto.Inicia(kSinForma, kSinForma);
  const FormaSimple& forma = cosa.forma ? *cosa.forma : bulto;
  const float distancia =
      (quien.forma ? quien.forma->RadioEnvolvente() : 0) + forma.RadioEnvolvente() + kHolgura;
  const PatronSitio patron = cosa.tipo == TipoBicho::VEHICULO ? PatronSitio::BordeDelAgua  // a folded boat
                             : alAgua || quien.estadoFisico == EstadoFisico::Buceando ? PatronSitio::Agua
                                                                                      : PatronSitio::Orilla;
  return BuscaSitioJuntoABicho(patron, quien, {&cosa, &forma}, distancia, quien.GetAngulo());
}

bool AlcanceIntercambio(const Bicho& a, const Bicho& b) {
  constexpr float kAlcance = 100;
  if (a.GetTransporte() || b.GetTransporte()) return a.GetTransporte() == b.GetTransporte();
  return a.GetSector() && a.GetEscenario() == b.GetEscenario() &&
         LongitudCuadrada(a.GetPosicion() - b.GetPosicion()) <= kAlcance * kAlcance &&
         Escenario::PasoRectoPosible(a.GetPosicion(), b.GetPosicion(), a.GetSector(), {}).libre;
}
