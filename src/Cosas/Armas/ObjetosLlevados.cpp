#include "Cosas/Armas/ObjetosLlevados.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Armas/TablaArmas.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/SitiosLibres.h"
#include "Mundo/Mundo.h"

namespace {

bool Vigente(const ObjetosLlevados::Registro& r) { return r.objeto && !r.objeto->porEliminar; }

}  // namespace

void ObjetosLlevados::Ata(Bicho& objeto, Bicho* a) const {
  if (manera == Manera::Llevados)
    objeto.SetPortador(a);
  else
    objeto.SetRemolcador(a);
}

bool ObjetosLlevados::Coge(Bicho& objeto) {
  if (&objeto == &dueno || objeto.GetPortador() || objeto.GetRemolcador() || objeto.porEliminar) return false;
  objeto.DejaAberturas();
  const auto categorias = static_cast<uint16_t>(objeto.categorias & ~EJEC);
  registros.push_back({&objeto, categorias});
  mundo->DesregistraBicho(objeto, categorias);
  if (manera == Manera::Llevados) objeto.SetVisible(false);
  Ata(objeto, &dueno);
  objeto.Coloca(dueno.GetEscenario(), dueno.GetLugar());
  return true;
}

bool ObjetosLlevados::Quita(Bicho& objeto) {
  if (!std::erase_if(registros, [&](const Registro& r) { return r.objeto.Get() == &objeto; })) return false;
  Ata(objeto, nullptr);
  return true;
}

bool ObjetosLlevados::Suelta(Bicho& objeto, const PosicionMundo& donde) {
  const Registro* registro = BuscaRegistro(objeto);
  if (!registro || !donde.sector) return false;
  const uint16_t categorias = registro->categorias;
  Quita(objeto);
  const bool bote = objeto.tipo == TipoBicho::VEHICULO;
  objeto.PonPosicion(donde, bote ? RumboAlCostado(dueno.GetPosicion(), donde.punto) : objeto.GetAngulo());
  objeto.ActualizaZonaSeleccion();
  objeto.SetVisible(true);
  mundo->RegistraBicho(objeto, categorias);
  return true;
}

bool ObjetosLlevados::PasaA(ObjetosLlevados& otros, Bicho& objeto) {
  const Registro* registro = BuscaRegistro(objeto);
  if (!registro || &otros == this || &objeto == &otros.dueno) return false;
  otros.registros.push_back({&objeto, registro->categorias});
  Quita(objeto);
  otros.Ata(objeto, &otros.dueno);
  objeto.Coloca(otros.dueno.GetEscenario(), otros.dueno.GetLugar());
  return true;
}

void ObjetosLlevados::Actualiza() {
  std::erase_if(registros, [](const Registro& r) { return !r.objeto; });
  if (dueno.tipo == TipoBicho::JAULA_BAMBU_ACUATICA) return;  // its prisoner has a place of his own
  for (const Registro& r : registros) {
    if (r.objeto->GetLugar() != dueno.GetLugar()) r.objeto->Coloca(dueno.GetEscenario(), dueno.GetLugar());
    if (manera == Manera::Remolcados) r.objeto->SetAnguloMarcado(dueno.GetAngulo());
  }
}

void ObjetosLlevados::Serializa(FlujoMemoria& flujo) {
  registros.resize(flujo.Cuenta(registros.size(), 4));
  for (Registro& r : registros) {
    SerializaRef(flujo, r.objeto);
    flujo.Campos(r.categorias, r.enUso);
  }
}

Bicho* ObjetosLlevados::Busca(const auto& vale) const {
  for (const Registro& r : registros)
    if (Vigente(r) && vale(*r.objeto)) return r.objeto;
  return nullptr;
}

std::vector<Bicho*> ObjetosLlevados::GetLista() const {
  std::vector<Bicho*> lista;
  for (const Registro& r : registros)
    if (Vigente(r)) lista.push_back(r.objeto);
  return lista;
}

Bicho* ObjetosLlevados::Primero() const {
  return Busca([](const Bicho&) { return true; });
}

int32_t ObjetosLlevados::Cuenta() const {
  return static_cast<int32_t>(std::ranges::count_if(registros, Vigente));
}

int32_t ObjetosLlevados::CuentaVivos() const {
  return static_cast<int32_t>(std::ranges::count_if(
      registros, [](const Registro& r) { return Vigente(r) && !(r.objeto->estado & Bicho::kFueraDeJuego); }));
}

int32_t ObjetosLlevados::CuentaTipo(TipoBicho tipo) const {
  return static_cast<int32_t>(std::ranges::count_if(
      registros, [=](const Registro& r) { return Vigente(r) && r.objeto->tipo == tipo; }));
}

int32_t ObjetosLlevados::SumaCargas() const {
  int32_t suma = 0;
  for (const Registro& r : registros)
    if (Vigente(r)) suma += r.objeto->peso;
  return suma;
}

ObjetosLlevados::Registro* ObjetosLlevados::BuscaRegistro(const Bicho& objeto) {
  const auto r = std::ranges::find(registros, &objeto, [](const Registro& x) { return x.objeto.Get(); });
  return r == registros.end() ? nullptr : &*r;
}

Bicho* ObjetosLlevados::BuscaPorTipo(TipoBicho tipo, const Bicho* excluido) const {
  return Busca([=](const Bicho& objeto) { return objeto.tipo == tipo && &objeto != excluido; });
}

Bicho* ObjetosLlevados::BuscaArmaConMunicion(TipoArmaPersonaje arma) const {
  if (arma == TipoArmaPersonaje::Ninguna) return nullptr;
  return Busca([tipo = ArmaDeTipoMunicion(arma)](const Bicho& objeto) {
    if (objeto.tipo != tipo || objeto.ConsultaContenedor()) return false;
    const auto* datos = objeto.Datos<DatosArma>();
    return !datos || datos->balas != 0;
  });
}

Bicho* GetObjetoLlevado(Bicho& portador, TipoBicho tipo, bool enUso) {
  Bicho* objeto = portador.BuscaObjetoDeTipo(tipo);
  if (objeto) objeto->NotificaContenedor(enUso);
  return objeto;
}
