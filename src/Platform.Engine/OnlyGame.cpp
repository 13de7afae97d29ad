#include "Platform.Engine/OnlyGame.h"

#include <csignal>
#include <cstddef>
#include <string>
#include <thread>

#include <poll.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Sha256.h"

namespace Platform {

namespace {

using namespace std::chrono_literals;

// The socket name for a folder. It is not a file: Linux frees it when the program ends, even after a crash.
struct Address {
    explicit Address(const std::filesystem::path& folder) {
        std::error_code error;
        // Follows links, so that all paths to the same folder give the same socket name.
        const auto resolved = std::filesystem::weakly_canonical(std::filesystem::absolute(folder, error), error);
        const auto name = "game." + std::to_string(::geteuid()) + "." + Sha256Hex((error ? folder : resolved).string());
        name.copy(Value.sun_path + 1, sizeof Value.sun_path - 1);
        Size = static_cast<socklen_t>(offsetof(sockaddr_un, sun_path) + 1 + name.size());
    }
    const sockaddr* Get() const { return reinterpret_cast<const sockaddr*>(&Value); }

    sockaddr_un Value{.sun_family = AF_UNIX};
    socklen_t Size;
};

// The process of the game at the other end of the socket. None if the process belongs to another user.
std::optional<pid_t> FindGame(int socket) {
    ucred program{};
    socklen_t size = sizeof program;
    if (::getsockopt(socket, SOL_SOCKET, SO_PEERCRED, &program, &size) || program.uid != ::geteuid()) return {};
    return program.pid;
}

// Waits until the game that is already open answers or ends. Returns false if this takes longer than `time`.
bool Wait(int socket, std::chrono::milliseconds time) {
    pollfd other{.fd = socket, .events = POLLIN};
    return ::poll(&other, 1, static_cast<int>(time.count())) != 0;
}

void End(pid_t game, int socket) {
    if (game > 0) ::kill(game, SIGKILL);  // the game that is already open has the id 0 if it is in another container
    if (!Wait(socket, 5s))
        throw InvalidOperationException("The game is already open, does not answer and could not be ended.");
    Log(LogLevel::Warning, "engine", "The game was already open and did not answer. It was ended and opens anew.");
}

}  // namespace

OnlyGame::Socket::Socket() : number(::socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)) {}

OnlyGame::Socket::~Socket() {
    if (number >= 0) ::close(number);
}

std::optional<OnlyGame> OnlyGame::Open(const std::filesystem::path& folder, std::chrono::milliseconds patience) {
    if (folder.empty()) return OnlyGame(Socket());
    const Address address(folder);
    constexpr int MostRefusals = 100;
    for (int refusals = 0; refusals < MostRefusals;) {
        Socket own;
        if (::bind(own, address.Get(), address.Size) == 0 && ::listen(own, SOMAXCONN) == 0)
            return OnlyGame(std::move(own));
        const Socket other;
        if (::connect(other, address.Get(), address.Size) != 0) {  // another copy of the game is starting or ending
            ++refusals;
            std::this_thread::sleep_for(10ms);
            continue;
        }
        const auto game = FindGame(other);
        if (!game) break;
        refusals = 0;
        char answer;
        // Kills a game that does not answer, because otherwise the player could not open the game again.
        if (!Wait(other, patience)) End(*game, other);
        else if (::recv(other, &answer, 1, 0) == 1) return std::nullopt;  // the running game will show its window
        // The other game has ended, so the loop tries again to open this one.
    }
    Log(LogLevel::Warning, "engine", "Another user's program has taken the game's name: it may open more than once.");
    return OnlyGame(Socket());
}

bool OnlyGame::IsCalled() const {
    while (true) {
        const Socket caller(::accept4(door, nullptr, nullptr, SOCK_CLOEXEC));
        if (caller < 0) return false;
        if (FindGame(caller) && ::send(caller, "", 1, MSG_NOSIGNAL) == 1) return true;
    }
}

}  // namespace Platform
