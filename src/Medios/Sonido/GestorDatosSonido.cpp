#include "Medios/Sonido/GestorDatosSonido.h"

#include <algorithm>

#include "Base/utils/Informe.h"
#include "Base/utils/SistemaFicheros.h"

GestorDatosSonido* gestorDatosSonido = nullptr;

namespace {

std::string ComoCarpeta(std::string_view nombre) {
  return std::string(nombre) + (nombre.ends_with('\\') ? "" : "\\");
}

// Takes them off the text.
std::string_view Toma(std::string_view& texto, size_t letras) {
  const std::string_view parte = texto.substr(0, letras);
  texto.remove_prefix(parte.size());
  return parte;
}

void SaltaBlancos(std::string_view& texto) { Toma(texto, texto.find_first_not_of(' ')); }

bool EsLetraOCifra(char c) { return (c >= '0' && c <= '9') || (Mayuscula(c) >= 'A' && Mayuscula(c) <= 'Z'); }

}  // namespace

bool GestorDatosSonido::Inicia(std::string_view muestras, std::string_view streams) {
  entradas.clear();
  carpetaMuestras = ComoCarpeta(muestras);
  carpetaStreams = ComoCarpeta(streams);
  aleatorio.SiembraConNombre("ELEARROBA");
  const auto lista = sistemaFicheros->LeeFicheroEntero(carpetaMuestras + std::string(kLista));
  if (lista) LeeLista({reinterpret_cast<const char*>(lista->data()), lista->size()});
  return lista.has_value();
}

void GestorDatosSonido::LeeLista(std::string_view texto) {
  texto = texto.substr(0, texto.find('\0'));
  while (Toma(texto, texto.find('*')), !Toma(texto, 1).empty()) {
    SaltaBlancos(texto);
    const std::string_view id = Toma(texto, 4);
    if (id.size() < 4 || !std::ranges::all_of(id, EsLetraOCifra)) continue;
    EntradaSonido entrada;
    for (std::string_view linea = Toma(texto, texto.find_first_of("\r\n"));
         SaltaBlancos(linea), !linea.empty();) {
      const std::string_view nombre = Toma(linea, linea.find(' '));
      entrada.nombres.emplace_back(nombre.substr(0, nombre.find('.')));
    }
    entradas.try_emplace(Id4(id), std::move(entrada));
  }
}

void GestorDatosSonido::Precarga(uint32_t id) {
  const auto par = entradas.find(id);
  if (par == entradas.end() || !par->second.variantes.empty()) return;
  EntradaSonido& entrada = par->second;
  for (const std::string& nombre : entrada.nombres) {
    auto muestra = std::make_shared<MuestraSonido>();
    muestra->identificador = id;
    if (muestra->Carga(carpetaMuestras + nombre))
      entrada.variantes.push_back(std::move(muestra));
    else
      Informa(Gravedad::Aviso, "%s%s: can't be read, and stays silent", carpetaMuestras.c_str(),
              nombre.c_str());
  }
  if (entrada.variantes.empty()) entrada.variantes.resize(1);  // nobody looks for them again
}

std::shared_ptr<const MuestraSonido> GestorDatosSonido::DaMuestra(uint32_t id) {
  Precarga(id);
  const auto par = entradas.find(id);
  if (par == entradas.end()) return nullptr;
  EntradaSonido& entrada = par->second;
  const int cuantas = static_cast<int>(entrada.variantes.size());
  if (cuantas == 1) return entrada.variantes[0];
  const int cual = aleatorio.Hasta(cuantas);
  entrada.ultimaVariante = cual == entrada.ultimaVariante ? (cual + 1) % cuantas : cual;
  return entrada.variantes[static_cast<size_t>(entrada.ultimaVariante)];
}

void GestorDatosSonido::DescargaTodo() {
  for (auto& [id, entrada] : entradas) entrada.variantes.clear();
}

const std::vector<std::string>& GestorDatosSonido::Nombres(uint32_t id) const {
  static const std::vector<std::string> ninguno;
  const auto par = entradas.find(id);
  return par == entradas.end() ? ninguno : par->second.nombres;
}
