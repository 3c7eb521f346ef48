#!/bin/sh
# A player's first evening, and his second phone: several programs on one server.
# journey.sh PROGRAM, in an empty folder
scripts=$(cd "$(dirname "$0")" && pwd)
program=$1
port=$((20000 + $$ % 10000))
"$program" --serve $port --data server --seed 1 \
    --player '{"RanksNum":18,"values":{"tutorial2019Finished":true}}' &
server=$!
trap 'kill $server' EXIT
sleep 1

play() {
    "$program" --drive "$scripts/$1.play" --data "$2" --seed 1 --server 127.0.0.1:$port --account ling
}
play first phone || exit 1
play stay phone > stayed &
first=$!
# He is in his menu when he has told of his coins.
until grep -q 620 stayed; do
    kill -0 $first || exit 1
    sleep 0.2
done
play other other || exit 1
wait $first
