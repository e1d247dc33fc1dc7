// A line of a recording of input: words with blanks between them, most of them numbers.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "Medios/Input/EventoInput.h"

class LineaRolling {
 public:
  explicit LineaRolling(std::string_view texto);  // which must outlive it

  // Empty, or 0, where the line has no such word.
  std::string_view Palabra(size_t i) const { return i < palabras.size() ? palabras[i] : ""; }
  int Numero(size_t i) const;
  size_t Palabras() const { return palabras.size(); }

  static std::string Texto(std::string_view clave, std::initializer_list<int> numeros,
                           std::string_view fin = "\r\n");

 private:
  std::vector<std::string_view> palabras;
};

// The events that are recorded; those of the pad aren't.
struct ClaveEvento {
  TipoInput tipo;
  std::string_view clave;
};
inline constexpr ClaveEvento kClavesEventos[] = {
    {TipoInput::TeclaPulsada, "KYDN"},     {TipoInput::TeclaSoltada, "KYUP"},
    {TipoInput::Caracter, "CHAR"},         {TipoInput::PunteroMovido, "MMOV"},
    {TipoInput::IzquierdoPulsado, "BOT1"}, {TipoInput::CentralPulsado, "BOT3"},
    {TipoInput::DerechoPulsado, "BOT2"},   {TipoInput::IzquierdoSoltado, "B1RE"},
    {TipoInput::DerechoSoltado, "B2RE"},   {TipoInput::CentralSoltado, "B3RE"},
    {TipoInput::IzquierdoDoble, "B1DC"},   {TipoInput::CentralDoble, "B3DC"},
    {TipoInput::DerechoDoble, "B2DC"},     {TipoInput::Rueda, "MWHE"},
    {TipoInput::CapturaPerdida, "CHAN"},   {TipoInput::PunteroFuera, "MOUT"}};

// Heads each frame in the logs by which a recording and its playback are compared.
inline constexpr std::string_view kClaveFrame = "------------------------";
