#pragma once

#include <filesystem>
#include <string_view>

#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Game.h"
#include "Pelmora.Bootstrap/Home/TruckHomeEntry.h"
#include "Pelmora.Bootstrap/Loading/OperationLoadingPresenter.h"
#include "Pelmora.Bootstrap/Player/PlayerKeeper.h"
#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Pelmora.Presentation/Support/WorldStage.h"
#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

// The whole game without a window. It starts like the program; tests press the controls it draws.
class GameStage : public Presentation::WorldStage {
public:
    explicit GameStage(const std::filesystem::path& dataFolder) : WorldStage(World()) {
        Platform::Phone::SetDataFolder(dataFolder);
        Register();
        Platform::Forget(World().Load(Scenes::Start), "first scene");
        World().EndFrame();
    }
    // Closes the game as the player would, and waits until everything is saved.
    ~GameStage() override {
        World().Quit();
        EXPECT_TRUE(Platform::MainQueue::PumpUntil(MayQuit));
        // Expires when the services have finished all requests. Until then, they may still write files.
        std::weak_ptr<Platform::ServiceStore> services;
        if (const auto player = PlayerKeeper::Player(); player && player->Online) services = player->Online->Store;
        World().Clear();
        EXPECT_TRUE(Platform::MainQueue::PumpUntil([&] { return services.expired(); }));
    }

    // If false, WaitUntil declines every offer to sign in.
    bool WantsAccount = false;
    bool WaitUntil(const std::function<bool()>& condition) override {
        return WorldStage::WaitUntil([&] {
            if (!WantsAccount && Shows("commerce.signIn.confirm")) WorldStage::Press("commerce.close");
            return condition();
        });
    }

    static Platform::World& World() { return Platform::World::Current(); }

    void Frame() { Pass(0.016); }
    // Waits until a control accepts presses, and presses it. False if that takes longer than 10 seconds.
    bool Press(std::string_view id) {
        const auto isReady = [&] {
            const auto* control = Find(id, "hit");
            return control && control->Enabled;
        };
        if (!WaitUntil(isReady) || !WorldStage::Press(id)) return false;
        Frame();
        return true;
    }

    // Waits until the game has saved everything. False if that takes longer than 10 seconds.
    bool WaitUntilSaved() {
        return WaitUntil([] { return !PlayerKeeper::IsSaving(); });
    }

private:
    void ObserveScreens() override {
        if (auto* host = World().Find<SceneHost>()) host->Observe = Observer();
        if (auto* truck = World().Find<Presentation::TruckGameplayScreen>()) truck->Observe(Observer());
        if (auto* waiting = World().Find<OperationLoadingPresenter>()) waiting->Observe = Observer();
        if (auto* services = World().Find<ServiceScreens>()) services->Observe = Observer();
    }
};

}  // namespace Pelmora::Bootstrap
