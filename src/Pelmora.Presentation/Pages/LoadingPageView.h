#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The game shows a loading page or a message about loading only if the player has to wait longer than this.
constexpr std::int64_t ShowWaitAfterMilliseconds = 250;

// The page that is shown while a scene loads: three small pictures that hop in turn, and a progress bar.
namespace LoadingPageView {

// `illustrations` are the names of three pictures in GlobalPages/Loading; `progress` goes from 0 to 1.
void Draw(
    const Canvas& page, std::span<const std::string> illustrations, double progress, std::int64_t elapsedMilliseconds);
Rect IllustrationRect(int index, std::int64_t elapsedMilliseconds);

}  // namespace LoadingPageView

// A turning ring above everything else, shown while the game waits for a service.
namespace OperationLoadingView {

void Draw(const Canvas& screen, std::int64_t elapsedMilliseconds);
inline float RotationDegrees(std::int64_t elapsedMilliseconds) {
    return elapsedMilliseconds % 1500 * 0.24f;
}

}  // namespace OperationLoadingView

}  // namespace Pelmora::Presentation
