// Pixels in memory and what is done with them before they are drawn. Compiled for speed in every preset.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace engine {

struct Bitmap {
  int width = 0, height = 0;
  std::vector<uint32_t> argb;  // rows from the top; colours not multiplied by alpha

  Bitmap() = default;
  Bitmap(int w, int h) : width(w), height(h), argb(size_t(w) * size_t(h)) {}
  uint32_t* Row(int y) { return argb.data() + size_t(y) * size_t(width); }
  const uint32_t* Row(int y) const { return argb.data() + size_t(y) * size_t(width); }
};

// In pixels, from the edges.
struct Borders {
  int left = 0, top = 0, right = 0, bottom = 0;
};

// In pixels, from the upper left corner.
struct Area {
  int x, y, w, h;
};

Bitmap Resize(const Bitmap& from, int width, int height);
// Makes only this part of the result.
Bitmap ResizePart(const Bitmap& from, int width, int height, const Area& part);
// The borders keep their size, times `scale`; what lies between is stretched.
Bitmap StretchBetween(const Bitmap& from, const Borders& borders, float scale, int width, int height);
void TurnGrey(Bitmap& bitmap);
void Mirror(Bitmap& bitmap, bool sideways, bool upsideDown);
bool IsOpaque(const Bitmap& bitmap);

// One byte a pixel: how much of it a shape covers.
struct Coverage {
  int width = 0, height = 0;
  std::vector<uint8_t> part;

  Coverage() = default;
  Coverage(int w, int h) : width(w), height(h), part(size_t(w) * size_t(h)) {}
  uint8_t* Row(int y) { return part.data() + size_t(y) * size_t(width); }
  const uint8_t* Row(int y) const { return part.data() + size_t(y) * size_t(width); }
};

// The shape grown by `radius` pixels on all sides; the bounds stay.
Coverage Grow(const Coverage& shape, float radius);
void AddCoverage(Coverage& to, const Coverage& shape, int x, int y);
// Lays a colour over the bitmap where the shape is.
void PaintShape(Bitmap& to, const Coverage& shape, int x, int y, uint32_t argb);
void PaintBitmap(Bitmap& to, const Bitmap& from, int x, int y);

}  // namespace engine
