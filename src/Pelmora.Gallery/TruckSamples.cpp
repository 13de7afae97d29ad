#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Presentation/Audio/PelmoraSfxPlayer.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"
#include "Pelmora.Research/Player/IsolatedPlayer.h"
#include "Pelmora.Truck1.Engine/Truck1Description.h"
#include "Pelmora.Truck2.Engine/Truck2Description.h"
#include "Pelmora.Truck3.Engine/Truck3Description.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Scenes/World.h"

// Whole trucks to be played, with a player who can buy everything and whose save is forgotten afterwards.
namespace Pelmora::Gallery {

namespace {

using namespace Presentation;

// The player is made on the first sound: a sample may be drawn without an engine.
class Speakers final : public IPelmoraSfxPlayer {
public:
    void Play(PelmoraSfxCue cue) override { PelmoraSfxPlayer::GetOrCreate().Play(cue); }
    void PlayTimed(PelmoraSfxCue cue, float seconds) override {
        PelmoraSfxPlayer::GetOrCreate().PlayTimed(cue, seconds);
    }
    void StopTimed() override { PelmoraSfxPlayer::GetOrCreate().StopTimed(); }
};

class PlayableTruck : public std::enable_shared_from_this<PlayableTruck> {
public:
    PlayableTruck(const TruckDescription& truck, bool hasEverything)
        : player(truck.Content, 60, hasEverything ? truck.Content.Catalog->ItemIds() : std::vector<std::string>()) {
        screen = &truck.CreateScreen(world.Create("truck"),
            {.Player = {player.Progress(), player.Wallet(), player.Truck(), nullptr},
                .IsPreview = true,
                .Localization = &localization,
                .LeaveForHome = [this] { Open(); }},
            speakers);
        Open();
    }
    ~PlayableTruck() { world.Clear(); }
    PlayableTruck(const PlayableTruck&) = delete;

    void Draw() {
        localization.ApplyCommittedLocale(LocalizedTextRendering::CurrentLocale());
        screen->OnGui();
        // Time passes between two paintings, as in the game.
        if (Gui::IsRepaint())
            Platform::MainQueue::Post([self = weak_from_this()] {
                if (const auto truck = self.lock()) truck->Update();
            });
    }

private:
    void Update() {
        const auto now = Now();
        screen->OnUpdate(static_cast<double>(now - std::exchange(updatedAt, now)) / 1000);
    }
    // There is no way out of the gallery: whoever leaves begins anew.
    void Open() {
        Platform::Forget(screen->OpenAsync(false), "gallery");
        screen->SetEnabled(true);
    }

    Research::IsolatedPlayer player;
    Core::Application::RuntimeLocalizationService localization =
        Core::Application::RuntimeLocalizationService::FromPlayerCatalog();
    Speakers speakers;
    Platform::World world;
    TruckGameplayScreen* screen = nullptr;
    std::int64_t updatedAt = Now();
};

Sample Play(const TruckDescription& (*truck)(), bool hasEverything) {
    return [truck, hasEverything] {
        return [played = std::make_shared<PlayableTruck>(truck(), hasEverything)](const Canvas&) { played->Draw(); };
    };
}

const AddSample iceCream("truck-ice-cream", Play(Truck1::Engine::Truck1Description, true));
const AddSample burger("truck-burger", Play(Truck2::Engine::Truck2Description, true));
const AddSample cake("truck-cake", Play(Truck3::Engine::Truck3Description, true));
const AddSample newCake("truck-cake-new", Play(Truck3::Engine::Truck3Description, false));

}  // namespace

}  // namespace Pelmora::Gallery
