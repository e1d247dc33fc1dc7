// The sample's yard as a mesh that turns, beside OSMesa on one core, and a sheet of water beside SDL's
// triangles.
#include <GL/osmesa.h>
#include <SDL2/SDL.h>
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "../sample/herramientas/EscritorH2O.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Carpetas.h"

namespace {

// --- The mesh ---

constexpr int kAncho = 1280, kAlto = 960;
constexpr Vector3 kCentro{385, 305, 0};
constexpr const char* kMalla = "DATA\\MISIONES\\IS\\PATIO.IBM";
// 7 doesn't divide 360, so one turn after another shows the mesh from other sides.
const Angulo kPaso = mates::DeGrados(7), kInclinacion = mates::DeGrados(40);

// Lends its file system to the global for as long as it lives, and clears the pointer at the end.
// Each benchmark must keep one as a named local around whatever reads files, and two at once would
// take the global from each other.
struct Muestra {
  Muestra() {
    ficheros.Inicia(CarpetaMuestra());
    sistemaFicheros = &ficheros;
  }
  ~Muestra() { sistemaFicheros = nullptr; }
  SistemaFicheros ficheros;
};

// The whole frame: drawn with its depth, and put on the screen.
void Gira(benchmark::State& estado) {
  const Muestra muestra;
  GEFondo3D fondo;
  if (!fondo.CargaMalla(kMalla, nullptr)) return estado.SkipWithError("no mesh");
  VistaFondo& vista = fondo.CreaVista();
  const auto zoom = static_cast<float>(estado.range(0));
  vista.PonTamano(kAncho, kAlto);
  vista.PonZoom(zoom);
  vista.PonPosicion({}, zoom);
  Superficie s(kAncho, kAlto);
  Angulo giro = 0;
  for (auto _ : estado) {
    // The angle is set before centring, because turning moves the place where kCentro falls in the
    // view.
    vista.PonAngulos(giro += kPaso, kInclinacion);
    vista.CentraEnPunto(kCentro);
    vista.Pinta(AreaDibujo(s), 1);
  }
}
BENCHMARK(Gira)->Name("turning mesh, zoom / ours")->Arg(1)->Arg(2)->Unit(benchmark::kMillisecond);

// The triangles of each material of a mesh with groups, as u, v, x, y, z. Its textures get their numbers,
// from 1.
std::vector<std::vector<float>> EnOpenGL(std::span<const uint8_t> bytes) {
  // Walks the mesh file strictly in order: tag, both counts, vertices, faces, records to skip,
  // materials. Each read moves the reader on, so none can be left out or swapped. A wrong tag
  // gives an empty list. An OpenGL context must be current, since the textures are uploaded on the
  // way.
  LectorBytes l(bytes);
  if (l.Texto(4) != "1IBM") return {};
  std::vector<Vector3> vertices(l.U32());
  const uint32_t numCaras = l.U32();
  // Braces evaluate from left to right, which keeps x, y, z in file order; a call's arguments
  // would not promise that.
  for (Vector3& v : vertices) v = {l.F32(), l.F32(), l.F32()};
  // The material of a face is one byte, so 256 lists hold any number until the real count is read
  // further on.
  std::vector<std::vector<float>> triangulos(256);
  for (uint32_t i = 0; i < numCaras; ++i) {
    std::vector<std::array<float, 5>> esquinas(l.U8());
    std::vector<float>& suyos = triangulos[l.U8()];
    for (auto& e : esquinas) {
      const Vector3& p = vertices[l.U16()];
      // Texture coordinates are fixed point with 4096 as 1: 2048 becomes 0.5.
      e = {l.Lee<int16_t>() / 4096.0f, l.Lee<int16_t>() / 4096.0f, p.x, p.y, p.z};
    }
    // Splits the polygon into a fan around corner 0. A quad gives 0, 2, 1 and 0, 3, 2. This order
    // of the corners decides which side GL_CULL_FACE drops.
    for (size_t k = 2; k < esquinas.size(); ++k)
      for (const size_t j : {size_t{0}, k, k - 1})
        suyos.insert(suyos.end(), esquinas[j].begin(), esquinas[j].end());
  }
  l.Toma(size_t{52} * l.U32());
  triangulos.resize(l.U32());
  // Name 0 is OpenGL's default texture, so the material at index i - 1 gets number i; the drawing
  // loop adds the 1 again.
  for (GLuint i = 1; i <= triangulos.size(); ++i) {
    l.U32();
    const int ancho = l.I32(), alto = l.I32();
    const auto paleta = l.Toma(768);
    // Expands palette indices into colours: index 5 takes bytes 15, 16 and 17 of the palette.
    std::vector<uint8_t> rgb;
    for (const size_t t : l.Toma(static_cast<size_t>(ancho * alto)))
      rgb.insert(rgb.end(), {paleta[3 * t], paleta[3 * t + 1], paleta[3 * t + 2]});
    glBindTexture(GL_TEXTURE_2D, i);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGB, ancho, alto, 0, GL_RGB, GL_UNSIGNED_BYTE, rgb.data());
    // The default filter for reducing needs mipmaps; as only level 0 is uploaded, the texture
    // would be incomplete with it.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
  }
  return triangulos;
}

void GiraOSMesa(benchmark::State& estado) {
  const Muestra muestra;
  // Makes Mesa's llvmpipe draw in the calling thread. It reads the variable when it starts, so
  // this must come before the context is created.
  setenv("LP_NUM_THREADS", "0", 1);
  std::vector<uint16_t> color(kAncho * kAlto);
  OSMesaContext contexto = OSMesaCreateContextExt(OSMESA_RGB_565, 16, 0, 0, nullptr);
  // OpenGL draws straight into color, which must outlive the context.
  OSMesaMakeCurrent(contexto, color.data(), GL_UNSIGNED_SHORT_5_6_5, kAncho, kAlto);
  const auto triangulos = EnOpenGL(sistemaFicheros->LeeFicheroEntero(kMalla).value());
  glTexEnvi(GL_TEXTURE_ENV, GL_TEXTURE_ENV_MODE, GL_REPLACE);
  for (const GLenum que : {GL_TEXTURE_2D, GL_DEPTH_TEST, GL_CULL_FACE}) glEnable(que);
  // Half a pixel in world units: at zoom 2 it is 0.25, so the 1280 pixels of width show 640 units.
  const double medio = 0.5 / static_cast<double>(estado.range(0));
  Angulo giro = 0;
  const auto pinta = [&] {
    // OpenGL takes matrices by columns: the first four numbers are what the world's x adds to
    // screen x, screen y and depth, with a 0 to close them.
    const auto c = ProyeccionVista(giro += kPaso, kInclinacion).c;
    const float matriz[]{c[0], c[6], c[3], 0, c[1], c[7], c[4], 0, 0, c[8], -c[5], 0, 0, 0, 0, 1};
    // The last matrix given acts first on a vertex: kCentro moves to the origin, then the mesh
    // turns, then it is projected. Bottom and top are swapped in glOrtho so that y grows
    // downwards.
    glLoadIdentity();
    glOrtho(-kAncho * medio, kAncho * medio, kAlto * medio, -kAlto * medio, -1000, 1000);
    glMultMatrixf(matriz);
    glTranslatef(-kCentro.x, -kCentro.y, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    for (GLuint i = 0; i < triangulos.size(); ++i) {
      glBindTexture(GL_TEXTURE_2D, i + 1);
      glInterleavedArrays(GL_T2F_V3F, 0, triangulos[i].data());
      glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(triangulos[i].size() / 5));
    }
    // Waits until the pixels are really drawn; otherwise the clock could stop with work still
    // pending.
    glFinish();
  };
  pinta();  // compiles its shaders
  for (auto _ : estado) pinta();
  if (std::ranges::count(color, 0) > kAncho * kAlto * 2 / 3) estado.SkipWithError("the yard wasn't drawn");
  OSMesaDestroyContext(contexto);
}
BENCHMARK(GiraOSMesa)->Name("turning mesh, zoom / OSMesa")->Arg(1)->Arg(2)->Unit(benchmark::kMillisecond);

// --- Water all over 640 x 480, in a net of 600 triangles ---

constexpr int kAnchoAgua = 640, kAltoAgua = 480, kLadoRed = 32;

void Agua(benchmark::State& estado) {
  EscritorH2O escritor;
  EscritorH2O::Paleta& paleta = escritor.paletas.emplace_back();
  // The byte wraps, and the second term shifts each row of 256: texel 255 is 249, and texel 256,
  // the first of the next row, is 1793 cut to 1.
  for (int i = 0; i < 65536; ++i) paleta.texeles.push_back(static_cast<uint8_t>(i * 7 + i / 256));
  escritor.AnadeCamara({0, 1u << 30, {0, kAltoAgua, 0}}, {0, 0, kAnchoAgua, kAltoAgua},
                       {{"LAGO", 0, {0, 0}, {kAnchoAgua, kAltoAgua}, kLadoRed, 0.35f}});
  const std::string bytes = escritor.Bytes();
  auto tabla = TablaAgua::LeeBytes({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, "bench");
  GraficoPlanos capa;
  capa.Carga(kAnchoAgua, kAltoAgua, std::vector<uint8_t>(4 * kAltoAgua),
             std::vector<uint8_t>{1, 160, 1, 160, 1, 160, 1, 160});
  // Points into tabla, which must therefore outlive the drawing.
  capa.planos = {&tabla->Mallas(0)[0].plano};
  Superficie s(kAnchoAgua, kAltoAgua);
  s.Limpia(255, 255, 255);
  uint32_t momento = 0;
  for (auto _ : estado) {
    tabla->Prepara(0, ++momento, false);
    AreaDibujo(s).PintaGrafico(0, 0, &capa);
  }
  // The surface began white, so a pixel still white near the lower right corner means that the
  // water didn't reach it.
  if (s.Fila(kAltoAgua - 2)[kAnchoAgua - 2] == 0xFFFF) estado.SkipWithError("no water was drawn");
}
BENCHMARK(Agua)->Name("water / ours")->Unit(benchmark::kMillisecond);

// Its textures don't repeat, so this one is stretched over the whole net, which doesn't move.
void AguaSDL(benchmark::State& estado) {
  SDL_Surface* const s = SDL_CreateRGBSurfaceWithFormat(0, kAnchoAgua, kAltoAgua, 16, SDL_PIXELFORMAT_RGB565);
  SDL_Renderer* const pintor = SDL_CreateSoftwareRenderer(s);
  SDL_Texture* const textura =
      SDL_CreateTexture(pintor, SDL_PIXELFORMAT_RGB565, SDL_TEXTUREACCESS_STATIC, 256, 256);
  // SDL copies the pixels during the call, so a temporary vector is enough. 512 is the pitch in
  // bytes of 256 pixels.
  SDL_UpdateTexture(textura, nullptr, std::vector<uint16_t>(65536, 0x1234).data(), 512);
  std::vector<SDL_Vertex> vertices;
  for (int y = 0; y < kAltoAgua; y += kLadoRed)
    for (int x = 0; x < kAnchoAgua; x += kLadoRed)
      for (const int esquina : {0, 1, 2, 1, 3, 2}) {
        // Corners are numbered 0 and 1 above, 2 and 3 below; 0, 1, 2 and 1, 3, 2 make the two
        // triangles of a square. 20 x 15 squares give 600 triangles.
        const auto px = static_cast<float>(x + esquina % 2 * kLadoRed),
                   py = static_cast<float>(y + esquina / 2 * kLadoRed);
        // Stays inside the texture: the largest u is at most 0.05 + 0.875 + 0.02 = 0.945, and
        // neither coordinate falls below 0.03.
        const SDL_FPoint texel{0.05f + 0.35f * px / 256 + 0.02f * std::cos(px + py),
                               0.05f + 0.35f * py / 256 + 0.02f * std::sin(px - py)};
        vertices.push_back({{px, py}, {255, 255, 255, 255}, texel});
      }
  for (auto _ : estado) {
    SDL_RenderGeometry(pintor, textura, vertices.data(), static_cast<int>(vertices.size()), nullptr, 0);
    // SDL_RenderGeometry only queues its triangles; the flush draws them within the timed
    // iteration, and before the check reads the pixels.
    SDL_RenderFlush(pintor);
  }
  if (static_cast<const uint16_t*>(s->pixels)[kAnchoAgua * 100 + 100] == 0)
    estado.SkipWithError("no water was drawn");
  // Takes its texture with it, and goes before the surface it draws on.
  SDL_DestroyRenderer(pintor);
  SDL_FreeSurface(s);
}
BENCHMARK(AguaSDL)->Name("water / SDL")->Unit(benchmark::kMillisecond);

}  // namespace
