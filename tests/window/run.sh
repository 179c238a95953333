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
trap 'kill $(jobs -pr)' EXIT
until [[ $(ibus engine 2> /dev/null) == Unikey ]]; do
    ibus engine Unikey &> /dev/null || sleep 0.2
done
if (($# == 0)); then
    # As in the first minutes on a new machine: a painting is missing, and nobody paints before a script says so.
    ./run --headless --shot "$WINDOW_TEST/built.png"
    rm build/release/.whole build/content/Art/Scrolls/scroll_01.webp
    {
        flock 9
        until [[ -e $WINDOW_TEST/paint ]]; do sleep 0.1; done
    } 9> build/release/.lock &
fi
for script in newcomer return; do
    echo "Playing tests/window/$script.txt in a window"
    "${1-./run}" --lang vi --date 2026-01-15 --seed 1 --save "$WINDOW_TEST/save" --script "tests/window/$script.txt"
done
if (($# == 0)); then
    flock build/release/.lock test -e build/release/.whole  # all is made, though the first window was closed long before
fi
