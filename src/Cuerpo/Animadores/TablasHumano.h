// What a person's ways of moving, standing and turning look like.
#pragma once

#include <array>

#include "Base/utils/EnOrden.h"
#include "Cuerpo/Animadores/TransicionesHumano.h"

namespace humano {

using H = AnimHerido;

// What counts as the way covered in a tick. Walking and running, the feet also move to turn.
enum Medida { Planta, Espacio, Altura, Paseo, Carrera };

struct Avance {
  AnimAvance cual;
  IdAnimacion animacion;
  AnimHerido herido;
  Medida medida;
  float zancada;      // the way of one round of the animation,
  bool fija = false;  // unless its definition knows better
};
inline constexpr bool kFija = true;

inline constexpr std::array<Avance, 66> kAvances{{
    {A::Ninguno, kSinAnimacion, H::Ninguno, Espacio, 52, kFija},
    {A::Andar, ANIM_ANDAR, H::Andando, Paseo, 52},
    {A::SubirEscalon, ANIM_ANDAR_SUBIR_ESCALON, H::Andando, Paseo, 52},
    {A::AndarConLinterna, ANIM_ANDAR_CON_LINTERNA, H::SoloSangre, Paseo, 52},
    {A::AndarConDetector, ANIM_ANDAR_CON_DETECTOR, H::SoloSangre, Paseo, 52},
    {A::AndarAmenazante, ANIM_ANDAR_AMENAZANTE, H::SoloSangre, Paseo, 52},
    {A::AndarHaciaIzq, ANIM_ANDAR_HACIA_IZQ, H::Andando, Paseo, 52},
    {A::AndarHaciaDer, ANIM_ANDAR_HACIA_DER, H::Andando, Paseo, 52},
    {A::LateralIzq, ANIM_ANDAR_HACIA_IZQ, H::Generico, Espacio, 52},
    {A::LateralDer, ANIM_ANDAR_HACIA_DER, H::Generico, Espacio, 52},
    {A::ParedDer, ANIM_ANDAR_LADO_PARED_DRH, H::Generico, Planta, 25},
    {A::ParedIzq, ANIM_ANDAR_LADO_PARED_IZQ, H::Generico, Planta, 25},
    {A::BajarEscaleras, ANIM_BAJAR_ESCALERAS, H::Andando, Planta, 20.5f},
    {A::SubirEscaleras, ANIM_SUBIR_ESCALERAS, H::Andando, Planta, 36.2f},
    {A::CorrerBajarEscaleras, ANIM_CORRER_BAJAR_ESCALERAS, H::Corriendo, Planta, 52},
    {A::CorrerSubirEscaleras, ANIM_CORRER_SUBIR_ESCALERAS, H::Corriendo, Planta, 52},
    {A::LlevarMuerto, ANIM_LLEVAR_MUERTO_ANDAR, H::SoloSangre, Planta, 52, kFija},
    {A::ArrastrarMuerto, ANIM_ARRASTRAR_MUERTO_ANDAR, H::SoloSangre, Planta, 52, kFija},
    {A::LlevarCaja, ANIM_LLEVAR_CAJA_ANDAR, H::SoloSangre, Planta, 52, kFija},
    {A::LlevarBidon, ANIM_LLEVAR_BIDON_ANDAR, H::SoloSangre, Planta, 52, kFija},
    {A::AndarAgua, ANIM_ANDAR_AGUA, H::Andando, Paseo, 52},
    {A::AndarSigilo, ANIM_ANDAR_SIGILO, H::Andando, Paseo, 52},
    {A::Correr, ANIM_CORRER, H::Corriendo, Carrera, 120},
    {A::CorrerConLinterna, ANIM_CORRER_CON_LINTERNA, H::SoloSangre, Carrera, 120},
    {A::CorrerConDetector, ANIM_CORRER, H::SoloSangre, Carrera, 120},
    {A::CorrerAmenazante, ANIM_ANDAR_AMENAZANTE, H::SoloSangre, Carrera, 120},
    {A::CorrerGiroIzq, ANIM_CORRER_GIRO_IZQ, H::Corriendo, Carrera, 120},
    {A::CorrerGiroDer, ANIM_CORRER_GIRO_DRH, H::Corriendo, Carrera, 120},
    {A::CorrerSinAnimacion, kSinAnimacion, H::Generico, Espacio, 52, kFija},
    {A::CorrerAgua, ANIM_CORRER_AGUA, H::Corriendo, Carrera, 120},
    {A::Arrastrarse, ANIM_ARRASTRARSE, H::SoloSangre, Planta, 50, kFija},
    {A::SubirEscala, ANIM_SUBIR_ESCALA, H::SoloSangre, Altura, 52},
    {A::SubirMuro, ANIM_SUBIR_MURO, H::SoloSangre, Altura, 52, kFija},
    {A::BajarEscala, ANIM_BAJAR_ESCALA, H::SoloSangre, Altura, 52},
    {A::BajarMuro, ANIM_BAJAR_MURO, H::SoloSangre, Altura, 52, kFija},
    {A::SubirGarfio, ANIM_SUBIR_GARFIO, H::Generico, Altura, 52, kFija},
    {A::BajarGarfio, ANIM_BAJAR_GARFIO, H::Generico, Altura, 52, kFija},
    {A::Escalar, ANIM_ESCALAR, H::SoloSangre, Altura, 52, kFija},
    {A::PasarBarra, ANIM_PASAR_BARRA, H::SoloSangre, Planta, 52, kFija},
    {A::SubirPalo, ANIM_SUBIR_PALO, H::SoloSangre, Altura, 52, kFija},
    {A::BajarPalo, ANIM_BAJAR_PALO, H::SoloSangre, Altura, 52, kFija},
    {A::NadarLento, ANIM_NADAR_LENTO, H::SoloSangre, Espacio, 65},
    {A::Nadar, ANIM_NADAR, H::SoloSangre, Espacio, 65},
    {A::Bucear, ANIM_BUCEAR, H::SoloSangre, Espacio, 52, kFija},
    {A::BucearRapido, ANIM_BUCEAR, H::SoloSangre, Espacio, 80, kFija},
    {A::BucearConMuerto, kSinAnimacion, H::Generico, Espacio, 52, kFija},
    {A::AndarAgazapado, ANIM_MA_ANDAR, H::Andando, Paseo, 52},
    {A::CorrerAgazapado, ANIM_MA_CORRER, H::Corriendo, Carrera, 120},
    {A::AgazapadoSinAnimacion, kSinAnimacion, H::Generico, Espacio, 52, kFija},
    {A::FachadaArriba, ANIM_FACHADA_MUEVE_ARRIBA, H::SoloSangre, Altura, 28, kFija},
    {A::FachadaAbajo, ANIM_FACHADA_MUEVE_ABAJO, H::SoloSangre, Altura, 25.46f, kFija},
    {A::FachadaDer, ANIM_FACHADA_MUEVE_LATERAL_DERECHA, H::SoloSangre, Planta, 16.75f, kFija},
    {A::FachadaIzq, ANIM_FACHADA_MUEVE_LATERAL_IZQUIERDA, H::SoloSangre, Planta, 16.75f, kFija},
    {A::CorrerInclinado, ANIM_CORRER_GIRO_IZQ, H::Corriendo, Carrera, 120},
    {A::Bucear2, ANIM_BUCEAR, H::SoloSangre, Espacio, 52, kFija},
    {A::Bucear3, ANIM_BUCEAR, H::SoloSangre, Espacio, 52, kFija},
    {A::Bucear4, ANIM_BUCEAR, H::SoloSangre, Espacio, 52, kFija},
    {A::NadarLento2, ANIM_NADAR_LENTO, H::SoloSangre, Espacio, 52, kFija},
    {A::NadarLento3, ANIM_NADAR_LENTO, H::SoloSangre, Espacio, 52, kFija},
    {A::AvanzarConCable, ANIM_RETROCEDER_CON_CABLE_GARFIO, H::Corriendo, Paseo, 52},
    {A::RetrocederConCable, ANIM_RETROCEDER_CON_CABLE_GARFIO, H::Corriendo, Paseo, 52},
    {A::LlevarCaja2, ANIM_LLEVAR_CAJA_ANDAR, H::Andando, Paseo, 52},
    {A::AmetralladoraIzq, ANIM_MOVERSE_IZ_CON_AMETRALLADORA, H::Andando, Planta, 52},
    {A::AmetralladoraDer, ANIM_MOVERSE_DER_CON_AMETRALLADORA, H::Andando, Planta, 52},
    {A::AndarMarcial, ANIM_ANDAR_MARCIAL, H::Andando, Paseo, 52},
    {A::AndarPreso, ANIM_ANDAR_PRESO, H::Andando, Paseo, 52},
}};

struct Quieto {
  AnimQuieto cual;
  IdAnimacion animacion;
};

inline constexpr std::array<Quieto, 36> kQuietos{{
    {Q::Ninguno, kSinAnimacion},
    {Q::DePie, ANIM_QUIETO_DE_PIE},
    {Q::ConLinterna, ANIM_QUIETO_DE_PIE_CON_LINTERNA},
    {Q::ConDetector, ANIM_QUIETO_CON_DETECTOR},
    {Q::Amenazante, ANIM_ANDAR_AMENAZANTE},
    {Q::EnTierra, ANIM_QUIETO_EN_TIERRA},
    {Q::PegadoPared, ANIM_PEGADO_PARED},
    {Q::DePie2, ANIM_QUIETO_DE_PIE},
    {Q::Nadando, ANIM_QUIETO_NADAR},
    {Q::Buceando, ANIM_QUIETO_BUCEANDO},
    {Q::BuceandoConMuerto, kSinAnimacion},
    {Q::EnEscala, ANIM_QUIETO_EN_ESCALA},
    {Q::EnGarfio, ANIM_QUIETO_EN_GARFIO},
    {Q::EnMuro, ANIM_QUIETO_EN_MURO},
    {Q::EnBarra, ANIM_QUIETO_EN_BARRA},
    {Q::EnBarraAlFinal, ANIM_QUIETO_EN_BARRA},
    {Q::Agazapado, ANIM_MA_QUIETO},
    {Q::Arrodillado, ANIM_ARROD_QUIETO},
    {Q::VentanaLateral, ANIM_VENTANA_LATERAL},
    {Q::VentanaAbajo, ANIM_VENTANA_ABAJO},
    {Q::VigilarVentana, ANIM_VIGILAR_VENTANA},
    {Q::Tumbado, ANIM_TUMBADO_ABAJO},
    {Q::ParapetadoAbajo, ANIM_PARAPETADO_ABAJO},
    {Q::ApostadoAlto, ANIM_APO_ALT_QUIETO},
    {Q::ParapetadoLateral, ANIM_VENTANA_LATERAL},
    {Q::LlevarMuerto, ANIM_LLEVAR_MUERTO_QUIETO},
    {Q::ArrastrarMuerto, ANIM_ARRASTRAR_MUERTO_QUIETO},
    {Q::LlevarCaja, ANIM_LLEVAR_CAJA_QUIETO},
    {Q::LlevarBidon, ANIM_LLEVAR_BIDON_QUIETO},
    {Q::Agazapado2, ANIM_MA_QUIETO},
    {Q::EnFachada, ANIM_FACHADA_QUIETO_EN_FACHADA},
    {Q::EnPalo, ANIM_QUIETO_EN_PALO},
    {Q::ConCable, ANIM_QUIETO_CON_CABLE_GARFIO},
    {Q::Pendiente, kSinAnimacion},
    {Q::LlevarCaja2, ANIM_LLEVAR_CAJA_QUIETO},
    {Q::Preso, ANIM_QUIETO_PRESO},
}};

struct Giro {
  AnimGiro cual;
  IdAnimacion izquierda, derecha;
  int grados;  // that one round shows
  bool avanza = true;
};
inline constexpr bool kNoAvanza = false;

inline constexpr std::array<Giro, 24> kGiros{{
    {G::Ninguno, kSinAnimacion, kSinAnimacion, 0, kNoAvanza},
    {G::Quieto90, ANIM_QUIETO_GIRO_90_IZQ, ANIM_QUIETO_GIRO_90_DRH, 90},
    {G::Quieto180, ANIM_QUIETO_GIRO_180_IZQ, ANIM_QUIETO_GIRO_180_DRH, 180},
    {G::Arrastrarse90, ANIM_ARRASTRARSE_GIRO_90_IZQ, ANIM_ARRASTRARSE_GIRO_90_DRH, 90},
    {G::Arrastrarse180, ANIM_ARRASTRARSE_GIRO_180_IZQ, ANIM_ARRASTRARSE_GIRO_180_DRH, 180},
    {G::Andar90, ANIM_COMIENZA_ANDAR_GIRO_90_IZQ, ANIM_COMIENZA_ANDAR_GIRO_90_DRH, 90},
    {G::Andar180, ANIM_COMIENZA_ANDAR_GIRO_180_IZQ, ANIM_COMIENZA_ANDAR_GIRO_180_DRH, 180},
    {G::Detector90, ANIM_COMZA_ANDAR_GIRO_90_IZQ_DETEC, ANIM_COMZA_ANDAR_GIRO_90_DRH_DETEC, 90},
    {G::Detector180, ANIM_COMZA_ANDAR_GIRO_180_IZQ_DETEC, ANIM_COMZA_ANDAR_GIRO_180_DRH_DETEC, 180},
    {G::Amenazante90, ANIM_ANDAR_AMENAZANTE, ANIM_ANDAR_AMENAZANTE, 90, kNoAvanza},
    {G::Amenazante180, ANIM_ANDAR_AMENAZANTE, ANIM_ANDAR_AMENAZANTE, 180, kNoAvanza},
    {G::Barra180, ANIM_GIRAR_180_BARRA, ANIM_GIRAR_180_BARRA, 180},
    {G::LlevarMuerto90, ANIM_COMZA_ANDAR_GIRO_90_IZQ_MUERTO, ANIM_COMZA_ANDAR_GIRO_90_DRH_MUERTO, 90},
    {G::LlevarMuerto180, ANIM_COMZA_ANDAR_GIRO_180_IZQ_MUERTO, ANIM_COMZA_ANDAR_GIRO_180_DRH_MUERTO, 180},
    {G::ArrastrarMuerto90, ANIM_COMZA_ANDAR_GIRO_90_IZQ_ARRMUE, ANIM_COMZA_ANDAR_GIRO_90_DRH_ARRMUE, 90},
    {G::ArrastrarMuerto180, ANIM_COMZA_ANDAR_GIRO_180_IZQ_ARRMUE, ANIM_COMZA_ANDAR_GIRO_180_DRH_ARRMUE, 180},
    {G::Caja90, ANIM_COMZA_ANDAR_GIRO_90_IZQ_CAJA, ANIM_COMZA_ANDAR_GIRO_90_DRH_CAJA, 90},
    {G::Caja180, ANIM_COMZA_ANDAR_GIRO_180_IZQ_CAJA, ANIM_COMZA_ANDAR_GIRO_180_DRH_CAJA, 180},
    {G::Bidon90, ANIM_COMZA_ANDAR_GIRO_90_IZQ_BIDON, ANIM_COMZA_ANDAR_GIRO_90_DRH_BIDON, 90},
    {G::Bidon180, ANIM_COMZA_ANDAR_GIRO_180_IZQ_BIDON, ANIM_COMZA_ANDAR_GIRO_180_DRH_BIDON, 180},
    {G::BucearConMuerto90, kSinAnimacion, kSinAnimacion, 90, kNoAvanza},
    {G::BucearConMuerto180, kSinAnimacion, kSinAnimacion, 180, kNoAvanza},
    {G::Marcial90, ANIM_COMZA_ANDARMARC_GIRO_90_IZQ, ANIM_COMZA_ANDARMARC_GIRO_90_DRH, 90},
    {G::Marcial180, ANIM_COMZA_ANDARMARC_GIRO_180_IZQ, ANIM_COMZA_ANDARMARC_GIRO_180_DRH, 180},
}};

static_assert(EnOrden(kAvances, &Avance::cual) && EnOrden(kQuietos, &Quieto::cual) &&
              EnOrden(kGiros, &Giro::cual));

// The first row, which shows nothing, for a number that isn't there.
constexpr const auto& Fila(const auto& tabla, auto cual) {
  const auto i = static_cast<size_t>(cual);
  return tabla[i < tabla.size() ? i : 0];
}

}  // namespace humano
