#include "Menus/CampoTexto.h"

bool CampoTexto::Recibe(const EventoInput& evento) {
  constexpr int kBorrar = 0x08, kSuprimir = 0x7F;
  if (evento.tipo != TipoInput::Caracter) return false;
  const auto letra = static_cast<unsigned char>(evento.codigo);
  if (evento.codigo == kBorrar) {
    if (!texto.empty()) texto.pop_back();
    return true;
  }
  if (letra < ' ' || letra == kSuprimir || evento.codigo > 0xFF) return false;
  if (texto.size() < maximo && !(texto.empty() && letra == ' ')) texto.push_back(static_cast<char>(letra));
  return true;
}
