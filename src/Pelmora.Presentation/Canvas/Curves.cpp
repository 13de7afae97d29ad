/*
 * Computes pop-up scales that overshoot 1 and then settle at exactly 1.
 */
#include "Pelmora.Presentation/Canvas/Curves.h"

#include <algorithm>

namespace Pelmora::Presentation {

float PopupScale(float progress) {
    const float t = std::clamp(progress, 0.f, 1.f) - 1;
    // Rises from 0 to about 1.1 near progress 0.58, then falls to 1, so the popup peaks at about
    // 1.018.
    const float eased = 1 + 2.70158f * t * t * t + 1.70158f * t * t;
    return 0.82f + 0.18f * eased;
}

float StarPopupScale(std::int64_t elapsedMilliseconds) {
    const auto elapsed = static_cast<float>(elapsedMilliseconds);
    if (elapsed <= 0) return 0;
    if (elapsed < 180) return 1.2f * elapsed / 180;
    if (elapsed < 320) return 1.2f - 0.2f * (elapsed - 180) / 140;
    return 1;
}

}  // namespace Pelmora::Presentation
