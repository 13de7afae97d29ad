/*
 * Stores the screen size, insets, focus and data folder that the setters receive, and asks SDL or
 * the environment for the rest. The getters return the last values set, or the defaults below.
 */
#include "Platform.Engine/Phone/Phone.h"

#include <chrono>
#include <cstdlib>

#include <SDL.h>

namespace Platform::Phone {

namespace {

Vec2 screen{1280, 853};
float insetLeft = 0, insetTop = 0, insetRight = 0, insetBottom = 0;
bool focused = true;
std::optional<std::filesystem::path> givenFolder;
// Initialized when the program loads. The steady clock keeps RealTime from jumping when the
// system's time is changed.
const auto started = std::chrono::steady_clock::now();

}  // namespace

Rect Screen() {
    return {0, 0, screen.X, screen.Y};
}

Rect SafeArea() {
    // On a screen 1280 wide, insets of 40 left and 20 right give X 40 and width 1220.
    return {insetLeft, insetTop, screen.X - insetLeft - insetRight, screen.Y - insetTop - insetBottom};
}

void SetScreen(Vec2 size) {
    screen = size;
}

void SetInsets(float left, float top, float right, float bottom) {
    insetLeft = left;
    insetTop = top;
    insetRight = right;
    insetBottom = bottom;
}

std::vector<std::string> Languages() {
    std::vector<std::string> languages;
    auto* const locales = SDL_GetPreferredLocales();
    // SDL ends the list with an entry without a language, and returns null on failure, which gives
    // an empty result. "de" with "AT" becomes "de-AT".
    for (const auto* locale = locales; locale && locale->language; ++locale)
        languages.push_back(
            std::string(locale->language) + (locale->country ? "-" + std::string(locale->country) : ""));
    SDL_free(locales);
    return languages;
}

bool HasFocus() {
    return focused;
}

void SetFocus(bool value) {
    focused = value;
}

bool OpenLink(const std::string& address) {
    return SDL_OpenURL(address.c_str()) == 0;
}

bool CopyToClipboard(const std::string& text) {
    return SDL_SetClipboardText(text.c_str()) == 0;
}

std::filesystem::path DataFolder() {
    if (givenFolder) return *givenFolder;
    // An empty variable counts as unset.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::filesystem::path(data) / "pelmora";
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home ? home : ".") / ".local/share/pelmora";
}

void SetDataFolder(std::optional<std::filesystem::path> folder) {
    givenFolder = std::move(folder);
}

double RealTime() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - started).count();
}

}  // namespace Platform::Phone
