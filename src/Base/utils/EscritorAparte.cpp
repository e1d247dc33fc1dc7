#include "Base/utils/EscritorAparte.h"

#include <memory>
#include <utility>

#include "Base/Plataforma/Hilo.h"

std::future<bool> EscritorAparte::Escribe(std::string ruta, std::function<bool()> escribe) {
  Espera(fichero);
  fichero = std::move(ruta);
  const auto tarea = std::make_shared<std::packaged_task<bool()>>(std::move(escribe));
  std::future<bool> resultado = tarea->get_future();
  hilo = plataforma::ArrancaHilo([tarea] { (*tarea)(); });
  if (!hilo.joinable()) (*tarea)();
  return resultado;
}

void EscritorAparte::Espera(std::string_view ruta) {
  if (hilo.joinable() && ruta == fichero) hilo.join();
}
