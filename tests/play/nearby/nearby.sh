#!/bin/sh
# Two games on one machine meet and play to the end. Both calculate the same match, one wins the
# other's stake, and both are back in the menu.
# nearby.sh PROGRAM, in an empty folder
game=$1
here=$(dirname "$0")
player='{"Level":6,"CoinsNum":5000,"values":{"tutorial2019Finished":true,"hasBuyStartPackage":true}}'

play() {
    "$game" --drive "$here/$1.play" --data "$PWD/$1" --seed "$2" --player "$player" \
        --match-log "$PWD/$1.log" >"$1.out"
}
play guest 2 &
guest=$!
play host 1
hosts=$?
wait $guest && [ $hosts -eq 0 ] || exit 1

cmp host.log guest.log || exit 1
ends=$(cat host.out guest.out | grep -E '^(4500|5500)$' | sort | tr '\n' ' ')
[ "$ends" = "4500 5500 " ] || { echo "the players have $ends"; exit 1; }
