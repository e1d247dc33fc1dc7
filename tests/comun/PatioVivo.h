// The sample's yard with people who walk their rounds in it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "EngineGrafico/Animacion/GEAnimador3d.h"
#include "EngineGrafico/GEFondo3D.h"
#include "EngineGrafico/GEItemDibujo.h"
#include "EngineGrafico/GEObjetoEsqueleto.h"
#include "EngineGrafico/VistaFondo.h"
#include "LibreriaGrafica/AreaDibujo.h"
#include "LibreriaGrafica/Superficie.h"
#include "Persona.h"
#include "utils/Matematica.h"
#include "utils/SistemaFicheros.h"

class PatioVivo {
 public:
  PatioVivo() {
    ficheros.Inicia(CARPETA_MUESTRA);
    sistemaFicheros = &ficheros;
    if (!fondo.Carga({"DATA\\MISIONES\\IS\\PATIO.CAM", {}, {}, {}}))
      throw std::runtime_error("the sample's yard doesn't load");
  }
  ~PatioVivo() { sistemaFicheros = nullptr; }

  struct Caminante {
    Caminante(GEItemDibujo& i, const std::string& quien) : item(i), animador(Persona(quien)) {}
    GEItemDibujo& item;
    GEObjetoEsqueleto* esqueleto = nullptr;
    GEAnimador3d animador;
    float velocidad = 0, paso = 1;  // units a tick, and in one round of the animation
    Angulo giro = 0;                // a tick
    float andado = 0;               // since the last footprint
  };

  Caminante& Anade(const std::string& quien, const char* animacion, Punto2 donde, float grados,
                   float radio = 0) {
    GEItemDibujo& item = fondo.CreaItem(0);
    Caminante& c = *gente.emplace_back(std::make_unique<Caminante>(item, quien));
    auto esqueleto = std::make_unique<GEObjetoEsqueleto>();
    c.esqueleto = esqueleto.get();
    item.PonParte(1, std::move(esqueleto));
    item.plano.PonCilindro(8, 40);
    item.Coloca({donde.x, donde.y, 0});
    item.angulo = mates::DeGrados(grados);
    const std::string como = animacion;
    c.velocidad = como == "ANDAR" ? 1.6f : como == "CORRER" ? 4 : 0;
    c.paso = como == "ANDAR" ? 26 : 47.5f;
    if (radio > 0) c.giro = mates::DeRadianes(c.velocidad / radio);
    TablaAnimaciones3d& tabla = c.animador.Datos().animaciones;
    tabla.PonBucle(tabla.BuscaIndice(animacion), true);
    c.animador.PonAnimacionPorNombre(animacion);
    Avanza(c);
    return c;
  }

  void Avanza() {
    for (const auto& c : gente) Avanza(*c);
    fondo.Actualiza();
  }

  // The point of the picture that shows this place lies in the middle.
  void Pinta(Superficie& s, Punto2 centro, float zoom, int camara = 0, const OpcionesPintura& o = {}) {
    if (!vista) vista = &fondo.CreaVista();
    if (vista->GetCamara() != camara) vista->PonCamara(camara);
    vista->PonTamano(s.Ancho(), s.Alto());
    const Punto2 p = vista->GetProyeccion().Proyecta({centro.x, centro.y, 0});
    vista->PonPosicion(
        p - Punto2{static_cast<float>(s.Ancho()), static_cast<float>(s.Alto())} * (0.5f / zoom), zoom);
    std::vector<const CamaraFondo*> enUso;
    fondo.PreparaVistas(enUso);
    vista->Pinta(AreaDibujo(s), ++sello, o);
    fondo.AvanzaEstadosItems(sello);
  }

  VistaFondo& Vista() { return *vista; }  // after the first Pinta

  GEFondo3D fondo;
  std::vector<std::unique_ptr<Caminante>> gente;

 private:
  void Avanza(Caminante& c) {
    const float x = static_cast<float>(mates::CosenoDe(c.item.angulo)),
                y = static_cast<float>(mates::SenoDe(c.item.angulo));
    c.item.Coloca(c.item.posicion + Vector3{x, y, 0} * c.velocidad);
    c.item.angulo += c.giro;
    c.andado += c.velocidad;
    if (c.andado >= 20) {
      c.andado -= 20;
      fondo.marcas.AnadePisada(c.item.posicion, c.item.angulo, 4, 200);
    }
    c.animador.Avanza(c.velocidad / c.paso * c.animador.Frames());
    c.esqueleto->PonModelo(&c.animador.Datos().modelo, c.animador.parametros);
  }

  SistemaFicheros ficheros;
  VistaFondo* vista = nullptr;
  int sello = 0;
};
