#include <cstdlib>
#include <filesystem>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "Bench.h"
#include "Platform.Base/Errors.h"
#include "Platform.Engine/Resources/Resources.h"

namespace {

using namespace Platform;

const auto projectFolder = Resources::Root().parent_path().parent_path();  // the resources are in build/resources

double SecondsToMake(const std::filesystem::path& folder) {
    const auto tool = (projectFolder / "tools/build-resources").string();
    const auto command = "'" + tool + "' '" + folder.string() + "' >/dev/null";
    const auto run = [&] {
        if (std::system(command.c_str()) != 0) throw InvalidOperationException("The resources could not be made.");
    };
    return Bench::Seconds(run, 1);
}

const Bench::Case resources("making the resources", [] {
    // Locks the project folder, so that no other build disturbs the measurement. tools/build-resources inherits the
    // lock as file descriptor 9. With another number, the script would wait for the lock forever.
    const int lock = dup2(open(projectFolder.c_str(), O_RDONLY), 9);
    flock(lock, LOCK_EX);
    const auto folder = std::filesystem::temp_directory_path() / "pelmora-bench-resources";
    std::filesystem::remove_all(folder);
    Bench::Report("resources-from-scratch", SecondsToMake(folder), "s", 300);
    Bench::Report("resources-unchanged", SecondsToMake(folder), "s", 3);
    std::filesystem::remove_all(folder);
    flock(lock, LOCK_UN);
});

}  // namespace
