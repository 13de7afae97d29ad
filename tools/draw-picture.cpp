// Draws an SVG picture from standard input.
//   draw-picture PATH     writes PATH.png, PATH@2.png and PATH@4.png (full, half and quarter size); prints the size
//   draw-picture --mask   prints one bit for each pixel: 1 if a tap there hits the picture
#include <algorithm>
#include <array>
#include <cstdint>
#include <filesystem>
#include <iostream>
#include <iterator>
#include <stdexcept>
#include <string>
#include <vector>

#include <librsvg/rsvg.h>
#include <png.h>

namespace {

using Pixel = std::array<uint8_t, 4>; // red, green, blue, alpha

struct Image {
  int Width, Height;
  std::vector<Pixel> Pixels = std::vector<Pixel>(size_t(Width) * Height);

  const Pixel& At(int x, int y) const { return Pixels[size_t(y) * Width + x]; }
  Pixel& At(int x, int y) { return Pixels[size_t(y) * Width + x]; }
};

void Check(bool fine, GError* error) {
  if (!fine) throw std::runtime_error(error ? error->message : "not drawn");
}

// Renders the SVG text. The colours of the result are multiplied by their alpha.
Image Draw(const std::string& svg) {
  GError* error = nullptr;
  GInputStream* stream = g_memory_input_stream_new_from_data(svg.data(), gssize(svg.size()), nullptr);
  RsvgHandle* handle = rsvg_handle_new_from_stream_sync(stream, nullptr, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &error);
  Check(handle, error);
  double width = 0, height = 0;
  if (!rsvg_handle_get_intrinsic_size_in_pixels(handle, &width, &height) || width != int(width) || height != int(height))
    throw std::runtime_error("needs a width and a height in whole pixels");

  Image image{int(width), int(height)};
  cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, image.Width, image.Height);
  cairo_t* canvas = cairo_create(surface);
  const RsvgRectangle whole{0, 0, width, height};
  Check(rsvg_handle_render_document(handle, canvas, &whole, &error), error);
  cairo_surface_flush(surface);
  if (cairo_surface_status(surface) != CAIRO_STATUS_SUCCESS) throw std::runtime_error("too large");
  for (int y = 0; y < image.Height; ++y) {
    const auto* row = reinterpret_cast<const uint32_t*>(
        cairo_image_surface_get_data(surface) + size_t(y) * cairo_image_surface_get_stride(surface));
    for (int x = 0; x < image.Width; ++x)
      image.At(x, y) = {uint8_t(row[x] >> 16), uint8_t(row[x] >> 8), uint8_t(row[x]), uint8_t(row[x] >> 24)};
  }
  cairo_destroy(canvas);
  cairo_surface_destroy(surface);
  g_object_unref(handle);
  g_object_unref(stream);
  return image;
}

// Scales down by a whole factor: each pixel becomes the mean of a square. Odd sizes are rounded up.
Image Shrink(const Image& from, int factor) {
  Image to{(from.Width + factor - 1) / factor, (from.Height + factor - 1) / factor};
  for (int y = 0; y < to.Height; ++y)
    for (int x = 0; x < to.Width; ++x) {
      const int right = std::min(from.Width, (x + 1) * factor), bottom = std::min(from.Height, (y + 1) * factor);
      const int count = (right - x * factor) * (bottom - y * factor);
      std::array<int, 4> sum{};
      for (int fromY = y * factor; fromY < bottom; ++fromY)
        for (int fromX = x * factor; fromX < right; ++fromX)
          for (int part = 0; part < 4; ++part) sum[part] += from.At(fromX, fromY)[part];
      for (int part = 0; part < 4; ++part) to.At(x, y)[part] = uint8_t((sum[part] + count / 2) / count);
    }
  return to;
}

// PNG needs colours that are not multiplied by alpha. Transparent pixels beside a shape get the shape's colour: scaling
// mixes colours without regard to alpha, and would otherwise give the shape a dark edge.
Image SeparateAlpha(const Image& from) {
  Image to{from.Width, from.Height};
  for (int y = 0; y < from.Height; ++y)
    for (int x = 0; x < from.Width; ++x) {
      const Pixel& pixel = from.At(x, y);
      const int alpha = pixel[3];
      if (alpha == 255) {
        to.At(x, y) = pixel;
      } else if (alpha) {
        for (int part = 0; part < 3; ++part)
          to.At(x, y)[part] = uint8_t(std::min(255, (pixel[part] * 255 + alpha / 2) / alpha));
        to.At(x, y)[3] = uint8_t(alpha);
      } else {
        std::array<int, 4> sum{};
        for (int nearY = std::max(0, y - 1); nearY < std::min(from.Height, y + 2); ++nearY)
          for (int nearX = std::max(0, x - 1); nearX < std::min(from.Width, x + 2); ++nearX)
            for (int part = 0; part < 4; ++part) sum[part] += from.At(nearX, nearY)[part];
        for (int part = 0; part < 3 && sum[3]; ++part)
          to.At(x, y)[part] = uint8_t(std::min(255, sum[part] * 255 / sum[3]));
      }
    }
  return to;
}

// The file gets its name only when it is complete, so an interrupted build leaves no broken picture.
void WritePng(const Image& picture, const std::string& path) {
  const Image separate = SeparateAlpha(picture);
  png_image image{.version = PNG_IMAGE_VERSION,
      .width = png_uint_32(picture.Width),
      .height = png_uint_32(picture.Height),
      .format = PNG_FORMAT_RGBA};
  const std::string unfinished = path + ".new";
  if (!png_image_write_to_file(&image, unfinished.c_str(), 0, separate.Pixels.data(), 0, nullptr))
    throw std::runtime_error("cannot write " + path + ": " + image.message);
  std::filesystem::rename(unfinished, path);
}

std::string Mask(const Image& image) {
  std::string bits((image.Pixels.size() + 7) / 8, '\0');
  for (size_t i = 0; i < image.Pixels.size(); ++i)
    if (image.Pixels[i][3] >= 128) bits[i / 8] |= char(1 << i % 8);
  return bits;
}

} // namespace

int main(int count, char** arguments) {
  try {
    if (count != 2) throw std::runtime_error("usage: draw-picture PATH|--mask < PICTURE.svg");
    const std::string target = arguments[1];
    const Image image = Draw({std::istreambuf_iterator<char>(std::cin), {}});
    if (target == "--mask") {
      std::cout << Mask(image);
    } else {
      WritePng(image, target + ".png");
      WritePng(Shrink(image, 2), target + "@2.png");
      WritePng(Shrink(image, 4), target + "@4.png");
      std::cout << image.Width << '\t' << image.Height;
    }
    return std::cout.flush() ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
