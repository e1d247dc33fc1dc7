# Writes SALIDA, the source that says what the program was built from: a sum over the names and contents of src/, the
# same wherever these are. It is left alone when nothing has changed. The localisation kit is no part of the game.
set(src ${CMAKE_CURRENT_LIST_DIR}/../src)
file(GLOB_RECURSE fuentes RELATIVE ${src} ${src}/*.cpp ${src}/*.h ${src}/*.inc)
list(FILTER fuentes EXCLUDE REGEX "^kit/|/[.]")  # nor are an editor's own files
foreach(fuente ${fuentes})
  file(SHA256 ${src}/${fuente} suma)
  string(APPEND sumas "${fuente} ${suma}\n")
endforeach()
string(SHA256 suma "${sumas}")
string(SUBSTRING ${suma} 0 8 suma)
file(CONFIGURE OUTPUT ${SALIDA}
  CONTENT "extern const unsigned kCompilacion;\nconst unsigned kCompilacion = 0x${suma};\n")
