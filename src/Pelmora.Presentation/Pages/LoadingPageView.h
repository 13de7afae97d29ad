#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// Whoever waits for less than this wants neither a page nor a word about it.
constexpr std::int64_t PatienceMilliseconds = 250;

// The page between two scenes: three little pictures that hop one after the other, and how far the work has got.
namespace LoadingPageView {

// Three names of pictures; progress from 0 to 1.
void Draw(
    const Canvas& page, std::span<const std::string> illustrations, double progress, std::int64_t elapsedMilliseconds);
Rect IllustrationRect(int index, std::int64_t elapsedMilliseconds);

}  // namespace LoadingPageView

// The ring that turns over everything while a service answers.
namespace OperationLoadingView {

void Draw(const Canvas& screen, std::int64_t elapsedMilliseconds);
inline float RotationDegrees(std::int64_t elapsedMilliseconds) {
    return elapsedMilliseconds % 1500 * 0.24f;
}

}  // namespace OperationLoadingView

}  // namespace Pelmora::Presentation
