#!/bin/sh
# A whole tournament to its prize, with a new start of the game before each round. A match that is
# lost is left as by a phone that dies in it: it is played again.
# tournament.sh PROGRAM, in an empty folder
scripts=$(cd "$(dirname "$0")" && pwd)
program=$1

play() {
    "$program" --drive "$scripts/$1.play" --data data --seed "$2" --grants \
        --player '{"Level":9,"values":{"tutorial2019Finished":true,"hasBuyStartPackage":true}}'
}
play enter 1 || exit 1
seed=1
for round in round round round round round round final; do
    until play $round $seed; do
        seed=$((seed + 1))
        [ $seed -lt 9 ] || exit 1
    done
done
play home 1
