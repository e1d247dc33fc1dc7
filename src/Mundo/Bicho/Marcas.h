// The bits that entities bear: one enum for each mask of Bicho but its state, and for each bit who sets it
// and who reads it. Where nobody is named, the behaviour of such an entity sets it. A bit has one name, and
// its name tells the mask. The numbers are fixed: saved games and mission data hold them.
#pragma once

#include <cstdint>

// Of Bicho::marcas: who it is to those who look about. A cone (Vista::categorias) sees only what bears one of
// its marks.
enum MarcaBicho : uint64_t {
  kMarcaSoldado = 0x1,       // the enemy's, but for those in a patrol: read by allies, animals and the squad
  kMarcaIntruso = 0x2,       // of the squad, and known for it: the enemy shoots at him
  kMarcaCuerpo = 0x4,        // dying or dead: patrols and civilians notice it, and no backpack takes it in
  kMarcaPatrullero = 0x8,    // a patrol's soldier: read as kMarcaSoldado
  kMarcaDetenido = 0x20,     // a patrol leads him to its prison; nobody shoots at him
  kMarcaPaso = 0x40,         // a door or a window: patrols that see it look who has just used it
  kMarcaPisada = 0x80,       // a footprint: soldiers follow it
  kMarcaEspia = 0x100,       // the spy, disguised or not
  kMarcaConVestido = 0x200,  // a singer in her dress
  kMarcasDisfraz = kMarcaEspia | kMarcaConVestido,  // only officers and the SS see through it
  kMarcaApuntando = 0x400,           // a soldier with an enemy in his sights: comrades look whom he means
  kMarcaLlevaIntruso = 0x800,        // a vehicle with an intruder in its cabin: shot at, whatever its side
  kMarcaPorRegistrar = 0x1000,       // a vehicle that intruders have just left: soldiers search it
  kMarcaDestrozado = 0x2000,         // a wreck that somebody still has as his target: read by nobody
  kMarcaCombatienteAliado = 0x4000,  // an ally who fights: to the enemy, as good as an intruder
  kMarcaNino = 0x8000,               // a child: soldiers talk to it, the squad can guide it
  kMarcaBlindado = 0x10000,          // a vehicle with its enemy crew: only allies with a bazooka fire at it
  kMarcaInterlocutor = 0x20000,      // soldiers stop to talk to it: set by nobody
  kMarcaPista = 0x40000,             // a runway: read by nobody
  kMarcaAtontado = 0x80000,          // knocked out: comrades help him up
  kMarcaMuriendo = 0x100000,         // these two instead of all others: soldiers see a comrade die,
  kMarcaCadaver = 0x200000,          // or find a body
  kMarcaPerro = 0x400000,            // the squad's dog, or one that follows somebody
  kMarcaComidaPerro = 0x800000,      // guard dogs go for it
  kMarcaTabaco = 0x1000000,          // soldiers pick it up,
  kMarcaTiburon = 0x4000000,         // a shark: it dies without a cry
  kMarcaAmordazado = 0x8000000,      // gagged and tied up: comrades free him; to others he is as good as dead
  kMarcaMorsa = 0x10000000,          // read by penguins, crocodiles and the squad,
  kMarcaMorsaAtacando = 0x20000000,  // and with this one by patrols
  kMarcaPinguino = 0x40000000,       // walruses hunt it
  kMarcaPresoAtado = 0x80000000,     // a prisoner whom allies free
  kMarcaEscondite = 0x1ull << 32,    // a hiding place: soldiers look at it
  kMarcaAturdido = 0x2ull << 32,     // read as kMarcaAtontado: set by nobody
  kMarcaElefante = 0x4ull << 32,     // these two are read by nobody
  kMarcaCaballo = 0x8ull << 32,
  kMarcaVentanaInteresante = 0x10ull << 32,   // shots have come from it: soldiers with grenades go for it
  kMarcaDesnudo = 0x20ull << 32,              // a soldier robbed of his uniform: comrades find that strange
  kMarcaBotella = 0x40ull << 32,              // soldiers pick it up and drink
  kMarcaFieraAtacando = 0x80ull << 32,        // a crocodile or a guard dog: read by nobody
  kMarcaFuego = 0x100ull << 32,               // a fire: patrols give the alarm
  kMarcaFoso = 0x200ull << 32,                // a pit trap: soldiers come to look once it shows
  kMarcaCivilConInventario = 0x400ull << 32,  // in patrols' cones, but to no effect
  kMarcaReservado = 0x800ull << 32,  // a soldier is seeing to that thing or comrade: others don't look at it
  kMarcaRobles = 0x1000ull << 32,    // the squad's Robles: read by sharks and shoals
};

// Of Bicho::mascaraInterfaz: what the player's tools can do with it.
enum RasgoBicho : uint32_t {
  kRasgoSeleccionable = 0x1,  // can be selected and commanded
  kRasgoBlanco = 0x2,         // can be shot at or, an armed charge, defused
  kRasgoAcuchillable = 0x4,
  kRasgoDistraible = 0x8,
  kRasgoRegistrable = 0x10,      // its backpack can be searched
  kRasgoExaminable = 0x20,       // a switch with a camera to look through
  kRasgoChusmaManejable = 0x40,  // one of the allied crowd: takes orders
  kRasgoMandoADistancia = 0x80,  // takes them however far it is from the squad
  kRasgoLiberable = 0x100,       // an ally who is tied up
  kRasgoDummyVisible = 0x200,    // a soldier can be aimed at through his double: read by nobody
  kRasgoInterrogable = 0x400,    // set by nobody
  kRasgoInteractuable = 0x800,   // can be talked to, which frees a captive
  kRasgoNarcotizable = 0x1000,   // takes narcotics: bottles and dog food
  kRasgoDeslumbrable = 0x2000,   // a soldier can be dazzled with a mirror
  kRasgoCortable = 0x4000,       // with pliers
  kRasgoDetonador = 0x8000,      // a detonator to be disabled
};

// Of Bicho::clasesUso: what it is to those who use it. Actions answer the bits in
// EstadoPersonaje::clasesUsables.
enum ClaseUso : uint32_t {
  kUsoInteriorVehiculo = 0x2,  // a tank with room inside
  kUsoPuerta = 0x4,
  kUsoMirarPorVentana = 0x8,
  kUsoVentana = 0x10,
  kUsoSaltarPorVentana = 0x20,
  kUsoEscala = 0x40,       // a ladder that hangs or stands
  kUsoTelefono = 0x80,     // while it is free
  kUsoValla = 0x100,       // a fence to jump over
  kUsoCajaFuerte = 0x800,  // while it is shut
  kUsoTrampolin = 0x1000,
  kUsoAsientoConductor = 0x2000,  // these three: inside a tank, while free
  kUsoAsientoArtillero = 0x4000,
  kUsoEscotilla = 0x8000,
  kUsoMinaMarina = 0x20000,
  kUsoFachada = 0x40000,  // set by no entity: a facade is part of the ground
  kUsoEscondite = 0x80000,
  kUsoAccesoEscala = 0x200000,
  kUsoPuertaSector = 0x400000,
  kUsoRadio = 0x800000,
  kUsoPoste = 0x1000000,         // of a cable
  kUsoAdmiteCuerpo = 0x2000000,  // a body can be dropped into it
  kUsoInterruptor = 0x4000000,
  kUsoCerradura = 0x8000000,             // a crate that may be locked
  kUsoAlambrada = 0x10000000,            // to be cut: barbed wire, and an aircraft's rudder
  kUsoVallaElectrificable = 0x20000000,  // answered by no action
  kUsoGancho = 0x40000000,               // with a rope that hangs from it
  kUsoBombaRetardo = 0x80000000,         // answered by no action: charges are set by their kind
};

// Of Bicho::clasesRecogida: what it is to those who pick it up. Actions answer the bits in
// EstadoPersonaje::clasesRecogibles; what goes into a backpack is in kRecogidasDeMochila.
enum ClaseRecogida : uint32_t {
  kRecogidaCuerpo = 0x1,  // dead, tied up or asleep: carried over the shoulder
  kRecogidaSenuelo = 0x2,
  kRecogidaBomba = 0x4,
  kRecogidaBote = 0x8,  // an empty dinghy: carried in the hand
  kRecogidaArma = 0x10,
  kRecogidaCargador = 0x20,
  kRecogidaBotella = 0x40,
  kRecogidaTabaco = 0x80,
  kRecogidaBotiquin = 0x100,
  kRecogidaTenazas = 0x200,
  kRecogidaSoplete = 0x400,
  kRecogidaLanzallamas = 0x800,
  kRecogidaMina = 0x1000,
  kRecogidaBazooka = 0x2000,  // beside kRecogidaArma
  kRecogidaPrismaticos = 0x4000,
  kRecogidaDetector = 0x8000,
  kRecogidaBulto = 0x10000,  // a crate, a barrel: carried in both arms
  kRecogidaSilbato = 0x20000,
  kRecogidaObjeto = 0x40000,  // all other items, and what of the scenery can be taken along
  kRecogidaCajaGranadas = 0x80000,
  kRecogidaMochila = 0x100000,
  kRecogidaPerro = 0x200000,  // the squad's dog: carried under the arm
  kRecogidasDeMochila = (kRecogidaPerro - 1) & ~(kRecogidaCuerpo | kRecogidaBote | kRecogidaBulto),
};
