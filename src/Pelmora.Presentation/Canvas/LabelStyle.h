#pragma once

#include "Pelmora.Presentation/Canvas/PlayerColors.h"
#include "Platform.Engine/Text/TextStyle.h"

namespace Pelmora::Presentation {

enum class LabelFont { Medium, SemiBold };

// The look of a label on a Canvas. Each view defines the styles of its labels as constants:
//     constexpr LabelStyle Title{.Size = 90, .Font = LabelFont::SemiBold};
struct LabelStyle {
    float Size = 70;  // in design units
    Platform::TextAnchor Alignment = Platform::TextAnchor::MiddleCenter;
    LabelFont Font = LabelFont::Medium;
    bool WordWrap = false;
    bool RichText = false;
    Platform::Color Color = PlayerColors::Text;

    // Converts this style to pixels; `scale` is the number of pixels per design unit.
    Platform::TextStyle At(float scale) const;
};

}  // namespace Pelmora::Presentation
