/*
 * Compares the resources that the game refers to with those listed in the built manifest. One test
 * takes the paths from the catalogs of sounds, music and travel pictures and checks kind and size;
 * the other searches the source code for quoted paths. Both start from the map that Built reads.
 */
#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include <gtest/gtest.h>

#include "Pelmora.Presentation/Audio/PelmoraMusicCatalog.h"
#include "Pelmora.Presentation/Audio/PelmoraSfxCatalog.h"
#include "Pelmora.Presentation/Travel/TravelPageArtwork.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Presentation {
namespace {

using Platform::Resources::Root;

// Size stays zero for everything but textures.
struct Resource {
    std::string Kind;
    ArtworkSizes::Size Size;
};

// All resources of the game, by path.
std::map<std::string, Resource, std::less<>> Built() {
    std::map<std::string, Resource, std::less<>> built;
    std::ifstream manifest(Root() / "manifest.tsv");
    std::string line;
    // Skips the heading line of the table.
    std::getline(manifest, line);
    while (std::getline(manifest, line)) {
        std::istringstream row(line);
        std::string path;
        Resource resource{};
        // Splits at any white space, so a path must not contain spaces.
        row >> path >> resource.Kind;
        if (resource.Kind == "texture") row >> resource.Size.Width >> resource.Size.Height;
        built.emplace(path, resource);
    }
    return built;
}

TEST(ResourceTests, SoundsMusicAndTravelPicturesExist) {
    const auto built = Built();
    const auto kind = [&](std::string_view path) {
        // The map's std::less<> allows a search by string_view without building a string.
        const auto found = built.find(path);
        return found == built.end() ? "nothing" : found->second.Kind;
    };
    for (const auto& cue : PelmoraSfxCatalog::All()) EXPECT_EQ(kind(cue.ResourcePath), "sound") << cue.ResourcePath;
    EXPECT_EQ(kind(PelmoraMusicCatalog::Home), "music");
    for (const auto& [path, size] : TravelPageArtwork::Sizes().Entries()) {
        // Has to stop the test on failure, because the next line uses the found entry without
        // checking it.
        ASSERT_EQ(kind(path), "texture") << path;
        EXPECT_EQ(built.find(path)->second.Size, size) << path;
    }
}

// Finds wrong paths in the code. If the code builds a path from parts, the test checks only the first part.
TEST(ResourceTests, EveryPathInTheCodeLeadsToAResource) {
    const auto built = Built();
    std::set<std::string> folders;
    // Collects the first folder of each path with a quote in front, such as "Truck0/ for
    // Truck0/UI/btn-back. This needs a slash in every path: without one, the entry would be a lone
    // quote and match every string in the code.
    for (const auto& [path, resource] : built) folders.insert('"' + path.substr(0, path.find('/') + 1));

    // __FILE__ is relative to the build folder, which also contains this program.
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    // Leads from tests/Pelmora.Presentation up two levels and into src.
    const auto sources = (build / __FILE__).parent_path() / "../../src";
    int paths = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(sources)) {
        if (!file.is_regular_file()) continue;
        std::stringstream text;
        text << std::ifstream(file.path()).rdbuf();
        const std::string code = text.str();
        for (const auto& folder : folders) {
            for (auto at = code.find(folder); at != std::string::npos; at = code.find(folder, at + 1)) {
                // Takes the text between the opening quote at `at` and the next quote.
                const std::string path = code.substr(at + 1, code.find('"', at + 1) - at - 1);
                // Keys are sorted, so if any key starts with this text, the first key not less
                // than it does too. That is why the beginning of a path is enough.
                const auto next = built.lower_bound(path);
                EXPECT_TRUE(next != built.end() && next->first.starts_with(path))
                    << file.path().filename() << " names a missing resource: " << path;
                ++paths;
            }
        }
    }
    // Without this, the test would also pass if it had found no paths, for example because the
    // manifest was empty.
    EXPECT_GT(paths, 100);
}

}  // namespace
}  // namespace Pelmora::Presentation
