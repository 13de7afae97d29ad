/*
 * Turns resource paths into textures, fonts, sounds and texts, all looked up below Root(). The
 * three object loaders each own a static cache and hand it an opener, which runs only at the first
 * request for a path. Later requests share the same object, or the same null. An opener returns
 * null for a missing file and may throw for one it cannot use; the cache logs both. Texts bypass
 * the caches.
 */
#include "Platform.Engine/Resources/Resources.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <functional>
#include <map>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Log.h"

namespace Platform::Resources {

namespace {

// Appends the extension instead of replacing one, so a dot in the name survives: "a.b" with ".png"
// becomes "a.b.png".
std::filesystem::path FileOf(std::string_view path, std::string_view extension) {
    return Root() / (std::string(path) + std::string(extension));
}

// Keeps one object for each path. A missing resource is kept as null, so that it is logged only once.
template <class T>
class Cache {
public:
    explicit Cache(std::string_view kind) : kind(kind) {}

    std::shared_ptr<T> Get(std::string_view path, const std::function<std::shared_ptr<T>()>& load) {
        if (const auto found = items.find(path); found != items.end()) return found->second;
        std::shared_ptr<T> item;
        try {
            item = load();
            if (!item) Log(LogLevel::Error, "resources", "no " + std::string(kind) + " " + std::string(path));
        } catch (...) {
            // The failure ends here: the item is still null and is stored like a missing resource,
            // so the file is not tried again while the program runs.
            LogFailure("resource " + std::string(path), std::current_exception());
        }
        return items.emplace(path, item).first->second;
    }

private:
    std::string_view kind;
    // std::less<> lets find compare a string_view with the keys, so a hit builds no string.
    std::map<std::string, std::shared_ptr<T>, std::less<>> items;
};

std::shared_ptr<Texture> OpenTexture(std::string_view path) {
    const auto file = FileOf(path, ".png");
    std::ifstream stream(file, std::ios::binary);
    if (!stream) return nullptr;
    unsigned char head[24]{};
    stream.read(reinterpret_cast<char*>(head), sizeof head);
    if (std::memcmp(head, "\x89PNG", 4) != 0) throw InvalidDataException("This is no picture.");
    // The highest byte comes first: 0, 0, 4, 0 gives 4 << 8 = 1024.
    const auto number = [&](int at) { return head[at] << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3]; };
    const int width = number(16), height = number(20);  // every PNG file has them at these positions
    return std::make_shared<Texture>(std::string(path), file, width, height);
}

std::shared_ptr<Font> OpenFont(std::string_view path) {
    for (const char* extension : {".ttf", ".otf"}) {
        // The name is what follows the last slash. Without a slash, npos + 1 wraps to 0 and the
        // whole path is the name.
        if (const auto file = FileOf(path, extension); std::filesystem::exists(file))
            return std::make_shared<Font>(std::string(path.substr(path.rfind('/') + 1)), file);
    }
    return nullptr;
}

std::shared_ptr<AudioClip> OpenAudio(std::string_view path) {
    const auto file = FileOf(path, ".ogg");
    return std::filesystem::exists(file) ? std::make_shared<AudioClip>(std::string(path), file) : nullptr;
}

}  // namespace

std::shared_ptr<Texture> LoadTexture(std::string_view path) {
    static Cache<Texture> cache("picture");
    return cache.Get(path, [&] { return OpenTexture(path); });
}

std::shared_ptr<Font> LoadFont(std::string_view path) {
    static Cache<Font> cache("font");
    return cache.Get(path, [&] { return OpenFont(path); });
}

std::vector<std::string> FontPaths() {
    std::vector<std::string> paths;
    for (const auto& file : std::filesystem::recursive_directory_iterator(Root() / "Shared/Fonts")) {
        auto path = file.path().lexically_relative(Root());
        if (path.extension() == ".ttf" || path.extension() == ".otf") paths.push_back(path.replace_extension());
    }
    // Directories are walked in no fixed order. Sorting keeps the search for a fallback font in
    // ShapedText.cpp the same from run to run.
    std::ranges::sort(paths);
    return paths;
}

std::shared_ptr<AudioClip> LoadAudio(std::string_view path) {
    static Cache<AudioClip> cache("sound");
    return cache.Get(path, [&] { return OpenAudio(path); });
}

std::optional<std::string> FindText(std::string_view path) {
    return Files::Read(FileOf(path, ".json"));
}

std::optional<std::string> LoadText(std::string_view path) {
    auto text = FindText(path);
    if (!text) Log(LogLevel::Error, "resources", "no text " + std::string(path));
    return text;
}

const std::filesystem::path& Root() {
    // Runs once, at the first call, so changing the variable later has no effect.
    static const std::filesystem::path root = [] {
        if (const char* given = std::getenv("PELMORA_RESOURCES")) return std::filesystem::path(given);
        // The link leads to the running program, so the working directory does not matter.
        return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "resources";
    }();
    return root;
}

}  // namespace Platform::Resources
