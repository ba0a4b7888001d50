// Contact sheets, to look at what was packed.
#include <algorithm>
#include <fstream>
#include <sstream>

#include "pack/packer.h"
#include "pack/picture.h"

namespace pack {
namespace {

// In pixels: kCell is the side of the square for a picture, kName the height of the strip below it
// for the name.
constexpr int kColumns = 12, kCell = 132, kName = 26;

void DrawCell(cairo_t* cairo, const std::filesystem::path& file, const std::string& name) {
  auto* picture = cairo_image_surface_create_from_png(file.c_str());
  double width = cairo_image_surface_get_width(picture), height = cairo_image_surface_get_height(picture);
  // Shrinks but never enlarges, leaving 4 pixels on each side. 248 by 124 is scaled by 0.5 and
  // starts at 4, 35. The 1.0 in the maximum prevents a division by zero.
  double scale = std::min(1.0, (kCell - 8) / std::max({width, height, 1.0}));
  cairo_save(cairo);
  cairo_translate(cairo, (kCell - width * scale) / 2, (kCell - height * scale) / 2);
  cairo_scale(cairo, scale, scale);
  cairo_set_source_surface(cairo, picture, 0, 0);
  cairo_paint(cairo);
  // Back to the cell's own coordinates, so that the name is not scaled too.
  cairo_restore(cairo);
  cairo_surface_destroy(picture);
  cairo_set_source_rgb(cairo, 0.2, 0.15, 0.1);
  cairo_set_font_size(cairo, 11);
  cairo_move_to(cairo, 4, kCell + 12);
  cairo_show_text(cairo, name.c_str());
}

}  // namespace

void WriteSheet(const std::filesystem::path& output, const std::string& prefix, const std::string& file) {
  std::vector<std::string> keys;
  std::ifstream index(output / "pictures.txt");
  for (std::string line; std::getline(index, line);) {
    if (line.starts_with(prefix)) keys.push_back(line.substr(0, line.find(' ')));
  }
  // Rounds up: 25 keys need 3 rows. Without a match one empty row remains, so the sheet still has
  // a height.
  int rows = std::max(1, (int(keys.size()) + kColumns - 1) / kColumns);
  Picture sheet(kColumns * kCell, rows * (kCell + kName));
  Draw(sheet, [&](cairo_t* cairo) {
    cairo_set_source_rgb(cairo, 0.72, 0.82, 0.62);
    cairo_paint(cairo);
    for (size_t i = 0; i < keys.size(); ++i) {
      cairo_save(cairo);
      // Picture 14 goes to column 2 of row 1, at 264, 158.
      cairo_translate(cairo, double(i % kColumns) * kCell, double(i / kColumns) * (kCell + kName));
      DrawCell(cairo, output / keys[i], std::filesystem::path(keys[i]).stem());
      cairo_restore(cairo);
    }
  });
  std::ofstream(file, std::ios::binary) << ToPng(sheet);
}

}  // namespace pack
