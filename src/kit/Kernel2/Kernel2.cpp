// The second kernel. It has no tools, but the first one hands over its own only when this block is there.
#include "kit/Kit.h"

void* _Vrel_GetKernel2GlobalTools() {
  static kit::GlobalTools bloque{};
  return &bloque;
}
