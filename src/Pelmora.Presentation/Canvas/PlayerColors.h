#pragma once

#include "Platform.Engine/Graphics/Geometry.h"

// The colours that pages and popups share.
namespace Pelmora::Presentation::PlayerColors {

using Platform::Color;

constexpr Color Text = Color::Bytes(114, 55, 45);
constexpr Color Note = Color::Bytes(176, 88, 92);      // texts in place of a price, such as "Purchased!"
constexpr Color Page = Color::Bytes(223, 210, 203);    // the background of a page
constexpr Color Panel = Color::Bytes(248, 244, 233);
constexpr Color Dimmer = Color::Bytes(137, 114, 110, 204);
constexpr Color White;

// A tint that makes everything drawn with it transparent: `Gui::TintScope locked(Opacity(0.3f));`
constexpr Color Opacity(float alpha) {
    return {1, 1, 1, alpha};
}

}  // namespace Pelmora::Presentation::PlayerColors
