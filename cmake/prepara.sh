# Sourced by ./run, ./test and bench/run: installs missing packages and builds a preset's targets.

di() { printf '%s\n' "$*" >&2; }

# instala [LIST...]: the packages of paquetes.txt, and of these lists.
instala() {
  local faltan=()
  local puestos
  puestos=$(dpkg-query -W -f '${Package} ${db:Status-Status}\n' 2>/dev/null)
  while read -r paquete; do
    grep -qx "$paquete installed" <<<"$puestos" || faltan+=("$paquete")
  done < <(cat paquetes.txt "$@")
  [ ${#faltan[@]} -eq 0 ] && return
  di "Installing ${#faltan[@]} Debian packages: ${faltan[*]}"
  local como=()
  [ "$(id -u)" -eq 0 ] || como=(sudo)
  if ! { "${como[@]}" apt-get update -qq &&
         DEBIAN_FRONTEND=noninteractive "${como[@]}" apt-get install -y -qq --no-install-recommends "${faltan[@]}"; } >/tmp/brevantos-apt.log 2>&1; then
    di "The packages could not be installed (see /tmp/brevantos-apt.log). Install them by hand: apt-get install ${faltan[*]}"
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
