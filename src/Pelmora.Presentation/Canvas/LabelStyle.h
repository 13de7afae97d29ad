#pragma once

#include "Pelmora.Presentation/Canvas/PlayerColors.h"
#include "Platform.Engine/Text/TextStyle.h"

namespace Pelmora::Presentation {

enum class LabelFont { Medium, SemiBold };

// How a label looks on the design canvas. A constant of the view that draws it:
//     constexpr LabelStyle Title{.Size = 90, .Font = LabelFont::SemiBold};
struct LabelStyle {
    float Size = 70;  // in design units
    Platform::TextAnchor Alignment = Platform::TextAnchor::MiddleCenter;
    LabelFont Font = LabelFont::Medium;
    bool WordWrap = false;
    bool RichText = false;
    Platform::Color Color = PlayerColors::Text;

    // The text style on a screen with so many pixels per design unit.
    Platform::TextStyle At(float scale) const;
};

}  // namespace Pelmora::Presentation
