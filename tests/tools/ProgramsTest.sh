#!/usr/bin/env bash
# Starts the server and a game that joins it without a window, and ends both.
# Usage: ProgramsTest.sh SERVER GAME
set -euo pipefail

folder=$(mktemp -d)
finish() {
  [ $? = 0 ] || tail -n 50 "$folder"/*.log
  kill $(jobs -p) 2>/dev/null || true
  rm -rf "$folder"
}
trap finish EXIT
address=127.$((RANDOM % 255)).$((RANDOM % 255)).1  # all these addresses are this machine's
port=$((10000 + RANDOM % 20000))  # other programs often use the usual ports at all addresses

# Waits until the program that was started last has logged a text. Fails if the program ends before.
wait_for() {  # LOG TEXT
  until grep -qs "$2" "$folder/$1"; do
    [ $SECONDS -lt 300 ]
    kill -0 $!
    sleep 0.1
  done
}

"$1" --address "$address" --port $port --web $((port + 1)) --data "$folder/players" >"$folder/server.log" 2>&1 &
server=$!
wait_for server.log "Ready"
unset DISPLAY WAYLAND_DISPLAY  # without them, the game opens no window
export SDL_AUDIODRIVER=dummy
"$2" --server "$address:$((port + 1))" --data "$folder/settings" >"$folder/game.log" 2>&1 &
game=$!
wait_for game.log "Room created"
kill $game
wait $game
kill $server
wait $server
