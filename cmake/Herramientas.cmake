# Build helpers: ccache, a fast linker, and the rule that turns a source folder into a library.

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()
find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

set(BIBLIOTECAS "")

# A library of all sources directly in src/CARPETA; main.cpp belongs to the program.
macro(biblioteca carpeta)
  file(GLOB fuentes CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${carpeta}/*.cpp)
  list(FILTER fuentes EXCLUDE REGEX "/Main/main\\.cpp$")
  if(fuentes)
    string(REPLACE "/" "_" nombre ${carpeta})
    add_library(${nombre} STATIC ${fuentes})
    list(APPEND BIBLIOTECAS ${nombre})
  endif()
endmacro()
