#!/bin/sh
# A region of the world cup, with the phone switched off between two matches. Who loses a match begins
# anew with other luck.
# worldcup.sh PROGRAM, in an empty folder
scripts=$(cd "$(dirname "$0")" && pwd)
program=$1
play() {
    "$program" --grants --drive "$scripts/$1.play" --data data --seed $seed --player '{"Level":12,"values":
        {"tutorial2019Finished":true,"hasBuyStartPackage":true,"isFirstEnterWorldCup":false,
        "curWorldCupStage":0,"curWorldCupCURLEVEL":3}}'
}
seed=1
until play begin && play win; do
    rm -rf data
    seed=$((seed + 1))
    [ $seed -lt 9 ] || exit 1
done
