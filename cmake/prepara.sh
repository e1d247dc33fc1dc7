# Sourced by ./run, ./test and bench/run: installs missing packages and builds a preset's targets.

unset CDPATH  # with it cd prints where it goes, or goes elsewhere

di() { printf '%s\n' "$*" >&2; }

# Whether apt-get has the lists of packages, which a fresh system lacks. `apt-cache show` wouldn't tell: what is
# installed it knows without them.
hay_listas() { [ -n "$(apt-cache madison cmake 2>/dev/null)" ]; }

# paquetes ARGUMENTS...: apt-get, once no other program uses it: a fresh system often begins with its own updates.
paquetes() {
  local como=(env LC_ALL=C DEBIAN_FRONTEND=noninteractive) intento
  [ "$(id -u)" -eq 0 ] || como=(sudo "${como[@]}")
  mkdir -p build
  for intento in {1..200}; do
    "${como[@]}" apt-get "$@" -qq &>build/apt.log && return
    grep -q 'Could not get lock' build/apt.log || return 1
    [ "$intento" -gt 1 ] || di "Waiting: another program is installing packages"
    sleep 3
  done
  return 1
}

# instala [LIST...]: the packages of paquetes.txt, and of these lists. The names are Debian's: elsewhere the build
# goes on without those that aren't known, since what it needs may be there by others.
instala() {
  command -v apt-get >/dev/null || { di "There is no apt-get here: what paquetes.txt names has to be installed"; return; }
  local faltan=() hay=()
  local puestos
  puestos=$(dpkg-query -W -f '${Package} ${db:Status-Status}\n' 2>/dev/null)
  while read -r paquete; do
    grep -qx "$paquete installed" <<<"$puestos" || faltan+=("$paquete")
  done < <(cat paquetes.txt "$@")
  [ ${#faltan[@]} -eq 0 ] && return
  hay_listas || paquetes update || :
  hay_listas || hay=("${faltan[@]}")  # it can't learn any package: apt-get says why below
  [ ${#hay[@]} -gt 0 ] || for paquete in "${faltan[@]}"; do
    if apt-cache show "$paquete" &>/dev/null; then hay+=("$paquete"); else di "There is no package $paquete here"; fi
  done
  [ ${#hay[@]} -eq 0 ] && return
  di "Installing ${#hay[@]} Debian packages: ${hay[*]}"
  if ! { paquetes update && paquetes install -y --no-install-recommends "${hay[@]}"; }; then
    di "The packages could not be installed (see build/apt.log). Install them by hand: apt-get install ${hay[*]}"
    compgen -G 'build/*/build.ninja' >/dev/null || exit 1  # whoever has built before may have it all
  fi
}

# Ends where nothing could be built, and says so when the cause is that the build folder is somebody else's.
sin_construir() {
  local suya=$PWD/build
  [ -e build ] || suya=$PWD
  di "The build failed: see the first error above."
  [ -z "$(find "$suya" -name .git -prune -o ! -writable -print -quit 2>&1)" ] ||
    di "You can't write all of $suya. If sudo made it: sudo chown -R $(id -un) ${suya@Q}. Else copy the game's folder to one of your own, and build there."
  exit 1
}

# construye PRESET TARGET...
construye() {
  local preset=$1
  shift
  # Made before the folder was moved or copied, it would build the sources that lie, or lay, elsewhere.
  local origen=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null)
  if [ ! -f "build/$preset/build.ninja" ] || [ ! "$origen" -ef . ]; then
    di "Preparing the $preset build"
    rm -f "build/$preset/build.ninja"  # if this fails, the next time has to begin here again
    cmake --fresh --preset "$preset" >/dev/null || sin_construir
  fi
  di "Building"
  local callada=(--quiet)
  [ -t 2 ] && callada=()  # a first build takes minutes, and whoever watches wants to see it move
  # A large source takes 1 GB with sanitizers, 3/4 without; too many at once would run out of memory.
  local kb=$([ "$preset" = check ] && echo 1000000 || echo 750000) juntas=$(($(nproc) + 2))
  local caben=$(($(awk '/^MemAvailable/ { print $2 }' /proc/meminfo) / kb))
  cmake --build --preset "$preset" -j $((caben < 1 ? 1 : caben < juntas ? caben : juntas)) --target "$@" -- "${callada[@]}" >&2 || sin_construir
}
