#include "Cosas/Decorado/Luces.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Decorado/Respuesta.h"
#include "Cuerpo/Animadores/RecursosAnimacion.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Medios/EngineGrafico/GEObjetoSprite.h"
#include "Medios/LibreriaGrafica/Grafico.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr std::array<int32_t, 8> kTicksParpadeo{20, 2, 30, 3, 3, 20, 30, 1};
constexpr int32_t kMasOscura = 10;  // of the glow's rows of colours

}  // namespace

// --- The lamp ---

bool ComporBombilla::Lee(const ElementoNotacion& d) {
  objetivo = d.GetVector3("POS_TARGET_LUZ");
  radioLuz = d.GetReal("RADIO_LUZ", 64);
  velGiro = mates::DeGrados(d.GetEntero("VEL_GIRO"));
  parpadeante = d.GetBool("PARPADEANTE");
  conFocoGrafico = d.GetBool("CON_FOCOGRAFICO");
  destrozoAsociado = d.GetCadena("DESTROZO_ASOCIADO");
  rompible = d.GetBool("ROMPIBLE");
  indiceParpadeo = 0;
  SiguienteParpadeo();
  if (!d.Tiene("POS_TARGET_LUZ")) Informa(Gravedad::Error, "a lamp needs POS_TARGET_LUZ");
  return d.Tiene("POS_TARGET_LUZ");
}

void ComporBombilla::Vincula() {
  foco = &mundo->Percepcion().luces.CreaLuz(dueno->token, conFocoGrafico);
  foco->Coloca(dueno->GetEscenario(), dueno->GetPosicion(), objetivo, radioLuz);
  radioGiro = Distancia(dueno->GetPosicion(), objetivo);
  dueno->mascaraInterfaz |= kRasgoBlanco;
  Alumbra(true);
}

void ComporBombilla::Desvincula() {
  if (foco) mundo->Percepcion().luces.QuitaLuz(*foco);
}

void ComporBombilla::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(objetivo, radioLuz, radioGiro, velGiro, anguloGiro, parpadeante, conFocoGrafico, rompible,
               encendida, rota, cuentaParpadeo);
  SerializaIndice(flujo, indiceParpadeo, kTicksParpadeo.size() - 1, "a blink");
  flujo.Cadena(destrozoAsociado);
  if (dueno && !flujo.Guarda()) foco = mundo->Percepcion().luces.BuscaLuz(dueno->token);
}

void ComporBombilla::Alumbra(bool si) {
  encendida = si;
  if (foco) foco->PonEncendida(si);
  PonCambioMapa(*dueno, destrozoAsociado, si);
}

void ComporBombilla::SiguienteParpadeo() {
  cuentaParpadeo = kTicksParpadeo[indiceParpadeo];
  indiceParpadeo = (indiceParpadeo + 1) % kTicksParpadeo.size();
}

void ComporBombilla::Actualizar() {
  if (rota || !foco) return;
  if (velGiro != 0) {
    anguloGiro += velGiro;
    foco->PonObjetivo(
        lugares::AAltura(geometria::PuntoADistancia(EnPlanta(objetivo), radioGiro, anguloGiro), objetivo.z));
  }
  if (!encendida || !parpadeante || cuentaParpadeo-- > 1) return;
  foco->PonEncendida(!foco->Encendida());
  SiguienteParpadeo();
}

void ComporBombilla::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  if (rota) return;
  if ((codigo == IMPACTO || codigo == PEDRADA) && rompible) {
    rota = true;
    Alumbra(false);
  } else if (codigo == APAGAR || (codigo == ENCENDER && !encendida)) {
    Alumbra(codigo == ENCENDER);
    Respuesta::Da(parametro);
  }
}

// --- The alarm light ---

void ComporLuzAlarma::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  if (codigo == CodigoMensaje::ENCENDER) {
    datos.encendida = true;
    fase = -kMasOscura;
    if (!item) CreaResplandor();
    mundo->RegistraBicho(*dueno, EJEC);
  } else if (codigo == CodigoMensaje::APAGAR) {
    datos.encendida = false;
    item.reset();
    mundo->DesregistraBicho(*dueno, EJEC);
  }
}

void ComporLuzAlarma::CreaResplandor() {
  constexpr unsigned kFilas = kMasOscura + 1;
  constexpr float kTamano = 20;
  const LibreriaGrafica* libreria = mundo->Animaciones().sprites.Libreria("LUZALARMA.GRL");
  const Grafico* grafico = libreria ? libreria->BuscaGrafico("LUZALARMA") : nullptr;
  if (PaletaGrafica* paleta = grafico ? grafico->paleta : nullptr; paleta && paleta->NumFilas() < kFilas) {
    paleta->PonNumFilas(kFilas);
    for (unsigned fila = 0; fila < kFilas; ++fila) {
      const float brillo = 1 - static_cast<float>(fila) / kFilas;
      paleta->CalculaFilaRGB(fila, brillo, brillo, brillo);
    }
  }

  auto objeto = std::make_unique<GEObjetoSprite>();
  sprite = objeto.get();
  sprite->PonGrafico(grafico);
  sprite->modoDibujo = kSuma;
  sprite->filaPaleta = static_cast<unsigned>(std::abs(fase));
  ItemEscena& nuevo = item.emplace();
  nuevo->PonParte(0, std::move(objeto));
  nuevo->plano.PonCilindro(kTamano, kTamano);
  nuevo->Coloca(dueno->GetPosicion());
  nuevo.PonEscenario(dueno->GetEscenario());
}

void ComporLuzAlarma::Actualizar() {
  if (!item) return;
  sprite->filaPaleta = static_cast<unsigned>(std::abs(fase));
  fase = fase < kMasOscura ? fase + 1 : -kMasOscura;
}

void ComporLuzAlarma::RestaurarTrasCarga() {
  if (datos.encendida) CreaResplandor();
}

void ComporLuzAlarma::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.encendida, fase);
  fase = std::clamp(fase, -kMasOscura, kMasOscura);
}
