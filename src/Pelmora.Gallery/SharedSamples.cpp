/*
 * Hands samples of the loading pages, the toast and the confetti to AddSample. The two loading
 * samples depend on Now() and so move with time. The toast and the celebration get the same data
 * at each draw, apart from the language of the text. No sample here keeps state between draws.
 */
#include <string>

#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Presentation/Canvas/BackButton.h"
#include "Pelmora.Presentation/Pages/CelebrationOverlayView.h"
#include "Pelmora.Presentation/Pages/GlobalToastView.h"
#include "Pelmora.Presentation/Pages/LoadingPageView.h"
#include "Pelmora.Presentation/Pages/PlayerWalletView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

// Samples of the widgets that many pages use.
namespace Pelmora::Gallery {

namespace {

using namespace Presentation;

const AddSample loading("loading", [] {
    return [](const Canvas& page) {
        const std::string pictures[] = {"load-f3", "load-c2", "load-f10"};
        // The remainder is taken first, on whole numbers, so the progress runs from 0 to just
        // below 1 and then starts again. At 6250 it is 1250 / 5000.0 = 0.25.
        LoadingPageView::Draw(page, pictures, Now() % 5000 / 5000.0, Now());
    };
});

const AddSample waiting("waiting", [] {
    return [](const Canvas& page) {
        page.Fill("background", PlayerColors::Page);
        OperationLoadingView::Draw(page, Now());
    };
});

const AddSample toast("toast", [] {
    return [](const Canvas& page) {
        page.Fill("background", PlayerColors::Page);
        BackButton(page, "back");
        PlayerWalletView::Draw(page, 12'480, 35);
        GlobalToastView::DrawPanel(
            page, "toast", LocalizedTextRendering::Resolve("settings.account.delete.localFailed"));
    };
});

const AddSample celebration("celebration", [] {
    return [](const Canvas& page) {
        page.Fill("background", PlayerColors::Page);
        Core::Application::CelebrationSnapshot snapshot{.IsActive = true, .PopperVisible = true, .PopperFrameIndex = 9};
        for (int index = 0; index < 48; ++index) {
            // The first 24 pieces belong to the left side and the other 24 to the right, where
            // `across` is negated.
            const bool left = index < 24;
            // The primes scatter the confetti, but in the same way each time.
            const double across = 60 + index * 977 % 1500, up = 100 + index * 613 % 1100;
            // Index 2 gives 514 across and 226 up, stored as 514 and -226. Index 24, the first on
            // the right, gives 1008 and 512, stored as -1008 and -512.
            snapshot.Confetti.push_back({index, index % 8, left, left ? across : -across, -up, index * 37.0});
        }
        CelebrationOverlayView::Draw(page, snapshot);
    };
});

}  // namespace

}  // namespace Pelmora::Gallery
