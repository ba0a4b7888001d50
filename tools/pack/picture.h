// A picture in memory, and what the packer does with whole pictures.
#pragma once

#include <cairo.h>

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace pack {

struct Picture {
  int width = 0, height = 0;
  std::vector<uint32_t> pixels;  // ARGB, multiplied by alpha, as cairo wants them

  Picture() = default;
  Picture(int width, int height) : width(width), height(height), pixels(size_t(width) * height) {}
};

struct Box {
  int x = 0, y = 0, width = 0, height = 0;
};

void Draw(Picture& picture, const std::function<void(cairo_t*)>& draw);
void DrawPicture(cairo_t* cairo, const Picture& picture, double x, double y);

std::string ToPng(const Picture& picture);

Box VisibleBox(const Picture& picture);
Picture Cut(const Picture& picture, Box box);
Picture Flip(const Picture& picture);  // left becomes right
// Sharp in both directions.
Picture Resize(const Picture& picture, int width, int height);

// Gives the picture the colour 0xRRGGBB: its main colour and those near it turn by the same angle, so that
// they still differ from each other; other colours, white and black stay.
void Tint(Picture& picture, uint32_t colour);

}  // namespace pack
