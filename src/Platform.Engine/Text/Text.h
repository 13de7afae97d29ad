#pragma once

#include <string_view>

#include "Platform.Engine/Text/TextStyle.h"

// Lays out, measures and draws text. Results are cached, so that asking again in the next pass is cheap.
namespace Platform::Text {

// Width and height on single lines; line feeds still break.
Vec2 Measure(std::string_view text, const TextStyle& style);
// Height at a width, with the style's wrapping.
float Height(std::string_view text, const TextStyle& style, float width);
// Whether an area holds the text, without a word that had to be torn.
bool Fits(std::string_view text, const TextStyle& style, Vec2 area);
// The largest font size at which it does, from the style's own downwards; the smallest one allowed if none does.
int FitSize(std::string_view text, const TextStyle& style, Vec2 area, int smallest);

// Draws in the repaint pass of the GUI, with its transform, clip and tint.
void Draw(const Rect& area, std::string_view text, const TextStyle& style);

// Upper case by the rules of no particular language.
std::string ToUpper(std::string_view text);

// Forgets all layouts and glyph pictures: the renderer is new, or a test begins.
void ResetCaches();

}  // namespace Platform::Text
