// The real folders that the program reads from and writes to. Each ends in "/" unless it is empty.
#pragma once

#include <string>

// Settings name them (DirIns, DirCd, DirSalida, ExtraMision); without one the current folder serves.
struct RutasInstalacion {
  RutasInstalacion();

  std::string instalacion;
  std::string medio;        // where DATA2.PCK and the videos lie when they aren't installed
  std::string salida;       // holds OUTPUT: the installation, or the user's own folder when that is read-only
  std::string extraMision;  // a further mission list in DATA\MISIONES, or empty
};

extern RutasInstalacion* rutasInstalacion;
