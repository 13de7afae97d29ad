#pragma once

#include <chrono>
#include <filesystem>
#include <optional>
#include <utility>

namespace Platform {

// Ensures that only one game is open for each data folder. It takes a socket name made from the folder's path. The
// system frees the name when the program ends, even after a crash.
class OnlyGame {
public:
    // Returns none if the game is already open for this folder; that window then comes to the front. If the other game
    // is closing, waits until it has saved, which takes up to half a minute. A game that does not answer within
    // `patience` is killed. If `folder` is empty, any number of games can be open.
    static std::optional<OnlyGame> Open(
        const std::filesystem::path& folder, std::chrono::milliseconds patience = std::chrono::seconds(35));

    // Whether the player has started the game once more, so that this window must come to the front.
    bool IsCalled() const;

private:
    class Socket {
    public:
        Socket();
        explicit Socket(int number) : number(number) {}
        Socket(Socket&& other) noexcept : number(std::exchange(other.number, -1)) {}
        ~Socket();
        operator int() const { return number; }

    private:
        int number;
    };

    explicit OnlyGame(Socket door) : door(std::move(door)) {}

    Socket door;
};

}  // namespace Platform
