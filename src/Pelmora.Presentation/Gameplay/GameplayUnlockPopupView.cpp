/*
 * Shows the unlocks of a run one popup at a time. GameplayUnlockPopupPresentation holds the run
 * and the index of the current unlock; GameplayUnlockPopupView only reads them and reports when
 * the close button is pressed. The caller must then call Close(), or the same popup stays.
 */
#include "Pelmora.Presentation/Gameplay/GameplayUnlockPopupView.h"

#include <string>

#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Pelmora.Presentation/Travel/TravelPageArtwork.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Presentation {

namespace {

constexpr PopupFrame Frame{
    .Id = "travel.gameplay.unlock", .Panel = {1032, 679, 1787, 1153}, .Group = {1032, 639, 1790, 1193}};
constexpr Rect Icon{1726.5f, 954, 406.5f, 369}, Message{1132, 1365, 1587, 150};
constexpr LabelStyle MessageStyle{.Size = 90, .WordWrap = true};

}  // namespace

void GameplayUnlockPopupPresentation::Bind(std::shared_ptr<const Core::Domain::TravelRunContext> run) {
    if (run && source && run->RunId == source->RunId) {
        // Binding the same run again keeps `current`, which is only meaningful while the unlocks
        // stay the same. Different data under the same run ID therefore throws.
        if (!source->Matches(*run))
            throw Platform::ArgumentException("A run cannot change its frozen unlock source.", "source");
        return;
    }
    // A different run starts again at its first unlock. Null removes the run, which leaves no
    // popup active.
    source = std::move(run);
    current = 0;
}

void GameplayUnlockPopupPresentation::Close() {
    // Without this check, `current` could pass the number of unlocks, and the unsigned subtraction
    // in RemainingCount() would wrap to a huge count.
    if (IsActive()) ++current;
}

std::size_t GameplayUnlockPopupPresentation::RemainingCount() const {
    return source ? source->StartUnlocks.size() - current : 0;
}

bool GameplayUnlockPopupView::Draw(const Canvas& screen, const GameplayUnlockPopupPresentation& state) {
    if (!state.IsActive()) {
        opening.Reset();
        return false;
    }
    const auto& run = *state.Source();
    const auto& unlock = state.CurrentUnlock();
    const bool isCustomer = unlock.Kind == Core::Domain::TravelCalendarElementKind::Customer;
    // Each unlock counts as a new popup, which needs a name of its own.
    opening.SetIdentity(run.RunId + ":" + std::to_string(state.RemainingCount()));

    PopupScope popup(screen, Frame, opening);
    popup.Art("Shared/UI/popup-mini", Frame.Panel);
    constexpr bool IsUnlocked = true;
    // `value()` throws if the run has no location, so the dereference in the observer's text below
    // is reached only with one.
    popup.Art(TravelPageArtwork::CalendarIcon(run.LocationIndex.value(), isCustomer, unlock.ElementIndex, IsUnlocked),
        Icon, 1.5f);
    popup.Label("travel.gameplay.unlock.message", Message,
        LocalizedTextRendering::Resolve(
            isCustomer ? "travel.gameplay.unlock.character" : "travel.gameplay.unlock.scene"),
        MessageStyle);
    // The text is built only for an observer. It joins run, truck, location, earlier visit days,
    // kind and element with colons, such as "r1:truck1:2:3:Customer:4".
    if (screen.Observer())
        screen.State("travel.gameplay.unlock.source", Frame.Panel,
            run.RunId + ':' + run.TruckId + ':' + std::to_string(*run.LocationIndex) + ':' +
                std::to_string(run.PriorVisitDays) + ':' + (isCustomer ? "Customer:" : "Background:") +
                std::to_string(unlock.ElementIndex));
    return popup.CloseButton("travel.gameplay.unlock.close", {1640, -40});
}

}  // namespace Pelmora::Presentation
