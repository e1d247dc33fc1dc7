# Sourced by ./run, ./test and bench/run: installs missing packages and builds a preset's targets.

di() { printf '%s\n' "$*" >&2; }

# Whether apt-get has the lists of packages, which a fresh system lacks. `apt-cache show` wouldn't tell: what is
# installed it knows without them.
hay_listas() { [ -n "$(apt-cache madison cmake 2>/dev/null)" ]; }

# instala [LIST...]: the packages of paquetes.txt, and of these lists. The names are Debian 12's: elsewhere the build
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
  local como=()
  [ "$(id -u)" -eq 0 ] || como=(sudo)
  hay_listas || "${como[@]}" apt-get update -qq &>/dev/null || :
  hay_listas || hay=("${faltan[@]}")  # it can't learn any package: apt-get says why below
  [ ${#hay[@]} -gt 0 ] || for paquete in "${faltan[@]}"; do
    if apt-cache show "$paquete" &>/dev/null; then hay+=("$paquete"); else di "There is no package $paquete here"; fi
  done
  [ ${#hay[@]} -eq 0 ] && return
  di "Installing ${#hay[@]} Debian packages: ${hay[*]}"
  if ! { "${como[@]}" apt-get update -qq &&
         DEBIAN_FRONTEND=noninteractive "${como[@]}" apt-get install -y -qq --no-install-recommends "${hay[@]}"; } >/tmp/brevantos-apt.log 2>&1; then
    di "The packages could not be installed (see /tmp/brevantos-apt.log). Install them by hand: apt-get install ${hay[*]}"
    exit 1
  fi
}

# construye PRESET TARGET...
construye() {
  local preset=$1
  shift
  [ -f "build/$preset/build.ninja" ] || { di "Preparing the $preset build"; cmake --preset "$preset" >/dev/null || exit 1; }
  di "Building"
  local callada=(--quiet)
  [ -t 2 ] && callada=()  # a first build takes minutes, and whoever watches wants to see it move
  # A large source takes 1 GB with sanitizers, 3/4 without; too many at once would run out of memory.
  local kb=$([ "$preset" = check ] && echo 1000000 || echo 750000) juntas=$(($(nproc) + 2))
  local caben=$(($(awk '/^MemAvailable/ { print $2 }' /proc/meminfo) / kb))
  cmake --build --preset "$preset" -j $((caben < 1 ? 1 : caben < juntas ? caben : juntas)) --target "$@" -- "${callada[@]}" >&2 || { di "The build failed: see the first error above."; exit 1; }
}
