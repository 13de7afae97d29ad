#pragma once

#include <filesystem>

#include "Platform.Base/Text.h"

namespace Platform {

// Where a test may put a file or a folder, which goes with it.
class TemporaryPath : public std::filesystem::path {
public:
    TemporaryPath() : path(All() / NewGuid()) {}
    TemporaryPath(const TemporaryPath&) = delete;
    ~TemporaryPath() { Remove(*this); }

private:
    // One folder for the whole program: a game that a test closed may still write when the test is over.
    static const path& All() {
        static const struct Folder : path {
            Folder() : path(std::filesystem::temp_directory_path() / ("pelmora-tests-" + NewGuid())) {
                std::filesystem::create_directory(*this);
            }
            ~Folder() { Remove(*this); }
        } all;
        return all;
    }
    static void Remove(const path& place) {
        std::error_code failure;
        do std::filesystem::remove_all(place, failure);
        while (failure);
    }
};

}  // namespace Platform
