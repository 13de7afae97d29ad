#pragma once

#include <array>
#include <memory>

#include "Platform.Base/EnumNames.h"
#include "Platform.Engine/Graphics/Geometry.h"
#include "Platform.Engine/Text/Font.h"

namespace Platform {

enum class TextAnchor {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
};

constexpr auto EnumMembers(TextAnchor) {
    using enum TextAnchor;
    return std::array{EnumMember{UpperLeft, "UpperLeft"}, EnumMember{UpperCenter, "UpperCenter"},
        EnumMember{UpperRight, "UpperRight"}, EnumMember{MiddleLeft, "MiddleLeft"},
        EnumMember{MiddleCenter, "MiddleCenter"}, EnumMember{MiddleRight, "MiddleRight"},
        EnumMember{LowerLeft, "LowerLeft"}, EnumMember{LowerCenter, "LowerCenter"},
        EnumMember{LowerRight, "LowerRight"}};
}

// How a text looks. For a similar style, copy one and change some fields.
struct TextStyle {
    std::shared_ptr<const Font> Face;  // null: the game's body font
    int FontSize = 16;                 // in pixels
    TextAnchor Alignment = TextAnchor::UpperLeft;
    bool WordWrap = false;
    bool RichText = false;  // reads the tags <color=#rrggbb> and <size=n>, and &lt; and &gt;
    bool Clipping = false;  // cuts off text outside the area; otherwise the text extends beyond it
    bool CentersInk = false;  // centers a single line by its visible letters instead of the font's line height
    Color TextColor = Color::Bytes(114, 55, 45);
};

}  // namespace Platform
