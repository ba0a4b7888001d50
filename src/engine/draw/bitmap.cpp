#include "engine/draw/bitmap.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

struct Area {
  int x, y, w, h;
};

// Which source pixels make one pixel of the result, and how much each counts.
struct Weights {
  struct Pixel {
    int first, count;
  };
  std::vector<Pixel> pixels;
  std::vector<float> parts;
};

// Averages when shrinking, blends neighbours when growing.
Weights Weigh(int from, int to) {
  Weights made;
  made.pixels.reserve(size_t(to));
  float step = float(from) / float(to);
  float reach = std::max(1.f, step);
  for (int i = 0; i < to; ++i) {
    float centre = (float(i) + 0.5f) * step;
    int first = std::max(0, int(std::floor(centre - reach)));
    int last = std::min(from - 1, int(std::ceil(centre + reach)));
    float sum = 0;
    size_t begin = made.parts.size();
    int kept = first;
    for (int s = first; s <= last; ++s) {
      float part = 1 - std::abs(float(s) + 0.5f - centre) / reach;
      if (part <= 0) {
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
    for (size_t p = begin; p < made.parts.size(); ++p) made.parts[p] /= sum;
    made.pixels.push_back({kept, int(made.parts.size() - begin)});
  }
  return made;
}

struct Light {  // multiplied by alpha, so that invisible colours do not bleed
  float a = 0, r = 0, g = 0, b = 0;
  void Add(const Light& o, float part) { a += o.a * part, r += o.r * part, g += o.g * part, b += o.b * part; }
};

Light ToLight(uint32_t argb) {
  float a = float(argb >> 24);
  float f = a / 255;
  return {a, float((argb >> 16) & 255) * f, float((argb >> 8) & 255) * f, float(argb & 255) * f};
}
uint32_t FromLight(const Light& light) {
  if (light.a < 0.5f) return 0;
  float f = 255 / light.a;
  auto part = [](float value) { return uint32_t(std::min(255.f, value + 0.5f)); };
  return part(light.a) << 24 | part(light.r * f) << 16 | part(light.g * f) << 8 | part(light.b * f);
}

void ResizeInto(Bitmap& to, Area target, const Bitmap& from, Area source) {
  if (target.w <= 0 || target.h <= 0 || source.w <= 0 || source.h <= 0) return;
  if (target.w == source.w && target.h == source.h) {
    for (int y = 0; y < target.h; ++y) {
      const uint32_t* row = from.Row(source.y + y) + source.x;
      std::copy(row, row + target.w, to.Row(target.y + y) + target.x);
    }
    return;
  }
  Weights across = Weigh(source.w, target.w), down = Weigh(source.h, target.h);
  std::vector<Light> narrow(size_t(target.w) * size_t(source.h));  // right width, old height
  std::vector<Light> line(size_t(source.w));
  for (int y = 0; y < source.h; ++y) {
    const uint32_t* row = from.Row(source.y + y) + source.x;
    for (int x = 0; x < source.w; ++x) line[size_t(x)] = ToLight(row[x]);
    Light* out = &narrow[size_t(y) * size_t(target.w)];
    const float* part = across.parts.data();
    for (auto [first, count] : across.pixels) {
      Light sum;
      for (int i = 0; i < count; ++i) sum.Add(line[size_t(first + i)], *part++);
      *out++ = sum;
    }
  }
  std::vector<Light> sums(size_t(target.w));
  const float* part = down.parts.data();
  for (int y = 0; y < target.h; ++y) {
    auto [first, count] = down.pixels[size_t(y)];
    std::fill(sums.begin(), sums.end(), Light{});
    for (int i = 0; i < count; ++i, ++part) {
      const Light* row = &narrow[size_t(first + i) * size_t(target.w)];
      for (int x = 0; x < target.w; ++x) sums[size_t(x)].Add(row[x], *part);
    }
    uint32_t* out = to.Row(target.y + y) + target.x;
    for (int x = 0; x < target.w; ++x) out[x] = FromLight(sums[size_t(x)]);
  }
}

// Lays `argb` with its alpha times `part` (of 255) over `under`.
uint32_t Over(uint32_t under, uint32_t argb, uint32_t part) {
  uint32_t alpha = (argb >> 24) * part / 255;
  if (alpha == 0) return under;
  if (alpha == 255 || under >> 24 == 0) return (argb & 0xffffff) | alpha << 24;
  uint32_t below = (under >> 24) * (255 - alpha) / 255;
  uint32_t sum = alpha + below;
  auto mix = [&](int shift) {
    return (((argb >> shift) & 255) * alpha + ((under >> shift) & 255) * below) / sum << shift;
  };
  return sum << 24 | mix(16) | mix(8) | mix(0);
}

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
  Bitmap made(width, height);
  ResizeInto(made, {0, 0, width, height}, from, {0, 0, from.width, from.height});
  return made;
}

Bitmap StretchBetween(const Bitmap& from, const Borders& borders, float scale, int width, int height) {
  Bitmap made(width, height);
  // Borders that do not fit shrink together.
  auto place = [scale](int low, int high, int source, int target, int(&at)[4], int(&end)[4]) {
    low = std::clamp(low, 0, source), high = std::clamp(high, 0, source - low);
    float fit = low + high > 0 ? std::min(scale, float(target) / float(low + high)) : scale;
    int first = int(std::lround(float(low) * fit)), last = int(std::lround(float(high) * fit));
    if (first + last > target) last = target - first;
    at[0] = 0, at[1] = low, at[2] = source - high, at[3] = source;
    end[0] = 0, end[1] = first, end[2] = target - last, end[3] = target;
  };
  int sourceX[4], targetX[4], sourceY[4], targetY[4];
  place(borders.left, borders.right, from.width, width, sourceX, targetX);
  place(borders.top, borders.bottom, from.height, height, sourceY, targetY);
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      auto area = [&](const int(&x)[4], const int(&y)[4]) {
        return Area{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      };
      ResizeInto(made, area(targetX, targetY), from, area(sourceX, sourceY));
    }
  }
  return made;
}

void TurnGrey(Bitmap& bitmap) {
  for (uint32_t& pixel : bitmap.argb) {
    uint32_t light = (((pixel >> 16) & 255) * 77 + ((pixel >> 8) & 255) * 150 + (pixel & 255) * 29) >> 8;
    pixel = (pixel & 0xff000000) | light * 0x010101;
  }
}

void Mirror(Bitmap& bitmap, bool sideways, bool upsideDown) {
  for (int y = 0; sideways && y < bitmap.height; ++y) {
    std::reverse(bitmap.Row(y), bitmap.Row(y) + bitmap.width);
  }
  for (int y = 0; upsideDown && y < bitmap.height / 2; ++y) {
    std::swap_ranges(bitmap.Row(y), bitmap.Row(y) + bitmap.width, bitmap.Row(bitmap.height - 1 - y));
  }
}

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
        to = std::max(to, uint8_t(row[x] * spot.part / 255));
      }
    }
  }
  return made;
}

void AddCoverage(Coverage& to, const Coverage& shape, int x, int y) {
  Lay(to.width, to.height, shape, x, y, [&](int column, int row) {
    uint8_t& part = to.Row(y + row)[x + column];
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
    pixel = Over(pixel, from.Row(row)[column], 255);
  });
}

}  // namespace engine
