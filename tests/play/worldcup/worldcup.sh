#!/bin/sh
# A region of the world cup, with the phone switched off between two matches.
# worldcup.sh PROGRAM, in an empty folder
scripts=$(cd "$(dirname "$0")" && pwd)
play() {
    "$program" --drive "$scripts/$1.play" --data data --seed 1 --player '{"Level":12,"values":
        {"tutorial2019Finished":true,"hasBuyStartPackage":true,"isFirstEnterWorldCup":false,
        "curWorldCupStage":0,"curWorldCupCURLEVEL":3}}'
}
program=$1
play begin && play win
