#include "Cosas/Armas/Montones.h"

#include <algorithm>
#include <array>
#include <string>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Cosas/Armas/ComporRadios.h"
#include "Cosas/Armas/LimitesInventario.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Cosas/Armas/TablaArmas.h"
#include "Gente/Equipo/ComporTraje.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Mundo.h"

namespace {

// Those that join their own kind by adding up their units.
bool SeAmontona(TipoBicho tipo) {
  using enum TipoBicho;
  constexpr std::array kTipos{TABACO,      BOTIQUIN,   GRANADA,   MINA,          MINACONTRACARRO, MOLOTOV,
                              LATA_COMIDA, BOMBA_HUMO, BOMBA_GAS, ESCALA_SABANA, AMPOLLA};
  return std::ranges::count(kTipos, tipo);
}

// The same ammunition, or the same rank.
bool DeLaMismaClase(const Bicho& objeto, const Bicho& monton) {
  if (const auto* nueva = objeto.Datos<DatosMunicion>(), *vieja = monton.Datos<DatosMunicion>();
      nueva && vieja)
    return nueva->municion == vieja->municion && vieja->Limitada();
  if (const auto* nuevo = objeto.Datos<DatosTraje>(), *viejo = monton.Datos<DatosTraje>(); nuevo && viejo)
    return nuevo->rango == viejo->rango && viejo->SeAmontona();
  if (const auto* nuevo = objeto.Datos<DatosTrapo>(), *viejo = monton.Datos<DatosTrapo>(); nuevo && viejo)
    return nuevo->rango == viejo->rango;
  return true;
}

// Three papers make one bundle. Whoever completes it sets off its event.
void JuntaPapeles(DatosDocumento& legajo, const DatosDocumento& otro, Bicho& monton) {
  legajo.tipo |= otro.tipo;
  if (legajo.tipo != DatosDocumento::kCompleto) return;
  monton.idAyuda = IdTextoDe("DOJU");
  LanzaEvento(std::exchange(legajo.evento, {}));
}

// What would come of joining two: who stays, with how much, and who is used up.
struct Fusion {
  const Bicho *queda, *gastado;
  int64_t unidades, balas = 0;
};

std::optional<Fusion> Fusiona(const Bicho& objeto, const Bicho& monton) {
  const auto *nuevo = objeto.Datos<DatosCantidad>(), *viejo = monton.Datos<DatosCantidad>();
  if (!nuevo || !viejo || &objeto == &monton) return std::nullopt;

  Fusion fusion{&monton, &objeto, int64_t{nuevo->unidades} + viejo->unidades};
  if (objeto.tipo != monton.tipo) {
    if (SeGastaElMonton(objeto, monton)) std::swap(fusion.queda, fusion.gastado);
    const auto* ampolla = fusion.gastado->Datos<DatosAmpolla>();
    fusion.unidades =
        int64_t{fusion.queda->Datos<DatosCantidad>()->unidades} + (ampolla ? ampolla->Dosis() : 0);
  }
  for (const Bicho* parte : {&objeto, &monton})
    if (const auto* municion = parte->Datos<DatosMunicion>()) fusion.balas += municion->balas;
  return fusion;
}

Bicho& PonEnMundo(std::unique_ptr<Bicho> nuevo) {
  do nuevo->token = mundo->generadorTokens.NuevoToken("OBJETO");
  while (mundo->BuscaBichoPorToken(nuevo->token));
  return mundo->AnadeBicho(std::move(nuevo));
}

// Made by way of its saved record, so that it looks and weighs the same whatever its definition was.
Bicho* Copia(Bicho& original) {
  FlujoEscritura escrito;
  original.Serializa(escrito);
  FlujoLectura leido({escrito.Datos().begin(), escrito.Datos().end()});
  auto nuevo = std::make_unique<Bicho>();
  nuevo->Serializa(leido);
  if (escrito.Fallo() || leido.Fallo()) {
    Informa(Gravedad::Error, "entity %s can't be split: %s%s", original.token.c_str(),
            escrito.Motivo().c_str(), leido.Motivo().c_str());
    return nullptr;
  }

  uint16_t categorias = std::exchange(nuevo->categorias, 0);
  if (Bicho* portador = original.GetPortador(); portador && portador->objetosLlevados)
    if (const auto* registro = portador->objetosLlevados->BuscaRegistro(original))
      categorias |= registro->categorias;
  nuevo->SetPortador(nullptr);
  Bicho& copia = PonEnMundo(std::move(nuevo));
  mundo->RegistraBicho(copia, categorias);
  mundo->EntraEnBando(copia);
  copia.RestauraTrasCarga();
  copia.SetVisible(true);
  if (copia.animador || copia.sprite) mundo->AnadeIniciado(copia);
  return &copia;
}

}  // namespace

bool ObjetoConCantidadLimitada(const Bicho& objeto) {
  const auto* arma = objeto.Datos<DatosArma>();
  return arma && arma->Limitada();
}

bool ObjetoTieneCantidad(const Bicho& objeto) {
  if (const auto* municion = objeto.Datos<DatosMunicion>()) return municion->Limitada();
  if (const auto* traje = objeto.Datos<DatosTraje>()) return traje->SeAmontona();
  return objeto.Datos<DatosCantidad>() && (SeAmontona(objeto.tipo) || objeto.tipo == TipoBicho::JERINGUILLA ||
                                           objeto.tipo == TipoBicho::TRAPOS);
}

bool SeGastaElMonton(const Bicho& objeto, const Bicho& monton) {
  return objeto.tipo != monton.tipo &&
         (monton.tipo == TipoBicho::CARGADOR || monton.tipo == TipoBicho::AMPOLLA);
}

bool PuedenFusionarseObjetos(const Bicho& objeto, const Bicho& monton) {
  if (!DeLaMismaClase(objeto, monton)) return false;
  if (objeto.Datos<DatosDocumento>()) return &objeto != &monton && monton.Datos<DatosDocumento>();
  const auto fusion = Fusiona(objeto, monton);
  if (!fusion) return false;
  const TipoBicho tipo = fusion->queda->tipo;
  if (tipo == TipoBicho::CARGADOR) return fusion->balas <= GetMaxMunicionCargador(monton);
  if (tipo == TipoBicho::TRAPOS) return fusion->unidades <= INT32_MAX;
  return fusion->unidades <= GetMaxFusionables(tipo) && fusion->balas <= GetMaxMunicion(tipo);
}

Bicho* Bicho::BuscaMontonPara(const Bicho& objeto) const {
  using enum TipoBicho;
  if (!objetosLlevados || !(ObjetoTieneCantidad(objeto) || objeto.Datos<DatosDocumento>())) return nullptr;
  std::array<TipoBicho, 2> tipos{objeto.tipo, objeto.tipo};  // in this order
  if (const auto* datos = objeto.Datos<DatosMunicion>())
    tipos = {CARGADOR, ArmaDeTipoMunicion(datos->municion)};
  else if (objeto.tipo == JERINGUILLA)
    tipos = {AMPOLLA, AMPOLLA};
  else if (objeto.tipo == AMPOLLA)
    tipos = {AMPOLLA, JERINGUILLA};
  const std::vector<Bicho*> llevados = objetosLlevados->GetLista();
  for (const TipoBicho cual : tipos)
    for (Bicho* const otro : llevados)
      if (otro->tipo == cual && otro != &objeto && PuedenFusionarseObjetos(objeto, *otro)) return otro;
  return nullptr;
}

Bicho* Bicho::JuntaObjeto(Bicho& objeto) {
  Bicho* monton = BuscaMontonPara(objeto);
  if (!monton) return nullptr;
  if (auto* legajo = monton->Datos<DatosDocumento>()) {
    JuntaPapeles(*legajo, *objeto.Datos<DatosDocumento>(), *monton);
    return &objeto;
  }
  const Fusion fusion = *Fusiona(objeto, *monton);
  fusion.queda->Datos<DatosCantidad>()->unidades = static_cast<int32_t>(fusion.unidades);
  if (auto* municion = fusion.queda->Datos<DatosMunicion>())
    municion->balas = static_cast<int32_t>(fusion.balas);
  JuntaUniformes(*monton, objeto);
  return fusion.gastado == &objeto ? &objeto : monton;
}

void GastaUnidad(Bicho& monton) {
  auto* datos = monton.Datos<DatosCantidad>();
  if (datos && --datos->unidades > 0) return;
  (monton.GetPortador() ? *monton.GetPortador() : monton).GastaObjeto(monton);
}

Bicho* DejaUnidadEn(Bicho& monton, const PosicionMundo& donde) {
  Bicho* portador = monton.GetPortador();
  if (!portador || !donde.sector) return nullptr;
  Bicho* parte = PartirObjeto(monton);
  if (parte) portador->MeteObjeto(*parte);
  Bicho& unidad = parte ? *parte : monton;
  return portador->DejaObjetoEn(unidad, donde) ? &unidad : nullptr;
}

Bicho* PartirObjeto(Bicho& monton) {
  auto* datos = monton.Datos<DatosCantidad>();
  const bool uniformes = monton.Datos<DatosTraje>() && ObjetoTieneCantidad(monton);
  if (!datos || datos->unidades < 2 ||
      !(SeAmontona(monton.tipo) || uniformes || monton.Datos<DatosMunicion>()))
    return nullptr;
  Bicho* parte = Copia(monton);
  if (!parte) return nullptr;
  if (auto* municion = monton.Datos<DatosMunicion>(); municion && municion->Limitada())
    municion->balas -= parte->Datos<DatosMunicion>()->balas = municion->balas / datos->unidades;
  ReparteUniformes(monton, *parte);
  --datos->unidades;
  parte->Datos<DatosCantidad>()->unidades = 1;
  return parte;
}

Bicho* PartirCargador(Bicho& arma) {
  auto* datos = arma.Datos<DatosArma>();
  if (!datos || !datos->Limitada() || datos->balas < 2) return nullptr;
  Bicho* cargador = CreaObjetoPorNombre(BuscaArma(datos->municion)->cargador, arma);
  auto* suyos = cargador ? cargador->Datos<DatosCargador>() : nullptr;
  if (!suyos) {
    if (cargador) {
      Informa(Gravedad::Error, "entity %s: the macro of its magazine makes none", arma.token.c_str());
      mundo->EliminaBicho(*cargador);
    }
    return nullptr;
  }
  suyos->municion = datos->municion;
  datos->balas -= suyos->balas = datos->balas / 2;
  return cargador;
}

Bicho* CreaObjetoPorNombre(std::string_view macro, const Bicho& junto) {
  const std::string nombre(macro);
  const auto arbol = gestorNotacion->LeeTexto("( MACRO " + nombre + " ENDMACRO )", nullptr, nombre);
  const ElementoNotacion* definicion = arbol ? arbol->Raiz().GetHijoPorIndice(0) : nullptr;
  auto nuevo = std::make_unique<Bicho>();
  if (!definicion || !nuevo->Carga(*definicion, &junto)) {
    Informa(Gravedad::Error, "the macro %s is missing, or defines no item", nombre.c_str());
    return nullptr;
  }
  Bicho& objeto = PonEnMundo(std::move(nuevo));
  mundo->RegistraBicho(objeto, SELE);
  mundo->LeeListasBicho(*definicion, objeto);
  objeto.IniciaEnMundo();
  return &objeto;
}

Bicho* CreaBichoDeTexto(const Nombre32& token, const std::string& claves, const Bicho& junto,
                        const PosicionMundo& donde) {
  if (!donde.sector) return nullptr;
  const auto arbol = gestorNotacion->LeeTexto("[ .TOKEN NUEVO " + claves + " ]", nullptr, token.c_str());
  auto nuevo = std::make_unique<Bicho>();
  if (!arbol || !nuevo->Carga(arbol->Raiz(), &junto)) return nullptr;
  nuevo->token = token;
  nuevo->PonPosicion(donde, junto.GetAngulo());
  Bicho& bicho = mundo->AnadeBicho(std::move(nuevo));
  mundo->LeeListasBicho(arbol->Raiz(), bicho);
  bicho.IniciaEnMundo();
  return &bicho;
}
