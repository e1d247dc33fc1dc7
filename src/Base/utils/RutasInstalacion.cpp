#include "Base/utils/RutasInstalacion.h"

#include <filesystem>

#include "Base/Plataforma/Ficheros.h"
#include "Base/Plataforma/Sistema.h"
#include "Base/Plataforma/Texto.h"

RutasInstalacion* rutasInstalacion = nullptr;

namespace {

std::string Carpeta(std::string ruta) {
  if (!ruta.empty() && ruta.back() != '/' && ruta.back() != '\\') ruta += '/';
  return ruta;
}

// A quick save without a profile lies beside OUTPUT.
std::string CarpetaSalida(const std::string& instalacion) {
  const std::string hecha = instalacion + "OUTPUT";
  const bool sirve = plataforma::PuedeEscribir(instalacion) &&
                     (!plataforma::Mira(hecha).carpeta || plataforma::PuedeEscribir(hecha));
  return sirve ? instalacion : plataforma::CarpetaUsuario();
}

}  // namespace

RutasInstalacion::RutasInstalacion() {
  std::error_code error;
  const std::string actual = std::filesystem::current_path(error).string();
  instalacion = Carpeta(plataforma::Ajuste("DirIns").value_or(actual));
  medio = Carpeta(plataforma::Ajuste("DirCd").value_or(actual));
  salida = Carpeta(plataforma::Ajuste("DirSalida").value_or(CarpetaSalida(instalacion)));
  extraMision = plataforma::DeUtf8(plataforma::Ajuste("ExtraMision").value_or(""));
}
