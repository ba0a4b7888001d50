/*
 * Resizes, stretches, recolours and combines pixel images in memory. Resizing goes through
 * ResizeInto, which narrows source rows first and then blends them downwards, with the shares that
 * Weigh has worked out for each direction; ResizePart and StretchBetween only choose the areas.
 * Painting goes through Lay, which clips to the target and calls a small function for each pixel
 * left, with Over doing the blending. Coverage shapes are combined by their maximum and get a
 * colour only in PaintShape.
 */
#include "engine/draw/bitmap.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace engine {
namespace {

// Which source pixels make one pixel of the result, and how much each counts.
struct Weights {
  struct Pixel {
    int first, count;
  };
  std::vector<Pixel> pixels;
  // The shares of all pixels, one pixel after the other without gaps. Readers walk through them
  // with a running pointer, so they must visit the pixels in order and use exactly `count` shares
  // for each.
  std::vector<float> parts;
  int mostParts = 0;  // of one pixel
};

// Averages when shrinking, blends neighbours when growing. Of `to` pixels only `count`, from `first` on.
Weights Weigh(int from, int to, int first, int count) {
  Weights made;
  made.pixels.reserve(size_t(count));
  float step = float(from) / float(to);
  // Shares fall off in a triangle this wide on each side. From 4 pixels to 2, step and reach are 2
  // and the first centre is 1: sources 0, 1 and 2 get 0.75, 0.75 and 0.25, and source 3 gets none.
  float reach = std::max(1.f, step);
  for (int i = first; i < first + count; ++i) {
    float centre = (float(i) + 0.5f) * step;
    int low = std::max(0, int(std::floor(centre - reach)));
    int high = std::min(from - 1, int(std::ceil(centre + reach)));
    float sum = 0;
    size_t begin = made.parts.size();
    int kept = low;
    for (int s = low; s <= high; ++s) {
      float part = 1 - std::abs(float(s) + 0.5f - centre) / reach;
      if (part <= 0) {
        // Sources before the first share move the start along; those after the last are just left
        // out. The shares of a triangle have no gap, so a start and a count describe them.
        if (made.parts.size() == begin) kept = s + 1;
        continue;
      }
      made.parts.push_back(part);
      sum += part;
    }
    if (made.parts.size() == begin) {  // can't be, but a pixel without a source would be black
      kept = std::clamp(int(centre), 0, from - 1);
      made.parts.push_back(sum = 1);
    }
    // Makes the shares add up to 1. Without this, pixels at the edge, where part of the triangle
    // lies outside the source, would come out too dark.
    for (size_t p = begin; p < made.parts.size(); ++p) made.parts[p] /= sum;
    made.pixels.push_back({kept, int(made.parts.size() - begin)});
    made.mostParts = std::max(made.mostParts, made.pixels.back().count);
  }
  return made;
}

// Blue, green, red and alpha, worked on together. Colours are multiplied by alpha, so that invisible ones do
// not bleed.
using Light = float __attribute__((vector_size(16)));
using Whole = int32_t __attribute__((vector_size(16)));
using Bytes = uint8_t __attribute__((vector_size(4)));

Light ToLight(uint32_t argb) {
  Bytes bytes;
  std::memcpy(&bytes, &argb, sizeof bytes);
  Light light = __builtin_convertvector(bytes, Light);
  float alpha = light[3];
  if (alpha == 255) return light;
  light *= alpha / 255;
  // The line above has scaled alpha too, so it is put back.
  light[3] = alpha;
  return light;
}

uint32_t FromLight(Light light) {
  float alpha = light[3];
  // Such an alpha would round to 0 anyway, and leaving here avoids dividing by zero below.
  if (alpha < 0.5f) return 0;
  if (alpha < 254.99f) {
    light *= 255 / alpha;
    light[3] = alpha;
  }
  // The conversion cuts off fractions, so adding a half rounds to the nearest value.
  Bytes bytes = __builtin_convertvector(__builtin_convertvector(light + 0.5f, Whole), Bytes);
  uint32_t argb;
  std::memcpy(&argb, &bytes, sizeof argb);
  return argb;
}

// The source grows or shrinks to the size of `target`. Only what lies inside `to` is made.
void ResizeInto(Bitmap& to, Area target, const Bitmap& from, Area source) {
  // left and top count from the corner of the target area, not of the bitmap. A target 100 wide at
  // x = -10 in a bitmap 50 wide gives left = 10 and width = min(100, 60) - 10 = 50.
  int left = std::max(0, -target.x), top = std::max(0, -target.y);
  int width = std::min(target.w, to.width - target.x) - left;
  int height = std::min(target.h, to.height - target.y) - top;
  if (width <= 0 || height <= 0 || source.w <= 0 || source.h <= 0) return;
  auto start = [&](int row) { return to.Row(target.y + top + row) + target.x + left; };
  // Nothing to blend at equal size, so pixels are copied exactly, including the colours of
  // invisible ones.
  if (target.w == source.w && target.h == source.h) {
    for (int y = 0; y < height; ++y) {
      const uint32_t* row = from.Row(source.y + top + y) + source.x + left;
      std::copy(row, row + width, start(y));
    }
    return;
  }
  Weights across = Weigh(source.w, target.w, left, width), down = Weigh(source.h, target.h, top, height);
  // Pixels go from left to right, so the first and the last one bound the source columns in use.
  // Columns outside are never converted.
  int firstRead = across.pixels.front().first;
  int endRead = across.pixels.back().first + across.pixels.back().count;
  auto line = std::vector<Light>(size_t(source.w));
  // Rows of the right width and the old height: the last ones, which the next row of the result is made of.
  std::vector<Light> narrow(size_t(width) * size_t(down.mostParts));
  // A ring of rows: source row y lies at y modulo mostParts. No row of the result needs more than
  // mostParts neighbouring rows, so those needed together never overwrite each other.
  auto narrowRow = [&](int y) { return &narrow[size_t(y % down.mostParts) * size_t(width)]; };
  std::vector<const Light*> rows(size_t(down.mostParts), nullptr);
  int next = 0;
  const float* part = down.parts.data();
  for (int y = 0; y < height; ++y) {
    auto [first, count] = down.pixels[size_t(y)];
    // `next` only goes forward. Rows narrowed for an earlier line are reused, and rows that no
    // line needs are skipped.
    for (next = std::max(next, first); next < first + count; ++next) {
      const uint32_t* row = from.Row(source.y + next) + source.x;
      for (int x = firstRead; x < endRead; ++x) line[size_t(x)] = ToLight(row[x]);
      Light* out = narrowRow(next);
      const float* share = across.parts.data();
      for (auto [begin, length] : across.pixels) {
        Light sum{};
        for (int i = 0; i < length; ++i) sum += line[size_t(begin + i)] * *share++;
        *out++ = sum;
      }
    }
    for (int i = 0; i < count; ++i) rows[size_t(i)] = narrowRow(first + i);
    uint32_t* out = start(y);
    for (int x = 0; x < width; ++x) {
      Light sum{};
      for (int i = 0; i < count; ++i) sum += rows[size_t(i)][x] * part[i];
      out[x] = FromLight(sum);
    }
    part += count;
  }
}

// Lays `argb` with its alpha times `part` (of 255) over `under`.
uint32_t Over(uint32_t under, uint32_t argb, uint32_t part) {
  uint32_t alpha = (argb >> 24) * part / 255;
  // From here on alpha is at least 1, so the division by `sum` below can't be by zero.
  if (alpha == 0) return under;
  // An invisible pixel below has no say in the colour, and a fully opaque one on top hides what is
  // there.
  if (alpha == 255 || under >> 24 == 0) return (argb & 0xffffff) | alpha << 24;
  // What still shows through: alpha 128 over an opaque pixel leaves 127, and the sum of 255 keeps
  // the result opaque.
  uint32_t below = (under >> 24) * (255 - alpha) / 255;
  uint32_t sum = alpha + below;
  auto mix = [&](int shift) {
    return (((argb >> shift) & 255) * alpha + ((under >> shift) & 255) * below) / sum << shift;
  };
  return sum << 24 | mix(16) | mix(8) | mix(0);
}

// `paint` gets the column and row within `from` and must add x and y itself to find the target
// pixel. Parts outside the target are clipped, so x and y may be negative.
template <class From, class Paint>
void Lay(int width, int height, const From& from, int x, int y, Paint paint) {
  int left = std::max(0, -x), right = std::min(from.width, width - x);
  int top = std::max(0, -y), bottom = std::min(from.height, height - y);
  for (int row = top; row < bottom; ++row) {
    for (int column = left; column < right; ++column) paint(column, row);
  }
}

}  // namespace

Bitmap Resize(const Bitmap& from, int width, int height) {
  return ResizePart(from, width, height, {0, 0, width, height});
}

// Width and height are those of the whole result and set the scale; `part` only selects from it.
// Shares depend on a pixel's place in the whole, so parts made separately fit together without a
// seam.
Bitmap ResizePart(const Bitmap& from, int width, int height, const Area& part) {
  Bitmap made(part.w, part.h);
  ResizeInto(made, {-part.x, -part.y, width, height}, from, {0, 0, from.width, from.height});
  return made;
}

Bitmap StretchBetween(const Bitmap& from, const Borders& borders, float scale, int width, int height) {
  Bitmap made(width, height);
  // Borders that do not fit shrink together.
  auto place = [scale](int low, int high, int source, int target, int (&at)[4], int (&end)[4]) {
    // Borders wider than the source are cut down, the left or upper one having precedence.
    low = std::clamp(low, 0, source), high = std::clamp(high, 0, source - low);
    // Borders of 20 and 20 at scale 2 need 80; in a target of 60 the factor falls to 1.5 and each
    // gets 30.
    float fit = low + high > 0 ? std::min(scale, float(target) / float(low + high)) : scale;
    int first = int(std::lround(float(low) * fit)), last = int(std::lround(float(high) * fit));
    // Both may have been rounded up: 5 and 5 in a target of 5 become 3 and 3, so the second is cut
    // to 2.
    if (first + last > target) last = target - first;
    at[0] = 0, at[1] = low, at[2] = source - high, at[3] = source;
    end[0] = 0, end[1] = first, end[2] = target - last, end[3] = target;
  };
  int sourceX[4], targetX[4], sourceY[4], targetY[4];
  place(borders.left, borders.right, from.width, width, sourceX, targetX);
  place(borders.top, borders.bottom, from.height, height, sourceY, targetY);
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      auto area = [&](const int (&x)[4], const int (&y)[4]) {
        return Area{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      };
      // Corners, edges and middle are each resized on their own. A field without width or height
      // is skipped there.
      ResizeInto(made, area(targetX, targetY), from, area(sourceX, sourceY));
    }
  }
  return made;
}

void TurnGrey(Bitmap& bitmap) {
  for (uint32_t& pixel : bitmap.argb) {
    // The factors add up to 256, so the shift brings white back to exactly 255. Green counts most,
    // blue least.
    uint32_t light = (((pixel >> 16) & 255) * 77 + ((pixel >> 8) & 255) * 150 + (pixel & 255) * 29) >> 8;
    pixel = (pixel & 0xff000000) | light * 0x010101;
  }
}

void Mirror(Bitmap& bitmap, bool sideways, bool upsideDown) {
  for (int y = 0; sideways && y < bitmap.height; ++y) {
    std::reverse(bitmap.Row(y), bitmap.Row(y) + bitmap.width);
  }
  // Only half the rows, as each swap settles two; going on would swap them back. The middle row of
  // an odd height stays.
  for (int y = 0; upsideDown && y < bitmap.height / 2; ++y) {
    std::swap_ranges(bitmap.Row(y), bitmap.Row(y) + bitmap.width, bitmap.Row(bitmap.height - 1 - y));
  }
}

// True for a bitmap without pixels.
bool IsOpaque(const Bitmap& bitmap) {
  return std::all_of(bitmap.argb.begin(), bitmap.argb.end(), [](uint32_t p) { return p >> 24 == 255; });
}

Coverage Grow(const Coverage& shape, float radius) {
  Coverage made(shape.width, shape.height);
  int reach = int(std::ceil(radius));
  struct Spot {
    int x, y;
    uint32_t part;
  };
  std::vector<Spot> spots;
  for (int y = -reach; y <= reach; ++y) {
    for (int x = -reach; x <= reach; ++x) {
      // A disc with a soft edge: for radius 1 the centre counts fully, direct neighbours half and
      // diagonal ones about 0.09. The spots are worked out once and then laid around every covered
      // pixel.
      float part = std::clamp(radius + 0.5f - std::hypot(float(x), float(y)), 0.f, 1.f);
      if (part > 0) spots.push_back({x, y, uint32_t(part * 255)});
    }
  }
  for (int y = 0; y < shape.height; ++y) {
    const uint8_t* row = shape.Row(y);
    for (int x = 0; x < shape.width; ++x) {
      if (row[x] == 0) continue;
      for (const Spot& spot : spots) {
        int toX = x + spot.x, toY = y + spot.y;
        if (toX < 0 || toY < 0 || toX >= shape.width || toY >= shape.height) continue;
        uint8_t& to = made.Row(toY)[toX];
        // The maximum and not the sum, because the discs of neighbouring pixels overlap. Writing
        // to a separate result keeps grown pixels from growing again.
        to = std::max(to, uint8_t(row[x] * spot.part / 255));
      }
    }
  }
  return made;
}

void AddCoverage(Coverage& to, const Coverage& shape, int x, int y) {
  Lay(to.width, to.height, shape, x, y, [&](int column, int row) {
    uint8_t& part = to.Row(y + row)[x + column];
    // Where shapes overlap the stronger coverage wins, so the order of adding makes no difference.
    part = std::max(part, shape.Row(row)[column]);
  });
}

void PaintShape(Bitmap& to, const Coverage& shape, int x, int y, uint32_t argb) {
  Lay(to.width, to.height, shape, x, y, [&](int column, int row) {
    uint32_t& pixel = to.Row(y + row)[x + column];
    pixel = Over(pixel, argb, shape.Row(row)[column]);
  });
}

void PaintBitmap(Bitmap& to, const Bitmap& from, int x, int y) {
  Lay(to.width, to.height, from, x, y, [&](int column, int row) {
    uint32_t& pixel = to.Row(y + row)[x + column];
    // 255 leaves the alpha of the source pixel as it is.
    pixel = Over(pixel, from.Row(row)[column], 255);
  });
}

}  // namespace engine
