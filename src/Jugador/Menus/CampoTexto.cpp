#include "Jugador/Menus/CampoTexto.h"

#include "Base/Plataforma/Texto.h"
#include "Base/utils/ConfiguracionFuentes.h"

bool CampoTexto::Recibe(const EventoInput& evento) {
  constexpr int kBorrar = 0x08, kSuprimir = 0x7F;
  if (evento.tipo != TipoInput::Caracter) return false;
  if (evento.codigo == kBorrar) {
    size_t ultimo = 0;
    for (size_t i = 0; i < texto.size(); i += plataforma::LargoCaracter(std::string_view(texto).substr(i)))
      ultimo = i;
    texto.resize(ultimo);
    return true;
  }
  std::string letra(1, static_cast<char>(evento.codigo));
  if (evento.codigo > 0xFF)
    letra.insert(letra.begin(), static_cast<char>(evento.codigo >> 8));
  else if (static_cast<unsigned char>(letra[0]) < ' ' || letra[0] == kSuprimir)
    return false;
  if (texto.size() + letra.size() <= maximo && !(texto.empty() && LargoBlanco(letra) > 0)) texto += letra;
  return true;
}
