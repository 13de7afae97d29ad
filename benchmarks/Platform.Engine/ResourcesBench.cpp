#include <cstdlib>
#include <filesystem>

#include "Bench.h"
#include "Platform.Base/Errors.h"
#include "Platform.Engine/Resources/Resources.h"

namespace {

using namespace Platform;

// The resource build lies beside the folder of what is built.
double SecondsToMake(const std::filesystem::path& folder) {
    const auto tool = Resources::Root().parent_path().parent_path() / "tools/build-resources";
    const auto command = "'" + tool.string() + "' '" + folder.string() + "' >/dev/null";
    const auto run = [&] {
        if (std::system(command.c_str()) != 0) throw InvalidOperationException("The resources could not be made.");
    };
    return Bench::Seconds(run, 1);
}

const Bench::Case resources("making the resources", [] {
    const auto folder = std::filesystem::temp_directory_path() / "pelmora-bench-resources";
    std::filesystem::remove_all(folder);
    Bench::Report("resources-from-scratch", SecondsToMake(folder), "s", 300);
    Bench::Report("resources-unchanged", SecondsToMake(folder), "s", 3);
    std::filesystem::remove_all(folder);
});

}  // namespace
