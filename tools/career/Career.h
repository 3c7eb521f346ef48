#pragma once

#include "engine/data/Json.h"
#include "engine/scene/Layer.h"
#include "server/Sessions.h"
#include "tests/engine/TemporaryFolder.h"
#include "tools/sessions/BadLine.h"

#include <functional>
#include <memory>
#include <random>
#include <string>

// A player of the real game without its screens, and a real server in the same process. The way
// between them fails, and the game dies and starts again, as the seed has it.
class Career {
public:
    explicit Career(unsigned seed);
    ~Career();

    // Does something that ends with an answer from the server. `died`: the game was started anew
    // meanwhile, and what came of it is to be seen from what the server keeps.
    enum class Outcome { done, refused, died, stuck };
    using Answer = std::function<void(bool success)>;
    Outcome attempt(const std::function<void(const Answer& answered)>& act);
    // As after an accident, or the next evening.
    void startAnew();

    int draw(int below) { return int(luck() % unsigned(below)); }
    // What the server keeps, whatever the game believes.
    engine::Json onServer(const std::string& command, const engine::Json& question);
    int getValue(const std::string& key, int otherwise);
    int getCoins();

    // Of a hundred messages that meet with an accident, and of a hundred answers that the game
    // doesn't live to see.
    static constexpr int mishaps = 12, deaths = 6;

    // Hears of every command that the server carries out.
    std::function<void(const std::string& command, const engine::Json& data)> heard;

private:
    void turn();
    bool logIn();
    void answerPopUps();

    std::mt19937 luck;
    TemporaryFolder folder;
    std::unique_ptr<server::Database> database;
    std::unique_ptr<server::Sessions> sessions;
    std::unique_ptr<BadLine> line;
    engine::Scene* scene = nullptr; // the Director's
    double now;
    int player = 0;
};
