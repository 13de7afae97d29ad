#pragma once

#include <filesystem>

#include "Platform.Base/Text.h"

namespace Platform {

// A unique path for a test's file or folder, which is deleted together with this object.
class TemporaryPath : public std::filesystem::path {
public:
    TemporaryPath() : path(All() / NewGuid()) {}
    TemporaryPath(const TemporaryPath&) = delete;
    ~TemporaryPath() { Remove(*this); }

private:
    // The folder of all temporary paths. It is deleted at exit, with files that were written after the end of a test.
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
