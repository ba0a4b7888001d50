/*
 * Draws a square map tile as a PNG from its coordinates and zoom alone. MapTile turns each pixel
 * into a place on the world, ColourAt sums layers of Noise into a height and picks the colour, and
 * Png packs the rows. No state is kept and Corner's hash stands in for a random generator, so
 * neighbouring tiles drawn separately still meet.
 */
#include "server/map_tiles.h"

#include <zlib.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <vector>

namespace server {
namespace {

constexpr int kSize = 256;

// Mixes a grid point and its octave into 24 bits, scaled to run from -1 up to just below 1.
double Corner(int64_t x, int64_t y, int octave) {
  uint64_t h = uint64_t(x) * 0x9E3779B97F4A7C15u ^ uint64_t(y) * 0xC2B2AE3D27D4EB4Fu ^
               uint64_t(octave) * 0x165667B19E3779F9u;
  h = (h ^ (h >> 31)) * 0xBF58476D1CE4E5B9u;
  return double((h ^ (h >> 29)) >> 40) / double(1 << 24) * 2 - 1;
}

// Smooth hills, `hills` of them around the world. x and y are parts of it.
double Noise(double x, double y, double hills, int octave) {
  x *= hills, y *= hills;
  double fx = std::floor(x), fy = std::floor(y), u = x - fx, v = y - fy;
  // The world closes from east to west: with 8 hills, column 7 blends into column 0. Rows don't
  // wrap.
  auto ix = int64_t(fx), iy = int64_t(fy), east = (ix + 1) % int64_t(hills);
  u = u * u * (3 - 2 * u), v = v * v * (3 - 2 * v);
  double top = Corner(ix, iy, octave) * (1 - u) + Corner(east, iy, octave) * u;
  double bottom = Corner(ix, iy + 1, octave) * (1 - u) + Corner(east, iy + 1, octave) * u;
  return top * (1 - v) + bottom * v;
}

struct Colour {
  int r, g, b;
};

Colour ColourAt(double x, double y, int zoom) {
  double height = 0.12, strength = 1, detail = 0;
  // Each zoom keeps the coarser layers and adds a finer, weaker one, so coasts stay roughly in
  // place. Zoom 0 sums octaves 3 and 4.
  for (int octave = 3; octave <= zoom + 4; ++octave) {
    double hill = Noise(x, y, std::exp2(octave), octave) * strength;
    height += hill;
    if (octave > zoom) detail += hill / strength;
    strength *= 0.55;
  }
  double near = std::exp2(zoom + 1);
  // Noise crosses zero along winding lines, so a small absolute value gives a narrow band.
  double road = std::abs(Noise(x, y, near, 40)), lane = std::abs(Noise(x, y, near * 2, 41));
  // The order matters: water and sand come first, so roads stop at the shore.
  if (height < -0.02) return {142, 206, 236};
  if (height < 0.02) return {250, 235, 196};
  if (zoom >= 8 && road < 0.02) return {255, 214, 128};
  if (zoom >= 12 && lane < 0.022) return {255, 255, 255};
  if (height > 0.75) return {214, 205, 190};
  return height + 0.2 * detail > 0.45 ? Colour{176, 216, 146} : Colour{226, 238, 205};
}

void Append(std::string& out, uint32_t value) {
  for (int shift = 24; shift >= 0; shift -= 8) out += char(value >> shift);
}

void AppendChunk(std::string& out, const std::string& content) {  // its kind in front
  // PNG leaves the four letters of the kind out of the length, but counts them in the checksum.
  Append(out, uint32_t(content.size() - 4));
  out += content;
  Append(out, uint32_t(crc32(0, reinterpret_cast<const Bytef*>(content.data()), uInt(content.size()))));
}

std::string Png(const std::string& rows) {
  std::string header = "IHDR";
  Append(header, kSize), Append(header, kSize);
  header += std::string("\x08\x02\x00\x00\x00", 5);  // 8 bits each of red, green and blue
  uLongf size = compressBound(uLong(rows.size()));
  std::string packed(size, '\0');
  // size goes in as the room available and comes back as the bytes used.
  compress2(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(rows.data()),
            uLong(rows.size()), 6);
  packed.resize(size);
  std::string png = "\x89PNG\r\n\x1a\n";
  AppendChunk(png, header);
  AppendChunk(png, "IDAT" + packed);
  AppendChunk(png, "IEND");
  return png;
}

}  // namespace

std::string MapTile(int x, int y, int zoom) {
  double world = std::exp2(zoom);
  std::string rows;
  rows.reserve(kSize * (kSize * 3 + 1));
  for (int row = 0; row < kSize; ++row) {
    rows += '\0';  // no filter
    for (int column = 0; column < kSize; ++column) {
      Colour c = ColourAt((x + (column + 0.5) / kSize) / world, (y + (row + 0.5) / kSize) / world, zoom);
      rows += char(c.r), rows += char(c.g), rows += char(c.b);
    }
  }
  return Png(rows);
}

}  // namespace server
