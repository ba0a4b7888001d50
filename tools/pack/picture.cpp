/*
 * Works on pictures held as 32-bit pixels whose colours are multiplied by alpha. Drawing and PNG
 * output lay a cairo surface over the pixel vector itself, without a copy. Resize and Tint unpack
 * the pixels to floats, calculate there and go back through ToPixel, which restores the bounds
 * that cairo expects. Resize runs one row filter twice, while Tint measures the picture's main
 * colour in a first pass and moves the pixels relative to it in a second.
 */
#include "pack/picture.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace pack {
namespace {

using Channels = std::array<float, 4>;  // blue, green, red, alpha

// The colours stay multiplied by alpha: 0x80400000 gives red 64 and alpha 128, which is a half
// transparent red of 0.5.
Channels Unpack(uint32_t pixel) {
  return {float(pixel & 255), float(pixel >> 8 & 255), float(pixel >> 16 & 255), float(pixel >> 24)};
}

// No colour may exceed alpha in this format. The resize filter can overshoot, so red 104.2 at
// alpha 100 becomes 100. Adding 0.5 rounds to the nearest whole number.
uint32_t ToPixel(const Channels& channels) {
  float alpha = std::clamp(channels[3], 0.f, 255.f);
  uint32_t pixel = uint32_t(alpha + 0.5f) << 24;
  for (int i = 0; i < 3; ++i) pixel |= uint32_t(std::clamp(channels[i], 0.f, alpha) + 0.5f) << (8 * i);
  return pixel;
}

// Is 1 at zero, where the formula would divide 0 by 0, and 0 from a distance of 3 on. Between 1
// and 2 it is negative, which keeps edges sharp but can push values out of range.
float Lanczos(float x) {
  constexpr float kLobes = 3;
  if (std::abs(x) < 1e-4f) return 1;
  if (std::abs(x) >= kLobes) return 0;
  float p = std::numbers::pi_v<float> * x;
  return kLobes * std::sin(p) * std::sin(p / kLobes) / (p * p);
}

// Resizes each row of `from` and writes it as a column: done twice, the whole picture is resized.
std::vector<Channels> ResizeRows(const std::vector<Channels>& from, int width, int height, int newWidth) {
  std::vector<Channels> to(size_t(newWidth) * height);
  // When shrinking, the filter widens so that no source pixel is passed over. From 256 to 128,
  // scale and stretch are 2; for x = 0 the centre is 0.5 and the pixels -5 to 6 have weights. When
  // enlarging, stretch stays 1.
  float scale = float(width) / newWidth, stretch = std::max(1.f, scale);
  std::vector<float> weights;
  for (int x = 0; x < newWidth; ++x) {
    float centre = (x + 0.5f) * scale - 0.5f;
    int first = int(std::ceil(centre - 3 * stretch)), last = int(std::floor(centre + 3 * stretch));
    weights.clear();
    float sum = 0;
    for (int i = first; i <= last; ++i) sum += weights.emplace_back(Lanczos((i - centre) / stretch));
    for (int y = 0; y < height; ++y) {
      // The result has rows of `height` pixels, newWidth of them, so x picks the row here.
      Channels& pixel = to[size_t(x) * height + y];
      // Beyond the edge there is nothing: transparent.
      for (int i = std::max(first, 0); i <= std::min(last, width - 1); ++i) {
        // The sum includes weights beyond the edge, so pixels near the border fade towards
        // transparent instead of being made up to full strength.
        float weight = weights[i - first] / sum;
        const Channels& one = from[size_t(y) * width + i];
        for (int c = 0; c < 4; ++c) pixel[c] += weight * one[c];
      }
    }
  }
  return to;
}

// Oklab: equal steps look equal, so that a turned hue keeps its lightness to the eye.
struct Lab {
  float light, a, b;
  float Chroma() const { return std::hypot(a, b); }
};

// The sRGB curve, for values from 0 to 1; FromLinear is its inverse. Oklab is defined on linear
// light.
float ToLinear(float c) {
  return c <= 0.04045f ? c / 12.92f : std::pow((c + 0.055f) / 1.055f, 2.4f);
}
float FromLinear(float c) {
  return c <= 0.0031308f ? c * 12.92f : 1.055f * std::pow(c, 1 / 2.4f) - 0.055f;
}

Lab ToLab(float red, float green, float blue) {
  float r = ToLinear(red), g = ToLinear(green), b = ToLinear(blue);
  float l = std::cbrt(0.4122214708f * r + 0.5363325363f * g + 0.0514459929f * b);
  float m = std::cbrt(0.2119034982f * r + 0.6806995451f * g + 0.1073969566f * b);
  float s = std::cbrt(0.0883024619f * r + 0.2817188376f * g + 0.6299787005f * b);
  return {0.2104542553f * l + 0.7936177850f * m - 0.0040720468f * s,
          1.9779984951f * l - 2.4285922050f * m + 0.4505937099f * s,
          0.0259040371f * l + 0.7827717662f * m - 0.8086757660f * s};
}

// Red, green, blue; outside 0 to 1 where no screen shows the colour.
std::array<float, 3> ToLinearRgb(const Lab& lab) {
  float l = lab.light + 0.3963377774f * lab.a + 0.2158037573f * lab.b;
  float m = lab.light - 0.1055613458f * lab.a - 0.0638541728f * lab.b;
  float s = lab.light - 0.0894841775f * lab.a - 1.2914855480f * lab.b;
  // Undoes the cube roots of ToLab.
  l = l * l * l, m = m * m * m, s = s * s * s;
  return {4.0767416621f * l - 3.3077115913f * m + 0.2309699292f * s,
          -1.2684380046f * l + 2.6097574011f * m - 0.3413193965f * s,
          -0.0041960863f * l - 0.7034186147f * m + 1.7076147010f * s};
}

std::array<float, 3> ToRgb(Lab lab) {
  auto rgb = ToLinearRgb(lab);
  // Paler until the screen can show it; cutting the channels instead would change the hue.
  for (int i = 0; i < 12 && (std::ranges::min(rgb) < -0.001f || std::ranges::max(rgb) > 1.001f); ++i) {
    // Scaling a and b alike keeps hue and lightness. Twelve steps leave at least 0.9^12, about 28
    // percent, of the chroma; what still sticks out is clamped below.
    lab.a *= 0.9f, lab.b *= 0.9f;
    rgb = ToLinearRgb(lab);
  }
  for (float& c : rgb) c = FromLinear(std::clamp(c, 0.f, 1.f));
  return rgb;
}

}  // namespace

// The surface uses the picture's own memory, so the callback paints straight into it and must not
// resize the pixel vector.
void Draw(Picture& picture, const std::function<void(cairo_t*)>& draw) {
  auto* surface = cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(picture.pixels.data()),
                                                      CAIRO_FORMAT_ARGB32, picture.width, picture.height,
                                                      picture.width * 4);
  cairo_t* cairo = cairo_create(surface);
  draw(cairo);
  cairo_destroy(cairo);
  // Completes pending drawing and ends cairo's use of the pixels, even if something still holds a
  // reference to the surface.
  cairo_surface_finish(surface);
  cairo_surface_destroy(surface);
}

// The position is subject to the current transformation of the context. Afterwards the source is
// black, so a caller with another colour has to set it again.
void DrawPicture(cairo_t* cairo, const Picture& picture, double x, double y) {
  auto* data = reinterpret_cast<unsigned char*>(const_cast<uint32_t*>(picture.pixels.data()));
  auto* surface = cairo_image_surface_create_for_data(data, CAIRO_FORMAT_ARGB32, picture.width,
                                                      picture.height, picture.width * 4);
  cairo_set_source_surface(cairo, surface, x, y);
  cairo_paint(cairo);
  cairo_set_source_rgb(cairo, 0, 0, 0);  // lets go of the surface
  cairo_surface_destroy(surface);
}

std::string ToPng(const Picture& picture) {
  std::string png;
  auto* data = reinterpret_cast<unsigned char*>(const_cast<uint32_t*>(picture.pixels.data()));
  auto* surface = cairo_image_surface_create_for_data(data, CAIRO_FORMAT_ARGB32, picture.width,
                                                      picture.height, picture.width * 4);
  // Captures nothing, so that it converts to the C function pointer cairo takes; the string
  // travels through the void pointer.
  auto append = [](void* to, const unsigned char* bytes, unsigned size) {
    static_cast<std::string*>(to)->append(reinterpret_cast<const char*>(bytes), size);
    return CAIRO_STATUS_SUCCESS;
  };
  auto status = cairo_surface_write_to_png_stream(surface, append, &png);
  cairo_surface_destroy(surface);
  if (status) throw std::runtime_error(cairo_status_to_string(status));
  return png;
}

Box VisibleBox(const Picture& picture) {
  // Starts inside out, so the first visible pixel sets all four sides and right stays -1 if there
  // is none. An alpha below 8 counts as invisible. Both ends are included: left 3 and right 5 give
  // a width of 3.
  int left = picture.width, right = -1, top = picture.height, bottom = -1;
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      if (picture.pixels[size_t(y) * picture.width + x] >> 24 < 8) continue;
      left = std::min(left, x), right = std::max(right, x);
      top = std::min(top, y), bottom = std::max(bottom, y);
    }
  }
  return right < 0 ? Box{} : Box{left, top, right - left + 1, bottom - top + 1};
}

// The box must lie within the picture, as one from VisibleBox does. An empty box gives an empty
// picture.
Picture Cut(const Picture& picture, Box box) {
  Picture part(box.width, box.height);
  for (int y = 0; y < box.height; ++y) {
    std::copy_n(&picture.pixels[size_t(box.y + y) * picture.width + box.x], box.width,
                &part.pixels[size_t(y) * box.width]);
  }
  return part;
}

Picture Flip(const Picture& picture) {
  Picture flipped = picture;
  for (int y = 0; y < picture.height; ++y) {
    auto row = flipped.pixels.begin() + ptrdiff_t(y) * picture.width;
    std::reverse(row, row + picture.width);
  }
  return flipped;
}

Picture Resize(const Picture& picture, int width, int height) {
  if (width == picture.width && height == picture.height) return picture;
  std::vector<Channels> pixels(picture.pixels.size());
  std::ranges::transform(picture.pixels, pixels.begin(), Unpack);
  // Each pass also swaps rows and columns, hence the swapped sizes in the second call. From 200 by
  // 100 to 50 by 25, the first leaves 50 rows of 100 and the second 25 rows of 50.
  pixels = ResizeRows(pixels, picture.width, picture.height, width);
  pixels = ResizeRows(pixels, picture.height, width, height);
  Picture resized(width, height);
  std::ranges::transform(pixels, resized.pixels.begin(), ToPixel);
  return resized;
}

void Tint(Picture& picture, uint32_t colour) {
  Lab tint =
      ToLab(float(colour >> 16 & 255) / 255, float(colour >> 8 & 255) / 255, float(colour & 255) / 255);
  std::vector<Lab> colours(picture.pixels.size());
  Lab main{};  // weighted by chroma: what the eye calls the picture's colour
  float weight = 0, visible = 0;
  for (size_t i = 0; i < colours.size(); ++i) {
    Channels c = Unpack(picture.pixels[i]);
    // Nearly nothing to see, and dividing by an alpha of 0 must not happen.
    if (c[3] < 1) continue;
    colours[i] = ToLab(c[2] / c[3], c[1] / c[3], c[0] / c[3]);
    float chroma = colours[i].Chroma() * c[3];
    main.light += colours[i].light * chroma, main.a += colours[i].a * chroma, main.b += colours[i].b * chroma;
    weight += chroma, visible += c[3];
  }
  if (visible == 0) return;
  if (weight > 0) main.light /= weight, main.a /= weight, main.b /= weight;
  float chroma = main.Chroma();
  // Grey means little chroma on average, or hues that cancel each other out. Such a main colour
  // has no reliable angle to turn from.
  bool isGrey = weight / visible < 0.03f || chroma < 0.02f;
  float turn = std::atan2(tint.b, tint.a) - std::atan2(main.b, main.a);
  // Makes the colours as strong as the tint, within limits: a tint of chroma 0.2 on a main chroma
  // of 0.1 would double them, but is held to 1.6.
  float strength = isGrey ? 1 : std::clamp(tint.Chroma() / chroma, 0.1f, 1.6f);
  // Takes the shorter way round, 340 degrees becoming -20. This matters because pixels may turn by
  // just a part of the angle.
  turn = std::remainder(turn, 2 * std::numbers::pi_v<float>);
  for (size_t i = 0; i < colours.size(); ++i) {
    Channels c = Unpack(picture.pixels[i]);
    if (c[3] < 1) continue;
    Lab lab = colours[i];
    if (isGrey) {
      // Middle tones take the colour, black and white hardly.
      float part = std::clamp(4 * lab.light * (1 - lab.light), 0.f, 1.f) * 0.9f;
      // At lightness 0.5 the part is 0.9, at 0.1 about 0.32, and at 0 or 1 nothing.
      lab.a += tint.a * part, lab.b += tint.b * part;
    } else {
      // The angle between this pixel's hue and the main one decides how far it follows: fully up
      // to 0.65 radians, half at 0.95, not at all from 1.25. The clamp keeps rounding errors out
      // of acos.
      float cosineFromMain = (lab.a * main.a + lab.b * main.b) / std::max(1e-6f, lab.Chroma() * chroma);
      float angle = std::acos(std::clamp(cosineFromMain, -1.f, 1.f));
      float part = std::clamp((1.25f - angle) / 0.6f, 0.f, 1.f);  // a trunk stays brown, a tongue red
      // Pale pixels, such as white highlights, hardly share in the change of lightness.
      float coloured = std::min(1.f, lab.Chroma() / chroma) * part;
      float scale = 1 + (strength - 1) * part;
      // Turning and scaling in one step, as a rotation matrix times the scale.
      float cosine = std::cos(turn * part) * scale, sine = std::sin(turn * part) * scale;
      lab = {lab.light + (tint.light - main.light) * 0.6f * coloured, lab.a * cosine - lab.b * sine,
             lab.a * sine + lab.b * cosine};
    }
    auto rgb = ToRgb(lab);
    // Back to blue, green, red, multiplied by the unchanged alpha.
    picture.pixels[i] = ToPixel({rgb[2] * c[3], rgb[1] * c[3], rgb[0] * c[3], c[3]});
  }
}

}  // namespace pack
