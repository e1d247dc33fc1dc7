// A person of the sample from the pose to the finished picture, beside libraries that do the same steps.
#include <GL/osmesa.h>
#include <SDL2/SDL.h>
#include <benchmark/benchmark.h>
#include <cal3d/cal3d.h>
#include <cal3d/corekeyframe.h>
#include <cal3d/coretrack.h>

#include <algorithm>
#include <memory>

#include "../tests/comun/Persona.h"
#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/LienzoModelo.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"

namespace {

// Times the steps from a posed person to an encoded picture, with Cal3D, OSMesa and SDL set beside
// three of them. Escena owns the buffers that one step leaves for the next: Posa fills pose,
// Transforma turns it into vertices, Dibuja paints those into lienzo, and the canvas is then
// encoded into grafico. The constructor runs the first two, so a benchmark can start at a later
// step, but Dibuja has to run before the canvas is encoded or its sheet is read. The library
// versions take their bones, corners or pixels from an Escena too.
struct Escena {
  explicit Escena(float escala = 1) {
    const int andar = datos->animaciones.BuscaIndice("ANDAR");
    datos->animaciones.PonBucle(andar, true);
    animacion = datos->animaciones.Get(andar);
    // Posa takes p and Transforma does not, so a scale set after Posa could not reach the
    // vertices.
    p.escala = escala;
    Posa(5.5f);
    Transforma();
  }
  void Posa(float frame) {
    p.pistas[0] = {&animacion->canales, {frame, static_cast<float>(animacion->frames), true}};
    datos->modelo.Posa(p, pose, nullptr, 0);
  }
  void Transforma() { datos->modelo.Transforma(pose, vertices, 0, vista); }
  void Dibuja(bool suave) {
    // The box is the one Transforma left behind, so a new pose needs Transforma before this call.
    lienzo.AjustaACaja(vertices.caja);
    datos->modelo.Dibuja(p, vertices, nullptr, lienzo, {0, suave, nullptr});
  }

  std::shared_ptr<GEDatosAnimacion3d> datos = Persona();
  const Animacion3d* animacion;
  ParametrosDibujo3d p;
  PosePartes3d pose;
  VerticesVista3d vertices;
  ProyeccionVista vista{mates::DeGrados(30), mates::DeGrados(40)};
  LienzoModelo lienzo;
  BufferRaster grafico;
};

void Posa(benchmark::State& estado) {
  Escena e;
  float frame = 0;
  // The frames run 0.7, 1.4 and so on to 15.4, the first above 15, and then start over from 0.
  for (auto _ : estado) e.Posa(frame = frame > 15 ? 0 : frame + 0.7f);
}
BENCHMARK(Posa);

// The same bones and keys; a frame lasts a second.
void PosaCal3D(benchmark::State& estado) {
  const Escena e;
  const GEMalla3d& malla = e.datos->modelo.malla;
  auto* esqueleto = new CalCoreSkeleton;
  for (const ParteMalla& parte : malla.partes) {
    auto* hueso = new CalCoreBone(parte.nombre.c_str());
    const Vector3 padre = parte.padre < 0 ? Vector3{} : malla.partes[static_cast<size_t>(parte.padre)].pivote;
    // Pivots are absolute within the mesh, while Cal3D wants the offset from the parent: a pivot
    // at height 50 under a parent at 30 gives 20. A root, with a negative parent, keeps its own
    // pivot.
    const Vector3 t = parte.pivote - padre;
    hueso->setParentId(parte.padre);
    hueso->setTranslation(CalVector(t.x, t.y, t.z));
    // Cal3D numbers bones in the order they are added, so a bone's id equals the index of its
    // part. The tracks below rely on that, and a parent has to come before its children in the
    // list.
    const int id = esqueleto->addCoreBone(hueso);
    if (parte.padre >= 0) esqueleto->getCoreBone(parte.padre)->addChildId(id);
  }
  auto* animacion = new CalCoreAnimation;
  animacion->setDuration(static_cast<float>(e.animacion->frames));
  for (size_t i = 0; i < malla.partes.size(); ++i) {
    const CanalAnimacion3d* canal = e.animacion->canales.dePartes[i];
    if (!canal || canal->rotaciones.empty()) continue;
    auto* pista = new CalCoreTrack;
    pista->setCoreBoneId(static_cast<int>(i));
    for (const auto& [frame, q] : canal->rotaciones) {
      auto* clave = new CalCoreKeyframe;
      clave->setTime(frame);
      clave->setRotation(CalQuaternion(q.x, q.y, q.z, q.w));
      // A Cal3D key sets translation as well as rotation. Without the bone's own offset here, each
      // animated bone would fall onto its parent's origin.
      clave->setTranslation(esqueleto->getCoreBone(static_cast<int>(i))->getTranslation());
      pista->addCoreKeyframe(clave);
    }
    animacion->addCoreTrack(pista);
  }
  CalCoreModel nucleo("");
  nucleo.setCoreSkeleton(esqueleto);
  const int id = nucleo.addCoreAnimation(animacion);
  CalModel modelo(&nucleo);
  CalMixer* mezclador = modelo.getMixer();
  mezclador->blendCycle(id, 1, 0);
  for (auto _ : estado) {
    // The step equals the 0.7 frames of Posa, and the cycle wraps by itself at the duration. The
    // time has to advance first, since updateSkeleton poses the bones from the mixed state.
    mezclador->updateAnimation(0.7f);
    mezclador->updateSkeleton();
  }
}
BENCHMARK(PosaCal3D);

void Transforma(benchmark::State& estado) {
  Escena e;
  for (auto _ : estado) e.Transforma();
}
BENCHMARK(Transforma);

void Dibuja(benchmark::State& estado) {
  Escena e(static_cast<float>(estado.range(0)));
  for (auto _ : estado) {
    e.Dibuja(estado.range(1));
    // Encoding counts towards the time here; Codifica measures it apart from the drawing.
    e.lienzo.Codifica(e.grafico, 1);
  }
}
BENCHMARK(Dibuja)->ArgNames({"zoom", "smooth"})->ArgsProduct({{1, 4}, {0, 1}});

// The projected corners as triangles, with depth, into a picture of the same format and size.
void DibujaOSMesa(benchmark::State& estado) {
  const Escena e(static_cast<float>(estado.range(0)));
  const FilaMalla& fila = e.datos->modelo.malla.filas[0];
  // The fields follow GL_T2F_V3F: two texture coordinates, then the position, with no gaps, as the
  // stride of 0 requires.
  struct Punta {
    float u, v, x, y, z;
  };
  std::vector<Punta> puntas;
  for (const CaraMalla& c : fila.caras) {
    const auto esquinas = fila.EsquinasDe(c);
    // A face becomes a fan around its first corner: five corners give 0 1 2, 0 2 3 and 0 3 4.
    // Fewer than three give nothing.
    for (size_t i = 2; i < esquinas.size(); ++i)
      for (const size_t k : {size_t{0}, i - 1, i}) {
        const VerticeVista& v = e.vertices.vertices[esquinas[k].vertice];
        puntas.push_back({esquinas[k].u / 16, esquinas[k].v / 16, v.x, v.y, v.z});
      }
  }
  const auto& [a, b] = e.vertices.caja;
  // The 2 matches the margin of one unit on each side in glOrtho, which keeps a unit about one
  // pixel wide.
  const int ancho = static_cast<int>(b.x - a.x) + 2, alto = static_cast<int>(b.y - a.y) + 2;
  std::vector<uint16_t> color(static_cast<size_t>(ancho * alto));
  // Mesa's llvmpipe then draws without extra threads. It has to be set before the context is
  // created.
  setenv("LP_NUM_THREADS", "0", 1);
  OSMesaContext contexto = OSMesaCreateContextExt(OSMESA_RGB_565, 16, 0, 0, nullptr);
  // OSMesa draws straight into color, which may not be resized while the context is in use.
  OSMesaMakeCurrent(contexto, color.data(), GL_UNSIGNED_SHORT_5_6_5, ancho, alto);
  MaterialGE& m = (*e.datos->modelo.materiales)[fila.caras[0].material];
  std::vector<uint8_t> rgb;
  for (int i = 0; i < 256; ++i) {
    // Texels lie in rows of 256, of which the first 16 columns and rows are taken: i = 35 is row
    // 2, column 3, at 515.
    const Rgb c = m.paleta.Colores()[m.texeles[static_cast<size_t>((i / 16) * 256 + i % 16)]];
    rgb.insert(rgb.end(), {c.r, c.g, c.b});
  }
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGB, 16, 16, 0, GL_RGB, GL_UNSIGNED_BYTE, rgb.data());
  // The default filter expects mipmaps, and without them OpenGL would treat the texture as
  // incomplete and not apply it.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
  glTexEnvi(GL_TEXTURE_ENV, GL_TEXTURE_ENV_MODE, GL_REPLACE);
  glEnable(GL_TEXTURE_2D);
  glEnable(GL_DEPTH_TEST);
  glEnable(GL_CULL_FACE);
  glFrontFace(GL_CCW);
  // Near and far are distances along negative z, so the greatest z ends up in front. The lesser y
  // goes to the top of the projection.
  glOrtho(a.x - 1, b.x + 1, b.y + 1, a.y - 1, -b.z - 1, -a.z + 1);
  glInterleavedArrays(GL_T2F_V3F, 0, puntas.data());
  for (auto _ : estado) {
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(puntas.size()));
    // Without this wait the clock could stop before the drawing is done.
    glFinish();
  }
  // The clear colour is black, which is 0 in this format, so a picture with over nine tenths of
  // zeros counts as empty.
  if (std::ranges::count(color, 0) > ancho * alto * 9 / 10) estado.SkipWithError("nothing was drawn");
  OSMesaDestroyContext(contexto);
}
BENCHMARK(DibujaOSMesa)->ArgName("zoom")->Arg(1)->Arg(4);

void Codifica(benchmark::State& estado) {
  Escena e(4);
  for (auto _ : estado) {
    estado.PauseTiming();
    e.Dibuja(false);
    estado.ResumeTiming();
    e.lienzo.Codifica(e.grafico, 1);
  }
}
BENCHMARK(Codifica);

// A surface is encoded when it is first drawn.
void CodificaSDL(benchmark::State& estado) {
  Escena e(4);
  e.Dibuja(false);
  const Hoja3d& hoja = e.lienzo.Hoja();
  const int ancho = hoja.sitio.ancho, alto = hoja.sitio.alto;
  SDL_Surface* s = SDL_CreateRGBSurfaceWithFormat(0, ancho, alto, 16, SDL_PIXELFORMAT_RGB565);
  SDL_Surface* destino = SDL_CreateRGBSurfaceWithFormat(0, 1, 1, 16, SDL_PIXELFORMAT_RGB565);
  SDL_SetColorKey(s, SDL_TRUE, 0xF81E);
  SDL_Rect uno{0, 0, 1, 1};
  for (auto _ : estado) {
    estado.PauseTiming();
    // Turning RLE off discards the previous encoding, so the pixels can be written again and the
    // next blit has to encode them anew.
    SDL_SetSurfaceRLE(s, 0);
    SDL_LockSurface(s);
    for (int y = 0; y < alto; ++y)
      for (int x = 0; x < ancho; ++x) {
        const int en = y * ancho + x;
        // Sheet rows follow each other without padding, while those of the surface are pitch bytes
        // apart. Pixels with empty depth get the key colour, which the encoding skips.
        reinterpret_cast<uint16_t*>(static_cast<uint8_t*>(s->pixels) + y * s->pitch)[x] =
            (hoja.z32[en] & 0xFFFF) == kProfundidadVacia ? 0xF81E : hoja.color[en];
      }
    SDL_UnlockSurface(s);
    SDL_SetSurfaceRLE(s, 1);
    estado.ResumeTiming();
    // One pixel is enough to set off the encoding of the whole surface, and adds little copying to
    // the time.
    SDL_BlitSurface(s, &uno, destino, nullptr);
  }
  SDL_FreeSurface(s);
  SDL_FreeSurface(destino);
}
BENCHMARK(CodificaSDL);

}  // namespace
