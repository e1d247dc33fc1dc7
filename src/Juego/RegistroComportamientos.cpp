/*
 * Lists the behaviours by name and ties most of the names to the class that carries them out. It
 * holds data and no logic: each row is a text, followed by clase<> if a class belongs to it. The
 * long run of includes is there for the classes named in the rows, and one header often serves
 * several of them, so a new row with a class needs its header here too.
 */
#include "Juego/Aliados/ComporAliadoScript.h"
#include "Juego/Armas/ComporArmas.h"
#include "Juego/Armas/ComporBoteHumo.h"
#include "Juego/Armas/ComporBultos.h"
#include "Juego/Armas/ComporComidaPerro.h"
#include "Juego/Armas/ComporConsumibles.h"
#include "Juego/Armas/ComporExplosivos.h"
#include "Juego/Armas/ComporFuegos.h"
#include "Juego/Armas/ComporGranadas.h"
#include "Juego/Armas/ComporObjetosMision.h"
#include "Juego/Armas/ComporRadios.h"
#include "Juego/Armas/ComporSenuelos.h"
#include "Juego/Armas/ComporTrampas.h"
#include "Juego/Armas/MinaSubmarina.h"
#include "Juego/Barcos/ComporBuque.h"
#include "Juego/Barcos/ComporZodiac.h"
#include "Juego/Canones/ComporCanionEstatico.h"
#include "Juego/Comportamientos/ComporGenerico.h"
#include "Juego/Comportamientos/ComporPisada.h"
#include "Juego/Comportamientos/ComporUsuario.h"
#include "Juego/Cuerdas/ComporGancho.h"
#include "Juego/Decorado/Alambradas.h"
#include "Juego/Decorado/ComporBombillaMovil.h"
#include "Juego/Decorado/ComporEscala.h"
#include "Juego/Decorado/ComporInterruptor.h"
#include "Juego/Decorado/ComporPoste.h"
#include "Juego/Decorado/ComporPuerta.h"
#include "Juego/Decorado/ComporPuertaCorrediza.h"
#include "Juego/Decorado/ComporPuertaGaraje.h"
#include "Juego/Decorado/ComporPuertaSector.h"
#include "Juego/Decorado/ComporRampa.h"
#include "Juego/Decorado/ComporSpriteConRuta.h"
#include "Juego/Decorado/ComporTelefono.h"
#include "Juego/Decorado/ComporTrampolin.h"
#include "Juego/Decorado/ComporValla.h"
#include "Juego/Decorado/ComporVapor.h"
#include "Juego/Decorado/ComporVentana.h"
#include "Juego/Decorado/Enseres.h"
#include "Juego/Decorado/Luces.h"
#include "Juego/Destruccion/ComporExplotable.h"
#include "Juego/Destruccion/Rebote.h"
#include "Juego/Escondites/ComporAsiento.h"
#include "Juego/Escondites/Jaulas.h"
#include "Juego/Monturas/ComporMontura.h"
#include "Juego/Patrullas/ComporPatrullero.h"
#include "Juego/Registros.h"
#include "Juego/Soldados/ComporAlemanScript.h"
#include "Juego/Trajes/ComporTraje.h"
#include "Juego/Tripulacion/ComporInteriorVehiculo.h"
#include "Juego/Tripulacion/PuestosTripulacion.h"
#include "Juego/Vehiculos/ComporCamion.h"
#include "Juego/Vehiculos/ComporPista.h"
#include "Juego/Vehiculos/ComporTanque.h"

// Where a row has a class, the text is spelled exactly like the class name, so renaming a class
// means deciding whether the text may change with it. Some rows carry a name alone, among them
// ComporConductorRailes at the start, animals such as ComporTiburon, ComporDoberman and
// ComporPajaro, the train's ComporMaquinaTren and ComporVagonTren, and the last two,
// ComporZeroMovil and ComporTimonZeroSaboteable. To tie one of them to a class, add clase<> to its
// row and include the header; the row count stays the same. Adding or removing a row changes the
// 147 as well.
constexpr TablaRegistro<Comportamiento, 147> filasComportamientos =
    std::to_array<FilaRegistro<Comportamiento>>({
        {"ComporConductorRailes"},
        {"ComporUsuario", clase<ComporUsuario>},
        {"ComporCamion", clase<ComporCamion>},
        {"ComporWillis", clase<ComporWillis>},
        {"ComporTanque", clase<ComporTanque>},
        {"ComporCanionEstatico", clase<ComporCanionEstatico>},
        {"ComporPatrullero", clase<ComporPatrullero>},
        {"ComporVentana", clase<ComporVentana>},
        {"ComporPuerta", clase<ComporPuerta>},
        {"ComporEscala", clase<ComporEscala>},
        {"ComporValla", clase<ComporValla>},
        {"ComporVallaElectrificable", clase<ComporVallaElectrificable>},
        {"ComporBomba", clase<ComporBomba>},
        {"ComporSenuelo", clase<ComporSenuelo>},
        {"ComporCasa", clase<ComporCasa>},
        {"ComporZodiac", clase<ComporZodiac>},
        {"ComporPisada", clase<ComporPisada>},
        {"ComporPistola", clase<ComporPistola>},
        {"ComporCuchillo", clase<ComporCuchillo>},
        {"ComporRifle", clase<ComporRifle>},
        {"ComporCargador", clase<ComporCargador>},
        {"ComporBotella", clase<ComporBotella>},
        {"ComporTabaco", clase<ComporTabaco>},
        {"ComporAlemanScript", clase<ComporAlemanScript>},
        {"ComporAliadoScript", clase<ComporAliadoScript>},
        {"ComporCajaFuerte", clase<ComporCajaFuerte>},
        {"ComporCanelo"},
        {"ComporInteriorVehiculo", clase<ComporInteriorVehiculo>},
        {"ComporAsientoConductor", clase<ComporAsientoConductor>},
        {"ComporAsientoArtillero", clase<ComporAsientoArtillero>},
        {"ComporEscotilla", clase<ComporEscotilla>},
        {"ComporBotiquin", clase<ComporBotiquin>},
        {"ComporConductorAleman"},
        {"ComporTenazas", clase<ComporTenazas>},
        {"ComporAscensor"},
        {"ComporAlambrada", clase<ComporAlambrada>},
        {"ComporSoplete", clase<ComporSoplete>},
        {"ComporLanzallamas", clase<ComporLanzallamas>},
        {"ComporNino"},
        {"ComporLlama", clase<ComporLlama>},
        {"ComporMina", clase<ComporMina>},
        {"ComporGranada", clase<ComporGranada>},
        {"ComporBazooka", clase<ComporBazooka>},
        {"ComporPrismaticos", clase<ComporPrismaticos>},
        {"ComporCaja", clase<ComporCaja>},
        {"ComporCajaGranadas", clase<ComporCajaGranadas>},
        {"ComporDetector", clase<ComporDetector>},
        {"ComporSilbato", clase<ComporSilbato>},
        {"ComporMinaSubmarina", clase<ComporMinaSubmarina>},
        {"ComporGanzua", clase<ComporGanzua>},
        {"ComporJeringuilla", clase<ComporJeringuilla>},
        {"ComporTiburon"},
        {"ComporPista", clase<ComporPista>},
        {"ComporEscondite", clase<ComporEscondite>},
        {"ComporPuertaSector", clase<ComporPuertaSector>},
        {"ComporPuertaCorrediza", clase<ComporPuertaCorrediza>},
        {"ComporPoste", clase<ComporPoste>},
        {"ComporTrampolin", clase<ComporTrampolin>},
        {"ComporAccesoEscala", clase<ComporAccesoEscala>},
        {"ComporMolotov", clase<ComporMolotov>},
        {"ComporRifleFranco", clase<ComporRifleFranco>},
        {"ComporMetralleta", clase<ComporMetralleta>},
        {"ComporRadio", clase<ComporRadio>},
        {"ComporBombilla", clase<ComporBombilla>},
        {"ComporBombillaMovil", clase<ComporBombillaMovil>},
        {"ComporCache", clase<ComporCache>},
        {"ComporCopilotoAleman"},
        {"ComporRebote", clase<ComporRebote>},
        {"ComporDoberman"},
        {"ComporComidaPerro", clase<ComporComidaPerro>},
        {"ComporBancoPeces"},
        {"ComporComidaPeces", clase<ComporComidaPeces>},
        {"ComporArpon", clase<ComporArpon>},
        {"ComporMinaContraCarro", clase<ComporMinaContraCarro>},
        {"ComporExplotable", clase<ComporExplotable>},
        {"ComporEsconditeFosa", clase<ComporEsconditeFosa>},
        {"ComporBarril", clase<ComporBarril>},
        {"ComporPatrullera", clase<ComporPatrullera>},
        {"ComporBarcaza", clase<ComporBarcaza>},
        {"ComporInterruptor", clase<ComporInterruptor>},
        {"ComporVapor", clase<ComporVapor>},
        {"ComporConductorPatrullera"},
        {"ComporMorsa"},
        {"ComporCepo", clase<ComporCepo>},
        {"ComporPala", clase<ComporPala>},
        {"ComporTrampaFoso", clase<ComporTrampaFoso>},
        {"ComporPinguino"},
        {"ComporTrampaCable", clase<ComporTrampaCable>},
        {"ComporRampa", clase<ComporRampa>},
        {"ComporCajaDelOro", clase<ComporCajaDelOro>},
        {"ComporTraje", clase<ComporTraje>},
        {"ComporMochila", clase<ComporMochila>},
        {"ComporAmpolla", clase<ComporAmpolla>},
        {"ComporElefante", clase<ComporElefante>},
        {"ComporLlave", clase<ComporLlave>},
        {"ComporTirachinas", clase<ComporTirachinas>},
        {"ComporCaballo", clase<ComporCaballo>},
        {"ComporCocodrilo"},
        {"ComporEnigma", clase<ComporEnigma>},
        {"ComporMuneco", clase<ComporMuneco>},
        {"ComporPuertaGaraje", clase<ComporPuertaGaraje>},
        {"ComporDocsEnigma", clase<ComporDocsEnigma>},
        {"ComporSantoYSena", clase<ComporSantoYSena>},
        {"ComporGranadaGranadero", clase<ComporGranadaGranadero>},
        {"ComporActivador", clase<ComporActivador>},
        {"ComporLataComida", clase<ComporLataComida>},
        {"ComporArmario", clase<ComporArmario>},
        {"ComporAsiento", clase<ComporAsiento>},
        {"ComporCodigosRadio", clase<ComporCodigosRadio>},
        {"ComporMapaInv", clase<ComporMapaInv>},
        {"ComporLanchaMotora", clase<ComporLanchaMotora>},
        {"ComporLanzaEvento", clase<ComporLanzaEvento>},
        {"ComporTelefono", clase<ComporTelefono>},
        {"ComporNarcoticos", clase<ComporNarcoticos>},
        {"ComporCajaDeBotellas", clase<ComporCajaDeBotellas>},
        {"ComporLuzAlarma", clase<ComporLuzAlarma>},
        {"ComporMaquinaTren"},
        {"ComporVagonTren"},
        {"ComporRadioSimple", clase<ComporRadioSimple>},
        {"ComporGancho", clase<ComporGancho>},
        {"ComporEspejo", clase<ComporEspejo>},
        {"ComporAsientoEscondite", clase<ComporAsientoEscondite>},
        {"ComporCarcelBambu", clase<ComporCarcelBambu>},
        {"ComporBombaHumo", clase<ComporBombaHumo>},
        {"ComporColumnaHumo", clase<ComporColumnaHumo>},
        {"ComporTrapo", clase<ComporTrapo>},
        {"ComporSpriteConRuta", clase<ComporSpriteConRuta>},
        {"ComporBombaGas", clase<ComporBombaGas>},
        {"ComporExplosionGas", clase<ComporExplosionGas>},
        {"ComporBoteHumo", clase<ComporBoteHumo>},
        {"ComporMoribundo"},
        {"ComporGloboAerostatico"},
        {"ComporRodillosEnigma", clase<ComporRodillosEnigma>},
        {"ComporPajaro"},
        {"ComporBombaRetardo", clase<ComporBombaRetardo>},
        {"ComporJaulaBambuAcuatica", clase<ComporJaulaBambuAcuatica>},
        {"ComporMonoOro", clase<ComporMonoOro>},
        {"ComporExplosionMolotov", clase<ComporExplosionMolotov>},
        {"ComporFogata", clase<ComporFogata>},
        {"ComporNotificadorImpacto", clase<ComporNotificadorImpacto>},
        {"ComporChichinabo", clase<ComporChichinabo>},
        {"ComporGenerico", clase<ComporGenerico>},
        {"ComporDocsTorreon", clase<ComporDocsTorreon>},
        {"ComporBoya", clase<ComporBoya>},
        {"ComporDetonadorAlicates", clase<ComporDetonadorAlicates>},
        {"ComporZeroMovil"},
        {"ComporTimonZeroSaboteable"},
    });
