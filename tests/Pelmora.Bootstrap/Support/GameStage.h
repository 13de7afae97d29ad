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

// The whole game without a window: it starts like the program, and a finger plays by what it sees.
class GameStage : public Presentation::WorldStage {
public:
    explicit GameStage(const std::filesystem::path& dataFolder) : WorldStage(World()) {
        Platform::Phone::SetDataFolder(dataFolder);
        Register();
        Platform::Forget(World().Load(Scenes::Start), "first scene");
        World().EndFrame();
    }
    // The player closes the window.
    ~GameStage() override {
        World().Quit();
        EXPECT_TRUE(Platform::MainQueue::PumpUntil(MayQuit));
        // Questions to the services that are still on their way hold on to the store, and write there.
        std::weak_ptr<Platform::ServiceStore> services;
        if (const auto player = PlayerKeeper::Player(); player && player->Online) services = player->Online->Store;
        World().Clear();
        EXPECT_TRUE(Platform::MainQueue::PumpUntil([&] { return services.expired(); }));
    }

    // Whether the player wants to hear of accounts. Usually the offer is declined, whenever it comes.
    bool WantsAccount = false;
    bool WaitUntil(const std::function<bool()>& condition) override {
        return WorldStage::WaitUntil([&] {
            if (!WantsAccount) WorldStage::Press("commerce.signIn.close");
            return condition();
        });
    }

    static Platform::World& World() { return Platform::World::Current(); }

    void Frame() { Pass(0.016); }
    // Waits until a control takes taps, and taps it.
    bool Press(std::string_view id) {
        const auto isReady = [&] {
            const auto* control = Find(id, "hit");
            return control && control->Enabled;
        };
        if (!WaitUntil(isReady) || !WorldStage::Press(id)) return false;
        Frame();
        return true;
    }

    // What the game saves by itself, such as that it has offered to sign in, is on the disk.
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
