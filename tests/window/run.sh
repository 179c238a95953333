#!/usr/bin/env bash
# Plays the game as a newcomer with a small laptop does: in a window on a screen of 1366 x 768, with mouse, keyboard and
# the Vietnamese input method; and once more, to find everything again. The scripts wait for what is on the screen.
# usage: tests/window/run.sh [PROGRAM], in place of ./run
set -euo pipefail
cd "$(dirname "$0")/../.."

if [[ ! -v WINDOW_TEST ]]; then
    tools/packages tests/window/packages.txt
    WINDOW_TEST=$(mktemp -d)
    export WINDOW_TEST
    trap 'rm -rf "$WINDOW_TEST"' EXIT
    timeout 1800 xvfb-run --auto-servernum --server-args="-screen 0 1366x768x24" dbus-run-session -- "$0" "$@"
    exit
fi

export XDG_CONFIG_HOME=$WINDOW_TEST XMODIFIERS=@im=ibus SDL_AUDIODRIVER=dummy PATH=$PWD/tests/window:$PATH
openbox &> /dev/null &
ibus-daemon --panel=disable &> /dev/null &
trap 'kill $(jobs -p)' EXIT
until [[ $(ibus engine 2> /dev/null) == Unikey ]]; do
    ibus engine Unikey &> /dev/null || sleep 0.2
done
for script in newcomer return; do
    echo "Playing tests/window/$script.txt in a window"
    "${1-./run}" --lang vi --date 2026-01-15 --seed 1 --save "$WINDOW_TEST/save" --script "tests/window/$script.txt"
done
