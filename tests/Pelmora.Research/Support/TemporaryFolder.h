/*
 * Gives a program a temporary folder of its own. The constructor creates it and points TMPDIR at
 * it, so that later lookups of the temporary folder lead inside.
 */
#pragma once

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <vector>

#include "Platform.Base/Text.h"

namespace Pelmora::Research {

// A new folder for the program's temporary files. The destructor deletes it.
class TemporaryFolder {
public:
    TemporaryFolder() {
        std::filesystem::create_directory(Path);
        ::setenv("TMPDIR", Path.c_str(), 1);
    }
    ~TemporaryFolder() {
        std::filesystem::remove_all(Path);
        ::unsetenv("TMPDIR");
    }
    TemporaryFolder(const TemporaryFolder&) = delete;

    // Names are sorted because directory_iterator promises no order.
    std::vector<std::string> Entries(const std::filesystem::path& below = {}) const {
        std::vector<std::string> names;
        for (const auto& entry : std::filesystem::directory_iterator(Path / below))
            names.push_back(entry.path().filename().string());
        std::ranges::sort(names);
        return names;
    }

    // Initialised before the constructor's body runs, so it lies under the temporary folder in
    // force before TMPDIR changes.
    const std::filesystem::path Path =
        std::filesystem::temp_directory_path() / ("pelmora-tests-" + Platform::NewGuid());
};

}  // namespace Pelmora::Research
