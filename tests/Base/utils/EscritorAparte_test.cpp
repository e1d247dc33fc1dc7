#include "Base/utils/EscritorAparte.h"

#include <gmock/gmock.h>

#include <semaphore>

using testing::ElementsAre;

namespace {

// It is busy with each file until the test lets it go on, and has no room for "big".
struct Disco {
  std::counting_semaphore<9> empieza{0}, acaba{0};
  std::vector<std::string> escritos;
};
Disco* disco = nullptr;

bool Escribe(const EscritorAparte::Encargo& e) {
  disco->empieza.release();
  disco->acaba.acquire();
  if (e.bytes == "big") return false;
  disco->escritos.push_back(e.ruta + e.bytes);
  return true;
}

}  // namespace

TEST(EscritorAparte, OnASlowDiskTheLastVersionOfAFileIsReadWrittenAndAnsweredFor) {
  Disco lento;
  disco = &lento;
  std::vector<std::string> respuestas;
  {
    EscritorAparte escritor(Escribe);
    const auto encarga = [&](const std::string& ruta, const std::string& bytes) {
      escritor.Encarga({ruta, bytes, false, [&respuestas, id = ruta + bytes](bool escrito) {
                          respuestas.push_back(id + (escrito ? " written" : " lost"));
                        }});
    };
    encarga("A", "1");
    lento.empieza.acquire();
    encarga("A", "2");
    encarga("B", "big");
    encarga("A", "3");
    escritor.Entrega();
    EXPECT_TRUE(respuestas.empty());
    EXPECT_EQ(*escritor.EnCamino("A"), "3");
    EXPECT_EQ(escritor.EnCamino("C"), nullptr);
    lento.acaba.release(3);
    EXPECT_THAT(escritor.EntregaTodo(), ElementsAre("B"));
    EXPECT_THAT(respuestas, ElementsAre("A1 written", "Bbig lost", "A3 written"));
    EXPECT_EQ(escritor.EnCamino("A"), nullptr);
    encarga("A", "4");  // nobody waits for this one, but it is written
    lento.acaba.release();
  }
  EXPECT_THAT(lento.escritos, ElementsAre("A1", "A3", "A4"));
}
