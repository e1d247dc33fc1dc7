#include "Cuerpo/Habitaculos/Habitaculo.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Mundo/Bicho/ClasesMontura.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Sector.h"

namespace {

struct FilaTipo {
  std::string_view nombre;
  uint32_t flags, conducible;
};
constexpr auto kTipos = [] {
  using enum Habitaculo::FlagTipo;
  constexpr uint32_t kVehiculo = kSeMueve | kCambiaDeBando | kConConductor | kTransporte;
  return std::to_array<FilaTipo>({
      {"CAMION", kVehiculo | kEnTierra, kMonturaCamion},
      {"ZODIAC", kVehiculo | kFlota, kMonturaZodiac},
      {"PATRULLERA", kVehiculo | kFlota | kArmado, kMonturaPatrullera},
      {"BARCAZA", kVehiculo | kFlota | kArmado, kMonturaBarcaza},
      {"TANQUE", kVehiculo | kEnTierra | kArmado, kMonturaTanque},
      {"TANQUE_ANFIBIO", kVehiculo | kEnTierra, kMonturaTanque},
      {"WILLIS", kVehiculo | kEnTierra, kMonturaWillis},
      {"NIDO_AMETRALLADORAS", kCambiaDeBando | kConConductor | kEnTierra | kArmado,
       kMonturaNidoAmetralladoras},
      {"CANION_ESTATICO", kCambiaDeBando | kConConductor | kEnTierra | kArmado, kMonturaCanon},
      {"LANCHA_MOTORA", kVehiculo | kFlota, kMonturaLanchaMotora},
      {"AVIONETA", kSeMueve | kEnTierra, kMonturaAvioneta},
      {"ASCENSOR", kSeMueve | kConConductor | kEnTierra | kCuelga | kTransporte, kMonturaAscensor},
      {"SILLA", kEnTierra, kMonturaSilla},
      {"SILLA_ALIADA", kEnTierra, kMonturaSillaAliada},
      {"MESA", kEnTierra, kMonturaMesa},
      {"CAMA", kEnTierra, kMonturaCama},
      {"CARCELBAMBU", kCuelga, 0},
      {"GLOBO", kSeMueve | kConConductor | kEnTierra | kCuelga, kMonturaGlobo},
      {"ELEFANTE", kVehiculo | kEnTierra, kMonturaElefante},
      {"CABALLO", kVehiculo | kEnTierra, kMonturaCaballo},
  });
}();
static_assert(kTipos.size() == static_cast<size_t>(TipoHabitaculo::Caballo) + 1);

uint32_t BitConducible(TipoHabitaculo tipo) { return kTipos[static_cast<size_t>(tipo)].conducible; }

// By EstadoFisico; two of them have no name.
constexpr auto kEstadosFisicos = std::to_array<std::string_view>({"",
                                                                  "FST_ANDANDO",
                                                                  "FST_ESCALANDO",
                                                                  "FST_PASANDO_CABLE",
                                                                  "FST_VOLANDO",
                                                                  "FST_NADANDO",
                                                                  "FST_BUCEANDO",
                                                                  "FST_ENHABITACULO",
                                                                  "FST_CAYENDO",
                                                                  "FST_SALTANDO_VALLA",
                                                                  "FST_ENCARAMANDOSE",
                                                                  "FST_AGACHADO",
                                                                  "FST_ENCORVADO",
                                                                  "FST_PEGADO_PARED",
                                                                  "FST_COGIENDO_ESCALA",
                                                                  "FST_SOLTANDO_ESCALA",
                                                                  "FST_ARRODILLADO",
                                                                  "FST_TUMBADO",
                                                                  "FST_VENTANA_ABAJO",
                                                                  "FST_VENTANA_LATERAL",
                                                                  "FST_TREPANDO",
                                                                  "FST_SALTANDO_TRANSFER",
                                                                  "FST_PASANDO_CANALON",
                                                                  "FST_SALTANDO",
                                                                  "FST_ANDANDO_DE_LADO",
                                                                  "FST_PARAPETADO_LATERAL",
                                                                  "FST_PARAPETADO_ABAJO",
                                                                  "FST_LLEVANDO_ALGO",
                                                                  "FST_APOSTADO_ESQUINA",
                                                                  "FST_PARAPETADO_ALTO",
                                                                  "FST_ESCALANDO_MURO",
                                                                  "FST_COGIENDO_MURO",
                                                                  "FST_SOLTANDO_MURO",
                                                                  "FST_ENTRANDO_HABITACULO",
                                                                  "FST_SALIENDO_HABITACULO",
                                                                  "FST_PEGANDOSE_A_FACHADA",
                                                                  "FST_CAMBIANDO_DE_FACHADA",
                                                                  "FST_ENFACHADA",
                                                                  "FST_VIGILANDO_VENTANA",
                                                                  "FST_EN_EXTERIOR_HABITACULO",
                                                                  "FST_BUSCANDO_EN_VENTANA",
                                                                  "",
                                                                  "FST_EN_PARACAIDAS",
                                                                  "FST_SUJETANDO_GANCHO"});
static_assert(kEstadosFisicos.size() == static_cast<size_t>(EstadoFisico::SujetandoGancho) + 1);

constexpr float kHolguraSuelo = 0.5f;

bool TienePalabra(const ElementoNotacion* lista, std::string_view palabra) {
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    if (lista->GetHijoPorIndice(i)->ComoTexto() == palabra) return true;
  return false;
}

IdAnimacion LeeAnimacion(const ElementoNotacion& e, std::string_view clave) {
  const std::string nombre = e.GetCadena(clave);
  const IdAnimacion id = IndiceAnimacion(nombre);
  AvisaSiFalta(id != kSinAnimacion, clave, "animation state", nombre);
  return id;
}

PlazaHabitaculo::Animaciones LeeAnimaciones(const ElementoNotacion* lista) {
  PlazaHabitaculo::Animaciones tabla;
  for (int i = 0; lista && i < lista->NumHijos(); ++i) {
    const ElementoNotacion& fila = *lista->GetHijoPorIndice(i);
    const std::string nombre = fila.GetCadena("ESTADO_FISICO");
    const auto estado = std::ranges::find(kEstadosFisicos, nombre);
    if (!nombre.empty() && estado != kEstadosFisicos.end())
      tabla.filas[static_cast<size_t>(estado - kEstadosFisicos.begin())] = LeeAnimacion(fila, "SEC");
  }
  return tabla;
}

PlazaHabitaculo LeePlaza(const ElementoNotacion& definicion, int32_t indice) {
  PlazaHabitaculo plaza;
  plaza.indice = indice;
  plaza.entradas = LeeAnimaciones(definicion.GetHijo("ENTRADA"));
  plaza.salidas = LeeAnimaciones(definicion.GetHijo("SALIDA"));
  plaza.posDentro = definicion.GetVector3("XYZ_DENTRO");
  plaza.angDentro = definicion.GetAngulo("ANGULODENTRO");
  plaza.animDentro = LeeAnimacion(definicion, "ANIM_DENTRO");
  plaza.animDentroEnAgua = LeeAnimacion(definicion, "ANIM_DENTRO_EN_AGUA");
  plaza.zonaSelDesplazada = definicion.GetVector3("ZONASELDESPLAZADA");
  plaza.pintable = TienePalabra(definicion.GetHijo("FLAGS"), "PINT");
  plaza.conductor = TienePalabra(definicion.GetHijo("FLAGS"), "COND");
  if (const ElementoNotacion* exterior = definicion.GetHijo("EXTERIOR")) {
    plaza.tieneExterior = true;
    plaza.posFuera = exterior->GetVector3("XYZ_FUERA");
    plaza.angFuera = exterior->GetAngulo("ANGULOFUERA");
  }
  return plaza;
}

void SerializaPlaza(FlujoMemoria& flujo, PlazaHabitaculo& p) {
  for (auto* tabla : {&p.entradas, &p.salidas})
    for (auto& fila : tabla->filas) flujo.Campo(fila);
  flujo.Campos(p.animDentro, p.animDentroEnAgua, p.posDentro, p.angDentro, p.zonaSelDesplazada);
  flujo.Campos(p.tieneExterior, p.posFuera, p.angFuera, p.enExterior);
  flujo.Campos(p.pintable, p.conductor, p.ocupada, p.conConductor);
}

void Vacia(PlazaHabitaculo& plaza) { plaza.ocupada = plaza.conConductor = plaza.enExterior = false; }

// The squad, and the allies who fight beside it.
bool EsIntruso(const Bicho& bicho) { return bicho.marcas & (kMarcaIntruso | kMarcaCombatienteAliado); }

}  // namespace

std::optional<IdAnimacion> PlazaHabitaculo::Animaciones::operator[](EstadoFisico estado) const {
  const auto i = static_cast<size_t>(estado);
  return i < filas.size() ? filas[i] : std::nullopt;
}

IdAnimacion PlazaHabitaculo::Animaciones::Para(const Bicho& quien, EstadoFisico estado) const {
  const IdAnimacion id = (*this)[estado].value_or(kSinAnimacion);
  return quien.TieneAnimacion(id) ? id : kSinAnimacion;
}

bool Habitaculo::Lee(const ElementoNotacion& definicion) {
  azar.SiembraConNombre(dueno.token);
  const std::string donde = "entity " + std::string(dueno.token) + ": HABITACULO",
                    nombre = definicion.GetCadena("TIPO");
  const auto fila = std::ranges::find(kTipos, nombre, &FilaTipo::nombre);
  AvisaSiFalta(fila != kTipos.end(), donde, "TIPO", nombre);
  if (fila != kTipos.end()) {
    tipo = static_cast<TipoHabitaculo>(fila - kTipos.begin());
    flagsTipo = fila->flags;
  }
  const auto flag = [&](std::string_view f) { return TienePalabra(definicion.GetHijo("FLAGS"), f); };
  montableAunHabiendoAlemanes = flag("MONTABLE_AUN_HABIENDO_ALEMANES");
  puedeEstarSeparadoDelSuelo = flag("PUEDE_ESTAR_SEPARADO_DEL_SUELO");
  usaSalidaDefecto = flag("USA_SALIDA_DEFECTO");
  usaEntradaDefecto = flag("USA_ENTRADA_DEFECTO");
  usaSalidaPuntoManejo = flag("USA_SALIDA_PUNTOMANEJO");
  usaSalidaPuntoFueraHab = flag("USA_SALIDA_PUNTOFUERAHAB");
  obviaBandos = flag("OBVIA_BANDOS");
  enganchaAvance = flag("ENGANCHA_AVANCE");
  siempreContiene = !flag("NO_SIEMPRE_CONTIENE");

  const auto anim = [&](std::string_view clave) { return LeeAnimacion(definicion, clave); };
  animConducir = {anim("ANIM_CONDUCIR_HACIA_DELANTE"), anim("ANIM_CONDUCIR_HACIA_ATRAS"),
                  anim("ANIM_CONDUCIR_HACIA_DELANTE_EN_AGUA"), anim("ANIM_CONDUCIR_HACIA_ATRAS_EN_AGUA")};
  posEntrada = definicion.GetVector3("POS_DEFECTO_ENTRADA");
  posSalida = definicion.GetVector3("POS_DEFECTO_SALIDA");
  angEntrada = definicion.GetAngulo("ANG_DEFECTO_ENTRADA");
  angSalida = definicion.GetAngulo("ANG_DEFECTO_SALIDA");
  permiteAliados = definicion.GetBool("PERMITE_ALIADOS", true);
  permiteAlemanes = definicion.GetBool("PERMITE_ALEMANES", true);

  const ElementoNotacion* datos = definicion.GetHijo("DATOS");
  if (!datos) return false;
  for (int i = 0; i < datos->NumHijos(); ++i) plazas.push_back(LeePlaza(*datos->GetHijoPorIndice(i), i));
  if ((flagsTipo & kConConductor) && std::ranges::none_of(plazas, &PlazaHabitaculo::conductor)) {
    Informa(Gravedad::Aviso, "%s: none of its seats is the driver's (COND), so nobody can get in",
            donde.c_str());
    plazas.clear();
  }
  Avisa();
  return true;
}

void Habitaculo::IniciaEnMundo() {
  ultimaPosicion = dueno.GetPosicion();
  ultimoAngulo = dueno.GetAngulo();
}

void Habitaculo::Actualiza() {
  const Vector3& donde = dueno.GetPosicion();
  const Sector* suelo = dueno.GetSector();
  const bool movido = donde != ultimaPosicion || dueno.GetAngulo() != ultimoAngulo;
  const bool enElAire = !suelo || donde.z - suelo->GetAltura(EnPlanta(donde)) > kHolguraSuelo;
  ultimaPosicion = donde;
  ultimoAngulo = dueno.GetAngulo();
  plazasRetiradas = movido || (enElAire && !puedeEstarSeparadoDelSuelo);
  if (plazasRetiradas)
    SuspendePlazas();
  else
    dueno.clasesMontura |= std::exchange(plazasGuardadas, 0);

  ActualizaMarca();
  if (const Bando bando = CalculaBando(); actualizaBando && bando != dueno.GetBando()) dueno.SetBando(bando);
  if (enUso && dueno.atencion.persiguen == 0) {
    enUso = false;
    dueno.marcas &= ~kMarcaDestrozado;
  }
}

// --- In and out ---

bool Habitaculo::PuedeConducirlo(const Bicho& quien) const {
  return (flagsTipo & kConConductor) && (quien.conducibles & BitConducible(tipo));
}

bool Habitaculo::PuedeEntrar(const Bicho& quien) const {
  if (PuedeConducirlo(quien) || quien.GetBandoInicial() == Bando::Neutral) return true;
  return dueno.clasesMontura & quien.conducibles &
         (quien.GetBandoInicial() == Bando::Aliado ? kMonta : kMontaAleman);
}

PlazaHabitaculo* Habitaculo::EligePlaza(const Bicho& quien, const ReservaPlaza* reserva) {
  if (PlazaHabitaculo* suya = reserva ? GetPlaza(reserva->plaza) : nullptr; suya && !suya->ocupada)
    return suya;
  // Whoever can't drive takes the driver's seat last.
  const size_t primera = (flagsTipo & kConConductor) && !PuedeConducirlo(quien) ? 1 : 0;
  for (size_t i = 0; i < plazas.size(); ++i)
    if (PlazaHabitaculo& plaza = plazas[(primera + i) % plazas.size()]; !plaza.ocupada) return &plaza;
  return nullptr;
}

// In these a passenger is in plain view or not seen at all; in the others he is a part of their picture.
bool Habitaculo::EsDescubierto() const {
  using enum TipoHabitaculo;
  return tipo == NidoAmetralladoras || (tipo >= Avioneta && tipo <= Mesa) || tipo == CarcelBambu ||
         tipo == Globo;
}

bool EnGloboVolando(const Bicho& pasajero) {
  const Bicho* globo = pasajero.GetTransporte();
  const auto* datos = globo ? globo->Datos<DatosFaseGlobo>() : nullptr;
  return datos && datos->fase != 0;
}

PasajeroHabitaculo* Habitaculo::Entra(Bicho& quien, EstadoFisico estado) {
  if (&quien == &dueno || (dueno.estado & Bicho::kMuerto) || quien.GetTransporte() ||
      (dueno.motor && dueno.motor->EnMovimientoLibre()) || !PuedeEntrar(quien))
    return nullptr;
  const ReservaPlaza* reserva = BuscaReserva(quien);
  PlazaHabitaculo* plaza = EligePlaza(quien, reserva);
  const bool suya = !reserva || (plaza && reserva->plaza == plaza->indice);
  const bool animar = suya && (!reserva || reserva->animar);
  AnulaReservas(quien);
  if (!plaza) return nullptr;

  PasajeroHabitaculo& pasajero = *pasajeros.emplace_back(std::make_unique<PasajeroHabitaculo>());
  pasajero.bicho = &quien;
  pasajero.plaza = plaza;
  pasajero.plazaReservada = suya;
  plaza->ocupada = true;
  plaza->pasajero = &pasajero;
  plaza->conConductor = plaza->indice == 0 && PuedeConducirlo(quien);
  ++cambios;

  quien.SubeA(dueno);
  if (EsDescubierto()) quien.SetVisible(plaza->pintable);
  if (!EsDescubierto() || plaza->pintable) quien.EnganchaGrafico(dueno);
  PublicaPlazas();
  MarcaAlEntrar();
  const EntradaPasajero entrada{pasajero, estado, animar};
  dueno.Mensaje(CodigoMensaje::PASAJERO_ENTRA, entrada);
  return BuscaPasajero(quien);
}

void Habitaculo::AcomodaPasajero(const PasajeroHabitaculo& pasajero) {
  if (!pasajero.plaza->pintable) pasajero.bicho->DesenganchaGrafico();
  if (enganchaAvance && pasajero.bicho->animador) pasajero.bicho->animador->SetPortador(dueno);
}

bool Habitaculo::PuedeSalirEnEstado(const PasajeroHabitaculo& pasajero, EstadoFisico estado) const {
  return pasajero.plaza->salidas.Para(*pasajero.bicho, estado) != kSinAnimacion;
}

Habitaculo::Salida Habitaculo::PuntoSalida(const PasajeroHabitaculo& pasajero, EstadoFisico estado) const {
  const IdAnimacion animacion = pasajero.plaza->salidas.Para(*pasajero.bicho, estado);
  const Colocacion fin = animacion != kSinAnimacion ? ExtremoDeAnimacion(*pasajero.bicho, animacion, dueno)
                                                    : Colocacion{PuntoLocalAMundoDeBicho(posSalida, dueno),
                                                                 dueno.GetAngulo() + angSalida};
  return {SueloJuntoA(dueno, EnPlanta(fin.posicion)), fin.angulo, animacion};
}

bool Habitaculo::Sale(Bicho& quien, EstadoFisico estado, bool animar) {
  const PasajeroHabitaculo* pasajero = BuscaPasajero(quien);
  if (!pasajero) return false;
  const PlazaHabitaculo& plaza = *pasajero->plaza;
  const Salida fin = PuntoSalida(*pasajero, estado);
  const SalidaPasajero salida{quien,         plaza.indice, pasajero->entrando, plaza.conConductor,
                              fin.animacion, animar,       fin.lugar.punto,    fin.angulo};
  quien.SetVisible(true);
  if (EsDescubierto())
    quien.DesenganchaGrafico();
  else if (!plaza.pintable)
    quien.EnganchaGrafico(dueno);
  if (enganchaAvance && quien.animador) quien.animador->QuitaPortador();
  QuitaPasajero(quien, false);
  ++cambios;
  Avisa();
  dueno.Mensaje(CodigoMensaje::PASAJERO_SALE, salida);
  return true;
}

bool Habitaculo::QuitaPasajero(const Bicho& quien, bool vaciaPlaza) {
  const PasajeroHabitaculo* pasajero = BuscaPasajero(quien);
  if (!pasajero) return false;
  PlazaHabitaculo& plaza = *pasajero->plaza;
  plaza.pasajero = nullptr;
  std::erase_if(pasajeros, [&](const auto& p) { return p.get() == pasajero; });
  if (vaciaPlaza) Vacia(plaza);
  return true;
}

void Habitaculo::LiberaPlaza(Bicho& quien, int32_t indice) {
  PlazaHabitaculo* plaza = GetPlaza(indice);
  if (!plaza) return;
  QuitaPasajero(quien, true);
  quien.DesenganchaGrafico();
  quien.SetTransporte(nullptr);
  if (!plaza->pasajero) Vacia(*plaza);
  Avisa();
}

// --- Reservations ---

bool Habitaculo::Reserva(Bicho& quien, int32_t indice, bool animar) {
  if (!GetPlaza(indice)) return false;
  reservas.push_back({&quien, indice, animar});
  return true;
}

void Habitaculo::AnulaReservas(const Bicho& quien) {
  if (const ReservaPlaza* suya = BuscaReserva(quien))
    reservas.erase(reservas.begin() + (suya - reservas.data()));
}

const Habitaculo::ReservaPlaza* Habitaculo::BuscaReserva(const Bicho& quien) const {
  const auto suya =
      std::ranges::find_if(reservas, [&](const ReservaPlaza& r) { return r.bicho.Get() == &quien; });
  return suya != reservas.end() ? &*suya : nullptr;
}

bool Habitaculo::PlazaReservada(int32_t indice) const {
  return std::ranges::any_of(reservas, [&](const ReservaPlaza& r) { return r.bicho && r.plaza == indice; });
}

// --- Who is in it ---

PlazaHabitaculo* Habitaculo::GetPlaza(int32_t i) {
  return i >= 0 && i < std::ssize(plazas) ? &plazas[static_cast<size_t>(i)] : nullptr;
}

std::vector<PasajeroHabitaculo*> Habitaculo::Pasajeros() const {
  std::vector<PasajeroHabitaculo*> lista;
  for (const auto& pasajero : pasajeros)
    if (pasajero->bicho) lista.push_back(pasajero.get());
  return lista;
}

PasajeroHabitaculo* Habitaculo::BuscaPasajero(const Bicho& quien) const {
  for (const auto& pasajero : pasajeros)
    if (pasajero->bicho.Get() == &quien) return pasajero.get();
  return nullptr;
}

template <class Condicion>
int32_t Habitaculo::Cuenta(Condicion condicion) const {
  return static_cast<int32_t>(
      std::ranges::count_if(pasajeros, [&](const auto& p) { return p->bicho && condicion(*p->bicho); }));
}

int32_t Habitaculo::NumPasajerosAliados() const {
  return Cuenta([](const Bicho& b) { return b.GetBandoInicial() == Bando::Aliado; });
}

int32_t Habitaculo::NumPasajerosAlemanes() const {
  return Cuenta([](const Bicho& b) { return b.GetBandoInicial() == Bando::Aleman; });
}

// In a duel either side has its own people.
bool Habitaculo::LlevaEnemigosDe(const Bicho& quien) const {
  return (quien.GetBandoInicial() == Bando::Aleman ? NumPasajerosAliados() : NumPasajerosAlemanes()) > 0;
}

int32_t Habitaculo::NumPasajerosMarcados() const { return Cuenta(EsIntruso); }

PasajeroHabitaculo* Habitaculo::Sortea(const PasajeroHabitaculo* menos) {
  std::vector<PasajeroHabitaculo*> lista = Pasajeros();
  std::erase(lista, menos);
  if (lista.size() < 2) return lista.empty() ? nullptr : lista[0];
  return lista[azar.Hasta(lista.size())];
}

PasajeroHabitaculo* Habitaculo::PasajeroAlAzar() { return Sortea(nullptr); }
PasajeroHabitaculo* Habitaculo::PasajeroAlAzarNoConductor() {
  return Sortea(plazas.empty() ? nullptr : plazas[0].pasajero);
}

// --- What it tells on its owner ---

void Habitaculo::Avisa() {
  PublicaPlazas();
  ActualizaMarca();
}

void Habitaculo::SetAdmite(bool si) {
  admite = si;
  PublicaPlazas();
}

void Habitaculo::PublicaPlazas() {
  const auto libres = std::ranges::count(plazas, false, &PlazaHabitaculo::ocupada);
  const bool conConductor = flagsTipo & kConConductor;
  const bool volanteLibre = conConductor && !plazas.empty() && !plazas[0].ocupada;
  uint32_t bits = 0;
  if (libres > (volanteLibre ? 1 : 0))
    bits = (permiteAliados ? kMonta : 0) | (permiteAlemanes ? kMontaAleman : 0);
  if (conConductor ? volanteLibre : libres > 0) bits |= BitConducible(tipo);

  const uint32_t ajenos = (dueno.clasesMontura | std::exchange(plazasGuardadas, 0)) &
                          ~(kMonta | kMontaAleman | BitConducible(tipo));
  dueno.clasesMontura = ajenos | (admite ? bits : 0);
  if (plazasRetiradas) SuspendePlazas();
}

void Habitaculo::SuspendePlazas() { plazasGuardadas |= std::exchange(dueno.clasesMontura, 0); }

void Habitaculo::PonMarca(bool puesta) {
  dueno.marcas = puesta && !enUso ? dueno.marcas | kMarcaLlevaIntruso : dueno.marcas & ~kMarcaLlevaIntruso;
}

bool Habitaculo::ConductorInofensivo() const {
  const PasajeroHabitaculo* conductor = GetConductor();
  return conductor && conductor->bicho && !EsIntruso(*conductor->bicho);
}

void Habitaculo::ActualizaMarca() {
  if (obviaBandos) return;
  if (tipo == TipoHabitaculo::Globo) return MarcaDeGlobo();
  if (NumPasajerosMarcados() == 0) return PonMarca(false);
  if (tipo != TipoHabitaculo::Ascensor) PonMarca(tipo != TipoHabitaculo::Camion || !ConductorInofensivo());
}

// Whoever is seen to get into a lorry or a lift gives away everybody in it.
void Habitaculo::MarcaAlEntrar() {
  if (tipo != TipoHabitaculo::Camion && tipo != TipoHabitaculo::Ascensor) return ActualizaMarca();
  const uint32_t visto = Bicho::kVisto | (tipo == TipoHabitaculo::Ascensor ? Bicho::kCamuflado : 0u);
  const auto delata = [&](const Bicho& b) {
    return (b.estado & visto) == visto && EsIntruso(b) && b.GetBando() == Bando::Aliado;
  };
  if (obviaBandos || Cuenta(delata) == 0) return;
  for (const PasajeroHabitaculo* pasajero : Pasajeros())
    if (Bicho& b = *pasajero->bicho; !EsIntruso(b) || (b.estado & Bicho::kCamuflado))
      b.Mensaje(CodigoMensaje::DESCUBIERTO);
  PonMarca(true);
}

// Once it is up and out of sight, nobody knows any more who is in it.
void Habitaculo::MarcaDeGlobo() {
  constexpr int32_t kUltimaFaseEnElAire = 4;
  const auto* globo = dueno.Datos<DatosFaseGlobo>();
  if (!globo) return;
  const bool visto = dueno.estado & Bicho::kVisto;
  if (NumPasajerosMarcados() == 0) {
    PonMarca(false);
  } else if (globo->fase == 0 || (globo->fase <= kUltimaFaseEnElAire && marcaGlobo)) {
    PonMarca(globo->fase == 0 || visto);
    marcaGlobo = visto;
  }
}

Bando Habitaculo::CalculaBando() const {
  if (!(flagsTipo & (kSeMueve | kCambiaDeBando))) return dueno.GetBando();
  if (obviaBandos || ConductorInofensivo() || pasajeros.empty()) return dueno.GetBandoInicial();
  return NumPasajerosMarcados() > 0 ? Bando::Aliado : dueno.GetBando();
}

void Habitaculo::MarcaEnUso() {
  actualizaBando = false;
  enUso = true;
  dueno.marcas = (dueno.marcas & ~kMarcaLlevaIntruso) | kMarcaDestrozado;
}

void Habitaculo::ExpulsaMarcados(const Bicho& atropellado) {
  if (atropellado.GetBando() != Bando::Aleman) return;
  for (const PasajeroHabitaculo* pasajero : Pasajeros())
    if (Bicho& b = *pasajero->bicho; (b.marcas & kMarcaEspia) && b.GetBando() == Bando::Aleman) {
      b.Mensaje(CodigoMensaje::DESCUBIERTO);
      Avisa();
    }
}

// --- Saved games ---

void Habitaculo::SerializaPasajeros(FlujoMemoria& flujo) {
  const uint32_t cuantos = flujo.Cuenta(pasajeros.size(), 6);
  for (uint32_t i = 0; i < cuantos; ++i) {
    int32_t indice = flujo.Guarda() ? pasajeros[i]->plaza->indice : 0;
    flujo.Campo(indice);
    if (!flujo.Guarda()) {
      PlazaHabitaculo* plaza = GetPlaza(indice);
      if (!plaza || plaza->pasajero) return flujo.Falla("a passenger without a seat of his own");
      plaza->pasajero = pasajeros.emplace_back(std::make_unique<PasajeroHabitaculo>()).get();
      plaza->pasajero->plaza = plaza;
    }
    PasajeroHabitaculo& p = *pasajeros[i];
    flujo.Campos(p.entrando, p.plazaReservada);
    SerializaRef(flujo, p.bicho);
    for (auto* sitio : {&p.salida, &p.duenoAlEntrar}) {
      ::Serializa(flujo, sitio->lugar);
      flujo.Campo(sitio->angulo);
    }
  }
}

void Habitaculo::Serializa(FlujoMemoria& flujo) {
  azar.Serializa(flujo);
  SerializaIndice(flujo, tipo, TipoHabitaculo::Caballo, "a kind of cabin");
  flujo.Campo(flagsTipo);
  if (!flujo.Desde(8)) flujo.Relleno(1);
  plazas.resize(flujo.Cuenta(plazas.size(), 100));
  for (size_t i = 0; i < plazas.size(); ++i) {
    plazas[i].indice = static_cast<int32_t>(i);
    SerializaPlaza(flujo, plazas[i]);
  }
  SerializaPasajeros(flujo);
  for (IdAnimacion& id : animConducir) flujo.Campo(id);
  flujo.Campos(posEntrada, posSalida, angEntrada, angSalida, montableAunHabiendoAlemanes,
               puedeEstarSeparadoDelSuelo, usaSalidaDefecto, usaEntradaDefecto, usaSalidaPuntoManejo,
               usaSalidaPuntoFueraHab, obviaBandos, enganchaAvance, siempreContiene, enUso, actualizaBando);
  reservas.resize(flujo.Cuenta(reservas.size(), 9));
  for (ReservaPlaza& reserva : reservas) {
    SerializaRef(flujo, reserva.bicho);
    flujo.Campos(reserva.plaza, reserva.animar);
  }
  flujo.Campos(admite, cambios, permiteAliados, permiteAlemanes, marcaGlobo, ultimaPosicion, ultimoAngulo,
               plazasGuardadas, plazasRetiradas);
}
