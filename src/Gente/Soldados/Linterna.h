// The torch of a guard by night: it lights the ground where he looks.
#pragma once

class Bicho;
class FuenteLuz;

class Linterna {
 public:
  void Actualiza(const Bicho& soldado, bool laLleva);  // once a tick
  void Recupera(const Bicho& soldado);  // from a saved game, which has the light among the world's
  void Quita();

 private:
  FuenteLuz* luz = nullptr;  // the world's; null until he needs it
};
