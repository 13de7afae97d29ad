/*
 * Draws two signs of waiting, whose movement depends only on the elapsed time that the caller
 * passes, so no state is kept. The loading page puts hopping pictures above a progress bar. The
 * operation view turns a single picture around the centre of the viewport.
 */
#include "Pelmora.Presentation/Pages/LoadingPageView.h"

#include <algorithm>
#include <cmath>

namespace Pelmora::Presentation {

namespace {

constexpr Color Stroke = Color::Bytes(117, 57, 47), FillColor = Color::Bytes(221, 169, 157);
constexpr Rect Bar{1344, 1401, 1152, 100};

}  // namespace

void LoadingPageView::Draw(
    const Canvas& page, std::span<const std::string> illustrations, double progress, std::int64_t elapsedMilliseconds) {
    page.Fill("loading.background", PlayerColors::Page);
    for (int index = 0; index < static_cast<int>(illustrations.size()); ++index)
        page.Art("loading." + std::to_string(index) + "." + illustrations[index],
            "GlobalPages/Loading/" + illustrations[index], IllustrationRect(index, elapsedMilliseconds));

    const Rect track{Bar.X + 20, Bar.Y + 20, Bar.Width - 40, Bar.Height - 40};
    page.Solid("loading.progress.stroke", Bar, Stroke, Bar.Height / 2);
    page.Solid("loading.progress.track", track, PlayerColors::Page, track.Height / 2);
    // Progress outside 0 to 1 is limited, and at 0 no fill is drawn or recorded.
    if (const auto part = static_cast<float>(std::clamp(progress, 0.0, 1.0)); part > 0) {
        const Rect whole = page.Map(track), done{whole.X, whole.Y, whole.Width * part, whole.Height};
        {
            // The fill is drawn at full length and cut off, so its left end stays round even when
            // little is done. At 0.5, 556 of the track's 1112 units show.
            const Gui::ClipScope clip(done);
            // Inside a ClipScope, positions count from the upper left corner of its area.
            Gui::DrawSolid({0, 0, whole.Width, whole.Height}, FillColor, whole.Height / 2);
        }
        // Gui::DrawSolid does not go through the page, so the record is sent here. The clip scope
        // has ended by now and does not affect it.
        GameplayDrawObservation::EmitSolid(page.Observer(), "loading.progress.fill", done, FillColor, part);
    }
}

Rect LoadingPageView::IllustrationRect(int index, std::int64_t elapsedMilliseconds) {
    // One X position for each picture, so the index must be from 0 to 2.
    constexpr float Places[] = {1483, 1800, 2122};
    constexpr double FrameMilliseconds = 1001.0 / 30;
    // The animation repeats after 18 frames. Each picture hops for 6 frames, starting 3 frames after the previous one.
    const double frame = std::fmod(elapsedMilliseconds / FrameMilliseconds, 18) - 3 * index;
    // Rises to 31 units at frame 3 of the hop and falls back by frame 6. The third picture (index
    // 2) is highest at frame 9, where Y is 1118 - 31 = 1087, and all rest from frame 12 to 18.
    const double hop = frame >= 0 && frame <= 6 ? (1 - std::abs(frame - 3) / 3) * 31 : 0;
    return {Places[index], static_cast<float>(1118 - hop), 250, 230};
}

void OperationLoadingView::Draw(const Canvas& screen, std::int64_t elapsedMilliseconds) {
    const Vec2 center = screen.Viewport().Center();
    // One full turn takes 1500 milliseconds.
    const Gui::TransformScope turned(Platform::Matrix::Rotation(RotationDegrees(elapsedMilliseconds), center));
    // The picture reaches equally far to both sides of the centre, so it turns in place without
    // wobbling.
    screen.Placed(center, screen.Scale())
        .Art("operation.loading", "GlobalPages/Loading/loading", {-190, -188, 380, 376});
}

}  // namespace Pelmora::Presentation
