#!/bin/sh
# What phones do to a match: one dies before it, one sleeps in the middle of it, and one is called.
# Whoever is left alone is asked, gets home with all his coins, and can play again at once.
# interrupted.sh PROGRAM, in an empty folder
game=$1
here=$(dirname "$0")
player='{"Level":6,"CoinsNum":5000,"values":{"tutorial2019Finished":true,"hasBuyStartPackage":true}}'
net=127.$((1 + $$ % 250)).$(($$ / 250 % 250)) # other tests run beside this one

start() { # NAME SEED ADDRESS
    "$game" --drive "$1.play" --data "$PWD/$1" --seed "$2" --player "$player" --network "$net.$3" \
        --match-log "$PWD/$1.log" >"$1.out" &
}
# Until the host has said so many words
heard() {
    until [ "$(grep -c . host.out)" -ge "$1" ]; do
        kill -0 $host || exit 1
        sleep 0.2
    done
}
{ sed '/^tap hostBtn/q' "$here/host.play"; cat "$here/left.play"; } >host.play
{ sed '/^tap joinBtn/q' "$here/guest.play"; printf 'gone joinBtn\nprint playerNameTxt\nwait 100\n'; } >first.play
{ sed '/^tap joinBtn/q' "$here/guest.play"; cat "$here/silent.play"; } >second.play

start host 1 2
host=$!
trap 'kill -9 $host $first $second 2>/dev/null' EXIT
start first 2 3
first=$!
until [ -s first.out ]; do
    kill -0 $first || exit 1
    sleep 0.1
done
kill -9 $first

heard 1
start second 3 4
second=$!
until [ "$(grep -c . host.log)" -gt 300 ]; do
    kill -0 $second || exit 1
    sleep 0.2
done
kill -STOP $second
heard 2
kill -CONT $second

until [ "$(grep -c . second.out)" -ge 2 ]; do # he is back from his call
    kill -0 $second || exit 1
    sleep 0.2
done
kill -STOP $second
heard 3
kill -CONT $second

wait $host && wait $second || exit 1
trap - EXIT
cmp host.log second.log || exit 1
for player in host second; do
    coins=$(grep -E '^[0-9]{4}$' $player.out | tr '\n' ' ')
    echo "$player: $coins"
done >ends
case $(sed 's/.*: //; s/ $//' ends | tr '\n' ,) in
"5000 5000 4500,5000 5500," | "5000 5000 5500,5000 4500,") ;;
*)
    cat ends
    exit 1
    ;;
esac
