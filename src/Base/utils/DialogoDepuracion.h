// A dialog of the developer's tools, beside the running game. Derive it, fill its sheet with controls and
// give it to GestorVentanasDepuracion.
#pragma once

#include <string>
#include <string_view>

#include "Base/Plataforma/Dialogos.h"

class DialogoDepuracion {
 public:
  // By the name others find it while it is open; the title is what a person reads.
  DialogoDepuracion(std::string_view nombreDialogo, std::string_view titulo)
      : nombre(nombreDialogo), hoja{std::string(titulo), {}} {}
  virtual ~DialogoDepuracion() = default;

  const std::string& GetNombre() const { return nombre; }
  bool Cerrado() const { return cerrado; }
  plataforma::Hoja& GetHoja() { return hoja; }
  plataforma::Control* Item(int id);  // null when it has none of that number

  // Ends it, whatever it holds. The object lives on until the next frame.
  void Cierra();

  // What a person does, or a test. The buttons of these two numbers accept and cancel the dialog.
  static constexpr int kAceptar = 1, kCancelar = 2;
  void Recibe(plataforma::Gesto::Clase gesto, int id = 0);

  virtual void Actualiza() {}  // once a frame

 protected:
  virtual void Mandato(plataforma::Control&, bool /*dobleClic*/) {}  // a control was used
  virtual bool Valida() { return true; }                             // false: it can't be accepted as it is
  virtual void Aplica() {}
  virtual bool PuedeCancelar() { return true; }
  virtual void AlCerrar() {}

  // Marks one of a group of radio buttons with numbers from first to last.
  void MarcaOpcion(int id, int primera, int ultima);
  // The chosen line of a list. Without one the person is told, and the answer is negative.
  int SeleccionLista(int id);

 private:
  std::string nombre;
  plataforma::Hoja hoja;
  bool cerrado = false;
};
