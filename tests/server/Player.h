#pragma once

#include "engine/data/Json.h"
#include "server/Checksum.h"

#include <optional>
#include <string>

// A client in a few lines, down to the bytes, so that a test can send what no real one would.
class Player {
public:
    static constexpr int nobody = -5566;

    explicit Player(int port);
    ~Player();
    Player(const Player&) = delete;
    Player& operator=(const Player&) = delete;

    // A login of this device, which keeps the reply's ids.
    engine::Json logIn(const std::string& device, int type = 0, int network = 0,
                       const std::string& socialId = "EmptyGuest");
    // Sends a signed request with the next message id and gives the whole reply; a null value when
    // the server closed instead.
    engine::Json ask(const std::string& command, const engine::Json& data);
    // The signed text of a request; id 0 leaves it out.
    std::string request(const std::string& command, const engine::Json& data, int id,
                        const std::string& event = "test") const;

    void send(const std::string& text);
    void sendBytes(const std::string& bytes);
    static std::string frame(const std::string& payload, int opcode = 1, bool last = true);
    // The next text; nothing when the server closed the connection, or is silent for this long.
    std::optional<std::string> receive(double seconds = 10);
    engine::Json receiveJson(double seconds = 10);
    bool isOpen() const { return open; }

    int account = nobody;
    int lastId = 0;

private:
    std::string take(std::size_t length, double seconds);

    int socket = -1;
    bool open = false;
    std::string arrived;
};

server::Salts messageSalts();
// The whole answer, headers too.
std::string askHttp(int port, const std::string& request);
