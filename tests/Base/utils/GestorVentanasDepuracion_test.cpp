#include "Base/utils/GestorVentanasDepuracion.h"

#include <gtest/gtest.h>

#include <functional>

#include "Base/Plataforma/Cuadros.h"

using plataforma::ClaseControl;
using plataforma::Gesto;

namespace {

std::string sucesos;

// Notes what happens to it.
class Espia final : public DialogoDepuracion {
 public:
  explicit Espia(std::string_view nombre) : DialogoDepuracion(nombre, nombre) {
    GetHoja().controles = {{kAceptar, ClaseControl::Boton, 0, 0, 50, 20, "OK"},
                           {kCancelar, ClaseControl::Boton, 60, 0, 50, 20, "Cancel"},
                           {10, ClaseControl::Lista, 0, 30, 100, 50},
                           {20, ClaseControl::Opcion, 0, 90, 50, 20},
                           {21, ClaseControl::Opcion, 0, 110, 50, 20, "", true},
                           {22, ClaseControl::Casilla, 0, 130, 50, 20, "", true}};
  }
  ~Espia() override { sucesos += '~' + GetNombre(); }
  void Actualiza() override {
    sucesos += GetNombre();
    if (alActualizar) std::exchange(alActualizar, {})();
  }
  bool Valida() override { return valida; }
  void Aplica() override { sucesos += '='; }
  void AlCerrar() override { sucesos += '.'; }
  void Mandato(plataforma::Control& c, bool) override {
    if (c.id == 10) sucesos += std::to_string(SeleccionLista(10));
    if (c.id == 20) MarcaOpcion(20, 20, 21);
  }

  std::function<void()> alActualizar;
  bool valida = true;
};

class Dialogos : public testing::Test {
 protected:
  Dialogos() { sucesos.clear(); }

  Espia& Abre(std::string_view nombre) {
    auto nuevo = std::make_unique<Espia>(nombre);
    Espia& espia = *nuevo;
    EXPECT_TRUE(gestor.Abre(std::move(nuevo)));
    return espia;
  }
  std::string Frame() {
    sucesos.clear();
    gestor.Actualiza();
    return sucesos;
  }

  GestorVentanasDepuracion gestor;
};

}  // namespace

TEST_F(Dialogos, AnAcceptedOneIsAppliedAndDeletedWithTheNextFrame) {
  Espia& a = Abre("a");
  EXPECT_TRUE(plataforma::HayVentanaDialogos());
  a.valida = false;
  a.Recibe(Gesto::Usa, Espia::kAceptar);
  EXPECT_EQ(sucesos, "");
  EXPECT_EQ(gestor.BuscaPorNombre("A"), &a);
  a.valida = true;
  a.Recibe(Gesto::Acepta);
  a.Recibe(Gesto::Cancela);  // too late
  EXPECT_EQ(sucesos, "=.");
  EXPECT_EQ(gestor.BuscaPorNombre("a"), nullptr);
  EXPECT_FALSE(gestor.AlFrente("a"));
  EXPECT_EQ(Frame(), "~a");
  EXPECT_FALSE(plataforma::HayVentanaDialogos());
}

TEST_F(Dialogos, OneMayOpenAndEndOthersWhileTheyAreUpdated) {
  Espia& a = Abre("a");
  Espia& b = Abre("b");
  a.alActualizar = [&] {
    Abre("c");
    b.Cierra();
    a.Recibe(Gesto::Usa, Espia::kCancelar);
  };
  EXPECT_EQ(Frame(), "a..c");
  EXPECT_EQ(Frame(), "~a~bc");
  gestor.BuscaPorNombre("c")->Cierra();
  sucesos.clear();
  gestor.CierraTodas();  // also one that waits for its end goes once
  EXPECT_EQ(sucesos, "~c");
}

TEST_F(Dialogos, AListWithoutASelectionIsReportedAndOneOfAGroupIsMarked) {
  Espia& a = Abre("a");
  plataforma::RespondeCuadros({plataforma::Respuesta::Aceptar});
  a.Recibe(Gesto::Usa, 10);
  a.Item(10)->elegida = 2;
  a.Recibe(Gesto::DobleClic, 10);
  EXPECT_EQ(sucesos, "-12");
  a.Recibe(Gesto::Usa, 20);
  EXPECT_TRUE(a.Item(20)->marcado);
  EXPECT_FALSE(a.Item(21)->marcado);
  EXPECT_TRUE(a.Item(22)->marcado);
  EXPECT_EQ(a.Item(99), nullptr);
}
