#pragma once

#include <string_view>

#include "Platform.Engine/Text/TextStyle.h"

// Measures and draws text. Results are cached, so these functions are fast if they get the same text in each frame.
namespace Platform::Text {

// The text's width and height without word wrap. Line feeds still begin a new line.
Vec2 Measure(std::string_view text, const TextStyle& style);
// The text's height in an area of this width, wrapped if the style says so.
float Height(std::string_view text, const TextStyle& style, float width);
// Whether the text fits into the area without splitting a word.
bool Fits(std::string_view text, const TextStyle& style, Vec2 area);
// The largest font size at which the text fits into the area, between `smallest` and the style's size. Returns
// `smallest` if the text never fits.
int FitSize(std::string_view text, const TextStyle& style, Vec2 area, int smallest);

// Draws the text with the GUI's transform, clip and tint. Does nothing while the GUI handles input.
void Draw(const Rect& area, std::string_view text, const TextStyle& style);

// Converts to upper case, without the special rules of any language.
std::string ToUpper(std::string_view text);

// Empties all caches. Call this when the renderer changes or a test begins.
void ResetCaches();

}  // namespace Platform::Text
