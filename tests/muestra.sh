#!/usr/bin/env bash
# Runs a build on its sample without a display: muestra.sh build/release
# Menu and mission must end well, with something on the screen, and the mission twice in the same way.
set -eu
cd "$1/muestra"
export SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy BREVANTOS_DIRSALIDA
BREVANTOS_DIRSALIDA=$(mktemp -d)
trap 'rm -r "$BREVANTOS_DIRSALIDA"' EXIT
capturas=$BREVANTOS_DIRSALIDA/OUTPUT/CAPTURAS

falla() { echo "$*" >&2; exit 1; }

corre() {
  ../brevantos2 -Frames 300 -NoLimitedFps "$@" || falla "brevantos2 $* ended with code $?"
  # After its header the file is three bytes a pixel.
  local colores
  colores=$(cat "$capturas"/*.BMP | tail -c +55 | od -An -v -tx1 -w3 | sort -u | wc -l)
  [ "$colores" -gt 1 ] || falla "brevantos2 $* left a blank frame"
  rm -r "$capturas"
}

corre
una=$(corre -Warp IS)
otra=$(corre -Warp IS)
echo "$una"
[[ $una == IS:* ]] || falla "the mission didn't run"
[ "$una" = "$otra" ] || falla "the same mission went another way: $otra"
