// One leaf of a door: a model on a hinge and, where it gets in the way, a body that turns with it.
#pragma once

#include <array>
#include <deque>
#include <optional>
#include <string_view>
#include <vector>

#include "Cuerpo/Escena/ObjetoContorno.h"
#include "Cuerpo/Ruidos/TipoSonido.h"
#include "Mundo/Suelo/Cuadricula.h"
#include "Mundo/Suelo/VolumenEspecial.h"

class Bicho;

std::vector<Punto2> EsquinasDe(const Limites& caja);  // in the order of a polygon's vertices

std::vector<Punto2> EsquinasGiradas(const Limites& caja, Punto2 ejeX);  // ejeX: a unit vector

inline constexpr TipoSonido kSonidoAbre = TipoSonido::ABPT, kSonidoCierra = TipoSonido::CEPU,
                            kSonidoPortazo = TipoSonido::PTZO;
inline constexpr float kVolumenPuerta = 0.75f;
void PrecargaSonidosPuerta();
float VolumenPuerta(const Bicho& puerta);  // how loud a door is: less in the open

// A body that the world knows of for as long as it lives.
struct CuerpoHoja : VolumenEspecial {
  CuerpoHoja(const Bicho& puerta, const Vector3& punto, const Limites& caja, float alto, uint32_t opciones);
  ~CuerpoHoja();
  CuerpoHoja(const CuerpoHoja&) = delete;
  CuerpoHoja& operator=(const CuerpoHoja&) = delete;
};

// Nothing of it is saved: its door makes it again. Boxes are in its own axes, with the hinge at the origin.
class HojaPuerta {
 public:
  static constexpr int32_t kPasosAbierta = 12;  // the steps of a quarter turn
  static constexpr int32_t kPasosForzada = 2;   // the steps by which a broken lock keeps it ajar
  static Angulo AnguloDe(int32_t pasos);

  // Shut at that angle, it opens counter-clockwise unless it is the second of two.
  HojaPuerta(const Vector3& gozne, Angulo cerrada, bool segunda);

  void PonModelo(int32_t escenario, std::string_view fichero, const Limites& caja, float alto, int capa);
  void PonCuerpo(const Bicho& puerta, const Limites& caja, float alto, uint32_t opciones);

  void Abre(int32_t pasos);  // turns the leaf so far from shut
  Angulo GetAngulo() const { return angulo; }
  const VolumenEspecial* Cuerpo() const { return cuerpo ? &*cuerpo : nullptr; }

  void PonMarca(bool quieta);
  void PonRecorte(const std::optional<std::array<Vector3, 4>>& marco);  // what lies outside marco isn't seen
  void Actualiza();
  AspectoGrafico* Silueta();  // null without a model

 private:
  void Muestra();  // as its parameters say now

  Vector3 gozne;
  Angulo cerrada, angulo;
  bool segunda;
  ObjetoContorno modelo;
  std::optional<CuerpoHoja> cuerpo;
};

std::vector<AspectoGrafico*> SiluetasDe(std::deque<HojaPuerta>& hojas);
