#pragma once

#include <chrono>
#include <filesystem>
#include <optional>
#include <utility>

namespace Platform {

// The one game that plays in a folder, as on a phone. It holds a name that is made of the folder's; the system takes the
// name back when the program ends, however that happens.
class OnlyGame {
public:
    // None when another game is open there: it has been called, and comes forward. One that is closing does not answer:
    // then this waits until it has saved, for which it takes half a minute at most. One that does not answer for longer
    // stands still, and is ended. Without a folder there are no others.
    static std::optional<OnlyGame> Open(
        const std::filesystem::path& folder, std::chrono::milliseconds patience = std::chrono::seconds(35));

    // Whether the player has started the game again.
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
