#include "Cosas/Armas/ComporGranadas.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Armas/EfectoAccion.h"
#include "Cosas/Armas/Montones.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"

namespace {

void CreaNube(std::string_view base, const std::string& clase, int radio, int altura, const char* listas,
              const Bicho& junto, const PosicionMundo& donde) {
  const std::string cilindro =
      "( Cilindro [ .RADIO " + std::to_string(radio) + " .ALTURA " + std::to_string(altura) + " ] )";
  CreaBichoDeTexto(mundo->generadorTokens.NuevoToken(base),
                   ".VOLCOLISION " + cilindro + " .TIPOCOLISION ATRAVESABLE .NO_RECIBE_IMPACTOS_DE_BALA 1" +
                       " .ZONASELECCION " + cilindro + " .LISTAS ( " + listas + " ) .COMPORTAMIENTO ( " +
                       clase + " [ ] )",
                   junto, donde);
}

}  // namespace

void ComporArrojadizo::Desaparece() {
  dueno->SetVisible(false);
  mundo->DesregistraBicho(*dueno, SELE | VISI);
}

void ComporArrojadizo::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  enlace.Atiende(*dueno, codigo, parametro);
  if (codigo == CodigoMensaje::DISPARADO_POR_TRAMPA) {
    Revienta(dueno->GetLugar(), nullptr);
    return Desaparece();
  }
  const auto* lanzamiento = codigo == CodigoMensaje::LANZADO ? parametro.Como<const Lanzamiento>() : nullptr;
  if (!lanzamiento) return;
  lanzador = lanzamiento->lanzador;
  destino = lanzamiento->destino;
  const Bicho* objetivo = lanzamiento->objetivo;
  ticksVuelo = std::max(
      vueloMinimo, Vuelo::TicksHasta(
                       *dueno, {.lanzador = lanzador, .destino = objetivo ? objetivo->GetLugar() : destino}));
  Desaparece();
  mundo->RegistraBicho(*dueno, EJEC);
}

void ComporArrojadizo::Actualizar() {
  if (!ticksVuelo) return;
  if (*ticksVuelo > 0) {
    --*ticksVuelo;
    return;
  }
  ticksVuelo.reset();
  Revienta(destino, lanzador);
  mundo->EliminaBicho(*dueno);
}

void ComporArrojadizo::SerializaCampos(FlujoMemoria& flujo) {
  ComporContado::SerializaCampos(flujo);
  SerializaRef(flujo, lanzador);
  ::Serializa(flujo, destino);
  flujo.Campo(ticksVuelo);
  enlace.Serializa(flujo);
}

void ComporGranada::Revienta(const PosicionMundo& donde, Bicho* quien) {
  const Ataque ataque = quien ? Ataque::ALIADO_DISPARA_GRANADA_POS : Ataque::ANONIMO_DISPARA_GRANADA_POS;
  AplicaEfectoAccion({.fila = GetCondicionAccion(ataque), .actor = quien, .destino = donde});
}

void ComporMolotov::Revienta(const PosicionMundo& donde, Bicho*) {
  CreaNube("13VOTOLOMNOISOLPXE13", "ComporExplosionMolotov", 35, 20, "EJEC CHOC VISI", *dueno, donde);
}

void ComporBombaGas::Revienta(const PosicionMundo& donde, Bicho*) {
  CreaNube("13SAGNOISOLPXE13", "ComporExplosionGas", 50, 50, "EJEC CHOC", *dueno, donde);
}

bool ComporCajaGranadas::AsignarDueno(Bicho& bicho) {
  if (!ComporObjeto::AsignarDueno(bicho)) return false;
  bicho.SetVisibleEnVisoresSinRegistro(true);
  return true;
}
