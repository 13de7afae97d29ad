/*
 * Turns a style in design units into the engine's text style for one scale.
 */
#include "Pelmora.Presentation/Canvas/LabelStyle.h"

#include "Pelmora.Presentation/Canvas/Curves.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Presentation {

// Size 70 at scale 0.33 gives 23 pixels, not 23.1, so measured text does not scale exactly.
Platform::TextStyle LabelStyle::At(float scale) const {
    return {
        .Face = Platform::Resources::LoadFont(
            Font == LabelFont::SemiBold ? "Shared/Fonts/Fredoka-SemiBold" : "Shared/Fonts/Fredoka-Medium"),
        .FontSize = FontPixels(Size, scale),
        .Alignment = Alignment,
        .WordWrap = WordWrap,
        .RichText = RichText,
        .TextColor = Color,
    };
}

}  // namespace Pelmora::Presentation
