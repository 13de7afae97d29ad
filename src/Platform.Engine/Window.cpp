#include "Platform.Engine/Window.h"

#include <algorithm>
#include <cstring>
#include <fstream>
#include <sstream>
#include <string_view>
#include <utility>

#include <SDL_syswm.h>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Log.h"
#include "Platform.Engine/Engine.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Graphics/Texture.h"
#include "Platform.Engine/Phone/Phone.h"
#include "Platform.Engine/Resources/Resources.h"
#include "Platform.Engine/Scenes/World.h"
#include "Platform.Engine/Text/Text.h"

namespace Platform {

namespace {

// The smallest and largest width / height for which pages are laid out. A window of another shape gets a border.
constexpr float LeastAspect = 1.25f, MostAspect = 2.4f;
constexpr Vec2 DesignSize{3840, 2560};
constexpr SDL_Color BorderColor{239, 210, 195, 255};
constexpr SDL_Point LeastSize{480, 320};
constexpr SDL_Point Frame{16, 56};  // estimated size of the title bar and the window's edges

constexpr std::string_view Normal = "window", Maximized = "maximized", FullScreen = "fullscreen";

[[noreturn]] void Fail(const std::string& what) {
    throw InvalidOperationException("The " + what + " could not be opened: " + SDL_GetError());
}

// Throws an InvalidOperationException if there is no display. Otherwise SDL would run the game invisibly.
void RequireDisplay() {
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if ((driver == "offscreen" || driver == "dummy") && !SDL_GetHint(SDL_HINT_VIDEODRIVER))
        throw InvalidOperationException(
            "There is no display to show the game on. SDL_VIDEODRIVER=offscreen runs it without one.");
}

// Whether the processor emulates a graphics card. SDL's software renderer is then faster.
bool IsEmulatedCard() {
    using GetString = const char* (*)(unsigned name);
    const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    constexpr unsigned Renderer = 0x1F01;
    const char* const card = SDL_GL_GetCurrentContext() && getString ? getString(Renderer) : nullptr;
    return card && (std::strstr(card, "llvmpipe") || std::strstr(card, "softpipe"));
}

SDL_Renderer* CreateRenderer(SDL_Window* window) {
    auto* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    if (renderer && IsEmulatedCard()) SDL_DestroyRenderer(std::exchange(renderer, nullptr));
    return renderer ? renderer : SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
}

// Shrinks the wanted size until it fits on the screen. When the game starts for the first time on a large screen, the
// window grows to two thirds of the screen.
SDL_Point FitScreen(SDL_Point wanted, bool isFirst) {
    SDL_Rect usable;
    if (SDL_GetDisplayUsableBounds(0, &usable) != 0) return wanted;
    const float largestScale = std::min(static_cast<float>(usable.w - Frame.x) / static_cast<float>(wanted.x),
        static_cast<float>(usable.h - Frame.y) / static_cast<float>(wanted.y));
    const float wantedScale = isFirst ? std::max(1.f, largestScale * 2 / 3) : 1.f;
    const float scale = std::min(largestScale, wantedScale);
    return {std::max(LeastSize.x, static_cast<int>(static_cast<float>(wanted.x) * scale)),
        std::max(LeastSize.y, static_cast<int>(static_cast<float>(wanted.y) * scale))};
}

void SetIcon(SDL_Window* window, const std::string& path) {
    auto icon = Texture::Read(Resources::Root() / (path + "@2.png"));
    auto* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        icon.rows.data(), icon.width, icon.height, 32, 4 * icon.width, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

}  // namespace

Window::Window(const EngineOptions& options)
    : sizeFile(options.Folder.empty() ? options.Folder : options.Folder / "window") {
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that activates the window also presses a button
    if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_EVENTS) != 0) Fail("SDL");
    // The accelerated framebuffer is slower without a graphics card, but SDL needs it on Wayland.
    const bool isWayland = std::string_view(SDL_GetCurrentVideoDriver()) == "wayland";
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, isWayland ? "1" : "0");
    RequireDisplay();
    Open(options);
    SDL_RendererInfo info;
    SDL_GetRendererInfo(renderer, &info);
    // SDL's software renderer also has the VSYNC flag, but does not wait.
    waitsForScreen = (info.flags & SDL_RENDERER_PRESENTVSYNC) && (info.flags & SDL_RENDERER_ACCELERATED);
    Painter::SetRenderer(renderer);
    Fit();
}

void Window::Open(const EngineOptions& options) {
    size = {static_cast<int>(options.WindowSize.X), static_cast<int>(options.WindowSize.Y)};
    std::string mode(Normal);
    const bool remembersSize = !sizeFile.empty();
    const auto last = remembersSize ? Files::Read(sizeFile) : std::nullopt;
    std::istringstream(last.value_or("")) >> size.x >> size.y >> mode;
    // The first start enlarges the window, unless the program never remembers the size.
    const bool isFirstStart = remembersSize && !last;
    size = FitScreen({std::max(size.x, LeastSize.x), std::max(size.y, LeastSize.y)}, isFirstStart);

    window = SDL_CreateWindow(options.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
        SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN);
    if (!window) Fail("window");
    renderer = CreateRenderer(window);
    if (!renderer) Fail("renderer");
    // Comes after CreateRenderer, which may recreate the window, and before full screen, where SDL ignores this call.
    SDL_SetWindowMinimumSize(window, LeastSize.x, LeastSize.y);
    if (!options.Icon.empty()) SetIcon(window, options.Icon);
    if (mode == Maximized) SDL_MaximizeWindow(window);
    if (mode == FullScreen) ToggleFullScreen();
    SDL_ShowWindow(window);
}

Window::~Window() {
    Remember();
    ReleasePictures();
    Painter::SetRenderer(nullptr);
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_Quit();
}

void Window::Remember() const {
    if (sizeFile.empty()) return;
    const auto flags = SDL_GetWindowFlags(window);
    const auto mode = flags & SDL_WINDOW_FULLSCREEN ? FullScreen : flags & SDL_WINDOW_MAXIMIZED ? Maximized : Normal;
    std::error_code ignored;  // if this fails, the size is not remembered
    std::filesystem::create_directories(sizeFile.parent_path(), ignored);
    std::ofstream(sizeFile) << size.x << ' ' << size.y << ' ' << mode << '\n';
}

void Window::ReleasePictures() {
    Texture::ReleaseAll();
    Text::ResetCaches();
}

void Window::Fit() {
    int width, height;
    SDL_Point points;
    SDL_GetRendererOutputSize(renderer, &width, &height);
    SDL_GetWindowSize(window, &points.x, &points.y);
    // The next start of the game opens the window with this size.
    if (!(SDL_GetWindowFlags(window) & (SDL_WINDOW_FULLSCREEN | SDL_WINDOW_MAXIMIZED))) size = points;
    pixelsPerPoint = points.x ? static_cast<float>(width) / static_cast<float>(points.x) : 1;
    const int fitWidth = std::min(width, static_cast<int>(height * MostAspect));
    const int fitHeight = std::min(height, static_cast<int>(width / LeastAspect));
    view = {(width - fitWidth) / 2, (height - fitHeight) / 2, fitWidth, fitHeight};
    Phone::SetScreen({static_cast<float>(fitWidth), static_cast<float>(fitHeight)});
    Texture::SetDrawnScale(std::max(fitWidth / DesignSize.X, fitHeight / DesignSize.Y));
    Painter::ForgetFrame();
}

void Window::ToggleFullScreen() {
    const bool isFull = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
    SDL_SetWindowFullscreen(window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
    Fit();  // SDL's event for the new size comes one frame too late
}

void Window::ComeForward() {
    SDL_RaiseWindow(window);
#ifdef SDL_VIDEO_DRIVER_X11
    // Most window managers ignore a program that raises its own window. So this sends the request of a taskbar.
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;
    auto* const display = info.info.x11.display;
    const auto ask = [&](const char* what, XID about, long value) {
        XEvent request{.xclient = {.type = ClientMessage,
                           .window = about,
                           .message_type = XInternAtom(display, what, False),
                           .format = 32,
                           .data = {.l = {value}}}};
        XSendEvent(
            display, DefaultRootWindow(display), False, SubstructureNotifyMask | SubstructureRedirectMask, &request);
    };
    // First switches to the window's desktop, because some window managers raise only windows on the current one.
    Atom type;
    int format;
    unsigned long count = 0, rest;
    unsigned char* desktop = nullptr;
    XGetWindowProperty(display, info.info.x11.window, XInternAtom(display, "_NET_WM_DESKTOP", False), 0, 1, False,
        AnyPropertyType, &type, &format, &count, &rest, &desktop);
    if (count) ask("_NET_CURRENT_DESKTOP", DefaultRootWindow(display), *reinterpret_cast<long*>(desktop));
    if (desktop) XFree(desktop);
    constexpr long ByTaskbar = 2;
    ask("_NET_ACTIVE_WINDOW", info.info.x11.window, ByTaskbar);
#endif
}

bool Window::Show(World& world) {
    Painter::BeginFrame(view, BorderColor);
    world.Repaint();
    if (SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) return false;
    return Painter::EndFrame() && waitsForScreen;
}

}  // namespace Platform
