/*
 * Draws emoji as square pictures, with an optional tint, flip, ground shadow and badge.
 * ReadGlyphStyle turns a line of words into a GlyphStyle and throws BadSource for what it cannot
 * accept. DrawGlyphPicture takes that style, gets the glyph through DrawGlyph, scales it to the
 * square, and paints shadow, glyph and badge in this order. One font object, made at the first
 * drawing, serves all calls, and its mutex lets one thread at a time use it. Glyphs are cut to
 * their visible part before scaling, so the margins are set here and not by the font.
 */
#include "pack/glyph.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ft.h>

#include <algorithm>
#include <cmath>
#include <mutex>
#include <stdexcept>

#include "pack/text.h"

namespace pack {
namespace {

constexpr char kFontFamily[] = "Noto Color Emoji";

// The font holds pictures of one size, so there is nothing to set but that size.
class EmojiFont {
 public:
  EmojiFont() {
    std::string path = FindFile();
    // FreeType returns 0 for success, so the chain stops at the first step that fails.
    if (FT_Init_FreeType(&library) || FT_New_Face(library, path.c_str(), 0, &face) ||
        FT_Select_Size(face, 0)) {
      throw std::runtime_error("cannot open the font " + path);
    }
    // The shaper takes its scale from the face, so the size has to be selected before.
    shaper = hb_ft_font_create(face, nullptr);
  }

  // Empty when the font has no single picture for the text.
  Picture Draw(std::string_view text) {
    // Held until the pixels are copied, because each load overwrites the one glyph slot of the
    // face.
    std::lock_guard lock(mutex);
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), 0, int(text.size()));
    hb_buffer_guess_segment_properties(buffer);
    // Drops invisible characters such as variation selectors, which could otherwise count as a
    // second glyph.
    hb_buffer_set_flags(buffer, HB_BUFFER_FLAG_REMOVE_DEFAULT_IGNORABLES);
    hb_shape(shaper, buffer, nullptr, 0);
    unsigned count = 0;
    auto* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    // After shaping, codepoint holds a glyph index, and 0 means a missing glyph. A joined sequence
    // passes only if the font makes one glyph of it. The index is read before the buffer is
    // destroyed.
    unsigned glyph = count == 1 ? glyphs->codepoint : 0;
    hb_buffer_destroy(buffer);
    if (!glyph || FT_Load_Glyph(face, glyph, FT_LOAD_COLOR)) return {};
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return {};
    Picture picture(int(bitmap.width), int(bitmap.rows));
    for (int y = 0; y < picture.height; ++y) {
      // pitch counts bytes and may be more than the width needs, so the rows are copied one by
      // one.
      auto* row = reinterpret_cast<const uint32_t*>(bitmap.buffer + ptrdiff_t(y) * bitmap.pitch);
      std::copy_n(row, picture.width, &picture.pixels[size_t(y) * picture.width]);
    }
    return picture;
  }

 private:
  static std::string FindFile() {
    FcPattern* pattern = FcNameParse(reinterpret_cast<const FcChar8*>(kFontFamily));
    FcConfigSubstitute(nullptr, pattern, FcMatchPattern);
    FcDefaultSubstitute(pattern);
    FcResult result;
    FcPattern* font = FcFontMatch(nullptr, pattern, &result);
    FcChar8 *file = nullptr, *family = nullptr;
    std::string path;
    // Fontconfig answers with the nearest font when the wanted one is missing, so the family is
    // compared. The strings belong to font, so path is copied before that is destroyed.
    if (font && !FcPatternGetString(font, FC_FILE, 0, &file) &&
        !FcPatternGetString(font, FC_FAMILY, 0, &family) &&
        reinterpret_cast<char*>(family) == std::string_view(kFontFamily)) {
      path = reinterpret_cast<char*>(file);
    }
    if (font) FcPatternDestroy(font);
    FcPatternDestroy(pattern);
    if (path.empty()) throw std::runtime_error("the font Noto Color Emoji is not installed");
    return path;
  }

  std::mutex mutex;
  FT_Library library = nullptr;
  FT_Face face = nullptr;
  hb_font_t* shaper = nullptr;
};

Picture DrawFromFont(const std::string& glyph) {
  // Made once, even when several threads arrive together. If the constructor throws, the next call
  // tries again.
  static EmojiFont font;
  Picture picture = font.Draw(glyph);
  if (picture.pixels.empty()) throw BadSource{"the emoji font has no glyph \"" + glyph + "\""};
  return Cut(picture, VisibleBox(picture));
}

// Fits into a square; larger than the font's own size only by the given factor.
Picture Fit(const Picture& picture, double side) {
  // The longer side decides: 136 by 128 into 68 gives a scale of 0.5 and 68 by 64. A very thin
  // picture keeps at least one pixel.
  double scale = side / std::max(picture.width, picture.height);
  return Resize(picture, std::max(1, int(std::lround(picture.width * scale))),
                std::max(1, int(std::lround(picture.height * scale))));
}

// A white edge keeps a badge apart from what lies below it.
void DrawSticker(cairo_t* cairo, const Picture& picture, double x, double y, double edge) {
  Picture white = picture;
  // Copies the alpha into all four bytes, which is white in premultiplied colours: alpha 0x80
  // gives 0x80808080.
  for (uint32_t& pixel : white.pixels) pixel = (pixel >> 24) * 0x01010101u;
  // 24 white copies, one every 15 degrees around the picture, make the edge; the picture itself
  // goes on top.
  for (int i = 0; i < 24; ++i) {
    double angle = i * std::acos(-1) / 12;
    DrawPicture(cairo, white, x + edge * std::cos(angle), y + edge * std::sin(angle));
  }
  DrawPicture(cairo, picture, x, y);
}

void DrawGroundShadow(cairo_t* cairo, double x, double y, double width) {
  cairo_save(cairo);
  cairo_translate(cairo, x, y);
  // Turns the unit circle below into a flat ellipse, 0.32 times as high as it is wide.
  cairo_scale(cairo, width / 2, width / 2 * 0.32);
  auto* soft = cairo_pattern_create_radial(0, 0, 0, 0, 0, 1);
  cairo_pattern_add_color_stop_rgba(soft, 0, 0.18, 0.29, 0.11, 0.42);
  cairo_pattern_add_color_stop_rgba(soft, 0.75, 0.18, 0.29, 0.11, 0.3);
  cairo_pattern_add_color_stop_rgba(soft, 1, 0.18, 0.29, 0.11, 0);
  cairo_set_source(cairo, soft);
  // 7 is a little more than a full turn of 2 pi, so the circle is closed.
  cairo_arc(cairo, 0, 0, 1, 0, 7);
  cairo_fill(cairo);
  cairo_pattern_destroy(soft);
  cairo_restore(cairo);
}

}  // namespace

GlyphStyle ReadGlyphStyle(std::string_view text) {
  GlyphStyle style;
  for (std::string_view word : Split(text, " ")) {
    auto option = AsOption(word);
    if (!option) {
      if (!style.glyph.empty())
        throw BadSource{"two glyphs: \"" + style.glyph + "\" and \"" + std::string(word) + "\""};
      style.glyph = word;
    } else if (option->name == "tint") {
      std::string_view digits = option->value;
      // Exactly # and six hex digits, so stoul below can neither fail nor overflow.
      if (digits.size() != 7 || digits[0] != '#' ||
          digits.find_first_not_of("0123456789abcdefABCDEF", 1) != digits.npos) {
        throw BadSource{"\"" + std::string(digits) + "\" is not a colour like #ff8800"};
      }
      style.tint = int(std::stoul(std::string(digits.substr(1)), nullptr, 16));
    } else if (option->name == "badge") {
      style.badge = option->value;
    } else if (option->name == "size") {
      style.size = int(ToNumber(option->value));
      if (style.size < 8 || style.size > 1024) throw BadSource{"a size lies between 8 and 1024"};
    } else if (option->name == "shadow") {
      style.shadow = option->value != "0";
    } else if (option->name == "flip") {
      style.flip = option->value != "0";
    } else {
      throw BadSource{"unknown option \"" + std::string(option->name) + "\""};
    }
  }
  if (style.glyph.empty()) throw BadSource{"no glyph"};
  return style;
}

Picture DrawGlyph(const GlyphStyle& style) {
  Picture picture = DrawFromFont(style.glyph);
  if (style.flip) picture = Flip(picture);
  // A negative tint means none; 0 is black and does count.
  if (style.tint >= 0) Tint(picture, uint32_t(style.tint));
  return picture;
}

Picture DrawGlyphPicture(const GlyphStyle& style) {
  // At size 128 the margin is 4, and the shadow takes another 8, so the glyph fits into 128 - 8 -
  // 8 = 112.
  double size = style.size, margin = std::max(1.0, size / 32);
  Picture glyph = Fit(DrawGlyph(style), size - 2 * margin - (style.shadow ? size / 16 : 0));
  // Rounded down to whole pixels, so that the glyph is not blurred by a shift of part of a pixel.
  double x = std::floor((size - glyph.width) / 2), y = std::floor((size - glyph.height) / 2);
  // What stands on the ground stands at the same height in every picture.
  if (style.shadow) y = std::floor(size - size / 10 - glyph.height + margin);
  Picture picture(style.size, style.size);
  Draw(picture, [&](cairo_t* cairo) {
    // The shadow is painted first, so the glyph covers the part behind it.
    if (style.shadow) DrawGroundShadow(cairo, size / 2, y + glyph.height - size / 24, glyph.width * 0.95);
    DrawPicture(cairo, glyph, x, y);
    if (style.badge.empty()) return;
    Picture badge = Fit(DrawFromFont(style.badge), size * 0.4);
    double edge = std::max(1.0, size / 48);
    // Leaves room for the white edge and one more pixel at the right and bottom, so the edge is
    // not cut off. At size 128 a badge 51 wide starts at 73 and, with its edge of about 2.7, ends
    // before 127.
    DrawSticker(cairo, badge, std::floor(size - badge.width - edge - 1),
                std::floor(size - badge.height - edge - 1), edge);
  });
  return picture;
}

}  // namespace pack
