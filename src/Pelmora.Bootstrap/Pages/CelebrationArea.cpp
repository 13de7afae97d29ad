/*
 * Queues celebrations and plays them one at a time, in the order in which they were requested.
 * Celebrate only adds to the queue; Tick starts the front entry, with its message and sound, once
 * nothing else is in the way. The ids stay known after their celebration has played, so a repeated
 * request is ignored for as long as this area exists.
 */
#include "Pelmora.Bootstrap/Pages/CelebrationArea.h"

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Presentation/Pages/CelebrationOverlayView.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Bootstrap {

namespace {

// The message stays until 1200 ms after the confetti has disappeared. The time in which the message slides in is
// subtracted, because ShowToast adds it.
const int AfterConfettiMilliseconds = 1200 - Core::Application::ToastTiming().SlideInMilliseconds;

}  // namespace

// The timeline takes the clock through `this->pages`, because the parameter of the same name has
// already been moved from.
CelebrationArea::CelebrationArea(std::shared_ptr<PagesContext> pages)
    : PageArea(std::move(pages)),
      timeline(this->pages->Clock,
          Core::Domain::DeterministicRandomStreamFactory::Shared().Create(42, "presentation.celebration.v1")) {}

void CelebrationArea::Celebrate(
    const std::string& committedOperationId, std::string textKey, std::function<bool()> mayStart) {
    if (Platform::IsBlank(committedOperationId))
        throw Platform::ArgumentException("A newly committed source ID is required.", "committedOperationId");
    if (known.insert(committedOperationId).second)
        waiting.push_back({committedOperationId, std::move(textKey), std::move(mayStart)});
}

void CelebrationArea::Tick() {
    // Only the front entry is asked, so one that may not start yet also holds back those behind
    // it.
    if (waiting.empty() || !waiting.front().MayStart()) return;
    // The message of the previous celebration counts too, so the next one starts only after it has
    // disappeared.
    if (timeline.IsActive() || pages->Toast.IsVisible() || !pages->Gates().CanCelebrate()) return;
    // Moved out before pop_front, which destroys the entry in the queue.
    const Party party = std::move(waiting.front());
    waiting.pop_front();
    if (!timeline.TryStart(party.OperationId))
        throw Platform::InvalidOperationException("The idle celebration rejected its next committed source.");
    // For example, with 3000 ms of confetti and a slide-in of 200 ms, this passes 3000 + 1000;
    // ShowToast adds 200, so the message ends at 4200, which is 1200 after the confetti.
    pages->ShowToast(party.TextKey, static_cast<int>(timeline.TotalDurationMilliseconds()) + AfterConfettiMilliseconds);
    pages->Play(Presentation::PelmoraSfxCue::Celebrate);
}

void CelebrationArea::DrawOverMessages(const Presentation::Canvas& screen) {
    Presentation::CelebrationOverlayView::Draw(screen, timeline.Sample());
}

}  // namespace Pelmora::Bootstrap
