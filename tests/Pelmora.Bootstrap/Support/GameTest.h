#pragma once

#include <iostream>

#include "Pelmora.Bootstrap/Support/GameStage.h"
#include "Pelmora.Integrations/Persistence/SaveFolder.h"
#include "Platform.Base/Log.h"

namespace Pelmora::Bootstrap {

// A test with a save folder. It collects the game's log and prints it if the test fails.
class GameTest : public testing::Test {
protected:
    GameTest() {
        Platform::SetLogSink([this](Platform::LogLevel, std::string_view source, std::string_view message) {
            log.push_back(std::string(source) + ": " + std::string(message));
        });
    }
    ~GameTest() override {
        Platform::SetLogSink({});
        if (HasFailure())
            for (const auto& line : log) std::cerr << line << '\n';
    }

    Integrations::SaveFolder folder;
    std::vector<std::string> log;
};

}  // namespace Pelmora::Bootstrap
