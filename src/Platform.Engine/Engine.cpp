#include "Platform.Engine/Engine.h"

#include <chrono>
#include <csignal>
#include <ctime>
#include <thread>

#include <SDL.h>

#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Audio/Audio.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/KeyboardGrab.h"
#include "Platform.Engine/OnlyGame.h"
#include "Platform.Engine/Resources/Resources.h"
#include "Platform.Engine/Scenes/World.h"
#include "Platform.Engine/Window.h"

namespace Platform {

namespace {

using Clock = std::chrono::steady_clock;

// Seconds since the computer started. Unlike the steady clock, this includes the time when the computer slept.
double Time() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

constexpr std::chrono::microseconds FrameTime{1'000'000 / 60};  // used if the display does not limit the frame rate

// Passes SDL's events on to the game.
class Input {
public:
    Input(Window& window, World& world) : window(window), world(world) {}

    // Handles all input since the last call. Returns true if the player wants to quit.
    bool Handle() {
        bool quits = false;
        for (SDL_Event event; SDL_PollEvent(&event);) quits |= Handle(event);
        SendDrag();
        // A lock screen takes the keyboard, but SDL does not report that the game has lost the focus.
        const bool isTaken = keyboardGrab.IsLasting();
        if (isTaken != isKeyboardTaken) {
            isKeyboardTaken = isTaken;
            HandleWindow(isTaken ? SDL_WINDOWEVENT_FOCUS_LOST : SDL_WINDOWEVENT_FOCUS_GAINED);
        }
        return quits;
    }

private:
    bool Handle(const SDL_Event& event) {
        switch (event.type) {
            case SDL_QUIT: return true;
            case SDL_MOUSEMOTION:  // also sent for the first finger on a touch screen
                pointer = window.Pointer(event.motion.x, event.motion.y);
                hasUnsentDrag = event.motion.state & SDL_BUTTON_LMASK;
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                if (event.button.button != SDL_BUTTON_LEFT) break;
                SendDrag();
                pointer = window.Pointer(event.button.x, event.button.y);
                Send({.Type = event.type == SDL_MOUSEBUTTONDOWN ? EventType::MouseDown : EventType::MouseUp});
                break;
            case SDL_MOUSEWHEEL:
                SendDrag();
                Send({.Type = EventType::ScrollWheel, .Wheel = {event.wheel.preciseX, -event.wheel.preciseY}});
                break;
            case SDL_KEYDOWN:
                if (!event.key.repeat) HandleKey(event.key.keysym);
                break;
            case SDL_RENDER_DEVICE_RESET: Window::ReleasePictures(); break;
            case SDL_AUDIODEVICEREMOVED:
                if (event.adevice.which) Forget(Audio::Recover(), "sound");  // 0 for devices that the game does not use
                break;
            case SDL_SYSWMEVENT: keyboardGrab.Handle(event.syswm); break;
            case SDL_WINDOWEVENT: HandleWindow(event.window.event); break;
        }
        return false;
    }

    void HandleKey(const SDL_Keysym& key) {
        const bool withAlt = key.mod & KMOD_ALT;
        if (key.sym == SDLK_F11 || (key.sym == SDLK_RETURN && withAlt)) window.ToggleFullScreen();
        if (key.sym == SDLK_ESCAPE) Send({.Type = EventType::Back});
    }

    void HandleWindow(Uint8 event) {
        switch (event) {
            case SDL_WINDOWEVENT_SIZE_CHANGED: window.Fit(); break;
            case SDL_WINDOWEVENT_EXPOSED: Painter::ForgetFrame(); break;
            case SDL_WINDOWEVENT_FOCUS_LOST:
                Send({.Type = EventType::Ignore});  // cancels a press
                world.Focus(false);
                break;
            case SDL_WINDOWEVENT_FOCUS_GAINED: world.Focus(true); break;
            case SDL_WINDOWEVENT_MINIMIZED: world.Pause(true); break;
            case SDL_WINDOWEVENT_RESTORED: world.Pause(false); break;
        }
    }

    // Sends all mouse moves since the last event as one drag.
    void SendDrag() {
        if (std::exchange(hasUnsentDrag, false)) Send({.Type = EventType::MouseDrag});
    }

    void Send(Event event) {
        event.Pointer = pointer;
        world.Input(event);
    }

    Window& window;
    World& world;
    Vec2 pointer;
    bool hasUnsentDrag = false;
    KeyboardGrab keyboardGrab;
    bool isKeyboardTaken = false;
};

struct Sound {
    Sound() { Audio::Start(); }
    ~Sound() { Audio::Stop(); }
};

void Run(const EngineOptions& options, const std::string& firstScene) {
    if (!std::filesystem::exists(Resources::Root() / "manifest.tsv"))
        throw FileNotFoundException("There are no pictures, sounds and texts in " + Resources::Root().string() +
            ". ./play makes them and starts the game.");
    const auto only = OnlyGame::Open(options.Folder);
    if (!only) return Log(LogLevel::Info, "engine", "The game is already open.");
    // If the player closes the terminal, the game ends as with SIGTERM. Under nohup, it goes on.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
    Window window(options);
    const Sound sound;
    auto& world = World::Current();
    Forget(world.Load(firstScene), "first scene");
    world.EndFrame();  // builds the scene

    Input input(window, world);
    for (double last = Time();;) {
        MainQueue::Drain();
        const auto next = Clock::now() + FrameTime;
        const double now = Time();
        world.Update(now - last);
        last = now;
        if (input.Handle()) break;
        if (only->IsCalled()) window.ComeForward();
        const bool hasWaited = window.Show(world);
        world.EndFrame();
        if (!hasWaited) std::this_thread::sleep_until(next);
    }

    world.Quit();
    // Hides the window first, because writing the last save may take some seconds.
    window.Hide();
    Audio::Stop();
    if (!MainQueue::PumpUntil(options.MayQuit)) Log(LogLevel::Error, "engine", "gave up waiting for the last save");
    world.Clear();
    MainQueue::Drain();
}

}  // namespace

int RunEngine(const EngineOptions& options, const std::string& firstScene) {
    try {
        Run(options, firstScene);
        return 0;
    } catch (...) {
        LogFailure("engine", std::current_exception());
        return 1;
    }
}

}  // namespace Platform
