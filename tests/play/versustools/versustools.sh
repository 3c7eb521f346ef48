#!/bin/sh
# A match by a typed address, where the network swallows the room's calls, with the developers' views
# over it. Both stake what the host does.
# versustools.sh PROGRAM, in an empty folder
game=$1
here=$(dirname "$0")
player='{"Level":6,"CoinsNum":5000,"values":{"tutorial2019Finished":true,"hasBuyStartPackage":true}}'
network=127.3.$(($$ / 250 % 250)).$(($$ % 125 * 2)) # other tests run beside this one
other=127.3.$(($$ / 250 % 250)).$(($$ % 125 * 2 + 1))
nowhere=240.0.0.1

play() {
    "$game" --developer --drive "$1.play" --data "$PWD/$1" --seed "$2" --player "$player" \
        --network "$3" --match-log "$PWD/$1.log" >"$1.out"
}
cp "$here/host.play" .
sed "s/HOST/$network/" "$here/guest.play" >guest.play
play host 1 "$network/$nowhere" &
host=$!
until [ -s host.out ]; do # the room is open
    kill -0 $host || exit 1
    sleep 0.2
done
play guest 2 "$other"
guests=$?
wait $host && [ $guests -eq 0 ] || exit 1

cmp host.log guest.log || exit 1
ends=$(cat host.out guest.out | grep -E '^(4600|5400)$' | sort | tr '\n' ' ')
[ "$ends" = "4600 5400 " ] || { echo "the players have $ends"; exit 1; }
