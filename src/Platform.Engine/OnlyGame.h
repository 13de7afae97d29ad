#pragma once

#include <chrono>
#include <filesystem>
#include <optional>
#include <utility>

namespace Platform {

// Ensures that only one game is open for each data folder. After a crash, the player can open the game again at once.
class OnlyGame {
public:
    // Returns none if the game is already open for this folder. Its window then comes to the front. If that game is
    // closing, this waits for its end. If it does not answer within `patience`, it is killed. If `folder` is empty, any
    // number of games can be open.
    static std::optional<OnlyGame> Open(
        const std::filesystem::path& folder, std::chrono::milliseconds patience = std::chrono::seconds(35));

    // Whether the player has tried to open the game again. Its window must then come to the front.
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
