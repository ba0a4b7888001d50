// Tables of pictures drawn from the colour emoji font, one a line:
//   UI/GiftStuffIcon/101 🍎 tint=#ff8800 badge=⭐ size=128 shadow=1 flip=1
#include "pack/glyph.h"
#include "pack/packer.h"
#include "pack/text.h"

namespace pack {

void PlanGlyphs(const Source& source, Plan& plan) {
  ForEachLine(source.bytes, [&](int number, std::string_view line) {
    size_t space = line.find(' ');
    std::string_view path = line.substr(0, space);
    std::string_view rest = space == line.npos ? "" : line.substr(space);
    try {
      GlyphStyle style = ReadGlyphStyle(rest);
      plan.Add({LowerCase(path) + ".png", Place(source, number), Hash(rest), [style] {
                  Picture picture = DrawGlyphPicture(style);
                  return Made{ToPng(picture), PictureInfo{.width = picture.width, .height = picture.height}};
                }});
    } catch (const BadSource& bad) {
      plan.Error(Place(source, number), bad.text);
    }
  });
}

}  // namespace pack
