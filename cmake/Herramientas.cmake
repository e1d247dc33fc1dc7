# Build helpers: ccache, a fast linker, and the rule that turns a source folder into a library.

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()
find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

# The game's sources spend most of their time on the headers that they share: compiled a few dozen as one, they
# take a quarter as long. Whoever edits one file at a time is better off without, as in the debug preset.
option(JUNTOS "Compile the sources of each folder of the game together" OFF)
function(junta objetivo carpeta)
  if(JUNTOS AND NOT carpeta MATCHES "^(Programa|Medios|Base|Jugador/Menus)")
    set(cuantas 24)
    if(carpeta STREQUAL "Montaje")
      set(cuantas 6)  # each of them knows everybody
    endif()
    set_target_properties(${objetivo} PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE ${cuantas})
    target_compile_options(${objetivo} PRIVATE $<$<CXX_COMPILER_ID:GNU>:-Wno-subobject-linkage>)
  endif()
endfunction()

set(BIBLIOTECAS "")

# A library of all sources directly in src/CARPETA; main.cpp belongs to the program.
macro(biblioteca carpeta)
  file(GLOB fuentes CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${carpeta}/*.cpp)
  list(FILTER fuentes EXCLUDE REGEX "/Programa/main\\.cpp$")
  if(fuentes)
    string(REPLACE "/" "_" nombre ${carpeta})
    add_library(${nombre} STATIC ${fuentes})
    junta(${nombre} ${carpeta})
    list(APPEND BIBLIOTECAS ${nombre})
  endif()
endmacro()
