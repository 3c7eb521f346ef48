#!/bin/sh
# Two games on one machine meet and play to the end. Both calculate the same match, one wins the
# other's stake, and both are back in the menu. With the program of a bad line between them the
# match also keeps its pace.
# nearby.sh PROGRAM [VERSUSLAB], in an empty folder
game=$1
lab=$2
here=$(dirname "$0")
player='{"Level":6,"CoinsNum":5000,"values":{"tutorial2019Finished":true,"hasBuyStartPackage":true}}'

# play SCRIPT SEED [OPTION...]
play() {
    script=$1 seed=$2
    shift 2
    "$game" --drive "$here/$script.play" --data "$PWD/$script" --seed "$seed" --player "$player" \
        --match-log "$PWD/$script.log" "$@" >"$script.out"
}
if [ "$lab" ]; then
    # Other tests that run now have other addresses.
    net=127.$((1 + $$ % 250)).$(($$ / 250 % 250))
    "$lab" relay $net.2 $net.9 --loss 20 --double 5 --delay 0-200 &
    line=$!
    play guest 2 --network $net.3 &
    guest=$!
    play host 1 --network $net.2/$net.9
else
    play guest 2 &
    guest=$!
    play host 1
fi
hosts=$?
wait $guest
guests=$?
if [ "$lab" ]; then
    kill $line
    wait $line || exit 1
fi
[ $hosts -eq 0 ] && [ $guests -eq 0 ] || exit 1

cmp host.log guest.log || exit 1
ends=$(cat host.out guest.out | grep -E '^(4500|5500)$' | sort | tr '\n' ' ')
[ "$ends" = "4500 5500 " ] || { echo "the players have $ends"; exit 1; }
