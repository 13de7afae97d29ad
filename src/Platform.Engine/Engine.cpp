#include "Platform.Engine/Engine.h"

#include <chrono>
#include <cstring>
#include <thread>

#include <SDL.h>

#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Audio/Audio.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Graphics/Texture.h"
#include "Platform.Engine/Phone/Phone.h"
#include "Platform.Engine/Resources/Resources.h"
#include "Platform.Engine/Scenes/World.h"
#include "Platform.Engine/Text/Text.h"

namespace Platform {

namespace {

using Clock = std::chrono::steady_clock;

// Pages are laid out for these proportions; a window of another shape gets a border.
constexpr float LeastAspect = 1.25f, MostAspect = 2.4f;
constexpr Vec2 DesignSize{3840, 2560};
constexpr SDL_Color BorderColor{239, 210, 195, 255};
constexpr std::chrono::microseconds FrameTime{1'000'000 / 60};  // where the screen sets no pace

class Window {
public:
    explicit Window(const EngineOptions& options) {
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");  // a detour for pictures that are made without a card
        if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_EVENTS) != 0) Fail("SDL");
        window = SDL_CreateWindow(options.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
            static_cast<int>(options.WindowSize.X), static_cast<int>(options.WindowSize.Y),
            SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        if (!window) Fail("window");
        SDL_SetWindowMinimumSize(window, 480, 320);
        renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
        if (renderer && IsEmulatedCard()) SDL_DestroyRenderer(std::exchange(renderer, nullptr));
        if (!renderer) renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
        if (!renderer) Fail("renderer");
        SDL_RendererInfo info;
        SDL_GetRendererInfo(renderer, &info);
        waitsForScreen = info.flags & SDL_RENDERER_PRESENTVSYNC;
        Painter::SetRenderer(renderer);
        Fit();
    }
    ~Window() {
        ReleasePictures();
        Painter::SetRenderer(nullptr);
        SDL_DestroyRenderer(renderer);
        SDL_DestroyWindow(window);
        SDL_Quit();
    }
    Window(const Window&) = delete;

    // What the renderer holds goes with it, or was lost: whatever is drawn from now on is handed over anew.
    static void ReleasePictures() {
        Texture::ReleaseAll();
        Text::ResetCaches();
    }

    // Takes over the window's present size.
    void Fit() {
        int width, height, points;
        SDL_GetRendererOutputSize(renderer, &width, &height);
        SDL_GetWindowSize(window, &points, nullptr);
        pixelsPerPoint = points ? static_cast<float>(width) / points : 1;
        const int fitWidth = std::min(width, static_cast<int>(height * MostAspect));
        const int fitHeight = std::min(height, static_cast<int>(width / LeastAspect));
        view = {(width - fitWidth) / 2, (height - fitHeight) / 2, fitWidth, fitHeight};
        Phone::SetScreen({static_cast<float>(fitWidth), static_cast<float>(fitHeight)});
        Texture::SetDrawnScale(std::max(fitWidth / DesignSize.X, fitHeight / DesignSize.Y));
    }

    Vec2 Pointer(int x, int y) const { return {x * pixelsPerPoint - view.x, y * pixelsPerPoint - view.y}; }

    // Gives the game its repaint pass, also where nobody sees what comes of it. True when this took until the screen
    // wants the next frame.
    bool Show(World& world) {
        Painter::BeginFrame(view, BorderColor);
        world.Repaint();
        if (SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) return false;
        return Painter::EndFrame() && waitsForScreen;
    }

private:
    // A processor that plays the graphics card paints every frame in full. SDL's own renderer gets by with the changes.
    static bool IsEmulatedCard() {
        using GetString = const char* (*)(unsigned name);
        const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
        constexpr unsigned Renderer = 0x1F01;
        const char* const card = SDL_GL_GetCurrentContext() && getString ? getString(Renderer) : nullptr;
        return card && (std::strstr(card, "llvmpipe") || std::strstr(card, "softpipe"));
    }

    [[noreturn]] static void Fail(const char* what) {
        throw InvalidOperationException(std::string("The ") + what + " could not be opened: " + SDL_GetError());
    }

    SDL_Window* window = nullptr;
    SDL_Renderer* renderer = nullptr;
    SDL_Rect view{};
    float pixelsPerPoint = 1;
    bool waitsForScreen = false;
};

// Turns what the window reports into what the game understands; says whether the player wants to leave.
class Input {
public:
    Input(Window& window, World& world) : window(window), world(world) {}

    bool Handle() {
        bool leaves = false;
        for (SDL_Event event; SDL_PollEvent(&event);) leaves |= Handle(event);
        Move();
        return leaves;
    }

private:
    bool Handle(const SDL_Event& event) {
        switch (event.type) {
            case SDL_QUIT: return true;
            case SDL_MOUSEMOTION:  // also of the first finger
                pointer = window.Pointer(event.motion.x, event.motion.y);
                moved = event.motion.state & SDL_BUTTON_LMASK;
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP: {
                if (event.button.button != SDL_BUTTON_LEFT) break;  // the game knows one finger
                Move();
                const bool down = event.type == SDL_MOUSEBUTTONDOWN;
                pointer = window.Pointer(event.button.x, event.button.y);
                SDL_CaptureMouse(down ? SDL_TRUE : SDL_FALSE);  // its release counts outside the window, too
                Send({.Type = down ? EventType::MouseDown : EventType::MouseUp});
                break;
            }
            case SDL_MOUSEWHEEL:
                Move();
                Send({.Type = EventType::ScrollWheel, .Wheel = {event.wheel.preciseX, -event.wheel.preciseY}});
                break;
            case SDL_RENDER_DEVICE_RESET: Window::ReleasePictures(); break;
            case SDL_WINDOWEVENT: HandleWindow(event.window.event); break;
        }
        return false;
    }

    void HandleWindow(Uint8 event) {
        switch (event) {
            case SDL_WINDOWEVENT_SIZE_CHANGED: window.Fit(); [[fallthrough]];
            case SDL_WINDOWEVENT_EXPOSED: Painter::ForgetFrame(); break;
            case SDL_WINDOWEVENT_FOCUS_LOST:
                Send({.Type = EventType::Ignore});
                world.Focus(false);
                break;
            case SDL_WINDOWEVENT_FOCUS_GAINED: world.Focus(true); break;
            case SDL_WINDOWEVENT_MINIMIZED: world.Pause(true); break;
            case SDL_WINDOWEVENT_RESTORED: world.Pause(false); break;
        }
    }

    // Many small moves of one frame are one drag.
    void Move() {
        if (std::exchange(moved, false)) Send({.Type = EventType::MouseDrag});
    }

    void Send(Event event) {
        event.Pointer = pointer;
        world.Input(event);
    }

    Window& window;
    World& world;
    Vec2 pointer;
    bool moved = false;
};

struct Sound {
    Sound() { Audio::Start(); }
    ~Sound() { Audio::Stop(); }
};

void Run(const EngineOptions& options, const std::string& firstScene) {
    if (!std::filesystem::exists(Resources::Root() / "manifest.tsv"))
        throw FileNotFoundException("There are no pictures, sounds and texts in " + Resources::Root().string() +
            ". ./play makes them and starts the game.");
    Window window(options);
    const Sound sound;
    auto& world = World::Current();
    Forget(world.Load(firstScene), "first scene");
    world.EndFrame();

    Input input(window, world);
    for (auto last = Clock::now();;) {
        MainQueue::BeginFrame();
        MainQueue::Drain();
        const auto now = Clock::now();
        world.Update(std::chrono::duration<double>(now - std::exchange(last, now)).count());
        if (input.Handle()) break;
        const bool waited = window.Show(world);
        world.EndFrame();
        if (!waited) std::this_thread::sleep_until(now + FrameTime);
    }

    world.Quit();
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
