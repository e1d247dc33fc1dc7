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
  cmake --build --preset "$preset" --target "$@" -- "${callada[@]}" >&2 || { di "The build failed: see the first error above."; exit 1; }
}
